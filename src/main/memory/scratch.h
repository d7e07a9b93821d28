// Short-lived blocks on the console's scratch pad, 1,016 bytes in all: taken in a scope, given back at its
// end.
#pragma once

#include "vantic/host_memory.h"

#include <cassert>

inline u8*& scratchTop() {
    return *reinterpret_cast<u8**>(gHostScratchpad + HOST_SCRATCHPAD_STACK_TOP);
}

template <typename T> class ScratchBlock {
public:
    ScratchBlock() : mBlock(reinterpret_cast<T*>(scratchTop() - BYTES)) {
        scratchTop() -= BYTES;
        assert(scratchTop() >= gHostScratchpad && "scratch pad overflow");
    }
    ~ScratchBlock() { scratchTop() += BYTES; }
    ScratchBlock(const ScratchBlock&) = delete;
    ScratchBlock& operator=(const ScratchBlock&) = delete;

    T* operator->() { return mBlock; }
    T& operator*() { return *mBlock; }
    T* get() { return mBlock; }

private:
    static constexpr u32 BYTES = (sizeof(T) + 7) & ~7u;
    T* mBlock;
};
