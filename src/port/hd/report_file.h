// A file that captures write for tools and tests.
#pragma once

#include <cstdarg>
#include <cstdio>
#include <string>
#include <utility>

namespace host {

/// The file is deleted unless all of it was written, which close() tells.
class ReportFile {
public:
    explicit ReportFile(std::string path) : mPath(std::move(path)), mFile(std::fopen(mPath.c_str(), "wb")) {}
    ~ReportFile() { (void)close(); }
    ReportFile(const ReportFile&) = delete;
    ReportFile& operator=(const ReportFile&) = delete;

    [[gnu::format(printf, 2, 3)]] void print(const char* format, ...) {
        va_list arguments;
        va_start(arguments, format);
        mIsWhole = mFile && std::vfprintf(mFile, format, arguments) >= 0 && mIsWhole;
        va_end(arguments);
    }
    void write(const void* bytes, size_t size) {
        mIsWhole = mFile && std::fwrite(bytes, 1, size, mFile) == size && mIsWhole;
    }
    [[nodiscard]] bool close() {
        if (mFile) {
            mIsWhole = std::fclose(mFile) == 0 && mIsWhole;
            mFile = nullptr;
            if (!mIsWhole) {
                std::remove(mPath.c_str());
            }
        }
        return mIsWhole;
    }

private:
    std::string mPath;
    std::FILE* mFile;
    bool mIsWhole = mFile != nullptr;
};

} // namespace host
