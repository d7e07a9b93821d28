// What is said in the nursery: by whom she meets there, on the telephone, and while they flee.
#include "discmake/content/rooms/kit/telephone_calls.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_b6_nursery/nursery_plan.h"
#include "discmake/content/texts/told_texts.h"
#include "discmake/content/texts/voices.h"
#include "main/memory/objectives.h"

#include <utility>

namespace {

using namespace nursery_plan;

// Builds what is said and shown as text in one room and hangs it on the room's plan. addTexts is
// the way in: it files single captions by number, has _addScenes put the longer talks into a
// caption file of their own, then adds the places to look at and the hints. The small helpers make
// cues from a speaker, a text and a view, in the order in which they are told. captionFiles and
// hints are assigned, not appended to, so whatever the plan held there before is lost.
CaptionText _yrel(std::string_view text, u8 view = 0) {
    return spoken(CAPTION_YREL, text, view);
}
CaptionText _pell(std::string_view text) {
    return spoken(CAPTION_PELL, text);
}

// The order of lines and pictures carries this talk. Darro bets on a telephone before Kesra has
// found one, and the picture of the ringing, held for 60, comes before she says that it rings.
// Behind her line, the pause would come too late.
std::vector<CaptionText> _arrival() {
    return told({quiet(1, VIEW_NEAR_DARRO),
                 quiet(70, VIEW_NEAR_DARRO),
                 kesraSays("A nursery. Down here.", {.view = VIEW_NEAR_DARRO}),
                 darroSays("And she is the one who threw you about? She\nweighs less than my old gun.",
                           VIEW_NEAR_DARRO),
                 darroSays("She doesn't look dangerous.", VIEW_NEAR_DARRO),
                 kesraSays("Hush. He only looks like that.", {.view = VIEW_BOTH}),
                 kesraSays("Her name is Yrel.", {.view = VIEW_BOTH}),
                 kesraSays("She did what she was told. None of it is\nher fault.", {.view = VIEW_BOTH}),
                 kesraSays("Look at the walls. A garden, and a sun.", {.view = VIEW_WIDE}),
                 kesraSays("Somebody has painted them from memory.", {.view = VIEW_WIDE}),
                 kesraSays("She grew up here. She has never seen the\nreal ones.", {.view = VIEW_BOTH}),
                 kesraSays("And she has my face, Darro.", {.view = VIEW_BOTH}),
                 darroSays("I didn't want to be the first to say it.", VIEW_NEAR_DARRO),
                 _yrel("Will they put the mask on me again?", VIEW_YREL),
                 darroSays("How could they? To a child!", VIEW_NEAR_DARRO),
                 darroSays("Twelve, with white hair. Three years I have\nlooked for her.", VIEW_NEAR_DARRO),
                 darroSays("But they have failed. She holds your hand.", VIEW_NEAR_DARRO),
                 kesraSays("Nobody puts a mask on you any more.", {.view = VIEW_BOTH}),
                 darroSays("The door has fallen shut behind us.", VIEW_NEAR_DARRO),
                 darroSays("Wait. I bet that there is a telephone.", VIEW_NEAR_DARRO),
                 darroSays("\"Hello, Meridane? A car for three, please.\"", VIEW_NEAR_DARRO),
                 kesraSays("Darro.", {.view = VIEW_BOTH}),
                 quiet(40, VIEW_BOTH),
                 kesraSays("There is one. How did you know?", {.view = VIEW_BOTH}),
                 quiet(60, VIEW_IT_RINGS),
                 kesraSays("It rings.", {.view = VIEW_BOTH}),
                 darroSays("That's not for me.", VIEW_NEAR_DARRO),
                 kesraSays("Somebody knows that we are here.", {.view = VIEW_BOTH})});
}

/// Between them, and in the end back to where she may walk on.
std::vector<CaptionText> _withDarro(std::vector<CaptionText> texts) {
    // The list must not be empty, as front needs a first text.
    texts.front().view = VIEW_TALK;
    std::vector<CaptionText> talk = told(std::move(texts));
    // The last view goes on told's own result, because texts has been moved away by now.
    talk.back().view = VIEW_DARRO;
    return talk;
}

/// Twenty cues.
std::vector<CaptionText> _flight() {
    // Both fit into a u8, as does whatever else is given to during: nothing above 255 can be asked
    // for.
    constexpr u8 SHORT = 50, LONG = 90;
    // Takes the cue by value and gives the changed copy back, so that it can wrap a line right
    // inside the list. Seven spoken cues get 90 and one, "This way!", gets 50: 680 in all.
    const auto during = [](CaptionText text, u8 frames) {
        text.minFrames = frames;
        return text;
    };
    // The first three cues name no view. The door bursts in three pauses of 50, 50 and 15, not in
    // one of 115: joining them would leave eighteen cues and change the number of every later one.
    return told({during(kesraSays("Shots. Behind the door."), LONG),
                 during(kesraSays("They have found us."), LONG),
                 quiet(20),
                 quiet(20, VIEW_ALARM),
                 during(kesraSays("Get behind me, Yrel!", {.view = VIEW_ALARM}), LONG),
                 quiet(SHORT, VIEW_DOOR_BURSTS),
                 quiet(SHORT, VIEW_DOOR_BURSTS),
                 quiet(15, VIEW_DOOR_BURSTS),
                 during(darroSays("The window! There's a hollow wall behind it.", VIEW_AIMS), LONG),
                 quiet(30, VIEW_WINDOW),
                 quiet(20, VIEW_WINDOW),
                 quiet(40, VIEW_WINDOW),
                 during(darroSays("This way!", VIEW_AIMS), SHORT),
                 during(kesraSays("Yrel, come!", {.view = VIEW_THEY_COME}), LONG),
                 quiet(20, VIEW_PASSAGE),
                 quiet(170, VIEW_PASSAGE),
                 quiet(LONG, VIEW_PASSAGE_END),
                 during(kesraSays("Through here! Darro?", {.view = VIEW_WINDOW}), LONG),
                 during(darroSays("I'll hold the door. Run!", VIEW_DARRO_STAYS), LONG),
                 quiet(LONG, VIEW_DARRO_STAYS)});
}

void _addScenes(RoomPlan& room) {
    enum Scene : u8 {
        ARRIVAL = 1,
        WITH_YREL,
        WHILE_IT_RINGS,
        STILL_RINGS,
        RINGS_ON,
        WAY_OUT_WITH_TOBRIN,
        WAY_OUT,
        SECOND_TALK,
        LATER_TALKS,
        FLIGHT = 13,
    };
    // A scene's number is its place here, so the vector needs one more than the highest: 14, as
    // FLIGHT is 13. Places 0, 10, 11 and 12 stay empty. A new scene above FLIGHT must raise this
    // size, since the index is not checked.
    std::vector<CaptionCommand> scenes(FLIGHT + 1);
    // Works on scenes by reference, so it must not be called once the vector has been moved into
    // the plan.
    const auto tells = [&scenes](Scene scene, std::vector<CaptionText> texts) {
        scenes[scene].texts = std::move(texts);
    };
    tells(ARRIVAL, _arrival());
    tells(WITH_YREL,
          told({kesraSays("What do you hear?"), _yrel("They are in the walls. They always are.")}));
    tells(WHILE_IT_RINGS, told({darroSays("It's your telephone. I'm only a guest here.")}));
    tells(STILL_RINGS, told({darroSays("Answer it, before it wakes somebody!")}));
    tells(RINGS_ON, told({darroSays("What? I can't hear you!")}));
    const std::string_view wayOut = "Go up to the door and listen. When they\nopen it, we're through.";
    // Two forms of the same talk, with the same first sentence. This longer one sends her to the
    // memo and to Pell; the other, WAY_OUT, leaves Tobrin out and ends with the line that
    // SECOND_TALK repeats alone.
    tells(
        WAY_OUT_WITH_TOBRIN,
        _withDarro(
            {darroSays("They'll come to fetch her. That's our way out."), kesraSays("And Tobrin?"),
             darroSays("He left a memo at the terminal room's\ntelephone. Read it, and call Pell about it."),
             kesraSays("As soon as I'm out of here..."),
             darroSays("No: before you leave the shelter. Now go to\nthe door, and listen.")}));
    tells(WAY_OUT, _withDarro({darroSays("They'll come to fetch her. That's our way out."),
                               kesraSays("Through them?"), darroSays(wayOut)}));
    tells(SECOND_TALK, _withDarro({darroSays(wayOut)}));
    tells(FLIGHT, _flight());
    tells(LATER_TALKS, _withDarro({darroSays("The door, Kesra. I'm right behind you.")}));
    // The scenes are the second file, at index 1; the first is left empty.
    room.captionFiles = {{}, {.captions = std::move(scenes), .lettersAt = {832, 0}}};
}

} // namespace

void nursery_plan::addTexts(RoomPlan& room) {
    // These numbers overlap with those of the scenes: 1 is the paintings here and the arrival
    // there. They don't collide, because the scenes lie in a file of their own.
    enum Caption : u8 {
        CAPTION_PAINTINGS = 1,
        CAPTION_BED,
        CAPTION_TOYS,
        CAPTION_WINDOW,
        CAPTION_SAVES = 10,
        CAPTION_CALL,
        CAPTION_SHUT,
        CAPTION_CALLS_AGAIN = 22,
        CAPTION_SILENT,
        CAPTION_AFTER_CALL = 25,
    };
    // Used twice, alone and as the last line of CAPTION_AFTER_CALL, so that both captions end with
    // the telephone's action.
    const CaptionText saves = {.text = "I had better write down what I know.",
                               .speaker = CAPTION_KESRA,
                               .actionId = THING_TELEPHONE};
    say(room, CAPTION_PAINTINGS, "A garden, painted by somebody who was there\nonce. The sun has a face.");
    say(room, CAPTION_BED, "A child's bed. A number is sewn into the\nblanket, and no name.");
    say(room, CAPTION_TOYS, "Building blocks. She has built a door.");
    say(room, CAPTION_WINDOW, "A pane of real glass. Behind it is a wall.");
    say(room, CAPTION_SAVES, {saves});
    say(room, CAPTION_CALL,
        {_pell("Kesra! I've rung every number in that shelter.\nThis one isn't even in the book."),
         kesraSays("There is a child here, Pell."),
         _pell("Then take her out. The army is on its way,\nand it doesn't ask who is a child."),
         kesraSays("The door is shut."), _pell("Is nobody with you who knows the place?")});
    say(room, CAPTION_SHUT,
        "It has fallen shut, and doesn't open from this\nside. Darro may know another way.");
    // The first line alone has a key and a view; Pell's answer follows without either.
    say(room, CAPTION_CALLS_AGAIN,
        {{.text = "It rings.", .key = CALL_IS_RINGING, .view = VIEW_CALL},
         _pell("Still there? Ask whoever is with you, and go!")});
    say(room, CAPTION_SILENT, "It is quiet now. Pell would answer, though.");
    say(room, CAPTION_AFTER_CALL, {kesraSays("Darro knows this place. I'll ask him."), saves});

    _addScenes(room);

    addLook(room, {5900, 2750}, 1200, 420, CAPTION_PAINTINGS, 0);
    addLook(room, {6900, 2100}, 600, 900, CAPTION_WINDOW, 1024);
    addLook(room, {5150, 1750}, 900, 800, CAPTION_TOYS, 3072);
    addLook(room, {5150, -900}, 700, 600, CAPTION_BED, 2048);
    // One hint for each step: she arrives, she telephones, she talks. The last one speaks of the
    // memo with an "if", since only the longer of Darro's two explanations mentions it.
    room.hints = {
        {OBJECTIVE_B6_NURSERY_REACHED, "A telephone rings in the nursery. Answer it."},
        {OBJECTIVE_B6_NURSERY_HAS_TELEPHONED, "The nursery's door is shut. Ask Darro for\nanother way."},
        {OBJECTIVE_B6_NURSERY_HAS_TALKED,
         "They will come through the nursery's door.\nListen there. If you find a memo, call Pell."}};
}
