#include "rooms/shelter_b6_training_room/training_room.h"

#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/messages.h"
#include "main/tasks/on_message.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/verdance/verdance_rooms.h"

namespace {

class TrainingRoom : public RoomRulesTest {
protected:
    TrainingRoom() : RoomRulesTest(shelterB6TrainingRoomRoomTask) {}
};

// Command 4 needs both settings: whole it reads Caption 4 in battle and Caption 10 outside, broken
// Caption 7.
TEST_F(TrainingRoom, TellsWholeMachinesFromBrokenOnes) {
    struct {
        s32 command, flag;
        bool isInBattle, isBroken;
        const char* text;
    } const cases[] = {
        {5, GAME_FLAG_TRAINING_ROOM_PART_0_DOWN, true, false, "Caption 5"},
        {5, GAME_FLAG_TRAINING_ROOM_PART_0_DOWN, true, true, "Caption 7"},
        {6, GAME_FLAG_TRAINING_ROOM_PART_1_DOWN, true, false, "Caption 6"},
        {6, GAME_FLAG_TRAINING_ROOM_PART_1_DOWN, false, true, "Caption 8"},
        {4, GAME_FLAG_B6_CORRIDOR_YREL_PART_2_DOWN, true, false, "Caption 4"},
        {4, GAME_FLAG_B6_CORRIDOR_YREL_PART_2_DOWN, false, false, "Caption 10"},
        {4, GAME_FLAG_B6_CORRIDOR_YREL_PART_2_DOWN, false, true, "Caption 7"},
    };
    for (const auto& [command, flag, isInBattle, isBroken, text] : cases) {
        gameFlagSetNibble(flag, isBroken);
        gSceneCombatState.signals.parts.battlePhase =
            isInBattle ? SCENE_COMBAT_BATTLE_ENGAGED : SCENE_COMBAT_BATTLE_IDLE;
        tell(ROOM_MESSAGE_COMMAND, command);
        EXPECT_EQ(read(), text) << command;
        // Each case has to begin without the caption of the one before.
        while (capIsBusy()) {
            press(PAD_CROSS);
        }
    }
    // The combat state is global and would outlast the test.
    gSceneCombatState = {};
}

// --- The stinger's death

u16 _gOrder;
s32 _hear(const ActorCommand& command) {
    _gOrder = command.command;
    return 0;
}
constexpr TaskMessageEntry _gAnswers[] = {{ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_hear>},
                                          {TASK_MESSAGE_TABLE_END, nullptr}};
TaskDesc _gDeaf = taskRowWithCoord(TASK_PRIORITY_PROP, [](Task*) {});
TaskDesc _gMachines = taskRowWithCoord(TASK_PRIORITY_PROP, [](Task* task) { task->msgTable = _gAnswers; });

class TrainingRoomFight : public RoomTest {};

TEST_F(TrainingRoomFight, ItsEndStopsTheMachines) {
    // The order gives the placement: three deaf ones fill 0 to 2, so the one that answers stands
    // at 3, which is MACHINES.
    for (TaskDesc* const task : {&_gDeaf, &_gDeaf, &_gDeaf, &_gMachines}) {
        placeCreature(task);
    }
    useRoomTask(shelterB6TrainingRoomRoomTask);
    startRoom();
    step(3);
    // Cleared after the start, so that the 1 can only come from the event.
    _gOrder = 0;
    sendRoom(ROOM_MESSAGE_ACTOR_EVENT);
    EXPECT_EQ(_gOrder, 1);
}

} // namespace
