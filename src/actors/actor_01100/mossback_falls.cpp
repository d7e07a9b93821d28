// How a mossback flinches, falls, lies stunned, gets up and dies.
#include "actors/actor_01100/actor_01100.h"

#include "gameplay/heroine/game_actor.h"
#include "gameplay/light/lights.h"
#include "gameplay/scenes/room_quiet.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"
#include "shared/hits/death.h"
#include "vantic/libgte.h"

namespace actor_01100 {

namespace {

CY_MODEL("actor_101100", _gBruteAndMossbackBurstArm, 1);
CY_MODEL("actor_101100", _gBruteAndMossbackBurstHead, 1);
CY_MODEL("actor_101100", _gBruteAndMossbackBurstLeg, 1);

void _getUp(Work& mossback) {
    mossback.pose = RISES;
    mossback.become(RISES_AGAIN);
}

// Also for one that was unaware when it was hit: from now on it is after her.
void _goOn(Work& mossback) {
    mossback.mood = ENGAGED;
    mossback.become(FACES_HER);
}

/// At the end of a fall, and of each moment that it lies stunned.
void _lie(Enemy* enemy, Task* task, Work& mossback) {
    mossback.recentDamage = 0;
    if (enemy->hp <= 0) {
        mossback.become(LIES_DEAD);
        // Called directly, so that death begins in the frame in which the fall ends and not one
        // later.
        lieDead(enemy, task, mossback);
    } else if (!(enemy->reactionFlags & ENEMY_REACTION_BUILDUP)) {
        _getUp(mossback);
    } else if (mossback.state != IS_STUNNED) {
        mossback.become(IS_STUNNED);
    }
}

void _fall(Enemy* enemy, Task* task, Work& mossback, MossbackClip clip, s16 lands) {
    if (mossback.begins()) {
        mossback.rig.restart(clip);
        mossback.pose = FALLS;
        mossback.timer = 1;
    }
    // The timer starts at 1 and is raised before it is compared, so a value of 13 sounds in the
    // twelfth frame of the fall, and 5 in the fourth.
    if (++mossback.timer == lands) {
        mossbackSound(enemy, task, SOUND_FALLS);
    }
    mossback.wettest = CHEST;
    if (mossback.isClipOver) {
        _lie(enemy, task, mossback);
    }
}

} // namespace

void flinch(Enemy*, Task*, Work& mossback) {
    if (mossback.begins()) {
        mossback.rig.restart(mossback.bySide(CLIP_FLINCH_FRONT, CLIP_FLINCH_BACK));
    }
    if (mossback.isClipOver) {
        mossback.recentDamage = 0;
        _goOn(mossback);
    }
}

void fall(Enemy* enemy, Task* task, Work& mossback) {
    _fall(enemy, task, mossback, mossback.bySide(CLIP_FALL_FRONT, CLIP_FALL_BACK), 13);
}
void fallAgain(Enemy* enemy, Task* task, Work& mossback) {
    _fall(enemy, task, mossback, mossback.bySide(CLIP_FALL_AGAIN_FRONT, CLIP_FALL_AGAIN_BACK), 5);
}

void lieStunned(Enemy* enemy, Task* task, Work& mossback) {
    if (mossback.begins()) {
        mossback.rig.restart(mossback.bySide(CLIP_STUNNED_FRONT, CLIP_STUNNED_BACK));
    } else if (mossback.rig.slots[BODY].status.fields.flags & ANIMATION_SLOT_FOLLOWED_JUMP) {
        _lie(enemy, task, mossback);
    }
}

void rise(Enemy*, Task*, Work& mossback) {
    if (mossback.begins()) {
        mossback.rig.clip = mossback.bySide(CLIP_RISE_FRONT, CLIP_RISE_BACK);
        mossback.timer = 0;
    }
    // It counts as standing before the clip is over, after 60 frames from its back or 40 from its
    // front. From then on _recover no longer straightens its look.
    if (++mossback.timer == (mossback.isHitFromBehind ? 60 : 40)) {
        mossback.pose = STANDS;
    }
    mossback.wettest = CHEST;
    if (mossback.isClipOver) {
        mossback.pose = STANDS;
        _goOn(mossback);
    }
}

// --- It dies

namespace {

// The order matters: _stepDeath counts the step up, and _sink and lieDead compare it with < and
// >=. begins() leaves the step at 1, which is DEATH_BURNS.
enum DeathStep : s8 { DEATH_BEGINS, DEATH_BURNS, DEATH_FADES, DEATH_IS_HIDDEN, DEATH_IS_OVER };

void _burst(const Task* task) {
    constexpr BodyPiece PIECES[] = {{.model = &_gBruteAndMossbackBurstArm, .joint = RIGHT_ARM},
                                    {.model = &_gBruteAndMossbackBurstHead, .joint = RIGHT_ARM},
                                    {.model = &_gBruteAndMossbackBurstArm, .joint = RIGHT_ARM}};
    throwPieces(task, PIECES, EFFECT_BURST_BODY_PART_BANK4, 0);
}

// Also runs for a corpse from _begin. creatureFall is told to keep the colour because the next
// line chooses it. A body that has burst leaves spawnState alone and plays no death clip.
void _beginDeath(Enemy* enemy, Task* task, Work& mossback) {
    enemy->hp = 0;
    creatureFall(enemy, task, mossback, {.keepsColor = true, .isUnpaid = true});
    worldCoordSetActorColorMode(enemy, mossback.burns ? ACTOR_COLOR_BLACK : ACTOR_COLOR_DYING);
    mossback.mood = DYING;
    if (mossback.hasBurst) {
        mossback.timer = 52;
        _burst(task);
    } else {
        mossback.timer = 32;
        enemy->spawnState = mossback.isHitFromBehind ? 2 : 1;
        mossback.rig.clip = mossback.bySide(CLIP_DEATH_FRONT, CLIP_DEATH_BACK);
    }
}

// Unburst, it burns for 32 frames, catches fire in the 20th of them, when the timer stands at 12,
// then fades for 32 and is hidden for 4: 68 frames until it is over. One that has burst starts
// from 52 and needs 88.
void _stepDeath(Enemy* enemy, const Task* task, Work& mossback) {
    constexpr s16 CATCHES_FIRE = 12, FADE_FRAMES = 32, HIDDEN_FRAMES = 4;
    constexpr s32 FIRE = 5;
    if (mossback.step == DEATH_IS_OVER) {
        return;
    }
    mossback.timer--;
    if (mossback.step == DEATH_BURNS && mossback.timer == CATCHES_FIRE) {
        effectSpawn(EFFECT_CORPSE_BURN, &rootOf(task), FIRE, nullptr);
    }
    if (mossback.timer > 0) {
        return;
    }
    if (mossback.step == DEATH_BURNS) {
        worldCoordSetActorColorMode(enemy, ACTOR_COLOR_BLACK);
    }
    mossback.timer = mossback.step == DEATH_BURNS ? FADE_FRAMES : HIDDEN_FRAMES;
    mossback.step++;
}

/// What has burst is only seen by its pieces.
void _sink(const Task* task, Work& mossback) {
    constexpr s16 HALF = 2048, SINKS_BY = 32;
    GfxCoord& size = mossback.size;
    if (mossback.hasBurst) {
        constexpr VECTOR NEARLY_NOTHING = {16, 16, 16, 0};
        GfxCoord& chest = partOf(task, CHEST);
        ScaleMatrix(&chest.coord, &NEARLY_NOTHING);
        chest.composeStamp = 0;
        if (mossback.step < DEATH_FADES) {
            return;
        }
    }
    // Flattens the size frame down to half height and moves it along y as it goes. An ordinary
    // mossback goes from 4096 to 2048 in 64 frames; a brute starts at 5120 and would need 96. One
    // that has burst begins this when it fades.
    if (size.coord.m[1][1] > HALF) {
        size.coord.m[1][1] -= SINKS_BY;
        size.coord.t[1] += 2;
    }
    size.composeStamp = 0;
}

} // namespace

void lieDead(Enemy* enemy, Task* task, Work& mossback) {
    if (mossback.begins()) {
        _beginDeath(enemy, task, mossback);
    }
    _stepDeath(enemy, task, mossback);
    _sink(task, mossback);
    lookAhead(mossback, 48);
    mossback.wettest = CHEST;
    // The gate shows the model anew in each frame.
    task->extra.tmd->flags = mossback.step >= DEATH_IS_HIDDEN ? TMD_HIDDEN
                             : mossback.step == DEATH_FADES   ? TMD_SEMI_TRANSPARENT
                                                              : 0;
    // Where its death is to be reported the hidden body has to stay, because reportDeath is called
    // from its own _tick.
    mossback.isGone = mossback.step == DEATH_IS_OVER && !isReportedHere();
}

void reportDeath(Work& mossback) {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    const bool isFree = player && gameActorOf(player)->mode != GAME_ACTOR_MODE_SCRIPTED;
    const bool isOver = mossback.state == LIES_DEAD && mossback.step == DEATH_IS_OVER;
    // The report is not lost when the moment is wrong: this is asked again in later ticks until
    // she is free, no event runs and the room is quiet. The debt is cleared before the message
    // goes out, so it is sent once.
    if (mossback.owesReport && isOver && isFree && !gGameSession->eventState && roomIsQuiet()) {
        mossback.owesReport = false;
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_ACTOR_EVENT, 0, 0);
    }
}

} // namespace actor_01100
