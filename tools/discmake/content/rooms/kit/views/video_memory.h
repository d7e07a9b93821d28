// Where a room's pictures lie in video memory. What comes last takes the place of what was there, without a
// word: so the disc isn't made when two things of one room want the same place.
//
//     // The fight's end copies a page there.
//     const PlaceOfCode _gStrangersLook({STAGE_MERIDANE, area::MeridaneCafeteria, {384, 256, 64, 256}});
#pragma once

#include "discmake/content/rooms/kit/room_plan.h"

class DiscBuilder;

/// A texture page has 64 columns and 256 rows.
struct TexelArea {
    s32 x, y, columns, rows;

    bool operator==(const TexelArea&) const = default;
};

struct RoomTexels {
    u8 stage, area;
    TexelArea at;
};

/// Registers what a room's code puts there by itself, in the middle of a scene.
struct PlaceOfCode {
    explicit PlaceOfCode(const RoomTexels& place);
};
/// Registers a place that two things of the room share, since they are never shown together: the later one
/// comes when nobody needs the other any more.
struct SharedPlace {
    explicit SharedPlace(const RoomTexels& place);
};

/// The files of maggots, and where their spray lies, unless a placement moves it.
constexpr s32 MAGGOT_FILES[] = {102600, 105500, 202600, 205500};
constexpr TexelArea MAGGOT_SPRAY = {384, 256, 64, 64};

/// What covers figures gives way to all that the room's mirrors, creatures, movies and code put there, unless
/// the plan says where it lies.
void placeCovers(RoomPlan& room);

/// What wants the same place in this room, a line each.
std::vector<std::string> videoMemoryConflicts(const DiscBuilder& discs, const RoomPlan& room);
/// Throws those of all rooms. `discs` has all content.
void checkVideoMemory(const DiscBuilder& discs);
