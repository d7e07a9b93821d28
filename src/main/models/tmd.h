// Models: one instance for each drawn object, with a double-buffered set of packets.
#pragma once

#include "main/models/coord.h"
#include "main/models/tmd_types.h"
#include "vantic/types.h"

struct TmdListNode {
    TmdListNode* next;
    TmdListNode* prev;
};

constexpr u16 TMD_SEMI_TRANSPARENT = 0x02;
constexpr u16 TMD_NO_BUFFER = 0x04; // made without a buffer, and none is to be restored
constexpr u16 TMD_FLAGGED = 0x08;   // drawn by the flagged pass
constexpr u16 TMD_REVERSED = 0x10;
constexpr u16 TMD_HIDDEN = 0x80;

struct TmdObject {
    TmdListNode link;
    GfxCoord* coords; // one a part, right behind the object
    u16 flags;
    s8 otOffset;
    TmdSource* source;
    u16 nextBufferHalf;
    u16 bufferHalfBytes;
    void* buffer;
    MATRIX* lightMtx;
    MATRIX* colorMtx; // its translation is the background colour
    s8 texturePageOffset;
    s8 clutRowOffset;
    s8 layerTexturePageOffset;
    s8 layerClutRowOffset;
    union {
        u32 word;
        u8 bytes[4];
        s16 halves[2];
    } shading;
    s32 partCount;
};

TmdObject* tmdCreateModel(TmdSource* source, s32 bufferFlags);
s32 tmdAllocPrimitiveBuffer(TmdObject* model);
void tmdFreePrimitiveBuffer(TmdObject* model);
void tmdBuildBufferHalf(TmdObject* model);
void tmdDrawActiveModels(TmdListNode* first);
void tmdDrawFlaggedModels(TmdListNode* first);
void tmdResetAuxHeapAndRestoreBuffers();
void gpuResetAndInvalidateModelBuffers();

struct Task;
void tmdReleaseAttachedBuffersTask(Task* task);
void tmdRestoreAttachedBuffersTask(Task* task);

s32 cyTmdDecodeSource(TmdSource* source, const u8* blob, u32 length, u32 base, u32 headerOffset);
s32 cyTmdPreparePacketLayout(TmdSource* source);

s32 cyModelCullSetWide(s32 wide);

extern TmdListNode gTmdList;
