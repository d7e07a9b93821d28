// The terminal's maps. Each is drawn round the places where its rooms are marked, with passages from each
// room to the next one.
#include "discmake/content/content.h"
#include "discmake/content/pictures/panel_screen.h"
#include "discmake/content/pictures/texel_page.h"
#include "discmake/content/rooms/kit/views/painted_views.h"
#include "rooms/shelter_r47/map_pages.h"
#include "rooms/shelter_r47/terminals.h"
#include "stages/shelter/shelter_areas.h"

#include <cstdlib>

namespace {

using namespace panel_art;
using namespace terminal_room;

// Draws the terminal's maps and what stands beside them into pages of tone numbers, and writes one
// file for each of the five map pages. _addMaps gives such a file the map, the list of floors, the
// shared signs and the palettes. The dark screen behind them is painted separately under the same
// view number. The tones are indices into what _palette returns, so both must keep the same order.
// Marks are given in screen positions and become positions on the page before anything is drawn.
enum Tone : u8 { CLEAR, GROUND, GRID, WAY, ROOM, EDGE };
constexpr u16 ADDED = 0x8000; // to the dark behind it

void _write(TexelPage& page, s32 u, s32 v, const FontArt& font, std::string_view text) {
    drawLetters(font, text, [&](s32 column, s32 row) { page.set(u + column, v + row, EDGE); });
}

// --- The maps

struct Dot {
    s32 u, v;
};
Dot _dotOf(const MapMark& mark) {
    return {mark.x - MAP_LEFT, mark.y - MAP_TOP};
}

/// First along one side, then along the other.
void _drawWay(TexelPage& page, Dot from, Dot to) {
    constexpr s32 THICK = 4;
    // The way turns at the target's column, on the starting row. From (40, 30) to (70, 60) it
    // fills 34 by 4 at (38, 28), then 4 by 34 at (68, 28). The added thickness closes the corner,
    // and ends in the same row or column still work.
    page.fill(std::min(from.u, to.u) - 2, from.v - 2, std::abs(from.u - to.u) + THICK, THICK, WAY);
    page.fill(to.u - 2, std::min(from.v, to.v) - 2, THICK, std::abs(from.v - to.v) + THICK, WAY);
}

/// Each room is joined to the nearest of those that are joined already.
void _drawWays(TexelPage& page, std::span<const MapMark> marks) {
    // The first mark starts the net, so a page that gets ways needs at least one mark.
    std::vector<Dot> joined = {_dotOf(marks.front())}, left;
    for (const MapMark& mark : marks.subspan(1)) {
        left.push_back(_dotOf(mark));
    }
    // Measured along both sides, which is the length that _drawWay really draws.
    const auto distance = [](Dot a, Dot b) { return std::abs(a.u - b.u) + std::abs(a.v - b.v); };
    while (!left.empty()) {
        size_t next = 0;
        Dot from = joined.front();
        for (size_t i = 0; i != left.size(); i++) {
            for (const Dot dot : joined) {
                // With dots at 0, 100 and 30 in one row, 30 is joined to 0 first, and then 100 to
                // 30, not to 0. Equal distances keep the pair found first, so the order of the
                // marks decides.
                if (distance(dot, left[i]) < distance(from, left[next])) {
                    from = dot;
                    next = i;
                }
            }
        }
        _drawWay(page, from, left[next]);
        // One room changes lists in each round, so the loop ends after one way fewer than there
        // are rooms. It must be copied before it is erased.
        joined.push_back(left[next]);
        left.erase(left.begin() + static_cast<std::ptrdiff_t>(next));
    }
}

TexelPage _map(MapPage number) {
    constexpr s32 WIDE = 18, HIGH = 10, CELL = 16;
    TexelPage page;
    page.fill(0, 0, MAP_WIDTH, MAP_HEIGHT, EDGE);
    page.fill(1, 1, MAP_WIDTH - 2, MAP_HEIGHT - 2, GROUND);
    for (s32 at = CELL; at < MAP_WIDTH - 1; at += CELL) {
        page.fill(at, 1, 1, MAP_HEIGHT - 2, GRID);
        // One loop draws both directions. This check keeps the level lines off the lower frame.
        if (at < MAP_HEIGHT - 1) {
            page.fill(1, at, MAP_WIDTH - 2, 1, GRID);
        }
    }
    if (number != PAGE_VERDANCE) { // of which the terminal has no plan, only the places
        // Ways run from middle to middle. They come before the rooms, whose boxes then cover their
        // ends.
        _drawWays(page, MAP_MARKS[number]);
    }
    for (const MapMark& mark : MAP_MARKS[number]) {
        const Dot dot = _dotOf(mark);
        page.fill(dot.u - WIDE / 2, dot.v - HIGH / 2, WIDE, HIGH, EDGE);
        page.fill(dot.u - WIDE / 2 + 1, dot.v - HIGH / 2 + 1, WIDE - 2, HIGH - 2, ROOM);
    }
    return page;
}

/// Beside it: the floors, one above the other.
TexelPage _panel(MapPage shown) {
    constexpr struct {
        std::string_view name;
        MapPage page;
    } FLOORS[] = {
        {"1F", PAGE_1F}, {"B1", PAGE_B1}, {"B2", PAGE_B2}, {"B3", PAGE_B3}, {"VERDANCE", PAGE_VERDANCE}};
    TexelPage page;
    page.fill(0, 0, 80, 96, EDGE);
    page.fill(1, 1, 78, 94, GROUND);
    for (s32 row = 0; const auto& [name, number] : FLOORS) {
        // The floor on show gets the brighter tone of a room, the others that of the grid.
        page.fill(7, 7 + 17 * row, 66, 13, number == shown ? ROOM : GRID);
        _write(page, 12, 11 + 17 * row, FONT_ART_SMALL, name);
        row++;
    }
    return page;
}

TexelPage _signs() {
    constexpr std::string_view TITLES[] = {"FIRST FLOOR", "BASEMENT 1", "BASEMENT 2", "BASEMENT 3",
                                           "VERDANCE"};
    constexpr std::string_view NEIGHBOURS[] = {"FIRST FLOOR", "BASEMENT 1", "BASEMENT 2", "BASEMENT 3",
                                               "VERDANCE"};
    TexelPage page;
    for (s32 row = 0; row != 5; row++) {
        _write(page, 2, 10 * row + 1, FONT_ART_MEDIUM, TITLES[row]);
        _write(page, 6, 56 + 8 * row + 1, FONT_ART_SMALL, NEIGHBOURS[row]);
    }
    for (s32 row = 0; const std::string_view button : {"PREVIOUS", "NEXT"}) {
        page.fill(80, 16 * row, 56, 16, EDGE);
        page.fill(81, 16 * row + 1, 54, 14, GROUND);
        // Centred on the button: a word 30 wide starts 13 from the left. It must be no wider than
        // 56.
        _write(page, 80 + (56 - widthOf(FONT_ART_SMALL, button)) / 2, 16 * row + 5, FONT_ART_SMALL, button);
        row++;
    }
    page.fill(81, 33, 6, 6, EDGE);
    page.fill(82, 32, 4, 8, EDGE);
    page.fill(88, 32, 8, 8, EDGE);
    page.fill(90, 34, 4, 4, GROUND);
    return page;
}

TexelPage _noData() {
    TexelPage page;
    for (s32 i = 0; i != MAP_WIDTH * MAP_HEIGHT; i++) {
        const s32 u = i % MAP_WIDTH, v = i / MAP_WIDTH;
        // Two columns share one grain, so the specks are wider than they are high.
        page.set(u, v, grainAt(u / 2, v) > 9 ? GRID : GROUND);
    }
    page.fill(76, 90, 80, 26, GROUND);
    _write(page, 94, 99, FONT_ART_MEDIUM, "NO DATA");
    return page;
}

// --- Their files: a view brings what its page needs

using Palette = std::array<u16, 16>;
Palette _palette(const Rgb& ink, u16 blend = ADDED) {
    const auto tone = [&](s32 percent) { return static_cast<u16>(texelOf(ink.scaled(percent)) | blend); };
    // One ink in five strengths, from the ground at 9 percent to edges and letters at 100. The
    // first entry stays a plain 0, without the blend bit, so untouched texels remain empty.
    return {0, tone(9), tone(17), tone(38), tone(55), tone(100)};
}

void _addMaps(DiscBuilder& discs) {
    constexpr Rgb BLUE = {96, 190, 236}, WHITE = {214, 232, 240}, GREEN = {110, 226, 166},
                  RED = {250, 90, 60}, AMBER = {246, 190, 80};
    std::vector<u16> colors;
    // The position in this list is the palette's number, and repeated inks are separate palettes.
    // Eight of them make 128 colours in one row.
    for (const Rgb& ink : {BLUE, GREEN, WHITE, BLUE, GREEN, GREEN, RED, AMBER}) {
        const Palette palette = _palette(ink);
        colors.insert(colors.end(), palette.begin(), palette.end());
    }
    const TexelPage signs = _signs();
    for (const MapPage number : {PAGE_B1, PAGE_B2, PAGE_B3, PAGE_VERDANCE, PAGE_1F}) {
        const DiscPlace file = {.archive = STAGE_SHELTER,
                                .folder = area::ShelterR47 * 100 + 1,
                                .file = s32{VIEW_FIRST_MAP} + number};
        discs.addChunk(file, _map(number).chunk(832, 0));
        discs.addChunk(file, _panel(number).chunk(896, 0));
        discs.addChunk(file, signs.chunk(960, 0));
        discs.addChunk(file, paletteChunk(0, 255, static_cast<u16>(colors.size()), 1, colors));
        // This page alone brings the noise as well. Its red palette goes one row lower, because
        // the row above holds the eight that were just added.
        if (number == PAGE_VERDANCE) {
            discs.addChunk(file, _noData().chunk(384, 256));
            discs.addChunk(file, paletteChunk(0, 256, 16, 1, _palette(RED)));
        }
    }
}
const DiscContent _gMaps(_addMaps);

// --- Behind them: the dark screen in its frame

std::vector<u16> _paintScreen() {
    Screen screen;
    screen.metal(-160, -120, WIDTH, HEIGHT, {44, 50, 56});
    // The hole leaves a frame 3 wide at the sides and 15 high at the top.
    screen.hole(-157, -105, 314, 211, {3, 7, 10});
    screen.screws(-160, -120, WIDTH, HEIGHT);
    return std::move(screen).pixels();
}
const PaintedView _gScreens[] = {
    {STAGE_SHELTER, area::ShelterR47, s32{VIEW_FIRST_MAP} + PAGE_B1, _paintScreen},
    {STAGE_SHELTER, area::ShelterR47, s32{VIEW_FIRST_MAP} + PAGE_B2, _paintScreen},
    {STAGE_SHELTER, area::ShelterR47, s32{VIEW_FIRST_MAP} + PAGE_B3, _paintScreen},
    {STAGE_SHELTER, area::ShelterR47, s32{VIEW_FIRST_MAP} + PAGE_VERDANCE, _paintScreen},
    {STAGE_SHELTER, area::ShelterR47, s32{VIEW_FIRST_MAP} + PAGE_1F, _paintScreen}};

} // namespace
