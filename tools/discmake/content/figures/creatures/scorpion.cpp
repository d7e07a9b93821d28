// The scorpion: as long as a man's arm, with a tail that rises over it higher than his hips.
#include "discmake/content/figures/kit/figure_kit.h"

namespace {

// Builds the scorpion from a trunk with legs, two pincers and a tail, and makes the clips that
// move them. These numbers are the places of the parts in the list from _scorpion, where a part
// names its parent by one, and _keys turns the parts by them, so both orders must agree. A list of
// Pose goes through _keys into key poses, which _clip lays on that figure. Up is negative y, and
// at rest the floor is y 0.
enum ScorpionPart : u32 { ROOT, TRUNK, RIGHT_PINCER, LEFT_PINCER, TAIL };

constexpr u32 SHELL = chitin(150, 92, 52), DARK = chitin(86, 52, 40), BELLY = hide(190, 144, 92),
              STING = chitin(40, 26, 30), EYE = color(240, 190, 60);

// The foot ends 160 below the trunk's middle, just as far as _scorpion lifts the trunk, so it
// meets the floor: change both together. The legs fan out, as z grows towards the foot: 170
// becomes 289.
Solid _leg(float z) {
    return joined({limb({110, -10, z}, {250, -120, z * 1.4f}, 30, 22, DARK, 5),
                   limb({250, -120, z * 1.4f}, {350, 160, z * 1.7f}, 20, 4, DARK, 5)});
}
Solid _trunk() {
    Solid trunk = joined({
        ball({26, -88, 232}, {16, 15, 13}, EYE, 6),
        ball({-26, -88, 232}, {16, 15, 13}, EYE, 6),
        tube({{{0, 0, -330}, 0, 0},
              {{0, -6, -310}, 84, 64},
              {{0, -14, -190}, 150, 92, DARK},
              {{0, -14, -60}, 172, 100},
              {{0, -10, 80}, 156, 92, DARK},
              {{0, -14, 180}, 140, 88},
              {{0, 4, 280}, 76, 50},
              {{0, 10, 296}, 0, 0}},
             SHELL, {.sides = 12, .front = BELLY}),
    });
    for (const float z : {-170.0f, -50.0f, 70.0f, 170.0f}) {
        trunk = joined({trunk, _leg(z), mirrored(_leg(z))});
    }
    return trunk;
}
Solid _pincer() {
    return joined({limb({0, 0, 0}, {150, -30, 120}, 40, 34, DARK),
                   ball({150, -20, 220}, {62, 46, 110}, SHELL, 8),
                   limb({190, -20, 290}, {150, -16, 440}, 34, 0, STING, 5),
                   limb({112, -20, 290}, {136, -16, 430}, 28, 0, STING, 5)});
}
/// Its tip is where the game feels for whom it stings.
Solid _tail() {
    constexpr Point JOINTS[] = {{0, 0, 0},       {0, -190, -170}, {0, -430, -260},
                                {0, -690, -200}, {0, -870, -10},  {0, -950, 190}};
    Solid tail = joined(
        {ball({0, -968, 290}, {74, 70, 96}, DARK, 8), limb({0, -985, 350}, {0, -890, 500}, 36, 0, STING, 6)});
    for (s32 i = 0; i < 5; i++) {
        // The links start 74, 68, 62, 56 and 50 thick and each loses 8, so the next begins 2
        // thicker than the last one ended, which marks the joints.
        const float thick = 74 - 6 * static_cast<float>(i);
        tail = joined({tail, limb(JOINTS[i], JOINTS[i + 1], thick, thick - 8, i & 1 ? DARK : SHELL, 8)});
    }
    return tail;
}

// Mirroring turns only the shape about, so the left pincer's place needs its own negative x.
Figure _scorpion() {
    return {
        {ROOT, {}},
        {ROOT, {0, -160, 0}, _trunk()},
        {TRUNK, {96, -6, 200}, _pincer()},
        {TRUNK, {-96, -6, 200}, mirrored(_pincer())},
        {TRUNK, {0, -30, -290}, _tail()},
    };
}

// The single parts have no offset, so each lies about the point it turns on in the whole body. The
// head is the whole trunk, legs and eyes included.
const FigureContent _gFigures[] = {
    {"_gScorpionBody", _scorpion},
    {"_gScorpionBurstHead",
     [] {
         return Figure{{0, {}, _trunk()}};
     }},
    {"_gScorpionBurstPincer1",
     [] {
         return Figure{{0, {}, _pincer()}};
     }},
    {"_gScorpionBurstPincer2",
     [] {
         return Figure{{0, {}, mirrored(_pincer())}};
     }},
};

// --- Clips. The game counts their frames: the comments tell which ones matter.

/// `tail` throws it forwards, `open` spreads the pincers.
struct Pose {
    // Counted from the pose before, not from the start of the clip. What a pose leaves out is 0,
    // so {18} alone leads back to rest in 18 frames.
    float frames;
    float tail = 0, open = 0;
    float pitch = 0, yaw = 0, roll = 0;
    float sunk = 0, ahead = 0; // units
    float sway = 0;            // of the tail
};
std::vector<KeyPose> _keys(const std::vector<Pose>& poses) {
    std::vector<KeyPose> keys;
    for (const Pose& pose : poses) {
        // The pincers turn against each other but tilt alike: an `open` of 30 gives yaws of 30 and
        // -30, and a pitch of 10 for both.
        keys.push_back({pose.frames,
                        {{TRUNK, {pose.pitch, pose.yaw, pose.roll}},
                         {RIGHT_PINCER, {pose.open / 3, pose.open, 0}},
                         {LEFT_PINCER, {pose.open / 3, -pose.open, 0}},
                         {TAIL, {-pose.tail, 0, pose.sway}}},
                        {0, pose.sunk, pose.ahead}});
    }
    return keys;
}
RecordArrays _clip(const std::vector<Pose>& poses, ClipEnd end = CLIP_HOLDS) {
    return keyClip(_scorpion(), _keys(poses), end, false);
}
// Four poses make one round, so 5 frames each give 20, and 3 give 12. The body swings to either
// side but never moves ahead: the clip runs on the spot.
RecordArrays _runs(float frames, float turn) {
    return _clip({{frames, -6, 8, 0, turn, 2, 0, 0, 4},
                  {frames, -10, 4, 2},
                  {frames, -6, 8, 0, -turn, -2, 0, 0, -4},
                  {frames, -10, 4, 2}},
                 CLIP_LOOPS);
}

const ClipContent _gClips[] = {
    {"_gScorpionIdleClip",
     [] {
         return _clip({{16, 0, 6, 0, 0, 0, 0, 0, 3}, {14, -8, -4, 2}, {16, -2, 8, 0, 0, 0, 0, 0, -3}},
                      CLIP_LOOPS);
     }},
    // It is heard in frames 9 and 18.
    {"_gScorpionWalkClip", [] { return _runs(5, 5); }},
    {"_gScorpionRunClip", [] { return _runs(3, 7); }},
    // It begins after 8 frames of blending. The tail is down from frame 33 to 35; the game goes on in 68.
    {"_gScorpionStingClip",
     [] {
         // The counts add up to 14, 28, 32, 37, 51 and 69: the tail is thrown forwards at 32 and
         // stays so until 37, around the frames that matter. Longer poses before it would shift
         // the sting.
         return _clip({{0},
                       {14, -26, 26, 8, 0, 0, 0, -60},
                       {14, -32, 34, 10, 0, 0, 0, -80},
                       {4, 58, 20, -4, 0, 0, 0, 60},
                       {5, 62, 14, -6, 0, 0, 0, 60},
                       {14, 20, 8},
                       {18}});
     }},
    {"_gScorpionFlinchClip",
     [] {
         return _clip({{0}, {4, -34, 30, 14, 0, 10, 0, -90, 10}, {8, -10, 10, 4, 0, -6, 0, -60, -8}, {20}});
     }},
    {"_gScorpionDeathClip",
     [] {
         return _clip({{0},
                       {6, -30, 34, 12, 0, 16},
                       {10, -64, -10, 0, 0, 8, 60, 0, 24},
                       {10, -70, -14, 0, 0, 4, 70, 0, 30}});
     }},
    // Out of the ground until frame 30.
    {"_gScorpionEmergeClip",
     [] {
         // It starts 460 down, which puts the trunk's middle 300 under the floor, and is up after
         // 10 + 10 + 11 = 31 frames.
         return _clip(
             {{0, 70, -20, 30, 0, 0, 460}, {10, 40, 30, 34, 0, 0, 200}, {10, -20, 36, 18, 0, 0, 40}, {11}});
     }},
    {"_gScorpionBuildupClip",
     [] {
         // Sunk by 66 to 72 with its tail curled back, it stays close to the last pose of the
         // death clip, which is sunk by 70.
         return _clip({{7, -50, -8, 0, 5, 0, 70, 0, 20},
                       {6, -44, 6, 2, -5, 0, 66, 0, 26},
                       {9, -52, -6, 0, 0, 0, 72, 0, 18}},
                      CLIP_LOOPS);
     }},
};

} // namespace
