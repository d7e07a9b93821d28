// Light that swells on a creature: the flash of a golem's scream, a halo, and the disc of one who charges a
// fireball. Each effect's `scale` is its brightness and `angle` its radius.
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "main/memory/random.h"
#include "main/models/coord_math.h"
#include "main/models/tmd.h"
#include "main/tasks/task.h"
#include "rooms/kit/lights/effect_shade.h"
#include "rooms/kit/lights/room_effects.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <iterator>

namespace {

/// Any other state ends the effect: its creature was interrupted.
enum FlashState : s32 { FLASH_START, FLASH_SWELLS, FLASH_FADES };

// 255 and not 256, which would wrap to black in a channel that is not halved. From there a fade
// draws 15 times, at 255 down to 31, and ends on finding 15.
constexpr s16 FULL_BRIGHTNESS = 255, FADE_STEP = 16;

/// In so many frames it reaches its full brightness.
s16 _swellStep(s32 frames) {
    // 30 frames give steps of 8, which add up to 240. A count of 0 or less is taken as 1.
    return static_cast<s16>(256 / std::max(frames, 1));
}

/// A ring that closes in on the disc as that grows.
void _drawClosingRing(const GfxCoord* frame, s32 radius, const EffectColor& color) {
    // At radius 128 the ring stands at 512, at 256 it meets the disc's edge, and at 384, the most
    // a flash can swell to, it has closed to 0.
    constexpr s32 FARTHEST = 768, WIDTH = 128;
    effectDrawOuterGlowBand(frame, FARTHEST - 2 * radius, WIDTH, color.rgb);
}

/// A disc with rays; ends the effect when it is dark.
void _fade(Task* task, const EffectShade& shade, s32 raysPerRadius, s16 growth) {
    EffectWork& work = *effectWorkOf(task);
    if (work.scale <= FADE_STEP) {
        effectKillTask(&work, task);
        return;
    }
    EffectPoint centre;
    if (effectProject(effectCoordOf(task), &centre)) {
        glowAddRays(centre, raysPerRadius * work.angle, EffectColor(shade, work.scale).rgb);
    }
    // Stepped even when the centre could not be projected, so that the effect ends out of sight
    // too.
    work.scale -= FADE_STEP;
    work.angle += growth;
}

} // namespace

/// The argument tells how many frames it swells.
void roomVisualEffectsFlashTask(Task* task) {
    constexpr s16 SMALLEST = 128;
    constexpr u8 SCREEN_TINT[3] = {255, 63, 127};
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    effectRecompose(frame);
    work.age++;
    if (task->state == FLASH_START) {
        // This turn sets up and draws nothing. The brightness is not set here, so the swell adds
        // to what the spawn left in it.
        work.angle = SMALLEST;
        work.step = _swellStep(task->spawnArg1.value);
        task->state = FLASH_SWELLS;
    } else if (task->state == FLASH_SWELLS) {
        work.scale += work.step;
        work.angle += work.step;
        const EffectColor color(SHADE_ROSE, work.scale), half = color.halved();
        effectDrawGouraudDisc(frame, work.angle, color.rgb);
        // At brightness 128 the inner disc is 128, 32, 64 and this wider one 64, 16, 32.
        effectDrawGouraudDisc(frame, 2 * work.angle, half.rgb);
        _drawClosingRing(frame, work.angle, half);
        if (--task->spawnArg1.value <= 0) {
            // Rounding may have left the brightness short, as 240 after 30 frames, so the fade is
            // given the same start each time.
            work.scale = FULL_BRIGHTNESS;
            task->state = FLASH_FADES;
            effectDrawScreenTint(SCREEN_TINT, BLEND_ADD);
        }
    } else if (task->state == FLASH_FADES) {
        _fade(task, SHADE_ROSE, 3, -8);
    } else {
        effectKillTask(&work, task);
    }
}

/// The argument's low half tells how many frames it swells, its high half the shade.
void roomVisualEffectsHaloTask(Task* task) {
    constexpr EffectShade SHADES[] = {SHADE_ORANGE, SHADE_BLUE, SHADE_ROSE};
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    effectRecompose(frame);
    work.age++;
    if (task->state == FLASH_START) {
        const TaskArgHalves argument = task->spawnArg1.halves;
        effectStayWithParent(task, false);
        // The clamp keeps the index inside SHADES: -1 becomes orange, 7 becomes rose.
        work.index = static_cast<s16>(std::clamp<s32>(argument.high, 0, std::size(SHADES) - 1));
        // Counted down here because the argument also carries the shade; the flash counts down its
        // argument itself.
        work.period = argument.low;
        work.step = _swellStep(argument.low);
        task->state = FLASH_SWELLS;
    } else if (task->state == FLASH_SWELLS) {
        work.scale += work.step;
        work.angle += work.step;
        const EffectColor color(SHADES[work.index], work.scale), half = color.halved();
        effectDrawGouraudDisc(frame, work.angle, color.rgb);
        // Only at odd ages, which makes the outer light flicker.
        if (work.age & 1) {
            effectDrawGouraudDisc(frame, work.angle + 256, half.rgb);
        }
        _drawClosingRing(frame, work.angle, half);
        if (--work.period <= 0) {
            work.scale = FULL_BRIGHTNESS;
            task->state = FLASH_FADES;
        }
    } else if (task->state == FLASH_FADES) {
        _fade(task, SHADES[work.index], 4, 8);
    } else {
        effectKillTask(&work, task);
    }
}

// --- The charge of a fireball

namespace {

// Picked by the argument's lowest bit. At brightness 192 the first is 96, 192, 192 and the second
// 192, 96, 192.
constexpr EffectShade _gGlowDiscShades[] = {{1, 0, 0}, {0, 1, 0}};

/// From any part of the heroine's upper body.
void _drawSparkOut(Task* disc) {
    constexpr s32 FIRST_PART = 3, PARTS = 16;
    // The mask works because PARTS is a power of two; it gives parts 3 to 18. When the model has
    // no such part, there is no spark this time.
    const s32 part = FIRST_PART + (randomNext() & (PARTS - 1));
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (!player || player->bodyKind != TASK_BODY_MODEL || part >= player->extra.tmd->partCount) {
        return;
    }
    const EffectWork* const spark =
        effectSpawn(gRoomEffectFlyingSparkId, &player->extra.tmd->coords[part], effectCoordOf(disc), nullptr);
    if (spark) {
        taskReparent(disc, spark->task);
    }
}

// From 0 the brightness takes 24 frames to 192 and the radius 32 frames to 512. Both then hold, as
// the steps divide the limits evenly.
void _chargeGlowDisc(Task* task, const EffectShade& shade) {
    constexpr s16 BRIGHTEST = 192, LARGEST = 512;
    EffectWork& work = *effectWorkOf(task);
    const GfxCoord* const frame = effectCoordOf(task);
    work.scale += work.scale < BRIGHTEST ? 8 : 0;
    work.angle += work.angle < LARGEST ? 16 : 0;
    const EffectColor color(shade, work.scale);
    effectDrawGouraudDisc(frame, work.angle, color.rgb);
    if (task->state == ROOM_VISUAL_EFFECTS_GLOW_DISC_FLICKER && work.age & 1) {
        effectDrawGouraudDisc(frame, work.angle + 256, color.halved().rgb);
    }
}

/// The disc stays and shrinks, while a ring opens one step ahead of it.
void _releaseGlowDisc(Task* task, const EffectShade& shade) {
    constexpr SVECTOR AHEAD = {0, -256, 256, 0};
    EffectWork& work = *effectWorkOf(task);
    const GfxCoord* const frame = effectCoordOf(task);
    effectDrawGouraudDisc(frame, work.angle, EffectColor(shade, work.scale).rgb);
    // A period of 0 marks the first frame of the release. The offset is turned with the frame once
    // and kept, so the ring does not swing round when the frame turns afterwards.
    if (work.period == 0) {
        MATRIX turn;
        SVECTOR place;
        gfxComposeNodeWorldTransform(frame, &turn, &place);
        ApplyMatrixSV(&turn, &AHEAD, &work.move);
    }
    work.period += 8;
    SVECTOR inView;
    // The camera may turn, so the kept offset is turned into the view anew each frame.
    ApplyMatrixSV(&gGfxViewCoord.workm, &work.move, &inView);
    // A copy, so that the disc's own frame does not move.
    GfxCoord ahead = *frame;
    moveBy(ahead.workm, inView);
    effectDrawOuterGlowBand(&ahead, work.period + 128, 256, EffectColor(SHADE_ORANGE, work.scale).rgb);
    work.angle -= 16;
    // Tested after drawing, unlike in _fade(): from 192 the disc is drawn 12 times, the last at
    // 16.
    if (work.scale <= FADE_STEP) {
        effectKillTask(&work, task);
    } else {
        work.scale -= FADE_STEP;
    }
}

} // namespace

// The disc of a fireball from charge to release. The task leads itself only from ATTACH to GROW;
// the later states are set from outside, and a state not listed ends it.
void roomVisualEffectsGlowDiscTask(Task* task) {
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    const EffectShade& shade = _gGlowDiscShades[task->spawnArg1.value & 1];
    effectRecompose(effectCoordOf(task));
    work.age++;
    switch (task->state) {
    case ROOM_VISUAL_EFFECTS_GLOW_DISC_ATTACH:
        effectStayWithParent(task, false);
        task->state = ROOM_VISUAL_EFFECTS_GLOW_DISC_GROW;
        break;
    case ROOM_VISUAL_EFFECTS_GLOW_DISC_GROW:
        if ((work.age & 3) == 0) {
            _drawSparkOut(task);
        }
        _chargeGlowDisc(task, shade);
        break;
    case ROOM_VISUAL_EFFECTS_GLOW_DISC_FLICKER:
        _chargeGlowDisc(task, shade);
        break;
    case ROOM_VISUAL_EFFECTS_GLOW_DISC_RELEASE:
        _releaseGlowDisc(task, shade);
        break;
    default:
        effectKillTask(&work, task);
        break;
    }
}
