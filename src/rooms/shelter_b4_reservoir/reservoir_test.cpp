// The doors of reservoir and sewers.
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

namespace {

// A passage without any fields set is a door that opens directly and asks for no special room
// state.
constexpr Passage OPEN = {}, REFUSED = {ROOM_VARIANT_TRANSITION_REFUSED};
// The two texts differ in the order of the answers. The one listed first is the one that gets
// chosen, so STAY keeps her here and SWIM takes her across.
constexpr std::string_view SWIM = "Swim?\n[10:Yes][12:No]", STAY = "Swim?\n[12:No][10:Yes]";

class Swims : public RoomRulesTest {
protected:
    using RoomRulesTest::RoomRulesTest;

    // Plays a door that asks. The door must answer with a refusal whatever she chooses, and what
    // leave returns tells the outcome: area 0 if she stays, otherwise the room beyond.
    GameLocationKey swim(u8 area, size_t caption, std::string_view question,
                         std::vector<s32>* heard = nullptr) {
        // Just large enough for the index: caption 11 needs 12 entries. The others stay empty, so
        // a room that asks with a wrong caption number finds no question.
        std::vector<CaptionCommand> file(caption + 1);
        file[caption].texts = {{.text = question}};
        load(file);
        EXPECT_EQ(tryDoor(area).answer, ROOM_VARIANT_TRANSITION_REFUSED);
        return leave(heard);
    }
};

class Reservoir : public Swims {
protected:
    Reservoir() : Swims(shelterB4ReservoirRoomTask) {}
};

TEST_F(Reservoir, SheSwimsToTheUpperSewerUntilTheWaterIsGone) {
    constexpr size_t CAPTION = 11;
    EXPECT_EQ(tryDoor(area::ShelterB4LowerSewer), OPEN);
    EXPECT_EQ(swim(area::ShelterB4UpperSewer, CAPTION, STAY).area, 0);
    std::vector<s32> heard;
    EXPECT_EQ(swim(area::ShelterB4UpperSewer, CAPTION, SWIM, &heard).area, area::ShelterB4UpperSewer);
    // The last sound heard is the one that _gSwim names for the way out.
    EXPECT_EQ(heard.back(), 0x542D0001);

    gameFlagSetNibble(GAME_FLAG_B4_RESERVOIR_EVENT_DONE, 1);
    // The text is the third entry, index 2, which is CAPTION_IS_EMPTY.
    load({{}, {}, {.texts = {{.text = "Empty."}}}});
    EXPECT_EQ(tryDoor(area::ShelterB4UpperSewer), REFUSED);
    EXPECT_EQ(read(), "Empty.");
    EXPECT_EQ(leave().area, 0);
}

class UpperSewer : public Swims {
protected:
    UpperSewer() : Swims(shelterB4UpperSewerRoomTask) {}
};

// From this side she can swim whether the reservoir is drained or not; the flag changes the state
// in which she finds it.
TEST_F(UpperSewer, SheIsAskedBeforeEachSwim) {
    EXPECT_EQ(tryDoor(area::ShelterB4LowerSewer), OPEN);
    for (const bool isDrained : {false, true}) {
        gameFlagSetNibble(GAME_FLAG_B4_RESERVOIR_EVENT_DONE, isDrained);
        EXPECT_EQ(swim(area::ShelterB4Reservoir, 7, STAY).area, 0);
        const GameLocationKey there = swim(area::ShelterB4Reservoir, 7, SWIM);
        EXPECT_EQ(there.area, area::ShelterB4Reservoir);
        // The flag adds to a base of 1: 1 for the full reservoir, 2 for the drained one.
        EXPECT_EQ(there.roomState, isDrained + 1);
        EXPECT_EQ(swim(area::ShelterB4WaterSupply, 8, SWIM).area, area::ShelterB4WaterSupply);
    }
}

class LowerSewer : public RoomRulesTest {
protected:
    LowerSewer() : RoomRulesTest(shelterB4LowerSewerRoomTask) {}
};

// With both flags set, the control room and the reservoir are entered in state 2, while the other
// two doors carry no state of their own.
TEST_F(LowerSewer, AllItsDoorsAreOpen) {
    gameFlagSetNibble(GAME_FLAG_B4_RESERVOIR_EVENT_DONE, 1);
    gameFlagSetNibble(GAME_FLAG_INCINERATOR_CONTROL_ROOM_STATE, 1);
    EXPECT_EQ(tryDoor(area::ShelterB3IncineratorControlRoom), (Passage{.roomState = 2}));
    EXPECT_EQ(tryDoor(area::ShelterB4Reservoir), (Passage{.roomState = 2}));
    EXPECT_EQ(tryDoor(area::ShelterB3ElevatorHall), OPEN);
    EXPECT_EQ(tryDoor(area::ShelterB4UpperSewer), OPEN);
}

} // namespace
