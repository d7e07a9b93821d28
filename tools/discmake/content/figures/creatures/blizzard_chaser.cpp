// The blizzard chaser of the mine's cavern: a pale beast on four legs, as long as a car, with a crest that
// streams behind its head.
#include "discmake/content/content.h"
#include "discmake/content/figures/kit/creature_moves.h"
#include "discmake/content/figures/kit/materials.h"

#include <array>

namespace {

// Builds one creature as a tree of parts, poses it, and gives the game its body, colours and
// clips. These names are indices into the list that _beast returns, so both must keep the same
// order, or a clip turns the wrong limb. Small functions make the solids, _beast hangs them on
// their parents, and the objects at file scope take the body, the pictures and the clips from
// there. Clips come either from CreatureMoves or from key poses: _pose and its relatives write
// those as turns by part, and _clip makes frames of them.
enum BeastPart : u32 {
    ROOT,
    TORSO,
    CHEST,
    THROAT,
    NECK,
    HEAD,
    CREST,
    CREST_TIP,
    RIGHT_ARM,
    RIGHT_PAW,
    LEFT_ARM,
    LEFT_PAW,
    WAIST,
    JAW,
    SPINES,
    HIND,
    RIGHT_THIGH,
    RIGHT_FOOT,
    TAIL,
    LEFT_THIGH,
    LEFT_FOOT,
    TAIL_MIDDLE,
    TAIL_END,
    TAIL_TIP,
};

constexpr u32 FUR = hair(188, 196, 206), DARK = hair(104, 112, 130), SKIN = hide(150, 138, 138),
              CLAW = color(40, 38, 44), MAW = color(120, 20, 24), EYE = color(255, 70, 50);

// The limb ends at 0, 640, 50, which is exactly where _beast hangs the paw, so a longer leg needs
// a new place for the paw too. The ball around the joint is wider than the limb and keeps shoulder
// and hip filled while the leg swings.
Solid _leg(float thick) {
    return joined({ball({0, 0, 0}, {thick * 1.5f, 190, thick * 1.6f}, FUR),
                   limb({0, 0, 0}, {0, 640, 50}, thick, thick * 0.6f, FUR, 8)});
}
Solid _paw() {
    Solid paw =
        joined({limb({0, -20, 0}, {0, 600, -30}, 92, 66, SKIN, 8), box({0, 640, 70}, {110, 36, 160}, DARK)});
    // The toes spread: an outer claw that starts at 74 ends at 74 * 1.2 = 88.8, while the middle
    // one points straight ahead.
    for (const float x : {-74.0f, 0.0f, 74.0f}) {
        paw = joined({limb({x, 640, 210}, {x * 1.2f, 672, 340}, 28, 0, CLAW, 4), paw});
    }
    return paw;
}
// Rings of no width close both ends at 0.6 of the length, so that neighbours overlap: the torso of
// 800 ends at z 480, while the chest of 700, hung at 460, begins at 460 - 420 = 40. Without that
// overlap a bent joint would show a gap.
Solid _trunk(float length, float thick, u32 back) {
    return tube({{{0, 0, -length * 0.6f}, 0, 0},
                 {{0, 0, -length * 0.5f}, thick * 0.8f, thick * 0.8f},
                 {{0, -20, 0}, thick, thick},
                 {{0, 0, length * 0.5f}, thick * 0.8f, thick * 0.84f},
                 {{0, 0, length * 0.6f}, 0, 0}},
                FUR, {.sides = 12, .front = SKIN, .back = back});
}
Solid _head() {
    Solid head = tube({{{0, -10, -110}, 0, 0},
                       {{0, -20, -80}, 170, 160},
                       {{0, -20, 90}, 176, 150},
                       {{0, 10, 320}, 100, 80},
                       {{0, 24, 460}, 62, 46},
                       {{0, 24, 470}, 0, 0}},
                      FUR, {.sides = 10, .front = MAW, .back = DARK});
    // The side mirrors x alone, so one pass makes the eye, horn and fang of one side. y grows
    // downwards: the horn rises from -110 to -330, the fang hangs from 50 to 150.
    for (const float side : {-1.0f, 1.0f}) {
        head = joined({ball({124 * side, -60, 170}, {26, 24, 34}, EYE, 6),
                       limb({120 * side, -110, -20}, {230 * side, -330, -260}, 46, 0, CLAW, 5),
                       limb({44 * side, 50, 420}, {46 * side, 150, 430}, 16, 0, CLAW, 4), head});
    }
    return head;
}
Solid _tail(float length, float thick) {
    // Each piece narrows to 0.66 of its thickness, and _beast picks the next one to fit: 120 ends
    // at 79 and 80 follows, 80 ends at 53 and 54 follows. Starting at z 30 pushes its root into
    // the piece before.
    return limb({0, 0, 30}, {0, 30, -length}, thick, thick * 0.66f, DARK, 7);
}
Solid _spines() {
    Solid spines;
    for (s32 i = 0; i < 5; i++) {
        // The roots lie at z 420, 230, 40, -150 and -340, and each tip is 150 farther back than
        // its root.
        const float z = 420 - 190 * static_cast<float>(i);
        spines = joined({spines, limb({0, 0, z}, {0, -250, z - 150}, 44, 0, CLAW, 4)});
    }
    return spines;
}

// An entry holds the parent, the joint's place within that parent, and the solid; parents come
// before their children. Heights add up along the chain, with the floor at 0: the shoulder is at
// -1330 - 10 + 40 = -1300, the paw's joint at -660, and the middle of its sole at -20. The left
// limbs are mirrored solids at a negated x, so a new place on the right has to be repeated on the
// left.
Figure _beast() {
    return {
        {ROOT, {}},
        {ROOT, {0, -1330, 0}, _trunk(800, 420, DARK)},
        {TORSO, {0, -10, 460}, _trunk(700, 440, DARK)},
        {CHEST, {0, -120, 330}, limb({0, 40, -80}, {0, -60, 260}, 250, 200, FUR, 9)},
        {THROAT, {0, -60, 250}, limb({0, 0, -40}, {0, -20, 240}, 204, 160, FUR, 9)},
        {NECK, {0, -20, 260}, _head()},
        {NECK, {0, -150, 40}, limb({0, 0, 40}, {0, -90, -330}, 90, 60, DARK, 5)},
        {CREST, {0, -90, -320}, limb({0, 0, 20}, {0, -30, -460}, 60, 0, DARK, 5)},
        {CHEST, {300, 40, 60}, _leg(130)},
        {RIGHT_ARM, {0, 640, 50}, _paw()},
        {CHEST, {-300, 40, 60}, mirrored(_leg(130))},
        {LEFT_ARM, {0, 640, 50}, mirrored(_paw())},
        {TORSO, {0, 20, -420}, _trunk(620, 360, DARK)},
        {HEAD, {0, 70, 60}, tube({{{0, 0, 0}, 120, 40}, {{0, 30, 300}, 52, 20}, {{0, 30, 310}, 0, 0}}, MAW)},
        {TORSO, {0, -390, 60}, _spines()},
        {WAIST, {0, 0, -380}, _trunk(560, 350, DARK)},
        {HIND, {270, 20, 0}, _leg(150)},
        {RIGHT_THIGH, {0, 640, 50}, _paw()},
        {HIND, {0, -80, -260}, _tail(420, 120)},
        {HIND, {-270, 20, 0}, mirrored(_leg(150))},
        {LEFT_THIGH, {0, 640, 50}, mirrored(_paw())},
        {TAIL, {0, 30, -420}, _tail(420, 80)},
        {TAIL_MIDDLE, {0, 30, -420}, _tail(400, 54)},
        {TAIL_END, {0, 20, -400}, _tail(360, 36)},
    };
}

// --- From its first death on it is charred, with embers in its fur. The game then looks for its pictures two
// pages farther right, which is where those of all others are, and for their colours four rows farther down.

constexpr TextureShift BEFORE_IT_BURNS = {.pages = 2};
// The shift and the places in _addPictures belong together: if one moves without the other, the
// body is drawn with the wrong pictures or colours.
const FigureContent _gBeast("_gMineCavernBlizzardChaserBody", _beast, BEFORE_IT_BURNS);

void _addPictures(DiscBuilder& discs) {
    constexpr DiscPlace FILE = {.archive = 0, .file = 403000};
    constexpr u16 PAGE_X = 640, PALETTE_X = 224, PALETTE_Y = 249;
    constexpr u32 LEVELS = 16, EMBERS_FROM = 13;
    // Five bits a channel with red lowest: the first one is red 26, green 5, blue 1. The three
    // fill levels 13 to 15, so a lower EMBERS_FROM or more LEVELS would read past their end.
    constexpr u16 EMBERS[] = {26 | 5 << 5 | 1 << 10, 31 | 12 << 5 | 2 << 10, 31 | 22 << 5 | 8 << 10};
    std::array<u16, LEVELS> colors;
    for (u32 i = 0; i != LEVELS; i++) {
        // Whole division raises the grey by one every three levels, from 3 at level 0 to 3 + 12 /
        // 3 = 7 at level 12. Red is one higher, which warms the char slightly.
        const u32 grey = 3 + i / 3;
        colors[i] =
            i < EMBERS_FROM ? static_cast<u16>((grey + 1) | grey << 5 | grey << 10) : EMBERS[i - EMBERS_FROM];
    }
    discs.addChunk(FILE, figureGrain(PAGE_X));
    discs.addChunk(FILE, paletteChunk(PALETTE_X, PALETTE_Y, LEVELS, 1, colors));
}
const DiscContent _gPictures(_addPictures);

// --- Clips. The game counts their poses, one a frame.

RecordArrays _clip(const std::vector<KeyPose>& keys, ClipEnd end = CLIP_HOLDS) {
    // The same end has to reach both calls, since the postures and the finished clip each depend
    // on it.
    const std::vector<Posture> frames = keyPostures(_beast(), keys, end);
    return numberedClip(_beast(), frames, recordsEach(1, frames), end);
}

/// Fore legs, hind legs: how far they swing forwards, and how the lower half is bent.
KeyPose _pose(float frames, float fore, float elbows, float hind, float knees, float pitch, float neck,
              float offFloor = 0) {
    // Both legs of a pair get the same angles, so these poses can crouch and leap but not step;
    // walking comes from CreatureMoves. The knees are negated because hind legs fold the other way
    // from fore legs, which lets callers give positive numbers for both. The jaw opens at negative
    // angles.
    KeyPose pose = {frames,
                    {{TORSO, {pitch, 0, 0}},
                     {NECK, {neck, 0, 0}},
                     {JAW, {-24, 0, 0}},
                     {RIGHT_ARM, {fore, 0, 0}},
                     {LEFT_ARM, {fore, 0, 0}},
                     {RIGHT_PAW, {elbows, 0, 0}},
                     {LEFT_PAW, {elbows, 0, 0}},
                     {RIGHT_THIGH, {hind, 0, 0}},
                     {LEFT_THIGH, {hind, 0, 0}},
                     {RIGHT_FOOT, {-knees, 0, 0}},
                     {LEFT_FOOT, {-knees, 0, 0}}}};
    pose.offFloor = offFloor;
    return pose;
}
KeyPose _stands(float frames) {
    return {frames, {}};
}
KeyPose _crouches(float frames) {
    return _pose(frames, -36, 66, 46, 84, -4, 20);
}
KeyPose _stretches(float frames, float height = 0) {
    // Fore legs 84 degrees ahead and hind legs 50 behind make the leap. The height is apart from
    // it, so the same stretch also serves on the floor.
    return _pose(frames, 84, 10, -50, 16, 6, 10, height);
}
/// At whom it sees, over its paws
KeyPose _roars(float frames) {
    // The neck is carried by the torso, so 24 degrees up and 46 down leave it 22 below level.
    return _pose(frames, 34, 56, -22, 18, 24, -46);
}
KeyPose _rears(float frames) {
    return _pose(frames, 70, 40, -30, 20, 34, -24);
}
/// With her between its jaws: how far its neck bends down, and turns to the right.
KeyPose _holds(float frames, float down, float side = 0) {
    // The head hangs on the neck, so it takes back 0.7 of the bend and adds half of the turn: 40
    // down leaves it 40 - 28 = 12 degrees low, and 50 to the side turns it 75.
    return {frames, {{NECK, {-down, side, 0}}, {HEAD, {down * 0.7f, side / 2, 0}}, {JAW, {-20, 0, 0}}}};
}

const ClipContent _gClips[] = {
    {"_gMineCavernBlizzardChaserProwlClip", [] { return CreatureMoves(_beast()).walk(22, 48); }},
    {"_gMineCavernBlizzardChaserWalkClip", [] { return CreatureMoves(_beast()).walk(80, 32); }},
    {"_gMineCavernBlizzardChaserStandClip", [] { return CreatureMoves(_beast()).rest(); }},
    {"_gMineCavernBlizzardChaserLungeClip",
     [] {
         // It is highest after 5 + 8 = 13 frames and down again after 21, still stretched; only
         // then does the crouch take up the landing.
         return _clip(
             {_crouches(0), _crouches(5), _stretches(8, 260), _stretches(8), _crouches(6), _stands(10)});
     }},
    {"_gMineCavernBlizzardChaserDropClip",
     [] {
         return _clip({_rears(0), _stretches(10), _rears(6), _crouches(4), _crouches(8), _stands(14)});
     }},
    {"_gMineCavernBlizzardChaserTurnClip",
     [] {
         return _clip({_stands(0), _rears(9), _crouches(9), _rears(9), _stands(9)});
     }},
    {"_gMineCavernBlizzardChaserGrabRushClip",
     [] {
         return _clip({_stands(0), _crouches(4), _stretches(7), _rears(5), _crouches(10), _stands(14)});
     }},
    {"_gMineCavernBlizzardChaserHitFlinchClip", [] { return CreatureMoves(_beast()).flinch(16); }},
    {"_gMineCavernBlizzardChaserKnockdownClip", [] { return CreatureMoves(_beast()).fall(13, 34); }},
    {"_gMineCavernBlizzardChaserDownClip", [] { return CreatureMoves(_beast()).lie(); }},
    {"_gMineCavernBlizzardChaserGetUpClip", [] { return CreatureMoves(_beast()).getUp(24, 34); }},
    // She is in its jaws until it swings her round.
    {"_gMineCavernBlizzardChaserLungeCatchClip",
     [] {
         // The first key is the stretch in which the lunge comes down, so the catch can take over
         // from there. The swing is the last hold, from 24 degrees on one side to 50 on the other,
         // and ends at frame 52.
         return _clip({_stretches(0), _holds(8, 40), _holds(9, 34, -10), _holds(9, 40, 10),
                       _holds(8, 36, -10), _holds(8, 34, -24), _holds(10, 16, 50), _crouches(10),
                       _stands(10)});
     }},
    // In scenes it stands in the dark, roars at her, starts up burning, rises, and shakes itself.
    {"_gMineCavernAnim24Clip", [] { return CreatureMoves(_beast()).rest(); }},
    {"_gMineCavernAnim25Clip",
     [] {
         return _clip({_stands(0), _crouches(8), _roars(10), _roars(24), _crouches(9), _crouches(30)});
     }},
    {"_gMineCavernAnim26Clip",
     [] {
         return _clip({_crouches(0), _rears(5), _stretches(9), _crouches(8), _crouches(20)});
     }},
    {"_gMineCavernAnim29Clip", [] { return CreatureMoves(_beast()).rest(22); }},
    {"_gMineCavernAnim27Clip", [] { return CreatureMoves(_beast()).getUp(60, 80); }},
    {"_gMineCavernBlizzardChaserScriptedBurnClip", [] { return CreatureMoves(_beast()).die(1, 60); }},
};

} // namespace
