// The desert chaser: as tall as a man when it goes on all fours, with arms as long as its legs are. And how
// the heroine falls when it throws her.
#include "discmake/content/figures/kit/person.h"
#include "discmake/content/figures/people/heroine_falls.h"

namespace {

// These are the indices of the rows in `_chaser`, and the clips name parts by them: a new part
// needs its place in both.
enum ChaserPart : u32 {
    ROOT,
    BACK,
    CHEST,
    NECK,
    HEAD,
    JAW,
    RIGHT_ARM,
    RIGHT_HAND,
    LEFT_ARM,
    LEFT_HAND,
    WAIST,
    HIPS,
    RIGHT_SOCKET,
    RIGHT_THIGH,
    RIGHT_FOOT,
    LEFT_SOCKET,
    LEFT_THIGH,
    LEFT_FOOT,
};

constexpr u32 HIDE = hide(168, 132, 92), SPINE = scales(96, 66, 50), BELLY = hide(202, 172, 132),
              CLAW = color(226, 214, 186), MAW = color(70, 18, 18), EYE = color(240, 200, 60);

Solid _arm() {
    // The limb goes 10 beyond the elbow's joint at y 850, so that no gap opens when the forearm
    // bends.
    return joined({ball({0, 0, 0}, {96, 110, 100}, SPINE), limb({0, 0, 0}, {0, 860, 30}, 88, 52, HIDE, 8)});
}
/// It walks on its knuckles: the claws lie backwards.
Solid _forearm() {
    Solid arm =
        joined({limb({0, -20, 0}, {0, 600, 0}, 58, 72, HIDE, 8), ball({0, 640, 10}, {92, 62, 84}, SPINE)});
    for (const float x : {-52.0f, 0.0f, 52.0f}) {
        // The claws run from z 20 back to -130 and spread by a fifth, from x 52 to 62.
        arm = joined({arm, limb({x, 660, 20}, {x * 1.2f, 690, -130}, 20, 0, CLAW, 4)});
    }
    return arm;
}
Solid _thigh() {
    return joined({limb({0, -40, 0}, {0, 500, 30}, 128, 66, HIDE, 8)});
}
Solid _shin() {
    return joined({limb({0, -10, 0}, {0, 540, -30}, 66, 40, HIDE, 8), box({0, 575, 40}, {52, 26, 112}, SPINE),
                   limb({30, 584, 140}, {36, 596, 206}, 16, 0, CLAW, 4),
                   limb({-30, 584, 140}, {-36, 596, 206}, 16, 0, CLAW, 4)});
}

Solid _chest() {
    Solid chest = tube({{{0, 60, -220}, 0, 0},
                        {{0, 50, -200}, 200, 190},
                        {{0, 10, -20}, 268, 250},
                        {{0, -20, 150}, 220, 200},
                        {{0, -60, 270}, 120, 120},
                        {{0, -60, 280}, 0, 0}},
                       HIDE, {.sides = 12, .front = BELLY, .back = SPINE});
    for (s32 i = 0; i < 4; i++) {
        // Four spikes at z 150, 50, -50 and -150, each leaning back by 70.
        const float z = 150 - 100 * static_cast<float>(i);
        chest = joined({limb({0, -190, z}, {0, -310, z - 70}, 26, 0, CLAW, 4), chest});
    }
    return chest;
}

Solid _head() {
    Solid head = tube({{{0, -10, -60}, 0, 0},
                       {{0, -16, -40}, 96, 92},
                       {{0, -24, 60}, 104, 92},
                       {{0, 0, 190}, 62, 52},
                       {{0, 10, 280}, 36, 30},
                       {{0, 12, 290}, 0, 0}},
                      HIDE, {.sides = 10, .front = MAW, .back = SPINE});
    for (const float side : {-1.0f, 1.0f}) {
        head = joined({ball({74 * side, -44, 110}, {18, 18, 22}, EYE, 6),
                       limb({80 * side, -70, 0}, {150 * side, -170, -120}, 30, 0, SPINE, 5),
                       limb({26 * side, 30, 250}, {26 * side, 84, 256}, 9, 0, CLAW, 4), head});
    }
    return head;
}

// The arms end on the ground: 1340 + 150 + 60 - 850 - 702 leaves the knuckles 2 below the root's
// height.
Figure _chaser() {
    const Solid waist = tube({{{0, 0, 80}, 0, 0},
                              {{0, 0, 70}, 170, 170},
                              {{0, 20, -120}, 140, 140},
                              {{0, 40, -260}, 150, 150},
                              {{0, 40, -270}, 0, 0}},
                             HIDE, {.sides = 10, .front = BELLY, .back = SPINE});
    // The limb is a tail, which follows the hips and has no part of its own.
    const Solid hips = joined(
        {ball({0, 0, 0}, {190, 160, 180}, HIDE), limb({0, -40, -130}, {0, 120, -520}, 50, 0, SPINE, 6)});
    // `mirrored` flips a solid, not its place, so the left side's offsets have their x negated by
    // hand. Joints below, such as {0, 850, 30}, have an x of 0 and are the same on both sides.
    return {
        {ROOT, {}},
        {ROOT, {0, -1340, -40}, ball({}, {220, 210, 220}, HIDE)},
        {BACK, {0, -150, 230}, _chest()},
        {CHEST, {0, -70, 230}, limb({0, 0, -30}, {0, -20, 170}, 112, 88, HIDE, 8)},
        {NECK, {0, -20, 170}, _head()},
        {HEAD, {0, 50, 20}, tube({{{0, 0, 0}, 60, 24}, {{0, 20, 220}, 28, 12}, {{0, 20, 230}, 0, 0}}, MAW)},
        {CHEST, {250, -60, 40}, _arm()},
        {RIGHT_ARM, {0, 850, 30}, _forearm()},
        {CHEST, {-250, -60, 40}, mirrored(_arm())},
        {LEFT_ARM, {0, 850, 30}, mirrored(_forearm())},
        {BACK, {0, 40, -170}, waist},
        {WAIST, {0, 50, -280}, hips},
        {HIPS, {150, 20, 0}, ball({}, {110, 110, 120}, HIDE)},
        {RIGHT_SOCKET, {20, 20, 0}, _thigh()},
        {RIGHT_THIGH, {0, 500, 30}, _shin()},
        {HIPS, {-150, 20, 0}, ball({}, {110, 110, 120}, HIDE)},
        {LEFT_SOCKET, {-20, 20, 0}, mirrored(_thigh())},
        {LEFT_THIGH, {0, 500, 30}, mirrored(_shin())},
    };
}
const FigureContent _gChaser("_gChaserDesertBody", _chaser);

// What is left when it bursts.
const FigureContent _gPieces[] = {
    {"_gChaserDesertBurstLegRight",
     [] {
         // The thigh alone, without the shin that hangs from it in the body.
         return Figure{{0, {}, _thigh()}};
     }},
    {"_gChaserDesertBurstLegLeft",
     [] {
         return Figure{{0, {}, mirrored(_thigh())}};
     }},
    {"_gChaserDesertBurstTorso",
     [] {
         return Figure{{0, {}, _chest()}};
     }},
    {"_gChaserDesertBurstHead",
     [] {
         return Figure{{0, {}, _head()}};
     }},
};

// --- Clips. The game counts poses of the back.

/// `step` frames from record to record.
RecordArrays _clip(const std::vector<KeyPose>& keys, u32 step) {
    // The keys are first spread into one posture a frame, of which every `step`th becomes a
    // record. So pose numbers are frames divided by `step`: with a step of 2, frame 22 is pose 11.
    const std::vector<Posture> frames = keyPostures(_chaser(), keys, CLIP_HOLDS);
    return numberedClip(_chaser(), frames, recordsEach(step, frames), CLIP_HOLDS);
}

/// Hand and foot of one side come down together: the right ones with pose 6, the left ones with pose 9.
RecordArrays _walk() {
    constexpr u32 FRAMES = 36;
    // Arm and leg of one side share their phase, and the sides are 0.75 - 0.25 = half a round
    // apart, which is 18 of the 36 frames.
    std::vector<Posture> frames = legPostures(_chaser(),
                                              {{{RIGHT_ARM, RIGHT_HAND}, 0.25f, -1},
                                               {{RIGHT_THIGH, RIGHT_FOOT}, 0.25f},
                                               {{LEFT_ARM, LEFT_HAND}, 0.75f, -1},
                                               {{LEFT_THIGH, LEFT_FOOT}, 0.75f}},
                                              20, FRAMES);
    const Figure chaser = _chaser();
    // Frame 36 is included, so `legPostures` has to supply 37 postures. There `turn` is a full
    // circle, the same as at frame 0, and the loop closes without a jump.
    for (u32 frame = 0; frame <= FRAMES; frame++) {
        const float turn = 2 * std::numbers::pi_v<float> * static_cast<float>(frame) / FRAMES;
        // The doubled angle makes the head nod twice a round, once for each side's step, between
        // -10 and -2 degrees. Its sway has the single angle, like the waist's: 5 at frame 9, -5 at
        // frame 27.
        frames[frame].turns[NECK] = turnOf({-6 + 4 * std::sin(2 * turn), 5 * std::sin(turn), 0});
        frames[frame].turns[WAIST] = turnOf({0, 5 * std::sin(turn), 0});
    }
    return numberedClip(_chaser(), frames, {0, 2, 4, 6, 9, 15, 21, 27}, CLIP_LOOPS);
}

using Turns = std::vector<std::pair<u32, Angles>>;

/// Both arms, both legs: how far they swing forwards, and how the lower half is bent.
Turns _limbs(float arms, float elbows, float legs, float knees, const Turns& others = {}) {
    // Positive turns swing a hanging limb forwards. Knees are negated because they fold backwards,
    // so callers give both bends as positive numbers. The right arm must remain first, as `_rears`
    // replaces entry 0.
    Turns turns = {{RIGHT_ARM, {arms, 0, 0}},   {RIGHT_HAND, {elbows, 0, 0}}, {LEFT_ARM, {arms, 0, 0}},
                   {LEFT_HAND, {elbows, 0, 0}}, {RIGHT_THIGH, {legs, 0, 0}},  {RIGHT_FOOT, {-knees, 0, 0}},
                   {LEFT_THIGH, {legs, 0, 0}},  {LEFT_FOOT, {-knees, 0, 0}}};
    // Appended, so the eight limbs keep their places whatever else a pose adds.
    turns.insert(turns.end(), others.begin(), others.end());
    return turns;
}

// The first key of clips that begin at rest; it takes no time.
const KeyPose STANDS = {0, {}};
KeyPose _stands(float frames) {
    return {frames, {}};
}
/// On its side, its limbs drawn in.
KeyPose _lies(float frames, float kick = 0) {
    // The back rolls by 86 degrees and carries everything else along. `kick` flings the limbs
    // apart: with 14 the arms go from 50 to 64 and the legs from 40 to 26.
    return {frames, _limbs(50 + kick, 60, 40 - kick, 70, {{BACK, {0, 0, 86}}, {NECK, {10 + kick, 0, 10}}})};
}
/// Low, with its chest between its elbows.
KeyPose _crouches(float frames, float sway = 0) {
    // The neck undoes `sway`, so the head keeps facing ahead while the body rocks.
    return {frames,
            _limbs(-42, 70, 52, 92, {{BACK, {-6, sway, 0}}, {NECK, {16, -sway, 0}}, {JAW, {-14, 0, 0}}})};
}
/// Stretched out.
KeyPose _flies(float frames, float arms = 88) {
    // It also lifts the whole body by 60, which the other poses here don't.
    return {frames,
            _limbs(arms, 16, -46, 18, {{BACK, {-4, 0, 0}}, {NECK, {18, 0, 0}}, {JAW, {-34, 0, 0}}}),
            {0, -60, 0}};
}
/// Up on its legs, an arm drawn back.
KeyPose _rears(float frames, float arm) {
    // The back rises by 44 and the neck gives back 30, so the head looks up by just 14.
    Turns turns = _limbs(30, 40, -30, 34, {{BACK, {44, 0, 0}}, {NECK, {-30, 0, 0}}, {JAW, {-30, 0, 0}}});
    // Entry 0 is the right arm; the left one stays at 30.
    turns[0].second = {arm, 0, -20};
    return {frames, turns};
}

const ClipContent _gClips[] = {
    {"_gChaserDesertWalkClip", _walk},
    {"_gChaserDesertIdleClip",
     [] {
         // Made by `keyClip` rather than `_clip`, so there is no `step`. The head looks to one
         // side, up and to the other in a round of 60 frames.
         return keyClip(_chaser(),
                        {{20, {{NECK, {0, 14, 0}}}}, {20, {{NECK, {8, 0, 0}}}}, {20, {{NECK, {0, -14, 0}}}}},
                        CLIP_LOOPS);
     }},
    {"_gChaserDesertWindupClip",
     [] {
         // The sway of 5 and -5 rocks it while it crouches; 14 + 10 + 10 + 10 = 44 frames make 11
         // steps of 4.
         return _clip({STANDS, _crouches(14), _crouches(10, 5), _crouches(10, -5), _crouches(10)}, 4);
     }},
    {"_gChaserDesertLungeClip",
     [] {
         // Two bounds, with a crouch at frame 18 between them. It ends in flight, and the next
         // clip takes over from there.
         return _clip({_crouches(0), _flies(6), _flies(6, 60), _crouches(6), _flies(6), _flies(8, 100)}, 2);
     }},
    {"_gChaserDesertLungeEndClip",
     [] {
         return _clip({_flies(0), _crouches(8), _stands(16)}, 4);
     }},
    {"_gChaserDesertThrowClip",
     [] {
         // The raised arm comes down from 150 to -30 within 5 + 4 = 9 frames: that is the throw.
         return _clip({_crouches(0), _rears(7, 150), _rears(5, 30), _rears(4, -30), _stands(14)}, 3);
     }},
    // In the air with poses 6 to 11.
    {"_gChaserDesertLeapBackClip",
     [] {
         // The crouch after the flight falls on 7 + 8 + 7 = 22, which is pose 11 at a step of 2.
         // Changing frames or step moves the landing away from the pose that the game counts.
         return _clip({_crouches(0), _rears(7, 60), _flies(8, 120), _crouches(7), _stands(8)}, 2);
     }},
    {"_gChaserDesertSteerClip",
     [] {
         // The head is held down by 26 and swings between 20 and -20; at a step of 8 the extremes
         // are poses 2 and 4.
         return _clip({STANDS, {16, {{NECK, {-26, 20, 0}}}}, {16, {{NECK, {-26, -20, 0}}}}}, 8);
     }},
    {"_gChaserDesertResumePursuitClip",
     [] {
         return _clip({{0, {{NECK, {-26, 0, 0}}}}, _rears(10, 40), _stands(12)}, 4);
     }},
    {"_gChaserDesertFlinchLightClip",
     [] {
         return _clip({STANDS, {4, {{NECK, {24, 16, 0}}}}, _stands(8)}, 4);
     }},
    {"_gChaserDesertKnockDownClip",
     [] {
         // The kick of 14 jolts its limbs right after it hits the ground, and then they settle.
         return _clip({STANDS, _rears(8, 120), _lies(14), _lies(4, 14), _lies(8)}, 3);
     }},
    {"_gChaserDesertAnim11Clip",
     [] {
         // Two equal keys: it lies still for 4 frames.
         return _clip({_lies(0), _lies(4)}, 4);
     }},
    {"_gChaserDesertRiseClip",
     [] {
         return _clip({_lies(0), _crouches(14), _stands(14)}, 4);
     }},
    // It lands with pose 24.
    {"_gChaserDesertLeapClip",
     [] {
         // At a step of 1 pose and frame are the same number. The flight lasts from 6 to 18, and
         // it is down in its crouch at 22.
         return _clip({_crouches(0), _flies(6), _flies(12, 110), _crouches(4), _stands(10)}, 1);
     }},
    {"_gChaserDesertFallClip",
     [] {
         // Going through `_lies` in mid-air rolls it onto its side and back, with the limbs
         // flailing.
         return _clip({_flies(0), _flies(10, 150), _lies(16, 30), _flies(14, 150)}, 5);
     }},
    {"_gChaserDesertFlinchClip",
     [] {
         // The y turns of back, chest, neck and head add up along the chain, to some 64 degrees
         // for the head.
         return _clip(
             {STANDS,
              {4, {{BACK, {8, 14, 0}}, {CHEST, {12, 16, 0}}, {NECK, {20, 24, 0}}, {HEAD, {24, 10, 14}}}},
              _stands(12)},
             4);
     }},
    {"_gChaserDesertStaggerClip",
     [] {
         return _clip({_crouches(0), _rears(6, 100), _lies(10), _lies(6, 16), _lies(10)}, 4);
     }},
    {"_gChaserDesertTurnRightClip",
     [] {
         // The clip holds the steps alone and turns no part that carries the whole body. It
         // differs from the left one just in the angles of the raised arm.
         return _clip({STANDS, _rears(8, 70), _crouches(8), _rears(8, 40), _stands(8)}, 2);
     }},
    {"_gChaserDesertTurnLeftClip",
     [] {
         return _clip({STANDS, _rears(8, 20), _crouches(8), _rears(8, 60), _stands(8)}, 2);
     }},
    {"_gChaserDesertDeathClip",
     [] {
         return _clip({STANDS, _crouches(10), _lies(16), _lies(6, 12), _lies(8)}, 4);
     }},
    {"_gChaserDesertDownedHitClip",
     [] {
         // Like the fall's end, but harder: a kick of 26 brings the arms to 76 and the legs to 14
         // before it lies still again.
         return _clip({_lies(0), _lies(4, 26), _lies(8)}, 4);
     }},
    // In Saltreach's scenes: it looks about; it leaps off a roof and lands in frame 29; it lands in frame 9.
    {"_gSaltreachMainStreetChaserFirstVisitScene1Clip",
     [] {
         return _clip({STANDS, {20, {{NECK, {-20, 30, 0}}}}, {24, {{NECK, {-20, -30, 0}}}}, _stands(16)}, 10);
     }},
    {"_gSaltreachMainStreetChaserFirstVisitScene2Clip",
     [] {
         // The landing is the crouch at 9 + 14 + 6 = 29.
         return _clip(
             {_crouches(0), _rears(9, 60), _flies(14, 110), _crouches(6), _crouches(12), _stands(14)}, 5);
     }},
    {"_gSaltreachBreezewayChaserOpeningSceneClip",
     [] {
         // Starts in flight; the first crouch, 9 frames on, is the landing.
         return _clip({_flies(0), _crouches(9), _crouches(10), _rears(12, 40), _stands(14)}, 5);
     }},
    // At the water tower: one looks on from afar, the other one lands on its hands, and both drop into the
    // court within.
    {"_gSaltreachWaterTowerDesertChaserIntroFirstOpeningClip",
     [] {
         // This one loops, so it has no `STANDS` in front: the last pose already stands, and the
         // first one's 20 frames lead on from it.
         return keyClip(_chaser(), {{20, {{NECK, {-20, 30, 0}}}}, {24, {{NECK, {-20, -30, 0}}}}, _stands(16)},
                        CLIP_LOOPS);
     }},
    {"_gSaltreachWaterTowerDesertChaserIntroSecondOpeningClip",
     [] {
         return _clip({_flies(0), _crouches(18), _crouches(10), _stands(14)}, 3);
     }},
    {"_gSaltreachWaterTowerDesertChaserArenaEntryClip",
     [] {
         return _clip({_rears(0, 60), _flies(12, 120), _crouches(8), _crouches(8), _stands(14)}, 3);
     }},
    // It lies from pose 12 on.
    {"_gChaserDesertKnockDownAgainClip",
     [] {
         // 6 + 12 + 6 = 24 frames are 12 poses at a step of 2: by then the kick is over its peak
         // and it stays down.
         return _clip({STANDS, _rears(6, 120), _lies(12), _lies(6, 20), _lies(12)}, 2);
     }},
};

// --- The heroine is thrown: she flies, falls and lies; then she gets up, with her arms ready to aim

PersonPose _flying(float side) {
    // `side` is 1 when she is thrown onto her back, feet ahead, and -1 when she falls forwards,
    // feet behind. It flips the x turns and the feet's z; the arms are flung out alike both ways.
    PersonPose pose;
    pose.hips = {0, 180, 0};
    pose.hipsTurn = {50 * side, 0, 0};
    pose.waist = {-16 * side, 0, 0};
    pose.head = {-20 * side, 0, 0};
    pose.right = {.forward = 70, .out = 50, .bend = 20};
    pose.left = {.forward = 80, .out = 46, .bend = 30};
    pose.rightFoot = {{110, -260, 520 * side}, 40 * side, 10};
    pose.leftFoot = {{-110, -160, 560 * side}, 40 * side, 10};
    return pose;
}
PersonPose _struck(float side) {
    // For a `side` of 1 the hips are driven back by 80, for -1 ahead by 80. The twist about y is
    // the same for both.
    PersonPose pose;
    pose.hips = {0, 70, -80 * side};
    pose.hipsTurn = {8 * side, 12, 0};
    pose.waist = {12 * side, 8, 0};
    pose.head = {18 * side, -14, 8};
    pose.right = {.forward = 30, .out = 36, .bend = 50};
    pose.left = {.forward = 40, .out = 26, .bend = 80};
    // Just the z of this foot is replaced; the rest of it, and the whole left foot, keep their
    // defaults.
    pose.rightFoot.at.z = -130 * side;
    return pose;
}

RecordArrays _thrown(float side) {
    // She is in the air at frame 5, down at 14, and then lies still for 10 more.
    return personClip(
        {{0, _struck(side)}, {5, _flying(side)}, {9, heroineLies(side)}, {10, heroineLies(side)}},
        CLIP_HOLDS);
}
RecordArrays _getsUp(float side) {
    // It begins with the pose in which `_thrown` ends, so `side` must be the same in both for the
    // two to join. The empty last pose is her normal stance.
    return personClip({{0, heroineLies(side)}, {8, heroineLies(side)}, {12, heroineKneels()}, {12, {}}},
                      CLIP_HOLDS);
}
RecordArrays _takesBlow(float side) {
    // Begins and ends in the normal stance, 15 frames in all, so it needs no clip to recover.
    return personClip({{0, {}}, {3, _struck(side)}, {4, _struck(side)}, {8, {}}}, CLIP_HOLDS);
}
const ClipContent _gHeldClips[] = {
    {"_gStingerPuppetPlayerKnockbackFrontClip", [] { return _thrown(1); }},
    {"_gStingerPuppetPlayerKnockbackRecoverFrontClip", [] { return _getsUp(1); }},
    {"_gKesraHitHeadClip", [] { return _takesBlow(1); }},
    {"_gStingerPuppetPlayerKnockbackBackClip", [] { return _thrown(-1); }},
    // By the mine's chaser: in its jaws, until it throws her; and under it.
    {"_gMineCavernPlayerLungeCatchClip",
     [] {
         // She is caught with `side` 1 but let go with -1: between frames 42 and 52 her hips swing
         // from 50 to -50. So she ends up lying the other way, and the release after it gets her
         // up with -1.
         return personClip({{0, _struck(1)},
                            {6, _flying(1)},
                            {36, _flying(1)},
                            {10, _flying(-1)},
                            {8, heroineLies(-1)},
                            {10, heroineLies(-1)}},
                           CLIP_HOLDS);
     }},
    {"_gMineCavernPlayerLungeReleaseClip", [] { return _getsUp(-1); }},
    {"_gMineCavernPlayerDropCatchClip",
     [] {
         // Ends in the same lying pose as the lunge's catch, after 5 + 6 + 24 = 35 frames.
         return personClip({{0, {}}, {5, _struck(-1)}, {6, heroineLies(-1)}, {24, heroineLies(-1)}},
                           CLIP_HOLDS);
     }},
    {"_gStingerPuppetPlayerKnockbackRecoverBackClip", [] { return _getsUp(-1); }},
    {"_gKesraHitBodyClip", [] { return _takesBlow(-1); }},
};

} // namespace
