// How many layers of triangles lie on each pixel of video memory, written and asked for by rectangles.
#pragma once

#include "vantic/types.h"

#include <SDL3/SDL_rect.h>
#include <algorithm>
#include <cstring>

class LayerMap {
public:
    static constexpr s32 MOST = 255;

    /// The highest count in the box, which must lie in video memory.
    s32 highest(const SDL_Rect& box) const {
        u8 found = 0;
        for (s32 y = box.y; y < box.y + box.h && found < top_; y++) {
            for (s32 x = box.x; x < box.x + box.w; x++) {
                found = std::max(found, layers_[y][x]);
            }
        }
        return found;
    }
    void fill(const SDL_Rect& box, s32 layers) {
        if (SDL_RectEmpty(&box)) {
            return;
        }
        for (s32 y = box.y; y < box.y + box.h; y++) {
            std::memset(&layers_[y][box.x], layers, static_cast<size_t>(box.w));
        }
        top_ = std::max(top_, static_cast<u8>(layers));
        if (SDL_RectEmpty(&used_)) {
            used_ = box;
        } else {
            SDL_GetRectUnion(&used_, &box, &used_);
        }
    }
    void clear() {
        const SDL_Rect used = used_;
        fill(used, 0);
        used_ = {};
        top_ = 0;
    }

private:
    u8 layers_[512][1024] = {};
    SDL_Rect used_ = {};
    u8 top_ = 0;
};
