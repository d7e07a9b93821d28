// Yrel in the pod tunnel: she walks or runs, blinks, and opens her mouth.
#include "actors/shelter_scenes.h"
#include "shared/companion/face.h"
#include "shared/figures/figure.h"
#include "shared/figures/figure_eyes.h"

namespace {

constexpr s32 PARTS = 19;
CY_MODEL("actor_141000", CY_actors_actor_141000_actor_141000_gYrelBody, PARTS);
// Clips count from 1; the paces below use 2, the run, and 10, the walk.
CLIP_LIST(_gClips, "actor_141000", PARTS, //
          _gPodTunnelYrelStandClip, _gPodTunnelYrelRunClip, _gPodTunnelYrelLookAroundClip,
          _gPodTunnelYrelCallClip,
          _gPodTunnelYrelListenClip, // 5
          _gPodTunnelYrelNodClip, _gPodTunnelYrelPointClip, _gPodTunnelYrelTurnClip,
          _gPodTunnelYrelShakeHeadClip,
          _gPodTunnelYrelWalkClip); // 10

// --- Her face

constexpr s32 EYES_WORDS = 250, MOUTH_WORDS = 140;
// The sizes follow from the places on the texture, measured in units of 16 bits: the eyes take 25
// x 20 = 500 units, or 250 words.
u32 _gActor141000YrelEyesOpenPixels[EYES_WORDS], _gActor141000YrelEyesHalfOpenPixels[EYES_WORDS],
    _gActor141000YrelEyesClosedPixels[EYES_WORDS];
CY_ARRAY("actor_141000/_gActor141000YrelEyesOpenPixels", _gActor141000YrelEyesOpenPixels);
CY_ARRAY("actor_141000/_gActor141000YrelEyesHalfOpenPixels", _gActor141000YrelEyesHalfOpenPixels);
CY_ARRAY("actor_141000/_gActor141000YrelEyesClosedPixels", _gActor141000YrelEyesClosedPixels);
COMPANION_FACE_PICTURE("actor_141000", _gMouthClosed, _gActor141000YrelMouthClosedPixels, MOUTH_WORDS);
COMPANION_FACE_PICTURE("actor_141000", _gMouthOpen, _gActor141000YrelMouthOpenPixels, MOUTH_WORDS);
// 14 x 20 = 280 units of 16 bits, which is the 140 words of each mouth picture. A change of the
// rectangle needs a change of MOUTH_WORDS too.
constexpr RECT _gMouth = {12, 96, 14, 20};
// All three pictures go to the same place, each over the one before, so they must have the same
// size.
FigureEyes _gEyes = {.open = {{.pixels = _gActor141000YrelEyesOpenPixels}, {.operation = 255}},
                     .halfOpen = {{.pixels = _gActor141000YrelEyesHalfOpenPixels}, {.operation = 255}},
                     .closed = {{.pixels = _gActor141000YrelEyesClosedPixels}, {.operation = 255}},
                     .part = {.place = {0, 64, 25, 20}, .frameTicks = 2}};

// One message serves the whole face. Modes 4 and 5 change the mouth at once and leave the eyes
// alone; any other mode is for the eyes, and their answer is passed on.
s32 _setFace(Task* task, s32 mode) {
    constexpr s32 MOUTH_OPENS = 4, MOUTH_CLOSES = 5;
    if (mode == MOUTH_OPENS || mode == MOUTH_CLOSES) {
        actorRenderUploadTexture(task, mode == MOUTH_OPENS ? _gMouthOpen : _gMouthClosed, &_gMouth);
        return 0;
    }
    return figureSetEyesMode(task, mode);
}

// Commands choose her pace, texture modes go to _setFace, and FIGURE_ANSWERS supplies the answers
// common to figures.
constexpr auto _gMessages = messageTable({{ACTOR_COMMAND_MESSAGE_APPLY, onMessage<figureChoosePace>},
                                          {ACTOR_MESSAGE_SET_TEXTURE_MODE, onMessage<_setFace>}},
                                         FIGURE_ANSWERS);
// The first pace is the walk, the second the run, half as fast again: 48 steps against 32. Each
// must be matched with its clip, or her feet would not suit her speed.
constexpr FigureSpec _gYrel = {
    .clips = _gClips,
    .eyes = &_gEyes,
    .messages = _gMessages,
    .paces = {{.speed = 32 * FIGURE_STEP, .clip = 10}, {.speed = 48 * FIGURE_STEP, .clip = 2}},
    .shadowSize = 512,
    .keepsClip = true,
    .isLitAlways = true,
};

} // namespace

// She needs no start or update of her own, so the figure's task is used with the spec alone.
TaskDesc gActor141000YrelWalkerTaskDesc =
    figureRow(figureTask<Figure<PARTS>, _gYrel>, &CY_actors_actor_141000_actor_141000_gYrelBody);
