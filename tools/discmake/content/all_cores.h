// Work that takes long, shared out.
#pragma once

#include <atomic>
#include <cstddef>
#include <exception>
#include <mutex>
#include <thread>
#include <vector>

/// Calls work(0) to work(count - 1), in any order and side by side. Throws the first thing that one of them
/// throws.
template <class Work> void onAllCores(size_t count, const Work& work) {
    std::atomic<size_t> next = 0;
    std::exception_ptr fault;
    std::once_flag isFirst;
    const auto share = [&] {
        try {
            for (size_t i = next++; i < count; i = next++) {
                work(i);
            }
        } catch (...) {
            next = count;
            std::call_once(isFirst, [&fault] { fault = std::current_exception(); });
        }
    };
    {
        std::vector<std::jthread> helpers;
        for (unsigned i = 1; i < std::thread::hardware_concurrency(); i++) {
            helpers.emplace_back(share);
        }
        share();
    }
    if (fault) {
        std::rethrow_exception(fault);
    }
}
