// What the zebra stalker does by itself: it waits, hunts her, chooses how to attack, and hides when she
// looks.
#include "actors/actor_400600/actor_400600.h"
#include "main/memory/random.h"
#include "main/tasks/is_here.h"
#include "main/tasks/session.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/shelter/shelter_areas.h"

#include <cstdlib>

namespace actor_400600 {

namespace {

// Decides frame by frame what the hunter does next, with every change of behaviour going through
// enter. While it walks or hides, a hit is answered first, then one random number may start an
// attack, and the cloak comes last. The counters in Work space these choices out: hidePause and
// hideFrames are counted down here, while pause and climbPause are only asked. findTarget gives
// the place to head for, which near the water tower is a corner on the way to her.
constexpr s32 NEAR = 3000;

bool _isInSecretPassage() {
    return isHere(STAGE_SHELTER, area::MineSecretPassage);
}

// --- Round the core of the water tower

enum Zone : u8 { ZONE_NONE, ZONE_COURT, ZONE_EAST, ZONE_SOUTH, ZONE_WEST, ZONE_NORTH, ZONE_GAP };
struct Area {
    Zone zone;
    s16 x, toX, z, toZ;
};
/// The first one counts.
constexpr Area _gAreas[] = {
    {ZONE_GAP, 3000, 6000, -1500, 1500},    {ZONE_COURT, -3000, 3000, -3000, 3000},
    {ZONE_EAST, 3000, 6000, -6000, 6000},   {ZONE_SOUTH, -6000, 3000, -6000, -3000},
    {ZONE_WEST, -6000, -3000, -3000, 6000}, {ZONE_NORTH, -3000, 2400, 3000, 6000},
};
// Edges belong to their box and height is ignored. (4500, 0, 0) lies in both the gap's box and the
// east's, and is ZONE_GAP only because that box is listed first.
Zone _zoneOf(const VECTOR3& place) {
    for (const Area& area : _gAreas) {
        if (place.vx >= area.x && place.vx <= area.toX && place.vz >= area.z && place.vz <= area.toZ) {
            return area.zone;
        }
    }
    return ZONE_NONE;
}

// One bit for each zone: court and gap give 2 + 64 = 66. A zone numbered above 7 would no longer
// fit the u8.
constexpr u8 _in(std::initializer_list<Zone> zones) {
    u8 all = 0;
    for (const Zone zone : zones) {
        all |= static_cast<u8>(1 << zone);
    }
    return all;
}
/// From its zone, while she is in one of others.
struct Turning {
    Zone from;
    u8 hers;
    VECTOR3 at;
};
// The first row that fits wins, and the goal moves on as the zone changes. From (-4500, 0, 0) to
// her in the court it heads for (-4700, 0, -4500), then (4500, 0, -4500), (4500, 0, 0) and (0, 0,
// 0). A pair without a row means straight to her.
constexpr Turning _gTurnings[] = {
    {ZONE_EAST, _in({ZONE_COURT, ZONE_GAP}), {4500, 0, 0}},
    {ZONE_SOUTH, _in({ZONE_COURT, ZONE_EAST, ZONE_GAP}), {4500, 0, -4500}},
    {ZONE_WEST, _in({ZONE_COURT, ZONE_EAST, ZONE_SOUTH, ZONE_GAP}), {-4700, 0, -4500}},
    {ZONE_NORTH, _in({ZONE_COURT, ZONE_EAST, ZONE_SOUTH, ZONE_WEST, ZONE_GAP}), {-4500, 0, 4500}},
    {ZONE_GAP, _in({ZONE_COURT}), {0, 0, 0}},
    {ZONE_GAP, _in({ZONE_SOUTH, ZONE_WEST}), {4500, 0, -3100}},
    {ZONE_GAP, _in({ZONE_NORTH}), {4500, 0, 3100}},
    {ZONE_EAST, _in({ZONE_WEST}), {1400, 0, -4500}},
    {ZONE_SOUTH, _in({ZONE_NORTH}), {-4500, 0, -1400}},
    {ZONE_COURT, static_cast<u8>(~_in({ZONE_COURT})), {4500, 0, 0}},
};

// --- How it attacks

/// A frame after it has looked for a ceiling.
bool _leapsUp(const Task* task, Work& zebra) {
    constexpr s32 LOWEST = 2001, HIGHEST = 3000;
    constexpr s16 PASSAGE_CEILING = -2500;
    const s32 height = askedFor(task, zebra);
    // Cleared whatever the answer, so a ceiling of the wrong height costs one try and the next
    // call rolls as usual.
    zebra.asksForCeiling = false;
    if (height < LOWEST || height > HIGHEST) {
        return false;
    }
    // Up is negative: from y 0, a height of 2400 gives -2400.
    zebra.ceilingY =
        _isInSecretPassage() ? PASSAGE_CEILING : static_cast<s16>(rootOf(task).coord.t[1] - height);
    zebra.enter(LEAPS_UP);
    return true;
}

// Of 16 rolls, 0 and 8 leave the ceiling, 1 drops, and the other 13 rest. A roll to come down
// while climbPause runs sets no rest, so the next frame rolls again.
bool _attacksFromCeiling(Work& zebra, s32 chance) {
    constexpr s16 RESTS = 60;
    const Behavior next = (chance & 7) == 0 ? LEAVES_CEILING : (chance & 15) == 1 ? DROPS : WALKS;
    if (next == WALKS) {
        pauseAttacks(zebra, RESTS);
    } else if (zebra.climbPause == 0) {
        zebra.enter(next);
        return true;
    }
    return false;
}

// Of 16 rolls, 0 asks for a ceiling at any distance. Within reach, 1, 2, 9 and 10 seize her if she
// is ahead, and the other 11 strike on the side she is on.
bool _attacksFromFloor(const Task* task, Work& zebra, s32 chance) {
    constexpr s32 REACHES = 1500, SIDEWAYS = 1024;
    constexpr s32 STAYS_DOWN = 1; // of its placement's mode
    if ((chance & 15) == 0) {
        if (!(task->spawnArg1.value & STAYS_DOWN) && zebra.climbPause == 0) {
            ask(task, zebra, PROBE_CEILING);
            zebra.asksForCeiling = true;
        }
        return false;
    }
    if (zebra.distance >= REACHES) {
        return false;
    }
    if ((chance & 7) == 1 || (chance & 7) == 2) {
        if (isAhead(zebra.turn)) {
            zebra.enter(SEIZES);
            return true;
        }
        return false;
    }
    if (std::abs(zebra.turn) < SIDEWAYS) {
        zebra.enter(zebra.turn >= 0 ? STRIKES_LEFT : STRIKES_RIGHT);
        return true;
    }
    return false;
}

/// Takes one random number, whatever comes of it.
bool _attacks(const Task* task, Work& zebra) {
    const s32 chance = randomNext();
    if (zebra.asksForCeiling) {
        return _leapsUp(task, zebra);
    }
    return zebra.pause == 0 &&
           (zebra.isOnCeiling ? _attacksFromCeiling(zebra, chance) : _attacksFromFloor(task, zebra, chance));
}

void _mayHideLater(Work& zebra) {
    zebra.hidePause = static_cast<s16>((randomNext() & 63) + 30);
}

/// While the two look at each other.
bool _isLookedAt(const Work& zebra) {
    return std::abs(zebra.turn) < 1024 && std::abs(zebra.herTurn) < 768 && zebra.distance < NEAR;
}

} // namespace

VECTOR3 findTarget(const Task* task, Hunter&) {
    const VECTOR3 her = playerActorPlace();
    if (!isHere(STAGE_SALTREACH_NIGHT, area::SaltreachWaterTower)) {
        return her;
    }
    const Zone own = _zoneOf(placeOf(rootOf(task).coord)), hers = _zoneOf(her);
    for (const Turning& turning : _gTurnings) {
        // The shift binds before the mask, so this tests her zone's bit.
        if (turning.from == own && turning.hers & 1 << hers) {
            return turning.at;
        }
    }
    return her;
}

// --- Behaviours

void waitUnseen(Enemy*, Task*, Hunter& zebra) {
    zebra.enter(WAKES);
}

void wake(Enemy* enemy, Task* task, Hunter& hunter) {
    if (hunter.distance < NEAR || gSceneCombatState.zebraStalkerDeathAlert) {
        sound(enemy, task, hunter, SOUND_CRIES);
        show(enemy, task, hunter);
        sceneEngageBattle();
        // Keeps it visible for 30 to 93 frames of walking, even if she is already looking.
        _mayHideLater(static_cast<Work&>(hunter));
        hunter.enter(WALKS);
    } else if (takeHitAnswer(hunter)) {
        sceneEngageBattle();
    }
}

void walk(Enemy* enemy, Task* task, Hunter& hunter) {
    constexpr s32 CEILING_ENDS = 10000; // in the passage
    Work& zebra = static_cast<Work&>(hunter);
    zebra.foldBlades();
    if (takeHitAnswer(zebra)) {
        return;
    }
    if (zebra.step == 0) {
        startWalk(enemy, task, zebra);
        zebra.step++;
    } else {
        walkOn(enemy, task, zebra);
    }
    if (_attacks(task, zebra)) {
        return;
    }
    if (zebra.hidePause) {
        zebra.hidePause--;
    } else if (_isLookedAt(zebra)) {
        hide(enemy, task, zebra);
        zebra.enter(HIDES);
        return;
    } else {
        // Does nothing unless it is cloaked, so it may be called every frame.
        show(enemy, task, zebra);
    }
    if (zebra.isOnCeiling && _isInSecretPassage() && rootOf(task).coord.t[0] > CEILING_ENDS) {
        zebra.enter(DROPS);
    }
}

void hideFromHer(Enemy* enemy, Task* task, Hunter& hunter) {
    Work& zebra = static_cast<Work&>(hunter);
    if (zebra.step == 0) {
        zebra.blendTo(CLIP_IDLE, 4);
        zebra.hideFrames = static_cast<s16>((randomNext() & 63) + 90);
        zebra.step++;
    } else if (!takeHitAnswer(zebra) && !_attacks(task, zebra) && --zebra.hideFrames == 0) {
        _mayHideLater(zebra);
        show(enemy, task, zebra);
        zebra.enter(WALKS);
    }
}

} // namespace actor_400600
