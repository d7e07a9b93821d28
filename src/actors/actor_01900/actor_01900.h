// The grinning stranger: what its two files share.
#pragma once

#include "shared/creatures/stranger/stranger.h"

namespace actor_01900 {

using namespace stranger;

constexpr s32 SOUND_PATIO_SLEEPER = 0x51030008;
/// Strangers of these rooms are part of a scene: the key of their commands.
constexpr u16 COMMANDS_PATIO = 0x301, COMMANDS_TOILET = 0x1002;

/// Neither in a scene nor far above or below it.
bool mayNotice(const Task* task);

// By StrangerState
void sleep(Enemy* enemy, Task* task, StrangerWork& stranger);
void chase(Enemy* enemy, Task* task, StrangerWork& stranger);
void strike(Enemy* enemy, Task* task, StrangerWork& stranger);
void stepBack(Enemy* enemy, Task* task, StrangerWork& stranger);
void stare(Enemy* enemy, Task* task, StrangerWork& stranger);
void watch(Enemy* enemy, Task* task, StrangerWork& stranger);
void approach(Enemy* enemy, Task* task, StrangerWork& stranger);

} // namespace actor_01900
