// The creeping stranger: a man without legs, who drags himself along on one long arm. The arm points to his
// right as long as no clip turns it.
#include "discmake/content/figures/kit/figure_kit.h"

#include <algorithm>

namespace {

enum StrangerPart : u32 { ROOT, TRUNK, NECK, HEAD, HIND, ARM, HAND };

constexpr u32 SKIN = flesh(186, 150, 128), PALE = flesh(214, 188, 164), SORE = flesh(152, 62, 58),
              DARK = flesh(104, 72, 66), CLAW = chitin(58, 46, 40), TOOTH = color(232, 222, 188),
              HOLE = color(28, 8, 10), EYE = color(250, 236, 150);
// Used for the limb, for the hand's joint and for the burst arm, which must agree.
constexpr float UPPER_ARM = 330;
/// A shorter one would bring its head into its trunk's body, which then pushes it back.
constexpr float NECK_LENGTH = 230;

Solid _head() {
    Solid head = joined({tube({{{0, 40, 150}, 0, 0},
                               {{0, 20, 130}, 64, 56, SORE},
                               {{0, -10, 60}, 104, 96},
                               {{0, -40, -20}, 118, 116},
                               {{0, -40, -90}, 0, 0}},
                              SKIN, {.sides = 12, .front = PALE})});
    for (const float side : {-1.0f, 1.0f}) {
        // The eye reaches to z 98 + 10 = 108 and its socket to 86 + 16 = 102, so 6 of the eye
        // show.
        head = joined({ball({46 * side, -44, 98}, {15, 13, 10}, EYE, 6),
                       ball({46 * side, -42, 86}, {30, 26, 16}, HOLE), head});
        // Two teeth a side, tapering to a point downwards; the dark ball joined last lies behind
        // them as the open mouth.
        for (const float out : {12.0f, 34.0f}) {
            head = joined({limb({out * side, 18, 142}, {out * side, 62, 150}, 11, 0, TOOTH, 4), head});
        }
    }
    return joined({ball({0, 40, 118}, {54, 26, 34}, HOLE, 8), head});
}
// It starts at the hip joint and tapers backwards to z -400. The extra limb on the left is a
// second, shorter stump.
Solid _hind() {
    Solid hind = tube({{{0, -20, 60}, 150, 120, SKIN},
                       {{0, 10, -80}, 120, 88, SORE},
                       {{0, 40, -210}, 66, 46, DARK},
                       {{10, 56, -330}, 24, 18, DARK},
                       {{20, 60, -400}, 0, 0}},
                      SKIN, {.sides = 10});
    return joined({limb({-70, 30, -110}, {-120, 62, -260}, 44, 16, DARK), hind});
}
Solid _upperArm() {
    return joined(
        {ball({10, 0, 0}, {92, 84, 88}, SKIN, 8), limb({0, 0, 0}, {UPPER_ARM, 0, 0}, 74, 54, SKIN, 8)});
}
// This solid is the forearm and the claws in one, so a turn of `HAND` bends the elbow.
Solid _hand() {
    Solid hand = joined({ball({0, 0, 0}, {58, 54, 56}, SORE, 8), limb({}, {250, 0, 0}, 50, 44, PALE, 8)});
    for (const float turn : {-32.0f, -8.0f, 16.0f, 40.0f}) {
        // Turned first and moved afterwards, so that each claw fans out from its own root. The
        // roots lie at 240, 10 inside the end of the forearm.
        hand = joined({moved(turned(limb({}, {150, 24, 0}, 22, 0, CLAW), {0, turn, 0}), {240, 0, 0}), hand});
    }
    return hand;
}

Figure _stranger() {
    Solid trunk = tube({{{0, 40, -330}, 140, 110, SORE},
                        {{0, 20, -190}, 164, 140, SKIN},
                        {{0, -30, 0}, 218, 176, SKIN},
                        {{0, -70, 160}, 190, 150, PALE},
                        {{0, -90, 240}, 84, 78, SORE},
                        {{0, -90, 250}, 0, 0}},
                       SKIN, {.sides = 12, .back = DARK});
    // What is left of its other arm
    trunk = joined({limb({-170, -40, 90}, {-270, 60, 150}, 72, 44, SKIN, 8),
                    limb({-270, 60, 150}, {-240, 150, 230}, 42, 12, SORE, 6), trunk});
    // The rows must follow the enum, whose values are their indices. The neck's limb ends at {0,
    // -50, NECK_LENGTH}, and the head's joint is that same point, so both change with the
    // constant.
    return {
        {ROOT, {}},
        {ROOT, {0, -200, -60}, trunk},
        {TRUNK, {0, -90, 220}, limb({0, 0, -40}, {0, -50, NECK_LENGTH}, 78, 52, PALE, 8)},
        {NECK, {0, -50, NECK_LENGTH}, _head()},
        {TRUNK, {0, 50, -320}, _hind()},
        {TRUNK, {190, -60, 110}, _upperArm()},
        {ARM, {UPPER_ARM, 0, 0}, _hand()},
    };
}

// The burst pieces come from the same builders as the body, and so match what it loses. The arm
// has no elbow joint there, so its hand is moved to `UPPER_ARM` instead.
const FigureContent _gFigures[] = {
    {"_gSkullStalkerAndCreepingStrangerCreepingStrangerBody", _stranger},
    {"_gSkullStalkerAndCreepingStrangerCreepingStrangerBurstHead",
     [] {
         return Figure{{0, {}, _head()}};
     }},
    {"_gSkullStalkerAndCreepingStrangerCreepingStrangerBurstArm",
     [] {
         return Figure{{0, {}, joined({_upperArm(), moved(_hand(), {UPPER_ARM, 0, 0})})}};
     }},
    {"_gSkullStalkerAndCreepingStrangerCreepingStrangerBurstLeg",
     [] {
         return Figure{{0, {}, _hind()}};
     }},
};

// --- Clips. The game counts their frames: the comments tell which ones matter.

/// Its hand lies on the floor, whatever the arm does.
struct Pose {
    // Clips fill these fields by position, so their order is fixed: {28, 8, 22, 4, 12, 0, 0, 24}
    // is 28 frames, reach 8, dip 22, rear 4, twist 12, no neck or nod, shake 24. Fields left out
    // take the values here, so {10} leads back to rest.
    float frames;
    float reach = 50; // its arm: 0 is to the right, 90 ahead, 180 to the left
    float dip = 26;   // below level
    float rear = 0;   // its trunk, upwards
    float twist = 0;  // its trunk, to the right
    float neck = 0, nod = 0, shake = 0;
    float ahead = 0; // its whole body
};
RecordArrays _clip(const std::vector<Pose>& poses, ClipEnd end) {
    std::vector<KeyPose> keys;
    for (const Pose& pose : poses) {
        // Children undo what they inherit. The hind takes back `rear`, and twice `twist`, so it
        // swings as far to the other side as the trunk does to its own: 12 and -24 leave -12. The
        // hand takes back `dip` and stays level. Rearing also lifts the body by 4 a degree, 96 for
        // a rear of 24, but a negative one adds nothing, because of the `max`.
        keys.push_back({pose.frames,
                        {{TRUNK, {pose.rear, pose.twist, 0}},
                         {NECK, {pose.neck, 0, 0}},
                         {HEAD, {pose.nod, pose.shake, 0}},
                         {HIND, {-pose.rear, -2 * pose.twist, 0}},
                         {ARM, {0, -pose.reach, pose.dip}},
                         {HAND, {0, 0, -pose.dip}}},
                        {0, -4 * std::max(pose.rear, 0.0f), pose.ahead}}); // its hips stay on the floor
    }
    return keyClip(_stranger(), keys, end, false);
}

const ClipContent _gClips[] = {
    {"_gSkullStalkerAndCreepingStrangerCreepingStrangerIdleClip",
     [] {
         return _clip({{46}, {45, 48, 26, 3, 0, -4, -10}}, CLIP_LOOPS);
     }},
    // It pulls itself along from frame 20 to 39, and again every 75 frames.
    {"_gSkullStalkerAndCreepingStrangerCreepingStrangerCrawlClip",
     [] {
         // The poses fall on 0, 19, 39 and 53, and the first one's 22 frames close the round of
         // 75. The pull is the stretch between 19 and 39, in which the arm swings from 96, ahead,
         // to 10, at its right.
         return _clip(
             {{22, 44}, {19, 96, 20, 6, -8, 4, 0, 8}, {20, 10, 30, -2, 10, -6, 6, -6}, {14, 14, 28, 0, 6}},
             CLIP_LOOPS);
     }},
    // It turns from frame 30 to 50.
    {"_gSkullStalkerAndCreepingStrangerCreepingStrangerTurnYawUpClip",
     [] {
         // The turn is the stretch from 28 to 28 + 22 = 50: the trunk unwinds from 12 to -8 while
         // the arm pushes from 8 to 76.
         return _clip({{0}, {28, 8, 22, 4, 12, 0, 0, 24}, {22, 76, 28, 0, -8, 0, 0, 6}, {10}}, CLIP_HOLDS);
     }},
    {"_gSkullStalkerAndCreepingStrangerCreepingStrangerTurnYawDownClip",
     [] {
         // Twist and shake are those of the other turn with the sign changed. The reach can't be
         // mirrored, as there is just one arm: it pulls from 104 to 24 instead.
         return _clip({{0}, {28, 104, 22, 4, -12, 0, 0, -24}, {22, 24, 28, 0, 8, 0, 0, -6}, {10}},
                      CLIP_HOLDS);
     }},
    {"_gSkullStalkerAndCreepingStrangerCreepingStrangerRecoilClip",
     [] {
         // The negative last values throw the whole body back by 60, and it recovers over the 40
         // and 35 frames that follow.
         return _clip({{0},
                       {6, 20, 10, 24, -14, 20, 20, -20, -60},
                       {24, 30, 4, 18, 10, 10, 10, 26, -50},
                       {40, 60, 20, 6, 0, -10, -10, -14, -10},
                       {35}},
                      CLIP_HOLDS);
     }},
    // Its arm sweeps from frame 30 to 59.
    {"_gSkullStalkerAndCreepingStrangerCreepingStrangerSideAttackYawUpClip",
     [] {
         // The poses fall on 28, 42 and 60, and the arm passes from 120 over 10 to -40, which is
         // behind its right side.
         return _clip({{0},
                       {28, 120, 0, 14, -20, 0, 0, 20},
                       {14, 10, 10, 6, 24, 0, 0, 30},
                       {18, -40, 16, 0, 30, 0, 0, 30},
                       {30}},
                      CLIP_HOLDS);
     }},
    {"_gSkullStalkerAndCreepingStrangerCreepingStrangerSideAttackYawDownClip",
     [] {
         // The same timing the other way round, from 10 to 176, nearly straight to its left.
         return _clip({{0},
                       {28, 10, 0, 14, 20, 0, 0, -20},
                       {14, 120, 10, 6, -24, 0, 0, -30},
                       {18, 176, 12, 4, -30, 0, 0, -30},
                       {30}},
                      CLIP_HOLDS);
     }},
    // Its jaws close from frame 42 to 45, the 8 that it blends into this clip included.
    {"_gSkullStalkerAndCreepingStrangerCreepingStrangerFrontAttackClip",
     [] {
         // The body draws back by 60 and then shoots to 290 ahead, 350 in 10 frames. It arrives at
         // 24 + 10 = 34, which is 42 with the blend, and the nod from -6 to -20 in the next 4
         // frames is the bite.
         return _clip({{0},
                       {24, 40, 30, 22, 0, 20, 24, 0, -60},
                       {10, 10, 30, 2, 0, -24, -6, 0, 290},
                       {4, 10, 30, 0, 0, -26, -20, 0, 290},
                       {22}},
                      CLIP_HOLDS);
     }},
    {"_gSkullStalkerAndCreepingStrangerCreepingStrangerFidgetClip",
     [] {
         return _clip(
             {{0}, {8, 60, 24, 6, 4, 6, 6, 24}, {10, 40, 26, 8, -4, 8, 0, -28}, {14, 50, 26, 4}, {13}},
             CLIP_HOLDS);
     }},
    // It cries from frame 10 on.
    {"_gSkullStalkerAndCreepingStrangerCreepingStrangerCryClip",
     [] {
         // It stays reared up by 24 to 28 degrees throughout, while `shake` swings the head from
         // side to side; the last 30 frames bring it down.
         return _clip({{0},
                       {12, 50, 30, 26, 0, 20, 30},
                       {16, 50, 30, 28, 4, 22, 34, 10},
                       {16, 50, 30, 26, -4, 20, 30, -10},
                       {16, 50, 30, 24, 0, 16, 26, 6},
                       {30}},
                      CLIP_HOLDS);
     }},
    {"_gSkullStalkerAndCreepingStrangerCreepingStrangerDeathClip",
     [] {
         // It ends with a rear of -8, its chest on the floor, and has no pose that leads back to
         // rest.
         return _clip(
             {{0}, {10, 20, 6, 20, -14, 10}, {20, 4, 34, -8, 10, -30, -20}, {30, 0, 34, -8, 12, -30}},
             CLIP_HOLDS);
     }},
};

} // namespace
