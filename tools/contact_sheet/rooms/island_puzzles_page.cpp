// The island's observatory, the pyramid's disc and the altar, as they are played.
#include "contact_sheet/played_show.h"
#include "gameplay/areas/area.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "stages/verdance/verdance_areas.h"
#include "tour/guide_fixture.h"
#include "tour/reader_fixture.h"

namespace {

// Plays the island's puzzles from saved games and takes pictures on the way. Both shows move on by
// conditions that the game itself brings about, a view or a flag, as well as by fixed pauses, and
// beFree ends what is going on before she is moved again. The altar's two orders are not played:
// their flags are set, and she leaves and returns so that the room is set up with them.
class ObservatoryShow : public PlayedShow<Guide> {
public:
    void play() {
        continueGame("the observatory");
        look();
        useAction(1);
        for (s32 i = 0; i != 8; i++) {
            hold(0, 70);
            look();
            press(PAD_CROSS);
            press(PAD_CROSS);
        }
        beFree();
        look();
        useAction(2);
        holdUntil(0, [] { return evsIsScriptRunning(); });
        const auto isAtWindow = [] { return gMcSaveData[0].state.location.view == 20; };
        goOnUntil(isAtWindow);
        hold(0, 40);
        look();
        // Ends when the view is no longer 20, or after twelve rounds, so the number of pictures
        // taken here is not fixed.
        for (s32 i = 0; i != 12 && isAtWindow(); i++) {
            press(PAD_CROSS);
            hold(0, 45);
            look();
        }
        beFree();
        goTo(1400, 5000);
        goTo(3700, 1500);
        hold(0, 30);
        // Eleven pictures come before the loop. If it adds nine, two copies of the last bring 20
        // to 22, and the look below makes 23; if it adds all twelve, the last is cut off.
        pictures.resize(22, pictures.back()); // as many as the page has
        look();
    }
};

class AltarShow : public PlayedShow<Guide> {
public:
    void play() {
        continueGame("the pyramid");
        useAction(1);
        hold(0, 40);
        look();
        press(PAD_CROSS);
        press(PAD_CROSS);
        hold(0, 50);
        look();
        goOnUntil([] { return gameFlagGetNibble(GAME_FLAG_PYRAMID_DISC_STEPS) == 4; });
        hold(0, 60);
        look();
        beFree();
        goThroughDoor(area::VerdanceAltar);
        goTo(11770, -9520, 0, 200);
        // A single frame catches the plate before its light, which the picture twenty frames later
        // is to show.
        hold(0, 1);
        look();
        hold(0, 20);
        look();
        gameFlagSetNibble(GAME_FLAG_ALTAR_SECOND_ORDER_SOLVED, 1);
        gameFlagSetNibble(GAME_FLAG_ALTAR_FIRST_ORDER_SOLVED, 1);
        goThroughDoor(area::VerdancePyramid);
        goThroughDoor(area::VerdanceAltar);
        useAction(1);
        hold(0, 60);
        look();
        goOnUntil([] { return gameFlagGetNibble(GAME_FLAG_ALTAR_SWITCH_ON) == 1; });
        hold(0, 12);
        look();
        hold(0, 150);
        look();
        beFree();
        look();
    }
};

const ContactPage
    _gObservatory("island observatory",
                  playedShots(std::vector<std::string>(23, "the observatory"), &ObservatoryShow::play), 4);
const ContactPage _gAltar("island altar",
                          playedShots({"the disc", "it turns", "it is set", "a plate", "its light",
                                       "the switch", "it moves", "a way rises", "afterwards"},
                                      &AltarShow::play),
                          3);

} // namespace
