// The ivory stalker, and how it bites her from behind.
#include "discmake/content/figures/creatures/large_stalkers.h"
#include "discmake/content/figures/kit/person.h"

namespace {

constexpr StalkerBuild _ivory() {
    StalkerBuild build = LARGE_STALKER;
    build.skin = hide(232, 224, 200);
    build.stripe = hide(190, 176, 146);
    return build;
}
constexpr StalkerBuild IVORY = _ivory();

const FigureContent _gBody(
    "_gStalkerIvoryBody", [] { return largeStalkerFigure(IVORY); }, {}, FIGURE_CLOAKED);
const FigureContent _gFigures[] = {
    {"_gStalkerIvoryBurstArmRight", [] { return stalkerBlade(IVORY, true); }},
    {"_gStalkerIvoryBurstArmLeft", [] { return stalkerBlade(IVORY, false); }},
    {"_gStalkerIvoryBurstHead", [] { return stalkerHeadPiece(IVORY); }},
};

// --- It stands behind her on its hind feet: its root is where hers is then.

constexpr Point HAND = {600, 0, 396}, FOOT = {552, 0, -912}; // where they stand

/// Its arms are round her chest, its jaws at her neck.
StalkerPose _embraces(float frames, float back, float head, float sway = 0) {
    StalkerPose pose = {.frames = frames,
                        .hips = {20 * sway, -150, 60 - back},
                        .trunk = {66, 0, 4 * sway},
                        .chest = {-16 + back / 8, 0, 0},
                        .head = {-44 - head, 0, 10 * sway}};
    const auto at = [](Point to, Point stands, float side) {
        return Point{(to.x - stands.x) * side, to.y - stands.y, to.z - stands.z};
    };
    for (const s32 i : {0, 1}) {
        const float side = i == 0 ? -1.0f : 1.0f;
        pose.hands[i] = at({-60, -1120 + 60 * side, 330}, HAND, side);
        pose.feet[i] = at({330, 0, -640 - 90 * side}, FOOT, side);
    }
    return pose;
}

/// Three bites soon after one another, in frames 0, 15 and 36 of 90. Then it shakes her: who presses fast is
/// free before it bites again.
RecordArrays _bites() {
    return StalkerMoves(IVORY).clip({_embraces(4, 0, 26), _embraces(9, 70, -24), _embraces(6, 0, 26),
                                     _embraces(14, 80, -28), _embraces(7, 0, 26), _embraces(10, 10, 18, 1),
                                     _embraces(10, 10, 18, -1), _embraces(10, 10, 18, 1),
                                     _embraces(10, 0, 14, -0.5f), _embraces(10, 70, -24)},
                                    CLIP_LOOPS);
}
/// It hops off backwards in frame 8.
RecordArrays _letsGo() {
    StalkerPose flies = {
        .frames = 8, .hips = {0, -90, 0}, .trunk = {22, 0, 0}, .head = {-12, 0, 0}, .inAir = 1};
    flies.hands[0] = {-60, -60, 160};
    flies.hands[1] = {60, -60, 160};
    return StalkerMoves(IVORY).clip(
        {_embraces(0, 0, 10), _embraces(7, 150, -30), flies, {.frames = 12, .trunk = {6, 0, 0}, .inAir = 1}},
        CLIP_HOLDS);
}

/// Her hands pull at its arms.
PersonPose _isBitten(float side) {
    PersonPose pose;
    pose.hips = {18 * side, 110, 30};
    pose.hipsTurn = {-6, 0, 0};
    pose.waist = {-14, 12 * side, 6 * side};
    pose.chest = {-8, 6 * side, 0};
    pose.head = {-20, 18 * side, 16 * side};
    pose.right = {.out = 46, .reach = 1, .wrist = {170, -1080 + 50 * side, 330 + 20 * side}};
    pose.left = {.out = 46, .reach = 1, .wrist = {-170, -1080 - 50 * side, 330 - 20 * side}};
    pose.rightFoot = {{120, 0, 130}, 0, 12};
    pose.leftFoot = {{-120, 0, -140}, 0, 16};
    return pose;
}
RecordArrays _struggles() {
    return personClip({{6, _isBitten(1)}, {7, _isBitten(-1)}, {5, _isBitten(0.5f)}, {8, _isBitten(-1)}},
                      CLIP_LOOPS);
}
/// She throws it off, and turns to stand again.
RecordArrays _getsFree() {
    PersonPose heaves = _isBitten(0);
    heaves.hips = {0, 190, -40};
    heaves.waist = {-34, 0, 0};
    heaves.right = {.forward = 60, .out = 40, .bend = 50};
    heaves.left = {.forward = 60, .out = 40, .bend = 50};
    PersonPose staggers = {.hips = {0, 70, 60}, .waist = {-12, 8, 0}, .head = {-8, 0, 0}};
    staggers.rightFoot = {{100, 0, 200}, 0, 8};
    return personClip({{0, _isBitten(0.5f)}, {6, heaves}, {7, heaves}, {10, staggers}, {13, {}}}, CLIP_HOLDS);
}

const ClipContent _gClips[] = {
    {"_gStalkerIvoryBiteClip", _bites},
    {"_gStalkerIvoryBiteReleaseClip", _letsGo},
    {"_gStalkerIvoryPlayerBittenClip", _struggles},
    {"_gStalkerIvoryPlayerBiteReleaseClip", _getsFree},
};

} // namespace
