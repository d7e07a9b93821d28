// What a crash report is made of. All of it is ready before the crash, since a fault's handler must not take
// memory.
#pragma once

#include "port/crash/crash_os.h"
#include "port/start/host.h"

#include <atomic>

namespace crash {

constexpr s32 WATCHES_MAX = 32;

struct Watch {
    const char* label;
    const void* address;
    s32 width; // in bytes
    s32 kind;  // CyCrashWatchKind
};

struct Facts {
    char version[160] = "unknown";
    char system[256] = "unknown";
    char image[CY_PATH_BYTES + 64];
    char startTime[40];
    char reportPath[CY_PATH_BYTES]; // this and the next two: empty for none
    char markerPath[CY_PATH_BYTES];
    char logPath[CY_PATH_BYTES];
    Watch watches[WATCHES_MAX];
    std::atomic<s32> watchCount; // raised once the watch is complete
};
extern Facts gFacts;

/// Into the report's file, the marker for the next start, and the standard error stream.
void writeReport(const Fault& fault);

} // namespace crash
