// The plaza as it is played: the film goes with her, officers and a wreck stop her, and she gets into the
// tower.
#include "gameplay/light/lights.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/place_in.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/tasks/messages.h"
#include "stages/meridane/actors/police_officers/police_officers.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/plaza/plaza_fixture.h"
#include "stages/meridane/rooms/plaza/plaza_walk.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace {

// Plays the plaza through the fixture's pad input and checks what the film, the scenes and the
// officers make of it. The tests hold or press buttons for some frames, or until a condition is
// met, and then read the game's own state: the picture shown, gCdCmdQueue, the officers' tasks,
// the lights. Two whole ways to the tower share walkToTower and differ in the button with which
// she meets the scenes. Other tests call the plaza's functions or send messages themselves.
constexpr s32 NORTH_WEST = 3584;

class PlazaPlayed : public PlazaTest {
protected:
    static bool hasBody(PoliceOfficer who) { return policeOfficer(who)->firstChild; }
    // Reads through the first child without a check, so the officer must have a body by then.
    static s32 clipOfBody(PoliceOfficer who) { return policeOfficer(who)->firstChild->spawnArg1.value; }

    /// No picture is left out by more than the film itself does when it begins anew.
    template <typename Condition> bool walkUntil(u16 buttons, Condition isMet, s32 framesMax = 900) {
        constexpr s32 JUMP = 4;
        s32 before = frame();
        return holdUntil(
            buttons,
            [&] {
                // Measured from the last check and not from the start: a long walk passes, but a
                // sudden leap fails. After picture 60 the next check may find 56 to 64.
                EXPECT_LE(std::abs(frame() - before), JUMP) << "from picture " << before;
                before = frame();
                return isMet();
            },
            framesMax);
    }
    void walkToTower(u16 button) {
        meet(16000, 3300, button);
        EXPECT_TRUE(goTo(9500, 6300, 0));
        // The wreck's script is started without a skip script, so both ways use the same button
        // here.
        meet(5500, 8500, PAD_CROSS);
        EXPECT_EQ(gCdCmdQueue.plazaStreamSubId, PLAZA_FILM_FORWARD) << "her way goes on";
        // The result is left unchecked: this spot lies inside the entrance's trigger, so the scene
        // may take her over before she gets here.
        goTo(1300, 13600, 0);
        EXPECT_TRUE(leaveBy(button));
        const GameLocationKey& to = gMcSaveData[0].state.location;
        EXPECT_EQ(to.stage, STAGE_MERIDANE);
        EXPECT_EQ(to.roomState, 1);
        EXPECT_EQ(to.warp, 1);
        EXPECT_EQ(gCdCmdQueue.plazaStreamSubId, PLAZA_FILM_FORWARD) << "for the next visit";
        EXPECT_FALSE(gCdCmdQueue.blockGamePause);
    }
};

TEST_F(PlazaPlayed, TheFilmGoesWithHer) {
    EXPECT_EQ(frame(), 1);
    const auto hasMoved = [] { return frame() != 1 || !cdCmdIsIdle(); };
    EXPECT_FALSE(holdUntil(0, hasMoved, 60)) << "she stands";
    EXPECT_TRUE(turnTo(FACING_EAST));
    // The way back counts only from the second picture on, so a walk to the east at picture 1 must
    // change nothing.
    EXPECT_FALSE(holdUntil(PAD_UP, hasMoved, 40)) << "nothing lies behind the first picture";

    EXPECT_TRUE(goTo(23600, 2000, 0));
    EXPECT_TRUE(walkUntil(PAD_UP, [] { return frame() == 60; }));
    EXPECT_FALSE(hasBody(POLICE_OFFICER_SERGEANT));
    EXPECT_TRUE(holdUntil(0, isAtRest));
    // The film may run on past 60 before it rests, so the picture to compare with is read only
    // now.
    const s32 turnedAt = frame();
    EXPECT_TRUE(turnTo(FACING_EAST));
    EXPECT_EQ(frame(), turnedAt);
    // The two films count from opposite ends: with 300 frames, picture 60 of one is 300 + 1 - 60 =
    // 241 of the other. A slip there would show as a leap in walkUntil.
    EXPECT_TRUE(walkUntil(PAD_UP, [turnedAt] { return frame() == turnedAt - 20; }));
    EXPECT_EQ(gCdCmdQueue.plazaStreamSubId, PLAZA_FILM_BACK);
    EXPECT_TRUE(holdUntil(0, isAtRest));
    // A full turn is 4096, so this is 3072, three quarters of it: due west, where the tower lies.
    EXPECT_TRUE(turnTo(NORTH_WEST - 512));
    EXPECT_TRUE(walkUntil(PAD_UP, [] { return frame() == 80; }));
    hold(0);
    EXPECT_TRUE(hasBody(POLICE_OFFICER_SERGEANT)) << "the film shows his place";
    EXPECT_FALSE(hasBody(POLICE_OFFICER_ROOKIE));
}

TEST_F(PlazaPlayed, SheSeesAllAndGetsIn) {
    walkToTower(PAD_CROSS);
}

TEST_F(PlazaPlayed, SheSkipsAllAndGetsIn) {
    walkToTower(PAD_START);
}

TEST_F(PlazaPlayed, TheSergeantHasAWordForHerTwice) {
    meet(16000, 3300, PAD_START);
    EXPECT_TRUE(goTo(13900, 5100, 0));
    EXPECT_TRUE(turnTo(NORTH_WEST));
    // His second trigger wants the button, so 60 frames without it must not start a scene.
    hold(0, 60);
    EXPECT_TRUE(mayWalk()) << "she hasn't asked";
    constexpr s32 SOMETHING_BIG = 9, WATCH_YOURSELF = 10, STANDS = 5;
    // The third script serves for each later question too, hence STANDS twice.
    for (const s32 clip : {SOMETHING_BIG, WATCH_YOURSELF, STANDS, STANDS}) {
        press(PAD_CROSS);
        EXPECT_TRUE(holdUntil(0, [] { return gGameSession->eventState != 0; }));
        hold(0, 30);
        EXPECT_EQ(clipOfBody(POLICE_OFFICER_SERGEANT), clip);
        EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    }
}

TEST_F(PlazaPlayed, SheLooksRoundAndIsWhereSheWas) {
    constexpr s32 NORTH = 0;
    const MATRIX camera = GsWSMATRIX;
    EXPECT_TRUE(turnTo(NORTH));
    hold(0, 30);
    EXPECT_FALSE(capIsBusy()) << "not before she presses the button";
    press(PAD_CROSS);
    EXPECT_TRUE(holdUntil(0, [] { return capIsBusy() != 0; }));
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    // Compares the camera's place only, not its rotation.
    EXPECT_TRUE(std::ranges::equal(camera.t, GsWSMATRIX.t));
    EXPECT_TRUE(goTo(22500, 2100, 0)) << "and goes on";
    EXPECT_GT(frame(), 10);
}

TEST_F(PlazaPlayed, SirensLightWhatIsNear) {
    constexpr s32 TURN_FRAMES = 32, BLUE = 1, RED = 6;
    std::set<s32> reaches;
    for (s32 i = 0; i != TURN_FRAMES; i++) {
        hold(0);
        const WorldCoordTransientPointLight &blue = gWorldCoordTransientPointLights[BLUE],
                                            &red = gWorldCoordTransientPointLights[RED];
        EXPECT_TRUE(blue.framesLeft && red.framesLeft) << "both are in the picture";
        EXPECT_GT(blue.light.head.color.b, blue.light.head.color.r);
        EXPECT_GT(red.light.head.color.r, red.light.head.color.b);
        // The set keeps each reach once, so a light that jumps between two values would count as 2
        // and fail.
        reaches.insert(blue.light.outer);
    }
    EXPECT_GT(reaches.size(), 8u) << "it turns";
}

/// A script asks for both in one frame, and the picture stands still once.
TEST_F(PlazaPlayed, BothOfficersCanMoveAtOnce) {
    EXPECT_TRUE(goTo(18500, 2700, 0)); // the sergeant is seen from here
    EXPECT_TRUE(holdUntil(0, isAtRest));
    constexpr AnimationPlayRequest SERGEANT = scriptRequest(16, 0, false),
                                   ROOKIE = scriptRequest(12, 0, false);
    const auto ask = [](PoliceOfficer who, const AnimationPlayRequest& clip) {
        taskMessageDispatch(policeOfficer(who), ACTOR_MESSAGE_SET_MODEL_DRAW, who == POLICE_OFFICER_ROOKIE,
                            taskMessageWord(&clip));
    };
    // No frame passes between the two requests, so the second comes before the first has been
    // carried out.
    ask(POLICE_OFFICER_SERGEANT, SERGEANT);
    ask(POLICE_OFFICER_ROOKIE, ROOKIE);
    EXPECT_TRUE(gDisplayState.displayOwner);
    EXPECT_TRUE(holdUntil(
        0, [] { return !gDisplayState.displayOwner; }, 5));
    EXPECT_EQ(clipOfBody(POLICE_OFFICER_SERGEANT), SERGEANT.animationId);
    EXPECT_EQ(clipOfBody(POLICE_OFFICER_ROOKIE), ROOKIE.animationId);
    for (const PoliceOfficer who : {POLICE_OFFICER_SERGEANT, POLICE_OFFICER_ROOKIE}) {
        // Siblings form a ring. A body that is its own next sibling is the only child, so no
        // earlier body has been left behind.
        EXPECT_EQ(policeOfficer(who)->firstChild->nextSibling, policeOfficer(who)->firstChild) << "one body";
    }
}

TEST_F(PlazaPlayed, AScenesFilmRunsForwards) {
    constexpr s32 SOON = 10;
    // A scene's film must not inherit this flag. Run backwards, the tenth frame would be a picture
    // near the film's end and not picture 10.
    gCdCmdQueue.reverseSceneFrames = 1; // she has stepped back last
    plaza::walkRests();
    plaza::showFilm(PLAZA_FILM_WRECK);
    EXPECT_TRUE(holdUntil(0, [] { return gCdCmdQueue.movieFrame == SOON; }));
    EXPECT_EQ(frame(), SOON);
}

/// The disc has no such film for the hallway.
TEST_F(PlazaPlayed, NobodyWaitsForAMissingFilm) {
    enter(placeIn(STAGE_MERIDANE, area::MeridaneHallway));
    plaza::showFilm(PLAZA_FILM_WRECK);
    EXPECT_FALSE(plaza::hasFilmBegun());
    // The queue has to report ready and run empty within 20 frames, or a scene that waits for it
    // would hang.
    EXPECT_TRUE(holdUntil(
        0, [] { return gCdCmdQueue.movieReady && cdCmdIsIdle(); }, 20));
}

} // namespace
