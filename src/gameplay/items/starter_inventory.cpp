// The kits of a new game, of the return to headquarters and of the shooting gallery, and what a save notes of
// the heroine.
#include "gameplay/items/starter_inventory.h"

#include "gameplay/areas/area.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/attachment_tables.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/pending_load.h"
#include "gameplay/items/placed_objects.h"
#include "main/flow/room_hooks.h"
#include "main/models/model_object.h"
#include "main/tasks/is_here.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "stages/meridane/meridane_areas.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <iterator>

namespace {

// What the return to headquarters brings.
constexpr s32 INVENTORY_STARTER_STORED_RANGE_INDEX = 3;
constexpr s8 INVENTORY_STARTER_GPS_ATTACHMENT_SLOT = 1;
constexpr s8 INVENTORY_STARTER_RECOVERY_ATTACHMENT_SLOT = 2;
constexpr s8 INVENTORY_STARTER_M93R_ATTACHMENT_SLOT = 3;
constexpr s32 INVENTORY_STARTER_AMMO_ROUNDS = 100;

constexpr s32 FIRST_GAME_BP = 200;
// The form in which gPlayerStatus.weapon names a weapon: the first one is 1, and 0 means none.
constexpr u8 M93R_NUMBER = INVENTORY_ITEM_M93R - ITEM_FIRST_WEAPON + 1;

/// What lies in the boxes at the start of a game. A quantity of -1 is a pack.
struct StoredItem {
    s32 container, itemId, quantity;
};
// The container is an index into gInventoryContainerRanges, not a room. Equal lines are separate
// gifts.
constexpr StoredItem _gNewGameStorage[] = {
    {1, INVENTORY_ITEM_RECOVERY_1, 1}, {1, INVENTORY_ITEM_RECOVERY_1, 1},
    {1, INVENTORY_ITEM_STIM, 1},       {2, INVENTORY_ITEM_RECOVERY_1, 1},
    {2, INVENTORY_ITEM_RECOVERY_1, 1}, {4, INVENTORY_ITEM_9MM_PB, INVENTORY_GIVE_ONE_PACK},
    {4, INVENTORY_ITEM_STIM, 1},       {4, INVENTORY_ITEM_STIM, 1},
    {8, INVENTORY_ITEM_BUCKSHOT, 20},  {8, INVENTORY_ITEM_GRENADE_ROUND, 8},
};

// The slot is written only if a row came back, so an item that finds no place is passed over
// without a sign.
void _give(s32 itemId, s32 quantity = 1, s8 slot = INVENTORY_ATTACHMENT_NONE) {
    if (InventoryItemRow* const row = inventoryGiveItem(inventoryCarriedRange(), itemId, quantity)) {
        row->attachSlot = slot;
    }
}

/// The armour that she had belongs to rows that are gone or out of reach.
void _giveAndWear(s32 armorId) {
    // Cleared first, so that equipping does not start from the old armour. HP and MP are restored
    // last, when the new armour is already on.
    gPlayerStatus.armor = 0;
    _give(armorId);
    equipmentEquipCarriedArmor(armorId);
    equipmentRestoreHpMp();
}

// The rounds come out of the carried rows, so both the gun and the ammunition must have been given
// before.
void _loadM93r() {
    equipmentLoadWeaponConsumable(inventoryCarriedRange(), INVENTORY_ITEM_M93R, INVENTORY_ITEM_9MM_PB,
                                  EQUIPMENT_WEAPON_LOAD_TO_CAPACITY);
}

void _resetWeaponLoads() {
    // The fill marks the second load of every weapon as unavailable. The M4A1 with the grenade
    // launcher is the exception and gets an empty entry afterwards, so the order matters.
    std::ranges::fill(gMcSaveData[0].state.weaponItems,
                      EquipmentWeaponLoad{.secondaryItemId = EQUIPMENT_WEAPON_SECONDARY_UNAVAILABLE});
    *equipmentGetWeaponLoad(INVENTORY_ITEM_M4A1_GRENADE) = {};
    equipmentInitializeWeaponSupplies();
}

// The loads are cleared while gPlayerStatus.weapon still names the held weapon; after the 0
// heldWeapon() could not find it.
void _holster() {
    equipmentClearRemovableLoads(heldWeapon());
    gPlayerStatus.weapon = 0;
}

// Empties rows, key items, loads and powers before it gives anything, since the gifts go into the
// same rows. It writes the carried range itself, as _give() asks for that range each time.
void _giveNewGameKit() {
    McSaveState& game = gMcSaveData[0].state;
    std::ranges::fill(game.itemRows, InventoryItemRow{});
    itemResetIdentified();
    inventoryClearCollectedBits();
    _resetWeaponLoads();
    game.carriedItems = {.firstRow = 0, .rowCount = INVENTORY_INITIAL_CARRIED_ROWS};
    std::fill_n(game.attachLevels, ATTACHMENT_POWERS, u8{0});
    game.attachLevels[ATTACHMENT_INDEX_PYROKINESIS] = 1;
    // Only a first game sets the BP; after a cleared game she keeps what she has.
    if (game.clearCount == 0) {
        gPlayerStatus.bp = FIRST_GAME_BP;
    }

    _giveAndWear(INVENTORY_ITEM_LEATHER_JACKET);
    _give(INVENTORY_ITEM_TONFA_BATON);
    _give(INVENTORY_ITEM_GPS, 1, 1);
    _give(INVENTORY_ITEM_9MM_PB, 100, 2);
    _give(INVENTORY_ITEM_M93R);
    _loadM93r();
    _give(INVENTORY_ITEM_RECOVERY_2, 1, 3);

    // These go past _give() into the boxes and leave the attachment slots alone.
    for (const StoredItem& item : _gNewGameStorage) {
        inventoryGiveItem(&gInventoryContainerRanges[item.container], item.itemId, item.quantity);
    }
    inventorySetCollectedBit(INVENTORY_COLLECTION_ID_BRIN_BADGE);
}

bool _isShootingGallery(const GameLocationKey& location) {
    return isAt(location, STAGE_MERIDANE, area::BrinShootingGallery);
}

/// Her own gear goes into a box; the gear of the mission stays behind, some of it for a small compensation.
void _storeCarriedItem(const InventoryItemRow& row) {
    // What the switch does not name is stored as it is. The vest, the grenade pistol and the
    // MP5A5s are exchanged for another item but keep their row's quantity: a row with one MP5A5
    // puts one Ringer's solution into the box. Items that return early are gone once the caller
    // clears the rows.
    s32 itemId = row.itemId;
    switch (row.itemId) {
    case INVENTORY_ITEM_NONE:
    case INVENTORY_ITEM_GPS:
    case INVENTORY_ITEM_LEATHER_JACKET:
    case INVENTORY_ITEM_M93R:
    case INVENTORY_ITEM_TONFA_BATON:
    case INVENTORY_ITEM_9MM_PB:
        return;
    case INVENTORY_ITEM_TACTICAL_VEST:
        itemId = INVENTORY_ITEM_BELT_POUCH;
        break;
    case INVENTORY_ITEM_GRENADE_PISTOL:
        itemId = INVENTORY_ITEM_PROTEIN_CAPSULE;
        break;
    case INVENTORY_ITEM_MP5A5:
    case INVENTORY_ITEM_MP5A5_PLUS_1:
    case INVENTORY_ITEM_MP5A5_PLUS_2:
        itemId = INVENTORY_ITEM_RINGERS_SOLUTION;
        break;
    }
    inventoryGiveItem(&gInventoryContainerRanges[INVENTORY_STARTER_STORED_RANGE_INDEX], itemId, row.qty);
}

/// Of the story's papers only these two survive the return.
void _resetStoryItems() {
    // Both bits are read before all are cleared, then set again only if she had them. The five
    // items of the list below are hers in any case.
    const s32 hasCardkey = inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_ARMORY_CARDKEY);
    const s32 hasJournal = inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_VESSOP_JOURNAL);
    inventoryClearCollectedBits();
    if (hasCardkey) {
        inventorySetCollectedBit(INVENTORY_COLLECTION_ID_ARMORY_CARDKEY);
    }
    if (hasJournal) {
        inventorySetCollectedBit(INVENTORY_COLLECTION_ID_VESSOP_JOURNAL);
    }
    for (const s32 itemId : {INVENTORY_COLLECTION_ID_BRIN_BADGE, INVENTORY_COLLECTION_ID_SALTREACH_MAP,
                             INVENTORY_COLLECTION_ID_MANUAL, INVENTORY_COLLECTION_ID_QUOR_PHOTO,
                             INVENTORY_COLLECTION_ID_BRIN_SEARCH_WARRANT}) {
        inventorySetCollectedBit(itemId);
    }
}

/// 4096 to the turn, from -2048 to 2048.
s16 _facing(const MATRIX& root) {
    s32 yaw = ratan2(root.m[0][2], root.m[2][2]);
    // Brings the angle into the range by one turn at most: 3000 becomes -1096, and -3000 becomes
    // 1096.
    yaw -= yaw > 2048 ? 4096 : 0;
    yaw += yaw < -2048 ? 4096 : 0;
    return static_cast<s16>(yaw);
}

} // namespace

// The gallery starts with the whole kit of a new game as well, so her usual rows are filled when
// she returns to them. Its own loadout comes second, and the M93R after that, because the loadout
// clears the training rows.
void inventoryInitializeNewGame() {
    _giveNewGameKit();
    if (_isShootingGallery(gMcSaveData[0].state.location)) {
        inventoryInitializeShootingGalleryLoadout();
        _give(INVENTORY_ITEM_M93R);
        equipmentEquipCarriedWeapon(INVENTORY_ITEM_M93R);
    }
}

void playerSeedNewGameStatus() {
    // A copy, so the place stays the same for the checks below whatever the calls do to the saved
    // one.
    const GameLocationKey location = gMcSaveData[0].state.location;
    gAttachmentState = {}; // the game before may have been left in the midst of a power, or of a reload
    gEquipmentPendingConsumableId = gEquipmentMenuReloadPending = 0;
    inventoryInitializeNewGame();
    gPlayerStatus.resourceVariant =
        _isShootingGallery(location) ? PLAYER_ACTOR_RESOURCE_TRAINING : PLAYER_ACTOR_RESOURCE_MERIDANE;
    // Stage 0 has no states. The stage that shares its states is skipped by
    // areaSeedStageObjectStates() itself.
    for (s32 stage = 1; stage != std::ssize(gAreaObjectStages); stage++) {
        areaSeedStageObjectStates(stage);
    }
    // The area's saved variant is the one that counts.
    areaSetPlacementVariant(&location, location.variant, 1);
}

// Replaces her gear in a fixed order: store the old rows, clear them, reset the loads, then give
// the new kit. Stored things go to container 3, so only 1 and 2 are emptied here.
void inventoryInitializeStarterLoadout() {
    McSaveState& game = gMcSaveData[0].state;
    game.itemLevelBonus[INVENTORY_ITEM_LEATHER_JACKET - ITEM_FIRST_ARMOR] = 0;
    game.itemLevelBonus[INVENTORY_ITEM_TACTICAL_VEST - ITEM_FIRST_ARMOR] = 0;
    // Must come before the rows are cleared, since each one is read in place.
    for (s32 i = 0; i != game.carriedItems.rowCount; i++) {
        _storeCarriedItem(*inventoryGetRow(&game.carriedItems, i));
    }
    inventoryClearItems(&game.carriedItems);
    inventoryClearItems(&gInventoryContainerRanges[1]);
    inventoryClearItems(&gInventoryContainerRanges[2]);
    _resetWeaponLoads();

    gGameSession->loadedCharacterId = -1; // her models are those of the new costume
    // Set directly and not through _holster(), because all loads have just been reset.
    gPlayerStatus.weapon = 0;
    gPlayerStatus.resourceVariant = INVENTORY_STARTER_CHARACTER_VARIANT;
    _giveAndWear(INVENTORY_ITEM_ASSAULT_SUIT);
    _give(INVENTORY_ITEM_GPS, 1, INVENTORY_STARTER_GPS_ATTACHMENT_SLOT);
    _give(INVENTORY_ITEM_RECOVERY_2, 1, INVENTORY_STARTER_RECOVERY_ATTACHMENT_SLOT);
    _give(INVENTORY_ITEM_M93R, 1, INVENTORY_STARTER_M93R_ATTACHMENT_SLOT);
    // Given before _loadM93r(), which fills the gun out of these 100 rounds.
    _give(INVENTORY_ITEM_9MM_PB, INVENTORY_STARTER_AMMO_ROUNDS);
    _loadM93r();
    _give(INVENTORY_ITEM_TONFA_BATON);
    _resetStoryItems();
}

// Changes only the training rows and the training levels; her saved rows and attachLevels keep
// their values for inventoryRestoreCarriedLoadout(). The weapon is put away first, while its load
// can still be found.
void inventoryInitializeShootingGalleryLoadout() {
    _holster();
    inventoryClearItems(&gInventoryTrainingCarriedRange);
    inventoryResetCarriedRange();
    _giveAndWear(INVENTORY_ITEM_SHOULDER_HOLSTER);
    equipmentInitializeWeaponSupplies();
    std::fill_n(gAttachmentTrainingLevels, ATTACHMENT_POWERS, u8{0});
    gAttachmentTrainingLevels[ATTACHMENT_INDEX_PYROKINESIS] = 1;
    gAttachmentState.activeIndex = gAttachmentState.wheelIndex = 0;
}

// Undoes the gallery: puts the training weapon away, clears the training rows and points the
// carried range back to her own. No weapon is in her hands afterwards.
void inventoryRestoreCarriedLoadout() {
    McSaveState& game = gMcSaveData[0].state;
    _holster();
    inventoryClearItems(&gInventoryTrainingCarriedRange);
    game.carriedItems = {.firstRow = 0, .rowCount = INVENTORY_INITIAL_CARRIED_ROWS};
    const auto end = game.itemRows + INVENTORY_INITIAL_CARRIED_ROWS;
    // The worn armour is known by the mark in its row, as gPlayerStatus.armor still names that of
    // the gallery.
    const auto worn = std::find_if(game.itemRows, end, [](const InventoryItemRow& row) {
        return row.attachSlot == INVENTORY_ATTACHMENT_EQUIPPED_ARMOR && itemIsArmor(row.itemId);
    });
    if (worn != end) {
        // Turns the item id into a number that counts from 1, so the first armour gives 1. The
        // maxima are worked out anew here, before equipmentRestoreHpMp() fills up to them.
        gPlayerStatus.armor = static_cast<u8>(worn->itemId - ITEM_FIRST_ARMOR + 1);
        equipmentRecalculateMaxHp();
        equipmentRecalculateMaxMp();
    }
    gAttachmentState.activeIndex = gAttachmentState.wheelIndex = 0;
    equipmentRestoreHpMp();
    equipmentInitializeWeaponSupplies();
}

// Gives 0 if she has neither a weapon in hand nor an M93R, the number of another weapon she holds,
// the id of other ammunition in the M93R, or else the result of the load. The meaning of the value
// thus depends on the way taken.
s32 equipmentEnsureM93rEquipped() {
    // A reference, so that the comparison with M93R_NUMBER reads the weapon anew after one was
    // equipped.
    u8& weapon = gPlayerStatus.weapon;
    if (weapon == 0) {
        if (!inventoryFindLastCarriedItemRow(INVENTORY_ITEM_M93R)) {
            return 0;
        }
        equipmentEquipCarriedWeapon(INVENTORY_ITEM_M93R);
    }
    if (weapon != M93R_NUMBER) {
        return weapon;
    }
    const u8 loaded = equipmentGetWeaponLoad(INVENTORY_ITEM_M93R)->primaryItemId;
    // Other ammunition stays in the gun. An empty gun, or one with 9mm rounds, is filled up from
    // the carried rows.
    if (loaded != 0 && loaded != INVENTORY_ITEM_9MM_PB) {
        return loaded;
    }
    return equipmentLoadWeaponConsumable(inventoryCarriedRange(), INVENTORY_ITEM_M93R, INVENTORY_ITEM_9MM_PB,
                                         EQUIPMENT_WEAPON_LOAD_TO_CAPACITY);
}

// The costume is set even if she has no M93R and the result is 0.
s32 playerActorPrepareMeridaneLoadout() {
    gPlayerStatus.resourceVariant = PLAYER_ACTOR_RESOURCE_MERIDANE;
    return equipmentEnsureM93rEquipped();
}

s32 playerActorPrepareSaltreachLoadout() {
    gPlayerStatus.resourceVariant = PLAYER_ACTOR_RESOURCE_SALTREACH;
    return equipmentEnsureM93rEquipped();
}

// Copies what the running game holds into what gets saved, so it must run before a save is
// written. Without a player's task or its frame the last position stays, but EXP and BP are copied
// all the same.
void playerCaptureSaveState() {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (const GfxCoord* const frame = player ? modelObjectFrameOf(player) : nullptr) {
        const MATRIX& root = frame->coord;
        gPlayerStatus.pos = {.x = static_cast<s16>(root.t[0]),
                             .y = static_cast<s16>(root.t[1]),
                             .z = static_cast<s16>(root.t[2]),
                             .yaw = _facing(root)};
    }
    gMcSaveData[0].state.playerExp = gPlayerStatus.exp;
    gMcSaveData[0].state.playerBp = gPlayerStatus.bp;
}
