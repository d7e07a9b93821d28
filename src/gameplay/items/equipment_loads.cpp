// What the weapons have loaded. Loaded rounds stay counted in their stack until they are fired.
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_inventory.h"

#include <algorithm>
#include <iterator>

namespace {

using LoadOptions = EquipmentWeaponLoadOptions;

// These helpers pair a capacity with the ammunition of one kind, so that weapons of the same kind
// accept the same items and differ only in how much they hold.
constexpr LoadOptions _of9mm(u8 capacity) {
    return {capacity, {INVENTORY_ITEM_9MM_PB, INVENTORY_ITEM_9MM_HYDRA, INVENTORY_ITEM_9MM_SPARTAN}};
}
constexpr LoadOptions _of44Magnum(u8 capacity) {
    return {capacity, {INVENTORY_ITEM_44_MAGNUM, INVENTORY_ITEM_44_VARDO_SP, INVENTORY_ITEM_44_POISON}};
}
constexpr LoadOptions _ofGrenades(u8 capacity) {
    return {capacity, {INVENTORY_ITEM_GRENADE_ROUND, INVENTORY_ITEM_AIRBURST, INVENTORY_ITEM_RIOT}};
}
constexpr LoadOptions _ofShells(u8 capacity) {
    return {capacity, {INVENTORY_ITEM_BUCKSHOT, INVENTORY_ITEM_FIREFLY, INVENTORY_ITEM_R_SLUG}};
}
constexpr LoadOptions _ofRifleRounds(u8 capacity) {
    return {capacity, {INVENTORY_ITEM_556_RIFLE_ROUND, INVENTORY_ITEM_PARALIZER, INVENTORY_ITEM_FLASHBOMB}};
}
// The two ids left over are 0. They accept nothing, as equipmentWeaponAccepts() turns away
// whatever is no consumable before it looks at the list.
constexpr LoadOptions _ofSupply(u8 capacity, u8 itemId) {
    return {capacity, {itemId}};
}

struct WeaponLoads {
    s32 weaponId;
    // An empty secondary has capacity 0 and accepts nothing.
    LoadOptions primary, secondary;
};
// The order is free, because _byWeapon() sorts the rows by id. The baton has a capacity of 1 but
// accepts no item, so nothing can be loaded into it.
constexpr WeaponLoads _gWeaponLoads[] = {
    {INVENTORY_ITEM_P08_SNAIL_MAGAZINE, _of9mm(32), {}},
    {INVENTORY_ITEM_M93R, _of9mm(20), {}},
    {INVENTORY_ITEM_M950, _of9mm(100), {}},
    {INVENTORY_ITEM_P08, _of9mm(7), {}},
    {INVENTORY_ITEM_P229, _of9mm(12), _ofSupply(50, INVENTORY_ITEM_P229_MP5A5_BATTERY)},
    {INVENTORY_ITEM_MONGOOSE, _of44Magnum(6), {}},
    {INVENTORY_ITEM_GRENADE_PISTOL, _ofGrenades(1), {}},
    {INVENTORY_ITEM_MM1, _ofGrenades(12), {}},
    {INVENTORY_ITEM_PA3, _ofShells(3), {}},
    {INVENTORY_ITEM_SP12, _ofShells(7), {}},
    {INVENTORY_ITEM_AS12, _ofShells(20), {}},
    {INVENTORY_ITEM_M4A1_RIFLE, _ofRifleRounds(30), {}},
    {INVENTORY_ITEM_M249, _ofRifleRounds(200), {}},
    {INVENTORY_ITEM_TONFA_BATON, {.capacity = 1}, {}},
    {INVENTORY_ITEM_M4A1_PLUS_1, _ofRifleRounds(60), {}},
    {INVENTORY_ITEM_M4A1_PLUS_2, _ofRifleRounds(90), {}},
    {INVENTORY_ITEM_HYPERVELOCITY,
     {100,
      {INVENTORY_ITEM_P229_MP5A5_BATTERY, INVENTORY_ITEM_HYPERVELOCITY_BATTERY,
       INVENTORY_ITEM_M4A1_HAMMER_BATTERY}},
     {}},
    {INVENTORY_ITEM_GUNBLADE, _ofShells(12), {}},
    {INVENTORY_ITEM_M4A1_HAMMER, _ofRifleRounds(30), _ofSupply(40, INVENTORY_ITEM_M4A1_HAMMER_BATTERY)},
    {INVENTORY_ITEM_M4A1_BAYONET, _ofRifleRounds(30), {}},
    {INVENTORY_ITEM_M4A1_GRENADE, _ofRifleRounds(30), _ofGrenades(1)},
    {INVENTORY_ITEM_M4A1_PYKE, _ofRifleRounds(30), _ofSupply(30, INVENTORY_ITEM_M4A1_PYKE_FUEL)},
    {INVENTORY_ITEM_M4A1_JAVELIN, _ofRifleRounds(30), _ofSupply(60, INVENTORY_ITEM_M4A1_JAVELIN_BATTERY)},
    {INVENTORY_ITEM_MP5A5, _of9mm(30), _ofSupply(50, INVENTORY_ITEM_P229_MP5A5_BATTERY)},
    {INVENTORY_ITEM_MP5A5_PLUS_1, _of9mm(60), _ofSupply(50, INVENTORY_ITEM_P229_MP5A5_BATTERY)},
    {INVENTORY_ITEM_MP5A5_PLUS_2, _of9mm(90), _ofSupply(50, INVENTORY_ITEM_P229_MP5A5_BATTERY)},
};

// Spreads the list into a table indexed by weapon; a weapon without a row gets capacity 0 and
// accepts nothing. It runs while compiling, so an id outside the weapons stops the build instead
// of writing past the table.
constexpr EquipmentWeaponLoadOptionsTable _byWeapon(LoadOptions WeaponLoads::*load) {
    EquipmentWeaponLoadOptionsTable table = {};
    for (const WeaponLoads& weapon : _gWeaponLoads) {
        table.rows[weapon.weaponId - ITEM_FIRST_WEAPON] = weapon.*load;
    }
    return table;
}

} // namespace

// The extern declaration in the header gives these tables external linkage, which constexpr alone
// would not.
constexpr EquipmentWeaponLoadOptionsTable gEquipmentWeaponPrimaryLoadOptions =
    _byWeapon(&WeaponLoads::primary);
constexpr EquipmentWeaponLoadOptionsTable gEquipmentWeaponSecondaryLoadOptions =
    _byWeapon(&WeaponLoads::secondary);

// clang-format off
constexpr EquipmentWeaponSupply gEquipmentWeaponSupplies[] = {
    {EQUIPMENT_WEAPON_SUPPLY_SECONDARY, INVENTORY_ITEM_P229, INVENTORY_ITEM_P229_MP5A5_BATTERY, 0},
    {EQUIPMENT_WEAPON_SUPPLY_PRIMARY, INVENTORY_ITEM_HYPERVELOCITY, INVENTORY_ITEM_HYPERVELOCITY_BATTERY, 0},
    {EQUIPMENT_WEAPON_SUPPLY_SECONDARY, INVENTORY_ITEM_M4A1_HAMMER, INVENTORY_ITEM_M4A1_HAMMER_BATTERY, 0},
    {EQUIPMENT_WEAPON_SUPPLY_SECONDARY, INVENTORY_ITEM_M4A1_PYKE, INVENTORY_ITEM_M4A1_PYKE_FUEL, 0},
    {EQUIPMENT_WEAPON_SUPPLY_SECONDARY, INVENTORY_ITEM_M4A1_JAVELIN, INVENTORY_ITEM_M4A1_JAVELIN_BATTERY, 0},
    {EQUIPMENT_WEAPON_SUPPLY_SECONDARY, INVENTORY_ITEM_MP5A5, INVENTORY_ITEM_P229_MP5A5_BATTERY, 0},
    {EQUIPMENT_WEAPON_SUPPLY_SECONDARY, INVENTORY_ITEM_MP5A5_PLUS_1, INVENTORY_ITEM_P229_MP5A5_BATTERY, 0},
    {EQUIPMENT_WEAPON_SUPPLY_SECONDARY, INVENTORY_ITEM_MP5A5_PLUS_2, INVENTORY_ITEM_P229_MP5A5_BATTERY, 0},
};
// clang-format on

namespace {

// Every selection but 0 means the secondary load. The id isn't checked here: callers must have
// made sure that it is a weapon.
const LoadOptions& _optionsOf(s32 weaponId, s32 selection) {
    const EquipmentWeaponLoadOptionsTable& table =
        selection ? gEquipmentWeaponSecondaryLoadOptions : gEquipmentWeaponPrimaryLoadOptions;
    return table.rows[weaponId - ITEM_FIRST_WEAPON];
}

/// One of a weapon's two loads.
struct Load {
    // References into the saved game: a Load is a view and not a copy, and writing to it changes
    // the weapon, even through a const Load.
    u8& itemId;
    u8& quantity;

    s32 countOf(s32 consumableId) const { return itemId == consumableId ? quantity : 0; }
    void clear() const {
        // The mark for "no second load" has to survive, or the weapon would look as if it had an
        // empty one.
        itemId = itemId == EQUIPMENT_WEAPON_SECONDARY_UNAVAILABLE ? itemId : u8{0};
        quantity = 0;
    }
};

Load _loadOf(s32 weaponId, s32 selection) {
    // The id must be a weapon's, since the pointer is used without a test.
    EquipmentWeaponLoad& load = *equipmentGetWeaponLoad(weaponId);
    return selection ? Load{load.secondaryItemId, load.secondaryQty}
                     : Load{load.primaryItemId, load.primaryQty};
}

// The weapon itself must lie in the range too, not just the ammunition: a weapon that is stored
// elsewhere can't be loaded from here.
bool _canLoad(const InventoryItemRange* range, s32 weaponId, s32 consumableId) {
    return itemIsConsumable(consumableId) && itemIsWeapon(weaponId) &&
           inventoryFindLastItemRowInRange(weaponId, range);
}

/// `own` is what the weapon has already: it counts as free.
s32 _load(const InventoryItemRange* range, s32 weaponId, s32 selection, s32 consumableId, s32 own,
          s32 quantity) {
    // Loaded rounds are still in the stack, so what other weapons hold has to come off. With a
    // stack of 40, 10 in this weapon and 12 in another, 40 - 22 + 10 = 28 are free: a capacity of
    // 20 is filled, one of 32 gets 28.
    const s32 free = inventoryGetConsumableStackQuantity(range, consumableId) -
                     equipmentGetLoadedConsumableQuantity(range, consumableId) + own;
    if (free <= 0) {
        return EQUIPMENT_WEAPON_LOAD_FAILED;
    }
    // After the test for free rounds and before any write: a check gives 0 where loading is
    // possible and FAILED where not, and changes nothing.
    if (quantity == EQUIPMENT_WEAPON_LOAD_CHECK_ONLY) {
        return 0;
    }
    const s32 capacity = _optionsOf(weaponId, selection).capacity;
    // A negative quantity asks for a full load. Otherwise the smallest of the three wins: 5
    // wanted, capacity 7 and 3 free give 3.
    const s32 amount = std::min(free, quantity < 0 ? capacity : std::min(quantity, capacity));
    const Load load = _loadOf(weaponId, selection);
    if (load.itemId != EQUIPMENT_WEAPON_SECONDARY_UNAVAILABLE) {
        load.itemId = static_cast<u8>(consumableId);
        // Replaces the old quantity and isn't added to it, because the weapon's own rounds are
        // already part of what is free. The largest capacity in the list is 200, which fits a
        // byte.
        load.quantity = static_cast<u8>(amount);
    }
    return amount;
}

/// Which load is built in, or -1.
s32 _supplyLoadOf(s32 weaponId) {
    // Each weapon has at most one row, so the first find is the answer. The -1 differs from both
    // load numbers, and comparisons with either fail as they should.
    const auto supply =
        std::ranges::find(gEquipmentWeaponSupplies, weaponId, &EquipmentWeaponSupply::weaponItemId);
    return supply != std::end(gEquipmentWeaponSupplies) ? supply->supplyLoad : -1;
}

} // namespace

EquipmentWeaponLoad* equipmentGetWeaponLoad(s32 weaponId) {
    // The loads are part of the saved game and are kept by kind of weapon, not by inventory row.
    return itemIsWeapon(weaponId) ? &gMcSaveData[0].state.weaponItems[weaponId - ITEM_FIRST_WEAPON] : nullptr;
}

s32 equipmentGetWeaponLoadCapacity(s32 weaponId, s32 selection) {
    return itemIsWeapon(weaponId) ? _optionsOf(weaponId, selection).capacity : 0;
}

bool equipmentWeaponAccepts(s32 weaponId, s32 selection, s32 consumableId) {
    // Both tests are needed: the weapon's id becomes an index, and the unused entries of the list
    // must not match.
    if (!itemIsConsumable(consumableId) || !itemIsWeapon(weaponId)) {
        return false;
    }
    const auto& accepted = _optionsOf(weaponId, selection).acceptedItemIds;
    return std::ranges::find(accepted, consumableId) != std::end(accepted);
}

s32 equipmentLoadWeaponConsumable(const InventoryItemRange* range, s32 weaponId, s32 consumableId,
                                  s32 quantity) {
    // 0 if the primary load takes it, otherwise 1, which is only a guess until the second test
    // below confirms it. A battery for the P229 isn't in its primary list, so the choice falls on
    // 1, and there it is accepted.
    const s32 selection = !equipmentWeaponAccepts(weaponId, 0, consumableId);
    if (!_canLoad(range, weaponId, consumableId) ||
        !equipmentWeaponAccepts(weaponId, selection, consumableId)) {
        return EQUIPMENT_WEAPON_LOAD_FAILED;
    }
    // Both loads count as the weapon's own here, whereas equipmentLoadCarriedWeaponConsumable()
    // counts only the one it was asked for.
    const s32 own = _loadOf(weaponId, 0).countOf(consumableId) + _loadOf(weaponId, 1).countOf(consumableId);
    const s32 amount = _load(range, weaponId, selection, consumableId, own, quantity);
    // A mere check gives 0 and a failure -1, and neither makes the item known to her.
    if (amount > 0) {
        itemSetIdentified(consumableId, 1);
    }
    return amount;
}

s32 equipmentLoadCarriedWeaponConsumable(s32 selection, s32 weaponId, s32 consumableId, s32 quantity) {
    const InventoryItemRange* const range = inventoryCarriedRange();
    if (!_canLoad(range, weaponId, consumableId) ||
        !equipmentWeaponAccepts(weaponId, selection, consumableId)) {
        return EQUIPMENT_WEAPON_LOAD_FAILED;
    }
    const Load load = _loadOf(weaponId, selection);
    // Tested before _load(), so that a weapon without a second load reports a failure and not an
    // amount.
    return load.itemId == EQUIPMENT_WEAPON_SECONDARY_UNAVAILABLE
               ? EQUIPMENT_WEAPON_LOAD_FAILED
               : _load(range, weaponId, selection, consumableId, load.countOf(consumableId), quantity);
}

// What the load holds now decides what is loaded. With 3 of 12 in it and a stack of 20 that no
// other weapon uses, 20 - 3 + 3 = 20 are free, and the load goes up to 12.
s32 equipmentReloadSelectedWeaponConsumable(s32 weaponId, s32 selection) {
    return itemIsWeapon(weaponId) ? equipmentLoadCarriedWeaponConsumable(selection, weaponId,
                                                                         _loadOf(weaponId, selection).itemId,
                                                                         EQUIPMENT_WEAPON_LOAD_TO_CAPACITY)
                                  : EQUIPMENT_WEAPON_LOAD_FAILED;
}

s32 equipmentCanReloadSelectedWeaponConsumable(s32 weaponId, s32 selection) {
    // Tells whether there is ammunition to load, not whether there is room: the weapon's own
    // rounds count as free, so a full load gives 1 as well.
    return itemIsWeapon(weaponId) && equipmentLoadCarriedWeaponConsumable(
                                         selection, weaponId, _loadOf(weaponId, selection).itemId,
                                         EQUIPMENT_WEAPON_LOAD_CHECK_ONLY) != EQUIPMENT_WEAPON_LOAD_FAILED;
}

s32 equipmentConsumeWeaponLoad(s32 weaponId, s32 request) {
    constexpr s32 USE_COUNT_MAX = 999999;
    if (!itemIsWeapon(weaponId)) {
        return 0;
    }
    McSaveState& game = gMcSaveData[0].state;
    // The request has two parts: bit 256 chooses the load and the rest says whether to spend. 257
    // thus spends from the secondary, while 256 and 0 only ask.
    const Load load = _loadOf(weaponId, request & EQUIPMENT_WEAPON_LOAD_SECONDARY_MASK);
    const bool consumes = request & ~EQUIPMENT_WEAPON_LOAD_SECONDARY_MASK;
    const bool isLoaded =
        load.itemId != 0 && load.itemId != EQUIPMENT_WEAPON_SECONDARY_UNAVAILABLE && load.quantity != 0;
    // In cheat mode nothing is spent and the use isn't counted either.
    if (consumes && isLoaded && !game.cheatMode) {
        load.quantity--;
        // The round leaves the load and the stack together. If only the load went down, the round
        // would be free again and could be reloaded without end.
        inventoryConsumeFirstStack(inventoryCarriedRange(), load.itemId, 1);
        s32& uses = game.weaponUseCounts[weaponId - ITEM_FIRST_WEAPON];
        // Adds 1 until the limit is reached and 0 from then on.
        uses += uses < USE_COUNT_MAX;
    }
    return load.quantity;
}

s32 equipmentGetLoadedConsumableQuantity(const InventoryItemRange* range, s32 consumableId) {
    if (!itemIsConsumable(consumableId)) {
        return 0;
    }
    s32 loaded = 0;
    // Relies on the ids of the weapons lying without a gap right before those of the consumables.
    // Each kind is counted once however many rows it has, as its load is kept by kind.
    for (s32 weapon = ITEM_FIRST_WEAPON; weapon != ITEM_FIRST_CONSUMABLE; weapon++) {
        if (inventoryFindLastItemRowInRange(weapon, range)) {
            loaded += _loadOf(weapon, 0).countOf(consumableId) + _loadOf(weapon, 1).countOf(consumableId);
        }
    }
    return loaded;
}

void equipmentClearRemovableLoads(s32 weaponId) {
    equipmentClearSelectedRemovableLoads(weaponId, EQUIPMENT_CLEAR_LOAD_BOTH);
}

// Here `selection` is an EquipmentClearLoad, where 1 is the primary and 2 the secondary, and not
// the 0 or 1 of the other functions.
void equipmentClearSelectedRemovableLoads(s32 weaponId, s32 selection) {
    if (!itemIsWeapon(weaponId)) {
        return;
    }
    const s32 supplyLoad = _supplyLoadOf(weaponId);
    // The built-in load is passed over even if it was asked for. Clearing both on a P229 empties
    // the 9mm rounds and keeps the battery; on the Hypervelocity the primary stays. The cleared
    // rounds were never taken from the stack, so they are simply free again.
    if (selection != EQUIPMENT_CLEAR_LOAD_SECONDARY && supplyLoad != EQUIPMENT_WEAPON_SUPPLY_PRIMARY) {
        _loadOf(weaponId, 0).clear();
    }
    if (selection != EQUIPMENT_CLEAR_LOAD_PRIMARY && supplyLoad != EQUIPMENT_WEAPON_SUPPLY_SECONDARY) {
        _loadOf(weaponId, 1).clear();
    }
}

// Fills every supply to its capacity, whether the weapon is carried or not, and overwrites
// whatever the load held. No stack is drawn on.
void equipmentInitializeWeaponSupplies() {
    for (const EquipmentWeaponSupply& supply : gEquipmentWeaponSupplies) {
        const Load load = _loadOf(supply.weaponItemId, supply.supplyLoad);
        load.itemId = supply.supplyItemId;
        load.quantity = _optionsOf(supply.weaponItemId, supply.supplyLoad).capacity;
    }
}

// The index isn't checked and must lie between 0 and EQUIPMENT_WEAPON_SUPPLIES - 1, as
// equipmentFindNextCarriedWeaponSupply() gives it.
const EquipmentWeaponSupply* equipmentGetWeaponSupply(s32 index) {
    return &gEquipmentWeaponSupplies[index];
}

s32 equipmentFindNextCarriedWeaponSupply(s32 first) {
    // To walk through all of them, pass the last result plus 1. A negative start counts as 0, and
    // one past the end gives -1.
    for (s32 i = std::max(first, 0); i < EQUIPMENT_WEAPON_SUPPLIES; i++) {
        if (inventoryFindLastCarriedItemRow(gEquipmentWeaponSupplies[i].weaponItemId)) {
            return i;
        }
    }
    return -1;
}

s32 equipmentHasCarriedWeaponSupply() {
    return equipmentFindNextCarriedWeaponSupply(0) >= 0;
}

void equipmentEquipCarriedWeapon(s32 weaponId) {
    InventoryItemRow* const row =
        itemIsWeapon(weaponId) ? inventoryFindLastCarriedItemRow(weaponId) : nullptr;
    const s32 previous = heldWeapon();
    // Nothing has changed up to here, so a weapon that isn't carried, or is in her hand already,
    // leaves everything as it was.
    if (!row || weaponId == previous) {
        return;
    }
    if (previous != INVENTORY_ITEM_NONE) {
        InventoryItemRow* const previousRow = inventoryFindLastCarriedItemRow(previous);
        // A new weapon from outside the slots sends the old one away without its rounds, which
        // become free for others; a built-in supply stays. A new weapon from a slot gives that
        // slot to the old one, which keeps its loads.
        if (row->attachSlot <= INVENTORY_ATTACHMENT_NONE) {
            equipmentClearRemovableLoads(previous);
        } else if (previousRow) {
            previousRow->attachSlot = row->attachSlot; // they change places
        }
    }
    gPlayerStatus.weapon = static_cast<u8>(weaponId - ITEM_FIRST_WEAPON + 1);
    // Only now, after the slot has been handed on above; earlier, its number would be lost.
    inventoryDetachItem(row);
    itemSetIdentified(weaponId, 1);
}

void equipmentSyncPrimaryAttackSelector() {
    const EquipmentWeaponLoad* const load = equipmentGetWeaponLoad(heldWeapon());
    // With an empty hand there is no load, and the attack is that of item 0, the same as for an
    // empty weapon. The collision key is updated last, once the new attack is in place.
    gPlayerStatus.weaponSlotItem = attackOfConsumable(load ? load->primaryItemId : u8{0});
    playerActorUpdateWeaponCollisionKey();
}
