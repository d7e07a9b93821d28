// The light that grows at the hypervelocity's muzzle. It lives as long as the weapon is held.
#include "cy/shared/power_cast.h"
#include "cy/shared/power_effects.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/weapon_effect.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/memory/random.h"
#include "main/models/coord_math.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "weapons/hypervelocity/hypervelocity.h"
#include "weapons/shared/weapon_glow.h"

#include <algorithm>

namespace {

// Takes the light at the muzzle through growth, discharge and afterglow, then waits for the next
// charge. The attack and this task share one number, the task's first spawn argument: it brings
// the request to start, a negative value cancels, and during the discharge it is the countdown to
// the round. The main task raises the age and puts the effect's coord at the muzzle before the
// state's function draws there. A missing weapon or a cancelling room sends it back to idle.
enum ChargeState : s32 { CHARGE_IDLE, CHARGE_GROWS, CHARGE_DISCHARGES, CHARGE_GLOWS_AFTER };

constexpr SVECTOR MUZZLE = {0, 576, 128, 0}; // of the weapon
// Age is 0 in the frame that takes the start request. Growth ends at age 65, the discharge fills
// ages 66 to 89, and the round goes at 89, which is the 90th frame. The afterglow has ages 90 to
// 111.
constexpr s16 HYPERVELOCITY_CHARGE_EFFECT_TIMEOUT_FRAMES = 65;
constexpr s32 HYPERVELOCITY_CHARGE_EFFECT_DISCHARGE_FRAMES = 24;
constexpr s16 HYPERVELOCITY_CHARGE_EFFECT_RETIRE_AGE = 111;

constexpr s32 HYPERVELOCITY_CHARGE_EFFECT_PARTICLE_SIZE = 384,
              HYPERVELOCITY_CHARGE_EFFECT_DUST_ARGUMENT = 8960;
constexpr s16 CHARGE_DRIFT = -32, DISCHARGE_DRIFT = -64; // of the particles, down the barrel

constexpr s16 BRIGHTNESS_MAX = 255;
constexpr s16 HYPERVELOCITY_CHARGE_EFFECT_RADIUS_START = 64, HYPERVELOCITY_CHARGE_EFFECT_RADIUS_STEP = 8,
              HYPERVELOCITY_CHARGE_EFFECT_RADIUS_MAX = 512;
constexpr s16 HYPERVELOCITY_CHARGE_EFFECT_ARC_START_BRIGHTNESS = 129;
constexpr s32 HYPERVELOCITY_CHARGE_EFFECT_ARC_COUNTDOWN_SCALE = 128,
              HYPERVELOCITY_CHARGE_EFFECT_ARC_RADIUS = 96;
constexpr s16 HYPERVELOCITY_CHARGE_EFFECT_FADE_STEP = 32;

constexpr s32 CHARGE_LIGHT = 1; // its transient light
constexpr s16 HYPERVELOCITY_CHARGE_EFFECT_CHARGING_BLUE_MIN = 1024,
              HYPERVELOCITY_CHARGE_EFFECT_DISCHARGING_BLUE_MIN = 2048;

// Keeps the light blue at each brightness by halving red and green: 255 gives 127, 127, 255.
struct ChargeColor {
    u8 rgb[3];
    explicit ChargeColor(s32 brightness)
        : rgb{static_cast<u8>(brightness / 2), static_cast<u8>(brightness / 2), static_cast<u8>(brightness)} {
    }
};

// The drift follows the age in a sawtooth of 16 frames: with DISCHARGE_DRIFT it runs from 0 to
// -960, then starts over.
void _emit(EffectWork& work, s32 effect, s16 drift) {
    work.move = {0, static_cast<s16>(drift * (work.age & 15)), 0, 0};
    effectSpawn(effect, effectCoordOf(work.task), HYPERVELOCITY_CHARGE_EFFECT_PARTICLE_SIZE, &work.move);
}

// EffectWork: `scale` and `angle` are the glow's brightness and radius, `period` is the brightness of the
// band that closes in on it, and `step` how fast both grow.
void _drawGlow(const EffectWork& work, const GfxCoord* muzzle) {
    const ChargeColor color(work.scale);
    effectDrawHalo(muzzle, work.angle, color.rgb);
}

// Wipes the request along with the state, so the negative value that led here doesn't stay behind.
void _rest(Task* task, s32& request) {
    request = HYPERVELOCITY_CHARGE_REQUEST_NONE;
    task->state = CHARGE_IDLE;
}

void _grow(Task* task, EffectWork& work, const GfxCoord* muzzle, s32& request) {
    if (work.age & 1) {
        _emit(work, EFFECT_SPARK_FADE, CHARGE_DRIFT);
    }
    flickerBlue(muzzle, {CHARGE_LIGHT, HYPERVELOCITY_CHARGE_EFFECT_CHARGING_BLUE_MIN, 256, 4096});
    if (request < 0) {
        _rest(task, request);
    } else if (work.age >= HYPERVELOCITY_CHARGE_EFFECT_TIMEOUT_FRAMES) {
        // From here on the argument holds the frames left until the round, in place of the start
        // request.
        request = HYPERVELOCITY_CHARGE_EFFECT_DISCHARGE_FRAMES;
        work.scale = work.period = 0;
        work.angle = HYPERVELOCITY_CHARGE_EFFECT_RADIUS_START;
        // Whole division gives 10, so 24 frames bring the brightness to 240, short of its cap. The
        // radius goes from 64 to 256 in the same time.
        work.step = 256 / HYPERVELOCITY_CHARGE_EFFECT_DISCHARGE_FRAMES;
        task->state = CHARGE_DISCHARGES;
    }
}

void _discharge(Task* task, EffectWork& work, GfxCoord* muzzle, s32& request) {
    _emit(work, EFFECT_FLASH_BURST, DISCHARGE_DRIFT);
    flickerBlue(muzzle, {CHARGE_LIGHT, HYPERVELOCITY_CHARGE_EFFECT_DISCHARGING_BLUE_MIN, 1024, 16384});
    work.scale = std::min<s16>(work.scale + work.step, BRIGHTNESS_MAX);
    work.angle = std::min<s16>(work.angle + HYPERVELOCITY_CHARGE_EFFECT_RADIUS_STEP,
                               HYPERVELOCITY_CHARGE_EFFECT_RADIUS_MAX);
    _drawGlow(work, muzzle);
    // First true in the 13th frame, when the brightness is 130 and 12 frames are left. The band
    // then closes in from 12 * 128 = 1536 to 128 in the last frame.
    if (work.scale >= HYPERVELOCITY_CHARGE_EFFECT_ARC_START_BRIGHTNESS) {
        // A band still at 0 marks its first frame. It gains 20 right after, so the sound starts
        // once in a discharge.
        if (work.period == 0) {
            worldCoordPlaySound(muzzle, hypervelocitySound(HYPERVELOCITY_SOUND_DISCHARGE));
        }
        work.period = std::min<s16>(work.period + 2 * work.step, BRIGHTNESS_MAX);
        effectDrawOuterGlowBand(muzzle, request * HYPERVELOCITY_CHARGE_EFFECT_ARC_COUNTDOWN_SCALE,
                                HYPERVELOCITY_CHARGE_EFFECT_ARC_RADIUS, ChargeColor(work.period).rgb);
    }
    // The cancel is looked at before the countdown is lowered, so one that arrives in the last
    // frame still holds the round back.
    if (request < 0) {
        sndEvtRequestScriptStop(hypervelocitySound(HYPERVELOCITY_SOUND_DISCHARGE), 0);
        _rest(task, request);
    } else if (--request == 0) {
        task->state = CHARGE_GLOWS_AFTER;
        work.scale = BRIGHTNESS_MAX;
        spawnWithPower(task, EffectRow::hypervelocityRoundTask, 0);
    }
}

// The request comes by value: a new start asked for during the afterglow stays in the argument,
// and the idle state takes it up afterwards.
void _glowAfter(Task* task, EffectWork& work, const GfxCoord* muzzle, const Task* player, s32 request) {
    _emit(work, EFFECT_SPARK_FADE, DISCHARGE_DRIFT);
    if (work.angle > 0) {
        _drawGlow(work, muzzle);
        effectDrawScreenTint(ChargeColor(work.scale).rgb, 1);
        work.scale = std::max<s16>(work.scale - HYPERVELOCITY_CHARGE_EFFECT_FADE_STEP, 0);
        // Radius and brightness run out together: 256 and 255 in the first frame, 32 and 31 in the
        // eighth. Sparks and dust go on until the age limit.
        work.angle -= HYPERVELOCITY_CHARGE_EFFECT_FADE_STEP;
    }
    const s32 foot = randomNext() & 1 ? 18 : 15;
    // A model with fewer parts has no coord at this index, so its dust is left out.
    if (foot < player->extra.tmd->partCount) {
        effectSpawn(EFFECT_DUST_PUFF, &player->extra.tmd->coords[foot],
                    HYPERVELOCITY_CHARGE_EFFECT_DUST_ARGUMENT, nullptr);
    }
    if (work.age >= HYPERVELOCITY_CHARGE_EFFECT_RETIRE_AGE || request < 0) {
        task->state = CHARGE_IDLE;
    }
}

} // namespace

void hypervelocityChargeEffectTask(Task* task) {
    const s16 control = gRoomEffectState->effectControl;
    Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    // Null stands for no player, a player without work or an empty slot. Past the checks below the
    // player therefore exists too, which _glowAfter relies on.
    Task* const weapon = player && player->work ? gameActorOf(player)->equipmentTasks[1] : nullptr;
    if (control >= ROOM_EFFECT_CONTROL_CANCEL_MIN || !weapon) {
        task->state = CHARGE_IDLE;
    }
    // A control value that neither runs nor cancels leaves state and age as they are, so the
    // charge goes on from the same frame later.
    if (control != ROOM_EFFECT_CONTROL_RUNNING || !weapon) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    s32& request = task->spawnArg1.value;
    work.age++;
    if (task->state == CHARGE_IDLE) {
        if (request == HYPERVELOCITY_CHARGE_REQUEST_START) {
            task->state = CHARGE_GROWS;
            work.age = 0;
        }
        return;
    }
    // In the room, not on the weapon: the menu may end that one first.
    GfxCoord* const muzzle = effectCoordOf(task);
    actorRenderPlaceCoordOffset(&playerActorRoot(weapon), muzzle, &MUZZLE);
    switch (task->state) {
    case CHARGE_GROWS:
        _grow(task, work, muzzle, request);
        break;
    case CHARGE_DISCHARGES:
        _discharge(task, work, muzzle, request);
        break;
    case CHARGE_GLOWS_AFTER:
        _glowAfter(task, work, muzzle, player, request);
        break;
    }
}
