// A golem's grenade: flies straight ahead and bursts at a wall, at whoever it touches, or after a while. It
// outlives the golem, and hurts other creatures, too.
#include "gameplay/areas/area.h"
#include "gameplay/combat/damage.h"
#include "gameplay/scripts/pad_script.h"
#include "main/models/model_textures.h"
#include "main/tasks/task.h"
#include "shared/creatures/golem/golem.h"
#include "shared/kit/attach.h"
#include "shared/kit/creature_states.h"
#include "shared/missiles/flight.h"
#include "vantic/libgte.h"

#include <cstring>

namespace golem {

namespace {

// Carries a grenade from the launcher to its burst, as a task with three states. _begin takes all
// it needs from the thrower and then cuts loose, _fly moves it and looks for something to hit, and
// _linger keeps the hidden task until the burst is over. The strike and the blast share one
// contact, by which _fly ends the flight and _burst knows whom it met. golemLaunchGrenade starts
// it all from the golem's side.
constexpr s16 FLIGHT_FRAMES = 90, LINGER_FRAMES = 61, SMOKE_FRAMES = 4;
constexpr s32 HITS_CREATURES = 0x22B2B;
constexpr u32 COMPANION_KEY = 0x80;
constexpr u32 VOICE = 0xF000; // of a place key: it sounds with its golem's

struct GrenadeWork {
    ModelLight light;
    const GolemKind* kind;
    CreatureBody<1> strike;
    WorldCollisionBody blast; // among the heroine's attacks; writes the same contact
    CreatureCapsule<1> sweep; // back along its way
    s16 smokeTimer, frames;
    bool isUnlinked;
};

// It flies along its own y axis, so this reaches 500 units back. A frame's flight is 150, so a
// thin wall can't slip through between two frames.
constexpr CapsuleSpec _gSweep = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .ends = {{}, {0, -500, 0, 0}},
    .radii = {1, 1},
    .flags = WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_CLIP_TO_GRID_CONTACT,
};

void _sound(const Enemy* enemy, s32 number) {
    const GolemTraits& golem = workOf<GrenadeWork>(enemy->task).kind->traits;
    enemySound(enemy, golemSoundId(golem, number), rootOf(enemy->task));
}

/// Puts it before the muzzle, and aims it a little upwards.
void _placeAtMuzzle(const GfxCoord& launcher, GfxCoord& root) {
    // A full turn is 4096: 128 is 11.25 degrees.
    constexpr SVECTOR MUZZLE = {0, 500, 100, 0}, TURN = {128, 0, 16, 0};
    MATRIX turn, turned;
    root.coord = inRoom(launcher);
    VECTOR offset;
    ApplyMatrix(&root.coord, &MUZZLE, &offset);
    // ApplyMatrix only rotates, so the place is added here. It comes before the turn, which thus
    // changes the aim but not the place of the muzzle.
    moveBy(root.coord, offset);
    RotMatrix(&TURN, &turn);
    MulMatrix0(&root.coord, &turn, &turned);
    // Only the rotation is copied; the translation that was just set has to stay.
    std::memcpy(root.coord.m, turned.m, sizeof turned.m);
    // From here on it moves in the room, whatever the launcher does.
    root.parent = &gGfxViewCoord;
    root.composeStamp = 0;
}

void _linkBodies(const Task* task, GrenadeWork& grenade) {
    const auto sphere = [](WorldCollisionListId list, s32 key) {
        return BodySpec{.list = list, .radius = 100, .key = key, .flags = WORLD_COLLISION_BODY_PAIR_ENABLED};
    };
    const s32 key = damagePackAttackKey(grenade.kind->params->attacks, GOLEM_ATTACK_GRENADE);
    linkBody(task, grenade.strike, sphere(WORLD_COLLISION_LIST_ENEMY_ATTACKS, key));
    // It writes to the strike's contact, so _fly need only ask the strike to learn of both.
    creatureLinkBody(task, grenade.blast, grenade.strike.contacts, 1,
                     sphere(WORLD_COLLISION_LIST_PLAYER_ATTACKS, HITS_CREATURES));
    linkCapsule(task, grenade.sweep, _gSweep);
}

void _begin(Enemy* enemy, Task* task, GrenadeWork& grenade) {
    const Task* const thrower = task->parent;
    // Everything that is read from the thrower must be read before taskDetachFromParent below.
    grenade.kind = workOf<GolemWork>(thrower).kind;
    enemy->placeKey = static_cast<u16>(enemyOf(thrower)->placeKey & VOICE);
    task->extra.tmd->flags = 0;
    const Task* const launcher = attachedPartOn(thrower, GOLEM_WEAPON_HAND);
    // Without an attached launcher it starts from the hand itself.
    _placeAtMuzzle(launcher ? rootOf(launcher) : partOf(thrower, GOLEM_WEAPON_HAND), rootOf(task));
    _linkBodies(task, grenade);
    taskDetachFromParent(task);
    actorRenderComposeCoord(&rootOf(task));
    _sound(enemy, GOLEM_SOUND_WEAPON);
}

void _burst(const Enemy* enemy, Task* task, const GrenadeWork& grenade) {
    const WorldCollisionContact& touched = grenade.strike.contacts[0];
    const bool smokes = grenade.kind->params->attacks[GOLEM_ATTACK_GRENADE].reaction != 1;
    effectSpawn(gRoomEffectSparkBurstId, &rootOf(task), smokes, nullptr);
    task->extra.tmd->flags = TMD_HIDDEN;
    _sound(enemy, GOLEM_SOUND_GRENADE_BURSTS);
    // The pad shakes only if it touched the heroine herself, not a companion, and not after a wall
    // or the end of its time.
    if (touched.parts.kind == WORLD_COLLISION_KIND_PLAYER && !(touched.parts.id & COMPANION_KEY)) {
        padScriptSpawnVariableMotorRamp(10, 255, 8);
    }
    task->state = 2;
}

void _fly(Enemy* enemy, Task* task) {
    constexpr SVECTOR BEHIND = {0, 100, 0, 0};
    constexpr s32 SMOKE = 0x1001600;
    // Hidden or paused, it neither moves nor ages; when paused it is still lit.
    const CreatureGate gate = modelGate(task);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    if (gate == CREATURE_PAUSED) {
        relight(enemy, task);
        return;
    }
    GrenadeWork& grenade = workOf<GrenadeWork>(task);
    GfxCoord& root = rootOf(task);
    for (s32 axis = 0; axis < 3; axis++) {
        // 4096 stands for 1 in the matrix, so this is 4096 * 75 >> 11 = 150 units a frame, or
        // 13500 in its 90 frames.
        root.coord.t[axis] += root.coord.m[axis][1] * 75 >> 11;
    }
    root.composeStamp = 0;
    if (++grenade.smokeTimer == SMOKE_FRAMES) {
        grenade.smokeTimer = 0;
        effectSpawn(EFFECT_SMOKE_PUFF, &root, SMOKE, &BEHIND);
    }
    relight(enemy, task);

    const bool isStopped = stopsFlight(grenade.sweep.contacts[0]);
    // Cleared once it is read, so that the next frame sees only a new contact. The strike's is
    // left alone, because _burst reads it.
    worldCollisionClearContacts(grenade.sweep.contacts);
    // The frames are counted last, and only if nothing was hit.
    if (isStopped || touchesAnything(grenade.strike) || ++grenade.frames == FLIGHT_FRAMES) {
        _burst(enemy, task, grenade);
    }
}

/// Its burst still plays at its frame.
void _linger(Enemy* enemy, Task* task) {
    GrenadeWork& grenade = workOf<GrenadeWork>(task);
    if (!grenade.isUnlinked) {
        // Takes out the strike, the blast and the sweep at once, so the burst can't hit again
        // while it lingers. The flag has this done once.
        unlinkBodiesIn(&grenade, sizeof grenade);
        grenade.isUnlinked = true;
        // The counter still holds the frames of the flight.
        grenade.frames = 0;
    } else if (++grenade.frames == LINGER_FRAMES) {
        enemyDestroy(enemy, task);
    }
}

// By the task's state: _burst sets 2 for _linger, so the order must stay.
constexpr EnemyTaskFunc _gStates[] = {creatureSpawn<GrenadeWork, _begin>, _fly, _linger};

} // namespace

void golemLaunchGrenade(Enemy* golem) {
    const GolemWork& work = workOf<GolemWork>(golem->task);
    const Enemy* const grenade = enemySpawnFromTable(work.kind->tasks, GOLEM_ROW_GRENADE, 0, golem);
    // There may be no grenade, or one without a model. Otherwise it takes over the golem's texture
    // offsets, to find its textures where the golem's were put.
    if (grenade && grenade->task->bodyKind == TASK_BODY_MODEL) {
        const TmdObject& body = *golem->task->extra.tmd;
        tmdSetTextureOffsets(grenade->task->extra.tmd, body.texturePageOffset, body.clutRowOffset);
    }
}

void golemGrenadeTask(Task* grenade) {
    enemyTask<_gStates>(grenade);
}

} // namespace golem
