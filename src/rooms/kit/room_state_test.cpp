/*
 * Checks the room state calls in a running test room whose message handler turns down every
 * variant transition and counts the queries. Standing her at the door and reading that count shows
 * whether the place there is on. The last test needs no door: it removes the creature and sees
 * whether another variant brings one.
 */
#include "rooms/kit/room_state.h"

#include "enemies/stranger/lesser/lesser_stranger.h"
#include "gameplay/areas/room_fixture.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/room_logic.h"

namespace {

s32 _gAsked;
s32 _refuse(const RoomEventMsg& request, RoomEventMsg& reply) {
    reply = request;
    // Requests without queryOnly are turned down too, but add nothing to the count.
    _gAsked += request.queryOnly;
    return ROOM_VARIANT_TRANSITION_REFUSED;
}
constexpr TaskMessageEntry _gMessages[] = {{ROOM_EVENT_MESSAGE_RESOLVE, onMessage<_refuse>},
                                           {TASK_MESSAGE_TABLE_END, nullptr}};
constexpr RoomLogic _gRoom = {.messages = _gMessages};

class RoomStates : public RoomTest {
protected:
    RoomStates() {
        leaveDrawingOut();
        useRoomTask([](Task* task) { roomRun(task, _gRoom); });
        placeCreature(&gLesserStrangerTaskDesc);
        startRoom();
        step(12);
    }
    /// Whether the door hears of her who stands there.
    bool isDoorAsked() {
        // Starts from 0 so that only this visit to the door counts. She ends in the middle, so the
        // next call has her come to the door anew.
        _gAsked = 0;
        placePlayer(ROOM_DOOR_X, ROOM_NORTH - 400);
        step(20);
        placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z);
        step(20);
        return _gAsked;
    }
};

TEST_F(RoomStates, APlaceOnTheFloorIsOffUntilItIsOnAgain) {
    EXPECT_TRUE(isDoorAsked());
    roomSetPlaceOn(0, false);
    EXPECT_FALSE(isDoorAsked());
    roomSetPlaceOn(0, true);
    EXPECT_TRUE(isDoorAsked());
    roomSetPlaceOn(0, false);
    startRoom(ROOM_SECOND);
    startRoom();
    step(12);
    EXPECT_TRUE(isDoorAsked()) << "in the next visit";
}

TEST_F(RoomStates, AnotherStateHasPlacesOfItsOwn) {
    roomSetState(2);
    EXPECT_FALSE(isDoorAsked());
    roomSetPlaceOn(0, true); // it has none
    roomSetState(1);
    EXPECT_TRUE(isDoorAsked());
    EXPECT_EQ(gMcSaveData[0].state.location.roomState, 1);
}

TEST_F(RoomStates, OtherFiguresComeBesideThoseWhoAreHere) {
    ASSERT_TRUE(creature());
    taskCallExit(creature());
    // With the creature gone, the one found below has to have come with the new variant.
    ASSERT_FALSE(creature());
    roomPlaceFigures(1);
    step(2);
    EXPECT_TRUE(creature());
    EXPECT_EQ(gGameSession->location.variant, 1);
}

} // namespace
