/*
 * Checks the room's rules without playing it: whether the wall lets her out, and what is said
 * about it. The fixture puts the session into the glutton's variant, and each case then sets the
 * exit flag and the room state, sends the look command and tries the door. The captions and the
 * passage must agree on whether the wall is open.
 */
#include "rooms/shelter_b3_dumping_hole/dumping_hole.h"

#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

namespace {

using namespace dumping_hole;

class DumpingHole : public RoomRulesTest {
protected:
    DumpingHole() : RoomRulesTest(shelterB3DumpingHoleRoomTask) {
        gGameSession->location =
            placeIn(STAGE_SHELTER, area::ShelterB3DumpingHole, {.roomState = 1, .variant = VARIANT_GLUTTON});
    }
    // The session is global, so it is emptied for the tests that follow.
    ~DumpingHole() override { *gGameSession = {}; }
};

TEST_F(DumpingHole, ItsWallHoldsUntilTheGluttonHasFallen) {
    struct Case {
        const char* name;
        s32 isOpen; // by the flag
        u8 roomState;
        Passage passage;
        const char* text;
        const char* wall; // as she looks at it
    };
    constexpr s32 HAS_LEFT_BY_LIFT = 3;
    const Case cases[] = {
        {"after", 1, 1, {.roomState = HAS_LEFT_BY_LIFT + 1}, "", "Caption 18"},
        {"while it burns", 0, STATE_BURNS, {.roomState = HAS_LEFT_BY_LIFT + 1}, "", "Caption 18"},
        {"before", 0, 1, {ROOM_VARIANT_TRANSITION_REFUSED}, "Caption 22", "Caption 23"},
    };
    // The lift's index is 3 throughout, so an open door must answer with room state 4.
    gGameSession->eventRoomIndex = HAS_LEFT_BY_LIFT;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        gameFlagSetNibble(GAME_FLAG_DUMPING_HOLE_EXIT_OPEN, static_cast<u8>(c.isOpen));
        gGameSession->location.roomState = static_cast<s8>(c.roomState);
        // Looking comes before the door, and each text is read before the next step can replace
        // it.
        tell(ROOM_MESSAGE_COMMAND, 18);
        EXPECT_EQ(read(), c.wall);
        EXPECT_EQ(tryDoor(area::ShelterB3GarbageIncinerator), c.passage);
        EXPECT_EQ(read(), c.text);
    }
}

} // namespace
