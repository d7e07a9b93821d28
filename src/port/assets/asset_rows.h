// How a module asks for its data. One line names an array, a model, a clip or a collision mesh; start-up
// fills it from the disc.
//
//     CY_MODEL("actor_100700", gRatBody, 7);            // a TmdSource of seven parts
//     static CY_CLIP("actor_100700", _gRatIdleClip, 7); // an AnimationSet of seven tracks
//
//     WorldCollisionGrid gCellarGrid = {.cellCountX = 2, .cellCountZ = 1, .cellSize = 4000, .faceCount = 9};
//     CY_COLLISION("cellar_collision_03E44", gCellarGrid); // its normals, vertices, faces and cells
//
//     SVECTOR _gRatPath[12];
//     CY_ARRAY("room/cellar/_gRatPath", _gRatPath);      // type and count are known
//     CY_GRID("room/cellar/_gTable", _gTable, _gCells);  // pointers into another bound array
//     CY_CONVERTED("inventory/gItems", gItems, 8, cyDecode_gItems); // from disc records of 8 bytes
//
// Nothing is filled before cyAssetsLoad(), and an array that the disc lacks stays empty: count on neither.
// After it the pointers of models, clips and meshes are never null. Without data a model has its parts but no
// faces, a clip holds one pose at the origin, and a mesh lets everything through. Their arrays are as long as
// the disc's data: ask cyAssetBindingBytes() before writing at a fixed place.
#pragma once

#include "gameplay/animation/animation_types.h"
#include "gameplay/collision/collision_grid_types.h"
#include "main/models/tmd_types.h"
#include "vantic/types.h"

/// Takes the destination, the disc's records, their count and their size in bytes.
using CyAssetConverter = void (*)(void* destination, const u8* source, u32 records, u32 bytes);

struct CyAssetBinding {
    const char* key;
    void* dst;
    u64 size;
    void* aux; // a grid's cell array
    CyAssetConverter convert;
    u32 records;     // converted arrays: how many
    u32 recordBytes; // and the size of one on the disc
};

enum CyRecordKind : u32 { CY_RECORD_MODEL, CY_RECORD_CLIP, CY_RECORD_COLLISION, CY_RECORD_TEXT };

/// Stands for the arrays behind a TmdSource, an AnimationSet or a WorldCollisionGrid, or for a text. Their
/// keys are the record's own key followed by Skeleton, PartVerts, Verts, Normals, Stream or by Bank1, Bank4,
/// Records, TrackStarts; a text's key is the record's.
struct CyRecordBinding {
    const char* key;
    void* record;
    CyRecordKind kind;
    s32 parts;    // a model's parts, a clip's tracks, a text's least bytes
    bool flatKey; // the keys end in _skeleton, _partVerts ... or in _bank1, _bank4, _records, _indices
};

template <class Element, u64 COUNT> constexpr u32 cyRecordCount(const Element (&)[COUNT]) {
    return COUNT;
}
template <class Record> constexpr u32 cyRecordCount(const Record&) {
    return 1;
}

#define CY_ROW_CONCAT2(a, b) a##b
#define CY_ROW_CONCAT(a, b) CY_ROW_CONCAT2(a, b)
#define CY_ROW(sectionName, type)                                                                            \
    [[gnu::section(sectionName), gnu::used, gnu::retain, gnu::aligned(8)]] static constinit const type       \
    CY_ROW_CONCAT(cyRow, __COUNTER__)

#define CY_ARRAY(key, array)                                                                                 \
    CY_ROW("cy_assets", CyAssetBinding) = {key, &(array), sizeof(array), nullptr, nullptr, 0, 0}
#define CY_GRID(key, array, cells)                                                                           \
    CY_ROW("cy_assets", CyAssetBinding) = {key, &(array), sizeof(array), &(cells), nullptr, 0, 0}
#define CY_CONVERTED(key, array, recordBytes, converter)                                                     \
    CY_ROW("cy_assets", CyAssetBinding) = {                                                                  \
        key, &(array), sizeof(array), nullptr, converter, cyRecordCount(array), recordBytes}

#define CY_RECORD(key, symbol, kind, parts, flatKey)                                                         \
    CY_ROW("cy_records", CyRecordBinding) = {key, &(symbol), kind, parts, flatKey}

#define CY_MODEL(module, symbol, parts) CY_MODEL_KEYED("model/" module "/" #symbol, symbol, parts)
#define CY_CLIP(module, symbol, tracks) CY_CLIP_KEYED("clip/" module "/" #symbol, symbol, tracks)
#define CY_MODEL_KEYED(key, symbol, parts)                                                                   \
    TmdSource symbol = {};                                                                                   \
    CY_RECORD(key, symbol, CY_RECORD_MODEL, parts, false)
#define CY_CLIP_KEYED(key, symbol, tracks)                                                                   \
    AnimationSet symbol = {};                                                                                \
    CY_RECORD(key, symbol, CY_RECORD_CLIP, tracks, false)
/// A text as long as the disc's: its pointer, and how many bytes are read at least. Without data they are 0.
#define CY_TEXT(key, symbol, leastBytes)                                                                     \
    const u8* symbol = nullptr;                                                                              \
    CY_RECORD(key, symbol, CY_RECORD_TEXT, leastBytes, false)
/// For data that the disc names by its place: "actor_403600_model_199B8" and its like.
#define CY_MODEL_FLAT(key, symbol, parts)                                                                    \
    TmdSource symbol = {};                                                                                   \
    CY_RECORD(key, symbol, CY_RECORD_MODEL, parts, true)
#define CY_CLIP_FLAT(key, symbol, tracks)                                                                    \
    AnimationSet symbol = {};                                                                                \
    CY_RECORD(key, symbol, CY_RECORD_CLIP, tracks, true)
#define CY_COLLISION(key, grid) CY_RECORD(key, grid, CY_RECORD_COLLISION, 0, true)
