// How a watcher finds somebody, aims at him and fires: a beam, or ten shots.
#include "actors/actor_02100/actor_02100.h"
#include "gameplay/areas/area.h"
#include "gameplay/collision/geometry.h"
#include "gameplay/combat/damage.h"
#include "main/memory/random.h"
#include "main/tasks/task.h"
#include "shared/kit/joints.h"
#include "shared/missiles/beam.h"
#include "shared/missiles/flight.h"
#include "shared/moves/senses.h"
#include "vantic/libgte.h"

#include <iterator>

namespace actor_02100 {

namespace {

struct Weapon {
    s16 aimFrames, recoverFrames;
    BeamLook sight, fire;
};
constexpr u8 WHITE = 128; // half of it: beams add up
// By weapon number, in the order of WEAPON_ATTACKS.
constexpr Weapon _gWeapons[WEAPONS] = {
    {30, 90, {4, {48, 0, 0}, {48, 0, 0}}, {6, {255, 0, 0}, {WHITE, WHITE, WHITE}}},
    {90, 90, {10, {48, 0, 0}, {48, 0, 0}}, {14, {255, 0, 0}, {WHITE, WHITE, WHITE}}},
    {30, 180, {10, {8, 16, 32}, {8, 16, 32}}, {10, {32, 64, 128}, {WHITE, WHITE, WHITE}}},
    {30, 180, {10, {24, 24, 0}, {24, 24, 0}}, {10, {32, 32, 0}, {WHITE, WHITE, WHITE}}},
    {30, 180, {4, {48, 48, 48}, {48, 48, 48}}, {6, {0, 64, 16}, {WHITE, WHITE, WHITE}}},
};

// How long the direction stands fixed before it fires. The gun, which aims anew for each shot,
// waits less.
constexpr s16 LOCK_FRAMES = 15, GUN_LOCK_FRAMES = 4;
constexpr s16 SHOTS = 10, SHOT_FRAMES = 4;
constexpr s32 FIRST_ROW = 38; // of the weapons, among her attacks: so creatures take them

constexpr s32 CHEST = 3;
constexpr s32 FLARE_SIZE = 0x200; // chance adds to it

// --- Its beam

constexpr s16 BEAM_RADIUS = 20;
// A capsule from the muzzle to REACH ahead. _pointBeam swings ends[0], the far end, so the order
// of the ends matters.
constexpr CapsuleSpec _beam(WorldCollisionListId list, u32 flags) {
    return {.list = list,
            .ends = {{0, 0, REACH, 0}, MUZZLE},
            .radii = {BEAM_RADIUS, BEAM_RADIUS},
            .flags = static_cast<u16>(flags | WORLD_COLLISION_BODY_CLIP_TO_GRID_CONTACT)};
}
constexpr CapsuleSpec _gAtHer =
    _beam(WORLD_COLLISION_LIST_ENEMY_ATTACKS, WORLD_COLLISION_BODY_SINGLE_CONTACT);
constexpr CapsuleSpec _gAtCreatures = _beam(WORLD_COLLISION_LIST_PLAYER_ATTACKS, 0);

/// Without a key it only feels its way.
void _feel(Work& watcher, bool isOn) {
    // The key is cleared on both bodies even when they are switched on, so a beam that feels its
    // way hurts nobody until _burn. The grid flag is switched along with them, since measureBeam
    // needs the contacts with walls, too.
    for (WorldCollisionBody* const body : {&watcher.atHer, &watcher.atCreatures}) {
        setBodyOn(*body, isOn);
        body->flags = static_cast<u16>(isOn ? body->flags | WORLD_COLLISION_BODY_GRID_ENABLED
                                            : body->flags & ~WORLD_COLLISION_BODY_GRID_ENABLED);
        body->key = 0;
    }
}

/// For one frame.
void _burn(Work& watcher) {
    // The row goes into both low bytes: weapon 0 has row 38, 0x26, and so 0x2626 below the kind.
    const s32 row = watcher.weapon + FIRST_ROW;
    watcher.atHer.key = damagePackAttackKey(WEAPON_ATTACKS, watcher.weapon);
    watcher.atCreatures.key = WORLD_COLLISION_KIND_PLAYER_ATTACK << 16 | row << 8 | row;
}
void _coolDown(Work& watcher) {
    watcher.atHer.key = watcher.atCreatures.key = 0;
}

// The third column of the matrix is its way forward, with 4096 for 1: a component of 2048 at a
// distance of 8000 gives 4000. The results have to fit 16 bits.
SVECTOR _ahead(const MATRIX& aim, s32 distance) {
    const auto along = [&](s32 axis) { return static_cast<s16>(aim.m[axis][2] * distance >> 12); };
    return {along(0), along(1), along(2), 0};
}

// In the watcher's own space. Of the muzzle just z is added, which holds as long as the muzzle
// lies on the z axis.
SVECTOR _beamEnd(const Work& watcher) {
    const SVECTOR way = _ahead(watcher.aim, watcher.beamLength);
    return {way.vx, way.vy, static_cast<s16>(way.vz + MUZZLE.vz), 0};
}

// What is drawn ends at the measured length, but the capsules keep their full reach. Were they
// shortened, too, the beam could not grow again when whoever stood in it steps out.
void _pointBeam(Work& watcher) {
    watcher.beamEnd = _beamEnd(watcher);
    watcher.atHerShape.ends[0] = watcher.atCreaturesShape.ends[0] = _ahead(watcher.aim, REACH);
}

// --- Whom it aims at

/// The gun aims lower.
VECTOR3 _herPlace(const Task* player, const Work& watcher) {
    return watcher.weapon == WEAPON_GUN ? placeOf(inRoom(rootOf(player))) : jointPlace(partOf(player, CHEST));
}
VECTOR3 _creaturePlace(const Enemy* enemy) {
    const VECTOR3& middle = enemy->bodyPos;
    return jointPlace(*enemy->coord, shortVector(middle.vx, middle.vy, middle.vz));
}

/// Ahead of it, and nothing between them.
bool _isInSight(const MATRIX& root, const VECTOR3& place) {
    // The product of its forward axis and the way to the place is above 0 for whatever lies less
    // than a quarter turn off. In 32 bits it could overflow once a difference reaches 524288.
    const s64 ahead = s64{root.m[0][2]} * (place.vx - root.t[0]) +
                      s64{root.m[1][2]} * (place.vy - root.t[1]) + s64{root.m[2][2]} * (place.vz - root.t[2]);
    return ahead > 0 && !isBlockedBetween(place, placeOf(root));
}

/// Golems and watchers are its own side.
bool _isEnemyOfIts(const Enemy* creature) {
    constexpr u8 FRIENDS[] = {20, 21, 22, 23, 52, 53, 54, 56, 57};
    // A creature without a placement gets 0, which is not in the list, and so counts as an enemy.
    const u8 entry = creature->place ? creature->place->entryId : 0;
    for (const u8 friendly : FRIENDS) {
        if (entry == friendly) {
            return false;
        }
    }
    // _creaturePlace reads coord, so a creature without one can't be a target.
    return creature->hp > 0 && creature->coord;
}

/// The nearest, if it is nearer than `nearest`; 0 is any distance.
Enemy* _findCreature(const Enemy* watcher, const MATRIX& root, s32 range, s32 nearest) {
    Enemy* found = nullptr;
    const Task* const scene = gameGetTaskSlot(GAME_TASK_SLOT_SCENE);
    const Task* const first = scene ? scene->firstChild : nullptr;
    // The children form a ring: the walk ends when the next one is the first again.
    for (const Task* child = first; child;
         child = child->nextSibling == first ? nullptr : child->nextSibling) {
        Enemy* const creature = enemyOf(child);
        if (!creature || creature == watcher || !_isEnemyOfIts(creature)) {
            continue;
        }
        const VECTOR3 place = _creaturePlace(creature);
        const s32 distance = distanceBetween(placeOf(root), place);
        if (distance <= range && (nearest == 0 || distance < nearest) && _isInSight(root, place)) {
            nearest = distance;
            found = creature;
        }
    }
    return found;
}

/// False when he is gone or dead.
bool _aim(const Task* task, Work& watcher) {
    // Works out the place anew at each call. When the target is gone it returns before `aim` is
    // touched, and the callers break off through _recover.
    VECTOR3 place;
    if (watcher.aimsAtHer) {
        const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
        if (!player) {
            return false;
        }
        place = _herPlace(player, watcher);
    } else {
        const Enemy* const creature = creatureIfAlive(watcher.target);
        if (!creature || creature->hp <= 0) {
            return false;
        }
        place = _creaturePlace(creature);
    }
    const MATRIX root = inRoom(rootOf(task));
    const VECTOR3 muzzle = jointPlace(rootOf(task), MUZZLE);
    const VECTOR way = {place.vx - muzzle.vx, place.vy - muzzle.vy, place.vz - muzzle.vz, 0};
    VECTOR ownWay;
    // The transpose of a rotation is its inverse, so this turns a way in the room into the
    // watcher's own space. It would not hold for a scaled matrix.
    ApplyTransposeMatrixLV(&root, &way, &ownWay);
    gfxBuildDirectionRotation(&ownWay, &watcher.aim, 0);
    _pointBeam(watcher);
    return true;
}

// --- What it does then

void _recover(const Enemy* enemy, const Task* task, Work& watcher) {
    // The way out of an attack, whether it is over or its target is gone: the bodies go off and
    // lose their keys, and the loop stops, so nothing goes on burning.
    _feel(watcher, false);
    loopSound(enemy, rootOf(task), watcher, 0);
    enter(watcher, RECOVERS);
}

void _takeAim(Enemy* enemy, Task* task, Work& watcher, const Weapon& weapon) {
    if (watcher.frame >= 1 && !_aim(task, watcher)) {
        _recover(enemy, task, watcher);
        return;
    }
    // The beam is first pointed in frame 1, and measureBeam can measure it in the next frame at
    // the earliest, so the drawing begins with frame 2.
    if (watcher.frame == 1) {
        loopSound(enemy, rootOf(task), watcher, SOUND_CHARGES);
    } else if (watcher.frame >= 2) {
        drawBeam(rootOf(task).workm, MUZZLE, watcher.beamEnd, weapon.sight);
    }
    _feel(watcher, true);
    if (++watcher.frame > weapon.aimFrames) {
        enter(watcher, LOCKS);
    }
}

/// It doesn't follow him any more: this is the time to step aside.
void _lock(Enemy* enemy, Task* task, Work& watcher, const Weapon& weapon) {
    const bool isGun = watcher.weapon == WEAPON_GUN;
    if (watcher.frame == 1) {
        loopSound(enemy, rootOf(task), watcher, 0);
    }
    // Without _aim the direction stays, but the length may have changed.
    _pointBeam(watcher);
    if (!isGun) {
        drawBeam(rootOf(task).workm, MUZZLE, watcher.beamEnd, weapon.sight);
    }
    if (++watcher.frame > (isGun ? GUN_LOCK_FRAMES : LOCK_FRAMES)) {
        enter(watcher, FIRES);
        watcher.shots = 0;
        if (!isGun) {
            enemySound(enemy, SOUND_LOCKS, rootOf(task));
        }
    }
}

void _fireBeam(Enemy* enemy, Task* task, Work& watcher, const Weapon& weapon) {
    drawBeam(rootOf(task).workm, MUZZLE, watcher.beamEnd, weapon.fire);
    // The key stands from frame 1 to frame 2, though the beam is drawn for longer; that is why it
    // hurts once.
    switch (watcher.frame++) {
    case 1:
        _burn(watcher);
        // The sounds of the beams have to lie in the order of the weapons: weapon 2 plays
        // SOUND_BEAM + 2.
        enemySound(enemy, SOUND_BEAM + watcher.weapon, rootOf(task));
        break;
    case 2:
        _coolDown(watcher);
        break;
    case 3:
        _recover(enemy, task, watcher);
        break;
    }
}

void _flash(GfxCoord& root) {
    // Between 512 and 1023: the chance part fills the nine bits below 0x200, so joining them is
    // adding. Both flares share the value, at the cost of one random number.
    const s32 look = FLARE_SIZE | (randomNext() & 511);
    effectSpawn(EFFECT_MUZZLE_FLARE, &root, look, &MUZZLE);
    effectSpawn(EFFECT_MUZZLE_FLARE_ADDITIVE, &root, look, &MUZZLE);
}

// A shot takes four frames: flash and aim, burn, cool down, and a look whether it was the last.
// Ten of them make 40 frames, and between them the gun follows its target.
void _fireGun(Enemy* enemy, Task* task, Work& watcher) {
    switch (watcher.frame++ % SHOT_FRAMES) {
    case 0:
        _flash(rootOf(task));
        enemySound(enemy, SOUND_SHOT, rootOf(task));
        if (!_aim(task, watcher)) {
            _recover(enemy, task, watcher);
        }
        break;
    case 1:
        _burn(watcher);
        watcher.shots++;
        break;
    case 2:
        _coolDown(watcher);
        break;
    case 3:
        _pointBeam(watcher);
        if (watcher.shots == SHOTS) {
            _recover(enemy, task, watcher);
        }
        break;
    }
}

} // namespace

// Both bodies write to the same `met`, so measureBeam has one place to look.
void linkBeam(const Task* task, Work& watcher) {
    creatureLinkCapsule(task, watcher.atHer, watcher.atHerShape, watcher.met, std::size(watcher.met),
                        _gAtHer);
    creatureLinkCapsule(task, watcher.atCreatures, watcher.atCreaturesShape, watcher.met,
                        std::size(watcher.met), _gAtCreatures);
}

// Takes the length from the first contact. If that is nothing that ends a beam, the former length
// stays. The muzzle is brought into the space of the contact by workm, which has to be composed
// before, as _live does.
void measureBeam(const Task* task, Work& watcher) {
    const WorldCollisionContact& met = watcher.met[0];
    const u16 kind = met.parts.kind;
    if (kind == WORLD_COLLISION_KIND_PLAYER || kind == WORLD_COLLISION_KIND_ENEMY ||
        (kind == WORLD_COLLISION_KIND_GRID && stopsFlight(met))) {
        GfxCoord& root = rootOf(task);
        const VECTOR muzzle = collision::toView(root.workm, collision::wide(MUZZLE));
        watcher.beamLength =
            distanceBetween({muzzle.vx, muzzle.vy, muzzle.vz}, {met.point.vx, met.point.vy, met.point.vz});
        // Counts on the order of Mode, in which FIRES comes after aiming and locking.
        if (watcher.mode >= FIRES) {
            const SVECTOR end = _beamEnd(watcher);
            effectSpawn(EFFECT_IMPACT_SPARK, &root, 0, &end);
        }
    }
    worldCollisionClearContacts(watcher.met);
}

void lookAround(Enemy* enemy, Task* task, Work& watcher) {
    constexpr s16 RANGES[] = {3000, 3500, 4000, 4500, 5000, 6000, 7000, 8000};
    // The placement's row has to be 0 to 7.
    const s32 range = RANGES[placementRow(enemy)];
    const MATRIX root = inRoom(rootOf(task));
    s32 nearest = 0;
    watcher.aimsAtHer = false;
    watcher.target = {};
    if (const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        const VECTOR3 place = _herPlace(player, watcher);
        const s32 distance = distanceBetween(placeOf(root), place);
        // A hit waives the range, not the line of sight.
        if ((watcher.isHit || distance <= range) && _isInSight(root, place)) {
            watcher.aimsAtHer = true;
            nearest = distance;
        }
    }
    // When she has hit it, other creatures are left out. Otherwise her distance is the mark to
    // beat: with her at 3400 and a creature at 1500, the creature is taken. If she isn't seen,
    // `nearest` is 0 and the nearest creature within range will do.
    if (Enemy* const creature = watcher.isHit ? nullptr : _findCreature(enemy, root, range, nearest)) {
        watcher.aimsAtHer = false;
        watcher.target = creatureKeep(creature);
    }
    if (watcher.aimsAtHer || watcher.target.enemy) {
        sceneEngageBattle();
        loopSound(enemy, rootOf(task), watcher, 0);
        enter(watcher, AIMS);
    }
}

// Runs one frame of an attack. AIMS, LOCKS and FIRES hand on to one another; the default is the
// recovery, after which it watches again.
void attack(Enemy* enemy, Task* task, Work& watcher) {
    const Weapon& weapon = _gWeapons[watcher.weapon];
    switch (watcher.mode) {
    case AIMS:
        _takeAim(enemy, task, watcher, weapon);
        break;
    case LOCKS:
        _lock(enemy, task, watcher, weapon);
        break;
    case FIRES:
        if (watcher.weapon == WEAPON_GUN) {
            _fireGun(enemy, task, watcher);
        } else {
            _fireBeam(enemy, task, watcher, weapon);
        }
        break;
    default:
        if (++watcher.frame > weapon.recoverFrames) {
            enter(watcher, WATCHES);
        }
    }
}

} // namespace actor_02100
