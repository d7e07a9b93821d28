// The grinning stranger: the lesser one's body with a mouth from ear to ear. It runs bent over, with one arm
// ahead.
#include "discmake/content/figures/creatures/stranger_moves.h"

namespace {

// Builds one figure and its clips from what strangers share: the lesser one's person gets a new
// head, and the strangers' helpers turn lists of poses into clips. A key in such a list counts its
// frames from the key before it, and the number after the list is how many frames lie between two
// records. Clips that follow one another meet in the same pose, as the fall does with the hit on
// the floor. The horned stranger fetches some of these clips by name, so a change here shows on it
// too.
constexpr u32 FLESH = hide(182, 160, 146), RAW = hide(140, 48, 44), PALE = flesh(214, 200, 184),
              TOOTH = color(232, 224, 196), MAW = color(40, 8, 12), EYE = color(16, 12, 12);

Solid _head() {
    Solid head = joined({patch({0, -62, 104}, 62, 26, MAW),
                         tube({{{0, 0, 40}, 20, 18},
                               {{0, -34, 34}, 56, 58},
                               {{0, -84, 22}, 76, 84, PALE},
                               {{0, -170, 8}, 80, 92, PALE},
                               {{0, -236, -10}, 62, 74, PALE},
                               {{0, -268, -16}, 0, 0}},
                              FLESH, {.sides = 10, .back = RAW}),
                         limb({0, 25, -8}, {0, -70, 10}, 46, 42, RAW)});
    // Z falls with the square of x, so the teeth follow the curve of the face: 112 in the middle,
    // but 112 - 0.012 * 51 * 51, about 81, at the ends of the upper row. The lower row is moved by
    // 8, about half of the spacing of 17, so its teeth stand between the upper ones.
    for (s32 tooth = -3; tooth <= 3; tooth++) {
        const float x = 17 * static_cast<float>(tooth), z = 112 - 0.012f * x * x;
        head = joined({limb({x, -82, z}, {x, -60, z + 6}, 8, 4, TOOTH, 4),
                       limb({x + 8, -40, z}, {x + 8, -58, z + 6}, 8, 4, TOOTH, 4), head});
    }
    for (const float side : {-1.0f, 1.0f}) {
        head = joined({ball({36 * side, -150, 82}, {15, 19, 14}, EYE, 6), head});
    }
    return head;
}

Figure _grinning() {
    Figure person = strangers::lesser();
    // Only the solid changes. The part keeps its parent and its place, so the head still sits and
    // turns where the lesser one's does.
    person[PERSON_HEAD].solid = _head();
    return strangers::figureOf(person);
}
const FigureContent _gGrinning("_gStrangerGrinningBody", _grinning);

// --- Its clips. The comments tell the poses that the game waits for.

using namespace strangers;

/// The left foot comes down with pose 36, the right one with pose 44. At a run four frames pass in one, so
/// both last longer.
RecordArrays _walk() {
    constexpr u32 FRAMES = 80, SHIFT = 6;
    PersonPose upper = STANDS;
    upper.hips = {0, 40, 0};
    upper.hipsTurn = {};
    std::vector<Posture> gait = gaitPostures(
        {.speed = 9, .frames = FRAMES, .lift = 60, .lean = 8, .sway = 8, .armSwing = 26, .upper = upper});
    std::vector<Posture> frames;
    // This takes one frame more than a full gait: frame 80 wraps round to gait[6], just as frame 0
    // does, so the loop closes without a jump. Frame 74 is the one that gets gait[0].
    for (u32 frame = 0; frame <= FRAMES; frame++) {
        frames.push_back(gait[(frame + SHIFT) % FRAMES]);
    }
    std::vector<u32> records;
    for (u32 frame = 0; frame <= 34; frame++) {
        records.push_back(frame);
    }
    // After the 35 dense records come these sparse ones, so a record's number is no longer its
    // frame: record 35 is frame 40, and record 36 is frame 45.
    for (const u32 frame : {40u, 45u, 50u, 55u, 60u, 65u, 70u, 74u}) {
        records.push_back(frame);
    }
    return clip(frames, records, CLIP_LOOPS);
}

const ClipContent _gClips[] = {
    {"_gStrangerGrinningWalkClip", _walk},
    // It is heard with pose 12, and hurts in frames 22 to 28.
    {"_gStrangerGrinningStrikeClip",
     [] {
         // The keys fall on frames 0, 17, 23, 28 and 42. With two frames to a record, pose 12 is
         // frame 24, just after the arm is stretched out.
         PersonPose drawn = STANDS, struck = STANDS;
         drawn.hips = {0, 60, -90};
         drawn.chest = {10, -40, 0};
         drawn.right = {.forward = 150, .out = 40, .bend = 80};
         struck.hips = {0, 160, 130};
         struck.waist = {-34, 20, 0};
         struck.chest = {-20, 36, 0};
         struck.head = {40, -30, 0};
         struck.right = {.forward = 92, .out = 4, .bend = 4};
         struck.rightFoot.at.z = 260;
         return clip({{0, STANDS}, {17, drawn}, {6, struck}, {5, struck}, {14, STANDS}}, 2);
     }},
    {"_gStrangerGrinningStepBackClip", leapBack},
    {"_gStrangerGrinningRiseClip",
     [] {
         return clip({{0, lies()}, {6, lies(20)}, {14, kneels()}, {14, STANDS}}, 4);
     }},
    // It cries with pose 4.
    {"_gStrangerGrinningAlertClip",
     [] {
         PersonPose cries = STANDS;
         cries.hips = {0, 20, -40};
         cries.chest = {16, 0, 0};
         cries.head = {36, 0, 10};
         cries.right = {.forward = 20, .out = 60, .bend = 70};
         cries.left = {.forward = 20, .out = 60, .bend = 70};
         return clip({{0, STANDS}, {8, cries}, {12, cries}, {10, STANDS}}, 5);
     }},
    {"_gStrangerGrinningFallClip",
     [] {
         PersonPose struck = STANDS;
         struck.hips = {0, 60, -110};
         struck.waist = {18, 0, 0};
         struck.head = {30, 0, 0};
         return clip({{0, STANDS}, {4, struck}, {8, fallsBack()}}, 2);
     }},
    // It hits the floor with pose 4 and lies from pose 6 on.
    {"_gStrangerGrinningDownClip",
     [] {
         return clip({{0, fallsBack()}, {4, lies()}, {5, lies(22)}, {6, lies()}, {5, lies()}}, 3);
     }},
    {"_gStrangerGrinningFlinchClip",
     [] {
         PersonPose struck = STANDS;
         struck.waist = {14, -12, 0};
         struck.chest = {14, -18, -8};
         struck.head = {30, 20, 20};
         struck.left = {.forward = 50, .out = 50, .bend = 80};
         return clip({{0, STANDS}, {5, struck}, {12, STANDS}}, 4);
     }},
    // It bleeds with pose 5 and moans with pose 15.
    {"_gStrangerGrinningScriptedDormantClip",
     [] {
         // Unlike in the clips that don't loop, the first key has frames of its own, for the way
         // back from the last pose. Four times 24 makes 96 frames, or 16 records of 6, so pose 15
         // is the last.
         return clip({{24, lies()}, {24, lies(10)}, {24, lies()}, {24, lies(16)}}, 6, CLIP_LOOPS);
     }},
    {"_gStrangerGrinningBackOffClip",
     [] {
         PersonPose upper = STANDS;
         upper.hips = {0, 60, 0};
         upper.hipsTurn = {};
         const std::vector<Posture> frames = gaitPostures({.speed = -12, .frames = 40, .upper = upper});
         return clip(frames, recordsEach(4, frames), CLIP_LOOPS);
     }},
    {"_gStrangerGrinningSidestepNegativeClip", [] { return sidestep(-1); }},
    {"_gStrangerGrinningSidestepPositiveClip", [] { return sidestep(1); }},
    // Only its legs are left.
    {"_gStrangerBurstCollapseClip",
     [] {
         // The horned stranger fetches this clip too, so it has to keep the track order that
         // strangers share.
         return clip({{0, STANDS}, {10, kneels()}, {10, lies()}, {4, lies()}}, 4);
     }},
};

} // namespace
