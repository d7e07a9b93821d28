// Content registers itself before main(), in an order that only the linker knows. Lists whose order reaches
// the disc have one of their own: by numbers, or by the source files' names.
#pragma once

#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

/// Puts the row behind all whose key is as great or less.
template <typename Row, typename Key> void insertInOrder(std::vector<Row>& rows, Row row, Key keyOf) {
    const auto place = std::ranges::upper_bound(rows, std::invoke(keyOf, row), {}, keyOf);
    rows.insert(place, std::move(row));
}
