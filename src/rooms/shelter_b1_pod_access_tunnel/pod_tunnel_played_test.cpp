// The pods' upper station, played: the way down to the second basement, and back from the gantry.
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

// The ride's caption, which doubles as its command.
constexpr s32 POD = 1;

class PodTunnelPlayed : public Guide {};

TEST_F(PodTunnelPlayed, LeadsDownOnceTheGirlIsGone) {
    ASSERT_TRUE(continueGame("the pods: a girl"));
    // The vision begins as she enters, so it has to be over before she can do anything here.
    ASSERT_TRUE(beFree());
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_B1_POD_TUNNEL_ENTRY_SCENE_SEEN), 1);
    EXPECT_EQ(objectiveNow(), OBJECTIVE_B1_POD_TUNNEL_REACHED);
    EXPECT_TRUE(isShut(area::ShelterR47));
    // The first use only shows the caption about the pod. She has to be free again before the
    // second use, which brings up the question.
    ASSERT_TRUE(useCaption(POD) && beFree());
    EXPECT_EQ(gGameSession->location.area, area::ShelterB1PodAccessTunnel) << "she has only looked at it";
    ASSERT_TRUE(useCaption(POD));
    ASSERT_TRUE(goOnUntil([] { return isAt(area::ShelterB2PodAccessTunnel); }));
    EXPECT_EQ(gGameSession->location.warp, 3);
}

TEST_F(PodTunnelPlayed, OnlyThePodIsLeftAfterTheGantry) {
    ASSERT_TRUE(continueGame("the pods: back from the gantry"));
    ASSERT_TRUE(beFree());
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_POD_GANTRY_PROGRESS), 2);
    EXPECT_EQ(objectiveNow(), OBJECTIVE_POD_GANTRY_SEEN);
    // Event 29 is written at the end of the dialogue, so it shows that the dialogue has run
    // through and not merely begun.
    EXPECT_EQ(gMcSaveData[0].state.sceneEvent, 29);
    EXPECT_TRUE(isShut(area::ShelterB1SterilizationRoom));
    EXPECT_TRUE(isShut(area::ShelterR47));
    // One use is enough here, unlike above: in this save the pod has already been looked at.
    ASSERT_TRUE(useCaption(POD));
    ASSERT_TRUE(goOnUntil([] { return isAt(area::ShelterB2PodAccessTunnel); }));
    EXPECT_EQ(gGameSession->location.roomState, 2);
}

} // namespace
