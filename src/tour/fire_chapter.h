// The shelter's garbage: she beats a glutton, runs from its brother's fire, and finds Darro. The sewers lead
// both to a lift; who lets their water out first comes by Saltreach, and finds Tobrin there.
#pragma once

#include "gameplay/areas/area.h"
#include "shared/creatures/glutton/glutton_fighter_fixture.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/story_player.h"

// Plays the chapter as a chain of steps, each of which begins in the room where the one before has
// ended, so their order can't be changed. The member way decides the route: with Darro the steps
// for the water and for Tobrin return at once, otherwise they make a round trip through Saltreach
// that ends in the lower sewer, where goDown has left her. Both routes therefore meet again in
// takeLift. The state kept at the start is what compare measures the changes against.
class FireChapter : public GluttonFighter {
public:
    void play() {
        // Must be taken before the first step, since compare expects only what this chapter has
        // changed.
        beforeChapter = StoryState::now();
        playStory<FireChapter>(*this, {{"the glutton", &FireChapter::beatGlutton},
                                       {"the other one", &FireChapter::meetItsBrother},
                                       {"the fire", &FireChapter::leaveFire},
                                       {"the sewers", &FireChapter::goDown},
                                       {"the water", &FireChapter::letWaterOut},
                                       {"Tobrin", &FireChapter::findTobrin},
                                       {"the lift", &FireChapter::takeLift},
                                       {"flags and things", &FireChapter::compare}});
    }

private: // its steps
    void beatGlutton() {
        constexpr s32 ENOUGH = 99;
        hitsTell = true;
        goTo(14300, -6000);
        ASSERT_TRUE(goOnUntil(isInBattle));
        ASSERT_TRUE(beatsGlutton(ENOUGH));
        // Any value but 0 will do here; compare wants it to be 2 at the end of the chapter.
        ASSERT_TRUE(goOnUntil([] { return mayWalk() && flag(GAME_FLAG_DUMPING_HOLE_EXIT_OPEN) != 0; }));
    }
    void meetItsBrother() {
        // tryDoor only presses at the door. The wait after it asks for the new room and the battle
        // together, so bringItDown can't begin before there is somebody to fight.
        ASSERT_TRUE(tryDoor(area::ShelterB3GarbageIncinerator));
        ASSERT_TRUE(goOnUntil([] { return isAt(area::ShelterB3GarbageIncinerator) && isInBattle(); }));
        ASSERT_TRUE(bringItDown());
    }
    void leaveFire() {
        goTo(17200, -22300); // the switch takes no press
        // The clock has to run before she leaves, because the check behind the door wants to find
        // it still above 0.
        ASSERT_TRUE(goOnUntil([] { return gGameSession->sceneClock > 0 && mayWalk(); })) << "it burns";
        ASSERT_TRUE(goThroughDoor(area::ShelterB3IncineratorControlRoom));
        EXPECT_GT(gGameSession->sceneClock, 0);
        EXPECT_TRUE(gameGetTaskSlot(GAME_TASK_SLOT_COMPANION)) << "Darro is there";
        EXPECT_EQ(goal(), OBJECTIVE_B3_INCINERATOR_ESCAPED);
    }
    void goDown() {
        // The same door opens in takeLift, after she has come to it from the other side.
        EXPECT_TRUE(isShut(area::ShelterB3ElevatorHall));
        ASSERT_TRUE(save());
        ASSERT_TRUE(goThroughDoor(area::ShelterB4LowerSewer)) << "down the stairs";
    }
    void letWaterOut() {
        enum Caption { CONTROLS = 3, HATCH = 1 };
        enum Action { VALVE = 10 };
        // This route stays in the lower sewer, from where takeLift goes on.
        if (way == WAY_WITH_DARRO) {
            return;
        }
        ASSERT_TRUE(goThroughDoor(area::ShelterB4Reservoir));
        ASSERT_TRUE(useCaption(CONTROLS));
        ASSERT_TRUE(goOnUntil([] { return flag(GAME_FLAG_B4_RESERVOIR_EVENT_DONE) != 0; }));
        // Back the way she came and one room further, as the hatch is in the upper sewer.
        ASSERT_TRUE(goBy({area::ShelterB4LowerSewer, area::ShelterB4UpperSewer}));
        ASSERT_TRUE(useCaption(HATCH));
        ASSERT_TRUE(goOnUntil([] { return flag(GAME_FLAG_WATER_HOLE_SHELTER_ROUTE_OPEN) != 0; }));
        ASSERT_TRUE(goThroughDoor(area::ShelterB4WaterSupply));
        // Without captures the lambda is a constant, and it serves both waits below.
        constexpr auto isOut = [] { return isIn(area::SaltreachDriveway); };
        ASSERT_TRUE(useAction(VALVE));
        // A failed wait isn't an error yet: the valve gets exactly one more try, and only the wait
        // after it decides. If the first try has worked, that last wait finds its condition met
        // already.
        if (!goOnUntil(isOut)) { // whoever lies in the hall's water has spoilt it
            ASSERT_TRUE(useAction(VALVE));
        }
        ASSERT_TRUE(goOnUntil(isOut)) << "Darro parts with her on the way";
    }
    void findTobrin() {
        enum Caption { HATCH = 2 };
        if (way == WAY_WITH_DARRO) {
            return;
        }
        // goBy takes one door after the other, so each area in the list has to border on the one
        // before it.
        ASSERT_TRUE(goBy({area::SaltreachFactory, area::SaltreachBreezeway, area::SaltreachWaterTower,
                          area::SaltreachWaterTank}));
        ASSERT_TRUE(seeWhatComes()) << "two chasers";
        EXPECT_EQ(flag(GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND), 1);
        // The way back mirrors the way there, then goes on past the driveway to the water hole,
        // whose hatch leads down to the shelter.
        ASSERT_TRUE(goBy({area::SaltreachWaterTower, area::SaltreachBreezeway, area::SaltreachFactory,
                          area::SaltreachDriveway, area::SaltreachWaterHole}));
        ASSERT_TRUE(useCaption(HATCH));
        ASSERT_TRUE(goOnUntil([] { return isIn(area::ShelterB4WaterSupply); }));
        // Ends in the lower sewer, as the route with Darro does, so that takeLift needs no second
        // beginning.
        ASSERT_TRUE(goBy({area::ShelterB4UpperSewer, area::ShelterB4LowerSewer}));
    }
    void takeLift() {
        constexpr s32 SECOND_BASEMENT = 12;
        ASSERT_TRUE(goThroughDoor(area::ShelterB3ElevatorHall));
        ASSERT_TRUE(goBy({area::ShelterB3IncineratorControlRoom, area::ShelterB3ElevatorHall}))
            << "it opens from here";
        // goThroughDoor would wait for her to be free in the lift itself. Here she is awaited in
        // the hall above, and on one route a question comes between.
        ASSERT_TRUE(tryDoor(area::ShelterB2Elevator));
        if (way == WAY_WITH_TOBRIN) { // without Darro it asks for the floor
            ASSERT_TRUE(answer(SECOND_BASEMENT));
        }
        // beFree runs only after she has arrived, and ends whatever still keeps her from walking
        // there.
        ASSERT_TRUE(goOnUntil([] { return isAt(area::ShelterB2ElevatorHall); }) && beFree());
    }
    void compare() {
        // These hold for both routes. The branches below add flags that aren't in this list, which
        // matters because insert leaves an existing entry as it is.
        StoryFlags changes = {{GAME_FLAG_B3_INCINERATOR_CONTROL_DOOR_UNLOCKED, 1},
                              {GAME_FLAG_SHELTER_ELEVATOR_ENABLED, 1},
                              {GAME_FLAG_DUMPING_HOLE_EXIT_OPEN, 2},
                              {GAME_FLAG_INCINERATOR_CONTROL_FIRST_USE, 1},
                              {GAME_FLAG_MAP_MARK_SHELTER_1BB, 0}};
        if (way == WAY_WITH_DARRO) {
            changes.insert({{GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_ELEVATOR_DARRO_PARTED},
                            {GAME_FLAG_SHELTER_DARRO_PARTED, 1},
                            {GAME_FLAG_STORY_DIALOGUE_INDEX, 1}});
        } else {
            changes.insert({{GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_WATER_HOLE_DARRO_PARTED},
                            {GAME_FLAG_SHELTER_DARRO_PARTED, 2},
                            {GAME_FLAG_STORY_DIALOGUE_INDEX, 14},
                            {GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0},
                            {GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND, 1},
                            {GAME_FLAG_NIGHT_WATER_TANK_ICE_BAGS, 2},
                            {GAME_FLAG_B4_RESERVOIR_EVENT_DONE, 1},
                            {GAME_FLAG_INCINERATOR_CONTROL_ROOM_STATE, 1},
                            {GAME_FLAG_WATER_HOLE_SHELTER_ROUTE_OPEN, 1},
                            {GAME_FLAG_WATER_SUPPLY_VALVE_USED, 1},
                            {GAME_FLAG_MAP_MARK_RESERVOIR_1BE, 2},
                            {GAME_FLAG_MAP_MARK_RESERVOIR_1BF, 2}});
            // This depends on an earlier chapter's outcome, not on the route, so it is read from
            // the flags at run time.
            if (flag(GAME_FLAG_BURNER_DEFEATED)) { // Brask has met her in the town
                changes[GAME_FLAG_COMPANION_2_SCHEDULE] = 0;
            }
        }
        EXPECT_EQ(storyChanges(beforeChapter.flags), changes);
        // The chapter may use keys, but in the end she must have the same ones as before it.
        EXPECT_EQ(storyKeys(), beforeChapter.keys);
    }
};
