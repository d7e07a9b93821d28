// The guardroom beside the vehicular airlock. Its console opens the bulwark's gate, and shows it.
#include "gameplay/areas/area.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/scenes/view_movie.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/who_is_there.h"
#include "shared/scene/room_child.h"
#include "stages/verdance/verdance_rooms.h"

// --- Its tables

#define ROOM_NAME Shelter1fGuardroom
#define ROOM_MODULE "shelter_1f_guardroom"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 2
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_FLOOR_CLASS 1
#define ROOM_POINT_LIGHTS 5
#define ROOM_VIEWS(view) view(1) view(2, 160, 9) view(3, 160, 9)
#define ROOM_THINGS 3
#include "rooms/kit/room_tables.h"

namespace {

// --- The console: what its screen shows once the gate is open lies over the picture.

constexpr s32 VIEW_CONSOLE = 3, BATCH_UNLOCKED = 1;

// The scene's call asks whether to hide, hence the negation.
void _setUnlockOverlayVisible(bool isVisible) {
    sceneHideSprite(VIEW_CONSOLE, BATCH_UNLOCKED, !isVisible);
}
bool _isUnlocked() {
    return gameFlagGetNibble(GAME_FLAG_SHELTER_1F_BULWARK_UNLOCKED) != 0;
}

// The second caption takes the next number, 3.
enum Caption : s32 { CAPTION_CONSOLE = 2, CAPTION_ALREADY_UNLOCKED };
enum UnlockState : s32 { UNLOCK_ASKS, UNLOCK_SHOWS_GATE };

/// Each later question is the short one, whatever she answers.
bool _asksToUnlock(Task* task) {
    constexpr RoomQuestion QUESTION = {
        .caption = CAPTION_CONSOLE, .yes = 11, .playback = CAP_PLAYBACK_DISPLAY_TRANSITION};
    const bool isAccepted = roomAsk(task, QUESTION);
    // The counter is changed while no caption runs, so a question on the screen stays as it is.
    // The command is looked up each time and may not be found.
    if (!capIsBusy()) {
        if (CapCommandHead* const question = capFindCommand(CAPTION_CONSOLE)) {
            question->counter = 1;
        }
    }
    return isAccepted;
}

// Undoes what the film needed and writes the result. Both flags change here, after the film, so
// the gate doesn't count as open while it is still being shown.
void _unlock() {
    // For this flag 0 is the open state, the reverse of the unlocked flag above.
    constexpr s32 OPEN = 0;
    gGameSession->hideHud = 0;
    _setUnlockOverlayVisible(true);
    gameFlagSetNibble(GAME_FLAG_SHELTER_1F_BULWARK_UNLOCKED, 1);
    gameFlagSetNibble(GAME_FLAG_MAP_MARK_BULWARK, OPEN);
    roomReleaseHeroine();
}

// Asks on each run until she accepts, then waits for the film to end, and then unlocks and ends
// itself.
void _unlockBulwarkTask(Task* task) {
    if (task->state == UNLOCK_ASKS) {
        if (_asksToUnlock(task)) {
            // The HUD and the overlay would lie over the film. Both have to go before it starts,
            // and _unlock brings them back.
            gGameSession->hideHud = 1;
            _setUnlockOverlayVisible(false);
            viewMovieStart();
            task->state = UNLOCK_SHOWS_GATE;
        }
    } else if (viewMovieIsOver()) {
        _unlock();
        taskKill(task);
    }
}
TaskDesc _gUnlockBulwarkTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _unlockBulwarkTask);

// --- Messages

s32 _obey(s32 command) {
    if (command != CAPTION_CONSOLE) {
        return 0;
    }
    if (_isUnlocked()) {
        captionSay(CAPTION_ALREADY_UNLOCKED, CAPTION_STOPS_ALL);
    } else {
        roomChildSpawn(_gUnlockBulwarkTaskDesc, 0, 0);
    }
    return 0;
}

constexpr RoomSound _gSounds[] = {{.cue = 3, .sound = 0x55060003}};

// The overlay is set from the flag at every start of the room, since the flag is what remembers
// the unlocking between visits.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInVerdance>>,
                              .command = onMessage<_obey>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .start = [](Task*) { _setUnlockOverlayVisible(_isUnlocked()); }};

} // namespace

ROOM_LOGIC(shelter1fGuardroomRoomTask, _gRoom);

void shelter1fGuardroomEffectNoopTask(Task*) {}

// --- What the stage's tables name

DirectionWarpEntry gShelter1fGuardroomWarpEntries[1] = {{.player = {.yaw = 2048, .x = -9000, .z = -3620},
                                                         .companion = {.yaw = 2048, .x = -9000, .z = -3620},
                                                         .arrivalSound = 0x55060002,
                                                         .departureSound = 0x55060001,
                                                         .initialView = 2}};
// She and the companion arrive on the same spot, facing the same way.
CY_LOCATION_TABLE(gShelter1fGuardroomWarpEntries);
EMPTY_ROOM(gShelter1fGuardroomAreaVariants);
