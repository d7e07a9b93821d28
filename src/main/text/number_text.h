// Numbers in settings and traces.
#pragma once

#include "vantic/types.h"

#include <charconv>
#include <cstring>

/// Gives what follows the number, or null when the text doesn't begin with one that fits.
template <typename Number> const char* parseNumber(const char* text, Number* number, s32 base = 10) {
    const auto [end, error] = std::from_chars(text, text + std::strlen(text), *number, base);
    return error == std::errc() ? end : nullptr;
}
