// The gray stalker, and what she does in its arms. It is mostly seen from below: there its own floor is the
// ceiling, and what it lifts hangs down to her.
#include "discmake/content/figures/creatures/large_stalkers.h"
#include "discmake/content/figures/kit/person.h"
#include "discmake/content/sounds/sound_banks.h"

#include <algorithm>
#include <numeric>

namespace {

const FigureContent _gBody(
    "_gStalkerGrayBody", [] { return largeStalkerFigure(LARGE_STALKER); }, {}, FIGURE_CLOAKED);
const FigureContent _gFigures[] = {
    {"_gStalkerGrayBurstArmRight", [] { return stalkerBlade(LARGE_STALKER, true); }},
    {"_gStalkerGrayBurstArmLeft", [] { return stalkerBlade(LARGE_STALKER, false); }},
    {"_gStalkerGrayBurstHead", [] { return stalkerHeadPiece(LARGE_STALKER); }},
    {"_gStalkerGrayBurstLegRight", [] { return stalkerLimbPiece(LARGE_STALKER); }},
    {"_gStalkerGrayBurstLegLeft", [] { return stalkerLimbPiece(LARGE_STALKER); }},
};

// --- How it strikes down, and picks her up

/// Moved from where they stand.
struct Hands {
    Point right, left;
};
/// It hangs by its feet: `down` is how far its trunk does, from 0 to 1.
StalkerPose _hangs(float frames, float down, const Hands& hands) {
    StalkerPose pose = {.frames = frames,
                        .hips = {0, -60 * down, 330 * down},
                        .trunk = {84 * down, 0, 0},
                        .head = {-58 * down, 0, 0}};
    pose.hands[0] = hands.right;
    pose.hands[1] = hands.left;
    return pose;
}

/// Its blade is seen for ten frames before it comes down.
RecordArrays _strikesDown() {
    constexpr Point STANDS = {};
    const auto reaching = [&](float frames, float down, Point hand, float twist) {
        StalkerPose pose = _hangs(frames, down, {hand, STANDS});
        pose.chest = {0, twist, 0};
        return pose;
    };
    return StalkerMoves(LARGE_STALKER)
        .clip({reaching(0, 0, {}, 0), reaching(7, 0.3f, {-260, -1250, -500}, 24),
               reaching(3, 0.32f, {-280, -1280, -520}, 26), reaching(4, 0.5f, {120, -1640, 420}, -12),
               reaching(7, 0.5f, {900, -1420, 620}, -34), reaching(10, 0.3f, {500, -700, 300}, -10),
               reaching(16, 0, {}, 0)},
              CLIP_HOLDS);
}

constexpr Hands REACH_OUT = {{-60, -1560, 620}, {60, -1560, 620}},
                HOLD = {{272, -1610, 640}, {-272, -1610, 640}},
                SQUEEZE = {{290, -1640, 600}, {-330, -1580, 560}};

/// It has her from frame 7 on, squeezes in frame 31, and lets go in frame 42.
RecordArrays _grabs() {
    return StalkerMoves(LARGE_STALKER)
        .clip({_hangs(0, 0, {}), _hangs(7, 0.9f, REACH_OUT), _hangs(4, 1, HOLD), _hangs(15, 0.94f, HOLD),
               _hangs(4, 1, HOLD), _hangs(2, 0.9f, SQUEEZE), _hangs(8, 0.96f, SQUEEZE),
               _hangs(6, 0.9f, REACH_OUT), _hangs(18, 0, {})},
              CLIP_HOLDS);
}
RecordArrays _misses() {
    constexpr Hands EMPTY = {{420, -1500, 300}, {-300, -1560, 380}},
                    HANG = {{60, -1300, 60}, {-40, -1380, 100}};
    return StalkerMoves(LARGE_STALKER)
        .clip({_hangs(0, 0.9f, REACH_OUT), _hangs(6, 1, EMPTY), _hangs(14, 0.8f, HANG),
               _hangs(10, 0.7f, HANG), _hangs(18, 0, {})},
              CLIP_HOLDS);
}

// --- It turns by an eighth, under the ceiling: planted hands and feet stay there. The game turns it so far
// up to each frame, of 4096.

RecordArrays _turns(float side) {
    constexpr s32 BY_FRAME[] = {0, 0, 0, 0, 0, 32, 48, 64, 80, 96, 80, 64, 48, 0, 0, 0};
    constexpr float EIGHTH = 45, DEGREES = 360.0f / 4096, LIFT = 190;
    constexpr s32 FIRST = 1, STEP = 7; // frames
    constexpr Point HAND = {600, 0, 396}, FOOT = {552, 0, -912};
    const auto stepped = [&](Point limb, s32 frame, bool isFirst) {
        const float turned = DEGREES * static_cast<float>(std::accumulate(BY_FRAME, BY_FRAME + frame, 0));
        const float share =
            std::clamp(static_cast<float>(frame - FIRST - (isFirst ? 0 : STEP)) / STEP, 0.0f, 1.0f);
        const float angle = side * (turned - EIGHTH * share);
        return turnOf({0, angle, 0}) * limb - limb - Point{0, LIFT * std::sin(radians(180 * share)), 0};
    };
    std::vector<StalkerPose> keys;
    for (s32 frame = 0; frame <= static_cast<s32>(std::size(BY_FRAME)); frame++) {
        const float sway = std::sin(radians(360 * static_cast<float>(frame) / std::size(BY_FRAME)));
        StalkerPose pose = {.frames = frame ? 1.0f : 0.0f,
                            .trunk = {0, 0, 3 * sway},
                            .chest = {2, -8 * side * std::abs(sway), 0},
                            .head = {4, -10 * side * std::abs(sway), 0}};
        pose.hands[0] = stepped({-HAND.x, HAND.y, HAND.z}, frame, side > 0);
        pose.hands[1] = stepped(HAND, frame, side < 0);
        pose.feet[0] = stepped({-FOOT.x, FOOT.y, FOOT.z}, frame, side < 0);
        pose.feet[1] = stepped(FOOT, frame, side > 0);
        keys.push_back(pose);
    }
    return StalkerMoves(LARGE_STALKER).clip(keys, CLIP_HOLDS);
}

// --- Her arms are pinned to her sides, and she can't get free.

PersonPose _isHeld(float side, float pressed) {
    PersonPose pose;
    pose.hips = {10 * side, -30 - 20 * pressed, 0};
    pose.waist = {-8 * pressed, 12 * side, 6 * side};
    pose.chest = {-6 - 10 * pressed, -8 * side, 0};
    pose.head = {14 + 26 * pressed, -18 * side, 8 * side};
    pose.right = {.forward = 22, .out = 2 + 3 * side, .bend = 84 - 20 * pressed};
    pose.left = {.forward = 22, .out = 2 - 3 * side, .bend = 84 - 20 * pressed};
    pose.rightFoot = {{90, -50 - 60 * side, -60 * side}, -40, 10};
    pose.leftFoot = {{-90, -50 + 60 * side, 60 * side}, -40, 10};
    return pose;
}
RecordArrays _isCaught() {
    return personClip({{0, {}},
                       {5, _isHeld(0, 0.4f)},
                       {5, _isHeld(1, 0)},
                       {6, _isHeld(-1, 0)},
                       {6, _isHeld(0.6f, 0)},
                       {3, _isHeld(0, 1)},
                       {8, _isHeld(0.2f, 0.8f)},
                       {2, _isHeld(0, 0.5f)}},
                      CLIP_HOLDS);
}
/// On one knee.
PersonPose _kneels() {
    PersonPose pose;
    pose.hips = {0, 430, -60};
    pose.waist = {-26, 0, 0};
    pose.chest = {-18, 6, 0};
    pose.head = {-14, 0, 0};
    pose.right = {.forward = 50, .out = 4, .bend = 96};
    pose.left = {.forward = 34, .out = 14, .bend = 30};
    pose.rightFoot = {{100, 0, -360}, -52, 4};
    pose.leftFoot = {{-100, 0, 170}, 0, 8};
    return pose;
}
RecordArrays _isReleased() {
    PersonPose rises = _kneels();
    rises.hips = {0, 190, 20};
    rises.rightFoot = {{100, 0, -190}, -20, 6};
    return personClip({{0, _isHeld(0, 0.5f)}, {9, _kneels()}, {12, _kneels()}, {10, rises}, {9, {}}},
                      CLIP_HOLDS);
}
/// She slips down, and lies on her side.
RecordArrays _dies() {
    PersonPose falls = _kneels();
    falls.hips = {120, 640, -80};
    falls.hipsTurn = {0, 0, 40};
    falls.rightFoot = {{200, 0, -420}, -60, 4};
    PersonPose lies;
    lies.hips = {420, 830, -40};
    lies.hipsTurn = {0, 10, 86};
    lies.waist = {-16, 0, 4};
    lies.chest = {-14, 0, 4};
    lies.head = {-20, 0, 10};
    lies.right = {.forward = 40, .out = 4, .bend = 60};
    lies.left = {.forward = 60, .out = 2, .bend = 40};
    lies.rightFoot = {{-240, -50, -120}, -70, 0};
    lies.leftFoot = {{-260, -170, 40}, -70, 0};
    return personClip({{0, _isHeld(0, 0.5f)}, {9, _kneels()}, {8, falls}, {8, lies}, {40, lies}}, CLIP_HOLDS);
}

const ClipContent _gClips[] = {
    STALKER_CLIPS_OF(, , LARGE_STALKER),
    {"actor_400500/_gStalkerStrikeRightClip", _strikesDown},
    {"_gStalkerGrayGrabClip", _grabs},
    {"_gStalkerGrayGrabMissClip", _misses},
    {"_gStalkerGrayTurnYawUpClip", [] { return _turns(1); }},
    {"_gStalkerGrayTurnYawDownClip", [] { return _turns(-1); }},
    {"_gStalkerPlayerGrabbedClip", _isCaught},
    {"_gStalkerPlayerReleasedClip", _isReleased},
    {"_gStalkerPlayerGrabDeathClip", _dies},
};

// --- Its hands knock, each in its own way: in the dark one hears where it is. Then how it lands, cries,
// strikes, lands on its back, squeezes her, lets her go, and bites. The ivory one has the same voice.

const SoundBankContent _gSounds([] {
    using namespace sounds;
    return creatureSounds(5, {400500, 405800},
                          {{1, at(110, clack(2100))},
                           {2, at(110, clack(620) + thud(120, 60))},
                           {3, thud(60, 320) + clack(820)},
                           {4, at(80, scream(520, 1260, 520) + later(380, growl(110, 600)))},
                           {5, slash() + whoosh(420, 1800, 240)},
                           {6, thud(50, 440) + squelch(220, 240)},
                           {7, squelch(300, 260) + growl(90, 420)},
                           {8, breath(160, 420) + thud(90, 160)},
                           {9, bite(560) + squelch(380, 220)}});
});

} // namespace
