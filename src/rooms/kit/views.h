// What is shown in some of a room's views only.
#pragma once

#include "gameplay/views/view.h"

/// Views by their numbers, 1 to 64, a bit each. Masks from the disc fit, too.
using ViewSet = u64;
template <typename... Numbers> constexpr ViewSet viewSet(Numbers... numbers) {
    return ((ViewSet{1} << (numbers - 1)) | ...);
}
constexpr ViewSet ALL_VIEWS = ~ViewSet{0};

constexpr bool hasView(ViewSet views, u8 view) {
    return view >= 1 && view <= 64 && (views >> (view - 1) & 1);
}
/// By the picture that the view shows.
inline bool isViewIn(ViewSet views) {
    return hasView(views, viewGetMappedIndex());
}
