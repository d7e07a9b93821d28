// Crash reports: what is made ready for them, and what the next start makes of them.
#include "port/crash/crash.h"

#include "port/crash/crash_report.h"
#include "port/start/host_state.h"
#include "vantic/os.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <functional>
#include <string>
#include <thread>
#include <utility>
#include <vector>

using crash::gFacts;

namespace {

constexpr size_t REPORTS_KEPT = 10;
constexpr const char* MARKER_NAME = "cindral-yrel-ii-crash.last";

// Neither of these two is cleared again, so a run writes one report at most; a later fault finds
// _gReported set and doesn't wait.
std::atomic<bool> _gReporting;
std::atomic<bool> _gReported;
thread_local bool _gInHandler;

/// The first thread to fault reports. Another one gives it time, since the program ends with whoever is done.
void _handleFault(const crash::Fault& fault) {
    if (_gInHandler) {
        return; // the report itself faulted
    }
    _gInHandler = true;
    if (!_gReporting.exchange(true)) {
        crash::writeReport(fault);
        _gReported = true;
    }
    // At most 500 waits of 10 ms, about 5 seconds, in case the reporting thread never finishes.
    // That thread itself passes straight through.
    for (s32 waits = 0; waits < 500 && !_gReported; waits++) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    _gInHandler = false;
}

// `folder` must not be empty: the result would be "/name", in the root folder.
std::string _inFolder(const std::string& folder, const std::string& name) {
    return folder.ends_with('/') || folder.ends_with('\\') ? folder + name : folder + '/' + name;
}

/// A path that is too long stays empty: cut, it would name another file.
void _keepPath(char (&destination)[CY_PATH_BYTES], const std::string& path) {
    // copy() returns the number of characters copied, which is where the terminator belongs. A
    // path of exactly CY_PATH_BYTES characters is already too long, as it leaves no room for it.
    destination[path.size() < CY_PATH_BYTES ? path.copy(destination, path.size()) : 0] = '\0';
}

/// Calls itself as long as the number isn't 0, which it never is. A larger frame could jump over the page
/// that guards a stack's end.
s32 _overflowStack(volatile s32* number) {
    // 256 bytes a call. Being volatile, and read again after the inner call, it keeps the
    // recursion from being turned into a loop.
    volatile s32 filler[64];
    filler[0] = *number;
    return *number ? _overflowStack(filler) + filler[0] : 0;
}

} // namespace

// A later call changes the version and nothing else.
void cyCrashInstall(const char* version) {
    std::snprintf(gFacts.version, sizeof gFacts.version, "%s", version);
    static bool isInstalled;
    if (!std::exchange(isInstalled, true)) {
        crash::readyThread();
        Vantic_OsThreadBegin = crash::readyThread;
        // Comes after readyThread(), so that this thread already has its second stack, and before
        // describeImage(), which on POSIX needs the program path that is read here.
        crash::installFaultHandler(_handleFault);
        crash::describeSystem(gFacts.system, sizeof gFacts.system);
        crash::describeImage(gFacts.image, sizeof gFacts.image);
    }
}

// Keeps the address, not the value, so the watched object must live as long as a report may be
// written. A refused watch returns 0 and leaves the table as it was.
s32 cyCrashWatch(const char* label, const void* address, s32 width, s32 kind) {
    if (kind == CY_WATCH_CODE) {
        width = 8;
    }
    const s32 count = gFacts.watchCount;
    const bool isWidth = width == 1 || width == 2 || width == 4 || width == 8;
    if (!label || !address || !isWidth || count == crash::WATCHES_MAX) {
        return 0;
    }
    gFacts.watches[count] = {label, address, width, kind};
    gFacts.watchCount = count + 1;
    return 1;
}

// A null folder leaves the earlier report paths in place, while an empty one clears them. The log
// path is replaced in both cases.
void cyCrashSetOutput(const char* folder, const char* logPath, const char* stamp) {
    _keepPath(gFacts.logPath, logPath ? logPath : "");
    if (!folder) {
        return;
    }
    std::snprintf(gFacts.startTime, sizeof gFacts.startTime, "%s",
                  host::localTime("%Y-%m-%d %H:%M:%S").c_str());
    const std::string name =
        "cindral-yrel-ii-crash-" + (stamp ? stamp : host::localTime("%Y%m%d-%H%M%S")) + ".log";
    _keepPath(gFacts.reportPath, *folder ? _inFolder(folder, name) : "");
    _keepPath(gFacts.markerPath, *folder ? _inFolder(folder, MARKER_NAME) : "");
}

s32 cyCrashTakePreviousReport(const char* folder, char* buffer, size_t size) {
    const std::string marker = _inFolder(folder, MARKER_NAME);
    std::ifstream file(marker);
    if (!file) {
        return 0;
    }
    std::string report;
    std::getline(file, report);
    file.close();
    // Removed before the report is looked for, so that a crash is announced once at most, even if
    // its report is gone. The file is closed first because Windows doesn't delete an open one.
    std::remove(marker.c_str());
    if (report.empty() || !std::ifstream(report)) {
        return 0;
    }
    std::snprintf(buffer, size, "%s", report.c_str());
    return 1;
}

const char* cyCrashReportPath() {
    return gFacts.reportPath;
}

// `pattern` must contain a '*', or the second substr() throws. "a-*.log" splits into "a-" and
// ".log"; a further '*' would be matched literally. A folder that can't be opened yields no names,
// so nothing is deleted.
void pruneCrashReports(const char* folder, const char* pattern) {
    const std::string_view wanted = pattern;
    const std::string_view start = wanted.substr(0, wanted.find('*'));
    const std::string_view end = wanted.substr(start.size() + 1);
    std::vector<std::string> names;
    std::error_code error;
    for (const auto& entry : std::filesystem::directory_iterator(folder, error)) {
        std::string name = entry.path().filename().string();
        if (name.starts_with(start) && name.ends_with(end)) {
            names.push_back(std::move(name));
        }
    }
    // The names hold the time, so the newest sort last.
    std::ranges::sort(names, std::greater());
    // std::greater puts the newest first, so the oldest lie from index 10 on: of 12 names, 10 and
    // 11 go.
    for (size_t n = REPORTS_KEPT; n < names.size(); n++) {
        std::remove(_inFolder(folder, names[n]).c_str());
    }
}

void cyCrashTestTrigger() {
    const char* mode = host::envText("CY2_TEST_CRASH");
    if (!mode) {
        return;
    }
    std::fprintf(stderr, "[crash] CY2_TEST_CRASH=%s: crashing on purpose\n", mode);
    // Volatile, like the pointer below, so that the compiler can't foresee the fault and drop it.
    volatile s32 zero = 0;
    volatile s32* volatile nowhere = nullptr;
    const std::string_view wanted = mode;
    if (wanted == "segv") {
        *nowhere = 1;
    } else if (wanted == "abort") {
        std::abort();
    } else if (wanted == "stack") {
        volatile s32 number = 1;
        number = _overflowStack(&number);
    } else if (wanted == "fpe") {
        // A division of integers; on x86 the processor's divide error still arrives as SIGFPE.
        zero = 7 / zero;
    } else if (wanted == "ill") {
        __builtin_trap();
    } else {
        std::fputs("[crash] unknown CY2_TEST_CRASH mode (segv, abort, stack, fpe, ill)\n", stderr);
    }
}
