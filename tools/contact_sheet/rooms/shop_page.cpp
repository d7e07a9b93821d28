// A shop, and the telephone's menu after a finished game.
#include "contact_sheet/menu_shot.h"
#include "gameplay/items/equipment.h"
#include "gameplay/menus/item_menu.h"
#include "gameplay/scenes/enemy.h"
#include "main/frame/displaymode.h"
#include "main/pads/pad.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"

namespace {

// Opens the shop and the telephone's menu straight from a prepared state and photographs them
// after a list of buttons. _shop and _telephone build the shots: each fills in the player's or the
// save's values, opens its menu, waits OPENING_FRAMES and then plays the buttons. Values have to
// be in place before the menu opens, and buttons may come only after the wait. The buttons for a
// shot start from the freshly opened menu, so a change in the order of its entries shifts the
// paths in the table below.
constexpr s32 OPENING_FRAMES = 120;

ContactShot _shop(const char* name, s32 bp, const std::vector<u16>& buttons) {
    // Points and buttons are copied, since the shot is taken after this call is over and the list
    // given here may be a temporary.
    return menuShot(name, [bp, buttons](ContactMenu& game) {
        constexpr s32 CAR_PARK = 19, CODE = 0x20;
        // Recovery_1 is listed twice as two separate entries of one, whereas the ammunition is one
        // entry of 150.
        game.carry({{INVENTORY_ITEM_M93R, 0, 1},
                    {INVENTORY_ITEM_9MM_PB, 0, 150},
                    {INVENTORY_ITEM_M4A1_PYKE, 0, 1},
                    {INVENTORY_ITEM_RECOVERY_1, 0, 1},
                    {INVENTORY_ITEM_RECOVERY_1, 0, 1}});
        // The points decide what can be bought: most shots have 9000, and the one with 10 shows a
        // refusal.
        gPlayerStatus.bp = bp;
        gMcSaveData[0].state.location.area = CAR_PARK;
        shopOpenSession(CODE);
        game.hold(0, OPENING_FRAMES);
        game.press(buttons);
    });
}

ContactShot _telephone(const char* name, const std::vector<u16>& buttons) {
    return menuShot(name, [buttons](ContactMenu& game) {
        // Static because the queued task is handed its address and runs during the frames that
        // follow. Fields that are not named are zero.
        static Enemy telephone = {.placeKey = 60, .workType = 0x801};
        McSaveState& state = gMcSaveData[0].state;
        state.location.area = 1;
        state.clearCount = 2;
        state.playTime = 754;
        state.saveCount = 31;
        state.battlesWon = 187;
        state.battlesEscaped = 12;
        state.maxExp = 98765;
        state.maxBp = 43210;
        // Fills the first nine weapon counts and leaves the others as they are.
        const s32 uses[] = {12, 431, 0, 1, 87, 0, 0, 0, 9};
        std::copy(std::begin(uses), std::end(uses), state.weaponUseCounts);
        // The counts are indexed from the first weapon and not by item number, hence the
        // subtraction. It comes after the copy, so that the copy cannot overwrite it.
        state.weaponUseCounts[INVENTORY_ITEM_M4A1_GRENADE - ITEM_FIRST_WEAPON] = 310;
        const s16 casts[] = {40, 7, 0, 0, 0, 0, 12, 12};
        std::copy(std::begin(casts), std::end(casts), state.attachUseCounts);
        // The telephone's menu is opened through the item pickup task, which gets the prepared
        // object; it is queued and needs the frames below to come up.
        displayQueueModeTask(taskGetDesc(TASK_BANK_OBJECT, OBJECT_TASK_ITEM_PICKUP), 0, &telephone, 0);
        game.hold(0, OPENING_FRAMES);
        game.press(buttons);
    });
}

// clang-format off
const ContactPage _gShop("shop", {
    _shop("the categories", 9000, {}),
    _shop("weapons", 9000, {PAD_CROSS, PAD_DOWN}),
    _shop("\"Purchase\"", 9000, {PAD_CROSS, PAD_DOWN, PAD_CROSS}),
    _shop("about an item", 9000, {PAD_CROSS, PAD_TRIANGLE}),
    _shop("too little BP", 10, {PAD_CROSS, PAD_CROSS, PAD_CROSS}),
    _shop("packs of ammunition", 9000, {PAD_DOWN, PAD_CROSS, PAD_CROSS, PAD_CROSS, PAD_UP, PAD_UP}),
    _shop("free batteries", 9000, {PAD_DOWN, PAD_CROSS, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN}),
    _shop("a weapon is charged", 9000, {PAD_DOWN, PAD_CROSS, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_CROSS}),
    _shop("items", 9000, {PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_CROSS, PAD_DOWN}),
    _telephone("the telephone", {}),
    _telephone("play data", {PAD_DOWN, PAD_CROSS, PAD_DOWN}),
    _telephone("weapon data", {PAD_DOWN, PAD_DOWN, PAD_CROSS, PAD_DOWN}),
    _telephone("CY data", {PAD_UP, PAD_CROSS}),
    _telephone("about a weapon", {PAD_DOWN, PAD_DOWN, PAD_CROSS, PAD_TRIANGLE}),
    _telephone("save", {PAD_CROSS}),
}, 3, ContactSource::PROGRAM);
// clang-format on

} // namespace
