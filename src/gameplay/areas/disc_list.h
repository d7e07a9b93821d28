// Lists of the stages' and rooms' modules. The disc fills most of them. One that it didn't fill holds zeros,
// which read as rows without an end, so every walk goes through this:
//
//     for (AreaPlacement& placement : discList(variant->placements)) {
//
// A list ends before its end mark, at the end of its array, or at once when it is null or still waits for its
// data. A record type tells its end mark with isListEnd(), or its last row with isListLast().
#pragma once

#include "vantic/types.h"

/// How many elements of this size the array holds: none without its data, U32_MAX when nobody knows.
u32 discArrayCount(const void* array, u32 elementBytes);

/// The element of this number, from 0, or null.
template <typename Element> Element* discElement(Element* array, u32 number) {
    return number < discArrayCount(array, sizeof(Element)) ? &array[number] : nullptr;
}

template <typename Row> struct DiscList {
    Row* first;
    Row* last;

    Row* begin() const { return first; }
    Row* end() const { return last; }
};

template <typename Row> DiscList<Row> discList(Row* rows) {
    const u32 count = discArrayCount(rows, sizeof(Row));
    u32 length = 0;
    while (length < count) {
        if constexpr (requires { isListLast(rows[length]); }) {
            if (isListLast(rows[length++])) {
                break;
            }
        } else {
            if (isListEnd(rows[length])) {
                break;
            }
            length++;
        }
    }
    return {rows, rows + length};
}
