// The pyramid's disc: a twelfth of a turn at each yes, and what it tells in the end. Sand lies round it.
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/room_effect.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "main/tasks/task_banks.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

namespace {

// The fixture runs the pyramid's room task with made-up captions and starts in view 3, so that a
// return from the disc's close-up in view 8 can be seen. The tests examine the disc through action
// 1, answer with cross and let steps pass, then compare the step flag, the view and whether
// everybody can move again. The last one spawns the room's effect task and checks the mode it
// sets.
class VerdancePyramid : public RoomRulesTest {
protected:
    VerdancePyramid() : RoomRulesTest(verdancePyramidRoomTask) {
        gMcSaveData[0].state.location.view = gGameSession->location.view = 3;
    }

    void examineWith(const char* question) {
        // The place in the list is the caption's number: the empty first row is 0, the question 1,
        // the order 2 and the order again 3.
        load({{},
              {.texts = {{.text = question}}},
              {.texts = {{.text = "The order"}}},
              {.texts = {{.text = "The order again"}}}});
        act(1);
        step(3);
    }
    static s32 steps() { return gameFlagGetNibble(GAME_FLAG_PYRAMID_DISC_STEPS); }
    static u8 view() { return gMcSaveData[0].state.location.view; }
    /// Everybody is as before.
    static bool isOver() {
        return view() == 3 && !gGameSession->hideHud && !gGameSession->eventState &&
               gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING;
    }
};

TEST_F(VerdancePyramid, ItsDiscTurnsFourTimesAndThenTellsTheOrder) {
    examineWith("Turn it?\n[11:Yes][12:No]");
    EXPECT_EQ(view(), 8);
    for (s32 turn = 1; turn <= 4; turn++) {
        SCOPED_TRACE(turn);
        EXPECT_NE(read().find("Turn it?"), std::string::npos);
        press(PAD_CROSS);
        step(60);
        // Sixty steps at 4 each come to 240 of the 342 a turn needs; the forty after them are more
        // than enough for the rest.
        EXPECT_EQ(steps(), turn - 1) << "it is still turning";
        step(40);
        EXPECT_EQ(steps(), turn);
    }
    EXPECT_EQ(read(), "The order");
    press(PAD_CROSS);
    step(4);
    EXPECT_TRUE(isOver());

    act(1);
    EXPECT_EQ(read(), "The order again");
    // The view stays at 3, as a disc that is set answers without a close-up.
    EXPECT_EQ(view(), 3);
}

TEST_F(VerdancePyramid, ItCanBeLeftAsOftenAsSheLikes) {
    for (s32 time = 0; time != 100; time++) {
        // No stands first here, so cross alone picks it and the disc never turns.
        examineWith("Turn it?\n[12:No][11:Yes]");
        ASSERT_EQ(view(), 8) << time;
        read();
        press(PAD_CROSS);
        step(4);
        ASSERT_TRUE(isOver()) << time;
    }
    EXPECT_EQ(steps(), 0);
}

TEST_F(VerdancePyramid, ItsSandRisesUnderHerFeet) {
    // Must be filled in before the spawn, because the effect to start is looked up from this
    // location.
    gGameSession->location = {
        .view = 3, .roomState = 1, .area = area::VerdancePyramid, .stage = STAGE_VERDANCE};
    taskSpawn(TASK_BANK_EFFECT, static_cast<u16>(roomEffectOfArea(gGameSession->location)), 0, 0);
    step();
    EXPECT_EQ(gRoomEffectState->roomEffectMode, ROOM_EFFECT_VIEW_ENABLED);
    // The state is global, so the mode is switched off again before the test ends.
    gRoomEffectState->roomEffectMode = ROOM_EFFECT_VIEW_DISABLED;
}

} // namespace
