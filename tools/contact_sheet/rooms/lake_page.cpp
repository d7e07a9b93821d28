// The island's lake: its places as they are painted, then as the game bends their water, with her before it.
#include "contact_sheet/played_show.h"
#include "contact_sheet/room_shot.h"
#include "stages/verdance/verdance_areas.h"
#include "tour/guide_fixture.h"
#include "tour/reader_fixture.h"

namespace {

// Shows the lake twice: as views loaded by their numbers, and as the game draws them while she
// walks from stop to stop. The stills need only an area and a view; the played pages go through
// visit, which begins a new game at a given place and takes one picture at each stop. The stops
// must therefore stand in the order of the page's names.
ContactShot _still(const char* name, u8 area, u8 view) {
    // Area and view are copied into the lambda, so it can run after this call has returned.
    return {name, [=] { return contactLoadView(STAGE_VERDANCE, area, view).picture; }};
}

const ContactPage _gStill(
    "lake, still",
    {_still("pavilion, north", area::VerdancePavilion, 2), _still("east", area::VerdancePavilion, 3),
     _still("south", area::VerdancePavilion, 5), _still("something swims", area::VerdancePavilion, 6),
     _still("along the shore", area::VerdancePavilion, 7),
     _still("with the causeway", area::VerdancePavilion, 1), _still("garden's pond", area::VerdanceGarden, 2),
     _still("island, the landing", area::VerdanceIsland, 2), _still("its quay", area::VerdanceIsland, 3),
     _still("its hatch", area::VerdanceIsland, 4), _still("bridge, north", area::VerdanceBridge, 2),
     _still("middle", area::VerdanceBridge, 3), _still("landing stage", area::VerdanceBridge, 4),
     _still("south", area::VerdanceBridge, 5), _still("the garden's gate", area::VerdanceBridge, 6)});

class LakeShow : public PlayedShow<Guide> {
public:
    void playPavilion() {
        visit(placeIn(STAGE_VERDANCE, area::VerdancePavilion, {.view = 2, .variant = 6}),
              {{-900, 12500}, {3700, 7700}, {-700, 4700}});
    }
    void playBridge() {
        // The stops are a route as well as a list, since each walk starts where the last one
        // ended: from z 4500 down to -9800, with a step aside to x -5000 for the third.
        visit(placeIn(STAGE_VERDANCE, area::VerdanceBridge, {.view = 2, .variant = 6}),
              {{-2500, 4500}, {-2500, -2000}, {-5000, -2500}, {-2500, -7000}, {-2500, -9800}});
    }
    void playIsland() {
        visit(placeIn(STAGE_VERDANCE, area::VerdanceIsland, {.view = 2, .variant = 4}),
              {{2600, -1900}, {2400, 3000}, {2800, 7500}});
    }
    void playGarden() {
        visit(placeIn(STAGE_VERDANCE, area::VerdanceGarden, {.view = 2}), {{-2500, -13200},
                                                                           {-6300, -17600},
                                                                           {300, -17500},
                                                                           {-4600, -17000},
                                                                           {-7000, -14600},
                                                                           {900, -12800}});
    }

private:
    void visit(const GameLocationKey& place, const std::vector<PlanPoint>& stops) {
        startProgramWithBothDiscs();
        newGame(place);
        for (const PlanPoint at : stops) {
            // A square around the stop is enough, not the exact point: for the pavilion's first, x
            // from -1150 to -650 and z from 12250 to 12750.
            walkInto({.middle = at, .width = 500, .depth = 500});
            // She stands for thirty frames so that the picture does not show her in mid-step.
            hold(0, 30);
            look();
        }
    }
};

const ContactPage _gPages[] = {
    {"pavilion", playedShots({"north", "east", "south"}, &LakeShow::playPavilion)},
    {"verdance bridge",
     playedShots({"north", "middle", "landing stage", "south", "the garden's gate"}, &LakeShow::playBridge)},
    {"island", playedShots({"landing", "quay", "hatch"}, &LakeShow::playIsland)},
    {"garden", playedShots({"pond", "red light", "fans", "walk", "west", "east"}, &LakeShow::playGarden)},
};

} // namespace
