// The two discs that we make: content modules hand in files, the builder lays them out and writes the images.
//
//     DiscBuilder discs;
//     discs.addPackage({.archive = 0, .file = 60001}, tableBytes); // for the named arrays
//     discs.addFile({.archive = 1, .folder = 2001, .file = 3}, chunkFile({rawChunk(0x80100000, bytes)}));
//     discs.addChunk({.archive = 0, .file = 1}, paletteChunk(0, 480, 256, 1, colors)); // joins others
//     discs.addRootFile("CY_PARTS.TAB", CyAssetLayout::write(parts, packages), OnDisc::FIRST);
//     if (!discs.write("build/disc", error)) { ... }
//
// Files that a disc needs and nobody added are made up by write(), so a builder without content gives two
// discs that the program accepts as the supported release. Chunks are made in chunks.h, movie and audio
// sectors in sector_run.h, and damaged discs for tests in disc_damage.h.
#pragma once

#include "discmake/cdf_archive.h"
#include "discmake/chunks.h"
#include "discmake/iso_image.h"
#include "discmake/sector_run.h"
#include "vantic/types.h"

#include <array>
#include <map>
#include <set>
#include <source_location>
#include <span>
#include <string>

enum class OnDisc : u8 { FIRST, SECOND, BOTH };

/// Where a file lies in the stage archives. Archives 0 and 3 are on both discs, 1 and 2 on the first, 4 and 5
/// on the second.
struct DiscPlace {
    auto operator<=>(const DiscPlace&) const = default;

    s32 archive = 0; ///< STAGE0.CDF to STAGE5.CDF
    /// Archives 1 to 5: file group x 100 + number, for example 2001 for area 20, variant 1. 0 in archive 0.
    s32 folder = 0;
    /// Archives 1 to 5: 0 to 99; files for the host alone may have any number.
    /// Archive 0: category x 10000 + id, where category 0 has the ids 0 to 44. The engine passes over 60001
    /// to 99999. The archive's header has room for 819 files beside category 0.
    s32 file = 0;
};

/// What the add functions can't accept (a second file at one place, a name that the engine can't read) is
/// told by write(), which then writes nothing.
class DiscBuilder {
public:
    /// `name` without its version, for example "SYSTEM.CNF": 6 to 13 characters with a dot among them.
    void addRootFile(const std::string& name, std::span<const u8> bytes, OnDisc disc = OnDisc::BOTH);
    void addRootFile(const std::string& name, SectorRun sectors, OnDisc disc = OnDisc::BOTH);

    /// A file for the engine's loaders: chunkFile() of chunks.h, or plain data where the engine expects no
    /// chunks (sequences, 40100 + number in archive 0).
    void addFile(const DiscPlace& place, SectorRun sectors);
    /// Several sources may fill one file like this. Its chunks lie in the engine's order: first pictures,
    /// palettes and sound, then data.
    void addChunk(const DiscPlace& place, Chunk chunk,
                  std::source_location from = std::source_location::current());
    /// A second file also gets the pictures and colour tables that sources add to the first.
    void repeatPictures(const DiscPlace& of, const DiscPlace& in) { mRepeated[in] = of; }

    /// Adds what another one was given.
    void join(DiscBuilder part);

    /// What has been added by now.
    const std::map<DiscPlace, std::vector<Chunk>>& chunks() const { return mChunks; }

    /// The game asks for this file of archive 0: an empty one is made up when nobody adds it.
    void needCommonFile(s32 file) { mNeeded.insert(file); }

    /// A package for the named arrays. The builder compresses it; cyDiscReadPackage() gives these bytes back.
    void addPackage(const DiscPlace& place, std::span<const u8> bytes);

    /// A movie or scene of archive 0 (10 at most), which every stage can play.
    void addCommonStream(const DiscStream& stream, SectorRun sectors);
    /// A movie or scene of one folder (15 at most). The archive must have the folder group x 100 + 1, too.
    void addStream(s32 archive, s32 folder, const DiscStream& stream, SectorRun sectors);

    /// A CD audio track behind the data: left and right samples in turn, at 44,100 Hz.
    void addAudioTrack(const std::vector<s16>& samples, OnDisc disc);

    /// Writes disc1.cue, disc1.bin, disc2.cue and disc2.bin into a folder that exists.
    [[nodiscard]] bool write(const std::string& folder, std::string& error);

private:
    void _fail(const std::string& reason);
    void _addRootFile(const std::string& name, const IsoFile& file, OnDisc disc);
    void _joinChunks();

    std::array<IsoImage, 2> mDiscs; // without the stage archives
    CdfFolder mCommon;              // archive 0
    std::array<std::map<s32, CdfFolder>, 6> mStages;
    std::map<DiscPlace, std::vector<Chunk>> mChunks;
    std::map<DiscPlace, DiscPlace> mRepeated;
    std::set<s32> mNeeded;
    std::string mError;
};
