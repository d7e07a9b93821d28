// Builds the stand-ins, as the arrays that the disc would hold for them.
#include "discmake/content/figures/figures.h"

#include "discmake/content/tables/array_content.h"
#include "gameplay/animation/animation_types.h"
#include "main/models/angles.h"
#include "main/models/coord.h"
#include "main/models/tmd_packets.h"

#include <algorithm>
#include <array>
#include <cstring>

namespace {

/// Heights grow downwards, as everywhere on the console.
struct Block {
    // An index into the same figure; the root names itself.
    s32 parent;
    SVECTOR place; // relative to the parent
    SVECTOR min;   // corners relative to the place
    SVECTOR max;
};

// Parents stand before their children, and a row's number is its part number, so inserting a row
// means renumbering the parents below it. The places add up to feet on the ground: -900 + 60 + 400
// + 370 is -70, and the foot reaches 70 further down.
constexpr Block _gHuman[] = {
    {0, {0, 0, 0}, {}, {}},
    {0, {0, -900, 0}, {-140, -90, -90}, {140, 90, 90}},   // pelvis
    {1, {0, -90, 0}, {-120, -140, -80}, {120, 0, 80}},    // waist
    {2, {0, -140, 0}, {-170, -280, -100}, {170, 0, 100}}, // torso
    {3, {0, -300, 0}, {-80, -230, -100}, {80, 0, 100}},   // head
    {3, {-190, -250, 0}, {-40, -40, -60}, {20, 60, 60}},  // right shoulder
    {5, {-50, 0, 0}, {-50, -30, -50}, {50, 260, 50}},     // upper arm
    {6, {0, 260, 0}, {-40, 0, -40}, {40, 240, 40}},       // forearm
    {7, {0, 240, 0}, {-30, 0, -50}, {30, 150, 50}},       // hand
    {3, {190, -250, 0}, {-20, -40, -60}, {40, 60, 60}},   // left shoulder
    {9, {50, 0, 0}, {-50, -30, -50}, {50, 260, 50}},
    {10, {0, 260, 0}, {-40, 0, -40}, {40, 240, 40}},
    {11, {0, 240, 0}, {-30, 0, -50}, {30, 150, 50}},
    {1, {-80, 60, 0}, {-60, 0, -70}, {60, 400, 70}}, // right thigh
    {13, {0, 400, 0}, {-50, 0, -55}, {50, 370, 55}}, // shin
    {14, {0, 370, 0}, {-50, 0, -60}, {50, 70, 180}}, // foot
    {1, {80, 60, 0}, {-60, 0, -70}, {60, 400, 70}},  // left thigh
    {16, {0, 400, 0}, {-50, 0, -55}, {50, 370, 55}},
    {17, {0, 370, 0}, {-50, 0, -60}, {50, 70, 180}},
};
// From this many parts on, a figure takes its rows from the human table; smaller ones get the
// simple shapes in _block().
constexpr u32 HUMAN_PARTS_MIN = 17;
constexpr s32 HUMAN_HEAD = 4;

Block _block(u32 parts, u32 part) {
    if (parts >= HUMAN_PARTS_MIN) {
        // What a figure has beyond the human parts hangs behind its head.
        return part < std::size(_gHuman) ? _gHuman[part]
                                         : Block{HUMAN_HEAD, {0, -100, -120}, {-30, 0, -30}, {30, 200, 30}};
    }
    if (parts == 1) {
        // A single box stands on its place, from 200 above it down to 0.
        return {0, {0, 0, 0}, {-100, -200, -100}, {100, 0, 100}};
    }
    if (part == 0) {
        // The root of a larger figure only carries the others and has no box.
        return {0, {0, 0, 0}, {}, {}};
    }
    if (part == 1) {
        return {0, {0, -250, 0}, {-120, -100, -150}, {120, 100, 150}};
    }
    // Further parts form a chain along z, each hanging on the one before. The body ends at 150 and
    // part 2 begins at 170; later boxes are 110 long and 130 apart, so there are gaps of 20
    // throughout.
    const s32 parent = static_cast<s32>(part) - 1;
    return {parent, {0, 0, static_cast<s16>(part == 2 ? 170 : 130)}, {-60, -60, 0}, {60, 60, 110}};
}

bool _isEmpty(const Block& block) {
    // Comparing x is enough, as each block with a box has some width.
    return block.min.vx == block.max.vx;
}

/// Corner numbers count x, then y, then z. Seen from outside, each side's corners lie left to right, top to
/// bottom.
struct Side {
    SVECTOR normal;
    u32 corners[4];
};
// The side at the greatest z lists 5, 4, 7, 6, with x running backwards, because left and right
// swap when seen from behind. A side's row number also finds its normal.
constexpr Side _gSides[] = {
    {{0, 0, -ONE}, {0, 1, 2, 3}}, {{0, 0, ONE}, {5, 4, 7, 6}},  {{-ONE, 0, 0}, {4, 0, 6, 2}},
    {{ONE, 0, 0}, {1, 5, 3, 7}},  {{0, -ONE, 0}, {4, 5, 0, 1}}, {{0, ONE, 0}, {2, 3, 6, 7}},
};
constexpr u32 CORNERS = 8;

/// Lit at each corner, in a colour of its own.
constexpr u32 KIND_SIDE = TMD_KIND_QUAD | TMD_KIND_CORNER_NORMALS;

// The low value must fit 16 bits, or it would spill into the high one.
u32 _pair(u32 low, u32 high) {
    return low | high << 16;
}

} // namespace

void addBone(std::vector<TmdBone>& skeleton, const SVECTOR& place, s32 parent) {
    TmdBone& bone = skeleton.emplace_back();
    // The gap behind the matrix, too: the same content makes the same disc.
    std::memset(&bone, 0, sizeof bone);
    // Comes after the clearing, which would wipe it: ones on the diagonal make a matrix that
    // doesn't turn anything.
    bone.local.m[0][0] = bone.local.m[1][1] = bone.local.m[2][2] = ONE;
    placeAt(bone.local, place);
    bone.parentIndex = parent;
}

// Gives each part one box in a single colour. The six normals are made once and serve every box,
// while each box has eight vertices of its own.
RecordArrays blockFigure(u32 parts, u32 color) {
    std::vector<TmdBone> skeleton;
    std::vector<u32> partVertices;
    std::vector<SVECTOR> vertices;
    std::vector<SVECTOR> normals;
    std::vector<u32> stream;
    for (const Side& side : _gSides) {
        normals.push_back(side.normal);
    }
    for (u32 part = 0; part != parts; ++part) {
        const Block block = _block(parts, part);
        addBone(skeleton, block.place, block.parent);
        partVertices.push_back(_isEmpty(block) ? 0 : CORNERS);
        if (!_isEmpty(block)) {
            // Taken before the corners are added, so it is the number of this box's first one.
            const u32 firstVertex = static_cast<u32>(vertices.size());
            for (u32 corner = 0; corner != CORNERS; ++corner) {
                // The bits of the number choose the ends: 1 for x, 2 for y, 4 for z. Corner 5 is
                // at the greatest x, least y and greatest z.
                vertices.push_back({.vx = corner & 1 ? block.max.vx : block.min.vx,
                                    .vy = corner & 2 ? block.max.vy : block.min.vy,
                                    .vz = corner & 4 ? block.max.vz : block.min.vz});
            }
            // An element: four vertices, four normals, then the colour.
            static_assert(tmdElement(KIND_SIDE).words == 5);
            // The header covers all six sides at once: 5 words each and 6 elements.
            stream.insert(stream.end(),
                          {KIND_SIDE, 0, _pair(tmdElement(KIND_SIDE).words, std::size(_gSides))});
            for (u32 side = 0; side != std::size(_gSides); ++side) {
                std::array<u32, 4> offsets;
                std::transform(
                    _gSides[side].corners, std::end(_gSides[side].corners), offsets.begin(),
                    [firstVertex](u32 corner) { return (firstVertex + corner) * sizeof(SVECTOR); });
                // All four corners share the side's normal, so the side is lit as a flat face.
                const u32 normal = side * sizeof(SVECTOR);
                stream.insert(stream.end(), {_pair(offsets[0], offsets[1]), _pair(offsets[2], offsets[3]),
                                             _pair(normal, normal), _pair(normal, normal), color});
            }
        }
        // Stands outside the condition, so a part without a box still ends its group.
        stream.push_back(TMD_STREAM_GROUP_END);
    }
    stream.push_back(TMD_STREAM_END);
    return {bytesOf(skeleton), bytesOf(partVertices), bytesOf(vertices), bytesOf(normals), bytesOf(stream)};
}

RecordArrays restClip(u32 tracks) {
    constexpr u8 HOLD_FRAMES = 20;
    constexpr u8 END = 0xFF;
    constexpr u16 POSE_WORDS = 3;
    // Uses the place blockFigure() gives the body for the same number of parts, so a clip and its
    // figure agree: y -900 for 19 parts, -250 for 5. A single track is only the root and needs no
    // place.
    const SVECTOR body = tracks > 1 ? _block(tracks, 1).place : SVECTOR{};
    // Two poses of six values each. Counted in words of 32 bits the second begins at 3, which is
    // POSE_WORDS.
    const std::vector<s16> poses = {0, 0, 0, 0, 0, 0, body.vx, body.vy, body.vz, 0, 0, 0};
    const std::vector<u32> rotations = {0};
    // The root, the body, then all others: these only turn, and keep the model's own places.
    const std::vector<AnimationRecord> records = {
        {0, 1, 1},          {0, HOLD_FRAMES, 1},          {0, 0, END}, //
        {POSE_WORDS, 1, 1}, {POSE_WORDS, HOLD_FRAMES, 1}, {0, 0, END}, //
        {0, 1, 4},          {0, HOLD_FRAMES, 4},          {0, 0, END},
    };
    std::vector<u16> starts(tracks);
    for (u32 track = 0; track != tracks; ++track) {
        // Each of the three lists has three records, so tracks 0, 1, 2 and 3 start at 0, 3, 6 and
        // 6.
        starts[track] = static_cast<u16>(3 * std::min(track, 2u));
    }
    return {bytesOf(poses), bytesOf(rotations), bytesOf(records), bytesOf(starts)};
}

// Lays one level square at height 0 under the whole grid. Ten cells of 1000 with a bias of 5000
// reach from -5000 to 5000.
RecordArrays flatFloor(const WorldCollisionGrid& grid) {
    const auto edge = [&grid](s32 bias, s32 cells) {
        // The clamp keeps the edges of a very large grid within 16 bits, so they can't wrap round
        // to the other side.
        return static_cast<s16>(std::clamp(cells * grid.cellSize - bias, -32000, 32000));
    };
    const s16 left = edge(grid.xBias, 0);
    const s16 right = edge(grid.xBias, grid.cellCountX);
    const s16 near = edge(grid.zBias, 0);
    const s16 far = edge(grid.zBias, grid.cellCountZ);

    // Up is negative y, so this normal points up.
    const std::vector<SVECTOR> normals = {{0, -ONE, 0}};
    const std::vector<SVECTOR> vertices = {
        {left, 0, near}, {right, 0, near}, {left, 0, far}, {right, 0, far}};
    const std::vector<WorldCollisionGridFace> faces = {{{0, 1, 2, 3}, 0, 0}};
    const std::vector<s16> cells = {0, -1};
    // Each cell has the value 0 and so shares the one list, which names face 0. A grid without
    // cells still gets one entry.
    const std::vector<u32> table(std::max(grid.cellCountX * grid.cellCountZ, 1), 0);
    return {bytesOf(normals), bytesOf(vertices), bytesOf(faces), bytesOf(cells), bytesOf(table)};
}
