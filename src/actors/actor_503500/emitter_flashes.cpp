// A mask of flesh flashes pink. When it has come off, what was behind it flashes yellow.
#include "actors/actor_503500/emitter.h"
#include "actors/actor_503500/emitter_kind.h"
#include "gameplay/effects/room_effect_ids.h"
#include "main/frame/display.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"

#include <iterator>

namespace actor_503500 {

namespace {

/// It goes along with the emitter.
void _flash(Task* task, Attack attack, s32 half, const SVECTOR& at) {
    if (Task* const flash = spawnAttack(attack, half)) {
        GfxCoord& frame = rootOf(flash);
        frame.parent = &rootOf(task);
        placeAt(frame, at);
        // _updateYellow ends by itself once isInterrupted() holds. _updatePink makes no such
        // check, and its flash is the one tied to the emitter's task here.
        if (attack == ATTACK_PINK_FLASH) {
            taskReparent(task, flash);
        }
    }
}

// Stages of Emitter::step while it attacks. RECOVERS has no case of its own below: both attacks
// handle it in default.
enum Step : u8 { BEGINS, FLASHES, CLIP_ENDS, RECOVERS };

// --- Pink

bool _flashPink(Task* task, Emitter& mask) {
    constexpr SVECTOR AT = {0, -200, 800, 0};
    constexpr s16 RECOVERS_FOR = 70;
    switch (mask.step) {
    case BEGINS:
        playTorso(TORSO_PINK_FLASH);
        mask.step = FLASHES;
        return true;
    case FLASHES:
        // The third argument reaches the flash as spawnArg1. Half 0 brings the ring that stands
        // for both, half 1 passes no effect, and in _sweep they turn to opposite sides.
        _flash(task, ATTACK_PINK_FLASH, 0, AT);
        _flash(task, ATTACK_PINK_FLASH, 1, AT);
        mask.step = CLIP_ENDS;
        return true;
    case CLIP_ENDS:
        if (isTorsoClipOver(TORSO_PINK_FLASH)) {
            playTorso(TORSO_PINK_RECOVERS);
            mask.step = RECOVERS;
        }
        return true;
    default:
        // The earlier stages leave frames alone, so counting starts here: from 0, the calls with 1
        // to 70 return true and the one with 71 ends the attack.
        return ++mask.frames <= RECOVERS_FOR;
    }
}

// These reuse the step byte of the attack's stages. Their order counts, as _dieFalling takes
// whatever is below FALLS to be still hanging from the torso.
enum DeathStep : u8 { IS_HIT, HANGS, TIPS, FALLS, BURNS };

void _smoke(const Task* task, Emitter& mask) {
    constexpr SVECTOR POINTS[] = {{0, -300, -300, 0}, {0, 300, 300, 0}, {0, 300, -300, 0}};
    constexpr s32 SMOKE = static_cast<s32>(0xB0008600);
    // The booking is renewed in odd frames too, because it is asked for before the frame is
    // tested. puffs moves on just when a puff is spawned, so the three points take turns: 0, 1, 2,
    // 0.
    if (reserveEffects(SLOT_PINK_FLASH_EMITTER, 3) && gDisplayState.animFrame % 2 == 0) {
        effectSpawn(EFFECT_SMOKE_PUFF, &rootOf(task), SMOKE, &POINTS[mask.puffs++ % std::ssize(POINTS)]);
    }
}

/// One frame of it. False when nothing is left.
bool _fall(Enemy* enemy, Task* task, Emitter& mask) {
    constexpr s16 STEP_FRAMES = 31;
    constexpr s32 TIPS_BY = 0x4000;
    constexpr VECTOR FORWARD = {0, 0, 16 << 16, 0};
    switch (mask.step) {
    case IS_HIT:
        partDies(enemy, task, mask);
        mask.step = HANGS;
        return true;
    case HANGS:
        mask.step = TIPS;
        return true;
    case TIPS:
        // 31 frames add up to 31 * 0x4000 = 0x7C000 of spin, taken off before the mask comes
        // loose.
        mask.flight.spin.vx -= TIPS_BY;
        if (++mask.frames == STEP_FRAMES) {
            mask.flight.comeOff(task, FORWARD);
            spawnPart(SLOT_YELLOW_FLASH_EMITTER);
            soundFrom(SOUND_PART_DIES, rootOf(task));
            // FALLS compares with == against the same 31, so a count carried over would go on at
            // 32 and miss it.
            mask.frames = 0;
            mask.step = FALLS;
        }
        return true;
    case FALLS:
        mask.flight.fall();
        if (++mask.frames == STEP_FRAMES) {
            mask.frames = 0;
            mask.step = BURNS;
        }
        return true;
    default:
        mask.flight.fall();
        return partBurns(enemy, task, mask.frames++);
    }
}

bool _dieFalling(Enemy* enemy, Task* task, Emitter& mask) {
    if (!_fall(enemy, task, mask)) {
        return false;
    }
    mask.flight.step(rootOf(task));
    _smoke(task, mask);
    if (mask.step < FALLS) {
        return true;
    }
    relight(enemy, task);
    return !isClearedByScene();
}

constexpr EmitterKind _gPinkFlashEmitter = {.right = {.middle = {0, -80, 1000, 0},
                                                      .radius = 800,
                                                      .isTarget = true,
                                                      .isHittable = true,
                                                      .splash = 1024},
                                            .reach = 800,
                                            .attack = _flashPink,
                                            .die = _dieFalling};

// --- Yellow. Nobody can hit it before the torso says so.

void _open(Enemy* enemy, Task* task, Emitter& flesh) {
    // takeOrder is asked only while it is covered, so in other states this leaves the order
    // untouched.
    if (flesh.state == EMITTER_IS_COVERED && takeOrder(task, ORDER_BECOME_TARGET)) {
        emitterEnter(task, flesh, EMITTER_RESTS);
        setPartTarget(enemy, flesh.body, true);
    }
}

bool _flashYellow(Task* task, Emitter& flesh) {
    constexpr s8 HALF_SPEED = 8;
    constexpr s16 FLASH_BEGINS = 30, LASTS = 111;
    switch (flesh.step) {
    case BEGINS:
        playTorso(TORSO_YELLOW_FLASH, HALF_SPEED);
        flesh.step = FLASHES;
        return true;
    case FLASHES:
        // frames counts the calls in this stage: the ring comes on the 30th and the stage ends on
        // the 111th. The ring counts 95 frames of its own before it strikes, so that falls after
        // this stage.
        if (++flesh.frames == FLASH_BEGINS) {
            _flash(task, ATTACK_YELLOW_FLASH, 0, {});
        } else if (flesh.frames == LASTS) {
            flesh.step = CLIP_ENDS;
        }
        return true;
    case CLIP_ENDS:
        if (isTorsoClipOver(TORSO_YELLOW_FLASH)) {
            playTorso(TORSO_YELLOW_RECOVERS);
            flesh.step = RECOVERS;
        }
        return true;
    default:
        return !isTorsoClipOver(TORSO_YELLOW_RECOVERS);
    }
}

void _sprayFlesh(const Task* task, Emitter& flesh) {
    constexpr s32 PUFF = 0x1001A00, DRIFTS = 0x4404600, POINTS = 6, LAST = 30;
    if (reserveEffects(SLOT_YELLOW_FLASH_EMITTER, 3)) {
        const SVECTOR at = emitterPoint(task, flesh.frames % POINTS);
        effectSpawn(EFFECT_HIT_PUFF, &rootOf(task), PUFF, &at);
        if (flesh.frames & 1) {
            // Odd frames add a second sprite from points 3 to 5. Frame 7 uses point 7 % 6 = 1 and
            // point 3 + 7 % 3 = 4.
            const SVECTOR other = emitterPoint(task, POINTS / 2 + flesh.frames % (POINTS / 2));
            effectSpawn(EFFECT_SHELTER_R48_DRIFT_SPRITE, &rootOf(task), DRIFTS, &other);
        }
    }
    // This stands outside the reservation, so the picture changes even when the effect budget is
    // full. The .frames of the kind has to let the count get this far.
    if (flesh.frames == LAST) {
        emitterRepaint({352, 256, 31, 40}, 320, 256);
    }
}

constexpr EmitterKind _gYellowFlashEmitter = {.right = {.middle = {0, 0, 800, 0}, .radius = 800},
                                              .reach = 400,
                                              .begins = EMITTER_IS_COVERED,
                                              .rest = _open,
                                              .attack = _flashYellow,
                                              .die = [](Enemy* enemy, Task* task, Emitter& flesh) {
                                                  return emitterSprays(enemy, task, flesh,
                                                                       {.frames = 31, .spray = _sprayFlesh});
                                              }};

} // namespace

void pinkFlashEmitterTask(Task* task) {
    emitterStep(task, _gPinkFlashEmitter);
}
void yellowFlashEmitterTask(Task* task) {
    emitterStep(task, _gYellowFlashEmitter);
}

} // namespace actor_503500
