// The trap, played: from the telephone through the chamber, and out by the hatch.
#include "gameplay/effects/effect.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

// Plays the trap with real presses and frames, in steps that follow each other: continue a saved
// game, enter the chamber and set the trap off, be hit, and drop through the hatch. The steps stop
// at a failed assertion but only return to the test, so tests wrap them in
// ASSERT_NO_FATAL_FAILURE, or they would play on from the wrong place. Hits are measured by her
// health and the count of played frames.
enum Action : s32 { TRAP = 1, HATCH = 2, INTO_CHAMBER = 4, OUT_OF_CHAMBER = 8 };
constexpr s32 INTERCOM = 14, DAMAGE_MAX = 25;
constexpr GameLocationKey BEFORE_CHAMBER =
    placeIn(STAGE_SHELTER, area::ShelterB1SterilizationRoom, {.view = 9, .warp = 2});

class TrapPlayed : public Guide {
protected:
    void comeToTrap() { ASSERT_TRUE(continueGame("the sterilization room: the trap")); }
    void goIntoTrap(bool skipsScene) {
        ASSERT_TRUE(beFree());
        ASSERT_TRUE(useAction(INTO_CHAMBER) && beFree());
        EXPECT_EQ(gGameSession->location.view, 5);
        // Skipping is switched on for the trap's scene alone, and off again below, so that later
        // scenes are played in full.
        skips = skipsScene;
        ASSERT_TRUE(useAction(TRAP));
        // The scene has to be seen starting first: right after the press she may still count as
        // free, and beFree would be content too early.
        ASSERT_TRUE(holdUntil(0, [] { return gGameSession->eventState != 0; }));
        ASSERT_TRUE(beFree());
        skips = false;
        EXPECT_EQ(gGameSession->location.roomState, 2);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STERILIZATION_TRAP_TRIGGERED), 1);
    }
    /// How long until the next hit, in frames.
    s32 waitForHit() {
        const s32 from = framesPlayed, hp = gPlayerStatus.hp;
        EXPECT_TRUE(holdUntil(0, [hp] { return gPlayerStatus.hp < hp; }));
        EXPECT_LE(hp - gPlayerStatus.hp, DAMAGE_MAX);
        return framesPlayed - from;
    }
    /// It may hurt her just when she wants to.
    bool callForHelp() {
        constexpr s32 TIMES = 5, PATIENCE = 30;
        const auto talks = [] { return gGameSession->eventState != 0; };
        // Five tries of 30 frames are 150, more than a whole round of 121, so at least one try
        // falls outside a hit. No further press follows once somebody talks.
        for (s32 times = 0; times != TIMES && !talks(); times++) {
            EXPECT_TRUE(useCaption(INTERCOM));
            holdUntil(0, talks, PATIENCE);
        }
        return talks();
    }
    void leaveByHatch() {
        ASSERT_TRUE(useAction(HATCH));
        // The flag changes as soon as she says yes, so the presses end there and don't run into
        // the scene.
        ASSERT_TRUE(pressUntil(PAD_CROSS,
                               [] { return gameFlagGetNibble(GAME_FLAG_STERILIZATION_TRAP_ESCAPED) != 0; }));
        ASSERT_TRUE(goOnUntil([] { return isAt(area::ShelterB3DumpingHole); }));
        EXPECT_EQ(gGameSession->location.warp, 3);
    }
};

TEST_F(TrapPlayed, HurtsHerEvery121FramesButNotWhileSheTalks) {
    ASSERT_NO_FATAL_FAILURE(comeToTrap());
    ASSERT_NO_FATAL_FAILURE(goIntoTrap(false));
    // The first wait starts somewhere within a round, so its length says nothing. Those after it
    // run from hit to hit.
    waitForHit();
    for (s32 times = 0; times != 3; times++) {
        EXPECT_EQ(waitForHit(), 121);
    }
    // The locked doors tell her so, and somebody answers at the intercom.
    ASSERT_TRUE(holdUntil(0, mayWalk));
    // Four hits may have cost her as much as 4 x 25 = 100, so she is healed before the talk.
    gPlayerStatus.hp = gPlayerStatus.hpMax;
    ASSERT_TRUE(callForHelp());
    const s32 hp = gPlayerStatus.hp;
    // 300 frames are more than two rounds of 121, so a count that went on would show in her
    // health.
    hold(0, 300);
    EXPECT_EQ(gPlayerStatus.hp, hp);
    ASSERT_TRUE(beFree());
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STERILIZATION_TRAP_TALK), 1);
    gPlayerStatus.hp = gPlayerStatus.hpMax;
    ASSERT_NO_FATAL_FAILURE(leaveByHatch());
    const s32 left = gPlayerStatus.hp;
    hold(0, 300);
    EXPECT_EQ(gPlayerStatus.hp, left);
}

/// She dies, and goes on with the game from before.
TEST_F(TrapPlayed, WaitsAgainForWhoeverHasDiedInIt) {
    ASSERT_NO_FATAL_FAILURE(comeToTrap());
    ASSERT_NO_FATAL_FAILURE(goIntoTrap(true));
    // With the flag set the trap wouldn't start again, so it is cleared by hand, as an older save
    // would have it. Arriving anew makes the room start over, which also lets the hits begin
    // again.
    gameFlagSetNibble(GAME_FLAG_STERILIZATION_TRAP_TRIGGERED, 0);
    ASSERT_TRUE(arrive(BEFORE_CHAMBER));
    ASSERT_NO_FATAL_FAILURE(goIntoTrap(true));
    waitForHit();
    gPlayerStatus.hp = 10;
    ASSERT_TRUE(holdUntil(0, [] { return gPlayerStatus.hp <= 0; }));
    EXPECT_TRUE(holdUntil(0, [] { return !gameGetTaskSlot(GAME_TASK_SLOT_PLAYER); })) << "the title comes";
}

/// She changes her mind at the hatch. Later she walks through, and nothing happens.
TEST_F(TrapPlayed, LetsHerPassOnceItIsOver) {
    ASSERT_NO_FATAL_FAILURE(comeToTrap());
    ASSERT_NO_FATAL_FAILURE(goIntoTrap(true));
    ASSERT_TRUE(useAction(HATCH));
    ASSERT_TRUE(holdUntil(0, [] { return capIsBusy() != 0; }));
    hold(0, 90);
    // This moves from yes to no, so the cross that follows declines, and the flag below must still
    // be 0.
    press(PAD_DOWN);
    ASSERT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STERILIZATION_TRAP_ESCAPED), 0);
    ASSERT_NO_FATAL_FAILURE(leaveByHatch());
    ASSERT_TRUE(arrive(BEFORE_CHAMBER));
    ASSERT_TRUE(useAction(INTO_CHAMBER) && beFree());
    // The trap's spot is trodden on again, but its flag is still set, so no scene holds her and
    // the door out leads to view 3.
    ASSERT_TRUE(useAction(TRAP) && beFree());
    ASSERT_TRUE(useAction(OUT_OF_CHAMBER) && beFree());
    EXPECT_EQ(gGameSession->location.view, 3);
}

} // namespace
