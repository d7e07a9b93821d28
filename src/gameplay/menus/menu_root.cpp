// The root of the menus that take the whole screen: it waits until the room has darkened, opens the menu, and
// gives the room back together with what the heroine has taken into her hands.
#include "gameplay/menus/menu_root.h"

#include "gameplay/combat/attachments.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/pad_input.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/heroine/player_target.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/hud/hud_draw.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/pending_load.h"
#include "gameplay/menus/item_preview.h"
#include "gameplay/menus/panel_kit.h"
#include "gameplay/scripts/script.h"
#include "main/disc/cdqueue.h"
#include "main/flow/stagemode.h"
#include "main/flow/view_pictures.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/frame/frame_pacing.h"
#include "main/memory/mem.h"
#include "main/models/tmd.h"
#include "main/sound/sound.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"
#include "main/tasks/task_rows.h"

extern const UiObjectDesc gBrinShootingGalleryWeaponSelectPanelDesc;

namespace {

// Indexes _gRootStates, so the order of both must match. The states follow one another, except
// that ROOT_BEGIN may skip ROOT_DARKEN.
enum RootState : s32 {
    ROOT_BEGIN,
    ROOT_DARKEN,
    ROOT_CAPTURE,
    ROOT_OPEN,
    ROOT_SHOW,
    ROOT_WAIT,
    ROOT_CLOSE,
    ROOT_RESTORE,
};

MenuRootMode _modeOf(const Task* root) {
    return static_cast<MenuRootMode>(root->spawnArg1.value);
}

void _setFlipMode(DisplayFlipMode flipMode) {
    gDisplayState.control.flags.flipMode = flipMode;
}

// --- What she holds

s32 gItemMenuPreviousWeaponSelection, gItemMenuPreviousWeaponSlotSelection, gItemMenuPreviousSecondaryItemId;

/// -1 without a weapon.
s32 _secondaryItem() {
    // The -1 also makes a change between bare hands and a weapon with a load visible to the
    // comparison.
    const EquipmentWeaponLoad* const load = equipmentGetWeaponLoad(heldWeapon());
    return load ? load->secondaryItemId : -1;
}

void _rememberEquipment() {
    gItemMenuPreviousWeaponSelection = gPlayerStatus.weapon;
    gItemMenuPreviousWeaponSlotSelection = gPlayerStatus.weaponSlotItem;
    gItemMenuPreviousSecondaryItemId = _secondaryItem();
}

// Asked in _close and again in _restore against the values stored by _begin. Nothing here rewrites
// those in between, so the weapon taken away in the one is replaced in the other. The secondary
// item is compared as well, since the same weapon may have come back with another load.
bool _equipmentHasChanged() {
    return gItemMenuPreviousWeaponSelection != gPlayerStatus.weapon ||
           gItemMenuPreviousWeaponSlotSelection != gPlayerStatus.weaponSlotItem ||
           gItemMenuPreviousSecondaryItemId != _secondaryItem();
}

/// The room's tasks stand still meanwhile, so they end at once and not in their next frame.
void _takeOldWeaponAway() {
    constexpr s32 PRIORITY_WEAPONS = 82;
    TaskNode* const active = taskGetActiveList();
    // The calls below are to work on the room's tasks, so its list is made the active one for a
    // moment. The menu's list is put back at the end.
    taskSetActiveList(&gTaskDefaultList);
    gDisplayState.immediateTaskFree = 1;
    const u8 weapon = gPlayerStatus.weapon;
    // The old weapon's number is put back while its equipment is removed, because the status
    // already names the new one. It must be the new one again before the resources are queued
    // below.
    gPlayerStatus.weapon = static_cast<u8>(gItemMenuPreviousWeaponSelection);
    playerActorRemoveEquipment();
    taskCallExitForPriority(&gTaskDefaultList, PRIORITY_WEAPONS);
    gPlayerStatus.weapon = weapon;
    gDisplayState.immediateTaskFree = 0;
    taskSetActiveList(active);
    loadingEnqueueEquippedWeaponResources();
}

/// Its model gets its buffers together with those of the room.
void _giveNewWeapon(MenuRootMode mode) {
    constexpr s32 AIM_BLEND_FRAMES = 5;
    TaskNode* const active = taskGetActiveList();
    taskSetActiveList(&gTaskDefaultList);
    // Holds for the models created by the restore and by the poses below, and has to be cleared
    // again before the function returns.
    gTaskDeferModelBufferAllocation = true;
    playerActorRestoreEquipment();
    if (Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        if (sceneIsBattleActive()) {
            playerActorEnterAim(player, AIM_BLEND_FRAMES);
        }
        if (mode == MENU_ROOT_GALLERY) {
            playerActorPlayArmed(PLAYER_ANIMATION_AIM_IDLE, 0);
        }
    }
    gTaskDeferModelBufferAllocation = false;
    taskSetActiveList(active);
}

// --- Opening

void _begin(Task* root) {
    displaySetFrameTiming(FRAME_TIMING_MENU);
    gItemMenuRoomRestorePending = 0;
    sndEvtRequestScriptDuckAcquire();
    itemMenuClearPreviewItems();
    gItemMenuInfoPanel = nullptr;
    // Has to happen before a panel opens, as the player can change the equipment from then on.
    _rememberEquipment();
    inventoryUpdateIceBag();
    const MenuRootMode mode = _modeOf(root);
    // These two modes skip the fade and the frame capture that _darken would request.
    const bool isDarkened = mode != MENU_ROOT_QUICK_PANEL && mode != MENU_ROOT_GALLERY;
    // Counted down in _capture, not here: the first call there leaves 1 and returns, the second
    // reaches 0 and goes on. That puts a frame between the request for the capture and the
    // opening.
    root->killCountdown = 2;
    root->state = isDarkened ? ROOT_DARKEN : ROOT_CAPTURE;
}

void _darken(Task* root) {
    if (stageGetFadeStatus() == 1) {
        stageRequestFrameCapture();
        stageResetFadeLevel();
        root->state = ROOT_CAPTURE;
    }
}

void _capture(Task* root) {
    if (--root->killCountdown > 0) {
        return;
    }
    _setFlipMode(DISPLAY_FLIP_HOLD);
    stageEnsureTaskOrderingTables();
    stageEnsureHeapTaskPrimitiveBuffer();
    root->state = ROOT_OPEN;
}

// What uiSpawnObject needs for the topmost panel of a mode.
struct RootPanel {
    const UiObjectDesc* panel;
    s32 argument, control, openingDelay;
};

RootPanel _panelOf(MenuRootMode mode) {
    switch (mode) {
    case MENU_ROOT_QUICK_PANEL:
        return {&gItemMenuArmorAttachmentPanelDesc, 0, 1, 1};
    case MENU_ROOT_MAP:
        return {&gMenuMapPanelDesc, 0, 1, 8};
    case MENU_ROOT_GALLERY:
        return {&gBrinShootingGalleryWeaponSelectPanelDesc, 0, 1, 1};
    case MENU_ROOT_OPTIONS:
        return {&gItemMenuPanelDescriptors[ITEM_MENU_PANEL_OPTIONS], 1, 1, 2};
    default:
        // Control is 0 because the prompt takes no input itself. The screen that it opens as its
        // child does.
        return {&gItemMenuPanelDescriptors[ITEM_MENU_PANEL_PROMPT], 0, 0, 2};
    }
}

void _clearNextFrame() {
    constexpr s16 BUFFER_LINES = 272;
    // The two picture buffers lie one below the other, 272 lines apart, and the exclusive or picks
    // the one not in frameBuffer: 0 gives y = 272, 1 gives y = 0.
    RECT picture = {0, static_cast<s16>(BUFFER_LINES * (gDisplayState.frameBuffer ^ 1)), DISPLAY_WIDTH,
                    DISPLAY_HEIGHT};
    ClearImage(&picture, 0, 0, 0);
    // ClearImage merely queues the work, so this waits until the GPU has finished it.
    DrawSync(0);
}

/// False when it has to be tried again.
bool _openPanel(Task* root) {
    const MenuRootMode mode = _modeOf(root);
    const RootPanel top = _panelOf(mode);
    UiObject* const panel = uiSpawnObject(top.panel, top.argument, top.control, top.openingDelay, nullptr);
    if (!panel) {
        return false;
    }
    root->spawnArg2 = panel;
    gGameSession->uiOpen = 1;
    gUiPromptObject = nullptr;
    if (mode == MENU_ROOT_OPTIONS) {
        cdCmdEnqueueDisplayResource(1, 0, 0);
    } else if (mode != MENU_ROOT_MAP && mode != MENU_ROOT_GALLERY) {
        gDisplayState.keepGraphics = 1;
    }
    if (mode != MENU_ROOT_GALLERY && mode != MENU_ROOT_QUICK_PANEL) {
        itemMenuPlay(ITEM_MENU_SOUND_OPEN);
    }
    return true;
}

void _open(Task* root) {
    _setFlipMode(DISPLAY_FLIP_HOLD);
    // Waits until the disc queue is empty and both buffer numbers agree, because the clearing
    // below derives its target from frameBuffer.
    if (!cdCmdIsIdle() || gDisplayState.frameBuffer != gDisplayState.drawBuffer) {
        return;
    }
    _clearNextFrame();
    memInitAuxHeap();
    // A demonstration opens no panel. It asks for a restart and still runs through the later
    // states, so the room is given back in the usual way.
    if (gDisplayState.demoScene) {
        gDisplayState.gameMode = DISPLAY_GAME_RESTART;
    } else if (!_openPanel(root)) {
        // The state stays ROOT_OPEN, so the next frame repeats the whole step, with the clearing
        // and the heap set up anew.
        return;
    }
    root->state = ROOT_SHOW;
}

// --- Closing

void _wait(Task* root) {
    constexpr s16 CLOSING_FRAMES = 12;
    // There is none in a demonstration.
    if (UiObject* const top = uiObjectOf(root)) {
        if (top->result != UI_RESULT_CANCELLED && top->result != UI_RESULT_CONFIRMED) {
            return;
        }
        uiStartTreeClosing(top, top->owner);
        if (_modeOf(root) != MENU_ROOT_QUICK_PANEL && _modeOf(root) != MENU_ROOT_GALLERY) {
            itemMenuPlay(ITEM_MENU_SOUND_CLOSE);
        }
    }
    // Reached with or without a panel. The fade set up below runs while the panels close, and
    // _close counts these frames down.
    root->killCountdown = CLOSING_FRAMES;
    stageSetFadeMax(255);
    stageConfigureFade(0, 0, 0, 1);
    root->state = ROOT_CLOSE;
}

/// From now on the screens may hold the picture themselves.
void _show(Task* root) {
    _setFlipMode(DISPLAY_FLIP_TASK_ONLY);
    root->state = ROOT_WAIT;
    // Called in the same frame, so a demonstration starts closing at once. ROOT_WAIT is set before
    // the call because _wait may move on to ROOT_CLOSE.
    _wait(root);
}

void _close(Task* root) {
    // Stops at 0 rather than running below it, since the disc queue or the buffers may keep this
    // state waiting for longer than the countdown.
    root->killCountdown -= root->killCountdown > 0;
    if (root->killCountdown > 0 || !cdCmdIsIdle() || gDisplayState.frameBuffer != gDisplayState.otBuffer) {
        return;
    }
    const GameLocationKey& location = gGameSession->location;
    _setFlipMode(DISPLAY_FLIP_HOLD);
    stageReleaseTaskPrimitiveBuffer();
    memConfigureImageMemory(location.stage, location.area);
    if (!sceneIsBattleActive()) {
        attachmentEnqueueHealingSoundLoad();
    }
    // Set when the map was opened from the menus. The view's picture is then fetched again before
    // the room is shown.
    if (gItemMenuRoomRestorePending) {
        loadingRestoreViewImageAndEnqueueResources(1);
    }
    memInitAuxHeap();
    equipmentSyncPrimaryAttackSelector();
    if (_equipmentHasChanged()) {
        // This also queues the loading of the new weapon, which is why the next state waits for
        // the disc.
        _takeOldWeaponAway();
    }
    root->state = ROOT_RESTORE;
}

TaskDesc _gMenuPendingItemUseTaskDesc[] = {taskRow(TASK_PRIORITY_PROP, menuApplyPendingItemUseTask)};

void _restore(Task* root) {
    constexpr s32 FADE_IN_FRONT = 2;
    // The loads queued by _close have to be finished before the new weapon is built from them.
    if (!cdCmdIsIdle()) {
        return;
    }
    if (_equipmentHasChanged()) {
        _giveNewWeapon(_modeOf(root));
    }
    displaySetFrameTiming(FRAME_TIMING_ROOM);
    gDisplayState.keepGraphics = 0;
    gGameSession->uiOpen = 0;
    gpuResetAndInvalidateModelBuffers();
    if (stageGetLoadBuffersCleared()) {
        stageRequestViewTransitionAndModeExit(gGameSession->location.view);
    } else {
        stageRequestModeTaskExit();
    }
    taskSpawnOnDefaultList(TASK_BANK_OBJECT, OBJECT_TASK_DISPLAY_TRANSITION, FADE_IN_FRONT, 0);
    // The hold is acquired when the task was really spawned, because that task releases it.
    // Otherwise the hold would stay for good.
    if (taskSpawnFromTableOnDefaultList(_gMenuPendingItemUseTaskDesc, 0, 0, 0)) {
        displayAcquireMenuHold();
    }
    gPadInputMenuUnlockUpdates = PAD_INPUT_MENU_UNLOCK_UPDATES;
    hudDelayInputAfterMenu();
    taskCallExit(root);
    // The counterpart of the acquire in _begin.
    sndEvtRequestScriptDuckRelease();
}

// Indexed by RootState.
constexpr TaskFunc _gRootStates[] = {_begin, _darken, _capture, _open, _show, _wait, _close, _restore};

} // namespace

void menuRootTask(Task* task) {
    _gRootStates[task->state](task);
}

// --- Afterwards

void menuApplyPendingItemUseTask(Task* task) {
    Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    // A reload chosen in the menu is carried out in battle with a player present. Otherwise the
    // pending item is dropped. The request itself is cleared either way, so it cannot come up
    // again after the next menu.
    if (gEquipmentPendingConsumableId && gEquipmentMenuReloadPending) {
        if (sceneIsBattleActive() && player) {
            // The sign of the pending id carries a meaning of its own, and is passed on as a flag.
            playerActorEnterReload(player, gEquipmentPendingConsumableId < 0, PLAYER_ACTOR_RELOAD_MENU);
        } else {
            gEquipmentPendingConsumableId = 0;
        }
        gEquipmentMenuReloadPending = 0;
    }
    if (gItemMenuUsePresentationPending) {
        taskMessageDispatch(player, PLAYER_ACTOR_MESSAGE_ENTER_ITEM_USE, 0, 0);
        gItemMenuUsePresentationPending = 0;
    }
    if (gItemMenuAttemptedUseItemId == INVENTORY_ITEM_EAU_DE_TOILETTE) {
        playerStateSetStatusEffects(0, PLAYER_STATUS_BERSERKER);
    }
    gItemMenuAttemptedUseItemId = 0;
    // Releases the hold that _restore acquired on spawning this task. The task then ends, having
    // run for one call.
    displayReleaseMenuHold();
    taskCallExit(task);
}
