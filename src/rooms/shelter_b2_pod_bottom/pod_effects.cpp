// What the flying boss raises: rings of light, a curtain that flies apart where it lands, light that gathers
// and bursts, sparks over its joints.
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_glow.h"
#include "gameplay/effects/effect_motion.h"
#include "main/memory/random.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/models/model_object.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/lights/light_beam.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/particles/drift.h"
#include "rooms/kit/particles/rising_sprite.h"
#include "rooms/kit/views.h"
#include "rooms/shelter_b2_pod_bottom/pod_bottom.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <iterator>

// The header declares these four for the boss's code. Their storage is here, so the names must
// match on both sides.
CY_MODEL_FLAT("shelter_b2_pod_bottom_model_0A2A0", gShelterB2PodBottomModel0A2A0, 1);
CY_MODEL_FLAT("shelter_b2_pod_bottom_model_0A68C", gShelterB2PodBottomModel0A68C, 1);
CY_MODEL_FLAT("shelter_b2_pod_bottom_model_0AA08", gShelterB2PodBottomModel0AA08, 1);
CY_MODEL_FLAT("shelter_b2_pod_bottom_model_0AE48", gShelterB2PodBottomModel0AE48, 1);

namespace {

constexpr s32 BANDS = 3, SEGMENTS = 16;

// Multiplies before it divides, to lose nothing in whole numbers. rsin gives 4096 for one, which
// the shift by 12 takes out again: segment 4 of 16 is a quarter turn, so radius 512 gives 512.
s32 _sineOf(s32 segment, s32 radius) {
    return radius * rsin(segment * FULL_TURN / SEGMENTS) >> 12;
}
s32 _cosineOf(s32 segment, s32 radius) {
    return radius * rcos(segment * FULL_TURN / SEGMENTS) >> 12;
}
// Segment 16 falls on segment 0 again, so a loop may ask for segment + 1 without wrapping it.
SVECTOR _onRing(s32 segment, s32 radius, s32 y) {
    return shortVector(_sineOf(segment, radius), y, _cosineOf(segment, radius));
}

// --- The room's shadows, and where each piece of the curtain begins

u16 _gArcFlashPhases[BANDS][SEGMENTS];

// Fills the phases once for the room, and all the curtains share them. They must be there before
// the first curtain is drawn, or its pieces would all show the same cell.
void _start(Task*) {
    for (s32 segment = 0; segment != SEGMENTS; segment++) {
        for (auto& band : _gArcFlashPhases) {
            band[segment] = static_cast<u16>(randomNext() & 255);
        }
    }
    gRoomEffectState->groundTraceEnabled = 0;
}
void _update(Task*) {
    constexpr ViewSet WITHOUT_SHADOWS = viewSet(15);
    // Set anew at each update, so the shadows come back as soon as view 15 is left.
    gRoomEffectState->groundShadowShade = isViewIn(WITHOUT_SHADOWS) ? ROOM_EFFECT_GROUND_SHADOW_DISABLED
                                                                    : ROOM_EFFECT_GROUND_SHADOW_UNMODULATED;
}
constexpr RoomEffects _gEffects = {.start = _start, .update = _update};

/// False when the effect isn't there any more, or isn't seen.
bool _isSeen(EffectTurn turn) {
    // The tasks below return at once on either, before their own counters move, so an effect out
    // of sight doesn't fade there.
    return turn != EFFECT_TURN_ENDED && turn != EFFECT_TURN_HIDDEN;
}
/// Stands upright in the room, wherever it was spawned.
void _standUpright(GfxCoord* frame) {
    gfxRotMatrixY(&frame->coord, 0, 1);
}

// --- Where it lands: a curtain in three rows flies apart, with rings over it

void _drawCurtain(const GfxCoord* frame, const EffectWork& work, s32 number) {
    constexpr struct {
        s16 radius, height, spread;
    } SHAPES[BANDS] = {{512, 3072, 512}, {1024, 2048, 768}, {1536, 1024, 1024}};
    constexpr u16 PALETTE = 0x42C1;
    const auto& shape = SHAPES[number];
    const s32 low = shape.radius + work.angle, high = low + shape.spread + work.step;
    const s32 top = -(shape.height + work.period);
    const u8 light = static_cast<u8>(work.scale), rgb[3] = {light, light, light};
    for (s32 segment = 0; segment != SEGMENTS; segment++) {
        // Age moves every piece on by one cell per frame, and the phase keeps neighbours from
        // showing the same one. The remainder keeps the cell within the strip.
        const s32 cell = (work.age + _gArcFlashPhases[number][segment]) % EFFECT_CELLS_JET.count;
        effectAddQuad(frame->workm,
                      {_onRing(segment, high, top), _onRing(segment + 1, high, top), _onRing(segment, low, 0),
                       _onRing(segment + 1, low, 0)},
                      effectCell(EFFECT_CELLS_JET, cell, PALETTE, BLEND_ADD), rgb);
    }
}

void _drawArcFlash(const GfxCoord* frame, const EffectWork& work) {
    constexpr s32 HIGHER = 48, WIDER = 64, WIDTH = 256;
    for (s32 band = 0; band != BANDS; band++) {
        _drawCurtain(frame, work, band);
    }
    // Half as much again for blue. The light starts at 160 and only falls, so the most this can be
    // is 240, which still fits a byte.
    const u8 light = static_cast<u8>(work.scale), blue = static_cast<u8>(work.scale * 3 / 2);
    const u8 rgb[3] = {light, light, blue};
    // A copy, because the rings climb by changing the matrix and the effect's own frame must stay
    // where it landed.
    GfxCoord raised = *frame;
    for (s32 ring = 1; ring <= BANDS; ring++) {
        // The lift adds up from ring to ring. At age 2 each ring is 96 above the last, so the
        // third is 288 up, with a radius of 384.
        raised.workm.t[1] -= HIGHER * work.age;
        effectDrawOuterGlowBand(&raised, ring * WIDER * work.age, WIDTH, rgb);
    }
    effectDrawScreenTint(rgb, BLEND_ADD);
}

// --- Light that grows, and goes out. Its argument tells how long it grows

enum Glow : s32 { GLOW_BEGINS, GLOW_GROWS, GLOW_FADES };

// What sets one glow apart from another. begin runs once, before the first drawing. change runs
// after the drawing and so prepares the next frame, while draw also runs in a pause and must not
// move anything on.
struct GlowKind {
    void (*begin)(EffectWork& work);
    /// In each frame that isn't a pause.
    void (*change)(EffectWork& work);
    void (*draw)(const GfxCoord* frame, const EffectWork& work, bool isGrowing);
};

s32 _radiusOf(const EffectWork& work) {
    return 4 * work.scale + 128;
}

// Grows for as many moving turns as the argument says, jumps to full light, then fades by 16 a
// turn. With 32, the step is 6 and the light climbs to 192. Then it shows 255, 239 and so on down
// to 31, and at 15 the task ends.
void _runGlow(Task* task, const GlowKind& kind) {
    constexpr s16 GROWTH = 192, FULL = 255, SEEN_FROM = 17, FADE = 16;
    const EffectTurn turn = effectTakeTurn(task);
    if (!_isSeen(turn)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    const bool moves = turn == EFFECT_TURN_MOVES;
    if (task->state == GLOW_BEGINS) {
        // A glow spawned in a pause waits unseen, since it has no step and no shape yet.
        if (!moves) {
            return;
        }
        _standUpright(frame);
        // At least 1, because the next line divides by it. An argument above 192 makes the step 0,
        // and the glow stays dark until it jumps to full.
        work.period = static_cast<s16>(std::max(task->spawnArg1.value, 1));
        work.step = GROWTH / work.period;
        work.scale = 0;
        kind.begin(work);
        task->state = GLOW_GROWS;
    }
    effectRecompose(frame);
    const bool isGrowing = task->state == GLOW_GROWS;
    if (moves && isGrowing) {
        work.scale += work.step;
        // Tested only while fading. A growing glow begins below this limit too and would be ended
        // in its first frames.
        work.period--;
    } else if (!isGrowing && work.scale < SEEN_FROM) {
        effectKillTask(&work, task);
        return;
    }
    kind.draw(frame, work, isGrowing);
    if (!moves) {
        return;
    }
    kind.change(work);
    if (!isGrowing) {
        work.scale -= FADE;
    } else if (work.period <= 0) {
        // Set after the drawing, so full light is first seen in the next frame, which already
        // counts as fading.
        work.scale = FULL;
        task->state = GLOW_FADES;
    }
}

// A ring in changing colours

constexpr u16 _gRingChannelShifts[18][3] = {{0, 1, 2}, {0, 2, 1}, {1, 0, 2}, {1, 2, 0}, {2, 0, 1}, {2, 1, 0},
                                            {1, 1, 0}, {1, 0, 1}, {0, 1, 1}, {2, 2, 0}, {2, 0, 2}, {0, 2, 2},
                                            {1, 0, 0}, {0, 0, 1}, {0, 1, 0}, {2, 0, 0}, {0, 0, 2}, {0, 2, 0}};

void _changeColor(EffectWork& work) {
    // The remainder keeps the index inside the table, whatever its number of rows.
    work.index = static_cast<s16>(randomNext() % std::ssize(_gRingChannelShifts));
}
void _drawEnergyRing(const GfxCoord* frame, const EffectWork& work, bool isGrowing) {
    constexpr s32 ROUND = 10, WIDTH = 128;
    const u16(&shifts)[3] = _gRingChannelShifts[work.index];
    // A shift of 0, 1 or 2 gives the whole light, a half or a quarter: with light 200, the shifts
    // 0, 1, 2 give 200, 100 and 50.
    const auto channel = [&](s32 number) { return static_cast<u8>(work.scale >> shifts[number]); };
    const u8 rgb[3] = {channel(0), channel(1), channel(2)};
    effectDrawHalo(frame, _radiusOf(work), rgb);
    if (isGrowing) {
        // As period counts down, the remainder runs from 9 to 0 and starts over, so the band
        // closes in on the centre again and again, wider each time as the light grows.
        effectDrawOuterGlowBand(frame, 4 * (work.period % ROUND) * work.scale, WIDTH, rgb);
    }
}
// The colour is chosen in begin as well, so the first frame already has a valid index. After that
// it changes with each moving turn.
constexpr GlowKind _gEnergyRing = {_changeColor, _changeColor, _drawEnergyRing};

// A star that bursts into eight blades

constexpr s32 BLADES = 8;
// One set for the whole room, written anew by each burst that begins.
s16 _gBurstBladeAngles[BLADES];

void _sharpenBlades(EffectWork&) {
    for (s32 blade = 0; blade != BLADES; blade++) {
        // Each blade gets a random place within its own eighth of the turn. The eighths begin at
        // multiples of 512, so their low nine bits are free and the OR works as an addition: blade
        // 3 lies from 1536 to 2047.
        _gBurstBladeAngles[blade] = static_cast<s16>((randomNext() & 511) | blade * FULL_TURN / BLADES);
    }
}

void _drawStar(const EffectPoint& centre, s32 size, const u8* rgb) {
    constexpr s32 WEDGE = 512, QUARTER = 1024;
    const u8 half[3] = {static_cast<u8>(rgb[0] / 2), static_cast<u8>(rgb[1] / 2),
                        static_cast<u8>(rgb[2] / 2)};
    // Dividing by depth makes the star smaller with distance: size 1024 at depth 512 gives 128 and
    // 16. The depth must not be 0, so centre has to come from a projection that succeeded.
    const s32 outer = size * 64 / centre.depth, inner = size * 8 / centre.depth;
    for (s32 angle = 0; angle != FULL_TURN; angle += WEDGE) {
        effectAddGlowWedge(centre, outer, angle, WEDGE / 2, half);
        effectAddGlowWedge(centre, outer / 2, angle, WEDGE / 2, rgb);
    }
    // Four long points on the diagonals. Each has its tip a quarter turn on from angle, at twice
    // the outer size, and its narrow base across the centre.
    for (s32 angle = WEDGE; angle < FULL_TURN; angle += QUARTER) {
        effectAddGlowQuad({effectAround(centre, inner, angle)},
                          {effectAround(centre, 2 * outer, angle + QUARTER)}, {centre, half},
                          {effectAround(centre, inner, angle + 2 * QUARTER)}, centre.depth);
    }
}

void _drawBurst(const GfxCoord* frame, const EffectWork& work, bool isGrowing) {
    constexpr s32 WIDTH = 128, HALF_BLADE = 32;
    const u8 light = static_cast<u8>(work.scale);
    const u8 rgb[3] = {light, light, static_cast<u8>(light / 2)};
    EffectPoint centre;
    // Without a centre on the screen there is no depth to divide by, so the whole burst is skipped
    // for this frame.
    if (!effectProject(frame, &centre)) {
        return;
    }
    _drawStar(centre, 2 * _radiusOf(work), rgb);
    effectDrawGouraudDisc(frame, 4 * _radiusOf(work), rgb);
    if (isGrowing) {
        // A band that closes in while the light gathers: with argument 32 its radius is 2976 in
        // the first frame, and it reaches 0 in the last one before the burst.
        effectDrawOuterGlowBand(frame, 16 * work.period * work.step, WIDTH, rgb);
        return;
    }
    for (const s16 angle : _gBurstBladeAngles) {
        effectAddGlowWedge(centre, 2 * _radiusOf(work) * 128 / centre.depth, angle - HALF_BLADE, HALF_BLADE,
                           rgb);
    }
}
// The blades are chosen once and change does nothing, so they hold their directions through the
// whole fade.
constexpr GlowKind _gChargeBurst = {_sharpenBlades, [](EffectWork&) {}, _drawBurst};

// --- A ring round what dives

void _drawShockRing(const GfxCoord* frame, const EffectWork& work) {
    constexpr s32 LIFT = -384, WIDTH = 512;
    const u8 light = static_cast<u8>(work.scale), half = light / 2;
    const u8 rgb[3] = {half, half, light};
    struct Edge {
        EffectPoint inner, outer;
        bool isShown;
    } edges[SEGMENTS];
    // All points are projected first, because each edge is used by two neighbouring pieces.
    for (s32 segment = 0; segment != SEGMENTS; segment++) {
        const SVECTOR inner = _onRing(segment, work.angle, LIFT),
                      outer = _onRing(segment, work.angle + WIDTH, 0);
        Edge& edge = edges[segment];
        edge.isShown = effectProject(frame->workm, &inner, &edge.inner);
        // Both ends have to be on the screen. &= keeps the first failure even when the second
        // succeeds.
        edge.isShown &= effectProject(frame->workm, &outer, &edge.outer);
    }
    for (s32 segment = 0; segment != SEGMENTS; segment++) {
        // The remainder joins the last edge to the first and closes the ring.
        const Edge &edge = edges[segment], &next = edges[(segment + 1) % SEGMENTS];
        if (edge.isShown && next.isShown) {
            effectAddGlowQuad({edge.inner, rgb}, {next.inner, rgb}, {edge.outer}, {next.outer},
                              edge.inner.depth);
        }
    }
}

// --- What runs over its joints

constexpr s32 FIRST_JOINT = 2, JOINTS = 18;

GfxCoord* _someJoint(const Task* boss) {
    // Picks one of the joints 2 to 19, so the model needs at least 20 of them. The pointer leads
    // into the boss's own model, and an effect spawned there belongs to that joint's frame.
    return &boss->extra.tmd->coords[FIRST_JOINT + randomNext() % JOINTS];
}

} // namespace

ROOM_EFFECTS(shelterB2PodBottomShadowTask, _gEffects);

void shelterB2PodBottomArcFlashTask(Task* task) {
    constexpr s16 FIRST_LIGHT = 160, SEEN_FROM = 9, FADE = 8;
    const EffectTurn turn = effectTakeTurn(task);
    if (!_isSeen(turn)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (task->state == 0) {
        _standUpright(frame);
        work.scale = FIRST_LIGHT;
        task->state = 1;
    }
    effectRecompose(frame);
    // The light loses 8 in each moving turn, before the drawing, so moving frames show 152 down to
    // 8. The turn after that ends the task here.
    if (work.scale < SEEN_FROM) {
        effectKillTask(&work, task);
        return;
    }
    if (turn == EFFECT_TURN_MOVES) {
        work.age++;
        work.scale -= FADE;
        work.angle += 128;
        // Goes down while angle and step go up, so the curtain sinks as it spreads.
        work.period -= 32;
        work.step += 32;
    }
    _drawArcFlash(frame, work);
}

void shelterB2PodBottomEnergyRingTask(Task* task) {
    _runGlow(task, _gEnergyRing);
}
void shelterB2PodBottomChargeBurstTask(Task* task) {
    _runGlow(task, _gChargeBurst);
}
void shelterB2PodBottomEffectSpriteRiseTask(Task* task) {
    risingSpriteRun(task);
}
void shelterB2PodBottomEffectSpriteDriftTask(Task* task) {
    spriteDriftRun(task);
}

/// Its argument is its speed, downwards.
void shelterB2PodBottomLightBeamTask(Task* task) {
    constexpr s16 FADES_FROM = 8, IS_OVER = 16;
    constexpr s32 FULL = 16;
    constexpr u32 WHITE = 0xCCC, DIM = 0x777;
    const EffectTurn turn = effectTakeTurn(task);
    if (!_isSeen(turn)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (turn != EFFECT_TURN_MOVES) {
        effectRecompose(frame);
        // In a pause the beam neither ages nor falls, but a random dim colour in each frame keeps
        // it flickering.
        lightBeamDraw(*frame, static_cast<u32>(randomNext()) & DIM, FULL);
        return;
    }
    work.age++;
    effectMoveBy(frame, {0, static_cast<s16>(task->spawnArg1.value), 0, 0});
    // Full up to age 8, where 2 * (16 - 8) is 16 as well, so the fade begins without a jump: 14 at
    // age 9, 2 at age 15 and 0 at 16, when the task ends.
    lightBeamDraw(*frame, WHITE, work.age < FADES_FROM ? FULL : 2 * (IS_OVER - work.age));
    if (work.age >= IS_OVER) {
        effectKillTask(&work, task);
    }
}

/// Its argument is its tilt.
void shelterB2PodBottomShockRingTask(Task* task) {
    constexpr s16 LIGHT = 192, FADE = 24, RADIUS = 384, GROWTH = 96;
    const EffectTurn turn = effectTakeTurn(task);
    if (!_isSeen(turn)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (task->state == 0) {
        // The tilt is laid on once, at the start, and before effectRecompose, so the first frame
        // is already drawn with it.
        gfxRotMatrixX(&frame->coord, task->spawnArg1.value, 1);
        work.scale = LIGHT;
        work.angle = RADIUS;
        task->state = 1;
    }
    effectRecompose(frame);
    _drawShockRing(frame, work);
    if (turn == EFFECT_TURN_MOVES) {
        // Changed after the drawing, so the first frame has the full 192 and radius 384. Eight
        // moving turns show it, the last with light 24 and radius 1056. Then the light is 0 and
        // the task ends.
        work.scale -= FADE;
        work.angle += GROWTH;
        if (work.scale < FADE) {
            effectKillTask(&work, task);
        }
    }
}

void shelterB2PodBottomSpawnJointFlash(const Task* boss) {
    constexpr s32 LOOK = 0x10300;
    // While effects stand still nothing is spawned and no random number is drawn, so calling this
    // in a pause changes nothing.
    if (effectsMove()) {
        GfxCoord* const joint = _someJoint(boss);
        effectSpawn(EFFECT_FLASH_BURST, joint, LOOK, nullptr);
        // One time in two a spark joins the flash, at the same joint, because the joint is chosen
        // once for both.
        if (randomNext() & 1) {
            effectSpawn(EFFECT_SPARK_FADE, joint, LOOK, nullptr);
        }
    }
}

void shelterB2PodBottomSpawnJointEnergySparks(const Task* boss) {
    constexpr s32 LOOK = 0x8600;
    if (effectsMove()) {
        GfxCoord* const joint = _someJoint(boss);
        effectSpawn(EFFECT_RISING_ENERGY_SPARK, joint, LOOK, nullptr);
        if (!(randomNext() & 1)) {
            effectSpawn(EFFECT_RISING_ENERGY_SPARK, joint, LOOK, nullptr);
        }
    }
}
