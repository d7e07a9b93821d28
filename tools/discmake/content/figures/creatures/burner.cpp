// The burner: a charred giant, five times as tall as a man with the scale that the game gives it. Its left
// arm is the one that strikes and seizes.
#include "discmake/content/figures/creatures/burner.h"
#include "discmake/content/figures/creatures/burner_skin.h"
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/figures/kit/person.h"
#include "discmake/content/figures/people/heroine_falls.h"

namespace {

// Builds the giant, works out its postures from where its hands and feet should be, and bakes them
// into clips, together with those of the woman it holds and throws. The names are indices into the
// list in _burner and must keep its order; _posture also needs each lower arm and shin right after
// its upper half. A Giant describes one pose, _posture solves it into turns of the joints, and
// _clip eases from one solved pose to the next. Her clips go through personClip instead and are
// timed to match. burnerInStep lends a walking posture to other code.
enum BurnerPart : u32 {
    ROOT,
    HIPS,
    CHEST,
    HEAD,
    JAW,
    UPPER_ARM,
    FOREARM,
    HAND,
    FINGERS,
    OTHER_ARM,
    OTHER_FOREARM,
    RIGHT_LEG,
    RIGHT_SHIN,
    LEFT_LEG,
    LEFT_SHIN
};

constexpr u32 SKIN = BURNER_BODY, LIMB = BURNER_LIMB, CHAR = hide(52, 42, 42), SCAR = flesh(176, 74, 44),
              HORN = chitin(58, 50, 48), TOOTH = chitin(190, 168, 130), EMBER = color(255, 148, 40);

// The code moves the elbow along the arm, so the forearm reaches far back into the upper arm.
constexpr float UPPER = 2167, LOWER = 1900, WRIST = 650, THIGH = 1000, SHIN = 950;

Solid _hips() {
    return joined({
        tube({{{0, -900, 40}, 760, 600},
              {{0, -400, 20}, 700, 560},
              {{0, 120, 0}, 640, 520},
              {{0, 360, 0}, 380, 320}},
             SKIN, {.sides = 10}),
    });
}
Solid _chest() {
    // The shoulder on the left, at negative x, is the larger one, 520 against 460, since it
    // carries the striking arm.
    return joined({
        limb({-300, -900, -420}, {-420, -1500, -820}, 150, 0, HORN, 5),
        limb({300, -900, -420}, {420, -1500, -820}, 150, 0, HORN, 5),
        ball({0, -300, 520}, {300, 420, 120}, EMBER, 8),
        ball({-980, -900, 0}, {520, 460, 460}, CHAR, 8),
        ball({940, -900, 0}, {460, 420, 420}, CHAR, 8),
        tube({{{0, -1320, 60}, 420, 380},
              {{0, -1000, 0}, 1060, 640},
              {{0, -500, 40}, 980, 680},
              {{0, 100, 40}, 760, 600}},
             SKIN, {.sides = 10, .back = CHAR}),
    });
}
/// It looks along z; the flames come out at 1568.
Solid _head() {
    Solid head = ball({0, -180, 420}, {440, 460, 620}, SKIN, 10);
    for (const float side : {-1.0f, 1.0f}) {
        head = joined({ball({230 * side, -300, 900}, {80, 60, 60}, EMBER, 6),
                       limb({280 * side, -480, 300}, {760 * side, -980, 160}, 140, 0, HORN, 5),
                       limb({190 * side, 0, 960}, {200 * side, 170, 1000}, 50, 0, TOOTH, 4), head});
    }
    return joined(
        {ball({0, 20, 900}, {250, 90, 200}, EMBER, 6), ball({0, -260, 940}, {330, 110, 160}, CHAR, 8), head});
}
Solid _jaw() {
    return joined({limb({-170, -40, 500}, {-170, -190, 540}, 46, 0, TOOTH, 4),
                   limb({170, -40, 500}, {170, -190, 540}, 46, 0, TOOTH, 4),
                   ball({0, 20, 280}, {320, 130, 400}, CHAR, 8)});
}

Solid _upperArm() {
    // The arm leads along negative x at rest, on the left side of the body. _armTurn relies on
    // that, and the limb must end at UPPER, where _burner hangs the forearm.
    return joined(
        {ball({-UPPER, 0, 0}, {460, 430, 430}, CHAR, 8), limb({0, 0, 0}, {-UPPER, 0, 0}, 480, 420, LIMB, 8)});
}
Solid _forearm() {
    // The last limb runs 1900 back from the elbow, inside an upper arm of 2167, and is thinner
    // than it, 260 to 330 against 420 to 480. So the elbow can slide far out before a gap shows.
    return joined({limb({-900, -340, 0}, {-1300, -760, 0}, 120, 0, HORN, 5),
                   limb({-300, 0, 0}, {-LOWER, 0, 0}, 430, 330, SCAR, 8),
                   limb({1900, 0, 0}, {-300, 0, 0}, 260, 330, LIMB, 8)});
}
/// Her body passes through the fist at -656, 544, upright.
Solid _hand() {
    return joined({ball({-420, 60, 150}, {420, 380, 260}, CHAR, 8),
                   limb({-120, 60, 260}, {-180, 40, 760}, 170, 140, LIMB, 6),
                   limb({-180, 40, 760}, {-480, 20, 980}, 140, 60, LIMB, 6)});
}
Solid _fingers() {
    Solid fingers;
    // Each finger hooks: forwards and out to -420, on to z 820, then back to -60 at 1020. In their
    // own space, 650 beyond the wrist, her body stands at x -656 + 650 = -6 and z 544, in the
    // hollow of that hook. The shift of 60 centres them on the palm.
    for (const float y : {-260.0f, 0.0f, 260.0f}) {
        fingers = joined({fingers, limb({0, y + 60, 80}, {-420, y + 60, 300}, 150, 140, LIMB, 6),
                          limb({-420, y + 60, 300}, {-400, y + 60, 820}, 140, 110, LIMB, 6),
                          limb({-400, y + 60, 820}, {-60, y + 60, 1020}, 110, 0, HORN, 5)});
    }
    return fingers;
}

Solid _otherForearm() {
    // The limb's 1500, and the 1300 of the arm above it in _burner, are repeated as plain numbers
    // in _posture and have to be changed there too.
    return joined(
        {ball({1750, 0, 60}, {420, 260, 330}, CHAR, 8), limb({0, 0, 0}, {1500, 0, 0}, 350, 270, LIMB, 8)});
}
Solid _leg() {
    return limb({0, 0, 0}, {0, THIGH, 0}, 480, 360, LIMB, 8);
}
Solid _shin() {
    // The foot belongs to the shin and has no joint, so it tilts with it.
    return joined({ball({0, SHIN - 60, 180}, {330, 130, 520}, CHAR, 8),
                   limb({0, 0, 0}, {0, SHIN - 60, 0}, 370, 290, LIMB, 8)});
}

// The hips hang 1950 above the floor, which is THIGH + SHIN, so at rest the legs are quite
// straight and the feet just reach the ground. Any longer step therefore needs the hips lowered
// through moved.
Figure _burner() {
    return {
        {ROOT, {}},
        {ROOT, {0, -1950, 0}, _hips()},
        {HIPS, {0, -950, 0}, _chest()},
        {CHEST, {0, -1350, 240}, _head()},
        {HEAD, {0, 130, 420}, _jaw()},
        {CHEST, {-1000, -900, 0}, _upperArm()},
        {UPPER_ARM, {-UPPER, 0, 0}, _forearm()},
        {FOREARM, {-LOWER, 0, 0}, _hand()},
        {HAND, {-WRIST, 0, 0}, _fingers()},
        {CHEST, {950, -900, 0}, limb({0, 0, 0}, {1300, 0, 0}, 430, 340, LIMB, 8)},
        {OTHER_ARM, {1300, 0, 0}, _otherForearm()},
        {HIPS, {460, 0, 0}, _leg()},
        {RIGHT_LEG, {0, THIGH, 0}, _shin()},
        {HIPS, {-460, 0, 0}, _leg()},
        {LEFT_LEG, {0, THIGH, 0}, _shin()},
    };
}
const FigureContent _gBody("_gBurnerBody", _burner);

// --- What it does, told by where its hands and feet are

/// Against the body, the upper arm and the forearm. Where the code turns the arm beside its clip, nothing
/// else puts her before its face.
struct ArmAngles {
    Angles upper, forearm, hand;
};
// Poses keep only a pointer to these, so they must outlive every pose; at file scope they do.
constexpr ArmAngles SQUEEZING = {{118, -7, -109}, {-161, 76, 33}, {167, -178, -106}},
                    BURNING = {{94, -10, 22}, {128, -144, 79}, {-170, 12, -45}};

// The defaults make the standing giant, and a pose names only what differs from it. Hands and feet
// are places in the room rather than within the body, so leaning the chest does not carry the hand
// away.
struct Giant {
    Angles hips, chest, head;
    float jaw = 0;                     // open
    Point hand = {-2500, -1700, 1300}; // where the left one is, and where its elbow lies
    Point elbow = {-1, -0.2f, -0.4f};
    const ArmAngles* arm = nullptr; // in place of the hand's place
    Point other = {2000, -1500, 900};
    // It is added to the resting place of the hips, and y grows downwards: 700 brings them from
    // 1950 to 1250 above the floor. The feet do not follow, so the knees bend.
    Point moved = {};                  // its hips
    float rightLift = 0, leftLift = 0; // its feet, and how far they are ahead
    float rightAhead = 0, leftAhead = 0;
};

/// A bone that leads along x at rest, to its side.
Turn _armTurn(Point way, float side) {
    // The side is -1 for the arm that leads along negative x: its x axis must then point against
    // the way the bone goes. The downward axis as a guide keeps the arm from rolling about its own
    // length, and the cross product gives the third axis.
    const Point right = way * side, down = across({0, 1, 0}, right);
    return {right, down, cross(right, down)};
}

Posture _posture(const Giant& giant) {
    const Figure figure = _burner();
    Posture posture = {.turns = std::vector<Turn>(figure.size()), .body = figure[HIPS].at + giant.moved};
    // A posture holds each turn relative to its parent, while the limbs are solved in the room;
    // the parent's inverse takes one into the other. So the parent's turn in the room has to be
    // known first.
    const auto turn = [&](u32 part, const Turn& inRoom, const Turn& parent) {
        posture.turns[part] = parent.inverse() * inRoom;
    };
    const Turn hips = turnOf(giant.hips), chest = hips * turnOf(giant.chest);
    // This is the joint between hips and chest, from which both shoulders are measured.
    const Point neck = posture.body + hips * figure[CHEST].at;
    turn(HIPS, hips, {});
    turn(CHEST, chest, hips);
    posture.turns[HEAD] = turnOf(giant.head);
    posture.turns[JAW] = turnOf({-giant.jaw, 0, 0});

    const auto arm = [&](u32 part, float side, Point hand, Point elbow, float upper, float lower) {
        // From the shoulder's place in the room, the hand's place and the two lengths comes a
        // direction for each bone; the elbow's direction settles which way the arm folds. The
        // hand's place is that of the wrist, since the lengths end there.
        const Bend bend = bendTo(neck + chest * figure[part].at, hand, upper, lower, elbow);
        const Turn first = _armTurn(unit(bend.first), side), second = _armTurn(unit(bend.second), side);
        turn(part, first, chest);
        turn(part + 1, second, first);
    };
    arm(UPPER_ARM, -1, giant.hand, giant.elbow, UPPER, LOWER);
    // This has to follow the call above, which has just filled the same arm from the hand's place.
    // The upper arm's angles hold in the room, so a lean of the chest is taken out again and the
    // fist stays put; the forearm's and the hand's are relative to their parents.
    if (giant.arm) {
        turn(UPPER_ARM, turnOf(giant.arm->upper), chest);
        posture.turns[FOREARM] = turnOf(giant.arm->forearm);
        posture.turns[HAND] = turnOf(giant.arm->hand);
    }
    arm(OTHER_ARM, 1, giant.other, {1, -0.2f, -0.6f}, 1300, 1500);

    const auto leg = [&](u32 part, float lift, float ahead) {
        // The foot's x is that of the resting hip joint, without what the hips have moved, so the
        // feet stay planted while the body sways or sinks. The knee is sent forwards, along z.
        const float x = figure[part].at.x;
        const Bend bend =
            bendTo(posture.body + hips * figure[part].at, {x, -lift, ahead}, THIGH, SHIN, {0, 0, 1});
        const Turn thigh = turnAlong(unit(bend.first), {0, 0, 1}),
                   shin = turnAlong(unit(bend.second), {0, 0, 1});
        turn(part, thigh, hips);
        turn(part + 1, shin, thigh);
    };
    leg(RIGHT_LEG, giant.rightLift, giant.rightAhead);
    leg(LEFT_LEG, giant.leftLift, giant.leftAhead);
    return posture;
}

struct GiantKey {
    // For the first key it counts in loops alone, as the way back from the last key; elsewhere it
    // is not used.
    u32 frames; // that lead to it
    Giant pose;
};

/// Eased from key to key; a loop leads back to the first one.
RecordArrays _clip(const std::vector<GiantKey>& keys, ClipEnd end = CLIP_HOLDS) {
    // The list of keys must not be empty. The result holds this first pose and one more for each
    // frame counted: a swing of 20, 16, 8, 4 and 8 frames has 57.
    std::vector<Posture> frames = {_posture(keys.front().pose)};
    // The target is taken by value on purpose: a loop passes frames.front(), and adding to the
    // list may move its contents while they are still being read. A count of 0 adds nothing, so
    // that key would be skipped.
    const auto lead = [&frames](u32 count, const Posture to) {
        const Posture from = frames.back();
        for (u32 frame = 1; frame <= count; frame++) {
            const float time = static_cast<float>(frame) / static_cast<float>(count);
            // It starts and stops gently: a quarter of the time gives 0.0625 * 2.5 = 0.16 of the
            // way, half gives half. Two equal keys in a row hold still. Only the keys are solved
            // from places; between them the joints are eased, so hands and feet are exactly in
            // place at the keys alone.
            const float share = time * time * (3 - 2 * time);
            Posture next = {.turns = {}, .body = between(from.body, to.body, share)};
            for (size_t part = 0; part != to.turns.size(); part++) {
                next.turns.push_back(between(from.turns[part], to.turns[part], share));
            }
            frames.push_back(std::move(next));
        }
    };
    for (size_t key = 1; key != keys.size(); key++) {
        lead(keys[key].frames, _posture(keys[key].pose));
    }
    if (end == CLIP_LOOPS) {
        lead(keys.front().frames, frames.front());
    }
    return bakedClip(_burner(), frames, end);
}

// Its hand comes down on the balcony's walkway, which is 2560 high for it.
constexpr Giant STANDS = {.head = {-8, 0, 0}};
constexpr Giant RAISES = {.hips = {4, 12, 0},
                          .chest = {10, 24, 6},
                          .head = {6, -20, 0},
                          .jaw = 24,
                          .hand = {-2300, -6400, 400},
                          .elbow = {-1, 0.2f, 0}};
// The wrist is at 3450, which leaves 3450 - 2560 = 890 between it and the walkway for the hand.
constexpr Giant STRIKES = {.hips = {-8, -2, 0},
                           .chest = {-14, -4, 0},
                           .head = {10, 4, 0},
                           .jaw = 10,
                           .hand = {-950, -3450, 4100},
                           .elbow = {-0.6f, -1, 0}};
/// As far as the balcony's corner, from where the hand is drawn back to what is near.
constexpr Giant STRIKES_FAR = {.hips = {-12, -2, 0},
                               .chest = {-24, -4, 0},
                               .head = {20, 4, 0},
                               .jaw = 10,
                               .hand = {-950, -3150, 5200},
                               .elbow = {-0.6f, -1, 0},
                               .moved = {0, 60, 260}};
// The body is posed as in STRIKES_FAR, down to the 260 that the hips go forwards, and only jaw and
// hand differ. Change the two together.
constexpr Giant REACHES = {.hips = {-12, -2, 0},
                           .chest = {-24, -4, 0},
                           .head = {20, 4, 0},
                           .jaw = 20,
                           .hand = {-1900, -3200, 4950},
                           .elbow = {-0.6f, -1, 0},
                           .moved = {0, 60, 260}};
constexpr Giant DRAWS_BACK = {
    .chest = {8, 20, 0}, .jaw = 12, .hand = {-3000, -4200, 1200}, .elbow = {-1, -1, 0}};
constexpr Giant INHALES = {.hips = {6, 0, 0}, .chest = {16, 0, 0}, .head = {24, 0, 0}, .jaw = 6};
constexpr Giant BLOWS = {.hips = {-6, 0, 0}, .chest = {-10, 0, 0}, .head = {-4, 0, 0}, .jaw = 46};
// The hips drop by 160 over planted feet, so both knees bend.
constexpr Giant STAMPS = {
    .hips = {-10, 0, 0}, .chest = {-16, 0, 0}, .head = {16, 0, 0}, .jaw = 34, .moved = {0, 160, 0}};
constexpr Giant STAGGERS = {
    .hips = {12, -14, 4}, .chest = {18, -20, 8}, .head = {24, 30, 0}, .jaw = 36, .hand = {-3200, -3600, 200}};
/// Before its face
constexpr Giant HOLDS = {.chest = {4, -6, 0},
                         .head = {-4, -14, 0},
                         .jaw = 16,
                         .hand = {-900, -3900, 2700},
                         .elbow = {-1, 0.6f, 0}};
// With arm set, the hand's place has no effect; the fixed angles decide where she is held.
constexpr Giant SQUEEZES = {.hips = {3, 0, 0}, .head = {-4, -14, 0}, .jaw = 16, .arm = &SQUEEZING};
constexpr Giant SINKS = {.hips = {-30, 0, 0},
                         .chest = {-30, 0, 0},
                         .head = {-20, 0, 0},
                         .jaw = 40,
                         .hand = {-2300, -500, 1900},
                         .other = {1700, -500, 1900},
                         .moved = {0, 700, 0},
                         .rightAhead = -500,
                         .leftAhead = 500};

// The pose comes in as a copy, so the shared constant stays as it is.
constexpr Giant _with(Giant pose, float jaw, Angles head) {
    pose.jaw = jaw;
    pose.head = head;
    return pose;
}
constexpr Giant _burning(Giant pose) {
    pose.arm = &BURNING;
    return pose;
}
constexpr Giant _stepping(float right, float left) {
    // The foot that is farther back is lifted, and hips and weight go 90 over to the other one.
    // The drop of 30 is needed for the reach: with a foot 320 ahead the leg must span the root of
    // 1920² + 320² + 90², about 1949 of its 1950; without the drop it would be 1978. If both feet
    // are level, neither is lifted, and the hips still go to the right.
    Giant pose = STANDS;
    pose.rightAhead = right;
    pose.leftAhead = left;
    pose.rightLift = right < left ? 260 : 0;
    pose.leftLift = left < right ? 260 : 0;
    pose.moved = {right < left ? -90.0f : 90.0f, 30, 0};
    pose.chest = {0, right < left ? 6.0f : -6.0f, 0};
    return pose;
}
RecordArrays _walks(u32 frames) {
    // The single unit between 0 and 1 cannot be seen, but it decides which foot is in the air as
    // the two pass: the right one in the first key, the left one in the third. A whole walk takes
    // four times the given frames.
    return _clip({{frames, _stepping(0, 1)},
                  {frames, _stepping(320, -320)},
                  {frames, _stepping(1, 0)},
                  {frames, _stepping(-320, 320)}},
                 CLIP_LOOPS);
}

// The game counts frames of its own, and plays some clips slower or faster: the comments tell what matters.
const ClipContent _gClips[] = {
    {"_gBurnerWalkClip", [] { return _walks(16); }},
    // The hand is down from frame 37 to 44.
    {"_gBurnerArmSwingClip",
     [] {
         return _clip(
             {{0, DRAWS_BACK}, {20, RAISES}, {16, STRIKES_FAR}, {8, STRIKES}, {4, STRIKES}, {8, DRAWS_BACK}});
     }},
    {"_gBurnerImpactClip",
     [] {
         return _clip({{0, STANDS}, {40, INHALES}, {40, INHALES}, {6, STAMPS}, {14, STAMPS}, {14, STANDS}});
     }},
    // From frame 39 to 60, also when it falls on it.
    {"_gBurnerArmAttackClip",
     [] {
         // 24 + 4 + 11 = 39 frames bring the hand down, and the keys after it keep it there until
         // 60. The recovery clip starts from this last pose.
         return _clip({{0, STANDS},
                       {24, RAISES},
                       {4, RAISES},
                       {11, STRIKES_FAR},
                       {1, STRIKES_FAR},
                       {5, STRIKES},
                       {15, STRIKES}});
     }},
    {"_gBurnerArmRecoveryClip",
     [] {
         return _clip({{0, STRIKES}, {16, DRAWS_BACK}, {16, STANDS}});
     }},
    // Out of its mouth from frame 52 to 123, or until it has burnt her in its fist in frame 201.
    {"_gBurnerFlameBreathClip",
     [] {
         // BLOWS is reached at 44 + 7 = 51 and held for 72 more, to 123. The arm has the burning
         // angles in every key from INHALES to STAMPS, which covers frame 201 on the way from 193
         // to 205.
         return _clip({{0, STANDS},
                       {44, _burning(INHALES)},
                       {7, _burning(BLOWS)},
                       {72, _burning(BLOWS)},
                       {30, _burning(STANDS)},
                       {40, _burning(INHALES)},
                       {12, _burning(STAMPS)},
                       {10, STANDS}});
     }},
    // Along the walkway from frame 39 to 55.
    {"_gBurnerGrabClip",
     [] {
         // Both copies keep the body of STRIKES and lie at the same height, 3450, so the sweep
         // comes from the arm alone, from x -3100 to 900.
         Giant left = STRIKES, right = STRIKES;
         left.hand = {-3100, -3450, 3400};
         right.hand = {900, -3450, 4000};
         return _clip({{0, STANDS}, {28, DRAWS_BACK}, {10, left}, {16, right}, {4, right}, {16, STANDS}});
     }},
    // Over the rail, out, and far to the right: around the corner of the house. Its fingers go first, since
    // it takes nobody whom its wrist has touched.
    {"_gBurnerGrabReachClip",
     [] {
         Giant rail = REACHES, right = REACHES;
         // The hand first comes to the rail with the hips unmoved, and only the next key takes the
         // body forwards. For the far right, hips and chest turn 16 and 26 degrees, some 42
         // together, towards the hand.
         rail.hand = {-500, -3300, 2900};
         rail.moved = {};
         right.hips = {-8, 16, 0};
         right.chest = {-18, 26, 0};
         right.hand = {3700, -3450, 3700};
         return _clip({{0, STANDS},
                       {26, DRAWS_BACK},
                       {14, rail},
                       {16, REACHES},
                       {56, right},
                       {10, right},
                       {24, DRAWS_BACK}});
     }},
    {"_gBurnerStaggerClip",
     [] {
         return _clip({{0, STANDS}, {8, STAGGERS}, {16, STAGGERS}, {24, STANDS}});
     }},
    {"_gBurnerHeldLiftClip",
     [] {
         Giant looks = _with(HOLDS, 40, {10, -20, 0});
         looks.hips = {4, 0, 0};
         return _clip({{0, REACHES}, {30, HOLDS}, {50, looks}});
     }},
    {"_gBurnerSqueezeClip",
     [] {
         // The loop starts and ends in SQUEEZES, and the clip for a hit does the same, so it can
         // break in and lead back without a jump.
         Giant squeezes = _with(SQUEEZES, 34, {6, -20, 4});
         squeezes.hips = {-3, 0, 0};
         return _clip({{20, SQUEEZES}, {24, squeezes}}, CLIP_LOOPS);
     }},
    {"_gBurnerSqueezeHitClip",
     [] {
         Giant cries = _with(SQUEEZES, 44, {26, 10, 12});
         cries.hips = {8, -6, 0};
         return _clip({{0, SQUEEZES}, {5, cries}, {16, SQUEEZES}});
     }},
    // She flies in frame 34.
    {"_gBurnerThrowClip",
     [] {
         // The arm is drawn back until 18 + 8 = 26, and the strike ends at 36, so she leaves the
         // fist two frames before it stops.
         return _clip({{0, HOLDS}, {18, RAISES}, {8, RAISES}, {10, STRIKES}, {20, STRIKES}});
     }},
    {"_gBurnerLowHealthSceneClip",
     [] {
         return _clip({{0, STANDS},
                       {40, SINKS},
                       {60, _with(SINKS, 10, {-30, 20, 0})},
                       {60, SINKS},
                       {70, INHALES},
                       {20, BLOWS},
                       {50, BLOWS},
                       {20, STANDS}});
     }},
    {"_gBurnerDefeatClip",
     [] {
         return _clip({{0, STAGGERS}, {40, _with(STAGGERS, 50, {40, 0, 0})}, {60, SINKS}, {60, SINKS}});
     }},
    {"_gBurnerSceneTurnClip",
     [] {
         return _clip({{0, STAGGERS},
                       {60, SINKS},
                       {60, STANDS},
                       {50, _stepping(300, -300)},
                       {20, STAMPS},
                       {50, STANDS}});
     }},
    // It breathes in frames 30, 40, 60 and 90.
    {"_gBurnerFlameRetreatClip",
     [] {
         // The blows are reached at 24 + 6 = 30, at 60 and at 90, and the first is held until 48,
         // past frame 40. Changing one length shifts all the later ones.
         return _clip({{0, STANDS},
                       {24, INHALES},
                       {6, BLOWS},
                       {18, BLOWS},
                       {8, INHALES},
                       {4, BLOWS},
                       {14, BLOWS},
                       {12, INHALES},
                       {4, BLOWS},
                       {8, BLOWS},
                       {14, STANDS}});
     }},
    {"_gBurnerRetreatRecoveryClip",
     [] {
         return _clip({{0, STANDS}, {10, BLOWS}, {6, BLOWS}, {22, STAMPS}, {20, STANDS}});
     }},
    {"_gBurnerRetreatWalkClip", [] { return _walks(24); }},
    {"_gBurnerDepartureClip",
     [] {
         return _clip({{0, STANDS},
                       {30, _stepping(320, -320)},
                       {20, _stepping(1, 0)},
                       {37, _stepping(-320, 320)},
                       {40, STANDS},
                       {53, _stepping(320, -320)},
                       {50, _stepping(-320, 320)},
                       {6, STANDS}});
     }},
};

// --- She in its fist

PersonPose _inFist(float struggle, float kick) {
    // The two sides get opposite signs, so she twists rather than bends: a struggle of 16 brings
    // the right arm to 76 and the left to 44, and a kick of 60 puts the feet at 330 and 450. With
    // both at 0 she hangs evenly.
    PersonPose pose;
    pose.hips = {0, 420, 0};
    pose.hipsTurn = {-6, struggle / 2, 0};
    pose.waist = {-6 + struggle / 3, struggle, struggle / 3};
    pose.head = {-14 + struggle / 2, -struggle, 0};
    pose.right = {.forward = 60 + struggle, .out = 34, .bend = 90};
    pose.left = {.forward = 60 - struggle, .out = 34, .bend = 90};
    pose.rightFoot = {{110, 390 - kick, 60 + kick}, -40, 10};
    pose.leftFoot = {{-110, 390 + kick, 60 - kick}, -40, 10};
    return pose;
}
PersonPose _hangsDead() {
    // Hips and feet stay as in the fist, so she remains where the hand holds her while waist, head
    // and arms go limp.
    PersonPose pose = _inFist(0, 0);
    pose.waist = {-40, 0, 10};
    pose.head = {-50, 10, 14};
    pose.right = {.forward = 10, .out = 16, .bend = 10};
    pose.left = {.forward = 14, .out = 14, .bend = 12};
    return pose;
}
PersonPose _flies() {
    // Whatever is not set here stays as in heroineLies, which keeps the landing in the clips below
    // short and smooth.
    PersonPose pose = heroineLies();
    pose.hips = {0, 100, -300};
    pose.hipsTurn = {60, 0, 0};
    pose.rightFoot = {{110, -360, 420}, 40, 10};
    pose.leftFoot = {{-110, -260, 460}, 40, 10};
    return pose;
}

const ClipContent _gHerClips[] = {
    {"_gBurnerPlayerHeldClip",
     [] {
         // The keys differ in length and strength, so that the struggle does not look like a
         // regular beat; one round takes 30 frames.
         return personClip(
             {{7, _inFist(16, 60)}, {8, _inFist(-14, -60)}, {6, _inFist(8, 30)}, {9, _inFist(-20, -40)}},
             CLIP_LOOPS);
     }},
    // She comes down in frame 11, and gets up from frame 28 on.
    {"_gBurnerPlayerThrownClip",
     [] {
         // She lies after 10 frames, stays so until 28, kneels at 42 and is in the default pose at
         // 56.
         return personClip(
             {{0, _flies()}, {10, heroineLies()}, {18, heroineLies()}, {14, heroineKneels()}, {14, {}}},
             CLIP_HOLDS);
     }},
    {"_gBurnerPlayerDraggedClip",
     [] {
         return personClip({{0, {}}, {3, _flies()}, {12, _flies()}}, CLIP_HOLDS);
     }},
    {"_gBurnerPlayerArmHitClip",
     [] {
         return personClip({{0, _flies()}, {8, heroineLies()}, {16, heroineLies()}, {14, heroineKneels()}},
                           CLIP_HOLDS);
     }},
    {"_gBurnerPlayerHeldDeathClip",
     [] {
         return personClip({{0, _inFist(0, 0)}, {14, _hangsDead()}, {20, _hangsDead()}}, CLIP_HOLDS);
     }},
    {"_gBurnerPlayerThrownDeathClip",
     [] {
         return personClip({{0, _flies()}, {10, heroineLies()}, {30, heroineLies()}}, CLIP_HOLDS);
     }},
};

} // namespace

// The left foot gets the opposite distance, so one number gives a whole stride; a positive one
// lifts the left foot. Up to about 328 the planted leg can still reach the floor with the hips
// lowered by 30.
Posture burnerInStep(float rightAhead) {
    return _posture(_stepping(rightAhead, -rightAhead));
}
