// How a module asks for its data. One line names an array, a model or a clip; start-up fills it from the disc.
//
//     CY_MODEL("actor_100700", gRatBody, 7);           // TmdSource gRatBody, seven parts
//     CY_CLIP("actor_100700", _gRatIdleClip, 7);       // AnimationSet _gRatIdleClip, seven tracks
//     SVECTOR _gRatPath[12];
//     CY_ARRAY("room/rats/gRatPath", _gRatPath);       // a table whose type and count are known
//     CY_GRID("room/rats/cells", _gRatGrid, _gRatCells); // pointers into another bound array
//     CY_CONVERTED("inventory/gItemDescriptors", gItemDescriptors, cyDecode_gItemDescriptors);
//
// Nothing is filled before cyAssetsLoad(), and an array that the disc lacks stays empty: count on neither.
#pragma once

#include "gameplay/animation_types.h"
#include "main/tmd_types.h"
#include "vantic/types.h"

/// Takes the destination, the disc's records, their count and their size in bytes.
using CyAssetConverter = void (*)(void* destination, const u8* source, u32 records, u32 bytes);

struct CyAssetBinding {
    const char* key;
    void* dst;
    u64 size;
    const void* aux; // a grid's cell array
    CyAssetConverter convert;
};

enum CyRecordKind : u32 { CY_RECORD_MODEL, CY_RECORD_CLIP };

/// Stands for the arrays behind a TmdSource (five) or an AnimationSet (four). Their keys are the record's own key and,
/// by default, Skeleton, PartVerts, Verts, Normals, Stream or Bank1, Bank4, Records, TrackStarts.
struct CyRecordBinding {
    const char* key;
    void* record;
    CyRecordKind kind;
    s32 parts;
    bool flatKey; // the disc names this one's arrays key_skeleton, key_partVerts ... or key_bank1, key_indices ...
};

#define CY_ROW_CONCAT2(a, b) a##b
#define CY_ROW_CONCAT(a, b) CY_ROW_CONCAT2(a, b)
#define CY_ROW(sectionName, type) \
    [[gnu::section(sectionName), gnu::used, gnu::retain, gnu::aligned(8)]] static const type CY_ROW_CONCAT(cyRow, __COUNTER__)

#define CY_ARRAY(key, array) \
    CY_ROW("cy_assets", CyAssetBinding) = {key, const_cast<void*>(static_cast<const void*>(&(array))), sizeof(array), nullptr, nullptr}
#define CY_GRID(key, array, cells) \
    CY_ROW("cy_assets", CyAssetBinding) = {key, const_cast<void*>(static_cast<const void*>(&(array))), sizeof(array), &(cells), nullptr}
#define CY_CONVERTED(key, array, converter) \
    CY_ROW("cy_assets", CyAssetBinding) = {key, static_cast<void*>(&(array)), sizeof(array), nullptr, converter}

#define CY_MODEL(module, symbol, parts) CY_MODEL_KEYED("model/" module "/" #symbol, symbol, parts)
#define CY_CLIP(module, symbol, tracks) CY_CLIP_KEYED("clip/" module "/" #symbol, symbol, tracks)
#define CY_MODEL_KEYED(key, symbol, parts) \
    TmdSource symbol = {}; \
    CY_ROW("cy_records", CyRecordBinding) = {key, &symbol, CY_RECORD_MODEL, parts, false}
#define CY_CLIP_KEYED(key, symbol, tracks) \
    AnimationSet symbol = {}; \
    CY_ROW("cy_records", CyRecordBinding) = {key, &symbol, CY_RECORD_CLIP, tracks, false}
/// For arrays that the disc names by their place: "actor_403600_model_199B8" and its like.
#define CY_MODEL_FLAT(key, symbol, parts) \
    TmdSource symbol = {}; \
    CY_ROW("cy_records", CyRecordBinding) = {key, &symbol, CY_RECORD_MODEL, parts, true}
#define CY_CLIP_FLAT(key, symbol, tracks) \
    AnimationSet symbol = {}; \
    CY_ROW("cy_records", CyRecordBinding) = {key, &symbol, CY_RECORD_CLIP, tracks, true}
