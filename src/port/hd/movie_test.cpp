// What surrounds a movie stays sharp after each of its frames.
#include "port/hd/hd_internal.h"

#include "platform/sdl3_gpu/gpu_fixture.h"
#include "platform/sdl3_gpu/image_files_fixture.h"
#include "vantic/video.h"

using namespace host;

namespace {

// Draws a native picture, lays a movie rectangle over it and reads pixels back from the GPU to see
// which of them come from the sharp movie image. The fixture sets up double resolution, widescreen
// and an empty pack folder, and undoes them in the global state afterwards. The test first
// presents the movie without an image file, then writes the file under the current pack's key and
// presents again.
constexpr s32 SCALE = 2, CELL = 68, CELLS_A_ROW = 16;
constexpr u16 NATIVE = 0x1234, MOVIE = 0x7FFF;
constexpr u32 SHARP = 0x204060;
constexpr RECT PLACE = {80, 48, 48, 32};

class MovieTest : public GpuTest {
protected:
    void SetUp() override {
        GpuTest::SetUp();
        if (!hasGpu()) {
            return;
        }
        ASSERT_EQ(Vantic_VideoSetInternalResolution(SCALE), 0);
        ASSERT_TRUE(cyBackgroundConfigurePack(mFolder.path("").c_str(), 1));
        cyBackgroundSetWidescreen(1);
        DRAWENV drawing;
        SetDefDrawEnv(&drawing, 0, 0, PICTURE_WIDTH, PICTURE_HEIGHT);
        // Primitives count from the middle of the 320 by 240 picture, hence the offset of 160 and
        // 120.
        drawing.ofs[0] = 160;
        drawing.ofs[1] = 120;
        PutDrawEnv(&drawing);
        DISPENV display;
        SetDefDispEnv(&display, 0, 0, PICTURE_WIDTH, PICTURE_HEIGHT);
        PutDispEnv(&display);
    }
    void TearDown() override {
        cyBackgroundSetWidescreen(0);
        cyBackgroundConfigurePack("", 0);
        // gHd is global and outlives the fixture, so what a test left in it would reach the next
        // one.
        gHd.packAvailable = gHd.materialPresented = false;
        gHd.movie = {};
        Vantic_VideoSetInternalResolution(1);
        GpuTest::TearDown();
    }

    /// The movie shows through its rectangle, but for the tile at (96, 48).
    void writeMovie() const {
        // The file name and the tile grid come from the current pack, so a picture must have been
        // drawn before this is called.
        const BackgroundPack& pack = gHd.currentPack;
        // A span of -64 to 384 has 28 columns by 15 rows, which is 420 tiles. At 16 cells a row
        // they need 27 rows, the last holding 4 cells. The lower half of the image stays zero.
        constexpr s32 WIDTH = CELLS_A_ROW * CELL, HEIGHT = 27 * CELL * 2;
        std::vector<u32> pixels(WIDTH * HEIGHT);
        for (s32 tile = 0; tile < static_cast<s32>(pack.tileCount); tile++) {
            const s32 x = pack.span.start + tile % pack.columns() * TILE_SIZE;
            const s32 y = tile / pack.columns() * TILE_SIZE;
            // Skipped tiles keep alpha 0. The rectangle covers 3 by 2 tiles, of which five are
            // skipped and the one at (96, 48) is filled.
            if (x >= PLACE.x && x < PLACE.x + PLACE.w && y >= PLACE.y && y < PLACE.y + PLACE.h &&
                (x != 96 || y != 48)) {
                continue;
            }
            for (s32 line = 0; line < CELL; line++) {
                // The tile at (96, 48) is number 3 * 28 + 10 = 94, so its cell is in row 5, column
                // 14.
                const s32 row = tile / CELLS_A_ROW * CELL + line;
                std::fill_n(pixels.begin() + row * WIDTH + tile % CELLS_A_ROW * CELL, CELL,
                            SHARP | 0xFF000000);
            }
        }
        char name[80];
        std::snprintf(name, sizeof name, "%016llx-%d-%d-%d-%d.movie.png",
                      static_cast<unsigned long long>(pack.key), PLACE.x, PLACE.y, PLACE.w, PLACE.h);
        const u8* const bytes = reinterpret_cast<const u8*>(pixels.data());
        mFolder.writePng(name, {bytes, bytes + pixels.size() * sizeof(u32)}, WIDTH, HEIGHT);
    }
    static u32 at(s32 x, s32 y) {
        // The wide picture is squeezed around its middle.
        const s32 column = (x - 160) * 3 / 4 + 160;
        const u32 width = PICTURE_WIDTH * SCALE, height = PICTURE_HEIGHT * SCALE;
        return readTexture(gGpu.scaled_vram_render, width, height)[y * SCALE * width + column * SCALE] &
               0xFFFFFF;
    }

    ImageFolder mFolder;
};

TEST_F(MovieTest, OnlyItsMovementComesFromTheMovie) {
    const auto present = [] { cyBackgroundPresentMovie(0, PLACE.x, PLACE.y, PLACE.w, PLACE.h); };
    const std::vector<u16> picture(PICTURE_WIDTH * PICTURE_HEIGHT, NATIVE);
    const RECT screen = {0, 0, PICTURE_WIDTH, PICTURE_HEIGHT};
    LoadImage(&screen, picture.data());
    cyBackgroundBeginFrame(0);
    cyBackgroundDraw(picture.data(), 0, 0, 0);
    ASSERT_GT(gHd.wideBackgroundTiles, 0u);

    LoadImage(&PLACE, std::vector<u16>(PLACE.w * PLACE.h, MOVIE).data());
    present();
    EXPECT_NE(at(200, 60), SHARP) << "there is no such file yet";
    // The second attempt must not start from what the first one left, as the file exists only from
    // here on.
    gHd.movie = {};
    writeMovie();
    present();
    EXPECT_EQ(at(200, 60), SHARP) << "around the movie";
    EXPECT_EQ(at(100, 60), SHARP) << "a still part of it";
    EXPECT_EQ(at(124, 60), 0xFFFFFFu) << "the movie";

    // 300 + 48 = 348 lies beyond the right edge at 320, so the earlier movie has to stay.
    cyBackgroundPresentMovie(0, 300, 48, 48, 32);
    EXPECT_EQ(gHd.movie.x, PLACE.x) << "not in the picture";
}

} // namespace
