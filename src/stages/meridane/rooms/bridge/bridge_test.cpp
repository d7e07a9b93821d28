// The bridge as it is played: its keypad, the movie in which it rises, the last door, and the water.
#include "stages/meridane/rooms/bridge/bridge.h"

#include "gameplay/areas/stage_records.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "main/tasks/task_fixture.h"
#include "rooms/kit/panels/panel_fixture.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/rooms/sanctuary/sanctuary.h"

using namespace bridge;

// Plays the bridge through its rules and through her own steps and key presses. One fixture asks
// the room's door rules directly; the other enters the room in variant 2, which places no
// swimmers, and drives the keypad, the movie, the last door and the effects of the water. Its
// helpers build on one another: she has to stand at the keypad before openKeypad, and has to
// examine it before type can enter digits. The task routines are declared here so that the tests
// can count how many of them run.
TaskRoutine waterRippleTask, meridaneBridgeFallingStreakTask, meridaneBridgeDustMoteTask;

namespace {

constexpr u16 PROMENADE = 11, FIRE_ESCAPE = 15;
// To the right of the 0 key, which pressKey finds at 30, 32.
constexpr s32 KEY_CLEAR_X = 60, KEY_CLEAR_Y = 33;

class MeridaneBridgeRules : public RoomRulesTest {
protected:
    MeridaneBridgeRules() : RoomRulesTest(meridaneBridgeRoomTask) {}
};

// The order of the tries is the point: the first one at the fire escape is handled by a scene and
// writes the flags and the sanctuary's variant 3, and the second one then simply passes.
TEST_F(MeridaneBridgeRules, TheLastDoorFirstHasASceneOfItsOwn) {
    constexpr Passage OPEN = {ROOM_VARIANT_TRANSITION_DIRECT};
    EXPECT_EQ(tryDoor(PROMENADE), (Passage{ROOM_VARIANT_TRANSITION_DIRECT, 2}));
    EXPECT_EQ(tryDoor(FIRE_ESCAPE), (Passage{ROOM_VARIANT_TRANSITION_HANDLED}));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_BRIDGE_FIRE_ESCAPE_DOOR_SCENE_SEEN), 1);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ORSK_LEFT), 1);
    EXPECT_EQ(gGameFlagMeridaneBanks[0].areas[11].state.variant, 3) << "of the sanctuary";
    EXPECT_EQ(tryDoor(FIRE_ESCAPE), OPEN);
}

class MeridaneBridge : public PanelTest {
protected:
    MeridaneBridge() {
        gameFlagSetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, 2);
        come(1, VIEW_WATER_EAST);
    }
    static constexpr u8 VIEW_WATER_EAST = 7;

    void come(u8 roomState, u8 view) {
        enter({.view = view,
               .roomState = roomState,
               .area = area::MeridaneBridge,
               .stage = STAGE_MERIDANE,
               .warp = 1,
               .variant = 2});
    }
    static u8 view() { return gGameSession->location.view; }

    /// Down the steps, through the water, and up to the keypad.
    void wadeToKeypad() {
        EXPECT_TRUE(goTo(-3000, 1150) && goTo(-7300, 1150));
        EXPECT_TRUE(goTo(-10200, 1150) && goTo(-14150, 1150));
    }
    // She has to stand before the keypad already. The press first brings up a text, and the view
    // changes when that has been read; the last 20 frames let the panel settle before a key is
    // pressed.
    void openKeypad() {
        EXPECT_TRUE(turnTo(0));
        press(PAD_CROSS);
        EXPECT_TRUE(holdUntil(
            0, [] { return capIsBusy() != 0; }, 60));
        EXPECT_TRUE(readOn());
        EXPECT_TRUE(holdUntil(0, [] { return view() == VIEW_KEYPAD; }));
        hold(0, 20);
    }
    // Keys stand in rows of three from 1 on, with 0 below the 7. For 7 the place is 6, so x is 30
    // and y is -31 + 2 * 21 = 11; for 0 the place is 9, which gives 30 and 32.
    void pressKey(s32 digit) {
        constexpr s32 FIRST_X = 30, FIRST_Y = -31, STEP = 21;
        const s32 place = digit ? digit - 1 : 9;
        EXPECT_TRUE(point(FIRST_X + place % 3 * STEP, FIRST_Y + place / 3 * STEP));
        press(PAD_CROSS);
    }
    // Chooses at the same point where pressKey finds the 1, so it has to run before digits are
    // typed. A failed ASSERT leaves this helper alone, not the calling test.
    void examine() {
        ASSERT_TRUE(choose(30, -31));
        EXPECT_TRUE(holdUntil(
            0, [] { return capIsBusy() != 0; }, 60));
        EXPECT_TRUE(readOn());
    }
    /// The first digit stands in the highest place.
    void type(s32 code) {
        // Takes the code as three hexadecimal digits: 0x123 gives 1 with shift 8, 2 with shift 4
        // and 3 with shift 0.
        for (const s32 shift : {8, 4, 0}) {
            pressKey(code >> shift & 15);
        }
    }
    static bool isHidden(s32 batch) {
        return stageSpriteView(gGameSession->location, VIEW_KEYPAD, gGameSession->spriteVariant)
            ->batches[batch]
            .hidden;
    }
};

TEST_F(MeridaneBridge, RisesForTheRightCode) {
    wadeToKeypad();
    openKeypad();
    // Before the examination a key opens a text instead of entering a digit. It has to be closed
    // again, or the next steps would meet an open window.
    pressKey(3);
    EXPECT_TRUE(holdUntil(
        0, [] { return gGameSession->uiOpen != 0; }, 60))
        << "she has to examine it first";
    ASSERT_TRUE(pressUntil(PAD_CIRCLE, [] { return !gGameSession->uiOpen; }));
    hold(0, 20);
    examine();

    pressKey(7);
    hold(0, 2);
    EXPECT_FALSE(isHidden(8)) << "7 in the last place";
    EXPECT_TRUE(isHidden(1)) << "no 0";
    EXPECT_FALSE(isHidden(32)) << "nothing before it";
    ASSERT_TRUE(point(KEY_CLEAR_X, KEY_CLEAR_Y));
    press(PAD_CROSS);
    hold(0, 2);
    EXPECT_TRUE(isHidden(8));

    // The sign for a wrong code shows after 15 frames and is gone after 85. Typing on before that
    // would test something else.
    type(0x123);
    hold(0, 15);
    EXPECT_FALSE(isHidden(34)) << "a wrong code";
    hold(0, 70);
    EXPECT_TRUE(isHidden(34));

    type(CODE);
    ASSERT_TRUE(holdUntil(
        0, [] { return view() == VIEW_MOVIE; }, 200));
    // Waits until the movie is well under way, so that the next three checks fall inside it.
    // Progress has to stay 2 until the end, since it decides what state the bridge is in.
    ASSERT_TRUE(holdUntil(
        0, [] { return gMovieFrame > 30; }, 300));
    EXPECT_TRUE(gGameSession->hideHud) << "nothing lies over the movie";
    EXPECT_FALSE(mayWalk());
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS), 2) << "not before its end";
    ASSERT_TRUE(holdUntil(0, mayWalk));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS), BRIDGE_IS_RAISED);
    EXPECT_EQ(gGameSession->location.roomState, 2);
    EXPECT_TRUE(holdUntil(
        0, [] { return view() == VIEW_OVERVIEW; }, 60));
    EXPECT_FALSE(gGameSession->hideHud || gGameSession->cutsceneHold);

    EXPECT_TRUE(goTo(-14150, 1150) && turnTo(0));
    hold(0, 20);
    press(PAD_CROSS);
    EXPECT_TRUE(holdUntil(
        0, [] { return capIsBusy() != 0; }, 60));
    EXPECT_EQ(capGetVariantKey(), 2) << "it has nothing more to say";
    EXPECT_TRUE(readOn() && holdUntil(0, mayWalk, 60));
    EXPECT_TRUE(goTo(-14150, -2000)) << "a way leads to the last door";
}

TEST_F(MeridaneBridge, ShutsAfterThreeWrongCodes) {
    wadeToKeypad();
    openKeypad();
    examine();
    // The 90 frames outlast the sign for a wrong code. The view is checked before each try, so a
    // keypad that shuts after one or two mistakes fails here.
    for (s32 mistake = 0; mistake != 3; mistake++) {
        EXPECT_EQ(view(), VIEW_KEYPAD);
        type(0x135);
        hold(0, 90);
    }
    EXPECT_TRUE(holdUntil(0, mayWalk, 30));
    EXPECT_EQ(gMcSaveData[0].state.location.view, VIEW_OVERVIEW);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS), 2);
    // She still stands at the keypad, so it opens again without walking.
    openKeypad();
    pressKey(3);
    EXPECT_TRUE(holdUntil(
        0, [] { return gGameSession->uiOpen != 0; }, 60))
        << "and is to be examined anew";
}

TEST_F(MeridaneBridge, ItsKeypadIsLeftAHundredTimes) {
    wadeToKeypad();
    s32 time = 0;
    repeat([&] {
        gameFlagSetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, 2);
        // A right code in an earlier round has raised the bridge, so both copies of the room state
        // go back to 1, and the flag above with them.
        gMcSaveData[0].state.location.roomState = gGameSession->location.roomState = 1;
        gGameSession->roomObjsDirty = 1;
        hold(0, 2);
        openKeypad();
        if (time % 10 == 0) {
            examine();
            // Rounds 10, 30, 50 and so on type the right code; rounds 0, 20, 40 type three wrong
            // ones. The rounds between leave with the circle button, so the ways out follow one
            // another.
            type(time % 20 ? CODE : 0x135);
            if (time % 20 == 0) {
                hold(0, 90);
                type(0x246);
                hold(0, 90);
                type(0x357);
            }
        } else {
            press(PAD_CIRCLE);
        }
        time++;
    });
}

TEST_F(MeridaneBridge, TheLastDoorBursts) {
    gameFlagSetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, BRIDGE_IS_RAISED);
    come(2, VIEW_WATER_EAST);
    const auto tryDoor = [this] {
        // Three quarters of a turn, with 4096 to the whole.
        EXPECT_TRUE(turnTo(3072));
        press(PAD_CROSS);
    };
    EXPECT_TRUE(goTo(-4500, -2000) && goTo(-15400, -2015));
    EXPECT_EQ(view(), VIEW_OVERVIEW) << "the views follow her over the deck";
    tryDoor();
    EXPECT_TRUE(holdUntil(0, [] { return view() == VIEW_ARRIVAL; }));
    const auto bursts = [] { return tasksRunning(meridaneBridgeDustMoteTask) > 90; };
    // Bounded to 40 presses of at most 20 frames' wait each, so that a scene that hangs ends in
    // the check below instead of looping on.
    for (s32 i = 0; i != 40 && !bursts(); i++) { // each press shows the text, or goes on
        press(PAD_CROSS);
        holdUntil(0, bursts, 20);
    }
    EXPECT_TRUE(bursts());
    EXPECT_TRUE(holdUntil(0, [] { return capIsBusy() != 0; }) && readOn());
    EXPECT_TRUE(holdUntil(0, mayWalk));
    EXPECT_EQ(tasksRunning(meridaneBridgeDustMoteTask), 0);
    EXPECT_EQ(gGameSession->location.area, area::MeridaneBridge);
    EXPECT_TRUE(goTo(-15300, -2015));
    hold(0, 20);
    tryDoor();
    // Either sign will do: she is in another room already, or has lost control on the way there.
    EXPECT_TRUE(holdUntil(
        0, [] { return gGameSession->location.area != area::MeridaneBridge || !mayWalk(); }, 60))
        << "it is open";
}

/// Rings and rain, in their views alone.
TEST_F(MeridaneBridge, ShowsWhereSheWades) {
    EXPECT_EQ(tasksRunning(waterRippleTask), 0) << "on the quay";
    EXPECT_TRUE(goTo(-3000, 1150) && goTo(-7300, 1150) && goTo(-11500, -500));
    hold(PAD_UP, 20);
    EXPECT_EQ(view(), VIEW_OVERVIEW);
    EXPECT_GT(tasksRunning(waterRippleTask), 2);
    EXPECT_GT(tasksRunning(meridaneBridgeFallingStreakTask), 9) << "it rains";
    // With the actors paused, the rings may neither fade nor be joined by new ones, so the count
    // has to be equal 30 frames later. They must run again before she walks on.
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_PAUSED;
    hold(0, 2);
    const s32 rings = tasksRunning(waterRippleTask);
    hold(0, 30);
    EXPECT_EQ(tasksRunning(waterRippleTask), rings) << "they stand still";
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
    // The walk may be cut short once the picture has changed, so reaching the eastern view counts
    // as well.
    EXPECT_TRUE(goTo(-4500, -500, 0, 400) || view() == VIEW_WATER_EAST);
    EXPECT_EQ(tasksRunning(meridaneBridgeFallingStreakTask), 0);
}

} // namespace
