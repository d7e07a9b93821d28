// Which ammunition goes into a weapon, and the notices that tell what was loaded or equipped.
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/menus/carried_items.h"
#include "gameplay/menus/choice.h"
#include "gameplay/menus/item_icons.h"
#include "gameplay/menus/item_notice.h"
#include "gameplay/menus/item_preview.h"
#include "gameplay/menus/item_use.h"
#include "main/text/text_draw.h"
#include "main/text/ui_frame.h"

namespace {

// --- What there is to load

/// Up to three kinds for each load. 0 is the row that takes out what is loaded.
s32 gItemMenuConsumableChoiceItemIds[6];

// _beginAmmoChoice also tests a flag in spawnArg1, so the id is taken from the low half alone.
s32 _weaponOf(const UiObject* object) {
    return object->owner->spawnArg1.halves.low;
}

/// What lies loose. For the whole weapon its own rounds count, too: they may be loaded anew.
s32 _availableRounds(s32 weaponId, s32 consumableId) {
    const InventoryItemRange* const carried = inventoryCarriedRange();
    const EquipmentWeaponLoad* const load = equipmentGetWeaponLoad(weaponId);
    // The carried quantity includes what sits in weapons. With 60 carried and 15 of them loaded,
    // 45 are loose; if those 15 are this weapon's primary load and both loads are selected, 60 are
    // on offer.
    const s32 loose = inventoryGetConsumableStackQuantity(carried, consumableId) -
                      equipmentGetLoadedConsumableQuantity(carried, consumableId);
    if (!load || gItemMenuWeaponLoadSelection != ITEM_MENU_LOAD_BOTH) {
        return loose;
    }
    return loose + (load->primaryItemId == consumableId     ? load->primaryQty
                    : load->secondaryItemId == consumableId ? load->secondaryQty
                                                            : 0);
}

// Writes the choices in the order they are shown: primary kinds, secondary kinds, then the row for
// removal. A list for one load has up to four rows, one for both up to six, which is all the array
// holds. The two list tasks below share this array and the list, so a new build replaces the rows
// of the last.
void itemMenuBuildConsumableChoiceList(UiList* list, s32 weaponItemId) {
    s32* next = gItemMenuConsumableChoiceItemIds;
    const auto addAccepted = [&next, weaponItemId](const EquipmentWeaponLoadOptionsTable& options) {
        for (const s32 consumable : options.rows[weaponItemId - ITEM_FIRST_WEAPON].acceptedItemIds) {
            if (consumable != INVENTORY_ITEM_NONE && _availableRounds(weaponItemId, consumable) > 0) {
                *next++ = consumable;
            }
        }
    };
    // The option tables are indexed by weapon, so another kind of item must not get to them; it
    // leaves the list empty.
    if (itemIsWeapon(weaponItemId)) {
        if (gItemMenuWeaponLoadSelection != ITEM_MENU_LOAD_SECONDARY) {
            addAccepted(gEquipmentWeaponPrimaryLoadOptions);
        }
        if (gItemMenuWeaponLoadSelection != ITEM_MENU_LOAD_PRIMARY) {
            addAccepted(gEquipmentWeaponSecondaryLoadOptions);
        }
    }
    // Removal is offered only beside at least one kind to load. With none the count stays 0, and
    // _beginAmmoChoice turns to a notice instead of the list.
    if (next != gItemMenuConsumableChoiceItemIds && gItemMenuWeaponLoadSelection != ITEM_MENU_LOAD_BOTH) {
        *next++ = INVENTORY_ITEM_NONE;
    }
    list->itemCount = list->visibleRowCount.u = static_cast<u8>(next - gItemMenuConsumableChoiceItemIds);
}

void _drawRemoveRow(const UiList* list, UiPanel* panel) {
    showPrompt(list, panel, "Remove loaded ammunition.");
    panelDrawText(panel, list->rowTextX.s, list->rowTextY.s - 6, textBytes("Remove ammunition"),
                  list->colorRgb, 0);
}

void _drawConsumableRow(const UiList* list, UiPanel* panel, s32 consumable) {
    UiObject* const object = uiObjectOf(panel);
    showDescription(list, panel, consumable);
    // Only the selected row sets the preview; otherwise the last row drawn would decide it.
    if (gItemMenuWeaponLoadSelection == ITEM_MENU_LOAD_BOTH && isSelectedRow(list, panel)) {
        itemMenuSetPreviewItem(consumable, 2);
    }
    itemMenuDrawQuantity(object, list->rowTextX.s, list->rowTextY.s,
                         _availableRounds(_weaponOf(object), consumable), list->colorRgb);
    _gpDrawItemName(list, object, consumable, 0);
}

// Draws a row and also acts on it: a confirmed one opens the reload notice, which does the actual
// loading or removing.
void itemMenuDrawConsumableChoiceRow(UiList* list, UiPanel* panel, s32 item) {
    UiObject* const object = uiObjectOf(panel);
    const s32 consumable = gItemMenuConsumableChoiceItemIds[item];
    if (consumable == INVENTORY_ITEM_NONE) {
        _drawRemoveRow(list, panel);
    } else {
        _drawConsumableRow(list, panel, consumable);
    }
    if (rowIsConfirmed(list)) {
        // Two ids travel in one argument, the consumable in the low byte and the weapon above it:
        // 0x21 and 0x05 make 0x0521. itemMenuReloadNoticeTask masks each with 0xFF, so neither may
        // exceed 255. The removal row passes 0 as the consumable.
        panelOpen(object, ITEM_MENU_PANEL_RELOAD_NOTICE, consumable | _weaponOf(object) << 8);
    } else if (list->rowInputEnabled) {
        openInfo(object, consumable, ITEM_INFO_PREVIEW_2);
    }
}

UiListRowCallback _gConsumableChoiceRow[] = {itemMenuDrawConsumableChoiceRow};
// Its counts are set by itemMenuBuildConsumableChoiceList, which has to run for the weapon before
// the list is shown.
UiList gItemMenuConsumableChoiceList = {.rowCallbacks = _gConsumableChoiceRow, .rowHeight = ui::LINE_HEIGHT};

// --- The list, or a notice in its place

enum AmmoChoiceState : s32 { AMMO_CHOICE_BEGIN, AMMO_CHOICE_LIST, AMMO_CHOICE_NO_AMMO, AMMO_CHOICE_EQUIPPED };
constexpr const char* _gItemMenuNoCompatibleAmmoText = "You do not have the correct ammo.";

/// Nothing needs to be loaded: it strikes, or its supply still lasts.
bool _isReadyToUse(s32 weaponId) {
    const EquipmentWeaponLoad* const load = equipmentGetWeaponLoad(weaponId);
    // Asked only once the list came out empty, to tell a weapon that can do without new ammunition
    // from one that lacks it.
    switch (weaponId) {
    case INVENTORY_ITEM_TONFA_BATON:
    case INVENTORY_ITEM_GUNBLADE:
    case INVENTORY_ITEM_M4A1_BAYONET:
        return true;
    case INVENTORY_ITEM_HYPERVELOCITY:
        return load->primaryQty > 0;
    // Other weapons are ready if they have a secondary load with rounds left, even when the
    // primary one is empty.
    default:
        return load && load->secondaryItemId != INVENTORY_ITEM_NONE &&
               load->secondaryItemId != EQUIPMENT_WEAPON_SECONDARY_UNAVAILABLE && load->secondaryQty > 0;
    }
}

// Gives the state the task goes on with. Rows to show win over either notice; the equipped notice
// needs both the flag and a weapon that _isReadyToUse accepts.
AmmoChoiceState _beginAmmoChoice(Task* task) {
    UiObject* const object = uiObjectOf(task);
    UiPanel* const panel = &object->panel;
    UiList* const list = &gItemMenuConsumableChoiceList;
    const s32 weapon = _weaponOf(object);
    itemMenuBuildConsumableChoiceList(list, weapon);
    if (list->itemCount) {
        choiceFitPanel(list, panel);
        panelKeepAbovePrompt(panel);
        return AMMO_CHOICE_LIST;
    }
    panel->style |= UI_STYLE_TITLED;
    panel->animationTicks = ui::ANIMATION_TICKS; // a notice doesn't wait as a choice does
    noticeStart(task);
    if ((task->spawnArg1.value & ITEM_MENU_JUST_EQUIPPED) && _isReadyToUse(weapon)) {
        itemMenuSizeEquippedNotice(panel, weapon);
        return AMMO_CHOICE_EQUIPPED;
    }
    uiSizePanelForTextDefault(panel, textBytes(_gItemMenuNoCompatibleAmmoText));
    return AMMO_CHOICE_NO_AMMO;
}

/// After a notice without ammunition the choice of a weapon stays open.
void _runAmmoNotice(Task* task, s16 answer) {
    UiObject* const object = uiObjectOf(task);
    if (task->state == AMMO_CHOICE_EQUIPPED) {
        itemMenuDrawEquippedNotice(object, _weaponOf(object));
        noticeUpdate(task, {.label = "Equip", .answer = answer});
        return;
    }
    // This matters for itemMenuConsumableChoiceListTask, which passes
    // ITEM_MENU_RESULT_COMMAND_DONE; itemMenuAmmoSelectionTask passes UI_RESULT_CONFIRMED already.
    const bool staysOpen = task->spawnArg1.value & ITEM_MENU_JUST_EQUIPPED;
    itemMenuDrawLine(object, 15, _gItemMenuNoCompatibleAmmoText);
    noticeUpdate(task, {.label = "Notice", .answer = staysOpen ? UI_RESULT_CONFIRMED : answer});
}

// The rows are mapped to ids through the shared array, so itemAt gives the right item only after a
// build.
constexpr Choice AMMO_CHOICE = {.title = "Select AMMO",
                                .detail = EQUIPMENT_DETAIL_AMMO,
                                .hasFigures = true,
                                .itemAt = [](s32 row) { return gItemMenuConsumableChoiceItemIds[row]; }};

} // namespace

// The bare list, without the picture that itemMenuAmmoSelectionTask adds. The first run goes
// straight on from the begin state, so the list or the notice is handled in that same run.
void itemMenuConsumableChoiceListTask(Task* task) {
    UiObject* const object = panelBegin(task);
    if (task->state == AMMO_CHOICE_BEGIN) {
        task->state = _beginAmmoChoice(task);
    }
    if (task->state != AMMO_CHOICE_LIST) {
        _runAmmoNotice(task, ITEM_MENU_RESULT_COMMAND_DONE);
        return;
    }
    uiUpdateList(&gItemMenuConsumableChoiceList, &object->panel);
    panelAnswerButtons(object, UI_RESULT_CONFIRMED);
    panelTakeAnswers(object);
}

void itemMenuAmmoSelectionTask(Task* task) {
    UiObject* const object = panelBegin(task);
    if (task->state == AMMO_CHOICE_BEGIN) {
        task->state = _beginAmmoChoice(task);
        // The picture is added once, and only for a list; a notice goes without it.
        if (task->state == AMMO_CHOICE_LIST) {
            choiceAddPicture(AMMO_CHOICE, &gItemMenuConsumableChoiceList, object);
        }
    }
    if (task->state == AMMO_CHOICE_LIST) {
        choiceUpdate(AMMO_CHOICE, &gItemMenuConsumableChoiceList, object);
    } else {
        _runAmmoNotice(task, UI_RESULT_CONFIRMED);
    }
}

// --- "Loaded" or "Removed"

namespace {

constexpr const char* gItemMenuRemovedAmmunitionText = "Removed ammunition.";

/// What is taken out of the weapon, or 0.
s32 _removeLoad(s32 weaponId) {
    const EquipmentWeaponLoad* const load = equipmentGetWeaponLoad(weaponId);
    const s32 selection = gItemMenuWeaponLoadSelection;
    // The id is read before the clearing below, which works on the same loads. With both loads
    // selected it names none, and the notice falls back to its general line.
    const s32 removed = selection == ITEM_MENU_LOAD_PRIMARY     ? load->primaryItemId
                        : selection == ITEM_MENU_LOAD_SECONDARY ? load->secondaryItemId
                                                                : 0;
    equipmentClearSelectedRemovableLoads(weaponId, selection);
    return removed;
}

/// Gives the item that the notice names, or 0.
s32 _reload(UiPanel* panel, s32 weaponId, s32 consumableId) {
    if (consumableId != INVENTORY_ITEM_NONE) {
        itemSetIdentified(consumableId, 1);
        equipmentLoadWeaponConsumable(inventoryCarriedRange(), weaponId, consumableId,
                                      EQUIPMENT_WEAPON_LOAD_TO_CAPACITY);
        itemMenuPlay(ITEM_MENU_SOUND_RELOAD);
        itemMenuSizeWordAndItem(panel, "Loaded", consumableId);
        return consumableId;
    }
    const s32 removed = _removeLoad(weaponId);
    itemMenuPlay(ITEM_MENU_SOUND_CONFIRM);
    if (removed != INVENTORY_ITEM_NONE) {
        itemMenuSizeWordAndItem(panel, "Removed", removed);
    } else {
        uiSetPanelContentSize(panel, textMeasureLineWidth(textBytes(gItemMenuRemovedAmmunitionText)) + 5,
                              uiGetTextRowsHeight(1) + 1);
        // Centered on x = 0: a width of 120 puts the left edge at -60.
        panel->bounds.x = static_cast<s16>(-panel->bounds.w / 2);
    }
    return removed;
}

} // namespace

// The notice does the work itself: the first run loads or removes, and the later ones only draw
// and wait.
void itemMenuReloadNoticeTask(Task* task) {
    constexpr s16 FRAMES = ITEM_MENU_NOTICE_TIMEOUT_TICKS - 1;
    UiObject* const object = panelBegin(task);
    const s32 consumable = task->spawnArg1.value & 0xFF, weapon = task->spawnArg1.value >> 8 & 0xFF;
    // Stored in the task, since the later runs still need what _reload reported on the first.
    s32& shownItem = task->extraState.value;
    if (panelIsNew(task)) {
        shownItem = _reload(&object->panel, weapon, consumable);
        noticeStart(task, FRAMES);
    }
    if (shownItem != INVENTORY_ITEM_NONE) {
        // The consumable from the argument still tells loading from removal; shownItem can't, as
        // it holds an id in both cases.
        itemMenuDrawWordAndItem(object, consumable ? "Loaded" : "Removed", shownItem);
    } else {
        itemMenuDrawLine(object, 15, gItemMenuRemovedAmmunitionText);
    }
    noticeUpdate(task, {.label = "Reload"});
}

// --- "Equipped"

namespace {

enum EquipNoticeState : s32 { EQUIP_NOTICE_BEGIN, EQUIP_NOTICE_OPENS, EQUIP_NOTICE_SOUNDED };

void _playWhenOpen(Task* task, ItemMenuSound sound) {
    // Nothing sounds before the panel is fully open, and the step to EQUIP_NOTICE_SOUNDED keeps
    // the sound from playing again on later runs.
    if (task->state == EQUIP_NOTICE_OPENS && uiObjectOf(task)->panel.state == UI_PANEL_OPEN) {
        itemMenuPlay(sound);
        task->state = EQUIP_NOTICE_SOUNDED;
    }
}

} // namespace

void itemMenuEquipNoticeTask(Task* task) {
    UiObject* const object = panelBegin(task);
    const s32 itemId = task->spawnArg1.value;
    if (panelIsNew(task)) {
        // The first run does the equipping. Both calls get the same id, whether it names a weapon
        // or not.
        equipmentEquipCarriedArmor(itemId);
        equipmentEquipCarriedWeapon(itemId);
        itemMenuSizeEquippedNotice(&object->panel, itemId);
        noticeStart(task);
    }
    _playWhenOpen(task, itemIsWeapon(itemId) ? ITEM_MENU_SOUND_EQUIP : ITEM_MENU_SOUND_SYSTEM_CONFIRM);
    itemMenuDrawEquippedNotice(object, itemId);
    noticeUpdate(task, {.label = "Equip"});
}

// Only tells of the attachment and changes no equipment. It shares the sound states of the equip
// notice through _playWhenOpen.
void itemMenuAttachNoticeTask(Task* task) {
    UiObject* const object = panelBegin(task);
    UiPanel* const panel = &object->panel;
    const u8* const name = itemGetText(task->spawnArg1.value, ITEM_TEXT_NAME, 0);
    if (panelIsNew(task)) {
        uiSetPanelContentSize(panel, textMeasureLineWidth(name) + 64, uiGetTextRowsHeight(2) + 8);
        panel->bounds.x = static_cast<s16>(-panel->bounds.w / 2);
        noticeStart(task);
    }
    _playWhenOpen(task, ITEM_MENU_SOUND_EQUIP);
    const s32 x = panel->contentLeft.s + 6;
    textDrawUiLine(object, x, 0, textBytes("Equipped"), TEXT_COLOR, 1, 0);
    // The returned end of the name is where the period goes, so it follows in its own color
    // however wide the name is.
    const s32 end = textDrawUiLine(object, x, 14, name, ITEM_MENU_HIGHLIGHT_COLOR, 1, 0);
    textDrawUiLine(object, end, 14, textBytes("."), TEXT_COLOR, 1, 0);
    noticeUpdate(task, {.label = "Attach"});
}
