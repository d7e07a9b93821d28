// Walks a model's primitive stream: once to find the handler of each record, once for each buffer half to
// fill in what stays the same, then once a frame to draw.
#include "main/models/tmd_stream.h"

#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/scratch.h"
#include "main/models/coord.h"
#include "port/assets/assets.h"
#include "port/restart/overlay_data.h"
#include "vantic/gte_registers.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstddef>
#include <cstdio>
#include <cstring>
#include <iterator>

namespace {

constexpr u32 HANDLERS_MAX = 256;
constexpr u32 REFERENCES_END = 0x10000;

/// By id; 0 stands for the handlers that found no room.
TmdStreamHandler sHandlers[HANDLERS_MAX + 1] = {tmdSkipStreamRecord};
u32 sHandlerCount;

u32 sToldKinds[32];
u32 sToldKindCount;

/// A model may have thousands of records that nobody can draw: each kind is told of once.
void _tellOfUnknownKind(u32 kind) {
    u32* const end = sToldKinds + sToldKindCount;
    if (sToldKindCount < std::size(sToldKinds) && std::find(sToldKinds, end, kind) == end) {
        sToldKinds[sToldKindCount++] = kind;
        std::fprintf(stderr, "[models] no code draws faces of kind 0x%X: they are left out\n", kind);
    }
}

/// By vertex number, as far as 16-bit references reach.
s32 _gDepths[REFERENCES_END / sizeof(SVECTOR)];

/// Turns to the next half of the buffer.
void _begin(TmdStreamWorkspace& work, TmdObject* model) {
    const TmdSource& source = *model->source;
    u8* const half = static_cast<u8*>(model->buffer) + (model->nextBufferHalf ? model->bufferHalfBytes : 0);
    model->nextBufferHalf ^= 1;
    work.preXform = work.preXformWrite = half;
    work.primWrite = half + source.preXformRegionBytes;
    work.verts = source.verts;
    work.normals = source.normals;
    work.szTable = _gDepths;
    work.obj = model;
}

u32* _run(TmdStreamWorkspace* work, TmdStreamHandler handler, s32 objectFlags, u32* record) {
    work->opcode = *record;
    work->elemStride = static_cast<s32>(tmdRecordStride(record));
    work->elemCount = static_cast<s32>(tmdRecordCount(record));
    return handler(work, objectFlags, record + TMD_RECORD_HEADER_WORDS);
}

void _loadPart(const TmdStreamWorkspace& work, const MATRIX& part) {
    gte.m = part;
    // Normals stay as they are: the lights come into the part's own space.
    MATRIX lights;
    SetLightMatrix(MulMatrix0(&work.viewLightRotation, &part, &lights));
}

/// The size of an array from the disc; others are trusted.
u64 _sizeOf(const void* array) {
    const u64 bytes = cyAssetBindingBytes(array);
    return bytes ? bytes : REFERENCES_END + sizeof(SVECTOR);
}

} // namespace

u32 tmdHandlerToId(TmdStreamHandler handler) {
    const TmdStreamHandler* const first = sHandlers + 1;
    const u32 id = static_cast<u32>(std::find(first, first + sHandlerCount, handler) - sHandlers);
    if (id > HANDLERS_MAX) {
        return 0;
    }
    if (id > sHandlerCount) {
        sHandlers[id] = handler;
        sHandlerCount = id;
    }
    return id;
}

TmdStreamHandler tmdHandlerFromId(u32 id) {
    return id >= 1 && id <= sHandlerCount ? sHandlers[id] : nullptr;
}

u32* tmdSkipStreamRecord(TmdStreamWorkspace* workspace, s32, u32* elements) {
    const u32 kind = workspace->opcode;
    u8*& write = kind & TMD_KIND_PRE_TRANSFORMED ? workspace->preXformWrite : workspace->primWrite;
    write += static_cast<u32>(workspace->elemCount) * tmdPacketsPerElement(kind) * tmdPacketBytes(kind).host;
    return elements + workspace->elemCount * workspace->elemStride;
}

void tmdResolveHandlers(TmdSource* source) {
    const u64 vertexBytes = _sizeOf(source->verts);
    const u64 normalBytes = _sizeOf(source->normals);
    u32 badRecords = 0;
    tmdVisitRecords(source->stream, [&](u32* record) {
        TmdStreamHandler draw = tmdStreamHandlers(*record).draw;
        if (draw == tmdSkipStreamRecord) {
            _tellOfUnknownKind(*record);
        } else if (!tmdReferencesFit(record, vertexBytes, normalBytes)) {
            draw = tmdSkipStreamRecord;
            badRecords++;
        }
        record[1] = tmdHandlerToId(draw);
        return true;
    });
    if (badRecords) {
        std::fprintf(stderr, "TMD records that reach past their data: source=%p, %u left out\n",
                     static_cast<void*>(source), badRecords);
    }
    source->handlersResolved = TMD_RESOLVED;
    // A restart must not put back the stored stream behind a record that says it is ready, or the reverse.
    cyOverlayDataRefresh(source, offsetof(TmdSource, partCount));
    cyOverlayDataRefresh(source->stream, cyAssetBindingBytes(source->stream));
}

void tmdBuildBufferHalf(TmdObject* model) {
    if (!model->source || !model->buffer) {
        return;
    }
    ScratchBlock<TmdStreamWorkspace> work;
    _begin(*work, model);
    work->texturePageOffset = model->texturePageOffset;
    work->encodedClutOffset = static_cast<s16>(model->clutRowOffset * 64);
    tmdVisitRecords(model->source->stream, [&](u32* record) {
        const bool isLeftOut = sHandlers[record[1]] == tmdSkipStreamRecord;
        _run(work.get(), isLeftOut ? tmdSkipStreamRecord : tmdStreamHandlers(*record).build, model->flags,
             record);
        return true;
    });
}

void tmdDrawModelStream(TmdStreamWorkspace* workspace, s32 objectFlags, u32* stream, const TmdObject* model) {
    cyModelCullBegin();
    const GfxCoord* part = model->coords;
    s32 partsLeft = model->partCount;
    for (u32* at = stream; *at != TMD_STREAM_END;) {
        if (partsLeft > 0 && *at != TMD_STREAM_GROUP_END) {
            _loadPart(*workspace, part->workm);
        }
        while (*at != TMD_STREAM_GROUP_END && *at != TMD_STREAM_END) {
            at = _run(workspace, sHandlers[at[1]], objectFlags, at);
        }
        if (*at == TMD_STREAM_GROUP_END) {
            at++;
        }
        part++;
        partsLeft--;
    }
    cyModelCullEnd();
}

void _tmdDrawModel(TmdObject* model) {
    ScratchBlock<TmdStreamWorkspace> work;
    _begin(*work, model);
    work->ot = otEntry(model->otOffset);
    work->otLast = OT_LAST_ENTRY - std::max<s32>(model->otOffset, 0);
    work->otDepthShift = gDisplayState.otDepthShift;

    SetColorMatrix(model->colorMtx);
    std::memcpy(gte.l1.t, model->colorMtx->t, sizeof(gte.l1.t));
    MATRIX view;
    MulMatrix0(model->lightMtx, TransposeMatrix(&gGfxViewCoord.workm, &view), &work->viewLightRotation);

    tmdDrawModelStream(work.get(), model->flags, model->source->stream, model);
}
