// Damages images that isoWrite() made.
#include "discmake/disc_damage.h"

#include "discmake/bytes.h"
#include "discmake/sector_run.h"

#include <algorithm>
#include <fstream>
#include <iterator>

namespace {

// Damages a raw disc image in memory through a table of named faults, each a function that gets
// nothing but the DiscEditor. The editor turns a sector and an offset in its data into a place in
// the raw image, finds root files by name in the directory sector, and walks the archives' tables
// from there. Faults in chunks need those tables intact, as archiveFiles() reads them to find the
// chunks. The damage reaches the disk with save().
constexpr u32 ROOT_SECTOR = 22;
// Offsets in an ISO 9660 directory record. Sector and size are stored there little-endian first
// and big-endian after it; the first copy is the one used here. The byte before the name holds its
// length.
constexpr u32 RECORD_SECTOR = 2;
constexpr u32 RECORD_BYTES = 10;
constexpr u32 RECORD_NAME = 33;

// From this byte on, STAGE0.HED holds pairs of an id and a sector offset, 8 bytes each, until an
// id of HEADER_END.
constexpr u32 HEADER_TABLE = 120;
constexpr u32 HEADER_BYTES = 4 * SECTOR_DATA_BYTES;
constexpr u32 HEADER_END = 0xFFFFFFFF;
constexpr u32 HOST_FILE = 60000; // an id that the engine passes over

// A chunk's header.
constexpr u32 CHUNK_LAST = 1;
constexpr u32 CHUNK_USED = 2;
constexpr u32 CHUNK_SECTORS = 4;
constexpr u32 CHUNK_HEADER_BYTES = 16;

// Touches the first sector of each file alone. The range has to stay within that sector's data,
// since byte() doesn't step over to the next one.
void _setAllChunks(DiscEditor& disc, u32 offset, u32 bytes, u8 value) {
    for (const u32 file : disc.archiveFiles()) {
        for (u32 i = 0; i != bytes; ++i) {
            disc.byte(file, offset + i) = value;
        }
    }
}

/// Fills a table of {id, sectors} from an entry on, so that its end mark is gone.
void _fillTable(DiscEditor& disc, u32 sector, u32 offset, u32 end, u32 id) {
    for (; offset + 8 <= end; offset += 8) {
        disc.setWord(sector, offset, id);
        // A count of 0 would end the list, so 1 keeps a reader going.
        disc.setWord(sector, offset + 4, 1);
    }
}

// The lambdas capture nothing, which lets them become the plain function pointers of DiscFault. A
// cut at a file's start + 2 leaves its first two sectors, so that the file begins and then breaks
// off.
constexpr DiscFault _gFaults[] = {
    {"the image ends inside STAGE0.HED", [](DiscEditor& disc) { disc.cut(disc.rootFile("STAGE0.HED") + 2); }},
    {"the image ends inside STAGE0.CDF", [](DiscEditor& disc) { disc.cut(disc.rootFile("STAGE0.CDF") + 2); }},
    {"the image ends inside STAGE1.CDF", [](DiscEditor& disc) { disc.cut(disc.rootFile("STAGE1.CDF") + 2); }},
    {"STAGE0.HED is missing", [](DiscEditor& disc) { disc.removeRootFile("STAGE0.HED"); }},
    {"STAGE0.CDF is missing", [](DiscEditor& disc) { disc.removeRootFile("STAGE0.CDF"); }},
    {"INIT.BS is missing", [](DiscEditor& disc) { disc.removeRootFile("INIT.BS"); }},
    {"SLUS_073.86 is longer than the image",
     [](DiscEditor& disc) { disc.setRootFileBytes("SLUS_073.86", 0xFFFFFFFF); }},
    {"STAGE0.HED has no end",
     [](DiscEditor& disc) {
         const u32 header = disc.rootFile("STAGE0.HED");
         u32 at = HEADER_TABLE;
         while (at + 8 < HEADER_BYTES && disc.word(header, at) != HEADER_END) {
             at += 8;
         }
         for (; at < HEADER_BYTES; at += 8) {
             // `at` counts from the start of the file, while the editor wants an offset within one
             // sector: SECTOR_DATA_BYTES + 8 becomes offset 8 of the next sector.
             disc.setWord(header + at / SECTOR_DATA_BYTES, at % SECTOR_DATA_BYTES, HOST_FILE);
             disc.setWord(header + at / SECTOR_DATA_BYTES, at % SECTOR_DATA_BYTES + 4, 1);
         }
     }},
    {"STAGE0.HED leads out of the image",
     [](DiscEditor& disc) {
         const u32 header = disc.rootFile("STAGE0.HED");
         // Ids and end mark stay, so the table still reads well and just its offsets lead astray.
         for (u32 at = HEADER_TABLE; disc.word(header, at) != HEADER_END; at += 8) {
             disc.setWord(header, at + 4, 0x7FFFFFFF);
         }
     }},
    {"the folder list of STAGE1.CDF has no end",
     [](DiscEditor& disc) { _fillTable(disc, disc.rootFile("STAGE1.CDF"), 8, SECTOR_DATA_BYTES, 9999); }},
    {"the first folder of STAGE1.CDF lists files without end",
     [](DiscEditor& disc) { _fillTable(disc, disc.rootFile("STAGE1.CDF") + 1, 8, SECTOR_DATA_BYTES, 98); }},
    {"chunks have no last one", [](DiscEditor& disc) { _setAllChunks(disc, CHUNK_LAST, 1, 0); }},
    {"chunks use no byte of their sectors", [](DiscEditor& disc) { _setAllChunks(disc, CHUNK_USED, 2, 0); }},
    {"chunks use more than their sectors hold",
     [](DiscEditor& disc) { _setAllChunks(disc, CHUNK_USED, 2, 0xFF); }},
    {"chunks have no sector", [](DiscEditor& disc) { _setAllChunks(disc, CHUNK_SECTORS, 4, 0); }},
    {"chunks have sectors without end",
     [](DiscEditor& disc) { _setAllChunks(disc, CHUNK_SECTORS, 4, 0xFF); }},
    {"chunks hold other data than they should",
     [](DiscEditor& disc) {
         _setAllChunks(disc, CHUNK_HEADER_BYTES, SECTOR_DATA_BYTES - CHUNK_HEADER_BYTES, 0xAA);
     }},
};

} // namespace

std::span<const DiscFault> discFaults() {
    return _gFaults;
}

// A file that can't be opened gives an empty image, which save() later reports as a failure.
DiscEditor::DiscEditor(const std::string& binPath) {
    std::ifstream file(binPath, std::ios::binary);
    mImage.assign(std::istreambuf_iterator<char>(file), {});
}

bool DiscEditor::save(const std::string& binPath) const {
    std::ofstream file(binPath, std::ios::binary);
    file.write(reinterpret_cast<const char*>(mImage.data()), static_cast<std::streamsize>(mImage.size()));
    // Closing flushes what is still buffered, so a full disk shows in fail() only after it.
    file.close();
    return !mImage.empty() && !file.fail();
}

// Throws std::out_of_range behind the image's end. The reference holds until cut() resizes the
// image.
u8& DiscEditor::byte(u32 sector, u32 offset) {
    return mImage.at(sector * SECTOR_RAW_BYTES + SECTOR_RAW_DATA + offset);
}

u32 DiscEditor::word(u32 sector, u32 offset) {
    return getLe32(std::span(&byte(sector, offset), 4), 0);
}

void DiscEditor::setWord(u32 sector, u32 offset, u32 value) {
    putLe32(std::span(&byte(sector, offset), 4), 0, value);
}

void DiscEditor::cut(u32 sector) {
    mImage.resize(sector * SECTOR_RAW_BYTES);
}

/// Where a file's record lies in the root directory; at its end when there is none.
u32 DiscEditor::_rootRecord(std::string_view name) {
    u32 at = 0;
    while (byte(ROOT_SECTOR, at) != 0) {
        const char* const text = reinterpret_cast<const char*>(&byte(ROOT_SECTOR, at + RECORD_NAME));
        // A prefix is enough, because names on the disc may carry a version such as ";1".
        if (std::string_view(text, byte(ROOT_SECTOR, at + RECORD_NAME - 1)).starts_with(name)) {
            break;
        }
        // A record begins with its own length; a length of 0 ends the walk.
        at += byte(ROOT_SECTOR, at);
    }
    return at;
}

u32 DiscEditor::rootFile(std::string_view name) {
    return word(ROOT_SECTOR, _rootRecord(name) + RECORD_SECTOR);
}

void DiscEditor::removeRootFile(std::string_view name) {
    // The engine knows an archive by the end of its name.
    const u32 record = _rootRecord(name);
    // Just the name changes: the record keeps its length, so that the walk still reaches those
    // behind it.
    std::fill_n(&byte(ROOT_SECTOR, record + RECORD_NAME), byte(ROOT_SECTOR, record + RECORD_NAME - 1),
                u8{'_'});
}

void DiscEditor::setRootFileBytes(std::string_view name, u32 bytes) {
    setWord(ROOT_SECTOR, _rootRecord(name) + RECORD_BYTES, bytes);
}

std::vector<u32> DiscEditor::archiveFiles() {
    std::vector<u32> files;
    const u32 common = rootFile("STAGE0.CDF");
    const u32 header = rootFile("STAGE0.HED");
    for (u32 at = HEADER_TABLE; word(header, at) != HEADER_END; at += 8) {
        if (const u32 offset = word(header, at + 4); offset != 0) {
            files.push_back(common + offset);
        }
    }
    for (u32 stage = 1; stage != 6; ++stage) {
        // A missing archive gives sector 0, and the loop below then passes over it.
        const u32 archive = rootFile("STAGE" + std::to_string(stage) + ".CDF");
        u32 folder = archive + 1;
        for (u32 at = 0; archive != 0 && word(archive, at + 4) != 0; at += 8) {
            for (u32 entry = 0; word(folder, entry + 4) != 0; entry += 8) {
                files.push_back(folder + word(folder, entry + 4));
            }
            // The list in the archive's first sector gives the folders' sizes. With an archive at
            // 1000 and sizes 5 and 7, the folders begin at 1001 and 1006.
            folder += word(archive, at + 4);
        }
    }
    return files;
}
