// The black beetle: a horned beetle as long as a man's leg.
#include "discmake/content/figures/kit/figure_kit.h"

namespace {

// The trunk carries all others; three legs are one part.
enum BeetlePart : u32 { ROOT, RIGHT_LEGS, LEFT_LEGS, TRUNK, HEAD, WINGS };

constexpr u32 SHELL = chitin(58, 62, 90), SEAM = chitin(104, 112, 150), BELLY = hide(124, 82, 58),
              HORN = chitin(92, 66, 54), EYE = color(230, 120, 40);

// Rings from the tail forwards, with a ridge on top where the wings meet. The same solid serves
// the whole beetle and a burst fragment, so changes show in both.
Solid _wings() {
    return joined({
        box({0, -128, -70}, {7, 12, 190}, SEAM),
        tube({{{0, 20, -390}, 0, 0},
              {{0, 10, -370}, 90, 70},
              {{0, 0, -250}, 214, 132},
              {{0, 0, -60}, 250, 152},
              {{0, 4, 90}, 226, 136},
              {{0, 10, 110}, 0, 0}},
             SHELL, {.sides = 12, .front = BELLY}),
    });
}
Solid _trunk() {
    return joined({
        tube({{{0, 10, 90}, 0, 0},
              {{0, 8, 100}, 216, 128},
              {{0, 8, 210}, 188, 116},
              {{0, 20, 290}, 110, 80},
              {{0, 20, 300}, 0, 0}},
             SHELL, {.sides = 12, .front = BELLY, .back = SEAM}),
        ball({0, 74, -80}, {180, 56, 250}, BELLY, 10),
    });
}
// The horn is two limbs that share the point {0, -90, 230} and the width 24 there; move one end
// and the other must follow.
Solid _head() {
    Solid head = joined({
        limb({0, -10, 90}, {0, -90, 230}, 34, 24, HORN, 6),
        limb({0, -90, 230}, {0, -210, 280}, 24, 0, HORN, 6),
        ball({0, 0, 50}, {88, 62, 84}, SHELL),
    });
    for (const float side : {-1.0f, 1.0f}) {
        head = joined({ball({70 * side, -20, 84}, {20, 18, 20}, EYE, 6),
                       limb({34 * side, 30, 110}, {20 * side, 46, 176}, 15, 0, HORN, 4), head});
    }
    return head;
}
// Three right legs in one solid, which turn together. They spread towards the feet: the front one
// starts at z 170, bends at 255 and ends near 293.
Solid _legs() {
    Solid legs;
    for (const float z : {170.0f, 0.0f, -180.0f}) {
        const float out = z * 1.5f;
        legs = joined({legs, limb({0, 0, z}, {150, -60, out}, 34, 24, SHELL, 5),
                       limb({150, -60, out}, {236, 176, out * 1.15f}, 22, 5, HORN, 5)});
    }
    return legs;
}

// Entries stand in the order of BeetlePart, so the legs name a parent that comes after them. The
// heights add up to the floor: the trunk at -200, the legs 24 lower and the feet 176 below that
// give 0.
Figure _beetle() {
    return {
        {ROOT, {}},
        {TRUNK, {140, 24, 0}, _legs()},
        {TRUNK, {-140, 24, 0}, mirrored(_legs())},
        {ROOT, {0, -200, 0}, _trunk()},
        {TRUNK, {0, 26, 270}, _head()},
        {TRUNK, {0, -20, 0}, _wings()},
    };
}

// Fragments are figures of one part without an offset, so each solid keeps its own origin, not its
// place on the beetle.
const FigureContent _gFigures[] = {
    {"_gBlackBeetleBody", _beetle},
    {"_gBlackBeetleBurstFragment1",
     [] {
         return Figure{{0, {}, _wings()}};
     }},
    {"_gBlackBeetleBurstFragment2",
     [] {
         return Figure{{0, {}, _head()}};
     }},
    {"_gBlackBeetleBurstFragment3",
     [] {
         return Figure{{0, {}, _trunk()}};
     }},
    {"_gBlackBeetleBurstFragment4",
     [] {
         return Figure{{0, {}, _legs()}};
     }},
    {"_gBlackBeetleBurstFragment5",
     [] {
         return Figure{{0, {}, mirrored(_legs())}};
     }},
};

// --- Clips. The game counts their frames: the comments tell which ones matter.

/// Legs turn about the upright: the right ones go back while the left ones go forwards.
KeyPose _steps(float frames, float turn, float lift, float body = 0) {
    // The sign of `lift` picks the side that is raised: below 0 the right legs, above 0 the left,
    // and 0 leaves both down. The head turns against `body` and so stays level when the trunk
    // tilts.
    return {frames,
            {{RIGHT_LEGS, {0, turn, lift < 0 ? lift : 0}},
             {LEFT_LEGS, {0, turn, lift > 0 ? lift : 0}},
             {TRUNK, {body, 0, 0}},
             {HEAD, {-body, -turn / 2, 0}}}};
}
// One full cycle in four keys: the legs swing from `turn` to -`turn` with the right ones raised
// halfway, then back with the left ones raised. _walk(3, 15) takes 12 frames.
std::vector<KeyPose> _walk(float frames, float turn, float body = 0) {
    return {_steps(frames, turn, 0, body), _steps(frames, 0, -12, body), _steps(frames, -turn, 0, body),
            _steps(frames, 0, 12, body)};
}
/// On its back; its legs row in the air.
KeyPose _lies(float frames, float kick = 0) {
    // The half turn about z puts it on its back. `kick` drives the two sides against each other
    // and rocks the trunk by a quarter as much.
    return {frames,
            {{TRUNK, {kick / 4, 0, 180}},
             {RIGHT_LEGS, {kick, kick, -14}},
             {LEFT_LEGS, {-kick, kick, 14}},
             {HEAD, {-10 + kick / 2, 0, 0}}}};
}
std::vector<KeyPose> _andKicks(std::vector<KeyPose> keys) {
    // The lengths run 7, 12, 17, 11, 16 and so on, between 7 and 17, and repeat only after 11
    // keys, so the kicking looks uneven. All 40 keys add 484 frames to the clip.
    for (s32 i = 0; i < 40; i++) {
        keys.push_back(_lies(static_cast<float>(7 + i * 5 % 11), i & 1 ? 16.0f : -16.0f));
    }
    return keys;
}

RecordArrays _holds(const std::vector<KeyPose>& keys) {
    return keyClip(_beetle(), keys, CLIP_HOLDS);
}
RecordArrays _loops(const std::vector<KeyPose>& keys) {
    return keyClip(_beetle(), keys, CLIP_LOOPS);
}
/// In an arc between two of its frames.
RecordArrays _hops(const std::vector<KeyPose>& keys, u32 from, u32 to, float height) {
    // The keys are spread into single frames first, because the arc has to bend in every frame and
    // not only at the keys.
    std::vector<Posture> frames = keyPostures(_beetle(), keys, CLIP_HOLDS);
    for (u32 frame = from; frame <= to; frame++) {
        // `to` must be greater than `from`, or this divides by zero, and both must be frames of
        // the clip.
        const float share = static_cast<float>(frame - from) / static_cast<float>(to - from);
        // A parabola that is 0 at both ends and `height` in the middle; y is lowered because up is
        // negative. From 18 to 30 with height 150, frame 21 is raised by 112.5 and frame 24 by
        // 150.
        frames[frame].body.y -= height * 4 * share * (1 - share);
    }
    return bakedClip(_beetle(), frames, CLIP_HOLDS);
}

// Its 4 frames count in each clip that uses it, so a change here moves all later keys there, while
// the frame numbers passed to _hops() stay put.
const KeyPose CROUCHES = {4, {{TRUNK, {-8, 0, 0}}, {RIGHT_LEGS, {0, 0, -16}}, {LEFT_LEGS, {0, 0, 16}}}};

const ClipContent _gClips[] = {
    {"_gBlackBeetleIdleClip",
     [] {
         return _loops({{16, {{HEAD, {6, 8, 0}}}}, {14, {{HEAD, {-4, -6, 0}}, {TRUNK, {2, 0, 0}}}}, {12}});
     }},
    {"_gBlackBeetleWalkClip", [] { return _loops(_walk(3, 15)); }},
    // Its horn is down.
    {"_gBlackBeetleChargeClip", [] { return _loops(_walk(2, 20, -7)); }},
    // It slides from frame 2 to 13, and is heard in frame 12.
    {"_gBlackBeetleKnockedOverClip",
     [] {
         // Keys at 0, 3, 12 and 17, then the kicks. The arc ends in frame 12, just when it lies on
         // its back; change the lengths and the arc's frames together.
         return _hops(_andKicks({{0}, {3, {{TRUNK, {24, 0, 30}}}}, _lies(9, 10), _lies(5, -16)}), 1, 12, 260);
     }},
    // It is on its feet in frame 30, and goes on in frame 58.
    {"_gBlackBeetleGetUpClip",
     [] {
         // Keys at 0, 9, 18, 28, 34, 38 and 58. It leaves the floor at the second kick and lands
         // in frame 30, between the key with 60 degrees of roll left and the upright one.
         return _hops(
             {_lies(0), _lies(9, 20), _lies(9, -20), {10, {{TRUNK, {0, 0, 60}}}}, {6}, CROUCHES, {20}}, 18,
             30, 150);
     }},
    {"_gBlackBeetleDeathOverturnedClip",
     [] {
         return _holds({_lies(0), _lies(6, 24), _lies(10, -10)});
     }},
    {"_gBlackBeetleFlinchOverturnedClip",
     [] {
         return _holds({_lies(0), _lies(4, 30), _lies(6, -20), _lies(9)});
     }},
    {"_gBlackBeetleFlinchPerchedClip",
     [] {
         return _holds({{0}, CROUCHES, _steps(6, 16, -20)});
     }},
    // The game turns it over about its feet, and lets it fall from there: it is on the floor already.
    {"_gBlackBeetleLandClip",
     [] {
         std::vector<Posture> frames =
             keyPostures(_beetle(), _andKicks({_lies(0), _lies(5, 30), _lies(6, -20)}), CLIP_HOLDS);
         // Lowers the body by 470, 342, 214 and 86 units in frames 0 to 3, as y grows downwards.
         // From frame 4 on the pose stays as the keys give it.
         for (u32 frame = 0; frame < 4; frame++) {
             frames[frame].body.y += 470 - 128 * static_cast<float>(frame);
         }
         return bakedClip(_beetle(), frames, CLIP_HOLDS);
     }},
    // In the air until frame 19.
    {"_gBlackBeetleLeapClip",
     [] {
         // Keys at 0, 4, 12 and 19: it takes off at the end of the crouch, opens its wings on the
         // way and has them closed again at the last key.
         return _hops({{0}, CROUCHES, {8, {{TRUNK, {14, 0, 0}}, {WINGS, {16, 0, 0}}}}, {7}}, 3, 18, 330);
     }},
    {"_gBlackBeetleFlinchClip",
     [] {
         // The last triple moves the whole body, here 50 units back, and the empty key lets it
         // return over 9 frames.
         return _holds({{0}, {3, {{TRUNK, {14, 0, 8}}, {HEAD, {20, 0, 0}}}, {0, 0, -50}}, {9}});
     }},
};

} // namespace
