// The story from the fire escape to the desert: up to the landing pad, the fight, the flight, the briefing,
// Tobrin's car, and the arrival. Once with all scenes watched, once with all skipped: both times she comes to
// the same flags and things. What comes before is played by tower_story_test.cpp.
#include "gameplay/areas/area.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/tour/story_fixture.h"
#include "main/memory/objectives.h"
#include "main/memory/places.h"
#include "main/memory/story_flags.h"
#include "stages/meridane/rooms/helicopter_landing_pad/landing_pad_fixture.h"

namespace {

// Plays one stretch of the story through the game's globals: the constructor starts a game at a
// given place, remember() adds the flags and keys of what came before, and each further step
// begins where the last one ended. The steps wait for an area, a flag or a room state rather than
// for a fixed time wherever the game offers one. compare() then holds both runs to the same
// constants, so skipping a scene must leave the same traces as watching it.
constexpr s32 EAST = 1024;

class FlightStory : public LandingPadPlayer, public testing::WithParamInterface<bool> {
protected:
    FlightStory() {
        skips = GetParam();
        startProgram();
        newGame("1,15,8,1,2,4"); // below the stairs, where nobody is left
    }

    static bool isReading() { return gGameSession->uiOpen; }

public: // its steps
    /// As the tower has left her.
    void remember() {
        storyGoOnFrom(STORY_ON_FIRE_ESCAPE);
        // She starts with all three, but flyHome() expects only the blue key and the badge: the
        // other two have to be gone once the flight is over.
        for (const s32 key : {INVENTORY_COLLECTION_ID_PARTHENON_KEY, INVENTORY_COLLECTION_ID_MICRO_DEVICE,
                              INVENTORY_COLLECTION_ID_BLUE_KEY}) {
            inventorySetCollectedBit(key);
        }
        // Set long before it is needed: she gets to this car park only after the flight and the
        // papers.
        constexpr GameLocationKey AFTER_TOWER = {
            .roomState = 1, .area = area::BrinParking, .stage = STAGE_MERIDANE};
        areaSetPlacementVariant(&AFTER_TOWER, 2, 1);
    }
    void climbStairs() {
        // A full turn is 4096, so EAST, 1024, is a quarter: yaw 0 looks along z, 1024 along x. The
        // press is made only if she has got there.
        ASSERT_TRUE(goTo(3750, 1300) && turnTo(EAST));
        press(PAD_CROSS);
        ASSERT_TRUE(goOnUntil([] { return isIn(area::MeridaneHelicopterLandingPad) && mayWalk(); }));
    }
    void beatOstrane() {
        ASSERT_NO_FATAL_FAILURE(meetOstrane());
        ASSERT_NO_FATAL_FAILURE(shootOstrane());
        EXPECT_EQ(gameFlagGetPackedByte(GAME_FLAG_CURRENT_OBJECTIVE), OBJECTIVE_MERIDANE_OSTRANE_DEFEATED);
    }
    void flyHome() {
        ASSERT_NO_FATAL_FAILURE(goToLift());
        ASSERT_NO_FATAL_FAILURE(answer(true));
        // mayWalk() isn't asked for, unlike on the landing pad, because readPapers() goes on from
        // here and waits for the first paper itself.
        ASSERT_TRUE(goOnUntil([] { return isIn(area::BrinR18); }));
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX), 7);
        EXPECT_EQ(storyKeys(),
                  (std::vector<s32>{INVENTORY_COLLECTION_ID_BLUE_KEY, INVENTORY_COLLECTION_ID_BRIN_BADGE}));
    }
    /// One paper after the other, until she has seen the desert's map.
    void readPapers() {
        constexpr s32 PAPERS = 6;
        const auto isBriefed = [] { return isIn(area::BrinParking); };
        // PAPERS is a limit, not a count that must be reached: the car park ends the loop earlier.
        // The wait inside knows the car park too, since after the last paper no other opens.
        for (s32 i = 0; i != PAPERS && !isBriefed(); i++) {
            ASSERT_TRUE(goOnUntil([=] { return isReading() || isBriefed(); }));
            hold(0, 20);
            press(PAD_DOWN);
            hold(0, 10);
            press(PAD_CROSS);
            hold(0, 40);
            ASSERT_TRUE(pressUntil(gPadCancelButtonMask, [] { return !isReading(); }));
        }
        // The loop also ends when six papers are through and she is still in the office; this
        // tells the two ends apart.
        ASSERT_TRUE(isBriefed());
        EXPECT_EQ(gMcSaveData[0].state.location.warp, 3);
        EXPECT_EQ(gGameSession->location.roomState, 3);
    }
    void talkToTobrin() {
        // The flag counts the talks: at 1 she walks up and speaks to him, then again at 2 and at
        // 3. The third talk is left open, for driveToDesert() answers its question.
        for (const s32 talks : {1, 2, 3}) {
            ASSERT_TRUE(goOnUntil([=] {
                return gameFlagGetNibble(GAME_FLAG_BRIN_PARKING_SALTREACH_DEPARTURE_STATE) == talks &&
                       mayWalk();
            }));
            hold(0, 60);
            ASSERT_TRUE(goTo(-900, 1400) && turnTo(EAST));
            // Pressing stops as soon as the talk begins, so that no further cross gets into it and
            // picks an answer.
            ASSERT_TRUE(pressUntil(PAD_CROSS, [] { return capIsBusy() != 0; }));
        }
    }
    /// The second of three answers.
    void driveToDesert() {
        hold(0, 100);
        // The choice begins at the first answer, so one step to the right is the second.
        press(PAD_RIGHT);
        hold(0, 6);
        press(PAD_CROSS);
        ASSERT_TRUE(goOnUntil([] {
            return gameFlagGetPackedByte(GAME_FLAG_CURRENT_OBJECTIVE) == OBJECTIVE_SALTREACH_REACHED &&
                   mayWalk();
        }));
        EXPECT_EQ(gGameSession->location.area, area::SaltreachGasStation);
    }
    void compare() {
        EXPECT_EQ(storyFlags(), STORY_IN_DESERT);
        // The blue key, still there after the flight, must be gone by now. Vectors are compared in
        // order, so the keys have to be listed as storyKeys() gives them.
        EXPECT_EQ(
            storyKeys(),
            (std::vector<s32>{INVENTORY_COLLECTION_ID_SALTREACH_MAP, INVENTORY_COLLECTION_ID_MANUAL,
                              INVENTORY_COLLECTION_ID_QUOR_PHOTO, INVENTORY_COLLECTION_ID_BRIN_SEARCH_WARRANT,
                              INVENTORY_COLLECTION_ID_BRIN_BADGE}));
        EXPECT_EQ(storyThings(), (std::vector<s32>{INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_GPS,
                                                   INVENTORY_ITEM_ASSAULT_SUIT, INVENTORY_ITEM_M93R,
                                                   INVENTORY_ITEM_TONFA_BATON, INVENTORY_ITEM_9MM_PB}));
    }
};

} // namespace

TEST_P(FlightStory, LeadsFromTheFireEscapeToTheDesert) {
    playStory<FlightStory>(*this, {{"what has been", &FlightStory::remember},
                                   {"the stairs", &FlightStory::climbStairs},
                                   {"the fight", &FlightStory::beatOstrane},
                                   {"the flight", &FlightStory::flyHome},
                                   {"the office", &FlightStory::readPapers},
                                   {"the car park", &FlightStory::talkToTobrin},
                                   {"the desert", &FlightStory::driveToDesert},
                                   {"flags and things", &FlightStory::compare}});
}
INSTANTIATE_TEST_SUITE_P(All, FlightStory, testing::Bool(), [](const testing::TestParamInfo<bool>& skips) {
    return skips.param ? "Skipped" : "Watched";
});
