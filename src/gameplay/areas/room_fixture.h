// The test room: two small areas that start as in the game, with Kesra in them. She does what the pad says
// (gGameSession->padHeld). A creature is tested like this:
//
//     class Rat : public RoomTest {
//     protected:
//         Rat() {
//             placeCreature(gActor100700RatTaskDesc, {.rowIndex = 7}); // in the middle of the first area
//             startRoom();
//         }
//     };
//
//     TEST_F(Rat, DiesOfAHit) {
//         hitCreature(hits::DEADLY); // hits_fixture.h has the heroine's attacks
//         step(60);
//         EXPECT_EQ(creature(), nullptr);
//     }
//
// A room's own task goes to the stage's table with useRoomTask(), and hears the engine's questions with
// sendRoom(). Whoever asks for the session's reload is in the next room after the same step().
#pragma once

#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/scenes/scene.h"
#include "main/frame/frame_fixture.h"

#include <memory>

/// Two areas that the game leaves unused.
constexpr u8 ROOM_STAGE = 2, ROOM_FIRST = 35, ROOM_SECOND = 36;
/// Both look alike: a floor at height 0 with walls around it, seen from the west by view 1 and from the east
/// by view 2. A door in the north wall leads to the other area, but in room state 2 there is none.
constexpr s32 ROOM_WEST = -1800, ROOM_EAST = 2800, ROOM_SOUTH = -1300, ROOM_NORTH = 2300;
constexpr s32 ROOM_MIDDLE_X = 500, ROOM_MIDDLE_Z = 500;
constexpr s32 ROOM_CREATURES = 16;
constexpr s32 ROOM_DOOR_X = 1500; // touched from 400 units before the north wall

class RoomTest : public FrameTest {
protected:
    RoomTest();
    ~RoomTest() override;

    /// Before startRoom(): a creature in the first area. `how` tells its place, the middle when it is 0, and
    /// what else the creature reads of its placement. `row` is that of the table.
    void placeCreature(TaskDesc* tasks, AreaPlacement how = {}, u8 row = 0);
    /// Before startRoom(): the room task of both areas. It begins in the second step, when its actors answer.
    void useRoomTask(TaskFunc task);
    /// Headless: the models are neither composed for the screen nor drawn.
    void leaveDrawingOut() { mIsDrawn = false; }

    /// Goes into an area by one of its warps, 1 or 2, and leaves the other one first.
    void startRoom(u8 area = ROOM_FIRST, u8 warp = 1);
    /// Views change at once: their pictures need a disc.
    void step(s32 frames = 1);
    /// Steps until something is so; -1 when it doesn't come to pass.
    template <typename Test> s32 framesUntil(s32 most, Test isTrue) {
        for (s32 frame = 0; frame < most; frame++) {
            if (isTrue()) {
                return frame;
            }
            step();
        }
        return -1;
    }

    /// The creature by the order in which it was placed, from 0; null when it is gone.
    static Task* creature(s32 number = 0);
    static Enemy* enemy(s32 number = 0);
    /// A hit as the player's attacks leave it. The key tells which attack, and so the damage.
    static void hitCreature(s32 key, s32 number = 0);

    static Task* player();
    static GameActor& actor();
    /// On the floor; `yaw` has 4096 to the turn.
    static void placePlayer(s32 x, s32 z, s32 yaw = 0);
    /// She presses a face button as fast as she can, to get free.
    void struggle(s32 presses);
    /// Through the door as the doors do it, without asking the room: into the other area.
    void leaveBy(u8 warp = 1);

    static s32 sendRoom(s32 messageId, TaskMessageWord first = 0, TaskMessageWord second = 0);
    static s32 sendRoom(s32 messageId, const void* first, const void* second = nullptr) {
        return sendRoom(messageId, taskMessageWord(first), taskMessageWord(second));
    }

    /// By surface class. The floor has class 1, the walls 2.
    WorldCollisionSurfaceProperties* surfaces();

private:
    void enter(const GameLocationKey& location);

    struct Stage;
    std::unique_ptr<Stage> mStage;
    s32 mCreatures = 0;
    bool mIsDrawn = true;
};
