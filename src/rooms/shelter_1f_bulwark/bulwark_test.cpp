/*
 * Checks the two doors of the bulwark as the story moves on. Each test sets the flags it needs,
 * tries a door, and looks at the answer, and where the door is staged also at the area and the
 * sounds after leave(). The near gate is staged once, the far one each time.
 */
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

namespace {

constexpr Passage OPEN = {}, REFUSED = {ROOM_VARIANT_TRANSITION_REFUSED},
                  HANDLED = {ROOM_VARIANT_TRANSITION_HANDLED};

class Bulwark : public RoomRulesTest {
protected:
    Bulwark() : RoomRulesTest(shelter1fBulwarkRoomTask) {}
};

TEST_F(Bulwark, ItsNearGateOpensInASceneOnce) {
    EXPECT_EQ(tryDoor(area::Shelter1fVehicularAirlock), HANDLED);
    std::vector<s32> heard;
    EXPECT_EQ(leave(&heard).area, area::Shelter1fVehicularAirlock);
    EXPECT_EQ(heard, std::vector{0x55030001});
    // The first passage has set the door's seenFlag, so the scene isn't shown again.
    EXPECT_EQ(tryDoor(area::Shelter1fVehicularAirlock), OPEN);
}

TEST_F(Bulwark, TheStoryOpensTheFarGate) {
    // Without the unblocking flag she gets the caption alone, and leave() finds her still here.
    EXPECT_EQ(tryDoor(area::Shelter1fHeliport), HANDLED);
    EXPECT_EQ(leave().area, 0) << "she isn't done below";

    gameFlagSetNibble(GAME_FLAG_BULWARK_HELIPORT_UNBLOCKED, 1);
    gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, CHAPTER_WAY_OUT);
    for (s32 time = 0; time != 2; time++) { // each time it shows her the day
        EXPECT_EQ(tryDoor(area::Shelter1fHeliport), HANDLED);
        std::vector<s32> heard;
        EXPECT_EQ(leave(&heard).area, area::Shelter1fHeliport);
        EXPECT_EQ(heard, std::vector{0x55030003});
    }
}

TEST_F(Bulwark, TheFirstTimeALaterChapterBegins) {
    gameFlagSetNibble(GAME_FLAG_BULWARK_HELIPORT_UNBLOCKED, 1);
    // CHAPTER_ISLAND comes before CHAPTER_WAY_OUT, so this takes the branch that starts the
    // departure.
    gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND);
    EXPECT_EQ(tryDoor(area::Shelter1fHeliport), REFUSED) << "no door, but a film leads on";
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER), CHAPTER_WAY_OUT);
}

} // namespace
