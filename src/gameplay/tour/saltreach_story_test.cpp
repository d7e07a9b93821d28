// The day in the desert town, from the gas station to the house that brings the night: once with all scenes
// watched, once with all skipped. Both times she comes to the same flags and things. What comes before is
// played by flight_story_test.cpp. Others stray from that way, and get back to it.
#include "gameplay/tour/guide_fixture.h"
#include "gameplay/tour/key_item_player_fixture.h"
#include "gameplay/tour/player_fixture.h"
#include "gameplay/tour/reader_fixture.h"
#include "gameplay/tour/story_fixture.h"
#include "main/memory/place_in.h"
#include "main/memory/places.h"
#include "rooms/kit/panel_pad_fixture.h"
#include "rooms/saltreach_breezeway/breezeway.h"
#include "rooms/saltreach_driveway/driveway.h"
#include "rooms/saltreach_factory/factory.h"
#include "rooms/saltreach_trailer_coach/trailer_coach.h"
#include "rooms/saltreach_water_tank/water_tank.h"
#include "rooms/saltreach_water_tower/water_tower.h"

namespace {

using namespace area;

// Plays the day in the desert town by pad input, door by door, and checks at each stop what is
// open, shut or told. The steps are methods of DesertDay, and each later one relies on the room,
// keys and flags that those before it left behind. SaltreachStory runs them all in order through
// playStory() and compares the end; SaltreachStrays borrows a few of them after detours from
// starting points of its own. Doors are often tried before they can open, so that a way open too
// early fails as surely as one that stays shut.
class DesertDay : public PanelPad<KeyItemUser<Guide<Reader<PlayerTest>>>> {
protected:
    static s32 flag(s32 number) { return gameFlagGetNibble(number); }
    // Static, so that the lambda in runIntoCourt(), which captures nothing, can call it.
    static bool isRunMade() { return flag(GAME_FLAG_WATER_TOWER_PROGRESS) == water_tower::RUN_MADE; }

public: // its steps
    void arrive() {
        storyGoOnFrom(STORY_IN_DESERT);
        // Setting the story's flags gives her no belongings, so what she has collected earlier is
        // put in by hand. All four keys turn up again in compare().
        for (const s32 key :
             {INVENTORY_COLLECTION_ID_SALTREACH_MAP, INVENTORY_COLLECTION_ID_MANUAL,
              INVENTORY_COLLECTION_ID_QUOR_PHOTO, INVENTORY_COLLECTION_ID_BRIN_SEARCH_WARRANT}) {
            inventorySetCollectedBit(key);
        }
        ASSERT_TRUE(beFree());
        EXPECT_TRUE(isShut(SaltreachGeneralStore));
    }
    void walkIntoTown() {
        ASSERT_TRUE(goThroughDoor(SaltreachMainStreet));
        ASSERT_TRUE(goThroughDoor(SaltreachDriveway));
        EXPECT_EQ(flag(GAME_FLAG_MAIN_STREET_SCENE_SEEN), 1);
        // Shut until climbDown() uses the rope here.
        EXPECT_TRUE(isShut(SaltreachWaterHole));
    }
    void powerFactory() {
        ASSERT_TRUE(goThroughDoor(SaltreachFactory));
        EXPECT_TRUE(isShut(SaltreachGarage));
        // The second round must leave power and lamp as they were, so that using either again
        // can't undo the first.
        for (s32 times = 0; times != 2; times++) { // the second time she only reads
            ASSERT_TRUE(useCaption(factory::COMMAND_POWER) && beFree());
            EXPECT_EQ(flag(GAME_FLAG_FACTORY_POWER_ON), 1);
            ASSERT_TRUE(useCaption(factory::COMMAND_LEVER) && beFree());
            EXPECT_EQ(flag(GAME_FLAG_FACTORY_LAMP_PROGRESS), factory::LAMP_IS_GREEN);
        }
    }
    void meetDunmo() {
        // Refused before the power was on, this door opens now that the lamp is green.
        ASSERT_TRUE(goThroughDoor(SaltreachGarage));
        EXPECT_EQ(flag(GAME_FLAG_GARAGE_DUNMO_MET), 1);
        EXPECT_TRUE(isShut(SaltreachJunkYard));
        // She looks at the motel before she has the key.
        ASSERT_TRUE(goBy({SaltreachFactory, SaltreachDriveway, SaltreachMainStreet, SaltreachParkingLot,
                          SaltreachMotelBalcony}));
        EXPECT_TRUE(isShut(SaltreachMotelRoom6));
        ASSERT_TRUE(goBy({SaltreachParkingLot, SaltreachMainStreet, SaltreachDriveway, SaltreachFactory,
                          SaltreachGarage}));
        ASSERT_TRUE(take(INVENTORY_COLLECTION_ID_MOTEL_ROOM_6_KEY));
    }
    void findRoom6() {
        ASSERT_TRUE(goBy({SaltreachFactory, SaltreachDriveway, SaltreachMainStreet, SaltreachParkingLot}));
        EXPECT_TRUE(isShut(SaltreachSaloonGR));
        ASSERT_TRUE(goBy({SaltreachMotelBalcony, SaltreachMotelRoom6}));
        ASSERT_TRUE(useAction(0)) << "somebody is here";
        EXPECT_EQ(flag(GAME_FLAG_MOTEL_ROOM_6_UNLOCKED), 1);
        // The first try is refused and the second succeeds, so this check also does work: without
        // it the next line would meet the door that sticks. GetsBackIntoTheTowersCourt sets a flag
        // to be past that.
        EXPECT_TRUE(isShut(SaltreachWaterTower)) << "it sticks";
        ASSERT_TRUE(goThroughDoor(SaltreachWaterTower));
    }
    void runIntoCourt() {
        constexpr s32 TRIES = 4;
        EXPECT_TRUE(isShut(SaltreachGRKitchen));
        // Not isShut(), which is used for a door she can stand before; this one she can't get to
        // at all while the block is in the way.
        EXPECT_FALSE(tryDoor(SaltreachWaterTank)) << "behind the block";
        EXPECT_EQ(flag(GAME_FLAG_WATER_TOWER_PROGRESS), water_tower::CHASERS_MET);
        // A run may fail, and then the mechanism has to be used again, so up to four are allowed.
        // What goOnUntil() returns is ignored on purpose: the loop asks isRunMade() itself, and
        // the assertion after it decides.
        for (s32 tries = 0; tries != TRIES && !isRunMade(); tries++) {
            ASSERT_TRUE(useCaption(water_tower::COMMAND_MECHANISM) && beFree());
            EXPECT_EQ(flag(GAME_FLAG_WATER_TOWER_MECHANISM_STATE), water_tower::BLOCK_IS_OUT);
            // The middle of the court. Only if she gets there is it worth waiting for the run to
            // be counted; otherwise the next round starts with the mechanism again.
            if (walkInto({.middle = {0, 0}, .width = 2000, .depth = 2000})) {
                goOnUntil([] { return isRunMade() && mayWalk(); });
            }
        }
        ASSERT_TRUE(isRunMade());
    }
    void seeTown() {
        // CLIMBS_DOWN counts on from its neighbour and is action 4.
        enum Action { CLIMBS_UP = 3, CLIMBS_DOWN };
        ASSERT_TRUE(goThroughDoor(SaltreachWaterTank));
        ASSERT_TRUE(useAction(CLIMBS_UP) && beFree());
        // Turns the block from one that goes back after a while into one that stays out. Until
        // then the way back to the breezeway is cut off, as GetsBackIntoTheTowersCourt checks.
        ASSERT_TRUE(useCaption(water_tank::COMMAND_MECHANISM) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_WATER_TOWER_MECHANISM_STATE), water_tower::BLOCK_STAYS_OUT);
        ASSERT_TRUE(useAction(CLIMBS_DOWN) && beFree());
        ASSERT_TRUE(take(INVENTORY_COLLECTION_ID_SALOON_KEY));
    }
    void findMagnet() {
        ASSERT_TRUE(goBy({SaltreachWaterTower, SaltreachGRKitchen, SaltreachSaloonGR}));
        ASSERT_TRUE(take(INVENTORY_COLLECTION_ID_BOTTLECAP_MAGNET));
        // From the parking lot this door was shut in findRoom6(). Having left through it once, she
        // can also come in by it, and ends in the saloon, where fishForKey() starts.
        ASSERT_TRUE(goBy({SaltreachParkingLot, SaltreachSaloonGR})) << "it opens from within";
    }
    void fishForKey() {
        constexpr s32 GRATING = breezeway::CAPTION_KEY;
        ASSERT_TRUE(goBy({SaltreachGRKitchen, SaltreachWaterTower, SaltreachBreezeway}));
        EXPECT_TRUE(isShut(SaltreachFactory));
        ASSERT_TRUE(useCaption(GRATING) && beFree()) << "something glitters";
        // The same caption a second time: the first only tells her that something is there, this
        // one brings up the view in which the magnet can be used.
        ASSERT_TRUE(useCaption(GRATING));
        hold(0, 60);
        ASSERT_TRUE(useKey(0, 40, INVENTORY_COLLECTION_ID_BOTTLECAP_MAGNET));
        const auto hasKey = [] { return inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_FACTORY_KEY) != 0; };
        // Moves the pointer from (0, 34) to (108, -56) over and over, since one pull may not do.
        // It ends once something is told, or after five; if nothing was caught, the wait for the
        // key fails.
        for (s32 tries = 0; tries != 5 && !capIsBusy(); tries++) {
            point(0, 34);
            point(108, -56);
            hold(0, 30);
        }
        ASSERT_TRUE(goOnUntil(hasKey));
        ASSERT_TRUE(beFree() && goThroughDoor(SaltreachFactory));
    }
    void followBrask() {
        ASSERT_TRUE(useCaption(factory::COMMAND_OPEN_BARRIER) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_FACTORY_BARRIER_CLEARED), 1);
        ASSERT_TRUE(goBy({SaltreachGarage, SaltreachJunkYard}));
        // The rope can't be had before Dunmo has spoken of it. listenToDunmo() takes the same one
        // afterwards.
        EXPECT_FALSE(take(INVENTORY_COLLECTION_ID_WIRE_ROPE)) << "Dunmo's";
        // Like the door that sticks in room 6: the first try is refused and the next lets her in,
        // so this check has to come before goThroughDoor().
        EXPECT_TRUE(isShut(SaltreachTrailerCoach)) << "the dog goes in before her";
        ASSERT_TRUE(goThroughDoor(SaltreachTrailerCoach));
    }
    void listenToDunmo() {
        // Must start in the coach and ends in the junk yard with the rope. ComesBackToDunmo uses
        // it, too.
        ASSERT_TRUE(useCaption(trailer_coach::COMMAND_TALK) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_DRIVEWAY_PROGRESS), driveway::KNOWS_OF_ROPE);
        ASSERT_TRUE(goThroughDoor(SaltreachJunkYard));
        ASSERT_TRUE(take(INVENTORY_COLLECTION_ID_WIRE_ROPE));
    }
    void climbDown() {
        ASSERT_TRUE(goBy({SaltreachGarage, SaltreachFactory, SaltreachDriveway}));
        EXPECT_TRUE(isShut(SaltreachWaterHole));
        // Nothing is asserted on the item itself; that the door shut a moment ago now lets her
        // through is the proof.
        useKeyItem(INVENTORY_COLLECTION_ID_WIRE_ROPE);
        ASSERT_TRUE(beFree() && goThroughDoor(SaltreachWaterHole));
    }
    void lookAtMachine() {
        ASSERT_TRUE(goBy({SaltreachUnderpass, SaltreachCellar, SaltreachBackStreet, SaltreachWarehouse}));
        EXPECT_TRUE(isShut(SaltreachDilapidatedHouse));
        ASSERT_TRUE(useCaption(CAPTION_OF_MACHINE) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_WAREHOUSE_MACHINE_SEEN), 1);
    }
    /// Through the store, which opens from within: a shorter way.
    void fetchWrench() {
        // The store was shut when arrive() tried it from the gas station. Coming up from the
        // underpass she opens it, and repairMachine() then takes the same way in the other
        // direction.
        ASSERT_TRUE(goBy({SaltreachBackStreet, SaltreachCellar, SaltreachUnderpass, SaltreachGeneralStore,
                          SaltreachGasStation, SaltreachMainStreet, SaltreachDriveway, SaltreachFactory,
                          SaltreachGarage}));
        // As with the rope: it stays Dunmo's until she has talked to him once more, so the talk
        // has to come between the two tries.
        EXPECT_FALSE(take(INVENTORY_COLLECTION_ID_MONKEY_WRENCH));
        ASSERT_TRUE(goBy({SaltreachJunkYard, SaltreachTrailerCoach}));
        ASSERT_TRUE(useCaption(trailer_coach::COMMAND_TALK) && beFree());
        ASSERT_TRUE(goBy({SaltreachJunkYard, SaltreachGarage}));
        ASSERT_TRUE(take(INVENTORY_COLLECTION_ID_MONKEY_WRENCH));
    }
    void repairMachine() {
        ASSERT_TRUE(goBy({SaltreachFactory, SaltreachDriveway, SaltreachMainStreet, SaltreachGasStation,
                          SaltreachGeneralStore, SaltreachUnderpass, SaltreachCellar, SaltreachBackStreet,
                          SaltreachWarehouse}));
        ASSERT_TRUE(useCaption(CAPTION_OF_MACHINE) && beFree());
        useKeyItem(INVENTORY_COLLECTION_ID_MONKEY_WRENCH);
        ASSERT_TRUE(beFree() && goThroughDoor(SaltreachDilapidatedHouse));
    }
    void seeNight() {
        enum Action { COMES_TO_THE_GAP = 1 };
        // The outcome isn't asked for, because the scene may carry her off before the action
        // counts as done. What matters is that the night has come and she can walk.
        useAction(COMES_TO_THE_GAP); // and beats what wakes there
        ASSERT_TRUE(
            goOnUntil([] { return gGameSession->location.stage == STAGE_SALTREACH_NIGHT && mayWalk(); }));
    }

private:
    static constexpr s32 CAPTION_OF_MACHINE = 1;
};

class SaltreachStory : public DesertDay, public testing::WithParamInterface<bool> {
protected:
    SaltreachStory() {
        skips = GetParam();
        // The program has to run before a game can begin in it, and both have to be ready before
        // the first step, since arrive() only sets the state and goes on from there.
        startProgramWithBothDiscs();
        beginGame("2,1,1,1,1,1");
    }

public:
    void compare() {
        EXPECT_EQ(storyFlags(), STORY_IN_NIGHT);
        // The rope is missing because climbDown() used it up, while wrench, magnet and the keys to
        // doors stay with her. The order counts in this comparison, too.
        EXPECT_EQ(storyKeys(),
                  (std::vector<s32>{
                      INVENTORY_COLLECTION_ID_MONKEY_WRENCH, INVENTORY_COLLECTION_ID_FACTORY_KEY,
                      INVENTORY_COLLECTION_ID_BOTTLECAP_MAGNET, INVENTORY_COLLECTION_ID_SALOON_KEY,
                      INVENTORY_COLLECTION_ID_MOTEL_ROOM_6_KEY, INVENTORY_COLLECTION_ID_SALTREACH_MAP,
                      INVENTORY_COLLECTION_ID_MANUAL, INVENTORY_COLLECTION_ID_QUOR_PHOTO,
                      INVENTORY_COLLECTION_ID_BRIN_SEARCH_WARRANT, INVENTORY_COLLECTION_ID_BRIN_BADGE}));
        EXPECT_EQ(
            storyThings(),
            (std::vector<s32>{INVENTORY_ITEM_RECOVERY_1, INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_RECOVERY_3,
                              INVENTORY_ITEM_MP_BOOST_2, INVENTORY_ITEM_GPS, INVENTORY_ITEM_LEATHER_JACKET,
                              INVENTORY_ITEM_M93R, INVENTORY_ITEM_TONFA_BATON, INVENTORY_ITEM_9MM_PB,
                              INVENTORY_ITEM_9MM_HYDRA, INVENTORY_ITEM_BUCKSHOT}));
    }
};

} // namespace

TEST_P(SaltreachStory, LeadsFromTheGasStationToTheNight) {
    // One list for both parameters: the steps never ask whether scenes are skipped, as goOnUntil()
    // sees to that.
    playStory<SaltreachStory>(*this, {{"the gas station", &SaltreachStory::arrive},
                                      {"the town", &SaltreachStory::walkIntoTown},
                                      {"the factory", &SaltreachStory::powerFactory},
                                      {"the garage", &SaltreachStory::meetDunmo},
                                      {"the motel", &SaltreachStory::findRoom6},
                                      {"the water tower", &SaltreachStory::runIntoCourt},
                                      {"the tank", &SaltreachStory::seeTown},
                                      {"the saloon", &SaltreachStory::findMagnet},
                                      {"the breezeway", &SaltreachStory::fishForKey},
                                      {"the junk yard", &SaltreachStory::followBrask},
                                      {"the coach", &SaltreachStory::listenToDunmo},
                                      {"the rope", &SaltreachStory::climbDown},
                                      {"the warehouse", &SaltreachStory::lookAtMachine},
                                      {"the wrench", &SaltreachStory::fetchWrench},
                                      {"the machine", &SaltreachStory::repairMachine},
                                      {"the house", &SaltreachStory::seeNight},
                                      {"flags and things", &SaltreachStory::compare}});
}
INSTANTIATE_TEST_SUITE_P(All, SaltreachStory, testing::Bool(), [](const testing::TestParamInfo<bool>& skips) {
    return skips.param ? "Skipped" : "Watched";
});

namespace {

class SaltreachStrays : public DesertDay {
protected:
    SaltreachStrays() {
        // No parameter here: these tests are about ways, not scenes. The program is started, but
        // each test begins its own game at the place it needs.
        skips = true;
        startProgramWithBothDiscs();
    }
};

} // namespace

TEST_F(SaltreachStrays, GetsBackIntoTheTowersCourt) {
    newGame("2,30,1,1,2,1");
    // Stands for the first try at the door that sticks, so she gets through at once.
    gameFlagSetNibble(GAME_FLAG_MOTEL_ROOM_6_TOWER_EXIT_TRIED, 1);
    ASSERT_TRUE(goBy({SaltreachWaterTower, SaltreachBreezeway, SaltreachWaterTower}));
    ASSERT_TRUE(goBy({SaltreachMotelRoom6, SaltreachWaterTower})) << "before the run";
    ASSERT_TRUE(useCaption(water_tower::COMMAND_MECHANISM) && beFree());
    EXPECT_EQ(flag(GAME_FLAG_WATER_TOWER_MECHANISM_STATE), water_tower::BLOCK_IS_OUT);
    ASSERT_TRUE(goBy({SaltreachBreezeway, SaltreachWaterTower})) << "in it";
    ASSERT_TRUE(useCaption(water_tower::COMMAND_MECHANISM) && beFree());
    // She lets the time run out without going for the court, which makes this a failed run.
    // Waiting for mayWalk() as well keeps the next door from being tried during a scene.
    ASSERT_TRUE(goOnUntil([] {
        return flag(GAME_FLAG_WATER_TOWER_MECHANISM_STATE) == water_tower::BLOCK_IS_BACK && mayWalk();
    }));
    ASSERT_TRUE(goBy({SaltreachMotelRoom6, SaltreachWaterTower})) << "after one that failed";
    // After all those detours the progress must still be the one that runIntoCourt() checks at its
    // start.
    ASSERT_NO_FATAL_FAILURE(runIntoCourt());

    ASSERT_TRUE(goBy({SaltreachWaterTank, SaltreachWaterTower}));
    // Open before the run, this way is cut off after it, and only seeTown() brings it back. So she
    // must be able to reach the tank from here.
    EXPECT_FALSE(tryDoor(SaltreachBreezeway)) << "she hasn't touched the tank's mechanism";
    ASSERT_NO_FATAL_FAILURE(seeTown());
    EXPECT_TRUE(goBy({SaltreachWaterTower, SaltreachBreezeway}));
}

TEST_F(SaltreachStrays, ComesBackToDunmo) {
    newGame("2,26,5,1,1,1");
    gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_JUNK_YARD);
    // More than a check: this is the refused first try, after which the coach lets her in.
    ASSERT_TRUE(isShut(SaltreachTrailerCoach));
    ASSERT_TRUE(goBy({SaltreachTrailerCoach, SaltreachJunkYard})) << "before he has told anything";
    EXPECT_FALSE(take(INVENTORY_COLLECTION_ID_WIRE_ROPE));
    ASSERT_TRUE(goThroughDoor(SaltreachTrailerCoach));
    ASSERT_NO_FATAL_FAILURE(listenToDunmo());
}

TEST_F(SaltreachStrays, GetsPastTheLiftInEachPosition) {
    constexpr GameLocationKey FROM_BREEZEWAY = placeIn(STAGE_SALTREACH, SaltreachFactory, {.view = 10});
    newGame("2,23,10,1,1,1");
    for (const s32 position : {0, 1, 2, 3}) {
        SCOPED_TRACE(position);
        gameFlagSetNibble(GAME_FLAG_FACTORY_LIFT_POSITION, position);
        // The round before has cleared the barrier, so it is put back each time. Both flags are
        // set before enter(), for the room to start with them.
        gameFlagSetNibble(GAME_FLAG_FACTORY_BARRIER_CLEARED, 0);
        enter(FROM_BREEZEWAY);
        EXPECT_TRUE(useCaption(factory::COMMAND_OPEN_BARRIER) && beFree());
        // Shut is what is wanted here: to be refused by the garage's door she must have got past
        // the lift and reached it.
        EXPECT_TRUE(isShut(SaltreachGarage)) << "she stands before it";
    }
}
