// How a suckler ends. One that has been close to the heroine for a while swells, glows red and bursts; one
// that is hit or touched bursts at once. The blow hurts her, and a wave behind it sets off others.
#include "gameplay/combat/damage.h"
#include "gameplay/light/lights.h"
#include "gameplay/scripts/pad_script.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/models/angles.h"
#include "shared/creatures/suckler/suckler.h"
#include "shared/hits/death.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace suckler {

namespace {

// The wave body is on for four frames but has three radii: _spread clamps the index, so the fourth
// frame keeps the third radius.
constexpr s16 WAVE_ABOVE = 400, WAVE_FRAMES = 4;

// Of the burst after it has swollen, and of the one without
constexpr s16 SWELLING_HASTE = 8, DYING_RATE = 44;
constexpr s16 GLOWS_FROM = 23, GLOWS_UNTIL = 40;
constexpr s32 GLOW_PER_FRAME = 96;
constexpr s16 TURNS_DARK = 46, VANISHES = 50, ENDS = 69;
constexpr s16 DYING_SWELLS = 13, DYING_GOES_OFF = 14, DYING_VANISHES = 21, DYING_ENDS = 38;

constexpr s32 SPLASH_ATTACK = 0x1001; // its blood flies as from a hit of this kind
constexpr s32 RING = 1;
// Packs a 1 into the upper half and the size into the lower, so a size must stay below 65536 or it
// would spill into the upper half.
constexpr s32 pieces(s32 size) {
    return 1 << 16 | size;
}

constexpr PadScriptCmd _gShakeCommands[] = {
    {{PAD_SCRIPT_PLAY, 0}, {PAD_SCRIPT_PLAY, 1}}, {{PAD_SCRIPT_END, 0}, {PAD_SCRIPT_PLAY, 2}}, {}};
constexpr PadScriptVibrationSegment _gShakeSegments[] = {{0, 0, 9, 0}, {255, 255, 12, 1}, {100, 50, 6, 1}};

// The effect gets a pointer into the work, not to a local that would be gone on return. Each
// splash overwrites the same record.
void _splash(const Task* task, SucklerWork& suckler, SucklerJoint joint, s16 size) {
    suckler.hitEffect = {.coord = &partOf(task, joint), .spawnArgLo = size, .spawnArgHi = 2};
    effectSpawnHit(damageGetPlayerAttackEffectId(SPLASH_ATTACK), suckler.hitEffect.coord, nullptr,
                   &suckler.hitEffect);
}

/// Its colours as they were before it burst, at so much of their light.
void _shade(SucklerWork& suckler, s32 light) {
    MATRIX& colors = suckler.light.colors;
    // Starts from the saved colours in each call, so light never compounds from frame to frame. A
    // light of 4096 leaves a value as it is, 0 makes it black.
    colors = suckler.colors;
    for (s32 i = 0; i < 3; i++) {
        for (s16& value : colors.m[i]) {
            value = static_cast<s16>(value * light >> 12);
        }
        colors.t[i] = colors.t[i] * light >> 12;
    }
}

void _resize(GfxCoord& root, s32 size) {
    const VECTOR scale = {size, size, size, 0};
    // ScaleMatrix multiplies into the matrix that is there, so the heading is set anew first;
    // without that the size of one frame would multiply with that of the last.
    faceYaw(root, headingOf(root.coord));
    ScaleMatrix(&root.coord, &scale);
}

// Both ways of bursting start here, in the first frame of their state. It can run twice for one
// suckler, when one that swells is made to burst at once.
void _begin(Enemy* enemy, Task* task, SucklerWork& suckler) {
    const SucklerBlast& blast = suckler.kind->blast;
    setLockable(enemy, false);
    task->extra.tmd->flags = 0;
    sucklerSetBodies(suckler, false);
    suckler.blow.body.key = damagePackEnemyAttackKey(enemy, blast.attack);
    suckler.blow.body.radius = blast.reach;
    suckler.wave.body.key = blast.waveKey;
    suckler.timer = 0;
    suckler.colors = suckler.light.colors;
    // Must stand before isSpent is set. The first time round isSpent is false, so a reward becomes
    // owed; a second time the flag stays as it is, so a reward already paid is not owed again.
    suckler.owesReward |= !suckler.isSpent; // it may be hit while it swells
    suckler.isSpent = true;
}

/// Blow and wave go out from where it is.
void _spread(const Task* task, SucklerWork& suckler, bool isBlowOn, s32 waveFrame) {
    const VECTOR3 place = placeOf(rootOf(task).coord);
    const SVECTOR middle = shortVector(place.vx, place.vy, place.vz);
    suckler.blow.body.pos = suckler.wave.body.pos = middle;
    // Y grows downwards, so this lifts the wave alone and leaves the blow at the root.
    suckler.wave.body.pos.vy -= WAVE_ABOVE;
    // A negative frame, before the wave begins, takes the first radius, which does not matter as
    // the body is off then.
    suckler.wave.body.radius = suckler.kind->blast.waves[std::clamp(waveFrame, 0, 2)];
    setBodyOn(suckler.blow.body, isBlowOn);
    setBodyOn(suckler.wave.body, waveFrame >= 0 && waveFrame < WAVE_FRAMES);
}

void _goOff(Task* task, const SucklerWork& suckler) {
    effectSpawn(EFFECT_CRITICAL_HIT, &partOf(task, SUCKLER_HEAD), RING, nullptr);
    if (suckler.kind->goesOff) {
        suckler.kind->goesOff(task);
    }
}

// The flag is cleared with the payment, so of the calls from the timed frame and from _end only
// the first one pays.
void _pay(Task* task, SucklerWork& suckler) {
    if (suckler.owesReward) {
        suckler.owesReward = false;
        sceneReleaseBattleRefWithRewards(task, 12);
    }
}

/// Nobody meets it any more.
void _end(Enemy* enemy, Task* task, SucklerWork& suckler) {
    _pay(task, suckler);
    enemy->hp = 0;
    creatureFall(enemy, task, suckler, {.keepsColor = true, .isUnpaid = true});
    suckler.become(SUCKLER_IS_HIDDEN);
}

// With 13 and 21, frames 0 to 12 are opaque, 13 to 20 semi-transparent, and from 21 on the model
// is hidden.
u16 _look(s32 frame, s32 swells, s32 vanishes) {
    return frame < swells ? u16{0} : frame < vanishes ? u16{TMD_SEMI_TRANSPARENT} : u16{TMD_HIDDEN};
}

// --- One that swells first

void _swellingEffects(const Enemy* enemy, Task* task, SucklerWork& suckler) {
    static constexpr SVECTOR AHEAD = {30, -10, 30, 0}, BEHIND = {30, -20, -80, 0};
    GfxCoord& root = rootOf(task);
    // Compares for equal frames, so the timer may only advance after this call, and by one, or an
    // effect would be lost or played twice.
    switch (suckler.timer) {
    case SUCKLER_GOES_OFF - 1:
        effectSpawn(EFFECT_030, &root, pieces(256), &AHEAD);
        effectSpawn(EFFECT_030, &root, pieces(256), &BEHIND);
        return;
    case SUCKLER_GOES_OFF:
        _splash(task, suckler, SUCKLER_LEFT, 288);
        padScriptSpawnDepthScaled(_gShakeCommands, _gShakeSegments, worldCoordGetOriginAudioDepth(&root));
        return _goOff(task, suckler);
    case 44:
        return _splash(task, suckler, SUCKLER_TRUNK, 128);
    case 48:
        _splash(task, suckler, SUCKLER_TRUNK, 512);
        if (!suckler.isAirborne) {
            effectSpawn(EFFECT_RED_GROUND_GLOW, &root, 0, nullptr);
        }
        return enemySound(enemy, suckler.kind->burstSound, root);
    }
}

void _swell(GfxCoord& root, SucklerWork& suckler) {
    constexpr s32 SIZES[] = {6144, 7168, 8192, 8192};
    const s32 frame = suckler.timer;
    // Restoring the colours first makes the red below an amount for this frame, not a sum over all
    // frames so far. It also ends the glow after its last frame.
    _shade(suckler, ONE);
    if (frame >= GLOWS_FROM && frame <= GLOWS_UNTIL) {
        // Frame 23 adds 96 and frame 40 adds 18 * 96 = 1728.
        suckler.light.colors.t[0] += (frame - GLOWS_FROM + 1) * GLOW_PER_FRAME;
    } else if (frame >= SUCKLER_GOES_OFF && frame < TURNS_DARK) {
        // Loses 600 of light a frame: 1800 at frame 44, 1200 at frame 45, and then the next branch
        // makes it black.
        _shade(suckler, 28200 - 600 * frame);
        // SIZES has four entries, so TURNS_DARK must not lie more than four frames after
        // SUCKLER_GOES_OFF.
        _resize(root, SIZES[frame - SUCKLER_GOES_OFF]);
    } else if (frame >= TURNS_DARK && frame <= VANISHES) {
        _shade(suckler, 0);
        _resize(root, ONE);
    }
}

// --- One that bursts at once

void _dyingEffects(const Enemy* enemy, Task* task, SucklerWork& suckler) {
    static constexpr SVECTOR AHEAD = {30, -60, 30, 0}, BEHIND = {30, -10, -80, 0};
    GfxCoord& root = rootOf(task);
    switch (suckler.timer) {
    case DYING_SWELLS:
        effectSpawn(EFFECT_030, &root, pieces(128), &AHEAD);
        effectSpawn(EFFECT_030, &root, pieces(48), &BEHIND);
        return enemySound(enemy, suckler.kind->burstSound, root);
    case DYING_GOES_OFF:
        _splash(task, suckler, SUCKLER_LEFT, 288);
        padScriptSpawn(_gShakeCommands, _gShakeSegments);
        return _goOff(task, suckler);
    case 16:
        return _splash(task, suckler, SUCKLER_HEAD, 256);
    case 19:
        if (!suckler.isAirborne) {
            // Placed by the blow's position, which _spread has refreshed earlier in this frame,
            // and not hung on the root, which is scaled at this time.
            effectSpawn(EFFECT_RED_GROUND_GLOW, &gGfxViewCoord, 0, &suckler.blow.body.pos);
        }
        return _splash(task, suckler, SUCKLER_TRUNK, 512);
    }
}

} // namespace

void sucklerHides(Enemy* enemy, Task* task) {
    SucklerWork& suckler = workOf<SucklerWork>(task);
    task->extra.tmd->flags |= TMD_HIDDEN;
    // The bodies and the lock need to go off only once, while the hidden flag is set in each
    // frame.
    if (suckler.isNew) {
        setLockable(enemy, false);
        sucklerSetBodies(suckler, false);
        if (suckler.isSpent && enemy->recs) { // hidden before it was over
            _end(enemy, task, suckler);
        }
    }
}

void sucklerSwells(Enemy* enemy, Task* task) {
    sucklerSwellsIn(enemy, task, SUCKLER_BURST);
}

void sucklerSwellsIn(Enemy* enemy, Task* task, s16 clip) {
    SucklerWork& suckler = workOf<SucklerWork>(task);
    const SucklerBlast& blast = suckler.kind->blast;
    if (suckler.isNew) {
        _begin(enemy, task, suckler);
        // _begin has switched the bodies off; the grid body is wanted again while it swells.
        setGridOn(suckler.grid.body, true);
        return sucklerPlay(suckler, clip, SWELLING_HASTE);
    }
    sucklerAnimate(suckler);
    const s32 frame = suckler.timer;
    task->extra.tmd->flags = _look(frame, SUCKLER_GOES_OFF - 1, VANISHES);
    setBodyOn(suckler.hit.body, frame < blast.canBeHitUntil);
    // The blow is on from SUCKLER_GOES_OFF up to, but not including, blowEnds. The wave starts in
    // the same frame.
    _spread(task, suckler, frame >= SUCKLER_GOES_OFF && frame < blast.blowEnds, frame - SUCKLER_GOES_OFF);
    _swellingEffects(enemy, task, suckler);
    _swell(rootOf(task), suckler);
    // If this frame is never reached, _end pays instead.
    if (frame == blast.pays) {
        _pay(task, suckler);
    }
    // Only now, since the effects and _swell read the timer themselves. The last test uses the
    // frame as it was before.
    suckler.timer++;
    if (frame == ENDS) {
        _end(enemy, task, suckler);
    }
}

void sucklerDies(Enemy* enemy, Task* task) {
    SucklerWork& suckler = workOf<SucklerWork>(task);
    if (suckler.isNew) {
        _begin(enemy, task, suckler);
        suckler.rate = DYING_RATE;
        return sucklerPlay(suckler, SUCKLER_BURST);
    }
    sucklerAnimate(suckler);
    const s32 frame = suckler.timer;
    task->extra.tmd->flags = _look(frame, DYING_SWELLS, DYING_VANISHES);
    // The blow lasts for frame 14 alone and the wave follows one frame later: at frame 15 the wave
    // frame is 0, so it is on from 15 to 18.
    _spread(task, suckler, frame == DYING_GOES_OFF, frame - DYING_GOES_OFF - 1);
    _dyingEffects(enemy, task, suckler);
    if (frame >= DYING_SWELLS && frame <= DYING_VANISHES) {
        // Gives 1400 at frame 13 and 600 at frame 14; from 15 on the sum is negative and max holds
        // it at black.
        _shade(suckler, std::max(0, 11800 - 800 * frame));
        // Grows by 180 a frame: 2340 above ONE at frame 13, 3780 above it at frame 21, where it is
        // hidden.
        _resize(rootOf(task), ONE + 180 * frame);
    }
    suckler.timer++;
    if (frame == DYING_ENDS) {
        // There is no earlier payment on this way, so the reward comes here.
        _end(enemy, task, suckler);
    }
}

} // namespace suckler
