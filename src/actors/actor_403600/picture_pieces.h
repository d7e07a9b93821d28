// Pieces of the picture drawn so far, laid over it again a little aside: frameCaptureQueue() has copied it.
#pragma once

#include "gameplay/views/frame_capture.h"
#include "main/frame/display.h"
#include "vantic/libgpu.h"

#include <algorithm>

/// More than the frame's own memory has room for. What was taken in the last frame is still being drawn.
template <s32 COUNT> struct PicturePieces {
    POLY_FT4 pieces[2][COUNT];
    s32 taken;
    u32 frame;  // gDisplayState.animFrame
    s32 buffer; // a menu has the room drawn again in the same frame, into the other one

    /// Null when so many aren't left.
    POLY_FT4* take(s32 count) {
        if (frame != gDisplayState.animFrame || buffer != gDisplayState.otBuffer) {
            frame = gDisplayState.animFrame;
            buffer = gDisplayState.otBuffer;
            taken = 0;
        }
        if (taken + count > COUNT) {
            return nullptr;
        }
        taken += count;
        return &pieces[buffer][taken - count];
    }
};

/// A corner on the screen, and the point of the copy that it shows.
struct PictureCorner {
    s16 x, y;
    s16 u, v;
};

/// Shows what lies `right` and `down` of it. At the picture's edge the corner gives way instead.
inline PictureCorner pictureCorner(s32 x, s32 y, s32 right, s32 down) {
    constexpr s32 MIDDLE_X = DISPLAY_WIDTH / 2, MIDDLE_Y = DISPLAY_HEIGHT / 2;
    const s32 u = x + right + MIDDLE_X, v = y + down + MIDDLE_Y;
    const s32 insideU = std::clamp(u, 0, DISPLAY_WIDTH - 1), insideV = std::clamp(v, 0, DISPLAY_HEIGHT - 1);
    return {static_cast<s16>(u == insideU ? x : insideU - MIDDLE_X - right),
            static_cast<s16>(v == insideV ? y : insideV - MIDDLE_Y - down), static_cast<s16>(insideU),
            static_cast<s16>(insideV)};
}

/// Row by row. The copy is wider than a texture page: each piece takes the one that holds all of it.
inline void picturePieceSet(POLY_FT4& piece, const PictureCorner& a, const PictureCorner& b,
                            const PictureCorner& c, const PictureCorner& d) {
    constexpr s32 PAGE_STEP = 64, PAGE_END = 256;
    const auto [least, most] = std::minmax({a.u, b.u, c.u, d.u});
    const s32 page = least >= PAGE_STEP || most >= PAGE_END ? PAGE_STEP : 0;
    SetPolyFT4(&piece);
    SetShadeTex(&piece, 1);
    piece.clut = 0;
    piece.tpage = GetTPage(TEXELS_15_BIT, 0, FRAME_CAPTURE_X + page, FRAME_CAPTURE_Y);
    piece.x0 = a.x, piece.y0 = a.y, piece.u0 = static_cast<u8>(a.u - page), piece.v0 = static_cast<u8>(a.v);
    piece.x1 = b.x, piece.y1 = b.y, piece.u1 = static_cast<u8>(b.u - page), piece.v1 = static_cast<u8>(b.v);
    piece.x2 = c.x, piece.y2 = c.y, piece.u2 = static_cast<u8>(c.u - page), piece.v2 = static_cast<u8>(c.v);
    piece.x3 = d.x, piece.y3 = d.y, piece.u3 = static_cast<u8>(d.u - page), piece.v3 = static_cast<u8>(d.v);
}
