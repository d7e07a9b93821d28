// What the mine mesa's files share.
#pragma once

#include "vantic/types.h"

namespace mine_mesa {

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
/// Ten chasers, two at a time. Nothing while the wave runs.
void startEnemyWave(s32);

} // namespace mine_mesa
