// What Darro and Kesra do in the nursery as they wait there and flee. Scenes place them with their eyes on a
// wall, a window or a door: so they turn to each other here.
#include "discmake/content/figures/kit/side_talk.h"

namespace {

/// He stands with his face to the west wall, and she comes from the south.
constexpr float TO_KESRA = -90;

/// He aims at the door, and looks back at the others for a moment.
constexpr PersonPose _guards(Angles head) {
    return {.waist = {-4, 0, 0},
            .chest = {-4, 10, 0},
            .head = head,
            .right = {.forward = 82, .out = 4, .bend = 14},
            .left = {.forward = 70, .out = -14, .bend = 40},
            .rightFoot = {{110, 0, -130}, 0, 20},
            .leftFoot = {{-110, 0, 150}, 0, 6}};
}
constexpr PersonPose AT_DOOR = _guards({-2, -8, 0}), OVER_SHOULDER = _guards({2, 52, 0});

const ClipContent _gClips[] = {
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
