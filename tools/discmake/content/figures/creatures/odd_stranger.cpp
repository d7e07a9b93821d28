// The odd stranger: its head has sunk into one shoulder, and its hands are as wide as its chest. It lopes,
// and reaches out with both arms.
#include "discmake/content/figures/creatures/stranger_moves.h"

namespace {

// Builds the meshes of one creature, the pieces that burst off it, its animation clips, and the
// clips of the woman it holds. Each table pairs an asset name with a function that makes the
// content when called. The body is a person() figure with some solids swapped and its joints left
// alone, so that the PersonPose helpers can move it. Clips are lists of keys that share end poses,
// such as HANGS, so that one can follow another. In these coordinates y points down, z ahead and x
// to its right.
constexpr u32 FLESH = hide(150, 150, 128), RAW = hide(126, 58, 60), PALE = flesh(196, 194, 166),
              BONE = color(214, 206, 176), EYE = color(236, 214, 90), MAW = color(34, 10, 14);

/// One eye, and a mouth that runs down to the collarbone.
Solid _head() {
    Solid head = joined({tube({{{-20, 10, 20}, 64, 60},
                               {{-34, -50, 30}, 84, 82},
                               {{-40, -120, 22}, 80, 86, PALE},
                               {{-30, -176, 6}, 56, 64, PALE},
                               {{-22, -200, 0}, 0, 0}},
                              FLESH, {.sides = 10, .back = RAW}),
                         patch({-24, -36, 116}, 18, 62, MAW), ball({-66, -118, 96}, {25, 27, 18}, EYE, 8),
                         ball({-66, -118, 113}, {8, 16, 5}, MAW, 6)});
    for (s32 tooth = 0; tooth < 5; tooth++) {
        // The five teeth sit at y 10, -13, -36, -59 and -82; the middle one is level with the
        // centre of the mouth patch, so move both together.
        const float y = 10 - 23 * static_cast<float>(tooth);
        head = joined({limb({-46, y, 106}, {-26, y + 5, 124}, 7, 0, BONE, 4), head});
    }
    return head;
}

/// Four fingers around a palm like a shovel.
Solid _hand() {
    Solid hand = ball({0, 46, 0}, {34, 74, 66}, RAW);
    for (s32 finger = 0; finger < 4; finger++) {
        // Spreads the fingers evenly across the palm, at z -57, -19, 19 and 57. The far segment
        // starts at y 166 while the near one ends at 168, and that overlap keeps the knuckle
        // closed.
        const float z = -57 + 38 * static_cast<float>(finger);
        hand = joined({hand, limb({0, 84, z}, {-8, 168, z * 1.5f}, 17, 13, FLESH, 5),
                       limb({-8, 166, z * 1.5f}, {-46, 238, z * 1.3f}, 13, 3, FLESH, 5)});
    }
    return hand;
}

Figure _person() {
    Figure figure = person({.skin = FLESH,
                            .coat = FLESH,
                            .shirt = RAW,
                            .trousers = cloth(74, 66, 52),
                            .shoes = FLESH,
                            .cut = HAIR_NONE,
                            .width = 1.02f});
    figure[PERSON_HEAD].solid = _head();
    figure[PERSON_RIGHT_HAND].solid = _hand();
    figure[PERSON_LEFT_HAND].solid = mirrored(_hand());
    figure[PERSON_CHEST].solid =
        joined({ball({-110, -230, -30}, {110, 100, 100}, FLESH), ball({40, -190, -96}, {70, 120, 60}, RAW),
                figure[PERSON_CHEST].solid});
    return figure;
}

const FigureContent _gFigures[] = {
    {"_gStrangerOddBody", [] { return strangers::figureOf(_person()); }},
    {"_gStrangerOddBurstArm",
     [] {
         const Figure person = _person();
         // The torn arm has a single part and so no wrist joint; the hand, which is built around
         // its own wrist, has to be moved 235 down the forearm here.
         return Figure{{0, {}, joined({person[PERSON_RIGHT_ARM + 2].solid, moved(_hand(), {0, 235, 0})})}};
     }},
    {"_gStrangerOddBurstLeg",
     [] {
         return Figure{{0, {}, _person()[PERSON_RIGHT_LEG + 1].solid}};
     }},
    {"_gStrangerOddBurstHead",
     [] {
         return Figure{{0, {}, _head()}};
     }},
};

// --- Its clips. The comments tell the poses that the game waits for.

using namespace strangers;

// The resting stoop, from which many poses are copied. Negative x angles bend forwards: hips,
// waist and chest add up to -40, and the head turns back by 18 so that it looks less at the floor.
constexpr PersonPose HANGS = {
    .hips = {0, 90, -30},
    .hipsTurn = {-4, 0, 3},
    .waist = {-16, 0, 5},
    .chest = {-20, -8, 8},
    .head = {18, 10, 6},
    .right = {.forward = 30, .out = 16, .bend = 12},
    .left = {.forward = 38, .out = 14, .bend = 20},
    .rightFoot = {{120, 0, 50}, 0, 16},
    .leftFoot = {{-115, 0, -60}, 0, 20},
};
PersonPose _upper(float drop) {
    PersonPose pose = HANGS;
    pose.hips = {0, drop, 0};
    pose.hipsTurn = {};
    return pose;
}

/// Both arms towards her; 0 is wide open, 1 closed.
PersonPose _reaches(float grip) {
    // Grip isn't clamped. From 0 to 1 it moves the hips from z 60 to 120 and the arms from 46
    // degrees out to 6; the pull clip passes 1.3, which gives 138 and -6, so that the arms squeeze
    // past closed.
    PersonPose pose = HANGS;
    pose.hips = {0, 110, 60 + 60 * grip};
    pose.waist = {-16 - 6 * grip, 0, 0};
    pose.chest = {-10, 0, 0};
    pose.head = {24, 0, 4};
    pose.right = {.forward = 96, .out = 46 - 40 * grip, .bend = 6};
    pose.left = {.forward = 98, .out = 46 - 40 * grip, .bend = 6};
    pose.rightFoot.at.z = 240;
    return pose;
}
/// One arm high above her, or down on her.
PersonPose _beats(bool isDown) {
    // Starts from the closed grip and replaces the right arm alone, so the left one keeps hold of
    // her. Between the raised and the lowered pose the chest twists from -26 to 20 and the hips
    // sink from 110 to 170.
    PersonPose pose = _reaches(1);
    pose.chest.y = isDown ? 20 : -26;
    pose.hips.y += isDown ? 60 : 0;
    pose.right =
        isDown ? ArmPose{.forward = 74, .out = 2, .bend = 4} : ArmPose{.forward = 168, .out = 24, .bend = 50};
    return pose;
}
PersonPose _liesOnFace(float kick = 0) {
    // Starts from a default pose, not from HANGS, so nothing of the stoop carries over to the
    // lying body. A kick of 14 brings the head to 44 and moves the waist and left arm; the feet
    // stay put.
    PersonPose pose;
    pose.hips = {0, 800, 60};
    pose.hipsTurn = {-86, 0, 0};
    pose.head = {30 + kick, 20, 0};
    pose.waist = {kick * 0.3f, 0, 0};
    pose.right = {.forward = 150, .out = 40, .bend = 30};
    pose.left = {.forward = 20 + kick, .out = 40, .bend = 10};
    pose.rightFoot = {{130, 0, -780}, -80, 10};
    pose.leftFoot = {{-120, 0, -740}, -80, 10};
    return pose;
}
/// In a corner, its head between its knees.
PersonPose _cowers(float breath, float look = 0) {
    PersonPose pose = kneels();
    pose.waist = {-34 + breath, 0, 0};
    pose.chest = {-30 + breath + look, look, 0};
    // The head turns against the chest by the same angle: with a look of 18 the chest has y 18 and
    // the head -18, so the face stays roughly where it was while the body twists.
    pose.head = {-20 + 2 * look, -look, 8};
    pose.right = {.forward = 60, .out = 24, .bend = 70};
    pose.left = {.forward = 50, .out = 20, .bend = 80};
    return pose;
}
PersonPose _jerksBack() {
    PersonPose pose = HANGS;
    pose.waist = {16, 14, 0};
    pose.chest = {14, 16, 8};
    pose.head = {28, -20, -16};
    pose.right = {.forward = 60, .out = 50, .bend = 70};
    return pose;
}

const ClipContent _gClips[] = {
    {"_gStrangerOddWalkClip",
     [] {
         return gaitHeard(
             {.speed = 6.4f, .frames = 84, .lift = 40, .sway = 12, .armSwing = 14, .upper = _upper(80)}, 16,
             22);
     }},
    {"_gStrangerOddRunClip",
     [] {
         return gaitHeard({.speed = 58,
                           .frames = 36,
                           .stance = 0.3f,
                           .lift = 130,
                           .heel = 50,
                           .lean = 14,
                           .sway = 10,
                           .bounce = 60,
                           .armSwing = 40,
                           .upper = _upper(90)},
                          19, 26);
     }},
    // It has her with pose 16.
    {"_gStrangerOddGrabReachClip",
     [] {
         // The repeated open pose is a hold. The fourth key is the closed grip with which the pull
         // and strike clips begin.
         return clip({{0, HANGS}, {16, _reaches(0)}, {9, _reaches(0)}, {5, _reaches(1)}, {14, HANGS}}, 2);
     }},
    {"_gStrangerOddGrabPullClip",
     [] {
         return clip({{0, _reaches(1)}, {12, _reaches(1.3f)}, {14, _reaches(1)}}, 2);
     }},
    // Once at the beginning, and once with pose 19.
    {"_gStrangerOddGrabStrikeClip",
     [] {
         return clip(
             {{0, _reaches(1)}, {3, _beats(true)}, {15, _beats(false)}, {14, _beats(true)}, {8, _reaches(1)}},
             2);
     }},
    {"_gStrangerOddGrabReleaseClip", leapBack},
    {"_gStrangerOddRiseBackClip", [] { return clipContent("_gStrangerGrinningRiseClip"); }},
    // It groans with pose 4.
    {"_gStrangerOddAlertClip",
     [] {
         PersonPose rears = HANGS;
         rears.hips = {0, 20, -30};
         rears.waist = {8, 0, -6};
         rears.chest = {14, 10, -8};
         rears.head = {20, -10, -20};
         rears.right = {.forward = 60, .out = 60, .bend = 40};
         rears.left = {.forward = 60, .out = 60, .bend = 40};
         return clip({{0, HANGS}, {8, rears}, {14, rears}, {10, HANGS}}, 5);
     }},
    {"_gStrangerOddFallBackClip", [] { return clipContent("_gStrangerGrinningFallClip"); }},
    {"actor_401800/_gStrangerDownBackClip", [] { return clipContent("_gStrangerGrinningDownClip"); }},
    // It hits the floor with pose 7 and lies with pose 9.
    {"_gStrangerOddDownFrontClip",
     [] {
         return clip(
             {{0, HANGS}, {8, kneels()}, {8, _liesOnFace()}, {4, _liesOnFace(14)}, {8, _liesOnFace()}}, 4);
     }},
    {"_gStrangerOddRefallFrontClip",
     [] {
         // Starts at the kneeling key of the fall above and ends in the same lying pose, so the
         // rise below can follow either.
         return clip({{0, kneels()}, {8, _liesOnFace()}, {5, _liesOnFace(14)}, {7, _liesOnFace()}}, 4);
     }},
    {"_gStrangerOddRiseFrontClip",
     [] {
         return clip({{0, _liesOnFace()}, {10, _liesOnFace(16)}, {16, kneels()}, {16, HANGS}}, 4);
     }},
    {"_gStrangerOddFlinchClip",
     [] {
         return clip({{0, HANGS}, {5, _jerksBack()}, {12, HANGS}}, 4);
     }},
    {"_gStrangerOddDormantClip",
     [] {
         return clip({{30, _cowers(0)}, {30, _cowers(6)}}, 6, CLIP_LOOPS);
     }},
    {"_gStrangerOddDormantFidgetClip",
     [] {
         return clip({{0, _cowers(0)}, {6, _cowers(4, 18)}, {10, _cowers(2, 14)}, {14, _cowers(0)}}, 4);
     }},
    {"_gStrangerOddScriptedDormantClip", [] { return clipContent("_gStrangerGrinningScriptedDormantClip"); }},
    {"_gStrangerOddBackOffClip", [] { return clipContent("_gStrangerGrinningBackOffClip"); }},
    {"_gStrangerOddSlideClip",
     [] {
         return clip({{0, HANGS}, {10, crouches(1)}, {30, crouches(1)}, {14, HANGS}}, 4);
     }},
    {"_gStrangerOddAmbushClip",
     [] {
         return clip({{0, _cowers(0, 6)}, {20, _cowers(4, 6)}}, 4);
     }},
    {"_gStrangerOddSidestepNegativeClip", [] { return sidestep(-1); }},
    {"_gStrangerOddSidestepPositiveClip", [] { return sidestep(1); }},
};

// --- She, in its hands

PersonPose _isGripped(float struggle) {
    PersonPose pose;
    // She hangs: hips 20 up and both feet 30 off the floor. The clips pass a struggle of 1 or -1,
    // and its sign turns the twist of waist, chest and head the other way.
    pose.hips = {0, -20, 20};
    pose.waist = {12, 10 * struggle, 0};
    pose.chest = {8, 8 * struggle, 4 * struggle};
    pose.head = {22, -14 * struggle, 0};
    pose.right = {.forward = 40 + 10 * struggle, .out = 10, .bend = 100};
    pose.left = {.forward = 40 - 10 * struggle, .out = 10, .bend = 100};
    pose.rightFoot = {{80, -30, 30 * struggle}, -24, 4};
    pose.leftFoot = {{-80, -30, -40 * struggle}, -24, 4};
    return pose;
}
PersonPose _isBeaten() {
    PersonPose pose = _isGripped(1);
    pose.hips = {0, 150, -30};
    pose.waist = {-34, 0, 0};
    pose.head = {-40, 16, 0};
    return pose;
}
const ClipContent _gHeldClips[] = {
    {"_gStrangerOddPlayerGrabHoldClip",
     [] {
         return personClip(
             {{0, {}}, {6, _isGripped(1)}, {8, _isGripped(-1)}, {8, _isGripped(1)}, {8, _isGripped(-1)}},
             CLIP_HOLDS);
     }},
    {"_gStrangerOddPlayerGrabStrikeClip",
     [] {
         // Begins where the hold clip ends. The key numbers add up to match the creature's strike:
         // both have the first blow at 3, and the second is at 32 for it, while she folds between
         // 31 and 34.
         return personClip({{0, _isGripped(-1)},
                            {3, _isBeaten()},
                            {14, _isGripped(1)},
                            {14, _isGripped(-1)},
                            {3, _isBeaten()},
                            {6, _isBeaten()}},
                           CLIP_HOLDS);
     }},
    {"_gStrangerOddPlayerGrabReleaseClip",
     [] {
         // Begins in the pose that ends her strike clip, steps back with hips and right foot, and
         // comes to rest in the default pose.
         PersonPose staggers;
         staggers.hips = {0, 90, -90};
         staggers.waist = {-20, 0, 0};
         staggers.rightFoot.at.z = -180;
         return personClip({{0, _isBeaten()}, {9, staggers}, {13, {}}}, CLIP_HOLDS);
     }},
};

} // namespace
