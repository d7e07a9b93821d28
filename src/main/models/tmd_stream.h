// The handlers that carry out a model's primitive stream, record by record, and what they share.
#pragma once

#include "main/models/modelcull.h"
#include "main/models/tmd.h"
#include "main/models/tmd_packets.h"

/// For one build or one drawing of a model. Handlers move the write position on by all their packets, drawn
/// or not, so that each element keeps its own.
struct TmdStreamWorkspace {
    u8* primWrite;
    u8* preXformWrite;
    const SVECTOR* verts;
    const SVECTOR* normals;
    s32* szTable; // depth by vertex number, negative where the projection failed
    OT_TYPE* ot;
    s32 elemStride; // in words
    s32 elemCount;
    u32 opcode;
    s32 gteFlag, gteResult; // free for handlers
    MATRIX viewLightRotation;
    s16 texturePageOffset;
    s16 encodedClutOffset;
    const TmdObject* obj;
    s32 otDepthShift;
    s32 otLast;   // the farthest entry counted from `ot`
    u8* preXform; // where vertex blocks count their positions from
};

/// Gives the word behind the record's last element.
using TmdStreamRoutine = u32*(TmdStreamWorkspace* workspace, s32 objectFlags, u32* elements);
using TmdStreamHandler = TmdStreamRoutine*;
/// Kinds that one creature draws in its own ways.
TmdStreamRoutine actor403600DrawStreamGt3BottomFade, actor403600DrawStreamGt3PreXformBottomFade,
    actor403600DrawStreamGt4BottomFade, actor403600DrawStreamGt4PreXformBottomFade,
    actor403600DrawStreamGt3TopDisplace, actor403600DrawStreamGt3TopDisplaceSemiTrans,
    actor403600DrawStreamGt4TopDisplace, actor403600DrawStreamGt3PlaneClamp,
    actor403600DrawStreamGt4PlaneClamp, actor403600XformStreamVertsPlaneClamp;

struct TmdStreamHandlers {
    TmdStreamHandler draw, build;
};
TmdStreamHandlers tmdStreamHandlers(u32 kind);

u32* tmdDrawStreamGt3(TmdStreamWorkspace* workspace, s32 objectFlags, u32* elements);
u32* tmdDrawStreamGt4(TmdStreamWorkspace* workspace, s32 objectFlags, u32* elements);
u32* tmdXformStreamVerts(TmdStreamWorkspace* workspace, s32 objectFlags, u32* elements);
/// For records that nobody draws: their packets keep their place.
u32* tmdSkipStreamRecord(TmdStreamWorkspace* workspace, s32 objectFlags, u32* elements);

/// Ids count from 1 in the order of first use; 0 when there is no room for more.
u32 tmdHandlerToId(TmdStreamHandler handler);
TmdStreamHandler tmdHandlerFromId(u32 id);

void _tmdDrawModel(TmdObject* model);
void tmdDrawModelStream(TmdStreamWorkspace* workspace, s32 objectFlags, u32* stream, const TmdObject* model);
/// Writes the handler of every record into the stream.
void tmdResolveHandlers(TmdSource* source);

inline u32 tmdRecordStride(const u32* record) {
    return record[2] & 0xFFFF;
}
inline u32 tmdRecordCount(const u32* record) {
    return record[2] >> 16;
}

/// Calls `visit` with each record of the stream until it gives false; true when it never did.
template <typename Word, typename Visit> bool tmdVisitRecords(Word* stream, Visit visit) {
    for (Word* at = stream; *at != TMD_STREAM_END;) {
        if (*at == TMD_STREAM_GROUP_END) {
            at++;
            continue;
        }
        if (!visit(at)) {
            return false;
        }
        at += TMD_RECORD_HEADER_WORDS + tmdRecordStride(at) * tmdRecordCount(at);
    }
    return true;
}

/// Whether the record's elements are whole, and name only vertices and normals inside arrays of these sizes.
bool tmdReferencesFit(const u32* record, u64 vertexBytes, u64 normalBytes);

inline void tmdLinkPacket(TmdStreamWorkspace* workspace, s32 depth, void* packet, u32 words) {
    const s32 index = (depth << workspace->otDepthShift & 0x3FF0) >> 4;
    OT_TYPE* const entry = workspace->ot + (index < workspace->otLast ? index : workspace->otLast);
    OT_TYPE* const header = static_cast<OT_TYPE*>(packet);
    header->len = words;
    addPrim(entry, header);
    cyModelCullLinked(entry, packet);
}
