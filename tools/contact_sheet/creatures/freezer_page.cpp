// The golem in the control room's pane, the trays that slide out, and the freezer with fog on its floor,
// where Tobrin sits.
#include "contact_sheet/played_show.h"
#include "main/memory/place_in.h"
#include "main/tasks/session.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/guide_fixture.h"
#include "tour/reader_fixture.h"

namespace {

constexpr s32 OF_SCENE = 27, OF_TALK = 8;

class FreezerShow : public PlayedShow<Guide> {
public:
    void play() {
        constexpr s32 APART = 30, TALK = 1;
        continueGame("the golems' freezer"); // with a rifle in her hand
        enter(placeIn(STAGE_SHELTER, area::ShelterB1ControlRoom, {.view = 2, .warp = 3, .variant = 11}));
        for (s32 i = 0; i != OF_SCENE; i++) {
            hold(0, APART);
            look();
        }
        arrive(placeIn(STAGE_SHELTER, area::ShelterB1GolemFreezer1, {.view = 2, .variant = 21}));
        hold(0, 60);
        look();
        walkInto({.middle = {4300, 300}, .width = 400, .depth = 400});
        look();
        useAction(TALK);
        lookAtTexts(OF_TALK);
    }
};

const ContactPage _gFreezer("freezer",
                            playedShots(std::vector<std::string>(OF_SCENE + 2 + OF_TALK, "freezer"),
                                        &FreezerShow::play));

} // namespace
