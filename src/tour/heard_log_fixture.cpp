/*
 * Puts a stream of its own in the place of stderr for as long as the object lives. Whatever is
 * logged comes to hear(), which passes it on to the old stream and puts it together into lines.
 * Lines that begin like a known fault are kept until takeFaults() hands them over and empties the
 * list.
 */
#include "tour/heard_log_fixture.h"

#include <algorithm>
#include <string_view>
#include <utility>

namespace {

/// How such lines begin.
constexpr std::string_view _gFaults[] = {"[fs]",         "[sound]",     "[movie]",    "[display]",
                                         "[models]",     "[collision]", "effect ",    "task ",
                                         "event script", "TMD ",        "invalid TMD"};

bool _isFault(std::string_view line) {
    return std::ranges::any_of(_gFaults, [line](std::string_view fault) { return line.starts_with(fault); });
}

} // namespace

HeardLog::HeardLog() : mBefore(stderr), mStream(fopencookie(this, "w", {.write = hear})) {
    std::setvbuf(mStream, nullptr, _IONBF, 0);
    stderr = mStream;
}

HeardLog::~HeardLog() {
    stderr = mBefore;
    std::fclose(mStream);
}

ssize_t HeardLog::hear(void* log, const char* text, size_t size) {
    HeardLog& heard = *static_cast<HeardLog*>(log);
    const std::scoped_lock lock(heard.mLock);
    std::fwrite(text, 1, size, heard.mBefore);
    // A write needn't be a whole line: "[fs] no" and then " file\n" are judged as one, because
    // mLine outlasts the call.
    for (const char letter : std::string_view(text, size)) {
        if (letter != '\n') {
            heard.mLine += letter;
            continue;
        }
        if (_isFault(heard.mLine)) {
            heard.mFaults.push_back(heard.mLine);
        }
        heard.mLine.clear();
    }
    return static_cast<ssize_t>(size);
}

std::vector<std::string> HeardLog::takeFaults() {
    const std::scoped_lock lock(mLock);
    return std::exchange(mFaults, {});
}
