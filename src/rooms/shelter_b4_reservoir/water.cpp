// The reservoir's water: what stands in the basin, and what rises in the sewer into which it runs.
#include "actors/actor_00400/diver_room.h"
#include "main/frame/display.h"
#include "main/tasks/session.h"
#include "port/assets/asset_rows.h"
#include "rooms/shelter_b4_reservoir/basement_water.h"
#include "rooms/shelter_b4_reservoir/reservoir.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/shelter_rooms.h"

#include <algorithm>

using namespace reservoir;

// The starting value matters little in play, since fillBasin sets the height anew whenever the
// room starts.
s16 gShelterB4ReservoirMainWaterY = BASIN_FULL;
s16 reservoir::gSewerWaterY;

namespace {

WorldCollisionGrid _gShelterB4ReservoirStepsBarrier;
CY_COLLISION("shelter_b4_reservoir_collision_steps_barrier", _gShelterB4ReservoirStepsBarrier);

constexpr s16 FULL_DEPTH = 9000;
/// The first one ends at the steps, where its depth follows the height.
WaterSurface _gBasin[] = {
    b4_water::surface(-980, -5900, 2023, FULL_DEPTH, 32),
    b4_water::surface(1037, -5900, 950, 184 * 64, 64),
    b4_water::surface(1987, -5900, 950, 184 * 64, 64),
    b4_water::surface(2940, -3900, 181 * 16, 1800, 16, WATER_ALONG_X),
};
constexpr WaterBand _gBasinBand = {.near = {128, 0, 0}, .far = {128, 0, 0}};
constexpr WaterLook _gBasinLook = {.bands = {_gBasinBand, _gBasinBand}, .setBack = 1};

constexpr WaterSurface _gSewer[] = {
    b4_water::surface(1400, 3100, 1000, 4800, 64),
    b4_water::surface(-1028, 3100, 2428, 4800, 64),
    b4_water::surface(-1028, -5900, 2428, 9000, 1),
    b4_water::surface(788, -5900, 1500, 3800, 1),
};

void _drawBasin() {
    const s32 y = gShelterB4ReservoirMainWaterY;
    // Shortens the first surface as the water sinks. At -2000 the bracket is 0 and the depth 9000;
    // at -1250 it is 36750, which shifted by 5 gives 1148 and a depth of 7852; at -500 the depth
    // is 6704. This write is why _gBasin is not constant, unlike _gSewer.
    _gBasin[0].depth = static_cast<s16>(FULL_DEPTH - ((49 * y + 98000) >> 5));
    waterDraw(_gBasin, _gBasinLook, gShelterB4ReservoirMainWaterY, gDisplayState.animFrame);
}

/// The darker the higher it stands.
void _drawSewer() {
    // Keeps the colour below within a byte. A height above 0 would turn blue negative, and the
    // cast would wrap it to a bright value.
    gSewerWaterY = std::clamp(gSewerWaterY, SEWER_FLOODED, SEWER_DRY);
    // At -900 blue is 64 and green 16; at the full -1800 they are 128 and 32. A dry sewer gives 0
    // for both.
    const u8 blue = static_cast<u8>(-16 * gSewerWaterY / 225), green = blue / 4;
    const WaterBand band = {.near = {0, green, blue}, .far = {0, green, blue}};
    waterDraw(_gSewer, {.bands = {band, band}, .setBack = 1}, gSewerWaterY, gDisplayState.animFrame);
}

enum WaterState : s32 { WATER_BEGINS, WATER_STANDS };

// The first run just sets the water up, and drawing starts with the second. After that the view
// decides which of the two waters is drawn.
void _waterTask(Task* task) {
    if (task->state == WATER_BEGINS) {
        waterBegin();
        task->state = WATER_STANDS;
    } else if (gGameSession->location.view == VIEW_OF_SEWER) {
        _drawSewer();
    } else {
        _drawBasin();
    }
    // The session is told the basin's height even while the sewer is in view.
    gGameSession->waterY = gShelterB4ReservoirMainWaterY;
}
TaskDesc _gWaterTaskDesc = taskRow(TASK_PRIORITY_CREATURE, _waterTask);

} // namespace

// The height is set before the water task is spawned, so its first run already reports the right
// one.
void reservoir::fillBasin() {
    const bool isDrained = b4_water::isReservoirDrained();
    gShelterB4ReservoirMainWaterY = isDrained ? BASIN_DRAINED : BASIN_FULL;
    openBasin(isDrained);
    roomChildSpawn(_gWaterTaskDesc, 0, 0);
}

// One flag drives both: the barrier at the steps stands exactly while the basin is not open. The
// scene calls this again with true once the water has run out.
void reservoir::openBasin(bool isOpen) {
    b4_water::showOverWaders(gShelterB4ReservoirViewCounts[0], isOpen);
    b4_water::barSteps(_gShelterB4ReservoirStepsBarrier, !isOpen);
}
