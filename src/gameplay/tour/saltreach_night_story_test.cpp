// The night in the desert town, from the golem in the house to the car that leaves for the mine: with all
// scenes watched, with all skipped, with a burner that gets away, and for her who visits Dunmo before the gas
// station. Much later she comes back, and brings Tobrin his ice.
#include "actors/actor_403100/actor_403100.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/tour/guide_fixture.h"
#include "gameplay/tour/key_item_player_fixture.h"
#include "gameplay/tour/player_fixture.h"
#include "gameplay/tour/reader_fixture.h"
#include "gameplay/tour/story_fixture.h"
#include "main/memory/places.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/panel_pad_fixture.h"
#include "rooms/saltreach_trailer_coach/trailer_coach.h"

namespace {

using namespace area;

// Plays the night in the desert town four times over with the same list of steps, and then, in two
// shorter tests, the errand with the ice. The way chosen by the parameter decides whether scenes
// are skipped, by which streets she goes, and whether the burner falls; most steps don't look at
// it. Each branch ends in the room from which the next step starts, so a changed route must still
// arrive there. TownByNight holds the queries and the waiting that the story and the ice tests
// share.
enum NightWay : s32 { WATCHED, SKIPPED, BURNER_GETS_AWAY, DUNMO_FIRST };
std::string _nameOf(const testing::TestParamInfo<NightWay>& way) {
    // Indexed by the value of the way, so the names must stand in the order of NightWay: 0 gives
    // "Watched", 3 gives "DunmoFirst". A new way needs its name here, or the index runs past the
    // end.
    constexpr const char* NAMES[] = {"Watched", "Skipped", "BurnerGetsAway", "DunmoFirst"};
    return NAMES[way.param];
}

class TownByNight : public PanelPad<KeyItemUser<Guide<Reader<PlayerTest>>>> {
protected:
    static s32 flag(s32 number) { return gameFlagGetNibble(number); }
    static s32 goal() { return gameFlagGetPackedByte(GAME_FLAG_CURRENT_OBJECTIVE); }
    static bool has(s32 thing) { return inventoryHasCollectedBit(thing) != 0; }
    // False while an event runs, even if the battle is still on, so loops built on it stop as soon
    // as a scene takes over.
    static bool isFighting() { return sceneIsBattleActive() && !gGameSession->eventState; }
    /// A moment later, and what follows the fight.
    bool seeWhatComes() {
        // Twice, because being free once may only mean that the enemies haven't come yet, or that
        // the scene after them hasn't started. The pause gives either the time to begin.
        for (s32 times = 0; times != 2; times++) {
            hold(0, 60);
            if (!beFree()) {
                return false;
            }
        }
        return true;
    }
};

class SaltreachNight : public TownByNight, public testing::WithParamInterface<NightWay> {
protected:
    // The burner's escape and the early visit to Dunmo are played with scenes skipped, too; only
    // WATCHED sees them all.
    SaltreachNight() { skips = GetParam() != WATCHED; }

    /// From where she stands: nobody comes nearer to it.
    void shootBurner() {
        constexpr s32 BURSTS = 200;
        constexpr s16 PLENTY = 9999, WEAK = 5;
        // Ends when the fight does, when no enemy is left, or after 200 bursts. It reports
        // nothing: the caller learns from the flags how it went. The test for an enemy also guards
        // the two uses of nearestEnemy() in the body.
        for (s32 bursts = 0; bursts != BURSTS && isFighting() && nearestEnemy(); bursts++) {
            gPlayerStatus.hp = PLENTY;
            // Lowers the health and never raises it: 300 becomes 5, while 3 stays 3. Together with
            // her own, refilled in every round, this keeps the outcome from hanging on her aim or
            // weapon.
            nearestEnemy()->hp = std::min(nearestEnemy()->hp, WEAK);
            press(PAD_CROSS); // it may hold her
            hold(PAD_SQUARE, 8);
            hold(PAD_R1, 12);
        }
    }

public: // its steps
    void beatGolem() {
        enum Action { COMES_TO_THE_GAP = 1 };
        ASSERT_TRUE(continueGame("the dilapidated house"));
        // The flags of the night, but with the chapter set back and the house's event unseen, so
        // that the golem's scene is still to come and has to move the chapter on itself.
        // hearDarro() checks that it did.
        storyGoOnFrom(storyAfter(STORY_IN_NIGHT, {{GAME_FLAG_STORY_CHAPTER, CHAPTER_DESERT},
                                                  {GAME_FLAG_NIGHT_DILAPIDATED_HOUSE_EVENT_SEEN, 0}}));
        // The flags don't bring her belongings along. This key is one she has at the end of the
        // day, and rest() later goes to that room.
        inventorySetCollectedBit(INVENTORY_COLLECTION_ID_MOTEL_ROOM_6_KEY);
        useAction(COMES_TO_THE_GAP); // and beats what wakes there
        ASSERT_TRUE(
            goOnUntil([] { return gGameSession->location.stage == STAGE_SALTREACH_NIGHT && mayWalk(); }));
    }
    void hearDarro() {
        EXPECT_EQ(flag(GAME_FLAG_STORY_CHAPTER), CHAPTER_NIGHT);
        EXPECT_EQ(goal(), OBJECTIVE_NIGHT_DARRO_JOINED);
        EXPECT_TRUE(gameGetTaskSlot(GAME_TASK_SLOT_COMPANION)) << "he comes along";
        ASSERT_TRUE(goBy({SaltreachBackStreet, SaltreachCellar, SaltreachUnderpass}));
    }
    void findWayToDunmo() {
        // All three ways end in the driveway, where visitDunmo() begins. This one leaves out the
        // gas station, so fillCan() will be her first visit there.
        if (GetParam() == DUNMO_FIRST) {
            ASSERT_TRUE(goBy({SaltreachWaterHole, SaltreachDriveway}));
            return;
        }
        if (GetParam() == BURNER_GETS_AWAY) { // she also comes to the gas station from its other side
            ASSERT_TRUE(goBy({SaltreachWaterHole, SaltreachDriveway, SaltreachMainStreet}));
        } else {
            ASSERT_TRUE(goThroughDoor(SaltreachGeneralStore));
        }
        ASSERT_TRUE(goThroughDoor(SaltreachGasStation) && beFree());
        EXPECT_EQ(goal(), OBJECTIVE_NIGHT_GAS_STATION_REACHED);
        ASSERT_TRUE(goBy({SaltreachMainStreet, SaltreachDriveway})) << "the fight has opened them";
    }
    void visitDunmo() {
        ASSERT_TRUE(goBy({SaltreachFactory, SaltreachGarage, SaltreachJunkYard, SaltreachTrailerCoach}));
        ASSERT_TRUE(useCaption(trailer_coach::COMMAND_TALK));
        ASSERT_TRUE(goOnUntil([] { return has(INVENTORY_COLLECTION_ID_LOBBY_KEY); }) && beFree());
        EXPECT_EQ(goal(), OBJECTIVE_NIGHT_TRAILER_COACH_STORY_HEARD);
        ASSERT_TRUE(goBy(
            {SaltreachJunkYard, SaltreachGarage, SaltreachFactory, SaltreachDriveway, SaltreachMainStreet}));
        // Darro came along since the golem; from here on she is alone.
        EXPECT_FALSE(gameGetTaskSlot(GAME_TASK_SLOT_COMPANION));
    }
    void openRegister() {
        enum Action { AT_REGISTER = 1 };
        // The digits sit in a grid with 28 between neighbours: 1 at (-38, 5), 5 at (-10, -23), 8
        // at (-10, -51), 9 at (18, -51). The first pair switches the register on and the last
        // enters the number.
        constexpr std::pair<s32, s32> KEYS[] = {{18, 33},   {-38, 5},   {18, -51},
                                                {-10, -23}, {-10, -51}, {67, 61}}; // on, 1958, Enter
        ASSERT_TRUE(goBy({SaltreachParkingLot, SaltreachMotelLobby}));
        ASSERT_TRUE(useAction(AT_REGISTER));
        hold(0, 60);
        // Any key would do to get this first remark over; KEYS[1] is the digit 1. Only after it
        // does the typing count, and it starts from the beginning.
        ASSERT_TRUE(choose(KEYS[1].first, KEYS[1].second) && readOn()) << "first she only looks at it";
        for (const auto& [x, y] : KEYS) {
            // A press counts only where the pointer is, so a miss has to stop the step before a
            // wrong key goes in.
            ASSERT_TRUE(point(x, y));
            press(PAD_CROSS);
        }
        ASSERT_TRUE(goOnUntil([] { return has(INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY); }) && beFree());
        EXPECT_EQ(goal(), OBJECTIVE_NIGHT_MASTER_KEY_TAKEN);
    }
    void takeCan() {
        ASSERT_TRUE(goBy({SaltreachParkingLot, SaltreachMotelBalcony, SaltreachMotelLoft}));
        ASSERT_TRUE(take(INVENTORY_COLLECTION_ID_JERRY_CAN));
        ASSERT_TRUE(seeWhatComes()) << "three of them, through the glass";
        EXPECT_EQ(goal(), OBJECTIVE_NIGHT_FUEL_CAN_TAKEN);
        ASSERT_TRUE(goBy({SaltreachMotelBalcony, SaltreachParkingLot, SaltreachMainStreet}));
    }
    void fillCan() {
        constexpr PlanAction AT_PUMP = {.middle = {12350, -900}, .width = 300, .depth = 300};
        ASSERT_TRUE(goThroughDoor(SaltreachGasStation));
        // The goal must not fall back to the one for reaching the station. That matters for
        // DUNMO_FIRST, who gets here with the can already in her hands.
        EXPECT_EQ(goal(), OBJECTIVE_NIGHT_FUEL_CAN_TAKEN) << "even if she comes here for the first time";
        // She walks there twice because what beAlone() sees her through may leave her somewhere
        // else, and the can is used at the pump.
        ASSERT_TRUE(walkInto(AT_PUMP) && beAlone() && walkInto(AT_PUMP));
        useKeyItem(INVENTORY_COLLECTION_ID_JERRY_CAN);
        ASSERT_TRUE(beFree());
        EXPECT_TRUE(has(INVENTORY_COLLECTION_ID_GASOLINE));
        EXPECT_EQ(goal(), OBJECTIVE_NIGHT_FUEL_CAN_FILLED);
        ASSERT_TRUE(goBy({SaltreachGeneralStore, SaltreachUnderpass, SaltreachGeneralStore,
                          SaltreachGasStation, SaltreachMainStreet}))
            << "all ways are open, with or without a fight";
    }
    void bringFuel() {
        constexpr PlanAction AT_CAR = {.middle = {4700, 5250}, .width = 1200, .depth = 500};
        constexpr s32 NORTH = 0;
        ASSERT_TRUE(goBy({SaltreachDriveway, SaltreachFactory, SaltreachGarage}));
        // Place and direction are both set by hand before the press. The turn needs a moment to
        // show, hence the short wait after it.
        ASSERT_TRUE(walkInto(AT_CAR) && turnTo(NORTH)) << "he lies under it";
        hold(0, 20);
        press(PAD_CROSS);
        ASSERT_TRUE(goOnUntil([] { return flag(GAME_FLAG_NIGHT_GARAGE_FUEL_PROGRESS) != 0; }) && beFree());
        EXPECT_EQ(goal(), OBJECTIVE_NIGHT_FUEL_BROUGHT);
        ASSERT_TRUE(goThroughDoor(SaltreachJunkYard));
        EXPECT_TRUE(isShut(SaltreachTrailerCoach)) << "he is out";
        ASSERT_TRUE(goThroughDoor(SaltreachGarage));
    }
    void rest() {
        enum Caption { TO_DARRO = 8, BED = 6 };
        ASSERT_TRUE(goBy({SaltreachFactory, SaltreachDriveway, SaltreachMainStreet, SaltreachParkingLot,
                          SaltreachSaloonGR}));
        ASSERT_TRUE(useCaption(TO_DARRO) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_NIGHT_SALOON_TALK_PROGRESS), 1);
        ASSERT_TRUE(goBy({SaltreachParkingLot, SaltreachMotelBalcony, SaltreachMotelRoom6}));
        ASSERT_TRUE(useCaption(BED));
        // Stops in the dream without waiting for her to be free, since the fight that meetBurner()
        // waits for begins there.
        ASSERT_TRUE(goOnUntil([] { return gGameSession->location.area == SaltreachR08; })) << "she dreams";
    }
    void meetBurner() {
        const bool getsAway = GetParam() == BURNER_GETS_AWAY;
        ASSERT_TRUE(goOnUntil(isFighting));
        if (getsAway) {
            // Spends the time at a stroke. It has to come after the wait for the fight, when the
            // burner's actor is placed and its work can be reached.
            workOf<actor_403100::Work>(sceneFindPlacedActor(0)).framesLeft = 0; // three minutes have gone by
        }
        shootBurner();
        ASSERT_TRUE(beFree());
        // Either outcome moves the goal on, so only this flag tells them apart: 0 if it got away,
        // 1 if it fell.
        EXPECT_EQ(flag(GAME_FLAG_BURNER_DEFEATED), !getsAway);
        EXPECT_EQ(goal(), OBJECTIVE_NIGHT_BURNER_MET);
    }
    void findWayToGarage() {
        ASSERT_TRUE(goBy({SaltreachParkingLot, SaltreachMainStreet}));
        EXPECT_EQ(goal(), OBJECTIVE_NIGHT_MAIN_STREET_SEEN);
        EXPECT_TRUE(isShut(SaltreachDriveway)) << "it burns";
        // With the driveway shut from the main street, both ways go round it: one under the town
        // and up through the water hole, the other over the water tower and the breezeway. They
        // meet in the factory.
        if (GetParam() == DUNMO_FIRST) {
            ASSERT_TRUE(goBy({SaltreachGasStation, SaltreachGeneralStore, SaltreachUnderpass,
                              SaltreachWaterHole, SaltreachDriveway}));
        } else {
            ASSERT_TRUE(goBy({SaltreachParkingLot, SaltreachSaloonGR, SaltreachGRKitchen, SaltreachWaterTower,
                              SaltreachBreezeway}));
        }
        ASSERT_TRUE(goBy({SaltreachFactory, SaltreachGarage}));
        EXPECT_EQ(flag(GAME_FLAG_NIGHT_GARAGE_DARRO_SCENE_SEEN), 1);
        ASSERT_TRUE(goBy({SaltreachJunkYard, SaltreachTrailerCoach, SaltreachJunkYard, SaltreachGarage}))
            << "Dunmo is at home again";
    }
    void leaveTown() {
        enum Action { AT_DARRO = 2 };
        ASSERT_TRUE(useAction(AT_DARRO));
        ASSERT_TRUE(goOnUntil([] { return gGameSession->location.stage == STAGE_SHELTER; }));
        EXPECT_EQ(gGameSession->location.area, MineMesa);
        // Who has been underground follows from findWayToDunmo(), where these two ways pass the
        // water hole. So the pair is 0 and 1 for WATCHED and SKIPPED, 1 and 0 for
        // BURNER_GETS_AWAY, 1 and 1 for DUNMO_FIRST.
        const bool hasBeenUnderground = GetParam() == DUNMO_FIRST || GetParam() == BURNER_GETS_AWAY,
                   hasFallen = GetParam() != BURNER_GETS_AWAY;
        EXPECT_EQ(storyFlags(),
                  storyAfter(STORY_ON_MESA, {{GAME_FLAG_NIGHT_WATER_HOLE_STALKER_SEEN, hasBeenUnderground},
                                             {GAME_FLAG_BURNER_DEFEATED, hasFallen},
                                             {GAME_FLAG_TRAILER_COACH_NIGHT_EVENT_ENTRY, hasFallen}}));
        EXPECT_EQ(storyKeys(), (std::vector<s32>{INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY,
                                                 INVENTORY_COLLECTION_ID_BRIN_BADGE}));
    }
};

} // namespace

TEST_P(SaltreachNight, LeadsFromTheHouseToTheMine) {
    playStory<SaltreachNight>(*this, {{"the golem", &SaltreachNight::beatGolem},
                                      {"Darro's story", &SaltreachNight::hearDarro},
                                      {"the way to Dunmo", &SaltreachNight::findWayToDunmo},
                                      {"the coach", &SaltreachNight::visitDunmo},
                                      {"the lobby", &SaltreachNight::openRegister},
                                      {"the loft", &SaltreachNight::takeCan},
                                      {"the pump", &SaltreachNight::fillCan},
                                      {"the fuel", &SaltreachNight::bringFuel},
                                      {"room 6", &SaltreachNight::rest},
                                      {"the burner", &SaltreachNight::meetBurner},
                                      {"the way to the garage", &SaltreachNight::findWayToGarage},
                                      {"the car", &SaltreachNight::leaveTown}});
}
INSTANTIATE_TEST_SUITE_P(All, SaltreachNight,
                         testing::Values(WATCHED, SKIPPED, BURNER_GETS_AWAY, DUNMO_FIRST), _nameOf);

// --- Ice

namespace {

class IceForTobrin : public TownByNight {
protected:
    Outcome takeIce() {
        enum Caption { MACHINE = 1 };
        // Passes the failed outcome on as it is, so its own message reaches the assertion and not
        // the one about missing ice.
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
    constexpr s32 WANTS_ICE = 2;
    ASSERT_TRUE(continueGame("Darro leaves her at the water hole"));
    storyGoOnFrom(STORY_ON_MESA);
    ASSERT_TRUE(beFree()) << "he goes, and Brask comes";
    ASSERT_TRUE(goBy({SaltreachFactory, SaltreachBreezeway, SaltreachWaterTower, SaltreachWaterTank}));
    ASSERT_TRUE(seeWhatComes()) << "two chasers";
    EXPECT_EQ(flag(GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND), 1);
    // Each round starts and ends at the tank. The flag counts on from 2, so the bags bring it to
    // 3, 4 and 5, and the key is looked for after the last.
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
    // The state from which the other test counts its bags: Tobrin has asked for ice and got none
    // yet.
    gameFlagSetNibble(GAME_FLAG_NIGHT_WATER_TANK_ICE_BAGS, 2);
    ASSERT_TRUE(beFree());
    ASSERT_TRUE(takeIce());
    // The 4000 bounds the wait, should the play time stand still.
    ASSERT_TRUE(holdUntil(
        0, [] { return gMcSaveData[0].state.playTime >= MELTS_AFTER; }, 4000));
    press(PAD_START); // she looks at her things
    hold(0, 60);
    // Checked with her things open, and both ways: the ice must be gone and the water there in its
    // place, not beside it.
    EXPECT_FALSE(has(INVENTORY_COLLECTION_ID_ICE_BAG));
    EXPECT_TRUE(has(INVENTORY_COLLECTION_ID_BAG_OF_WATER));
    ASSERT_TRUE(pressUntil(PAD_CIRCLE, mayWalk));
    ASSERT_TRUE(takeIce());
    // A new bag of ice replaces the water, so she never carries both and can try as often as she
    // likes.
    EXPECT_FALSE(has(INVENTORY_COLLECTION_ID_BAG_OF_WATER));
}
