// Under the island's lake: the tunnel with the water that sways above it, both of its scenes, and the
// gallery.
#include "contact_sheet/played_show.h"
#include "tour/guide_fixture.h"
#include "tour/reader_fixture.h"

namespace {

class SubmarineShow : public PlayedShow<Guide> {
public:
    void playDiver() {
        continueGame("the submarine tunnel");
        goTo(5000, 0);
        // Ten looks for the ten names on the page; change one and the other must follow.
        watch(10, 28);
    }
    void playYrel() {
        continueGame("the submarine tunnel: Yrel");
        goTo(-8700, 0);
        // The scene on the way takes control from her, so walking on must wait until she may walk
        // again.
        goOnUntil(mayWalk);
        hold(0, 20);
        look();
        goTo(-2500, 0);
        look();
        goTo(-1300, 0);
        // Eight looks here and the two above make the ten that the page names.
        watch(8, 70);
    }
    void playGallery() {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_VERDANCE, area::VerdanceSubmarineGallery, {.view = 4, .variant = 4}));
        // Four stops in the order of the page's names: south, west, north, east.
        for (const PlanPoint at : {PlanPoint{-900, -2900}, {-2900, 200}, {200, 3000}, {2900, -300}}) {
            walkInto({.middle = at, .width = 500, .depth = 500});
            hold(0, 30);
            look();
        }
    }

private:
    void watch(s32 times, s32 frames) {
        for (s32 time = 0; time != times; time++) {
            hold(0, frames);
            look();
            // The button comes after the look, so each text is pictured before it is dismissed.
            press(PAD_CROSS);
        }
    }
};

const ContactPage _gPages[] = {
    {"submarine diver", playedShots(std::vector<std::string>(10, "a diver comes"), &SubmarineShow::playDiver),
     4},
    {"submarine scene", playedShots(std::vector<std::string>(10, "Yrel is lost"), &SubmarineShow::playYrel),
     4},
    {"submarine gallery", playedShots({"south", "west", "north", "east"}, &SubmarineShow::playGallery)},
};

} // namespace
