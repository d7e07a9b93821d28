// What is written about the items of our own disc.
#pragma once

#include "gameplay/items/item_catalog.h"

/// For a player who knows the item; null when there is no such item.
const char* itemTextOf(s32 itemId, ItemTextField field);
