// A room is drawn from a pack, in both widths, and without one as ever.
#include "port/hd/captured_run_fixture.h"
#include "port/hd/hd_internal.h"

#include "platform/sdl3_gpu/image_files_fixture.h"

#include <SDL3/SDL.h>
#include <algorithm>
#include <array>
#include <cstring>

using namespace host;

namespace {

constexpr s32 SCALE = 4, CELL = 68, BORDER = 2, CELLS_A_ROW = 16;
constexpr HdSpan SPAN = {-64, 384};
using Colour = std::array<u8, 4>;

/// The pack's picture: each pixel's colour tells its place, which counts from the native picture's corner.
Colour _detail(s32 x, s32 y) {
    return {static_cast<u8>(x * 5), static_cast<u8>(y * 3), static_cast<u8>(x / 64 * 32 + y / 64), 255};
}

struct Frame {
    s32 width = 0, height = 0;
    std::string pixels;

    Colour at(s32 x, s32 y) const {
        const char* const pixel = pixels.data() + (y * width + x) * 3;
        return {static_cast<u8>(pixel[0]), static_cast<u8>(pixel[1]), static_cast<u8>(pixel[2]), 255};
    }
};

class PackDrawingTest : public CapturedRunTest {
protected:
    // An earlier test may have made SDL read the environment already.
    PackDrawingTest() { SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen"); }
    ~PackDrawingTest() override { SDL_ResetHint(SDL_HINT_VIDEO_DRIVER); }

    /// Captures a frame of the room with these settings. `says` is what the error stream must hold.
    Frame capture(const std::string& name, const std::string& settings, const char* says) const {
        std::filesystem::create_directories(path("config"));
        write("config/settings.ini", settings);
        EXPECT_EXIT(play({{"CY2_CAPTURE_OUTPUT", path(name)},
                          {"CY2_CAPTURE_FRAME_COUNT", "200"},
                          {"CY2_DUMP_BACKGROUNDS", path("seen")},
                          {"VANTIC_HEADLESS", "gpu"}}),
                    testing::ExitedWithCode(0), says);
        const std::string file = read(name + "/frame.ppm");
        Frame frame;
        s32 header = 0;
        EXPECT_EQ(std::sscanf(file.c_str(), "P6 %d %d 255%n", &frame.width, &frame.height, &header), 2);
        frame.pixels = file.substr(header + 1);
        return frame;
    }
    std::string packSettings() const {
        return "scale=4\nhd_backgrounds=1\nhd_background_path=" + path("pack") + '\n';
    }

    /// Writes a pack for the picture that a run has seen.
    void writePack(const std::string& key) const {
        std::array<u16, PICTURE_WIDTH * PICTURE_HEIGHT> native;
        const std::string seen = read("seen/" + key + ".rgb555");
        ASSERT_EQ(seen.size(), sizeof native);
        std::memcpy(native.data(), seen.data(), sizeof native);

        constexpr s32 COLUMNS = (SPAN.end - SPAN.start) / TILE_SIZE, TILES = COLUMNS * TILE_ROWS;
        constexpr s32 HALF = (TILES + CELLS_A_ROW - 1) / CELLS_A_ROW * CELL, WIDTH = CELLS_A_ROW * CELL;
        std::vector<u8> atlas(WIDTH * HALF * 2 * 4);
        const auto put = [&atlas](s32 x, s32 y, const Colour& colour) {
            std::ranges::copy(colour, atlas.begin() + (y * WIDTH + x) * 4);
        };
        for (s32 tile = 0; tile < TILES; tile++) {
            const s32 left = SPAN.start + tile % COLUMNS * TILE_SIZE, top = tile / COLUMNS * TILE_SIZE;
            for (s32 i = 0; i < CELL * CELL; i++) {
                const s32 cellX = tile % CELLS_A_ROW * CELL + i % CELL,
                          cellY = tile / CELLS_A_ROW * CELL + i / CELL;
                const s32 x = left * SCALE + std::clamp(i % CELL - BORDER, 0, TILE_SIZE * SCALE - 1);
                const s32 y = top * SCALE + std::clamp(i / CELL - BORDER, 0, TILE_SIZE * SCALE - 1);
                put(cellX, cellY, _detail(x, y));
                if (left >= 0 && left < PICTURE_WIDTH) {
                    const u32 pixel = native[y / SCALE * PICTURE_WIDTH + x / SCALE];
                    const auto widen = [](u32 channel) { return static_cast<u8>((channel & 31) * 255 / 31); };
                    put(cellX, HALF + cellY, {widen(pixel), widen(pixel >> 5), widen(pixel >> 10), 255});
                }
            }
        }
        std::filesystem::create_directories(path("pack"));
        writePngFile(path("pack/" + key + ".png"), atlas, WIDTH, HALF * 2);
        std::string metadata = "CY2BG1" + std::string(42, '\0');
        const u64 number = std::stoull(key, nullptr, 16);
        const s32 fields[] = {PICTURE_WIDTH, PICTURE_HEIGHT, SPAN.start, SPAN.end, 1, SCALE, TILES};
        std::memcpy(metadata.data() + 8, &number, sizeof number);
        std::memcpy(metadata.data() + 16, fields, sizeof fields);
        write("pack/" + key + ".cy2bg", metadata);
    }
};

TEST_F(PackDrawingTest, ARoomIsSharpInBothWidths) {
    const Frame plain = capture("plain", "scale=4\n", "captured");
    ASSERT_EQ(plain.width, PICTURE_WIDTH * SCALE);
    const std::string key = find("plain/report.json", "\"key\":\"([0-9a-f]{16})\"");
    writePack(key);
    const std::string memory = read("plain/vram.bin");

    // The panel with the bars lies further down.
    constexpr s32 LINES = 700;
    const Frame sharp = capture("sharp", packSettings(), ("loaded " + key + " span -64..384").c_str());
    ASSERT_EQ(sharp.pixels.size(), plain.pixels.size());
    s32 wrong = 0;
    for (s32 y = 0; y < LINES; y++) {
        for (s32 x = 0; x < sharp.width; x++) {
            wrong += sharp.at(x, y) != _detail(x, y);
        }
    }
    EXPECT_EQ(wrong, 0);
    EXPECT_EQ(read("sharp/vram.bin"), memory) << "the game reads it back";

    const Frame wide = capture("wide", packSettings() + "widescreen=1\n", "loaded");
    ASSERT_EQ(wide.width, (PICTURE_HEIGHT * SCALE * 16 + 4) / 9);
    EXPECT_EQ(read("wide/vram.bin"), memory);
    const s32 left = (wide.width - PICTURE_WIDTH * SCALE) / 2;
    for (const s32 x : {5, left + 300, left + 900, wide.width - 6}) {
        // Squeezing takes neighbouring columns together; lines stay as they are.
        EXPECT_EQ(wide.at(x, 400)[1], _detail(0, 400)[1]) << x;
        EXPECT_NEAR(wide.at(x, 400)[2], _detail(x - left, 400)[2], 1) << x;
    }
}

} // namespace
