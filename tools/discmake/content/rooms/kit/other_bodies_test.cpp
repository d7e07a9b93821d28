/*
 * Compares the covers made for a picture with what the scene itself shows. Balls from otherBodies
 * are projected into the view, and at each tried pixel the scene tells what is seen there. Where
 * something solid stands clearly before the body, a cover sprite nearer than the body must lie on
 * that pixel. Hits and misses are counted, and a few misses are allowed.
 */
#include "discmake/content/rooms/kit/other_bodies.h"

#include "discmake/content/pictures/lake.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/rooms/kit/views/cover_maker.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"

#include <algorithm>
#include <cmath>
#include <gtest/gtest.h>
#include <utility>

namespace {

struct Seen {
    // Becomes the name of the test case, so it must be unique and hold no spaces.
    const char* whom;
    u8 stage, area, view;
};
class OtherBodies : public testing::TestWithParam<Seen> {};

/// Quays, posts and walls stand before them; water and panes don't.
TEST_P(OtherBodies, AreCoveredByWhatStandsBeforeThem) {
    const RoomPlan& room = roomPlanOf(GetParam().stage, GetParam().area);
    const PlanView& view = *std::ranges::find(room.views, GetParam().view, &PlanView::number);
    CoverSearch search(room);
    const std::vector<RoomSprite> sprites = search.sprites(view);
    const Scene& scene = search.scenes().of(view);
    // Axes of the picture in the room: a view along +z has +x to its right and +y down.
    const Point ahead = unit(view.at - view.from), right = unit(cross({0, 1, 0}, ahead));
    const Point down = cross(ahead, right);
    const auto coverAt = [&sprites](s32 x, s32 y) {
        // Stays this far where no sprite covers the pixel, which then counts as shown.
        float nearest = 1e9f;
        for (const RoomSprite& sprite : sprites) {
            const s32 across = x - sprite.x, below = y - sprite.y;
            if (sprite.batch != 0 && sprite.batch != PICTURE_COVER) {
                continue;
            }
            // The bounds come first because the shape is one row after another: an x beyond the
            // width would read from the next row.
            if (across >= 0 && across < sprite.source.w && below >= 0 && below < sprite.source.h &&
                sprite.shape[static_cast<size_t>(below * sprite.source.w + across)]) {
                // Sprites keep a quarter of the depth: 500 there means 2000 in the room.
                nearest = std::min(nearest, 4 * static_cast<float>(sprite.source.depth));
            }
        }
        return nearest;
    };
    s32 hidden = 0, shown = 0;
    // In parts of the radius: the middle and four points that are still well inside the ball's
    // outline.
    constexpr std::pair<float, float> SPOTS[] = {{0, 0}, {-0.7f, 0}, {0.7f, 0}, {0, -0.7f}, {0, 0.7f}};
    for (const BodyBall& body : otherBodies(room)) {
        const Point way = body.middle - view.from;
        const float depth = dot(way, ahead), scale = static_cast<float>(view.zoom) / depth;
        for (const auto& [aside, below] : SPOTS) {
            const auto pixel = [&](Point axis, float part, s32 middle) {
                // Rounds down on both sides of the middle; a cast alone would draw -0.5 to 0
                // instead of -1.
                return middle + static_cast<s32>(std::floor((dot(way, axis) + part * body.radius) * scale));
            };
            const s32 x = pixel(right, aside, SCENERY_WIDTH / 2), y = pixel(down, below, SCENERY_HEIGHT / 2);
            // Leaves out bodies too close to the view, and with them those behind it, whose depth
            // is negative.
            if (depth < 2 * body.radius || x < 0 || x >= SCENERY_WIDTH || y < 0 || y >= SCENERY_HEIGHT) {
                continue;
            }
            const SceneSight sight = scene.sightAt({roomCamera(view).transform, view.zoom}, x, y);
            // The margin keeps out what touches the body or stands within it: at depth 5000 with
            // radius 600, only what is nearer than 4340 counts.
            const bool isBefore = dot(sight.at - view.from, ahead) < depth - 1.1f * body.radius;
            if (isBefore && sight.pattern != Pattern::WATER && sight.pattern != PATTERN_LAKE) {
                (coverAt(x, y) < depth ? hidden : shown)++;
            }
        }
    }
    // Without this, a view in which nothing stands before the bodies would pass.
    EXPECT_GT(hidden, 0);
    // One miss for each full twenty hits: 59 hits allow 2, fewer than 20 allow none.
    EXPECT_LE(shown, hidden / 20);
}

INSTANTIATE_TEST_SUITE_P(All, OtherBodies,
                         testing::Values(Seen{"Divers", STAGE_VERDANCE, area::VerdanceBridge, 3},
                                         Seen{"TheSeaDiver", STAGE_VERDANCE, area::VerdanceSubmarineGallery,
                                              4},
                                         Seen{"Watchers", STAGE_SHELTER, area::ShelterB1MainCorridor, 3}),
                         [](const testing::TestParamInfo<Seen>& row) { return std::string(row.param.whom); });

} // namespace
