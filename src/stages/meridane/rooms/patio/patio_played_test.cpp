// The patio as it is played: a soldier's cry, the fight, his warning, and the cafeteria's door.
#include "gameplay/tour/player_fixture.h"
#include "main/memory/gameflags.h"
#include "main/tasks/session.h"

namespace {

constexpr s32 FLAG_CAFETERIA = 8, FLAG_SCENE = 33;
constexpr s32 NORTH = 0;

class PatioPlayed : public PlayerTest {
protected:
    PatioPlayed() { startProgram(); }

    /// She walks until it begins, and reads it to its end.
    void meetScene(s32 x, s32 z, s32 scene) {
        goTo(x, z);
        EXPECT_TRUE(holdUntil(0, [scene] { return gameFlagGetNibble(FLAG_SCENE) == scene; }));
        EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    }
    void tryCafeteria(s32 flagAfterwards) {
        EXPECT_TRUE(goTo(-2500, 400));
        EXPECT_TRUE(goTo(-2500, 1850));
        EXPECT_TRUE(turnTo(NORTH));
        press(PAD_CROSS);
        EXPECT_TRUE(pressUntil(
            PAD_CROSS, [=] { return gameFlagGetNibble(FLAG_CAFETERIA) == flagAfterwards && mayWalk(); }));
    }
};

} // namespace

TEST_F(PatioPlayed, SheFightsHearsTheSoldierAndUsesTheKey) {
    newGame("1,3,1,1,1,1");
    EXPECT_TRUE(goTo(-500, 200));
    meetScene(-3250, 200, 3);
    EXPECT_TRUE(shootAll());
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << "she reads what it brought";
    meetScene(-4800, 200, 4);
    EXPECT_EQ(gGameSession->location.roomState, 2);

    tryCafeteria(1);
    gameFlagSetNibble(FLAG_CAFETERIA, 2); // as who has the key
    tryCafeteria(3);
    hold(0, 60);
    EXPECT_TRUE(mayWalk());
}
