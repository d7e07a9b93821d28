// What Kesra does as she meets the soldier. The scene has her face north, and he stands to the east: she
// turns to him.
#include "discmake/content/figures/kit/person_gestures.h"

#include <cmath>

namespace {

// Negative x tips the head forward and positive y turns it left. _toSoldier adds these to its own
// neck turn, so AHEAD still leaves the head turned by 20.
constexpr Angles AHEAD = {}, DOWN = {-16, 0, 0}, LEFT = {0, 26, 0}, RIGHT = {0, -26, 0};
constexpr ArmPose HANGS = {.out = 8, .bend = 18}, TELLS = {.forward = 26, .out = 14, .bend = 78},
                  STRESSES = {.forward = 40, .out = 24, .bend = 62},
                  ON_CHEST = {.forward = 30, .out = 2, .bend = 118},
                  POINTS_DOWN = {.forward = 52, .out = 20, .bend = 8},
                  RAISED = {.forward = 60, .out = 46, .bend = 104};
constexpr PersonPose NORTHWARD = {.right = HANGS, .left = HANGS};

// The left arm comes first because most gestures change it alone; to move only the head, HANGS
// must be passed before it. Body is in degrees.
PersonPose _toSoldier(ArmPose left = HANGS, Angles head = AHEAD, ArmPose right = HANGS, float body = 48) {
    constexpr float NECK = 20, APART = 90;
    // The feet swing round with the hips on a circle of radius 90, so they stay 180 apart. At 48
    // the right foot comes to about (60, -67) and the left to (-60, 67), with turns of 54 and -42.
    const float sine = std::sin(radians(body)), cosine = std::cos(radians(body));
    return {.hipsTurn = {0, body, 0},
            .head = {head.x, NECK + head.y, 0},
            .right = right,
            .left = left,
            .rightFoot = {{APART * cosine, 0, -APART * sine}, 0, 6 + body},
            .leftFoot = {{-APART * cosine, 0, APART * sine}, 0, 6 - body}};
}

RecordArrays _walk() {
    return gestures::walk<24, 30>();
}
RecordArrays _stop() {
    // The numbers count from the pose before, not from the start. Giving the last pose twice keeps
    // her still for the final 30.
    return personClip({{0, NORTHWARD}, {20, _toSoldier()}, {30, _toSoldier()}}, CLIP_HOLDS);
}
RecordArrays _listen() {
    return personClip({{34, _toSoldier()}, {34, _toSoldier({.out = 10, .bend = 24}, {-2, 3, 0})}},
                      CLIP_LOOPS);
}
RecordArrays _raiseHands() {
    // This ends in the very pose that _lowerHands starts from. Change both together, or her arms
    // jump between the clips.
    return personClip({{0, _toSoldier()}, {12, _toSoldier(RAISED, AHEAD, RAISED)}}, CLIP_HOLDS);
}
RecordArrays _lowerHands() {
    return personClip({{0, _toSoldier(RAISED, AHEAD, RAISED)}, {20, _toSoldier()}}, CLIP_HOLDS);
}
RecordArrays _talk() {
    return personClip(
        {{16, _toSoldier(TELLS)}, {18, _toSoldier(STRESSES)}, {14, _toSoldier(TELLS)}, {20, _toSoldier()}},
        CLIP_LOOPS);
}
RecordArrays _tellName() {
    return personClip({{0, _toSoldier()}, {12, _toSoldier(ON_CHEST)}, {50, _toSoldier(ON_CHEST)}},
                      CLIP_HOLDS);
}
RecordArrays _pointDown() {
    return personClip({{0, _toSoldier()}, {14, _toSoldier(POINTS_DOWN)}, {40, _toSoldier(POINTS_DOWN)}},
                      CLIP_HOLDS);
}
RecordArrays _nod() {
    // The head dips twice, from 0 to -16 and back, within 37 in all.
    return personClip({{0, _toSoldier()},
                       {8, _toSoldier(HANGS, DOWN)},
                       {9, _toSoldier()},
                       {8, _toSoldier(HANGS, DOWN)},
                       {12, _toSoldier()}},
                      CLIP_HOLDS);
}
RecordArrays _shakeHead() {
    // With the neck's 20 added, the head swings through 46, -6 and 46, then back to 20.
    return personClip({{0, _toSoldier()},
                       {8, _toSoldier(HANGS, LEFT)},
                       {9, _toSoldier(HANGS, RIGHT)},
                       {9, _toSoldier(HANGS, LEFT)},
                       {12, _toSoldier()}},
                      CLIP_HOLDS);
}

/// Who came with her stands behind her, to the south.
RecordArrays _lookBack() {
    // At 96 the hips turn twice as far as usual and the feet follow, the right one to about (-9,
    // -90). The head's own turn becomes 46.
    const PersonPose back = _toSoldier(HANGS, {-16, 26, 0}, HANGS, 96);
    return personClip({{0, _toSoldier()}, {16, back}, {60, back}}, CLIP_HOLDS);
}

// Several names share one maker, so an edit to _nod changes three clips, and one to _talk or
// _shakeHead changes two.
const ClipContent _gClips[] = {
    {"_gSterilizationPlayerWalkClip", _walk},
    {"_gSterilizationPlayerStopClip", _stop},
    {"_gSterilizationPlayerListenClip", _listen},
    {"_gSterilizationPlayerHandsUpClip", _raiseHands},
    {"_gSterilizationPlayerHandsDownClip", _lowerHands},
    {"_gSterilizationPlayerExplainClip", _talk},
    {"_gSterilizationPlayerAskClip", _talk},
    {"_gSterilizationPlayerShowBadgeClip", _tellName},
    {"_gSterilizationPlayerPointBackClip", _pointDown},
    {"_gSterilizationPlayerNodClip", _nod},
    {"_gSterilizationPlayerAgreeClip", _nod},
    {"_gSterilizationPlayerThankClip", _nod},
    {"_gSterilizationPlayerLookRoundClip", _shakeHead},
    {"_gSterilizationPlayerShakeHeadClip", _shakeHead},
    {"_gSterilizationPlayerTurnToCompanionClip", _lookBack},
};

} // namespace
