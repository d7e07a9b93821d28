// Somebody calls by radio, and she follows the call onto the roof.
#include "gameplay/areas/area.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scenes/room_quiet.h"
#include "gameplay/scripts/script.h"
#include "gameplay/views/wanted_view.h"
#include "main/saves/mcsave.h"
#include "main/sound/sound.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/scenes/disc_script.h"
#include "rooms/kit/scenes/script_scene.h"
#include "shared/scene/heroine.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/sanctuary/sanctuary.h"

namespace {

// Plays the radio call as a task of the room and then sends her to the roof garden. The task waits
// until the room is quiet, starts the chatter and the script, and from then on watches for the
// script's end. The script speaks back through a cue function, which either changes the sounds at
// once or leaves a request in the task's spawnArg1 for its next run.
enum Sound : s32 { SOUND_CHATTER = 0x510C0007, SOUND_CLICK = 0x510C0008 };

CY_CLIP("meridane_sanctuary", _gMeridaneSanctuaryCutscenePlayerAnim00Clip, KESRA_PARTS);
AnimationSet* _gListens[] = {&_gMeridaneSanctuaryCutscenePlayerAnim00Clip};

/// In a view of her own, without her weapon.
void _placeHer() {
    constexpr ActorTransform PLACE = {.pos = {-7600, 0, -4400, 0}};
    constexpr u8 VIEW = 14;
    const AnimationPlayRequest listens = {.source = {.sets = _gListens},
                                          .animationId = 0,
                                          .blend = ANIMATION_BLEND_RESET,
                                          .blendFrames = 15,
                                          .enableWorldCollision = 1};
    playerActorRemoveEquipment();
    tellHeroine(ANIMATION_MESSAGE_INSTALL_AND_PLAY, &listens);
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &PLACE);
    wantedView() = VIEW;
}

void _cutsceneTask(Task* task);
// The click needs no task and is handled first. The other cues are stored only if the room still
// has the cutscene task; CUE_HOLD stores 0 and so withdraws a placement not yet carried out.
void _requestCutsceneCue(s32 cue) {
    enum Cue : s32 { CUE_HOLD, CUE_PLACE_HER, CUE_CLICK };
    if (cue == CUE_CLICK) {
        sndEvtRequestScriptStop(SOUND_CHATTER, 0);
        sndEvtRequestScriptStart(SOUND_CLICK);
    } else if (Task* const call = roomChild(_cutsceneTask);
               call && (cue == CUE_HOLD || cue == CUE_PLACE_HER)) {
        call->spawnArg1 = cue;
    }
}

ROOM_SCRIPT("meridane_sanctuary", _gMeridaneSanctuaryDepartureScript, 9, //
            {4, _requestCutsceneCue}, {6, _requestCutsceneCue});
// Binds no cue function, so a skipped call requests no placement or sound from here.
ROOM_SCRIPT("meridane_sanctuary", _gMeridaneSanctuaryDepartureSkipScript, 5);

/// spawnArg1: 1 when she is to be placed in this frame.
void _cutsceneTask(Task* task) {
    constexpr s32 BLEND_FRAMES = 15;
    constexpr GameLocationKey ROOF_GARDEN = {
        .roomState = 1, .area = area::MeridaneRoofGarden, .stage = STAGE_MERIDANE, .warp = 2};
    // While the room is busy the task stays in state 0 and tries again at its next run, so nothing
    // of the scene has begun yet.
    if (task->state == 0) {
        if (!roomIsQuiet()) {
            return;
        }
        scenePlayerStands(BLEND_FRAMES);
        sndEvtRequestScriptStart(SOUND_CHATTER);
        evsStartScriptWithSkip(_gMeridaneSanctuaryDepartureScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                               _gMeridaneSanctuaryDepartureSkipScript);
        task->state = 1;
    } else if (!evsIsScriptRunning()) {
        // The end of the script is tested before the request, so a placement still pending then is
        // dropped: she is leaving anyway.
        roomLeave(ROOF_GARDEN);
        taskKill(task);
    } else if (task->spawnArg1.value) {
        // Cleared first, so that one cue places her once and not in every frame.
        task->spawnArg1 = 0;
        _placeHer();
    }
}
TaskDesc _gCutsceneTaskDesc = taskRow(TASK_PRIORITY_PROP, _cutsceneTask);

} // namespace

void sanctuary::startRadioCall() {
    roomChildSpawn(_gCutsceneTaskDesc, 0, 0);
}
