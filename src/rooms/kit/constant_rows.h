// A table that a room's record points to.
#pragma once

#include "vantic/types.h"

/// A constant array, or none.
template <typename Row> struct ConstantRows {
    const Row* first = nullptr;
    s32 count = 0;

    constexpr ConstantRows() = default;
    template <s32 size> constexpr ConstantRows(const Row (&rows)[size]) : first(rows), count(size) {}

    constexpr const Row* begin() const { return first; }
    constexpr const Row* end() const { return first + count; }
};
