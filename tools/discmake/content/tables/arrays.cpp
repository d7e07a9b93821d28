// The arrays that the game's modules declare: content for each row, one package a module, and the table of
// their places. The disc maker is linked with the game's code, so that it knows every row.
#include "discmake/content/all_cores.h"
#include "discmake/content/content.h"
#include "discmake/content/figures/figures.h"
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/tables/array_content.h"
#include "port/assets/asset_layout.h"
#include "port/assets/asset_records.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <iterator>
#include <map>
#include <numeric>
#include <span>
#include <string>
#include <string_view>
#include <utility>

namespace {

// Collects the bytes of each declared array, packs them into one package a module and writes the
// packages with a layout that tells where each array lies. Single arrays go in first, then the
// grids that point into them, then the arrays of models, clips, collisions and texts. The order
// matters, because a grid takes the place of its cells from what is already packed. ArrayPacker
// holds everything in memory until write() puts it on the discs.
constexpr u32 LOAD_ADDRESS = 0x80100000;

/// The module that a key names, empty for the engine's own arrays: "clip/actor_100700/_gRatIdleClipBank1" and
/// "actor_403600_model_199B8_verts" belong to actors, "ui/font/small_glyphs" to "ui".
std::string _moduleOf(std::string_view key) {
    if (const size_t slash = key.find('/'); slash != key.npos) {
        const std::string_view kind = key.substr(0, slash);
        if (kind != "clip" && kind != "model" && kind != "room") {
            return std::string(kind);
        }
        // These kinds only sort the keys; the module is the next piece, up to the following slash.
        key.remove_prefix(slash + 1);
        return std::string(key.substr(0, key.find('/')));
    }
    for (const std::string_view kind : {"_model_", "_animation_", "_collision_"}) {
        if (const size_t at = key.find(kind); at != key.npos) {
            return std::string(key.substr(0, at));
        }
    }
    // A plain key such as "test_words" has no module, and its array goes into the boot executable.
    return {};
}

/// A colour that tells one model from the next.
u32 _colorOf(std::string_view key) {
    const u32 hash =
        std::accumulate(key.begin(), key.end(), 0u, [](u32 sum, char c) { return sum * 31 + c; });
    // The mask leaves each channel 0 to 0x7F, so with 0x50 added it lies between 0x50 and 0xCF:
    // never too dark, and without a carry into its neighbour.
    return 0x505050 + (hash & 0x7F7F7F);
}

class ArrayPacker {
public:
    bool has(const std::string& key) const { return mParts.contains(key); }

    void add(const std::string& key, CyPartKind kind, std::span<const u8> bytes, u32 base = LOAD_ADDRESS,
             u32 cells = 0) {
        // Each array begins at a multiple of four: a package of 5 bytes is first filled up to 8.
        std::vector<u8>& package = mPackages[_moduleOf(key)];
        package.resize((package.size() + 3) & ~size_t{3});
        // The part keeps a pointer to the text of its key. Entries of a map stay where they are,
        // so it holds while others are added.
        const auto part = mParts.try_emplace(key).first;
        part->second = {.key = part->first.c_str(),
                        .offset = static_cast<u32>(package.size()),
                        .bytes = static_cast<u32>(bytes.size()),
                        .kind = kind,
                        .base = base,
                        .cells = cells};
        package.insert(package.end(), bytes.begin(), bytes.end());
    }

    /// `offsets` has a 32-bit place among the cells for each entry.
    void addGrid(const std::string& key, std::span<const u8> offsets, const std::string& cellsKey) {
        // The cells must have been added before their grid. If they aren't found, the grid counts
        // from the start of the package.
        const auto cells = mParts.find(cellsKey);
        const u32 cellsAt = cells != mParts.end() ? cells->second.offset : 0;
        std::vector<u32> addresses(offsets.size() / sizeof(u32));
        // Copied, because the bytes needn't be aligned for 32-bit words.
        std::memcpy(addresses.data(), offsets.data(), addresses.size() * sizeof(u32));
        for (u32& address : addresses) {
            // With cells at 8 in their package, offset 2 becomes 0x8010000A. An empty entry
            // becomes a null address.
            address = address == GRID_EMPTY ? 0 : LOAD_ADDRESS + cellsAt + address;
        }
        add(key, CY_PART_GRID, bytesOf(addresses), LOAD_ADDRESS, cellsAt);
    }

    void write(DiscBuilder& discs) {
        // Both discs have archive 3, and the engine asks for none of these folders.
        constexpr s32 ARCHIVE = 3, FIRST_FOLDER = 990001, FOLDER_FILES = 100;
        struct File {
            DiscPlace place;
            std::span<const u8> bytes;
            SectorRun sectors;
        };
        std::vector<File> files;
        std::vector<CyAssetPackage> packages;
        std::map<std::string, s32> numbers;
        for (const auto& [module, bytes] : mPackages) {
            // Taken before the package is appended, so it is the index that the package is about
            // to get.
            numbers[module] = static_cast<s32>(packages.size());
            if (module.empty()) {
                // The engine's own arrays are part of the boot executable.
                discs.addRootFile(CY_EXECUTABLE_NAME, bytes, OnDisc::FIRST);
                packages.push_back({CY_EXECUTABLE_NAME, CY_ARCHIVE_EXECUTABLE, 0, 0, 0});
            } else {
                // Counts only packages that are files of their own. Number 250 would be file 50 of
                // folder 990003.
                const s32 number = static_cast<s32>(files.size());
                const DiscPlace place = {.archive = ARCHIVE,
                                         .folder = FIRST_FOLDER + number / FOLDER_FILES,
                                         .file = number % FOLDER_FILES};
                // The bytes stay in mPackages and are only viewed here, so that map must not
                // change until the sectors are made.
                files.push_back({place, bytes, {}});
                packages.push_back({module.c_str(), place.archive, place.folder, place.file, 0});
            }
        }
        // Each call writes only to its own file, and the list no longer grows, so the cores need
        // no lock. The discs are filled afterwards, one file at a time and in the order of the
        // modules' names.
        onAllCores(files.size(),
                   [&files](size_t i) { files[i].sectors = chunkFile({packageChunk(0, files[i].bytes)}); });
        for (File& file : files) {
            discs.addFile(file.place, std::move(file.sectors));
        }
        std::vector<CyAssetPart> parts;
        for (auto& [key, part] : mParts) {
            // A part learns its package's number only here, since the numbers follow from the
            // complete, sorted list of modules.
            part.package = numbers[_moduleOf(key)];
            parts.push_back(part);
        }
        discs.addRootFile(CY_LAYOUT_NAME, CyAssetLayout::write(parts, packages), OnDisc::FIRST);
    }

private:
    std::map<std::string, std::vector<u8>> mPackages; // by module
    std::map<std::string, CyAssetPart> mParts;
};

/// The provided content, cut or filled up to the array's size; zeros where there is none.
std::vector<u8> _content(const std::string& key, size_t size, u8 filler = 0) {
    const ArrayMaker make = contentFor(key);
    std::vector<u8> bytes = make ? make() : std::vector<u8>();
    // A wrong size is reported but doesn't stop the disc from being made.
    if (make && bytes.size() != size) {
        std::fprintf(stderr, "[discmake] %s: %zu bytes of content for an array of %zu\n", key.c_str(),
                     bytes.size(), size);
    }
    bytes.resize(size, filler);
    return bytes;
}

// Gives the first row that fills exactly this address, and an empty key if there is none.
std::string _keyOf(const void* array) {
    for (const CyAssetBinding& row : cyAssetBindings()) {
        if (row.key && row.dst == array) {
            return row.key;
        }
    }
    return {};
}

// Content made for the whole record comes first. Without it the kind decides on a simple
// replacement, measured by the record itself: its number of parts, or the cells of its collision
// grid.
RecordArrays _standIn(const CyRecordBinding& record) {
    if (RecordArrays arrays = recordContent(record); !arrays.empty()) {
        return arrays;
    }
    switch (record.kind) {
    case CY_RECORD_MODEL:
        return blockFigure(static_cast<u32>(record.parts), _colorOf(record.key));
    case CY_RECORD_CLIP:
        return restClip(static_cast<u32>(record.parts));
    case CY_RECORD_COLLISION:
        return flatFloor(*static_cast<const WorldCollisionGrid*>(record.record));
    case CY_RECORD_TEXT:
        // A single empty array, which _addRecord fills with zeros up to the room that the record
        // asks for.
        return RecordArrays(1);
    }
    return {};
}

void _addRecord(ArrayPacker& packer, const CyRecordBinding& record, RecordArrays& contents) {
    const std::span<const CyRecordArray> arrays = cyRecordArrays(record.kind);
    for (u32 i = 0; i != arrays.size(); ++i) {
        const std::string key = cyRecordArrayKey(record, i);
        if (packer.has(key)) {
            continue; // several modules may bind the same data
        }
        std::vector<u8>& bytes = contents[i];
        // Content for this one array takes precedence over what was made for the record as a
        // whole.
        if (const ArrayMaker make = contentFor(key)) {
            bytes = make();
        }
        // The table holds places among the cells, so it goes through addGrid, and the cells have
        // to come earlier in the record's list of arrays.
        if (record.kind == CY_RECORD_COLLISION && i == CY_COLLISION_TABLE) {
            packer.addGrid(key, bytes, cyRecordArrayKey(record, CY_COLLISION_CELLS));
        } else {
            // Filled up with zeros if it is too short, but unlike _content never cut: longer
            // content keeps its length.
            bytes.resize(
                std::max<size_t>(bytes.size(), cyRecordArrayRoom(record, i) * arrays[i].elementBytes));
            packer.add(key, CY_PART_COPY, bytes);
        }
    }
}

/// The rows that name an array, in an order that doesn't come from the linker. Several modules may bind the
/// same data: each name comes once.
template <typename Row> std::vector<Row> _byKey(std::span<const Row> rows) {
    std::vector<Row> sorted;
    std::ranges::copy_if(rows, std::back_inserter(sorted), [](const Row& row) { return row.key != nullptr; });
    const auto nameOf = [](const Row& row) { return std::string_view(row.key); };
    // unique only finds neighbours, so equal names must stand together. Of those the first row
    // stays.
    std::ranges::stable_sort(sorted, {}, nameOf);
    const auto repeated = std::ranges::unique(sorted, {}, nameOf);
    sorted.erase(repeated.begin(), repeated.end());
    return sorted;
}

} // namespace

void contentAddArrays(DiscBuilder& discs) {
    ArrayPacker packer;
    const std::vector<CyAssetBinding> rows = _byKey(cyAssetBindings());
    for (const CyAssetBinding& row : rows) {
        // A converted array is as large as its records on the disc, not as the array in memory. It
        // has no addresses, so the base carries the size of a record instead.
        if (row.convert) {
            packer.add(row.key, CY_PART_CONVERTED, _content(row.key, size_t{row.records} * row.recordBytes),
                       row.recordBytes);
        } else if (!row.aux) {
            packer.add(row.key, CY_PART_COPY, _content(row.key, row.size));
        }
    }
    // A second round, since the cells of a grid may come later in the alphabet than the grid.
    for (const CyAssetBinding& row : rows) {
        if (row.aux) {
            // The row's size counts pointers of this machine, while the content has 32-bit
            // offsets: with pointers of 8 bytes, 24 bytes are 3 entries and 12 bytes of content.
            // The filler 0xFF makes each entry without content GRID_EMPTY.
            const size_t entries = row.size / sizeof(void*);
            packer.addGrid(row.key, _content(row.key, entries * sizeof(u32), 0xFF), _keyOf(row.aux));
        }
    }
    const std::vector<CyRecordBinding> records = _byKey(cyRecordBindings());
    // Given its full size beforehand, so that each core writes only to its own element.
    std::vector<RecordArrays> contents(records.size());
    onAllCores(records.size(), [&](size_t i) { contents[i] = _standIn(records[i]); });
    // One after the other, as the packer has no lock and the order decides where each array lies.
    for (size_t i = 0; i != records.size(); i++) {
        _addRecord(packer, records[i], contents[i]);
    }
    packer.write(discs);
}
