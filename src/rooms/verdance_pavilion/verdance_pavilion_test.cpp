/*
 * Drives the pavilion's room task through the shared fixture and checks the two occasions on which
 * it answers with a text. Each test sends a message, reads the caption and then lets the room go
 * on, so the order of calls inside a test matters.
 */
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

namespace {

class Pavilion : public RoomRulesTest {
protected:
    Pavilion() : RoomRulesTest(verdancePavilionRoomTask) {
        gGameSession->location = {.view = 2, .area = area::VerdancePavilion, .stage = STAGE_VERDANCE};
    }
};

TEST_F(Pavilion, ShowsWhatSwimsBelowTheStairsOnce) {
    EXPECT_EQ(tryDoor(area::VerdanceBridge), Passage());
    EXPECT_EQ(tryDoor(area::VerdanceIsland), Passage());
    EXPECT_FALSE(gameFlagGetNibble(GAME_FLAG_PAVILION_TO_SUBMARINE_TUNNEL_SCENE));

    // The first passage is answered as handled, not as a plain one: the room keeps her for the
    // caption, and leave() gives the destination afterwards. The flag is set by then, so the same
    // door is a plain passage the second time.
    EXPECT_EQ(tryDoor(area::VerdanceSubmarineTunnel, 2).answer, ROOM_VARIANT_TRANSITION_HANDLED);
    EXPECT_TRUE(gameFlagGetNibble(GAME_FLAG_PAVILION_TO_SUBMARINE_TUNNEL_SCENE));
    EXPECT_EQ(read(), "Caption 4");
    EXPECT_EQ(leave().area, area::VerdanceSubmarineTunnel);
    EXPECT_EQ(tryDoor(area::VerdanceSubmarineTunnel, 2), Passage());
}

TEST_F(Pavilion, LooksOverTheLake) {
    constexpr s32 LAKE = 1;
    for (const s32 later : {0, 1}) {
        gameFlagSetNibble(GAME_FLAG_VERDANCE_LATER_TEXTS, later);
        tell(ROOM_MESSAGE_COMMAND, LAKE);
        EXPECT_EQ(read(), later ? "Caption 5" : "Caption 1");
        // The caption is closed before the next round sends the same command again.
        press(PAD_CROSS);
        step(4);
    }
}

} // namespace
