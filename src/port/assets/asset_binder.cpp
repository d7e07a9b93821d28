// Fills the modules' arrays from the disc's packages. Each package is read and decoded once, on all cores;
// the arrays are then filled in the order of their rows, since converters may look at what earlier rows hold.
#include "port/assets/asset_binder.h"

#include "main/models/angles.h"
#include "main/models/tmd_packets.h"
#include "port/assets/assets.h"
#include "port/assets/clip_check.h"
#include "port/restart/overlay_data.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstring>
#include <new>
#include <thread>

namespace {

using Row = CyAssetBinder::Row;

constexpr size_t ARENA_BYTES_MAX = size_t{256} << 20;
constexpr size_t ARRAY_ALIGNMENT = 8;
// A clip without data still has a record to start from and the end behind it.
constexpr u64 EMPTY_CLIP_BYTES = 2 * sizeof(AnimationRecord);

// A clip's numbers have 16 bits and count words at most: from wherever a track leads astray, what it reads
// still lies in the arrays' memory.
constexpr size_t CLIP_REACH = (size_t{1} << 16) * sizeof(u32) + 16;

size_t _aligned(size_t bytes) {
    return (bytes + ARRAY_ALIGNMENT - 1) & ~(ARRAY_ALIGNMENT - 1);
}

u32 _le32(const u8* bytes) {
    u32 value;
    std::memcpy(&value, bytes, sizeof(value));
    return value;
}

/// A grid's entries are 4 bytes on the disc and pointers here.
u64 _nativeBytes(const CyAssetPart& part) {
    return part.kind == CY_PART_GRID ? u64{part.bytes} / sizeof(u32) * sizeof(void*) : part.bytes;
}

/// What an array of a model, clip or mesh holds as long as it has no data: zeros unless something would
/// follow them.
void _makeEmpty(const Row& row) {
    const CyRecordKind kind = row.record->kind;
    if (kind == CY_RECORD_MODEL && row.recordArray == CY_MODEL_STREAM) {
        std::memset(row.dst, 0xFF, row.size);
    } else if (kind == CY_RECORD_MODEL && row.recordArray == CY_MODEL_SKELETON) {
        const std::span bones(reinterpret_cast<TmdBone*>(row.dst), row.size / sizeof(TmdBone));
        for (TmdBone& bone : bones) {
            bone.local = {.m = {{ONE, 0, 0}, {0, ONE, 0}, {0, 0, ONE}}, .t = {}};
        }
    } else if (kind == CY_RECORD_CLIP && row.recordArray == CY_CLIP_RECORDS) {
        const std::span records(reinterpret_cast<AnimationRecord*>(row.dst),
                                std::max(row.size, EMPTY_CLIP_BYTES) / sizeof(AnimationRecord));
        std::fill(records.begin(), records.end(),
                  AnimationRecord{.wordOffset = 0, .durationFrames = 0, .flags = 0xFF});
        records[0] = {.wordOffset = 0, .durationFrames = 1, .flags = 1};
    }
}

/// Lets the record lead to its array.
void _setPointer(const Row& row) {
    const u32 pointer = cyRecordArrays(row.record->kind)[row.recordArray].pointer;
    if (pointer != CY_NO_POINTER) {
        std::memcpy(static_cast<u8*>(row.record->record) + pointer, &row.dst, sizeof(row.dst));
    }
}

/// Sums the console's packet bytes of a primitive stream, as a model's buffer sizes count them. False when
/// the stream doesn't end inside its array.
bool _measureStream(const u8* stream, u64 bytes, TmdSource& model) {
    const u64 words = bytes / sizeof(u32);
    u64 total = 0;
    u64 preTransformed = 0;
    for (u64 at = 0; at < words;) {
        const u32 kind = _le32(stream + at * sizeof(u32));
        if (kind == TMD_STREAM_END) {
            model.bufferHalfBytes = static_cast<s32>(std::min<u64>(total, INT32_MAX));
            model.preXformRegionBytes = static_cast<s32>(std::min<u64>(preTransformed, INT32_MAX));
            return true;
        }
        if (kind == TMD_STREAM_GROUP_END) {
            ++at;
            continue;
        }
        if (words - at < TMD_RECORD_HEADER_WORDS) {
            return false;
        }
        const u32 shape = _le32(stream + (at + 2) * sizeof(u32));
        const u32 stride = shape & 0xFFFF;
        const u32 count = shape >> 16;
        const u64 packets = u64{count} * tmdPacketsPerElement(kind) * tmdPacketBytes(kind).console;
        total += packets;
        preTransformed += kind & TMD_KIND_PRE_TRANSFORMED ? packets : 0;
        at += TMD_RECORD_HEADER_WORDS + u64{stride} * count;
    }
    return false;
}

/// Which kind of data can fill the row: pointers come from a grid only, whatever a disc's layout says.
CyPartKind _kind(const Row& row) {
    const bool isTable =
        row.record && row.record->kind == CY_RECORD_COLLISION && row.recordArray == CY_COLLISION_TABLE;
    return row.convert ? CY_PART_CONVERTED : row.cells || isTable ? CY_PART_GRID : CY_PART_COPY;
}

/// Whether the array has the size that its data needs.
bool _fits(const Row& row) {
    const CyAssetPart& part = *row.part;
    if (part.kind == CY_PART_CONVERTED) {
        const u32 records = part.base ? part.bytes / part.base : 0;
        if (records == 0 || part.bytes % part.base != 0 || !row.convert || row.size % records != 0) {
            std::fprintf(stderr, "[assets] %s: %u bytes of %u-byte records do not fit a %zu-byte array\n",
                         row.key.c_str(), part.bytes, part.base, static_cast<size_t>(row.size));
            return false;
        }
    } else if (_nativeBytes(part) != row.size) {
        std::fprintf(stderr, "[assets] %s: array is %zu bytes, layout says %zu\n", row.key.c_str(),
                     static_cast<size_t>(row.size), static_cast<size_t>(_nativeBytes(part)));
        return false;
    }
    return true;
}

/// Turns console addresses into pointers to the cells; all or none.
bool _fillGrid(const Row& row, const u8* source, u64 cellBytes) {
    const CyAssetPart& part = *row.part;
    const u32 base = part.base + part.cells;
    const u32 entries = part.bytes / sizeof(u32);
    for (u32 i = 0; i != entries; ++i) {
        const u32 entry = _le32(source + i * sizeof(u32));
        if (entry != 0 && (entry < base || (entry - base) % sizeof(s16) != 0 || entry - base >= cellBytes)) {
            std::fprintf(stderr, "[assets] %s: grid entry %u does not point into its cells\n",
                         row.key.c_str(), i);
            return false;
        }
    }
    for (u32 i = 0; i != entries; ++i) {
        const u32 entry = _le32(source + i * sizeof(u32));
        u8* const cell = entry ? row.cells + (entry - base) : nullptr;
        std::memcpy(row.dst + i * sizeof(cell), &cell, sizeof(cell));
    }
    return true;
}

} // namespace

/// The layout comes from the disc that has one, else from the program, and then stays for all discs.
bool CyAssetBinder::findLayout(CyDisc* disc) {
    size_t size = 0;
    const CyBuffer file(disc ? cyDiscReadFile(disc, CY_LAYOUT_NAME, &size) : nullptr);
    if (file && !mDiscLayout.read({file.get(), size})) {
        std::fprintf(stderr, "[assets] %s is damaged\n", CY_LAYOUT_NAME);
    }
    const auto add = [this](std::span<const CyAssetPart> parts) {
        for (const CyAssetPart& part : parts) {
            mParts.try_emplace(part.key, &part);
        }
    };
    if (!mDiscLayout.parts().empty()) {
        mParts.reserve(mDiscLayout.parts().size());
        add(mDiscLayout.parts());
        mPackages = mDiscLayout.packages();
    } else {
        mParts.reserve(gCyAssetPartCount + gCyAsmPartCount);
        add({gCyAssetParts, gCyAssetPartCount});
        add({gCyAsmParts, gCyAsmPartCount});
        mPackages = {gCyAssetPackages, gCyAssetPackageCount};
    }
    return !mParts.empty();
}

const CyAssetPart* CyAssetBinder::findPart(const Row& row) const {
    const auto part = mParts.find(row.key);
    return part != mParts.end() && part->second->kind == _kind(row) ? part->second : nullptr;
}

/// Makes a row for each array behind a record, with the size that the layout gives it.
void CyAssetBinder::addRecordRows(const CyRecordBinding& record) {
    const std::span<const CyRecordArray> arrays = cyRecordArrays(record.kind);
    for (u32 i = 0; i != arrays.size(); ++i) {
        Row row = {.key = cyRecordArrayKey(record, i), .record = &record, .recordArray = i};
        row.part = findPart(row);
        row.size = u64{arrays[i].elementBytes} *
                   (row.part ? cyRecordArrayElements(record, i) : cyRecordArrayRoom(record, i));
        if (row.part) {
            row.size = std::max(row.size, _nativeBytes(*row.part));
        }
        row.done = !row.part && arrays[i].optional;
        mRows.push_back(std::move(row));
    }
}

/// Makes all rows and lays the arrays of the records into one block of memory. False when there is none.
bool CyAssetBinder::place() {
    mRows.clear();
    mRowByAddress.clear();
    for (const CyAssetBinding& binding : mBindings) {
        if (binding.key && binding.dst) {
            Row row = {.key = binding.key,
                       .dst = static_cast<u8*>(binding.dst),
                       .size = binding.size,
                       .cells = static_cast<u8*>(binding.aux),
                       .convert = binding.convert};
            row.part = findPart(row);
            mRows.push_back(std::move(row));
        }
    }
    const size_t firstOwned = mRows.size();
    for (const CyRecordBinding& record : mRecords) {
        if (record.key && record.record) {
            addRecordRows(record);
        }
    }

    const std::span<Row> owned = std::span(mRows).subspan(firstOwned);
    size_t bytes = CLIP_REACH;
    for (const Row& row : owned) {
        bytes += _aligned(std::max(row.size, EMPTY_CLIP_BYTES));
    }
    if (bytes > ARENA_BYTES_MAX) {
        return false;
    }
    mArenas.emplace_back(new (std::nothrow) u8[bytes]());
    u8* next = mArenas.back().get();
    if (!next) {
        return false;
    }
    mArena = {next, bytes};
    for (Row& row : owned) {
        row.dst = next;
        next += _aligned(std::max(row.size, EMPTY_CLIP_BYTES));
        if (_kind(row) == CY_PART_GRID) {
            static_assert(CY_COLLISION_TABLE == CY_COLLISION_CELLS + 1);
            row.cells = (&row - 1)->dst;
        }
        _makeEmpty(row);
        _setPointer(row);
    }
    for (const CyRecordBinding& record : mRecords) {
        if (record.key && record.kind == CY_RECORD_MODEL) {
            static_cast<TmdSource*>(record.record)->partCount = record.parts;
        }
    }
    mRowByAddress.reserve(mRows.size());
    for (u32 i = 0; i != mRows.size(); ++i) {
        mRowByAddress.try_emplace(mRows[i].dst, i);
    }
    return true;
}

const Row* CyAssetBinder::find(const void* array) const {
    const auto row = mRowByAddress.find(array);
    return row != mRowByAddress.end() ? &mRows[row->second] : nullptr;
}

/// Reads and decodes what the open rows need. A package that this disc lacks stays without bytes.
void CyAssetBinder::readPackages(CyDisc* disc, std::vector<Package>& packages) const {
    std::vector<u32> wanted;
    for (const Row& row : mRows) {
        if (!row.done && row.part && !packages[row.part->package].wanted) {
            packages[row.part->package].wanted = true;
            wanted.push_back(static_cast<u32>(row.part->package));
        }
    }
    std::atomic<u32> next = 0;
    const auto work = [&] {
        for (u32 i = next++; i < wanted.size(); i = next++) {
            const CyAssetPackage& place = mPackages[wanted[i]];
            Package& package = packages[wanted[i]];
            package.bytes.reset(
                place.archive == CY_ARCHIVE_EXECUTABLE
                    ? cyDiscReadFile(disc, CY_EXECUTABLE_NAME, &package.size)
                    : cyDiscReadPackage(disc, place.archive, place.folder, place.file, &package.size));
        }
    };
    std::vector<std::thread> helpers(std::min<size_t>(std::thread::hardware_concurrency(), wanted.size()));
    for (std::thread& helper : helpers) {
        helper = std::thread(work);
    }
    work();
    for (std::thread& helper : helpers) {
        helper.join();
    }
}

bool CyAssetBinder::fill(const Row& row, const Package& package) const {
    const CyAssetPart& part = *row.part;
    if (u64{part.offset} + part.bytes > package.size) {
        std::fprintf(stderr, "[assets] %s: past the end of %s\n", row.key.c_str(),
                     mPackages[part.package].name);
        return false;
    }
    const u8* const source = package.bytes.get() + part.offset;
    if (part.kind == CY_PART_GRID) {
        const Row* const cells = find(row.cells);
        return _fillGrid(row, source, cells ? cells->size : 0);
    }
    if (part.kind == CY_PART_CONVERTED) {
        row.convert(row.dst, source, part.bytes / part.base, part.bytes);
        return true;
    }
    if (row.record && row.record->kind == CY_RECORD_MODEL && row.recordArray == CY_MODEL_STREAM) {
        auto& model = *static_cast<TmdSource*>(row.record->record);
        if (!_measureStream(source, part.bytes, model)) {
            std::fprintf(stderr, "[assets] %s: the primitives do not end inside their array\n",
                         row.key.c_str());
            return false;
        }
        model.handlersResolved = 0;
        cyOverlayDataRefresh(&model, sizeof(model));
    }
    std::memcpy(row.dst, source, part.bytes);
    return true;
}

/// `last` is the last of the clip's arrays; the others lie before it.
void CyAssetBinder::checkClip(const Row& last) const {
    const Row* const rows = &last - CY_CLIP_TRACK_STARTS;
    const auto bytesOf = [rows](CyClipArray array) { return rows[array].part ? rows[array].size : 0; };
    const Row &records = rows[CY_CLIP_RECORDS], &starts = rows[CY_CLIP_TRACK_STARTS];
    if (!records.done) {
        return;
    }
    const u32 mended = cyClipMend(
        {.records = {reinterpret_cast<AnimationRecord*>(records.dst), records.size / sizeof(AnimationRecord)},
         .trackStarts = {reinterpret_cast<u16*>(starts.dst), starts.size / sizeof(u16)},
         .bankBytes = {0, bytesOf(CY_CLIP_BANK1), 0, 0, bytesOf(CY_CLIP_BANK4)}});
    if (mended) {
        std::fprintf(stderr, "[assets] %s: %u numbers lead past the clip\n", last.record->key, mended);
        cyOverlayDataRefresh(records.dst, records.size);
        cyOverlayDataRefresh(starts.dst, starts.size);
    }
}

s32 CyAssetBinder::load(CyDisc* disc) {
    const bool layoutIsNew = mParts.empty() && findLayout(disc);
    if ((layoutIsNew || mArena.empty()) && !place()) {
        std::fprintf(stderr, "[assets] cannot allocate binding load state\n");
        return -1;
    }
    if (!disc) {
        return 0;
    }
    if (mParts.empty()) {
        std::fprintf(stderr, "[assets] neither this disc nor the program tells where the game's data lies\n");
        return 0;
    }

    std::vector<Package> packages(mPackages.size());
    readPackages(disc, packages);
    s32 filled = 0;
    s32 failed = 0;
    s32 waiting = 0;
    for (Row& row : mRows) {
        if (row.done) {
            continue;
        }
        if (!row.part) {
            std::fprintf(stderr, "[assets] no layout for %s\n", row.key.c_str());
            ++failed;
        } else if (!_fits(row)) {
            ++failed;
        } else if (const Package& package = packages[row.part->package]; !package.bytes) {
            ++waiting;
        } else if (!fill(row, package)) {
            ++failed;
        } else {
            cyOverlayDataRefresh(row.dst, row.size);
            row.done = true;
            ++filled;
            if (row.record && row.record->kind == CY_RECORD_CLIP && row.recordArray == CY_CLIP_TRACK_STARTS) {
                checkClip(row);
            }
        }
    }
    if (failed) {
        std::fprintf(stderr, "[assets] %d bindings could not be filled\n", failed);
    }
    if (waiting) {
        std::fprintf(stderr, "[assets] %d bindings wait for the other disc\n", waiting);
    }
    return filled;
}

CyAssetBinder& cyAssetBinder() {
    // Never destroyed: the game's data stays until the process ends.
    static CyAssetBinder& binder = *new CyAssetBinder(cyAssetBindings(), cyRecordBindings());
    return binder;
}

s32 cyAssetsLoad(CyDisc* disc) {
    CyAssetBinder& binder = cyAssetBinder();
    const s32 filled = binder.load(disc);
    if (!binder.arena().empty()) {
        cyOverlayBssBegin = binder.arena().data();
        cyOverlayBssEnd = cyOverlayBssBegin + binder.arena().size();
    }
    return filled;
}

u64 cyAssetBindingBytes(const void* array) {
    const CyAssetBinder& binder = cyAssetBinder();
    if (const Row* const row = binder.find(array)) {
        return row->size;
    }
    if (!binder.rows().empty()) {
        return 0;
    }
    // Nothing was loaded yet: an array that waits for the disc must not pass for one that has all its data.
    const std::span<const CyAssetBinding> bindings = cyAssetBindings();
    const auto binding = std::ranges::find(bindings, array, &CyAssetBinding::dst);
    return binding != bindings.end() ? binding->size : 0;
}

void* cyAssetGridCells(const void* table) {
    const Row* const row = cyAssetBinder().find(table);
    return row ? row->cells : nullptr;
}

bool cyAssetIsFilled(const void* array) {
    const Row* const row = cyAssetBinder().find(array);
    return row && row->done;
}
