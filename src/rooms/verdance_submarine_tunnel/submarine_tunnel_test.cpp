// The submarine tunnel: what begins at its places, and both scenes as they are played.
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/models/model_object.h"
#include "main/tasks/message_ids.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

// Who calls which number: the tests hand these to act() as the number of the place where she
// stands.
enum Action : u8 { IN_THE_MIDDLE = 1, FROM_FOREST, FROM_PAVILION };

// One row of the table below: what is set before the place is touched (action, warp, variant and
// two flags), then what must hold afterwards. begins tells whether a script has to be running,
// progressAfter what the progress flag has to hold.
struct Visit {
    const char* name;
    u8 action, warp, variant;
    s32 diverSeen, progress;
    bool begins;
    s32 progressAfter;
};

class SubmarineTunnelVisits : public RoomRulesTest, public testing::WithParamInterface<Visit> {
protected:
    SubmarineTunnelVisits() : RoomRulesTest(verdanceSubmarineTunnelRoomTask) {}
};

// Location and flags are written before act(), as the room's answer depends on them. Only the
// progress flag is read back: TheDiver begins a scene and still expects 0, while SheLosesYrel has
// to raise it from 1 to 2.
TEST_P(SubmarineTunnelVisits, BeginWithTheirScene) {
    const Visit& visit = GetParam();
    gGameSession->location = {.view = 2,
                              .area = area::VerdanceSubmarineTunnel,
                              .stage = STAGE_VERDANCE,
                              .warp = visit.warp,
                              .variant = visit.variant};
    gameFlagSetNibble(GAME_FLAG_SUBMARINE_TUNNEL_EVENT_SEEN, visit.diverSeen);
    gameFlagSetNibble(GAME_FLAG_SUBMARINE_TUNNEL_SCENE_PROGRESS, visit.progress);
    act(visit.action);
    EXPECT_EQ(evsIsScriptRunning(), visit.begins);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_SUBMARINE_TUNNEL_SCENE_PROGRESS), visit.progressAfter);
}
// The rows that begin nothing differ from one that does in a single value. TheDiver fails to begin
// with diverSeen 1 or with variant 2; SheLooksForYrel with progress 1 or with warp 1; SheLosesYrel
// with progress 0 or 2. A new condition in the room wants such a row too.
INSTANTIATE_TEST_SUITE_P(All, SubmarineTunnelVisits,
                         testing::Values(Visit{"TheDiver", FROM_FOREST, 1, 1, 0, 0, true, 0},
                                         Visit{"TheDiverHasPassed", FROM_FOREST, 1, 1, 1, 0, false, 0},
                                         Visit{"NoDiver", FROM_FOREST, 1, 2, 0, 0, false, 0},
                                         Visit{"SheLooksForYrel", FROM_PAVILION, 2, 3, 1, 0, true, 1},
                                         Visit{"SheHasLooked", FROM_PAVILION, 2, 3, 1, 1, false, 1},
                                         Visit{"FromTheForest", FROM_PAVILION, 1, 3, 1, 0, false, 0},
                                         Visit{"SheLosesYrel", IN_THE_MIDDLE, 2, 3, 1, 1, true, 2},
                                         Visit{"SheHasNotLooked", IN_THE_MIDDLE, 2, 3, 1, 0, false, 0},
                                         Visit{"YrelIsGone", IN_THE_MIDDLE, 2, 3, 1, 2, false, 2}),
                         [](const auto& visit) { return visit.param.name; });

struct SubmarineTunnelRules : RoomRulesTest {
    SubmarineTunnelRules() : RoomRulesTest(verdanceSubmarineTunnelRoomTask) {}
};

TEST_F(SubmarineTunnelRules, SheLooksOutAsLongAsTheDiverIsThere) {
    constexpr s32 PANE = 4;
    // Variant 2 goes first because it must leave the captions idle. The other way round, the
    // caption from variant 1 could still be open and the check for variant 2 would fail. It is
    // also the caption from variant 1 that read() finds after the loop.
    for (const u8 variant : {2, 1}) {
        gGameSession->location.variant = variant;
        tell(ROOM_MESSAGE_COMMAND, PANE);
        step(2);
        EXPECT_EQ(capIsBusy(), variant == 1);
    }
    EXPECT_EQ(read(), "Caption 4");
}

class SubmarineTunnelPlayed : public Guide {
protected:
    // Static, so that the lambdas below can call it without capturing the test.
    static s32 flag(s32 number) { return gameFlagGetNibble(number); }
};

TEST_F(SubmarineTunnelPlayed, ADiverPassesOverHerOnce) {
    const auto isSeen = [] { return flag(GAME_FLAG_SUBMARINE_TUNNEL_EVENT_SEEN) != 0; };
    ASSERT_TRUE(continueGame("the submarine tunnel"));
    goTo(5000, 0);
    // The flag is waited for first. Before the scene has begun she may walk already, so waiting
    // for mayWalk alone could end too early.
    ASSERT_TRUE(goOnUntil(isSeen));
    ASSERT_TRUE(goOnUntil(mayWalk));
    EXPECT_EQ(gGameSession->location.view, 2);
    // Anything from 4444 to 4644 will do.
    EXPECT_NEAR(place()[0], 4544, 100);
    // She comes back from the forest, the side from which the scene begins, so that only the seen
    // flag can hold it back.
    ASSERT_TRUE(goThroughDoor(area::VerdanceForestZone));
    ASSERT_TRUE(goThroughDoor(area::VerdanceSubmarineTunnel));
    EXPECT_TRUE(mayWalk()) << "it doesn't come again";
    EXPECT_TRUE(goThroughDoor(area::VerdancePavilion));
}

/// Also when she has been elsewhere between the two scenes.
TEST_F(SubmarineTunnelPlayed, SheLosesYrelThere) {
    ASSERT_TRUE(continueGame("the submarine tunnel: Yrel"));
    goTo(-8700, 0);
    // Progress and mayWalk are asked for together: the number shows that the scene has counted,
    // the other that she can be led on.
    ASSERT_TRUE(goOnUntil([] { return flag(GAME_FLAG_SUBMARINE_TUNNEL_SCENE_PROGRESS) == 1 && mayWalk(); }));
    // Leaving and coming back here checks that progress 1 outlasts a change of rooms, since the
    // second scene needs exactly that value.
    ASSERT_TRUE(goThroughDoor(area::VerdancePavilion));
    ASSERT_TRUE(goThroughDoor(area::VerdanceSubmarineTunnel));
    goTo(0, 0);
    ASSERT_TRUE(goOnUntil([] { return flag(GAME_FLAG_SUBMARINE_TUNNEL_SCENE_PROGRESS) == 2 && mayWalk(); }));
    EXPECT_EQ(objectiveNow(), OBJECTIVE_YREL_LOST);
    EXPECT_TRUE(flag(GAME_FLAG_BULWARK_HELIPORT_UNBLOCKED));
    EXPECT_TRUE(flag(GAME_FLAG_SCENE_MUSIC_OVERRIDE));
    // Another visit, now with progress 2, has to find the room without its first placed actor.
    ASSERT_TRUE(goThroughDoor(area::VerdanceForestZone));
    ASSERT_TRUE(goThroughDoor(area::VerdanceSubmarineTunnel));
    EXPECT_FALSE(sceneFindPlacedActor(0)) << "Yrel";
}

} // namespace
