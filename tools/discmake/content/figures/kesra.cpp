// Kesra, her hands, her pistol, and what she does with it: fair hair, a red jacket, jeans and boots.
#include "discmake/content/figures/person.h"

namespace {

constexpr u32 SKIN = color(232, 186, 158);
constexpr Person LOOK = {
    .skin = SKIN,
    .hair = color(236, 202, 112),
    .coat = color(160, 42, 46),
    .shirt = color(226, 222, 212),
    .trousers = color(56, 72, 112),
    .shoes = color(74, 50, 36),
    .cut = HAIR_CHIN,
    .isWoman = true,
    .hasHands = false,
};

template <bool IS_LEFT, bool IS_GRIPPING> Figure _hand() {
    return {{0, {}, personHand(SKIN, IS_LEFT, IS_GRIPPING)}};
}

/// Hangs from the wrist like the hand: the barrel leads along the arm and ends at 320, where the flash
/// starts; its sights lie at the thumb's side.
Figure _pistol() {
    constexpr u32 STEEL = color(78, 80, 90), FRAME = color(48, 48, 54), GRIP = color(84, 56, 38);
    const Solid gun = joined({
        box({-12, 152, 58}, {13, 112, 20}, STEEL),
        box({-12, 130, 32}, {11, 86, 10}, FRAME),
        limb({-12, 262, 58}, {-12, 320, 58}, 11, 11, FRAME),
        box({-12, 56, 81}, {4, 7, 5}, FRAME),
        box({-12, 254, 81}, {3, 5, 5}, FRAME),
        // The grip with its long magazine, and the small one in front for the other hand.
        tube({{{-12, 72, 34}, 13, 24}, {{-12, 50, -64}, 14, 25}}, GRIP, {.sides = 4}),
        tube({{{-12, 49, -62}, 10, 19}, {{-12, 38, -112}, 10, 19}}, FRAME, {.sides = 4}),
        tube({{{-12, 176, 28}, 6, 9}, {{-12, 172, -34}, 6, 8}}, FRAME, {.sides = 4}),
        box({-12, 116, -2}, {4, 5, 22}, FRAME),
    });
    return {{0, {}, gun}};
}

const FigureContent _gFigures[] = {
    {"gKesraBody1", [] { return person(LOOK); }},  {"gKesra1OpenLeftHand", _hand<true, false>},
    {"gKesra1OpenRightHand", _hand<false, false>}, {"gKesra1GripLeftHand", _hand<true, true>},
    {"gKesra1GripRightHand", _hand<false, true>},  {"gM93rWeaponModel", _pistol},
};

// Poses. Her right hand holds the pistol: down at her side, or with both hands before her eyes.

constexpr ArmPose GUN_DOWN = {.forward = 4, .out = 9, .bend = 20};
constexpr ArmPose AT_SIDE = {.forward = 0, .out = 8, .bend = 16};

constexpr PersonPose STANDING = {
    .hips = {0, 10, 0},
    .right = GUN_DOWN,
    .left = AT_SIDE,
    .rightFoot = {{100, 0, -30}, 0, 14},
    .leftFoot = {{-92, 0, 40}, 0, 4},
};

/// Knees bent, the pistol held out in both hands. `kick` throws it up and back.
constexpr PersonPose _aiming(float kick = 0, float breath = 0) {
    PersonPose pose = STANDING;
    pose.hips = {0, 46 + breath, -12 - kick * 8};
    pose.hipsTurn = {-2, 10, 0};
    pose.waist = {-4 + kick * 3, -4, 0};
    pose.chest = {-2 + kick * 3, -6, 0};
    pose.head = {4 - kick * 4, 0, 0};
    const float up = -1345 + breath * 2 - kick * 38, out = 425 - kick * 45;
    pose.right = {.out = 16, .reach = 1, .wrist = {26, up, out}, .barrel = {kick * 16, -1, 0}};
    pose.left = {.out = 14, .reach = 1, .wrist = {-38, up + 22, out - 6}, .barrel = {8 + kick * 14, 24, -18}};
    pose.rightFoot = {{120, 0, -130}, 0, 26};
    pose.leftFoot = {{-105, 0, 130}, 0, 4};
    return pose;
}

constexpr PersonPose _with(PersonPose pose, Point hips, Angles waist, Angles head) {
    pose.hips = {pose.hips.x + hips.x, pose.hips.y + hips.y, pose.hips.z + hips.z};
    pose.waist = waist;
    pose.head = head;
    return pose;
}

RecordArrays _idle() {
    PersonPose breathing = _with(STANDING, {4, 5, 0}, {1.5f, 2, 0}, {-1, 3, 0});
    breathing.right.forward = 6;
    return personClip({{40, STANDING}, {40, breathing, 0}}, CLIP_LOOPS);
}

constexpr Gait WALK = {
    .speed = 36.6f,
    .frames = 28,
    .stance = 0.6f,
    .lift = 42,
    .armSwing = 20,
    .upper = {.right = {.forward = 4, .out = 10, .bend = 26}, .left = {.forward = 0, .out = 8, .bend = 20}}};
constexpr Gait RUN = {
    .speed = 81.9f,
    .frames = 20,
    .stance = 0.32f,
    .lift = 230,
    .heel = 52,
    .lean = 12,
    .sway = 7,
    .bounce = 30,
    .armSwing = 38,
    .upper = {.right = {.forward = 2, .out = 14, .bend = 82}, .left = {.forward = 2, .out = 12, .bend = 86}}};

constexpr Gait _gait(Gait gait, float speed, u32 frames) {
    gait.speed = speed;
    gait.frames = frames;
    return gait;
}
constexpr Gait _inAim(Gait gait) {
    const PersonPose aim = _aiming();
    gait.armSwing = 0;
    gait.lean = 4;
    gait.upper = {.right = aim.right, .left = aim.left};
    gait.upper.right.wrist.z += 10;
    return gait;
}

/// Steps on the spot while the body turns.
RecordArrays _turn(float side) {
    PersonPose first = _with(STANDING, {10 * side, 14, 0}, {0, 6 * side, 0}, {0, 14 * side, 0});
    PersonPose second = _with(first, {-20 * side, 0, 0}, {0, 2 * side, 0}, {0, 12 * side, 0});
    FootPose& lifted = side > 0 ? first.leftFoot : first.rightFoot;
    FootPose& other = side > 0 ? second.rightFoot : second.leftFoot;
    lifted.at.y = other.at.y = -45;
    lifted.toes = other.toes = -24;
    const PersonPose down = _with(STANDING, {0, 14, 0}, {0, 5 * side, 0}, {0, 13 * side, 0});
    return personClip({{4, down, CUE_LEFT_STEP}, {4, first}, {4, down, CUE_RIGHT_STEP}, {4, second}},
                      CLIP_LOOPS);
}

// The magazine falls out, the left hand brings another one from her belt and pushes it in.
RecordArrays _reload() {
    PersonPose near = _aiming();
    near.right.wrist = {70, -1250, 300};
    near.right.barrel = {28, -18, 12};
    near.left = {.out = 20, .reach = 1, .wrist = {30, -1170, 320}, .barrel = {50, 40, 0}};
    near.head = {-14, 4, 0};
    PersonPose belt = near;
    belt.left.wrist = {-175, -930, 60};
    belt.left.barrel = {-50, 10, 0};
    belt.chest = {-4, -10, -3};
    PersonPose push = near;
    push.left.wrist = {52, -1150, 315};
    PersonPose in = push;
    in.left.wrist.y -= 40;
    in.right.wrist.y -= 14;
    PersonPose slide = in;
    slide.left.wrist = {18, -1285, 380};
    PersonPose pulled = slide;
    pulled.left.wrist.z -= 85;
    return personClip({{0, _aiming()},
                       {7, near},
                       {7, belt},
                       {3, belt},
                       {8, push},
                       {2, in, CUE_ACTION},
                       {5, slide},
                       {3, pulled},
                       {7, _aiming()}},
                      CLIP_HOLDS);
}

RecordArrays _hit(bool isHigh) {
    PersonPose struck = STANDING, back = STANDING;
    if (isHigh) {
        struck.hips = {-10, 50, -70};
        struck.hipsTurn = {4, 14, 0};
        struck.waist = {6, 8, 4};
        struck.chest = {5, 8, 4};
        struck.head = {12, -16, 10};
        struck.left = {.forward = 40, .out = 22, .bend = 100};
    } else {
        struck.hips = {0, 110, -50};
        struck.hipsTurn = {-8, 10, 0};
        struck.waist = {-18, 6, 4};
        struck.chest = {-16, 4, 4};
        struck.head = {-6, -8, 4};
        struck.left = {.out = 14, .reach = 1, .wrist = {-30, -1000, 150}, .barrel = {0, 70, 0}};
    }
    struck.right = {.forward = 18, .out = 34, .bend = 50};
    struck.rightFoot.at.z -= 120;
    back.hips.y += 36;
    back.waist = {-8, 6, 0};
    back.head = {-8, 0, 0};
    return personClip({{0, _with(STANDING, {0, 20, -20}, {2, 4, 0}, {4, 0, 0})},
                       {4, struck},
                       {4, struck},
                       {9, back},
                       {6, STANDING}},
                      CLIP_HOLDS);
}

// Her knees give way; she sinks onto them, falls on her face and lies.
RecordArrays _death() {
    PersonPose sinking = STANDING;
    sinking.hips = {0, 180, -40};
    sinking.waist = {-14, 0, 4};
    sinking.chest = {-12, 0, 4};
    sinking.head = {-22, 8, 8};
    sinking.right = {.forward = 10, .out = 22, .bend = 24};
    sinking.left = {.forward = 30, .out = 10, .bend = 84};
    PersonPose kneeling = sinking;
    kneeling.hips = {0, 455, -40};
    kneeling.hipsTurn = {-4, 0, 0};
    kneeling.rightFoot = {{90, 0, -480}, -76, 4};
    kneeling.leftFoot = {{-90, 0, -460}, -76, 4};
    PersonPose falling = kneeling;
    falling.hips = {0, 560, 60};
    falling.hipsTurn = {-46, 0, 4};
    falling.waist = {-8, 0, 4};
    falling.chest = {-4, 0, 0};
    falling.right = {.forward = 84, .out = 26, .bend = 40};
    falling.left = {.forward = 90, .out = 20, .bend = 60};
    PersonPose lying = falling;
    lying.hips = {0, 785, 110};
    lying.hipsTurn = {-88, 0, 3};
    lying.waist = {-1, 0, 3};
    lying.chest = {0, 0, 2};
    lying.head = {20, 40, 20};
    lying.right = {.forward = 164, .out = 30, .bend = 24};
    lying.left = {.forward = 20, .out = 26, .bend = 10};
    lying.rightFoot = {{130, 0, -830}, -94, 16};
    lying.leftFoot = {{-100, 0, -860}, -94, 10};
    return personClip({{0, STANDING}, {9, sinking}, {9, kneeling}, {5, kneeling}, {8, falling}, {6, lying}},
                      CLIP_HOLDS);
}

/// The left hand calls the power: drawn in, held up while it gathers, then thrown forwards, up or down.
struct Power {
    Point gathers, thrown;
    float lean;
};
constexpr Power POWERS[] = {
    {{-70, -1330, 330}, {-60, -1400, 520}, -8},   // ahead
    {{-60, -1180, 260}, {-190, -1640, 200}, 8},   // up
    {{-40, -1260, 240}, {-120, -1000, 440}, -18}, // to the floor
};
PersonPose _gathering(const Power& power, float tremble = 0) {
    PersonPose pose = STANDING;
    pose.hips = {0, 40, 0};
    pose.waist = {-4, 8, 0};
    pose.head = {-6, -4, 0};
    pose.right.out = 16;
    pose.left = {.out = 20, .reach = 1, .wrist = power.gathers + Point{0, tremble, 0}, .barrel = {62, 10, 0}};
    return pose;
}
PersonPose _throwing(const Power& power) {
    PersonPose pose = _gathering(power);
    pose.hips = {0, 60, 40};
    pose.waist = {power.lean, 14, 0};
    pose.chest = {power.lean / 2, 10, 0};
    pose.head = {-power.lean, -18, 0};
    pose.left.wrist = power.thrown;
    pose.left.barrel = {40, 0, 0};
    return pose;
}
template <u32 NUMBER> RecordArrays _begin() {
    return personClip({{0, STANDING}, {10, _gathering(POWERS[NUMBER])}}, CLIP_HOLDS);
}
template <u32 NUMBER> RecordArrays _charge() {
    return personClip({{6, _gathering(POWERS[NUMBER])}, {6, _gathering(POWERS[NUMBER], -14)}}, CLIP_LOOPS);
}
template <u32 NUMBER> RecordArrays _cast() {
    const PersonPose thrown = _throwing(POWERS[NUMBER]);
    return personClip({{0, _gathering(POWERS[NUMBER])}, {4, thrown}, {12, thrown}, {10, STANDING}},
                      CLIP_HOLDS);
}

/// Down on one knee, or half way to the floor, to look at something.
PersonPose _examining() {
    PersonPose pose = STANDING;
    pose.hips = {0, 330, -60};
    pose.hipsTurn = {-14, 0, 0};
    pose.waist = {-16, 0, 0};
    pose.chest = {-10, 0, 0};
    pose.head = {4, 0, 0};
    pose.left = {.out = 14, .reach = 1, .wrist = {-60, -560, 400}, .barrel = {-50, 0, 0}};
    pose.right = {.forward = 36, .out = 18, .bend = 50};
    pose.rightFoot = {{100, 0, -190}, -42, 8};
    pose.leftFoot = {{-100, 0, 130}, 0, 6};
    return pose;
}

// Stairs of 200 units. The game moves her only after a foot has come down: 10 frames upwards by 207 and ahead
// by 310, or 9 frames downwards by 205. Meanwhile the foot that stands goes the other way.

/// `leading` and `trailing` tell how high and how far ahead each foot is.
PersonPose _onStairs(bool isRight, Point leading, Point trailing, float hips) {
    PersonPose pose = STANDING;
    pose.hips = {isRight ? 14.0f : -14.0f, hips, 0};
    pose.waist = {-8, 0, 0};
    pose.right.forward = isRight ? -16.0f : 18.0f;
    pose.left.forward = isRight ? 22.0f : -14.0f;
    pose.rightFoot = {{80, 0, 0}, 0, 6};
    pose.leftFoot = {{-80, 0, 0}, 0, 6};
    FootPose& first = isRight ? pose.rightFoot : pose.leftFoot;
    FootPose& second = isRight ? pose.leftFoot : pose.rightFoot;
    first.at = first.at + leading;
    second.at = second.at + trailing;
    second.toes = -20;
    return pose;
}
PersonPose _steppedUp(bool isRight) {
    return _onStairs(isRight, {0, -200, 230}, {0, 0, -60}, 30);
}
PersonPose _risen(bool isRight) {
    return _onStairs(isRight, {0, 0, -80}, {0, -40, -110}, 20);
}

/// Any number of steps, of which the right foot takes the first: code ends the clip after the last one.
constexpr u32 STEPS_MAX = 16;
RecordArrays _stairsUp() {
    std::vector<PersonKey> keys = {{0, STANDING}};
    for (u32 step = 0; step < STEPS_MAX; step++) {
        const bool isRight = step % 2 == 0;
        keys.push_back({8, _steppedUp(isRight), isRight ? CUE_RIGHT_STEP : CUE_LEFT_STEP});
        keys.push_back({11, _risen(isRight)});
    }
    return personClip(keys, CLIP_HOLDS);
}
RecordArrays _stairsDown() {
    std::vector<PersonKey> keys = {{0, STANDING}};
    for (u32 step = 0; step < STEPS_MAX; step++) {
        const bool isRight = step % 2 == 0;
        keys.push_back({step == 0 ? 6.0f : 10.0f, _onStairs(isRight, {0, 87, 150}, {0, -115, -150}, 90),
                        isRight ? CUE_RIGHT_STEP : CUE_LEFT_STEP});
    }
    return personClip(keys, CLIP_HOLDS);
}
/// She goes on by 182 units in the first 8 frames, and the other foot comes up.
template <bool IS_ODD> RecordArrays _stairsEnd() {
    const PersonPose passing = _onStairs(!IS_ODD, {0, 0, 70}, {0, 0, -240}, 50);
    return personClip(
        {{0, _risen(IS_ODD)}, {8, passing, IS_ODD ? CUE_LEFT_STEP : CUE_RIGHT_STEP}, {9, STANDING}},
        CLIP_HOLDS);
}

RecordArrays _useItem() {
    PersonPose pocket = STANDING;
    pocket.left = {.out = 24, .reach = 1, .wrist = {-180, -900, 40}, .barrel = {-50, 0, 0}};
    pocket.head = {-16, -14, 0};
    PersonPose used = pocket;
    used.left.wrist = {20, -1230, 250};
    used.left.barrel = {60, 60, 0};
    used.waist = {-4, 4, 0};
    return personClip({{0, STANDING}, {8, pocket}, {8, used}, {12, used}, {9, STANDING}}, CLIP_HOLDS);
}

/// What she does when nobody asks her to move: she looks about; weary, she leans over.
RecordArrays _rest(float weariness) {
    PersonPose pose = STANDING;
    pose.hips.y += 10 + 50 * weariness;
    pose.waist = {-10 * weariness, 0, 0};
    pose.chest = {-14 * weariness, 0, 0};
    pose.head = {-8 * weariness, 0, 0};
    if (weariness > 0.8f) {
        pose.left = {.out = 20, .reach = 1, .wrist = {-60, -1010, 110}, .barrel = {-20, 60, 0}};
    }
    PersonPose left = pose, right = pose, breath = pose;
    left.head.y = -34 * (1 - weariness * 0.7f);
    left.chest.y = -8;
    right.head.y = 30 * (1 - weariness * 0.7f);
    right.chest.y = 8;
    breath.chest.x += 5 * weariness;
    breath.hips.y -= 8 * weariness;
    return personClip({{16, pose}, {12, left}, {18, left}, {16, right}, {18, right}, {12, breath}},
                      CLIP_LOOPS);
}

const ClipContent _gClips[] = {
    {"_gM93rIdleClip", _idle},
    {"_gM93rWalkClip", [] { return gaitClip(WALK); }},
    {"_gM93rUnarmedWalkClip", [] { return gaitClip(WALK); }},
    {"_gM93rWalkBackClip", [] { return gaitClip(_gait(WALK, -24.1f, 30)); }},
    {"_gM93rRunClip", [] { return gaitClip(RUN); }},
    {"_gM93rTurnLeftClip", [] { return _turn(-1); }},
    {"_gM93rTurnRightClip", [] { return _turn(1); }},
    {"_gM93rAimEnterClip",
     [] {
         return personClip({{0, STANDING}, {9, _aiming()}}, CLIP_HOLDS);
     }},
    {"_gM93rAimExitClip",
     [] {
         return personClip({{0, _aiming()}, {11, STANDING}}, CLIP_HOLDS);
     }},
    {"_gM93rAimIdleClip",
     [] {
         return personClip({{28, _aiming()}, {28, _aiming(0, 6)}}, CLIP_LOOPS);
     }},
    {"_gM93rFireClip",
     [] {
         return personClip({{0, _aiming()}, {1, _aiming(1)}, {9, _aiming()}, {4, _aiming()}}, CLIP_HOLDS);
     }},
    {"_gM93rSecondFireClip",
     [] {
         return personClip({{0, _aiming()}, {1, _aiming(1)}, {9, _aiming()}, {4, _aiming()}}, CLIP_HOLDS);
     }},
    {"_gM93rAimForwardClip", [] { return gaitClip(_inAim(RUN)); }},
    {"_gM93rAimBackClip", [] { return gaitClip(_gait(_inAim(WALK), -24.1f, 28)); }},
    {"_gM93rReloadClip", _reload},
    {"_gM93rSecondReloadClip", _reload},
    {"_gM93rBattleEndReloadClip", _reload},
    {"_gM93rHitHighClip", [] { return _hit(true); }},
    {"_gM93rHitLowClip", [] { return _hit(false); }},
    {"_gM93rDeathClip", _death},
    {"_gM93rHighHealthIdleClip", [] { return _rest(0); }},
    {"_gM93rMidHealthIdleClip", [] { return _rest(0.5f); }},
    {"_gM93rLowHealthIdleClip", [] { return _rest(1); }},
    {"_gM93rPower0BeginClip", _begin<0>},
    {"_gM93rPower0ChargeClip", _charge<0>},
    {"_gM93rPower0CastClip", _cast<0>},
    {"_gM93rPower1BeginClip", _begin<1>},
    {"_gM93rPower1ChargeClip", _charge<1>},
    {"_gM93rPower1CastClip", _cast<1>},
    {"_gM93rPower2BeginClip", _begin<2>},
    {"_gM93rPower2ChargeClip", _charge<2>},
    {"_gM93rPower2CastClip", _cast<2>},
    {"_gM93rExamineEnterClip",
     [] {
         return personClip({{0, STANDING}, {14, _examining()}}, CLIP_HOLDS);
     }},
    {"_gM93rExamineExitClip",
     [] {
         return personClip({{0, _examining()}, {14, STANDING}}, CLIP_HOLDS);
     }},
    {"_gM93rStairUpClip", _stairsUp},
    {"_gM93rStairDownClip", _stairsDown},
    {"_gM93rStairUpEndEvenClip", _stairsEnd<false>},
    {"_gM93rStairUpEndOddClip", _stairsEnd<true>},
    {"_gM93rItemUseClip", _useItem},
};

} // namespace
