// What the island's open places have in common: a lake under the sky with woods round it, stone ways over the
// water, trees, lilies, lamps. The sun stands in the south-west.
//
//     RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::VerdanceBridge};
//     island_park::begin(room, "verdance_bridge", "VerdanceBridge");
//     island_park::pourLake(room, {-14000, 12000, -11000, 19000});
//     island_park::layDeck(room, {-3700, -1300, -11000, 6300});
#pragma once

#include "discmake/content/pictures/lake.h"
#include "discmake/content/rooms/kit/room_plan.h"

#include <string>

namespace island_park {

constexpr Finish GATE = {.pattern = Pattern::GRATING,
                         .color = color(54, 72, 68),
                         .other = color(118, 168, 146),
                         .size = 260,
                         .gloss = 0.2f};
constexpr Finish PAVING = {.pattern = Pattern::TILES,
                           .color = color(196, 184, 160),
                           .other = color(128, 122, 104),
                           .size = 700,
                           .gloss = 0.05f};
constexpr Finish MASONRY = {
    .pattern = Pattern::BRICKS, .color = color(168, 158, 136), .other = color(104, 104, 88), .size = 900};
constexpr Finish MARBLE = {.pattern = Pattern::MARBLE,
                           .color = color(222, 218, 204),
                           .other = color(160, 160, 150),
                           .size = 1600,
                           .gloss = 0.12f};
constexpr Finish COPPER = {.color = color(98, 164, 140), .gloss = 0.1f};
constexpr Finish IRON = {.color = color(44, 52, 54), .gloss = 0.25f};
constexpr Finish GRASS = {
    .pattern = Pattern::LEAVES, .color = color(124, 158, 66), .other = color(62, 98, 38), .size = 700};
constexpr Finish HEDGE = {
    .pattern = Pattern::LEAVES, .color = color(74, 122, 52), .other = color(24, 52, 24), .size = 420};
constexpr Finish BLOSSOM = {
    .pattern = Pattern::LEAVES, .color = color(236, 164, 186), .other = color(110, 112, 66), .size = 300};
constexpr Finish BARK = {.color = color(96, 76, 58)};
constexpr Finish ROCK = {
    .pattern = Pattern::ROCK, .color = color(158, 154, 138), .other = color(92, 92, 82), .size = 500};
constexpr Finish WOOD = {
    .pattern = Pattern::PLANKS, .color = color(150, 112, 74), .other = color(84, 60, 40), .size = 220};
constexpr Finish LAMPLIGHT = {.pattern = Pattern::GLOW, .color = color(255, 236, 200)};

/// Below the ways.
constexpr float WATER = -540, BED = -2100;
constexpr s16 SURFACE_STONE = 4, SURFACE_WATER = 1;

struct Field {
    float west, east, south, north;
};

/// Sky, sun and grounds. `module` and `name` are those of the room's tables.
void begin(RoomPlan& room, const std::string& module, const std::string& name);

/// Adds the lake, its shores and the woods behind them; in the south only where nothing else stands.
void pourLake(RoomPlan& room, const Field& lake, bool hasWoodsInSouth = true);
/// A stone way to walk on, down to the lake's bed.
void layDeck(RoomPlan& room, const Field& deck, const Finish& top = PAVING);
/// Along all edges of the way but those with a door: low enough to see and shoot over. After the doors.
void layKerbs(RoomPlan& room);
/// A box without anybody in its way.
void put(RoomPlan& room, const Field& at, float above, float height, const Finish& finish);

void plantTree(RoomPlan& room, PlanPoint at, float height, const Finish& crown = HEDGE, float above = 0);
/// Lilies float there; so many.
void growLilies(RoomPlan& room, const Field& at, s32 count);
/// On the lake's bed: steps that lead nowhere any more, and who once stood beside them.
void sinkRuin(RoomPlan& room, PlanPoint at, s32 yaw);
void sinkBoat(RoomPlan& room, PlanPoint at, s32 yaw);
/// A post with a globe of glass, in nobody's way.
void putLamp(RoomPlan& room, PlanPoint at);

/// What stands there before bent water keeps its shape in this view. Nobody walks in this box.
void keepStill(RoomPlan& room, u8 view, const Field& at, float above, float height);

} // namespace island_park
