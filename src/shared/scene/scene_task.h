// A scene that a task conducts: as soon as no menu is open it starts the script, carries out the cues that
// the script posts, and is over with it. Tracks run side by side, one cue at a time on each:
//
//     enum Track : s32 { HER_TRACK, SPARKS };
//     constexpr SceneCue _gCues[] = {{HER_TRACK, 1, _placeHer}, {SPARKS, 9, _dropSparks}};
//     constexpr ConductedScene _gScene = {_gScript, _gSkipScript, _gCues, .begin = _begin, .end = _leave};
//
//     sceneConduct(task, work.phase, _gScene); // each frame
//
//     scriptCue(SPARKS, 9), // in the script
#pragma once

#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scripts/script_rows.h"

#include <span>

constexpr s32 SCENE_TRACKS = 4;

struct SceneCue {
    using Once = void (*)(Task* scene);
    /// In each frame, which count from 0, until it gives false or another cue comes.
    using Each = bool (*)(Task* scene, s32 frame);

    s32 track, number;
    Once once = nullptr;
    Each each = nullptr;

    constexpr SceneCue(s32 onTrack, s32 posted, Once run) : track(onTrack), number(posted), once(run) {}
    constexpr SceneCue(s32 onTrack, s32 posted, Each run) : track(onTrack), number(posted), each(run) {}
};

struct ConductedScene {
    EvsCommand *script, *skipScript;
    std::span<const SceneCue> cues;
    void (*begin)(Task* scene) = nullptr; // before the script
    void (*end)(Task* scene) = nullptr;   // after it; without one the task ends
};

enum ScenePhase : u8 { SCENE_WAITS, SCENE_RUNS, SCENE_IS_OVER };

/// `phase` lies in the task's work, and is zeroed at first.
void sceneConduct(Task* scene, ScenePhase& phase, const ConductedScene& plan);

/// Shifts the textures of the scene's body as the room's placement with this entry says, if there is one.
void sceneShiftTextures(const Task* body, u8 entryId);

/// The task that called sceneConduct() last, also when its scene is over; null when it has gone.
Task* sceneConductor();

/// The cue takes the place of the track's last one. Number 0 only ends that.
void scenePostCue(s32 trackAndNumber);
/// For skip scripts: ends whatever a cue was still doing.
void sceneDropCues();

/// Clips that only this scene gives the heroine, for scenePlayerPlays(): those of a CLIP_LIST, from 1 on.
struct SceneClips {
    AnimationSet* byNumber[KESRA_BANK_SETS];

    template <size_t COUNT> constexpr explicit SceneClips(AnimationSet* const (&clips)[COUNT]) : byNumber() {
        for (size_t i = 0; i != COUNT; i++) {
            byNumber[i] = clips[i];
        }
    }
};
/// Cues run when this frame's models are already on their way to the screen, so her buffer stays.
void scenePlayerHide();
void scenePlayerShow();
/// At once without frames to blend.
void scenePlayerPlays(SceneClips& clips, s32 number, s32 blendFrames = 0, bool meetsWalls = true);

constexpr EvsCommand scriptCue(s32 track, s32 number) {
    return scriptRun(scenePostCue, track << 8 | number);
}
