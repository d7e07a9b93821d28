/*
 * Checks the picture drawn between two frames by reading its pixels back from the GPU. A test
 * begins a frame, draws a primitive, begins another and draws it elsewhere, then looks where the
 * white columns lie. The two packets of a primitive must be registered as a pair beforehand, since
 * the match goes by their addresses. Settings live in the global gGpu and outlast a test, so the
 * fixture or the test itself has to put them back.
 */
#include "vantic/interpolation.h"

#include "gpu_fixture.h"
#include "vantic/libgpu/draw_ops.h"
#include "vantic/libgpu/queue.h"
#include "vantic/video.h"

namespace {

constexpr s32 SCREEN_WIDTH = 320, SCREEN_HEIGHT = 240;
constexpr u32 WHITE = 0xFFFFFF;

// The tests use these pointers as names for packets and never read through them; the words
// themselves lie elsewhere.
const void* _address(u64 number) {
    return reinterpret_cast<const void*>(number);
}

/// A primitive that the game builds in two buffers by turns.
struct MovingTile {
    // There is room for nine words a packet, and draw copies without checking, so a longer list
    // would overrun it.
    u64 packets[2][9];
    s32 length;
    u32 frame = 0;

    void draw(std::initializer_list<u64> words) {
        // The first draw fills packets[0], the second packets[1], the third packets[0] again.
        // Drawing once a frame thus makes neighbouring frames use the two registered addresses.
        u64* const packet = packets[frame++ % 2];
        length = static_cast<s32>(words.size());
        std::copy(words.begin(), words.end(), packet);
        EXPECT_EQ(Draw_PushPrim(packet, length), length);
        Draw_FlushBuffer();
    }
    void drawTile(s32 x, s32 y) { draw({0x60FFFFFF, place(x, y), place(20, 20)}); }
    // Puts y in the upper half and x in the lower: place(40, 30) is 30 * 65536 + 40 = 1966120. A
    // negative x would spill into y.
    static u64 place(s32 x, s32 y) { return static_cast<u32>(y << 16 | x); }
};

class InterpolationTest : public GpuTest {
protected:
    void SetUp() override {
        GpuTest::SetUp();
        if (!hasGpu()) {
            return;
        }
        gGpu.display_size[0] = SCREEN_WIDTH;
        Draw_SetAreaStart(0, 0);
        Draw_SetAreaEnd(SCREEN_WIDTH - 1, SCREEN_HEIGHT - 1);
        Draw_SetOffset(0, 0);
        Vantic_GpuSetFrameInterpolation(1);
        Vantic_GpuRegisterInterpolationPair(mTile.packets[0], mTile.packets[1]);
        // Leaves a frame open, so a test may draw at once without beginning one.
        beginFrame();
    }
    void TearDown() override {
        // The registered addresses point into mTile, which dies with the fixture.
        Vantic_GpuClearInterpolationPackets();
        Vantic_GpuSetFrameInterpolation(0);
        Vantic_VideoSetInternalResolution(1);
        gGpu.display_size[0] = 256;
        GpuTest::TearDown();
    }

    static void beginFrame() {
        const RECT screen = {0, 0, SCREEN_WIDTH, SCREEN_HEIGHT};
        Draw_ClearImage(&screen, 0, 0, 0);
        Vantic_GpuBeginInterpolationFrame();
    }
    /// The white columns of a line in the picture between the frames.
    static std::pair<s32, s32> whiteColumns(s32 y) {
        const u32 scale = gGpu.internal_res, width = SCREEN_WIDTH * scale;
        const std::vector<u32> picture = readTexture(gGpu.interpolated_vram, width, SCREEN_HEIGHT * scale);
        std::pair<s32, s32> columns = {-1, -1};
        for (u32 x = 0; x < width; x++) {
            if ((picture[y * scale * width + x] & WHITE) == WHITE) {
                // The first column is set once and the last moves on with each white pixel, so a
                // gap between them goes unnoticed.
                columns = {columns.first < 0 ? static_cast<s32>(x) : columns.first, static_cast<s32>(x)};
            }
        }
        return columns;
    }

    MovingTile mTile;
};

TEST_F(InterpolationTest, WhatMovedALittleIsDrawnHalfway) {
    const struct {
        const char* what;
        s32 from, to, drawn;
    } rows[] = {
        {"a step", 40, 50, 45}, {"the longest", 40, 72, 56}, {"a jump", 40, 73, 73}, {"none", 40, 40, 40}};
    for (const s32 scale : {1, 2}) {
        ASSERT_EQ(Vantic_VideoSetInternalResolution(scale), 0);
        for (const auto& row : rows) {
            beginFrame();
            mTile.drawTile(row.from, 30);
            beginFrame();
            mTile.drawTile(row.to, 30);
            // For the step at scale 2 this expects columns 90 to 129, from 45 * 2 to 65 * 2 - 1.
            EXPECT_EQ(whiteColumns(40), std::pair(row.drawn * scale, (row.drawn + 20) * scale - 1))
                << row.what << " at " << scale;
            Vantic_GpuResetInterpolation();
        }
    }
}

/// As the picture is shown then: a wide room scrolls with her.
TEST_F(InterpolationTest, WidescreenIsNarrowedAroundTheMeanOfBothMiddles) {
    gGpu.disp_on = true;
    ASSERT_EQ(Vantic_VideoSetWidescreen(1), 0);
    Vantic_VideoSetWidescreenPicture(0, -96, 416);
    Vantic_VideoSetWidescreenPicture(272, 0, 512); // 53 columns aside
    // The tile rests, so the narrowing alone shifts it: its edges 40 and 60 go to 80 - 30 = 50 and
    // 80 - 15 = 65, which makes 64 the last white column.
    for (s32 frame = 0; frame < 2; frame++) {
        beginFrame();
        mTile.drawTile(40, 30);
    }
    EXPECT_EQ(whiteColumns(40), std::pair(50, 64)) << "3/4 of the way from column 80";
    // TearDown doesn't reset widescreen or disp_on, so later tests depend on these two lines.
    Vantic_VideoSetWidescreen(0);
    gGpu.disp_on = false;
}

// Compares whole pictures, so a slanted edge that differs by one pixel from the frame's own fails
// the test.
TEST_F(InterpolationTest, APolygonAtRestLooksAsInItsFrames) {
    const auto draw = [this] {
        mTile.draw({0x28FFFFFF, MovingTile::place(11, 13), MovingTile::place(95, 20),
                    MovingTile::place(30, 120), MovingTile::place(130, 101)});
    };
    for (const s32 scale : {1, 3}) {
        ASSERT_EQ(Vantic_VideoSetInternalResolution(scale), 0);
        for (s32 frame = 0; frame < 2; frame++) {
            beginFrame();
            draw();
        }
        const u32 width = SCREEN_WIDTH * scale, height = SCREEN_HEIGHT * scale;
        SDL_GPUTexture* const frames = scale > 1 ? gGpu.scaled_vram_render : gGpu.vram_render;
        EXPECT_EQ(readTexture(gGpu.interpolated_vram, width, height), readTexture(frames, width, height));
        // A matched primitive at rest still makes a picture to present, unlike a frame in which
        // nothing was drawn.
        EXPECT_TRUE(Vantic_GpuPrepareInterpolatedPresent(0));
    }
}

TEST_F(InterpolationTest, TheBackgroundMovesWithTheCamera) {
    Vantic_GpuRegisterInterpolationBackgroundPair(mTile.packets[0], mTile.packets[1]);
    // The tile moves 160 columns, so its place comes from the camera: a step of 32 puts it half of
    // that, 16, to the right of 200. At 33 the camera counts as cut and the tile stays at 200.
    const auto drawAfterStep = [this](s32 step) {
        beginFrame();
        Vantic_GpuSetInterpolationCamera(100, 7);
        mTile.drawTile(40, 30);
        beginFrame();
        Vantic_GpuSetInterpolationCamera(100 + step, 7);
        mTile.drawTile(200, 30); // too far for the tile itself
        return whiteColumns(40).first;
    };
    EXPECT_EQ(drawAfterStep(32), 216);
    EXPECT_EQ(drawAfterStep(33), 200) << "a cut";
}

TEST_F(InterpolationTest, AnotherTextureIsAnotherThing) {
    const auto draw = [this](s32 x, u64 page) {
        // The tile's three words don't name a texture page, so the mode has to be set before it is
        // drawn.
        Draw_SetTexpageMode(static_cast<u16>(page));
        mTile.drawTile(x, 30);
    };
    beginFrame();
    draw(40, 0x105);
    beginFrame();
    draw(50, 0x106);
    EXPECT_EQ(whiteColumns(40).first, 50);
    // With the page now the same in both frames, the tile is matched again and lands between 50
    // and 60.
    beginFrame();
    draw(60, 0x106);
    EXPECT_EQ(whiteColumns(40).first, 55);
}

TEST_F(InterpolationTest, TheSecondPresentShowsThePictureBetween) {
    const auto present = [](s32 line) {
        std::vector<bool> isBetween;
        Vantic_GpuPrepareInterpolatedPresent(line);
        for (s32 i = 0; i < 3; i++) {
            isBetween.push_back(BeginInBetweenPresent());
        }
        return isBetween;
    };
    const u64 count = Vantic_GpuGetInterpolatedPresentCount();
    EXPECT_EQ(present(0), std::vector<bool>(3)) << "nothing moved";
    mTile.drawTile(40, 30);
    beginFrame();
    mTile.drawTile(50, 30);
    EXPECT_EQ(present(272), (std::vector{false, true, false}));
    EXPECT_EQ(gGpu.interp_next_y, 272);
    EXPECT_EQ(present(273), std::vector<bool>(3)) << "below video memory";
    EXPECT_EQ(Vantic_GpuGetInterpolatedPresentCount(), count + 1);
}

TEST_F(InterpolationTest, PairsAreFoundByTheirPacketsAddresses) {
    u64 entries[2][3] = {{0x60FFFFFF, MovingTile::place(40, 30), MovingTile::place(20, 20)},
                         {0x60FFFFFF, MovingTile::place(50, 30), MovingTile::place(20, 20)}};
    const auto isMatched = [&](u64 first, u64 second) {
        // Forgets the drawn frames but not the registered pairs, which are made before this call
        // and still have to match.
        Vantic_GpuResetInterpolation();
        for (s32 i = 0; i < 2; i++) {
            beginFrame();
            // Ties the words to the address under which they should be looked up, so it must come
            // before they are pushed.
            Vantic_GpuCopyInterpolationPacket(_address(i ? second : first), entries[i]);
            Draw_PushPrim(entries[i], 3);
            Draw_FlushBuffer();
        }
        Vantic_GpuPrepareInterpolatedPresent(0);
        return !BeginInBetweenPresent() && BeginInBetweenPresent();
    };
    constexpr u64 FIRST = 0x1000, SECOND = 0x2000;
    Vantic_GpuRegisterInterpolationPair(nullptr, _address(SECOND));
    EXPECT_FALSE(isMatched(SECOND, SECOND));
    Vantic_GpuRegisterInterpolationPair(_address(FIRST), _address(SECOND));
    EXPECT_TRUE(isMatched(FIRST, SECOND));
    EXPECT_FALSE(isMatched(FIRST, 0x3000)) << "an unknown packet";

    // Registering the same pair again takes a new record each time. With the one for FIRST and
    // SECOND these fill all 16384, and the next registration takes over the oldest.
    for (u32 i = 0; i < 16384 - 1; i++) {
        Vantic_GpuRegisterInterpolationPair(_address(0x5000), _address(0x6000));
    }
    EXPECT_TRUE(isMatched(FIRST, SECOND));
    Vantic_GpuRegisterInterpolationPair(_address(0x5000), _address(0x6000));
    EXPECT_FALSE(isMatched(FIRST, SECOND)) << "its record went to another";
    Vantic_GpuEnsureInterpolationPair(_address(FIRST), _address(SECOND));
    EXPECT_TRUE(isMatched(FIRST, SECOND));

    // Addresses so far apart share their places in the table, of which there are four.
    constexpr u64 APART = 1ull << 46;
    const auto nth = [](u64 i) { return 0x9000 + i * APART; };
    Vantic_GpuClearInterpolationPackets();
    Vantic_GpuRegisterInterpolationPair(_address(nth(0)), _address(nth(1)));
    Vantic_GpuRegisterInterpolationPair(_address(nth(2)), _address(nth(3)));
    EXPECT_TRUE(isMatched(nth(0), nth(1)));
    // The first four addresses fill the shared places, so the fifth pushes out nth(0) and breaks
    // its pair, while nth(2) and nth(3) stay.
    Vantic_GpuRegisterInterpolationPair(_address(nth(4)), _address(0x7000));
    EXPECT_FALSE(isMatched(nth(0), nth(1)));
    EXPECT_TRUE(isMatched(nth(2), nth(3)));
    EXPECT_TRUE(isMatched(nth(4), 0x7000));

    Vantic_GpuSetFrameInterpolation(0);
    EXPECT_EQ(gGpu.interpolated_vram, nullptr);
    EXPECT_FALSE(Vantic_GpuPrepareInterpolatedPresent(0));
}

} // namespace
