// The first floor's garage, where the car from below arrives. It goes back down as well: from the last
// chapter on for good.
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

// --- Its tables

#define ROOM_NAME Shelter1fParkingGarage
// room_tables.h reads these ROOM_ macros, so they have to be defined before it is included.
#define ROOM_MODULE "shelter_1f_parking_garage"
#define ROOM_MESH "03A28"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 4
#define ROOM_ACTION_TRIGGERS 5
#define ROOM_FLOOR_CLASS 1
#define ROOM_POINT_LIGHTS 4
#define ROOM_VIEWS(view) view(1) view(2, 160, 9) view(3) view(4, 160, 9)
#include "rooms/kit/room_tables.h"

namespace {

// The values are caption numbers in the room's caption file; CAPTION_AIRLOCK follows on as 3.
enum Caption : s32 { CAPTION_DRIVE = 2, CAPTION_AIRLOCK, CAPTION_ARRIVAL = 5 };

// --- The car

void _driveDown() {
    // Brask moves down with her only if his schedule has him on this floor. Any other value stays
    // as it is, so the ride can't pull him out of another place.
    if (gameFlagGetNibble(GAME_FLAG_COMPANION_2_SCHEDULE) == BRASK_SHELTER_1F) {
        gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_SHELTER_B1);
    }
    // In the state that a door would lead to
    const RoomEventMsg request = {.areaId = area::ShelterB1UndergroundParking, .warp = 2, .roomState = 1};
    // The resolver reads the request and writes its answer into this copy, which starts out equal
    // to it. Only the warp and the room state are taken from the copy afterwards. With the parking
    // state at 1, for example, the requested room state 1 becomes 6.
    RoomEventMsg below = request;
    resolveInShelter(request, below);
    roomDepart({.stage = STAGE_SHELTER,
                .area = area::ShelterB1UndergroundParking,
                .warp = below.warp,
                .roomState = static_cast<u8>(below.roomState),
                .facing = WITHOUT_TURN,
                .sndEvent = 0x55010004});
}

// Runs over many frames: until roomAsk returns true nothing else happens. Then state 0 starts the
// fade and sets the countdown to 30, and state 1 counts it down, so the departure comes on the
// thirtieth run after the fade began, when the picture is dark.
void _undergroundDepartureTask(Task* task) {
    constexpr RoomQuestion QUESTION = {
        .caption = CAPTION_DRIVE, .yes = 11, .playback = CAP_PLAYBACK_DISPLAY_TRANSITION};
    constexpr s16 FADE_FRAMES = 30;
    if (!roomAsk(task, QUESTION)) {
        return;
    }
    if (task->state == 0) {
        roomDarken(FADE_FRAMES);
        task->killCountdown = FADE_FRAMES;
        task->state = 1;
    } else if (--task->killCountdown <= 0) {
        // The departure is requested before the task ends, as nothing else would carry it out once
        // the task is gone.
        _driveDown();
        taskKill(task);
    }
}
TaskDesc _gUndergroundDepartureTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _undergroundDepartureTask);

// --- Messages

constexpr StagedDoor _gStagedDoors[] = {{.area = area::Shelter1fAirlock,
                                         .seenFlag = GAME_FLAG_1F_GARAGE_TO_AIRLOCK_SCENE,
                                         .caption = CAPTION_AIRLOCK,
                                         .sound = 0x55010001}};

// The question and the fade need many frames, so the action only spawns a task for them and
// returns at once.
s32 _act(const DirectionActionRequest& request) {
    constexpr u8 ACTION_CAR = 10;
    if (request.actionId == ACTION_CAR) {
        roomChildSpawn(_gUndergroundDepartureTaskDesc, 0, 0);
    }
    return 0;
}

void _start(Task*) {
    constexpr u8 BY_CAR = 1;
    // Warps count from 1 here: warp 1 is the first row of the warp entries, the one by car.
    if (gGameSession->location.warp == BY_CAR) {
        captionSay(CAPTION_ARRIVAL, CAPTION_STOPS_ALL);
    }
}
// Doors are resolved by Verdance's rules, while the car uses the shelter's, because it leads into
// that stage.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInVerdance, _gStagedDoors>>,
                              .action = onMessage<_act>,
                              .start = _start};

// --- Lamps: two rows of tubes, and a disc over the airlock's door

constexpr SVECTOR _gGlowPoints[] = {
    {400, -3090, 1790, 0},   {1600, -3090, 1790, 0},  {4400, -3090, 1790, 0},  {5600, -3090, 1790, 0},
    {8400, -3090, 1790, 0},  {9600, -3090, 1790, 0},  {400, -3090, -1790, 0},  {1600, -3090, -1790, 0},
    {4400, -3090, -1790, 0}, {5600, -3090, -1790, 0}, {8400, -3090, -1790, 0}, {9600, -3090, -1790, 0},
    {2000, -2130, 2230, 0},
};
// Tube n begins at glow point 2n, since each tube has two ends in the table. Numbers 0 to 2 lie at
// z 1790 and are turned by 2048, half a turn; 3 to 5 lie at z -1790 and are not turned. So
// _tube(2, 4) begins at point 8, {4400, -3090, -1790}.
constexpr GlowRow _tube(u8 view, u8 number) {
    constexpr u8 SOUTHERN = 3;
    return beamTube(viewSet(view), 2 * number, number < SOUTHERN ? 2048 : 0, 0x210);
}
// Point 12 of the disc is the one after the twelve tube ends, so a tube added to the points has to
// shift it.
constexpr GlowRow _gLamps[] = {
    _tube(2, 1),
    _tube(2, 2),
    _tube(2, 4),
    _tube(2, 5),
    {.view = 4, .shape = GLOW_FACTOR_DISC, .point = 12, .scale = 768, .color = 0x200},
    _tube(4, 0),
    _tube(4, 3),
};
constexpr RoomEffects _gEffects = {.has = GOLEM_EFFECTS, .glows = _gLamps, .points = _gGlowPoints};

} // namespace

ROOM_LOGIC(shelter1fParkingGarageRoomTask, _gRoom);

ROOM_EFFECTS(shelter1fParkingGarageDrawViewGlowsTask, _gEffects);

// --- What the stage's tables name

// By car, and from the airlock
DirectionWarpEntry gShelter1fParkingGarageWarpEntries[2] = {
    {.player = {.yaw = 3072, .x = 8564, .z = -1341},
     .companion = {.yaw = 3072, .x = 9100, .z = -1560},
     .arrivalSound = 0x55010003,
     .departureSound = 0x55010004,
     .initialView = 2,
     .mapFlagId = GAME_FLAG_MAP_MARK_UNDERGROUND_PARKING_CAR},
    {.player = {.yaw = 2048, .x = 2000, .z = 1700},
     .companion = {.yaw = 2048, .x = 2000, .z = 1700},
     .arrivalSound = 0x55010002,
     .departureSound = 0x55010001,
     .initialView = 4},
};
CY_LOCATION_TABLE(gShelter1fParkingGarageWarpEntries);
// Variant 1 places nobody and needs no actor files.
ROOM_VARIANTS(gShelter1fParkingGarageAreaVariants, {1, gNobody, gNoFiles});
