/*
 * Drives the hallway's room task and its key task through the rules fixture and checks what comes
 * out: passages and captions for the doors, started sounds for the cues, model flags for the key.
 * The rules read global story flags, the session's location and the saved object states, so a test
 * sets these first and then asks or steps. What one case leaves behind would reach the next, so
 * captions are ended and object states cleared.
 */
#include "gameplay/scenes/enemy.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/tmd.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"

#include <algorithm>

namespace {

class Hallway : public RoomRulesTest {
protected:
    Hallway() : RoomRulesTest(meridaneHallwayRoomTask) {}
};

TEST_F(Hallway, ItsDoorsFollowTheStory) {
    struct Case {
        s32 story, fountain;
        u16 area;
        u8 warp;
        Passage passage;
        std::string caption;
    };
    // Stories 2 and 3 at warp 3 stand on either side of the lock, while warp 2 opens even at story
    // 1. For the fountain only bit 2 counts: 1 & 2 is 0 and keeps room state 1, 3 & 2 is 2 and
    // gives room state 2. Where the rules set no room state, the 1 is the request's own, copied
    // into the reply.
    for (const Case& door : {
             Case{0, 0, area::MeridaneCafeteria, 3, {ROOM_VARIANT_TRANSITION_REFUSED}, "Caption 1"},
             Case{2, 0, area::MeridaneCafeteria, 3, {ROOM_VARIANT_TRANSITION_REFUSED}, "Caption 1"},
             Case{3, 0, area::MeridaneCafeteria, 3, {ROOM_VARIANT_TRANSITION_DIRECT, 4}, ""},
             Case{1, 0, area::MeridaneCafeteria, 2, {ROOM_VARIANT_TRANSITION_DIRECT, 1}, ""},
             Case{2, 0, area::MeridaneCafeteria, 2, {ROOM_VARIANT_TRANSITION_DIRECT, 3}, ""},
             Case{5, 1, area::MeridaneFountain, 1, {ROOM_VARIANT_TRANSITION_DIRECT, 1}, ""},
             Case{0, 3, area::MeridaneFountain, 1, {ROOM_VARIANT_TRANSITION_DIRECT, 2}, ""},
             Case{5, 3, 12, 3, {ROOM_VARIANT_TRANSITION_DIRECT, 1}, ""},
         }) {
        SCOPED_TRACE("story " + std::to_string(door.story) + ", to area " + std::to_string(door.area));
        gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, door.story);
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS, door.fountain);
        EXPECT_EQ(tryDoor(door.area, door.warp), door.passage);
        EXPECT_EQ(read(), door.caption);
        // A caption still running would be read in the next row, which may expect none.
        capAbortPlayback();
        step(20);
    }
}

TEST_F(Hallway, PlaysItsTwoSounds) {
    for (s32 cue = 0; cue < 10; cue++) {
        tell(ROOM_MESSAGE_SOUND, cue);
    }
    // Of the ten cues only 6 and 7 have a row; the others must start nothing.
    EXPECT_EQ(soundsStarted, (std::vector<s32>{0x51070006, 0x51070007}));
}

TEST_F(Hallway, ShowsTheKeyInOneViewUntilItIsTaken) {
    constexpr u16 KEY = 19;
    Enemy place = {.placeKey = 0x300 | KEY};
    TmdObject model = {};
    Task* const key = spawn(meridaneHallwayBlueKeyPickupTask, 0, &place);
    key->bodyKind = TASK_BODY_MODEL;
    key->extra.tmd = &model;
    gGameSession->location = {
        .view = 4, .roomState = 1, .area = area::MeridaneHallway, .stage = STAGE_MERIDANE};
    // Each object has two bits, sixteen objects to a word: key 19 is in word 1, shifted by 3 * 2 =
    // 6.
    u32& states = gGameFlagMeridaneBanks[0].header.objectStates[KEY / 16];
    states = AREA_OBJECT_PRESENT << KEY % 16 * 2;
    step();
    EXPECT_EQ(model.flags, TMD_HIDDEN);
    gGameSession->location.view = 5;
    step();
    EXPECT_EQ(model.flags, TMD_FLAGGED);
    // The view stays 5, so only the taken state can hide the key now.
    states = AREA_OBJECT_TAKEN << KEY % 16 * 2;
    step();
    EXPECT_EQ(model.flags, TMD_HIDDEN);
    states = 0;
}

} // namespace
