// The general store by night: its tubes glow.
#include "gameplay/areas/area.h"
#include "gameplay/scripts/cap_player.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/saltreach_general_store/general_store.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_rooms.h"

// Name, module and mesh are the night's own and must be defined before the include. Views and
// trigger counts come from the shared header, so a change there alters the day as well.
#define ROOM_NAME SaltreachNightGeneralStore
#define ROOM_MODULE "saltreach_night_general_store"
#define ROOM_MESH "02B08"
#define ROOM_THINGS 3 // As by day
#include "rooms/saltreach_general_store/store_tables.h"

namespace {

// --- Who is here, by variant: rats, until she has slept

auto _gRatPlacements = placements({
    {.entryId = 7, .x = 1600, .z = 2300, .yaw = 900},
    {.entryId = 7, .x = 3300, .z = 1700, .yaw = 2900},
    {.entryId = 7, .x = 6500, .z = 1400, .yaw = 100},
});
// Only variant 3 uses these; variants 1 and 2 share the rats above.
auto _gScavengerPlacements = placements(
    {{.entryId = 16, .x = 1700, .z = 5000, .yaw = 1024}, {.entryId = 16, .x = 5900, .z = 1900, .yaw = 3072}});

// There is no action here, as the ambush belongs to the day.
constexpr RoomLogic _gRoom = {.doors = onMessage<general_store::resolveDoor>,
                              .command = onMessage<general_store::obey>,
                              .sound = onMessage<general_store::cue>,
                              .start = [](Task*) { gCapRoomCompletionSoundsEnabled = 1; }};

// --- Its tubes

constexpr SVECTOR _gShaftPoints[] = {
    {5000, -2670, 5000, 0}, {6200, -2670, 5000, 0}, {1300, -2670, 5100, 0}, {2500, -2670, 5100, 0},
    {1300, -2670, 1700, 0}, {2500, -2670, 1700, 0}, {5300, -2670, 1800, 0}, {6500, -2670, 1800, 0},
};
// The second argument is the index of a tube's first point, and the next point is its other end.
// The row with 2 thus runs from x 1300 to 2500 at z 5100. Points must stay in pairs, and one put
// in between shifts all the indices after it. Views 4 and 8 show the first two tubes together.
constexpr GlowRow _gShafts[] = {softTube(viewSet(2, 4, 8), 0, 256), softTube(viewSet(3, 4, 8), 2, 256),
                                softTube(viewSet(12), 4, 256), softTube(viewSet(13), 6, 256)};
constexpr RoomEffects _gEffects = {
    .glows = _gShafts, .points = _gShaftPoints, .glowViews = GLOWS_BY_VIEW_NUMBER};

} // namespace

ROOM_LOGIC(saltreachNightGeneralStoreRoomTask, _gRoom);

// By day the task in this place is empty, so glows added here appear by night only.
ROOM_EFFECTS(saltreachNightGeneralStoreDrawLightShaftsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachNightGeneralStoreAreaVariants, {1, _gRatPlacements, gFilesOf<RAT>},
              {2, _gRatPlacements, gFilesOf<RAT>}, {3, _gScavengerPlacements, gFilesOf<SCAVENGER>});
