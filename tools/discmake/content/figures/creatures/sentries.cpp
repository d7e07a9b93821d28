// What guards the shelter: the mad chaser, a pale thing that drags itself along on its arms; the watcher, an
// eye in a housing; the amoeba, a blob with a feeler.
#include "discmake/content/figures/kit/figure_kit.h"

namespace {

// --- The mad chaser. Its head is behind it: it walks backwards in its own frame.

enum ChaserPart : u32 { ROOT, TRUNK, TAIL, CHEST, SPINE, NECK, HEAD, ARMS, HANDS };

constexpr u32 SKIN = flesh(188, 172, 158), WOUND = flesh(150, 62, 58), BACK = hide(128, 112, 104),
              CLAW = color(58, 48, 42), TOOTH = color(236, 228, 200), EYE = color(250, 214, 90);

// What is given stays and gets its mirror image beside it, so callers model one side, at positive
// x. Anything that lies on the middle plane must be joined in afterwards, as the head's tube is,
// or it would be there twice.
Solid _bothSides(const Solid& right) {
    return joined({right, mirrored(right)});
}

Solid _chaserHead() {
    // Eye and teeth are placed for one side only. The head runs from z = 30 to z = -200, since
    // negative z is where this creature's head end lies.
    const Solid sides = _bothSides(joined({ball({62, -44, -96}, {20, 18, 18}, EYE, 6),
                                           limb({44, 34, -150}, {40, 92, -166}, 11, 0, TOOTH, 4),
                                           limb({20, 36, -172}, {18, 88, -184}, 10, 0, TOOTH, 4)}));
    return joined({sides, tube({{{0, 0, 30}, 0, 0},
                                {{0, -6, 10}, 78, 74},
                                {{0, -20, -80}, 104, 92, WOUND},
                                {{0, 0, -170}, 70, 46},
                                {{0, 4, -200}, 0, 0}},
                               SKIN, {.sides = 10, .back = BACK})});
}
Solid _chaserHands() {
    Solid hand = limb({270, 0, -40}, {240, 190, -110}, 58, 40, SKIN);
    // The claws spread a little towards their tips, as the tip's x is 4 percent larger: the
    // outermost goes from 286 to about 297.
    for (const float x : {196.0f, 240.0f, 286.0f}) {
        hand = joined({hand, limb({x, 190, -120}, {x * 1.04f, 214, -230}, 16, 2, CLAW, 4)});
    }
    // Both hands become one solid, and both arms do so too in _chaser. There is one part for each
    // pair, so left and right can't move apart in a clip.
    return _bothSides(hand);
}
Solid _chaserTail() {
    // The first ring lies 40 behind the joint, inside the trunk, so that no gap opens when the
    // tail turns.
    return tube({{{0, -10, -40}, 150, 130},
                 {{0, 60, 120}, 130, 104, WOUND},
                 {{0, 150, 280}, 82, 66},
                 {{0, 190, 430}, 40, 32},
                 {{0, 200, 560}, 0, 0}},
                SKIN, {.sides = 10, .back = BACK});
}

Figure _chaser() {
    const Solid vertebra = joined(
        {ball({0, 0, -50}, {112, 104, 104}, SKIN, 10), limb({0, -90, -40}, {0, -170, 10}, 30, 0, BACK, 4)});
    // An entry's place in this list is its number in ChaserPart, and its first value is the part
    // it hangs on. Both orders must stay alike, or _key turns the wrong parts. From trunk to head
    // the chain goes back 190 + 110 + 100 + 100 = 500 units.
    return {
        {ROOT, {}},
        {ROOT,
         {0, -330, 0},
         joined({ball({0, -10, -40}, {190, 158, 230}, SKIN, 12),
                 limb({0, -140, -60}, {0, -230, 10}, 40, 0, BACK, 4)})},
        {TRUNK, {0, 0, 170}, _chaserTail()},
        {TRUNK, {0, -30, -190}, vertebra},
        {CHEST, {0, -14, -110}, vertebra},
        {SPINE, {0, -14, -100}, vertebra},
        {NECK, {0, -10, -100}, _chaserHead()},
        {TRUNK, {0, 10, -130}, _bothSides(limb({140, 0, 0}, {270, 150, -40}, 76, 58, SKIN))},
        {ARMS, {0, 150, 0}, _chaserHands()},
    };
}

/// Degrees: how far it rears up, its arms reach ahead and their hands with them, and its head is lifted.
struct Bearing {
    // The side is in degrees too: it rolls the trunk, swings the tail the other way and bends the
    // three joints before the head.
    float rears = 0, arms = 0, hands = 0, head = 0, side = 0;
    float high = 0; // in the air
};
constexpr float ROOT_HEIGHT = 60; // the game carries it so high
// Many clips begin or end in one of these two unchanged, which lets them follow each other without
// a jerk. Whoever changes one of them moves the ends of all those clips.
constexpr Bearing LOW = {.head = 10}, UP = {.rears = 34, .arms = 20, .hands = -30, .head = -26};
// These are where the two collapses end: FLAT from LOW, DOWN from UP. FLAT also serves as a
// passing pose when it lands from a leap or is struck while low.
constexpr Bearing FLAT = {.rears = -6, .arms = 70, .hands = 30, .head = -24},
                  DOWN = {.rears = 4, .arms = -60, .hands = -50, .head = -30, .side = 24};

KeyPose _key(float frames, const Bearing& how) {
    // Three joints in a row share the lift of the head. With a head of 30 each of them turns by
    // 10, so the neck curves instead of breaking at one place.
    const float bend = how.head / 3;
    // Tail and arms hang on the trunk and turn along with it. The tail takes back four fifths of
    // that: at a rears of 34 it turns by 27.2 the other way, and stays within 7 degrees of where
    // it was. The arms take nothing back, so their angle adds to the trunk's.
    return {frames,
            {{TRUNK, {-how.rears, 0, how.side}},
             {TAIL, {how.rears * 0.8f, -how.side, 0}},
             {CHEST, {-bend, how.side * 0.4f, 0}},
             {SPINE, {-bend, how.side * 0.4f, 0}},
             {NECK, {-bend, how.side * 0.4f, 0}},
             {ARMS, {-how.arms, 0, 0}},
             {HANDS, {-how.hands, 0, 0}}},
            {},
            0,
            how.high - ROOT_HEIGHT};
}
// The frames count from the stage before, not from the start of the clip: the leap's 20 and 20 put
// its crouch at frame 40. Clips that hold their end begin with a stage of 0 frames.
struct Stage {
    float frames;
    Bearing how;
};
RecordArrays _chaserClip(const std::vector<Stage>& stages, ClipEnd end = CLIP_HOLDS) {
    std::vector<KeyPose> keys;
    for (const Stage& stage : stages) {
        keys.push_back(_key(stage.frames, stage.how));
    }
    return keyClip(_chaser(), keys, end);
}
// It adds to what the bearing already has, and works on a copy. DOWN has a side of 24, so leaning
// by 6 gives 30 and leaves DOWN as it is.
Bearing _leaning(Bearing how, float side, float head = 0) {
    how.side += side;
    how.head += head;
    return how;
}
/// It waits, gathers itself, and hops to a side.
RecordArrays _hops(float waits, float side) {
    // The wait must be longer than 8, as the second stage lasts what is left of it. With 29 it is
    // up at frame 21, has leaned away from the hop at 29, is in the air at 35 and stands up again
    // at 41.
    return _chaserClip({{0, LOW},
                        {waits - 8, UP},
                        {8, _leaning(UP, -side)},
                        {6, {.rears = 20, .side = side, .high = 70}},
                        {6, UP},
                        {8, UP}});
}

const ClipContent _gChaserClips[] = {
    {"_gChaserMadIdleClip",
     [] {
         return _chaserClip({{16, LOW}, {14, _leaning(LOW, 5, 12)}, {18, _leaning(LOW, -5)}}, CLIP_LOOPS);
     }},
    {"_gChaserMadWalkClip",
     [] {
         // A round takes 7 + 5 + 10 = 22 frames. The arms stay far ahead over the 5, then sweep
         // from 40 to -34 over the 10, which is the pull that drags it along.
         return _chaserClip({{7, {.rears = 16, .arms = 46, .hands = 30, .head = -6}},
                             {5, {.rears = 4, .arms = 40, .hands = 0, .head = 10}},
                             {10, {.rears = 8, .arms = -34, .hands = -24, .head = 4}}},
                            CLIP_LOOPS);
     }},
    {"_gChaserMadSidestepRightClip", [] { return _hops(29, 16); }},
    {"_gChaserMadSidestepLeftClip", [] { return _hops(23, -16); }},
    {"_gChaserMadCollapseLowClip",
     [] {
         return _chaserClip({{0, LOW}, {6, _leaning(LOW, 10, 20)}, {16, FLAT}, {14, FLAT}});
     }},
    {"_gChaserMadCollapseUprightClip",
     [] {
         // After the fall it rolls 6 degrees further and back again, from 24 to 30 to 24, so that
         // the body settles instead of stopping dead.
         return _chaserClip({{0, UP},
                             {8, {.rears = 56, .arms = 60, .head = 30}},
                             {12, DOWN},
                             {4, _leaning(DOWN, 6)},
                             {10, DOWN}});
     }},
    // It crouches from frame 40 on, and is in the air from 47 to 55.
    {"_gChaserMadLeapClip",
     [] {
         // The stages fall on frames 0, 20, 40, 46, 50 and 80. None of them sets a height, unlike
         // the hop, so the clip itself does not lift the body.
         return _chaserClip({{0, UP},
                             {20, {.rears = 44, .arms = 30, .head = 10}},
                             {20, {.rears = -8, .arms = 30, .hands = 20, .head = 14}},
                             {6, {.rears = -12, .arms = 44, .hands = 40, .head = 20}},
                             {4, {.rears = 30, .arms = 90, .hands = 20, .head = 24}},
                             {30, {.rears = 24, .arms = 96, .hands = 10, .head = 20}}});
     }},
    {"_gChaserMadAlertCryClip",
     [] {
         std::vector<Stage> stages = {{0, LOW}, {12, {.rears = 10, .arms = 10, .head = 80}}};
         for (s32 i = 0; i < 18; i++) {
             // The sides alternate, beginning with -5. These 18 stages of 4 frames shake it for 72
             // frames; with 12 before and 10 after them the clip lasts 94.
             stages.push_back({4, {.rears = 10, .arms = 10, .head = 84, .side = i & 1 ? 5.0f : -5.0f}});
         }
         stages.push_back({10, LOW});
         return _chaserClip(stages);
     }},
    {"_gChaserMadRecoilLightClip",
     [] {
         return _chaserClip({{0, UP}, {4, _leaning({.rears = 46, .arms = 50, .head = 30}, 14)}, {14, UP}});
     }},
    {"_gChaserMadRecoilHeavyClip",
     [] {
         return _chaserClip({{0, UP},
                             {5, {.rears = 64, .arms = 96, .hands = 20, .head = 50, .side = -12}},
                             {10, {.rears = 6, .arms = 10, .head = -20}},
                             {16, UP}});
     }},
    {"_gChaserMadRecoilLowClip",
     [] {
         return _chaserClip({{0, LOW}, {4, _leaning(FLAT, 22)}, {16, LOW}});
     }},
    {"_gChaserMadTurnAroundClip",
     [] {
         // It only leans one way and then the other. _key has no turn for the root, so this clip
         // does not change where the creature faces.
         return _chaserClip({{0, LOW}, {10, _leaning(LOW, 22, 10)}, {10, _leaning(LOW, -10)}, {8, LOW}});
     }},
    {"_gChaserMadLookAroundClip",
     [] {
         return _chaserClip({{0, LOW},
                             {24, {.rears = 14, .arms = 8, .head = 30}},
                             {50, {.rears = 12, .arms = 6, .head = 24}}});
     }},
    {"_gChaserMadRiseClip",
     [] {
         return _chaserClip({{0, LOW}, {10, {.rears = -6, .arms = 20, .head = -10}}, {14, UP}});
     }},
    {"_gChaserMadReboundClip",
     [] {
         // The last stage here is the first one of the landing clip below, number for number.
         // Change both together, or the body jumps where one follows the other.
         return _chaserClip({{0, {.rears = 40, .arms = 90, .head = 20}},
                             {8, {.rears = 60, .arms = 40, .hands = -20, .head = 40}},
                             {22, {.rears = 50, .arms = 30, .head = 20}}});
     }},
    {"_gChaserMadReboundLandClip",
     [] {
         return _chaserClip({{0, {.rears = 50, .arms = 30, .head = 20}},
                             {6, {.rears = -4, .arms = 20, .head = -20}},
                             {14, UP}});
     }},
    {"_gChaserMadLeapLandClip",
     [] {
         return _chaserClip({{0, {.rears = 24, .arms = 90, .head = 20}}, {5, FLAT}, {18, LOW}});
     }},
};

// --- The watcher: it looks along z, and its muzzle is 300 ahead.

constexpr u32 HOUSING = metal(92, 100, 104), RIM = metal(48, 52, 58), LENS = color(232, 44, 34),
              BARREL = metal(120, 116, 104);

Figure _watcher() {
    const Solid base =
        joined({box({0, 0, -60}, {190, 190, 40}, RIM), box({0, 0, 0}, {150, 150, 60}, HOUSING)});
    const Solid eye =
        joined({ball({0, -40, 190}, {62, 62, 34}, LENS, 10),
                tube({{{0, 0, -20}, 132, 132}, {{0, 0, 120}, 150, 150, RIM}, {{0, 0, 180}, 120, 120}},
                     HOUSING, {.sides = 12}),
                tube({{{0, 70, 120}, 34, 34}, {{0, 70, 300}, 28, 28}}, BARREL, {.sides = 8})});
    // The 300 to the muzzle count from the eye's own joint. That lies 40 ahead of the base, so
    // from the root the muzzle is at 340.
    return {{0, {}}, {0, {}, base}, {1, {0, 0, 40}, eye}};
}

// --- The amoeba: 2 and 3 are its feeler, which lies in it at rest. The game makes it flat or round.

constexpr u32 JELLY = hide(96, 176, 84), KERNEL = color(206, 250, 130), RIND = hide(62, 126, 66);

Figure _amoeba() {
    std::vector<Solid> body = {tube({{{0, 4, 0}, 0, 0},
                                     {{0, 0, 0}, 236, 244, RIND},
                                     {{0, -76, 0}, 246, 254},
                                     {{0, -180, 0}, 194, 198},
                                     {{0, -252, -10}, 98, 102},
                                     {{0, -274, -10}, 0, 0}},
                                    JELLY, {.sides = 14})};
    for (const Point at :
         {Point{-106, -204, 90}, {98, -220, 50}, {16, -252, -90}, {-164, -122, -98}, {156, -130, 140}}) {
        // Each kernel goes in at the front of the list, which keeps the jelly as the last solid to
        // be joined.
        body.insert(body.begin(), ball(at, {38, 33, 38}, KERNEL, 6));
    }
    return {
        {0, {}},
        {0, {}, joined(body)},
        {0, {0, -95, 0}, limb({0, 0, 40}, {0, 0, 210}, 78, 62, JELLY, 8)},
        {2,
         {0, 0, 30},
         joined(
             {limb({0, 0, 80}, {0, 0, 240}, 58, 32, JELLY, 8), ball({0, 0, 250}, {40, 40, 40}, KERNEL, 6)})},
    };
}

const FigureContent _gFigures[] = {
    {"_gChaserMadBody", _chaser},
    {"_gChaserMadBurstHead",
     [] {
         return Figure{{0, {}, _chaserHead()}};
     }},
    {"_gChaserMadBurstArm",
     [] {
         // Shifted towards the origin: the hands reach from about 0 to 214 down from their joint,
         // and lie about evenly around it after 100 are taken off. The piece holds both hands, as
         // _chaserHands makes a pair.
         return Figure{{0, {}, moved(_chaserHands(), {0, -100, 0})}};
     }},
    {"_gChaserMadBurstTail",
     [] {
         return Figure{{0, {}, moved(_chaserTail(), {0, -80, -200})}};
     }},
    {"_gWatcherBody", _watcher},
    {"_gGreenAndRedAmoebaBody", _amoeba},
};

} // namespace
