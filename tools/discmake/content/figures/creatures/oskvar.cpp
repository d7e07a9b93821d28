// Oskvar: what was a man once, grown to the size of a house. He stands in the water up to his hips, bone over
// his chest and a mask for a face, and his chains grow out of his back (oskvar_chains.cpp).
#include "discmake/content/figures/creatures/oskvar_organs.h"
#include "discmake/content/figures/kit/figure_kit.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

// Builds a giant as a jointed figure of 20 parts, plus his mask, his torn-off arms and his
// animation clips. A clip is a list of Pose keys: _clip blends neighbouring keys, _posture turns
// each blend into joint turns, _reach solves the arms from hand targets, and bakedClip takes the
// finished frames. The enumerators index the rows of _oskvar, so both lists must keep one order,
// and _reach needs each shoulder and forearm right after its collar. In these coordinates y points
// down, z ahead and x to his right.
enum OskvarPart : u32 {
    ROOT,
    TRUNK,
    WAIST,
    CHEST,
    LEFT_COLLAR,
    LEFT_SHOULDER,
    LEFT_FOREARM,
    LEFT_HAND,
    HEAD,
    NECK,
    RIGHT_COLLAR,
    RIGHT_SHOULDER,
    RIGHT_FOREARM,
    RIGHT_HAND,
    HUMP, // from which the chains grow
    SPINE,
    REAR,
    RIGHT_PLATE, // his chest opens
    LEFT_PLATE,
    HEART,
};

constexpr u32 SKIN = hide(160, 140, 134), PALE = hide(196, 176, 164), DARK = hide(104, 76, 76),
              RAW = hide(134, 58, 62), BONE = chitin(176, 162, 140), SPUR = chitin(206, 194, 170),
              IRON = metal(96, 98, 104);
constexpr u32 HEART_GLOW = color(255, 156, 44), ORB_GLOW = color(156, 232, 206), YELLOW = color(255, 228, 96),
              PINK = color(255, 118, 196);

// These lengths serve as the last section of the meshes, as the offset of the next joint and as
// the limb lengths in _reach, so one change keeps them in step. The spurs and middle sections have
// fixed places and don't follow.
constexpr float UPPER_ARM = 2500, FOREARM = 2400;

// --- His arms, as they hang. Torn off they are models of their own.

Solid _upperArm(OskvarOrgan organ) {
    const Solid flesh = tube({{{0, -420, 0}, 0, 0},
                              {{0, -380, 0}, 420, 420},
                              {{0, 0, 0}, 700, 660},
                              {{0, 900, 0}, 560, 520},
                              {{0, UPPER_ARM, 0}, 360, 380}},
                             SKIN, {.sides = 9, .back = DARK});
    return joined({ball({220, -330, 120}, {560, 480, 520}, glowing(organ, ORB_GLOW), 8), flesh});
}
Solid _forearm() {
    Solid arm = tube({{{0, -120, 0}, 380, 400},
                      {{0, 500, 60}, 560, 520},
                      {{0, 1500, 30}, 420, 380},
                      {{0, FOREARM, 0}, 280, 250}},
                     SKIN, {.sides = 9, .back = BONE});
    for (const float at : {300.0f, 1000.0f, 1700.0f}) {
        arm = joined({limb({0, at, -360}, {0, at - 500, -1000 + at * 0.2f}, 170, 0, SPUR, 4), arm});
    }
    return arm;
}
Solid _hand() {
    Solid hand = ball({0, 330, 40}, {430, 430, 230}, SKIN, 8);
    for (const float x : {-330.0f, -110.0f, 110.0f, 330.0f}) {
        hand = joined({hand, limb({x, 600, 60}, {x * 1.2f, 1060, 180}, 120, 90, PALE, 5),
                       limb({x * 1.2f, 1040, 170}, {x * 1.1f, 1560, -40}, 96, 0, SPUR, 4)});
    }
    return joined({hand, limb({-380, 240, 80}, {-640, 700, 260}, 140, 0, SPUR, 5)});
}

// --- His body

Solid _trunk() {
    const Solid body = tube({{{0, -1150, 0}, 1050, 900},
                             {{0, -300, 0}, 1500, 1350},
                             {{0, 700, 150}, 1750, 1650},
                             {{0, 1700, 0}, 2000, 1850},
                             {{0, 2600, -100}, 2350, 2200}},
                            SKIN, {.sides = 12, .front = PALE, .back = DARK, .isCapped = false});
    // His second mouth, from which the small orbs come
    Solid maw = ball({0, 720, 1780}, {620, 520, 170}, glowing(ORGAN_MAW, HEART_GLOW), 9);
    // Nine teeth of 40 degrees each close the circle. The tips are drawn in to 0.35 of the rim
    // around the mouth's centre, y 720, so y has to be scaled relative to that: tooth 0 goes from
    // y 1280 to 916.
    for (s32 tooth = 0; tooth != 9; tooth++) {
        const float turn = radians(static_cast<float>(tooth) * 40);
        const Point rim = {640 * std::sin(turn), 720 + 560 * std::cos(turn), 1760};
        maw = joined({limb(rim, {rim.x * 0.35f, 720 + (rim.y - 720) * 0.35f, 2240}, 110, 0, SPUR, 4), maw});
    }
    // Where the water breaks
    const Solid foam = tube({{{0, 2270, -80}, 2300, 2150}, {{0, 2310, -80}, 2720, 2560}}, color(74, 104, 102),
                            {.sides = 12, .isCapped = false});
    // The foam is part of the trunk's mesh. With the trunk placed at y -2300 in _oskvar, its rings
    // at 2270 and 2310 lie at -30 and 10, close to y 0, so a new offset there needs new rings
    // here.
    return joined({maw, body, foam});
}
Solid _waist() {
    return tube({{{0, -950, 120}, 1250, 950}, {{0, -300, 40}, 950, 780}, {{0, 250, 0}, 1100, 920}}, RAW,
                {.sides = 10, .back = DARK, .isCapped = false});
}
/// Ribs around a hollow, which two plates close.
Solid _chest() {
    Solid chest = tube({{{0, -1350, -50}, 0, 0},
                        {{0, -1280, -50}, 900, 700},
                        {{0, -900, -100}, 1750, 1050},
                        {{0, -200, -60}, 1650, 1150},
                        {{0, 450, 0}, 1250, 950}},
                       SKIN, {.sides = 12, .front = RAW, .back = DARK, .isCapped = false});
    for (const float y : {-950.0f, -450.0f, 50.0f}) {
        for (const float side : {-1.0f, 1.0f}) {
            chest =
                joined({limb({1500 * side, y, 300}, {1000 * side, y + 200, 1250}, 130, 80, BONE, 5), chest});
        }
    }
    return chest;
}
/// From its hinge inwards. `side` is 1 for the right one.
Solid _plate(float side) {
    // The hinge is the origin, so turning the part about y swings it like a door. The widest
    // section reaches about x -1280 for the right plate; from its place at 1150 that is -130, so
    // the closed plates overlap in the middle.
    const Solid bone = tube({{{-560 * side, -760, 180}, 420, 90},
                             {{-640 * side, -100, 330}, 640, 110},
                             {{-560 * side, 520, 200}, 460, 90},
                             {{-380 * side, 860, 40}, 60, 50}},
                            BONE, {.sides = 6});
    return joined({limb({-600 * side, -500, 380}, {-640 * side, 560, 340}, 90, 50, SPUR, 4), bone});
}
Solid _hump() {
    Solid hump = ball({0, 0, -150}, {1500, 950, 1150}, DARK, 10);
    for (const float side : {-1.0f, 1.0f}) {
        hump = joined({limb({700 * side, 100, -500}, {1300 * side, -468, -1500}, 620, 420, RAW, 8), hump});
    }
    return hump;
}
Solid _spine() {
    Solid spine;
    // Five spikes from y -900 to 780. Each tip rises 420, as much as the step between them, and so
    // ends level with the root of the spike above; lower ones are shorter, down to z -620.
    for (s32 i = 0; i != 5; i++) {
        const float y = -900 + 420 * static_cast<float>(i);
        spine = joined(
            {spine, limb({0, y, 0}, {0, y - 420, -900 + 70 * static_cast<float>(i)}, 200, 0, SPUR, 4)});
    }
    return spine;
}
Solid _rear() {
    return joined(
        {ball({0, 500, -1800}, {760, 700, 620}, ORB_GLOW, 8), tube({{{0, 0, 500}, 900, 800},
                                                                    {{0, 250, -600}, 1300, 1150},
                                                                    {{0, 450, -1500}, 1150, 1050},
                                                                    {{0, 550, -2100}, 500, 450},
                                                                    {{0, 560, -2200}, 0, 0}},
                                                                   RAW, {.sides = 9, .front = PALE})});
}
/// Bare it is a skull with a light in it.
Solid _head() {
    const Solid skull = tube({{{0, -760, -60}, 0, 0},
                              {{0, -700, -60}, 360, 420},
                              {{0, -300, 0}, 600, 640},
                              {{0, 150, 80}, 520, 560},
                              {{0, 520, 200}, 330, 330},
                              {{0, 560, 200}, 0, 0}},
                             PALE, {.sides = 10, .back = DARK});
    Solid head = joined({ball({0, -60, 560}, {300, 300, 170}, glowing(ORGAN_EYE, YELLOW), 8), skull});
    for (const float side : {-1.0f, 1.0f}) {
        head = joined({limb({480 * side, -420, 0}, {1050 * side, -1250, 350}, 190, 0, SPUR, 5), head});
    }
    return head;
}

// Built once, at the first call, and shared by reference, since posing asks for it in each frame.
// A row gives the parent, the offset from it and the solid. Parents needn't come first: HEAD hangs
// on NECK, which is the next row.
const Figure& _oskvar() {
    static const Figure FIGURE = {
        {ROOT, {}},
        {ROOT, {0, -2300, 0}, _trunk()},
        {TRUNK, {0, -1100, 0}, _waist()},
        {WAIST, {0, -900, 150}, _chest()},
        {CHEST, {-1300, -700, -100}, ball({}, {620, 460, 560}, DARK, 8)},
        {LEFT_COLLAR, {-900, 100, 0}, mirrored(_upperArm(ORGAN_LEFT_SHOULDER))},
        {LEFT_SHOULDER, {0, UPPER_ARM, 0}, mirrored(_forearm())},
        {LEFT_FOREARM, {0, FOREARM, 0}, mirrored(_hand())},
        {NECK, {0, -520, 260}, _head()},
        {CHEST, {0, -1250, 250}, limb({0, 200, -100}, {0, -500, 200}, 520, 380, RAW, 8)},
        {CHEST, {1300, -700, -100}, ball({}, {620, 460, 560}, DARK, 8)},
        {RIGHT_COLLAR, {900, 100, 0}, _upperArm(ORGAN_RIGHT_SHOULDER)},
        {RIGHT_SHOULDER, {0, UPPER_ARM, 0}, _forearm()},
        {RIGHT_FOREARM, {0, FOREARM, 0}, _hand()},
        {TRUNK, {0, -1000, -1200}, _hump()},
        {CHEST, {0, 0, -950}, _spine()},
        {TRUNK, {0, 1000, -2000}, _rear()},
        {CHEST, {1150, -350, 950}, _plate(1)},
        {CHEST, {-1150, -350, 950}, _plate(-1)},
        {CHEST, {0, -400, 850}, ball({}, {620, 620, 480}, HEART_GLOW, 9)},
    };
    return FIGURE;
}

/// Bone and iron over his face, with a lens that flashes.
Solid _mask() {
    // The iron ball, of radius 480 at z 560, is larger than the skull's eye at that depth, of
    // radius 300, so a mask placed at the head's origin hides the eye.
    Solid mask = tube({{{0, 80, 640}, 430, 430}, {{0, 80, 300}, 640, 620}, {{0, 60, -160}, 760, 720}}, BONE,
                      {.sides = 10, .isCapped = false});
    // What lies along z stands on its head in a tube
    mask = joined({ball({0, 0, 780}, {330, 330, 240}, PINK, 9), ball({0, 0, 560}, {480, 480, 220}, IRON, 9),
                   box({0, 60, 200}, {620, 560, 320}, BONE), mask});
    for (const float side : {-1.0f, 1.0f}) {
        mask = joined({limb({420 * side, 300, 400}, {300 * side, 900, 760}, 130, 0, SPUR, 5),
                       limb({520 * side, -300, 300}, {900 * side, -900, 700}, 150, 0, IRON, 5), mask});
    }
    return mask;
}

// IS_LEFT is a template argument, so each side becomes a function without parameters, like the
// lambdas in the table below. The parents 1 and 2 count within this small figure and aren't
// OskvarPart values. It uses the same solids as the body, so a torn arm looks like the one he
// lost.
template <bool IS_LEFT> Figure _tornArm() {
    const auto side = [](const Solid& solid) { return IS_LEFT ? mirrored(solid) : solid; };
    return {{0, {}},
            {0, {}, side(_upperArm(IS_LEFT ? ORGAN_LEFT_SHOULDER : ORGAN_RIGHT_SHOULDER))},
            {1, {0, UPPER_ARM, 0}, side(_forearm())},
            {2, {0, FOREARM, 0}, side(_hand())}};
}

const FigureContent _gFigures[] = {
    {"_gOskvarTorso", [] { return _oskvar(); }},
    {"_gOskvarPinkFlashEmitter",
     [] {
         return Figure{{0, {}, _mask()}};
     }},
    {"_gOskvarArmRight", _tornArm<false>},
    {"_gOskvarArmLeft", _tornArm<true>},
};

// --- How he moves. His hands go where a pose wants them, from his place in the water: y is -3000 where she
// stands on the middle gallery.

struct Pose {
    // Counted from the previous pose. _clip ignores it in the first one.
    float frames = 0; // that lead to it
    // Targets in the figure's space, not relative to the chest, so the hands stay in place while
    // the body bends.
    Point rightHand = {3100, -2300, 2500}, leftHand = {-3100, -2300, 2500};
    // In degrees, each relative to the part that carries it. Negative x bends forwards.
    Angles trunk = {}, waist = {}, chest = {}, head = {};
    Point moved = {};
    float open = 0; // his chest, in degrees
    float sway = 0; // his rear
};

Angles _between(Angles a, Angles b, float share) {
    // Blends each number straight, without regard to full turns: from 170 to -170 it would pass
    // through 0, so poses have to keep their angles small.
    return {a.x + (b.x - a.x) * share, a.y + (b.y - a.y) * share, a.z + (b.z - a.z) * share};
}
Pose _between(const Pose& a, const Pose& b, float share) {
    // Each field has to be named here; one left out falls back to its default in the blended pose.
    // That happens to frames, which _posture doesn't read.
    return {.rightHand = between(a.rightHand, b.rightHand, share),
            .leftHand = between(a.leftHand, b.leftHand, share),
            .trunk = _between(a.trunk, b.trunk, share),
            .waist = _between(a.waist, b.waist, share),
            .chest = _between(a.chest, b.chest, share),
            .head = _between(a.head, b.head, share),
            .moved = between(a.moved, b.moved, share),
            .open = a.open + (b.open - a.open) * share,
            .sway = a.sway + (b.sway - a.sway) * share};
}

/// The elbow lies outwards and a little back.
void _reach(Posture& posture, Point chestAt, const Turn& chest, OskvarPart collar, Point hand) {
    const Figure& figure = _oskvar();
    const float side = collar == RIGHT_COLLAR ? 1.0f : -1.0f;
    const u32 upper = collar + 1, fore = collar + 2;
    // The collar isn't turned, so its offset and the shoulder's simply add up in the chest's
    // space. In STANDS the right shoulder is at (2200, -4900, 50), and the hand target is about
    // 3680 away, well inside the reach of 5400.
    const Point shoulder = chestAt + chest * (figure[collar].at + figure[upper].at);
    // The 500 puts the target inside the hand, not at the wrist: the hand gets no turn of its own
    // and simply continues the forearm.
    const Bend arm = bendTo(shoulder, hand, UPPER_ARM, FOREARM + 500, {side, 0.2f, -0.5f});
    const Point ahead = {0, -0.3f, 1};
    const Turn upperTurn = turnAlong(arm.first, ahead), foreTurn = turnAlong(arm.second, ahead);
    // The turns along the arm are in the figure's space, but a posture wants them relative to the
    // parent, so the parent's turn is taken out: the chest's for the upper arm, the upper arm's
    // for the forearm.
    posture.turns[upper] = chest.inverse() * upperTurn;
    posture.turns[fore] = upperTurn.inverse() * foreTurn;
}

Posture _posture(const Pose& pose) {
    const Figure& figure = _oskvar();
    Posture posture = {.turns = std::vector<Turn>(figure.size()), .body = figure[TRUNK].at + pose.moved};
    const auto turn = [&](OskvarPart part, Angles angles) { posture.turns[part] = turnOf(angles); };
    turn(TRUNK, pose.trunk);
    turn(WAIST, pose.waist);
    turn(CHEST, pose.chest);
    turn(HEAD, pose.head);
    turn(REAR, {pose.sway, pose.sway * 2, 0});
    turn(RIGHT_PLATE, {0, pose.open, 0});
    turn(LEFT_PLATE, {0, -pose.open, 0});
    // Repeats the chain of parents from _oskvar, trunk to waist to chest, because _reach needs the
    // chest's turn and place in the figure's space. A new joint between them would have to be
    // added here too.
    const Turn trunk = turnOf(pose.trunk), waist = trunk * turnOf(pose.waist),
               chest = waist * turnOf(pose.chest);
    const Point chestAt = posture.body + trunk * figure[WAIST].at + waist * figure[CHEST].at;
    // Both targets move with him; without that, a raised body would leave its hands behind.
    _reach(posture, chestAt, chest, RIGHT_COLLAR, pose.rightHand + pose.moved);
    _reach(posture, chestAt, chest, LEFT_COLLAR, pose.leftHand + pose.moved);
    return posture;
}

RecordArrays _clip(const std::vector<Pose>& poses, ClipEnd end = CLIP_HOLDS) {
    // Needs at least one pose, which becomes frame 0. Each later one adds as many frames as it
    // names, so 34 and 36 make 71 postures.
    std::vector<Posture> frames = {_posture(poses.front())};
    for (size_t i = 1; i != poses.size(); i++) {
        // Starts at 1 because the previous pose has been stored already. With a whole number the
        // last share is exactly 1 and the key is hit; a count of 0 adds nothing.
        for (float frame = 1; frame <= poses[i].frames; frame++) {
            // Eases in and out: a share of 0.25 becomes 0.156. He comes to rest at each key, and
            // two equal keys make a hold.
            const float share = frame / poses[i].frames, eased = share * share * (3 - 2 * share);
            frames.push_back(_posture(_between(poses[i - 1], poses[i], eased)));
        }
    }
    return bakedClip(_oskvar(), frames, end);
}

Pose _after(float frames, Pose pose) {
    pose.frames = frames;
    return pose;
}
// Swaps the hands and reflects them at x 0, so a right hand at -1900 becomes a left one at 1900.
// Turns about y and z change sign, those about x don't. Frames are kept, and so are moved, open
// and sway, which the strike leaves at their defaults.
Pose _toLeft(Pose pose) {
    const auto mirror = [](Point at) { return Point{-at.x, at.y, at.z}; };
    const Point right = pose.rightHand;
    pose.rightHand = mirror(pose.leftHand);
    pose.leftHand = mirror(right);
    for (Angles* const angles : {&pose.trunk, &pose.waist, &pose.chest, &pose.head}) {
        angles->y = -angles->y;
        angles->z = -angles->z;
    }
    return pose;
}

constexpr Pose STANDS = {.head = {-10, 0, 0}};
// With y pointing down, the shift of -70 lifts him. The hands rise by 150 on top of that, 220 in
// all.
constexpr Pose BREATHES = {.rightHand = {3250, -2450, 2350},
                           .leftHand = {-3250, -2450, 2350},
                           .waist = {3, 0, 0},
                           .chest = {5, 0, 0},
                           .head = {-16, 0, 0},
                           .moved = {0, -70, 0},
                           .sway = 5};

/// The hand comes from outside and high, and sweeps over the gallery in frames 91 to 108.
std::vector<Pose> _strikes() {
    constexpr Pose RAISES = {.rightHand = {4600, -6900, 300},
                             .leftHand = {-3000, -2600, 2000},
                             .waist = {6, 24, 0},
                             .chest = {12, 30, -6},
                             .head = {-12, -30, 0}};
    constexpr Pose BEGINS = {.rightHand = {3700, -3500, 3900},
                             .leftHand = {-3000, -2600, 1600},
                             .waist = {-14, 10, 0},
                             .chest = {-16, 8, 0},
                             .head = {6, -6, 0}};
    constexpr Pose ENDS = {.rightHand = {-1900, -3100, 5200},
                           .leftHand = {-3300, -2600, 1200},
                           .waist = {-18, -20, 0},
                           .chest = {-16, -26, 6},
                           .head = {8, 20, 0}};
    // The keys fall on frames 50, 74, 90, 109, 119 and 155. The sweep is the stretch from 90 to
    // 109, in which the hand crosses from x 3700 to -1900, so changing an earlier count moves it
    // away from frames 91 to 108.
    return {STANDS,           _after(50, RAISES), _after(24, RAISES), _after(16, BEGINS),
            _after(19, ENDS), _after(10, ENDS),   _after(36, STANDS)};
}
RecordArrays _strikesLeft() {
    std::vector<Pose> poses = _strikes();
    std::ranges::transform(poses, poses.begin(), _toLeft);
    return _clip(poses);
}

// His arms go aside, his chest opens, and light breaks out of it.
constexpr Pose GATHERS = {.rightHand = {3300, -5000, 2300},
                          .leftHand = {-3300, -5000, 2300},
                          .waist = {-12, 0, 0},
                          .chest = {-18, 0, 0},
                          .head = {-20, 0, 0}};
// The plates turn by the open angle in opposite directions. Poses that don't set it mean 0, so
// blending to or from them works the doors.
constexpr Pose OPENS = {.rightHand = {5600, -5200, -300},
                        .leftHand = {-5600, -5200, -300},
                        .waist = {8, 0, 0},
                        .chest = {10, 0, 0},
                        .head = {24, 0, 0},
                        .open = 118};
constexpr Pose STRAINS = {.rightHand = {5900, -5900, -500},
                          .leftHand = {-5900, -5900, -500},
                          .waist = {10, 0, 0},
                          .chest = {16, 0, 0},
                          .head = {30, 0, 0},
                          .moved = {0, -90, 0},
                          .open = 128};
constexpr Pose FLASHES = {.rightHand = {5200, -4300, 1500},
                          .leftHand = {-5200, -4300, 1500},
                          .waist = {-12, 0, 0},
                          .chest = {-10, 0, 0},
                          .head = {4, 0, 0},
                          .open = 140};
/// He hangs back, so that his mask doesn't hide his chest.
constexpr Pose SAGS = {.rightHand = {3900, -1900, 1300},
                       .leftHand = {-3900, -1900, 1300},
                       .waist = {6, 0, 0},
                       .chest = {8, 0, 0},
                       .head = {36, 0, 0},
                       .moved = {0, 150, 0},
                       .open = 120};

constexpr Pose RECOILS = {.rightHand = {3900, -4600, -900},
                          .leftHand = {-4200, -5200, 900},
                          .trunk = {6, 0, 4},
                          .waist = {16, 14, 0},
                          .chest = {20, 16, 8},
                          .head = {30, 24, 0}};
constexpr Pose REELS = {.rightHand = {3000, -3300, 3000},
                        .leftHand = {-3400, -3700, 1600},
                        .trunk = {-4, 0, -4},
                        .waist = {-12, -10, 0},
                        .chest = {-12, -10, -6},
                        .head = {-22, -12, 0}};

constexpr Pose SWELLS = {.rightHand = {4300, -6200, 600},
                         .leftHand = {-4300, -6200, 600},
                         .waist = {10, 0, 0},
                         .chest = {18, 0, 0},
                         .head = {10, 0, 0}};
// The hands drop from y -6200 in SWELLS to 250, just under the foam around his hips.
constexpr Pose THROWS = {.rightHand = {2700, 250, 900},
                         .leftHand = {-2700, 250, 900},
                         .waist = {-10, 0, 0},
                         .chest = {-14, 0, 0},
                         .head = {-4, 0, 0}};
/// To see past his mask, or out of it.
constexpr Pose STARES = {.rightHand = {2900, -2900, 2900},
                         .leftHand = {-2900, -2900, 2900},
                         .waist = {-16, 0, 0},
                         .chest = {-20, 0, 0},
                         .head = {22, 0, 0}};
constexpr Pose STARES_WIDE = {.rightHand = {3700, -3300, 2100},
                              .leftHand = {-3700, -3300, 2100},
                              .waist = {-12, 0, 0},
                              .chest = {-14, 0, 0},
                              .head = {28, 0, 0}};
/// From his belly.
constexpr Pose BENDS_BACK = {.rightHand = {4300, -3000, -1300},
                             .leftHand = {-4300, -3000, -1300},
                             .trunk = {10, 0, 0},
                             .waist = {14, 0, 0},
                             .chest = {16, 0, 0},
                             .head = {-26, 0, 0}};
constexpr Pose SPITS = {.rightHand = {4100, -2600, -500},
                        .leftHand = {-4100, -2600, -500},
                        .trunk = {-5, 0, 0},
                        .waist = {8, 0, 0},
                        .chest = {8, 0, 0},
                        .head = {-22, 0, 0}};
constexpr Pose SHOWS_BACK = {.rightHand = {2900, -1900, 3300},
                             .leftHand = {-2900, -1900, 3300},
                             .trunk = {-6, 0, 0},
                             .waist = {-20, 0, 0},
                             .chest = {-22, 0, 0},
                             .head = {-14, 0, 0},
                             .sway = -16};

/// He comes up bent over, from as deep as his first scene puts him.
constexpr Point FROM_THE_DEEP = {0, -4200, 0};
constexpr Pose IS_UNDER = {.rightHand = {1900, -900, 2300},
                           .leftHand = {-1900, -900, 2300},
                           .trunk = {-10, 0, 0},
                           .waist = {-42, 0, 0},
                           .chest = {-40, 0, 0},
                           .head = {-34, 0, 0},
                           .moved = {0, -900, 0}};
// Adds to the pose's own shift instead of replacing it: IS_UNDER ends up at -900 - 4200 = -5100.
// _posture carries the hands along.
Pose _raised(float frames, Pose pose, Point by = FROM_THE_DEEP) {
    pose.frames = frames;
    pose.moved = pose.moved + by;
    return pose;
}

const ClipContent _gClips[] = {
    {"gOskvarIdleClip",
     [] {
         // Ends in the pose it starts with, so that the loop closes without a jump.
         return _clip({STANDS, _after(34, BREATHES), _after(36, STANDS)}, CLIP_LOOPS);
     }},
    {"gOskvarLeftArmStrikeClip", _strikesLeft},
    {"gOskvarRightArmStrikeClip", [] { return _clip(_strikes()); }},

    // The orange flash. It charges for 91 frames, and strikes for 51. Long before that his arms tell her to
    // run, and long after it he is spent: then she strikes back.
    {"gOskvarOrangeFlashWindupClip",
     [] {
         // The five orange flash clips are one movement cut into pieces: they meet in OPENS,
         // STRAINS, FLASHES and SAGS, and a change to the last key of one has to be made to the
         // first key of the next.
         return _clip({STANDS, _after(60, GATHERS), _after(30, GATHERS), _after(30, OPENS)});
     }},
    {"gOskvarOrangeFlashChargeClip",
     [] {
         return _clip({OPENS, _after(30, STRAINS), _after(20, OPENS), _after(41, STRAINS)});
     }},
    {"gOskvarOrangeFlashStrikeClip",
     [] {
         return _clip(
             {STRAINS, _after(4, FLASHES), _after(4, STRAINS), _after(4, FLASHES), _after(40, FLASHES)});
     }},
    {"gOskvarOrangeFlashRecoverClip",
     [] {
         return _clip({FLASHES, _after(22, SAGS), _after(200, SAGS)});
     }},
    {"gOskvarOrangeFlashFinishClip",
     [] {
         return _clip({SAGS, _after(34, STANDS)});
     }},

    // The orbs fly in frame 128.
    {"gOskvarLargeOrbAttackClip",
     [] {
         // THROWS is reached at frame 116 and held until 142, so the orbs leave while his arms are
         // down.
         return _clip({STANDS, _after(60, SWELLS), _after(44, SWELLS), _after(12, THROWS), _after(26, THROWS),
                       _after(26, STANDS)});
     }},
    // In frame 20.
    {"gOskvarChainBaseAttackClip",
     [] {
         return _clip({STANDS, _after(18, SHOWS_BACK), _after(24, SHOWS_BACK), _after(24, STANDS)});
     }},
    // In frames 66 to 71.
    {"gOskvarSmallOrbAttackClip",
     [] {
         // BENDS_BACK lasts until frame 62 and SPITS is reached at 68, so the orbs come during the
         // snap forwards and just after it.
         return _clip({STANDS, _after(44, BENDS_BACK), _after(18, BENDS_BACK), _after(6, SPITS),
                       _after(14, SPITS), _after(28, STANDS)});
     }},
    {"gOskvarPinkFlashAttackClip",
     [] {
         return _clip({STANDS, _after(24, STARES), _after(60, STARES), _after(6, STARES_WIDE)});
     }},
    {"gOskvarPinkFlashRecoverClip",
     [] {
         return _clip({STARES_WIDE, _after(30, STARES_WIDE), _after(36, STANDS)});
     }},
    // It is played at half its speed.
    {"gOskvarYellowFlashAttackClip",
     [] {
         return _clip({STANDS, _after(20, STARES), _after(24, STARES), _after(12, STARES_WIDE)});
     }},
    {"gOskvarYellowFlashRecoverClip",
     [] {
         return _clip({STARES_WIDE, _after(30, STANDS)});
     }},

    // Longer than a part takes to come off.
    {"gOskvarRecoilClip",
     [] {
         return _clip(
             {STANDS, _after(8, RECOILS), _after(14, REELS), _after(12, RECOILS), _after(20, STANDS)});
     }},
    {"gOskvarPhaseTransitionClip",
     [] {
         // Five shakes of 21 frames follow the first 16, up to frame 121; with the last three keys
         // the clip ends at 235. It stops in STRAINS, with the chest open.
         std::vector<Pose> poses = {STANDS, _after(16, RECOILS)};
         for (s32 i = 0; i != 5; i++) {
             poses.push_back(_after(12, GATHERS));
             poses.push_back(_after(9, REELS));
         }
         poses.push_back(_after(20, GATHERS));
         poses.push_back(_after(14, OPENS));
         poses.push_back(_after(80, STRAINS));
         return _clip(poses);
     }},

    // His first scene: he rises, and roars.
    {"gOskvarIntro1Clip",
     [] {
         // His shift goes from -2100 to -5100 while he is folded; then he straightens and settles
         // at -4200, where the second scene clip begins.
         return _clip({_raised(0, IS_UNDER, {0, -1200, 0}), _raised(70, IS_UNDER), _raised(50, STANDS),
                       _raised(60, BREATHES), _raised(40, STANDS)});
     }},
    {"gOskvarIntro2Clip",
     [] {
         // Keeps the raised height to the end: each key goes through _raised, since a plain _after
         // would sink him by 4200 within one blend.
         return _clip({_raised(0, STANDS), _raised(30, GATHERS), _raised(16, OPENS), _raised(50, STRAINS),
                       _raised(40, STANDS), _raised(60, BREATHES)});
     }},
};

} // namespace
