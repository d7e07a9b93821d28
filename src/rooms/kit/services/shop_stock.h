// What the shops sell. A shop is told by its code, to which the screens add the category that is open.
#pragma once

#include "vantic/types.h"

enum ShopCategory : s32 {
    SHOP_WEAPONS,
    SHOP_AMMUNITION,
    SHOP_ARMOR,
    SHOP_ITEMS,
    SHOP_CATEGORIES,
};
constexpr s32 shopSelector(s32 shop, s32 category) {
    return (shop & 0xFFFF) | category << 16;
}

/// A row that is no item: batteries and fuel, which cost nothing.
constexpr u16 SHOP_ROW_RECHARGE = 0xFFFE;

/// Ends with a 0.
const u16* _shopSelectStockList(s32 stockSelector);

constexpr s32 SHOP_ROWS_MAX = 64;
struct ShopRows {
    u16 ids[SHOP_ROWS_MAX];
    s32 count;
};
/// The stock and what finished games have added, in the order of the inventory. The player knows it all from
/// now on.
void shopListRows(ShopRows* rows, s32 stockSelector);
