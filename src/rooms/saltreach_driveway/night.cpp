// The driveway by night. When she has come up from the water hole alone, Brask finds her there.
#include "gameplay/areas/area.h"
#include "gameplay/heroine/companion.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scripts/script_rows.h"
#include "main/tasks/session.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/saltreach_driveway/driveway.h"
#include "shared/clips/scene_clips.h"
#include "shared/companion/moves.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_rooms.h"

// These four names must be defined before driveway_tables.h is included, because the tables are
// built from them.
#define ROOM_NAME SaltreachNightDriveway
#define ROOM_MODULE "saltreach_night_driveway"
#define ROOM_MESH "03F1C"
// WARP_WITH_BRASK below is this fourth way in, so the two numbers have to change together.
#define ROOM_WAYS_IN 4 // The last one is where Brask finds her
#include "rooms/saltreach_driveway/driveway_tables.h"

namespace {

using namespace driveway;

// --- Brask runs up to her, lies down at her feet, and wants to go on

constexpr u8 WARP_WITH_BRASK = 4;

// Each pair ties a number that she() takes to one clip. The script has to add this bank to the
// player before it first calls one of them.
SCENE_CLIPS(_gArrivalClipBank, HerClip, 47, "saltreach_night_driveway", KESRA_PARTS, //
            (SHE_LOOKS_ROUND, _gSaltreachNightDrivewayPlayerLookRoundClip),          //
            (SHE_CROUCHES, _gSaltreachNightDrivewayPlayerCrouchClip),                //
            (SHE_STANDS_UP, _gSaltreachNightDrivewayPlayerRiseClip));

// The script adds a bank for the player alone, so these numbers must already mean something to the
// companion.
enum BraskClip : s32 { LIES_DOWN = 7, GETS_UP = 8, LIES = 9, BARKS = 10 };
constexpr GameActorMoveAnim _gRun = {COMPANION_CLIP_RUN, COMPANION_CLIP_IDLE};

// Position comes first, then rotation, with 4096 to a full turn: she ends a quarter turn from
// where she began. Brask runs from x 4300 to 900, stops short of her at 200, and later runs on
// past her to -900.
constexpr ActorTransform _gPlayerInitial = {{200, 0, 1100, 0}, {0, 2048, 0, 0}},
                         _gPlayerFinal = {{200, 0, 1100, 0}, {0, 3072, 0, 0}},
                         _gBraskInitial = {{4300, 0, 700, 0}, {0, 3072, 0, 0}},
                         _gBraskFirstStop = {{900, 0, 900, 0}, {0, 3072, 0, 0}},
                         _gBraskFinal = {{-900, 0, 900, 0}, {0, 3072, 0, 0}};

constexpr s32 VIEW_ARRIVAL = 8, VIEW_AFTERWARDS = 4;

// The view changes while the picture is dark, at the start and again at the end. Nothing waits for
// Brask's last run, so he is put at its end during the second darkness, wherever he has got to.
// She needs no such step, having stayed in place and turned to her final yaw.
EvsCommand _gArrivalScript[] = {
    scriptCaptions(CAPTION_BRASK_COMES),
    sheIdles(),
    heAtOnce(COMPANION_CLIP_IDLE),
    scriptAddClips(PLAYER, &_gArrivalClipBank),
    scriptFadeOut(1),
    scriptWait(1),
    scriptPause(),
    scriptView(VIEW_ARRIVAL),
    scriptHideWeapons(SCRIPT_PLAYERS),
    scriptFadeBack(30),
    scriptAt(PLAYER, &_gPlayerInitial),
    scriptAt(COMPANION, &_gBraskInitial),
    scriptWait(1),
    scriptSound(0x5319000D),
    scriptPause(),
    scriptRunTo(COMPANION, &_gBraskFirstStop, &_gRun),
    scriptPause(),
    she(SHE_LOOKS_ROUND),
    scriptWaitForClip(PLAYER),
    she(SHE_CROUCHES),
    scriptWaitFor(COMPANION),
    scriptTurnTo(COMPANION, &_gBraskFirstStop),
    scriptWaitFor(COMPANION),
    he(LIES_DOWN),
    scriptWaitForClip(COMPANION),
    he(LIES),
    scriptPause(),
    he(GETS_UP),
    scriptWaitForClip(COMPANION),
    he(BARKS),
    scriptPause(),
    scriptRunTo(COMPANION, &_gBraskFinal, &_gRun),
    she(SHE_STANDS_UP),
    scriptWaitForClip(PLAYER),
    scriptTurnTo(PLAYER, &_gPlayerFinal),
    scriptPause(),
    scriptFadeOut(30),
    scriptWait(30),
    scriptAt(COMPANION, &_gBraskFinal),
    scriptView(VIEW_AFTERWARDS),
    scriptRestoreWeapons(SCRIPT_PLAYERS),
    scriptFadeBack(30),
    scriptLetGo(PLAYER),
    scriptLetGo(COMPANION),
    scriptEnd(),
};
// Skipping can come at any point of the scene, so this has to reach the same end by itself: both
// at their final places, weapons back, the later view, and both let go. She is set idling because
// a clip may have been cut off halfway.
EvsCommand _gArrivalSkipScript[] = {
    scriptBlack(),
    scriptWait(8),
    scriptAt(PLAYER, &_gPlayerFinal),
    scriptAt(COMPANION, &_gBraskFinal),
    scriptLightBack(),
    scriptRestoreWeapons(SCRIPT_PLAYERS),
    scriptWait(1),
    sheIdles(),
    scriptView(VIEW_AFTERWARDS),
    scriptCleanUp(),
    scriptBlackBack(),
    scriptWait(8),
    scriptLetGo(PLAYER),
    scriptLetGo(COMPANION),
    scriptEnd(),
};

void _start(Task*) {
    // The script gives orders to the companion, so his task must exist as well as the right way
    // in. Otherwise she arrives without a scene.
    if (gameGetTaskSlot(COMPANION) && gGameSession->location.warp == WARP_WITH_BRASK) {
        evsStartScriptWithSkip(_gArrivalScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gArrivalSkipScript);
    }
}

// --- The room's task

constexpr RoomLogic _gRoom = {.doors = onMessage<resolveDoor>, .sound = onMessage<cue>, .start = _start};

// --- Its tubes

constexpr SVECTOR _gShaftPoints[] = {
    {-10160, -2800, -1210, 0}, {-10160, -3100, -1640, 0}, {-3960, -2070, 890, 0},
    {-3960, -2070, 140, 0},    {5740, -2160, 440, 0},     {5740, -2430, 900, 0},
};
// The last number is the first of two neighbouring points, so 2 means the tube between points 2
// and 3. Views 3 and 10 show two tubes; views 1, 6 and 8 show none, and 8 is the view of Brask's
// arrival.
constexpr GlowRow _gShafts[] = {softTube(viewSet(2, 9, 3, 10), 0), softTube(viewSet(3, 10, 4, 7), 2),
                                softTube(viewSet(5), 4)};
constexpr RoomEffects _gEffects = {
    .dustViews = ALL_VIEWS, .glows = _gShafts, .points = _gShaftPoints, .glowViews = GLOWS_BY_VIEW_NUMBER};

// --- Who is here, by variant: on her way to Dunmo, and once he has his fuel

auto _gChaserPlacements = placements(
    {{.entryId = 1, .x = -5300, .z = -1500, .yaw = 3072}, {.entryId = 1, .x = 2700, .z = 900, .yaw = 3072}});
// The third yaw is 2048 away from the other two, half a turn, so that one faces the opposite way.
// Entry 16 belongs with the scavenger's files, which are named beside this table in the variants
// below; the chasers' entry 1 goes with theirs.
auto _gScavengerPlacements = placements({{.entryId = 16, .x = -7900, .z = -900, .yaw = 1024},
                                         {.entryId = 16, .x = -2500, .z = 1300, .yaw = 1024},
                                         {.entryId = 16, .x = 3900, .z = 300, .yaw = 3072}});

} // namespace

// The room's rules are reached through this task, and the night tests run it by this name.
ROOM_LOGIC(saltreachNightDrivewayRoomTask, _gRoom);

ROOM_EFFECTS(saltreachNightDrivewayDrawLightShaftsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachNightDrivewayAreaVariants, {1, _gChaserPlacements, gFilesOf<DESERT_CHASER>},
              {3, _gScavengerPlacements, gFilesOf<SCAVENGER>});
