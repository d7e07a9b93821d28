/*
 * Reads the same page of video memory in one area, in another and in the first again, to see that
 * what the second area puts there is gone afterwards.
 */
#include "stages/meridane/meridane_areas.h"
#include "tour/player_fixture.h"
#include "vantic/libgpu.h"

namespace {

class EffectPageTest : public PlayerTest {
protected:
    std::vector<u16> pageIn(u8 area) {
        EXPECT_TRUE(arrive(
            {.view = 1, .roomState = 1, .area = area, .stage = STAGE_MERIDANE, .warp = 1, .variant = 1}));
        constexpr RECT PAGE = {704, 0, 64, 256};
        std::vector<u16> texels(64 * 256);
        StoreImage(&PAGE, reinterpret_cast<u32*>(texels.data()));
        // StoreImage only queues the transfer, so the texels may be read after this wait.
        DrawSync(0);
        return texels;
    }
};

TEST_F(EffectPageTest, ARoomsOwnCellsEndWithIt) {
    startProgram();
    newGame();
    const std::vector<u16> usual = pageIn(area::MeridaneFountain);
    EXPECT_NE(pageIn(area::MeridanePromenade), usual);
    EXPECT_EQ(pageIn(area::MeridaneFountain), usual);
}

} // namespace
