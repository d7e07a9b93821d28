// The display over the room: what of it is shown in a frame, and the buttons that open the menus.
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/battle_steps.h"
#include "gameplay/combat/combat.h"
#include "gameplay/combat/targets.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/hud/hud_draw.h"
#include "gameplay/hud/power_wheel.h"
#include "gameplay/items/equipment.h"
#include "gameplay/menus/menu_root.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/wanted_view.h"
#include "main/disc/cdqueue.h"
#include "main/flow/room_hooks.h"
#include "main/flow/view_pictures.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/prim_fields.h"
#include "main/memory/mem.h"
#include "main/pads/pad.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "vantic/libgpu.h"

#include <initializer_list>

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

/// A caption has the pad while the room stands still for it, and when it asks whether she takes a thing.
bool _isReading() {
    const bool isHeld = gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_RUNNING;
    return capIsBusy() && (isHeld || gGameSession->uiOpen) && gAttachmentState.mode == ATTACHMENT_MODE_IDLE;
}

bool _takesMenuButtons() {
    const bool isCasting = gAttachmentState.mode != ATTACHMENT_MODE_IDLE && !gDisplayState.demoScene;
    return !viewIsChanging() && gDisplayState.holdState >= 0 && !isCasting && gHudInputDelayUpdates <= 0 &&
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

// --- Beside a battle

/// HudState.inBattle, for those who don't know the display.
bool _gFollowsBattle;

/// Captions reach over her health and energy, which make room for them.
bool _isStatusHidden(const HudState* hud) {
    return hud->suppression > HUD_SUPPRESS_CINDRAL_ENERGY || gGameSession->hideHud || capIsBusy();
}

void _followBattle(HudState* hud) {
    battleStep(hud);
    if (_isStatusHidden(hud)) {
        return;
    }
    hudDrawStatusBlock(hud);
    if (equipmentHasEffect(EQUIPMENT_EFFECT_MOTION_DETECTOR) && !gGameSession->sceneUpdatesPaused) {
        hudDrawRadar(hud);
    }
}

void _watchForBattle(HudState* hud) {
    battleCountEndDelayDown();
    if (sceneIsBattleActive()) {
        hud->inBattle = 1;
        hud->battleStep = HUD_BATTLE_STEP_START;
        cdCmdEnqueueDisplayResource(0, 0, DISPLAY_PROFILE_VIEW);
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
    battleFollowScene();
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
