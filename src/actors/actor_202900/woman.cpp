// A woman with glasses, who is in the cafeteria when Kesra comes in.
#include "actors/tower_scene_clips.h"
#include "actors/tower_scenes.h"
#include "gameplay/heroine/heroine_clips.h"
#include "main/sound/sound.h"
#include "shared/clips/cues.h"
#include "shared/figures/person_parts.h"
#include "shared/figures/walker.h"

namespace {

constexpr s32 PARTS = 19;
CY_MODEL("actor_202900", _gZelkWoman2Body, PARTS);
CY_MODEL("actor_202900", _gZelkWoman2Glasses, 1);
CY_CLIP("actor_202900", _gMeridaneCafeteriaWomanOpeningClip, PARTS);
CY_CLIP("actor_202900", _gMeridaneCafeteriaWomanIdleClip, PARTS);
// The position is the clip's number, which is why the empty places are kept: WomanClip and the
// requests from outside count on 1 and 4.
AnimationSet* const _gClips[] = {nullptr, &_gMeridaneCafeteriaWomanOpeningClip, nullptr, nullptr,
                                 &_gMeridaneCafeteriaWomanIdleClip};
enum WomanClip : s16 { OPENING = 1, RESTS = 4 };

struct WomanWork : Walker<PARTS> {
    // The pose of the frame before, kept so that a pose lasting several frames is heard on its
    // first one.
    s32 heardPose;
};

// The walker moves on first, so the pose read here is this frame's. With poses 20, 21, 21, 22 the
// sound starts at the first 21 alone. Outside the opening clip the pose counts as 0, which makes
// the sound ready for another pass.
void _update(Task* task) {
    constexpr s32 HEARD_POSE = 21, SOUND = 0x5104000D;
    WomanWork& woman = workOf<WomanWork>(task);
    walkerUpdate(task);
    const s32 pose = woman.rig.clip == OPENING ? clipPose(woman.rig.context) : 0;
    if (pose == HEARD_POSE && woman.heardPose != HEARD_POSE) {
        sndEvtRequestScriptStart(SOUND);
    }
    woman.heardPose = pose;
}

/// They are seen even while she is hidden.
void _glassesTask(Task* task) {
    task->extra.tmd->flags = 0;
}

constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<walkerPlaySuddenly>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<walkerSetDrawFlags>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};
// The row is an index into gActor202900WomanTaskDescriptors, where the glasses come second;
// reordering that table would hang something else on her head.
constexpr AttachedPart _gGlasses[] = {{.row = 1, .joint = PERSON_HEAD, .depth = 0}};
constexpr WalkerSpec _gWoman = {
    .clips = _gClips,
    .parts = _gGlasses,
    .partTasks = gActor202900WomanTaskDescriptors,
    .messages = _gMessages,
    .firstClip = RESTS,
    .shade = WALKER_WITHOUT_SHADOW,
};

} // namespace

CY_CLIP("actor_202900", gMeridaneCafeteriaPlayerOpeningClip, KESRA_PARTS);

TaskDesc gActor202900WomanTaskDescriptors[] = {
    taskRowWithModel(TASK_PRIORITY_PROP, walkerTask<WomanWork, _gWoman, _update>, &_gZelkWoman2Body),
    taskRowWithModel(TASK_PRIORITY_PROP, _glassesTask, &_gZelkWoman2Glasses),
    TASK_ROW_END,
};
