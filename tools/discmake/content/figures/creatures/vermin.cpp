// Rat and moth.
#include "discmake/content/figures/kit/figure_kit.h"

namespace {

// The rat's parts: 4 is its body, on which the legs and the tail hang.
enum RatPart : u32 { RAT_RIGHT_PAW = 1, RAT_LEFT_PAW, RAT_TAIL, RAT_BODY, RAT_RIGHT_LEG, RAT_LEFT_LEG };

constexpr u32 FUR = hair(104, 84, 68), BACK = hair(74, 60, 52), BELLY = hair(150, 126, 104),
              PINK = flesh(206, 138, 130);

// The parts must come in the order of RatPart. The body is number 4, so paws and tail stand before
// the part they hang on, and only the parent's number ties them to it.
Figure _rat() {
    // The first and last ring have no radius and close the tube at rump and nose. Belly and back
    // have colours of their own; the ring at the nose is pink.
    Solid body = joined({
        // From the rump to the nose.
        tube({{{0, 10, -250}, 0, 0},
              {{0, 4, -232}, 62, 56},
              {{0, -8, -150}, 112, 100},
              {{0, -6, -20}, 108, 92},
              {{0, -6, 100}, 84, 74},
              {{0, -18, 170}, 66, 60},
              {{0, -14, 250}, 58, 52},
              {{0, 4, 330}, 34, 32},
              {{0, 14, 386}, 15, 14, PINK},
              {{0, 14, 400}, 0, 0}},
             FUR, {.sides = 12, .front = BELLY, .back = BACK}),
        // Teeth.
        box({0, 40, 366}, {8, 14, 4}, color(240, 230, 190)),
    });
    for (const float side : {-1.0f, 1.0f}) {
        // An ear of three flat rings and an eye, once for each side.
        body = joined({tube({{{44 * side, -58, 196}, 18, 8},
                             {{58 * side, -108, 186}, 34, 9},
                             {{60 * side, -134, 182}, 14, 5}},
                            PINK, {.sides = 6}),
                       ball({44 * side, -28, 286}, {11, 11, 13}, color(190, 24, 20), 6), body});
    }
    // Used for both sides without mirroring, as it is symmetrical about x 0; so is the leg. The
    // paw's box ends at y 78 + 7 = 85, and with the 60 at which it hangs and the body's -145 that
    // is 0, the floor.
    const Solid paw =
        joined({limb({0, -26, 0}, {0, 66, 10}, 30, 15, FUR), box({0, 78, 26}, {17, 7, 30}, PINK)});
    const Solid leg =
        joined({limb({0, -34, 6}, {0, 40, -30}, 52, 26, FUR), limb({0, 40, -30}, {0, 70, -10}, 20, 14, PINK),
                box({0, 78, 22}, {19, 7, 50}, PINK)});
    // Starts 20 inside the body, so that no gap opens when the tail turns. Its slight bends to the
    // side make it look less stiff.
    const Solid tail = tube({{{0, 0, 20}, 22, 20},
                             {{0, 30, -110}, 16, 15},
                             {{6, 52, -250}, 11, 11},
                             {{0, 46, -390}, 7, 7},
                             {{-10, 30, -500}, 0, 0}},
                            PINK, {.sides = 6});
    return {
        {0, {}},
        {RAT_BODY, {64, 60, 128}, paw},
        {RAT_BODY, {-64, 60, 128}, paw},
        {RAT_BODY, {0, 10, -232}, tail},
        {0, {0, -145, 0}, body},
        {RAT_BODY, {78, 60, -140}, leg},
        {RAT_BODY, {-78, 60, -140}, leg},
    };
}

/// Legs cross over from corner to corner; the faster it runs, the more they go in pairs. The tail follows.
RecordArrays _run(float speed, u32 frames, float bound) {
    const Figure rat = _rat();
    // The number beside each leg is its place in the cycle. With bound 0, right paw and left leg
    // go together, and the other two half a cycle later. With bound 1 the paws go at 0 and 0.1 and
    // the legs at 0.4 and 0.5: first the front pair, then the hind one.
    std::vector<Posture> postures = legPostures(rat,
                                                {{{RAT_RIGHT_PAW}, 0},
                                                 {{RAT_LEFT_PAW}, 0.5f - 0.4f * bound},
                                                 {{RAT_LEFT_LEG}, 0.4f * bound},
                                                 {{RAT_RIGHT_LEG}, 0.5f}},
                                                speed, frames);
    // Includes the last frame, in which the angle is a full circle: it equals frame 0, so the loop
    // closes.
    for (u32 frame = 0; frame <= frames; frame++) {
        const float turn =
            2 * std::numbers::pi_v<float> * static_cast<float>(frame) / static_cast<float>(frames);
        Posture& posture = postures[frame];
        // The sideways swing is one radian behind that of the body, so the tail trails after it.
        // It also rises and falls, but only as far as bound says.
        posture.turns[RAT_TAIL] = turnOf({-6 - 10 * bound * std::sin(turn), 14 * std::sin(turn - 1), 0});
        posture.turns[RAT_BODY] = turnOf({8 * bound * std::sin(turn), 4 * std::sin(turn), 0});
        // Comes after the turns, because clearance() is given the posture with them in it. The
        // leap is taken off y, as up is negative; max() leaves only the upper part of the wave, so
        // the rat never sinks below its clearance.
        posture.body.y += clearance(rat, posture) - 40 * bound * std::max(0.0f, std::sin(turn + 0.6f));
    }
    return bakedClip(rat, postures, CLIP_LOOPS);
}

RecordArrays _ratClip(const std::vector<KeyPose>& keys, ClipEnd end) {
    return keyClip(_rat(), keys, end);
}

const FigureContent _gRat("_gRatAndMothRatBody", _rat);

// On its side, with its legs in the air.
const KeyPose DOWN = {9,
                      {{RAT_BODY, {0, 10, 84}},
                       {RAT_TAIL, {0, 26, 0}},
                       {RAT_RIGHT_PAW, {30, 0, 0}},
                       {RAT_LEFT_PAW, {-20, 0, 0}},
                       {RAT_RIGHT_LEG, {-24, 0, 0}},
                       {RAT_LEFT_LEG, {20, 0, 0}}}};
KeyPose _down(float frames, float kick = 0) {
    // A copy, so DOWN stays as it is. Its 9 frames are always replaced here.
    KeyPose key = DOWN;
    key.frames = frames;
    // These are places in DOWN's list and not part numbers: 2 is the right paw, 5 the left leg, 1
    // the tail. If that list is rearranged, these must follow. A kick of 20 takes the paw from 30
    // to 50 and the leg from 20 to 0.
    key.turns[2].second.x += kick;
    key.turns[5].second.x -= kick;
    key.turns[1].second.y += kick;
    return key;
}

// Must stay below DOWN, which is filled at start-up, in the order of this file; several clips here
// copy it.
const ClipContent _gRatClips[] = {
    // It sniffs, and its tail lies now here, now there.
    {"_gRatAndMothRatIdleClip",
     [] {
         // Where the body tips by 9, the paws turn by -9: they hang on the body, and would
         // otherwise tip with it. The tail goes over from 18 to -20 step by step.
         return _ratClip({{8, {{RAT_TAIL, {0, 18, 0}}}},
                          {5,
                           {{RAT_BODY, {9, 6, 0}},
                            {RAT_TAIL, {-6, 10, 0}},
                            {RAT_RIGHT_PAW, {-9, 0, 0}},
                            {RAT_LEFT_PAW, {-9, 0, 0}}}},
                          {4,
                           {{RAT_BODY, {5, 4, 0}},
                            {RAT_TAIL, {-4, 0, 0}},
                            {RAT_RIGHT_PAW, {-5, 0, 0}},
                            {RAT_LEFT_PAW, {-5, 0, 0}}}},
                          {4,
                           {{RAT_BODY, {9, -6, 0}},
                            {RAT_TAIL, {-6, -16, 0}},
                            {RAT_RIGHT_PAW, {-9, 0, 0}},
                            {RAT_LEFT_PAW, {-9, 0, 0}}}},
                          {12, {{RAT_TAIL, {0, -20, 0}}}}},
                         CLIP_LOOPS);
     }},
    {"_gRatAndMothRatWalkClip", [] { return _run(20, 12, 0); }},
    {"_gRatAndMothRatRunClip", [] { return _run(50, 8, 1); }},
    // A leap back within 11 frames, then it crouches until the 31st.
    {"_gRatAndMothRatBackOffClip",
     [] {
         // The keys fall on frames 0, 5, 11, 21 and 32. In the air the paws stretch forwards and
         // the legs backwards; after landing little but the tail moves.
         return _ratClip({{0, {{RAT_BODY, {14, 0, 0}}}},
                          {5,
                           {{RAT_BODY, {-14, 0, 0}},
                            {RAT_TAIL, {-24, 0, 0}},
                            {RAT_RIGHT_PAW, {40, 0, 0}},
                            {RAT_LEFT_PAW, {40, 0, 0}},
                            {RAT_RIGHT_LEG, {-36, 0, 0}},
                            {RAT_LEFT_LEG, {-36, 0, 0}}},
                           {},
                           0,
                           110},
                          {6, {{RAT_BODY, {5, 0, 0}}, {RAT_TAIL, {-10, 16, 0}}}},
                          {10, {{RAT_TAIL, {-4, -20, 0}}}},
                          {11, {{RAT_TAIL, {0, 10, 0}}}}},
                         CLIP_HOLDS);
     }},
    // It rears up, and snaps at frame 20.
    {"_gRatAndMothRatBiteClip",
     [] {
         // The keys fall on frames 0, 8, 16, 20, 23 and 32. While the body rears by 34 the hind
         // legs turn by -34, which keeps them upright on the floor. From 30 behind its root it
         // shoots to 150 ahead in 4 frames, and ends at rest on its root.
         return _ratClip({{0},
                          {8, {{RAT_BODY, {-8, 0, 0}}, {RAT_TAIL, {-20, 14, 0}}}},
                          {8,
                           {{RAT_BODY, {34, 0, 0}},
                            {RAT_TAIL, {-34, -14, 0}},
                            {RAT_RIGHT_PAW, {30, 0, 0}},
                            {RAT_LEFT_PAW, {42, 0, 0}},
                            {RAT_RIGHT_LEG, {-34, 0, 0}},
                            {RAT_LEFT_LEG, {-34, 0, 0}}},
                           {0, 0, -30}},
                          {4,
                           {{RAT_BODY, {4, 0, 12}},
                            {RAT_TAIL, {-20, 20, 0}},
                            {RAT_RIGHT_PAW, {50, 0, 0}},
                            {RAT_LEFT_PAW, {50, 0, 0}},
                            {RAT_RIGHT_LEG, {-30, 0, 0}},
                            {RAT_LEFT_LEG, {-30, 0, 0}}},
                           {0, 0, 150}},
                          {3,
                           {{RAT_BODY, {8, 0, -12}},
                            {RAT_TAIL, {-10, -10, 0}},
                            {RAT_RIGHT_PAW, {30, 0, 0}},
                            {RAT_LEFT_PAW, {30, 0, 0}}},
                           {0, 0, 120}},
                          {9}},
                         CLIP_HOLDS);
     }},
    {"_gRatAndMothRatHurtClip",
     [] {
         // Thrown back 70 within 4 frames; it is on its root again in frame 24.
         return _ratClip({{0},
                          {4,
                           {{RAT_BODY, {16, 20, -14}},
                            {RAT_TAIL, {-30, -30, 0}},
                            {RAT_RIGHT_PAW, {34, 0, 0}},
                            {RAT_LEFT_PAW, {20, 0, 0}}},
                           {0, 0, -70}},
                          {6, {{RAT_BODY, {-10, -10, 8}}, {RAT_TAIL, {0, 26, 0}}}, {0, 0, -40}},
                          {14}},
                         CLIP_HOLDS);
     }},
    {"_gRatAndMothRatCollapseClip",
     [] {
         // Tips over by frame 6, lies in frame 15, kicks once in frame 21 and lies still in frame
         // 29. The last pose has no kick, so the hold clip, which starts with the same one, can
         // follow.
         return _ratClip(
             {{0}, {6, {{RAT_BODY, {12, 0, 30}}, {RAT_TAIL, {-24, 0, 0}}}}, _down(9), _down(6, 16), _down(8)},
             CLIP_HOLDS);
     }},
    {"_gRatAndMothRatBuildupHoldClip",
     [] {
         // Kicks of 0, 14 and -8 in turn: the right paw goes from 30 to 44 and to 22, and the loop
         // brings it back.
         return _ratClip({_down(5), _down(5, 14), _down(7, -8)}, CLIP_LOOPS);
     }},
    {"_gRatAndMothRatStaggerClip",
     [] {
         // Ends lying without a kick, just like the collapse, so that the recovery fits after it.
         return _ratClip({{0},
                          {5, {{RAT_BODY, {20, 0, 60}}, {RAT_TAIL, {-40, 20, 0}}}, {}, 0, 120},
                          _down(9),
                          _down(5, 18),
                          _down(6)},
                         CLIP_HOLDS);
     }},
    {"_gRatAndMothRatStaggerRecoverClip",
     [] {
         // Begins with the pose in which the stagger ends, kicks, rolls halfway up by frame 18 and
         // stands in frame 32.
         return _ratClip(
             {_down(0), _down(8, 20), {10, {{RAT_BODY, {-6, 0, 24}}, {RAT_TAIL, {0, -20, 0}}}}, {14}},
             CLIP_HOLDS);
     }},
};

// The moth's wings are 2 and 3; the game flaps them.
Figure _moth() {
    constexpr u32 WING = scales(196, 170, 120), SPOT = scales(120, 66, 48), BODY = hair(150, 126, 96);
    const Solid body = joined({
        tube({{{0, 20, -170}, 0, 0},
              {{0, 10, -110}, 34, 30},
              {{0, 0, -20}, 44, 40},
              {{0, -8, 50}, 50, 46},
              {{0, -6, 100}, 32, 32},
              {{0, -4, 130}, 0, 0}},
             BODY),
        ball({26, -14, 104}, {15, 15, 15}, color(40, 20, 20), 6),
        ball({-26, -14, 104}, {15, 15, 15}, color(40, 20, 20), 6),
        limb({14, -24, 110}, {58, -74, 190}, 5, 3, SPOT, 4),
        limb({-14, -24, 110}, {-58, -74, 190}, 5, 3, SPOT, 4),
    });
    // The first two sheets share the edge from z -10 to z 20, so the wing has no gap; move one and
    // the other must follow. The third is a spot, a little above the front sheet so that the two
    // don't lie in one plane.
    const Solid wing = joined({
        sheet({0, 0, 70}, {230, -12, 170}, {0, 0, -10}, {290, -6, 20}, WING),
        sheet({0, 0, -10}, {290, -6, 20}, {0, 0, -70}, {190, 4, -150}, SPOT),
        sheet({120, -14, 84}, {190, -18, 100}, {120, -12, 30}, {196, -16, 40}, SPOT),
    });
    // Body first, then the wings, which hang on it as part 1. The wing is made for the side of
    // positive x and mirrored for the other. This order gives them the numbers 2 and 3.
    return {{0, {}}, {0, {}, body}, {1, {26, -16, 10}, wing}, {1, {-26, -16, 10}, mirrored(wing)}};
}
const FigureContent _gMoth("_gRatAndMothMothBody", _moth);
// A single key without turns is enough: body and wings stay as _moth() places them.
const ClipContent _gMothRest("_gRatAndMothMothRestPoseClip",
                             [] { return keyClip(_moth(), {{1}}, CLIP_LOOPS, false); });

} // namespace
