// The mossback: a hunched heap of hide and moss, whose fists reach nearly to the floor. A brute is the same,
// only larger. Its arms point to its sides: the game stretches them along their length.
#include "discmake/content/figures/kit/figure_kit.h"

namespace {

// Arms are a shoulder, two pieces and a fist; legs a thigh, a shin and a foot.
enum MossbackPart : u32 {
    // These numbers are the rows of _mossback(), so both must keep the same order. _walks() also
    // needs everything from WAIST to the fists to stand before RIGHT_THIGH.
    ROOT,
    HIPS,
    WAIST,
    CHEST,
    HEAD,
    RIGHT_SHOULDER,
    RIGHT_ARM,
    RIGHT_FOREARM,
    RIGHT_FIST,
    LEFT_SHOULDER,
    LEFT_ARM,
    LEFT_FOREARM,
    LEFT_FIST,
    RIGHT_THIGH,
    RIGHT_SHIN,
    RIGHT_FOOT,
    LEFT_THIGH,
    LEFT_SHIN,
    LEFT_FOOT,
    RIGHT_HUMP,
    LEFT_HUMP,
};

constexpr u32 HIDE = hide(132, 118, 88), DARK = hide(92, 84, 66), BELLY = flesh(166, 144, 112),
              MOSS = hair(78, 112, 46), OLD_MOSS = hair(104, 122, 58), KNUCKLE = chitin(70, 62, 50),
              TOOTH = color(226, 216, 180), EYE = color(255, 190, 60);
// Both the length of the solid and the distance to the next joint: if they differed, the elbow or
// the wrist would gape or overlap.
constexpr float UPPER_ARM = 230, FOREARM = 210;

Solid _head() {
    Solid head = tube({{{0, 0, -60}, 130, 120, MOSS},
                       {{0, -10, 40}, 150, 130},
                       {{0, 20, 160}, 120, 96},
                       {{0, 40, 230}, 70, 50, BELLY},
                       {{0, 44, 240}, 0, 0}},
                      HIDE, {.sides = 10, .back = MOSS});
    for (const float side : {-1.0f, 1.0f}) {
        // y goes down, so the tusk rises from 76 at the jaw to 6 at its tip. `side` puts one eye
        // and one tusk on each half.
        head = joined({ball({62 * side, -36, 164}, {14, 12, 10}, EYE, 6),
                       limb({54 * side, 76, 196}, {70 * side, 6, 236}, 18, 0, TOOTH, 4), head});
    }
    return head;
}
Solid _chest() {
    return joined({tube({{{0, 40, 0}, 250, 200, BELLY},
                         {{0, -120, 20}, 330, 250, HIDE},
                         {{0, -260, 30}, 270, 220, HIDE},
                         {{0, -330, 40}, 0, 0}},
                        HIDE, {.sides = 12, .back = MOSS})});
}
// Modelled for the right side, pointing along +x from its joint. The left arm is this one
// mirrored, and _armTurn() relies on both directions.
Solid _upperArm() {
    return joined({ball({20, -60, -20}, {110, 60, 100}, OLD_MOSS, 8),
                   limb({-20, 0, 0}, {UPPER_ARM, 0, 0}, 112, 84, HIDE, 8)});
}
Solid _forearm() {
    return limb({0, 0, 0}, {FOREARM, 0, 0}, 82, 118, DARK, 8);
}
Solid _fist() {
    // The ball reaches from -40 to 300 along the arm, so it sinks 40 into the forearm and hides
    // the wrist when that bends.
    Solid fist = ball({130, 0, 0}, {170, 130, 140}, DARK, 8);
    for (const float z : {-80.0f, 0.0f, 80.0f}) {
        fist = joined({ball({262, -20, z}, {44, 52, 40}, KNUCKLE, 6), fist});
    }
    return fist;
}
Solid _hump() {
    return joined(
        {ball({0, -30, -60}, {150, 120, 130}, MOSS, 8), ball({40, 90, -90}, {110, 100, 90}, OLD_MOSS, 8)});
}

// Each row is a parent, the offset from that parent, and a solid. Offsets add up: the chest is at
// -580 - 120 - 170 = -870. A parent stands before its children. The shoulders have no solid and
// only carry the arms. Thigh, shin and foot are symmetrical, so both legs share them unmirrored.
Figure _mossback() {
    const Solid thigh = limb({0, -30, 0}, {0, 260, 20}, 140, 100, HIDE, 8),
                shin = limb({}, {0, 230, -20}, 100, 90, DARK, 8),
                foot = tube({{{0, 20, -110}, 60, 30},
                             {{0, 10, 0}, 100, 50},
                             {{0, 24, 150}, 110, 36},
                             {{0, 30, 190}, 0, 0}},
                            DARK);
    return {
        {ROOT, {}},
        {ROOT, {0, -580, 0}, tube({{{0, 90, 0}, 190, 160}, {{0, -60, 0}, 230, 190}}, DARK)},
        {HIPS,
         {0, -120, 0},
         tube({{{0, 70, 0}, 220, 180, BELLY}, {{0, -110, 0}, 260, 210}}, HIDE, {.back = MOSS})},
        {WAIST, {0, -170, 20}, _chest()},
        {CHEST, {0, -190, 240}, _head()},
        {CHEST, {250, -170, 40}},
        {RIGHT_SHOULDER, {90, 0, 0}, _upperArm()},
        {RIGHT_ARM, {UPPER_ARM, 0, 0}, _forearm()},
        {RIGHT_FOREARM, {FOREARM, 0, 0}, _fist()},
        {CHEST, {-250, -170, 40}},
        {LEFT_SHOULDER, {-90, 0, 0}, mirrored(_upperArm())},
        {LEFT_ARM, {-UPPER_ARM, 0, 0}, mirrored(_forearm())},
        {LEFT_FOREARM, {-FOREARM, 0, 0}, mirrored(_fist())},
        {HIPS, {160, 40, 0}, thigh},
        {RIGHT_THIGH, {0, 260, 20}, shin},
        {RIGHT_SHIN, {0, 230, -20}, foot},
        {HIPS, {-160, 40, 0}, thigh},
        {LEFT_THIGH, {0, 260, 20}, shin},
        {LEFT_SHIN, {0, 230, -20}, foot},
        {CHEST, {140, -180, -150}, _hump()},
        {CHEST, {-140, -150, -160}, mirrored(_hump())},
    };
}

const FigureContent _gFigures[] = {
    {"_gBruteAndMossbackBody", _mossback},
    {"_gBruteAndMossbackBurstArm",
     [] {
         // A burst arm is one piece without joints, so the offsets that the rows of _mossback()
         // give are added here by hand: the forearm starts at 230, the fist at 440.
         return Figure{{0,
                        {},
                        joined({_upperArm(), moved(_forearm(), {UPPER_ARM, 0, 0}),
                                moved(_fist(), {UPPER_ARM + FOREARM, 0, 0})})}};
     }},
    {"_gBruteAndMossbackBurstHead",
     [] {
         return Figure{{0, {}, _head()}};
     }},
    {"_gBruteAndMossbackBurstLeg",
     [] {
         // The same limb as the thigh in _mossback(); change both together, or the piece no longer
         // looks like the leg it came from.
         return Figure{{0, {}, limb({0, -30, 0}, {0, 260, 20}, 140, 100, HIDE, 8)}};
     }},
};

// --- Clips. The game counts their frames, mostly from ten before the clip begins.

/// Degrees.
struct Arm {
    // y goes down, so this hangs, slightly outwards and forwards. Only the direction counts:
    // _armTurn() brings it to length 1.
    Point way = {0.3f, 1, 0.25f}; // where it points, however the trunk leans; x is outwards
    float bend = 12;              // its forearm, forwards
};
struct Pose {
    // How long it takes to get here from the pose before. The first pose is at frame 0; in a clip
    // that loops, its count is the way back from the last pose. Many poses below are written as
    // bare lists, so the order of these fields must stay.
    float frames = 0;
    float lean = 0, twist = 0; // forwards, to the right
    Arm right = {}, left = {};
    // Degrees. `crouch` bends hips, knees and ankles together; `head` is added to what the head
    // does by itself to make up for the lean.
    float crouch = 0, head = 0;
    Angles lies = {}; // its whole body
    float step = 0;   // its right leg goes forwards
};

constexpr Arm HANGS = {}, RAISED = {{0.9f, -0.5f, -0.4f}, 50}, AHEAD = {{-0.25f, 0.3f, 1}, 0},
              SPREAD = {{1, 0.25f, 0.1f}, 20};

/// The shortest way from its side.
Turn _armTurn(Point way, float side) {
    // The arm is modelled along x, so this is where it points before it is turned. As `way` has x
    // outwards, one value serves both arms.
    const Point from = {side, 0, 0}, to = unit({way.x * side, way.y, way.z});
    const Point axis = cross(from, to);
    // The axis is left at its own length, the sine of the angle; this factor makes up for that. It
    // grows without bound as `way` nears straight inwards, where the sum is 0, so no pose may
    // point there. The furthest inwards here, {-0.4, 0.6, 1}, has a cosine of about -0.32 and
    // gives 1.48.
    const float share = 1 / (1 + dot(from, to));
    const auto turned = [&](Point p) {
        return p * dot(from, to) + cross(axis, p) + axis * (dot(axis, p) * share);
    };
    return {turned({1, 0, 0}), turned({0, 1, 0}), turned({0, 0, 1})};
}

KeyPose _key(const Pose& pose) {
    const float bent = pose.crouch;
    // Waist and chest each take half, so that the back bends in two places. Leaning forwards is a
    // negative turn about x.
    const Angles half = {-pose.lean / 2, pose.twist / 2, 0};
    // The arms hang from the chest and would turn with it. Undoing both halves first keeps `way`
    // true however the trunk leans. `lies` is not undone: when the whole body tips over, the arms
    // go along.
    const Turn upright = (turnOf(half) * turnOf(half)).inverse();
    // The head gives back 0.7 of the lean: at 20 degrees it stays only 6 forwards. The forearms
    // have opposite signs because the arms point opposite ways, and so both bend forwards. In each
    // leg the three turns add up to 0, which keeps the foot level: a crouch of 12 gives 12, -24
    // and 12.
    return {pose.frames,
            {{HIPS, pose.lies},
             {WAIST, half},
             {CHEST, half},
             {HEAD, {pose.lean * 0.7f + pose.head, -pose.twist * 0.6f, 0}},
             {RIGHT_ARM, anglesOf(upright * _armTurn(pose.right.way, 1))},
             {LEFT_ARM, anglesOf(upright * _armTurn(pose.left.way, -1))},
             {RIGHT_FOREARM, {0, -pose.right.bend, 0}},
             {LEFT_FOREARM, {0, pose.left.bend, 0}},
             {RIGHT_THIGH, {bent + pose.step, 0, 0}},
             {RIGHT_SHIN, {-2 * bent, 0, 0}},
             {RIGHT_FOOT, {bent - pose.step, 0, 0}},
             {LEFT_THIGH, {bent - pose.step, 0, 0}},
             {LEFT_SHIN, {-2 * bent, 0, 0}},
             {LEFT_FOOT, {bent + pose.step, 0, 0}}}};
}
RecordArrays _clip(const std::vector<Pose>& poses, ClipEnd end = CLIP_HOLDS) {
    std::vector<KeyPose> keys;
    for (const Pose& pose : poses) {
        keys.push_back(_key(pose));
    }
    return keyClip(_mossback(), keys, end);
}

// The arms only change places, since their x is outwards. `lies` stays as it is, so a pose that
// rolls sideways would not be mirrored; those passed in here do not.
Pose _mirrored(Pose pose) {
    std::swap(pose.left, pose.right);
    pose.twist = -pose.twist;
    pose.step = -pose.step;
    return pose;
}
// Takes the poses by value, so that SWING stays as it is for the right-hand clip.
RecordArrays _mirroredClip(std::vector<Pose> poses) {
    for (Pose& pose : poses) {
        pose = _mirrored(pose);
    }
    return _clip(poses);
}

// Most clips start and end in STANDS, so that one can follow another without a jump. It has 0
// frames, as the first pose of a clip that holds needs none; _after() sets them elsewhere.
constexpr Pose STANDS = {.lean = 14, .crouch = 12}, BREATHES = {.lean = 19, .crouch = 16, .head = -4};
constexpr Pose _after(float frames, Pose pose) {
    pose.frames = frames;
    return pose;
}

/// A wide swing to its right.
const std::vector<Pose> SWING = {STANDS,
                                 {14, 6, -34, SPREAD, HANGS, 14},
                                 {10, 18, 36, {{0.2f, 0.5f, 1}, 10}, HANGS, 18},
                                 {14, 20, 44, {{-0.4f, 0.6f, 1}, 30}, HANGS, 18},
                                 _after(22, STANDS)};
/// Its fist is ahead for `held` frames.
std::vector<Pose> _punch(float drawn, float held) {
    // `drawn` is split into 0.6 and 0.4, so 16 frames become 9.6 and 6.4. The blow itself takes 5
    // frames, in which the trunk twists from 46 to -34. With the 32 frames back, a punch of 16 and
    // 14 lasts 67.
    return {STANDS,
            {drawn * 0.6f, 4, 40, RAISED, HANGS, 22},
            {drawn * 0.4f, 2, 46, RAISED, HANGS, 24},
            {5, 26, -34, AHEAD, HANGS, 16},
            {held, 28, -36, AHEAD, HANGS, 16},
            _after(32, STANDS)};
}

/// On its face, or on its back.
constexpr Pose _lying(bool isOnBack, float frames, float kick = 0) {
    // Limp arms sink towards the floor, which is behind it when it lies on its back and ahead when
    // it lies on its face.
    const Arm limp = {{1, 0.3f, isOnBack ? -0.3f : 0.3f}, 0};
    // Without a kick this is the pose at rest in which the other lying clips begin or end. A kick
    // lifts the trunk, bends the legs and rolls the body by half as much.
    return {.frames = frames,
            .lean = kick,
            .right = limp,
            .left = limp,
            .crouch = 10 + kick,
            .lies = {isOnBack ? 84.0f : -84.0f, 0, kick / 2}};
}
RecordArrays _falls(bool isOnBack) {
    // It tips over for 5 frames, is down after 13, jerks once with a kick of 9, and lies still at
    // frame 34.
    return _clip(
        {STANDS,
         {5, isOnBack ? -20.0f : 34.0f, 10, SPREAD, SPREAD, 30, 10, {isOnBack ? 30.0f : -30.0f, 0, 0}},
         _lying(isOnBack, 8),
         _lying(isOnBack, 5, 9),
         _lying(isOnBack, 16)});
}
RecordArrays _writhes(bool isOnBack) {
    // The first 14 frames lead from the last pose back to rest, so the loop takes 40 and has no
    // seam.
    return _clip({_lying(isOnBack, 14), _lying(isOnBack, 12, 8), _lying(isOnBack, 14, -4)}, CLIP_LOOPS);
}
RecordArrays _jolts(bool isOnBack) {
    return _clip(
        {_lying(isOnBack, 0), _lying(isOnBack, 4, 20), _lying(isOnBack, 6, -6), _lying(isOnBack, 14)});
}
RecordArrays _diesLying(bool isOnBack) {
    return _clip({_lying(isOnBack, 0), _lying(isOnBack, 10, 12), _lying(isOnBack, 20)});
}
RecordArrays _rises(bool isOnBack, float frames) {
    // The shares 0.4, 0.35 and 0.25 add up to 1, so the clip lasts just `frames`: 56 are 22.4,
    // 19.6 and 14.
    return _clip({_lying(isOnBack, 0),
                  {frames * 0.4f,
                   30,
                   14,
                   {{0.5f, 0.9f, 0.5f}},
                   {{0.5f, 0.9f, 0.5f}},
                   60,
                   0,
                   {isOnBack ? 44.0f : -40.0f, 0, 0}},
                  {frames * 0.35f, 36, 0, HANGS, HANGS, 40},
                  _after(frames * 0.25f, STANDS)});
}
RecordArrays _flinches(bool isFromBehind) {
    const float back = isFromBehind ? -1 : 1;
    // 14 is the lean of STANDS. Hit from the front it is thrown back to -20, from behind forwards
    // to 48, and the second pose is half-way home.
    return _clip({STANDS,
                  {3, 14 - 34 * back, 16 * back, SPREAD, SPREAD, 18, 16 * back},
                  {6, 14 - 16 * back, -8, SPREAD, HANGS, 16},
                  _after(13, STANDS)});
}

/// Swaying, while the floor goes back under it by 900 units in 46 frames.
RecordArrays _walks() {
    constexpr u32 FRAMES = 50;
    // The legs are half a round apart. This makes a whole posture for each frame; only the upper
    // body is replaced below.
    std::vector<Posture> frames = legPostures(
        _mossback(), {{{RIGHT_THIGH, RIGHT_SHIN}, 0}, {{LEFT_THIGH, LEFT_SHIN}, 0.5f}}, 27, FRAMES);
    for (u32 i = 0; i < frames.size(); i++) {
        // One full wave in FRAMES, so the sway ends where it began and the loop closes.
        const float swing = std::sin(radians(360.0f * static_cast<float>(i) / FRAMES));
        // The arms swing against each other: at the peak the right one points back at -0.1, the
        // left one ahead at 0.6, while the trunk twists 10 to the right.
        const KeyPose upper = _key({0,
                                    20 + 3 * swing,
                                    10 * swing,
                                    {{0.3f, 1, 0.25f - 0.35f * swing}},
                                    {{0.3f, 1, 0.25f + 0.35f * swing}}});
        for (const auto& [part, angles] : upper.turns) {
            // _key() also gives turns for hips and legs. Taking those would overwrite the steps
            // from legPostures() with a stiff stand.
            if (part != HIPS && part < RIGHT_THIGH) {
                frames[i].turns[part] = turnOf(angles);
            }
        }
    }
    return bakedClip(_mossback(), frames, CLIP_LOOPS);
}

// Clips with Front in their names lie on the back and pass true, those with Back pass false.
// _flinches() asks the opposite question, so there it is the other way round.
const ClipContent _gClips[] = {
    {"_gBruteAndMossbackIdleClip",
     [] {
         return _clip({_after(30, STANDS), _after(26, BREATHES)}, CLIP_LOOPS);
     }},
    {"_gBruteAndMossbackAnim12Clip",
     [] {
         return _clip({STANDS, _after(20, BREATHES)});
     }},
    {"_gBruteAndMossbackSwingRightClip", [] { return _clip(SWING); }},
    {"_gBruteAndMossbackSwingLeftClip", [] { return _mirroredClip(SWING); }},
    {"_gBruteAndMossbackTurnClip",
     [] {
         // It lifts one leg and then the other, rolling 4 degrees each way; 10, 9, 10 and 9 frames
         // make a loop of 38.
         return _clip({{10, 16, 5, HANGS, HANGS, 16, 0, {0, 0, 4}, 12},
                       _after(9, STANDS),
                       {10, 16, -5, HANGS, HANGS, 16, 0, {0, 0, -4}, -12},
                       _after(9, STANDS)},
                      CLIP_LOOPS);
     }},
    // It sits down, and sighs in frame 90.
    {"_gBruteAndMossbackRestClip",
     [] {
         constexpr Arm ON_FLOOR = {{0.45f, 1, 0.5f}, 16};
         constexpr Pose SITS = {26, 34, 0, ON_FLOOR, ON_FLOOR, 66, -24};
         // The poses come at frames 0, 26, 60, 90, 110, 130 and 160. From 90 to 110 the trunk
         // rises from 34 to 22 and the head goes from -24 to 12.
         return _clip({STANDS,
                       SITS,
                       {34, 40, 0, ON_FLOOR, ON_FLOOR, 68, -30},
                       _after(30, SITS),
                       {20, 22, 0, ON_FLOOR, ON_FLOOR, 62, 12},
                       _after(20, SITS),
                       _after(30, STANDS)});
     }},
    // Its fist reaches out from frame 20 to 34, or from 31 to 50. What has hit is tried again at once: the
    // way back is long enough to reload.
    {"_gBruteAndMossbackPunchLeftClip", [] { return _mirroredClip(_punch(16, 14)); }},
    {"_gBruteAndMossbackPunchRightClip", [] { return _clip(_punch(27, 20)); }},
    // Frame 22
    {"_gBruteAndMossbackSpitClip",
     [] {
         // It rears back for 17 frames and jerks forwards in 5, which makes frame 22. Change
         // either count and the spit no longer leaves with the jerk.
         return _clip({STANDS,
                       {17, -12, 0, SPREAD, SPREAD, 26, 30},
                       {5, 34, 0, SPREAD, SPREAD, 14, -12},
                       {8, 30, 0, SPREAD, SPREAD, 14, -8},
                       _after(20, STANDS)});
     }},
    {"_gBruteAndMossbackWalkClip", _walks},
    {"_gBruteAndMossbackFallFrontClip", [] { return _falls(true); }},
    {"_gBruteAndMossbackFallBackClip", [] { return _falls(false); }},
    {"_gBruteAndMossbackFlinchFrontClip", [] { return _flinches(false); }},
    {"_gBruteAndMossbackFlinchBackClip", [] { return _flinches(true); }},
    {"_gBruteAndMossbackRiseFrontClip", [] { return _rises(true, 56); }},
    {"_gBruteAndMossbackRiseBackClip", [] { return _rises(false, 74); }},
    {"_gBruteAndMossbackDeathFrontClip", [] { return _diesLying(true); }},
    {"_gBruteAndMossbackDeathBackClip", [] { return _diesLying(false); }},
    {"_gBruteAndMossbackFallAgainFrontClip", [] { return _jolts(true); }},
    {"_gBruteAndMossbackFallAgainBackClip", [] { return _jolts(false); }},
    {"_gBruteAndMossbackStunnedFrontClip", [] { return _writhes(true); }},
    {"_gBruteAndMossbackStunnedBackClip", [] { return _writhes(false); }},
};

} // namespace
