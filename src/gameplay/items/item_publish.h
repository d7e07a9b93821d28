// What the screens of a pickup are about: the thing that she examines, and what it holds for her.
#pragma once

#include "gameplay/areas/area.h"

/// The high byte of a thing's kind; any other is a box.
enum ItemPickupPlaceBank : u16 {
    ITEM_PICKUP_PLACE_BANK_ITEM = 0,
    ITEM_PICKUP_PLACE_BANK_KEY_ITEM = 1,
    ITEM_PICKUP_PLACE_BANK_SAVE_POINT = 8, // a telephone; the low byte is the save point
};
constexpr bool itemPickupIsItem(u16 kind) {
    return kind >> 8 <= ITEM_PICKUP_PLACE_BANK_KEY_ITEM;
}
constexpr bool itemPickupIsSavePoint(u16 kind) {
    return kind >> 8 == ITEM_PICKUP_PLACE_BANK_SAVE_POINT;
}

/// Of a place's state: the thing is hers without a question.
constexpr u16 AREA_OBJECT_PLACE_PROMPT = 0x200;

extern u16 gItemPickupPublishedFlagIndex;
extern u16 gItemPickupPublishedKind;
extern u16 gItemPickupPublishedPlaceState;
extern u16 gItemPickupPublishedQuantity;
extern u16 gItemPickupPublicationReady;

/// Publishes a thing of the saved location's stage. 0 when it has none of this number.
s32 itemPickupPublishPlacedObject(s32 flagIndex);
/// Publishes a thing of this kind, wherever it is. What exists once in the game and is hers already is
/// replaced by something else.
void itemPickupPublish(s32 flagIndex, u16 kind);
/// The published thing is hers. It stays away from now on, unless it is a supply.
void itemPickupMarkTaken();
