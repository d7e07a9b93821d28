// The stinger: its data, its frame, what scenes ask of it, and its death. How it fights stands in
// stinger_actions.cpp, what hits do to it in stinger_hits.cpp.
#include "actors/actor_00300/actor_00300.h"

#include "actors/beasts.h"
#include "gameplay/areas/area.h"
#include "gameplay/collision/geometry.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/scripts/script.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/clips/clip_list.h"
#include "shared/clips/cues.h"
#include "shared/hits/pieces.h"
#include "shared/kit/attach.h"
#include "shared/kit/creature_messages.h"
#include "shared/kit/joints.h"

#include <iterator>

namespace actor_00300 {

namespace {

CY_MODEL("actor_100300", _gStingerBody, PARTS);
CY_MODEL("actor_100300", _gStingerBrainDrainArm, 1);
CY_MODEL("actor_100300", _gStingerBrainBurstHead, 1);
CY_MODEL("actor_100300", _gStingerBrainBurstPart1, 1);
CY_MODEL("actor_100300", _gStingerBrainBurstPart2, 1);
CY_MODEL("actor_100300", _gStingerBrainBurstPart3, 1);
CY_MODEL("actor_100300", _gStingerBrainBurstPart4, 1);

// Clips stand in the order of Clip, whose numbers begin at 1: the list macro fills entry 0 itself,
// so 21 names make 22 entries. The flinch back, named ninth, is CLIP_FLINCH_BACK, 9. The assert
// below checks the number, not the order.
CLIP_LIST(_gClips, "actor_100300", PARTS, //
          _gStingerIdleClip, _gStingerBrainWalkClip, _gStingerTurnClip, _gStingerChargeClip,
          _gStingerReleaseClip, _gStingerRecoverClip, _gStingerBrainDrainClip, _gStingerStaggerClip,
          _gStingerBrainFlinchBackClip, _gStingerBrainFlinchFrontClip, _gStingerBrainKnockDownBackClip,
          _gStingerBrainKnockDownFrontClip, _gStingerBrainGetUpBackClip, _gStingerBrainGetUpFrontClip,
          _gStingerStunnedClip, _gStingerBrainStingerAnim16Clip, _gStingerBrainStingerAnim17Clip,
          _gStingerStunRecoverClip, _gStingerBrainEvent1Clip, _gStingerBrainEvent2Clip,
          _gStingerBrainEvent3Clip);
static_assert(std::size(_gClips) == CLIPS);

// Frames of blending, by Clip. Entries 16 to 21 aren't written out and so are 0, which includes
// the three scene clips.
constexpr u8 _gBlendFrames[CLIPS] = {0, 8, 8, 4, 4, 0, 0, 3, 2, 2, 2, 0, 0, 0, 0, 8};
constexpr u8 _gReactionBlendFrames[CLIPS] = {8, 8, 8, 8, 8, 8, 8, 8, 8, 8, 8,
                                             8, 8, 8, 8, 8, 8, 8, 8, 8, 8, 8};

// Indexed by Attack, as _gDrain does with ATTACK_DRAIN, so the rows must keep to the order of that
// enum.
constexpr DamageAttack _gAttacks[] = {
    {.power = 25, .reaction = GAME_ACTOR_REACTION_SILENCE}, // the drain arm
    {.power = 35, .reaction = GAME_ACTOR_REACTION_POISON},  // fireballs: poison, paralysis, darkness
    {.power = 35, .reaction = GAME_ACTOR_REACTION_PARALYSIS},
    {.power = 35, .reaction = GAME_ACTOR_REACTION_DARKNESS},
};
constexpr EnemyParams _gParams = {
    .attacks = _gAttacks,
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
// It widens from a radius of 1000 at its joint to 4000 at a point 9000 units in front of it.
constexpr CapsuleSpec _gSight = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .frame = SIGHT_PART,
    .ends = {{0, 0, 9000, 0}, {}},
    .radii = {4000, 1000},
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED | WORLD_COLLISION_BODY_GRID_ENABLED |
             WORLD_COLLISION_BODY_SINGLE_CONTACT | WORLD_COLLISION_BODY_CLIP_TO_GRID_CONTACT,
};
constexpr BodySpec _gHit = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .frame = CHEST,
    .radius = 350,
    .key = BODY_KEY,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};
// The hit body is flagged for pairs only, this one for the grid and the floor only. Up is -y, so a
// centre at -500 with a radius of 500 puts its lowest point at the origin of its frame.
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
    .attack = &_gAttacks[ATTACK_DRAIN], // it is on only while the arm strikes
};

constexpr FloorSounds _gSteps = {.cue1 = SOUND_STEP_2, .cue2 = SOUND_STEP_1};

constexpr AttachedPart _gDrainArm = {.row = ROW_DRAIN_ARM, .joint = ARM, .depth = 0};
constexpr BodyPiece _gPieces[] = {
    {.model = &_gStingerBrainBurstHead, .joint = BURST_PART},
    {.model = &_gStingerBrainBurstPart1, .joint = BURST_PART},
    {.model = &_gStingerBrainBurstPart2, .joint = BURST_PART},
    {.model = &_gStingerBrainBurstPart3, .joint = BURST_PART},
    {.model = &_gStingerBrainBurstPart4, .joint = BURST_PART},
};

// --- What scenes ask of it

enum EventDraw : u16 {
    EVENT_DRAW_SHOW = 1,
    EVENT_DRAW_SKIP_AUTO_BUFFER = 2,
};

// Without the show bit the model is hidden: 0 gives hidden, 1 no flag at all, 3 only no buffer.
u16 _eventFlags(u16 drawFlags) {
    return static_cast<u16>((drawFlags & EVENT_DRAW_SHOW ? 0 : TMD_HIDDEN) |
                            (drawFlags & EVENT_DRAW_SKIP_AUTO_BUFFER ? TMD_NO_BUFFER : 0));
}

s32 _playClip(Task* task, const AnimationPlayRequest& request) {
    ClipPlayerState& rig = workOf<Work>(task).rig;
    // An animationId of 0 to 2 picks one of the scene clips, 19 to 21; a larger one would run past
    // the table. The clip is marked as playing here because the seeks below already start it.
    rig.clip = rig.playing = static_cast<s16>(CLIP_EVENT_BASE + request.animationId);
    for (s32 slot = 1; slot < rig.context.partCount; slot++) {
        animationSeekSlotWithBlend(&rig.context, slot, rig.clip, 0, request.blend ? request.blendFrames : 0);
    }
    return 0;
}

/// For as long as the scene runs.
s32 _setDraw(Task* task, u32 drawFlags) {
    // Kept as well as applied, because _update writes the model's flags from it again in the
    // running frames of an event.
    workOf<Work>(task).eventDrawFlags = static_cast<u16>(drawFlags);
    task->extra.tmd->flags = _eventFlags(static_cast<u16>(drawFlags));
    return 0;
}

/// Any command but 0 removes it.
s32 _applyCommand(Task* task, const ActorCommand& command) {
    if (command.command) {
        enemyDestroy(enemyOf(task), task);
    }
    return 0;
}

constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<_playClip>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceRotMatrix>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<_setDraw>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_applyCommand>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- It is spawned

void _begin(Enemy* enemy, Task* task, Work& stinger) {
    choosePatrol(enemy, stinger);
    // A placement with a nonzero variant can't be locked on to. There may be no placement, hence
    // the test for null.
    stinger.isNotLockable = enemy->place && enemy->place->variant;
    enemyBegin(enemy, task, _gParams, {.frame = CHEST, .contacts = stinger.hit.contacts});
    stinger.hits.effect = {.coord = &partOf(task, CHEST), .spawnArgLo = 0x300, .spawnArgHi = 2};
    stinger.rig.start(_gClips, task, CLIP_STAND);
    stinger.gait.previousPosition = placeOf(rootOf(task).coord);
    stinger.timer = FIRST_WAIT;
    stinger.mp = MP_AT_FIRST;

    linkCapsule(task, stinger.sight, _gSight);
    linkBody(task, stinger.hit, _gHit);
    linkBody(task, stinger.grid, _gGrid);
    if (const Task* const arm = attachPart(task, gActor00300Tasks, _gDrainArm)) {
        // Kept because drainArmTask rebuilds the arm from this matrix. If there was no memory for
        // the arm, the drain body isn't linked either.
        stinger.armAtRest = rootOf(arm).coord;
        linkBody(arm, stinger.drain, _gDrain);
    }
    relight(enemy, task); // for good, where it has no round
    gStageCountdownMusicEntry = BATTLE_MUSIC;
    task->msgTable = _gMessages;
}

// --- One frame

void _animate(Work& stinger) {
    stinger.rig.step(stinger.blendsReaction ? _gReactionBlendFrames : _gBlendFrames);
}

void _move(GfxCoord& root, Work& stinger) {
    walk(root, stinger.gait);
    if (stinger.isLying) {
        // While it lies, its height comes from gait.previousPosition and not from the walk.
        root.coord.t[1] = stinger.gait.previousPosition.vy;
    }
}

void _fight(Enemy* enemy, Task* task, Work& stinger) {
    GfxCoord& root = rootOf(task);
    // The order matters: status and contacts come before act, so it can answer a hit in the same
    // frame. The twist follows the animation, which would otherwise overwrite the chest, and the
    // cues read the clip after it has moved on.
    takeStatus(enemy, stinger);
    resolveContacts(enemy, task, stinger);
    act(enemy, task, stinger);
    _move(root, stinger);
    _animate(stinger);
    stinger.twist.step(task, {CHEST});
    playFloorCues(enemy, task, _gSteps, stinger.rig.context, stinger.lastCueFlags);
}

/// Below its chest, at the height of its feet.
void _drawShadow(const Task* task) {
    const VECTOR3 chest = jointPlace(partOf(task, CHEST));
    // The shadow is drawn from view coordinates, so the point goes through the view matrix first.
    const VECTOR below =
        collision::toView(gGfxViewCoord.workm, {chest.vx, rootOf(task).coord.t[1], chest.vz, 0});
    const VECTOR3 place = {below.vx, below.vy, below.vz};
    effectDrawGroundShadow(&place, 768, 128);
}

void _update(Enemy* enemy, Task* task) {
    Work& stinger = workOf<Work>(task);
    const CreatureGate gate = creatureGate(enemy, task);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    // A creature that is neither hidden nor running skips this block: it stands still, but is
    // still lit and keeps its shadow.
    if (gate == CREATURE_RUNS) {
        if (stinger.isNotLockable) {
            enemy->node.state.parts.flags = WORLD_TARGET_NOT_LOCKABLE;
        }
        // A scene takes over entirely: status, contacts and actions rest, and only the clip goes
        // on.
        if (gGameSession->eventState) {
            task->extra.tmd->flags = _eventFlags(stinger.eventDrawFlags);
            _animate(stinger);
        } else if (!stinger.patrolPoints) {
            // This leaves out the relight and the shadow below as well, so what _begin has lit
            // must last.
            return;
        } else {
            _fight(enemy, task, stinger);
        }
    }
    relight(enemy, task);
    _drawShadow(task);
}

// --- It dies

constexpr DeathSpec _gDeath = {
    .sound = SOUND_DEATH, .fireArgument = 3, .burst = burstInto<_gPieces>, .firePart = CHEST};

void _death(Enemy* enemy, Task* task) {
    Work& stinger = workOf<Work>(task);
    const CreatureGate gate = creatureGate(enemy, task);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    if (gate == CREATURE_RUNS) {
        stinger.drainScaleY = 0; // it may have burst while it drained her
        stopCharge(enemy, task, stinger);
        // False ends the frame at once, before the body would be lit again.
        if (!creatureDie(enemy, task, stinger.death, _gDeath, &stinger, sizeof stinger)) {
            return;
        }
    }
    relight(enemy, task);
}

constexpr EnemyTaskFunc _gStates[] = {creatureSpawn<Work, _begin>, _update, _death};

constexpr TaskDesc BODY = creatureRow<_gStates>(&_gStingerBody);
constexpr TaskDesc DRAIN_ARM =
    taskRowWithModel(TASK_PRIORITY_CREATURE, drainArmTask, &_gStingerBrainDrainArm);
constexpr TaskDesc FIREBALL = taskRowWithCoord(TASK_PRIORITY_CREATURE, fireballTask);

} // namespace

/// It has no mind of its own: the body's task tells how long it is.
void drainArmTask(Task* arm) {
    // While actors are paused, the arm keeps the flags and the matrix of its last frame.
    if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_PAUSED) {
        return;
    }
    const Work& stinger = workOf<Work>(arm->parent);
    u16& flags = arm->extra.tmd->flags;
    // At a length of 0 or less the matrix is left alone; the next frame with a length starts from
    // armAtRest anyway.
    if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_HIDDEN || stinger.drainScaleY <= 0) {
        flags = TMD_HIDDEN;
        return;
    }
    flags = gGameSession->eventState ? _eventFlags(stinger.eventDrawFlags) : u16{0};
    GfxCoord& root = rootOf(arm);
    // Starts from the matrix at rest, because scaling the last frame's result would shorten the
    // arm again and again.
    root.coord = stinger.armAtRest;
    for (s16(&row)[3] : root.coord.m) {
        // Column 1 of the matrix is the arm's own y axis, so only its length changes: a scale of
        // 2048 turns an element of 4096 into 2048, half the length.
        row[1] = static_cast<s16>(row[1] * stinger.drainScaleY >> 12);
    }
    // Cleared because the matrix was edited by hand and has to be composed anew.
    root.composeStamp = 0;
}

Task* drainArmOf(const Task* stinger) {
    return attachedPartOn(stinger, ARM);
}

} // namespace actor_00300

// The disc has it three times.
using namespace actor_00300;
// Indexed by Row, so the order is that of the enum. _begin takes the arm from gActor00300Tasks
// whichever table the body came from, which works because all three hold the same rows.
TaskDesc gActor00300Tasks[ROWS] = {BODY, DRAIN_ARM, FIREBALL};
TaskDesc gActor100300Tasks[ROWS] = {BODY, DRAIN_ARM, FIREBALL};
TaskDesc gActor200300Tasks[ROWS] = {BODY, DRAIN_ARM, FIREBALL};
