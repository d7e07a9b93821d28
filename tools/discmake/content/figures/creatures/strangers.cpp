// Strangers: what they still have of people is their bones.
#include "discmake/content/figures/creatures/stranger_moves.h"

namespace {

// Builds the lesser stranger and two of its clips. The body is person() in these colours, with its
// head and hands replaced and spines joined to its chest. lesser() keeps the part order of people;
// figureOf() renumbers it for the game, and strangers::clip() does the same for the moves, so that
// figure and clips agree about their parts. Both clips are made of poses that start as copies of
// STOOPED, and both end in it.
constexpr u32 FLESH = hide(176, 146, 134), RAW = hide(140, 48, 44), PALE = flesh(206, 190, 176),
              BONE = color(224, 214, 186), RAGS = cloth(58, 56, 66), MAW = color(46, 12, 16);

/// Split from the brow down: no eyes, all teeth.
Solid _head() {
    Solid head = joined({patch({0, -128, 112}, 15, 62, MAW),
                         tube({{{0, -40, 64}, 24, 20},
                               {{0, -72, 58}, 46, 44},
                               {{0, -140, 30}, 58, 80, PALE},
                               {{0, -210, -6}, 66, 96, PALE},
                               {{8, -262, -50}, 54, 74, PALE},
                               {{14, -284, -84}, 0, 0}},
                              FLESH, {.sides = 10, .back = RAW}),
                         limb({0, 25, -8}, {0, -80, 20}, 46, 40, RAW)});
    for (const float side : {-1.0f, 1.0f}) {
        for (s32 tooth = 0; tooth < 5; tooth++) {
            // Five teeth on each side, from y -80 up to -176. Each points inwards from x 19 to x
            // 3, so the two rows nearly meet in the middle.
            const float y = -80 - 24 * static_cast<float>(tooth);
            head = joined({limb({19 * side, y, 104}, {3 * side, y + 5, 124}, 6, 0, BONE, 4), head});
        }
    }
    return head;
}

/// Claws as long as the forearm.
Solid _claws(float length) {
    Solid hand = limb({0, -16, 0}, {0, 56, 0}, 30, 38, RAW);
    for (s32 finger = -1; finger <= 1; finger++) {
        // The fingers start at z -26, 0 and 26. With a length of 230 the joint is at y 174.5 and
        // the tip at 278; the claw begins 2 before the joint, so that the pieces overlap.
        const float z = 26 * static_cast<float>(finger);
        hand = joined(
            {hand, limb({0, 48, z}, {-10, 48 + length * 0.55f, z * 1.5f}, 13, 10, FLESH, 5),
             limb({-10, 46 + length * 0.55f, z * 1.5f}, {-34, 48 + length, z * 1.2f}, 10, 0, BONE, 5)});
    }
    return hand;
}

} // namespace

Figure strangers::lesser() {
    Figure figure = person({.skin = FLESH,
                            .coat = FLESH,
                            .shirt = RAW,
                            .trousers = RAGS,
                            .shoes = FLESH,
                            .cut = HAIR_NONE,
                            .width = 0.92f});
    figure[PERSON_HEAD].solid = _head();
    figure[PERSON_RIGHT_HAND].solid = _claws(230);
    // Made like the right hand, then flipped, and 100 shorter.
    figure[PERSON_LEFT_HAND].solid = mirrored(_claws(130));
    // The backbone stands out, and one shoulder is swollen.
    Solid spine = ball({118, -215, -20}, {92, 84, 88}, RAW);
    for (s32 i = 0; i < 5; i++) {
        // The spikes start at y 6, -50, -106, -162 and -218, and slant up and backwards.
        const float y = 6 - 56 * static_cast<float>(i);
        spine = joined({spine, limb({0, y, -70}, {0, y - 26, -146}, 18, 0, BONE, 4)});
    }
    // Joined and not replaced, unlike head and hands: the chest that person() made is still needed
    // under the spine.
    figure[PERSON_CHEST].solid = joined({spine, figure[PERSON_CHEST].solid});
    return figure;
}

namespace {

const FigureContent _gStranger("_gMeridaneCafeteriaBossStrangerBody",
                               [] { return strangers::figureOf(strangers::lesser()); });

/// It bends at the chest: the fire in which it dies lies around its waist.
constexpr PersonPose STOOPED = {
    .hips = {0, 70, -30},
    .hipsTurn = {-3, 0, 0},
    .waist = {-5, 0, 0},
    .chest = {-36, 8, 6},
    .head = {26, -6, -10},
    .right = {.forward = 44, .out = 12, .bend = 18},
    .left = {.forward = 30, .out = 20, .bend = 62},
    .rightFoot = {{120, 0, 50}, 0, 18},
    .leftFoot = {{-115, 0, -60}, 0, 22},
};

/// To one side and back, with its head lolling behind.
constexpr PersonPose _swayed(float side) {
    PersonPose pose = STOOPED;
    // hips.x and waist.z are 0 in STOOPED, so they can simply be set; the values below are not,
    // and are added to. The chest's y of 8 becomes 20 for side 1 and -4 for side -1.
    pose.hips.x = 44 * side;
    pose.waist.z = 3 * side;
    pose.chest.y += 12 * side;
    pose.chest.z += 12 * side;
    pose.head.z += 20 * side;
    pose.right.forward += 10 * side;
    pose.left.forward -= 12 * side;
    return pose;
}
const ClipContent _gSway("_gStrangerLesserIdleClip", [] {
    // The keys fall on frames 0, 16, 30, 46 and 60. It passes through STOOPED between the sides
    // and ends as it began, so it can start over without a jump.
    return strangers::clip({{0, STOOPED}, {16, _swayed(1)}, {14, STOOPED}, {16, _swayed(-1)}, {14, STOOPED}},
                           4);
});

/// Thrown back with its arms in the air; it bends forwards again.
const ClipContent _gFlinch("_gStrangerDownBackClip", [] {
    // All but the feet is set anew below; they stay where STOOPED has them, so it reels without a
    // step.
    PersonPose thrown = STOOPED;
    thrown.hips = {0, 90, -120};
    thrown.hipsTurn = {8, -10, 0};
    thrown.waist = {16, -8, 0};
    thrown.chest = {20, -14, -8};
    thrown.head = {22, 14, 20};
    thrown.right = {.forward = 70, .out = 50, .bend = 60};
    thrown.left = {.forward = 40, .out = 66, .bend = 90};
    PersonPose folding = STOOPED;
    folding.hips = {0, 150, -90};
    folding.waist = {-30, 0, 0};
    folding.head = {-10, 0, 0};
    // It stays thrown back until frame 10, is folded in frame 26 and stoops again in frame 44,
    // ready for the sway, which starts with the same pose.
    return strangers::clip({{0, thrown}, {10, thrown}, {16, folding}, {18, STOOPED}}, 2);
});

} // namespace
