// Wounded divers, which only twitch, and how divers die: ashore they sink down and burn, in water they drift
// and fade. A blast tears them to pieces.
#include "actors/actor_00400/actor_00400.h"

#include "gameplay/light/lights.h"
#include "main/memory/random.h"
#include "port/assets/asset_rows.h"
#include "shared/hits/death.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace actor_00400 {

namespace {

CY_MODEL("actor_100400", _gDiverBurstHead, 1);
CY_MODEL("actor_100400", _gDiverBurstArmRight, 1);
CY_MODEL("actor_100400", _gDiverBurstArmLeft1, 1);
CY_MODEL("actor_100400", _gDiverBurstLegRight, 1);
CY_MODEL("actor_100400", _gDiverBurstArmLeft2, 1);
CY_MODEL("actor_100400", _gDiverEnergyBall, 1);

enum Pieces : s16 { PIECES_ALWAYS, PIECES_WITH_LEG, PIECES_WITH_ARM };
constexpr BodyPiece _gPieces[] = {
    {PIECES_ALWAYS, &_gDiverBurstHead, HEAD},          {PIECES_ALWAYS, &_gDiverBurstArmRight, RIGHT_HAND},
    {PIECES_ALWAYS, &_gDiverBurstArmLeft1, LEFT_HAND}, {PIECES_ALWAYS, &_gDiverEnergyBall, TRUNK},
    {PIECES_WITH_LEG, &_gDiverBurstLegRight, FIN},     {PIECES_WITH_ARM, &_gDiverBurstArmLeft2, FIN}};

enum WoundedStep : s16 { WOUNDED_BEGINS, WOUNDED_TWITCHES };

/// Each at a pace of its own.
s8 _slowRate() {
    return static_cast<s8>(3 + (randomNext() & 3));
}
bool _isHurt(const Work& diver) {
    return diver.isHit && diver.reaction != NO_REACTION && diver.reaction != GRAZE;
}

} // namespace

// --- Wounded

void lieWounded(Enemy* enemy, Task* task, Work& diver) {
    if (diver.step == WOUNDED_BEGINS) {
        if (diver.state == FLINCHES) {
            sound(enemy, task, SOUND_HURT);
            diver.play(CLIP_JOLT, 2);
        } else {
            diver.play(CLIP_STUNNED, 8, _slowRate());
        }
        diver.step = WOUNDED_TWITCHES;
    } else if (diver.state == FLINCHES && _isHurt(diver) && diver.reaction == LIGHT_HIT) {
        diver.play(CLIP_JOLT, 2);
        sound(enemy, task, SOUND_HURT);
    } else if (_isHurt(diver)) {
        diver.become(FLINCHES);
    } else if (diver.isClipOver()) {
        if (diver.state == FLINCHES) {
            diver.become(BEGINS);
        } else {
            diver.play(CLIP_STUNNED, 8, 4);
        }
    }
}

void floatWounded(Enemy*, Task*, Work& diver) {
    constexpr s16 FLINCHES_FOR = 120;
    const bool isFlinching = diver.state == FLINCHES;
    if (diver.step == WOUNDED_BEGINS) {
        if (isFlinching) {
            diver.play(CLIP_JOLT_AFLOAT, 2);
        } else {
            diver.goalY = diver.waterY;
            diver.play(CLIP_DRIFT, 8, _slowRate());
        }
        diver.step = WOUNDED_TWITCHES;
        return;
    }
    if (_isHurt(diver)) {
        diver.become(FLINCHES);
        return;
    }
    diver.timer++;
    const s32 bob = isFlinching ? rsin(diver.timer * 128) / 32 : rsin(diver.timer * 64) / 64;
    diver.goalY = static_cast<s16>(diver.waterY + diver.floatDepth + bob);
    if (isFlinching && diver.timer > FLINCHES_FOR) {
        diver.become(BEGINS);
    } else if (!isFlinching && diver.isClipOver()) {
        diver.play(CLIP_DRIFT, 8, 2);
    }
}

// --- Dying

namespace {

constexpr s16 FADES_FOR = 24; // frames until it is translucent

void _fall(Enemy* enemy, Task* task, Work& diver) {
    creatureFall(enemy, task, diver, {.keepsColor = true});
    diver.timer = 0;
    diver.step = 1;
    diver.shadow = 128;
}

void _vanish(Task* task, Work& diver, u16 look) {
    diver.look = look;
    diver.timer = 0;
    task->state = IS_GONE;
}

void _burst(Task* task, Work& diver) {
    constexpr s16 PIECES_FLY = 3;
    diver.look = TMD_HIDDEN;
    diver.shadow = 0;
    if (diver.timer < PIECES_FLY) {
        return;
    }
    tmdFreePrimitiveBuffer(task->extra.tmd);
    throwPieces(task, _gPieces, EFFECT_BODY_CHUNK, PIECES_ALWAYS);
    throwPieces(task, _gPieces, EFFECT_BODY_CHUNK, randomNext() & 1 ? PIECES_WITH_LEG : PIECES_WITH_ARM);
    effectSpawn(EFFECT_030, &partOf(task, TRUNK), 512, nullptr);
    _vanish(task, diver, TMD_HIDDEN | TMD_NO_BUFFER);
}

/// `frame` counts from 1 on.
void _sink(Enemy* enemy, Task* task, Work& diver, s16 frame) {
    constexpr s16 BURNS = 4, IS_CHARRED = 16, LAST = 33;
    constexpr s16 SINKS_BY = 64, SHADOW_FADES_BY = 7;
    constexpr s32 FIRE = 4;
    GfxCoord& root = rootOf(task);
    diver.shadow = std::max<s16>(diver.shadow - SHADOW_FADES_BY, 0);
    diver.height -= SINKS_BY;
    const VECTOR size = {4096, diver.height, 4096, 0};
    root.coord = diver.standing;
    ScaleMatrix(&root.coord, &size);
    root.composeStamp = 0;
    if (frame == BURNS) {
        effectSpawn(EFFECT_CORPSE_BURN, &root, FIRE, nullptr);
    } else if (frame == IS_CHARRED) {
        worldCoordSetActorColorMode(enemy, ACTOR_COLOR_BLACK);
    } else if (frame == LAST) {
        _vanish(task, diver, TMD_HIDDEN);
    }
}

} // namespace

void dieAshore(Enemy* enemy, Task* task, Work& diver) {
    constexpr s16 LIES = 30, SINKS = LIES + 1 + FADES_FOR;
    if (diver.step == 0) {
        _fall(enemy, task, diver);
        if (diver.reaction != BLAST) {
            diver.play(CLIP_STUNNED, 8);
            sound(enemy, task, SOUND_HURT);
        }
        return;
    }
    diver.timer++;
    if (diver.reaction == BLAST) {
        _burst(task, diver);
    } else if (diver.timer <= LIES) {
        stepClips(diver);
    } else if (diver.timer == LIES + 1) {
        diver.height = 4096;
        diver.standing = rootOf(task).coord;
        worldCoordSetActorColorMode(enemy, ACTOR_COLOR_DYING);
    } else if (diver.timer == SINKS) {
        diver.look = TMD_SEMI_TRANSPARENT;
    } else if (diver.timer > SINKS) {
        _sink(enemy, task, diver, static_cast<s16>(diver.timer - SINKS));
    }
}

namespace {

enum DriftStep : s16 { DRIFT_BEGINS, DRIFT_TURNS_OVER, DRIFT_RESTS };

void _fade(Enemy* enemy, Task* task, Work& diver) {
    constexpr s16 RESTS = 60, IS_TRANSLUCENT = RESTS + 1 + FADES_FOR, IS_DARK = IS_TRANSLUCENT + 16,
                  LAST = IS_TRANSLUCENT + 33;
    if (diver.timer <= RESTS) {
        stepClips(diver);
    }
    switch (diver.timer) {
    case RESTS + 1:
        worldCoordSetActorColorMode(enemy, ACTOR_COLOR_DYING);
        break;
    case IS_TRANSLUCENT:
        diver.look = TMD_SEMI_TRANSPARENT;
        break;
    case IS_DARK:
        worldCoordSetActorColorMode(enemy, ACTOR_COLOR_BLACK);
        break;
    case LAST:
        _vanish(task, diver, TMD_HIDDEN);
        break;
    }
}

} // namespace

void dieInWater(Enemy* enemy, Task* task, Work& diver) {
    constexpr s32 COMES_UP_FROM = 800;
    constexpr s8 FAST = 48;
    const bool isWounded = diver.floatDepth != 0;
    if (diver.step == DRIFT_BEGINS) {
        if (rootOf(task).coord.t[1] - diver.waterY < COMES_UP_FROM) {
            diver.goalY = diver.waterY;
        }
        _fall(enemy, task, diver);
        if (diver.reaction != BLAST && !isWounded) {
            sound(enemy, task, SOUND_HURT);
            diver.play(CLIP_AFLOAT, 4, FAST);
        }
        return;
    }
    diver.timer++;
    if (diver.reaction == BLAST) {
        _burst(task, diver);
    } else if (diver.step == DRIFT_TURNS_OVER) {
        stepClips(diver);
        if (isWounded || diver.isClipOver()) {
            if (!isWounded) {
                diver.play(CLIP_STUNNED_AFLOAT, 4);
            }
            diver.timer = 0;
            diver.step = DRIFT_RESTS;
        }
    } else {
        _fade(enemy, task, diver);
    }
}

} // namespace actor_00400
