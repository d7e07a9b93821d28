// Where the island asks whether she wants to leave a room, she may change her mind as often as she likes.
#include "gameplay/combat/combat.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "main/tasks/task_fixture.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

namespace {

struct Question {
    const char* name;
    TaskFunc room;
    s32 caption;
    area::Area door; // or a platform, where it is 0
};

// GoogleTest finds this by its name and prints the question in failures, instead of its raw bytes.
void PrintTo(const Question& question, std::ostream* out) {
    *out << question.name;
}

class IslandQuestions : public RoomRulesTest, public testing::WithParamInterface<Question> {
protected:
    // GetParam() may be called before the bases are built, because GoogleTest keeps the parameter
    // in static storage.
    IslandQuestions() : RoomRulesTest(GetParam().room) {
        gameFlagSetNibble(GAME_FLAG_YREL_ACCESS_TUNNEL_ELEVATOR_ENABLED, 1);
    }

    // A door is tried as she would try it. Without one the room's task gets the platform's action
    // directly.
    void ask() {
        constexpr DirectionActionRequest PLATFORM = {.actionId = 10, .argument = area::ShelterB2MainCorridor};
        if (GetParam().door) {
            tryDoor(GetParam().door);
        } else {
            taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), DIRECTION_MESSAGE_ROOM_ACTION,
                                taskMessageWord(&PLATFORM), 0);
        }
    }
};

TEST_P(IslandQuestions, CanBeLeftAHundredTimes) {
    // The room asks for its caption by index, so the list must reach that far: for caption 9 it
    // has ten entries, the first nine of them empty.
    std::vector<CaptionCommand> captions(static_cast<size_t>(GetParam().caption) + 1);
    captions.back().texts = {{.text = "Leave?\n[12:No][10:Yes]"}};
    const GameLocationKey here = gMcSaveData[0].state.location;
    load(captions);
    s32 tasks = 0;
    for (s32 time = 0; time != 100; time++) {
        ask();
        step(3);
        ASSERT_TRUE(capIsBusy()) << time;
        read();
        press(PAD_CROSS);
        step(12);
        ASSERT_FALSE(capIsBusy()) << time;
        ASSERT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_RUNNING) << time;
        ASSERT_TRUE(!gGameSession->eventState && !gGameSession->hideHud) << time;
        // The first round sets the count and so passes by itself. Each later round must end with
        // as many tasks, so a task left behind by each question shows in the second round.
        tasks = time ? tasks : tasksRunning();
        ASSERT_EQ(tasksRunning(), tasks) << time;
    }
    EXPECT_EQ(gMcSaveData[0].state.location.area, here.area);
}

// Lift and Platform share a room. Platform names no door, which leaves it 0 and sends ask() the
// other way. The names become parts of test names, so they must differ and hold no spaces.
INSTANTIATE_TEST_SUITE_P(
    All, IslandQuestions,
    testing::Values(Question{"Hatch", verdanceIslandRoomTask, 1, area::VerdanceSubmarineGallery},
                    Question{"Gallery", verdanceSubmarineGalleryMessageTask, 9, area::VerdanceIsland},
                    Question{"Lift", verdanceYrelAccessTunnelRoomTask, 2, area::VerdanceYrelElevator},
                    Question{"Platform", verdanceYrelAccessTunnelRoomTask, 3}),
    [](const testing::TestParamInfo<Question>& question) { return question.param.name; });

} // namespace
