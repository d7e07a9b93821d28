// The pod's lower station: its doors, and the ride up.
#include "gameplay/combat/combat.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

constexpr Passage OPEN = {}, REFUSED = {ROOM_VARIANT_TRANSITION_REFUSED},
                  HANDLED = {ROOM_VARIANT_TRANSITION_HANDLED};
constexpr s32 COMMAND_RIDE = 1;

class B2PodTunnel : public RoomRulesTest {
protected:
    B2PodTunnel() : RoomRulesTest(shelterB2PodAccessTunnelRoomTask) {}
};

// The rows build on each other, since flags stay set from row to row. R48 opens while the chapter
// is still 6, and the two equal rows for the septic tank differ only because the first has played
// the scene.
TEST_F(B2PodTunnel, ItsDoorsOpenAsTheStoryGoes) {
    const struct {
        area::Area area;
        s32 flag, value;
        Passage answer;
        const char* caption;
        bool isLeft;
    } ROWS[] = {
        {area::ShelterR48, GAME_FLAG_STORY_CHAPTER, 4, REFUSED, "Caption 2", false},
        {area::ShelterR48, GAME_FLAG_STORY_CHAPTER, 6, REFUSED, "Caption 6", false},
        {area::ShelterR48, GAME_FLAG_B2_POD_TUNNEL_R48_DOOR_UNLOCKED, 1, OPEN, "", false},
        {area::ShelterB2SepticTank, GAME_FLAG_POD_GANTRY_PROGRESS, 1, HANDLED, "Caption 5", true},
        {area::ShelterB2SepticTank, GAME_FLAG_POD_GANTRY_PROGRESS, 1, OPEN, "", false},
        {area::ShelterB2SepticTank, GAME_FLAG_POD_GANTRY_PROGRESS, 2, HANDLED, "Caption 4", false},
    };
    for (const auto& row : ROWS) {
        SCOPED_TRACE(testing::Message() << row.area << ", " << row.caption);
        gameFlagSetNibble(row.flag, row.value);
        EXPECT_EQ(tryDoor(row.area), row.answer);
        // Gives the caption time to appear. An open door gets the same steps and must still show
        // nothing.
        step(2);
        EXPECT_EQ(read(), row.caption);
        // Area 0 stands for staying in the room, which the last row expects although its door
        // answers HANDLED.
        EXPECT_EQ(leave().area, row.isLeft ? row.area : 0);
    }
}

TEST_F(B2PodTunnel, ThePodGoesUpUnlessSheStaysOrItIsDead) {
    constexpr s32 YES = 10, NO = 11, NEVER = 1, MARK = GAME_FLAG_MAP_MARK_POD;
    const auto answer = [this](std::string_view answers, s32 mark) {
        // Four places, so that 1 and 3 exist: the room asks with caption 1 and looks to caption 3
        // to learn whether the pod is dead.
        std::vector<CaptionCommand> texts(4);
        texts[1] = {.texts = {{.text = answers}}};
        texts[3] = {.head = {.kind = CAP_COMMAND_BY_FLAG, .flagLow = GAME_FLAG_SHELTER_PODS_OUT_OF_ORDER},
                    .texts = {{.text = "Dead.", .key = NEVER}}};
        load(texts);
        gameFlagSetNibble(MARK, mark);
        tell(ROOM_MESSAGE_COMMAND, COMMAND_RIDE);
        return leave();
    };
    // Nothing here picks an answer, so the one listed first is taken. Swapping the two is what
    // turns No into Yes further down.
    EXPECT_EQ(answer("Up?\n[11:No][10:Yes]", 0).area, 0);
    EXPECT_EQ(capGetVariantKey(), NO);
    EXPECT_EQ(gameFlagGetNibble(MARK), 0);
    // The question holds the actors still, so after No they must be running again.
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_RUNNING);

    // The mark starts at 2 here, so the 0 expected below shows that the ride clears it.
    const GameLocationKey above = answer("Up?\n[10:Yes][11:No]", 2);
    EXPECT_EQ(capGetVariantKey(), YES);
    EXPECT_EQ(above.area, area::ShelterB1PodAccessTunnel);
    EXPECT_EQ(above.warp, 3);
    EXPECT_EQ(gameFlagGetNibble(MARK), 0);

    gameFlagSetNibble(GAME_FLAG_SHELTER_PODS_OUT_OF_ORDER, 1);
    EXPECT_EQ(answer("Up?\n[10:Yes][11:No]", 0).area, 0);
    // The mark was 0 before the try, so the dead pod itself has to raise it to 2.
    EXPECT_EQ(gameFlagGetNibble(MARK), 2) << "the map tells";
}

class B2PodTunnelPlayed : public Guide {};

TEST_F(B2PodTunnelPlayed, TheLastWayLeadsToTheChamberAlone) {
    ASSERT_TRUE(continueGame("the pod's lower station: the last way down"));
    ASSERT_TRUE(beFree());
    EXPECT_EQ(gGameSession->location.roomState, 2);
    // The gantry's story leaves no way back at this point, so R48 must be the one door that lets
    // her through.
    EXPECT_TRUE(isShut(area::ShelterB2SepticTank));
    EXPECT_TRUE(tryDoor(area::ShelterR48));
    EXPECT_TRUE(goOnUntil([] { return isAt(area::ShelterR48); }));
}

} // namespace
