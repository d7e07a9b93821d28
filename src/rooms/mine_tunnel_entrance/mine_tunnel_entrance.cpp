// The first tunnel of the mine, behind the mesa's door. It forks: to the west, and south to a shaft.
#include "gameplay/areas/area.h"
#include "main/saves/savedata.h"
#include "main/sound/stagemusic.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/mine_lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME MineTunnelEntrance
// The macros from ROOM_NAME to ROOM_VIEWS are what room_tables.h builds this room's tables from,
// so they have to be defined before it is included.
#define ROOM_MODULE "mine_tunnel_entrance"
#define ROOM_MESH "00B00"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 14
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_FLOOR_CLASS 2
#define ROOM_POINT_LIGHTS 8
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9)
#include "rooms/kit/room_tables.h"

namespace {

// --- Who is here, by variant

auto _gChaserPlacements = placements({
    {.entryId = 1, .x = 10900, .z = 2700, .yaw = 1024},
    {.entryId = 1, .x = 5200, .z = 1500, .yaw = 1024},
    {.entryId = 7, .x = 14900, .y = -1500, .z = 2900},
    {.entryId = 7, .x = 12200, .y = -1300, .z = 1300},
    {.entryId = 7, .x = 9100, .y = -1600, .z = 2600},
    {.entryId = 7, .x = 6700, .y = -1200, .z = 2900},
    {.entryId = 7, .x = 1500, .y = -1500, .z = 2300},
});
// A row without .y stands at height 0. The yaw of 1024 looks toward higher x: she comes in from
// the mesa at x 17600 with yaw 3072, half a turn the other way, so these five face her as she
// enters there.
auto _gScavengerPlacements = placements({
    {.entryId = 16, .x = 12700, .z = 1200, .yaw = 1024},
    {.entryId = 16, .x = 10300, .z = 3000, .yaw = 1024},
    {.entryId = 16, .x = 7900, .z = 1100, .yaw = 1024},
    {.entryId = 16, .x = 5300, .z = 2600, .yaw = 1024},
    {.entryId = 16, .x = 1800, .z = 1900, .yaw = 1024},
});
// The same creature as in the list of two below, under entry 6, so variants 3 and 11 differ in
// number and places but load the same files.
auto _gThreeZebraStalkerPlacements = placements({
    {.entryId = 6, .x = 11600, .z = 2300, .yaw = 1024},
    {.entryId = 6, .x = 7200, .z = 1500, .yaw = 1024},
    {.entryId = 6, .x = 2900, .z = 2700, .yaw = 1024},
});
auto _gTwoZebraStalkerPlacements = placements(
    {{.entryId = 6, .x = 9600, .z = 2400, .yaw = 1024}, {.entryId = 6, .x = 4600, .z = 1700, .yaw = 1024}});
// Entry 7 also stands in the chasers' list, and both variants load the MINE_MOTH files for it. Its
// rows are lifted to between -1300 and -1600, as negative y is up. Yaw counts 4096 to the full
// turn, so 700 is about 62 degrees and 1400 about 123.
auto _gScorpionPlacements = placements({
    {.entryId = 25, .x = 13700, .z = 2900, .yaw = 1024},
    {.entryId = 25, .x = 12100, .z = 1300, .yaw = 700},
    {.entryId = 25, .x = 9900, .z = 3100, .yaw = 1400},
    {.entryId = 25, .x = 7700, .z = 1300, .yaw = 1024},
    {.entryId = 25, .x = 4900, .z = 2700, .yaw = 600},
    {.entryId = 25, .x = 1700, .z = 1500, .yaw = 1024},
    {.entryId = 7, .x = 14600, .y = -1400, .z = 1500},
    {.entryId = 7, .x = 12700, .y = -1600, .z = 3000},
    {.entryId = 7, .x = 10700, .y = -1300, .z = 1700},
    {.entryId = 7, .x = 8500, .y = -1500, .z = 2800},
    {.entryId = 7, .x = 5900, .y = -1300, .z = 1600},
    {.entryId = 7, .x = 2700, .y = -1600, .z = 2800},
});

// --- The room's task

/// The music's next column, once she has come in here.
void _advanceSceneEvent(Task*) {
    constexpr s8 BEFORE_MINE = 9, IN_MINE = 10;
    // A reference, so that the assignment below lands in the save data itself and not in a copy.
    s8& event = gMcSaveData[0].state.sceneEvent;
    // This runs as the room's update, again and again, yet it acts once: 9 becomes 10, and from
    // then on the test fails. Other values stay as they are, so an event that has already reached
    // 11 isn't set back.
    if (event == BEFORE_MINE) {
        event = IN_MINE;
    }
}

// The shelter's common resolver answers the doors alone, since none of them has a rule of its own
// here.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInShelter>>,
                              .start = [](Task*) { gStageCountdownMusicEntry = 1; },
                              .update = _advanceSceneEvent};

// --- Lanterns, and the headlights of the car on the mesa

constexpr SVECTOR _gFlarePoints[] = {
    {23370, -600, 3070, 0}, {23370, -600, 1560, 0}, {15330, -1920, 3770, 0}, {6970, -1770, 3440, 0},
    {200, -1960, 2090, 0},  {12330, -1830, 530, 0}, {2250, -1500, -840, 0},  {3000, -1870, -3060, 0},
};
// A point is an index into _gFlarePoints. The headlights are points 0 and 1, at the same x and
// height and 1510 apart in z, and they show in view 2 alone.
constexpr GlowRow _headlight(u8 point) {
    return {.view = 2, .shape = GLOW_FLARE, .point = point, .texture = 0, .scale = 768};
}
// The rows find their places by index, so a point that is added or moved in the middle of
// _gFlarePoints shifts the lamps after it. For example, mineLamp(5, viewSet(2, 3)) hangs at 12330,
// -1830, 530 and is drawn in views 2 and 3. View 1 has no glow.
constexpr GlowRow _gFlares[] = {
    _headlight(0),
    _headlight(1),
    mineLamp(2, viewSet(2)),
    mineLamp(3, viewSet(3, 4)),
    mineLamp(4, viewSet(3, 4, 5)),
    mineLamp(5, viewSet(2, 3)),
    mineLamp(6, viewSet(6)),
    mineLamp(7, viewSet(6), 512),
};
constexpr RoomEffects _gEffects = {.dustViews = ALL_VIEWS, .glows = _gFlares, .points = _gFlarePoints};

} // namespace

ROOM_LOGIC(mineTunnelEntranceRoomTask, _gRoom);

ROOM_EFFECTS(mineTunnelEntranceDrawFlaresTask, _gEffects);

// --- What the stage's tables name

// From the mesa, the forked tunnel and the tunnel
DirectionWarpEntry gMineTunnelEntranceWarpEntries[3] = {
    {.player = {.yaw = 3072, .x = 17600, .z = 1750},
     .companion = {.yaw = 3072, .x = 17600, .z = 1750},
     .arrivalSound = 0x54030002,
     .departureSound = 0x54030001,
     .initialView = 2},
    {.player = {.yaw = 0, .x = 2873, .z = -448},
     .companion = {.yaw = 0, .x = 2873, .z = -448},
     .arrivalSound = 0x54030004,
     .departureSound = 0x54030003,
     .initialView = 6},
    {.player = {.yaw = 1024, .x = 417, .z = 1571},
     .companion = {.yaw = 1024, .x = 417, .z = 1571},
     .arrivalSound = 0x54030006,
     .departureSound = 0x54030005,
     .initialView = 4},
};
CY_LOCATION_TABLE(gMineTunnelEntranceWarpEntries);
// Each row ties a variant's number to its placements and to the files that those entries need; a
// new entry in a list needs its files named here too. The numbers aren't consecutive: after 4
// comes 11.
ROOM_VARIANTS(gMineTunnelEntranceAreaVariants, {1, _gChaserPlacements, gFilesOf<DESERT_CHASER, MINE_MOTH>},
              {2, _gScavengerPlacements, gFilesOf<SCAVENGER>},
              {3, _gThreeZebraStalkerPlacements, gFilesOf<ZEBRA_STALKER>},
              {4, _gScorpionPlacements, gFilesOf<SCORPION, MINE_MOTH>},
              {11, _gTwoZebraStalkerPlacements, gFilesOf<ZEBRA_STALKER>});
