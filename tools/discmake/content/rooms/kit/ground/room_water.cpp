#include "discmake/content/rooms/kit/ground/room_water.h"

#include "discmake/content/content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/pictures/texel_page.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/ground/room_fences.h"
#include "discmake/content/rooms/kit/room_module.h"
#include "discmake/content/rooms/kit/views/room_sprites.h"
#include "rooms/kit/water/water.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <iterator>
#include <stdexcept>

namespace {

constexpr s32 PAGE_SIDE = 256;
constexpr u16 PALETTE_ROW = WATER_TEXELS.y + PAGE_SIDE - 1; // below all that the screen shows

/// Half of it is the picture behind.
SpriteSource _line(s32 left, s32 right, s32 y, s32 height, u16 depth) {
    constexpr u8 UNSHADED = 1, TRANSLUCENT = 2;
    return {.tpage = WATER_TEXELS.y / 256 << 4 | WATER_TEXELS.x / 64,
            .clut = PALETTE_ROW << 6 | WATER_TEXELS.x / 16,
            .w = static_cast<s16>(right - left),
            .h = static_cast<s16>(height),
            .x0 = static_cast<s16>(left - SCENERY_WIDTH / 2),
            .y0 = static_cast<s16>(y - SCENERY_HEIGHT / 2),
            .depth = depth,
            .u0 = static_cast<u8>(left),
            .v0 = static_cast<u8>(y),
            .r0 = 128,
            .g0 = 128,
            .b0 = 128,
            .codeFlags = UNSHADED | TRANSLUCENT};
}

/// Where a camera behind a wall looks past the room, there is nothing to flood.
bool _isInRoom(const RoomPlan& room, const PlanView& view, Point place) {
    constexpr float OFF_WALLS = 40;
    const Point before = place + unit(view.from - place) * OFF_WALLS;
    return isOnFloor(room, {before.x, before.z});
}

/// Cameras stand upright: all of the surface that a line shows is equally far away.
std::vector<SpriteSource> _lines(const RoomPlan& room, const Scene& scene, const PlanView& view, float height,
                                 s32 pixels) {
    const ViewCamera camera = roomCamera(view);
    const SceneCamera eye = {camera.transform, static_cast<s32>(camera.screenDistance)};
    const Point ahead = unit(view.at - view.from);
    // The game's surface has strips at the depth of their north-eastern corner. For a camera that looks to
    // the south-west all lines lie behind them, to the north-east all before them. Those at the same depth
    // need an entry of the ordering table between them, or they would change places as the waves roll.
    constexpr float ENTRY = 16, SWING = 2;
    const float apart = ahead.x < 0 ? ENTRY + SWING : -ENTRY - SWING;
    std::vector<SpriteSource> lines;
    for (s32 y = 0; y != SCENERY_HEIGHT; y += pixels) {
        s32 start = -1;
        float depth = 0;
        for (s32 x = 0; x <= SCENERY_WIDTH; x++) {
            const Point seen = x == SCENERY_WIDTH ? Point{} : scene.placeAt(eye, x, y + pixels / 2);
            const bool isWet = x != SCENERY_WIDTH && seen.y > 1 - height && _isInRoom(room, view, seen);
            if (isWet && start < 0) {
                start = x;
                const Point way = seen - view.from;
                depth = dot(ahead, way) * (-height - view.from.y) / way.y / 4 + apart;
            }
            // Texels go round after 256.
            if (start >= 0 && (!isWet || x == PAGE_SIDE)) {
                lines.push_back(_line(start, x, y, pixels, static_cast<u16>(depth)));
                start = isWet ? x : -1;
            }
        }
    }
    return lines;
}

/// Behind those that cover figures, in a batch of their own, which the room's code knows. They are as high as
/// the number of its sprites asks.
void _addTo(RoomPlan& room, const PlanView& view, const SpriteView& tables,
            std::span<const RoomSprite> covers) {
    constexpr s32 FINEST = 3, COARSEST = 12;
    const size_t most = tableBytes(tables.sources) / sizeof(SpriteSource);
    const RoomPlan shown = planInState(room, view.state);
    const Scene scene = roomScene(shown);
    const float height = room.water.height + room.floorAt;
    std::vector<SpriteSource> lines;
    for (s32 pixels = FINEST; lines.empty() || covers.size() + lines.size() > most; pixels++) {
        if (pixels > COARSEST) {
            throw std::length_error(room.module + ": the water in view " + std::to_string(view.number) +
                                    " takes more sprites than the room's code has for it");
        }
        lines = _lines(shown, scene, view, height, pixels);
        if (lines.empty()) {
            return;
        }
    }
    std::vector<SpriteBatch> batches = spriteBatches(covers);
    batches.resize(WATER_SPRITES + 1);
    batches[WATER_SPRITES] = {.firstSprite = static_cast<u16>(covers.size()),
                              .spriteCount = static_cast<u16>(lines.size())};
    std::vector<SpriteSource> sources;
    std::ranges::transform(covers, std::back_inserter(sources), &RoomSprite::source);
    sources.insert(sources.end(), lines.begin(), lines.end());
    room.tables[std::string(tableKey(tables.sources))] = discRecords(sources);
    room.tables[std::string(tableKey(tables.batches))] = discRecords(batches);
}

/// `light` 1 is that of a bright room.
Chunk _texels(float light) {
    TexelPage page;
    for (s32 v = 0; v != PAGE_SIDE; v++) {
        for (s32 u = 0; u != PAGE_SIDE; u++) {
            // Waves that lie across the picture, finer where it shows what is far
            const float far = 1.6f - static_cast<float>(v) / PAGE_SIDE;
            const float x = static_cast<float>(u) * 0.0245437f, y = static_cast<float>(v) * far;
            const float wave = std::sin(3 * x + y * 0.55f) + std::sin(-5 * x + y * 0.83f + 1) +
                               std::sin(2 * x - y * 1.31f + 2);
            page.set(u, v, static_cast<u8>(std::clamp(6 + 2.6f * wave, 1.0f, 15.0f)));
        }
    }
    std::array<u16, 16> colors = {};
    for (s32 level = 0; level != 16; level++) {
        const auto channel = [&](float darkest, float step) {
            return static_cast<s32>(light * (darkest + step * static_cast<float>(level)));
        };
        colors[static_cast<size_t>(level)] = static_cast<u16>(TRANSLUCENT | channel(8, 0.625f) << 10 |
                                                              channel(7, 0.625f) << 5 | channel(3, 0.34f));
    }
    for (s32 level = 0; level != 16; level++) {
        for (s32 part = 0; part != 4; part++) {
            page.set(level * 4 + part, PAGE_SIDE - 1,
                     static_cast<u8>(colors[static_cast<size_t>(level)] >> part * 4 & 15));
        }
    }
    return page.chunk(WATER_TEXELS.x, WATER_TEXELS.y);
}

void _addTexels(DiscBuilder& discs) {
    for (const RoomPlan& room : roomPlans()) {
        if (room.water.height != 0) {
            discs.addChunk({.archive = room.stage, .folder = room.area * 100 + 1}, _texels(room.water.light));
        }
    }
}
const DiscContent _gTexels(_addTexels);

} // namespace

void addWater(RoomPlan& room) {
    if (room.water.height == 0) {
        return;
    }
    const RoomModule& module = *roomModule(room.stage, room.area);
    const std::vector<RoomSprite> covers = roomSprites(room);
    for (const PlanView& view : room.views) {
        const std::vector<u8>& views = room.water.views;
        const SpriteView& tables = module.sprites[view.number - 1];
        if (!isInState(room.water.states, view.state) || tableKey(tables.sources).empty() ||
            (!views.empty() && !std::ranges::count(views, view.number))) {
            continue;
        }
        const auto first = std::ranges::find(covers, view.number, &RoomSprite::view);
        const auto isOfOther = [&view](const RoomSprite& sprite) { return sprite.view != view.number; };
        _addTo(room, view, tables, {first, std::find_if(first, covers.end(), isOfOther)});
    }
}
