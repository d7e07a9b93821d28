// Bones and moves of strangers.
#include "discmake/content/figures/creatures/stranger_moves.h"

#include <algorithm>

using namespace strangers;

namespace {

// Turns the figure, postures and clips of people into those of strangers, whose parts are numbered
// differently. This table stands behind all of it: the index is the stranger's number, the value
// is the person's part, so index 5 gives PERSON_HEAD. Figure and postures are both rearranged
// through it, because the turns in a posture carry no part number of their own and must lie in the
// figure's order. The leaps and the gait are made as postures of people first, and pass through
// clip() last.
constexpr u32 _gPersonParts[PERSON_PARTS] = {
    PERSON_ROOT,          PERSON_HIPS,         PERSON_WAIST,         PERSON_CHEST,
    PERSON_RIGHT_ARM + 2, PERSON_HEAD,         PERSON_RIGHT_ARM,     PERSON_RIGHT_ARM + 1,
    PERSON_RIGHT_HAND,    PERSON_LEFT_ARM + 1, PERSON_LEFT_ARM,      PERSON_LEFT_ARM + 2,
    PERSON_LEFT_HAND,     PERSON_RIGHT_LEG,    PERSON_RIGHT_LEG + 1, PERSON_RIGHT_LEG + 2,
    PERSON_LEFT_LEG,      PERSON_LEFT_LEG + 1, PERSON_LEFT_LEG + 2,
};

u32 _partOf(u32 personPart) {
    // The table read backwards: PERSON_HEAD gives 5. Only a match ends the loop, so personPart
    // must be one of the table's values.
    u32 part = 0;
    while (_gPersonParts[part] != personPart) {
        part++;
    }
    return part;
}

} // namespace

Figure strangers::figureOf(const Figure& person) {
    Figure figure;
    for (const u32 part : _gPersonParts) {
        figure.push_back(person[part]);
        // The copied parent is still a number among the person's parts, and has to become one
        // among the stranger's.
        figure.back().parent = _partOf(person[part].parent);
    }
    return figure;
}

RecordArrays strangers::clip(const std::vector<Posture>& people, const std::vector<u32>& records,
                             ClipEnd end) {
    std::vector<Posture> frames;
    for (const Posture& posture : people) {
        // The body's place is taken over; the turns start empty and are filled in the order of
        // figureOf().
        Posture& frame = frames.emplace_back(Posture{{}, posture.body, 0});
        for (const u32 part : _gPersonParts) {
            frame.turns.push_back(posture.turns[part]);
        }
    }
    return numberedClip(figureOf(lesser()), frames, records, end);
}
RecordArrays strangers::clip(const std::vector<PersonKey>& keys, u32 step, ClipEnd end) {
    const std::vector<Posture> postures = personPostures(keys, end);
    return clip(postures, recordsEach(step, postures), end);
}

RecordArrays strangers::gaitHeard(const Gait& gait, u32 leftPose, u32 rightPose) {
    constexpr u32 FIRST_POSE = 2;
    // The two poses must differ, and both must be 2 or more. With 24 frames and poses 4 and 10,
    // first is 2, second is 8 and half is 12.
    const u32 first = std::min(leftPose, rightPose) - FIRST_POSE, half = gait.frames / 2;
    const u32 second = std::max(leftPose, rightPose) - FIRST_POSE;
    // Here 11 - 9 / 8 = 10. While first is below half, this is never less than first, so the
    // records before the step don't share a frame.
    const u32 firstFrame = half - 1 - (half - 1 - first) / 8; // a little before the middle
    const u32 landing = leftPose < rightPose ? half : gait.frames;
    const std::vector<Posture> steps = gaitPostures(gait);
    std::vector<Posture> frames;
    for (u32 frame = 0; frame <= gait.frames; frame++) {
        // Shifts the cycle so that the foot with the lower pose lands in firstFrame: frame 10
        // takes step 12 if that is the left foot, and step 24 % 24 = 0 if it is the right. The
        // last frame equals the first, which closes the loop.
        frames.push_back(steps[(frame + landing - firstFrame) % gait.frames]);
    }
    std::vector<u32> records;
    for (u32 i = 0; i <= second; i++) {
        // Spread evenly up to the first step, then over half a cycle to the second: 0, 5, 10, 12,
        // 14 and so on to 22.
        records.push_back(i < first ? i * firstFrame / first
                                    : firstFrame + (i - first) * half / (second - first));
    }
    return clip(frames, records, CLIP_LOOPS);
}

PersonPose strangers::lies(float kick) {
    PersonPose pose;
    pose.hips = {0, 790, -110};
    pose.hipsTurn = {86, 0, 0};
    pose.waist = {kick * 0.4f, 0, 0};
    pose.head = {-10 + kick, 16, 0};
    pose.right = {.forward = 30 + kick, .out = 50, .bend = 30 + kick};
    pose.left = {.forward = 20 + kick, .out = 40, .bend = 50};
    pose.rightFoot = {{130, 0, 830}, 90, 16};
    pose.leftFoot = {{-120, -kick * 2, 790}, 90, 12};
    return pose;
}
PersonPose strangers::fallsBack() {
    // What isn't set below, such as the turn of the head, stays as in lies().
    PersonPose pose = lies();
    pose.hips = {0, 330, -60};
    pose.hipsTurn = {46, 0, 0};
    pose.right = {.forward = 90, .out = 50, .bend = 20};
    pose.left = {.forward = 100, .out = 40, .bend = 30};
    pose.rightFoot = {{120, -120, 480}, 40, 14};
    pose.leftFoot = {{-120, 0, 300}, 20, 14};
    return pose;
}
PersonPose strangers::kneels() {
    PersonPose pose = STANDS;
    pose.hips = {0, 430, -60};
    pose.hipsTurn = {-20, 0, 0};
    pose.waist = {-24, 0, 0};
    pose.rightFoot = {{110, 0, 200}, 0, 4};
    pose.leftFoot = {{-110, 0, -420}, -70, 4};
    return pose;
}
PersonPose strangers::crouches(float side) {
    PersonPose pose = STANDS;
    // The hips go against the leap first: leaps() takes them to 60 * side.
    pose.hips = {-50 * side, 220, -40};
    pose.waist = {-20, 0, 10 * side};
    pose.right.out += 30;
    pose.left.out += 30;
    return pose;
}
PersonPose strangers::leaps(float side) {
    PersonPose pose = STANDS;
    pose.hips = {60 * side, -60, 0};
    pose.waist = {-10, 0, -14 * side};
    pose.right = {.forward = 60, .out = 60, .bend = 40};
    pose.left = {.forward = 50, .out = 60, .bend = 40};
    pose.rightFoot = {{120 - 40 * side, -150, 90}, -30, 10};
    pose.leftFoot = {{-120 - 40 * side, -170, -90}, -30, 10};
    return pose;
}

RecordArrays strangers::sidestep(float side) {
    // The keys fall on frames 0, 8, 13, 18 and 26. Crouching with -side at the end puts the hips
    // at 50 * side, on the side it leapt to.
    const std::vector<Posture> frames = personPostures(
        {{0, STANDS}, {8, crouches(side)}, {5, leaps(side)}, {5, crouches(-side)}, {8, STANDS}}, CLIP_HOLDS);
    return clip(frames, {0, 2, 4, 6, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 22}, CLIP_HOLDS);
}
RecordArrays strangers::leapBack() {
    return clip({{0, STANDS}, {11, crouches(0)}, {5, leaps(0)}, {5, crouches(0)}, {11, STANDS}}, 1);
}
