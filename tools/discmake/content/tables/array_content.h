// Data of our own for single arrays. Without it an array is a block figure, a rest pose, a flat floor or
// zeros.
#pragma once

#include "vantic/types.h"

#include <cstring>
#include <functional>
#include <span>
#include <string_view>
#include <type_traits>
#include <vector>

/// Makes an array's bytes as the disc stores them. A grid has a 32-bit offset into its cells for each entry,
/// or GRID_EMPTY; a converted array has its disc records.
using ArrayMaker = std::function<std::vector<u8>()>;

constexpr u32 GRID_EMPTY = 0xFFFFFFFF;

/// Content files register their arrays by static objects:
///     const ArrayContent _gLargeGlyphs("ui/font/large_glyphs", _makeLargeGlyphs);
struct ArrayContent {
    ArrayContent(std::string_view key, ArrayMaker make);
};

/// For arrays that are made together, such as a room's: asked for each key that has no content of its own.
/// Gives null for a key that it doesn't know.
struct ArrayContents {
    explicit ArrayContents(ArrayMaker (*find)(std::string_view key));
};

/// Null for an array that no content file provides.
ArrayMaker contentFor(std::string_view key);

/// What lies between its members is whatever was there in memory, and would make each disc another one.
template <class Record> void clearPadding(Record& record) {
#if __has_builtin(__builtin_clear_padding)
    __builtin_clear_padding(&record);
#else
    (void)record;
#endif
}

template <class Element> std::vector<u8> bytesOf(std::span<const Element> elements) {
    const u8* const first = reinterpret_cast<const u8*>(elements.data());
    std::vector<u8> bytes(first, first + elements.size_bytes());
    if constexpr (!std::has_unique_object_representations_v<Element>) {
        for (size_t i = 0; i != elements.size(); i++) {
            Element element = elements[i];
            clearPadding(element);
            std::memcpy(&bytes[i * sizeof element], &element, sizeof element);
        }
    }
    return bytes;
}
template <class Element> std::vector<u8> bytesOf(const std::vector<Element>& elements) {
    return bytesOf(std::span(elements));
}
