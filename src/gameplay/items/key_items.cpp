// The key items that the heroine has, a bit for each, and the ice that melts in her bag.
#include "gameplay/items/item_inventory.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <iterator>
#include <numeric>

namespace {

// Bits live in the low seven of an item id, so there is room for 128 key items in four words of
// 32.
constexpr s32 INVENTORY_COLLECTION_ID_MASK = 127;
constexpr s32 INVENTORY_ICE_BAG_MELT_MINUTES = 2;

/// As the menu lists them.
constexpr u16 _gInventoryCollectedItemOrder[] = {
    INVENTORY_COLLECTION_ID_BREEDING_LOG,
    INVENTORY_COLLECTION_ID_HESKET_LETTER,
    INVENTORY_COLLECTION_ID_LUMORA_MAGAZINE,
    INVENTORY_COLLECTION_ID_TOBRIN_MEMO,
    INVENTORY_COLLECTION_ID_TEDDY_BEAR,
    INVENTORY_COLLECTION_ID_MICRO_DEVICE_IDENTIFIED,
    INVENTORY_COLLECTION_ID_ELECTRIC_CAR_KEY,
    INVENTORY_COLLECTION_ID_HASKELS_CARD,
    INVENTORY_COLLECTION_ID_STILLERS_CARD,
    INVENTORY_COLLECTION_ID_JUMPER_PLUG,
    INVENTORY_COLLECTION_ID_JUMPER_PLUG_KEY_12C,
    INVENTORY_COLLECTION_ID_OAK_BOARD,
    INVENTORY_COLLECTION_ID_SUV_KEY,
    INVENTORY_COLLECTION_ID_BAG_OF_WATER,
    INVENTORY_COLLECTION_ID_ICE_BAG,
    INVENTORY_COLLECTION_ID_GASOLINE,
    INVENTORY_COLLECTION_ID_JERRY_CAN,
    INVENTORY_COLLECTION_ID_TRUCK_KEY,
    INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY,
    INVENTORY_COLLECTION_ID_LOBBY_KEY,
    INVENTORY_COLLECTION_ID_WIRE_ROPE,
    INVENTORY_COLLECTION_ID_MONKEY_WRENCH,
    INVENTORY_COLLECTION_ID_FACTORY_KEY,
    INVENTORY_COLLECTION_ID_BOTTLECAP_MAGNET,
    INVENTORY_COLLECTION_ID_SALOON_KEY,
    INVENTORY_COLLECTION_ID_MOTEL_ROOM_6_KEY,
    INVENTORY_COLLECTION_ID_SALTREACH_MAP,
    INVENTORY_COLLECTION_ID_MANUAL,
    INVENTORY_COLLECTION_ID_QUOR_PHOTO,
    INVENTORY_COLLECTION_ID_BRIN_SEARCH_WARRANT,
    INVENTORY_COLLECTION_ID_CLIPBOARD,
    INVENTORY_COLLECTION_ID_ARMORY_CARDKEY,
    INVENTORY_COLLECTION_ID_BLUE_KEY,
    INVENTORY_COLLECTION_ID_RED_KEY,
    INVENTORY_COLLECTION_ID_VESSOP_JOURNAL,
    INVENTORY_COLLECTION_ID_MICRO_DEVICE,
    INVENTORY_COLLECTION_ID_PARTHENON_KEY,
    INVENTORY_COLLECTION_ID_BRIN_BADGE,
    INVENTORY_COLLECTION_ID_TOBRIN_RESCUE_BONUS,
    INVENTORY_COLLECTION_ID_SOLDIER_RESCUE_BONUS,
};

// Masks the id before it picks the word: an id whose low seven bits are 70 lies in word 70 / 32 =
// 2. The reference goes straight into the saved game, so a write through it is saved with the
// rest.
s32& _wordOf(s32 itemId) {
    return gMcSaveData[0].state.collectedBits[(itemId & INVENTORY_COLLECTION_ID_MASK) / 32];
}
// Needs no mask, because 128 is a multiple of 32 and the higher id bits drop out of the remainder:
// 70 gives bit 6. The shift is unsigned so that bit 31 works too.
constexpr s32 _bitOf(s32 itemId) {
    return static_cast<s32>(1u << itemId % 32);
}

/// When the bag was taken, in minutes of play. The flags save it.
u8* _iceBagStamp() {
    constexpr s32 STAMP_AT = 56;
    return reinterpret_cast<u8*>(&gGameFlagNibbleBanks[0]) + STAMP_AT;
}

} // namespace

// Setting the ice bag's bit restarts its clock even if she already has the bag. Other ids leave
// the stamp alone, so the water that replaces the ice does not touch it.
void inventorySetCollectedBit(s32 itemId) {
    _wordOf(itemId) |= _bitOf(itemId);
    if ((itemId & INVENTORY_COLLECTION_ID_MASK) ==
        (INVENTORY_COLLECTION_ID_ICE_BAG & INVENTORY_COLLECTION_ID_MASK)) {
        inventoryResetIceBagTimer();
    }
}

void inventoryClearCollectedBit(s32 itemId) {
    _wordOf(itemId) &= ~_bitOf(itemId);
}

s32 inventoryHasCollectedBit(s32 itemId) {
    return (_wordOf(itemId) & _bitOf(itemId)) != 0;
}

void inventoryClearCollectedBits() {
    std::ranges::fill(gMcSaveData[0].state.collectedBits, 0);
}

// The cast is needed since std::popcount takes unsigned types only.
s32 inventoryCountCollectedBits() {
    const auto& words = gMcSaveData[0].state.collectedBits;
    return std::accumulate(std::begin(words), std::end(words), 0,
                           [](s32 count, s32 word) { return count + std::popcount(static_cast<u32>(word)); });
}

// Counts n down only at items she has, because the && skips the decrement for the others. With the
// breeding log and the teddy bear, n = 0 gives the log, 1 the bear and 2 INVENTORY_ITEM_NONE.
s32 inventoryGetCollectedItemId(s32 n) {
    for (const u16 itemId : _gInventoryCollectedItemOrder) {
        if (inventoryHasCollectedBit(itemId) && n-- == 0) {
            return itemId;
        }
    }
    return INVENTORY_ITEM_NONE;
}

void inventoryUpdateIceBag() {
    inventoryMeltIceBagIfExpired();
}

s32 inventoryMeltIceBagIfExpired() {
    // Copied bytewise, since the stamp sits in a bank of flags that is not declared as u16.
    u16 taken;
    std::memcpy(&taken, _iceBagStamp(), sizeof taken);
    // Narrowing to 16 bits lets the difference survive a wrap of the stamp: taken at 65535, with
    // the low half of the play time at 1, gives 2. A bag taken at minute 100 is still ice at 101
    // and melts at 102.
    const s16 minutes = static_cast<s16>(gMcSaveData[0].state.playTime - taken);
    if (!inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_ICE_BAG) ||
        minutes < INVENTORY_ICE_BAG_MELT_MINUTES) {
        return 0;
    }
    // Exchanges one bit for the other, so the next call finds no ice bag and gives 0. The 1 is
    // given only by the call that melts it.
    inventoryClearCollectedBit(INVENTORY_COLLECTION_ID_ICE_BAG);
    inventorySetCollectedBit(INVENTORY_COLLECTION_ID_BAG_OF_WATER);
    return 1;
}

s32 inventoryResetIceBagTimer() {
    const u16 now = gMcSaveData[0].state.playTime;
    std::memcpy(_iceBagStamp(), &now, sizeof now);
    return now;
}
