// The mossback: slow, heavy, and aware of the heroine only when she is near. Its record, its frames, and what
// a script tells it.
#include "actors/actor_01100/actor_01100.h"

#include "actors/beasts.h"
#include "gameplay/areas/area.h"
#include "gameplay/collision/geometry.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/heroine/game_actor.h"
#include "main/disc/cdqueue.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/tasks/is_here.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/clips/clip_list.h"
#include "shared/kit/joints.h"
#include "shared/kit/own_sounds.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/verdance/verdance_areas.h"
#include "vantic/os.h"

using namespace actor_01100;

namespace {

CY_MODEL("actor_101100", _gBruteAndMossbackBody, PARTS);

// By MossbackClip
CLIP_LIST(_gActor01100AnimSets, "actor_101100", PARTS, _gBruteAndMossbackIdleClip,
          _gBruteAndMossbackSwingLeftClip, _gBruteAndMossbackSwingRightClip, _gBruteAndMossbackTurnClip,
          _gBruteAndMossbackRestClip, _gBruteAndMossbackPunchLeftClip, _gBruteAndMossbackPunchRightClip,
          _gBruteAndMossbackSpitClip, _gBruteAndMossbackWalkClip, _gBruteAndMossbackFallFrontClip,
          _gBruteAndMossbackFlinchFrontClip, _gBruteAndMossbackAnim12Clip, _gBruteAndMossbackFallBackClip,
          _gBruteAndMossbackFlinchBackClip, _gBruteAndMossbackRiseFrontClip, _gBruteAndMossbackRiseBackClip,
          _gBruteAndMossbackDeathFrontClip, _gBruteAndMossbackDeathBackClip,
          _gBruteAndMossbackFallAgainFrontClip, _gBruteAndMossbackFallAgainBackClip,
          _gBruteAndMossbackStunnedFrontClip, _gBruteAndMossbackStunnedBackClip);

// --- Both kinds

constexpr DamageAttack _gActor01100MossbackAttacks[] = {
    {},
    {.power = 8},
    {.power = 8},
    {.power = 20, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
    {.power = 20, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
    {.power = 10, .reaction = GAME_ACTOR_REACTION_POISON}};
// The rows stand in the same order as in the table above, because _handOn takes whichever table
// the kind brought along and picks from it by the same MossbackAttack value. A row added or moved
// in one table has to be added or moved in the other.
constexpr DamageAttack _gActor01100BruteMossbackAttacks[] = {
    {},
    {.power = 10},
    {.power = 10},
    {.power = 30, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
    {.power = 30, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
    {.power = 15, .reaction = GAME_ACTOR_REACTION_DARKNESS}};

constexpr MossbackKind _gMossback = {
    .params = {.attacks = _gActor01100MossbackAttacks,
               .hpMax = 280,
               .exp = 152,
               .bp = 102,
               .mp = 5,
               .critChance = 200,
               .buildupSteps = 10,
               .damageOverTimeChance = 100,
               .damageOverTimeTicks = 20},
    .scale = 4096,
    .spitsWithin = 3000,
    .spitWait = 60,
};
// A scale of 4096 is full size, so 5120 makes this kind a quarter larger. The last two fields are
// read in faceHer: after 10 frames of turning it may spit at her within 1500, where the other kind
// waits 60 frames and reaches to 3000. _afterStride goes by its own limit for both.
constexpr MossbackKind _gBrute = {
    .params = {.attacks = _gActor01100BruteMossbackAttacks,
               .hpMax = 450,
               .exp = 204,
               .bp = 152,
               .mp = 6,
               .critChance = 200,
               .buildupSteps = 5,
               .damageOverTimeChance = 100,
               .damageOverTimeTicks = 10},
    .scale = 5120,
    .spitsClouds = true,
    .spitsWithin = 1500,
    .spitWait = 10,
};
constexpr u8 ENTRY_BRUTE = 49; // what its placements are called

// --- Its bodies

constexpr s32 KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 11;
// This body carries just the grid flag and the chest just the pair flag. Walls are the business of
// this one, and the contacts that _arm hands to the enemy record are those of the chest.
constexpr BodySpec _gGround = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                               .pos = {0, -472, 0, 0},
                               .radius = 600,
                               .key = WORLD_COLLISION_KIND_ENEMY << 16,
                               .flags = WORLD_COLLISION_BODY_GRID_ENABLED};
constexpr BodySpec _gChest = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                              .frame = CHEST,
                              .pos = {0, -200, 200, 0},
                              .radius = 450,
                              .key = KEY,
                              .flags = WORLD_COLLISION_BODY_PAIR_ENABLED};
// No flags are named here: _handOn turns on blow and walls for a strike, and dropHands takes both
// away. The two hands lie in opposite directions along x, so _arm passes -300 for the left and 300
// for the right.
constexpr BodySpec _hand(Part hand, s16 ahead) {
    return {
        .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS, .frame = hand, .pos = {ahead, 0, 0, 0}, .radius = 300};
}

} // namespace

namespace actor_01100 {

// Without a player task the answer is NO_DISTANCE, so that callers can compare it like any other
// distance.
s32 distanceToHer(const Task* task) {
    return gameGetTaskSlot(GAME_TASK_SLOT_PLAYER) ? distanceTo(rootOf(task), playerActorPlace())
                                                  : NO_DISTANCE;
}

bool isWaterHole() {
    return isHere(STAGE_SALTREACH_NIGHT, area::SaltreachWaterHole);
}
bool isReportedHere() {
    return isHere(STAGE_VERDANCE, area::ShelterB6Corridor);
}

// The extra bit goes together with _begin, which also loads other sounds in the water hole. Sounds
// should go through here or mossbackSound, or they lack the bit there.
s32 mossbackSoundId(s32 sound) {
    constexpr s32 WET = 0x400000;
    return sound | (isWaterHole() ? WET : 0);
}
void mossbackSound(const Enemy* enemy, const Task* task, s32 sound) {
    enemySound(enemy, mossbackSoundId(sound), partOf(task, BODY));
}

// Changes the one bit and keeps the rest, so a hand's blow or the chest's pair flag is not
// disturbed.
void setWallsOn(WorldCollisionBody& body, bool isOn) {
    constexpr u32 WALLS = WORLD_COLLISION_BODY_GRID_ENABLED;
    body.flags = static_cast<u16>(isOn ? body.flags | WALLS : body.flags & ~WALLS);
}

// Clears both hands whichever of them struck, so a caller need not know which punch or swing it
// breaks off. Whoever leaves a strike early has to call this, or the blow stays on in the next
// state.
void dropHands(Work& mossback) {
    for (MossbackArm* const arm : {&mossback.left, &mossback.right}) {
        setBodyOn(arm->hand.body, false);
        setWallsOn(arm->hand.body, false);
    }
}

// mossback.yaw is the angle that counts, and the root's matrix is made from it. Code that turned
// the root alone would leave yaw behind, and the next call here would start from the old angle.
void turnBody(Task* task, Work& mossback, s32 turn) {
    mossback.yaw = static_cast<s16>((mossback.yaw + turn) & YAW_MASK);
    faceYaw(rootOf(task), mossback.yaw);
}

// Moves the look by at most 192 in a call and tells whether it has arrived. With a bearing of 700,
// a limit of 768 and a look of 0 it goes to 192, 384, 576 and 700, and the fourth call returns
// true. It doesn't renew the bearing; the caller does that.
bool lookAtHer(Work& mossback, s32 limit) {
    constexpr s32 RATE = 192;
    const s32 wanted = std::clamp<s32>(mossback.bearing, -limit, limit);
    mossback.look = static_cast<s16>(mossback.look + std::clamp(wanted - mossback.look, -RATE, RATE));
    return mossback.look == wanted;
}
// The step is never larger than what is left, so it stops at 0 without swinging past: at a rate of
// 16, a look of 40 becomes 24, 8 and 0.
void lookAhead(Work& mossback, s32 rate) {
    mossback.look = static_cast<s16>(mossback.look - std::clamp<s32>(mossback.look, -rate, rate));
}

} // namespace actor_01100

namespace {

// --- How it feels about her

bool _notices(const Task* task, const Work& mossback) {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (!player) {
        return false;
    }
    const s32 distance = distanceToHer(task);
    // Running matters to all but those that wander, which go by distance alone. At 1500 the
    // default kind misses her while she walks and notices her when she runs.
    const bool isRunning = gameActorOf(player)->movementMode == GAME_ACTOR_MOVEMENT_RUN;
    switch (mossback.habit) {
    case WANDERS:
        return distance < 2500;
    // This one lets her walk right past. It wakes when the battle has been engaged, or when she
    // runs by closer than 2000.
    case WAITS_FOR_SCENE:
        return gSceneCombatState.signals.word == SCENE_COMBAT_BATTLE_ENGAGED ||
               (isRunning && distance < 2000);
    default:
        return distance < 1000 || (isRunning && distance < 4000);
    }
}

void _ignoreHer(Enemy* enemy, Task* task, Work& mossback) {
    lookAhead(mossback, 16);
    const bool hasNoticed = _notices(task, mossback);
    // sufferHits has to stand first. Behind hasNoticed the || would skip it, and hits of the frame
    // in which she is noticed would not be dealt with.
    if ((sufferHits(enemy, task, mossback) || hasNoticed) && enemy->hp > 0) {
        dropHands(mossback);
        // If sufferHits has already changed the mood, the state chosen there stands, and noticing
        // her must not replace it.
        if (mossback.mood == UNAWARE) {
            mossback.mood = ENGAGED;
            mossback.become(NOTICES);
        }
    }
}

/// Until she is too far away at the end of something that it has done.
void _minds(Enemy* enemy, Task* task, Work& mossback, bool wasEngaged) {
    constexpr s32 GIVES_UP_FROM = 3300;
    const bool hasSuffered = sufferHits(enemy, task, mossback);
    // wasEngaged is the mood from before the state ran. flinch and rise turn to ENGAGED in the
    // very frame in which their clip is over, and that end must not count as a reason to give up.
    if (!hasSuffered && mossback.habit == WANDERS && wasEngaged && mossback.isClipOver &&
        distanceToHer(task) > GIVES_UP_FROM) {
        dropHands(mossback);
        mossback.mood = UNAWARE;
        // Both bits have to be set, so it idles one time in four and rests otherwise.
        mossback.become((randomNext() & 12) == 12 ? IDLES : RESTS);
    }
}

void _recover(Enemy* enemy, Task* task, Work& mossback) {
    // A hit can break off a punch or a spit with the arms still long or swollen, so both are
    // brought back here whatever it was doing.
    for (MossbackArm* const arm : {&mossback.left, &mossback.right}) {
        arm->drawBack(1024, 256);
    }
    // While it falls, lies or begins to rise, its head is brought straight. A flinch on its feet
    // leaves the look where it was.
    if (mossback.pose != STANDS) {
        lookAhead(mossback, 48);
    }
    sufferHits(enemy, task, mossback);
}

// --- The states of its task

/// The frame in which it becomes larger, or flat.
void _insertSize(const Task* task, Work& mossback) {
    gfxRotMatrixY(&mossback.size.coord, 0, 1);
    scaleFrame(mossback.size, mossback.kind->scale);
    // The new frame sits between the root and BODY. Scaling it here, or flattening it in _sink,
    // leaves alone the root's own matrix, by which the mossback walks and turns.
    mossback.size.parent = &rootOf(task);
    partOf(task, BODY).parent = &mossback.size;
}

// Chooses the kind first, since both enemyBegin and _insertSize need it, and starts both clip
// players before the first tick uses them. The bodies and the message table wait for _arm, when
// the sounds asked for here have come.
void _begin(Enemy* enemy, Task* task, Work& mossback) {
    loadOwnSounds(10, isWaterHole() ? 2 : 1, 11);
    // _beginDeath writes 1 or 2 into spawnState, by the side on which it lies. Found here, such a
    // value means that it is dead already.
    const bool isCorpse = enemy->spawnState != 0;
    // One without a placement is an ordinary mossback.
    mossback.kind = enemy->place && enemy->place->entryId == ENTRY_BRUTE ? &_gBrute : &_gMossback;
    mossback.habit = static_cast<u16>(task->spawnArg1.halves.high);
    enemyBegin(enemy, task, mossback.kind->params,
               {.frame = CHEST,
                .middle = {0, -200, 200},
                .lockState = WORLD_TARGET_NOT_LOCKABLE,
                .isOutOfBattle = isCorpse});
    _insertSize(task, mossback);
    // Takes over the heading it was placed with; otherwise the first turnBody would snap it round
    // to yaw 0.
    mossback.yaw = static_cast<s16>(headingOf(rootOf(task).coord) & YAW_MASK);
    mossback.rig.start(_gActor01100AnimSets, task, CLIP_IDLE);
    mossback.flinch.start(_gActor01100AnimSets, task, CLIP_IDLE);
    mossback.hits.effect = {.coord = &partOf(task, HEAD), .spawnArgLo = 0x400, .spawnArgHi = 3};
    if (isCorpse) {
        constexpr s8 AT_ONCE = 127;
        constexpr u8 LIES_ON_BACK = 2;
        enemy->hp = 0;
        mossback.isHitFromBehind = enemy->spawnState == LIES_ON_BACK;
        // This can't be left to _beginDeath, which first runs in a tick. _arm comes before that
        // and asks for the mood, so that a corpse can't be locked on to.
        mossback.mood = DYING;
        mossback.become(LIES_DEAD);
        // A corpse goes through the same lieDead as a fresh death, and the high clip rate hurries
        // it into its last pose.
        mossback.rig.setRate(AT_ONCE);
    }
}

// Overwrites all of the model's flags, not just the hidden one. Being shown again does not make a
// dying one lockable.
void _showSelf(Enemy* enemy, Task* task, bool isShown) {
    const Work& mossback = workOf<Work>(task);
    task->extra.tmd->flags = isShown ? 0 : TMD_HIDDEN;
    setLockable(enemy, isShown && mossback.mood != DYING);
}

/// Message 2005
s32 _actor01100SetModelDraw(Task* task, s32 drawEnabled) {
    Work& mossback = workOf<Work>(task);
    // Acts on a change alone. When it is shown and told to draw, false != true holds and nothing
    // happens; when it is shown and told not to draw, the two are equal and it is hidden.
    if (mossback.isHidden != (drawEnabled != 0)) {
        return 0;
    }
    mossback.isHidden = !mossback.isHidden;
    _showSelf(enemyOf(task), task, !mossback.isHidden);
    // The hands are dropped both ways, so a strike that was cut short by hiding doesn't come back
    // with its blow still on. Chest and ground body follow the model.
    dropHands(mossback);
    setBodyOn(mossback.chest.body, !mossback.isHidden);
    setWallsOn(mossback.ground.body, !mossback.isHidden);
    return 0;
}

constexpr TaskMessageEntry _gActor01100Messages[] = {
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<_actor01100SetModelDraw>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// The place of _tick in _gActor01100TaskStates, right after _arm.
constexpr s32 IS_ARMED = TASK_UPDATE + 1;

/// Once its sounds are there.
void _arm(Enemy* enemy, Task* task) {
    Work& mossback = workOf<Work>(task);
    // Tried again in each frame until the disc queue is empty. Until then it has no bodies, takes
    // no messages and stays unseen.
    if (!cdCmdIsIdle()) {
        task->extra.tmd->flags = TMD_HIDDEN;
        return;
    }
    linkBody(task, mossback.ground, _gGround);
    linkBody(task, mossback.chest, _gChest);
    linkBody(task, mossback.left.hand, _hand(LEFT_HAND, -300));
    linkBody(task, mossback.right.hand, _hand(RIGHT_HAND, 300));
    enemy->recs = mossback.chest.contacts;
    task->msgTable = _gActor01100Messages;
    // Called for the lock. It also clears the model's flags, so the line that hides the model has
    // to come after it.
    _showSelf(enemy, task, true);
    task->extra.tmd->flags = TMD_HIDDEN; // it has neither pose nor light before its first tick
    task->state = IS_ARMED;
}

// Indexed by mossback.state, so the order has to be that of State, and a new state needs its
// handler at the same place.
constexpr StateFunc* _gActor01100StateHandlers[STATES] = {
    idle,    swingLeft, swingRight, turnAbout, rest, notice, spit,    punchLeft, punchRight,
    advance, faceHer,   lieStunned, flinch,    fall, rise,   lieDead, fallAgain};

// The order counts. playClips poses the parts and sets isClipOver, which the state then reads;
// shapeBody turns and stretches the posed parts; hits come after that and may replace the state
// for the next frame. wettest is cleared first because states name it anew in each frame, and wade
// reads it last.
void _live(Enemy* enemy, Task* task, Work& mossback) {
    const Mood before = mossback.mood;
    mossback.wettest = 0;
    // The number is drawn in every live frame, though the 8 or 9 frames of blending matter only
    // when a clip is new. Moving the draw into a condition would shift all later random numbers.
    playClips(mossback, 8 + (Vantic_Rand() & 1));
    _gActor01100StateHandlers[mossback.state](enemy, task, mossback);
    shapeBody(task, mossback);
    switch (mossback.mood) {
    case UNAWARE:
        _ignoreHer(enemy, task, mossback);
        break;
    case ENGAGED:
        _minds(enemy, task, mossback, before == ENGAGED);
        break;
    case REACTING:
        _recover(enemy, task, mossback);
        break;
    // Hits are no longer looked at, so nothing can take it out of LIES_DEAD.
    case DYING:
        break;
    }
    if (isWaterHole()) {
        wade(enemy, task, mossback);
    }
}

void _tick(Enemy* enemy, Task* task) {
    constexpr u32 SHADOW = 1536;
    Work& mossback = workOf<Work>(task);
    if (mossback.isHidden) {
        return;
    }
    const CreatureGate gate = creatureGate(enemy, task);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    // A paused one plays no clip, runs no state and takes no hits, but is still lit and keeps its
    // shadow.
    if (gate == CREATURE_PAUSED) {
        leaveWalls(task, mossback);
    } else {
        _live(enemy, task, mossback);
        if (mossback.isGone) {
            enemyDestroy(enemy, task);
            // Neither the enemy nor the task may be touched after it has been destroyed.
            return;
        }
    }
    relight(enemy, task);
    // Any flag at all stops the shadow, so a body that fades loses it as well as a hidden one.
    if (!task->extra.tmd->flags) {
        actorRenderDrawGroundShadow(&rootOf(task), SHADOW, nullptr);
    }
    // Reached in paused ticks too. A finished corpse gets this far only where isReportedHere
    // holds; elsewhere it has been destroyed above.
    reportDeath(mossback);
}

constexpr EnemyTaskFuncTable3 _gActor01100TaskStates = {creatureSpawn<Work, _begin>, _arm, _tick};

constexpr TaskDesc MOSSBACK = creatureRow<_gActor01100TaskStates>(&_gBruteAndMossbackBody);
constexpr TaskDesc SPIT_GLOB = taskRowWithCoord(TASK_PRIORITY_CREATURE, spitGlobTask);
constexpr TaskDesc SPIT_CLOUD = taskRowWithCoord(TASK_PRIORITY_CREATURE, spitCloudTask);

} // namespace

// One name for each disc overlay.
TaskDesc gActor01100Tasks[] = {MOSSBACK, SPIT_GLOB, SPIT_CLOUD};
TaskDesc gActor101100Tasks[] = {MOSSBACK, SPIT_GLOB, SPIT_CLOUD};
TaskDesc gActor201100Tasks[] = {MOSSBACK, SPIT_GLOB, SPIT_CLOUD};
TaskDesc gActor301100Tasks[] = {MOSSBACK, SPIT_GLOB, SPIT_CLOUD};
