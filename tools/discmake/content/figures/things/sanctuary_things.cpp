// What lies in the sanctuary and in the roof garden, and what Kesra does there.
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/figures/kit/person_gestures.h"

namespace {

/// As the blue one, twice as large as life.
Figure _redKey() {
    // Shaft and teeth have the blue key's measures, but the bow is one flattened ball. It ends at
    // z = -56 and the shaft begins at -58, so they just overlap.
    constexpr u32 RED = color(216, 48, 40), TAG = color(235, 225, 180);
    return {{0,
             {},
             joined({box({0, -12, 20}, {9, 8, 78}, RED), box({22, -12, 84}, {16, 8, 9}, RED),
                     box({20, -12, 56}, {13, 8, 7}, RED), ball({0, -12, -96}, {40, 9, 40}, RED),
                     box({-56, -5, -106}, {34, 3, 20}, TAG)})}};
}
Figure _card() {
    // Stripe and chip reach up to 13 above the floor and the card to 10, so they stand out by 3
    // and are sunk in by 1.
    return {{0,
             {},
             joined({box({0, -6, 0}, {96, 4, 60}, color(206, 214, 220)),
                     box({0, -11, -26}, {96, 2, 14}, color(34, 36, 42)),
                     box({56, -11, 22}, {22, 2, 18}, color(222, 176, 70))})}};
}
/// Its second part is the lid.
Figure _box() {
    constexpr u32 GREEN = color(70, 84, 58), METAL = metal(150, 152, 156);
    // The lid is measured from its hinge at the body's upper edge, z = 170, so turning that part
    // opens it. It is 10 wider than the body on every side, and its clasp sits at the edge away
    // from the hinge.
    return {{0, {}},
            {0, {}, box({0, -110, 0}, {260, 110, 170}, GREEN)},
            {1,
             {0, -220, 170},
             joined({box({0, -20, -170}, {270, 22, 180}, GREEN), box({0, -8, -352}, {40, 26, 8}, METAL)})}};
}
const FigureContent _gThings[] = {{"_gMeridaneSanctuaryRedKeyPickupModel", _redKey},
                                  {"gMeridaneRoofGardenArmoryCardkeyPickupModel", _card},
                                  {"_gItemBoxModel", _box}};

using namespace gestures;

// --- She kneels beside Orsk, until she has heard enough.

constexpr PersonPose _kneeling(Angles head, ArmPose right = {.forward = 40, .bend = 26},
                               Angles chest = {-10, 0, 0}) {
    // Hips, feet and left arm are the same for every pose made here, so they keep still while she
    // talks. y runs down: 400 lowers her. The right foot lies behind her, the left one stands in
    // front.
    return {.hips = {0, 400, -40},
            .waist = {-12, 0, 0},
            .chest = chest,
            .head = head,
            .right = right,
            .left = {.forward = 38, .out = 4, .bend = 58}, // on her knee
            .rightFoot = {{110, 0, -330}, -60, 6},
            .leftFoot = {{-110, 0, 190}, 0, 8}};
}
// KNEELS is the pose of rest that the clips below share, so they can follow each other without a
// jump.
constexpr PersonPose KNEELS = _kneeling({-14, 0, 0}),
                     SPEAKS = _kneeling({-8, 4, 0}, {.forward = 62, .out = 10, .bend = 50}),
                     INSISTS = _kneeling({-18, -4, 0}, {.forward = 70, .out = 18, .bend = 34}, {-16, 0, 0}),
                     NODS = _kneeling({-30, 0, 0});

RecordArrays _kneelDown() {
    // Frames count from the pose before: 22 to go down, then 30 in which she stays. The empty pose
    // is the one she starts from.
    return personClip({{0, {}}, {22, KNEELS}, {30, KNEELS}}, CLIP_HOLDS);
}
RecordArrays _hear() {
    // A loop, so its first pose has frames of its own, for the way back from the last one.
    return personClip({{40, KNEELS}, {44, _kneeling({-16, 3, 0}, {.forward = 38, .bend = 30})}}, CLIP_LOOPS);
}
RecordArrays _speak() {
    // 66 frames, from rest to rest.
    return personClip({{0, KNEELS}, {14, SPEAKS}, {16, INSISTS}, {16, SPEAKS}, {20, KNEELS}}, CLIP_HOLDS);
}
RecordArrays _nod() {
    return personClip({{0, KNEELS}, {10, NODS}, {12, KNEELS}, {20, KNEELS}}, CLIP_HOLDS);
}
RecordArrays _rise() {
    // Ends in the empty pose with which _kneelDown begins.
    return personClip({{0, KNEELS}, {26, {}}}, CLIP_HOLDS);
}

// Clips not built above come from the shared gestures; lookRound serves two names.
const ClipContent _gClips[] = {
    {"gMeridaneSanctuaryPlayerSanctuaryArrival7Clip", raiseHands},
    {"gMeridaneSanctuaryPlayerSanctuaryArrival11Clip", _kneelDown},
    {"gMeridaneSanctuaryPlayerSanctuaryListenClip", _hear},
    {"gMeridaneSanctuaryPlayerSanctuaryReplyClip", _speak},
    {"gMeridaneSanctuaryPlayerSanctuaryArrival26Clip", _nod},
    {"gMeridaneSanctuaryPlayerSanctuaryArrival27Clip", _rise},
    {"meridane_sanctuary/_gMeridaneCafeteriaOrskArriveClip", lookRound},
    {"_gMeridaneSanctuaryCutscenePlayerAnim00Clip", listen},
    {"_gMeridaneRoofGardenArrivalPlayerAnim00Clip", standUp},
    {"_gMeridaneRoofGardenArrivalPlayerAnim01Clip", explain},
    {"_gMeridaneRoofGardenArrivalPlayerAnim02Clip", lookRound},
};

} // namespace
