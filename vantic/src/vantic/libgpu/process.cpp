// Runs the command queue: splits its GP0 words into commands and hands each to the back end's operation. GP1
// words, which rule the display, are carried out at once.
#include "vantic/host_memory.h"
#include "vantic/libgpu/draw_table.h"
#include "vantic/libgpu/library.h"
#include "vantic/libgpu/queue.h"
#include "vantic/libgpu/vram_copy.h"
#include "vantic/log.h"

#include <algorithm>
#include <iterator>

using namespace libgpu;

// The back end's operations; everything the commands do on screen goes through this table.
DrawTable gDraw;

namespace {

constexpr u32 DISPLAY_OFF = 0x80000000;

struct UserGpuCommand {
    VanticGpuHandler handler;
    void* userData;
};
// Indexed by command code. Only codes that _execute() does not know itself are looked up here.
UserGpuCommand user_gpu_commands[256];

/// The draw mode in force: texture page, blending and depth in bits 0 to 8, then dithering and drawing to the
/// displayed area.
u32 GPU_STATUS;

// The count must stay below 32, or the shift is undefined.
constexpr u32 _bits(u32 word, s32 first, s32 count) {
    return word >> first & ((1u << count) - 1);
}

/// A position or size: two signed halves.
constexpr s16 _low(u64 entry) {
    return static_cast<s16>(entry);
}
constexpr s16 _high(u64 entry) {
    return static_cast<s16>(entry >> 16);
}

// On false the callers report all remaining entries as taken. What is left are operands of the
// broken command, and running them as commands would do random things.
bool _hasWords(u32 code, s32 needed, s32 remaining) {
    if (remaining < needed) {
        LOG_AS("DispatchPackets", VANTIC_WARN, "command %02X cut short: %d of %d words", code, remaining,
               needed);
        return false;
    }
    return true;
}

// Every function below gives how many entries its command took.

s32 _fill(const u64* words, s32 remaining) {
    if (!_hasWords(0x02, 3, remaining)) {
        return remaining;
    }
    const RECT rect = {_low(words[1]), _high(words[1]), _low(words[2]), _high(words[2])};
    const u8 red = words[0] & 0xFF, green = words[0] >> 8 & 0xFF, blue = words[0] >> 16 & 0xFF;
    vramCopyFill(rect, red, green, blue);
    gDraw.clearImage(&rect, red, green, blue);
    return 3;
}

s32 _move(const u64* words, s32 remaining) {
    if (!_hasWords(0x80, 4, remaining)) {
        return remaining;
    }
    // The order in the packet is source, target, size, so the size comes from the last word.
    const RECT from = {_low(words[1]), _high(words[1]), _low(words[3]), _high(words[3])};
    vramCopyMove(from, _low(words[2]), _high(words[2]));
    gDraw.moveImage(&from, _low(words[2]), _high(words[2]));
    return 4;
}

s32 _draw(const u64* words, s32 remaining) {
    const u32 word = static_cast<u32>(words[0]);
    // A textured polygon's page stays in force for the sprites behind it.
    if ((word & 0x44000000) == 0x04000000) {
        const bool shaded = word & 0x10000000, quad = word & 0x08000000;
        // Words in the whole packet. A shorter rest is not searched for its page, since that could
        // read past the queued entries.
        const s32 length = shaded ? (quad ? 12 : 9) : (quad ? 9 : 7);
        if (remaining >= length) {
            // The page is the upper half of the second corner's texture word, which a shaded
            // polygon's extra colour moves from word 4 to 5. Only the low 9 bits are replaced:
            // state 0x60F and page 0x145 give 0x745, so dithering and drawing to the displayed
            // area stay as E1 set them.
            GPU_STATUS = (GPU_STATUS & ~0x1FFu) | _bits(static_cast<u32>(words[shaded ? 5 : 4]), 16, 9);
            gDraw.setTexpageMode(GPU_STATUS);
        }
    }
    vramCopyDrawn();
    // At least one entry must count as taken, or Vantic_GpuExeque() would never get past it.
    return std::max(gDraw.pushPrim(words, remaining), 1);
}

s32 _callHandler(u32 code, const u64* words, s32 remaining) {
    const UserGpuCommand& command = user_gpu_commands[code];
    if (!command.handler) {
        LOG_AS("DispatchPackets", VANTIC_WARN, "unsupported command %02X", code);
        return 1;
    }
    const s32 taken = command.handler(words, remaining, command.userData);
    // A length outside 1 to remaining would stall the loop or run past the queue, so just the
    // command's own word is skipped.
    if (taken < 1 || taken > remaining) {
        LOG_AS("DispatchPackets", VANTIC_WARN, "custom command %02X returned invalid length %d", code, taken);
        return 1;
    }
    return taken;
}

s32 _execute(const u64* words, s32 remaining) {
    const u32 word = static_cast<u32>(words[0]);
    const u32 code = word >> 24;
    // Codes 0x20 to 0x7F are the polygons, lines and rectangles.
    if (code >= 0x20 && code < 0x80) {
        return _draw(words, remaining);
    }
    switch (code) {
    case 0x00: // no operation
    case 0x01: // clear the texture cache
    case 0xA0: // image transfers never come through the queue
    case 0xC0:
        return 1;
    case 0x02:
        return _fill(words, remaining);
    case 0x80:
        return _move(words, remaining);
    case 0xE1:
        // Kept so that a later textured polygon can change the page alone.
        GPU_STATUS = word & 0x7FF;
        gDraw.setTexpageMode(word);
        return 1;
    case 0xE2:
        gDraw.setTextureWindow(_bits(word, 0, 5), _bits(word, 5, 5), _bits(word, 10, 5), _bits(word, 15, 5));
        return 1;
    case 0xE3:
        // The VRAM copy hears of the area too, because it uses it to tell which pixels a primitive
        // may have changed.
        vramCopySetAreaStart(_bits(word, 0, 10), _bits(word, 10, 10));
        gDraw.setAreaStart(_bits(word, 0, 10), _bits(word, 10, 10));
        return 1;
    case 0xE4:
        vramCopySetAreaEnd(_bits(word, 0, 10), _bits(word, 10, 10));
        gDraw.setAreaEnd(_bits(word, 0, 10), _bits(word, 10, 10));
        return 1;
    case 0xE5:
        // Two signed 11-bit numbers: 0x7FE in the upper one means -2.
        gDraw.setOffset(commandCoordinate(word), commandCoordinate(word >> 11));
        return 1;
    case 0xE6:
        gDraw.setMask(_bits(word, 0, 1), _bits(word, 1, 1));
        return 1;
    default:
        return _callHandler(code, words, remaining);
    }
}

} // namespace

// Empties the queue in order. The count is read once and the length cleared at the end, so a
// handler must not queue words of its own while this runs. The buffer is flushed only if there
// were entries, but exequeSync() is called every time.
s32 Vantic_GpuExeque() {
    gDraw.resetBuffer();
    const s32 count = queue_len;
    for (s32 i = 0; i < count;) {
        i += _execute(queue_buf + i, count - i);
    }
    if (count > 0) {
        gDraw.flushBuffer();
    }
    gDraw.exequeSync();
    queue_len = 0;
    return 0;
}

void Vantic_GpuDisplayCommand(u32 word) {
    // Only six bits select the command, so 0x43000001 acts like 0x03000001.
    const u32 command = _bits(word, 24, 6);
    switch (command) {
    case 0x00:
        gDraw.reset();
        break;
    case 0x01: // clear the command buffer
    case 0x02: // acknowledge an interrupt
    case 0x04: // DMA direction
        break;
    case 0x03:
        // Bit 0 set means off, and the state is mirrored in bit 31 of the status word.
        gHostGpuStatus = word & 1 ? gHostGpuStatus | DISPLAY_OFF : gHostGpuStatus & ~DISPLAY_OFF;
        gDraw.displayEnable(!(word & 1));
        break;
    case 0x05:
        gDraw.displayArea(_bits(word, 0, 10), _bits(word, 10, 10));
        break;
    case 0x06:
        gDraw.displayHorizontalRange(_bits(word, 0, 12), _bits(word, 12, 12));
        break;
    case 0x07:
        gDraw.displayVerticalRange(_bits(word, 0, 10), _bits(word, 10, 10));
        break;
    case 0x08:
        gDraw.setDisplayMode(_bits(word, 0, 24));
        break;
    default:
        LOG(VANTIC_WARN, "unhandled ctl %02X (%08X)", command, word);
    }
}

// Replaces any earlier handler for the code. A null handler removes the entry along with its user
// data, and codes above 255 give -1.
s32 Vantic_GpuRegisterCommandHandler(u32 code, VanticGpuHandler handler, void* userData) {
    if (code >= std::size(user_gpu_commands)) {
        return -1;
    }
    user_gpu_commands[code] = {handler, handler ? userData : nullptr};
    return 0;
}

s32 Vantic_GpuSetHorizontalGrid(u32 source, u32 target) {
    return gDraw.setHorizontalGrid(source, target);
}
