#include "port/assets/clip_check.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr u8 JUMP = 0x80, END = 0xC0, ENCODING_MASK = 15;

/// What a pose takes in each bank; 0 for banks that hold none.
constexpr u64 POSE_BYTES[8] = {0, 6 * sizeof(s16), 0, 0, sizeof(u32)};

bool _hasPose(const CyClipArrays& clip, const AnimationRecord& record) {
    const u32 encoding = record.flags & ENCODING_MASK;
    return encoding >= std::size(POSE_BYTES) || clip.bankBytes[encoding] == 0 ||
           record.wordOffset * sizeof(u32) + POSE_BYTES[encoding] <= clip.bankBytes[encoding];
}

} // namespace

u32 cyClipMend(const CyClipArrays& clip) {
    u32 mended = 0;
    for (AnimationRecord& record : clip.records) {
        if (record.flags < JUMP && !_hasPose(clip, record)) {
            record.wordOffset = 0;
            mended++;
        } else if (record.flags >= JUMP && record.flags < END && record.wordOffset >= clip.records.size()) {
            record.flags = 0xFF;
            mended++;
        }
    }
    for (u16& start : clip.trackStarts) {
        if (start >= clip.records.size()) {
            start = 0;
            mended++;
        }
    }
    return mended;
}
