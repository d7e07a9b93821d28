// The operating room's doors, and what she sees with other eyes later.
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

namespace {

// Binds the operating room's task to the rules fixture, so each test below asks the same room
// through tryDoor, tell, read and leave.
class OperatingRoom : public RoomRulesTest {
protected:
    OperatingRoom() : RoomRulesTest(shelterB2OperatingRoomTask) {}
};

TEST_F(OperatingRoom, EachDoorHasASceneOfItsOwn) {
    const struct {
        area::Area area;
        std::string caption;
        std::vector<s32> sounds;
    } rows[] = {{area::ShelterB2SouthMaintenanceWalkway, "Caption 14", {0x541D0001}},
                {area::ShelterB2NorthMaintenanceWalkway, "Caption 2", {0x541D0007, 0x541D0003}},
                {area::ShelterB2Laboratory, "Caption 13", {0x541D0005}}};
    // Tried before its flag is set, so the south door must refuse. The loop asks for the same door
    // again and needs the nibble set in between.
    EXPECT_EQ(tryDoor(area::ShelterB2SouthMaintenanceWalkway), Passage{ROOM_VARIANT_TRANSITION_REFUSED});
    EXPECT_EQ(read(), "Caption 3");
    gameFlagSetNibble(GAME_FLAG_OPERATING_ROOM_SOUTH_DOOR_UNLOCKED, 1);
    for (const auto& [area, caption, sounds] : rows) {
        SCOPED_TRACE(caption);
        EXPECT_EQ(tryDoor(area), Passage{ROOM_VARIANT_TRANSITION_HANDLED});
        std::vector<s32> heard;
        EXPECT_EQ(leave(&heard).area, area);
        EXPECT_EQ(heard, sounds);
        // The second try comes after leave(), so the scene has played by then and must not be
        // offered twice.
        EXPECT_EQ(tryDoor(area), Passage{}) << "a plain door from now on";
    }
    // Nothing in this test sets this nibble, so passing the north door has to do it.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_OPERATING_ROOM_NORTH_DOOR_UNLOCKED), 1) << "from both sides";
}

TEST_F(OperatingRoom, TheNurseryExplainsWhatIsThere) {
    const auto look = [this](s32 command) {
        tell(ROOM_MESSAGE_COMMAND, command);
        // The text is copied out before leave(), so leaving can't change what is compared.
        const std::string text = read();
        leave();
        return text;
    };
    EXPECT_EQ(look(4), "Caption 4");
    EXPECT_EQ(look(5), "Caption 5");
    gameFlagSetNibble(GAME_FLAG_B6_NURSERY_PROGRESS, 1);
    EXPECT_EQ(look(4), "Caption 16");
    EXPECT_EQ(look(5), "Caption 15");
}

} // namespace
