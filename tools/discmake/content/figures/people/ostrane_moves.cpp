/*
 * Turns Ostrane's poses into finished clips, and supplies the poses that those clips are put
 * together from. Keys go through holds() or loops(), which spread them over frames, and then to
 * clip(), which sets the grip of the right hand and bakes the result; ready postures can go to
 * clip() directly. The poses start from STANDS and replace parts of it, and most take a number
 * that scales the movement, where more than 1 exaggerates it.
 */
#include "discmake/content/figures/people/ostrane_moves.h"

namespace ostrane {

RecordArrays clip(std::vector<Posture> frames, ClipEnd end) {
    const Turn grip = turnOf({-30, 0, 0}) * turnOf({0, 90, 0});
    for (Posture& frame : frames) {
        // The grip comes second in the product, so it turns within the hand as already posed;
        // turns don't commute, and the other order would swing the blade differently. The postures
        // are a copy, so the caller's stay without it.
        frame.turns[PERSON_RIGHT_HAND] = frame.turns[PERSON_RIGHT_HAND] * grip;
    }
    return bakedClip(person({}), frames, end);
}
RecordArrays holds(const std::vector<PersonKey>& keys) {
    return clip(personPostures(keys, CLIP_HOLDS), CLIP_HOLDS);
}
RecordArrays loops(const std::vector<PersonKey>& keys) {
    return clip(personPostures(keys, CLIP_LOOPS), CLIP_LOOPS);
}

PersonPose breathes() {
    PersonPose pose = STANDS;
    pose.hips.y += 10;
    pose.chest = {-4, 6, 0};
    pose.head = {2, -6, 0};
    return pose;
}
PersonPose raises(float height) {
    PersonPose pose = STANDS;
    pose.hips = {0, 70, -60};
    pose.waist = {8, 0, 0};
    pose.chest = {10, 34, 0};
    pose.head = {2, -30, 0};
    pose.right = {.forward = 60 + 90 * height, .out = 46, .bend = 84};
    pose.left = {.forward = 60, .out = 20, .bend = 60};
    return pose;
}
PersonPose cuts(float through, float step) {
    PersonPose pose = STANDS;
    pose.hips = {0, 150, 110 * step};
    pose.hipsTurn = {-8, 0, 0};
    pose.waist = {-22, -12 * through, 0};
    pose.chest = {-16, -30 * through, 0};
    pose.head = {26, 26 * through, 0};
    // The arm comes down and across the body: at 0 it is at 98 and 16 out, at 1.2 at about 45 and
    // -25.
    pose.right = {.forward = 98 - 44 * through, .out = 16 - 34 * through, .bend = 10};
    pose.left = {.forward = -24, .out = 40, .bend = 50};
    pose.rightFoot.at.z = 90 + 160 * step;
    pose.leftFoot.at.z = -140;
    return pose;
}
PersonPose takesStance(float depth) {
    PersonPose pose = STANDS;
    pose.hips = {0, 40 + 130 * depth, -50 * depth};
    pose.hipsTurn = {0, 34 * depth, 0};
    pose.waist = {-10 * depth, 8 * depth, 0};
    pose.chest = {-8 * depth, 16 * depth, 0};
    // Hips, waist and chest turn by 58 degrees together at depth 1, and the head turns back by 54,
    // so he keeps his eyes nearly ahead.
    pose.head = {10 * depth, -54 * depth, 0};
    pose.right = {.forward = 12 - 50 * depth, .out = 24 + 36 * depth, .bend = 46 - 20 * depth};
    pose.left = {.forward = 70 * depth, .out = 16, .bend = 40};
    pose.leftFoot.at.z = 90 + 130 * depth;
    pose.rightFoot.at.z = -80 - 120 * depth;
    return pose;
}
PersonPose guards(float push) {
    PersonPose pose = STANDS;
    pose.hips = {0, 100, -40 - 40 * push};
    pose.waist = {-6, 0, 0};
    pose.chest = {-4 + 8 * push, -16, 0};
    pose.right = {.forward = 62, .out = -14, .bend = 84};
    pose.left = {.forward = 58, .out = -8, .bend = 86};
    pose.rightFoot.at.z = -160;
    return pose;
}
PersonPose reels(float depth) {
    PersonPose pose = STANDS;
    pose.hips = {0, 90, -100 * depth};
    pose.hipsTurn = {10 * depth, 0, 0};
    pose.waist = {14 * depth, 12, 0};
    pose.head = {20 * depth, -16, 8};
    pose.right = {.forward = 30, .out = 56, .bend = 40};
    pose.left = {.forward = 40, .out = 46, .bend = 60};
    // The foot goes back further than the hips, 190 against 100 at depth 1, so it stays behind
    // them and catches his weight.
    pose.rightFoot.at.z = -190 * depth;
    return pose;
}

} // namespace ostrane
