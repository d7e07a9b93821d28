// What is said in the island's power plants and in the substation.
#include "gameplay/combat/combat.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

namespace {

// Each row names a command to send to the room, a flag to raise for it and the caption that must
// then be read. PowerRoom builds the fixture round whichever room task it is given, so the three
// rooms share one expectTexts. It raises the flag, sends the command, reads the text, closes it
// with cross and clears the flag again before the next row.
struct Text {
    s32 command, flag; // 0 for none
    const char* text;
};

template <TaskFunc ROOM> class PowerRoom : public RoomRulesTest {
protected:
    PowerRoom() : RoomRulesTest(ROOM) {}

    void expectTexts(std::initializer_list<Text> texts) {
        for (const Text& row : texts) {
            SCOPED_TRACE(testing::Message() << "command " << row.command << ", flag " << row.flag);
            // The value is 1 for a real flag and 0 for flag 0, so a row without a flag writes a
            // zero and raises nothing.
            gameFlagSetNibble(row.flag, row.flag != 0);
            tell(ROOM_MESSAGE_COMMAND, row.command);
            EXPECT_EQ(read(), row.text);
            press(PAD_CROSS);
            step(4);
            // Cleared, or the flag would still be up in the next row, such as command 3 without a
            // flag after command 2 with one.
            gameFlagSetNibble(row.flag, 0);
        }
    }
};

using PowerPlant1 = PowerRoom<verdancePowerPlant1RoomTask>;
using PowerPlant2 = PowerRoom<verdancePowerPlant2RoomTask>;
using Substation = PowerRoom<verdanceSubstationRoomTask>;

TEST_F(PowerPlant1, TellsOfWhatStillRuns) {
    gSceneCombatState.signals.parts.battlePhase = SCENE_COMBAT_BATTLE_IDLE;
    expectTexts({{2, 0, "Caption 2"},
                 {2, GAME_FLAG_POWER_PLANT_1_CLEARED, "Caption 5"},
                 {3, 0, "Caption 3"},
                 {3, GAME_FLAG_POWER_PLANT_1_LIFE_SUPPORT_DOWN, "Caption 6"},
                 {9, 0, "Caption 9"},
                 {9, GAME_FLAG_POWER_PLANT_2_CLEARED, "Caption 11"},
                 {12, 0, "Caption 12"},
                 {12, GAME_FLAG_POWER_PLANT_2_CLEARED, "Caption 10"}});
    // The same command 3 without a flag gave Caption 3 while the battle was idle, so here the
    // phase alone makes it Caption 7.
    gSceneCombatState.signals.parts.battlePhase = SCENE_COMBAT_BATTLE_FINISHED;
    expectTexts({{3, 0, "Caption 7"}});
    EXPECT_EQ(tryDoor(area::VerdanceShrine), Passage());
}

TEST_F(PowerPlant2, TellsOfItsOwnLifeSupport) {
    // Command 3 is sent with the first plant's life support down and must still give Caption 3:
    // only this plant's own flag leads to Caption 6.
    expectTexts({{2, 0, "Caption 2"},
                 {2, GAME_FLAG_POWER_PLANT_2_CLEARED, "Caption 5"},
                 {3, GAME_FLAG_POWER_PLANT_1_LIFE_SUPPORT_DOWN, "Caption 3"},
                 {3, GAME_FLAG_POWER_PLANT_2_LIFE_SUPPORT_DOWN, "Caption 6"}});
    EXPECT_EQ(tryDoor(area::VerdanceSubstation), Passage());
}

TEST_F(Substation, HumsUntilThePlantIsOff) {
    expectTexts({{3, 0, "Caption 5"}, {3, GAME_FLAG_POWER_PLANT_2_CLEARED, "Caption 3"}});
    EXPECT_EQ(tryDoor(area::VerdanceGarden, 2), Passage());
    EXPECT_EQ(tryDoor(area::VerdancePowerPlant2), Passage());
}

} // namespace
