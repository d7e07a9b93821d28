// The last chapter's way through the first basement: from the call in the parking past the soldier and up to
// the gantry, and then the only way that is left. Once alone, once with Brask.
#include "gameplay/areas/area.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "stages/areas.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

using namespace area;

class LastWayDown : public Guide, public testing::WithParamInterface<bool> {
protected:
    LastWayDown() { skips = true; }

    static s32 flag(s32 number) { return gameFlagGetNibble(number); }
    /// Who is where since she has come to the tent.
    static void placeAll() {
        for (const auto& [area, variant] : {std::pair{ShelterB1AccessTunnel, 21},
                                            {ShelterB1TransferTunnel, 21},
                                            {ShelterB1MainCorridor, 21},
                                            {ShelterB1SterilizationRoom, 5},
                                            {ShelterB1PodAccessTunnel, 21}}) {
            const GameLocationKey place = {.area = static_cast<u8>(area), .stage = STAGE_SHELTER};
            areaSetPlacementVariant(&place, static_cast<u8>(variant), 1);
        }
    }
};

} // namespace

// The same way is walked with and without Brask. The variants and flags are set before she answers
// the call, so that the rooms ahead find them when she enters.
TEST_P(LastWayDown, LeadsPastTheSoldierToTheGantryAndDown) {
    // The numbers belong to three different rooms: a caption in the parking, an action in the
    // sterilization room and a caption in the pod tunnel.
    enum { TELEPHONE = 13, TO_NORTH_HALL = 5, POD = 1 };
    const bool isWithBrask = GetParam();
    ASSERT_TRUE(continueGame("the parking: it rings"));
    placeAll();
    gameFlagSetNibble(GAME_FLAG_B1_POD_TUNNEL_RIDE_EXPLAINED, 1);
    gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, isWithBrask ? BRASK_SHELTER_B1 : 0);
    ASSERT_TRUE(useCaption(TELEPHONE));
    ASSERT_TRUE(goOnUntil([] { return gGameSession->uiOpen != 0; }));
    ASSERT_TRUE(pressUntil(PAD_CIRCLE, mayWalk));
    ASSERT_TRUE(goBy({ShelterB1AccessTunnel, ShelterB1TransferTunnel, ShelterB1MainCorridor}));
    // The corridor refuses this door from CHAPTER_WAY_OUT on, even if the hall was unlocked
    // before.
    EXPECT_TRUE(isShut(ShelterB1ElevatorHall));

    ASSERT_TRUE(goThroughDoor(ShelterB1SterilizationRoom) && beFree());
    EXPECT_EQ(gGameSession->location.roomState, 3);
    // With Brask the scene ends at 2 and his schedule moves on to the heliport; alone it ends at 1
    // and the schedule stays 0. The room and parking states are the same either way.
    EXPECT_EQ(flag(GAME_FLAG_STERILIZATION_SOLDIER_SCENE), isWithBrask ? 2 : 1);
    EXPECT_EQ(flag(GAME_FLAG_COMPANION_2_SCHEDULE), isWithBrask ? BRASK_HELIPORT : 0);
    EXPECT_EQ(flag(GAME_FLAG_UNDERGROUND_PARKING_STATE), 3);

    ASSERT_TRUE(useAction(TO_NORTH_HALL) && beFree());
    ASSERT_TRUE(goThroughDoor(ShelterB1PodAccessTunnel) && beFree());
    // The door is tried for ShelterR47, yet she is to come out on the gantry. Progress 1 is
    // awaited there, and 2 is asked for once she is back in the tunnel.
    ASSERT_TRUE(tryDoor(ShelterR47));
    ASSERT_TRUE(goOnUntil([] { return gGameSession->location.area == ShelterB1PodServiceGantry; }));
    ASSERT_TRUE(goOnUntil([] { return flag(GAME_FLAG_POD_GANTRY_PROGRESS) == 1; })) << "the chains";
    ASSERT_TRUE(goOnUntil([] { return gGameSession->location.area == ShelterB1PodAccessTunnel; }));
    ASSERT_TRUE(beFree());
    EXPECT_EQ(flag(GAME_FLAG_POD_GANTRY_PROGRESS), 2);
    // Both doors are now shut, which leaves the pod as the way down.
    EXPECT_TRUE(isShut(ShelterB1SterilizationRoom));
    EXPECT_TRUE(isShut(ShelterR47));
    ASSERT_TRUE(useCaption(POD));
    ASSERT_TRUE(goOnUntil([] { return isIn(ShelterB2PodAccessTunnel); }));
    EXPECT_EQ(gGameSession->location.roomState, 2);
}
// testing::Bool gives false and then true, so Alone comes first.
INSTANTIATE_TEST_SUITE_P(All, LastWayDown, testing::Bool(), [](const testing::TestParamInfo<bool>& brask) {
    return brask.param ? "WithBrask" : "Alone";
});
