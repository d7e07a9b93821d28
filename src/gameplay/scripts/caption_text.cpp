// Lays a caption's text out and draws it.
#include "gameplay/scripts/caption_text.h"

#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"

#include <algorithm>

// Four cells side by side, 16 texels apart. An icon code picks one with its two lowest bits.
TextGlyphCell gCapInlineIconCells[4] = {
    {0, 192, 13, 14}, {16, 192, 13, 14}, {32, 192, 13, 14}, {48, 192, 13, 14}};

namespace {

constexpr s32 SPACER_WIDTH = 3, ICON_WIDTH = 16;
constexpr s32 LINE_GAP = 2;
constexpr s32 END_LINE_ADVANCE = 13; // below the last line
constexpr s32 LEFT_BIAS = 5;
constexpr s32 CENTER_X = DISPLAY_WIDTH / 2, CENTER_Y = DISPLAY_HEIGHT / 2;

// The box lies in the farther entry, so that it is drawn before the text. Within an entry the
// order is reversed: what is added last is drawn first.
constexpr s32 BOX_ENTRY = 3, TEXT_ENTRY = 2;
constexpr u32 BOX_DRAW_MODE = 0xE100020A; // half background, half box; dithered
constexpr u16 TITLE_CLUT = 0x3D93, GLYPH_CLUT = 0x3D50, ICON_CLUT = 0x3C00;
constexpr u16 ICON_PAGE = 0x1E;
// Blend bits of a texture page. They are combined with a page from _glyphPage(), which leaves both
// clear.
constexpr u16 PAGE_ADDS = 0x20, PAGE_SUBTRACTS = 0x40;
constexpr u8 GLYPH_SHADE = 0x70;

constexpr u8 CARET_DELAY_DRAWS = 30;
constexpr u8 CARET_LEVEL_MIN = 8, CARET_LEVEL_MAX = 15;

/// What stands before a line break, or before the text's end.
struct Line {
    // The height includes the gap, so even a line without glyphs is 2 high.
    s32 width, height;
    const u16* next; // null behind the last one
};

bool _isGlyph(u16 code) {
    return code < CAP_CAPTION_TEXT_SPECIAL;
}
bool _isKind(u16 code, u16 kind) {
    return (code & CAP_CAPTION_TEXT_KIND_MASK) == kind;
}

// The palette bits are masked off: 0x0C01 is cell 1 with palette 3.
const TextGlyphCell& _cell(const CapCaption& caption, u16 code) {
    return caption.glyphs[code & CAP_CAPTION_TEXT_GLYPH_INDEX_MASK];
}

// Measures up to the next break or the end. Choice codes take no room. Glyphs of 11 and 6 with a
// spacer between them give 10 + 3 + 5 = 18, and the tallest cell sets the height.
Line _measure(const CapCaption& caption, const u16* code) {
    Line line = {0, LINE_GAP, nullptr};
    for (; *code != CAP_CAPTION_TEXT_END; code++) {
        if (*code == CAP_CAPTION_TEXT_LINE_BREAK) {
            line.next = code + 1;
            return line;
        }
        if (*code == CAP_CAPTION_TEXT_SPACER) {
            line.width += SPACER_WIDTH;
        } else if (_isKind(*code, CAP_CAPTION_TEXT_ICON)) {
            line.width += ICON_WIDTH;
        } else if (_isGlyph(*code)) {
            const TextGlyphCell& cell = _cell(caption, *code);
            // Neighbouring cells overlap by one column; _drawText() moves its pen by the same
            // amount, and the two must agree or lines would no longer be centred.
            line.width += cell.width - 1;
            line.height = std::max(line.height, cell.height + LINE_GAP);
        }
    }
    return line;
}

/// Only lines that end with a break are centred.
s16 _lineLeft(const Line& line) {
    // A width of 18 gives (320 - 18) / 2 - 5 - 160 = -14. A line without a break counts as 0 wide
    // and starts at -5.
    const s32 width = line.next ? line.width : 0;
    return static_cast<s16>((DISPLAY_WIDTH - width) / 2 - LEFT_BIAS - CENTER_X);
}

// --- Primitives

struct Place {
    s32 x, bottom; // from the screen's centre, without its shake
};

template <typename Quad>
void _setCell(Quad* quad, const TextGlyphCell& cell, Place place, u16 clut, u16 page) {
    // The shake is taken off here, so callers pass places without it. Cells stand on their bottom
    // line, which lets glyphs of different heights share a baseline.
    const s32 bottom = place.bottom - gDisplayState.vramYOffset;
    quad->x0 = quad->x2 = static_cast<s16>(place.x);
    quad->x1 = quad->x3 = static_cast<s16>(place.x + cell.width);
    quad->y0 = quad->y1 = static_cast<s16>(bottom - cell.height);
    quad->y2 = quad->y3 = static_cast<s16>(bottom);
    quad->u0 = quad->u2 = cell.u;
    quad->u1 = quad->u3 = static_cast<u8>(cell.u + cell.width);
    quad->v0 = quad->v1 = cell.v;
    quad->v2 = quad->v3 = static_cast<u8>(cell.v + cell.height);
    quad->clut = clut;
    quad->tpage = page;
}

void _drawPicture(const TextGlyphCell& cell, Place place, u16 clut, u16 page) {
    POLY_FT4* const quad = allocPrim<POLY_FT4>();
    SetPolyFT4(quad);
    SetShadeTex(quad, 1);
    quad->r0 = quad->g0 = quad->b0 = 128;
    _setCell(quad, cell, place, clut, page);
    addPrim(otEntry(TEXT_ENTRY), quad);
}

/// Twice: what lies below is darkened first, then the glyph is added.
void _drawGlyph(const TextGlyphCell& cell, Place place, u16 clut, u16 page) {
    // Added in the opposite order of drawing: the subtracting quad goes in last and is therefore
    // drawn first.
    for (const u16 blend : {PAGE_ADDS, PAGE_SUBTRACTS}) {
        POLY_GT4* const quad = allocPrim<POLY_GT4>();
        SetPolyGT4(quad);
        SetSemiTrans(quad, 1);
        SetShadeTex(quad, 1);
        quad->r0 = quad->g0 = quad->b0 = quad->r1 = quad->g1 = quad->b1 = GLYPH_SHADE;
        quad->r2 = quad->g2 = quad->b2 = quad->r3 = quad->g3 = quad->b3 = GLYPH_SHADE;
        _setCell(quad, cell, place, clut, page | blend);
        addPrim(otEntry(TEXT_ENTRY), quad);
    }
}

// Relative to the screen's centre and still without the shake. The title stands on this same line.
s32 _boxTop(const CapCaption& caption) {
    return caption.bottomBaselineY - caption.blockHeight - CENTER_Y + 1;
}

/// Drawn twice, so that a quarter of the background shines through.
void _drawBox(const CapCaption& caption) {
    const s32 shake = gDisplayState.vramYOffset;
    // Each pass leaves half of what is below, and half of a half is a quarter.
    for (s32 i = 0; i != 2; i++) {
        POLY_G4* const box = allocPrim<POLY_G4>();
        SetPolyG4(box);
        SetSemiTrans(box, 1);
        box->r0 = box->g0 = box->b0 = box->r1 = box->g1 = box->b1 = 0;
        // The corners 2 and 3 are the lower ones, so the box runs from black at the top to a dark
        // green.
        box->r2 = box->r3 = 0;
        box->g2 = box->g3 = 64;
        box->b2 = box->b3 = 32;
        // Both edges move in alike as the text gets narrower: a blockLeftX of 146 gives -21 and
        // 25.
        box->x0 = box->x2 = static_cast<s16>(caption.blockLeftX - 167);
        box->x1 = box->x3 = static_cast<s16>(171 - caption.blockLeftX);
        box->y0 = box->y1 = static_cast<s16>(_boxTop(caption) - shake);
        box->y2 = box->y3 = static_cast<s16>(caption.bottomBaselineY - CENTER_Y + 1 - shake);
        addPrim(otEntry(BOX_ENTRY), box);
    }
    // A quad without texture has no page of its own and takes its blending from the current draw
    // mode. So the mode is added last, which puts it before both boxes.
    DR_TPAGE* const mode = allocPrim<DR_TPAGE>();
    mode->len = 1;
    mode->code[0] = BOX_DRAW_MODE;
    addPrim(otEntry(BOX_ENTRY), mode);
}

struct Point {
    s32 x, y;
    s32 grey;
};

void _drawTriangle(const Point (&corners)[3]) {
    POLY_G3* const triangle = allocPrim<POLY_G3>();
    SetPolyG3(triangle);
    const auto [a, b, c] = corners;
    triangle->r0 = triangle->g0 = triangle->b0 = static_cast<u8>(a.grey);
    triangle->r1 = triangle->g1 = triangle->b1 = static_cast<u8>(b.grey);
    triangle->r2 = triangle->g2 = triangle->b2 = static_cast<u8>(c.grey);
    triangle->x0 = static_cast<s16>(a.x), triangle->y0 = static_cast<s16>(a.y);
    triangle->x1 = static_cast<s16>(b.x), triangle->y1 = static_cast<s16>(b.y);
    triangle->x2 = static_cast<s16>(c.x), triangle->y2 = static_cast<s16>(c.y);
    addPrim(otEntry(TEXT_ENTRY), triangle);
}

// Turns one step early, because the direction is chosen from the level before the step: 14 rising
// becomes 15 and then falls, 9 falling becomes 8 and then rises. A full round takes 14 calls.
void _stepPulse(CapCaption& caption) {
    const u8 level = caption.caretLevel;
    caption.caretLevel = static_cast<u8>(level + (caption.caretFalls ? -1 : 1));
    caption.caretFalls = caption.caretFalls ? level > CARET_LEVEL_MIN + 1 : level >= CARET_LEVEL_MAX - 1;
}

struct Greys {
    s32 tip, edge;
};

/// The caret and the pointer of a choice share their pulse.
Greys _pulse(CapCaption& caption) {
    // Lifts a level that has yet to begin, 0, to the lowest one. Level 15 gives greys of 128 and
    // 192, level 8 gives 68 and 102. Each call moves the level on by one.
    caption.caretLevel = std::max(caption.caretLevel, CARET_LEVEL_MIN);
    const s32 level = caption.caretLevel;
    _stepPulse(caption);
    return {level * 128 / 15, level * 192 / 15};
}

void _drawCaret(CapCaption& caption) {
    if (caption.record->trigger & CAP_SEQUENCE_INSTANT_TEXT) {
        return;
    }
    // Counts draws of the finished text, not frames since the caption began, because the caret is
    // not reached before the text is complete.
    if (caption.caretDelayDraws) {
        caption.caretDelayDraws--;
        return;
    }
    // The fields are unsigned but hold places left of or above the centre too; the cast brings the
    // sign back, so 0xFFFA is -6.
    const s32 left = static_cast<s16>(caption.caretLeftX), tip = static_cast<s16>(caption.caretTipY);
    const Greys greys = _pulse(caption);
    _drawTriangle({{left + 3, tip, greys.tip}, {left, tip - 7, greys.edge}, {left + 7, tip - 7, greys.edge}});
}

/// Points at the answer that begins at the pen.
void _drawPointer(CapCaption& caption, s32 penX, s32 baseline) {
    const s32 bottom = baseline - gDisplayState.vramYOffset;
    const Greys greys = _pulse(caption);
    _drawTriangle({{penX - 2, bottom - 7, greys.tip},
                   {penX - 8, bottom - 11, greys.edge},
                   {penX - 8, bottom - 3, greys.edge}});
}

// Packs the page as the GPU wants it: x in steps of 64, then bit 8 and bit 9 of y. A page at 384,
// 0 becomes 6, and with the two blends 0x26 and 0x46.
u16 _glyphPage(const CapCaption& caption) {
    const s32 x = caption.texturePageX, y = caption.texturePageY;
    return static_cast<u16>((y >> 4 & 0x10) | (x >> 6 & 0xF) | (y & 0x200) << 2);
}

/// True once the text has been drawn to its end.
bool _drawText(CapCaption& caption, CapCaptionView& view) {
    const u16 page = _glyphPage(caption);
    const u16* code = caption.record->textRef.text;
    // CAP_CAPTION_ALL_CODES would put the end far outside, so it is cut to 65535 codes. The end
    // code stops the loop before that.
    const u16* const end = code + std::min<s32>(view.codes, 0xFFFF);
    s32 choice = 0;
    s32 baseline = caption.firstBaselineY - CENTER_Y;
    s16 pen = _lineLeft(_measure(caption, code));
    for (; code != end && *code != CAP_CAPTION_TEXT_END; code++) {
        if (*code == CAP_CAPTION_TEXT_SPACER) {
            pen += SPACER_WIDTH;
        } else if (*code == CAP_CAPTION_TEXT_LINE_BREAK) {
            // Noted at each break before the pen moves to the next line, so the last break that is
            // drawn decides: the caret stands behind the last line.
            caption.caretTipY = static_cast<u16>(baseline - 2);
            caption.caretLeftX = static_cast<u16>(pen + 4);
            const Line next = _measure(caption, code + 1);
            // A baseline is the bottom of its line, so the step down is the height of the line
            // that follows, not of the one just left.
            baseline += next.next ? next.height : END_LINE_ADVANCE;
            pen = _lineLeft(next);
        } else if (_isKind(*code, CAP_CAPTION_TEXT_ICON)) {
            const TextGlyphCell& cell = gCapInlineIconCells[*code & 3];
            _drawPicture(cell, {pen, baseline + 1}, ICON_CLUT, ICON_PAGE);
            pen += cell.width;
        } else if (_isKind(*code, CAP_CAPTION_TEXT_CHOICE)) {
            // Answers are counted from 0 in the order of the text. A view with -1 matches none of
            // them and shows no pointer.
            if (choice++ == view.choice) {
                _drawPointer(caption, pen, baseline);
            }
        } else if (_isGlyph(*code)) {
            const TextGlyphCell& cell = _cell(caption, *code);
            // Palettes lie side by side, so the two palette bits are simply added to the first
            // one.
            _drawGlyph(cell, {pen, baseline}, static_cast<u16>(GLYPH_CLUT + (*code >> 10 & 3)), page);
            pen += cell.width - 1;
        }
    }
    view.penX = pen;
    view.baselineY = static_cast<s16>(baseline);
    // False when the view's limit came first. A limit that falls exactly on the end code counts as
    // complete.
    return *code == CAP_CAPTION_TEXT_END;
}

} // namespace

// The search begins behind the given record, which may thus have the key itself. It must not be
// the sequence's end, since the first step would leave the sequence.
const CapSequenceRecord* capCaptionFindRecord(const CapSequenceRecord* record, s32 key) {
    do {
        record++;
    } while (!capCaptionIsEnd(record) && record->key != key);
    return record;
}

void capCaptionSelect(CapCaption* caption, const CapSequenceRecord* record, s32 bottomBaselineY) {
    caption->record = record;
    caption->caretDelayDraws = CARET_DELAY_DRAWS;
    // The old layout stays in place here; drawing checks the record before it uses any of it.
    if (!record || capCaptionIsEnd(record)) {
        return;
    }
    s32 widest = 0, height = 0, firstHeight = 0;
    for (const u16* code = record->textRef.text; code;) {
        const Line line = _measure(*caption, code);
        if (line.next) {
            widest = std::max(widest, line.width);
            // The total is 0 just before the first line is added, as no line is lower than the
            // gap.
            firstHeight = height ? firstHeight : line.height;
            height += line.height;
        }
        code = line.next;
    }
    caption->bottomBaselineY = static_cast<s16>(bottomBaselineY);
    // The last line rests on the bottom baseline and the first is found by going back over the
    // others: heights of 16 and 11 give 208 - (27 - 16) = 197.
    caption->firstBaselineY = static_cast<s16>(bottomBaselineY - (height - firstHeight));
    caption->blockLeftX = static_cast<s16>((DISPLAY_WIDTH - widest) / 2 - LEFT_BIAS);
    caption->blockHeight = static_cast<s16>(height);
}

void capCaptionDrawPart(CapCaption* caption, CapCaptionView* view) {
    const CapSequenceRecord* const record = caption->record;
    if (!record || capCaptionIsEnd(record)) {
        return;
    }
    _drawBox(*caption);
    // Titles are glyph cells counted from 1, since 0 means none.
    if (const u8 title = record->control.text.title) {
        _drawPicture(caption->glyphs[title - 1], {caption->blockLeftX - 167, _boxTop(*caption)}, TITLE_CLUT,
                     _glyphPage(*caption) | PAGE_ADDS);
    }
    // The text has to be drawn before the caret, because it is what places the caret.
    if (_drawText(*caption, *view)) {
        _drawCaret(*caption);
    }
}

void capCaptionDraw(CapCaption* caption) {
    CapCaptionView whole = {CAP_CAPTION_ALL_CODES, -1, 0, 0};
    capCaptionDrawPart(caption, &whole);
}
