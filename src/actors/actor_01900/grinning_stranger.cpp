// The grinning stranger: its data, how it takes hits, and what scripts may tell it. What all strangers do
// stands in shared/creatures/stranger, how this one fights in grinning_moves.cpp.
#include "actors/actor_01900/actor_01900.h"

#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "gameplay/heroine/game_actor.h"
#include "main/sound/sound.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/actor/joints.h"
#include "shared/actor/messages.h"
#include "shared/actor/on_message.h"

#include <cstdlib>
#include <iterator>

namespace actor_01900 {

namespace {

constexpr s32 PARTS = 19;
CY_MODEL("actor_101900", _gStrangerGrinningBody, PARTS);
CY_MODEL("actor_101900", _gStrangerBurstHand, 3);

#define CLIP_ROW(name) CY_CLIP("actor_101900", name##Clip, PARTS);
CLIP_ROW(_gStrangerGrinningWalk)
CLIP_ROW(_gStrangerGrinningStrike)
CLIP_ROW(_gStrangerGrinningStepBack)
CLIP_ROW(_gStrangerGrinningRise)
CLIP_ROW(_gStrangerGrinningAlert)
CLIP_ROW(_gStrangerGrinningFall)
CLIP_ROW(_gStrangerGrinningDown)
CLIP_ROW(_gStrangerGrinningFlinch)
CLIP_ROW(_gStrangerGrinningScriptedDormant)
CLIP_ROW(_gStrangerGrinningBackOff)
CLIP_ROW(_gStrangerGrinningSidestepNegative)
CLIP_ROW(_gStrangerGrinningSidestepPositive)
CLIP_ROW(_gStrangerBurstCollapse)
#undef CLIP_ROW

/// By StrangerClip.
AnimationSet* const _gActor01900AnimationSets[] = {
    &_gStrangerGrinningWalkClip,
    &_gStrangerGrinningWalkClip, // faster
    &_gStrangerGrinningStrikeClip,
    &_gStrangerGrinningStepBackClip,
    &_gStrangerGrinningRiseClip,
    &_gStrangerGrinningAlertClip,
    &_gStrangerGrinningFallClip,
    &_gStrangerGrinningDownClip,
    &_gStrangerGrinningFlinchClip,
    &_gStrangerGrinningScriptedDormantClip,
    &_gStrangerGrinningBackOffClip,
    nullptr, // it never slides
    &_gStrangerGrinningAlertClip,
    &_gStrangerGrinningSidestepNegativeClip,
    &_gStrangerGrinningSidestepPositiveClip,
    &_gStrangerGrinningDownClip,
    &_gStrangerBurstCollapseClip,
};
static_assert(std::size(_gActor01900AnimationSets) == STRANGER_CLIPS);

constexpr ClipBlend _gActor01900AnimationBlendFrames[] = {
    {STRANGER_WALK, STRANGER_RUN, 4},
    {STRANGER_WALK, STRANGER_STRIKE, 4},
    {STRANGER_WALK, STRANGER_BACK_OFF, 6},
    {STRANGER_WALK, STRANGER_DODGE_LEFT, 3},
    {STRANGER_WALK, STRANGER_DODGE_RIGHT, 3},
    {STRANGER_RUN, STRANGER_WALK, 4},
    {STRANGER_RUN, STRANGER_NOTICE, 5},
    {STRANGER_RUN, STRANGER_BACK_OFF, 5},
    {STRANGER_RUN, STRANGER_SLIDE, 3},
    {STRANGER_RUN, STRANGER_WATCH, 3},
    {STRANGER_RUN, STRANGER_DODGE_LEFT, 3},
    {STRANGER_RUN, STRANGER_DODGE_RIGHT, 3},
    {STRANGER_STRIKE, STRANGER_WALK, 3},
    {STRANGER_STRIKE, STRANGER_RUN, 3},
    {STRANGER_STEP_BACK, STRANGER_DODGE_LEFT, 2},
    {STRANGER_STEP_BACK, STRANGER_DODGE_RIGHT, 2},
    {STRANGER_RISE, STRANGER_WALK, 5},
    {STRANGER_RISE, STRANGER_RUN, 5},
    {STRANGER_NOTICE, STRANGER_RUN, 5},
    {STRANGER_NOTICE, STRANGER_BACK_OFF, 3},
    {STRANGER_FALL, STRANGER_WALK, 3},
    {STRANGER_FALL, STRANGER_RUN, 3},
    {STRANGER_DOWN, STRANGER_WALK, 3},
    {STRANGER_DOWN, STRANGER_RUN, 3},
    {STRANGER_SLEEP, STRANGER_RUN, 4},
    {STRANGER_BACK_OFF, STRANGER_RUN, 5},
    {STRANGER_SLIDE, STRANGER_RUN, 6},
    {STRANGER_WATCH, STRANGER_RUN, 3},
    {STRANGER_WATCH, STRANGER_STRIKE, 6},
    {STRANGER_DODGE_RIGHT, STRANGER_WALK, 12},
    {STRANGER_DODGE_RIGHT, STRANGER_RUN, 12},
    {STRANGER_DODGE_RIGHT, STRANGER_STRIKE, 3},
};

/// Half of a flinch, down to the waist.
constexpr s16 _gFlinchShares[] = {0, 2048, 2048, 2048, 2048, 2048, 2048, 2048, 2048, 2048, 2048};
constexpr TurnedJoint _gLookingJoints[] = {{STRANGER_HEAD, 3, 2}, {STRANGER_CHEST, 2}};

constexpr PoseCue _gCues[] = {
    {.clip = STRANGER_WALK, .pose = 44, .sound = STRANGER_SOUND_STEP_1},
    {.clip = STRANGER_WALK, .pose = 36, .sound = STRANGER_SOUND_STEP_2},
    {.clip = STRANGER_RUN, .pose = 44, .sound = STRANGER_SOUND_STEP_1},
    {.clip = STRANGER_RUN, .pose = 36, .sound = STRANGER_SOUND_STEP_2},
    {.clip = STRANGER_STRIKE, .pose = 12, .sound = STRANGER_SOUND_STRIKES},
    {.clip = STRANGER_STEP_BACK, .pose = 20, .sound = STRANGER_SOUND_LANDS_FROM_LEAP},
    {.clip = STRANGER_STEP_BACK, .pose = 15, .sound = STRANGER_SOUND_LEAPS},
    {.clip = STRANGER_NOTICE, .pose = 4, .sound = STRANGER_SOUND_NOTICES},
    {.clip = STRANGER_DOWN, .pose = 4, .sound = STRANGER_SOUND_LANDS},
    {.clip = STRANGER_DODGE_LEFT, .pose = 16, .sound = STRANGER_SOUND_LANDS_FROM_LEAP},
    {.clip = STRANGER_DODGE_LEFT, .pose = 7, .sound = STRANGER_SOUND_LEAPS},
    {.clip = STRANGER_DODGE_RIGHT, .pose = 16, .sound = STRANGER_SOUND_LANDS_FROM_LEAP},
    {.clip = STRANGER_DODGE_RIGHT, .pose = 7, .sound = STRANGER_SOUND_LEAPS},
};

constexpr BodyPiece _gPieces[] = {
    {.frame = 3, .model = &_gStrangerBurstHand, .joint = 9, .at = {0, 0, 100, 0}},
    {.frame = 4, .model = &_gStrangerBurstHand, .joint = 12},
};
constexpr BodyPiece _gUpperPieces[] = {
    {.frame = 3, .model = &_gStrangerBurstHand, .joint = 9, .at = {0, 0, 100, 0}},
    {.frame = 5, .model = &_gStrangerBurstHand, .joint = STRANGER_HIPS},
};

constexpr DamageAttack _gActor01900Attacks[] = {{.power = 16, .reaction = 7}, {.power = 22}};
constexpr EnemyParams _gActor01900GrinningStrangerParams = {
    .attacks = _gActor01900Attacks,
    .hpMax = 160,
    .exp = 42,
    .bp = 48,
    .mp = 4,
    .critChance = 100,
    .buildupSteps = 10,
    .damageOverTimeChance = 100,
};

/// By the mode of its placement.
constexpr StrangerTuning _gTunings[] = {
    {.liesFor = 0, .dodgeAngle = 300, .dodgeDelay = 12, .noticesWithin = 2500},
    {.liesFor = 0, .dodgeAngle = 200, .dodgeDelay = 7, .noticesWithin = 3000},
    {.liesFor = 15, .dodgeAngle = 400, .dodgeDelay = 8, .noticesWithin = 2000},
};

// --- It is hit

void _wakeUp(StrangerWork& stranger) {
    if (stranger.isIn(STRANGER_SLEEPS, STRANGER_PATROLS)) {
        stranger.become(STRANGER_NOTICES);
    }
}

void _takeLightHit(StrangerWork& stranger, const StrangerHit& hit) {
    constexpr s16 FELLING_DAMAGE = 75;
    _wakeUp(stranger);
    if (stranger.isIn(STRANGER_IS_STUNNED, STRANGER_RISES, STRANGER_LIES, STRANGER_FALLS)) {
        stranger.clips.mix(STRANGER_DOWN);
    } else if (stranger.recentDamage <= FELLING_DAMAGE && !hit.isCritical) {
        stranger.clips.mix(STRANGER_FLINCH);
    } else {
        setBodyOn(stranger.strike.body, false);
        if (stranger.state != STRANGER_FALLS_AGAIN) {
            strangerFell(stranger);
        }
    }
}

void _takeHit(Enemy* enemy, StrangerWork& stranger, const StrangerHit& hit) {
    constexpr s32 IN_FRONT = 1280;
    if (stranger.state == STRANGER_SLEEPS) {
        sndEvtRequestScriptStop(SOUND_PATIO_SLEEPER, 1);
    }
    const bool isFalling = stranger.isIn(STRANGER_LIES, STRANGER_FALLS, STRANGER_FALLS_AGAIN);
    const bool isDown = isFalling || stranger.state == STRANGER_IS_STUNNED;
    bool isFelled = false;
    switch (hit.reaction) {
    case DAMAGE_PLAYER_REACTION_NONE:
    case 5:
    case DAMAGE_PLAYER_REACTION_EXPLOSION:
    case DAMAGE_PLAYER_REACTION_INCENDIARY:
        _takeLightHit(stranger, hit);
        return;
    case DAMAGE_PLAYER_REACTION_STAGGER:
        enemy->reactionFlags &= static_cast<u8>(~ENEMY_REACTION_STAGGERED);
        isFelled = !isDown;
        break;
    case DAMAGE_PLAYER_REACTION_BUILDUP:
        damageStartEnemyBuildup(enemy, hit.key, 0);
        isFelled = !stranger.isIn(STRANGER_IS_STUNNED, STRANGER_LIES);
        if (!isFelled) {
            stranger.become(STRANGER_IS_STUNNED);
        }
        break;
    case DAMAGE_PLAYER_REACTION_POISON:
        _wakeUp(stranger);
        damageTryStartEnemyDamageOverTime(enemy, hit.key, 0);
        break;
    case DAMAGE_PLAYER_REACTION_BURST:
        isFelled = !isFalling;
        break;
    case DAMAGE_PLAYER_REACTION_REPEL:
        isFelled = !isDown && std::abs(hit.turn) <= IN_FRONT;
        break;
    case HIT_REACTION_HEAVY_STAGGER:
        isFelled = !stranger.isIn(STRANGER_LIES, STRANGER_FALLS);
        break;
    default:
        return;
    }
    setBodyOn(stranger.strike.body, false);
    if (isFelled) {
        strangerFell(stranger);
    }
}

void _suffer(StrangerWork& stranger) {
    setBodyOn(stranger.strike.body, false);
    if (stranger.isIn(STRANGER_CHASES, STRANGER_ATTACKS, STRANGER_APPROACHES, STRANGER_STARES)) {
        stranger.become(STRANGER_FLINCHES);
    } else if (stranger.state == STRANGER_IS_STUNNED) {
        stranger.restart(STRANGER_IS_STUNNED);
    } else if (stranger.state != STRANGER_RISES) {
        stranger.clips.mix(stranger.isIn(STRANGER_LIES, STRANGER_FALLS) ? STRANGER_DOWN : STRANGER_FLINCH);
    }
}

// --- Its kind

bool _mayFight(const Task* task, const StrangerWork& stranger) {
    return stranger.lastCommand.context.key != COMMANDS_PATIO && mayNotice(task);
}

/// Each of them is compared by itself.
bool _diesUnheard(const StrangerWork& stranger) {
    constexpr u8 STAGE = COMMANDS_PATIO & 0xFF, AREA = COMMANDS_PATIO >> 8, COMMAND = 2;
    const ActorCommand& last = stranger.lastCommand;
    return last.context.bytes[0] == STAGE || last.context.bytes[1] == AREA || last.command == COMMAND;
}

constexpr StrangerStateFunc _gActor01900StateHandlers[] = {
    strangerHide,
    strangerPlayWalk,
    strangerPlayRun,
    strangerPlayDown,
    strangerStunned,
    strangerFlinch,
    strangerNotice,
    chase,
    strangerCircle,
    strangerTurnAround,
    strangerDodge,
    strike,
    nullptr,
    nullptr,
    nullptr,
    strangerRise,
    nullptr,
    strangerLie,
    approach,
    strangerFall,
    nullptr,
    strangerBurn,
    nullptr,
    sleep,
    strangerPatrol,
    strangerBackOff,
    strangerSlide,
    stare,
    watch,
    strangerBurst,
    strangerLegsWalkOn,
    strangerFallAgain,
    stepBack,
};
static_assert(std::size(_gActor01900StateHandlers) == STRANGER_STATES);

constexpr s32 BODY_KEY = WORLD_COLLISION_KIND_ENEMY << 16;
constexpr u16 BODY_RADIUS = 384;

constexpr StrangerKind _gGrinning = {
    .clips = {.clips = _gActor01900AnimationSets,
              .blends = _gActor01900AnimationBlendFrames,
              .mixed = _gFlinchShares,
              .slowdown = 3,
              .mixedRate = 48,
              .look = {.joints = _gLookingJoints, .limit = 1024, .rate = 256}},
    .cues = _gCues,
    .params = &_gActor01900GrinningStrangerParams,
    .states = _gActor01900StateHandlers,
    .takeHit = _takeHit,
    .suffer = _suffer,
    .diesStunned = STRANGER_FALLS_AGAIN,
    .feet = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
             .pos = {0, -256, 0, 0},
             .radius = BODY_RADIUS,
             .key = BODY_KEY | 0x13,
             .flags = WORLD_COLLISION_BODY_GRID_ENABLED},
    .body = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
             .frame = STRANGER_CHEST,
             .radius = BODY_RADIUS,
             .key = BODY_KEY,
             .flags = WORLD_COLLISION_BODY_PAIR_ENABLED},
    .strike = {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
               .frame = STRANGER_STRIKING_ARM,
               .radius = BODY_RADIUS,
               .attack = _gActor01900Attacks},
    .narrowRadius = 192,
    .bodyPush = 192,
    .scale = 4500,
    .sinksBy = 11,
    .hitPush = 100,
    .nextPush = 25,
    .pieces = _gPieces,
    .upperPieces = _gUpperPieces,
    .mayNotice = mayNotice,
    .mayFight = _mayFight,
    .diesUnheard = _diesUnheard,
};

// --- Messages

s32 _actor01900HandleAnimationRequest(Task* task) {
    if (enemyOf(task)->hp > 0) {
        workOf<StrangerWork>(task).restart(STRANGER_LIES); // whatever clip was asked for
    }
    return 0;
}

/// Gives the state that a command means; -1 for none.
s32 _stateFor(const ActorCommand& command) {
    switch (command.context.key) {
    case COMMANDS_PATIO:
        return command.command == 1 ? STRANGER_SLEEPS : command.command == 0 ? STRANGER_IS_HIDDEN : -1;
    case COMMANDS_TOILET:
        return command.command == 2 ? STRANGER_WATCHES : command.command == 0 ? STRANGER_IS_HIDDEN : -1;
    default:
        return -1;
    }
}

s32 _actor01900ApplyCommand(Task* task, const ActorCommand& command) {
    StrangerWork& stranger = workOf<StrangerWork>(task);
    stranger.lastCommand = command;
    const s32 state = _stateFor(command);
    if (state < 0) {
        return 0;
    }
    if (state != STRANGER_IS_HIDDEN && enemyOf(task)->hp <= 0) {
        return 1; // the dead don't rise
    }
    if (state == STRANGER_WATCHES) {
        constexpr s32 X = -1429, Z = -1457, YAW = -1024;
        MATRIX& root = rootOf(task).coord;
        root.t[0] = X;
        root.t[1] = 0;
        root.t[2] = Z;
        strangerFace(task, stranger, YAW);
    }
    stranger.become(static_cast<s16>(state));
    return 1;
}

s32 _actor01900AcknowledgeHoldRelease() {
    return 1;
}
s32 _actor01900IgnoreMessage2015() {
    return 0;
}

constexpr TaskMessageEntry _gActor01900Messages[] = {
    {2015, onMessage<_actor01900IgnoreMessage2015>},
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<_actor01900HandleAnimationRequest>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<strangerSetVisibility>},
    {ACTOR_MESSAGE_IS_PRESENT, onMessage<actorMsgIsPresent>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceRecordYaw<StrangerWork>>},
    {ACTOR_MESSAGE_RELEASE_HOLD, onMessage<_actor01900AcknowledgeHoldRelease>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_actor01900ApplyCommand>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- The states of its task

void _actor01900Initialize(Enemy* enemy, Task* task) {
    constexpr u32 HIDDEN = 2, ASLEEP = 4, BROAD = 16;
    const u32 spawned = task->spawnArg1.unsignedValue;
    const u32 variant = spawned >> 16, mode = spawned & 15;
    const StrangerState first = (variant & 15) == ASLEEP   ? STRANGER_SLEEPS
                                : (variant & 15) == HIDDEN ? STRANGER_IS_HIDDEN
                                                           : STRANGER_PATROLS;
    if (strangerBegin(enemy, task, _gGrinning, _gTunings[mode < std::size(_gTunings) ? mode : 0], first)) {
        workOf<StrangerWork>(task).isBroad = variant == BROAD;
        task->msgTable = _gActor01900Messages;
        task->state++;
    }
}

void _actor01900WaitAfterSetup(Enemy*, Task* task) {
    constexpr s16 FRAMES = 2;
    if (++workOf<StrangerWork>(task).timer > FRAMES) {
        task->state++;
    }
}

constexpr EnemyTaskFunc _gActor01900TaskStates[] = {_actor01900Initialize, _actor01900WaitAfterSetup,
                                                    strangerUpdate, enemyDestroy};

/// Its states make the buffer when it is first seen.
constexpr TaskDesc _row() {
    TaskDesc row =
        taskRowWithModel(TASK_PRIORITY_CREATURE, enemyTask<_gActor01900TaskStates>, &_gStrangerGrinningBody);
    row.header.fields.flags |= TASK_DESC_SKIP_AUTO_MODEL_BUFFER;
    return row;
}

} // namespace

bool mayNotice(const Task* task) {
    constexpr s32 HEIGHT = 500;
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    return player && gameActorOf(player)->mode != GAME_ACTOR_MODE_SCRIPTED &&
           std::abs(rootOf(task).coord.t[1] - playerActorPlace().vy) < HEIGHT;
}

} // namespace actor_01900

TaskDesc gActor01900GrinningStrangerTaskDesc = actor_01900::_row();
TaskDesc gActor101900GrinningStrangerTaskDesc = actor_01900::_row();
TaskDesc gActor301900GrinningStrangerTaskDesc = actor_01900::_row();
