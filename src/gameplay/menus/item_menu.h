// What the screens of the item menu share: the table of their panels, what a panel answers, what is chosen,
// and the routines that one screen lends to another. How a panel is made lies in panel_kit.h.
#pragma once

#include "gameplay/items/item_ids.h"
#include "main/text/ui.h"

struct InventoryItemRow;

// --- What a panel leaves in `result`, beside UI_RESULT_CONFIRMED (it is done: its parent closes it and takes
// the focus back) and UI_RESULT_CANCELLED (the whole menu closes). Each panel clears it as its frame begins.

constexpr s16 ITEM_MENU_RESULT_COMMAND_DONE = 9; // so is the panel that opened it
constexpr s16 ITEM_MENU_RESULT_MOVE = 35;        // the selected row waits for its destination

/// What a question leaves in `resultValue`.
enum ItemMenuAnswer : s16 {
    ITEM_MENU_ANSWER_YES = 51,
    ITEM_MENU_ANSWER_NO = 52,
    ITEM_MENU_ANSWER_CANCEL = 53,
    ITEM_MENU_ANSWER_OK = 54,
};

// --- The panels

/// Rows of gItemMenuPanelDescriptors. A screen that ends with UI_RESULT_CONFIRMED names the next one in
/// `resultValue`.
enum ItemMenuPanel : s16 {
    ITEM_MENU_PANEL_PROMPT = 0,
    ITEM_MENU_PANEL_MAIN = 1,
    ITEM_MENU_PANEL_PLAYER_SUMMARY = 3,
    ITEM_MENU_PANEL_WEAPON_SUMMARY = 4,
    ITEM_MENU_PANEL_COUNT = 5,
    ITEM_MENU_PANEL_ITEMS = 6,
    ITEM_MENU_PANEL_KEY_ITEMS = 8,
    ITEM_MENU_PANEL_ARMOR_SUMMARY = 10,
    ITEM_MENU_PANEL_POWER_SUMMARY = 11,
    ITEM_MENU_PANEL_POWERS = 12,
    ITEM_MENU_PANEL_EQUIPMENT_DETAIL = 14, // an EquipmentDetailKind
    ITEM_MENU_PANEL_ARMOR_SELECTION = 18,
    ITEM_MENU_PANEL_AMMO_SELECTION = 19, // the weapon
    ITEM_MENU_PANEL_WEAPON_SELECTION = 20,
    ITEM_MENU_PANEL_ATTACHMENT_PICKER = 21, // 1 from the command "Exchange"
    ITEM_MENU_PANEL_ATTACH_NOTICE = 25,
    ITEM_MENU_PANEL_COMMANDS = 34, // an ItemCommandMode
    ITEM_MENU_PANEL_USE = 35,      // the item
    ITEM_MENU_PANEL_OPTIONS = 36,
    ITEM_MENU_PANEL_WEAPON_CHOICE = 38, // the consumable
    ITEM_MENU_PANEL_RELOAD_NOTICE = 39, // the consumable, 0 to unload, and 256 x the weapon
    ITEM_MENU_PANEL_AMMO_CHOICE = 40,   // the weapon, and ITEM_MENU_JUST_EQUIPPED
    ITEM_MENU_PANEL_EQUIP_NOTICE = 41,  // the weapon or armour
    ITEM_MENU_PANEL_KEY_ITEM_COMMANDS = 43,
    ITEM_MENU_PANEL_KEY_ITEM_USE = 44,
    ITEM_MENU_PANEL_INFO = 45,           // the item, and ItemInfoFlag
    ITEM_MENU_PANEL_HOTSPOT_PROMPT = 46, // the prompt panel above a room
    ITEM_MENU_PANEL_WEAPON_PANE = 47,
    ITEM_MENU_PANEL_ARMOR_PANE = 48,
    ITEM_MENU_PANEL_PICKUP = 49,
    ITEM_MENU_PANELS = 50,
    // Not in the table
    ITEM_MENU_SCREEN_MAP = 256,
    ITEM_MENU_SCREEN_MAIN_FROM_MAP = 257,
};

struct ItemMenuPanelTable {
    UiObjectDesc rows[ITEM_MENU_PANELS];

    constexpr const UiObjectDesc& operator[](s32 row) const { return rows[row]; }
};
/// A row without `contentCallback` is free.
extern const ItemMenuPanelTable gItemMenuPanelDescriptors;

/// Where its panel (the argument of ITEM_MENU_PANEL_EQUIPMENT_DETAIL) finds the item.
enum EquipmentDetailKind : s32 {
    EQUIPMENT_DETAIL_WEAPON = 0,
    EQUIPMENT_DETAIL_AMMO = 1, // of the held weapon, by gItemMenuWeaponLoadSelection
    EQUIPMENT_DETAIL_ARMOR = 2,
    EQUIPMENT_DETAIL_SELECTED_ROW = 3,
};

enum ItemCommandMode : s32 { ITEM_COMMANDS_OF_LIST = 0, ITEM_COMMANDS_OF_SLOT = 4 };

constexpr s32 ITEM_MENU_JUST_EQUIPPED = 0x10000;

/// Of the argument of ITEM_MENU_PANEL_INFO.
enum ItemInfoFlag : s32 {
    ITEM_INFO_PREVIEW_2 = 0x10000, // the picture is that of slot 2, as all choices load it
    ITEM_MENU_INFO_NEXT_REPLAY = 0x20000,
    ITEM_INFO_PREVIEW_1 = 0x40000,
};

// Panels outside the table
extern const UiObjectDesc gItemMenuPreviewPanelDesc;             // item_panels: 1 for a tall picture
extern const UiObjectDesc gItemMenuAttachmentUseWeaponPanelDesc; // item_stats: beside the quick panel
extern const UiObjectDesc gItemMenuArmorAttachmentPanelDesc;     // quick_panel
extern const UiObjectDesc gItemMenuTransferScreenDescriptor;     // item_transfer: 1 for the battle field
extern const UiObjectDesc gItemMenuTransferPanelDescriptors[11];
constexpr s32 ITEM_TRANSFER_PANEL_PROMPT = 10; // a prompt's panel for screens without the menu's own
extern const UiObjectDesc gMenuMapPanelDesc;   // map_menu

// --- What happens on "Use": the content of ITEM_MENU_PANEL_USE, by item. Null where an item has no use.

constexpr s32 ITEM_MENU_USE_HANDLERS = ITEM_FIRST_ARMOR;
using ItemMenuUseHandler = void (*)(UiObject* object, Task* task);
struct ItemMenuUseHandlerTable {
    ItemMenuUseHandler rows[ITEM_MENU_USE_HANDLERS];

    constexpr ItemMenuUseHandler operator[](s32 itemId) const {
        return itemId >= 0 && itemId < ITEM_MENU_USE_HANDLERS ? rows[itemId] : nullptr;
    }
};
extern const ItemMenuUseHandlerTable gItemMenuUseHandlers;

// --- What is chosen just now

/// Under the cursor of the list that has the focus, or waiting for its destination. Null on a row without
/// item.
extern InventoryItemRow* gItemMenuSelectedRow;
/// 1 while an item waits for its destination. The screen of the carried items clears it as it opens.
extern s32 gItemMenuDestinationSelectionMode;
enum ItemMenuPane : s32 { ITEM_MENU_PANE_WEAPON, ITEM_MENU_PANE_ARMOR, ITEM_MENU_PANES };
extern UiObject* gItemMenuDestinationPanes[ITEM_MENU_PANES];
/// Which load a choice of ammunition is for.
enum ItemMenuLoadSelection : s32 { ITEM_MENU_LOAD_BOTH, ITEM_MENU_LOAD_PRIMARY, ITEM_MENU_LOAD_SECONDARY };
extern s32 gItemMenuWeaponLoadSelection;
/// 1 while the panel of what is equipped covers the carried items, which hide.
extern u16 gItemMenuEquipmentDetailOpen;
/// There is one at most.
extern UiObject* gItemMenuInfoPanel;

// What the quick panel leaves to menuApplyPendingItemUseTask(), beside pending_load.h
extern s32 gItemMenuUsePresentationPending; // 1 when she has taken a medicine
extern s32 gItemMenuAttemptedUseItemId;

// --- The prompt below the screens: two lines of text, or a power

extern const u8 gItemMenuEmptyPromptText[];
/// The item's first line of description.
void itemMenuSetItemDescriptionPrompt(s32 itemId);
/// menu_prompt: what uiSetPromptText() and uiSetPromptCyItem() have left in the task.
void itemMenuDrawTaskPrompt(UiObject* object, Task* task);
/// power_menu
void itemMenuDrawAbilityDescription(UiObject* object, s32 abilityId);

// --- What one screen draws or runs for another, by the file that has it

using ItemMenuRow = void(UiList* list, UiPanel* panel, s32 item);

// item_panels
void itemMenuDrawMeter(UiPanel* panel, s32 left, s32 right, s32 centerY, s32 maximum, s32 value,
                       u32 colorRgb);
/// Loads and draws the picture of the focused panel's item, or an empty frame for 0.
void itemMenuUpdateSelectionPreview(UiList* list, UiObject* object, s32 itemId, s32 loadProfile);
void itemMenuSizeUnequippedArmorList(UiList* list, UiObject* object);
ItemMenuRow itemMenuDrawSortRow, itemMenuDrawUseAttachCommandRow, itemMenuDrawKeyItemCommandRow,
    itemMenuDrawMapCommandRow, itemMenuDrawOptionsCommandRow, itemMenuDrawExitCommandRow;

// item_stats
/// HP, MP, EXP and BP; the shown values count up to the real ones.
void itemMenuDrawPlayerStats(UiPanel* panel, s32 topOffset);
/// The held weapon and what it has loaded.
void itemMenuDrawWeaponSummary(UiObject* object, s32 x, s32 rowY);

// weapon_stats
/// With a `displayMode` of 1 beside what is equipped, with arrows.
void itemMenuDrawEquipmentStats(UiObject* object, s32 itemId, s32 displayMode);

// menu_weapon
ItemMenuRow itemMenuDrawLoadRow;

// item_use
ItemMenuRow itemMenuDrawUseRow;

// power_menu
ItemMenuRow itemMenuDrawCyCommandRow;

// item_information: content of ITEM_MENU_PANEL_INFO, for panels of other screens
void itemMenuInfoTask(Task* task);

// menu_actions: what rooms open
s32 itemMenuOpenHotspotCommands(s32 screenX, s32 screenY, s32 actionKind);
s32 itemMenuIsHotspotActionConfirmed();
s32 shopOpenSession(s32 stockSelector);
