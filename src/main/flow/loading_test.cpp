/*
 * Plays movies and a spoken scene from a home-made disc through the real frame loop, and checks
 * what they do when something else needs the disc or the screen. The fixture mounts the disc,
 * launches a session and waits for its first view, so a test begins in a running room. From there
 * a test writes another view into the save data, or spawns a task, and runs frames until the state
 * of the disc's queue shows the result. Waiting is done by counting frames against a limit, so a
 * hang fails a test instead of stopping the run.
 */
#include "main/flow/loading.h"

#include "discmake/content/content.h"
#include "discmake/movie.h"
#include "discmake/shared_disc_fixture.h"
#include "main/disc/disc_fixture.h"
#include "main/disc/stream.h"
#include "main/flow/gameflow.h"
#include "main/flow/stagemode.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/pads/pad.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "vantic/pads.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr s32 FRAMES = 60;
constexpr u8 FOUNTAIN_VIEW = 2, OTHER_VIEW = 3, WHOLE_SCREEN_VIEW = 100;

/// Our own disc, and in its first area a view with a movie that never ends, and a scene of three seconds.
void _addStreams(DiscBuilder& discs) {
    constexpr s32 WIDTH = 64, HEIGHT = 48;
    contentAddAll(discs);
    // The stream's id is the number of the view it belongs to, which is how look(FOUNTAIN_VIEW)
    // comes upon it.
    const DiscStream water = {.id = FOUNTAIN_VIEW, .data = {WIDTH, HEIGHT, 32, 40, FRAMES, 1, 1}};
    SectorRun movie = movieSectors(
        {WIDTH, HEIGHT, FRAMES, [](s32) { return std::vector<u16>(WIDTH * HEIGHT, 99); }, nullptr});
    movie.addEmpty(600); // the drive reads ahead
    // Group 4, id 7 and subId 11 are the numbers that the scene test hands to cdCmdSelectScene().
    discs.addStream(START_AREA_FILE.archive, START_AREA_FILE.folder,
                    {.kind = 2, .group = 4, .id = 7, .subId = 11},
                    soundSectors(3, [](double seconds, bool) { return std::sin(seconds * 2000) / 2; }));
    discs.addStream(START_AREA_FILE.archive, START_AREA_FILE.folder, water, movie);
}

class Views : public DiscTest {
protected:
    Views() {
        mountShared(sharedDisc("streams", _addStreams));
        mcResetSaveData();
        // All rows get the same song, so the music is there whichever area and room state the
        // session begins in. The destructor empties them again, since the table outlives the test.
        std::ranges::fill(gMeridaneStageAreaMusicEntries, StageMusicEntry{98, STAGE_MUSIC_START});
        stageMusicForgetRequests();
        spawn(gameFlowLaunchSessionTask);
        arrive();
        run(3);
        SetDispMask(1);
    }
    ~Views() override {
        std::ranges::fill(gMeridaneStageAreaMusicEntries, StageMusicEntry{});
        *gGameSession = {};
        // The next test begins on black, but clearing all of video memory spares its last line.
        RECT line = {0, VRAM_HEIGHT - 1, DISPLAY_WIDTH, 1};
        ClearImage(&line, 0, 0, 0);
        DrawSync(0);
    }

    void arrive() {
        // Cleared first, or a flag left by the view before would end the wait at once.
        gGameSession->viewReady = 0;
        const auto isThere = [] { return gGameSession->viewReady != 0; };
        EXPECT_LT(framesUntil(isThere), 40);
    }
    // Asks for a view as the game does: the save data name the wanted one, and the running room
    // follows.
    void look(u8 view) {
        gMcSaveData[0].state.location.view = view;
        arrive();
    }
    // Gives the number of frames run before the condition held: 0 if it holds already, 400 if it
    // never did. Callers therefore compare with a limit of at most 400.
    template <typename Condition> s32 framesUntil(Condition isMet) {
        constexpr s32 FRAMES_MAX = 400;
        s32 frames = 0;
        for (; frames != FRAMES_MAX && !isMet(); frames++) {
            run();
        }
        return frames;
    }
    void playUntilFrame(u16 frame) {
        // The frame must be met exactly, and while the movie is being stepped: a counter that
        // merely stands at the number isn't enough.
        EXPECT_LT(framesUntil([=] { return gCdCmdQueue.movieStep && gCdCmdQueue.movieFrame == frame; }), 400);
    }
};

} // namespace

TEST_F(Views, AMovieWithoutAnEndGivesWayAndGoesOnUntilItsViewEnds) {
    look(FOUNTAIN_VIEW);
    playUntilFrame(20);
    // A view's movie leaves the queue idle while it plays, so idleness can't tell whether it runs;
    // movieStep does.
    EXPECT_TRUE(cdCmdIsIdle());

    cdCmdEnqueueAreaFile(0, FS_LOAD_IMAGES);
    EXPECT_LT(framesUntil([] { return cdCmdIsIdle() != 0; }), 10);
    EXPECT_FALSE(gFsReadFailed);
    EXPECT_TRUE(gCdCmdQueue.movieFrameAvailable) << "its picture stays";
    // The counter stands still while the images load, so the movie can take up where it was.
    EXPECT_NEAR(gCdCmdQueue.movieFrame, 20, 1);
    playUntilFrame(23);
    // After 23, frame 5 can come only when the 60 frames have run out and the movie has begun
    // again.
    playUntilFrame(5);

    look(OTHER_VIEW);
    run(10);
    EXPECT_FALSE(gCdCmdQueue.movieStep);
    EXPECT_FALSE(gCdCmdQueue.movieFrameAvailable);
    gCdCmdQueue.movieFrame = 40; // the room counts on
    look(FOUNTAIN_VIEW);
    run(5);
    EXPECT_TRUE(gCdCmdQueue.movieStep);
    // A movie that started from its beginning would be near 1 here; it joins at the counter's 40
    // instead.
    EXPECT_NEAR(gCdCmdQueue.movieFrame, 41, 2);
}

TEST_F(Views, AMovieReturnsAfterAMenuAndAfterOneThatFillsTheScreen) {
    static TaskDesc menu[] = {taskRow(0, taskNoopCallback)};
    look(FOUNTAIN_VIEW);
    playUntilFrame(20);
    displayQueueModeTask(menu, 0, nullptr, STAGE_ENTRY_RELOAD);
    run(30);
    EXPECT_FALSE(gCdCmdQueue.movieStep);
    // Thirty frames have passed under the menu, yet the counter is where the movie was left.
    EXPECT_NEAR(gCdCmdQueue.movieFrame, 20, 1);
    stageRequestModeTaskExit();
    EXPECT_LT(framesUntil([] { return !gDisplayState.displayOwner; }), 40);
    EXPECT_TRUE(gCdCmdQueue.movieStep) << "it is there with the room";
    playUntilFrame(23);

    // Static, because a task's callback is a plain function pointer and its lambda can't capture.
    // It is set anew below in case the test runs more than once in a process.
    static u16 first;
    first = 0;
    // Plays a film over the whole screen and gives the room back, one state after another: start,
    // watch until frame 9, wait for the queue to let go, restore the game. The restoring must wait
    // for the idle queue, as the cancel is only a request.
    static TaskDesc film[] = {taskRow(0, [](Task* task) {
        GameLocationKey location = gGameSession->location;
        location.view = WHOLE_SCREEN_VIEW;
        const u8 args[4] = {static_cast<u8>(streamFindMovieSlot(&location, 0, 0))};
        switch (task->state) {
        case 0:
            streamPrepareMovieWorkspace(1);
            cdCmdEnqueue(CD_CMD_PLAY_MOVIE, nullptr, args);
            task->state++;
            break;
        case 1:
            // Until the film is ready the counter may still hold the room's frame, about 23, so
            // the first frame is noted only with movieReady.
            if (!first && gCdCmdQueue.movieReady) {
                first = gCdCmdQueue.movieFrame;
            } else if (gCdCmdQueue.movieFrame == 9) {
                cdCmdRequestCancel();
                task->state++;
            }
            break;
        case 2:
            if (cdCmdIsIdle()) {
                streamResetGameRestore();
                task->state++;
            }
            break;
        default:
            if (streamPollGameRestore(1, 0)) {
                taskKill(task);
                displayResumeGameLoop();
            }
        }
    })};
    ASSERT_TRUE(displaySpawnTaskFromTable(film, 0, 0, nullptr));
    EXPECT_LT(framesUntil([] { return !gDisplayState.displayOwner; }), 120);
    EXPECT_EQ(first, 1);
    run(5);
    // The room's movie goes on from the 23 it had reached, not from the film's 9.
    EXPECT_NEAR(gCdCmdQueue.movieFrame, 24, 2);
    EXPECT_TRUE(gCdCmdQueue.movieStep);
}

TEST_F(Views, AScenesCutsComeWhileItSpeaks) {
    ASSERT_GE(cdCmdSelectScene(4, 7, 11), 0);
    cdCmdEnqueueScenePlayback();
    run(30);
    const s32 before = cdAudioGetSector();
    look(OTHER_VIEW);
    EXPECT_FALSE(cdCmdIsIdle());
    run(3);
    EXPECT_NEAR(cdAudioGetSector(), before + 24, 16) << "it waited for the picture, and goes on there";
    EXPECT_EQ(gCdCmdQueue.sceneAudioStarted, 1);

    // The voice can't stand still with the game.
    const auto plug = [](PadKind kind) {
        Vantic_PadsSetKind(0, 0, kind);
        gPadStates[0].inputFormat = kind;
    };
    spawn([](Task*) { gDisplayState.suppressDisconnectPause = 0; }); // as in a fight
    plug(PAD_KIND_NONE);
    run();
    EXPECT_EQ(gGameMainHaltFlags, 0);
    // The missing pad halts the game only when the scene is over: no flag while it speaks, and the
    // flag one frame after the queue is idle.
    const s32 rest = framesUntil([] { return cdCmdIsIdle() != 0; });
    EXPECT_NEAR(rest, 52, 5);
    run();
    EXPECT_EQ(gGameMainHaltFlags, GAME_MAIN_HALT_PAD_MISSING);
    // Pad states are global, so the pad is put back before the test ends.
    plug(PAD_KIND_DIGITAL);
    run();
}
