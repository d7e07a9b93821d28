// How the cafeteria's stranger moves: bent over, with an arm that drags, until it strikes. The comments tell
// the poses that the game waits for.
#include "discmake/content/figures/creatures/stranger_moves.h"

namespace {

using namespace strangers;

constexpr PersonPose _with(PersonPose pose, ArmPose right, ArmPose left) {
    pose.right = right;
    pose.left = left;
    return pose;
}

/// Its right claws high over her, and down on her, a step farther than it stands.
PersonPose _strikes(bool isDown) {
    PersonPose pose = STANDS;
    pose.hips = isDown ? Point{0, 250, 410} : Point{0, 30, -100};
    pose.waist = {isDown ? -36.0f : 8.0f, isDown ? 24.0f : -30.0f, 0};
    pose.chest = {isDown ? -22.0f : 12.0f, isDown ? 30.0f : -34.0f, 0};
    pose.head = {isDown ? 44.0f : 20.0f, isDown ? -36.0f : 30.0f, 0};
    pose.right =
        isDown ? ArmPose{.forward = 84, .out = 4, .bend = 6} : ArmPose{.forward = 164, .out = 34, .bend = 70};
    pose.rightFoot.at.z = isDown ? 640 : 0;
    return pose;
}
/// With both arms.
PersonPose _rages(bool isDown) {
    PersonPose pose = _strikes(isDown);
    pose.waist.y = pose.chest.y = pose.head.y = 0;
    pose.left = pose.right;
    return pose;
}
PersonPose _slumps(float breath) {
    PersonPose pose = kneels();
    pose.waist = {-30 + breath, 0, 4};
    pose.chest = {-34 + breath, 6, 0};
    pose.head = {-26 - breath, 10, 12};
    return _with(pose, {.forward = 40, .out = 14, .bend = 20}, {.forward = 34, .out = 20, .bend = 40});
}
/// From where it lies; a shot throws it back.
PersonPose _sitsUp(bool isHit) {
    PersonPose pose = lies();
    pose.hipsTurn = {isHit ? 62.0f : 30.0f, 0, 0};
    pose.waist = {isHit ? 10.0f : -14.0f, 0, 0};
    pose.chest = {isHit ? 14.0f : -16.0f, isHit ? 16.0f : 0, 0};
    pose.head = {isHit ? 24.0f : -8.0f, 0, 10};
    return _with(pose, {.forward = isHit ? 70.0f : 26.0f, .out = 36, .bend = 30},
                 {.forward = isHit ? 50.0f : -20.0f, .out = 30, .bend = 20});
}

const ClipContent _gClips[] = {
    // Its feet come down with poses 38 and 51.
    {"_gMeridaneCafeteriaBossStrangerWalkClip",
     [] {
         PersonPose upper = STANDS;
         upper.hips = {0, 50, 0};
         upper.hipsTurn = {};
         return gaitHeard({.speed = 10,
                           .frames = 104,
                           .lift = 110,
                           .lean = 8,
                           .sway = 16,
                           .bounce = 50,
                           .armSwing = 22,
                           .upper = upper},
                          38, 51);
     }},
    // It is heard with pose 11, and hurts with poses 16 to 18.
    {"cafeteria_boss_stranger/_gMeridanePatioStrangerWait1Clip",
     [] {
         return clip(
             {{0, STANDS}, {20, _strikes(false)}, {6, _strikes(true)}, {8, _strikes(true)}, {18, STANDS}}, 2);
     }},
    // It is heard with pose 9, and hurts with poses 15 to 20. While it draws itself up again, she can reload
    // or step back.
    {"cafeteria_boss_stranger/_gStrangerStrikeClip",
     [] {
         return clip({{0, STANDS}, {17, _rages(false)}, {7, _rages(true)}, {14, _rages(true)}, {28, STANDS}},
                     2);
     }},
    // It cries with pose 4.
    {"cafeteria_boss_stranger/_gStrangerOddAlertClip",
     [] { return clipContent("_gStrangerGrinningAlertClip"); }},
    {"cafeteria_boss_stranger/_gStrangerOddFlinchClip",
     [] { return clipContent("_gStrangerGrinningFlinchClip"); }},
    // From pose 4 on it rocks back and forth.
    {"cafeteria_boss_stranger/_gStrangerOddDownFrontClip",
     [] {
         PersonPose bent = STANDS;
         bent.hips = {0, 170, -60};
         bent.waist = {-44, 0, 0};
         bent.chest = {-30, 0, 0};
         bent.head = {-10, 0, 0};
         return clip({{0, STANDS}, {14, bent}, {10, _rages(false)}, {10, bent}}, 10);
     }},

    // --- Its scenes. In the first it is hit with pose 4, and may fall otherwise from pose 11 on. The last
    // one begins anew with each shot that meets it, and the idle one is how it stays: it lies in the end.
    {"gMeridaneCafeteriaBossStrangerCollapseClip",
     [] {
         return clip({{0, STANDS}, {12, _slumps(10)}, {20, _slumps(0)}, {10, fallsBack()}, {8, lies()}}, 4);
     }},
    {"cafeteria_boss_stranger/_gStrangerDownBackClip",
     [] { return clipContent("_gStrangerGrinningDownClip"); }},
    {"_gMeridaneCafeteriaBossStrangerCommand9Clip",
     [] {
         return clip({{0, lies()},
                      {7, lies(26)},
                      {9, lies()},
                      {14, lies()},
                      {26, _sitsUp(false)},
                      {20, _sitsUp(false)}},
                     4);
     }},
    {"cafeteria_boss_stranger/gStrangerLesserIdleClip",
     [] {
         return clip({{0, lies()}, {12, lies()}}, 4);
     }},
    {"gMeridaneCafeteriaBossStrangerFollowUp3Clip",
     [] {
         return clip({{0, lies()}, {14, lies(20)}, {18, kneels()}, {20, STANDS}}, 4);
     }},
    {"gMeridaneCafeteriaExtraAnim6Clip",
     [] {
         return clip({{0, _slumps(0)}, {12, fallsBack()}, {8, lies()}}, 4);
     }},
    {"gMeridaneCafeteriaExtraAnim7Clip",
     [] {
         return clip({{0, _sitsUp(false)},
                      {3, _sitsUp(true)},
                      {5, _sitsUp(true)},
                      {9, _sitsUp(false)},
                      {28, _sitsUp(false)},
                      {10, lies()}},
                     4);
     }},
};

} // namespace
