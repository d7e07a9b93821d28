// Rewrites a file so that a failure or a crash in between leaves the old one whole.
#pragma once

#include <cstdio>
#include <string>
#include <string_view>

/// A file that the program rewrites: the old one stays as it is until commit() puts the new one in its place.
class CyReplaceFile {
public:
    explicit CyReplaceFile(std::string path);
    /// With a temporary name of the caller's, for a file that two runs of the program may rewrite at once.
    CyReplaceFile(std::string path, std::string temporaryPath);
    ~CyReplaceFile();
    CyReplaceFile(const CyReplaceFile&) = delete;
    CyReplaceFile& operator=(const CyReplaceFile&) = delete;

    void write(std::string_view bytes);
    /// False when any step failed, an earlier write() included; the old file is then untouched.
    [[nodiscard]] bool commit();

private:
    std::string mPath;
    std::string mTemporaryPath;
    std::FILE* mFile;
    bool mFailed;
};
