// The text of a caption on the screen: a box, a title above it, centred lines, and a caret that asks to go
// on. Scenes, rooms and the shooting gallery share it.
#pragma once

#include "port/assets/captions.h"

// A text's codes. Each line ends with a line break, the last one too.
constexpr u16 CAP_CAPTION_TEXT_END = 0xFFFF;
constexpr u16 CAP_CAPTION_TEXT_LINE_BREAK = 0xFFFE;
constexpr u16 CAP_CAPTION_TEXT_SPACER = 0xFFFD;
constexpr u16 CAP_CAPTION_TEXT_ICON = 0x8400;   // | the icon's number
constexpr u16 CAP_CAPTION_TEXT_CHOICE = 0x8500; // | the key of the answer that is written behind it
constexpr u16 CAP_CAPTION_TEXT_KIND_MASK = 0xFF00;
/// Codes below are glyphs: the cell's number, and a palette in bits 10 and 11.
constexpr u16 CAP_CAPTION_TEXT_SPECIAL = 0x8000;
constexpr u16 CAP_CAPTION_TEXT_GLYPH_INDEX_MASK = 0x3FF;

constexpr u8 CAP_SEQUENCE_INSTANT_TEXT = 0x1; // of `trigger`: shown at once and without a caret

constexpr s32 CAP_CAPTION_DEFAULT_BOTTOM_BASELINE_Y = 208;
constexpr s16 CAP_CAPTION_PAGE_X = 384, CAP_CAPTION_PAGE_Y = 0;

/// One that is shown, laid out by capCaptionSelect(). Lines and columns are those of the screen.
struct CapCaption {
    const TextGlyphCell* glyphs;
    const CapSequenceRecord* record; // null, or a sequence's end: nothing is drawn
    s16 texturePageX, texturePageY;
    s16 bottomBaselineY, firstBaselineY;
    s16 blockLeftX, blockHeight;
    u16 caretLeftX, caretTipY; // from the screen's centre
    u8 caretDelayDraws;
    // Both go on from one caption to the next; a level of 0 has yet to begin.
    u8 caretLevel;
    u8 caretFalls;
};

/// How much of a text is drawn.
struct CapCaptionView {
    s32 codes;  // how many of its codes
    s32 choice; // the answer that is pointed at, from 0
    // Where the pen stands then, from the screen's centre.
    s16 penX, baselineY;
};
constexpr s32 CAP_CAPTION_ALL_CODES = 0x7FFFFFFF;

/// The first record with the key behind `record`, or the sequence's end.
const CapSequenceRecord* capCaptionFindRecord(const CapSequenceRecord* record, s32 key);
inline bool capCaptionIsEnd(const CapSequenceRecord* record) {
    return record->textRef.value == CAP_TEXT_REF_END;
}

void capCaptionSelect(CapCaption* caption, const CapSequenceRecord* record, s32 bottomBaselineY);
void capCaptionDraw(CapCaption* caption);
void capCaptionDrawPart(CapCaption* caption, CapCaptionView* view);

/// The pictures that texts may show between their glyphs.
extern TextGlyphCell gCapInlineIconCells[4];
