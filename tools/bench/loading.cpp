// How long the player waits for a room, and what a save costs the game.
#include "discmake/content/content.h"
#include "main/boot.h"
#include "main/disc_fixture.h"
#include "main/display.h"
#include "main/mcsave.h"
#include "main/memcard_fixture.h"
#include "main/session.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <ctime>

namespace {

constexpr s32 SAVES = 20;

/// Of this thread: what it waits for, such as the disk's flush, is left out.
double _processorMilliseconds() {
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) / 1e6;
}

double _wallMilliseconds() {
    const auto now = std::chrono::steady_clock::now().time_since_epoch();
    return std::chrono::duration<double, std::milli>(now).count();
}

/// Half a megabyte of data and eight pages of pictures, which is more than the room of our own disc has.
void _addLargeRoom(DiscBuilder& discs) {
    std::vector<u8> data(512 << 10);
    for (size_t i = 0; i != data.size(); i++) {
        data[i] = static_cast<u8>(i * i >> 7);
    }
    constexpr u16 WIDTH = 512, HEIGHT = 256;
    std::vector<u16> picture(WIDTH * HEIGHT);
    for (size_t i = 0; i != picture.size(); i++) {
        picture[i] = static_cast<u16>(i * i >> 9);
    }
    discs.addChunk(START_AREA_FILE, imageChunk(512, 256, WIDTH, HEIGHT, picture));
    discs.addChunk(START_AREA_FILE, packageChunk(0x80010000, data));
}

class Loading : public DiscTest {
public:
    void TestBody() override {
        DiscBuilder discs;
        contentAddAll(discs);
        _addLargeRoom(discs);
        mount(discs);
        mcResetSaveData();
        spawn(gameFlowLaunchSessionTask);
        const double start = _processorMilliseconds();
        const s32 first = gDisplayState.vsyncCount;
        double longest = 0;
        while (!gGameSession->viewReady) {
            const double frame = _processorMilliseconds();
            run();
            longest = std::max(longest, _processorMilliseconds() - frame);
        }
        const s32 blanks = gDisplayState.vsyncCount - first;
        std::printf(
            "a room: %d blanks, which are %d ms; %.1f ms of processor time, %.1f in the longest frame\n",
            blanks, blanks * 1000 / 60, _processorMilliseconds() - start, longest);
    }
};

void _measureSaves() {
    constexpr const char* NAME = "BASLUS-07386AAAAAAAA";
    const CardFolder cards;
    double processor = 0, wall = 0;
    for (s32 save = 0; save != SAVES; save++) {
        MemCardCreateFile(0, NAME, 1);
        MemCardOpen(0, NAME, MEMCARD_WRITE);
        const double processorStart = _processorMilliseconds(), wallStart = _wallMilliseconds();
        mcPackGame(nullptr, 0);
        MemCardWriteData(gMcFileImage, 0, sizeof gMcFileImage);
        cardResult();
        if (cyMemoryCardStore() != MEMCARD_DONE) {
            std::fputs("the card can't be written\n", stderr);
            return;
        }
        processor = std::max(processor, _processorMilliseconds() - processorStart);
        wall = std::max(wall, _wallMilliseconds() - wallStart);
        MemCardClose();
    }
    std::printf("a save: %.2f ms of processor time at most, %.1f ms with the disk's flush\n", processor,
                wall);
}

} // namespace

int main() {
    envSet("VANTIC_HEADLESS", "1");
    Loading().TestBody();
    _measureSaves();
    return 0;
}
