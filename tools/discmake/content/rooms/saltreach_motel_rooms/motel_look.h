// What the motel's rooms have in common: wood, wallpaper, lamps and windows. By night the lamps shine, by day
// the desert does.
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

#include <span>

namespace motel {

constexpr Finish BOARDS = {
    .pattern = Pattern::PLANKS, .color = color(112, 80, 52), .other = color(70, 48, 32), .size = 300};
constexpr Finish DADO = {
    .pattern = Pattern::PANELS, .color = color(96, 62, 38), .other = color(70, 46, 30), .size = 700};
constexpr Finish WHITEWASH = {.color = color(136, 126, 108)};
constexpr Finish OAK = {.color = color(92, 58, 34), .gloss = 0.12f};
constexpr Finish CHINA = {.color = color(214, 210, 196), .gloss = 0.4f};
constexpr Finish TILES = {
    .pattern = Pattern::CHEQUER, .color = color(176, 180, 170), .other = color(84, 104, 100), .size = 300};
constexpr Finish STEEL = {.color = color(128, 130, 130), .gloss = 0.35f};
constexpr Finish GLASS = {.pattern = Pattern::MIRROR, .color = color(58, 62, 66), .gloss = 0.5f};

/// With the finishes of the house.
RoomPlan room(u8 stage, u8 area, u32 wallpaper);
bool isNight(const RoomPlan& room);

enum class LampOn : u8 { TABLE, CEILING, WALL };
/// Where the game lets it shine, in its own coordinates.
struct Lamp {
    Point at;
    LampOn on;
};
void putUpLamps(RoomPlan& room, std::span<const Lamp> lamps);

/// The desert, and what comes in by day.
void putUpWindow(RoomPlan& room, u32 wall, float at, float width = 1300);

struct Bathroom {
    float west, east, south, north;
    u32 wall; // behind the basin
    float at;
    PlanPoint tub = {}; // its middle, if there is one
};
/// Tiles, a basin with a mirror, perhaps a tub along z.
void furnishBathroom(RoomPlan& room, const Bathroom& bath);

/// She looks at something.
void look(RoomPlan& room, PlanPoint at, float reach, const char* text, s32 facing = FACING_THE_MIDDLE);

} // namespace motel
