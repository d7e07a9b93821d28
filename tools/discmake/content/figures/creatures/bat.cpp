// The bat: its wings reach as far as a man's arms. How the heroine looks with one at her neck.
#include "discmake/content/figures/kit/person.h"

namespace {

// Each wing is an arm and a hand.
enum BatPart : u32 { ROOT, TRUNK, RIGHT_WING, RIGHT_TIP, LEFT_WING, LEFT_TIP };

constexpr u32 FUR = hair(92, 70, 66), BACK = hair(62, 46, 48), SKIN = flesh(132, 78, 74),
              EAR = flesh(176, 112, 104), EYE = color(255, 70, 30);

// A body of rings along z, with the head at the far end. Negative y is up, so the ears reach from
// -40 to -130.
Solid _trunk() {
    Solid trunk = tube({{{0, 0, -110}, 0, 0},
                        {{0, 0, -90}, 40, 36},
                        {{0, 0, -10}, 66, 60},
                        {{0, -4, 50}, 56, 52},
                        {{0, -8, 76}, 46, 44},
                        {{0, -8, 120}, 50, 46},
                        {{0, 2, 158}, 24, 20, EAR},
                        {{0, 2, 164}, 0, 0}},
                       FUR, {.sides = 10, .back = BACK});
    // Eye, ear and a small pale spike are made once for each side by turning the sign of x.
    for (const float side : {-1.0f, 1.0f}) {
        trunk =
            joined({ball({26 * side, -26, 146}, {9, 9, 8}, EYE, 6),
                    limb({30 * side, -40, 110}, {52 * side, -130, 100}, 24, 0, EAR, 4),
                    limb({10 * side, 18, 152}, {9 * side, 42, 156}, 5, 0, color(240, 236, 220), 4), trunk});
    }
    return trunk;
}
// A bone with a sheet of skin behind it, for the right side. It ends near x 190, where _bat()
// hangs the tip.
Solid _wing() {
    return joined({limb({0, 0, 40}, {190, -10, 70}, 16, 11, BACK, 5),
                   sheet({0, 0, 50}, {190, -8, 74}, {0, 8, -90}, {190, 6, -130}, SKIN)});
}
Solid _tip() {
    return joined({limb({0, 0, 70}, {250, 6, 20}, 11, 3, BACK, 5),
                   sheet({0, 2, 74}, {250, 6, 20}, {0, 14, -130}, {130, 16, -170}, SKIN)});
}

// Each entry names its parent and its place relative to it, and stands at its own BatPart number.
// Changing the order means changing the enum too. Left parts mirror the solid and also negate x of
// the place.
Figure _bat() {
    return {
        {ROOT, {}},
        {ROOT, {}, _trunk()},
        {TRUNK, {44, -16, 0}, _wing()},
        {RIGHT_WING, {190, -8, 0}, _tip()},
        {TRUNK, {-44, -16, 0}, mirrored(_wing())},
        {LEFT_WING, {-190, -8, 0}, mirrored(_tip())},
    };
}
// Wing and tip as one solid for a figure of a single part. The tip is moved by the same offset
// that it has in _bat(), so a change there belongs here too.
Solid _torn() {
    return joined({_wing(), moved(_tip(), {190, -8, 0})});
}

const FigureContent _gFigures[] = {
    {"_gBatBody", _bat},
    {"_gBatBurstWingRight",
     [] {
         return Figure{{0, {}, _torn()}};
     }},
    {"_gBatBurstWingLeft",
     [] {
         return Figure{{0, {}, mirrored(_torn())}};
     }},
};

/// `lift` raises the wings, `fold` their tips; 90 of `pitch` has its head up.
struct Pose {
    // Counted from the key before: the takeoff from hanging has its keys at frames 0, 12, 20, 28,
    // 34, 40, 46 and 51.
    float frames;
    float lift = 0, fold = 0, pitch = 0;
    float up = 0; // units
    float ahead = 0;
};
// Right and left turn by opposite signs about z, so a positive lift raises both wings. The tips
// hang on the wings and add their fold to the lift. `up` is negated because y grows downwards.
std::vector<KeyPose> _keys(const std::vector<Pose>& poses) {
    std::vector<KeyPose> keys;
    for (const Pose& pose : poses) {
        keys.push_back({pose.frames,
                        {{TRUNK, {pose.pitch, 0, 0}},
                         {RIGHT_WING, {0, 0, -pose.lift}},
                         {RIGHT_TIP, {0, 0, -pose.fold}},
                         {LEFT_WING, {0, 0, pose.lift}},
                         {LEFT_TIP, {0, 0, pose.fold}}},
                        {0, -pose.up, pose.ahead}});
    }
    return keys;
}
RecordArrays _clip(const std::vector<Pose>& poses, ClipEnd end) {
    return keyClip(_bat(), _keys(poses), end, false);
}
// It keeps 200 units away from what it holds on to; its body doesn't.
constexpr Pose HANGS = {0, -40, -80, -88, 95}, CLINGS = {0, 30, 40, 84, 0, 130};
// Replaces the frames but adds to lift and pitch; fold, up and ahead stay. _with(HANGS, 22, 6, 4)
// has lift -34 and pitch -84.
constexpr Pose _with(Pose pose, float frames, float lift = 0, float pitch = 0) {
    pose.frames = frames;
    pose.lift += lift;
    pose.pitch += pitch;
    return pose;
}

/// Her hands at her neck.
PersonPose _isBitten(float side) {
    // `side` runs from 1 to -1 and sways her. The head turns against the waist, and both wrists
    // shift by the same 20 units as the hips, so the hands stay with the neck.
    PersonPose pose;
    pose.hips = {20 * side, 60, 0};
    pose.waist = {14, 10 * side, 6 * side};
    pose.head = {-18, -14 * side, -12 * side};
    pose.right = {.out = 40, .reach = 1, .wrist = {110 + 20 * side, -1420, 190}};
    pose.left = {.out = 40, .reach = 1, .wrist = {-110 + 20 * side, -1440, 170}};
    return pose;
}

const ClipContent _gClips[] = {
    {"_gBatFlyClip",
     [] {
         // The tips lag behind the wings: folded up by 26 as the wings pass the middle on their
         // way down, and down by 34 on their way up. The body is highest, 26 units, when the wings
         // are lowest.
         return _clip({{3, 46, 20, 14}, {3, 4, 26, 16, 14}, {3, -44, -6, 14, 26}, {3, -8, -34, 12, 10}},
                      CLIP_LOOPS);
     }},
    {"_gBatPerchDropClip",
     [] {
         return _clip({_with(HANGS, 30), _with(HANGS, 22, 6, 4), _with(HANGS, 26, -3, -3)}, CLIP_LOOPS);
     }},
    {"_gBatPerchBackClip",
     [] {
         return _clip({_with(CLINGS, 30), _with(CLINGS, 22, 6, 4), _with(CLINGS, 26, -3, -3)}, CLIP_LOOPS);
     }},
    // It lets go after frame 20, and flies in frame 50.
    {"_gBatTakeoffDropClip",
     [] {
         // The first pose takes 0 frames, so the clip starts out of the hanging pose. The third
         // returns to it at frame 20, and only then does the body leave its 95 units of height.
         return _clip({HANGS,
                       _with(HANGS, 12, 20),
                       _with(HANGS, 8, 0),
                       {8, 20, 10, -60},
                       {6, 50, 20, 10},
                       {6, -40, -10, 20},
                       {6, 46, 20, 14},
                       {5, -44, -6, 14}},
                      CLIP_HOLDS);
     }},
    // After frame 10
    {"_gBatTakeoffBackClip",
     [] {
         // Keys lie at frames 0, 10, 17, 23, 29, 35, 41 and 47. After frame 10 the 130 units ahead
         // run out by frame 17, while the pitch sinks from 84 to 14 over the rest.
         return _clip({CLINGS,
                       _with(CLINGS, 10, 20),
                       {7, 50, 10, 70},
                       {6, -40, -10, 40},
                       {6, 50, 20, 20},
                       {6, -40, -10, 14},
                       {6, 46, 20, 14},
                       {6, -44, -6, 14}},
                      CLIP_HOLDS);
     }},
    {"_gBatPlayerGrabbedClip",
     [] {
         return personClip({{6, _isBitten(1)}, {9, _isBitten(-1)}, {7, _isBitten(0.4f)}, {8, _isBitten(-1)}},
                           CLIP_LOOPS);
     }},
    // She shakes it off, and stands.
    {"_gBatPlayerReleaseClip",
     [] {
         // Begins with the first pose of the grabbed clip. Only the waist and the right arm are
         // replaced here, so the left hand is still at her neck at frame 5; the empty pose at
         // frame 17 has her standing.
         PersonPose throwsOff = _isBitten(-1);
         throwsOff.waist = {-10, -24, 0};
         throwsOff.right = {.forward = 60, .out = 40, .bend = 10};
         return personClip({{0, _isBitten(1)}, {5, throwsOff}, {12, {}}}, CLIP_HOLDS);
     }},
};

} // namespace
