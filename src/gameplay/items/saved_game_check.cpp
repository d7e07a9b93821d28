// Mends what a loaded game says about the heroine and her things, where a number is none that the game knows:
// a save may be older than the program, or changed by hand.
#include "gameplay/combat/attachment_tables.h"
#include "gameplay/heroine/companion.h"
#include "gameplay/heroine/pad_input.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/hud/hud_draw.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "main/flow/room_hooks.h"

#include <algorithm>
#include <iterator>

namespace {

// Empty and unavailable slots pass as they are. Anything else must be a consumable, or item and
// quantity are emptied together, so that no amount stays without an item.
void _mendLoad(u8& itemId, u8& quantity) {
    if (itemId != INVENTORY_ITEM_NONE && itemId != EQUIPMENT_WEAPON_SECONDARY_UNAVAILABLE &&
        !itemIsConsumable(itemId)) {
        itemId = quantity = 0;
    }
}

void _mendThings(McSaveState& game) {
    for (InventoryItemRow& row : game.itemRows) {
        if (row.itemId >= ITEM_ROW_ID_LIMIT) {
            row = {};
        }
    }
    InventoryItemRange& carried = game.carriedItems;
    // The carried rows must lie within the saved table. Otherwise they fall back to the first
    // rows, where a new game puts them.
    if (carried.tableId != INVENTORY_ITEM_TABLE_SAVED ||
        carried.firstRow + carried.rowCount > std::ssize(game.itemRows)) {
        carried = {.firstRow = 0, .rowCount = INVENTORY_INITIAL_CARRIED_ROWS};
    }
    for (EquipmentWeaponLoad& load : game.weaponItems) {
        _mendLoad(load.primaryItemId, load.primaryQty);
        _mendLoad(load.secondaryItemId, load.secondaryQty);
    }
    for (s8& bonus : game.itemLevelBonus) {
        bonus = std::max<s8>(bonus, 0);
    }
}

} // namespace

// Gives false, with nothing changed yet, for a costume or a game mode out of range: these are not
// mended. The mode has to be a valid index into gEquipmentModeBaseStats.
bool playerMendLoadedGame() {
    const u8 costume = gPlayerStatus.resourceVariant;
    McSaveState& game = gMcSaveData[0].state;
    if (costume < 1 || costume > PLAYER_ACTOR_COSTUMES || game.gameMode < 0 ||
        game.gameMode >= std::ssize(gEquipmentModeBaseStats)) {
        return false;
    }
    _mendThings(game);
    // Weapon, ammunition and armour numbers count from 1 with 0 for none, so the count itself is
    // still valid.
    if (gPlayerStatus.weapon > ITEM_WEAPONS) {
        gPlayerStatus.weapon = 0;
    }
    if (gPlayerStatus.weaponSlotItem > ITEM_CONSUMABLES) {
        gPlayerStatus.weaponSlotItem = 0;
    }
    if (gPlayerStatus.armor > ITEM_ARMORS) {
        gPlayerStatus.armor = 0;
    }
    // Variants count from 0, so here the count itself is already too high.
    if (game.companionVariant < 0 || game.companionVariant >= COMPANION_SOLDIER_VARIANTS) {
        game.companionVariant = 0;
    }
    // Too high a level is lowered to the highest one and not lost.
    for (u8& level : game.attachLevels) {
        level = std::min<u8>(level, ATTACHMENT_LEVELS);
    }
    if (game.buttonLayout < MEMORY_CARD_OPTION_BUTTON_LAYOUT_A ||
        game.buttonLayout > MEMORY_CARD_OPTION_BUTTON_LAYOUT_C) {
        game.buttonLayout = MEMORY_CARD_OPTION_BUTTON_LAYOUT_A;
    }
    hudShowVitalsAtOnce();
    return true;
}
