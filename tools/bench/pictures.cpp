// How long a compressed picture of 320 by 240 takes: its codes alone, and all of it.
#include "bench/stopwatch.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/picture_encode.h"
#include "main/pictures/mdec.h"
#include "main/pictures/vlc.h"

#include <cstdio>

constexpr s32 RUNS = 200;

int main() {
    const std::vector<u16> pixels = sceneryCorridor({.forward = 1, .side = 0.3, .turn = 0.4});
    // Both buffers are made once, outside the timed work, so that allocation doesn't count.
    std::vector<u32> runLengths(VLC_RUN_LENGTH_WORDS);
    std::vector<u16> strips(pixels.size());
    // The sizes are limits given to the encoder; the line printed below shows how many bytes
    // really came out.
    for (const size_t bytesMax : {16000, 48000}) {
        const std::vector<u8> data = pictureEncode(SCENERY_WIDTH, SCENERY_HEIGHT, pixels, bytesMax);
        const u32 bytes = static_cast<u32>(data.size());
        const double codes =
            bestMilliseconds(RUNS, [&] { (void)vlcDecodePicture(data.data(), bytes, runLengths.data()); });
        // Starts again from the compressed data, so subtracting the time for the codes leaves
        // roughly the cost of the remaining steps.
        const double all = bestMilliseconds(RUNS, [&] {
            (void)mdecDecodePicture(data.data(), bytes, SCENERY_WIDTH, SCENERY_HEIGHT, 0, strips.data());
        });
        std::printf("%u bytes: codes %.2f ms, picture %.2f ms\n", bytes, codes, all);
    }
}
