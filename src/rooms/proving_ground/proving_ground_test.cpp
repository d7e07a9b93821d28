// The proving ground as it is played: who stands there, and that a beaten creature is there again.
#include "gameplay/tour/player_fixture.h"
#include "main/tasks/session.h"
#include "rooms/proving_ground/proving_ground.h"

namespace {

class ProvingGround : public PlayerTest {};

TEST_F(ProvingGround, ABeatenCreatureIsThereAgain) {
    startProgram();
    newGame("2,33,1,1,1,2"); // the moth
    ASSERT_EQ(enemies().size(), 1u);
    ASSERT_TRUE(shootAll());
    ASSERT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    EXPECT_TRUE(goTo(0, 2600));
    EXPECT_TRUE(turnTo(0));
    press(PAD_CROSS); // the door
    EXPECT_TRUE(holdUntil(0, [] { return !enemies().empty(); })) << "the ground stays empty";
    EXPECT_EQ(gGameSession->location.area, PROVING_GROUND.area);
}

} // namespace
