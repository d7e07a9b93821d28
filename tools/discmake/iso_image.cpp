// Writes disc images. Only the error codes are missing from the sectors: nothing checks them.
#include "discmake/iso_image.h"

#include "discmake/bytes.h"
#include "discmake/content/all_cores.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <unistd.h>

namespace {

// Lays out an ISO 9660 disc in a BIN file and writes the CUE sheet that lists its tracks. isoWrite
// first works out where the files start, because the root directory lies before them and must
// already name their sectors. ImageWriter then queues the directory, the files and the audio
// tracks in disc order, and finish() writes the queue in parts on several threads. The queue holds
// views, not copies, so the runs and samples must outlive finish(). The sheet follows only when
// the BIN is whole.
constexpr u32 VOLUME_SECTOR = 16;
constexpr u32 VOLUME_END_SECTOR = 17;
constexpr u32 PATH_TABLE_SECTOR = 18;     // low byte first
constexpr u32 PATH_TABLE_SECTOR_BIG = 20; // high byte first
constexpr u32 ROOT_SECTOR = 22;           // where the engine looks for it
constexpr u32 FIRST_FILE_SECTOR = 23;
// The single entry for the root: 8 fixed bytes, a name of one byte and one byte that makes the
// length even.
constexpr u32 PATH_TABLE_BYTES = 10;

constexpr u32 LEAD_IN_SECTORS = 150;
constexpr size_t RAW_SECTOR_POSITION = 12;

constexpr size_t RECORD_NAME = 33;
constexpr size_t RECORD_EXTRA_BYTES = 14;
constexpr u8 RECORD_IS_DIRECTORY = 2;

void _putBoth32(std::span<u8> bytes, size_t at, u32 value) {
    putLe32(bytes, at, value);
    putBe32(bytes, at + 4, value);
}

void _putBoth16(std::span<u8> bytes, size_t at, u16 value) {
    putLe16(bytes, at, value);
    // Swapped and then written low byte first, the value ends up high byte first: 0x0800 gives 00
    // 08 08 00 in all.
    putLe16(bytes, at + 2, __builtin_bswap16(value));
}

void _putText(std::span<u8> bytes, size_t at, size_t length, const std::string& text) {
    // The spaces go in first, so a short text stays padded; a longer one is cut at `length`.
    std::fill_n(&bytes[at], length, u8{' '});
    std::copy_n(text.begin(), std::min(length, text.size()), &bytes[at]);
}

/// A directory record with the 14 bytes by which the console's discs tell files of several forms. Gives its
/// length.
size_t _putRecord(std::span<u8> bytes, size_t at, const std::string& name, u32 sector, u32 length, u8 flags) {
    // The extra bytes must begin at an even offset. A name of 1 byte gives (33 + 1 + 1) & ~1 = 34
    // and a record of 48 bytes; a name of 14 gives 48 and 62.
    const size_t extra = (RECORD_NAME + name.size() + 1) & ~size_t{1};
    const size_t size = extra + RECORD_EXTRA_BYTES;
    // Years count from 1900, so this is 1 January 2000. A fixed date keeps the record the same
    // from build to build, and ImageWriter can leave its sector alone.
    constexpr u8 DATE[7] = {100, 1, 1, 0, 0, 0, 0};
    bytes[at] = static_cast<u8>(size);
    _putBoth32(bytes, at + 2, sector);
    _putBoth32(bytes, at + 10, length);
    std::ranges::copy(DATE, &bytes[at + 18]);
    bytes[at + 25] = flags;
    _putBoth16(bytes, at + 28, 1);
    bytes[at + 32] = static_cast<u8>(name.size());
    std::ranges::copy(name, &bytes[at + RECORD_NAME]);
    bytes[at + extra + 4] = flags != 0 ? 0x8D : 0x0D; // readable by all, form 1
    bytes[at + extra + 5] = 0x55;
    bytes[at + extra + 6] = 'X';
    bytes[at + extra + 7] = 'A';
    return size;
}

/// The sectors before the first file.
SectorRun _directorySectors(const IsoImage& image, u32 sectorCount,
                            const std::map<std::string, u32>& starts) {
    const std::string self(1, '\0');
    SectorRun sectors;
    // New sectors are zero, so the code below sets only the fields that differ from zero. They are
    // all added before the first data() call, since adding more could move the bytes under its
    // span.
    sectors.addEmpty(FIRST_FILE_SECTOR);

    const std::span<u8> volume = sectors.data(VOLUME_SECTOR);
    volume[0] = 1;
    _putText(volume, 1, 5, "CD001");
    volume[6] = 1;
    _putText(volume, 8, 32, "VANTIC");
    _putText(volume, 40, 32, image.volume);
    // Counts the directory sectors and the files, but not the audio tracks.
    _putBoth32(volume, 80, sectorCount);
    _putBoth16(volume, 120, 1);
    _putBoth16(volume, 124, 1);
    _putBoth16(volume, 128, SECTOR_DATA_BYTES);
    _putBoth32(volume, 132, PATH_TABLE_BYTES);
    putLe32(volume, 140, PATH_TABLE_SECTOR);
    putBe32(volume, 148, PATH_TABLE_SECTOR_BIG);
    _putRecord(volume, 156, self, ROOT_SECTOR, SECTOR_DATA_BYTES, RECORD_IS_DIRECTORY);
    // _putRecord wrote 48 bytes here, up to offset 203. The length is cut to 34, and the spaces
    // that follow from offset 190 on wipe out the 14 extra bytes, so this order matters.
    volume[156] = 34; // this one has no extra bytes
    std::fill_n(&volume[190], 623, u8{' '});
    volume[881] = 1;
    _putText(volume, 1024, 8, "CD-XA001");

    const std::span<u8> end = sectors.data(VOLUME_END_SECTOR);
    end[0] = 0xFF;
    _putText(end, 1, 5, "CD001");
    end[6] = 1;

    for (const u32 table : {PATH_TABLE_SECTOR, PATH_TABLE_SECTOR_BIG}) {
        const std::span<u8> path = sectors.data(table);
        const bool big = table == PATH_TABLE_SECTOR_BIG;
        path[0] = 1;
        (big ? putBe32 : putLe32)(path, 2, ROOT_SECTOR);
        // The parent's number, 1 for the root itself, has 16 bits at offset 6; its low byte comes
        // second in the big-endian table.
        path[big ? 7 : 6] = 1;
    }

    const std::span<u8> root = sectors.data(ROOT_SECTOR);
    size_t at = _putRecord(root, 0, self, ROOT_SECTOR, SECTOR_DATA_BYTES, RECORD_IS_DIRECTORY);
    at += _putRecord(root, at, std::string(1, '\1'), ROOT_SECTOR, SECTOR_DATA_BYTES, RECORD_IS_DIRECTORY);
    // The map hands out the names in ascending order, so the directory is sorted. isoWrite has
    // checked that the records fit into this sector and has put each name into `starts`.
    for (const auto& [name, file] : image.files) {
        at += _putRecord(root, at, name + ";1", starts.at(name), file.bytes, 0);
    }
    return sectors;
}

size_t _directoryBytes(const IsoImage& image) {
    // Measured with the same function that writes the records, so the two can't disagree. Each
    // call overwrites the scratch bytes; just the lengths count.
    std::array<u8, 256> scratch = {};
    size_t bytes = 2 * _putRecord(scratch, 0, std::string(1, '\0'), 0, 0, 0);
    for (const auto& [name, file] : image.files) {
        bytes += _putRecord(scratch, 0, name + ";1", 0, 0, 0);
    }
    return bytes;
}

/// Writes runs one after another and puts each sector's position into its header. Where the file has the same
/// sectors already, they stay: most of a disc is as it was in the last build.
class ImageWriter {
public:
    // Opened for reading too and without O_TRUNC, because write() compares the old sectors with
    // the new ones.
    explicit ImageWriter(const std::string& path)
        : mFile(open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0666)), mIsWhole(mFile >= 0) {}
    ~ImageWriter() { close(mFile); }
    // A copy would close the same descriptor a second time.
    ImageWriter(const ImageWriter&) = delete;
    ImageWriter& operator=(const ImageWriter&) = delete;

    /// It must live until finish().
    void add(const SectorRun& run) {
        for (const std::span<const u8> piece : run.pieces()) {
            add(piece, true);
        }
    }
    /// The last sector may be cut short.
    void addAudio(const std::vector<s16>& samples) {
        // Audio sectors are samples from end to end, with no header, so a position would overwrite
        // sound. The samples too must live until finish().
        add({reinterpret_cast<const u8*>(samples.data()), samples.size() * sizeof(s16)}, false);
    }
    u32 sector() const { return mSector; }
    bool finish() {
        // The parts don't overlap and each is read and written at its own offset, so the threads
        // need no lock or shared file position.
        onAllCores(mParts.size(), [this](size_t i) { write(mParts[i]); });
        // Cuts off what a longer image from an earlier build left behind.
        return mIsWhole && ftruncate(mFile, static_cast<off_t>(mSector * SECTOR_RAW_BYTES)) == 0;
    }

private:
    struct Part {
        u32 sector;
        std::span<const u8> raw;
        bool hasPositions;
    };

    void add(std::span<const u8> raw, bool hasPositions) {
        // Whole sectors, so that only the end of a run's piece can fall inside one. A piece of 600
        // sectors becomes parts of 256, 256 and 88.
        constexpr size_t PART_BYTES = 256 * SECTOR_RAW_BYTES;
        while (!raw.empty()) {
            const std::span<const u8> part = raw.first(std::min(raw.size(), PART_BYTES));
            mParts.push_back({mSector, part, hasPositions});
            // Rounded up: a track of two and a half sectors moves the next one on by three.
            mSector += static_cast<u32>((part.size() + SECTOR_RAW_BYTES - 1) / SECTOR_RAW_BYTES);
            raw = raw.subspan(part.size());
        }
    }
    void write(const Part& part) {
        thread_local std::vector<u8> sectors, before; // new ones for each part would take as long as the rest
        sectors.assign(part.raw.begin(), part.raw.end());
        // Fills a sector that was cut short with zeros, which are silence in an audio track.
        sectors.resize((sectors.size() + SECTOR_RAW_BYTES - 1) / SECTOR_RAW_BYTES * SECTOR_RAW_BYTES);
        for (size_t at = 0; part.hasPositions && at != sectors.size(); at += SECTOR_RAW_BYTES) {
            _putPosition(&sectors[at + RAW_SECTOR_POSITION],
                         part.sector + static_cast<u32>(at / SECTOR_RAW_BYTES));
        }
        const off_t place = static_cast<off_t>(part.sector * SECTOR_RAW_BYTES);
        const ssize_t size = static_cast<ssize_t>(sectors.size());
        before.resize(sectors.size());
        // A short or failed read, as past the end of a new file, counts as a difference and leads
        // to a write.
        if ((pread(mFile, before.data(), before.size(), place) != size || before != sectors) &&
            pwrite(mFile, sectors.data(), sectors.size(), place) != size) {
            mIsWhole = false;
        }
    }
    static void _putPosition(u8* position, u32 sector) {
        // Two decimal digits in one byte: 59 becomes 0x59.
        const auto digits = [](u32 value) { return static_cast<u8>(value / 10 << 4 | value % 10); };
        // Positions count from the lead-in, 150 sectors or two seconds earlier. Sector 22 becomes
        // 172, which is 0 minutes, 2 seconds and 22 sectors.
        const u32 time = sector + LEAD_IN_SECTORS;
        position[0] = digits(time / (60 * 75));
        position[1] = digits(time / 75 % 60);
        position[2] = digits(time % 75);
    }

    int mFile;
    // Several threads may clear it at once. Nothing sets it again, so one failed part spoils the
    // whole result.
    std::atomic<bool> mIsWhole;
    std::vector<Part> mParts;
    u32 mSector = 0;
};

std::string _trackLines(u32 number, const char* mode, u32 sector) {
    char text[96];
    // Times in the sheet count from the start of the BIN, hence without the lead-in: sector 4600
    // is 01:01:25.
    std::snprintf(text, sizeof(text), "  TRACK %02u %s\n    INDEX 01 %02u:%02u:%02u\n", number, mode,
                  sector / (60 * 75), sector / 75 % 60, sector % 75);
    return text;
}

} // namespace

bool isoNameFits(const std::string& name) {
    // With its version ";1" a name must have 8 to 15 characters.
    return name.size() >= 6 && name.size() <= 13 && name.find('.') != std::string::npos;
}

bool isoWrite(const std::string& path, const IsoImage& image, std::string& error) {
    // Checked before the BIN is opened, so an image that is refused leaves the files of an earlier
    // build untouched.
    if (_directoryBytes(image) > SECTOR_DATA_BYTES) {
        error = path + ".bin: too many files for a root directory of one sector";
        return false;
    }
    u32 sectorCount = FIRST_FILE_SECTOR;
    std::map<std::string, u32> starts;
    for (const auto& [name, file] : image.files) {
        starts[name] = sectorCount;
        sectorCount += static_cast<u32>(file.sectors->size());
    }

    ImageWriter writer(path + ".bin");
    const SectorRun directory = _directorySectors(image, sectorCount, starts);
    writer.add(directory);
    // The same map order as in the loop that filled `starts`; otherwise the directory would point
    // to the wrong sectors.
    for (const auto& [name, file] : image.files) {
        writer.add(*file.sectors);
    }
    std::string tracks = _trackLines(1, "MODE2/2352", 0);
    u32 number = 2;
    for (const std::vector<s16>& samples : image.audioTracks) {
        // The start must be read before addAudio moves the writer on.
        tracks += _trackLines(number++, "AUDIO", writer.sector());
        writer.addAudio(samples);
    }
    // The sheet comes last: whoever sees a new one may count on the whole disc.
    bool isWritten = writer.finish();
    if (isWritten) {
        std::ofstream sheet(path + ".cue", std::ios::binary);
        // The name alone, without its folder, so that both files can be moved together.
        sheet << "FILE \"" << std::filesystem::path(path).filename().string() << ".bin\" BINARY\n" << tracks;
        // Closing flushes the stream, so the check below also sees an error in the last bytes.
        sheet.close();
        isWritten = !sheet.fail();
    }
    if (!isWritten) {
        error = "cannot write \"" + path + "\".bin and .cue";
        return false;
    }
    return true;
}
