// The heroine as a task: how she comes into a room, what she does in a frame, and how she leaves.
#include "gameplay/heroine/player_actor.h"

#include "gameplay/areas/room_start.h"
#include "gameplay/combat/damage.h"
#include "gameplay/heroine/player_actor_states.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/player_place.h"
#include "gameplay/heroine/player_script.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/items/equipment.h"
#include "main/flow/room_hooks.h"
#include "main/memory/mem.h"
#include "main/tasks/is_here.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"
#include "stages/meridane/meridane_areas.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>

// Spawns the heroine's task, runs it through a small table of work states and settles her place
// after collision. playerActorSpawn makes the task and its GameActor and leaves place, yaw, mode
// and first clip there for _playerActorInitWork, which links her spheres, gives her hands and
// publishes her in these globals. From then on _playerActorWorkState1 settles her, as a work state
// or by way of playerActorSettleContacts, which empties the contacts afterwards.
// playerActorTeardown ends the tasks she holds before her own, and _forget takes back what was
// published.
MATRIX* gHostPlayerCoordMtx;
Task* gPlayerActorTasks[2];
u8 gPlayerActorStateTickHeld;
// While this is set, playerActorSettleContacts settles her itself. _playerActorWorkState1 clears
// it before it settles, so the same frame isn't settled a second time.
bool gPlayerActorAwaitsPushback;

namespace {

constexpr s32 RIG_HEROINE = 1, HANDS_GRIPPING = 1;

/// A frame's way up or down that is no step any more.
constexpr s32 HEIGHT_STEP_MAX = 767;

// --- Coming and going

/// By GameActorBody; contacts tell the body.
constexpr PlayerActorSphere _gSpheres[] = {
    {.part = 0,
     .pos = {0, -300, 0, 0},
     .radius = 300,
     .flags = WORLD_COLLISION_BODY_FLOOR_QUERY | WORLD_COLLISION_BODY_TOUCHES_ACTIONS |
              WORLD_COLLISION_BODY_CROSSES_VIEWS | WORLD_COLLISION_BODY_GRID_ENABLED |
              WORLD_COLLISION_BODY_PAIR_ENABLED},
    {.part = 4,
     .pos = {0, 100, 40, 0},
     .radius = 220,
     .flags = GAME_ACTOR_BODY_PART4 << 4 | WORLD_COLLISION_BODY_PAIR_ENABLED},
    {.part = 1,
     .pos = {0, 82, 0, 0},
     .radius = 220,
     .flags =
         GAME_ACTOR_BODY_PART1 << 4 | WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_PAIR_ENABLED},
};

/// However she ends, nobody finds her any more.
void _forget(Task* task) {
    GameActor& actor = *gameActorOf(task);
    // The bodies lie inside the GameActor, so the collision lists must let go of them before that
    // memory goes.
    for (WorldCollisionBody& body : actor.collisionBodies) {
        if (body.flags & WORLD_COLLISION_BODY_LINKED) {
            worldCollisionUnlinkBody(&body);
        }
    }
    // This and the entries below are cleared only while they still point to her, so a successor
    // who has registered already keeps her place.
    if (gPlayerActorTasks[0] == task) {
        gPlayerActorTasks[0] = nullptr;
    }
    if (gHostPlayerCoordMtx == &playerActorRoot(task).coord) {
        gHostPlayerCoordMtx = nullptr;
        gPlayerStatus.coordMtxRef = 0;
    }
    if (gameGetTaskSlot(GAME_TASK_SLOT_PLAYER) == task) {
        gameSetTaskSlot(nullptr, GAME_TASK_SLOT_PLAYER);
    }
}

// Ends a task if there is one and nulls the caller's own pointer through the reference, so a
// second call does nothing.
void _exit(Task*& task) {
    if (task) {
        taskCallExit(task);
        task = nullptr;
    }
}

// Gives her both hands and then her equipment. Without the second hand no equipment is restored,
// and she just enters locomotion.
void _takeHands(GameActor& actor, Task* task) {
    actor.attachmentTasks[0] = playerActorSpawnAttachment(task, 0, RIG_HEROINE, HANDS_GRIPPING);
    actor.attachmentTasks[1] = playerActorSpawnAttachment(task, 1, RIG_HEROINE, HANDS_GRIPPING);
    if (!actor.attachmentTasks[1]) {
        playerActorEnterLocomotion(task, 1);
        return;
    }
    equipmentSyncPrimaryAttackSelector();
    playerActorRestoreEquipment();
}

// Plays the clip that the spawn options named, from the bank that her weapon chose. The handler is
// called directly because `request` is a local, whose address holds only during this call.
void _startScripted(GameActor& actor, Task* task) {
    const AnimationPlayRequest request = {.source = {.index = actor.animationBankIndex},
                                          .animationId = actor.actionArgument,
                                          .blend = ANIMATION_BLEND_RESET,
                                          .blendFrames = 0,
                                          .enableWorldCollision = 0};
    _playerActorPlayScriptedAnimation(task, ANIMATION_MESSAGE_PLAY, taskMessageWord(&request), 0);
    actor.collisionEnableMask = PLAYER_ACTOR_WORLD_COLLISION_DISABLE;
}

// Answers nonzero only for a fatal hit. It gives 0 when she survives, and also in cheat mode,
// which returns before any damage is computed or health is taken.
s32 _playerActorApplyDamage(Task* task, s32, TaskMessageWord attackKey, TaskMessageWord) {
    if (gMcSaveData[0].state.cheatMode) {
        return 0;
    }
    s32 reaction = 0;
    const GameActor& actor = *gameActorOf(task);
    const s32 damage =
        damageComputeReceived(static_cast<s32>(attackKey), 0, &reaction, actor.companionWork != nullptr);
    if (const s32 isFatal = playerStateApplyHpDamage(static_cast<s16>(damage))) {
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), SCENE_MESSAGE_BROADCAST_TO_ACTORS, 0,
                            ACTOR_MESSAGE_RELEASE_HOLD);
        return isFatal;
    }
    // Reached only when she survives: a fatal hit has returned above, and its reaction is dropped.
    if (!actor.companionWork) {
        playerStateApplyReactionEffect(task, reaction);
    }
    return 0;
}

constexpr TaskMessageEntry _gPlayerActorMessageTable[] = {
    {ANIMATION_MESSAGE_PLAY, _playerActorPlayScriptedAnimation},
    {GAME_ACTOR_MESSAGE_PLACE, playerActorPlace},
    {1002, _playerActorPlayScriptedAnimation},
    {1003, _playerActorPlayScriptedAnimation},
    {1004, _playerActorPlayScriptedAnimation},
    {ANIMATION_MESSAGE_IS_PLAYING, playerActorIsAnimationPlaying},
    {GAME_ACTOR_MESSAGE_TURN_TO_YAW, playerActorTurnToYaw},
    {GAME_ACTOR_MESSAGE_CLIMB_STAIRS, _playerActorClimbStairs},
    {GAME_ACTOR_MESSAGE_IS_SCRIPTED_MOTION_PENDING, playerActorIsScriptedMotionPending},
    {GAME_ACTOR_MESSAGE_END_SCRIPTED, playerActorEndScripted},
    {GAME_ACTOR_MESSAGE_MOVE_TO, playerActorMoveTo},
    {GAME_ACTOR_MESSAGE_SET_MODEL_DRAW, playerActorSetModelDraw},
    {ANIMATION_MESSAGE_INSTALL_AND_PLAY, playerActorInstallScriptedAnimation},
    {GAME_ACTOR_MESSAGE_ATTACH_TO_COORD, playerActorAttachToCoord},
    {GAME_ACTOR_MESSAGE_WALK_STEPS, playerActorWalkSteps},
    {ANIMATION_MESSAGE_COPY_BANK_EXTENSION, _animationCopyPlayerBankExtension},
    {GAME_ACTOR_MESSAGE_AWAIT_BUTTON_PRESSES, _playerActorAwaitButtonPresses},
    {GAME_ACTOR_MESSAGE_APPLY_DAMAGE, _playerActorApplyDamage},
    {PLAYER_ACTOR_MESSAGE_ENTER_SCRIPTED_PRESENTATION, _playerActorEnterScriptedPresentation},
    {GAME_ACTOR_MESSAGE_RUN_TO, _playerActorRunTo},
    {GAME_ACTOR_MESSAGE_SET_RUN_MOVEMENT, _playerActorSetRunMovement},
    {ANIMATION_MESSAGE_SET_RATE, playerActorSetAnimationRate},
    {GAME_ACTOR_MESSAGE_MOVE_BY, playerActorMoveBy},
    {ANIMATION_MESSAGE_REPLACE_AND_PLAY, _playerActorReplaceAnimation},
    {PLAYER_ACTOR_MESSAGE_ENTER_SCRIPTED_ATTACK, _playerActorEnterScriptedAttack},
    {GAME_ACTOR_MESSAGE_SET_TEXTURE_SEQUENCE, playerActorSetTextureSequence},
    {PLAYER_ACTOR_MESSAGE_ENTER_ITEM_USE, _playerActorEnterItemUse},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

void _playerActorInitWork(Task* task) {
    GameActor& actor = *gameActorOf(task);
    GfxCoord& root = playerActorRoot(task);
    // Mode and clip are read before _takeHands, whose calls into locomotion and equipment may
    // change them. The clip is written back below for _startScripted.
    const bool isScripted = actor.mode == GAME_ACTOR_MODE_SCRIPTED;
    const u16 initialAnimation = actor.actionArgument;
    task->state = PLAYER_ACTOR_WORK_RUNS;
    task->msgTable = _gPlayerActorMessageTable;
    task->exitCallback = playerActorTeardown;
    task->extra.tmd->flags = 0; // made hidden
    actor.animationSlotCount = GAME_ACTOR_NORMAL_ANIMATION_SLOTS;
    gPlayerActorTasks[0] = task;
    gHostPlayerCoordMtx = &root.coord;
    gPlayerStatus.coordMtxRef = 1;
    root.parent = &gGfxViewCoord;
    root.composeStamp = 0;
    RotMatrix(&actor.rotation, &root.coord);

    // The bank comes first, because playerActorInitAnimationContext takes the animationSets that
    // this call chooses.
    playerActorSelectWeaponBank(actor);
    playerActorInitAnimationContext(task);
    actor.animationRate = ANIMATION_RATE_ONE;
    // With both places equal, the first settling sees a rise of 0. Against a previous height of 0,
    // a spawn at y = -1000 would count as too large a step and be undone.
    actor.previousPosition = {root.coord.t[0], root.coord.t[1], root.coord.t[2]};
    playerActorLinkSpheres(task, _gSpheres, 0);
    // Bits 0 and 1 belong to the two bodies that _applyCollisionRequests switches. Bit 0 also lets
    // playerActorSettle push her back.
    actor.collisionEnableMask = 3;
    _takeHands(actor, task);
    if (isScripted) {
        actor.actionArgument = initialAnimation;
        _startScripted(actor, task);
    }
    const GameLocationKey& here = gMcSaveData[0].state.location;
    actor.restrictRunAndAim = isAt(here, STAGE_MERIDANE, area::MeridanePlaza);
}

// --- After the frame's collision

void _setGridCollision(GameActor& actor, u8 maskBit, WorldCollisionBody& body, bool isOn) {
    const u16 grid = WORLD_COLLISION_BODY_GRID_ENABLED;
    actor.collisionEnableMask =
        static_cast<u8>(isOn ? actor.collisionEnableMask | maskBit : actor.collisionEnableMask & ~maskBit);
    body.flags = static_cast<u16>(isOn ? body.flags | grid : body.flags & ~grid);
}

// Carries out the requests gathered in pendingCollisionUpdates, a pair of bits for each body. When
// both bits of a pair are set, enabling wins, because the enable bit alone decides the direction.
void _applyCollisionRequests(GameActor& actor) {
    // The coord is null when the linked sphere list was too short to fill this body. The second
    // pair of bits then switches part 4 instead.
    const bool hasThird = actor.collisionBodies[GAME_ACTOR_BODY_PART1].coord;
    const GameActorBody bodies[] = {GAME_ACTOR_BODY_ROOT,
                                    hasThird ? GAME_ACTOR_BODY_PART1 : GAME_ACTOR_BODY_PART4};
    for (s32 i = 0; i < static_cast<s32>(std::size(bodies)); i++) {
        const s32 enable = 1 << i, disable = enable << GAME_ACTOR_COLLISION_DISABLE_REQUEST_SHIFT;
        if (actor.pendingCollisionUpdates & (enable | disable)) {
            _setGridCollision(actor, static_cast<u8>(enable), actor.collisionBodies[bodies[i]],
                              actor.pendingCollisionUpdates & enable);
        }
    }
    actor.pendingCollisionUpdates = 0;
}

void _playerActorWorkState1(Task* task) {
    gPlayerActorAwaitsPushback = false;
    playerActorSettle(task, HEIGHT_STEP_MAX);
}

void _playerActorWorkState2(Task* task) {
    task->state = PLAYER_ACTOR_WORK_TEARDOWN;
}

/// She feels a view's end from near by alone, and misses it when something pushes her so far in one frame.
/// Whoever puts her farther away chooses the view, too.
void _followPush(const VECTOR3& from, const VECTOR3& to) {
    constexpr s32 FAR = 200, FARTHEST = 1000;
    // The larger of the two level distances counts, and height doesn't. A push of 150 in x and
    // -300 in z gives 300 and is followed; exactly 200 or 1000 isn't.
    const s32 way = std::max(std::abs(to.vx - from.vx), std::abs(to.vz - from.vz));
    if (way > FAR && way < FARTHEST) {
        worldCollisionFollowAcrossViews(from, to);
    }
}

constexpr TaskFunc _gPlayerActorWorkStateHandlers[] = {_playerActorInitWork, _playerActorWorkState1,
                                                       _playerActorWorkState2, playerActorTeardown};

} // namespace

// The position in the list, not the model part, decides which entry of collisionBodies a sphere
// fills. The list must not be longer than the actor's bodies and motion contexts.
void playerActorLinkSpheres(Task* task, std::span<const PlayerActorSphere> spheres, s32 keyFlags) {
    GameActor& actor = *gameActorOf(task);
    worldCollisionInitContacts(actor.collisionContacts, std::size(actor.collisionContacts), 0);
    for (size_t i = 0; i < spheres.size(); i++) {
        const PlayerActorSphere& sphere = spheres[i];
        WorldCollisionBody& body = actor.collisionBodies[i];
        // All spheres report into the same contacts, which playerActorSettle hands over for the
        // pushback.
        actor.collisionMotionContexts[i].contacts = actor.collisionContacts;
        body.coord = &task->extra.tmd->coords[sphere.part];
        body.context.motion = &actor.collisionMotionContexts[i];
        body.pos = sphere.pos;
        body.radius = sphere.radius;
        body.key = WORLD_COLLISION_KIND_PLAYER << 16 | keyFlags | gMcSaveData[0].state.characterId;
        body.flags = WORLD_COLLISION_BODY_MOTION_SPHERE;
        worldCollisionLinkBody(WORLD_COLLISION_LIST_PLAYER_BODIES, &body);
        // Added after linking and not assigned, so that a mark which linking sets in the flags
        // isn't lost.
        body.flags |= sphere.flags;
    }
}

// Accepts or undoes the frame's movement, applies the pushback and composes her matrix. With
// `givesWay`, an opposed pushback takes her back to where she was before this settling.
void playerActorSettle(Task* task, s32 heightStepMax, bool givesWay) {
    GameActor& actor = *gameActorOf(task);
    GfxCoord& root = playerActorRoot(task);
    s32* const place = root.coord.t;
    const VECTOR3 wasAt = actor.previousPosition;
    const s32 rise = place[1] - wasAt.vy;
    // A step of exactly the limit still passes: with 767, a change of 768 up or down is undone in
    // all three axes. Scripted movement is exempt.
    if (actor.mode != GAME_ACTOR_MODE_SCRIPTED && (rise > heightStepMax || rise < -heightStepMax)) {
        place[0] = actor.previousPosition.vx;
        place[1] = actor.previousPosition.vy;
        place[2] = actor.previousPosition.vz;
    } else {
        actor.previousPosition = {place[0], place[1], place[2]};
        // Stays in force when the mask forbids the pushback, so that an earlier frame's response
        // isn't read again.
        actor.gridResponse = WORLD_COLLISION_PUSHBACK_NO_GRID_HIT;
        if (actor.collisionEnableMask & 1) {
            actor.gridResponse = static_cast<u8>(worldCollisionApplyResponsePushback(
                &root, actor.collisionContacts, std::size(actor.collisionContacts), &actor.surfaceClass));
        }
        if (givesWay && actor.gridResponse == WORLD_COLLISION_PUSHBACK_OPPOSED) {
            // The record goes back along with the place; otherwise the next rise would be measured
            // from a place that she didn't keep.
            actor.previousPosition = wasAt;
            place[0] = wasAt.vx;
            place[1] = wasAt.vy;
            place[2] = wasAt.vz;
        }
    }
    if (!actor.companionWork) {
        _followPush(wasAt, {place[0], place[1], place[2]});
    }
    // Comes after the pushback, so a change that was requested during this frame counts from the
    // next settling on.
    _applyCollisionRequests(actor);
    root.composeStamp = 0;
    actorRenderComposeCoord(&root);
}

void playerActorTeardown(Task* task) {
    GameActor& actor = *gameActorOf(task);
    // Replaced first, so an exit that reaches this task while its teardown runs finds only the
    // no-op.
    task->exitCallback = taskNoopCallback;
    // From the weapon to the hand that holds it: a task ends its children.
    _exit(actor.weaponEffectTask);
    _exit(actor.equipmentTasks[0]);
    _exit(actor.equipmentTasks[1]);
    _exit(actor.attachmentTasks[0]);
    _exit(actor.attachmentTasks[1]);
    taskKill(task);
}

// Makes the task and its work; the first work state does the rest. Returns null for a costume
// outside 1 to 4, a failed spawn or a failed allocation. Both the transform and the options must
// be given.
Task* playerActorSpawn(const ActorSpawnTransform* spawnTransform, u16, s32 spawnArg,
                       ActorSpawnOptions* options) {
    const u8 costume = gPlayerStatus.resourceVariant;
    if (costume < 1 || costume > PLAYER_ACTOR_COSTUMES) {
        return nullptr;
    }
    Task* const task = taskSpawn(TASK_BANK_PLAYER, PLAYER_TASK_BODY + costume, spawnArg, options);
    if (!task) {
        return nullptr;
    }
    auto* const actor = static_cast<GameActor*>(memCalloc(sizeof(GameActor), false));
    if (!actor) {
        // The release hook isn't set yet, so this doesn't lead into _forget, which needs the work.
        taskKill(task);
        return nullptr;
    }
    task->work = actor;
    task->release = _forget;
    gameSetTaskSlot(task, GAME_TASK_SLOT_PLAYER);
    heroineRelocateModelTextures(task);
    actor->actionArgument = options->initialAnimationId;
    actor->rotation.vy = static_cast<s16>(spawnTransform->yaw);
    s32* const place = playerActorRoot(task).coord.t;
    place[0] = spawnTransform->x;
    place[1] = spawnTransform->y;
    place[2] = spawnTransform->z;
    gPlayerActorStateTickHeld = 0;
    actor->mode = options->startScripted ? GAME_ACTOR_MODE_SCRIPTED : GAME_ACTOR_MODE_NORMAL;
    return task;
}

void playerActorWorkTask(Task* task) {
    playerActorRunState(_gPlayerActorWorkStateHandlers, task->state, task);
}

void playerActorSettleContacts() {
    Task* const task = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (!task || task->state != PLAYER_ACTOR_WORK_RUNS) {
        return;
    }
    if (gPlayerActorAwaitsPushback) {
        _playerActorWorkState1(task);
    }
    // Emptied only after the settling above, which reads them.
    playerActorClearContacts(*gameActorOf(task));
}
