// How long a compressed picture of 320 by 240 takes: its codes alone, and all of it.

#include "discmake/content/scenery.h"
#include "discmake/picture_encode.h"
#include "main/mdec.h"
#include "main/vlc.h"

#include <algorithm>
#include <chrono>
#include <cstdio>

namespace {

template <typename Work> double _bestMilliseconds(Work work) {
    constexpr s32 RUNS = 200;
    double best = 1e9;
    for (s32 run = 0; run < RUNS; ++run) {
        const auto start = std::chrono::steady_clock::now();
        work();
        const std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - start;
        best = std::min(best, taken.count());
    }
    return best;
}

} // namespace

int main() {
    const std::vector<u16> pixels = sceneryCorridor({.forward = 1, .side = 0.3, .turn = 0.4});
    std::vector<u32> runLengths(VLC_RUN_LENGTH_WORDS);
    std::vector<u16> strips(pixels.size());
    for (const size_t bytesMax : {16000, 48000}) {
        const std::vector<u8> data = pictureEncode(SCENERY_WIDTH, SCENERY_HEIGHT, pixels, bytesMax);
        const u32 bytes = static_cast<u32>(data.size());
        const double codes =
            _bestMilliseconds([&] { (void)vlcDecodePicture(data.data(), bytes, runLengths.data()); });
        const double all = _bestMilliseconds([&] {
            (void)mdecDecodePicture(data.data(), bytes, SCENERY_WIDTH, SCENERY_HEIGHT, 0, strips.data());
        });
        std::printf("%u bytes: codes %.2f ms, picture %.2f ms\n", bytes, codes, all);
    }
}
