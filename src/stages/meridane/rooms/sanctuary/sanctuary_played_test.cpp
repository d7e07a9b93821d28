// The sanctuary and the roof garden as they are played: Orsk, the radio, the bomb, the card, and what hangs
// in the trees.
#include "gameplay/collision/collision.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/task_fixture.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"
#include "tour/fighter_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

// Plays the sanctuary and the roof garden through with pad input, and reads the outcome from game
// flags, object states, collision triggers and running tasks. One long test runs twice, with the
// scenes watched and with them skipped, and expects the same flags either way. Its steps build on
// one another: Orsk's scene, the red key, the radio call, the card, the fight and the way back.
// Two shorter tests start the mosaic by message and follow its tiles and shards by counting tasks.
TaskRoutine meridaneSanctuaryMosaicTileTask, meridaneSanctuaryMosaicShardTask;

namespace {

// Numbers under which areaGetCurrentObjectState knows the two things; take() waits until they read
// as taken.
constexpr s32 RED_KEY = 28, CARD_KEY = 19;
constexpr Post ON_ROOF[] = {{-6000, -8500}, {-6600, -6500}, {-7800, -4700}, {-5700, -4700}, {-5500, -6500}};

class SanctuaryPlayed : public Fighter, public testing::WithParamInterface<bool> {
protected:
    SanctuaryPlayed() { skips = GetParam(); }

    static void expect(std::initializer_list<std::pair<s32, s32>> flags) {
        for (const auto& [flag, value] : flags) {
            EXPECT_EQ(gameFlagGetNibble(flag), value) << "flag " << flag;
        }
    }
    // A failed ASSERT leaves only this helper, and the calling test goes on with its next line.
    // The last wait matters because the goTo that follows needs her free to walk.
    void take(s32 thing, s32 yaw) {
        ASSERT_TRUE(turnTo(yaw));
        ASSERT_TRUE(
            pressUntil(PAD_CROSS, [thing] { return areaGetCurrentObjectState(thing) == AREA_OBJECT_TAKEN; }));
        ASSERT_TRUE(goOnUntil(mayWalk));
    }
};

class Mosaic : public PlayerTest {
protected:
    Mosaic() {
        mayBeUnseen = true;
        startProgram();
        newGame(placeIn(STAGE_MERIDANE, area::MeridaneSanctuary, {.view = 16, .variant = 2}));
        gMcSaveData[0].state.location.view = VIEW;
        // Forty frames pass without a button before the start message, so it reaches a room that
        // is already running.
        hold(0, 40);
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM_EFFECT), MOSAIC_MESSAGE_START, 0, 0);
    }
    // Counts tasks by their routine. Both routines are declared outside the unnamed namespace
    // because inside it they would name different functions, which nothing defines.
    static s32 pieces() { return tasksRunning(meridaneSanctuaryMosaicTileTask); }
    static s32 shards() { return tasksRunning(meridaneSanctuaryMosaicShardTask); }

    static constexpr u8 VIEW = 16;
};

} // namespace

TEST_P(SanctuaryPlayed, SheMeetsOrskAndIsCalledOntoTheRoof) {
    startProgram();
    newGame(placeIn(STAGE_MERIDANE, area::MeridaneHallway));
    enter(placeIn(STAGE_MERIDANE, area::MeridaneSanctuary, {.view = 2, .warp = 3}));
    // Waiting for the flag alone would not do: she must also have control again before the first
    // goTo.
    ASSERT_TRUE(
        goOnUntil([] { return gameFlagGetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS) == 2 && mayWalk(); }));
    expect({{GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, 5},
            {GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, 2},
            {GAME_FLAG_MERIDANE_SANCTUARY_ORSK_LEFT, 0},
            {GAME_FLAG_MERIDANE_SANCTUARY_BOMB_SCENE_STATE, 0},
            {GAME_FLAG_MERIDANE_OBSERVATORY_FORKED_ROAD_RIDE_SEEN, 1},
            {GAME_FLAG_STORY_DIALOGUE_INDEX, 5}});
    // The same goal is tried again at the end, when Orsk has left, and must then be reached.
    EXPECT_FALSE(goTo(-6300, -3300)) << "Orsk lies there";

    ASSERT_TRUE(goTo(-7300, -5000));
    ASSERT_TRUE(goTo(-8500, -5150));
    take(RED_KEY, FACING_SOUTH);
    const WorldCollisionTrigger* const actions = gMeridaneSanctuaryRoomCollisionResources[0].actionTriggers;
    // With the key gone its trigger must be off, while trigger 0 stays on, which shows that not
    // the whole table was disabled.
    EXPECT_FALSE(actions[6].flags & WORLD_COLLISION_TRIGGER_ENABLED);
    EXPECT_TRUE(actions[0].flags & WORLD_COLLISION_TRIGGER_ENABLED);

    ASSERT_TRUE(goTo(-6900, -5000));
    // Not asserted, as the radio call may take control before she arrives. The wait below decides
    // whether it came.
    goTo(-5600, -7400);
    ASSERT_TRUE(goOnUntil([] {
        return isAt(area::MeridaneRoofGarden) &&
               gameFlagGetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ORSK_LEFT) == 1 && mayWalk();
    }));
    expect({{GAME_FLAG_MERIDANE_SANCTUARY_ORSK_LEFT, 1},
            {GAME_FLAG_MERIDANE_SANCTUARY_BOMB_SCENE_STATE, 1},
            {GAME_FLAG_MERIDANE_ROOF_GARDEN_ENEMY_DROP_STATE, 0}});

    ASSERT_TRUE(goTo(-6300, -3900));
    take(CARD_KEY, FACING_NORTH);
    goTo(-5900, -5200);
    goTo(-5900, -6600);
    // The battle can be active while a script still runs, so both are checked before enemies are
    // counted and the fight begins.
    ASSERT_TRUE(goOnUntil([] { return sceneIsBattleActive() && !evsIsScriptRunning(); }));
    expect({{GAME_FLAG_MERIDANE_ROOF_GARDEN_ENEMY_DROP_STATE, 2}});
    EXPECT_EQ(enemies().size(), 4u);
    // Starts the fight from full health, whatever the way here has cost her.
    playerStateRestoreFullHpMp();
    posts = ON_ROOF;
    medicines = {INVENTORY_ITEM_RECOVERY_1, INVENTORY_ITEM_RECOVERY_1, INVENTORY_ITEM_RECOVERY_2};
    ASSERT_TRUE(winsFight());
    ASSERT_TRUE(goOnUntil(mayWalk));

    goTo(-5900, -5000); // from wherever the fight has ended
    hold(PAD_RIGHT, 15);
    ASSERT_TRUE(goTo(-5900, -7000) && goTo(-6000, -8800));
    ASSERT_TRUE(turnTo(FACING_SOUTH));
    press(PAD_CROSS);
    ASSERT_TRUE(goOnUntil([] { return isIn(area::MeridaneSanctuary); }));
    EXPECT_EQ(sceneFindPlacedActor(1), nullptr) << "Orsk has left";
    // Coming back after the call leaves the state at 1; the value 2 is for those who missed the
    // call.
    expect({{GAME_FLAG_MERIDANE_SANCTUARY_BOMB_SCENE_STATE, 1}});
    ASSERT_TRUE(goTo(-6900, -5000));
    EXPECT_TRUE(goTo(-6300, -3300));
}
INSTANTIATE_TEST_SUITE_P(All, SanctuaryPlayed, testing::Bool(),
                         [](const testing::TestParamInfo<bool>& skips) {
                             return skips.param ? "Skipped" : "Watched";
                         });

TEST_F(Mosaic, BurstsIntoShardsThatVanish) {
    hold(0, 2);
    // 88 tile tasks in all, counted two frames after the start message.
    EXPECT_EQ(pieces(), 72 + 16);
    EXPECT_TRUE(holdUntil(
        0, [] { return shards() > 10; }, 60));
    // Checked while more than ten shards are about, when the effect is crowded.
    EXPECT_LE(gRoomEffectState->effectCount, 128);
    EXPECT_TRUE(holdUntil(
        0, [] { return pieces() == 0 && shards() == 0; }, 400));
}

/// What still lies on the gallery goes when the camera looks elsewhere.
TEST_F(Mosaic, IsClearedAsideOfItsView) {
    constexpr u8 ASIDE = 12;
    // An x coordinate: pieces below it count as lying on the gallery.
    constexpr s32 GALLERY = -10500;
    ASSERT_TRUE(holdUntil(
        0, [] { return shards() > 10; }, 60));
    gMcSaveData[0].state.location.view = ASIDE;
    // Walks the default task list from the entry after its head. Pieces whose body is already
    // released are passed over, since their tasks may still be linked. The routine is tested
    // first, so effectCoordOf is asked only about mosaic pieces.
    const auto isCleared = [] {
        for (const Task* task = gTaskDefaultList.next; task; task = task->node.next) {
            const bool isPiece = task->callback == meridaneSanctuaryMosaicTileTask ||
                                 task->callback == meridaneSanctuaryMosaicShardTask;
            if (isPiece && task->bodyKind != TASK_BODY_RELEASED &&
                effectCoordOf(task)->coord.t[0] < GALLERY) {
                return false;
            }
        }
        return true;
    };
    // Without this the test would also pass if nothing had ever lain on the gallery.
    EXPECT_FALSE(isCleared());
    EXPECT_TRUE(holdUntil(0, isCleared, 15));
    EXPECT_GT(pieces(), 0) << "the others still fall";
}
