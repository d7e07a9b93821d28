// What happens in the dilapidated house by day, and the dreams that follow: the picture bends, becomes its
// own negative, and wings grow out of her.
#include "contact_sheet/played_show.h"
#include "gameplay/scenes/enemy.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

// Plays the scenes of one house and photographs them at even intervals, as scenes that run on by
// themselves. The methods start the program afresh, bring the game to the scene by walking or by
// entering the place directly, and then repeat a hold and a look. The meeting and its end share
// one approach; the dreams and the night talk go straight to their places. The pages at the bottom
// build their captions from the same counts and steps as the loops, so the two stay in line.
constexpr s32 STEP = 36, PICTURES = 32;

class HouseShow : public PlayedShow<> {
public:
    void begin() {
        meetWoman();
        lookOn(PICTURES, STEP);
    }
    // Needs the whole meeting again, since it starts a fresh game and cannot go on from begin().
    void end() {
        meetWoman();
        // The first scene has to be over before the actor's hp is touched. The next wait looks for
        // a nonzero eventState, and one left from this scene would end it at once.
        pressUntil(PAD_START, mayWalk);
        // It has had enough.
        enemyOf(sceneFindPlacedActor(0))->hp = 0;
        holdUntil(0, [] { return gGameSession->eventState != 0; });
        lookOn(PICTURES, STEP);
    }
    void dream() {
        startProgramWithBothDiscs();
        beginGame(placeIn(STAGE_SALTREACH, area::SaltreachR08, {.view = 2}));
        // Twenty pictures, 36 frames apart by the holds alone. Cross is pressed after the odd
        // ones, 1, 3 and so on to 19, so ten presses move the texts on and two pictures fall
        // between presses.
        for (s32 i = 0; i != DREAMS; i++) {
            hold(0, STEP);
            look();
            if (i % 2) {
                press(PAD_CROSS);
            }
        }
    }
    void talk() {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SALTREACH, area::SaltreachDilapidatedHouse, {.view = 2}));
        // Set before the night room is entered, so that the room already finds this schedule when
        // it is set up.
        gameFlagSetNibble(GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_NIGHT);
        mayBeUnseen = true;
        enter(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachDilapidatedHouse, {.view = 5, .warp = 3}));
        lookOn(TALKS, LONG_STEP);
    }
    void dreamAgain() {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SALTREACH, area::SaltreachDilapidatedHouse, {.view = 2}));
        mayBeUnseen = true;
        enter(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachR08, {.view = 3}));
        lookOn(PICTURES, LONG_STEP);
    }
    // Public because the pages below the class count their captions with them. A changed count
    // then changes the loop and the captions together. The talk covers 36 times 64, or 2304 frames
    // of holding.
    static constexpr s32 DREAMS = 20, TALKS = 36, LONG_STEP = 64;

private:
    void meetWoman() {
        mayBeUnseen = true;
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SALTREACH, area::SaltreachDilapidatedHouse, {.view = 2}));
        goTo(-4700, -2200);
        turnTo(1024);
        // Up stays pressed until an event begins, so the pictures that follow start from the event
        // and not from a guessed number of frames.
        holdUntil(PAD_UP, [] { return gGameSession->eventState != 0; });
    }
    // Holds before it looks, so the first picture is taken a full step after the start. With 32
    // pictures of 36 frames the last one comes after 1152 frames.
    void lookOn(s32 times, s32 step) {
        for (s32 i = 0; i != times; i++) {
            hold(0, step);
            look();
        }
    }
};

// The last argument is the number of columns: 32 pictures in 6 columns make five full rows and one
// of two.
const ContactPage _gHouse("house begins",
                          playedShots(contactFrameNames("it begins, ", PICTURES, STEP), &HouseShow::begin),
                          6),
    _gEnd("house ends", playedShots(contactFrameNames("it ends, ", PICTURES, STEP), &HouseShow::end), 6),
    _gDream("house dream",
            playedShots(contactFrameNames("she dreams, ", HouseShow::DREAMS, STEP), &HouseShow::dream), 6),
    _gSecondDream("house second dream",
                  playedShots(contactFrameNames("the corridor, ", PICTURES, HouseShow::LONG_STEP),
                              &HouseShow::dreamAgain),
                  6),
    _gTalk("house talk",
           playedShots(contactFrameNames("he tells it, ", HouseShow::TALKS, HouseShow::LONG_STEP),
                       &HouseShow::talk),
           6);

} // namespace
