// What Tobrin does in the shooting gallery that no word in a clip's name tells: he holds a telephone.
#include "discmake/content/figures/person_gestures.h"

namespace {

constexpr PersonPose _phone(Angles head, Angles waist = {}) {
    return {.waist = waist, .head = head, .right = {.forward = 62, .out = 26, .bend = 128}};
}

RecordArrays _listenOnPhone() {
    return withStillPart(
        personClip({{26, _phone({-6, 14, 8})}, {30, _phone({2, 20, 8}, {0, 6, 0})}}, CLIP_LOOPS));
}
RecordArrays _talkOnPhone() {
    return withStillPart(personClip(
        {{12, _phone({6, 10, 6})}, {12, _phone({-8, 16, 8})}, {14, _phone({4, 24, 8}, {0, 10, 0})}},
        CLIP_LOOPS));
}
RecordArrays _stand() {
    return withStillPart(gestures::stand());
}

const ClipContent _gClips[] = {
    {"_gGalleryTobrinPhoneListenClip", _listenOnPhone},
    {"_gGalleryTobrinPhoneTalkClip", _talkOnPhone},
    {"_gGalleryTobrinPhoneAnswerClip", _talkOnPhone},
    {"shooting_gallery_tobrin/_gSoldierBStrideWalkAnimAnim08Clip", _stand},
};

} // namespace
