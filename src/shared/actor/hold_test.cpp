/*
 * Checks that seize() puts the heroine into scripted mode and that end() alone brings her back,
 * without play() in between.
 */
#include "shared/actor/hold.h"

#include "gameplay/areas/room_fixture.h"

namespace {

class Hold : public RoomTest {};

} // namespace

TEST_F(Hold, CanEndBeforeSheHasPlayedAClip) {
    startRoom();
    step(2);
    PlayerHold hold = {};
    ASSERT_TRUE(hold.seize(8));
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_SCRIPTED);
    hold.end();
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_NORMAL);
}
