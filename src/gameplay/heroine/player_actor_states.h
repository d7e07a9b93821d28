// What the files of the heroine's own frame share, and the companions' with them; other modules have
// player_actor.h.
#pragma once

#include "gameplay/animation/texture_upload.h"
#include "gameplay/heroine/game_actor.h"

#include <span>

/// Task::state
enum PlayerActorWorkState : s32 {
    PLAYER_ACTOR_WORK_INIT = 0,
    PLAYER_ACTOR_WORK_RUNS = 1,
    PLAYER_ACTOR_WORK_ENDS = 2,
    PLAYER_ACTOR_WORK_TEARDOWN = 3,
};

/// Runs the state's function. Does nothing for a state that isn't there.
inline void playerActorRunState(std::span<const TaskFunc> handlers, s32 row, Task* task) {
    if (row >= 0 && row < static_cast<s32>(handlers.size())) {
        handlers[static_cast<size_t>(row)](task);
    }
}

/// One of the spheres with which she touches others.
struct PlayerActorSphere {
    s32 part;
    SVECTOR pos;
    u16 radius;
    u16 flags; // WorldCollisionBodyFlags besides its kind
};
/// Makes and links the first two or three of GameActorBody, which share their contacts.
void playerActorLinkSpheres(Task* task, std::span<const PlayerActorSphere> spheres, s32 keyFlags);
/// Brings her out of walls and floor after the frame's collision. A way up or down beyond the maximum is
/// taken back; for who `givesWay`, also one between two walls.
void playerActorSettle(Task* task, s32 heightStepMax, bool givesWay = false);
/// Ends her, with all that she holds.
void playerActorTeardown(Task* task);

/// Eyes or mouth: where their pictures go, and how long each is seen.
struct PlayerActorFacePart {
    RECT place;
    u8 frameTicks;
};
/// One frame of a sequence of pictures, which a null ends; its number is 0 then. `sequence` has the pictures
/// of that number.
void playerActorTickFacePart(Task* task, const PlayerActorFacePart& part, GpuImageUpload* const* pictures,
                             u8& sequence, u8& delay, u8& frame);

// States of GAME_ACTOR_MODE_NORMAL
void _playerActorNormalState0(Task* task); // walks and stands
void _playerActorNormalState6(Task* task); // casts a power
void _playerActorUpdateParalysis(Task* task);
/// Once a frame while she is paralysed: in the end she can't move any more.
void playerActorEnterParalysis(Task* task);

/// GAME_ACTOR_MODE_DAMAGE
void _playerActorTickDamageReaction(Task* task);

void playerActorTickFaceTextures(Task* task);
void playerActorClearContacts(GameActor& actor);
/// Tells the spheres the actor's way, along which walls push them back.
void playerActorSetMotionDirection(GameActor& actor, const GfxCoord& root);
/// One frame of an angle's way back to 0: an eighth of it, but no less than the step.
s32 playerActorRelax(s32 value, s32 eighth, s32 step);

/// True between the frame's collision and her way out of what she touched.
extern bool gPlayerActorAwaitsPushback;
