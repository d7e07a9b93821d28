// The terminal room, from which the shelter is ruled. Either Tobrin waits at its screens and shows them to
// her, or Darro comes along. Its telephone is the last one before the sixth basement.
#include "actors/shelter_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script_rows.h"
#include "gameplay/views/wanted_view.h"
#include "main/memory/flag_values.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/services/call.h"
#include "rooms/kit/services/room_ambience.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/shelter_r47/terminals.h"
#include "stages/shelter/memo.h"
#include "stages/shelter/shelter_rooms.h"

#include <algorithm>

// --- Its tables

#define ROOM_NAME ShelterR47
// These settings have to stand before room_tables.h is included, as it is built from them.
#define ROOM_MODULE "shelter_r47"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 20
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 10
// Applies the given macro to each view number from 1 to 44. The lamps below name views by the same
// numbers, up to 44.
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2) view(3) view(4) view(5) view(6) view(7) view(8) view(9) view(10) view(11) view(12)       \
        view(13) view(14) view(15) view(16) view(17) view(18) view(19) view(20) view(21) view(22) view(23)   \
            view(24) view(25) view(26) view(27) view(28) view(29) view(30) view(31) view(32) view(33)        \
                view(34) view(35) view(36) view(37) view(38) view(39) view(40) view(41) view(42) view(43)    \
                    view(44)
#define ROOM_WAYS_IN 1
#define ROOM_THINGS 2 // The telephone, and the memo that may lie beside it
#include "rooms/kit/room_tables.h"

namespace {

using namespace terminal_room;

// Counted from 1, so a variant of 0 is neither of them and the room is then treated as empty.
enum Variant : u8 { WITH_TOBRIN = 1, WITH_DARRO };
u8 _variant() {
    return gGameSession->location.variant;
}
// An index into _gTobrinPlacements, where he is the first entry. Placing somebody before him would
// make _open hide the wrong one.
constexpr s32 TOBRIN = 0; // his placement

bool _isTobrinFound() {
    return gameFlagGetNibble(GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND) != 0;
}
bool _hasDarroTalked() {
    return gameFlagGetNibble(GAME_FLAG_TERMINAL_ROOM_DARRO_SCENE_SEEN) != 0;
}

/// GAME_FLAG_SHELTER_DARRO_PROGRESS
enum DarroProgress : s32 { DARRO_IS_HEALED = 1, DARRO_HAS_TALKED };

constexpr s32 TEXTS_OF_TOBRIN = scriptFileAndLetters(1, 576, 256),
              TEXTS_OF_DARRO = scriptFileAndLetters(2, 320, 256);

// --- Places on the floor: where the scene begins, and where she may hear the last word of it again

enum FloorPlace : u32 { PLACE_SCENE = 3, PLACE_TOUR = 4, PLACE_LAST_WORD = 12 };
// Swaps the two places during the visit in which the scene happens. On later visits _start brings
// about the same by leaving PLACE_SCENE off.
void _sceneIsOver() {
    roomSetPlaceOn(PLACE_SCENE, false);
    roomSetPlaceOn(PLACE_LAST_WORD, true);
}

// --- Tobrin shows her his screens: each step waits for the one before

/// GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS
enum TourProgress : s32 { TOUR_BEGUN = 1, TOUR_CONSOLE, TOUR_TALK, TOUR_MAPS, TOUR_OVER };

// Both terminals are opened through here so that Tobrin does not stand in the picture. With the
// other variant he is not placed, and nothing is hidden.
void _open(void (*terminal)(TerminalUser), TerminalUser user) {
    if (_variant() == WITH_TOBRIN) {
        sceneSetPlacedActorDrawMode(TOBRIN, 0); // he comes back by himself
    }
    terminal(user);
}

// Called in every frame, and starts at most one step. From 1 the tour opens the console, from 2 it
// plays the talk after it, from 3 it opens the maps and from 4 it plays the last talk, which
// leaves it at 5. At 0 and at 5 there is nothing to do.
void _advanceTerminalTour() {
    constexpr u8 CHOOSES_POWER = 1;
    // This is what makes a step wait: while she chooses a power, an event runs or a cutscene
    // holds, the progress stays as it is and is looked at again in the next frame.
    if (_variant() != WITH_TOBRIN || gAttachmentState.mode == CHOOSES_POWER || gGameSession->eventState ||
        gGameSession->cutsceneHold) {
        return;
    }
    const s32 progress = gameFlagGetNibble(GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS);
    switch (progress) {
    case TOUR_BEGUN:
        _open(openConsole, SHE_IS_SHOWN);
        break;
    case TOUR_CONSOLE:
        evsStartScriptWithSkip(gActor443500ConsoleFollowupScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                               gActor443500ConsoleFollowupSkipScript);
        break;
    case TOUR_TALK:
        _open(openMaps, SHE_IS_SHOWN);
        break;
    case TOUR_MAPS:
        evsStartScriptWithSkip(gActor443500MapFollowupScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                               gActor443500MapFollowupSkipScript);
        break;
    default:
        return;
    }
    // The progress goes up as soon as a step is started, not when it ends. TOUR_MAPS thus means
    // that the maps have been opened, and the step is not started twice.
    gameFlagSetNibble(GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS, progress + 1);
}

// Starts the opening scene and sets the progress to TOUR_BEGUN. From then on _advanceTerminalTour
// carries the tour, and _actWithTobrin cannot begin it a second time because the progress is no
// longer 0.
void _beginTour() {
    constexpr s32 CALL_ABOUT_TOBRIN = 5;
    objectiveSet(OBJECTIVE_TERMINAL_ROOM_TOBRIN_MET);
    constexpr GameFlagValue CHANGES[] = {{GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0},
                                         {GAME_FLAG_STORY_DIALOGUE_INDEX, CALL_ABOUT_TOBRIN},
                                         {GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS, TOUR_BEGUN}};
    gameFlagsSet(CHANGES);
    // Raised only from 0, so that talks already counted are not lost.
    if (!gameFlagGetNibble(GAME_FLAG_TERMINAL_ROOM_TOBRIN_TALK_COUNT)) {
        gameFlagSetNibble(GAME_FLAG_TERMINAL_ROOM_TOBRIN_TALK_COUNT, 1);
    }
    evsStartScriptWithSkip(gActor443500TourOpeningScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           gActor443500TourOpeningSkipScript);
    roomSetPlaceOn(PLACE_TOUR, false); // it lies where she talks to him later
    _sceneIsOver();
}

// --- Or Darro comes in behind her

void _meetDarro() {
    constexpr s32 CALL_ABOUT_DARRO = 4;
    // The scene needs him as her companion. Without one it is left out, but the objective, the
    // flags and the places below are still set, so the story goes on as if they had met.
    if (gameGetTaskSlot(GAME_TASK_SLOT_COMPANION)) {
        evsStartScriptWithSkip(gActor143400CompanionEntryScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                               gActor143400CompanionEntrySkipScript);
    }
    objectiveSet(OBJECTIVE_TERMINAL_ROOM_DARRO_MET);
    // The first of these keeps _act from coming here again, and together with the third keeps
    // _start from hiding him on the next visit.
    constexpr GameFlagValue CHANGES[] = {{GAME_FLAG_TERMINAL_ROOM_DARRO_SCENE_SEEN, 1},
                                         {GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_TERMINAL_ROOM_TO_CORRIDOR},
                                         {GAME_FLAG_SHELTER_DARRO_PROGRESS, DARRO_HAS_TALKED},
                                         {GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0},
                                         {GAME_FLAG_STORY_DIALOGUE_INDEX, CALL_ABOUT_DARRO}};
    gameFlagsSet(CHANGES);
    companionRestoreFullHp();
    _sceneIsOver();
}

/// Until then nobody sees him.
void _hideDarro(Task* darro) {
    constexpr s32 STANDS = 1;
    companionSetDrawMode(0);
    // The request lives on this function's stack and is passed by address, so it has to be used up
    // before the function returns. Its bank index must be written before it is sent.
    AnimationPlayRequest request = scriptRequest(STANDS, 0, false);
    companionWriteAnimationBankIndex(&request.source.index);
    taskMessageDispatch(darro, ANIMATION_MESSAGE_PLAY, taskMessageWord(&request), 0);
}

// --- Where she does something

void _hearTobrin() {
    constexpr s32 SOUND_TOBRINS_CONSOLE = 0x542F0001, PAN = 246, ATTENUATION = 64;
    // Heard once: the flag is set along with the sound and is not cleared in this room.
    if (_isTobrinFound() && !gameFlagGetNibble(GAME_FLAG_TERMINAL_ROOM_SOUND_PLAYED)) {
        sndEvtRequestScriptStart(SOUND_TOBRINS_CONSOLE, PAN, ATTENUATION);
        gameFlagSetNibble(GAME_FLAG_TERMINAL_ROOM_SOUND_PLAYED, 1);
    }
}

// He has to be found for all of this. With no progress she starts the tour, and from TOUR_MAPS on
// she can talk to him; at 1 to 3 neither happens, because the tour is still on its way.
void _actWithTobrin(u8 action) {
    const s32 progress = gameFlagGetNibble(GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS);
    if (action == ACTION_SOUND) {
        _hearTobrin();
    } else if (action == ACTION_TOUR && _isTobrinFound() && !progress) {
        _beginTour();
    } else if (action == ACTION_TOBRIN && _isTobrinFound() && progress >= TOUR_MAPS) {
        evsStartScript(gActor443500PowerPlantProgressDialogueScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
    }
}

// The order of the branches matters. The terminals come first because they work in both variants,
// and where Tobrin is missing his place opens the maps instead. With him present, everything else
// goes to _actWithTobrin, so Darro's branch is reached only without him.
s32 _act(const DirectionActionRequest& action) {
    const bool isWithTobrin = _variant() == WITH_TOBRIN;
    if (action.actionId == ACTION_CONSOLE) {
        _open(openConsole, SHE_ALONE);
    } else if (action.actionId == ACTION_MAPS || (action.actionId == ACTION_TOBRIN && !isWithTobrin)) {
        _open(openMaps, SHE_ALONE);
    } else if (isWithTobrin) {
        _actWithTobrin(action.actionId);
    } else if (action.actionId == ACTION_DARRO && _variant() == WITH_DARRO && !_isTobrinFound() &&
               !_hasDarroTalked()) {
        _meetDarro();
    }
    return 0;
}

// --- What she reads and hears

enum Command : s32 { COMMAND_TELEPHONE = 1, COMMAND_LAST_WORD = 8 };

// Counts up to 3 and stays there: 0, 1, 2, 3, 3. It is handed to the caption as a callback, and so
// needs no arguments.
void _countTalk() {
    constexpr s32 LAST = 3;
    const s32 talks = gameFlagGetNibble(GAME_FLAG_TERMINAL_ROOM_TOBRIN_TALK_COUNT);
    gameFlagSetNibble(GAME_FLAG_TERMINAL_ROOM_TOBRIN_TALK_COUNT, std::min(talks + 1, LAST));
}

// Tobrin goes before Darro if both flags are set. If neither is, the place stays silent.
void _sayLastWord() {
    constexpr s32 CAPTION_OF_TOBRIN = 8, CAPTION_OF_DARRO = 7;
    if (_isTobrinFound()) {
        captionSayFrom(TEXTS_OF_TOBRIN, CAPTION_OF_TOBRIN, CAP_PLAYBACK_DISPLAY_TRANSITION, _countTalk);
    } else if (_hasDarroTalked()) {
        captionSayFrom(TEXTS_OF_DARRO, CAPTION_OF_DARRO);
    }
}

constexpr RoomCutsceneRec _gCall = {.view = VIEW_CALL,
                                    .capSlot = ROOM_CALL_OF_THE_STORY,
                                    .capFile = 3,
                                    .startSound = 0x542F000C,
                                    .endSound = 0x542F000F,
                                    .afterSceneSound = 0x542F000E,
                                    .sceneSound = 0x542F000D};

/// Tobrin leaves it once she has been called in the nursery.
void _leaveMemo() {
    constexpr s32 HAS_TELEPHONED = 2;
    // The memo is laid down only from the unseeded state. Once it has any other state, coming back
    // to the room does not lay it down again.
    if (_isTobrinFound() && gameFlagGetNibble(GAME_FLAG_B6_NURSERY_PROGRESS) >= HAS_TELEPHONED &&
        areaGetCurrentObjectState(THING_TOBRINS_MEMO) == AREA_OBJECT_UNSEEDED) {
        areaSetCurrentObjectState(THING_TOBRINS_MEMO, AREA_OBJECT_PRESENT);
    }
}

/// She looks at it first.
void _useTelephone() {
    constexpr s32 CAPTION_FIRST_LOOK = 1, CAPTION_MEMO = 42, CAPTION_SAVES = 10;
    // Each use does one thing. The first is just a look, whatever else is there; after that the
    // memo goes first as long as its state is AREA_OBJECT_PRESENT, and only then does the
    // telephone make the call.
    if (!gameFlagGetNibble(GAME_FLAG_TERMINAL_ROOM_TELEPHONE_USED)) {
        gameFlagSetNibble(GAME_FLAG_TERMINAL_ROOM_TELEPHONE_USED, 1);
        captionSayFrom(TEXTS_OF_TOBRIN, CAPTION_FIRST_LOOK);
    } else if (areaGetCurrentObjectState(THING_TOBRINS_MEMO) == AREA_OBJECT_PRESENT) {
        capRunCommandWithTransition(CAPTION_MEMO);
    } else {
        roomCall(_gCall, CAPTION_SAVES);
    }
}

// Commands other than these two are passed over, and the answer is 0 in each case.
s32 _obey(s32 command) {
    if (command == COMMAND_TELEPHONE) {
        _useTelephone();
    } else if (command == COMMAND_LAST_WORD) {
        _sayLastWord();
    }
    return 0;
}

/// The hall hums, but not in scenes.
AmbienceLevel _gHumHeard;
void _hum() {
    constexpr s32 SOUND_HUM = 0x542F0010;
    constexpr AmbienceLevel NEAR = {127, 0}, FAR = {39, 12};
    // Until the view is ready the level is left as it was, so a change of view does not cut the
    // hum for a moment.
    if (!gGameSession->viewReady) {
        return;
    }
    const u8 view = wantedView();
    const bool isNear = view == VIEW_DOOR || view == VIEW_STAIRS;
    // The level is chosen anew in each frame. An event silences the hum in every view; otherwise
    // it is near at the door and the stairs, far on the landing and silent elsewhere. _gHumHeard
    // carries the level from one frame to the next.
    ambienceHear(SOUND_HUM, _gHumHeard,
                 gGameSession->eventState ? AmbienceLevel{}
                 : isNear                 ? NEAR
                 : view == VIEW_LANDING   ? FAR
                                          : AmbienceLevel{});
}

// --- The room's task

void _start(Task*) {
    Task* const companion = gameGetTaskSlot(GAME_TASK_SLOT_COMPANION);
    // He is hidden just in the span between being healed and having talked, so that he can come in
    // behind her. At any other progress the companion is left as he is.
    if (companion && !_hasDarroTalked() &&
        gameFlagGetNibble(GAME_FLAG_SHELTER_DARRO_PROGRESS) == DARRO_IS_HEALED) {
        _hideDarro(companion);
    }
    _leaveMemo();
    // The terminals keep their state outside their panels, so it has to be cleared for each visit.
    resetConsole();
    resetMaps();
    _gHumHeard = {};
    const bool isSceneOver = _isTobrinFound() || _hasDarroTalked();
    // One of the two places is switched off and the other left alone: before the scene there is no
    // last word to hear, and after it the scene must not begin again.
    roomSetPlaceOn(isSceneOver ? PLACE_SCENE : PLACE_LAST_WORD, false);
    // On only as long as the tour could still begin, which are the same conditions that _act and
    // _actWithTobrin ask for ACTION_TOUR.
    roomSetPlaceOn(PLACE_TOUR, _variant() == WITH_TOBRIN && _isTobrinFound() &&
                                   !gameFlagGetNibble(GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS));
}

// The tour goes last, so an event it starts silences the hum from the next frame on.
void _update(Task*) {
    _hum();
    _advanceTerminalTour();
}

constexpr RoomSound _gSounds[] = {{.cue = 99, .sound = 0x542F0011}};

// Messages for doors, actions, commands and sounds come in through these handlers. _start prepares
// the visit, and _update runs what has to be looked at continually.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInShelter>>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .start = _start,
                              .update = _update};

// --- Lamps

/// The telephone's, five along the ceiling, and those of telephone, console and maps.
constexpr SVECTOR _gViewGlowCenters[] = {
    {12440, -2480, 7430, 0}, {14510, -4330, 6120, 0},  {14510, -4330, 7040, 0}, {14510, -4330, 8130, 0},
    {14510, -4330, 9190, 0}, {14510, -4330, 10290, 0}, {12510, -2560, 7150, 0}, {13310, -2290, 10090, 0},
    {16890, -2290, 6520, 0}, {16960, -2420, 6930, 0}};

// The point is an index into _gViewGlowCenters, and 1 to 5 are the ones along the ceiling. They
// glow in the gallery's view alone.
constexpr GlowRow _tube(u8 point) {
    return {.view = VIEW_GALLERY, .shape = GLOW_DISC, .point = point, .scale = 640, .color = 0x444};
}
// For lamps seen from several views. The scale is given for each, while shape and colour are the
// same.
constexpr GlowRow _lamp(ViewSet views, u8 point, s16 scale) {
    return {.views = views, .shape = GLOW_DISC, .point = point, .scale = scale, .color = 0x344};
}
// Point 0 stands here twice: a diamond in the room's views 5 and 14, and a pulsing disc in the
// view of the call. Since points are named by index, a centre put in before others shifts every
// lamp behind it.
constexpr GlowRow _gLamps[] = {
    {.views = viewSet(5, 14), .shape = GLOW_DIAMOND, .point = 0, .scale = 160, .pulse = 96},
    {.view = VIEW_CALL, .shape = GLOW_PULSING_DISC, .point = 0, .scale = 160, .pulse = 96},
    _tube(1),
    _tube(2),
    _tube(3),
    _tube(4),
    _tube(5),
    _lamp(viewSet(5, 14, 44), 6, 256),
    _lamp(viewSet(5), 7, 768),
    _lamp(viewSet(5, 13, 14), 8, 640),
    _lamp(viewSet(5, 13, 14), 9, 384),
};
constexpr RoomEffects _gEffects = {.glows = _gLamps, .points = _gViewGlowCenters};

// --- Who is here, by variant

constexpr u8 ENTRY_TOBRIN = 61;
// The entry's id ties this placement to the resource below that brings his file and his tasks, so
// the two must agree. Darro has no entry, as he comes through the companion's task slot.
auto _gTobrinPlacements = placements({{.entryId = ENTRY_TOBRIN, .x = 16000, .y = -1000, .z = 5910}});
auto _gTobrinResources = resources({{.entryId = ENTRY_TOBRIN,
                                     .fileNumber = 435,
                                     .fileGroupIndex = 3,
                                     .taskTable = gActor443500TobrinTaskDescs}});

} // namespace

ROOM_LOGIC(shelterR47RoomTask, _gRoom);

ROOM_EFFECTS(shelterR47DrawViewGlowsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gShelterR47AreaVariants, {1, _gTobrinPlacements, _gTobrinResources});
