// Oskvar's arms. The torso's mesh shows them, and its clips swing them: a part of the body strikes with hand
// and forearm, and can be shot at the shoulder once the orbs there are gone. Torn off, it has a model of its
// own, flies off, falls and burns.
#include "actors/actor_503500/arm.h"

#include "actors/actor_503500/arm_throw.h"
#include "actors/actor_503500/attack.h"
#include "actors/actor_503500/part.h"
#include "actors/actor_503500/part_life.h"
#include "actors/actor_503500/torso.h"
#include "gameplay/combat/combat.h"
#include "gameplay/combat/damage.h"
#include "main/disc/cdqueue.h"
#include "main/frame/display.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "shared/kit/joints.h"
#include "stages/shelter/shelter_areas.h"
#include "vantic/libgpu.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace actor_503500 {

namespace {

enum ArmState : u8 { ARM_RESTS, ARM_STRIKES, ARM_DIES };

// The body is where the arm is shot; forearm and hand are what it strikes with. The step has a
// meaning for each state: 0 or 1 in ARM_STRIKES, a DeathStep in ARM_DIES.
struct Arm {
    CreatureBody<8> body;
    CreatureBody<4> forearm, hand;
    HitMemory hits;
    ArmState state;
    u8 step;
    s16 frames;         // of the step
    s16 recoveryFrames; // until it has hit points again; 0 while it has some
    bool isFast;        // this strike
    LooseFlight flight;
};

// What differs between the arms, so that the code below is written once. The sign in outward turns
// x offsets and speeds round. throwsAside is an angle with 4096 to the circle, so 1500 is about
// 132 degrees.
struct ArmSide {
    u8 collar, shoulder, forearm, hand; // of the torso
    TorsoClip strikes;
    Slot orbs; // without them it strikes faster
    s16 throwsAside;
    s16 outward; // -1 or 1
    u8 pictureFile;
    s8 palettesDown;
};
constexpr ArmSide _gRight = {.collar = RIGHT_COLLAR,
                             .shoulder = RIGHT_SHOULDER,
                             .forearm = RIGHT_FOREARM,
                             .hand = RIGHT_HAND,
                             .strikes = TORSO_STRIKES_RIGHT,
                             .orbs = SLOT_LARGE_ORB_EMITTER_RIGHT,
                             .throwsAside = -1500,
                             .outward = 1,
                             .pictureFile = 19,
                             .palettesDown = 2};
constexpr ArmSide _gLeft = {.collar = LEFT_COLLAR,
                            .shoulder = LEFT_SHOULDER,
                            .forearm = LEFT_FOREARM,
                            .hand = LEFT_HAND,
                            .strikes = TORSO_STRIKES_LEFT,
                            .orbs = SLOT_LARGE_ORB_EMITTER_LEFT,
                            .throwsAside = 1500,
                            .outward = -1,
                            .pictureFile = 20,
                            .palettesDown = 4};
const ArmSide& _sideOf(const Task* task) {
    return isLeft(slotOf(task)) ? _gLeft : _gRight;
}

constexpr u16 UNSEEN = TMD_HIDDEN | TMD_NO_BUFFER; // the torso's mesh has the arm

void _setStrikes(Arm& arm, bool isOn) {
    setBodyOn(arm.forearm.body, isOn);
    setBodyOn(arm.hand.body, isOn);
}

// Clears step and frames so that the new state starts from its beginning. The striking bodies and
// the sound are turned off here, however a strike ends; otherwise an arm torn off in mid-swing
// would go on hitting.
void _enter(Task* task, Arm& arm, ArmState state) {
    constexpr s32 BY_ITSELF = 1;
    arm.state = state;
    arm.step = 0;
    arm.frames = 0;
    dropOrder(task);
    setBusy(slotOf(task), state != ARM_RESTS);
    _setStrikes(arm, false);
    sndEvtRequestScriptStop(SOUND_ARM_STRIKES, BY_ITSELF);
}

// --- Hits. Without hit points it still strikes, and recovers in time. Only what tears it off kills it.

/// Explosives, and what else tears flesh.
bool _tears(const PartHit& hit, bool isSpent) {
    // With the attachment bit, rows 1 to 9 and 46 tear off even an arm with full hit points. A
    // burst or explosion does so only when none are left: at 1 the arm stays on, at 0 it comes
    // off.
    constexpr s32 LAST_OF_FIRST = 9, ANOTHER = 46;
    const s32 row = hit.key & DAMAGE_PLAYER_ATTACK_ROW_MASK;
    const bool alwaysTears =
        hit.key & DAMAGE_PLAYER_ATTACK_ATTACHMENT && ((row > 0 && row <= LAST_OF_FIRST) || row == ANOTHER);
    const bool tearsTheSpent =
        hit.reaction == DAMAGE_PLAYER_REACTION_BURST || hit.reaction == DAMAGE_PLAYER_REACTION_EXPLOSION;
    return alwaysTears || (tearsTheSpent && isSpent);
}

void _takeHit(Enemy* enemy, Task* task, Arm& arm, PartHit& hit) {
    constexpr s16 RECOVERS_AFTER = 600;
    damageAccumulateLifeDrainHp(enemy, hit.key, hit.damage, 0);
    // No more is taken than is left: 50 damage on 30 hit points counts as 30. isSpent is read
    // after this, so the blow that empties the arm can also tear it off.
    hurtEnemy(enemy, std::min<s32>(hit.damage, enemy->hp));
    const bool isSpent = enemy->hp == 0;
    // Only when no count is running, so further hits on a spent arm don't put off its recovery.
    if (isSpent && arm.recoveryFrames == 0) {
        arm.recoveryFrames = RECOVERS_AFTER;
    }
    startReaction(enemy, hit);
    if (_tears(hit, isSpent)) {
        hit.flash = HIT_FLASH_WEAKNESS;
        _enter(task, arm, ARM_DIES);
    }
}

void _recover(Enemy* enemy, Arm& arm) {
    constexpr s32 SHARE = 10;
    // On the frame the count reaches 0, the arm gets back a tenth of its full hit points, 25 of
    // 250.
    if (arm.recoveryFrames && --arm.recoveryFrames == 0) {
        enemy->hp = static_cast<s16>(enemy->hpMax / SHARE);
    }
}

/// Whom it strikes flies to the side to which it swings.
void _feelHer(const Enemy* enemy, const Task* task, Arm& arm) {
    const Task* const body = torsoTask();
    if (body && !isDefeated() && (touchesPlayer(arm.forearm) || touchesPlayer(arm.hand))) {
        const ArmSide& side = _sideOf(task);
        throwHer(enemy, jointPlace(partOf(body, side.shoulder)),
                 headingOf(inRoom(rootOf(body))) + side.throwsAside);
    }
    // Cleared on every call, whether or not she was thrown, so that an old touch isn't taken for a
    // new one in the next frame.
    worldCollisionClearContacts(arm.forearm.contacts);
    worldCollisionClearContacts(arm.hand.contacts);
}

// --- Its strike

void _strike(Task* task, Arm& arm) {
    // The frames are matched to the rate, so that both swings strike in the same part of the clip:
    // 122 * 12 = 1464 and 81 * 18 = 1458, and both ends give 1728. Change a rate and its frames
    // have to follow.
    constexpr struct {
        s8 rate;
        s16 begins, ends;
    } SLOW = {12, 122, 144}, FAST = {18, 81, 96};
    const ArmSide& side = _sideOf(task);
    if (isInterrupted()) {
        releaseEffects(slotOf(task));
        return _enter(task, arm, ARM_RESTS);
    }
    // The speed is settled once, at the start. Orbs lost in mid-swing don't change it, since
    // frames counted at one rate would not fit the other's table.
    if (arm.step == 0) {
        arm.isFast = isSlotEmpty(side.orbs);
        playTorso(side.strikes, (arm.isFast ? FAST : SLOW).rate);
        arm.step = 1;
        return;
    }
    const auto& swing = arm.isFast ? FAST : SLOW;
    if (++arm.frames == swing.begins) {
        _setStrikes(arm, true);
        soundFrom(SOUND_ARM_STRIKES, partOf(torsoTask(), side.forearm));
    } else if (arm.frames == swing.ends) {
        _setStrikes(arm, false);
    }
    // The clip ends the strike, not the frame count, so the arm stays busy after swing.ends until
    // the torso has finished moving.
    if (isTorsoClipOver(side.strikes)) {
        _enter(task, arm, ARM_RESTS);
    }
}

// --- It is torn off

enum DeathStep : u8 { IS_HIT, SPRAYS, COMES_OFF, FALLS, BURNS };

/// A ring around the joint.
void _spray(const Task* task, s32 frame) {
    constexpr s32 PUFF = 0x1101600, TURNS_BY = 128;
    constexpr s16 OUT = 300;
    const ArmSide& side = _sideOf(task);
    if (torsoTask() && reserveEffects(slotOf(task), 1)) {
        // 128 of 4096 a frame goes round in 32 frames, so the 31 frames of SPRAYS nearly close the
        // ring. rcos reaches 4096, and 4096 * 375 >> 10 = 1500 is the radius.
        const SVECTOR at = shortVector(OUT * side.outward, rcos(frame * TURNS_BY) * 375 >> 10,
                                       rsin(frame * TURNS_BY) * 375 >> 10);
        effectSpawn(EFFECT_HIT_PUFF, &partOf(torsoTask(), side.collar), PUFF, &at);
    }
}

void _loadPicture(const ArmSide& side) {
    constexpr RECT KEPT_PALETTES = {0, 261, 256, 1};
    constexpr s32 OWN_ROW = 253;
    if (&side == &_gLeft) {
        MoveImage(&KEPT_PALETTES, 0, OWN_ROW);
    }
    const FsFileLoadKey key = {
        .fileIndex = side.pictureFile, .fileGroup = area::ShelterR48, .stage = STAGE_SHELTER};
    const CdCmdFileLoadArgs args = {
        .fileIdHundreds = 1, .imageXPageOffset = -1, .imageYOffset = side.palettesDown};
    cdCmdEnqueue(CD_CMD_LOAD_FILE, &key, &args);
}

void _bendLike(const GfxCoord& joint, GfxCoord& part) {
    // Only the nine rotation entries are copied. The translation stays, so each part keeps its own
    // model's distance from its parent.
    std::copy_n(&joint.coord.m[0][0], 9, &part.coord.m[0][0]);
}

/// Its own model takes over from the torso's mesh, bent as that was.
void _comeOff(Task* task, Arm& arm) {
    constexpr s32 FOREARM_PART = 2, HAND_PART = 3, SPEED = 16 << 16;
    const ArmSide& side = _sideOf(task);
    if (const Task* const body = torsoTask()) {
        _bendLike(partOf(body, side.forearm), partOf(task, FOREARM_PART));
        _bendLike(partOf(body, side.hand), partOf(task, HAND_PART));
    }
    _loadPicture(side);
    arm.flight.comeOff(task, {SPEED * side.outward, 0, 0, 0});
    // Scaled to nothing, the shoulder takes the arm out of the torso's mesh just as the separate
    // model appears; without this there would be two arms.
    scaleTorsoJoint(side.shoulder, {});
    TmdObject& model = *task->extra.tmd;
    // Clears UNSEEN. The model did without a primitive buffer while hidden and needs one from now
    // on.
    model.flags = 0;
    tmdAllocPrimitiveBuffer(&model);
}

/// One frame of it. False when nothing is left.
bool _fall(Enemy* enemy, Task* task, Arm& arm) {
    constexpr s16 STEP_FRAMES = 31;
    constexpr s32 TURNS_BY = 0x2000, PUFF = 0x1101C00;
    constexpr s8 DEPTH = 17;
    const ArmSide& side = _sideOf(task);
    // IS_HIT and COMES_OFF last one frame, SPRAYS and FALLS 31 each, and BURNS until partBurns
    // returns false. The count goes back to 0 after each counted step, so partBurns gets its own
    // count from 0.
    switch (arm.step) {
    case IS_HIT:
        partDies(enemy, task, arm);
        arm.step = SPRAYS;
        return true;
    case SPRAYS:
        _spray(task, arm.frames);
        if (++arm.frames == STEP_FRAMES) {
            _comeOff(task, arm);
            arm.frames = 0;
            arm.step = COMES_OFF;
        }
        return true;
    case COMES_OFF:
        task->extra.tmd->otOffset = DEPTH;
        soundFrom(SOUND_PART_DIES, rootOf(task));
        arm.step = FALLS;
        return true;
    case FALLS:
        if (reserveEffects(slotOf(task), 2)) {
            // Against outward, so the puffs come from the end that was joined to the torso.
            const SVECTOR at = {static_cast<s16>(-1000 * side.outward), 0, 0, 0};
            effectSpawn(EFFECT_HIT_PUFF, &rootOf(task), PUFF, &at);
        }
        arm.flight.spin.vz += TURNS_BY * side.outward;
        arm.flight.fall();
        if (++arm.frames == STEP_FRAMES) {
            arm.frames = 0;
            arm.step = BURNS;
        }
        return true;
    default:
        arm.flight.fall();
        return partBurns(enemy, task, arm.frames++);
    }
}

void _smoke(const Task* task) {
    constexpr s32 SMOKE = static_cast<s32>(0x81018A00), FRAMES = 4, UPPER_ARM = 1;
    constexpr SVECTOR AT_ARM = {0, -500, 500, 0};
    if (reserveEffects(slotOf(task), 3) && gDisplayState.animFrame % FRAMES == 0) {
        effectSpawn(EFFECT_SMOKE_PUFF, &rootOf(task), SMOKE, nullptr);
        effectSpawn(EFFECT_SMOKE_PUFF, &partOf(task, UPPER_ARM), SMOKE, &AT_ARM);
    }
}

bool _die(Enemy* enemy, Task* task, Arm& arm) {
    if (!_fall(enemy, task, arm)) {
        return false;
    }
    arm.flight.step(rootOf(task));
    _smoke(task);
    // Until it comes off, the torso's mesh still shows the arm, so its own model needs no light
    // yet.
    if (arm.step < COMES_OFF) {
        return true;
    }
    relight(enemy, task);
    return !isClearedByScene();
}

// --- Its life

constexpr s32 KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 0x23;
constexpr BodySpec _gForearm = {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS, .radius = 800, .key = KEY};
constexpr BodySpec _gHand = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS, .pos = {0, 400, 0, 0}, .radius = 1200, .key = KEY};

void _spawn(Enemy* enemy, Task* task) {
    Arm* const arm = allocPart<Arm>(enemy, task);
    if (!arm) {
        return;
    }
    const ArmSide& side = _sideOf(task);
    task->extra.tmd->flags = UNSEEN;
    beginPart(enemy, task, arm->body, arm->hits,
              {.middle = {static_cast<s16>(500 * side.outward), 0, 0, 0}, .radius = 1500});
    linkBody(task, arm->forearm, _gForearm);
    linkBody(task, arm->hand, _gHand);
    // Done after linkBody: the striking bodies hang on the torso's joints, because the torso's
    // clips swing the arm while this task's model stays hidden. The torso therefore has to exist
    // before an arm is spawned.
    arm->forearm.body.coord = &partOf(torsoTask(), side.forearm);
    arm->hand.body.coord = &partOf(torsoTask(), side.hand);
    task->state = 1;
}

bool _runs(Enemy* enemy, Task* task, const Arm& arm) {
    // Once loose, the arm goes by partRuns. While attached it runs only when sceneActorsRun allows
    // it, and can't be locked on to while the scene hides the actors.
    if (arm.state == ARM_DIES && arm.step >= COMES_OFF) {
        return partRuns(enemy, task);
    }
    if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_HIDDEN) {
        setLockable(enemy, false);
    }
    rootOf(task).composeStamp = 0;
    return sceneActorsRun();
}

void _update(Enemy* enemy, Task* task) {
    constexpr s32 REACH = 1500;
    Arm& arm = workOf<Arm>(task);
    if (!_runs(enemy, task, arm)) {
        return;
    }
    ignoreReactions(enemy);
    // Hits come before the switch: one that tears the arm off sets ARM_DIES, and the death begins
    // in this same frame instead of after one more frame of the strike.
    takePartHits(enemy, arm.hits, arm.body, REACH, [&](PartHit& hit) { _takeHit(enemy, task, arm, hit); });
    _recover(enemy, arm);
    _feelHer(enemy, task, arm);
    switch (arm.state) {
    case ARM_RESTS:
        if (takeOrder(task, ORDER_ATTACK)) {
            _enter(task, arm, ARM_STRIKES);
        } else if (takeOrder(task, ORDER_BECOME_TARGET)) {
            setPartTarget(enemy, arm.body, true);
        }
        return;
    case ARM_STRIKES:
        return _strike(task, arm);
    case ARM_DIES:
        // False means that nothing is left or that the scene has cleared it away. Destroying comes
        // last, and the arm isn't used after it.
        if (!_die(enemy, task, arm)) {
            enemyDestroy(enemy, task);
        }
        return;
    }
}

constexpr EnemyTaskFunc _gStates[] = {_spawn, _update};

} // namespace

void armTask(Task* task) {
    enemyTask<_gStates>(task);
}

} // namespace actor_503500
