// The security room as it is played: its monitors and its power supply.
#include "gameplay/areas/room.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/panels/panel_fixture.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/security_room/security_room.h"

using namespace security_room;

namespace {

constexpr s32 BLUE = INVENTORY_COLLECTION_ID_BLUE_KEY, RED = INVENTORY_COLLECTION_ID_RED_KEY,
              PARTHENON = INVENTORY_COLLECTION_ID_PARTHENON_KEY;
// The cursor's x for each lock; both lie at the same height.
constexpr s32 LEFT_X = -56, RIGHT_X = 66, LOCKS_Y = 32;
constexpr s32 CAMERAS_Y = 86, LIGHT_X = -135, BRIGHTER_Y = -70, DARKER_Y = -52;
/// Of the cameras from view 8 on.
constexpr s32 CAMERAS_X[] = {-24, -1, 22, 45, 67, 88};

// Each test begins in the room with no panel open. The helpers leave her in front of a panel or
// back on her feet, so the tests can chain them.
class SecurityRoom : public PanelTest {
protected:
    SecurityRoom() { enterRoom(); }
    // The inventory outlives the test, so keys left over would reach the next one. As a destructor
    // it also runs when an ASSERT ends a test early.
    ~SecurityRoom() override { inventoryClearCollectedBits(); }

    void enterRoom() { enter(placeIn(STAGE_MERIDANE, area::MeridaneSecurityRoom, {.view = 3})); }
    static u8 view() { return gGameSession->location.view; }

    /// She walks there and uses them.
    void openMonitors() {
        EXPECT_TRUE(goTo(-780, 1600) && turnTo(0));
        press(PAD_CROSS);
        // Either view will do, since the route's progress decides between cameras and a dead
        // screen. A test that cares checks the view itself.
        EXPECT_TRUE(holdUntil(0, [] { return view() == VIEW_FIRST_CAMERA || view() == VIEW_DEAD_SCREEN; }));
        hold(0, 20);
    }
    void openPowerSupply() {
        EXPECT_TRUE(goTo(1200, 700));
        EXPECT_TRUE(turnTo(1024));
        press(PAD_CROSS);
        EXPECT_TRUE(holdUntil(0, [] { return view() == VIEW_LOCKS; }));
        hold(0, 20);
    }
    // Done when she may walk again, not when the view changes, so the next goTo can follow at
    // once.
    bool close() { return pressUntil(PAD_CIRCLE, mayWalk); }
    /// The text that is there, by its key, or -1.
    s32 readText() {
        if (!holdUntil(
                0, [] { return capIsBusy() != 0; }, 60)) {
            // No text came in time. Tests that only need some text compare with -1; the one for
            // the locks compares the exact key.
            return -1;
        }
        // Taken while the text is still up, before readOn carries it to its end.
        const s32 text = capGetVariantKey();
        EXPECT_TRUE(readOn());
        return text;
    }
};

TEST_F(SecurityRoom, ShowsASoldierAndOrskWhoWalksAway) {
    // Any value but 0 would do: it shows that opening the monitors sets the brightness back.
    gameFlagSetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_MONITOR_BRIGHTNESS, 7);
    openMonitors();
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_MONITOR_BRIGHTNESS), 0);
    ASSERT_TRUE(choose(LIGHT_X, DARKER_Y));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_MONITOR_BRIGHTNESS), 0)
        << "it is dark already";

    // Index 3 is view 8 + 3 = 11, the soldier's camera. It is chosen in the dark first, so that
    // the light alone can bring the text.
    ASSERT_TRUE(choose(CAMERAS_X[3], CAMERAS_Y));
    ASSERT_TRUE(holdUntil(0, [] { return view() == VIEW_SOLDIER; }));
    EXPECT_FALSE(capIsBusy()) << "she sees nobody in the dark";
    ASSERT_TRUE(choose(LIGHT_X, BRIGHTER_Y));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_MONITOR_BRIGHTNESS), 1);
    EXPECT_NE(readText(), -1);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_MONITOR_SCENES_SEEN), SEEN_SOLDIER);

    // View 8 + 2 = 10, with the brightness still at 1, so this time the text comes without a touch
    // of the light.
    ASSERT_TRUE(choose(CAMERAS_X[2], CAMERAS_Y));
    EXPECT_NE(readText(), -1);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_MONITOR_SCENES_SEEN),
              SEEN_SOLDIER | SEEN_ORSK);
    // Away from Orsk's camera to view 8: his scene must reach its end while another picture is
    // shown.
    ASSERT_TRUE(choose(CAMERAS_X[0], CAMERAS_Y));
    EXPECT_TRUE(holdUntil(
        0, [] { return gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_MONITOR_ORSK_SCENE_SEEN) == 1; },
        100))
        << "he walks on, whoever watches";
    ASSERT_TRUE(close());
    EXPECT_EQ(view(), VIEW_ROOM_AFTER_MONITORS);
    // Closing keeps the brightness; only the next opening clears it.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_MONITOR_BRIGHTNESS), 1);
}

TEST_F(SecurityRoom, HasADeadScreenLater) {
    // 2 + 1 = 3, the first step at which the monitors no longer work.
    gameFlagSetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, ROUTE_ESCALATOR_UNLOCKED + 1);
    openMonitors();
    EXPECT_EQ(view(), VIEW_DEAD_SCREEN);
    // With working monitors this would be the button of view 12. Here it may only bring a text and
    // must leave the view as it is.
    ASSERT_TRUE(point(CAMERAS_X[4], CAMERAS_Y));
    press(PAD_CROSS);
    EXPECT_NE(readText(), -1);
    EXPECT_EQ(view(), VIEW_DEAD_SCREEN);
    EXPECT_TRUE(close());
}

/// What each lock says, locked and released, to a look and to the keys that don't open it.
TEST_F(SecurityRoom, TellsOfItsLocks) {
    // The text follows from two things: 0 for a look or 2 for a key, plus 1 if this lock is
    // released. Released is a set of bits, 1 for the left and 2 for the right. So {2, RIGHT_X,
    // PARTHENON} gives 2 + 1 = 3, while {1, RIGHT_X, NO_KEY} gives 0, because only the left one is
    // released.
    constexpr s32 NO_KEY = 0;
    constexpr struct {
        s32 released, x, key, text;
    } CASES[] = {
        {0, LEFT_X, NO_KEY, 0},     {0, LEFT_X, RED, 2},     {0, LEFT_X, PARTHENON, 2},
        {0, RIGHT_X, NO_KEY, 0},    {0, RIGHT_X, BLUE, 2},   {1, LEFT_X, NO_KEY, 1},
        {1, LEFT_X, BLUE, 3},       {1, RIGHT_X, NO_KEY, 0}, {2, RIGHT_X, NO_KEY, 1},
        {2, RIGHT_X, PARTHENON, 3}, {2, LEFT_X, RED, 2},     {3, LEFT_X, NO_KEY, 1},
        {3, RIGHT_X, RED, 3},
    };
    // Opened once for all cases: the flag changes under the open panel, which therefore has to
    // read it afresh at each use.
    openPowerSupply();
    for (const auto& [released, x, key, text] : CASES) {
        SCOPED_TRACE(testing::Message() << "released " << released << ", at " << x << ", key " << key);
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS, released);
        // She then holds at most the key of this case.
        inventoryClearCollectedBits();
        if (key) {
            inventorySetCollectedBit(key);
        }
        ASSERT_TRUE(key ? useItem(x, LOCKS_Y) : choose(x, LOCKS_Y));
        EXPECT_EQ(readText(), text);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS), released);
    }
    EXPECT_TRUE(close());
}

TEST_F(SecurityRoom, OpensBothShutters) {
    // Uses one key on one lock and follows the movie back to the room. An ASSERT that fails in
    // here leaves only the lambda, and the test goes on after the call.
    const auto releaseWith = [this](s32 key, s32 x, u8 viewOfShutter, bool isWatched) {
        inventorySetCollectedBit(key);
        openPowerSupply();
        ASSERT_TRUE(useItem(x, LOCKS_Y));
        // The key is used up by the lock.
        EXPECT_FALSE(inventoryHasCollectedBit(key));
        ASSERT_TRUE(holdUntil(0, [=] { return view() == viewOfShutter; }));
        hold(0, 20);
        EXPECT_EQ(view(), viewOfShutter) << "the movie runs";
        // Watched, the movie gets a limit of 400 with no button held; skipped, PAD_START has to
        // end it within 60.
        EXPECT_TRUE(holdUntil(isWatched ? 0 : PAD_START, mayWalk, isWatched ? 400 : 60));
        EXPECT_TRUE(holdUntil(0, [] { return view() == VIEW_ROOM_AFTER_LOCKS && mayWalk(); }));
        EXPECT_FALSE(gGameSession->hideHud || gGameSession->cutsceneHold || gGameSession->eventState);
        EXPECT_TRUE(goTo(600, 0)) << "she obeys";
    };
    // The second round skips the movies and must leave the same flags as the first.
    for (const bool isWatched : {true, false}) {
        SCOPED_TRACE(isWatched);
        // The first round has released both locks, so the flags go back to where they were before
        // any key.
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS, 0);
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, 0);
        gameFlagSetNibble(GAME_FLAG_MAP_MARK_MERIDANE_OBSERVATORY, 2);
        releaseWith(BLUE, LEFT_X, VIEW_LEFT_OPENS, isWatched);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS), 1);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS), ROUTE_ESCALATOR_UNLOCKED);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MAP_MARK_MERIDANE_OBSERVATORY), 0);
        // The left lock is released already, so the flag must gain bit 2 and keep bit 1, which
        // makes 3.
        releaseWith(RED, RIGHT_X, VIEW_RIGHT_OPENS, isWatched);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS), 3);
    }
}

/// As the places before them ask.
TEST_F(SecurityRoom, CanBeLeftAHundredTimes) {
    constexpr DirectionActionRequest MONITORS = {
        .control = DIRECTION_ACTION_ROOM, .actionId = 0, .argument = 0};
    constexpr s32 POWER_SUPPLY = 2;
    Task* const room = gameGetTaskSlot(GAME_TASK_SLOT_ROOM);
    // The messages go straight to the room's task, without a walk to the panel. Each close has to
    // come before the next message's wait, as the room opens no panel while another is open.
    repeat([&, this] {
        taskMessageDispatch(room, DIRECTION_MESSAGE_ROOM_ACTION, taskMessageWord(&MONITORS), 0);
        EXPECT_TRUE(holdUntil(0, [] { return view() == VIEW_FIRST_CAMERA; }));
        EXPECT_TRUE(close());
        taskMessageDispatch(room, ROOM_MESSAGE_COMMAND, POWER_SUPPLY, 0);
        EXPECT_TRUE(holdUntil(0, [] { return view() == VIEW_LOCKS; }));
        EXPECT_TRUE(close());
    });
}

TEST_F(SecurityRoom, ForgetsItsVisitorsOnceTheyAreSeen) {
    // Places among the room's actors, not the bits of the flag: Orsk is actor 0 but bit 2, the
    // soldier actor 1 and bit 1.
    constexpr s32 ORSK = 0, SOLDIER = 1;
    EXPECT_TRUE(sceneFindPlacedActor(ORSK) && sceneFindPlacedActor(SOLDIER));
    gameFlagSetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_MONITOR_SCENES_SEEN, SEEN_ORSK);
    // The actors are looked up again only after she has come in anew with the changed flag.
    enterRoom();
    EXPECT_FALSE(sceneFindPlacedActor(ORSK));
    EXPECT_TRUE(sceneFindPlacedActor(SOLDIER));
    // The soldier's bit is still clear, so it is the route's progress alone that removes him.
    gameFlagSetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, ROUTE_ESCALATOR_UNLOCKED + 1);
    enterRoom();
    EXPECT_FALSE(sceneFindPlacedActor(SOLDIER));
}

} // namespace
