// The altar's switch: a stone at first, then a lever that she may leave alone.
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/verdance/verdance_rooms.h"

namespace {

class VerdanceAltar : public RoomRulesTest {
protected:
    // State 1 is the one in which the room's action answers with a caption instead of the switch.
    VerdanceAltar() : RoomRulesTest(verdanceAltarRoomTask) { location() = {.view = 2, .roomState = 1}; }

    static GameLocationKey& location() { return gGameSession->location; }
    // The view is kept in the save data, apart from the session's location, so a test has to set
    // both.
    static u8& view() { return gMcSaveData[0].state.location.view; }
    // The scene has given everything back: the view, the HUD, the event state and the running
    // actors.
    static bool isOver() {
        return view() == 2 && !gGameSession->hideHud && !gGameSession->eventState &&
               gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING;
    }
};

TEST_F(VerdanceAltar, ItsSwitchCanBeLeftAsOftenAsSheLikes) {
    view() = 2;
    act(1);
    EXPECT_EQ(read(), "Caption 3") << "there is no switch yet";
    press(PAD_CROSS);
    step(3);
    EXPECT_EQ(view(), 2);

    location().roomState = 2;
    // The switch starts on, so that a scene which wrongly turned it off would show in the flag at
    // the end.
    gameFlagSetNibble(GAME_FLAG_ALTAR_SWITCH_ON, 1);
    // Whatever one round failed to give back would meet the next; the number of the round is
    // printed on failure.
    for (s32 time = 0; time != 100; time++) {
        load({{}, {}, {.texts = {{.text = "Which way?\n[12:Neither][11:Off][21:On]"}}}});
        act(1);
        step(3);
        ASSERT_EQ(view(), 5) << time;
        read();
        // Cross without moving takes the first answer, Neither.
        press(PAD_CROSS);
        step(4);
        ASSERT_TRUE(isOver()) << time;
    }
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_ALTAR_SWITCH_ON), 1);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_ALTAR_SWITCH_USED), 0);
}

} // namespace
