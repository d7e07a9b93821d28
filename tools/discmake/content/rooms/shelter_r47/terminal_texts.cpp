// What the console and the maps tell, and what Tobrin or Darro say there.
#include "discmake/content/rooms/shelter_r47/terminal_texts.h"

#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/texts/told_texts.h"
#include "main/memory/story_flags.h"
#include "rooms/shelter_r47/terminals.h"

namespace {

// Builds the captions for the console and the maps, and one caption file each for Tobrin's and
// Darro's scenes. addTexts writes into the RoomPlan it is given, under fixed caption numbers,
// while tobrinsTexts and darrosTexts fill a vector of their own and return it by value. In those
// files the index of an entry is the number of its command, so the enum inside each method decides
// where a text lands. The short helpers add the speaker, and for Darro's scenes a view as well.
CaptionText _tobrin(std::string_view text, u8 key = 0) {
    return {.text = text, .key = key, .speaker = CAPTION_TOBRIN};
}
CaptionText _he(std::string_view text) {
    return spoken(CAPTION_TOBRIN, text);
}
CaptionText _she(std::string_view text) {
    return spoken(CAPTION_KESRA, text);
}

// Tobrin leads her from switch to switch: 10 to 12 each speak of one and send her on to the next,
// and 13 ends the round at the fourth. Because every text names its successor, changing the order
// of the switches means rewording the whole chain.
void _addTour(RoomPlan& room) {
    // The console
    say(room, 10,
        {_tobrin("Five switches, on the right. The first is for\na door. Now take the second one.")});
    say(room, 11, {_tobrin("Its camera is dead, and so is whatever it\nswitched. Go on to the third.")});
    say(room, 12, {_tobrin("The platform to the island. Remember this\none. Now the fourth.")});
    say(room, 13, {_tobrin("The island's sky. They can make night in the\nmorning. That's all you need.")});
    say(room, 15, {_tobrin("That's the one you are looking at.")});
    // Three texts share one caption and differ by their key. Key 1 names the second switch, key 2
    // the third and key 3 the fourth, so the switch named is always the key plus one.
    say(room, 16,
        {_tobrin("Not that. The second one from the top.", 1), _tobrin("Not that. The third one.", 2),
         _tobrin("Not that. The fourth one.", 3)});
    // The maps
    say(room, 18, {_tobrin("All floors, one page each. Turn them, until\nyou see the island.")});
    say(room, 19, {_tobrin("Verdance. No map: nobody who went there has\nsent one.")});
    say(room, 36, {_tobrin("The other way. We go down.")});
    say(room, 37, {_tobrin("Not yet. You haven't seen the island.")});
}

void _addConsole(RoomPlan& room) {
    say(room, 43, "\"Main control\". Somebody has scratched \"God\"\nbelow it.");
    // The wording prepares the player for two steps: the first press only explains, the second one
    // acts. The same holds for 46, 52 and 53, so the words "once more" must stay as long as the
    // controls work this way.
    say(room, 44, "This throws the switch that I look at. Once\nmore, and it happens.");
    say(room, 45, "The sign of the camera that is on.");
    say(room, 46, "Each of them shows another camera. Once more,\nand it happens.");
}

// The pages and their titles run in the same order, 18 numbers apart: 29 tells of the first
// basement and 47 reads its title, and so on up to 33 and 51 for the first floor. A change in one
// row needs the same change in the other.
void _addMaps(RoomPlan& room) {
    say(room, 29, "The first basement. Here they came in, and\nhere they slept.");
    say(room, 30, "The second one. Here they worked.");
    say(room, 31, "The third one. Here they threw it away.");
    say(room, 32, "An island, below a desert. The platform in\nthe second basement leads there.");
    say(room, 33, "The first floor, with the way out. A car\nwould be nice.");
    say(room, 47, "\"Basement 1\". We are at its upper end.");
    say(room, 48, "\"Basement 2\". I know the smell.");
    say(room, 49, "\"Basement 3\". I don't want to go back there.");
    say(room, 50, "\"Verdance\". It sounds like a holiday.");
    say(room, 51, "\"First floor\". There must be sky above it.");
    say(room, 52, "The next page. Once more, and it turns.");
    say(room, 53, "The page before. Once more, and it turns.");
}

} // namespace

void terminal_texts::addTexts(RoomPlan& room) {
    // The three groups and caption 6 use numbers that don't overlap, so the order of these calls
    // doesn't matter. A new text needs a number that none of them has taken.
    _addTour(room);
    _addConsole(room);
    _addMaps(room);
    // Before the island's plants are quiet
    say(room, 6,
        told({_he(
            "The platform is in the second basement. Switch\non the first one here, too, before you go.")}));
}

PlanCaptionFile terminal_texts::tobrinsTexts() {
    // Names without a value count on from the one before: AFTER_CONSOLE is 5, AFTER_MAPS 6 and
    // PLANTS_ARE_QUIET 9. A name put in between would shift those that follow it, and move their
    // texts to other entries.
    enum Command : u8 {
        TELEPHONE = 1,
        MEETS_HER = 4,
        AFTER_CONSOLE,
        AFTER_MAPS,
        LAST_WORD = 8,
        PLANTS_ARE_QUIET
    };
    // Ten entries, 0 to 9, sized by the last command. Those not filled below, such as 0 and 7,
    // stay as they are by default. A command with a higher number must take over in this size,
    // since the vector's [] doesn't check its bounds.
    std::vector<CaptionCommand> file(PLANTS_ARE_QUIET + 1);
    file[TELEPHONE].texts = {
        kesraSays("A telephone, and the line is free. Pell would\nlike to hear of this.")};
    file[MEETS_HER].texts = told({_she("Screens. And somebody who reads them."), _he("Who's there?"),
                                  _he("Whoa! One knocks, you know."), _she("Tobrin? And your fever?"),
                                  _he("It passed. Take a look at this: all their\ndoors, all their lamps."),
                                  _she("You rule the shelter from here?"),
                                  _he("I read along. That was the order: watch, and\nkeep quiet."),
                                  _he("So I kept quiet."), _she("And the people in the town?"),
                                  _he("I didn't breed anything, Kesra!"), _she("Then help me to end it."),
                                  _he("It begins on an island, below us. They called\nit Verdance."),
                                  _he("Come. I'll show you the switches.")});
    // This talk explains what the first switch and the platform are for. LAST_WORD only repeats it
    // in short, so both have to name the same switch and the same floor.
    file[AFTER_CONSOLE].texts = told(
        {_he("That was all of it. A child could rule here."),
         _he("Verdance has its own sun, and its own power.\nTwo plants."), _she("And what lives there?"),
         _he("Those who were finished. They are sent down,\nand nobody comes up."),
         _she("Then that's where I have to go."),
         _he("I thought so. The platform has power, I saw\nto that."), _she("What is the first switch for?"),
         _he("A tunnel, and a car behind it. Your way\nhome. Switch it on before you go."),
         _she("You have thought of everything."), _he("Look at the maps, there on the wall."),
         _he("We are up here, at the end."), _he("The platform leaves from the floor below."),
         _she("And you stay?"), _he("Somebody has to hold the doors open."),
         _he("Don't worry. They don't know that I can\ncount."), _he("Have a look at the other pages.")});
    file[AFTER_MAPS].texts =
        told({_he("No picture of the island, you see. Its plants\nshout too loud."),
              _he("Make them quiet, and I can see you there."), _she("Both of them?"),
              _he("Both. The lift down to the last floor hangs\non them, too."), _she("The last floor?"),
              _he("The sixth. I have never seen it."), _she("Then I'll tell you about it."),
              _he("The first switch, Kesra, before you go.\nThen the platform."), _he("Get moving.")});
    // The entry is assigned whole because it needs a head of its own; the others set only their
    // texts. The flag's number is split into two bytes: 0x0123, for example, would give 0x23 as
    // the low and 0x01 as the high one. The first text keeps the default key, the others carry 1
    // to 3.
    file[LAST_WORD] = {
        .head = {.kind = CAP_COMMAND_BY_FLAG,
                 .flagLow = GAME_FLAG_TERMINAL_ROOM_TOBRIN_TALK_COUNT & 255,
                 .flagHigh = GAME_FLAG_TERMINAL_ROOM_TOBRIN_TALK_COUNT >> 8},
        .texts = {kesraSays("Light, up the stairs. And somebody types."),
                  kesraSays("The first switch, then the platform in the\nsecond basement.", {.key = 1}),
                  kesraSays("He types as if nothing had happened.", {.key = 2}),
                  kesraSays("He doesn't look up any more.", {.key = 3})}};
    file[PLANTS_ARE_QUIET].texts =
        told({_he("Both plants are quiet. I can see the island,\nand the lift has power.")});
    return {.captions = std::move(file), .lettersAt = {576, 256}};
}

PlanCaptionFile terminal_texts::darrosTexts() {
    using terminal_room::VIEW_GALLERY;
    // These numbers hold for Darro's file only: LAST_WORD is 7 here, but 8 in Tobrin's.
    enum Command : u8 { THEY_TALK = 3, LAST_WORD = 7 };
    // Without a view the camera goes to whoever speaks, VIEW_OF_KESRA here and VIEW_OF_DARRO
    // below. The opening lines pass VIEW_DARRO instead, which keeps both in the picture until he
    // has joined her.
    const auto she = [](std::string_view text, u8 view = VIEW_OF_KESRA) {
        return spoken(CAPTION_KESRA, text, view);
    };
    const auto he = [](std::string_view text, u8 view = VIEW_OF_DARRO) {
        return spoken(CAPTION_DARRO, text, view);
    };
    std::vector<CaptionCommand> file(LAST_WORD + 1);
    file[THEY_TALK].texts = told({she("It's dark. Only the screens up there are on.", VIEW_DARRO),
                                  quiet(40, VIEW_GALLERY), // for so long the scene hides her
                                  she("Darro?", VIEW_DARRO),
                                  she("Nobody sits here. They just left it on.", VIEW_DARRO),
                                  he("Wait for me.", VIEW_DARRO),
                                  she("I feel it again. As if somebody hummed in my\nbones."),
                                  he("I hear it, too. It comes from under us."),
                                  she("What is down there?"),
                                  quiet(30, VIEW_DARRO),
                                  he("An island. No firearms, they told us. It was\nto be a paradise."),
                                  she("If what they breed gets out, there will be no\nother."),
                                  she("How did they get there?"),
                                  he("A platform, in the second basement. Give it\npower from up here."),
                                  he("And switch on the first one, too. There's a\ncar behind that door."),
                                  she("You mean for the way home?"),
                                  he("For the way home."),
                                  he("Whoever did this hides on that island."),
                                  he("Let's get him."),
                                  she("Both switches, then the platform."),
                                  he("I'm right behind you.")});
    file[LAST_WORD].texts = {
        kesraSays("Both switches, up at the console. Then the\nplatform in the second basement.")};
    return {.captions = std::move(file), .lettersAt = {320, 256}};
}
