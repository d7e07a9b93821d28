// She plays the plaza: for its tests, and for those who look at its pictures.
#pragma once

#include "main/disc/cdqueue.h"
#include "main/frame/display.h"
#include "main/tasks/session.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/plaza/plaza_films.h"
#include "tour/story_player.h"

class PlazaPlayer : public virtual StoryPlayer {
protected:
    /// After the movie.
    void arriveOnPlaza() {
        EXPECT_TRUE(holdUntil(0, mayWalk));
        hold(0, 30);
        EXPECT_TRUE(holdUntil(0, [] { return gCdCmdQueue.blockGamePause && !gDisplayState.displayOwner; }));
        EXPECT_TRUE(holdUntil(0, isAtRest));
        hold(0, 10);
    }
    static s32 frame() { return gCdCmdQueue.sceneFrame; }
    static bool isAtRest() {
        return cdCmdIsIdle() && gCdCmdQueue.movieReady && plazaIsWalk(gCdCmdQueue.plazaStreamSubId);
    }
    static bool isLeaving() { return gMcSaveData[0].state.location.area == area::MeridaneWestElevatorHall; }

    /// In each frame: the next room begins soon.
    bool leaveBy(u16 button) {
        constexpr s32 FRAMES_MAX = 3000, EVERY = 30;
        for (s32 i = 0; !isLeaving() && i != FRAMES_MAX; i++) {
            hold(i % EVERY < 3 ? button : u16{0});
        }
        return isLeaving();
    }
    /// She comes to the next scene, and it ends.
    void meet(s32 x, s32 z, u16 button) {
        goTo(x, z, 0);
        EXPECT_TRUE(holdUntil(
            0, [] { return gGameSession->eventState != 0; }, 900))
            << "nothing happens";
        EXPECT_TRUE(pressUntil(button, [] { return mayWalk() || isLeaving(); })) << "it has no end";
    }
};

/// From there, without what comes before.
class PlazaTest : public PlazaPlayer {
protected:
    PlazaTest() {
        startProgram();
        beginGame(placeIn(STAGE_MERIDANE, area::MeridanePlaza));
        arriveOnPlaza();
    }
};
