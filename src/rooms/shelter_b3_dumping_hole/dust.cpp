// Dust that rises in the dumping hole: where she lands, where something comes up out of the garbage, and
// around what flies out of it.
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_motion.h"
#include "main/memory/random.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "rooms/shelter_b3_dumping_hole/dumping_hole.h"
#include "shared/kit/creature.h"
#include "shared/kit/joints.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/shelter_rooms.h"

#include <algorithm>

using namespace dumping_hole;

namespace {

constexpr EffectStrip DUST_CELLS = {704, 0, 112, 48, 48, 12, 5};
constexpr u16 PALETTE = 0x43C0;

// What sets one kind apart from another. The delays and rises are only the base, to which
// raiseDust adds chance.
struct DustTraits {
    s16 rises, delay, delayMask;
    u8 firstCell, heldFrames; // of that
    bool isVeil = false;      // faint, and over all that isn't near
};
constexpr DustTraits _gDusts[DUSTS] = {{.rises = 15, .delayMask = 7},
                                       {.rises = 10, .delay = 20, .delayMask = 7, .isVeil = true},
                                       {.rises = 10, .delayMask = 7, .firstCell = 5, .heldFrames = 61}};

/// Of this visit: whoever raised it may have gone.
enum DustOrder : u8 { DUST_MAY_RISE, DUST_WAITS, DUST_ENDS };
// One order for each kind, not for each puff: changing it reaches all dust of that kind that is
// still alive.
DustOrder _gOrders[DUSTS];

struct Dust {
    DustKind kind;
    s16 delay, frame, speed, aside;
    u8 cell;
};

// One frame of a puff: it moves, turns to its next cell when due, and is drawn. After the last
// cell its task ends.
void _rise(Task* task, Dust& dust) {
    constexpr s16 FRAMES = 3;
    GfxCoord& frame = rootOf(task);
    const DustTraits& traits = _gDusts[dust.kind];
    frame.coord.t[1] -= dust.speed;
    frame.coord.t[2] += dust.aside;
    // The stamp is cleared because the position was just changed by hand; otherwise the old matrix
    // might be taken as current.
    frame.composeStamp = 0;
    actorRenderComposeCoord(&frame);
    // Only the first cell is held. Wreckage dust shows cell 5 for 61 frames and each later cell
    // for 3, while the other kinds have 3 throughout.
    const bool isHeld = traits.heldFrames && dust.cell == traits.firstCell;
    if (++dust.frame >= (isHeld ? traits.heldFrames : FRAMES)) {
        dust.frame = 0;
        dust.cell++;
    }
    EffectPoint centre;
    if (dust.cell >= DUST_CELLS.count) {
        taskKill(task);
    } else if (effectProject(&frame, &centre)) {
        constexpr s32 HALF_SIDE = 24, VEIL_DEPTH = 1000;
        constexpr u8 FAINT[3] = {32, 32, 32};
        // A veil gets one fixed depth in place of its own, so its order against other things
        // doesn't depend on where it rises.
        centre.depth = traits.isVeil ? VEIL_DEPTH : centre.depth;
        effectAddUprightSprite(centre, HALF_SIDE, effectCell(DUST_CELLS, dust.cell, PALETTE, BLEND_ADD),
                               traits.isVeil ? FAINT : nullptr);
    }
}

void _dustTask(Task* task) {
    Dust& dust = workOf<Dust>(task);
    if (_gOrders[dust.kind] == DUST_ENDS) {
        // The delay counts down only while the kind may rise, so waiting dust keeps its full
        // delay. With a delay of 3 it stays unseen for three frames and rises on the fourth.
        taskKill(task);
    } else if (_gOrders[dust.kind] == DUST_MAY_RISE && dust.delay-- <= 0) {
        // Back to 0, or the count would run on below zero for as long as the dust lives.
        dust.delay = 0;
        _rise(task, dust);
    }
}
TaskDesc _gDust = taskRowWithCoord(TASK_PRIORITY_PROP, _dustTask);

/// Hers doesn't rise straight up: that in the middle leans to either side, the other away from it.
s16 _leanAside(s16 aside) {
    // With 0 a coin decides the side, and the result is -1, 0 or 1. Otherwise the sign is kept: 4
    // gives 4 or 5, and -4 gives -4 or -5.
    const bool isPositive = aside ? aside > 0 : randomNext() & 1;
    const s32 lean = randomNext() & 1;
    return static_cast<s16>(isPositive ? aside + lean : aside - lean);
}

} // namespace

namespace dumping_hole {

void raiseDust(DustKind kind, const VECTOR3& place, s16 aside) {
    Task* const task = roomChildSpawn(_gDust, 0, 0);
    Dust* const dust = task ? enemyAllocWork<Dust>(nullptr, task) : nullptr;
    if (!dust) {
        return;
    }
    const DustTraits& traits = _gDusts[kind];
    if (kind == DUST_OF_WRECKAGE) {
        // Each new puff of wreckage sets the whole kind waiting, even what already rises. Raise
        // all of them first, then call releaseDust once.
        _gOrders[kind] = DUST_WAITS;
    } else if (_gOrders[kind] == DUST_ENDS) {
        // Raising dust anew lifts an earlier settleDust. Puffs whose task hasn't run since then
        // live on.
        _gOrders[kind] = DUST_MAY_RISE;
    }
    GfxCoord& frame = rootOf(task);
    frame.parent = &gGfxViewCoord;
    placeAt(frame.coord, place);
    dust->kind = kind;
    // Chance adds 0 to 7: hers rises by 15 to 22 a frame, the others by 10 to 17.
    dust->speed = static_cast<s16>(traits.rises + (randomNext() & 7));
    dust->aside = kind == DUST_OF_HER ? _leanAside(aside) : aside;
    // This gives 0 to 7 frames for hers and for wreckage, and 20 to 27 for garbage.
    dust->delay = static_cast<s16>(traits.delay + (randomNext() & traits.delayMask));
    dust->cell = traits.firstCell;
}

void settleDust(s32 kind) {
    _gOrders[kind] = DUST_ENDS;
}
void releaseDust(DustKind kind) {
    _gOrders[kind] = DUST_MAY_RISE;
}
void clearDust() {
    std::ranges::fill(_gOrders, DUST_MAY_RISE);
}

} // namespace dumping_hole

// The offset is added to the thrower's place as it is, without being turned along with the
// thrower.
void shelterB3DumpingHoleSpawnActorSprite(GfxCoord* thrower, const SVECTOR& from) {
    const VECTOR3 at = jointPlace(*thrower);
    raiseDust(DUST_OF_GARBAGE, {at.vx + from.vx, at.vy + from.vy, at.vz + from.vz});
}
