// The toilet by night. What hangs from the ceiling comes down when she stands among it.
#include "actors/beasts.h"
#include "gameplay/areas/area.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_toilet/toilet.h"
#include "stages/saltreach/saltreach_rooms.h"

// --- Its tables

#define ROOM_NAME SaltreachNightToilet
#define ROOM_MODULE "saltreach_night_toilet"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 8
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 5
#define ROOM_VIEWS(view) view(1) view(2) view(3) view(4) view(5) view(6) view(7) view(8) view(9)
#define ROOM_WAYS_IN 1
#define ROOM_THINGS 2 // As by day
#include "rooms/kit/room_tables.h"

namespace {

// Must agree with the first row of ROOM_VARIANTS below, since _start compares the location's
// variant with it.
constexpr u8 VARIANT_SUCKLERS = 1;

// Each has its hook.
auto _gSucklerPlacements = placements({
    {.entryId = 40, .x = 278, .z = 1700},
    {.entryId = 40, .x = 700, .z = 1386},
    {.entryId = 40, .x = -30, .z = 1280},
    {.entryId = 40, .x = 178, .z = 558},
    {.entryId = 40, .x = 542, .z = -242},
    {.entryId = 40, .x = -70, .z = -523},
});
// One row serves all six placements, because they share entryId 40.
auto _gSucklerResources =
    resources({{.entryId = 40, .fileNumber = 40, .taskTable = &gActor104000BloodSucklerTaskDesc}});

constexpr AreaVariant SUCKLERS = {_gSucklerPlacements, _gSucklerResources};

/// Once: whoever has fled finds them on the floor.
void _start(Task*) {
    // Both conditions matter. Variant 3 places the same six but fails the second test, so there
    // the hanging pool isn't spawned even if the flag is still 0.
    if (!gameFlagGetNibble(GAME_FLAG_NIGHT_TOILET_EVENT_SEEN) &&
        gGameSession->location.variant == VARIANT_SUCKLERS) {
        // Set on entering, before anyone has come down: if she leaves at once and returns, the
        // pool isn't spawned again.
        gameFlagSetNibble(GAME_FLAG_NIGHT_TOILET_EVENT_SEEN, 1);
        taskSpawnFromTable(&gActor04000HangingPoolTaskDesc, 0, 0, 0);
    }
}

// Unlike the room by day there is no action here; the event hangs on _start alone.
constexpr RoomLogic _gRoom = {
    .doors = onMessage<openDoors<resolveInSaltreach>>, .sound = onMessage<toilet::cue>, .start = _start};

// --- Its two lamps

constexpr SVECTOR _gLampPoints[] = {{0, -1900, -850, 0}, {0, -1830, 1140, 0}};
// The point is an index into _gLampPoints: 0 is the lamp at z -850, 1 the one at z 1140, which
// hangs 70 units nearer the floor. Apart from views and point the rows are alike.
constexpr GlowRow _gLamps[] = {
    {.view = 4, .shape = GLOW_CLIPPED_FLARE, .point = 0, .texture = 1, .scale = 512},
    {.views = viewSet(5, 9), .shape = GLOW_CLIPPED_FLARE, .point = 1, .texture = 1, .scale = 512},
};
constexpr RoomEffects _gEffects = {
    .glows = _gLamps, .points = _gLampPoints, .glowViews = GLOWS_BY_VIEW_NUMBER};

} // namespace

ROOM_LOGIC(saltreachNightToiletRoomTask, _gRoom);

ROOM_EFFECTS(saltreachNightToiletDrawFlareTask, _gEffects);

ROOM_VARIANTS(gSaltreachNightToiletAreaVariants, {1, SUCKLERS}, {3, SUCKLERS});
