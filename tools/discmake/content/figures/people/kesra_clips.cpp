// What Kesra does, with a pistol or with a long gun in her hands.
#include "discmake/content/figures/people/kesra_holds.h"

namespace {

// `hips` is added to what the pose has, but `waist` and `head` replace it. Applied twice, hips add
// up, while only the last waist and head count.
constexpr PersonPose _with(PersonPose pose, Point hips, Angles waist, Angles head) {
    pose.hips = {pose.hips.x + hips.x, pose.hips.y + hips.y, pose.hips.z + hips.z};
    pose.waist = waist;
    pose.head = head;
    return pose;
}

// The loop takes 80 frames: 40 to breathe in and 40 back to the hold's own stance, so it closes
// without a jump.
RecordArrays _idle(const Hold& hold) {
    PersonPose breathing = _with(hold.standing(), {4, 5, 0}, {1.5f, 2, 0}, {-1, 3, 0});
    breathing.right.forward = 6;
    return personClip({{40, hold.standing()}, {40, breathing, 0}}, CLIP_LOOPS);
}

// A foot is down for 0.6 of the cycle, more than half, so at times both are, as in walking.
constexpr Gait WALK = {.speed = 36.6f, .frames = 28, .stance = 0.6f, .lift = 42, .armSwing = 20};
constexpr Gait WALK_BACK = {.speed = -24.1f, .frames = 30, .stance = 0.6f, .lift = 42, .armSwing = 20};
// With a stance below half there are moments when neither foot touches the ground, which makes it
// a run.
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
};

// The gait comes by value: the hold's upper body is put into a copy and the shared constants stay
// as they are.
RecordArrays _walk(const Hold& hold, Gait gait) {
    gait.upper = hold.walking();
    return gaitClip(gait);
}
RecordArrays _run(const Hold& hold) {
    Gait gait = RUN;
    gait.upper = hold.running();
    return gaitClip(gait);
}
/// With the weapon before her eyes.
RecordArrays _goInAim(const Hold& hold, Gait gait) {
    const PersonPose aim = hold.aiming(0, 0);
    // A swing would carry the weapon off the target, so the arms keep still and the lean is the
    // same small one for any gait, even RUN with its 12.
    gait.armSwing = 0;
    gait.lean = 4;
    // Only the arms come from the aiming pose; hips and feet are left to the gait.
    gait.upper = {.right = aim.right, .left = aim.left};
    gait.upper.right.wrist.z += 10;
    return gaitClip(gait);
}
// The same way back as without aim, but in a cycle of 28 frames in place of 30.
RecordArrays _goBackInAim(const Hold& hold) {
    Gait gait = WALK_BACK;
    gait.frames = 28;
    return _goInAim(hold, gait);
}

/// So little that a burst's next round hits, too: it leaves before the gun is back. A heavy weapon kicks
/// twice as far as usual.
constexpr float LIGHT_KICK = 0.25f;
// The kick is there after a single frame, dies down over 9, and the aim is held for 4 more. `kick`
// scales the hold's own recoil: 1 is the usual one.
RecordArrays _fire(const Hold& hold, float kick = 1) {
    const PersonPose aim = hold.aiming(0, 0);
    return personClip({{0, aim}, {1, hold.aiming(kick, 0)}, {9, aim}, {4, aim}}, CLIP_HOLDS);
}

/// Steps on the spot while the body turns.
RecordArrays _turn(const Hold& hold, float side) {
    // `side` is 1 for a turn to the right and -1 to the left; it mirrors each sideways value.
    PersonPose first = _with(hold.standing(), {10 * side, 14, 0}, {0, 6 * side, 0}, {0, 14 * side, 0});
    // Built on `first`, so the hips go from 10 to -10 times `side` and stay 14 low, while waist
    // and head are set anew.
    PersonPose second = _with(first, {-20 * side, 0, 0}, {0, 2 * side, 0}, {0, 12 * side, 0});
    // References into the two poses, so the lines below change the poses themselves. To the right
    // the left foot rises first, to the left the right one.
    FootPose& lifted = side > 0 ? first.leftFoot : first.rightFoot;
    FootPose& other = side > 0 ? second.rightFoot : second.leftFoot;
    lifted.at.y = other.at.y = -45;
    lifted.toes = other.toes = -24;
    // It comes between the two steps, so that one foot is down again before the other rises.
    const PersonPose down = _with(hold.standing(), {0, 14, 0}, {0, 5 * side, 0}, {0, 13 * side, 0});
    return personClip({{4, down, CUE_LEFT_STEP}, {4, first}, {4, down, CUE_RIGHT_STEP}, {4, second}},
                      CLIP_LOOPS);
}

// A high blow throws her back, with waist and head bent backwards; a low one folds her forwards
// and brings her left hand to her belly.
RecordArrays _hit(const Hold& hold, bool isHigh) {
    PersonPose struck = hold.standing(), back = hold.standing();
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
    // Whatever was hit, the weapon arm gives way and the right foot goes back by 120 to catch her.
    struck.right = {.forward = 18, .out = 34, .bend = 50};
    struck.rightFoot.at.z -= 120;
    // `back` was made from the stance and not from `struck`, so the foot returns to its place
    // while she is still a little low.
    back.hips.y += 36;
    back.waist = {-8, 6, 0};
    back.head = {-8, 0, 0};
    // The clip starts already bent a little, not in the stance, so the blow shows from the first
    // frame. After 23 frames she stands as before.
    return personClip({{0, _with(hold.standing(), {0, 20, -20}, {2, 4, 0}, {4, 0, 0})},
                       {4, struck},
                       {4, struck},
                       {9, back},
                       {6, hold.standing()}},
                      CLIP_HOLDS);
}

// Her knees give way; she sinks onto them, falls on her face and lies.
RecordArrays _death(const Hold& hold) {
    // Each pose is a copy of the one before, and what it doesn't set carries on. A change to an
    // early pose therefore reaches the later ones, too.
    PersonPose sinking = hold.standing();
    sinking.hips = {0, 180, -40};
    sinking.waist = {-14, 0, 4};
    sinking.chest = {-12, 0, 4};
    sinking.head = {-22, 8, 8};
    sinking.right = {.forward = 10, .out = 22, .bend = 24};
    sinking.left = {.forward = 30, .out = 10, .bend = 84};
    PersonPose kneeling = sinking;
    // The hips sink from 180 to 455 and the feet go behind her with the toes turned down, so the
    // knees carry her.
    kneeling.hips = {0, 455, -40};
    kneeling.hipsTurn = {-4, 0, 0};
    kneeling.rightFoot = {{90, 0, -480}, -76, 4};
    kneeling.leftFoot = {{-90, 0, -460}, -76, 4};
    // The feet stay where they were while the body tips by 46, so she falls over her knees.
    PersonPose falling = kneeling;
    falling.hips = {0, 560, 60};
    falling.hipsTurn = {-46, 0, 4};
    falling.waist = {-8, 0, 4};
    falling.chest = {-4, 0, 0};
    falling.right = {.forward = 84, .out = 26, .bend = 40};
    falling.left = {.forward = 90, .out = 20, .bend = 60};
    PersonPose lying = falling;
    // 88 is nearly a right angle: she lies flat, face down. The feet move back to 830 and 860 to
    // stretch the legs.
    lying.hips = {0, 785, 110};
    lying.hipsTurn = {-88, 0, 3};
    lying.waist = {-1, 0, 3};
    lying.chest = {0, 0, 2};
    lying.head = {20, 40, 20};
    lying.right = {.forward = 164, .out = 30, .bend = 24};
    lying.left = {.forward = 20, .out = 26, .bend = 10};
    lying.rightFoot = {{130, 0, -830}, -94, 16};
    lying.leftFoot = {{-100, 0, -860}, -94, 10};
    // She lies after 37 frames, and the clip holds this last pose instead of returning to the
    // stance.
    return personClip(
        {{0, hold.standing()}, {9, sinking}, {9, kneeling}, {5, kneeling}, {8, falling}, {6, lying}},
        CLIP_HOLDS);
}

/// The left hand calls the power: drawn in, held up while it gathers, then thrown forwards, up or down.
struct Power {
    // Where the left wrist is while the power gathers and where the throw takes it; negative y is
    // up.
    Point gathers, thrown;
    // Degrees the waist bends, forwards if negative. The chest adds half of it and the head turns
    // back by all of it.
    float lean;
};
// The place in this table is the number in the clips' names, Power0 to Power2.
constexpr Power POWERS[] = {
    {{-70, -1330, 330}, {-60, -1400, 520}, -8},   // ahead
    {{-60, -1180, 260}, {-190, -1640, 200}, 8},   // up
    {{-40, -1260, 240}, {-120, -1000, 440}, -18}, // to the floor
};
// Of the right arm only `out` is changed, so the weapon stays as the hold has it; the left hand
// leaves it.
PersonPose _gathering(const Hold& hold, const Power& power, float tremble = 0) {
    PersonPose pose = hold.standing();
    pose.hips = {0, 40, 0};
    pose.waist = {-4, 8, 0};
    pose.head = {-6, -4, 0};
    pose.right.out = 16;
    pose.left = {.out = 20, .reach = 1, .wrist = power.gathers + Point{0, tremble, 0}, .barrel = {62, 10, 0}};
    return pose;
}
// For the floor the lean of -18 gives the waist -18, the chest -9 and the head 18, so she still
// looks ahead rather than at her feet.
PersonPose _throwing(const Hold& hold, const Power& power) {
    PersonPose pose = _gathering(hold, power);
    pose.hips = {0, 60, 40};
    pose.waist = {power.lean, 14, 0};
    pose.chest = {power.lean / 2, 10, 0};
    pose.head = {-power.lean, -18, 0};
    pose.left.wrist = power.thrown;
    pose.left.barrel = {40, 0, 0};
    return pose;
}
// Its last pose is the first of both the charge and the cast, so the three can follow one another
// without a jump.
RecordArrays _begin(const Hold& hold, u32 number) {
    return personClip({{0, hold.standing()}, {10, _gathering(hold, POWERS[number])}}, CLIP_HOLDS);
}
// The hand trembles up by 14 and back in a loop of 12 frames, however long the power is held.
RecordArrays _charge(const Hold& hold, u32 number) {
    return personClip({{6, _gathering(hold, POWERS[number])}, {6, _gathering(hold, POWERS[number], -14)}},
                      CLIP_LOOPS);
}
// The throw itself takes 4 frames, is held for 12, and the stance comes back in 10.
RecordArrays _cast(const Hold& hold, u32 number) {
    const PersonPose thrown = _throwing(hold, POWERS[number]);
    return personClip(
        {{0, _gathering(hold, POWERS[number])}, {4, thrown}, {12, thrown}, {10, hold.standing()}},
        CLIP_HOLDS);
}

/// Down on one knee, or half way to the floor, to look at something.
PersonPose _examining(const Hold& hold) {
    // The clips for going down and getting up both use this pose, in opposite order, so the one
    // ends where the other begins.
    PersonPose pose = hold.standing();
    pose.hips = {0, 330, -60};
    pose.hipsTurn = {-14, 0, 0};
    pose.waist = {-16, 0, 0};
    pose.chest = {-10, 0, 0};
    pose.head = {4, 0, 0};
    pose.left = {.out = 14, .reach = 1, .wrist = {-60, -560, 400}, .barrel = {-50, 0, 0}};
    pose.right = {.forward = 36, .out = 18, .bend = 50};
    // The right foot is behind her and rolled onto its toes, for the knee on the floor; the left
    // stands flat in front.
    pose.rightFoot = {{100, 0, -190}, -42, 8};
    pose.leftFoot = {{-100, 0, 130}, 0, 6};
    return pose;
}

// Stairs of 200 units. The game moves her only after a foot has come down: 10 frames upwards by 207 and ahead
// by 310, or 9 frames downwards by 205. Meanwhile the foot that stands goes the other way.

/// `leading` and `trailing` tell how high and how far ahead each foot is.
PersonPose _onStairs(const Hold& hold, bool isRight, Point leading, Point trailing, float hips) {
    PersonPose pose = hold.standing();
    pose.hips = {isRight ? 14.0f : -14.0f, hips, 0};
    pose.waist = {-8, 0, 0};
    // The arms swing against the legs: with the right foot leading, the right arm goes back and
    // the left one forwards.
    pose.right.forward = isRight ? -16.0f : 18.0f;
    pose.left.forward = isRight ? 22.0f : -14.0f;
    // Both feet start side by side, and the offsets are added to that, so each keeps to its own
    // side.
    pose.rightFoot = {{80, 0, 0}, 0, 6};
    pose.leftFoot = {{-80, 0, 0}, 0, 6};
    FootPose& first = isRight ? pose.rightFoot : pose.leftFoot;
    FootPose& second = isRight ? pose.leftFoot : pose.rightFoot;
    first.at = first.at + leading;
    second.at = second.at + trailing;
    second.toes = -20;
    return pose;
}
PersonPose _steppedUp(const Hold& hold, bool isRight) {
    // The leading foot is already on the next stair, 200 higher and 230 ahead, while the body has
    // yet to follow.
    return _onStairs(hold, isRight, {0, -200, 230}, {0, 0, -60}, 30);
}
PersonPose _risen(const Hold& hold, bool isRight) {
    // The same foot after she has been moved: 230 less 310 is -80, and the 200 of height is used
    // up. The planted foot thus seems to stay on its stair. The other one is already lifted by 40.
    return _onStairs(hold, isRight, {0, 0, -80}, {0, -40, -110}, 20);
}

/// Any number of steps, of which the right foot takes the first: code ends the clip after the last one.
constexpr u32 STEPS_MAX = 16;
RecordArrays _stairsUp(const Hold& hold) {
    std::vector<PersonKey> keys = {{0, hold.standing()}};
    // Even steps, counted from 0, belong to the right foot. Each takes 8 frames to set the foot
    // and 11 to rise, 19 together.
    for (u32 step = 0; step < STEPS_MAX; step++) {
        const bool isRight = step % 2 == 0;
        keys.push_back({8, _steppedUp(hold, isRight), isRight ? CUE_RIGHT_STEP : CUE_LEFT_STEP});
        keys.push_back({11, _risen(hold, isRight)});
    }
    return personClip(keys, CLIP_HOLDS);
}
RecordArrays _stairsDown(const Hold& hold) {
    std::vector<PersonKey> keys = {{0, hold.standing()}};
    for (u32 step = 0; step < STEPS_MAX; step++) {
        const bool isRight = step % 2 == 0;
        // The feet are 87 below and 115 above, 202 apart, about one stair. The first step takes 6
        // frames since it starts from the stance; the others take 10.
        keys.push_back({step == 0 ? 6.0f : 10.0f, _onStairs(hold, isRight, {0, 87, 150}, {0, -115, -150}, 90),
                        isRight ? CUE_RIGHT_STEP : CUE_LEFT_STEP});
    }
    return personClip(keys, CLIP_HOLDS);
}
/// She goes on by 182 units in the first 8 frames, and the other foot comes up.
RecordArrays _stairsEnd(const Hold& hold, bool isOdd) {
    // The right foot takes the first step, so after an odd number it was the last one up, and the
    // left foot must pass it; after an even number it is the other way round.
    const PersonPose passing = _onStairs(hold, !isOdd, {0, 0, 70}, {0, 0, -240}, 50);
    return personClip({{0, _risen(hold, isOdd)},
                       {8, passing, isOdd ? CUE_LEFT_STEP : CUE_RIGHT_STEP},
                       {9, hold.standing()}},
                      CLIP_HOLDS);
}

RecordArrays _useItem(const Hold& hold) {
    // Only the left hand goes to the pocket, so the right keeps the weapon throughout.
    PersonPose pocket = hold.standing();
    pocket.left = {.out = 24, .reach = 1, .wrist = {-180, -900, 40}, .barrel = {-50, 0, 0}};
    pocket.head = {-16, -14, 0};
    // Copied from `pocket`, so she goes on looking down at what she holds before her chest.
    PersonPose used = pocket;
    used.left.wrist = {20, -1230, 250};
    used.left.barrel = {60, 60, 0};
    used.waist = {-4, 4, 0};
    return personClip({{0, hold.standing()}, {8, pocket}, {8, used}, {12, used}, {9, hold.standing()}},
                      CLIP_HOLDS);
}

/// What she does when nobody asks her to move: she looks about; weary, she leans over.
RecordArrays _rest(const Hold& hold, float weariness) {
    PersonPose pose = hold.standing();
    // `weariness` runs from 0 to 1: the hips are 10, 35 or 60 lower for 0, 0.5 and 1.
    pose.hips.y += 10 + 50 * weariness;
    pose.waist = {-10 * weariness, 0, 0};
    pose.chest = {-14 * weariness, 0, 0};
    pose.head = {-8 * weariness, 0, 0};
    // Of the three values used only 1 passes, so it is the weakest state in which she holds her
    // left hand to her body.
    if (weariness > 0.8f) {
        pose.left = {.out = 20, .reach = 1, .wrist = {-60, -1010, 110}, .barrel = {-20, 60, 0}};
    }
    PersonPose left = pose, right = pose, breath = pose;
    // The wearier she is, the less she looks about: the head turns by 34 at 0, by about 22 at 0.5
    // and by about 10 at 1.
    left.head.y = -34 * (1 - weariness * 0.7f);
    left.chest.y = -8;
    right.head.y = 30 * (1 - weariness * 0.7f);
    right.chest.y = 8;
    // At 0 this is no different from `pose`; the heavy breath grows with weariness.
    breath.chest.x += 5 * weariness;
    breath.hips.y -= 8 * weariness;
    return personClip({{16, pose}, {12, left}, {18, left}, {16, right}, {18, right}, {12, breath}},
                      CLIP_LOOPS);
}

// clang-format off
#define BODY_CLIPS(WEAPON, HOLD)                                                                             \
    {"_g" WEAPON "IdleClip", [] { return _idle(HOLD); }},                                                    \
    {"_g" WEAPON "WalkClip", [] { return _walk(HOLD, WALK); }},                                              \
    {"_g" WEAPON "UnarmedWalkClip", [] { return _walk(HOLD, WALK); }},                                       \
    {"_g" WEAPON "WalkBackClip", [] { return _walk(HOLD, WALK_BACK); }},                                     \
    {"_g" WEAPON "RunClip", [] { return _run(HOLD); }},                                                      \
    {"_g" WEAPON "TurnLeftClip", [] { return _turn(HOLD, -1); }},                                            \
    {"_g" WEAPON "TurnRightClip", [] { return _turn(HOLD, 1); }},                                            \
    {"_g" WEAPON "HitHighClip", [] { return _hit(HOLD, true); }},                                            \
    {"_g" WEAPON "HitLowClip", [] { return _hit(HOLD, false); }},                                            \
    {"_g" WEAPON "DeathClip", [] { return _death(HOLD); }},                                                  \
    {"_g" WEAPON "HighHealthIdleClip", [] { return _rest(HOLD, 0); }},                                       \
    {"_g" WEAPON "MidHealthIdleClip", [] { return _rest(HOLD, 0.5f); }},                                     \
    {"_g" WEAPON "LowHealthIdleClip", [] { return _rest(HOLD, 1); }},                                        \
    {"_g" WEAPON "Power0BeginClip", [] { return _begin(HOLD, 0); }},                                         \
    {"_g" WEAPON "Power0ChargeClip", [] { return _charge(HOLD, 0); }},                                       \
    {"_g" WEAPON "Power0CastClip", [] { return _cast(HOLD, 0); }},                                           \
    {"_g" WEAPON "Power1BeginClip", [] { return _begin(HOLD, 1); }},                                         \
    {"_g" WEAPON "Power1ChargeClip", [] { return _charge(HOLD, 1); }},                                       \
    {"_g" WEAPON "Power1CastClip", [] { return _cast(HOLD, 1); }},                                           \
    {"_g" WEAPON "Power2BeginClip", [] { return _begin(HOLD, 2); }},                                         \
    {"_g" WEAPON "Power2ChargeClip", [] { return _charge(HOLD, 2); }},                                       \
    {"_g" WEAPON "Power2CastClip", [] { return _cast(HOLD, 2); }},                                           \
    {"_g" WEAPON "ExamineEnterClip", [] { return personClip({{0, HOLD.standing()}, {14, _examining(HOLD)}}, CLIP_HOLDS); }}, \
    {"_g" WEAPON "ExamineExitClip", [] { return personClip({{0, _examining(HOLD)}, {14, HOLD.standing()}}, CLIP_HOLDS); }}, \
    {"_g" WEAPON "StairUpClip", [] { return _stairsUp(HOLD); }},                                             \
    {"_g" WEAPON "StairDownClip", [] { return _stairsDown(HOLD); }},                                         \
    {"_g" WEAPON "StairUpEndEvenClip", [] { return _stairsEnd(HOLD, false); }},                              \
    {"_g" WEAPON "StairUpEndOddClip", [] { return _stairsEnd(HOLD, true); }},                                \
    {"_g" WEAPON "ItemUseClip", [] { return _useItem(HOLD); }},
// Entering, leaving and idling meet in aiming(0, 0), so they join smoothly. The last entry ends in
// a comma, so groups can be put one after another without a separator.
#define AIM_CLIPS(WEAPON, HOLD)                                                                              \
    {"_g" WEAPON "AimEnterClip", [] { return personClip({{0, HOLD.standing()}, {9, HOLD.aiming(0, 0)}}, CLIP_HOLDS); }}, \
    {"_g" WEAPON "AimExitClip", [] { return personClip({{0, HOLD.aiming(0, 0)}, {11, HOLD.standing()}}, CLIP_HOLDS); }}, \
    {"_g" WEAPON "AimIdleClip", [] { return personClip({{28, HOLD.aiming(0, 0)}, {28, HOLD.aiming(0, 6)}}, CLIP_LOOPS); }}, \
    {"_g" WEAPON "AimForwardClip", [] { return _goInAim(HOLD, RUN); }},                                      \
    {"_g" WEAPON "AimBackClip", [] { return _goBackInAim(HOLD); }},
// The first fire clip has the light kick, the second the full one; the three reload clips are the
// same movement.
#define FIREARM_CLIPS(WEAPON, HOLD)                                                                          \
    {"_g" WEAPON "FireClip", [] { return _fire(HOLD, LIGHT_KICK); }},                                        \
    {"_g" WEAPON "SecondFireClip", [] { return _fire(HOLD); }},                                              \
    {"_g" WEAPON "ReloadClip", [] { return HOLD.reload(); }},                                                \
    {"_g" WEAPON "SecondReloadClip", [] { return HOLD.reload(); }},                                          \
    {"_g" WEAPON "BattleEndReloadClip", [] { return HOLD.reload(); }},
// The complete set for a weapon; HOLD must be an object at namespace scope, as the lambdas capture
// nothing.
#define CLIPS(WEAPON, HOLD) BODY_CLIPS(WEAPON, HOLD) AIM_CLIPS(WEAPON, HOLD) FIREARM_CLIPS(WEAPON, HOLD)

/// Those of the soldier who goes with her.
#define SOLDIERS(WEAPON, HOLD) AIM_CLIPS(WEAPON, HOLD) FIREARM_CLIPS(WEAPON, HOLD)
// He gets no clips for walking, blows or powers, just aiming, firing and reloading.
const ClipContent _gSoldiersClips[] = {
    SOLDIERS("OneHanded", HOLDS_PISTOL_ONE_HANDED)
    SOLDIERS("StraightPistol", HOLDS_PISTOL_STRAIGHT)
    SOLDIERS("StraightRifle", HOLDS_RIFLE_STRAIGHT)
    SOLDIERS("StraightMachineGun", HOLDS_MACHINE_GUN_STRAIGHT)
};
// clang-format on

const ClipContent _gPistolClips[] = {CLIPS("M93r", HOLDS_PISTOL)};
const ClipContent _gRifleClips[] = {CLIPS("M4a1", HOLDS_RIFLE)};
// No body clips under this name, only those for aiming and firing.
const ClipContent _gMachineGunClips[] = {AIM_CLIPS("M249", HOLDS_MACHINE_GUN)
                                             FIREARM_CLIPS("M249", HOLDS_MACHINE_GUN)};
// These borrow the holds of the pistol and the rifle, with a kick of 2.
const ClipContent _gHeavyClips[] = {{"_gMongooseFireClip", [] { return _fire(HOLDS_PISTOL, 2); }},
                                    {"_gMongooseReloadClip", [] { return HOLDS_PISTOL.reload(); }},
                                    {"_gMm1FireClip", [] { return _fire(HOLDS_RIFLE, 2); }},
                                    {"_gMm1ReloadClip", [] { return HOLDS_RIFLE.reload(); }}};
// Its fire and reload clips are blows of their own and stand in the table beside HOLDS_BLADE, so
// FIREARM_CLIPS would name them twice.
const ClipContent _gBladeClips[] = {BODY_CLIPS("Gunblade", HOLDS_BLADE) AIM_CLIPS("Gunblade", HOLDS_BLADE)};
// Both get the aiming clips alone here; their strikes, shots and recoveries are listed with their
// holds.
const ClipContent _gOtherClips[] = {AIM_CLIPS("TonfaBaton", HOLDS_BATON)
                                        AIM_CLIPS("Hypervelocity", HOLDS_CANNON)};

} // namespace
