// Darro in battle: he raises his weapon, chooses again and again what to do, and lowers it when it is over.
#include "actors/actor_800100/actor_800100.h"

#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/player_weapon.h"
#include "main/memory/random.h"
#include "shared/moves/steering.h"
#include "vantic/os.h"

#include <algorithm>
#include <cstdlib>

namespace actor_800100 {

namespace {

// Takes him through a battle one frame at a time. raiseWeapon leads to decide, which draws what to
// do next by distance and health, and attack, retreat, approach and reload all come back to it
// through _enterDecision. Only decide notices that the battle is over, so whatever he is doing is
// finished first. The functions that enter a state prepare its fields, and the state's own
// function then steps statePhase. The target and the combat counters are handed from state to
// state in the actor.
constexpr s32 LOCK_TRACK_BOTH = COMPANION_LOCK_TRACK_YAW | COMPANION_LOCK_TRACK_PITCH;

s32 _distanceToFocus(const Task* task) {
    return groundDistanceTo(playerActorRoot(task), companionFocus(*gameActorOf(task)));
}

/// From where he faces; below 0 it lies to his left.
s32 _turnToFocus(Task* task) {
    const VECTOR3 place = companionFocus(*gameActorOf(task));
    return playerActorGetTurnToPoint(task, &place);
}

// False without a target too, so a caller who needs one has to test targetNode as well.
bool _isTargetDead(const GameActor& actor) {
    return actor.targetNode && actor.targetNode->state.parts.flags & WORLD_TARGET_NOT_LOCKABLE;
}

// --- The ways into his states

void _enterDecision(Task* task) {
    companionEnterState(task, DARRO_DECIDE);
    companionPlay(task, DARRO_CLIP_AIM, 6);
}

void _enterRetreat(Task* task) {
    companionEnterState(task, DARRO_RETREAT).aimTrackingState = GAME_ACTOR_AIM_TRACKING_DECAY;
    companionSetDecisionDelay(task, 20, 63);
}

void _enterApproach(Task* task) {
    GameActor& actor = companionEnterState(task, DARRO_APPROACH);
    actor.turnRateIndex = PLAYER_ACTOR_TURN_NONE;
    actor.aimTrackingState = GAME_ACTOR_AIM_TRACKING_DECAY;
    // approach counts the frames with something in his way here, so it has to start at 0.
    actor.actionValue = 0;
}

void _enterLowering(Task* task) {
    GameActor& actor = companionEnterState(task, DARRO_LOWER_WEAPON);
    // The end of the clip will move statePhase on.
    actor.animationState = CLIP_ENDS_PHASE;
    actor.targetNode = nullptr;
    playerActorResetWeaponAttack(task, companionWeapon());
    companionPlay(task, DARRO_CLIP_AIM_EXIT, 6);
}

void _beginAttacks(Task* task) {
    GameActor& actor = *gameActorOf(task);
    auto& combat = actor.companionWork->activity.combat;
    // With an empty magazine he reloads instead. That state leads back to decide, which draws
    // again.
    if (combat.attacksRemaining == 0) {
        actor800100EnterReload(task, 0);
        return;
    }
    actor.aimTrackingState = GAME_ACTOR_AIM_TRACKING_TARGET;
    // 15 to 46 ticks before the first shot.
    actor.attackControl.cooldownTicks = static_cast<s16>(15 + (Vantic_Rand() & 31));
    // One to four attacks, each equally likely, since two draws share each result: 6 and 7 both
    // give 4. The M950 draws its own number over this.
    combat.repeatsRemaining = static_cast<u8>(1 + (Vantic_Rand() & 7) / 2);
    enterAttack(task);
}

// --- What he chooses

enum Choice : u8 { CHOICE_NONE, CHOICE_ATTACK, CHOICE_RETREAT, CHOICE_APPROACH, CHOICE_SCAN };

// Nearer than TOO_NEAR or from TOO_FAR on there is no draw. The bands between are 1024 long,
// except that the last one runs from 3072 to 5119.
constexpr s32 TOO_NEAR = 897, BAND_LENGTH = 1024, LAST_BAND = 3, TOO_FAR = 5120;

/// Out of 16; else he retreats.
struct Chances {
    // approach takes the lowest draws and attack the ones after them, so their sum must not pass
    // 16.
    u8 approach, attack;
};
/// By distance, in bands, and CompanionHealthBand.
constexpr Chances _gChances[LAST_BAND + 1][3] = {
    {{0, 11}, {0, 8}, {0, 3}},
    {{0, 13}, {0, 10}, {0, 7}},
    {{0, 15}, {0, 14}, {0, 11}},
    {{10, 6}, {8, 8}, {6, 8}},
};

// At 3500 he is in band 3. With the first health column, draws 0 to 9 approach and 10 to 15
// attack, so he never retreats. With the last one, 0 to 5 approach, 6 to 13 attack, and 14 and 15
// retreat.
Choice _chooseAgainst(s32 distance) {
    if (distance < TOO_NEAR) {
        return CHOICE_RETREAT;
    }
    if (distance >= TOO_FAR) {
        return CHOICE_APPROACH;
    }
    // The minimum is needed from 4096 on, where the division gives 4, one past the last row.
    const auto& [approaches, attacks] =
        _gChances[std::min(distance / BAND_LENGTH, LAST_BAND)][companionGetHealthBand()];
    const s32 draw = Vantic_Rand() & 15;
    return draw < approaches ? CHOICE_APPROACH : draw < approaches + attacks ? CHOICE_ATTACK : CHOICE_RETREAT;
}

// Half the draws do nothing, one in eight approaches and three in eight scan. Doing nothing leaves
// him in decide, so he draws again the next time it runs.
Choice _chooseWithoutTarget() {
    const s32 draw = Vantic_Rand() & 7;
    return draw < 4 ? CHOICE_NONE : draw == 4 ? CHOICE_APPROACH : CHOICE_SCAN;
}

} // namespace

// --- His states

void raiseWeapon(Task* task) {
    enum Phase : u16 { FACES_TARGET, RAISES, WEAPON_IS_UP };
    constexpr s32 AHEAD = 512;
    GameActor& actor = *gameActorOf(task);
    if (actor.statePhase == FACES_TARGET) {
        // The target may have died since it was chosen. If no other is found, he raises the weapon
        // without turning first.
        if (_isTargetDead(actor)) {
            actor.targetNode = worldTargetFindLockNodeFromPad(task);
        }
        if (actor.targetNode && std::abs(_turnToFocus(task)) > AHEAD) {
            companionTrackLockTarget(task, COMPANION_LOCK_TRACK_YAW);
            return;
        }
        actor.statePhase = RAISES;
        // Nothing here sets WEAPON_IS_UP: the end of the clip does, because of this setting.
        actor.animationState = CLIP_ENDS_PHASE;
        companionPlay(task, DARRO_CLIP_AIM_ENTER, 3);
    }
    companionTrackLockTarget(task, LOCK_TRACK_BOTH);
    if (actor.statePhase >= WEAPON_IS_UP) {
        _enterDecision(task);
    }
}

void decide(Task* task) {
    GameActor& actor = *gameActorOf(task);
    if (!sceneIsBattleActive()) {
        _enterLowering(task);
        return;
    }
    // Chosen anew on each pass, so he can change targets between two attacks but not while he is
    // in one.
    actor.targetNode = worldTargetFindLockNode(task);
    if (!actor.targetNode && actor.aimTrackingState == GAME_ACTOR_AIM_TRACKING_TARGET) {
        actor.aimTrackingState = GAME_ACTOR_AIM_TRACKING_DECAY;
    }
    switch (actor.targetNode ? _chooseAgainst(_distanceToFocus(task)) : _chooseWithoutTarget()) {
    case CHOICE_ATTACK:
        _beginAttacks(task);
        break;
    case CHOICE_RETREAT:
        _enterRetreat(task);
        break;
    case CHOICE_APPROACH:
        _enterApproach(task);
        break;
    case CHOICE_SCAN:
        enterScan(task);
        break;
    case CHOICE_NONE:
        break;
    }
}

void attack(Task* task) {
    enum Phase : u16 { FACES_TARGET, FIRES };
    // REACH_MIN lies below TOO_NEAR, so a target that was just far enough away when he decided can
    // come a little closer before he gives the attack up.
    constexpr s32 AHEAD = 384, REACH_MIN = 768;
    companionTrackLockTarget(task, LOCK_TRACK_BOTH);
    GameActor& actor = *gameActorOf(task);
    if (actor.statePhase == FACES_TARGET) {
        if (!actor.targetNode || _distanceToFocus(task) <= REACH_MIN) {
            _enterDecision(task);
            return;
        }
        // He waits here, still turning by the tracking above, until the target is nearly ahead.
        if (std::abs(_turnToFocus(task)) > AHEAD) {
            return;
        }
        actor.statePhase = FIRES;
    }
    // Losing the target ends the attack even with repeats left.
    if (actor.targetNode && actor.companionWork->activity.combat.repeatsRemaining > 0) {
        // The first wait comes from _beginAttacks, the later ones from the weapon's routine in
        // attacks.cpp.
        if (actor.attackControl.cooldownTicks == 0) {
            fire(task);
        }
        return;
    }
    actor.targetNode = nullptr;
    playerActorResetWeaponAttack(task, companionWeapon()); // its flame may still burn
    _enterDecision(task);
}

void retreat(Task* task) {
    enum Phase : u16 { BEGINS, TURNS_AWAY, RUNS };
    constexpr s32 BLOCKED_DISTANCE = 640;
    GameActor& actor = *gameActorOf(task);
    switch (actor.statePhase) {
    case BEGINS: {
        const bool isTargetLeft = _turnToFocus(task) < 0;
        actor.statePhase = TURNS_AWAY;
        actor.turnRateIndex = PLAYER_ACTOR_TURN_MOVING;
        // He turns away from the side the target is on. The direction is kept here because
        // turnSign is given again in each frame of the turn.
        actor.actionValue = isTargetLeft ? 1 : -1;
        // 1024 to 1535, so he runs off at a different angle each time.
        actor.stateTimer = 1024 + (Vantic_Rand() & 511); // the angle that is to lie between them
        companionPlay(task, isTargetLeft ? COMPANION_CLIP_TURN_RIGHT : COMPANION_CLIP_TURN_LEFT, 5);
        break;
    }
    case TURNS_AWAY:
        actor.turnSign = static_cast<s8>(actor.actionValue);
        if (std::abs(_turnToFocus(task)) >= actor.stateTimer) {
            actor.statePhase = RUNS;
            actor.movementMode = GAME_ACTOR_MOVEMENT_RUN;
            // Now counts frames, 20 to 51 of them, and no longer an angle.
            actor.stateTimer = 20 + (Vantic_Rand() & 31);
            companionPlay(task, COMPANION_CLIP_RUN, 5);
        }
        break;
    case RUNS:
        actor.movementSign = 1;
        if (--actor.stateTimer <= 0) {
            // A probe of 0 or less doesn't count as blocked. Only a distance from 1 to 640 makes
            // him look for another way.
            _enterDecision(task);
        } else if (const s32 distance = companionProbeDistance(task);
                   distance > 0 && distance <= BLOCKED_DISTANCE) {
            enterScan(task);
        }
        break;
    }
}

void approach(Task* task) {
    enum Phase : u16 { BEGINS, RUNS };
    constexpr s32 ARRIVED = 2816, PATIENCE = 40;
    GameActor& actor = *gameActorOf(task);
    // The counter rises only in frames with an obstacle and isn't reset between them. The limit is
    // drawn anew each time, from 40 to 103, so he gives up at the 40th such frame at the earliest
    // and at the 103rd at the latest.
    if (companionIsObstacleAhead(task) && ++actor.actionValue >= PATIENCE + (randomNext() & 63)) {
        enterScan(task);
        return;
    }
    const VECTOR3 place = companionFocus(actor);
    if (_isTargetDead(actor)) {
        _enterDecision(task);
    } else if (actor.statePhase == BEGINS) {
        actor.statePhase = RUNS;
        actor.movementMode = GAME_ACTOR_MOVEMENT_RUN;
        companionPlay(task, DARRO_CLIP_AIM_FORWARD, 5);
    } else {
        actor.movementSign = 1;
        // With a target he stops somewhere from 2816 to 3839, which is well inside TOO_FAR, so the
        // next decision can choose to attack. Without one the distance is fixed.
        if (_distanceToFocus(task) <= ARRIVED + (actor.targetNode ? Vantic_Rand() & 1023 : 0)) {
            _enterDecision(task);
        }
    }
    // Also done in the frame that ends the approach, but not when he leaves for a scan.
    playerActorTurnBodyTowardPoint(task, &place);
    playerActorTurnAimTowardPoint(task, &place);
}

void reload(Task* task) {
    GameActor& actor = *gameActorOf(task);
    if (actor.statePhase == 0) {
        // Keeps the effect below from being spawned in every frame of the reload.
        actor.statePhase = 1;
        if (companionWeapon() == PLAYER_ACTOR_WEAPON_MM1 && actor.equipmentTasks[1]) {
            effectSpawn(EFFECT_RELOAD_EMITTER, &playerActorRoot(actor.equipmentTasks[1]),
                        PLAYER_ACTOR_WEAPON_MM1, nullptr);
        }
    }
    playerActorTakeCue(actor); // his hands' cues are no steps
    // Filled from the first frame on, so a reload that is broken off still leaves him a full
    // magazine.
    actor.companionWork->activity.combat.attacksRemaining = companionRounds();
    // The test for a record keeps a clip that hasn't begun from being taken for one that has
    // ended.
    if (playerActorCurrentRecord(actor) && !playerActorIsSlotAdvancingLinearly(task, 1, 0, 0)) {
        _enterDecision(task);
    }
}

} // namespace actor_800100

// Only enters the state: the rounds are filled by reload. The variant is added to the clip's
// number, so 0 plays clip 14 and 1 plays clip 15.
void actor800100EnterReload(Task* companionTask, s32 animationVariant) {
    using namespace actor_800100;
    if (gameActorOf(companionTask)->mode != GAME_ACTOR_MODE_NORMAL) {
        return; // the heroine calls him at a battle's end, hurt or led by a scene as he may be
    }
    GameActor& actor = companionEnterState(companionTask, DARRO_RELOAD);
    actor.movementMode = GAME_ACTOR_MOVEMENT_STOPPED;
    actor.turnRateIndex = PLAYER_ACTOR_TURN_NONE;
    playerActorResetWeaponAttack(companionTask, companionWeapon()); // she may call him out of an attack
    companionPlay(companionTask, static_cast<DarroClip>(DARRO_CLIP_RELOAD + animationVariant), 1);
}
