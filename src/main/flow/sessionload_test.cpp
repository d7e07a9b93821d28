/*
 * Launches a game from a home-made disc, moves it between views, rooms and stages, and checks what
 * the window shows on the way and what is left of the room before. A test writes the wanted
 * location into the save data and spawns a reload, or lets the running room notice a new view. It
 * then calls arrive(), which runs frames until the view is ready and collects the pictures seen.
 * Most checks rest on that list: two pictures mean a direct change from the old to the new. The
 * music table, the session and the disc paths are global, so whoever changes them puts them back.
 */
#include "main/flow/loading.h"

#include "discmake/shared_disc_fixture.h"
#include "gameplay/areas/area_tables.h"
#include "main/disc/disc_fixture.h"
#include "main/flow/debug_warp.h"
#include "main/flow/gameflow.h"
#include "main/flow/quiet_game_fixture.h"
#include "main/flow/stagemode.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/frame/present.h"
#include "main/memory/place_in.h"
#include "main/pads/pad.h"
#include "main/sound/sound.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "main/tasks/task_banks.h"
#include "port/start/host_state.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/shelter/shelter_areas.h"

#include <algorithm>
#include <utility>

namespace {

constexpr u8 SONG = 98;
constexpr s32 HALF_A_SECOND = 30; // blanks

using Picture = std::vector<u16>;

/// Plays the disc of our own through the whole frame loop.
class SessionLoad : public DiscTest {
protected:
    SessionLoad() {
        mountShared(ownDisc());
        mcResetSaveData();
        std::ranges::fill(gMeridaneStageAreaMusicEntries, StageMusicEntry{SONG, STAGE_MUSIC_START});
        stageMusicForgetRequests();
        gGameDebugState->hideHud = 1; // the pictures are compared
    }
    ~SessionLoad() override {
        gGameDebugState->hideHud = 0;
        std::ranges::fill(gMeridaneStageAreaMusicEntries, StageMusicEntry{});
        // The stop is a request, so a few frames run to carry it out before the session is
        // cleared.
        sndEvtRequestMidiStop(0, 1);
        run(3);
        *gGameSession = {};
    }

    /// Always as large: before its first frame the display has another size.
    static Picture shown() {
        DISPENV display;
        GetDispEnv(&display);
        Picture picture(DISPLAY_WIDTH * DISPLAY_HEIGHT);
        // Reads the buffer on display, not the one being drawn, so the result is what a player
        // would see.
        const RECT rect = {0, display.disp.y, DISPLAY_WIDTH, DISPLAY_HEIGHT};
        StoreImage(&rect, picture.data());
        DrawSync(0);
        return picture;
    }
    /// Runs until the view is seen; gives the blanks that it took, and each different picture that the window
    /// shows on the way.
    struct Arrival {
        s32 blanks;
        std::vector<Picture> pictures;
        bool opensMenus; // as the view is there: a scene may begin at once
    };
    // The list begins with the picture on screen and grows when a frame differs from the last
    // entry, so a flash of black between two views makes three. Frames in which the room is hidden
    // aren't looked at.
    Arrival arrive() {
        // The field holds the count at the start for now and becomes the difference at the end.
        Arrival arrival = {.blanks = gDisplayState.vsyncCount, .pictures = {shown()}, .opensMenus = false};
        gGameSession->viewReady = 0;
        bool isReady = false;
        for (s32 frames = 0; frames != 200 && (!isReady || gDisplayHidesRoom); frames++) {
            run();
            if (gGameSession->viewReady) {
                // Remembered here, because viewReady lasts one frame and the room may stay hidden
                // for longer.
                isReady = true;
                arrival.opensMenus = gDisplayState.holdState >= 0;
            }
            if (gDisplayHidesRoom) {
                continue;
            }
            if (Picture picture = shown(); picture != arrival.pictures.back()) {
                arrival.pictures.push_back(std::move(picture));
            }
        }
        EXPECT_TRUE(isReady);
        arrival.blanks = gDisplayState.vsyncCount - arrival.blanks;
        return arrival;
    }
    /// Goes to the location of the save data; the walk that tears the room down begins with `lastWish`.
    void leaveRoom(void (*lastWish)(Task*) = taskNoopCallback) {
        // The reload takes two states. The frame run in between does the first, so the wish is
        // spawned in time for the walk in which the second tears the room down.
        taskSpawnOnDefaultList(TASK_BANK_SYSTEM, SYSTEM_TASK_RELOAD_SESSION, GAME_FLOW_RELOAD_CAPTURE_FRAME,
                               0);
        run();
        spawn(lastWish);
    }
    Arrival startGame(void (*launch)(Task*) = quietGameLaunchTask) {
        spawn(launch);
        return arrive();
    }
};

// Zeroed pixels, in the same size as shown() gives, so that the two can be compared directly.
const Picture _gBlack(DISPLAY_WIDTH* DISPLAY_HEIGHT);

} // namespace

TEST_F(SessionLoad, ANewGameArrivesAtItsFirstView) {
    const Arrival arrival = startGame(gameFlowLaunchSessionTask);
    EXPECT_LT(arrival.blanks, HALF_A_SECOND);
    // The start picture and the view, with nothing in between.
    EXPECT_EQ(arrival.pictures.size(), 2u);
    EXPECT_NE(arrival.pictures.back(), _gBlack);
    EXPECT_EQ(gGameSession->location.area, area::BrinShootingGallery);
    EXPECT_FALSE(gCdCmdQueue.bootLoadActive);
    EXPECT_FALSE(gCdCmdQueue.blockGamePause);
    EXPECT_EQ(gPadStates[0].inputBlockPolls, 0);
    EXPECT_TRUE(arrival.opensMenus);
    run(3);
    // The song is loaded with the area but begins with the first picture, hence the few frames.
    EXPECT_TRUE(midiIsSequenceBusy(SONG));
}

TEST_F(SessionLoad, TheLastPictureStaysUntilTheNextOne) {
    startGame();
    run(2);
    gMcSaveData[0].state.location.view = 2;
    displayAcquireMenuHold(); // its task goes with the room
    spawn(gameFlowReloadSessionTask, GAME_FLOW_RELOAD_CAPTURE_FRAME);
    const Arrival arrival = arrive();
    EXPECT_LT(arrival.blanks, HALF_A_SECOND);
    // A room that went dark while loading would add a third picture.
    EXPECT_EQ(arrival.pictures.size(), 2u);
    EXPECT_EQ(gGameSession->location.view, 2);
    // The hold was taken by the old room and must not outlive it, or menus would stay shut.
    EXPECT_GE(gDisplayState.holdState, 0);
    run(3);
    EXPECT_TRUE(midiIsSequenceBusy(SONG)) << "the same song goes on";
}

/// By then a scene that begins with the room has chosen another one.
TEST_F(SessionLoad, ANewRoomIsNotSeenInTheViewOfItsDoor) {
    startGame();
    run(2);
    gMcSaveData[0].state.location.view = 2;
    spawn(gameFlowReloadSessionTask, GAME_FLOW_RELOAD_CAPTURE_FRAME);
    // Stops when the new room is loaded and still hidden, which is the moment for a scene to
    // choose another view.
    for (s32 frames = 0; frames != 200 && (!gDisplayHidesRoom || gDisplayState.displayOwner); frames++) {
        run();
    }
    EXPECT_EQ(gGameSession->location.view, 2);
    gMcSaveData[0].state.location.view = 3;
    // View 2 would count as a picture of its own if it were shown before view 3.
    EXPECT_EQ(arrive().pictures.size(), 2u);
    EXPECT_EQ(gGameSession->location.view, 3);
}

TEST_F(SessionLoad, AViewChangesWithItsPictureAndIsReadyForOneFrame) {
    startGame();
    run(2);
    const Picture before = shown();
    gMcSaveData[0].state.location.view = 3;
    const Arrival arrival = arrive();
    EXPECT_LE(arrival.blanks, 12);
    EXPECT_EQ(arrival.pictures.size(), 2u);
    // One more frame takes the flag back, so whoever waits for it has to look at each frame.
    run();
    EXPECT_FALSE(gGameSession->viewReady);

    gMcSaveData[0].state.location.view = 1;
    arrive();
    run(2);
    // Coming back gives the same picture to the pixel: nothing of view 3 is left over.
    EXPECT_EQ(shown(), before);
}

TEST_F(SessionLoad, AMovieEndsWithItsView) {
    startGame();
    run(2);
    cdCmdEnqueue(CD_CMD_PLAY_MOVIE, nullptr, nullptr);
    run(20);
    ASSERT_FALSE(cdCmdIsIdle());
    gMcSaveData[0].state.location.view = 2;
    // Four seconds are 240 blanks, so arriving in under 60 shows that the movie was cut short and
    // not waited for.
    EXPECT_LT(arrive().blanks, 60) << "it lasts four seconds";
}

// The tasks that would open it are gone with the room's memory.
TEST_F(SessionLoad, WhatIsAskedForInARoomsLastFrameDoesNotOpen) {
    static s32 openings;
    static TaskDesc mode[] = {taskRow(TASK_PRIORITY_PROP, [](Task*) { openings++; })};
    openings = 0;
    startGame();
    // The plus turns each lambda into a plain function pointer, which gives the list a single
    // type.
    for (void (*wish)(Task*) : {
             +[](Task*) { gMcSaveData[0].state.location.view ^= 3; }, // the gate asks for it
             +[](Task*) { displaySpawnTaskFromTable(mode, 0, 0, nullptr); },
             +[](Task*) { displayQueueModeTask(mode, 0, nullptr, STAGE_ENTRY_RELOAD); },
         }) {
        run(2);
        // Starts each round from view 1; the first wish then makes it 1 ^ 3 = 2 in the last frame.
        gMcSaveData[0].state.location.view = 1;
        leaveRoom(wish);
        arrive();
        // Whichever view was asked for last, the session and the save data must agree once the
        // room stands.
        EXPECT_EQ(gGameSession->location.view, gMcSaveData[0].state.location.view);
        run(5);
        EXPECT_EQ(gDisplayState.displayOwner, 0);
    }
    EXPECT_EQ(openings, 0);
}

TEST_F(SessionLoad, ARoomBeginsWithoutTheLastOnesShakeAndFilm) {
    startGame();
    run(2);
    // Leaves shake, depth shift and film state behind in the very frame that ends the room, when
    // no task of it can tidy up any more.
    leaveRoom([](Task*) {
        displaySetShakeY(5);
        gDisplayState.otDepthShift = 3;
        gCdCmdQueue.movieReady = 1;
        gCdCmdQueue.movieFrame = 70;
        gCdCmdQueue.imageMdecMode = 2;
    });
    // Without this frame the loop below would find the old room's gate and end at once.
    run();
    for (s32 frames = 0; frames != 100 && !gameGetTaskSlot(GAME_TASK_SLOT_VIEW_GATE); frames++) {
        run();
    }
    ASSERT_TRUE(gameGetTaskSlot(GAME_TASK_SLOT_VIEW_GATE));
    // Looked at as soon as the gate exists, before the new room has had time to set these values
    // for itself.
    EXPECT_EQ(gDisplayState.vramYOffset, 0);
    EXPECT_EQ(gDisplayState.otDepthShift, 0);
    EXPECT_EQ(gCdCmdQueue.movieReady, 0);
    EXPECT_EQ(gCdCmdQueue.movieFrame, 1);
    EXPECT_EQ(gCdCmdQueue.imageMdecMode, 0);
}

TEST_F(SessionLoad, AFilmIsForgottenWhenAModeChangesItsView) {
    static TaskDesc mode[] = {taskRow(TASK_PRIORITY_PROP, taskNoopCallback)};
    // The same course twice: leaving the mode into the old view brings the film back, leaving it
    // into another view drops it.
    for (const bool changesView : {false, true}) {
        SCOPED_TRACE(changesView);
        startGame();
        run(2);
        cdCmdEnqueue(CD_CMD_PLAY_MOVIE, nullptr, nullptr);
        run(20);
        ASSERT_FALSE(cdCmdIsIdle());
        displayQueueModeTask(mode, 0, nullptr, STAGE_ENTRY_RELOAD);
        run(60);
        ASSERT_TRUE(cdCmdIsIdle()) << "it is suspended";
        if (changesView) {
            stageRequestViewTransitionAndModeExit(2);
        } else {
            stageRequestModeTaskExit();
        }
        for (s32 frames = 0; frames != 200 && gDisplayState.displayOwner; frames++) {
            run();
        }
        EXPECT_EQ(gDisplayState.displayOwner, 0);
        // A film that goes on keeps the queue busy, so idle is expected just where the view has
        // changed.
        EXPECT_EQ(cdCmdIsIdle(), changesView);
        // Ends the film that came back, so that the next round starts with a free queue.
        cdCmdRequestCancel();
        run(60);
    }
}

TEST_F(SessionLoad, AWarpWaitsForTheFilmsEnd) {
    startGame();
    run(2);
    cdCmdEnqueue(CD_CMD_PLAY_MOVIE, nullptr, nullptr);
    run(20);
    GameLocationKey there = gGameSession->location;
    there.view = 2;
    cyDebugWarp(&there);
    run();
    EXPECT_TRUE(gameGetTaskSlot(GAME_TASK_SLOT_VIEW_GATE)) << "the film still has the room's memory";
    // The warp is put off, not dropped: once the film has ended it arrives where it was asked to.
    arrive();
    EXPECT_EQ(gGameSession->location.view, 2);
}

TEST_F(SessionLoad, ThePlayerIsAskedForTheDiscOfTheNextStage) {
    startGame();
    run(2);
    // Exchanges the last five characters for the second disc's, so a path ending in 1.cue then
    // ends in 2.cue.
    const std::string other = discFile().replace(discFile().size() - 5, 5, "2.cue");
    host::copyPath(host::gState.discPaths[1], CY_PATH_BYTES, other.c_str());
    gMcSaveData[0].state.location = placeIn(STAGE_SHELTER, area::ShelterB2SouthMaintenanceWalkway);
    // The message about the mounted disc is the sign that the change took place, so the output is
    // caught before the room is left.
    testing::internal::CaptureStderr();
    leaveRoom();
    arrive();
    EXPECT_NE(testing::internal::GetCapturedStderr().find("[disc] mounted Disc 2"), std::string::npos);
    EXPECT_TRUE(fsIsStageCdfAvailable(4));
    // An empty path again, so that later tests don't find a second disc.
    host::gState.discPaths[1][0] = 0;
}

TEST_F(SessionLoad, AWayIntoAnAreaWithoutARoomLeadsBack) {
    constexpr u8 NO_ROOM = 33;
    startGame();
    // The session claims to be in the hallway, entered by warp 2. As the save data name an area
    // without a room, the reload has to fall back on exactly this place, warp included.
    gGameSession->location = placeIn(STAGE_MERIDANE, area::MeridaneHallway, {.warp = 2});
    gMcSaveData[0].state.location = {
        .view = 1, .roomState = 1, .area = NO_ROOM, .stage = STAGE_SALTREACH, .warp = 1, .variant = 1};
    leaveRoom();
    arrive();
    EXPECT_EQ(gGameSession->location.area, area::MeridaneHallway);
    EXPECT_EQ(gGameSession->location.warp, 2);
}

TEST_F(SessionLoad, WhoeverDiesIsNotMovedAnyMore) {
    startGame();
    // A death under way makes the reload task end itself in its first state, whatever the save
    // data ask for.
    gGameSession->deathVariant = 1;
    gMcSaveData[0].state.location.view = 2;
    const Task* gate = gameGetTaskSlot(GAME_TASK_SLOT_VIEW_GATE);
    spawn(gameFlowReloadSessionTask, GAME_FLOW_RELOAD_SKIP_BATTLE_ESCAPE);
    run(20);
    // The same task in the slot means that the room was never torn down.
    EXPECT_EQ(gameGetTaskSlot(GAME_TASK_SLOT_VIEW_GATE), gate);
}

TEST_F(SessionLoad, AnAreaThatTheDiscLacksIsDarkButRuns) {
    constexpr u8 DEBUG_ROOM = 21; // the tables have a row for it
    gMcSaveData[0].state.location = {
        .view = 1, .roomState = 1, .area = DEBUG_ROOM, .stage = STAGE_MERIDANE, .warp = 1, .variant = 1};
    // Caught and thrown away: complaints about the absent files are expected here and would
    // clutter the test's output.
    testing::internal::CaptureStderr();
    spawn(gameFlowStartSessionTask);
    arrive();
    run(2);
    testing::internal::GetCapturedStderr();
    // The picture stays black, though arrive() has seen the view become ready: a lacking file
    // doesn't hold up the start of the room.
    EXPECT_EQ(shown(), _gBlack);
}
