// From the nursery to the garden, as it is played: a telephone rings, Darro knows a way out, and Kesra leads
// Yrel through the growth room's fog.
#include "gameplay/heroine/companion_fixture.h"
#include "gameplay/tour/guide_fixture.h"
#include "gameplay/tour/player_fixture.h"
#include "gameplay/tour/reader_fixture.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"

namespace {

// The first number is given to useCaption, the other three to useAction.
constexpr s32 COMMAND_TELEPHONE = 10, DARRO = 1, YREL = 2, SHUT_DOOR = 3;

class NurseryPlayed : public Guide<Reader<PlayerTest>>, public testing::WithParamInterface<bool> {
protected:
    // The parameter is handed to `skips`, so the one test body runs both ways and its expectations
    // must hold in either.
    NurseryPlayed() { skips = GetParam(); }

    static bool isRinging() { return sndScriptHasActiveId(0x55160001); }
    static s32 talks() { return gameFlagGetNibble(GAME_FLAG_B6_NURSERY_TALK_COUNT); }
    static s32 yrelsZ() { return TestCompanion::place().vz; }
    /// She only follows whom she sees near by.
    bool leadYrelTo(s32 z) {
        // A try frees the player, walks to x 2500 and the given z, then waits, with a limit of
        // 240, for Yrel to catch up. If one of these steps fails, the next try starts again from
        // the first. For z 7000 it succeeds once her z is below 8700. Only this upper bound is
        // tested, so the stops have to be visited with falling z.
        constexpr s32 TRIES = 8, NEAR = 1700;
        for (s32 tries = 0; tries != TRIES; tries++) {
            if (beFree() && goTo(2500, z) &&
                holdUntil(
                    0, [z] { return yrelsZ() < z + NEAR; }, 240)) {
                return true;
            }
        }
        return false;
    }
    static s32 objective() { return gameFlagGetPackedByte(GAME_FLAG_CURRENT_OBJECTIVE); }
};

TEST_P(NurseryPlayed, SheAnswersAndFleesToTheGarden) {
    ASSERT_TRUE(continueGame("the nursery"));
    ASSERT_TRUE(beFree());
    ASSERT_TRUE(TestCompanion::task());
    EXPECT_EQ(objective(), OBJECTIVE_B6_NURSERY_REACHED);
    EXPECT_TRUE(isRinging());
    EXPECT_TRUE(isShut(area::ShelterB6GrowthRoom));
    // Darro is asked twice in this test: here, while it rings, the talk must not be counted, and
    // after the call it must.
    ASSERT_TRUE(useAction(DARRO));
    ASSERT_TRUE(beFree());
    EXPECT_EQ(talks(), 0) << "it rings too loud";

    ASSERT_TRUE(useCaption(COMMAND_TELEPHONE));
    ASSERT_TRUE(beFree());
    EXPECT_FALSE(isRinging());
    EXPECT_EQ(objective(), OBJECTIVE_B6_NURSERY_HAS_TELEPHONED);
    ASSERT_TRUE(useAction(SHUT_DOOR));
    // The wait gives the door time to take her away, so that the area check after it means
    // something.
    hold(0, 30);
    EXPECT_TRUE(isIn(area::ShelterB6Nursery)) << "she hasn't asked Darro";

    ASSERT_TRUE(useAction(YREL));
    ASSERT_TRUE(beFree());
    ASSERT_TRUE(useAction(DARRO));
    ASSERT_TRUE(beFree());
    EXPECT_EQ(talks(), 1);
    EXPECT_EQ(objective(), OBJECTIVE_B6_NURSERY_HAS_TALKED);
    (void)useAction(SHUT_DOOR); // on the way there it begins
    // The action before this may be cut short by the departure, so its result is dropped and the
    // arrival is asserted instead.
    ASSERT_TRUE(goOnUntil([] { return isIn(area::ShelterB6GrowthRoom); }));

    constexpr s32 EXIT = 2, LAST_GLASS = 1;
    EXPECT_EQ(objective(), OBJECTIVE_B6_GROWTH_ROOM_REACHED);
    ASSERT_TRUE(TestCompanion::task());
    // The stops are at most 1800 apart. A stop that fails is reported with its z, and the walk
    // still goes on.
    for (const s32 z : {7000, 5200, 3400, 1600, -200, -1500}) {
        EXPECT_TRUE(leadYrelTo(z)) << z;
    }
    ASSERT_TRUE(useCaption(LAST_GLASS));
    ASSERT_TRUE(beFree());
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_GROWTH_ROOM_YREL_TALK_SEEN), 1);
    EXPECT_TRUE(leadYrelTo(-3700));
    ASSERT_TRUE(useAction(EXIT));
    ASSERT_TRUE(goOnUntil([] { return isIn(area::VerdanceGarden); })) << "Yrel is at " << yrelsZ();
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_SHELTER_PODS_OUT_OF_ORDER), 1);
    EXPECT_EQ(gGameSession->location.variant, 2);
    EXPECT_FALSE(TestCompanion::task()) << "she has run ahead";
}
// Bool() yields false and true, one run for each.
INSTANTIATE_TEST_SUITE_P(WatchedAndSkipped, NurseryPlayed, testing::Bool());

} // namespace
