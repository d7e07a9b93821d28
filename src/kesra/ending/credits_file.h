// The credits as the disc stores them: lines of glyphs, sprites and pictures, each a list of commands.
// Offsets count from the start of the file.
#pragma once

#include "vantic/types.h"

constexpr s32 ENDING_STF_COLUMN_COUNT = 8;
constexpr s32 ENDING_STF_HOLD_UNIT_FRAMES = 6;
constexpr u8 ENDING_STF_GLYPH_HEIGHT_MASK = 127;
constexpr s32 ENDING_STF_GLYPH_PAGE_SHIFT = 7;
constexpr u8 ENDING_STF_PICTURE_STARTED = 255;

struct EndingStfHeader {
    char magic[3]; // "STF"
    u8 reserved[5];
    s32 params, glyphs, lines, sprites;
};
static_assert(sizeof(EndingStfHeader) == 24);

/// Places on a screen 640 pixels wide.
struct EndingStfColumn {
    u16 centerX, leftX, rightX;
    u16 reserved;
};

struct EndingStfParams {
    u16 scrollSpeed;       // 256 is a pixel a frame
    u8 startHold, endHold; // in units of ENDING_STF_HOLD_UNIT_FRAMES
    u8 reserved[32];
    EndingStfColumn columns[ENDING_STF_COLUMN_COUNT];
};
static_assert(sizeof(EndingStfParams) == 100);

struct EndingStfGlyph {
    u8 u, v, width;
    u8 heightAndPage;
};
static_assert(sizeof(EndingStfGlyph) == 4);

/// A table's first word is the number of its lines.
struct EndingStfLine {
    s32 commands; // an offset
    s32 y;        // the bottom edge, counted down from the first screen's top; lines are in this order
};
static_assert(sizeof(EndingStfLine) == 8);

struct EndingStfSprite {
    u16 tpageX, tpageY, clutX, clutY; // in video memory
    u8 u, v;
    u8 pixelMode; // 0: 4 bits, 1: 8 bits, 2: 16 bits
    u8 reserved;
    u16 width, height;
};
static_assert(sizeof(EndingStfSprite) == 16);

/// Others are passed over.
enum EndingStfOp : u8 {
    ENDING_STF_COMMAND_GLYPH = 0,
    ENDING_STF_COMMAND_PALETTE = 3,
    ENDING_STF_COMMAND_COLUMN_CENTER = 4,
    ENDING_STF_COMMAND_COLUMN_LEFT = 5,
    ENDING_STF_COMMAND_COLUMN_RIGHT = 6,
    ENDING_STF_COMMAND_PICTURE = 7,
    ENDING_STF_COMMAND_SPRITE = 8,
    ENDING_STF_COMMAND_END = 255,
};
struct EndingStfCommand {
    u8 op; // EndingStfOp
    u8 arg;
};

/// A loaded file, whose every offset, number and list has been checked.
struct EndingStfFile {
    u8* bytes;
    const EndingStfParams* params;
    const EndingStfGlyph* glyphs;
    const EndingStfSprite* sprites;
    const EndingStfLine* lines;
    s32 lineCount; // at least 1

    EndingStfCommand* commandsOf(s32 line) const {
        return reinterpret_cast<EndingStfCommand*>(bytes + lines[line].commands);
    }
};
/// False when the bytes are no credits, or damaged ones.
[[nodiscard]] bool endingReadStf(u8* bytes, u64 size, EndingStfFile* file);
