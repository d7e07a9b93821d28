// The scavenger: a bald thing with long ears, all jaws and hind legs. How somebody looks with one at the
// throat.
#include "discmake/content/figures/kit/creature_moves.h"
#include "discmake/content/figures/kit/person.h"

namespace {

// The numbers are indices into the figure that _scavenger returns, and serve both as parents there
// and as the parts that _clip turns. Both lists must keep this order. The forelegs have no part of
// their own.
enum ScavengerPart : u32 {
    ROOT,
    TRUNK,
    RIGHT_THIGH,
    LEFT_THIGH,
    RIGHT_SHANK,
    LEFT_SHANK,
    HEAD,
    RIGHT_EAR,
    LEFT_EAR
};

constexpr u32 SKIN = flesh(176, 150, 134), SHADE = flesh(126, 100, 96), EAR = flesh(196, 128, 122),
              GUM = flesh(150, 40, 50), TOOTH = color(236, 230, 206), EYE = color(230, 236, 120),
              CLAW = chitin(58, 48, 44);

// The right thigh, from the hip to the knee at {36, 130, 120}. The shank's joint and the burst leg
// repeat that place, so all three must change together.
Solid _thigh() {
    return limb({0, -20, 0}, {36, 130, 120}, 96, 58, SKIN, 8);
}
// Goes back to the heel and then forwards along the foot. Below the trunk's joint at -330, the
// foot's front end comes to -330 + 20 + 130 + 152 = -28. It is 28 thick there, so the sole just
// reaches the ground at 0.
Solid _shank() {
    return joined({limb({0, 0, 0}, {4, 130, -130}, 52, 34, SHADE, 6),
                   limb({4, 134, -130}, {10, 152, 90}, 36, 28, SHADE, 6),
                   limb({-10, 150, 80}, {-24, 166, 170}, 16, 0, CLAW, 4),
                   limb({30, 150, 80}, {44, 166, 170}, 16, 0, CLAW, 4)});
}
// Its lower edge runs through the origin, so turning the part folds the ear at its root.
Solid _ear() {
    return joined({sheet({-34, 0, 0}, {34, 0, 0}, {-16, -210, -90}, {30, -250, -110}, EAR)});
}
// The rings run from the back of the skull to the muzzle. The last one has no width and lies only
// 6 before the gums, which closes the mouth with an almost flat disc.
Solid _head() {
    Solid head = tube({{{0, 0, -70}, 80, 80},
                       {{0, -10, 20}, 118, 110},
                       {{0, 14, 130}, 96, 76},
                       {{0, 26, 180}, 76, 46, GUM},
                       {{0, 30, 186}, 0, 0}},
                      SKIN, {.sides = 10});
    for (const float side : {-1.0f, 1.0f}) {
        head = joined({ball({62 * side, -48, 96}, {20, 18, 16}, EYE, 6), head});
        // Two teeth on either side, four in all. They start inside the muzzle and taper to a point
        // below.
        for (const float out : {16.0f, 48.0f}) {
            head = joined({limb({out * side, 8, 180}, {out * side, 66, 190}, 13, 0, TOOTH, 4), head});
        }
    }
    return head;
}

Figure _scavenger() {
    Solid trunk = tube({{{0, -20, -190}, 0, 0},
                        {{0, -10, -170}, 110, 110},
                        {{0, -30, -40}, 156, 150},
                        {{0, -40, 100}, 120, 124, SHADE},
                        {{0, -50, 160}, 70, 76}},
                       SKIN, {.sides = 10, .back = SHADE});
    // The forelegs belong to the trunk's solid: they follow its pitch and cannot be moved alone.
    // They end at about -330 + 250 = -80, above the ground, so at rest it stands on its hind legs.
    for (const float side : {-1.0f, 1.0f}) {
        trunk = joined({trunk, limb({90 * side, 40, 110}, {110 * side, 150, 130}, 34, 22, SKIN),
                        limb({110 * side, 144, 130}, {96 * side, 250, 190}, 22, 10, SHADE)});
    }
    // In the order of ScavengerPart, with each place relative to the parent. An ear is turned
    // before it is mirrored, so that both lean by the same angle to opposite sides.
    return {
        {ROOT, {}},
        {ROOT, {0, -330, 0}, trunk},
        {TRUNK, {110, 20, -90}, _thigh()},
        {TRUNK, {-110, 20, -90}, mirrored(_thigh())},
        {RIGHT_THIGH, {36, 130, 120}, _shank()},
        {LEFT_THIGH, {-36, 130, 120}, mirrored(_shank())},
        {TRUNK, {0, -110, 180}, _head()},
        {HEAD, {70, -80, -10}, turned(_ear(), {0, 0, 24})},
        {HEAD, {-70, -80, -10}, mirrored(turned(_ear(), {0, 0, 24}))},
    };
}

const FigureContent _gFigures[] = {
    {"_gScavengerBody", _scavenger},
    {"_gScavengerBurstHead",
     [] {
         return Figure{{0, {}, _head()}};
     }},
    {"_gScavengerBurstLeg",
     [] {
         // A single stiff part: the shank is moved to the knee here, since no joint puts it there.
         return Figure{{0, {}, joined({_thigh(), moved(_shank(), {36, 130, 120})})}};
     }},
    {"_gScavengerBurstEar",
     [] {
         return Figure{{0, {}, _ear()}};
     }},
};

// --- Clips. The game itself lifts it off the ground, and counts their frames: the comments tell which
// matter.

CreatureMoves _moves() {
    return CreatureMoves(_scavenger());
}

/// Degrees and units.
struct Pose {
    // Counted from the key before, not from the clip's start. A key that gives nothing else is the
    // resting pose, with which many clips begin or end.
    float frames = 0;
    float pitch = 0;          // its front goes up
    // Thighs turn by the full angle and shanks by 0.6 of it the other way: 50 gives -50 and 30, so
    // the knee bends while the leg goes back. Negative values draw the legs in under the body.
    float legs = 0;           // stretched backwards
    float head = 0, turn = 0; // up, to the right
    float ears = 0;           // laid back
    // Clips that set this pass false for `stands` to _clip.
    float up = 0;
    float ahead = 0;
};
RecordArrays _clip(const std::vector<Pose>& poses, ClipEnd end = CLIP_HOLDS, bool stands = true) {
    std::vector<KeyPose> keys;
    for (const Pose& pose : poses) {
        // The head hangs on the trunk and would tip with it, so 0.6 of the pitch is taken back: at
        // a pitch of 30 the head turns by -18 and still points up by 12. The height is negated
        // because y grows downwards.
        keys.push_back({pose.frames,
                        {{TRUNK, {pose.pitch, 0, 0}},
                         {RIGHT_THIGH, {-pose.legs, 0, 0}},
                         {LEFT_THIGH, {-pose.legs, 0, 0}},
                         {RIGHT_SHANK, {pose.legs * 0.6f, 0, 0}},
                         {LEFT_SHANK, {pose.legs * 0.6f, 0, 0}},
                         {HEAD, {pose.head - pose.pitch * 0.6f, pose.turn, 0}},
                         {RIGHT_EAR, {pose.ears, 0, 0}},
                         {LEFT_EAR, {pose.ears, 0, 0}}},
                        {0, -pose.up, pose.ahead}});
    }
    return keyClip(_scavenger(), keys, end, stands);
}
/// In the air from one frame to the other; its legs fly behind it.
RecordArrays _hops(float from, float to, float frames, float stretch = 50) {
    // The keys add up to `frames`. For _hops(6, 20, 24) it crouches by frame 5, is stretched out
    // at 10.6, lands at 20 and rests at 24. `from` must be at least 1 and `to` no more than
    // `frames`, or a key would get negative time.
    const float flight = to - from;
    return _clip({{},
                  {from - 1, -14, -26, 6, 0, 30},
                  {flight * 0.4f, 26, stretch, 4, 0, 50},
                  {flight * 0.6f + 1, -16, -10, 12, 0, 0},
                  {frames - to}});
}
/// Curled up, with its ears down.
constexpr Pose _asleep(float frames, float breath = 0) {
    // A breath of 5 lifts the trunk from -8 to -3 and the head from -34 to -29, and lets the ears
    // come from 64 to 59.
    return {frames, -8 + breath, -34, -34 + breath, 0, 64 - breath};
}

/// Their hands at its jaws.
PersonPose _isBitten(float side) {
    // `side` is 1 or -1 for the two ends of the struggle, and 0 for the middle. The hands work
    // against each other: at 1 the right wrist is at -1150 and the left at -1210, at -1 the other
    // way round.
    PersonPose pose;
    pose.hips = {14 * side, 70, -20};
    pose.waist = {-12, 12 * side, 5 * side};
    pose.chest = {-8, 0, 0};
    pose.head = {16, -12 * side, 12 * side};
    pose.right = {.out = 44, .reach = 1, .wrist = {130, -1180 + 30 * side, 300}};
    pose.left = {.out = 44, .reach = 1, .wrist = {-130, -1180 - 30 * side, 300}};
    return pose;
}
RecordArrays _struggles() {
    // 5 + 7 + 6 + 7 = 25 frames, the same as the scavenger's own hold clip. Both loops must stay
    // equally long, or its jaws and the hands drift apart.
    return personClip({{5, _isBitten(1)}, {7, _isBitten(-1)}, {6, _isBitten(0.5f)}, {7, _isBitten(-1)}},
                      CLIP_LOOPS);
}

const ClipContent _gClips[] = {
    {"_gScavengerRestClip",
     [] {
         return _clip({_asleep(32), _asleep(30, 5)}, CLIP_LOOPS);
     }},
    // 54 frames
    {"_gScavengerWakeClip",
     [] {
         // Starts as the rest clip's first key, so that it wakes from the pose in which it slept.
         // It then looks to the right and to the left before it stands.
         return _clip({_asleep(0),
                       {14, 0, -30, 20, 0, -20},
                       {8, 0, -26, 24, 30, -30},
                       {12, 4, -10, 24, -34, -30},
                       {22}});
     }},
    {"_gScavengerRoamIdleClip",
     [] {
         return _clip({{24}, {18, 4, -6, 8, 16, 14}, {18, 2, -4, -6, -14}}, CLIP_LOOPS);
     }},
    {"_gScavengerRoamHopClip", [] { return _hops(6, 20, 24); }},
    {"_gScavengerRoamRepeatClip", [] { return _hops(6, 20, 26); }},
    {"_gScavengerRoamLandClip",
     [] {
         return _clip({{0, -12, -20, 4}, {4, -16, -30, 8}, {8}});
     }},
    // Its feet come down in frames 9 and 17.
    {"_gScavengerAdvanceClip", [] { return _hops(4, 16, 20, 34); }},
    {"_gScavengerZigzagClip",
     [] {
         // Two hops, highest at frames 11 and 30, with the head turned 14 degrees to the right in
         // the first and to the left in the second.
         return _clip({{},
                       {7, -10, -20, 6, 0, 30},
                       {4, 16, 34, 4, 14, 50},
                       {6, -12, -16, 6, 8, 10},
                       {8, -10, -20, 6, 0, 30},
                       {5, 16, 34, 4, -14, 50},
                       {5, -10, -10, 6, -6}});
     }},
    {"_gScavengerTurnClip", [] { return _hops(4, 18, 30, 16); }},
    {"_gScavengerTurnWrappedClip", [] { return _hops(4, 18, 30, 16); }},
    {"_gScavengerSettleClip",
     [] {
         return _clip({{0, -10, -24, 4}, {10, 0, -20, 26, 24}, {10, 0, -16, 20, -24, 20}, {18}});
     }},
    {"_gScavengerHitWakeClip",
     [] {
         // The first key has no frames, so the blow shows at once: it is already thrown back when
         // the clip begins.
         return _clip({{0, 30, 20, 30, 0, 50}, {8, -14, -30, 30, 30}, {10, -4, -20, 20, -30}, {24}});
     }},
    {"_gScavengerLookAroundClip",
     [] {
         // Looks to the right from frame 16 to 26 and to the left from 50 to 62. The slightly
         // different angles keep the head from freezing in between.
         return _clip({{},
                       {16, 8, -8, 16, 44, -16},
                       {10, 8, -8, 20, 46, -16},
                       {24, 8, -8, 16, -44, -16},
                       {12, 8, -8, 12, -46, 10},
                       {26}});
     }},
    {"_gScavengerPosedClip",
     [] {
         return _clip({{30, 20, -10, 16, 0, -20}, {26, 24, -12, 20, 6, -14}}, CLIP_LOOPS);
     }},
    // Thrown over, down after about 20 frames of its own and up again by 46
    {"_gScavengerThrownForwardClip", [] { return _moves().fall(14, 42); }},
    {"_gScavengerStaggerClip", [] { return _moves().fall(14, 46); }},
    {"_gScavengerBuildupClip", [] { return _moves().lie(40); }},
    {"_gScavengerRiseForwardClip", [] { return _moves().getUp(26, 50); }},
    {"_gScavengerRiseBackClip", [] { return _moves().getUp(26, 50); }},
    // It jumps off in frame 8 and is down again in 24, on its feet or on its belly.
    {"_gScavengerLungeClip",
     [] {
         // `ahead` throws the body 320 units forwards by frame 10 and takes that back to 0 by
         // frame 25, so the clip ends over its own place.
         return _clip({{},
                       {7, -18, -36, 16, 0, 40},
                       {3, 34, 64, 20, 0, 70, 0, 320},
                       {10, 20, 56, 10, 0, 60, 0, 240},
                       {5, -18, -20, 16},
                       {28}});
     }},
    {"_gScavengerLungeLandClip", [] { return _moves().fall(11, 42); }},
    {"_gScavengerGrabApproachClip",
     [] {
         return _clip({{}, {12, -16, -34, 20, 0, 40}, {6, 40, 50, 20, 0, 60, 200}}, CLIP_HOLDS, false);
     }},
    // On its victim's chest
    {"_gScavengerGrabHoldClip",
     [] {
         // Held up at the height of the chest by `up` alone. The head goes down and up twice in
         // the 25 frames, which makes the biting.
         return _clip({{8, 66, 20, -20, 0, 60, 520},
                       {4, 70, 10, 14, 10, 70, 540},
                       {9, 64, 24, -24, -8, 60, 510},
                       {4, 70, 14, 14, 0, 70, 535}},
                      CLIP_LOOPS, false);
     }},
    {"_gScavengerGrabReleaseClip",
     [] {
         // Begins with the first key of the hold clip. It is tipped furthest, to 110 degrees, at
         // frame 23 and back at height 0 by frame 33.
         return _clip({{0, 66, 20, -20, 0, 60, 520},
                       {15, 76, 10, 30, 20, 70, 540},
                       {8, 110, 50, 30, 0, 70, 420},
                       {10, 30, -20, 10, 0, 40, 0},
                       {22}},
                      CLIP_HOLDS, false);
     }},
    {"_gScavengerCompanionGrabHoldClip", _struggles},
    {"_gScavengerPlayerGrabHoldClip", _struggles},
    // She throws it off in frame 16, and stands.
    {"_gScavengerPlayerGrabReleaseClip",
     [] {
         // Starts from the pose without a side, so both arms push evenly. The first key is that of
         // _struggles, and the last, empty pose lets her stand.
         PersonPose throwsOff = _isBitten(0);
         throwsOff.waist = {14, 0, 0};
         throwsOff.right = {.forward = 84, .out = 16, .bend = 4};
         throwsOff.left = {.forward = 84, .out = 16, .bend = 4};
         return personClip({{0, _isBitten(1)}, {12, _isBitten(-1)}, {5, throwsOff}, {8, throwsOff}, {16, {}}},
                           CLIP_HOLDS);
     }},
};

} // namespace
