/*
 * Runs the cold start, the launch from the title and the start of a session frame by frame, with
 * the disc's requests marked as done after each frame. Tasks are recognised by their callbacks in
 * the default list. Where a flow ends by spawning from the system's bank, that row is swapped for
 * an empty task, so the hand-over shows without running what follows.
 */
#include "main/flow/boot.h"

#include "main/disc/cdqueue.h"
#include "main/disc/disc_fixture.h"
#include "main/flow/gameflow.h"
#include "main/frame/display.h"
#include "main/tasks/session.h"
#include "main/tasks/task_banks.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/shelter/shelter_areas.h"

namespace {

class Boot : public DiscTest {
protected:
    void SetUp() override {
        DiscBuilder discs;
        // The first demonstration.
        discs.addFile({.archive = 0, .file = 50000}, chunkFile({rawChunk(0x80100000, std::vector<u8>(16))}));
        mount(discs);
    }

    /// The disc's requests are done within the frame.
    void run(s32 frames) {
        while (frames-- > 0) {
            LoopTest::run();
            // Moving the read index up to the write index empties the queue, so a task that waits
            // for an idle disc goes on in the next frame.
            gCdCmdQueue.readIdx = gCdCmdQueue.writeIdx;
        }
    }
    static bool isRunning(TaskFunc task) {
        for (const Task* other = gTaskDefaultList.next; other; other = other->node.next) {
            if (other->callback == task) {
                return true;
            }
        }
        return false;
    }
};

void _titleTask(Task*) {}

/// Puts a task into a row of the system's bank for the length of a test.
class SystemRow {
public:
    // mBefore copies the row in the initialiser list, before the callback changes. This relies on
    // mRow being declared first.
    SystemRow(SystemTaskRow row, TaskFunc task) : mRow(_gTaskSystemDescs.rows[row]), mBefore(mRow) {
        mRow.callback = task;
    }
    ~SystemRow() { mRow = mBefore; }
    SystemRow(const SystemRow&) = delete;
    SystemRow& operator=(const SystemRow&) = delete;

private:
    TaskDesc& mRow;
    TaskDesc mBefore;
};

TEST_F(Boot, ColdStartFadesInHoldsAndHandsOverToTheTitle) {
    const SystemRow title(SYSTEM_TASK_TITLE_INTRO, _titleTask);
    spawn(bootColdStartTask);
    constexpr s32 FADE_FRAMES = 32, HOLD_FRAMES = 90;
    // The load takes 1 frame, the fade-in 32, the hold 91 with its idle check, the fade-out 32 and
    // the finish 1, together 157. After 154 the title can't have begun; after 160 it must have.
    run(FADE_FRAMES + HOLD_FRAMES + FADE_FRAMES);
    EXPECT_FALSE(isRunning(_titleTask));
    run(6);
    EXPECT_TRUE(isRunning(_titleTask));
    EXPECT_FALSE(isRunning(bootColdStartTask));
}

TEST_F(Boot, TheTitleLaunchesGamesAndTheDemonstration) {
    struct Case {
        s32 kind;
        u8 isRunning, appliesSaveVariant;
        u16 demoScene;
    };
    for (const Case& test : {Case{0, 1, 0, 0}, Case{1, 1, 1, 0}, Case{2, 0, 1, 1}}) {
        SCOPED_TRACE(test.kind);
        taskResetDefaultList();
        gDisplayState.demoScene = 0;
        gGameSession->eventState = 1;
        gMcSaveData[0].state.vibration = 1;
        // Static, so that the lambda below needs no capture and still converts to a TaskFunc.
        static s32 titleTurns;
        titleTurns = 0;
        spawn(gameFlowLaunchSessionTask, test.kind);
        spawn([](Task*) { titleTurns++; });
        run(2);
        // A game leaves on its first turn and stops the walk before the counting task. The
        // demonstration spends one turn on queuing its file, so the counter reaches 1.
        EXPECT_EQ(titleTurns, test.kind == 2) << "the title's tasks end with it";
        EXPECT_TRUE(isRunning(gameFlowStartSessionTask));
        EXPECT_EQ(gDisplayState.gameRunning, test.isRunning);
        EXPECT_EQ(gGameSession->applySaveVariant, test.appliesSaveVariant);
        EXPECT_EQ(gDisplayState.demoScene, test.demoScene);
        EXPECT_EQ(gGameSession->eventState, 0);
        EXPECT_EQ(gMcSaveData[0].state.vibration, 1);
    }
}

TEST_F(Boot, ASessionStartsAtTheSavedLocation) {
    const SystemRow reload(SYSTEM_TASK_RELOAD_SESSION, _titleTask);
    gMcSaveData[0].state.location = {
        .view = 4, .roomState = 1, .area = area::SaltreachDilapidatedHouse, .stage = STAGE_SALTREACH};
    spawn(gameFlowStartSessionTask);
    run(4);
    EXPECT_EQ(gGameSession->location.area, area::ShelterB1ElevatorHall);
    EXPECT_TRUE(isRunning(_titleTask));
    EXPECT_FALSE(isRunning(gameFlowStartSessionTask));
}

} // namespace
