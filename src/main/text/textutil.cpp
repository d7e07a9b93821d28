// Numbers and times as text, and steps along texts of several lines.
#include "main/text/text_draw.h"

#include <cstring>

namespace {

constexpr u32 UNSIGNED_LIMIT = 999999999;
// One digit fewer than the unsigned limit, so a number with its sign also takes at most nine
// characters.
constexpr u32 SIGNED_LIMIT = 99999999;
// 999 hours and 59 minutes: 999 * 60 + 59.
constexpr u32 PLAY_TIME_LIMIT_MINUTES = 59999;

/// At least `digits` digits. Gives the end of what it wrote.
u8* _writeNumber(u8* to, u32 value, s32 digits) {
    // Ten digits hold any u32; `digits` must not be more than that.
    u8 reversed[10];
    s32 count = 0;
    // The body runs before the test, so that zero still gives one digit.
    do {
        reversed[count++] = static_cast<u8>('0' + value % 10);
        value /= 10;
    } while (value || count < digits);
    while (count > 0) {
        *to++ = reversed[--count];
    }
    *to = 0;
    return to;
}

} // namespace

u8* textItoaUnsigned(u8* buffer, u32 value) {
    _writeNumber(buffer, value < UNSIGNED_LIMIT ? value : UNSIGNED_LIMIT, 1);
    return buffer;
}

u8* textItoaSigned(u8* buffer, s32 value) {
    // Negating as unsigned is defined even for INT32_MIN, which gives 2147483648.
    const u32 magnitude = value < 0 ? 0u - static_cast<u32>(value) : static_cast<u32>(value);
    u8* digits = buffer;
    if (value < 0) {
        *digits++ = '-';
    }
    _writeNumber(digits, magnitude < SIGNED_LIMIT ? magnitude : SIGNED_LIMIT, 1);
    return buffer;
}

u8* textItoaSignPrefixed(u8* buffer, s32 value) {
    if (value < 0) {
        return textItoaSigned(buffer, value);
    }
    buffer[0] = '+';
    textItoaSigned(buffer + 1, value);
    return buffer;
}

u8* textItoaPadded(u8* buffer, u32 value, s32 digitCount) {
    u32 end = 10;
    // For three digits `end` grows from 10 to 1000, so 1234 is written as 999. Ten digits would
    // overflow it.
    for (s32 digit = 1; digit < digitCount; digit++) {
        end *= 10;
    }
    _writeNumber(buffer, value < end ? value : end - 1, digitCount);
    return buffer;
}

u8* textFormatPlayTime(u8* buffer, u16 totalMinutes) {
    const u32 minutes = totalMinutes < PLAY_TIME_LIMIT_MINUTES ? totalMinutes : PLAY_TIME_LIMIT_MINUTES;
    // The colon replaces the terminator that the hours left behind.
    u8* end = _writeNumber(buffer, minutes / 60, 1);
    *end++ = ':';
    _writeNumber(end, minutes % 60, 2);
    return buffer;
}

// A text with too few lines gives its terminator, so the result is an empty string and not null.
const u8* textSkipLines(const u8* text, s32 lineCount) {
    while (lineCount > 0 && *text) {
        if (*text == '\n') {
            lineCount--;
        } else if (*text == '\\' && (text[1] == 'N' || text[1] == 'n')) {
            lineCount--;
            text++;
        }
        text++;
    }
    return text;
}

// The length is taken before the copy overwrites the old terminator, and memmove allows overlap,
// so a text can be appended to itself. The returned end lets further calls go on from there.
u8* textAppendString(u8* dest, const u8* src) {
    dest += std::strlen(reinterpret_cast<const char*>(dest));
    const size_t length = std::strlen(reinterpret_cast<const char*>(src));
    std::memmove(dest, src, length + 1);
    return dest + length;
}
