// What flies by itself once it is thrown. It flies ahead in the frame of its task.
//
//     launchShot(spawnAttack(ATTACK_BALLISTIC_SHOT, BALLISTIC_SHOT_OF_CHAIN, speed), partOf(task, 8),
//                {.at = {0, 0, 1600, 0}});
#pragma once

#include "main/models/coord.h"

struct Task;

namespace actor_503500 {

/// Rows of their attacks
enum BallisticShotKind : s32 { BALLISTIC_SHOT_OF_CHAIN, BALLISTIC_SHOT_SMALL_ORB };
enum LingeringShotKind : s32 { LINGERING_SHOT_LARGE_ORB, LINGERING_SHOT_OF_CHAIN_BASE };

/// The argument of the effect that shows a shot. The shot writes it.
enum OrbPhase : s32 { ORB_BEGINS, ORB_FLIES, ORB_ARRIVES, ORB_ENDS };

void ballisticShotTask(Task*), lingeringShotTask(Task*);

/// In a frame of the body. Without a turn it flies where that faces; 4096 is a turn, and positive x is up.
struct Launch {
    SVECTOR at, turn;
};
constexpr Launch mirrored(const Launch& right) {
    Launch left = right;
    left.at.vx = static_cast<s16>(-left.at.vx);
    left.turn.vy = static_cast<s16>(-left.turn.vy);
    return left;
}
/// Right after it was spawned. Null is nothing.
void launchShot(Task* shot, const GfxCoord& from, const Launch& launch);

} // namespace actor_503500
