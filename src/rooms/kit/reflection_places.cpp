#include "rooms/kit/reflection_places.h"

namespace {

constexpr s16 ONE = 4096;

constexpr MirrorPlace _gMirrors[] = {
    {.stage = 1,
     .area = 1,
     .views = {6},
     .normal = {-ONE, 0, 0, 0},
     .point = {6900, 0, 0, 0},
     .window = {0, 100, -120, 120}},
    {.stage = 1, .area = 1, .views = {7, 8}, .normal = {0, 0, ONE, 0}, .point = {0, 0, 5300, 0}},
    {.stage = 1, .area = 2, .views = {2, 5}, .normal = {-ONE, 0, 0, 0}, .point = {5900, 0, 0, 0}},
    {.stage = 1, .area = 2, .views = {3}, .normal = {-100, 0, -900, 0}, .point = {0, 0, -1600, 0}},
    {.stage = 1, .area = 2, .views = {4}, .normal = {-ONE, 0, 0, 0}, .point = {-5700, 0, 0, 0}},
    {.stage = 1, .area = 17, .views = {2}, .normal = {-ONE, 0, 0, 0}, .point = {-5400, 0, 0, 0}},
    {.stage = 1, .area = 17, .views = {3}, .normal = {100, 0, -900, 0}, .point = {0, 0, -1600, 0}},
    {.stage = 1,
     .area = 17,
     .views = {4},
     .normal = {-ONE, 0, 0, 0},
     .point = {5700, 0, 0, 0},
     .window = {-20, 20, -120, 120}},
    // The motel's room 6, by day and by night
    {.stage = 2, .area = 30, .views = {1, 8}, .normal = {-ONE, 0, 0, 0}, .point = {2616, 0, 0, 0}},
    {.stage = 3, .area = 30, .views = {1, 8}, .normal = {-ONE, 0, 0, 0}, .point = {2616, 0, 0, 0}},
};

constexpr u8 STAGE_VERDANCE = 5;
constexpr u8 AREA_OBSERVATORY = 7; // of Verdance
constexpr u8 AREA_SQUARE = 1, AREA_EAST_HALL = 2, AREA_WEST_HALL = 17;

FloorPlace _observatoryFloor(const GameLocationKey& location) {
    const bool isSeen = location.view >= 6 && location.view <= 11 && location.roomState == 2;
    return isSeen ? FloorPlace{.visibility = FLOOR_SHOWN, .drop = 155, .firstBlend = 0}
                  : FloorPlace{.visibility = FLOOR_HIDDEN, .needsNoPicture = true, .firstBlend = -1};
}

} // namespace

const MirrorPlace* mirrorAt(const GameLocationKey& location) {
    for (const MirrorPlace& mirror : _gMirrors) {
        if (mirror.stage == location.stage && mirror.area == location.area && location.view &&
            (location.view == mirror.views[0] || location.view == mirror.views[1])) {
            return &mirror;
        }
    }
    return nullptr;
}

FloorPlace floorAt(const GameLocationKey& location) {
    if (location.stage == STAGE_VERDANCE) {
        return location.area == AREA_OBSERVATORY
                   ? _observatoryFloor(location)
                   : FloorPlace{.visibility = FLOOR_AS_BEFORE, .firstBlend = -1};
    }
    const u8 view = location.view;
    switch (location.area) {
    case AREA_SQUARE:
        return {.visibility = FLOOR_HIDDEN, .needsNoPicture = view == 9, .firstBlend = -1};
    case AREA_WEST_HALL:
        return {.visibility = view == 5 ? FLOOR_HIDDEN : FLOOR_SHOWN, .firstBlend = 1};
    case AREA_EAST_HALL:
        return {
            .visibility = view == 5 || view == 7 ? FLOOR_HIDDEN : FLOOR_SHOWN, .drop = 105, .firstBlend = 1};
    default:
        return {.visibility = FLOOR_SHOWN, .drop = 105, .firstBlend = 1};
    }
}
