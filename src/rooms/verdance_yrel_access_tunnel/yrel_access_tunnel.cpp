// Yrel's access tunnel, under the park island: a platform down to the shelter, and a way to her lift with a
// machine at either end. The platform goes back until she has taken it for the last time.
#include "rooms/verdance_yrel_access_tunnel/yrel_access_tunnel.h"

#include "actors/bosses.h"
#include "gameplay/combat/combat.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/shelter_b6_corridor/machine_pictures.h"
#include "shared/scene/picture_mask.h"
#include "shared/scene/room_child.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

// --- Its tables

#define ROOM_NAME VerdanceYrelAccessTunnel
#define ROOM_MODULE "verdance_yrel_access_tunnel"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 6
#define ROOM_ACTION_TRIGGERS 10
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 8
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9)
#define ROOM_WAYS_IN 2
#define ROOM_THINGS 3 // Medicine and rounds
#include "rooms/kit/room_tables.h"

namespace {

// The ROOM_VARIANTS row at the end writes this number out again, so both have to change together.
constexpr u8 VARIANT_WITH_MACHINES = 11;

auto _gPlacements = placements({{.entryId = 52, .mode = 1}});
auto _gEncounterActorResources = resources(
    {{.entryId = 52, .fileNumber = 52, .fileGroupIndex = 1, .taskTable = gActor205200ControllerPartTasks}});

// --- Messages

enum Caption : s32 { CAPTION_NO_POWER = 1, CAPTION_LIFT, CAPTION_PLATFORM, CAPTION_PLATFORM_DEAD = 5 };
constexpr s32 NO = 12;

/// Hers: it goes down when the sound of its door is over.
GameLocationKey _gPendingElevatorDestination;

// Called in each update. Nothing happens until roomAsk returns true; then the sound is started and
// state becomes 1, and later updates wait for it to end before she leaves. For that, roomAsk has
// to go on returning true after her answer.
void _liftTask(Task* task) {
    constexpr RoomQuestion QUESTION = {.caption = CAPTION_LIFT, .no = NO, .rearmUpdates = 10};
    constexpr s32 SOUND_LIFT = 0x55080003;
    if (!roomAsk(task, QUESTION)) {
        return;
    }
    // Starting the sound and asking whether it is over fall in different updates, so the sound
    // isn't taken for finished in the update that requested it.
    if (task->state == 0) {
        sndEvtRequestScriptStart(SOUND_LIFT);
        task->state = 1;
    } else if (!sndScriptHasActiveId(SOUND_LIFT)) {
        // The destination was stored by _resolveDoor before it spawned this task. The task carries
        // no copy, so a later request for the lift would replace it.
        roomLeave(_gPendingElevatorDestination);
        taskKill(task);
    }
}

// Needs no state, unlike the lift: there is no sound to wait for, so the update that gets her
// consent also sends her off and ends the task.
void _platformTask(Task* task) {
    constexpr RoomQuestion QUESTION = {.caption = CAPTION_PLATFORM, .no = NO, .rearmUpdates = 10};
    if (!roomAsk(task, QUESTION)) {
        return;
    }
    // The area comes from the action that spawned the task, through its first argument. The reply
    // begins as a copy of the request, so whatever resolveInShelter leaves alone keeps warp 2 and
    // room state 1.
    const RoomEventMsg way = {.areaId = static_cast<u8>(task->spawnArg1.value), .warp = 2, .roomState = 1};
    RoomEventMsg there = way;
    resolveInShelter(way, there);
    // The stage is named as well, since the platform leads out of Verdance. Area, warp and room
    // state are taken from the resolved reply and not from the request.
    roomDepart({.stage = STAGE_SHELTER,
                .area = static_cast<u8>(there.areaId),
                .warp = there.warp,
                .roomState = static_cast<u8>(there.roomState),
                .facing = 2048});
    taskKill(task);
}

TaskDesc _gLiftTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _liftTask),
         _gPlatformTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _platformTask);

// Doors other than the lift's let her through directly. The lift's is refused in each case:
// without power with a caption, with power because _liftTask takes her down instead.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    constexpr s8 EVENT_LAST_LIFT = 24;
    // Comes first because the reply it fills in is what the lift's destination is copied from
    // further down.
    resolveInVerdance(request, reply);
    if (request.areaId != area::VerdanceYrelElevator) {
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
    if (!gameFlagGetNibble(GAME_FLAG_YREL_ACCESS_TUNNEL_ELEVATOR_ENABLED)) {
        return refuseDoor(CAPTION_NO_POWER, reply);
    }
    // A mere query must change nothing: it gets the same answer, but no destination is stored and
    // no question is put to her.
    if (!request.queryOnly) {
        gMcSaveData[0].state.sceneEvent = EVENT_LAST_LIFT;
        _gPendingElevatorDestination = {.roomState = static_cast<u8>(reply.roomState),
                                        .area = static_cast<u8>(reply.areaId),
                                        .warp = reply.warp};
        roomChildSpawn(_gLiftTaskDesc, 0, 0);
    }
    // Refused also when the lift works. A direct transition would take her away before she has
    // been asked and before the sound has ended.
    return ROOM_VARIANT_TRANSITION_REFUSED;
}

// Action 10 has two outcomes: once the platform is closed she only gets a caption, before that a
// task is spawned that asks her. The action's argument goes along as the area to travel to. The
// result is 0 whichever way it goes.
s32 _act(const DirectionActionRequest& action) {
    constexpr u8 ACTION_PLATFORM = 10;
    if (action.actionId != ACTION_PLATFORM) {
        return 0;
    }
    if (gameFlagGetNibble(GAME_FLAG_B2_CORRIDOR_TUNNEL_PLATFORM_CLOSED)) {
        sayWithoutPower(CAPTION_PLATFORM_DEAD, GAME_FLAG_MAP_MARK_B2_CORRIDOR_TUNNEL_PLATFORM);
    } else {
        roomChildSpawn(_gPlatformTaskDesc, action.argument, 0);
    }
    return 0;
}

constexpr RoomSound _gSounds[] = {{1, 0x55080001}};

// A row with a flag comes before the bare row for the same command, so the caption about a broken
// machine isn't hidden by the empty one.
constexpr RoomCaption _gInBattle[] = {
    {.command = 6, .caption = 8, .flag = GAME_FLAG_YREL_ACCESS_TUNNEL_PART_0_DOWN},
    {.command = 6},
    {.command = 7, .caption = 9, .flag = GAME_FLAG_YREL_ACCESS_TUNNEL_PART_1_DOWN},
    {.command = 7},
};
// Only broken machines have rows here; the bare ones belong to the battle.
constexpr RoomCaption _gAtRest[] = {
    {.command = 6, .caption = 8, .flag = GAME_FLAG_YREL_ACCESS_TUNNEL_PART_0_DOWN},
    {.command = 7, .caption = 9, .flag = GAME_FLAG_YREL_ACCESS_TUNNEL_PART_1_DOWN},
};
// Outside the machines' variant it returns before either table is asked, since the flags alone
// would still match.
s32 _lookAt(s32 command) {
    if (gGameSession->location.variant != VARIANT_WITH_MACHINES) {
        return 0;
    }
    return sceneIsBattleActive() ? sayCaption<_gInBattle>(command) : sayCaption<_gAtRest>(command);
}

// Machine 0 or 1 is added to the number of the first flag, so the flags of both parts have to stay
// next to each other. Other variants count as not broken, whatever the flags say.
bool _isBroken(u8 machine) {
    return gGameSession->location.variant == VARIANT_WITH_MACHINES &&
           gameFlagGetNibble(GAME_FLAG_YREL_ACCESS_TUNNEL_PART_0_DOWN + machine) != 0;
}

// Runs from _start only and brings both pictures in line with the flags that an earlier visit may
// have left.
void _showMachines() {
    for (const u8 machine : {0, 1}) {
        verdanceYrelAccessTunnelSetPartDestroyedSprites(machine, _isBroken(machine));
    }
}

/// The northern one stands at the end of the way that one sees from the platform.
void _showMachineFromHall() {
    // The sprite shows the broken machine, so it is hidden as long as machine 1 stands. As _update
    // calls this each time, the view from the platform changes as soon as the flag is set, even
    // during the visit.
    constexpr s32 HALL = 2, BATCH = 1;
    sceneHideSprite(HALL, BATCH, !_isBroken(1));
}

// The mask is begun here and kept up by _update under the same condition; a change to one
// condition has to be made in the other.
void _start(Task*) {
    _showMachines();
    if (gGameSession->location.variant == VARIANT_WITH_MACHINES) {
        gGameSession->flowFlags = GAME_SESSION_FLOW_SKIP_ENDING_MUSIC;
        pictureMaskStart(); // the machines bend the picture
    }
}

// The sprite is looked after in every variant, so that it is hidden where there are no machines.
// Only the mask depends on the variant.
void _update(Task*) {
    _showMachineFromHall();
    if (gGameSession->location.variant == VARIANT_WITH_MACHINES) {
        pictureMaskKeep();
    }
}

// The lift comes in through doors and the platform through action, and each leads to a task of its
// own; command only answers her looks.
constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<_lookAt>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .start = _start,
                              .update = _update};

// --- Lights in the floor round the platform, and under the ceilings of both ways

constexpr SVECTOR _gGlowPoints[] = {
    {-1874, -39, 1161, 0},   {-1874, -39, 667, 0},    {-267, -39, 1161, 0},    {-267, -39, 667, 0},
    {-835, -39, 1836, 0},    {-1335, -39, 1836, 0},   {-3797, -2535, 1155, 0}, {-2796, -2535, 1155, 0},
    {-3797, -2535, 928, 0},  {-2796, -2535, 928, 0},  {-1355, -2535, 2897, 0}, {-1355, -2535, 3897, 0},
    {-1123, -2535, 2897, 0}, {-1123, -2535, 3897, 0}, {-1355, -2535, 5762, 0}, {-1355, -2535, 6762, 0},
    {-1123, -2535, 5762, 0}, {-1123, -2535, 6762, 0},
};
// Tubes are numbered by pairs of points, in the order of _gGlowPoints: 18 points make tubes 0 to
// 8. New points therefore come in twos and at the end, or the numbers below no longer fit.
constexpr GlowRow _tube(u8 number, ViewSet views) {
    return litTube(views, number, 384, 0x444);
}
// Tubes 0 and 1 light two views each, 2 and 6, and tubes 7 and 8 do so in 4 and 5; the rest belong
// to one view.
constexpr GlowRow _gGlows[] = {
    _tube(0, viewSet(2, 6)), _tube(1, viewSet(2, 6)), _tube(2, viewSet(2)),
    _tube(3, viewSet(3)),    _tube(4, viewSet(3)),    _tube(5, viewSet(4)),
    _tube(6, viewSet(4)),    _tube(7, viewSet(4, 5)), _tube(8, viewSet(4, 5)),
};
constexpr RoomEffects _gEffects = {.glows = _gGlows, .points = _gGlowPoints};

} // namespace

ROOM_LOGIC(verdanceYrelAccessTunnelRoomTask, _gRoom);

ROOM_EFFECTS(verdanceYrelAccessTunnelDrawViewGlowsTask, _gEffects);

// Can be called from outside this file, as it isn't in the unnamed namespace. It sets what it is
// told and asks neither flag nor variant; _isBroken does that for the call from _showMachines.
void verdanceYrelAccessTunnelSetPartDestroyedSprites(u8 machine, u8 isBroken) {
    static constexpr BrokenMachinePicture PICTURES[] = {{0, 3, 4}, {1, 4, 3}, {1, 5, 2}};
    showMachine(PICTURES, machine, isBroken);
}

// --- What the stage's tables name

ROOM_VARIANTS(gVerdanceYrelAccessTunnelAreaVariants, {11, _gPlacements, _gEncounterActorResources});
