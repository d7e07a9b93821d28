// The command queue and the driver table: the library's every request ends as GP0 words in one array.
#include "vantic/libgpu/queue.h"

#include "vantic/libgpu/draw_table.h"
#include "vantic/libgpu/library.h"
#include "vantic/libgpu/vram_copy.h"
#include "vantic/log.h"
#include "vantic/pgxp.h"

#include <algorithm>
#include <cinttypes>
#include <cstring>
#include <utility>

using namespace libgpu;

// An entry holds either one 32-bit word, widened with zeros, or a whole 64-bit entry of a command
// record.
alignas(64) u64 queue_buf[GPU_QUEUE_ENTRIES];
// Entries in use, and so the index of the next free one.
s32 queue_len;

namespace {

/// The console's own packets are counted in a byte.
constexpr u_long LONGEST_PACKET = 255;
/// A longer list is taken for a ring.
constexpr s32 MOST_RECORDS = 65536;

bool _gHasToldFull;

/// Copies a packet to the end of the queue, which must have room for it.
void _copyPacket(const Word* words, s32 count) {
    // Taken before queue_len moves on, so it points at the first new entry.
    u64* entries = queue_buf + queue_len;
    queue_len += count;
    const bool wide = hasWideEntries(words, count);
    if (wide) {
        std::memcpy(entries, words, count * sizeof(u64));
    } else {
        for (s32 i = 0; i < count; i++) {
            entries[i] = words[i];
        }
    }
    // The source advances by two words per wide entry, so each queue entry is paired with the
    // address its data came from.
    if (interpolation_enabled) {
        for (s32 i = 0; i < count; i++) {
            Vantic_GpuCopyInterpolationPacket(words + (wide ? i * 2 : i), entries + i);
        }
    }
    // Wide entries are commands without vertices, so only 32-bit packets are looked up.
    if (pgxp_active && !wide) {
        for (s32 i = 0; i < count; i++) {
            Vantic_GteCopyQueuedPgxpSxy(words + i, entries + i, words[i]);
        }
    }
}

void _enqueuePacket(const Word* words, u_long count) {
    // Reads queue_len afresh on each call, so the second use below sees the room gained by running
    // the queue.
    const auto isFull = [count] { return count > static_cast<u_long>(GPU_QUEUE_ENTRIES - queue_len); };
    if (isFull()) {
        if (count > LONGEST_PACKET + 1) {
            LOG_AS("GPU_Enqueue", VANTIC_ERROR, "packet 0x%" PRIX64 " long, likely corrupted", count);
        }
        // A crowded room fills it in every frame.
        if (!std::exchange(_gHasToldFull, true)) {
            LOG_AS("GPU_Enqueue", VANTIC_INFO, "GPU queue full, calling exeque");
        }
        Vantic_GpuExeque();
    }
    // A packet is queued whole or not at all, and one over 255 words is dropped even when there is
    // room.
    if (count > LONGEST_PACKET || isFull()) {
        LOG_AS("GPU_Enqueue", VANTIC_ERROR, "dropping packet of 0x%" PRIX64 " words", count);
        return;
    }
    _copyPacket(words, static_cast<s32>(count));
}

// The driver's entries

s32 vantic_addque(s32 (*function)(void*, s32), void* param, s32 size) {
    // Nothing is deferred: the function runs at once, with the size as its second argument.
    return function(param, size);
}

s32 vantic_addque2(s32 (*function)(void*, s32), void* param, s32, s32 argument) {
    return function(param, argument);
}

s32 vantic_clr(RECT* rect, u32 colour) {
    // The caller's rectangle itself is limited: a negative width becomes 0, and one too large
    // becomes VRAM_WIDTH - 1.
    rect->w = std::clamp<s16>(rect->w, 0, VRAM_WIDTH - 1);
    rect->h = std::clamp<s16>(rect->h, 0, VRAM_HEIGHT - 1);
    // The mask settings are cleared before the fill, and the colour is cut to 24 bits so that it
    // cannot alter the command code. The record may live on the stack because GPU_Enqueue() copies
    // it before returning.
    const DR_ENV clear_cmd = {
        OT_END,
        4,
        {0xE6000000, 0x02000000 | (colour & 0xFFFFFF), packXy(rect->x, rect->y), packXy(rect->w, rect->h)}};
    GPU_Enqueue(&clear_cmd);
    return 0;
}

s32 vantic_cwb(const u32* words, s32 count) {
    if (count <= 0) {
        return 0;
    }
    if (count > GPU_QUEUE_ENTRIES || !words) {
        return -1;
    }
    // Running the queue first frees all of it, so a block may fill every entry and is not bound by
    // the 255-word limit for packets.
    Vantic_GpuExeque();
    _copyPacket(words, count);
    return Vantic_GpuExeque();
}

s32 GPU_EnqueueTrampoline(const void* list) {
    GPU_Enqueue(list);
    return 0;
}

s32 GPU_DataRead(const RECT* rect, u16* pixels) {
    // Drawing still waiting in the queue has to be in the picture before it is read back.
    Vantic_GpuExeque();
    return gDraw.storeImage(rect, pixels) ? 0 : -1;
}

s32 GPU_DataWrite(const RECT* rect, const u16* pixels) {
    // Earlier drawing must land before the new pixels, or it would later be drawn over them.
    Vantic_GpuExeque();
    vramCopyLoad(*rect, pixels);
    gDraw.loadImage(rect, pixels);
    return 0;
}

// Each entry links to the one below it and entry 0 ends the list, so drawing starts from the last
// entry.
s32 vantic_otc(void* ot, s32 entries) {
    OT_TYPE* table = static_cast<OT_TYPE*>(ot);
    u_long below = OT_END;
    for (s32 i = 0; i < entries; i++) {
        table[i] = {below, 0};
        below = reinterpret_cast<u_long>(&table[i]);
    }
    return 0;
}

// Work is done inside the call, so these have nothing to tell.
s32 vantic_getctl(s32) {
    return 0;
}

s32 vantic_param(s32) {
    return 0;
}

s32 vantic_reset(s32) {
    return 0;
}

s32 vantic_status() {
    return 0;
}

// Waiting means running the queue; the mode makes no difference.
s32 vantic_sync(s32) {
    return Vantic_GpuExeque();
}

constexpr GpuDriverTable VANTIC_DRIVER = {
    .name = "vantic",
    .addque = vantic_addque,
    .addque2 = vantic_addque2,
    .clr = vantic_clr,
    .ctl = Vantic_GpuDisplayCommand,
    .cwb = vantic_cwb,
    .cwc = GPU_EnqueueTrampoline,
    .drs = GPU_DataRead,
    .dws = GPU_DataWrite,
    .exeque = Vantic_GpuExeque,
    .getctl = vantic_getctl,
    .otc = vantic_otc,
    .param = vantic_param,
    .reset = vantic_reset,
    .status = vantic_status,
    .sync = vantic_sync,
};

} // namespace

// A changeable copy, whose entries can be replaced; GPU_cw() fills a table with the original ones.
GpuDriverTable _gpucb = VANTIC_DRIVER;

void GPU_cw(GpuDriverTable* table) {
    *table = VANTIC_DRIVER;
}

// Needs at least one entry, as the first word is read at once. The marker matters for a joined
// packet that begins with a command: its first word alone would make it look wide.
bool libgpu::hasWideEntries(const Word* words, u_long count) {
    if (words[0] >= 0x20000000 && words[0] < 0x80000000) {
        return false;
    }
    return std::find(words, words + count, GPU_MERGE_MARKER) == words + count;
}

s32 GPU_Enqueue(const void* list) {
    u_long link = reinterpret_cast<u_long>(list);
    for (s32 records = 0; link != OT_END; records++) {
        // A null list ends here too, with an error and nothing queued.
        if (link <= HIGHEST_BAD_LINK || records == MOST_RECORDS) {
            LOG(VANTIC_ERROR, "broken list: link 0x%" PRIX64 " after %d records", link, records);
            break;
        }
        const Record* record = reinterpret_cast<const Record*>(link);
        link = record->tag;
        // Entries of a cleared ordering table have length 0 and serve only as links.
        if (record->len != 0) {
            _enqueuePacket(reinterpret_cast<const Word*>(record + 1), record->len);
        }
    }
    // Counts all entries now waiting, not just those of this list.
    return queue_len;
}

// Gives the index of the new entry. A full queue is not run here, unlike for packets; the word is
// refused with -1.
s32 Vantic_GpuWriteGP0(u32 word) {
    if (queue_len >= GPU_QUEUE_ENTRIES) {
        LOG(VANTIC_WARN, "GPU queue full");
        return -1;
    }
    queue_buf[queue_len] = word;
    return queue_len++;
}
