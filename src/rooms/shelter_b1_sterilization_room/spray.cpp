// What the sterilization room shows by itself: its lamps, sparks from torn cables, and in the trap the
// disinfectant, which comes out of 64 nozzles in four lines.
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/views/view.h"
#include "main/memory/random.h"
#include "main/models/coord.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "rooms/kit/lights/room_effects.h"
#include "vantic/libgte.h"

namespace {

// --- Where lamps and nozzles are

constexpr s32 NOZZLES_IN_LINE = 16, NOZZLES_IN_GROUP = 4, LINES = 4;
// That makes 64, and a nozzle's number has to fit the low half of a puff's argument.
constexpr s32 NOZZLES = LINES * NOZZLES_IN_LINE;

// A line runs along z at a fixed x and height. Its sixteen nozzles stand in four clusters of four,
// the first from 6625 to 7125 and the last from 9875 to 10375, and each cluster is one group.
#define LINE(x, y)                                                                                           \
    {x, y, 6625, 0}, {x, y, 6775, 0}, {x, y, 6975, 0}, {x, y, 7125, 0}, {x, y, 7725, 0}, {x, y, 7875, 0},    \
        {x, y, 8075, 0}, {x, y, 8225, 0}, {x, y, 8775, 0}, {x, y, 8925, 0}, {x, y, 9125, 0},                 \
        {x, y, 9275, 0}, {x, y, 9875, 0}, {x, y, 10025, 0}, {x, y, 10225, 0}, {                              \
        x, y, 10375, 0                                                                                       \
    }
constexpr SVECTOR _gNozzles[NOZZLES] = {LINE(4020, -2640), LINE(6730, -2640), LINE(4090, -150),
                                        LINE(6660, -150)};
#undef LINE

// These are indices into _gPoints. The first eight points are the ends of four tubes, and single
// lamps follow from 8 on.
enum GlowPoint : u8 {
    TUBES = 0,
    LAMP_IN_NORTH = 8,
    LAMP_IN_SOUTH,
    LAMP_AT_INTERCOM,
    TELEPHONE,
    TELEPHONES_LAMP
};
constexpr SVECTOR _gPoints[] = {
    {910, -2150, 1270, 0},   {910, -2150, 1720, 0},  {910, -2150, 4270, 0},  {910, -2150, 4720, 0},
    {910, -2150, 2270, 0},   {910, -2150, 2730, 0},  {910, -2150, 3270, 0},  {910, -2150, 3730, 0},
    {5000, -2310, 10650, 0}, {5000, -2310, 6350, 0}, {6250, -1660, 6350, 0}, {1200, -1320, 12490, 0},
    {1200, -1570, 12470, 0},
};

// One tube takes two neighbouring points, which is why the rows below go up in steps of two.
constexpr GlowRow _tube(ViewSet views, u8 point) {
    return {.views = views, .shape = GLOW_CAPSULE, .point = point, .scale = 512, .color = 0x222};
}
constexpr GlowRow _gLamps[] = {
    _tube(viewSet(2, 20, 23), TUBES),
    _tube(viewSet(3, 20, 22, 24), TUBES + 2),
    _tube(viewSet(20), TUBES + 4),
    _tube(viewSet(20), TUBES + 6),
    {.views = viewSet(8, 19), .shape = GLOW_DISC, .point = TELEPHONES_LAMP, .scale = 256, .color = 0x440},
    {.view = 8, .shape = GLOW_DIAMOND, .point = TELEPHONE, .scale = 128, .pulse = 96},
    {.view = 19, .shape = GLOW_PULSING_DISC, .point = TELEPHONE, .scale = 128, .pulse = 96},
};

// --- Sparks under the cables. Whoever leaves the hall takes none along.

constexpr ViewSet VIEWS_OF_CABLES = viewSet(20, 23, 24), VIEWS_OF_SPARKS = viewSet(20, 21, 22, 23, 24);
// This view is where she is out of the hall, and _update clears away the remaining sparks there.
constexpr u8 VIEW_BEHIND_HALL = 6;
/// Where the last ones fell: effects keep the address.
SVECTOR _gUnderCables[] = {{1500, 0, 2500, 0}, {5250, 0, 2000, 0}};

// The place is handed on by address, so it must outlive this call. A local variable would not do.
// One spark in two gets the other palette by bit 30.
void _addSpark(const SVECTOR& at) {
    constexpr u32 LOOK = 0x80023400, OTHER_PALETTE = 1u << 30;
    effectSpawn(EffectRow::effectSpriteTask70, &gGfxViewCoord, LOOK | (randomNext() & 1 ? OTHER_PALETTE : 0),
                &at);
}

// Both places move by the same random offset, between 256 and 767 units away. The sine and cosine
// are scaled by 4096, hence the shift by 12: angle 0 and radius 256 give x 256 and z 0, so the
// first spark falls at 1756, 3000.
void _dropSparks() {
    const s32 angle = randomNext() & 0xFFF, radius = 256 + (randomNext() & 511);
    const s32 x = radius * rcos(angle) >> 12, z = radius * rsin(angle) >> 12;
    _gUnderCables[0] = {static_cast<s16>(1500 + x), 0, static_cast<s16>(3000 + z), 0};
    _gUnderCables[1] = {static_cast<s16>(5500 + x), 0, static_cast<s16>(2000 + z), 0};
    // The first cable sparks in three of the five views, the second one in all of them.
    if (isViewIn(VIEWS_OF_CABLES)) {
        _addSpark(_gUnderCables[0]);
    }
    _addSpark(_gUnderCables[1]);
}

// --- The spray

/// How often a group of nozzles spits.
enum SprayChance : u8 { SPRAYS_ALWAYS, SPRAYS_HALF_THE_TIME, SPRAYS_NOW_AND_THEN };
struct Spray {
    u8 view;
    u16 groups; // a bit each, line by line from the south on
    SprayChance chance;
    s16 size;
};
constexpr Spray _gSprays[] = {
    {.view = 10, .groups = 0x7777, .chance = SPRAYS_NOW_AND_THEN, .size = 96},
    {.view = 11, .groups = 0xEEEE, .chance = SPRAYS_NOW_AND_THEN, .size = 96},
    {.view = 14, .groups = 0x000C, .chance = SPRAYS_ALWAYS, .size = 0},
    {.view = 15, .groups = 0x000E, .chance = SPRAYS_HALF_THE_TIME, .size = -128},
    {.view = 16, .groups = 0xFFFF, .chance = SPRAYS_NOW_AND_THEN, .size = 0},
    {.view = 17, .groups = 0x8888, .chance = SPRAYS_ALWAYS, .size = 384},
    {.view = 18, .groups = 0x8888, .chance = SPRAYS_ALWAYS, .size = 256},
};
// Reaching this view switches the task over to the trap.
constexpr u8 VIEW_SPRAY_BEGINS = 14;

constexpr GlowRow _redLamp(u8 view, u8 point) {
    return {.view = view, .shape = GLOW_DISC, .point = point, .scale = 768, .color = 0x800};
}
// These lamps are kept apart from _gLamps because they burn only while the trap is shown.
constexpr GlowRow _gAlarms[] = {_redLamp(10, LAMP_IN_SOUTH), _redLamp(10, LAMP_AT_INTERCOM),
                                _redLamp(11, LAMP_IN_NORTH)};

// Half the time means one bit of chance, and now and then means one time in four.
bool _spits(SprayChance chance) {
    switch (chance) {
    case SPRAYS_HALF_THE_TIME:
        return randomNext() & 1;
    case SPRAYS_NOW_AND_THEN:
        return (randomNext() & 3) == 0;
    default:
        return true;
    }
}

void _spray(const Spray& spray) {
    for (s32 group = 0; group != NOZZLES / NOZZLES_IN_GROUP; group++) {
        if (spray.groups >> group & 1 && _spits(spray.chance)) {
            const s32 nozzle = group * NOZZLES_IN_GROUP + (randomNext() & (NOZZLES_IN_GROUP - 1));
            // The nozzle goes into the low half and the size into the high one. The size is
            // multiplied, not shifted, since it may be negative: -128 becomes 0xFF800000, and
            // nozzle 20 fills the low half without touching it.
            effectSpawn(EffectRow::shelterB1SterilizationRoomPuffTask, &gGfxViewCoord,
                        nozzle | spray.size * 0x10000, &_gNozzles[nozzle]);
        }
    }
}

void _showTrap(u8 view) {
    for (const GlowRow& lamp : _gAlarms) {
        if (lamp.view == view) {
            glowDraw(lamp, _gPoints);
        }
    }
    for (const Spray& spray : _gSprays) {
        if (spray.view == view) {
            _spray(spray);
        }
    }
}

enum Showing : s32 { SHOWS_ROOM, SHOWS_CABLES, SHOWS_TRAP };

// What is shown is kept in the task between frames. The trap is tested first and no branch leads
// out of it, so the spray goes on whichever view follows.
void _update(Task* task) {
    s32& showing = task->extraState.value;
    const u8 view = viewGetMappedIndex();
    const bool isRunning = gRoomEffectState->effectControl == ROOM_EFFECT_CONTROL_RUNNING;
    if (showing == SHOWS_TRAP) {
        if (isRunning) {
            _showTrap(view);
        }
    } else if (view == VIEW_SPRAY_BEGINS) {
        // This frame only switches over, and the first puffs come with the next one.
        showing = SHOWS_TRAP;
    } else if (isViewIn(VIEWS_OF_SPARKS)) {
        // The cables are noted even while effects are halted, so that leaving the hall clears the
        // sparks either way.
        showing = SHOWS_CABLES;
        if (isRunning) {
            _dropSparks();
        }
    } else if (view == VIEW_BEHIND_HALL && showing == SHOWS_CABLES) {
        // Going back to SHOWS_ROOM makes the cancelling happen once and not in every frame of this
        // view. Views between the hall and here leave the state as it is, so a detour does not
        // lose it.
        showing = SHOWS_ROOM;
        roomEffectRequestCancelAll();
    }
}

constexpr RoomEffects _gEffects = {.glows = _gLamps, .points = _gPoints, .update = _update};

// --- A puff of it

constexpr EffectStrip PUFF = {704, 0, 128, 48, 48, 10, 5};
constexpr u16 PUFF_PALETTE = 0x43D0;

/// `scale` is its size, `step` how much it grows, `period` the frames that each of its pictures has.
void _beginPuff(const Task* task) {
    EffectWork& puff = *effectWorkOf(task);
    const s32 line = task->spawnArg1.halves.low / NOZZLES_IN_LINE;
    // The size is 384 plus the spray's own plus up to 255. View 15 with -128 gets 256 to 511, and
    // view 17 with 384 gets 768 to 1023.
    puff.scale = static_cast<s16>((randomNext() & 255) + task->spawnArg1.halves.high + 384);
    puff.angle = static_cast<s16>(randomNext() & 0xFFF);
    // This is 1 to 4 and never 0, because _drawPuff divides by it.
    puff.period = static_cast<s16>(1 + (randomNext() & 3));
    // Larger puffs are faster: a size of 384 gives 12 to 27 a turn.
    const s32 speed = puff.scale / 32 + (randomNext() & 15);
    // From the wall, and from the ceiling or the floor
    const s32 way[] = {line & 1 ? -speed : speed, line < 2 ? speed : -speed, 0};
    // Each axis gets between -7 and 8 on top. Along z that is the whole movement.
    puff.move.vx = static_cast<s16>(way[0] + 8 - (randomNext() & 15));
    puff.move.vy = static_cast<s16>(way[1] + 8 - (randomNext() & 15));
    puff.move.vz = static_cast<s16>(way[2] + 8 - (randomNext() & 15));
    puff.step = static_cast<s16>(randomNext() & 15);
}

void _drawPuff(const Task* task) {
    const EffectWork& puff = *effectWorkOf(task);
    EffectPoint centre;
    if (effectProject(effectCoordOf(task), &centre)) {
        // The age counts from 1 here. With a period of 3, ages 1 to 3 show picture 0 and ages 4 to
        // 6 picture 1.
        const EffectCell cell = effectCell(PUFF, (puff.age - 1) / puff.period, PUFF_PALETTE, BLEND_ADD);
        // Dividing by the depth makes a distant puff smaller.
        effectAddSprite(centre, puff.scale * cell.span / centre.depth, puff.angle, cell, nullptr);
    }
}

} // namespace

ROOM_EFFECTS(shelterB1SterilizationRoomEffectsTask, _gEffects);

/// The argument's low half is its nozzle, the high one how much larger than usual it is.
void shelterB1SterilizationRoomPuffTask(Task* task) {
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED || turn == EFFECT_TURN_HIDDEN) {
        return;
    }
    EffectWork& puff = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    effectRecompose(frame);
    // Size, direction and period are drawn once, on the first turn that gets this far. Later turns
    // must not come here again, or the puff would jump.
    if (task->state == 0) {
        task->state = 1;
        _beginPuff(task);
    }
    // Age, place and size advance together, and only on a turn that moves. On other turns the puff
    // is drawn again as it was.
    if (turn == EFFECT_TURN_MOVES) {
        puff.age++;
        effectMoveBy(frame, puff.move);
        puff.scale = static_cast<s16>(puff.scale + puff.step);
    }
    // Before its first move the age is 0, which would give no valid picture.
    if (puff.age > 0) {
        _drawPuff(task);
    }
    // The puff ends after its last picture has had its full period, and since this comes after
    // drawing, that last frame is still seen. The age grows by one at a time, so it cannot step
    // over the limit.
    if (puff.age == PUFF.count * puff.period) {
        effectKillTask(&puff, task);
    }
}
