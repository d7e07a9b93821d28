/*
 * Runs the tunnel's room task under the rules fixture and tries its two ways out, the lift door
 * and the platform. Each test sets the flag nibbles it needs, acts, and then reads the caption or
 * the place that the room leads to. A caption has to be dismissed and some frames stepped before
 * the next thing is tried.
 */
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

namespace {

class AccessTunnel : public RoomRulesTest {
protected:
    AccessTunnel() : RoomRulesTest(verdanceYrelAccessTunnelRoomTask) {}

    // The message carries the address of a local request, so that address is good only during the
    // dispatch.
    static void usePlatform() {
        const DirectionActionRequest request = {.actionId = 10, .argument = area::ShelterB2MainCorridor};
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), DIRECTION_MESSAGE_ROOM_ACTION,
                            taskMessageWord(&request), 0);
    }
};

TEST_F(AccessTunnel, TheLiftNeedsTheSecondPlantOff) {
    EXPECT_EQ(tryDoor(area::VerdanceYrelElevator), (Passage{ROOM_VARIANT_TRANSITION_REFUSED}));
    EXPECT_EQ(read(), "Caption 1");
    press(PAD_CROSS);
    step(4);
    // The answer stays a refusal even now; only leave() tells the working lift from the dead one.
    gameFlagSetNibble(GAME_FLAG_YREL_ACCESS_TUNNEL_ELEVATOR_ENABLED, 1);
    EXPECT_EQ(tryDoor(area::VerdanceYrelElevator).answer, ROOM_VARIANT_TRANSITION_REFUSED);
    EXPECT_EQ(leave().area, area::VerdanceYrelElevator);
}

TEST_F(AccessTunnel, ThePlatformGoesBackUntilTheLastRide) {
    usePlatform();
    const GameLocationKey there = leave();
    EXPECT_EQ(there.stage, STAGE_SHELTER);
    EXPECT_EQ(there.area, area::ShelterB2MainCorridor);
    EXPECT_EQ(there.warp, 2);
}

TEST_F(AccessTunnel, ADeadPlatformIsMarkedOnTheMap) {
    gameFlagSetNibble(GAME_FLAG_B2_CORRIDOR_TUNNEL_PLATFORM_CLOSED, 1);
    usePlatform();
    EXPECT_EQ(read(), "Caption 5");
    // The mark is looked at only after the caption is closed and eight frames have run.
    press(PAD_CROSS);
    step(8);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MAP_MARK_B2_CORRIDOR_TUNNEL_PLATFORM), 2);
}

} // namespace
