/*
 * Checks who answers for a room and what its task does at the start and while it is played. The
 * messages go to whichever task holds the room's slot: the default answers or the test's own
 * locked room. The other tests set flags, room state or a saved position beforehand and look at
 * the session, the lists and the player after a few frames.
 */
#include "gameplay/areas/room_fixture.h"
#include "gameplay/collision/collision.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/stagemusic.h"

namespace {

// Answers HANDLED where the default table answers DIRECT, so the result tells which of the two was
// asked.
constexpr TaskMessageEntry _gLockedRoom[] = {
    {ROOM_EVENT_MESSAGE_RESOLVE,
     [](Task*, s32, TaskMessageWord, TaskMessageWord) -> s32 { return ROOM_VARIANT_TRANSITION_HANDLED; }},
    {TASK_MESSAGE_TABLE_END, nullptr}};

void _lockedRoomTask(Task* task) {
    task->msgTable = _gLockedRoom;
    gameSetTaskSlot(task, GAME_TASK_SLOT_ROOM);
}

class RoomTasks : public RoomTest {};

TEST_F(RoomTasks, ARoomWithoutATaskLetsEverybodyThrough) {
    startRoom();
    step();
    const RoomEventMsg request = {
        .areaId = 12, .warp = 3, .roomState = 2, .field_4 = 1, .queryOnly = 1, .flagId = 77};
    // Starts out empty, so the 12 and the 77 can only come from the request.
    RoomEventMsg reply = {};
    EXPECT_EQ(sendRoom(ROOM_EVENT_MESSAGE_RESOLVE, &request, &reply), ROOM_VARIANT_TRANSITION_DIRECT);
    EXPECT_EQ(reply.areaId, 12);
    EXPECT_EQ(reply.flagId, 77);
    EXPECT_EQ(sendRoom(ROOM_MESSAGE_USE_KEY_ITEM, 260), ROOM_KEY_ITEM_USE_REFUSED);
}

TEST_F(RoomTasks, ARoomsOwnTaskAnswersForIt) {
    useRoomTask(_lockedRoomTask);
    startRoom(ROOM_SECOND);
    // The room's own task is spawned by another task in its first frame, so it gets a second frame
    // to take the slot.
    step(2);
    EXPECT_EQ(sendRoom(ROOM_EVENT_MESSAGE_RESOLVE), ROOM_VARIANT_TRANSITION_HANDLED);
    // A message that the table doesn't list is answered with 0.
    EXPECT_EQ(sendRoom(ROOM_MESSAGE_SOUND, 4), 0);
}

TEST_F(RoomTasks, TheStoryChoosesTheMusic) {
    gameFlagSetNibble(GAME_FLAG_SCENE_MUSIC_OVERRIDE, 1);
    // Left over from before; the start has to clear it.
    gGameSession->eventState = 1;
    startRoom();
    step();
    EXPECT_EQ(gGameSession->flowFlags, 3);
    EXPECT_EQ(gGameSession->eventState, 0);
    gameFlagSetNibble(GAME_FLAG_SCENE_MUSIC_OVERRIDE, 2);
    startRoom();
    step();
    // The second start has reset the 3, and music 2 sets only the countdown entry.
    EXPECT_EQ(gGameSession->flowFlags, 0);
    EXPECT_EQ(gStageCountdownMusicEntry, 9);
    // The variable outlives the test and would reach the next one.
    gStageCountdownMusicEntry = 0;
}

/// While it is frozen, a room keeps its walls and doors.
TEST_F(RoomTasks, AnotherStateOfTheRoomComesWhileItIsPlayed) {
    startRoom();
    step();
    gGameSession->location.roomState = gMcSaveData[0].state.location.roomState = 2;
    // Marked and frozen at once: the change has to wait through both frames, with the door's
    // trigger still in its list.
    gGameSession->roomObjsDirty = gGameSession->freezeRoomObjs = 1;
    step(2);
    EXPECT_TRUE(gWorldCollisionActionTriggerListHead);
    gGameSession->freezeRoomObjs = 0;
    step();
    // State 2 has no action trigger and just one view boundary, which tells its lists from those
    // of state 1.
    EXPECT_FALSE(gWorldCollisionActionTriggerListHead);
    EXPECT_TRUE(gWorldCollisionViewBoundaryListHead && !gWorldCollisionViewBoundaryListHead->next);
    EXPECT_TRUE(gWorldCollisionPlayerBodyListHead) << "she is still there";
    EXPECT_EQ(gGameSession->roomObjsDirty, 0);
}

TEST_F(RoomTasks, AnAreaWithoutAnyDataRuns) {
    startRoom(ROOM_SECOND + 1);
    step(3);
    RoomEventMsg passage = {.areaId = 5};
    // Request and reply are the same message here, which the default answer allows.
    EXPECT_EQ(sendRoom(ROOM_EVENT_MESSAGE_RESOLVE, &passage, &passage), ROOM_VARIANT_TRANSITION_DIRECT);
    EXPECT_EQ(gWorldCollisionActiveGrid, nullptr);
    EXPECT_TRUE(player());
}

/// A game that was saved goes on where she stood. One that was cleared has no place.
TEST_F(RoomTasks, ALoadedGameBeginsAtItsPlace) {
    // The second position is all zero and counts as none, though the flag is set for both. She
    // then arrives by warp 2, with its yaw of 2048 and its view 2.
    for (const PlayerPosition& saved : {PlayerPosition{-410, -30, 620, 300}, PlayerPosition{}}) {
        gPlayerStatus.pos = saved;
        gDisplayState.control.flags.pendingPlayerPos = 1;
        startRoom(ROOM_FIRST, 2);
        EXPECT_EQ(actor().rotation.vy, saved.x ? 300 : 2048);
        EXPECT_EQ(gGameSession->location.view, saved.x ? 1 : 2);
        step();
        EXPECT_EQ(actor().previousPosition.vx, saved.x ? -410 : ROOM_DOOR_X);
    }
}

} // namespace
