// How long the player waits for a room, and what a save costs the game.
#include "bench/stopwatch.h"
#include "discmake/content/content.h"
#include "main/disc/disc_fixture.h"
#include "main/flow/gameflow.h"
#include "main/frame/display.h"
#include "main/saves/mcsave.h"
#include "main/saves/memcard_fixture.h"
#include "main/tasks/session.h"
#include "tour/player_fixture.h"

#include <algorithm>
#include <cstdio>

namespace {

constexpr s32 SAVES = 20;

/// Half a megabyte of data and eight pages of pictures, which is more than the room of our own disc has.
void _addLargeRoom(DiscBuilder& discs) {
    // The squares shifted down give bytes that change at an uneven pace: they stay 0 up to i = 11,
    // and i = 12 gives 144 >> 7 = 1.
    std::vector<u8> data(512 << 10);
    for (size_t i = 0; i != data.size(); i++) {
        data[i] = static_cast<u8>(i * i >> 7);
    }
    constexpr u16 WIDTH = 512, HEIGHT = 256;
    // 512 by 256 pixels of 16 bits are 256 KB, since a page of video memory is 64 such pixels wide
    // and 256 high.
    std::vector<u16> picture(WIDTH * HEIGHT);
    for (size_t i = 0; i != picture.size(); i++) {
        picture[i] = static_cast<u16>(i * i >> 9);
    }
    discs.addChunk(START_AREA_FILE, imageChunk(512, 256, WIDTH, HEIGHT, picture));
    discs.addChunk(START_AREA_FILE, packageChunk(0x80010000, data));
}

class Loading : OwnArrays, public DiscTest {
public:
    // The disc has to be complete and mounted before the session task is spawned, because that
    // task loads from it. The clock and the blank counter are read after the spawn, so building
    // the disc isn't counted.
    void TestBody() override {
        DiscBuilder discs;
        contentAddAll(discs);
        _addLargeRoom(discs);
        mount(discs);
        mcResetSaveData();
        spawn(gameFlowLaunchSessionTask);
        const double start = processorMilliseconds();
        const s32 first = gDisplayState.vsyncCount;
        double longest = 0;
        while (!gGameSession->viewReady) {
            const double frame = processorMilliseconds();
            run();
            longest = std::max(longest, processorMilliseconds() - frame);
        }
        // Whole blanks are turned into milliseconds at 60 a second with integer division: 90
        // blanks print as 1500 ms, 100 as 1666.
        const s32 blanks = gDisplayState.vsyncCount - first;
        std::printf(
            "a room: %d blanks, which are %d ms; %.1f ms of processor time, %.1f in the longest frame\n",
            blanks, blanks * 1000 / 60, processorMilliseconds() - start, longest);
    }
};

void _measureSaves() {
    constexpr const char* NAME = "BASLUS-07386AAAAAAAA";
    const CardFolder cards;
    double processor = 0, wall = 0;
    for (s32 save = 0; save != SAVES; save++) {
        MemCardCreateFile(0, NAME, 1);
        MemCardOpen(0, NAME, MEMCARD_WRITE);
        // Creating and opening the file come before both clocks start, and closing it comes after
        // they are read, so only packing, writing and storing count.
        const double processorStart = processorMilliseconds(), wallStart = wallMilliseconds();
        mcPackGame(nullptr, 0);
        MemCardWriteData(gMcFileImage, 0, sizeof gMcFileImage);
        cardResult();
        if (cyMemoryCardStore() != MEMCARD_DONE) {
            std::fputs("the card can't be written\n", stderr);
            return;
        }
        // Each clock keeps its own maximum, so the two printed times may come from different
        // saves.
        processor = std::max(processor, processorMilliseconds() - processorStart);
        wall = std::max(wall, wallMilliseconds() - wallStart);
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
