// The shelter's sixth basement: out of Yrel's lift into the corridor, through the training room to the
// nursery, where a telephone rings, and with Yrel through the growth room's fog up into the garden.
#pragma once

#include "gameplay/heroine/companion_fixture.h"
#include "main/sound/sound.h"
#include "stages/verdance/verdance_areas.h"
#include "tour/story_player.h"

// The base is virtual so that a class made of several chapters has a single StoryPlayer, with one
// state for all of them.
class DeepChapter : public virtual StoryPlayer {
public:
    // The order is fixed: each part starts in the room and with the flags that the one before has
    // left, and the last compares with what the first has noted.
    void play() {
        playStory<DeepChapter>(*this, {{"the corridor", &DeepChapter::passYrel},
                                       {"the training room", &DeepChapter::fellStinger},
                                       {"the telephone", &DeepChapter::answerCall},
                                       {"Darro, and a death", &DeepChapter::loseTalk},
                                       {"the nursery's door", &DeepChapter::fleeFromNursery},
                                       {"the growth room", &DeepChapter::leadYrelOut},
                                       {"flags and things", &DeepChapter::compare}});
    }

private:
    // Asks the sound that is playing and not a flag, so the checks notice a call that goes on
    // after the story has ended it.
    static bool isRinging() { return sndScriptHasActiveId(0x55160001); }
    static s32 yrelsZ() { return TestCompanion::place().vz; }
    /// She only follows whom she sees near by.
    bool leadYrelTo(s32 z) {
        constexpr s32 TRIES = 8, NEAR = 1700, MIDDLE_X = 2500;
        // Walks to the point and gives Yrel 240 frames to come within 1700 of it, then goes there
        // again if she hasn't. Only z is compared, and the way leads towards smaller z: for 5200
        // she has to be below 6900.
        for (s32 tries = 0; tries != TRIES; tries++) {
            if (beFree() && goTo(MIDDLE_X, z) &&
                holdUntil(
                    0, [z] { return yrelsZ() < z + NEAR; }, 240)) {
                return true;
            }
        }
        return false;
    }

    void passYrel() {
        // Has to be read before the first door, or changes made on the way would count as old and
        // be missed in compare().
        mBefore = storyFlags();
        ASSERT_TRUE(goThroughDoor(area::ShelterB6Corridor));
        hold(0, 60);
        ASSERT_TRUE(beAlone());
        EXPECT_EQ(goal(), OBJECTIVE_B6_CORRIDOR_YREL_BEATEN);
        EXPECT_TRUE(isShut(area::VerdanceYrelElevator));
        ASSERT_TRUE(goThroughDoor(area::ShelterB6TrainingRoom));
    }
    void fellStinger() {
        hold(0, 60);
        ASSERT_TRUE(beAlone());
        ASSERT_TRUE(goOnUntil([] { return isIn(area::ShelterB6Nursery); }));
    }
    void answerCall() {
        enum { DARRO = 1, SHUT_DOOR = 3 };
        ASSERT_TRUE(TestCompanion::task()) << "Yrel is here";
        EXPECT_EQ(goal(), OBJECTIVE_B6_NURSERY_REACHED);
        EXPECT_TRUE(isRinging());
        EXPECT_TRUE(isShut(area::ShelterB6GrowthRoom));
        // Talking works while the telephone rings, but it must not count: the counter stays at 0
        // until the call is over.
        ASSERT_TRUE(useAction(DARRO) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_B6_NURSERY_TALK_COUNT), 0) << "it rings too loud";
        // This save is also what loseTalk() comes back to after the death, with the call over and
        // no talk counted.
        ASSERT_TRUE(save()) << "the call ends with it";
        EXPECT_FALSE(isRinging());
        EXPECT_EQ(goal(), OBJECTIVE_B6_NURSERY_HAS_TELEPHONED);
        // Tried too early on purpose: before the talk with Darro the door must leave her in the
        // nursery.
        ASSERT_TRUE(useAction(SHUT_DOOR));
        hold(0, 30);
        EXPECT_TRUE(isIn(area::ShelterB6Nursery)) << "she hasn't asked Darro";
    }
    void loseTalk() {
        constexpr s32 DARRO = 1;
        ASSERT_TRUE(useAction(DARRO) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_B6_NURSERY_TALK_COUNT), 1);
        // The talk just counted came after the save, so dying takes it back. That is why
        // fleeFromNursery() talks to Darro again and compare() still expects a count of 1, not 2.
        ASSERT_NO_FATAL_FAILURE(dieAndContinue());
        EXPECT_FALSE(isRinging());
    }
    void fleeFromNursery() {
        enum { DARRO = 1, YREL, SHUT_DOOR };
        ASSERT_TRUE(useAction(YREL) && beFree());
        ASSERT_TRUE(useAction(DARRO) && beFree());
        // Checked after both talks, with Yrel first and Darro second; only then is the door tried
        // again.
        EXPECT_EQ(goal(), OBJECTIVE_B6_NURSERY_HAS_TALKED);
        (void)useAction(SHUT_DOOR); // on the way there it begins
        ASSERT_TRUE(goOnUntil([] { return isIn(area::ShelterB6GrowthRoom); }));
    }
    void leadYrelOut() {
        enum { LAST_GLASS = 1, EXIT = 2 };
        EXPECT_EQ(goal(), OBJECTIVE_B6_GROWTH_ROOM_REACHED);
        ASSERT_TRUE(TestCompanion::task());
        // Up to -200 the points are 1800 apart, a little more than the 1700 that leadYrelTo()
        // allows. A Yrel who stayed at 7000 isn't below 6900, so she must have followed before the
        // next point counts.
        for (const s32 z : {7000, 5200, 3400, 1600, -200, -1500}) {
            EXPECT_TRUE(leadYrelTo(z)) << z;
        }
        ASSERT_TRUE(useCaption(LAST_GLASS) && beFree());
        EXPECT_EQ(flag(GAME_FLAG_GROWTH_ROOM_YREL_TALK_SEEN), 1);
        EXPECT_TRUE(leadYrelTo(-3700));
        // Yrel has to be near when the exit is used, hence one more stretch with her to -3700
        // after the talk at the glass.
        ASSERT_TRUE(useAction(EXIT));
        ASSERT_TRUE(goOnUntil([] { return isIn(area::VerdanceGarden); })) << "Yrel is at " << yrelsZ();
        EXPECT_EQ(gGameSession->location.variant, 2) << "where Yrel hides";
        EXPECT_FALSE(TestCompanion::task()) << "she has run ahead";
    }
    void compare() {
        // Compares all story flags and not only those named: the ones from the lift with these
        // values put in. A flag that changes without being listed fails as well, and a 0 says that
        // the flag must be clear at the end.
        EXPECT_EQ(storyFlags(), storyAfter(mBefore, {{GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0},
                                                     {GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_GARDEN_REACHED},
                                                     {GAME_FLAG_B1_CORRIDOR_ELEVATOR_HALL_UNLOCKED, 0},
                                                     {GAME_FLAG_B2_CORRIDOR_ELEVATOR_HALL_UNLOCKED, 1},
                                                     {GAME_FLAG_SHELTER_WATCHERS_DISABLED, 0},
                                                     {GAME_FLAG_B6_NURSERY_PROGRESS, 2},
                                                     {GAME_FLAG_B6_NURSERY_TALK_COUNT, 1},
                                                     {GAME_FLAG_GROWTH_ROOM_YREL_TALK_SEEN, 1},
                                                     {GAME_FLAG_ALTAR_SWITCH_ON, 0},
                                                     {GAME_FLAG_SHELTER_PODS_OUT_OF_ORDER, 1},
                                                     {GAME_FLAG_STORY_DIALOGUE_INDEX, 8},
                                                     {GAME_FLAG_MAP_MARK_B2_CORRIDOR_ELEVATOR_HALL, 0}}));
    }

    StoryFlags mBefore; // in the lift
};
