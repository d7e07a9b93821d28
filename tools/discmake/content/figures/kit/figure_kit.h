// Figures: parts that hang from one another, each with solids of its own, and the clips that move them. How a
// creature is added:
//
//     constexpr u32 RED = chitin(170, 60, 40);
//     // A crab: 0 the place on the floor, 1 the shell, 2 and 3 the claws.
//     const Figure CRAB = {
//         {0, {}},
//         {0, {0, -90, 0}, ball({}, {120, 50, 90}, RED)},
//         {1, {90, 0, 70}, limb({}, {20, 0, 90}, 18, 30, RED)},
//         {1, {-90, 0, 70}, limb({}, {-20, 0, 90}, 18, 30, RED)},
//     };
//     const FigureContent _gCrab("_gCrabBody", [] { return CRAB; });
//     const ClipContent _gSnap("_gCrabSnapClip", [] {
//         return keyClip(CRAB, {{5}, {6, {{2, {0, 30, 0}}, {3, {0, -30, 0}}}}}, CLIP_LOOPS);
//     });
//
// The names are those of the module's CY_MODEL and CY_CLIP rows.
#pragma once

#include "discmake/content/figures/figures.h"
#include "discmake/content/figures/kit/materials.h"
#include "port/assets/asset_records.h"

#include <string_view>

struct FigurePart {
    u32 parent; // its own number marks the root
    Point at;   // relative to the parent
    Solid solid = {};
};
using Figure = std::vector<FigurePart>;

/// A cloaked figure shows the picture behind it as far as the code wants. It has a grain, but no colours.
enum FigureSurface : u8 { FIGURE_OPAQUE, FIGURE_CLOAKED };
/// The model's arrays as the disc stores them.
RecordArrays figureArrays(const Figure& figure, TextureShift shift = {},
                          FigureSurface surface = FIGURE_OPAQUE);

/// Where the figure is: the turn of each part against its parent, and the place of the one that carries the
/// others.
struct Posture {
    std::vector<Turn> turns; // by part
    Point body;
    u8 cue = 0;
    bool isKept = false; // as a record of the part that moves about, and so as a pose with a number
};

constexpr u8 CUE_RIGHT_STEP = 0x10, CUE_LEFT_STEP = 0x20; // of what walks
constexpr u8 CUE_ACTION = 0x30;                           // a magazine goes in

enum ClipEnd { CLIP_HOLDS, CLIP_LOOPS };

/// One posture for each frame; only those are kept that a line between two others does not give. The first
/// part that hangs from the root is the one that moves about; it also carries the cues.
RecordArrays bakedClip(const Figure& figure, const std::vector<Posture>& frames, ClipEnd end);

/// For creatures whose code counts poses: the part that moves about has a record in each of these frames, and
/// in no other but the last. The first one is pose 2 in a loop and pose 3 in other clips.
RecordArrays numberedClip(const Figure& figure, std::vector<Posture> frames, const std::vector<u32>& records,
                          ClipEnd end);
/// One every so many frames, from the first on.
std::vector<u32> recordsEach(u32 step, const std::vector<Posture>& frames);

/// A key pose: what differs from the figure at rest, and how many frames lead to it.
struct KeyPose {
    float frames = 0;
    std::vector<std::pair<u32, Angles>> turns = {}; // by part
    Point body = {};                                // moved from its place at rest
    u8 cue = 0;
    float offFloor = 0; // of what stands: how high it is in the air
};
/// Eases from pose to pose; a loop leads back to the first one, over the frames which that one names. What
/// `stands` is put on the floor in each frame, or as high above it as its poses tell.
RecordArrays keyClip(const Figure& figure, const std::vector<KeyPose>& keys, ClipEnd end, bool stands = true);
/// What keyClip() is made of, for those who add to the postures.
std::vector<Posture> keyPostures(const Figure& figure, const std::vector<KeyPose>& keys, ClipEnd end,
                                 bool stands = true);

/// A creature's leg, from the body outwards: one piece, or two with a joint between them. What hangs below
/// the last piece goes with it.
struct Leg {
    std::vector<u32> parts;
    float phase;     // when it comes down, as a share of the whole gait
    float joint = 1; // 1 bends it forwards like a knee, -1 backwards like an elbow
};
/// Walking on the spot while the floor goes back by `speed` units a frame. Add what the body and the tail do,
/// then bake it.
std::vector<Posture> legPostures(const Figure& figure, const std::vector<Leg>& legs, float speed, u32 frames);

/// The part that carries the others.
u32 bodyPart(const Figure& figure);
/// Where each part is, from the floor.
std::vector<Point> partPlaces(const Figure& figure, const Posture& posture);
/// How far the figure's lowest point is above the floor; negative where it sinks in.
float clearance(const Figure& figure, const Posture& posture);

/// Content by the name of a row's record, which is the last piece of its key. Where modules have different
/// ones of the same name, the folder comes before it: "actor_101200/_gIdleClip". Only the bodies and hands of
/// the heroine and her companions have a shift.
struct FigureContent {
    FigureContent(std::string_view name, Figure (*make)(), TextureShift shift = {},
                  FigureSurface surface = FIGURE_OPAQUE);
};
struct ClipContent {
    ClipContent(std::string_view name, RecordArrays (*make)());
};
/// The model's figure with as many parts as its module asks for. A body that nobody has made comes by itself.
Figure figureOf(const CyRecordBinding& model);
/// Empty for a record without content, or with another number of parts.
RecordArrays recordContent(const CyRecordBinding& record);
/// As recordContent(), by the name alone.
RecordArrays figureContent(std::string_view name);
std::vector<std::string_view> figureNames();
/// The figure itself, for others that are this one with something added.
Figure figureNamed(std::string_view name);
TextureShift figureShift(std::string_view name);
RecordArrays clipContent(std::string_view name);
