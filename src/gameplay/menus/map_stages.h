// What the map menu asks about the stage that is being played. Its data may be missing: then nothing is on
// the map.
#pragma once

#include "mapui/map_tables.h"

constexpr s32 MENU_MAP_STAGES = 5;

// By stage - 1
extern MenuMapArea* gMenuMapAreaTables[MENU_MAP_STAGES];
extern MenuMapAreaName* gMenuMapAreaNameTables[MENU_MAP_STAGES];
extern MenuMapAreaShape* gMenuMapAreaShapeTables[MENU_MAP_STAGES];
extern MenuMapIcon* gMenuMapIconTables[MENU_MAP_STAGES];
extern MenuMapMarker* gMenuMapMarkerTables[MENU_MAP_STAGES];
extern u16* gMenuMapMarkerFlagTables[MENU_MAP_STAGES]; // of each marker the flag that shows it
extern u8* gMenuMapPageFlagTables[MENU_MAP_STAGES];

/// An element of one of these tables; null for a stage without it.
template <typename Row> Row* menuMapOfStage(Row* const (&tables)[MENU_MAP_STAGES], s32 stage) {
    return stage >= 1 && stage <= MENU_MAP_STAGES ? tables[stage - 1] : nullptr;
}

/// Bit (area - 1) & 31 of word (area - 1) / 32: those where the story wants her.
extern s32 gMenuMapMarkedAreaBits[2];
void menuMapRebuildMarkedAreaBits();
bool menuMapIsMarked(s32 area);
bool menuMapIsVisited(s32 area);

/// Where the area of the session lies on the map; null when it isn't on the map.
const MenuMapArea* menuMapHere();
/// The name of the session's area; empty when it has none.
const u8* menuMapNameHere();

s32 menuMapLastPage();
s32 menuMapShapeCount();
u8 menuMapPageFlag(s32 page);
/// True when the page's flag shows all of it, also what nobody has seen.
bool menuMapIsPageKnown(s32 page);
/// True for a page that she can turn to.
bool menuMapIsPageReachable(s32 page);

// Of menuMapGetMarkerState()
constexpr s32 MENU_MAP_MARKER_STATE_VISIBLE = 2;
constexpr s32 MENU_MAP_MARKER_STATE_UNAVAILABLE = -1;
constexpr s32 MENU_MAP_MARKER_ALTERNATE_PICTURE = 0x800; // beside the state
s32 menuMapGetMarkerState(s32 index);
