// What Oskvar's attacks show in the boss chamber: orbs with a trail, and flashes that end in rings and beams.
#include "rooms/shelter_r48/arena_effects.h"

#include "actors/actor_503500/shot.h"
#include "cy/shared/power_draw.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/effects/room_effect_ids.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "rooms/kit/lights/effect_shade.h"
#include "rooms/kit/particles/drift.h"
#include "rooms/kit/water/water.h"
#include "shared/missiles/beam.h"
#include "vantic/libgte.h"

#include <algorithm>

using namespace actor_503500;

// Runs the effects of the attacks as tasks, one call a frame. An orb follows the phase in its
// argument, which its shot writes, and leaves drifting drops and clouds behind. A flash charges
// with its age, and then fades while rings run out or beams open. All keep their progress in
// EffectWork, whose fields mean brightness, radius or width depending on the effect. The rings
// also share a table of texture phases, which shelterR48DrawRingPhases() fills with random values
// and which should be filled before rings are shown.
void shelterR48WaterDriftTaskU16(Task* task) {
    waterDriftRun(task, WATER_PICTURES_ASIDE);
}
void shelterR48SpriteDriftTask(Task* task) {
    spriteDriftRun(task);
}

// --- Orbs. Their shot writes an OrbPhase into their argument.

namespace {

enum Trail : s32 {
    TRAIL_DROPS = EffectRow::shelterR48WaterDriftTaskU16,
    TRAIL_CLOUDS = EFFECT_SHELTER_R48_DRIFT_SPRITE,
};
// The look is taken unsigned because some values, such as 0x94002A00, have the top bit set and
// would not fit a signed constant. The cast keeps the bits as they are.
void _leave(GfxCoord* frame, Trail trail, u32 look) {
    effectSpawn(trail, frame, static_cast<s32>(look), nullptr);
}

// What sets one orb apart from another, while _runOrb() keeps the order of events. The functions
// hold no state: they get the frame and the age, and whatever they leave behind runs on as an
// effect of its own.
struct OrbKind {
    void (*draw)(const GfxCoord* frame, s32 age, bool isHalted);
    /// What it leaves behind, by its phase.
    void (*begin)(GfxCoord* frame);
    void (*fly)(GfxCoord* frame, s32 age);
    void (*arrive)(GfxCoord* frame, s32 age);
    bool endsThere; // it bursts
};

// Advances one orb by a frame. Position is composed anew before anything is drawn or left behind,
// and age grows only in a turn that moves, so a halted orb shows the same picture until it goes
// on.
void _runOrb(Task* task, const OrbKind& kind) {
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED || turn == EFFECT_TURN_HIDDEN) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (task->state == 0) {
        effectStayWithParent(task, false);
        task->state = 1;
    }
    effectRecompose(frame);
    if (turn != EFFECT_TURN_MOVES) {
        kind.draw(frame, work.age, true);
        return;
    }
    work.age++;
    // A reference into the task's argument, so that the shot and this function work on the same
    // value. The shot can move the orb on to its arrival, and the phases set here are seen in the
    // next frame.
    s32& phase = task->spawnArg1.value;
    switch (phase) {
    case ORB_BEGINS:
        // Nothing is drawn in this frame. Age is 1 here, so the first call of fly() gets 2.
        kind.begin(frame);
        phase = ORB_FLIES;
        return;
    case ORB_FLIES:
        kind.draw(frame, work.age, false);
        kind.fly(frame, work.age);
        return;
    case ORB_ARRIVES:
        // The orb itself is no longer drawn, only what it leaves. One that bursts gets a single
        // call and is removed in its next moving turn; the others come here again in each moving
        // turn until their phase is changed from outside.
        kind.arrive(frame, work.age);
        if (kind.endsThere) {
            phase = ORB_ENDS;
        }
        return;
    default:
        effectKillTask(&work, task);
    }
}

void _drawSpray(const GfxCoord* frame, s32 age, bool) {
    constexpr s32 SIZE = 896;
    waterDrawSpray(frame, WATER_PICTURES_ASIDE.spray, age / 2, SIZE);
}

constexpr s32 CLOUDS = 12, CLOUD_SIZE = 2048;

constexpr OrbKind _gSmallOrb = {.draw = _drawSpray,
                                .begin = [](GfxCoord* frame) { _leave(frame, TRAIL_DROPS, 0x14002400); },
                                .fly =
                                    [](GfxCoord* frame, s32 age) {
                                        // Odd ages only, which makes one drop every second frame.
                                        if (age & 1) {
                                            _leave(frame, TRAIL_DROPS, 0x01001400);
                                        }
                                    },
                                .arrive =
                                    [](GfxCoord* frame, s32) {
                                        _leave(frame, TRAIL_DROPS, 0x10002380);
                                        // With the one above, this burst makes nine effects in a
                                        // single frame: five drops and four clouds.
                                        for (s32 i = 0; i != 4; i++) {
                                            _leave(frame, TRAIL_DROPS, 0x02002400);
                                            _leave(frame, TRAIL_CLOUDS, 0x02202300);
                                        }
                                    },
                                .endsThere = true};

constexpr OrbKind _gProjectile = {
    .draw = [](const GfxCoord* frame, s32 age,
               bool) { driftDrawCloud(frame, age / 2 % CLOUDS, CLOUD_SIZE, false); },
    .begin = [](GfxCoord* frame) { _leave(frame, TRAIL_DROPS, 0x14002800); },
    .fly =
        [](GfxCoord* frame, s32 age) {
            if (age & 1) {
                _leave(frame, TRAIL_DROPS, 0x12801800);
            }
        },
    .arrive =
        [](GfxCoord* frame, s32 age) {
            // Since this orb doesn't end there, age sets the rhythm: of six frames, the first
            // gives a cloud, the third and fifth give drops, and the odd ages give nothing.
            if (age % 6 == 0) {
                _leave(frame, TRAIL_CLOUDS, 0x02802800);
            } else if (age % 2 == 0) {
                _leave(frame, TRAIL_DROPS, 0x12803800);
            }
        }};

constexpr OrbKind _gLargeOrb = {.draw =
                                    [](const GfxCoord* frame, s32 age, bool isHalted) {
                                        constexpr s32 HALTED_SIZE = 2560;
                                        // Each picture stays for two frames and the row repeats
                                        // after 24: age 30 gives 15 % 12, picture 3. A halted orb
                                        // is drawn larger than a flying one.
                                        driftDrawCloud(frame, age / 2 % CLOUDS,
                                                       isHalted ? HALTED_SIZE : CLOUD_SIZE, true);
                                    },
                                .begin = [](GfxCoord* frame) { _leave(frame, TRAIL_CLOUDS, 0x94002A00); },
                                .fly =
                                    [](GfxCoord* frame, s32 age) {
                                        if (age & 1) {
                                            _leave(frame, TRAIL_CLOUDS, 0x92801800);
                                        }
                                    },
                                .arrive =
                                    [](GfxCoord* frame, s32 age) {
                                        if (age & 1) {
                                            _leave(frame, TRAIL_CLOUDS, 0x92603C00);
                                        }
                                    }};

} // namespace

void shelterR48SmallOrbTask(Task* task) {
    _runOrb(task, _gSmallOrb);
}
void shelterR48ProjectileTask(Task* task) {
    _runOrb(task, _gProjectile);
}
void shelterR48LargeOrbTask(Task* task) {
    _runOrb(task, _gLargeOrb);
}

// --- Rings of fire around a flash: three bands, each within the other

namespace {

constexpr s32 BANDS = 3;
s16 _gRingTexturePhases[2 * BANDS][RING_SEGMENTS]; // the last three draw none

/// `scale` is its brightness, `angle` the radius, `period` and `step` tell how much higher and wider it is by
/// now.
void _drawRings(const GfxCoord* frame, const EffectWork& work) {
    // The bright edge lies at the radius and the faint one further out. At the start the first
    // band goes from 512 to 3584 without height, and the other two from 512 to 1536, one to each
    // side. Because `period` is added to a signed height, all three faint edges are shifted the
    // same way as it grows.
    constexpr struct {
        s16 radius, height, width;
    } SHAPES[BANDS] = {{512, 0, 3072}, {512, 1024, 1024}, {512, -1024, 1024}};
    constexpr u16 PALETTE = 0x42C6;
    const u8 grey = static_cast<u8>(work.scale);
    const u8 rgb[3] = {grey, grey, grey};
    for (s32 band = 0; band != BANDS; band++) {
        const auto& shape = SHAPES[band];
        const s32 radius = shape.radius + work.angle;
        drawRingBand(frame,
                     {.bright = {radius, 0},
                      .faint = {radius + shape.width + work.step, -(shape.height + work.period)}},
                     _gRingTexturePhases[band], work.age, PALETTE, rgb);
    }
}

/// The part of a frame that all flashes and rings begin with. False when that is all.
bool _begins(Task* task, EffectTurn& turn) {
    turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED || turn == EFFECT_TURN_HIDDEN) {
        return false;
    }
    // State is left at 0 on purpose: the caller still has to see that this is the first frame, and
    // must then set another state itself, or the effect would be attached again next time.
    if (task->state == 0) {
        effectStayWithParent(task, false);
    }
    effectRecompose(effectCoordOf(task));
    // Adds 1 in a moving turn and 0 in a halted one, where the effect is still drawn.
    effectWorkOf(task)->age += turn == EFFECT_TURN_MOVES;
    return true;
}

// Ends the effect when no more than one step of brightness is left, so it never gets to zero or
// below. From 128 in steps of 8 that takes 15 moving frames. The task may be gone afterwards, so
// callers do this last.
void _fade(Task* task, EffectWork& work, s16 by) {
    work.scale -= by;
    if (work.scale <= by) {
        effectKillTask(&work, task);
    }
}

/// As _begins(), for rings: they begin bright, and are drawn here.
bool _showRings(Task* task, EffectTurn& turn) {
    constexpr s16 BRIGHTNESS = 128;
    if (!_begins(task, turn)) {
        return false;
    }
    EffectWork& work = *effectWorkOf(task);
    if (task->state == 0) {
        work.scale = BRIGHTNESS;
        task->state = 1;
    }
    // Drawn before the caller changes anything, so the first frame shows the full brightness and
    // the starting size.
    _drawRings(effectCoordOf(task), work);
    return true;
}

} // namespace

void shelterR48DrawRingPhases() {
    // Fills all six rows, although _drawRings() reads only the first three. Fewer rows would draw
    // fewer random numbers, and change what later callers of randomNext() get.
    for (auto& band : _gRingTexturePhases) {
        std::ranges::generate(band, [] { return static_cast<s16>(randomNext() & 255); });
    }
}

/// It runs outwards, and is gone in half a second.
void shelterR48RingWallTask(Task* task) {
    constexpr s16 FADING = 8, GROWTH = 512, WIDENING = 256;
    EffectTurn turn;
    if (!_showRings(task, turn)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    if (turn == EFFECT_TURN_MOVES) {
        // The radius counts for both edges and `step` for the faint one alone: the bright edge
        // gains 512 a frame and the faint one 768.
        work.angle += GROWTH;
        work.step += WIDENING;
        _fade(task, work, FADING);
    }
}

/// It swells slowly, in a light that fills the room, and then fades.
void shelterR48ShockwaveRingsTask(Task* task) {
    constexpr s16 FADING = 16, GROWTH = 16, SWELLS_FOR = 48;
    EffectTurn turn;
    if (!_showRings(task, turn)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    if (work.age <= SWELLS_FOR) {
        effectDrawScreenTint(EffectColor(SHADE_ORANGE, work.scale).rgb, BLEND_ADD);
    }
    if (turn == EFFECT_TURN_MOVES) {
        work.angle += GROWTH;
        work.period += GROWTH;
        work.step += GROWTH;
        // Brightness stays at 128 up to age 48. From 49 on it loses 16 a frame and reaches 16 at
        // age 55, where the rings end.
        work.scale -= work.age > SWELLS_FOR ? FADING : s16{0};
        if (work.scale <= FADING) {
            effectKillTask(&work, task);
        }
    }
}

// --- Flashes. `scale` is their brightness, `angle` the radius of their disc.

namespace {

constexpr EffectShade SHADE_YELLOW = {0, 0, 2};
constexpr s16 FULL = 255;

// FLASH_BEGINS has to be 0, the state that _begins() takes for a new task. Two of the flashes end
// in FLASH_FADES, and only the one with beams goes on to open and close.
enum FlashState : s32 { FLASH_BEGINS, FLASH_CHARGES, FLASH_FADES, FLASH_OPENS, FLASH_CLOSES };

// The light over the whole screen belongs to the fading. While a flash charges, only its halo and
// its glow bands are drawn.
void _drawFading(const GfxCoord* frame, const EffectWork& work, const EffectShade& shade) {
    const EffectColor color(shade, work.scale);
    effectDrawHalo(frame, work.angle, color.rgb);
    effectDrawScreenTint(color.rgb, BLEND_ADD);
}

/// How bright it is after so many frames of its charge.
s16 _charge(const EffectWork& work, s32 frames) {
    // At full charge the quotient is 256, one more than a color can hold, hence the limit.
    // Halfway, at age 15 of 30, it is 128.
    return static_cast<s16>(std::min<s32>(FULL, 256 * work.age / frames));
}

} // namespace

void shelterR48YellowRingFlashTask(Task* task) {
    constexpr s32 CHARGES_FOR = 90, GROWTH = 24, RING_FROM = 96, RING_CLOSES_BY = 256, RING_WIDTH = 512;
    constexpr s16 FADING = 16, SHRINKING = 96;
    EffectTurn turn;
    if (!_begins(task, turn)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (task->state == FLASH_BEGINS) {
        task->state = FLASH_CHARGES;
    }
    // All that is drawn during the charge follows from age alone. A halted frame therefore repeats
    // the last picture, and this branch needn't ask whether the turn moves.
    if (task->state == FLASH_CHARGES) {
        work.scale = _charge(work, CHARGES_FOR);
        work.angle = static_cast<s16>(GROWTH * work.age);
        effectDrawHalo(frame, work.angle, EffectColor(SHADE_YELLOW, work.scale).rgb);
        // The ring appears late and brightens twice as fast as the halo. At age 35 the charge is
        // 99, so the ring starts with 2 * 3 = 6, at a distance of 55 * 256. It is at its brightest
        // from age 79, and has closed on the middle at 90.
        if (work.scale > RING_FROM) {
            const EffectColor ring(SHADE_YELLOW, std::min<s32>(2 * (work.scale - RING_FROM), FULL));
            effectDrawOuterGlowBand(frame, (CHARGES_FOR - work.age) * RING_CLOSES_BY, RING_WIDTH, ring.rgb);
        }
        if (work.age >= CHARGES_FOR) {
            effectSpawn(EffectRow::shelterR48RingWallTask, frame, 0, nullptr);
            work.scale = FULL;
            // The state changes in the same frame as the spawn, so the wall of rings is made once.
            task->state = FLASH_FADES;
        }
        return;
    }
    _drawFading(frame, work, SHADE_YELLOW);
    if (turn == EFFECT_TURN_MOVES) {
        // The disc shrinks from 2160 by 96 a frame. Brightness runs out after 15 frames, before
        // the radius gets to 0.
        work.angle = std::max<s16>(work.angle - SHRINKING, 0);
        _fade(task, work, FADING);
    }
}

/// The argument tells how many frames it charges. Its rings stand upright, as a tunnel towards her.
void shelterR48OrangeRingFlashTask(Task* task) {
    constexpr s32 BEAT = 10, RING_STEP = 256, RING_WIDTH = 256;
    constexpr s16 FADING = 4;
    EffectTurn turn;
    if (!_begins(task, turn)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    // At least 1, because _charge() divides by it. An argument of 0 gives a flash that is fully
    // charged in its first moving frame.
    const s32 length = std::max(task->spawnArg1.value, 1);
    if (task->state == FLASH_BEGINS) {
        constexpr s32 FORWARD = -1024;
        // A quarter turn, made once. _begins() has already composed the frame for this turn, so it
        // is composed again, or the first picture would still show the old direction.
        gfxRotMatrixX(&frame->coord, FORWARD, 1);
        effectRecompose(frame);
        task->state = FLASH_CHARGES;
    }
    if (task->state == FLASH_CHARGES) {
        work.scale = _charge(work, length);
        work.angle = static_cast<s16>(8 * work.scale);
        const EffectColor color(SHADE_ORANGE, work.scale);
        effectDrawHalo(frame, work.angle, color.rgb);
        // The band closes in beats of ten frames: the factor falls from 9 to 0 and starts over.
        // Counting from the end rather than from age makes the last beat close exactly with the
        // charge, whatever its length.
        effectDrawOuterGlowBand(frame, (length - work.age) % BEAT * RING_STEP, RING_WIDTH, color.rgb);
        if (work.age >= length) {
            // Without a free effect the flash simply fades without rings. Otherwise they become
            // children of this task. They last 55 moving frames and the fading from 255 in steps
            // of 4 takes 63, so the parent outlives them; with steps of 5 it would be gone after
            // 50.
            if (const EffectWork* const rings =
                    effectSpawn(EffectRow::shelterR48ShockwaveRingsTask, frame, 0, nullptr)) {
                taskReparent(rings->task, task);
            }
            work.scale = FULL;
            task->state = FLASH_FADES;
        }
        return;
    }
    _drawFading(frame, work, SHADE_ORANGE);
    if (turn == EFFECT_TURN_MOVES) {
        _fade(task, work, FADING);
    }
}

namespace {

/// To both sides, `step` wide. `period` is their way from the middle.
void _drawBeams(const GfxCoord* frame, const EffectWork& work) {
    constexpr SVECTOR END = {0, 2000, 6000, 0};
    constexpr u8 BRIGHTNESS = 96;
    constexpr EffectColor COLOR(SHADE_ROSE, BRIGHTNESS);
    // While `period` is 0 the two sides lie on each other and look like one beam. They part as it
    // grows, by the same angle to the left and right.
    for (const s32 side : {-1, 1}) {
        MATRIX turn;
        gfxRotMatrixY(&turn, side * work.period, 1);
        SVECTOR end;
        ApplyMatrixSV(&turn, &END, &end);
        for (const s32 layer : {1, 2}) {
            // The second layer is half as wide as the first and runs along its middle. A `step` of
            // 1536 gives half widths of 128 and 64.
            const s16 halfWidth = static_cast<s16>(work.step / (12 * layer));
            drawBeam(frame->workm, {}, end,
                     {.halfWidth = halfWidth, .ribbon = {COLOR.rgb[0], COLOR.rgb[1], COLOR.rgb[2]}});
        }
    }
}

} // namespace

void shelterR48PinkRingFlashTask(Task* task) {
    constexpr s32 CHARGES_FOR = 30;
    constexpr s16 FADING = 16, BEAM = 1536, NARROWING = 24, OPENING = 16, WIDEST = 512, CLOSING = 48;
    EffectTurn turn;
    if (!_begins(task, turn)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (task->state == FLASH_BEGINS) {
        task->state = FLASH_CHARGES;
    }
    if (task->state == FLASH_CHARGES) {
        work.scale = _charge(work, CHARGES_FOR);
        work.angle = static_cast<s16>(8 * work.scale);
        const EffectColor color(SHADE_ROSE, work.scale);
        const s32 framesLeft = CHARGES_FOR - work.age;
        effectDrawHalo(frame, work.angle, color.rgb);
        // Two bands draw together as the charge goes on and stop at 2048 and 3072, not in the
        // middle. The outer one moves twice as fast, at half the brightness.
        effectDrawOuterGlowBand(frame, framesLeft * 16 + 2048, 256, color.rgb);
        effectDrawOuterGlowBand(frame, framesLeft * 32 + 3072, 192, color.halved().rgb);
        if (work.age >= CHARGES_FOR) {
            work.scale = FULL;
            // The width is set here, in the last frame of the charge, because the beams are drawn
            // from the next frame on.
            work.step = BEAM;
            task->state = FLASH_FADES;
        }
        return;
    }
    if (task->state == FLASH_FADES) {
        _drawFading(frame, work, SHADE_ROSE);
    }
    // Drawn in all states after the charge, and in halted turns too. Only the changes below wait
    // for a turn that moves.
    _drawBeams(frame, work);
    if (turn != EFFECT_TURN_MOVES) {
        return;
    }
    switch (task->state) {
    case FLASH_FADES:
        // _fade() can't be used, since it would end the task, and the beams still have to open
        // after the halo is gone.
        work.scale -= FADING;
        task->state = work.scale <= FADING ? FLASH_OPENS : FLASH_FADES;
        return;
    case FLASH_OPENS:
        // Opening takes 32 frames, 512 / 16, and narrows the beams from 1536 to 768. Closing then
        // takes 16 more at 48 a frame. The three constants hang together: if the width ran out
        // during the opening, nothing here would end the effect before `period` is at its widest.
        work.step -= NARROWING;
        work.period += OPENING;
        task->state = work.period >= WIDEST ? FLASH_CLOSES : FLASH_OPENS;
        return;
    default:
        work.step -= CLOSING;
        if (work.step <= 0) {
            effectKillTask(&work, task);
        }
    }
}
