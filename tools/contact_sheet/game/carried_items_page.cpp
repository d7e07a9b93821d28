// The main screen of the item menu, and the screen of the carried items with all that opens from it.
#include "contact_sheet/menu_shot.h"
#include "gameplay/items/equipment.h"
#include "gameplay/menus/item_menu.h"
#include "main/pads/pad.h"

namespace {

/// A rifle and five other weapons, three armours, what she loads, and charms in the slots.
void _equip(ContactMenu& game) {
    // The second number is -1 for the weapon and armour made current below, 1 to 5 and 7 for what
    // lies in a slot, and 0 for the rest. Slot 6 is left free for the picture that offers an
    // attachment for it.
    game.carry({{INVENTORY_ITEM_M4A1_GRENADE, -1, 1},
                {INVENTORY_ITEM_TACTICAL_ARMOR, -1, 1},
                {INVENTORY_ITEM_556_RIFLE_ROUND, 1, 240},
                {INVENTORY_ITEM_GRENADE_ROUND, 2, 12},
                {INVENTORY_ITEM_RECOVERY_2, 3, 1},
                {INVENTORY_ITEM_M93R, 4, 1},
                {INVENTORY_ITEM_9MM_PB, 5, 150},
                {INVENTORY_ITEM_GPS, 7, 1},
                {INVENTORY_ITEM_HYPERVELOCITY, 0, 1},
                {INVENTORY_ITEM_MONGOOSE, 0, 1},
                {INVENTORY_ITEM_PA3, 0, 1},
                {INVENTORY_ITEM_P08_SNAIL_MAGAZINE, 0, 1},
                {INVENTORY_ITEM_LEATHER_JACKET, 0, 1},
                {INVENTORY_ITEM_MONK_ROBE, 0, 1},
                {INVENTORY_ITEM_BUCKSHOT, 0, 60},
                {INVENTORY_ITEM_ENERGYBALL_2, 0, 1},
                {INVENTORY_ITEM_RINGERS_SOLUTION, 0, 1},
                {INVENTORY_ITEM_EAU_DE_TOILETTE, 0, 1},
                {INVENTORY_ITEM_MEDICINE_WHEEL, 0, 1}});
    // The status counts weapons and armours from one: the first weapon id gives 1, which leaves 0
    // for none.
    gPlayerStatus.weapon = INVENTORY_ITEM_M4A1_GRENADE - ITEM_FIRST_WEAPON + 1;
    gPlayerStatus.armor = INVENTORY_ITEM_TACTICAL_ARMOR - ITEM_FIRST_ARMOR + 1;
    // Both kinds of round are drawn from what she carries, so this has to follow carry(). The
    // rifle is named with its grenade part because it takes the two of them.
    for (const ItemId ammunition : {INVENTORY_ITEM_556_RIFLE_ROUND, INVENTORY_ITEM_GRENADE_ROUND}) {
        equipmentLoadWeaponConsumable(inventoryCarriedRange(), INVENTORY_ITEM_M4A1_GRENADE, ammunition,
                                      EQUIPMENT_WEAPON_LOAD_TO_CAPACITY);
    }
    // Status and save data each hold these totals. Writing both keeps them equal, whichever a
    // screen reads.
    gPlayerStatus.exp = gMcSaveData[0].state.playerExp = 98765;
    gPlayerStatus.bp = gMcSaveData[0].state.playerBp = 43210;
    const u8 levels[] = {1, 2, 0, 3, 3, 0, 3, 1, 2, 0, 0, 0};
    // The length comes from the list above, so attachLevels must have room for at least its twelve
    // entries.
    std::copy(std::begin(levels), std::end(levels), gMcSaveData[0].state.attachLevels);
    // The maxima are worked out only now, when armour, charms and levels are in place.
    equipmentRecalculateMaxHp();
    equipmentRecalculateMaxMp();
    // Set last, so that the recalculation cannot change it.
    gPlayerStatus.hp = 67;
}

// Each picture equips her anew and opens the menu afresh, so its buttons are the whole path from
// the main screen and not a continuation of the picture before. In the left column, three times
// down is the armour and slot n is n further: five times down is slot 2, nine times is the free
// slot 6. The buttons are copied, since the function runs after the list has gone.
ContactShot _shot(const char* name, const std::vector<u16>& buttons) {
    return menuShot(name, [buttons](ContactMenu& game) {
        _equip(game);
        // The menu is opened after the items are set, so it starts from the finished state.
        game.open();
        game.press(buttons);
    });
}

// clang-format off
const ContactPage _gCarriedItems("carried_items", {
    _shot("the main screen", {}),
    _shot("the carried items", {PAD_CROSS}),
    _shot("another weapon", {PAD_CROSS, PAD_CROSS, PAD_DOWN, PAD_DOWN}),
    _shot("the armour", {PAD_CROSS, PAD_DOWN, PAD_DOWN, PAD_DOWN}),
    _shot("another armour", {PAD_CROSS, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_CROSS}),
    _shot("a slot", {PAD_CROSS, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN}),
    _shot("an attachment for a free slot", {PAD_CROSS, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_CROSS, PAD_DOWN}),
    _shot("the list", {PAD_CROSS, PAD_RIGHT, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN}),
    _shot("the commands of ammunition", {PAD_CROSS, PAD_RIGHT, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_CROSS}),
    _shot("no weapon takes it", {PAD_CROSS, PAD_RIGHT, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_CROSS, PAD_CROSS}),
    _shot("the ammunition of a load", {PAD_CROSS, PAD_DOWN, PAD_CROSS}),
    _shot("\"Sort\"", {PAD_CROSS, PAD_RIGHT, PAD_UP}),
    menuShot("an item waits for its destination", [](ContactMenu& game) {
        _equip(game);
        game.open();
        game.press({PAD_CROSS, PAD_RIGHT, PAD_DOWN});
        // The mode is switched on directly, between the presses. The first down has already chosen
        // the item in the usual way, and the two that follow move with the mode on.
        gItemMenuDestinationSelectionMode = 1;
        game.press({PAD_DOWN, PAD_DOWN});
    }),
    menuShot("a tonfa baton, and little else", [](ContactMenu& game) {
        // _equip() is not called here, so the baton and one cola are all that is put in. The baton
        // is current, hence -1; the cola is in no slot, hence 0.
        game.carry({{INVENTORY_ITEM_TONFA_BATON, -1, 1}, {INVENTORY_ITEM_COLA, 0, 1}});
        gPlayerStatus.weapon = INVENTORY_ITEM_TONFA_BATON - ITEM_FIRST_WEAPON + 1;
        // Zero is no armour, in keeping with the list above, which has none.
        gPlayerStatus.armor = 0;
        game.open();
        game.press({PAD_CROSS});
    }),
    menuShot("the same on the main screen", [](ContactMenu& game) {
        // The state is built again because each picture prepares its own game.
        game.carry({{INVENTORY_ITEM_TONFA_BATON, -1, 1}, {INVENTORY_ITEM_COLA, 0, 1}});
        gPlayerStatus.weapon = INVENTORY_ITEM_TONFA_BATON - ITEM_FIRST_WEAPON + 1;
        gPlayerStatus.armor = 0;
        // No button follows, so the menu stays on the main screen.
        game.open();
    }),
}, 3, ContactSource::PROGRAM);
// clang-format on

} // namespace
