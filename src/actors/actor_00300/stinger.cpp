// The stinger: its data, its frame, what scenes ask of it, and its death. How it fights stands in
// stinger_actions.cpp, what hits do to it in stinger_hits.cpp.
#include "actors/actor_00300/actor_00300.h"

#include "actors/actors.h"
#include "gameplay/areas/area.h"
#include "gameplay/collision/geometry.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/scripts/script.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/actor/attach.h"
#include "shared/actor/cues.h"
#include "shared/actor/joints.h"
#include "shared/actor/messages.h"
#include "shared/actor/on_message.h"
#include "shared/actor/pieces.h"

#include <iterator>

namespace actor_00300 {

namespace {

CY_MODEL("actor_100300", _gStingerBody, STINGER_PARTS);
CY_MODEL("actor_100300", _gStingerBrainDrainArm, 1);
CY_MODEL("actor_100300", _gStingerBrainBurstHead, 1);
CY_MODEL("actor_100300", _gStingerBrainBurstPart1, 1);
CY_MODEL("actor_100300", _gStingerBrainBurstPart2, 1);
CY_MODEL("actor_100300", _gStingerBrainBurstPart3, 1);
CY_MODEL("actor_100300", _gStingerBrainBurstPart4, 1);

// clang-format off
#define STINGER_CLIP_LIST(CLIP)                                                                              \
    CLIP(Idle) CLIP(BrainWalk) CLIP(Turn) CLIP(Charge) CLIP(Release) CLIP(Recover) CLIP(BrainDrain)           \
    CLIP(Stagger) CLIP(BrainFlinchBack) CLIP(BrainFlinchFront) CLIP(BrainKnockDownBack)                       \
    CLIP(BrainKnockDownFront) CLIP(BrainGetUpBack) CLIP(BrainGetUpFront) CLIP(Stunned)                        \
    CLIP(BrainStingerAnim16) CLIP(BrainStingerAnim17) CLIP(StunRecover)                                       \
    CLIP(BrainEvent1) CLIP(BrainEvent2) CLIP(BrainEvent3)
// clang-format on
#define CLIP_ROW(name) CY_CLIP("actor_100300", _gStinger##name##Clip, STINGER_PARTS);
#define CLIP_POINTER(name) &_gStinger##name##Clip,
STINGER_CLIP_LIST(CLIP_ROW)
AnimationSet* const _gActor00300StingerAnimationSets[] = {nullptr, STINGER_CLIP_LIST(CLIP_POINTER)};
static_assert(std::size(_gActor00300StingerAnimationSets) == STINGER_ANIMS);

constexpr u8 _gActor00300AnimationBlendFrames[STINGER_ANIMS] = {0, 8, 8, 4, 4, 0, 0, 3,
                                                                2, 2, 2, 0, 0, 0, 0, 8};
constexpr u8 _gReactionBlendFrames[STINGER_ANIMS] = {8, 8, 8, 8, 8, 8, 8, 8, 8, 8, 8,
                                                     8, 8, 8, 8, 8, 8, 8, 8, 8, 8, 8};

constexpr DamageAttack _gActor00300Attacks[] = {
    {.power = 25, .reaction = 8}, // the drain arm
    {.power = 35, .reaction = 3}, // fireballs: poison, paralysis, darkness
    {.power = 35, .reaction = 2},
    {.power = 35, .reaction = 1},
};
constexpr EnemyParams _gActor00300EnemyParams = {
    .attacks = _gActor00300Attacks,
    .hpMax = 400,
    .exp = 105,
    .bp = 158,
    .mp = 8,
    .critChance = 100,
    .buildupSteps = 10,
    .damageOverTimeChance = 100,
    .damageOverTimeTicks = 7,
};
constexpr s16 MP_AT_FIRST = 40, FIRST_WAIT = 10;
constexpr u8 BATTLE_MUSIC = 10;

constexpr s32 BODY_KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 3;
constexpr CapsuleSpec _gSight = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .frame = ACTOR_00300_SIGHT_PART,
    .ends = {{0, 0, 9000, 0}, {}},
    .radii = {4000, 1000},
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED | WORLD_COLLISION_BODY_GRID_ENABLED |
             WORLD_COLLISION_BODY_SINGLE_CONTACT | WORLD_COLLISION_BODY_CLIP_TO_GRID_CONTACT,
};
constexpr BodySpec _gHit = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .frame = ACTOR_00300_HIT_PART,
    .radius = 350,
    .key = BODY_KEY,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};
constexpr BodySpec _gGrid = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .pos = {0, -500, 0, 0},
    .radius = 500,
    .key = BODY_KEY,
    .flags = WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_FLOOR_QUERY,
};
constexpr BodySpec _gDrain = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .pos = {-500, 500, 0, 0},
    .radius = 700,
    .attack = &_gActor00300Attacks[ACTOR_00300_ATTACK_DRAIN], // it is on only while the arm strikes
};

constexpr FloorSounds _gSteps = {.cue1 = STINGER_SOUND_STEP_2, .cue2 = STINGER_SOUND_STEP_1};

constexpr AttachedPart _gDrainArm = {.row = STINGER_TASK_DRAIN_ARM, .joint = STINGER_ARM_PART, .depth = 0};
constexpr s16 PIECES_FLY = 2, BURST_FRAMES = 60;
constexpr BodyPiece _gPieces[] = {
    {.frame = PIECES_FLY, .model = &_gStingerBrainBurstHead, .joint = STINGER_BURST_PART},
    {.frame = PIECES_FLY, .model = &_gStingerBrainBurstPart1, .joint = STINGER_BURST_PART},
    {.frame = PIECES_FLY, .model = &_gStingerBrainBurstPart2, .joint = STINGER_BURST_PART},
    {.frame = PIECES_FLY, .model = &_gStingerBrainBurstPart3, .joint = STINGER_BURST_PART},
    {.frame = PIECES_FLY, .model = &_gStingerBrainBurstPart4, .joint = STINGER_BURST_PART},
};

// --- What scenes ask of it

enum StingerEventDraw : u16 {
    ACTOR_00300_EVENT_DRAW_SHOW = 1,
    ACTOR_00300_EVENT_DRAW_SKIP_AUTO_BUFFER = 2,
};

u16 _eventFlags(u16 drawFlags) {
    return static_cast<u16>((drawFlags & ACTOR_00300_EVENT_DRAW_SHOW ? 0 : TMD_HIDDEN) |
                            (drawFlags & ACTOR_00300_EVENT_DRAW_SKIP_AUTO_BUFFER ? TMD_NO_BUFFER : 0));
}

s32 _actor00300MsgPlayAnimation(Task* task, const AnimationPlayRequest& request) {
    ClipPlayerState& rig = workOf<StingerWork>(task).rig;
    rig.clip = rig.playing = static_cast<s16>(ACTOR_00300_ANIM_EVENT_BASE + request.animationId);
    for (s32 slot = 1; slot < rig.context.partCount; slot++) {
        animationSeekSlotWithBlend(&rig.context, slot, rig.clip, 0, request.blend ? request.blendFrames : 0);
    }
    return 0;
}

/// For as long as the scene runs.
s32 _actor00300MsgSetModelDraw(Task* task, u32 drawFlags) {
    workOf<StingerWork>(task).eventDrawFlags = static_cast<u16>(drawFlags);
    task->extra.tmd->flags = _eventFlags(static_cast<u16>(drawFlags));
    return 0;
}

/// Any command but 0 removes it.
s32 _actor00300MsgApplyCommand(Task* task, const ActorCommand& command) {
    if (command.command) {
        enemyDestroy(enemyOf(task), task);
    }
    return 0;
}

constexpr TaskMessageEntry _gActor00300Messages[] = {
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<_actor00300MsgPlayAnimation>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceRotMatrix>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<_actor00300MsgSetModelDraw>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_actor00300MsgApplyCommand>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- It is spawned

void _actor00300InitEnemy(Enemy* enemy, Task* task) {
    StingerWork* const stinger = enemyAllocWork<StingerWork>(enemy, task);
    if (!stinger) {
        return;
    }
    choosePatrol(enemy, *stinger);
    stinger->isNotLockable = enemy->place && enemy->place->variant;
    enemyBegin(enemy, task, _gActor00300EnemyParams,
               {.frame = ACTOR_00300_HIT_PART, .contacts = stinger->hit.contacts});
    stinger->hits.effect = {
        .coord = &partOf(task, ACTOR_00300_HIT_PART), .spawnArgLo = 0x300, .spawnArgHi = 2};
    stinger->rig.start(_gActor00300StingerAnimationSets, task, ACTOR_00300_ANIM_STAND);
    stinger->previousPosition = placeOf(rootOf(task).coord);
    stinger->timer = FIRST_WAIT;
    stinger->mp = MP_AT_FIRST;

    linkCapsule(task, stinger->sight, _gSight);
    linkBody(task, stinger->hit, _gHit);
    linkBody(task, stinger->grid, _gGrid);
    if (const Task* const arm = attachPart(task, gActor00300Tasks, _gDrainArm)) {
        stinger->armAtRest = rootOf(arm).coord;
        linkBody(arm, stinger->drain, _gDrain);
    }
    relight(enemy, task); // for good, where it has no round
    gStageCountdownMusicEntry = BATTLE_MUSIC;
    task->msgTable = _gActor00300Messages;
    task->state = ACTOR_00300_TASK_ACTIVE;
}

// --- One frame

void _actor00300UpdateAnimation(StingerWork& stinger) {
    stinger.rig.step(stinger.blendsReaction ? _gReactionBlendFrames : _gActor00300AnimationBlendFrames);
}

void _actor00300Move(GfxCoord& root, StingerWork& stinger) {
    stepGround(root, stinger.speed, stinger.previousPosition);
    if (stinger.isLying) {
        root.coord.t[1] = stinger.previousPosition.vy;
    }
}

void _actor00300TickCombat(Enemy* enemy, Task* task, StingerWork& stinger) {
    GfxCoord& root = rootOf(task);
    takeStatus(enemy, stinger);
    resolveContacts(enemy, task, stinger);
    act(enemy, task, stinger);
    turnToward(root, stinger.yaw, stinger.targetYaw, stinger.turnRate);
    _actor00300Move(root, stinger);
    _actor00300UpdateAnimation(stinger);
    twistChest(task, stinger);
    playFloorCues(enemy, task, _gSteps, stinger.rig.context, stinger.lastCueFlags);
}

/// Below its chest, at the height of its feet.
void _drawShadow(const Task* task) {
    const VECTOR3 chest = jointPlace(partOf(task, ACTOR_00300_HIT_PART));
    const VECTOR below =
        collision::toView(gGfxViewCoord.workm, {chest.vx, rootOf(task).coord.t[1], chest.vz, 0});
    const VECTOR3 place = {below.vx, below.vy, below.vz};
    effectDrawGroundShadow(&place, 768, 128);
}

void _actor00300TickActive(Enemy* enemy, Task* task) {
    StingerWork& stinger = workOf<StingerWork>(task);
    const CreatureGate gate = creatureGate(enemy, task);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    if (gate == CREATURE_RUNS) {
        if (stinger.isNotLockable) {
            enemy->node.state.parts.flags = WORLD_TARGET_NOT_LOCKABLE;
        }
        if (gGameSession->eventState) {
            task->extra.tmd->flags = _eventFlags(stinger.eventDrawFlags);
            _actor00300UpdateAnimation(stinger);
        } else if (!stinger.patrolPoints) {
            return;
        } else {
            _actor00300TickCombat(enemy, task, stinger);
        }
    }
    relight(enemy, task);
    _drawShadow(task);
}

// --- It dies

enum StingerDeathStep : s16 { STINGER_DEATH_BEGIN, STINGER_DEATH_SINK, STINGER_DEATH_BURST };

void _beginDeath(Enemy* enemy, Task* task, StingerWork& stinger) {
    creatureFall(enemy, task, stinger);
    stinger.death.begin(task);
    stinger.drainScaleY = 0; // it may have burst while it drained her
    stinger.timer = 0;
    stinger.step = stinger.burstRequested ? STINGER_DEATH_BURST : STINGER_DEATH_SINK;
    stopCharge(enemy, task, stinger);
    enemySound(enemy, STINGER_SOUND_DEATH, rootOf(task));
}

/// False when it is over.
bool _burst(Task* task, StingerWork& stinger) {
    if (stinger.timer == BURST_FRAMES) {
        return false;
    }
    if (++stinger.timer == PIECES_FLY) {
        tmdFreePrimitiveBuffer(task->extra.tmd);
        throwPieces(task, _gPieces, EFFECT_BURST_BODY_PART_BANK4, PIECES_FLY);
    }
    return true;
}

void _actor00300TickDeath(Enemy* enemy, Task* task) {
    StingerWork& stinger = workOf<StingerWork>(task);
    const CreatureGate gate = creatureGate(enemy, task);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    if (gate == CREATURE_RUNS) {
        bool isThere = true;
        if (stinger.step == STINGER_DEATH_BEGIN) {
            _beginDeath(enemy, task, stinger);
        } else if (stinger.step == STINGER_DEATH_SINK) {
            isThere = stinger.death.step(task, partOf(task, ACTOR_00300_HIT_PART), 3);
        } else {
            isThere = _burst(task, stinger);
        }
        if (!isThere) {
            enemyDestroy(enemy, task);
            return;
        }
        if (stinger.step == STINGER_DEATH_BURST) {
            // The gate shows the model anew in each frame.
            task->extra.tmd->flags = stinger.timer < PIECES_FLY ? TMD_HIDDEN : TMD_HIDDEN | TMD_NO_BUFFER;
        }
    }
    relight(enemy, task);
}

constexpr EnemyTaskFunc _gActor00300EnemyTaskStates[] = {_actor00300InitEnemy, _actor00300TickActive,
                                                         _actor00300TickDeath};

constexpr TaskDesc BODY =
    taskRowWithModel(TASK_PRIORITY_CREATURE, enemyTask<_gActor00300EnemyTaskStates>, &_gStingerBody);
constexpr TaskDesc DRAIN_ARM =
    taskRowWithModel(TASK_PRIORITY_CREATURE, drainArmTask, &_gStingerBrainDrainArm);
constexpr TaskDesc FIREBALL = taskRowWithCoord(TASK_PRIORITY_CREATURE, fireballTask);

} // namespace

/// It has no mind of its own: the body's task tells how long it is.
void drainArmTask(Task* arm) {
    if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_PAUSED) {
        return;
    }
    const StingerWork& stinger = workOf<StingerWork>(arm->parent);
    u16& flags = arm->extra.tmd->flags;
    if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_HIDDEN || stinger.drainScaleY <= 0) {
        flags = TMD_HIDDEN;
        return;
    }
    flags = gGameSession->eventState ? _eventFlags(stinger.eventDrawFlags) : u16{0};
    GfxCoord& root = rootOf(arm);
    root.coord = stinger.armAtRest;
    for (s16(&row)[3] : root.coord.m) {
        row[1] = static_cast<s16>(row[1] * stinger.drainScaleY >> 12);
    }
    root.composeStamp = 0;
}

Task* drainArmOf(const Task* stinger) {
    return attachedPartOn(stinger, STINGER_ARM_PART);
}

} // namespace actor_00300

// The disc has it three times.
using namespace actor_00300;
TaskDesc gActor00300Tasks[STINGER_TASKS] = {BODY, DRAIN_ARM, FIREBALL};
TaskDesc gActor100300Tasks[STINGER_TASKS] = {BODY, DRAIN_ARM, FIREBALL};
TaskDesc gActor200300Tasks[STINGER_TASKS] = {BODY, DRAIN_ARM, FIREBALL};
