// The file CY_PARTS.TAB: a header, the packages, the parts, then all names, each ended by a zero byte.
// Numbers are little-endian 32-bit words.
#include "port/assets/asset_layout.h"

#include <algorithm>
#include <cstring>
#include <string_view>

namespace {

constexpr char MAGIC[4] = {'C', 'Y', 'P', '1'};

struct FileHeader {
    char magic[4];
    u32 packageCount;
    u32 partCount;
    u32 nameBytes;
};

struct FilePackage {
    u32 name; // offset among the names
    s32 archive;
    s32 folder;
    s32 file;
};

struct FilePart {
    u32 key;
    s32 package;
    u32 offset;
    u32 bytes;
    s32 kind;
    u32 base;
    u32 cells;
};

// Cuts one record off the front of the span. The length isn't checked here: readRows() compares
// the size of all rows with the file before it takes the first.
template <class Record> Record _take(std::span<const u8>& file) {
    Record record;
    std::memcpy(&record, file.data(), sizeof(record));
    file = file.subspan(sizeof(record));
    return record;
}

// Copies the record as it lies in memory. That matches the file because the records hold only
// four-byte fields and so have no padding.
template <class Record> void _append(std::vector<u8>& file, const Record& record) {
    const u8* const bytes = reinterpret_cast<const u8*>(&record);
    file.insert(file.end(), bytes, bytes + sizeof(record));
}

bool _keyBefore(const CyAssetPart& left, const CyAssetPart& right) {
    return std::strcmp(left.key, right.key) < 0;
}

} // namespace

// readRows() may stop halfway with some rows already stored; clearing them here keeps a damaged
// table from being half used.
bool CyAssetLayout::read(std::span<const u8> file) {
    const bool whole = readRows(file);
    if (!whole) {
        mParts.clear();
        mPackages.clear();
    }
    return whole;
}

bool CyAssetLayout::readRows(std::span<const u8> file) {
    mParts.clear();
    mPackages.clear();
    if (file.size() < sizeof(FileHeader)) {
        return false;
    }
    const FileHeader header = _take<FileHeader>(file);
    // Counted in 64 bits, so that huge counts from a damaged header can't wrap around and pass the
    // size check below.
    const u64 rowBytes =
        u64{header.packageCount} * sizeof(FilePackage) + u64{header.partCount} * sizeof(FilePart);
    if (std::memcmp(header.magic, MAGIC, sizeof(MAGIC)) != 0 || file.size() < rowBytes + header.nameBytes) {
        return false;
    }
    const std::span<const u8> names = file.subspan(rowBytes, header.nameBytes);
    // The closing zero byte ends the last name. With it, an offset that lies within the names
    // leads to a string that ends inside them.
    if (names.empty() || names.back() != 0) {
        return false;
    }
    // Must be filled before the rows, which keep pointers into it, and must not change as long as
    // they are in use.
    mNames.assign(names.begin(), names.end());

    mPackages.reserve(header.packageCount);
    for (u32 i = 0; i != header.packageCount; ++i) {
        const FilePackage row = _take<FilePackage>(file);
        if (row.name >= mNames.size()) {
            return false;
        }
        mPackages.push_back({&mNames[row.name], row.archive, row.folder, row.file, 0});
    }
    mParts.reserve(header.partCount);
    for (u32 i = 0; i != header.partCount; ++i) {
        const FilePart row = _take<FilePart>(file);
        // The package is an index into the package rows: with two packages only 0 and 1 pass. The
        // sign is checked first, since the cast would turn a negative number into a large one.
        if (row.key >= mNames.size() || row.package < 0 ||
            static_cast<u32>(row.package) >= header.packageCount || row.kind < CY_PART_COPY ||
            row.kind > CY_PART_CONVERTED) {
            return false;
        }
        mParts.push_back(
            {&mNames[row.key], row.package, row.offset, row.bytes, row.kind, row.base, row.cells});
    }
    return true;
}

std::vector<u8> CyAssetLayout::write(std::vector<CyAssetPart> parts,
                                     std::span<const CyAssetPackage> packages) {
    // Only the parts are sorted. The packages keep their order because the parts refer to them by
    // index.
    std::sort(parts.begin(), parts.end(), _keyBefore);

    std::vector<u8> names;
    // Returns where the name starts: after "rats" and its zero byte, the next name gets offset 5.
    const auto addName = [&names](std::string_view name) {
        const u32 offset = static_cast<u32>(names.size());
        names.insert(names.end(), name.begin(), name.end());
        names.push_back(0);
        return offset;
    };
    // Writing the rows also gathers the names, whose total size the header needs. So the rows wait
    // in a buffer of their own, and the file is put together last.
    std::vector<u8> rows;
    for (const CyAssetPackage& package : packages) {
        _append(rows, FilePackage{addName(package.name), package.archive, package.folder, package.file});
    }
    for (const CyAssetPart& part : parts) {
        _append(rows, FilePart{addName(part.key), part.package, part.offset, part.bytes, part.kind, part.base,
                               part.cells});
    }
    std::vector<u8> file;
    FileHeader header = {{},
                         static_cast<u32>(packages.size()),
                         static_cast<u32>(parts.size()),
                         static_cast<u32>(names.size())};
    std::memcpy(header.magic, MAGIC, sizeof(MAGIC));
    _append(file, header);
    file.insert(file.end(), rows.begin(), rows.end());
    file.insert(file.end(), names.begin(), names.end());
    return file;
}
