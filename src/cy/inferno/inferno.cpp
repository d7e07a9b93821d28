// Inferno: rings of flames stand up around the heroine and burn whatever lives.
#include "cy/shared/power_cast.h"
#include "cy/shared/power_draw.h"
#include "cy/shared/power_effects.h"
#include "gameplay/combat/attachments.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "main/frame/blend_mode.h"
#include "main/memory/mem.h"
#include "main/memory/random.h"
#include "main/models/angles.h"

#include <algorithm>

namespace {

// --- The rings of flames, by how they grow

enum FanKind : s32 {
    FAN_STAYS = 0, // rises, and fades only then
    FAN_FADES = 1,
    FAN_DRIFTS = 2, // away from the heroine
    FAN_CENTRE = 3,
    FAN_SIDE = 4,
    FAN_WIDE = 5,
};
// Added after each draw, so a fan is first seen at its starting size.
struct FanGrowth {
    s16 radius, height, lean; // units a frame
    s16 fade, darkest;        // it ends at that brightness
};
// Indexed by FanKind, so the rows must keep the order of the enum. Each fan starts at brightness
// 128: a fade of 8 gives fifteen drawn frames, a fade of 6 gives twenty-one.
constexpr FanGrowth _gFanGrowth[] = {
    {.radius = 32, .height = 192, .lean = 24, .fade = 4, .darkest = 4},
    {.radius = 32, .height = 192, .lean = 24, .fade = 8, .darkest = 8},
    {.radius = 32, .height = 192, .lean = 24, .fade = 8, .darkest = 8},
    {.radius = 64, .height = 192, .lean = 16, .fade = 6, .darkest = 6},
    {.radius = 64, .height = 64, .lean = 24, .fade = 6, .darkest = 6},
    {.radius = 128, .height = 32, .lean = 32, .fade = 6, .darkest = 6},
};

constexpr s32 INFERNO_FAN_SEGMENT_COUNT = 6;
struct InfernoFan {
    s32 radius, height, lean, brightness;
    // A row for each of the two bands, so that their flames don't flicker in step.
    s16 phases[2][INFERNO_FAN_SEGMENT_COUNT];
};

void _drawFan(const InfernoFan& fan, const GfxCoord* frame, s32 clock) {
    // Two bands share the radius and the lean. The inner one rises with the fan from 2048 upwards,
    // while the outer one starts 256 further out and stays 1536 high.
    const RingBand bands[2] = {
        {.bright = {fan.radius + 256, 0},
         .faint = {fan.radius + fan.lean + 768, -(fan.height + 2048)},
         .segments = INFERNO_FAN_SEGMENT_COUNT},
        {.bright = {fan.radius + 512, 0},
         .faint = {fan.radius + fan.lean + 1280, -1536},
         .segments = INFERNO_FAN_SEGMENT_COUNT},
    };
    const u8 level = static_cast<u8>(fan.brightness);
    const u8 rgb[3] = {level, level, level};
    for (s32 i = 0; i < 2; i++) {
        drawRingBand(frame, bands[i], fan.phases[i], clock, EFFECT_PALETTE_JET, rgb);
    }
}

// --- The cast. Its `scale` is the brightness of its flash.

enum InfernoState : s32 {
    INFERNO_STARTS = 0,
    // The values 1 to 3 must equal the cast levels, because infernoCastTask stores the level
    // directly as the state.
    INFERNO_LEVEL_1 = 1,
    INFERNO_LEVEL_2 = 2,
    INFERNO_LEVEL_3 = 3,
    INFERNO_SECOND_RING = 4,
    INFERNO_LAST_RING = 5,
    INFERNO_FADES = 6,
};
constexpr s16 BRIGHTEST = 255;

void _flash(const EffectWork& cast) {
    const u8 rgb[3] = {static_cast<u8>(cast.scale), static_cast<u8>(cast.scale / 2),
                       static_cast<u8>(cast.scale / 4)};
    effectDrawScreenTint(rgb, BLEND_ADD);
}

void _standUp(const Task* task, FanKind kind) {
    effectSpawn(EffectRow::infernoFlameFanTask, effectCoordOf(task), kind, nullptr);
}

void _standAround(const Task* task, FanKind kind, s32 count, s32 firstAngle, s32 distance) {
    for (s32 i = 0; i < count; i++) {
        // With six fans the step is 4096 / 6 = 682. Callers pass half a step as the first angle to
        // set a ring between the places of one that starts at 0: 341 for six, 512 for four.
        const SVECTOR place = pointOnFloorRing(distance, firstAngle + FULL_TURN / count * i);
        effectSpawn(EffectRow::infernoFlameFanTask, effectCoordOf(task), kind, &place);
    }
}

// The point at which each level reaches its targets: the second frame for levels 1 and 2, frame 24
// for level 3. Setting the state here keeps it from happening twice.
void _strike(Task* task, s32 vibration) {
    requestTargetEffects();
    vibrateForCast(vibration);
    task->state = INFERNO_FADES;
}

void _castBestLevel(Task* task, EffectWork& cast) {
    constexpr s16 SECOND_RING_FRAME = 12, LAST_RING_FRAME = 24, FLASH_STEP = 16;
    switch (task->state) {
    case INFERNO_LEVEL_3:
        _standUp(task, FAN_STAYS);
        vibrateForCast(12);
        task->state = INFERNO_SECOND_RING;
        break;
    case INFERNO_SECOND_RING:
        _flash(cast);
        // The flash dims from 255 to 95 over the ten frames up to age 12. At age 18 it would fall
        // below zero, so the second ring can't come much later than it does.
        cast.scale -= FLASH_STEP;
        if (cast.age == SECOND_RING_FRAME) {
            _standAround(task, FAN_FADES, 6, 341, 1536);
            vibrateForCast(12);
            task->state = INFERNO_LAST_RING;
        }
        break;
    default:
        _flash(cast);
        // The sum is an int, hence the explicit s16. The cap is needed: twelve steps up from 95
        // would give 287 and wrap in the colour byte.
        cast.scale = std::min<s16>(cast.scale + FLASH_STEP, BRIGHTEST);
        if (cast.age == LAST_RING_FRAME) {
            _standAround(task, FAN_DRIFTS, 6, 0, 2304);
            // The cast then fades from full brightness, as it does at the other levels.
            cast.scale = BRIGHTEST;
            _strike(task, 24);
        }
    }
}

} // namespace

// The first run sets the flash and the level's state, and the rings stand up from the second run
// on. Levels 1 and 2 strike at once and go straight to the fade; level 3 passes through two more
// states timed by age. The fans are separate tasks and don't depend on this one once spawned.
void infernoCastTask(Task* task) {
    constexpr s16 FADE_STEP = 8;
    if (endCutOffPower(task)) {
        return;
    }
    EffectWork& cast = *effectWorkOf(task);
    cast.age++;
    effectRecompose(effectCoordOf(task));
    switch (task->state) {
    case INFERNO_STARTS:
        cast.scale = BRIGHTEST;
        task->state = attachmentCastLevel();
        startCastSound(1, effectCoordOf(task));
        break;
    case INFERNO_LEVEL_1:
        _standUp(task, FAN_CENTRE);
        _standUp(task, FAN_WIDE);
        _strike(task, 16);
        break;
    case INFERNO_LEVEL_2:
        _flash(cast);
        _standUp(task, FAN_CENTRE);
        _standAround(task, FAN_SIDE, 4, 512, 1536);
        _strike(task, 20);
        break;
    case INFERNO_FADES:
        _flash(cast);
        cast.scale -= FADE_STEP;
        // From 255 in steps of 8 the flash is drawn 31 times, then 7 is left and the cast ends.
        if (cast.scale <= FADE_STEP) {
            effectKillTask(&cast, task);
        }
        break;
    default:
        _castBestLevel(task, cast);
    }
}

/// The argument is a FanKind.
void infernoFlameFanTask(Task* task) {
    constexpr s32 BRIGHTNESS = 128, HIGHEST = 3072, DRIFT = 32;
    if (endCutOffPower(task)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    const s32 kind = task->spawnArg1.value;
    const FanGrowth& growth = _gFanGrowth[kind];
    auto* fan = static_cast<InfernoFan*>(task->work);
    // A missing block marks the first run, so the setup below happens once. memCalloc clears it,
    // so height, radius and lean start at 0.
    if (!fan) {
        fan = static_cast<InfernoFan*>(memCalloc(sizeof(InfernoFan), false));
        if (!fan) {
            return; // try again in the next frame
        }
        task->work = fan;
        fan->brightness = BRIGHTNESS;
        for (auto& band : fan->phases) {
            for (s16& phase : band) {
                phase = static_cast<s16>(randomNext() & 0xFF);
            }
        }
        if (kind == FAN_DRIFTS) {
            // A thirty-second of its offset in each frame: a fan 2304 units away moves 72 a frame,
            // and in the direction in which it stands.
            const SVECTOR outwards = {static_cast<s16>(work.pos.vx / DRIFT), 0,
                                      static_cast<s16>(work.pos.vz / DRIFT), 0};
            work.move = effectTurned(frame, outwards);
        }
    }
    effectMoveBy(frame, work.move);
    _drawFan(*fan, frame, work.age++);
    // Taken before the height changes, so a FAN_STAYS either rises or fades in a given frame. It
    // rises for 16 frames to 3072, then fades for 31, while the other kinds do both at once.
    const bool isGrown = fan->height >= HIGHEST;
    fan->height += kind == FAN_STAYS && isGrown ? 0 : growth.height;
    fan->brightness -= kind == FAN_STAYS && !isGrown ? 0 : growth.fade;
    fan->radius += growth.radius;
    fan->lean += growth.lean;
    if (fan->brightness <= growth.darkest) {
        effectKillTask(&work, task);
    }
}
