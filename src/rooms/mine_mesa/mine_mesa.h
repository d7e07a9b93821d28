// What the mine mesa's files share.
#pragma once

#include "gameplay/collision/collision.h"

namespace mine_mesa {

// --- What the disc fills: tables.cpp

/// Three faces around the middle: setSceneCollisionLowered() sets them into the room.
extern WorldCollisionGrid _gMineMesaSceneBox;

// --- Its scenes: scenes.cpp

/// Chasers close in, and the companion shoots.
void playArrival();
void playFirstDialogue();
void playLaterDialogue();
void playBattleBegin();
/// After the first chaser: the companion sees more of them, and leaves.
void playCompanionBattle();

// --- What the scenes call: mine_mesa.cpp

/// The box that stands in the way of the scene's figures; lowered, it lies under the ground.
void setSceneCollisionLowered(s32 isLowered);

// --- The last fight: wave.cpp

/// Sends ten chasers, two at a time. Does nothing while they come.
void startEnemyWave();
/// Its task, a child of the room's; null while none runs.
Task* enemyWave();

} // namespace mine_mesa
