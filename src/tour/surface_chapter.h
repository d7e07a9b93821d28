// The shelter's first floor: out into the day, where soldiers have put up a tent, and by car back down.
#pragma once

#include "gameplay/areas/area.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"
#include "tour/story_player.h"

// Plays the way from the garage to the heliport and back down by car, as steps that play() hands
// to playStory() in a fixed order. A step begins in the room where the one before stopped, so the
// list can't be shuffled. What the way on depends on is asserted, while flags are mostly just
// expected. Two things choose between branches: `ending`, and the burner flag behind
// isWithBrask(). compare() closes the chapter by measuring the flags against `beforeChapter`.
class SurfaceChapter : public virtual StoryPlayer {
public:
    void play() {
        // Has to come before the first step: compare() takes this state as its base, and flags set
        // before a later snapshot would be missing from the changes.
        beforeChapter = StoryState::now();
        playStory<SurfaceChapter>(*this, {{"the garage", &SurfaceChapter::leaveGarage},
                                          {"the gate", &SurfaceChapter::openGate},
                                          {"the day", &SurfaceChapter::stepOut},
                                          {"the tent's telephone", &SurfaceChapter::call},
                                          {"a friend", &SurfaceChapter::meetFriend},
                                          {"Brask", &SurfaceChapter::giveBear},
                                          {"the car", &SurfaceChapter::driveDown},
                                          {"flags and things", &SurfaceChapter::compare}});
    }

private: // its steps
    static constexpr s32 BEAR = INVENTORY_COLLECTION_ID_TEDDY_BEAR;

    void leaveGarage() {
        ASSERT_TRUE(goBy({area::Shelter1fAirlock, area::Shelter1fVehicularAirlock}));
        EXPECT_EQ(flag(GAME_FLAG_1F_GARAGE_TO_AIRLOCK_SCENE), 1);
    }
    void openGate() {
        enum Caption { CONSOLE = 2 };
        ASSERT_TRUE(beAlone());
        // Taken now because giveBear() uses it four steps later, when she is already outside.
        ASSERT_TRUE(take(BEAR));
        // Tried before the console is used, so that the unlocked flag below is known to come from
        // the console.
        EXPECT_TRUE(isShut(area::Shelter1fBulwark));
        ASSERT_TRUE(goThroughDoor(area::Shelter1fGuardroom));
        ASSERT_TRUE(beAlone() && useCaption(CONSOLE) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_SHELTER_1F_BULWARK_UNLOCKED), 1);
        EXPECT_EQ(flag(GAME_FLAG_MAP_MARK_BULWARK), 0) << "the map still shows it shut";
    }
    void stepOut() {
        ASSERT_TRUE(goBy({area::Shelter1fVehicularAirlock, area::Shelter1fBulwark}));
        // Only a try at the door, not goThroughDoor(): the film takes her on to the tent, so the
        // heliport isn't where this step ends.
        ASSERT_TRUE(beAlone() && tryDoor(area::Shelter1fHeliport));
        ASSERT_TRUE(goOnUntil([] { return isIn(area::Shelter1fTent); }))
            << "a film, and the soldiers in their tent";
        EXPECT_EQ(flag(GAME_FLAG_STORY_CHAPTER), CHAPTER_WAY_OUT);
        EXPECT_EQ(flag(GAME_FLAG_COMPANION_2_SCHEDULE), isWithBrask() ? BRASK_HELIPORT : 0);
    }
    void call() { ASSERT_TRUE(save()); }
    /// She meets Orsk, or Pell, whom the memo has brought.
    void meetFriend() {
        enum Action { TALK = 1 };
        ASSERT_TRUE(goThroughDoor(area::Shelter1fHeliport));
        ASSERT_TRUE(beFree());
        // Variant 2 belongs to the first ending; the second and third both get 1.
        EXPECT_EQ(gGameSession->location.variant, ending == 1 ? 2 : 1);
        ASSERT_TRUE(useAction(TALK) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_HELIPORT_TALK_PROGRESS), 1);
    }
    /// Brask has only found her if the burner hasn't got away.
    static bool isWithBrask() { return flag(GAME_FLAG_BURNER_DEFEATED) != 0; }
    // Without Brask the step passes and does nothing, and the bear stays unused.
    void giveBear() {
        constexpr PlanAction BESIDE_DOG = {.middle = {3424, 5209}, .width = 200, .depth = 200};
        if (!isWithBrask()) {
            return;
        }
        ASSERT_TRUE(walkInto(BESIDE_DOG));
        useKeyItem(BEAR);
        ASSERT_TRUE(beFree());
        EXPECT_EQ(flag(GAME_FLAG_HELIPORT_SOLDIER_REQUEST_STATE), 2);
        // Brask's schedule moves along with the story: BRASK_HELIPORT in stepOut(),
        // BRASK_SHELTER_1F once the bear is given, BRASK_SHELTER_B1 after the ride. Without him it
        // is expected to be 0.
        EXPECT_EQ(flag(GAME_FLAG_COMPANION_2_SCHEDULE), BRASK_SHELTER_1F);
    }
    void driveDown() {
        enum Action { CAR = 10 };
        ASSERT_TRUE(goBy({area::Shelter1fBulwark, area::Shelter1fVehicularAirlock, area::Shelter1fAirlock,
                          area::Shelter1fParkingGarage}));
        ASSERT_TRUE(useAction(CAR));
        // The ride changes the room by itself, so the step waits for the arrival and uses no door.
        ASSERT_TRUE(goOnUntil([] { return isIn(area::ShelterB1UndergroundParking); }));
        EXPECT_EQ(flag(GAME_FLAG_COMPANION_2_SCHEDULE), isWithBrask() ? BRASK_SHELTER_B1 : 0);
        EXPECT_TRUE(isShut(area::ShelterB1AccessTunnel)) << "it rings";
    }
    void compare() {
        constexpr s32 SHUT = 2; // on the map
        // The whole set is compared for equality: a flag that changed without being listed fails
        // the test just as a listed one that didn't. Entries of 0 are flags that had another value
        // before the chapter.
        StoryFlags changes = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_WAY_OUT},
                              {GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_TENT_REACHED},
                              {GAME_FLAG_SHELTER_1F_BULWARK_UNLOCKED, 1},
                              {GAME_FLAG_SHELTER_1F_TENT_ARRIVED, 1},
                              {GAME_FLAG_SHELTER_ELEVATOR_ENABLED, 0},
                              {GAME_FLAG_SHELTER_PODS_OUT_OF_ORDER, 0},
                              {GAME_FLAG_HELIPORT_TALK_PROGRESS, 1},
                              {GAME_FLAG_UNDERGROUND_PARKING_TELEPHONE_RANG, 1},
                              {GAME_FLAG_STORY_DIALOGUE_INDEX, ending == 1 ? 10 : 11},
                              {GAME_FLAG_1F_GARAGE_TO_AIRLOCK_SCENE, 1},
                              {GAME_FLAG_VEHICULAR_AIRLOCK_TO_AIRLOCK_SCENE, 1},
                              {GAME_FLAG_VEHICULAR_AIRLOCK_TO_BULWARK_SCENE, 1},
                              {GAME_FLAG_BULWARK_TO_VEHICULAR_AIRLOCK_SCENE, 1},
                              {GAME_FLAG_TENT_FIRST_SCENE, 1},
                              {GAME_FLAG_MAP_MARK_SHELTER_1AE, SHUT},
                              {GAME_FLAG_MAP_MARK_SHELTER_1B0, SHUT},
                              {GAME_FLAG_MAP_MARK_SHELTER_1B3, SHUT},
                              {GAME_FLAG_MAP_MARK_SHELTER_1BA, SHUT},
                              {GAME_FLAG_MAP_MARK_SHELTER_1BB, SHUT},
                              {GAME_FLAG_MAP_MARK_SHELTER_1CD, SHUT}};
        if (ending == 1) { // her first call since the sixth basement
            changes[GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER] = 1;
        }
        if (isWithBrask()) {
            // insert() leaves keys alone that are already there; neither of these two is in the
            // list above, so both take effect.
            changes.insert({{GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_SHELTER_B1},
                            {GAME_FLAG_HELIPORT_SOLDIER_REQUEST_STATE, 2}});
        }
        EXPECT_EQ(storyChanges(beforeChapter.flags), changes);
        // Holds with and without Brask, because has() asks whether the bear was ever collected and
        // not whether she still carries it.
        EXPECT_TRUE(has(BEAR));
    }
};
