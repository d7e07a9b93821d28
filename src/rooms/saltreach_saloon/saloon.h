// What the saloon has by day and by night.
#pragma once

#include "gameplay/areas/room.h"
#include "rooms/kit/lights/glows.h"

namespace saloon {

constexpr s32 COMMAND_JUKEBOX = 4; // of the place before it

/// The way to the car park opens from here alone.
s32 resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply);

// --- Its light

/// Lamps on the walls (0 to 5), over the bar (6 to 10), a sign (11 to 13), two lamps over the pool table with
/// two points below each (14 to 19), and those that only shine by night.
inline constexpr SVECTOR LIGHTS[] = {
    {4915, -1870, -727, 0},   {4915, -1870, -2339, 0}, {4915, -1870, -4188, 0},
    {-3905, -1870, -4460, 0}, {-100, -1870, 4785, 0},  {1100, -1870, 4785, 0},
    {3500, -2097, 3000, 0},   {3500, -2097, 2000, 0},  {3500, -2097, 1000, 0},
    {3500, -2097, 0, 0},      {4200, -2097, -500, 0},  {4983, -2211, 4240, 0},
    {4983, -2211, 4467, 0},   {4983, -2211, 4013, 0},  {700, -1640, 1680, 0},
    {700, -1520, 1520, 0},    {700, -1520, 1840, 0},   {-750, -1640, 1680, 0},
    {-750, -1520, 1520, 0},   {-750, -1520, 1840, 0},  {-3900, -1840, -2430, 0},
    {-3900, -1840, -420, 0},  {-3900, -1840, 1630, 0}, {-2600, -2570, -2500, 0},
    {-2600, -2570, 1900, 0},  {-300, -2570, -300, 0},  {},
    {2000, -2570, 1900, 0},
};
constexpr GlowRow flare(u8 point, ViewSet views, u8 texture, s16 scale) {
    return {.views = views, .shape = GLOW_FLARE, .point = point, .texture = texture, .scale = scale};
}
constexpr GlowRow sign(ViewSet views) {
    return {.views = views, .shape = GLOW_GREY_CAPSULE, .point = 12, .scale = 256, .angle = 2048};
}
/// What falls from the lamps onto the pool table.
void drawTableLight();

} // namespace saloon
