// What is said in the sterilization room. Its inner doors, notices and the talk in the trap have a file of
// their own, and so have the calls.
#include "discmake/content/rooms/kit/telephone_calls.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_b1_sterilization_room/sterilization_room_plan.h"

#include <algorithm>

using namespace sterilization_room;

namespace {

// Anyone but Kesra speaks through this. Cue and view are 0 unless given, so a row that has to move
// a scene on must pass its cue by hand.
CaptionText _voice(std::string_view text, u8 cue = 0, u8 view = 0) {
    return {.text = text, .cue = cue, .view = view};
}
// The cue is fixed at 1, so each row made here moves a running scene on by one step. Where she
// speaks without that, the code calls kesraSays directly, as in the caption about the smell of
// refuse.
CaptionText _kesra(std::string_view text, u8 view = 0) {
    return kesraSays(text, {.cue = 1, .view = view});
}

// --- Each cue lets the soldier's scene go on: 31 times until he shows her the way

std::vector<CaptionText> _meeting() {
    // The two cameras of the talk: HE shows the soldier, SHE is the view before him. Rows that
    // show them both, at the start and the end, take VIEW_LATER_HALL.
    constexpr u8 HE = VIEW_SOLDIER, SHE = VIEW_BEFORE_SOLDIER;
    // The list has 31 rows, one for each step of the scene, so every row gives exactly one cue:
    // _kesra does so by itself, and each _voice here passes 1. A row more or less, or a _voice
    // left at its default of 0, would put the talk out of step with the scene.
    return {
        goesOn(10, VIEW_LATER_HALL),
        goesOn(70, VIEW_LATER_HALL),
        goesOn(80, HE), // he sprays whatever comes out of that door
        _voice("Stand still! Who's there?", 1, HE),
        _kesra("Don't. It has burnt me once already.", SHE),
        _voice("Hands where I can see them.", 1, HE),
        goesOn(40, SHE),
        _kesra("I came with the car. From up there.", SHE),
        _voice("Nobody goes down here. Who sent you?", 1, HE),
        _kesra("The agency. My name is Kesra.", SHE),
        _voice("That's you? They have you down as dead.", 1, HE),
        _kesra("Twice, I heard.", SHE),
        goesOn(30, HE),
        _kesra("What do you do here?", SHE),
        _voice("We clean up. Room by room.", 1, HE),
        goesOn(30, SHE),
        goesOn(30, HE),
        _kesra("Have you seen a girl? She has my face.", SHE),
        _voice("Nobody came up this way.", 1, HE),
        _kesra("Then she is down there still.", SHE),
        _voice("There's nobody left down there.", 1, HE),
        _kesra("There is.", SHE),
        goesOn(40, HE),
        _kesra("Do the pods still run?", SHE),
        _voice("One of them. I wouldn't.", 1, HE),
        goesOn(30, HE),
        _voice("Let me spray you first. Only water, this time.", 1, HE),
        goesOn(50, HE),
        _kesra("Be quick.", SHE),
        goesOn(30, VIEW_LATER_HALL),
        goesOn(0, VIEW_LATER_HALL),
    };
}

void _addMeeting(RoomPlan& room) {
    // These three numbers fill the gap that _addOwnTexts leaves between its commands 10 and 14.
    // Both write into the same captions of the room, so a new command must not take a number used
    // by the other.
    constexpr size_t MEETING = 11, ALONE = 12, WITH_BRASK = 13;
    say(room, MEETING, _meeting());
    // Three rows but two steps: his directions keep the cue at 0, and only her thanks and the
    // pause after it move the scene on.
    say(room, ALONE,
        {_voice("Past the telephone, then north. Not by the\ngreen lamp: that leads back.", 0, VIEW_SOLDIER),
         _kesra("Thanks.", VIEW_BEFORE_SOLDIER), goesOn(20)});
    // Here Kesra's two rows go through kesraSays without a cue, since _kesra would add one. The
    // scene moves on with the three pauses and the soldier's row, four times in all.
    say(room, WITH_BRASK,
        {kesraSays("Brask, you stay with him. No pods for dogs.", {.view = VIEW_BEFORE_SOLDIER}), goesOn(50),
         goesOn(20),
         _voice("I have a sandwich. We'll get along. The pods\nare through that door.", 1, VIEW_SOLDIER),
         kesraSays("Thanks. Both of you.", {.view = VIEW_BEFORE_SOLDIER}), goesOn(20)});
}

// The captions for the room's own commands. The numbers are fixed from outside this function, so
// they have gaps; 11 to 13 belong to _addMeeting.
void _addOwnTexts(RoomPlan& room) {
    say(room, 3, "Green. Out, and into fresh air.");
    say(room, 5, "Nobody undressed here for long. All coats are\nstill on their hooks.");
    // The row carries the telephone's thing number as its action, by the same name that addTexts
    // hands to the calls, so both follow when the number changes.
    say(room, 6, {kesraSays("I had better write down what I know.", {.actionId = THING_TELEPHONE})});
    // Each cue lets the trap's scene go on.
    say(room, 7,
        {_kesra("What's that smell?"), _kesra("It burns! Out of here. That hatch in the floor!"),
         goesOn(20)});
    // The choice is part of the text itself: the brackets hold the number of each answer and its
    // words.
    say(room, 8, {kesraSays("\"Refuse\", says the lid. It's open, and it stinks.\n[1:Jump][2:Stay]")});
    say(room, 9, "One way only. The green lamp hangs over the\nother door.");
    say(room, 10, "Shut! The hatch, there in the floor!");
    say(room, 14, "An intercom. Whoever sits at the other end has\nleft.");
    say(room, 21,
        {kesraSays("Anything new?"),
         _voice("The telephone works. The rest of us don't,\nuntil tomorrow."),
         {.text = "Down the pod and back, in one piece. Right?", .key = 1}});
    // The rows above go by key: two without one, then the last with key 1. The maximum is that
    // highest key, so a further row with key 2 needs a maximum of 2. It is set after say has
    // filled the command.
    room.captions[21].head = {.kind = CAP_COMMAND_COUNTED, .maximum = 1};
    say(room, 22, "\"Refuse\". A lid, and something turns over below.");
    say(room, 23, "That's where I fell. Somebody has welded it\nsince.");
    say(room, 24, "A telephone, on the clean wall. It hums.");
}

// These captions go into a file of their own with its own count: command 3 here has nothing to do
// with command 3 in _addOwnTexts.
PlanCaptionFile _otherTexts() {
    // Room for the commands 0 to 13, of which 0 stays empty. The index below isn't checked, so a
    // command 14 needs a larger size first.
    std::vector<CaptionCommand> file(14);
    // It writes through a reference into the file above, so it may only be called before the file
    // is moved away at the end.
    const auto tell = [&file](size_t command, std::vector<CaptionText> texts) {
        file[command].texts = std::move(texts);
    };
    // The short form for a command with a single row in Kesra's voice and no cue.
    const auto think = [&tell](size_t command, std::string_view text) { tell(command, {kesraSays(text)}); };
    think(1, "There's a notice on the wall. First read, then\ngo in.");
    think(2, "One way round, then: change, wait, be sprayed.\nI'd skip the last one.");
    think(3, "The nozzles are dry. It's only a room.");
    think(4, "Here I go again. It has nothing left to spray,\nI hope.");
    think(5, "\"Tanks empty.\" I run all the same.");
    think(6, "A screen: white tiles, from above. A hatch in\nthe floor, and nozzles. Many nozzles.");
    tell(7, {_voice("\"Sterilization. One way: change, wait, chamber,\nexit. Doors open forwards only.\""),
             _voice("\"Refuse leaves by the hatch.\""), kesraSays("Good to know. I think.")});
    think(8, "\"Refuse leaves by the hatch.\" I can confirm\nthat.");
    think(9, "\"Tanks empty\", says the screen. I'm not sorry.");
    // Four rows, three steps: her call, the first announcement and the closing pause give a cue,
    // while the second announcement stays at 0.
    tell(10, {_kesra("Hello! Somebody's in here!"),
              _voice("\"Sterilization is running. Please shut your eyes.\"", 1),
              _voice("\"Refuse leaves by the hatch.\""), goesOn()});
    tell(11, {_voice("\"Refuse leaves by the hatch.\"")});
    think(12, "Still live. Somebody has forgotten a fuse.");
    think(13, "It has come down from above. So have they.");
    // Moving the list is fine as the last use of it. The place of the letters differs from the one
    // of the calls' file in addTexts, {960, 0}, as both files belong to the same room.
    return {.captions = std::move(file), .lettersAt = {704, 256}};
}

} // namespace

void sterilization_room::addTexts(RoomPlan& room) {
    _addOwnTexts(room);
    _addMeeting(room);
    // This replaces the whole list instead of adding to it. The order counts as well: the doors,
    // notices and trap come first, the telephone calls second.
    room.captionFiles = {_otherTexts(),
                         {.captions = telephoneCalls(
                              CallsOf::SHELTER, {.view = VIEW_CALL, .saves = 6, .thing = THING_TELEPHONE}),
                          .lettersAt = {960, 0}}};
}
