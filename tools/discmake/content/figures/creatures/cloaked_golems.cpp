// The golem knight and the bishop: one figure in smooth armour, whose faces are all cloaked, so it has few.
// Where its clips have her, hers beside them have the same times and places.
#include "discmake/content/figures/creatures/stranger_moves.h"

namespace {

// --- The figure has the bones of people.

constexpr u32 ARMOUR = metal(255, 255, 255), SUIT = hide(150, 150, 150), VISOR = color(255, 255, 255);

// Up is negative y, here and in the poses: the crown is at -310, where the last ring shrinks to a
// point and closes the helmet.
Solid _helmet() {
    return joined({patch({0, -150, 124}, 74, 8, VISOR), // before the rest, which is as near
                   tube({{{0, 30, -10}, 62, 62},
                         {{0, -70, 14}, 78, 84},
                         {{0, -150, 12}, 96, 110},
                         {{0, -240, -2}, 84, 112},
                         {{0, -300, -40}, 34, 56},
                         {{0, -310, -60}, 0, 0}},
                        ARMOUR, {.sides = 8})});
}
Solid _cuirass() {
    return joined({tube({{{0, 40, 0}, 150, 104},
                         {{0, -110, 8}, 212, 150},
                         {{0, -230, 0}, 224, 132},
                         {{0, -300, -10}, 90, 80}},
                        ARMOUR, {.sides = 8})});
}

// Only the solids are replaced: the joints stay where person() puts them, so the poses and clips
// of people fit. A part that gets no solid below stays empty but still carries the parts after it.
Figure _golem() {
    Figure golem = person({});
    for (FigurePart& part : golem) {
        part.solid.clear();
    }
    golem[PERSON_HIPS].solid =
        tube({{{0, 110, 0}, 126, 100}, {{0, -90, 0}, 146, 104}}, SUIT, {.sides = 8, .isCapped = false});
    golem[PERSON_WAIST].solid =
        tube({{{0, 90, 0}, 140, 100}, {{0, -190, 0}, 150, 104}}, SUIT, {.sides = 8, .isCapped = false});
    golem[PERSON_CHEST].solid = _cuirass();
    golem[PERSON_HEAD].solid = _helmet();
    for (const u32 arm : {PERSON_RIGHT_ARM, PERSON_LEFT_ARM}) {
        // Each limb ends at the next part's own place, measured from this one, so upper arm,
        // forearm and hand meet at the joints even if person() changes its lengths.
        golem[arm + 1].solid = joined({ball({0, 10, 0}, {112, 100, 112}, ARMOUR, 6),
                                       limb({0, 0, 0}, golem[arm + 2].at, 62, 54, SUIT, 6)});
        golem[arm + 2].solid = limb({0, -10, 0}, golem[arm + 3].at, 78, 62, ARMOUR, 6);
        golem[arm + 3].solid = limb({0, -10, 0}, {0, 150, 20}, 56, 40, ARMOUR, 6);
    }
    for (const u32 leg : {PERSON_RIGHT_LEG, PERSON_LEFT_LEG}) {
        golem[leg].solid = limb({0, -20, 0}, golem[leg + 1].at, 108, 74, SUIT, 6);
        golem[leg + 1].solid = limb({0, -30, 10}, golem[leg + 2].at, 92, 64, ARMOUR, 6);
        golem[leg + 2].solid = box({0, 40, 60}, {58, 40, 128}, ARMOUR);
    }
    return golem;
}
const FigureContent _gGolem("actor_402200/_gGolemBody", _golem, {}, FIGURE_CLOAKED);

// --- Poses

constexpr PersonPose STANDS = {
    .hips = {0, 34, 0},
    .waist = {-5, 0, 0},
    .right = {.forward = 14, .out = 22, .bend = 40},
    .left = {.forward = 14, .out = 22, .bend = 40},
    .rightFoot = {{140, 0, -60}, 0, 16},
    .leftFoot = {{-140, 0, 70}, 0, 10},
};

/// Its right wrist, and where her neck is then.
constexpr Point WRIST = {50, -1530, 470}, FIST = {50, -1570, 590};
// `height` lifts the wrist from 1250 above the floor at 0 to 1530 at 1, and to 1558 at 1.1.
// `squeeze` changes only how far the arms stand out, not the wrist's target, so her neck can stay
// at FIST while the grip tightens.
PersonPose _grips(float height, float squeeze = 0) {
    PersonPose pose = STANDS;
    pose.hips = {0, 40, 20};
    pose.chest = {-4, 16, 0};
    pose.head = {6 * height, -12, 0};
    pose.right = {
        .out = 30 + squeeze, .reach = 1, .wrist = {WRIST.x, -1250 + (WRIST.y + 1250) * height, WRIST.z}};
    pose.left = {.forward = -16, .out = 36 + squeeze, .bend = 70};
    return pose;
}
/// One hand far ahead, at her chest. Frames 20 to 27 are its right one's, 28 to 34 its left one's.
PersonPose _claws(float right) {
    // Any value but 0 means the right hand. The turns of hips, waist, chest and head mirror with
    // `side`, and the foot on the striking side is the one 430 ahead.
    const float side = right ? 1 : -1;
    PersonPose pose = STANDS;
    pose.hips = {0, 150, 330};
    pose.hipsTurn = {-10, 10 * side, 0};
    pose.waist = {-22, 12 * side, 0};
    pose.chest = {-12, 24 * side, 0};
    pose.head = {34, -30 * side, 0};
    const ArmPose ahead = {.forward = 104, .out = 0, .bend = 4},
                  back = {.forward = -30, .out = 50, .bend = 60};
    pose.right = right ? ahead : back;
    pose.left = right ? back : ahead;
    pose.rightFoot.at.z = right ? 430 : 100;
    pose.leftFoot.at.z = right ? 60 : 430;
    return pose;
}
// Positive y lowers the hips: depth 1 puts them at 180. Waist and chest bend by 42 degrees
// together and the head turns back 32 of them, so it keeps looking nearly ahead. Depth 0 is not
// STANDS, as the arms stay out and bent.
PersonPose _crouches(float depth) {
    PersonPose pose = STANDS;
    pose.hips = {0, 60 + 120 * depth, 0};
    pose.waist = {-24 * depth, 0, 0};
    pose.chest = {-18 * depth, 0, 0};
    pose.head = {32 * depth, 0, 0};
    pose.right = pose.left = {.forward = -24 * depth, .out = 40, .bend = 80};
    return pose;
}
// The low hips and the bent trunk of the crouch remain; the arms and feet set here replace its
// own.
PersonPose _rams() {
    PersonPose pose = _crouches(1.2f);
    pose.hips.z = 200;
    pose.right = pose.left = {.forward = 92, .out = 26, .bend = 70};
    pose.rightFoot.at.z = 420;
    pose.leftFoot.at.z = -240;
    return pose;
}

// For clips that play once. Each key's number counts frames since the key before it, so the first
// has 0 and the later ones add up.
RecordArrays _holds(const std::vector<PersonKey>& keys) {
    return personClip(keys, CLIP_HOLDS);
}
RecordArrays _seizes() {
    // The hand closes on her at frame 10 with the wrist still low, and lifts her until frame 41.
    return _holds({{0, STANDS}, {10, _grips(0)}, {31, _grips(1)}});
}
RecordArrays _squeezes() {
    // In a loop the first key has a time too, for the way back from the last one: a round takes 6
    // + 9 = 15 frames.
    return personClip({{6, _grips(1)}, {9, _grips(1, 14)}}, CLIP_LOOPS);
}
/// She dies in frame 26.
RecordArrays _closesFist() {
    // The fist tightens slowly to 10 and then jumps to 40 within 4 frames, which is the moment
    // that kills her. The long last key eases it a little while she hangs.
    return _holds({{0, _grips(1)}, {22, _grips(1.1f, 10)}, {4, _grips(1.1f, 40)}, {60, _grips(1, 30)}});
}
/// It opens its hand, and she falls with frame 20.
RecordArrays _letsGo() {
    // A squeeze below 0 draws the right arm in, from 30 to 10. It dips at frame 24, stands at 94
    // and keeps still until 105.
    return _holds({{0, _grips(1)}, {12, _grips(1, -20)}, {12, _crouches(0.4f)}, {70, STANDS}, {11, STANDS}});
}
RecordArrays _advances() {
    return gaitClip({.speed = 120,
                     .frames = 18,
                     .stance = 0.42f,
                     .lift = 110,
                     .heel = 46,
                     .lean = 16,
                     .bounce = 18,
                     .armSwing = 16,
                     .upper = _crouches(0.5f)});
}
/// It leaps ahead in frames 4 to 20, and hurts until frame 32.
RecordArrays _charges() {
    // The ram is reached at frame 16 and held to 32 by giving the same pose twice; without the
    // second key it would start to draw back at once.
    return _holds({{0, _crouches(1)},
                   {4, _crouches(1.3f)},
                   {12, _rams()},
                   {16, _rams()},
                   {20, _crouches(1)},
                   {38, STANDS},
                   {20, STANDS}});
}
RecordArrays _strikes() {
    // The right hand is out at frame 19 and held to 26. Only 2 frames lead over to the left one,
    // which is held from 28 to 35.
    return _holds({{0, STANDS},
                   {12, _crouches(0.6f)},
                   {7, _claws(1)},
                   {7, _claws(1)},
                   {2, _claws(0)},
                   {7, _claws(0)},
                   {30, STANDS}});
}

// --- She, in its hand: so far behind where she stood, and off the floor

PersonPose _isHeld(float height, float struggle) {
    constexpr float DISTANCE = 1450, NECK = 1450;
    // This brings her neck, 1450 above her own place, to the golem's FIST, with the two of them
    // 1450 apart. At height 1 that is {-50, -120, -860}: 120 off the floor and 860 back. At 0.1 it
    // is a tenth of each.
    const Point moved = {-FIST.x * height, (FIST.y + NECK) * height, (FIST.z - DISTANCE) * height};
    PersonPose pose;
    pose.hips = moved;
    pose.hipsTurn = {6 * height, 0, 4 * struggle};
    pose.head = {24 * height, 10 * struggle, 0};
    pose.right = {.forward = 150 * height, .out = 30, .bend = 130 * height};
    pose.left = {.forward = 150 * height, .out = 34, .bend = 130 * height};
    // Feet are placed from where she stood and not from her hips, so `moved` has to be added, or
    // her legs would stay behind. A struggle of 1 puts the right foot ahead and -1 the left, which
    // makes her kick.
    pose.rightFoot = {moved + Point{80, -20 * height, 60 * struggle}, -30 * height, 4};
    pose.leftFoot = {moved + Point{-80, -20 * height, -60 * struggle}, -30 * height, 4};
    return pose;
}
PersonPose _hangsLimp() {
    PersonPose pose = _isHeld(1, 0);
    pose.head = {-50, 20, 20};
    pose.right = pose.left = {.forward = 4, .out = 6, .bend = 8};
    return pose;
}
/// On her knees, below where she hung.
PersonPose _isDropped(float knees) {
    PersonPose pose = _isHeld(1, 0);
    // She keeps the 860 back from being held, but her hips now count from the floor. On her knees
    // the right foot is at -860 - 240 = -1100 and the left at -800; standing, both are at -860, so
    // she ends there and not where she began.
    pose.hips.y = 400 * knees;
    pose.hipsTurn = {-20 * knees, 0, 0};
    pose.head = {-30 * knees, 0, 0};
    pose.right = pose.left = {.forward = 30 * knees, .out = 12, .bend = 30};
    pose.rightFoot = {{90, 0, pose.hips.z - 240 * knees}, -50 * knees, 6};
    pose.leftFoot = {{-90, 0, pose.hips.z + 60 * knees}, 0, 6};
    return pose;
}

RecordArrays _isSeized() {
    return _holds({{0, {}}, {9, _isHeld(0.1f, 0.6f)}, {31, _isHeld(1, 1)}});
}
RecordArrays _struggles() {
    return personClip({{7, _isHeld(1, 1)}, {7, _isHeld(1, -1)}}, CLIP_LOOPS);
}
RecordArrays _dies() {
    // Two slow kicks reach frame 25, she goes limp by 28, and the repeated key keeps her hanging
    // until 88.
    return _holds({{0, _isHeld(1, 1)},
                   {12, _isHeld(1, -1)},
                   {13, _isHeld(1, 1)},
                   {3, _hangsLimp()},
                   {60, _hangsLimp()}});
}
/// She has come down in frame 20, and stands again in frame 88.
RecordArrays _isReleased() {
    // Held until frame 13, she stays on her knees from 20 to 46 and takes the remaining 42 frames
    // to rise.
    return _holds({{0, _isHeld(1, 0)},
                   {13, _isHeld(1, 0.4f)},
                   {7, _isDropped(1)},
                   {26, _isDropped(1)},
                   {42, _isDropped(0)}});
}

// Makes two entries with one maker, the second with the long prefix. `clip` must be a string
// literal, as the two are joined by standing side by side, and it needs no underscore in front,
// since the prefix ends in one.
#define BY_BOTH(clip, make)                                                                                  \
    {clip, make}, {                                                                                          \
        "CY_actors_actor_403900_actor_403900_" clip, make                                                    \
    }
// Some makers serve several names, so a change to _letsGo alters both the release and the early
// one, and _advances both of its clips. When the times of a grab change, look at hers further down
// as well.
const ClipContent _gClips[] = {
    {"_gGolemGrabStartClip", _seizes},
    {"_gGolemGrabHoldClip", _squeezes},
    BY_BOTH("gGolemGrabKillClip", _closesFist),
    {"_gGolemGrabReleaseClip", _letsGo},
    {"_gGolemGrabEarlyReleaseClip", _letsGo},
    {"_gGolemStrikeClip", _strikes},
    {"CY_actors_actor_402200_actor_402200_gGolemAdvanceClip", _advances},
    {"CY_actors_actor_403900_actor_403900_gGolemAdvanceClip", _advances},
    {"_gGolemChargeClip", _charges},
    // As other golems do
    {"gActor402200GolemIdleClip", [] { return clipContent("gGolemIdleClip"); }},
    {"CY_actors_actor_403900_actor_403900_gGolemIdleClip", [] { return clipContent("gGolemIdleClip"); }},
    {"gActor402200GolemStaggerClip", [] { return clipContent("gGolemStaggerClip"); }},
    {"CY_actors_actor_403900_actor_403900_gGolemStaggerClip",
     [] { return clipContent("gGolemStaggerClip"); }},
    {"_gGolemHeavyFlinchFrontClip", [] { return clipContent("gGolemRecoilFrontClip"); }},
    {"_gGolemHeavyFlinchBehindClip", [] { return clipContent("gGolemRecoilBehindClip"); }},
    {"_gGolemRecoverClip", [] { return clipContent("gGolemBuildupClip"); }},
    // Hers
    {"_gGolemPlayerGrabStartClip", _isSeized},
    {"_gGolemPlayerGrabHoldClip", _struggles},
    BY_BOTH("gGolemPlayerGrabKillClip", _dies),
    {"_gGolemPlayerGrabReleaseClip", _isReleased},
};
#undef BY_BOTH

} // namespace
