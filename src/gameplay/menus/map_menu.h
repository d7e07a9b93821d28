// The map of the stage: up to six pages, each a picture from the disc over which the menu draws what the
// player knows.
#pragma once

#include "gameplay/menus/item_menu.h"

void menuMapTask(Task* task);

// Shared by the map's files
extern u8 gMenuMapSelectedPage;
extern u8 gMenuMapPictureOffset; // some pages have several pictures
constexpr u8 MENU_MAP_SHELTER_RESERVOIR_PICTURE_OFFSET = 1;
constexpr u8 MENU_MAP_VERDANCE_ALTAR_PICTURE_OFFSET = 3;

constexpr s16 MENU_MAP_TEXTURE_STRIP_X_PIXELS = 896;
constexpr s16 MENU_MAP_TEXTURE_STRIP_WIDTH_PIXELS = 128;
constexpr s16 MENU_MAP_TEXTURE_STRIP_HEIGHT_PIXELS = 256;

/// The page, with all that lies on it.
void menuMapDrawPage(UiObject* object);
/// Arrows that point to further pages.
void menuMapDrawPageHints(UiObject* object);
