// The display over the room: what of it is shown in a frame, and the steps of a battle, which it follows.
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
#include "gameplay/hud/hud_draw.h"
#include "gameplay/hud/power_wheel.h"
#include "gameplay/items/equipment.h"
#include "gameplay/menus/menu_root.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/wanted_view.h"
#include "main/disc/cdqueue.h"
#include "main/flow/room_hooks.h"
#include "main/flow/stagemode.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/frame/prim_fields.h"
#include "main/memory/mem.h"
#include "main/pads/pad.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "vantic/libgpu.h"

#include <iterator>

namespace {

// --- Beside the game itself

/// Over a demonstration stands that it is one: light letters over a darker shape.
void _drawDemoLabel() {
    struct Layer {
        u8 code, level, v;
        u16 clut, page;
    };
    constexpr u8 OPAQUE = 0x2D, TRANSLUCENT = 0x2F; // both with the texture's own colours
    constexpr s32 ENTRY = -10, HEIGHT = 63;
    // What is linked last is drawn first.
    for (const Layer& layer :
         {Layer{OPAQUE, 0x80, 128, 0x3F80, 0x00A7}, Layer{TRANSLUCENT, 0x40, 192, 0x3F40, 0x00C7}}) {
        POLY_FT4* const quad = allocPrim<POLY_FT4>();
        SetPolyFT4(quad);
        quad->code = layer.code;
        quad->r0 = quad->g0 = quad->b0 = layer.level;
        setPrimCorners(quad, 22, -107, 150, -107 + HEIGHT);
        setPrimTexels(quad, 0, layer.v, 128, layer.v + HEIGHT);
        quad->clut = layer.clut;
        quad->tpage = layer.page;
        addPrim(otEntry(ENTRY), quad);
    }
}

/// A menu asked for in the last frame opens in this one, unless something else was quicker.
void _handOverMenu(HudState* hud) {
    DisplayState& display = gDisplayState;
    if (hud->queuedMenuMode && !display.pendingMode && display.holdState >= 0) {
        display.pendingMode = hud->queuedMenuMode;
    }
    hud->queuedMenuMode = 0;
}

bool _viewIsChanging() {
    const Task* const view = gameGetTaskSlot(GAME_TASK_SLOT_VIEW_GATE);
    return view && view->spawnArg1.value != wantedView();
}

/// A caption has the pad while the room stands still for it, and when it asks whether she takes a thing.
bool _isReading() {
    const bool isHeld = gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_RUNNING;
    return capIsBusy() && (isHeld || gGameSession->uiOpen) && gAttachmentState.mode == ATTACHMENT_MODE_IDLE;
}

bool _takesMenuButtons() {
    const bool isCasting = gAttachmentState.mode != ATTACHMENT_MODE_IDLE && !gDisplayState.demoScene;
    return !_viewIsChanging() && gDisplayState.holdState >= 0 && !isCasting && gHudInputDelayUpdates <= 0 &&
           !gGameSession->dirActionBusy && !gPlayerStatus.interactionPressed &&
           !gSceneCombatState.signals.parts.endDelayFrames && !gDisplayState.pendingMode && !_isReading();
}

/// The frame that stands still behind a menu shows the room alone; in a battle her state stays on it.
void _queueMenu(HudState* hud, MenuRootMode mode) {
    hud->queuedMenuMode = mode;
    hud->suppression = mode == MENU_ROOT_QUICK_PANEL ? HUD_SUPPRESS_CINDRAL_ENERGY : HUD_SUPPRESS_ALL;
}

void _readMenuButtons(HudState* hud) {
    if (!_takesMenuButtons()) {
        return;
    }
    if (gGameSession->padPressed & PAD_START) {
        if (!hud->inBattle) {
            _queueMenu(hud, MENU_ROOT_ITEMS);
        } else if (_hudCanSwitchCategory(1) && gPlayerStatus.armor) {
            _queueMenu(hud, MENU_ROOT_QUICK_PANEL);
        }
    } else if (gGameSession->padPressed & PAD_SELECT) {
        if (!hud->inBattle) {
            _queueMenu(hud, MENU_ROOT_MAP);
        } else if (!attachmentIsTrainingMode()) {
            _queueMenu(hud, MENU_ROOT_OPTIONS);
        }
    }
}

// --- The steps of a battle

/// HudState.inBattle, for those who don't know the display.
bool _gFollowsBattle;

bool _courseIsOver() {
    return attachmentIsTrainingMode() && gGameSession->battleResetPending;
}

void _leaveBattle(HudState* hud) {
    hud->inBattle = 0;
    hud->battleStep = HUD_BATTLE_STEP_START;
}

void _countEndDelayDown() {
    u8& frames = gSceneCombatState.signals.parts.endDelayFrames;
    if (frames && gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING) {
        frames--;
    }
}

void _start(HudState* hud) {
    if (_viewIsChanging()) {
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
    cdCmdEnqueueDisplayResource(0, 0, 4);
    powerWheelCancel();
    roomEffectRequestCancelCy();
    worldTargetClearActorTargetMarks();
    const u8 flags = gGameSession->flowFlags;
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

void _fight(HudState* hud) {
    constexpr u8 END_FIGHT_FRAME = 2;
    auto& signals = gSceneCombatState.signals.parts;
    gDisplayState.suppressDisconnectPause = 0;
    if (signals.endDelayFrames) {
        _countEndDelayDown();
        if (signals.endDelayFrames == END_FIGHT_FRAME) {
            _endFight(hud);
        }
    } else if (sceneIsInShootingGallery() && gGameSession->battleResetPending) {
        signals.battlePhase = SCENE_COMBAT_BATTLE_IDLE;
        gSceneCombatState.battleRefs = 0;
        gGameSession->battleResetPending = 0;
        powerWheelCancel();
        _leaveBattle(hud);
    }
}

/// She fills her weapon once more, and lowers it.
void _beginEndAction(HudState* hud) {
    _countEndDelayDown();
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
    _countEndDelayDown();
    Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (player && !_finishEndAction(player)) {
        return;
    }
    const s32 weapon = heldWeapon();
    equipmentReloadSelectedWeaponConsumable(weapon, EQUIPMENT_WEAPON_SUPPLY_PRIMARY);
    equipmentReloadSelectedWeaponConsumable(weapon, EQUIPMENT_WEAPON_SUPPLY_SECONDARY);
    if (!_courseIsOver()) {
        hud->suppression = HUD_SUPPRESS_ALL;
    }
    hud->battleStep = HUD_BATTLE_STEP_RESULTS;
}

/// A scene has begun to speak, and has the picture to itself until it ends. Those that end a fight by
/// themselves leave time for its result before they do.
bool _gSceneSpeaks;

/// Scripts that still have to clean up behind a black screen say by another number that they are over.
void _followScene() {
    constexpr u8 EVENT_RUNS = 1;
    _gSceneSpeaks = gGameSession->eventState == EVENT_RUNS && (_gSceneSpeaks || capIsBusy());
}

void _showResults(HudState* hud) {
    if (_viewIsChanging() || _gSceneSpeaks) {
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

/// Captions reach over her health and energy, which make room for them.
bool _isStatusHidden(const HudState* hud) {
    return hud->suppression > HUD_SUPPRESS_CINDRAL_ENERGY || gGameSession->hideHud || capIsBusy();
}

constexpr void (*_gBattleSteps[])(HudState*) = {_start, _fight, _beginEndAction, _waitForEndAction,
                                                _showResults};

void _followBattle(HudState* hud) {
    if (hud->battleStep >= 0 && hud->battleStep < static_cast<s32>(std::size(_gBattleSteps))) {
        _gBattleSteps[hud->battleStep](hud);
    }
    if (_isStatusHidden(hud)) {
        return;
    }
    hudDrawStatusBlock(hud);
    if (equipmentHasEffect(EQUIPMENT_EFFECT_MOTION_DETECTOR) && !gGameSession->sceneUpdatesPaused) {
        hudDrawRadar(hud);
    }
}

void _watchForBattle(HudState* hud) {
    _countEndDelayDown();
    if (sceneIsBattleActive()) {
        hud->inBattle = 1;
        hud->battleStep = HUD_BATTLE_STEP_START;
        cdCmdEnqueueDisplayResource(0, 0, 4);
        powerWheelCancel();
        hud->suppression = HUD_SUPPRESS_ALL;
    } else if (gGameSession->hideHud) {
        hud->suppression = HUD_SUPPRESS_ALL;
    } else if (!_isStatusHidden(hud)) {
        hudDrawStatusBlock(hud);
    }
}

// --- What she fights with

void _showMeansOfBattle(HudState* hud) {
    const GameSession& session = *gGameSession;
    if (equipmentHasEffect(EQUIPMENT_EFFECT_MEDICAL_INSPECTION) && !session.hideHud &&
        !session.sceneUpdatesPaused) {
        hudDrawLockedTargetHp(&hud->targetHpReadout);
    }
    powerWheelUpdate(hud);
    gAttachmentState.flags &= static_cast<u8>(~ATTACHMENT_FLAG_INTERRUPT);
    gHudInputDelayUpdates -= gHudInputDelayUpdates > 0;
}

} // namespace

HudState* hudAllocState() {
    return static_cast<HudState*>(memCalloc(sizeof(HudState), false));
}

void hudUpdateAndDraw(HudState* hud) {
    if (gDisplayState.demoScene) {
        _drawDemoLabel();
    }
    hud->suppression = HUD_SUPPRESS_NONE;
    _followScene();
    _handOverMenu(hud);
    _readMenuButtons(hud);

    worldTargetUpdatePlayerRelativePositions();
    gAttachmentState.effectPhase = ATTACHMENT_PHASE_NONE;
    gDisplayState.suppressDisconnectPause = 1;

    if (hud->inBattle) {
        _followBattle(hud);
    } else {
        _watchForBattle(hud);
    }
    _gFollowsBattle = hud->inBattle;
    if (hud->suppression == HUD_SUPPRESS_NONE && !gGameSession->eventState && !_isReading()) {
        _showMeansOfBattle(hud);
    }
    if (gDisplayState.pendingMode == MENU_ROOT_MAP) {
        roomEffectRequestCancelCy();
    }
}

bool hudHasVictoryToTell() {
    return _gFollowsBattle && gSceneCombatState.signals.parts.battlePhase == SCENE_COMBAT_BATTLE_FINISHED;
}
