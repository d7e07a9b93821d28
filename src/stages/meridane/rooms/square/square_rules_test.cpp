/*
 * Tries the story rules of the square and both elevator halls by driving their room tasks
 * directly. Each fixture hands one task to the shared base; a test then sets story nibbles, tries
 * a door or sends a command, and compares the passage, caption and flags that come back. The hall
 * fixtures clean up after themselves because save data and session are global and outlast a test.
 */
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"

namespace {

// A refused passage differs from the default one in its first member alone.
constexpr Passage OPEN = {}, SHUT = {ROOM_VARIANT_TRANSITION_REFUSED};

class SquareRules : public RoomRulesTest {
protected:
    SquareRules() : RoomRulesTest(meridaneSquareRoomTask) {}
    std::string say(s32 command) {
        tell(ROOM_MESSAGE_COMMAND, command);
        // Read before leave(), so the result is what this command brought up.
        const std::string text = read();
        leave();
        return text;
    }
};
class WestHall : public RoomRulesTest {
protected:
    WestHall() : RoomRulesTest(meridaneWestElevatorHallRoomTask) {}
    // The hall's door writes 1 here when it sends her to the arrival scene.
    ~WestHall() override { gMcSaveData[0].state.sceneEvent = 0; }
};
class EastHall : public RoomRulesTest {
protected:
    EastHall() : RoomRulesTest(meridaneEastElevatorHallRoomTask) {}
    ~EastHall() override { gGameSession->eventState = 0; }

    /// Whether the soldier gives her the key, in a story that hasn't come to him.
    static bool getsKey() {
        // Both flags are put back on every call. When a second call returns false, it is therefore
        // the room task that remembers the gift, not the flags.
        gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 0);
        gameFlagSetNibble(GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE, 1);
        act(0);
        return gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS) == 1 &&
               gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE) == 2;
    }
};

TEST_F(SquareRules, ItsDoorsFollowTheStory) {
    // The three numbers go into the cafeteria route, the security room's panel keys and the
    // patio's progress, in this order.
    struct Case {
        u16 area;
        s32 story, changed, patio;
        Passage passage;
        std::string caption;
    };
    // Each door is tried on both sides of its limit. The forked road, for instance, is plainly
    // open with 2 panel keys and leads to another variant with 3. For the patio the story
    // outweighs its own progress: at story 2, progress 1 no longer gives the open passage.
    for (const Case& door : {
             Case{area::MeridaneEastElevatorHall, 1, 0, 0, OPEN, ""},
             Case{area::MeridaneEastElevatorHall, 2, 0, 0, SHUT, "Caption 1"},
             Case{area::MeridaneWestElevatorHall, 1, 0, 0, OPEN, ""},
             Case{area::MeridaneWestElevatorHall, 3, 0, 0, SHUT, "Caption 1"},
             Case{area::MeridaneForkedRoad, 2, 2, 0, OPEN, ""},
             Case{area::MeridaneForkedRoad, 2, 3, 0, {ROOM_VARIANT_TRANSITION_DIRECT, 2}, ""},
             Case{area::MeridanePatio, 1, 0, 1, OPEN, ""},
             Case{area::MeridanePatio, 1, 0, 3, {ROOM_VARIANT_TRANSITION_DIRECT, 2}, ""},
             Case{area::MeridanePatio, 2, 0, 1, {ROOM_VARIANT_TRANSITION_DIRECT, 3}, ""},
         }) {
        SCOPED_TRACE("to area " + std::to_string(door.area) + ", story " + std::to_string(door.story));
        gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, door.story);
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS, door.changed);
        gameFlagSetNibble(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS, door.patio);
        EXPECT_EQ(tryDoor(door.area), door.passage);
        EXPECT_EQ(read(), door.caption);
    }
}

TEST_F(SquareRules, SheSaysItOnceAndByTheButtons) {
    constexpr s32 LOOK = 14, BUTTONS = 16;
    gMcSaveData[0].state.buttonLayout = 1;
    EXPECT_EQ(say(LOOK), "Caption 14");
    EXPECT_EQ(say(BUTTONS), "Caption 17");
    // The layout changes between the rounds, yet command 16 stays silent: what is remembered is
    // the command, not the caption it chose.
    gMcSaveData[0].state.buttonLayout = 0;
    for (const s32 command : {LOOK, BUTTONS}) {
        EXPECT_EQ(say(command), "");
    }
}

TEST_F(WestHall, TheSquareShowsHerArrivalOnce) {
    EXPECT_EQ(tryDoor(area::MeridaneSquare, 4), (Passage{ROOM_VARIANT_TRANSITION_DIRECT, 1, 7}));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS), 1);
    EXPECT_EQ(gMcSaveData[0].state.sceneEvent, 1);
    // The same request again, but the first one has set the progress to 1, so the door no longer
    // redirects her.
    EXPECT_EQ(tryDoor(area::MeridaneSquare, 4), OPEN);
}

TEST_F(EastHall, TheSoldierGivesHerTheKeyOnceInEachGame) {
    EXPECT_TRUE(getsKey());
    EXPECT_FALSE(getsKey());
    // A fresh task stands for the next game, and its first step has to forget the gift.
    spawn(meridaneEastElevatorHallRoomTask);
    step();
    EXPECT_TRUE(getsKey());
}

} // namespace
