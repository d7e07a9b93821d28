// The stinger: a bare brain on a hunched body, with claws in front and a long sucking arm that grows out of
// its shoulder. And what the heroine does when it strikes her from the ceiling.
#include "discmake/content/figures/kit/person.h"

namespace {

// Builds the stinger's body from simple solids, along with the pieces it bursts into, and makes
// its clips and a few of the heroine's. These numbers index both the list in `_stinger` and the
// turns of every pose, so enum and list have to keep one order. Small functions return key poses,
// all by way of `_pose`; clips string them together, and `_holds`, `_loops` and `_hangs` fit them
// to a newly built figure. Only the walk is set frame by frame. Some clips start in the pose in
// which another ends, so such poses have to change together. y grows downwards, z forwards, and
// turns are in degrees.
enum StingerPart : u32 {
    ROOT,
    HIPS,
    HEAD,
    CHEST,
    RIGHT_ARM,
    RIGHT_FOREARM,
    RIGHT_CLAW,
    SHOULDER, // of the sucking arm, a model of its own
    LEFT_ARM,
    LEFT_FOREARM,
    LEFT_CLAW,
    RIGHT_THIGH,
    RIGHT_SHIN,
    RIGHT_FOOT,
    LEFT_THIGH,
    LEFT_SHIN,
    LEFT_FOOT,
    BRAIN,
    JAW,
};

constexpr u32 SKIN = hide(150, 96, 104), DARK = hide(92, 50, 66), BELLY = hide(196, 150, 142),
              BRAIN_PINK = hide(214, 140, 150), CLAW = color(224, 208, 176), EYE = color(250, 170, 40),
              SUCKER = color(190, 70, 84);

// Each limb's solid has its hinge at the origin and runs down y. This one ends at 400, just where
// `_stinger` hangs the forearm: change both together.
Solid _arm() {
    return joined({ball({0, 0, 0}, {84, 84, 84}, DARK), limb({0, 0, 0}, {0, 400, 0}, 70, 46, SKIN, 8)});
}
// Starts 10 above its hinge and is thicker there than the arm's end, 52 against 46, which keeps
// the elbow covered when it bends.
Solid _forearm() {
    return joined({limb({0, -10, 0}, {0, 360, 0}, 52, 66, SKIN, 8)});
}
Solid _claw() {
    Solid claw = ball({0, 20, 0}, {72, 56, 64}, DARK);
    // The factor splays the talons: the outer ones go from x 44 to 61.6, while the middle one
    // stays at 0. An end radius of 0 makes the point.
    for (const float x : {-44.0f, 0.0f, 44.0f}) {
        claw = joined({claw, limb({x, 40, 20}, {x * 1.4f, 230, 70}, 20, 0, CLAW, 4)});
    }
    return claw;
}
// The knee comes 40 forwards and the shin goes 40 back again, so the ankle is straight below the
// hip. Down from the root that is -760 + 40 + 330 + 330 = -60, and the foot fills what is left to
// the floor. A longer thigh or shin needs higher hips.
Solid _thigh() {
    return joined({limb({0, -30, 0}, {0, 330, 40}, 116, 70, SKIN, 8)});
}
Solid _shin() {
    return joined({limb({0, -10, 0}, {0, 330, -40}, 68, 42, SKIN, 8)});
}
Solid _foot() {
    return joined({box({0, 50, 50}, {66, 24, 120}, DARK), limb({36, 60, 160}, {44, 70, 240}, 18, 0, CLAW, 4),
                   limb({-36, 60, 160}, {-44, 70, 240}, 18, 0, CLAW, 4)});
}
// The rings run from top to bottom, and the first and last have no width, which closes the tube.
// The widest, at y -180, is about level with the arms' hinges at -190.
Solid _chest() {
    return tube({{{0, -330, 60}, 0, 0},
                 {{0, -310, 60}, 190, 170},
                 {{0, -180, 30}, 290, 240},
                 {{0, 20, 0}, 230, 200},
                 {{0, 150, -10}, 160, 150},
                 {{0, 170, -10}, 0, 0}},
                SKIN, {.sides = 12, .front = BELLY, .back = DARK});
}
Solid _head() {
    Solid head = ball({0, -20, 60}, {120, 110, 150}, SKIN, 10);
    for (const float side : {-1.0f, 1.0f}) {
        // The head's surface is at about z 186 here and the eye reaches 200, so it stands out by
        // some 14. Moved further back, it would sink into the head.
        head = joined({ball({64 * side, -30, 180}, {24, 20, 20}, EYE, 6), head});
    }
    return head;
}
/// Two halves with a furrow between them.
Solid _brain() {
    // The dark core shows through the furrow: the front halves begin at 110 - 96 = 14 from the
    // middle, the rear ones at 16. It is as high as they are, with its top at -170, but a little
    // shorter at both ends.
    Solid brain = ball({0, -20, -30}, {60, 150, 190}, DARK, 10);
    for (const float side : {-1.0f, 1.0f}) {
        brain = joined({ball({110 * side, -50, 60}, {96, 120, 110}, BRAIN_PINK, 8),
                        ball({120 * side, -40, -110}, {104, 130, 130}, BRAIN_PINK, 8), brain});
    }
    return brain;
}
// Hinged near its back end, so a negative turn about x lowers the front and opens the mouth.
Solid _jaw() {
    return joined({limb({40, 20, 100}, {30, 130, 130}, 18, 0, CLAW, 4),
                   limb({-40, 20, 100}, {-30, 130, 130}, 18, 0, CLAW, 4),
                   box({0, 10, 50}, {80, 22, 80}, DARK)});
}

// Each row is a parent, the hinge's place as seen from that parent, and a solid. A parent may come
// after its child, as the chest does after the head. `mirrored` flips only the solid, so the left
// side's places need their own minus on x.
Figure _stinger() {
    return {
        {ROOT, {}},
        {ROOT, {0, -760, 0}, ball({}, {180, 150, 160}, SKIN)},
        {CHEST, {0, -350, 130}, _head()},
        {HIPS, {0, -270, 40}, _chest()},
        {CHEST, {270, -190, 60}, _arm()},
        {RIGHT_ARM, {0, 400, 0}, _forearm()},
        {RIGHT_FOREARM, {0, 360, 0}, _claw()},
        {CHEST, {240, -340, 0}, ball({}, {90, 80, 90}, SUCKER)},
        {CHEST, {-270, -190, 60}, mirrored(_arm())},
        {LEFT_ARM, {0, 400, 0}, mirrored(_forearm())},
        {LEFT_FOREARM, {0, 360, 0}, mirrored(_claw())},
        {HIPS, {120, 40, 0}, _thigh()},
        {RIGHT_THIGH, {0, 330, 40}, _shin()},
        {RIGHT_SHIN, {0, 330, -40}, _foot()},
        {HIPS, {-120, 40, 0}, mirrored(_thigh())},
        {LEFT_THIGH, {0, 330, 40}, mirrored(_shin())},
        {LEFT_SHIN, {0, 330, -40}, mirrored(_foot())},
        {HEAD, {0, -130, -20}, _brain()},
        {HEAD, {0, 70, 60}, _jaw()},
    };
}

/// Leads to where the game has its touch.
Figure _drainArm() {
    Solid arm = limb({0, 0, 0}, {-440, 440, 0}, 54, 34, SUCKER, 8);
    // The rings sit at 88, 176, 264 and 352, which are fifths of the 440 that the arm goes along
    // each axis. Starting at 1 and stopping before 5 leaves both ends free.
    for (s32 i = 1; i < 5; i++) {
        const float at = 88 * static_cast<float>(i);
        arm = joined({ball({-at, at, 0}, {58, 58, 58}, DARK, 6), arm});
    }
    return {{0, {}, joined({limb({-440, 440, 0}, {-560, 560, 0}, 70, 0, CLAW, 5), arm})}};
}

const FigureContent _gFigures[] = {
    {"_gStingerBody", _stinger},
    {"_gStingerBrainDrainArm", _drainArm},
    {"_gStingerBrainBurstHead",
     [] {
         return Figure{{0, {}, joined({_brain(), _head()})}};
     }},
    {"_gStingerBrainBurstPart1",
     [] {
         return Figure{{0, {}, _chest()}};
     }},
    {"_gStingerBrainBurstPart2",
     [] {
         // A piece is a single part without hinges, so the claw has to be moved to the forearm's
         // end by hand, by the same 360 as in `_stinger`.
         return Figure{{0, {}, joined({_forearm(), moved(_claw(), {0, 360, 0})})}};
     }},
    {"_gStingerBrainBurstPart3",
     [] {
         return Figure{{0, {}, _thigh()}};
     }},
    {"_gStingerBrainBurstPart4",
     [] {
         return Figure{{0, {}, _shin()}};
     }},
};

// --- Clips. The game counts their frames: the comments tell which ones matter.

using Turns = std::vector<std::pair<u32, Angles>>;

/// Arms and their claws, the back, and whatever else.
KeyPose _pose(float frames, float arms, float elbows, float back = 0, const Turns& others = {},
              Point body = {}) {
    // `frames` counts from the key before, not from the clip's start.
    KeyPose key = {frames,
                   {{RIGHT_ARM, {arms, 0, -12}},
                    {LEFT_ARM, {arms, 0, 12}},
                    {RIGHT_FOREARM, {elbows, 0, 0}},
                    {LEFT_FOREARM, {elbows, 0, 0}},
                    {CHEST, {back, 0, 0}}},
                   body};
    // The others are added, not merged: a turn for an arm, a forearm or the chest would give that
    // part two entries in one key.
    key.turns.insert(key.turns.end(), others.begin(), others.end());
    return key;
}
KeyPose _stands(float frames, float sway = 0) {
    // One number drives three parts: with a sway of 10 the head turns by 10, the jaw opens by 10
    // and the back goes from -8 to about -4.7. A negative sway turns the jaw the other way.
    return _pose(frames, 20, 50, -8 + sway / 3, {{HEAD, {6, sway, 0}}, {JAW, {-sway, 0, 0}}});
}
/// Its claws up beside its head, where the fire gathers.
KeyPose _gathers(float frames, float tremble = 0) {
    return _pose(frames, 130 + tremble, 60, 10, {{HEAD, {16, tremble, 0}}, {JAW, {-20, 0, 0}}});
}
/// On its back with `side` 1, on its face with -1.
KeyPose _lies(float frames, float side, float kick = 0) {
    // The kick goes into the legs in opposite ways: 14 gives the thighs 34 and -4, and the arms
    // 54.
    return _pose(
        frames, 40 + kick, 40, 0,
        {{HIPS, {86 * side, 0, 0}}, {RIGHT_THIGH, {20 + kick, 0, 0}}, {LEFT_THIGH, {10 - kick, 0, 0}}});
}
KeyPose _staggers(float frames, float side) {
    // The sign says which way it tips, 1 being backwards, and the size says how far: -0.6 bends
    // the chest by -18. The sideways 12 and 20 stay the same for both.
    return _pose(frames, 70, 30, 30 * side, {{HIPS, {16 * side, 12, 0}}, {HEAD, {24 * side, 20, 0}}});
}
/// The sucking arm points forwards.
KeyPose _reaches(float frames, float arm) {
    // The sucking arm is modelled slantwise, along -x and y. The -45 about z brings it straight
    // down first, so that `arm` alone then raises it forwards.
    return _pose(frames, 10, 70, -14, {{SHOULDER, {arm, 0, -45}}, {HEAD, {10, 0, 0}}, {JAW, {-26, 0, 0}}});
}
/// It throws itself at her: its touch has to reach as far as it keeps from her.
KeyPose _lunges(float frames) {
    // The lean is taken off the hips and added again to whatever shall not tip with them: the
    // shoulder's 130 less 50, and less the chest's 14, leaves the arm at 66. The thighs end up 40
    // forwards and 50 back, a long stride.
    constexpr float LEAN = 50, FAR = 870;
    return _pose(frames, 10, 70, -14,
                 {{HIPS, {-LEAN, 0, 0}},
                  {SHOULDER, {80 + LEAN, 0, -45}},
                  {HEAD, {LEAN, 0, 0}},
                  {JAW, {-26, 0, 0}},
                  {RIGHT_THIGH, {LEAN + 40, 0, 0}},
                  {RIGHT_SHIN, {-30, 0, 0}},
                  {LEFT_THIGH, {LEAN - 50, 0, 0}}},
                 {0, 120, FAR});
}
/// On the ceiling the game turns it upside down.
KeyPose _clings(float frames, float sway = 0) {
    return _pose(frames, 150, 20 + sway, 20,
                 {{HEAD, {40, sway, 0}}, {RIGHT_THIGH, {50, 0, 0}}, {LEFT_THIGH, {50, 0, 0}}});
}

RecordArrays _holds(const std::vector<KeyPose>& keys) {
    return keyClip(_stinger(), keys, CLIP_HOLDS);
}
RecordArrays _loops(const std::vector<KeyPose>& keys) {
    return keyClip(_stinger(), keys, CLIP_LOOPS);
}
// For the clips under the ceiling, which differ from the others in `keyClip`'s last argument. The
// end is up to the caller, since clinging loops and the rest hold.
RecordArrays _hangs(const std::vector<KeyPose>& keys, ClipEnd end) {
    return keyClip(_stinger(), keys, end, false);
}

RecordArrays _walk() {
    constexpr u32 FRAMES = 36;
    std::vector<Posture> frames = legPostures(
        _stinger(), {{{RIGHT_THIGH, RIGHT_SHIN}, 0}, {{LEFT_THIGH, LEFT_SHIN}, 0.5f}}, 25, FRAMES);
    // Goes up to and including FRAMES, so `legPostures` has to give 37 postures. The last has the
    // same swing as the first, which closes the loop.
    for (u32 frame = 0; frame <= FRAMES; frame++) {
        const float swing = 16 * std::sin(2 * std::numbers::pi_v<float> * static_cast<float>(frame) / FRAMES);
        // The turns are set, not added, so they replace what `legPostures` left for these parts.
        // At frame 9 the swing is 16: the right arm is at 36 and the left at 4.
        std::vector<Turn>& turns = frames[frame].turns;
        turns[CHEST] = turnOf({-10, swing / 3, 0});
        turns[RIGHT_ARM] = turnOf({20 + swing, 0, -12});
        turns[LEFT_ARM] = turnOf({20 - swing, 0, 12});
        turns[RIGHT_FOREARM] = turns[LEFT_FOREARM] = turnOf({46, 0, 0});
    }
    // The steps are 18 frames apart, half of the 36, as the legs are. With another length or phase
    // the cues have to move too.
    frames[2].cue = CUE_RIGHT_STEP;
    frames[20].cue = CUE_LEFT_STEP;
    return bakedClip(_stinger(), frames, CLIP_LOOPS);
}

const ClipContent _gClips[] = {
    {"_gStingerIdleClip",
     [] {
         return _loops({_stands(20, 10), _stands(20, -4), _stands(20, -12)});
     }},
    {"_gStingerBrainWalkClip", _walk},
    {"_gStingerTurnClip",
     [] {
         return _loops({_stands(10),
                        _pose(10, 30, 50, -8, {{RIGHT_THIGH, {24, 0, 0}}, {RIGHT_SHIN, {-30, 0, 0}}}),
                        _pose(10, 10, 50, -8, {{LEFT_THIGH, {24, 0, 0}}, {LEFT_SHIN, {-30, 0, 0}}})});
     }},
    // The halo appears with frame 51, and it holds the pose until frame 150 at most.
    {"_gStingerChargeClip",
     [] {
         // 20 + 30 leads to frame 50, just before the halo. The four trembling keys of 25 then
         // fill the time until 150.
         return _holds({_stands(0), _pose(20, 60, 90, -20), _gathers(30), _gathers(25, 6), _gathers(25, -6),
                        _gathers(25, 6), _gathers(25, -6)});
     }},
    // The fire leaves its claws in frame 14.
    {"_gStingerReleaseClip",
     [] {
         // 9 + 5 makes 14: the claws are thrown forwards just as the fire leaves. The last pose is
         // the one that the recover clip starts from.
         return _holds({_gathers(0), _pose(9, 160, 70, 26), _pose(5, 80, 4, -26, {{JAW, {-34, 0, 0}}}),
                        _pose(5, 70, 8, -22)});
     }},
    {"_gStingerRecoverClip",
     [] {
         return _holds({_pose(0, 70, 8, -22), _pose(8, 40, 40, -14), _stands(12)});
     }},
    // The arm grows from frame 16 on, strikes in frame 32 and is gone in frame 55.
    {"_gStingerBrainDrainClip",
     [] {
         // The arm is raised by frame 30, at full stretch from 42 to 44, and drawn back at 54,
         // just before it is gone.
         return _holds({_stands(0), _reaches(16, 30), _reaches(14, 76), _lunges(12), _lunges(2),
                        _reaches(10, 50), _stands(6)});
     }},
    {"_gStingerStaggerClip",
     [] {
         return _holds({_stands(0), _staggers(6, 1), _stands(20)});
     }},
    {"_gStingerBrainFlinchBackClip",
     [] {
         return _holds({_stands(0), _staggers(6, -1), _staggers(16, -0.6f), _stands(31)});
     }},
    {"_gStingerBrainFlinchFrontClip",
     [] {
         return _holds({_stands(0), _staggers(6, 1), _staggers(16, 0.6f), _stands(29)});
     }},
    // It is heard in frame 13 from behind, in frame 18 from the front.
    {"_gStingerBrainKnockDownBackClip",
     [] {
         // It is down at 5 + 8 = 13, when it is heard; from the front that is 7 + 11 = 18. The
         // kick of 14 after it is the jolt of the fall, and the last key is where getting up
         // begins.
         return _holds({_stands(0), _staggers(5, -1), _lies(8, -1), _lies(5, -1, 14), _lies(14, -1)});
     }},
    {"_gStingerBrainKnockDownFrontClip",
     [] {
         return _holds({_stands(0), _staggers(7, 1), _lies(11, 1), _lies(5, 1, 14), _lies(11, 1)});
     }},
    {"_gStingerBrainGetUpBackClip",
     [] {
         return _holds({_lies(0, -1), _lies(10, -1, 20), _staggers(17, -1), _stands(16)});
     }},
    {"_gStingerBrainGetUpFrontClip",
     [] {
         return _holds({_lies(0, 1), _lies(10, 1, 20), _staggers(17, 1), _stands(16)});
     }},
    {"_gStingerStunnedClip",
     [] {
         return _loops(
             {_pose(16, 0, 10, -40, {{HEAD, {-20, 20, 0}}}), _pose(16, 4, 14, -36, {{HEAD, {-26, -20, 0}}})});
     }},
    {"_gStingerBrainStingerAnim16Clip",
     [] {
         return _holds({_stands(0), _stands(10, 8)});
     }},
    {"_gStingerBrainStingerAnim17Clip",
     [] {
         return _holds({_stands(0), _stands(10, -8)});
     }},
    {"_gStingerStunRecoverClip",
     [] {
         return _holds({_pose(0, 0, 10, -40), _stands(11)});
     }},
    // Under the ceiling: it clings, strikes, and lets go.
    {"_gStingerBrainEvent1Clip",
     [] {
         return _hangs({_clings(20, 8), _clings(20, -8)}, CLIP_LOOPS);
     }},
    {"_gStingerBrainEvent2Clip",
     [] {
         return _hangs(
             {_clings(0), _pose(8, 170, 60, 40), _pose(5, 60, 0, -50, {{JAW, {-36, 0, 0}}}), _clings(20)},
             CLIP_HOLDS);
     }},
    {"_gStingerBrainEvent3Clip",
     [] {
         return _hangs({_clings(0), _pose(10, 90, 30, 0), _pose(16, 40, 60, -40, {}, {0, 900, 0})},
                       CLIP_HOLDS);
     }},
};

// --- The heroine

PersonPose _looksUp(float turn = 0) {
    PersonPose pose;
    pose.waist = {6, turn, 0};
    pose.head = {34, turn, 0};
    return pose;
}
PersonPose _isStruck() {
    PersonPose pose;
    pose.hips = {0, 90, -90};
    pose.hipsTurn = {14, 14, 0};
    pose.waist = {14, 8, 0};
    pose.head = {20, -16, 10};
    pose.right = {.forward = 40, .out = 40, .bend = 60};
    pose.left = {.forward = 60, .out = 24, .bend = 90};
    // Only the right foot is set back, by 160, which catches her as the hips go 90 down and 90
    // back.
    pose.rightFoot.at.z = -160;
    return pose;
}
PersonPose _holdsShoulder() {
    PersonPose pose;
    pose.hips = {0, 50, 0};
    pose.waist = {-10, 0, 0};
    pose.head = {-6, 0, 0};
    pose.left = {.forward = 50, .out = 0, .bend = 120};
    return pose;
}
RecordArrays _person(const std::vector<PersonKey>& keys) {
    return personClip(keys, CLIP_HOLDS);
}
const ClipContent _gPlayerClips[] = {
    {"CY_actors_actor_341300_actor_341300_gKesraStandClip",
     [] {
         return _person({{0, {}}, {10, {}}});
     }},
    {"_gShelterB2NorthMaintenanceWalkwayPlayerHitByStingerClip",
     [] {
         // The struck pose comes twice, so she stays in it for 10 frames before she reaches for
         // her shoulder. The next clip starts from that last pose.
         return _person({{0, _looksUp()}, {5, _isStruck()}, {10, _isStruck()}, {16, _holdsShoulder()}});
     }},
    {"_gShelterB2NorthMaintenanceWalkwayPlayerStingerCue5Clip",
     [] {
         return _person({{0, _holdsShoulder()}, {14, _looksUp(20)}, {20, _looksUp(-10)}});
     }},
    {"_gShelterB2NorthMaintenanceWalkwayPlayerHearStingerSpeakClip",
     [] {
         return _person({{0, _looksUp()}, {20, _looksUp(-14)}, {24, {}}});
     }},
    {"_gShelterB2NorthMaintenanceWalkwayPlayerTurnToStingerClip",
     [] {
         // Frames are counted from key to key here too: 16 and then 10 make 26.
         return _person({{0, {}}, {16, _looksUp(10)}, {10, _looksUp()}});
     }},
};

} // namespace
