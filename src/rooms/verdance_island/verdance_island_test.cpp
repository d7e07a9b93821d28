/*
 * Checks the question at the island's hatch from both sides, with texts loaded by the test itself.
 * The door is refused each time, and only the answer decides whether she leaves and whether the
 * closing sound is heard.
 */
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

#include <algorithm>

namespace {

class VerdanceIsland : public RoomRulesTest {
protected:
    VerdanceIsland() : RoomRulesTest(verdanceIslandRoomTask) {
        gGameSession->location = {.view = 4, .area = area::VerdanceIsland, .stage = STAGE_VERDANCE};
    }
};

TEST_F(VerdanceIsland, ItsHatchClosesWhenSheStays) {
    constexpr s32 HATCH_CLOSES = 0x550E0004;
    const auto choose = [this](const char* answers, std::vector<s32>& heard) {
        load({{}, {.texts = {{.text = answers}}}});
        EXPECT_EQ(tryDoor(area::VerdanceSubmarineGallery).answer, ROOM_VARIANT_TRANSITION_REFUSED);
        // An area of 0 means that she has not left.
        return leave(&heard).area;
    };
    std::vector<s32> heard;
    EXPECT_EQ(choose("Down?\n[0:Stay][10:Go]", heard), 0);
    EXPECT_EQ(std::ranges::count(heard, HATCH_CLOSES), 1);
    // Emptied so that the next count covers only the second choice, whose answers are also in
    // reverse order: the key in brackets decides, not the position.
    heard.clear();
    EXPECT_EQ(choose("Down?\n[10:Go][0:Stay]", heard), area::VerdanceSubmarineGallery);
    EXPECT_EQ(std::ranges::count(heard, HATCH_CLOSES), 0);
}

} // namespace
