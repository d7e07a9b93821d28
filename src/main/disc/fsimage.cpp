// Uploads the pictures and colour tables of files to video memory.
//
// A picture is a table of columns, 64 words wide, and a compressed stream for every 32 rows of each. The
// streams follow one another, with zeros between them; at the end of a sector these may fill it up.
#include "main/disc/fs_read.h"
#include "port/assets/lzss.h"
#include "vantic/host_memory.h"
#include "vantic/libgpu.h"

#include <algorithm>
#include <cstring>
#include <iterator>

s8 gFsImageXPageOffset;
s8 gFsImageHeaderYShiftRows;

namespace {

constexpr s32 BROKEN = 127;

constexpr s32 COLUMN_WORDS = 64;
constexpr s32 COLUMN_ROWS = 256;
constexpr s32 STRIP_ROWS = 32;
constexpr s32 STRIP_BYTES = COLUMN_WORDS * STRIP_ROWS * 2;
constexpr s32 COLUMNS_MAX = 31;
constexpr u16 COLUMNS_END = 0xFFFF;
constexpr s32 PADDING_MAX = 6; // as many zeros mean that the sector is over
constexpr s32 RELOCATED_ROWS = 128;
constexpr s32 PAGE_WORDS = 64;
constexpr s32 LOWER_PAGES_Y = 256;

struct ImageColumn {
    u16 x, y;
    u32 dataOffset; // from the table's start on
};
static_assert(sizeof(ImageColumn) == 8);

struct FsImageChunk {
    u16 x, y, h, w;
    u8 unused[8];
};
static_assert(sizeof(FsImageChunk) == 16);

struct {
    ImageColumn columns[COLUMNS_MAX + 1];
    s32 column; // the one being decoded; negative when the table is broken
    RECT rect;
    s32 rowsDecoded;
    bool inStrip;
    s32 stripBytes;
    alignas(4) u8 pixels[COLUMN_ROWS / STRIP_ROWS * STRIP_BYTES];
} _gFsImage;

/// The rows of a picture's first column. The end mark tells them when it is the only one.
s32 _firstColumnRows() {
    const ImageColumn& end = _gFsImage.columns[1];
    if (end.x != COLUMNS_END || !(end.y & 0x8000)) {
        return COLUMN_ROWS;
    }
    return end.y == 0xFFFF ? 64 : end.y & 0x7FFF;
}

void _beginColumn(s32 index, s32 rows) {
    const ImageColumn& column = _gFsImage.columns[index];
    const bool isRelocated = gFsChunkLoadPolicy == FS_POLICY_RELOCATE_IMAGES;
    const bool isShifted = isRelocated || column.y >= LOWER_PAGES_Y;
    const s32 x = column.x + (isShifted ? gFsImageXPageOffset * PAGE_WORDS : 0);
    const s32 y = column.y + (isRelocated && index == 0 ? RELOCATED_ROWS : 0);
    const s32 strips = (rows + STRIP_ROWS - 1) / STRIP_ROWS;
    const bool fits =
        x >= 0 && x <= VRAM_WIDTH - COLUMN_WORDS && y < VRAM_HEIGHT && rows > 0 && rows <= COLUMN_ROWS;
    _gFsImage.column = fits ? index : -1;
    _gFsImage.rect = {static_cast<s16>(x), static_cast<s16>(y), COLUMN_WORDS,
                      static_cast<s16>(strips * STRIP_ROWS)};
    _gFsImage.rowsDecoded = 0;
}

void _uploadColumn() {
    // Video memory has no rows below the last one: a column goes on at the top.
    RECT rect = _gFsImage.rect;
    const s32 rows = std::min<s32>(rect.h, VRAM_HEIGHT - rect.y);
    rect.h = static_cast<s16>(rows);
    LoadImage2(&rect, _gFsImage.pixels);
    if (rows != _gFsImage.rect.h) {
        rect.y = 0;
        rect.h = static_cast<s16>(_gFsImage.rect.h - rows);
        LoadImage2(&rect, _gFsImage.pixels + rows * COLUMN_WORDS * 2);
    }
}

/// Decodes what the input holds of a strip; true once it is whole.
bool _decodeStrip() {
    if (!_gFsImage.inStrip) {
        _gFsImage.inStrip = true;
        _gFsImage.stripBytes = 0;
        fsResetStreamDecoder();
    }
    u8* const strip = _gFsImage.pixels + _gFsImage.rowsDecoded * COLUMN_WORDS * 2;
    gFsPayloadWriteCursor = strip + _gFsImage.stripBytes;
    gFsPayloadWriteEnd = strip + STRIP_BYTES;
    fsDecompressStream();
    _gFsImage.stripBytes = static_cast<s32>(gFsPayloadWriteCursor - strip);
    gFsPayloadWriteEnd = nullptr;
    _gFsImage.inStrip = !gFsLzssDecodeStatus;
    return !_gFsImage.inStrip;
}

/// Goes to the next strip; false when the sector holds no more.
bool _skipPadding(s32 zerosMax) {
    s32 zeros = 0;
    while (gFsLzssInputCursor < gFsLzssInputEnd && *gFsLzssInputCursor == 0 && zeros < zerosMax) {
        gFsLzssInputCursor++;
        zeros++;
    }
    return gFsLzssInputCursor < gFsLzssInputEnd && zeros < zerosMax;
}

/// The end of compressed data that decodes to `pixelBytes`: at most 9 bits a byte and the end mark, and never
/// beyond the buffer in which it lies.
const u8* _dataEnd(const u8* data, u32 pixelBytes) {
    const u8* const longest = data + pixelBytes / 8 * 9 + 16;
    const u8* const ramEnd = gHostRam + HOST_RAM_BYTES;
    const u8* const buffers = reinterpret_cast<const u8*>(&gFsSectorBuffers);
    if (data >= gHostRam && data <= ramEnd) {
        return std::min(longest, ramEnd);
    }
    if (data >= buffers && data <= buffers + sizeof gFsSectorBuffers) {
        return std::min(longest, buffers + sizeof gFsSectorBuffers);
    }
    return longest;
}

/// The state of a read that goes on afterwards.
class DecoderState {
public:
    DecoderState() = default;
    ~DecoderState() {
        gFsLzssInputCursor = mInputCursor;
        gFsLzssInputEnd = mInputEnd;
        gFsPayloadWriteCursor = mWriteCursor;
        gFsLzssDecodeStatus = mStatus;
    }
    DecoderState(const DecoderState&) = delete;
    DecoderState& operator=(const DecoderState&) = delete;

private:
    const u8* mInputCursor = gFsLzssInputCursor;
    const u8* mInputEnd = gFsLzssInputEnd;
    u8* mWriteCursor = gFsPayloadWriteCursor;
    u16 mStatus = gFsLzssDecodeStatus;
};

} // namespace

void fsResetStreamDecoder() {
    gFsLzssInputByte = 0;
    gFsLzssUnreadBitMask = 0;
    gFsLzssUnreadBitCount = 0;
    gFsLzssRingWriteIndex = 1;
    gFsLzssResumeAddress = 0;
    gFsLzssDecodeStatus = 0;
    std::memset(gFsLzssRing, 0, sizeof gFsLzssRing);
}

void fsBeginImageColumns(const void* columns) {
    const u8* const table = static_cast<const u8*>(columns);
    const u8* const end = _dataEnd(table, COLUMNS_MAX * COLUMN_ROWS * COLUMN_WORDS * 2);
    _gFsImage.column = -1;
    _gFsImage.inStrip = false;
    for (s32 i = 0; i <= COLUMNS_MAX && end - table >= static_cast<s64>((i + 1) * sizeof(ImageColumn)); i++) {
        std::memcpy(&_gFsImage.columns[i], table + i * sizeof(ImageColumn), sizeof(ImageColumn));
        if (_gFsImage.columns[i].x != COLUMNS_END) {
            continue;
        }
        const u32 offset = _gFsImage.columns[0].dataOffset;
        if (i != 0 && offset < end - table) {
            gFsLzssInputCursor = table + offset;
            gFsLzssInputEnd = end;
            _beginColumn(0, _firstColumnRows());
        }
        return;
    }
}

s32 fsUploadImageStrips(s32 inputMode) {
    const s32 zerosMax = inputMode == 0 ? PADDING_MAX : FS_SECTOR_BYTES;
    while (_gFsImage.column >= 0) {
        if (!_decodeStrip()) {
            return 0;
        }
        _gFsImage.rowsDecoded += STRIP_ROWS;
        if (_gFsImage.rowsDecoded == _gFsImage.rect.h) {
            _uploadColumn();
            const s32 next = _gFsImage.column + 1;
            if (_gFsImage.columns[next].x == COLUMNS_END) {
                return 1;
            }
            _beginColumn(next, COLUMN_ROWS);
        }
        if (!_skipPadding(zerosMax)) {
            return 0;
        }
    }
    return BROKEN;
}

s32 fsUploadImageChunk(const void* imageChunk, s32) {
    if (!imageChunk) {
        return BROKEN;
    }
    FsImageChunk chunk;
    const u8* const data = static_cast<const u8*>(imageChunk) + sizeof chunk;
    if (data == _dataEnd(data, FS_IMAGE_UPLOAD_BYTES)) {
        return BROKEN;
    }
    std::memcpy(&chunk, imageChunk, sizeof chunk);
    s32 y = chunk.y + (gFsChunkLoadPolicy == FS_POLICY_RELOCATE_IMAGES ? 1 : 0);
    if (chunk.y >= 245 && chunk.y <= 255) {
        y += gFsImageHeaderYShiftRows;
    }
    if (chunk.w == 0 || chunk.h == 0 || chunk.x + chunk.w > VRAM_WIDTH || y < 0 ||
        y + chunk.h > VRAM_HEIGHT || u32{chunk.w} * chunk.h * 2 > FS_IMAGE_UPLOAD_BYTES) {
        return BROKEN;
    }
    const DecoderState before;
    gFsLzssInputCursor = data;
    gFsLzssInputEnd = _dataEnd(data, FS_IMAGE_UPLOAD_BYTES);
    gFsPayloadWriteCursor = _gFsImageUploadBuffer;
    fsDecompressImagePayload();
    const RECT rect = {static_cast<s16>(chunk.x), static_cast<s16>(y), static_cast<s16>(chunk.w),
                       static_cast<s16>(chunk.h)};
    LoadImage2(&rect, _gFsImageUploadBuffer);
    DrawSync(0);
    return 0;
}
