// Puts both discs together.
#include "discmake/disc_builder.h"

#include <algorithm>
#include <iterator>
#include <string_view>
#include <utility>

namespace {

// Collects the content of the two discs and turns it into images. The add functions and join()
// check and store what they get, and the first thing that doesn't fit stays in mError until
// write() tells it. Chunks wait apart from whole files: write() starts with _joinChunks(), which
// sorts them, makes one file for each place and passes it to addFile(). After that the archives
// are built from mCommon and mStages, root files that are still missing are filled in, and the
// images are written last.
constexpr s32 STAGE_COUNT = 6;

constexpr size_t START_PICTURE_SECTORS = 16;

constexpr OnDisc _gStageDiscs[STAGE_COUNT] = {OnDisc::BOTH, OnDisc::FIRST,  OnDisc::FIRST,
                                              OnDisc::BOTH, OnDisc::SECOND, OnDisc::SECOND};

/// Files by which the program and the engine know a disc; made up where no content module gave them.
struct NeededFile {
    const char* name;
    OnDisc disc;
    std::string_view text;
};
constexpr NeededFile _gNeededFiles[] = {
    {"SYSTEM.CNF", OnDisc::FIRST, "BOOT = cdrom:\\SLUS_073.86;1\r\n"},
    {"SYSTEM.CNF", OnDisc::SECOND, "BOOT = cdrom:\\SLUS_073.99;1\r\n"},
    {"SLUS_073.86", OnDisc::FIRST, "The program is on your computer.\r\n"},
    {"SLUS_073.99", OnDisc::SECOND, "The program is on your computer.\r\n"},
    {"CY_DISK.01", OnDisc::FIRST, "1\r\n"},
    {"CY_DISK.02", OnDisc::SECOND, "2\r\n"},
};

/// Files of archive 0 without which the engine doesn't start.
constexpr s32 _gNeededCommonFiles[] = {0, 1};

/// The order within a file, by ChunkType. Loads that want no data end at the first package, raw or bundle
/// chunk.
constexpr s32 _gChunkOrder[] = {4, 1, 2, 5, 6, 0, 3, 7};
// The table is indexed by the value of the type and holds its rank: the type with value 5 has rank
// 0 and comes first, then the one with value 1. TEXT has to stay the last type, as the check
// counts up to it.
static_assert(std::size(_gChunkOrder) == size_t(ChunkType::TEXT) + 1);

bool _isOn(OnDisc where, size_t disc) {
    return where == OnDisc::BOTH || where == (disc == 0 ? OnDisc::FIRST : OnDisc::SECOND);
}

IsoFile _dataFile(std::span<const u8> bytes) {
    return {std::make_shared<const SectorRun>(bytes), static_cast<u32>(bytes.size())};
}

// Counts whole sectors, so the last one counts in full even where its data ended sooner.
// _dataFile() keeps the exact length.
IsoFile _sectorFile(SectorRun sectors) {
    // Taken before the sectors are moved away below.
    const u32 bytes = static_cast<u32>(sectors.size() * SECTOR_DATA_BYTES);
    return {std::make_shared<const SectorRun>(std::move(sectors)), bytes};
}

std::string _placeName(const DiscPlace& place) {
    return "STAGE" + std::to_string(place.archive) + ".CDF, folder " + std::to_string(place.folder) +
           ", file " + std::to_string(place.file);
}

} // namespace

// Adding goes on after a failure, so several reasons can come in; the first one stays.
void DiscBuilder::_fail(const std::string& reason) {
    if (mError.empty()) {
        mError = reason;
    }
}

// Each disc is tried by itself, and emplace() never replaces: the file that came first stays, and
// the second one is an error.
void DiscBuilder::_addRootFile(const std::string& name, const IsoFile& file, OnDisc disc) {
    if (!isoNameFits(name) || file.bytes == 0) {
        _fail("\"" + name + "\" is empty, or the engine can't read its name");
        return;
    }
    for (size_t i = 0; i != mDiscs.size(); ++i) {
        if (_isOn(disc, i) && !mDiscs[i].files.emplace(name, file).second) {
            _fail("\"" + name + "\" was added twice");
        }
    }
}

void DiscBuilder::addRootFile(const std::string& name, std::span<const u8> bytes, OnDisc disc) {
    _addRootFile(name, _dataFile(bytes), disc);
}

void DiscBuilder::addRootFile(const std::string& name, SectorRun sectors, OnDisc disc) {
    _addRootFile(name, _sectorFile(std::move(sectors)), disc);
}

void DiscBuilder::addFile(const DiscPlace& place, SectorRun sectors) {
    // Has to come before the folder is looked up, because the archive number is an index into
    // mStages.
    if (place.archive < 0 || place.archive >= STAGE_COUNT || sectors.size() == 0) {
        _fail(_placeName(place) + ": no such archive, or an empty file");
        return;
    }
    // In archive 0 the folder number plays no part: its files all share mCommon.
    CdfFolder& folder = place.archive == 0 ? mCommon : mStages[place.archive][place.folder];
    // A place takes either one whole file or chunks, not both. Chunks that come after a whole file
    // are noticed when _joinChunks() passes them to this function.
    if (mChunks.contains(place) || !folder.files.emplace(place.file, std::move(sectors)).second) {
        _fail(_placeName(place) + " was added twice");
    }
}

// Checks nothing here: a wrong archive number is noticed when the chunks go through addFile().
void DiscBuilder::addChunk(const DiscPlace& place, Chunk chunk, std::source_location from) {
    chunk.from = from.file_name();
    mChunks[place].push_back(std::move(chunk));
}

void DiscBuilder::addPackage(const DiscPlace& place, std::span<const u8> bytes) {
    addFile(place, chunkFile({packageChunk(0, bytes)}));
}

void DiscBuilder::addCommonStream(const DiscStream& stream, SectorRun sectors) {
    mCommon.streams.push_back({stream, std::move(sectors)});
}

void DiscBuilder::addStream(s32 archive, s32 folder, const DiscStream& stream, SectorRun sectors) {
    if (archive < 1 || archive >= STAGE_COUNT) {
        _fail("a stream for archive " + std::to_string(archive) + ", which has no folders");
        return;
    }
    mStages[archive][folder].streams.push_back({stream, std::move(sectors)});
}

void DiscBuilder::addAudioTrack(const std::vector<s16>& samples, OnDisc disc) {
    for (size_t i = 0; i != mDiscs.size(); ++i) {
        if (_isOn(disc, i)) {
            mDiscs[i].audioTracks.push_back(samples);
        }
    }
}

// Files go through the same checks as if they were added here, so one that both builders have is
// an error. Chunks for the same place are put together instead, this builder's first.
void DiscBuilder::join(DiscBuilder part) {
    if (!part.mError.empty()) {
        _fail(part.mError);
    }
    for (size_t i = 0; i != mDiscs.size(); ++i) {
        for (const auto& [name, file] : part.mDiscs[i].files) {
            // A file for both discs is stored once on each, so it comes over as two files for
            // single discs.
            _addRootFile(name, file, i == 0 ? OnDisc::FIRST : OnDisc::SECOND);
        }
        std::ranges::move(part.mDiscs[i].audioTracks, std::back_inserter(mDiscs[i].audioTracks));
    }
    const auto joinFolder = [this](s32 archive, s32 number, CdfFolder& folder) {
        for (auto& [file, sectors] : folder.files) {
            addFile({.archive = archive, .folder = number, .file = file}, std::move(sectors));
        }
        CdfFolder& mine = archive == 0 ? mCommon : mStages[archive][number];
        std::ranges::move(folder.streams, std::back_inserter(mine.streams));
    };
    joinFolder(0, 0, part.mCommon);
    for (s32 archive = 1; archive != STAGE_COUNT; ++archive) {
        for (auto& [number, folder] : part.mStages[archive]) {
            joinFolder(archive, number, folder);
        }
    }
    for (auto& [place, chunks] : part.mChunks) {
        std::ranges::move(chunks, std::back_inserter(mChunks[place]));
    }
    // merge() leaves entries that are already here: where both builders repeat pictures into the
    // same file, this builder's source counts.
    mRepeated.merge(part.mRepeated);
    mNeeded.merge(part.mNeeded);
}

void DiscBuilder::_joinChunks() {
    // Goes first, since it reads and extends mChunks, which the next loop empties. mRepeated is
    // emptied too, so that a second write() doesn't add the pictures again.
    for (const auto& [in, of] : std::exchange(mRepeated, {})) {
        std::ranges::copy_if(mChunks[of], std::back_inserter(mChunks[in]), [](const Chunk& chunk) {
            return chunk.type == ChunkType::IMAGE || chunk.type == ChunkType::PALETTE;
        });
    }
    // mChunks has to be empty during this loop, or addFile() would take each place as filled by
    // its own chunks.
    for (auto& [place, chunks] : std::exchange(mChunks, {})) {
        // Stable, so that chunks of one type keep the order in which they were added.
        std::ranges::stable_sort(chunks, {},
                                 [](const Chunk& chunk) { return _gChunkOrder[size_t(chunk.type)]; });
        addFile(place, chunkFile(chunks));
    }
    // Comes after the chunks, so that a file made from them counts as there.
    mNeeded.insert(std::begin(_gNeededCommonFiles), std::end(_gNeededCommonFiles));
    for (const s32 file : mNeeded) {
        if (!mCommon.files.contains(file)) {
            // One TEXT chunk without data, because addFile() refuses a file without sectors.
            addFile({.archive = 0, .file = file}, chunkFile({{ChunkType::TEXT, {}}}));
        }
    }
}

bool DiscBuilder::write(const std::string& folder, std::string& error) {
    _joinChunks();
    if (!mError.empty()) {
        error = mError;
        return false;
    }
    // A copy, so that the archives and made-up files stay out of mDiscs and another write() builds
    // them anew.
    std::array<IsoImage, 2> discs = mDiscs;
    const auto put = [&discs](const std::string& name, const IsoFile& file, OnDisc where) {
        // emplace() leaves a name that is already there, so what a content module added goes
        // before what is made up here.
        for (size_t i = 0; i != discs.size(); ++i) {
            if (_isOn(where, i)) {
                discs[i].files.emplace(name, file);
            }
        }
    };

    SectorRun common;
    SectorRun header;
    if (!cdfBuildCommon(mCommon, common, header, error)) {
        return false;
    }
    put("STAGE0.CDF", _sectorFile(std::move(common)), OnDisc::BOTH);
    put("STAGE0.HED", _sectorFile(std::move(header)), OnDisc::BOTH);
    for (s32 stage = 1; stage != STAGE_COUNT; ++stage) {
        const std::string name = "STAGE" + std::to_string(stage) + ".CDF";
        SectorRun archive;
        if (!cdfBuildStage(mStages[stage], archive, error)) {
            error = name + ": " + error;
            return false;
        }
        put(name, _sectorFile(std::move(archive)), _gStageDiscs[stage]);
    }
    for (const NeededFile& file : _gNeededFiles) {
        put(file.name, _dataFile({reinterpret_cast<const u8*>(file.text.data()), file.text.size()}),
            file.disc);
    }
    SectorRun startPicture;
    startPicture.addEmpty(START_PICTURE_SECTORS);
    put("INIT.BS", _sectorFile(std::move(startPicture)), OnDisc::BOTH);

    // Nothing is written before this point, so content that was refused above leaves the folder as
    // it was.
    for (size_t i = 0; i != discs.size(); ++i) {
        const std::string name = "disc" + std::to_string(i + 1);
        discs[i].volume = "CINDRAL_" + std::to_string(i + 1);
        if (!isoWrite(folder + "/" + name, discs[i], error)) {
            return false;
        }
    }
    return true;
}
