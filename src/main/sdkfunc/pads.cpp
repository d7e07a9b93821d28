// The console's controller modes, as far as the engine asks for them.
#include "vantic/pads.h"

#include "main/pads/pad.h"

s32 PadInfoMode(s32 port, s32 term, s32) {
    constexpr s32 CURRENT_MODE = 1, DIGITAL = 4;
    return term == CURRENT_MODE && gPadRawPorts[port].status == 0 ? DIGITAL : 0;
}

s32 PadSetMainMode(s32, s32, s32) {
    return 1;
}
