// A room's task asks for water, a reflection and a movie's surroundings, and a captured frame shows them.
#include "port/hd/captured_run_fixture.h"
#include "port/hd/hd_internal.h"

#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "platform/sdl3_gpu/image_files_fixture.h"
#include "vantic/libgpu.h"

#include <algorithm>
#include <utility>

using namespace host;

namespace {

// Plays a room whose task is wrapped, so that a second task queues the three effects, and then
// checks single pixels of a captured frame. The atlas made here colours each tile by its row, so a
// pixel's colour tells which line an effect has sampled. _effectsTask waits for a wide picture,
// prepares the atlases under the room's real key, and only then gives the picture the key of one
// with water.
constexpr u64 WATER = 0x152c38c815e721cd;
constexpr s32 SCALE = 4, CELL = 68, CELLS_A_ROW = 16;
constexpr s32 WATER_LINE = 47, REFLECTION_LINE = 96, MOVIE_X = 112, MOVIE_Y = 16;
constexpr u8 GREEN = 200;

/// A picture for the native one's place: each row of tiles has its own red, that of the reflection is white.
std::vector<u8> _atlas() {
    const BackgroundPack& pack = gHd.currentPack;
    const s32 half = static_cast<s32>(pack.tileCount + CELLS_A_ROW - 1) / CELLS_A_ROW * CELL;
    std::vector<u8> pixels(CELLS_A_ROW * CELL * half * 2 * 4);
    for (s32 y = 0; y < half; y++) {
        for (s32 x = 0; x < CELLS_A_ROW * CELL; x++) {
            // The atlas has 16 cells a row, the picture columns() tiles. With 28 columns, say,
            // cell 10 of the atlas's second row is tile 26 and still belongs to the picture's row
            // 0.
            const s32 row = (y / CELL * CELLS_A_ROW + x / CELL) / pack.columns();
            const bool isWhite = row == REFLECTION_LINE / TILE_SIZE;
            u8* const pixel = &pixels[(y * CELLS_A_ROW * CELL + x) * 4];
            pixel[0] = isWhite ? 255 : static_cast<u8>(row * 16);
            pixel[1] = isWhite ? 255 : GREEN;
            pixel[2] = isWhite ? 255 : 0;
            pixel[3] = 255;
        }
    }
    return pixels;
}

/// The atlas for the water, and a movie's for the picture that the room has now.
void _prepare() {
    const std::vector<u8> atlas = _atlas();
    const u32 width = CELLS_A_ROW * CELL, height = static_cast<u32>(atlas.size() / 4 / width);
    ASSERT_EQ(Vantic_GpuStoreSpriteAtlas(WATER, atlas.data(), width, height), 1);
    char name[64];
    // The name holds the picture's key and the movie's place and size, so this has to run while
    // the room's own key is set.
    std::snprintf(name, sizeof name, "/%016llx-%d-%d-32-16.movie.png",
                  static_cast<unsigned long long>(gHd.currentPack.key), MOVIE_X, MOVIE_Y);
    writePngFile(gHd.packRoot + name, atlas, width, height);
}

/// Adds the picture's white to what lies beneath; its texels are black, which adds nothing.
void _queueReflection(s32 buffer) {
    constexpr s32 ADD = 1, X = 960, Y = 256;
    const RECT rect = {X, Y, TILE_SIZE, TILE_SIZE};
    // Bit 15 makes the black texels take part in blending; a texel of 0 wouldn't be drawn at all.
    const std::vector<u16> black(TILE_SIZE * TILE_SIZE, 0x8000);
    LoadImage(&rect, black.data());
    POLY_FT4 quad = {};
    SetPolyFT4(&quad);
    SetSemiTrans(&quad, 1);
    quad.r0 = quad.g0 = quad.b0 = 0x80;
    quad.tpage = GetTPage(TEXELS_15_BIT, ADD, X, Y);
    // Lines count from the middle of the screen, so 96 becomes -24. The left corners stay at 0,
    // which is the picture's column 160.
    quad.y0 = quad.y1 = REFLECTION_LINE - 120;
    quad.y2 = quad.y3 = REFLECTION_LINE - 120 + TILE_SIZE;
    quad.x1 = quad.x3 = TILE_SIZE;
    EXPECT_EQ(cyBackgroundQueueReflection(otEntry(0), buffer, &quad), 1);
}

void _effectsTask(Task*) {
    if (gHd.wideBackgroundTiles == 0) {
        return;
    }
    static u64 preparedFor;
    // std::exchange returns the key of the last call, so the atlases are made when the picture
    // changes and not in every frame.
    if (std::exchange(preparedFor, gHd.currentPack.key) != gHd.currentPack.key) {
        _prepare();
    }
    const s32 buffer = gDisplayState.drawBuffer;
    cyBackgroundQueueMovieTiles(otEntry(0), buffer, MOVIE_X, MOVIE_Y, 32, 16);
    // Our disc has no picture with water: the room's takes the name of one.
    const u64 key = std::exchange(gHd.currentPack.key, WATER);
    EXPECT_EQ(cyBackgroundQueueSurfaceWater(otEntry(0), buffer, WATER_LINE, WATER_LINE + 25, -160, 160), 1);
    _queueReflection(buffer);
    // The reflection has to be queued before this, as it samples the water's atlas as well.
    gHd.currentPack.key = key;
}

TaskDesc _gEffects[] = {taskRow(TASK_PRIORITY_EFFECT, _effectsTask), TASK_ROW_END};

void _roomTask(Task* task) {
    taskSpawnFromTable(_gEffects, 0, 0, 0);
    // The task replaces itself, so the effects are spawned once. The call below gives the room's
    // task its turn in this frame already.
    task->callback = meridaneFountainRoomTask;
    meridaneFountainRoomTask(task);
}

TEST_F(CapturedRunTest, ARoomsEffectsShowTheSharpPicture) {
    std::filesystem::create_directories(path("config"));
    std::filesystem::create_directories(path("pack"));
    write("config/settings.ini",
          "scale=4\nwidescreen=1\nhd_backgrounds=1\nhd_background_path=" + path("pack") + '\n');
    const auto playWithEffects = [this] {
        beginCourtWith(_roomTask);
        play({{"CY2_CAPTURE_OUTPUT", path("frame")},
              {"CY2_CAPTURE_FRAME_COUNT", "500"},
              {"VANTIC_HEADLESS", "gpu"}});
    };
    EXPECT_EXIT(playWithEffects(), testing::ExitedWithCode(0), "captured");

    const std::string file = read("frame/frame.ppm");
    s32 width = 0, header = 0;
    ASSERT_EQ(std::sscanf(file.c_str(), "P6 %d 960 255%n", &width, &header), 1);
    using Colour = std::vector<u8>;
    const auto at = [&](s32 x, s32 y) {
        const char* const pixel = file.data() + header + 1 + (y * width + x) * 3;
        return Colour(pixel, pixel + 3);
    };
    const s32 left = (width - PICTURE_WIDTH * SCALE) / 2;
    // The line below is the first of the next tiles.
    const Colour water = {(WATER_LINE + 1) / TILE_SIZE * 16, GREEN, 0};
    for (const s32 x : {3, left + 100, width - 4}) {
        EXPECT_EQ(at(x, WATER_LINE * SCALE), water) << x;
        EXPECT_EQ(at(x, WATER_LINE * SCALE + 3), water) << x;
        EXPECT_NE(at(x, WATER_LINE * SCALE - 1), water) << x;
        EXPECT_NE(at(x, WATER_LINE * SCALE + 4), water) << x;
    }
    const s32 middle = width / 2 + TILE_SIZE * SCALE / 2;
    EXPECT_EQ(at(middle, REFLECTION_LINE * SCALE), Colour(3, 255));
    EXPECT_NE(at(middle, REFLECTION_LINE * SCALE - 1), Colour(3, 255));
    const Colour movie = {MOVIE_Y / TILE_SIZE * 16, GREEN, 0};
    // Native pixel (142, 31) is in the last line of the movie's tiles. They end before column 144,
    // so column 146 is past them.
    EXPECT_EQ(at(left + (MOVIE_X + 30) * SCALE, (MOVIE_Y + 15) * SCALE), movie);
    EXPECT_NE(at(left + (MOVIE_X + 34) * SCALE, (MOVIE_Y + 15) * SCALE), movie);
}

} // namespace
