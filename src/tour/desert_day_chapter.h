// The day in the desert town, from the gas station to the house that brings the night.
#pragma once

#include "gameplay/areas/area.h"
#include "rooms/saltreach_breezeway/breezeway.h"
#include "rooms/saltreach_driveway/driveway.h"
#include "rooms/saltreach_factory/factory.h"
#include "rooms/saltreach_trailer_coach/trailer_coach.h"
#include "rooms/saltreach_water_tank/water_tank.h"
#include "rooms/saltreach_water_tower/water_tower.h"
#include "stages/saltreach/saltreach_areas.h"
#include "tour/story_player.h"

#include <vector>

// Plays the day as a list of named steps given to playStory, where a step sets out from the place
// in which the one before has left her. The steps share no fields: what passes between them is the
// game's own state, her place, the flags and what she carries, so they can't be reordered.
// ASSERT_TRUE leaves a step at once when the rest of it would make no sense, while EXPECT notes a
// difference and lets her go on. Doors are often tried before they may open, and a later step
// walks through them.
class DesertDayChapter : public virtual StoryPlayer {
public:
    void play() {
        // The save in the coach comes right before the death, so that fetchRope, which loseRope
        // has already played once, can be played again from there.
        playStory<DesertDayChapter>(*this, {{"the gas station", &DesertDayChapter::arrive},
                                            {"the town", &DesertDayChapter::walkIntoTown},
                                            {"the factory", &DesertDayChapter::powerFactory},
                                            {"the garage", &DesertDayChapter::meetDunmo},
                                            {"the motel", &DesertDayChapter::findRoom6},
                                            {"the water tower", &DesertDayChapter::runIntoCourt},
                                            {"the tank", &DesertDayChapter::seeTown},
                                            {"the saloon", &DesertDayChapter::findMagnet},
                                            {"the breezeway", &DesertDayChapter::fishForKey},
                                            {"the junk yard", &DesertDayChapter::followBrask},
                                            {"the coach", &DesertDayChapter::listenToDunmo},
                                            {"the coach's telephone", &DesertDayChapter::callFromCoach},
                                            {"the rope, and a death", &DesertDayChapter::loseRope},
                                            {"the rope again", &DesertDayChapter::fetchRope},
                                            {"the way down", &DesertDayChapter::climbDown},
                                            {"the warehouse", &DesertDayChapter::lookAtMachine},
                                            {"the wrench", &DesertDayChapter::fetchWrench},
                                            {"the machine", &DesertDayChapter::repairMachine},
                                            {"the house", &DesertDayChapter::seeNight},
                                            {"flags and things", &DesertDayChapter::compare}});
    }

protected: // its steps
    // Both visits to the machine use this caption: the first one only looks, the second is
    // followed by the wrench.
    static constexpr s32 CAPTION_OF_MACHINE = 1;
    // Static and without arguments, so that a lambda without captures can call it, too.
    static bool isRunMade() { return flag(GAME_FLAG_WATER_TOWER_PROGRESS) == water_tower::RUN_MADE; }

    // She needs control before she can try a door. The store refuses her from this side;
    // fetchWrench later comes through it from the underpass.
    void arrive() {
        ASSERT_TRUE(beFree());
        EXPECT_TRUE(isShut(area::SaltreachGeneralStore));
    }
    void walkIntoTown() {
        ASSERT_TRUE(goThroughDoor(area::SaltreachMainStreet));
        ASSERT_TRUE(goThroughDoor(area::SaltreachDriveway));
        // Read one door later, when the scene in the street has had its chance to run.
        EXPECT_EQ(flag(GAME_FLAG_MAIN_STREET_SCENE_SEEN), 1);
        // This door stays shut until climbDown uses the rope at it.
        EXPECT_TRUE(isShut(area::SaltreachWaterHole));
    }
    void powerFactory() {
        ASSERT_TRUE(goThroughDoor(area::SaltreachFactory));
        // Tried before the power is on, since meetDunmo goes through this same door afterwards.
        EXPECT_TRUE(isShut(area::SaltreachGarage));
        // Both rounds expect the same values, so a second use that switched the power off or
        // changed the lamp would be noticed.
        for (s32 times = 0; times != 2; times++) { // the second time she only reads
            // The && matters: beFree is called only when the caption could be used, and she must
            // be free again before the next one.
            ASSERT_TRUE(useCaption(factory::COMMAND_POWER) && beFree());
            EXPECT_EQ(flag(GAME_FLAG_FACTORY_POWER_ON), 1);
            ASSERT_TRUE(useCaption(factory::COMMAND_LEVER) && beFree());
            EXPECT_EQ(flag(GAME_FLAG_FACTORY_LAMP_PROGRESS), factory::LAMP_IS_GREEN);
        }
    }
    void meetDunmo() {
        ASSERT_TRUE(goThroughDoor(area::SaltreachGarage));
        EXPECT_EQ(flag(GAME_FLAG_GARAGE_DUNMO_MET), 1);
        // It opens once followBrask has cleared the factory's barrier.
        EXPECT_TRUE(isShut(area::SaltreachJunkYard));
        // She looks at the motel before she has the key.
        ASSERT_TRUE(goBy({area::SaltreachFactory, area::SaltreachDriveway, area::SaltreachMainStreet,
                          area::SaltreachParkingLot, area::SaltreachMotelBalcony}));
        // This has to be seen before she takes the key below; findRoom6 then enters by the same
        // door.
        EXPECT_TRUE(isShut(area::SaltreachMotelRoom6));
        ASSERT_TRUE(goBy({area::SaltreachParkingLot, area::SaltreachMainStreet, area::SaltreachDriveway,
                          area::SaltreachFactory, area::SaltreachGarage}));
        ASSERT_TRUE(take(INVENTORY_COLLECTION_ID_MOTEL_ROOM_6_KEY));
    }
    void findRoom6() {
        ASSERT_TRUE(goBy({area::SaltreachFactory, area::SaltreachDriveway, area::SaltreachMainStreet,
                          area::SaltreachParkingLot}));
        // Locked from the parking lot; findMagnet opens it from the other side.
        EXPECT_TRUE(isShut(area::SaltreachSaloonGR));
        ASSERT_TRUE(goBy({area::SaltreachMotelBalcony, area::SaltreachMotelRoom6}));
        ASSERT_TRUE(useAction(0)) << "somebody is here";
        EXPECT_EQ(flag(GAME_FLAG_MOTEL_ROOM_6_UNLOCKED), 1);
        // isShut is more than a question here: it tries the door. That first try must fail and the
        // next one, right after it, must succeed, so neither line can go without the other.
        EXPECT_TRUE(isShut(area::SaltreachWaterTower)) << "it sticks";
        ASSERT_TRUE(goThroughDoor(area::SaltreachWaterTower));
    }
    void runIntoCourt() {
        constexpr s32 TRIES = 4;
        // She comes through here in findMagnet, when she has the saloon key.
        EXPECT_TRUE(isShut(area::SaltreachGRKitchen));
        EXPECT_FALSE(tryDoor(area::SaltreachWaterTank)) << "behind the block";
        EXPECT_EQ(flag(GAME_FLAG_WATER_TOWER_PROGRESS), water_tower::CHASERS_MET);
        // A failed run costs one try and begins again at the mechanism. If the second run
        // succeeds, tries goes from 1 to 2 and isRunMade ends the loop, with two tries unused.
        // After four failures the assertion below fails.
        for (s32 tries = 0; tries != TRIES && !isRunMade(); tries++) {
            ASSERT_TRUE(useCaption(water_tower::COMMAND_MECHANISM) && beFree());
            EXPECT_EQ(flag(GAME_FLAG_WATER_TOWER_MECHANISM_STATE), water_tower::BLOCK_IS_OUT);
            if (walkInto({.middle = {0, 0}, .width = 2000, .depth = 2000})) {
                // The result is ignored on purpose of the loop: whether the run was made is read
                // from the flag, not from here.
                goOnUntil([] { return isRunMade() && mayWalk(); });
            }
        }
        ASSERT_TRUE(isRunMade());
    }
    void seeTown() {
        // The numbers are those of the area's actions: CLIMBS_DOWN follows CLIMBS_UP and is 4.
        enum Action { CLIMBS_UP = 3, CLIMBS_DOWN };
        ASSERT_TRUE(goThroughDoor(area::SaltreachWaterTank));
        ASSERT_TRUE(useAction(CLIMBS_UP) && beFree());
        ASSERT_TRUE(useCaption(water_tank::COMMAND_MECHANISM) && beFree());
        // The mechanism in the tank changes the water tower's flag, from BLOCK_IS_OUT, which
        // runIntoCourt has seen, to BLOCK_STAYS_OUT.
        EXPECT_EQ(flag(GAME_FLAG_WATER_TOWER_MECHANISM_STATE), water_tower::BLOCK_STAYS_OUT);
        ASSERT_TRUE(useAction(CLIMBS_DOWN) && beFree());
        ASSERT_TRUE(take(INVENTORY_COLLECTION_ID_SALOON_KEY));
    }
    void findMagnet() {
        ASSERT_TRUE(goBy({area::SaltreachWaterTower, area::SaltreachGRKitchen, area::SaltreachSaloonGR}));
        ASSERT_TRUE(take(INVENTORY_COLLECTION_ID_BOTTLECAP_MAGNET));
        // Going out and in again shows that the door which refused her in findRoom6 now opens from
        // both sides.
        ASSERT_TRUE(goBy({area::SaltreachParkingLot, area::SaltreachSaloonGR})) << "it opens from within";
    }
    void fishForKey() {
        constexpr s32 GRATING = breezeway::CAPTION_KEY;
        ASSERT_TRUE(goBy({area::SaltreachGRKitchen, area::SaltreachWaterTower, area::SaltreachBreezeway}));
        // The factory is locked from this side, and the key she fishes for opens it at the end of
        // the step.
        EXPECT_TRUE(isShut(area::SaltreachFactory));
        ASSERT_TRUE(useCaption(GRATING) && beFree()) << "something glitters";
        // The first use only tells her that something is there; this second one leads to the view
        // in which she can use the magnet.
        ASSERT_TRUE(useCaption(GRATING));
        hold(0, 60);
        ASSERT_TRUE(useKey(0, 40, INVENTORY_COLLECTION_ID_BOTTLECAP_MAGNET));
        const auto hasKey = [] { return inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_FACTORY_KEY) != 0; };
        // Going back to the first point makes every try the same stroke: 108 across and 90 the
        // other way, from 34 to -56. The pause gives the game 30 frames to react, and the loop
        // stops as soon as a scene begins.
        for (s32 tries = 0; tries != 5 && !capIsBusy(); tries++) {
            point(0, 34);
            point(108, -56);
            hold(0, 30);
        }
        // The loop may also end because its five tries are used up, so it is the collected key
        // that decides.
        ASSERT_TRUE(goOnUntil(hasKey));
        ASSERT_TRUE(beFree() && goThroughDoor(area::SaltreachFactory));
    }
    void followBrask() {
        ASSERT_TRUE(useCaption(factory::COMMAND_OPEN_BARRIER) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_FACTORY_BARRIER_CLEARED), 1);
        ASSERT_TRUE(goBy({area::SaltreachGarage, area::SaltreachJunkYard}));
        // The same rope can be taken in fetchRope, after listenToDunmo has changed the driveway's
        // progress.
        EXPECT_FALSE(take(INVENTORY_COLLECTION_ID_WIRE_ROPE)) << "Dunmo's";
        // As with the door that sticks, the failed try comes first and the same door opens right
        // after it.
        EXPECT_TRUE(isShut(area::SaltreachTrailerCoach)) << "the dog goes in before her";
        ASSERT_TRUE(goThroughDoor(area::SaltreachTrailerCoach));
    }
    void listenToDunmo() {
        ASSERT_TRUE(useCaption(trailer_coach::COMMAND_TALK) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_DRIVEWAY_PROGRESS), driveway::KNOWS_OF_ROPE);
    }
    // Expects her in the coach, both after the telephone and after the death.
    void fetchRope() {
        ASSERT_TRUE(goThroughDoor(area::SaltreachJunkYard));
        ASSERT_TRUE(take(INVENTORY_COLLECTION_ID_WIRE_ROPE));
    }
    void loseRope() {
        // An ASSERT inside fetchRope leaves only fetchRope. Without this wrapper she would go on
        // to die without ever having had the rope.
        ASSERT_NO_FATAL_FAILURE(fetchRope());
        dieAndContinue();
    }
    void climbDown() {
        ASSERT_TRUE(goBy({area::SaltreachGarage, area::SaltreachFactory, area::SaltreachDriveway}));
        // She carries the rope already, but having it isn't enough: the door opens after it has
        // been used here.
        EXPECT_TRUE(isShut(area::SaltreachWaterHole));
        useKeyItem(INVENTORY_COLLECTION_ID_WIRE_ROPE);
        ASSERT_TRUE(beFree() && goThroughDoor(area::SaltreachWaterHole));
    }
    void lookAtMachine() {
        ASSERT_TRUE(goBy({area::SaltreachUnderpass, area::SaltreachCellar, area::SaltreachBackStreet,
                          area::SaltreachWarehouse}));
        // Shut until the machine is repaired; repairMachine leaves through it.
        EXPECT_TRUE(isShut(area::SaltreachDilapidatedHouse));
        ASSERT_TRUE(useCaption(CAPTION_OF_MACHINE) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_WAREHOUSE_MACHINE_SEEN), 1);
    }
    /// She comes back through the store, which opens from within: a shorter way.
    void fetchWrench() {
        ASSERT_TRUE(goBy({area::SaltreachBackStreet, area::SaltreachCellar, area::SaltreachUnderpass,
                          area::SaltreachGeneralStore, area::SaltreachGasStation, area::SaltreachMainStreet,
                          area::SaltreachDriveway, area::SaltreachFactory, area::SaltreachGarage}));
        // Dunmo has to be asked first. After the second talk in the coach the same take must
        // succeed.
        EXPECT_FALSE(take(INVENTORY_COLLECTION_ID_MONKEY_WRENCH));
        ASSERT_TRUE(goBy({area::SaltreachJunkYard, area::SaltreachTrailerCoach}));
        ASSERT_TRUE(useCaption(trailer_coach::COMMAND_TALK) && beFree());
        ASSERT_TRUE(goBy({area::SaltreachJunkYard, area::SaltreachGarage}));
        ASSERT_TRUE(take(INVENTORY_COLLECTION_ID_MONKEY_WRENCH));
    }
    void repairMachine() {
        ASSERT_TRUE(goBy({area::SaltreachFactory, area::SaltreachDriveway, area::SaltreachMainStreet,
                          area::SaltreachGasStation, area::SaltreachGeneralStore, area::SaltreachUnderpass,
                          area::SaltreachCellar, area::SaltreachBackStreet, area::SaltreachWarehouse}));
        // The machine is addressed first and the wrench used after that, while she still stands
        // before it. The open house is the proof that it worked.
        ASSERT_TRUE(useCaption(CAPTION_OF_MACHINE) && beFree());
        useKeyItem(INVENTORY_COLLECTION_ID_MONKEY_WRENCH);
        ASSERT_TRUE(beFree() && goThroughDoor(area::SaltreachDilapidatedHouse));
    }
    void seeNight() {
        enum Action { COMES_TO_THE_GAP = 1 };
        useAction(COMES_TO_THE_GAP); // and beats what wakes there
        // The stage alone would be true too early: mayWalk makes sure that she has control when
        // the night begins.
        ASSERT_TRUE(
            goOnUntil([] { return gGameSession->location.stage == STAGE_SALTREACH_NIGHT && mayWalk(); }));
    }
    // What loseRope loses is measured from this save.
    void callFromCoach() { ASSERT_TRUE(save()); }
    void compare() {
        // The vectors are compared entry by entry, so order and number count as well. The five
        // keys taken today come first, latest before earliest, from the wrench back to the key of
        // room 6. The wire rope is missing because she has used it.
        expectStoryFlags(STORY_IN_NIGHT);
        EXPECT_EQ(storyKeys(),
                  (std::vector<s32>{
                      INVENTORY_COLLECTION_ID_MONKEY_WRENCH, INVENTORY_COLLECTION_ID_FACTORY_KEY,
                      INVENTORY_COLLECTION_ID_BOTTLECAP_MAGNET, INVENTORY_COLLECTION_ID_SALOON_KEY,
                      INVENTORY_COLLECTION_ID_MOTEL_ROOM_6_KEY, INVENTORY_COLLECTION_ID_SALTREACH_MAP,
                      INVENTORY_COLLECTION_ID_MANUAL, INVENTORY_COLLECTION_ID_QUOR_PHOTO,
                      INVENTORY_COLLECTION_ID_BRIN_SEARCH_WARRANT, INVENTORY_COLLECTION_ID_ARMORY_CARDKEY,
                      INVENTORY_COLLECTION_ID_VESSOP_JOURNAL, INVENTORY_COLLECTION_ID_BRIN_BADGE}));
        // None of these comes from a take in this chapter, whose steps pick up key items only.
        EXPECT_EQ(
            storyThings(),
            (std::vector<s32>{INVENTORY_ITEM_RECOVERY_1, INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_RECOVERY_3,
                              INVENTORY_ITEM_MP_BOOST_2, INVENTORY_ITEM_GPS, INVENTORY_ITEM_ASSAULT_SUIT,
                              INVENTORY_ITEM_M93R, INVENTORY_ITEM_TONFA_BATON, INVENTORY_ITEM_9MM_PB,
                              INVENTORY_ITEM_9MM_HYDRA, INVENTORY_ITEM_BUCKSHOT}));
    }
};
