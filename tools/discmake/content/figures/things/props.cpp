// Things that lie in rooms.
#include "discmake/content/figures/kit/figure_kit.h"

namespace {

// Lies on the floor, twice as large as life: cameras stand far away.
Figure _blueKey() {
    constexpr u32 BLUE = color(58, 110, 235), TAG = color(235, 225, 180);
    Solid key = joined({
        box({0, -12, 20}, {9, 8, 78}, BLUE),
        box({22, -12, 84}, {16, 8, 9}, BLUE),
        box({20, -12, 56}, {13, 8, 7}, BLUE),
        box({-46, -5, -96}, {34, 3, 20}, TAG),
    });
    // The bow is a ring of six bars.
    for (const float angle : {0.0f, 60.0f, 120.0f, 180.0f, 240.0f, 300.0f}) {
        const Solid bar = turned(box({0, 0, 38}, {24, 8, 8}, BLUE), {0, angle, 0});
        key = joined({key, moved(bar, {0, -12, -96})});
    }
    return {{0, {}, key}};
}
const FigureContent _gBlueKey("_gMeridaneHallwayBlueKeyPickupModel", _blueKey);

} // namespace
