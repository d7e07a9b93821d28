// The cafeteria as it is played: the woman, the movie, the fight, the journal, and Orsk.
#include "gameplay/combat/combat.h"
#include "gameplay/items/placed_objects.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/model_object.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"
#include "main/tasks/task_rows.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/cafeteria/cafeteria.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

#include <algorithm>
#include <cstdlib>

// Declared here so that _count can match them against a task's callback: the tests recognise the
// room's effects by their routine and hold no handle on the tasks.
TaskRoutine meridaneCafeteriaModelWanderTask, meridaneCafeteriaPuffTask;

namespace {

using namespace cafeteria;

// The journal's number among the area's objects, as areaGetCurrentObjectState takes it; it is not
// the number of the action that picks it up.
constexpr s32 JOURNAL = 3;

// Plays the story once with its scenes watched and once with them skipped. The parameter is in
// skips before the program starts, and both runs must reach the same end.
class CafeteriaPlayed : public Reader, public testing::WithParamInterface<bool> {
protected:
    CafeteriaPlayed() { skips = GetParam(); }
};

// Walks the default task list from the head's successor to the null that ends it, so an empty list
// gives 0.
s32 _count(TaskFunc function) {
    s32 count = 0;
    for (const Task* task = gTaskDefaultList.next; task; task = task->node.next) {
        count += task->callback == function;
    }
    return count;
}

// Starts in view 2 with room state 4 and variant 6. Row 6 of the room's variants is empty, so it
// names no figures that could disturb the counts.
class CafeteriaEffects : public PlayerTest {
protected:
    CafeteriaEffects() {
        startProgram();
        newGame(placeIn(STAGE_MERIDANE, area::MeridaneCafeteria, {.view = 2, .roomState = 4, .variant = 6}));
    }
};

} // namespace

/// Three run off one after the other, two stay on their cupboard longer.
TEST_F(CafeteriaEffects, SmallCreaturesFlee) {
    EXPECT_EQ(_count(meridaneCafeteriaModelWanderTask), 5);
    EXPECT_TRUE(holdUntil(
        0, [] { return _count(meridaneCafeteriaModelWanderTask) <= 2; }, 300));
}

TEST_F(CafeteriaEffects, PuffsDriftInOneViewAlone) {
    constexpr u8 VIEW = 9;
    const auto puffs = [] { return _count(meridaneCafeteriaPuffTask); };
    const auto tellPuffs = [](s32 isOn) {
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM_EFFECT), CAP_ROOM_EFFECT_MESSAGE_3000, isOn,
                            0);
    };
    tellPuffs(1);
    hold(0, 5);
    EXPECT_EQ(puffs(), 0);
    // The view is written straight into the state, with no walk to get there. The puffs were
    // switched on before, yet their count stays 0 until this view is the current one.
    gMcSaveData[0].state.location.view = VIEW;
    EXPECT_TRUE(holdUntil(0, [puffs] { return puffs() > 0; }));
    EXPECT_GE(puffs(), 40) << "they are there already";
    const s32 atFirst = puffs();
    hold(0, 5);
    // Two more for each of five frames: from 40 the count must reach 50.
    EXPECT_EQ(puffs(), atFirst + 5 * 2);
    tellPuffs(0);
    hold(0, 2);
    EXPECT_EQ(puffs(), 0);
}

/// It falls past her until she touches it.
TEST_F(CafeteriaEffects, LooseThingsAreKicked) {
    Task* const thing = taskSpawn(TASK_BANK_PLAYER, PLAYER_TASK_LOOSE_PROP, 0, 0);
    ASSERT_TRUE(thing);
    // The task's first run allocates its work and puts the prop above her; only after it does the
    // frame hold a place worth reading.
    hold(0, 2);
    s32* const at = modelObjectFrameOf(thing)->coord.t;
    const s32 high = at[1];
    EXPECT_EQ(at[2], place()[2] + 2048);
    hold(0, 3);
    // It sinks 128 in each of three frames, 384 together; y grows downwards.
    EXPECT_EQ(at[1], high + 3 * 128);
    std::copy_n(place(), 3, at);
    // From 900 above her it sinks 512 in the four frames below and meets her on the way. Sinking
    // changes y alone, so the sideways distance checked at the end can only come from a kick.
    at[1] -= 900;
    hold(0, 4);
    EXPECT_GT(std::abs(at[0] - place()[0]) + std::abs(at[2] - place()[2]), 60);
}

TEST_P(CafeteriaPlayed, SheFightsTakesTheJournalAndIsBackOnThePatio) {
    startProgram();
    newGame(placeIn(STAGE_MERIDANE, area::MeridaneHallway));
    gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 1); // as who has the key
    enter(placeIn(STAGE_MERIDANE, area::MeridaneCafeteria, {.view = 2}));
    ASSERT_TRUE(holdUntil(0, mayWalk));
    goTo(-1900, 0);
    ASSERT_TRUE(holdUntil(0, [] { return gProgress == FIGHT_RUNS; }));
    // The intro script engages the battle at one of its middle steps, so an active battle alone
    // does not mean that the scene is over; the script must have ended too.
    ASSERT_TRUE(goOnUntil([] { return sceneIsBattleActive() && !evsIsScriptRunning(); }));
    EXPECT_EQ(gGameSession->location.roomState, 2);
    EXPECT_EQ(gGameSession->location.variant, 2);

    gPlayerStatus.hp = gPlayerStatus.hpMax = 900; // it strikes hard, and this player never dodges
    ASSERT_TRUE(shootAll());
    ASSERT_TRUE(goOnUntil([] { return gProgress == FIGHT_WON && mayWalk(); }));
    ASSERT_EQ(areaGetCurrentObjectState(JOURNAL), AREA_OBJECT_PRESENT);

    ASSERT_TRUE(goTo(-2550, 1000));
    ASSERT_TRUE(turnTo(0));
    ASSERT_TRUE(
        pressUntil(PAD_CROSS, [] { return areaGetCurrentObjectState(JOURNAL) == AREA_OBJECT_TAKEN; }));
    ASSERT_TRUE(goOnUntil([] { return isIn(area::MeridanePatio); }));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS), 2);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_CALL_STATE), 1);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX), 4);
    EXPECT_EQ(gGameSession->location.variant, 2) << "where two wait for her";
}
// Bool gives false and true, which the lambda turns into the readable names Watched and Skipped.
INSTANTIATE_TEST_SUITE_P(All, CafeteriaPlayed, testing::Bool(),
                         [](const testing::TestParamInfo<bool>& skips) {
                             return skips.param ? "Skipped" : "Watched";
                         });
