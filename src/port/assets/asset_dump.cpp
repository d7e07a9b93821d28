// Fingerprints of all bound arrays, for comparing two runs or two builds line by line. Pointers count as the
// array and the place that they lead to, so that the program's own place in memory doesn't matter.
#include "port/assets/asset_binder.h"
#include "port/assets/assets.h"
#include "vantic/os.h"

#include <algorithm>
#include <cstdio>
#include <cstring>

namespace {

using Row = CyAssetBinder::Row;

constexpr u64 FNV_PRIME = 0x100000001B3;
constexpr u64 FNV_START = 0x14650FB0739D0383;
// Takes the place of a pointer that leads into no bound array, so that its address, which may
// change from run to run, stays out of the hash.
constexpr u64 UNKNOWN_POINTER = 0x7074720000000000;

void _fold(u64& hash, u64 word) {
    hash = (hash ^ word) * FNV_PRIME;
}

u64 _hashBytes(u64 hash, const u8* bytes, size_t length) {
    for (size_t i = 0; i != length; ++i) {
        _fold(hash, bytes[i]);
    }
    return hash;
}

u64 _word(const u8* bytes) {
    u64 word;
    std::memcpy(&word, bytes, sizeof(word));
    return word;
}

u64 _address(const void* pointer) {
    return reinterpret_cast<uintptr_t>(pointer);
}

/// All arrays by address, for finding the one that a pointer leads into.
class ArrayMap {
public:
    // Keeps pointers to the given rows, which must outlive the map. Where several rows share one
    // address, the stable sort leaves them in the order given and the first one stays, so the same
    // key names the array each time.
    explicit ArrayMap(std::span<const Row> rows) {
        mRows.reserve(rows.size());
        for (const Row& row : rows) {
            mRows.push_back(&row);
        }
        std::stable_sort(mRows.begin(), mRows.end(), [](const Row* left, const Row* right) {
            return _address(left->dst) < _address(right->dst);
        });
        const auto sameArray = [](const Row* left, const Row* right) { return left->dst == right->dst; };
        mRows.erase(std::unique(mRows.begin(), mRows.end(), sameArray), mRows.end());
    }

    // Takes the last array that starts at or before the address, then checks that the address lies
    // inside it. With arrays of 0x20 bytes at 0x1000 and 0x2000, 0x1010 gives the first; 0xFFF and
    // 0x1020 give null.
    const Row* find(u64 address) const {
        const auto behind =
            std::upper_bound(mRows.begin(), mRows.end(), address,
                             [](u64 wanted, const Row* row) { return wanted < _address(row->dst); });
        if (behind == mRows.begin()) {
            return nullptr;
        }
        const Row* const row = behind[-1];
        return address - _address(row->dst) < row->size ? row : nullptr;
    }

private:
    std::vector<const Row*> mRows;
};

u64 _hashGrid(const Row& row) {
    u64 hash = FNV_START;
    for (u64 at = 0; at + sizeof(u64) <= row.size; at += sizeof(u64)) {
        const u64 pointer = _word(row.dst + at);
        // A pointer counts as its index among the two-byte cells: with the cells at 0x5000, 0x5006
        // counts as 3. Null counts as -1.
        const s32 cell = pointer ? static_cast<s32>(static_cast<s64>(pointer - _address(row.cells)) / 2) : -1;
        _fold(hash, static_cast<u64>(s64{cell}));
    }
    return hash;
}

u64 _hashConverted(const Row& row, const ArrayMap& arrays) {
    u64 hash = FNV_START;
    const u64 wholeWords = row.size & ~u64{7};
    for (u64 at = 0; at != wholeWords; at += sizeof(u64)) {
        u64 word = _word(row.dst + at);
        // Words below 2^32 are hashed as plain numbers. Larger ones are taken for pointers, which
        // relies on the arrays lying above the first 4 GiB.
        if (word >> 32 != 0) {
            const Row* const target = arrays.find(word);
            word = target ? _hashBytes(FNV_START, reinterpret_cast<const u8*>(target->key.data()),
                                       target->key.size()) ^
                                2 * (word - _address(target->dst))
                          : UNKNOWN_POINTER;
        }
        _fold(hash, word);
    }
    // The bytes behind the last whole word can't hold a pointer and go in singly: of 20 bytes, 16
    // are read as two words and 4 one by one.
    return _hashBytes(hash, row.dst + wholeWords, row.size - wholeWords);
}

u64 _fingerprint(const Row& row, const ArrayMap& arrays) {
    switch (row.part ? row.part->kind : CY_PART_COPY) {
    case CY_PART_GRID:
        return _hashGrid(row);
    case CY_PART_CONVERTED:
        return _hashConverted(row, arrays);
    default:
        return _hashBytes(FNV_START, row.dst, row.size);
    }
}

bool _close(std::FILE* file) {
    // Must be asked before fclose(), which ends the stream. fclose() still writes out what is
    // buffered, so its own result counts as well.
    const bool whole = !std::ferror(file);
    return std::fclose(file) == 0 && whole;
}

bool _dumpBytes(const char* path, const Row& row) {
    // Without a slash rfind() gives npos, and adding 1 wraps to 0: the whole key is then the name.
    const std::string name = row.key.substr(row.key.rfind('/') + 1);
    std::FILE* const file = std::fopen((std::string(path) + "." + name + ".bin").c_str(), "wb");
    if (!file) {
        return false;
    }
    std::fwrite(row.dst, 1, row.size, file);
    return _close(file);
}

} // namespace

// Returns 1 only if the list and all wanted byte files were written completely. A byte file that
// fails doesn't stop the list.
s32 cyAssetsDump(const char* path) {
    std::FILE* const file = std::fopen(path, "w");
    if (!file) {
        return 0;
    }
    const std::span<const Row> rows = cyAssetBinder().rows();
    const ArrayMap arrays(rows);
    const char* const wanted = envGet("CY2_DUMP_KEY");
    bool whole = true;
    for (const Row& row : rows) {
        std::fprintf(file, "%s %016llx\n", row.key.c_str(),
                     static_cast<unsigned long long>(_fingerprint(row, arrays)));
        if (wanted && row.key.find(wanted) != std::string::npos) {
            whole &= _dumpBytes(path, row);
        }
    }
    return _close(file) && whole;
}
