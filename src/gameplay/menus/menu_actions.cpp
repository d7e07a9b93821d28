// What rooms open: the two commands at a place where something can be done, and the shops.
#include "gameplay/menus/menu_mode.h"
#include "gameplay/menus/panel_kit.h"
#include "main/flow/stagemode.h"
#include "main/frame/displaymode.h"
#include "main/saves/savedata.h"
#include "main/text/panel_row.h"
#include "main/text/text_draw.h"
#include "stages/areas.h"

#include <algorithm>
#include <iterator>

namespace {

// --- "Examine" or "Item"

constexpr s32 HOTSPOT_PUSH = 1; // actionKind

// Written by itemMenuOpenHotspotCommands() before the task is queued, and read when the panel
// opens.
s32 gItemMenuHotspotScreenX, gItemMenuHotspotScreenY, gItemMenuHotspotActionKindCopy;
s32 gItemMenuHotspotActionConfirmed;

void itemMenuDrawHotspotActionRow(UiList* list, UiPanel* panel, s32) {
    // The kind comes from the spawn argument that _openHotspotCommands() hands on, not from the
    // global copy.
    const bool isPush = uiObjectOf(panel)->owner->spawnArg1.value == HOTSPOT_PUSH;
    if (commandRow(
            list, panel,
            {.label = isPush ? "Push" : "Examine", .answer = UI_RESULT_CONFIRMED, .font = FONT_SMALL})) {
        // Stays set after the menu has gone, so that the room can ask for it; the next opening
        // clears it.
        gItemMenuHotspotActionConfirmed = 1;
    }
}

void itemMenuDrawHotspotItemRow(UiList* list, UiPanel* panel, s32) {
    UiObject* const object = uiObjectOf(panel);
    // commandRow() comes first because it must run for the row to appear. The commands are hidden
    // only when the row was chosen and the prompt did open.
    if (commandRow(list, panel, {.label = "Item", .font = FONT_SMALL}) &&
        panelOpen(object, ITEM_MENU_PANEL_HOTSPOT_PROMPT, 0)) {
        uiStartPanelHiding(object, object->owner);
    }
}

UiListRowCallback _gItemMenuHotspotCommandRows[] = {itemMenuDrawHotspotActionRow, itemMenuDrawHotspotItemRow};

// Both counts come from the array of rows, so a row added there is counted and shown without a
// change here.
UiList gItemMenuHotspotCommandList = {.rowCallbacks = _gItemMenuHotspotCommandRows,
                                      .itemCount = std::size(_gItemMenuHotspotCommandRows),
                                      .visibleRowCount = {std::size(_gItemMenuHotspotCommandRows)},
                                      .wrapNavigation = 1,
                                      .rowHeight = 10};

void _fitToScreen(UiPanel* panel) {
    constexpr s32 RIGHT_LIMIT = 150, BOTTOM_LIMIT = 110;
    // The size must be settled before the limits are applied, as they depend on it: a panel 70
    // wide at x 120 moves to 150 - 70 = 80. Only the right and bottom edges are held; a place
    // further left or up stays as it is.
    uiFitPanelToList(&gItemMenuHotspotCommandList, panel);
    RECT& bounds = panel->bounds;
    bounds.x = static_cast<s16>(std::min<s32>(bounds.x, RIGHT_LIMIT - bounds.w));
    bounds.y = static_cast<s16>(std::min<s32>(bounds.y, BOTTOM_LIMIT - bounds.h));
}

void itemMenuHotspotCommandTask(Task* task) {
    UiObject* const object = panelBegin(task);
    // Only on the first pass. The list outlives the panel and would otherwise keep its old
    // selection, while a reset on each pass would undo every move she makes in it.
    if (panelIsNew(task)) {
        gItemMenuHotspotCommandList.selectedItemIndex = 0; // another place, perhaps
        _fitToScreen(&object->panel);
    }
    uiUpdateList(&gItemMenuHotspotCommandList, &object->panel);
    panelAnswerButtons(object, UI_RESULT_CONFIRMED);
    // An answer given in the item menu becomes this panel's own, so that it reaches whoever waits
    // for the commands.
    if (const UiObject* const menu = itemMenuAnsweringChild(task)) {
        object->result = menu->result;
    }
}

constexpr UiObjectDesc gItemMenuHotspotCommandPanelDesc =
    uiPanelRow(3, {0, 0, 70, 64}, 60, itemMenuHotspotCommandTask);

UiObject* _openHotspotCommands(Task* task) {
    // The description is constant and the place is known only now, so a copy takes the
    // coordinates.
    UiObjectDesc panel = gItemMenuHotspotCommandPanelDesc;
    panel.bounds.x = static_cast<s16>(gItemMenuHotspotScreenX);
    panel.bounds.y = static_cast<s16>(gItemMenuHotspotScreenY);
    return uiSpawnObject(&panel, task->spawnArg1, 1, 1, nullptr);
}

void itemMenuHotspotMenuTask(Task* task) {
    menuModeTask(task, {.open = _openHotspotCommands, .closingFrames = 10, .close = nullptr});
}

TaskDesc gItemMenuHotspotMenuTaskDesc[] = {taskRow(TASK_PRIORITY_PROP, itemMenuHotspotMenuTask)};

} // namespace

// The place and the cleared answer must be there before the task is queued. The 1 returned says
// nothing of what she chose; that is for itemMenuIsHotspotActionConfirmed() to tell.
s32 itemMenuOpenHotspotCommands(s32 screenX, s32 screenY, s32 actionKind) {
    gItemMenuHotspotScreenX = screenX;
    gItemMenuHotspotScreenY = screenY;
    gItemMenuHotspotActionKindCopy = actionKind;
    gItemMenuHotspotActionConfirmed = 0;
    displayQueueModeTask(gItemMenuHotspotMenuTaskDesc, actionKind, nullptr, STAGE_ENTRY_RELOAD);
    return 1;
}

s32 itemMenuIsHotspotActionConfirmed() {
    return gItemMenuHotspotActionConfirmed;
}

// --- Shops

extern TaskDesc gBrinParkingShopSessionTaskDesc[], gSaltreachTrailerCoachShopSessionTaskDesc[],
    gSaltreachNightGarageShopSessionTaskDesc[], gSaltreachNightTrailerCoachShopSessionTaskDesc[],
    gShelterB1ArmoryShopSessionTaskDesc[], gShelterB1UndergroundParkingShopSessionTaskDescStorage[],
    gShelter1fHeliportShopSessionTaskDesc[];

// Queues the session of the shop where she is, with stockSelector as its argument. Returns 0 and
// queues nothing when the place has no shop.
s32 shopOpenSession(s32 stockSelector) {
    struct Shop {
        u8 stage, area;
        TaskDesc* session;
    };
    const Shop shops[] = {
        {STAGE_MERIDANE, area::BrinParking, gBrinParkingShopSessionTaskDesc},
        {STAGE_SALTREACH, area::SaltreachTrailerCoach, gSaltreachTrailerCoachShopSessionTaskDesc},
        {STAGE_SALTREACH_NIGHT, area::SaltreachGarage, gSaltreachNightGarageShopSessionTaskDesc},
        {STAGE_SALTREACH_NIGHT, area::SaltreachTrailerCoach, gSaltreachNightTrailerCoachShopSessionTaskDesc},
        {STAGE_SHELTER, area::ShelterB1Armory, gShelterB1ArmoryShopSessionTaskDesc},
        {STAGE_SHELTER, area::ShelterB1UndergroundParking,
         gShelterB1UndergroundParkingShopSessionTaskDescStorage},
        {STAGE_VERDANCE, area::Shelter1fHeliport, gShelter1fHeliportShopSessionTaskDesc},
    };
    // Cleared before the search, so also when no shop is found.
    gUiPromptObject = nullptr;
    const GameLocationKey& here = gMcSaveData[0].state.location;
    for (const Shop& shop : shops) {
        // Both have to match: the trailer coach is listed by day and by night, with a session for
        // each.
        if (shop.stage == here.stage && shop.area == here.area) {
            displayQueueModeTask(shop.session, stockSelector, nullptr, STAGE_ENTRY_RELOAD);
            return 1;
        }
    }
    return 0;
}
