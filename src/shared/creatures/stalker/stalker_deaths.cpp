// How stalkers die: they lie for a moment, sink flat in a fire, or burst.
#include "gameplay/effects/effect.h"
#include "gameplay/light/lights.h"
#include "main/models/angles.h"
#include "main/tasks/task.h"
#include "shared/creatures/stalker/stalker.h"
#include "shared/hits/death.h"

namespace stalker {

// Chooses the clip a stalker dies with, and runs what becomes of its body, one call a frame. The
// choice goes by the clip that is playing, so that one on its back or just landed from a fall ends
// in a fitting pose. After corpseBegin(), corpseStep() lets the body lie, sink, burn and vanish;
// burst() hides it and throws pieces instead. stayGone() waits a while and then destroys the
// enemy. They share body.frames as their counter, so it has to be 0 when one of them takes over.
s16 lastClip(const Body& body) {
    const s16 clip = body.clips.clip;
    switch (clip) {
    case CLIP_STRIKE_RIGHT:
        return body.kind->diesStriking;
    case CLIP_FALL_LANDING:
        return CLIP_DIE_AFTER_FALL;
    case CLIP_SPARE_3:
    case CLIP_CRAWL_ON_BACK:
    case CLIP_FLINCH_ON_BACK:
    case CLIP_RECOIL_ON_BACK:
    case CLIP_STUN_ON_BACK:
    case CLIP_RECOVER_ON_BACK:
    case CLIP_REST_ON_BACK:
        return CLIP_KNOCKDOWN_ON_BACK;
    case CLIP_OWN_5:
    case CLIP_OWN_6:
    case CLIP_SPARE_13:
    case CLIP_SPARE_14:
        return CLIP_STUN;
    default:
        // A stalker that is already playing the knockdown gets the stun, so it doesn't die with
        // the clip it is in.
        return clip < CLIP_KNOCKDOWN ? CLIP_KNOCKDOWN : CLIP_STUN;
    }
}

// Takes two calls, counted from frames at 0. The first hides the body; the second frees its
// primitive buffer, marks it as having none, throws the pieces and returns true.
bool burst(const Task* task, Body& body) {
    constexpr s16 FLIES = 2;
    constexpr s32 SIZE = 512;
    body.look = TMD_HIDDEN;
    if (++body.frames == FLIES) {
        tmdFreePrimitiveBuffer(task->extra.tmd);
        body.look = TMD_HIDDEN | TMD_NO_BUFFER;
        throwPieces(task, body.kind->pieces, EFFECT_BODY_CHUNK, 0);
        for (const Joint joint : {HIPS, SPINE, CHEST}) {
            effectSpawn(EFFECT_030, &partOf(task, joint), SIZE, nullptr);
        }
    }
    task->extra.tmd->flags = body.look;
    attachedPartsSetFlags(task, TMD_HIDDEN);
    return body.frames == FLIES;
}

// Keeps the root's matrix as it stood, since corpseStep() flattens the body from that one.
void corpseBegin(Enemy* enemy, const Task* task, Body& body) {
    body.standing = rootOf(task).coord;
    body.height = ONE;
    body.isSinking = false;
    body.frames = 0;
    worldCoordSetActorColorMode(enemy, ACTOR_COLOR_DYING);
}

// Frames 1 to 23 lie still. The 24th returns CORPSE_FADES, once, and starts the count again for
// the sinking.
CorpseStep corpseStep(const Task* task, Body& body) {
    constexpr s16 LIES = 24;
    constexpr Sinking SINKING = {.step = 48, .least = 0};
    const CorpseTimes& times = body.kind->corpse;
    body.frames++;
    if (!body.isSinking) {
        if (body.frames < LIES) {
            return CORPSE_LIES;
        }
        body.isSinking = true;
        body.frames = 0;
        return CORPSE_FADES;
    }
    GfxCoord& root = rootOf(task);
    sinkFlat(root, body.standing, body.height, SINKING);
    // The fire needs `burns` to be no greater than `sinks`: the count goes back to 0 when `sinks`
    // is reached.
    if (body.frames == times.burns) {
        effectSpawn(EFFECT_CORPSE_BURN, &root, times.fireSize, nullptr);
    }
    if (body.frames < times.sinks) {
        return CORPSE_SINKS;
    }
    task->extra.tmd->flags = body.look = TMD_HIDDEN;
    attachedPartsSetFlags(task, TMD_HIDDEN);
    // stayGone() takes a count of 0 as its first call, in which it kills the blades.
    body.frames = 0;
    return CORPSE_IS_HIDDEN;
}

bool stayGone(Enemy* enemy, Task* task, Body& body) {
    if (body.frames == 0) {
        for (const Side side : {LEFT, RIGHT}) {
            if (Task* const hung = blade(task, side)) {
                taskKill(hung);
            }
        }
    }
    // With `stays` at 30 this returns true 30 times, and the 31st call destroys the enemy. False
    // tells the caller that it is gone.
    if (++body.frames <= body.kind->corpse.stays) {
        return true;
    }
    enemyDestroy(enemy, task);
    return false;
}

} // namespace stalker
