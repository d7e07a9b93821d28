// The memory card calls: one request at a time, one open file at a time.
#include "main/saves/memcard.h"

#include "main/saves/memcard_files.h"
#include "main/saves/savedata.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <utility>

namespace {

// _isTransfer() refuses an offset or a size that is not a multiple of this, so 512 and 128 pass
// while 512 and 129 don't.
constexpr s32 TRANSFER_UNIT = 128;
constexpr s32 SAVE_FILE_ATTRIBUTE = 0x51;
constexpr s32 HEAD_PER_BLOCK = 64;

enum IoState { IO_IDLE, IO_RUNNING, IO_COMPLETE };

// One request slot and one open file. ioState goes from idle to running in _complete(), to
// complete in cyMemoryCardAdvanceIo() and back to idle in MemCardSync(). openPath and openMode are
// set and cleared together: an empty path and mode 0 both mean that no file is open.
struct MemCardService {
    bool started;
    IoState ioState;
    s32 completedCommand, completedResult;
    bool newCard[2];
    std::string openPath;
    s32 openMode;
};
MemCardService _gMemCard;

/// What the file being written will be. A file that was just made exists only here.
memcard::Image _gImage;

// A request that is complete but not collected doesn't count as busy: the next one may start and
// replaces its result.
bool _isBusy() {
    return _gMemCard.ioState == IO_RUNNING;
}

// The work is done before this is called, since its result comes in as an argument. Only the
// report is held back until the next poll. It gives 1, so that a caller's `&&` chain gives 1 for
// an accepted request and 0 for a refused one.
s32 _complete(MemCardCommand command, s32 result) {
    _gMemCard.ioState = IO_RUNNING;
    _gMemCard.completedCommand = command;
    _gMemCard.completedResult = result;
    return 1;
}

s32 _cardResult(s32 channel) {
    std::string folder;
    const s32 result = memcard::cardDirectory(channel, folder);
    // cardDirectory() accepts channels 0 and 16 only, so `channel != 0` turns them into indexes 0
    // and 1. The flag is looked at only after the folder was found: a missing card is reported as
    // missing, not as new.
    return result == MEMCARD_DONE && _gMemCard.newCard[channel != 0] ? +MEMCARD_NEW_CARD : result;
}

/// Where the file lies, unless another is open.
s32 _findPath(s32 channel, const char* name, std::string& path) {
    if (!_gMemCard.started) {
        return MEMCARD_NO_CARD;
    }
    // Any open file makes this busy, even the one that is asked for: it must be closed before it
    // can be opened again.
    return _isBusy() || !_gMemCard.openPath.empty() ? +MEMCARD_BUSY : memcard::filePath(channel, name, path);
}

bool _isTransfer(const void* buffer, s32 offset, s32 bytes) {
    return buffer && offset >= 0 && bytes > 0 && offset % TRANSFER_UNIT == 0 && bytes % TRANSFER_UNIT == 0;
}

// Mode 0 asks that no file is open, which is how MemCardWriteFile() uses it.
bool _canTransfer(s32 mode, const void* buffer, s32 offset, s32 bytes) {
    return _gMemCard.started && !_isBusy() && _gMemCard.openMode == mode &&
           _isTransfer(buffer, offset, bytes);
}

/// Null where the image ends before the bytes do.
u8* _imageBytes(memcard::Image& image, s32 offset, s32 bytes) {
    // The sum is made in 64 bits, since an offset and a size near the top of s32 would overflow.
    // In a file of 8192 bytes, 256 bytes from 8064 on would end at 8320, so the answer is null.
    const s64 end = s64{offset} + bytes;
    return end <= static_cast<s64>(image.bytes.size()) ? image.bytes.data() + offset : nullptr;
}

// Changes memory only. The bytes reach the card when the image goes through memcard::storeFile().
s32 _writeImage(const void* buffer, s32 offset, s32 bytes) {
    u8* const destination = _imageBytes(_gImage, offset, bytes);
    if (!destination) {
        return MEMCARD_ERROR;
    }
    std::memcpy(destination, buffer, static_cast<size_t>(bytes));
    return MEMCARD_DONE;
}

s32 _readFile(void* buffer, s32 offset, s32 bytes) {
    memcard::Image image;
    // The whole file is loaded again for each read, so nothing has to be kept between reads and
    // _gImage stays as it is.
    if (const s32 result = memcard::loadFile(_gMemCard.openPath, image)) {
        return result;
    }
    const u8* const source = _imageBytes(image, offset, bytes);
    if (!source) {
        return MEMCARD_ERROR;
    }
    std::memcpy(buffer, source, static_cast<size_t>(bytes));
    return MEMCARD_DONE;
}

s32 _writeNamedFile(s32 channel, const char* name, const void* buffer, s32 offset, s32 bytes) {
    std::string path;
    if (const s32 result = memcard::filePath(channel, name, path)) {
        return result;
    }
    // A file that was just made is not on the card yet, so loading it would fail. The bytes go
    // into its image and wait there for cyMemoryCardStore().
    if (_gImage.path == path) {
        return _writeImage(buffer, offset, bytes);
    }
    s32 result = memcard::loadFile(path, _gImage);
    // The first failure is kept and skips the steps after it: bytes that don't fit the file leave
    // the card unchanged.
    result = result ? result : _writeImage(buffer, offset, bytes);
    result = result ? result : memcard::storeFile(_gImage);
    // The image served this call only. Left behind, its path would make the next MemCardOpen() for
    // writing take it for a file that was just made.
    _gImage = {};
    return result;
}

} // namespace

void MemCardInit(s32) {
    // This also undoes MemCardStart(), which has to follow before requests are accepted. Both
    // cards count as new again.
    _gMemCard = {};
    _gMemCard.newCard[0] = _gMemCard.newCard[1] = true;
    _gImage = {};
    memcard::findRoot();
}

void MemCardStart() {
    _gMemCard.started = true;
}

s32 MemCardExist(s32 channel) {
    return _gMemCard.started && !_isBusy() && _complete(MEMCARD_EXIST, _cardResult(channel));
}

s32 MemCardAccept(s32 channel) {
    if (!_gMemCard.started || _isBusy()) {
        return 0;
    }
    const s32 result = _cardResult(channel);
    // The flag falls after the result was taken, so this request still reports the new card and
    // the next one doesn't. MemCardExist() leaves the flag alone.
    if (result == MEMCARD_NEW_CARD) {
        _gMemCard.newCard[channel != 0] = false;
    }
    return _complete(MEMCARD_ACCEPT, result);
}

s32 MemCardSync(s32 mode, s32* commandOut, s32* resultOut) {
    if (_gMemCard.ioState == IO_IDLE) {
        return -1;
    }
    // With mode 0 a running request is collected without waiting for the poll, which works because
    // its result is already there.
    if (_isBusy() && mode) {
        return 0;
    }
    if (commandOut) {
        *commandOut = _gMemCard.completedCommand;
    }
    if (resultOut) {
        *resultOut = _gMemCard.completedResult;
    }
    // A result can be collected once; the next call gives -1 until another request starts.
    _gMemCard.ioState = IO_IDLE;
    return 1;
}

void cyMemoryCardAdvanceIo() {
    if (_isBusy()) {
        _gMemCard.ioState = IO_COMPLETE;
    }
}

s32 MemCardOpen(s32 channel, const char* name, s32 mode) {
    std::string path;
    if (const s32 result = _findPath(channel, name, path)) {
        return result;
    }
    if (mode != MEMCARD_READ && mode != MEMCARD_WRITE) {
        std::fprintf(stderr, "[memory card] unknown open mode %d for %s\n", mode, path.c_str());
        return MEMCARD_ERROR;
    }
    // The file exists only in _gImage until it is stored, so looking for it on the card would give
    // MEMCARD_NO_FILE.
    const bool isNewFile = mode == MEMCARD_WRITE && _gImage.path == path;
    if (!isNewFile) {
        // Any other open drops the image, and with it a new file that was waiting to be opened.
        _gImage = {};
        // Reading needs only a look at the file, since each MemCardReadData() loads it. Writing
        // needs the old bytes, because the file is later replaced as a whole.
        const s32 result =
            mode == MEMCARD_WRITE ? memcard::loadFile(path, _gImage) : memcard::inspectFile(path);
        if (result) {
            return result;
        }
    }
    // The path is taken last, so an open that failed leaves no file open and nothing to close.
    _gMemCard.openPath = std::move(path);
    _gMemCard.openMode = mode;
    return MEMCARD_DONE;
}

void MemCardClose() {
    // A new file that nobody has opened yet stays.
    if (_gMemCard.openMode == MEMCARD_WRITE) {
        _gImage = {};
    }
    _gMemCard.openPath.clear();
    _gMemCard.openMode = 0;
}

s32 MemCardReadData(void* buffer, s32 offset, s32 bytes) {
    return _canTransfer(MEMCARD_READ, buffer, offset, bytes) &&
           _complete(MEMCARD_READ_DATA, _readFile(buffer, offset, bytes));
}

s32 MemCardWriteData(const void* buffer, s32 offset, s32 bytes) {
    return _canTransfer(MEMCARD_WRITE, buffer, offset, bytes) &&
           _complete(MEMCARD_WRITE_DATA, _writeImage(buffer, offset, bytes));
}

s32 MemCardWriteFile(s32 channel, const char* name, const void* buffer, s32 offset, s32 bytes) {
    return _canTransfer(0, buffer, offset, bytes) &&
           _complete(MEMCARD_WRITE_FILE, _writeNamedFile(channel, name, buffer, offset, bytes));
}

s32 MemCardCreateFile(s32 channel, const char* name, s32 blockCount) {
    std::string path;
    if (const s32 result = _findPath(channel, name, path)) {
        return result;
    }
    // Only a missing file lets this go on. One that was made but not stored is missing here too:
    // making it again starts with fresh bytes.
    if (const s32 result = memcard::inspectFile(path); result != MEMCARD_NO_FILE) {
        return result == MEMCARD_DONE ? +MEMCARD_FILE_EXISTS : result;
    }
    std::vector<memcard::CardFile> files;
    if (const s32 result = memcard::listFiles(channel, files)) {
        return result;
    }
    // This comes before the sum below, so that a count no card could hold is an error rather than
    // a full card, and the sum can't overflow.
    if (blockCount < 1 || blockCount > MEMCARD_BLOCKS) {
        return MEMCARD_ERROR;
    }
    if (memcard::blocksUsed(files) + blockCount > MEMCARD_BLOCKS) {
        return MEMCARD_FULL;
    }
    const size_t bytes = static_cast<size_t>(blockCount) * MEMCARD_BLOCK_BYTES;
    // The vector starts out as zeros, so parts that are not written reach the card as zeros.
    _gImage = {std::move(path), std::vector<u8>(bytes)};
    return MEMCARD_DONE;
}

s32 MemCardFormat(s32 channel) {
    if (!_gMemCard.started) {
        return MEMCARD_NO_CARD;
    }
    if (_isBusy()) {
        return MEMCARD_BUSY;
    }
    std::vector<memcard::CardFile> files;
    if (const s32 result = memcard::listFiles(channel, files)) {
        return result;
    }
    for (const memcard::CardFile& file : files) {
        std::string path;
        // Names go back through filePath(), which turns the card's colon into the host's
        // character. The first failure ends the loop, and files removed before it stay removed.
        if (memcard::filePath(channel, file.name.c_str(), path) || std::remove(path.c_str()) != 0) {
            return MEMCARD_ERROR;
        }
        // Closing also drops the image, so a later cyMemoryCardStore() can't bring the removed
        // file back.
        if (path == _gMemCard.openPath) {
            MemCardClose();
        }
    }
    return MEMCARD_DONE;
}

// The file stays open and its image stays in memory, so more writes and another store may follow.
s32 cyMemoryCardStore() {
    return _gMemCard.openMode == MEMCARD_WRITE ? memcard::storeFile(_gImage) : +MEMCARD_ERROR;
}

// The pointer leads into the image itself: later writes show through it, and it ends when the file
// is closed.
const u8* cyMemoryCardImage(s32 bytes) {
    return _gMemCard.openMode == MEMCARD_WRITE ? _imageBytes(_gImage, 0, bytes) : nullptr;
}

s32 cyMemoryCardGetDirentry(s32 channel, const char* pattern, McDirectoryEntry* entries, s32* countOut,
                            s32 skip, s32 max) {
    if (_isBusy()) {
        return MEMCARD_BUSY;
    }
    if (skip < 0 || max < 0 || !countOut || !pattern || (max > 0 && !entries)) {
        return MEMCARD_ERROR;
    }
    std::vector<memcard::CardFile> files;
    if (const s32 result = _gMemCard.started ? memcard::listFiles(channel, files) : +MEMCARD_NO_CARD) {
        return result;
    }
    s32 matches = 0, filled = 0, block = 1;
    for (const memcard::CardFile& file : files) {
        // The order matters: `matches` counts only names that match, and `filled` grows only past
        // `skip`. With skip 1 and max 1 the second match alone is taken.
        if (memcard::fnmatch(pattern, file.name.c_str()) == 0 && matches++ >= skip && filled < max) {
            McDirectoryEntry& entry = entries[filled++];
            entry = {.attr = SAVE_FILE_ATTRIBUTE, .size = file.bytes, .head = block * HEAD_PER_BLOCK};
            // copy() adds no end. The assignment above has zeroed the name, so shorter names end
            // there, and one of 20 characters fills the field.
            file.name.copy(entry.name, sizeof entry.name);
        }
        // Files that don't match take up blocks as well. Files of 1, 2 and 1 blocks start at
        // blocks 1, 2 and 4, whatever the pattern picks.
        block += memCardBlocksOf(file.bytes);
    }
    *countOut = filled;
    return MEMCARD_DONE;
}

s32 cyMemoryCardFindNewest(s32 channel, const McDirectoryEntry* entries, s32 count) {
    const auto timeOf = [channel](const McDirectoryEntry& entry) {
        std::string path;
        std::error_code error;
        // A file whose time can't be read gets the earliest time on either path, so it loses to
        // any file with a known one.
        return memcard::filePath(channel, entry.name, path) ? std::filesystem::file_time_type::min()
                                                            : std::filesystem::last_write_time(path, error);
    };
    // max_element gives the first of equals, so files without known times give 0. So does a count
    // of 0, where the end is the start.
    return static_cast<s32>(std::ranges::max_element(entries, entries + count, {}, timeOf) - entries);
}
