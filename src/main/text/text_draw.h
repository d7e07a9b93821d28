// Text in the game's three fonts, number formatting and the caption stream of the loading screen.
#pragma once

#include "vantic/types.h"

struct Task;
struct UiObject;

/// TextDrawReq::glyphTable
constexpr s8 FONT_SMALL = 5;
/// The colour of most panels' text: as bright as the letters' own pictures, and slightly grey.
constexpr u32 TEXT_COLOR = 0x606060;

struct TextDrawReq {
    s16 x, y; // pen; y is the baseline
    s32 otIndex;
    u32 colorRgb;
    s8 glyphTable; // 0 medium, 5 small, else large
    s8 alignment;  // 0 left, 1 centred, 2 right
    s8 drawMode;
    s8 vBias;
};

struct TextGlyphCell {
    u8 u, v, width, height;
};

struct TextStream {
    s16 x, y;
    s16 tpageX, tpageY;
    s16 clutX, clutY;
    s16 charDelay; // frames between characters; negative shows all at once
    s16 cursor;    // bytes revealed
    u8* chars;     // 254 new line, 255 end
    TextGlyphCell* glyphs;
    s16 lineHeight;
    s16 delayReload;
    s16 boxWidth, boxHeight;
};
constexpr s32 TEXT_CAPTION_GLYPHS = 70;
struct TextCaptionCells {
    TextGlyphCell cells[TEXT_CAPTION_GLYPHS];

    constexpr operator TextGlyphCell*() { return cells; }
};
extern TextCaptionCells gTextCaptionGlyphCells;

/// A literal as the functions below take it.
inline const u8* textBytes(const char* text) {
    return reinterpret_cast<const u8*>(text);
}

void textUploadPalettes();
/// Draws one line and moves the request's pen; gives the end x.
s32 textDrawString(TextDrawReq* request, const u8* text);
void textAlignLine(TextDrawReq* request, const u8* text);
s32 textMeasureLineWidth(const u8* text);
/// Width in the low half, height in the high half.
u32 textMeasureUiTextSize(const u8* text);
s32 textDrawUiLine(const UiObject* object, s32 x, s32 y, const u8* text, u32 colorRgb, s32 drawMode,
                   s32 alignment);
s32 textDrawUiLines(const UiObject* object, s32 startX, s32 startY, const u8* text, u32 colorRgb,
                    s32 drawMode, s32 alignment);

u8* textItoaUnsigned(u8* buffer, u32 value);
u8* textItoaSigned(u8* buffer, s32 value);
u8* textItoaSignPrefixed(u8* buffer, s32 value);
u8* textItoaPadded(u8* buffer, u32 value, s32 digitCount);
u8* textFormatPlayTime(u8* buffer, u16 totalMinutes);
const u8* textSkipLines(const u8* text, s32 lineCount);
u8* textAppendString(u8* dest, const u8* src);
s32 textDrawStream(TextStream* stream, u8* phase, s16* framesLeft, s32 skipMarkedGlyphs);
