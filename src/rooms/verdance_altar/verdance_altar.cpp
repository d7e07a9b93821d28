// The altar on top of the pyramid, under the open sky: four plates and, for whoever knows a second order of
// steps, a switch.
#include "gameplay/areas/area.h"
#include "gameplay/scripts/cap_player.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/verdance_altar/altar.h"
#include "stages/verdance/verdance_rooms.h"

// --- Its tables. The switch is there from the second state on.

#define ROOM_NAME VerdanceAltar
#define ROOM_MODULE "verdance_altar"
#define ROOM_MESH "01FBC"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 4
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_STEPS(steps) steps(StoneFootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurface) silent(WaterSurface, 1) heard(StoneSurface, StoneFootstepSounds, 4)
#define ROOM_DIRECTIONAL_LIGHTS 2
#define ROOM_POINT_LIGHTS 1
#define ROOM_TABLES(table) table(u8, Room2ViewMap, 8) table(u8, Room3ViewMap, 8)
#define ROOM_STATES(same) same, STATE(.views = OWN(Room2ViewMap)), STATE(.views = OWN(Room3ViewMap))
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6) view(7, 160, 9) view(8)
#define ROOM_WAYS_IN 1
#include "rooms/kit/room_tables.h"

namespace {

s32 _act(const DirectionActionRequest& action) {
    constexpr u8 SWITCH = 1, STATE_WITHOUT_SWITCH = 1;
    constexpr s32 CAPTION_STONE = 3;
    if (action.actionId != SWITCH) {
        return 0;
    }
    if (gGameSession->location.roomState == STATE_WITHOUT_SWITCH) {
        capRunCommandWithTransition(CAPTION_STONE);
    } else {
        verdance_altar::useSwitch();
    }
    return 0;
}

/// Her first frames don't count: she may come in over a plate.
void _start(Task* task) {
    task->killCountdown = 3;
    verdance_altar::resetPlates();
    verdance_altar::resetSwitch();
}
void _update(Task* task) {
    if (task->killCountdown > 0) {
        task->killCountdown--;
    } else {
        verdance_altar::watchPlates();
    }
}

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInVerdance>>,
                              .action = onMessage<_act>,
                              .start = _start,
                              .update = _update};

} // namespace

ROOM_LOGIC(verdanceAltarRoomTask, _gRoom);

void verdanceAltarEffectNoopTask(Task*) {}

EMPTY_ROOM(gVerdanceAltarAreaVariants);
