// Checks a credits file once, so that the roll can read it without looking twice.
#include "kesra/ending/credits_file.h"

#include <cstring>

namespace {

constexpr u16 SPRITE_WIDTH_MAX = 1024;

class StfReader {
public:
    StfReader(const u8* bytes, u64 size) : mBytes(bytes), mSize(size) {}

    /// Null when that many records don't lie in the file.
    template <typename Record> const Record* at(s64 offset, u64 count = 1) const {
        // The offset is held against the size before the subtraction, which could otherwise wrap,
        // and the division keeps count times record size from overflowing. In 100 bytes, an offset
        // of 40 leaves room for 60 / 16 = 3 sprites. A count of 0 asks only about the offset.
        const bool fits = offset >= 0 && offset % alignof(Record) == 0 && static_cast<u64>(offset) <= mSize &&
                          count <= (mSize - static_cast<u64>(offset)) / sizeof(Record);
        return fits ? reinterpret_cast<const Record*>(mBytes + offset) : nullptr;
    }

private:
    const u8* mBytes;
    u64 mSize;
};

bool _isArgumentSound(const StfReader& reader, const EndingStfHeader& header, EndingStfCommand command) {
    switch (command.op) {
    case ENDING_STF_COMMAND_GLYPH:
        // The argument is an index, so argument 5 needs a table of at least six records.
        return reader.at<EndingStfGlyph>(header.glyphs, command.arg + 1u);
    case ENDING_STF_COMMAND_COLUMN_CENTER:
    case ENDING_STF_COMMAND_COLUMN_LEFT:
    case ENDING_STF_COMMAND_COLUMN_RIGHT:
        return command.arg < ENDING_STF_COLUMN_COUNT;
    case ENDING_STF_COMMAND_SPRITE: {
        const EndingStfSprite* const sprites = reader.at<EndingStfSprite>(header.sprites, command.arg + 1u);
        return sprites && sprites[command.arg].width <= SPRITE_WIDTH_MAX;
    }
    default:
        // Pictures pass here as well; their slot is looked at when the picture task decodes it.
        return true;
    }
}

bool _isLineSound(const StfReader& reader, const EndingStfHeader& header, s64 offset) {
    // Stops even without an end command, because the offset grows until it leaves the file and the
    // reader gives null.
    for (;; offset += sizeof(EndingStfCommand)) {
        const EndingStfCommand* const command = reader.at<EndingStfCommand>(offset);
        if (!command || !_isArgumentSound(reader, header, *command)) {
            return false;
        }
        if (command->op == ENDING_STF_COMMAND_END) {
            return true;
        }
    }
}

} // namespace

// Nothing is copied: the result points into the bytes, which must outlive it. They aren't const
// because the roll marks its started pictures in them.
bool endingReadStf(u8* bytes, u64 size, EndingStfFile* file) {
    const StfReader reader(bytes, size);
    const EndingStfHeader* const header = reader.at<EndingStfHeader>(0);
    if (!header || std::memcmp(header->magic, "STF", sizeof header->magic) != 0) {
        return false;
    }
    const s32* const lineCount = reader.at<s32>(header->lines);
    // _roll reads the last line without asking whether there is one, so an empty table is refused.
    if (!lineCount || *lineCount < 1) {
        return false;
    }
    *file = {.bytes = bytes,
             .params = reader.at<EndingStfParams>(header->params),
             .glyphs = reader.at<EndingStfGlyph>(header->glyphs, 0),
             .sprites = reader.at<EndingStfSprite>(header->sprites, 0),
             .lines = reader.at<EndingStfLine>(header->lines + s64{sizeof *lineCount},
                                               static_cast<u64>(*lineCount)),
             .lineCount = *lineCount};
    if (!file->params || !file->glyphs || !file->sprites || !file->lines) {
        return false;
    }
    // By now the result is filled in, so after an answer of false its contents mean nothing.
    for (s32 line = 0; line != file->lineCount; line++) {
        if (!_isLineSound(reader, *header, file->lines[line].commands)) {
            return false;
        }
    }
    return true;
}
