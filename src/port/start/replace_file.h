// Rewrites a file so that a failure or a crash in between leaves the old one whole.
#pragma once

#include <cstdio>
#include <string>
#include <string_view>

/// A file that the program rewrites: the old one stays as it is until commit() puts the new one in its place.
/// Only its owner may read the new one.
class CyReplaceFile {
public:
    explicit CyReplaceFile(std::string path);
    ~CyReplaceFile();
    CyReplaceFile(const CyReplaceFile&) = delete;
    CyReplaceFile& operator=(const CyReplaceFile&) = delete;

    void write(std::string_view bytes);
    /// False when any step failed, an earlier write() included; the old file is then untouched. Returns once
    /// the disk has the new one.
    [[nodiscard]] bool commit();
    /// The first failure, as in "cannot write PATH: No space left on device".
    const std::string& problem() const { return mProblem; }

private:
    void fail(const char* step, const std::string& reason);

    std::string mPath;
    std::string mTemporaryPath;
    std::FILE* mFile;
    std::string mProblem;
};
