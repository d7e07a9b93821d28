/*
 * Runs the airlock's room task without the rest of the game and compares its answers with the
 * expected captions, sounds and passages. The gate test tries the doors before and after one flag
 * is set, so its steps depend on their order. The crate test sends the same command under four
 * combinations of chapter and object state, and puts the session's stage back to 0 at the end.
 */
#include "gameplay/items/placed_objects.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

namespace {

constexpr Passage OPEN = {}, REFUSED = {ROOM_VARIANT_TRANSITION_REFUSED},
                  HANDLED = {ROOM_VARIANT_TRANSITION_HANDLED};

class VehicularAirlock : public RoomRulesTest {
protected:
    VehicularAirlock() : RoomRulesTest(shelter1fVehicularAirlockRoomTask) {}
};

TEST_F(VehicularAirlock, ItsGateWaitsForTheGuardroom) {
    EXPECT_EQ(tryDoor(area::Shelter1fBulwark), REFUSED);
    EXPECT_EQ(read(), "Caption 2");
    EXPECT_EQ(tryDoor(area::Shelter1fGuardroom), OPEN);

    gameFlagSetNibble(GAME_FLAG_SHELTER_1F_BULWARK_UNLOCKED, 1);
    for (const auto& [door, sound] :
         {std::pair{area::Shelter1fBulwark, 0x55020003}, {area::Shelter1fAirlock, 0x55020001}}) {
        // The first try is answered HANDLED and leaving plays one sound; the second try finds the
        // door plainly OPEN.
        EXPECT_EQ(tryDoor(door), HANDLED);
        std::vector<s32> heard;
        EXPECT_EQ(leave(&heard).area, door);
        EXPECT_EQ(heard, std::vector{sound});
        EXPECT_EQ(tryDoor(door), OPEN);
    }
}

TEST_F(VehicularAirlock, TheCratesAreCarriedOffOnceTheyAreEmpty) {
    constexpr s32 THING_IN_CRATES = 6;
    gGameSession->location.stage = STAGE_VERDANCE;
    const struct {
        s32 chapter, thing;
        const char* says;
    } cases[] = {{CHAPTER_ISLAND, AREA_OBJECT_PRESENT, "Caption 3"},
                 {CHAPTER_ISLAND, AREA_OBJECT_TAKEN, "Caption 3"},
                 {CHAPTER_WAY_OUT, AREA_OBJECT_PRESENT, "Caption 3"},
                 {CHAPTER_WAY_OUT, AREA_OBJECT_TAKEN, "Caption 5"}};
    // Neither condition is enough alone: of the four rows only CHAPTER_WAY_OUT with
    // AREA_OBJECT_TAKEN gives Caption 5.
    for (const auto& [chapter, thing, says] : cases) {
        gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, chapter);
        areaSetObjectState(THING_IN_CRATES, thing, STAGE_VERDANCE);
        tell(ROOM_MESSAGE_COMMAND, 3);
        step();
        EXPECT_EQ(read(), says);
        leave();
    }
    gGameSession->location.stage = 0;
}

} // namespace
