// The patio as it is played: a soldier's cry, the fight, his warning, and the cafeteria's door.
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_place.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/model_object.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "shared/kit/joints.h"
#include "shared/moves/steering.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/patio/patio.h"
#include "tour/player_fixture.h"

#include <algorithm>

// Declared here for its address, by which the test below tells the motes from other tasks.
TaskRoutine meridanePatioLightMoteTask;

namespace {

constexpr s32 NORTH = 0;

class PatioPlayed : public PlayerTest {
protected:
    // The framework builds a new fixture for each test, so each one starts the program for itself.
    PatioPlayed() { startProgram(); }

    /// She walks until it begins, and reads it to its end.
    void meetScene(s32 x, s32 z, s32 scene) {
        // The result isn't checked, because the scene may stop her before she arrives.
        goTo(x, z);
        EXPECT_TRUE(holdUntil(
            0, [scene] { return gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS) == scene; }));
        EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    }
    void tryCafeteria(s32 flagAfterwards) {
        // She comes in two legs, first level with the door and then up to it, and must face it
        // before Cross is pressed.
        EXPECT_TRUE(goTo(-2500, 400));
        EXPECT_TRUE(goTo(-2500, 1850));
        EXPECT_TRUE(turnTo(NORTH));
        press(PAD_CROSS);
        EXPECT_TRUE(pressUntil(PAD_CROSS, [=] {
            return gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE) == flagAfterwards &&
                   mayWalk();
        }));
    }
};

} // namespace

// The order is that of the room's rules: the opening sets 3, and the follow-up can set 4 only when
// the stranger is dead. So she must shoot before she walks to the second place.
TEST_F(PatioPlayed, SheFightsHearsTheSoldierAndUsesTheKey) {
    newGame(placeIn(STAGE_MERIDANE, area::MeridanePatio));
    EXPECT_TRUE(goTo(-500, 200));
    meetScene(-3250, 200, 3);
    EXPECT_TRUE(shootAll());
    // The follow-up waits while the HUD still has the victory to tell, so this must be read away
    // first.
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << "she reads what it brought";
    meetScene(-4800, 200, 4);
    // The follow-up's script sets this state when the soldier has slumped.
    EXPECT_EQ(gGameSession->location.roomState, 2);

    // The first try takes the door from 0 to 1. With the key's step 2 set by hand, the second
    // brings the question, which Cross answers, and leads to 3.
    tryCafeteria(1);
    gameFlagSetNibble(GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE, 2); // as who has the key
    tryCafeteria(3);
    EXPECT_TRUE(holdUntil(0, [] { return isIn(area::MeridaneCafeteria); }));
}

/// She runs away from those on the roof, and turns to them.
TEST_F(PatioPlayed, SheTurnsAboutInTheAmbush) {
    newGame();
    // Set before she enters: the ambush needs exactly step 2, and the room places its figures by
    // this flag as it starts.
    gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 2);
    enter(placeIn(STAGE_MERIDANE, area::MeridanePatio, {.roomState = 3, .warp = 3, .variant = 2}));
    EXPECT_TRUE(holdUntil(0, mayWalk));
    goTo(-1500, 200);
    // Both are needed, since the script can start the battle before it has ended itself.
    EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return sceneIsBattleActive() && !evsIsScriptRunning(); }));
    // She has turned by half a circle; 64 of 4096 allows for less than six degrees.
    EXPECT_NEAR(headingOf(*playerStatusCoordMtx()), NORTH, 64);
    EXPECT_EQ(gSceneCombatState.battleRefs, 2);
}

TEST_F(PatioPlayed, MotesHoverRoundTheLamps) {
    newGame(placeIn(STAGE_MERIDANE, area::MeridanePatio));
    // The places come in the order of the task list, and the comparison below relies on that order
    // staying the same.
    const auto look = [] {
        std::vector<VECTOR3> places;
        for (const Task* task = gTaskDefaultList.next; task; task = task->node.next) {
            if (task->callback == meridanePatioLightMoteTask) {
                places.push_back(placeOf(modelObjectFrameOf(task)->coord));
            }
        }
        return places;
    };
    const std::vector<VECTOR3> first = look();
    // Three motes at each of three lamps. An ASSERT, because the loop below indexes both lists.
    ASSERT_EQ(first.size(), 9u);
    hold(0, 300);
    const std::vector<VECTOR3> later = look();
    ASSERT_EQ(later.size(), 9u);
    s32 moved = 0;
    for (size_t i = 0; i != later.size(); i++) {
        // No mote may have run far away, but it is enough if some have moved: those whose lamp is
        // out of view stand still.
        const s32 way = distanceBetween(first[i], later[i]);
        EXPECT_LT(way, 6000);
        moved += way > 20;
    }
    EXPECT_GT(moved, 0) << "in this view";
}

/// Her head follows the soldier, and then wanders off.
TEST_F(PatioPlayed, SheLooksAtTheSoldier) {
    constexpr s32 CHEST = 2, HEAD = 4;
    newGame(placeIn(STAGE_MERIDANE, area::MeridanePatio));
    // Called directly, past the conditions of the room's action.
    patio::playFollowUp();
    s32 leftmost = 0, rightmost = 0;
    // Besides answering, this measures her head on each call, so the loop must call it in every
    // frame.
    const auto isOver = [&] {
        const GfxCoord* const parts = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)->extra.tmd->coords;
        // Head against chest, so that a turn of her whole body doesn't count.
        const s32 turn = yawDifference(headingOf(inRoom(parts[CHEST])), headingOf(inRoom(parts[HEAD])));
        leftmost = std::min(leftmost, turn);
        rightmost = std::max(rightmost, turn);
        return !evsIsScriptRunning();
    };
    // Cross is down for one frame in thirty, which gives separate presses; after 3000 frames the
    // loop gives up.
    for (s32 frame = 0; !isOver() && frame != 3000; frame++) {
        hold(frame % 30 == 0 ? u16{PAD_CROSS} : u16{0});
    }
    EXPECT_FALSE(evsIsScriptRunning());
    // About 26 degrees between the two extremes.
    EXPECT_GT(rightmost - leftmost, 300);
}
