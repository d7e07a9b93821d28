// The factory as it is played: its lift, from each position with each button, and the ways round it.
#include "gameplay/collision/collision.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/models/model_object.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/panels/panel_pad_fixture.h"
#include "rooms/saltreach_factory/factory.h"
#include "stages/saltreach/saltreach_areas.h"
#include "tour/player_fixture.h"

#include <cmath>
#include <span>

namespace {

using namespace factory;

constexpr u8 VIEW_PANEL = 5;

struct Post {
    s32 x, z;
};

class FactoryPlayed : public PanelPad<PlayerTest> {
protected:
    // Bit 1 is turned and bit 2 is raised, so the four positions run from 0 to 3.
    static s32 position() { return gameFlagGetNibble(GAME_FLAG_FACTORY_LIFT_POSITION); }
    static bool isPanelSeen() { return gMcSaveData[0].state.location.view == VIEW_PANEL; }
    /// The upper end of a corner of its walls.
    static const SVECTOR& corner() { return gWorldCollisionActiveGrid->vertices[9]; }
};

enum Button : s32 { UP = -60, DOWN = -19, TURN = 21 }; // their middles

TEST_F(FactoryPlayed, ThePanelMovesTheLiftFromEachPosition) {
    // Each row starts where the one before it ended, so rows can't be moved singly. Turning
    // changes the position only while the lift is up: from 2 it gives 3, but from 0 and 1 the lift
    // moves and ends where it was. The last row comes back to 0, where the second round, with
    // Start, has to begin.
    constexpr struct {
        Button button;
        s32 position;
        bool moves = true;
    } ORDERS[] = {{DOWN, 0, false}, {TURN, 0},        {UP, 2},   {UP, 2, false}, {TURN, 3}, {UP, 3, false},
                  {DOWN, 1},        {DOWN, 1, false}, {TURN, 1}, {UP, 3},        {TURN, 2}, {DOWN, 0}};
    constexpr s32 SHORTEST = 60, SKIPPED = 40;
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH, area::SaltreachFactory, {.view = 9, .warp = 2}));
    gameFlagSetNibble(GAME_FLAG_FACTORY_POWER_ON, 1);
    // Otherwise the hammering caption could stop her on the way to the panel.
    gameFlagSetNibble(GAME_FLAG_FACTORY_HINT_GIVEN, 1);
    ASSERT_TRUE(goTo(900, 680) && turnTo(FACING_WEST));
    press(PAD_CROSS);
    ASSERT_TRUE(holdUntil(0, isPanelSeen));
    for (const bool skips : {false, true}) {
        for (const auto& [button, after, moves] : ORDERS) {
            SCOPED_TRACE(testing::Message() << "button " << button << ", then in position " << after
                                            << (skips ? ", with Start" : ""));
            hold(0, 20); // the pointer comes back
            ASSERT_TRUE(choose(button, -55));
            // An order that does nothing is answered by a caption, and the panel stays in view for
            // the next one.
            if (!moves) {
                EXPECT_TRUE(capIsBusy() && readOn()) << "she says that nothing happens";
                EXPECT_EQ(position(), after);
                continue;
            }
            EXPECT_FALSE(isPanelSeen());
            const s32 begun = framesPlayed;
            // The panel's picture goes away while the lift moves, and its return marks the end of
            // the scene. That is what the frames are counted by.
            ASSERT_TRUE(holdUntil(0, [=, this] {
                if (skips) {
                    press(PAD_START);
                }
                return isPanelSeen();
            }));
            const s32 frames = framesPlayed - begun;
            // A skipped scene must take under 40 frames and a full one over 60, so the gap shows
            // that Start really cut it short.
            EXPECT_TRUE(skips ? frames < SKIPPED : frames > SHORTEST) << frames << " frames";
            EXPECT_EQ(position(), after);
            // The walls she bumps into must have moved too, not just the flag. In position 3 both
            // bits are set, so the corner is at -1670 and its x is above 5000.
            EXPECT_NEAR(corner().vy, after & LIFT_IS_RAISED ? -1670 : -1100, 4);
            EXPECT_EQ(corner().vx > 5000, (after & LIFT_IS_TURNED) != 0);
        }
    }
    EXPECT_TRUE(pressUntil(PAD_CIRCLE, mayWalk));
}

/// Who comes from the breezeway gets through, wherever the lift has been left.
TEST_F(FactoryPlayed, TheLiftLeavesAWayRoundIt) {
    // An unturned lift sends her round by the far side; a turned one leaves a shorter way beside
    // it. Raising makes no difference: 0 and 2 take the first, 1 and 3 the second.
    constexpr Post ROUND[] = {{2000, 9250}, {5000, 9250}, {5050, 5000}},
                   BESIDE[] = {{1600, 5350}, {5050, 5000}};
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH, area::SaltreachFactory, {.view = 10}));
    for (const s32 left : {0, 1, 2, 3}) {
        SCOPED_TRACE(testing::Message() << "position " << left);
        gameFlagSetNibble(GAME_FLAG_FACTORY_LIFT_POSITION, left);
        // The round before has opened the grille, so it is shut again. Both flags are set before
        // she enters, because the room is put together from them when it starts.
        gameFlagSetNibble(GAME_FLAG_FACTORY_BARRIER_CLEARED, 0);
        enter(placeIn(STAGE_SALTREACH, area::SaltreachFactory, {.view = 10}));
        EXPECT_FALSE(goTo(3660, 6830)) << "through the lift";
        const bool isTurned = left & LIFT_IS_TURNED;
        for (const auto& [x, z] : isTurned ? std::span<const Post>(BESIDE) : std::span<const Post>(ROUND)) {
            EXPECT_TRUE(goTo(x, z)) << x << ", " << z;
        }
        EXPECT_FALSE(goTo(5050, 3400)) << "the grille is shut";
        ASSERT_TRUE(goTo(5050, 4850) && turnTo(FACING_SOUTH));
        press(PAD_CROSS);
        // Room state 2 comes in the middle of the darkness, when the grille is gone. The wait
        // after it lasts until the picture is back and she may walk.
        ASSERT_TRUE(pressUntil(PAD_CROSS, [] { return gGameSession->location.roomState == 2; }));
        ASSERT_TRUE(holdUntil(0, mayWalk));
        EXPECT_TRUE(goTo(5050, 3000)) << "to the steel door";
    }
}

/// He runs ahead, here and in the breezeway, and waits for her there.
TEST_F(FactoryPlayed, BraskKnowsTheWay) {
    // She stops more than 700 from his goal in each row, 1100 in the first. He can't pass by
    // staying at her side.
    constexpr struct {
        GameLocationKey from;
        s32 schedule;
        Post hers, his;
    } WAYS[] = {
        {placeIn(STAGE_SALTREACH, area::SaltreachFactory, {.view = 9, .warp = 3}),
         BRASK_FACTORY_TO_JUNK_YARD,
         {4500, 2600},
         {4530, 1500}},
        {placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachFactory, {.view = 9, .warp = 2}),
         BRASK_DESERT_BY_NIGHT,
         {4500, 2600},
         {1100, 7060}},
        {placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachBreezeway, {.view = 4, .warp = 2, .variant = 2}),
         BRASK_DESERT_BY_NIGHT,
         {12200, 2200},
         {7940, 1590}},
    };
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH, area::SaltreachFactory, {.view = 9, .warp = 2}));
    gameFlagSetNibble(GAME_FLAG_FACTORY_HINT_GIVEN, 1);
    for (const auto& [from, schedule, hers, his] : WAYS) {
        gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, schedule);
        enter(from);
        ASSERT_TRUE(gameGetTaskSlot(GAME_TASK_SLOT_COMPANION));
        goTo(hers.x, hers.z);
        // This points into his live coordinates, so the wait below sees him move without asking
        // again.
        const s32* const dog = modelObjectFrameOf(gameGetTaskSlot(GAME_TASK_SLOT_COMPANION))->coord.t;
        // Only the distance over the floor counts, not the height. At 5000, 2000 he is 470 and 500
        // away from the first goal, about 686, which is near enough.
        EXPECT_TRUE(holdUntil(
            0, [&] { return std::hypot(dog[0] - his.x, dog[2] - his.z) < 700; }, 900))
            << "in area " << +from.area << " he is at " << dog[0] << ", " << dog[2];
    }
}

} // namespace
