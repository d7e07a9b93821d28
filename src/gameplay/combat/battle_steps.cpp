// How a battle begins, is fought and ends, step by step.
#include "gameplay/combat/battle_steps.h"

#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/battle_result.h"
#include "gameplay/combat/combat.h"
#include "gameplay/combat/targets.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_script.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/heroine/player_target.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/hud/hud_state.h"
#include "gameplay/hud/power_wheel.h"
#include "gameplay/items/equipment.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/wanted_view.h"
#include "main/disc/cdqueue.h"
#include "main/flow/room_hooks.h"
#include "main/flow/stagemode.h"
#include "main/flow/view_pictures.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"

#include <iterator>

namespace {

bool _courseIsOver() {
    return attachmentIsTrainingMode() && gGameSession->battleResetPending;
}

// Going back to the first step as well lets the next battle begin with _start().
void _leaveBattle(HudState* hud) {
    hud->inBattle = 0;
    hud->battleStep = HUD_BATTLE_STEP_START;
}

// Tries again in the next frame while the view changes. Outside the gallery the step is left as it
// is, because sceneBattleStartTransitionTask() sets it to the fight.
void _start(HudState* hud) {
    if (viewIsChanging()) {
        return;
    }
    hud->battleAux = 0;
    if (sceneIsInShootingGallery()) {
        hud->battleStep = HUD_BATTLE_STEP_FIGHT;
    } else {
        displayQueueModeTask(gSceneBattleStartTransitionTaskDesc, 0, hud, STAGE_ENTRY_GRAY_CAPTURE);
    }
    gAttachmentState.mode = ATTACHMENT_MODE_IDLE;
}

/// The fight is over: nothing goes on that belonged to it.
void _endFight(HudState* hud) {
    playerStateSetStatusEffects(1, PLAYER_STATUS_ALL_EFFECTS);
    cdCmdEnqueueDisplayResource(0, 0, DISPLAY_PROFILE_VIEW);
    powerWheelCancel();
    roomEffectRequestCancelCy();
    worldTargetClearActorTargetMarks();
    const u8 flags = gGameSession->flowFlags;
    // Normally she ends the fight with a last reload, in _beginEndAction(). When a scene wants the
    // weapon equipped anew, that step is passed over and the weapon is reset at once.
    if (!(flags & GAME_SESSION_FLOW_REEQUIP_WEAPON)) {
        hud->battleStep = HUD_BATTLE_STEP_END_ACTION;
        return;
    }
    if (Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        playerActorResetWeaponAttack(player, gPlayerStatus.weapon);
        if (flags & GAME_SESSION_FLOW_HIDE_REEQUIPPED_WEAPON) {
            playerActorSetScriptedControl(0);
        }
    }
    hud->battleStep = HUD_BATTLE_STEP_WAIT_END_ACTION;
}

// The end delay starts with the last creature's release. From 60 it is counted down to 2, where
// _endFight() runs once, and the steps after it count the rest. The test is for equality after
// counting, so a delay has to start above 2.
void _fight(HudState* hud) {
    constexpr u8 END_FIGHT_FRAME = 2;
    auto& signals = gSceneCombatState.signals.parts;
    gDisplayState.suppressDisconnectPause = 0;
    if (signals.endDelayFrames) {
        battleCountEndDelayDown();
        if (signals.endDelayFrames == END_FIGHT_FRAME) {
            _endFight(hud);
        }
    } else if (sceneIsInShootingGallery() && gGameSession->battleResetPending) {
        // A course has no panel to close the battle, so its phase, its references and the pending
        // flag are cleared here.
        signals.battlePhase = SCENE_COMBAT_BATTLE_IDLE;
        gSceneCombatState.battleRefs = 0;
        gGameSession->battleResetPending = 0;
        powerWheelCancel();
        _leaveBattle(hud);
    }
}

/// She fills her weapon once more, and lowers it.
void _beginEndAction(HudState* hud) {
    battleCountEndDelayDown();
    if (Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        const bool isScenes = gGameSession->flowFlags & GAME_SESSION_FLOW_REEQUIP_WEAPON;
        const u16 mode = gameActorOf(player)->mode;
        if (mode == GAME_ACTOR_MODE_DAMAGE || (mode == GAME_ACTOR_MODE_SCRIPTED && !isScenes)) {
            return; // a last hit, the last creature's grip, or she lies dead
        }
        if (mode == GAME_ACTOR_MODE_NORMAL) {
            playerActorEnterReload(player, 0, PLAYER_ACTOR_RELOAD_BATTLE_END);
        }
    }
    hud->battleStep = HUD_BATTLE_STEP_WAIT_END_ACTION;
}

/// False as long as she is busy.
bool _finishEndAction(Task* player) {
    constexpr u16 PHASE_RELOADED = 1000;
    constexpr u8 SCENE_TAKES_OVER =
        GAME_SESSION_FLOW_REEQUIP_WEAPON | GAME_SESSION_FLOW_HIDE_REEQUIPPED_WEAPON;
    const u8 flags = gGameSession->flowFlags;
    if (!(flags & GAME_SESSION_FLOW_REEQUIP_WEAPON)) {
        const GameActor& actor = *gameActorOf(player);
        const bool reloads = actor.state == PLAYER_ACTOR_NORMAL_RELOAD_STATE; // until something hits her
        if (actor.mode == GAME_ACTOR_MODE_DAMAGE || (reloads && actor.statePhase != PHASE_RELOADED)) {
            return false;
        }
        playerActorExitAim(player);
    } else if ((flags & SCENE_TAKES_OVER) == SCENE_TAKES_OVER) {
        taskMessageDispatch(player, GAME_ACTOR_MESSAGE_END_SCRIPTED,
                            PLAYER_ACTOR_END_SCRIPTED_KEEP_ROOT_OFFSET, 0);
    }
    return true;
}

void _waitForEndAction(HudState* hud) {
    battleCountEndDelayDown();
    Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (player && !_finishEndAction(player)) {
        return;
    }
    const s32 weapon = heldWeapon();
    // Filled here whatever became of the reload, so a hit that broke it off costs her no
    // ammunition.
    equipmentReloadSelectedWeaponConsumable(weapon, EQUIPMENT_WEAPON_SUPPLY_PRIMARY);
    equipmentReloadSelectedWeaponConsumable(weapon, EQUIPMENT_WEAPON_SUPPLY_SECONDARY);
    // _showResults() leaves a finished course without a panel, so the display is not suppressed
    // for it.
    if (!_courseIsOver()) {
        hud->suppression = HUD_SUPPRESS_ALL;
    }
    hud->battleStep = HUD_BATTLE_STEP_RESULTS;
}

/// A scene has begun to speak, and has the picture to itself until it ends. Those that end a fight by
/// themselves leave time for its result before they do.
bool _gSceneSpeaks;

// Waits for the view and for a speaking scene. A finished course and a demo leave the battle here;
// otherwise the step stays, and the result mode resets it together with inBattle.
void _showResults(HudState* hud) {
    if (viewIsChanging() || _gSceneSpeaks) {
        return;
    }
    if (_courseIsOver()) {
        _leaveBattle(hud);
    } else if (gDisplayState.demoScene) {
        gDisplayState.gameMode = DISPLAY_GAME_RESTART;
        _leaveBattle(hud);
    } else {
        displayQueueModeTask(gSceneBattleResultTaskDesc, SCENE_BATTLE_WON, hud, STAGE_ENTRY_RELOAD);
    }
    powerWheelCancel();
}

// HudState::battleStep is the index, so the order has to be that of the HUD_BATTLE_STEP values.
constexpr void (*_gBattleSteps[])(HudState*) = {_start, _fight, _beginEndAction, _waitForEndAction,
                                                _showResults};

} // namespace

// Stands still while the actors are held, so a pause in the room does not use up the delay. The
// test for zero keeps the unsigned byte from wrapping to 255.
void battleCountEndDelayDown() {
    u8& frames = gSceneCombatState.signals.parts.endDelayFrames;
    if (frames && gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING) {
        frames--;
    }
}

/// Scripts that still have to clean up behind a black screen say by another number that they are over.
void battleFollowScene() {
    constexpr u8 EVENT_RUNS = 1;
    // Once speech is noticed the flag holds itself, through gaps between the lines too, until
    // eventState is no longer 1. An event that has not spoken yet holds nothing up.
    _gSceneSpeaks = gGameSession->eventState == EVENT_RUNS && (_gSceneSpeaks || capIsBusy());
}

void battleStep(HudState* hud) {
    // A step outside the table does nothing.
    if (hud->battleStep >= 0 && hud->battleStep < static_cast<s32>(std::size(_gBattleSteps))) {
        _gBattleSteps[hud->battleStep](hud);
    }
}
