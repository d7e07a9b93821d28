// What a finished game brings: points and shop items for the next one.
#pragma once

#include "vantic/types.h"

struct Task;

/// Shows the awards one after another, offers to save, and restarts the game.
void endingSpawnReplayAwardScreen();

// --- The sums

struct EndingTotals {
    s32 totalExp, totalBp;
    s32 nextExp, nextBp; // with which the next game begins
    s32 shopTier;        // ENDING_NO_SHOP_TIER when all are unlocked
    s32 extraBonusBp;    // in its place
};
extern EndingTotals gEndingTotals;
constexpr s32 ENDING_NO_SHOP_TIER = -1;

/// The items that a finished game adds to the shops.
struct ShopTier {
    u32 expCeiling; // the highest experience that gives them
    s16 items[3];
};
constexpr s32 ENDING_SHOP_TIERS = 13;
extern const ShopTier gEndingShopTierLadder[ENDING_SHOP_TIERS];

constexpr s32 ENDING_BP_MAX = 99999999;
constexpr s32 ENDING_NEXT_MAX = 9999999;

/// The heroine's experience with what her powers have cost.
s32 endingGetTotalExp();
/// Of the column, from 0; INVENTORY_ITEM_NONE when there is none.
s32 _endingShopItem(s32 itemColumn);

/// What is kept of the inventory, up to `capacity` items; gives their number.
s32 endingCollectItems(u16* itemIds, s32 capacity);
s32 endingItemBounty(s32 itemId);
/// For a game that ends with these items.
void endingCountTotals(const u16* itemIds, s32 count);

/// Turns the finished game's record into that of the next game.
void endingPrepareClearedSave();
