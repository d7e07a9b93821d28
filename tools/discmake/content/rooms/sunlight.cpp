/*
 * Lights a room plan from one direction to the sun in two ways: as records of directional lights,
 * stored in the room's tables under names that begin with the given prefix, and as an ambient
 * share with one distant lamp in the plan itself.
 */
#include "discmake/content/rooms/sunlight.h"

#include "discmake/content/rooms/room_records.h"

namespace {

// 1.0 in the PlayStation's fixed point with 12 fractional bits, which makes the matrix below the
// identity.
constexpr s16 ONE = 4096;

WorldCoordLight _light(VECTOR3 towardsIt, s16 red, s16 green, s16 blue) {
    WorldCoordLight light = {};
    light.transform.coord = {.m = {{ONE, 0, 0}, {0, ONE, 0}, {0, 0, ONE}},
                             .t = {towardsIt.vx, towardsIt.vy, towardsIt.vz}};
    light.transform.param.light.attenuation = ONE;
    light.color = {red, green, blue, 0};
    return light;
}

} // namespace

void addSunlight(RoomPlan& room, const std::string& tables, VECTOR3 towardsSun) {
    // The second light comes from exactly the opposite side, at 900 / 3000 = 30 percent of the
    // sun's red, so that faces turned away aren't left to the ambient light alone. The count of 2
    // below must match the lights listed.
    const VECTOR3 fromSand = {-towardsSun.vx, -towardsSun.vy, -towardsSun.vz};
    room.tables[tables + "DirectionalLights"] =
        discRecords(std::vector{_light(towardsSun, 3000, 2850, 2500), _light(fromSand, 900, 760, 600)});
    room.tables[tables + "RoomLights"] =
        discRecords(std::vector<WorldCoordRoomLights>{{.directionalLightCount = 2}});
    room.ambient = {0.42f, 0.41f, 0.4f};
    constexpr float FAR = 9;
    // The lamp lies in the same direction, nine times as far out. Its height counts upwards while
    // y counts downwards, hence the minus.
    room.lamps = {{.x = FAR * static_cast<float>(towardsSun.vx),
                   .z = FAR * static_cast<float>(towardsSun.vz),
                   .above = -FAR * static_cast<float>(towardsSun.vy),
                   .color = color(255, 240, 214),
                   .power = 0.9f,
                   .inner = 60000,
                   .outer = 90000,
                   .radius = 0}};
}
