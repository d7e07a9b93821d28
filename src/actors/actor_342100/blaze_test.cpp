/*
 * Runs the dumping hole's controller in a bare test room and lets its clock run out, to see that
 * Kesra burns while she lives and is left alone when she is dead. enter() sets the session up
 * before it spawns the task, because the controller reads the phase when it begins; the tests then
 * change clock or health and step on.
 */
#include "actors/shelter_scenes.h"
#include "gameplay/areas/room_fixture.h"
#include "main/disc/fs.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/mcsave.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "shared/scene/fade.h"

namespace {

class BurningHole : public RoomTest {
protected:
    void enter(s32 clock) {
        useRoomTask([](Task* task) { gameSetTaskSlot(task, GAME_TASK_SLOT_ROOM); });
        startRoom();
        step(2);
        gPlayerStatus.hp = 80;
        gGameSession->restartMode = 0;
        // With phase 2 the controller goes straight to its countdown and doesn't spawn the fight
        // itself.
        gGameSession->spawnPhase[0] = 2; // the fight has begun elsewhere
        gGameSession->sceneClock = clock;
        taskSpawnFromTable(gActor342100EncounterBlazeTaskDescriptors, 0, 0, 0);
        step(3);
    }
    ~BurningHole() override {
        *gGameSession = {};
        mcResetSaveData();
    }
};

TEST_F(BurningHole, BurnsHerWhenTheTimeIsOver) {
    // 370 frames in all. At 60 the event is on but her health is untouched; it has to be gone by
    // the end.
    constexpr s32 FRAMES_TO_RED = 60, FRAMES_IN_ALL = 30 + 15 + 60 + 75 + 120 + 30 + 40;
    enter(100);
    EXPECT_TRUE(gameFlagGetNibble(GAME_FLAG_DUMPING_HOLE_CREATURES_COME));
    step(30);
    EXPECT_TRUE(roomFadeIsOver());
    EXPECT_FALSE(gGameSession->eventState) << "there is time left";
    gGameSession->sceneClock = 0;
    step(FRAMES_TO_RED);
    EXPECT_TRUE(gGameSession->eventState);
    EXPECT_EQ(gPlayerStatus.hp, 80);
    step(FRAMES_IN_ALL - FRAMES_TO_RED);
    EXPECT_EQ(gPlayerStatus.hp, 0);
    EXPECT_EQ(gGameSession->restartMode, GAME_SESSION_RESTART_PRESERVE_DISPLAY);
    EXPECT_EQ(gFsImageWorkspacePtr[DISPLAY_PICTURE_BYTES / 2], 0xFF) << "what stays is white";
    step(2);
    EXPECT_EQ(gDisplayState.shakeY, 0) << "the air doesn't shimmer any more";
}

TEST_F(BurningHole, SparesTheDead) {
    enter(100);
    // Has to follow enter(), which sets her health to 80.
    gPlayerStatus.hp = 0;
    gGameSession->sceneClock = 0;
    step(60);
    EXPECT_FALSE(gGameSession->eventState);
}

} // namespace
