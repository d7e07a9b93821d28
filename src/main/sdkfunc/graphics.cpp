// Graphics functions that the engine adds to the console's library.
#include "vantic/libgpu.h"

void SetDrawStp(DR_STP* p, s32 on) {
    p->len = 2;
    p->code[0] = 0xE6000000 | (on != 0);
    p->code[1] = 0;
}

s32 LoadImage2(const RECT* r, const void* pixels) {
    return LoadImage(r, pixels);
}

s32 StoreImage2(const RECT* r, void* pixels) {
    return StoreImage(r, pixels);
}

s32 BreakDraw() {
    Vantic_GpuExeque();
    return 1;
}
