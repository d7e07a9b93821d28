// What the map menu knows of a stage's areas.
#pragma once

#include "gameplay/areas/room_tables.h"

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

struct MenuMapAreaShape {
    TmdSource* model; // the outline, flat; null for none
    u8 page;
    u8 pairedArea; // who was there knows this one, too; 255 for none
};
ROOM_RECORD(MenuMapAreaShape, 8, ROOM_VALUES(MenuMapAreaShape, 4, page, pairedArea));

struct MenuMapAreaName {
    char text[32];
};

struct MenuMapMarker {
    u8 page; // 0 ends the table
    u8 area; // to have been seen first; 0 for none, 255 hides the marker
    s16 x, y;
};
static_assert(sizeof(MenuMapMarker) == 6);

struct MenuMapIcon {
    u8 page; // 0 ends the table
    u8 area;
    u8 kind;      // 2 marks what is to be done
    u8 condition; // the flag or, for kind 2, the objective that shows it
    s16 x, y;
};
static_assert(sizeof(MenuMapIcon) == 8);
