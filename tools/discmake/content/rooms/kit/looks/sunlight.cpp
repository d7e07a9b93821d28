/*
 * Lights a place by the sun twice: through tables of directional lights for the figures, and
 * through one far lamp for the pictures. addSunlight derives both from a single direction, and the
 * two halves can be called alone where they differ.
 */
#include "discmake/content/rooms/kit/looks/sunlight.h"

#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "main/models/angles.h"

namespace {

WorldCoordLight _light(VECTOR3 towardsIt, s16 red, s16 green, s16 blue) {
    WorldCoordLight light = {};
    light.transform.coord = {.m = {{ONE, 0, 0}, {0, ONE, 0}, {0, 0, ONE}},
                             .t = {towardsIt.vx, towardsIt.vy, towardsIt.vz}};
    light.transform.param.light.attenuation = ONE;
    light.color = {red, green, blue, 0};
    return light;
}

} // namespace

void addSunOnFigures(RoomPlan& room, const std::string& tables, VECTOR3 towardsSun, VECTOR3 towardsSand) {
    room.tables[tables + "DirectionalLights"] =
        discRecords(std::vector{_light(towardsSun, 3000, 2850, 2500), _light(towardsSand, 900, 760, 600)});
    // The count must match the lights in the table above.
    room.tables[tables + "RoomLights"] =
        discRecords(std::vector<WorldCoordRoomLights>{{.directionalLightCount = 2}});
}

void addSunInPictures(RoomPlan& room, PlanPoint sun, float above) {
    // Lamps added earlier are lost, so others have to be added after this.
    room.lamps.clear();
    addLight(room, sun, above, color(255, 240, 214), 0.9f, 60000, 90000);
}

void addSunlight(RoomPlan& room, const std::string& tables, VECTOR3 towardsSun) {
    addSunOnFigures(room, tables, towardsSun, {-towardsSun.vx, -towardsSun.vy, -towardsSun.vz});
    room.ambient = {0.42f, 0.41f, 0.4f};
    constexpr float FAR = 9;
    // For {-1500, -3200, -2200} the lamp is at x -13500 and z -19800, 28800 high. The sign changes
    // because up is negative in the direction.
    addSunInPictures(room, {FAR * static_cast<float>(towardsSun.vx), FAR * static_cast<float>(towardsSun.vz)},
                     -FAR * static_cast<float>(towardsSun.vy));
}
