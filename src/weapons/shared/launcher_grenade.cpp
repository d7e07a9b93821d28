/*
 * Runs a launched grenade as a task that leaves, flies, bursts and is gone. Leaving allocates the
 * work block and links two collision bodies to one frame: a sphere that hurts creatures, and a
 * thin capsule trailing behind for the walls. A frame of flight first reads the contacts gathered
 * since the last one, then moves, stretches the tail, slows, falls, smokes and clears the contacts
 * for the next. A burst widens the sphere to the blast and lets it stand for some frames. Speed is
 * kept inversely, as a 16.16 divisor of the direction.
 */
#include "weapons/shared/launcher_grenade.h"

#include "gameplay/collision/collision.h"
#include "gameplay/combat/damage.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/memory/mem.h"
#include "main/models/coord_math.h"
#include "main/models/gfx.h"
#include "main/saves/savedata.h"
#include "main/tasks/task.h"
#include "stages/saltreach/saltreach_areas.h"

#include <initializer_list>

namespace {

enum GrenadeState : s32 { GRENADE_LEAVES, GRENADE_FLIES, GRENADE_BURSTS, GRENADE_GONE };

constexpr s32 WHOLE = 0x10000, SLOWDOWN = 6144; // in a frame
constexpr s16 M4A1_GRENADE_GRAVITY_STEP = 16;
constexpr u16 M4A1_GRENADE_PROJECTILE_RADIUS = 148;
constexpr s32 FIRST_TAIL_SHIFT = 10;
constexpr s16 TAIL_RADIUS = 1;

constexpr s32 M4A1_GRENADE_SMOKE_THINNING_TICKS = 7, M4A1_GRENADE_SMOKE_INTERVAL_MAX = 4;
constexpr s32 M4A1_GRENADE_BLAST_FRAMES = 8, M4A1_GRENADE_AIRBURST_BLAST_FRAMES = 1;
/// Round, airburst and riot.
constexpr u16 _gLauncherGrenadeBlastRadii[] = {500, 1200, 2000};

constexpr s32 SOUND_COMPANION_BURST = 0x40660002;

/// In its task's `work`.
struct WeaponGrenadeWork {
    WorldCollisionBody sphereBody;  // hurts creatures
    WorldCollisionBody capsuleBody; // meets the walls that it would fly through in a frame
    WorldCollisionContact sphereContact, capsuleContact;
    WorldCollisionCapsule capsule;
    SVECTOR dir;     // 4096 long at first
    s32 slowness;    // in 65536ths
    s32 blastFrames; // left
    s32 smokeInterval, flightFrame;
};
WeaponGrenadeWork& _grenadeOf(const Task* task) {
    return *static_cast<WeaponGrenadeWork*>(task->work);
}

// The collision lists refer to bodies that live inside the task's work, so both must be unlinked
// before that memory goes.
void _release(Task* task) {
    worldCollisionUnlinkBody(&_grenadeOf(task).sphereBody);
    worldCollisionUnlinkBody(&_grenadeOf(task).capsuleBody);
}

// --- It leaves the launcher

void _stretchTail(WeaponGrenadeWork& work, const LauncherGrenade& grenade, s32 shift) {
    // The line points backwards and grows as the grenade slows. At a slowness of 12, which is
    // 786432, shift 10 gives 768 units and shift 9 gives 1536. The result must fit in an s16.
    const s16 end = static_cast<s16>(-(work.slowness >> shift));
    work.capsule.ends[1] = grenade.liesAlongZ ? SVECTOR{0, 0, end, 0} : SVECTOR{0, end, 0, 0};
}

// Gives the body room for one contact. Assigning the kind wipes earlier flags, so the others are
// added after it. The sphere alone is passed the pair flag; the capsule is there for the grid.
void _link(WorldCollisionBody& body, GfxCoord& frame, WorldCollisionContact* contact, u16 kind, u16 flags) {
    worldCollisionInitContacts(contact, 1, 0);
    body.coord = &frame;
    body.flags = kind;
    worldCollisionLinkBody(WORLD_COLLISION_LIST_PLAYER_ATTACKS, &body);
    body.flags |= flags | WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_CLIP_TO_GRID_CONTACT;
}

s32 _attackKey(s32 argument) {
    // The low half carries launcher and round: 0x12 and 0x34 make 0x1234. The mask keeps the
    // muzzle row and the companion bit, which lie higher, out of the kind.
    return WORLD_COLLISION_KIND_PLAYER_ATTACK << 16 | (argument & 0xFFFF) |
           (argument & PLAYER_ACTOR_GRENADE_COMPANION_SHOT ? DAMAGE_PLAYER_ATTACK_PLAIN : 0);
}

/// It no longer follows the launcher.
void _place(GfxCoord& root, const LauncherGrenade& grenade, SVECTOR* direction) {
    constexpr s32 M4A1_GRENADE_LAUNCH_PITCH = -1024;
    root.parent->composeStamp = 0;
    actorRenderPlaceCoordOffset(root.parent, &root, &grenade.muzzle);
    // Read before the model is turned: the quarter turn about x, 1024 of 4096, would change the y
    // axis, along which the barrel leads.
    gfxReadMatrixYAxis(&root.coord, direction);
    if (grenade.liesAlongZ) {
        gfxRotMatrixX(&root.coord, M4A1_GRENADE_LAUNCH_PITCH, 0);
        effectRecompose(&root);
    }
}

void _leave(Task* task, const LauncherGrenade& grenade) {
    auto* const work = static_cast<WeaponGrenadeWork*>(memCalloc(sizeof(WeaponGrenadeWork), false));
    if (!work) {
        taskKill(task);
        return;
    }
    task->work = work;
    // Set once there is work, since _release() reaches the bodies through it.
    task->release = _release;
    task->state = GRENADE_FLIES;
    task->extra.tmd->flags = 0;

    GfxCoord& root = playerActorRoot(task);
    _place(root, grenade, &work->dir);
    work->slowness = grenade.slowness * WHOLE;
    // _smoke() takes a remainder by this, so it must not be 0.
    work->smokeInterval = 1;

    work->sphereBody.context.contacts = &work->sphereContact;
    work->sphereBody.radius = M4A1_GRENADE_PROJECTILE_RADIUS;
    work->sphereBody.key = _attackKey(task->spawnArg1.value);
    _link(work->sphereBody, root, &work->sphereContact, WORLD_COLLISION_BODY_SPHERE,
          WORLD_COLLISION_BODY_PAIR_ENABLED);

    work->capsule.end0Radius = work->capsule.end1Radius = TAIL_RADIUS;
    work->capsule.contacts = &work->capsuleContact;
    _stretchTail(*work, grenade, FIRST_TAIL_SHIFT);
    work->capsuleBody.context.capsule = &work->capsule;
    _link(work->capsuleBody, root, &work->capsuleContact, WORLD_COLLISION_BODY_CAPSULE, 0);
}

// --- It flies

enum Meeting : u8 { MEETS_NOTHING, MEETS_TARGET, MEETS_DAMPER };

/// The water's surface at two of the water towers: a grenade flies through it anywhere else.
bool _isAtWaterTower() {
    const GameLocationKey& location = gMcSaveData[0].state.location;
    return location.area == area::SaltreachWaterTower &&
           (location.stage == STAGE_SALTREACH || location.stage == STAGE_SALTREACH_NIGHT);
}

// A surface without properties bursts the grenade. One that probes pass through lets it by, except
// class 1 at the water towers. Of the rest, those without weapon impact swallow it with no burst.
Meeting _meetSurface(const WorldCollisionContact& contact) {
    constexpr s32 M4A1_GRENADE_WATER_TOWER_SURFACE_CLASS = 1;
    const s32 surfaceClass = worldCollisionSurfaceClassFromKey(contact.key);
    const WorldCollisionSurfaceProperties* const surface = worldCollisionSurfaceProperties(surfaceClass);
    if (!surface) {
        return MEETS_TARGET;
    }
    if (surface->probePassThrough) {
        return surfaceClass == M4A1_GRENADE_WATER_TOWER_SURFACE_CLASS && _isAtWaterTower() ? MEETS_TARGET
                                                                                           : MEETS_NOTHING;
    }
    return surface->weaponImpactEnabled ? MEETS_TARGET : MEETS_DAMPER;
}

/// Creatures come first.
Meeting _meet(const WeaponGrenadeWork& work) {
    if (worldCollisionCountContactsByKind(&work.sphereContact, WORLD_COLLISION_KIND_ENEMY << 16)) {
        return MEETS_TARGET;
    }
    // The first of the two that touched the grid decides alone: if the capsule met a surface that
    // lets grenades by, the sphere's wall is not looked at in this frame.
    for (const WorldCollisionContact* const contact : {&work.capsuleContact, &work.sphereContact}) {
        if (worldCollisionCountContactsByKind(contact, WORLD_COLLISION_KIND_GRID << 16)) {
            return _meetSurface(*contact);
        }
    }
    return MEETS_NOTHING;
}

void _smoke(WeaponGrenadeWork& work, GfxCoord* frame) {
    work.flightFrame++;
    // The puffs thin out. Frames 1 to 6 have one each; then the interval becomes 2 at frame 7, 3
    // at 14 and 4 at 21, which leaves puffs at 8, 10, 12, 15, 18, 24 and 28.
    if (work.smokeInterval < M4A1_GRENADE_SMOKE_INTERVAL_MAX &&
        work.flightFrame % M4A1_GRENADE_SMOKE_THINNING_TICKS == 0) {
        work.smokeInterval++;
    }
    if (work.flightFrame % work.smokeInterval == 0) {
        effectSpawn(EFFECT_SMOKE_PUFF, frame, 0, nullptr);
    }
}

void _burst(Task* task, WeaponGrenadeWork& work, const LauncherGrenade& grenade) {
    const s32 argument = task->spawnArg1.value;
    const s32 round = grenade.roundNow ? grenade.roundNow() : argument & 0xFF;
    // kind indexes the three blast radii, so the round, fired or from roundNow(), must lie 0 to 2
    // above WEAPON_ATTACK_GRENADE_ROUND.
    const s32 launcher = argument >> 8 & 0xFF, kind = round - WEAPON_ATTACK_GRENADE_ROUND;
    GfxCoord& root = playerActorRoot(task);
    task->state = GRENADE_BURSTS;
    effectSpawn(EffectRow::effectControlTask71, &root, round, nullptr);
    worldCoordPlaySound(&root,
                        argument & PLAYER_ACTOR_GRENADE_COMPANION_SHOT
                            ? SOUND_COMPANION_BURST
                            : WEAPON_SOUND_BANKS | kind << WEAPON_SOUND_VARIANT_SHIFT |
                                  launcher << WEAPON_SOUND_SHIFT | grenade.burstSound,
                        1);
    work.blastFrames =
        round == WEAPON_ATTACK_AIRBURST ? M4A1_GRENADE_AIRBURST_BLAST_FRAMES : M4A1_GRENADE_BLAST_FRAMES;
    work.sphereBody.flags &= static_cast<u16>(~WORLD_COLLISION_BODY_GRID_ENABLED);
    work.sphereBody.radius = _gLauncherGrenadeBlastRadii[kind];
}

void _fly(Task* task, WeaponGrenadeWork& work, const LauncherGrenade& grenade) {
    const Meeting meeting = _meet(work);
    if (meeting == MEETS_TARGET) {
        _burst(task, work, grenade);
        return;
    }
    GfxCoord& root = playerActorRoot(task);
    // A slowness of 12 gives steps of 4096 / 12 = 341 units. SLOWDOWN adds 6144 / 65536 a frame,
    // so in the twelfth frame the divisor is 13 and the step 315.
    const s32 divisor = work.slowness / WHOLE;
    effectMoveBy(&root, shortVector(work.dir.vx / divisor, work.dir.vy / divisor, work.dir.vz / divisor));
    // It still takes this last step, then ends in the next frame without blast or sound.
    if (meeting == MEETS_DAMPER) {
        task->state = GRENADE_GONE;
        return;
    }
    _stretchTail(work, grenade, grenade.tailShift);
    // Compared before this frame's slowdown. With the FUSE below, a grenade that starts at 12 is
    // over after 21 slowdowns, in its 22nd frame of flight; one that starts at 8 needs 63 and
    // bursts in the 64th.
    const bool isOver = work.slowness > grenade.fuse;
    work.slowness += SLOWDOWN;
    if (isOver) {
        _burst(task, work, grenade);
        return;
    }
    work.dir.vy += M4A1_GRENADE_GRAVITY_STEP;
    _smoke(work, &root);
    worldCollisionClearContacts(&work.sphereContact);
    worldCollisionClearContacts(&work.capsuleContact);
}

// --- Those of the launchers that fire nothing else, by muzzle row

constexpr s32 SOUND_BURST = 5, FUSE = 0xDE7FF;
constexpr LauncherGrenade _gLaunched[] = {
    {{0, 480, 128, 0}, 12, true, 9, FUSE, SOUND_BURST},
    {{0, 544, 128, 0}, 8, true, 9, FUSE, SOUND_BURST},
};

} // namespace

void flyGrenade(Task* task, const LauncherGrenade& grenade) {
    switch (task->state) {
    case GRENADE_LEAVES:
        _leave(task, grenade);
        break;
    case GRENADE_FLIES:
        _fly(task, _grenadeOf(task), grenade);
        break;
    case GRENADE_BURSTS:
        // An airburst's single frame is over in the frame after the burst, the other rounds' 8 in
        // the eighth.
        if (--_grenadeOf(task).blastFrames <= 0) {
            taskKill(task);
        }
        break;
    case GRENADE_GONE:
        taskKill(task);
        break;
    }
}

void flyGrenade(Task* task) {
    // Bit 16 picks the row. The mask drops the companion bit, which the shift leaves at bit 4:
    // 0x110000 becomes 0x11, then 1.
    flyGrenade(task, _gLaunched[task->spawnArg1.value >> PLAYER_ACTOR_GRENADE_MUZZLE_ROW_SHIFT & 1]);
}

void grenadePistolShellTask(Task* task) {
    flyGrenade(task);
}

void mm1ShellTask(Task* task) {
    flyGrenade(task);
}
