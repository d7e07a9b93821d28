// How long the software rasterizer takes for a crowded frame of small textured triangles.
#include "bench/stopwatch.h"
#include "vantic/libgpu/draw_ops.h"

#include <cstdio>
#include <vector>

namespace {

constexpr s32 TRIANGLES = 4000;
constexpr s32 SIZE = 16;
// 20 by 15 cells make 300, so 4000 triangles go over each cell 13 or 14 times.
constexpr s32 COLUMNS = 320 / SIZE, ROWS = 240 / SIZE;
constexpr s32 RUNS = 300;

constexpr u32 TEXTURE_X = 640, TEXTURE_Y = 256, PALETTE_Y = 500;
// The page's row goes to bit 4 and its column, in steps of 64, below it: 1 << 4 | 10 is 0x1A.
constexpr u32 PAGE = TEXTURE_Y / 256 << 4 | TEXTURE_X / 64;
constexpr u32 DITHERING = 1 << 9;
constexpr u32 NEUTRAL = 0x808080, TINTED = 0x70A060;

// Packs a corner as the GPU takes it: (16, 32) becomes 0x00200010. A negative x would spill into
// the half of y.
constexpr u64 _xy(s32 x, s32 y) {
    return static_cast<u32>(y) << 16 | static_cast<u32>(x);
}

/// A texture page and palettes, in which some texels are transparent.
void _fillMemory() {
    u32 random = 1;
    std::vector<u16> noise(256 * 256);
    for (u16& pixel : noise) {
        random = random * 1103515245 + 12345;
        pixel = static_cast<u16>(random >> 16);
    }
    const RECT texture = {TEXTURE_X, TEXTURE_Y, 256, 256};
    Software_LoadImage(&texture, noise.data());
    // Colour 0 is the transparent one, so texels with index 0 leave holes. It is set after the
    // texture was loaded and changes only the palette.
    noise[0] = 0;
    const RECT palette = {0, PALETTE_Y, 256, 1};
    Software_LoadImage(&palette, noise.data());
}

void _measure(const char* name, u32 colour, u32 depth, bool isDithered) {
    std::vector<u64> words;
    for (s32 i = 0; i < TRIANGLES; i++) {
        const s32 x = i % COLUMNS * SIZE, y = i / COLUMNS % ROWS * SIZE;
        // Fifteen steps instead of sixteen keep the far edge in a byte: 14 * 16 + 16 = 240, while
        // one more step would reach 256.
        const u64 u = static_cast<u64>(i % 15 * SIZE), v = static_cast<u64>(i / 15 % 15 * SIZE);
        const u64 palette = PALETTE_Y << 6, page = PAGE | depth << 7;
        // Seven words make a triangle, one to an element: colour with the command, then a position
        // and a texture word for each corner. The palette travels with the first corner, the page
        // with the second.
        words.insert(words.end(),
                     {0x24000000 | colour, _xy(x, y), palette << 16 | v << 8 | u, _xy(x + SIZE, y),
                      page << 16 | v << 8 | (u + SIZE), _xy(x, y + SIZE), (v + SIZE) << 8 | u});
    }
    Software_SetTexpageMode(isDithered ? DITHERING : 0);
    const double best = bestMilliseconds(RUNS, [&words] {
        const s32 length = static_cast<s32>(words.size());
        // The rasterizer gives back how many words it took, which leads to the next triangle.
        for (s32 at = 0; at < length;) {
            at += Software_PushPrim(&words[static_cast<size_t>(at)], length - at);
        }
    });
    std::printf("%-24s %.2f ms\n", name, best);
}

} // namespace

int main() {
    SoftwareRasterizer_Reset();
    _fillMemory();
    std::printf("%d textured triangles of %d by %d pixels\n", TRIANGLES, SIZE, SIZE);
    _measure("plain, 4 bits", NEUTRAL, 0, false);
    _measure("tinted, 4 bits", TINTED, 0, false);
    _measure("tinted, 8 bits", TINTED, 1, false);
    _measure("tinted, 15 bits", TINTED, 2, false);
    _measure("tinted, 4 bits, dithered", TINTED, 0, true);
    _measure("tinted, 8 bits, dithered", TINTED, 1, true);
}
