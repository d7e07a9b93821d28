// Golems: soldiers in armour, with a beam sword or a grenade launcher on the right arm. Rooks are heavier and
// have a shield on the left one.
#include "discmake/content/figures/creatures/stranger_moves.h"

namespace {

// Builds the golems' bodies and weapons, and the clips that move them. The bodies start from
// person(), so poses made for people fit them, and armour is then laid over or put in place of its
// solids. The pose functions mostly copy STANDS and change what differs, often scaled by one
// number for depth, kick or strength. Clips are lists of keys, a count of frames and a pose, which
// _holds() and _loops() hand to personClip(); walking and running come from the gait functions
// instead. Clips that the game plays in a row share the pose where one ends and the next begins,
// so such a pose has to change in both.
constexpr u32 SUIT = hide(104, 106, 116), DARK = metal(96, 100, 110), STEEL = metal(190, 196, 204),
              VISOR = color(255, 96, 44), BEAM = color(190, 230, 255), CORE = color(255, 255, 255),
              BRASS = metal(222, 184, 104);

// --- Figures. They have the bones of people.

Solid _helmet(u32 armour) {
    // The visor lies right on the helmet: at y -158, between the rings at -110 and -190, the front
    // is at about 9.6 + 102 = 111.6, and the patch is at 112. A thicker helmet would swallow it.
    // The neck reaches up to -70, 20 past the helmet's lower rim, so no gap shows.
    return joined({patch({0, -158, 112}, 58, 10, VISOR), box({0, -96, 88}, {34, 34, 26}, DARK),
                   tube({{{0, -50, 16}, 62, 66},
                         {{0, -110, 12}, 90, 96},
                         {{0, -190, 8}, 96, 106},
                         {{0, -262, -4}, 66, 76},
                         {{0, -290, -8}, 0, 0}},
                        armour, {.sides = 10, .back = shaded(armour, 70)}),
                   limb({0, 25, -8}, {0, -70, 6}, 56, 54, SUIT)});
}
Solid _breastplate(u32 armour, float wide) {
    // The steel strip's depth grows with `wide` as the plate's does, to stay in front of it. For a
    // pawn it ends at 126 where the plate is at about 123. Heights aren't scaled, so a rook is
    // broader but no taller.
    return joined({box({0, -140, 116 * wide}, {16, 92, 10}, STEEL),
                   ball({0, -170, -110 * wide}, {100, 110, 60}, DARK, 8),
                   tube({{{0, 26, 0}, 138 * wide, 96 * wide},
                         {{0, -90, 4}, 176 * wide, 122 * wide},
                         {{0, -200, 4}, 184 * wide, 116 * wide},
                         {{0, -276, -6}, 120 * wide, 84 * wide},
                         {{0, -296, -8}, 0, 0}},
                        armour, {.sides = 10, .back = shaded(armour, 70)})});
}

/// `wide` is 1 for a pawn.
Figure _golem(u32 armour, float wide) {
    // The whole person takes the suit's colour first, so that whatever the armour leaves open
    // looks like the suit. A rook's width comes to 1.08 * 1.18, about 1.27.
    Figure golem = person({.skin = SUIT,
                           .hair = SUIT,
                           .coat = SUIT,
                           .shirt = SUIT,
                           .trousers = SUIT,
                           .shoes = DARK,
                           .cut = HAIR_NONE,
                           .width = 1.08f * wide});
    // Chest and head are replaced outright; the arms and legs below keep their solids and get
    // armour joined to them.
    golem[PERSON_CHEST].solid = _breastplate(armour, wide);
    golem[PERSON_HEAD].solid = _helmet(armour);
    // Counts on an arm's parts following each other in the person's list: arm + 1 gets the
    // shoulder guard, arm + 2 the sleeve. The legs below count on the same with leg and leg + 1.
    for (const u32 arm : {PERSON_RIGHT_ARM, PERSON_LEFT_ARM}) {
        const Solid guard = joined({ball({0, 10, 0}, {92 * wide, 84 * wide, 96 * wide}, armour, 8)});
        golem[arm + 1].solid = joined({guard, golem[arm + 1].solid});
        golem[arm + 2].solid =
            joined({limb({0, 20, 0}, {0, 215, 0}, 58 * wide, 50 * wide, armour, 8), golem[arm + 2].solid});
    }
    for (const u32 leg : {PERSON_RIGHT_LEG, PERSON_LEFT_LEG}) {
        golem[leg].solid = joined({box({0, 150, 70 * wide}, {50, 110, 18}, armour), golem[leg].solid});
        golem[leg + 1].solid =
            joined({ball({0, 0, 34}, {54, 58, 40}, STEEL, 8),
                    limb({0, 60, 10}, {0, 360, 8}, 72 * wide, 58 * wide, armour, 8), golem[leg + 1].solid});
    }
    return golem;
}

/// From the hand to where the game has the blade's end.
Figure _sword() {
    // Core and beam start at the same point, and the core is the thinner one all along and ends 5
    // sooner, so it stays within the beam. Both far ends have to move together if the blade's end
    // does.
    return {
        {0,
         {},
         joined({limb({0, 205, -30}, {0, 262, 10}, 22, 22, STEEL, 6), box({0, 268, 10}, {46, 12, 30}, BRASS),
                 limb({0, 270, 12}, {0, 1085, 180}, 9, 2, CORE, 4),
                 limb({0, 270, 12}, {0, 1090, 181}, 22, 5, BEAM, 6)})}};
}
Figure _launcher() {
    // The barrel runs beside the arm, 84 in front of its axis. The muzzle ring starts at 430, 30
    // before the barrel ends, so that the two overlap.
    Solid launcher = joined({limb({0, -70, 84}, {0, 460, 84}, 50, 50, DARK, 10),
                             limb({0, 430, 84}, {0, 500, 84}, 62, 62, STEEL, 10),
                             ball({0, 190, 96}, {96, 84, 96}, STEEL, 8)});
    for (const float x : {-60.0f, 60.0f}) {
        launcher = joined({box({x, 190, 96}, {22, 70, 60}, BRASS), launcher});
    }
    return {{0, {}, launcher}};
}
/// Flies along its y axis.
Figure _grenade() {
    return {{0,
             {},
             joined({limb({0, -40, 0}, {0, 40, 0}, 34, 34, BRASS, 8),
                     limb({0, 40, 0}, {0, 92, 0}, 34, 6, DARK, 8),
                     limb({0, -62, 0}, {0, -40, 0}, 22, 30, VISOR, 6)})}};
}
/// Outside of the left forearm.
Figure _shield() {
    // The negative x is the outer side. The shield's face is at -86 - 18 = -104 in the middle, and
    // the boss stands out from it to -124. Both ends of the plate lie closer to the arm, at -70,
    // which gives it its curve.
    return {{0,
             {},
             joined({ball({-104, 110, 0}, {20, 46, 46}, VISOR, 8), box({-92, 110, 0}, {10, 330, 30}, STEEL),
                     tube({{{-70, -300, 0}, 12, 60},
                           {{-82, -180, 0}, 16, 200},
                           {{-86, 110, 0}, 18, 230},
                           {{-82, 340, 0}, 16, 170},
                           {{-70, 500, 0}, 10, 20}},
                          metal(170, 66, 60), {.sides = 8})})}};
}

constexpr u32 PAWN_ARMOUR = metal(170, 186, 146), ROOK_ARMOUR = metal(206, 112, 92);
const FigureContent _gFigures[] = {
    {"_gGolemPawnBody", [] { return _golem(PAWN_ARMOUR, 1); }},
    {"_gGolemRookBody", [] { return _golem(ROOK_ARMOUR, 1.18f); }},
    {"_gGolemBeamSword", _sword},
    {"_gGolemRookShield", _shield},
    {"_gGolemGrenadeLauncher", _launcher},
    {"gGolemGrenade", _grenade},
};

// --- Poses

constexpr PersonPose STANDS = {
    .hips = {0, 34, 0},
    .waist = {-5, 0, 0},
    .right = {.forward = 10, .out = 20, .bend = 54},
    .left = {.forward = 10, .out = 18, .bend = 66},
    .rightFoot = {{130, 0, -60}, 0, 16},
    .leftFoot = {{-130, 0, 70}, 0, 10},
};

// The chest follows with a quarter of the head's turn. breath lowers the hips while the feet keep
// their places: _looks(6, 8) has the hips at 42 instead of 34 and the chest at 1.5 degrees.
PersonPose _looks(float turn, float breath = 0) {
    PersonPose pose = STANDS;
    pose.hips.y += breath;
    pose.chest = {-breath / 3, turn / 4, 0};
    pose.head = {0, turn, 0};
    return pose;
}
/// Its shield before it, its arm drawn back.
PersonPose _drawsBack(float depth) {
    // A depth of 1 is the full draw, and the clips go up to 1.2 to overshoot. Depth 0 isn't quite
    // STANDS: the hips are at 40, and the left arm already holds the shield closer. The head turns
    // 30 against the chest's -34, so it goes on facing nearly ahead.
    PersonPose pose = STANDS;
    pose.hips = {0, 40 + 90 * depth, -40 * depth};
    pose.chest = {-12 * depth, -34 * depth, 0};
    pose.head = {8 * depth, 30 * depth, 0};
    pose.right = {.forward = 10 + 40 * depth, .out = 20 + 50 * depth, .bend = 54 + 30 * depth};
    pose.left = {.forward = 10 + 46 * depth, .out = 10, .bend = 76};
    pose.leftFoot.at.z += 120 * depth;
    return pose;
}
// The lunge itself is fixed: hips 320 ahead, right foot at 430. `through` moves just chest, head
// and sword arm, the arm from 96 down to 56, so between two of these keys the cut goes on while
// the legs stand.
PersonPose _strikes(float through) {
    PersonPose pose = STANDS;
    pose.hips = {0, 150, 320};
    pose.hipsTurn = {-8, 0, 0};
    pose.waist = {-20, 10, 0};
    pose.chest = {-14, 40 * through, 0};
    pose.head = {24, -30 * through, 0};
    pose.right = {.forward = 96 - 40 * through, .out = 10 - 30 * through, .bend = 8};
    pose.left = {.forward = -30, .out = 34, .bend = 40};
    pose.rightFoot.at.z = 430;
    pose.leftFoot.at.z = 20;
    return pose;
}
PersonPose _raises() {
    PersonPose pose = STANDS;
    pose.hips = {0, 40, -60};
    pose.waist = {10, 0, 0};
    pose.chest = {8, -26, 0};
    pose.right = {.forward = 168, .out = 26, .bend = 50};
    pose.left = {.forward = 56, .out = 12, .bend = 60};
    return pose;
}
/// The launcher ahead and a little down, so that a grenade, which leaves it upwards, meets her chest.
PersonPose _aims(float kick = 0) {
    // Arm and elbow together make 44 + 32 = 76 degrees, somewhat short of level. A full kick adds
    // 10 to that and pushes the hips 14 back.
    PersonPose pose = STANDS;
    pose.hips = {0, 60, -14 * kick};
    pose.waist = {-4 + 4 * kick, 0, 0};
    pose.head = {4, 0, 0};
    pose.right = {.forward = 44 + 4 * kick, .out = -4, .bend = 32 + 6 * kick};
    pose.left = {.forward = 50, .out = 4, .bend = 62};
    pose.leftFoot.at.z = 150;
    pose.rightFoot.at.z = -140;
    return pose;
}
// The sign says which way it goes: above 0 it is thrown backwards and the right foot steps back to
// catch it, below 0 all of that is mirrored to the front. The size says how hard.
PersonPose _reels(float side) {
    PersonPose pose = STANDS;
    pose.hips = {0, 80, -90 * side};
    pose.hipsTurn = {10 * side, 0, 0};
    pose.waist = {16 * side, 10, 0};
    pose.head = {24 * side, -16, 10};
    pose.right = {.forward = 24, .out = 46, .bend = 60};
    pose.left = {.forward = 34, .out = 40, .bend = 70};
    pose.rightFoot.at.z = -170 * side;
    return pose;
}
PersonPose _slumps(float sway) {
    PersonPose pose = STANDS;
    pose.hips = {sway, 150, 0};
    pose.waist = {-30, 0, sway / 4};
    pose.chest = {-22, 0, 0};
    pose.head = {-34, sway, 0};
    pose.right = {.forward = 34, .out = 10, .bend = 50};
    pose.left = {.forward = 36, .out = 12, .bend = 30};
    return pose;
}
// Strength may be negative: then waist, chest and head bend forwards instead of back, which the
// release clip uses to fling the scream out.
PersonPose _screams(float strength) {
    PersonPose pose = STANDS;
    pose.hips = {0, 40 + 30 * strength, 0};
    pose.waist = {16 * strength, 0, 0};
    pose.chest = {18 * strength, 0, 0};
    pose.head = {30 * strength, 0, 0};
    pose.right = {.forward = -10, .out = 30 + 40 * strength, .bend = 60};
    pose.left = {.forward = 40, .out = 20 + 20 * strength, .bend = 80};
    return pose;
}
// Starts from an empty pose and not from STANDS, as nothing of the stance is left. `kick` jerks
// head and right arm by that many degrees and lifts the left foot.
PersonPose _liesOnFace(float kick = 0) {
    PersonPose pose;
    pose.hips = {0, 800, 90};
    pose.hipsTurn = {-88, 0, 0};
    pose.head = {20 + kick, 24, 0};
    pose.right = {.forward = 140 + kick, .out = 36, .bend = 30};
    pose.left = {.forward = 30, .out = 36, .bend = 16};
    pose.rightFoot = {{120, 0, -800}, -88, 12};
    pose.leftFoot = {{-110, -kick, -820}, -88, 10};
    return pose;
}
// The way between kneeling and lying on its face: -44 is half of the -88 degrees in _liesOnFace(),
// and the hips are on their way down to 800.
PersonPose _sinksForwards() {
    PersonPose pose = strangers::kneels();
    pose.hipsTurn = {-44, 0, 0};
    pose.hips = {0, 540, 60};
    return pose;
}

// --- Clips. The game counts their frames, the comments tell which ones matter. Where a clip takes a while to
// take over from the one before, it begins so much later.

constexpr float TAKES_OVER = 8, HIT_TAKES_OVER = 4;

// A key's number counts the frames from the key before it, so a clip's times are running sums. The
// first key is at 0, and the last pose stays.
RecordArrays _holds(const std::vector<PersonKey>& keys) {
    return personClip(keys, CLIP_HOLDS);
}
// Here the first key has a count of its own, for the way back from the last pose to the first. The
// counts add up to one round.
RecordArrays _loops(const std::vector<PersonKey>& keys) {
    return personClip(keys, CLIP_LOOPS);
}

RecordArrays _rests() {
    return _loops({{30, _looks(0)}, {30, _looks(6, 8)}});
}
RecordArrays _walks() {
    constexpr u32 FRAMES = 40;
    std::vector<Posture> frames = gaitPostures(
        {.speed = 20, .frames = FRAMES, .lift = 70, .lean = 5, .sway = 6, .armSwing = 8, .upper = STANDS});
    // The two steps sound half a round apart, in frames 2 and 22. The cues have to be set before
    // the postures are baked.
    frames[2].cue = CUE_RIGHT_STEP;
    frames[FRAMES / 2 + 2].cue = CUE_LEFT_STEP;
    return bakedClip(person({}), frames, CLIP_LOOPS);
}
/// It sets off in frame 70.
RecordArrays _windsUp() {
    // The deepest draw falls on the frame in which it sets off: 22 + 30 + 10 = 62, and 8 for
    // taking over make 70. It ends in _drawsBack(1), where the run goes on.
    return _holds({{0, STANDS},
                   {30 - TAKES_OVER, _drawsBack(0.6f)},
                   {30, _drawsBack(1)},
                   {10, _drawsBack(1.2f)},
                   {20, _drawsBack(1)}});
}
RecordArrays _runs() {
    // The upper body stays in the pose that the wind-up ends with and the slash begins with.
    // armSwing is 0 so that the gait doesn't move the drawn arm.
    return gaitClip({.speed = 132,
                     .frames = 14,
                     .stance = 0.4f,
                     .lift = 120,
                     .heel = 50,
                     .lean = 18,
                     .bounce = 20,
                     .armSwing = 0,
                     .upper = _drawsBack(1)});
}
/// It hurts from frame 13 to frame 29.
RecordArrays _slashes() {
    // Begins in the pose of the run. The blade is halfway in frame 15 and through in frame 22, and
    // the pose is then held until 38, well past the last frame that hurts.
    return _holds({{0, _drawsBack(1)},
                   {10, _raises()},
                   {5, _strikes(0.4f)},
                   {7, _strikes(1)},
                   {16, _strikes(1)},
                   {22, STANDS}});
}

// Pawn and rook names, and names with and without the underscore, often share one builder. A
// change to _windsUp(), _runs() or _slashes() therefore reaches both kinds of golem.
const ClipContent _gClips[] = {
    {"gGolemIdleClip", _rests},
    {"_gGolemIdleClip", _rests},
    {"gGolemWalkClip", _walks},
    {"_gGolemWalkClip", _walks},
    // Half a turn in 35 frames.
    {"_gGolemTurnClip",
     [] {
         // The feet are lifted by turns, 60 high, and nothing here turns the body. One round takes
         // 24 frames, so half a turn shows about one and a half rounds.
         PersonPose steps = STANDS, follows = STANDS;
         steps.rightFoot.at = {140, -60, 40};
         follows.leftFoot.at = {-140, -60, -40};
         return _loops({{6, STANDS}, {6, steps}, {6, STANDS}, {6, follows}});
     }},
    // It looks about for 96 frames.
    {"_gGolemListenClip",
     [] {
         // 8 + 20 + 24 + 20 + 16 make 88 frames, and the 8 for taking over bring it to 96.
         return _holds({{0, STANDS},
                        {16 - TAKES_OVER, _looks(-44)},
                        {20, _looks(-40, 6)},
                        {24, _looks(46)},
                        {20, _looks(40, 6)},
                        {16, STANDS}});
     }},

    {"gGolemStaggerClip",
     [] {
         return _holds({{0, STANDS}, {6, _reels(0.7f)}, {18, _reels(0.5f)}, {31, STANDS}});
     }},
    {"gGolemRecoilFrontClip",
     [] {
         return _holds({{0, STANDS}, {7, _reels(1.3f)}, {20, _reels(1)}, {20, _slumps(0)}, {33, STANDS}});
     }},
    {"gGolemRecoilBehindClip",
     [] {
         return _holds({{0, STANDS}, {7, _reels(-1.2f)}, {18, _reels(-0.8f)}, {34, STANDS}});
     }},
    {"gGolemBuildupClip",
     [] {
         return _loops({{24, _slumps(24)}, {24, _slumps(-24)}});
     }},

    // On its knees in frame 20, on its back in frame 44.
    {"_gGolemFallBehindClip",
     [] {
         // The kneeling pose comes at 16 + 4 = 20, is held for 10 frames, and 14 later it lies, in
         // frame 44. The raised value after that is the bounce.
         return _holds({{0, STANDS},
                        {20 - HIT_TAKES_OVER, strangers::kneels()},
                        {10, strangers::kneels()},
                        {14, strangers::lies()},
                        {6, strangers::lies(14)},
                        {16, strangers::lies()}});
     }},
    {"_gGolemDownedHitBehindClip",
     [] {
         return _holds({{0, strangers::lies()}, {5, strangers::lies(26)}, {11, strangers::lies()}});
     }},
    {"_gGolemWritheBehindClip",
     [] {
         return _loops({{5, strangers::lies()}, {5, strangers::lies(18)}});
     }},
    {"_gGolemLieBehindClip",
     [] {
         // Two equal keys give the clip a length of 4 frames without any movement.
         return _holds({{0, strangers::lies()}, {4, strangers::lies()}});
     }},
    // On its face in frame 25.
    {"_gGolemFallFrontClip",
     [] {
         // Kneeling in frame 8 + 4 = 12, tipping over in 19, on its face in 25. The pose with 12
         // is the bounce.
         return _holds({{0, STANDS},
                        {12 - HIT_TAKES_OVER, strangers::kneels()},
                        {7, _sinksForwards()},
                        {6, _liesOnFace()},
                        {6, _liesOnFace(12)},
                        {18, _liesOnFace()}});
     }},
    {"_gGolemDownedHitFrontClip",
     [] {
         return _holds({{0, _liesOnFace()}, {6, _liesOnFace(26)}, {16, _liesOnFace()}});
     }},
    {"_gGolemWritheFrontClip",
     [] {
         return _loops({{5, _liesOnFace()}, {5, _liesOnFace(18)}});
     }},
    {"_gGolemLieFrontClip",
     [] {
         return _holds({{0, _liesOnFace()}, {4, _liesOnFace()}});
     }},

    {"gGolemPawnBeamSwordChargeWindupClip", _windsUp},
    {"_gGolemRookBeamSwordChargeWindupClip", _windsUp},
    {"gGolemPawnBeamSwordChargeRunClip", _runs},
    {"_gGolemRookBeamSwordChargeRunClip", _runs},
    {"gGolemPawnBeamSwordChargeSlashClip", _slashes},
    {"_gGolemRookBeamSwordChargeSlashClip", _slashes},
    // It hurts from frame 40 to frame 46, and steps ahead with it.
    {"gGolemSwordSwingClip",
     [] {
         // With the 8 for taking over, the sword is up in frame 22, stays there until 38, and
         // comes down by 41 and 47, around the frames that hurt. It ends in _strikes(1), where the
         // recovery starts.
         return _holds({{0, STANDS},
                        {22 - TAKES_OVER, _raises()},
                        {16, _raises()},
                        {3, _strikes(0.3f)},
                        {6, _strikes(1)}});
     }},
    {"gGolemSwingRecoverClip",
     [] {
         // The blade drifts on to 1.1 for 30 frames before the arm comes back, so the weight of
         // the swing shows.
         return _holds({{0, _strikes(1)}, {30, _strikes(1.1f)}, {34, _drawsBack(0.3f)}, {30, STANDS}});
     }},

    {"_gGolemPawnGrenadeLauncherBurstStartClip",
     [] {
         return _holds({{0, STANDS}, {18, _aims()}, {2, _aims()}});
     }},
    {"_gGolemPawnGrenadeLauncherBackAwayClip",
     [] { return gaitClip({.speed = -22, .frames = 36, .armSwing = 0, .upper = _aims()}); }},
    // A grenade leaves in frame 0, the next one in frame 2.
    {"_gGolemFireClip",
     [] {
         // The kick peaks in frame 2 and is gone in frame 6. The 20 still frames after it keep the
         // aim.
         return _holds({{0, _aims()}, {2, _aims(1)}, {4, _aims()}, {20, _aims()}});
     }},
    {"_gGolemBurstCancelClip",
     [] {
         return _holds({{0, _aims()}, {25, STANDS}});
     }},
    // It opens in frame 26; 135 frames in all.
    {"_gGolemPawnGrenadeLauncherReloadClip",
     [] {
         PersonPose opens = _aims(), loads = opens;
         opens.right = {.forward = 30, .out = -6, .bend = 100};
         opens.left = {.forward = 40, .out = -10, .bend = 100};
         opens.head = {-24, 20, 0};
         // Copied after `opens` is finished, so both share the head and the right arm with the
         // weapon. From one to the other just the left hand moves, twice there and back. The
         // counts below add up to the 135.
         loads = opens;
         loads.left = {.forward = 10, .out = 10, .bend = 60};
         return _holds(
             {{0, _aims()}, {26, opens}, {24, loads}, {24, opens}, {20, loads}, {20, opens}, {21, STANDS}});
     }},
    // It hurts from frame 36 to frame 47.
    {"_gGolemLauncherStrikeClip",
     [] {
         // With the 8 for taking over, the arm is drawn back furthest in frame 34, and the blow
         // runs from 40 to 48.
         return _holds({{0, STANDS},
                        {18 - TAKES_OVER, _drawsBack(1.1f)},
                        {16, _drawsBack(1.2f)},
                        {6, _strikes(0.4f)},
                        {8, _strikes(1)},
                        {30, _strikes(0.9f)},
                        {52, STANDS}});
     }},

    // It trembles for 150 frames.
    {"_gGolemRookScreamChargeClip",
     [] {
         std::vector<PersonKey> keys = {{0, STANDS}};
         for (s32 i = 1; i <= 15; i++) {
             const float strength = static_cast<float>(i) / 15;
             // The tremble: odd keys take the full strength, even ones 0.12 less, so it jerks to
             // and fro while it rises: 0.07, 0.01, 0.2, 0.15 and so on. The count of 15 is odd, so
             // the last key is the full _screams(1), with which the release clip starts.
             keys.push_back({10, _screams(i & 1 ? strength : strength - 0.12f)});
         }
         return _holds(keys);
     }},
    {"gGolemScreamReleaseClip",
     [] {
         // At -0.9 the body bends forwards, but the head would drop to -27 degrees with it. It is
         // set to 26 so that the face stays up while it cries.
         PersonPose cries = _screams(-0.9f);
         cries.head = {26, 0, 0};
         return _holds({{0, _screams(1)}, {4, cries}, {20, cries}});
     }},
    {"gGolemScreamRecoverClip",
     [] {
         return _holds(
             {{0, _screams(0.6f)}, {8, _reels(1)}, {22, _slumps(16)}, {22, _slumps(-16)}, {27, STANDS}});
     }},
};

} // namespace
