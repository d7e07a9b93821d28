// The Cindral powers on the item menu, the pages about single items, and the key items.
#include "contact_sheet/menu_shot.h"
#include "gameplay/items/equipment.h"
#include "gameplay/menus/item_menu.h"
#include "main/pads/pad.h"

namespace {

// The lambda keeps its own copy of `buttons`, since it runs only when the shot is taken.
ContactShot _powers(const char* name, const std::vector<u16>& buttons) {
    return menuShot(name, [buttons](ContactMenu& game) {
        // Levels from 0 to 3 all occur, so the shots find a power at zero to revive and one at
        // three to show as the highest.
        const u8 levels[] = {1, 2, 0, 3, 1, 0, 3, 1, 2, 0, 0, 0};
        std::copy(std::begin(levels), std::end(levels), gMcSaveData[0].state.attachLevels);
        gPlayerStatus.exp = 12345;
        // The maximum is worked out once the levels are in place, and the 17 is written after it,
        // so the menu opens with exactly 17.
        equipmentRecalculateMaxMp();
        gPlayerStatus.mp = 17;
        game.open();
        // Every shot of the powers starts with these presses. `buttons` go on from there, and an
        // empty list leaves the screen as it is at that point.
        game.press({PAD_DOWN, PAD_DOWN, PAD_CROSS});
        game.press(buttons);
    });
}

/// The only thing that she carries.
ContactShot _information(const char* name, ItemId item, s8 buttonLayout = 0) {
    return menuShot(name, [item, buttonLayout](ContactMenu& game) {
        game.carry({{static_cast<u8>(item), 0, 40}});
        gMcSaveData[0].state.buttonLayout = buttonLayout;
        // `carry` replaces only the carried rows. What she wears is kept in her status, so it is
        // taken off here as well.
        gPlayerStatus.weapon = gPlayerStatus.armor = 0;
        game.open();
        game.press({PAD_CROSS, PAD_RIGHT, PAD_TRIANGLE});
    });
}

ContactShot _keyItems(const char* name, const std::vector<u16>& buttons) {
    return menuShot(name, [buttons](ContactMenu& game) {
        for (const s32 item : {INVENTORY_COLLECTION_ID_BLUE_KEY, INVENTORY_COLLECTION_ID_BRIN_BADGE,
                               INVENTORY_COLLECTION_ID_MANUAL, INVENTORY_COLLECTION_ID_CLIPBOARD}) {
            // Key items are bits of the collection, not carried rows, so `carry` has no part in
            // this. They are set before the menu opens.
            inventorySetCollectedBit(item);
        }
        game.open();
        // These two presses lead to the key items; the shot's own buttons follow.
        game.press({PAD_DOWN, PAD_CROSS});
        game.press(buttons);
    });
}

// clang-format off
const ContactPage _gPowerMenu("power_menu", {
    _powers("the powers", {}),
    _powers("Earth", {PAD_RIGHT, PAD_DOWN, PAD_DOWN, PAD_DOWN}),
    _powers("the commands of a power", {PAD_CROSS}),
    _powers("a power is strengthened", {PAD_CROSS, PAD_CROSS}),
    _powers("a power is revived", {PAD_DOWN, PAD_DOWN, PAD_CROSS, PAD_CROSS}),
    _powers("the highest level", {PAD_RIGHT, PAD_CROSS, PAD_CROSS}),
    _powers("about a power", {PAD_TRIANGLE}),
    _information("about a weapon", INVENTORY_ITEM_M4A1_GRENADE),
    _information("the same with layout C", INVENTORY_ITEM_M4A1_GRENADE, 2),
    _information("about an armour", INVENTORY_ITEM_TACTICAL_ARMOR),
    _information("about ammunition", INVENTORY_ITEM_44_POISON),
    _information("about a medicine", INVENTORY_ITEM_RECOVERY_2),
    _keyItems("the key items", {PAD_DOWN}),
    _keyItems("the command of a key item", {PAD_CROSS}),
    _keyItems("nothing happens", {PAD_CROSS, PAD_CROSS}),
}, 3, ContactSource::PROGRAM);
// clang-format on

} // namespace
