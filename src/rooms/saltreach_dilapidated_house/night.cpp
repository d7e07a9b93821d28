// The dilapidated house by night: Darro sits there until she wakes, and then he talks for a long time.
#include "actors/beasts.h"
#include "gameplay/areas/area.h"
#include "gameplay/heroine/heroine_clips.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/room_movie.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_dilapidated_house/dilapidated_house.h"
#include "shared/clips/scene_clips.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

using namespace dilapidated_house;

// --- Its tables

#define ROOM_NAME SaltreachNightDilapidatedHouse
// These macros are the input of room_tables.h, so they have to be defined before it is included
// below.
#define ROOM_MODULE "saltreach_night_dilapidated_house"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 6
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 3
// The list takes the name of a macro and applies it to each view. Some views hand over their
// number alone and others two values more, so whatever is passed in has to accept one argument as
// well as three.
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)  \
        view(8, 160, 9) view(9) view(10) view(11, 160, 9)
#define ROOM_WAYS_IN 3
#include "rooms/kit/room_tables.h"

namespace {

// --- Their clips

constexpr s32 COMPANION_TRACKS = 20;
// The names on the left are what the script hands to sheAtOnce. They can be played once
// scriptAddClips has added this bank to her, which is why that step comes before her first clip in
// the script.
SCENE_CLIPS(_gHers, PlayerClip, 48, "saltreach_night_dilapidated_house", KESRA_PARTS, //
            (SHE_STANDS, _gNightHousePlayerStandClip),                                //
            (SHE_TALKS, _gNightHousePlayerTalkClip),                                  //
            (SHE_SHAKES_HER_HEAD, _gNightHousePlayerShakeHeadClip),                   //
            (SHE_LISTENS, _gNightHousePlayerListenClip),                              //
            (SHE_EXPLAINS, _gNightHousePlayerExplainClip),                            //
            (SHE_LOOKS_ROUND, _gNightHousePlayerLookRoundClip),                       //
            (SHE_NODS, _gNightHousePlayerNodClip));
// Not from the bank above: this clip is named by its bare number and has no asset in the list.
constexpr PlayerClip SHE_AIMS{9};
// His bank is built with 20 tracks where hers takes KESRA_PARTS, so a clip can't be moved from one
// list to the other.
SCENE_CLIPS(_gHis, CompanionClip, 48, "saltreach_night_dilapidated_house", COMPANION_TRACKS, //
            (HE_STANDS, _gNightHouseDarroStandClip),                                         //
            (HE_SITS, _gNightHouseDarroSitClip),                                             //
            (HE_STANDS_UP, _gNightHouseDarroStandUpClip),                                    //
            (HE_EXPLAINS, _gNightHouseDarroExplainClip),                                     //
            (HE_TALKS, _gNightHouseDarroTalkClip),                                           //
            (HE_LISTENS, _gNightHouseDarroListenClip),                                       //
            (HE_POINTS, _gNightHouseDarroPointClip),                                         //
            (HE_NODS, _gNightHouseDarroNodClip),                                             //
            (HE_LOOKS_ROUND, _gNightHouseDarroLookRoundClip));

// --- The first visit

constexpr ActorTransform _gWhereSheWakes = {{900, 0, -1500, 0}, {0, 3345, 0, 0}},
                         _gOnChair = {{-330, 0, -950, 0}, {0, 1297, 0, 0}},
                         _gAtWindow = {{100, 0, -2300, 0}, {0, 512, 0, 0}};
constexpr EvsSceneKey _gFirstVisitSceneKey = {3, 50, 11};
// The played and the skipped scene both finish in VIEW_AFTERWARDS, so the room looks the same
// whichever way the scene ended.
constexpr s32 CAPTIONS = 11, VIEW_OF_TALK = 7, VIEW_AFTERWARDS = 5;

constexpr RoomMovie _gMovie = {
    .view = 100, .viewOnSecondDisc = 101, .keepsSprites = 0, .end = roomMovieClearPicture};
// Binds the movie to a function without arguments, which the script runs as one of its first
// steps, while both of them are hidden.
void _playMovie() {
    roomMoviePlay(_gMovie);
}

// clang-format off
EvsCommand _gFirstVisitScript[] = {
    scriptCaptions(CAPTIONS), scriptHideBriefly(PLAYER), scriptHideBriefly(COMPANION),
    scriptRun(_playMovie), scriptWait(1), sceneSelect(&_gFirstVisitSceneKey),
    sceneLoadSound(), scriptWait(1), scriptHideWeapons(SCRIPT_COMPANIONS), scriptView(VIEW_OF_TALK),
    scriptWait(0), scenePlay(), scriptAddClips(PLAYER, &_gHers), scriptAddClips(COMPANION, &_gHis),
    scriptAt(PLAYER, &_gWhereSheWakes), scriptAt(COMPANION, &_gOnChair), scriptShow(PLAYER),
    scriptShow(COMPANION),

    // She doesn't know him at once.
    sheAtOnce(SHE_AIMS), heAtOnce(HE_SITS),
    scriptPause(), scriptPause(), scriptPause(), scriptPause(), scriptPause(),
    sheAtOnce(SHE_STANDS), scriptWait(20), heAtOnce(HE_STANDS_UP), scriptPause(),
    scriptWalkTo(COMPANION, &_gAtWindow), scriptWait(30), scriptPause(),
    sheAtOnce(SHE_SHAKES_HER_HEAD), scriptPause(), sheAtOnce(SHE_TALKS), scriptPause(),
    sheAtOnce(SHE_STANDS), scriptPause(),

    // His client's daughter
    scriptAt(COMPANION, &_gAtWindow), heAtOnce(HE_EXPLAINS), scriptPause(),
    sheAtOnce(SHE_LISTENS), scriptPause(), heAtOnce(HE_STANDS), scriptWait(30), sheAtOnce(SHE_EXPLAINS),
    scriptPause(),
    sheAtOnce(SHE_LISTENS), scriptPause(),

    // What lies under the hills
    sheAtOnce(SHE_STANDS), heAtOnce(HE_TALKS), scriptPause(), heAtOnce(HE_POINTS), scriptPause(),
    heAtOnce(HE_NODS), scriptWait(15), heAtOnce(HE_TALKS), scriptPause(), scriptPause(),
    scriptWait(30), heAtOnce(HE_EXPLAINS), scriptPause(), sheAtOnce(SHE_NODS), scriptPause(),

    // Somebody has lit a lamp out there.
    heAtOnce(HE_LISTENS), scriptWait(36), heAtOnce(HE_LOOKS_ROUND), scriptWait(28), heAtOnce(HE_POINTS),
    scriptPause(),
    sheAtOnce(SHE_LOOKS_ROUND), scriptPause(), sheAtOnce(SHE_STANDS), scriptPause(), heAtOnce(HE_STANDS),
    scriptPause(),
    scriptWait(1), scriptFadeOut(30), scriptWait(30), scriptFadeBack(30),
    scriptLetGo(PLAYER), scriptLetGo(COMPANION), scriptRestoreWeapons(SCRIPT_COMPANIONS), sceneFinish(),
    scriptView(VIEW_AFTERWARDS), scriptEnd(),
};
// Has to leave the room as the long script does, from whatever point it was broken off. Both are
// shown again, because the skip may come while they are still hidden for the movie. She goes where
// she woke, since the long script doesn't move her from there, and he goes to the window, where
// his walk ends. Then both are let go and the weapons come back. The black picture covers the
// jump, and it is lifted after the view has been set anew.
EvsCommand _gFirstVisitSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptShow(PLAYER), scriptShow(COMPANION),
    scriptAt(PLAYER, &_gWhereSheWakes), scriptAt(COMPANION, &_gAtWindow), scriptLetGo(PLAYER),
    scriptLetGo(COMPANION), scriptRestoreWeapons(SCRIPT_COMPANIONS), sceneCancel(), scriptWait(0),
    scriptViewAnew(VIEW_AFTERWARDS), scriptCleanUp(), scriptBlackBack(), scriptWait(8), scriptEnd(),
};
// clang-format on

/// Without him there is nobody who could tell it, and the story goes on all the same.
void _start(Task*) {
    // The flag makes this a matter of the first visit: later starts of the room leave the chapter
    // and the objective alone.
    if (gameFlagGetNibble(GAME_FLAG_NIGHT_DILAPIDATED_HOUSE_EVENT_SEEN)) {
        return;
    }
    // An empty companion slot skips the scene but not the flags below, so the talk isn't made up
    // for on a later visit with him.
    if (gameGetTaskSlot(COMPANION)) {
        evsStartScriptWithSkip(_gFirstVisitScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gFirstVisitSkipScript);
    }
    // Set as the script is started and not at its end, so playing the scene through or skipping it
    // makes no difference to the story.
    gameFlagSetNibble(GAME_FLAG_NIGHT_DILAPIDATED_HOUSE_EVENT_SEEN, 1);
    gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, CHAPTER_NIGHT);
    objectiveSet(OBJECTIVE_NIGHT_DARRO_JOINED);
}

// --- Messages

/// The bolt is on this side.
constexpr GatedDoor _gDoors[] = {{.area = area::SaltreachBackStreet,
                                  .openFlag = GAME_FLAG_DILAPIDATED_HOUSE_DOOR_UNLOCKED,
                                  .caption = 12,
                                  .lockedCaption = 12,
                                  .sounds = {0x53090005, 0x53090001}}};

// Door requests are resolved for the stage and then looked up in the table above, while _start
// runs with the room itself.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInSaltreach, _gDoors>>, .start = _start};

// --- The moon falls in

constexpr ViewSet _gMoonlitViews[WINDOWS] = {viewSet(2, 3, 4, 7, 8, 11), viewSet(3, 4, 7, 8, 11),
                                             viewSet(3, 4, 5, 6, 7, 8, 11)};
// Which windows are lit depends on the view of the current location. View 2 has the first window
// alone, views 5 and 6 have the third alone, and views 1, 9 and 10 are in none of the sets, so no
// moonlight is drawn there.
constexpr RoomEffects _gEffects = {.update = [](Task* task) {
    drawWindowLight(task, _gMoonlitViews, gGameSession->location.view, PRISM_MOONLIGHT);
}};

// --- Who comes later, by variant

constexpr AreaResource BLOOD_SUCKLER = {
    .entryId = 40, .fileNumber = 40, .fileGroupIndex = 1, .taskTable = &gActor204000BloodSucklerTaskDesc};
constexpr AreaResource SCAVENGER = {
    .entryId = 16, .fileNumber = 16, .taskTable = &gActor101600ScavengerTaskDesc};

// An entryId here has to appear among the resources of the same variant. The two placements with
// 40 share one resource entry. Yaw counts 4096 to a full turn, so 3072 is three quarters of it.
auto _gScorpionPlacements = placements({
    {.entryId = 25, .x = 200, .z = -1000, .yaw = 3072},
    {.entryId = 40, .x = -1800, .z = 400, .yaw = 2048},
    {.entryId = 40, .x = -5200, .z = 300, .yaw = 1024},
});
auto _gScorpionResources =
    resources({{.entryId = 25, .fileNumber = 25, .taskTable = gActor102500Tasks}, BLOOD_SUCKLER});
// Both kinds come from the shared constants above, so their entry ids have to stay in step with
// the 16 and 40 written here.
auto _gMixedPlacements = placements({
    {.entryId = 16, .x = 300, .z = -1200, .yaw = 3072},
    {.entryId = 16, .x = -1600, .z = -400, .yaw = 2048},
    {.entryId = 40, .x = -5200, .z = 300, .yaw = 1024},
});
auto _gMixedResources = resources({SCAVENGER, BLOOD_SUCKLER});
auto _gScavengerPlacements = placements({
    {.entryId = 16, .x = 900, .z = -600, .yaw = 3072},
    {.entryId = 16, .x = -900, .z = -1900, .yaw = 1024},
    {.entryId = 16, .x = -2300, .z = 500, .yaw = 2048},
    {.entryId = 16, .x = -5000, .z = -400, .yaw = 1024},
});
// One resource entry serves the four placements, which differ in position and yaw alone.
auto _gScavengerResources = resources({SCAVENGER});

} // namespace

ROOM_LOGIC(saltreachNightDilapidatedHouseRoomTask, _gRoom);

ROOM_EFFECTS(saltreachNightDilapidatedHouseDrawLightPrismsTask, _gEffects);

// The number in front is the variant of the area that brings these creatures. Placements and
// resources have to be paired as they are here: the scorpion resources, for example, have no entry
// 16, which the other two sets of placements ask for.
ROOM_VARIANTS(gSaltreachNightDilapidatedHouseAreaVariants, {3, _gScorpionPlacements, _gScorpionResources},
              {4, _gMixedPlacements, _gMixedResources}, {21, _gScavengerPlacements, _gScavengerResources});
