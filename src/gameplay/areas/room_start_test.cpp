/*
 * Plays the start of rooms through the fixture: back and forth through a door, out of a menu,
 * without a model and with locations that have no data. The tests compare what is left afterwards,
 * such as the number of tasks, the lengths of the target and collision lists and the session's
 * location. walkTo moves the player in short strides, so that she meets the triggers on her way
 * instead of jumping over them.
 */
#include "gameplay/areas/room_fixture.h"
#include "gameplay/areas/stage_records.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/targets.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/heroine/player_place.h"
#include "main/models/model_object.h"
#include "main/tasks/task_fixture.h"
#include "main/tasks/task_rows.h"
#include "stages/meridane/meridane_areas.h"

#include <algorithm>
#include <string>

namespace {

/// Somebody to aim at.
void _postTask(Task* task) {
    // Links itself once and never unlinks itself, so the target list is empty in the next room
    // only if leaving and starting rooms clears it.
    if (task->state == 0) {
        task->state = 1;
        enemyOf(task)->hp = 30;
        worldTargetLinkNode(&enemyOf(task)->node);
    }
}
TaskDesc _gPostTasks[] = {taskRowWithCoord(TASK_PRIORITY_CREATURE, _postTask), TASK_ROW_END};

template <typename Record> s32 _length(const Record* list) {
    s32 length = 0;
    for (; list; list = list->next) {
        length++;
    }
    return length;
}

class RoomStart : public RoomTest {
protected:
    /// Straight to a place, and through the door that is there.
    void walkTo(s32 x, s32 z) {
        const u8 area = gGameSession->location.area;
        // Ends as soon as the area changes. Where no door is on the way, it uses up all 100
        // frames, and she stands at the place for the rest of them.
        for (s32 frame = 0; frame < 100 && gGameSession->location.area == area; frame++) {
            // The door turns her by itself.
            if (actor().mode == GAME_ACTOR_MODE_NORMAL) {
                const s32* const place = gHostPlayerCoordMtx->t;
                // At most 90 on each axis a frame: a distance of 250 is covered in steps of 90, 90
                // and 70.
                placePlayer(place[0] + std::clamp(x - place[0], -90, 90),
                            place[2] + std::clamp(z - place[2], -90, 90));
            }
            step();
        }
    }
};

TEST_F(RoomStart, AHundredTimesThroughTheDoorAndBack) {
    placeCreature(_gPostTasks, {.x = 1700, .z = 300});
    leaveDrawingOut();
    startRoom();
    s32 tasks = 0;
    // Two visits make one round trip; the even ones are in the first room, the only one with the
    // creature.
    for (s32 visit = 0; visit < 200; visit++) {
        const bool isFirst = visit % 2 == 0;
        SCOPED_TRACE(visit);
        ASSERT_EQ(gGameSession->location.area, isFirst ? ROOM_FIRST : ROOM_SECOND);
        step(3);
        // The first visit sets the measure for all that follow. The second room has one task less,
        // the creature's, so even a single task left behind shows.
        tasks = tasks ? tasks : tasksRunning();
        EXPECT_EQ(tasksRunning(), isFirst ? tasks : tasks - 1);
        EXPECT_EQ(creature() != nullptr, isFirst);
        EXPECT_EQ(_length(gWorldTargetListHead), isFirst);
        EXPECT_EQ(_length(gWorldCollisionActionTriggerListHead), 1);
        EXPECT_EQ(_length(gWorldCollisionViewBoundaryListHead), 1);
        EXPECT_EQ(_length(gWorldCollisionPlayerBodyListHead), 3);

        // Starts each visit from view 1, whatever the warp chose, so that the walk east has a
        // change to make.
        gMcSaveData[0].state.location.view = 1;
        walkTo(ROOM_WEST + 700, ROOM_MIDDLE_Z);
        EXPECT_EQ(gGameSession->location.view, 1);
        walkTo(ROOM_EAST - 700, ROOM_MIDDLE_Z);
        EXPECT_EQ(gGameSession->location.view, 2);
        walkTo(ROOM_DOOR_X, ROOM_NORTH - 300);
    }
}

/// A key item, say, is used in a menu, whose own tasks end with it.
TEST_F(RoomStart, AMenuMayLeadIntoTheNextRoom) {
    startRoom();
    step(3);
    gMcSaveData[0].state.location.variant = 7; // of some earlier room
    gGameSession->suppressDeathChecks = 1;     // a hold that is cut off
    // The room is left while the menu's list is the active one, and that list is then emptied.
    // Nothing that the next room needs may hang on it.
    taskSetActiveList(&gDisplayTaskList);
    roomLeave({.roomState = 1, .area = ROOM_SECOND, .warp = 2});
    taskResetList(&gDisplayTaskList);
    taskSetActiveList(&gTaskDefaultList);
    step();
    EXPECT_EQ(gGameSession->location.area, ROOM_SECOND);
    EXPECT_EQ(gGameSession->location.variant, 1);
    EXPECT_EQ(gMcSaveData[0].state.location.variant, 1);
    EXPECT_EQ(gGameSession->suppressDeathChecks, 0);
}

TEST_F(RoomStart, WithoutHerModelThePlayerIsTold) {
    // There is no model for this variant, so the spawn fails. The message goes to stderr and
    // startRoom still returns.
    gPlayerStatus.resourceVariant = 9;
    testing::internal::CaptureStderr();
    startRoom();
    EXPECT_NE(testing::internal::GetCapturedStderr().find("image is damaged: the heroine's model"),
              std::string::npos);
}

TEST_F(RoomStart, LooksUpOnlyWhatIsThere) {
    constexpr GameLocationKey ROOM = {.roomState = 2, .area = ROOM_SECOND, .stage = ROOM_STAGE};
    EXPECT_EQ(stageMappedView(ROOM, 2), 2);
    EXPECT_TRUE(stageViewCamera(ROOM, 2) && stageWarpEntry(ROOM, 2) && stageRoomLighting(ROOM));
    // Views and warps count from 1, so 0 finds nothing even in a room that has data.
    EXPECT_FALSE(stageViewCamera(ROOM, 0) || stageWarpEntry(ROOM, 0) || stageSpriteView(ROOM, 0, 1));

    constexpr GameLocationKey DEBUG_ROOM = {.roomState = 1, .area = area::BrinR21, .stage = STAGE_MERIDANE};
    EXPECT_EQ(stageMappedView(DEBUG_ROOM, 1), 0);
    // Three ways to be nowhere: an empty location, a stage past the last one, which is 5, and an
    // area that exists but has no data.
    for (const GameLocationKey& nowhere :
         {GameLocationKey{}, GameLocationKey{.area = 1, .stage = 6}, DEBUG_ROOM}) {
        EXPECT_FALSE(stageRoomCollision(nowhere) || stageRoomLighting(nowhere) || stageViewCount(nowhere));
        EXPECT_FALSE(stageAreaRecord(nowhere.stage, nowhere.area));
    }
}

/// What the later pictures of creatures rely on.
TEST_F(RoomStart, BothViewsShowTheMiddleOfTheRoom) {
    startRoom();
    for (const u8 view : {1, 2}) {
        gMcSaveData[0].state.location.view = view;
        // Lets the new view take hold before she is put into the middle.
        step();
        placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z);
        const s32* const place = modelObjectFrameOf(player())->workm.t;
        // Sideways she must be close to the middle of the picture from both cameras; the depth may
        // differ by up to 900, as they needn't stand equally far away.
        EXPECT_NEAR(place[0], 0, 40);
        EXPECT_NEAR(place[1], 650, 60) << "the floor is below";
        EXPECT_NEAR(place[2], 6500, 900);
    }
}

} // namespace
