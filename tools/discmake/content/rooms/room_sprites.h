// What stands before the figures in a view: the game draws it once more, as sprites over them. What comes and
// goes is drawn by its sprites alone.
#pragma once

#include "discmake/content/rooms/room_plan.h"

#include <span>

constexpr u16 SPRITE_PAGE_WIDTH = 256, SPRITE_PAGE_HEIGHT = 256;
/// So much of its width is the room's: mirrors need the rest for the picture behind them.
u16 spritePageWidth(const RoomPlan& room);

struct RoomSprite {
    u8 view, batch;
    SpriteSource source;
    s32 x, y;                // its place in the view's picture
    std::vector<bool> shape; // the pixels that show it, row by row

    /// From the view's picture to the sprite's place on the page.
    void copyTexels(std::span<const u16> picture, std::span<u16> page) const;
};

/// By view, then by batch, then by the props' order.
std::vector<RoomSprite> roomSprites(const RoomPlan& room);
/// Those of one view's sprites.
std::vector<SpriteBatch> spriteBatches(std::span<const RoomSprite> ofView);
/// The texels of all of them. Takes the views' pictures anew.
std::vector<u16> roomSpritePage(const RoomPlan& room);

/// What a room's pictures show, each made once: light is computed once for all views.
class RoomScenes {
public:
    explicit RoomScenes(const RoomPlan& room) : mRoom(room) {}

    /// With what the view's batch brings; 0 for what is always there.
    const Scene& of(const PlanView& view, u8 batch = 0);
    std::vector<u16> photograph(const PlanView& view, u8 batch = 0);
    /// Of the view's sprites, whose pictures those with a batch take by themselves.
    void copyTexels(const PlanView& view, std::span<const u16> picture, std::span<const RoomSprite> sprites,
                    std::span<u16> page);

private:
    struct Shown {
        u8 state, view, batch;
        auto operator<=>(const Shown&) const = default;
    };

    const RoomPlan& mRoom;
    std::map<Shown, Scene> mScenes;
};
