// What stands before the figures in a view: the game draws it once more, as sprites over them.
#pragma once

#include "discmake/content/rooms/room_plan.h"

#include <span>

// The texels of a room's sprites, in colours of their own; no other picture of our disc lies there.
constexpr u16 SPRITE_PAGE_X = 320, SPRITE_PAGE_Y = 256;
constexpr u16 SPRITE_PAGE_WIDTH = 256, SPRITE_PAGE_HEIGHT = 256;

struct RoomSprite {
    u8 view;
    SpriteSource source;
    s32 x, y;                // its place in the view's picture
    std::vector<bool> shape; // the pixels that show it, row by row

    /// From the view's picture to the sprite's place on the page.
    void copyTexels(std::span<const u16> picture, std::span<u16> page) const;
};

/// By the props' order, which is also that of a view's sources.
std::vector<RoomSprite> roomSprites(const RoomPlan& room);
/// The texels of all of them. Takes the views' pictures anew.
std::vector<u16> roomSpritePage(const RoomPlan& room);
