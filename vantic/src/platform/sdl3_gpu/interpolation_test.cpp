#include "vantic/interpolation.h"

#include "gpu_fixture.h"
#include "vantic/libgpu/draw_ops.h"
#include "vantic/libgpu/queue.h"
#include "vantic/video.h"

namespace {

constexpr s32 SCREEN_WIDTH = 320, SCREEN_HEIGHT = 240;

const void* _address(u64 number) {
    return reinterpret_cast<const void*>(number);
}

/// A primitive that the game builds in two buffers by turns.
struct MovingTile {
    u64 packets[2][9];
    s32 length;
    u32 frame = 0;

    void draw(std::initializer_list<u64> words) {
        u64* const packet = packets[frame++ % 2];
        length = static_cast<s32>(words.size());
        std::copy(words.begin(), words.end(), packet);
        EXPECT_EQ(Draw_PushPrim(packet, length), length);
        Draw_FlushBuffer();
    }
    void drawTile(s32 x, s32 y) { draw({0x60FFFFFF, place(x, y), place(20, 20)}); }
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
        beginFrame();
    }
    void TearDown() override {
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

    MovingTile mTile;
};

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
        Vantic_GpuResetInterpolation();
        for (s32 i = 0; i < 2; i++) {
            beginFrame();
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
    Vantic_GpuRegisterInterpolationPair(_address(nth(4)), _address(0x7000));
    EXPECT_FALSE(isMatched(nth(0), nth(1)));
    EXPECT_TRUE(isMatched(nth(2), nth(3)));
    EXPECT_TRUE(isMatched(nth(4), 0x7000));

    Vantic_GpuSetFrameInterpolation(0);
    EXPECT_EQ(gGpu.interpolated_vram, nullptr);
    EXPECT_FALSE(Vantic_GpuPrepareInterpolatedPresent(0));
}

} // namespace
