// The typewriter text of the loading screen.
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/text/text_draw.h"

namespace {

constexpr u8 CAPTION_NEW_LINE = 254;
constexpr u8 CAPTION_END = 255;
constexpr u8 CAPTION_MARKED = 0x80; // may be hidden
constexpr s32 CAPTION_OT_ENTRY = 4;

enum CaptionPhase : u8 { CAPTION_BEGIN, CAPTION_SHOW, CAPTION_DONE };

// A negative charDelay shows the whole text at once: the cursor jumps to the end marker and the
// wait is the closing one, delayReload. Otherwise the cursor starts at 0 and moves on one code at
// a time.
void _begin(TextStream* stream, s16* framesLeft) {
    stream->cursor = 0;
    *framesLeft = stream->charDelay;
    if (stream->charDelay < 0) {
        while (stream->chars[stream->cursor] != CAPTION_END) {
            stream->cursor++;
        }
        *framesLeft = stream->delayReload;
    }
}

void _drawCell(const TextStream* stream, const TextGlyphCell& cell, s16 x, s16 y) {
    SPRT* sprite = allocPrim<SPRT>();
    SetSprt(sprite);
    SetShadeTex(sprite, 1);
    sprite->r0 = sprite->g0 = sprite->b0 = 128;
    sprite->x0 = x;
    sprite->y0 = y;
    sprite->u0 = static_cast<u8>(cell.u + stream->tpageX % 64);
    sprite->v0 = static_cast<u8>(cell.v + stream->tpageY % 256);
    sprite->clut = GetClut(stream->clutX, stream->clutY);
    sprite->w = static_cast<s16>(cell.width - 1);
    sprite->h = static_cast<s16>(cell.height - 1);
    addPrim(otEntry(CAPTION_OT_ENTRY), sprite);
}

void _draw(const TextStream* stream, bool skipsMarked) {
    s16 x = stream->x;
    s16 y = stream->y;
    for (s32 i = 0; i < stream->cursor; i++) {
        const u8 code = stream->chars[i];
        if (code == CAPTION_NEW_LINE) {
            x = stream->x;
            y = static_cast<s16>(y + stream->lineHeight);
        }
        // Code 0x85 is glyph 5 with the mark set. Line break and end have the high bit too, so the
        // whole code is tested as well as the number.
        const s32 number = code & ~CAPTION_MARKED;
        if (code >= CAPTION_NEW_LINE || number >= TEXT_CAPTION_GLYPHS) {
            continue;
        }
        const TextGlyphCell& cell = stream->glyphs[number];
        const bool isHidden = skipsMarked && code & CAPTION_MARKED;
        if (cell.height && !isHidden) {
            _drawCell(stream, cell, x, y);
        }
        // A hidden glyph still moves the pen, so the rest of the line keeps its place.
        x = static_cast<s16>(x + cell.width);
    }
    // Linked last into the entry, the page is drawn ahead of the sprites, which take their texture
    // from it.
    DR_TPAGE* page = allocPrim<DR_TPAGE>();
    SetDrawTPage(page, 1, 0, GetTPage(0, 1, stream->tpageX, stream->tpageY));
    addPrim(otEntry(CAPTION_OT_ENTRY), page);
}

} // namespace

// Gives 0 while it runs, -1 to report that the whole text is shown, and 1 in calls made after the
// phase has become CAPTION_DONE.
s32 textDrawStream(TextStream* stream, u8* phase, s16* framesLeft, s32 skipMarkedGlyphs) {
    if (*phase == CAPTION_BEGIN) {
        _begin(stream, framesLeft);
        *phase = CAPTION_SHOW;
        return 0;
    }
    if (*phase != CAPTION_SHOW) {
        return 1;
    }
    // The cursor has passed the end marker, so the closing wait is over. Testing for 0 first keeps
    // the read inside the text.
    if (stream->cursor > 0 && stream->chars[stream->cursor - 1] == CAPTION_END) {
        *phase = CAPTION_DONE;
        return 0;
    }
    _draw(stream, skipMarkedGlyphs);
    // From a charDelay of 2 the count goes 1, 0, -1, so the cursor moves in the third call.
    if (--*framesLeft >= 0) {
        return 0;
    }
    if (stream->chars[stream->cursor++] == CAPTION_END) {
        // Whoever shows all at once hears of it only now.
        return stream->charDelay < 0 ? -1 : 0;
    }
    if (stream->chars[stream->cursor] == CAPTION_END) {
        *framesLeft = stream->delayReload;
        return -1;
    }
    *framesLeft = stream->charDelay;
    return 0;
}
