// The desert town's main street as it is played: by day something leaps into it, by night Dunmo keeps watch,
// and smoke rises at both times.
#include "contact_sheet/played_show.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

// Plays the main street three times, each from a new game of its own, for three pages: the leap by
// day, the smoke, and the watch by night. Titles and looks are paired by order, so the number and
// order of looks in a play must follow its page. The night plays start in the day stage and then
// enter the night stage, with the flags set in between.
class StreetShow : public PlayedShow<> {
public:
    void playDay() {
        mayBeUnseen = true;
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SALTREACH, area::SaltreachMainStreet, {.view = 2}));
        goTo(-2300, -4300);
        goTo(-2300, 0);
        // The holds add up, so the looks come after 15, 55, 105, 145, 175, 200, 230 and 290 held
        // frames, closer together where the action is quicker.
        for (const s32 frames : {15, 40, 50, 40, 30, 25, 30, 60}) {
            hold(0, frames);
            look();
        }
    }
    void playSmoke() {
        mayBeUnseen = true;
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SALTREACH, area::SaltreachMainStreet, {.view = 8, .warp = 3, .variant = 2}));
        watchSmoke();
        enter(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMainStreet,
                      {.view = 8, .roomState = 2, .warp = 3, .variant = 4}));
        watchSmoke();
    }
    void playNight() {
        mayBeUnseen = true;
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SALTREACH, area::SaltreachMainStreet, {.view = 8, .warp = 3, .variant = 2}));
        // These flags go in before enter, so the night street is entered with them already set.
        gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, CHAPTER_NIGHT);
        gameFlagSetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN, 1);
        // Reaches the flag by its offset from section 0, which holds only while the sections'
        // flags are numbered in a row.
        gameFlagSetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SECTION_0_STATE + 4, 1); // broken
        enter(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMainStreet,
                      {.view = 6, .roomState = 2, .warp = 2, .variant = 2}));
        holdUntil(0, [] { return evsIsScriptRunning(); });
        // Accounts for the first four titles of the page; the two looks below take the last two.
        lookAtTexts(4);
        holdUntil(0, mayWalk);
        look();
        goTo(-3500, 2450);
        look();
    }

private:
    // The holds add up to 4, 20 and 80 frames after the room is entered. It runs once by day and
    // once by night, which gives the page its two groups of three titles.
    void watchSmoke() {
        for (const s32 frames : {4, 16, 60}) {
            hold(0, frames);
            look();
        }
    }
};

const ContactPage _gDay("main street by day", playedShots({"she stops", "and listens", "something moves",
                                                           "it leaps into the street", "it roars",
                                                           "and comes", "the battle begins", "the fight"},
                                                          &StreetShow::playDay));
const ContactPage _gSmoke("smoke over the main street",
                          playedShots({"at once", "a little later", "from then on", "by night",
                                       "a little later", "from then on"},
                                      &StreetShow::playSmoke));
const ContactPage _gNight("main street by night",
                          playedShots({"Dunmo", "her", "he tells the way", "and stays", "he has gone",
                                       "what the fire has left"},
                                      &StreetShow::playNight));

} // namespace
