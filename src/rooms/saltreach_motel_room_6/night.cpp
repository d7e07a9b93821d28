// Room 6 of the motel by night. She can sleep here, which ends the night.
#include "gameplay/areas/area.h"
#include "gameplay/areas/area_changes.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/heroine/player_state.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/task.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/question.h"
#include "rooms/kit/reflections/reflection.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_motel_room_6/motel_room_6.h"
#include "shared/scene/room_child.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

// --- Its tables

#define ROOM_NAME SaltreachNightMotelRoom6
#define ROOM_MODULE "saltreach_night_motel_room_6"
#define ROOM_MESH "02B40"
#define ROOM_ACTION_TRIGGERS 5
#define ROOM_THINGS 2 // The telephone, where she can save
#include "rooms/saltreach_motel_room_6/room_6_tables.h"

namespace {

// No stage is named, and she wakes in the night stage still, only in another area.
constexpr GameLocationKey MORNING = {.roomState = 1, .area = area::SaltreachR08, .warp = 1};

constexpr RoomQuestion _gRestQuestion = {.caption = 16, .no = 11};
constexpr RoomSound _gSounds[] = {{.cue = 99, .sound = 0x531E000C}};

// --- The bed

/// What has changed in town by the morning.
constexpr auto _gTownChanges =
    areaChanges(STAGE_SALTREACH_NIGHT, {{area::SaltreachMainStreet, 2},
                                        {area::SaltreachGeneralStore, 3, MARKS_MAP},
                                        {area::SaltreachBackStreet, 3, MARKS_MAP},
                                        {area::SaltreachDilapidatedHouse, 3, MARKS_MAP},
                                        {area::SaltreachMotelRoom1, 2, MARKS_MAP},
                                        {area::SaltreachMotelRoom2, 2, MARKS_MAP},
                                        {area::SaltreachMotelRoom3, 2, MARKS_MAP},
                                        {area::SaltreachMotelRoom4, 2, MARKS_MAP},
                                        {area::SaltreachParkingLot, 4, MARKS_MAP},
                                        {area::SaltreachSaloonGR, 3, MARKS_MAP},
                                        {area::SaltreachGarage, 3},
                                        {area::SaltreachJunkYard, 2, MARKS_MAP},
                                        {area::SaltreachMotelRoom5, 2, MARKS_MAP},
                                        {area::SaltreachMotelBalcony, 2, MARKS_MAP},
                                        {area::SaltreachMotelLoft, 4, MARKS_MAP}});

void _restTask(Task* task) {
    // Comes back each turn while the question is open. Nothing in the save changes before she has
    // said yes.
    if (!roomAsk(task, _gRestQuestion)) {
        return;
    }
    // The value 2 also closes the bed: _obey lets her sleep only while it is 1 or less.
    gameFlagSetNibble(GAME_FLAG_NIGHT_MOTEL_ROOM_6_SLEPT, 2);
    playerStateRestoreFullHpMp();
    // The changes and flags are all written before roomLeave, so that the place she wakes in, and
    // the town after it, find the morning's values and not those of the night.
    areaApplySavedUpdates(_gTownChanges);
    gameFlagSetNibble(GAME_FLAG_NIGHT_SALOON_CUTSCENE_SEEN, 1);
    gameFlagSetNibble(GAME_FLAG_NIGHT_SALOON_TALK_PROGRESS, 2);
    gameFlagSetNibble(GAME_FLAG_DRIVEWAY_FACTORY_DOOR_LOCKED, 0);
    roomLeave(MORNING);
    taskKill(task);
}
TaskDesc _gRestTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _restTask);

// --- Messages

enum Command : s16 { COMMAND_BED = 6, COMMAND_WINDOW = 11, COMMAND_DOOR = 13 };

// For each command the row with a flag stands before the plain one, so it wins once the balcony
// scene has been seen. The bed then gives caption 20. Otherwise the plain row answers, and as it
// names no caption the command's number serves: the bed gives caption 6. Turned round, the plain
// rows would hide the others.
constexpr RoomCaption _gCaptions[] = {
    {.command = COMMAND_BED, .caption = 20, .flag = GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN},
    {.command = COMMAND_BED},
    {.command = COMMAND_WINDOW, .caption = 21, .flag = GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN},
    {.command = COMMAND_WINDOW},
    {.command = COMMAND_DOOR, .caption = 19, .flag = GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN},
    {.command = COMMAND_DOOR},
};

s32 _obey(s32 command) {
    // She may sleep when the balcony scene has not been seen, the fuel has made some progress and
    // she has not slept yet. With fuel progress 1 and the other two flags at 0 the bed asks its
    // question; a slept flag of 2 brings back the plain caption.
    const bool maySleep = !gameFlagGetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN) &&
                          gameFlagGetNibble(GAME_FLAG_NIGHT_GARAGE_FUEL_PROGRESS) &&
                          gameFlagGetNibble(GAME_FLAG_NIGHT_MOTEL_ROOM_6_SLEPT) <= 1;
    if (command == motel_room_6::COMMAND_TELEPHONE) {
        motel_room_6::telephone();
    } else if (command == COMMAND_BED && maySleep) {
        // The question runs as a child task, because it takes many turns and this handler must
        // answer at once.
        roomChildSpawn(_gRestTaskDesc, 0, 0);
    } else {
        // Takes everything else, so a bed she may not sleep in still says something.
        sayCaption<_gCaptions>(command);
    }
    return 0;
}

// The doors use the stage's common resolver, unlike the room by day, which refuses one way out the
// first time.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInSaltreach>>,
                              .command = onMessage<_obey>,
                              .sound = onMessage<playCue<_gSounds>>};

} // namespace

ROOM_LOGIC(saltreachNightMotelRoom6RoomTask, _gRoom);

ROOM_EFFECTS(saltreachNightMotelRoom6DrawGlowTask, motel_room_6::EFFECTS);

void saltreachNightMotelRoom6PlayerReflectionTask(Task* task) {
    planarReflectionRun(task);
}
// The closing row ends the table. The night has its own callback and table, while the mirror and
// floor it draws are those registered for this area and stage in the shared file.
TaskDesc gSaltreachNightMotelRoom6ReflectionTaskDescs[] = {
    planarReflectionRow(saltreachNightMotelRoom6PlayerReflectionTask), TASK_ROW_END};

// --- What the stage's tables name

/// Nobody else comes here.
EMPTY_ROOM(gSaltreachNightMotelRoom6AreaVariants);
