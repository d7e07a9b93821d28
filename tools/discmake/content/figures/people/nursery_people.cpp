// What Darro and Kesra do in the nursery as they wait there and flee. Scenes place them with their eyes on a
// wall, a window or a door: so they turn to each other here.
#include "discmake/content/figures/kit/person_gestures.h"
#include "discmake/content/figures/kit/side_talk.h"

namespace {

/// He stands with his face to the west wall, and she comes from the south.
constexpr float TO_KESRA = -90;

/// He aims at the door, and looks back at the others for a moment.
PersonPose _guards(Angles head) {
    PersonPose pose = gestures::aims();
    pose.waist = {-4, 0, 0};
    pose.chest = {-4, 10, 0};
    pose.head = head;
    pose.rightFoot = {{110, 0, -130}, 0, 20};
    pose.leftFoot = {{-110, 0, 150}, 0, 6};
    return pose;
}
const PersonPose AT_DOOR = _guards({-2, -8, 0}), OVER_SHOULDER = _guards({2, 52, 0});

/// The door bursts, and her hands are empty: she holds her arms before her face.
constexpr PersonPose STANDS = {.right = {.bend = 18}, .left = {.bend = 18}},
                     SHELTERS = {.hips = {0, 90, -40},
                                 .waist = {-12, 0, 0},
                                 .chest = {-8, 14, 0},
                                 .head = {-14, 22, 0},
                                 .right = {.forward = 62, .out = -8, .bend = 104},
                                 .left = {.forward = 74, .out = -12, .bend = 96},
                                 .rightFoot = {{110, 0, -150}, 0, 14},
                                 .leftFoot = {{-100, 0, 130}, 0, 4}},
                     LOOKS_UP = {.hips = {0, 60, -30},
                                 .waist = {-6, 0, 0},
                                 .head = {2, 6, 0},
                                 .right = {.forward = 40, .out = 4, .bend = 84},
                                 .left = {.forward = 52, .out = 2, .bend = 84},
                                 .rightFoot = SHELTERS.rightFoot,
                                 .leftFoot = SHELTERS.leftFoot};

const ClipContent _gClips[] = {
    {"actor_450800/_gKesraShooting1Clip",
     [] {
         return personClip({{0, STANDS}, {6, SHELTERS}, {40, SHELTERS}}, CLIP_HOLDS);
     }},
    {"actor_450800/_gKesraShooting2Clip",
     [] {
         return personClip({{0, SHELTERS}, {14, LOOKS_UP}, {30, LOOKS_UP}}, CLIP_HOLDS);
     }},
    {"actor_450800/_gSoldierBStrideWalkAnimAnim09Clip",
     [] { return withStillPart(sideTalk(SideGesture::TALKS, TO_KESRA)); }},
    {"actor_450800/_gSoldierBStrideWalkAnimAnim10Clip",
     [] { return withStillPart(sideTalk(SideGesture::STANDS, TO_KESRA)); }},
    {"actor_450800/_gTobrinStory17Clip",
     [] { return withStillPart(sideTalk(SideGesture::EXPLAINS, TO_KESRA)); }},
    {"_gShelterB6NurseryDarroSecondBody1Clip",
     [] {
         return withStillPart(
             personClip({{0, AT_DOOR}, {12, OVER_SHOULDER}, {80, OVER_SHOULDER}}, CLIP_HOLDS));
     }},
    {"_gShelterB6NurseryDarroSecondBody2Clip",
     [] {
         return withStillPart(personClip({{0, OVER_SHOULDER}, {14, AT_DOOR}}, CLIP_HOLDS));
     }},
    // She is at the window, and he isn't.
    {"actor_450800/_gKesraHurryUpClip", [] { return sideTalk(SideGesture::EXPLAINS, 150); }},
};

} // namespace
