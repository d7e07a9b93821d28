// The story from the fire escape to the desert: up to the landing pad, the fight, the flight, the briefing,
// Tobrin's car, and the arrival. Once with all scenes watched, once with all skipped: both times she comes to
// the same flags and things. What comes before is played by tower_story_test.cpp.
#include "gameplay/areas/area.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/tour/story_fixture.h"
#include "main/memory/places.h"
#include "main/memory/story_flags.h"
#include "stages/meridane/rooms/helicopter_landing_pad/landing_pad_fixture.h"

#include <vector>

namespace {

enum Area : u8 { LANDING_PAD = 16, OFFICE = 18, CAR_PARK = 19 };
constexpr s32 EAST = 1024;

class FlightStory : public LandingPadPlayer, public testing::WithParamInterface<bool> {
protected:
    FlightStory() {
        skips = GetParam();
        startProgram();
        newGame("1,15,8,1,2,4"); // below the stairs, where nobody is left
    }

    static std::vector<s32> keys() {
        std::vector<s32> ids;
        for (s32 i = 0; i != inventoryCountCollectedBits(); i++) {
            ids.push_back(inventoryGetCollectedItemId(i));
        }
        return ids;
    }
    static std::vector<s32> things() {
        std::vector<s32> ids;
        for (s32 id = 1; id != ITEM_ROW_ID_LIMIT; id++) {
            if (inventoryGetItemQuantity(&gMcSaveData[0].state.carriedItems, id) > 0) {
                ids.push_back(id);
            }
        }
        return ids;
    }
    static bool isReading() { return gGameSession->uiOpen; }

public: // its steps
    /// As the tower has left her.
    void remember() {
        storyGoOnFrom(STORY_ON_FIRE_ESCAPE);
        for (const s32 key : {INVENTORY_COLLECTION_ID_PARTHENON_KEY, INVENTORY_COLLECTION_ID_MICRO_DEVICE,
                              INVENTORY_COLLECTION_ID_BLUE_KEY}) {
            inventorySetCollectedBit(key);
        }
        constexpr GameLocationKey AFTER_TOWER = {.roomState = 1, .area = CAR_PARK, .stage = STAGE_MERIDANE};
        areaSetPlacementVariant(&AFTER_TOWER, 2, 1);
    }
    void climbStairs() {
        ASSERT_TRUE(goTo(3750, 1300) && turnTo(EAST));
        press(PAD_CROSS);
        ASSERT_TRUE(goOnUntil([] { return isIn(LANDING_PAD) && mayWalk(); }));
    }
    void beatOstrane() {
        ASSERT_NO_FATAL_FAILURE(meetOstrane());
        ASSERT_NO_FATAL_FAILURE(shootOstrane());
        EXPECT_EQ(gameFlagGetPackedByte(GAME_FLAG_CURRENT_OBJECTIVE), 8);
    }
    void flyHome() {
        ASSERT_NO_FATAL_FAILURE(goToLift());
        ASSERT_NO_FATAL_FAILURE(answer(true));
        ASSERT_TRUE(goOnUntil([] { return isIn(OFFICE); }));
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX), 7);
        EXPECT_EQ(keys(),
                  (std::vector<s32>{INVENTORY_COLLECTION_ID_BLUE_KEY, INVENTORY_COLLECTION_ID_BRIN_BADGE}));
    }
    /// One paper after the other, until she has seen the desert's map.
    void readPapers() {
        constexpr s32 PAPERS = 6;
        const auto isBriefed = [] { return isIn(CAR_PARK); };
        for (s32 i = 0; i != PAPERS && !isBriefed(); i++) {
            ASSERT_TRUE(goOnUntil([=] { return isReading() || isBriefed(); }));
            hold(0, 20);
            press(PAD_DOWN);
            hold(0, 10);
            press(PAD_CROSS);
            hold(0, 40);
            ASSERT_TRUE(pressUntil(gPadCancelButtonMask, [] { return !isReading(); }));
        }
        ASSERT_TRUE(isBriefed());
        EXPECT_EQ(gMcSaveData[0].state.location.warp, 3);
        EXPECT_EQ(gGameSession->location.roomState, 3);
    }
    void talkToTobrin() {
        for (const s32 talks : {1, 2, 3}) {
            ASSERT_TRUE(goOnUntil([=] {
                return gameFlagGetNibble(GAME_FLAG_BRIN_PARKING_SALTREACH_DEPARTURE_STATE) == talks &&
                       mayWalk();
            }));
            hold(0, 60);
            ASSERT_TRUE(goTo(-900, 1400) && turnTo(EAST));
            ASSERT_TRUE(pressUntil(PAD_CROSS, [] { return capIsBusy() != 0; }));
        }
    }
    /// The second of three answers.
    void driveToDesert() {
        hold(0, 100);
        press(PAD_RIGHT);
        hold(0, 6);
        press(PAD_CROSS);
        ASSERT_TRUE(goOnUntil([] { return gGameSession->location.stage == STAGE_SALTREACH && mayWalk(); }));
        EXPECT_EQ(gGameSession->location.area, 1);
    }
    void compare() {
        // 11 to 13 tell of the transformers that she has seen, 162 and 163 of what she is to do next.
        EXPECT_EQ(storyFlags(),
                  (StoryFlags{{0, 5},   {1, 5},   {2, 3},   {6, 1},   {7, 1},   {8, 3},   {9, 3},
                              {11, 3},  {13, 6},  {14, 4},  {16, 1},  {19, 1},  {31, 1},  {33, 4},
                              {37, 1},  {38, 1},  {122, 2}, {163, 9}, {202, 1}, {203, 2}, {204, 1},
                              {237, 1}, {241, 3}, {262, 1}, {289, 1}, {293, 2}, {362, 1}}));
        EXPECT_EQ(keys(), (std::vector<s32>{
                              INVENTORY_COLLECTION_ID_SALTREACH_MAP, INVENTORY_COLLECTION_ID_MANUAL,
                              INVENTORY_COLLECTION_ID_QUOR_PHOTO, INVENTORY_COLLECTION_ID_BRIN_SEARCH_WARRANT,
                              INVENTORY_COLLECTION_ID_BRIN_BADGE}));
        EXPECT_EQ(things(), (std::vector<s32>{INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_GPS,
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
