/*
 * Builds small discs, loads files from them through the queue and compares what arrives in the
 * console's memory, in a picture memory of its own and in the file system's tables. Faults come in
 * two ways: DiscEditor changes the disc's file, which is then mounted again, or a read callback
 * spoils sectors while the drive runs. Where a load is to fail, the tests capture stderr and look
 * for the message that names the file or the reason.
 */
#include "main/disc/fs.h"

#include "discmake/disc_damage.h"
#include "main/disc/cdsync.h"
#include "main/disc/disc_fixture.h"
#include "main/frame/display.h"
#include "main/memory/stages.h"
#include "main/tasks/session.h"
#include "port/assets/captions.h"
#include "port/start/host_state.h"
#include "vantic/host_memory.h"
#include "vantic/libcd.h"
#include "vantic/libgpu/draw_table.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <random>

namespace {

using Bytes = std::vector<u8>;

constexpr u32 ADDRESS = 0x80020000;
constexpr FsFileLoadKey FILE_2 = {.fileIndex = 2};

// The size is also the seed: the same size gives the same bytes in every run. Values stay below
// 64, and about one in 40 is forced to 0.
Bytes _noise(size_t size) {
    std::minstd_rand random(static_cast<u32>(size));
    Bytes bytes(size);
    // With a few repetitions, so that it is compressed to some part.
    std::generate(bytes.begin(), bytes.end(),
                  [&] { return static_cast<u8>(random() % 40 ? random() % 64 : 0); });
    return bytes;
}

Bytes _loaded(u32 address, size_t size) {
    // The remainder drops the upper part of the console's address: 0x80020000 becomes offset
    // 0x20000.
    const u8* const data = gHostRam + address % HOST_RAM_BYTES;
    return {data, data + size};
}

u16 _gVram[VRAM_HEIGHT][VRAM_WIDTH];

class DiscFiles : public DiscTest {
protected:
    DiscFiles() {
        std::memset(_gVram, 0, sizeof _gVram);
        // 0x80000 bytes cover both places that the tests load to, ADDRESS and ADDRESS + 0x40000.
        std::memset(gHostRam + ADDRESS % HOST_RAM_BYTES, 0, 0x80000);
        // The pixels come without gaps, rect->w to a line, while a line of _gVram is VRAM_WIDTH
        // wide; hence the copy line by line.
        gDraw.loadImage = [](const RECT* rect, const u16* pixels) {
            for (s32 line = 0; line < rect->h; line++) {
                std::copy_n(pixels + line * rect->w, rect->w, &_gVram[rect->y + line][rect->x]);
            }
        };
    }
    // The table is global, so the hook must not stay for tests that don't expect it.
    ~DiscFiles() override { gDraw = {}; }
};

/// All kinds of data in one file: a picture, its colours, then two places in memory.
DiscBuilder _discWithOneFile(const Bytes& packed, const Bytes& raw, const std::vector<u16>& picture) {
    DiscBuilder discs;
    const DiscPlace place = {.archive = 0, .file = 2};
    discs.addChunk(place, imageChunk(640, 256, 128, 256, picture));
    discs.addChunk(place, paletteChunk(0, 250, 256, 2, std::vector<u16>(512, 0x1234)));
    discs.addChunk(place, packageChunk(ADDRESS, packed));
    // 0x40000 is 262,144 bytes further on, well behind the largest packed data used here, 100,000
    // bytes.
    discs.addChunk(place, rawChunk(ADDRESS + 0x40000, raw));
    return discs;
}

std::vector<u16> _picture() {
    std::vector<u16> picture(128 * 256);
    for (size_t i = 0; i != picture.size(); i++) {
        // The first 23 pixels are 0, as 22 * 22 is below 512. From pixel 256 on, each differs from
        // the one before, so a picture that is moved sideways is noticed.
        picture[i] = static_cast<u16>(i * i >> 9);
    }
    return picture;
}

Bytes _captionFile() {
    // The three offsets count from the file's start: 20, 24 and 52. At 24 come 4 bytes and two
    // records of 12, which end at 52. The 28 at the very end leads to the first record, whose last
    // word is the 7 that a test looks for.
    Bytes file = {'C', 'A', 'P', 0, 0, 0, 0, 0, 20, 0, 0, 0, 24, 0, 0, 0, 52, 0, 0, 0};
    const Bytes parts = {
        1, 0, 0xFF, 0xFF, // one text
        1, 0, 12,   0,    // records besides the first, their size
        0, 0, 0,    0,    0,    0,    0,    0,    7, 0, 0, 0, 0,  0, 0, 0,
        0, 0, 0,    0,    0xFF, 0xFF, 0xFF, 0xFF, 1, 0, 0, 0, 28, 0, 0, 0, // one command
    };
    file.insert(file.end(), parts.begin(), parts.end());
    return file;
}

} // namespace

TEST_F(DiscFiles, EveryKindOfDataComesWhereItBelongs) {
    const Bytes packed = _noise(100000), raw = _noise(5000);
    const std::vector<u16> picture = _picture();
    DiscBuilder discs = _discWithOneFile(packed, raw, picture);
    mount(discs);
    // An imageXPageOffset of 1 moves the picture by 64, from 640 to 704, and an imageYOffset of 3
    // moves the colours from row 250 to 253.
    const struct {
        CdCmdFileLoadArgs args;
        s32 x, y;       // of the picture
        s32 colorsY;    // 0 for none
        bool hasMemory; // packages and raw data
    } cases[] = {
        {{.loadMode = FS_LOAD_NORMAL}, 640, 256, 250, true},
        {{.loadMode = FS_LOAD_NORMAL, .imageXPageOffset = 1, .imageYOffset = 3}, 704, 256, 253, true},
        {{.loadMode = FS_LOAD_IMAGES}, 640, 256, 250, false},
        {{.loadMode = FS_LOAD_SOUND_FIRST}, 640, 256, 250, false},
        {{.loadMode = FS_LOAD_SKIP_SOUND}, 640, 256, 250, true},
        {{.loadMode = FS_LOAD_SEEK}, 0, 0, 0, false},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(testing::Message() << "mode " << s32{test.args.loadMode});
        // Without clearing, what the case before left behind would pass for loaded, and the cases
        // that expect no data would fail.
        std::memset(_gVram, 0, sizeof _gVram);
        std::memset(gHostRam + ADDRESS % HOST_RAM_BYTES, 0, 0x80000);
        ASSERT_TRUE(load(FILE_2, test.args));
        // Checks both directions: where hasMemory is false, the data must not have arrived.
        EXPECT_EQ(_loaded(ADDRESS, packed.size()) == packed, test.hasMemory);
        EXPECT_EQ(_loaded(ADDRESS + 0x40000, raw.size()) == raw, test.hasMemory);
        if (!test.colorsY) {
            continue;
        }
        for (s32 line = 0; line != 256; line++) {
            ASSERT_TRUE(std::equal(&_gVram[test.y + line][test.x], &_gVram[test.y + line][test.x] + 128,
                                   picture.begin() + line * 128))
                << line;
        }
        EXPECT_EQ(_gVram[test.colorsY][0], 0x1234);
        // 512 colours fill two rows of 256: this is the last of them, and the row below must be
        // untouched.
        EXPECT_EQ(_gVram[test.colorsY + 1][255], 0x1234);
        EXPECT_EQ(_gVram[test.colorsY + 2][0], 0);
    }
}

TEST_F(DiscFiles, AFoldersFirstFileOpensIt) {
    DiscBuilder discs;
    // The position in this list is the number of the resource slot: captions in 0, nothing in 1,
    // three bytes in 2.
    const BundleResource resources[] = {{FILE_SYSTEM_RESOURCE_DATA, _captionFile()}, {0, {}}, {2, {5, 6, 7}}};
    // Folder 2001 is group 20 * 100 + hundreds 1, which the load keys below give in two fields.
    discs.addFile({.archive = 1, .folder = 2001, .file = 0}, chunkFile({bundleChunk(ADDRESS, resources)}));
    discs.addFile({.archive = 1, .folder = 2001, .file = 7}, chunkFile({rawChunk(ADDRESS, Bytes{1, 2})}));
    discs.addFile({.archive = 1, .folder = 2002, .file = 0}, chunkFile({rawChunk(ADDRESS, Bytes{3, 4})}));
    discs.addStream(1, 2002, {.kind = 1, .id = 5, .subId = 2}, SectorRun(Bytes(10)));
    mount(discs);
    ASSERT_TRUE(mountStage(1));
    ASSERT_TRUE(load({.fileIndex = 0, .fileIdHundreds = 1, .fileGroup = 20, .stage = STAGE_MERIDANE}));
    EXPECT_EQ(gFsResourceSlots[1].data, nullptr);
    EXPECT_EQ(std::memcmp(gFsResourceSlots[2].data, "\5\6\7", 3), 0);
    const CapFile* const captions = cyCapResolveResource(gFsResourceSlots[0].data);
    ASSERT_NE(captions, nullptr);
    EXPECT_EQ(captions->commands->entries[0]->textRef.value, 7u);
    // The stream belongs to folder 2002, so it must not show while 2001 is open.
    EXPECT_EQ(gStreamSlots[0].kind, 0);
    ASSERT_TRUE(load({.fileIndex = 7, .fileIdHundreds = 1, .fileGroup = 20, .stage = STAGE_MERIDANE}));
    EXPECT_EQ(_loaded(ADDRESS, 2), (Bytes{1, 2}));

    // The next folder has neither the last one's files nor its resources.
    ASSERT_TRUE(load({.fileIndex = 0, .fileIdHundreds = 2, .fileGroup = 20, .stage = STAGE_MERIDANE}));
    EXPECT_EQ(_loaded(ADDRESS, 2), (Bytes{3, 4}));
    EXPECT_EQ(gFsResourceSlots[2].data, nullptr);
    EXPECT_EQ(gStreamSlots[0].subId, 2);
    EXPECT_GT(gStreamSlots[0].startSector, gFsStageCdfBaseSectors[1]);
    testing::internal::CaptureStderr();
    EXPECT_FALSE(load({.fileIndex = 7, .fileIdHundreds = 2, .fileGroup = 20, .stage = STAGE_MERIDANE}));
    EXPECT_FALSE(load({.fileIndex = 0, .fileIdHundreds = 3, .fileGroup = 20, .stage = STAGE_MERIDANE}));
    const std::string text = testing::internal::GetCapturedStderr();
    EXPECT_NE(text.find("[fs] file 7 of folder 2002 in STAGE1.CDF: missing\n"), text.npos) << text;
    EXPECT_NE(text.find("[fs] folder 2003 is not in the stage folder list\n"), text.npos) << text;
}

TEST_F(DiscFiles, TheCommonTableMayBeLongAndFullTablesAreToldOnce) {
    DiscBuilder discs;
    discs.addFile({.archive = 0, .file = 2}, chunkFile({rawChunk(ADDRESS, Bytes{1, 2})}));
    mount(discs);
    DiscEditor disc(discFile());
    const u32 header = disc.rootFile("STAGE0.HED");
    // The entries begin at byte 120 and have 8 bytes, a number and an offset. This reads the
    // offset of the third, file 2.
    const u32 offset = disc.word(header, 120 + 2 * 8 + 4);
    // Fills the first sector to its end from byte 480 on, which makes the table go on in the next
    // one. The numbers start at 10480 and share one category, far more than the 60 it holds.
    for (u32 at = 120 + 45 * 8; at != SECTOR_DATA_BYTES; at += 8) {
        disc.setWord(header, at, 10000 + at);
        disc.setWord(header, at + 4, offset);
    }
    // An entry in the second sector, with the data of file 2: 50003 is group 5, file 3. The
    // 0xFFFFFFFF behind it ends the table.
    disc.setWord(header + 1, 0, 50003);
    disc.setWord(header + 1, 4, offset);
    disc.setWord(header + 1, 8, 0xFFFFFFFF);
    ASSERT_TRUE(disc.save(discFile()));
    mountAgain();
    testing::internal::CaptureStderr();
    EXPECT_TRUE(readHeader());
    EXPECT_EQ(testing::internal::GetCapturedStderr(),
              "[fs] STAGE0.HED: more than 60 files of one category; the rest is ignored\n");
    EXPECT_TRUE(load({.fileIndex = 3, .fileGroup = 5}));
    EXPECT_EQ(_loaded(ADDRESS, 2), (Bytes{1, 2}));
}

TEST_F(DiscFiles, TheTitlesAndTheGamesFileChooseTheVideoMode) {
    DiscBuilder discs;
    mount(discs);
    // File 0 comes twice, to show that the mode also changes back.
    for (const u8 file : {0, 1, 0}) {
        EXPECT_TRUE(load({.fileIndex = file}));
        EXPECT_EQ(gDisplayState.videoMode, file == 0);
    }
}

namespace {

/// The drive's faults, as a scratched disc has them.
struct {
    s32 firstSector, sectors;
    s32 faults; // how many are left
    bool isMisplaced;
    std::vector<u8> image;
} _gScratch;

// Serves sectors from a copy of the image. Each fault uses up one of `faults`, so a place becomes
// readable after that many attempts. A misplaced read gives the next sector, whose own header then
// tells _takeSector() that it is the wrong one.
s32 _readScratched(VanticCdReadRequest* request) {
    s32 sector = request->sector;
    const s32 place = sector - _gScratch.firstSector;
    if (place >= 0 && place < _gScratch.sectors && _gScratch.faults > 0) {
        _gScratch.faults--;
        if (!_gScratch.isMisplaced) {
            return -1;
        }
        sector++;
    }
    const size_t at = static_cast<size_t>(sector) * SECTOR_RAW_BYTES;
    if (at + SECTOR_RAW_BYTES > _gScratch.image.size()) {
        return -1;
    }
    std::memcpy(request->buffer, &_gScratch.image[at], SECTOR_RAW_BYTES);
    return 0;
}

} // namespace

TEST_F(DiscFiles, ScratchesAreReadAgainButNotForEver) {
    const Bytes packed = _noise(60000), raw = _noise(9000);
    DiscBuilder discs = _discWithOneFile(packed, raw, _picture());
    mount(discs);
    DiscEditor disc(discFile());
    std::ifstream image(discFile(), std::ios::binary);
    _gScratch.image.assign(std::istreambuf_iterator<char>(image), {});
    // The archive's first sector plus the offset that the common table has for file 2.
    const u32 file = disc.rootFile("STAGE0.CDF") + disc.word(disc.rootFile("STAGE0.HED"), 120 + 2 * 8 + 4);
    Vantic_CdSetReadCB(_readScratched);
    for (const bool isMisplaced : {false, true}) {
        // Ten failures at one sector end a read: 1 and 5 stay below that, and 1000 outlasts all
        // attempts.
        for (const s32 faults : {1, 5, 1000}) {
            SCOPED_TRACE(testing::Message() << faults << (isMisplaced ? " misplaced" : " unreadable"));
            std::memset(gHostRam + ADDRESS % HOST_RAM_BYTES, 0, 0x80000);
            _gScratch.firstSector = static_cast<s32>(file) + 3;
            _gScratch.sectors = 1;
            _gScratch.faults = faults;
            _gScratch.isMisplaced = isMisplaced;
            testing::internal::CaptureStderr();
            const bool isLoaded = load(FILE_2);
            const std::string text = testing::internal::GetCapturedStderr();
            EXPECT_EQ(isLoaded, faults < 10);
            EXPECT_EQ(_loaded(ADDRESS, packed.size()) == packed, isLoaded);
            EXPECT_EQ(text.find("[fs] file 2 of STAGE0.CDF: ") != text.npos, !isLoaded) << text;
        }
    }
    EXPECT_TRUE(load({.fileIndex = 0})) << "the queue goes on";
}

// With the address sanitizer this also finds every access outside the tables.
TEST_F(DiscFiles, DamagedDiscsGiveMessagesAndNoHang) {
    DiscBuilder discs = _discWithOneFile(_noise(30000), _noise(3000), _picture());
    const BundleResource resources[] = {{FILE_SYSTEM_RESOURCE_DATA, _captionFile()}};
    discs.addFile({.archive = 1, .folder = 2001, .file = 0}, chunkFile({bundleChunk(ADDRESS, resources)}));
    discs.addFile({.archive = 1, .folder = 2001, .file = 1},
                  chunkFile({packageChunk(ADDRESS, _noise(50000))}));
    mount(discs);
    const DiscEditor whole(discFile());
    for (const DiscFault& fault : discFaults()) {
        SCOPED_TRACE(fault.name);
        // Each fault is applied to a fresh copy, so that faults don't add up.
        DiscEditor disc = whole;
        fault.apply(disc);
        ASSERT_TRUE(disc.save(discFile()));
        testing::internal::CaptureStderr();
        mountAgain();
        const bool isComplete = readHeader();
        bool isLoaded = isComplete && !gFsReadFailed && load(FILE_2) && mountStage(1);
        for (u8 file = 0; file != 2; file++) {
            // &= loads both files even after a failure, so the damaged folder is read in any case,
            // while the && above stops at the first failure.
            isLoaded &=
                load({.fileIndex = file, .fileIdHundreds = 1, .fileGroup = 20, .stage = STAGE_MERIDANE});
        }
        const std::string text = testing::internal::GetCapturedStderr();
        EXPECT_TRUE(isComplete);
        // A fault may leave all files readable; if not, there has to be a message.
        EXPECT_TRUE(isLoaded || text.find("[fs] ") != text.npos) << text;
    }
}

TEST_F(DiscFiles, TheProgramEndsWithoutTheTitlesFile) {
    // This style runs the test anew in a process of its own, which doesn't inherit the state of
    // running threads as a plain fork would.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    DiscBuilder discs;
    mount(discs);
    DiscEditor disc(discFile());
    const u32 title = disc.rootFile("STAGE0.CDF") + disc.word(disc.rootFile("STAGE0.HED"), 120 + 8 + 4);
    // Byte 4 of a chunk's header is its sector count, which can't be 0 as it includes the first
    // sector.
    disc.setWord(title, 4, 0);
    ASSERT_TRUE(disc.save(discFile()));
    mountAgain();
    EXPECT_EXIT(load({.fileIndex = 1}), testing::ExitedWithCode(2),
                "disc image is damaged: the title's file");
}

TEST_F(DiscFiles, AStageOnTheOtherDiscHasItPutIn) {
    DiscBuilder discs;
    mount(discs);
    gGameSession->location.stage = STAGE_SHELTER;
    ASSERT_EQ(fsGetRequiredStageDisc(), 2);
    // Turns disc1.bin into disc2.cue: the last five characters, "1.bin", are replaced.
    const std::string other = discFile().replace(discFile().size() - 5, 5, "2.cue");
    std::snprintf(host::gState.discPaths[1], CY_PATH_BYTES, "%s", other.c_str());
    EXPECT_EQ(cdSyncWaitForDiscSwap(), 0);
    host::gState.discPaths[1][0] = 0;
    // The tables in memory are still the first disc's, so the common one is read again before a
    // stage is mounted.
    EXPECT_TRUE(readHeader());
    EXPECT_EQ(fsGetRequiredStageDisc(), 0);
    EXPECT_TRUE(mountStage(4));
    testing::internal::CaptureStderr();
    EXPECT_FALSE(mountStage(1));
    EXPECT_EQ(testing::internal::GetCapturedStderr(),
              "[fs] the folder list of STAGE1.CDF: it is not on this disc\n");
    // The session is global: later tests must not begin in the shelter's stage.
    gGameSession->location = {};
}
