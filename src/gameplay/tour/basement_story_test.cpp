// The shelter's second basement, twice: by pod, until a door wants a card, and later by lift, from the card
// on the guard's desk to the platform that leaves for the island. Once with all scenes watched, once with all
// skipped. What lies between both visits happens in other rooms: its flags are told.
#include "gameplay/areas/area.h"
#include "gameplay/scripts/caption_text.h"
#include "gameplay/tour/guide_fixture.h"
#include "gameplay/tour/player_fixture.h"
#include "gameplay/tour/reader_fixture.h"
#include "gameplay/tour/story_fixture.h"
#include "main/memory/place_in.h"
#include "main/memory/places.h"
#include "rooms/kit/panel_pad_fixture.h"
#include "rooms/shelter_b2_septic_tank/diver_fighter_fixture.h"

namespace {

using namespace area;

// Plays the basement as one long story in ten steps, which can't change places: a step begins in
// the room and with the flags that the one before it left. Only takePodDown() and comeByLift() put
// her into a room with enter(); otherwise she goes from door to door, and the steps check flags
// that doors and scenes set on the way. The last step compares all story flags and keys with one
// list, the same for both runs, so a skipped scene has to leave behind what a watched one does.
class BasementStory : public DiverFighter<PanelPad<Guide<Reader<PlayerTest>>>>,
                      public testing::WithParamInterface<bool> {
protected:
    // Set before any step runs, as scenes begin already in the first one.
    BasementStory() { skips = GetParam(); }

    // Static, so that lambdas without a capture can call it, as the one in ridesOut() does.
    static s32 flag(s32 number) { return gameFlagGetNibble(number); }

    /// This is about doors and scenes. The updates of one scene bring others.
    static void sendAllAway() {
        // The septic tank is left out on purpose, as crossTank() needs its divers. goBackToPod()
        // empties it once they are beaten.
        for (const u8 area : {ShelterB2ElevatorHall, ShelterB2OperatingRoom, ShelterB2Laboratory,
                              ShelterB2BreedingRoom, ShelterB2MainCorridor, ShelterB2PodAccessTunnel}) {
            const GameLocationKey place = {.area = area, .stage = STAGE_SHELTER};
            areaSetPlacementVariant(&place, NOBODY, 1);
        }
    }
    static constexpr u8 NOBODY = 5;

    /// Takes the answer with this key, wherever it stands.
    bool answer(s32 key) {
        if (!holdUntil(0, [] { return capIsBusy() != 0; })) {
            return false;
        }
        s32 number = 0;
        // Only record 0 of the chosen sequence is searched, so the question has to be the first
        // caption of its sequence.
        for (const u16* code = capCaptionFindRecord(gCapSelectedSequence, 0)->textRef.text;
             *code != CAP_CAPTION_TEXT_END; code++) {
            if ((*code & CAP_CAPTION_TEXT_KIND_MASK) == CAP_CAPTION_TEXT_CHOICE) {
                if ((*code & 0xFF) == key) {
                    return readOn(number);
                }
                number++;
            }
        }
        return false;
    }

public: // its steps
    void takePodDown() {
        ASSERT_TRUE(continueGame("the pod's lower station"));
        hold(0, 120);
        storyGoOnFrom(STORY_IN_SHELTER);
        // These come on top of STORY_IN_SHELTER, so they have to follow it. compare() starts from
        // the same state and lists the first two again.
        storyGoOnFrom({{GAME_FLAG_B1_POD_TUNNEL_ENTRY_SCENE_SEEN, 1},
                       {GAME_FLAG_B1_POD_TUNNEL_RIDE_EXPLAINED, 1},
                       {GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_B1_POD_TUNNEL_REACHED}});
        sendAllAway();
        enter(placeIn(STAGE_SHELTER, ShelterB2PodAccessTunnel, {.view = 4, .warp = 3, .variant = NOBODY}));
        ASSERT_TRUE(beFree());
        EXPECT_TRUE(isShut(ShelterR48));
        ASSERT_TRUE(goThroughDoor(ShelterB2SepticTank));
    }
    void crossTank() {
        goTo(0, -2600);
        hold(0, 20);
        ASSERT_TRUE(beFree());
        EXPECT_EQ(flag(GAME_FLAG_SEPTIC_TANK_ENCOUNTER_PHASE), 1) << "divers have passed";
        goTo(0, -6200);
        // An active battle isn't enough: while `eventState` is set a scene still runs, and
        // outliveDivers() is to begin only when she can act.
        ASSERT_TRUE(goOnUntil([] { return sceneIsBattleActive() && !gGameSession->eventState; }));
        ASSERT_TRUE(outliveDivers());
        ASSERT_TRUE(goThroughDoor(ShelterB2MainCorridor));
    }
    void seeWhatHasHatched() {
        enum Caption { BURST = 22 };
        // Seen from the corridor, this door stays shut for the whole first visit. She opens it
        // from within, at the end of askTerminal().
        EXPECT_TRUE(isShut(ShelterB2Laboratory));
        ASSERT_TRUE(goThroughDoor(ShelterB2BreedingRoom));
        ASSERT_TRUE(beAlone() && useCaption(BURST) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_BREEDING_ROOM_FIRST_SCENE_SEEN), 1);
        ASSERT_TRUE(goThroughDoor(ShelterB2NorthMaintenanceWalkway));
    }
    void meetWhatHangsThere() {
        constexpr PlanAction BEFORE_DOOR = {.middle = {2050, -3000}, .width = 600, .depth = 600};
        walkInto(BEFORE_DOOR);
        ASSERT_TRUE(beAlone());
        EXPECT_EQ(flag(GAME_FLAG_B2_NORTH_WALKWAY_SCENE_SEEN), 1);
        // The first visit can go no further than this door. comeByLift() passes it later, after
        // she has taken the card in the elevator hall.
        ASSERT_TRUE(isShut(ShelterB2OperatingRoom)) << "it wants a card";
    }
    void goBackToPod() {
        constexpr s32 POD = 1;
        // Sent away a second time, because the scenes since takePodDown() may have brought others
        // into these rooms.
        sendAllAway();
        const GameLocationKey tank = {.area = ShelterB2SepticTank, .stage = STAGE_SHELTER};
        areaSetPlacementVariant(&tank, NOBODY, 1);
        ASSERT_TRUE(goBy(
            {ShelterB2BreedingRoom, ShelterB2MainCorridor, ShelterB2SepticTank, ShelterB2PodAccessTunnel}));
        ASSERT_TRUE(beAlone());
        ASSERT_TRUE(useCaption(POD));
        // The question stays unanswered: the next step sets new flags and enters the elevator hall
        // instead of riding on.
        EXPECT_TRUE(holdUntil(0, [] { return capIsBusy() != 0; })) << "it asks";
    }
    void comeByLift() {
        // Stands for the rooms between both visits. The flags are set before enter(), so that the
        // hall is loaded with them.
        storyGoOnFrom({{GAME_FLAG_SHELTER_ELEVATOR_ENABLED, 1},
                       {GAME_FLAG_SHELTER_DARRO_PARTED, 1},
                       {GAME_FLAG_COMPANION_1_SCHEDULE, 0}});
        enter(placeIn(STAGE_SHELTER, ShelterB2ElevatorHall, {.view = 5, .warp = 2, .variant = NOBODY}));
        ASSERT_TRUE(beAlone() && take(INVENTORY_COLLECTION_ID_HASKELS_CARD));
        ASSERT_TRUE(goBy({ShelterB2MainCorridor, ShelterB2BreedingRoom, ShelterB2NorthMaintenanceWalkway}));
        // Nothing sets this flag here by hand: going out of the hall into the corridor has to do
        // it. The operating room's flag below is checked in the same way.
        EXPECT_EQ(flag(GAME_FLAG_B2_CORRIDOR_ELEVATOR_HALL_UNLOCKED), 1);
        ASSERT_TRUE(goThroughDoor(ShelterB2OperatingRoom));
        EXPECT_EQ(flag(GAME_FLAG_OPERATING_ROOM_NORTH_DOOR_UNLOCKED), 1);
    }
    void readNote() {
        enum Caption { NOTE = 7 };
        ASSERT_TRUE(beAlone() && useCaption(NOTE) && beFree());
        ASSERT_TRUE(take(INVENTORY_COLLECTION_ID_STILLERS_CARD));
        ASSERT_TRUE(goThroughDoor(ShelterB2Laboratory));
    }
    /// She has typed the code: the laboratory's own tests do that.
    void askTerminal() {
        // TERMINAL and CONSOLE are things in the room that she uses, while QUIZ and RIGHT are low
        // bytes of choices, which answer() looks for.
        constexpr s32 TERMINAL = 1, CONSOLE = 4, QUIZ = 10, RIGHT = 11;
        // The keypad has a view of its own, so the saved location tells when it has opened. This
        // 11 has nothing to do with RIGHT.
        const auto isKeypadOpen = [] { return gMcSaveData[0].state.location.view == 11; };
        gameFlagSetNibble(GAME_FLAG_LABORATORY_CONSOLE_FIRST_USE, 1);
        // Progress 1 takes the place of typing the code. It has to be set before she uses the
        // terminal; the console then brings it to 3, which is checked below.
        gameFlagSetNibble(GAME_FLAG_SHELTER_B2_LABORATORY_PROGRESS, 1);
        ASSERT_TRUE(beAlone() && useAction(TERMINAL) && holdUntil(0, isKeypadOpen));
        hold(0, 60);
        ASSERT_TRUE(choose(-120, 40) && readOn());
        hold(0, 160);
        ASSERT_TRUE(choose(108, 72));
        hold(0, 400);
        ASSERT_TRUE(answer(QUIZ) && readOn());
        // The right choice has the same key in all three questions but may stand at another place
        // in each, so answer() searches anew every time.
        for (s32 question = 0; question != 3; question++) {
            ASSERT_TRUE(answer(RIGHT)) << question;
        }
        ASSERT_TRUE(readOn() && beFree());
        // The quiz alone doesn't open the way out. Only after the console has been used does she
        // go through this same door, and that sets the door's own flag.
        EXPECT_TRUE(isShut(ShelterB2MainCorridor));
        ASSERT_TRUE(useCaption(CONSOLE) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_SHELTER_B2_LABORATORY_PROGRESS), 3);
        EXPECT_EQ(flag(GAME_FLAG_B1_POD_TUNNEL_R47_DOOR_UNLOCKED), 1);
        ASSERT_TRUE(goThroughDoor(ShelterB2MainCorridor));
        EXPECT_EQ(flag(GAME_FLAG_B2_LABORATORY_DOOR_UNLOCKED), 1);
    }
    // Tries the platform twice. Without OBSERVATORY_ACCESS its scene ends and she is free again in
    // the corridor, with the flag still 0; with it the ride begins and the chapter changes.
    void ridesOut() {
        constexpr s32 PLATFORM = 10;
        ASSERT_TRUE(beAlone());
        ASSERT_TRUE(useAction(PLATFORM));
        ASSERT_TRUE(beFree());
        EXPECT_EQ(flag(GAME_FLAG_B2_CORRIDOR_PLATFORM_USED), 0) << "it has no power";
        ASSERT_TRUE(goBy(
            {ShelterB2SepticTank, ShelterB2PodAccessTunnel, ShelterB2SepticTank, ShelterB2MainCorridor}));
        storyGoOnFrom({{GAME_FLAG_B2_CORRIDOR_OBSERVATORY_ACCESS, 1}}); // the terminal room's switch
        ASSERT_TRUE(useAction(PLATFORM));
        // Waits for the flag and not for beFree(), since the ride leads out of this basement.
        ASSERT_TRUE(goOnUntil([] { return flag(GAME_FLAG_B2_CORRIDOR_PLATFORM_USED) != 0; }));
        EXPECT_EQ(flag(GAME_FLAG_STORY_CHAPTER), CHAPTER_ISLAND);
    }
    void compare() {
        // One comparison of everything, so a flag that a step changes by mistake shows up, too.
        // Some values are the last of several: the tank's phase was 1 when the divers passed and
        // has to be 2 after the fight.
        EXPECT_EQ(storyFlags(),
                  storyAfter(STORY_IN_SHELTER,
                             {{GAME_FLAG_SHELTER_MAP_PAGES_1_TO_3_KNOWN, 1},
                              {GAME_FLAG_SHELTER_MAP_PAGES_4_TO_6_KNOWN, 1},
                              {GAME_FLAG_COMPANION_2_SCHEDULE, 0},
                              {GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND},
                              {GAME_FLAG_B1_POD_TUNNEL_ENTRY_SCENE_SEEN, 1},
                              {GAME_FLAG_B2_NORTH_WALKWAY_SCENE_SEEN, 1},
                              {GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_B2_LABORATORY_DONE_WITH_DARRO},
                              {GAME_FLAG_OPERATING_ROOM_NORTH_DOOR_UNLOCKED, 1},
                              {GAME_FLAG_B2_CORRIDOR_ELEVATOR_HALL_UNLOCKED, 1},
                              {GAME_FLAG_B2_CORRIDOR_OBSERVATORY_ACCESS, 1},
                              {GAME_FLAG_B2_LABORATORY_DOOR_UNLOCKED, 1},
                              {GAME_FLAG_B1_POD_TUNNEL_R47_DOOR_UNLOCKED, 1},
                              {GAME_FLAG_SHELTER_ELEVATOR_ENABLED, 1},
                              {GAME_FLAG_SHELTER_DARRO_PARTED, 1},
                              {GAME_FLAG_SHELTER_B2_LABORATORY_PROGRESS, 3},
                              {GAME_FLAG_B2_CORRIDOR_PLATFORM_USED, 1},
                              {GAME_FLAG_SEPTIC_TANK_ENCOUNTER_PHASE, 2},
                              {GAME_FLAG_BREEDING_ROOM_FIRST_SCENE_SEEN, 1},
                              {GAME_FLAG_B1_POD_TUNNEL_RIDE_EXPLAINED, 1},
                              {GAME_FLAG_B2_SEPTIC_TANK_TO_CORRIDOR_SCENE, 1},
                              {GAME_FLAG_B2_POD_TUNNEL_TO_SEPTIC_SCENE, 1},
                              {GAME_FLAG_B2_CORRIDOR_TO_SEPTIC_SCENE, 1},
                              {GAME_FLAG_B2_CORRIDOR_TO_BREEDING_SCENE, 1},
                              {GAME_FLAG_B2_NORTH_WALKWAY_TO_BREEDING_SCENE, 1},
                              {GAME_FLAG_B2_OPERATING_TO_LAB_SCENE, 1},
                              {GAME_FLAG_LABORATORY_CONSOLE_FIRST_USE, 1},
                              {GAME_FLAG_STORY_DIALOGUE_INDEX, 3},
                              {GAME_FLAG_MAP_MARK_POD_TUNNEL_R48, 2},
                              {GAME_FLAG_MAP_MARK_B2_MAIN_CORRIDOR, 2}}));
        // The order counts, as vectors are compared element by element: the card from the hall
        // comes before the one from the operating room. No step takes the badge, yet it has to be
        // there.
        EXPECT_EQ(storyKeys(), (std::vector<s32>{INVENTORY_COLLECTION_ID_HASKELS_CARD,
                                                 INVENTORY_COLLECTION_ID_STILLERS_CARD,
                                                 INVENTORY_COLLECTION_ID_BRIN_BADGE}));
    }
};

} // namespace

TEST_P(BasementStory, LeadsFromThePodToThePlatform) {
    playStory<BasementStory>(*this, {{"the pod", &BasementStory::takePodDown},
                                     {"the septic tank", &BasementStory::crossTank},
                                     {"the breeding room", &BasementStory::seeWhatHasHatched},
                                     {"the walkway", &BasementStory::meetWhatHangsThere},
                                     {"the way back", &BasementStory::goBackToPod},
                                     {"the lift", &BasementStory::comeByLift},
                                     {"the operating room", &BasementStory::readNote},
                                     {"the laboratory", &BasementStory::askTerminal},
                                     {"the platform", &BasementStory::ridesOut},
                                     {"flags and things", &BasementStory::compare}});
}
// Bool() gives false and then true, so the whole story runs twice. The names end in Watched and
// Skipped instead of 0 and 1, which tells at once which run has failed.
INSTANTIATE_TEST_SUITE_P(All, BasementStory, testing::Bool(), [](const testing::TestParamInfo<bool>& skips) {
    return skips.param ? "Skipped" : "Watched";
});
