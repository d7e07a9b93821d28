/*
 * Checks the rules of both underpass rooms by sending their tasks messages and reading flags,
 * states and captions. The base class stands her in view 2, state 6 and variant 1; its two
 * children differ in the stage and the task they run. Doors, switches and the niche are tried in
 * just one of the rooms, since both hand these to the same functions, while the stalker's event is
 * the day's own.
 */
#include "gameplay/combat/combat.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "rooms/kit/told_actors_fixture.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

namespace {

constexpr s32 LIGHT = 1, CELLAR_LIGHT = 2; // commands
constexpr u8 EVENT = 1;                    // an action

class Underpass : public RoomRulesTest {
protected:
    Underpass(u8 stage, TaskFunc task) : RoomRulesTest(task), mTask(task) {
        standAt({.view = 2,
                 .roomState = 6,
                 .area = area::SaltreachUnderpass,
                 .stage = stage,
                 .warp = 1,
                 .variant = 1});
        // The list is global, so commands heard in an earlier test would otherwise still be in it.
        gToldActors.clear();
    }
    // The combat state is global too, and the test of the niche sets a battle phase in it.
    ~Underpass() override { gSceneCombatState = {}; }

    // The question is loaded as captions 1 and 2 because a switch's command is also its caption's
    // number. viewDirty is cleared first, so that what a test reads afterwards comes from this use
    // alone.
    void useSwitch(s32 command, s32 answer) {
        const CaptionCommand question = {.texts = {{.text = "Well?\n[10:Throw it] [9:Leave it]"}}};
        load({{}, question, question});
        gGameSession->viewDirty = 0;
        tell(ROOM_MESSAGE_COMMAND, command);
        read();
        // The yes stands first, so only the no needs a step to the right.
        if (answer == 9) {
            press(PAD_RIGHT);
        }
        press(PAD_CROSS);
        step(4);
    }
    /// Somebody stands there and hears what the room tells.
    void placeStalker() { answerIn(GAME_TASK_SLOT_SCENE, TOLD_ACTORS); }
    // Spawning the task again runs the room's start as if she had come back, with the story flags
    // kept.
    void comeAgain() {
        spawn(mTask);
        step();
    }

private:
    TaskFunc mTask;
};

class UnderpassByDay : public Underpass {
protected:
    UnderpassByDay() : Underpass(STAGE_SALTREACH, saltreachUnderpassRoomTask) {}
};
class UnderpassByNight : public Underpass {
protected:
    UnderpassByNight() : Underpass(STAGE_SALTREACH_NIGHT, saltreachNightUnderpassRoomTask) {}
};

TEST_F(UnderpassByDay, ItsSwitchesLightTheRoomsBehindItsDoors) {
    // The water hole's state is 2, less 1 for its light, plus 2 for the store's switch: the last
    // row gives 2 - 1 + 2 = 3. The cellar's is 2, less 1 for its own light.
    const struct {
        s32 light, cellarLight, storeSwitch, waterHole, cellar;
    } rows[] = {{0, 0, 0, 2, 2}, {1, 0, 0, 1, 2}, {0, 1, 1, 4, 1}, {1, 1, 1, 3, 1}};
    for (const auto& row : rows) {
        SCOPED_TRACE(&row - rows);
        gameFlagSetNibble(GAME_FLAG_UNDERPASS_SWITCH_1, row.light);
        gameFlagSetNibble(GAME_FLAG_UNDERPASS_SWITCH_2, row.cellarLight);
        gameFlagSetNibble(GAME_FLAG_GENERAL_STORE_SWITCH, row.storeSwitch);
        EXPECT_EQ(tryDoor(area::SaltreachWaterHole), (Passage{.roomState = row.waterHole}));
        EXPECT_EQ(tryDoor(area::SaltreachCellar), (Passage{.roomState = row.cellar}));
        EXPECT_EQ(tryDoor(area::SaltreachGeneralStore), Passage{});
    }
}

TEST_F(UnderpassByNight, ASwitchChangesItsOwnLightAtOnce) {
    const auto state = [] { return s32{gGameSession->location.roomState}; };
    useSwitch(LIGHT, 9);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_UNDERPASS_SWITCH_1), 0) << "she has left it";
    EXPECT_EQ(state(), 6);

    useSwitch(LIGHT, 10);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_UNDERPASS_SWITCH_1), 1);
    EXPECT_EQ(state(), 5);
    // The new state has to reach the save's location as well as the session's.
    EXPECT_EQ(gMcSaveData[0].state.location.roomState, 5);
    EXPECT_EQ(gGameSession->viewDirty, 1);

    gameFlagSetNibble(GAME_FLAG_UNDERPASS_EVENT_SEEN, 1);
    // This throw puts the light out again. With the event seen, dim is state 3 and no longer 6.
    useSwitch(LIGHT, 10);
    EXPECT_EQ(state(), 3);
    EXPECT_EQ(gGameSession->viewDirty, 0) << "the view after the question brings the new picture";

    useSwitch(CELLAR_LIGHT, 10);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_UNDERPASS_SWITCH_2), 1);
    // The cellar's light changes its flag and nothing in this room.
    EXPECT_EQ(state(), 3);
}

TEST_F(UnderpassByDay, TheStalkerComesOnceAndOnlyWhereItIs) {
    act(EVENT);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_UNDERPASS_EVENT_SEEN), 0) << "nobody is there to come";
    EXPECT_EQ(gGameSession->eventState, 0);

    // The number of the command that makes the stalker wait.
    constexpr u16 PREPARE = 1;
    // Somebody has to be there before the room starts, because the start looks for the actor
    // before it sends the command.
    placeStalker();
    comeAgain();
    EXPECT_EQ(gToldActors, std::vector{PREPARE});
    act(EVENT);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_UNDERPASS_EVENT_SEEN), 1);
    EXPECT_EQ(gGameSession->eventState, 1);

    // Put back by hand, so that a 1 after the next action could only come from a second script.
    gGameSession->eventState = 0;
    comeAgain();
    EXPECT_EQ(gToldActors, std::vector{PREPARE}) << "it waits on its own now";
    act(EVENT);
    EXPECT_EQ(gGameSession->eventState, 0);
}

TEST_F(UnderpassByNight, SheTellsBetweenFightsWhatTheNicheIsGoodFor) {
    gGameSession->location.view = 6;
    gameFlagSetNibble(GAME_FLAG_UNDERPASS_EVENT_SEEN, 1);
    // View and flag are already right for the remark; the battle alone holds it back.
    gSceneCombatState.signals.parts.battlePhase = SCENE_COMBAT_BATTLE_ENGAGED;
    step(3);
    EXPECT_EQ(shownText(), "") << "not in a fight";
    gSceneCombatState.signals = {};
    step(3);
    EXPECT_EQ(read(), "Caption 3");
    press(PAD_CROSS);
    // Nothing else has changed since she spoke, so only the room's memory keeps her silent.
    step(4);
    EXPECT_EQ(shownText(), "") << "once is enough";
}

} // namespace
