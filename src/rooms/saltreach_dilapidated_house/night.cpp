// The dilapidated house by night: Darro sits there until she wakes, and then he talks for a long time.
#include "actors/actors.h"
#include "gameplay/areas/area.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/places.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "port/assets/location_rows.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/effects.h"
#include "rooms/kit/list_ends.h"
#include "rooms/kit/movie.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scene.h"
#include "rooms/saltreach_dilapidated_house/dilapidated_house.h"
#include "shared/actor/clip_list.h"
#include "stages/saltreach/rooms.h"

using namespace dilapidated_house;

// --- Its tables

#define ROOM_NAME SaltreachNightDilapidatedHouse
#define ROOM_MODULE "saltreach_night_dilapidated_house"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 6
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 3
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)  \
        view(8, 160, 9) view(9) view(10) view(11, 160, 9)
#define ROOM_WAYS_IN 3
#include "rooms/kit/room_tables.h"

namespace {

constexpr GameTaskSlot PLAYER = GAME_TASK_SLOT_PLAYER, COMPANION = GAME_TASK_SLOT_COMPANION;

// --- Their clips

constexpr s32 PLAYER_TRACKS = 19, COMPANION_TRACKS = 20;
CLIP_LIST(_gHerClips, "saltreach_night_dilapidated_house", PLAYER_TRACKS, //
          _gNightHousePlayerStandClip, _gNightHousePlayerTalkClip, _gNightHousePlayerShakeHeadClip,
          _gNightHousePlayerListenClip, _gNightHousePlayerExplainClip, _gNightHousePlayerLookRoundClip,
          _gNightHousePlayerNodClip);
CLIP_LIST(_gHisClips, "saltreach_night_dilapidated_house", COMPANION_TRACKS, //
          _gNightHouseDarroStandClip, _gNightHouseDarroSitClip, _gNightHouseDarroStandUpClip,
          _gNightHouseDarroExplainClip, _gNightHouseDarroTalkClip, _gNightHouseDarroListenClip,
          _gNightHouseDarroPointClip, _gNightHouseDarroNodClip, _gNightHouseDarroLookRoundClip);
constexpr AnimationBankCopyRequest _gHers = scriptClipBank(_gHerClips), _gHis = scriptClipBank(_gHisClips);
enum PlayerClip : s32 {
    SHE_AIMS = 9,
    SHE_STANDS = 48,
    SHE_TALKS,
    SHE_SHAKES_HER_HEAD,
    SHE_LISTENS,
    SHE_EXPLAINS,
    SHE_LOOKS_ROUND,
    SHE_NODS,
};
enum CompanionClip : s32 {
    HE_STANDS = 48,
    HE_SITS,
    HE_STANDS_UP,
    HE_EXPLAINS,
    HE_TALKS,
    HE_LISTENS,
    HE_POINTS,
    HE_NODS,
    HE_LOOKS_ROUND,
};
constexpr EvsCommand _she(PlayerClip clip) {
    return scriptPlayerPlays(scriptPose(clip));
}
constexpr EvsCommand _he(CompanionClip clip) {
    return scriptCompanionPlays(scriptPose(clip));
}

// --- The first visit

constexpr ActorTransform _gWhereSheWakes = {{900, 0, -1500, 0}, {0, 3345, 0, 0}},
                         _gOnChair = {{-330, 0, -950, 0}, {0, 1297, 0, 0}},
                         _gAtWindow = {{100, 0, -2300, 0}, {0, 512, 0, 0}};
constexpr EvsSceneKey _gSaltreachNightDilapidatedHouseFirstVisitSceneKey = {3, 50, 11};
constexpr s32 CAPTIONS = 11, VIEW_OF_TALK = 7, VIEW_AFTERWARDS = 5;

constexpr RoomMovie _gMovie = {
    .view = 100, .viewOnSecondDisc = 101, .keepsSprites = 0, .end = roomMovieClearPicture};
void _playMovie() {
    roomMoviePlay(_gMovie);
}

// clang-format off
EvsCommand gSaltreachNightDilapidatedHouseFirstVisitScript[] = {
    scriptCaptions(CAPTIONS), scriptHideBriefly(PLAYER), scriptHideBriefly(COMPANION),
    scriptRun(_playMovie), scriptWait(1), sceneSelect(&_gSaltreachNightDilapidatedHouseFirstVisitSceneKey),
    sceneLoadSound(), scriptWait(1), scriptHideWeapons(SCRIPT_COMPANIONS), scriptView(VIEW_OF_TALK),
    scriptWait(0), scenePlay(), scriptAddClips(PLAYER, &_gHers), scriptAddClips(COMPANION, &_gHis),
    scriptAt(PLAYER, &_gWhereSheWakes), scriptAt(COMPANION, &_gOnChair), scriptShow(PLAYER),
    scriptShow(COMPANION),

    // She doesn't know him at once.
    _she(SHE_AIMS), _he(HE_SITS),
    scriptPause(), scriptPause(), scriptPause(), scriptPause(), scriptPause(),
    _she(SHE_STANDS), scriptWait(20), _he(HE_STANDS_UP), scriptPause(),
    scriptWalkTo(COMPANION, &_gAtWindow), scriptWait(30), scriptPause(),
    _she(SHE_SHAKES_HER_HEAD), scriptPause(), _she(SHE_TALKS), scriptPause(), _she(SHE_STANDS), scriptPause(),

    // His client's daughter
    scriptAt(COMPANION, &_gAtWindow), _he(HE_EXPLAINS), scriptPause(),
    _she(SHE_LISTENS), scriptPause(), _he(HE_STANDS), scriptWait(30), _she(SHE_EXPLAINS), scriptPause(),
    _she(SHE_LISTENS), scriptPause(),

    // What lies under the hills
    _she(SHE_STANDS), _he(HE_TALKS), scriptPause(), _he(HE_POINTS), scriptPause(),
    _he(HE_NODS), scriptWait(15), _he(HE_TALKS), scriptPause(), scriptPause(),
    scriptWait(30), _he(HE_EXPLAINS), scriptPause(), _she(SHE_NODS), scriptPause(),

    // Somebody has lit a lamp out there.
    _he(HE_LISTENS), scriptWait(36), _he(HE_LOOKS_ROUND), scriptWait(28), _he(HE_POINTS), scriptPause(),
    _she(SHE_LOOKS_ROUND), scriptPause(), _she(SHE_STANDS), scriptPause(), _he(HE_STANDS), scriptPause(),
    scriptWait(1), scriptFadeOut(30), scriptWait(30), scriptFadeBack(30),
    scriptLetGo(PLAYER), scriptLetGo(COMPANION), scriptRestoreWeapons(SCRIPT_COMPANIONS), sceneFinish(),
    scriptView(VIEW_AFTERWARDS), scriptEnd(),
};
EvsCommand gSaltreachNightDilapidatedHouseFirstVisitSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptShow(PLAYER), scriptShow(COMPANION),
    scriptAt(PLAYER, &_gWhereSheWakes), scriptAt(COMPANION, &_gAtWindow), scriptLetGo(PLAYER),
    scriptLetGo(COMPANION), scriptRestoreWeapons(SCRIPT_COMPANIONS), sceneCancel(), scriptWait(0),
    scriptViewAnew(VIEW_AFTERWARDS), scriptCleanUp(), scriptBlackBack(), scriptWait(8), scriptEnd(),
};
// clang-format on

/// Without him there is nobody who could tell it, and the story goes on all the same.
void _start(Task*) {
    if (gameFlagGetNibble(GAME_FLAG_NIGHT_DILAPIDATED_HOUSE_EVENT_SEEN)) {
        return;
    }
    if (gameGetTaskSlot(COMPANION)) {
        evsStartScriptWithSkip(gSaltreachNightDilapidatedHouseFirstVisitScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                               gSaltreachNightDilapidatedHouseFirstVisitSkipScript);
    }
    gameFlagSetNibble(GAME_FLAG_NIGHT_DILAPIDATED_HOUSE_EVENT_SEEN, 1);
    gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, CHAPTER_NIGHT);
    gameFlagSetPackedByte(GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_NIGHT_DARRO_JOINED);
}

// --- Messages

/// The bolt is on this side.
constexpr GatedDoor _gBackStreetDoor = {.openFlag = GAME_FLAG_DILAPIDATED_HOUSE_DOOR_UNLOCKED,
                                        .caption = 12,
                                        .lockedCaption = 12,
                                        .sounds = {0x53090005, 0x53090001}};

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInSaltreach(request, reply);
    return request.areaId == area::SaltreachBackStreet ? passGatedDoor(_gBackStreetDoor, reply)
                                                       : ROOM_VARIANT_TRANSITION_DIRECT;
}

constexpr RoomLogic _gHouseByNight = {.doors = onMessage<_resolveDoor>, .start = _start};

// --- The moon falls in

constexpr ViewSet _gMoonlitViews[WINDOWS] = {viewSet(2, 3, 4, 7, 8, 11), viewSet(3, 4, 7, 8, 11),
                                             viewSet(3, 4, 5, 6, 7, 8, 11)};
constexpr RoomEffects _gEffects = {.update = [](Task* task) {
    drawWindowLight(task, _gMoonlitViews, gGameSession->location.view, PRISM_MOONLIGHT);
}};

// --- Who comes later, by variant

constexpr AreaResource BLOOD_SUCKLER = {
    .entryId = 40, .fileNumber = 40, .fileGroupIndex = 1, .taskTable = &gActor204000BloodSucklerTaskDesc};
constexpr AreaResource SCAVENGER = {
    .entryId = 16, .fileNumber = 16, .taskTable = &gActor101600ScavengerTaskDesc};

AreaPlacement _gScorpionPlacements[] = {
    {.entryId = 25, .x = 200, .z = -1000, .yaw = 3072},
    {.entryId = 40, .x = -1800, .z = 400, .yaw = 2048},
    {.entryId = 40, .x = -5200, .z = 300, .yaw = 1024},
    LAST_PLACEMENT,
};
AreaResource _gScorpionResources[] = {
    {.entryId = 25, .fileNumber = 25, .taskTable = gActor102500Tasks}, BLOOD_SUCKLER, LAST_RESOURCE};
AreaPlacement _gMixedPlacements[] = {
    {.entryId = 16, .x = 300, .z = -1200, .yaw = 3072},
    {.entryId = 16, .x = -1600, .z = -400, .yaw = 2048},
    {.entryId = 40, .x = -5200, .z = 300, .yaw = 1024},
    LAST_PLACEMENT,
};
AreaResource _gMixedResources[] = {SCAVENGER, BLOOD_SUCKLER, LAST_RESOURCE};
AreaPlacement _gScavengerPlacements[] = {
    {.entryId = 16, .x = 900, .z = -600, .yaw = 3072},
    {.entryId = 16, .x = -900, .z = -1900, .yaw = 1024},
    {.entryId = 16, .x = -2300, .z = 500, .yaw = 2048},
    {.entryId = 16, .x = -5000, .z = -400, .yaw = 1024},
    LAST_PLACEMENT,
};
AreaResource _gScavengerResources[] = {SCAVENGER, LAST_RESOURCE};

} // namespace

ROOM_LOGIC(saltreachNightDilapidatedHouseRoomTask, _gHouseByNight);

ROOM_EFFECTS(saltreachNightDilapidatedHouseDrawLightPrismsTask, _gEffects);

AreaVariant gSaltreachNightDilapidatedHouseAreaVariants[22] = {
    {},
    {},
    {},
    {_gScorpionPlacements, _gScorpionResources},
    {_gMixedPlacements, _gMixedResources},
    {},
    {},
    {},
    {},
    {},
    {},
    {},
    {},
    {},
    {},
    {},
    {},
    {},
    {},
    {},
    {},
    {_gScavengerPlacements, _gScavengerResources},
};
CY_LOCATION_TABLE(gSaltreachNightDilapidatedHouseAreaVariants);
