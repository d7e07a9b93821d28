// The flying boss: a pale woman grown into a shell that ends in a sting, with scythes for hands, ragged wings
// and a chain of bones behind her. It dives with its sting ahead.
#include "discmake/content/figures/creatures/flying_boss_skin.h"
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/figures/people/heroine_falls.h"
#include "discmake/content/sounds/sound_banks.h"
#include "stages/shelter/shelter_areas.h"

namespace {

using namespace flying_boss;

// Builds the boss, its fallen shape and some loose shards, then the clips for its body and for the
// heroine, and the sounds of the room. A Part is the place of a part in the list _boss returns:
// twelve entries written out, 0 to 11, then four for each arm pushed in a loop, so a part added
// there shifts the numbers and this enum must follow. Body clips go from Pose constants, timed by
// _in, through _key to keyClip. The heroine's go from PersonPose values straight to personClip.
enum Part : u32 {
    MIDDLE = 1,
    CHEST,
    NECK,
    HEAD,
    LEFT_WING,
    RIGHT_WING,
    STING,
    CHAIN, // four parts
    // Set by hand because the chain takes 8 to 11; counting on from CHAIN would give 9.
    LEFT_SHOULDER = 12,
    LEFT_ARM,
    LEFT_HAND,
    LEFT_SCYTHE,
    RIGHT_SHOULDER,
    RIGHT_ARM,
    RIGHT_HAND,
    RIGHT_SCYTHE,
};

// LINK is both the space the bones of a link are spread over and the step between the chain's
// joints.
constexpr float LINK = 1157, SCYTHE = 2200; // as long as the game has them

Solid _middle() {
    return joined({tube({{{0, -380, 0}, 230, 170},
                         {{0, -180, 10}, 300, 230},
                         {{0, 160, 0}, 330, 270, EDGE},
                         {{0, 430, -20}, 250, 220}},
                        SHELL, {.sides = 10, .front = BELLY})});
}
Solid _sting() {
    std::vector<Solid> solids;
    for (s32 ring = 0; ring != 4; ring++) {
        // The rings stand 300 apart but are 320 long, so each rim laps 20 over the start of the
        // next. The widths go 260, 214, 168, 122.
        const float top = static_cast<float>(ring) * 300, wide = 260 - 46 * static_cast<float>(ring);
        solids.push_back(tube({{{0, top, 0}, wide, wide},
                               {{0, top + 260, 0}, wide + 20, wide + 20, EDGE},
                               {{0, top + 320, 0}, wide - 50, wide - 50}},
                              SHELL, {.sides = 8, .front = BELLY}));
    }
    // Starts at 1180, inside the last ring, which ends at 900 + 320 = 1220, and runs to a point at
    // 1900.
    solids.push_back(tube({{{0, 1180, 0}, 90, 90}, {{0, 1900, 0}, 0, 0}}, BLADE, {.sides = 6}));
    return joined(solids);
}

Solid _chest() {
    const Solid body = tube({{{0, 0, 0}, 230, 170},
                             {{0, -260, 20}, 270, 210},
                             {{0, -520, 10}, 350, 220},
                             {{0, -700, 0}, 250, 150},
                             {{0, -770, 0}, 110, 100}},
                            PALE, {.sides = 10, .back = SHELL});
    std::vector<Solid> solids;
    for (const float side : {-1.0f, 1.0f}) { // ribs that have grown through
        for (s32 rib = 0; rib != 3; rib++) {
            // Up is negative y. The ribs leave the breastbone at -130, -260 and -390 and end 50
            // higher at the sides.
            const float y = -130 - 130 * static_cast<float>(rib);
            solids.push_back(limb({side * 60, y, 214}, {side * 300, y - 50, 90}, 20, 26, BONE, 4));
        }
    }
    solids.push_back(ball({0, -360, 205}, {62, 80, 34}, GLOW, 6)); // what burns in it
    solids.push_back(body);
    return joined(solids);
}

Solid _head() {
    // Both patches lie about 6 in front of the skin: at their heights the ball of the face reaches
    // z 190 and 184. Make the ball deeper and it swallows them.
    std::vector<Solid> solids = {patch({0, -236, 196}, 118, 30, EYES), patch({0, -128, 190}, 84, 46, MOUTH)};
    for (const float side : {-1.0f, 1.0f}) {
        // A horn is two limbs that share an end point and the thickness 26 there, so the bend
        // shows no step.
        solids.push_back(limb({side * 120, -330, 20}, {side * 330, -640, -120}, 38, 26, BONE, 5));
        solids.push_back(limb({side * 330, -640, -120}, {side * 250, -980, -60}, 26, 2, BONE, 5));
        solids.push_back(limb({side * 60, -390, 60}, {side * 110, -650, 40}, 24, 2, BONE, 4));
    }
    solids.push_back(tube({{{0, -420, -40}, 110, 120},
                           {{0, -300, -60}, 196, 190},
                           {{0, -40, -110}, 190, 120},
                           {{0, 520, -190}, 150, 50}},
                          HAIR, {.sides = 9, .gap = 3, .fringe = 160}));
    solids.push_back(ball({0, -200, 20}, {158, 232, 172}, PALE, 10));
    return joined(solids);
}

/// Three feathers of skin, from the shoulder outwards.
Solid _wing(float side) {
    std::vector<Solid> solids;
    constexpr struct {
        // The tip of the feather's bone, and how far the skin reaches down at the shoulder.
        float outX, outY, wide;
    } FEATHERS[] = {{1500, -1150, 260}, {1750, -420, 300}, {1350, 330, 320}};
    for (const auto& [outX, outY, wide] : FEATHERS) {
        solids.push_back(limb({0, 0, -40}, {side * outX, outY, -260}, 44, 8, BONE, 4));
        // The fourth corner lies at 0.72 of the way out and 1.5 widths lower. For the first
        // feather on the right that is x 1080 and y -828 + 390 = -438, so the skin slants back
        // from the tip.
        solids.push_back(sheet({0, 0, -50}, {side * outX, outY, -270}, {0, wide, -50},
                               {side * outX * 0.72f, outY * 0.72f + 1.5f * wide, -210}, VEIL));
    }
    return joined(solids);
}

Solid _link(s32 number) {
    std::vector<Solid> solids;
    // 1, 0.8 and 0.6 for the three links. They get thinner but not shorter, as _boss sets their
    // joints a full LINK apart.
    const float size = 1 - 0.2f * static_cast<float>(number);
    for (s32 bone = 0; bone != 3; bone++) {
        // The bones start about 39, 424 and 810 behind the joint and are 312 long, which leaves
        // gaps of some 73.
        const float z = -LINK * (static_cast<float>(bone) + 0.1f) / 3;
        solids.push_back(limb({0, 0, z}, {0, 0, z - LINK * 0.27f}, 74 * size, 50 * size, BONE, 6));
        solids.push_back(limb({0, -40 * size, z - 140}, {0, -220 * size, z - 260}, 26 * size, 2, EDGE, 4));
    }
    return joined(solids);
}
Solid _chainEnd() {
    return tube({{{0, 0, 0}, 40, 40}, {{0, 0, -160}, 130, 26}, {{0, 0, -620}, 0, 0}}, BLADE, {.sides = 6});
}

// The blade bows outwards by up to 60, to the side given, and its tip comes back to x 0 at the
// full length.
Solid _scythe(float side) {
    return joined({tube({{{0, -40, 0}, 70, 60},
                         {{side * 30, 500, 60}, 60, 120, BLADE},
                         {{side * 60, 1300, 40}, 40, 110},
                         {{side * 20, 1900, -80}, 20, 60},
                         {{0, SCYTHE, -200}, 0, 0}},
                        BONE, {.sides = 6})});
}

Figure _boss() {
    // The first number of an entry is its parent. The wings and the chain hang from the chest and
    // so follow its turns, while the sting hangs from the middle and does not.
    Figure figure = {
        {0, {}},
        {0, {0, -1860, 0}, _middle()},
        {MIDDLE, {0, -360, 0}, _chest()},
        {CHEST, {0, -750, 10}, tube({{{0, 20, 0}, 92, 88}, {{0, -150, 10}, 78, 76}}, PALE, {.sides = 8})},
        {NECK, {0, -140, 10}, _head()},
        {CHEST, {-190, -560, -160}, _wing(-1)},
        {CHEST, {190, -560, -160}, _wing(1)},
        {MIDDLE, {0, 380, 0}, _sting()},
        {CHEST, {0, -420, -230}, _link(0)},
        {CHAIN, {0, 0, -LINK}, _link(1)},
        {CHAIN + 1, {0, 0, -LINK}, _link(2)},
        {CHAIN + 2, {0, 0, -LINK}, _chainEnd()},
    };
    for (const float side : {-1.0f, 1.0f}) {
        // The number this shoulder is about to get. Twelve entries are there before the loop and a
        // pass adds four, so the left side has to come first to land on 12 and the right on 16.
        const u32 first = side < 0 ? LEFT_SHOULDER : RIGHT_SHOULDER;
        figure.push_back({CHEST,
                          {side * 330, -600, 0},
                          joined({limb({0, -60, 0}, {side * 260, -260, -60}, 90, 6, EDGE, 5),
                                  ball({side * 50, 10, 0}, {150, 130, 150}, SHELL, 8)})});
        figure.push_back({first, {side * 90, 50, 0}, limb({}, {0, 640, 0}, 84, 64, SINEW, 7)});
        // The number given is the parent's: the forearm itself becomes first + 2, the part _key
        // turns for the elbow.
        figure.push_back({first + 1,
                          {0, 640, 0},
                          joined({limb({side * 50, 120, 0}, {side * 190, -160, -60}, 40, 2, BONE, 4),
                                  limb({}, {0, 640, 0}, 92, 70, SHELL, 7)})});
        figure.push_back({first + 2, {0, 640, 0}, _scythe(side)});
    }
    return figure;
}

/// What is left of her, curled up in the light of the shaft. The scene turns it round a place behind and
/// above it, where the camera looks: so it lies there.
Figure _fallen() {
    // Moved within the solid itself, so the figure's only part keeps its origin at the place the
    // scene turns it round.
    constexpr Point TO_MIDDLE = {0, -1800, -1500};
    return {
        {0,
         {},
         moved(joined({patch({0, -310, 250}, 100, 26, EYES),
                       tube({{{0, -520, -20}, 90, 100}, {{0, -380, -60}, 200, 180}, {{0, 80, -200}, 150, 70}},
                            HAIR, {.sides = 9, .gap = 3, .fringe = 120}),
                       ball({0, -290, 90}, {150, 220, 160}, PALE, 10),
                       tube({{{0, -100, 40}, 240, 150}, {{0, 260, -40}, 260, 200}, {{0, 560, 40}, 240, 220}},
                            PALE, {.sides = 10, .back = SHELL}),
                       limb({-200, -30, 60}, {-120, 320, 330}, 70, 56, PALE, 6),
                       limb({200, -30, 60}, {120, 320, 330}, 70, 56, PALE, 6),
                       limb({-130, 560, 60}, {-150, 260, 520}, 120, 90, PALE, 7),
                       limb({130, 560, 60}, {150, 260, 520}, 120, 90, PALE, 7),
                       limb({-150, 260, 520}, {-120, 760, 420}, 88, 50, SHELL, 6),
                       limb({150, 260, 520}, {120, 760, 420}, 88, 50, SHELL, 6)}),
               TO_MIDDLE)}};
}

Figure _shard(const Solid& solid) {
    return {{0, {}, solid}};
}

// The first two names share _boss, so a change there reaches both.
const FigureContent _gFigures[] = {
    {"yrel_body", _boss},
    {"actor_403600_model_199B8", _boss},
    {"actor_303600_model_02DD0", _fallen},
    {"shelter_b2_pod_bottom_model_0A2A0",
     [] {
         return _shard(tube({{{0, -160, 0}, 60, 40}, {{0, 0, 20}, 150, 60}, {{0, 180, 0}, 40, 30}}, SHELL,
                            {.sides = 6, .front = BELLY}));
     }},
    {"shelter_b2_pod_bottom_model_0A68C",
     [] {
         return _shard(limb({0, -220, 0}, {40, 240, 0}, 70, 8, EDGE, 5));
     }},
    {"shelter_b2_pod_bottom_model_0AA08",
     [] {
         return _shard(joined({limb({0, -200, 0}, {0, 200, 40}, 40, 30, BONE, 5),
                               ball({0, -200, 0}, {70, 60, 60}, SINEW, 6)}));
     }},
    {"shelter_b2_pod_bottom_model_0AE48",
     [] {
         return _shard(sheet({-180, -120, 0}, {160, -200, 30}, {-120, 160, 20}, {200, 120, -30}, VEIL));
     }},
};

// --- What it does

struct Arm {
    // In degrees. These are the values of an arm at ease, and a pose that leaves an arm out gets
    // them, as _swipes does for the arm that doesn't strike.
    float forward = 10, out = 16, bend = 24; // the elbow
};
struct Pose {
    float frames = 0;
    Angles body = {}, chest = {}, head = {};
    Arm left = {}, right = {};
    float wings = 10; // up
    float folded = 0; // the wings, backwards
    float chain = 20; // down
    Point moved = {};
};

// The sting takes -0.6 of the chest's pitch. The two sit at opposite ends of the middle, so
// opposite turns bend them to the same side: CURLED has -34 above and 20.4 below. The chain's
// joints get 1, 0.5 and 0.4 of its value, so the default 20 adds up to 20 + 10 + 8 = 38 degrees at
// the third link. The blade at its end has no turn of its own.
KeyPose _key(const Pose& pose) {
    // The elbow is shoulder + 2; shoulder + 1, the upper arm, just follows the shoulder. The
    // scythe takes back part of what comes before it: an arm at ease has 10 + 24 = 34 degrees at
    // the forearm and 34 - 19.4 = 14.6 at the blade, which so hangs nearer to straight down.
    const auto arm = [](u32 shoulder, const Arm& how, float side) {
        return std::vector<std::pair<u32, Angles>>{
            {shoulder, {how.forward, 0, -side * how.out}},
            {shoulder + 2, {how.bend, 0, 0}},
            {shoulder + 3, {-how.bend * 0.6f - how.forward * 0.5f, 0, side * how.out * 0.6f}}};
    };
    KeyPose key = {.frames = pose.frames,
                   .turns = {{MIDDLE, pose.body},
                             {CHEST, pose.chest},
                             {HEAD, pose.head},
                             {STING, {-pose.chest.x * 0.6f, 0, 0}},
                             {LEFT_WING, {0, pose.folded, pose.wings}},
                             {RIGHT_WING, {0, -pose.folded, -pose.wings}},
                             {CHAIN, {pose.chain, 0, 0}},
                             {CHAIN + 1, {0.5f * pose.chain, 0, 0}},
                             {CHAIN + 2, {0.4f * pose.chain, 0, 0}}},
                   .body = pose.moved};
    for (const auto& turns : {arm(LEFT_SHOULDER, pose.left, -1), arm(RIGHT_SHOULDER, pose.right, 1)}) {
        // The arms name parts that are not in the list above, so no part is turned twice in a key.
        key.turns.insert(key.turns.end(), turns.begin(), turns.end());
    }
    return key;
}
RecordArrays _clip(const std::vector<Pose>& poses, ClipEnd end) {
    std::vector<KeyPose> keys;
    for (const Pose& pose : poses) {
        keys.push_back(_key(pose));
    }
    return keyClip(_boss(), keys, end, false);
}
/// The pose, reached `frames` after the one before it.
Pose _in(float frames, Pose pose) {
    // This is a copy, so one constant can serve many clips at different speeds. A constant used
    // bare keeps frames at 0 and gives the pose its clip starts in.
    pose.frames = frames;
    return pose;
}

// At rest is not all zeroes: the arms, the wings at 10 and the chain at 20 keep their defaults.
constexpr Pose HANGS = {};
constexpr Pose SINKS_A_LITTLE = {.body = {3, 0, 0},
                                 .chest = {-4, 0, 0},
                                 .left = {16, 26, 34},
                                 .right = {14, 24, 30},
                                 .wings = -14,
                                 .chain = 28,
                                 .moved = {0, 60, 0}};
constexpr Pose FLIES = {.body = {-28, 0, 0},
                        .head = {18, 0, 0},
                        .left = {-20, 24, 20},
                        .right = {-20, 24, 20},
                        .wings = 30,
                        .chain = -10};
/// Its sting ahead, its wings and all else behind.
constexpr Pose DIVES = {.body = {88, 0, 0},
                        .chest = {2, 0, 0},
                        .head = {-34, 0, 0},
                        .left = {-12, 10, 10},
                        .right = {-12, 10, 10},
                        .wings = 50,
                        .folded = 50,
                        .chain = -88};
// Negative out brings the arms in across the body, and the bend near 100 folds them up.
constexpr Pose CURLED = {.body = {-6, 0, 0},
                         .chest = {-34, 0, 0},
                         .head = {-30, 0, 0},
                         .left = {64, -14, 96},
                         .right = {60, -14, 100},
                         .wings = -30,
                         .folded = 40,
                         .chain = 36,
                         .moved = {0, 80, 0}};
// Rises by 80 where CURLED sinks by 80, so bursting open from one to the other also lifts it by
// 160.
constexpr Pose SPREAD = {.body = {10, 0, 0},
                         .chest = {18, 0, 0},
                         .head = {14, 0, 0},
                         .left = {0, 96, 10},
                         .right = {0, 96, 10},
                         .wings = 44,
                         .chain = 4,
                         .moved = {0, -80, 0}};
// The right arm comes up to about level while the left goes back a little.
constexpr Pose AIMS = {
    .body = {4, 10, 0}, .chest = {4, 16, 0}, .left = {-10, 30, 30}, .right = {92, 4, 12}, .wings = 24};
constexpr Pose LIMP = {.body = {12, 0, 6},
                       .chest = {-26, 0, -6},
                       .head = {-34, 0, 10},
                       .left = {-4, 4, 8},
                       .right = {4, 4, 6},
                       .wings = -46,
                       .chain = 50,
                       .moved = {0, 160, 0}};
// Knocks it 160 backwards and 60 up, with its limbs thrown out.
constexpr Pose STRUCK = {.body = {26, 0, 8},
                         .chest = {22, 0, 6},
                         .head = {30, 0, -8},
                         .left = {50, 40, 40},
                         .right = {30, 60, 30},
                         .wings = 50,
                         .chain = -6,
                         .moved = {0, -60, -160}};
/// One claw drawn back, and struck through.
constexpr Pose _swipes(float side, bool isThrough) {
    // Body and chest turn together. On side 1 they go from 34 + 26 = 60 degrees to -30 - 24 = -54,
    // so the claw is carried through 114 degrees.
    Pose pose = {.body = {isThrough ? -12.0f : 6.0f, side * (isThrough ? -30.0f : 34.0f), 0},
                 .chest = {isThrough ? -14.0f : 8.0f, side * (isThrough ? -24.0f : 26.0f), 0},
                 .wings = 30};
    (side > 0 ? pose.right : pose.left) = isThrough ? Arm{84, -20, 10} : Arm{110, 50, 70};
    return pose;
}

const ClipContent _gClips[] = {
    {"actor_403600_animation_1FEB0",
     [] {
         return _clip({_in(32, HANGS), _in(32, SINKS_A_LITTLE)}, CLIP_LOOPS);
     }},
    {"actor_403600_animation_208EC",
     [] {
         Pose beat = FLIES;
         // The wings go between 30 and -26, rising in 14 frames and beating down in 10.
         beat.wings = -26;
         return _clip({_in(14, FLIES), _in(10, beat)}, CLIP_LOOPS);
     }},
    {"actor_403600_animation_2139C",
     [] {
         return _clip({_in(20, SPREAD), _in(20, HANGS)}, CLIP_LOOPS);
     }},
    {"actor_403600_animation_22424",
     [] {
         Pose tight = CURLED;
         // The chest goes between -34 and -40, and the sting follows from 20.4 to 24, so the
         // curled body throbs. The last key keeps it tight up to frame 90.
         tight.chest.x = -40;
         return _clip(
             {HANGS, _in(18, CURLED), _in(14, tight), _in(14, CURLED), _in(14, tight), _in(30, tight)},
             CLIP_HOLDS);
     }},
    {"actor_403600_animation_22904",
     [] {
         // SPREAD given twice holds it open from frame 8 to 16; the same trick makes the pauses in
         // other clips.
         return _clip({CURLED, _in(8, SPREAD), _in(8, SPREAD), _in(16, HANGS)}, CLIP_HOLDS);
     }},
    {"actor_403600_animation_237A8",
     [] {
         Pose back = AIMS;
         back.right.forward = 70;
         back.chest.y = 30;
         // AIMS falls in frames 38 and 47 with a jerk back after each, in 42 and 51. From there it
         // sways slowly, 60 frames a key, up to frame 231.
         return _clip({HANGS, _in(20, back), _in(18, AIMS), _in(4, back), _in(5, AIMS), _in(4, back),
                       _in(60, AIMS), _in(60, back), _in(60, AIMS)},
                      CLIP_HOLDS);
     }},
    {"actor_403600_animation_241DC",
     [] {
         // Starts in AIMS, the pose in which the clip above ends.
         return _clip({AIMS, _in(16, AIMS), _in(34, HANGS)}, CLIP_HOLDS);
     }},
    {"actor_403600_animation_24C54",
     [] {
         return _clip({AIMS, _in(7, CURLED), _in(6, SPREAD), _in(17, SPREAD)}, CLIP_HOLDS);
     }},
    {"actor_403600_animation_25670",
     [] {
         return _clip({CURLED, _in(30, CURLED), _in(16, SPREAD), _in(24, HANGS)}, CLIP_HOLDS);
     }},
    {"actor_403600_animation_26650",
     [] {
         // A copy of SPREAD with new arms and chest, so the wings stay open while the arms close.
         // They shut in frame 28 + 7 = 35 and let go from 55 on.
         Pose grasps = SPREAD;
         grasps.left = grasps.right = {88, 6, 8};
         grasps.chest = {-14, 0, 0};
         return _clip({AIMS, _in(28, SPREAD), _in(7, grasps), _in(20, grasps), _in(16, HANGS)}, CLIP_HOLDS);
     }},
    {"actor_403600_animation_27184",
     [] {
         return _clip({HANGS, _in(6, STRUCK), _in(12, LIMP), _in(22, HANGS)}, CLIP_HOLDS);
     }},
    // It strikes through from frame 17 on, and from frame 10 on
    {"actor_403600_animation_27A60",
     [] {
         // Drawn back by frame 13 and through by 20, so frame 17 is in the midst of the stroke.
         return _clip(
             {HANGS, _in(13, _swipes(1, false)), _in(7, _swipes(1, true)), _in(12, _swipes(1, true))},
             CLIP_HOLDS);
     }},
    {"actor_403600_animation_283F8",
     [] {
         // Starts where the right claw's stroke ended. The left is drawn back by frame 8 and
         // through by 14, with frame 10 between them.
         return _clip({_swipes(1, true), _in(8, _swipes(-1, false)), _in(6, _swipes(-1, true)),
                       _in(8, _swipes(-1, true)), _in(14, HANGS)},
                      CLIP_HOLDS);
     }},
    {"actor_403600_animation_29234",
     [] {
         // Body and head roll from 6 and 10 degrees to -8 and -14, so it rocks from side to side
         // over 68 frames.
         Pose other = LIMP;
         other.body.z = -8;
         other.head.z = -14;
         return _clip({_in(34, LIMP), _in(34, other)}, CLIP_LOOPS);
     }},
    {"actor_403600_animation_29674",
     [] {
         return _clip({LIMP, _in(8, STRUCK), _in(9, HANGS)}, CLIP_HOLDS);
     }},
    // At twice the speed
    {"actor_403600_animation_29CB4",
     [] {
         // DIVES tips body and chest by 88 + 2 = 90 degrees. The chain's -88 takes nearly all of
         // that back at its first joint, so the first link still trails straight behind.
         return _clip({HANGS, _in(14, SPREAD), _in(24, DIVES), _in(20, DIVES)}, CLIP_HOLDS);
     }},
    {"actor_403600_animation_2A708",
     [] {
         return _clip({DIVES, _in(16, SPREAD), _in(22, HANGS)}, CLIP_HOLDS);
     }},
    {"actor_403600_animation_2A8EC",
     [] {
         Pose other = DIVES;
         // A small tremble of the wings, 50 to 44 and back in 12 frames; all else stands still.
         other.wings = 44;
         return _clip({_in(6, DIVES), _in(6, other)}, CLIP_LOOPS);
     }},
    {"actor_403600_animation_2B364",
     [] {
         return _clip({HANGS, _in(24, CURLED), _in(20, CURLED), _in(8, SPREAD)}, CLIP_HOLDS);
     }},
    {"actor_403600_animation_2E6BC",
     [] {
         return _clip({_in(40, SPREAD), _in(40, SINKS_A_LITTLE)}, CLIP_LOOPS);
     }},
    // Shot down
    {"actor_303600_animation_075A0",
     [] {
         // Struck in frame 8 and again in 30, limp after each blow, then held limp from 50 to 140.
         return _clip({HANGS, _in(8, STRUCK), _in(14, LIMP), _in(8, STRUCK), _in(20, LIMP), _in(90, LIMP)},
                      CLIP_HOLDS);
     }},
};

// --- What she does when it throws her, and in its last scene

PersonPose _flies(float side) {
    // Starts from heroineLies, so whatever is not set here stays as it is when she lies. The side
    // changes the sign of her tilt and of the z of her hips and feet, which turns the throw round.
    PersonPose pose = heroineLies(side);
    pose.hips = {0, 240, -120 * side};
    pose.hipsTurn = {52 * side, 0, 0};
    pose.right = {.forward = 70, .out = 50, .bend = 20};
    pose.left = {.forward = 60, .out = 60, .bend = 24};
    pose.rightFoot = {{120, -60, 520 * side}, 60 * side, 10};
    pose.leftFoot = {{-110, -10, 440 * side}, 60 * side, 10};
    return pose;
}
/// At what hangs over her, with both hands. 1 throws the weapon up.
PersonPose _aimsUp(float kick = 0) {
    // A full kick puts the hands at -1650 and 220, so 40 higher and 40 nearer to her. Values
    // between 0 and 1 give a part of that.
    const float up = -1610 - 40 * kick, ahead = 260 - 40 * kick;
    PersonPose pose;
    pose.chest = {14 + 4 * kick, 0, 0};
    pose.head = {24, 0, 0};
    pose.right = {.out = 16, .reach = 1, .wrist = {26, up, ahead}, .barrel = {50 + 16 * kick, 0, 0}};
    // Set from the same up and ahead as the right wrist, 22 lower and 6 nearer, so both hands move
    // as one with the weapon.
    pose.left = {
        .out = 14, .reach = 1, .wrist = {-34, up + 22, ahead - 6}, .barrel = {58 + 14 * kick, 24, -18}};
    pose.rightFoot = {{120, 0, -160}, 0, 10};
    pose.leftFoot = {{-110, 0, 160}, 0, 6};
    return pose;
}
PersonPose _floats(float sway) {
    PersonPose pose;
    // Negative y is up: at sway 1 the hips are at -20, at -1 they are at -100. Chest and head turn
    // opposite ways meanwhile.
    pose.hips = {0, -60 + 40 * sway, 0};
    pose.chest = {14, 4 * sway, 0};
    pose.head = {18, -10 * sway, 0};
    pose.right = {.forward = 20, .out = 60 + 10 * sway, .bend = 20};
    pose.left = {.forward = 24, .out = 56 - 10 * sway, .bend = 24};
    pose.rightFoot = {{90, -110, -60}, -40, 6};
    pose.leftFoot = {{-90, -60, 80}, -30, 6};
    return pose;
}

const ClipContent _gHerClips[] = {
    {"actor_403600_animation_2C0C4",
     [] {
         return personClip({{0, {}}, {4, _flies(1)}, {20, _flies(1)}}, CLIP_HOLDS);
     }},
    // She strikes the wall in frame 12, and is on her feet in 102.
    {"actor_403600_animation_2BF8C",
     [] {
         return personClip({{0, _flies(1)},
                            {12, heroineKneels()},
                            {10, heroineLies(-1)},
                            {30, heroineLies(-1)},
                            {24, heroineKneels()},
                            {24, {}}},
                           CLIP_HOLDS);
     }},
    {"actor_403600_animation_2C90C",
     [] {
         // She is down in frame 5 + 7 = 12 and lies there for 24 more. The next clip has the same
         // times with the side changed.
         return personClip({{0, {}}, {5, _flies(1)}, {7, heroineLies(1)}, {24, heroineLies(1)}}, CLIP_HOLDS);
     }},
    {"actor_403600_animation_2D0A8",
     [] {
         return personClip({{0, {}}, {5, _flies(-1)}, {7, heroineLies(-1)}, {24, heroineLies(-1)}},
                           CLIP_HOLDS);
     }},
    {"actor_403600_animation_2D8B4",
     [] {
         // Gets up from the side she was thrown to, so it begins in the pose that throw ends in.
         // The empty pose is her plain stance, reached in frame 40.
         return personClip({{0, heroineLies(1)}, {20, heroineKneels()}, {20, {}}}, CLIP_HOLDS);
     }},
    {"actor_403600_animation_2E0C8",
     [] {
         return personClip({{0, heroineLies(-1)}, {20, heroineKneels()}, {20, {}}}, CLIP_HOLDS);
     }},
    {"actor_303600_animation_077F0",
     [] {
         return personClip({{0, {}}, {14, _aimsUp()}, {40, _aimsUp()}}, CLIP_HOLDS);
     }},
    {"actor_303600_animation_07C30",
     [] {
         // Two shots: the kick peaks in frames 3 and 14 and is gone again by 11 and 22, after
         // which she keeps her aim up to 62.
         const PersonPose recoils = _aimsUp(1);
         return personClip(
             {{0, _aimsUp()}, {3, recoils}, {8, _aimsUp()}, {3, recoils}, {8, _aimsUp()}, {40, _aimsUp()}},
             CLIP_HOLDS);
     }},
    {"actor_303600_animation_07E5C",
     [] {
         // With just two opposite keys the loop swings evenly, 40 frames each way.
         return personClip({{40, _floats(1)}, {40, _floats(-1)}}, CLIP_LOOPS);
     }},
};

// The using line stands inside the lambda so that short names such as at, hum and like don't
// spread over the rest of the code.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // The first number of a pair is the sound's own. The first number in like is that of an entry
    // higher up: 8 and 9 both go back to 3, and 15 and 19 to 1. So a change to one of those is
    // heard in others too, and renumbering has to follow into the like calls.
    return roomSounds(STAGE_SHELTER, area::ShelterB2PodBottom,
                      {{1, hum(92, 3)},
                       {2, growl(64, 400)},
                       {3, at(120, zap(900, 90, 450) + thud(50, 300))},
                       {4, whoosh(240, 1500, 450)},
                       {5, at(110, whoosh(2200, 160, 450) + scream(900, 240, 400))},
                       {6, at(112, blast(0.5f) + thud(36, 350))},
                       {7, clang(180, 350)},
                       {8, like(3, 5)},
                       {9, like(3, 12)},
                       {10, like(6, 9)},
                       {11, like(4, 4)},
                       {12, flutter(160, 3, 120)},
                       {13, slash()},
                       {14, splash(260) + thud(44, 200)},
                       {15, like(1, -8)},
                       {16, like(14, 3)},
                       {17, like(7, -4)},
                       {18, like(14, 6)},
                       {19, like(1, 16)},
                       {20, at(120, chime(620, 400) + zap(200, 1900, 250))},
                       {21, like(2, -3)}});
});

} // namespace
