// The mounted disc: the tracks of its CUE sheet, and raw sectors out of their files.
#include "cd_state.h"
#include "cue_sheet.h"

#include "vantic/audio.h"
#include "vantic/log.h"

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <utility>

namespace libcd {

// Track n is at index n - 1, and numbers that the sheet leaves out stay invalid. The count is the
// highest number, not how many there are: tracks 1, 2 and 12 give 12.
Track g_tracks[TRACKS_MAX];
s32 g_track_count;

namespace {

// Holds 27 whole raw sectors of 2352 bytes and a part of the next, so reading in order goes to the
// file about once in 28 sectors.
constexpr size_t WINDOW_BYTES = 64 * 1024;

ImageFile data_file; // the game's thread alone

struct TrackTable {
    Track tracks[TRACKS_MAX] = {};
    s32 count = 0;
};

/// The tracks up to the first file that cannot be opened: behind it, no track's place on the disc is known.
TrackTable _readTracks(const std::string& cuePath) {
    TrackTable table;
    CueSheet sheet;
    std::string error;
    const bool usable = cueSheetRead(cuePath, sheet, error);
    // Remarks are logged before the sheet is judged, so an unusable one still tells why.
    for (const CueRemark& remark : sheet.remarks) {
        LOG_AS("parse_cue_file", remark.level, "%s", remark.text.c_str());
    }
    if (!usable) {
        return table;
    }
    s32 fileStart = 0;
    for (size_t file = 0; file < sheet.files.size(); file++) {
        const std::string& path = sheet.files[file];
        const s32 sectors = get_file_size_in_sectors(path);
        if (sectors == 0) {
            LOG_AS("parse_cue_file", VANTIC_ERROR, "failed to open data file: %s", path.c_str());
            break;
        }
        for (const CueTrack& track : sheet.tracks) {
            if (track.fileIndex == static_cast<s32>(file)) {
                // The place on the disc is the sum of the files before and the index within this
                // one: with 1000 sectors before it, an index 1 at 00:02:00 (150 sectors) gives
                // 1150.
                table.tracks[track.number - 1] = {.path = path,
                                                  .index1_sector = track.index1Sector,
                                                  .start_sector = fileStart + track.index1Sector,
                                                  .valid = true};
                table.count = std::max(table.count, track.number);
            }
        }
        fileStart += sectors;
    }
    return table;
}

} // namespace

// An open file with the same path is kept together with its window, so a file replaced on the disk
// is noticed only after close().
bool ImageFile::open(const std::string& path) {
    if (mFile && mPath == path) {
        return true;
    }
    close();
    mFile.reset(std::fopen(path.c_str(), "rb"));
    if (!mFile) {
        return false;
    }
    // The window does the buffering, so the stream needs none of its own. This has to come before
    // the first read.
    std::setvbuf(mFile.get(), nullptr, _IONBF, 0);
    mPath = path;
    return true;
}

// Emptying the window keeps bytes of the old file from answering reads of the next one.
void ImageFile::close() {
    mFile.reset();
    mWindowBytes = 0;
}

// Copies from the window and moves it on when it runs out. With the window at 0, a read of 2352
// bytes at 63504 takes 2032 from it, then 320 from a new one at 65536. The result is smaller than
// asked at the end of the file or on an error.
size_t ImageFile::read(s64 offset, void* destination, size_t bytes) {
    if (!mFile || offset < 0) {
        return 0;
    }
    size_t done = 0;
    while (done < bytes) {
        const s64 inWindow = offset + static_cast<s64>(done) - mWindowStart;
        if (inWindow >= 0 && inWindow < static_cast<s64>(mWindowBytes)) {
            const size_t part = std::min(bytes - done, mWindowBytes - static_cast<size_t>(inWindow));
            std::memcpy(static_cast<u8*>(destination) + done, mWindow.data() + inWindow, part);
            done += part;
            continue;
        }
        mWindow.resize(WINDOW_BYTES);
        mWindowStart = offset + static_cast<s64>(done);
        // Stays 0 when the seek fails, so that old bytes are not taken for those at the new place.
        mWindowBytes = 0;
        if (std::fseek(mFile.get(), static_cast<long>(mWindowStart), SEEK_SET) == 0) {
            mWindowBytes = std::fread(mWindow.data(), 1, WINDOW_BYTES, mFile.get());
        }
        // Without this, the end of the file would keep the loop running for ever.
        if (mWindowBytes == 0) {
            break;
        }
    }
    return done;
}

// Searches from the last track down for a file that starts at or before the sector, so the part
// before index 1 is found too. Of several tracks in one file it gives the last, which serves for
// reading since they share path and file start. A sector behind the end of the disc still gets a
// track; the read then comes up short.
const Track* trackAt(s32 sector) {
    if (sector < 0) {
        return nullptr;
    }
    for (s32 i = g_track_count; i-- > 0;) {
        if (g_tracks[i].valid && g_tracks[i].fileStart() <= sector) {
            return &g_tracks[i];
        }
    }
    return nullptr;
}

bool read_raw_sector(ImageFile& file, s32 sector, RawSector& buffer) {
    const Track* track = trackAt(sector);
    if (!track) {
        return false;
    }
    if (!file.open(track->path)) {
        LOG(VANTIC_ERROR, "failed to open data file: %s", track->path.c_str());
        return false;
    }
    const s64 offset = static_cast<s64>(sector - track->fileStart()) * CD_RAW_SECTOR_BYTES;
    // A part of a sector counts as a failure.
    if (file.read(offset, &buffer, sizeof buffer) != sizeof buffer) {
        // A drive that was pulled out, or a share that was gone for a moment, can only be read anew.
        file.close();
        return false;
    }
    return true;
}

bool read_raw_sector(s32 sector, RawSector& buffer) {
    return read_raw_sector(data_file, sector, buffer);
}

s32 get_file_size_in_sectors(const std::string& path) {
    ImageFile file;
    if (!file.open(path)) {
        LOG(VANTIC_WARN, "Failed to open file for size calculation: %s", path.c_str());
        return 0;
    }
    std::error_code error;
    const std::uintmax_t bytes = std::filesystem::file_size(path, error);
    if (error) {
        LOG(VANTIC_WARN, "Failed to get file size: %s", path.c_str());
        return 0;
    }
    // Rounds up, so that a last sector that was cut short still keeps its place: 299 sectors and
    // one byte count as 300, and the next file starts where it should.
    return static_cast<s32>((bytes + CD_RAW_SECTOR_BYTES - 1) / CD_RAW_SECTOR_BYTES);
}

} // namespace libcd

using namespace libcd;

s32 Vantic_CdSetDiskPath(const char* cuePath) {
    // The files are opened and measured before the guard is taken, so the audio does not wait for
    // the disk.
    TrackTable table = cuePath ? _readTracks(cuePath) : TrackTable();
    data_file.close();
    {
        VanticAudioGuard guard;
        stopAudio();
        // Playing stops first, as the tracks change under it. The old ones move into the local
        // table and are freed after the guard is gone.
        std::swap(g_tracks, table.tracks);
        g_track_count = table.count;
    }
    // No path takes the disc out, which is a success. A sheet without a usable track gives -1, and
    // the former disc is gone all the same.
    return cuePath && g_track_count == 0 ? -1 : 0;
}
