/*
 * Checks the eye functions by what reaches video memory: each picture is filled with one value,
 * and a single texel read back tells which of them was uploaded last.
 */
#include "shared/figures/figure_eyes.h"

#include "actors/tower_scenes.h"
#include "shared/figures/figure_fixture.h"
#include "vantic/libgpu.h"

#include <algorithm>

class FigureEyesOnScreen : public FigureTest {};

/// Half shut, shut, half shut and open again. Shut at once by a script, they open with the blink that runs.
TEST_F(FigureEyesOnScreen, BlinkOnce) {
    constexpr u16 OPEN = 0x111, HALF = 0x222, SHUT = 0x333;
    placeCreature(&gActor210700OrskFenwrightTaskDesc);
    startRoom();
    step(2);
    u16 pixels[3][4 * 2];
    std::ranges::fill(pixels[0], OPEN);
    std::ranges::fill(pixels[1], HALF);
    std::ranges::fill(pixels[2], SHUT);
    FigureEyes eyes = {.open = {{.pixels = pixels[0]}, {.operation = 255}},
                       .halfOpen = {{.pixels = pixels[1]}, {.operation = 255}},
                       .closed = {{.pixels = pixels[2]}, {.operation = 255}},
                       .part = {.place = {10, 40, 4, 2}, .frameTicks = 2}};
    FigureBlink blink = {};
    const auto seen = [] {
        const RECT place = {384 + 5, 256 + 40, 1, 1};
        u16 texel[2] = {};
        StoreImage(&place, texel);
        return texel[0];
    };
    const auto watch = [&](size_t frames) {
        // The first sample comes before any tick, so watch(8) ticks seven times and starts with
        // what the last figureSetEyes() uploaded.
        std::vector<u16> all = {seen()};
        while (all.size() != frames) {
            figureBlink(creature(), eyes, blink);
            all.push_back(seen());
        }
        return all;
    };
    figureSetEyes(creature(), eyes, blink, EYES_BLINK);
    EXPECT_EQ(watch(8), (std::vector<u16>{HALF, SHUT, SHUT, HALF, HALF, OPEN, OPEN, OPEN}));
    figureSetEyes(creature(), eyes, blink, EYES_BLINK);
    // Four ticks bring the blink to the end of its second HALF; the next one uploads OPEN.
    watch(5);
    figureSetEyes(creature(), eyes, blink, EYES_CLOSED);
    // EYES_CLOSED leaves the blink's record alone, so SHUT lasts only until that next tick.
    EXPECT_EQ(watch(3), (std::vector<u16>{SHUT, OPEN, OPEN}));
    figureSetEyes(creature(), eyes, blink, 7); // nothing
    EXPECT_EQ(seen(), OPEN);
}
