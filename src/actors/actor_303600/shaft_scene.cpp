// The flying boss goes down the shaft: a film whose cues command the actors and make the picture white.
#include "actors/actor_303600/actor_303600.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/effects/effect.h"
#include "main/disc/stream.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/screen_overlay.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/scenes/script_scene.h"
#include "shared/kit/creature.h"
#include "shared/scene/fade.h"
#include "shared/scene/room_child.h"
#include "shared/scene/scene_task.h"
#include "stages/verdance/verdance_areas.h"
#include "vantic/libgpu.h"

namespace {

struct SceneWork {
    ScenePhase phase;
    bool hasEnded; // the actors know
};

constexpr EvsSceneKey _gActor303600CutsceneSceneKey = {6, 12, 11};

// --- Covers

constexpr RoomFade _gFromWhite = {.from = 255, .to = 0, .step = 4, .isLight = true},
                   _gToWhite = {.from = 0, .to = 255, .step = 4, .isLight = true},
                   _gToWhiteFast = {.from = 0, .to = 255, .step = 8, .isLight = true};

/// Over the room's picture, but behind all figures.
void _blackCoverTask(Task*) {
    // A place 48 entries before the end of the ordering table, whose high entries are drawn first.
    constexpr s32 FURTHEST = GPU_OT_ENTRIES - 32 - 16;
    screenBlackDraw(FURTHEST);
}
TaskDesc _gBlackCover = taskRow(TASK_PRIORITY_PROP, _blackCoverTask);

// Both the cue and the skip script come here, so a scene skipped after cue 8 finds the cover
// already there and adds no second one.
void _coverRoom() {
    if (!roomChild(_blackCoverTask)) {
        roomChildSpawn(_gBlackCover, 0, 0);
    }
}

// --- Commands

void _tellActors(u16 command) {
    // Only the address of this local travels with the message, so receivers have to read it before
    // the dispatch returns.
    ActorCommand order = {.context = {}, .command = command};
    // Stage and area go along so that an actor can compare them with its own key and leave orders
    // for other places alone.
    order.context.bytes[0] = gGameSession->location.stage;
    order.context.bytes[1] = gGameSession->location.area;
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), SCENE_MESSAGE_BROADCAST_TO_ACTORS,
                        taskMessageWord(&order), ACTOR_COMMAND_MESSAGE_APPLY);
}
// A cue is a plain function that gets just the task, so the command's number has to be part of the
// function itself.
template <u16 COMMAND> void _tells(Task*) {
    _tellActors(COMMAND);
}

// Both scripts run this, and a skip can come after the film has already told the end. The flag in
// the conductor's work keeps command 9 from going out twice. Without a conductor nothing is sent.
void _tellEnd() {
    constexpr u16 END = 9;
    Task* const scene = sceneConductor();
    if (scene && !workOf<SceneWork>(scene).hasEnded) {
        workOf<SceneWork>(scene).hasEnded = true;
        _tellActors(END);
    }
}

// The second number is the one that scriptCue names. The script does not take them in order: 6
// runs before 4 and 7 before 8, so that each fade from white follows a fade to white.
constexpr SceneCue _gCues[] = {
    {0, 1, _tells<1>},
    {0, 2, _tells<2>},
    {0, 3, _tells<3>},
    {0, 4,
     [](Task*) {
         // The actors change while the picture is white from cue 6, and only then does it clear.
         _tellActors(4);
         roomFadeStart(_gFromWhite, 0);
     }},
    {0, 5, _tells<5>},
    {0, 6, [](Task*) { roomFadeStart(_gToWhiteFast, 0); }},
    {0, 7, [](Task*) { roomFadeStart(_gToWhite, 0); }},
    {0, 8,
     [](Task*) {
         // The cover goes up behind the white of cue 7, so the room is already black when the
         // picture clears.
         _coverRoom();
         roomFadeStart(_gFromWhite, 0);
     }},
};

// --- The scene

void _lockControls() {
    roomEffectRequestCancelCy();
    gAttachmentState.flags |= ATTACHMENT_FLAG_INTERRUPT;
}

// clang-format off
EvsCommand _gActor303600ShaftFigureCutsceneScript[] = {
    scriptCaptions(1), sceneSelect(&_gActor303600CutsceneSceneKey), scriptWait(2), sceneLoadSound(),
    scriptRun(_lockControls), scriptCue(0, 1), scriptPause(), scriptWait(2), scenePlay(), scriptPause(),
    scriptCue(0, 2), scriptMusicStop(150), scriptPause(), scriptCue(0, 3), scriptPause(), scriptCue(0, 6),
    scriptPause(), scriptCue(0, 4), scriptPause(), scriptCue(0, 5), scriptPause(), scriptCue(0, 7),
    scriptPause(), scriptCue(0, 8), scriptPause(), sceneFinish(), sceneCancel(), scriptPause(),
    scriptRun(_tellEnd), scriptPause(), scriptWait(3), scriptEnd(),
};
// The screen goes black first, so that the end command, the cover and the stopping of a fade that
// is still under way happen unseen. The cleaning up also comes before the black is taken away.
EvsCommand _gActor303600ShaftFigureCutsceneSkipScript[] = {
    scriptBlack(), scriptWait(8), scriptRun(_tellEnd), scriptRun(_coverRoom), scriptRun(roomFadeEnd),
    scriptWait(2), scriptCleanUp(), scriptBlackBack(), scriptWait(8), scriptEnd(),
};
// clang-format on

constexpr ConductedScene _gScene = {
    .script = _gActor303600ShaftFigureCutsceneScript,
    .skipScript = _gActor303600ShaftFigureCutsceneSkipScript,
    .cues = _gCues,
    .end =
        [](Task* scene) {
            // The scene ends by leaving for another area, so nothing here takes the black cover
            // down or gives the old room back.
            roomLeave({.roomState = 1, .area = area::VerdanceR31, .stage = STAGE_VERDANCE, .warp = 1},
                      ROOM_LEAVING_AFTER_BATTLE);
            taskKill(scene);
        },
};

// The first run only gets the work, and conducting begins with the next. While the allocation
// fails the state stays 0, so it is tried again instead of conducting without a phase.
void _sceneTask(Task* task) {
    if (task->state != 0) {
        sceneConduct(task, workOf<SceneWork>(task).phase, _gScene);
    } else if (enemyAllocWork<SceneWork>(nullptr, task)) {
        task->state = 1;
    }
}

} // namespace

TaskDesc gActor303600CutsceneFadeTaskDescriptors[] = {taskRow(TASK_PRIORITY_PROP, _sceneTask), TASK_ROW_END};
