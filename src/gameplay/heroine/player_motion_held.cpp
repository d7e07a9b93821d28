// What holds the heroine in her place: an ailment that freezes her, and the cast of a power.
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_actor_states.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/heroine/player_target.h"
#include "gameplay/heroine/player_weapon.h"
#include "main/saves/savedata.h"

#include <iterator>

namespace {

constexpr u8 PARALYSIS_FRAMES = 90; // from the ailment to the stupor
constexpr u8 PARALYSIS_PRESSES = 15;
constexpr u16 PAD_FACE_AND_DIRECTIONS = 0xF0F0;

/// The phases of a cast; the clips' ends lead from 1 to 2 and from 4 to 5.
enum CyPhase : u16 {
    CY_PHASE_START = 0,
    CY_PHASE_BEGIN = 1,
    CY_PHASE_BEGAN = 2,
    CY_PHASE_CHARGE = 3,
    CY_PHASE_CAST = 4,
    CY_PHASE_END = 5,
};

/// The first of three clips: begin, charge, cast.
constexpr s32 _gCyClips[] = {PLAYER_ANIMATION_CINDRAL_ENERGY_BEGIN_0, PLAYER_ANIMATION_CINDRAL_ENERGY_BEGIN_1,
                             PLAYER_ANIMATION_CINDRAL_ENERGY_BEGIN_2};

u16 _chooseCyClips(u16 power) {
    // A power's number reads as element, ability and level: 321 is element 3, ability 2, level 1.
    // Up to 600 the third ability is asked first, so 331 gets set 2, while 321 gets set 0 and 121
    // set 1. Above 600 only the first ability has set 0.
    const s32 ability = power % 100 / 10;
    if (power > 600) {
        return ability == 1 ? 0 : 1;
    }
    return ability == 3 ? 2 : power >= 300 ? 0 : 1;
}

void _leaveCy(GameActor& actor, Task* task) {
    // The state saved on entry tells where to go back to. Anything but locomotion was a stance of
    // aiming.
    if (actor.stateAux == PLAYER_ACTOR_NORMAL_LOCOMOTION_STATE) {
        playerActorEnterLocomotion(task, 0);
    } else {
        _playerActorEnterAimLocomotion(task, actor.stateAux == PLAYER_ACTOR_NORMAL_AIM_ENTRY_STATE ? 6 : 8);
    }
}

void _chargeOrCast(GameActor& actor, Task* task, s32 clips) {
    // The charge lasts as long as the power's duration runs, not as long as a clip. The signal is
    // latched again on each frame of it.
    if (gAttachmentState.duration) {
        sceneLatchActionSignal(SCENE_COMBAT_ACTION_SIGNAL_CY_ACTIVE);
        return;
    }
    actor.animationState = PLAYER_ACTOR_ANIMATION_CY;
    // The state's own switch does nothing in this phase; the end of the cast clip leads on.
    actor.statePhase = CY_PHASE_CAST;
    const u16 power = gAttachmentState.attachId;
    sceneLatchActionSignal(power >= 300 && power <= 600 ? SCENE_COMBAT_ACTION_SIGNAL_CY_CAST_300_TO_600
                                                        : SCENE_COMBAT_ACTION_SIGNAL_CY_CAST_OTHER);
    playerActorResetChildSlots(task, clips + 2);
}

// --- What a power shows on her

struct CyEffects {
    u16 release, part, charge; // rows of the effects' bank
};
constexpr s32 ROOT = 0, HIPS = 1, HAND = 12;
/// By element and ability, both from 1.
constexpr CyEffects _gCyEffects[6][3] = {
    {{0x10, HAND, 0xAE}, {0x1A0, ROOT, 0xAE}, {0xBE, ROOT, 0xAE}},
    {{0x18, HAND, 0xA8}, {0x14, ROOT, 0xA8}, {0xC0, ROOT, 0xA8}},
    {{0x12, HIPS, 0xA8}, {0x15, HIPS, 0xA8}, {0xAB, HIPS, 0xA8}},
    {{0xCB, ROOT, 0xA8}, {0xCC, ROOT, 0xA8}, {0xCF, ROOT, 0xA8}},
    {},
    {{0x198, HAND, 0}, {0x19D, HAND, 0}, {0x197, HAND, 0}},
};

/// Nothing for a power that isn't one.
CyEffects _effectsOf(u16 power) {
    // The numbers are unsigned, so an element or ability of 0 wraps to a huge value and fails the
    // same test as one that is too high. The sixth element has only level 1: 611 passes, 612 gives
    // nothing.
    const u32 element = power / 100u - 1, ability = power / 10u % 10 - 1, level = power % 10u;
    if (element >= 6 || ability >= 3 || level < 1 || level > 3 || (element == 5 && level != 1)) {
        return {};
    }
    CyEffects effects = _gCyEffects[element][ability];
    // Two powers have a release of their own; part and charge still come from the table.
    if (power == 113) {
        effects.release = 0xFC;
    } else if (power == 121) {
        effects.release = 0x1B;
    }
    return effects;
}

constexpr s32 _effectId(u16 row) {
    return static_cast<s32>(0x80060000 | row);
}

bool _showsCyEffects() {
    const u16 power = gAttachmentState.attachId;
    const bool isHealing = power >= 320 && power <= 329;
    // The heroine's task is tested first because the caller reads her model right after. Powers
    // 320 to 329 show their effects outside battle too, the others only in one.
    return gPlayerActorTasks[0] && gRoomEffectState->cyEffectControl < ROOM_EFFECT_CONTROL_CANCEL_MIN &&
           (isHealing || sceneIsBattleActive());
}

} // namespace

// --- Paralysis

void playerActorEnterParalysis(Task* task) {
    GameActor& actor = *gameActorOf(task);
    // The count goes up only while she is ailing and not yet held, since the increment is the last
    // test. The 90th call holds her.
    if (!(gPlayerStatus.statusFlags & PLAYER_STATUS_PARALYSIS) ||
        actor.state == PLAYER_ACTOR_NORMAL_PARALYSIS_STATE || ++actor.paralysisProgress < PARALYSIS_FRAMES) {
        return;
    }
    // Has to be saved before the next line overwrites it; _playerActorUpdateParalysis() goes back
    // by it.
    actor.stateAux = actor.state;
    actor.state = PLAYER_ACTOR_NORMAL_PARALYSIS_STATE;
    actor.statePhase = 0;
    // Else the end of an attack's clip would free her.
    actor.animationState = PLAYER_ACTOR_ANIMATION_FREE;
    actor.rumblePosted = 0;
    actor.movementSign = actor.turnSign = 0;
    actor.movementMode = GAME_ACTOR_MOVEMENT_STOPPED;
    playerActorClearLockTarget(task);
    playerActorDisarmWeaponBody(actor);
    // Being held also breaks off a power, along with the lock and the weapon's attack.
    gAttachmentState.flags |= ATTACHMENT_FLAG_INTERRUPT;
    playerActorResetWeaponAttack(task, gPlayerStatus.weapon);
    playerActorPlayChildSlotsWithBlend(task, PLAYER_ANIMATION_LOW_HEALTH_IDLE, 0, 6);
}

void _playerActorUpdateParalysis(Task* task) {
    GameActor& actor = *gameActorOf(task);
    actor.movementSign = 0;
    // A cure sets the count to 0, which frees her in this same frame without any presses.
    if (!(gPlayerStatus.statusFlags & PLAYER_STATUS_PARALYSIS)) {
        actor.statePhase = 1;
        actor.paralysisProgress = 0;
    } else if (actor.statePhase == 0) {
        actor.statePhase = 1;
        // From here the same field counts down the presses she still needs, where it counted
        // frames up before.
        actor.paralysisProgress = PARALYSIS_PRESSES;
    }
    // One frame takes off one press at most, however many buttons go down together, so 15 separate
    // frames are needed. When she gets free the count is 0, and an ailment that lasts starts its
    // 90 frames over.
    if (actor.padPressed & PAD_FACE_AND_DIRECTIONS && actor.paralysisProgress > 0) {
        actor.paralysisProgress--;
    }
    if (actor.paralysisProgress > 0) {
        return;
    }
    if (actor.stateAux == PLAYER_ACTOR_NORMAL_LOCOMOTION_STATE) {
        playerActorEnterLocomotion(task, 0);
    } else if (sceneIsBattleActive()) {
        _playerActorEnterAimLocomotion(task, 6);
    } else {
        playerActorEnterAim(task, 6); // only a battle's end leads out of the stance
    }
}

// --- Powers

bool playerActorTryEnterCyAction(Task* task) {
    // Only an armed power begins a cast. Otherwise nothing has been changed, and the caller's
    // state goes on.
    if (gAttachmentState.effectPhase != ATTACHMENT_PHASE_ARMED) {
        return false;
    }
    GameActor& actor = *gameActorOf(task);
    // Saved before it is overwritten, for _leaveCy() to return to.
    actor.stateAux = actor.state;
    actor.state = PLAYER_ACTOR_NORMAL_CY_STATE;
    actor.statePhase = CY_PHASE_START;
    actor.mode = GAME_ACTOR_MODE_NORMAL;
    actor.movementSign = 0;
    actor.movementMode = GAME_ACTOR_MOVEMENT_STOPPED;
    // Lets playerActorUpdateFacing() bring the aiming parts back to rest while the cast plays.
    actor.aimTrackingState = GAME_ACTOR_AIM_TRACKING_DECAY;
    actor.actionArgument = _chooseCyClips(gAttachmentState.attachId);
    return true;
}

void _playerActorNormalState6(Task* task) {
    GameActor& actor = *gameActorOf(task);
    const s32 clips = _gCyClips[actor.actionArgument % std::size(_gCyClips)];
    // Tested ahead of the switch, so a cancelled power ends the cast in this frame, from whatever
    // phase it was in.
    if (gAttachmentState.effectPhase == ATTACHMENT_PHASE_CANCELLED) {
        actor.statePhase = CY_PHASE_END;
    }
    switch (actor.statePhase) {
    case CY_PHASE_START:
        actor.animationState = PLAYER_ACTOR_ANIMATION_CY;
        actor.statePhase = CY_PHASE_BEGIN;
        gAttachmentState.flags |= ATTACHMENT_FLAG_POSE_TAKEN;
        playerActorPlayChildSlotsWithBlend(task, clips, 0, 6);
        sceneLatchActionSignal(SCENE_COMBAT_ACTION_SIGNAL_CY_ACTIVE);
        break;
    // Waits here: the end of the first clip moves the phase on.
    case CY_PHASE_BEGIN:
        sceneLatchActionSignal(SCENE_COMBAT_ACTION_SIGNAL_CY_ACTIVE);
        break;
    case CY_PHASE_BEGAN:
        // The charge clip's end must not move the phase on; the duration does that.
        actor.animationState = PLAYER_ACTOR_ANIMATION_FREE;
        actor.statePhase = CY_PHASE_CHARGE;
        playerActorResetChildSlots(task, clips + 1);
        // The duration is looked at in the same frame, so a power without one goes straight to its
        // cast clip.
        [[fallthrough]];
    case CY_PHASE_CHARGE:
        _chargeOrCast(actor, task, clips);
        break;
    case CY_PHASE_CAST:
        break;
    // The end phase, and any value that isn't a phase, gives her back to the state she came from.
    default:
        _leaveCy(actor, task);
    }
}

void _effectControlTask07State0(Task* task) {
    task->state = 1;
}

void _effectControlTask07State1(Task*) {
    const AttachmentState& power = gAttachmentState;
    if (!_showsCyEffects()) {
        return;
    }
    GfxCoord* const parts = gPlayerActorTasks[0]->extra.tmd->coords;
    const CyEffects effects = _effectsOf(power.attachId);
    // The release shows on the part that the table names, the charge at her root with the power's
    // duration as its argument. The phases exclude each other, so one call spawns one effect at
    // most.
    if (power.effectPhase == ATTACHMENT_PHASE_RELEASED && effects.release) {
        effectSpawn(_effectId(effects.release), &parts[effects.part], 0, nullptr);
    } else if (power.effectPhase == ATTACHMENT_PHASE_CHARGES && effects.charge) {
        effectSpawn(_effectId(effects.charge), &parts[ROOT], power.duration, nullptr);
    }
}
