// Lays out the stage archives. The limits are those of the engine's tables.
#include "discmake/cdf_archive.h"

#include "discmake/bytes.h"

#include <algorithm>

namespace {

// Builds the sectors of the stage archives and the tables by which the engine finds files in them.
// cdfBuildCommon() lays out files, then streams, and lists them in a separate header;
// cdfBuildStage() keeps its index in the archive's first sector and a table in the first sector of
// each folder. Both take an offset from the archive's size just before they add the data, so the
// archive has to be empty at the start. On failure they return false with a reason in error, and
// what was built so far must not be used.
constexpr u32 STREAM_BYTES = 40;

// STAGE0.HED
constexpr u32 HEADER_SECTORS = 4;
constexpr size_t HEADER_BYTES = 7040; // the host reads no more
constexpr u32 HEADER_STREAMS = 3;     // before the files
constexpr u32 STREAM_MARK = 0x80000000;
constexpr u32 HEADER_END = 0xFFFFFFFF;
constexpr u32 COMMON_STREAMS_MAX = 10;
constexpr s32 CATEGORY_FILES = 10000;
constexpr s32 CATEGORY0_FILES = 45;
constexpr s32 SHORT_OFFSET_FILES = 60000; // the engine keeps 16 bits of the offsets of files below this
constexpr u32 SHORT_OFFSET_MAX = 0xFFFF;

/// How many files the engine keeps of a category.
struct CategoryLimit {
    s32 category;
    s32 files;
    bool byIndex; // the file's last two digits are its place in the table
};
// A category is the file's number divided by 10000. Where byIndex is set, the remainder has to
// stay below the limit, so 50063 fits category 5 and 50064 doesn't, even if it is the only file.
// Elsewhere just the number of files counts.
constexpr CategoryLimit _gCategoryLimits[] = {
    {.category = 0, .files = CATEGORY0_FILES, .byIndex = true},
    {.category = 1, .files = 60},
    {.category = 2, .files = 352},
    {.category = 3, .files = 30},
    {.category = 4, .files = 70},
    {.category = 5, .files = 64, .byIndex = true},
    {.category = 90, .files = 8, .byIndex = true},
};

/// Creatures and characters: the engine finds them by their whole number.
constexpr s32 MODULE_FILES = 100000, MODULE_FILES_END = 900000, MODULE_FILES_MAX = 270;

// STAGE1.CDF to STAGE5.CDF
constexpr u32 FOLDERS_MAX = 50;
constexpr u32 FOLDER_FILES_MAX = 161;
// The 161 files before it take 1288 bytes, and 15 streams of 40 bytes after it end at 1900, so
// both tables fit into the folder's first sector.
constexpr u32 FOLDER_STREAM_TABLE = 1300;
constexpr u32 FOLDER_STREAMS_MAX = 15;

// The data starts at byte 18, which leaves room for 11 words in a record of STREAM_BYTES.
void _putStream(std::span<u8> bytes, size_t at, const DiscStream& stream, u32 startSector) {
    putLe16(bytes, at, static_cast<u16>(stream.kind));
    putLe16(bytes, at + 2, stream.control);
    putLe32(bytes, at + 4, startSector);
    putLe32(bytes, at + 8, static_cast<u32>(stream.source));
    putLe16(bytes, at + 12, stream.group);
    putLe16(bytes, at + 14, stream.id);
    putLe16(bytes, at + 16, stream.subId);
    for (size_t i = 0; i != stream.data.size(); ++i) {
        putLe16(bytes, at + 18 + i * 2, stream.data[i]);
    }
}

bool _categoriesFit(const std::map<s32, SectorRun>& files, std::string& error) {
    for (const CategoryLimit& limit : _gCategoryLimits) {
        // The map is sorted, so a category is one unbroken stretch: category 5 runs from 50000 up
        // to, but without, 60000.
        const auto begin = files.lower_bound(limit.category * CATEGORY_FILES);
        const auto end = files.lower_bound((limit.category + 1) * CATEGORY_FILES);
        const auto outside = [&](const auto& file) { return file.first % CATEGORY_FILES >= limit.files; };
        if (limit.byIndex ? std::any_of(begin, end, outside) : std::distance(begin, end) > limit.files) {
            error = "STAGE0.CDF: the engine keeps " + std::to_string(limit.files) + " files of category " +
                    std::to_string(limit.category);
            return false;
        }
    }
    // Modules are limited together, whatever their ten thousands; 900000 already belongs to
    // category 90.
    if (std::distance(files.lower_bound(MODULE_FILES), files.lower_bound(MODULE_FILES_END)) >
        MODULE_FILES_MAX) {
        error = "STAGE0.CDF: the engine keeps " + std::to_string(MODULE_FILES_MAX) + " files of modules";
        return false;
    }
    return true;
}

/// Writes the header's words one after another; what does not fit is only counted.
class HeaderWriter {
public:
    explicit HeaderWriter(SectorRun& header) : mHeader(header) {}

    void word(u32 value) {
        if (fits()) {
            putLe32(mHeader.data(mAt / SECTOR_DATA_BYTES), mAt % SECTOR_DATA_BYTES, value);
        }
        // The place moves on even when nothing is written, so one call of fits() after the last
        // word tells whether the whole header had room.
        mAt += 4;
    }
    void file(s32 id, u32 offset) {
        word(static_cast<u32>(id));
        word(offset);
    }
    void stream(const DiscStream& slot, u32 startSector) {
        u8 record[STREAM_BYTES];
        _putStream(record, 0, slot, startSector);
        // The mark is the top bit of the first word, which file numbers from 0 up leave clear;
        // that is how a stream's record differs from a file's.
        word(getLe32(record, 0) | STREAM_MARK);
        for (size_t at = 4; at != STREAM_BYTES; at += 4) {
            word(getLe32(record, at));
        }
    }
    bool fits() const { return mAt <= HEADER_BYTES; }

private:
    SectorRun& mHeader;
    size_t mAt = 0;
};

} // namespace

bool cdfBuildCommon(const CdfFolder& content, SectorRun& archive, SectorRun& header, std::string& error) {
    if (!_categoriesFit(content.files, error)) {
        return false;
    }
    if (content.streams.size() > COMMON_STREAMS_MAX) {
        error = "STAGE0.CDF: more than 10 streams";
        return false;
    }
    // Offset 0 means that there is no such file.
    archive.addEmpty(1);
    std::map<s32, u32> offsets;
    for (const auto& [id, sectors] : content.files) {
        const u32 offset = static_cast<u32>(archive.size());
        // Files are laid out by rising number, so those below 60000 come first and have the best
        // chance of a short offset.
        if (id < SHORT_OFFSET_FILES && offset > SHORT_OFFSET_MAX) {
            error = "STAGE0.CDF: file " + std::to_string(id) + " lies beyond the engine's 16-bit offsets";
            return false;
        }
        offsets[id] = offset;
        archive.add(sectors);
    }
    std::vector<u32> streamStarts;
    for (const CdfFolder::Stream& stream : content.streams) {
        streamStarts.push_back(static_cast<u32>(archive.size()));
        archive.add(stream.sectors);
    }

    header.addEmpty(HEADER_SECTORS);
    HeaderWriter writer(header);
    // These three records are written in any case, to keep the files behind them at a fixed place;
    // a missing stream gets kind 0 and sector 0.
    for (size_t i = 0; i != HEADER_STREAMS; ++i) {
        const bool there = i < content.streams.size();
        writer.stream(there ? content.streams[i].slot : DiscStream{.kind = 0}, there ? streamStarts[i] : 0);
    }
    // Every number of category 0 is listed, with offset 0 for a missing file, so that a file's
    // number is also its place. Later categories list only what exists.
    for (s32 id = 0; id != CATEGORY0_FILES; ++id) {
        const auto offset = offsets.find(id);
        writer.file(id, offset != offsets.end() ? offset->second : 0);
    }
    for (auto file = offsets.lower_bound(CATEGORY_FILES); file != offsets.end(); ++file) {
        writer.file(file->first, file->second);
    }
    // Behind the files, since the host takes all that follows the first three for files.
    for (size_t i = HEADER_STREAMS; i < content.streams.size(); ++i) {
        writer.stream(content.streams[i].slot, streamStarts[i]);
    }
    writer.word(HEADER_END);
    // Of 1760 words, the first three streams take 30, category 0 takes 90 and the end mark 1,
    // which leaves room for 819 more files if there are no further streams.
    if (!writer.fits()) {
        error = "STAGE0.HED: too many files in STAGE0.CDF";
        return false;
    }
    return true;
}

bool cdfBuildStage(const std::map<s32, CdfFolder>& folders, SectorRun& archive, std::string& error) {
    if (folders.size() > FOLDERS_MAX) {
        error = "more than 50 folders";
        return false;
    }
    archive.addEmpty(1);
    std::map<s32, u32> starts; // from the archive's first sector on
    for (const auto& [id, folder] : folders) {
        const std::string name = "folder " + std::to_string(id);
        const u32 start = static_cast<u32>(archive.size());
        // Entered before the folder's streams are laid out, because the first folder of a group is
        // its own base.
        starts[id] = start;
        if (folder.files.size() > FOLDER_FILES_MAX || folder.streams.size() > FOLDER_STREAMS_MAX) {
            error = name + ": more than 161 files or 15 streams";
            return false;
        }
        archive.addEmpty(1);
        size_t entry = 0;
        for (const auto& [file, sectors] : folder.files) {
            putLe32(archive.data(start), entry, static_cast<u32>(file));
            // Counted from the folder's own first sector, which holds the table, so the first file
            // is at 1.
            putLe32(archive.data(start), entry + 4, static_cast<u32>(archive.size()) - start);
            entry += 8;
            archive.add(sectors);
        }
        entry = FOLDER_STREAM_TABLE;
        for (const CdfFolder::Stream& stream : folder.streams) {
            // The engine counts a group's streams from the group's first folder on.
            const auto base = starts.find(id / 100 * 100 + 1);
            if (base == starts.end() || (stream.slot.group == 0 && stream.slot.id == 0)) {
                error = name + ": a stream without a key, or without the group's first folder";
                return false;
            }
            // If folder 301 starts at sector 1, a stream of folder 302 that lies at sector 45 is
            // entered as 44.
            _putStream(archive.data(start), entry, stream.slot,
                       static_cast<u32>(archive.size()) - base->second);
            entry += STREAM_BYTES;
            archive.add(stream.sectors);
        }
        // The folder is already counted in starts, hence the 1 taken off. Its entry comes last
        // because its length, with table, files and streams, is known only now.
        const size_t listed = (starts.size() - 1) * 8;
        putLe32(archive.data(0), listed, static_cast<u32>(id));
        putLe32(archive.data(0), listed + 4, static_cast<u32>(archive.size()) - start);
    }
    return true;
}
