// Items that change her for good: capsules, pouches, powers and charms.
#include "gameplay/combat/attachment_tables.h"
#include "gameplay/hud/hud_draw.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/menus/item_notice.h"
#include "gameplay/menus/item_use.h"
#include "gameplay/menus/medicine.h"
#include "gameplay/menus/power_menu.h"
#include "main/text/panel_row.h"
#include "main/text/text_draw.h"

#include <algorithm>

namespace {

constexpr s32 RAISED = 20;

// --- A larger maximum: a notice, and below it the meters

void itemMenuPlayerStatsPanelTask(Task* task) {
    constexpr s32 WIDTH = 176, HEIGHT = 47;
    UiObject* const object = panelBegin(task);
    if (panelIsNew(task)) {
        uiSetPanelContentSize(&object->panel, WIDTH, HEIGHT);
        // Read after the size is set: minus half the width puts the panel's middle at x 0.
        object->panel.bounds.x = static_cast<s16>(-object->panel.bounds.w / 2);
    }
    itemMenuDrawPlayerStats(&object->panel, 0);
}

constexpr UiObjectDesc _gItemMenuBoostStatsPanelDesc =
    uiPanelRow(UI_STYLE_TITLED, {0, -12, 1, 1}, 12, itemMenuPlayerStatsPanelTask);

// Raises the maximum and spends the item in one go, then shows the notice. Nothing here moves the
// task on from state 0; that is left to itemMenuRunNotice(), so it has to follow in the same
// frame, or the maximum would rise again in the next one.
void _boost(UiObject* object, Task* task, void (*raise)(), ItemMenuNotice notice) {
    if (task->state == 0) {
        // Comes before any change: when the panel can't be spawned, nothing is raised or spent yet
        // and the whole step can be repeated.
        if (!uiSpawnObject(&_gItemMenuBoostStatsPanelDesc, 0, 0, 0, object)) {
            return; // in the next frame
        }
        hudShowVitalsAtOnce();
        raise();
        itemUseUpSelected();
    }
    itemMenuRunNotice(task, notice);
}

} // namespace

void itemMenuApplyHpBoostPanel(UiObject* object, Task* task) {
    _boost(object, task, medicineRaiseMaxHp, ITEM_MENU_NOTICE_MORE_HP);
}

void itemMenuApplyMpBoostPanel(UiObject* object, Task* task) {
    _boost(object, task, medicineRaiseMaxMp, ITEM_MENU_NOTICE_MORE_MP);
}

// --- A belt pouch: one more slot for the worn armour

namespace {

constexpr const char* MORE = "More ";
constexpr const char* ATTACHMENTS_AVAILABLE = "attachments available.";
constexpr s32 NAME_DISTANCE = 4;

// The bonus is kept by armour in the saved state, so it stays with this one while another is worn.
// `armor` must be an armour's id, as it becomes an index.
void _addSlot(UiPanel* panel, s32 armor) {
    gMcSaveData[0].state.itemLevelBonus[armor - ITEM_FIRST_ARMOR]++;
    itemUseUpSelected();
    // The panel takes the wider of its two lines: with 70 pixels for the first and 100 for the
    // second, the content becomes 105 wide.
    const s32 first = textMeasureLineWidth(textBytes(MORE)) + NAME_DISTANCE +
                      textMeasureLineWidth(itemGetText(armor, ITEM_TEXT_NAME, 0));
    uiSetPanelContentSize(panel, std::max(first, textMeasureLineWidth(textBytes(ATTACHMENTS_AVAILABLE))) + 5,
                          uiGetTextRowsHeight(2) + 1);
    panelCentre(panel, RAISED);
}

} // namespace

void itemMenuApplyPouchPanel(UiObject* object, Task* task) {
    const s32 armor = wornArmor();
    // Decided in state 0 and kept in the task, because _addSlot() changes the very count it rests
    // on: an armour filled up by this pouch would otherwise be refused afterwards.
    s32& refusal = task->extraState.value;
    if (task->state == 0) {
        const s32 slots = equipmentGetArmorAttachmentSlotCount(armor);
        // 0 means that the pouch can be used, so neither notice may have that number. Without an
        // armour the slot count plays no part.
        refusal = armor == INVENTORY_ITEM_NONE         ? ITEM_MENU_NOTICE_NO_USE
                  : slots == ARMOR_ATTACHMENT_SLOT_MAX ? ITEM_MENU_NOTICE_FULLY_MODIFIED
                                                       : 0;
    }
    if (refusal) {
        itemMenuRunNotice(task, static_cast<ItemMenuNotice>(refusal));
        return;
    }
    if (panelIsNew(task)) {
        _addSlot(&object->panel, armor);
        noticeStart(task);
    }
    // The name is drawn apart from MORE because it has a colour of its own. Its place repeats the
    // sum in _addSlot(), so the two must change together.
    const s32 left = object->panel.contentLeft.s + 2, top = object->panel.contentTop.s + 15;
    itemMenuDrawLine(object, 15, MORE);
    textDrawUiLine(object, left + textMeasureLineWidth(textBytes(MORE)) + NAME_DISTANCE, top,
                   itemGetText(armor, ITEM_TEXT_NAME, 0), ITEM_MENU_HIGHLIGHT_COLOR, 1, 0);
    itemMenuDrawLine(object, 30, ATTACHMENTS_AVAILABLE);
    noticeUpdate(task, {.label = "Notice"});
}

// --- Powers. Their items are numbered by power, and within it by level from 1

namespace {

constexpr s32 POWERS_PER_ELEMENT = 3;

// With three levels a power, power 4 at level 3 lies 3 * 4 + 3 - 1 = 14 after the first item.
constexpr s32 _powerItem(s32 power, s32 level) {
    return INVENTORY_ITEM_PYROKINESIS_1 + ATTACHMENT_LEVELS * power + level - 1;
}

void itemMenuInvokeCindralEnergyItem(UiObject* object, Task* task, s32 itemId) {
    constexpr const char* INVOKED = "Invoked";
    if (panelIsNew(task)) {
        // Spends the selected item, which need not be `itemId`: an element's item is used up while
        // one of its powers is learned.
        itemUseUpSelected();
        // The reverse of _powerItem(): with three levels, 14 gives power 4 and level 3.
        const s32 number = itemId - INVENTORY_ITEM_PYROKINESIS_1;
        attachmentLearn(number / ATTACHMENT_LEVELS, number % ATTACHMENT_LEVELS + 1);
        itemMenuSizeWordAndItem(&object->panel, INVOKED, itemId);
        panelCentre(&object->panel, RAISED);
        noticeStart(task);
    }
    itemMenuDrawWordAndItem(object, INVOKED, itemId);
    noticeUpdate(task, {.label = "Invoke"});
}

/// The first two powers of an element rise by turns, and the last one when they are mastered.
s32 _nextPowerItem(s32 element) {
    const u8* const levels = &gMcSaveData[0].state.attachLevels[POWERS_PER_ELEMENT * element];
    // 1 when the second power is behind the first, otherwise 0. Levels 0 and 0 raise the first, 1
    // and 0 the second, 1 and 1 the first again. If the one picked is full, so is the other.
    s32 power = levels[1] < levels[0];
    if (levels[power] >= ATTACHMENT_LEVELS) {
        power = POWERS_PER_ELEMENT - 1;
    }
    // The cap matters once the last power is full too: the result is then its highest level again,
    // not an item of the next power.
    return _powerItem(POWERS_PER_ELEMENT * element + power,
                      std::min<s32>(levels[power] + 1, ATTACHMENT_LEVELS));
}

} // namespace

void itemMenuApplyCindralEnergyItem(UiObject* object, Task* task) {
    itemMenuInvokeCindralEnergyItem(object, task, task->spawnArg1.value);
}

void itemMenuInvokeElementBoostPanel(UiObject* object, Task* task) {
    // Picked once and kept, because attachmentLearn() raises the levels that _nextPowerItem()
    // reads. Asked again later, it would name the next item while this one is on show.
    if (task->state == 0) {
        task->extraState.value = _nextPowerItem(task->spawnArg1.value - INVENTORY_ITEM_SKULL_CRYSTAL);
    }
    itemMenuInvokeCindralEnergyItem(object, task, task->extraState.value);
}
