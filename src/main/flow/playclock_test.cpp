/*
 * Steps the play clock's task with a player who merely stands there, and checks the minutes it
 * counts and how it ends the game. Frames are run one by one, and what they drew and which sounds
 * they stopped is read from the fixture.
 */
#include "main/flow/playclock.h"
#include "main/frame/frame_fixture.h"
#include "main/tasks/task_banks.h"

namespace {

// Fills the player's slot: without a task there, nobody counts as dead.
void _standStill(Task*) {}

class PlayClock : public FrameTest {
protected:
    PlayClock() {
        gMcSaveData[0] = {};
        gPlayerStatus = {};
        gPlayerStatus.hp = 10;
        playClockResetMinuteTicks();
        // At 2 ticks a frame, the 3600 ticks of a minute take 1800 frames.
        gDisplayState.frameTicks = 2;
        gameSetTaskSlot(spawn(_standStill), GAME_TASK_SLOT_PLAYER);
        clock = spawn(_gTaskSystemDescs.rows[SYSTEM_TASK_PLAY_CLOCK].callback);
    }
    Task* clock;
};

} // namespace

TEST_F(PlayClock, CountsMinutesButNotWhileTheDiscIsRead) {
    u16& minutes = gMcSaveData[0].state.playTime;
    // 1799 frames make 3598 ticks. The paused frame adds none, and the one after it completes the
    // minute.
    step(1799);
    EXPECT_EQ(minutes, 0);
    gCdCmdQueue.pausePlayClock = 1;
    step();
    EXPECT_EQ(minutes, 0);
    gCdCmdQueue.pausePlayClock = 0;
    step();
    EXPECT_EQ(minutes, 1);
    minutes = 59999;
    step(1800);
    EXPECT_EQ(minutes, 59999);
}

TEST_F(PlayClock, TheGameEndsWithThePlayerUnlessAnEventRuns) {
    gPlayerStatus.hp = 0;
    gGameSession->eventState = 1;
    step();
    EXPECT_EQ(gPlayerStatus.hp, 1);
    EXPECT_EQ(gGameSession->deathVariant, 0);

    gPlayerStatus.hp = -3;
    gGameSession->eventState = 0;
    gGameSession->suppressDeathChecks = 1;
    step();
    EXPECT_EQ(gGameSession->deathVariant, 0);

    gGameSession->suppressDeathChecks = 0;
    gGameSession->deathFadeFrames = 20;
    gGameSession->hideHud = 1;
    // The first frame begins the death and the next 20 count deathFadeFrames down, so darkening
    // starts with the 22nd.
    step(21);
    EXPECT_TRUE(gGameSession->deathVariant == 1 || gGameSession->deathVariant == 2);
    EXPECT_TRUE(drawn.empty());
    step(2);
    EXPECT_FALSE(drawn.empty()) << "it gets dark";
    std::vector<s32> stopped;
    for (s32 frames = 0; frames != 1000 && gDisplayState.gameMode != DISPLAY_GAME_RESTART; frames++) {
        step();
        stopped.insert(stopped.end(), soundsStopped.begin(), soundsStopped.end());
    }
    EXPECT_EQ(gDisplayState.gameMode, DISPLAY_GAME_RESTART);
    const s32 all = static_cast<s32>(0x80000000), ambience = 0x60000000;
    // The weapons were stopped as the death began, before this list was collected.
    EXPECT_EQ(stopped, (std::vector{all, ambience})) << "the room's wind goes on over its song";
}
