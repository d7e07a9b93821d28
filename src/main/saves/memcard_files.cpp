// Memory cards as folders: names, listings, and files that are read and replaced as a whole.
#include "main/saves/memcard_files.h"

#include "port/start/replace_file.h"
#include "vantic/os.h"

#include <SDL3/SDL_filesystem.h>
#include <SDL3/SDL_stdinc.h>
#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <filesystem>

namespace fs = std::filesystem;

namespace {

/// Not every host has colons in its names.
constexpr char CARD_COLON = ':', HOST_COLON = '!';
// Slashes would lead to other folders, "*" and "?" belong to patterns, and "!" is how a colon is
// written on the host: a card name with "!" would come back with ":".
constexpr const char* FORBIDDEN = "/\\*?!";

// Empty means that there are no cards: cardDirectory() then gives MEMCARD_NO_CARD for both.
std::string _gRoot;

// Gives MEMCARD_ERROR, so that a caller can name the failure and return it in one statement.
s32 _report(const char* what, const std::string& path, const std::string& reason) {
    std::fprintf(stderr, "[memory card] %s %s: %s\n", what, path.c_str(), reason.c_str());
    return MEMCARD_ERROR;
}

// The dot rule covers "..", which would lead out of the card's folder, and keeps the host's hidden
// files out of the listing.
bool _isCardName(const std::string& name) {
    return !name.empty() && name[0] != '.' && name.find_first_of(FORBIDDEN) == std::string::npos;
}

/// The name on the card, empty when the host's file is none of the card's.
std::string _cardName(std::string hostName) {
    // A host name with a real colon is refused because filePath() would look for it under "!" and
    // miss it. A longer name would be cut to 20 characters there.
    if (hostName.size() > MEMCARD_NAME_BYTES || hostName.find(CARD_COLON) != std::string::npos) {
        return {};
    }
    // This must come before the check, since "!" is forbidden in a card's name.
    std::ranges::replace(hostName, HOST_COLON, CARD_COLON);
    return _isCardName(hostName) ? hostName : std::string();
}

// At least one byte and at most 15 * 8192 = 122880, so a listed file takes 1 to 15 blocks and its
// size fits an s32.
bool _isCardSize(u64 bytes) {
    return bytes >= 1 && bytes <= memcard::FILE_BYTES_MAX;
}

// A file that is none of the card's is named and passed over: the games beside it stay.

void _addFile(const fs::directory_entry& entry, const std::string& folder,
              std::vector<memcard::CardFile>& files) {
    std::error_code error;
    const std::string name = _cardName(entry.path().filename().string());
    // Folders and the like are passed over silently. When the host can't tell what the entry is,
    // it goes on to be reported below.
    if (name.empty() || (!entry.is_regular_file(error) && !error)) {
        return;
    }
    // Each step is skipped after an error, since another call would overwrite the first reason.
    const u64 bytes = error ? 0 : entry.file_size(error);
    const fs::file_time_type time = error ? fs::file_time_type() : entry.last_write_time(error);
    if (error) {
        _report("cannot read", entry.path().string(), error.message());
    } else if (!_isCardSize(bytes)) {
        std::fprintf(stderr, "[memory card] %s (%lld bytes) is not a save file; move it out of %s\n",
                     entry.path().string().c_str(), static_cast<long long>(bytes), folder.c_str());
    } else {
        files.push_back({name, static_cast<s32>(bytes), time});
    }
}

/// What the game has written is whole blocks. It goes first, and the newest before the others.
bool _isKeptBefore(const memcard::CardFile& one, const memcard::CardFile& other) {
    const auto isPartial = [](const memcard::CardFile& file) {
        return file.bytes % MEMCARD_BLOCK_BYTES != 0;
    };
    // Whole blocks win over age: a file of 8192 bytes goes before one of 5 bytes that was written
    // later. Time decides only between two of the same kind.
    return isPartial(one) != isPartial(other) ? isPartial(other) : one.time > other.time;
}

void _dropWhatHasNoRoom(const std::string& folder, std::vector<memcard::CardFile>& files) {
    if (memcard::blocksUsed(files) <= MEMCARD_BLOCKS) {
        return;
    }
    // Each file takes at least one block, so too many files are also too many blocks. Sixteen
    // small files are reported as "files"; three of one block and one of 100000 bytes, which takes
    // 13, are four files but 16 blocks.
    const char* const what = files.size() > MEMCARD_BLOCKS ? "files" : "blocks";
    std::ranges::sort(files, _isKeptBefore);
    s32 blocks = 0;
    // The files are taken in the sorted order while `blocks` counts what was kept. One that
    // doesn't fit is left out without ending the search, so a smaller one after it may still find
    // room.
    std::erase_if(files, [&](const memcard::CardFile& file) {
        const s32 needed = memCardBlocksOf(file.bytes);
        const bool hasRoom = blocks + needed <= MEMCARD_BLOCKS;
        if (hasRoom) {
            blocks += needed;
        } else {
            std::fprintf(stderr, "[memory card] more than %d %s in %s: %s is left out\n", MEMCARD_BLOCKS,
                         what, folder.c_str(), file.name.c_str());
        }
        return !hasRoom;
    });
}

} // namespace

void memcard::findRoot() {
    _gRoot.clear();
    // The variable goes before the user's own folder. It is read at each MemCardInit(), so a
    // change counts from the next one on.
    if (const char* const chosen = envGet("CY2_MEMORY_CARD_DIR")) {
        _gRoot = chosen;
    } else if (char* const preferences = SDL_GetPrefPath("cindral-yrel-ii-port", "cindral-yrel-ii")) {
        _gRoot = preferences;
        // SDL hands over the string's memory, so it is copied and freed here.
        SDL_free(preferences);
    }
    // "/card0" is added later, so slashes at the end are cut. The size check keeps a root that is
    // only "/".
    while (_gRoot.size() > 1 && _gRoot.back() == '/') {
        _gRoot.pop_back();
    }
    std::error_code error;
    if (_gRoot.size() >= PATH_BYTES) {
        _report("cannot use", _gRoot, "the path is too long");
        _gRoot.clear();
    } else if (!_gRoot.empty() && !fs::is_directory(_gRoot, error) &&
               !fs::create_directories(_gRoot, error)) {
        _report("cannot create", _gRoot, error.message());
        _gRoot.clear();
    }
}

s32 memcard::cardDirectory(s32 channel, std::string& path) {
    // The two cards are channels 0 and 16; any other number is a card that isn't there.
    if ((channel != 0 && channel != 16) || _gRoot.empty()) {
        return MEMCARD_NO_CARD;
    }
    path = _gRoot + (channel == 0 ? "/card0" : "/card1");
    if (path.size() >= PATH_BYTES) {
        return MEMCARD_ERROR;
    }
    std::error_code error;
    if (fs::is_directory(path, error)) {
        return MEMCARD_DONE;
    }
    // Something other than a folder has the card's name. It is reported and left as it is.
    if (fs::exists(path, error)) {
        return _report("not a folder:", path, std::strerror(ENOTDIR));
    }
    return fs::create_directory(path, error) ? +MEMCARD_DONE
                                             : _report("cannot create", path, error.message());
}

s32 memcard::filePath(s32 channel, const char* name, std::string& path) {
    // `path` first receives the card's folder, and the name is added below. After a failure its
    // content means nothing.
    if (const s32 result = cardDirectory(channel, path)) {
        return result;
    }
    // Reads at most 20 characters, so the name of a full McDirectoryEntry, which has no end, may
    // be passed in. Null becomes an empty name and is refused.
    std::string hostName = name ? std::string(name, strnlen(name, MEMCARD_NAME_BYTES)) : std::string();
    if (!_isCardName(hostName)) {
        return MEMCARD_ERROR;
    }
    // The check above has to see the card's form, where "!" is forbidden. After it "GAME:A"
    // becomes "GAME!A".
    std::ranges::replace(hostName, CARD_COLON, HOST_COLON);
    path += '/' + hostName;
    return path.size() < PATH_BYTES ? MEMCARD_DONE : MEMCARD_ERROR;
}

// Walks both texts once and goes back only to the last star. For "G*E?*" and "GAME2" the star
// first takes nothing, then "A", then "AM"; "E" and "2" match the rest, and the last star takes
// nothing.
s32 memcard::fnmatch(const char* pattern, const char* name) {
    // Where to go on when the text after the last star doesn't match here.
    const char *star = nullptr, *retry = nullptr;
    while (*name) {
        if (*pattern == '*') {
            star = ++pattern;
            retry = name;
        } else if (*pattern == '?' || *pattern == *name) {
            pattern++;
            name++;
        } else if (star) {
            // The star takes one more character, and the text after it is tried again from there.
            pattern = star;
            name = ++retry;
        } else {
            return 1;
        }
    }
    // The name is used up, so only stars, which can stand for nothing, may be left in the pattern.
    while (*pattern == '*') {
        pattern++;
    }
    return *pattern != '\0';
}

s32 memcard::listFiles(s32 channel, std::vector<CardFile>& files) {
    std::string folder;
    if (const s32 result = cardDirectory(channel, folder)) {
        return result;
    }
    files.clear();
    std::error_code error;
    // increment() reports through `error` where ++ would throw. A failure ends the loop, so it has
    // to be told from the real end afterwards.
    for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
        _addFile(*entry, folder, files);
    }
    if (error) {
        return _report("cannot list", folder, error.message());
    }
    // This comes before the sort by name, because it puts the files in its own order. The order by
    // name then decides each file's first block.
    _dropWhatHasNoRoom(folder, files);
    std::ranges::sort(files, {}, &CardFile::name);
    return MEMCARD_DONE;
}

s32 memcard::blocksUsed(const std::vector<CardFile>& files) {
    s32 blocks = 0;
    for (const CardFile& file : files) {
        blocks += memCardBlocksOf(file.bytes);
    }
    return blocks;
}

s32 memcard::inspectFile(const std::string& path) {
    std::error_code error;
    const fs::file_status status = fs::status(path, error);
    // The type is asked rather than `error`, which a missing file can set as well.
    if (status.type() == fs::file_type::not_found) {
        return MEMCARD_NO_FILE;
    }
    if (status.type() == fs::file_type::none) {
        return _report("cannot read", path, error.message());
    }
    return fs::is_regular_file(status) ? MEMCARD_DONE : MEMCARD_ERROR;
}

s32 memcard::loadFile(const std::string& path, Image& image) {
    if (const s32 result = inspectFile(path)) {
        return result;
    }
    std::error_code error;
    const u64 bytes = fs::file_size(path, error);
    if (error) {
        return _report("cannot read", path, error.message());
    }
    // An empty file or one larger than a card is refused before any memory is taken for it.
    if (!_isCardSize(bytes)) {
        return MEMCARD_ERROR;
    }
    std::FILE* const file = std::fopen(path.c_str(), "rb");
    if (!file) {
        return _report("cannot open", path, std::strerror(errno));
    }
    // The image is untouched by the failures above. From here on it changes, even when the read
    // then fails.
    image.path = path;
    image.bytes.resize(bytes);
    const bool isWhole = std::fread(image.bytes.data(), 1, bytes, file) == bytes;
    // fclose() stands first so that the file is closed after a short read too.
    return std::fclose(file) == 0 && isWhole ? MEMCARD_DONE : MEMCARD_ERROR;
}

// The image is written as a whole, whatever part of it changed. commit() decides whether the new
// file takes the old one's place.
s32 memcard::storeFile(const Image& image) {
    CyReplaceFile file(image.path);
    file.write({reinterpret_cast<const char*>(image.bytes.data()), image.bytes.size()});
    if (!file.commit()) {
        std::fprintf(stderr, "[memory card] %s\n", file.problem().c_str());
        return MEMCARD_ERROR;
    }
    return MEMCARD_DONE;
}
