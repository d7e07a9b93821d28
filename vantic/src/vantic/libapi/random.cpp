// The console C library's random numbers. Replays depend on every draw, so the generator is exactly this one.
#include "vantic/os.h"

namespace {

u32 biosRandomState = 1;

} // namespace

s32 Vantic_Rand() {
    biosRandomState = biosRandomState * 1103515245 + 12345;
    return static_cast<s32>(biosRandomState >> 16 & 0x7FFF);
}

void Vantic_Srand(u32 seed) {
    biosRandomState = seed;
}

u32 Vantic_RandState() {
    return biosRandomState;
}
