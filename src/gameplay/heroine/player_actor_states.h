// What the files of the heroine's own frame share, and the companions' with them; other modules have
// player_actor.h.
#pragma once

#include "gameplay/heroine/game_actor.h"

#include <span>

/// Task::state
enum PlayerActorWorkState : s32 {
    PLAYER_ACTOR_WORK_INIT = 0,
    PLAYER_ACTOR_WORK_RUNS = 1,
    PLAYER_ACTOR_WORK_ENDS = 2,
    PLAYER_ACTOR_WORK_TEARDOWN = 3,
};

/// Nothing for a row that isn't there.
inline void playerActorRunState(std::span<const TaskFunc> handlers, s32 row, Task* task) {
    if (row >= 0 && row < static_cast<s32>(handlers.size())) {
        handlers[static_cast<size_t>(row)](task);
    }
}

// States of GAME_ACTOR_MODE_NORMAL
void _playerActorNormalState0(Task* task); // walks and stands
void _playerActorNormalState6(Task* task); // casts a power
void _playerActorUpdateParalysis(Task* task);
/// Each frame: in the end the ailment freezes her.
void playerActorEnterParalysis(Task* task);

/// GAME_ACTOR_MODE_DAMAGE
void _playerActorTickDamageReaction(Task* task);

void playerActorTickFaceTextures(Task* task);
void playerActorClearContacts(GameActor& actor);
/// The spheres are pushed back along the actor's way.
void playerActorSetMotionDirection(GameActor& actor, const GfxCoord& root);
/// One frame of an angle's way back to 0: an eighth of it, but no less than the step.
s32 playerActorRelax(s32 value, s32 eighth, s32 step);

/// Between the frame's collision and her way out of what she touched.
extern bool gPlayerActorAwaitsPushback;
