// The terminal room's console with each of its switches, on and off, and the five maps.
#include "contact_sheet/played_show.h"
#include "gameplay/areas/saved_slots.h"
#include "gameplay/scripts/cap_player.h"
#include "rooms/kit/panels/panel_pad_fixture.h"
#include "rooms/shelter_r47/terminals.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"
#include "tour/guide_fixture.h"
#include "tour/reader_fixture.h"

namespace {

using namespace terminal_room;

class TerminalsShow : public PlayedShow<PanelPad<Guide>> {
public:
    void play() {
        continueGame("the terminal room: a memo");
        beFree();
        // So that Tobrin's rooms blink
        for (AreaSavedState* const room : {areaSavedSlot(STAGE_SHELTER, area::ShelterB1Armory),
                                           areaSavedSlot(STAGE_SHELTER, area::ShelterB2Laboratory),
                                           areaSavedSlot(STAGE_VERDANCE, area::VerdancePavilion)}) {
            // Or-ed in, so the slot's other spawn flags are kept.
            room->spawnFlags |= AREA_SPAWN_MAP_MARK;
        }
        openConsole(SHE_ALONE);
        wait();
        look();
        click(137, -59);
        look();
        readOn();
        // Row 1 leads because it is the one clicked above, and row 0 closes the round. Row 1 gives
        // one picture and the other four give two each, nine in all.
        for (const s32 row : {1, 2, 3, 4, 0}) {
            // Rows are 16 apart: row 1 lies at -75 + 16 = -59, the point of the first click, and
            // row 4 at -11.
            click(137, -75 + 16 * row);
            look();
            if (row == 1) {
                continue;
            }
            click(-116, 80);
            // The switch may answer with a text instead of acting. That is read to its end and the
            // switch clicked again, so the picture below shows it thrown.
            if (capIsBusy()) {
                readOn();
                click(-116, 80);
            }
            hold(0, 340);
            look();
        }
        pressUntil(PAD_CIRCLE, mayWalk);
        openMaps(SHE_ALONE);
        wait();
        look();
        click(-116, 87);
        readOn();
        // The first map was pictured before the loop, so four more clicks complete the five.
        for (s32 page = 1; page != 5; page++) {
            click(-116, 87);
            look();
        }
    }

private:
    void wait() { hold(0, 70); }
    // Waits on both sides let the panel settle, so a click costs at least 140 frames.
    void click(s32 x, s32 y) {
        wait();
        choose(x, y);
        wait();
    }
};

const ContactPage
    _gTerminals("terminals", playedShots({"the console", "the first click", "the dead camera", "the platform",
                                          "it is on", "the sky by night", "and by day", "watchers", "asleep",
                                          "the first switch", "it is on", "the first basement",
                                          "the second one", "the third one", "the island", "the first floor"},
                                         &TerminalsShow::play));

} // namespace
