// What is said in the observatory.
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/verdance_observatory/verdance_observatory.h"
#include "discmake/content/texts/told_texts.h"
#include "discmake/content/texts/voices.h"
#include "main/memory/objectives.h"

#include <utility>

namespace {

using namespace observatory_plan;

// Fills the observatory's captions, the places where they are read, and the hints. addTexts is the
// way in: it adds the scenes and Darro's talks first, then the single remarks and a separate
// caption file for the brass plan. Scene texts carry the view they are shown in, and those passed
// through _on also carry a cue that moves the scene along. The numbers are fixed by hand, with
// room for four talks between CAPTION_TALKS and CAPTION_GATE.
enum Caption : u8 {
    CAPTION_ALONE = 1,
    CAPTION_LIGHT,
    CAPTION_PROJECTOR,
    CAPTION_WINDOW,
    CAPTION_DESK,
    CAPTION_WITH_DARRO = 7,
    CAPTION_TALKS,
    CAPTION_GATE = 12,
};

/// The scene goes on with this text.
CaptionText _on(CaptionText text) {
    // The text comes in by value, so a caption built in place can be wrapped without changing
    // another one.
    text.cue = 1;
    return text;
}

// Lines without _on are spoken while the scene stays at its step. The number of cues is therefore
// part of the scene: three when she is alone, nine with Darro, four for the light. Adding or
// dropping an _on shifts the steps that follow.
void _addScenes(RoomPlan& room) {
    say(room, CAPTION_ALONE,
        {quiet(30, VIEW_LIFT), _on(kesraSays("Nobody. Only this hum under the floor.", {.view = VIEW_BENCH})),
         _on(kesraSays("\"The lower lift takes its power from plants 1\nand 2.\" And both are dark.",
                       {.view = VIEW_BENCH})),
         kesraSays("\"Plant 1: south promenade, savanna, behind\nthe shrine.\" Then that is my way.",
                   {.view = VIEW_BENCH}),
         kesraSays("No telephone. The next one is where the lift\ncame from.", {.view = VIEW_BENCH}),
         _on({.text = ""})});
    say(room, CAPTION_WITH_DARRO,
        {quiet(20, VIEW_FROM_LIFT), _on(darroSays("Wait, Kesra. The floor... is it moving?", VIEW_FROM_LIFT)),
         _on(kesraSays("Darro!", {.view = VIEW_FALLEN})),
         _on(kesraSays("There is smoke on your back. You're burning\nup!", {.view = VIEW_FALLEN})),
         _on(darroSays("What they gave me down there burns itself\nout. I only have to sit.", VIEW_FALLEN)),
         _on(kesraSays("I'll call for help.", {.view = VIEW_FALLEN})),
         darroSays("There is no telephone up here. The lift goes\nback to one.", VIEW_FALLEN),
         _on(darroSays("Listen. The last lift of all has no power. Two\nplants in this park feed it.",
                       VIEW_FALLEN)),
         _on(darroSays("The first one lies south, behind the shrine.\nStart it.", VIEW_FALLEN)),
         kesraSays("And you?", {.view = VIEW_FALLEN}),
         _on(darroSays("I'll follow as soon as I can stand. Don't come\nback for me.", VIEW_BENCH)),
         _on({.text = ""})});
    say(room, CAPTION_LIGHT,
        {quiet(10, VIEW_DARK_HALL),
         _on(kesraSays("What a hall. And not one lamp that is worth\nthe name.", {.view = VIEW_DARK_HALL})),
         _on(kesraSays("Glass, up to the roof. What is there to see, in\nthe dark?",
                       {.view = VIEW_DARK_WINDOW})),
         _on(kesraSays("Something clicks above me.", {.view = VIEW_DARK_WINDOW})), _on({.text = ""})});
    say(room, CAPTION_GATE, told({kesraSays("That was the north gate. It is open now.")}));
}

/// He recovers, has a fever, teases her, and says that again.
void _addTalks(RoomPlan& room) {
    // Four talks take captions 8 to 11, and CAPTION_GATE is 12. A fifth would land on the gate's
    // caption unless that one moves up.
    constexpr std::pair<std::string_view, std::string_view> TALKS[] = {
        {"Better?", "The smoke has stopped. That is something.\nSouth, Kesra, to the first plant."},
        {"You're hot as a stove.", "Then warm your hands. And go, before I fall\nasleep while you talk."},
        {"I could carry you.", "Down a lift that has no power? You always had\nthe best plans."},
        {"Darro?", "Still here. Still no power. One of us could do\nsomething about it."}};
    // The first of each pair is her line and the second his answer; with i = 2 they become caption
    // 10.
    for (size_t i = 0; i != std::size(TALKS); i++) {
        say(room, CAPTION_TALKS + i, told({kesraSays(TALKS[i].first), darroSays(TALKS[i].second)}));
    }
}

} // namespace

void observatory_plan::addTexts(RoomPlan& room) {
    constexpr u8 PLAN_OF_PARK = 1;
    constexpr PlanTexels LETTERS = {768, 0};
    _addScenes(room);
    _addTalks(room);
    say(room, CAPTION_PROJECTOR, "A projector. It made stars for people who had\nno sky.");
    say(room, CAPTION_WINDOW, "Woods, and a lake behind them. Somebody has\nbuilt all of this.");
    say(room, CAPTION_DESK, "\"Welcome to Verdance. Please wait here.\" The\ncup has grown fur.");
    // Captions are found by index, so the vector needs two places for the plate to be number 1.
    // This numbering is separate from Caption, where 1 is CAPTION_ALONE.
    std::vector<CaptionCommand> plate(PLAN_OF_PARK + 1);
    plate[PLAN_OF_PARK].texts = {
        kesraSays("A plan of the park, in brass. South: savanna,\nshrine, power plant 1."),
        kesraSays("North: the forest, a pyramid with an altar, and\na tunnel under the lake."),
        kesraSays("Behind the lake a garden, and power plant 2.")};
    room.captionFiles = {{.captions = std::move(plate), .lettersAt = LETTERS}};
    // Of these looks only this one passes TO_ROOM, as its caption lies in the room's own caption
    // file. It is centred at x = 12700, right before the brass plan on the lobby's wall.
    addLook(room, {12700, 13150}, 1500, 800, PLAN_OF_PARK, 0, TO_ROOM);
    addLook(room, {9600, 12650}, 1300, 700, CAPTION_DESK, 0);
    addLook(room, {2450, 8000}, 700, 1800, CAPTION_PROJECTOR, 1024);
    addLook(room, {100, 8000}, 800, 1800, CAPTION_WINDOW, 3072);
    // One hint for each way of getting here, alone or with Darro; both send her to the same two
    // plants.
    room.hints = {
        {OBJECTIVE_OBSERVATORY_REACHED,
         "Two power plants feed the last lift: one south,\nbehind the shrine, one north, behind the lake."},
        {OBJECTIVE_OBSERVATORY_REACHED_WITH_DARRO,
         "Darro will follow. One power plant lies south,\nbehind the shrine, one north, behind the lake."}};
}
