#include "gameplay/combat/combat.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "rooms/kit/told_actors_fixture.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

namespace {

// The room keeps its own numbers to itself, so these repeat them and have to change along with
// them.
constexpr s32 SWITCH = 9;                     // a command
constexpr u8 NOISE = 1, AMBUSH = 2;           // actions
constexpr u16 AWAIT = 0, ENTER = 1, HIDE = 9; // what the room tells the sucklers
constexpr u8 VIEW = 2, VIEW_HATCH = 16;

class GeneralStore : public RoomRulesTest {
protected:
    explicit GeneralStore(TaskFunc task = saltreachGeneralStoreRoomTask, u8 stage = STAGE_SALTREACH)
        : RoomRulesTest(task) {
        standAt({.view = VIEW,
                 .roomState = 1,
                 .area = area::SaltreachGeneralStore,
                 .stage = stage,
                 .warp = 2,
                 .variant = 1});
    }
    // The combat state is global, and a close-up or scene would leave its mark on the next test.
    ~GeneralStore() override { gSceneCombatState = {}; }

    // Loads 26 captions, enough for the store's highest number, 25, and gives text only to the one
    // asked about. `steps` is how often choose() presses right, so 0 takes the first answer and 1
    // the second.
    void answer(const char* question, s32 caption, s32 steps) {
        std::vector<CaptionCommand> captions(26);
        captions[static_cast<size_t>(caption)] = {.texts = {{.text = question}}};
        load(captions);
        mSteps = steps;
    }
    // The text is read to its end before the pad moves, and four more steps give the asking task
    // time to act on the answer.
    void choose() {
        read();
        for (s32 i = 0; i != mSteps; i++) {
            press(PAD_RIGHT);
        }
        press(PAD_CROSS);
        step(4);
    }
    /// Who waits in the store hears what the room tells.
    void placeSucklers() {
        // Emptied first, so that the list holds only what is told from here on.
        gToldActors.clear();
        answerIn(GAME_TASK_SLOT_SCENE, TOLD_ACTORS);
    }
    // A new room task runs its start again, which looks at the ambush flag as it is now.
    void comeAgain() {
        spawn(saltreachGeneralStoreRoomTask);
        step();
    }

private:
    s32 mSteps = 0;
};

class GeneralStoreByNight : public GeneralStore {
protected:
    GeneralStoreByNight() : GeneralStore(saltreachNightGeneralStoreRoomTask, STAGE_SALTREACH_NIGHT) {}
};

TEST_F(GeneralStore, TheFrontDoorOpensFromWithinForGood) {
    EXPECT_EQ(tryDoor(area::SaltreachGasStation), Passage{ROOM_VARIANT_TRANSITION_HANDLED});
    // The flag is set by the first try itself, before the caption is read; the second try then
    // passes without any answer from the room.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_GENERAL_STORE_DOOR_UNLOCKED), 1);
    EXPECT_EQ(read(), "Caption 13");
    EXPECT_EQ(leave().area, area::SaltreachGasStation);
    EXPECT_EQ(tryDoor(area::SaltreachGasStation), Passage{});
}

TEST_F(GeneralStore, TheHatchAsksBeforeSheClimbsDown) {
    const auto tryHatch = [this] { return tryDoor(area::SaltreachUnderpass, 3).answer; };
    // One step to the right chooses 12, which isn't the hatch's yes.
    answer("Well?\n[11:Climb down] [12:Stay here]", 15, 1);
    EXPECT_EQ(tryHatch(), ROOM_VARIANT_TRANSITION_HANDLED);
    EXPECT_EQ(gMcSaveData[0].state.location.view, VIEW_HATCH);
    choose();
    // After the refusal the close-up's view is gone, the actors move again and no event is left
    // running.
    EXPECT_EQ(gMcSaveData[0].state.location.view, VIEW);
    EXPECT_EQ(gMcSaveData[0].state.location.area, area::SaltreachGeneralStore);
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_RUNNING);
    EXPECT_EQ(gGameSession->eventState, 0);

    answer("Well?\n[11:Climb down] [12:Stay here]", 15, 0);
    gameFlagSetNibble(GAME_FLAG_UNDERPASS_SWITCH_1, 1);
    tryHatch();
    choose();
    const GameLocationKey& below = gMcSaveData[0].state.location;
    EXPECT_EQ(below.area, area::SaltreachUnderpass);
    EXPECT_EQ(below.warp, 3);
    EXPECT_EQ(below.roomState, 5) << "before anything has crawled there, and lit";
}

TEST_F(GeneralStoreByNight, TheHatchMayBeBlocked) {
    gameFlagSetNibble(GAME_FLAG_GENERAL_STORE_UNDERPASS_BLOCKED, 1);
    EXPECT_EQ(tryDoor(area::SaltreachUnderpass, 3).answer, ROOM_VARIANT_TRANSITION_HANDLED);
    EXPECT_EQ(read(), "Caption 14");
    // Area 0 means that she went nowhere.
    EXPECT_EQ(leave().area, 0);
    EXPECT_EQ(gMcSaveData[0].state.location.view, VIEW);
}

TEST_F(GeneralStoreByNight, ItsSwitchChangesTheUnderpass) {
    gameFlagSetNibble(GAME_FLAG_UNDERPASS_EVENT_SEEN, 1);
    const auto throwSwitch = [this](s32 steps) {
        answer("Well?\n[10:Throw it] [9:Leave it]", SWITCH, steps);
        tell(ROOM_MESSAGE_COMMAND, SWITCH);
        step();
        choose();
        return gameFlagGetNibble(GAME_FLAG_GENERAL_STORE_SWITCH);
    };
    // The second answer is 9, which isn't among the switch's yes numbers 10 to 13, so the flag
    // stays at 0. The first, 10, then flips it to 1.
    EXPECT_EQ(throwSwitch(1), 0) << "she has left it";
    EXPECT_EQ(throwSwitch(0), 1);
    EXPECT_EQ(tryDoor(area::SaltreachUnderpass, 3).roomState, 4) << "green, and dark";
    // The hatch tried last has put a question that nobody answers, so the event state is set back
    // by hand.
    gGameSession->eventState = 0;
}

TEST_F(GeneralStore, ThreeWaitForHerAndComeOnce) {
    const auto ambush = [] { return gameFlagGetNibble(GAME_FLAG_GENERAL_STORE_AMBUSH_STATE); };
    // No noise has come before, so there is no scene, yet the state goes from 0 to 2.
    act(AMBUSH);
    EXPECT_EQ(gGameSession->eventState, 0) << "nobody is there to come";
    EXPECT_EQ(ambush(), 2);

    gameFlagSetNibble(GAME_FLAG_GENERAL_STORE_AMBUSH_STATE, 0);
    placeSucklers();
    comeAgain();
    act(NOISE);
    // The second noise finds state 1 and tells nothing, which is why AWAIT stands in the list only
    // once.
    act(NOISE);
    EXPECT_EQ(gToldActors, (std::vector{HIDE, AWAIT}));
    EXPECT_EQ(ambush(), 1);
    act(AMBUSH);
    // Three steps reach the command to enter but not the script's end, as it waits 70 after that
    // command.
    step(3);
    EXPECT_EQ(gGameSession->eventState, 1);
    EXPECT_EQ(gToldActors.back(), ENTER);
    EXPECT_EQ(ambush(), 2);

    gameFlagSetNibble(GAME_FLAG_GENERAL_STORE_AMBUSH_STATE, 1);
    gToldActors.clear();
    // She comes back with state 1, so the start makes it 2 and tells the sucklers nothing.
    comeAgain();
    EXPECT_EQ(ambush(), 2) << "she has left after the noise";
    EXPECT_EQ(gToldActors, std::vector<u16>{});
}

} // namespace
