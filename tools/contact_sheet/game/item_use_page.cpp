// What the commands of an item open, the choice of ammunition, and the quick panel of a battle.
#include "contact_sheet/menu_shot.h"
#include "gameplay/items/equipment.h"
#include "gameplay/menus/item_menu.h"
#include "main/pads/pad.h"

namespace {

// Drives the real menus with button presses and photographs where they lead. _equip first gives
// the heroine a fixed set of things with one loose item, the one under test. _shot then opens the
// menu, enters the carried items and presses the given buttons; _use and _quickPanel are its
// shorter relatives. The presses rely on this set and on where the cursor begins, so a change to
// either changes what the pictures show.
constexpr s32 HELD = INVENTORY_ITEM_M4A1_GRENADE;

/// `item` is the only loose one.
void _equip(ContactMenu& game, ItemId item) {
    // The middle number is the place: -1 for the weapon and armour in use, 0 for the loose item,
    // others for attached things. The medicine's 3 is the slot that _quickPanel walks to.
    game.carry({{HELD, -1, 1},
                {INVENTORY_ITEM_TACTICAL_ARMOR, -1, 1},
                {INVENTORY_ITEM_556_RIFLE_ROUND, 1, 240},
                {INVENTORY_ITEM_GRENADE_ROUND, 2, 12},
                {INVENTORY_ITEM_RECOVERY_2, 3, 1},
                {INVENTORY_ITEM_M93R, 4, 1},
                {INVENTORY_ITEM_PARALIZER, 5, 70},
                {INVENTORY_ITEM_FLARE, 6, 1},
                {INVENTORY_ITEM_COLA, 8, 1},
                {static_cast<u8>(item), 0, 20}});
    // Weapon and armour are both counted from 1 within their own kind.
    gPlayerStatus.weapon = HELD - ITEM_FIRST_WEAPON + 1;
    gPlayerStatus.armor = INVENTORY_ITEM_TACTICAL_ARMOR - ITEM_FIRST_ARMOR + 1;
    // The weapon takes two kinds of ammunition, each loaded from what she carries, so this must
    // follow carry.
    for (const ItemId ammunition : {INVENTORY_ITEM_556_RIFLE_ROUND, INVENTORY_ITEM_GRENADE_ROUND}) {
        equipmentLoadWeaponConsumable(inventoryCarriedRange(), HELD, ammunition,
                                      EQUIPMENT_WEAPON_LOAD_TO_CAPACITY);
    }
    equipmentRecalculateMaxHp();
    equipmentRecalculateMaxMp();
    // Set after the maxima, which are worked out with the armour already on.
    gPlayerStatus.hp = 67;
}

/// On the screen of the carried items, whose cursor begins at the weapon.
ContactShot _shot(const char* name, ItemId item, const std::vector<u16>& buttons) {
    return menuShot(name, [item, buttons](ContactMenu& game) {
        _equip(game, item);
        game.open();
        // Goes from the main screen into the carried items.
        game.press({PAD_CROSS});
        game.press(buttons);
    });
}

/// "Use" of the loose item.
ContactShot _use(const char* name, ItemId item) {
    // Right moves from the weapon to the loose item, the first cross opens its commands, and the
    // second takes the uppermost.
    return _shot(name, item, {PAD_RIGHT, PAD_CROSS, PAD_CROSS});
}

ContactShot _quickPanel(const char* name, s32 slot) {
    return menuShot(name, [slot](ContactMenu& game) {
        _equip(game, INVENTORY_ITEM_GPS);
        game.open(MENU_ROOT_QUICK_PANEL);
        // Slots count from 1, where the cursor begins, so slot 3 takes two presses. A slot below 1
        // would not end the loop.
        for (s32 i = 1; i != slot; i++) {
            game.press({PAD_RIGHT});
        }
    });
}

// clang-format off
const ContactPage _gItemUse("item_use", {
    _shot("the commands", INVENTORY_ITEM_COLA, {PAD_RIGHT, PAD_CROSS}),
    _use("a medicine", INVENTORY_ITEM_RECOVERY_2),
    _use("a larger maximum", INVENTORY_ITEM_PROTEIN_CAPSULE),
    _use("a pouch", INVENTORY_ITEM_BELT_POUCH),
    _use("a power", INVENTORY_ITEM_ENERGYBALL_2),
    _use("a part for the rifle", INVENTORY_ITEM_HAMMER),
    _use("no use", INVENTORY_ITEM_GPS),
    _shot("\"Discard\"", INVENTORY_ITEM_COLA, {PAD_RIGHT, PAD_CROSS, PAD_DOWN, PAD_DOWN, PAD_CROSS}),
    _shot("ammunition for a load", INVENTORY_ITEM_FLASHBOMB, {PAD_DOWN, PAD_CROSS}),
    _shot("loaded", INVENTORY_ITEM_FLASHBOMB, {PAD_DOWN, PAD_CROSS, PAD_DOWN, PAD_CROSS}),
    _shot("another weapon's ammunition", INVENTORY_ITEM_9MM_PB, {PAD_CROSS, PAD_DOWN, PAD_CROSS}),
    _shot("another armour", INVENTORY_ITEM_MONK_ROBE, {PAD_DOWN, PAD_DOWN, PAD_DOWN, PAD_CROSS, PAD_CROSS}),
    _quickPanel("the quick panel", 1),
    _quickPanel("its medicine", 3),
}, 3, ContactSource::PROGRAM);
// clang-format on

} // namespace
