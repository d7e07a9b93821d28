// What is said at the heliport. Orsk waits in its second variant and Pell in the first one; each has a file
// of texts, which the soldiers share.
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_1f_heliport/heliport.h"
#include "discmake/content/texts/told_texts.h"
#include "main/memory/story_flags.h"

#include <iterator>

namespace {

using namespace heliport;

// The default 0 is no View, as those start at 1. The lines of the meeting scenes name their view,
// and remarks in passing leave it out.
CaptionText _orsk(std::string_view text, u8 view = 0) {
    return spoken(CAPTION_ORSK, text, view);
}
CaptionText _pell(std::string_view text, u8 view = 0) {
    return spoken(CAPTION_PELL, text, view);
}
// All three soldiers speak through this, with CAPTION_NOBODY as the speaker, so their lines name
// no view either.
CaptionText _soldier(std::string_view text) {
    return spoken(CAPTION_NOBODY, text);
}

// Puts texts at a command's number and lengthens the file if it is too short; it never shortens
// it. Number 50 in a file of two makes it 51 long, with empty commands between, which later calls
// may fill in any order. Texts that were already at that number are replaced.
void _tell(std::vector<CaptionCommand>& file, size_t command, std::vector<CaptionText> texts) {
    file.resize(std::max(file.size(), command + 1));
    file[command].texts = told(std::move(texts));
}

// --- Orsk gives her his Mongoose, and asks for whoever is still below.

constexpr CaptionText _gGifts[] = {
    {.text = "His Mongoose.", .speaker = CAPTION_KESRA, .actionId = THING_MONGOOSE},
    {.text = "And what it eats.", .speaker = CAPTION_KESRA, .actionId = THING_MAGNUM_ROUNDS}};

// The first talk with Orsk, a scene that cuts between the views of him, of her and of both. The
// gifts are added afterwards because they are finished CaptionTexts with an .actionId and don't
// pass through told().
std::vector<CaptionText> _meetOrsk() {
    std::vector<CaptionText> texts = told(
        {quiet(8, VIEW_OF_FRIEND),
         _orsk("Kesra. They told me that nobody comes out\nof there alive.", VIEW_OF_FRIEND),
         kesraSays("I nearly agreed with them.", {.view = VIEW_OF_BOTH}),
         _orsk("You look like it.", VIEW_OF_BOTH),
         _orsk("Here, my Mongoose. It has never let me\ndown.", VIEW_OF_BOTH),
         kesraSays("That is yours. I can't take it.", {.view = VIEW_OF_HER}),
         _orsk("I can't aim with this back. You can.", VIEW_OF_FRIEND),
         _orsk("The soldiers have orders to close this\nplace for good.", VIEW_OF_FRIEND),
         _orsk("They say that you weren't alone.", VIEW_OF_FRIEND),
         _orsk("So who is still down there?", VIEW_OF_FRIEND),
         kesraSays("Yrel, a girl. Ostrane has her. And Darro, who\nheld a door for us.",
                   {.view = VIEW_OF_HER}),
         _orsk("Then fetch them. They have cut off the\nlifts: the car is the quickest way.", VIEW_OF_FRIEND),
         _orsk("I'll keep them talking as long as I can.", VIEW_OF_FRIEND),
         kesraSays("Thank you, Orsk.", {.view = VIEW_OF_HER})});
    // Goes in before the last element, so that whatever closes the list still closes it. The list
    // mustn't be empty, or end() - 1 would point before its beginning.
    texts.insert(texts.end() - 1, std::begin(_gGifts), std::end(_gGifts));
    return texts;
}

// Captions of the room itself, not of a file: they share one row of numbers with those of Pell,
// the dog and the places, so a new one needs a number that none of them uses.
void _addOrsk(RoomPlan& room) {
    // The gifts alone, without a word from Orsk. Caption 26 holds them again behind a reminder, so
    // a gift can be taken up outside the meeting too.
    say(room, 1, {std::begin(_gGifts), std::end(_gGifts)});
    std::vector<CaptionText> reminder = told({_orsk("You have left something with me.")});
    reminder.insert(reminder.end() - 1, std::begin(_gGifts), std::end(_gGifts));
    say(room, 26, std::move(reminder));
    say(room, 6, told({_orsk("Yrel is still below. The car, Kesra."), kesraSays("I'm on my way.")}));
    say(room, 7,
        told({_orsk("I asked them for an hour. They looked at\ntheir watches."),
              _orsk("That is what they do here."), kesraSays("Then ask them for the time.")}));
    say(room, 8,
        told({_orsk("When this is over I'll open a bar."), _orsk("By the sea. No basement."),
              kesraSays("I'll be your first guest.")}));
    say(room, 9, told({_orsk("Go. And take the dog, if he lets you.")}));
}

// --- Pell has read the memo to a general, and come herself.

std::vector<CaptionText> _meetPell() {
    // Nothing is handed over here, so the list from told() can be returned as it is. Every entry
    // names its view, the silent ones too: the quiet ones hold a picture while nobody speaks.
    return told(
        {quiet(8, VIEW_OF_FRIEND),
         _pell("Don't shoot. It's only me.", VIEW_OF_FRIEND),
         quiet(20, VIEW_OF_BOTH),
         _pell("You look terrible. Hello, Kesra.", VIEW_OF_BOTH),
         kesraSays("Pell? You never leave your desk.", {.view = VIEW_OF_BOTH}),
         _pell("The army has it. So I came along.", VIEW_OF_BOTH),
         kesraSays("You came here for me?", {.view = VIEW_OF_HER}),
         _pell("Somebody had to tell them who they are\naiming at.", VIEW_OF_BOTH),
         kesraSays("Into the desert. In those shoes.", {.view = VIEW_OF_BOTH}),
         _pell("I read your memo to the general. He didn't\nlaugh.", VIEW_OF_BOTH),
         _pell("He closes this place for good.", VIEW_OF_BOTH),
         _pell("With all that is still in it.", VIEW_OF_BOTH),
         kesraSays("Yrel is in it, a girl. Ostrane has her.", {.view = VIEW_OF_BOTH}),
         kesraSays("And what about Tobrin?", {.view = VIEW_OF_BOTH}),
         kesraSays("He owes me an answer.", {.view = VIEW_OF_BOTH}),
         _pell("He is in the first basement, in the cold.", VIEW_OF_BOTH),
         _pell("They have cut off the lifts. Only the car\nstill runs.", VIEW_OF_FRIEND),
         kesraSays("Then I'll take the car.", {.view = VIEW_OF_HER}),
         quiet(30, VIEW_OF_HER),
         _pell("A telephone will ring down there. Answer\nit.", VIEW_OF_FRIEND),
         _pell("I'll be at the other end. As always.", VIEW_OF_BOTH),
         kesraSays("As always.", {.view = VIEW_OF_BOTH}),
         _pell("Now go. Orsk wants to open a bar by the sea.\n\"No basement\", he says.", VIEW_OF_BOTH)});
}

// Pell has 2 to 5, between Orsk's 1 and his 6 to 9. The two never wait in the same variant, but
// their captions are all in the room at once and can't share numbers.
void _addPell(RoomPlan& room) {
    // This one repeats what she needs to know next: the car behind the gates and the soldier who
    // sells. Whoever changes the way onward has to change it here as well as in the meeting.
    say(room, 2,
        told({_pell("The car is the quickest way. It stands\nbehind the gates."),
              _pell("And Kesra: the soldier by the truck sells\nmore than he should."),
              _pell("I have signed for it."), kesraSays("You are an angel.")}));
    say(room, 3,
        told({_pell("Do you know what the general calls you?"), _pell("\"The incident\"."),
              kesraSays("I've been called worse things.")}));
    say(room, 4,
        told({_pell("When I was small I wanted to see the desert."), _pell("I have seen it now."), //
              kesraSays("It grows on you."), _pell("It grows in my shoes."), _pell("Go, before I cry.")}));
    say(room, 5, told({_pell("Still here? Yrel isn't.")}));
}

// --- The soldiers: two who talk, each with four lines in either variant, and one who sells

struct Talk {
    // One exchange: he speaks, she answers, he has the last word. The views point at string
    // literals, which live as long as the program.
    std::string_view soldier, kesra, reply;
};
constexpr Talk _gAtGate[] = {
    {"The first floor is ours. What lies below\nisn't.", "And if something comes up?",
     "Then I was a good soldier."},
    {"You came through there on foot?", "Part of it by car.", "I'd have waited for the car."},
    {"My brother was in the first squad.", "I'm sorry.", "Look for a man with my nose."},
    {"Eyes on the gate. That is all I do today.", "Somebody has to.", "That is what they said."},
};
// For Pell's file only: the first exchange speaks of her as somebody who has just walked past.
constexpr Talk _gAtGateLater[] = {
    {"A lady in orange walked past me. Nobody\ndoes that.", "That was Pell.",
     "She took my name. And my\nspare socks."},
    {"They bring the charges at noon.", "I'll be back before noon.", "I'd set my watch by you."},
    {"Something scratched at the gate last night.", "What did you do?", "I scratched back."},
    {"All quiet. I don't like it.", "Enjoy it.", "I'm not paid for that."},
};
constexpr Talk _gAtTent[] = {
    {"Your friend has talked for two hours. My\near is still warm.", "He does that.",
     "He says that you are worth it."},
    {"The map? Have a look, if you must.", "Where does the car stop?",
     "In the first basement. The red line."},
    {"We drop out of the sky, and a dog is\nalready here.", "He was faster.", "He saluted. I swear."},
    {"Mind the tent's ropes. Everybody falls.", "I've fallen deeper.", "I heard."},
};
// Also for Pell's file, where "the lady" is Pell. Orsk's counterpart above speaks of a friend who
// has talked for two hours.
constexpr Talk _gAtTentLater[] = {
    {"The lady reads our orders before we do.", "She reads everything.", "Don't tell her about my diary."},
    {"You want to see the map now? Well.", "I know the way.", "Then tell us. We have three maps."},
    {"If you find our boots down there, they are\nsize twelve.", "And who is in them?",
     "Two men. Good ones."},
    {"Noon, they say. Not a minute later.", "Understood.", "Nobody ever says \"sorry, I forgot\"."},
};
// Writes one command per exchange, from first upward: with first = 10 they become 10, 11, 12 and
// 13. The parameter takes arrays of exactly four, so a table with a fifth exchange doesn't compile
// instead of running into the next block of numbers.
void _addTalks(std::vector<CaptionCommand>& file, size_t first, const Talk (&talks)[4]) {
    for (const auto& [soldier, kesra, reply] : talks) {
        _tell(file, first++, {_soldier(soldier), kesraSays(kesra), _soldier(reply)});
    }
}

// The seller's three commands, the same in both files: 50 and 51 are greetings, for a first and
// for a later visit, and 52 is what he says in parting.
void _addShop(std::vector<CaptionCommand>& file) {
    _tell(file, 50,
          {_soldier("All of this fell off a truck. This truck."), kesraSays("Is it for sale?"),
           _soldier("For somebody who goes back in there? Yes.")});
    _tell(file, 51, {_soldier("Still alive? Then you need more.")});
    // Unlike _tell this sets the length outright and would cut off commands above 52. It comes
    // before the talks are added, and those stay below 50.
    file.resize(53);
    // The count is kept in a story flag and goes no further than 1. The flag's number doesn't fit
    // into one byte and is split: 300, for example, would become 44 in flagLow and 1 in flagHigh.
    file[52] = {.head = {.kind = CAP_COMMAND_COUNTED,
                         .flags = CAP_COMMAND_COUNTS_IN_FLAG,
                         .maximum = 1,
                         .flagLow = GAME_FLAG_HELIPORT_SHOP_INTRODUCED & 255,
                         .flagHigh = GAME_FLAG_HELIPORT_SHOP_INTRODUCED >> 8},
                .texts = told({_soldier("Sign nothing. I was never here.")})};
    std::vector<CaptionText> later = told({_soldier("Bring back what you don't shoot.")});
    // Every element that told() returned gets key 1, not just the spoken line, so that the second
    // set is complete in itself. It stands behind the first set, whose key is left as it was.
    for (CaptionText& text : later) {
        text.key = 1;
        file[52].texts.push_back(text);
    }
}

// Starts a file with what both variants need: the meeting as command 1 and the shop. Command 0
// stays empty. The soldiers' talks come later, since their numbers differ between the files.
std::vector<CaptionCommand> _fileWith(std::vector<CaptionText> meeting) {
    std::vector<CaptionCommand> file(2);
    file[1].texts = std::move(meeting);
    _addShop(file);
    return file;
}

// --- Brask, and what he has lost

/// She may have found it already, on her way out: what he asks for at first is true either way.
void _addDog(RoomPlan& room) {
    // The scene in which the dog arrives. It never says what he misses, only where it lay, so it
    // holds whether or not she has the thing in her bag.
    say(room, 22,
        told({quiet(1, VIEW_DOG_COMES), quiet(20, VIEW_DOG_COMES),
              kesraSays("Brask? How did you get here?", {.view = VIEW_DOG_COMES}), quiet(15),
              kesraSays("What is it? Are you hungry?", {.view = VIEW_DOG_COMES}), quiet(15), quiet(10),
              kesraSays("You have lost something.", {.view = VIEW_DOG_COMES}),
              kesraSays("No, not a ball.", {.view = VIEW_DOG_COMES}),
              kesraSays("Something that lay in there, between the\ngates?", {.view = VIEW_DOG_COMES})}));
    // The same hint in one sentence, without the scene's views.
    say(room, 23, "Brask has lost something. It lay in there,\nbetween the gates.");
    // 27 and 29 open with the same question and then part: 27 is for when she carries the thing,
    // 29 for when she still has to find it. 28 is the giving itself.
    say(room, 27,
        told({kesraSays("What is it, Brask?"), kesraSays("You smell it. It's in my bag, isn't it?"),
              kesraSays("Wait, I'll give it to you.")}));
    say(room, 29,
        told({kesraSays("What is it, Brask?"), kesraSays("You look at the gates. It lies between them?"),
              kesraSays("I'll find it.")}));
    say(room, 28, told({kesraSays("Is this yours?"), kesraSays("It is. Now you can show me the way.")}));
}

void _addPlaces(RoomPlan& room) {
    // CAPTION_TALK_FIRST is the highest number, 43, so this makes 44 entries and the radio's can
    // be written to directly below. A caption with a higher number has to be counted in here.
    room.captions.resize(CAPTION_TALK_FIRST + 1);
    // The number in brackets before each choice is the .key of the text that answers it: 12 leads
    // to the music. Off is 15, and no text has that key.
    room.captions[CAPTION_RADIO].texts = {
        {.text = "A field radio. Which channel?\n[11:One]   [12:Two]   [13:Three]   [15:Off]"},
        {.text = "\"... all squads back behind the wire at\ntwelve hundred. I say again, all squads ...\"",
         .key = 11},
        {.text = "Music. Somebody has taped over the dial, so\nthat nobody changes it.", .key = 12},
        {.text = "Nothing. Then something that breathes, very\nfar down.", .key = 13}};
    say(room, CAPTION_MAP, "A map of the shelter, with seven floors. The\ncar's way is drawn in red.");
    // The other answer to the same map, while the soldier doesn't let her see it.
    say(room, CAPTION_MAP_GUARDED, "A map. The soldier puts his hand on it.");
    say(room, CAPTION_PAD, "An H, painted in a hurry. The paint still\nsticks.");
    say(room, CAPTION_FENCE, "Wire, sand, and more sand. The town must lie\nbehind those hills.");
    say(room, CAPTION_TRUCK,
        "An army truck. Its tires are whole, which makes\nit the best car that I've seen for days.");
    say(room, CAPTION_INTO_BULWARK, "Once more down there.");
    say(room, CAPTION_GATE, "From outside it looks like a hill with a door.\nNobody would have found it.");
    say(room, CAPTION_TALK_FIRST, "I should hear first what Pell has come for.\nShe waits beside the tent.");
}

} // namespace

// Fills two separate sets of numbers: the room's own captions, then the commands of the two files.
// Number 1 therefore exists in each of them, as Orsk's gifts in the room and as the meeting in
// either file.
void heliport::addTexts(RoomPlan& room) {
    _addPlaces(room);
    _addOrsk(room);
    _addPell(room);
    _addDog(room);
    std::vector<CaptionCommand> first = _fileWith(_meetOrsk()), second = _fileWith(_meetPell());
    // The soldiers' talks take 10 to 17 in Orsk's file and 34 to 41 in Pell's. Both blocks lie
    // inside the 53 commands that the shop has already made, so neither file grows here.
    _addTalks(first, 10, _gAtGate);
    _addTalks(first, 14, _gAtTent);
    _addTalks(second, 34, _gAtGateLater);
    _addTalks(second, 38, _gAtTentLater);
    constexpr PlanTexels LETTERS = {832, 0};
    // Orsk's file has to come first and Pell's second, as a file is known by its place in this
    // list. Both can name the same LETTERS because each belongs to a variant of its own.
    room.captionFiles = {{std::move(first), LETTERS}, {std::move(second), LETTERS}};
}
