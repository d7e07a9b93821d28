/*
 * Holds in globals what the pickup screens show: the object's flag index, its kind, its state and
 * the quantity. A placed object is looked up in the saved stage and then published like any other,
 * and marking it as taken later goes by the flag index published last. Another publication in
 * between would therefore mark the wrong object.
 */
#include "gameplay/items/item_publish.h"

#include "gameplay/areas/disc_list.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"

#include <iterator>

u16 gItemPickupPublishedFlagIndex;
u16 gItemPickupPublishedKind;
u16 gItemPickupPublishedPlaceState;
u16 gItemPickupPublishedQuantity;
u16 gItemPickupPublicationReady;

namespace {

// Goes through the rooms of the saved stage and stops at the first place with this number. A stage
// outside the table gives null.
const AreaObjectPlace* _findPlace(s32 flagIndex) {
    const u8 stage = gMcSaveData[0].state.location.stage;
    if (stage >= std::size(gAreaObjectStages)) {
        return nullptr;
    }
    for (const AreaObjectRoom& room : discList(gAreaObjectStages[stage].rooms)) {
        for (const AreaObjectPlace& place : discList(room.places.list)) {
            if (place.flagIndex == flagIndex) {
                return &place;
            }
        }
    }
    return nullptr;
}

// Reads the published flag index, so that must be set before. A supply gives a full stack, other
// objects one pack.
u16 _quantityOf(s32 itemId) {
    if (!itemIsConsumable(itemId)) {
        return 1;
    }
    const InventoryConsumableStack& stack = gInventoryConsumableStacks[itemId - ITEM_FIRST_CONSUMABLE];
    return areaGetCurrentObjectState(gItemPickupPublishedFlagIndex) == AREA_OBJECT_SUPPLY ? stack.maxHeld
                                                                                          : stack.packQty;
}

} // namespace

void itemPickupPublish(s32 flagIndex, u16 kind) {
    gItemPickupPublishedFlagIndex = static_cast<u16>(flagIndex);
    gItemPickupPublishedKind = kind;
    gItemPickupPublishedQuantity = 1;
    if (kind < ITEM_FIRST_KEY_ITEM) {
        // Tested before the quantity is worked out, because the quantity belongs to the
        // replacement, not to what was asked for.
        if (inventoryIsItemLimitReached(kind)) {
            gItemPickupPublishedKind =
                itemIsWeapon(kind) ? INVENTORY_ITEM_RINGERS_SOLUTION : INVENTORY_ITEM_BELT_POUCH;
        }
        gItemPickupPublishedQuantity = _quantityOf(gItemPickupPublishedKind);
    }
    gItemPickupPublicationReady = 1;
}

s32 itemPickupPublishPlacedObject(s32 flagIndex) {
    const AreaObjectPlace* const place = _findPlace(flagIndex);
    if (!place) {
        return 0;
    }
    itemPickupPublish(flagIndex, place->kind);
    // Set here and not in itemPickupPublish, which has no place to read it from and leaves the
    // former value.
    gItemPickupPublishedPlaceState = place->state;
    return 1;
}

void itemPickupMarkTaken() {
    if (areaGetCurrentObjectState(gItemPickupPublishedFlagIndex) != AREA_OBJECT_SUPPLY) {
        areaSetCurrentObjectState(gItemPickupPublishedFlagIndex, AREA_OBJECT_TAKEN);
    }
}
