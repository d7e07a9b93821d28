// Turns loaded caption files into native ones, and keeps them as long as the file system keeps their slots.
//
// On the disc: 8 bytes of header, three offsets (glyph cells and texts, sequences, commands), then those
// three parts. A sequence is a run of 12-byte records: a first one, records with texts, and one that ends it.
#include "port/assets/captions.h"

#include "main/disc/fs.h"
#include "vantic/host_memory.h"
#include "vantic/os.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <memory>
#include <vector>

CapFile* gCapFile;
const TextGlyphCell* gCapGlyphCells;
CapCommandRef* gCapCommandEntries;
CapSequenceRecord* gCapSelectedSequence;

namespace {

constexpr u32 HEADER_BYTES = 20;
constexpr u32 RECORD_BYTES = 12;
constexpr u32 RECORD_LINK = 8;
constexpr u16 TEXT_END = 0xFFFF;
constexpr u32 GLYPH_CELLS = 1024;

struct OwnedCapFile : CapFile {
    std::vector<u8> copy;
    std::vector<CapSequenceRecord> sequenceTable; // its first element is the table's head
    std::vector<CapCommandRef> commandTable;
};
static_assert(__builtin_offsetof(CapSequenceTable, records) <= sizeof(CapSequenceRecord));
static_assert(__builtin_offsetof(CapCommandTable, entries) == sizeof(CapCommandRef));

/// Reads the parts of one file, whose place was checked before.
class CapReader {
public:
    CapReader(const u8* file, u64 size) : mFile(file), mSize(size) {}

    [[nodiscard]] bool readLayout() {
        if (mSize < HEADER_BYTES || mSize > HOST_RAM_BYTES || std::memcmp(mFile, "CAP", 3) != 0) {
            return false;
        }
        mGlyphs = _word(8);
        mSequences = _word(12);
        mCommands = _word(16);
        if (mGlyphs < HEADER_BYTES || mGlyphs % 4 != 0 || mSequences < mGlyphs || mSequences % 2 != 0 ||
            mCommands % 4 != 0 || mCommands > mSize - 4 || mCommands < u64{mSequences} + 4) {
            return false;
        }
        mTextRecords = _half(mSequences);
        mCommandCount = _word(mCommands);
        return mTextRecords < 0x8000 && _half(mSequences + 2) == RECORD_BYTES &&
               _recordBytes() % RECORD_BYTES == 0 && mCommandCount <= (mSize - mCommands - 4) / 4;
    }

    [[nodiscard]] bool readSequences(OwnedCapFile& out) {
        const u32 count = _recordBytes() / RECORD_BYTES;
        out.sequenceTable.resize(count + 1);
        out.sequences = reinterpret_cast<CapSequenceTable*>(out.sequenceTable.data());
        out.sequences->recordCount = static_cast<u16>(mTextRecords);
        out.sequences->recordBytes = sizeof(CapSequenceRecord);

        const u32 lastTextEnd = _lastTextEnd();
        u32 firstText = mSequences;
        u32 textRecords = 0;
        mIsFirst.assign(count, false);
        bool first = true;
        for (u32 i = 0; i != count; i++) {
            const u32 at = mSequences + 4 + i * RECORD_BYTES;
            CapSequenceRecord& record = out.sequences->records[i];
            std::memcpy(static_cast<void*>(&record), mFile + at, RECORD_LINK);
            const u32 link = _word(at + RECORD_LINK);
            record.textRef.value = link;
            mIsFirst[i] = first;
            if (first) {
                first = false;
                continue;
            }
            textRecords++;
            if (link == CAP_TEXT_REF_END) {
                first = true;
                continue;
            }
            if (link % 2 != 0 || link < mGlyphs || link > lastTextEnd) {
                return false;
            }
            record.textRef.text = reinterpret_cast<const u16*>(out.copy.data() + link);
            firstText = std::min(firstText, link);
        }
        return first && textRecords == mTextRecords && firstText % 4 == 0;
    }

    [[nodiscard]] bool readCommands(OwnedCapFile& out) const {
        out.commandTable.resize(mCommandCount + 1);
        out.commands = reinterpret_cast<CapCommandTable*>(out.commandTable.data());
        out.commands->count = static_cast<s32>(mCommandCount);
        for (u32 i = 0; i != mCommandCount; i++) {
            const u32 offset = _word(mCommands + 4 + i * 4);
            if (offset == 0) {
                continue;
            }
            const u32 inTable = offset - mSequences - 4;
            if (offset < mSequences + 4 || offset >= mCommands || inTable % RECORD_BYTES != 0 ||
                !mIsFirst[inTable / RECORD_BYTES]) {
                return false;
            }
            out.commands->entries[i] = &out.sequences->records[inTable / RECORD_BYTES];
        }
        return true;
    }

    u32 glyphs() const { return mGlyphs; }

private:
    u32 _word(u32 at) const {
        u32 value;
        std::memcpy(&value, mFile + at, sizeof value);
        return value;
    }
    u32 _half(u32 at) const { return mFile[at] | mFile[at + 1] << 8; }
    u32 _recordBytes() const { return mCommands - mSequences - 4; }
    /// The place of the last mark that ends a text; 0 without any. No text may begin behind it.
    u32 _lastTextEnd() const {
        for (u32 at = mSequences; at >= mGlyphs + 2;) {
            at -= 2;
            if (_half(at) == TEXT_END) {
                return at;
            }
        }
        return 0;
    }

    const u8* mFile;
    u64 mSize;
    u32 mGlyphs = 0, mSequences = 0, mCommands = 0;
    u32 mTextRecords = 0;
    u32 mCommandCount = 0;
    std::vector<bool> mIsFirst;
};

/// What is kept for the file system's slot of the same number.
struct CapSlot {
    u64 size;
    CapFile* resource;
    const void* address; // what the resource was made from
};
CapSlot resources[FS_RESOURCE_SLOTS];

/// Decodes the caption file that lies in the console's memory.
CapFile* _decodeLoadedFile(u32 slot, const void* address) {
    const u8* const file = static_cast<const u8*>(address);
    const u64 size = resources[slot].size;
    if (file < gHostRam || file >= gHostRam + HOST_RAM_BYTES ||
        size > static_cast<u64>(gHostRam + HOST_RAM_BYTES - file)) {
        return nullptr;
    }
    CapFile* const resource = cyCapDecode(file, size);
    if (resource && envGet("CY2_TRACE")) {
        std::fprintf(stderr, "[cap] slot=%u bytes=%zu commands=%d records=%d\n", slot,
                     static_cast<size_t>(size), resource->commands->count, resource->sequences->recordCount);
    }
    return resource;
}

} // namespace

CapFile* cyCapDecode(const void* file, u64 size) {
    const u8* const bytes = static_cast<const u8*>(file);
    CapReader reader(bytes, size);
    if (!reader.readLayout()) {
        return nullptr;
    }
    auto out = std::make_unique<OwnedCapFile>();
    // Any code of a text finds a cell, be it an empty one.
    out->copy.resize(size + GLYPH_CELLS * sizeof(TextGlyphCell));
    std::copy_n(bytes, size, out->copy.begin());
    std::copy_n(bytes, sizeof out->header, out->header);
    out->glyphs = reinterpret_cast<const TextGlyphCell*>(out->copy.data() + reader.glyphs());
    return reader.readSequences(*out) && reader.readCommands(*out) ? out.release() : nullptr;
}

void cyCapFree(CapFile* resource) {
    delete static_cast<OwnedCapFile*>(resource);
}

CapFile* cyCapAssetFile(CapFile* resource) {
    return resource;
}

void cyCapSetResourceSize(u32 slot, u64 size) {
    if (slot < FS_RESOURCE_SLOTS) {
        resources[slot].size = size;
    }
}

u64 cyCapGetResourceSize(u32 slot) {
    return slot < FS_RESOURCE_SLOTS ? resources[slot].size : 0;
}

CapFile* cyCapResolveResource(const void* address) {
    if (!address) {
        return nullptr;
    }
    for (u32 i = 0; i != FS_RESOURCE_SLOTS; i++) {
        CapSlot& slot = resources[i];
        if (slot.resource == address) {
            return cyCapAssetFile(slot.resource);
        }
        if (gFsResourceSlots[i].kind != FILE_SYSTEM_RESOURCE_DATA || gFsResourceSlots[i].data != address) {
            continue;
        }
        // Another file at the same place is seen only after a reset.
        if (slot.resource && slot.address == address) {
            return cyCapAssetFile(slot.resource);
        }
        CapFile* const resource = _decodeLoadedFile(i, address);
        if (resource) {
            cyCapFree(slot.resource);
            slot.resource = resource;
            slot.address = address;
        }
        return resource;
    }
    return nullptr;
}

void cyCapResourcesReset() {
    gCapFile = nullptr;
    gCapGlyphCells = nullptr;
    gCapCommandEntries = nullptr;
    gCapSelectedSequence = nullptr;
    for (CapSlot& slot : resources) {
        cyCapFree(slot.resource);
        slot = {};
    }
}
