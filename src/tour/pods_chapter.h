// The shelter's first two basements, from the dead lift by pod to something that hangs from a ceiling, and
// back into a trap.
#pragma once

#include "stages/shelter/shelter_areas.h"
#include "tour/story_player.h"

// Plays one stretch of the story as a table of steps, which playStory() gets as names and member
// functions. Each step begins in the room where the one before it has left her, so none can be
// moved or dropped without mending the way of the next. play() takes a snapshot first, the steps
// check doors, flags and goals as they go, and the last one holds the story's flags and keys
// against the snapshot. StoryPlayer is a virtual base, so a class made of several chapters has one
// player and one state between them.
class PodsChapter : public virtual StoryPlayer {
public:
    // The snapshot has to come before the first step: compare() expects what has changed since
    // then, and a later one would lose the flags of the first rooms.
    void play() {
        beforeChapter = StoryState::now();
        playStory<PodsChapter>(*this, {{"the dead lift", &PodsChapter::goRoundLift},
                                       {"the armory", &PodsChapter::openArmory},
                                       {"the way to the pods", &PodsChapter::findPods},
                                       {"a death", &PodsChapter::dieOnTheWay},
                                       {"the pod", &PodsChapter::takePodDown},
                                       {"the septic tank", &PodsChapter::crossTank},
                                       {"the breeding room", &PodsChapter::seeWhatHasHatched},
                                       {"the walkway", &PodsChapter::meetWhatHangsThere},
                                       {"the pod again", &PodsChapter::takePodUp},
                                       {"the trap", &PodsChapter::fallIntoTrap},
                                       {"flags and things", &PodsChapter::compare}});
    }

private: // its steps
    // One number for both ends of the ride: takePodDown() and takePodUp() use it in different
    // rooms.
    static constexpr s32 POD = 1;

    // She finds the corridor's door shut from the lift's side and goes the long way, by the
    // storeroom and the quarters, to reach the same corridor. The last walk goes through that door
    // and back, to show that it does open from the corridor.
    void goRoundLift() {
        EXPECT_TRUE(isShut(area::ShelterB1MainCorridor));
        EXPECT_TRUE(isShut(area::ShelterB2Elevator));
        ASSERT_TRUE(goBy({area::ShelterB1SouthMaintenanceWalkway, area::ShelterB1Storeroom}));
        // Shut from the storeroom; openArmory() later goes through it from within the armory, and
        // then its flag is 1.
        EXPECT_TRUE(isShut(area::ShelterB1Armory));
        ASSERT_TRUE(goBy({area::ShelterB1NorthMaintenanceWalkway, area::ShelterB1SleepingQuarters,
                          area::ShelterB1MainCorridor}));
        EXPECT_TRUE(isShut(area::ShelterB1TransferTunnel)) << "it has no current";
        ASSERT_TRUE(goBy({area::ShelterB1ElevatorHall, area::ShelterB1MainCorridor}))
            << "from this side it opens";
    }
    /// The card is from the tower.
    void openArmory() {
        enum Caption { READER = 12 };
        // A failed ASSERT_TRUE leaves the step at once, so the card is used only after she has
        // been at the reader and is free again.
        ASSERT_TRUE(goThroughDoor(area::ShelterB1Armory) && beAlone() && useCaption(READER) && beFree());
        useKeyItem(INVENTORY_COLLECTION_ID_ARMORY_CARDKEY);
        ASSERT_TRUE(beFree());
        EXPECT_EQ(flag(GAME_FLAG_ARMORY_INNER_DOOR_UNLOCKED), 1);
        ASSERT_TRUE(goBy({area::ShelterB1Storeroom, area::ShelterB1Armory, area::ShelterB1MainCorridor}));
        EXPECT_EQ(flag(GAME_FLAG_B1_ARMORY_STOREROOM_DOOR_UNLOCKED), 1);
    }
    // The inner doors are actions of one room, not ways to another area, so useAction() takes her
    // through them and isAt() couldn't tell the difference. The west room has to come before the
    // north hall.
    void findPods() {
        enum InnerDoor { TO_WEST_ROOM = 9, TO_NORTH_HALL = 5 };
        enum Caption { NOTICE = 19 };
        ASSERT_TRUE(goThroughDoor(area::ShelterB1SterilizationRoom));
        ASSERT_TRUE(useCaption(NOTICE) && beFree());
        ASSERT_TRUE(useAction(TO_WEST_ROOM) && beFree());
        ASSERT_TRUE(useAction(TO_NORTH_HALL) && beFree());
    }
    // The save is made before the tunnel's door, so after her death she is on the near side again
    // and has to go in a second time. That second visit is the one that lasts, and compare() sees
    // the flags it leaves.
    void dieOnTheWay() {
        ASSERT_TRUE(save());
        ASSERT_TRUE(goThroughDoor(area::ShelterB1PodAccessTunnel) && beFree());
        EXPECT_EQ(goal(), OBJECTIVE_B1_POD_TUNNEL_REACHED);
        EXPECT_TRUE(isShut(area::ShelterR47));
        dieAndContinue();
        ASSERT_TRUE(goThroughDoor(area::ShelterB1PodAccessTunnel) && beFree());
    }
    void takePodDown() {
        ASSERT_TRUE(useCaption(POD) && beFree()) << "first she looks at it";
        ASSERT_TRUE(useCaption(POD));
        // isAt() is met as soon as the area has changed, even while a scene still has her, hence
        // beFree() before the next door is tried.
        ASSERT_TRUE(goOnUntil([] { return isAt(area::ShelterB2PodAccessTunnel); }));
        ASSERT_TRUE(beFree());
        EXPECT_TRUE(isShut(area::ShelterR48));
    }
    void crossTank() {
        ASSERT_TRUE(goThroughDoor(area::ShelterB2SepticTank));
        // The result of goTo() isn't checked, as a scene can stop her on the way; the flag below
        // tells whether she has come far enough. The 20 frames without buttons give the scene time
        // to begin before beFree() looks.
        goTo(0, -2600);
        hold(0, 20);
        ASSERT_TRUE(beFree());
        EXPECT_EQ(flag(GAME_FLAG_SEPTIC_TANK_ENCOUNTER_PHASE), 1) << "divers have passed";
        goTo(0, -6200);
        // isInBattle() wants a battle that no scene holds up, so the fight starts when she has
        // control. The phase was 1 above, and compare() expects it at 2.
        ASSERT_TRUE(goOnUntil(isInBattle));
        ASSERT_TRUE(outliveDivers());
        ASSERT_TRUE(goThroughDoor(area::ShelterB2MainCorridor));
    }
    // Both doors are tried from the main corridor, where crossTank() has left her, so this has to
    // come before she goes into the breeding room.
    void seeWhatHasHatched() {
        enum Caption { BURST = 22 };
        EXPECT_TRUE(isShut(area::ShelterB2Laboratory));
        EXPECT_TRUE(isShut(area::ShelterB2ElevatorHall));
        ASSERT_TRUE(goThroughDoor(area::ShelterB2BreedingRoom));
        ASSERT_TRUE(beAlone() && useCaption(BURST) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_BREEDING_ROOM_FIRST_SCENE_SEEN), 1);
        ASSERT_TRUE(goThroughDoor(area::ShelterB2NorthMaintenanceWalkway));
    }
    void meetWhatHangsThere() {
        // A patch of floor to walk into, not a door: the scene comes from where she stands.
        // Members that aren't named here keep their defaults.
        constexpr PlanAction BEFORE_DOOR = {.middle = {2050, -3000}, .width = 600, .depth = 600};
        walkInto(BEFORE_DOOR);
        ASSERT_TRUE(beAlone());
        EXPECT_EQ(flag(GAME_FLAG_B2_NORTH_WALKWAY_SCENE_SEEN), 1);
        EXPECT_TRUE(isShut(area::ShelterB2OperatingRoom)) << "it wants a card";
    }
    void takePodUp() {
        ASSERT_TRUE(goThroughDoor(area::ShelterB2BreedingRoom) && tryDoor(area::ShelterB2MainCorridor));
        // Being in the corridor isn't enough: nearestEnemy() is null while nobody is there, and
        // outliveDivers() could begin before there is anybody to outlive.
        ASSERT_TRUE(goOnUntil([] { return isAt(area::ShelterB2MainCorridor) && nearestEnemy(); }));
        ASSERT_TRUE(outliveDivers()) << "they swim below the floor";
        ASSERT_TRUE(goBy({area::ShelterB2SepticTank, area::ShelterB2PodAccessTunnel}));
        // One use is enough here, unlike in takePodDown(), where the first only had her look.
        ASSERT_TRUE(beAlone() && useCaption(POD));
        ASSERT_TRUE(goOnUntil([] { return isAt(area::ShelterB1PodAccessTunnel); }));
        ASSERT_TRUE(beFree());
    }
    void fallIntoTrap() {
        enum Action { TRAP = 1, HATCH = 2, INTO_CHAMBER = 4 };
        ASSERT_TRUE(goThroughDoor(area::ShelterB1SterilizationRoom));
        ASSERT_TRUE(useAction(INTO_CHAMBER) && beFree());
        ASSERT_TRUE(useAction(TRAP) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_STERILIZATION_TRAP_TRIGGERED), 1);
        // The hatch takes her to another area, so the wait follows at once. It wants the arrival
        // flag as well as the area, or the goal could be read before the scene there has been
        // seen.
        ASSERT_TRUE(useAction(HATCH));
        ASSERT_TRUE(goOnUntil([] {
            return isAt(area::ShelterB3DumpingHole) && flag(GAME_FLAG_DUMPING_HOLE_ARRIVAL_SEEN) != 0;
        }));
        ASSERT_TRUE(beFree());
        EXPECT_EQ(goal(), OBJECTIVE_B3_DUMPING_HOLE_REACHED);
    }
    // The comparison is exact both ways: a changed flag that isn't listed fails, and so does a
    // listed one that hasn't changed. The values are those reached, not differences, as with the
    // goal or the septic tank's phase of 2. Whoever adds a step has to add its flags here.
    void compare() {
        EXPECT_EQ(storyChanges(beforeChapter.flags),
                  (StoryFlags{{GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_B3_DUMPING_HOLE_REACHED},
                              {GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 1},
                              {GAME_FLAG_STERILIZATION_TRAP_TRIGGERED, 1},
                              {GAME_FLAG_STERILIZATION_TRAP_ESCAPED, 1},
                              {GAME_FLAG_DUMPING_HOLE_ARRIVAL_SEEN, 1},
                              {GAME_FLAG_B1_POD_TUNNEL_ENTRY_SCENE_SEEN, 1},
                              {GAME_FLAG_B2_NORTH_WALKWAY_SCENE_SEEN, 1},
                              {GAME_FLAG_B1_CORRIDOR_ELEVATOR_HALL_UNLOCKED, 1},
                              {GAME_FLAG_ARMORY_INNER_DOOR_UNLOCKED, 1},
                              {GAME_FLAG_B1_ARMORY_STOREROOM_DOOR_UNLOCKED, 1},
                              {GAME_FLAG_B1_CORRIDOR_TO_ARMORY_SCENE, 1},
                              {GAME_FLAG_SEPTIC_TANK_ENCOUNTER_PHASE, 2},
                              {GAME_FLAG_STERILIZATION_NOTES_SEEN, 2},
                              {GAME_FLAG_BREEDING_ROOM_FIRST_SCENE_SEEN, 1},
                              {GAME_FLAG_B1_CORRIDOR_TO_STERILIZATION_SCENE, 1},
                              {GAME_FLAG_B1_POD_TUNNEL_RIDE_EXPLAINED, 1},
                              {GAME_FLAG_B1_POD_TUNNEL_TO_STERILIZATION_SCENE, 1},
                              {GAME_FLAG_B2_SEPTIC_TANK_TO_CORRIDOR_SCENE, 1},
                              {GAME_FLAG_B2_POD_TUNNEL_TO_SEPTIC_SCENE, 1},
                              {GAME_FLAG_B2_CORRIDOR_TO_SEPTIC_SCENE, 1},
                              {GAME_FLAG_B2_CORRIDOR_TO_BREEDING_SCENE, 1},
                              {GAME_FLAG_B2_NORTH_WALKWAY_TO_BREEDING_SCENE, 1},
                              {GAME_FLAG_STERILIZATION_COMMAND_19_SEEN, 1},
                              {GAME_FLAG_B1_SOUTH_WALKWAY_TO_STOREROOM_SCENE, 1},
                              {GAME_FLAG_B1_NORTH_WALKWAY_TO_QUARTERS_SCENE, 1},
                              {GAME_FLAG_STERILIZATION_ACTION_9_TEXT_SEEN, 1},
                              {GAME_FLAG_STERILIZATION_ACTION_4_TEXT, 1},
                              {GAME_FLAG_STERILIZATION_TELEPHONE_USED, 1},
                              {GAME_FLAG_MAP_MARK_SHELTER_1BB, 2},
                              {GAME_FLAG_MAP_MARK_POD_TUNNEL_R48, 2},
                              {GAME_FLAG_MAP_MARK_B2_CORRIDOR_LABORATORY, 2},
                              {GAME_FLAG_MAP_MARK_B1_TRANSFER_TUNNEL, 2},
                              {GAME_FLAG_MAP_MARK_B2_CORRIDOR_ELEVATOR_HALL, 2},
                              {GAME_FLAG_MAP_MARK_OPERATING_ROOM_NORTH, 2}}));
        // The keys have to be those from before the chapter, although the armory card was used
        // meanwhile.
        EXPECT_EQ(storyKeys(), beforeChapter.keys);
    }
};
