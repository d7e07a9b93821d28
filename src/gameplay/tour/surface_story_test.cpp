// The shelter's first floor: from the garage above to the heliport, and by car back down. Once with all
// scenes watched, once with all skipped; flags and things end alike.
#include "gameplay/areas/area.h"
#include "gameplay/tour/guide_fixture.h"
#include "gameplay/tour/key_item_player_fixture.h"
#include "gameplay/tour/player_fixture.h"
#include "gameplay/tour/reader_fixture.h"
#include "gameplay/tour/story_fixture.h"
#include "main/memory/places.h"
#include "rooms/kit/key_items.h"

namespace {

using namespace area;

// The same number serves to take the bear, to use it and to find it among her keys at the end.
constexpr s32 BEAR = INVENTORY_COLLECTION_ID_TEDDY_BEAR;
enum Action { ACTION_TALK = 1, ACTION_CAR = 10 };

class SurfaceWays : public KeyItemUser<Guide<Reader<PlayerTest>>> {
protected:
    // This reads one nibble, so it suits values from 0 to 15. The objective takes two and is
    // compared through storyFlags instead.
    static s32 flag(s32 number) { return gameFlagGetNibble(number); }

    /// Beside the dog, where he takes something.
    static PlanAction besideDog(float x, float z) {
        // The offsets count from the spot 4224, 5209, which BraskBegs finds blocked while he sits
        // there. besideDog(-800, 0) is thus a square of 200 by 200 around 3424, 5209.
        return {.middle = {4224 + x, 5209 + z}, .width = 200, .depth = 200};
    }
};

class SurfaceStory : public SurfaceWays, public testing::WithParamInterface<bool> {
protected:
    SurfaceStory() { skips = GetParam(); }

public: // its steps
    void leaveGarage() {
        ASSERT_TRUE(continueGame("the garage above"));
        ASSERT_TRUE(beFree());
        ASSERT_TRUE(goBy({Shelter1fAirlock, Shelter1fVehicularAirlock}));
        EXPECT_EQ(flag(GAME_FLAG_1F_GARAGE_TO_AIRLOCK_SCENE), 1);
    }
    // The bear taken here is needed in giveBear, three steps on. The gate is checked before and
    // after the console, so the test shows that the console is what unlocks it.
    void openGate() {
        enum Caption { CONSOLE = 2 };
        ASSERT_TRUE(beAlone());
        ASSERT_TRUE(take(BEAR));
        EXPECT_TRUE(isShut(Shelter1fBulwark));
        ASSERT_TRUE(goThroughDoor(Shelter1fGuardroom));
        ASSERT_TRUE(useCaption(CONSOLE) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_SHELTER_1F_BULWARK_UNLOCKED), 1);
        // It stays 0 to the end: compare does not list this flag, and a value in it would make the
        // maps differ.
        EXPECT_EQ(flag(GAME_FLAG_MAP_MARK_BULWARK), 0) << "the map still shows it shut";
    }
    void stepOut() {
        ASSERT_TRUE(goBy({Shelter1fVehicularAirlock, Shelter1fBulwark}));
        // Trying this door does not lead straight to the heliport. The story takes her to the tent
        // first, so the wait is for that room, and meetOrsk then goes out by the tent's door.
        ASSERT_TRUE(tryDoor(Shelter1fHeliport));
        ASSERT_TRUE(goOnUntil([] { return isIn(Shelter1fTent); }))
            << "a film, and the soldiers in their tent";
        EXPECT_EQ(flag(GAME_FLAG_STORY_CHAPTER), CHAPTER_WAY_OUT);
        EXPECT_EQ(flag(GAME_FLAG_COMPANION_2_SCHEDULE), BRASK_HELIPORT);
    }
    void meetOrsk() {
        ASSERT_TRUE(goThroughDoor(Shelter1fHeliport));
        ASSERT_TRUE(beFree());
        // Variant 2 is what TentArrival expects for the heliport when no memo call was made; with
        // the call it would be 1.
        EXPECT_EQ(gGameSession->location.variant, 2);
        for (const s32 item : {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_RECOVERY_3}) { // her bag is full
            // One of each is used up to make room for what the talk brings; the check for the
            // Mongoose below depends on it.
            inventoryConsumeFirstStack(inventoryCarriedRange(), item, 1);
        }
        ASSERT_TRUE(useAction(ACTION_TALK) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_HELIPORT_TALK_PROGRESS), 1);
        EXPECT_GT(inventoryGetItemQuantity(inventoryCarriedRange(), INVENTORY_ITEM_MONGOOSE), 0);
    }
    void giveBear() {
        // The bear can only be used from close by. BraskBegs shows that 800 away is near enough
        // and 1400 is not.
        ASSERT_TRUE(walkInto(besideDog(-800, 0)));
        useKeyItem(BEAR);
        ASSERT_TRUE(beFree());
        EXPECT_EQ(flag(GAME_FLAG_HELIPORT_SOLDIER_REQUEST_STATE), 2);
        EXPECT_EQ(flag(GAME_FLAG_COMPANION_2_SCHEDULE), BRASK_SHELTER_1F);
    }
    void driveDown() {
        ASSERT_TRUE(
            goBy({Shelter1fBulwark, Shelter1fVehicularAirlock, Shelter1fAirlock, Shelter1fParkingGarage}));
        ASSERT_TRUE(useAction(ACTION_CAR));
        ASSERT_TRUE(goOnUntil([] { return isIn(ShelterB1UndergroundParking); }));
        EXPECT_EQ(flag(GAME_FLAG_COMPANION_2_SCHEDULE), BRASK_SHELTER_B1);
    }
    // This runs as the last step, so it is reached only if no earlier one failed fatally. The list
    // also holds what the saved game brought along, not just what the steps above have changed.
    void compare() {
        constexpr s32 SHUT = 2;
        const StoryFlags reached = {{GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_SHELTER_B1},
                                    {GAME_FLAG_BURNER_DEFEATED, 1},
                                    {GAME_FLAG_STORY_CHAPTER, CHAPTER_WAY_OUT},
                                    {GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_TENT_REACHED},
                                    {GAME_FLAG_SHELTER_1F_BULWARK_UNLOCKED, 1},
                                    {GAME_FLAG_HELIPORT_TALK_PROGRESS, 1},
                                    {GAME_FLAG_HELIPORT_SOLDIER_REQUEST_STATE, 2},
                                    {GAME_FLAG_UNDERGROUND_PARKING_STATE, 2},
                                    {GAME_FLAG_SUBMARINE_TUNNEL_SCENE_PROGRESS, 2},
                                    {GAME_FLAG_SHELTER_1F_TENT_ARRIVED, 1},
                                    {GAME_FLAG_STORY_DIALOGUE_INDEX, 10},
                                    {GAME_FLAG_1F_GARAGE_TO_AIRLOCK_SCENE, 1},
                                    {GAME_FLAG_VEHICULAR_AIRLOCK_TO_AIRLOCK_SCENE, 1},
                                    {GAME_FLAG_VEHICULAR_AIRLOCK_TO_BULWARK_SCENE, 1},
                                    {GAME_FLAG_BULWARK_TO_VEHICULAR_AIRLOCK_SCENE, 1},
                                    {GAME_FLAG_BULWARK_HELIPORT_UNBLOCKED, 1},
                                    {GAME_FLAG_MAP_MARK_SHELTER_1AE, SHUT},
                                    {GAME_FLAG_MAP_MARK_SHELTER_1B0, SHUT},
                                    {GAME_FLAG_MAP_MARK_SHELTER_1B3, SHUT},
                                    {GAME_FLAG_MAP_MARK_SHELTER_1BA, SHUT},
                                    {GAME_FLAG_MAP_MARK_SHELTER_1BB, SHUT},
                                    {GAME_FLAG_MAP_MARK_SHELTER_1CD, SHUT}};
        StoryFlags flags = storyFlags();
        // Without this the result would depend on whether the telephone had already rung by the
        // time she is free to be checked.
        flags.erase(GAME_FLAG_UNDERGROUND_PARKING_TELEPHONE_RANG); // the next room's
        EXPECT_EQ(flags, reached);
        // The order of the keys counts here, and the bear is expected among them although giveBear
        // has used it.
        EXPECT_EQ(storyKeys(), (std::vector<s32>{BEAR, INVENTORY_COLLECTION_ID_BRIN_BADGE}));
    }
};

} // namespace

TEST_P(SurfaceStory, LeadsToTheHeliportAndBackDown) {
    playStory<SurfaceStory>(*this, {{"the garage", &SurfaceStory::leaveGarage},
                                    {"the gate", &SurfaceStory::openGate},
                                    {"the day", &SurfaceStory::stepOut},
                                    {"Orsk", &SurfaceStory::meetOrsk},
                                    {"Brask", &SurfaceStory::giveBear},
                                    {"the car", &SurfaceStory::driveDown},
                                    {"flags and things", &SurfaceStory::compare}});
}
INSTANTIATE_TEST_SUITE_P(All, SurfaceStory, testing::Bool(), [](const testing::TestParamInfo<bool>& skips) {
    return skips.param ? "Skipped" : "Watched";
});

// --- Who waits outside, and who has moved in below, as she arrives in the tent

namespace {

struct TentArrival : SurfaceWays {
    TentArrival() { skips = true; }
};

// Both rows are played in one loaded game, by entering the tent afresh each time. With memo and
// gameMode at 0 the heliport gets variant 2 and the dialogue index is 10; with both at 1 they are
// 1 and 11.
TEST_F(TentArrival, TheMemoBringsPell) {
    constexpr struct {
        s32 memo, gameMode, friendOutside, freezer, powerPlant, call;
    } CASES[] = {{0, 0, 2, 22, 11, 10}, {1, 1, 1, 21, 17, 11}};
    ASSERT_TRUE(continueGame("the tent's telephone"));
    for (const auto& [memo, gameMode, friendOutside, freezer, powerPlant, call] : CASES) {
        gMcSaveData[0].state.gameMode = static_cast<u8>(gameMode);
        // The first arrival sets this flag, so it is cleared for the second row to count as an
        // arrival again. All three values have to be written before enter.
        gameFlagSetNibble(GAME_FLAG_SHELTER_1F_TENT_ARRIVED, 0);
        gameFlagSetNibble(GAME_FLAG_MEMO_CALL_MADE, memo);
        enter({.view = 2,
               .roomState = 1,
               .area = Shelter1fTent,
               .stage = STAGE_VERDANCE,
               .warp = 1,
               .variant = 1});
        ASSERT_TRUE(beFree());
        // The variants are read from the saved slots of the other rooms, so she need not go there
        // to see who waits in them.
        EXPECT_EQ(areaSavedSlot(STAGE_VERDANCE, Shelter1fHeliport)->variant, friendOutside);
        EXPECT_EQ(areaSavedSlot(STAGE_SHELTER, ShelterB1GolemFreezer1)->variant, freezer);
        EXPECT_EQ(areaSavedSlot(STAGE_VERDANCE, VerdancePowerPlant2)->variant, powerPlant);
        EXPECT_EQ(flag(GAME_FLAG_STORY_DIALOGUE_INDEX), call);
    }
}

} // namespace

// --- The dog by himself

namespace {

class BraskBegs : public SurfaceWays {
protected:
    BraskBegs() { skips = true; }
};

TEST_F(BraskBegs, SheWalksRoundHimUntilHeHasHisBear) {
    constexpr s32 BESIDE = 800, STEP_AWAY = 1400;
    ASSERT_TRUE(continueGame("the heliport"));
    ASSERT_TRUE(beFree());
    // The four sides follow one another round the dog. Going out to 1400 before coming in to 800
    // gives her a way past him: from 3424, 5209 she heads for 4224, 6609 and then for 4224, 6009.
    for (const auto& [x, z] : {std::pair{-1, 0}, {0, 1}, {1, 0}, {0, -1}}) {
        const auto reach = [&](s32 away) {
            return walkInto(besideDog(static_cast<float>(x * away), static_cast<float>(z * away)));
        };
        ASSERT_TRUE(reach(STEP_AWAY));
        EXPECT_FALSE(keyItemSpot()) << "a step too far, " << x << ", " << z;
        ASSERT_TRUE(reach(BESIDE));
        EXPECT_TRUE(keyItemSpot()) << "beside him, " << x << ", " << z;
        // Failing to get there is the expected result while he sits on the spot. The same call has
        // to succeed after he has his bear.
        EXPECT_FALSE(goTo(4224, 5209)) << "through the dog";
    }
    // The last side of the loop, around 4224, 4409, leaves her near enough to use it.
    useKeyItem(BEAR);
    ASSERT_TRUE(beFree());
    EXPECT_EQ(flag(GAME_FLAG_HELIPORT_SOLDIER_REQUEST_STATE), 2);
    EXPECT_TRUE(goTo(4224, 5209)) << "he has gone ahead";
}

} // namespace
