// What she dreams of in the second night: a corridor under the ground, in which Yrel is alone with three
// golems. Nobody walks here; the scene leads to the motel's balcony.
#include "actors/town_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/scripts/script.h"
#include "main/disc/fs.h"
#include "main/disc/stream.h"
#include "main/saves/savedata.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/shelter_b1_main_corridor/corridor_lamps.h"
#include "stages/saltreach/saltreach_rooms.h"

#define ROOM_NAME SaltreachNightR08
#define ROOM_MODULE "saltreach_night_r08"
#define ROOM_MESH "1"
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 8
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)  \
        view(8, 160, 9) view(9, 160, 9)
#define ROOM_WAYS_IN 1
#include "rooms/kit/room_tables.h"

namespace {

void _start(Task*) {
    // The payload goes 128 * 1024 = 131072 past the start of the actor buffer, so that what is
    // loaded before that point isn't overwritten. The address is set before the script starts, as
    // the script's scene may stream into it.
    constexpr s32 BEHIND_ACTORS = 128 * 1024;
    streamSetExternalScenePayloadBuffer(gFsActorBuffer1Base + BEHIND_ACTORS);
    // A scene shown alone has its script started elsewhere, so only the buffer is set here.
    // Otherwise the encounter begins at once, together with the script to run if the player skips
    // it.
    if (!sceneIsShownAlone()) {
        evsStartScriptWithSkip(gActor535700PawnGolemEncounterScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                               gActor535700PawnGolemEncounterSkipScript);
    }
}
// No door leads anywhere from here, and there are no action or command handlers: after _start the
// script alone decides what happens.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveNothing>>, .start = _start};

// --- Lamps. Only the northern ones burn.

using namespace main_corridor;

// The views are grouped by what they look at, so that a lamp's row can join groups: OF_HALL |
// OF_END means views 3, 4, 6, 8 and 9.
constexpr ViewSet OF_ENTRY = viewSet(2, 5), OF_HALL = viewSet(3, 6, 8), OF_END = viewSet(4, 9);
// A lamp glows only in the views its row names, so a new or moved camera needs its number added
// here. OF_HALL | viewSet(4) on the fifth eastern lamp leaves out view 9 on purpose of the set,
// where OF_END would bring it in.
constexpr GlowRow _gLamps[] = {
    tube(OF_ENTRY, TUBE_ENTRY_WEST_SOUTH), tube(OF_ENTRY, TUBE_ENTRY_WEST_NORTH),
    tube(OF_ENTRY, TUBE_ENTRY_EAST_SOUTH), tube(OF_ENTRY, TUBE_ENTRY_EAST_NORTH),
    tube(viewSet(6, 7), TUBE_WEST_SOUTH),  tube(viewSet(3, 4, 6), TUBE_WEST_NORTH),
    tube(viewSet(3, 8), TUBE_EAST_SOUTH),  tube(OF_HALL | OF_END, TUBE_EAST_NORTH),
    tube(OF_HALL | OF_END, TUBE_NORTH),    lamp(OF_HALL, LAMPS_WEST, 3),
    lamp(OF_HALL, LAMPS_WEST, 4),          lamp(OF_HALL, LAMPS_WEST, 5),
    lamp(OF_HALL | OF_END, LAMPS_WEST, 6), lamp(OF_HALL, LAMPS_EAST, 3),
    lamp(OF_HALL, LAMPS_EAST, 4),          lamp(OF_HALL | viewSet(4), LAMPS_EAST, 5),
    lamp(OF_HALL | OF_END, LAMPS_EAST, 6),
};
constexpr RoomEffects _gEffects = {
    .has = GOLEM_EFFECTS, .glows = _gLamps, .points = POINTS, .glowViews = GLOWS_BY_VIEW_NUMBER};

// --- Who is here

auto _gPlacements = placements({
    {.entryId = 132, .x = 45, .z = -10000, .yaw = 3072},
    {.entryId = 20, .x = -63, .z = -14755},
    {.entryId = 20, .x = -2200, .z = -1000, .yaw = 3072},
    {.entryId = 20, .x = -151, .z = -2471, .yaw = 2048},
});
constexpr u16 SCENE_FILE = 357, SCENE_FILES = 4; // one for them all
// Resources go by entryId and not by body: the three golems share the one row for 20. Both rows
// name the same file and group and have to change together.
auto _gResources = resources({
    {.entryId = 132,
     .fileNumber = SCENE_FILE,
     .fileGroupIndex = SCENE_FILES,
     .taskTable = &gActor535700YrelWalkerTaskDesc},
    {.entryId = 20,
     .fileNumber = SCENE_FILE,
     .fileGroupIndex = SCENE_FILES,
     .taskTable = gActor535700PawnGolemTasks},
});

} // namespace

ROOM_LOGIC(saltreachNightR08RoomTask, _gRoom);

ROOM_EFFECTS(saltreachNightR08DrawGlowsTask, _gEffects);

// There is one variant, so the scene finds the same four bodies on every visit.
ROOM_VARIANTS(gSaltreachNightR08AreaVariants, {1, _gPlacements, _gResources});
