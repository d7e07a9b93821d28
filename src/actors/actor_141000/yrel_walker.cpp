// Yrel in the pod tunnel: she walks or runs, blinks, and opens her mouth.
#include "actors/actors.h"
#include "shared/actor/figure.h"
#include "shared/companion/face.h"

namespace {

constexpr s32 PARTS = 19;
CY_MODEL("actor_141000", CY_actors_actor_141000_actor_141000_gYrelBody, PARTS);
CLIP_LIST(_gActor141000YrelAnimationSets, "actor_141000", PARTS, //
          _gPodTunnelYrelStandClip, _gPodTunnelYrelRunClip, _gPodTunnelYrelLookAroundClip,
          _gPodTunnelYrelCallClip,
          _gPodTunnelYrelListenClip, // 5
          _gPodTunnelYrelNodClip, _gPodTunnelYrelPointClip, _gPodTunnelYrelTurnClip,
          _gPodTunnelYrelShakeHeadClip,
          _gPodTunnelYrelWalkClip); // 10

// --- Her face

constexpr s32 EYES_WORDS = 250, MOUTH_WORDS = 140;
COMPANION_FACE_PICTURE("actor_141000", _gEyesOpen, _gActor141000YrelEyesOpenPixels, EYES_WORDS);
COMPANION_FACE_PICTURE("actor_141000", _gEyesHalfOpen, _gActor141000YrelEyesHalfOpenPixels, EYES_WORDS);
COMPANION_FACE_PICTURE("actor_141000", _gEyesClosed, _gActor141000YrelEyesClosedPixels, EYES_WORDS);
COMPANION_FACE_PICTURE("actor_141000", _gMouthClosed, _gActor141000YrelMouthClosedPixels, MOUTH_WORDS);
COMPANION_FACE_PICTURE("actor_141000", _gMouthOpen, _gActor141000YrelMouthOpenPixels, MOUTH_WORDS);
constexpr PlayerActorFacePart _gEyes = {.place = {0, 64, 25, 20}, .frameTicks = 2};
constexpr RECT _gMouth = {12, 96, 14, 20};

GpuImageUpload* const _gBlink[] = {_gEyesClosed, _gEyesHalfOpen, _gEyesOpen, nullptr};

struct YrelWork : Figure<PARTS> {
    u8 blinks, blinkDelay, blinkFrame;
};

s32 _setFace(Task* task, s32 mode) {
    constexpr s32 BLINKS = 3, MOUTH_OPENS = 4;
    GpuImageUpload* const pictures[] = {_gEyesOpen,     _gEyesClosed, _gEyesOpen,
                                        _gEyesHalfOpen, _gMouthOpen,  _gMouthClosed};
    if (mode < 0 || mode >= std::ssize(pictures)) {
        return 0;
    }
    actorRenderUploadTexture(task, pictures[mode], mode < MOUTH_OPENS ? &_gEyes.place : &_gMouth);
    if (mode == BLINKS) {
        YrelWork& yrel = workOf<YrelWork>(task);
        yrel.blinks = 1;
        yrel.blinkDelay = _gEyes.frameTicks;
        yrel.blinkFrame = 0;
    }
    return 0;
}

void _update(Task* task) {
    YrelWork& yrel = workOf<YrelWork>(task);
    figureUpdate(task);
    playerActorTickFacePart(task, _gEyes, _gBlink, yrel.blinks, yrel.blinkDelay, yrel.blinkFrame);
}

constexpr auto _gActor141000YrelMessages =
    messageTable({{ACTOR_COMMAND_MESSAGE_APPLY, onMessage<figureChoosePace>},
                  {ACTOR_MESSAGE_SET_TEXTURE_MODE, onMessage<_setFace>}},
                 FIGURE_ANSWERS);
constexpr FigureSpec _gYrel = {
    .clips = _gActor141000YrelAnimationSets,
    .messages = _gActor141000YrelMessages,
    .paces = {{.speed = 32 * FIGURE_STEP, .clip = 10}, {.speed = 48 * FIGURE_STEP, .clip = 2}},
    .shadowSize = 512,
    .isLitAlways = true,
};

} // namespace

TaskDesc gActor141000YrelWalkerTaskDesc =
    figureRow(figureTask<YrelWork, _gYrel, _update>, &CY_actors_actor_141000_actor_141000_gYrelBody);
