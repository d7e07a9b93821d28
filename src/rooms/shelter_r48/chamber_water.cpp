// The water round Oskvar, which bends what lies under it once he has come out.
#include "gameplay/scenes/room_visuals.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/water/refraction.h"

namespace {

// One height serves all six entries below. What differs between them is the rows and columns that
// the water fills in each picture.
constexpr s16 WATER = 1000;

constexpr RefractionPart _gWest[] = {{.firstRow = 195, .left = 1}};
constexpr RefractionPart _gSouth[] = {{.firstRow = 104, .left = 0, .right = 68}};
constexpr RefractionPart _gSouthWest[] = {{.firstRow = 132, .left = -11, .right = 62}};
constexpr RefractionPart _gNorth[] = {{.firstRow = 194, .left = 4}};
constexpr RefractionPart _gNorthWest[] = {{.firstRow = 106, .left = -5, .right = 70}};
constexpr RefractionPart _gEast[] = {{.firstRow = 123, .left = -17, .right = 120}};
// The first row stands twice in each entry, for the water and for its part, and both agree; a
// moved edge has to be changed in both places. Views 7 and 18 share an entry.
constexpr RefractionView _gWater[] = {
    {.views = viewSet(2), .water = {.firstRow = 195, .planeY = WATER, .parts = _gWest}},
    {.views = viewSet(3), .water = {.firstRow = 104, .rowEnd = 136, .planeY = WATER, .parts = _gSouth}},
    {.views = viewSet(4), .water = {.firstRow = 132, .rowEnd = 170, .planeY = WATER, .parts = _gSouthWest}},
    {.views = viewSet(6), .water = {.firstRow = 194, .planeY = WATER, .parts = _gNorth}},
    {.views = viewSet(7, 18),
     .water = {.firstRow = 106, .rowEnd = 138, .planeY = WATER, .parts = _gNorthWest}},
    {.views = viewSet(8), .water = {.firstRow = 123, .rowEnd = 171, .planeY = WATER, .parts = _gEast}},
};

void _waterRefractionTask(Task* task) {
    // The flag is read on each run and not once at the start, so the water begins to bend during
    // the visit in which the flag leaves 0.
    if (gameFlagGetNibble(GAME_FLAG_BOSS_CHAMBER_CARD_STATE)) {
        refractionRun(task, _gWater);
    }
}

} // namespace

TaskDesc gShelterR48WaterRefractionTaskDesc[] = {taskRow(TASK_PRIORITY_PROP, _waterRefractionTask)};
