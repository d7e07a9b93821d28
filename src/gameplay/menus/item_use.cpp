// The commands for one item, and what opens on "Use": medicines act here, other items in item_boost and
// weapon_addon.
#include "gameplay/menus/item_use.h"

#include "gameplay/hud/hud_draw.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/menus/carried_items.h"
#include "gameplay/menus/choice.h"
#include "gameplay/menus/item_notice.h"
#include "gameplay/menus/medicine.h"
#include "main/text/ui_frame.h"

#include <algorithm>

// Does nothing when no row is selected. The row has to belong to the carried range, since that is
// where one piece is removed.
void itemUseUpSelected() {
    if (gItemMenuSelectedRow) {
        inventoryRemoveItemRow(inventoryCarriedRange(), gItemMenuSelectedRow, 1);
    }
}

// Coordinates count from the middle of the screen, so the size must be final before this is
// called. A height of 47 raised by 16 gives y = -23 - 16 = -39.
void panelCentre(UiPanel* panel, s32 raised) {
    panel->bounds.x = static_cast<s16>(-panel->bounds.w / 2);
    panel->bounds.y = static_cast<s16>(-panel->bounds.h / 2 - raised);
}

void panelKeepAbovePrompt(UiPanel* panel) {
    constexpr s32 PROMPT_TOP = 70;
    // Moves the panel up only when its bottom would pass PROMPT_TOP: with a height of 60, y = 30
    // becomes 10, while y = 0 stays. The height must be set before.
    panel->bounds.y = static_cast<s16>(std::min<s32>(panel->bounds.y, PROMPT_TOP - panel->bounds.h));
}

// --- The commands. What they do goes for gItemMenuSelectedRow

void itemMenuDrawUseRow(UiList* list, UiPanel* panel, s32) {
    // Runs each time the row is drawn; what follows happens only once the row is confirmed.
    if (!commandRow(list, panel, {.label = "Use"})) {
        return;
    }
    UiObject* const object = uiObjectOf(panel);
    const s32 itemId = itemIdOf(gItemMenuSelectedRow);
    if (!gItemMenuUseHandlers[itemId]) {
        itemMenuSpawnNotice(object, ITEM_MENU_NOTICE_NO_USE, 0, 0);
    } else if (panelOpen(object, ITEM_MENU_PANEL_USE, itemId)) {
        itemSetIdentified(itemId, 1);
    }
}

namespace {

void itemMenuDrawMoveRow(UiList* list, UiPanel* panel, s32) {
    // Moves nothing itself: the answer goes to whoever opened the commands.
    commandRow(list, panel, {.label = "Move", .answer = ITEM_MENU_RESULT_MOVE});
}

void itemMenuDrawDiscardRow(UiList* list, UiPanel* panel, s32) {
    if (commandRow(list, panel, {.label = "Discard"})) {
        panelOpen(uiObjectOf(panel), gItemMenuDiscardPanelDesc, 0);
    }
}

void itemMenuDrawAttachmentExchangeRow(UiList* list, UiPanel* panel, s32) {
    constexpr s32 ENDS_COMMANDS = 1;
    if (commandRow(list, panel, {.label = "Exchange"})) {
        choiceSpawn(uiObjectOf(panel), ITEM_MENU_PANEL_ATTACHMENT_PICKER, ENDS_COMMANDS);
    }
}

// Refilled for each new command panel and shared by them. At most five commands are added, so even
// a write that isn't kept stays inside.
UiListRowCallback gItemMenuCommandRowCallbacks[6];
UiList gItemMenuCommandList = {.rowCallbacks = gItemMenuCommandRowCallbacks, .rowHeight = ui::LINE_HEIGHT};

/// What could be loaded from the list goes there by "Move", too; only ammunition names the weapon.
bool _isLoadable(const InventoryItemRow& row, bool isInSlot) {
    // Rounds already loaded don't count: with 20 loaded, a row of 21 can still be loaded from, a
    // row of 20 cannot.
    if (itemIsConsumable(row.itemId)) {
        return equipmentGetLoadedConsumableQuantity(inventoryCarriedRange(), row.itemId) < row.qty;
    }
    return isInSlot && itemIsWeapon(row.itemId) && row.itemId != INVENTORY_ITEM_TONFA_BATON &&
           row.itemId != INVENTORY_ITEM_HYPERVELOCITY;
}

// Fills the callbacks in the order they appear on screen and returns their number. A medicine in
// the list gets "Use", "Move" and "Discard", so 3; an empty slot gets "Exchange" alone.
u8 _listCommands(const InventoryItemRow& row, bool isInSlot) {
    UiListRowCallback* next = gItemMenuCommandRowCallbacks;
    // Writes the command in any case but steps on only if it belongs there; otherwise the next one
    // overwrites it, or it lies beyond the returned count.
    const auto add = [&next](UiListRowCallback command, bool isThere = true) {
        *next = command;
        next += isThere;
    };
    const bool isEquipment = row.itemId >= ITEM_FIRST_ARMOR && row.itemId < ITEM_ROW_ID_LIMIT;
    const bool isItem = row.itemId != INVENTORY_ITEM_NONE;
    if (isInSlot && itemIsArmor(row.itemId)) {
        return 0; // an armour doesn't go into slots
    }
    add(itemMenuDrawAttachmentExchangeRow, isInSlot);
    add(itemMenuDrawUseRow, isItem && !isEquipment);
    add(itemMenuDrawLoadRow, _isLoadable(row, isInSlot));
    add(itemMenuDrawMoveRow, !isInSlot);
    add(itemMenuDrawDiscardRow, isItem);
    return static_cast<u8>(next - gItemMenuCommandRowCallbacks);
}

} // namespace

void itemMenuCommandTask(Task* task) {
    constexpr s16 WIDTH = 96;
    UiObject* const object = panelBegin(task);
    UiList& list = gItemMenuCommandList;
    if (panelIsNew(task)) {
        // No selected row stands for an empty place, which still has "Move" in the list or
        // "Exchange" in a slot.
        const InventoryItemRow row = gItemMenuSelectedRow ? *gItemMenuSelectedRow : InventoryItemRow{};
        list.itemCount = list.visibleRowCount.u =
            _listCommands(row, task->spawnArg1.value == ITEM_COMMANDS_OF_SLOT);
        object->panel.bounds.w = WIDTH;
        // The height follows from the row count, and the place above the prompt from the height,
        // so these steps can't change order.
        uiFitPanelToList(&list, &object->panel);
        panelKeepAbovePrompt(&object->panel);
    }
    uiUpdateList(&list, &object->panel);
    panelAnswerButtons(object, UI_RESULT_CONFIRMED);
    panelTakeAnswers(object, UI_RESULT_CONFIRMED);
}

// --- "Use"

void itemMenuUseItemTask(Task* task) {
    UiObject* const object = panelBegin(task);
    // The handler is called every frame, so it has to keep its one-time work to the first.
    if (const ItemMenuUseHandler use = gItemMenuUseHandlers[task->spawnArg1.value]) {
        use(object, task);
    }
}

namespace {

/// The meters start from what she had.
void _takeMedicine(UiPanel* panel, s32 itemId) {
    constexpr s32 WIDTH = 176, HEIGHT = 47, RAISED = 16;
    uiSetPanelContentSize(panel, WIDTH, HEIGHT);
    panelCentre(panel, RAISED);
    // Must come before the medicine acts: the displayed values are set to the old ones and then
    // have something to climb from.
    hudShowVitalsAtOnce();
    // Medicine that wouldn't help is neither taken nor used up; the panel then just shows her
    // status.
    if (medicineHelps(itemId, MEDICINE_IN_MENU)) {
        medicineTake(itemId, MEDICINE_IN_MENU);
        itemUseUpSelected();
    }
}

void itemMenuApplyHealingPanel(UiObject* object, Task* task, s32 healingId) {
    if (panelIsNew(task)) {
        _takeMedicine(&object->panel, healingId);
        noticeStart(task);
    }
    itemMenuDrawPlayerStats(&object->panel, 0);
    // While a meter lags behind, the notice is started anew each frame, so its waiting time can't
    // run out before the climb is over.
    if (gHudDisplayedVitals.hp < gPlayerStatus.hp || gHudDisplayedVitals.mp < gPlayerStatus.mp) {
        noticeStart(task); // its time begins when the meters have stopped
    }
    if (noticeUpdate(task, {.label = "Status", .clock = NOTICE_CLOCK_FOCUS_FRAMES})) {
        // The panel is ending, so the displayed values jump to the real ones and nothing is left
        // to climb.
        hudShowVitalsAtOnce();
    }
}

} // namespace

void itemMenuApplySelectedHealingItem(UiObject* object, Task* task) {
    // The argument is the item id that itemMenuDrawUseRow() gave to the panel.
    itemMenuApplyHealingPanel(object, task, task->spawnArg1.value);
}
