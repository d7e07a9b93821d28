// The file system's decompression state: set up by the file system, advanced by the decoders in
// port/assets/lzss.h.
#pragma once

#include "vantic/types.h"

constexpr u32 FS_IMAGE_UPLOAD_BYTES = 8960;

extern const u8* gFsLzssInputCursor;
/// Both decoders stop here: the end of this sector's compressed data, or of the buffer that holds a whole
/// payload.
extern const u8* gFsLzssInputEnd;
extern u8* gFsPayloadWriteCursor;
/// Where output must stop when the write cursor lies in none of the buffers that the decoders know; null for
/// no limit.
extern u8* gFsPayloadWriteEnd;
extern u8 gFsLzssInputByte;
/// The next bit to take from that byte; 0 when it is used up.
extern u8 gFsLzssUnreadBitMask;
extern s32 gFsLzssUnreadBitCount;
extern u32 gFsLzssTokenValue;
extern s32 gFsLzssTokenBitsNeeded;
extern u8 gFsLzssMatchReadIndex;
extern u8 gFsLzssRingWriteIndex;
extern u8 gFsLzssRing[256];
/// 0 between tokens; otherwise where in a token the stream decoder stopped.
extern u32 gFsLzssResumeAddress;
/// 1 once the end of the stream was met.
extern u16 gFsLzssDecodeStatus;
extern u8 _gFsImageUploadBuffer[FS_IMAGE_UPLOAD_BYTES];
