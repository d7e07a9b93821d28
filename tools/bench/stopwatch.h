// The clocks that the benchmarks read, in milliseconds.
#pragma once

#include "vantic/types.h"

#include <algorithm>
#include <chrono>
#include <ctime>
#include <limits>

/// Of this thread: what it waits for, such as the disk's flush, is left out.
inline double processorMilliseconds() {
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) / 1e6;
}

inline double wallMilliseconds() {
    const auto now = std::chrono::steady_clock::now().time_since_epoch();
    return std::chrono::duration<double, std::milli>(now).count();
}

/// The shortest of so many runs.
template <typename Work> double bestMilliseconds(s32 runs, Work work) {
    double best = std::numeric_limits<double>::infinity();
    while (runs-- > 0) {
        const double start = wallMilliseconds();
        work();
        best = std::min(best, wallMilliseconds() - start);
    }
    return best;
}
