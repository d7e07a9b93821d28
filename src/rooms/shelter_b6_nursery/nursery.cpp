// The nursery of the sixth basement, where Yrel grew up. Its door has fallen shut, a telephone rings, and
// Darro finds another way out.
#include "rooms/shelter_b6_nursery/nursery.h"

#include "actors/park_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/services/call.h"
#include "rooms/kit/services/room_ambience.h"
#include "rooms/kit/who_is_there.h"
#include "shared/scene/room_child.h"
#include "stages/verdance/verdance_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB6Nursery
// These names are read by room_tables.h, so they have to be defined before it is included below.
#define ROOM_MODULE "shelter_b6_nursery"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 4
#define ROOM_ACTION_TRIGGERS 16
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 6
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5) view(6) view(7) view(8) view(9) view(10) \
        view(11) view(12) view(13, 160, 9) view(14) view(15) view(16) view(17) view(18)
#define ROOM_WAYS_IN 1
#define ROOM_THINGS 2 // The telephone
#include "rooms/kit/room_tables.h"

namespace {

// Kept in a flag nibble, so the values are part of what is stored. _start moves it from new to
// ringing, and _answerCall from ringing to called; nothing here moves it back.
enum Progress : s32 { PROGRESS_NEW, PROGRESS_IT_RINGS, PROGRESS_HAS_CALLED };

s32 _progress() {
    return gameFlagGetNibble(GAME_FLAG_B6_NURSERY_PROGRESS);
}

// --- Something rings, until she answers

constexpr s32 SOUND_RINGS = 0x55160001;
// Handed to ambienceHear frame after frame; shelterB6NurseryStartAmbience clears it before a new
// task begins.
AmbienceLevel _gRingingHeard;

void _ambienceTask(Task*) {
    constexpr SVECTOR TELEPHONE = {6000, 0, -830, 0};
    constexpr s16 LOUDEST = 127;
    constexpr struct {
        u8 view;
        s16 quieter;
    } BY_VIEW[] = {{2, 25}, {3, 0}, {4, 25}, {5, 64}};
    // The place of the telephone gives the level, but in views 2 to 5 its loudness is replaced by
    // a fixed one: 127 in view 3, 102 in views 2 and 4, 63 in view 5. Other views keep what
    // ambienceFrom gave.
    AmbienceLevel level = ambienceFrom(TELEPHONE);
    for (const auto& [view, quieter] : BY_VIEW) {
        if (gGameSession->location.view == view) {
            level.loudness = static_cast<s16>(LOUDEST - quieter);
        }
    }
    ambienceHear(SOUND_RINGS, _gRingingHeard, level);
}
TaskDesc _gAmbienceTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _ambienceTask);

// Does nothing when the task isn't there, so _obey may call it whenever the telephone is used.
// Sound and task have to end together: a task left running would go on asking for the ringing each
// frame.
void _endRinging() {
    if (Task* const ambience = roomChild(_ambienceTask)) {
        sndEvtRequestScriptStop(SOUND_RINGS, 1); // at once: she has picked it up
        taskKill(ambience);
    }
}

// --- The telephone

RoomCutsceneRec _gCutsceneRec;
// A pattern that _obey copies into _gCutsceneRec at each use. The branches then change the copy,
// and without a fresh one the skipScene of the first call would carry over to later ones.
constexpr RoomCutsceneRec CALL = {.view = 6,
                                  .startSound = 0x55160002,
                                  .endSound = 0x55160005,
                                  .afterSceneSound = 0x55160004,
                                  .sceneSound = 0x55160003};

/// Somebody has called her: afterwards Darro has more to say.
void _answerCall() {
    constexpr s32 CAPTION_AFTERWARDS = 25;
    objectiveSet(OBJECTIVE_B6_NURSERY_HAS_TELEPHONED);
    // Once this is set the telephone no longer counts as ringing, so the next use goes on to the
    // other two branches of _obey.
    gameFlagSetNibble(GAME_FLAG_B6_NURSERY_PROGRESS, PROGRESS_HAS_CALLED);
    _gCutsceneRec.capSlot = 11;
    _gCutsceneRec.skipScene = 1;
    roomCall(_gCutsceneRec, CAPTION_AFTERWARDS);
    actor450800PrepareNurseryDarroCalder();
    nurseryClearCues();
}

s32 _obey(s32 command) {
    constexpr s32 COMMAND_TELEPHONE = 10, CAPTION_LOOKS_AT_IT = 23, CAPTION_SAVES = 10;
    if (command != COMMAND_TELEPHONE) {
        return 0;
    }
    // Comes before the choice below, so the ringing stops whatever she gets to hear or read.
    _endRinging();
    _gCutsceneRec = CALL;
    if (_progress() == PROGRESS_IT_RINGS) {
        // The order of the cases matters: a ringing telephone is answered first, even if its text
        // has been seen. Otherwise the first use shows a caption and sets the flag, and uses after
        // that lead to the call with caption 10.
        _answerCall();
    } else if (gameFlagGetNibble(GAME_FLAG_B6_NURSERY_TELEPHONE_TEXT_SEEN)) {
        _gCutsceneRec.capSlot = 22;
        roomCall(_gCutsceneRec, CAPTION_SAVES);
    } else {
        capSpawnEventIfIdle(CAPTION_LOOKS_AT_IT, 0);
        gameFlagSetNibble(GAME_FLAG_B6_NURSERY_TELEPHONE_TEXT_SEEN, 1);
    }
    return 0;
}

// --- The room's task

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    // The request is resolved as elsewhere in the stage, then the reply is handed on to be refused
    // with the caption, without a look at which door was tried.
    constexpr s32 CAPTION_SHUT = 12;
    resolveInVerdance(request, reply);
    return refuseDoor(CAPTION_SHUT, reply);
}

s32 _act(const DirectionActionRequest& action) {
    enum Action : u8 { ACTION_DARRO = 1, ACTION_YREL, ACTION_SHUT_DOOR };
    if (action.actionId == ACTION_DARRO) {
        actor450800StartNurseryInteraction();
    } else if (action.actionId == ACTION_YREL) {
        actor450800StartNurseryCompanionDialogue();
    } else if (action.actionId == ACTION_SHUT_DOOR && gameFlagGetNibble(GAME_FLAG_B6_NURSERY_TALK_COUNT)) {
        evsStartScriptWithSkip(gActor450800NurseryShootingScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                               gActor450800NurseryShootingSkipScript);
    }
    return 0;
}

void _start(Task*) {
    companionRestoreFullHp();
    const s32 progress = _progress();
    // On a later visit one of the two re-entry scripts runs, chosen by whether the telephone still
    // waits for an answer. The return keeps the progress, the dialogue counter and the objective
    // from being set anew.
    if (progress != PROGRESS_NEW) {
        evsStartScript(progress == PROGRESS_IT_RINGS ? gActor450800NurseryReentryScript
                                                     : gActor450800NurseryAdvancedReentryScript,
                       EVENT_SCRIPT_HUD_KEEP);
        return;
    }
    // Written before the intro starts, so that the next entry already counts as a return.
    gameFlagSetNibble(GAME_FLAG_B6_NURSERY_PROGRESS, PROGRESS_IT_RINGS);
    gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
    objectiveSet(OBJECTIVE_B6_NURSERY_REACHED);
    evsStartScriptWithSkip(gActor450800NurseryIntroScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           gActor450800NurseryIntroSkipScript);
}

constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .start = _start};

// --- Who is here: Darro, who looks at her as she comes in, two golems that come later, and Darro once more,
// at the door

auto _gPlacements = placements({
    {.entryId = 104, .x = 5650, .z = 2400, .yaw = 2048},
    {.entryId = 105, .x = -1200, .z = -220, .yaw = 807},
    {.entryId = 105, .z = 0, .yaw = 853},
    {.entryId = 106, .x = 5350, .z = -20, .yaw = 3072},
});
// The entryId ties these rows to the placements above: 105 stands there twice and needs one row.
// 106 shares the task table of 104 but names index 3 in it.
auto _gResources = resources(
    {{.entryId = 104, .fileNumber = 508, .fileGroupIndex = 3, .taskTable = gActor450800NurseryActorTasks},
     {.entryId = 105, .fileNumber = 508, .fileGroupIndex = 3, .taskTable = gActor450800PawnGolemTasks},
     {.entryId = 106,
      .fileNumber = 508,
      .fileGroupIndex = 3,
      .taskIndex = 3,
      .taskTable = gActor450800NurseryActorTasks}});

} // namespace

// May be called again while it rings: a task that is already there is left alone, and so is the
// level it has reached. Otherwise a second one would drive the same sound.
void shelterB6NurseryStartAmbience() {
    if (!roomChild(_ambienceTask)) {
        _gRingingHeard = {};
        roomChildSpawn(_gAmbienceTaskDesc, 0, 0);
    }
}

ROOM_LOGIC(shelterB6NurseryRoomTask, _gRoom);

// --- What the stage's tables name

ROOM_VARIANTS(gShelterB6NurseryAreaVariants, {1, _gPlacements, _gResources});
