// The scene with the chains: the chains, what comes down for them, and how Kesra falls.
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/figures/kit/materials.h"
#include "discmake/content/figures/kit/moved_people.h"
#include "discmake/content/figures/kit/person_gestures.h"

#include <algorithm>

namespace {

// Builds the chains, the clawed carrier and the clips of one scene. The figure builders return
// lists of parts, where a part names its parent by number and its offset from it, and the clip
// builders blend keyed poses into recorded motion. The two tables at the end of each half pair a
// name with the builder for it. Height runs against Y here: smaller values are higher, so a
// person's hips sink when their Y grows.
constexpr u32 STEEL = metal(132, 138, 148), DARK_STEEL = metal(74, 78, 88), RUST = metal(126, 84, 58);

// --- A chain leads upwards from its root: the scene turns it over.

constexpr u32 CHAIN_PARTS = 7;
// Both the length that _link draws and the step between parts in _chain, so the links still meet
// when it changes.
constexpr float LINK = 230;

/// Two rings, one across the other.
Solid _link(u32 color) {
    // The ring spans two distances along negative Y. With isAcross its width lies along Z instead
    // of X, which sets it at a right angle to its neighbour.
    const auto ring = [color](float from, float to, bool isAcross) {
        constexpr float WIDE = 26, THICK = 8;
        // A bar sits at the middle of the span with half its length as size: from 0 to 127 gives a
        // centre at -63.5 and a half length of 63.5.
        const auto bar = [=](float side) {
            const Point at = isAcross ? Point{0, -(from + to) / 2, side} : Point{side, -(from + to) / 2, 0};
            return box(at, {THICK, (to - from) / 2, THICK}, color);
        };
        const auto end = [=](float height) {
            return box({0, -height, 0}, isAcross ? Point{THICK, THICK, WIDE} : Point{WIDE, THICK, THICK},
                       color);
        };
        return joined({bar(-WIDE), bar(WIDE), end(from), end(to)});
    };
    // With LINK at 230 the first ring runs from 0 to 127 and the second from 103 to 230. The 24
    // they share makes them look threaded through each other.
    return joined({ring(0, LINK / 2 + 12, false), ring(LINK / 2 - 12, LINK, true)});
}
Solid _hook() {
    return joined({limb({}, {0, -110, 0}, 14, 22, STEEL), limb({0, -110, 0}, {0, -160, 46}, 22, 14, STEEL),
                   limb({0, -160, 46}, {0, -110, 80}, 14, 2, STEEL, 4)});
}
Figure _chain() {
    // Part 0 is an empty root and part 1 the first link at the same spot, so a clip can turn the
    // chain without touching the root.
    Figure chain = {{0, {}}, {0, {}, _link(STEEL)}};
    // Every further part hangs on the one before it, so a turn of one link carries the rest along.
    // Parts 2 to 5 alternate rust and steel, and part 6 is the hook. _hangs turns parts by these
    // numbers, so a new order here needs new numbers there.
    for (u32 part = 2; part != CHAIN_PARTS; part++) {
        chain.push_back(
            {part - 1, {0, -LINK, 0}, part == CHAIN_PARTS - 1 ? _hook() : _link(part % 2 ? STEEL : RUST)});
    }
    return chain;
}

/// Hanging down, each from a place of its own, and moving a little.
template <s32 NUMBER> RecordArrays _hangs() {
    // The places spread evenly around the middle: number 1 stands at -455 and number 8 at 455. Odd
    // numbers hang at a depth of 90, even ones at 240, and the swing is 2, 3 or 4 degrees.
    constexpr float ASIDE = (NUMBER - 4.5f) * 130, BEHIND = NUMBER % 2 ? 90 : 240, SWING = 2 + NUMBER % 3;
    // The 180 degrees on part 1 turn the whole chain over to hang down. Part 3 takes back the
    // first lean and part 5 bends the other way, so the chain curves instead of swinging like a
    // rod.
    const auto pose = [=](float frames, float swing) {
        return KeyPose{frames,
                       {{1, {180 + swing, 0, swing / 2}}, {3, {-swing, 0, swing}}, {5, {-swing, 0, 0}}},
                       {ASIDE, 0, BEHIND}};
    };
    // A half swing takes 43 frames for number 1 and 64 for number 8, so the chains drift out of
    // step with each other.
    return keyClip(_chain(), {pose(40 + 3 * NUMBER, -SWING), pose(40 + 3 * NUMBER, SWING)}, CLIP_LOOPS,
                   false);
}

/// A plate on a shaft, with four claws around what it takes.
Figure _carrier() {
    constexpr float PLATE = -1100, WIDE = 260;
    std::vector<Solid> body = {box({0, PLATE - 60, 0}, {WIDE, 60, WIDE}, DARK_STEEL),
                               limb({0, PLATE - 100, 0}, {0, PLATE - 3600, 0}, 90, 90, STEEL, 8),
                               box({0, PLATE - 160, 0}, {130, 50, 130}, RUST)};
    for (const float x : {-1.0f, 1.0f}) {
        for (const float z : {-1.0f, 1.0f}) {
            // For x and z of 1 the claw leaves the plate at 234, bulges out to 325 and closes in
            // to 182 at its tip, which ends at a height of -480. The signs of x and z mirror that
            // into the four corners.
            const Point shoulder = {x * WIDE * 0.9f, PLATE, z * WIDE * 0.9f},
                        elbow = {x * WIDE * 1.25f, PLATE + 330, z * WIDE * 1.25f},
                        tip = {x * WIDE * 0.7f, PLATE + 620, z * WIDE * 0.7f};
            body.push_back(limb(shoulder, elbow, 40, 34, STEEL));
            body.push_back(limb(elbow, tip, 34, 4, STEEL));
        }
    }
    return {{0, {}}, {0, {}, joined(body)}};
}

const FigureContent _gThings[] = {
    {"actor_560800_model_40064", _chain},
    {"actor_560800_model_40E78", _chain},
    {"actor_560800_model_41AC4", _carrier},
};

// --- Kesra is hit, and falls on her back

RecordArrays _fall() {
    constexpr PersonPose HIT = {.hips = {0, 60, -40},
                                .waist = {16, 10, 0},
                                .chest = {14, 0, 0},
                                .head = {-20, 0, 0},
                                .right = {.forward = 60, .out = 40, .bend = 30},
                                .left = {.forward = 20, .out = 50, .bend = 60}},
                         FALLEN = {.hips = {0, 720, -40},
                                   .waist = {12, 0, 4},
                                   .right = {.forward = 34, .out = 6, .bend = 96},
                                   .left = {.forward = 14, .out = 30, .bend = 34},
                                   .rightFoot = {{120, 0, 560}, 60, 14},
                                   .leftFoot = {{-150, 0, 690}, 60, 24}};
    // Two equal standing keys hold her still for 12 frames before the hit. She is hit within 5
    // frames and is on the floor 18 frames later.
    return personClip({{0, {}}, {12, {}}, {5, HIT}, {18, FALLEN}}, CLIP_HOLDS);
}

// --- Darro has the golem behind him. He turns round to it and aims, and fires from there.

constexpr float TO_GOLEM = 159;

// The turn grows from frame to frame, so the postures are made first, each is then moved by its
// own angle, and the result is baked. Frame 7 stands at 79.5 degrees; from frame 14 on the min
// keeps him at 159 while he aims.
RecordArrays _turnToGolem() {
    constexpr float TURNS = 14, STAYS = 190;
    const PersonPose aims = gestures::aims();
    std::vector<Posture> frames = personPostures({{0, {}}, {TURNS, aims}, {STAYS, aims}}, CLIP_HOLDS);
    for (size_t i = 0; i != frames.size(); i++) {
        frames[i] = movedTo(frames[i], {{}, TO_GOLEM * std::min(static_cast<float>(i) / TURNS, 1.0f)});
    }
    return withStillPart(bakedClip(person({}), frames, CLIP_HOLDS));
}
RecordArrays _shootGolem() {
    // He is already turned by TO_GOLEM in the first key, where _turnToGolem leaves him, so the two
    // clips join without a jump.
    const PersonPose aims = gestures::aims();
    return withStillPart(
        movedClip({{0, aims}, {30, aims}, {2, gestures::aims(1)}, {10, aims}, {90, aims}}, {{}, TO_GOLEM}));
}
RecordArrays _fire() {
    const PersonPose aims = gestures::aims();
    return withStillPart(personClip({{0, aims}, {2, gestures::aims(1)}, {9, aims}, {4, aims}}, CLIP_HOLDS));
}
/// Yrel's head lies on his chest: one arm holds her, the other one goes past her.
RecordArrays _aimPastYrel() {
    constexpr PersonPose AIMS = {.right = {.forward = 86, .out = 28, .bend = 4},
                                 .left = {.forward = 34, .out = 16, .bend = 70}};
    return withStillPart(personClip({{0, AIMS}, {20, AIMS}}, CLIP_HOLDS));
}

// --- Yrel is free, and runs to her. The scene leaves her beside Darro.

constexpr StagePlace BESIDE_KESRA = {{-330, 0, 2130}, 12};

constexpr ArmPose HOLDS_OUT = {.forward = 58, .out = 10, .bend = 24};
// LOOKS_ROUND borrows hips and feet from KNEELS, and all three poses share HOLDS_OUT. Blending
// between the kneeling poses therefore leaves legs and arms at rest and moves just the upper body.
constexpr PersonPose CALLS = {.waist = {-6, 0, 0}, .right = HOLDS_OUT, .left = HOLDS_OUT},
                     KNEELS = {.hips = {0, 430, 0},
                               .waist = {-14, 0, 0},
                               .chest = {-8, 0, 0},
                               .head = {-6, 0, 0},
                               .right = HOLDS_OUT,
                               .left = HOLDS_OUT,
                               .rightFoot = {{100, 0, -390}, -70, 6},
                               .leftFoot = {{-100, 0, -390}, -70, 6}},
                     LOOKS_ROUND = {.hips = KNEELS.hips,
                                    .head = {4, 40, 0},
                                    .right = HOLDS_OUT,
                                    .left = HOLDS_OUT,
                                    .rightFoot = KNEELS.rightFoot,
                                    .leftFoot = KNEELS.leftFoot};

const ClipContent _gClips[] = {
    {"_gChainsDarroAimAtGolemClip", _turnToGolem},
    {"_gChainsDarroShootGolemClip", _shootGolem},
    {"_gChainsDarroFireClip", _fire},
    {"_gChainsDarroAimClip", _aimPastYrel},
    // He is some steps away from her, and doesn't kneel.
    {"_gChainsDarroKneelClip", [] { return withStillPart(gestures::nod()); }},
    {"_gChainsDarroStandUpClip", [] { return withStillPart(gestures::lookRound()); }},
    {"_gChainsYrelCallClip",
     [] {
         // The run ends at the same place that the kneeling clip below is moved to. Change one of
         // them alone and she jumps between the clips.
         return runThereClip({{0, CALLS}, {14, KNEELS}}, BESIDE_KESRA);
     }},
    {"_gChainsYrelKneelClip",
     [] {
         return movedClip({{0, KNEELS}, {26, KNEELS}, {14, LOOKS_ROUND}, {30, LOOKS_ROUND}, {14, KNEELS}},
                          BESIDE_KESRA);
     }},
    {"_gChainsPlayerFallShotClip", _fall},
    {"_gChainsPlayerLieShotClip", gestures::lieHurt},
    {"_gChainsPlayerLieStillClip", gestures::lieHurt},
    {"_gChainsPlayerLieSlumpedClip", gestures::slump},
    {"_gChains1HangFreeClip", _hangs<1>},
    {"_gChains2HangFreeClip", _hangs<2>},
    {"_gChains3HangFreeClip", _hangs<3>},
    {"_gChains4HangFreeClip", _hangs<4>},
    {"_gChains5HangFreeClip", _hangs<5>},
    {"_gChains6HangFreeClip", _hangs<6>},
    {"_gChains7HangFreeClip", _hangs<7>},
    {"_gChains8HangFreeClip", _hangs<8>},
};

} // namespace
