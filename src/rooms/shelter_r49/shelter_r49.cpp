// The president's office by night, as she rides down to the island for the first time. He is told of it; then
// a movie shows her way, and she is in the observatory.
#include "actors/shelter_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/scripts/script.h"
#include "main/saves/savedata.h"
#include "main/tasks/task.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/room_movie.h"
#include "rooms/kit/who_is_there.h"
#include "stages/shelter/shelter_rooms.h"
#include "stages/verdance/verdance_areas.h"

// --- Its tables

#define ROOM_NAME ShelterR49
#define ROOM_MODULE "shelter_r49"
#define ROOM_MESH "1"
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 3
#define ROOM_VIEWS(view)                                                                                     \
    view(1, 160, 9) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6) view(7)          \
        view(8, 160, 9)
#define ROOM_WAYS_IN 1
#include "rooms/kit/room_tables.h"

namespace {

// Where she comes out once the movie is over: the end of _gMovie hands it to roomLeave.
constexpr GameLocationKey OBSERVATORY = {
    .roomState = 1, .area = area::VerdanceObservatory, .stage = STAGE_VERDANCE, .warp = 1};
constexpr RoomMovie _gMovie = {.view = 100, .before = 31, .end = [] { roomLeave(OBSERVATORY); }};

// The task lives for one run: it starts the movie and kills itself. What follows hangs on _gMovie,
// whose end leaves the room and which outlasts the task because it is a constant of the file.
void _enterObservatoryTask(Task* task) {
    roomMoviePlay(_gMovie);
    taskKill(task);
}

void _start(Task*) {
    // When the scene is shown alone, this start leaves the script to others and does nothing.
    if (!sceneIsShownAlone()) {
        evsStartScriptWithSkip(gActor143900ObservatoryEntryScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                               gActor143900ObservatoryEntrySkipScript);
    }
}

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInShelter>>, .start = _start};

// The same id has to stand in the placement and in the resource, as it joins his place to his file
// and his tasks.
constexpr u8 ENTRY_PRESIDENT = 121;
auto _gPlacements = placements({{.entryId = ENTRY_PRESIDENT, .x = -1500, .z = 6350, .yaw = 1900}});
auto _gResources = resources(
    {{.entryId = ENTRY_PRESIDENT, .fileNumber = 439, .taskTable = &gActor143900ScriptedWalkerTaskDesc}});

} // namespace

// TASK_ROW_END marks where the table stops and has to stay last.
TaskDesc gShelterR49ObservatoryTransitionTasks[] = {taskRow(TASK_PRIORITY_PROP, _enterObservatoryTask),
                                                    TASK_ROW_END};

ROOM_LOGIC(shelterR49RoomTask, _gRoom);

// It has nothing to draw and does not kill its task either.
void shelterR49EffectNoopTask(Task*) {}

// --- What the stage's tables name

ROOM_VARIANTS(gShelterR49AreaVariants, {1, _gPlacements, _gResources});
