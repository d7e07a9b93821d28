// The laboratory's terminal: its menu, eleven questions, a page with all the answers for whoever reads, and
// what it finds for her who knows them.
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_b2_laboratory/laboratory.h"

#include <algorithm>
#include <iterator>

namespace laboratory {

namespace {

// Both views point at string literals, so they stay valid for the whole run. A bracket in the text
// is one choice: its number, a colon, then the words shown. The right choice changes its position
// from question to question.
struct Question {
    std::string_view text, answer; // the latter stands on the terminal's page
};
/// Among the answers the right one is 11.
constexpr Question _gQuestions[] = {
    {"After how many days do they hatch?\n[12:Three]    [11:Nine]    [13:Thirty]",
     "They hatch after nine days."},
    {"How warm is their water?\n[11:31 degrees]    [12:4 degrees]", "Their water has 31 degrees."},
    {"What do they get on Sundays?\n[12:Fish]    [13:Rest]    [11:Nothing]", "On Sundays they get nothing."},
    {"Which light calms them?\n[11:Red]    [12:White]    [13:Blue]", "Red light calms them."},
    {"Who signs for broken glass?\n[12:Haskel]    [11:Stiller]", "Dr. Stiller signs for broken glass."},
    {"Where does the garbage go?\n[12:To the pond]    [11:To the third basement]",
     "Garbage goes to the third basement."},
    {"How many fingers are correct?\n[12:Five]    [11:Six]    [13:Ten]", "A correct hand has six fingers."},
    {"What do we do when one speaks?\n[12:Answer it]    [11:Call Haskel]", "When one speaks, call Haskel."},
    {"Which tank must never be opened?\n[11:The last]    [12:The first]", "Never open the last tank."},
    {"What is the island for?\n[12:Holidays]    [11:Those who are done]",
     "Whoever is done goes to the island."},
    {"How many donors were there?\n[12:Two hundred]    [11:One]", "There was one donor."},
};
constexpr size_t QUESTIONS = std::size(_gQuestions);
static_assert(QUESTIONS == 11);

// These are positions in the file that terminalTexts fills, so a new value needs a text of its own
// there.
enum Command : u8 {
    MENU_WITH_CARD = 1,
    MENU,
    PAGE,
    QUIZ,
    FIRST_QUESTION,
    // The eleven questions take 5 to 15, and 16 to 31 stay empty. Up to 27 questions would fit; a
    // 28th would land on 32 and be overwritten by the farewell.
    LOGOUT = 32,
    RESULT, // by how many were right
    ALL_RIGHT,
    // Must stay last: it is the size of the file, here 35.
    COMMANDS,
};

CaptionCommand _tells(std::vector<CaptionText> texts) {
    return {.texts = std::move(texts)};
}

/// Two answers to a text.
std::vector<CaptionText> _page() {
    // Static, so that the texts returned below can go on viewing these strings after the function
    // ends.
    static const std::vector<std::string> lines = [] {
        std::vector<std::string> made;
        for (size_t i = 0; i < QUESTIONS; i += 2) {
            std::string line(_gQuestions[i].answer);
            // Eleven answers make six lines. At i = 10 there is no partner, and without this check
            // the last step would read past the array.
            if (i + 1 != QUESTIONS) {
                line.append("\n").append(_gQuestions[i + 1].answer);
            }
            made.push_back(line);
        }
        return made;
    }();
    std::vector<CaptionText> texts = {{.text = "FOR NEW COLLEAGUES"}};
    std::ranges::transform(lines, std::back_inserter(texts),
                           [](const std::string& line) { return CaptionText{.text = line}; });
    return texts;
}

} // namespace

PlanCaptionFile terminalTexts() {
    std::vector<CaptionCommand> file(COMMANDS);
    constexpr std::string_view CHOICE = "[10:Three questions]    [5:Read]\n[99:Log out]";
    // Both menus offer the same choices and differ only in the greeting. They are joined at run
    // time, so they too are static to outlive the call.
    static const std::string withCard = "WELCOME, DR. STILLER.\n" + std::string(CHOICE),
                             without = "WELCOME. YOU HAVE NO CARD.\n" + std::string(CHOICE);
    file[MENU_WITH_CARD] = _tells({{.text = withCard}});
    file[MENU] = _tells({{.text = without}});
    file[PAGE] = _tells(_page());
    file[QUIZ] =
        _tells({{.text = "ONLY THOSE WHO WORK HERE MAY SEE\nTHE RESULTS. THREE QUESTIONS, PLEASE."}});
    for (size_t i = 0; i != QUESTIONS; i++) {
        file[FIRST_QUESTION + i] = _tells({{.text = _gQuestions[i].text}});
    }
    file[LOGOUT] = _tells({{.text = "GOOD NIGHT."}});
    // The first text has no key and serves for none right; keys 1 and 2 pick the others. Three
    // right has a command of its own, ALL_RIGHT.
    file[RESULT] = _tells({{.text = "NONE WAS RIGHT. READ FIRST, THEN ASK AGAIN."},
                           {.text = "ONE WAS RIGHT. READ FIRST, THEN ASK AGAIN.", .key = 1},
                           {.text = "TWO WERE RIGHT. NEARLY, COLLEAGUE.", .key = 2}});
    file[ALL_RIGHT] = _tells({{.text = "ALL THREE ARE RIGHT. HERE ARE THE RESULTS."}});
    return {.captions = std::move(file), .lettersAt = {832, 0}};
}

PlanCaptionFile sceneTexts() {
    constexpr u8 AFTERWARDS = 1, RESULTS = 3, CONSOLE = 4;
    // Commands 0 and 2 are left empty here.
    std::vector<CaptionCommand> file(CONSOLE + 1);
    // The sums typed in the scene must agree with the table painted in terminal_screen.cpp: 214 +
    // 61 + 39 + 2 = 316 bred, and 31 + 22 + 20 + 1 = 74 alive.
    const auto types = [](std::string_view text) { return CaptionText{.text = text, .cue = 1}; };
    // Each cue lets the scene go on: the screen answers, and she reads. Then the screen alone is seen.
    file[RESULTS] = _tells(
        {goesOn(10), types("HOW MANY?"), types("BRED: 316. ALIVE: 74."), types("WHERE ARE THEY?"),
         types("TOWER. DESERT. HERE. ISLAND."), types("WHO WAS THE DONOR?"), types("NO NAME. NUMBER 27."),
         kesraSays("Twenty-seven.", {.cue = 1}), goesOn(20), types("SHOW ALL"), goesOn(220, VIEW_SCREEN),
         kesraSays("It's the number on my badge."), goesOn(30, VIEW_TERMINAL)});
    file[CONSOLE] = _tells({{.text = "SOMEBODY HAS READ THE RESULTS.\nALL DOORS ARE SHUT. OPEN THEM?"},
                            kesraSays("Yes. And be quiet."),
                            {.text = "DOORS OPEN, AND THE TERMINAL ROOM.\nA PLAN OF ALL FLOORS IS PRINTED."},
                            kesraSays("Six floors. And below them, a park?")});
    file[AFTERWARDS] = _tells({kesraSays("Quiet, at last.")});
    // The same place in video memory that terminal_screen.cpp declares as shared with the keypad's
    // signs, so the two must be moved together.
    return {.captions = std::move(file), .lettersAt = {384, 256}};
}

} // namespace laboratory
