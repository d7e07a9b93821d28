// The console's memory as the game's code addresses it.
#include "vantic/host_memory.h"

#include <cstring>

alignas(16) u8 gHostRam[HOST_RAM_BYTES];
alignas(16) u8 gHostScratchpad[HOST_SCRATCHPAD_BYTES];
u32 gHostGpuStatus;

namespace {

// An empty stack's top is the very word that keeps it: blocks lie below.
[[maybe_unused]] const bool _gStackReady = [] {
    u8* top = gHostScratchpad + HOST_SCRATCHPAD_STACK_TOP;
    std::memcpy(top, &top, sizeof top);
    return true;
}();

} // namespace
