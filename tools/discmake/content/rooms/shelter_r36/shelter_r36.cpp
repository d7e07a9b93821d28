// Where the game ends: the president's office in the morning.
#include "discmake/content/rooms/kit/looks/presidents_office.h"
#include "discmake/content/texts/told_texts.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"

namespace {

// Builds the room of the last scenes as a plan and adds two saved games that start in it. Both
// conversations pass through _talk, which puts pauses round the spoken lines and keeps the final
// answer for the window. One lies among the room's own captions, the other in a second caption
// file. Plan and games are handed over as functions, through global objects. The two speakers'
// helpers give a line its usual view unless the line brings another.
CaptionText _president(std::string_view text, u8 view = OFFICE_PRESIDENT) {
    return spoken(CAPTION_PRESIDENT, text, view);
}
CaptionText _officer(std::string_view text, u8 view = OFFICE_VISITOR) {
    return spoken(CAPTION_OFFICER, text, view);
}

constexpr u8 BEFORE_IT_CLEARS = 20;

/// Seven lines, beginning with the officer's, and one more at the window.
std::vector<CaptionText> _talk(std::vector<CaptionText> lines, std::string_view last) {
    lines.insert(lines.begin(), {quiet(1, OFFICE_ALL), quiet(50)});
    // Seven lines become twelve entries: two pauses before them, then two pauses and the last line
    // after them. The second of these pauses already looks outside, so the view leaves the room
    // before the president answers.
    lines.insert(lines.end(),
                 {quiet(1), quiet(BEFORE_IT_CLEARS, OFFICE_OUTSIDE), _president(last, OFFICE_WINDOW)});
    return told(lines);
}

RoomPlan _r36() {
    RoomPlan room = presidentsOffice(STAGE_SHELTER, area::ShelterR36, OfficeHour::SUNRISE);
    room.views.push_back(officeView(OFFICE_ISLAND));
    room.views.push_back(officeView(OFFICE_OUTSIDE));
    // Both entries share place, direction and view, and differ in their numbers alone.
    for (const u8 number : {1, 2}) {
        room.entries.push_back({.number = number, .at = {1200, 700}, .yaw = 0, .view = OFFICE_ALL});
    }
    room.captions = {
        {},
        {.texts = _talk(
             {_officer("It is done, Mr. President. The shelter is\nclosed."), _president("And the island?"),
              _officer("Gone with it. There was a sun down there, sir.\nIt went out last.", OFFICE_ISLAND),
              _president("I had it built. I never saw it."),
              _officer("The agency has read Tobrin's memo. They know\nwho had her watched."),
              _president("So she could ask for my head. What does she\nask for?"),
              _officer("A week off, sir. And a child's bed.")},
             "Give her two weeks.")}};
    // Three slots, so that this conversation gets index 2, next after the room's own at index 1.
    // Slots 0 and 1 stay empty.
    std::vector<CaptionCommand> aboutTobrin(3);
    aboutTobrin[2].texts =
        _talk({_officer("You should hear the radio, Mr. President.\nSomebody has been reading since six."),
               _president("Who?"),
               _officer("Tobrin. He came up with a list under his coat,\nand a wounded man on his back."),
               _president("What kind of list?"),
               _officer("Forty names. \"Volunteers\", it says. He tells\nwho they were."),
               _president("And who signed it?"), _officer("You did, sir.")},
              "Turn it up. I want to hear all of them.");
    constexpr PlanTexels LETTERS = {320, 256};
    room.captionFiles = {{}, {.captions = std::move(aboutTobrin), .lettersAt = LETTERS}};
    room.spritesAt = {448, 256};
    return room;
}
const RoomContent _gR36(_r36);

std::vector<SavedGame> _makeGames() {
    const auto after = [](const char* name, const SavedFlags& flags) {
        return SavedGame{.card = "endings",
                         .name = name,
                         .location = placeIn(STAGE_SHELTER, area::ShelterR36),
                         .flags = flagsAfter(flagsAfterTower(), flags)};
    };
    // The two games differ in one flag, Tobrin's progress of 0 or 3. The 0 is written out, so it
    // holds whatever the tower's flags have left there.
    return {after("the second ending", {{GAME_FLAG_STORY_CHAPTER, CHAPTER_WAY_OUT},
                                        GAME_FLAG_MEMO_CALL_MADE,
                                        {GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS, 0}}),
            after("the third ending", {{GAME_FLAG_STORY_CHAPTER, CHAPTER_WAY_OUT},
                                       GAME_FLAG_MEMO_CALL_MADE,
                                       {GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS, 3}})};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
