// The three sucklers. Bone and blood suckler are one beast in two skins: a skull and a swollen belly on short
// legs. The mind suckler is a wasp with a bare brain. And what the heroine does with one at her side.
#include "discmake/content/figures/kit/creature_moves.h"
#include "discmake/content/figures/kit/person.h"

namespace {

// --- Bone and blood

enum SucklerPart : u32 { ROOT, TRUNK, HEAD, TAIL, LEFT_LEG, RIGHT_LEG };

// The colours in which the two beasts differ; their shape and their parts are the same.
struct Skin {
    u32 hide, belly, skull, eye;
};
constexpr Skin BONE = {hide(196, 184, 154), hide(150, 96, 84), color(232, 224, 196), color(250, 120, 40)},
               BLOOD = {hide(150, 34, 38), hide(206, 62, 54), color(214, 168, 150), color(250, 226, 90)};

// The part that HEAD turns. Skull, belly and ribs are one solid, so the belly swings along with
// each turn of the head.
Solid _skull(const Skin& skin) {
    Solid skull = joined({ball({0, -210, 150}, {150, 140, 170}, skin.skull, 10),
                          box({0, -120, 270}, {84, 40, 60}, skin.skull),
                          tube({{{0, 0, 0}, 190, 170},
                                {{0, -120, -30}, 236, 214},
                                {{0, -290, -60}, 200, 190},
                                {{0, -430, -70}, 110, 110},
                                {{0, -470, -70}, 0, 0}},
                               skin.hide, {.sides = 12, .front = skin.belly})});
    for (const float side : {-1.0f, 1.0f}) {
        skull = joined({ball({66 * side, -230, 288}, {34, 30, 26}, skin.eye, 6),
                        limb({46 * side, -84, 320}, {40 * side, 30, 336}, 16, 0, color(240, 236, 214), 4),
                        skull});
    }
    // Ribs over the belly
    for (const float high : {-60.0f, -150.0f}) {
        // Each rib is a ring 28 high, at 240 by 218 just wider than the belly, which measures 236
        // by 214 at its widest. A fatter belly would swallow the ribs. The rings need no caps, as
        // the belly fills them.
        skull = joined({tube({{{0, high - 14, -40}, 240, 218}, {{0, high + 14, -36}, 240, 218}}, skin.skull,
                             {.sides = 12, .isCapped = false}),
                        skull});
    }
    return skull;
}
// Modelled for the right side, with the foot further out than the hip; _suckler() mirrors it for
// the left. The foot's box ends at y 132 + 18 = 150, and the leg's 20 and the trunk's -170 bring
// that to 0, the height of the root.
Solid _leg(const Skin& skin) {
    return joined({limb({0, -20, 0}, {40, 60, 30}, 66, 40, skin.hide),
                   box({50, 132, 50}, {46, 18, 80}, skin.skull),
                   limb({40, 60, 30}, {50, 132, 20}, 36, 30, skin.skull)});
}
// The order must be that of SucklerPart: the clips name a part by its number, and the first value
// of each entry is the number of the part it hangs on.
Figure _suckler(const Skin& skin) {
    return {
        {ROOT, {}},
        {ROOT, {0, -170, 0}, ball({0, 0, -20}, {170, 90, 170}, skin.hide, 10)},
        {TRUNK, {0, -40, 0}, _skull(skin)},
        {TRUNK, {0, 10, -170}, limb({0, 0, 0}, {0, 40, -260}, 60, 0, skin.hide)},
        {TRUNK, {-120, 20, 0}, mirrored(_leg(skin))},
        {TRUNK, {120, 20, 0}, _leg(skin)},
    };
}
// The clips below are all made with this figure, those of the blood suckler too. That works
// because both skins have the same parts in the same places.
Figure _bone() {
    return _suckler(BONE);
}

// Its legs are folded under it.
KeyPose _naps(float frames, float breath = 0) {
    // breath lifts the nodding head a little: with 7 its turn goes from -26 to -19. The legs turn
    // by 62 in opposite directions, so both fold alike.
    return {
        frames,
        {{HEAD, {-26 + breath, 8, 0}}, {TAIL, {0, 50, 0}}, {LEFT_LEG, {0, 0, 62}}, {RIGHT_LEG, {0, 0, -62}}}};
}
// side is 1 or -1 for the two ends of a shudder. The head turns against the trunk, -9 to its 4.
KeyPose _trembles(float frames, float side) {
    return {
        frames,
        {{TRUNK, {0, 4 * side, 3 * side}}, {HEAD, {10, -9 * side, 5 * side}}, {TAIL, {-20, 20 * side, 0}}}};
}
/// With its teeth in her hips.
KeyPose _drinks(float frames, float gulp) {
    // gulp goes from -1 to 1: the trunk's turn moves between -30 and -18, the head's between -24
    // and -4, and the tail swings 12 to either side. The 290 ahead doesn't depend on it, so it
    // stays at her side while it drinks.
    return {frames,
            {{TRUNK, {-24 + 6 * gulp, 0, 0}},
             {HEAD, {-14 + 10 * gulp, 0, 0}},
             {TAIL, {30, 12 * gulp, 0}},
             {LEFT_LEG, {50, 0, -12}},
             {RIGHT_LEG, {50, 0, 12}}},
            {0, 0, 290},
            0,
            560};
}
// Adds `times` shudders of 3 frames to the end of its own copy of the keys, and starts with side
// -1. 34 of them last 102 frames.
std::vector<KeyPose> _andTrembles(std::vector<KeyPose> keys, s32 times) {
    for (s32 i = 0; i < times; i++) {
        keys.push_back(_trembles(3, i & 1 ? 1.0f : -1.0f));
    }
    return keys;
}

const ClipContent _gClips[] = {
    {"_gSucklerBoneHangClip", [] { return CreatureMoves(_bone()).rest(); }},
    // Its steps are heard in poses 17 and 21, and in 13 and 18.
    {"_gSucklerBoneWalkClip", [] { return CreatureMoves(_bone()).walk(5, 24); }},
    {"_gSucklerBoneRunClip", [] { return CreatureMoves(_bone()).walk(10, 20); }},
    {"_gSucklerBoneSettleClip",
     [] {
         // Looks to one side by frame 8 and to the other by frame 18, and naps in frame 30. That
         // last pose is the first of the sleep clip, so one leads into the other.
         return keyClip(_bone(), {{0}, {8, {{HEAD, {-14, -30, 0}}}}, {10, {{HEAD, {-14, 30, 0}}}}, _naps(12)},
                        CLIP_HOLDS);
     }},
    {"_gSucklerBoneSleepClip",
     [] {
         return keyClip(_bone(), {_naps(18), _naps(18, 7)}, CLIP_LOOPS);
     }},
    {"_gSucklerBoneRouseClip",
     [] {
         // Starts from the pose of sleep, jerks its head, shudders once each way and is at rest
         // after 19 frames.
         return keyClip(_bone(),
                        {_naps(0), {5, {{HEAD, {24, 0, 0}}}}, _trembles(4, 1), _trembles(4, -1), {6}},
                        CLIP_HOLDS);
     }},
    {"_gSucklerBoneBurstClip", [] { return keyClip(_bone(), _andTrembles({{0}}, 34), CLIP_HOLDS); }},
    // Within eight frames its teeth are 600 ahead, and stay there.
    {"_gSucklerBloodLungeClip",
     [] {
         // Draws back 60 by frame 3, then is 290 ahead by frame 8. This first bite has gulp -1, so
         // the loop below has to begin with 1 to keep the turns alternating.
         std::vector<KeyPose> keys = {{0}, {3, {{HEAD, {20, 0, 0}}}, {0, 0, -60}}, _drinks(5, -1)};
         // 24 gulps of 4 frames: the clip lasts until frame 104.
         for (s32 i = 0; i < 24; i++) {
             keys.push_back(_drinks(4, i & 1 ? -1.0f : 1.0f));
         }
         return keyClip(_bone(), keys, CLIP_HOLDS);
     }},
    {"_gSucklerBloodLatchReleaseClip",
     [] {
         // Starts with its teeth still in her, then drops back from 290 to 150, to 40 and to its
         // root within 21 frames. The 30 shudders after that take 90 more.
         return keyClip(
             _bone(),
             _andTrembles({_drinks(0, 1),
                           {8, {{TRUNK, {60, 0, 40}}, {LEFT_LEG, {40, 0, 0}}}, {0, 0, 150}, 0, 300},
                           {8, {{TRUNK, {20, 0, 10}}}, {0, 0, 40}},
                           {5}},
                          30),
             CLIP_HOLDS);
     }},
    // It has leapt past her, and backs up.
    {"_gSucklerBloodAnim09Clip",
     [] {
         // Begins 290 ahead of its root, as far as _drinks() puts it, and is back after 24 frames.
         // The head looks to one side and then the other on the way.
         return keyClip(_bone(),
                        {{0, {{HEAD, {-20, 0, 0}}}, {0, 0, 290}},
                         {8, {{HEAD, {10, 24, 0}}}, {0, 0, 200}},
                         {8, {{HEAD, {10, -24, 0}}}, {0, 0, 100}},
                         {8}},
                        CLIP_HOLDS);
     }},
    {"_gSucklerBloodLeapDownClip", [] { return CreatureMoves(_bone()).leap(14, 46, 80, 56); }},
    {"_gSucklerBloodLandClip", [] { return CreatureMoves(_bone()).flinch(40); }},
};

// --- The mind suckler. Its root is where it clings, or its middle.

enum MindPart : u32 { MIND_ROOT, THORAX, BRAIN, LEFT_WING, RIGHT_WING, ABDOMEN, LEGS };

constexpr u32 SHELL = chitin(96, 84, 52), STRIPE = chitin(196, 150, 54), MIND = hide(214, 138, 150),
              WING = color(196, 206, 214), EYE = color(120, 230, 120);

// Also used alone, as the head that is left when it bursts; a change here shows in both. The same
// goes for the wing, the abdomen and the stinger.
Solid _brain() {
    Solid brain =
        joined({ball({0, -60, 60}, {112, 92, 110}, MIND, 10), ball({0, 10, 80}, {86, 60, 90}, SHELL),
                limb({0, 40, 140}, {0, 130, 220}, 20, 4, SHELL, 5)});
    for (const float side : {-1.0f, 1.0f}) {
        brain = joined({ball({66 * side, 12, 130}, {34, 34, 30}, EYE, 6), brain});
    }
    return brain;
}
// The right wing, running out along x; the left one is its mirror image. The limb follows the
// front edge of the sheet and stiffens it.
Solid _wing() {
    return joined({sheet({0, 0, 40}, {420, -50, 120}, {0, 0, -60}, {460, -20, -130}, WING),
                   limb({0, 0, 40}, {430, -50, 120}, 12, 4, SHELL, 4)});
}
Solid _abdomen() {
    return joined({tube({{{0, 0, 10}, 0, 0},
                         {{0, 0, 0}, 64, 60, STRIPE},
                         {{0, 20, -90}, 112, 104, SHELL},
                         {{0, 50, -190}, 108, 100, STRIPE},
                         {{0, 90, -290}, 70, 66, SHELL},
                         {{0, 120, -350}, 20, 20}},
                        SHELL, {.sides = 10})});
}
// Apart from the abdomen, because the two fly off separately when it bursts. In the whole figure
// they are joined as one part and move together.
Solid _stinger() {
    return limb({0, 120, -340}, {0, 210, -440}, 20, 0, color(236, 226, 190), 5);
}
Solid _legs() {
    Solid legs;
    for (const float side : {-1.0f, 1.0f}) {
        // Three pairs of legs, spread further with each joint: z 70 becomes 105 at the knee and
        // 126 at the foot. All six are one solid, so no clip can move a single leg.
        for (const float z : {70.0f, -10.0f, -90.0f}) {
            legs = joined({legs, limb({30 * side, 0, z}, {150 * side, 20, z * 1.5f}, 16, 12, SHELL, 4),
                           limb({150 * side, 20, z * 1.5f}, {190 * side, 140, z * 1.8f}, 12, 3, STRIPE, 4)});
        }
    }
    return legs;
}
// The order is that of MindPart, which _sits() uses to name the parts. The root has no solid: it
// is only the point from which a Seat is measured.
Figure _mind() {
    return {
        {MIND_ROOT, {}},
        {MIND_ROOT, {}, ball({}, {100, 92, 130}, SHELL, 10)},
        {THORAX, {0, -30, 110}, _brain()},
        {THORAX, {-50, -80, 0}, mirrored(_wing())},
        {THORAX, {50, -80, 0}, _wing()},
        {THORAX, {0, 0, -110}, joined({_abdomen(), _stinger()})},
        {THORAX, {0, 50, 0}, _legs()},
    };
}
const FigureContent _gFigures[] = {
    {"_gSucklerBoneBody", _bone},
    {"_gSucklerBloodBody", [] { return _suckler(BLOOD); }},
    {"_gSucklerMindBody", _mind},
    {"_gSucklerMindBurstHead",
     [] {
         return Figure{{0, {}, _brain()}};
     }},
    {"_gSucklerMindBurstWing",
     [] {
         return Figure{{0, {}, _wing()}};
     }},
    {"_gSucklerMindBurstStinger",
     [] {
         // The stinger's middle is at y 165 and z -390 in the whole figure. This brings it close
         // to the origin, so that the piece lies around its own root.
         return Figure{{0, {}, moved(_stinger(), {0, -160, 390})}};
     }},
    {"_gSucklerMindBurstTail",
     [] {
         // Moved for the same reason: z from 10 to -350 becomes 160 to -200.
         return Figure{{0, {}, moved(_abdomen(), {0, -40, 150})}};
     }},
};

/// How it sits: the turn of its body, and where that is from the root.
struct Seat {
    Angles turn;
    Point at;
};
// The 190 is the reach of the legs: they hang 50 below the thorax and their feet are 140 lower
// still. Turned over on the ceiling and moved down by 190, the feet touch the root; on the wall
// the same holds along z. If the legs change, these must too.
constexpr Seat ON_WALL = {{90, 0, 0}, {0, 0, -190}}, ON_CEILING = {{0, 0, 180}, {0, 190, 0}}, IN_AIR = {},
               ON_FLOOR = {{-8, 0, 0}, {0, -320, 0}}; // its root lies in the floor then

// Both wings get the same angle with opposite signs, so they beat together. head turns the brain
// about two axes at once, which makes it nod sideways.
KeyPose _sits(const Seat& seat, float frames, float wings, float head = 0, float tail = 0) {
    return {frames,
            {{THORAX, seat.turn},
             {BRAIN, {head, head, 0}},
             {LEFT_WING, {0, 0, wings}},
             {RIGHT_WING, {0, 0, -wings}},
             {ABDOMEN, {tail, 0, 0}}},
            seat.at};
}
// The moves of the mind suckler all come through here, so they share one figure and the same last
// argument.
RecordArrays _mindClip(const std::vector<KeyPose>& keys, ClipEnd end) {
    return keyClip(_mind(), keys, end, false);
}
RecordArrays _perches(const Seat& seat) {
    return _mindClip({_sits(seat, 24, -50), _sits(seat, 20, -46, 8, 8), _sits(seat, 14, -50, -6)},
                     CLIP_LOOPS);
}
// Wings beat every 3 frames, with the abdomen bent by 20 to 26.
RecordArrays _threatens(const Seat& seat) {
    return _mindClip({_sits(seat, 3, 10, 12, 20), _sits(seat, 3, -24, 6, 26)}, CLIP_LOOPS);
}
/// Its wings beat; in 30 frames it lets go.
RecordArrays _takesOff(const Seat& seat) {
    std::vector<KeyPose> keys = {_sits(seat, 0, -50)};
    // Ten beats of 3 frames on the spot: these are the 30 frames before it lets go.
    for (s32 i = 0; i < 10; i++) {
        keys.push_back(_sits(seat, 3, i & 1 ? 34.0f : -30.0f, 10));
    }
    for (s32 i = 0; i < 15; i++) {
        // The share of the way from seat to free flight: 1/8 with the first key, all of it with
        // the eighth. Without the limit it would overshoot with the seven keys after that, in
        // which it only beats its wings.
        const float share = std::min(1.0f, static_cast<float>(i + 1) / 8);
        // Turn and distance fade together. Halfway from the ceiling it is turned by 90 and is 95
        // below its root. In the end both are 0, as in IN_AIR.
        const Seat next = {{seat.turn.x * (1 - share), 0, seat.turn.z * (1 - share)},
                           {0, seat.at.y * (1 - share), seat.at.z * (1 - share)}};
        keys.push_back(_sits(next, 2, i & 1 ? 34.0f : -30.0f));
    }
    return _mindClip(keys, CLIP_HOLDS);
}
// The lean is the turn of a seat at the root itself, so it flies on the spot, with a wingbeat of
// two keys of 2 frames each.
RecordArrays _flies(Angles lean, float tail) {
    const Seat seat = {lean, {}};
    return _mindClip({_sits(seat, 2, 36, 0, tail), _sits(seat, 2, -32, 0, tail)}, CLIP_LOOPS);
}
RecordArrays _isHit(const Seat& seat) {
    // A copy with 30 added to the turn about y: it is twisted aside by frame 4 and back in its
    // seat by frame 18, so it can go on from there.
    Seat reels = seat;
    reels.turn.y += 30;
    return _mindClip({_sits(seat, 0, -20), _sits(reels, 4, 40, 30, 30), _sits(seat, 14, -20)}, CLIP_HOLDS);
}

const ClipContent _gMindClips[] = {
    {"_gSucklerMindPerchWallClip", [] { return _perches(ON_WALL); }},
    {"_gSucklerMindPerchCeilingClip", [] { return _perches(ON_CEILING); }},
    {"_gSucklerMindAlertWallClip", [] { return _threatens(ON_WALL); }},
    {"_gSucklerMindAlertCeilingClip", [] { return _threatens(ON_CEILING); }},
    {"_gSucklerMindHoverClip",
     [] {
         return _flies({14, 0, 0}, -20);
     }},
    {"_gSucklerMindFlyForwardClip",
     [] {
         return _flies({-16, 0, 0}, 0);
     }},
    {"_gSucklerMindDiveClip",
     [] {
         // The abdomen hangs on the thorax, so its 70 comes on top of the body's 50: 120 in all.
         return _flies({50, 0, 0}, 70); // stinger first
     }},
    {"_gSucklerMindTakeOffWallClip", [] { return _takesOff(ON_WALL); }},
    {"_gSucklerMindTakeOffCeilingClip", [] { return _takesOff(ON_CEILING); }},
    {"_gSucklerMindRestWallClip", [] { return _perches(ON_WALL); }},
    {"_gSucklerMindFlinchWallClip", [] { return _isHit(ON_WALL); }},
    {"_gSucklerMindFlinchCeilingClip", [] { return _isHit(ON_CEILING); }},
    {"_gSucklerMindFlinchAirClip", [] { return _isHit(IN_AIR); }},
    {"_gSucklerMindGroundedClip",
     [] {
         // The keys last 7, 5, 6 and 3 frames, and the wings turn by a different amount in each,
         // so the beat is ragged.
         return _mindClip({_sits(ON_FLOOR, 7, -20, 0, 10), _sits(ON_FLOOR, 5, 16, 8, 24),
                           _sits(ON_FLOOR, 6, -30, -8, 4), _sits(ON_FLOOR, 3, 6, 0, 16)},
                          CLIP_LOOPS);
     }},
};

// --- She, with one at her side: 1 is the right one

PersonPose _isBitten(float side, float struggle) {
    // side is 1 or -1 and mirrors waist, chest and head, which all turn towards the bite. struggle
    // is 1 or -1 for the two ends of her writhing.
    PersonPose pose;
    pose.hips = {-30 * side, 30, 0};
    pose.waist = {-14 + 6 * struggle, 14 * side, -10 * side};
    pose.chest = {-8, 20 * side + 8 * struggle, -8 * side};
    pose.head = {-20, 40 * side, 0};
    // References, so that what is written below lands in pose itself. Copies would leave her arms
    // at rest.
    ArmPose &near = side > 0 ? pose.right : pose.left, &other = side > 0 ? pose.left : pose.right;
    // The arms work against each other: between struggle -1 and 1 the near one goes from 4 to 36,
    // the other from 60 to 40.
    near = {.forward = 20 + 16 * struggle, .out = 46, .bend = 60};
    other = {.forward = 50 - 10 * struggle, .out = -20, .bend = 80};
    pose.rightFoot.at = {120, 0, -90};
    pose.leftFoot.at = {-120, 0, 90};
    return pose;
}
RecordArrays _isHeld(float side) {
    return personClip({{6, _isBitten(side, 1)}, {6, _isBitten(side, -1)}}, CLIP_LOOPS);
}
// Starts as _isHeld() does, then swings to the pose for the other side. For side 1 the chest's y
// goes from 12 to -34 within 4 frames, further than that pose alone would take it. After 10 more
// frames she stands in the default pose.
RecordArrays _throwsItOff(float side) {
    PersonPose throws = _isBitten(-side, 1);
    throws.chest = {6, -34 * side, 0};
    return personClip({{0, _isBitten(side, 1)}, {5, _isBitten(side, -1)}, {4, throws}, {10, {}}}, CLIP_HOLDS);
}
const ClipContent _gHeldClips[] = {
    {"_gSucklerBloodPlayerLeftLatchClip", [] { return _isHeld(-1); }},
    {"_gSucklerBloodPlayerRightLatchClip", [] { return _isHeld(1); }},
    {"_gSucklerBloodPlayerLeftReleaseClip", [] { return _throwsItOff(-1); }},
    {"_gSucklerBloodPlayerRightReleaseClip", [] { return _throwsItOff(1); }},
};

} // namespace
