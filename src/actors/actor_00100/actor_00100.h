// The desert chaser as rooms place it: what its two files share.
#pragma once

#include "shared/creatures/desert_chaser/desert_chaser.h"

namespace actor_00100 {

using namespace desert_chaser;

bool isOnMesa();
/// Those that keep her on the mesa. Nothing in other rooms.
void raiseMesaWalls();

// By ChaserState
void waitInView(Enemy* enemy, Task* task, ChaserWork& chaser);
void doNothing(Enemy* enemy, Task* task, ChaserWork& chaser);
void burst(Enemy* enemy, Task* task, ChaserWork& chaser);
void leapIn(Enemy* enemy, Task* task, ChaserWork& chaser);
void fallOff(Enemy* enemy, Task* task, ChaserWork& chaser);
void hitDown(Enemy* enemy, Task* task, ChaserWork& chaser);
void lie(Enemy* enemy, Task* task, ChaserWork& chaser);
void burnAway(Enemy* enemy, Task* task, ChaserWork& chaser);
void endLunge(Enemy* enemy, Task* task, ChaserWork& chaser);
void leapBack(Enemy* enemy, Task* task, ChaserWork& chaser);
void watch(Enemy* enemy, Task* task, ChaserWork& chaser);
void resumePursuit(Enemy* enemy, Task* task, ChaserWork& chaser);
void rise(Enemy* enemy, Task* task, ChaserWork& chaser);

} // namespace actor_00100
