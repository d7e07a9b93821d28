// The sterilization room's trap, played, and what she sees when she first comes to the pods.
#include "contact_sheet/played_show.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/guide_fixture.h"
#include "tour/reader_fixture.h"

namespace {

// Plays the trap from a continued game through to the fall down the hatch, then two later scenes
// that are entered directly. Progress is awaited through the game's own state, such as the view,
// her health or the area, and lookOn takes the rows of pictures in between. Flags are written
// before the entrance to the scene that needs them. The 39 captions follow the pictures in order:
// 14 up to the fall, 15 in the tunnel and 10 in the last scene.
class SterilizationShow : public PlayedShow<Guide> {
public:
    void play() {
        enum Action { TRAP = 1, HATCH = 2, INTO_CHAMBER = 4 };
        continueGame("the sterilization room: the trap");
        useAction(INTO_CHAMBER);
        beFree();
        look();
        useAction(TRAP);
        // Seven pictures from the locking doors to the burns; the single looks before and after
        // them are the chamber and her release.
        lookOn(7, 40);
        beFree();
        look();
        // The view alone is not enough: the picture is wanted once she has been hurt, which shows
        // as health below its maximum.
        holdUntil(0, [] {
            return gMcSaveData[0].state.location.view == 5 && gPlayerStatus.hp < gPlayerStatus.hpMax;
        });
        lookOn(2, 20);
        holdUntil(0, mayWalk);
        useAction(HATCH);
        // Cross is pressed until the view changes, so the number of texts at the hatch does not
        // matter.
        pressUntil(PAD_CROSS, [] { return gMcSaveData[0].state.location.view == 17; });
        lookOn(3, 45);
        // The fall has to end in the next area before the flags are changed and another room is
        // entered.
        holdUntil(0, [] { return gGameSession->location.area == area::ShelterB3DumpingHole; });
        // The continued game may have this scene behind it, so it is marked as not seen before she
        // enters; otherwise it might not play.
        gameFlagSetNibble(GAME_FLAG_B1_POD_TUNNEL_ENTRY_SCENE_SEEN, 0);
        enter(placeIn(STAGE_SHELTER, area::ShelterB1PodAccessTunnel, {.view = 2}));
        lookOn(15, 90);
        // The chapter is moved on only after the tunnel's pictures, and before the room is entered
        // in its later state.
        gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, CHAPTER_WAY_OUT);
        enter(placeIn(STAGE_SHELTER, area::ShelterB1SterilizationRoom,
                      {.view = 2, .roomState = 3, .variant = 5}));
        lookOn(10, 100);
    }

private:
    void lookOn(s32 times, s32 frames) {
        for (; times; times--) {
            hold(0, frames);
            // Cross is given only while a caption is up, so that it moves the talk on without
            // setting off anything else. The press comes before the look, so the picture shows
            // what follows it.
            if (capIsBusy()) {
                press(PAD_CROSS);
            }
            look();
        }
    }
};

const ContactPage _gSterilization(
    "sterilization",
    playedShots({"the chamber",     "the doors lock", "red light",  "nozzles",     "they spray",
                 "all of them",     "on her skin",    "it burns",   "she may go",  "it hurts",
                 "and again",       "the hatch",      "she drops",  "down",        "the pods",
                 "she falters",     "grey",           "the tunnel", "a girl",      "nearer",
                 "something flies", "past her",       "she runs",   "a shaft",     "it goes up",
                 "and up",          "above",          "above",      "she is gone", "later",
                 "somebody sprays", "he stops her",   "her hands",  "he asks",     "her badge",
                 "he doubts",       "she asks",       "he listens", "and nods"},
                &SterilizationShow::play));

} // namespace
