// Darro, who goes with the heroine and fights beside her: how he comes into a room, what he does in a frame,
// and what scripts make of him. His own doings stand in field.cpp and combat.cpp.
#include "actors/actor_800100/actor_800100.h"

#include "gameplay/combat/combat.h"
#include "gameplay/combat/damage.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/heroine/soldier_weapons.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/models/gfx.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/water/water.h"
#include "shared/companion/darro_voice.h"
#include "shared/companion/frame.h"
#include "vantic/os.h"

// Runs him from his arrival on. _begin() builds his body, hands, weapon and probe once; _update()
// then runs in each frame and, unless the actors are held, lets _act() count his timers down and
// call the function of his mode. In normal mode that is _tickNormal(), which calls the function of
// his state. Both tables of functions are read by number, so their order has to follow the
// enumerators. The three arrays here are read by his variant, where 0 means no weapon.
const s16 gActor800100WeaponIdsByResourceVariant[] = {PLAYER_ACTOR_WEAPON_NONE, PLAYER_ACTOR_WEAPON_P229,
                                                      PLAYER_ACTOR_WEAPON_MM1, PLAYER_ACTOR_WEAPON_M950,
                                                      PLAYER_ACTOR_WEAPON_PYKE};
const s16 gActor800100AttackRowsByResourceVariant[] = {0, 3, 0, 3, 16};
// The rounds of a full magazine. Variant 3, for one, comes with 100.
const u8 gActor800100AttackAllowancesByResourceVariant[] = {12, 12, 12, 100, 40};

namespace {

using namespace actor_800100;

constexpr s16 DARRO_ANIMATION_SLOTS = 20;
constexpr s32 RIG_COMPANION = 5, HANDS_GRIPPING = 1;

// Y grows downward. The first sphere has its centre 300 above the origin of part 0 and a radius of
// 300, so it just touches the height of that origin; it alone asks for the floor. The sphere of
// part 4 stays out of the grid and meets only other bodies.
constexpr PlayerActorSphere _gSpheres[] = {
    {.part = 0,
     .pos = {0, -300, 0, 0},
     .radius = 300,
     .flags = WORLD_COLLISION_BODY_FLOOR_QUERY | WORLD_COLLISION_BODY_GRID_ENABLED |
              WORLD_COLLISION_BODY_PAIR_ENABLED},
    {.part = 4,
     .pos = {0, 100, 0, 0},
     .radius = 220,
     .flags = GAME_ACTOR_BODY_PART4 << 4 | WORLD_COLLISION_BODY_PAIR_ENABLED},
    {.part = 1,
     .pos = {0, 82, 0, 0},
     .radius = 220,
     .flags = WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_PAIR_ENABLED},
};
/// What lies ahead of him at the height of his hips.
constexpr SVECTOR PROBE_START = {0, -512, 0, 0};
constexpr s32 PROBE_END = 4096;

// --- He wades

constexpr s32 SOUND_WATER_STEP_FIRST = 0x10000089, SOUND_WATER_STEP_LAST = 0x1000008C;
constexpr s16 DRIP_FRAMES = 120, DRIP_INTERVAL = 10;

// The height is relative to his root, which effectSpawn() gets along with it: with the water at 0
// and his root at 200 it is -200, above his feet. The difference has to fit into 16 bits.
SVECTOR _waterSurface(const GfxCoord& root) {
    return {0, static_cast<s16>(gGameSession->waterY - root.coord.t[1]), 0, 0};
}

// The random 0 to 31 added to the argument makes one ring differ from the next.
void _raiseRing(GfxCoord& root) {
    const SVECTOR surface = _waterSurface(root);
    effectSpawn(gRoomEffectWaterRippleId, &root, WATER_RIPPLE_OF_FOOT + (Vantic_Rand() & 31), &surface);
}

void _stepAndDrip(GameActor& actor, Task* task) {
    GfxCoord& root = playerActorRoot(task);
    s16& ticks = actor.effectTimer.waterDripTicks;
    const s32 sound = playerActorPlayFootstepCue(task);
    // Only the sound of the step tells that he trod into water: any of the four ids in this range
    // counts, and each such step starts the dripping anew.
    if (sound >= SOUND_WATER_STEP_FIRST && sound <= SOUND_WATER_STEP_LAST) {
        ticks = DRIP_FRAMES;
        const SVECTOR surface = _waterSurface(root);
        effectSpawn(gRoomEffectWaterSprayId, &root, WATER_SPRAY_OF_FOOT, &surface);
        _raiseRing(root);
    }
    // The count is tested before it is lowered: 120 gives a ring in the frame of the step, then
    // 110, 100 and so on down to 10, twelve in all. Without the first condition 0 would pass the
    // test too, and he would drip on with negative counts.
    if (ticks && ticks-- % DRIP_INTERVAL == 0) {
        _raiseRing(root);
    }
}

// --- Modes

constexpr TaskFunc _gStates[] = {idle,    follow,   companionTurnToTarget, raiseWeapon, decide, attack,
                                 retreat, approach, companionWaitForClip,  reload,      scan,   wander};

// Steps and drips are handled in this mode alone, so the count of drips stands still while he is
// hit or scripted.
void _tickNormal(Task* task) {
    companionRunState(task, _gStates);
    _stepAndDrip(*gameActorOf(task), task);
    if (companionTakesHit(task)) {
        worldCoordPlaySound(&playerActorRoot(task), darroGroan());
    }
    companionTickBody(task);
    companionFallWithoutStrength(task);
}

/// By GameActorMode.
constexpr TaskFunc _gModes[] = {_tickNormal, companionTickHit, companionTickScripted};

// --- Coming and going

/// They count his variants where the heroine's count her costumes.
void _takeHands(GameActor& actor, Task* task) {
    // The call that spawns a hand takes no variant, so his is lent to the heroine's status while
    // both hands are made. Hers has to be put back, or she would go on with his number as her
    // costume.
    const u8 costume = gPlayerStatus.resourceVariant;
    gPlayerStatus.resourceVariant = static_cast<u8>(gMcSaveData[0].state.companionVariant);
    for (s32 hand = 0; hand < 2; hand++) {
        actor.attachmentTasks[hand] = playerActorSpawnAttachment(task, hand, RIG_COMPANION, HANDS_GRIPPING);
    }
    gPlayerStatus.resourceVariant = costume;
}

constexpr CompanionBody _gBody = {.messages = gCompanionMessages,
                                  .clipSlots = DARRO_ANIMATION_SLOTS,
                                  .spheres = _gSpheres,
                                  .keyFlags = DAMAGE_PLAYER_ATTACK_PLAIN,
                                  .shadowPart = 1};

void _begin(Task* task) {
    companionBegin(task, _gBody);
    _takeHands(*gameActorOf(task), task);
    companionTakeWeapon(task);
    companionBindCollisionProbe(task, &PROBE_START, PROBE_END);
    // Larger numbers than _decide() in field.cpp uses, so that he stands a while after coming in.
    companionSetDecisionDelay(task, 60, 127);
}

void _act(GameActor& actor, Task* task) {
    // The comparison is worth 1 or 0, so both timers stop at 0.
    actor.attackControl.cooldownTicks -= actor.attackControl.cooldownTicks > 0;
    actor.recoveryTicks -= actor.recoveryTicks > 0;
    // Movement and turn last for one frame only; a state that wants him to go on has to set them
    // each time, as wander() does.
    actor.movementSign = actor.turnSign = 0;
    playerActorRunState(_gModes, actor.mode, task);
}

void _update(Task* task) {
    GameActor& actor = *gameActorOf(task);
    companionMeetRoom(task, _gBody);
    if (const Task* const weapon = actor.equipmentTasks[1]) {
        // Composed before it is copied, or the copy would carry an older pose of the weapon.
        actorRenderComposeCoord(&playerActorRoot(weapon));
        actor.weaponCollisionCoord = playerActorRoot(weapon);
        // Only the copy for collisions is turned; the weapon keeps its own pose.
        gfxRotMatrixX(&actor.weaponCollisionCoord.workm, -QUARTER_TURN, 0);
    }
    // While the actors are held his timers, state and steps stand still, but his face and the end
    // of the frame go on.
    if (!gSceneCombatState.actorControl && !gPlayerActorStateTickHeld) {
        _act(actor, task);
    }
    tickFace(task);
    companionEndFrame(task, _gBody);
}

} // namespace

void actor800100Task(Task* task) {
    companionRunTask(task, _begin, _update);
}
