// Much later she comes back to the desert town by night, and brings Tobrin his ice.
#include "stages/areas.h"
#include "tour/story_player.h"

namespace {

using namespace area;

class IceForTobrin : public StoryPlayer {
protected:
    // The press only starts it: she goes on until the bag is among her things, and beFree() then
    // gets her past what is left of the scene. If the machine can't be reached, the reason
    // useCaption() gives is passed on unchanged.
    Outcome takeIce() {
        enum Caption { MACHINE = 1 };
        if (const Outcome isAsked = useCaption(MACHINE); !isAsked) {
            return isAsked;
        }
        return goOnUntil([] { return has(INVENTORY_COLLECTION_ID_ICE_BAG); }) && beFree()
                   ? testing::AssertionSuccess()
                   : testing::AssertionFailure() << "the machine has no ice for her";
    }
};

} // namespace

TEST_F(IceForTobrin, IsBroughtThreeTimes) {
    enum Action { AT_TOBRIN = 5 };
    // The flag starts its count here and not at 0, so the three bags leave it at 3, 4 and 5.
    constexpr s32 WANTS_ICE = 2;
    ASSERT_TRUE(continueGame("Darro leaves her at the water hole"));
    storyGoOnFrom(STORY_ON_MESA);
    ASSERT_TRUE(beFree()) << "he goes, and Brask comes";
    ASSERT_TRUE(goBy({SaltreachFactory, SaltreachBreezeway, SaltreachWaterTower, SaltreachWaterTank}));
    ASSERT_TRUE(seeWhatComes()) << "two chasers";
    EXPECT_EQ(flag(GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND), 1);
    for (s32 bags = 1; bags <= 3; bags++) {
        SCOPED_TRACE(bags);
        ASSERT_TRUE(goBy({SaltreachWaterTower, SaltreachGRKitchen, SaltreachSaloonGR, SaltreachParkingLot,
                          SaltreachMainStreet}));
        ASSERT_TRUE(takeIce());
        ASSERT_TRUE(goBy({SaltreachParkingLot, SaltreachSaloonGR, SaltreachGRKitchen, SaltreachWaterTower,
                          SaltreachWaterTank}));
        ASSERT_TRUE(useAction(AT_TOBRIN) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_NIGHT_WATER_TANK_ICE_BAGS), WANTS_ICE + bags) << "it has melted";
    }
    EXPECT_TRUE(has(INVENTORY_COLLECTION_ID_SUV_KEY));
}

TEST_F(IceForTobrin, MeltsAndIsTakenAgain) {
    constexpr s32 MELTS_AFTER = 2; // minutes of play
    ASSERT_TRUE(continueGame("the main street after the fire"));
    storyGoOnFrom(STORY_ON_MESA);
    // The same value as WANTS_ICE above, set by hand since this save is played without the scenes
    // at the tank.
    gameFlagSetNibble(GAME_FLAG_NIGHT_WATER_TANK_ICE_BAGS, 2);
    ASSERT_TRUE(beFree());
    ASSERT_TRUE(takeIce());
    // Nothing is pressed while the play time runs up to MELTS_AFTER.
    ASSERT_TRUE(holdUntil(
        0, [] { return gMcSaveData[0].state.playTime >= MELTS_AFTER; }, 4000));
    press(PAD_START); // she looks at her things
    hold(0, 60);
    EXPECT_FALSE(has(INVENTORY_COLLECTION_ID_ICE_BAG));
    EXPECT_TRUE(has(INVENTORY_COLLECTION_ID_BAG_OF_WATER));
    ASSERT_TRUE(pressUntil(PAD_CIRCLE, mayWalk));
    // With the water still in her hands she can ask again, and the new ice takes its place.
    ASSERT_TRUE(takeIce());
    EXPECT_FALSE(has(INVENTORY_COLLECTION_ID_BAG_OF_WATER));
}
