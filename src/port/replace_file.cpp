// A rewritten file takes shape under a temporary name beside the old one.
#include "port/replace_file.h"

#include <filesystem>
#include <utility>

CyReplaceFile::CyReplaceFile(std::string path) : CyReplaceFile(path, path + ".tmp") {}

CyReplaceFile::CyReplaceFile(std::string path, std::string temporaryPath)
    : mPath(std::move(path)), mTemporaryPath(std::move(temporaryPath)),
      mFile(std::fopen(mTemporaryPath.c_str(), "wb")), mFailed(!mFile) {}

// An open file here means that commit() never ran: the new contents are dropped.
CyReplaceFile::~CyReplaceFile() {
    if (mFile) {
        std::fclose(mFile);
        std::remove(mTemporaryPath.c_str());
    }
}

void CyReplaceFile::write(std::string_view bytes) {
    if (mFile && std::fwrite(bytes.data(), 1, bytes.size(), mFile) != bytes.size()) {
        // Stays set, so commit() refuses even if later writes succeed.
        mFailed = true;
    }
}

bool CyReplaceFile::commit() {
    if (!mFile) {
        return false;
    }
    // Closing flushes the buffer, so a full disk may show only now. The cleared mFile keeps the
    // destructor and a second commit() from closing it again.
    if (std::fclose(std::exchange(mFile, nullptr)) != 0) {
        mFailed = true;
    }
    std::error_code error;
    if (!mFailed) {
        std::filesystem::rename(mTemporaryPath, mPath, error);
    }
    if (mFailed || error) {
        std::remove(mTemporaryPath.c_str());
        return false;
    }
    return true;
}
