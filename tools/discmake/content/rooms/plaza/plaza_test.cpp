// The plaza: a film goes with her, and two walls with the film. Wherever they let her walk, it shows her.
#include "discmake/content/rooms/plaza/plaza_plan.h"

#include "discmake/content/rooms/kit/ground/room_walk.h"
#include "gameplay/areas/area.h"
#include "stages/meridane/meridane_areas.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

namespace {

// Moves her chest into the camera's space and projects it. The picture is 320 by 240 around its
// middle, hence the limits of 160 and 120. What lies behind the camera has a negative depth and is
// refused first, as the division would mirror it into the picture.
bool _isSeen(const ViewCamera& camera, PlanPoint at) {
    constexpr double CHEST = -1000;
    const auto& [m, t] = camera.transform;
    const double from[] = {at.x + t[0], CHEST + t[1], at.z + t[2]};
    const auto along = [&](s32 row) {
        return m[row][0] * from[0] + m[row][1] * from[1] + m[row][2] * from[2];
    };
    const double scale = camera.screenDistance / along(2);
    return along(2) > 0 && std::abs(along(0) * scale) < 160 && std::abs(along(1) * scale) < 120;
}

TEST(Plaza, TheFilmShowsHerAllTheWay) {
    // The walls stop the edge of her body, so its middle stays 300 further in: from 2700 west to
    // 1700 east of the film's place.
    constexpr float BODY = 300, WEST = -3000 + BODY,
                    EAST = 2000 - BODY; // of the walls, from the film's place
    const auto room = std::ranges::find_if(roomPlans(), [](const RoomPlan& plan) {
        return plan.stage == STAGE_MERIDANE && plan.area == area::MeridanePlaza;
    });
    const std::vector<GroundPlace> places = walkedPlaces(*room).at(1);
    const std::vector<ViewCamera> cameras = plazaCameras(PLAZA_FILM_FORWARD);
    const std::vector<Point> way = plazaWay();
    size_t seen = 0;
    for (size_t frame = 0; frame != way.size(); frame++) {
        for (const GroundPlace& place : places) {
            const float ahead = place.at.x - way[frame].x;
            if (ahead > WEST && ahead < EAST) {
                // Counts the checks made, so that the test can't pass just because no place was
                // found between the walls.
                seen++;
                // Her way uses the first of the two cameras of each frame.
                EXPECT_TRUE(_isSeen(cameras[2 * frame], place.at))
                    << "picture " << frame + 1 << ", at " << place.at.x << ", " << place.at.z;
            }
        }
    }
    EXPECT_GT(seen, 10000u);
}

} // namespace
