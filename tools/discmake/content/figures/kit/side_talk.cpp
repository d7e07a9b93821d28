/*
 * Builds clips of a standing person who is turned aside by some degrees while talking, pointing,
 * nodding or pouring something out. One function makes the turned stance, feet included; the
 * gestures vary its head and arms and hand the poses as keys to personClip(), which eases between
 * them. The two talking variants differ only in what the left arm does.
 */
#include "discmake/content/figures/kit/side_talk.h"

#include <algorithm>
#include <cmath>

namespace {

/// The head and the chest turn as far as is natural, and the whole body the rest of the way.
PersonPose _turned(float aside, Angles head = {}, ArmPose left = {.out = 8, .bend = 18}) {
    // An `aside` of 60 gives chest 9, neck 27 and body 24. Up to 36 the feet stay where they are.
    constexpr float CHEST = 9, HEAD = 27, APART = 90;
    const float chest = std::clamp(aside, -CHEST, CHEST), neck = std::clamp(aside - chest, -HEAD, HEAD),
                body = aside - chest - neck;
    const float turn = radians(body), sine = std::sin(turn), cosine = std::cos(turn);
    // The feet circle the middle with the hips. A left foot's `outwards` counts the other way,
    // hence 6 - body: at 24, the feet face 30 and 18.
    return {.hipsTurn = {0, body, 0},
            .chest = {0, chest, 0},
            .head = {head.x, neck + head.y, head.z},
            .right = {.out = 8, .bend = 18},
            .left = left,
            .rightFoot = {{APART * cosine, 0, -APART * sine}, 0, 6 + body},
            .leftFoot = {{-APART * cosine, 0, APART * sine}, 0, 6 - body}};
}

/// `telling` and `stressing` are what the left arm does.
RecordArrays _talk(SideGesture gesture, float aside, ArmPose telling, ArmPose stressing) {
    const PersonPose stands = _turned(aside), breathes = _turned(aside, {-2, 3, 0}, {.out = 10, .bend = 24}),
                     tells = _turned(aside, {3, -4, 0}, telling),
                     stresses = _turned(aside, {-5, 3, 0}, stressing);
    switch (gesture) {
    case SideGesture::TALKS:
        return personClip({{16, tells}, {18, stresses}, {14, tells}, {20, stands}}, CLIP_LOOPS);
    case SideGesture::EXPLAINS:
        return personClip({{0, stands}, {14, stresses}, {22, tells}, {16, stresses}, {20, stands}},
                          CLIP_HOLDS);
    case SideGesture::POINTS: {
        // At 60 aside this pose has only 15, which chest and neck take alone, so the hips and feet
        // come back to the front.
        const PersonPose points = _turned(aside / 4, {}, {.forward = 84, .out = 10, .bend = 6});
        return personClip({{0, stands}, {16, points}, {34, points}, {20, stands}}, CLIP_HOLDS);
    }
    case SideGesture::NODS: {
        const PersonPose nods = _turned(aside, {-15, 0, 0});
        return personClip({{0, stands}, {9, nods}, {9, stands}, {9, nods}, {12, stands}}, CLIP_HOLDS);
    }
    default:
        return personClip({{36, stands}, {34, breathes}}, CLIP_LOOPS);
    }
}

} // namespace

RecordArrays sideTalk(SideGesture gesture, float aside) {
    return _talk(gesture, aside, {.forward = 26, .out = 14, .bend = 78},
                 {.forward = 40, .out = 24, .bend = 62});
}
RecordArrays nearTalk(SideGesture gesture, float aside) {
    return _talk(gesture, aside, {.forward = -16, .out = 6, .bend = 120},
                 {.forward = -10, .out = 12, .bend = 100});
}

RecordArrays fillTank(float tankAside, float otherAside) {
    const PersonPose stands = _turned(tankAside), turns = _turned(otherAside);
    const float body = stands.hipsTurn.y, sine = std::sin(radians(body)), cosine = std::cos(radians(body));
    // The wrist's place is in the room, so it is turned by `body` here, as the feet are; `above`
    // counts from the floor.
    const auto holding = [&](float ahead, float above, float tilt) {
        constexpr float RIGHT = 190;
        return ArmPose{.out = 10,
                       .reach = 1,
                       .wrist = {RIGHT * cosine + ahead * sine, -above, ahead * cosine - RIGHT * sine},
                       .barrel = {tilt, body, 0}};
    };
    PersonPose pours = stands, puts = stands;
    pours.head.x = -20;
    pours.waist.x = -8;
    pours.right = holding(400, 980, -38);
    // Lowers the hips while the feet stay, which bends the knees.
    puts.hips = {0, 230, 0};
    puts.waist.x = -26;
    puts.chest.x = -14;
    puts.right = holding(330, 500, 0);
    // The same pose twice in a row holds it for the second key's frames.
    return personClip(
        {{0, stands}, {16, pours}, {34, pours}, {20, puts}, {12, puts}, {20, turns}, {30, turns}},
        CLIP_HOLDS);
}
