// What both walkways of the second basement have.
#pragma once

#include "actors/actors.h"
#include "gameplay/areas/area.h"
#include "rooms/kit/glows.h"

namespace b2_walkways {

constexpr AreaPlacement LAST_PLACEMENT = {.entryId = AREA_ENTRY_END};
constexpr AreaResource LAST_RESOURCE = {.entryId = AREA_ENTRY_END};

constexpr AreaResource WATCHER = {.entryId = 21, .fileNumber = 21, .taskTable = &gActor02100WatcherTaskDesc};
constexpr AreaResource MAD_CHASER = {
    .entryId = 44, .fileNumber = 44, .taskTable = gActor04400MadChaserTaskDescs};
constexpr AreaResource CREEPING_STRANGER = {
    .entryId = 72, .fileNumber = 72, .fileGroupIndex = 1, .taskTable = &gActor207200CreepingStrangerTaskDesc};
constexpr AreaResource SKULL_STALKER = {
    .entryId = 73, .fileNumber = 72, .fileGroupIndex = 1, .taskTable = &gActor207200SkullStalkerTaskDesc};

/// A lamp between a point and the one behind it.
constexpr GlowRow tube(u8 view, u8 point, s16 angle) {
    return {.view = view, .shape = GLOW_DIM_CAPSULE, .point = point, .scale = 512, .angle = angle};
}

} // namespace b2_walkways
