// The back street by day: backs of houses, and the wind that comes in at its open end.
#include "gameplay/areas/area.h"
#include "gameplay/views/view.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/services/room_ambience.h"
#include "rooms/saltreach_back_street/back_street.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_rooms.h"

// --- Its tables

#define ROOM_NAME SaltreachBackStreet
#define ROOM_MODULE "saltreach_back_street"
#define ROOM_MESH "02CC4"
#include "rooms/saltreach_back_street/back_street_tables.h"

namespace {

// --- The wind

AmbienceLevel _gHeard;

// The wind swells toward view 5: 30 percent in view 3, 50 in view 4 and 100 in view 5. Views 1 and
// 2 fall to the default, the same empty level that start puts into _gHeard.
AmbienceLevel _loudnessIn(u8 view) {
    constexpr s32 PERCENT_IN_VIEW_3 = 30, PERCENT_IN_VIEW_4 = 50;
    switch (view) {
    case 3:
        return ambiencePercent(PERCENT_IN_VIEW_3, 4);
    case 4:
        return ambiencePercent(PERCENT_IN_VIEW_4, -8);
    case 5:
        return ambiencePercent(100, -12);
    default:
        return {};
    }
}

// Runs on each update with the level for the current view, while _gHeard carries the state from
// one call to the next.
void _hearWind(Task*) {
    ambienceHear(back_street::SOUND_WIND, _gHeard, _loudnessIn(viewGetMappedIndex()));
}

// _gHeard outlives a visit, so start has to clear it; otherwise the room would begin with the
// level that was left from the last time.
constexpr RoomLogic _gRoom = {
    .doors = onMessage<back_street::resolveDoor>, .start = [](Task*) { _gHeard = {}; }, .update = _hearWind};

// The golems' effects are declared for the whole room, though golems stand here in variant 7
// alone.
constexpr RoomEffects _gEffects = {.has = GOLEM_EFFECTS, .dustViews = ALL_VIEWS};

// --- Who stands here, by variant

auto _gChaserPlacements = placements(
    {{.entryId = 1, .x = 8700, .z = 2000, .yaw = 3072}, {.entryId = 1, .x = 8900, .z = 9800, .yaw = 2048}});
// The same two spots and directions as the chasers have, but with two kinds, entries 20 and 56, so
// variant 7 names two sets of files.
auto _gGolemPlacements = placements(
    {{.entryId = 20, .x = 8700, .z = 2000, .yaw = 3072}, {.entryId = 56, .x = 8900, .z = 9800, .yaw = 2048}});
auto _gSucklerPlacements = placements({
    {.entryId = 15, .x = 5200, .y = -1700, .z = 3400, .yaw = 2048},
    {.entryId = 15, .x = 10500, .y = -1700, .z = 8000, .yaw = 3072},
});

} // namespace

// Outside the unnamed namespace, because other files, such as the tests, refer to this task by
// name.
ROOM_LOGIC(saltreachBackStreetRoomTask, _gRoom);

ROOM_EFFECTS(saltreachBackStreetConfigureEffectsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachBackStreetAreaVariants, {1, _gChaserPlacements, gFilesOf<DESERT_CHASER>},
              {7, _gGolemPlacements, gFilesOf<PAWN, PAWN_WITH_LAUNCHER>},
              {10, _gSucklerPlacements, gFilesOf<MIND_SUCKLER>});
