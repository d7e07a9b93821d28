// Widescreen: the picture is drawn a third wider than the display area, squeezed into it, and spread again
// over 16:9 when it is shown. Each display buffer says which columns its picture covers; the view is placed
// inside them, and what they don't cover stays black.
#include "display_aspect.h"
#include "drawing.h"
#include "vantic/libgpu/draw_ops.h"
#include "vantic/video.h"

#include <algorithm>
#include <cmath>

namespace {

// SetWidescreenPicture clamps both moves to this range, so a move of 3.5 columns counts as 2.
constexpr float FURTHEST_FIELD = 2;
/// Rounding must not ask for one more copy of each pixel.
constexpr float PRESCALE_SLACK = 0.001f;

/// Half the width of the 16:9 view, in the picture's columns.
float _halfView(float aspect) {
    // A display 320 wide at 4:3 gives 320 * 16/9 / (4/3) = 426.67 columns, so half is 213.33. The
    // other term caps the view at what fits into the display area once squeezed, however narrow
    // the aspect.
    const float width = static_cast<float>(gGpu.display_size[0]);
    return std::min(width * WIDE_ASPECT / aspect, width / SQUEEZE) / 2;
}

s32 _findPicture(s32 line) {
    for (const s32 slot : {1, 0}) {
        if (gGpu.ws_picture[slot].y == line) {
            return slot;
        }
    }
    return -1;
}

/// The slot for a display buffer: its own, else the free one. Two other buffers both give way.
s32 _takeSlot(s32 y) {
    // A negative y marks a free slot. The caller must fill the slot it gets, as slot 0 may still
    // hold another buffer's picture.
    const auto& pictures = gGpu.ws_picture;
    if (pictures[0].y == y || pictures[1].y == y) {
        return pictures[1].y == y;
    }
    if (pictures[0].y >= 0 && pictures[1].y >= 0) {
        gGpu.ws_picture[1].y = -1;
        return 0;
    }
    return pictures[0].y >= 0;
}

// Stores the picture of the buffer at line y and slides the view only as far as needed to stay
// within left and right. Equal or reversed edges mean that nothing is known of them: the view
// stays centred and gets no black edges.
void SetWidescreenPicture(s32 y, s32 left, s32 right, bool hasField, float fieldX, float fieldY, s32 origin) {
    const s32 slot = _takeSlot(y);
    // Each frame says this. Without a batch, a pending enlargement may wait for the picture that covers it.
    if (gGpu.n_vertices > 0) {
        Draw_FlushBuffer();
    }
    gGpu.ws_centred = gGpu.ws_field = false;

    const s32 width = gGpu.display_size[0], centre = width / 2;
    const s32 half = static_cast<s32>(_halfView(DisplayAspect()));
    // The columns the view has beyond the display area on each side, 213 - 160 = 53 at 4:3. The
    // shift may not exceed it either way.
    const s32 margin = std::max(half - centre, 0);
    fieldX = std::clamp(fieldX, -FURTHEST_FIELD, FURTHEST_FIELD);
    fieldY = std::clamp(fieldY, -FURTHEST_FIELD, FURTHEST_FIELD);

    s32 shift = 0;
    float fieldShift = 0;
    // Only a picture at least as wide as the view leaves room to slide it. A narrower one counts
    // as covering just the display area.
    const bool isShifted = right - left >= 2 * half && left < right;
    if (isShifted) {
        // How far the centred view sticks out of the picture, with its sign. With half = 213,
        // columns 0 to 512 give 0 - (160 - 213) = 53, and -200 to 340 give 340 - 373 = -33. A view
        // that fits gives 0.
        const auto outside = [&](auto from, auto to) {
            const auto low = from - (centre - half), high = to - (centre + half);
            return low > 0 ? low : std::min(high, decltype(high){});
        };
        shift = outside(left, right);
        fieldShift = outside(static_cast<float>(left) + fieldX, static_cast<float>(right) + fieldX);
    } else if (left < right) {
        left = 0;
        right = width;
    }

    WidescreenPicture& picture = gGpu.ws_picture[slot];
    picture = {.y = y,
               .left = left,
               .right = right,
               .shift = std::clamp(shift, -margin, margin),
               .field = hasField,
               .shifted = isShifted,
               .fieldX = 0,
               .fieldY = 0,
               .origin = origin};
    if (hasField) {
        const float most = static_cast<float>(margin);
        // The view follows an edge that moves, and that part must not count twice. For -200 to 340
        // moved by 1, the shift goes from -33 to -32, so 1 - (-32 + 33) = 0 is left to move.
        picture.fieldX = fieldX - (std::clamp(fieldShift, -most, most) - static_cast<float>(picture.shift));
        picture.fieldY = fieldY;
    }
}

/// A widescreen picture as it is shown.
struct View {
    float shift, left, right;
    float fieldX, fieldY; // how far the picture is to be moved
    float drawnX, drawnY; // how far it was, on the grid of its pixels
};

View _view(s32 slot) {
    const WidescreenPicture& picture = gGpu.ws_picture[slot];
    View view = {.shift = static_cast<float>(picture.shift),
                 .left = static_cast<float>(picture.left),
                 .right = static_cast<float>(picture.right),
                 .fieldX = picture.fieldX,
                 .fieldY = picture.fieldY,
                 .drawnX = 0,
                 .drawnY = 0};
    // The drawn move comes from the same rounding that drawing uses, at the current resolution.
    // Both steps stay 0 for a picture without a field.
    WidescreenFieldStep(slot, static_cast<float>(gGpu.internal_res), &view.drawnX, &view.drawnY);
    return view;
}

/// What the picture between two frames takes from both.
View _mean(const View& one, const View& other) {
    const auto mean = [&](float View::*value) { return (one.*value + other.*value) / 2; };
    return {mean(&View::shift),  mean(&View::left),   mean(&View::right), mean(&View::fieldX),
            mean(&View::fieldY), mean(&View::drawnX), mean(&View::drawnY)};
}

// Averages both buffers' views, but only if the other slot is in use and agrees on having a field.
// Otherwise the slot's own view stands.
View _viewBetween(s32 slot) {
    const WidescreenPicture &picture = gGpu.ws_picture[slot], &other = gGpu.ws_picture[slot ^ 1];
    return other.y >= 0 && other.field == picture.field ? _mean(_view(slot), _view(slot ^ 1)) : _view(slot);
}

View _shownView(s32 slot) {
    // A capture takes the slot's own view even while an in-between frame is presented.
    const bool isInBetween = gGpu.interp_present_mid && !gGpu.ws_capture_active;
    return isInBetween ? _viewBetween(slot) : _view(slot);
}

/// The columns that are seen, and those that a view without black edges would show.
struct Span {
    float left, right;
    float fullLeft, fullWidth;
};

// Clips the view to the columns that were drawn and that the picture covers. The full span stays
// unclipped, because it sets the scale at which the rest is shown.
Span _seenSpan(const View& view, bool hasField, bool isShifted, float aspect) {
    const float width = static_cast<float>(gGpu.display_size[0]);
    const float centre = width / 2 + view.shift;
    const float reach = width / SQUEEZE / 2; // more columns than that were never drawn
    float low = centre - reach, high = centre + reach;
    if (view.left < view.right) {
        // The edges of a shifted picture move along with it; those of the plain display area stay
        // put.
        const float moved = isShifted ? view.fieldX : 0;
        low = std::max(low, view.left + moved);
        high = std::min(high, view.right + moved);
    }
    float half = _halfView(aspect);
    if (hasField || centre - half < low || centre + half > high) {
        // Whole columns leave a little room at both ends: 213.33 becomes 213, so a picture from 0
        // to 512 with shift 53 shows exactly 0 to 426.
        half = std::floor(half);
    }
    const float left = std::max(centre - half, low);
    // The right end never falls below the left, so a picture wholly out of view gives an empty
    // span, not a negative one.
    return {left, std::max(left, std::min(centre + half, high)), centre - half, 2 * half};
}

/// One side of a crop: the whole pixels that hold it, and where it lies among them once each is repeated.
struct Cut {
    u32 first, count;
    u32 start, size;
};

// Cuts low to high out of a side of so many pixels. From 10.5 to 20.25 with 4 repeats it takes 11
// pixels from 10 on, then 39 of their 44 copies, starting at copy 2.
Cut _cut(float low, float high, u32 pixels, u32 repeats) {
    const float end = static_cast<float>(pixels), scale = static_cast<float>(repeats);
    low = std::clamp(low, 0.0f, end);
    high = std::clamp(high, low, end);
    const float first = std::floor(low);
    Cut cut = {static_cast<u32>(first), static_cast<u32>(std::ceil(high) - first), 0, 0};
    if (cut.count > 0) {
        const u32 available = cut.count * repeats;
        // Rounding could lead past the last copy: 319.6 of 320 without repeats rounds to start 1
        // of 1. The limits keep the start inside and the size at least 1.
        cut.start = std::min(static_cast<u32>(std::round((low - first) * scale)), available - 1);
        cut.size = std::clamp(static_cast<u32>(std::round((high - low) * scale)), 1u, available - cut.start);
    }
    return cut;
}

// What is queued must still be drawn under the old setting, so the flush comes before the change,
// and only if there is one.
void _change(bool& setting, s32 on) {
    if (setting != (on != 0)) {
        Draw_FlushBuffer();
        setting = on != 0;
    }
}

// Rounds up, so that the later scaling only ever shrinks: 1280 over 320 gives 4, but 1280 over
// 319.5 gives 5. The slack keeps a 4.0001 from becoming 5.
u32 _repeats(float wanted, float available) {
    return static_cast<u32>(std::max(std::ceil(wanted / available - PRESCALE_SLACK), 1.0f));
}

} // namespace

// Returns -1 if the software renderer is in use, else 0, also when nothing changes. Turning it on
// or off forgets both pictures, so they have to be given again.
s32 Vantic_VideoSetWidescreen(s32 on) {
    if (on && UsesSoftware()) {
        return -1;
    }
    if (gGpu.widescreen == (on != 0)) {
        return 0;
    }
    Draw_FlushBuffer();
    gGpu.widescreen = on != 0;
    gGpu.ws_picture[0].y = gGpu.ws_picture[1].y = -1;
    gGpu.ws_centred = false;
    // The sizes go with the textures, so that they don't describe ones that are gone.
    if (!on && gGpu.device) {
        ReleaseTexture(gGpu.prescale_display);
        ReleaseTexture(gGpu.ws_capture);
        gGpu.prescale_width = gGpu.prescale_height = 0;
        gGpu.ws_capture_width = gGpu.ws_capture_height = 0;
    }
    return 0;
}

s32 Vantic_VideoGetWidescreen() {
    return gGpu.widescreen;
}

void Vantic_VideoSetWidescreenDisplayOnly(s32 on) {
    _change(gGpu.ws_display_only, on);
}

void Vantic_VideoSetWidescreenNativePolygons(s32 on) {
    _change(gGpu.ws_native_polygons, on);
}

void Vantic_VideoSetWidescreenCentred(s32 on) {
    _change(gGpu.ws_centred, on);
}

void Vantic_VideoSetWidescreenField(s32 on) {
    _change(gGpu.ws_field, on);
}

void Vantic_VideoSetWidescreenPicture(s32 y, s32 left, s32 right) {
    SetWidescreenPicture(y, left, right, false, 0, 0, 0);
}

void Vantic_VideoSetWidescreenPictureShifted(s32 y, s32 left, s32 right, float fieldX, float fieldY,
                                             s32 origin) {
    SetWidescreenPicture(y, left, right, true, fieldX, fieldY, origin);
}

// Finds the picture being drawn by the top line of the drawing area, which must lie within a
// display's height from the picture's y. Returns -1 when it lies in neither, as for drawing off
// screen.
s32 WidescreenDrawPicture() {
    const s32 top = gGpu.draw_area_start[1];
    for (s32 slot = 0; slot < 2; slot++) {
        const s32 y = gGpu.ws_picture[slot].y;
        if (y >= 0 && y <= top && top < y + gGpu.display_size[1]) {
            return slot;
        }
    }
    return -1;
}

// Rounds a picture's move to whole pixels of the squeezed picture at the given scale. Gives 0 for
// both without a slot, a picture or a field.
void WidescreenFieldStep(s32 slot, float scale, float* x, float* y) {
    *x = *y = 0;
    if (slot < 0 || gGpu.ws_picture[slot].y < 0 || !gGpu.ws_picture[slot].field) {
        return;
    }
    const WidescreenPicture& picture = gGpu.ws_picture[slot];
    // Rounding is done relative to this column, so the grid shifts with the view. With origin 0, a
    // move of 2 at scale 1 is 1.5 squeezed pixels, rounded to 2, which is 2.67 columns; at scale 4
    // it is exactly 6.
    const float origin = static_cast<float>(picture.shift + picture.origin);
    const float step = SQUEEZE * scale;
    *x = origin + std::round((picture.fieldX - origin) * step) / step;
    *y = std::round(picture.fieldY * scale) / scale;
}

void WidescreenStepBetween(s32 slot, float* shift, float* x, float* y) {
    const View view = slot < 0 ? View{} : _viewBetween(slot);
    *shift = view.shift;
    *x = view.drawnX;
    *y = view.drawnY;
}

// Turns a blit of the display area into one that spreads its picture over 16:9, for the buffer at
// the given line. Changes both regions of the blit and may record a prescaling blit first. An
// empty source leaves everything as it was.
void FitWidescreenPicture(SDL_GPUBlitInfo* blit, SDL_GPUCommandBuffer* commands, float aspect, s32 line) {
    const SDL_GPUBlitRegion source = blit->source;
    if (source.w == 0 || source.h == 0) {
        return;
    }
    const s32 slot = _findPicture(line);
    const bool hasField = slot >= 0 && gGpu.ws_picture[slot].field;
    const View view = slot >= 0 ? _shownView(slot) : View{};
    const Span span = _seenSpan(view, hasField, slot >= 0 && gGpu.ws_picture[slot].shifted, aspect);

    SDL_FRect place;
    FitGameToWindow(&place, WIDE_ASPECT, static_cast<s32>(blit->destination.w),
                    static_cast<s32>(blit->destination.h));
    const float width = static_cast<float>(gGpu.display_size[0]);
    const float sourceWidth = static_cast<float>(source.w), sourceHeight = static_cast<float>(source.h);
    const float trim = hasField && source.h >= 3 ? 1 : 0; // a moved picture lacks an edge
    // Counted for the full view, not the seen part, so black edges don't change the size of a
    // pixel.
    const u32 kx = _repeats(place.w, span.fullWidth * SQUEEZE / width * sourceWidth);
    const u32 ky = _repeats(place.h, sourceHeight - 2 * trim);

    float left = 0, right = sourceWidth;
    if (span.left < span.right) {
        // Squeezing takes the view's centre, width / 2 + shift, to width / 2. Solving x = (x -
        // width / 2 - shift) * 3/4 + width / 2 gives this column: 160 without a shift, 1 with a
        // shift of 53.
        const float fixed = width / 2 - 3 * view.shift; // where squeezing moved nothing
        // What rounding left of the move is made up here by reading the source a fraction of a
        // pixel further along.
        const float lag = view.fieldX - view.drawnX;
        const auto sourceColumn = [&](float x) {
            return ((x - lag - fixed) * SQUEEZE + fixed) * sourceWidth / width;
        };
        // Both ends are rounded before the width is taken. Columns 0 to 320 of a view from -53,
        // 426 wide, land on 159 and 1121 of 1280, so the width is 962.
        const auto column = [&](float x) {
            return std::round((x - span.fullLeft) / span.fullWidth * place.w);
        };
        left = sourceColumn(span.left);
        right = sourceColumn(span.right);
        place = {place.x + column(span.left), place.y, column(span.right) - column(span.left), place.h};
    }
    blit->destination.x = static_cast<u32>(place.x);
    blit->destination.y = static_cast<u32>(place.y);
    blit->destination.w = static_cast<u32>(place.w);
    blit->destination.h = static_cast<u32>(place.h);
    const float rise = (view.fieldY - view.drawnY) * static_cast<float>(Vantic_VideoGetInternalResolution());
    PrescaleWidescreen(&blit->source, commands, &source, left, trim - rise, right, sourceHeight - trim - rise,
                       kx, ky);
}

// Narrows a region to a crop with fractional edges by repeating its pixels first, so that the crop
// can start between two. An empty crop gives back the whole region. The command buffer must have
// no pass open, as SDL allows no blit inside one.
void PrescaleWidescreen(SDL_GPUBlitRegion* out, SDL_GPUCommandBuffer* commands, const SDL_GPUBlitRegion* in,
                        float left, float top, float right, float bottom, u32 kx, u32 ky) {
    const SDL_GPUBlitRegion whole = *in;
    *out = whole;
    kx = std::max(kx, 1u);
    ky = std::max(ky, 1u);
    Cut x = _cut(left, right, whole.w, kx), y = _cut(top, bottom, whole.h, ky);
    if (x.count == 0 || y.count == 0) {
        return;
    }
    // The texture is sized for the whole region, not the crop, so a scrolling crop doesn't change
    // its size. If it can't be had, the crop falls back to whole pixels.
    const bool isRepeated =
        (kx > 1 || ky > 1) &&
        EnsureTexture(gGpu.prescale_display, gGpu.prescale_width, gGpu.prescale_height, whole.w * kx,
                      whole.h * ky, SDL_GPU_TEXTUREUSAGE_SAMPLER | SDL_GPU_TEXTUREUSAGE_COLOR_TARGET);
    if (isRepeated) {
        SDL_GPUBlitInfo blit = {};
        blit.source = whole;
        // Only the pixels the crop touches are copied, to the texture's corner. Nearest filtering
        // at a whole factor repeats each one exactly.
        blit.source.x += x.first;
        blit.source.y += y.first;
        blit.source.w = x.count;
        blit.source.h = y.count;
        blit.destination.texture = gGpu.prescale_display;
        blit.destination.w = x.count * kx;
        blit.destination.h = y.count * ky;
        blit.load_op = SDL_GPU_LOADOP_DONT_CARE;
        blit.filter = SDL_GPU_FILTER_NEAREST;
        SDL_BlitGPUTexture(commands, &blit);
        *out = blit.destination;
    } else {
        // The first cut counted in repeated pixels, which don't exist here.
        x = _cut(left, right, whole.w, 1);
        y = _cut(top, bottom, whole.h, 1);
        out->x += x.first;
        out->y += y.first;
    }
    out->x += x.start;
    out->y += y.start;
    out->w = x.size;
    out->h = y.size;
}
