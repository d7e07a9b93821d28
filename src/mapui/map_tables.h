// What the map menu knows of a stage's areas.
#pragma once

#include "gameplay/areas/room_records.h"

constexpr u16 MENU_MAP_AREA_NOT_SHOWN = 0xF000; // MenuMapArea::page
constexpr u16 MENU_MAP_AREA_END = 0xFFFF;

/// Puts the area's places on the map.
struct MenuMapArea {
    s16 originX, originZ; // a place of the area
    u16 mapX, mapY;       // and where it lies on the page
    s16 scaleX, scaleZ;   // the area's units a pixel
    u16 page;
};
static_assert(sizeof(MenuMapArea) == 14);

constexpr u8 MENU_MAP_NO_PAIR = 255;
struct MenuMapAreaShape {
    TmdSource* model; // the outline, flat; null for none
    u8 page;
    u8 pairedArea; // who was there knows this one, too
};
ROOM_RECORD(MenuMapAreaShape, 8, ROOM_VALUES(MenuMapAreaShape, 4, page, pairedArea));

struct MenuMapAreaName {
    char text[32];
};

constexpr u8 MENU_MAP_MARKER_ALWAYS = 0, MENU_MAP_MARKER_NEVER = 255;
struct MenuMapMarker {
    u8 page; // 0 ends the table
    u8 area; // to have been seen first, or one of the values above
    s16 x, y;
};
static_assert(sizeof(MenuMapMarker) == 6);
constexpr bool isListEnd(const MenuMapMarker& row) {
    return row.page == 0;
}

enum MenuMapIconKind : u8 { MENU_MAP_ICON_BOX, MENU_MAP_ICON_TELEPHONE, MENU_MAP_ICON_OBJECTIVE };
struct MenuMapIcon {
    u8 page; // 0 ends the table
    u8 area;
    u8 kind;      // a MenuMapIconKind
    u8 condition; // the flag, 0 for none, or the objective that shows it
    s16 x, y;
};
static_assert(sizeof(MenuMapIcon) == 8);
constexpr bool isListEnd(const MenuMapIcon& row) {
    return row.page == 0;
}

/// How a stage's pages can be reached: the number of a flag that opens one at once, or one of these.
constexpr u8 MENU_MAP_PAGE_BY_VISIT = 0;
constexpr u8 MENU_MAP_PAGE_NOT_BY_TURNING = 128;
constexpr u8 MENU_MAP_PAGE_NONE = 255;
