/*
 * Turns tables of dialogue into the numbered caption commands of a telephone. telephoneCalls()
 * first writes the ringing text and the command for saving, then lets _say() write a command for
 * each row of the stage's table, at 16 plus the call's number. All commands are reached through
 * _command(), which grows the list as needed, so numbers without a call stay behind as empty
 * commands. The shelter's call 14 asks a question and comes from _sayIce() instead.
 */
#include "discmake/content/rooms/kit/telephone_calls.h"

#include "main/memory/story_flags.h"

#include <algorithm>
#include <span>
#include <utility>

namespace {

// A row names its own number, so the order in a table doesn't matter and gaps are allowed. Of two
// rows with the same number, the later one's texts would win.
struct Call {
    u8 number; // GAME_FLAG_STORY_DIALOGUE_INDEX
    std::string_view pell, kesra;
    std::string_view again; // for her who calls once more
    std::string_view last;  // and what Pell says before she hangs up
    // Whoever is at the other end: `pell`, `last` and `again` get this speaker, while `kesra` has
    // a fixed one. Call 11 changes it, as somebody else answers at Pell's desk.
    CaptionSpeaker speaker = CAPTION_PELL;
};

constexpr Call _gTower[] = {
    {0, "Pell here. You are calling from the other\nend of the car park, you know.",
     "I wanted to know whether the line works.", "It works. So do we."},
    {1, "Kesra? I tried all telephones up there.\nWhat do you see?",
     "Nobody. And something that grinned at me.", "Look for the soldiers. They went in\nfirst.",
     "The guards left a crate of rounds out\nthere. Fill your pockets."},
    {2, "You didn't answer. Are you hurt?", "Not yet. Something was here, and it ran.",
     "Look for the soldiers. They went in\nfirst.",
     "The guards left a crate of rounds out\nthere. Fill your pockets."},
    {3, "People have locked themselves in the\ncafeteria.", "I have the key.", "Then hurry."},
    {4, "We heard shots. What about the people?", "There was nobody left to save.",
     "The fountain, Kesra. They come from\nthere.",
     "The shots came from the fountain. It lies\nbehind the forked road."},
    {5, "The roof still doesn't answer.", "I'm on my way.", "Be careful."},
    {6, "A bomb? Get out of there, Kesra!", "Only one way is left. Up.", "The helicopter is on its way."},
    {7, "Pell here. We all heard about the roof.", "Then you know more than I do.",
     "Take coffee along, Kesra. It's a long road."},
};
constexpr Call _gDesert[] = {
    {0, "You made it! What is it like?", "Hot. And there is nobody here.",
     "Have a look at the motel. And drink\nsomething."},
    {1, "Any news from the desert?", "They have them here, too. In broad\ndaylight.",
     "Somebody must have seen where they come\nfrom."},
    {2, "You sound better.", "I met a man with a shotgun. He repairs\ncars.",
     "Ask him. Whoever stays there knows why."},
    {3, "And who walks about in that water tower?", "A man with a rifle. He looks for people,\ntoo.",
     "Then look together."},
    {4, "A warehouse? What is in it?", "A machine, he says, that nobody ever\nturned on.", "I'd turn it on."},
};
constexpr Call _gDesertNight[] = {
    {0, "It's dark there, isn't it? Come home.", "I'm no longer alone. His name is Darro.",
     "Then find a car, and go on together."},
    {1, "What was that noise?", "Half of the motel. Darro is all right. He\nwaits in the garage.",
     "Then go there, and out of that town."},
};
// 2 and 13 have no row, so commands 18 and 29 stay empty; 14 is added by _sayIce().
constexpr Call _gShelter[] = {
    {0, "Where are you? The line hums.", "Under the mine. There are lifts, and\nlight.",
     "Who pays for the light?"},
    {1, "We thought that we had lost you.", "Somebody nearly burnt me with the\ngarbage.",
     "I'll write it down as travel expenses."},
    {3, "A laboratory? Under a desert?", "They breed them here, Pell.", "Find out who signs for it."},
    {4, "Is Darro with you?", "He knows this place. Better than he says.", "Keep an eye on him."},
    {5, "Tobrin? Our Tobrin?", "He was sent to watch, and does it from\ndown here.", "Nobody here sent him."},
    {6, "Where have you been?", "On an island, with a sky that somebody\nbuilt.",
     "Next time send a postcard."},
    {7, "You sound tired.", "Both plants are quiet. The lift runs\nagain.", "Then take it, and go on."},
    {8, "Have you got the child out?", "I had her by the hand. Ostrane has her now.",
     "He has a car waiting. Then find one, too."},
    {9, "A memo? Read it to me.", "He was to watch me. And to shoot, if it\ncame to that.",
     "I never liked his beard."},
    {10, "The army is at our door, too. They ask\nabout you.", "Say that I'm on holiday.",
     "They didn't believe it."},
    {11, "Pell's desk. She is out, in some desert.", "I know the place. Any news?",
     "The freezer near the car park. It's still too\nwarm.",
     "The army reads gauges to me. One freezer near\nyour car park is too warm.", CAPTION_NOBODY},
    {12, "Did you find him?", "In a freezer. He talks. He talks a lot.",
     "Then fetch Yrel, and leave, all of you."},
    // In the mine, before all of it
    {15, "You left the town? Where to?", "Into a mine. It has a telephone, and no\nminers.",
     "Then look for the way they went."},
};

constexpr s32 STORY_CAPTIONS = 16; // that of call 0

// The reference points into `file` and holds only until the next call, which may grow the list and
// move it. So fill one command before asking for another. The list never shrinks: asking for 23
// makes it at least 24 long.
CaptionCommand& _command(std::vector<CaptionCommand>& file, size_t number) {
    file.resize(std::max(file.size(), number + 1));
    return file[number];
}

void _say(std::vector<CaptionCommand>& file, std::span<const Call> calls) {
    for (const Call& call : calls) {
        std::vector<CaptionText> texts = {{.text = call.pell, .speaker = call.speaker},
                                          {.text = call.kesra, .speaker = CAPTION_KESRA}};
        // A row with only three texts, such as the tower's call 0, has an empty `last`, and would
        // get a blank line without this check.
        if (!call.last.empty()) {
            texts.push_back({.text = call.last, .speaker = call.speaker});
        }
        // Key 1 sets it apart from the texts above, which keep the default key: the counter's
        // value picks which of them are said.
        texts.push_back({.text = call.again, .key = 1, .speaker = call.speaker});
        CaptionCommand& command = _command(file, STORY_CAPTIONS + call.number);
        // All calls share this one counter, so a call begins with its first texts only if the
        // counter is back at 0 by then. The maximum of 1 is also the highest key used here.
        command.head = {.kind = CAP_COMMAND_COUNTED,
                        .flags = CAP_COMMAND_COUNTS_IN_FLAG,
                        .maximum = 1,
                        .flagLow = GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER};
        command.texts = std::move(texts);
    }
}

/// The one with a question, which the call itself asks until she has heard enough: first it speaks (0), then
/// asks (1), and calls later on find it answered (2).
void _sayIce(std::vector<CaptionCommand>& file) {
    // Story calls end at 15, thus at command 31, so 32 and 33 are the first that can't overwrite
    // one.
    constexpr s32 CALL = 14, REPEATS = 32, EXPLAINS = 33;
    // Chosen by the same counter as in _say(), but with neither a maximum nor
    // CAP_COMMAND_COUNTS_IN_FLAG, and with three keys in place of two.
    _command(file, STORY_CAPTIONS + CALL) = {
        .head = {.kind = CAP_COMMAND_BY_FLAG, .flagLow = GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER},
        .texts = {
            {.text = "Tobrin lies in the tank. He is burning up.", .speaker = CAPTION_KESRA},
            {.text = "Ice. Bags of it, as many as you can\ncarry before they melt.", .speaker = CAPTION_PELL},
            {.text = "Did you get that?\n[13:Yes][11:Once more][12:Where from?]",
             .key = 1,
             .speaker = CAPTION_PELL},
            {.text = "How much ice has he had?", .key = 2, .speaker = CAPTION_PELL},
            {.text = "Not enough.", .key = 2, .speaker = CAPTION_KESRA}}};
    _command(file,
             REPEATS) = {.texts = {{.text = "Bring him ice, before it melts.", .speaker = CAPTION_PELL}}};
    _command(file,
             EXPLAINS) = {.texts = {{.text = "A motel always has an ice machine. Look\nin the main street.",
                                     .speaker = CAPTION_PELL}}};
}

} // namespace

std::vector<CaptionCommand> telephoneCalls(CallsOf stage, const CallPlace& place) {
    constexpr s32 RINGS = 1;
    std::vector<CaptionCommand> file;
    _command(file, RINGS).texts = {{.text = "It rings.", .key = CALL_IS_RINGING, .view = place.view}};
    // Written before the calls, so `place.saves` must be neither 1, which would lose the ringing,
    // nor the command of a call, whose texts would replace this one.
    _command(file, place.saves).texts = {
        {.text = "I had better write down what I know.", .speaker = CAPTION_KESRA, .actionId = place.thing}};
    switch (stage) {
    case CallsOf::TOWER:
        _say(file, _gTower);
        break;
    case CallsOf::DESERT:
        _say(file, _gDesert);
        break;
    case CallsOf::DESERT_NIGHT:
        _say(file, _gDesertNight);
        break;
    // Takes the shelter and whatever isn't named above. The list is then 34 long, up to EXPLAINS;
    // the tower's has 24, as its last call is 7 (16 + 7 = 23).
    default:
        _say(file, _gShelter);
        _sayIce(file);
        break;
    }
    return file;
}
