// The dog that goes with Kesra: a shepherd, black above and tan below.
#include "discmake/content/figures/kit/figure_kit.h"

#include <algorithm>

namespace {

// These values are indices into the figure, so _brask() must add its parts in just this order.
// Each limb takes three numbers in a row, upper half, lower half and paw: the right arm has 7 to
// 9, the left leg 16 to 18. Poses and gaits reach the lower parts as limb + 1 and limb + 2.
enum DogPart : u32 {
    ROOT,
    RUMP,
    CHEST,
    NECK,
    HEAD,
    JAW,
    TAIL,
    RIGHT_ARM, // three parts, as each leg
    LEFT_ARM = RIGHT_ARM + 3,
    RIGHT_LEG = LEFT_ARM + 3,
    LEFT_LEG = RIGHT_LEG + 3,
};

constexpr u32 TAN = hair(168, 122, 76), BLACK = hair(46, 40, 38), CREAM = hair(206, 172, 128),
              NOSE = color(24, 20, 20), TONGUE = flesh(200, 92, 92), EYE = color(70, 40, 16);

// Rings are given from tail to head. The first and the last have size 0, which draws the ends
// shut.
Solid _trunk(const std::vector<Ring>& rings) {
    return tube(rings, TAN, {.sides = 12, .front = CREAM, .back = BLACK});
}

Solid _head() {
    Solid head = tube({{{0, -6, -70}, 0, 0},
                       {{0, -8, -56}, 62, 66},
                       {{0, -14, 20}, 82, 78},
                       {{0, 2, 96}, 54, 48},
                       {{0, 14, 190}, 36, 30, BLACK},
                       {{0, 14, 214}, 24, 22, NOSE},
                       {{0, 14, 220}, 0, 0}},
                      TAN, {.sides = 10, .back = BLACK});
    // Only x is mirrored, so both sides get the same eye and ear. The head is joined in again in
    // each round and so keeps what the round before added.
    for (const float side : {-1.0f, 1.0f}) {
        head = joined({ball({44 * side, -32, 78}, {11, 11, 11}, EYE, 6),
                       tube({{{48 * side, -66, -10}, 34, 16},
                             {{58 * side, -138, -14}, 6, 5},
                             {{58 * side, -144, -14}, 0, 0}},
                            BLACK, {.sides = 6, .front = CREAM}),
                       head});
    }
    return head;
}

// Ends at {0, 190, -40}, which is also where _brask() hangs the forearm; the two must change
// together. It starts 60 above its joint, so that the shoulder is sunk in the trunk.
Solid _upperArm() {
    return limb({0, -60, 10}, {0, 190, -40}, 78, 44, TAN, 8);
}
// Begins 10 above the elbow to overlap the upper arm, and ends at {0, 210, 16}, where the paw
// hangs.
Solid _forearm() {
    return limb({0, -10, 0}, {0, 210, 16}, 42, 32, TAN, 8);
}
// Leads forwards to the knee, while the upper arm leads back to the elbow. Its end is the place of
// the shin in _brask().
Solid _thigh() {
    return limb({0, -70, -10}, {0, 190, 60}, 104, 50, TAN, 8);
}
// Two pieces, back to the hock and then down. The second starts 6 higher than the first ends, so
// that no gap shows; its end is the place of the hind paw.
Solid _shin() {
    return joined(
        {limb({0, -10, 0}, {0, 90, -90}, 44, 30, TAN, 8), limb({0, 84, -90}, {0, 210, -66}, 30, 28, TAN, 8)});
}
Solid _paw() {
    return tube({{{0, 14, -34}, 0, 0},
                 {{0, 12, -28}, 30, 22},
                 {{0, 16, 40}, 36, 20},
                 {{0, 22, 70}, 26, 14},
                 {{0, 22, 76}, 0, 0}},
                CREAM, {.sides = 8});
}

// A part names its parent's index and its place from the parent's joint. Down a foreleg the
// heights add up to -500 - 4 + 50 + 190 + 210 = -54, down a hind leg to -500 + 40 + 190 + 210 =
// -60, so he stands nearly level. Whoever moves a joint has to keep that balance.
Figure _brask() {
    Figure dog = {
        {ROOT, {}},
        {ROOT,
         {0, -500, -330},
         _trunk({{{0, 10, -150}, 0, 0},
                 {{0, 0, -138}, 86, 92},
                 {{0, 0, -20}, 112, 122},
                 {{0, 10, 150}, 104, 112},
                 {{0, 14, 300}, 116, 132},
                 {{0, 14, 310}, 0, 0}})},
        {RUMP,
         {0, -4, 300},
         _trunk({{{0, 16, -60}, 0, 0},
                 {{0, 16, -50}, 118, 136},
                 {{0, 16, 90}, 128, 156},
                 {{0, -10, 200}, 96, 116},
                 {{0, -20, 216}, 0, 0}})},
        {CHEST, {0, -60, 140}, limb({0, 30, -50}, {0, -100, 120}, 116, 84, TAN, 10)},
        {NECK, {0, -126, 130}, _head()},
        {HEAD,
         {0, 34, 60},
         joined({box({0, 2, 60}, {16, 4, 56}, TONGUE),
                 tube({{{0, 4, -10}, 40, 18}, {{0, 10, 128}, 22, 10}, {{0, 10, 134}, 0, 0}}, CREAM)})},
        {RUMP,
         {0, -40, -130},
         tube({{{0, 0, 20}, 34, 30},
               {{0, 110, -110}, 44, 40},
               {{0, 270, -150}, 36, 32},
               {{0, 390, -130}, 0, 0}},
              BLACK, {.sides = 8})},
    };
    // Right before left, as DogPart counts them. The size before the first push is the index of
    // the upper half, on which the forearm hangs, and the paw on the one after.
    for (const float side : {1.0f, -1.0f}) {
        const u32 arm = static_cast<u32>(dog.size());
        dog.push_back({CHEST, {86 * side, 50, 40}, _upperArm()});
        dog.push_back({arm, {0, 190, -40}, _forearm()});
        dog.push_back({arm + 1, {0, 210, 16}, _paw()});
    }
    for (const float side : {1.0f, -1.0f}) {
        const u32 leg = static_cast<u32>(dog.size());
        dog.push_back({RUMP, {76 * side, 40, -20}, _thigh()});
        dog.push_back({leg, {0, 190, 60}, _shin()});
        dog.push_back({leg + 1, {0, 210, -66}, _paw()});
    }
    return dog;
}
// One builder serves all three names, so the same clips fit each of these bodies.
const FigureContent _gBodies[] = {
    {"gBraskBody", _brask, OF_COMPANION},
    // In scenes he is no companion.
    {"actor_135400/gBraskBody", _brask},
    {"actor_335800/CY_actors_actor_335800_actor_335800_gBraskBody", _brask},
};

// --- How he goes

/// Legs cross over from corner to corner; in a run they go in pairs.
std::vector<Posture> _gait(float speed, u32 frames, float bound) {
    const Figure dog = _brask();
    // The numbers after the parts are shares of a stride. At bound 0 the right arm and left leg go
    // at 0, the other two at 0.5. At bound 1 the arms go at 0 and 0.1, the legs at 0.4 and 0.5.
    std::vector<Posture> postures = legPostures(dog,
                                                {{{RIGHT_ARM, RIGHT_ARM + 1}, 0, -1},
                                                 {{LEFT_ARM, LEFT_ARM + 1}, 0.5f - 0.4f * bound, -1},
                                                 {{LEFT_LEG, LEFT_LEG + 1}, 0.4f * bound},
                                                 {{RIGHT_LEG, RIGHT_LEG + 1}, 0.5f}},
                                                speed, frames);
    // There is one posture more than `frames`: the last stands at a full turn, where all these
    // sines are back at their start, so the loop closes without a jerk.
    for (u32 frame = 0; frame <= frames; frame++) {
        const float turn =
            2 * std::numbers::pi_v<float> * static_cast<float>(frame) / static_cast<float>(frames);
        Posture& posture = postures[frame];
        // Below 0 about x swings what hangs backwards, so in a run the tail streams out at -50
        // instead of -20.
        posture.turns[TAIL] = turnOf({-20 - 30 * bound, 10 * std::sin(turn), 0});
        posture.turns[HEAD] = turnOf({-4 + 3 * std::sin(2 * turn), 0, 0});
        posture.turns[RUMP] = turnOf({5 * bound * std::sin(turn), 2 * std::sin(turn), 0});
        // The chest hangs on the rump and is carried along by it, so it turns against it: at a
        // quarter of the run the rump is at 5, and the chest comes to 5 - 7 = -2. In a walk
        // neither rocks.
        posture.turns[CHEST] = turnOf({-7 * bound * std::sin(turn), 0, 0});
        // Has to come after all the turns, for clearance() looks at the finished posture. y grows
        // downwards, so what is taken off lifts him, by up to 50 in a run; the max() keeps the
        // other half of the sine from pressing him into the floor.
        posture.body.y += clearance(dog, posture) - 50 * bound * std::max(0.0f, std::sin(turn + 0.6f));
    }
    // Steps sound at a quarter and three quarters of the loop: frames 9 and 27 of the walk, 4 and
    // 12 of the run.
    postures[frames / 4].cue = CUE_RIGHT_STEP;
    postures[frames * 3 / 4].cue = CUE_LEFT_STEP;
    return postures;
}
RecordArrays _walk() {
    return bakedClip(_brask(), _gait(16.5f, 36, 0), CLIP_LOOPS);
}
RecordArrays _run() {
    return bakedClip(_brask(), _gait(85, 16, 1), CLIP_LOOPS);
}
/// He looks where he turns.
template <s32 SIDE> RecordArrays _turn() {
    // SIDE is 1 for right and -1 for left. The chest's turn replaces the one from _gait(), which
    // loses nothing only because bound is 0 here. With chest and neck together the head looks 9 +
    // 14 = 23 degrees aside.
    std::vector<Posture> postures = _gait(10, 28, 0);
    for (Posture& posture : postures) {
        posture.turns[CHEST] = turnOf({0, 9 * SIDE, 0});
        posture.turns[NECK] = turnOf({0, 14 * SIDE, 0});
    }
    return bakedClip(_brask(), postures, CLIP_LOOPS);
}

// --- What else he does

using Turns = std::vector<std::pair<u32, Angles>>;

/// Each pair of legs: the upper half forwards, and how far the lower half is bent.
Turns _legs(float arms, float elbows, float legs, float knees, const Turns& others = {}) {
    // The paws turn back by what the two halves above them add up to, and so stay level with the
    // trunk. When he lies, the arm has 38 + 50 = 88 and its paw -88; the leg has 62 - 118 = -56
    // and its paw 56.
    Turns turns = others;
    for (const u32 arm : {RIGHT_ARM, LEFT_ARM}) {
        turns.push_back({arm, {arms, 0, 0}});
        turns.push_back({arm + 1, {elbows, 0, 0}});
        turns.push_back({arm + 2, {-arms - elbows, 0, 0}});
    }
    for (const u32 leg : {RIGHT_LEG, LEFT_LEG}) {
        turns.push_back({leg, {legs, 0, 0}});
        turns.push_back({leg + 1, {-knees, 0, 0}});
        turns.push_back({leg + 2, {knees - legs, 0, 0}});
    }
    return turns;
}
RecordArrays _clip(const std::vector<KeyPose>& keys, ClipEnd end) {
    // A key's frames count from the key before it, not from the start of the clip.
    return keyClip(_brask(), keys, end);
}

KeyPose _stands(float frames, const Turns& others = {}) {
    return {frames, _legs(0, 0, 0, 0, others)};
}
/// On his belly, the forelegs stretched out before him.
KeyPose _lies(float frames, float breath = 0) {
    return {frames, _legs(38, 50, 62, 118, {{NECK, {14 + breath, 0, 0}}, {TAIL, {-62, 20, 0}}})};
}
// The pose halfway between standing and lying; lying down, getting up and flinching all pass
// through it.
KeyPose _crouches(float frames) {
    return {frames, _legs(20, -34, 30, 60, {{NECK, {-12, 0, 0}}})};
}
/// Head up, and shut again.
KeyPose _barks(float frames, bool isOpen, float lowered) {
    // Below 0 about x the front goes down, which opens the jaw. `lowered` is taken off the neck in
    // both states: with 16 it goes between -16 shut and -2 open, so he barks at something low.
    return {frames, _legs(0, 0, 0, 0,
                          {{RUMP, {isOpen ? 3.0f : 0.0f, 0, 0}},
                           {NECK, {(isOpen ? 14.0f : 0.0f) - lowered, 0, 0}},
                           {JAW, {isOpen ? -34.0f : 0.0f, 0, 0}}})};
}
// Two barks, then 8 frames back to standing, so that a standing clip can follow.
template <s32 LOWERED> RecordArrays _bark() {
    return _clip({_barks(0, false, LOWERED), _barks(5, true, LOWERED), _barks(4, false, LOWERED),
                  _barks(5, true, LOWERED), _barks(6, false, LOWERED), _stands(8)},
                 CLIP_HOLDS);
}
/// His nose on the ground, then up and ahead.
RecordArrays _sniff() {
    // The neck does most of the way down; the head turns back up by 24, which leaves the nose at
    // -14 - 66 + 24 = -56. `side` swings it over the ground.
    const auto nose = [](float frames, float side) {
        return KeyPose{frames,
                       _legs(0, 0, 0, 0, {{CHEST, {-14, 0, 0}}, {NECK, {-66, side, 0}}, {HEAD, {24, 0, 0}}})};
    };
    return _clip({_stands(0), nose(14, 0), nose(8, 16), nose(8, -16), nose(8, 6),
                  _stands(14, {{NECK, {12, 0, 0}}}), _stands(10)},
                 CLIP_HOLDS);
}
// SIDE chooses to which side the trunk tips and the neck turns. The jerk takes 4 frames, the
// recovery 18.
template <s32 SIDE> RecordArrays _flinch() {
    return _clip(
        {_stands(0),
         {4, _legs(-10, -20, 20, 40, {{RUMP, {-6, 0, 8.0f * SIDE}}, {NECK, {-20, 24.0f * SIDE, 0}}})},
         _crouches(8),
         _stands(10)},
        CLIP_HOLDS);
}

/// For clips with a track more than he has parts.
RecordArrays _withTrack(RecordArrays clip) {
    const auto append = [](std::vector<u8>& array, const auto& value) {
        const u8* const bytes = reinterpret_cast<const u8*>(&value);
        array.insert(array.end(), bytes, bytes + sizeof value);
    };
    // Both indices are taken before anything is appended, so they point at the word and the
    // records that follow. Since all is added at the ends, the tracks already there keep their
    // places.
    const u16 turn = static_cast<u16>(clip[CY_CLIP_BANK4].size() / sizeof(u32));
    const u16 start = static_cast<u16>(clip[CY_CLIP_RECORDS].size() / sizeof(AnimationRecord));
    append(clip[CY_CLIP_BANK4], u32{0});
    append(clip[CY_CLIP_RECORDS], AnimationRecord{turn, 1, 4});
    append(clip[CY_CLIP_RECORDS], AnimationRecord{0, 0, 0xFF});
    append(clip[CY_CLIP_TRACK_STARTS], start);
    return clip;
}
RecordArrays _stand() {
    return _clip({_stands(30, {{TAIL, {0, 14, 0}}}), _stands(30, {{NECK, {3, 0, 0}}, {TAIL, {0, -14, 0}}})},
                 CLIP_LOOPS);
}

// Only the three clips of the first group get the additional track. The standing clip exists both
// with it and without.
const ClipContent _gClips[] = {
    {"_gSterilizationCompanionStandClip", [] { return _withTrack(_stand()); }},
    {"_gSterilizationCompanionAgreeClip", [] { return _withTrack(_bark<0>()); }},
    {"_gSterilizationCompanionWaveClip", [] { return _withTrack(_sniff()); }},
    {"_gBraskStandClip",
     [] {
         return _clip(
             {_stands(30, {{TAIL, {0, 14, 0}}}), _stands(30, {{NECK, {3, 0, 0}}, {TAIL, {0, -14, 0}}})},
             CLIP_LOOPS);
     }},
    {"_gBraskWalkClip", _walk},
    {"_gBraskRunClip", _run},
    {"_gBraskTurnLeftClip", _turn<-1>},
    {"_gBraskTurnRightClip", _turn<1>},
    {"_gBraskLieDownClip",
     [] {
         // Ends in the pose in which the lying loop and the getting up begin, so the three join
         // without a jump.
         return _clip({_stands(0), _crouches(12), _lies(16), _lies(4)}, CLIP_HOLDS);
     }},
    {"_gBraskGetUpClip",
     [] {
         return _clip({_lies(0), _crouches(12), _stands(12), _stands(2)}, CLIP_HOLDS);
     }},
    {"_gBraskLieClip",
     [] {
         // He breathes: the neck goes between 14 and 18 degrees, and nothing else moves.
         return _clip({_lies(40), _lies(40, 4)}, CLIP_LOOPS);
     }},
    {"_gBraskBarkClip", _bark<0>},
    {"_gBraskBarkAtTargetClip", _bark<16>},
    {"_gBraskSniffClip", _sniff},
    {"_gBraskHitHighClip", _flinch<1>},
    {"_gBraskHitLowClip", _flinch<-1>},
    {"_gSaltreachNightMainStreetCompanionAnim05Clip",
     [] {
         return _clip({_stands(40, {{NECK, {8, 20, 0}}}), _stands(40, {{NECK, {8, -20, 0}}})}, CLIP_LOOPS);
     }},
};

} // namespace
