// What the training room's stinger opens: a violet ring from which its beams come, and the ring of its
// charge, which bursts into three bands of fire.
#include "cy/shared/power_draw.h"
#include "gameplay/collision/collision.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_glow.h"
#include "gameplay/effects/effect_motion.h"
#include "main/frame/display.h"
#include "main/models/angles.h"
#include "rooms/kit/lights/effect_shade.h"
#include "rooms/kit/lights/orange_burst.h"
#include "rooms/shelter_b6_training_room/training_room.h"
#include "vantic/libgte.h"

#include <algorithm>

using namespace training_room;

namespace {

// Both ring tasks below use these states, though the charge never becomes unseen: it kills itself
// when it has faded. TRAINING_ROOM_RING_ENDS is a further state that is set from elsewhere, and
// _hasEnded looks for it before these are considered.
enum RingState : s32 { RING_BEGINS, RING_GROWS, RING_FADES, RING_IS_UNSEEN };

constexpr EffectShade SHADE_VIOLET = {1, 2, 0};

/// Beams come from there; null without a ring.
GfxCoord* _gBeamOrigin;

// The origin is cleared only if it is still this ring's own frame, since a later ring may have put
// its frame there. Without the clearing, beams would go on reading the frame of a released task.
void _releaseRing(Task* task) {
    if (_gBeamOrigin == effectCoordOf(task)) {
        _gBeamOrigin = nullptr;
    }
    effectRelease(task);
}

/// Whether it is over: cancelled, or told to end.
bool _hasEnded(Task* task, EffectTurn turn) {
    // A turn that has already ended is left alone, so the task isn't killed a second time. After
    // true the caller must return at once and not touch the task's work.
    if (turn != EFFECT_TURN_ENDED && task->state == TRAINING_ROOM_RING_ENDS) {
        effectKillTask(effectWorkOf(task), task);
        return true;
    }
    return turn == EFFECT_TURN_ENDED;
}

} // namespace

/// The argument tells how many frames it grows. `scale` is its brightness, `angle` its radius. It stays
/// unseen for as long as its beams need it.
void shelterB6TrainingRoomSummonRingTask(Task* task) {
    // With 32 frames to grow, the step is 4: brightness gains 128 in all and the radius goes from
    // 256 to 1280. Meanwhile the outer band closes in, from 32 * 31 + 768 = 1760 at the first
    // moving frame to 768 at the last.
    constexpr s32 INNER = 768, CLOSES_BY = 32, WIDTH = 256;
    constexpr s16 SMALLEST = 256, FULL = 255, FADE = 8;
    const EffectTurn turn = effectTakeTurn(task);
    if (_hasEnded(task, turn) || turn == EFFECT_TURN_HIDDEN) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    // The spawn argument itself is counted down, so it serves as the timer and no longer holds the
    // full length once the ring grows.
    s32& framesLeft = task->spawnArg1.value;
    effectRecompose(frame);
    if (task->state == RING_BEGINS) {
        task->release = _releaseRing;
        // Beams are held back while this ring grows, even if an earlier ring had given them an
        // origin.
        _gBeamOrigin = nullptr;
        work.angle = SMALLEST;
        // The lower bound of 1 prevents a division by zero. The division drops its remainder: 20
        // frames give a step of 6 and a gain of 120, and more than 128 frames give a step of 0.
        work.step = static_cast<s16>(128 / std::max(framesLeft, 1));
        task->state = RING_GROWS;
    }
    const bool moves = turn == EFFECT_TURN_MOVES;
    if (task->state == RING_GROWS) {
        if (moves) {
            work.scale += work.step;
            work.angle += 8 * work.step;
            framesLeft--;
        }
        const EffectColor color(SHADE_VIOLET, work.scale);
        effectDrawHalo(frame, work.angle, color.rgb);
        effectDrawOuterGlowBand(frame, CLOSES_BY * framesLeft + INNER, WIDTH, color.rgb);
        if (framesLeft <= 0) {
            // Brightness jumps to full here, which makes a flash at the moment the beams get their
            // origin.
            work.scale = FULL;
            _gBeamOrigin = frame;
            task->state = RING_FADES;
        }
    } else if (task->state == RING_FADES) {
        // The task lives on unseen because its frame is still the beams' origin. Going down by 8
        // from 255, brightness is 7 after 31 moving frames, and the next one ends the drawing.
        if (moves && work.scale <= FADE) {
            task->state = RING_IS_UNSEEN;
            return;
        }
        const EffectColor color(SHADE_VIOLET, work.scale);
        effectDrawHalo(frame, work.angle, color.rgb);
        effectDrawOuterGlowBand(frame, INNER, WIDTH, color.rgb);
        // A turn that doesn't move is still drawn, but at unchanged brightness.
        work.scale -= moves ? FADE : s16{0};
    }
}

// --- Beams

namespace {

/// Half a disc around each end, and a band on each side. At depth 1 it is `radius` pixels wide.
void _drawTube(const EffectPoint& from, const EffectPoint& to, s32 radius, const u8* rgb) {
    // Each end is divided by its own depth, so the tube tapers into the distance: a radius of 6400
    // is 100 pixels at depth 64 and 50 at depth 128.
    const s32 atFrom = radius / from.depth, atTo = radius / to.depth;
    const s32 angle = ratan2(to.y - from.y, from.x - to.x);
    for (s32 half = 0; half != 2; half++) {
        // The two wedges of a cap lie a quarter turn apart, the two sides half a turn. The caps at
        // `to` are turned by a further half, so that the two rounded ends face away from each
        // other.
        const s32 cap = angle + half * FULL_TURN / 4, side = angle + half * FULL_TURN / 2;
        effectAddGlowWedge(to, atTo, cap + FULL_TURN / 2, FULL_TURN / 8, rgb);
        effectAddGlowWedge(from, atFrom, cap, FULL_TURN / 8, rgb);
        effectAddGlowQuad({effectAround(from, atFrom, side)}, {effectAround(to, atTo, side)}, {from, rgb},
                          {to, rgb}, to.depth);
    }
}

/// Its channels in steps, and a little brighter in each other frame.
struct BeamColor {
    u8 rgb[3];

    // The colour holds four bits a channel, red highest. 0x63C with step 16 gives 96, 48 and 192,
    // and with flicker 16 the odd frames give 112, 64 and 208. A channel of 15 would then reach
    // 256 and wrap to 0, so keep new colours below that.
    BeamColor(u16 color, s32 step, s32 flicker) {
        const s32 more = gDisplayState.animFrame & 1 ? flicker : 0;
        for (s32 i = 0; i != 3; i++) {
            rgb[i] = static_cast<u8>((color >> (8 - 4 * i) & 15) * step + more);
        }
    }
};

// `out` may be read only after true: ground must be found under the frame, and its point must
// project.
bool _projectBelow(GfxCoord* frame, EffectPoint* out) {
    GfxCoord ground = {};
    return worldCollisionProjectGroundCoord(frame, &ground) == 1 && effectProject(&ground, out);
}

} // namespace

void shelterB6TrainingRoomDrawSummonBeam(GfxCoord* end, s16 thickness, u16 color) {
    constexpr u16 COLORS[] = {0x102, 0x214, 0x428, 0x63C};
    constexpr s32 NARROW = 64, WIDE = 128;
    EffectPoint from, to;
    // Until a summoned ring has fully grown there is no origin, and the call draws nothing.
    if (!_gBeamOrigin || !effectProject(_gBeamOrigin, &from) || !effectProject(end, &to)) {
        return;
    }
    // The mask keeps any colour number within the four entries. The light on the floor has an
    // eighth of the beam's strength, 2 against 16.
    const BeamColor light(COLORS[color & 3], 16, 16), onFloor(COLORS[color & 3], 2, 2);
    EffectPoint fromBelow, toBelow;
    // Ground is needed under both ends; otherwise the beam is drawn without its light on the
    // floor.
    const bool lightsFloor = _projectBelow(_gBeamOrigin, &fromBelow) && _projectBelow(end, &toBelow);
    // The narrow tube lies inside the wide one. The floor's light keeps the narrow width in both
    // passes.
    for (const s32 width : {NARROW, WIDE}) {
        _drawTube(from, to, width * thickness, light.rgb);
        if (lightsFloor) {
            _drawTube(fromBelow, toBelow, NARROW * thickness, onFloor.rgb);
        }
    }
}

// --- The charge

/// The argument tells how many frames it grows. `scale` is its brightness, `angle` its radius.
void shelterB6TrainingRoomChargeBurstTask(Task* task) {
    constexpr s16 BRIGHTEST = 192, SMALLEST = 256, FULL = 255, FADE = 4;
    constexpr s32 BEATS_EACH = 15, WIDTH = 256;
    const EffectTurn turn = effectTakeTurn(task);
    if (_hasEnded(task, turn) || turn == EFFECT_TURN_HIDDEN) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    s32& framesLeft = task->spawnArg1.value;
    if (task->state == RING_BEGINS) {
        // The rotation is replaced by identity, 4096 being one in fixed point, so the ring doesn't
        // take on a tilt. The position is kept, and this must come before the frame is recomposed.
        frame->coord = {.m = {{4096, 0, 0}, {0, 4096, 0}, {0, 0, 4096}},
                        .t = {frame->coord.t[0], frame->coord.t[1], frame->coord.t[2]}};
        work.angle = SMALLEST;
        // The step is at least 1, so even a growth of more than 192 frames brightens; the cap at
        // BRIGHTEST then stops it. With 48 frames the step is 4, and the radius ends at 8 * 192 +
        // 256 = 1792.
        work.step = static_cast<s16>(std::max(BRIGHTEST / std::max(framesLeft, 1), 1));
        task->state = RING_GROWS;
    }
    effectRecompose(frame);
    const bool moves = turn == EFFECT_TURN_MOVES;
    if (task->state == RING_GROWS) {
        if (moves) {
            work.scale = std::min<s16>(work.scale + work.step, BRIGHTEST);
            work.angle = static_cast<s16>(8 * work.scale + SMALLEST);
            framesLeft--;
        }
        const EffectColor color(SHADE_ORANGE, work.scale);
        effectDrawHalo(frame, work.angle, color.rgb);
        // The remainder makes the band close in again and again, once every 15 frames. At
        // brightness 100 its inner radius falls from 5600 to 0, so the beats start wider as the
        // charge brightens.
        effectDrawOuterGlowBand(frame, 4 * (framesLeft % BEATS_EACH) * work.scale, WIDTH, color.rgb);
        if (framesLeft <= 0) {
            // The state changes in this same pass, so the bands are spawned once. Each gets its
            // number as its argument.
            for (s32 band = 0; band != RING_BANDS; band++) {
                effectSpawn(EffectRow::shelterB6TrainingRoomRingBandTask, frame, band, nullptr);
            }
            work.scale = FULL;
            task->state = RING_FADES;
        }
        return;
    }
    if (work.scale <= FADE) {
        effectKillTask(&work, task);
        return;
    }
    const EffectColor color(SHADE_ORANGE, work.scale);
    effectDrawHalo(frame, work.angle, color.rgb);
    // The tint has the halo's colour, so the flash over the whole screen fades together with it.
    effectDrawScreenTint(color.rgb, BLEND_ADD);
    work.scale -= moves ? FADE : s16{0};
}

// --- Its three bands, one within the other

namespace {

struct Band {
    s16 radius, height, width; // at first
    s16 growth, fading;        // in a frame
    s16 rises;                 // before it fades
};
// The second and third bands leave `rises` at 0 and fade from their first step. The first climbs
// for 3072 / 192 = 16 moving frames before it loses brightness.
constexpr Band _gBands[RING_BANDS] = {
    {.radius = 256, .height = 2048, .width = 512, .growth = 32, .fading = 4, .rises = 3072},
    {.radius = 512, .height = 1536, .width = 768, .growth = 64, .fading = 3},
    {.radius = 768, .height = 1024, .width = 1024, .growth = 384, .fading = 4},
};

} // namespace

/// The argument is the band's number. `scale` is its brightness, `angle`, `period` and `step` tell how much
/// wider, higher and thicker it is by now.
void shelterB6TrainingRoomRingBandTask(Task* task) {
    constexpr s16 BRIGHTNESS = 128, RISES_BY = 192, THICKENS_BY = 24;
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED || turn == EFFECT_TURN_HIDDEN) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    // The number indexes both _gBands and gRingTexturePhases, so it is forced into their range.
    const s32 number = std::clamp(task->spawnArg1.value, 0, RING_BANDS - 1);
    const Band& band = _gBands[number];
    if (turn == EFFECT_TURN_MOVES) {
        work.age++;
        // The first moving turn only sets the band up, at height 0 of its frame; drawing starts
        // with the next turn.
        if (task->state == 0) {
            work.scale = BRIGHTNESS;
            frame->coord.t[1] = 0;
            effectRecompose(frame);
            task->state = 1;
            return;
        }
        // Testing before subtracting keeps the brightness above zero, so it fits the unsigned byte
        // it becomes below.
        if (work.scale <= band.fading) {
            effectKillTask(&work, task);
            return;
        }
        if (work.period < band.rises) {
            work.period += RISES_BY;
        } else {
            work.scale -= band.fading;
        }
        work.angle += band.growth;
        work.step += THICKENS_BY;
    }
    const s32 inner = band.radius + work.angle;
    const u8 grey = static_cast<u8>(work.scale);
    const u8 rgb[3] = {grey, grey, grey};
    effectRecompose(frame);
    // The bright edge stays at height 0 while the faint one lies further out and, y being negative
    // upwards, above it. After 16 steps the first band runs from radius 768 to 1664 and up to
    // -5120.
    drawRingBand(frame,
                 {.bright = {inner, 0},
                  .faint = {inner + band.width + work.step, -(band.height + work.period)},
                  .segments = BAND_SEGMENTS},
                 gRingTexturePhases[number], work.age, EFFECT_PALETTE_JET, rgb);
}

void shelterB6TrainingRoomOrangeBurstTask(Task* task) {
    orangeBurstRun(task, {.radius = 256, .ringGrowth = 128, .fading = 16});
}
