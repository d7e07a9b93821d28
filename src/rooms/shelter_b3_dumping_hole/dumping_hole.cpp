// The dumping hole in the shelter's third basement: a hall full of garbage, into which Kesra falls. A glutton
// lives there. When it is dead a wall has given way, and later, while it burns, others climb out.
#include "rooms/shelter_b3_dumping_hole/dumping_hole.h"

#include "actors/bosses.h"
#include "actors/shelter_scenes.h"
#include "actors/strangers.h"
#include "gameplay/areas/area.h"
#include "gameplay/collision/collision.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "port/assets/location_rows.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/scenes/timed_caption.h"
#include "rooms/kit/who_is_there.h"
#include "shared/creatures/waves/waves.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

#include <cstdlib>

// --- Its tables

#define ROOM_NAME ShelterB3DumpingHole
#define ROOM_MODULE "shelter_b3_dumping_hole"
#define ROOM_MESH "04E3C"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 12
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 24
// clang-format off
#define ROOM_TABLES(table) \
    table(WorldCollisionTrigger, Room2ViewTriggers, 12) table(WorldCollisionTrigger, Room2ActionTriggers, 8)
// The second state takes its view boundaries and actions from the two Room2 tables declared above,
// with 12 and 8 rows. An action number that is valid in the first state's 12 rows may therefore
// have no row in the second.
#define ROOM_STATES(same) \
    same, STATE(.boundaries = OWN(Room2ViewTriggers), .actions = OWN(Room2ActionTriggers))
#define ROOM_VIEWS(view) \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9) \
    view(8, 160, 9) view(9, 160, 9) view(10, 160, 9) view(11, 160, 9) view(12, 160, 9) view(13, 160, 9) \
    view(14) view(15) view(16, 160, 9) view(17, 160, 9) view(18, 160, 9) view(19, 160, 9) view(20) \
    view(21) view(22) view(23) view(24, 160, 9) view(25, 160, 9) view(26, 160, 9) view(27, 160, 9) \
    view(28, 160, 9) view(29, 160, 9) view(30, 160, 9) view(31, 160, 9) view(32, 160, 9) view(33, 160, 9) \
    view(34, 160, 9) view(35, 160, 9) view(36, 160, 9) view(37, 160, 9)
// clang-format on
#define ROOM_THINGS 3 // Medicine and rounds, before the way out
#include "rooms/kit/room_tables.h"

using namespace dumping_hole;

namespace {

// --- Who is here, by variant

constexpr u8 ENTRY_GLUTTON = 32, ENTRY_SCENE = 103, ENTRY_GARBAGE = 252;
constexpr u8 BRINGS_ITS_FILE = 1; // and goes at once

// This is the task table of ENTRY_SCENE, so wreckageTask starts as one of the room's placements
// rather than by a call. Only variant 1 places that entry.
TaskDesc _gDebrisEventTaskDescs[] = {taskRow(TASK_PRIORITY_PROP, wreckageTask)};

// The glutton is the first one: mad chasers look for it there.
constexpr AreaPlacement GLUTTON = {.entryId = ENTRY_GLUTTON, .x = 4276, .y = 1, .z = -6109, .yaw = 1024};
constexpr AreaPlacement MAD_CHASERS = {.entryId = WAVE_ENTRY_MAD_CHASERS, .variant = BRINGS_ITS_FILE};
constexpr AreaResource GLUTTONS_FILE = {.entryId = ENTRY_GLUTTON,
                                        .fileNumber = 32,
                                        .fileGroupIndex = 3,
                                        .taskTable = &gActor403200GluttonHostTaskDesc};
constexpr AreaResource MAD_CHASERS_FILE = {.entryId = WAVE_ENTRY_MAD_CHASERS,
                                           .fileNumber = 417,
                                           .fileGroupIndex = 2,
                                           .taskIndex = 2,
                                           .taskTable = gActor341700MadChaserTaskDescs};
// Each entryId here has a row with the same id in _gVariant1Resources, which supplies its file and
// its task table. Add or drop the two together, and keep the glutton in front.
auto _gVariant1Placements =
    placements({GLUTTON, {.entryId = ENTRY_GARBAGE}, {.entryId = ENTRY_SCENE}, MAD_CHASERS});
auto _gVariant1Resources = resources(
    {GLUTTONS_FILE,
     {.entryId = ENTRY_GARBAGE,
      .fileNumber = 417,
      .fileGroupIndex = 2,
      .taskTable = &gActor341700PropTaskDesc},
     {.entryId = ENTRY_SCENE, .fileNumber = 417, .fileGroupIndex = 2, .taskTable = _gDebrisEventTaskDescs},
     MAD_CHASERS_FILE});
// The glutton and the mad chasers without the garbage and the wreckage scene, so in this variant
// nothing bursts out.
auto _gVariant10Placements = placements({GLUTTON, MAD_CHASERS});
auto _gVariant10Resources = resources({GLUTTONS_FILE, MAD_CHASERS_FILE});

// The battle looks for their textures where these say.
auto _gVariant2Placements = placements(
    {{.entryId = WAVE_ENTRY_MAD_CHASERS, .variant = BRINGS_ITS_FILE, .y = 4000, .clutRowOffset = 2},
     {.entryId = WAVE_ENTRY_SLOUCHES,
      .variant = BRINGS_ITS_FILE,
      .y = 4000,
      .texturePageOffset = 2,
      .clutRowOffset = 4},
     {.entryId = WAVE_ENTRY_SUCKLERCEPHS,
      .variant = BRINGS_ITS_FILE,
      .mode = 1,
      .y = 4000,
      .texturePageOffset = 3,
      .clutRowOffset = 5}});

// --- The way out

constexpr s32 CAPTION_BROKEN_WALL = 18, CAPTION_WALL_IS_SHUT = 22, CAPTION_WALL = 23;

// Either of two things opens the wall: the room state being exactly STATE_BURNS, or the exit flag
// being other than 0. State 1 with flag 0 is shut, state 2 with flag 0 is open, and state 1 with
// flag 1 is open. The door, the caption and the wall's look all ask here, so they can't disagree.
bool _isShut() {
    return gGameSession->location.roomState != STATE_BURNS &&
           !gameFlagGetNibble(GAME_FLAG_DUMPING_HOLE_EXIT_OPEN);
}

/// The incinerator is as its lift has left it.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    // The stage's common answer comes first, so that the room state written further down has the
    // last word.
    resolveInShelter(request, reply);
    if (request.areaId != area::ShelterB3GarbageIncinerator) {
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
    // A refusal returns before the reply's room state is touched, and it brings its own caption.
    if (_isShut()) {
        return refuseDoor(CAPTION_WALL_IS_SHUT, request);
    }
    // A mere query leaves the room state in the reply alone. Otherwise the incinerator's state is
    // the lift's index plus one: index 3 leads to state 4.
    if (!request.queryOnly) {
        reply.roomState = static_cast<s8>(gGameSession->eventRoomIndex + 1);
    }
    return openDoor(request);
}

// Caption 18 doubles as the command's number. While the wall is shut the same command shows
// caption 23 instead, so one action serves both looks of the wall. Other commands do nothing here.
s32 _command(s32 command) {
    if (command == CAPTION_BROKEN_WALL) {
        capSpawnEventIfIdle(_isShut() ? CAPTION_WALL : CAPTION_BROKEN_WALL, CAP_EVENT_PAUSE_ACTORS);
    }
    return 0;
}

/// It is dead.
s32 _hearActor(s32) {
    // The event's argument is ignored: whatever actor event reaches this room starts the collapse.
    // An actor placed here must not send one for any other reason.
    startCollapse();
    return 0;
}

// --- It begins

constexpr u32 PLACE_GLUTTON = 9; // of the room's actions

// Runs when the room starts. It first puts back what may be left from an earlier visit, then deals
// with the first arrival, and lastly lights the fire if the room burns.
void _begin(Task*) {
    constexpr u8 FELL_IN = 3;
    const GameLocationKey& here = gGameSession->location;
    // The dust orders are static and outlast a visit, so one that still waits or ends has to be
    // wiped before new dust is raised.
    clearDust();
    // The wall's look follows from the same test as the door, so it needs no memory of its own
    // when she comes back.
    showWall(_isShut() ? WALL_IS_WHOLE : WALL_IS_BROKEN);
    // The place stays off until shelterB3DumpingHoleMarkGlutton has moved it to where the glutton
    // lies. Without this it could answer at an old position.
    roomSetPlaceOn(PLACE_GLUTTON, false);
    // This happens once per game, and only in the glutton's variant. The objective and the flag
    // are set by whichever warp she uses; the script needs warp 3 as well. After a first entry by
    // another warp the fall is therefore not played later.
    if (!gameFlagGetNibble(GAME_FLAG_DUMPING_HOLE_ARRIVAL_SEEN) && here.variant == VARIANT_GLUTTON) {
        if (here.warp == FELL_IN) {
            evsStartScriptWithSkip(gArrivalScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, gArrivalSkipScript);
        }
        objectiveSet(OBJECTIVE_B3_DUMPING_HOLE_REACHED);
        gameFlagSetNibble(GAME_FLAG_DUMPING_HOLE_ARRIVAL_SEEN, 1);
    }
    if (here.roomState >= STATE_BURNS) {
        taskSpawnFromTable(gActor342100EncounterBlazeTaskDescriptors, 0, 0, nullptr);
    }
}

// The way messages reach this room: doors go to _resolveDoor, commands from its actions to
// _command, and word from actors to _hearActor, which leads on to collapse.cpp.
constexpr RoomLogic _gDumpingHole = {.doors = onMessage<_resolveDoor>,
                                     .command = onMessage<_command>,
                                     .actorEvent = onMessage<_hearActor>,
                                     .start = _begin};

// --- The battle while it burns

constexpr WaveSlot _gEncounterSlots[] = {{WAVE_MAD_CHASER, 801},
                                         {WAVE_SLOUCH, 2305},
                                         {WAVE_TWO_SUCKLERCEPHS, 513},
                                         {WAVE_MAD_CHASER, 1041},
                                         {WAVE_MAD_CHASER, 2049},
                                         {WAVE_TWO_SUCKLERCEPHS, 2305},
                                         {WAVE_SLOUCH, 769},
                                         {WAVE_SLOUCH, 2561},
                                         {WAVE_TWO_SUCKLERCEPHS, 1025},
                                         {WAVE_MAD_CHASER, 2561},
                                         {WAVE_SLOUCH, 1025},
                                         {WAVE_SLOUCH, 2561},
                                         {WAVE_TWO_SUCKLERCEPHS, 1281},
                                         {WAVE_MAD_CHASER, 2817},
                                         {WAVE_SLOUCH, 2817},
                                         {WAVE_MAD_CHASER, 769}};
// The sixteen slots hold six mad chasers, six slouches and four pairs of sucklercephs, which makes
// twenty creatures in all. The sixteen in the played test counts slots, not creatures.
constexpr Waves _gWaves = {.slots = _gEncounterSlots,
                           .madChasers = gActor342400MadChaserTaskDescs,
                           .madChaserFrames = 46,
                           .phase = 0};

} // namespace

// The context names stage and area, so the cue is addressed to this room's actors. It is narrowed
// to 16 bits, which the values of ActorCue fit.
void dumping_hole::tellActors(s32 cue) {
    sceneCommandActors({.context = {.bytes = {STAGE_SHELTER, area::ShelterB3DumpingHole}},
                        .command = static_cast<u16>(cue)});
}

// The projected point is measured from the middle of the screen, hence the half width and half
// height; a point exactly on the edge still counts as inside. The bounds are looked at only if the
// projection succeeds.
bool dumping_hole::findInPicture(const GfxCoord& frame, EffectPoint* middle) {
    return effectProject(&frame, middle) && std::abs(middle->x) <= DISPLAY_WIDTH / 2 &&
           std::abs(middle->y) <= DISPLAY_HEIGHT / 2;
}

ROOM_LOGIC(shelterB3DumpingHoleRoomTask, _gDumpingHole);

/// Whoever goes there has something to say about it.
void shelterB3DumpingHoleMarkGlutton(const VECTOR3& place) {
    // Here y grows downwards, so the place is set 100 units above the given one: y 1 becomes -99.
    // It is moved first and switched on afterwards, so it never answers at its old position. Row 9
    // exists in the first action table only.
    SVECTOR& origin = _gShelterB3DumpingHoleActionTriggers[PLACE_GLUTTON].origin;
    origin = shortVector(place.vx, place.vy - 100, place.vz);
    roomSetPlaceOn(PLACE_GLUTTON, true);
}

// --- What the stage's tables name, and what others ask for

TaskDesc gShelterB3DumpingHoleEncounterTaskDescriptors[] = {wavesRow<_gWaves>(), TASK_ROW_END};
// The clock for timed captions has a table of its own, apart from the waves, so it can be spawned
// separately. TASK_ROW_END closes the list.
TaskDesc gShelterB3DumpingHoleEncounterCaptionTaskDescriptors[] = {
    taskRow(TASK_PRIORITY_CONTROLLER, timedCaptionClockTask), TASK_ROW_END};

// From the incinerator; nobody comes by the second; out of the hatch above
DirectionWarpEntry gShelterB3DumpingHoleWarpEntries[] = {
    {.player = {.yaw = 3072, .x = 18700, .z = -5950},
     .companion = {.yaw = 3072, .x = 18700, .z = -5950},
     .arrivalSound = 0x54270003,
     .departureSound = 0x54270004,
     .initialView = 30},
    {.player = {.yaw = 1024, .x = 8800, .z = -6000},
     .companion = {.yaw = 1024, .x = 8800, .z = -6000},
     .initialView = 24},
    {.player = {.yaw = 1024, .x = 8800, .z = -6000},
     .companion = {.yaw = 1024, .x = 8800, .z = -6000},
     .initialView = 24},
};
CY_LOCATION_TABLE(gShelterB3DumpingHoleWarpEntries);
// The first number of each row is the variant that a location key asks for: 1 is VARIANT_GLUTTON
// and 2 is VARIANT_WAVES. The waves take their resources from the shared gWaveResources, so only
// their placements are kept here.
ROOM_VARIANTS(gShelterB3DumpingHoleAreaVariants, {1, _gVariant1Placements, _gVariant1Resources},
              {2, _gVariant2Placements, gWaveResources}, {10, _gVariant10Placements, _gVariant10Resources});
