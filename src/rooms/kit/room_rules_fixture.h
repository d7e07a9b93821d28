// A room's rules without its scenery: the room's task answers as the engine asks it. A room is tested like
// this:
//
//     class Cellar : public RoomRulesTest {
//     protected:
//         Cellar() : RoomRulesTest(cellarRoomTask) {}
//     };
//
//     TEST_F(Cellar, IsLockedUntilTheStoryOpensIt) {
//         EXPECT_EQ(tryDoor(AREA_HATCH), (Passage{ROOM_VARIANT_TRANSITION_REFUSED}));
//         EXPECT_EQ(read(), "Caption 3");
//     }
#pragma once

#include "gameplay/areas/room.h"
#include "gameplay/scripts/captions_fixture.h"
#include "main/saves/savedata.h"

struct Passage {
    s32 answer = ROOM_VARIANT_TRANSITION_DIRECT;
    s32 roomState = 1; // of the room behind the door
    u8 entry = 0;      // of that room, where it isn't the one that the door has

    bool operator==(const Passage&) const = default;
};
void PrintTo(const Passage& passage, std::ostream* out);

class RoomRulesTest : public CaptionTest {
protected:
    /// Its flags are 0, and each caption says its number.
    explicit RoomRulesTest(TaskFunc roomTask);
    ~RoomRulesTest() override;

    /// Where she is now, for rules that ask; the room has begun nowhere.
    static void standAt(const GameLocationKey& where);
    /// Asks, then acts as the engine does. The query has to change nothing.
    Passage tryDoor(u16 area, u8 warp = 1);
    /// A message with one argument.
    s32 tell(s32 messageId, s32 argument);
    /// She comes to a place where the room acts.
    static void act(u8 action);
    /// Steps until a scene of the room leaves it; reads its captions and takes the first answers. Gives where
    /// it leads, area 0 when she stays. `heard` gets its sounds.
    GameLocationKey leave(std::vector<s32>* heard = nullptr);

private:
    TaskFunc mReload;
};
