/*
 * Checks the two rules that set this passage apart from a plain corridor: its caption is said on
 * the first visit only, and of its two doors only the car asks before it takes her away. The
 * fixture runs the room's task alone, and the captions are replaced by small texts of the test's
 * own.
 */
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

#include <algorithm>

namespace {

constexpr s32 SOUND_CAR = 0x54080003;

class SecretPassage : public RoomRulesTest {
protected:
    SecretPassage() : RoomRulesTest(mineSecretPassageRoomTask) {}

    // The wanted answer is written first, and key is the number it carries in the brackets: 11 for
    // no, 10 for yes.
    void offer(std::string_view answer, u8 key) {
        load({{}, {}, {.texts = {{.text = answer}, {.text = "All right.", .key = key}}}});
    }
};

TEST_F(SecretPassage, IsWonderedAtOnce) {
    EXPECT_EQ(read(), "Caption 3");
    leave();
    spawn(mineSecretPassageRoomTask);
    step(4);
    EXPECT_EQ(shownText(), "");
}

TEST_F(SecretPassage, OnlyTheCarAsks) {
    constexpr Passage HANDLED = {ROOM_VARIANT_TRANSITION_HANDLED};
    // The first visit's caption is still up and has to go before a door is tried.
    leave();
    EXPECT_EQ(tryDoor(area::MineCavern, 2), Passage{});

    offer("Get in?\n[11:No][10:Yes]", 11);
    EXPECT_EQ(tryDoor(area::ShelterB1ElevatorHall), HANDLED);
    // Area 0 means that she went nowhere.
    EXPECT_EQ(leave().area, 0);

    offer("Get in?\n[10:Yes][11:No]", 10);
    EXPECT_EQ(tryDoor(area::ShelterB1ElevatorHall), HANDLED);
    std::vector<s32> heard;
    const GameLocationKey hall = leave(&heard);
    EXPECT_EQ(hall.area, area::ShelterB1ElevatorHall);
    EXPECT_EQ(hall.warp, 1);
    EXPECT_EQ(std::ranges::count(heard, SOUND_CAR), 1);
}

} // namespace
