// What Tobrin does in the shooting gallery that no word in a clip's name tells: he holds a telephone.
#include "discmake/content/figures/kit/person_gestures.h"

namespace {

/// At his ear, wherever his head goes: it leans to that hand.
constexpr PersonPose _phone(Angles head, Angles waist = {}) {
    constexpr Point BEFORE_SHOULDER = {142, -1345, 140}; // his wrist, with the hand up at his ear
    return {.waist = waist,
            .head = head,
            .right = {.out = 0, .reach = 1, .wrist = BEFORE_SHOULDER, .barrel = {124, 0, -14}},
            .left = {.out = 8, .bend = 18}};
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
/// He nods, and speaks his last words into it.
RecordArrays _hangUp() {
    PersonPose down = _phone({});
    down.right.reach = 0;
    down.right.out = 8;
    down.right.bend = 18;
    return withStillPart(personClip({{0, _phone({4, 24, 8})},
                                     {9, _phone({-14, 16, 6})},
                                     {10, _phone({2, 16, 6})},
                                     {60, _phone({-4, 12, 6})},
                                     {24, down}},
                                    CLIP_HOLDS));
}
RecordArrays _stand() {
    return withStillPart(gestures::stand());
}

const ClipContent _gClips[] = {
    {"_gGalleryTobrinPhoneListenClip", _listenOnPhone},
    {"_gGalleryTobrinPhoneTalkClip", _talkOnPhone},
    {"_gGalleryTobrinPhoneAnswerClip", _talkOnPhone},
    {"_gGalleryTobrinHangUpNodClip", _hangUp},
    {"shooting_gallery_tobrin/_gSoldierBStrideWalkAnimAnim08Clip", _stand},
};

} // namespace
