// What both walkways of the second basement have.
#pragma once

#include "actors/beasts.h"
#include "actors/strangers.h"
#include "gameplay/areas/area.h"
#include "rooms/kit/lights/glows.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/who_is_there.h"

namespace b2_walkways {

constexpr AreaResource WATCHER = {.entryId = 21, .fileNumber = 21, .taskTable = &gActor02100WatcherTaskDesc};
constexpr AreaResource MAD_CHASER = {
    .entryId = 44, .fileNumber = 44, .taskTable = gActor04400MadChaserTaskDescs};
constexpr AreaResource CREEPING_STRANGER = {
    .entryId = 72, .fileNumber = 72, .fileGroupIndex = 1, .taskTable = &gActor207200CreepingStrangerTaskDesc};
constexpr AreaResource SKULL_STALKER = {
    .entryId = 73, .fileNumber = 72, .fileGroupIndex = 1, .taskTable = &gActor207200SkullStalkerTaskDesc};

/// A lamp between a point and the one behind it.
constexpr GlowRow tube(u8 view, u8 point, s16 angle) {
    return dimTube(viewSet(view), point, angle);
}

/// Over a door.
constexpr GlowRow redLamp(u8 view, u8 point) {
    return {.view = view, .shape = GLOW_RED_DISC, .point = point, .scale = 512};
}

/// What reads a card for a door: a blue lamp at `point` when the door is open, else an orange one at the
/// next.
inline void drawCardReader(bool isOpen, const SVECTOR* points, u8 point) {
    glowDraw({.shape = GLOW_TINTED_DISC,
              .point = static_cast<u8>(isOpen ? point : point + 1),
              .scale = 256,
              .color = isOpen ? u16{0x04C} : u16{0xC40}},
             points);
}

/// The southern walkways of the first and the second basement have their lamps in the same places: two
/// points a tube, then the red one.
inline constexpr SVECTOR SOUTH_LAMP_POINTS[] = {
    {894, -196, 3102, 0},    {894, -196, 2264, 0},    {894, -196, 404, 0},     {894, -196, -385, 0},
    {894, -196, -2032, 0},   {894, -196, -2645, 0},   {3102, -196, 3102, 0},   {3102, -196, 2264, 0},
    {3102, -196, 404, 0},    {3102, -196, -385, 0},   {3102, -196, -2032, 0},  {3102, -196, -2645, 0},
    {650, -196, -2895, 0},   {-31, -196, -2895, 0},   {600, -196, -5113, 0},   {-45, -196, -5113, 0},
    {-1556, -196, -2895, 0}, {-2498, -196, -2895, 0}, {-1556, -196, -5113, 0}, {-2498, -196, -5113, 0},
    {763, -1283, -2117, 0},
};
constexpr u8 SOUTH_RED_LAMP = 20;

} // namespace b2_walkways
