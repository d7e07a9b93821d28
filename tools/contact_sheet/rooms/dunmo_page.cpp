// Where Dunmo and his dog live, and the saloon by night, where Darro sits.
#include "contact_sheet/played_show.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/tasks/session.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

// Plays a yard, a trailer and a saloon as a player would, once by day and once by night, and takes
// pictures on the way. Both runs start from the same fresh game, set story flags and then enter
// places directly where walking there would add nothing. Between the pictures she walks, turns and
// presses cross, and the texts are read on. The captions at the bottom are matched to the pictures
// by order alone, so a look added or removed shifts the ones after it.
class DunmoShow : public PlayedShow<> {
public:
    void playByDay() {
        begin();
        // The schedule is written before the yard is entered, so the room is set up with it.
        gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_JUNK_YARD);
        enter(placeIn(STAGE_SALTREACH, area::SaltreachJunkYard, {.view = 5}));
        look();
        goTo(7300, 2500);
        lookAtTexts(3);
        pressUntil(PAD_CROSS, mayWalk);
        goTo(14000, 3700);
        look();
        goTo(19500, 3900);
        pressUntil(PAD_CROSS, mayWalk);
        use(21640, 3100, FACING_SOUTH);
        // The door takes a while to lead into the next room. Waiting for the area itself keeps the
        // texts of the trailer from being counted while she is still in the yard.
        holdUntil(0, [] { return gGameSession->location.area == area::SaltreachTrailerCoach; });
        hold(0, 60);
        lookAtTexts(7);
        look();
        // The first cross comes from use(), the second moves on what it opened, and the picture
        // follows 60 frames later. One more press then leads to the ten texts.
        use(4050, -1350, 1250);
        hold(0, 30);
        press(PAD_CROSS);
        hold(0, 60);
        look();
        press(PAD_CROSS);
        hold(0, 60);
        lookAtTexts(10);
    }
    void playByNight() {
        begin();
        // Overwrites the chapter that begin() has just set, so it has to come after that call and
        // before the night yard is entered.
        gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, CHAPTER_NIGHT);
        enter(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachJunkYard, {.view = 5}));
        look();
        goTo(9500, 2500);
        goTo(14600, 3400);
        // The picture is taken before the press, so what a press brings is seen in the next pass.
        // What the fifth press brings is caught by the look after the loop.
        for (s32 i = 0; i != 5; i++) {
            hold(0, 40);
            look();
            press(PAD_CROSS);
        }
        hold(0, 60);
        look();
        enter(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachTrailerCoach, {.view = 5}));
        use(4050, -1350, 1250);
        lookAtTexts(10);
        enter(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachSaloonGR, {.view = 7}));
        look();
        use(2000, 1520, FACING_EAST);
        lookAtTexts(4);
        pressUntil(PAD_CROSS, mayWalk);
        goTo(1900, -600);
        goTo(-1000, -600);
        use(-3000, 620, FACING_WEST);
        hold(0, 60);
        look();
        press(PAD_CROSS);
        press(PAD_CROSS);
        hold(0, 60);
        look();
    }

private:
    // Starts the program and a new game before writing the chapter, because the flag belongs to
    // the game that is running.
    void begin() {
        mayBeUnseen = true;
        startProgramWithBothDiscs();
        newGame();
        gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, CHAPTER_DESERT);
    }
    // The turn comes after the walk, so the given yaw and not the direction of the walk decides
    // what cross reaches. The 10 frames give the press time to take effect before the caller goes
    // on.
    void use(s32 x, s32 z, s32 yaw) {
        goTo(x, z);
        turnTo(yaw);
        press(PAD_CROSS);
        hold(0, 10);
    }
};

// Twenty-four captions for 1 + 3 + 1 + 7 + 1 + 1 + 10 pictures, where lookAtTexts counts with its
// argument. "a dog" is thus the first text in the yard and "the story" the first of the last ten.
const ContactPage _gByDay(
    "dunmo by day",
    playedShots({"the yard",    "a dog",    "he barks",  "he runs ahead", "the lane",    "she comes in",
                 "to Dunmo",    "he talks", "she asks",  "the dog",       "the tank",    "ask",
                 "his home",    "a wish",   "the story", "trucks",        "they dug",    "one summer",
                 "she listens", "doors",    "a machine", "the way",       "it is steep", "a rope"},
                &DunmoShow::playByDay),
    6);
// The sum here is 1 + 5 + 1 + 10 + 1 + 4 + 1 + 1, again 24; "Dunmo by night" opens the ten texts
// in the trailer.
const ContactPage _gByNight("dunmo by night",
                            playedShots({"the yard",    "the crane swings", "it drops",    "it comes",
                                         "a fight",     "they circle",      "she aims",    "Dunmo by night",
                                         "a truck",     "it is dry",        "a can",       "who has the key",
                                         "nobody",      "the soldier",      "a key",       "it is hers",
                                         "later",       "the saloon",       "Darro",       "he drinks",
                                         "she answers", "a long night",     "the jukebox", "songs"},
                                        &DunmoShow::playByNight),
                            6);

} // namespace
