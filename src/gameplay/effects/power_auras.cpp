// What surrounds the heroine as long as a power lasts: energyshot and antibody.
#include "gameplay/combat/attachment_state.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/effects/room_effect.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/light/lights.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr s32 EFFECT_ENERGY_SHOT_PARENT_PART = 8, EFFECT_ANTIBODY_PARENT_PART = 1;
constexpr s32 FEET[] = {15, 18};
constexpr s32 FIRST_BODY_PART = 3;

/// Null while she isn't in the room, or isn't shown.
TmdObject* _shownPlayer() {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    // The body kind is tested before the model pointer is read from the task's extra data.
    TmdObject* const model = player && player->bodyKind == TASK_BODY_MODEL ? player->extra.tmd : nullptr;
    return model && !(model->flags & TMD_HIDDEN) ? model : nullptr;
}

void _spawnOnPart(s32 effectId, s32 part, s32 argument) {
    // The model is looked up anew at each spawn, and the part is checked against its count, since
    // the random part chosen for a flash may lie beyond it.
    if (TmdObject* const player = _shownPlayer(); player && part < player->partCount) {
        effectSpawn(effectId, &player->coords[part], argument, nullptr);
    }
}

void _flashOnBody(s32 argument) {
    // Parts 3 to 18.
    _spawnOnPart(EFFECT_FLASH_BURST, FIRST_BODY_PART + (randomNext() & 15), argument);
}

s16 _powerLevel() {
    // The last decimal digit of the id, but at least 1: 23 gives 3, and 20 gives 1.
    return static_cast<s16>(std::max(gAttachmentState.attachId % 10, 1));
}

/// False in frames in which the aura neither advances nor draws, and after its end.
bool _takesTurn(Task* task) {
    // The order matters: the task takes its turn even while the player isn't shown.
    return effectTakeTurn(task, gRoomEffectState->cyEffectControl) == EFFECT_TURN_MOVES && _shownPlayer();
}

// --- Energyshot

constexpr u8 EFFECT_ENERGY_SHOT_BURST_RED_BLUE = 192, EFFECT_ENERGY_SHOT_BURST_GREEN = 96;
constexpr s32 ENERGY_SPARK_RANDOM_PALETTE = 0x8000;
constexpr s32 EFFECT_ENERGY_SPARK_FRAME_COUNT = 8, EFFECT_ENERGY_SPARK_FRAME_TICKS = 4;

void _drawShotBurst(const EffectWork& work, const GfxCoord* frame) {
    constexpr u8 RGB[3] = {EFFECT_ENERGY_SHOT_BURST_RED_BLUE, EFFECT_ENERGY_SHOT_BURST_GREEN,
                           EFFECT_ENERGY_SHOT_BURST_RED_BLUE};
    // The level widens the burst and adds rays: at level 3 the period is 640 and the index 2, so
    // this passes 768 and 8.
    effectDrawRadialTriangles(frame, work.period + 128, work.index + 6, RGB);
    effectDrawGouraudDisc(frame, work.period, RGB);
    effectDrawGouraudDisc(frame, 2 * work.period, RGB);
}

// --- Antibody

constexpr s16 EFFECT_ANTIBODY_BASE_BRIGHTNESS = 32;
constexpr s32 EFFECT_ANTIBODY_FLICKER_SHIFT = 4;
constexpr s16 EFFECT_ANTIBODY_SUPPRESSED_HIT_BRIGHTNESS = 128;
constexpr s16 EFFECT_ANTIBODY_HIT_PULSE_LIMIT = 160, EFFECT_ANTIBODY_HIT_BRIGHTNESS = 192;
constexpr s32 EFFECT_ANTIBODY_HIT_RAY_RADIUS = 512, EFFECT_ANTIBODY_HIT_RAY_COUNT = 6;
constexpr s32 EFFECT_ANTIBODY_AMBIENT_FLASH_ARGUMENT = 0x10080, EFFECT_ANTIBODY_HIT_FLASH_ARGUMENT = 0x10200;
constexpr s16 EFFECT_ANTIBODY_FADE_STEP = 8;
constexpr s32 SOUND_ANTIBODY_HIT = 14, SOUND_ANTIBODY_HUM = 35;
// A full turn is 4096, so these are about 0, 60 and 120 degrees. Bits 16 and up are zero, which
// gives the bands the first colour of the table below.
constexpr s32 _gHitBandAngles[] = {0, 682, 1364};
constexpr u8 QUIET_STATUS = PLAYER_STATUS_BERSERKER | PLAYER_STATUS_POISON; // they cost HP by themselves

struct Yellow {
    u8 rgb[3];
    // Blue gets half the level, so 192 becomes 192, 192, 96. The aura's highest level is 192 plus
    // 16 of flicker, which still fits a byte.
    explicit constexpr Yellow(s32 level)
        : rgb{static_cast<u8>(level), static_cast<u8>(level), static_cast<u8>(level >> 1)} {}
};

void _answerHit(EffectWork& work, GfxCoord* frame) {
    // Loss of HP under these states only lifts the glow to 128, without rays, bands or sound, and
    // never dims a brighter one.
    if (gPlayerStatus.statusFlags & QUIET_STATUS) {
        work.angle = std::max(work.angle, EFFECT_ANTIBODY_SUPPRESSED_HIT_BRIGHTNESS);
    } else if (work.angle < EFFECT_ANTIBODY_HIT_PULSE_LIMIT) {
        work.angle = EFFECT_ANTIBODY_HIT_BRIGHTNESS;
        effectDrawRadialTriangles(frame, EFFECT_ANTIBODY_HIT_RAY_RADIUS, EFFECT_ANTIBODY_HIT_RAY_COUNT,
                                  Yellow(work.angle).rgb);
        for (const s32 angle : _gHitBandAngles) {
            effectSpawn(EffectRow::effectPolyTaskC1, frame, angle, nullptr);
        }
        worldCoordPlaySound(frame, SOUND_ANTIBODY_HIT);
    }
}

// --- The expanding band

constexpr u16 _gEffectExpandingBandColors[] = {0x886, 0xCC4, 0xC44,
                                               0x44C}; // four bits each: red, green, blue
constexpr s16 EFFECT_COLOR_BAND_INITIAL_BRIGHTNESS = 128, EFFECT_COLOR_BAND_FADE_STEP = 8;
constexpr s16 EFFECT_COLOR_BAND_INITIAL_RADIUS = 256, EFFECT_COLOR_BAND_RADIUS_STEP = 128;
constexpr s32 COLOR_BAND_WIDTH = 256;

} // namespace

void effectEnergyShotAuraTask(Task* task) {
    if (!_takesTurn(task)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    RoomEffectState& room = *gRoomEffectState;
    work.age++;
    if (task->state == 0) {
        task->state = 1;
        // The flag must be set before the end check below, or the aura would end in its first
        // frame. Clearing it elsewhere is a way to stop the aura early.
        room.cyFxFlags |= ROOM_EFFECT_CY_ENERGY_SHOT_AURA;
        work.index = static_cast<s16>(_powerLevel() - 1);
        work.angle = 32;
        // Level 3 gives 384 + 256 = 640 here and 1024 + 512 = 1536 for the sparks' size. Even
        // level 9 makes 3072, which stays within the 12 bits the spark reads and clear of its
        // palette flag.
        work.period = static_cast<s16>(384 + 128 * work.index);
        work.step = static_cast<s16>(1024 + 256 * work.index);
    }
    effectFollowPlayer(task, EFFECT_ENERGY_SHOT_PARENT_PART);
    // A request is used up by one frame of burst. It is handled before the end check, so one that
    // arrives with the aura's last frame is still shown.
    if (room.burstRequest) {
        _drawShotBurst(work, effectCoordOf(task));
        room.burstRequest = 0;
    }
    if (gAttachmentState.energyShotTicks == 0 || !(room.cyFxFlags & ROOM_EFFECT_CY_ENERGY_SHOT_AURA) ||
        room.battleState != ROOM_EFFECT_BATTLE_ENGAGED) {
        effectKillTask(&work, task);
        return;
    }
    // On average one tick in four sends a spark up from one of the feet.
    if ((randomNext() & 3) == 0) {
        _spawnOnPart(EFFECT_RISING_ENERGY_SPARK, FEET[randomNext() & 1],
                     work.step | ENERGY_SPARK_RANDOM_PALETTE);
    }
}

void effectSpriteTaskF4(Task* task) {
    const EffectTurn turn = effectTakeTurn(task, gRoomEffectState->cyEffectControl);
    if (turn == EFFECT_TURN_ENDED || !_shownPlayer()) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    const s32 argument = task->spawnArg1.value;
    if (task->state == 0) {
        task->state = 1;
        // Negative y is up, so a spark rises by 16 to 79 units a tick.
        work.move.vy = static_cast<s16>(-16 - (randomNext() & 63));
        work.scale = randomAngle();
        // The low 12 bits are the size; a spark from a level 3 aura arrives as 0x8600 and keeps
        // 0x600.
        work.angle = argument & 0xFFF;
    }
    if (turn == EFFECT_TURN_MOVES) {
        work.age++;
        effectMoveBy(frame, work.move);
        // Eight cells of four ticks each: the task ends when its age reaches 32, before a ninth
        // could be drawn.
        work.index = static_cast<s16>(work.age / EFFECT_ENERGY_SPARK_FRAME_TICKS);
        if (work.index >= EFFECT_ENERGY_SPARK_FRAME_COUNT) {
            effectKillTask(&work, task);
            return;
        }
    } else {
        effectRecompose(frame);
    }
    // With the flag set, the palette is drawn anew in every frame, so the spark flickers between
    // two. Otherwise it comes from the argument's own bits, already in place above the angle.
    const s32 palette = argument & ENERGY_SPARK_RANDOM_PALETTE ? (randomNext() & 1) << 12 : argument & 0xF000;
    effectDrawSpinningBillboard(frame, work.index, work.angle, work.scale | palette);
}

void effectAntibodyAuraTask(Task* task) {
    if (!_takesTurn(task)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    RoomEffectState& room = *gRoomEffectState;
    work.age++;
    if (task->state == 0) {
        task->state = 1;
        room.cyFxFlags |= ROOM_EFFECT_CY_ANTIBODY_AURA;
        work.index = static_cast<s16>(_powerLevel() - 1);
        work.angle = EFFECT_ANTIBODY_BASE_BRIGHTNESS;
        work.period = static_cast<s16>(_powerLevel() * 384);
        // Starting from the present HP keeps the first frame from counting as a hit.
        work.step = gPlayerStatus.hp;
    }
    effectFollowPlayer(task, EFFECT_ANTIBODY_PARENT_PART);
    // Odd ticks are 16 brighter, which makes the glow flicker: 32 and 48 at rest.
    const Yellow color(work.angle + ((work.age & 1) << EFFECT_ANTIBODY_FLICKER_SHIFT));
    effectDrawGouraudDisc(frame, work.period, color.rgb);
    effectDrawGouraudDisc(frame, 2 * work.period, color.rgb);

    if (gAttachmentState.antibodyTicks == 0 || !(room.cyFxFlags & ROOM_EFFECT_CY_ANTIBODY_AURA) ||
        room.battleState != ROOM_EFFECT_BATTLE_ENGAGED) {
        sndEvtRequestScriptStop(SOUND_ANTIBODY_HUM, 1);
        effectKillTask(&work, task);
        return;
    }
    // A hit is noticed only as HP lower than at the last turn taken, so losses during skipped
    // turns are answered together at the next one.
    if (gPlayerStatus.hp < work.step) {
        _answerHit(work, frame);
    } else if ((randomNext() & 3) == 0) {
        _flashOnBody(EFFECT_ANTIBODY_AMBIENT_FLASH_ARGUMENT);
    }
    // Stored after a rise as well, so that a loss following a cure is measured from the higher
    // value.
    work.step = gPlayerStatus.hp;
    // The peaks of 192 and 128 both lie a multiple of 8 above 32, so the fade lands exactly on the
    // base, after 20 or 12 ticks. Until then about every second tick adds a stronger flash on the
    // body.
    if (work.angle > EFFECT_ANTIBODY_BASE_BRIGHTNESS) {
        work.angle -= EFFECT_ANTIBODY_FADE_STEP;
        if (randomNext() & 1) {
            _flashOnBody(EFFECT_ANTIBODY_HIT_FLASH_ARGUMENT);
        }
    }
}

/// The argument: the angle to which it is tilted, and from bit 16 on the colour.
void effectPolyTaskC1(Task* task) {
    if (effectTakeTurn(task, gRoomEffectState->cyEffectControl) != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    const s32 argument = task->spawnArg1.value;
    if (task->state == 0) {
        task->state = 1;
        // The tilt is written once, before the frame is first composed; later turns only recompose
        // it.
        gfxRotMatrixZ(&frame->coord, argument & 0xFFF, 0);
        work.scale = EFFECT_COLOR_BAND_INITIAL_BRIGHTNESS;
        work.angle = EFFECT_COLOR_BAND_INITIAL_RADIUS;
    }
    effectRecompose(frame);
    // The mask keeps the index within the four colours.
    const u16 color = _gEffectExpandingBandColors[argument >> 16 & 3];
    // At full brightness a four-bit value is multiplied by 16, so 0x886 starts as 128, 128, 96.
    // Even 15 would give 240, so the byte can't overflow.
    const auto channel = [&](s32 shift) { return static_cast<u8>(work.scale * (color >> shift & 15) >> 3); };
    const u8 rgb[3] = {channel(8), channel(4), channel(0)};
    effectDrawInnerGlowBand(frame, work.angle, COLOR_BAND_WIDTH, rgb);
    work.scale -= EFFECT_COLOR_BAND_FADE_STEP;
    work.angle += EFFECT_COLOR_BAND_RADIUS_STEP;
    // The band is drawn at brightness 128 down to 16, fifteen frames in which its radius grows
    // from 256 to 2048.
    if (work.scale <= EFFECT_COLOR_BAND_FADE_STEP) {
        effectKillTask(&work, task);
    }
}
