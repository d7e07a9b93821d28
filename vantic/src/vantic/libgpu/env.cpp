// Drawing state: the command records that set it, and the draw and display environments built from them.
#include "vantic/libgpu/library.h"
#include "vantic/libgpu/queue.h"

#include <algorithm>
#include <cstring>

using namespace libgpu;

namespace {

// Any other value is handled as NTSC.
s32 video_mode; // 1 PAL

// GP1 commands, in bits 24 to 29.
constexpr u32 DISPLAY_AREA = 0x05000000;
constexpr u32 DISPLAY_COLUMNS = 0x06000000;
constexpr u32 DISPLAY_LINES = 0x07000000;
constexpr u32 DISPLAY_MODE = 0x08000000;

/// A column or line of the video memory; negative ones become 0.
u32 _limited(s32 value, s32 size) {
    // Cut to 16 bits first, so 0xFFFF is -1 and gives 0. With a size of 1024, 1500 gives 1023.
    return std::clamp<s32>(static_cast<s16>(value), 0, size - 1);
}

u32 _corner(u32 command, s32 x, s32 y) {
    // Ten bits for each: (320, 240) becomes 240 << 10 | 320 = 0x3C140.
    return command | _limited(y, VRAM_HEIGHT) << 10 | _limited(x, VRAM_WIDTH);
}

u32 get_mode(s32 dfe, s32 dtd, u32 tpage) {
    // The mask leaves out bits 9 and 10 of the page, so that only dtd and dfe decide them.
    return 0xE1000000 | (dtd ? 0x200 : 0) | (dfe ? 0x400 : 0) | (tpage & 0x9FF);
}

u32 get_tw(const RECT* tw) {
    if (!tw) {
        // A word of 0 is a no-operation, so without a rectangle the window stays as it was.
        return 0;
    }
    // The window counts in units of 8 pixels, and the negated size becomes the mask: a width of 64
    // gives -8 & 0x1F = 24, and both 0 and 256 give 0, which means no repeat.
    const auto unit = [](s32 value) { return static_cast<u32>(value >> 3 & 0x1F); };
    return 0xE2000000 | unit(tw->y) << 15 | unit(tw->x) << 10 | unit(-tw->h) << 5 | unit(-tw->w);
}

u32 get_cs(s32 x, s32 y) {
    return _corner(0xE3000000, x, y);
}

u32 get_ce(s32 x, s32 y) {
    return _corner(0xE4000000, x, y);
}

u32 get_ofs(s32 x, s32 y) {
    // Offsets are signed with 11 bits, so -1 becomes 0x7FF, and y starts at bit 11, not at bit 10
    // as in the corners.
    return 0xE5000000 | (y & 0x7FF) << 11 | (x & 0x7FF);
}

void _setState(DR_ENV* p, const DRAWENV* env) {
    const RECT& clip = env->clip;
    p->len = 6;
    p->code[0] = get_cs(clip.x, clip.y);
    // The end corner is inclusive: a clip at 0 that is 320 wide ends at 319.
    p->code[1] = get_ce(clip.x + clip.w - 1, clip.y + clip.h - 1);
    p->code[2] = get_ofs(env->ofs[0], env->ofs[1]);
    p->code[3] = get_mode(env->dfe, env->dtd, env->tpage);
    p->code[4] = get_tw(&env->tw);
    // Neither sets nor checks the mask bit, whatever SetPriority() chose before.
    p->code[5] = 0xE6000000;
}

/// Adds the background clear, a fill or a rectangle at (x, y).
void _addClear(DR_ENV* p, const DRAWENV* env, u32 command, s32 x, s32 y) {
    // Appends behind the words that are there, so _setState() has to run first.
    u_long* clear = p->code + p->len;
    clear[0] = command | env->b0 << 16 | env->g0 << 8 | env->r0;
    clear[1] = packXy(x, y);
    // The size goes through the same limit as a coordinate, so a width of 1024 becomes 1023.
    clear[2] = packXy(_limited(env->clip.w, VRAM_WIDTH), _limited(env->clip.h, VRAM_HEIGHT));
    p->len += 3;
}

// Builds the commands in the environment's own record and links it to `next`, which is either the
// end or an ordering table to draw after it.
void _putDrawEnv(DRAWENV* env, u_long next) {
    SetDrawEnv2(&env->dr_env, env);
    env->dr_env.tag = next;
    _gpucb.cwc(&env->dr_env);
    info.drawEnv = *env;
}

// The picture's place on the screen, in the console's own clock ticks and scan lines.
u32 _displayColumns(const RECT& screen) {
    constexpr s32 FIRST = 608, LAST = 3290, TICKS = 10;
    const s32 left = screen.x * TICKS + FIRST;
    const s32 start = screen.x < -10 ? 500 : std::min(left, LAST);
    // Measured from the unlimited left edge, so a picture pushed off the side is cut and not
    // squeezed. For x 0 and width 0 the range is 608 to 608 + 2560 = 3168, or 0x06C60260 as a
    // command.
    const s32 right = left + (screen.w ? screen.w * TICKS : 256 * TICKS);
    // The range stays at least 80 ticks wide, even for a picture wholly off the screen.
    const s32 end = right < start + 80 ? start + 80 : std::min(right, LAST);
    return DISPLAY_COLUMNS | (end & 0xFFF) << 12 | (start & 0xFFE);
}

u32 _displayLines(const RECT& screen, bool pal) {
    const s32 line = screen.y + (pal ? 19 : 16);
    const s32 top = std::clamp(line, 16, pal ? 310 : 256);
    const s32 end = line + (screen.h ? screen.h : 240);
    // At least two lines remain. For y 0 and height 0, NTSC gets 16 to 256 and PAL 19 to 259.
    const s32 bottom = end < top + 2 ? top + 2 : std::min(end, pal ? 312 : 258);
    return DISPLAY_LINES | bottom << 10 | top;
}

u32 _displayMode(const DISPENV& env, bool pal) {
    u32 mode = DISPLAY_MODE;
    mode |= env.isinter ? 0x20 : 0;
    mode |= env.isrgb24 ? 0x10 : 0;
    mode |= pal ? 0x08 : 0;
    mode |= info.reverse ? 0x80 : 0;
    const s32 width = env.disp.w;
    // The limits lie between the widths of the hardware: 256, 320, 368, 512 and 640 give 0, 0x01,
    // 0x40, 0x02 and 0x03.
    mode |= width <= 280 ? 0 : width <= 352 ? 0x01 : width <= 400 ? 0x40 : width <= 560 ? 0x02 : 0x03;
    // Taller than one field needs double height and interlace, whatever isinter says: 640 by 480
    // on NTSC gives 0x08000027.
    mode |= env.disp.h > (pal ? 288 : 256) ? 0x24 : 0;
    return mode;
}

} // namespace

// Command records

void SetDrawTPage(DR_TPAGE* p, s32 dfe, s32 dtd, s32 tpage) {
    p->len = 1;
    p->code[0] = get_mode(dfe, dtd, tpage);
}

void SetDrawMode(DR_MODE* p, s32 dfe, s32 dtd, s32 tpage, const RECT* tw) {
    p->len = 2;
    p->code[0] = get_mode(dfe, dtd, tpage);
    p->code[1] = get_tw(tw);
}

void SetTexWindow(DR_TWIN* p, const RECT* tw) {
    p->len = 2;
    p->code[0] = get_tw(tw);
    // A no-operation that fills the record's second word.
    p->code[1] = 0;
}

void SetDrawArea(DR_AREA* p, const RECT* r) {
    p->len = 2;
    p->code[0] = get_cs(r->x, r->y);
    p->code[1] = get_ce(r->x + r->w - 1, r->y + r->h - 1);
}

void SetDrawOffset(DR_OFFSET* p, const u16* ofs) {
    p->len = 2;
    p->code[0] = get_ofs(ofs[0], ofs[1]);
    p->code[1] = 0;
}

void SetPriority(DR_PRIO* p, s32 checkMask, s32 setMask) {
    p->len = 1;
    p->code[0] = 0xE6000000 | (checkMask ? 2 : 0) | (setMask ? 1 : 0);
}

void SetDrawMove(DR_MOVE* p, const RECT* r, s32 x, s32 y) {
    // An empty rectangle makes an empty record, which MoveImage() reports as -1.
    p->len = r->w && r->h ? 5 : 0;
    // Flushes the texture cache, which could otherwise still hold texels from before the copy.
    p->code[0] = 0x01000000;
    p->code[1] = 0x80000000;
    p->code[2] = packXy(r->x, r->y);
    p->code[3] = packXy(x, y);
    p->code[4] = packXy(r->w, r->h);
}

void SetDrawLoad(DR_LOAD* p, const RECT* r) {
    const s32 pixels = r->w * r->h;
    // Three command words, the pixels two to a word, and a cache flush at the end: 5 pixels take 4
    // + 3 = 7 words and 24 take 16. More than 24 leave the record empty. The pixel words from
    // code[3] on are the caller's to fill.
    p->len = pixels >= -2 && pixels <= 24 ? 4 + (pixels + 1) / 2 : 0;
    p->code[0] = 0xA0000000;
    p->code[1] = packXy(r->x, r->y);
    p->code[2] = packXy(r->w, r->h);
    if (p->len > 0) {
        p->code[p->len - 1] = 0x01000000;
    }
}

// Clears with a rectangle, which the drawing offset moves.
void SetDrawEnv(DR_ENV* p, const DRAWENV* env) {
    _setState(p, env);
    if (env->isbg) {
        // The GPU adds the offset again: with clip and offset both at 320 the rectangle is sent at
        // 0 and lands at 320.
        _addClear(p, env, 0x60000000, env->clip.x - env->ofs[0], env->clip.y - env->ofs[1]);
    }
}

// Clears with a fill.
void SetDrawEnv2(DR_ENV* p, const DRAWENV* env) {
    _setState(p, env);
    if (env->isbg) {
        _addClear(p, env, 0x02000000, env->clip.x, env->clip.y);
    }
}

// Environments

DRAWENV* SetDefDrawEnv(DRAWENV* env, s32 x, s32 y, s32 w, s32 h) {
    env->clip = {static_cast<s16>(x), static_cast<s16>(y), static_cast<s16>(w), static_cast<s16>(h)};
    env->ofs[0] = static_cast<s16>(x);
    env->ofs[1] = static_cast<s16>(y);
    env->tw = {};
    // The page at (640, 0), with 4-bit texels.
    env->tpage = 10;
    env->dtd = 1;
    // Drawing into the shown field is allowed only when the picture fits into one: 240 lines give
    // 1, 480 give 0.
    env->dfe = h <= (video_mode == 1 ? 288 : 256);
    env->isbg = env->r0 = env->g0 = env->b0 = 0;
    return env;
}

DISPENV* SetDefDispEnv(DISPENV* env, s32 x, s32 y, s32 w, s32 h) {
    *env = {};
    // The screen stays all zero, which PutDispEnv() takes as the default place with 256 columns
    // and 240 lines.
    env->disp = {static_cast<s16>(x), static_cast<s16>(y), static_cast<s16>(w), static_cast<s16>(h)};
    return env;
}

DRAWENV* PutDrawEnv(DRAWENV* env) {
    trace("PutDrawEnv(%08x)...\n", shownAddress(env));
    _putDrawEnv(env, OT_END);
    return env;
}

void DrawOTagEnv(void* ot, DRAWENV* env) {
    trace("DrawOTagEnv(%08x,&08x)...\n", shownAddress(ot));
    // The state and the table go out as one list, so the table is drawn with this environment.
    _putDrawEnv(env, reinterpret_cast<u_long>(ot));
}

DRAWENV* GetDrawEnv(DRAWENV* env) {
    *env = info.drawEnv;
    return env;
}

DISPENV* PutDispEnv(DISPENV* env) {
    trace("PutDispEnv(%08x)...\n", shownAddress(env));
    const bool pal = video_mode == 1;
    // A reference, not a copy: the comparisons below have to be done before info.dispEnv is
    // overwritten at the end.
    const DISPENV& last = info.dispEnv;
    // Sent every time, while the ranges and the mode go out only when they differ from the last
    // environment.
    _gpucb.ctl(DISPLAY_AREA | (env->disp.y & 0x3FF) << 10 | (env->disp.x & 0x3FF));
    if (std::memcmp(&env->screen, &last.screen, sizeof env->screen) != 0) {
        env->pad0 = static_cast<u8>(video_mode);
        _gpucb.ctl(_displayColumns(env->screen));
        _gpucb.ctl(_displayLines(env->screen, pal));
    }
    const bool sameFlags = env->isinter == last.isinter && env->isrgb24 == last.isrgb24 &&
                           env->pad0 == last.pad0 && env->pad1 == last.pad1;
    if (!sameFlags || std::memcmp(&env->disp, &last.disp, sizeof env->disp) != 0) {
        env->pad0 = static_cast<u8>(video_mode);
        _gpucb.ctl(_displayMode(*env, pal));
    }
    info.dispEnv = *env;
    return env;
}

DISPENV* GetDispEnv(DISPENV* env) {
    *env = info.dispEnv;
    return env;
}

s32 get_dx(const DISPENV* env) {
    return env->disp.x;
}

s32 SetVideoMode(s32 mode) {
    const s32 previous = video_mode;
    // Sends nothing by itself; the display commands and defaults built later use it.
    video_mode = mode;
    return previous;
}

s32 GetVideoMode() {
    return video_mode;
}
