/*
 * Plays the game and compares the covers' texels, read back from video memory, with the picture in
 * the image workspace. The same comparison runs on arrival, after the menu, after a skipped movie
 * and in another room. Before each later one, comeBack() waits until the player may walk again.
 */
#include "gameplay/views/picture_covers.h"

#include "main/disc/fs.h"
#include "main/frame/display.h"
#include "main/memory/place_in.h"
#include "main/tasks/session.h"
#include "rooms/kit/scenes/room_movie.h"
#include "stages/meridane/meridane_areas.h"
#include "tour/player_fixture.h"
#include "vantic/libgpu.h"

#include <algorithm>

namespace {

class PictureCoversPlayed : public PlayerTest {
protected:
    /// Each texel is the picture's pixel at its place, or nothing.
    static void expectWhole(const char* when) {
        constexpr s32 PAGE = 64, STRIP = 16;
        const u16* const picture = reinterpret_cast<const u16*>(gFsImageWorkspacePtr);
        s32 seen = 0, wrong = 0;
        for (const SpriteSource& cover : pictureCovers()) {
            const RECT place = {static_cast<s16>((cover.tpage & 15) * PAGE + cover.u0),
                                static_cast<s16>((cover.tpage >> 4 & 1) * 256 + cover.v0), cover.w, cover.h};
            std::vector<u16> texels(static_cast<size_t>(cover.w * cover.h));
            StoreImage(&place, texels.data());
            DrawSync(0);
            for (s32 i = 0; i != cover.w * cover.h; i++) {
                const s32 x = cover.x0 + DISPLAY_WIDTH / 2 + i % cover.w;
                const s32 y = cover.y0 + DISPLAY_HEIGHT / 2 + i / cover.w;
                // The picture lies in upright strips 16 pixels wide. With 240 lines, pixel (37, 5)
                // is in strip 2, at (2 * 240 + 5) * 16 + 5 = 7765.
                const u16 pixel = picture[(x / STRIP * DISPLAY_HEIGHT + y) * STRIP + x % STRIP] & 0x7FFF;
                const u16 texel = texels[static_cast<size_t>(i)];
                seen += texel != 0;
                // A black pixel of a cover is stored as 1, because 0 means nothing is there.
                wrong += texel != 0 && texel != std::max<u16>(pixel, 1);
            }
        }
        // Without covers, or with blank ones, `wrong` would stay 0 too.
        EXPECT_GT(seen, 100) << when;
        EXPECT_EQ(wrong, 0) << when;
    }
    void comeBack() {
        ASSERT_TRUE(holdUntil(0, mayWalk));
        hold(0, 10);
    }
};

} // namespace

/// Menus, movies and other rooms use the same video memory.
TEST_F(PictureCoversPlayed, AreThereAgainWhateverCameBetween) {
    startProgram();
    newGame(placeIn(STAGE_MERIDANE, area::BrinParking, {.view = 6}));
    expectWhole("in the car park");
    press(PAD_START);
    ASSERT_TRUE(holdUntil(0, [] { return gGameSession->uiOpen != 0; }));
    hold(0, 60);
    press(PAD_START);
    comeBack();
    expectWhole("after the menu");

    static constexpr RoomMovie DRIVE = {.view = 100};
    roomMoviePlay(DRIVE);
    hold(0, 60);
    EXPECT_FALSE(mayWalk());
    press(PAD_START);
    comeBack();
    expectWhole("after a movie");

    enter(placeIn(STAGE_MERIDANE, area::MeridaneFountain, {.view = 7, .warp = 5}));
    comeBack();
    expectWhole("in the fountain's court");
}
