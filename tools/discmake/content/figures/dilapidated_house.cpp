// What happens before and after the fight in the dilapidated house: what the woman, the golem and Kesra do
// there, and the wings that grow out of her. Clips of the fight itself are in ostrane_golem.cpp.
#include "discmake/content/figures/ostrane_moves.h"
#include "discmake/content/figures/person_gestures.h"
#include "discmake/content/figures/stranger_moves.h"

namespace {

using namespace ostrane;

// --- The golem

/// Its blade in her back.
PersonPose _stabs(float depth) {
    // The right arm of the cut is replaced, and depth straightens it: the bend is 41.6 at 0.4 and
    // 14 at 1.
    PersonPose pose = cuts(0.1f, 1.1f);
    pose.right = {.forward = 74, .out = -4, .bend = 60 - 46 * depth};
    return pose;
}
PersonPose _looksDown() {
    // Whatever a golem pose doesn't set stays as in STANDS, so a change to STANDS shows in this
    // and the next three poses too.
    PersonPose pose = STANDS;
    pose.waist = {-16, 0, 0};
    pose.head = {-26, 0, 0};
    return pose;
}
PersonPose _pointsBlade(float height) {
    PersonPose pose = STANDS;
    pose.chest = {-2, -18, 0};
    // Height scales only the lift of the arm: 80 at 1, 76 at 0.95 and 48 at 0.6.
    pose.right = {.forward = 80 * height, .out = 8, .bend = 14};
    return pose;
}
PersonPose _reachesOut(float tension) {
    PersonPose pose = STANDS;
    pose.hips = {0, 60, 60};
    pose.chest = {-6, 24, 0};
    pose.head = {8, -16, 0};
    // Tension moves only this arm: from 0 to 1 it goes out from 6 to 10 and bends from 8 to 18,
    // while the body stays still.
    pose.left = {.forward = 92, .out = 6 + 4 * tension, .bend = 8 + 10 * tension};
    return pose;
}
PersonPose _kneels(float depth) {
    PersonPose pose = STANDS;
    // Depth 1 lowers the hips by 520 and sets the feet at z -300 and 210; depth 0.3 gives 184, -90
    // and 126. At 0 the hips are still 40 low, so getting up has to end in another pose.
    pose.hips = {0, 40 + 480 * depth, -40};
    pose.waist = {-20 * depth, 0, 0};
    pose.head = {-14 * depth, 0, 0};
    pose.right = {.forward = 50, .out = 20, .bend = 20};
    pose.rightFoot = {{150, 0, -300 * depth}, -50 * depth, 10};
    pose.leftFoot.at.z = 90 + 120 * depth;
    return pose;
}

// A record finds its clip by these exact names, the part of its key after the last slash. In a
// clip that holds, the first pose has 0 frames, as nothing leads up to it.
const ClipContent _gGolemsClips[] = {
    {"gGolemOstraneEvent22Clip",
     [] {
         // The same pose twice keeps the blade in place for 40 frames after the stab.
         return holds({{0, _stabs(0.4f)}, {5, _stabs(1)}, {40, _stabs(1)}});
     }},
    {"gGolemOstraneEvent23Clip",
     [] {
         // Begins in the pose where the stab ended, so the blade doesn't jump between the two
         // clips.
         return holds({{0, _stabs(1)}, {14, _stabs(0.2f)}, {30, STANDS}});
     }},
    {"gGolemOstraneEvent24Clip",
     [] {
         return loops({{40, STANDS}, {34, breathes()}});
     }},
    {"gGolemOstraneEvent25Clip",
     [] {
         // The arm sinks from 80 to 76 over the last 60 frames, which keeps the long hold from
         // looking frozen.
         return holds({{0, STANDS}, {24, _pointsBlade(1)}, {60, _pointsBlade(0.95f)}});
     }},
    {"gGolemOstraneEvent26Clip",
     [] {
         return holds({{0, _pointsBlade(0.6f)}, {30, takesStance(0.8f)}, {90, takesStance(0.9f)}});
     }},
    {"gGolemOstraneEvent27Clip",
     [] {
         return holds({{0, raises(0.5f)}, {20, cuts(0.5f, 0.4f)}, {40, STANDS}});
     }},
    {"gGolemOstraneEvent28Clip",
     [] {
         return holds({{0, STANDS}, {18, _looksDown()}, {26, STANDS}});
     }},
    {"gGolemOstraneEvent29Clip",
     [] {
         // Begins at the depth of the kneeling loop, gUses _kneels(1) in both, and rises by way of
         // 0.3.
         return holds({{0, _kneels(1)}, {50, _kneels(0.3f)}, {26, STANDS}, {40, breathes()}});
     }},
    {"gGolemOstraneEvent30Clip",
     [] {
         return holds({{0, STANDS}, {22, _reachesOut(0)}, {20, _reachesOut(1)}, {20, _reachesOut(0.4f)}});
     }},
    {"gGolemOstraneEvent33Clip",
     [] {
         // This kneeling is the one from strangers, not _kneels above, which takes a depth.
         return holds(
             {{0, reels(1.2f)}, {26, strangers::kneels()}, {24, strangers::lies()}, {60, strangers::lies()}});
     }},
    {"gGolemOstraneEvent34Clip",
     [] {
         // The hips move only between 520 and about 491, a slow sway on the knee.
         return loops({{36, _kneels(1)}, {36, _kneels(0.94f)}});
     }},
    {"gGolemOstraneEvent35Clip",
     [] {
         return loops({{9, reels(1.3f)}, {11, reels(0.7f)}, {10, reels(1.1f)}});
     }},
};

// --- The woman

PersonPose _listensBack(float turn) {
    PersonPose pose;
    // Waist and head turn the same way and add up, so the head gets further round than either
    // angle alone. The arm doesn't depend on turn.
    pose.waist = {0, -24 * turn, 0};
    pose.head = {6, -52 * turn, 0};
    pose.left = {.forward = 20, .out = 12, .bend = 60};
    return pose;
}
// Shared gestures are given as functions and not called here, so they run only when the clip is
// asked for.
const ClipContent _gWomansClips[] = {
    {"_gGolemOstraneZelkWomanAnim02Clip", gestures::stand},
    {"_gGolemOstraneZelkWomanAnim03Clip", gestures::talk},
    {"_gGolemOstraneZelkWomanAnim04Clip",
     [] {
         return personClip({{0, {}}, {24, _listensBack(1)}, {60, _listensBack(0.9f)}}, CLIP_HOLDS);
     }},
};

// --- Kesra

PersonPose _holdsHead(float pain) {
    PersonPose pose;
    // Pain bends her lower: hips at 90 and waist at -30 for 1, hips at 66 and waist at -23.6 for
    // 0.6. The hands stay at the same angles throughout.
    pose.hips = {0, 30 + 60 * pain, -20};
    pose.waist = {-14 - 16 * pain, 0, 0};
    pose.head = {-18, 10 * pain, 8 * pain};
    pose.right = {.forward = 96, .out = 26, .bend = 138};
    pose.left = {.forward = 96, .out = 26, .bend = 138};
    pose.rightFoot.at.z = 60;
    return pose;
}
/// Drawn up by what is behind her.
PersonPose _archesBack(float depth) {
    PersonPose pose;
    // Turning waist, chest and head by positive angles leans her back, against the negative ones
    // of _holdsHead. The arms keep 8 of their spread even at depth 0, and the left goes a little
    // further than the right.
    pose.hips = {0, -10, 30 * depth};
    pose.waist = {8 * depth, 0, 0};
    pose.chest = {9 * depth, 0, 0};
    pose.head = {22 * depth, 0, 0};
    pose.right = {.forward = -30 * depth, .out = 40 * depth + 8, .bend = 24};
    pose.left = {.forward = -34 * depth, .out = 44 * depth + 8, .bend = 20};
    pose.rightFoot.toes = pose.leftFoot.toes = -16 * depth;
    return pose;
}
PersonPose _shrinksBack() {
    PersonPose pose;
    // The hips go back 80 and the right foot 190, so her weight stays between the feet.
    pose.hips = {0, 60, -80};
    pose.waist = {6, 8, 0};
    pose.right = {.forward = 62, .out = 16, .bend = 70};
    pose.left = {.forward = 74, .out = 20, .bend = 76};
    pose.rightFoot.at.z = -190;
    return pose;
}
PersonPose _beckons(float bend) {
    PersonPose pose;
    // The bend alone makes the gesture: the clip takes it from 30 to 70 and back while the upper
    // arm keeps still.
    pose.left = {.forward = 58, .out = 14, .bend = bend};
    pose.head = {-2, -8, 0};
    return pose;
}

const ClipContent _gHerClips[] = {
    {"gGolemOstranePlayerEvent48Clip", gestures::lookRound},
    {"gGolemOstranePlayerEvent51Clip",
     [] {
         return personClip({{0, {}}, {9, _shrinksBack()}, {50, _shrinksBack()}}, CLIP_HOLDS);
     }},
    {"gGolemOstranePlayerEvent53Clip", gestures::talk},
    {"gGolemOstranePlayerEvent55Clip",
     [] {
         return personClip({{0, {}}, {16, _beckons(30)}, {12, _beckons(70)}, {12, _beckons(30)}, {30, {}}},
                           CLIP_HOLDS);
     }},
    {"gGolemOstranePlayerEvent57Clip", gestures::stand},
    {"gGolemOstranePlayerEvent58Clip",
     [] {
         // Both poses lead to each other, so the loop has no seam; the hips go between 90 and 66.
         return personClip({{14, _holdsHead(1)}, {12, _holdsHead(0.6f)}}, CLIP_LOOPS);
     }},
    {"gGolemOstranePlayerEvent59Clip",
     [] {
         // Starts from a milder hold than the loop's 0.6, then lets the arch grow from 1 to 1.1
         // over 160 frames.
         return personClip({{0, _holdsHead(0.4f)}, {20, _archesBack(1)}, {160, _archesBack(1.1f)}},
                           CLIP_HOLDS);
     }},
    {"gGolemOstranePlayerEvent60Clip",
     [] {
         // The last pose is given twice so that she lies still for 160 frames once she is down.
         return personClip({{0, _archesBack(0.4f)},
                            {22, strangers::kneels()},
                            {24, strangers::lies()},
                            {160, strangers::lies()}},
                           CLIP_HOLDS);
     }},
    {"gGolemOstranePlayerEvent61Clip", gestures::standUp},
};

// --- Her wings: each a blade with five edges of four corners

Figure _wings() {
    constexpr u32 LIGHT = color(255, 232, 160), TIP = color(255, 250, 226);
    // Each ring has a centre, two sizes and perhaps a colour; those without one take LIGHT.
    // Heights grow downwards, so the blade rises from -150 to about -600, and it narrows to 8 by 3
    // at its tip.
    const Solid right = tube({{{76, -150, -84}, 18, 14},
                              {{190, -310, -190}, 56, 12},
                              {{360, -500, -260}, 84, 10},
                              {{560, -610, -270}, 70, 8, TIP},
                              {{760, -600, -220}, 8, 3, TIP}},
                             LIGHT, {.sides = 4});
    // Both wings are one solid in a single part that is its own parent, so they can only move
    // together. The left is mirrored from the right and follows its changes.
    return {{0, {}, joined({right, mirrored(right)})}};
}
const FigureContent _gWings("saltreach_dilapidated_house_model_08794", _wings);

} // namespace
