// Gathers the rows and names the arrays behind each kind of record.
#include "port/assets/asset_records.h"

#include <algorithm>
#include <cstddef>

// The linker gathers the rows of all modules between these two. Each section needs a row of its own here,
// since it would not exist without one.
extern "C" {
extern const CyAssetBinding __start_cy_assets[];
extern const CyAssetBinding __stop_cy_assets[];
extern const CyRecordBinding __start_cy_records[];
extern const CyRecordBinding __stop_cy_records[];
}

namespace {

// These rows are empty but lie in the sections like the others, so whoever walks the bindings also
// meets one with a null key.
CY_ROW("cy_assets", CyAssetBinding) = {};
CY_ROW("cy_records", CyRecordBinding) = {};

// The order must follow CyModelArray, whose values serve as indices into this table; the same
// holds for the clip and collision tables and their enums.
constexpr CyRecordArray _gModelArrays[] = {
    {"Skeleton", "_skeleton", sizeof(TmdBone), offsetof(TmdSource, skeleton)},
    {"PartVerts", "_partVerts", sizeof(u32), offsetof(TmdSource, partVertexCounts)},
    {"Verts", "_verts", sizeof(SVECTOR), offsetof(TmdSource, verts)},
    {"Normals", "_normals", sizeof(SVECTOR), offsetof(TmdSource, normals), true},
    {"Stream", "_stream", sizeof(u32), offsetof(TmdSource, stream)},
};

constexpr CyRecordArray _gClipArrays[] = {
    {"Bank1", "_bank1", 6 * sizeof(s16), offsetof(AnimationSet, poseBanks[1]), true},
    {"Bank4", "_bank4", sizeof(u32), offsetof(AnimationSet, poseBanks[4]), true},
    {"Records", "_records", sizeof(AnimationRecord), offsetof(AnimationSet, records)},
    {"TrackStarts", "_indices", sizeof(u16), offsetof(AnimationSet, trackStartIndices)},
};

constexpr CyRecordArray _gCollisionArrays[] = {
    {"Normals", "_normals", sizeof(SVECTOR), offsetof(WorldCollisionGrid, normals)},
    {"Verts", "_verts", sizeof(SVECTOR), offsetof(WorldCollisionGrid, vertices)},
    {"Faces", "_faces", sizeof(WorldCollisionGridFace), offsetof(WorldCollisionGrid, faces)},
    {"Cells", "_cells", sizeof(s16), CY_NO_POINTER}, // only the table leads to them
    {"Table", "_table", sizeof(s16*), offsetof(WorldCollisionGrid, cellFaceIds)},
};

// The empty endings leave the record's key as it is. The offset is 0 because CY_TEXT binds the
// pointer itself, not a struct around it.
constexpr CyRecordArray _gTextArrays[] = {{"", "", 1, 0}};

} // namespace

std::span<const CyAssetBinding> cyAssetBindings() {
    return {__start_cy_assets, __stop_cy_assets};
}
std::span<const CyRecordBinding> cyRecordBindings() {
    return {__start_cy_records, __stop_cy_records};
}

std::span<const CyRecordArray> cyRecordArrays(CyRecordKind kind) {
    switch (kind) {
    case CY_RECORD_MODEL:
        return _gModelArrays;
    case CY_RECORD_CLIP:
        return _gClipArrays;
    case CY_RECORD_COLLISION:
        return _gCollisionArrays;
    case CY_RECORD_TEXT:
        return _gTextArrays;
    }
    // Reached only by a value outside the enum; callers then get no arrays.
    return {};
}

// The array must be a valid index for the record's kind; it isn't checked here.
std::string cyRecordArrayKey(const CyRecordBinding& record, u32 array) {
    const CyRecordArray& row = cyRecordArrays(record.kind)[array];
    std::string key = std::string(record.key) + (record.flatKey ? row.flatEnding : row.ending);
    // Other modules may use the record, but never its arrays: these are private, and named so.
    const bool isModelOrClip = record.kind == CY_RECORD_MODEL || record.kind == CY_RECORD_CLIP;
    // Turns "model/actor_100700/gRatBodySkeleton" into "model/actor_100700/_gRatBodySkeleton". A
    // key without a slash gives position 0, since npos + 1 wraps around, and stays as it is, as
    // does a name that already starts with an underscore.
    if (const size_t name = key.rfind('/') + 1; isModelOrClip && name && key[name] == 'g') {
        key.insert(name, 1, '_');
    }
    return key;
}

u32 cyRecordArrayElements(const CyRecordBinding& record, u32 array) {
    // At least one, so that a record with no parts given still asks for an element.
    const u32 parts = static_cast<u32>(std::max(record.parts, 1));
    if (record.kind == CY_RECORD_MODEL) {
        // Only these two arrays have one element per part. The record doesn't tell the length of
        // the others, so one element is the least asked for.
        return array == CY_MODEL_SKELETON || array == CY_MODEL_PART_VERTS ? parts : 1;
    }
    if (record.kind == CY_RECORD_CLIP) {
        return array == CY_CLIP_TRACK_STARTS ? parts : 1;
    }
    if (record.kind == CY_RECORD_TEXT) {
        return parts;
    }
    // Only collision records get this far, so the cast fits. The counts come from the grid itself
    // and must be set before this is called.
    const auto& grid = *static_cast<const WorldCollisionGrid*>(record.record);
    if (array == CY_COLLISION_FACES) {
        return std::max<u32>(grid.faceCount, 1);
    }
    // The table has one pointer per cell of the grid: 2 by 1 cells make 2. An empty grid still
    // counts as 1.
    return array == CY_COLLISION_TABLE ? std::max<u32>(grid.cellCountX * grid.cellCountZ, 1) : 1;
}

u32 cyRecordArrayRoom(const CyRecordBinding& record, u32 array) {
    if (record.kind == CY_RECORD_COLLISION &&
        (array == CY_COLLISION_NORMALS || array == CY_COLLISION_VERTS)) {
        const u32 faces = cyRecordArrayElements(record, CY_COLLISION_FACES);
        // Makes room for one normal and four vertices per face: a mesh of 9 faces gets 9 normals
        // and 36 vertices, where cyRecordArrayElements() asks for just 1 of each.
        return array == CY_COLLISION_VERTS ? 4 * faces : faces;
    }
    return cyRecordArrayElements(record, array);
}
