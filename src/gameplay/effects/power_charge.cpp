// While a power charges: motes that circle the heroine and close in, and a glow in her hand.
#include "gameplay/combat/attachment_state.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/effects/room_effect.h"
#include "gameplay/light/lights.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/memory/random.h"
#include "main/sound/sound.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <iterator>

namespace {

// Three tasks show a charging power, and gAttachmentState and gRoomEffectState, which they read
// but never write, tell them how far it has come. effectCyChargeTask emits motes, at most one a
// tick, and effectSpriteTask32 moves each through the ChargeMoteState steps until it is released.
// effectControlTaskAE runs the glow separately: it grows while duration lasts, then shrinks, or
// fades if the charge is cut off. Each task keeps its progress in its own EffectWork, whose fields
// mean something different in each of them.
constexpr s32 EFFECT_CHARGE_GLOW_PLAYER_JOINT = 12;

/// By element, ability and level, each from 1. The last two elements are silent.
constexpr s32 _gEffectCyChargeSoundIds[54] = {
    16, 39, 40, 31, 41, 42, 47, 48, 33, 29, 45, 46, 25, 49, 50, 36, 51, 52,
    17, 53, 54, 26, 55, 56, 32, 57, 58, 35, 61, 62, 34, 63, 64, 37, 43, 44,
};

/// 0 for none.
s32 _chargeSound() {
    const s32 power = gAttachmentState.attachId;
    // The decimal digits of attachId are element, ability and level: 321 gives 2, 1 and 0, so
    // index 2 * 9 + 1 * 3 + 0 = 21 and sound 26. A zero digit turns into -1 and yields no sound.
    const s32 element = power / 100 - 1, ability = power / 10 % 10 - 1, level = power % 10 - 1;
    const u32 index = static_cast<u32>(element * 9 + ability * 3 + level);
    return element >= 0 && ability >= 0 && level >= 0 && index < std::size(_gEffectCyChargeSoundIds)
               ? _gEffectCyChargeSoundIds[index]
               : 0;
}

void _startSound(s32 sound, const GfxCoord* frame) {
    if (sound) {
        worldCoordPlaySound(frame, sound);
    }
}

void _stopSound(s32 sound) {
    if (sound) {
        sndEvtRequestScriptStop(sound, 1);
    }
}

bool _isCutOff() {
    return gRoomEffectState->cyEffectControl >= ROOM_EFFECT_CONTROL_CANCEL_MIN ||
           gAttachmentState.effectPhase == ATTACHMENT_PHASE_CANCELLED;
}

// --- The emitter

constexpr s8 EFFECT_CY_CHARGE_MIN_EMISSION_TICKS = 9;
constexpr s16 EFFECT_CY_CHARGE_PARTICLE_LIMIT = 32;
constexpr u16 HEALING_FIRST = 320, HEALING_LAST = 329; // also works outside a battle

bool _isCharging() {
    const u16 power = gAttachmentState.attachId;
    return !_isCutOff() && gAttachmentState.duration != 0 &&
           (gRoomEffectState->battleState == ROOM_EFFECT_BATTLE_ENGAGED ||
            (power >= HEALING_FIRST && power <= HEALING_LAST));
}

// --- A mote

enum ChargeMoteState : s32 {
    EFFECT_CHARGE_PARTICLE_STATE_NEW = 0,
    EFFECT_CHARGE_PARTICLE_STATE_ORBIT = 1,
    EFFECT_CHARGE_PARTICLE_STATE_CONTRACT = 2,
    EFFECT_CHARGE_PARTICLE_STATE_FALL = 3,
    EFFECT_CHARGE_PARTICLE_STATE_RELEASE = 4,
};
constexpr s16 EFFECT_CHARGE_PARTICLE_SPRITE_SIZE = 384;
constexpr s16 EFFECT_CHARGE_PARTICLE_INITIAL_BRIGHTNESS = 128;
constexpr s16 EFFECT_CHARGE_PARTICLE_INITIAL_RADIUS = 1024;
constexpr s32 EFFECT_CHARGE_PARTICLE_HEIGHT_OFFSET = 1024;
constexpr s32 EFFECT_CHARGE_PARTICLE_ANGLE_STEP = 24;
constexpr s32 EFFECT_CHARGE_PARTICLE_BOB_AMPLITUDE = 96;
constexpr s16 EFFECT_CHARGE_PARTICLE_CONTRACT_STEP = 128;
constexpr s32 EFFECT_CHARGE_PARTICLE_FALL_STEP = 64;
constexpr s16 EFFECT_CHARGE_PARTICLE_FADE_STEP = 10;
constexpr s32 EFFECT_CHARGE_PARTICLE_SPRITE_BANK = 0x1000;
constexpr s32 EFFECT_CHARGE_PARTICLE_PALETTE_BITS = 0x1000;
constexpr s8 CONTRACT_TICKS = 7;
constexpr s32 BOB_ANGLE_STEP = 96;

/// On its sphere around the heroine: scale is the azimuth, move.vz the elevation, step the radius.
void _placeMote(const EffectWork& work, GfxCoord* frame) {
    const s32 azimuth = work.scale + work.age * EFFECT_CHARGE_PARTICLE_ANGLE_STEP;
    // rsin and rcos give 4096 for 1, hence the shifts by 12. level is the radius of the mote's
    // circle at its elevation: with step 1024 and an elevation of 512, an eighth of a turn, it is
    // about 724.
    const s32 level = work.step * rcos(work.move.vz) >> 12;
    const s32 bob = EFFECT_CHARGE_PARTICLE_BOB_AMPLITUDE * rsin(work.age * BOB_ANGLE_STEP) >> 12;
    // Y grows downward, so subtracting the offset lifts the centre of the sphere above the frame's
    // origin.
    placeAt(frame->coord, level * rsin(azimuth) >> 12,
            (work.step * rsin(work.move.vz) >> 12) + bob - EFFECT_CHARGE_PARTICLE_HEIGHT_OFFSET,
            level * rcos(azimuth) >> 12);
}

void _moveMote(Task* task, EffectWork& work, GfxCoord* frame) {
    switch (task->state) {
    case EFFECT_CHARGE_PARTICLE_STATE_NEW:
        work.scale = randomAngle();
        work.angle = EFFECT_CHARGE_PARTICLE_SPRITE_SIZE;
        work.period = EFFECT_CHARGE_PARTICLE_INITIAL_BRIGHTNESS;
        work.step = EFFECT_CHARGE_PARTICLE_INITIAL_RADIUS;
        // Gives -512 to 511, at most an eighth of a turn up or down, so motes keep away from the
        // poles.
        work.move.vz = static_cast<s16>((randomNext() & 0x3FF) - 512);
        _placeMote(work, frame);
        task->state = _isCutOff() ? EFFECT_CHARGE_PARTICLE_STATE_RELEASE : EFFECT_CHARGE_PARTICLE_STATE_ORBIT;
        break;
    case EFFECT_CHARGE_PARTICLE_STATE_ORBIT:
        _placeMote(work, frame);
        if (_isCutOff()) {
            task->state = EFFECT_CHARGE_PARTICLE_STATE_FALL;
        } else if (gAttachmentState.duration <= CONTRACT_TICKS) {
            task->state = EFFECT_CHARGE_PARTICLE_STATE_CONTRACT;
        }
        break;
    case EFFECT_CHARGE_PARTICLE_STATE_CONTRACT:
        // From 1024, eight steps lead to 0: the seventh leaves 128, which isn't yet below the
        // limit, and the eighth releases the mote.
        work.step -= EFFECT_CHARGE_PARTICLE_CONTRACT_STEP;
        _placeMote(work, frame);
        if (_isCutOff() || work.step < EFFECT_CHARGE_PARTICLE_CONTRACT_STEP) {
            task->state = EFFECT_CHARGE_PARTICLE_STATE_RELEASE;
        }
        break;
    case EFFECT_CHARGE_PARTICLE_STATE_FALL:
        // _placeMote isn't called any more, so the mote drops straight from where its orbit ended.
        // Brightness sinks from 128 to 8 in twelve ticks, and the thirteenth releases it.
        frame->coord.t[1] += EFFECT_CHARGE_PARTICLE_FALL_STEP;
        if (work.period > EFFECT_CHARGE_PARTICLE_FADE_STEP) {
            work.period -= EFFECT_CHARGE_PARTICLE_FADE_STEP;
        } else {
            task->state = EFFECT_CHARGE_PARTICLE_STATE_RELEASE;
        }
        break;
    default:
        break;
    }
}

// --- The glow

enum ChargeGlowState : s32 {
    EFFECT_CHARGE_GLOW_STATE_NEW = 0,
    EFFECT_CHARGE_GLOW_STATE_CHARGE = 1,
    EFFECT_CHARGE_GLOW_STATE_SHRINK = 2,
    EFFECT_CHARGE_GLOW_STATE_FADE = 3,
};
constexpr s16 EFFECT_CHARGE_GLOW_INITIAL_RADIUS = 64;
constexpr s32 EFFECT_CHARGE_GLOW_BRIGHTNESS_SCALE = 256;
constexpr s16 EFFECT_CHARGE_GLOW_MAX_BRIGHTNESS = 255;
constexpr s16 EFFECT_CHARGE_GLOW_RADIUS_STEP = 8, EFFECT_CHARGE_GLOW_MAX_RADIUS = 512;
constexpr s16 EFFECT_CHARGE_GLOW_BAND_THRESHOLD = 129;
constexpr s32 EFFECT_CHARGE_GLOW_BAND_WIDTH = 96, BAND_RADIUS_PER_TICK = 128;
constexpr s16 EFFECT_CHARGE_GLOW_FADE_STEP = 16, EFFECT_CHARGE_GLOW_SHRINK_STEP = 48;

struct Orange {
    u8 rgb[3];
    // Green is half of red and blue a quarter: 255 gives 255, 127, 63. Levels must stay within 0
    // to 255, or the casts wrap.
    explicit constexpr Orange(s32 level)
        : rgb{static_cast<u8>(level), static_cast<u8>(level >> 1), static_cast<u8>(level >> 2)} {}
};

// Stricter than _isCharging: there is no exception for healing, so the glow ends whenever battle
// isn't engaged.
bool _isGlowCutOff() {
    return _isCutOff() || gRoomEffectState->battleState != ROOM_EFFECT_BATTLE_ENGAGED;
}

void _drawGlow(const EffectWork& work, const GfxCoord* frame) {
    const Orange color(work.scale);
    effectDrawGouraudDisc(frame, work.angle, color.rgb);
    effectDrawGouraudDisc(frame, 2 * work.angle, color.rgb);
}

void _fadeGlow(Task* task) {
    _stopSound(task->spawnArg1.value);
    task->state = EFFECT_CHARGE_GLOW_STATE_FADE;
}

void _chargeGlow(Task* task, EffectWork& work, const GfxCoord* frame) {
    work.scale = std::min<s16>(work.scale + work.step, EFFECT_CHARGE_GLOW_MAX_BRIGHTNESS);
    work.angle = std::min<s16>(work.angle + EFFECT_CHARGE_GLOW_RADIUS_STEP, EFFECT_CHARGE_GLOW_MAX_RADIUS);
    _drawGlow(work, frame);
    // The band joins once brightness has passed half, and brightens twice as fast as the discs.
    // Its radius follows duration, so it closes in as time runs out: 512 at a duration of 4, 0 at
    // the end.
    if (work.scale >= EFFECT_CHARGE_GLOW_BAND_THRESHOLD) {
        work.period = std::min<s16>(2 * work.step + work.period, EFFECT_CHARGE_GLOW_MAX_BRIGHTNESS);
        effectDrawOuterGlowBand(frame, gAttachmentState.duration * BAND_RADIUS_PER_TICK,
                                EFFECT_CHARGE_GLOW_BAND_WIDTH, Orange(work.period).rgb);
    }
    // The cut-off is tested first, because only that way out stops the sound; a charge that ran
    // its full time goes on to shrink without stopping it.
    if (_isGlowCutOff()) {
        _fadeGlow(task);
    } else if (gAttachmentState.duration == 0) {
        work.scale = EFFECT_CHARGE_GLOW_MAX_BRIGHTNESS;
        task->state = EFFECT_CHARGE_GLOW_STATE_SHRINK;
    }
}

} // namespace

void effectCyChargeTask(Task* task) {
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    // The id is looked up once and kept, so the sound stopped at the end is the one that was
    // started, even if attachId has changed since.
    if (task->state == 0) {
        task->state = 1;
        task->spawnArg1 = _chargeSound();
    }
    const s32 sound = task->spawnArg1.value;
    effectRecompose(frame);
    if (!_isCharging()) {
        _stopSound(sound);
        effectKillTask(&work, task);
        return;
    }
    if (gAttachmentState.duration >= EFFECT_CY_CHARGE_MIN_EMISSION_TICKS &&
        work.scale < EFFECT_CY_CHARGE_PARTICLE_LIMIT) {
        // scale counts the motes emitted so far, not those alive, so one emitter gives at most 32.
        // The sound waits for the first mote, so an emitter whose duration is below 9 throughout
        // starts none.
        if (work.scale++ == 0) {
            _startSound(sound, frame);
        }
        effectSpawn(EffectRow::effectSpriteTask32, frame, 0, nullptr);
    }
}

void effectSpriteTask32(Task* task) {
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    // Must come before _moveMote: when the parent changes, this resets the frame to IDENTITY, and
    // the mote's place has to be written after that.
    effectFollowPlayer(task, 0);
    _moveMote(task, work, frame);
    effectRecompose(frame);
    work.age++;
    effectDrawModulatedBillboard(frame, work.age, work.angle | EFFECT_CHARGE_PARTICLE_SPRITE_BANK,
                                 work.period | EFFECT_CHARGE_PARTICLE_PALETTE_BITS);
    // Tested after drawing, so a mote is still drawn in the tick that releases it.
    if (task->state == EFFECT_CHARGE_PARTICLE_STATE_RELEASE) {
        effectKillTask(&work, task);
    }
}

void effectControlTaskAE(Task* task) {
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    effectFollowPlayer(task, EFFECT_CHARGE_GLOW_PLAYER_JOINT);
    switch (task->state) {
    case EFFECT_CHARGE_GLOW_STATE_NEW:
        if (_isGlowCutOff()) {
            effectKillTask(&work, task);
            return;
        }
        work.angle = EFFECT_CHARGE_GLOW_INITIAL_RADIUS;
        // spawnArg1 arrives as the number of ticks to full brightness and is overwritten with the
        // sound below, so the step has to be worked out first. 32 gives a step of 8, which leads
        // from 0 to 255 in 32 ticks; max prevents a division by 0.
        work.step =
            static_cast<s16>(EFFECT_CHARGE_GLOW_BRIGHTNESS_SCALE / std::max(task->spawnArg1.value, 1));
        task->state = EFFECT_CHARGE_GLOW_STATE_CHARGE;
        task->spawnArg1 = _chargeSound();
        _startSound(task->spawnArg1.value, frame);
        break;
    case EFFECT_CHARGE_GLOW_STATE_CHARGE:
        _chargeGlow(task, work, frame);
        break;
    case EFFECT_CHARGE_GLOW_STATE_SHRINK:
        work.age++;
        // From 512, the radius reaches -16 after eleven drawings, so this test has to precede the
        // next one.
        if (work.angle <= 0) {
            effectKillTask(&work, task);
            return;
        }
        _drawGlow(work, frame);
        if (_isGlowCutOff()) {
            _fadeGlow(task);
        } else {
            work.scale = std::max<s16>(work.scale - EFFECT_CHARGE_GLOW_FADE_STEP, 0);
            work.angle -= EFFECT_CHARGE_GLOW_SHRINK_STEP;
        }
        break;
    default:
        if (work.scale <= EFFECT_CHARGE_GLOW_FADE_STEP) {
            effectKillTask(&work, task);
            return;
        }
        _drawGlow(work, frame);
        work.scale -= EFFECT_CHARGE_GLOW_FADE_STEP;
        break;
    }
}
