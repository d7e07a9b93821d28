// What the heroine's state does to the picture: tints, the dark, the berserker's glow. Her shadow, too.
#include "gameplay/collision/collision.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/room_effect.h"
#include "gameplay/heroine/player_status.h"
#include "main/frame/screen_overlay.h"
#include "main/memory/random.h"
#include "main/models/tmd.h"
#include "main/tasks/task.h"
#include "vantic/libgte.h"

#include <bit>

namespace {

// The tasks here turn the heroine's state into drawing: a short tint, a lasting dark, a berserker
// glow and a ground shadow. The roomEffectStart functions spawn the first three, while flags and a
// mask in gRoomEffectState record what is running and tell an outdated task to end.
// effectFollowPlayer gives the glow and the shadow their place on her model, and has to be called
// in each frame before that place is used.
struct StatusTint {
    u8 blend, r, g, b; // intensities up to 15
};
// By the status's bit.
constexpr StatusTint gEffectStatusScreenTints[8] = {
    {2, 12, 12, 12},                // darkness
    {1, 3, 3, 12},                  // paralysis
    {2, 3, 12, 3},                  // poison
    {2, 3, 6, 12},   {2, 12, 6, 3}, // silence
    {1, 12, 6, 3},   {2, 3, 3, 12}, // confusion
    {1, 12, 3, 6},                  // berserker
};
// From 0, the phase runs 384, 768, 1152, 1536, 1920 and ends there, short of 2048, beyond which
// the sine would turn negative.
constexpr s16 TINT_PHASE_STEP = 384;
constexpr s16 TINT_LAST_PHASE = 1792;

enum DarknessState : s32 {
    EFFECT_DARKNESS_STATE_START = 0,
    EFFECT_DARKNESS_STATE_FADE_IN = 1,
    EFFECT_DARKNESS_STATE_FLICKER = 2,
    EFFECT_DARKNESS_STATE_FADE_OUT = 3,
};
constexpr s16 DARKNESS_LEVEL = 16;
constexpr s16 DARKNESS_STEP = 8;

constexpr s32 PLAYER_PART_SHADOW = 1;
constexpr s32 PLAYER_PART_GLOW = 8;
constexpr s32 EFFECT_PLAYER_GROUND_SHADOW_HALF_SIZE = 448;

constexpr u8 BERSERKER_RGB[3] = {0xC0, 0x30, 0x60};

/// False when the dark is over and the picture is as bright as before.
bool _stepDarkness(Task* task, EffectWork& work) {
    s16 &level = work.scale, &target = work.angle, &changes = work.period;
    const bool isDark = gPlayerStatus.statusFlags & PLAYER_STATUS_DARKNESS;
    if (task->state == EFFECT_DARKNESS_STATE_FADE_OUT) {
        // If darkness returns during the fade-out, the cycle starts over from the present level,
        // without a jump in the picture.
        if (isDark) {
            task->state = EFFECT_DARKNESS_STATE_START;
        } else if (level <= DARKNESS_STEP) {
            return false;
        } else {
            level -= DARKNESS_STEP;
        }
        return true;
    }

    if (task->state == EFFECT_DARKNESS_STATE_START) {
        // The flag marks the dim as running: roomEffectStartDarknessDim spawns no other while it
        // is set, and the task clears it just before it ends.
        gRoomEffectState->screenFxFlags |= ROOM_EFFECT_SCREEN_FADE_QUAD;
        target = DARKNESS_LEVEL;
        task->state = EFFECT_DARKNESS_STATE_FADE_IN;
    }
    if (task->state == EFFECT_DARKNESS_STATE_FADE_IN) {
        if (level < target) {
            level += DARKNESS_STEP;
        } else {
            task->state = EFFECT_DARKNESS_STATE_FLICKER;
        }
    } else if (level == target) {
        // Level can meet target exactly because both keep to multiples of 8, the step. An odd
        // count then aims at 32 or 48, an even one at 16, so the dark deepens and eases by turns.
        changes++;
        const s32 deeper = randomNext() & 1;
        target = static_cast<s16>(DARKNESS_LEVEL + ((changes & 1) << (4 + deeper)));
    } else {
        level += level < target ? DARKNESS_STEP : -DARKNESS_STEP;
    }
    if (!isDark) {
        task->state = EFFECT_DARKNESS_STATE_FADE_OUT;
    }
    return true;
}

} // namespace

const TmdObject* effectFollowPlayer(const Task* effect, s32 part) {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    const bool isThere = player && player->bodyKind == TASK_BODY_MODEL && part < player->extra.tmd->partCount;
    GfxCoord* const parent = isThere ? &player->extra.tmd->coords[part] : &gGfxViewCoord;
    GfxCoord* const frame = effectCoordOf(effect);
    // Only a change of parent resets the frame, so an offset that an effect has written into it
    // survives from frame to frame.
    if (frame->parent != parent) {
        frame->parent = parent;
        frame->coord = IDENTITY;
    }
    frame->composeStamp = 0;
    actorRenderComposeCoord(frame);
    return isThere ? player->extra.tmd : nullptr;
}

void roomEffectStartDarknessDim() {
    if (!(gRoomEffectState->screenFxFlags & ROOM_EFFECT_SCREEN_FADE_QUAD)) {
        effectSpawn(EFFECT_DARKNESS_SCREEN_DIM | EFFECT_WITHOUT_LIMIT, nullptr, 0, nullptr);
    }
}

void roomEffectStartStatusTint(s32 statusMask) {
    const s16 mask = statusMask & 0xFF;
    // A tint already running with another mask finds that this no longer matches its argument and
    // ends itself. A mask of 0 ends it in the same way and draws nothing of its own.
    gRoomEffectState->cyFadeMask = mask;
    effectSpawn(EFFECT_STATUS_AILMENT_SCREEN_TINT | EFFECT_WITHOUT_LIMIT, nullptr, mask, nullptr);
}

void roomEffectStartBerserkerGlow() {
    if (!(gRoomEffectState->screenFxFlags & ROOM_EFFECT_SCREEN_BURST_GUARD)) {
        gRoomEffectState->cyFxFlags &= ~ROOM_EFFECT_CY_STATUS_BURST;
        effectSpawn(EFFECT_BERSERKER_SHOT_GLOW | EFFECT_WITHOUT_LIMIT, nullptr, 0, nullptr);
    }
}

void _effectStatusScreenTintTaskF(Task* task) {
    EffectWork& work = *effectWorkOf(task);
    const u32 mask = task->spawnArg1.unsignedValue;
    if (gRoomEffectState->cyFadeMask != task->spawnArg1.value) {
        effectKillTask(&work, task);
        return;
    }
    work.scale += TINT_PHASE_STEP;
    // At its peak the sine is 4096, which gives 128; the strongest intensity, 15, then yields 128
    // * 15 / 8 = 240, which still fits a byte.
    work.angle = static_cast<s16>(rsin(work.scale) >> 5);
    if (mask) {
        // The highest bit wins: mask 5 has a width of 3 and picks entry 2, poison. Mask 0 is kept
        // out because it would wrap round to entry 7.
        const StatusTint& tint = gEffectStatusScreenTints[(std::bit_width(mask) - 1) & 7];
        const auto shade = [&](u8 intensity) { return static_cast<u8>(work.angle * intensity / 8); };
        const u8 rgb[3] = {shade(tint.r), shade(tint.g), shade(tint.b)};
        effectDrawScreenTint(rgb, tint.blend);
    }
    if (work.scale >= TINT_LAST_PHASE) {
        effectKillTask(&work, task);
    }
}

void _effectDarknessScreenDimTaskE8(Task* task) {
    EffectWork& work = *effectWorkOf(task);
    if (!_stepDarkness(task, work)) {
        gRoomEffectState->screenFxFlags &= ~ROOM_EFFECT_SCREEN_FADE_QUAD;
        effectKillTask(&work, task);
        return;
    }
    const u8 level = static_cast<u8>(work.scale);
    const u8 grey[3] = {level, level, level};
    effectDrawScreenTint(grey, BLEND_SUBTRACT);
}

void effectControlTask0E(Task* task) {
    EffectWork& work = *effectWorkOf(task);
    RoomEffectState& room = *gRoomEffectState;
    // Cancelling is tested first, since a cancelled effect isn't running either, and the pause
    // test below would keep it alive.
    if (room.effectControl >= ROOM_EFFECT_CONTROL_CANCEL_MIN) {
        effectKillTask(&work, task);
        return;
    }
    if (room.effectControl != ROOM_EFFECT_CONTROL_RUNNING) {
        return;
    }
    work.age++;
    if (task->state == 0) {
        room.cyFxFlags |= ROOM_EFFECT_CY_STATUS_BURST;
        task->state = 1;
    }
    effectFollowPlayer(task, PLAYER_PART_GLOW);
    if (room.burstRequest) {
        const GfxCoord* const frame = effectCoordOf(task);
        effectDrawRadialTriangles(frame, 512, 4, BERSERKER_RGB);
        effectDrawGouraudDisc(frame, 384, BERSERKER_RGB);
        effectDrawGouraudDisc(frame, 768, BERSERKER_RGB);
        // Clearing the request makes it last a single frame; without a new one, the task goes on
        // but draws nothing.
        room.burstRequest = 0;
    }
    if (!playerIsBerserk() || !(room.cyFxFlags & ROOM_EFFECT_CY_STATUS_BURST) ||
        room.battleState != ROOM_EFFECT_BATTLE_ENGAGED) {
        room.screenFxFlags &= ~ROOM_EFFECT_SCREEN_BURST_GUARD;
        effectKillTask(&work, task);
    }
}

void effectSpriteTask53(Task* task) {
    const TmdObject* const player = effectFollowPlayer(task, PLAYER_PART_SHADOW);
    const s16 shade = gRoomEffectState->groundShadowShade;
    // The first turn only attaches the frame; drawing starts with the next. There is no shadow
    // without a visible model, with a negative shade, or where no ground is found for the point.
    if (task->state == 0) {
        task->state = 1;
    } else if (player && !(player->flags & TMD_HIDDEN) && shade >= 0) {
        const s32* const at = effectCoordOf(task)->workm.t;
        VECTOR3 point = {at[0], at[1], at[2]};
        if (worldCollisionProjectGroundPoint(&point, &point)) {
            effectDrawGroundShadow(&point, EFFECT_PLAYER_GROUND_SHADOW_HALF_SIZE, shade);
        }
    }
}
