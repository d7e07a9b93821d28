// The security room beside the hallway: a wall of monitors, and the power supply with the locks of two
// shutters. Both are panels that fill the screen.
#include "stages/meridane/rooms/security_room/security_room.h"

#include "gameplay/areas/area.h"
#include "gameplay/scripts/cap_player.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "stages/meridane/actors/tower_figures.h"
#include "stages/meridane/meridane_rooms.h"

#include <cstdio>

namespace {

// --- Its lamps

WorldCoordPointLight _gMeridaneSecurityRoomPointLights[3];
// The lights point at the array above instead of holding them, so the two tables registered below
// belong together.
WorldCoordRoomLights _gMeridaneSecurityRoomLights = {.pointLights = _gMeridaneSecurityRoomPointLights};
ROOM_TABLE("meridane_security_room", _gMeridaneSecurityRoomPointLights);
ROOM_TABLE("meridane_security_room", _gMeridaneSecurityRoomLights);

} // namespace

// --- Its tables

#define ROOM_NAME MeridaneSecurityRoom
#define ROOM_MODULE "meridane_security_room"
#define ROOM_TABLES(table)                                                                                   \
    table(SpriteSource, MonitorFrameSpriteSources, 10) table(SpriteBatch, MonitorFrameSpriteBatches, 3)      \
        table(SpriteSource, ReleasedLockSpriteSources, 2) table(SpriteBatch, ReleasedLockSpriteBatches, 4)   \
            table(SpriteSource, RightUnlockSpriteSources, 84)                                                \
                table(SpriteBatch, RightUnlockSpriteBatches, 15)
#define ROOM_MESH "067D4"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 4
#define ROOM_ACTION_TRIGGERS 5
#define ROOM_STEPS(steps) steps(FloorFootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurfaceProperties) heard(FloorSurfaceProperties, FloorFootstepSounds, 4)
#define ROOM_LIGHTS _gMeridaneSecurityRoomLights
// Seven views share this one frame of sprites: the dead screen at 5 and the six cameras at 8 to
// 13. A change to either table shows in all of them.
#define SCREEN VIEW(.sources = OWN(MonitorFrameSpriteSources), .batches = OWN(MonitorFrameSpriteBatches))
// The place in this list is the view's number, and the View enum in security_room.h counts on it:
// the fifth entry is VIEW_DEAD_SCREEN, the sixth VIEW_LOCKS, the last VIEW_RIGHT_OPENS at 16. An
// entry put in or taken out shifts every view after it. Views 14 and 15 draw with the batches of
// view 7.
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 18, 3) view(3) view(4)                                                                   \
        SCREEN VIEW(.sources = OWN(ReleasedLockSpriteSources), .batches = OWN(ReleasedLockSpriteBatches))    \
            view(7) SCREEN SCREEN SCREEN SCREEN SCREEN SCREEN VIEW(.batches = OWN(View7SpriteBatches))       \
                VIEW(.batches = OWN(View7SpriteBatches))                                                     \
                    VIEW(.sources = OWN(RightUnlockSpriteSources), .batches = OWN(RightUnlockSpriteBatches))
#define ROOM_WAYS_IN 1
#include "rooms/kit/room_tables.h"

namespace {

// Orsk stands at 0 and the soldier at 1, the numbers by which the test looks them up. The third
// entry stays zeroed.
AreaResource _gMeridaneSecurityRoomActorResources[3] = {{.taskTable = &gSecurityMonitorsOrskTaskDesc},
                                                        {.taskTable = &gSecurityMonitorsSwatTaskDesc}};
ROOM_TABLE("meridane_security_room", _gMeridaneSecurityRoomActorResources);

// --- Its panels. One opens a frame after it was asked for: then the text that asked has let go of her.

struct Panel {
    DeviceTaskRow task;
    const char* name;
};
constexpr Panel _gMonitors = {DEVICE_TASK_SECURITY_MONITOR, "monitor"},
                _gPowerSupply = {DEVICE_TASK_POWER_SUPPLY, "power supply"};

// The panel asked for and not yet opened, or null. _act and _obey write it and _update takes it.
// There is room for one request, so a later one replaces an earlier one that still waits.
const Panel* _gWanted;
// The panel that fills the screen now, or null while she is in the room.
Task* _gOpen;

// Only notes the wish, because the text that asked may still be running; _update does the opening.
// Other action ids change nothing and give 0 as well.
s32 _act(const DirectionActionRequest& action) {
    constexpr u8 ACTION_MONITORS = 0;
    if (action.actionId == ACTION_MONITORS) {
        _gWanted = &_gMonitors;
    }
    return 0;
}

s32 _obey(s32 command) {
    constexpr s32 COMMAND_POWER_SUPPLY = 2;
    if (command == COMMAND_POWER_SUPPLY) {
        _gWanted = &_gPowerSupply;
    }
    return 0;
}

/// Only a panel has a use for keys.
s32 _useKeyItem(s32 item) {
    return taskMessageDispatch(_gOpen, ROOM_MESSAGE_USE_KEY_ITEM, item, 0);
}

// --- Its task

void _start(Task*) {
    // Both pointers outlive the task. Without this, a new visit could poll a panel of the last
    // one, or open one that nobody asked for now.
    _gWanted = nullptr;
    _gOpen = nullptr;
}

void _update(Task*) {
    // While a panel is open nothing else is looked at, so there are never two. A request that
    // comes meanwhile waits, and opens at the earliest in the update after the one that saw the
    // panel end.
    if (_gOpen) {
        if (taskPollKill(_gOpen, nullptr)) {
            _gOpen = nullptr;
        }
    } else if (_gWanted && !capIsBusy()) {
        std::puts(_gWanted->name);
        _gOpen = taskSpawnOnDefaultList(TASK_BANK_DEVICE, _gWanted->task, 0, 0);
        // Taken back once it is served, else the same panel would open again as soon as she closed
        // it.
        _gWanted = nullptr;
    }
}

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveNothing>>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .keyItem = onMessage<_useKeyItem>,
                              .start = _start,
                              .update = _update};

} // namespace

// --- What the stage's tables name

AreaVariant gMeridaneSecurityRoomAreaVariants[4] = {
    {},
    {gMeridaneStageSecurityRoomVariant1Placements, _gMeridaneSecurityRoomActorResources},
};
// Only variant 1 names placements and actors; 0, 2 and 3 are empty.
ROOM_TABLE("meridane_security_room", gMeridaneSecurityRoomAreaVariants);

ROOM_LOGIC(meridaneSecurityRoomMessageTask, _gRoom);

/// The sanctuary has this box, too.
CY_MODEL_KEYED("model/meridane_sanctuary/_gItemBoxModel", gMeridaneSecurityRoomItemBoxModel, 3);
