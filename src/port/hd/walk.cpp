// Follows an ordering table without drawing it and tells for each command which GPU state it meets.
#include "port/hd/gpu_commands.h"
#include "port/hd/hd_internal.h"

#include "vantic/libgpu/draw_ops.h"
#include "vantic/libgpu/library.h"

#include <algorithm>

namespace host {
namespace {

constexpr u_long PACKET_WORDS_END = 256;
constexpr s32 PACKETS_MAX = 65535;

/// 0 when the line's end is missing.
u32 _lineLength(const u32* words, u32 remaining) {
    const u32 first = words[0];
    const u32 step = first & GPU_SHADED ? 2 : 1; // words a point
    // The command, one point, then a colour if shaded and the second point: 3 words flat, 4
    // shaded.
    u32 length = 2 + step;
    if (!(first & GPU_FOUR_POINTS)) {
        return length;
    }
    // Steps by whole points, so in a shaded line only the colour's place is tested; a coordinate
    // that looks like the mark passes.
    for (; length < remaining; length += step) {
        if ((words[length] & 0xF000F000) == 0x50005000) {
            return length + 1;
        }
    }
    return 0;
}

/// A command's words; 0 for one that has no known length.
u32 _commandLength(const u32* words, u32 remaining) {
    const u32 word = words[0];
    const u32 code = word >> 24;
    if (code >= 0x20 && code < 0x40) {
        // 0x3C, shaded, textured and with four points, gives 4 * (2 + 1) = 12 words; 0x2C, the
        // same unshaded, gives 1 + 4 * 2 = 9.
        const u32 pointWords = word & GPU_TEXTURED ? 2 : 1;
        const u32 points = word & GPU_FOUR_POINTS ? 4 : 3;
        // A shaded polygon has a colour a point, the first of which is the command's own word.
        return word & GPU_SHADED ? points * (pointWords + 1) : 1 + points * pointWords;
    }
    if (code >= 0x40 && code < 0x60) {
        return _lineLength(words, remaining);
    }
    if (code >= 0x60 && code < 0x80) {
        constexpr u32 FIXED_SIZE = 0x18000000;
        // Size bits of zero mean that the size follows in a word of its own: 0x64 has 2 + 1 + 1 =
        // 4 words, 0x7C has 2 + 1 + 0 = 3.
        return 2 + (word & GPU_TEXTURED ? 1 : 0) + (word & FIXED_SIZE ? 0 : 1);
    }
    if (isStateCommand(word)) {
        return 1;
    }
    switch (code) {
    case 0x02:
    case 0xC0:
    case 0xF8:
        return 3;
    case 0x80:
        return 4;
    default:
        return 0;
    }
}

void _apply(GpuState& state, const u32* words) {
    const u32 word = words[0];
    const s32 x = word & 0x3FF, y = word >> 10 & 0x3FF;
    switch (word >> 24) {
    case 0xE1:
        state.drawMode = word;
        break;
    case 0xE2:
        state.textureWindow = word & 0xFFFFF;
        break;
    case 0xE3:
        state.clipX0 = x;
        state.clipY0 = y;
        break;
    case 0xE4:
        state.clipX1 = x;
        state.clipY1 = y;
        break;
    case 0xE5:
        state.offsetX = commandCoordinate(word);
        state.offsetY = commandCoordinate(word >> 11);
        break;
    case 0xE6:
        state.mask = word & 3;
        break;
    default:
        if (isTexturedPolygon(word)) {
            // Its page stays in force for the sprites behind it.
            state.drawMode = (state.drawMode & ~TEXTURE_PAGE_BITS) | polygonTexturePage(words);
        }
    }
}

} // namespace

// Reports each command with the state from before it, then applies it. Commands ahead of an
// unknown or cut-off one have already been reported and applied when this gives false; no words at
// all give true.
bool cyGpuWalkWords(GpuState& state, const u32* words, u32 count, const void* packet,
                    GpuWalkCallback* callback, void* context) {
    for (u32 index = 0; index < count;) {
        const u32 length = _commandLength(words + index, count - index);
        if (length == 0 || length > count - index) {
            return false;
        }
        if (callback) {
            callback(packet, index, words + index, length, state, context);
        }
        _apply(state, words + index);
        index += length;
    }
    return true;
}

bool cyGpuWalkOt(GpuState& state, const void* ot, GpuWalkCallback* callback, void* context) {
    u_long link = reinterpret_cast<u_long>(ot);
    // The bound ends a table that links back to itself. Empty entries count towards it.
    for (s32 packets = 0; packets < PACKETS_MAX && link > libgpu::HIGHEST_BAD_LINK; packets++) {
        if (link == OT_END) {
            return true;
        }
        const auto* const record = reinterpret_cast<const libgpu::Record*>(link);
        // Taken before the skip below, or an empty entry would be met again and again.
        link = record->tag;
        if (record->len == 0) {
            continue;
        }
        if (record->len >= PACKET_WORDS_END) {
            return false;
        }
        const u32 count = static_cast<u32>(record->len);
        const auto* const narrow = reinterpret_cast<const libgpu::Word*>(record + 1);
        // Wide entries hold a command word in every second 32-bit place; `words` gets them packed,
        // so the lengths hold for both layouts.
        const u32 step = libgpu::hasWideEntries(narrow, count) ? 2 : 1;
        u32 words[PACKET_WORDS_END];
        for (u32 i = 0; i < count; i++) {
            words[i] = narrow[i * step];
        }
        if (!cyGpuWalkWords(state, words, count, record, callback, context)) {
            return false;
        }
    }
    return link == OT_END;
}

// Walks the environment's own packet with no callback, so its state comes from the same decoding
// as a table's. TermPrim() makes that packet the last; without it the walk would follow whatever
// its tag holds.
bool cyGpuStateFromEnv(GpuState& state, const DRAWENV& environment) {
    state = {};
    DR_ENV packet;
    SetDrawEnv(&packet, &environment);
    TermPrim(&packet);
    return cyGpuWalkOt(state, &packet, nullptr, nullptr);
}

} // namespace host
