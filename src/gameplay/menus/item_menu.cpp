// The item menu's tables: its panels and what happens on "Use". Most rows belong to other modules.
#include "gameplay/menus/item_menu.h"

#include "gameplay/items/item_catalog.h"
#include "gameplay/menus/item_pickup.h"
#include "main/text/panel_row.h"

#include <initializer_list>

// TaskRoutine is a function type, the void(Task*) that item_menu.h spells out for
// itemMenuInfoTask, so this one statement declares functions and not variables. They have to stay
// outside the unnamed namespace below; declared in there, the names would mean other functions,
// local to this file.
TaskRoutine itemMenuCaptionTask, itemMenuMainPanelTask, itemMenuPlayerSummaryTask, itemMenuWeaponSummaryTask,
    itemMenuInventoryCountTask, itemMenuInventoryPanelTask, itemMenuCollectedItemsTask,
    itemMenuArmorSummaryTask, itemMenuCindralEnergySummaryTask, itemMenuCindralEnergyListTask,
    itemMenuEquipmentDetailTask, itemMenuArmorSelectionTask, itemMenuAmmoSelectionTask,
    itemMenuWeaponSelectionTask, itemMenuAttachmentItemPickerTask, itemMenuAttachNoticeTask,
    itemMenuCommandTask, itemMenuUseItemTask, itemMenuWeaponChoiceListTask, itemMenuReloadNoticeTask,
    itemMenuConsumableChoiceListTask, itemMenuEquipNoticeTask, itemMenuKeyItemCommandTask,
    itemMenuUseKeyItemTask, itemMenuInfoTask, itemMenuWeaponPanelTask, itemMenuArmorPanelTask;

// Handlers for "Use" take the panel's object as well as its task, unlike the panel contents above,
// so the two kinds cannot be swapped between the tables.
void itemMenuApplySelectedHealingItem(UiObject*, Task*);
void itemMenuApplyWeaponAddonPanel(UiObject*, Task*);
void itemMenuApplyMpBoostPanel(UiObject*, Task*);
void itemMenuApplyHpBoostPanel(UiObject*, Task*);
void itemMenuApplyPouchPanel(UiObject*, Task*);
void itemMenuApplyCindralEnergyItem(UiObject*, Task*);
void itemMenuInvokeElementBoostPanel(UiObject*, Task*);

namespace {

constexpr s32 STYLE_UNTITLED = 3;

// Builds the panel table at compile time. It starts zeroed and is filled by row number, so the
// numbers that ItemMenuPanel skips, such as 2 and 7, keep a null content and count as free. Bounds
// are x, y, width and height around an origin at the centre: the information page spans -144 to
// 144 and -104 to 104. Neighbours are meant to touch: the weapon summary starts at -39 and is 72
// high, so the power summary starts at 33. Change one and its neighbour has to follow.
constexpr ItemMenuPanelTable _panels() {
    ItemMenuPanelTable table = {};
    // Writes to `rows` directly because the table's operator[] gives a const reference. The order
    // of the calls does not matter, but a second call for the same row would replace the first. A
    // row outside the table stops the build, as this runs in a constant expression.
    const auto set = [&table](ItemMenuPanel row, s32 style, RECT bounds, u16 otIndex, TaskFunc content) {
        table.rows[row] = uiPanelRow(style, bounds, otIndex, content);
    };
    constexpr s32 TITLED = UI_STYLE_TITLED;
    set(ITEM_MENU_PANEL_PROMPT, STYLE_UNTITLED, {-144, 64, 288, 40}, 768, itemMenuCaptionTask);
    set(ITEM_MENU_PANEL_MAIN, STYLE_UNTITLED, {-144, -104, 72, 64}, 28, itemMenuMainPanelTask);
    set(ITEM_MENU_PANEL_PLAYER_SUMMARY, STYLE_UNTITLED, {-72, -104, 216, 65}, 40, itemMenuPlayerSummaryTask);
    set(ITEM_MENU_PANEL_WEAPON_SUMMARY, TITLED, {-144, -39, 144, 72}, 36, itemMenuWeaponSummaryTask);
    set(ITEM_MENU_PANEL_COUNT, 0, {0, 0, 144, 20}, 48, itemMenuInventoryCountTask);
    set(ITEM_MENU_PANEL_ITEMS, TITLED, {0, -104, 144, 165}, 40, itemMenuInventoryPanelTask);
    set(ITEM_MENU_PANEL_KEY_ITEMS, TITLED, {-144, -104, 144, 120}, 40, itemMenuCollectedItemsTask);
    set(ITEM_MENU_PANEL_ARMOR_SUMMARY, TITLED, {0, -39, 144, 120}, 512, itemMenuArmorSummaryTask);
    set(ITEM_MENU_PANEL_POWER_SUMMARY, TITLED, {-144, 33, 144, 48}, 516, itemMenuCindralEnergySummaryTask);
    set(ITEM_MENU_PANEL_POWERS, TITLED, {-144, -104, 200, 24}, 40, itemMenuCindralEnergyListTask);
    set(ITEM_MENU_PANEL_EQUIPMENT_DETAIL, TITLED, {-152, -104, 144, 104}, 816, itemMenuEquipmentDetailTask);
    set(ITEM_MENU_PANEL_ARMOR_SELECTION, TITLED, {-8, 0, 144, 8}, 32, itemMenuArmorSelectionTask);
    set(ITEM_MENU_PANEL_AMMO_SELECTION, TITLED, {-8, 0, 144, 8}, 32, itemMenuAmmoSelectionTask);
    set(ITEM_MENU_PANEL_WEAPON_SELECTION, TITLED, {-8, 0, 144, 8}, 32, itemMenuWeaponSelectionTask);
    set(ITEM_MENU_PANEL_ATTACHMENT_PICKER, TITLED, {-8, 0, 144, 8}, 32, itemMenuAttachmentItemPickerTask);
    set(ITEM_MENU_PANEL_ATTACH_NOTICE, TITLED, {-60, -40, 144, 78}, 8, itemMenuAttachNoticeTask);
    set(ITEM_MENU_PANEL_COMMANDS, 0, {0, 0, 48, 1}, 16, itemMenuCommandTask);
    set(ITEM_MENU_PANEL_USE, TITLED, {-100, -80, 198, 158}, 8, itemMenuUseItemTask);
    set(ITEM_MENU_PANEL_OPTIONS, TITLED, {-144, -104, 288, 144}, 56, uiUpdateOptionsAfterLoadTask);
    set(ITEM_MENU_PANEL_WEAPON_CHOICE, 0, {-100, -80, 144, 78}, 12, itemMenuWeaponChoiceListTask);
    set(ITEM_MENU_PANEL_RELOAD_NOTICE, TITLED, {-72, -40, 144, 78}, 8, itemMenuReloadNoticeTask);
    set(ITEM_MENU_PANEL_AMMO_CHOICE, 0, {-100, -80, 144, 78}, 12, itemMenuConsumableChoiceListTask);
    set(ITEM_MENU_PANEL_EQUIP_NOTICE, TITLED, {-60, -40, 144, 78}, 8, itemMenuEquipNoticeTask);
    set(ITEM_MENU_PANEL_KEY_ITEM_COMMANDS, 0, {0, 0, 48, 32}, 16, itemMenuKeyItemCommandTask);
    set(ITEM_MENU_PANEL_KEY_ITEM_USE, UI_STYLE_FRAMELESS | TITLED, {-90, -40, 178, 78}, 8,
        itemMenuUseKeyItemTask);
    set(ITEM_MENU_PANEL_INFO, TITLED, {-144, -104, 288, 208}, 8, itemMenuInfoTask);
    set(ITEM_MENU_PANEL_HOTSPOT_PROMPT, STYLE_UNTITLED, {-144, 64, 288, 40}, 56, itemMenuCaptionTask);
    set(ITEM_MENU_PANEL_WEAPON_PANE, TITLED, {-144, -104, 144, 72}, 960, itemMenuWeaponPanelTask);
    set(ITEM_MENU_PANEL_ARMOR_PANE, TITLED, {-144, -32, 144, 91}, 976, itemMenuArmorPanelTask);
    set(ITEM_MENU_PANEL_PICKUP, UI_STYLE_FRAMELESS, {-150, -80, 120, 70}, 60, itemPickupPanelTask);
    return table;
}

// Maps an item to what its "Use" runs. Items not named here keep the null from the initialization,
// which means that they have no use. An id has to lie below ITEM_MENU_USE_HANDLERS, where armour
// begins; a larger one fails to compile here, while a lookup through operator[] answers null for
// it.
constexpr ItemMenuUseHandlerTable _useHandlers() {
    ItemMenuUseHandlerTable table = {};
    // Takes one handler and many items. If an item stands in two lists, the later call wins.
    const auto set = [&table](ItemMenuUseHandler use, std::initializer_list<ItemId> items) {
        for (const ItemId item : items) {
            table.rows[item] = use;
        }
    };
    set(itemMenuApplySelectedHealingItem,
        {INVENTORY_ITEM_RECOVERY_1, INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_COLA,
         INVENTORY_ITEM_MP_BOOST_1, INVENTORY_ITEM_MP_BOOST_2, INVENTORY_ITEM_RINGERS_SOLUTION});
    set(itemMenuApplyWeaponAddonPanel,
        {INVENTORY_ITEM_SMG_CLIP_HOLDER, INVENTORY_ITEM_RIFLE_CLIP_HOLDER, INVENTORY_ITEM_SNAIL_MAGAZINE,
         INVENTORY_ITEM_HAMMER, INVENTORY_ITEM_PYKE, INVENTORY_ITEM_JAVELIN, INVENTORY_ITEM_M203,
         INVENTORY_ITEM_M9});
    set(itemMenuInvokeElementBoostPanel, {INVENTORY_ITEM_SKULL_CRYSTAL, INVENTORY_ITEM_MEDICINE_WHEEL,
                                          INVENTORY_ITEM_HOLY_WATER, INVENTORY_ITEM_OFUDA});
    set(itemMenuApplyHpBoostPanel, {INVENTORY_ITEM_PROTEIN_CAPSULE});
    set(itemMenuApplyMpBoostPanel, {INVENTORY_ITEM_LIPSTICK});
    set(itemMenuApplyPouchPanel, {INVENTORY_ITEM_BELT_POUCH});
    // Covers the whole range of ids, both ends included, so the powers have to stay contiguous in
    // ItemId. Any other item numbered between these two would get this handler as well, even if a
    // list above had given it another. The counter is an s32 because a plain enum cannot be
    // incremented.
    for (s32 power = INVENTORY_ITEM_PYROKINESIS_1; power <= INVENTORY_ITEM_ENERGYBALL_3; power++) {
        table.rows[power] = itemMenuApplyCindralEnergyItem;
    }
    return table;
}

} // namespace

// A constexpr variable would normally be local to its file. The extern declarations in
// item_menu.h, seen first, give both tables external linkage, so that include has to stay. Being
// constants, they are ready before any dynamic initialization runs.
constexpr ItemMenuPanelTable gItemMenuPanelDescriptors = _panels();
constexpr ItemMenuUseHandlerTable gItemMenuUseHandlers = _useHandlers();

// Without initializers, this and the variables after it start as zero: no row selected, no panes
// or information page, and a load selection of ITEM_MENU_LOAD_BOTH.
InventoryItemRow* gItemMenuSelectedRow;
s32 gItemMenuDestinationSelectionMode;
// Indexed by ItemMenuPane, the weapon's pane at 0 and the armour's at 1.
UiObject* gItemMenuDestinationPanes[ITEM_MENU_PANES];
s32 gItemMenuWeaponLoadSelection;
u16 gItemMenuEquipmentDetailOpen;
UiObject* gItemMenuInfoPanel;
s32 gItemMenuUsePresentationPending;
s32 gItemMenuAttemptedUseItemId;

// An array with static lifetime, so a pointer to it stays valid after the function that hands it
// out has returned.
constexpr u8 gItemMenuEmptyPromptText[] = "";

// Meant for any row under the cursor, an empty one included: INVENTORY_ITEM_NONE selects the empty
// text and never reaches itemGetText().
void itemMenuSetItemDescriptionPrompt(s32 itemId) {
    const u8* const text = itemId == INVENTORY_ITEM_NONE
                               ? gItemMenuEmptyPromptText
                               : itemGetText(itemId, ITEM_TEXT_DESCRIPTION_FIRST, 0);
    // Called for an empty row too, so that the description of the item selected before does not
    // stay in the prompt.
    uiSetPromptText(text, 0, 0);
}
