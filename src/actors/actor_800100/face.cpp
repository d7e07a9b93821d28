// Darro's eyes and mouth.
#include "shared/companion/face.h"
#include "actors/actor_800100/actor_800100.h"

namespace {

// Holds the five pictures of his eyes and mouth and leaves their timing to the shared
// companionTickFace(). The counts of words follow from the places in _gFace: 21 by 8 halved is 84,
// 13 by 12 halved is 78, so a change of one needs the other.
constexpr s32 EYES_WORDS = 84, MOUTH_WORDS = 78;
COMPANION_FACE_PICTURE("actor_800100", _gEyesOpen, _gActor800100EyesOpenPixels, EYES_WORDS);
COMPANION_FACE_PICTURE("actor_800100", _gEyesHalfClosed, _gActor800100EyesHalfClosedPixels, EYES_WORDS);
COMPANION_FACE_PICTURE("actor_800100", _gEyesClosed, _gActor800100EyesClosedPixels, EYES_WORDS);
COMPANION_FACE_PICTURE("actor_800100", _gMouthClosed, _gActor800100MouthClosedPixels, MOUTH_WORDS);
COMPANION_FACE_PICTURE("actor_800100", _gMouthOpen, _gActor800100MouthOpenPixels, MOUTH_WORDS);

// The ticks are frames for each picture; darro_test.cpp counts on 4 for the eyes and 8 for the
// mouth.
constexpr CompanionFace _gFace = {.eyesOpen = _gEyesOpen,
                                  .eyesHalfClosed = _gEyesHalfClosed,
                                  .eyesClosed = _gEyesClosed,
                                  .mouthClosed = _gMouthClosed,
                                  .mouthOpen = _gMouthOpen,
                                  .eyes = {.place = {0, 40, 21, 8}, .frameTicks = 4},
                                  .mouth = {.place = {8, 64, 13, 12}, .frameTicks = 8}};

} // namespace

void actor_800100::tickFace(Task* task) {
    companionTickFace(task, _gFace);
}
