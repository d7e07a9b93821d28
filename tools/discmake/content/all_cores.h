// Work that takes long, shared out.
#pragma once

#include <atomic>
#include <cstddef>
#include <thread>
#include <vector>

/// Calls work(0) to work(count - 1), in any order and side by side.
template <class Work> void onAllCores(size_t count, const Work& work) {
    std::atomic<size_t> next = 0;
    const auto share = [&] {
        for (size_t i = next++; i < count; i = next++) {
            work(i);
        }
    };
    std::vector<std::jthread> helpers;
    for (unsigned i = 1; i < std::thread::hardware_concurrency(); i++) {
        helpers.emplace_back(share);
    }
    share();
}
