// The pods' upper station: its doors in all chapters, and where the pods go.
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/areas.h"
#include "stages/shelter/shelter_rooms.h"

namespace {

using namespace area;

// An empty Passage is the plain answer: the door lets her through and the room does nothing more.
constexpr Passage OPEN = {}, REFUSED = {ROOM_VARIANT_TRANSITION_REFUSED},
                  HANDLED = {ROOM_VARIANT_TRANSITION_HANDLED};
// The command the room hears when she uses the pod; its number is that of CAPTION_RIDE.
constexpr s32 POD = 1;

class PodTunnel : public RoomRulesTest {
protected:
    PodTunnel() : RoomRulesTest(shelterB1PodAccessTunnelRoomTask) {}

    static void set(s32 flag, s32 value = 1) { gameFlagSetNibble(flag, value); }
    // Eleven captions, counted from 0, with the same question at 1 and at 9, the ride down and the
    // way to the gantry. The order of the answers matters: what stands first in the brackets is
    // what she ends up choosing.
    void answer(std::string_view question) {
        load({{},
              {.texts = {{.text = question}}},
              {},
              {},
              {},
              {},
              {},
              {},
              {},
              {.texts = {{.text = question}}},
              {}});
    }
};

TEST_F(PodTunnel, DoorsFollowTheStory) {
    struct Case {
        Area area;
        s32 flag, value;
        Passage passage;
        const char* said; // null when a scene begins
    };
    // The cases build on each other, for the flags stay set from one to the next. The shut door
    // has to be tried before its flag is set, and the fifth case passes freely only because the
    // fourth has played the door's scene.
    for (const Case& c : {
             Case{ShelterR47, GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER, REFUSED, "Caption 3"},
             {ShelterR47, GAME_FLAG_B1_POD_TUNNEL_R47_DOOR_UNLOCKED, 1, OPEN, ""},
             {ShelterB1SterilizationRoom, GAME_FLAG_SHELTER_DARRO_PROGRESS, 2, HANDLED, "Caption 4"},
             {ShelterB1SterilizationRoom, GAME_FLAG_SHELTER_DARRO_PROGRESS, 1, HANDLED, nullptr},
             {ShelterB1SterilizationRoom, GAME_FLAG_SHELTER_DARRO_PROGRESS, 1, OPEN, ""},
             {ShelterR47, GAME_FLAG_POD_GANTRY_PROGRESS, 2, HANDLED, "Caption 8"},
             {ShelterB1SterilizationRoom, GAME_FLAG_POD_GANTRY_PROGRESS, 2, HANDLED, "Caption 8"},
         }) {
        SCOPED_TRACE("area " + std::to_string(c.area) + ", flag " + std::to_string(c.flag));
        set(c.flag, c.value);
        EXPECT_EQ(tryDoor(c.area), c.passage);
        if (c.said) {
            EXPECT_EQ(read(), c.said);
        } else {
            // A scene has no caption to read, so it is enough that it takes her through the door
            // in the end.
            EXPECT_EQ(leave().area, c.area);
        }
    }
}

/// Once, when she takes Darro to the terminal room.
TEST_F(PodTunnel, DarroRecovers) {
    set(GAME_FLAG_B1_POD_TUNNEL_R47_DOOR_UNLOCKED);
    // In the second round the schedule is put back to 0 and has to stay there, since his progress
    // is already 1.
    for (const bool isFirst : {true, false}) {
        set(GAME_FLAG_COMPANION_1_SCHEDULE, 0);
        tryDoor(ShelterR47);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_COMPANION_1_SCHEDULE), isFirst ? DARRO_TERMINAL_ROOM : 0);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_SHELTER_DARRO_PROGRESS), 1);
    }
}

TEST_F(PodTunnel, ThePodIsLookedAtOnceAndThenGoesDown) {
    EXPECT_EQ(tell(ROOM_MESSAGE_COMMAND, POD), 0);
    EXPECT_EQ(read(), "Caption 10");
    // The look at the pod is behind her, so each command now asks at once. A gantry progress of 0
    // gives room state 1 below, and 2 gives 2.
    for (const s32 gantry : {0, 2}) {
        set(GAME_FLAG_POD_GANTRY_PROGRESS, gantry);
        answer("Down?\n[10:Yes][11:No]");
        tell(ROOM_MESSAGE_COMMAND, POD);
        const GameLocationKey place = leave();
        EXPECT_EQ(place.area, ShelterB2PodAccessTunnel);
        EXPECT_EQ(place.warp, 3);
        EXPECT_EQ(place.roomState, gantry ? 2 : 1) << "the last way down";
    }
    answer("Down?\n[11:No][10:Yes]");
    tell(ROOM_MESSAGE_COMMAND, POD);
    // Area 0 means that she hasn't left.
    EXPECT_EQ(leave().area, 0);
}

TEST_F(PodTunnel, LateInTheStoryTheEasternDoorLeadsToTheGantry) {
    set(GAME_FLAG_STORY_CHAPTER, CHAPTER_WAY_OUT);
    // She declines first: the door still answers handled, but the flag for R48 must not be
    // touched. Only the yes afterwards sets it, along with scene event 28.
    answer("Up?\n[11:No][10:Yes]");
    EXPECT_EQ(tryDoor(ShelterR47), HANDLED);
    EXPECT_EQ(leave().area, 0);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_B2_POD_TUNNEL_R48_DOOR_UNLOCKED), 0);
    answer("Up?\n[10:Yes][11:No]");
    EXPECT_EQ(tryDoor(ShelterR47), HANDLED);
    const GameLocationKey place = leave();
    EXPECT_EQ(place.area, ShelterB1PodServiceGantry);
    EXPECT_EQ(place.warp, 1);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_B2_POD_TUNNEL_R48_DOOR_UNLOCKED), 1);
    EXPECT_EQ(gMcSaveData[0].state.sceneEvent, 28);
}

} // namespace
