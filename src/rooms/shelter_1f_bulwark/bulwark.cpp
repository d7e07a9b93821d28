// The bulwark: the shelter's gate to the surface. The first time its far door leads to those who wait
// outside.
#include "gameplay/areas/area.h"
#include "gameplay/doors/leave_room.h"
#include "main/flow/loadscreen.h"
#include "main/flow/room_hooks.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/room_movie.h"
#include "rooms/kit/who_is_there.h"
#include "shared/scene/room_child.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

// --- Its tables

#define ROOM_NAME Shelter1fBulwark
#define ROOM_MODULE "shelter_1f_bulwark"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 2
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_FLOOR_CLASS 1
#define ROOM_POINT_LIGHTS 7
#define ROOM_VIEWS(view) view(1) view(2, 160, 9) view(3, 160, 9)
#include "rooms/kit/room_tables.h"

namespace {

// --- The way out. Once she has gone it she can't drive up from below any more: the last chapter begins.

/// It also says why the door is shut.
constexpr s32 CAPTION_HELIPORT = 1;
// Heard on each way out by the far door: in the departure task, at the staged door, and as the
// departure sound of the second warp entry.
constexpr s32 SOUND_GATE = 0x55030003;

// Runs when the film ends. The load screen and the leaving both get the same key, so that what is
// loaded is where she goes.
void _leaveForSurface() {
    constexpr GameLocationKey OFFICE = {
        .roomState = 1, .area = area::VerdanceR26, .stage = STAGE_VERDANCE, .warp = 1};
    gameFlowBeginLoadScreen(&OFFICE, 0);
    roomLeave(OFFICE, ROOM_LEAVING_AFTER_BATTLE);
}
// The end hook carries the departure on, because the task that started the film is gone by then.
constexpr RoomMovie _gDepartureMovie = {.view = 100, .keepsSprites = 0, .end = _leaveForSurface};

enum DepartureState : s32 { DEPARTURE_BEGINS, DEPARTURE_CAPTION, DEPARTURE_FADE, DEPARTURE_MOVIE };

// Takes her out the first time: caption, darkening with the gate's sound, film. Each run handles
// one state, so a new state gets its first turn on the next run.
void _heliportDepartureTask(Task* task) {
    constexpr s16 FADE_FRAMES = 30;
    switch (task->state) {
    case DEPARTURE_BEGINS:
        roomHoldHeroine();
        captionPlay(CAPTION_HELIPORT, CAP_PLAYBACK_IN_PLACE);
        gCapPreserveActorControl = 1;
        task->state = DEPARTURE_CAPTION;
        break;
    case DEPARTURE_CAPTION:
        // Nothing goes on before she has read the caption; until then the task just comes back
        // here.
        if (!capIsBusy()) {
            sceneQueueBattleEscapeResult();
            roomDarken(FADE_FRAMES);
            sndEvtRequestScriptStart(SOUND_GATE);
            // The task's kill countdown serves as the timer. It starts at 31 and loses one per
            // run, so the state ends on the 31st, one frame after the 30 frames of darkening.
            task->killCountdown = FADE_FRAMES + 1;
            task->state = DEPARTURE_FADE;
        }
        break;
    case DEPARTURE_FADE:
        if (--task->killCountdown <= 0) {
            task->state = DEPARTURE_MOVIE;
        }
        break;
    case DEPARTURE_MOVIE:
        // The film is started before the task kills itself; from here on _leaveForSurface does the
        // rest.
        roomMoviePlay(_gDepartureMovie);
        taskKill(task);
        break;
    }
}
TaskDesc _gHeliportDepartureTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _heliportDepartureTask);

// --- Doors

constexpr StagedDoor _gStagedDoors[] = {{.area = area::Shelter1fVehicularAirlock,
                                         .seenFlag = GAME_FLAG_BULWARK_TO_VEHICULAR_AIRLOCK_SCENE,
                                         .caption = 6,
                                         .sound = 0x55030001}};
// Unlike the door above it has no seenFlag, so it is staged each time she goes through.
constexpr StagedDoor _gHeliportDoor = {.fades = true, .caption = CAPTION_HELIPORT, .sound = SOUND_GATE};

// The far door has three answers, taken in this order. While it is blocked she gets the caption;
// from CHAPTER_WAY_OUT on it is a staged door; in between, the first real try starts the
// departure.
s32 _passHeliportDoor(const RoomEventMsg& reply) {
    if (!gameFlagGetNibble(GAME_FLAG_BULWARK_HELIPORT_UNBLOCKED)) {
        captionSay(CAPTION_HELIPORT, CAPTION_STOPS_NOBODY); // already when she is only asked about it
        return ROOM_VARIANT_TRANSITION_HANDLED;
    }
    if (gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER) >= CHAPTER_WAY_OUT) {
        return passDoor(_gHeliportDoor, reply);
    }
    // A query gets the same refusal but starts nothing. The chapter is written before the task is
    // spawned, so a later try takes the branch above and the departure isn't spawned twice.
    if (!reply.queryOnly) {
        gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, CHAPTER_WAY_OUT);
        roomChildSpawn(_gHeliportDepartureTaskDesc, 0, 0);
    }
    // Refused, because the film takes her away and not the door.
    return ROOM_VARIANT_TRANSITION_REFUSED;
}

// The stage's resolver comes first, since the functions below work on the reply it has filled in.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInVerdance(request, reply);
    return request.areaId == area::Shelter1fHeliport ? _passHeliportDoor(reply)
                                                     : passDoors(_gStagedDoors, reply);
}

constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>};

// --- Lamps: two orange and two grey ones over the near gate, a red one beside the far door

constexpr SVECTOR _gGlowPoints[] = {{3560, -6380, 2770, 0},
                                    {3560, -5130, -2810, 0},
                                    {2910, -4050, 1890, 0},
                                    {2910, -4050, -1930, 0},
                                    {-4180, -1940, 2720, 0}};

// Takes a single view, so a lamp seen in two views would need two rows.
constexpr GlowRow _disc(u8 view, u8 point, s16 scale, u16 color) {
    return {.view = view, .shape = GLOW_FACTOR_DISC, .point = point, .scale = scale, .color = color};
}
// Points 0 and 1 are the orange lamps (red 2, green 1), points 2 and 3 the grey ones, all in view
// 2. The red one, point 4, is smaller and belongs to view 3.
constexpr GlowRow _gLamps[] = {_disc(2, 0, 768, 0x210), _disc(2, 1, 768, 0x210), _disc(2, 2, 768, 0x111),
                               _disc(2, 3, 768, 0x111), _disc(3, 4, 512, 0x200)};
constexpr RoomEffects _gEffects = {.has = GOLEM_EFFECTS, .glows = _gLamps, .points = _gGlowPoints};

} // namespace

ROOM_LOGIC(shelter1fBulwarkRoomTask, _gRoom);

ROOM_EFFECTS(shelter1fBulwarkDrawGlowsTask, _gEffects);

// --- What the stage's tables name

// From the vehicular airlock and the heliport
DirectionWarpEntry gShelter1fBulwarkWarpEntries[2] = {
    {.player = {.yaw = 3072, .x = 4000},
     .companion = {.yaw = 3072, .x = 3130},
     .arrivalSound = 0x55030002,
     .departureSound = 0x55030001,
     .initialView = 2,
     .mapFlagId = GAME_FLAG_MAP_MARK_BULWARK},
    {.player = {.yaw = 1024, .x = -3800},
     .companion = {.yaw = 3072, .x = -3800},
     .arrivalSound = 0x55030004,
     .departureSound = SOUND_GATE,
     .initialView = 3},
};
// Entry 0 is the way in from the vehicular airlock and the one that names a map flag, the same
// flag that the guardroom's console clears. In entry 1 she and the companion face opposite ways:
// 1024 and 3072 are half a turn apart.
CY_LOCATION_TABLE(gShelter1fBulwarkWarpEntries);
EMPTY_ROOM(gShelter1fBulwarkAreaVariants);
