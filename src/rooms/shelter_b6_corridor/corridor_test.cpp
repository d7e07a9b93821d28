/*
 * Puts questions to the corridor's room task and checks which doors it refuses and which caption
 * it shows for a command about a machine. The answers depend on global state that a test sets
 * beforehand: the battle phase, through setBattle, and one flag nibble for each machine. The
 * fixture clears the combat state when it is destroyed, so a battle doesn't leak into the next
 * test.
 */
#include "gameplay/combat/combat.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

namespace {

class B6CorridorRules : public RoomRulesTest {
protected:
    B6CorridorRules() : RoomRulesTest(shelterB6CorridorRoomTask) {}
    ~B6CorridorRules() override { gSceneCombatState = {}; }

    static void setBattle(bool isOn) {
        gSceneCombatState.signals.parts.battlePhase =
            isOn ? SCENE_COMBAT_BATTLE_ENGAGED : SCENE_COMBAT_BATTLE_IDLE;
    }
};

TEST_F(B6CorridorRules, Doors) {
    EXPECT_EQ(tryDoor(area::VerdanceYrelElevator).answer, ROOM_VARIANT_TRANSITION_REFUSED);
    EXPECT_EQ(read(), "Caption 1");
    for (const bool isInBattle : {true, false}) {
        setBattle(isInBattle);
        EXPECT_EQ(tryDoor(area::ShelterB6TrainingRoom).answer,
                  isInBattle ? ROOM_VARIANT_TRANSITION_REFUSED : ROOM_VARIANT_TRANSITION_DIRECT);
    }
}

TEST_F(B6CorridorRules, TellsWholeMachinesFromBrokenOnes) {
    struct {
        s32 command;
        bool isInBattle, isBroken;
        const char* text;
    } const cases[] = {
        {2, true, false, "Caption 2"},  {3, true, false, "Caption 3"},  {4, true, false, "Caption 4"},
        {2, true, true, "Caption 5"},   {3, false, true, "Caption 6"},  {4, false, true, "Caption 7"},
        {2, false, false, "Caption 8"}, {3, false, false, "Caption 9"}, {4, false, false, "Caption 10"},
    };
    for (const auto& [command, isInBattle, isBroken, text] : cases) {
        // Commands 2 to 4 belong to machines 0 to 2, so command 3 sets the second flag. The flag
        // is written for whole machines too, or a broken one from an earlier row would remain.
        gameFlagSetNibble(GAME_FLAG_B6_CORRIDOR_YREL_PART_0_DOWN + command - 2, isBroken);
        setBattle(isInBattle);
        tell(ROOM_MESSAGE_COMMAND, command);
        EXPECT_EQ(read(), text) << command;
        // The caption has to be closed before the next row, whose command would otherwise meet one
        // that is still open.
        while (capIsBusy()) {
            press(PAD_CROSS);
        }
    }
}

} // namespace
