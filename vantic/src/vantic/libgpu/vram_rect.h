// How rectangles of the video memory are tested and limited, alike in every back end.
#pragma once

#include "vantic/libgpu.h"

#include <algorithm>

/// True for a rectangle that has an area, none of it outside video memory.
constexpr bool isInsideVram(const RECT& rect) {
    return rect.x >= 0 && rect.y >= 0 && rect.w > 0 && rect.h > 0 && rect.x + rect.w <= VRAM_WIDTH &&
           rect.y + rect.h <= VRAM_HEIGHT;
}

/// The part of a rectangle that lies in video memory; columns and rows up to the end, exclusive.
struct ClippedRect {
    s32 left, top, right, bottom;

    explicit constexpr ClippedRect(const RECT& rect)
        : left(std::clamp<s32>(rect.x, 0, VRAM_WIDTH)), top(std::clamp<s32>(rect.y, 0, VRAM_HEIGHT)),
          right(std::clamp<s32>(rect.x + rect.w, 0, VRAM_WIDTH)),
          bottom(std::clamp<s32>(rect.y + rect.h, 0, VRAM_HEIGHT)) {}

    constexpr bool empty() const { return left >= right || top >= bottom; }
};

/// A copy within video memory.
struct VramMove {
    s32 x, y, toX, toY, w, h;
};

/// Positions are brought into video memory first, then the size is cut to what fits at both.
constexpr VramMove limitMove(const RECT& from, s32 toX, s32 toY) {
    VramMove move = {std::clamp<s32>(from.x, 0, VRAM_WIDTH - 1),
                     std::clamp<s32>(from.y, 0, VRAM_HEIGHT - 1),
                     std::clamp(toX, 0, VRAM_WIDTH - 1),
                     std::clamp(toY, 0, VRAM_HEIGHT - 1),
                     0,
                     0};
    move.w = std::clamp<s32>(from.w, 0, VRAM_WIDTH - std::max(move.x, move.toX));
    move.h = std::clamp<s32>(from.h, 0, VRAM_HEIGHT - std::max(move.y, move.toY));
    return move;
}
