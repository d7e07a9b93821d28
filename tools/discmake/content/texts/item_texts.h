// What is written about the items of our own disc.
#pragma once

#include "gameplay/items/item_catalog.h"

/// What a player reads who knows the item. Null when there is no such item.
const char* itemTextOf(s32 itemId, ItemTextField field);
