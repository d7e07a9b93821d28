// The javelin's beam: a flare at the muzzle, then a line of light with a glow around it and its reflection on
// the floor.
#include "cy/shared/power_draw.h"
#include "gameplay/collision/collision.h"
#include "gameplay/collision/geometry.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_glow.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/light/lights.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/random.h"
#include "main/models/coord_math.h"
#include "main/tasks/task.h"
#include "vantic/libgte.h"
#include "weapons/m4a1_javelin/m4a1_javelin.h"
#include "weapons/shared/moving_model.h"
#include "weapons/shared/weapon_glow.h"

#include <algorithm>
#include <iterator>

namespace {

// --- Strips of light

/// They share the angle of the first segment on the screen, so that they meet without gaps.
struct Strip {
    u16 screenAngle;
    bool isAngleDue; // a segment could not be shown
};
// The line itself and its reflection. Each keeps its angle from one segment to the next, and
// _start clears both, so they serve one beam at a time.
Strip _gBeam, _gFootprint;

enum SegmentFlags : u16 { M4A1_JAVELIN_SEGMENT_CAP_NEAR_END = 1, M4A1_JAVELIN_SEGMENT_REFRESH_ANGLE = 2 };

struct BeamColor {
    u8 rgb[3];
};

/// Four bits a channel; it flickers with the game's frames.
BeamColor _colorOf(u16 rgb444, bool isHalved) {
    const s32 flicker = gDisplayState.animFrame & 1;
    const auto channel = [=](s32 shift) {
        // Each step of a channel is worth 16, and odd frames add one step: 0x36C gives 48, 96, 192
        // and then 64, 112, 208. A channel of 15 would reach 256 on odd frames, hence the cap at
        // 255.
        const s32 light = ((rgb444 >> shift & 15) + flicker) * 16;
        return static_cast<u8>(std::min(isHalved ? light / 2 : light, 255));
    };
    return {{channel(8), channel(4), channel(0)}};
}
BeamColor _glowOf(const BeamColor& color) {
    // Two thirds of the channel, with its low four bits dropped: 192 gives 384 / 3 = 128. The most
    // is 480 / 3 = 160, so it fits a byte.
    const auto dim = [](s32 channel) { return static_cast<u8>((2 * channel & 0x1E0) / 3); };
    return {{dim(color.rgb[0]), dim(color.rgb[1]), dim(color.rgb[2])}};
}

/// So far from the point, across the strip for its own angle.
EffectPoint _beside(const EffectPoint& point, s32 angle) {
    constexpr s32 M4A1_JAVELIN_RADIUS_DEPTH_PRODUCT = 16384;
    // The width shrinks with distance, as the projection does: 32 at depth 512, 16 at depth 1024.
    // The depth must not be 0, so only points that were projected may come here.
    const s32 half = M4A1_JAVELIN_RADIUS_DEPTH_PRODUCT / point.depth;
    // (sin, -cos) stands at right angles to a strip that runs along (cos, sin); adding 2048 to the
    // angle gives the other edge.
    return {static_cast<s16>(point.x + (half * rsin(angle) >> 12)),
            static_cast<s16>(point.y - (half * rcos(angle) >> 12)), point.depth};
}

/// Half a disc from the angle on.
void _addCap(const EffectPoint& end, s32 angle, const BeamColor& color, s32 depth) {
    // Two quarter turns of 1024, each with a point halfway at 512. They start at one edge of the
    // strip and end at the other, so the half disc bulges towards the angle given.
    for (s32 i = 0; i < 2; i++, angle += 1024) {
        effectAddGlowQuad({end, color.rgb}, {_beside(end, angle)}, {_beside(end, angle + 1024)},
                          {_beside(end, angle + 512)}, depth);
    }
}

void _addLine(const EffectPoint& from, const EffectPoint& to, const BeamColor& color,
              const BeamColor& endColor) {
    LINE_G2* const line = allocPrim<LINE_G2>();
    SetLineG2(line);
    line->r0 = color.rgb[0], line->g0 = color.rgb[1], line->b0 = color.rgb[2];
    line->r1 = endColor.rgb[0], line->g1 = endColor.rgb[1], line->b1 = endColor.rgb[2];
    line->x0 = from.x, line->y0 = from.y;
    line->x1 = to.x, line->y1 = to.y;
    // The whole line is sorted by its first point alone.
    addPrim(otEntryAtDepth(from.depth), line);
    gpuSetPrimitiveBlendMode(line, BLEND_ADD, from.depth);
}

/// Between two points of the room.
void _m4a1JavelinDrawBeamSegment(Strip& strip, const SVECTOR& nearPoint, const SVECTOR& farPoint, u16 flags,
                                 const BeamColor& color) {
    EffectPoint near, far;
    if (!effectProject(gGfxViewCoord.workm, &nearPoint, &near) ||
        !effectProject(gGfxViewCoord.workm, &farPoint, &far)) {
        // The next segment that can be shown then takes its own angle and gets a cap at its far
        // end, as if the strip began there.
        strip.isAngleDue = true;
        return;
    }
    const BeamColor glow = _glowOf(color);
    _addLine(near, far, color, color);
    if (flags & M4A1_JAVELIN_SEGMENT_REFRESH_ANGLE || strip.isAngleDue) {
        // Points from the far end to the near one. The near cap uses it as it is, and the far cap
        // turns it by 2048 to bulge the other way.
        strip.screenAngle = static_cast<u16>(ratan2(near.y - far.y, near.x - far.x));
        strip.isAngleDue = false;
        _addCap(far, strip.screenAngle + 2048, glow, near.depth);
    }
    if (flags & M4A1_JAVELIN_SEGMENT_CAP_NEAR_END) {
        _addCap(near, strip.screenAngle, glow, near.depth);
    }
    // One quad for each side of the line, from the glow's colour in the middle to an edge that is
    // given none. Each end has the width of its own depth, so the strip narrows into the distance.
    for (const s32 side : {0, 2048}) {
        const s32 angle = strip.screenAngle + side;
        effectAddGlowQuad({near, glow.rgb}, {far, glow.rgb}, {_beside(near, angle)}, {_beside(far, angle)},
                          near.depth);
    }
}

// --- The beam. EffectWork: `scale` is the flare's brightness, `angle` how far ahead it opens, `period` its
// radius; `step` is the beam's colour, and below 0 it is over.

enum BeamState : s32 { BEAM_STARTS, BEAM_FLARES, BEAM_BURNS };

constexpr SVECTOR MUZZLE = {0, 512, 32, 0}; // of the weapon
constexpr SVECTOR BEAM = {0, 8000, 0, 0};
constexpr s16 M4A1_JAVELIN_FLARE_INITIAL_RADIUS = 1536, M4A1_JAVELIN_FLARE_RADIUS_DECREMENT = 240;
// Six steps of 32 reach exactly 192, while the radius falls from 1536 to 96. _flare tests for
// equality, so the maximum has to stay a multiple of the step.
constexpr s16 M4A1_JAVELIN_FLARE_MAX_BRIGHTNESS = 192, M4A1_JAVELIN_FLARE_BRIGHTNESS_STEP = 32;
constexpr s16 M4A1_JAVELIN_FLARE_FORWARD_STEP = 192;
constexpr s16 M4A1_JAVELIN_GUIDE_HOLD_TICKS = 32;
constexpr s32 BEAM_LIGHT = 0; // its transient light

constexpr s32 SEGMENTS = 6;
/// From the muzzle to the far end.
constexpr u16 _gM4a1JavelinBeamSegmentFlags[SEGMENTS] = {M4A1_JAVELIN_SEGMENT_CAP_NEAR_END, 0, 0, 0, 0,
                                                         M4A1_JAVELIN_SEGMENT_REFRESH_ANGLE};
// Darkest first, because `step` counts down through them; the last is the same as the base colour.
constexpr u16 _gM4a1JavelinBeamFadeColours[] = {0x012, 0x124, 0x248, 0x36C};
constexpr u16 M4A1_JAVELIN_BEAM_BASE_RGB444 = 0x36C;

void _start(EffectWork& work) {
    work.period = M4A1_JAVELIN_FLARE_INITIAL_RADIUS;
    work.step = std::size(_gM4a1JavelinBeamFadeColours) - 1;
    // Otherwise the point where an earlier beam was stopped could cut this one short.
    gM4a1JavelinImpact = {};
    _gBeam = _gFootprint = {};
}

/// What else shone there fades into blue.
void _lightFlare(const GfxCoord* muzzle) {
    const s16 red = gWorldCoordTransientPointLights[BEAM_LIGHT].light.head.color.r;
    const s16 blue = static_cast<s16>(1024 + drawFlicker());
    effectLightRoom(BEAM_LIGHT, muzzle, 4,
                    {static_cast<s16>(red / 2), static_cast<s16>(red / 8), blue, 256, 4096});
}

void _flare(Task* task, EffectWork& work, const GfxCoord* muzzle) {
    _lightFlare(muzzle);
    // At full brightness only the state changes: the flare is drawn once more with the same
    // values, and _burn begins on the next call.
    if (work.scale == M4A1_JAVELIN_FLARE_MAX_BRIGHTNESS) {
        task->state = BEAM_BURNS;
    } else {
        work.scale += M4A1_JAVELIN_FLARE_BRIGHTNESS_STEP;
        work.angle += M4A1_JAVELIN_FLARE_FORWARD_STEP;
        work.period -= M4A1_JAVELIN_FLARE_RADIUS_DECREMENT;
    }
    // The channels stand at 1 to 2 to 4, and the full 192 gives 48, 96, 192, which is the beam's
    // base colour without its flicker.
    const BeamColor color = {
        {static_cast<u8>(work.scale / 4), static_cast<u8>(work.scale / 2), static_cast<u8>(work.scale)}};
    EffectPoint from, to;
    for (s32 angle = 0; angle < 4096; angle += 512) {
        // Eight rays run to a ring that moves ahead and narrows from frame to frame, so they close
        // into the line of the beam.
        const SVECTOR end = {static_cast<s16>(work.period * rsin(angle) >> 12), work.angle,
                             static_cast<s16>(work.period * rcos(angle) >> 12), 0};
        if (effectProject(muzzle, &from) && effectProject(muzzle->workm, &end, &to)) {
            _addLine(from, to, color, {});
        }
    }
}

bool _findFloor(const SVECTOR& place, SVECTOR* floor) {
    constexpr s32 M4A1_JAVELIN_PROBE_RAISE = 256, PROBE_DEPTH = 2048;
    using namespace collision;
    const MATRIX& room = gGfxViewCoord.workm;
    // The probe works in view space, so both ends go through the view matrix and the hit is taken
    // back afterwards. With y growing downwards it runs from 256 above the place to 2048 below, so
    // a point slightly under the floor finds it too.
    const SVECTOR start = narrow(toView(room, wide(place) - VECTOR{0, M4A1_JAVELIN_PROBE_RAISE, 0, 0}));
    const SVECTOR target = narrow(toView(room, wide(place) + VECTOR{0, PROBE_DEPTH, 0, 0}));
    SVECTOR hit;
    // With any other result the caller's floor stays as it was, so the return value has to be
    // checked first.
    if (worldCollisionProbeGridSegment(&target, &start, &hit, nullptr) != 1) {
        return false;
    }
    *floor = narrow(toFrame(room, wide(hit)));
    return true;
}

void _drawBeam(const SVECTOR& muzzle, const SVECTOR& far, s32 fade) {
    const bool isReflected = gRoomEffectState->groundTraceEnabled;
    // Only over a reflecting floor does the beam fade with `fade`; elsewhere it keeps its base
    // colour until it is gone. `fade` is an index here and must be 0 to 3.
    const BeamColor color =
        _colorOf(isReflected ? _gM4a1JavelinBeamFadeColours[fade] : M4A1_JAVELIN_BEAM_BASE_RGB444, false);
    // Halving the index gives 1, 1, 0, 0 for a fade of 3, 2, 1, 0, so the reflection is dimmer
    // than the beam even before its light is halved.
    const BeamColor reflection = _colorOf(_gM4a1JavelinBeamFadeColours[fade / 2], true);
    const auto pointAt = [&](s32 segment) {
        const auto between = [=](s32 from, s32 to) {
            // Segment 0 is the muzzle itself; with 0 and 8000 as the ends, segment 3 lies at 4000
            // and segment 5 at 6666.
            return static_cast<s16>(from + (to - from) * segment / SEGMENTS);
        };
        return SVECTOR{between(muzzle.vx, far.vx), between(muzzle.vy, far.vy), between(muzzle.vz, far.vz), 0};
    };
    SVECTOR farPoint = far, farFloor = {};
    bool hasFarFloor = isReflected && _findFloor(farPoint, &farFloor);
    _gFootprint.isAngleDue = true;
    // Goes from the far end to the muzzle, because the last segment sets the angle that the others
    // share. Each near point becomes the next far point, so the floor is probed once for each
    // point.
    for (s32 i = SEGMENTS - 1; i >= 0; i--) {
        const SVECTOR nearPoint = pointAt(i);
        const u16 flags = _gM4a1JavelinBeamSegmentFlags[i];
        _m4a1JavelinDrawBeamSegment(_gBeam, nearPoint, farPoint, flags, color);
        SVECTOR nearFloor = {};
        const bool hasNearFloor = isReflected && _findFloor(nearPoint, &nearFloor);
        if (hasFarFloor && hasNearFloor) {
            _m4a1JavelinDrawBeamSegment(_gFootprint, nearFloor, farFloor, flags, reflection);
        } else {
            // After a gap in the floor the reflection starts anew, with its own angle and cap.
            _gFootprint.isAngleDue = true;
        }
        farPoint = nearPoint;
        farFloor = nearFloor;
        hasFarFloor = hasNearFloor;
    }
}

void _burn(Task* task, EffectWork& work, const GfxCoord* muzzle) {
    flickerBlue(muzzle, {BEAM_LIGHT, 2048, 1024, 16384});
    MATRIX rotation;
    SVECTOR place, way;
    gfxComposeNodeWorldTransform(muzzle, &rotation, &place);
    ApplyMatrixSV(&rotation, &BEAM, &way);
    const SVECTOR end = shortVector(place.vx + way.vx, place.vy + way.vy, place.vz + way.vz);
    _drawBeam(place, gM4a1JavelinImpact.isValid ? gM4a1JavelinImpact.point : end, work.step);
    // The age has counted since the spawn, flare included. Past 32, one step goes each frame: 3
    // falls to 2, 1, 0, and the fourth drop ends the task. The beam is drawn before the drop, so a
    // negative step never reaches the table of colours.
    if (work.age > M4A1_JAVELIN_GUIDE_HOLD_TICKS) {
        if (--work.step < 0) {
            effectKillTask(&work, task);
        }
    } else if (!isHeroineAttacking()) {
        // She has stopped early: any age from 1 up is now past 32, so the fading starts on the
        // next call.
        work.age += M4A1_JAVELIN_GUIDE_HOLD_TICKS;
    }
}

} // namespace

void m4a1JavelinGuideBeamTask(Task* task) {
    // On any other turn even the age stands still, so the beam loses none of its time.
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const muzzle = effectCoordOf(task);
    work.age++;
    if (task->state == BEAM_STARTS) {
        task->state = BEAM_FLARES;
        work.pos = MUZZLE;
        effectStayWithParent(task, false);
        _start(work);
        return;
    }
    effectRecompose(muzzle);
    if (task->state == BEAM_FLARES) {
        _flare(task, work, muzzle);
    } else {
        _burn(task, work, muzzle);
    }
}

void m4a1JavelinContactFlashTask(Task* task) {
    constexpr s32 M4A1_JAVELIN_CONTACT_FLASH_SIZE = 512, IN_FRONT = 1;
    constexpr u16 PALETTE = 0x42C3;
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (work.age == 0) {
        work.angle = randomAngle();
    }
    effectRecompose(frame);
    drawSpriteQuad(frame, M4A1_JAVELIN_CONTACT_FLASH_SIZE, work.angle,
                   effectCell(EFFECT_CELLS_PUFF, work.age, PALETTE, BLEND_ADD), nullptr, IN_FRONT);
    // Raised after the drawing, so each cell is shown for one frame from 0 on and none past the
    // last is asked for.
    if (++work.age >= EFFECT_CELLS_PUFF.count) {
        effectKillTask(&work, task);
    }
}
