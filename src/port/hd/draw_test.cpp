// A room is drawn from a pack, in both widths, and without one as ever.
#include "port/hd/captured_run_fixture.h"
#include "port/hd/hd_internal.h"

#include "discmake/games/continued_game_fixture.h"
#include "platform/backend.h"
#include "platform/sdl3_gpu/image_files_fixture.h"

#include <SDL3/SDL.h>
#include <algorithm>
#include <array>
#include <cstring>
#include <unistd.h>

using namespace host;

namespace {

// Runs the game in other processes and measures in captured frames how much of the picture comes
// from a pack that the test has made itself. A run without a pack dumps the native pictures;
// writePack turns such a dump into an atlas whose colours follow from their place, and later runs
// load it. As _detail gives a pixel's expected colour, no stored image is needed. A run has to
// leave its dump in "seen" before a pack can be written.
constexpr s32 SCALE = 4, CELL = 68, BORDER = 2, CELLS_A_ROW = 16;
constexpr HdSpan SPAN = {-64, 384};
using Colour = std::array<u8, 4>;

/// The pack's picture: each pixel's colour tells its place, which counts from the native picture's corner.
/// Half the resolution shows the same colours.
Colour _detail(s32 x, s32 y) {
    // The casts let the values wrap: (721, 400) gives 360 * 5 = 1800, hence 8, then 600, hence 88,
    // and 11 * 32 + 6 = 358, hence 102. The left margin's negative columns wrap likewise.
    return {static_cast<u8>(x / 2 * 5), static_cast<u8>(y / 2 * 3), static_cast<u8>(x / 64 * 32 + y / 64),
            255};
}

struct Frame {
    s32 width = 0, height = 0;
    std::string pixels;

    /// How much of the picture is the pack's, in per cent, down to this line and but for the columns in which
    /// somebody stands.
    s32 sharpPart(s32 lines, s32 left = 0, s32 right = 0) const {
        // A frame at half the pack's scale is 640 wide and is compared with every second pixel.
        // The width has to divide 1280, so widescreen frames can't be measured here.
        const s32 step = PICTURE_WIDTH * SCALE / width;
        s32 count = 0;
        for (s32 y = 0; y < lines; y++) {
            for (s32 x = 0; x < width; x++) {
                count += (x < left || x >= right) && at(x, y) == _detail(x * step, y * step);
            }
        }
        // The skipped columns leave the total too: without 720 to 814, a line of 1280 counts 1185.
        return 100 * count / ((width - right + left) * lines);
    }
    Colour at(s32 x, s32 y) const {
        const char* const pixel = pixels.data() + (y * width + x) * 3;
        return {static_cast<u8>(pixel[0]), static_cast<u8>(pixel[1]), static_cast<u8>(pixel[2]), 255};
    }
};

class ScopedEnvironment {
public:
    ScopedEnvironment(const char* name, const std::string& value) : mName(name) {
        // The old value is copied before setenv can invalidate the pointer to it. mHadValue tells
        // an unset variable from an empty one.
        const char* const before = getenv(name);
        mHadValue = before != nullptr;
        mBefore = before ? before : "";
        setenv(name, value.c_str(), 1);
    }
    ~ScopedEnvironment() { mHadValue ? setenv(mName, mBefore.c_str(), 1) : unsetenv(mName); }
    ScopedEnvironment(const ScopedEnvironment&) = delete;
    ScopedEnvironment& operator=(const ScopedEnvironment&) = delete;

private:
    const char* mName;
    std::string mBefore;
    bool mHadValue;
};

class PackDrawingTest : public CapturedRunTest {
protected:
    // The program begins with what this process has: neither a back end nor an environment that was read
    // before.
    PackDrawingTest() {
        QuitPlatform();
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen");
    }
    ~PackDrawingTest() override {
        // The hint goes first, or the platform would start again with the offscreen driver.
        SDL_ResetHint(SDL_HINT_VIDEO_DRIVER);
        EXPECT_TRUE(InitPlatform());
    }

    /// Captures a frame of the room with these settings. `says` is what the error stream must hold.
    Frame capture(const std::string& name, const std::string& settings, const char* says) const {
        std::filesystem::create_directories(path("config"));
        write("config/settings.ini", settings);
        // The game runs and exits in a child process, so its frame comes back as a file. `says` is
        // a regular expression: the dots in "-64..384" match any character.
        EXPECT_EXIT(play({{"CY2_CAPTURE_OUTPUT", path(name)},
                          {"CY2_CAPTURE_FRAME_COUNT", "200"},
                          {"CY2_DUMP_BACKGROUNDS", path("seen")},
                          {"VANTIC_HEADLESS", "gpu"}}),
                    testing::ExitedWithCode(0), says);
        return frame(name);
    }
    Frame frame(const std::string& name) const {
        const std::string file = read(name + "/frame.ppm");
        Frame frame;
        s32 header = 0;
        EXPECT_EQ(std::sscanf(file.c_str(), "P6 %d %d 255%n", &frame.width, &frame.height, &header), 2);
        // %n has stored where the header ends; one byte of white space follows it. The limit keeps
        // substr from throwing when the file is empty.
        frame.pixels = file.substr(std::min<size_t>(header + 1, file.size()));
        return frame;
    }
    std::string packSettings(s32 scale) const {
        return "scale=" + std::to_string(scale) + "\nhd_backgrounds=1\nhd_background_path=" + path("pack") +
               '\n';
    }

    /// Writes a pack for the picture that a run has seen.
    void writePack(const std::string& key) const {
        std::array<u16, PICTURE_WIDTH * PICTURE_HEIGHT> native;
        const std::string seen = read("seen/" + key + ".rgb555");
        ASSERT_EQ(seen.size(), sizeof native);
        std::memcpy(native.data(), seen.data(), sizeof native);

        constexpr s32 COLUMNS = (SPAN.end - SPAN.start) / TILE_SIZE, TILES = COLUMNS * TILE_ROWS;
        // 420 tiles at 16 a row take 27 rows of cells, so a half is 1836 lines high. The upper
        // half holds the sharp picture, the lower one the native picture that it replaces.
        constexpr s32 HALF = (TILES + CELLS_A_ROW - 1) / CELLS_A_ROW * CELL, WIDTH = CELLS_A_ROW * CELL;
        std::vector<u8> atlas(WIDTH * HALF * 2 * 4);
        const auto put = [&atlas](s32 x, s32 y, const Colour& colour) {
            std::ranges::copy(colour, atlas.begin() + (y * WIDTH + x) * 4);
        };
        for (s32 tile = 0; tile < TILES; tile++) {
            // Tile 29, say, has its corner at (-48, 16) in the picture of 28 columns, but its cell
            // is the fourteenth in the atlas's second row.
            const s32 left = SPAN.start + tile % COLUMNS * TILE_SIZE, top = tile / COLUMNS * TILE_SIZE;
            for (s32 i = 0; i < CELL * CELL; i++) {
                const s32 cellX = tile % CELLS_A_ROW * CELL + i % CELL,
                          cellY = tile / CELLS_A_ROW * CELL + i / CELL;
                // Clamping repeats the tile's outermost pixels in the border: cell columns 0 to 2
                // show column 0, 65 to 67 show column 63. Next to a tile thus lies its own colour,
                // not a neighbour's.
                const s32 x = left * SCALE + std::clamp(i % CELL - BORDER, 0, TILE_SIZE * SCALE - 1);
                const s32 y = top * SCALE + std::clamp(i / CELL - BORDER, 0, TILE_SIZE * SCALE - 1);
                put(cellX, cellY, _detail(x, y));
                if (left >= 0 && left < PICTURE_WIDTH) {
                    const u32 pixel = native[y / SCALE * PICTURE_WIDTH + x / SCALE];
                    // Spreads five bits over eight: 31 becomes 255, 16 becomes 131. The mask drops
                    // the channels above.
                    const auto widen = [](u32 channel) { return static_cast<u8>((channel & 31) * 255 / 31); };
                    put(cellX, HALF + cellY, {widen(pixel), widen(pixel >> 5), widen(pixel >> 10), 255});
                }
            }
        }
        std::filesystem::create_directories(path("pack"));
        writePngFile(path("pack/" + key + ".png"), atlas, WIDTH, HALF * 2);
        // 48 bytes in all: the key lies at 8, the seven numbers from 16 to 43, and the rest stays
        // zero.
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
    const Frame sharp = capture("sharp", packSettings(SCALE), ("loaded " + key + " span -64..384").c_str());
    ASSERT_EQ(sharp.pixels.size(), plain.pixels.size());
    constexpr s32 HER_LEFT = 720, HER_RIGHT = 815;
    EXPECT_GE(sharp.sharpPart(LINES, HER_LEFT, HER_RIGHT), 99) << "but for covers, which this pack lacks";
    EXPECT_EQ(read("sharp/vram.bin"), memory) << "the game reads it back";

    const Frame wide = capture("wide", packSettings(SCALE) + "widescreen=1\n", "loaded");
    ASSERT_EQ(wide.width, (PICTURE_HEIGHT * SCALE * 16 + 4) / 9);
    EXPECT_EQ(read("wide/vram.bin"), memory);
    const s32 left = (wide.width - PICTURE_WIDTH * SCALE) / 2;
    // Two of these columns lie in the margins, two in the native picture. Red isn't compared, as
    // it changes with every other column and squeezing mixes those.
    for (const s32 x : {5, left + 300, left + 900, wide.width - 6}) {
        // Squeezing takes neighbouring columns together; lines stay as they are.
        EXPECT_EQ(wide.at(x, 400)[1], _detail(0, 400)[1]) << x;
        EXPECT_NEAR(wide.at(x, 400)[2], _detail(x - left, 400)[2], 1) << x;
    }

    // References that show another picture, if only by one channel of one pixel
    std::string seen = read("seen/" + key + ".rgb555");
    // Byte 9001 is the upper half of pixel 4500, and its bit 2 is the lowest bit of blue.
    seen[9001] ^= 4;
    write("seen/" + key + ".rgb555", seen);
    writePack(key);
    const Frame spoiled = capture("spoiled", packSettings(SCALE), ("unavailable atlas for " + key).c_str());
    EXPECT_TRUE(spoiled.pixels == plain.pixels);
}

/// Opens and closes the menu, and goes along the hallway and through its door.
void _walk(const GameProcess& game) {
    const struct {
        const char* buttons;
        s32 blanks;
    } steps[] = {{"", 10},      {"start", 6},     {"", 60},    {"start", 6}, {"", 60},
                 {"right", 23}, {"up,cross", 30}, {"up", 330}, {"cross", 6}, {"", 200}};
    for (const auto& step : steps) {
        game.hold(step.buttons, step.blanks);
    }
}

TEST_F(PackDrawingTest, ItStaysSharpThroughAMenuAndADoor) {
    {
        const ScopedEnvironment dump("CY2_DUMP_BACKGROUNDS", path("seen"));
        std::filesystem::create_directories(path("first"));
        // The temporary game lives until _walk returns and is gone before packs are made from its
        // dumps.
        _walk(ContinuedGame("M93R", path("first")));
    }
    for (const auto& file : std::filesystem::directory_iterator(path("seen"))) {
        if (file.path().extension() == ".rgb555") {
            writePack(file.path().stem());
        }
    }
    // These have to be set before the game starts. Declared ahead of it, they are restored after
    // it is destroyed.
    const ScopedEnvironment gpu("VANTIC_HEADLESS", "gpu"), output("CY2_CAPTURE_OUTPUT", path("behind")),
        number("CY2_CAPTURE_FRAME_COUNT", "1600");
    std::filesystem::create_directories(path("second"));
    write("second/settings.ini", packSettings(2));
    const ContinuedGame game("M93R", path("second"));
    _walk(game);
    game.release(1000);
    constexpr s32 TRIES = 3000;
    // Waits 30 seconds at most. A report that is still being written lacks the closing brace and
    // line break, so it doesn't end the wait.
    for (s32 tries = 0; tries < TRIES && !read("behind/report.json").ends_with("}\n"); tries++) {
        usleep(10'000);
    }
    // Tells that the walk has led to the expected place; otherwise the sharpness below could be
    // that of another room.
    EXPECT_EQ(find("behind/report.json", "\"location\":\\[([0-9]+,[0-9]+)"), "1,8");
    EXPECT_GT(frame("behind").sharpPart(PICTURE_HEIGHT * 2), 80) << "but for her and the panel";
}

} // namespace
