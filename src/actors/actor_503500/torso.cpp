// Oskvar's torso: how it begins, its frame, what hits do to it, and its states.
#include "actors/actor_503500/torso.h"

#include "actors/actor_503500/flash.h"
#include "actors/actor_503500/part_life.h"
#include "gameplay/areas/room.h"
#include "gameplay/collision/grid_patch.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/light/lights.h"
#include "gameplay/scenes/room_quiet.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "main/models/angles.h"
#include "main/sound/sound.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_children.h"
#include "port/assets/asset_rows.h"
#include "shared/hits/death.h"
#include "shared/kit/creature_messages.h"
#include "shared/kit/creature_states.h"
#include "shared/kit/joints.h"
#include "shared/kit/own_sounds.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <iterator>

namespace actor_503500 {
namespace {

/// Nobody walks through it.
WorldCollisionGrid gActor503500BossBodyCollisionGrid;
CY_COLLISION("actor_503500_collision_3D21C", gActor503500BossBodyCollisionGrid);

/// Where she aims at it, in its chest.
constexpr SVECTOR gActor503500BossTargetOffset = {0, -500, 1600, 0};
constexpr BodySpec _gBody = {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                             .frame = CHEST,
                             .pos = gActor503500BossTargetOffset,
                             .radius = 600,
                             .key = WORLD_COLLISION_KIND_ENEMY << 16 | 0x23};

constexpr s16 FIRST_ATTACK = 90; // frames

// The one torso of the room, from _begin until _release. Outside that time torsoTask() and torso()
// give null, so callers have to check.
Task* _gTorsoTask;

const TaskMessageEntry* _messages();

} // namespace

Task* torsoTask() {
    return _gTorsoTask;
}
Torso* torso() {
    return _gTorsoTask ? &workOf<Torso>(_gTorsoTask) : nullptr;
}

// What the fight asks for is refused while a scene has hold of the torso. Beaten or collapsing, it
// changes only when told; while it changes its phase, only defeat gets through. A stun in that
// phase, for example, calls this from _suffer and changes nothing. An accepted state starts at
// step 0 without a chosen attack.
void Torso::enter(TorsoState next, bool isTold) {
    const bool isBound =
        state == IS_BEATEN || state == COLLAPSES || (state == CHANGES_PHASE && next != IS_BEATEN);
    if (isBound && !isTold) {
        return;
    }
    constexpr s16 TARGET_DELAY = 3;
    state = next;
    step = frames = 0;
    attack = nullptr;
    isAttackOrdered = false;
    attackFrames = 0;
    // Only a stun opens the chest here; each other state closes it. _stepTarget carries this out
    // when the delay has run down, and a state that wants another moment sets both fields after
    // entering.
    becomesTarget = next == IS_STUNNED;
    targetDelay = TARGET_DELAY;
    gDisplayState.otDepthShift = 0;
}

namespace {

// --- Its beginning and its end

void _release(Task* task) {
    // Undoes what would outlast the task: the muted sounds, its box in the collision grid, the
    // depth shift of the orange flash and the shared pointer. creatureRelease comes last, because
    // the work is still read here.
    muteSounds(SOUNDS_OF_CREATURES, workOf<Torso>(task).isMuted, false);
    gridPatchEndBox(gActor503500BossBodyCollisionGrid);
    gDisplayState.otDepthShift = 0;
    _gTorsoTask = nullptr;
    creatureRelease<Torso>(task);
}

void _begin(Enemy* enemy, Task* task, Torso& torso) {
    constexpr s8 BEHIND_ITS_PARTS = 20;
    task->release = _release;
    // Set before the parts are spawned below, so that torso() already answers when they begin.
    _gTorsoTask = task;
    resetEffects();
    torso.clip = torso.bank = -1;
    torso.attackDelay = FIRST_ATTACK;
    torso.advances = true;
    const GfxCoord& root = rootOf(task);
    // The place is kept with 16 fractional bits, so that steps of less than one unit add up; a
    // root at 100 becomes 100 << 16.
    torso.place = {root.coord.t[0] << 16, root.coord.t[1] << 16, root.coord.t[2] << 16, 0};
    task->extra.tmd->otOffset = BEHIND_ITS_PARTS;
    enemyBegin(enemy, task, PARAMS[SLOT_BODY],
               {.frame = CHEST,
                .middle = {gActor503500BossTargetOffset.vx, gActor503500BossTargetOffset.vy,
                           gActor503500BossTargetOffset.vz},
                .contacts = torso.body.contacts,
                .lockState = WORLD_TARGET_NOT_LOCKABLE | WORLD_TARGET_HIDE_HP});
    worldTargetUnlinkNode(&enemy->node); // until its chest opens
    linkBody(task, torso.body, _gBody);
    torso.hits.effect = {.coord = &partOf(task, CHEST), .spawnArgLo = 1536, .spawnArgHi = 3};
    torsoPlays(task, torso, TORSO_STANDS_AT_ONCE);
    torso.parts[SLOT_BODY] = enemy;
    // The yellow flash emitter and the lunging chains lie after the left arm and are not spawned
    // here. Their slots stay null, which the functions below must tell from a part that was lost.
    for (s32 slot = SLOT_PINK_FLASH_EMITTER; slot <= SLOT_ARM_LEFT; slot++) {
        spawnPart(static_cast<Slot>(slot));
    }
    task->msgTable = _messages();
}

// --- Hits

void _takeHit(Enemy* enemy, const Task* task, Torso& torso, const WorldCollisionContact& contact) {
    GfxCoord& root = rootOf(task);
    // A torso without hp takes no more hits, so IS_BEATEN is entered from here just once. Contacts
    // of an attack that has already counted are passed over.
    if (enemy->hp < 1 || isSameAttackAgain(torso.body.contacts, contact)) {
        return;
    }
    CreatureHit hit = readHit(enemy, contact);
    rollCriticalHit(enemy, hit, &root);
    applyHit(enemy, hit);
    if (enemy->hp < 1) {
        torso.isBeaten = true;
        torso.enter(IS_BEATEN);
    } else {
        startReaction(enemy, hit);
    }
    showHit(torso.hits, hit, &root);
}

void _suffer(Enemy* enemy, const Task* task, Torso& torso) {
    // A full buildup stuns it, unless enter() refuses.
    if (takeReaction(enemy, ENEMY_REACTION_BUILDUP)) {
        constexpr s16 FIRST_JOLT = 3;
        torso.enter(IS_STUNNED);
        torso.stunTimer = FIRST_JOLT;
    }
    // Taken without looking at the answer: the torso has no state for staggering or lasting
    // damage.
    takeReaction(enemy, ENEMY_REACTION_STAGGERED | ENEMY_REACTION_DAMAGE_OVER_TIME);
    takeHits(torso.hits, torso.body,
             [&](const WorldCollisionContact& contact) { _takeHit(enemy, task, torso, contact); });
    // Cleared only after the hits were read, so that the next frame begins with an empty list.
    worldCollisionClearContacts(torso.body.contacts);
}

// --- It idles

bool _isGone(const Torso& torso, Slot slot) {
    return !torso.parts[slot];
}
/// The yellow one only comes as the pink one falls.
bool _hasLostYellow(const Torso& torso) {
    // An empty slot alone proves nothing, as it is also empty before the emitter has come.
    return torso.hasCome[SLOT_YELLOW_FLASH_EMITTER] && _isGone(torso, SLOT_YELLOW_FLASH_EMITTER);
}

// The order travels in the kill countdown of the part's task. A part that is gone is passed over.
void _order(const Torso& torso, Slot slot, Order order) {
    if (torso.parts[slot]) {
        torso.parts[slot]->task->killCountdown = order;
    }
}

/// What lay behind a part that is gone can be hit from now on. Whether it has just told one so.
bool _exposeParts(Torso& torso) {
    bool hasTold = false;
    // Each flag lets its order go out once, on the first idle frame in which the way to the part
    // is open. Any order sent makes _idle wait a frame before it goes on.
    const auto expose = [&](bool& isDone, bool isOpen, Slot slot) {
        if (!isDone && isOpen) {
            isDone = hasTold = true;
            _order(torso, slot, ORDER_BECOME_TARGET);
        }
    };
    expose(torso.hasExposedArm[0], _isGone(torso, SLOT_LARGE_ORB_EMITTER_RIGHT), SLOT_ARM_RIGHT);
    expose(torso.hasExposedArm[1], _isGone(torso, SLOT_LARGE_ORB_EMITTER_LEFT), SLOT_ARM_LEFT);
    expose(torso.hasExposedYellow,
           _isGone(torso, SLOT_PINK_FLASH_EMITTER) && !_isGone(torso, SLOT_YELLOW_FLASH_EMITTER),
           SLOT_YELLOW_FLASH_EMITTER);
    return hasTold;
}

// Losing one chain base or one arm is enough. The pink emitter counts only together with the
// yellow one or the small orb emitter. For the large orb emitters both must be down, and there 0
// hp is enough even while the part is still in its slot.
bool _isHurtEnough(const Torso& torso) {
    const auto isDown = [&](Slot slot) { return _isGone(torso, slot) || torso.parts[slot]->hp <= 0; };
    const bool hasLostPink = _isGone(torso, SLOT_PINK_FLASH_EMITTER);
    return (hasLostPink && (_hasLostYellow(torso) || _isGone(torso, SLOT_SMALL_ORB_EMITTER))) ||
           _isGone(torso, SLOT_CHAIN_BASE_RIGHT) || _isGone(torso, SLOT_CHAIN_BASE_LEFT) ||
           _isGone(torso, SLOT_ARM_RIGHT) || _isGone(torso, SLOT_ARM_LEFT) ||
           (isDown(SLOT_LARGE_ORB_EMITTER_RIGHT) && isDown(SLOT_LARGE_ORB_EMITTER_LEFT));
}

/// It begins its next scene. False while she can't take part in one.
bool _tellRoom() {
    const Task* const heroine = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    // The room must be quiet and she must be free, or its next scene would cut into another.
    // Callers ask again each frame until this is true.
    if (!heroine || static_cast<const GameActor*>(heroine->work)->mode == GAME_ACTOR_MODE_SCRIPTED ||
        !roomIsQuiet()) {
        return false;
    }
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_ACTOR_EVENT, 0, 0);
    return true;
}

void _idle(Enemy*, const Task* task, Torso& torso) {
    const bool hasTold = _exposeParts(torso);
    if (!torso.hasToldRoom && _isHurtEnough(torso)) {
        // While the room can't begin the scene this stays false, and the return holds back the
        // next attack. Once told, the torso fights on until a command comes.
        torso.hasToldRoom = _tellRoom();
        return;
    }
    if (hasTold) {
        return;
    }
    if (torso.step == 0 && torso.clip > TORSO_STANDS) {
        torsoPlays(task, torso, TORSO_STANDS);
    }
    // It attacks as the count falls below zero: a delay of 90 gives 90 idle frames, and the 91st
    // enters the attack.
    if (--torso.attackDelay < 0) {
        torso.enter(ATTACKS_HER);
    }
}

void _attack(Enemy*, const Task* task, Torso& torso) {
    chooseAndAttack(task, torso);
}

// --- It flinches, and is stunned

void _flinch(Enemy*, const Task* task, Torso& torso) {
    // The first frame starts the recoil and drops the effects it holds; later ones only wait for
    // the clip to end.
    if (torso.step == 0) {
        torsoPlays(task, torso, TORSO_RECOILS);
        releaseEffects(SLOT_BODY);
        torso.go(1);
    } else if (isClipOver(torso, TORSO_RECOILS)) {
        torso.yawOffset = 0;
        torso.enter(IDLES);
    }
}

void _reel(Enemy* enemy, const Task* task, Torso& torso) {
    constexpr s16 JOLTS_EVERY = 3, RESTS = 60;
    // From 3 the count runs 2, 1, 0, -1, so it jolts in the fourth frame and then in every fourth
    // one. Each jolt starts the strike clip anew.
    if (--torso.stunTimer < 0) {
        torsoPlays(task, torso, TORSO_ORANGE_STRIKES);
        torso.stunTimer = JOLTS_EVERY;
    }
    if (isStunOver(enemy)) {
        torso.enter(IDLES);
        // It idles for 60 frames before it may attack. Entering IDLES also closes the chest, three
        // frames on.
        torso.attackDelay = RESTS;
    }
}

// --- It is beaten

void _fall(Enemy* enemy, const Task* task, Torso& torso) {
    setBodyOn(torso.body.body, false);
    worldTargetUnlinkNode(&enemy->node);
    enemy->recs = nullptr;
    torso.hits.cooldown = 0;
    // The body and the lock were switched off just above, so the delayed switch that enter() set
    // up is dropped.
    torso.targetDelay = 0;
    releaseEffects(SLOT_BODY);
    roomEffectRequestCancelAll();
    // Adds up what the remaining parts still have. The torso itself is left out, and lost parts
    // count as 0.
    gGameSession->bossPartsHpSum = 0;
    for (s32 slot = SLOT_BODY + 1; slot != SLOTS; slot++) {
        gGameSession->bossPartsHpSum += torso.parts[slot] ? torso.parts[slot]->hp : 0;
    }
    torso.flashes = false;
    torsoPlays(task, torso, TORSO_RECOILS, 2 * ANIMATION_RATE_ONE);
    soundFrom(SOUND_DIES, partOf(task, CHEST));
}

void _lieBeaten(Enemy* enemy, const Task* task, Torso& torso) {
    constexpr s16 SCENE_AFTER = 30, SOUND_FADES = 45;
    enum { FALLS, AWAITS_SCENE, IS_IN_SCENE };
    if (torso.step == FALLS) {
        _fall(enemy, task, torso);
        // From the 31st frame on it asks the room, again in each frame until that is quiet. Only
        // then does the sound fade. After that it lies there until a command comes, since enter()
        // refuses all else.
        torso.go(AWAITS_SCENE);
    } else if (torso.step == AWAITS_SCENE && ++torso.frames > SCENE_AFTER && _tellRoom()) {
        sndEvtRequestScriptStop(SOUND_DIES, SOUND_FADES);
        torso.step = IS_IN_SCENE;
    }
}

// It does nothing by itself. Hits still count meanwhile, and a stun or defeat takes it out of this
// state, as enter() doesn't protect it.
void _hold(Enemy*, const Task*, Torso&) {}

// --- It changes its phase: a scene shows how its chest bursts open, then it strikes for the first time

/// From these points of its chest it sprays.
constexpr SVECTOR gActor503500PhaseTransitionPuffOffsets[] = {
    {0, -500, 600, 0},  {-400, -300, 500, 0}, {400, -200, 500, 0}, {-200, 300, 450, 0},
    {250, 350, 450, 0}, {-500, 50, 300, 0},   {500, 100, 300, 0},
};

void _spray(const Task* task, Torso& torso) {
    constexpr s16 SOUND_FROM = 2, SPRAYS = 120, SOUND_FADES = 60;
    constexpr s32 PUFF = 0x1001800;
    constexpr s32 POINTS = std::size(gActor503500PhaseTransitionPuffOffsets);
    GfxCoord& chest = partOf(task, CHEST);
    // Two puffs a frame for frames 0 to 119: one goes through the seven points in turn, so frame 9
    // takes point 2, and one is at a random point. The count runs on afterwards, because _change
    // waits for it to pass 150.
    if (torso.frames < SPRAYS) {
        const SVECTOR(&points)[POINTS] = gActor503500PhaseTransitionPuffOffsets;
        effectSpawn(EFFECT_HIT_PUFF, &chest, PUFF, &points[torso.frames % POINTS]);
        effectSpawn(EFFECT_HIT_PUFF, &chest, PUFF, &points[randomNext() % POINTS]);
    }
    if (torso.frames == SOUND_FROM) {
        soundFrom(SOUND_SPRAYS, chest);
    } else if (torso.frames == SPRAYS) {
        sndEvtRequestScriptStop(SOUND_SPRAYS, SOUND_FADES);
    }
    torso.frames++;
}

// The first three steps belong to the scene, the rest to the fight. It sprays, shows a first flash
// and then waits for TORSO_COMMAND_IS_BACK. From CHARGES on it can be hit, strikes, recovers and
// goes back to idling. _move knows CHARGES by its number, 3, so a step put in before it must be
// counted there too.
void _change(Enemy*, const Task* task, Torso& torso) {
    constexpr s16 CHARGES_AFTER = 150, FIRST_CHARGE = 100, CHARGE = 90, STRIKES = 50;
    enum { BEGINS, SPRAYS, AWAITS_END, CHARGES, STRIKES_HER, RECOVERS, ENDS };
    switch (torso.step) {
    case BEGINS:
        torsoPlays(task, torso, TORSO_CHANGES);
        releaseEffects(SLOT_BODY);
        torso.go(SPRAYS);
        break;
    case SPRAYS:
        _spray(task, torso);
        if (torso.frames > CHARGES_AFTER) {
            spawnOrangeFlash(task, FIRST_CHARGE);
            torso.go(AWAITS_END);
        }
        break;
    case AWAITS_END:
        if (torso.isBack) {
            // The first flash may still be charging when the scene gives the torso back. It is
            // ended before the next one is spawned, so that two don't run at once.
            if (Task* const first = taskChild(task, orangeFlashTask)) { // it may have ended by itself
                taskKill(first);
            }
            torsoPlays(task, torso, TORSO_ORANGE_CHARGES);
            spawnOrangeFlash(task, CHARGE);
            torso.becomesTarget = true;
            // _stepTarget runs before the states, so a delay of 1 opens the chest in the next
            // frame.
            torso.targetDelay = 1;
            torso.go(CHARGES);
        }
        break;
    case CHARGES:
        if (isClipOver(torso, TORSO_ORANGE_CHARGES)) {
            torsoPlays(task, torso, TORSO_ORANGE_STRIKES);
            torso.go(STRIKES_HER);
        }
        break;
    case STRIKES_HER:
        if (++torso.frames > STRIKES) {
            torsoPlays(task, torso, TORSO_ORANGE_RECOVERS);
            torso.go(RECOVERS);
        }
        break;
    case RECOVERS:
        if (isClipOver(torso, TORSO_ORANGE_RECOVERS)) {
            constexpr s16 CLOSES = 14;
            torsoPlays(task, torso, TORSO_ORANGE_ENDS);
            torso.becomesTarget = false;
            // The chest closes 14 frames into the last clip, or three frames after IDLES is
            // entered if the clip is over sooner.
            torso.targetDelay = CLOSES;
            torso.go(ENDS);
        }
        break;
    case ENDS:
        if (isClipOver(torso, TORSO_ORANGE_ENDS)) {
            torsoPlays(task, torso, TORSO_STANDS_AT_ONCE);
            torso.yawOffset = 0;
            // Counts as told, because enter() would otherwise refuse to leave CHANGES_PHASE for
            // anything but defeat.
            torso.enter(IDLES, true);
        }
        break;
    }
}

// --- It collapses

void _sink(Enemy* enemy, Task* task, Torso& torso) {
    constexpr s16 FADES = 60, BURNS = 70, IS_CHARRED = 100;
    // It is pressed flat from the kept matrix down to a height of 512, an eighth of the full 4096.
    // The changes of colour below hang on exact frame numbers, so each comes once.
    sinkFlat(rootOf(task), torso.standing, torso.height, {.step = 16, .least = 512});
    torso.frames++;
    if (torso.frames == FADES) {
        task->extra.tmd->flags |= TMD_SEMI_TRANSPARENT;
        worldCoordSetActorColorMode(enemy, ACTOR_COLOR_DYING);
    } else if (torso.frames == BURNS) {
        effectSpawn(EFFECT_CORPSE_BURN, &rootOf(task), 1, nullptr);
    } else if (torso.frames == IS_CHARRED) {
        worldCoordSetActorColorMode(enemy, ACTOR_COLOR_BLACK);
    }
}

// It stands for 30 frames, then keeps its matrix for _sink and starts to sink. The recoil is
// played again whenever it ends, so it writhes all the while. Nothing here ends the state:
// TORSO_COMMAND_LEAVES does.
void _collapse(Enemy* enemy, const Task* task, Torso& torso) {
    constexpr s16 STANDS = 30;
    enum { BEGINS, STANDS_STILL, SINKS };
    switch (torso.step) {
    case BEGINS:
        torso.height = 4096;
        torso.go(STANDS_STILL);
        break;
    case STANDS_STILL:
        if (++torso.frames > STANDS) {
            torso.standing = rootOf(task).coord;
            torsoPlays(task, torso, TORSO_RECOILS, 2 * ANIMATION_RATE_ONE);
            torso.go(SINKS);
        }
        break;
    case SINKS:
        _sink(enemy, enemy->task, torso);
        if (isClipOver(torso, TORSO_RECOILS)) {
            torsoPlays(task, torso, TORSO_RECOILS, 2 * ANIMATION_RATE_ONE);
        }
        break;
    }
}

using StateFunc = void (*)(Enemy* enemy, const Task* task, Torso& torso);
// The state is the index, so the order must be that of TorsoState. _move also relies on the first
// four being idling, attacking, flinching and the stun.
constexpr StateFunc _gStates[TORSO_STATES] = {_idle,      _attack, _flinch, _reel,
                                              _lieBeaten, _hold,   _change, _collapse};

// --- What she can aim at, by where she stands

enum Where : u8 { HIGH = 1, MIDDLE = 2, LOW = 4, BEFORE = 8, BEHIND = 16, RIGHT = 32, LEFT = 64 };
constexpr u8 EVERY_HEIGHT = HIGH | MIDDLE | LOW;
constexpr u8 FROM_RIGHT_AND_BEHIND = EVERY_HEIGHT | BEHIND | RIGHT,
             FROM_LEFT_AND_BEHIND = EVERY_HEIGHT | BEHIND | LEFT;
// A part can be locked only if both her side and her height are in its mask. The rear part, for
// instance, can be aimed at from the right at middle height, but not from there when she is high
// up, and not from the front. The rows follow the order of the slots.
constexpr u8 gActor503500SlotTargetEligibilityMasks[SLOTS] = {
    EVERY_HEIGHT | BEFORE,                   // the torso
    HIGH | MIDDLE | BEFORE | RIGHT | LEFT,   // pink flash emitter
    FROM_RIGHT_AND_BEHIND,                   // large chains
    FROM_LEFT_AND_BEHIND,                    //
    HIGH | MIDDLE | BEFORE | BEHIND | RIGHT, // large orb emitters
    HIGH | MIDDLE | BEFORE | BEHIND | LEFT,  //
    MIDDLE | LOW | BEHIND | RIGHT | LEFT,    // rear part
    FROM_RIGHT_AND_BEHIND,                   // chain bases
    FROM_LEFT_AND_BEHIND,                    //
    LOW | BEFORE | RIGHT | LEFT,             // small orb emitter
    HIGH | MIDDLE | BEFORE | BEHIND | RIGHT, // arms
    HIGH | MIDDLE | BEFORE | BEHIND | LEFT,  //
    HIGH | MIDDLE | BEFORE,                  // yellow flash emitter
    FROM_RIGHT_AND_BEHIND,                   // lunging chains
    FROM_RIGHT_AND_BEHIND,                   //
    FROM_LEFT_AND_BEHIND,                    //
    FROM_LEFT_AND_BEHIND,
};

Where _sideOf(s32 bearing) {
    constexpr s32 ASIDE_FROM = 769, ASIDE_TO = 1151;
    const s32 turn = std::abs(bearing);
    // A quarter turn is 1024, and the sides reach from 769 to 1151 around it: 700 is before, 1000
    // is right, -1000 is left and 1200 is behind.
    return turn >= ASIDE_FROM && turn <= ASIDE_TO ? bearing > 0 ? RIGHT : LEFT
           : turn < QUARTER_TURN                  ? BEFORE
                                                  : BEHIND;
}
Where _levelOf(s32 y) {
    constexpr s32 HIGH_ABOVE = -3000, LOW_BELOW = -1000;
    // Up is negative: -3500 is high, -2000 in the middle and -500 low. The limits themselves count
    // as the middle.
    return y < HIGH_ABOVE ? HIGH : y > LOW_BELOW ? LOW : MIDDLE;
}

void _chooseTargets(const Task* task, const Torso& torso) {
    const Where side = _sideOf(bearingFrom(torso.yaw, placeOf(rootOf(task).coord))),
                level = _levelOf(playerActorPlace().vy);
    for (s32 slot = 0; slot != SLOTS; slot++) {
        Enemy* const part = torso.parts[slot];
        if (!part) {
            continue;
        }
        const u8 seenFrom = gActor503500SlotTargetEligibilityMasks[slot];
        u8& target = part->node.state.parts.flags;
        // From the wrong side, or during a scene, the part is neither locked nor kept in the scan.
        // From the right side at the wrong height it can't be locked either, but stays scanned.
        // Otherwise only the lock is opened, and the scan flag stays as it was.
        if (!(seenFrom & side) || gGameSession->eventState) {
            target = static_cast<u8>((target | WORLD_TARGET_NOT_LOCKABLE) & ~WORLD_TARGET_KEEP_SCANNED);
        } else if (!(seenFrom & level)) {
            target |= WORLD_TARGET_NOT_LOCKABLE | WORLD_TARGET_KEEP_SCANNED;
        } else {
            target &= static_cast<u8>(~WORLD_TARGET_NOT_LOCKABLE);
        }
    }
}

// --- Its frame

/// False while the scene stops or hides it.
bool _runs(Task* task, Torso& torso) {
    u16& flags = task->extra.tmd->flags;
    const u8 control = gSceneCombatState.actorControl;
    // The flags are kept once, on the first hidden frame. Keeping them again would store the
    // hidden flag and the torso would not show again when they are put back.
    if (control == SCENE_COMBAT_ACTORS_HIDDEN && !torso.isPutAway) {
        torso.look = flags;
        torso.isPutAway = true;
        flags |= TMD_HIDDEN;
    } else if (control != SCENE_COMBAT_ACTORS_HIDDEN && torso.isPutAway) {
        torso.isPutAway = false;
        flags = torso.look;
    }
    const bool isMenuNear = (gDisplayState.pendingMode & 0xF0) == 0x40;
    muteSounds(SOUNDS_OF_CREATURES, torso.isMuted, control != SCENE_COMBAT_ACTORS_RUNNING || isMenuNear);
    if (control == SCENE_COMBAT_ACTORS_RUNNING && !gGameSession->eventState) {
        // In the running fight, outside scenes, it has to be seen, even if a scene hid it and did
        // not show it again.
        flags = static_cast<u16>(flags & ~TMD_HIDDEN);
    }
    return control == SCENE_COMBAT_ACTORS_RUNNING;
}

void _stepTarget(Enemy* enemy, Torso& torso) {
    // Zero means that nothing is pending, so the switch happens once, as the count arrives there.
    // The body and the target go together: she can aim at it just when it can be hit.
    if (torso.targetDelay > 0 && --torso.targetDelay == 0) {
        setBodyOn(torso.body.body, torso.becomesTarget);
        torso.becomesTarget ? worldTargetLinkNode(&enemy->node) : worldTargetUnlinkNode(&enemy->node);
    }
}

void _countDown(Torso& torso) {
    // Cooldowns run only while it idles, so time spent attacking or stunned doesn't bring an
    // attack back sooner.
    if (torso.state == IDLES) {
        for (s16& cooldown : torso.cooldowns) {
            cooldown = std::max<s16>(cooldown - 1, 0);
        }
    }
}

void _move(const Task* task, Torso& torso) {
    constexpr s16 STRIKES_IN_CHANGE = 3;
    if (torso.state == IDLES || torso.state == ATTACKS_HER) {
        turnTorso(task, torso);
    }
    const bool strikes = torso.state == CHANGES_PHASE && torso.step >= STRIKES_IN_CHANGE;
    // It is walked while it idles, attacks, flinches or is stunned, and from step 3 of the phase
    // change, which is CHARGES in _change. It advances only while idling or in those late steps.
    // In the other states its place is left to the scenes.
    if (torso.state <= IS_STUNNED || strikes) {
        torso.advances = torso.state == IDLES || strikes;
        walkTorso(task, torso);
    }
}

// The order matters. Hits come first, so that a new state acts in the same frame. The heading to
// her is worked out before the state and the movement that follow, and the joints are scaled after
// the clips have been stepped.
void _live(Enemy* enemy, const Task* task, Torso& torso) {
    _suffer(enemy, task, torso);
    gridPatchApplyBoxAround(gActor503500BossBodyCollisionGrid, inRoom(partOf(task, TRUNK)));
    _countDown(torso);
    torso.roll = static_cast<u16>(randomNext());
    const VECTOR3 heroine = playerActorPlace();
    const MATRIX& root = rootOf(task).coord;
    // The angle is 0 when she stands towards positive z and grows towards positive x: equal
    // distances in both give 512, an eighth of a turn. The offset lets a state aim beside her.
    torso.targetYaw =
        static_cast<s16>(ratan2(heroine.vx - root.t[0], heroine.vz - root.t[2]) + torso.yawOffset);
    _stepTarget(enemy, torso);
    _gStates[torso.state](enemy, task, torso);
    stepFlash(task, torso);
    _move(task, torso);
    stepClips(task, torso);
    _chooseTargets(task, torso);
    scaleJoints(task, torso);
}

void _update(Enemy* enemy, Task* task) {
    Torso& torso = workOf<Torso>(task);
    if (_runs(task, torso)) {
        _live(enemy, task, torso);
    }
    // A torso that is merely stopped is still lit, one that the scene has put away is not.
    if (!torso.isPutAway) {
        relight(enemy, task);
    }
}

// The task's state picks the function: 0 begins, 1 runs each frame, 2 destroys.
constexpr EnemyTaskFunc _gTaskStates[] = {creatureSpawn<Torso, _begin>, _update, enemyDestroy};

// --- What scenes tell it

s32 _plays(Task* task, const AnimationPlayRequest& request) {
    torsoPlays(task, workOf<Torso>(task), request);
    return 0;
}

s32 _placeIt(Task* task, const ActorTransform& place) {
    Torso& torso = workOf<Torso>(task);
    actorMsgPlaceEuler(task, place);
    // The heading is read back from the matrix just written, and the place gets its 16 fractional
    // bits again, so that the torso's own copies agree with the root.
    torso.yaw = static_cast<s16>(headingOf(rootOf(task).coord));
    torso.place = {place.pos.vx << 16, place.pos.vy << 16, place.pos.vz << 16, 0};
    return 0;
}

s32 _show(Task* task, u32 mode) {
    if (mode > ACTOR_DRAW_SHOW_AS_IT_IS) {
        return 1;
    }
    u16& flags = task->extra.tmd->flags;
    const bool isHidden = mode == ACTOR_DRAW_HIDE || mode == ACTOR_DRAW_RELEASE;
    const bool keepsNoBuffer = mode == ACTOR_DRAW_RELEASE || mode == ACTOR_DRAW_SHOW_AS_IT_IS;
    // Both flags are cleared and then set anew from the mode, so nothing of the earlier mode
    // remains. Unknown modes have already answered 1 without a change.
    flags = static_cast<u16>((flags & ~(TMD_HIDDEN | TMD_NO_BUFFER)) | (isHidden ? TMD_HIDDEN : 0) |
                             (keepsNoBuffer ? TMD_NO_BUFFER : 0));
    if (mode == ACTOR_DRAW_SHOW) {
        tmdAllocPrimitiveBuffer(task->extra.tmd);
    }
    return 0;
}

s32 _obey(Task* task, const ActorCommand& command) {
    Torso& torso = workOf<Torso>(task);
    GfxCoord& root = rootOf(task);
    switch (command.command) {
    case TORSO_COMMAND_FIGHTS:
        torso.enter(IDLES, true);
        break;
    case TORSO_COMMAND_HOLDS_STILL:
        torso.enter(IS_HELD, true);
        break;
    case TORSO_COMMAND_COLLAPSES:
        torso.enter(COLLAPSES, true);
        break;
    case TORSO_COMMAND_LEAVES:
        // Moves the task from state 1 to 2, which destroys it on its next run.
        task->state++;
        break;
    case TORSO_COMMAND_CHANGES_PHASE:
        // The scene may move the torso about, so its heading, root and place are kept here and
        // restored by TORSO_COMMAND_IS_BACK. The flag is cleared before the state begins, or
        // _change would take an earlier return for this one.
        torso.yawBefore = torso.yaw;
        torso.rootBefore = root.coord;
        torso.placeBefore = torso.place;
        root.composeStamp = 0;
        torso.isBack = false;
        torso.enter(CHANGES_PHASE, true);
        break;
    case TORSO_COMMAND_IS_BACK:
        torso.yaw = torso.yawBefore;
        torso.place = torso.placeBefore;
        root.coord = torso.rootBefore;
        root.composeStamp = 0;
        torso.isBack = true;
        break;
    default:
        break;
    }
    return 0;
}

constexpr auto gActor503500BossMessageHandlers = messageTable({
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<_plays>},
    {ACTOR_MESSAGE_PLACE, onMessage<_placeIt>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<_show>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>},
});

const TaskMessageEntry* _messages() {
    return gActor503500BossMessageHandlers;
}

} // namespace

void torsoRun(Task* task) {
    enemyTask<_gTaskStates>(task);
}

void spawnOrangeFlash(const Task* task, s32 chargeFrames) {
    Task* const flash = spawnAttack(ATTACK_ORANGE_FLASH, chargeFrames);
    // Stays until enter() or _release sets it back to 0.
    gDisplayState.otDepthShift = 1;
    if (flash) {
        // As a child of the torso it can be found by taskChild in _change. Its frame hangs on the
        // chest, so the flash follows each movement from the point where she aims.
        taskReparent(const_cast<Task*>(task), flash);
        GfxCoord& frame = *modelObjectFrameOf(flash);
        frame.parent = &partOf(task, CHEST);
        placeAt(frame, gActor503500BossTargetOffset);
    }
}

} // namespace actor_503500
