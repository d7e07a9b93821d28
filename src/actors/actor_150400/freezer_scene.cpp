// The control room's film of the freezer: the Ostrane golem walks through it, and two panels slide open.
#include "actors/shelter_scenes.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/scripts/script_rows.h"
#include "gameplay/views/wanted_view.h"
#include "main/disc/stream.h"
#include "main/flow/view_pictures.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/scenes/script_scene.h"
#include "shared/figures/walker.h"
#include "stages/shelter/scene_updates.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"
#include "vantic/libgpu.h"

namespace {

constexpr s32 PARTS = 19;
CY_MODEL("actor_150400", _gGolemOstraneBody, PARTS);
CY_MODEL("actor_150400", _gGolemBeamSword, 1);
CY_MODEL("actor_150400", _gFreezerPanel, 1);
CLIP_LIST(_gClips, "actor_150400", PARTS, //
          _gOstraneGolemIdleClip, _gOstraneGolemGestureClip, _gOstraneGolemStanceEntryClip,
          _gOstraneGolemWalkClip);
// The fourth clip of _gClips, counted from 1. The spec walks with it, and the script already asks
// for it before he sets off.
constexpr s32 WALKS = 4;

constexpr AttachedPart _gSword[] = {{.row = 1, .joint = 7, .depth = 0}};
constexpr WalkerSpec _gGolem = {
    .clips = _gClips,
    .parts = _gSword,
    .partTasks = gActor150400OstraneGolemTaskDescriptors,
    .walkClips = {WALKS},
    .steps = {17},
    .arrivalClip = 1,
};

// --- The panels

enum PanelState : s32 { PANEL_IS_PLACED, PANEL_RESTS, PANEL_SLIDES };

// Each panel is a task of its own that is steered from outside through its state. PANEL_IS_PLACED
// lasts for one update and turns into PANEL_RESTS by itself, while PANEL_SLIDES stays until
// _setPanels changes it. Placing again puts a panel that has slid back to its start.
void _panelTask(Task* task) {
    constexpr s32 X = 730, Y = -1380, FIRST_Z = -4460, SECOND_Z = -4120;
    constexpr s32 LAST_X = 1026, STEP = 4, SEEN_IN_VIEW = 5;
    GfxCoord& root = rootOf(task);
    if (task->state == PANEL_IS_PLACED) {
        root.parent = &gGfxViewCoord;
        placeAt(root.coord, X, Y, task->spawnArg1.value == 1 ? FIRST_Z : SECOND_Z);
        task->state = PANEL_RESTS;
    } else if (task->state == PANEL_SLIDES) {
        // The limit applies before the step: from 730 it takes 74 updates to reach 1026, the next
        // gives 1030, and there it stays, since 1030 is cut to 1026 and gets 4 again.
        root.coord.t[0] = std::min<s32>(root.coord.t[0], LAST_X) + STEP;
    }
    root.composeStamp = 0;
    TmdObject& model = *task->extra.tmd;
    // Only the drawing depends on the view; a panel that slides goes on moving while it is hidden.
    const bool isSeen = wantedView() == SEEN_IN_VIEW;
    model.flags = isSeen ? 0 : TMD_HIDDEN | TMD_NO_BUFFER;
    model.otOffset = 0;
}
TaskDesc _gPanels[] = {taskRowWithModel(TASK_PRIORITY_CREATURE, _panelTask, &_gFreezerPanel), TASK_ROW_END};

// Finds the panels by their callback, so no pointers to them are kept and both change state
// together. If none has been spawned, nothing happens.
void _setPanels(s32 state) {
    for (Task* task = gTaskDefaultList.next; task; task = task->node.next) {
        if (task->callback == _panelTask) {
            task->state = state;
        }
    }
}

// --- The scene

constexpr s32 GOLEM = 0; // his placement
constexpr EvsSceneKey _gSceneKey = {5, 4, 11};
// His way runs 5170 units along x, from 6705 to 1535, with the other two coordinates unchanged.
constexpr ActorTransform _gGolemComes = {{6705, -500, -3316, 0}, {0, -1024, 0, 0}},
                         _gGolemGoes = {{1535, -500, -3316, 0}, {}};

void _playMovie() {
    taskSpawnFromTable(gShelterB1ControlRoomMovieTaskDescs, 0, 0, 0);
}
void _reloadMainCorridor() {
    constexpr s32 CHARACTERS = 1;
    // Shown alone, the scene changes neither the flag nor the area, and the calling script simply
    // runs on to its own end.
    if (sceneIsShownAlone()) {
        return;
    }
    SetDispMask(1);
    // The flag and the area updates are set before roomLeave, so that they are in place when the
    // corridor is asked for.
    gameFlagSetNibble(GAME_FLAG_CONTROL_ROOM_GOLEM_SCENE_SEEN, 1);
    loadingEnqueueCharacterResources(CHARACTERS);
    areaApplySavedUpdates(gShelterB1ControlRoomFreezerSceneAreaUpdates);
    roomLeave({.roomState = 1, .area = area::ShelterB2MainCorridor, .stage = STAGE_SHELTER, .warp = 4});
    streamFinishScene();
}

} // namespace

// clang-format off
EvsCommand gActor150400FreezerSceneScript[] = {
    sceneSelect(&_gSceneKey), sceneLoadSound(), scriptCaptions(2), scriptFadeOut(1),
    scriptPause(), sheIdles(), scriptHideWeapons(SCRIPT_PLAYERS),
    scriptRun(_setPanels, PANEL_IS_PLACED), scriptWait(0), scenePlay(), scriptPause(),
    // The film shows him: his own figure only takes part.
    scriptHideActor(GOLEM), scriptActorAt(GOLEM, &_gGolemComes),
    scriptActorPlays(GOLEM, &gScriptRequest<WALKS, 10>), scriptFadeBack(30), scriptPause(),
    scriptActorWalksTo(GOLEM, &_gGolemGoes), scriptPause(), scriptPause(), scriptLightBack(), scriptPause(),
    scriptRun(_setPanels, PANEL_SLIDES), scriptPause(), scriptFadeOut(60), scriptWait(60),
    scriptEndSkipping(), scriptRun(_playMovie), scriptWait(3), scriptRun(_reloadMainCorridor), scriptWait(60),
    scriptLetGo(), scriptFadeEnd(), scriptEnd(),
};
// Leaves out the golem's walk and the panels, but still plays the movie and calls
// _reloadMainCorridor, because the seen flag and the change of room depend on that call.
EvsCommand gActor150400FreezerSceneSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptCleanUp(), scriptRun(_playMovie), scriptWait(3),
    scriptRun(_reloadMainCorridor), scriptWait(60), scriptView(3), scriptRestoreWeapons(SCRIPT_PLAYERS),
    scriptLightBack(), scriptBlackBack(), scriptWait(8), scriptLetGo(), scriptEnd(),
};
// clang-format on

void actor150400SpawnSlidingModels() {
    // The number tells the panels apart: 1 stands at z -4460, and 2 at -4120.
    for (const s32 panel : {1, 2}) {
        taskSpawnFromTable(_gPanels, 0, panel, 0);
    }
}

TaskDesc gActor150400OstraneGolemTaskDescriptors[] = {
    taskRowWithModel(TASK_PRIORITY_CREATURE, walkerTask<Walker<PARTS>, _gGolem>, &_gGolemOstraneBody),
    taskRowWithModel(TASK_PRIORITY_CREATURE, attachedPartStay, &_gGolemBeamSword),
    TASK_ROW_END,
};
