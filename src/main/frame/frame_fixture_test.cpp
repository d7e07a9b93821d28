// An example of a module's test: a lamp that blinks, hums and asks for its picture once.
#include "main/frame/frame_fixture.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/stages.h"
#include "main/sound/sound.h"

namespace {

constexpr s32 LAMP_HUM = 0x52080001;
constexpr s32 LAMP_ENTRY = 12;
constexpr s32 LAMP_GLARE_ENTRY = -32; // over all else

void _lampTask(Task* task) {
    // The requests go out in state 0 alone, so later steps see the lamp ask for neither file nor
    // hum again.
    if (task->state == 0) {
        const FsFileLoadKey picture = {
            .fileIndex = 7, .fileIdHundreds = 0, .fileGroup = 2, .stage = STAGE_MERIDANE};
        cdCmdEnqueue(CD_CMD_LOAD_FILE, &picture, nullptr);
        sndEvtRequestScriptStart(LAMP_HUM);
        task->state = 1;
    }
    // In the first step the load queued just above keeps the queue busy, so the lamp stays dark
    // even on an even frame.
    if (cdCmdIsIdle() && gDisplayState.frameCount % 2 == 0) {
        // The glare is linked first but expected last in drawn, which shows that the entry decides
        // the order and not the sequence of AddPrim() calls.
        for (s32 entry : {LAMP_GLARE_ENTRY, LAMP_ENTRY}) {
            TILE* light = allocPrim<TILE>();
            SetTile(light);
            AddPrim(otEntry(entry), light);
        }
    }
}

class Lamp : public FrameTest {};

TEST_F(Lamp, BlinksOnceItsPictureIsThere) {
    spawn(_lampTask);

    step();
    EXPECT_EQ(soundsStarted, std::vector{LAMP_HUM});
    ASSERT_EQ(discWork.size(), 1u);
    EXPECT_EQ(discWork[0].fileIndex, 7);
    EXPECT_TRUE(drawn.empty());

    step();
    ASSERT_EQ(drawn.size(), 2u);
    EXPECT_EQ(drawn[0].entry, LAMP_ENTRY);
    EXPECT_EQ(drawn[1].entry, LAMP_GLARE_ENTRY);
    EXPECT_TRUE(soundsStarted.empty() && discWork.empty());

    step();
    EXPECT_TRUE(drawn.empty());
}

} // namespace
