// A box beside what she carries, and what a battle has left.
#include "contact_sheet/menu_shot.h"
#include "gameplay/combat/battle_result.h"
#include "gameplay/items/equipment.h"
#include "gameplay/scenes/enemy.h"
#include "main/frame/displaymode.h"
#include "main/pads/pad.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"
#include "stages/meridane/meridane_areas.h"

namespace {

constexpr s32 OPENING_FRAMES = 60;

void _carryAndStore(ContactMenu& game, s32 box, std::initializer_list<InventoryItemRow> stored) {
    game.carry({{INVENTORY_ITEM_M93R, -1, 1},
                {INVENTORY_ITEM_LEATHER_JACKET, -1, 1},
                {INVENTORY_ITEM_9MM_PB, 2, 150},
                {INVENTORY_ITEM_GPS, 1, 1},
                {INVENTORY_ITEM_RECOVERY_2, 3, 1},
                {INVENTORY_ITEM_TONFA_BATON, 0, 1},
                {INVENTORY_ITEM_BUCKSHOT, 0, 60}});
    // Weapons are numbered from 1, so the first weapon item gives 1 and zero is left over.
    gPlayerStatus.weapon = INVENTORY_ITEM_M93R - ITEM_FIRST_WEAPON + 1;
    // Must follow carry, since the rounds are taken from the carried 9mm row and loaded up to the
    // weapon's capacity.
    equipmentLoadWeaponConsumable(inventoryCarriedRange(), INVENTORY_ITEM_M93R, INVENTORY_ITEM_9MM_PB,
                                  EQUIPMENT_WEAPON_LOAD_TO_CAPACITY);
    s32 i = 0;
    // The items fill the box from row 0 in the order given, so the button lists of the rows below
    // depend on this order.
    for (const InventoryItemRow& row : stored) {
        *inventoryGetRow(&gInventoryContainerRanges[box], i++) = row;
    }
}

// Each picture starts from the same box and goes its own way by its buttons; an empty list shows
// the menu as it opens.
ContactShot _box(const char* name, const std::vector<u16>& buttons) {
    return menuShot(name, [buttons](ContactMenu& game) {
        constexpr s32 BOX = 3;
        // Static, because its address is handed to a task that goes on running after this function
        // returns. The work type joins 0x700 with the box number, 0x703 here, and so must name the
        // box that is filled below.
        static Enemy box = {.placeKey = 60, .workType = 0x700 | BOX};
        _carryAndStore(game, BOX,
                       {{INVENTORY_ITEM_MONGOOSE, 0, 1},
                        {INVENTORY_ITEM_9MM_PB, 0, 320},
                        {INVENTORY_ITEM_PA3, 0, 1},
                        {INVENTORY_ITEM_MONK_ROBE, 0, 1},
                        {INVENTORY_ITEM_COLA, 0, 1}});
        displayQueueModeTask(taskGetDesc(TASK_BANK_OBJECT, OBJECT_TASK_ITEM_PICKUP), 0, &box, 0);
        // 120 frames pass before the first button, so that no press is lost while the menu opens.
        game.hold(0, 2 * OPENING_FRAMES);
        game.press(buttons);
    });
}

ContactShot _battleField(const char* name, const std::vector<u16>& buttons) {
    return menuShot(name, [buttons](ContactMenu& game) {
        // An empty list puts nothing into a box, so box 0 is named only to fill the parameter.
        _carryAndStore(game, 0, {});
        // The hallway's battle.
        gGameSession->location.area = area::MeridaneHallway;
        displayQueueModeTask(gSceneBattleResultTaskDesc, SCENE_BATTLE_WON, nullptr, 0);
        // The result opens in two stages: 120 frames, a cross to go on, then 60 more. Only then do
        // the row's own buttons count.
        game.hold(0, 2 * OPENING_FRAMES);
        game.press({PAD_CROSS});
        game.hold(0, OPENING_FRAMES);
        game.press(buttons);
    });
}

// clang-format off
const ContactPage _gTransfer("transfer", {
    _box("a box", {}),
    _box("what she carries", {PAD_RIGHT, PAD_DOWN}),
    _box("the commands", {PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_CROSS}),
    _box("a row waits for its partner", {PAD_RIGHT, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_CROSS, PAD_DOWN, PAD_CROSS, PAD_DOWN}),
    _box("ammunition is divided", {PAD_RIGHT, PAD_DOWN, PAD_DOWN, PAD_CROSS, PAD_CROSS, PAD_LEFT}),
    _box("she keeps what is loaded", {PAD_RIGHT, PAD_DOWN, PAD_DOWN, PAD_CROSS, PAD_CROSS, PAD_UP, PAD_LEFT}),
    _battleField("the battle field", {}),
    _battleField("\"Select\"", {PAD_DOWN, PAD_CROSS}),
}, 3, ContactSource::PROGRAM);
// clang-format on

} // namespace
