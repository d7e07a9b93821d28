// The president's office: while Kesra steps out into the day an officer reports it, and what becomes of the
// shelter is decided. She isn't here herself, and is in the soldiers' tent next.
#include "actors/actor_143900/officers.h"
#include "actors/shelter_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/doors/leave_room.h"
#include "main/flow/loadscreen.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "shared/figures/walker.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

using namespace actor_143900;

// --- Its tables

#define ROOM_NAME VerdanceR26
#define ROOM_MODULE "verdance_r26"
#define ROOM_MESH "1"
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 5
#define ROOM_VIEWS(view) view(1, 160, 9) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9)
#define ROOM_WAYS_IN 1
#include "rooms/kit/room_tables.h"

namespace {

// --- Who is here

constexpr u8 ENTRY_PRESIDENT = 120, ENTRY_OFFICER = 121;

// The president has no x and so sits at 0, with the officer to one side. Their entry ids must
// match those in the resources below, where both take their figures from the same file but from
// different task tables.
auto _gPlacements = placements({
    {.entryId = ENTRY_PRESIDENT, .z = 6800, .yaw = 2048},
    {.entryId = ENTRY_OFFICER, .x = 850, .z = 4650, .yaw = 3820},
});
auto _gSceneResources = resources(
    {{.entryId = ENTRY_PRESIDENT, .fileNumber = 439, .taskTable = &gActor143900ScriptedWalkerTaskDesc},
     {.entryId = ENTRY_OFFICER,
      .fileNumber = 439,
      .taskTable = gActor143900SecondScriptedWalkerTaskDescriptors}});

// --- What they talk about

void _returnToShelterTent() {
    // The one way out of the scene. Both the full script and the skip script run this as their
    // last step before the end, so whoever watches and whoever skips arrive at the same place in
    // the same state. The key serves twice, for leaving the room and for the loading screen.
    constexpr GameLocationKey TENT = {
        .roomState = 1, .area = area::Shelter1fTent, .stage = STAGE_VERDANCE, .warp = 1};
    constexpr s32 OTHER_CAPTION = 1;
    // A scene shown alone leads nowhere, so she stays in the room. The check is made here as well
    // as in _start, so this function keeps the rule whoever calls it.
    if (!sceneIsShownAlone()) {
        roomLeave(TENT);
        gameFlowBeginLoadScreen(&TENT, OTHER_CAPTION);
    }
}

constexpr s32 SLOWLY = 2; // of his ways to walk

// The officer gets the first command before the picture fades in and the second when he starts to
// explain, together with the sound of the folder.
constexpr const ActorCommand *_gFolderAtHip = &gScriptCommand<STAGE_VERDANCE, area::VerdanceR26, 0>,
                             *_gFolderInHand = &gScriptCommand<STAGE_VERDANCE, area::VerdanceR26, 1>;
// The walk to the window is made of three places. He is set beside the chair at (-620, 6900), told
// to walk towards (-900, 7900), and later set at (-120, 7420) whatever point he has reached. So
// the end of the walk needn't meet the last place, but a change to the first or last moves where
// he is seen to start or stand.
constexpr ActorTransform _gBesideChair = {{-620, 0, 6900, 0}, {0, 3000, 0, 0}},
                         _gWayToWindow = {{-900, 0, 7900, 0}, {}},
                         _gAtWindow = {{-120, 0, 7420, 0}, {0, 60, 0, 0}};

// The clock is started before the fade-in and runs under the whole talk, so the script stops it by
// this same number during the last fade. The other three go with single moments: getting up, the
// folder and the walk.
constexpr s32 SOUND_CLOCK = 0x551A0001, SOUND_CHAIR = 0x551A0002, SOUND_FOLDER = 0x551A0003,
              SOUND_STEPS = 0x551A0004;

// clang-format off
EvsCommand _gEntryScript[] = {
    scriptFadeOut(1), scriptHide(GAME_TASK_SLOT_PLAYER), scriptCommand(OFFICER, _gFolderAtHip),
    scriptActorPlays(PRESIDENT, scriptPose(HE_SITS)), scriptActorPlays(OFFICER, scriptPose(OFFICER_STANDS)),
    scriptSound(SOUND_CLOCK), scriptCaptions(1), scriptPause(),
    scriptFadeBack(45), scriptPause(),

    officerPlays(OFFICER_TALKS), scriptPause(),
    officerPlays(OFFICER_STANDS), presidentPlays(HE_SITS_AND_TALKS), scriptPause(),
    scriptCommand(OFFICER, _gFolderInHand), scriptSound(SOUND_FOLDER), officerPlays(OFFICER_EXPLAINS),
    presidentPlays(HE_SITS), scriptPause(),
    officerPlays(OFFICER_STANDS), presidentPlays(HE_SITS_AND_TALKS), scriptPause(),
    presidentPlays(HE_SITS), officerPlays(OFFICER_TALKS), scriptPause(),
    scriptSound(SOUND_CHAIR), presidentPlays(HE_STANDS_UP), scriptPause(),
    officerPlays(OFFICER_EXPLAINS), scriptPause(),

    // He goes to the window.
    scriptActorAt(PRESIDENT, &_gBesideChair), scriptActorPlays(PRESIDENT, scriptPose(HE_WALKS_SLOWLY)),
    scriptTellActor(PRESIDENT, ACTOR_MESSAGE_WALK_TO, scriptRecord(&_gWayToWindow), SLOWLY),
    officerPlays(OFFICER_STANDS), scriptSound(SOUND_STEPS), scriptPause(),
    scriptActorAt(PRESIDENT, &_gAtWindow), scriptActorPlays(PRESIDENT, scriptPose(HE_STANDS)), scriptPause(),
    officerPlays(OFFICER_TALKS), scriptPause(),
    officerPlays(OFFICER_STANDS), presidentPlays(HE_TALKS), scriptPause(),
    presidentPlays(HE_STANDS), officerPlays(OFFICER_NODS), scriptPause(),
    presidentPlays(HE_EXPLAINS), scriptPause(),
    presidentPlays(HE_STANDS), officerPlays(OFFICER_TALKS), scriptPause(),
    officerPlays(OFFICER_STANDS), presidentPlays(HE_TALKS), scriptPause(),
    presidentPlays(HE_STANDS), officerPlays(OFFICER_NODS), scriptPause(),

    scriptFadeOut(45), scriptWait(45), scriptSoundStop(SOUND_CLOCK, 10),
    scriptRun(_returnToShelterTent), scriptEnd(),
};
// The picture goes black first, so that the clean-up after it isn't seen. The leaving comes after
// the clean-up, as it takes her out of this room.
EvsCommand _gEntrySkipScript[] = {
    scriptBlack(), scriptWait(8), scriptCleanUp(), scriptRun(_returnToShelterTent), scriptEnd(),
};
// clang-format on

// --- The room

void _start(Task*) {
    // Shown alone, the room doesn't even start its script: the figures are there, but nobody
    // speaks and nothing leads on.
    if (!sceneIsShownAlone()) {
        // The skip script is handed over together with the full one, so the scene can be broken
        // off. The HUD is hidden for the scene and restored afterwards.
        evsStartScriptWithSkip(_gEntryScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gEntrySkipScript);
    }
}

// The scene hangs on the room's start alone. There is no update or action here, so once it has
// begun the script does all the rest.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInVerdance>>, .start = _start};

} // namespace

ROOM_LOGIC(verdanceR26RoomTask, _gRoom);

// Does nothing when it runs, and doesn't end its task either.
void verdanceR26EffectNoopTask(Task*) {}

// --- What the stage's tables name

ROOM_VARIANTS(gVerdanceR26AreaVariants, {1, _gPlacements, _gSceneResources});
