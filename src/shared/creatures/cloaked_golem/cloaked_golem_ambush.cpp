// What a cloaked golem does unseen: it waits until she comes to one of its places, then from attack to
// attack, and chooses the next one. It comes where no wall is.
#include "main/memory/random.h"
#include "main/tasks/task.h"
#include "shared/creatures/cloaked_golem/cloaked_golem.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

namespace cloaked_golem {

namespace {

// The way that is probed for a strike is 800 longer than the distance at which the golem stands,
// so a wall close behind that place counts too.
constexpr s16 HOLD_DISTANCE = 1450, STRIKE_DISTANCE = 1200, STRIKE_WAY = 2000;
constexpr s16 WAY_HEIGHT = -1000, PLACE_HEIGHT = -800;

// --- The probes hang from her while they look for walls. Else they lie still: she may go before it does.

constexpr CapsuleSpec _gWayProbe = {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
                                    .ends = {{0, WAY_HEIGHT, -STRIKE_WAY, 0}, {0, WAY_HEIGHT, 0, 0}},
                                    .radii = {500, 500}};
constexpr BodySpec _gPlaceProbe = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS, .pos = {0, PLACE_HEIGHT, -HOLD_DISTANCE, 0}, .radius = 500};

void _turnOn(WorldCollisionBody& probe, const Task* heroine) {
    probe.coord = &rootOf(heroine);
    probe.flags |= WORLD_COLLISION_BODY_GRID_ENABLED;
}
void _turnOff(WorldCollisionBody& probe, const Task* task) {
    probe.coord = &rootOf(task);
    probe.flags &= static_cast<u16>(~WORLD_COLLISION_BODY_GRID_ENABLED);
}

/// What they have found; they are off again.
bool _isFree(const Task* task, Work& golem) {
    // Read before the contacts are cleared. One key answers for both probes, as they share the
    // array; 0 means that neither has met anything.
    const bool isFree = !golem.wayProbe.contacts[0].key;
    _turnOff(golem.wayProbe.body, task);
    _turnOff(golem.placeProbe, task);
    worldCollisionClearContacts(golem.wayProbe.contacts);
    return isFree;
}

void _comeBehindHer(const Task* heroine, Work& golem) {
    const MATRIX her = inRoom(rootOf(heroine));
    golem.comesFacing = static_cast<s16>(headingOf(her) & YAW_MASK);
    // Column 2 of her matrix is the way she faces, with 4096 for one: when she looks along z, the
    // place is 1450 less in z and the same in x.
    golem.comesTo = {her.t[0] + (her.m[0][2] * -HOLD_DISTANCE >> 12), her.t[1],
                     her.t[2] + (her.m[2][2] * -HOLD_DISTANCE >> 12)};
    // _comeBesideHer() moves this end, so it has to be put back before each hold.
    golem.wayProbe.shape.ends[0] = _gWayProbe.ends[0];
    _turnOn(golem.wayProbe.body, heroine);
    _turnOn(golem.placeProbe, heroine);
}

/// It comes from before her, up to a quarter turn to either side. On whoever touched its decoy it comes from
/// anywhere.
void _comeBesideHer(const Task* heroine, Work& golem) {
    constexpr s32 SIDE = 0x3FF, IS_RIGHT = 0x400;
    const s32 draw = randomNext();
    // The low ten bits give the angle and the next one the side: 0x5A0 has bit 0x400 and gives
    // 0x1A0, which is 416 of 4096 or some 37 degrees; 0x1A0 alone gives -416.
    const s32 aside = golem.decoyIsTorn ? draw & YAW_MASK : draw & IS_RIGHT ? draw & SIDE : -(draw & SIDE);
    const MATRIX her = inRoom(rootOf(heroine));
    const s32 yaw = (aside + headingOf(her)) & YAW_MASK;
    golem.comesFacing = static_cast<s16>(yaw);
    golem.comesTo = alongYaw(placeOf(her), yaw, STRIKE_DISTANCE);
    // The probe hangs from her, so its end takes the angle relative to her, not the yaw in the
    // room.
    golem.wayProbe.shape.ends[0] = {static_cast<s16>(rsin(aside) * STRIKE_WAY >> 12), WAY_HEIGHT,
                                    static_cast<s16>(rcos(aside) * STRIKE_WAY >> 12), 0};
    _turnOn(golem.wayProbe.body, heroine);
}

bool _isIn(const Haunt& box, const VECTOR3& place) {
    return place.vx > box.minX && place.vx < box.maxX && place.vz > box.minZ && place.vz < box.maxZ;
}

// --- Its next attack

void _try(Work& golem, bool holdsHer) {
    // Used without a check: wait() returns early while there is no heroine.
    const Task* const heroine = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (holdsHer) {
        golem.step = WAIT_TRIES_HOLD;
        _comeBehindHer(heroine, golem);
    } else {
        golem.step = WAIT_TRIES_STRIKE;
        _comeBesideHer(heroine, golem);
    }
}

/// Rather not the same one again, the less so the more often it was.
void _choose(Work& golem) {
    constexpr s32 COIN = 8;
    // No two charges in a row are chosen here: after one, the box isn't even looked for.
    const Haunt* const box = golem.lastAttack == CHARGES ? nullptr : boxAroundHer(golem);
    if (box) {
        golem.haunt = box;
        golem.step = WAIT_CHARGES;
        golem.repeats = 0;
    } else if (golem.lastAttack == STRIKES || golem.lastAttack == SEIZES) {
        const bool held = golem.lastAttack == SEIZES;
        // After a hold it changes in 10 cases of 16, after a strike in 8, and in one more for each
        // repeat: 3 repeats of a hold make it 13. From 6 and 8 repeats on, a change is certain.
        const bool changes = (randomNext() & 15) < golem.repeats + (held ? 10 : 8);
        golem.repeats = changes ? s16{0} : static_cast<s16>(golem.repeats + 1);
        // Unequal means a hold: either the last was one and it doesn't change, or the last was a
        // strike and it does.
        _try(golem, held != changes);
    } else {
        golem.repeats = 0;
        _try(golem, !(randomNext() & COIN));
    }
}

void _attack(Work& golem, Behavior attack) {
    golem.enter(attack);
    golem.lastAttack = attack;
    if (golem.attacks < golem.kind->attacksCounted) {
        golem.attacks++;
    }
}

void _attackIfFree(const Task* task, Work& golem, Behavior attack) {
    if (_isFree(task, golem)) {
        _attack(golem, attack);
    } else {
        golem.step = WAIT_CHOOSES;
        // _choose() may have counted a repeat that now doesn't take place, so one is taken back,
        // but not below 0. lastAttack stays as it was.
        golem.repeats -= golem.repeats > 0;
    }
}

void _beginWait(Work& golem) {
    const Kind& kind = *golem.kind;
    golem.gait.stand();
    golem.exposed = NOT_EXPOSED;
    golem.isCountering = false;
    if (golem.decoyIsTorn) {
        // decoyIsTorn stays set here, as _comeBesideHer() reads it to come from any side.
        golem.isCountering = true;
        golem.isDecoy = false;
        _try(golem, (randomNext() & 15) < kind.counterHolds);
    } else if (golem.isDecoy) {
        golem.isDecoy = false;
        golem.timer = 0;
        golem.step = WAIT_CHOOSES;
    } else {
        // Each counted attack takes a sixteenth off: a wait of 80 after 4 attacks is 12 * 80 / 16
        // = 60 frames.
        golem.timer = static_cast<s16>((16 - golem.attacks) * kind.waits[randomNext() & 15] / 16);
        golem.step = WAIT_LASTS;
    }
}

} // namespace

void linkProbes(const Task* task, Work& golem) {
    linkCapsule(task, golem.wayProbe, _gWayProbe);
    creatureLinkBody(task, golem.placeProbe, golem.wayProbe.contacts, 1, _gPlaceProbe);
}

const Haunt* boxAroundHer(const Work& golem) {
    const VECTOR3 her = playerActorPlace();
    // The first box in the list wins where two overlap. The room must not be null: _spawn() keeps
    // a golem without one in TASK_STAYS_AWAY.
    for (const Haunt& haunt : golem.room->haunts) {
        if (haunt.isBox && _isIn(haunt, her)) {
            return &haunt;
        }
    }
    return nullptr;
}

void lookOut(Enemy*, Task* task, Work& golem) {
    enum { LOOKS, PROBES };
    // The probes were turned on in the run before, and their answer is read now. If the way is
    // blocked, the search goes on in the next run.
    if (golem.step == PROBES) {
        golem.step = LOOKS;
        if (_isFree(task, golem)) {
            golem.enter(SEIZES);
            golem.lastAttack = SEIZES;
        }
        return;
    }
    const Task* const heroine = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    const VECTOR3 her = playerActorPlace();
    for (const Haunt& haunt : golem.room->haunts) {
        if (haunt.isBox && _isIn(haunt, her)) {
            golem.haunt = &haunt;
            golem.lastAttack = CHARGES;
            golem.enter(CHARGES);
            return;
        }
        if (!haunt.isBox && heroine && distanceBetween(her, {haunt.x, her.vy, haunt.z}) < haunt.radius) {
            _comeBehindHer(heroine, golem);
            golem.step = PROBES;
            return;
        }
    }
}

void wait(Enemy*, Task* task, Work& golem) {
    if (!gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        return;
    }
    switch (golem.step) {
    case WAIT_BEGINS:
        return _beginWait(golem);
    case WAIT_LASTS:
        if (--golem.timer <= 0) {
            golem.step = WAIT_CHOOSES;
        }
        return;
    case WAIT_CHOOSES:
        return _choose(golem);
    case WAIT_TRIES_HOLD:
        return _attackIfFree(task, golem, SEIZES);
    case WAIT_TRIES_STRIKE:
        return _attackIfFree(task, golem, STRIKES);
    case WAIT_CHARGES:
        // What the beam met in an earlier charge must not count in this one.
        worldCollisionClearContacts(golem.beam.contacts);
        return _attack(golem, CHARGES);
    }
}

} // namespace cloaked_golem
