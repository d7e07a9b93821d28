// The island's park: the game bends the water of its lake where the pictures have it, and she has room to
// look round before anybody fights her.
#include "discmake/content/rooms/kit/looks/island_park.h"

#include "discmake/content/pictures/painted_scenery.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/disc_list.h"
#include "rooms/kit/water/island_water.h"
#include "stages/verdance/verdance_areas.h"

#include <gtest/gtest.h>

namespace {

/// Of the pixels in one row, from the screen's middle.
struct Share {
    s32 lake = 0, all = 0;
};

// Tells what the painted scene shows behind the pixels of one view. It keeps references to the
// room and the view, so both must outlive it.
class PaintedWater {
public:
    // The scene is made from the plan in the view's own state, whereas isStill goes through the
    // props of the whole room.
    PaintedWater(const RoomPlan& room, const PlanView& view)
        : mScene(roomScene(planInState(room, view.state))), mRoom(room), mView(view) {
        const ViewCamera camera = roomCamera(view);
        mCamera = {camera.transform, static_cast<s32>(camera.screenDistance)};
    }

    /// What keeps its shape before the water doesn't count.
    void look(s32 row, s32 left, s32 right, Share& share) const {
        constexpr s32 STEP = 6;
        for (s32 x = left; x < right; x += STEP) {
            // `x` counts from the screen's middle, the scene's pixels from its left edge.
            const SceneSight sight = mScene.sightAt(mCamera, x + SCENERY_WIDTH / 2, row);
            if (!isStill(sight.at)) {
                share.all++;
                // y grows downwards, so this takes in whatever lies lower than 60 over the water,
                // which is a y above 480. A beach's top at 500 counts as lake; a deck's slab,
                // which ends at 200, doesn't.
                share.lake += sight.pattern == PATTERN_LAKE || sight.at.y > -island_park::WATER - 60;
            }
        }
    }

private:
    bool isStill(Point at) const {
        return std::ranges::any_of(mRoom.props, [&](const PlanProp& prop) {
            const Point way = at - prop.solid.middle;
            // One unit of tolerance, since a sight may end right on the box's face and rounding
            // can put it just outside. The box is taken along the axes, which fits keepStill, as
            // that sets no yaw.
            return prop.coverIn == mView.number && std::abs(way.x) <= prop.solid.half.x + 1 &&
                   std::abs(way.y) <= prop.solid.half.y + 1 && std::abs(way.z) <= prop.solid.half.z + 1;
        });
    }

    Scene mScene;
    SceneCamera mCamera;
    const RoomPlan& mRoom;
    const PlanView& mView;
};

TEST(IslandPark, BentWaterLiesWhereItIsPainted) {
    // Stands in for the parts of a refraction that names none.
    constexpr RefractionPart WHOLE[] = {{.firstRow = 0}};
    for (const u8 area :
         {area::VerdancePavilion, area::VerdanceIsland, area::VerdanceGarden, area::VerdanceBridge}) {
        const RoomPlan& room = roomPlanOf(STAGE_VERDANCE, area);
        for (const PlanView& view : room.views) {
            for (const RefractionView& row : islandWaterOf(area)) {
                if (!hasView(row.views, view.number)) {
                    continue;
                }
                const PaintedWater painted(room, view);
                const Refraction& water = row.water;
                // One sum for all parts of the refraction, so a small part that misses the lake
                // can be outweighed by the others.
                Share bent;
                for (s32 y = water.firstRow; y < water.rowEnd; y += 5) {
                    for (const RefractionPart& part : water.parts.count ? water.parts : WHOLE) {
                        if (y >= part.firstRow && y < part.rowEnd) {
                            painted.look(y, part.left, part.right, bent);
                        }
                    }
                }
                // More than 88 of 100 counted pixels have to be lake. If none were counted, this
                // compares 0 with 0 and fails, so a refraction that is covered entirely by still
                // boxes is noticed, too.
                EXPECT_GT(bent.lake * 100, bent.all * 88) << room.module << ", view " << s32{view.number}
                                                          << ": " << bent.lake << " of " << bent.all;
            }
        }
    }
}

/// But for those who can't be seen at first: under water, under a ceiling, or until the room calls them.
TEST(IslandPark, NobodyWaitsWhereSheComesIn) {
    constexpr float NEAR = 3400, BEFORE_DOOR = 750;
    constexpr u8 STRANGER = 13, BEETLE = 38, VARIANTS = 12;
    s32 count = 0;
    for (const u8 area : {area::VerdanceForestZone, area::VerdancePavilion, area::VerdanceIsland,
                          area::VerdanceSavannaZone, area::VerdanceSouthPromenade, area::VerdanceShrine,
                          area::VerdanceBridge, area::VerdanceWoodlandPath, area::VerdancePyramid}) {
        const RoomPlan& room = roomPlanOf(STAGE_VERDANCE, area);
        for (u8 variant = 1; variant != VARIANTS; variant++) {
            const GameLocationKey key = {.area = area, .stage = STAGE_VERDANCE, .variant = variant};
            const AreaVariant* const here = areaGetVariant(&key);
            if (!here || !here->placements) {
                continue;
            }
            for (const AreaPlacement& who : discList(here->placements)) {
                const bool isHidden = who.y != 0 || (who.entryId == STRANGER && who.variant == 2) ||
                                      (who.entryId == BEETLE && who.mode >= 20) || who.entryId == 10;
                for (const PlanDoor& door : room.doors) {
                    // A point 750 inside the door stands for her arrival; the distance is measured
                    // from there, along the ground.
                    const PlanPoint in = planWall(room, door.wall).at(door.at, BEFORE_DOOR);
                    const float away =
                        std::hypot(static_cast<float>(who.x) - in.x, static_cast<float>(who.z) - in.z);
                    // Hidden ones pass at any distance. The others have to be 3400 away from the
                    // arrival point of each door in the plan.
                    EXPECT_TRUE(isHidden || away >= NEAR)
                        << room.module << ", variant " << s32{variant} << ": kind " << s32{who.entryId}
                        << " at " << who.x << ", " << who.z << " is " << away << " from way in "
                        << s32{door.entry};
                    // Counts pairs of a visible placement and a door: one opponent in a room with
                    // three doors adds 3.
                    count += !isHidden;
                }
            }
        }
    }
    // Without this the test would also pass if no placements were found at all.
    EXPECT_GT(count, 20);
}

} // namespace
