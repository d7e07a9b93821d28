// The motel's balcony by night. The burner comes up to it, and she fights it there.
#include "actors/bosses.h"
#include "actors/town_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/room_movie.h"
#include "rooms/saltreach_motel_balcony/motel_balcony.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

// --- Its tables, by state: as it was, with the burner, and afterwards

#define ROOM_NAME SaltreachNightMotelBalcony
#define ROOM_MODULE "saltreach_night_motel_balcony"
#define ROOM_MESH "05A20"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 24
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 6
// clang-format off
#define ROOM_VIEWS(view) \
    view(1) view(2) view(3) view(4) view(5) view(6) view(7, 160, 5) view(8, 160, 6) view(9, 160, 19) \
    view(10, 160, 13) view(11, 160, 8) view(12, 160, 7) view(13) view(14, 160, 8) view(15) view(16) \
    view(17, 160, 5) view(18, 160, 12) view(19, 160, 4) view(20, 160, 4) view(21) view(22, 160, 4) \
    view(23, 160, 10) view(24) view(25, 160, 12) view(26, 160, 13) view(27) view(28) view(29, 160, 9) \
    view(30, 160, 10) view(31, 160, 9) view(32, 160, 8) view(33) view(34) view(35, 160, 13) \
    view(36, 160, 7) view(37, 160, 6) view(38, 160, 7) view(39, 160, 5)
// clang-format on
#define ROOM_TABLES(table) table(u8, FireViewMap, 39)
// The first state keeps the room's own tables. The second and third put FireViewMap in place of
// the view table, so its 39 entries have to go on matching the 39 views listed in ROOM_VIEWS.
#define ROOM_STATES(same) same, STATE(.views = OWN(FireViewMap)), STATE(.views = OWN(FireViewMap))
#define ROOM_WAYS_IN 5
#include "rooms/kit/room_tables.h"

namespace {

// The burner's scene needs both the variant and the room state to be 2. Variant 4 is only written
// into the area update further down, and has no row of its own in the variants at the end.
constexpr u8 STATE_BURNER = 2, VARIANT_BURNER = 2, VARIANT_AFTER_BURNER = 4;

constexpr u8 FLOW_OF_BATTLE = GAME_SESSION_FLOW_SKIP_ENDING_MUSIC | GAME_SESSION_FLOW_LOAD_ENDING_MUSIC_ONLY |
                              GAME_SESSION_FLOW_REEQUIP_WEAPON;

// --- The burner's story

void _begin(Task*) {
    // This runs before the early return, because broken sections have to stay hidden on each
    // visit, whether or not the burner is here.
    saltreachNightMotelBalconyRestoreSectionStates();
    const GameLocationKey& here = gGameSession->location;
    // All three conditions guard the story. The flag is set below in the same call that starts the
    // scene, so coming back in the same variant and state doesn't play it a second time.
    if (here.variant != VARIANT_BURNER || here.roomState != STATE_BURNER ||
        gameFlagGetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN)) {
        return;
    }
    evsStartScriptWithSkip(gActor335800BalconyEntryScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           gActor335800BalconyEntrySkipScript);
    gameFlagSetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN, 1);
    // State 1 means that the battle is due but not begun. _update waits for exactly this value and
    // moves it on to 2.
    gameFlagSetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_BATTLE_STATE, 1);
    gameFlagSetNibble(GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_GARAGE);
    gameFlagSetNibble(GAME_FLAG_NIGHT_TRAILER_COACH_SHUT, 0); // Dunmo is at home again
    gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
    gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, 1);
    // A plain assignment: flow flags that were set before are dropped, not added to.
    gGameSession->flowFlags = FLOW_OF_BATTLE;
}

/// The battle begins as soon as its scene is over.
void _update(Task*) {
    // While the entry scene holds eventState, or the attachment wheel is open, the battle state
    // stays at 1 and the test is simply made again on the next update. Nothing is lost by waiting.
    if (!gGameSession->eventState && gAttachmentState.mode != ATTACHMENT_MODE_WHEEL_OPEN &&
        gameFlagGetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_BATTLE_STATE) == 1) {
        evsStartScript(gActor335800BalconyBattleStartScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
        // Without this step to 2 the condition above would hold again later, and the start script
        // would run more than once.
        gameFlagSetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_BATTLE_STATE, 2);
    }
}

constexpr RoomLogic _gRoom = {.doors = onMessage<motel_balcony::resolveDoor>,
                              .sound = onMessage<motel_balcony::cue>,
                              .start = _begin,
                              .update = _update};

// --- Its movies, one after the other

constexpr RoomMovie _gMovies = {.view = 101, .secondView = 100, .viewOnSecondDisc = 103};

void _moviesTask(Task* task) {
    constexpr s32 SOUND = 0x60010001;
    // The sound is asked to stop before the first movie starts, so that it doesn't run on beneath
    // it.
    sndEvtRequestScriptStop(SOUND, 1);
    roomMoviePlay(_gMovies);
    // The task has no states: it plays the movies in one pass and then removes itself, so it must
    // be started anew for another showing.
    taskKill(task);
}

// --- Who is here, by variant: a stalker, until the motel burns

constexpr u16 STAYS_DOWN = 1; // a stalker's mode
// Variants 1 and 3 share this placement. The balcony is put into variant 3 by the town changes
// that the lobby's register applies when it opens, so the stalker is there before and after that.
auto _gStalkerPlacement = placements({
    {.entryId = 6, .mode = STAYS_DOWN, .x = -6100, .y = -3200, .z = -4300}, // far from all doors
});

// Each entryId here needs a row with the same entryId in _gBurnerResources, which names the files
// and tasks for it. A new actor has to be added to both lists.
auto _gBurnerPlacements = placements({
    {.entryId = 31, .x = -1100, .z = 2432, .yaw = 3072},
    {.entryId = 58, .x = -4000, .z = 1970, .yaw = 2047},
    {.entryId = 59, .x = -1287, .z = -2750, .yaw = 2446},
});
// Entries 58 and 59 come from the same file, 358 in group 2, and differ only in their task tables.
// Entry 31 has a file of its own.
auto _gBurnerResources = resources(
    {{.entryId = 31, .fileNumber = 31, .fileGroupIndex = 3, .taskTable = gActor403100TaskDescriptors},
     {.entryId = 58, .fileNumber = 358, .fileGroupIndex = 2, .taskTable = gActor335800DunmoHesketTasks},
     {.entryId = 59, .fileNumber = 358, .fileGroupIndex = 2, .taskTable = &gActor335800BraskTaskDesc}});

} // namespace

TaskDesc gSaltreachNightMotelBalconyMovieTaskDescs[] = {taskRow(TASK_PRIORITY_CONTROLLER, _moviesTask),
                                                        TASK_ROW_END};

// A list with a single change, which moves this balcony to variant 4. The row with stage 255 ends
// the list and has to stay last.
constexpr AreaApplyRec gSaltreachNightMotelBalconyBurnerTurnAreaUpdates[] = {
    {STAGE_SALTREACH_NIGHT, area::SaltreachMotelBalcony, VARIANT_AFTER_BURNER}, {.stage = 255}};

ROOM_LOGIC(saltreachNightMotelBalconyRoomTask, _gRoom);

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachNightMotelBalconyAreaVariants, {1, _gStalkerPlacement, gFilesOf<ZEBRA_STALKER>},
              {2, _gBurnerPlacements, _gBurnerResources}, {3, _gStalkerPlacement, gFilesOf<ZEBRA_STALKER>});
