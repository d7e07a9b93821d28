// The island's observatory: the lift from the shelter ends here, Darro breaks down before he has seen any of
// it, and its dome lets in the first daylight. Both promenades begin here.
#include "actors/park_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/area_changes.h"
#include "gameplay/collision/grid_patch.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script_rows.h"
#include "gameplay/views/wanted_view.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "shared/clips/scene_clips.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

// --- Its tables. In its second state daylight falls in.

namespace {

WorldCoordPointLight _gVerdanceObservatoryDaylightPointLights[16];
// Points to the array above, which has 16 entries like the room's ordinary point lights in
// ROOM_POINT_LIGHTS.
WorldCoordRoomLights _gVerdanceObservatoryDaylightRoomLights = {.pointLights =
                                                                    _gVerdanceObservatoryDaylightPointLights};
ROOM_TABLE("verdance_observatory", _gVerdanceObservatoryDaylightPointLights);
ROOM_TABLE("verdance_observatory", _gVerdanceObservatoryDaylightRoomLights);

} // namespace

#define ROOM_NAME VerdanceObservatory
#define ROOM_MODULE "verdance_observatory"
#define ROOM_MESH "049E4"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 24
#define ROOM_ACTION_TRIGGERS 20
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 16
// The daylight map has 21 entries, as many as there are views in ROOM_VIEWS; a view added there
// needs one here too.
#define ROOM_TABLES(table) table(u8, DaylightViewMap, 21)
// The first state takes the tables as they are. The second replaces only the view map and the
// lights.
#define ROOM_STATES(same) same, STATE(.views = OWN(DaylightViewMap), .lights = &OWN(DaylightRoomLights))
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)  \
        view(8, 160, 9) view(9, 160, 9) view(10, 160, 9) view(11, 160, 9) view(12, 160, 9) view(13)          \
            view(14, 160, 9) view(15) view(16, 160, 9) view(17, 160, 9) view(18, 160, 9) view(19) view(20)   \
                view(21)
#define ROOM_WAYS_IN 3
#include "rooms/kit/room_tables.h"

namespace {

// Values of GAME_FLAG_SHELTER_DARRO_PROGRESS, 2 and 3. The code here compares for equality, so
// having broken down does not count as having talked.
enum DarroProgress : s32 { DARRO_HAS_TALKED = 2, DARRO_HAS_BROKEN_DOWN };
constexpr u8 VARIANT_WITH_DARRO = 1;
constexpr u8 VIEW_OF_DARRO = 2, VIEW_BESIDE_HIM = 3;

// --- Doors. He doesn't wait for her.

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    // Puts the observatory into variant 2, which is not VARIANT_WITH_DARRO, so he is no longer set
    // up when she returns.
    constexpr auto WITHOUT_HIM = areaChanges(STAGE_VERDANCE, {{area::VerdanceObservatory, 2}});
    resolveInVerdance(request, reply);
    const bool isWayOut =
        request.areaId == area::VerdanceSouthPromenade || request.areaId == area::VerdanceNorthPromenade;
    // Applied only when she really goes, since a query must not change the saved story. It needs
    // the breakdown behind him and his schedule still at the observatory; clearing the schedule
    // below makes the condition false, so it happens once. The lift is not one of these ways out.
    if (isWayOut && !request.queryOnly &&
        gameFlagGetNibble(GAME_FLAG_SHELTER_DARRO_PROGRESS) == DARRO_HAS_BROKEN_DOWN &&
        gameFlagGetNibble(GAME_FLAG_COMPANION_1_SCHEDULE) == DARRO_OBSERVATORY) {
        gameFlagSetNibble(GAME_FLAG_COMPANION_1_SCHEDULE, 0);
        areaApplySavedUpdates(WITHOUT_HIM);
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

/// Once both power plants run it goes farther than she wants.
void _takeLift(u8 area) {
    // Only while he has talked but not yet broken down. Once _arrive has raised the progress to 3,
    // riding the lift no longer touches his schedule.
    if (gameFlagGetNibble(GAME_FLAG_SHELTER_DARRO_PROGRESS) == DARRO_HAS_TALKED) {
        gameFlagSetNibble(GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_TERMINAL_ROOM_TO_CORRIDOR);
    }
    RoomEventMsg way = {.areaId = area, .warp = 4, .roomState = 1};
    // A single detour: the first ride after the second plant is cleared goes to the control room
    // by warp 3, whatever area was asked for. The flag is set before departing, so later rides go
    // to the chosen area by warp 4 again.
    if (gameFlagGetNibble(GAME_FLAG_POWER_PLANT_2_CLEARED) == 1 &&
        !gameFlagGetNibble(GAME_FLAG_CONTROL_ROOM_RETURN_TAKEN)) {
        gameFlagSetNibble(GAME_FLAG_CONTROL_ROOM_RETURN_TAKEN, 1);
        way.areaId = area::ShelterB1ControlRoom;
        way.warp = 3;
    }
    // The reply starts as a copy of the request, so whatever resolveInShelter doesn't set keeps
    // the requested value. The departure is then built from the reply alone.
    RoomEventMsg there = way;
    resolveInShelter(way, there);
    roomDepart({.stage = STAGE_SHELTER,
                .area = static_cast<u8>(there.areaId),
                .warp = there.warp,
                .roomState = static_cast<u8>(there.roomState),
                .facing = 1024,
                .sndEvent = 0x55070005});
}

// --- Scenes, each of them once

bool _isNew(s32 flag) {
    // Asking also marks the scene as seen, so a second call with the same flag gives false. Any
    // other condition has to be tested before this call, or the scene would be used up without
    // being shown.
    const bool isFirst = !gameFlagGetNibble(flag);
    gameFlagSetNibble(flag, 1);
    return isFirst;
}

// Plays one of two scenes, alone or with Darro, and both use up the same flag. That flag also
// tells verdanceObservatoryUpdateCompanionObstacle that he may stand in her way.
void _arrive() {
    if (!_isNew(GAME_FLAG_OBSERVATORY_COMPANION_SCENE_SEEN)) {
        return;
    }
    if (gameFlagGetNibble(GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND)) {
        objectiveSet(OBJECTIVE_OBSERVATORY_REACHED);
        evsStartScriptWithSkip(gActor450200SoloSceneScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                               gActor450200SoloSceneSkipScript);
    } else {
        objectiveSet(OBJECTIVE_OBSERVATORY_REACHED_WITH_DARRO);
        // Written before the script starts, so it holds whether the scene is watched or skipped.
        // _resolveDoor waits for this value before it lets him go.
        gameFlagSetNibble(GAME_FLAG_SHELTER_DARRO_PROGRESS, DARRO_HAS_BROKEN_DOWN);
        evsStartScriptWithSkip(gActor450200CompanionSceneScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                               gActor450200CompanionSceneSkipScript);
    }
}

// The story's state is written before the scene begins, so skipping it loses nothing. The flag
// marked here is also the one _start reads on later visits to decide whether the beams are lit.
void _letInLight() {
    constexpr s8 EVENT_DAYLIGHT = 21;
    constexpr s32 TALKS_ON_ISLAND = 6;
    if (!_isNew(GAME_FLAG_OBSERVATORY_LIGHT_SCENE_SEEN)) {
        return;
    }
    gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
    gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, TALKS_ON_ISLAND);
    gMcSaveData[0].state.sceneEvent = EVENT_DAYLIGHT;
    evsStartScriptWithSkip(gActor450200RoomVariantSceneScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           gActor450200RoomVariantSceneSkipScript);
}

SCENE_CLIPS(_gReturnClipBank, HerClip, 47, "verdance_observatory", KESRA_PARTS, //
            (SHE_HEARS_THE_GATE, _gVerdanceObservatoryPlayerLookRoundClip));

EvsCommand _gSceneScript[] = {
    scriptCaptions(12),
    scriptAddClips(GAME_TASK_SLOT_PLAYER, &_gReturnClipBank),
    scriptPlayerPlays(&gScriptRequest<SHE_HEARS_THE_GATE, 15, true>),
    scriptSound(0x55070009),
    scriptPause(),
    scriptWait(3),
    scriptLetGo(),
    scriptEnd(),
};
// Covers the cut with black while scriptCleanUp runs, then waits and ends with the same
// scriptLetGo and scriptEnd as the full scene.
EvsCommand _gSceneSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptCleanUp(), scriptBlackBack(),
    scriptWait(8), scriptLetGo(), scriptEnd(),
};

void _comeBack() {
    // The plant is tested first, and && stops there if it isn't cleared. The scene is thus not
    // marked as seen by an early visit and can still play later.
    if (gameFlagGetNibble(GAME_FLAG_POWER_PLANT_1_CLEARED) && _isNew(GAME_FLAG_OBSERVATORY_ROOM_SCENE_SEEN)) {
        evsStartScriptWithSkip(_gSceneScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gSceneSkipScript);
    }
}

// --- Messages

s32 _act(const DirectionActionRequest& action) {
    // The numbers come in with the action's request: the first four count from 1 to 4, and the
    // lift has 10. Unknown ones fall through to the default and do nothing.
    enum Action : u8 { ACTION_ARRIVAL = 1, ACTION_LIGHT, ACTION_DARRO, ACTION_RETURN, ACTION_LIFT = 10 };
    switch (action.actionId) {
    case ACTION_ARRIVAL:
        _arrive();
        break;
    case ACTION_LIGHT:
        _letInLight();
        break;
    case ACTION_DARRO:
        // The talk needs both his task and the view that shows him. From any other view the action
        // has no effect.
        if (gameGetTaskSlot(GAME_TASK_SLOT_COMPANION) && gGameSession->location.view == VIEW_OF_DARRO) {
            actor450200StartCompanionTalk();
        }
        break;
    case ACTION_RETURN:
        _comeBack();
        break;
    case ACTION_LIFT:
        // For the lift the argument carries the shelter area to ride to.
        _takeLift(action.argument);
        break;
    default:
        break;
    }
    return 0;
}

/// What a plate of metal tells has a file of its own.
s32 _read(s32 command) {
    // The plate's number is both the command to match and the caption to say from the other file.
    // Other commands are answered with 0 and say nothing here.
    constexpr s32 PLATE = 1, TEXTS = scriptFileAndLetters(1, 768, 0);
    if (command == PLATE) {
        captionSayFrom(TEXTS, PLATE, CAP_PLAYBACK_IN_PLACE);
    }
    return 0;
}

/// The beams are as bright as the last visit has left them, whichever task begins first.
void _start(Task*) {
    constexpr s32 BEAMS = 160;
    // Both are needed: a companion's task may exist while the room is in a variant that isn't his.
    // In the other case the obstacle still has to be placed, and the function called below moves
    // it out of reach when there is no companion.
    if (gameGetTaskSlot(GAME_TASK_SLOT_COMPANION) && gGameSession->location.variant == VARIANT_WITH_DARRO) {
        actor450200InitializeObservatoryCompanion();
    } else {
        verdanceObservatoryUpdateCompanionObstacle(0);
    }
    verdanceObservatorySetLightBeamIntensity(gameFlagGetNibble(GAME_FLAG_OBSERVATORY_LIGHT_SCENE_SEEN) ? BEAMS
                                                                                                       : 0);
}

/// He stays where he is, but other cameras would see through the wall.
void _showDarro(Task*) {
    constexpr s32 SHOWN = 4, HIDDEN = 2;
    const u8 view = wantedView();
    // View 3 hides him even during a scene, and view 2 shows him always. Any other view shows him
    // only while an event is running: in view 7 he is hidden, but appears there once eventState is
    // set.
    const bool isAway = view == VIEW_BESIDE_HIM || (view != VIEW_OF_DARRO && !gGameSession->eventState);
    companionSetDrawMode(isAway ? HIDDEN : SHOWN);
}

// Doors, actions and commands run only when a message comes, _start runs at the beginning, and
// _showDarro is the update, so his visibility follows the wanted view as it changes.
constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<_read>,
                              .start = _start,
                              .update = _showDarro};

// --- Who is here, by variant: Darro comes as her companion

WorldCollisionGrid _gVerdanceObservatoryCompanionObstacleTemplate;
CY_COLLISION("verdance_observatory_collision_03E50", _gVerdanceObservatoryCompanionObstacleTemplate);

// Variant 1 brings only the table of scene tasks, not a placed figure; that is why ROOM_VARIANTS
// pairs it with gNobody.
auto _gVariant1Resources = resources({{.entryId = AREA_ENTRY_SCENES,
                                       .fileNumber = 502,
                                       .fileGroupIndex = 3,
                                       .taskTable = gActor450200SceneTaskDescs}});

} // namespace

/// Until he has broken down nobody has to walk round him.
void verdanceObservatoryUpdateCompanionObstacle(s32) {
    constexpr s32 OUT_OF_REACH = 10000, BEFORE_HIM = 200;
    const Task* const darro = gameGetTaskSlot(GAME_TASK_SLOT_COMPANION);
    const Task* const followed = darro ? darro : gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (!followed) {
        return;
    }
    // A copy, so the offsets below move only the obstacle and not the actor.
    MATRIX place = playerActorRoot(followed).coord;
    // The condition covers the whole left side: the offset is 0 only if he is here and the scene
    // has been seen, otherwise 10000. An obstacle placed round the player herself is thus always
    // out of reach and can't block her.
    place.t[1] += darro && gameFlagGetNibble(GAME_FLAG_OBSERVATORY_COMPANION_SCENE_SEEN) ? 0 : OUT_OF_REACH;
    // Moved along z by a fixed amount, whichever way he is turned.
    place.t[2] -= BEFORE_HIM;
    gridPatchApplyBoxAround(_gVerdanceObservatoryCompanionObstacleTemplate, place);
}

ROOM_LOGIC(verdanceObservatoryRoomTask, _gRoom);

ROOM_VARIANTS(gVerdanceObservatoryAreaVariants, {1, gNobody, _gVariant1Resources});
