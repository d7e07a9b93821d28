// The island's forest. On her first visit something falls out of the trees, and others lie in wait from then
// on.
#include "actors/beasts.h"
#include "actors/golems.h"
#include "actors/strangers.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/particles/leaf.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/ambush_pool.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/who_is_there.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

// --- Its tables

#define ROOM_NAME VerdanceForestZone
#define ROOM_MODULE "verdance_forest_zone"
#define ROOM_MESH "04CB4"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 6
#define ROOM_ACTION_TRIGGERS 10
#define ROOM_STEPS(steps) steps(GroundFootstepSounds)
#define ROOM_SURFACES(silent, heard) silent(SolidSurface) heard(GroundSurface, GroundFootstepSounds, 2)
#define ROOM_DIRECTIONAL_LIGHTS 2
#define ROOM_POINT_LIGHTS 2
#define ROOM_VIEWS(view) view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6)
#define ROOM_WAYS_IN 3
#include "rooms/kit/room_tables.h"

namespace {

// --- Who is here, by variant

constexpr u8 UNTIL_CALLED = 2;
// Both who wait share this one place. Where they come out is given by the ambush, as a spot of its
// own.
constexpr AreaPlacement WAITS = {.entryId = 13, .variant = UNTIL_CALLED, .x = 0, .z = -2000};
constexpr AreaPlacement WALKS = {.entryId = 13, .x = 1500, .z = 0, .yaw = 1024};
constexpr AreaResource STRANGER = {
    .entryId = 13, .fileNumber = 13, .fileGroupIndex = 3, .taskTable = &gActor401300HornedStrangerTaskDesc};
// This pawn is entry 20; the second pawn further down is entry 56 from another file, and so needs
// a row of its own.
constexpr AreaResource PAWN = {.entryId = 20, .fileNumber = 20, .taskTable = gActor02000PawnGolemTasks};

/// The third one only falls.
auto _gFirstPlacements = placements({WAITS, WAITS, {.entryId = 10}});
// The one that falls has its own entry and file, apart from the strangers that fight, so variant 1
// loads both.
auto _gFirstResources = resources({
    STRANGER,
    {.entryId = 10, .fileNumber = 561, .fileGroupIndex = 2, .taskTable = &gActor356100HornedStrangerTaskDesc},
});
auto _gAmbushPlacements = placements({WAITS, WAITS});
auto _gStrangerResources = resources({STRANGER});
// A full turn is 4096, so a yaw of 1024 is a quarter turn.
auto _gBeetlePlacements = placements(
    {{.entryId = 38, .x = 1900, .z = 400, .yaw = 1024}, {.entryId = 38, .x = -2100, .z = -300, .yaw = 1024}});
auto _gBeetleResources =
    resources({{.entryId = 38, .fileNumber = 38, .taskTable = &gActor103800BlackBeetleTaskDesc}});
auto _gStrangerAndPawnPlacements = placements({WALKS, {.entryId = 20, .x = -2600, .yaw = 1024}});
// Holds both kinds, since the placements mix entries 13 and 20.
auto _gStrangerAndPawnResources = resources({STRANGER, PAWN});
auto _gStrangerPlacements = placements({WALKS});
auto _gPawnPlacements = placements(
    {{.entryId = 20, .x = 2200, .z = 300, .yaw = 1024}, {.entryId = 56, .x = -2600, .z = -300, .yaw = 1024}});
auto _gPawnResources =
    resources({PAWN, {.entryId = 56, .fileNumber = 56, .taskTable = gActor05600PawnGolemTasks}});

// --- Who lies in wait

constexpr AmbushSpot _gRoamerPoolBSpawnPoints[] = {
    {8884, 2200, 2048}, {0, -2000, 200}, {-4200, -3000, 0}, {-4100, 2000, 1900}, {-6500, 2000, 2200}};
// The pool itself is constant, so what changes while ambushes go on is kept here and reached
// through its pointer.
AmbushMemory _gMemory;
// The three flags carry the count between visits: once the first stranger is killed and the fight
// is over, the killed flag is 1 and the left flag is 0.
constexpr AmbushPool _gAmbushes = {.area = area::VerdanceForestZone,
                                   .leftFlag = GAME_FLAG_FOREST_ROAMERS_LEFT,
                                   .variantFlag = GAME_FLAG_FOREST_ROAMERS_VARIANT,
                                   .killedFlag = GAME_FLAG_FOREST_ROAMERS_KILLED,
                                   .comeWith = {0, 1, 3, 2},
                                   .spots = _gRoamerPoolBSpawnPoints,
                                   .isLogged = true,
                                   .memory = &_gMemory};

// --- Her first visit

CY_CLIP_FLAT("verdance_forest_zone_animation_047D4", _gVerdanceForestZoneAnimation047D4, KESRA_PARTS);
CY_CLIP_FLAT("verdance_forest_zone_animation_04364", _gVerdanceForestZoneAnimation04364, KESRA_PARTS);
// Two sets, as the count in the request below says, for the two clips 47 and 48 of HerClip. A
// third would have to be added in all three places.
const AnimationSet* _gFirstVisitAnimationSets[] = {&_gVerdanceForestZoneAnimation047D4,
                                                   &_gVerdanceForestZoneAnimation04364};
constexpr AnimationBankCopyRequest _gHers = {_gFirstVisitAnimationSets, 2};
enum HerClip : s32 { CLIP_STARTS_BACK = 47, CLIP_LISTENS };
constexpr s32 RATE_HALF = 8;

constexpr ActorTransform _gFirstVisitPlayerTransform = {{2888, 128, -95, 0}, {0, -1024, 0, 0}};
// An order carries the stage and the area as well as its number, so that it is known as one of
// this room's.
constexpr ActorCommand _order(u16 number) {
    return {.context = {.bytes = {STAGE_VERDANCE, area::VerdanceForestZone}}, .command = number};
}
// Order 0 goes out when the room starts; the script sends 1 for the fall, and 2 just before the
// fight begins.
constexpr ActorCommand _gHide = _order(0), _gFall = _order(1), _gMakeRoom = _order(2);

/// Where the fallen one stood.
void _attack() {
    // The third number is the way it faces, a quarter turn.
    constexpr AmbushSpot THERE = {5, -800, 1024};
    ambushNow(THERE);
}

constexpr u8 VIEW_OF_FIGHT = 3;
// Her clips are added first, since later rows play them. She listens, the sound comes, something
// falls, and she starts back at a changed rate. The fallen one must make room before _attack puts
// a fighter at its place, and the battle is engaged only once that fighter has been called. The
// view changes after this, and she is let go near the end, so she can't walk during the scene.
EvsCommand _gFirstVisitScript[] = {
    scriptAddClips(GAME_TASK_SLOT_PLAYER, &_gHers),
    scriptCaptions(1),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gFirstVisitPlayerTransform),
    scriptPlayerPlays(&gScriptRequest<CLIP_LISTENS, 8, true>),
    {EVENT_SCRIPT_OPCODE_SET_CAP_DIRECT_VIEW_IDS, 1},
    scriptPause(),
    scriptSound(0x550B000A),
    scriptPause(),
    sceneTellActors(&_gFall),
    scriptPause(),
    scriptTellPlayer(ANIMATION_MESSAGE_SET_RATE, RATE_HALF),
    scriptPlayerPlays(&gScriptRequest<CLIP_STARTS_BACK, 8, true>),
    scriptMusicStop(1),
    scriptPause(),
    scriptPause(),
    sceneTellActors(&_gMakeRoom),
    scriptRun(_attack),
    scriptRun(sceneEngageBattle),
    scriptWait(0),
    scriptView(VIEW_OF_FIGHT),
    scriptLetGo(GAME_TASK_SLOT_PLAYER, 2),
    scriptWait(3),
    scriptEnd(),
};

// Variant 1 is the one that places the actor which falls. The flag is needed besides, because the
// variant can still be 1 after the scene has been played.
bool _isFirstVisit() {
    return gGameSession->location.variant == 1 && !gameFlagGetNibble(GAME_FLAG_FOREST_AMBUSH_SEEN);
}

s32 _act(const DirectionActionRequest& place) {
    constexpr u8 FIRST_PLACE = 1;
    if (place.actionId == FIRST_PLACE && _isFirstVisit()) {
        // Set before the script starts, so that reaching the place again doesn't start it a second
        // time.
        gameFlagSetNibble(GAME_FLAG_FOREST_AMBUSH_SEEN, 1);
        evsStartScript(_gFirstVisitScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
    }
    // The place is handed on even when the scene has just begun, so the ambushes hear of every
    // action.
    return ambushAt(place);
}

// --- Messages

constexpr s32 SOUND_OF_FOREST = 0x550B0006; // until it is stopped

// The scene holds her up once. With its flag set, the next try at the door goes straight through.
constexpr StagedDoor _gStagedDoors[] = {{.area = area::VerdanceWoodlandPath,
                                         .seenFlag = GAME_FLAG_FOREST_TO_WOODLAND_SCENE,
                                         .caption = 2,
                                         .sound = 0x550B0003}};

// The usual answer has to be in the reply first, because the staged door then works on that reply
// and may hold her back.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    constexpr s32 DIES_AWAY = 60;
    resolveInVerdance(request, reply);
    // A mere query moves nobody, so it must not silence the forest.
    if (!request.queryOnly) {
        sndEvtRequestScriptStop(SOUND_OF_FOREST, DIES_AWAY);
    }
    return passDoors(_gStagedDoors, reply);
}

// The pool has to be begun before it can be held. On the first visit the falling actor is hidden
// and the ambushes are held, so that nobody comes before the script calls _attack. On later
// visits, neither happens and the pool runs from the start.
void _start(Task*) {
    sndEvtRequestScriptStart(SOUND_OF_FOREST);
    ambushBegin(_gAmbushes);
    if (_isFirstVisit()) {
        sceneCommandActors(_gHide);
        ambushHold();
    }
}

constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .action = onMessage<_act>,
                              .actorEvent = onMessage<ambushEscaped>,
                              .start = _start};

constexpr RoomEffects _gEffects = {.has = GOLEM_EFFECTS, .dustViews = ALL_VIEWS};

} // namespace

ROOM_LOGIC(verdanceForestZoneRoomTask, _gRoom);

ROOM_EFFECTS(verdanceForestZoneConfigureEffectsTask, _gEffects);

void verdanceForestZoneLeafFallTask(Task* task) {
    leafRun(task, ISLAND_LEAF, 9);
}

// --- What the stage's tables name

ROOM_VARIANTS(gVerdanceForestZoneAreaVariants, {1, _gFirstPlacements, _gFirstResources},
              {2, _gAmbushPlacements, _gStrangerResources}, {3, _gAmbushPlacements, _gStrangerResources},
              {4, _gBeetlePlacements, _gBeetleResources},
              {5, _gStrangerAndPawnPlacements, _gStrangerAndPawnResources},
              {10, _gStrangerPlacements, _gStrangerResources}, {11, _gPawnPlacements, _gPawnResources});
