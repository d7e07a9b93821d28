// Draws lines of text as sprites, one or two a character. Escapes in the text change its colour, font, place
// and style.
#include "main/text/text_fonts.h"

#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/prim_fields.h"
#include "main/frame/screen_overlay.h"
#include "main/text/ui.h"

#include <algorithm>

namespace {

constexpr s32 LINE_HEIGHT = 15;
constexpr s32 LINE_BYTES = 256;
/// Where texts without a panel go.
constexpr s32 FREE_TEXT_OT_ENTRY = 4;
/// Panels count from the line's bottom.
constexpr s32 PANEL_BASELINE_Y = -3;

// `row` is added to a glyph's v when it is drawn; it has to change together with the glyph table.
struct Font {
    const FontGlyph* glyphs;
    s32 count;
    u8 row;
};
constexpr Font _gLargeFont = {_gFontGlyphsLarge.glyphs, FONT_GLYPHS, FONT_LARGE_ROW};
constexpr Font _gMediumFont = {_gFontGlyphsMedium.glyphs, FONT_GLYPHS, FONT_MEDIUM_ROW};
constexpr Font _gSmallFont = {_gFontGlyphsSmall.glyphs, FONT_SMALL_GLYPHS, FONT_SMALL_ROW};

enum GlyphTable : s8 { GLYPH_TABLE_MEDIUM = 0, GLYPH_TABLE_LARGE = 4, GLYPH_TABLE_SMALL = 5 };

// Any number but those of the medium and small fonts gives the large one.
const Font& _fontOf(s8 glyphTable) {
    switch (glyphTable) {
    case GLYPH_TABLE_MEDIUM:
        return _gMediumFont;
    case GLYPH_TABLE_SMALL:
        return _gSmallFont;
    default:
        return _gLargeFont;
    }
}

/// A font that lacks the character shows a space.
const FontGlyph& _glyphOf(const Font& font, u8 character) {
    // The index must not be negative: _readStep() drops bytes below FONT_FIRST_CODE before they
    // get here.
    const s32 index = character - FONT_FIRST_CODE;
    return font.glyphs[index < font.count ? index : 0];
}

u8 _lowerCase(u8 letter) {
    return letter >= 'A' && letter <= 'Z' ? static_cast<u8>(letter - 'A' + 'a') : letter;
}

// --- Reading a line

struct TextStep {
    u8 escape; // its letter, 0 for a character
    u8 value;  // the character, or the escape's argument
};

// These escapes take the one byte that follows them. _readStep() drops the backslash before other
// letters, except for n, which ends the line.
bool _hasArgument(u8 escape) {
    return escape == 'b' || escape == 'c' || escape == 'd' || escape == 's' || escape == 'u' || escape == 'w';
}

/// False at the line's end. Of a sequence that the text's end cuts off nothing is left.
bool _readStep(const u8** text, TextStep* step) {
    for (;;) {
        const u8 byte = *(*text);
        if (byte == 0 || byte == '\n' || byte == '\r') {
            return false;
        }
        ++*text;
        if (byte == '\\') {
            const u8 letter = _lowerCase(**text);
            if (letter == 'n') {
                return false;
            }
            if (!_hasArgument(letter)) {
                continue; // the letter is text
            }
            ++*text;
            // The text ends where the argument should be. The pointer stays on the terminator, so
            // nothing behind it is read.
            if (!**text) {
                return false;
            }
            *step = {letter, *(*text)++};
            return true;
        }
        if (byte >= FONT_FIRST_CODE) {
            *step = {0, byte};
            return true;
        }
    }
}

/// The request's own font decides how far it moves the pen, whatever the text has chosen since.
class Kerning {
public:
    explicit Kerning(const TextDrawReq& request) : mPixels(request.glyphTable == GLYPH_TABLE_SMALL ? 1 : 2) {}

    // Gives how far the pen moves back before this glyph. The right class of the glyph before and
    // the left class of this one are added modulo 256; a sum of 0, 1 or 255 means no kerning.
    // Classes 254 and 3 make 1 and move nothing, 2 and 3 make 5 and move 2 pixels, or 1 in the
    // small font. Each call remembers the glyph, so call it once per character, in order.
    s32 before(const FontGlyph& glyph) {
        const u8 distance = static_cast<u8>(mPreviousClass + glyph.leftKerningClass);
        mPreviousClass = glyph.rightKerningClass;
        return distance == 0 || distance == 1 || distance == 255 ? 0 : mPixels;
    }

private:
    s32 mPixels;
    u8 mPreviousClass = 0;
};

s32 _advance(const FontGlyph& glyph) {
    return glyph.widthMinusOne + glyph.xOffset + glyph.advanceExtraX;
}

// --- Glyphs by draw mode

enum TextDrawMode : s8 {
    TEXT_OUTLINED = 1,
    TEXT_OUTLINED_SINGLE_ENTRY = 2,
    TEXT_TRANSLUCENT_OUTLINED = 3,
    TEXT_OUTLINE = 4,
    TEXT_IMMEDIATE = 16,
};

// A CLUT id holds the row above bit 6 and the column in steps of 16 pixels below it. Palette 0 is
// at column 976 of row 511: 511 << 6 | 61 = 0x7FFD. The next palettes lie to its right.
constexpr u16 _clut(s32 palette) {
    return static_cast<u16>(511 << 6 | (976 / 16 + palette));
}
constexpr u16 CLUT_FILL = _clut(0);
constexpr u16 CLUT_TRANSLUCENT_OUTLINE = _clut(1);
constexpr u16 CLUT_OUTLINE = _clut(2);

// The page number has x / 64 in its low four bits and y / 256 in bit 4. The commands below add the
// blend mode from bit 5 up, which is how semi-transparent sprites learn whether to add or
// subtract.
constexpr u32 FONT_PAGE = FONT_PAGE_X / 64 | FONT_PAGE_Y / 256 << 4;
constexpr u32 PAGE_ADDITIVE = GPU_DRAW_MODE | GPU_DRAW_MODE_DITHER | BLEND_ADD << 5 | FONT_PAGE;
constexpr u32 PAGE_SUBTRACTIVE = GPU_DRAW_MODE | GPU_DRAW_MODE_DITHER | BLEND_SUBTRACT << 5 | FONT_PAGE;

// The primitive's code sits in the top byte, so a 24-bit colour can be ORed in below it. That is
// why textDrawString() masks the request's colour.
enum SpriteCode : u32 {
    SPRITE_FILL = 0x64000000,
    SPRITE_TRANSLUCENT_FILL = 0x66000000,
    SPRITE_OUTLINE = 0x67000000, // semi-transparent, with the texture's own colours
};

// Immediate mode sends these two straight to the GPU instead of linking them into an ordering
// table; the sprite is filled anew for each glyph.
DR_TPAGE _gTextImmediateTexturePage;
SPRT _gTextImmediateGlyphSprite;

void _setSprite(SPRT* sprite, const TextDrawReq& pen, const FontGlyph& glyph, u32 codeAndColor, u16 clut) {
    // Four words follow the tag: colour and code, position, texture with CLUT, and size.
    sprite->len = 4;
    setPrimColor(sprite, codeAndColor);
    sprite->code = static_cast<u8>(codeAndColor >> 24);
    sprite->x0 = static_cast<s16>(pen.x + glyph.xOffset);
    // pen.y is the baseline. With pen.y 100, no offset and a heightMinusOne of 9 the sprite starts
    // at 91 and its last row is 100.
    sprite->y0 = static_cast<s16>(pen.y + glyph.yOffset - glyph.heightMinusOne);
    sprite->u0 = glyph.u;
    // vBias is signed but holds a texture row: row 200 is stored as -56, and the cast to u8 makes
    // it 200 again before the sum.
    sprite->v0 = static_cast<u8>(glyph.v + static_cast<u8>(pen.vBias));
    sprite->clut = clut;
    sprite->w = static_cast<s16>(glyph.widthMinusOne + 1);
    sprite->h = static_cast<s16>(glyph.heightMinusOne + 1);
}

void _addSprite(s32 entry, const TextDrawReq& pen, const FontGlyph& glyph, u32 codeAndColor, u16 clut) {
    SPRT* sprite = allocPrim<SPRT>();
    _setSprite(sprite, pen, glyph, codeAndColor, clut);
    addPrim(otEntry(entry), sprite);
}

void _addPage(s32 entry, u32 command) {
    DR_TPAGE* page = allocPrim<DR_TPAGE>();
    page->len = 1;
    page->code[0] = command;
    addPrim(otEntry(entry), page);
}

/// Draws one glyph at the pen.
using GlyphDrawer = void (*)(const TextDrawReq& pen, const FontGlyph& glyph, u32 color);

void _textDrawGlyphFill(const TextDrawReq& pen, const FontGlyph& glyph, u32 color) {
    _addSprite(pen.otIndex, pen, glyph, SPRITE_FILL | color, CLUT_FILL);
}

// The outline goes one entry deeper and is drawn before the letter. Each entry then needs a single
// page for the whole line, which _closeLine() adds.
void _textDrawGlyphOutlined(const TextDrawReq& pen, const FontGlyph& glyph, u32 color) {
    _addSprite(pen.otIndex, pen, glyph, SPRITE_FILL | color, CLUT_FILL);
    _addSprite(pen.otIndex + 1, pen, glyph, SPRITE_OUTLINE, CLUT_OUTLINE);
}

/// What is linked last is drawn first: the outline, which is subtracted.
void _textDrawGlyphOutlinedSingleEntry(const TextDrawReq& pen, const FontGlyph& glyph, u32 color) {
    // In drawing order this is the subtracting page, the outline, the adding page, the letter.
    // Sharing one entry costs two page changes per glyph, but the entry behind stays untouched.
    _addSprite(pen.otIndex, pen, glyph, SPRITE_FILL | color, CLUT_FILL);
    _addPage(pen.otIndex, PAGE_ADDITIVE);
    _addSprite(pen.otIndex, pen, glyph, SPRITE_OUTLINE, CLUT_OUTLINE);
    _addPage(pen.otIndex, PAGE_SUBTRACTIVE);
}

void _textDrawGlyphTranslucentOutlined(const TextDrawReq& pen, const FontGlyph& glyph, u32 color) {
    _addSprite(pen.otIndex, pen, glyph, SPRITE_TRANSLUCENT_FILL | color, CLUT_FILL);
    _addSprite(pen.otIndex + 1, pen, glyph, SPRITE_OUTLINE, CLUT_TRANSLUCENT_OUTLINE);
}

void _textDrawGlyphOutline(const TextDrawReq& pen, const FontGlyph& glyph, u32) {
    _addSprite(pen.otIndex, pen, glyph, SPRITE_OUTLINE, CLUT_OUTLINE);
}

void _textDrawGlyphImmediate(const TextDrawReq& pen, const FontGlyph& glyph, u32 color) {
    _setSprite(&_gTextImmediateGlyphSprite, pen, glyph, SPRITE_FILL | color, CLUT_FILL);
    DrawPrim(&_gTextImmediateGlyphSprite);
}

GlyphDrawer _drawerOf(s8 drawMode) {
    switch (drawMode) {
    case TEXT_OUTLINED:
        return _textDrawGlyphOutlined;
    case TEXT_OUTLINED_SINGLE_ENTRY:
        return _textDrawGlyphOutlinedSingleEntry;
    case TEXT_TRANSLUCENT_OUTLINED:
        return _textDrawGlyphTranslucentOutlined;
    case TEXT_OUTLINE:
        return _textDrawGlyphOutline;
    case TEXT_IMMEDIATE:
        return _textDrawGlyphImmediate;
    default:
        return _textDrawGlyphFill;
    }
}

/// Linked last, the pages are in force before the line's glyphs are drawn.
void _closeLine(const TextDrawReq& request) {
    switch (request.drawMode) {
    case TEXT_IMMEDIATE:
        return;
    case TEXT_OUTLINED:
    case TEXT_TRANSLUCENT_OUTLINED:
        _addPage(request.otIndex + 1, PAGE_SUBTRACTIVE);
        break;
    case TEXT_OUTLINE:
        // Both pages land in the same entry here. The adding one, linked after this, is drawn
        // first and then replaced by this one, so the outlines are subtracted.
        _addPage(request.otIndex, PAGE_SUBTRACTIVE);
        break;
    }
    _addPage(request.otIndex, PAGE_ADDITIVE);
}

// --- Lines

struct LineStyle {
    const Font* font;
    u32 color;
    GlyphDrawer drawGlyph;
};

// Red is the lowest byte: orange, 0x0D287F, has red 0x7F, green 0x28 and blue 0x0D. An unknown
// letter keeps the current colour.
u32 _colorOf(u8 letter, u32 current) {
    switch (_lowerCase(letter)) {
    case 'c':
        return 0x808008; // cyan
    case 'g':
        return 0x01741F; // green
    case 'h':
        return 0x38443C; // dim grey
    case 'o':
        return 0x0D287F; // orange
    case 'r':
        return 0x001666; // red
    case 'w':
        return 0x606060; // white
    case 'y':
        return 0x037A78; // yellow
    default:
        return current;
    }
}

void _applyEscape(const TextStep& step, TextDrawReq* pen, LineStyle* style) {
    // An argument that is no digit becomes -1, which leaves the pen where it was in b, d and u.
    const s32 digit = step.value >= '0' && step.value <= '9' ? step.value - '0' : -1;
    switch (step.escape) {
    case 'b':
        // Sets x itself rather than moving it: an argument of 5 puts the pen at 40.
        pen->x = static_cast<s16>(digit >= 0 ? digit * 8 : pen->x);
        break;
    case 'c':
        style->color = _colorOf(step.value, style->color);
        break;
    case 'd':
        pen->y = static_cast<s16>(pen->y + std::max(digit, 0));
        break;
    case 'u':
        pen->y = static_cast<s16>(pen->y - std::max(digit, 0));
        break;
    case 's': {
        const u8 size = _lowerCase(step.value);
        if (size == 'l' || size == 'm' || size == 's') {
            style->font = size == 'l' ? &_gLargeFont : size == 'm' ? &_gMediumFont : &_gSmallFont;
            // The glyph table gives the size and vBias the texture row, so both must switch at
            // once. The request's glyphTable stays as it was, and with it the kerning.
            pen->vBias = static_cast<s8>(style->font->row);
        }
        break;
    }
    case 'w':
        if (digit == 0 || digit == 1) {
            // Drawer and draw mode change together, because _closeLine() picks its pages by the
            // mode.
            pen->drawMode = digit ? TEXT_OUTLINED : TEXT_TRANSLUCENT_OUTLINED;
            style->drawGlyph = _drawerOf(pen->drawMode);
        }
        break;
    }
}

/// Copies a line and moves on to the next. False when it was the text's last.
bool _textParseLine(const u8** text, u8 (&line)[LINE_BYTES]) {
    const u8* from = *text;
    u8* to = line;
    // Room for two bytes and the end; what doesn't fit is cut off.
    u8* const full = line + LINE_BYTES - 3;
    const auto copy = [&] {
        // `from` moves on even when nothing more fits, so an overlong line still ends at its own
        // break and the next one starts in the right place.
        if (to <= full) {
            *to++ = *from;
        }
        from++;
    };
    bool hasMore = false;
    while (*from) {
        const u8 byte = *from;
        if (byte == '\n' || byte == '\r') {
            // A carriage return with a line feed is one break: "A\r\nB" gives two lines, without
            // an empty one between them.
            from += byte == '\r' && from[1] == '\n' ? 2 : 1;
            hasMore = true;
            break;
        }
        if (byte == '\\') {
            const u8 letter = _lowerCase(from[1]);
            if (letter == 'n') {
                from += 2;
                hasMore = true;
                break;
            }
            // Ends the whole text: hasMore stays false, so callers don't ask for what follows.
            if (letter == 'z') {
                break;
            }
            if (letter == '\\') {
                from++;
            } else if (letter) {
                // Copies the backslash; the letter follows below. The escape thus reaches
                // _readStep() whole and takes effect when the line is drawn.
                copy();
            }
        } else if (((byte >= 0x81 && byte <= 0x9F) || (byte >= 0xE0 && byte <= 0xFC)) && from[1]) {
            // In Shift-JIS the second byte can be 0x5C, the code of a backslash. Copied along with
            // the first, it isn't taken for an escape.
            copy(); // the first byte of two
        }
        copy();
    }
    *to = 0;
    *text = from;
    return hasMore;
}

bool _isHidden(const UiObject* object) {
    return object && object->panel.state == UI_PANEL_HIDDEN;
}

} // namespace

// Moves x left by half the line's width for alignment 1 and by all of it for 2; other values leave
// it alone. With x 160 and a width of 41 that gives 140 or 119. The width is measured in the
// request's own font, so size escapes in the text don't count.
void textAlignLine(TextDrawReq* request, const u8* text) {
    if (request->alignment != 1 && request->alignment != 2) {
        return;
    }
    const Font& font = _fontOf(request->glyphTable);
    Kerning kerning(*request);
    s32 width = 0;
    s32 lastSpacing = font.glyphs[0].advanceExtraX;
    TextStep step;
    while (_readStep(&text, &step)) {
        if (!step.escape) {
            const FontGlyph& glyph = _glyphOf(font, step.value);
            width += _advance(glyph) - kerning.before(glyph);
            lastSpacing = glyph.advanceExtraX;
        }
    }
    // The spacing behind the last character isn't part of the visible line.
    width -= lastSpacing;
    request->x = static_cast<s16>(request->x - (request->alignment == 1 ? width >> 1 : width));
}

// Draws a single line, up to the first break, and gives the x where the pen stopped. The request
// serves as the pen: its position, draw mode and vBias are changed, so fill it again before the
// next line.
s32 textDrawString(TextDrawReq* request, const u8* text) {
    LineStyle style = {&_fontOf(request->glyphTable), request->colorRgb & 0xFFFFFF,
                       _drawerOf(request->drawMode)};
    request->vBias = static_cast<s8>(style.font->row);
    textAlignLine(request, text);
    // Nothing is linked in this mode, so the page has to be sent before the first glyph;
    // _closeLine() adds none.
    if (request->drawMode == TEXT_IMMEDIATE) {
        _gTextImmediateTexturePage.len = 1;
        _gTextImmediateTexturePage.code[0] = PAGE_ADDITIVE;
        DrawPrim(&_gTextImmediateTexturePage);
    }
    // Starts afresh, as the measuring did, so that the drawn line gets the same kerning as the
    // measured one.
    Kerning kerning(*request);
    TextStep step;
    while (_readStep(&text, &step)) {
        if (step.escape) {
            _applyEscape(step, request, &style);
            continue;
        }
        const FontGlyph& glyph = _glyphOf(*style.font, step.value);
        request->x = static_cast<s16>(request->x - kerning.before(glyph));
        style.drawGlyph(*request, glyph, style.color);
        request->x = static_cast<s16>(request->x + _advance(glyph));
        // A glyph can shift the baseline for those after it.
        request->y = static_cast<s16>(request->y + glyph.advanceY);
    }
    _closeLine(*request);
    return request->x;
}

s32 textMeasureLineWidth(const u8* text) {
    TextDrawReq request = {};
    request.glyphTable = GLYPH_TABLE_LARGE;
    request.alignment = 2;
    textAlignLine(&request, text);
    return -request.x;
}

// The height is in the upper half, the width of the widest line in the lower: two lines, the wider
// 80 pixels, give 30 << 16 | 80. A text that ends in a line break counts the empty line behind it,
// and an empty text counts as one line.
u32 textMeasureUiTextSize(const u8* text) {
    u8 line[LINE_BYTES];
    s32 width = 0;
    u32 height = 0;
    bool hasMore;
    do {
        hasMore = _textParseLine(&text, line);
        // An empty line measures 0 less the spacing of a space; starting from 0, the maximum never
        // drops below that.
        width = std::max(width, textMeasureLineWidth(line));
        height += LINE_HEIGHT;
    } while (hasMore);
    return height << 16 | static_cast<u32>(width);
}

// For a panel, x and y count from its content origin, and so does the result: the x where the line
// ended, which can be passed on as the start of the next piece. Without a panel the given x comes
// back unchanged, and a hidden panel draws nothing and gives 0.
s32 textDrawUiLine(const UiObject* object, s32 x, s32 y, const u8* text, u32 colorRgb, s32 drawMode,
                   s32 alignment) {
    if (_isHidden(object)) {
        return 0;
    }
    TextDrawReq request = {.x = static_cast<s16>(x),
                           .y = static_cast<s16>(y),
                           .otIndex = FREE_TEXT_OT_ENTRY,
                           .colorRgb = colorRgb,
                           .glyphTable = GLYPH_TABLE_LARGE,
                           .alignment = static_cast<s8>(alignment),
                           .drawMode = static_cast<s8>(drawMode),
                           .vBias = 0};
    if (!object) {
        textDrawString(&request, text);
        return x;
    }
    const UiPanel& panel = object->panel;
    request.x = static_cast<s16>(panel.contentOriginX.s + x);
    request.y = static_cast<s16>(panel.contentOriginY.s + y + PANEL_BASELINE_Y);
    // The outlined modes also use the entry behind, so such a line takes the panel's otIndex + 1
    // and + 2.
    request.otIndex = panel.otIndex.s + 1;
    return textDrawString(&request, text) - panel.contentOriginX.s;
}

// Each line is drawn with a fresh request: it is aligned on its own, and a colour, font or style
// chosen by an escape ends with its line. startY moves down by 15 for empty lines too.
s32 textDrawUiLines(const UiObject* object, s32 startX, s32 startY, const u8* text, u32 colorRgb,
                    s32 drawMode, s32 alignment) {
    u8 line[LINE_BYTES];
    bool hasMore;
    do {
        hasMore = _textParseLine(&text, line);
        textDrawUiLine(object, startX, startY, line, colorRgb, drawMode, alignment);
        startY += LINE_HEIGHT;
    } while (hasMore);
    return 0;
}
