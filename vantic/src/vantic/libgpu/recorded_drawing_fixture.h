// Takes the back end's place in a test and writes down every operation that it is asked for.
#pragma once

#include "vantic/libgpu/draw_table.h"
#include "vantic/libgpu/queue.h"

#include <cstdarg>
#include <cstdio>
#include <string>
#include <vector>

// One object at a time may live. The draw table, the log and queue_len are global, so a second
// object would clear the first one's log, and whichever ended first would empty the table for
// both. The callbacks are lambdas without captures, because the table holds plain function
// pointers; that is why the log is static.
class RecordedDrawing {
public:
    RecordedDrawing() {
        // The log outlives the object, so what an earlier test left untaken is dropped here.
        operations().clear();
        queue_len = 0;
        gDraw.reset = [] { note("reset"); };
        gDraw.displayEnable = [](s32 on) { note("display %d", on); };
        gDraw.displayArea = [](s32 x, s32 y) { note("display area %d,%d", x, y); };
        gDraw.displayHorizontalRange = [](s32 x1, s32 x2) { note("columns %d-%d", x1, x2); };
        gDraw.displayVerticalRange = [](s32 y1, s32 y2) { note("lines %d-%d", y1, y2); };
        gDraw.setDisplayMode = [](u32 mode) { note("display mode %02X", mode); };
        // The mask removes the command byte and keeps the low 11 bits, so mode 3 is logged as
        // "page 003".
        gDraw.setTexpageMode = [](u32 word) { note("page %03X", word & 0x7FF); };
        gDraw.setTextureWindow = [](u32 maskX, u32 maskY, u32 x, u32 y) {
            note("window %u,%u %u,%u", maskX, maskY, x, y);
        };
        gDraw.setAreaStart = [](s32 x, s32 y) { note("from %d,%d", x, y); };
        gDraw.setAreaEnd = [](s32 x, s32 y) { note("to %d,%d", x, y); };
        gDraw.setOffset = [](s32 x, s32 y) { note("offset %d,%d", x, y); };
        gDraw.setMask = [](s32 set, s32 check) { note("mask %d,%d", set, check); };
        gDraw.clearImage = [](const RECT* r, u8 red, u8 green, u8 blue) {
            note("clear %d,%d %dx%d %02X%02X%02X", r->x, r->y, r->w, r->h, red, green, blue);
        };
        gDraw.moveImage = [](const RECT* r, s32 x, s32 y) {
            note("move %d,%d %dx%d to %d,%d", r->x, r->y, r->w, r->h, x, y);
        };
        gDraw.loadImage = [](const RECT* r, const u16*) { note("load %d,%d %dx%d", r->x, r->y, r->w, r->h); };
        // A rectangle starting at x 1024 or beyond counts as a failed read, which lets a test
        // provoke the error path.
        gDraw.storeImage = [](const RECT* r, u16*) {
            note("store %d,%d %dx%d", r->x, r->y, r->w, r->h);
            return r->x < 1024;
        };
        gDraw.pushPrim = [](const u64* words, s32 remaining) {
            // The command is the low half of the entry; its top byte is what gets logged. The full
            // length is returned even if fewer entries remain, and the log then says so.
            const s32 length = primitiveWords(static_cast<u32>(words[0]));
            note(length <= remaining ? "draw %02X" : "draw %02X, cut short",
                 static_cast<u32>(words[0] >> 24));
            return length;
        };
        gDraw.resetBuffer = [] {};
        gDraw.flushBuffer = [] { note("flush"); };
        gDraw.exequeSync = [] { return 0; };
    }
    ~RecordedDrawing() {
        gDraw = {};
        queue_len = 0;
    }
    // A copy's destructor would empty the table while the first object still needs it.
    RecordedDrawing(const RecordedDrawing&) = delete;
    RecordedDrawing& operator=(const RecordedDrawing&) = delete;

    /// What was asked for since the last call, flushes apart.
    static std::vector<std::string> take() {
        std::vector<std::string> taken;
        // Swapping leaves the shared list empty, so the next call reports later operations alone.
        std::swap(taken, operations());
        std::erase(taken, "flush");
        return taken;
    }
    static std::vector<std::string>& operations() {
        static std::vector<std::string> list;
        return list;
    }

    /// The length of a drawing command as the console's unit reads it, with the end word of a polyline.
    static s32 primitiveWords(u32 word) {
        const bool shaded = word & 0x10000000, many = word & 0x08000000, textured = word & 0x04000000;
        switch (word >> 29) {
        case 1: {
            const s32 vertices = many ? 4 : 3;
            // The first vertex takes its colour from the command word, so shading adds one word
            // fewer than there are vertices. A flat triangle (20) has 1 + 3 = 4 words, a shaded
            // textured quad (3C) has 1 + 8 + 3 = 12.
            return 1 + vertices * (textured ? 2 : 1) + (shaded ? vertices - 1 : 0);
        }
        case 2: {
            // The library knows lines of up to four points; textured means four here.
            const s32 vertices = many ? (textured ? 4 : 3) : 2;
            // A flat line has one colour word for all points, a shaded one a colour per point;
            // polylines add the end word. So 40 has 2 + 1 = 3 words, 48 has 3 + 1 + 1 = 5 and 58
            // has 6 + 1 = 7.
            return vertices * (shaded ? 2 : 1) + (shaded ? 0 : 1) + (many ? 1 : 0);
        }
        default:
            // Colour and position are there in any case; a size word follows when the two size
            // bits are 0. A one-pixel tile (68) has 2 words, a textured rectangle of free size
            // (64) has 4.
            return 2 + (textured ? 1 : 0) + ((word >> 27 & 3) == 0 ? 1 : 0);
        }
    }

private:
    // The attribute makes the compiler check arguments against the format; its positions count
    // from 1 since a static function has no hidden object argument. Text beyond 95 characters is
    // cut off.
    [[gnu::format(printf, 1, 2)]] static void note(const char* format, ...) {
        char text[96];
        std::va_list arguments;
        va_start(arguments, format);
        std::vsnprintf(text, sizeof text, format, arguments);
        va_end(arguments);
        operations().emplace_back(text);
    }
};
