// A rewritten file takes shape under a temporary name beside the old one.
#include "port/start/replace_file.h"

#include "vantic/types.h"

#include <atomic>
#include <cerrno>
#include <chrono>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <sys/stat.h>
#include <thread>
#include <unistd.h>
#include <utility>

namespace {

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
    std::snprintf(name, sizeof name, ".write-%06x", number & 0xFFFFFF);
    return name;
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
    errno = EEXIST;
    for (s32 tries = 0; !mFile && errno == EEXIST && tries < NAMES_TRIED; tries++) {
        mTemporaryPath = _folderOf(mPath) + _temporaryName();
        mFile = std::fopen(mTemporaryPath.c_str(), "wbx");
    }
    if (mFile) {
        fchmod(fileno(mFile), S_IRUSR | S_IWUSR);
    } else {
        fail("cannot create a file in the folder of", std::strerror(errno));
    }
}

CyReplaceFile::~CyReplaceFile() {
    if (mFile) {
        std::fclose(mFile);
        std::remove(mTemporaryPath.c_str());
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
    const bool isOnDisk = std::fflush(mFile) == 0 && fsync(fileno(mFile)) == 0;
    if (std::fclose(std::exchange(mFile, nullptr)) != 0 || !isOnDisk) {
        fail("cannot write", std::strerror(errno));
    }
    if (mProblem.empty()) {
        if (const std::error_code error = _move(mTemporaryPath, mPath)) {
            fail("cannot replace", error.message());
        }
    }
    if (!mProblem.empty()) {
        std::remove(mTemporaryPath.c_str());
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
