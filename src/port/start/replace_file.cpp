// A rewritten file takes shape under a temporary name beside the old one.
#include "port/start/replace_file.h"

#include "vantic/types.h"

#include <atomic>
#include <cerrno>
#include <chrono>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <sys/file.h>
#include <sys/stat.h>
#include <thread>
#include <unistd.h>
#include <utility>

namespace {

constexpr const char* TEMPORARY_PREFIX = ".write-";
constexpr s32 NAMES_TRIED = 100;
constexpr s32 MOVES_TRIED = 10; // a scanner or a backup may hold the old file for a moment
constexpr std::chrono::milliseconds MOVE_PAUSE(50);

std::string _folderOf(const std::string& path) {
    return path.substr(0, path.rfind('/') + 1);
}

/// Another run of the program may rewrite the same file at the same time, so names differ between processes.
std::string _temporaryName() {
    static std::atomic<u32> counter;
    const u32 number = static_cast<u32>(getpid()) * 3635633 + counter++ * 40503;
    char name[16];
    std::snprintf(name, sizeof name, "%s%06x", TEMPORARY_PREFIX, number & 0xFFFFFF);
    return name;
}

bool _isTemporaryName(const std::string& name) {
    constexpr size_t DIGITS = 6;
    const size_t digits = std::strlen(TEMPORARY_PREFIX);
    return name.starts_with(TEMPORARY_PREFIX) && name.size() == digits + DIGITS &&
           name.find_first_not_of("0123456789abcdef", digits) == name.npos;
}

/// Whoever writes a temporary file holds its lock until the file has its own name. Where the disk has no
/// locks, nobody gets one, and _removeAbandoned() removes nothing. False when the file was removed before it
/// was held.
bool _hold(std::FILE* file) {
    struct stat status;
    flock(fileno(file), LOCK_EX);
    return fstat(fileno(file), &status) != 0 || status.st_nlink != 0;
}

/// Removes the temporary files of runs that were killed while they wrote.
void _removeAbandoned(const std::string& folder) {
    std::error_code error;
    for (std::filesystem::directory_iterator entry(folder.empty() ? "." : folder, error), end;
         !error && entry != end; entry.increment(error)) {
        if (!_isTemporaryName(entry->path().filename().string())) {
            continue;
        }
        const int handle = open(entry->path().c_str(), O_RDWR | O_NOFOLLOW | O_NONBLOCK | O_CLOEXEC);
        if (handle >= 0) {
            if (flock(handle, LOCK_EX | LOCK_NB) == 0) {
                unlink(entry->path().c_str());
            }
            close(handle);
        }
    }
}

std::error_code _move(const std::string& from, const std::string& to) {
    std::error_code error;
    for (s32 tries = 1;; tries++) {
        std::filesystem::rename(from, to, error);
        if (!error || tries == MOVES_TRIED) {
            return error;
        }
        std::this_thread::sleep_for(MOVE_PAUSE);
    }
}

/// Has the disk take the folder's entries too, without which a power cut may bring the old file back.
void _flushFolder(const std::string& folder) {
    const int handle = open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (handle >= 0) {
        fsync(handle);
        close(handle);
    }
}

} // namespace

CyReplaceFile::CyReplaceFile(std::string path) : mPath(std::move(path)), mFile(nullptr) {
    _removeAbandoned(_folderOf(mPath));
    errno = EEXIST;
    for (s32 tries = 0; !mFile && errno == EEXIST && tries < NAMES_TRIED; tries++) {
        mTemporaryPath = _folderOf(mPath) + _temporaryName();
        mFile = std::fopen(mTemporaryPath.c_str(), "wbxe");
        if (mFile && !_hold(mFile)) {
            std::fclose(std::exchange(mFile, nullptr));
            errno = EEXIST;
        }
    }
    if (mFile) {
        fchmod(fileno(mFile), S_IRUSR | S_IWUSR);
    } else {
        fail("cannot create a file in the folder of", std::strerror(errno));
    }
}

CyReplaceFile::~CyReplaceFile() {
    if (mFile) {
        std::remove(mTemporaryPath.c_str());
        std::fclose(mFile);
    }
}

void CyReplaceFile::write(std::string_view bytes) {
    if (mFile && std::fwrite(bytes.data(), 1, bytes.size(), mFile) != bytes.size()) {
        fail("cannot write", std::strerror(errno));
    }
}

bool CyReplaceFile::commit() {
    if (!mFile) {
        return false;
    }
    if (std::fflush(mFile) != 0 || fsync(fileno(mFile)) != 0) {
        fail("cannot write", std::strerror(errno));
    }
    if (mProblem.empty()) {
        if (const std::error_code error = _move(mTemporaryPath, mPath)) {
            fail("cannot replace", error.message());
        }
    }
    if (!mProblem.empty()) {
        std::remove(mTemporaryPath.c_str());
    }
    std::fclose(std::exchange(mFile, nullptr)); // lets go of the file, which is on the disk by now
    if (!mProblem.empty()) {
        return false;
    }
    _flushFolder(_folderOf(mPath));
    return true;
}

void CyReplaceFile::fail(const char* step, const std::string& reason) {
    if (mProblem.empty()) {
        mProblem = std::string(step) + ' ' + mPath + ": " + reason;
    }
}
