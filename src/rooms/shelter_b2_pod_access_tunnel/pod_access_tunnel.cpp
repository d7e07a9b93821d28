// The pod's lower station, in the second basement: a tunnel with lamps below its floor. The pod goes up from
// here. Behind the other door waits the last boss, and until the end of the story it stays shut.
#include "actors/beasts.h"
#include "actors/golems.h"
#include "gameplay/areas/area.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/sound/menu_sounds.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/particles/drift.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "shared/scene/room_child.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables. In its second state she comes for the last time.

#define ROOM_NAME ShelterB2PodAccessTunnel
#define ROOM_MODULE "shelter_b2_pod_access_tunnel"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 4
#define ROOM_ACTION_TRIGGERS 9
#define ROOM_OCCLUDERS 2
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 6
#define ROOM_VIEWS(view) view(1) view(2) view(3) view(4) view(5) view(6) view(7)
// The second state differs from the first in its view map alone. A macro is only text, so it may
// name the array before the array is declared, as long as room_tables.h is included after both.
#define ROOM_STATES(same) same, STATE(.views = _gRoom2ViewMap)

namespace {

// One entry for each of the seven views, each number used once. Places 3 and 6 trade their views,
// and so do 4 and 7, while 1, 2 and 5 stay. The lamp sets further down hold both views of each
// traded pair.
u8 _gRoom2ViewMap[] = {1, 2, 6, 7, 5, 3, 4};

} // namespace

#define ROOM_THINGS 3 // Medicine and rounds
#include "rooms/kit/room_tables.h"
#include "rooms/shelter_b1_pod_access_tunnel/pod_access_tunnel.h"

namespace {

// --- The pod

enum Caption : s32 {
    // The numbers are the captions' places in the room's texts, counted from 1, so the order
    // matters: CAPTION_POD_IS_DEAD is 3 and CAPTION_R48_SHUT_LATER is 6. A new entry in the middle
    // would shift those after it.
    CAPTION_RIDE = 1,
    CAPTION_R48_SHUT,
    CAPTION_POD_IS_DEAD,
    CAPTION_NO_WAY_BACK,
    CAPTION_TO_SEPTIC_TANK,
    CAPTION_R48_SHUT_LATER,
};
constexpr s32 COMMAND_RIDE_TO_B1 = 1;

// The asking, the dead pod and the ride itself are left to the code shared with the upper station.
// This room gives its two captions and the place of arrival, which is warp 3 of the tunnel in the
// first basement, in room state 1.
void _rideToB1Task(Task* task) {
    pod_access_tunnel::ridePod(task, {.question = CAPTION_RIDE,
                                      .isDead = CAPTION_POD_IS_DEAD,
                                      .way = {.stage = STAGE_SHELTER,
                                              .area = area::ShelterB1PodAccessTunnel,
                                              .warp = 3,
                                              .roomState = 1,
                                              .facing = WITHOUT_TURN,
                                              .sndEvent = 0x54230004}});
}
// The ride is a task of its own because it has to wait for her answer, while _obey must return at
// once.
TaskDesc _gRideToB1TaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _rideToB1Task);

// An unknown command does nothing and still returns 0, so the sender can't tell it from one that
// was obeyed.
s32 _obey(s32 command) {
    if (command == COMMAND_RIDE_TO_B1) {
        roomChildSpawn(_gRideToB1TaskDesc, 0, 0);
    }
    return 0;
}

// Only cue 4 makes a sound. Any other cue is passed over in silence, with the same 0.
s32 _playSound(s32 cue) {
    constexpr s32 CUE_CONFIRM = 4;
    if (cue == CUE_CONFIRM) {
        sndEvtRequestScriptStart(ITEM_MENU_SOUND_SYSTEM_CONFIRM);
    }
    return 0;
}

// --- Doors

constexpr StagedDoor _gSepticTankDoor = {.seenFlag = GAME_FLAG_B2_POD_TUNNEL_TO_SEPTIC_SCENE,
                                         .caption = CAPTION_TO_SEPTIC_TANK,
                                         .sound = 0x54230001};

// The reply gets its destination first, and then the rule of the door. R48 depends on its own
// flag, with the chapter choosing the words. The septic tank depends on how far the gantry's story
// has gone. Any other area is passed directly.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    constexpr s32 ONLY_DOWN = 2; // GAME_FLAG_POD_GANTRY_PROGRESS
    resolveInShelter(request, reply);
    if (request.areaId == area::ShelterR48) {
        // The chapter changes the caption and not the lock: in chapter 4 she reads caption 2, in
        // chapter 6 caption 6, and the door stays shut in both until its own flag is set.
        const bool isLate = gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER) >= CHAPTER_WAY_OUT;
        const ShutDoor door = {.area = area::ShelterR48,
                               .openFlag = GAME_FLAG_B2_POD_TUNNEL_R48_DOOR_UNLOCKED,
                               .caption = isLate ? CAPTION_R48_SHUT_LATER : CAPTION_R48_SHUT};
        return passDoor(door, reply);
    }
    // Whatever is neither R48 nor the septic tank leaves here, so the gantry's flag below touches
    // the septic tank's door alone.
    if (request.areaId != area::ShelterB2SepticTank) {
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
    // Compared for equality, so exactly 2 closes the way back. With any other value the staged
    // door decides: its scene once, with caption 5, and a plain door after seenFlag is set.
    if (gameFlagGetNibble(GAME_FLAG_POD_GANTRY_PROGRESS) != ONLY_DOWN) {
        return passDoor(_gSepticTankDoor, reply);
    }
    // She reads caption 4 and stays in the room, although the answer counts as handled and not as
    // refused.
    return sayWhyNot(CAPTION_NO_WAY_BACK, reply);
}

void _start(Task*) {
    constexpr u8 VARIANT_SKIP_MUSIC = 22;
    // Variant 22 is also the last row of the variant table below, the one with entry 39. Changing
    // the number in one place means changing it in the other.
    if (gGameSession->location.variant == VARIANT_SKIP_MUSIC) {
        // A plain assignment, so whatever flow flags the session held before are replaced by these
        // two.
        gGameSession->flowFlags = GAME_SESSION_FLOW_SKIP_ENDING_MUSIC | GAME_SESSION_FLOW_KEEP_AREA_MUSIC;
    }
}

// onMessage turns each handler with typed arguments into the form the room's task calls, so the
// handlers themselves needn't unpack messages.
constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .command = onMessage<_obey>,
                              .sound = onMessage<_playSound>,
                              .start = _start};

// --- Who is here, by variant

constexpr AreaResource MOSSBACK = {.entryId = 11, .fileNumber = 11, .taskTable = gActor01100Tasks},
                       BRUTE = {.entryId = 49, .fileNumber = 11, .taskTable = gActor01100Tasks};

using pod_access_tunnel::ROOK_GOLEM, pod_access_tunnel::WATCHER, pod_access_tunnel::watcher;
// Named once because several variants below set the same watchers in the same spots. Moving one
// here moves it in each list that names it.
constexpr AreaPlacement WATCHER_AT_HALL = watcher(3300, -850, FACING_SOUTH),
                        WATCHER_IN_WEST = watcher(850, -5200, FACING_EAST),
                        WATCHER_IN_EAST = watcher(2690, -7400, FACING_WEST);

// Each entryId placed here needs a row with the same entryId among the resources that go with the
// list: 11 finds MOSSBACK. The same holds for the lists below.
auto _gMossbackPlacements = placements({
    WATCHER_AT_HALL,
    WATCHER_IN_WEST,
    WATCHER_IN_EAST,
    {.entryId = 11, .variant = 2, .x = 1750, .z = -6400, .yaw = 2048},
});
// The watcher in the west is left out, and a second mossback stands nearer the hall. The kinds are
// the same as in the list above, so both share _gMossbackResources.
auto _gTwoMossbacksPlacements =
    placements({WATCHER_AT_HALL,
                WATCHER_IN_EAST,
                {.entryId = 11, .variant = 2, .x = 1700, .z = -4800, .yaw = 2048},
                {.entryId = 11, .variant = 2, .x = 1900, .z = -2900, .yaw = 2048}});
auto _gMossbackResources = resources({WATCHER, MOSSBACK});

// Three of entry 26 and one of entry 49, so its resources need two rows for four placements.
auto _gCaterpillarPlacements =
    placements({{.entryId = 26, .x = 1400, .z = -7800, .yaw = 2200},
                {.entryId = 26, .x = 2100, .z = -6300, .yaw = 1900},
                {.entryId = 26, .x = 1500, .z = -4700, .yaw = 2100},
                {.entryId = 49, .variant = 2, .x = 1800, .z = -2000, .yaw = 2048}});
// BRUTE brings file 11 and the same task table as MOSSBACK, but under entryId 49, so the last
// placement must say 49 and not 11.
auto _gCaterpillarResources =
    resources({{.entryId = 26, .fileNumber = 26, .taskTable = &gActor02600MaggotCaterpillarBodyTask}, BRUTE});

auto _gStingerPlacements = placements({{.entryId = 3, .x = 1750, .z = -4000, .yaw = 2048}});
auto _gStingerResources = resources({{.entryId = 3, .fileNumber = 3, .taskTable = gActor00300Tasks}});

auto _gRookPlacements = placements({{.entryId = 23, .mode = 1, .x = 1750, .z = -3600, .yaw = 2048}});
auto _gRookResources = resources({ROOK_GOLEM});
// The golem stands where it stands in the list above and with the same mode. Only the two watchers
// are new, and for them the resources below need the WATCHER row as well.
auto _gWatchedRookPlacements = placements(
    {WATCHER_IN_WEST, WATCHER_IN_EAST, {.entryId = 23, .mode = 1, .x = 1750, .z = -3600, .yaw = 2048}});
auto _gWatchedRookResources = resources({WATCHER, ROOK_GOLEM});

auto _gPawnPlacements = placements({
    WATCHER_AT_HALL,
    WATCHER_IN_WEST,
    WATCHER_IN_EAST,
    {.entryId = 56, .mode = 1, .x = 1750, .z = -5200, .yaw = 2048},
});
auto _gPawnResources =
    resources({WATCHER, {.entryId = 56, .fileNumber = 56, .taskTable = gActor05600PawnGolemTasks}});

auto _gBishopPlacements = placements({{.entryId = 39, .x = 1750, .z = -6400, .yaw = 2048}});
// The file is looked up in group 3 here, while the other rows written out in this room leave the
// group at its default.
auto _gBishopResources = resources(
    {{.entryId = 39, .fileNumber = 39, .fileGroupIndex = 3, .taskTable = &gActor403900GolemTaskDesc}});

// --- The lamps below the floor

/// Of each pair of points, the first one lies farther south or west.
#define ALONG_TUNNEL(x, y)                                                                                   \
    {x, y, -10710, 0}, {x, y, -9710, 0}, {x, y, -9105, 0}, {x, y, -8105, 0}, {x, y, -7300, 0},               \
        {x, y, -6300, 0}, {x, y, -5660, 0}, {x, y, -4660, 0}, {x, y, -3960, 0}, {                            \
        x, y, -2960, 0                                                                                       \
    }
// Two ends of a tube 1000 long, running along x. ALONG_TUNNEL gives ten points, which are five
// tubes of the same length along z.
#define ACROSS(x, y, z)                                                                                      \
    {x, y, z, 0}, {                                                                                          \
        x + 1000, y, z, 0                                                                                    \
    }
// Points count in pairs, and the lamps below name a tube by its first point. The first 28 points
// lie at height 200 and the next 28 repeat the same tubes at 410, a little shifted. So tube 22 is
// the crossing at x 1250, and tube 50 is its partner. A point put in the middle would shift each
// number after it.
constexpr SVECTOR _gBeamEndpoints[] = {
    ALONG_TUNNEL(920, 200),   {920, 200, -2300, 0},     {920, 200, -1300, 0},     ALONG_TUNNEL(2623, 200),
    ACROSS(1250, 200, -923),  ACROSS(3150, 200, -923),  ACROSS(3150, 200, -2620), ALONG_TUNNEL(1020, 410),
    {1020, 410, -2300, 0},    {1020, 410, -1300, 0},    ALONG_TUNNEL(2523, 410),  ACROSS(1250, 410, -1023),
    ACROSS(3150, 410, -1023), ACROSS(3150, 410, -2520),
};
#undef ACROSS
#undef ALONG_TUNNEL

// Views 3 and 6, and 4 and 7, are the pairs that the second state's map trades, so each lamp shows
// in the same places whichever state the room is in.
constexpr ViewSet TO_SOUTH = viewSet(2), TO_NORTH = viewSet(3, 6), TO_POD = viewSet(4, 7);
// Each group lists its tubes at height 200 and then the same ones 28 higher: 0 and 28, 24 and 52.
// A tube seen from two sides has a row for each, and its last number goes with the views: tube 24
// has 2048 to the north and -1024 to the pod.
constexpr GlowRow _gLamps[] = {
    dimTube(TO_SOUTH, 0, 1024),  dimTube(TO_SOUTH, 2, 1024),   dimTube(TO_SOUTH, 4, 1024),
    dimTube(TO_SOUTH, 6, 1024),  dimTube(TO_SOUTH, 12, 0),     dimTube(TO_SOUTH, 14, 0),
    dimTube(TO_SOUTH, 16, 0),    dimTube(TO_SOUTH, 18, 0),     dimTube(TO_SOUTH, 28, 1024),
    dimTube(TO_SOUTH, 30, 1024), dimTube(TO_SOUTH, 32, 1024),  dimTube(TO_SOUTH, 34, 1024),
    dimTube(TO_SOUTH, 40, 0),    dimTube(TO_SOUTH, 42, 0),     dimTube(TO_SOUTH, 44, 0),
    dimTube(TO_SOUTH, 46, 0),    dimTube(TO_NORTH, 8, -1024),  dimTube(TO_NORTH, 10, -1024),
    dimTube(TO_NORTH, 18, 0),    dimTube(TO_NORTH, 20, 0),     dimTube(TO_NORTH, 22, 2048),
    dimTube(TO_NORTH, 24, 2048), dimTube(TO_NORTH, 36, -1024), dimTube(TO_NORTH, 38, -1024),
    dimTube(TO_NORTH, 46, 0),    dimTube(TO_NORTH, 48, 0),     dimTube(TO_NORTH, 50, 2048),
    dimTube(TO_NORTH, 52, 2048), dimTube(TO_POD, 24, -1024),   dimTube(TO_POD, 26, -1024),
    dimTube(TO_POD, 52, -1024),  dimTube(TO_POD, 54, -1024),
};

// The lamps hold indices into these points, so the two arrays belong together and must be changed
// together.
constexpr RoomEffects _gEffects = {
    .has = GOLEM_EFFECTS | HALO_EFFECTS, .glows = _gLamps, .points = _gBeamEndpoints};

} // namespace

ROOM_LOGIC(shelterB2PodAccessTunnelRoomTask, _gRoom);

ROOM_EFFECTS(shelterB2PodAccessTunnelDrawLightBeamsTask, _gEffects);

/// What maggots spray
void shelterB2PodAccessTunnelEffectSpriteDriftTask(Task* task) {
    // The kit does all the work. The room only lends the task a name of its own that its tables
    // can refer to.
    spriteDriftRun(task);
}

// --- What the stage's tables name

// From the septic tank, the chamber and the pod
DirectionWarpEntry gShelterB2PodAccessTunnelWarpEntries[3] = {
    {.player = {.x = 1700, .z = -10445},
     .companion = {.yaw = 256, .x = 1050, .z = -10000},
     .arrivalSound = 0x54230002,
     .departureSound = 0x54230001,
     .initialView = 2},
    {.player = {.yaw = 3072, .x = 5500, .z = -1700},
     .companion = {.yaw = 3072, .x = 5500, .z = -1700},
     .departureSound = 0x54230006,
     .blockedSound = 0x54230003,
     .initialView = 4,
     .mapFlagId = GAME_FLAG_MAP_MARK_POD_TUNNEL_R48},
    {.player = {.x = 4800, .z = -2400},
     .companion = {.yaw = 2560, .x = 4500, .z = -1250},
     .arrivalSound = 0x54230005,
     .initialView = 4,
     .mapFlagId = GAME_FLAG_MAP_MARK_POD},
};
CY_LOCATION_TABLE(gShelterB2PodAccessTunnelWarpEntries);
// The first number of a row is the variant, and the numbers have gaps, so a row is found by its
// number and not by its place. Variants 1 and 2 differ in their placements and share their
// resources.
ROOM_VARIANTS(gShelterB2PodAccessTunnelAreaVariants, {1, _gMossbackPlacements, _gMossbackResources},
              {2, _gTwoMossbacksPlacements, _gMossbackResources},
              {3, _gCaterpillarPlacements, _gCaterpillarResources},
              {4, _gStingerPlacements, _gStingerResources}, {7, _gRookPlacements, _gRookResources},
              {11, _gWatchedRookPlacements, _gWatchedRookResources}, {21, _gPawnPlacements, _gPawnResources},
              {22, _gBishopPlacements, _gBishopResources});
