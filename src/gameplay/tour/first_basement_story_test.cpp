// The shelter's first basement, twice: round the dead lift to the pods, and later, out of the sixth basement,
// to the car that drives up. Once with all scenes watched, once with all skipped. What lies between both
// visits happens in other rooms: its flags are told.
#include "gameplay/areas/area.h"
#include "gameplay/tour/guide_fixture.h"
#include "gameplay/tour/key_item_player_fixture.h"
#include "gameplay/tour/player_fixture.h"
#include "gameplay/tour/reader_fixture.h"
#include "gameplay/tour/story_fixture.h"
#include "main/memory/place_in.h"
#include "main/memory/places.h"
#include "rooms/kit/panel_pad_fixture.h"

namespace {

using namespace area;

// Plays two visits to one floor with the inherited helpers, and checks the flags that the game
// sets on the way. FirstBasementWays holds what both tests share: captions, emptied rooms, and
// comeBack(), which begins the second visit. FirstBasementStory adds the steps, which are listed
// in order in the test. They work on the game's own globals, so a step relies on the room, flags
// and cards left by those before it; only readNote() is put into the hall anew, by comeBack().
class FirstBasementWays : public PanelPad<KeyItemUser<Guide<Reader<PlayerTest>>>> {
protected:
    // Caption numbers are looked up in the room where she stands, so they may repeat: PANEL is 1
    // in the car park, and POD in takePodDown() is 1 in the pod tunnel.
    enum Command : s32 { PANEL = 1, POST = 4, NOTE = 8, READER = 12 };

    static s32 flag(s32 number) { return gameFlagGetNibble(number); }
    static bool isPanelOpen() { return gMcSaveData[0].state.location.view == 21; }

    /// This is about doors and scenes.
    static void sendAllAway() {
        // The armory, the sterilization room and the pod tunnel aren't listed; whoever bars the
        // way there is left to goThroughDoor() and beFree(), which fight.
        for (const u8 area :
             {ShelterB1ElevatorHall, ShelterB1SouthMaintenanceWalkway, ShelterB1Storeroom,
              ShelterB1NorthMaintenanceWalkway, ShelterB1SleepingQuarters, ShelterB1MainCorridor,
              ShelterB1TransferTunnel, ShelterB1AccessTunnel, ShelterB1UndergroundParking}) {
            const GameLocationKey place = {.area = area, .stage = STAGE_SHELTER};
            areaSetPlacementVariant(&place, NOBODY, 1);
        }
    }
    static constexpr u8 NOBODY = 5;

    /// By the lift, out of the sixth basement.
    void comeBack() {
        // These five flags are told, not played. Those earned on the first visit have to stay
        // beside them, as compare() expects both kinds at the end.
        storyGoOnFrom({{GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND},
                       {GAME_FLAG_B1_TRANSFER_TUNNEL_DOOR_UNLOCKED, 1},
                       {GAME_FLAG_SHELTER_ELEVATOR_ENABLED, 1},
                       {GAME_FLAG_B6_NURSERY_PROGRESS, 2},
                       {GAME_FLAG_STORY_DIALOGUE_INDEX, 8}});
        inventorySetCollectedBit(INVENTORY_COLLECTION_ID_HASKELS_CARD);
        sendAllAway();
        enter(placeIn(STAGE_SHELTER, ShelterB1ElevatorHall, {.view = 5, .warp = 3, .variant = NOBODY}));
        ASSERT_TRUE(beFree());
    }
};

class FirstBasementStory : public FirstBasementWays, public testing::WithParamInterface<bool> {
protected:
    FirstBasementStory() { skips = GetParam(); }

public: // its steps
    // The corridor is shut from the hall, so she reaches it the long way, by the storeroom and the
    // sleeping quarters, and ends there for useArmorysCard(). isShut() tries each door, waits, and
    // wants her still in the same room.
    void goRoundDeadLift() {
        ASSERT_TRUE(continueGame("the first basement's hall"));
        storyGoOnFrom(STORY_IN_SHELTER);
        sendAllAway();
        EXPECT_TRUE(isShut(ShelterB1MainCorridor));
        ASSERT_TRUE(goBy({ShelterB1SouthMaintenanceWalkway, ShelterB1Storeroom}));
        EXPECT_TRUE(isShut(ShelterB1Armory));
        ASSERT_TRUE(
            goBy({ShelterB1NorthMaintenanceWalkway, ShelterB1SleepingQuarters, ShelterB1MainCorridor}));
        EXPECT_TRUE(isShut(ShelterB1TransferTunnel)) << "it has no current";
    }
    void useArmorysCard() {
        inventorySetCollectedBit(INVENTORY_COLLECTION_ID_ARMORY_CARDKEY);
        ASSERT_TRUE(goThroughDoor(ShelterB1Armory));
        ASSERT_TRUE(useCaption(READER) && beFree());
        // The card is named so that rowOf() can find its row in the menu; with no item, or one
        // that she lacks, the first row would be used.
        useKeyItem(INVENTORY_COLLECTION_ID_ARMORY_CARDKEY);
        ASSERT_TRUE(beFree());
        EXPECT_EQ(flag(GAME_FLAG_ARMORY_INNER_DOOR_UNLOCKED), 1);
        // The storeroom's door to the armory was shut in goRoundDeadLift(). Now she opens it from
        // the armory's side, and comes back through it.
        ASSERT_TRUE(goBy({ShelterB1Storeroom, ShelterB1Armory, ShelterB1MainCorridor}));
        EXPECT_EQ(flag(GAME_FLAG_B1_ARMORY_STOREROOM_DOOR_UNLOCKED), 1);
        // Opens the hall's door from the corridor's side. readNote() needs that: comeBack() puts
        // her in the hall, and she goes straight into the corridor.
        ASSERT_TRUE(goBy({ShelterB1ElevatorHall, ShelterB1MainCorridor}));
    }
    // The inner doors stay within one area, so they are used as room actions; goThroughDoor() only
    // knows ways to another area.
    void takePodDown() {
        enum InnerDoor { TO_WEST_ROOM = 9, TO_NORTH_HALL = 5 };
        enum { NOTICE = 19, POD = 1 };
        ASSERT_TRUE(goThroughDoor(ShelterB1SterilizationRoom));
        ASSERT_TRUE(useCaption(NOTICE) && beFree());
        ASSERT_TRUE(useAction(TO_WEST_ROOM) && beFree());
        ASSERT_TRUE(useAction(TO_NORTH_HALL) && beFree());
        ASSERT_TRUE(goThroughDoor(ShelterB1PodAccessTunnel) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_B1_POD_TUNNEL_ENTRY_SCENE_SEEN), 1);
        // The first use explains the ride, for which compare() expects a flag of its own. The
        // second sets it off, so after it the wait is for the new area.
        ASSERT_TRUE(useCaption(POD) && beFree());
        ASSERT_TRUE(useCaption(POD));
        ASSERT_TRUE(goOnUntil([] { return gGameSession->location.area == ShelterB2PodAccessTunnel; }));
        ASSERT_TRUE(beFree());
    }
    void readNote() {
        ASSERT_NO_FATAL_FAILURE(comeBack());
        ASSERT_TRUE(goBy({ShelterB1MainCorridor, ShelterB1SleepingQuarters}));
        ASSERT_TRUE(useCaption(NOTE) && beFree());
        // The panel stays shut without this flag, as the last test shows, so this step has to come
        // before callCar().
        EXPECT_EQ(flag(GAME_FLAG_UNDERGROUND_PARKING_PATTERN_KNOWN), 1);
    }
    void callCar() {
        // The keys lie in one row: RED to ENTER are their x, KEYS_Y is the y of all four.
        // RIGHT_CAR is the room's state once the pattern has been entered.
        constexpr s32 RED = -70, BLUE = -13, YELLOW = 11, ENTER = 54, KEYS_Y = 85, RIGHT_CAR = 5;
        ASSERT_TRUE(goBy({ShelterB1MainCorridor, ShelterB1TransferTunnel, ShelterB1AccessTunnel,
                          ShelterB1UndergroundParking}));
        ASSERT_TRUE(useCaption(PANEL) && holdUntil(0, isPanelOpen) && readOn());
        for (const s32 key : {RED, BLUE, YELLOW, ENTER}) {
            ASSERT_TRUE(choose(key, KEYS_Y));
        }
        ASSERT_TRUE(holdUntil(0, mayWalk));
        EXPECT_EQ(gGameSession->location.roomState, RIGHT_CAR);
    }
    void driveUp() {
        enum { LIFT = 11, CAR = 12 };
        ASSERT_TRUE(useAction(LIFT) && beFree());
        ASSERT_TRUE(useCaption(POST) && beFree());
        useKeyItem(INVENTORY_COLLECTION_ID_HASKELS_CARD);
        ASSERT_TRUE(beFree());
        EXPECT_EQ(flag(GAME_FLAG_UNDERGROUND_PARKING_STATE), 2);
        // With 1 put here first, the 2 awaited below must have been written after this line, not
        // by an earlier scene.
        gameFlagSetNibble(GAME_FLAG_SCENE_MUSIC_OVERRIDE, 1);
        ASSERT_TRUE(useAction(CAR));
        // Waits for the flag, not for another area: the story ends during the drive, before any
        // arrival.
        ASSERT_TRUE(goOnUntil([] { return flag(GAME_FLAG_SCENE_MUSIC_OVERRIDE) == 2; })) << "she drives";
    }
    void compare() {
        // Both runs are held to this one list, so a scene that sets its flag only when watched
        // fails the skipped run. Five entries come from comeBack() and not from play, such as the
        // dialogue index 8: whoever changes them there has to change them here.
        EXPECT_EQ(storyFlags(), storyAfter(STORY_IN_SHELTER,
                                           {{GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_B1_POD_TUNNEL_REACHED},
                                            {GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND},
                                            {GAME_FLAG_B1_POD_TUNNEL_ENTRY_SCENE_SEEN, 1},
                                            {GAME_FLAG_B1_CORRIDOR_ELEVATOR_HALL_UNLOCKED, 1},
                                            {GAME_FLAG_B1_ARMORY_STOREROOM_DOOR_UNLOCKED, 1},
                                            {GAME_FLAG_B1_TRANSFER_TUNNEL_DOOR_UNLOCKED, 1},
                                            {GAME_FLAG_SHELTER_ELEVATOR_ENABLED, 1},
                                            {GAME_FLAG_B6_NURSERY_PROGRESS, 2},
                                            {GAME_FLAG_UNDERGROUND_PARKING_PATTERN_KNOWN, 1},
                                            {GAME_FLAG_B1_CORRIDOR_TO_ARMORY_SCENE, 1},
                                            {GAME_FLAG_B1_CORRIDOR_TO_QUARTERS_SCENE, 1},
                                            {GAME_FLAG_ARMORY_INNER_DOOR_UNLOCKED, 1},
                                            {GAME_FLAG_STERILIZATION_NOTES_SEEN, 2},
                                            {GAME_FLAG_UNDERGROUND_PARKING_STATE, 2},
                                            {GAME_FLAG_SCENE_MUSIC_OVERRIDE, 2},
                                            {GAME_FLAG_B1_CORRIDOR_TO_STERILIZATION_SCENE, 1},
                                            {GAME_FLAG_B1_CORRIDOR_TO_TRANSFER_SCENE, 1},
                                            {GAME_FLAG_B1_POD_TUNNEL_RIDE_EXPLAINED, 1},
                                            {GAME_FLAG_B1_ACCESS_TUNNEL_TO_PARKING_SCENE, 1},
                                            {GAME_FLAG_STERILIZATION_COMMAND_19_SEEN, 1},
                                            {GAME_FLAG_B1_SOUTH_WALKWAY_TO_STOREROOM_SCENE, 1},
                                            {GAME_FLAG_B1_NORTH_WALKWAY_TO_QUARTERS_SCENE, 1},
                                            {GAME_FLAG_STERILIZATION_ACTION_9_TEXT_SEEN, 1},
                                            {GAME_FLAG_STORY_DIALOGUE_INDEX, 8}}));
        EXPECT_EQ(storyKeys(), (std::vector<s32>{INVENTORY_COLLECTION_ID_HASKELS_CARD,
                                                 INVENTORY_COLLECTION_ID_ARMORY_CARDKEY,
                                                 INVENTORY_COLLECTION_ID_BRIN_BADGE}));
    }
};

} // namespace

TEST_P(FirstBasementStory, LeadsFromTheDeadLiftToTheCar) {
    playStory<FirstBasementStory>(*this, {{"the walkways", &FirstBasementStory::goRoundDeadLift},
                                          {"the armory", &FirstBasementStory::useArmorysCard},
                                          {"the pod", &FirstBasementStory::takePodDown},
                                          {"the note", &FirstBasementStory::readNote},
                                          {"the panel", &FirstBasementStory::callCar},
                                          {"the car", &FirstBasementStory::driveUp},
                                          {"flags and things", &FirstBasementStory::compare}});
}
INSTANTIATE_TEST_SUITE_P(All, FirstBasementStory, testing::Bool(),
                         [](const testing::TestParamInfo<bool>& skips) {
                             return skips.param ? "Skipped" : "Watched";
                         });

/// By the armory, past the note, and to a panel that nobody can read.
TEST_F(FirstBasementWays, WithoutTheNoteThePanelStaysShut) {
    skips = true;
    ASSERT_TRUE(continueGame("the first basement's hall"));
    storyGoOnFrom(STORY_IN_SHELTER);
    // In the story useArmorysCard() earns this flag. Here it is told, since comeBack() leaves her
    // in the hall, before that door.
    storyGoOnFrom({{GAME_FLAG_B1_CORRIDOR_ELEVATOR_HALL_UNLOCKED, 1}});
    ASSERT_NO_FATAL_FAILURE(comeBack());
    ASSERT_TRUE(goBy({ShelterB1MainCorridor, ShelterB1Armory, ShelterB1Storeroom,
                      ShelterB1NorthMaintenanceWalkway, ShelterB1SleepingQuarters, ShelterB1MainCorridor,
                      ShelterB1TransferTunnel, ShelterB1AccessTunnel, ShelterB1UndergroundParking}));
    ASSERT_TRUE(useCaption(PANEL));
    // What must not happen can't be waited for, so this gives the panel time to open before its
    // view is checked.
    hold(0, 120);
    EXPECT_FALSE(isPanelOpen());
    ASSERT_TRUE(beFree());
    // callCar() gets 5 here; 1 means that no car has been called.
    EXPECT_EQ(gGameSession->location.roomState, 1);
}
