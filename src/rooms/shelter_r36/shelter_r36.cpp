// The president's office, in which the game ends after her dream: he is told what has become of the shelter.
// Whoever has found Tobrin hears of him, and sees a last movie. Then the credits roll.
#include "actors/actor_143900/officers.h"
#include "actors/shelter_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/scripts/cap_player.h"
#include "main/flow/loadscreen.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/room_movie.h"
#include "rooms/kit/who_is_there.h"
#include "shared/scene/fade.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"
#include "vantic/libgpu.h"

using namespace actor_143900;

// --- Its tables

#define ROOM_NAME ShelterR36
// The tables are built by room_tables.h out of these macros, so they have to stand before its
// include.
#define ROOM_MODULE "shelter_r36"
#define ROOM_MESH "1"
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 5
#define ROOM_VIEWS(view)                                                                                     \
    view(1, 160, 9) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6) view(7, 160, 9)
#define ROOM_WAYS_IN 2
#include "rooms/kit/room_tables.h"

namespace {

// The room is entered twice if Tobrin has been found: after the dream for the talk, and once more
// for the movie. The warp is what tells _start which visit it is, and with another value it starts
// nothing.
enum Warp : u8 { WARP_AFTER_DREAM = 1, WARP_FOR_MOVIE };

// Any progress but 0 counts. Both the talk and what follows it are chosen by this.
bool _isTobrinFound() {
    return gameFlagGetNibble(GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS) != 0;
}

// --- Where it leads

void _rollCredits() {
    // This only leaves a request in the session: the ending as the restart mode, with a fade of
    // one frame. The scripts that call it wait afterwards until the room is gone.
    gGameSession->restartMode = GAME_SESSION_RESTART_ENDING;
    gGameSession->deathFadeFrames = 1;
}

/// The office isn't seen any more.
constexpr RoomFade _gBlack = {.from = 255, .to = 255, .step = 1};
constexpr RoomMovie _gLastMovie = {.view = 100,
                                   .start = [] { stageMusicRequestAreaStop(0); },
                                   .end =
                                       [] {
                                           // The fade runs from 255 to 255, so it holds the black
                                           // instead of changing it. It comes before the credits
                                           // are asked for, to cover the office until they take
                                           // over.
                                           roomFadeStart(_gBlack, 0);
                                           gGameSession->hideHud = 1;
                                           _rollCredits();
                                       }};

/// The movie needs the memory that the scene has.
void _reloadForMovie() {
    // The same key goes to the load screen and to the door, so both speak of the same room. Only
    // the warp differs from the visit after the dream.
    constexpr GameLocationKey HERE_AGAIN = {
        .roomState = 1, .area = area::ShelterR36, .stage = STAGE_SHELTER, .warp = WARP_FOR_MOVIE};
    gameFlowBeginLoadScreen(&HERE_AGAIN, 1);
    roomLeave(HERE_AGAIN);
}

// The end of both arrival scripts. Without Tobrin the credits are asked for at once. With him the
// room is entered again for the movie, unless the scene is shown alone: then nothing is started
// and the script just keeps waiting.
void _goOn() {
    if (!_isTobrinFound()) {
        _rollCredits();
    } else if (!sceneIsShownAlone()) {
        _reloadForMovie();
    }
}

// --- The president and his officer talk: one reports, the other one asks, each time what the texts say.

constexpr s32 UNTIL_ROOM_ENDS = 1000000;
// The president is put here between a fade out and a fade back of 40 frames each, so he is never
// seen to get up.
constexpr ActorTransform _gAtWindow = {{120, 0, 7420, 0}, {0, 60, 0, 0}};

void _tell() {
    constexpr s32 TALK = 1, TALK_ABOUT_TOBRIN = 2;
    if (_isTobrinFound()) {
        // The caption file has to be chosen before the talk is started from it. Without Tobrin the
        // one in use stays.
        scriptUseCaptionFile(scriptFileAndLetters(2, 320, 256));
    }
    capTell(CAP_CONTROL_MESSAGE_START, _isTobrinFound() ? TALK_ABOUT_TOBRIN : TALK);
}

// These are macros since each stands for three commands in a script's list. The listener gets his
// quiet clip first, then the speaker his own, and the pause holds the script before the next one
// speaks.
#define OFFICER_SAYS(clip) presidentPlays(HE_SITS_AND_READS), officerPlays(clip), scriptPause()
#define PRESIDENT_SAYS officerPlays(OFFICER_STANDS), presidentPlays(HE_SITS_AND_TALKS), scriptPause()

// clang-format off
EvsCommand _gArrivalScript[] = {
    scriptFadeOut(1), scriptHide(GAME_TASK_SLOT_PLAYER), scriptHideWeapons(SCRIPT_BOTH), scriptRun(_tell),
    scriptActorPlays(PRESIDENT, scriptPose(HE_SITS_AND_READS)),
    scriptActorPlays(OFFICER, scriptPose(OFFICER_STANDS)),
    scriptCommand(OFFICER, &gScriptCommand<STAGE_SHELTER, area::ShelterR36, 1>), scriptPause(),

    scriptFadeBack(60), scriptWait(60), scriptPause(),
    OFFICER_SAYS(OFFICER_TALKS), PRESIDENT_SAYS, OFFICER_SAYS(OFFICER_EXPLAINS), PRESIDENT_SAYS,
    OFFICER_SAYS(OFFICER_TALKS), PRESIDENT_SAYS, OFFICER_SAYS(OFFICER_EXPLAINS),

    officerPlays(OFFICER_NODS), presidentPlays(HE_SITS_AND_NODS), scriptFadeOut(40), scriptWait(40),
    scriptActorAt(PRESIDENT, &_gAtWindow), scriptActorPlays(PRESIDENT, scriptPose(HE_STANDS)), scriptPause(),
    scriptWait(8), scriptFadeBack(40), scriptWait(40), scriptPause(),

    scriptPause(), // his last words
    scriptMusicStop(120), scriptFadeOut(120), scriptWait(120),
    scriptRun(_goOn), scriptEndSkipping(), scriptWait(UNTIL_ROOM_ENDS), scriptEnd(),
};
// _goOn has to be called here too, or a skipped scene would lead nowhere. The full script closes
// skipping right after its own call, so that a late skip doesn't make a second one.
EvsCommand _gArrivalSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptCleanUp(), scriptRun(_goOn), scriptWait(UNTIL_ROOM_ENDS), scriptEnd(),
};
// clang-format on

void _start(Task*) {
    const u8 warp = gGameSession->location.warp;
    if (warp == WARP_AFTER_DREAM) {
        evsStartScriptWithSkip(_gArrivalScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gArrivalSkipScript);
    } else if (warp == WARP_FOR_MOVIE) {
        // The display is switched off first, so that the office doesn't show before the movie.
        SetDispMask(0);
        playerActorSetScriptedControl(0);
        roomMoviePlay(_gLastMovie);
    }
}

// --- Messages

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInShelter>>, .start = _start};

// --- Who is here

constexpr u8 ENTRY_PRESIDENT = 121, ENTRY_OFFICER = 122;
constexpr s16 FILE_OF_BOTH = 439;
// Placements and resources are matched by entry id: 121 and 122 have to appear in both lists. Both
// men come from the same file and differ in their task.
auto _gPlacements = placements({
    {.entryId = ENTRY_PRESIDENT, .z = 6800, .yaw = 2048},
    {.entryId = ENTRY_OFFICER, .x = 850, .z = 4650, .yaw = 3820},
});
auto _gVariant1Resources = resources({{.entryId = ENTRY_PRESIDENT,
                                       .fileNumber = FILE_OF_BOTH,
                                       .taskTable = &gActor143900ScriptedWalkerTaskDesc},
                                      {.entryId = ENTRY_OFFICER,
                                       .fileNumber = FILE_OF_BOTH,
                                       .taskTable = gActor143900SecondScriptedWalkerTaskDescriptors}});

} // namespace

ROOM_LOGIC(shelterR36RoomTask, _gRoom);

// --- What the stage's tables name

ROOM_VARIANTS(gShelterR36AreaVariants, {1, _gPlacements, _gVariant1Resources});
