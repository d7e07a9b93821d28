// The console's file calls on a POSIX host, and the mapping of console paths.
#include "vantic/files.h"
#include "vantic/log.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <string>
#include <string_view>
#include <sys/stat.h>
#include <unistd.h>
#include <vector>

namespace {

constexpr const char* LOG_SOURCE = "vantic\\src\\platform\\files_posix";
constexpr s32 MAPPED_PATH_BYTES = 4096;
constexpr s32 JOINED_PATH_BYTES = 8192;
constexpr size_t CARD_DEVICE_LENGTH = 4;
constexpr s32 CONSOLE_FILE_ATTRIBUTE = 0x50;

VanticAdjustPathCB _gAdjustPath;

// The one listing that firstfile() fills and nextfile() walks. Starting another replaces it, so
// two listings can't be walked in turns.
struct Listing {
    std::vector<std::string> names;
    size_t next;
    std::string directory;
};
Listing _gListing;

// Mapped paths keep the console's backslashes, which a POSIX host takes for ordinary characters,
// so they go through here before a host call.
std::string _hostPath(std::string path) {
    std::ranges::replace(path, '\\', '/');
    return path;
}

std::string _map(const char* consolePath) {
    char mapped[MAPPED_PATH_BYTES];
    Vantic_AdjustPath(mapped, consolePath, sizeof mapped);
    return mapped;
}

void _fillEntry(DIRENTRY& entry, const std::string& name) {
    char path[JOINED_PATH_BYTES];
    std::snprintf(path, sizeof path, "%s", _gListing.directory.c_str());
    if (!Vantic_JoinPath(path, name.c_str(), sizeof path)) {
        LOG_AS("populate_entry", VANTIC_ERROR, "failed to join '%s' and '%s': strings are too large", path,
               name.c_str());
        return;
    }
    struct stat info;
    if (stat(_hostPath(path).c_str(), &info) != 0) {
        LOG_AS("populate_entry", VANTIC_ERROR, "failed to stat '%s'", path);
        return;
    }
    if (name.size() > sizeof entry.name) {
        LOG_AS("populate_entry", VANTIC_WARN, "'%s' will be truncated", name.c_str());
    }
    // The field is zeroed first so that a short name ends in zeros. A name that fills it has no
    // terminator, so readers must limit themselves to the field's size.
    std::memset(entry.name, 0, sizeof entry.name);
    name.copy(entry.name, sizeof entry.name);
    entry.attr = CONSOLE_FILE_ATTRIBUTE;
    entry.size = static_cast<s32>(info.st_size);
    entry.next = nullptr;
    std::memset(&entry.head, 0, 1);
}

int _hostFlags(u32 flags) {
    bool reads = flags & VANTIC_FILE_READ;
    // Creating implies writing: CREATE alone opens write-only, and READ with CREATE opens for
    // both.
    bool writes = flags & (VANTIC_FILE_WRITE | VANTIC_FILE_CREATE);
    int host = O_CLOEXEC | (!writes ? O_RDONLY : reads ? O_RDWR : O_WRONLY);
    host |= flags & VANTIC_FILE_APPEND ? O_APPEND : 0;
    host |= flags & VANTIC_FILE_CREATE ? O_CREAT : 0;
    host |= flags & VANTIC_FILE_TRUNCATE ? O_TRUNC : 0;
    return host;
}

} // namespace

void Vantic_AdjustPathCB(VanticAdjustPathCB hook) {
    _gAdjustPath = hook;
}

void Vantic_AdjustPath(char* destination, const char* consolePath, s32 size) {
    // A hook that returns 0 or more has settled the path itself; a negative result falls through
    // to the mapping below.
    if (size <= 0 || (_gAdjustPath && _gAdjustPath(destination, consolePath, size) >= 0)) {
        return;
    }
    std::string path = consolePath;
    if (path.starts_with("bu") && path.size() > CARD_DEVICE_LENGTH && path[CARD_DEVICE_LENGTH] == ':') {
        // Mapping a card path creates the card's folder in the current directory, even when the
        // caller merely wants to read or list. That it already exists is the usual case, so the
        // result is ignored.
        mkdir(path.substr(0, CARD_DEVICE_LENGTH).c_str(), 0777);
        path[CARD_DEVICE_LENGTH] = '\\';
        // For "bu10:" this reads the string's terminator, which std::string allows. "bu10:*"
        // becomes "bu10\", the folder to list.
        if (path[CARD_DEVICE_LENGTH + 1] == '*') {
            path.resize(CARD_DEVICE_LENGTH + 1);
        }
    }
    // One byte is kept for the terminator: with size 8, "bu10:NAME" becomes "bu10\NA".
    path.resize(std::min(path.size(), static_cast<size_t>(size) - 1));
    // Without a separator npos + 1 wraps to 0, so the whole path counts as the name. The limit
    // applies to the last part alone, not to the folders before it.
    size_t name = path.find_last_of("/\\") + 1;
    path.resize(std::min(path.size(), name + DIRENTRY_NAME_BYTES));
    std::memcpy(destination, path.c_str(), path.size() + 1);
}

char* Vantic_JoinPath(char* path, const char* name, s32 size) {
    size_t length = std::strlen(path);
    // There must be room for one more character and the terminator. Otherwise the path is left
    // untouched.
    if (size <= 0 || length >= static_cast<size_t>(size) - 1) {
        return nullptr;
    }
    std::string_view rest = name;
    bool parted = length == 0 || path[length - 1] == '\\';
    // Exactly one backslash must remain: if both sides have one, the path's is overwritten, and if
    // neither has, one is added. An empty path gets none. A name that doesn't fit is cut, which
    // still counts as success.
    if (parted && length > 0 && rest.starts_with('\\')) {
        length--;
    } else if (!parted && !rest.starts_with('\\')) {
        path[length++] = '\\';
    }
    std::snprintf(path + length, static_cast<size_t>(size) - length, "%s", name);
    return path;
}

s32 vantic_open(const char* consolePath, u32 flags) {
    std::string mapped = _map(consolePath);
    std::string host = _hostPath(mapped);
    struct stat info;
    // On POSIX a directory can be opened for reading, so anything but a regular file is turned
    // away first. With CREATE the file may not exist yet, and the check is skipped.
    if (!(flags & VANTIC_FILE_CREATE) && (stat(host.c_str(), &info) != 0 || !S_ISREG(info.st_mode))) {
        LOG(VANTIC_WARN, "path '%s' mapped from '%s' is not a file", mapped.c_str(), consolePath);
        return -1;
    }
    return open(host.c_str(), _hostFlags(flags), 0666);
}

s32 vantic_read(s32 file, void* buffer, u32 bytes) {
    return static_cast<s32>(read(file, buffer, bytes));
}

s32 vantic_write(s32 file, const void* buffer, u32 bytes) {
    return static_cast<s32>(write(file, buffer, bytes));
}

s64 vantic_lseek(s32 file, s64 offset, s32 origin) {
    // The origin is passed on unchanged, so callers must use the host's numbering, in which 2 is
    // the end of the file.
    return lseek(file, offset, origin);
}

s32 vantic_close(s32 file) {
    return close(file);
}

s32 vantic_ioctl(s32, s32, s32) {
    return -1;
}

s32 vantic_undelete(const char*) {
    return 0;
}

s32 vantic_get_errno() {
    return 0;
}

DIRENTRY* firstfile(const char* consolePath, DIRENTRY* entry) {
    // Reset before the null check, so even a call without an entry ends the previous listing.
    _gListing = {};
    if (!entry) {
        return nullptr;
    }
    _gListing.directory = _map(consolePath);
    // With an error code, a folder that can't be opened gives an empty listing instead of an
    // exception.
    std::error_code error;
    std::filesystem::directory_iterator file(_hostPath(_gListing.directory), error);
    for (; !error && file != std::filesystem::directory_iterator(); file.increment(error)) {
        std::string name = file->path().filename();
        // Kept apart from the loop's error: a file whose type can't be told is still listed and
        // doesn't stop the walk.
        std::error_code unknown;
        if (!name.starts_with('.') && !file->is_directory(unknown)) {
            _gListing.names.push_back(std::move(name));
        }
    }
    if (error) {
        // A walk that fails midway drops the names already gathered, so the caller gets nothing
        // rather than a part.
        _gListing = {};
    }
    // The host gives names in no particular order; sorting compares bytes, so "Z" comes before
    // "b".
    std::ranges::sort(_gListing.names);
    return nextfile(entry);
}

DIRENTRY* nextfile(DIRENTRY* entry) {
    if (!entry) {
        return nullptr;
    }
    // The reset also makes next and the size both 0, so further calls keep returning null.
    if (_gListing.next == _gListing.names.size()) {
        _gListing = {};
        return nullptr;
    }
    _fillEntry(*entry, _gListing.names[_gListing.next++]);
    return entry;
}

s32 erase(const char* consolePath) {
    // std::remove() gives 0 on success, which is turned into the 1 that callers expect.
    return std::remove(_hostPath(_map(consolePath)).c_str()) == 0;
}

s32 format(const char*) {
    return 0;
}
