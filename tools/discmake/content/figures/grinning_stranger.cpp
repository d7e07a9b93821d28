// The grinning stranger: the lesser one's body with a mouth from ear to ear. It runs bent over, with one arm
// ahead.
#include "discmake/content/figures/person.h"

namespace {

constexpr u32 FLESH = hide(182, 160, 146), RAW = hide(140, 48, 44), PALE = flesh(214, 200, 184),
              TOOTH = color(232, 224, 196), MAW = color(40, 8, 12), EYE = color(16, 12, 12);

// Heights grow downward, so the crown is at y -268, while the neck reaches from -70 down to 25.
// The mouth, the skull and the neck are made first; each pair of teeth and each eye is then put
// ahead of them in the list.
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
    for (s32 tooth = -3; tooth <= 3; tooth++) {
        // The row curves back towards the ears: the middle tooth has z 112, the outer ones at x
        // -51 and 51 have about 81. The lower teeth are moved 8 aside, so that they stand between
        // the upper ones.
        const float x = 17 * static_cast<float>(tooth), z = 112 - 0.012f * x * x;
        head = joined({limb({x, -82, z}, {x, -60, z + 6}, 8, 4, TOOTH, 4),
                       limb({x + 8, -40, z}, {x + 8, -58, z + 6}, 8, 4, TOOTH, 4), head});
    }
    for (const float side : {-1.0f, 1.0f}) {
        head = joined({ball({36 * side, -150, 82}, {15, 19, 14}, EYE, 6), head});
    }
    return head;
}

// --- The game knows its parts by other numbers than those of people: 4 is the arm that strikes, 5 the head,
// and all from 2 to 12 hangs on the waist.

constexpr u32 _gPersonParts[PERSON_PARTS] = {
    PERSON_ROOT,          PERSON_HIPS,         PERSON_WAIST,         PERSON_CHEST,
    PERSON_RIGHT_ARM + 2, PERSON_HEAD,         PERSON_RIGHT_ARM,     PERSON_RIGHT_ARM + 1,
    PERSON_RIGHT_HAND,    PERSON_LEFT_ARM + 1, PERSON_LEFT_ARM,      PERSON_LEFT_ARM + 2,
    PERSON_LEFT_HAND,     PERSON_RIGHT_LEG,    PERSON_RIGHT_LEG + 1, PERSON_RIGHT_LEG + 2,
    PERSON_LEFT_LEG,      PERSON_LEFT_LEG + 1, PERSON_LEFT_LEG + 2,
};

// The table read backwards: the number in this figure of a person's part. PERSON_HEAD gives 5, and
// PERSON_RIGHT_ARM + 2 gives 4. The part must be in the table, since only a match ends the search.
u32 _partOf(u32 personPart) {
    u32 part = 0;
    while (_gPersonParts[part] != personPart) {
        part++;
    }
    return part;
}

// Takes the lesser stranger's body, swaps its head while the parts still have people's numbers,
// and then copies them in the order of the table.
Figure _grinning() {
    Figure person = figureNamed("_gMeridaneCafeteriaBossStrangerBody");
    person[PERSON_HEAD].solid = _head();
    Figure figure;
    for (const u32 part : _gPersonParts) {
        figure.push_back(person[part]);
        // The copy still names its parent by a person's number, which would hang it on the wrong
        // part here. Only the copy changes, so `person` keeps the old numbers for the parts to
        // come.
        figure.back().parent = _partOf(person[part].parent);
    }
    return figure;
}
const FigureContent _gGrinning("_gStrangerGrinningBody", _grinning);

/// An arm with its claws, in three pieces.
const FigureContent _gHand("_gStrangerBurstHand", [] {
    // The first piece is its own parent, which makes it the root, and each of the others hangs
    // from the one before. Their places are below it, 275 and then 235 further down, so the arm
    // hangs straight at rest.
    const Figure person = figureNamed("_gMeridaneCafeteriaBossStrangerBody");
    return Figure{{0, {}, person[PERSON_RIGHT_ARM + 1].solid},
                  {0, {0, 275, 0}, person[PERSON_RIGHT_ARM + 2].solid},
                  {1, {0, 235, 0}, person[PERSON_RIGHT_HAND].solid}};
});

// --- Its clips. The comments tell the poses that the game waits for.

RecordArrays _clip(const std::vector<Posture>& people, const std::vector<u32>& records, ClipEnd end) {
    // The turns are put in the order of the same table that orders the figure, so that turn 4
    // belongs to part 4. Change the one without the other and the clip bends the wrong limbs. The
    // cue is left at 0.
    std::vector<Posture> frames;
    for (const Posture& posture : people) {
        Posture& frame = frames.emplace_back(Posture{{}, posture.body, 0});
        for (const u32 part : _gPersonParts) {
            frame.turns.push_back(posture.turns[part]);
        }
    }
    return numberedClip(_grinning(), frames, records, end);
}
/// `step` frames from pose to pose.
RecordArrays _clip(const std::vector<PersonKey>& keys, u32 step, ClipEnd end = CLIP_HOLDS) {
    // The postures come in people's order, and the other `_clip` puts them in this figure's.
    // Record n then stands for frame n * step, which is how the poses named below are found.
    const std::vector<Posture> postures = personPostures(keys, end);
    return _clip(postures, recordsEach(step, postures), end);
}

// Turns below 0 about x lean ahead: hips, waist and chest add up to about 36 degrees, and the head
// turns back by 24, so that it still looks ahead. Hips at y 60 are lower than at rest, which keeps
// the knees bent.
constexpr PersonPose STANDS = {
    .hips = {0, 60, -20},
    .hipsTurn = {-4, 0, 0},
    .waist = {-14, 0, 0},
    .chest = {-18, 6, 4},
    .head = {24, 0, -14},
    .right = {.forward = 34, .out = 12, .bend = 24},
    .left = {.forward = 18, .out = 16, .bend = 40},
    .rightFoot = {{110, 0, 60}, 0, 14},
    .leftFoot = {{-110, 0, -70}, 0, 18},
};

// On its back. `kick` is in degrees and lifts head and arms; the left foot rises by twice as many
// units, 40 for a kick of 20. With 0 it lies still, the pose that other clips begin or end with.
PersonPose _lies(float kick = 0) {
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
// Halfway down: the hips are at 330, between 60 when it stands and 790 when it lies, and have
// turned by 46 of the 86 degrees. What isn't set here, such as the head, is already as in `_lies`.
PersonPose _fallsBack() {
    PersonPose pose = _lies();
    pose.hips = {0, 330, -60};
    pose.hipsTurn = {46, 0, 0};
    pose.right = {.forward = 90, .out = 50, .bend = 20};
    pose.left = {.forward = 100, .out = 40, .bend = 30};
    pose.rightFoot = {{120, -120, 480}, 40, 14};
    pose.leftFoot = {{-120, 0, 300}, 20, 14};
    return pose;
}
// Hips at 430 are about midway between standing and lying, so this pose serves on the way up and
// on the way down.
PersonPose _kneels() {
    PersonPose pose = STANDS;
    pose.hips = {0, 430, -60};
    pose.hipsTurn = {-20, 0, 0};
    pose.waist = {-24, 0, 0};
    pose.rightFoot = {{110, 0, 200}, 0, 4};
    pose.leftFoot = {{-110, 0, -420}, -70, 4};
    return pose;
}
/// Crouched to leap to one side; 0 leaps back.
PersonPose _crouches(float side) {
    // The hips first go away from the side that it leaps to, as if to gather for it. With 0 the
    // sideways parts vanish and only the crouch is left.
    PersonPose pose = STANDS;
    pose.hips = {-50 * side, 220, -40};
    pose.waist = {-20, 0, 10 * side};
    pose.right.out += 30;
    pose.left.out += 30;
    return pose;
}
// The hips are ahead of the feet on the way: 60 to the side, while the feet lag 40 behind their
// places. Both feet are off the floor, at 150 and 170.
PersonPose _leaps(float side) {
    PersonPose pose = STANDS;
    pose.hips = {60 * side, -60, 0};
    pose.waist = {-10, 0, -14 * side};
    pose.right = {.forward = 60, .out = 60, .bend = 40};
    pose.left = {.forward = 50, .out = 60, .bend = 40};
    pose.rightFoot = {{120 - 40 * side, -150, 90}, -30, 10};
    pose.leftFoot = {{-120 - 40 * side, -170, -90}, -30, 10};
    return pose;
}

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
    for (u32 frame = 0; frame <= FRAMES; frame++) {
        // Frame 0 of the clip is frame 6 of the gait, which moves the footfalls to the poses that
        // the game expects. The remainder makes frame 80 the same as frame 0, as a loop needs.
        frames.push_back(gait[(frame + SHIFT) % FRAMES]);
    }
    std::vector<u32> records;
    // Up to 34 the number of a record is that of its frame. After that 35 stands for frame 40, 36
    // for frame 45, and so on up to 42 for frame 74, which lasts 6 frames to the end of the loop.
    for (u32 frame = 0; frame <= 34; frame++) {
        records.push_back(frame);
    }
    for (const u32 frame : {40u, 45u, 50u, 55u, 60u, 65u, 70u, 74u}) {
        records.push_back(frame);
    }
    return _clip(frames, records, CLIP_LOOPS);
}

/// It leaps with pose 7 and lands with pose 16.
RecordArrays _sidestep(float side) {
    // For side 1 the hips go from 0 to -50, 60, 50 and back to 0. It lands in the crouch of the
    // other side, because that one has the hips near where the leap took them.
    const std::vector<Posture> frames = personPostures(
        {{0, STANDS}, {8, _crouches(side)}, {5, _leaps(side)}, {5, _crouches(-side)}, {8, STANDS}},
        CLIP_HOLDS);
    // The records are closest from frame 9 to 18, around the leap: number 7 is frame 12, just
    // before its height at 13.
    return _clip(frames, {0, 2, 4, 6, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 22}, CLIP_HOLDS);
}

const ClipContent _gClips[] = {
    {"_gStrangerGrinningWalkClip", _walk},
    // It is heard with pose 12, and hurts in frames 22 to 28.
    {"_gStrangerGrinningStrikeClip",
     [] {
         PersonPose drawn = STANDS, struck = STANDS;
         drawn.hips = {0, 60, -90};
         drawn.chest = {10, -40, 0};
         drawn.right = {.forward = 150, .out = 40, .bend = 80};
         struck.hips = {0, 160, 130};
         struck.waist = {-34, 20, 0};
         struck.chest = {-20, 36, 0};
         struck.head = {40, -30, 0};
         struck.right = {.forward = 92, .out = 4, .bend = 4};
         // The foot steps along, so that the hips can go 130 ahead with a leg under them.
         struck.rightFoot.at.z = 260;
         // The keys fall on frames 0, 17, 23, 28 and 42. The arm is held out from 23 to 28, and
         // pose 12 is frame 24, within that time. Other lengths here would part the blow from its
         // sound and its harm.
         return _clip({{0, STANDS}, {17, drawn}, {6, struck}, {5, struck}, {14, STANDS}}, 2);
     }},
    // It leaps with pose 15, is in the air with poses 16 to 22, and lands with pose 20.
    {"_gStrangerGrinningStepBackClip",
     [] {
         // With a step of 1 poses and frames have the same numbers: the leap is highest at 16, and
         // the crouch of the landing is complete at 21.
         return _clip({{0, STANDS}, {11, _crouches(0)}, {5, _leaps(0)}, {5, _crouches(0)}, {11, STANDS}}, 1);
     }},
    {"_gStrangerGrinningRiseClip",
     [] {
         // Begins with the pose in which the clip of lying down ends, and ends in the stance from
         // which the others start, so that there is no jump between them.
         return _clip({{0, _lies()}, {6, _lies(20)}, {14, _kneels()}, {14, STANDS}}, 4);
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
         // The cry is held from frame 8 to 20, and pose 4 is frame 20.
         return _clip({{0, STANDS}, {8, cries}, {12, cries}, {10, STANDS}}, 5);
     }},
    {"_gStrangerGrinningFallClip",
     [] {
         PersonPose struck = STANDS;
         struck.hips = {0, 60, -110};
         struck.waist = {18, 0, 0};
         struck.head = {30, 0, 0};
         // Ends where the next clip begins, in `_fallsBack`; change both together.
         return _clip({{0, STANDS}, {4, struck}, {8, _fallsBack()}}, 2);
     }},
    // It hits the floor with pose 4 and lies from pose 6 on.
    {"_gStrangerGrinningDownClip",
     [] {
         // It is flat at frame 4, jolts at 9 and is still from 15 on. Pose 6 is frame 18, within
         // the still part.
         return _clip({{0, _fallsBack()}, {4, _lies()}, {5, _lies(22)}, {6, _lies()}, {5, _lies()}}, 3);
     }},
    {"_gStrangerGrinningFlinchClip",
     [] {
         PersonPose struck = STANDS;
         struck.waist = {14, -12, 0};
         struck.chest = {14, -18, -8};
         struck.head = {30, 20, 20};
         struck.left = {.forward = 50, .out = 50, .bend = 80};
         return _clip({{0, STANDS}, {5, struck}, {12, STANDS}}, 4);
     }},
    // It bleeds with pose 5 and moans with pose 15.
    {"_gStrangerGrinningScriptedDormantClip",
     [] {
         // In a loop the frames of the first key are those of the way back from the last one, so a
         // round takes 96. Pose 5 is frame 30, soon after the first stir, and pose 15 is frame 90,
         // as the second one dies down.
         return _clip({{24, _lies()}, {24, _lies(10)}, {24, _lies()}, {24, _lies(16)}}, 6, CLIP_LOOPS);
     }},
    {"_gStrangerGrinningBackOffClip",
     [] {
         PersonPose upper = STANDS;
         // The stance's own shift and turn of the hips are replaced, while the bent back and the
         // arms stay.
         upper.hips = {0, 60, 0};
         upper.hipsTurn = {};
         const std::vector<Posture> frames = gaitPostures({.speed = -12, .frames = 40, .upper = upper});
         return _clip(frames, recordsEach(4, frames), CLIP_LOOPS);
     }},
    {"_gStrangerGrinningSidestepNegativeClip", [] { return _sidestep(-1); }},
    {"_gStrangerGrinningSidestepPositiveClip", [] { return _sidestep(1); }},
    // Only its legs are left.
    {"_gStrangerBurstCollapseClip",
     [] {
         return _clip({{0, STANDS}, {10, _kneels()}, {10, _lies()}, {4, _lies()}}, 4);
     }},
};

} // namespace
