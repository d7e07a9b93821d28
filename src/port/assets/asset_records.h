// The rows that the modules left, and which arrays stand behind a model, a clip or a collision mesh.
#pragma once

#include "port/assets/asset_rows.h"

#include <span>
#include <string>

std::span<const CyAssetBinding> cyAssetBindings();
std::span<const CyRecordBinding> cyRecordBindings();

enum CyModelArray : u32 {
    CY_MODEL_SKELETON,
    CY_MODEL_PART_VERTS,
    CY_MODEL_VERTS,
    CY_MODEL_NORMALS,
    CY_MODEL_STREAM
};
enum CyClipArray : u32 { CY_CLIP_BANK1, CY_CLIP_BANK4, CY_CLIP_RECORDS, CY_CLIP_TRACK_STARTS };
enum CyCollisionArray : u32 {
    CY_COLLISION_NORMALS,
    CY_COLLISION_VERTS,
    CY_COLLISION_FACES,
    CY_COLLISION_CELLS,
    CY_COLLISION_TABLE // pointers into the cells
};

constexpr u32 CY_NO_POINTER = 0xFFFFFFFF;

struct CyRecordArray {
    const char* ending;
    const char* flatEnding;
    u32 elementBytes;
    u32 pointer;           // the offset of its pointer in the record, or CY_NO_POINTER
    bool optional = false; // not every model has normals, nor every clip both banks
};

/// The arrays behind such a record, in the order of CyModelArray, CyClipArray or CyCollisionArray.
std::span<const CyRecordArray> cyRecordArrays(CyRecordKind kind);
std::string cyRecordArrayKey(const CyRecordBinding& record, u32 array);
/// How many elements the engine reaches through this record; data with fewer can't be used.
u32 cyRecordArrayElements(const CyRecordBinding& record, u32 array);
/// How many to make room for where no data tells the size. Rooms also rewrite the first places and faces of
/// their mesh.
u32 cyRecordArrayRoom(const CyRecordBinding& record, u32 array);
