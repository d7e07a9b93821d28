/*
 * Drives the day's and the night's room by messages and checks which caption, flag and objective
 * come of it. The fixture loads 32 made-up captions that say their own numbers, so the text on
 * screen tells which script was started. ask() sends the talk command, picks an answer and returns
 * the first caption, and listen() presses on until the event is over. Within a test the flags
 * carry over from one talk to the next unless they are cleared.
 */
#include "gameplay/areas/map_marks_fixture.h"
#include "gameplay/items/item_inventory.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

namespace {

enum Command : s32 { TALK = 3, TELEPHONE = 14 };

/// A wish, and what he answers: each caption says its number, and his question has answers.
class TrailerCoach : public RoomRulesTest {
protected:
    TrailerCoach(u8 stage, TaskFunc task) : RoomRulesTest(task) {
        standAt({.view = 3,
                 .roomState = 1,
                 .area = area::SaltreachTrailerCoach,
                 .stage = stage,
                 .warp = 1,
                 .variant = 1});
        // Static, so the strings that the caption rows are made from outlive the constructor.
        static const std::vector<std::string> NUMBERS = [] {
            std::vector<std::string> numbers;
            for (s32 i = 0; i != 32; i++) {
                numbers.push_back("Caption " + std::to_string(i));
            }
            return numbers;
        }();
        std::vector<CaptionCommand> file;
        for (const std::string& text : NUMBERS) {
            file.push_back({.texts = {{.text = text, .cue = 1}}});
        }
        // Caption 9 is the night's question. The number before each colon is the key that the room
        // gets, while ask() counts places: 0 is Talk with key 12, 1 is Trade with 11, 2 is Story
        // with 13 and 3 is No with 14.
        for (const s32 question : {3, 9}) {
            file[static_cast<size_t>(question)].texts = {
                {.text = "", .cue = 1, .minFrames = 1},
                {.text = "[12:Talk] [11:Trade] [13:Story] [14:No]", .key = 1},
                {.text = "[12:Talk] [11:Trade] [13:Story] [14:No]", .key = 2}};
        }
        load(file);
    }
    ~TrailerCoach() override { gDisplayState.otDepthShift = 0; }

    /// What he says first to the answer with this place in the list; nothing when she is let go.
    std::string ask(s32 answer) {
        constexpr s32 FRAMES = 900;
        tell(ROOM_MESSAGE_COMMAND, TALK);
        for (s32 frame = 0; frame != FRAMES; frame++) {
            const std::string text = shownText();
            // A caption may come before any choice, as when he only sells. Then it is returned and
            // the wish is never used.
            if (text.starts_with("Caption")) {
                return read();
            }
            if (!text.starts_with("Talk") && text.find("Talk") == std::string::npos) {
                step();
                continue;
            }
            read();
            // Counts the wish down to 0, one step for each press, so that every press is taken
            // singly.
            for (; answer > 0; answer--) {
                press(PAD_RIGHT);
                step();
            }
            press(PAD_CROSS);
        }
        return "";
    }

    /// To the end of what he tells.
    void listen() {
        constexpr s32 FRAMES = 9000;
        for (s32 frame = 0; frame != FRAMES && (gGameSession->eventState || !shownText().empty()); frame++) {
            // Cross goes down in rounds 0, 4, 8 and so on and is up between them, so each is a new
            // press.
            press(frame % 4 ? 0 : PAD_CROSS);
        }
        // Fails if the talk is still going on after 9000 rounds, instead of looping for ever.
        EXPECT_EQ(gGameSession->eventState, 0);
        // The talk's task notices only on its next run that the script is over. Without these
        // steps it could still be alive and the next talk command would be ignored.
        step(2);
    }
};

class TrailerCoachByDay : public TrailerCoach {
protected:
    TrailerCoachByDay() : TrailerCoach(STAGE_SALTREACH, saltreachTrailerCoachRoomTask) {}
};

TEST_F(TrailerCoachByDay, HeTellsWhatIsDue) {
    enum { TALKS = 0, TRADES = 1 };
    const struct {
        s32 wish, progress, machine, told;
        const char* caption;
    } rows[] = {
        {TRADES, 0, 0, 0, "Caption 4"}, {TRADES, 2, 1, 0, "Caption 4"}, {TALKS, 1, 0, 0, "Caption 5"},
        {TALKS, 2, 1, 0, "Caption 27"}, {TALKS, 2, 1, 1, "Caption 28"}, {TALKS, 2, 0, 0, "Caption 6"},
        {TALKS, 3, 0, 0, "Caption 7"},
    };
    for (const auto& [wish, progress, machine, told, caption] : rows) {
        SCOPED_TRACE(caption);
        // Clears what the row before has left, so each row depends on its own numbers alone.
        // Talking at progress 2 with the machine seen gives caption 27, or 28 once he has told
        // her, and caption 6 if she hasn't seen it.
        gGameFlagNibbleBanks[0] = {};
        gameFlagSetNibble(GAME_FLAG_TRAILER_COACH_PROGRESS, progress);
        gameFlagSetNibble(GAME_FLAG_WAREHOUSE_MACHINE_SEEN, machine);
        gameFlagSetNibble(GAME_FLAG_TRAILER_COACH_WRENCH_TOLD, told);
        EXPECT_EQ(ask(wish), caption);
        listen();
    }
}

TEST_F(TrailerCoachByDay, TheFirstStorySendsHerForTheRope) {
    ask(0);
    // Checked before listen(), so these values must be set by the time his first caption shows.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_TRAILER_COACH_PROGRESS), 2);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_DRIVEWAY_PROGRESS), 1);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_COMPANION_2_SCHEDULE), BRASK_FACTORY_TO_JUNK_YARD);
    EXPECT_EQ(objectiveNow(), OBJECTIVE_TRAILER_COACH_STORY_HEARD);
}

/// Each kind of game has its own.
TEST_F(TrailerCoachByDay, CreaturesMoveWhereTheMapMarksThem) {
    for (const u8 game : {0, 1}) {
        gMcSaveData[0].state.gameMode = game;
        // Set in each round, so that both kinds of game begin the talk at the same point.
        gameFlagSetNibble(GAME_FLAG_TRAILER_COACH_PROGRESS, 1);
        ask(0);
        listen();
        EXPECT_GE(expectCreaturesWhereMarked(STAGE_SALTREACH), 7) << "game " << +game;
    }
}

/// In its other view the camera stands too far away.
TEST_F(TrailerCoachByDay, FiguresAreSortedFinely) {
    step();
    EXPECT_EQ(gDisplayState.otDepthShift, 3);
    gGameSession->location.view = 8;
    step();
    EXPECT_EQ(gDisplayState.otDepthShift, 0);
}

TEST_F(TrailerCoachByDay, SheLooksAtTheTelephoneFirst) {
    // Starts from a warp other than 1, so that the check below shows the telephone changing it.
    gMcSaveData[0].state.location.warp = 2;
    tell(ROOM_MESSAGE_COMMAND, TELEPHONE);
    EXPECT_EQ(read(), "Caption 29");
    EXPECT_EQ(gMcSaveData[0].state.location.warp, 1) << "a saved game would begin with her arrival";
    leave();
    tell(ROOM_MESSAGE_COMMAND, TELEPHONE);
    step(3);
    EXPECT_EQ(gMcSaveData[0].state.location.view, 10);
}

class TrailerCoachByNight : public TrailerCoach {
protected:
    TrailerCoachByNight() : TrailerCoach(STAGE_SALTREACH_NIGHT, saltreachNightTrailerCoachRoomTask) {}
};

/// He asks for her wish until the balcony burns, and then only sells.
TEST_F(TrailerCoachByNight, HeAnswersEachWish) {
    enum { ASKS_FOR_DARRO, TRADES, STORY, NOTHING };
    constexpr s32 BALCONY = GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN;
    // The order matters, as the rows build on each other. The first STORY sets the flag that turns
    // the second into caption 13. Once the balcony is 1 the wish no longer counts, and the first
    // row with CHAPTER_SHELTER uses up caption 24, so the last falls back to 10.
    const struct {
        s32 wish, balcony, chapter;
        const char* caption;
    } rows[] = {
        {ASKS_FOR_DARRO, 0, CHAPTER_NIGHT, "Caption 11"},
        {TRADES, 0, CHAPTER_NIGHT, "Caption 10"},
        {STORY, 0, CHAPTER_NIGHT, "Caption 12"},
        {STORY, 0, CHAPTER_NIGHT, "Caption 13"},
        {NOTHING, 0, CHAPTER_NIGHT, ""},
        {STORY, 1, CHAPTER_NIGHT, "Caption 10"},
        {STORY, 1, CHAPTER_SHELTER, "Caption 24"},
        {STORY, 1, CHAPTER_SHELTER, "Caption 10"},
    };
    gameFlagSetNibble(GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_NIGHT);
    for (const auto& [wish, balcony, chapter, caption] : rows) {
        SCOPED_TRACE(caption);
        gameFlagSetNibble(BALCONY, balcony);
        gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, chapter);
        EXPECT_EQ(ask(wish), caption);
        listen();
        // Darro's schedule must stay as it is through the first two rows and be 0 from the third
        // on, when the story is told.
        const bool hasStory = gameFlagGetNibble(GAME_FLAG_NIGHT_TRAILER_COACH_STORY_TOLD);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_COMPANION_1_SCHEDULE), hasStory ? 0 : DARRO_NIGHT);
    }
    EXPECT_EQ(objectiveNow(), OBJECTIVE_NIGHT_TRAILER_COACH_STORY_HEARD);
}

} // namespace
