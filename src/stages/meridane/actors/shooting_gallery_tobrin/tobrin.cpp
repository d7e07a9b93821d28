// Tobrin in the shooting gallery: he telephones, tells stories, and asks which course it shall be.
#include "shared/figures/person_parts.h"
#include "shared/figures/walker.h"
#include "stages/meridane/actors/tower_figures.h"

namespace {

// The body model, each clip and the walker's template have to agree on this number of parts. The
// glasses are a model of one part with a task of their own.
constexpr s32 PARTS = 20;
CY_MODEL("parking_tobrin", _gTobrinBody, PARTS);
CY_MODEL("parking_tobrin", _gTobrinGlasses, 1);

#define CLIP(name) CY_CLIP("shooting_gallery_tobrin", name, PARTS)

CLIP(_gGalleryTobrinPhoneListenClip);
CLIP(_gGalleryTobrinPhoneTalkClip);
CLIP(_gGalleryTobrinQuipLineClip);
CLIP(_gGalleryTobrinTeaseLineClip);
CLIP(_gGalleryTobrinWarnLineClip);
CLIP(_gGalleryTobrinPhoneAnswerClip);
CLIP(_gGalleryTobrinHangUpNodClip);
CLIP(_gGalleryTobrinTalkClip);
CLIP(_gGalleryTobrinTalkEndClip);
CLIP(_gGalleryTobrinCorrectHimselfShakeHeadClip);
CLIP(_gGalleryTobrinCorrectHimselfLineEndClip);
CLIP(_gSoldierBStrideWalkAnimAnim08Clip);
CLIP(_gSoldierBStrideWalkAnimAnim09Clip);
CLIP(_gSoldierBStrideWalkAnimAnim10Clip);
CLIP(_gTobrinStory17Clip);
CLIP(_gGalleryTobrinGalleryIdleClip);
CLIP(_gGalleryTobrinGalleryAskClip);
CLIP(_gGalleryTobrinGalleryTalkClip);
CLIP(_gGalleryTobrinGalleryTeaseLineClip);
CLIP(_gGalleryTobrinGalleryReactClip);
CLIP(_gGalleryTobrinLevelQuestionClip);
CLIP(_gGalleryTobrinLevelReplyClip);

// A clip's number is its place in this table, so no row can be dropped or moved without changing
// the numbers that name it. 0, 16 and 17 are empty and keep the later clips in place: the
// gallery's idle clip is 18, the level reply 24.
AnimationSet* const _gTobrinAnimationSets[] = {
    nullptr,
    &_gGalleryTobrinPhoneListenClip,
    &_gGalleryTobrinPhoneTalkClip,
    &_gGalleryTobrinQuipLineClip,
    &_gGalleryTobrinTeaseLineClip,
    &_gGalleryTobrinWarnLineClip, // 5
    &_gGalleryTobrinPhoneAnswerClip,
    &_gGalleryTobrinHangUpNodClip,
    &_gGalleryTobrinTalkClip,
    &_gGalleryTobrinTalkEndClip,
    &_gGalleryTobrinCorrectHimselfShakeHeadClip, // 10
    &_gGalleryTobrinCorrectHimselfLineEndClip,
    &_gSoldierBStrideWalkAnimAnim08Clip,
    &_gSoldierBStrideWalkAnimAnim09Clip,
    &_gSoldierBStrideWalkAnimAnim10Clip,
    &_gTobrinStory17Clip, // 15
    nullptr,
    nullptr,
    &_gGalleryTobrinGalleryIdleClip,
    &_gGalleryTobrinGalleryAskClip,
    &_gGalleryTobrinGalleryTalkClip, // 20
    &_gGalleryTobrinGalleryTeaseLineClip,
    &_gGalleryTobrinGalleryReactClip,
    &_gGalleryTobrinLevelQuestionClip,
    &_gGalleryTobrinLevelReplyClip,
};

// Row 1 is the second entry of gShootingGalleryTobrinTobrinTaskDescs, the task with the glasses'
// model. If the tasks change their order, this number has to follow.
constexpr AttachedPart _gGlasses[] = {{.row = 1, .joint = PERSON_HEAD}};
// Clip numbers count in the table above: firstClip 12 is _gSoldierBStrideWalkAnimAnim08Clip,
// arrivalClip 1 is the one where he listens to the telephone. The task table can be named here
// ahead of its definition because tower_figures.h declares it.
constexpr WalkerSpec _gTobrin = {
    .clips = _gTobrinAnimationSets,
    .parts = _gGlasses,
    .partTasks = gShootingGalleryTobrinTobrinTaskDescs,
    .firstClip = 12,
    .walkClips = {4},
    .steps = {12},
    .arrivalClip = 1,
    .shade = 192,
};

} // namespace

TaskDesc gShootingGalleryTobrinTobrinTaskDescs[] = {
    taskRowWithModel(TASK_PRIORITY_PROP, walkerTask<Walker<PARTS>, _gTobrin>, &_gTobrinBody),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow, &_gTobrinGlasses),
};
