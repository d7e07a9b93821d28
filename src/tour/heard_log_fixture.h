// Listens to what the program logs while a test plays it. The lines go on to where they went before.
#pragma once

#include <cstdio>
#include <mutex>
#include <string>
#include <vector>

class HeardLog {
public:
    HeardLog();
    ~HeardLog();
    HeardLog(const HeardLog&) = delete;
    HeardLog& operator=(const HeardLog&) = delete;

    /// Those lines since the last call that call something of the disc missing or broken.
    std::vector<std::string> takeFaults();

private:
    static ssize_t hear(void* log, const char* text, size_t size);

    std::FILE* mBefore;
    std::FILE* mStream;
    std::mutex mLock; // the program's threads log, too
    std::string mLine;
    std::vector<std::string> mFaults;
};
