/*
 * Drives the yard's day and night room tasks without playing the game, by asking for doors,
 * sending commands and triggering actions. A test sets the story flags, makes its request, and
 * then compares the answer with the flags left behind, because a door here may also move the story
 * on. The base fixture stands her in the yard, and the two derived ones choose stage and task.
 * Table rows share one fixture, so flags are set anew for each row and the room is left at its
 * end.
 */
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

#include <tuple>

namespace {

// Comparison takes in the whole passage, so these two also demand that entry and room state keep
// their defaults.
constexpr Passage REFUSED = {ROOM_VARIANT_TRANSITION_REFUSED}, HANDLED = {ROOM_VARIANT_TRANSITION_HANDLED};

class JunkYard : public RoomRulesTest {
protected:
    JunkYard(u8 stage, TaskFunc task) : RoomRulesTest(task) {
        standAt({.view = 2,
                 .roomState = 1,
                 .area = area::SaltreachJunkYard,
                 .stage = stage,
                 .warp = 1,
                 .variant = 1});
    }

    // The bank is emptied first, so that flags which a door set in one row do not reach the next.
    // Whatever a row does not list in that bank counts as 0.
    static void setFlags(std::initializer_list<std::pair<s32, s32>> flags) {
        gGameFlagNibbleBanks[0] = {};
        for (const auto& [flag, value] : flags) {
            gameFlagSetNibble(flag, value);
        }
    }
};

class JunkYardByDay : public JunkYard {
protected:
    JunkYardByDay() : JunkYard(STAGE_SALTREACH, saltreachJunkYardRoomTask) {}
};

/// The first time by the way in with her arrival.
TEST_F(JunkYardByDay, NobodyIsInTheCoachBeforeTheDog) {
    // The coach's rows follow one another: at progress 1 the door is handled and progress becomes
    // 2, at 2 she comes in by entry 2 and the companion's schedule changes, and once the coach has
    // progress of its own the passage is plain.
    const struct {
        std::initializer_list<std::pair<s32, s32>> flags;
        area::Area door;
        Passage passage;
        s32 progress, schedule; // afterwards
    } rows[] = {
        {{}, area::SaltreachGarage, {}, 0, 0},
        {{{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER}}, area::SaltreachGarage, {.roomState = 2}, 0, 0},
        {{{GAME_FLAG_JUNK_YARD_PROGRESS, 1}}, area::SaltreachTrailerCoach, HANDLED, 2, 0},
        {{{GAME_FLAG_JUNK_YARD_PROGRESS, 2}},
         area::SaltreachTrailerCoach,
         {.entry = 2},
         2,
         BRASK_TRAILER_COACH},
        {{{GAME_FLAG_JUNK_YARD_PROGRESS, 2}, {GAME_FLAG_TRAILER_COACH_PROGRESS, 1}},
         area::SaltreachTrailerCoach,
         {},
         2,
         0},
    };
    for (const auto& row : rows) {
        // The row is a reference into the table, so this difference is its index.
        SCOPED_TRACE(&row - rows);
        setFlags(row.flags);
        EXPECT_EQ(tryDoor(row.door), row.passage);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_JUNK_YARD_PROGRESS), row.progress);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_COMPANION_2_SCHEDULE), row.schedule);
        leave();
    }
}

TEST_F(JunkYardByDay, TheRopeIsNotHersBeforeDunmoLendsIt) {
    constexpr s32 ROPE = 6;
    tell(ROOM_MESSAGE_COMMAND, ROPE);
    EXPECT_EQ(read(), "Caption 12");
    leave();
    gameFlagSetNibble(GAME_FLAG_DRIVEWAY_PROGRESS, 1);
    tell(ROOM_MESSAGE_COMMAND, ROPE);
    EXPECT_EQ(read(), "Caption 6");
}

class JunkYardByNight : public JunkYard {
protected:
    JunkYardByNight() : JunkYard(STAGE_SALTREACH_NIGHT, saltreachNightJunkYardRoomTask) {}
};

/// He has something to say when she first comes by night, and again after the burner's fall.
TEST_F(JunkYardByNight, TheCoachHasThreeWaysIn) {
    constexpr s32 ENTERED = GAME_FLAG_NIGHT_TRAILER_COACH_FIRST_ENTRY,
                  ENTERED_AGAIN = GAME_FLAG_TRAILER_COACH_NIGHT_EVENT_ENTRY;
    const std::pair<s32, s32> night = {GAME_FLAG_STORY_CHAPTER, CHAPTER_NIGHT},
                              balcony = {GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN, 1},
                              burner = {GAME_FLAG_BURNER_DEFEATED, 1};
    // The fifth row has both arrivals due at once: entry 3 wins over entry 2, yet both flags are
    // set. The seventh differs from the fourth in its chapter alone, which is enough to keep the
    // later arrival from happening.
    const struct {
        std::initializer_list<std::pair<s32, s32>> flags;
        Passage passage;
        s32 entered, enteredAgain; // afterwards
    } rows[] = {
        {{night}, {.entry = 2}, 1, 0},
        {{night, {ENTERED, 1}}, {}, 1, 0},
        {{night, {ENTERED, 1}, balcony}, {}, 1, 0},
        {{night, {ENTERED, 1}, balcony, burner}, {.entry = 3}, 1, 1},
        {{night, balcony, burner}, {.entry = 3}, 1, 1},
        {{night, {ENTERED, 1}, {ENTERED_AGAIN, 1}, balcony, burner}, {}, 1, 1},
        {{{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER}, {ENTERED, 1}, balcony, burner}, {}, 1, 0},
        {{night, {GAME_FLAG_NIGHT_TRAILER_COACH_SHUT, 1}}, REFUSED, 0, 0},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(&row - rows);
        setFlags(row.flags);
        EXPECT_EQ(tryDoor(area::SaltreachTrailerCoach), row.passage);
        if (row.passage == REFUSED) {
            EXPECT_EQ(read(), "Caption 4");
        }
        EXPECT_EQ(gameFlagGetNibble(ENTERED), row.entered);
        EXPECT_EQ(gameFlagGetNibble(ENTERED_AGAIN), row.enteredAgain);
        leave();
    }
}

TEST_F(JunkYardByNight, SomethingDropsOnce) {
    constexpr u8 ACTION = 3;
    // The case that begins the script stands last, since a script started earlier might still be
    // running when the next case asks. The flag must end as 1 if it was set before or if the
    // script began, and stay 0 in variant 2.
    for (const auto& [variant, isSeen, begins] : {std::tuple{2, 0, false}, {1, 1, false}, {1, 0, true}}) {
        setFlags({{GAME_FLAG_NIGHT_JUNK_YARD_EVENT_SEEN, isSeen}});
        gGameSession->location.variant = static_cast<u8>(variant);
        act(ACTION);
        EXPECT_EQ(evsIsScriptRunning(), begins) << variant << ", " << isSeen;
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_NIGHT_JUNK_YARD_EVENT_SEEN), isSeen || begins);
    }
}

} // namespace
