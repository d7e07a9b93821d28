// The file system's decompression state.
#include "main/disc/fs_lzss.h"

const u8* gFsLzssInputCursor;
const u8* gFsLzssInputEnd;
u8* gFsPayloadWriteCursor;
u8* gFsPayloadWriteEnd;
u8 gFsLzssInputByte;
u8 gFsLzssUnreadBitMask;
s32 gFsLzssUnreadBitCount;
u32 gFsLzssTokenValue;
s32 gFsLzssTokenBitsNeeded;
// Both ring indices have eight bits, so counting past 255 leads back to the beginning of the 256
// bytes.
u8 gFsLzssMatchReadIndex;
u8 gFsLzssRingWriteIndex;
u8 gFsLzssRing[256];
u32 gFsLzssResumeAddress;
u16 gFsLzssDecodeStatus;
u8 _gFsImageUploadBuffer[FS_IMAGE_UPLOAD_BYTES];
