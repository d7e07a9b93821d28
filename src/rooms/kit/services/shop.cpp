// The shop: categories, a list of what each offers, and what happens when the player buys. It is the same in
// all rooms that have one.
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/menus/item_icons.h"
#include "gameplay/menus/item_notice.h"
#include "gameplay/menus/item_preview.h"
#include "gameplay/menus/menu_mode.h"
#include "gameplay/menus/panel_text.h"
#include "main/disc/cdqueue.h"
#include "main/memory/mem.h"
#include "main/pads/pad.h"
#include "main/text/panel_row.h"
#include "main/text/text_draw.h"
#include "main/text/ui_frame.h"
#include "rooms/kit/services/shop_stock.h"

#include <algorithm>
#include <iterator>

namespace {

s32 _priceOf(s32 itemId) {
    return itemDescriptor(itemId).price;
}
/// Of ammunition, what one purchase gives.
s32 _packOf(s32 consumableId) {
    // The table begins with the first consumable, so the id has to be one: 0 is the entry of
    // ITEM_FIRST_CONSUMABLE itself.
    return gInventoryConsumableStacks[consumableId - ITEM_FIRST_CONSUMABLE].packQty;
}

// Beside ammunition stands the size of a pack, not what she carries.
void _drawItem(UiObject* object, s32 x, s32 y, s32 itemId, u32 color) {
    itemMenuDrawItemRow(object, x, y, itemId, color, 0);
    if (itemIsConsumable(itemId)) {
        itemMenuDrawQuantity(object, x, y, _packOf(itemId), color);
    }
}

// Takes the whole price first and then gives the packs one by one, so 3 packs at 200 cost 600 BP.
// It checks neither BP nor room; _shopDrawPurchaseRow and _packLimit have to do so beforehand.
void _buy(s32 itemId, s32 count) {
    gPlayerStatus.bp -= _priceOf(itemId) * count;
    for (; count > 0; count--) {
        inventoryGiveItem(inventoryCarriedRange(), itemId, INVENTORY_GIVE_ONE_PACK);
    }
}

// --- Several packs of ammunition

/// As many as she can carry, of which the last may be too much, and pay for.
s32 _packLimit(s32 consumableId) {
    const s32 pack = _packOf(consumableId), price = _priceOf(consumableId);
    const s32 room = gInventoryConsumableStacks[consumableId - ITEM_FIRST_CONSUMABLE].maxHeld -
                     inventoryGetConsumableStackQuantity(inventoryCarriedRange(), consumableId);
    // Division rounded up: with packs of 30 and room for 70 it is 69 / 30 + 1 = 3, the last pack
    // being partly too much, while room for 60 gives 59 / 30 + 1 = 2. A pack size of 0 or no room
    // left gives 1, which also avoids dividing by zero.
    const s32 limit = pack && room > 0 ? (room - 1) / pack + 1 : 1;
    // With 500 BP and a price of 200 the 3 from above becomes 2. Something free is limited by room
    // alone, as its price can't be divided by.
    return price ? std::min(limit, gPlayerStatus.bp / price) : limit;
}

void _shopPurchaseQuantityTask(Task* task) {
    UiObject* const object = panelBegin(task);
    UiPanel* const panel = &object->panel;
    const s32 itemId = task->spawnArg1.value, right = panelContentWidth(panel) - 2;
    // The count has to survive from frame to frame, so it is kept in the task and changed through
    // this reference.
    s32& count = task->extraState.value;
    if (panelIsNew(task)) {
        count = 1;
        uiSetPanelContentSize(panel, 0, uiGetTextRowsHeight(3) - 3);
    }
    _drawItem(object, panel->contentLeft.s + 2, panel->contentTop.s + 15, itemId, TEXT_COLOR);
    panelDrawText(panel, panel->contentLeft.s + 152, panel->contentTop.s + 12, textBytes("x"), TEXT_COLOR, 0);
    panelDrawFigure(panel, right, 12, count, PANEL_TEXT_RIGHT);
    panelDrawSeparator(panel, 18);
    panelDrawHeading(panel, right, 26, "BP", PANEL_TEXT_RIGHT);
    panelDrawFigure(panel, right, 40, count * _priceOf(itemId), PANEL_TEXT_RIGHT);

    // One step a frame at most; if buttons of both directions are pressed together, up and right
    // win.
    const s32 step = panelIsPressed(panel, PAD_UP | PAD_RIGHT)    ? 1
                     : panelIsPressed(panel, PAD_DOWN | PAD_LEFT) ? -1
                                                                  : 0;
    // A step counts only if clamping leaves it unchanged. At a limit of 3, going from 3 to 4 is
    // clamped back to 3 and so ignored, without a sound. The limit must not be below 1 here, which
    // the BP test in _shopDrawPurchaseRow ensures before this panel opens.
    if (step && count + step == std::clamp(count + step, 1, _packLimit(itemId))) {
        count += step;
        itemMenuPlay(ITEM_MENU_SOUND_SYSTEM_CURSOR);
    } else if (panelIsPressed(panel, gPadConfirmButtonMask)) {
        _buy(itemId, count);
        itemMenuPlay(ITEM_MENU_SOUND_SYSTEM_CONFIRM);
        // Buying and cancelling end with the same result, so the panel beneath can't tell one from
        // the other.
        object->result = ITEM_MENU_RESULT_COMMAND_DONE;
    } else if (panelIsPressed(panel, gPadCancelButtonMask)) {
        itemMenuPlay(ITEM_MENU_SOUND_CANCEL);
        object->result = ITEM_MENU_RESULT_COMMAND_DONE;
    }
}

constexpr UiObjectDesc _gShopPurchaseQuantityDescriptor =
    uiPanelRow(3, {-72, -32, 184, 48}, 16, _shopPurchaseQuantityTask);

// --- "Purchase"

enum ShopNotice : s32 { SHOP_NOTICE_NO_BP, SHOP_NOTICE_NO_ROOM, SHOP_NOTICE_ENOUGH_AMMUNITION };

void _shopNoticeTask(Task* task) {
    constexpr const char* TEXTS[] = {"Insufficient BP.", "Inventory full.", "Ammunition capacity reached."};
    UiObject* const object = panelBegin(task);
    const char* const text = TEXTS[task->spawnArg1.value];
    if (panelIsNew(task)) {
        // Measured and started on the first run only; the text is drawn and the notice updated in
        // every frame.
        uiSizePanelForTextDefault(&object->panel, textBytes(text));
        noticeStart(task);
    }
    itemMenuDrawLine(object, 15, text);
    noticeUpdate(task, {.label = "Notice", .clock = NOTICE_CLOCK_TICKS});
}

constexpr UiObjectDesc _gShopNoticeDescriptor =
    uiPanelRow(UI_STYLE_TITLED, {-96, -48, 192, 96}, 8, _shopNoticeTask);

void _shopDrawPurchaseRow(UiList* list, UiPanel* panel, s32) {
    UiObject* const object = uiObjectOf(panel);
    // The item is the argument that the prompt's own task was opened with by _shopDrawItemRow.
    const s32 itemId = object->owner->spawnArg1.value;
    const InventoryItemRange* const carried = inventoryCarriedRange();
    if (!commandRow(list, panel,
                    {.label = "Purchase", .sound = ITEM_MENU_SOUND_SYSTEM_CONFIRM, .font = FONT_SMALL})) {
        return;
    }
    // BP are tested before room, so with both lacking she is told about the BP. Passing this test
    // also means that at least one pack can be paid for when the quantity panel opens.
    if (gPlayerStatus.bp < _priceOf(itemId)) {
        panelOpen(object, _gShopNoticeDescriptor, SHOP_NOTICE_NO_BP);
    } else if (!inventoryCanAddItem(carried, itemId)) {
        // A refusal of ammunition that she already holds is put down to its capacity; for
        // everything else, and for ammunition she has none of, the inventory counts as full.
        const bool hasSome = itemIsConsumable(itemId) && inventoryGetItemQuantity(carried, itemId);
        panelOpen(object, _gShopNoticeDescriptor,
                  hasSome ? SHOP_NOTICE_ENOUGH_AMMUNITION : SHOP_NOTICE_NO_ROOM);
    } else if (itemIsConsumable(itemId)) {
        // Ammunition asks for a number of packs first. Other items are bought singly at once, and
        // the result then closes the prompt.
        if (UiObject* const quantity = panelOpen(object, _gShopPurchaseQuantityDescriptor, itemId)) {
            uiPositionRowDialog(&quantity->panel, list, panel);
        }
    } else {
        _buy(itemId, 1);
        object->result = UI_RESULT_CONFIRMED;
    }
}

// Gives the prompt the same answer as a finished purchase. The category list takes its label from
// here as well.
constexpr CommandRow _gPassRow = {.label = "Pass",
                                  .answer = UI_RESULT_CONFIRMED,
                                  .sound = ITEM_MENU_SOUND_SYSTEM_CONFIRM,
                                  .font = FONT_SMALL};

void _shopDrawPassRow(UiList* list, UiPanel* panel, s32) {
    commandRow(list, panel, _gPassRow);
}

UiListRowCallback _gShopPurchasePromptRowCallbacks[] = {_shopDrawPurchaseRow, _shopDrawPassRow};
UiList _gShopPurchasePromptList = {.rowCallbacks = _gShopPurchasePromptRowCallbacks,
                                   .itemCount = std::size(_gShopPurchasePromptRowCallbacks),
                                   .visibleRowCount = {std::size(_gShopPurchasePromptRowCallbacks)},
                                   .wrapNavigation = 1,
                                   .rowHeight = 10};

void _shopPurchasePromptTask(Task* task) {
    UiObject* const object = panelBegin(task);
    UiList* const list = &_gShopPurchasePromptList;
    if (panelIsNew(task)) {
        // The list is static and serves every prompt in turn, so its panel is fitted again on each
        // opening.
        uiFitPanelToList(list, &object->panel);
        uiSetListSystemCursorSound(list, 1);
    }
    uiUpdateList(list, &object->panel);
    panelAnswerButtons(object, UI_RESULT_CONFIRMED);
    panelTakeAnswers(object, UI_RESULT_CONFIRMED);
}

constexpr UiObjectDesc _gShopPurchasePromptDescriptor =
    uiPanelRow(0, {48, 32, 70, 32}, 20, _shopPurchasePromptTask);

// --- Batteries and fuel: one weapon after another is filled up

const EquipmentWeaponSupply* gShopRefillSupply;
// Only for the display: it starts at the old quantity and climbs in _drawRefill, while the weapon
// itself is already full.
s32 gShopRefillDisplayQuantityFixed; // 24.8 fixed point

// BEGIN searches from the first weapon and NEXT from behind the last one shown; SHOW stays until
// the countdown or a button moves it on.
enum RefillState : s32 { REFILL_BEGIN, REFILL_NEXT, REFILL_SHOW };

/// False behind the last weapon.
bool _refillFrom(Task* task, s32 first) {
    // Finds the next carried weapon that takes a supply, at `first` or later, and fills it at
    // once. The animation comes afterwards, so skipping it costs nothing. gShopRefillSupply is
    // current for _drawRefill only after this has returned true.
    const s32 index = equipmentFindNextCarriedWeaponSupply(first);
    if (index < 0) {
        return false;
    }
    gShopRefillSupply = equipmentGetWeaponSupply(index);
    const s32 weaponId = gShopRefillSupply->weaponItemId;
    EquipmentWeaponLoad* const load = equipmentGetWeaponLoad(weaponId);
    // A reference to one of the weapon's two loads, whichever the supply belongs to, so the
    // assignment below writes straight into the weapon.
    u8& quantity = gShopRefillSupply->supplyLoad == EQUIPMENT_WEAPON_SUPPLY_PRIMARY ? load->primaryQty
                                                                                    : load->secondaryQty;
    // The old quantity has to be taken before the load is overwritten. A quantity of 12 becomes
    // 3072.
    gShopRefillDisplayQuantityFixed = quantity << 8;
    quantity = static_cast<u8>(equipmentGetWeaponLoadCapacity(weaponId, gShopRefillSupply->supplyLoad));
    // Kept so that the next search can begin one behind this weapon.
    task->extraState.value = index;
    noticeStart(task);
    return true;
}

void _drawRefill(UiObject* object) {
    // A quarter of a unit each frame: a fill from 12 to 20 takes 32 frames.
    constexpr s32 STEP = 64;
    constexpr u32 METER_COLOR = 0x01741F;
    UiPanel* const panel = &object->panel;
    const s32 left = panel->contentLeft.s + 2, top = panel->contentTop.s;
    const EquipmentWeaponSupply& supply = *gShopRefillSupply;
    // Brought to the same scale as the displayed quantity, since the minimum and the meter compare
    // the two directly.
    const s32 capacity = equipmentGetWeaponLoadCapacity(supply.weaponItemId, supply.supplyLoad) << 8;
    gShopRefillDisplayQuantityFixed = std::min(gShopRefillDisplayQuantityFixed + STEP, capacity);
    itemMenuDrawItemRow(object, left, top + 15, supply.weaponItemId, TEXT_COLOR, 0);
    panelDrawSeparator(panel, 18);
    itemMenuDrawItemRow(object, left, top + 35, supply.supplyItemId, TEXT_COLOR, 0);
    itemMenuDrawQuantity(object, left, top + 35, gShopRefillDisplayQuantityFixed >> 8, TEXT_COLOR);
    itemMenuDrawMeter(panel, left, panel->contentRight.s - 2, panel->contentBottom.s - 6, capacity,
                      gShopRefillDisplayQuantityFixed, METER_COLOR);
}

void _shopRefillWeaponSupplyTask(Task* task) {
    UiObject* const object = panelBegin(task);
    UiPanel* const panel = &object->panel;
    uiDrawTitle(panel, "Charge");
    // Also entered for each further weapon. When none is left the panel closes without drawing,
    // because gShopRefillSupply then points to no new weapon.
    if (task->state != REFILL_SHOW) {
        if (!_refillFrom(task, task->state == REFILL_BEGIN ? 0 : task->extraState.value + 1)) {
            object->result = UI_RESULT_CONFIRMED;
            return;
        }
        task->state = REFILL_SHOW;
    }
    _drawRefill(object);
    // Stops at 0 instead of running on below it, so a countdown that ends while the panel lacks
    // the focus still takes effect when the focus returns.
    task->killCountdown = static_cast<s16>(std::max(task->killCountdown - 1, 0));
    if (panelHasFocus(panel) &&
        (task->killCountdown == 0 || padIsPressed(gPadConfirmButtonMask | gPadCancelButtonMask))) {
        // The search itself waits for the next run, which then fills and shows the following
        // weapon in the same frame.
        task->state = REFILL_NEXT;
    }
}

constexpr UiObjectDesc _gShopWeaponSupplyRefillDescriptor =
    uiPanelRow(UI_STYLE_TITLED, {-72, -36, 144, 64}, 32, _shopRefillWeaponSupplyTask);

// --- The list of a category, and beside it the selected item

constexpr s32 PREVIEW_NOTHING = -1;
// Written by whichever row is selected as the list is drawn, and read by the preview panel. This
// is the only link between the two.
s32 _gShopPreviewRowId;

// Ammunition is counted in pieces, other items by the inventory rows that hold them. The lambda
// captures nothing and compares with _gShopPreviewRowId, so itemId has to be that same id, as it
// is in _shopItemPreviewTask.
s32 _carriedAmount(s32 itemId) {
    const InventoryItemRange* const carried = inventoryCarriedRange();
    return itemIsConsumable(itemId) ? inventoryGetConsumableStackQuantity(carried, itemId)
                                    : countRows(carried, [](const InventoryItemRow& row) {
                                          return row.itemId == _gShopPreviewRowId;
                                      });
}

void _shopItemPreviewTask(Task* task) {
    UiObject* const object = panelBegin(task);
    const s32 itemId = _gShopPreviewRowId;
    // While the disc is busy, or the loaded picture belongs to another item, only the frame is
    // drawn. Otherwise scrolling would show the previous item's picture beside the new amount.
    const bool isLoaded = cdCmdIsIdle() && itemId == itemMenuGetPrimaryPreviewItem();
    itemMenuDrawPreview(object, 2, 2, ITEM_PREVIEW_REDUCED | (isLoaded ? 0 : ITEM_PREVIEW_FRAME_ONLY));
    // Ids from the first key item upwards get no amount.
    if (itemId < ITEM_FIRST_KEY_ITEM) {
        panelDrawHeading(&object->panel, 2, 74, "Amount");
        panelDrawFigure(&object->panel, panelContentWidth(&object->panel) - 2, 87, _carriedAmount(itemId),
                        PANEL_TEXT_RIGHT);
    }
}

constexpr UiObjectDesc _gShopItemPreviewDescriptor =
    uiPanelRow(0, {48, -93, 96, 97}, 44, _shopItemPreviewTask);

// The list and its rows share one block that hangs on the list's task, where the row callback
// finds it through the panel's owner.
struct _ShopItemListWork {
    UiList list;
    ShopRows rows;
};

void _drawRechargeRow(UiList* list, UiPanel* panel) {
    showPrompt(list, panel, "Weapons using batteries or fuel\ncan be reloaded for free.");
    // Without a weapon to fill, the refill panel would close on its first run. The row therefore
    // changes colour and has its input switched off before rowIsConfirmed is asked.
    if (!equipmentHasCarriedWeaponSupply()) {
        list->colorRgb = uiGetTextColor(uiObjectOf(panel), 2);
        list->rowInputEnabled = 0;
    }
    panelDrawText(panel, list->rowTextX.s, list->rowTextY.s - 4, textBytes("Batteries/Fuel"), list->colorRgb,
                  0);
    if (rowIsConfirmed(list)) {
        itemMenuPlay(ITEM_MENU_SOUND_SYSTEM_CONFIRM);
        panelOpen(uiObjectOf(panel), _gShopWeaponSupplyRefillDescriptor, 0);
    }
}

void _drawPrice(const UiList* list, const UiPanel* panel, s32 itemId) {
    panelDrawNumber(panel, panel->contentRight.s - PANEL_LIST_ARROW_WIDTH, list->rowTextY.s - 6,
                    _priceOf(itemId), list->colorRgb, 0, PANEL_TEXT_RIGHT);
}

void _shopDrawItemRow(UiList* list, UiPanel* panel, s32 row) {
    UiObject* const object = uiObjectOf(panel);
    const s32 itemId = static_cast<_ShopItemListWork*>(object->owner->work)->rows.ids[row];
    // Before the branch for recharging, so that the preview also leaves the last item when that
    // row is selected.
    if (isSelectedRow(list, panel)) {
        _gShopPreviewRowId = itemId;
    }
    if (itemId == SHOP_ROW_RECHARGE) {
        _drawRechargeRow(list, panel);
        return;
    }
    // Reaching the limit blocks the purchase but not the row: its input stays on, so the item's
    // information can still be opened below. A lack of BP isn't shown here; the notice tells it
    // after "Purchase".
    const bool isLimited = inventoryIsItemLimitReached(itemId);
    if (isLimited) {
        list->colorRgb = uiGetTextColor(object, 2);
    }
    showSelected(list, panel, itemId);
    _drawItem(object, list->rowTextX.s, list->rowTextY.s, itemId, list->colorRgb);
    _drawPrice(list, panel, itemId);
    if (!isLimited && rowIsConfirmed(list)) {
        // The sound and the position depend on the prompt having opened, as panelOpen may return
        // null.
        if (UiObject* const prompt = panelOpen(object, _gShopPurchasePromptDescriptor, itemId)) {
            itemMenuPlay(ITEM_MENU_SOUND_SYSTEM_CONFIRM);
            uiPositionRowDialog(&prompt->panel, list, panel);
        }
    } else if (list->rowInputEnabled) {
        openInfo(object, itemId);
    }
}

UiListRowCallback _gShopItemRowCallbacks[] = {_shopDrawItemRow};

/// Above the first row stand a separator and the heading of the prices.
constexpr s32 HEADING_HEIGHT = 8;

void _openItemList(_ShopItemListWork* work, UiPanel* panel, s32 stockSelector) {
    constexpr s32 VISIBLE_ROWS = 9;
    // Comes first because the number of rows decides the size of the list and its panel. Of 12
    // rows 9 are visible; of 5, all.
    shopListRows(&work->rows, stockSelector);
    const u8 count = static_cast<u8>(work->rows.count);
    work->list = {.rowCallbacks = _gShopItemRowCallbacks,
                  .itemCount = count,
                  .visibleRowCount = {std::min<u8>(count, VISIBLE_ROWS)},
                  .rowHeight = ui::LINE_HEIGHT};
    uiFitPanelToList(&work->list, panel);
    work->list.flags = UI_LIST_ONE_CALLBACK | UI_LIST_SYSTEM_SOUND;
    // The panel was fitted to the rows alone, so the inset that moves them down needs the same
    // height added to the panel. The layout is then computed again from the new bounds.
    work->list.topInset = HEADING_HEIGHT;
    panel->bounds.h = static_cast<s16>(panel->bounds.h + HEADING_HEIGHT);
    uiUpdatePanelContentLayout(panel, nullptr, nullptr, 0);
    // Keeps the item of the category visited before from being previewed until a row of this list
    // is drawn.
    _gShopPreviewRowId = PREVIEW_NOTHING;
}

void _shopItemListTask(Task* task) {
    UiObject* const object = panelBegin(task);
    UiPanel* const panel = &object->panel;
    uiDrawTitle(panel, "Select");
    if (!task->work) {
        // Tried again in each frame until memory is found. Nothing further down may run before
        // that, since the list lives in this block.
        task->work = memCalloc(sizeof(_ShopItemListWork), false);
        if (!task->work) {
            return; // until there is room for it
        }
        _openItemList(static_cast<_ShopItemListWork*>(task->work), panel, task->spawnArg1.value);
    }
    // Spawned once and remembered; after a failure the null pointer lets the next frame try again.
    // It comes after _openItemList, which resets the id that the preview reads.
    if (!task->extraState.pointer) {
        task->extraState.pointer = uiSpawnObject(&_gShopItemPreviewDescriptor, 0, 0, 1, object);
    }
    // Draws the rows and thereby sets the previewed id.
    uiUpdateList(&static_cast<_ShopItemListWork*>(task->work)->list, panel);
    panelDrawSeparator(panel, 6);
    panelDrawHeading(panel, panelContentWidth(panel) - PANEL_LIST_ARROW_WIDTH, 2, "BP", PANEL_TEXT_RIGHT);
    panelAnswerButtons(object, UI_RESULT_CONFIRMED);
    panelTakeAnswers(object);
}

constexpr UiObjectDesc _gShopItemListDescriptor =
    uiPanelRow(UI_STYLE_TITLED, {-140, -93, 188, 160}, 48, _shopItemListTask);

// --- The categories, and beside them what she has

void _shopBalancePanelTask(Task* task) {
    const UiPanel* const panel = &panelBegin(task)->panel;
    const InventoryItemRange* const carried = inventoryCarriedRange();
    const s32 right = panelContentWidth(panel) - 2;
    // Enough for two signed 32-bit numbers of up to 11 characters each, the slash and the
    // terminator.
    u8 rows[24];
    textItoaSigned(rows, inventoryCountOccupiedRows(carried));
    // textAppendString returns where the text ends, and the second number is written there, giving
    // "7/20" for 7 occupied rows of 20.
    textItoaSigned(textAppendString(rows, textBytes("/")), carried->rowCount);
    panelDrawHeading(panel, 2, 9, "BP");
    panelDrawFigure(panel, right, 22, gPlayerStatus.bp, PANEL_TEXT_RIGHT);
    panelDrawHeading(panel, 2, 34, "TOTAL");
    panelDrawText(panel, panel->contentRight.s - 2, panel->contentTop.s + 47, rows, TEXT_COLOR, 0,
                  PANEL_TEXT_RIGHT, 3);
}

constexpr UiObjectDesc _gShopBalancePanelDescriptor =
    uiPanelRow(0, {48, 4, 96, 60}, 52, _shopBalancePanelTask);

void _shopDrawCategoryRow(UiList* list, UiPanel* panel, s32 category) {
    constexpr const char* LABELS[SHOP_CATEGORIES] = {"Weapons", "Ammunition", "Armor", "Items"};
    UiObject* const object = uiObjectOf(panel);
    // The row behind the last category is "Pass". It has to leave before LABELS is indexed, which
    // has no entry for it.
    if (category == SHOP_CATEGORIES) {
        commandRow(list, panel,
                   {.label = _gPassRow.label,
                    .prompt = "",
                    .answer = UI_RESULT_CONFIRMED,
                    .sound = ITEM_MENU_SOUND_SYSTEM_CONFIRM});
        return;
    }
    // Joins the shop, which comes from the argument of the category panel's task, with the
    // category. The item list gets the result as its own argument and fills its rows from it.
    const s32 stockSelector = shopSelector(object->owner->spawnArg1.value, category);
    // A list that begins with the end mark is empty, so its row takes no input and no empty item
    // list can be opened.
    if (*_shopSelectStockList(stockSelector) == INVENTORY_ITEM_NONE) {
        list->colorRgb = uiGetTextColor(object, 2);
        list->rowInputEnabled = 0;
    }
    if (commandRow(list, panel,
                   {.label = LABELS[category], .prompt = "", .sound = ITEM_MENU_SOUND_SYSTEM_CONFIRM})) {
        panelOpen(object, _gShopItemListDescriptor, stockSelector);
    }
}

UiListRowCallback _gShopCategoryRowCallbacks[] = {_shopDrawCategoryRow};
UiList _gShopCategoryList;

void _openCategories(UiObject* object, s32 stockSelector) {
    constexpr u8 ROWS = SHOP_CATEGORIES + 1;
    // The preview items and the information panel are global state that outlives a menu, so they
    // are reset before any row is drawn.
    itemMenuClearPreviewItems();
    gItemMenuInfoPanel = nullptr;
    // Both panels are spawned with the category panel as their parent. The balance reads BP and
    // inventory in each frame, so it follows a purchase without being told.
    uiSpawnObject(&_gShopBalancePanelDescriptor, stockSelector, 0, 1, object);
    uiSpawnObject(&gItemMenuTransferPanelDescriptors[ITEM_TRANSFER_PANEL_PROMPT], 0, 0, 0, object);
    _gShopCategoryList = {.rowCallbacks = _gShopCategoryRowCallbacks,
                          .itemCount = ROWS,
                          .visibleRowCount = {ROWS},
                          .rowHeight = ui::LINE_HEIGHT};
    uiFitPanelToList(&_gShopCategoryList, &object->panel);
    _gShopCategoryList.flags = UI_LIST_ONE_CALLBACK | UI_LIST_SYSTEM_SOUND;
}

void _shopCategoryListTask(Task* task) {
    UiObject* const object = panelBegin(task);
    uiDrawTitle(&object->panel, "List");
    if (panelIsNew(task)) {
        // Has to run before the first uiUpdateList, as it fills the static list.
        _openCategories(object, task->spawnArg1.value);
    }
    uiUpdateList(&_gShopCategoryList, &object->panel);
    // Leaves the whole shop, for this is the outermost panel.
    if (panelIsPressed(&object->panel, gPadCancelButtonMask | gPadMenuButtonMask)) {
        object->result = UI_RESULT_CANCELLED;
    }
    panelTakeAnswers(object);
}

constexpr UiObjectDesc _gShopCategoryListDescriptor =
    uiPanelRow(UI_STYLE_TITLED, {-144, -104, 128, 40}, 56, _shopCategoryListTask);

// --- The mode

void _shopSessionTask(Task* task) {
    // The session's argument is handed on unchanged to the category list, which chooses the stock
    // by it. On closing, the prompt pointer is cleared so that it doesn't outlast the menu.
    menuModeTask(task, {.open =
                            [](Task* session) {
                                return uiSpawnObject(&_gShopCategoryListDescriptor, session->spawnArg1, 1, 1,
                                                     nullptr);
                            },
                        .closingFrames = 9,
                        .close = [](Task*, UiObject*) { gUiPromptObject = nullptr; }});
}

constexpr TaskDesc _gShopSession = taskRow(TASK_PRIORITY_PROP, _shopSessionTask);

} // namespace

// All seven tables hold the same row. What a shop sells depends on the argument its session is
// spawned with, not on the table.
TaskDesc gBrinParkingShopSessionTaskDesc[] = {_gShopSession};
TaskDesc gSaltreachTrailerCoachShopSessionTaskDesc[] = {_gShopSession};
TaskDesc gSaltreachNightGarageShopSessionTaskDesc[] = {_gShopSession};
TaskDesc gSaltreachNightTrailerCoachShopSessionTaskDesc[] = {_gShopSession};
TaskDesc gShelterB1ArmoryShopSessionTaskDesc[] = {_gShopSession};
TaskDesc gShelterB1UndergroundParkingShopSessionTaskDescStorage[] = {_gShopSession};
TaskDesc gShelter1fHeliportShopSessionTaskDesc[] = {_gShopSession};
