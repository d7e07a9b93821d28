// A battle with nobody in it never ends, and its doors stay shut: no scene may begin one. The rooms are those
// that the stages' tables name; a new one needs no line here.
#include "gameplay/areas/area_tables.h"
#include "gameplay/areas/disc_list.h"
#include "gameplay/areas/room.h"
#include "gameplay/areas/stage_records.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scripts/evs_interpreter.h"
#include "main/frame/display.h"
#include "main/tasks/messages.h"
#include "port/assets/locations.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/player_fixture.h"

#include <algorithm>
#include <string>
#include <vector>

namespace {

// Actions are tried from 1 up to and including this number.
constexpr s32 ACTIONS = 12; // of a room's places

/// Null while none runs.
const EvsCommand* _runningScript() {
    // The script is known by its task: whichever runs the interpreter carries the script's first
    // command as its second spawn argument. The first such task in the list is taken.
    for (const Task* task = gTaskDefaultList.next; task; task = task->node.next) {
        if (task->callback == evsInterpreterTask) {
            return static_cast<const EvsCommand*>(task->spawnArg2.pointer);
        }
    }
    return nullptr;
}

// Reads the commands without running them. It follows jumps and goes into called scripts by
// calling itself. The limit of 1000 commands ends the walk where a script jumps back and would go
// round forever.
bool _beginsBattle(const EvsCommand* script) {
    for (s32 i = 0; script && i != 1000 && script->opcode != EVENT_SCRIPT_OPCODE_END &&
                    script->opcode != EVENT_SCRIPT_OPCODE_RETURN;
         i++) {
        const EvsOperand& first = script->operand0;
        if ((script->opcode == EVENT_SCRIPT_OPCODE_CALLBACK && first.callbackNoArg == sceneEngageBattle) ||
            (script->opcode == EVENT_SCRIPT_OPCODE_CALL_SCRIPT && _beginsBattle(first.commands))) {
            return true;
        }
        script = script->opcode == EVENT_SCRIPT_OPCODE_JUMP ? first.commands : script + 1;
    }
    return false;
}

/// Tobrin explains the console there, and goes on only when she has done as he says.
bool _isTerminalRoom(u8 stage, u8 area) {
    return stage == STAGE_SHELTER && area == area::ShelterR47;
}

// One key for each variant that has somebody placed in it. Areas and stages count from 1, hence
// the stage - 1 for the table. Variant 0 is passed over, and 255 is the last that fits the key's
// u8.
std::vector<GameLocationKey> _roomsWithCreatures(u8 stage) {
    std::vector<GameLocationKey> rooms;
    for (u8 area = 1; area <= cyLocationGameTables()->areaCounts[stage - 1]; area++) {
        const bool isVisited = isWalkedIn(stage, area) && !_isTerminalRoom(stage, area);
        const AreaRecord* const record = isVisited ? stageAreaRecord(stage, area) : nullptr;
        const u32 variants = record ? discArrayCount(record->variants, sizeof(AreaVariant)) : 0;
        for (u32 variant = 1; variant < variants && variant < 256; variant++) {
            const AreaPlacement* const first = record->variants[variant].placements;
            if (first && !isListEnd(*first)) {
                rooms.push_back({.view = 1,
                                 .roomState = 1,
                                 .area = area,
                                 .stage = stage,
                                 .warp = 1,
                                 .variant = static_cast<u8>(variant)});
            }
        }
    }
    return rooms;
}

class SceneBattles : public PlayerTest, public testing::WithParamInterface<u8> {
protected:
    /// With all of the story's flags at `story`. False where the game goes on by itself.
    bool comeIn(const GameLocationKey& room, u8 story) {
        // Save and status go back to the remembered new game before she arrives, so nothing from
        // the room before, such as lost hit points, comes along.
        gMcSaveData[0] = mSave;
        gPlayerStatus = mStatus;
        // Each byte packs two flags of four bits: a story of 1 becomes 0x11, which sets both to 1.
        std::ranges::fill(gGameFlagNibbleBanks[0].packedFlags, static_cast<u8>(story << 4 | story));
        return arrive(room);
    }
    void remember() {
        mSave = gMcSaveData[0];
        mSave.state.companionVariant = 1; // Darro may still be there, and be hit, as she leaves
        mStatus = gPlayerStatus;
    }
    // A battle is in vain when it is active but nobody is counted in it, or when no enemy can be
    // found.
    static bool isFoughtInVain() {
        return sceneIsBattleActive() && (gSceneCombatState.battleRefs == 0 || !nearestEnemy());
    }
    /// Those who come by themselves need a moment.
    void expectSomebody(const std::string& when) {
        constexpr s32 SOON = 240;
        const auto isSound = [] { return !isFoughtInVain(); };
        EXPECT_TRUE(isSound() || holdUntil(0, isSound, SOON)) << when;
    }

private:
    McSaveData mSave = {};
    PlayerStatus mStatus = {};
};

} // namespace

// Goes through the rooms twice, with the story's flags at 0 and at 1, and sets off the room's
// actions one after another. Scripts that would begin a battle are found by reading them, and
// those are played up to the battle.
TEST_P(SceneBattles, HaveSomebodyInThem) {
    startProgramWithBothDiscs();
    newGame();
    remember();
    s32 battles = 0;
    for (const GameLocationKey& room : _roomsWithCreatures(GetParam())) {
        for (const u8 story : {0, 1}) {
            SCOPED_TRACE("room " + std::to_string(room.stage * 100 + room.area) + ", variant " +
                         std::to_string(room.variant) + ", flags " + std::to_string(story));
            bool isThere = comeIn(room, story);
            expectSomebody("as she comes in");
            // When she can't be brought back to walking, the room's remaining actions are left
            // out.
            for (u8 action = 1; isThere && action <= ACTIONS; action++) {
                const DirectionActionRequest request = {.control = DIRECTION_ACTION_ROOM, .actionId = action};
                taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), DIRECTION_MESSAGE_ROOM_ACTION,
                                    taskMessageWord(&request), 0);
                // The message only asks for the action; a few frames pass before looking for the
                // script it may have started.
                hold(0, 5);
                if (_beginsBattle(_runningScript())) {
                    battles++;
                    // Cross takes her through the captions. The end of the script stops this too,
                    // for a battle that the script reaches only on some of its ways.
                    pressUntil(PAD_CROSS, [] { return sceneIsBattleActive() || !_runningScript(); });
                    expectSomebody("in the scene of place " + std::to_string(action));
                }
                // An action that leaves her unable to walk would spoil the next one, so the room
                // is then entered afresh.
                isThere = mayWalk() || comeIn(room, story);
            }
        }
    }
    // The count goes into the test's report, where a drop to 0 would show that nothing was
    // examined.
    RecordProperty("battles", battles);
}
INSTANTIATE_TEST_SUITE_P(All, SceneBattles,
                         testing::Values(STAGE_MERIDANE, STAGE_SALTREACH, STAGE_SALTREACH_NIGHT,
                                         STAGE_SHELTER, STAGE_VERDANCE));
