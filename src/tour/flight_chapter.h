// From the fire escape to the desert: up to the landing pad, the fight, the flight, the briefing, Tobrin's
// car, and the arrival.
#pragma once

#include "gameplay/areas/area.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/helicopter_landing_pad/landing_pad_fixture.h"
#include "stages/saltreach/saltreach_areas.h"
#include "tour/story_player.h"

#include <vector>

// Plays the steps in a fixed order, each relying on where and in what state the last has left the
// game. The fight itself comes from the inherited meetOstrane and shootOstrane. After it the steps
// mostly wait for an area, a flag or an open window before they press anything, and talkToTobrin
// hands over to driveToDesert in the middle of a conversation. The last step compares flags, keys
// and things with what the story should have given her.
class FlightChapter : public LandingPadPlayer {
public:
    void play() {
        playStory<FlightChapter>(*this, {{"the stairs", &FlightChapter::climbStairs},
                                         {"the fight", &FlightChapter::beatOstrane},
                                         {"the flight", &FlightChapter::flyHome},
                                         {"the office", &FlightChapter::readPapers},
                                         {"the car park", &FlightChapter::talkToTobrin},
                                         {"the desert", &FlightChapter::driveToDesert},
                                         {"flags and things", &FlightChapter::compare}});
    }

private: // its steps
    static bool isReading() { return gGameSession->uiOpen; }

    void climbStairs() { ASSERT_TRUE(goThroughDoor(area::MeridaneHelicopterLandingPad)); }
    void beatOstrane() {
        // An ASSERT in a called function only leaves that function; this wrapper makes the step
        // stop as well, so she doesn't shoot before the meeting has succeeded.
        ASSERT_NO_FATAL_FAILURE(meetOstrane());
        ASSERT_NO_FATAL_FAILURE(shootOstrane());
        EXPECT_EQ(objectiveNow(), OBJECTIVE_MERIDANE_OSTRANE_DEFEATED);
    }
    void flyHome() {
        ASSERT_NO_FATAL_FAILURE(goToLift());
        ASSERT_NO_FATAL_FAILURE(answer(true));
        ASSERT_TRUE(goOnUntil([] { return isAt(area::BrinR18); }));
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX), 7);
        // A vector is compared in order, so the sequence of the keys counts, not just which ones
        // she has.
        EXPECT_EQ(storyKeys(), (std::vector<s32>{INVENTORY_COLLECTION_ID_ARMORY_CARDKEY,
                                                 INVENTORY_COLLECTION_ID_VESSOP_JOURNAL,
                                                 INVENTORY_COLLECTION_ID_BRIN_BADGE}));
    }
    /// She reads one paper after the other, until she has seen the desert's map.
    void readPapers() {
        constexpr s32 PAPERS = 4;
        const auto isBriefed = [] { return isIn(area::BrinParking); };
        // Waits for either the next paper or the end of the briefing, so the loop needn't know how
        // many papers there are.
        const auto goOn = [&] { return goOnUntil([=] { return isReading() || isBriefed(); }); };
        // The order of the conditions matters: goOn() waits first, and only then is its result
        // looked at. After the fourth paper it waits once more before the count ends the loop,
        // which leaves time for the change to the car park.
        for (s32 papers = 0; goOn() && !isBriefed() && papers != PAPERS; papers++) {
            hold(0, 20);
            press(PAD_DOWN);
            hold(0, 10);
            press(PAD_CROSS);
            hold(0, 40);
            ASSERT_TRUE(pressUntil(gPadCancelButtonMask, [] { return !isReading(); }));
        }
        // Tells a finished briefing from a loop that ended because a wait failed or the papers ran
        // out.
        ASSERT_TRUE(isBriefed());
        EXPECT_EQ(gMcSaveData[0].state.location.warp, 3);
        EXPECT_EQ(gGameSession->location.roomState, 3);
    }
    void talkToTobrin() {
        // The flag counts up from 1 to 3 with the talks. Waiting for the exact number keeps her
        // from starting the same talk twice.
        for (const s32 talks : {1, 2, 3}) {
            ASSERT_TRUE(goOnUntil([=] {
                return gameFlagGetNibble(GAME_FLAG_BRIN_PARKING_SALTREACH_DEPARTURE_STATE) == talks &&
                       mayWalk();
            }));
            hold(0, 60);
            ASSERT_TRUE(goTo(-900, 1400) && turnTo(FACING_EAST));
            // Stops as soon as the script has taken over. After the third talk that script is
            // still running, and driveToDesert answers its question.
            ASSERT_TRUE(pressUntil(PAD_CROSS, [] { return capIsBusy() != 0; }));
        }
    }
    /// She gives Tobrin the second of three answers.
    void driveToDesert() {
        // The pause gives the question time to appear, as a press before it would be lost; one
        // press to the right then leads from the first answer to the second.
        hold(0, 100);
        press(PAD_RIGHT);
        hold(0, 6);
        press(PAD_CROSS);
        ASSERT_TRUE(goOnUntil([] { return objectiveNow() == OBJECTIVE_SALTREACH_REACHED && mayWalk(); }));
        EXPECT_EQ(gGameSession->location.area, area::SaltreachGasStation);
    }
    void compare() {
        expectStoryFlags(STORY_IN_DESERT);
        // The three keys that flyHome has checked must still be there, behind four newer ones.
        EXPECT_EQ(
            storyKeys(),
            (std::vector<s32>{INVENTORY_COLLECTION_ID_SALTREACH_MAP, INVENTORY_COLLECTION_ID_MANUAL,
                              INVENTORY_COLLECTION_ID_QUOR_PHOTO, INVENTORY_COLLECTION_ID_BRIN_SEARCH_WARRANT,
                              INVENTORY_COLLECTION_ID_ARMORY_CARDKEY, INVENTORY_COLLECTION_ID_VESSOP_JOURNAL,
                              INVENTORY_COLLECTION_ID_BRIN_BADGE}));
        EXPECT_EQ(storyThings(), (std::vector<s32>{INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_GPS,
                                                   INVENTORY_ITEM_ASSAULT_SUIT, INVENTORY_ITEM_M93R,
                                                   INVENTORY_ITEM_TONFA_BATON, INVENTORY_ITEM_9MM_PB}));
    }
};
