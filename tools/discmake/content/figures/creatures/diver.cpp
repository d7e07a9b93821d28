// The diver: a slick eel of a beast with a long neck, two arms that pull it along, and a fin. At rest it is
// stretched out, as it swims.
#include "discmake/content/figures/kit/figure_kit.h"

namespace {

// Models a swimming beast as a tree of solid parts and gives the clips that move it. The value of
// a DiverPart is the place of that part in the list _diver returns, and the keys turn parts by the
// same numbers, so both orders must stay equal. Small builders shape the solids round their own
// joints; _diver hangs them together, and _piece wraps some of them alone. A clip starts as a few
// Pose values, which _key spreads over the joints and _clip hands to keyClip along with the
// resting figure.
enum DiverPart : u32 {
    ROOT,
    TRUNK,
    LOWER_NECK,
    UPPER_NECK,
    HEAD,
    JAW,
    TAIL,
    TAIL_END,
    FIN,
    RIGHT_ARM,
    RIGHT_FOREARM,
    RIGHT_HAND,
    LEFT_ARM,
    LEFT_FOREARM,
    LEFT_HAND,
};

constexpr u32 BACK = scales(54, 92, 96), SIDE = hide(96, 128, 118), BELLY = flesh(190, 180, 150),
              MEMBRANE = flesh(150, 76, 92), CLAW = chitin(52, 48, 44), TOOTH = color(232, 224, 196),
              EYE = color(150, 255, 200), GLOW = color(160, 240, 255);
constexpr float NECK = 400, UPPER_ARM = 380, FOREARM = 340;

/// Lies along z, with its back up.
Solid _body(std::vector<Ring> rings) {
    // A ring has a centre, a size across and a size up. Here y grows downwards, so the back lies
    // at negative y.
    return tube(rings, SIDE, {.sides = 10, .front = BELLY, .back = BACK});
}
Solid _head() {
    Solid head = _body({{{0, -20, -50}, 110, 100},
                        {{0, -40, 70}, 150, 110},
                        {{0, -20, 240}, 110, 66},
                        {{0, 0, 390}, 60, 34},
                        {{0, 4, 410}, 0, 0}});
    for (const float side : {-1.0f, 1.0f}) {
        // The sign of x is all that differs between the sides. The teeth run from y 10 to 90 and
        // 76, so they hang down over the jaw.
        head = joined({ball({108 * side, -84, 130}, {26, 24, 34}, EYE, 6),
                       limb({50 * side, 10, 330}, {54 * side, 90, 350}, 16, 0, TOOTH, 4),
                       limb({80 * side, 10, 230}, {84 * side, 76, 246}, 14, 0, TOOTH, 4),
                       sheet({120 * side, -60, 10}, {260 * side, -170, -130}, {120 * side, 30, 0},
                             {250 * side, 30, -150}, MEMBRANE),
                       head});
    }
    return head;
}
Solid _jaw() {
    return _body(
        {{{0, 10, -10}, 100, 40}, {{0, 30, 160}, 84, 34}, {{0, 30, 300}, 44, 20}, {{0, 30, 320}, 0, 0}});
}
Solid _trunk() {
    return joined({sheet({0, -470, -260}, {0, -440, 120}, {0, -260, -330}, {0, -260, 260}, MEMBRANE),
                   _body({{{0, 20, -420}, 210, 190},
                          {{0, 0, -160}, 320, 280},
                          {{0, -20, 140}, 340, 290},
                          {{0, -20, 360}, 210, 190}})});
}
Solid _hand() {
    Solid hand = ball({60, 0, 0}, {90, 36, 80}, BACK, 8);
    // The claws are built along x and then turned about the origin, which is the wrist, so they
    // fan out from it.
    for (const float turn : {-34.0f, 0.0f, 34.0f}) {
        hand = joined({hand, turned(limb({70, 0, 0}, {300, 16, 0}, 24, 0, CLAW, 5), {0, turn, 0})});
    }
    return joined({hand, sheet({60, 0, 80}, {230, 8, 140}, {60, 0, -80}, {230, 8, -140}, MEMBRANE)});
}
Solid _arm() {
    return limb({}, {UPPER_ARM, 0, 0}, 110, 74, SIDE, 8);
}
Solid _forearm() {
    return limb({}, {FOREARM, 0, 0}, 76, 56, BACK, 8);
}
Solid _fin() {
    // The sheet stands upright in the plane x = 0. The tail swings about y, so the fin sweeps
    // broadside.
    return joined({sheet({0, -330, -420}, {0, -40, 0}, {0, 330, -420}, {0, 40, 0}, MEMBRANE),
                   _body({{{0, 0, -320}, 0, 0}, {{0, 0, -300}, 24, 24}, {{0, 0, 20}, 90, 80}})});
}

Figure _diver() {
    // One solid serves both halves of the neck. It starts 40 behind its joint and ends 30 past the
    // next one, so the halves overlap by 70 and cover the joint when it bends.
    const Solid neck = _body({{{0, 0, -40}, 160, 150}, {{0, 0, NECK + 30}, 122, 114}});
    // An entry holds the number of its parent, the place of its joint as seen from that parent,
    // and its solid. The left arm repeats the right one with mirrored solids and negated x, so a
    // change to UPPER_ARM or FOREARM moves both sides.
    return {
        {ROOT, {}},
        {ROOT, {0, -300, 0}, _trunk()},
        {TRUNK, {0, -40, 330}, neck},
        {LOWER_NECK, {0, 0, NECK}, neck},
        {UPPER_NECK, {0, 0, NECK}, _head()},
        {HEAD, {0, 40, 50}, _jaw()},
        {TRUNK, {0, 20, -400}, _body({{{0, 0, -400}, 140, 130}, {{0, 0, 30}, 214, 190}})},
        {TAIL, {0, 0, -380}, _body({{{0, 0, -400}, 84, 80}, {{0, 0, 30}, 144, 134}})},
        {TAIL_END, {0, 0, -380}, _fin()},
        {TRUNK, {270, 60, 180}, _arm()},
        {RIGHT_ARM, {UPPER_ARM, 0, 0}, _forearm()},
        {RIGHT_FOREARM, {FOREARM, 0, 0}, _hand()},
        {TRUNK, {-270, 60, 180}, mirrored(_arm())},
        {LEFT_ARM, {-UPPER_ARM, 0, 0}, mirrored(_forearm())},
        {LEFT_FOREARM, {-FOREARM, 0, 0}, mirrored(_hand())},
    };
}

Figure _piece(const Solid& solid) {
    return {{0, {}, solid}};
}
// Sets the forearm at 380 and the hand at 380 + 340 = 720, where the joints of _diver have them,
// but as one stiff solid.
Solid _wholeArm() {
    return joined(
        {_arm(), moved(_forearm(), {UPPER_ARM, 0, 0}), moved(_hand(), {UPPER_ARM + FOREARM, 0, 0})});
}

const FigureContent _gFigures[] = {
    {"_gDiverBody", _diver},
    {"_gDiverBurstHead",
     [] {
         // The jaw's offset is the one it has from HEAD in _diver. It is written out in both
         // places, so change them together.
         return _piece(joined({_head(), moved(_jaw(), {0, 40, 50})}));
     }},
    {"_gDiverBurstArmRight", [] { return _piece(_wholeArm()); }},
    {"_gDiverBurstArmLeft1", [] { return _piece(mirrored(_wholeArm())); }},
    {"_gDiverBurstArmLeft2", [] { return _piece(mirrored(_forearm())); }},
    {"_gDiverBurstLegRight", [] { return _piece(_fin()); }},
    {"_gDiverEnergyBall",
     [] {
         return _piece(ball({}, {130, 130, 130}, GLOW, 8));
     }},
};

// --- Clips

/// Degrees.
struct Pose {
    // Time to reach this pose from the one before it. It is 0 for the pose a held clip starts in;
    // in a loop the first pose gives the way back from the last.
    float frames = 0;
    float neck = 0; // up; the head stays level
    float arms = 0; // forwards
    float drop = 0; // of the arms
    // Given to three joints in a row, so it adds up: 26 leaves the fin 78 degrees off the trunk.
    float tail = 0; // to its right
    float jaw = 0, nod = 0, turn = 0;
    Angles lies = {};
    float sinks = 0; // its body, in units
};

// The head takes back what the trunk and neck have tilted it. With neck 80 and lies.x 18, the neck
// joints get 56 and 24 and the head -98, which makes it level before any nod. The left arm gets
// the right arm's turns with the sign changed, and the hands, which have no turn here, ride on the
// forearms.
KeyPose _key(const Pose& pose) {
    return {pose.frames,
            {{TRUNK, pose.lies},
             {LOWER_NECK, {pose.neck * 0.7f, pose.turn / 2, 0}},
             {UPPER_NECK, {pose.neck * 0.3f, pose.turn / 2, 0}},
             {HEAD, {pose.nod - pose.neck - pose.lies.x, 0, 0}},
             {JAW, {-pose.jaw, 0, 0}},
             {TAIL, {0, pose.tail, 0}},
             {TAIL_END, {0, pose.tail, 0}},
             {FIN, {0, pose.tail, 0}},
             {RIGHT_ARM, {0, pose.arms, pose.drop}},
             {RIGHT_FOREARM, {0, pose.arms * 0.3f, 0}},
             {LEFT_ARM, {0, -pose.arms, -pose.drop}},
             {LEFT_FOREARM, {0, -pose.arms * 0.3f, 0}}},
            {0, pose.sinks, 0}};
}
RecordArrays _clip(const std::vector<Pose>& poses, ClipEnd end, bool isAshore) {
    std::vector<KeyPose> keys;
    // The game reads the end of a clip from its trunk: that never keeps quite still.
    float sway = 1.5f;
    for (Pose pose : poses) {
        // Two poses without roll come out at 1.5 and -1.5 degrees, so even a pose held over two
        // keys turns by 3. The loop works on copies, which leaves the caller's poses as they were.
        pose.lies.z += sway;
        keys.push_back(_key(pose));
        sway = -sway;
    }
    return keyClip(_diver(), keys, end, isAshore);
}
template <typename... Poses> RecordArrays _ashore(ClipEnd end, Poses... poses) {
    return _clip({poses...}, end, true);
}
template <typename... Poses> RecordArrays _afloat(ClipEnd end, Poses... poses) {
    return _clip({poses...}, end, false);
}

// In water its body hangs below the surface, and its neck stands out of it: it spits over kerbs.
constexpr float SINKS = 110;
// Tilt and neck add up to 98 degrees, so the neck stands about upright.
constexpr Pose _up(float frames, float tail = 0, float neck = 80) {
    return {.frames = frames,
            .neck = neck,
            .arms = 20,
            .drop = 20,
            .tail = tail,
            .lies = {18, 0, 0},
            .sinks = SINKS};
}
// The same number rolls the body and bends the tail, so the beast flops over as a whole.
constexpr Pose _limp(float frames, float roll, float neck = 10) {
    return {.frames = frames,
            .neck = neck,
            .arms = -10,
            .drop = 26,
            .tail = roll,
            .jaw = 16,
            .lies = {0, 0, roll},
            .sinks = 120};
}
constexpr Pose _onGround(float frames, float neck = 44, float arms = 30) {
    return {.frames = frames, .neck = neck, .arms = arms, .drop = 8};
}
constexpr Pose _flat(float frames, float tail, float jaw = 20) {
    return {
        .frames = frames, .neck = -4, .arms = -14, .drop = 4, .tail = tail, .jaw = jaw, .lies = {0, 0, 8}};
}
// Overwrites all three values: a jaw already set in the pose is lost, and a turn left out goes
// back to 0.
constexpr Pose _with(Pose pose, float jaw, float nod, float turn = 0) {
    pose.jaw = jaw;
    pose.nod = nod;
    pose.turn = turn;
    return pose;
}

const ClipContent _gClips[] = {
    {"_gDiverSurfaceClip", [] { return _afloat(CLIP_LOOPS, _up(20, 12), _up(20, -12, 74)); }},
    {"_gDiverSwimClip",
     [] {
         // Bare poses, because _up would tilt and sink the body. Here it stays stretched out, with
         // its arms swept back.
         return _afloat(CLIP_LOOPS, Pose{.frames = 16, .neck = 6, .arms = -60, .tail = 26},
                        Pose{.frames = 16, .neck = -6, .arms = -40, .tail = -26});
     }},
    {"_gDiverSurfaceSwimClip",
     [] {
         return _afloat(CLIP_HOLDS, _up(0), _with(_up(24, 10), 30, 10, 30), _with(_up(30, -10), 0, 0, -34),
                        _up(26));
     }},
    // The ball leaves its mouth in frame 43.
    {"_gDiverDischargeClip",
     [] {
         // The third key falls in frame 34 + 9 = 43, when the neck has snapped down from 100 to 56
         // and the jaw is at its widest, 44.
         return _afloat(CLIP_HOLDS, _up(0), _with(_up(34, 0, 100), 10, 20), _with(_up(9, 0, 56), 44, 0),
                        _with(_up(8, 0, 60), 36, 0), _up(18));
     }},
    {"_gDiverSwimRecoilLightClip",
     [] { return _afloat(CLIP_HOLDS, _up(0), _with(_up(4, 14, 100), 30, 30, 20), _up(16)); }},
    {"_gDiverSwimRecoilHeavyClip",
     [] { return _afloat(CLIP_HOLDS, _up(0), _with(_up(6, 30, 120), 44, 40, 40), _limp(12, 20), _up(24)); }},
    {"_gDiverSwimStunnedClip", [] { return _afloat(CLIP_HOLDS, _up(0), _limp(24, 30), _limp(20, 20)); }},
    {"_gDiverSwimStunnedLoopClip", [] { return _afloat(CLIP_LOOPS, _limp(30, 20), _limp(30, 34)); }},
    {"_gDiverSwimStunnedHitClip",
     [] { return _afloat(CLIP_HOLDS, _limp(0, 20), _limp(4, 60, 40), _limp(14, 20)); }},

    {"_gDiverBogStrandedIdleClip", [] { return _ashore(CLIP_LOOPS, _onGround(30), _onGround(26, 38)); }},
    // From its start on its hands go back for 57 frames: that pulls it along.
    {"_gDiverBogCrawlClip",
     [] { return _ashore(CLIP_LOOPS, _onGround(1, 50, 62), _onGround(57, 36, -34), _onGround(24, 50, 62)); }},
    {"_gDiverBogStrandedDischargeClip",
     [] {
         return _ashore(CLIP_HOLDS, _onGround(0), _with(_onGround(8, 80, 60), 40, 30),
                        _with(_onGround(24, 90, 70), 44, 30), _onGround(14));
     }},
    {"_gDiverBogStrandedRecoilLightClip",
     [] { return _ashore(CLIP_HOLDS, _onGround(0), _with(_onGround(4, 70), 30, 20, 30), _onGround(16)); }},
    {"_gDiverBogStrandedRecoilHeavyClip",
     [] {
         // Thrown up by frame 5, flat by 17, and up again by 39.
         return _ashore(CLIP_HOLDS, _onGround(0), _with(_onGround(5, 110, -30), 44, 30, 40), _flat(12, 20),
                        _onGround(22));
     }},
    {"_gDiverBogStrandedStunnedClip",
     [] { return _ashore(CLIP_HOLDS, _onGround(0), _flat(16, 16), _flat(14, 0)); }},
    {"_gDiverBogStrandedStunnedLoopClip",
     [] { return _ashore(CLIP_LOOPS, _flat(20, 0), _flat(20, 14, 34)); }},
    {"_gDiverBogWoundedGroundFlinchClip",
     [] { return _ashore(CLIP_HOLDS, _flat(0, 0), _flat(4, 40, 50), _flat(14, 0)); }},
};

} // namespace
