// Where the files lie within the archives: the common archive's header, and the folders of the stages.
#include "main/disc/cdqueue.h"
#include "main/disc/cdsync.h"
#include "main/disc/fs_read.h"
#include "main/frame/display.h"
#include "main/sound/sound.h"
#include "port/assets/captions.h"
#include "vantic/libcd.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <iterator>

// Turns an archive's file and folder numbers into disc sectors and starts the reads for them. The
// common archive's header is taken in sector by sector and fills tables that are kept until the
// next header read. A stage goes through two steps instead: its folder list is read and tabled,
// then one folder is opened, whose sector fills the file and stream tables. fsLoadFile() looks its
// key up in whichever tables belong to the key's stage, adds the archive's base sector and starts
// a seek, a sound bank read or a file read. Offset 0 stands for a missing file throughout.
StreamSlot gFsStage0StreamSlots[10];
StreamSlot gStreamSlots[15];

namespace {

// --- The common archive

struct FsStage0CategoryFile {
    u16 idInCategory;
    u16 sectorOffset;
};
struct FsCdfFile {
    u32 fileId;
    u32 sectorOffset;
};

// Splits a full file number into category and number within it: 20345 is number 345 of category 2.
constexpr u32 CATEGORY_IDS = 10000;
constexpr u32 HEADER_SECTORS = 4;
// This value has the HEADER_STREAM bit set too, so it must be tested for before that bit.
constexpr u32 HEADER_END = 0xFFFFFFFF;
constexpr u32 HEADER_STREAM = 0x80000000;
constexpr u32 CATEGORY0_FILES = 45;

// Indexed by the file's number, with 0 for a missing file. The same holds for the tables of
// categories 5 and 90.
u16 _gFsStage0Category0Sectors[48];
FsStage0CategoryFile _gFsStage0Category1Files[60];
FsStage0CategoryFile _gFsStage0Category2Files[352];
FsStage0CategoryFile _gFsStage0Category3Files[30];
FsStage0CategoryFile _gFsStage0Category4Files[70];
u16 _gFsStage0Category5Sectors[64];
u32 _gFsStage0Category90Sectors[8];
FsCdfFile _gFsStage0FullIdFiles[270];

// Categories 1 to 4 are sparse, so they are kept as lists to be searched. Category n is entry n -
// 1 of the array.
struct CategoryList {
    FsStage0CategoryFile* files;
    u32 capacity;
    u32 count;
} _gFsStage0Categories[] = {
    {_gFsStage0Category1Files, std::size(_gFsStage0Category1Files), 0},
    {_gFsStage0Category2Files, std::size(_gFsStage0Category2Files), 0},
    {_gFsStage0Category3Files, std::size(_gFsStage0Category3Files), 0},
    {_gFsStage0Category4Files, std::size(_gFsStage0Category4Files), 0},
};
u32 _gFsStage0FullIdCount;
u32 _gFsStage0StreamCount;

// The sectors are joined here, so that a record split between two of them can be read in one
// piece.
u32 _gFsHeaderWords[HEADER_SECTORS * FS_SECTOR_BYTES / 4];
u32 _gFsHeaderSectors;
const u32* _gFsNextHeaderWord; // the first that the tables don't have yet

// --- The mounted stage and its open folder

struct FsCdfFolder {
    u32 folderId;
    u32 sectorOffset;
};
// Offsets count from the start of the stage's archive, not of the disc.
FsCdfFolder _gFsStageFolders[50];
u32 _gFsStageFolderCount;
// These also count from the start of the archive: the folder's own offset is already added, the
// archive's base is not.
s32 _gFsFolderFileSectors[100]; // 0: there is no such file
u32 _gFsOpenFolderId;
constexpr u32 FOLDER_STREAM_TABLE = 1300;

/// The last table of which _warnFull() told.
const char* _gFsFullTable;

/// Tells once that the disc has more than the engine keeps. The rest is passed over.
void _warnFull(const char* what, size_t capacity) {
    // Compares the pointer and not the text. The lists of categories 1 to 4 share one caller and
    // so one warning.
    if (_gFsFullTable != what) {
        _gFsFullTable = what;
        fsWarn("more than %zu %s; the rest is ignored", capacity, what);
    }
}

void _clearHeaderTables() {
    std::fill(std::begin(_gFsStage0Category0Sectors), std::end(_gFsStage0Category0Sectors), u16{0});
    std::fill(std::begin(_gFsStage0Category5Sectors), std::end(_gFsStage0Category5Sectors), u16{0});
    std::fill(std::begin(_gFsStage0Category90Sectors), std::end(_gFsStage0Category90Sectors), 0u);
    std::fill(std::begin(gFsStage0StreamSlots), std::end(gFsStage0StreamSlots), StreamSlot{});
    // With a count of 0 the old entries are out of reach of the searches, so they needn't be
    // erased as the indexed tables must be.
    for (CategoryList& list : _gFsStage0Categories) {
        list.count = 0;
    }
    _gFsStage0FullIdCount = 0;
    _gFsStage0StreamCount = 0;
    _gFsFullTable = nullptr;
}

void _addStream(const u32* words) {
    if (_gFsStage0StreamCount == std::size(gFsStage0StreamSlots)) {
        _warnFull("common streams", std::size(gFsStage0StreamSlots));
        return;
    }
    StreamSlot& slot = gFsStage0StreamSlots[_gFsStage0StreamCount++];
    std::memcpy(&slot, words, sizeof slot);
    slot.kind &= 0x7FFF;
    // The header counts from the start of the archive, while a slot holds a disc sector. The
    // common archive's base must therefore be known before its header is parsed.
    slot.startSector += gFsStageCdfBaseSectors[0];
}

template <class Sector, size_t COUNT> void _setByIndex(Sector (&sectors)[COUNT], u32 fileId, u32 offset) {
    // Only the last two digits pick the entry: with 64 entries, file 50063 goes into the last one
    // and 50064 is refused with a warning.
    if (fileId % 100 < COUNT) {
        sectors[fileId % 100] = static_cast<Sector>(offset);
    } else {
        fsWarn("file %u is past the file table", fileId);
    }
}

// Numbers below CATEGORY_IDS don't come here, as _readHeader() takes them as a block. Categories 6
// to 9 have no table and are dropped without a word.
void _addFile(u32 fileId, u32 offset) {
    const u32 category = fileId / CATEGORY_IDS;
    if (category >= 1 && category <= 4) {
        CategoryList& list = _gFsStage0Categories[category - 1];
        if (list.count == list.capacity) {
            _warnFull("files of one category", list.capacity);
            return;
        }
        list.files[list.count++] = {static_cast<u16>(fileId % CATEGORY_IDS), static_cast<u16>(offset)};
    } else if (category == 5) {
        _setByIndex(_gFsStage0Category5Sectors, fileId, offset);
    } else if (category == 90) {
        _setByIndex(_gFsStage0Category90Sectors, fileId, offset);
    } else if (category >= 10) {
        if (_gFsStage0FullIdCount == std::size(_gFsStage0FullIdFiles)) {
            _warnFull("files of the rooms", std::size(_gFsStage0FullIdFiles));
            return;
        }
        _gFsStage0FullIdFiles[_gFsStage0FullIdCount++] = {fileId, offset};
    }
}

/// Fills the tables from `word` on, which it moves; false when the words end before the header does.
bool _readHeader(const u32*& word, const u32* end) {
    constexpr u32 STREAM_WORDS = sizeof(StreamSlot) / 4;
    while (word != end && *word != HEADER_END) {
        const u32 left = static_cast<u32>(end - word);
        if (*word & HEADER_STREAM) {
            if (left < STREAM_WORDS) {
                return false;
            }
            _addStream(word);
            word += STREAM_WORDS;
        } else if (*word < CATEGORY_IDS) {
            if (left < CATEGORY0_FILES * 2) {
                return false;
            }
            for (u32 i = 0; i != CATEGORY0_FILES; i++) {
                // Takes only the offset of each pair; the place in the block serves as the file's
                // index.
                _gFsStage0Category0Sectors[i] = static_cast<u16>(word[i * 2 + 1]);
            }
            word += CATEGORY0_FILES * 2;
        } else {
            if (left < 2) {
                return false;
            }
            _addFile(word[0], word[1]);
            word += 2;
        }
    }
    return word != end;
}

/// Where a stage's archive begins; 0 when it isn't on this disc.
s32 _baseSector(s32 stage) {
    return stage >= 0 && stage < s32{std::size(gFsStageCdfBaseSectors)} ? gFsStageCdfBaseSectors[stage] : 0;
}

// --- Folders

const FsCdfFolder* _findFolder(u32 folderId) {
    for (u32 i = 0; i != _gFsStageFolderCount; i++) {
        if (_gFsStageFolders[i].folderId == folderId) {
            return &_gFsStageFolders[i];
        }
    }
    std::fprintf(stderr, "[fs] folder %u is not in the stage folder list\n", folderId);
    return nullptr;
}

// Group 12 with folder 3 gives folder 1203.
u32 _folderId(s32 fileGroup, s32 folderIndex) {
    return static_cast<u32>(fileGroup * 100 + folderIndex);
}

void _readFolderFiles(const FsCdfFolder& folder) {
    for (const FsCdfFileEntry& file : gFsSectorBuffers.sector.files) {
        // An offset of 0 ends the list; normally the function leaves here.
        if (file.sectorOffset == 0) {
            return;
        }
        if (file.fileIndex < std::size(_gFsFolderFileSectors)) {
            // A file's offset counts from its folder: with the folder at 41 and the file at 3, the
            // entry becomes 44.
            _gFsFolderFileSectors[file.fileIndex] = static_cast<s32>(file.sectorOffset + folder.sectorOffset);
        } else {
            std::fprintf(stderr, "[fs] folder %u lists file %u past the file table\n", folder.folderId,
                         file.fileIndex);
        }
    }
    std::fprintf(stderr, "[fs] folder %u file list has no terminator\n", folder.folderId);
}

/// The streams of a group's folders are counted from the group's first one.
void _readFolderStreams(s32 stage, s32 fileGroup) {
    const u8* record = gFsSectorBuffers.sector.bytes + FOLDER_STREAM_TABLE;
    const FsCdfFolder* first = nullptr;
    // Ends at the first record that no longer fits into the sector, should the empty key that
    // closes the table be absent.
    for (size_t count = 0; record + sizeof(StreamSlot) <= std::end(gFsSectorBuffers.sector.bytes); count++) {
        StreamSlot slot;
        std::memcpy(&slot, record, sizeof slot);
        record += sizeof slot;
        if (slot.key.word == 0) {
            return;
        }
        // Tested after the closing record, so a table that fills the slots exactly gives no
        // warning.
        if (count == std::size(gStreamSlots)) {
            _warnFull("streams", std::size(gStreamSlots));
            return;
        }
        // Looked up only once there is a stream, so that a group without streams doesn't need its
        // folder 1 and causes no message about it.
        if (!first && !(first = _findFolder(_folderId(fileGroup, 1)))) {
            return;
        }
        slot.startSector += _baseSector(stage) + static_cast<s32>(first->sectorOffset);
        gStreamSlots[count] = slot;
    }
}

// --- Finding files

struct FoundFile {
    u32 offset = 0; // in its archive; 0 when there is none
    bool isSound = false;
};

u32 _findInCategory(s32 category, u32 id) {
    const CategoryList& list = _gFsStage0Categories[category - 1];
    for (u32 i = 0; i != list.count; i++) {
        if (list.files[i].idInCategory == id) {
            return list.files[i].sectorOffset;
        }
    }
    return 0;
}

u32 _findByFullId(u32 fileId) {
    for (u32 i = 0; i != _gFsStage0FullIdCount; i++) {
        if (_gFsStage0FullIdFiles[i].fileId == fileId) {
            return _gFsStage0FullIdFiles[i].sectorOffset;
        }
    }
    return 0;
}

FoundFile _findCommonFile(const FsFileLoadKey& key) {
    // Puts the number together the way _addFile() takes it apart: group 2, hundreds 3 and index 45
    // give id 345 and file 20345.
    const u32 id = key.fileIdHundreds * 100u + key.fileIndex;
    fsNameRead("file %u of STAGE0.CDF", key.fileGroup * CATEGORY_IDS + id);
    switch (key.fileGroup) {
    case 0:
        if (key.fileIdHundreds != 0 || key.fileIndex >= CATEGORY0_FILES) {
            return {};
        }
        if (key.fileIndex <= 1) {
            // Asking for file 0 sets the video mode to 1 and file 1 sets it to 0, even when the
            // file turns out to be missing or is only sought.
            gDisplayState.videoMode = key.fileIndex == 0;
        }
        return {_gFsStage0Category0Sectors[key.fileIndex]};
    case 1:
    case 2:
    case 3:
        return {_findInCategory(key.fileGroup, id)};
    case 4:
        // Marked as sound even when not found; fsLoadFile() checks the offset first. Ids outside
        // hundreds 1 count as missing.
        return {key.fileIdHundreds == 1 ? _findInCategory(4, id) : 0, true};
    case 5:
        return {key.fileIndex < std::size(_gFsStage0Category5Sectors)
                    ? _gFsStage0Category5Sectors[key.fileIndex]
                    : 0u};
    case 90:
        return {key.fileIndex < std::size(_gFsStage0Category90Sectors)
                    ? _gFsStage0Category90Sectors[key.fileIndex]
                    : 0};
    default:
        if (key.fileGroup < 10) {
            return {};
        }
        // The tens of the group choose the bank: group 23 gives bank 2. Other files keep the 0
        // that fsLoadFile() set before the search.
        _gFsLoadBank = key.fileGroup / 10;
        return {_findByFullId(key.fileGroup * CATEGORY_IDS + id)};
    }
}

FoundFile _findFile(const FsFileLoadKey& key) {
    if (key.stage == 0) {
        return _findCommonFile(key);
    }
    fsNameRead("file %u of folder %u in STAGE%u.CDF", key.fileIndex, _gFsOpenFolderId, key.stage);
    // For a stage only the index counts; the key's group and hundreds are not looked at. The right
    // folder must have been opened and its tables built beforehand.
    const bool isListed = key.fileIndex < std::size(_gFsFolderFileSectors);
    return {isListed ? static_cast<u32>(_gFsFolderFileSectors[key.fileIndex]) : 0};
}

void _fsSeekSyncCallback(u8 interrupt, u8*) {
    // Takes itself off first, so that it reports on this one seek and not on later commands.
    CdSyncCallback(nullptr);
    gFsCdOperationStatus = interrupt == CdlDiskError ? FS_CD_FAILED : FS_CD_COMPLETE;
}

void _seek(s32 sector) {
    cdSyncHasDiscError(); // so that the callback hears of this command
    gFsReadFailed = false;
    // The status and the callback are set before the command goes out; set afterwards, they could
    // miss its end or overwrite the result.
    gFsCdOperationStatus = FS_CD_RUNNING;
    CdSyncCallback(_fsSeekSyncCallback);
    CdlLOC position = {};
    CdIntToPos(sector, &position);
    CdControl(CdlSeekL, &position.minute, nullptr);
}

} // namespace

void fsStartStage0HeaderRead() {
    fsNameRead("STAGE0.HED");
    _clearHeaderTables();
    _gFsHeaderSectors = 0;
    _gFsNextHeaderWord = _gFsHeaderWords;
    // The last sector is included, hence the - 1.
    fsStartPayloadRead(_gFsStage0HeaderSector, _gFsStage0HeaderSector + static_cast<s32>(HEADER_SECTORS) - 1,
                       nullptr, FS_PHASE_HEADER);
}

// Adds one sector and parses as far as the words reach; true once the end mark is found. After
// each fsStartStage0HeaderRead() it may be called HEADER_SECTORS times at most, since the buffer
// holds no more.
bool fsTakeStage0Header(const u8* sector) {
    std::memcpy(reinterpret_cast<u8*>(_gFsHeaderWords) + _gFsHeaderSectors * FS_SECTOR_BYTES, sector,
                FS_SECTOR_BYTES);
    _gFsHeaderSectors++;
    const bool isWhole =
        _readHeader(_gFsNextHeaderWord, _gFsHeaderWords + _gFsHeaderSectors * FS_SECTOR_BYTES / 4);
    if (!isWhole && _gFsHeaderSectors == HEADER_SECTORS) {
        fsWarn("its table has no end");
    }
    return isWhole;
}

void fsStartStageFolderListRead(s32 stage) {
    fsNameRead("the folder list of STAGE%d.CDF", stage);
    // Emptied before anything can fail, so that no folder of the previous stage is found under the
    // new one.
    _gFsStageFolderCount = 0;
    const s32 sector = _baseSector(stage);
    if (!sector) {
        fsWarn("it is not on this disc");
        fsFailRequest();
        return;
    }
    fsStartPayloadRead(sector, sector, nullptr, FS_PHASE_RAW);
}

// Works on the sector that fsStartStageFolderListRead() asked for, so it must run before another
// read replaces the buffer.
void fsInitFolderTable(s32) {
    _gFsStageFolderCount = 0;
    // The list itself fills the archive's first sector, and the folders follow without gaps: sizes
    // of 40 and 25 sectors put them at 1 and 41, and a third at 66.
    u32 sectorOffset = 1;
    for (const FsCdfFolderEntry& folder : gFsSectorBuffers.sector.folders) {
        if (folder.sectorCount == 0) {
            return;
        }
        if (_gFsStageFolderCount == std::size(_gFsStageFolders)) {
            std::fprintf(stderr, "[fs] stage folder list has no terminator within %d folders\n",
                         static_cast<s32>(std::size(_gFsStageFolders)));
            return;
        }
        _gFsStageFolders[_gFsStageFolderCount++] = {folder.folderId, sectorOffset};
        sectorOffset += folder.sectorCount;
    }
}

void fsStartFolderDirectoryRead(s32 stage, s32 fileGroup, s32 folderIndex) {
    cyCapResourcesReset();
    gFsChunkLoadPolicy = FS_POLICY_NORMAL;
    _gFsLoadBank = 0;
    std::fill(std::begin(gFsResourceSlots), std::end(gFsResourceSlots), FsResourceSlot{});
    std::fill(std::begin(gStreamSlots), std::end(gStreamSlots), StreamSlot{});
    // Cleared before the folder is looked up, so that after a failed open no file of the old
    // folder can be loaded.
    std::fill(std::begin(_gFsFolderFileSectors), std::end(_gFsFolderFileSectors), 0);
    _gFsOpenFolderId = _folderId(fileGroup, folderIndex);
    _gFsFullTable = nullptr;

    fsNameRead("folder %u of STAGE%d.CDF", _gFsOpenFolderId, stage);
    const FsCdfFolder* const folder = _findFolder(_gFsOpenFolderId);
    if (!folder) {
        fsFailRequest();
        return;
    }
    const s32 sector = _baseSector(stage) + static_cast<s32>(folder->sectorOffset);
    fsStartPayloadRead(sector, sector, nullptr, FS_PHASE_RAW);
}

// Needs the folder's first sector still in the buffer: the file list and the stream table both lie
// in it.
void fsBuildFolderTables(s32 stage, s32 fileGroup, s32 folderIndex) {
    if (const FsCdfFolder* const folder = _findFolder(_folderId(fileGroup, folderIndex))) {
        _readFolderFiles(*folder);
        _readFolderStreams(stage, fileGroup);
    }
}

// Returns the low 16 bits of the file's disc sector, or 0 after a failed request.
s32 fsLoadFile(const FsFileLoadKey* fileKey, s32 loadMode, s32 imageXPageOffset, s32 imageYOffset) {
    // Must precede _findFile(), which may choose another bank.
    _gFsLoadBank = 0;
    gCdCmdQueue.imageLoadStatus = CD_IMAGE_IDLE;
    const FoundFile file = _findFile(*fileKey);
    const s32 base = _baseSector(fileKey->stage);
    // The base is 0 for a stage that is out of range or not on the disc, even if the tables give
    // an offset.
    if (file.offset == 0 || base == 0) {
        if (loadMode != FS_LOAD_SEEK) { // who only seeks asks whether there is such a file
            fsWarn("missing");
        }
        fsFailRequest();
        return 0;
    }
    const s32 sector = base + static_cast<s32>(file.offset);
    gFsImageXPageOffset = static_cast<s8>(imageXPageOffset);
    gFsImageHeaderYShiftRows = static_cast<s8>(imageYOffset);
    gFsChunkLoadPolicy = FS_POLICY_NORMAL;
    if (file.isSound) {
        fsStartSoundBankRead(sector);
    } else if (loadMode == FS_LOAD_SEEK) {
        _seek(sector);
    } else {
        if (loadMode == FS_LOAD_SOUND_FIRST) {
            sndScriptResetForArea();
        }
        if (loadMode >= FS_LOAD_SOUND_FIRST && loadMode <= FS_LOAD_SKIP_SOUND) {
            // The load modes in this range stand in the order of the policies, one higher: mode 2
            // would give policy 1. Other modes, seeks and sound banks keep the normal policy.
            gFsChunkLoadPolicy = static_cast<u8>(loadMode - 1);
        }
        _fsStartFileRead(sector);
    }
    return sector & 0xFFFF;
}
