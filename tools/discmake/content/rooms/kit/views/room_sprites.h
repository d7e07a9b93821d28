// What stands before the figures in a view: the game draws it once more, as sprites over them. Things that
// the room's code shows and hides are drawn by their sprites alone.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

#include <map>
#include <mutex>
#include <span>
#include <string>

constexpr u16 SPRITE_PAGE_WIDTH = 256, SPRITE_PAGE_HEIGHT = 256;

/// The texels that a view's file brings, in cells of 8 by 8.
class SpritePage {
public:
    explicit SpritePage(s32 width);

    /// Marks the place of a sprite that has one already.
    void take(const SpriteSource& source);
    /// Puts it at the first free place, column by column. False when there is none.
    bool place(SpriteSource& source);

private:
    struct Cells {
        s32 column, row, wide, high;
    };
    static Cells cellsOf(const SpriteSource& source);
    /// Whether `isMet` is true of one of them.
    template <typename IsMet> bool anyOf(const Cells& cells, IsMet isMet);

    s32 mColumns;
    std::vector<bool> mUsed;
};

/// Makes the sprite, but gives its texels no place yet.
SpriteSource spriteSource(const RoomPlan& room, const RECT& pixels, u16 depth);

/// Stands in place of a batch for a piece of the picture, of which the room's code knows nothing.
constexpr u8 PICTURE_COVER = 255;

struct RoomSprite {
    u8 view, batch;
    SpriteSource source;
    s32 x, y;                // its place in the view's picture
    std::vector<bool> shape; // the pixels that show it, row by row

    /// Copies them from the view's picture to the sprite's place on the page.
    void copyTexels(std::span<const u16> picture, std::span<u16> page) const;
};

/// Those that the room's code knows, by view, then by batch, then by the props' order. They are kept from one
/// build to the next.
std::vector<RoomSprite> roomSprites(const RoomPlan& room);
/// Those of one view's sprites.
std::vector<SpriteBatch> spriteBatches(std::span<const RoomSprite> ofView);

/// Tells all that a camera's pictures come from, but for what it sees.
std::string cameraKey(const PlanView& view);

/// What a room's pictures show, each made once: light is computed once for all views. Several threads may ask
/// at once.
class RoomScenes {
public:
    explicit RoomScenes(const RoomPlan& room) : mRoom(room) {}

    /// The scene with what the view's batch brings; 0 for what is always there.
    const Scene& of(const PlanView& view, u8 batch = 0);
    std::vector<u16> photograph(const PlanView& view, u8 batch = 0);
    /// The page of a view's sprites. Those with a batch take their pictures by themselves.
    std::vector<u16> spritePage(const PlanView& view, std::span<const u16> picture,
                                std::span<const RoomSprite> ofView);

private:
    struct Shown {
        u8 state, view, batch;
        auto operator<=>(const Shown&) const = default;
    };

    const RoomPlan& mRoom;
    std::mutex mMutex;
    std::map<Shown, Scene> mScenes;
};
