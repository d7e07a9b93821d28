// The Ostrane golem: what it is made of, its frame, and what the room's script tells it.
#include "actors/actor_521100/actor_521100.h"

#include "actors/bosses.h"
#include "gameplay/collision/collision.h"
#include "main/memory/random.h"
#include "main/models/tmd.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/clips/cues.h"
#include "shared/figures/walker.h"
#include "shared/grips/hold_release.h"
#include "shared/kit/attach.h"
#include "shared/kit/creature_messages.h"
#include "shared/kit/creature_states.h"
#include "shared/kit/joints.h"
#include "shared/moves/standing_bodies.h"

#include <algorithm>

namespace actor_521100 {

namespace {

// --- Data from the disc

CY_MODEL("actor_150400", _gGolemOstraneBodySaltreach, GOLEM_PARTS);
CY_MODEL("actor_521100", _gGolemOstraneGunblade, 1);
// The table below is indexed by clip number, so the order of its rows must not change. The scenes'
// clips stand at 22 to 35, behind those of the fight, and 0 and 12 are empty slots.
CLIP_EACH(CLIP_LIST_BIND, "actor_521100", GOLEM_PARTS, //
          gGolemIdleClip, gGolemOstraneBodyAnim02Clip, gGolemOstraneStanceEnterClip,
          gGolemOstraneStanceHoldClip, gGolemOstraneSlashClip, gGolemOstraneLongSlashClip,
          gGolemSwingRecoverClip, gGolemSwordSwingClip, gGolemOstraneBodyAnim09Clip,
          gGolemOstraneGrabSeizeClip, gGolemOstraneGrabHoldClip, gGolemOstraneCounterDeathClip,
          gGolemOstraneGuardStartClip, gGolemScreamReleaseClip, gGolemStaggerClip, gGolemOstraneFlinchClip,
          gGolemWalkClip, gGolemOstraneThrowClip, gGolemGrabKillClip, gGolemOstraneSpawnClip,
          gGolemOstraneEvent22Clip, gGolemOstraneEvent23Clip, gGolemOstraneEvent24Clip,
          gGolemOstraneEvent25Clip, gGolemOstraneEvent26Clip, gGolemOstraneEvent27Clip,
          gGolemOstraneEvent28Clip, gGolemOstraneEvent29Clip, gGolemOstraneEvent30Clip,
          gGolemOstraneEvent31Clip, gGolemOstraneEvent32Clip, gGolemOstraneEvent33Clip,
          gGolemOstraneEvent34Clip, gGolemOstraneEvent35Clip)
AnimationSet* const _gClips[CLIPS] = {
    nullptr,
    &gGolemIdleClip,
    &gGolemOstraneBodyAnim02Clip,
    &gGolemOstraneStanceEnterClip,
    &gGolemOstraneStanceHoldClip,
    &gGolemOstraneSlashClip,
    &gGolemOstraneLongSlashClip,
    &gGolemSwingRecoverClip,
    &gGolemSwordSwingClip,
    &gGolemOstraneBodyAnim09Clip,
    &gGolemOstraneGrabSeizeClip,
    &gGolemOstraneGrabHoldClip,
    nullptr,
    &gGolemOstraneCounterDeathClip,
    &gGolemOstraneGuardStartClip,
    &gGolemScreamReleaseClip,
    &gGolemStaggerClip,
    &gGolemOstraneFlinchClip,
    &gGolemWalkClip,
    &gGolemOstraneThrowClip,
    &gGolemGrabKillClip,
    &gGolemOstraneSpawnClip,
    &gGolemOstraneEvent22Clip,
    &gGolemOstraneEvent23Clip,
    &gGolemOstraneEvent24Clip,
    &gGolemOstraneEvent25Clip,
    &gGolemOstraneEvent26Clip,
    &gGolemOstraneEvent27Clip,
    &gGolemOstraneEvent28Clip,
    &gGolemOstraneEvent29Clip,
    &gGolemOstraneEvent30Clip,
    &gGolemOstraneEvent31Clip,
    &gGolemOstraneEvent32Clip,
    &gGolemOstraneEvent33Clip,
    &gGolemOstraneEvent34Clip,
    &gGolemOstraneEvent35Clip,
};

// --- Its numbers

constexpr DamageAttack _gAttacks[] = {
    {.power = 15, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS}, // ATTACK_SLASH
    {.power = 25, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS}, // ATTACK_LONG_SLASH
    {.power = 40, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS}, // ATTACK_STANCE
    {.power = 10, .reaction = GAME_ACTOR_REACTION_ORDINARY},        // ATTACK_SQUEEZE
};
// A third of hpMax, 1100 / 3 = 366, is the most the golem may have left when she frees a hand and
// fires into its face (see _hold in the grab).
constexpr EnemyParams _gParams = {.attacks = _gAttacks, .hpMax = 1100, .exp = 800, .bp = 300, .mp = 50};

constexpr s32 ENEMY_KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 34;
constexpr BodySpec _gGround = standingGrid(400, ENEMY_KEY);
// This body has the pair flag from the start, so she can hit the golem without more ado. The blade
// and the forearm below have no flags in their specs, since they are to hurt her only while they
// are armed.
constexpr BodySpec _gHurt = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                             .frame = golem::GOLEM_CHEST,
                             .radius = 400,
                             .key = ENEMY_KEY,
                             .flags = WORLD_COLLISION_BODY_PAIR_ENABLED};
constexpr BodySpec _gBlade = {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
                              .frame = GUNBLADE_HAND,
                              .pos = {-550, 100, 0, 0},
                              .radius = 450};
constexpr BodySpec _gForearm = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS, .frame = golem::GOLEM_WEAPON_HAND, .radius = 450};
// A line of radius 1 from the golem to 1500 ahead of it. It has the grid flag but not the pair
// flag, so it finds walls and not bodies; _touch turns what it meets into meetsWall.
constexpr CapsuleSpec _gWayToHer = {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
                                    .ends = {{0, -500, 1500, 0}, {0, -500, 0, 0}},
                                    .radii = {1, 1},
                                    .flags = WORLD_COLLISION_BODY_GRID_ENABLED};
// It stands 1250 ahead, where the grab will hold her (HOLDS_AHEAD), and with its radius covers 800
// to 1700. If a wall is in there, trySeize refuses, for she would be pulled into it.
constexpr BodySpec _gPlaceForHer = {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
                                    .pos = {0, -800, 1250, 0},
                                    .radius = 450,
                                    .flags = WORLD_COLLISION_BODY_GRID_ENABLED};

// Row 1 is the second entry of gActor521100OstraneGolemTaskDescs, so the order of those rows must
// stay as it is.
constexpr AttachedPart _gGunblade = {.row = 1, .joint = GUNBLADE_HAND, .depth = 0};

// --- Scenes

/// The less is left of it, the rarer are the blasts.
void _burn(const Task* task, Work& golem) {
    // The stage is the index, and row 0 stands for no fire. The limits in until count from the
    // start of the fire, since frames is not reset between stages: up to 240, then to 330, then to
    // 420.
    constexpr struct { s16 blastEvery, until; } STAGES[] = {{}, {7, 240}, {14, 330}, {28, 420}};
    constexpr u8 PARTS[] = {1, 4, 6, 10, 13, 14, 16, 17};
    auto& [stage, timer, frames] = golem.fire;
    if (stage == 0) {
        return;
    }
    // The timer runs on when the stage changes. At frame 240 it stands at 2, as the last blast was
    // at 238 (34 times 7), so the first blast of the second stage comes at 252.
    if (++timer >= STAGES[stage].blastEvery) {
        timer = 0;
        const auto blast = [task](s32 part) {
            EffectSpawnArg at = {.coord = &partOf(task, part), .spawnArgLo = 1024, .spawnArgHi = 3};
            effectSpawnHit(EFFECT_HIT_KIND_BLAST, at.coord, nullptr, &at);
        };
        blast(golem::GOLEM_CHEST);
        if (stage == 1) {
            // The mask 7 fits the eight entries of PARTS; the two must change together.
            blast(PARTS[randomNext() & 7]);
        }
    }
    if (++frames >= STAGES[stage].until) {
        stage = static_cast<s16>(frames >= STAGES[3].until ? 0 : stage + 1);
    }
}

// --- A frame of its fight

template <typename Body> bool _takeTouch(Body& body) {
    // The answer is taken before the contacts are cleared, and they are cleared so that the next
    // frame sees only new ones.
    const bool isTouched = touchesAnything(body);
    worldCollisionClearContacts(body.contacts);
    return isTouched;
}

void _touch(Enemy* enemy, Task* task, Work& golem) {
    golem.flinchPause = std::max<s16>(golem.flinchPause - 1, 0);
    takeHits(golem.hits, golem.hurt,
             [&](const WorldCollisionContact& contact) { takeHit(enemy, task, golem, contact); });
    worldCollisionClearContacts(golem.hurt.contacts);
    // The single | is needed: both calls must run, for each also clears its body's contacts. With
    // || a touch of the blade would leave the forearm's old contact lying for a later frame.
    if (_takeTouch(golem.blade) | _takeTouch(golem.forearm)) { // once a blow
        setArmed(golem, false);
    }
    golem.meetsWall = _takeTouch(golem.wayToHer) | _takeTouch(golem.placeForHer);
}

// The order matters. Contacts come before runBehavior, so that it decides by this frame's hits and
// walls; walk and rig.step come after it, so that a new speed or clip counts in the same frame.
void _fight(Enemy* enemy, Task* task, Work& golem) {
    GfxCoord& root = rootOf(task);
    settleOnGrid(root, golem.ground, golem.gait.previousPosition);
    golem.gait.yaw = static_cast<s16>(headingOf(root.coord) & YAW_MASK); // a script may have turned it
    _touch(enemy, task, golem);
    // If she is dead too, the golem is kept at 1 and isn't beaten. When the grab sets the hp to 0,
    // that is found here on the next frame, as runBehavior comes later.
    if (enemy->hp < 1) {
        if (gPlayerStatus.hp > 0) {
            golem.isBeaten = true;
        } else {
            enemy->hp = 1;
        }
    }
    runBehavior(enemy, task, golem);
    walk(root, golem.gait);
    playFloorCues(enemy, task, {.cue1 = SOUND_RIGHT_STEP, .cue2 = SOUND_LEFT_STEP}, golem.rig.context,
                  golem.stepMarks);
    golem.rig.step(BLEND_FRAMES);
    golem::golemLookAtHer(task);
    golem.twist.step(task, {golem::GOLEM_CHEST});
}

void _update(Enemy* enemy, Task* task) {
    Work& golem = workOf<Work>(task);
    u8& target = enemy->node.state.parts.flags;
    golem.isInScene = gGameSession->eventState != 0;
    // A scene goes before modelGate and before sleep: the golem is animated, lit and burns, but
    // neither walks nor looks at its contacts. As _burn is called only here, a fire stands still
    // outside scenes.
    if (golem.isInScene) {
        target = WORLD_TARGET_NOT_LOCKABLE;
        golem.rig.step(BLEND_FRAMES);
        golem::golemRelight(enemy, task, golem::GOLEM_HIPS);
        _burn(task, golem);
        return;
    }
    switch (modelGate(task)) {
    case CREATURE_HIDDEN:
        target = WORLD_TARGET_NOT_LOCKABLE;
        return;
    case CREATURE_PAUSED:
        break;
    case CREATURE_RUNS:
        // Nothing steps the rig here while it sleeps, so outside scenes it rests in the clip that
        // _begin started.
        if (!golem.isAwake) {
            target = WORLD_TARGET_NOT_LOCKABLE;
            if (!(golem.shown & WALKER_DRAWN)) { // unseen until a scene shows it
                task->extra.tmd->flags = TMD_HIDDEN;
            }
            return;
        }
        target = WORLD_TARGET_HIDE_HP;
        _fight(enemy, task, golem);
        break;
    }
    golem::golemRelight(enemy, task, golem::GOLEM_HIPS);
}

// Translates what scripts ask for into model flags. Without WALKER_DRAWN the model is hidden, so 0
// gives TMD_HIDDEN, and both bits together give TMD_NO_BUFFER alone.
u16 _modelFlags(u32 shown) {
    return static_cast<u16>((shown & WALKER_DRAWN ? 0 : TMD_HIDDEN) |
                            (shown & WALKER_WITHOUT_BUFFER ? TMD_NO_BUFFER : 0));
}

/// In a scene it comes and goes by itself.
void _gunbladeTask(Task* blade) {
    const Work& golem = workOf<Work>(blade->parent);
    if (!golem.isInScene) {
        attachedPartFollow(blade);
        return;
    }
    TmdObject& model = *blade->extra.tmd;
    model.flags = golem.hidesWeapon ? u16{TMD_HIDDEN} : _modelFlags(golem.shown);
    if (!(model.flags & TMD_NO_BUFFER)) {
        tmdAllocPrimitiveBuffer(&model);
    }
}

// --- Messages

s32 _place(Task* task, const ActorTransform& place) {
    actorMsgPlaceRotMatrix(task, place);
    // The old position must move along, or settleOnGrid would take the jump for a step from where
    // it stood before.
    workOf<Work>(task).gait.previousPosition = placeOf(rootOf(task).coord);
    return 0;
}

/// By numbers of their own, which lie behind those of the fight.
s32 _playSceneClip(Task* task, const AnimationPlayRequest& request) {
    constexpr s32 FIRST_HALF = 20, SECOND_HALF = 29;
    ClipPlayerState& rig = workOf<Work>(task).rig;
    // Number 2 gives 22 with source index 0 and 31 with another. Number 7 of the second half would
    // be 36, which is CLIPS, and is refused below; the running clip then stays.
    const s32 clip = request.animationId + (request.source.index ? SECOND_HALF : FIRST_HALF);
    if (clip <= 0 || clip >= CLIPS) {
        return 0;
    }
    rig.clip = rig.playing = static_cast<s16>(clip);
    for (s32 slot = rig.firstPart(); slot < rig.context.partCount; slot++) {
        animationSeekSlotWithBlend(&rig.context, slot, clip, 0, request.blend ? request.blendFrames : 0);
    }
    return 0;
}

s32 _show(Task* task, u32 flags) {
    // Kept for the gunblade, which reads it in scenes, and for _update, which hides a sleeping
    // golem unless WALKER_DRAWN is set.
    workOf<Work>(task).shown = static_cast<u8>(flags);
    task->extra.tmd->flags = _modelFlags(flags);
    return 0;
}

s32 _obey(Task* task, const ActorCommand& command) {
    Work& golem = workOf<Work>(task);
    if (command.command == ACTOR_521100_COMMAND_HIDE_WEAPON) {
        golem.hidesWeapon = true;
    } else if (command.command == ACTOR_521100_COMMAND_START_FIRE) {
        // Timer and frames become 0 as well, so a command during a fire starts it again from its
        // strongest stage.
        golem.fire = {.stage = 1};
    }
    return 0;
}

s32 _wake(Task* task) {
    Work& golem = workOf<Work>(task);
    // A second message does nothing, so the golem takes no more than one battle reference here.
    if (!golem.isAwake) {
        golem.isAwake = true;
        sceneAcquireBattleRef(0);
    }
    return 0;
}

s32 _isPresent(Task* task) {
    return !workOf<Work>(task).isBeaten;
}

/// She has pressed buttons often enough.
s32 _letGo(Task* task) {
    if (gPlayerStatus.hp > 0) {
        // _hold reads this on its next frame and then throws her, or lets her fire if both are
        // weak enough.
        workOf<Work>(task).hasGotFree = true;
    }
    return 0;
}

constexpr TaskMessageEntry _gActor521100BodyMessageTable[] = {
    {ACTOR_MESSAGE_RELEASE_HOLD, onMessage<_letGo>},
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<_playSceneClip>},
    {ACTOR_MESSAGE_PLACE, onMessage<_place>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<_show>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>},
    {ACTOR_MESSAGE_ACTIVATE, onMessage<_wake>},
    {ACTOR_MESSAGE_IS_PRESENT, onMessage<_isPresent>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- It comes, and goes

void _begin(Enemy* enemy, Task* task, Work& work) {
    // If the golem's task ends while it holds her, this lets her go; without it she would stay in
    // the hold.
    task->release = holdRelease<Work, PLAYER_ACTOR_END_SCRIPTED_DEFAULT>;
    enemyBegin(enemy, task, _gParams,
               {.frame = golem::GOLEM_CHEST,
                .contacts = work.hurt.contacts,
                .lockState = WORLD_TARGET_NOT_LOCKABLE,
                .isOutOfBattle = true});
    work.hits.effect = {.coord = &partOf(task, golem::GOLEM_CHEST), .spawnArgLo = 1024, .spawnArgHi = 3};
    work.rig.start(_gClips, task, CLIP_SPAWN);
    work.attack = work.previousAttack = ATTACK_NONE;
    work.gait.previousPosition = placeOf(rootOf(task).coord);
    linkBody(task, work.ground, _gGround);
    linkBody(task, work.hurt, _gHurt);
    linkBody(task, work.blade, _gBlade);
    linkBody(task, work.forearm, _gForearm);
    linkCapsule(task, work.wayToHer, _gWayToHer);
    linkBody(task, work.placeForHer, _gPlaceForHer);
    attachPart(task, gActor521100OstraneGolemTaskDescs, _gGunblade);
    task->msgTable = _gActor521100BodyMessageTable;
}

constexpr EnemyTaskFunc _gStateHandlers[] = {creatureSpawn<Work, _begin>, _update};

} // namespace

} // namespace actor_521100

TaskDesc gActor521100OstraneGolemTaskDescs[2] = {
    creatureRow<actor_521100::_gStateHandlers>(&actor_521100::_gGolemOstraneBodySaltreach),
    taskRowWithModel(TASK_PRIORITY_CREATURE, actor_521100::_gunbladeTask,
                     &actor_521100::_gGolemOstraneGunblade),
};
