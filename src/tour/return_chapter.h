// Back through the shelter, which has locked up meanwhile: a note tells how to call the car
// that drives up. Who trusts Tobrin finds his memo first, and calls about it.
#pragma once

#include "gameplay/areas/area.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"
#include "tour/story_player.h"

// Plays the way back as a table of steps, each beginning where the last has left her, with a
// snapshot taken first and compared at the end. The member ending divides the chapter: with 1 the
// memo's step does nothing and compare() expects neither its flags nor its key, otherwise both are
// added. That step begins and ends in the main corridor, so the panel's step starts from the same
// room either way.
class ReturnChapter : public virtual StoryPlayer {
public:
    void play() {
        beforeChapter = StoryState::now();
        playStory<ReturnChapter>(*this, {{"the lift", &ReturnChapter::takeLift},
                                         {"the quarters", &ReturnChapter::readNote},
                                         {"the memo", &ReturnChapter::callAboutMemo},
                                         {"the panel", &ReturnChapter::callCar},
                                         {"the car", &ReturnChapter::driveUp},
                                         {"flags and things", &ReturnChapter::compare}});
    }

private: // its steps
    void takeLift() {
        constexpr s32 FIRST_BASEMENT = 11;
        ASSERT_TRUE(goThroughDoor(area::ShelterB2ElevatorHall) && beAlone());
        // The lift's door leads to a question, not straight to another room, so it is tried and
        // then answered; the wait ends when she is in the upper hall.
        ASSERT_TRUE(tryDoor(area::ShelterB2Elevator));
        ASSERT_TRUE(answer(FIRST_BASEMENT));
        ASSERT_TRUE(goOnUntil([] { return isAt(area::ShelterB1ElevatorHall); }) && beAlone());
        EXPECT_TRUE(isShut(area::ShelterB1MainCorridor)) << "again";
    }
    void readNote() {
        enum Caption { NOTE = 8 };
        // The corridor can't be entered from the lift's side, so she goes round by the storeroom,
        // as in PodsChapter, and comes into it from the quarters.
        ASSERT_TRUE(goBy({area::ShelterB1SouthMaintenanceWalkway, area::ShelterB1Storeroom,
                          area::ShelterB1NorthMaintenanceWalkway, area::ShelterB1SleepingQuarters}));
        ASSERT_TRUE(beAlone() && useCaption(NOTE) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_UNDERGROUND_PARKING_PATTERN_KNOWN), 1);
        ASSERT_TRUE(goThroughDoor(area::ShelterB1MainCorridor));
    }
    void callAboutMemo() {
        enum InnerDoor { TO_WEST_ROOM = 9, TO_NORTH_HALL = 5, INTO_CHAMBER = 4, OUT_OF_CHAMBER = 8 };
        enum Caption { TELEPHONE = 1 };
        if (ending == 1) {
            return;
        }
        ASSERT_TRUE(goThroughDoor(area::ShelterB1SterilizationRoom));
        ASSERT_TRUE(useAction(TO_WEST_ROOM) && beFree() && useAction(TO_NORTH_HALL) && beFree());
        ASSERT_TRUE(goBy({area::ShelterB1PodAccessTunnel, area::ShelterR47}));
        // She uses the telephone twice before the memo is expected among her things.
        for (s32 looks = 0; looks != 2; looks++) {
            ASSERT_TRUE(useCaption(TELEPHONE) && beFree());
        }
        ASSERT_TRUE(has(INVENTORY_COLLECTION_ID_TOBRIN_MEMO));
        // Reading comes before saving: the flag for the call is checked right after the save,
        // which is expected to have set it.
        lookAtKeyItem(INVENTORY_COLLECTION_ID_TOBRIN_MEMO);
        EXPECT_EQ(flag(GAME_FLAG_MEMO_READ), 1);
        ASSERT_TRUE(save());
        EXPECT_EQ(flag(GAME_FLAG_MEMO_CALL_MADE), 1);
        ASSERT_TRUE(goBy({area::ShelterB1PodAccessTunnel, area::ShelterB1SterilizationRoom}));
        // The way out leads through the chamber, by 4 and 8, and not back by 5 and 9. PodsChapter
        // has used action 4 once and expects its text flag at 1; after this second use compare()
        // expects 2.
        ASSERT_TRUE(useAction(INTO_CHAMBER) && beFree() && useAction(OUT_OF_CHAMBER) && beFree());
        ASSERT_TRUE(goThroughDoor(area::ShelterB1MainCorridor));
    }
    void callCar() {
        enum Caption { PANEL = 1 };
        constexpr s32 RED = -70, BLUE = -13, YELLOW = 11, ENTER = 54, KEYS_Y = 85, RIGHT_CAR = 5;
        // The panel is told by the view and not by the area, which stays the same, so isAt()
        // couldn't show that it is open.
        const auto isPanelOpen = [] { return gMcSaveData[0].state.location.view == 21; };
        ASSERT_TRUE(goBy(
            {area::ShelterB1TransferTunnel, area::ShelterB1AccessTunnel, area::ShelterB1UndergroundParking}));
        ASSERT_TRUE(beAlone() && useCaption(PANEL) && holdUntil(0, isPanelOpen) && readOn());
        // The keys lie in one row and are told apart by x alone. The order of this list is the
        // pattern, with ENTER last; the room's state of 5 below shows that the right car has come.
        for (const s32 key : {RED, BLUE, YELLOW, ENTER}) {
            ASSERT_TRUE(choose(key, KEYS_Y));
        }
        ASSERT_TRUE(holdUntil(0, mayWalk));
        EXPECT_EQ(gGameSession->location.roomState, RIGHT_CAR);
    }
    void driveUp() {
        // CAR follows LIFT and so is 12.
        enum Action { LIFT = 11, CAR };
        enum Caption { POST = 4 };
        ASSERT_TRUE(useAction(LIFT) && beFree());
        ASSERT_TRUE(useCaption(POST) && beFree());
        // The card is used only after she has looked at the post and is free again; the parking
        // state has to be 2 before she turns to the car.
        useKeyItem(INVENTORY_COLLECTION_ID_HASKELS_CARD);
        ASSERT_TRUE(beFree());
        EXPECT_EQ(flag(GAME_FLAG_UNDERGROUND_PARKING_STATE), 2);
        ASSERT_TRUE(useAction(CAR));
        // isIn() and not isAt(): the wait ends only when she can walk again, so the chapter
        // doesn't stop in the middle of a scene.
        ASSERT_TRUE(goOnUntil([] { return isIn(area::Shelter1fParkingGarage); }));
        EXPECT_EQ(flag(GAME_FLAG_SCENE_MUSIC_OVERRIDE), 2) << "she drives";
    }
    void compare() {
        StoryFlags changes = {{GAME_FLAG_UNDERGROUND_PARKING_PATTERN_KNOWN, 1},
                              {GAME_FLAG_UNDERGROUND_PARKING_STATE, 2},
                              {GAME_FLAG_SCENE_MUSIC_OVERRIDE, 2},
                              {GAME_FLAG_B1_CORRIDOR_TO_TRANSFER_SCENE, 1},
                              {GAME_FLAG_B2_CORRIDOR_TO_ELEVATOR_SCENE, 1},
                              {GAME_FLAG_B1_ACCESS_TUNNEL_TO_PARKING_SCENE, 1}};
        std::vector<s32> keys = beforeChapter.keys;
        if (ending != 1) {
            // None of these seven flags is in the list above, so insert() adds them all.
            changes.insert({{GAME_FLAG_MEMO_READ, 1},
                            {GAME_FLAG_MEMO_CALL_MADE, 1},
                            {GAME_FLAG_STORY_DIALOGUE_INDEX, 9},
                            {GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 1},
                            {GAME_FLAG_TERMINAL_ROOM_TELEPHONE_USED, 1},
                            {GAME_FLAG_STERILIZATION_NOTES_SEEN, 10},
                            {GAME_FLAG_STERILIZATION_ACTION_4_TEXT, 2}});
            // Vectors are compared in order, so the memo has to stand where storyKeys() is
            // expected to list it, at the front.
            keys.insert(keys.begin(), INVENTORY_COLLECTION_ID_TOBRIN_MEMO);
        }
        EXPECT_EQ(storyChanges(beforeChapter.flags), changes);
        EXPECT_EQ(storyKeys(), keys);
    }
};
