// Draws the picture sheet, compares two of them cell by cell, and saves them as PNG files.
#include "picture_sheet_fixture.h"

#include "vantic/libgpu.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <map>
#include <utility>

#define STB_IMAGE_WRITE_STATIC
#define STB_IMAGE_WRITE_IMPLEMENTATION
#include <stb_image_write.h>

namespace {

// Builds a fixed list of drawing commands, draws each into its own cell of video memory, and reads
// the memory back as a sheet. A cell's number is its index in the list that _cells() gives, and it
// decides the cell's place, the order of its corners and its name in a report. Drawing and
// comparing both call _cells(), so the list has to come out the same each time. drawPictureSheet()
// fills video memory, links the records of all cells into one chain and draws it through the
// operations it was given; a failed read leaves an empty sheet, which comparing and saving both
// treat as failure.
constexpr s32 CELL = 24;
constexpr s32 COLUMNS = 32;
constexpr s32 SHEET_WIDTH = CELL * COLUMNS;
/// Positions are counted from the sheet's middle, so that half of them are negative.
constexpr s32 MIDDLE_X = SHEET_WIDTH / 2, MIDDLE_Y = VRAM_HEIGHT / 2;

// Textures and their colours lie to the right of the cells: one of 64 by 64 texels for each depth.
constexpr s32 TEXELS = 64;
// Indexed by depth, like CLUT_Y. Texels of 15 bits hold their colours themselves, so the last
// CLUT_Y is only a filler.
constexpr s32 TEXTURE_X[] = {896, 832, 768};
constexpr s32 CLUT_X = 768, CLUT_Y[] = {256, 257, 0};
constexpr u16 MASK_BIT = 0x8000;

// MANY is a fourth corner for polygons and a polyline for lines. In rectangles MANY and SHADED
// together choose the size, and only with both clear does the packet carry one.
enum CommandBit : u32 { RAW = 0x01, SEMI = 0x02, TEXTURED = 0x04, MANY = 0x08, SHADED = 0x10 };

bool _isPolygon(u32 command) {
    return command >> 5 == 1;
}
bool _isLine(u32 command) {
    return command >> 5 == 2;
}

enum Extra : u32 { NOTHING, TEXTURE_WINDOW, SET_MASK, CLIPPED };
constexpr const char* EXTRA_NAMES[] = {"", ", texture window", ", mask bit set", ", clipped"};

struct Cell {
    u32 command; // the top byte of its first word
    s32 depth, blend;
    bool dithered;
    Extra extra;
};

bool _isTextured(u32 command) {
    return !_isLine(command) && command & TEXTURED;
}

/// Some bits say nothing in some commands.
bool _isRepetition(u32 command) {
    if (_isLine(command)) {
        // On a polyline TEXTURED brings no texture, but _fillPacket then gives it four points
        // instead of three, so that cell is kept.
        return command & RAW || (command & TEXTURED && !(command & MANY));
    }
    return command & RAW && !(command & TEXTURED);
}

// Gives 632 cells: 620 from the loop over commands and 12 with extras. The sheet has room for 21
// full rows of 32, which is 672, so longer lists must stay below that.
std::vector<Cell> _cells() {
    std::vector<Cell> cells;
    for (u32 command = 0x20; command < 0x80; command++) {
        if (_isRepetition(command)) {
            continue;
        }
        for (s32 depth = 0; depth < (_isTextured(command) ? 3 : 1); depth++) {
            for (s32 blend = 0; blend < (command & SEMI ? 4 : 1); blend++) {
                cells.push_back({command, depth, blend, false, NOTHING});
                cells.push_back({command, depth, blend, true, NOTHING});
            }
        }
    }
    for (s32 depth = 0; depth < 3; depth++) {
        cells.push_back({0x2C, depth, 0, false, TEXTURE_WINDOW});
        cells.push_back({0x64, depth, 0, false, TEXTURE_WINDOW});
    }
    for (Extra extra : {SET_MASK, CLIPPED}) {
        for (u32 command : {0x3A, 0x5C, 0x64}) {
            cells.push_back({command, 0, 0, true, extra});
        }
    }
    return cells;
}

// Records

struct Packet {
    u_long tag, len;
    // The longest packet, a shaded and textured quad, takes 12 words; add() doesn't check the
    // limit.
    u32 words[16];

    void add(u32 word) { words[len++] = word; }
};

// Linked in this order, so that clipping, mask and mode are set before the packet that needs them.
struct CellRecords {
    DR_AREA area;
    DR_PRIO priority;
    DR_MODE mode;
    Packet packet;
};

struct Corner {
    s16 x, y;
    u8 u, v;
    u32 colour;
};
constexpr std::array<Corner, 4> CORNERS = {
    {{2, 3, 6, 5, 0x2040FF}, {21, 1, 49, 3, 0x30F040}, {4, 22, 9, 41, 0xFF6030}, {20, 19, 45, 38, 0xA0A0A0}}};

/// The corners in one of eight orders, all of which go round the cell in the same way or its mirror image.
Corner _corner(s32 index, s32 order) {
    // The exclusive or mirrors the cell and the swap of the two bits exchanges its axes, so
    // opposite corners stay opposite and a quad never crosses itself. Order 5 turns 0, 1, 2, 3
    // into 2, 0, 3, 1.
    index ^= order & 3;
    return CORNERS[order & 4 ? index >> 1 | (index & 1) << 1 : index];
}

u32 _pair(s32 low, s32 high) {
    // Without the mask a negative low half would fill the high one: -1 and 2 must give 0x0002FFFF.
    return (low & 0xFFFF) | static_cast<u32>(high) << 16;
}

void _fillPacket(Packet& packet, const Cell& cell, s32 number, u16 page) {
    // Cell 33 starts at -360, -232; the drawing offset of 384, 256 brings it to 24, 24.
    const s32 left = number % COLUMNS * CELL - MIDDLE_X, top = number / COLUMNS * CELL - MIDDLE_Y;
    const u32 command = cell.command, code = command << 24;
    const u16 clut = GetClut(CLUT_X, CLUT_Y[cell.depth]);
    packet.len = 0;
    if (!_isPolygon(command) && !_isLine(command)) {
        packet.add(code | 0x6090C0);
        packet.add(_pair(left + 3, top + 2));
        if (command & TEXTURED) {
            packet.add(_pair(6 | 9 << 8, clut));
        }
        if (!(command & (MANY | SHADED))) {
            packet.add(_pair(18, 20));
        }
        return;
    }

    const bool line = _isLine(command);
    const s32 count = !line ? (command & MANY ? 4 : 3) : command & MANY ? (command & TEXTURED ? 4 : 3) : 2;
    for (s32 i = 0; i < count; i++) {
        // With four points the line runs along one diagonal, up a side and back along the other
        // diagonal.
        constexpr s32 LINE_ORDER[] = {0, 3, 1, 2}; // crosses the cell
        const Corner corner = _corner(line ? LINE_ORDER[i] : i, number % 8);
        if (i == 0) {
            packet.add(code | corner.colour);
        } else if (command & SHADED) {
            packet.add(corner.colour);
        }
        packet.add(_pair(left + corner.x, top + corner.y));
        if (_isTextured(command)) {
            // Polygons carry the palette with their first corner and the texture page with the
            // second. Rectangles have no place for a page and depend on the one in the mode
            // record.
            packet.add(_pair(corner.u | corner.v << 8, i == 0 ? clut : i == 1 ? page : 0));
        }
    }
    if (line && command & MANY) {
        // A polyline doesn't tell its number of points; this word ends it.
        packet.add(0x55555555);
    }
}

void _fillRecords(CellRecords& records, const Cell& cell, s32 number) {
    const u16 page = GetTPage(cell.depth, cell.blend, TEXTURE_X[cell.depth], 0);
    const RECT window = cell.extra == TEXTURE_WINDOW ? RECT{16, 8, 16, 32} : RECT{};
    RECT area = {0, 0, SHEET_WIDTH, VRAM_HEIGHT};
    if (cell.extra == CLIPPED) {
        // The area is in video memory's own coordinates, without the offset: for cell 33 it starts
        // at 30, 29.
        area = {static_cast<s16>(number % COLUMNS * CELL + 6), static_cast<s16>(number / COLUMNS * CELL + 5),
                11, 9};
    }
    SetDrawArea(&records.area, &area);
    SetPriority(&records.priority, 0, cell.extra == SET_MASK);
    SetDrawMode(&records.mode, 1, cell.dithered, page, &window);
    _fillPacket(records.packet, cell, number, page);
}

// Video memory before anything is drawn

/// Every colour with its mask bit or without; some texels are transparent, some black but drawn.
u16 _texel(s32 u, s32 v) {
    if (u % 8 < 2 && v % 8 < 3) {
        return u % 16 < 8 ? 0 : MASK_BIT;
    }
    // Both coordinates must be below 64 to fit five bits. For 10, 20 red is 5, green 10 and blue
    // 26, with the mask bit, which gives 0xE945.
    return static_cast<u16>(u / 2 | v / 2 << 5 | (31 - u / 2) << 10 | ((u ^ v) & 4 ? MASK_BIT : 0));
}

SheetPixels _background() {
    SheetPixels pixels(VRAM_WIDTH * VRAM_HEIGHT);
    const auto at = [&](s32 x, s32 y) -> u16& { return pixels[y * VRAM_WIDTH + x]; };
    for (s32 y = 0; y < VRAM_HEIGHT; y++) {
        for (s32 x = 0; x < SHEET_WIDTH; x++) {
            constexpr u16 STRIPES[] = {0x1CE7, 0x5294, 0x7D0A};
            // No stripe has the mask bit, so one found in a cell was drawn there.
            at(x, y) = STRIPES[y % CELL / 8];
        }
    }
    for (s32 v = 0; v < TEXELS; v++) {
        for (s32 u = 0; u < TEXELS; u++) {
            // Four texels share a word, the leftmost in the lowest bits. They are joined by OR,
            // which needs the memory to start as zeros.
            at(TEXTURE_X[0] + u / 4, v) |= ((u / 3 + v / 2) & 15) << u % 4 * 4;
            at(TEXTURE_X[1] + u / 2, v) |= (v / 4 * 16 + u / 4) << u % 2 * 8;
            at(TEXTURE_X[2] + u, v) = _texel(u, v);
        }
    }
    for (s32 i = 0; i < 256; i++) {
        at(CLUT_X + i % 16, CLUT_Y[0]) = _texel(i % 16 * 4, i % 16 * 4);
        // Entry v / 4 * 16 + u / 4 gets the texel at u and v rounded down to fours, so the 8-bit
        // texture is a coarser copy of the 15-bit one.
        at(CLUT_X + i, CLUT_Y[1]) = _texel(i % 16 * 4, i / 16 * 4);
    }
    return pixels;
}

/// Puts other operations in the back end's place for a while.
class ReplacedDrawing {
public:
    explicit ReplacedDrawing(const DrawTable& draw) : previous_(std::exchange(gDraw, draw)) {}
    ~ReplacedDrawing() { gDraw = previous_; }
    // A copy would put the previous operations back a second time, at the wrong moment.
    ReplacedDrawing(const ReplacedDrawing&) = delete;
    ReplacedDrawing& operator=(const ReplacedDrawing&) = delete;

private:
    DrawTable previous_;
};

std::string _describe(const Cell& cell) {
    constexpr const char* DEPTHS[] = {"4-bit", "8-bit", "15-bit"};
    char text[96];
    std::snprintf(text, sizeof text, "command %02X, %s%s%s%s", cell.command,
                  _isTextured(cell.command) ? DEPTHS[cell.depth] : "no texture",
                  cell.command & SEMI ? (", blend " + std::to_string(cell.blend)).c_str() : "",
                  cell.dithered ? ", dithered" : "", EXTRA_NAMES[cell.extra]);
    return text;
}

} // namespace

SheetPixels drawPictureSheet(const DrawTable& draw) {
    const ReplacedDrawing replaced(draw);
    const RECT all = {0, 0, VRAM_WIDTH, VRAM_HEIGHT};
    SheetPixels pixels = _background();
    LoadImage(&all, pixels.data());

    DRAWENV environment;
    SetDefDrawEnv(&environment, 0, 0, SHEET_WIDTH, VRAM_HEIGHT);
    environment.ofs[0] = MIDDLE_X;
    environment.ofs[1] = MIDDLE_Y;
    PutDrawEnv(&environment);

    const std::vector<Cell> cells = _cells();
    // Sized once and not grown later, because the chain holds the records' addresses.
    std::vector<CellRecords> records(cells.size());
    u_long first = OT_END;
    u_long* link = &first;
    const auto append = [&](auto& record) {
        *link = reinterpret_cast<u_long>(&record);
        link = &record.tag;
    };
    for (size_t i = 0; i < cells.size(); i++) {
        _fillRecords(records[i], cells[i], static_cast<s32>(i));
        append(records[i].area);
        append(records[i].priority);
        append(records[i].mode);
        append(records[i].packet);
    }
    *link = OT_END;
    DrawOTag(reinterpret_cast<void*>(first));
    // Drawing must be over before the memory is read and before the records go away.
    DrawSync(0);

    if (StoreImage(&all, pixels.data()) != 0) {
        pixels.clear();
    }
    // Leaves the drawing area open to all of video memory, without the sheet's offset.
    SetDefDrawEnv(&environment, 0, 0, VRAM_WIDTH, VRAM_HEIGHT);
    PutDrawEnv(&environment);
    DrawSync(0);
    return pixels;
}

DrawTable softwareDrawing() {
    DrawTable draw;
    draw.reset = Software_Reset;
    // The sheet is read from video memory, so nothing needs to be displayed.
    draw.displayEnable = [](s32) {};
    draw.displayArea = [](s32, s32) {};
    draw.displayHorizontalRange = [](s32, s32) {};
    draw.displayVerticalRange = [](s32, s32) {};
    draw.setDisplayMode = [](u32) {};
    draw.setTexpageMode = [](u32 word) { Software_SetTexpageMode(word); };
    draw.setTextureWindow = Software_SetTextureWindow;
    draw.setAreaStart = Software_SetAreaStart;
    draw.setAreaEnd = Software_SetAreaEnd;
    draw.setOffset = Software_SetOffset;
    draw.setMask = Software_SetMask;
    draw.setHorizontalGrid = Software_SetHorizontalGrid;
    draw.clearImage = [](const RECT* rect, u8 red, u8 green, u8 blue) {
        Software_ClearImage(rect, red, green, blue);
    };
    draw.moveImage = Software_MoveImage;
    draw.loadImage = Software_LoadImage;
    draw.storeImage = [](const RECT* rect, u16* pixels) {
        Software_StoreImage(rect, pixels);
        return true;
    };
    draw.pushPrim = Software_PushPrim;
    draw.resetBuffer = Software_ResetBuffer;
    draw.flushBuffer = Software_FlushBuffer;
    draw.exequeSync = Software_ExequeSync;
    return draw;
}

std::string comparePictureSheets(const SheetPixels& expected, const SheetPixels& actual) {
    // Two empty sheets are equal, but only because both failed, so they are reported too.
    if (expected.size() != actual.size() || expected.empty()) {
        return "a sheet is missing\n";
    }
    struct Difference {
        s32 pixels = 0;
        size_t first = 0;
    };
    const std::vector<Cell> cells = _cells();
    std::map<size_t, Difference> differences;
    for (size_t i = 0; i < expected.size(); i++) {
        if (expected[i] != actual[i]) {
            const size_t x = i % VRAM_WIDTH, y = i / VRAM_WIDTH;
            // Pixel 50, 30 belongs to cell 34. What lies right of the sheet or beyond the last
            // cell is gathered under cells.size().
            const size_t number = x < SHEET_WIDTH ? y / CELL * COLUMNS + x / CELL : cells.size();
            Difference& difference = differences[std::min(number, cells.size())];
            if (difference.pixels++ == 0) {
                difference.first = i;
            }
        }
    }
    std::string report;
    for (const auto& [number, difference] : differences) {
        const size_t i = difference.first;
        char text[96];
        std::snprintf(text, sizeof text, ": %d pixels, the first at %zu,%zu: %04X instead of %04X\n",
                      difference.pixels, i % VRAM_WIDTH, i / VRAM_WIDTH, actual[i], expected[i]);
        report += (number < cells.size() ? _describe(cells[number]) : "outside the cells") + text;
    }
    return report;
}

bool savePictureSheet(const std::string& path, const SheetPixels& pixels, s32 width) {
    std::vector<u8> bytes;
    for (u16 pixel : pixels) {
        for (s32 shift : {0, 5, 10}) {
            const s32 channel = pixel >> shift & 31;
            // Repeating the top three bits spreads the range fully: 31 becomes 255 and 16 becomes
            // 132.
            bytes.push_back(static_cast<u8>(channel << 3 | channel >> 2));
        }
        bytes.push_back(pixel & MASK_BIT ? 255 : 254);
    }
    const s32 height = static_cast<s32>(pixels.size()) / width;
    // An empty sheet has height 0 and fails before a file is written.
    return height != 0 && stbi_write_png(path.c_str(), width, height, 4, bytes.data(), width * 4) != 0;
}
