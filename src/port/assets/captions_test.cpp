#include "port/assets/captions.h"

#include "main/disc/fs.h"
#include "vantic/host_memory.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstring>
#include <vector>

namespace {

using Bytes = std::vector<u8>;

void _put(Bytes& file, std::initializer_list<u32> words) {
    for (const u32 word : words) {
        for (s32 shift = 0; shift != 32; shift += 8) {
            file.push_back(static_cast<u8>(word >> shift));
        }
    }
}

constexpr u32 TEXT = 24, SEQUENCES = 32, RECORDS = 36, COMMANDS = 96;
constexpr u32 RECORD = 12;

/// Two sequences, one with a text, and three commands, of which one is empty.
Bytes _file() {
    Bytes file = {'C', 'A', 'P', '1', 5, 6, 7, 8};
    _put(file, {20, SEQUENCES, COMMANDS});
    _put(file, {0x08080000, 0x00020001, 0xFFFF}); // a glyph; a text of two codes
    _put(file, {3 | 12 << 16});
    _put(file, {1, 2, 77});
    _put(file, {3, 4, TEXT});
    _put(file, {5, 6, CAP_TEXT_REF_END});
    _put(file, {7, 8, 88});
    _put(file, {9, 10, CAP_TEXT_REF_END});
    _put(file, {3, RECORDS, 0, RECORDS + 3 * RECORD});
    return file;
}

struct OwnedFile {
    explicit OwnedFile(const Bytes& bytes) : file(cyCapDecode(bytes.data(), bytes.size())) {}
    ~OwnedFile() { cyCapFree(file); }
    OwnedFile(const OwnedFile&) = delete;
    OwnedFile& operator=(const OwnedFile&) = delete;
    CapFile* file;
};

} // namespace

TEST(Captions, OffsetsBecomePointers) {
    const OwnedFile decoded(_file());
    const CapFile* const file = decoded.file;
    ASSERT_NE(file, nullptr);
    EXPECT_EQ(std::memcmp(file->header, "CAP1\5\6\7\10", 8), 0);
    EXPECT_EQ(file->glyphs[0].height, 8);
    ASSERT_EQ(file->commands->count, 3);
    EXPECT_EQ(file->commands->entries[1], nullptr);
    const CapSequenceRecord* const first = file->commands->entries[0];
    EXPECT_EQ(first[0].textRef.value, 77u);
    EXPECT_EQ(first[1].trigger, 4);
    EXPECT_EQ(first[1].textRef.text[1], 2);
    EXPECT_EQ(first[2].textRef.value, CAP_TEXT_REF_END);
    EXPECT_EQ(file->commands->entries[2]->textRef.value, 88u);
}

TEST(Captions, RefusesFilesThatLeadAstray) {
    const struct {
        const char* reason;
        u32 at;
        u32 value;
    } cases[] = {
        {"another kind of file", 0, 0},
        {"glyphs inside the header", 8, 16},
        {"sequences before the glyphs", 12, 18},
        {"commands behind the end", 16, 112},
        {"too few records", SEQUENCES, 2 | 12 << 16},
        {"records of another size", SEQUENCES, 3 | 16 << 16},
        {"the last sequence has no end", RECORDS + 4 * RECORD + 8, TEXT},
        {"a text outside the texts", RECORDS + RECORD + 8, SEQUENCES},
        {"a text at an odd place", RECORDS + RECORD + 8, TEXT + 1},
        {"a text without end", TEXT + 4, 0},
        {"a command within a sequence", COMMANDS + 4, RECORDS + RECORD},
        {"a command between records", COMMANDS + 4, RECORDS + 4},
        {"more commands than there are", COMMANDS, 4},
        {"commands without end", COMMANDS, 0xFFFFFFFF},
    };
    for (const auto& test : cases) {
        Bytes file = _file();
        std::memcpy(&file[test.at], &test.value, 4);
        EXPECT_EQ(OwnedFile(file).file, nullptr) << test.reason;
    }
    const Bytes whole = _file();
    for (size_t size = 0; size != whole.size(); size++) {
        EXPECT_EQ(OwnedFile(Bytes(whole.begin(), whole.begin() + static_cast<std::ptrdiff_t>(size))).file,
                  nullptr);
    }
}

TEST(Captions, KeepALoadedFileUntilTheReset) {
    cyCapResourcesReset();
    u8* const address = gHostRam + 0x1000;
    Bytes file = _file();
    std::ranges::copy(file, address);
    gFsResourceSlots[4] = {FILE_SYSTEM_RESOURCE_DATA, address};
    cyCapSetResourceSize(4, file.size());
    cyCapSetResourceSize(FS_RESOURCE_SLOTS, 1); // is ignored

    EXPECT_EQ(cyCapResolveResource(address + 4), nullptr);
    CapFile* const resource = cyCapResolveResource(address);
    ASSERT_NE(resource, nullptr);
    EXPECT_EQ(cyCapResolveResource(resource), resource);
    address[RECORDS + 8] = 99;
    EXPECT_EQ(cyCapResolveResource(address)->commands->entries[0]->textRef.value, 77u);

    gCapFile = resource;
    cyCapResourcesReset();
    EXPECT_EQ(gCapFile, nullptr);
    cyCapSetResourceSize(4, file.size());
    EXPECT_EQ(cyCapResolveResource(address)->commands->entries[0]->textRef.value, 99u);

    cyCapResourcesReset();
    cyCapSetResourceSize(4, HOST_RAM_BYTES);
    EXPECT_EQ(cyCapResolveResource(address), nullptr) << "it would go beyond the console's memory";
    gFsResourceSlots[4] = {};
}
