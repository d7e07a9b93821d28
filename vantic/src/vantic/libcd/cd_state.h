// What the files of the CD library share: the disc's sectors, the drive's place and the audio it plays.
#pragma once

#include "vantic/libcd.h"

#include <cstdio>
#include <memory>
#include <string>
#include <vector>

namespace libcd {

constexpr const char* LOG_SOURCE = "vantic\\src\\vantic\\libcd";

/// A mode 2 sector as it lies in the image.
struct RawSector {
    u8 sync[12];
    u8 minute, second, sector; // BCD, the lead-in included
    u8 mode;
    u8 file, channel, submode, coding;
    u8 subheaderCopy[4];
    u8 data[2328];
};
static_assert(sizeof(RawSector) == CD_RAW_SECTOR_BYTES);

constexpr u8 SUBMODE_AUDIO = 0x04;
constexpr u8 SUBMODE_REAL_TIME = 0x40;

constexpr u8 toBcd(s32 value) {
    return static_cast<u8>(value / 10 << 4 | value % 10);
}
constexpr s32 fromBcd(u8 bcd) {
    return (bcd >> 4) * 10 + (bcd & 15);
}

// --- tracks.cpp

/// One BIN file of the disc, read through a window of 64 KiB. The game's thread and the mixer have one each,
/// so that neither waits while the other reads.
class ImageFile {
public:
    /// Does nothing when this very file is open already.
    [[nodiscard]] bool open(const std::string& path);
    void close();
    [[nodiscard]] bool isOpen() const { return mFile != nullptr; }
    /// Gives the number of bytes read, which is smaller at the end of the file or after an error.
    [[nodiscard]] size_t read(s64 offset, void* destination, size_t bytes);

private:
    struct Closer {
        void operator()(std::FILE* file) const { std::fclose(file); }
    };

    std::unique_ptr<std::FILE, Closer> mFile;
    std::string mPath;
    std::vector<u8> mWindow;
    s64 mWindowStart = 0;
    size_t mWindowBytes = 0;
};

struct Track {
    std::string path;
    s32 index1_sector; ///< inside its file
    s32 start_sector;  ///< on the disc
    bool valid;        ///< false for a number that the sheet skips

    [[nodiscard]] s32 fileStart() const { return start_sector - index1_sector; }
};

constexpr s32 TRACKS_MAX = 99;

/// Written by the game's thread alone, under the audio lock; the mixer reads it under that lock.
extern Track g_tracks[TRACKS_MAX];
/// The highest track number; 0 without a disc.
extern s32 g_track_count;

/// The track in whose file a disc sector lies, or null.
const Track* trackAt(s32 sector);
/// Opens in `file` whichever BIN holds the sector, unless it is open there already.
[[nodiscard]] bool read_raw_sector(ImageFile& file, s32 sector, RawSector& buffer);
/// Reads through the file of the game's thread.
[[nodiscard]] bool read_raw_sector(s32 sector, RawSector& buffer);
/// Rounds up; 0 when the file cannot be opened.
s32 get_file_size_in_sectors(const std::string& path);

// --- drive.cpp

// The mixer uses these two as well: change them under the audio lock.
extern u8 CD_mode;
extern CdlLOC CD_pos;

extern u8 CD_status;
/// A command is done, but the game hasn't been told yet.
extern bool sync_irq_pending;

// --- sectors.cpp

constexpr u8 MODE_SIZE_BITS = CdlModeSize0 | CdlModeSize1;

/// Used by the mixer too.
extern VanticCdReadCB disk_read_cb;

/// Offers the sectors from CD_pos on, up to stopData().
void startData();
void stopData();
void callReady(CdlInterrupt interrupt, u8 status);
/// Offers the next sectors to the ready callback, as long as it takes them.
void offerSectors();
/// The sector that is offered, or null.
const RawSector* offeredSector();
/// Goes on to the next sector, as when the game has copied this one.
void consumeSector();

// --- audio.cpp: all of these are safe beside the mixer

[[nodiscard]] bool isPlaying();
/// Plays CD audio from CD_pos on, or on from where a pause stopped it. False when nothing can be played
/// there.
[[nodiscard]] bool playCdda();
/// Plays the CD-XA audio among the sectors from CD_pos on.
[[nodiscard]] bool playXa();
/// Leaves CD audio where playCdda() can go on.
void pauseAudio();
void stopAudio();
void setMuted(bool muted);
void setXaFilter(u8 file, u8 channel);
void setPosition(const CdlLOC& position);
s32 positionSector();

struct XaPlace {
    s32 sector; ///< the one read last while CD-XA plays, else the drive's position
    u8 file, channel;
};
XaPlace xaPlace();
/// True once after the audio has come to its end, unless a later command has overtaken that.
bool takeDataEnd();

// --- stream.cpp

extern s32 StMode;
void data_ready_callback();

} // namespace libcd
