// What the rooms of the shelter's first basement are made of: painted concrete, steel doors, rails.
#pragma once

#include "discmake/content/rooms/shelter_b2_laboratory/basement_fittings.h"

namespace first_basement {

using namespace basement;

constexpr Finish GRATING = {.pattern = Pattern::GRATING,
                            .color = color(82, 86, 88),
                            .other = color(24, 26, 30),
                            .size = 420,
                            .gloss = 0.25f};
constexpr Finish CONCRETE = {
    .pattern = Pattern::TILES, .color = color(118, 120, 112), .other = color(84, 86, 82), .size = 1250};
constexpr Finish CEILING = {.color = color(54, 56, 58)};
constexpr Finish PIPE = {.color = color(118, 92, 64), .gloss = 0.3f};
constexpr Finish PALE_PIPE = {.color = color(132, 136, 130), .gloss = 0.3f};
constexpr Finish YELLOW = {.color = color(186, 150, 52), .gloss = 0.15f};
constexpr Finish BLACK = {.color = color(6, 7, 9)};

/// Sounds 1 to 3 of a room: its doors open, shut, and stay locked.
enum DoorSound : s32 { DOOR_OPENS = 1, DOOR_SHUTS, DOOR_LOCKED };
constexpr s32 soundOf(u8 area, s32 number) {
    return 0x54000000 | area << 16 | number;
}
/// Of a room of this stage.
inline PlanDoor steelDoor(const RoomPlan& room, PlanDoor door) {
    door.departureSound = soundOf(room.area, DOOR_OPENS);
    door.arrivalSound = soundOf(room.area, DOOR_SHUTS);
    door.blockedSound = soundOf(room.area, DOOR_LOCKED);
    door.leaf = STRIPED_DOOR;
    door.frame = DARK_STEEL;
    return door;
}

/// From one point to the other, along x or z. Nobody climbs it.
void addRail(RoomPlan& room, PlanPoint from, PlanPoint to);

} // namespace first_basement
