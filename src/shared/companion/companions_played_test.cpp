// Dog and girl on our own disc: wherever the heroine goes about the fountain, they come after her, and
// through its doors they go with her.
#include "gameplay/heroine/companion_fixture.h"
#include "gameplay/heroine/player_actor.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "stages/meridane/meridane_areas.h"
#include "tour/patio_fixture.h"
#include "tour/player_fixture.h"

namespace {

constexpr GameLocationKey FOUNTAIN = placeIn(STAGE_MERIDANE, area::MeridaneFountain);

class CompanionsPlayed : public PlayerTest {
protected:
    static s32 distance() {
        return companionGetPlayerPlanarDistance(&playerActorRoot(TestCompanion::task()));
    }
    /// A minute is long, but they may have a corner to get round.
    void goWithHim(s32 x, s32 z) {
        SCOPED_TRACE(testing::Message() << "to " << x << ", " << z);
        EXPECT_TRUE(goTo(x, z));
        // No button is held, so the heroine stands and the companion has to close the gap alone.
        // The distance is printed if it doesn't.
        EXPECT_TRUE(holdUntil(
            0, [] { return distance() < 1450; }, 1800))
            << distance();
        // A companion that sinks or climbs by more than 40 fails here, even if it is near enough.
        EXPECT_NEAR(playerActorRoot(TestCompanion::task()).coord.t[1], 0, 40);
    }
    void goThroughDoor(s32 x, s32 z) {
        // Copied before the button is pressed, since the session's location changes with the door.
        const u8 before = gGameSession->location.area;
        EXPECT_TRUE(goTo(x, z));
        press(PAD_CROSS);
        // The new area alone isn't enough: the heroine must be free to walk again, too.
        EXPECT_TRUE(holdUntil(0, [before] { return gGameSession->location.area != before && mayWalk(); }));
        hold(0, 10);
        // Stops here without a companion, as distance() reads its root.
        ASSERT_TRUE(TestCompanion::task());
        EXPECT_LT(distance(), 1600) << "they come in together";
    }
};

// Each companion makes the same round in one run of the program: five places about the fountain,
// then three doors, the last of which has to lead to the hallway.
TEST_F(CompanionsPlayed, FollowHerAboutTheFountain) {
    startProgram();
    newGame(placeIn(STAGE_MERIDANE, area::MeridaneSquare, {.variant = 2}));
    openPatio();
    for (const CompanionType who : {COMPANION_DOG, COMPANION_GIRL}) {
        SCOPED_TRACE(s32{who});
        // The companion joins before the area is entered, so that it is there from the start.
        TestCompanion::join(who);
        enter(FOUNTAIN);
        gPlayerStatus.hp = gPlayerStatus.hpMax = 900;
        hold(0, 30);
        for (const auto& [x, z] :
             {std::pair{5000, -2600}, {5000, -4600}, {2599, -5000}, {600, -4600}, {600, -2000}}) {
            goWithHim(x, z);
        }
        goThroughDoor(600, -1000);
        EXPECT_TRUE(goTo(-7600, -1900));
        goThroughDoor(-8600, -2200);
        EXPECT_TRUE(goTo(5000, -2600));
        goThroughDoor(5900, -2600);
        EXPECT_EQ(gGameSession->location.area, area::MeridaneHallway);
        // Clears the schedules of both dog and girl. Otherwise the dog's would still be set when
        // the girl's round begins.
        gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, 0);
        gameFlagSetNibble(GAME_FLAG_COMPANION_3_SCHEDULE, 0);
    }
}

} // namespace
