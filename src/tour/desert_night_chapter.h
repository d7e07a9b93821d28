// The night in the desert town, from Darro's story to the car that leaves for the mine.
#pragma once

#include "actors/actor_403100/actor_403100.h"
#include "gameplay/areas/map_marks_fixture.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/story_flags.h"
#include "rooms/saltreach_trailer_coach/trailer_coach.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/story_player.h"

#include <algorithm>
#include <utility>
#include <vector>

/// How the night goes.
enum StoryNight : s32 { NIGHT_AS_USUAL, NIGHT_BURNER_GETS_AWAY, NIGHT_DUNMO_FIRST };

// Plays the night in one of three ways, chosen by `night`, with the same list of steps for each.
// The ways part in the steps that find a path or meet the burner, and come together again before
// the step ends, so that the next one can count on where she stands. The last step works out from
// the same choice which flags must differ.
class DesertNightChapter : public virtual StoryPlayer {
public:
    void play() {
        // The save at the lobby's telephone must stay right before loseCan: takeCan is played once
        // to be lost and once more to be kept.
        playStory<DesertNightChapter>(*this, {{"Darro's story", &DesertNightChapter::hearDarro},
                                              {"the way to Dunmo", &DesertNightChapter::findWayToDunmo},
                                              {"the coach", &DesertNightChapter::visitDunmo},
                                              {"the lobby", &DesertNightChapter::openRegister},
                                              {"the lobby's telephone", &DesertNightChapter::callFromLobby},
                                              {"the loft, and a death", &DesertNightChapter::loseCan},
                                              {"the loft again", &DesertNightChapter::takeCan},
                                              {"the pump", &DesertNightChapter::fillCan},
                                              {"the fuel", &DesertNightChapter::bringFuel},
                                              {"room 6", &DesertNightChapter::rest},
                                              {"the burner", &DesertNightChapter::meetBurner},
                                              {"the way to the garage", &DesertNightChapter::findWayToGarage},
                                              {"the car", &DesertNightChapter::leaveTown},
                                              {"flags and things", &DesertNightChapter::compare}});
    }

protected:
    // To be set before play() is called. Four steps read it, and changing it between them would
    // make compare expect a night that wasn't played.
    StoryNight night = NIGHT_AS_USUAL;

    /// She shoots from where she stands: nobody comes nearer to it.
    void shootBurner() {
        // A bound for a fight that doesn't end: 200 bursts of 8 and 12 frames are 4000 frames of
        // held buttons, besides the presses.
        constexpr s32 BURSTS = 200;
        constexpr s16 PLENTY = 9999, WEAK = 5;
        for (s32 bursts = 0; bursts != BURSTS && isInBattle() && nearestEnemy(); bursts++) {
            // Filled up again before every burst, so that the fight doesn't depend on how well she
            // stands it.
            gPlayerStatus.hp = PLENTY;
            // The smaller value is kept: 300 becomes 5, but 3 stays 3, so an enemy is never healed
            // by this.
            nearestEnemy()->hp = std::min(nearestEnemy()->hp, WEAK);
            press(PAD_CROSS); // it may hold her
            hold(PAD_SQUARE, 8);
            hold(PAD_R1, 12);
        }
    }

private: // its steps
    void hearDarro() {
        EXPECT_EQ(flag(GAME_FLAG_STORY_CHAPTER), CHAPTER_NIGHT);
        EXPECT_EQ(goal(), OBJECTIVE_NIGHT_DARRO_JOINED);
        // He has his own task while he is with her; visitDunmo checks that the slot is empty again
        // later.
        EXPECT_TRUE(gameGetTaskSlot(GAME_TASK_SLOT_COMPANION)) << "he comes along";
        ASSERT_TRUE(goBy({area::SaltreachBackStreet, area::SaltreachCellar, area::SaltreachUnderpass}));
    }
    // All three ways end in the driveway, where visitDunmo begins. With NIGHT_DUNMO_FIRST she gets
    // there from below and leaves out the gas station, so its goal isn't checked.
    void findWayToDunmo() {
        if (night == NIGHT_DUNMO_FIRST) {
            ASSERT_TRUE(goBy({area::SaltreachWaterHole, area::SaltreachDriveway}));
            return;
        }
        if (night == NIGHT_BURNER_GETS_AWAY) { // she also comes to the gas station from its other side
            ASSERT_TRUE(goBy({area::SaltreachWaterHole, area::SaltreachDriveway, area::SaltreachMainStreet}));
        } else {
            ASSERT_TRUE(goThroughDoor(area::SaltreachGeneralStore));
        }
        // Two of the ways meet here, one from the store and one from the main street; the fight
        // and the goal are the same for both.
        ASSERT_TRUE(goThroughDoor(area::SaltreachGasStation) && beFree());
        EXPECT_EQ(goal(), OBJECTIVE_NIGHT_GAS_STATION_REACHED);
        ASSERT_TRUE(goBy({area::SaltreachMainStreet, area::SaltreachDriveway}))
            << "the fight has opened them";
    }
    void visitDunmo() {
        ASSERT_TRUE(goBy({area::SaltreachFactory, area::SaltreachGarage, area::SaltreachJunkYard,
                          area::SaltreachTrailerCoach}));
        ASSERT_TRUE(useCaption(trailer_coach::COMMAND_TALK));
        // The key comes in the course of the talk, so she waits for it first and for her freedom
        // after that.
        ASSERT_TRUE(goOnUntil([] { return has(INVENTORY_COLLECTION_ID_LOBBY_KEY); }) && beFree());
        EXPECT_EQ(goal(), OBJECTIVE_NIGHT_TRAILER_COACH_STORY_HEARD);
        ASSERT_TRUE(goBy({area::SaltreachJunkYard, area::SaltreachGarage, area::SaltreachFactory,
                          area::SaltreachDriveway, area::SaltreachMainStreet}));
        // Checked only here, after the whole way back from the coach to the main street.
        EXPECT_FALSE(gameGetTaskSlot(GAME_TASK_SLOT_COMPANION));
    }
    void openRegister() {
        enum Action { AT_REGISTER = 1 };
        // The order is what she types: the first entry switches it on, four digits follow, and the
        // last one confirms.
        constexpr std::pair<s32, s32> KEYS[] = {{18, 33},   {-38, 5},   {18, -51},
                                                {-10, -23}, {-10, -51}, {67, 61}}; // on, 1958, Enter
        ASSERT_TRUE(goBy({area::SaltreachParkingLot, area::SaltreachMotelLobby}));
        ASSERT_TRUE(useAction(AT_REGISTER));
        hold(0, 60);
        // The second entry is the digit 1. Pressed at this point it only brings a text, which must
        // be read to its end before the real input starts with the first entry.
        ASSERT_TRUE(choose(KEYS[1].first, KEYS[1].second) && readOn()) << "first she only looks at it";
        for (const auto& [x, y] : KEYS) {
            // A key that can't be reached ends the step here, before a press in the wrong place
            // could spoil the number.
            ASSERT_TRUE(point(x, y));
            press(PAD_CROSS);
        }
        ASSERT_TRUE(goOnUntil([] { return has(INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY); }) && beFree());
        EXPECT_EQ(goal(), OBJECTIVE_NIGHT_MASTER_KEY_TAKEN);
    }
    // Sets out from the lobby and ends in the main street, next to the gas station that fillCan
    // enters.
    void takeCan() {
        ASSERT_TRUE(goBy({area::SaltreachParkingLot, area::SaltreachMotelBalcony, area::SaltreachMotelLoft}));
        ASSERT_TRUE(take(INVENTORY_COLLECTION_ID_JERRY_CAN));
        // The can is what brings them, so this comes after the take and before she leaves the
        // loft.
        ASSERT_TRUE(seeWhatComes()) << "three of them, through the glass";
        EXPECT_EQ(goal(), OBJECTIVE_NIGHT_FUEL_CAN_TAKEN);
        ASSERT_TRUE(
            goBy({area::SaltreachMotelBalcony, area::SaltreachParkingLot, area::SaltreachMainStreet}));
    }
    void loseCan() {
        // Stops here when takeCan has failed; otherwise the death would hide that the can was
        // never taken.
        ASSERT_NO_FATAL_FAILURE(takeCan());
        dieAndContinue();
    }
    void fillCan() {
        constexpr PlanAction AT_PUMP = {.middle = {12350, -900}, .width = 300, .depth = 300};
        ASSERT_TRUE(goThroughDoor(area::SaltreachGasStation));
        // With NIGHT_DUNMO_FIRST this is her first visit, and the goal must not fall back to the
        // one for reaching the gas station.
        EXPECT_EQ(goal(), OBJECTIVE_NIGHT_FUEL_CAN_TAKEN) << "even if she comes here for the first time";
        // Walking there may meet a fight, which can move her away from the pump. She therefore
        // goes to it a second time, since the can has to be used at that spot.
        ASSERT_TRUE(walkInto(AT_PUMP) && beAlone() && walkInto(AT_PUMP));
        useKeyItem(INVENTORY_COLLECTION_ID_JERRY_CAN);
        ASSERT_TRUE(beFree());
        EXPECT_TRUE(has(INVENTORY_COLLECTION_ID_GASOLINE));
        EXPECT_EQ(goal(), OBJECTIVE_NIGHT_FUEL_CAN_FILLED);
        // Into the underpass and back, so that the doors are tried in both directions; she ends in
        // the main street.
        ASSERT_TRUE(goBy({area::SaltreachGeneralStore, area::SaltreachUnderpass, area::SaltreachGeneralStore,
                          area::SaltreachGasStation, area::SaltreachMainStreet}))
            << "all ways are open, with or without a fight";
    }
    void bringFuel() {
        constexpr PlanAction AT_CAR = {.middle = {4700, 5250}, .width = 1200, .depth = 500};
        constexpr s32 NORTH = 0;
        ASSERT_TRUE(goBy({area::SaltreachDriveway, area::SaltreachFactory, area::SaltreachGarage}));
        // Being at the car isn't enough, she must also face it before the button is pressed.
        ASSERT_TRUE(walkInto(AT_CAR) && turnTo(NORTH)) << "he lies under it";
        hold(0, 20);
        press(PAD_CROSS);
        // The press itself returns nothing to check, so the flag tells whether it has reached him.
        ASSERT_TRUE(goOnUntil([] { return flag(GAME_FLAG_NIGHT_GARAGE_FUEL_PROGRESS) != 0; }) && beFree());
        EXPECT_EQ(goal(), OBJECTIVE_NIGHT_FUEL_BROUGHT);
        expectCreaturesWhereMarked(STAGE_SALTREACH_NIGHT);
        ASSERT_TRUE(goThroughDoor(area::SaltreachJunkYard));
        // The coach was open in visitDunmo and will be open again in findWayToGarage; only in
        // between is it shut.
        EXPECT_TRUE(isShut(area::SaltreachTrailerCoach)) << "he is out";
        ASSERT_TRUE(goThroughDoor(area::SaltreachGarage));
    }
    void rest() {
        // The two numbers belong to different rooms, the saloon and room 6, and can't be compared.
        enum Caption { TO_DARRO = 8, BED = 6 };
        ASSERT_TRUE(goBy({area::SaltreachFactory, area::SaltreachDriveway, area::SaltreachMainStreet,
                          area::SaltreachParkingLot, area::SaltreachSaloonGR}));
        ASSERT_TRUE(useCaption(TO_DARRO) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_NIGHT_SALOON_TALK_PROGRESS), 1);
        ASSERT_TRUE(
            goBy({area::SaltreachParkingLot, area::SaltreachMotelBalcony, area::SaltreachMotelRoom6}));
        // No beFree here: sleeping takes her to another area, and that arrival is what the next
        // line waits for.
        ASSERT_TRUE(useCaption(BED));
        ASSERT_TRUE(goOnUntil([] { return isAt(area::SaltreachR08); })) << "she dreams";
    }
    void meetBurner() {
        const bool getsAway = night == NIGHT_BURNER_GETS_AWAY;
        // The dream goes on until the fight begins, and the burner's work is touched only after
        // that.
        ASSERT_TRUE(goOnUntil(isInBattle));
        if (getsAway) {
            // Ends the time limit at once instead of waiting for it. shootBurner still runs
            // afterwards, and leaves its loop when the battle is over.
            workOf<actor_403100::Work>(sceneFindPlacedActor(0)).framesLeft = 0; // three minutes have gone by
        }
        shootBurner();
        ASSERT_TRUE(beFree());
        // The flag must be 1 when the burner has fallen and 0 when it got away; the goal below is
        // the same in both cases.
        EXPECT_EQ(flag(GAME_FLAG_BURNER_DEFEATED), !getsAway);
        EXPECT_EQ(goal(), OBJECTIVE_NIGHT_BURNER_MET);
    }
    void findWayToGarage() {
        ASSERT_TRUE(goBy({area::SaltreachParkingLot, area::SaltreachMainStreet}));
        EXPECT_EQ(goal(), OBJECTIVE_NIGHT_MAIN_STREET_SEEN);
        EXPECT_TRUE(isShut(area::SaltreachDriveway)) << "it burns";
        // The burning driveway leaves two ways round it, one underground and one through the
        // saloon and the court. Both end next to the factory, where the common part begins.
        if (night == NIGHT_DUNMO_FIRST) {
            ASSERT_TRUE(goBy({area::SaltreachGasStation, area::SaltreachGeneralStore,
                              area::SaltreachUnderpass, area::SaltreachWaterHole, area::SaltreachDriveway}));
        } else {
            ASSERT_TRUE(goBy({area::SaltreachParkingLot, area::SaltreachSaloonGR, area::SaltreachGRKitchen,
                              area::SaltreachWaterTower, area::SaltreachBreezeway}));
        }
        ASSERT_TRUE(goBy({area::SaltreachFactory, area::SaltreachGarage}));
        EXPECT_EQ(flag(GAME_FLAG_NIGHT_GARAGE_DARRO_SCENE_SEEN), 1);
        ASSERT_TRUE(goBy({area::SaltreachJunkYard, area::SaltreachTrailerCoach, area::SaltreachJunkYard,
                          area::SaltreachGarage}))
            << "Dunmo is at home again";
    }
    void leaveTown() {
        enum Action { AT_DARRO = 2 };
        ASSERT_TRUE(useAction(AT_DARRO));
        // The stage is waited for and the area only checked afterwards, so a car that arrives in
        // the wrong place is reported as such.
        ASSERT_TRUE(goOnUntil([] { return gGameSession->location.stage == STAGE_SHELTER; }));
        EXPECT_EQ(gGameSession->location.area, area::MineMesa);
    }
    void compare() {
        // She has been underground when findWayToDunmo led her through the water hole, which it
        // does in both unusual nights.
        const bool hasBeenUnderground = night == NIGHT_DUNMO_FIRST || night == NIGHT_BURNER_GETS_AWAY,
                   hasFallen = night != NIGHT_BURNER_GETS_AWAY;
        // The three flags are the exceptions to the common list. In their order here, the usual
        // night expects 0, 1, 1, the one with Dunmo first 1, 1, 1, and the one in which the burner
        // gets away 1, 0, 0.
        expectStoryFlags(
            storyAfter(STORY_ON_MESA, {{GAME_FLAG_NIGHT_WATER_HOLE_STALKER_SEEN, hasBeenUnderground},
                                       {GAME_FLAG_BURNER_DEFEATED, hasFallen},
                                       {GAME_FLAG_TRAILER_COACH_NIGHT_EVENT_ENTRY, hasFallen}}));
        // The lobby key, the can and the gasoline were hers during the night and must be gone by
        // now; of its finds only the master key is left, at the front.
        EXPECT_EQ(storyKeys(),
                  (std::vector<s32>{
                      INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY, INVENTORY_COLLECTION_ID_MONKEY_WRENCH,
                      INVENTORY_COLLECTION_ID_FACTORY_KEY, INVENTORY_COLLECTION_ID_BOTTLECAP_MAGNET,
                      INVENTORY_COLLECTION_ID_SALOON_KEY, INVENTORY_COLLECTION_ID_SALTREACH_MAP,
                      INVENTORY_COLLECTION_ID_MANUAL, INVENTORY_COLLECTION_ID_QUOR_PHOTO,
                      INVENTORY_COLLECTION_ID_BRIN_SEARCH_WARRANT, INVENTORY_COLLECTION_ID_ARMORY_CARDKEY,
                      INVENTORY_COLLECTION_ID_VESSOP_JOURNAL, INVENTORY_COLLECTION_ID_BRIN_BADGE}));
    }
    void callFromLobby() { ASSERT_TRUE(save()); }
};
