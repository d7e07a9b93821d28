// Control of the graphics unit, ordering tables, image transfers and the library's own traces.
#include "vantic/kernel.h"
#include "vantic/libgpu/library.h"
#include "vantic/libgpu/queue.h"
#include "vantic/libgpu/vram_rect.h"

#include <cstdarg>
#include <cstdio>
#include <cstring>

using namespace libgpu;

LibraryState libgpu::info;
// All messages here go through this pointer, so assigning it another function redirects them.
s32 (*GPU_printf)(const char* format, ...) = std::printf;

namespace {

constexpr u32 DISPLAY_ENABLE = 0x03000000; // GP1; bit 0 turns the display off
constexpr u32 DISPLAY_MODE = 0x08000000;

/// Ends every ordering table: four no-operation words.
struct {
    u_long tag = OT_END;
    u_long len = 4;
    u_long code[4] = {};
} _gTableEnd;

// Level 2 prints every rectangle, level 1 only those that leave the video memory. It only reports:
// the transfer goes on either way.
void checkRECT(const char* name, const RECT* r) {
    if (info.debugLevel == 2) {
        GPU_printf("%s:", name);
    } else if (info.debugLevel == 1 && !isInsideVram(*r)) {
        GPU_printf("%s:bad RECT", name);
    } else {
        return;
    }
    GPU_printf("(%d,%d)-(%d,%d)\n", r->x, r->y, r->w, r->h);
}

s32 _clear(const char* name, RECT* r, u32 colour) {
    checkRECT(name, r);
    return _gpucb.clr(r, colour);
}

// Red is in the lowest byte: (0x10, 0x20, 0x30) gives 0x302010.
constexpr u32 _rgb(u8 red, u8 green, u8 blue) {
    return blue << 16 | green << 8 | red;
}

/// Loads a part of one line.
void _loadLine(const void* pixels, s32 x, s32 y, s16 width) {
    const RECT r = {static_cast<s16>(x), static_cast<s16>(y), width, 1};
    LoadImage(&r, pixels);
}

} // namespace

void libgpu::trace(const char* format, ...) {
    if (info.debugLevel < 2) {
        return;
    }
    // Longer messages are cut to 127 characters.
    char text[128];
    std::va_list arguments;
    va_start(arguments, format);
    std::vsnprintf(text, sizeof text, format, arguments);
    va_end(arguments);
    // The finished text goes out through %s, so that a percent sign in it is not read as a format
    // again.
    GPU_printf("%s", text);
}

// Control

s32 ResetGraph(s32 mode) {
    // The lowest three bits choose: 0, 3 and 5 set everything up anew, and 5 does so without the
    // message. Other kinds only call reset(1) and keep the library's state.
    const s32 kind = mode & 7;
    if (kind != 0 && kind != 3 && kind != 5) {
        trace("ResetGraph(%d)...\n", mode);
        return _gpucb.reset(1);
    }
    if (kind != 5) {
        GPU_printf("ResetGraph:jtb=%08x,env=%08x\n", shownAddress(&_gpucb), shownAddress(&info));
    }
    // Debug level, callback and reverse flag go back to 0 as well, so a debug level has to be set
    // after this call.
    info = {};
    info.queueMode = 1;
    std::memset(&info.drawEnv, 0xFF, sizeof info.drawEnv);
    // Bytes of 0xFF match no ordinary environment, so the next PutDispEnv() finds a difference and
    // sends its screen ranges and mode.
    std::memset(&info.dispEnv, 0xFF, sizeof info.dispEnv);
    ResetCallback();
    GPU_cw(&_gpucb);
    return 0;
}

s32 SetGraphDebug(s32 level) {
    const s32 previous = info.debugLevel;
    // Only the low byte counts: 256 turns debugging off.
    info.debugLevel = level & 0xFF;
    if (info.debugLevel) {
        GPU_printf("SetGraphDebug:level:%d,type:%d reverse:%d\n", info.debugLevel, GetGraphType(),
                   info.reverse);
    }
    return previous;
}

s32 SetGraphReverse(s32 mode) {
    trace("SetGraphReverse(%d)...\n", mode);
    const s32 previous = info.reverse;
    // Kept because PutDispEnv() builds the mode word from scratch and takes bit 7 from here.
    info.reverse = mode;
    _gpucb.ctl(DISPLAY_MODE | _gpucb.getctl(8) | (mode ? 0x80 : 0));
    return previous;
}

s32 SetGraphQueue(s32 mode) {
    trace("SetGrapQue(%d)...\n", mode);
    const s32 previous = info.queueMode;
    if (mode != previous) {
        // The reset runs while the old mode is still in force. Setting the mode that is already
        // there does nothing.
        _gpucb.reset(1);
        info.queueMode = mode;
        DMACallback(2, nullptr);
    }
    return previous;
}

s32 GetGraphType() {
    return 0;
}

s32 GetGraphDebug() {
    return info.debugLevel;
}

s32 GetODE() {
    // Shifted as unsigned, so that the top bit comes out as 1 and not as -1.
    return static_cast<s32>(static_cast<u32>(_gpucb.status()) >> 31);
}

s32 DrawSync(s32 mode) {
    trace("DrawSync(%d)...\n", mode);
    _gpucb.sync(mode);
    // The same answer for each mode, so it tells nothing about work that is still waiting.
    return 0;
}

// Drawing ends inside DrawSync(), so the callback is never due.
DrawSyncProc DrawSyncCallback(DrawSyncProc callback) {
    trace("DrawSyncCallback(%08x)...\n", shownAddress(reinterpret_cast<const void*>(callback)));
    const DrawSyncProc previous = info.drawSyncCallback;
    info.drawSyncCallback = callback;
    return previous;
}

void SetDispMask(s32 on) {
    trace("SetDispMask(%d)...\n", on);
    if (!on) {
        // Forgets the last display environment, so that the next PutDispEnv() sends everything
        // again, even if it is the same one.
        std::memset(&info.dispEnv, 0xFF, sizeof info.dispEnv);
    }
    _gpucb.ctl(DISPLAY_ENABLE | (on ? 0 : 1));
}

// Ordering tables

OT_TYPE* ClearOTag(OT_TYPE* ot, s32 entries) {
    trace("ClearOTag(%08x,%d)...\n", shownAddress(ot), entries);
    if (entries < 1) {
        return ot;
    }
    OT_TYPE* last = ot + entries - 1;
    // Links upwards: three entries give 0, 1, 2, then the end record, and the result is entry 2.
    // With one entry the loop does not run and it points straight to the end.
    for (OT_TYPE* entry = ot; entry < last; entry++) {
        *entry = {reinterpret_cast<u_long>(entry + 1), 0};
    }
    *last = {reinterpret_cast<u_long>(&_gTableEnd), 0};
    return last;
}

OT_TYPE* ClearOTagR(OT_TYPE* ot, s32 entries) {
    trace("ClearOTagR(%08x,%d)...\n", shownAddress(ot), entries);
    if (entries >= 1) {
        _gpucb.otc(ot, entries);
        // This table runs downwards, from ot + entries - 1 to ot, so entry 0 is the one that leads
        // to the end record. It has to be set after otc(), which writes the table.
        ot->tag = reinterpret_cast<u_long>(&_gTableEnd);
    }
    return ot;
}

s32 DrawOTag(void* ot) {
    trace("DrawOTag(%08x)...\n", shownAddress(ot));
    return _gpucb.cwc(ot);
}

void DrawPrim(void* p) {
    const Record* record = static_cast<const Record*>(p);
    // The words below do not go through an ordering table, so earlier drawing is waited for to
    // keep the order.
    _gpucb.sync(0);
    // The commands follow right behind the record's header, and the low byte of its length counts
    // them.
    _gpucb.cwb(reinterpret_cast<const Word*>(record + 1), record->len & 0xFF);
}

// Image transfers

s32 ClearImage(RECT* r, u8 red, u8 green, u8 blue) {
    return _clear("ClearImage", r, _rgb(red, green, blue));
}

s32 ClearImage2(RECT* r, u8 red, u8 green, u8 blue) {
    // Bit 31 lies above the 24 bits of colour, so the operation can tell this clear from the
    // other.
    return _clear("ClearImage2", r, 0x80000000 | _rgb(red, green, blue));
}

s32 LoadImage(const RECT* r, const void* pixels) {
    checkRECT("LoadImage", r);
    return _gpucb.dws(r, static_cast<const u16*>(pixels));
}

s32 StoreImage(const RECT* r, void* pixels) {
    checkRECT("StoreImage", r);
    return _gpucb.drs(r, static_cast<u16*>(pixels));
}

s32 MoveImage(const RECT* r, s32 x, s32 y) {
    checkRECT("MoveImage", r);
    DR_MOVE move;
    SetDrawMove(&move, r, x, y);
    // SetDrawMove() leaves the length at 0 when the width or height is 0.
    if (move.len == 0) {
        return -1;
    }
    // The record is sent as a list of its own, so its tag has to end it.
    move.tag = OT_END;
    return _gpucb.cwc(&move);
}

u16 LoadTPage(const void* pixels, s32 tp, s32 abr, s32 x, s32 y, s32 w, s32 h) {
    // Video memory counts in 16-bit pixels: 256 texels take 64 of them at 4 bits, 128 at 8 bits
    // and 256 at 16 bits. A width that does not divide evenly loses its rest.
    const s32 width = tp == 0 ? w / 4 : tp == 1 ? w / 2 : w;
    const RECT r = {static_cast<s16>(x), static_cast<s16>(y), static_cast<s16>(width), static_cast<s16>(h)};
    LoadImage(&r, pixels);
    return GetTPage(tp, abr, x, y);
}

u16 LoadClut(const void* clut, s32 x, s32 y) {
    // A whole palette for 8-bit texels; LoadClut2() loads the 16 colours for 4-bit ones.
    _loadLine(clut, x, y, 256);
    return GetClut(x, y);
}

u16 LoadClut2(const void* clut, s32 x, s32 y) {
    _loadLine(clut, x, y, 16);
    return GetClut(x, y);
}

u16 GetTPage(s32 tp, s32 abr, s32 x, s32 y) {
    // Pages start at multiples of 64 across and 256 down; what is between is dropped. For example
    // tp 1, abr 0 at (640, 256) gives 0x80 | 10 | 0x10 = 0x9A. Bit 9 of y goes to bit 11.
    return static_cast<u16>((tp & 3) << 7 | (abr & 3) << 5 | (x >> 6 & 0xF) | (y >> 4 & 0x10) |
                            (y & 0x200) << 2);
}

u16 GetClut(s32 x, s32 y) {
    // x counts in steps of 16 and y in single lines: (320, 480) gives 480 << 6 | 20 = 0x7814.
    return static_cast<u16>(y << 6 | (x >> 4 & 0x3F));
}

// Dumps

void DumpTPage(u16 tpage) {
    // Undoes GetTPage(): 0x9A prints as (1,0,640,256).
    GPU_printf("tpage: (%d,%d,%d,%d)\n", tpage >> 7 & 3, tpage >> 5 & 3, (tpage & 0xF) << 6,
               (tpage & 0x10) << 4 | (tpage >> 2 & 0x200));
}

void DumpClut(u16 clut) {
    GPU_printf("clut: (%d,%d)\n", (clut & 0x3F) << 4, clut >> 6);
}

void DumpDrawEnv(const DRAWENV* env) {
    GPU_printf("clip (%3d,%3d)-(%d,%d)\n", env->clip.x, env->clip.y, env->clip.w, env->clip.h);
    GPU_printf("ofs  (%3d,%3d)\n", env->ofs[0], env->ofs[1]);
    GPU_printf("tw   (%d,%d)-(%d,%d)\n", env->tw.x, env->tw.y, env->tw.w, env->tw.h);
    GPU_printf("dtd   %d\n", env->dtd);
    GPU_printf("dfe   %d\n", env->dfe);
    DumpTPage(env->tpage);
}

void DumpDispEnv(const DISPENV* env) {
    GPU_printf("disp   (%3d,%3d)-(%d,%d)\n", env->disp.x, env->disp.y, env->disp.w, env->disp.h);
    GPU_printf("screen (%3d,%3d)-(%d,%d)\n", env->screen.x, env->screen.y, env->screen.w, env->screen.h);
    GPU_printf("isinter %d\n", env->isinter);
    GPU_printf("isrgb24 %d\n", env->isrgb24);
}
