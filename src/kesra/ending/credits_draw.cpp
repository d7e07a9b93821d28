// One frame of the credits. The screen has 640 by 480 pixels, counted from its middle.
#include "kesra/ending/credits.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/prim_fields.h"
#include "main/frame/screen_overlay.h"
#include "main/memory/mem.h"
#include "main/tasks/task.h"

#include <algorithm>

using namespace credits;

EndingStfFile _gEndingCreditsFile;
s32 _gEndingCreditsScrollY;
s32 _gEndingCreditsBrightness;

namespace {

constexpr s32 ENDING_CREDITS_HALF_WIDTH = SCREEN_WIDTH / 2;
constexpr s32 HALF_HEIGHT = SCREEN_HEIGHT / 2;
constexpr s32 ENDING_CREDITS_TEXT_OT_INDEX = 10, PICTURE_OT_INDEX = 11;

// --- Glyphs need more room than a frame has for everything else

constexpr s32 GLYPHS_PER_FRAME = 0x10000 / sizeof(POLY_FT4);
struct GlyphAreas {
    POLY_FT4 quads[2][GLYPHS_PER_FRAME]; // one is shown while the other is filled
};
GlyphAreas* _gGlyphAreas;
// The lowest bit picks the half of the glyph areas to fill, so the half behind the frame on the
// screen stays untouched.
s32 _gDrawnFrames;
s32 _gGlyphs; // of this frame

/// Null when the frame has all that it can hold.
POLY_FT4* _allocGlyph() {
    return _gGlyphs < GLYPHS_PER_FRAME ? &_gGlyphAreas->quads[_gDrawnFrames & 1][_gGlyphs++] : nullptr;
}

// --- Primitives

template <typename Prim> void _setBrightness(Prim* prim, s32 brightness) {
    prim->r0 = prim->g0 = prim->b0 = static_cast<u8>(brightness);
}

/// For the rectangles linked before it.
void _addTexturePage(s32 entry, u16 page) {
    DR_TPAGE* const mode = allocPrim<DR_TPAGE>();
    SetDrawTPage(mode, 0, 1, page);
    // addPrim links in front of what the entry already holds, so this mode is read before those
    // rectangles. Linked ahead of them, it would be read too late.
    addPrim(otEntry(entry), mode);
}

void _drawGlyph(const EndingStfGlyph& glyph, s32 palette, s32 x, s32 bottom) {
    constexpr u16 FIRST_PAGE = 30, SECOND_PAGE = 15;
    constexpr s32 PALETTES_X = 896, PALETTES_Y = 510, PALETTES_PER_LINE = 4;
    POLY_FT4* const quad = _allocGlyph();
    if (!quad) {
        return;
    }
    const s32 height = glyph.heightAndPage & ENDING_STF_GLYPH_HEIGHT_MASK;
    SetPolyFT4(quad);
    _setBrightness(quad, _gEndingCreditsBrightness);
    setPrimCorners(quad, x, bottom - height, x + glyph.width, bottom);
    setPrimTexels(quad, glyph.u, glyph.v, glyph.u + glyph.width, glyph.v + height);
    // The top bit picks the page and the other seven are the height: 20 is 20 lines on FIRST_PAGE,
    // 148 is 20 lines on SECOND_PAGE.
    quad->tpage = glyph.heightAndPage >> ENDING_STF_GLYPH_PAGE_SHIFT ? SECOND_PAGE : FIRST_PAGE;
    // Four palettes of 16 colours lie side by side. Palette 7 is the last of the second line, at
    // 896 + 48 = 944 and 510 + 1 = 511.
    quad->clut =
        GetClut(PALETTES_X + 16 * (palette % PALETTES_PER_LINE), PALETTES_Y + palette / PALETTES_PER_LINE);
    addPrim(otEntry(ENDING_CREDITS_TEXT_OT_INDEX), quad);
}

/// In pieces: a rectangle ends with its texture page, 256 texels wide.
void _drawSprite(const EndingStfSprite& sprite, s32 x, s32 bottom) {
    constexpr s32 PAGE_TEXELS = 256;
    s32 u = sprite.u, pageX = sprite.tpageX;
    for (s32 left = sprite.width; left > 0;) {
        // As far as the page's right edge. With u at 200 and a width of 300 the pieces are 56 and
        // 244 texels wide, the second from u 0 of the next page.
        const s32 width = std::min(left, PAGE_TEXELS - u);
        SPRT* const piece = allocPrim<SPRT>();
        SetSprt(piece);
        _setBrightness(piece, _gEndingCreditsBrightness);
        piece->x0 = static_cast<s16>(x);
        piece->y0 = static_cast<s16>(bottom - sprite.height);
        piece->u0 = static_cast<u8>(u);
        piece->v0 = sprite.v;
        piece->w = static_cast<s16>(width);
        piece->h = static_cast<s16>(sprite.height);
        piece->clut = GetClut(sprite.clutX, sprite.clutY);
        addPrim(otEntry(ENDING_CREDITS_TEXT_OT_INDEX), piece);
        _addTexturePage(ENDING_CREDITS_TEXT_OT_INDEX, GetTPage(sprite.pixelMode, 0, pageX, sprite.tpageY));
        // 256 texels take 64 places in video memory at 4 bits, 128 at 8 bits and 256 at 16 bits.
        pageX += PAGE_TEXELS / 4 << (sprite.pixelMode & 3);
        x += width;
        left -= width;
        u = 0;
    }
}

// --- Lines

s32 _gPictureX; // its left edge on the screen

/// Draws a line from its commands.
class LinePen {
public:
    explicit LinePen(s32 bottom) : mBottom(bottom) {}

    // Needs the end command that endingReadStf has looked for, as nothing else stops the loop.
    // Palette and column hold until a command changes them, but not beyond the line: each has a
    // new pen, which starts with palette 7, centred on column 0.
    void draw(EndingStfCommand* command) {
        while (command->op != ENDING_STF_COMMAND_END) {
            if (command->op == ENDING_STF_COMMAND_GLYPH) {
                command = drawRun(command);
                continue;
            }
            obey(*command);
            command++;
        }
    }

private:
    void obey(EndingStfCommand& command) {
        switch (command.op) {
        case ENDING_STF_COMMAND_PALETTE:
            mPalette = command.arg;
            break;
        case ENDING_STF_COMMAND_COLUMN_CENTER:
        case ENDING_STF_COMMAND_COLUMN_LEFT:
        case ENDING_STF_COMMAND_COLUMN_RIGHT:
            mAnchor = command.op;
            mColumn = command.arg;
            break;
        case ENDING_STF_COMMAND_SPRITE: {
            const EndingStfSprite& sprite = _gEndingCreditsFile.sprites[command.arg];
            _drawSprite(sprite, leftOf(sprite.width) - ENDING_CREDITS_HALF_WIDTH, mBottom);
            break;
        }
        case ENDING_STF_COMMAND_PICTURE:
            startPicture(command);
            break;
        }
    }

    /// Glyphs that follow each other are placed together. Gives what comes behind them.
    EndingStfCommand* drawRun(EndingStfCommand* first) const {
        const EndingStfGlyph* const glyphs = _gEndingCreditsFile.glyphs;
        EndingStfCommand* end = first;
        s32 width = 0;
        // The whole width has to be known before the first glyph is placed, as centred and
        // right-hand columns count back from it. Any other command ends the run, even a palette,
        // and glyphs behind it are placed from the column anew.
        for (; end->op == ENDING_STF_COMMAND_GLYPH; end++) {
            width += glyphs[end->arg].width;
        }
        s32 x = leftOf(width) - ENDING_CREDITS_HALF_WIDTH;
        for (const EndingStfCommand* glyph = first; glyph != end; glyph++) {
            _drawGlyph(glyphs[glyph->arg], mPalette, x, mBottom);
            x += glyphs[glyph->arg].width;
        }
        return end;
    }

    /// Each picture starts once.
    void startPicture(EndingStfCommand& command) const {
        if (command.arg == ENDING_STF_PICTURE_STARTED) {
            return;
        }
        const s32 resource = command.arg + 1;
        // Marked in the loaded file itself, since the same line is drawn again in the next frames.
        // The mark comes before the spawn, so a picture that can't start isn't tried again.
        command.arg = ENDING_STF_PICTURE_STARTED;
        // Both pages are drawn at this one place, so an older picture moves here as well.
        _gPictureX = leftOf(ENDING_PICTURE_WIDTH);
        taskSpawnFromTable(gEndingCreditsTaskDescriptors, ROW_START_PICTURE, resource, 0);
    }

    // Counted from the screen's left edge; what is drawn from the middle has half the screen taken
    // off afterwards. Centred at 320, a width of 100 starts at 270.
    s32 leftOf(s32 width) const {
        const EndingStfColumn& column = _gEndingCreditsFile.params->columns[mColumn];
        switch (mAnchor) {
        case ENDING_STF_COMMAND_COLUMN_LEFT:
            return column.leftX;
        case ENDING_STF_COMMAND_COLUMN_RIGHT:
            return column.rightX - width;
        default:
            return column.centerX - width / 2;
        }
    }

    s32 mBottom;
    s32 mPalette = 7;
    u8 mAnchor = ENDING_STF_COMMAND_COLUMN_CENTER;
    u8 mColumn = 0;
};

/// From the line that may still reach into the screen to the first one below it.
void _drawLines() {
    const EndingStfFile& file = _gEndingCreditsFile;
    const auto isAbove = [&](const EndingStfLine& line) { return line.y < _gEndingCreditsScrollY; };
    const s32 above =
        static_cast<s32>(std::find_if_not(file.lines, file.lines + file.lineCount, isAbove) - file.lines);
    // On half a line the letters would flicker between the picture's two fields.
    const s32 scroll = _gEndingCreditsScrollY & ~1;
    for (s32 line = std::max(0, above - 2); line < file.lineCount; line++) {
        const s32 y = file.lines[line].y;
        // From the roll's lines to places counted from the screen's middle: with y at 100 and the
        // scroll at -380, the bottom edge is at 100 + 380 - 240 = 240, the lower end of the
        // screen.
        LinePen(y - scroll - HALF_HEIGHT).draw(file.commandsOf(line));
        // Tested after drawing, since a line whose bottom edge is below the screen may reach into
        // it from above. The commands of that line have then run too, so its picture can start
        // before the line is fully seen.
        if (y > _gEndingCreditsScrollY + SCREEN_HEIGHT) {
            break;
        }
    }
}

// --- Pictures

/// What is linked later is drawn earlier.
void _drawPicture(s32 page, s32 brightness, bool isAdded) {
    constexpr s32 PIXELS_16_BIT = 2;
    constexpr s16 TOP = -140;
    SPRT* const picture = allocPrim<SPRT>();
    SetSprt(picture);
    SetSemiTrans(picture, isAdded);
    _setBrightness(picture, brightness);
    picture->x0 = static_cast<s16>(_gPictureX - ENDING_CREDITS_HALF_WIDTH);
    picture->y0 = TOP;
    picture->u0 = picture->v0 = 0;
    picture->clut = 0;
    picture->w = ENDING_PICTURE_WIDTH;
    picture->h = ENDING_PICTURE_HEIGHT;
    addPrim(otEntry(PICTURE_OT_INDEX), picture);
    _addTexturePage(PICTURE_OT_INDEX, GetTPage(PIXELS_16_BIT, isAdded ? BLEND_ADD : BLEND_AVERAGE,
                                               ENDING_PICTURE_VRAM_X, page * PICTURE_PAGE_LINES));
}

void _drawPictures() {
    const s32 page = _gEndingCreditsPicturePageIndex;
    if (_gEndingCreditsPicturePhase != ENDING_PICTURE_CROSS_FADING) {
        _drawPicture(page, _gEndingCreditsBrightness, false);
        return;
    }
    constexpr s32 FRAMES = ENDING_PICTURE_CROSS_FADE_FRAMES;
    s32& framesLeft = _gEndingCreditsCrossFadeFrames;
    // _crossFade has already turned the page index, so this is the new picture. It is linked first
    // and so drawn last, added to the old one. With 30 of 120 frames left and a brightness of 127,
    // the new one gets 95 and the old one 31.
    _drawPicture(page, (FRAMES - framesLeft) * _gEndingCreditsBrightness / FRAMES, true);
    _drawPicture(page ^ 1, framesLeft * _gEndingCreditsBrightness / FRAMES, false);
    // The fade counts drawn frames and ends here, not in the picture task. Until the phase is idle
    // again, a picture that wants to start is refused.
    if (--framesLeft == 0) {
        _gEndingCreditsPicturePhase = ENDING_PICTURE_IDLE;
    }
}

} // namespace

bool endingAllocateCreditsGlyphs() {
    _gGlyphAreas = static_cast<GlyphAreas*>(memCalloc(sizeof(GlyphAreas), false));
    return _gGlyphAreas;
}

void endingFreeCreditsGlyphs() {
    memFree(_gGlyphAreas);
    _gGlyphAreas = nullptr;
}

void _endingDrawCreditsFrame() {
    _gDrawnFrames++;
    _gGlyphs = 0;
    _drawLines();
    _addTexturePage(ENDING_CREDITS_TEXT_OT_INDEX, 0);
    // After the lines, as a picture command among them may have set _gPictureX.
    _drawPictures();
}
