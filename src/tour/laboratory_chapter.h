// The shelter's second basement by lift: a card, a code, and what was bred there. Somebody waits behind the
// pods' locked door, and a switch there frees the platform that leaves for the island.
#pragma once

#include "gameplay/areas/area.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"
#include "tour/story_player.h"

// Plays one chapter as a list of named steps that playStory() gets in their order, and at the end
// compares what has changed. Each step begins where the one before has left the heroine, so they
// can't be reordered or played alone. Inside a step an ASSERT ends it where going on would be
// pointless, while an EXPECT lets the walk go on. The member `way` chooses between a talk with
// Darro and Tobrin's tour, and the last step expects other flags for each.
class LaboratoryChapter : public virtual StoryPlayer {
public:
    void play() {
        // Has to be stored before the first step: compare() measures the flags against it and
        // appends its keys to the two new cards. Stored later, it would already contain what a
        // step had changed.
        beforeChapter = StoryState::now();
        playStory<LaboratoryChapter>(*this, {{"the card", &LaboratoryChapter::takeCard},
                                             {"the operating room", &LaboratoryChapter::readNote},
                                             {"the keyboard", &LaboratoryChapter::typeCode},
                                             {"the terminal", &LaboratoryChapter::askTerminal},
                                             {"the console", &LaboratoryChapter::getOut},
                                             {"a call", &LaboratoryChapter::call},
                                             {"the pod", &LaboratoryChapter::takePodUp},
                                             {"Darro", &LaboratoryChapter::talkToDarro},
                                             {"Tobrin's tour", &LaboratoryChapter::followTobrin},
                                             {"the switches", &LaboratoryChapter::turnSwitches},
                                             {"the platform", &LaboratoryChapter::rideOut},
                                             {"flags and things", &LaboratoryChapter::compare}});
    }

private: // its steps
    // Both takePodUp() and rideOut() hand it to useCaption(), each on its own floor.
    static constexpr s32 POD = 1;

    void takeCard() {
        ASSERT_TRUE(beAlone());
        ASSERT_TRUE(take(INVENTORY_COLLECTION_ID_HASKELS_CARD));
        ASSERT_TRUE(goBy({area::ShelterB2MainCorridor, area::ShelterB2BreedingRoom,
                          area::ShelterB2NorthMaintenanceWalkway}));
        EXPECT_EQ(flag(GAME_FLAG_B2_CORRIDOR_ELEVATOR_HALL_UNLOCKED), 1);
        ASSERT_TRUE(goThroughDoor(area::ShelterB2OperatingRoom));
        EXPECT_EQ(flag(GAME_FLAG_OPERATING_ROOM_NORTH_DOOR_UNLOCKED), 1);
    }
    void readNote() {
        enum Caption { NOTE = 7 };
        // The chain stops at the first part that fails, so beFree() is asked only once the note's
        // caption has been used.
        ASSERT_TRUE(beAlone() && useCaption(NOTE) && beFree());
        ASSERT_TRUE(take(INVENTORY_COLLECTION_ID_STILLERS_CARD));
        ASSERT_TRUE(goThroughDoor(area::ShelterB2Laboratory));
    }
    // The terminal has to be used twice. The first use is over with beFree(); only the second is
    // expected to bring view 11, which counts as the open keypad.
    void typeCode() {
        enum Action { TERMINAL = 1 };
        const auto isKeypadOpen = [] { return gMcSaveData[0].state.location.view == 11; };
        ASSERT_TRUE(beAlone() && useAction(TERMINAL) && beFree()) << "first she looks at it";
        ASSERT_TRUE(useAction(TERMINAL) && holdUntil(0, isKeypadOpen));
        hold(0, 60);
        ASSERT_TRUE(examineKeyboard());
        type("R7KT2WQN5H");
        enterCode();
        // The only proof that the code was taken: neither type() nor enterCode() is asked for a
        // result.
        EXPECT_EQ(flag(GAME_FLAG_SHELTER_B2_LABORATORY_PROGRESS), 1);
    }
    // No useAction() is needed here, since typeCode() ends without beFree() and leaves her at the
    // terminal. The same answer, 11, is given to each of the three questions.
    void askTerminal() {
        constexpr s32 QUIZ = 10, RIGHT = 11;
        ASSERT_TRUE(answer(QUIZ) && readOn());
        for (s32 question = 0; question != 3; question++) {
            // A failure names the question counted from 0, so 2 means the last one.
            ASSERT_TRUE(answer(RIGHT)) << question;
        }
        ASSERT_TRUE(readOn() && beFree());
    }
    // The order counts: the door to the corridor is found shut before the console is used, and
    // call() walks through that same door. The progress was 1 after typeCode() and has to be 3
    // now; a 2 between them isn't asked for.
    void getOut() {
        enum Caption { CONSOLE = 4 };
        EXPECT_TRUE(isShut(area::ShelterB2MainCorridor));
        ASSERT_TRUE(useCaption(CONSOLE) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_SHELTER_B2_LABORATORY_PROGRESS), 3);
        EXPECT_EQ(flag(GAME_FLAG_B1_POD_TUNNEL_R47_DOOR_UNLOCKED), 1);
    }
    void call() {
        ASSERT_TRUE(save());
        ASSERT_TRUE(goThroughDoor(area::ShelterB2MainCorridor) && beAlone());
        EXPECT_EQ(flag(GAME_FLAG_B2_LABORATORY_DOOR_UNLOCKED), 1);
    }
    // Tries the platform first, to show that it stays where it is: its flag has to remain 0 until
    // rideOut() uses the same action in the same corridor. Only then does she walk on to the pod.
    void takePodUp() {
        enum Action { PLATFORM = 10 };
        ASSERT_TRUE(useAction(PLATFORM) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_B2_CORRIDOR_PLATFORM_USED), 0) << "it has no power";
        ASSERT_TRUE(goBy({area::ShelterB2SepticTank, area::ShelterB2PodAccessTunnel}));
        ASSERT_TRUE(beAlone() && useCaption(POD));
        // The pod brings her to the other floor without a door, so the area itself is what is
        // waited for.
        ASSERT_TRUE(goOnUntil([] { return isAt(area::ShelterB1PodAccessTunnel); }));
        ASSERT_TRUE(beFree() && goThroughDoor(area::ShelterR47));
    }
    // Does nothing on the other way, just as followTobrin() does nothing on this one: exactly one
    // of the two is played. Both begin in R47, where takePodUp() ends.
    void talkToDarro() {
        enum Action { DARRO = 1 };
        if (way == WAY_WITH_DARRO) {
            ASSERT_TRUE(useAction(DARRO) && beFree());
            EXPECT_EQ(flag(GAME_FLAG_TERMINAL_ROOM_DARRO_SCENE_SEEN), 1);
        }
    }
    void followTobrin() {
        enum Action { TOUR = 3 };
        // Makes a condition for one stage of the tour. The inner lambda copies `step`, because the
        // parameter is gone by the time goOnUntil() asks. The pointer has to be there as well,
        // since the next thing she does is choose or click.
        const auto comesTo = [](s32 step) {
            return [step] { return flag(GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS) == step && isPointerThere(); };
        };
        if (way == WAY_WITH_DARRO) {
            return;
        }
        ASSERT_TRUE(useAction(TOUR));
        ASSERT_TRUE(goOnUntil(comesTo(2)));
        for (s32 row = 1; row <= 3; row++) {
            ASSERT_TRUE(chooseRow(row)) << row;
            // Speech has to have begun before readOn(), which could otherwise find nothing to read
            // yet.
            ASSERT_TRUE(holdUntil(0, [] { return capIsBusy() != 0; }) && readOn()) << row;
        }
        ASSERT_TRUE(goOnUntil(comesTo(4)));
        const auto isOver = [] { return flag(GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS) == 5; };
        constexpr s32 PAGES = 4; // the first click is only explained
        // Four clicks at most, fewer if the tour ends sooner. If the second click, page 1, brings
        // progress 5, the wait ends by isOver() and the loop stops before page 2.
        for (s32 page = 0; page != PAGES && !isOver(); page++) {
            turnOn();
            // isOver() belongs in the condition: a wait for the pointer alone could fail a tour
            // that is already finished.
            ASSERT_TRUE(goOnUntil([=] { return isOver() || isPointerThere(); })) << page;
        }
        ASSERT_TRUE(beFree());
        // Needed after the loop, which also ends when its four pages are used up.
        EXPECT_EQ(flag(GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS), 5);
    }
    // Played on either way. The rows' map marks are checked at the console, the flags for the
    // doors only after circle has given her back the walk.
    void turnSwitches() {
        enum Action { CONSOLE = 6 };
        ASSERT_TRUE(useAction(CONSOLE));
        // A failed ASSERT returns only from turnOnRow() itself; without this wrapper the step
        // would go on to the next row.
        ASSERT_NO_FATAL_FAILURE(turnOnRow(0, GAME_FLAG_MAP_MARK_B1_TRANSFER_TUNNEL));
        ASSERT_NO_FATAL_FAILURE(turnOnRow(2, GAME_FLAG_MAP_MARK_B2_MAIN_CORRIDOR));
        ASSERT_TRUE(waitForPointer() && pressUntil(PAD_CIRCLE, mayWalk));
        EXPECT_EQ(flag(GAME_FLAG_B1_TRANSFER_TUNNEL_DOOR_UNLOCKED), 1);
        EXPECT_EQ(flag(GAME_FLAG_B2_CORRIDOR_OBSERVATORY_ACCESS), 1);
        ASSERT_TRUE(goThroughDoor(area::ShelterB1PodAccessTunnel) && beAlone());
    }
    /// What she clicks for the first time is only explained.
    void turnOnRow(s32 row, s32 mark) {
        constexpr s32 TIMES = 2;
        // Chosen twice, as the first time may bring nothing but an explanation. readOn() is called
        // only if somebody speaks.
        for (s32 times = 0; times != TIMES; times++) {
            ASSERT_TRUE(chooseRow(row) && (!capIsBusy() || readOn()));
        }
        // A mark of 0 is the goal, so a row whose mark is already 0 isn't pressed at all. If the
        // first press is only explained, the mark is still set and the second press follows.
        for (s32 times = 0; times != TIMES && flag(mark); times++) {
            ASSERT_TRUE(pressButton() && (!capIsBusy() || readOn()));
        }
        EXPECT_EQ(flag(mark), 0) << "the map knows at once";
    }
    // Takes the way of takePodUp() backwards, from R47's tunnel down to the corridor, and uses the
    // platform again.
    void rideOut() {
        enum Action { PLATFORM = 10 };
        ASSERT_TRUE(useCaption(POD));
        ASSERT_TRUE(goOnUntil([] { return isAt(area::ShelterB2PodAccessTunnel); }));
        ASSERT_TRUE(beFree() && goBy({area::ShelterB2SepticTank, area::ShelterB2MainCorridor}));
        ASSERT_TRUE(beAlone() && useAction(PLATFORM));
        // The flag is awaited apart from the arrival, so a platform that never starts and a ride
        // that never ends fail at different lines.
        ASSERT_TRUE(goOnUntil([] { return flag(GAME_FLAG_B2_CORRIDOR_PLATFORM_USED) != 0; }));
        ASSERT_TRUE(goOnUntil([] { return isIn(area::VerdanceObservatory); }));
        EXPECT_EQ(flag(GAME_FLAG_STORY_CHAPTER), CHAPTER_ISLAND);
        EXPECT_EQ(flag(GAME_FLAG_B2_CORRIDOR_PLATFORM_USED), 1);
    }
    // Compared for equality: a flag that changed unexpectedly fails this as much as one that
    // didn't change. The values are those after the chapter, so a 0 means a flag that was set
    // before and has been cleared.
    void compare() {
        StoryFlags changes = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND},
                              {GAME_FLAG_SHELTER_B2_LABORATORY_PROGRESS, 3},
                              {GAME_FLAG_SHELTER_MAP_PAGES_1_TO_3_KNOWN, 1},
                              {GAME_FLAG_SHELTER_MAP_PAGES_4_TO_6_KNOWN, 1},
                              {GAME_FLAG_OPERATING_ROOM_NORTH_DOOR_UNLOCKED, 1},
                              {GAME_FLAG_B2_CORRIDOR_ELEVATOR_HALL_UNLOCKED, 1},
                              {GAME_FLAG_B2_LABORATORY_DOOR_UNLOCKED, 1},
                              {GAME_FLAG_B1_TRANSFER_TUNNEL_DOOR_UNLOCKED, 1},
                              {GAME_FLAG_B1_POD_TUNNEL_R47_DOOR_UNLOCKED, 1},
                              {GAME_FLAG_B2_CORRIDOR_OBSERVATORY_ACCESS, 1},
                              {GAME_FLAG_B2_CORRIDOR_PLATFORM_USED, 1},
                              {GAME_FLAG_B2_OPERATING_TO_LAB_SCENE, 1},
                              {GAME_FLAG_LABORATORY_CONSOLE_FIRST_USE, 1},
                              {GAME_FLAG_MAP_MARK_B2_CORRIDOR_LABORATORY, 0},
                              {GAME_FLAG_MAP_MARK_B1_TRANSFER_TUNNEL, 0},
                              {GAME_FLAG_MAP_MARK_B2_CORRIDOR_ELEVATOR_HALL, 0},
                              {GAME_FLAG_MAP_MARK_OPERATING_ROOM_NORTH, 0}};
        // insert() keeps an entry that is already there, so a flag whose value depends on the way
        // must stand in both branches and not in the common list. The dialogue index does: 4 here,
        // 5 with Tobrin.
        if (way == WAY_WITH_DARRO) {
            changes.insert({{GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_TERMINAL_ROOM_DARRO_MET},
                            {GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_OBSERVATORY},
                            {GAME_FLAG_SHELTER_DARRO_PROGRESS, 2},
                            {GAME_FLAG_TERMINAL_ROOM_DARRO_SCENE_SEEN, 1},
                            {GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0},
                            {GAME_FLAG_STORY_DIALOGUE_INDEX, 4}});
        } else {
            changes.insert({{GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_TERMINAL_ROOM_TOBRIN_MET},
                            {GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS, 5},
                            {GAME_FLAG_TERMINAL_ROOM_TOBRIN_TALK_COUNT, 1},
                            {GAME_FLAG_TERMINAL_ROOM_SOUND_PLAYED, 1},
                            {GAME_FLAG_B2_CORRIDOR_ACCESS_SCENE_SEEN, 1},
                            {GAME_FLAG_STORY_DIALOGUE_INDEX, 5}});
        }
        // Not each game comes here with this flag. Only one that had it stored before the chapter
        // can show it as a change to 0.
        if (beforeChapter.flags.contains(GAME_FLAG_COMPANION_2_SCHEDULE)) {
            changes[GAME_FLAG_COMPANION_2_SCHEDULE] = 0;
        }
        EXPECT_EQ(storyChanges(beforeChapter.flags), changes);
        // Order counts, since vectors are compared element by element: the two new cards have to
        // come before everything she had. With keys a and b before, the list is Haskel's card,
        // Stiller's card, a, b.
        std::vector<s32> keys = {INVENTORY_COLLECTION_ID_HASKELS_CARD, INVENTORY_COLLECTION_ID_STILLERS_CARD};
        keys.insert(keys.end(), beforeChapter.keys.begin(), beforeChapter.keys.end());
        EXPECT_EQ(storyKeys(), keys);
    }
};
