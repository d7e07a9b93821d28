/*
 * Takes a scene from waiting for a quiet room through its script to its end. The script only posts
 * numbers into the tracks' slots; the conducting task, called each frame, looks them up in its
 * plan and runs them. All scenes share the slots, so they are emptied before a script starts.
 */
#include "shared/scene/scene_task.h"

#include "gameplay/areas/area.h"
#include "gameplay/areas/disc_list.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scenes/room_quiet.h"
#include "main/models/model_textures.h"
#include "main/models/tmd.h"
#include "main/tasks/session.h"
#include "shared/scene/heroine.h"

#include <algorithm>

namespace {

struct Posted {
    s32 number, frame;
};
/// Only one script runs at a time, and so one scene.
Posted _gTracks[SCENE_TRACKS];
const Task* _gConductor; // its address alone: it may have ended

void _runTrack(Task* scene, const ConductedScene& plan, s32 track) {
    Posted& posted = _gTracks[track];
    const s32 number = posted.number;
    for (const SceneCue& cue : plan.cues) {
        // 0 is an empty slot. A number that the plan lacks does nothing and stays until it is
        // replaced or dropped.
        if (!number || cue.track != track || cue.number != number) {
            continue;
        }
        if (cue.each && cue.each(scene, posted.frame++)) {
            return;
        }
        // Emptied before `once` runs, so that this may post the next cue on its own track. An
        // `each` that posts there has to give true, or its new cue is wiped here.
        posted = {};
        if (cue.once) {
            cue.once(scene);
        }
        return;
    }
}

} // namespace

void sceneConduct(Task* scene, ScenePhase& phase, const ConductedScene& plan) {
    _gConductor = scene;
    if (phase == SCENE_WAITS && roomIsQuiet()) {
        sceneDropCues();
        if (plan.begin) {
            plan.begin(scene);
        }
        evsStartScriptWithSkip(plan.script, EVENT_SCRIPT_HUD_HIDE_RESTORE, plan.skipScript);
        phase = SCENE_RUNS;
    } else if (phase == SCENE_RUNS && evsIsScriptRunning()) {
        // Tracks go upwards: a cue posted to a higher track by a lower one still runs in this
        // frame.
        for (s32 track = 0; track != SCENE_TRACKS; track++) {
            _runTrack(scene, plan, track);
        }
    } else if (phase == SCENE_RUNS) {
        // Written before the task can end, since `phase` lies in its memory.
        phase = SCENE_IS_OVER;
        if (plan.end) {
            plan.end(scene);
        } else {
            taskKill(scene);
        }
    }
}

void sceneShiftTextures(const Task* body, u8 entryId) {
    GameLocationKey location = gGameSession->location;
    areaSyncLocationVariant(&location);
    const AreaVariant* const variant = areaGetVariant(&location);
    for (const AreaPlacement& placement : discList(variant ? variant->placements : nullptr)) {
        if (placement.entryId == entryId) {
            tmdSetTextureOffsets(body->extra.tmd, placement.texturePageOffset, placement.clutRowOffset);
            return;
        }
    }
}

// The kept address is only compared with the tasks in the list, never followed.
Task* sceneConductor() {
    Task* task = gTaskDefaultList.next;
    while (task && task != _gConductor) {
        task = task->node.next;
    }
    return task;
}

void scenePostCue(s32 trackAndNumber) {
    // Track 1, number 2 arrive as 0x102. The track has to be below SCENE_TRACKS.
    _gTracks[trackAndNumber >> 8] = {trackAndNumber & 0xFF, 0};
}

void sceneDropCues() {
    std::ranges::fill(_gTracks, Posted{});
}

void scenePlayerHide() {
    tellHeroine(GAME_ACTOR_MESSAGE_SET_MODEL_DRAW, PLAYER_ACTOR_MODEL_DRAW_HIDE_KEEP);
}
void scenePlayerShow() {
    tellHeroine(GAME_ACTOR_MESSAGE_SET_MODEL_DRAW, PLAYER_ACTOR_MODEL_DRAW_SHOW_ALLOCATE);
}

void scenePlayerPlays(SceneClips& clips, s32 number, s32 blendFrames, bool meetsWalls) {
    AnimationPlayRequest request = scriptRequest(number, blendFrames, meetsWalls);
    request.source.sets = clips.byNumber;
    tellHeroine(ANIMATION_MESSAGE_INSTALL_AND_PLAY, &request);
}
