// The second odd stranger: it has the body of the one in the cafeteria, and bounds on long legs. What it does
// like the first one comes with that.
#include "discmake/content/figures/creatures/stranger_moves.h"

namespace {

using namespace strangers;

/// A piece of the body that it bursts out of.
template <PersonPart... PARTS> Figure _piece() {
    const Figure body = lesser();
    return {{0, {}, joined({body[PARTS].solid...})}};
}
const FigureContent _gFigures[] = {
    {"_gStrangerOddBBurstHead", _piece<PERSON_HEAD>},
    {"_gStrangerOddBBurstTorso", _piece<PERSON_CHEST>},
    {"_gStrangerOddBBurstLeg",
     [] {
         return Figure{{0, {}, lesser()[PERSON_RIGHT_LEG + 1].solid}};
     }},
    // A forearm with its hand, and what they leave behind
    {"_gStrangerBurstHand",
     [] {
         const Figure body = lesser();
         return Figure{{0, {}},
                       {0, {}, body[PERSON_RIGHT_ARM + 2].solid},
                       {1, body[PERSON_RIGHT_HAND].at, body[PERSON_RIGHT_HAND].solid}};
     }},
};

/// Bent double. The game's code lifts it a little; when it lets go, the clip must have straightened it.
PersonPose _doublesUp(float breath) {
    PersonPose pose = STANDS;
    pose.hips = {0, 190, -90};
    pose.hipsTurn = {-12, 0, 0};
    pose.waist = {-46 + breath, 0, 4};
    pose.chest = {-50 + breath, 4, 0};
    pose.head = {-24 - breath, 0, 16};
    pose.right = {.forward = 10, .out = 12, .bend = 10};
    pose.left = {.forward = 16, .out = 10, .bend = 14};
    return pose;
}

const ClipContent _gClips[] = {
    // Its feet come down with the poses that are told last.
    {"actor_401000/_gStrangerOddBWalkClip",
     [] {
         PersonPose upper = STANDS;
         upper.hips = {0, 80, 0};
         upper.hipsTurn = {};
         return gaitHeard(
             {.speed = 9.6f, .frames = 84, .lift = 60, .sway = 16, .armSwing = 18, .upper = upper}, 17, 27);
     }},
    {"actor_401000/_gStrangerOddBRunClip",
     [] {
         PersonPose upper = STANDS;
         upper.hips = {0, 130, 0};
         upper.hipsTurn = {};
         upper.head.x += 14;
         return gaitHeard({.speed = 106,
                           .frames = 36,
                           .stance = 0.24f,
                           .lift = 170,
                           .heel = 60,
                           .lean = 18,
                           .sway = 14,
                           .bounce = 90,
                           .armSwing = 60,
                           .upper = upper},
                          19, 26);
     }},
    {"actor_401000/_gStrangerOddBRiseBackClip", [] { return clipContent("_gStrangerGrinningRiseClip"); }},
    {"actor_401000/_gStrangerDownBackClip", [] { return clipContent("_gStrangerGrinningDownClip"); }},
    // It is still bent after 24 frames, and stands after 40.
    {"actor_401000/_gStrangerOddAmbushClip",
     [] {
         return clip(
             {{0, _doublesUp(0)}, {12, _doublesUp(5)}, {12, _doublesUp(0)}, {16, STANDS}, {4, STANDS}}, 4);
     }},
    // In the cafeteria a grinning one stands up, with a jerk in pose 7.
    {"_gMeridaneCafeteriaGrinningStrangerAppearClip",
     [] {
         PersonPose rears = STANDS;
         rears.hips = {0, 10, -20};
         rears.waist = {10, 0, 0};
         rears.chest = {16, 0, 0};
         rears.head = {20, 0, -20};
         rears.right = {.forward = 20, .out = 60, .bend = 50};
         rears.left = {.forward = 10, .out = 66, .bend = 40};
         return clip({{0, kneels()}, {17, kneels()}, {6, rears}, {10, rears}, {18, STANDS}, {8, STANDS}}, 5);
     }},
};

} // namespace
