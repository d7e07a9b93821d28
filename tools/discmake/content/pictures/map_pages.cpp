// The pages of the map: plans of the rooms as seen from above, printed in one ink, and the marks that the
// game lays over them.
#include "discmake/content/all_cores.h"
#include "discmake/content/content.h"
#include "discmake/content/pictures/letters.h"
#include "discmake/content/pictures/palette_color.h"
#include "discmake/content/rooms/kit/map_plan.h"
#include "gameplay/menus/map_menu.h"
#include "main/memory/stages.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <cmath>
#include <numbers>
#include <set>
#include <string>
#include <string_view>

namespace {

constexpr s32 SIDE = 256;

/// Texels of 8 bits, or pairs of 4 bits.
class MapTexels {
public:
    // Both setters write to the same words but count `u` differently: 8-bit texel 32 and 4-bit
    // texel 64 both begin at word 16 of a row. The hatching ends just before that word and the
    // marks begin there.
    void set(s32 u, s32 v, s32 color) { put(u, v, 2, color); }
    void setMark(s32 u, s32 v, s32 color) { put(u, v, 4, color); }

    Chunk chunk() const { return imageChunk(896, 0, WORDS, SIDE, mWords); }

private:
    static constexpr s32 WORDS = SIDE / 2;

    // Replaces one texel and leaves its neighbours in the word alone. With 4 texels per word, u =
    // 5 is word 1 of the row, bits 4 to 7. Nothing is checked: a colour too large for its bits
    // spills into the next texel, and a `u` past the row lands in the row below.
    void put(s32 u, s32 v, s32 texelsPerWord, s32 color) {
        const s32 bits = 16 / texelsPerWord, shift = u % texelsPerWord * bits;
        u16& word = mWords[static_cast<size_t>(v * WORDS + u / texelsPerWord)];
        word = static_cast<u16>((word & ~(((1 << bits) - 1) << shift)) | color << shift);
    }

    // Starts as zeros, so what nobody paints keeps colour 0, which is no ink.
    std::vector<u16> mWords = std::vector<u16>(WORDS * SIDE);
};

// --- The ink: colours from 1 on, from dark to light

constexpr s32 INKS = 63;

u16 _ink(s32 number) {
    struct Tone {
        float at, red, green, blue;
    };
    constexpr Tone TONES[] = {{0, 8, 16, 24}, {0.35f, 26, 62, 72}, {0.7f, 104, 150, 142}, {1, 244, 240, 210}};
    const float at = static_cast<float>(number) / INKS;
    // The search starts at the second tone, so next[-1] exists, and stops before the last one,
    // which is then the answer when none matched. `next` can therefore be read in either case.
    const Tone* const next = std::ranges::find_if(TONES + 1, std::end(TONES) - 1,
                                                  [at](const Tone& tone) { return at <= tone.at; });
    const Tone& last = next[-1];
    // Ink 11 is at 0.175, about half way from the first tone to the second at 0.35, which gives
    // red 16, green 38 and blue 47.
    const float share = (at - last.at) / (next->at - last.at);
    const auto mix = [share](float a, float b) { return static_cast<s32>(a + (b - a) * share); };
    return paletteColor(mix(last.red, next->red), mix(last.green, next->green), mix(last.blue, next->blue));
}

/// From 0 to 1.
s32 _inkOf(float light) {
    // The lower bound is 1 because colour 0 is no ink. PAPER, 0.17, becomes ink 11; light above 1
    // becomes ink 63.
    return std::clamp(static_cast<s32>(std::lround(light * INKS)), 1, INKS);
}

// --- Rooms

constexpr s32 LEFT = -128, TOP = -104; // of a page, in pixels from its middle
constexpr s32 WIDTH = 256, HEIGHT = 208;
constexpr float PAPER = 0.17f, LINE = 0.95f, HALL_LIGHT = 0.78f;

/// How bright a place looks from straight above: what lies on top there, in the light of the room's lamps.
float _lightAt(const RoomPlan& plan, PlanPoint at, float unitsPerPixel) {
    // The floor is what one sees until a prop with a higher top is found.
    const Finish* finish = &plan.floor;
    Point way = {at.x, 0, at.z};
    float height = 0, halfU = 20000, halfV = 20000;
    for (const PlanProp& prop : plan.props) {
        const SceneSolid& solid = prop.solid;
        const float sine = std::sin(solid.yaw), cosine = std::cos(solid.yaw);
        const Point from = {at.x - solid.middle.x, 0, at.z - solid.middle.z};
        // Turns the offset from the prop's middle back by its yaw, so that the tests below can use
        // the prop's own axes.
        const Point inside = {from.x * cosine - from.z * sine, 0, from.z * cosine + from.x * sine};
        // Y grows downwards, so the sign of the middle is turned to get a height above the floor.
        // With the floor at 0, a middle of -100 and a half height of 50 give a top of 150.
        const float top = solid.half.y - solid.middle.y - plan.floorAt;
        // Forms other than boxes count as circles with a radius of half.x.
        const bool isUnder = solid.form == SceneForm::BOX
                                 ? std::abs(inside.x) < solid.half.x && std::abs(inside.z) < solid.half.z
                                 : length(inside) < solid.half.x;
        // Of two equally high props the first in the list stays on top. One that does not rise
        // above the floor is left out.
        if (prop.isSeen && prop.batch == 0 && isUnder && top > height) {
            finish = &solid.finish;
            way = inside;
            height = top;
            halfU = solid.half.x;
            halfV = solid.form == SceneForm::BOX ? solid.half.z : solid.half.x;
        }
    }
    const Light color = finishColor(*finish, {.u = way.x,
                                              .v = way.z,
                                              .halfU = halfU,
                                              .halfV = halfV,
                                              .pixel = unitsPerPixel,
                                              .at = {at.x, 0, at.z},
                                              .way = {0, 1, 0},
                                              .normal = {0, -1, 0}});
    // Places that no lamp reaches keep this much light, so they do not turn black.
    float light = 0.25f;
    for (const PlanLamp& lamp : plan.lamps) {
        const float away = std::hypot(lamp.x - at.x, lamp.z - at.z);
        // Fades evenly to nothing at 0.7 of the lamp's outer radius: with 1000, a place 350 away
        // gets half, 0.375 times the power. The lower limit of 1 prevents a division by zero.
        light += 0.75f * lamp.power * std::clamp(1 - away / std::max(lamp.outer * 0.7f, 1.0f), 0.0f, 1.0f);
    }
    // The root lifts the dark colours, and the cap holds back places where many lamps add up. The
    // result may exceed 1; paint() scales it per room.
    return std::sqrt(0.3f * color.x + 0.55f * color.y + 0.15f * color.z) * std::min(light, 1.6f);
}

// Keeps a page as brightness, one float per pixel, and turns it into inks only in copyTo(). The
// constructor lays the paper, paint() adds one room at a time, and write() sets text over what is
// there. Whatever is to show must be drawn before copyTo().
class PagePainter {
public:
    void paint(const MapRoom& room) {
        const RoomPlan& plan = mapPlan(room);
        const std::vector<MapPixel> outline = mapOutline(room);
        // The outline must have at least one point, as minmax() has no answer for an empty range.
        // Y grows southwards on the page, so the least y is north.
        const auto [west, east] = std::ranges::minmax(outline, {}, &MapPixel::x);
        const auto [north, south] = std::ranges::minmax(outline, {}, &MapPixel::y);
        constexpr float WALL = 1.6f, GLOW = 5;
        const MapBox around = {{west.x - GLOW, north.y - GLOW}, {east.x + GLOW, south.y + GLOW}};
        // Brightness is collected here first, since the second pass can scale no pixel before the
        // brightest of the room is known.
        std::vector<float> inside(mLight.size());
        forEach(around, [&](s32 x, s32 y, float& light) {
            if (mapDistance(outline, middleOf(x, y)) < 0) {
                // From the page back to the room: x runs the same way, but z grows northwards
                // while y grows southwards. At 50 units per pixel, a point 10 right of and 4 below
                // room.at lies at +500 in x and -200 in z from the room's middle.
                const PlanPoint at = {room.middle.x + (middleOf(x, y).x - room.at.x) * room.scale,
                                      room.middle.z - (middleOf(x, y).y - room.at.y) * room.scale};
                // The visitor gets a reference into mLight, so its address tells the pixel's
                // index. This works only as long as forEach() passes no copy.
                inside[static_cast<size_t>(&light - mLight.data())] = _lightAt(plan, at, room.scale);
            }
        });
        // The lower limit avoids a division by zero where the whole room is black.
        const float brightest = std::max(std::ranges::max(inside), 0.01f);
        forEach(around, [&](s32 x, s32 y, float& light) {
            const float distance = mapDistance(outline, middleOf(x, y));
            if (distance < 0) {
                // The brightest pixel of a room gets 0.92, just under the wall's line, and black
                // gets 0.2. Each room is scaled by itself, so a dim one can be read as well as a
                // bright one.
                light = 0.2f + 0.72f * inside[static_cast<size_t>(&light - mLight.data())] / brightest;
            } else if (distance < WALL) {
                light = LINE;
            } else if (distance < GLOW) {
                // Takes the larger value, so that the glow does not darken a neighbour that was
                // painted earlier.
                light = std::max(light, PAPER * (1 + 0.5f * (1 - distance / GLOW)));
            }
        });
        for (const PlanDoor& door : plan.doors) {
            // Has to come after the walls, as it paints over their line.
            openDoor(room, planWall(plan, door.wall), door);
        }
        float top = std::ranges::max(outline, {}, &MapPixel::y).y + MAP_NAME_BELOW;
        for (const std::string& line : room.name) {
            write(FONT_ART_SMALL, line, room.at.x, top, HALL_LIGHT);
            top += MAP_NAME_LINE;
        }
    }

    /// In capitals.
    void write(const FontArt& font, std::string_view text, float middle, float top, float light) {
        std::string capitals(text);
        std::ranges::transform(capitals, capitals.begin(),
                               [](char letter) { return static_cast<char>(std::toupper(letter)); });
        // The first pass draws nothing and only measures. The result includes the gap after the
        // last letter, which is taken off again.
        const s32 width = drawLetters(font, capitals, [](s32, s32) {}) - 1;
        const s32 left = static_cast<s32>(middle) - width / 2;
        drawLetters(font, capitals, [&](s32 x, s32 y) { at(left + x, static_cast<s32>(top) + y) = light; });
    }

    void copyTo(MapTexels& texels) {
        // The rows above hold the hatching, marks, cursors and legend. The page fills rows 32 to
        // 239.
        constexpr s32 FIRST_ROW = 32;
        forEach(PAGE, [&](s32 x, s32 y, float& light) {
            texels.set(x - LEFT, y - TOP + FIRST_ROW, _inkOf(light));
        });
    }

    /// Squared paper, darker towards its edges.
    PagePainter() {
        forEach(PAGE, [](s32 x, s32 y, float& light) {
            constexpr s32 SQUARE = 16;
            // 0 in the middle and 1 at the border, whichever border is nearer in proportion. The
            // cube keeps most of the sheet even: the factor falls from 1.1 to 0.65 mainly near the
            // edge.
            const float edge =
                std::max(std::abs(static_cast<float>(x)) / 128, std::abs(static_cast<float>(y)) / 104);
            light = PAPER * (1.1f - 0.45f * std::pow(edge, 3.0f));
            // The remainder is 0 for negative multiples of 16 too, so the squares go on evenly
            // across the middle.
            light *= x % SQUARE == 0 || y % SQUARE == 0 ? 1.35f : 1.0f;
        });
    }

private:
    static MapPixel middleOf(s32 x, s32 y) {
        return {static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
    }

    float& at(s32 x, s32 y) {
        // Positions outside the page go to its nearest edge pixel, so a text that is too long
        // smears there but does not write beyond the buffer.
        return mLight[static_cast<size_t>(std::clamp(y - TOP, 0, HEIGHT - 1) * WIDTH +
                                          std::clamp(x - LEFT, 0, WIDTH - 1))];
    }
    static constexpr MapBox PAGE = {{LEFT, TOP}, {LEFT + WIDTH, TOP + HEIGHT}};

    /// All pixels that the box touches.
    template <typename Visit> void forEach(const MapBox& box, Visit visit) {
        // The first pixel is included and the end is not: a box from 2.3 to 4.1 visits 2, 3 and 4.
        // Both are limited to the page, and a box outside it visits nothing.
        const auto first = [](float low, s32 least) {
            return std::max(static_cast<s32>(std::floor(low)), least);
        };
        const auto end = [](float high, s32 most) {
            return std::min(static_cast<s32>(std::ceil(high)), most);
        };
        for (s32 y = first(box.low.y, TOP); y < end(box.high.y, TOP + HEIGHT); y++) {
            for (s32 x = first(box.low.x, LEFT); x < end(box.high.x, LEFT + WIDTH); x++) {
                visit(x, y, at(x, y));
            }
        }
    }

    /// A gap in the wall's line.
    void openDoor(const MapRoom& room, const PlanWall& wall, const PlanDoor& door) {
        // The door's width is in units of the room and becomes pixels here. The reach goes a
        // little past the wall's line, which is 1.6 wide, so that nothing of it is left in the
        // gap.
        const float half = door.width / 2 / room.scale, reach = 2.2f;
        const MapPixel middle = room.pixel(wall.at(door.at));
        // Half the width plus the reach is enough for the gap whichever way the wall runs.
        const float far = half + reach;
        forEach({{middle.x - far, middle.y - far}, {middle.x + far, middle.y + far}},
                [&](s32 x, s32 y, float& light) {
                    const MapPixel pixel = middleOf(x, y);
                    const float east = pixel.x - middle.x, north = middle.y - pixel.y;
                    // Splits the way from the door's middle into a part along the wall and a part
                    // out of the room. Only pixels on the outer side change, so the floor inside
                    // stays as painted.
                    const float aside = std::abs(east * wall.along.x + north * wall.along.z);
                    const float out = -(east * wall.inward.x + north * wall.inward.z);
                    if (aside < half && out > 0 && out < reach) {
                        light = 0.45f;
                    }
                });
    }

    std::vector<float> mLight = std::vector<float>(WIDTH * HEIGHT);
};

// --- What hides a room that nobody has seen: hatching that goes on from one to the next

void _paintPattern(MapTexels& texels) {
    constexpr s32 PATTERN = 32, STRIPE = 8;
    for (s32 v = 0; v != PATTERN; v++) {
        for (s32 u = 0; u != PATTERN; u++) {
            // The stripe's width divides the pattern's side, 32, so the diagonals meet when tiles
            // are laid side by side.
            const s32 across = (u + v) % STRIPE;
            texels.set(u, v, _inkOf(across == 0 ? 0.4f : across == 1 ? 0.3f : 0.22f));
        }
    }
}

// --- Marks

enum MarkColor : u8 { MARK_CLEAR, MARK_RIM, MARK_BODY, MARK_SHADE };

// Any other character, such as '.', is clear.
MarkColor _markColor(char dot) {
    return dot == '#' ? MARK_BODY : dot == '+' ? MARK_SHADE : dot == 'o' ? MARK_RIM : MARK_CLEAR;
}

struct MarkArt {
    // Left edge of the mark's cell of 16 by 16, counted in texels of 4 bits.
    s32 u;
    // Which group of 16 colours _palettes() fills for it.
    s32 palette;
    u16 body, shade;
    std::string_view rows[16]; // '#' the body, '+' its shaded parts, 'o' the dark rim; in the middle
};
constexpr MarkArt _gMarks[] = {
    {64,
     1,
     paletteColor(250, 120, 96),
     paletteColor(170, 60, 50), // a telephone
     {"..ooooooo..", ".o#######o.", "o#########o", "o##ooooo##o", ".oo.o#o.oo.", "..oo###oo..", ".o##+o+##o.",
      ".o##+o+##o.", ".o+++++++o.", "..ooooooo.."}},
    {80,
     2,
     paletteColor(236, 206, 120),
     paletteColor(160, 122, 56), // a box
     {"ooooooooooo", "o#########o", "o#########o", "o++++o++++o", "oooo###oooo", "o###o#o###o", "o###ooo###o",
      "o+++++++++o", "ooooooooooo"}},
    {96,
     3,
     paletteColor(244, 90, 70),
     paletteColor(150, 40, 36), // barred
     {"##o.o##", "###o###", "o#####o", ".o###o.", "o#####o", "###o###", "##o.o##"}},
    {112,
     4,
     paletteColor(255, 236, 120),
     paletteColor(236, 160, 40), // what is to be done
     {".....o.....", "....o#o....", "....o#o....", ".ooo###ooo.", "o#########o", ".o#######o.", "..o##+##o..",
      "..o#+++#o..", ".o##o+o##o.", ".o#o.o.o#o.", ".oo.....oo."}},
    {128,
     5,
     paletteColor(236, 240, 210),
     paletteColor(150, 180, 160), // further pages: to the right, to the left
     {"................", "................", "................", "oo............oo", "o#o..........o#o",
      "o##o........o##o", "o###o......o###o", "o####o....o####o", "o####o....o####o", "o###o......o###o",
      "o##o........o##o", "o#o..........o#o", "oo............oo", "................", "................",
      "................"}},
    {144,
     6,
     paletteColor(130, 236, 150),
     paletteColor(60, 150, 90), // open
     {"................", "................", "................", "............ooo.", "...........o##+o",
      "..........o##+o.", ".ooo.....o##+o..", "o##+o...o##+o...", ".o##+o.o##+o....", "..o##+o##+o.....",
      "...o####+o......", "....o##+o.......", ".....ooo........", "................", "................",
      "................"}},
};

void _paintMarks(MapTexels& texels) {
    for (const MarkArt& mark : _gMarks) {
        // Centres the art in its cell, with the first row's length as the width of all. The
        // telephone, 11 wide and 10 high, starts at 64 + 8 - 5 = 67 and in row 8 - 5 = 3.
        const s32 left = mark.u + 8 - static_cast<s32>(mark.rows[0].size() / 2);
        // The first unused row tells the height. With all 16 in use the search ends at 16, and the
        // mark starts in row 0.
        s32 y = 8 - static_cast<s32>(std::ranges::find(mark.rows, "") - mark.rows) / 2;
        for (const std::string_view row : mark.rows) {
            for (s32 x = left; const char dot : row) {
                texels.setMark(x++, y, _markColor(dot));
            }
            y++;
        }
    }
}

/// An arrow head that points north, notched behind; the others are turned by eighths.
void _paintCursors(MapTexels& texels) {
    // With its rim of 1.1 no corner is further than 7 from the middle, so the arrow stays within
    // its cell at each turn.
    const std::vector<MapPixel> arrow = {{0, -5.2f}, {4, 4.2f}, {0, 2.2f}, {-4, 4.2f}};
    for (s32 eighth = 0; eighth != 8; eighth++) {
        const float turn = static_cast<float>(eighth) * std::numbers::pi_v<float> / 4;
        const float sine = std::sin(turn), cosine = std::cos(turn);
        for (s32 y = 0; y != 16; y++) {
            for (s32 x = 0; x != 16; x++) {
                const float east = static_cast<float>(x) - 7.5f, south = static_cast<float>(y) - 7.5f;
                // Turns the pixel back rather than the arrow forward. The steps go clockwise: at
                // the third, a quarter turn, the tip is in the east.
                const MapPixel at = {east * cosine + south * sine, south * cosine - east * sine};
                const float distance = mapDistance(arrow, at);
                // The shade depends on x in the arrow's own frame, so the same half is dark in all
                // eight cells.
                texels.setMark(64 + 16 * eighth + x, 16 + y,
                               distance > 1.1f ? MARK_CLEAR
                               : distance > 0  ? MARK_RIM
                               : at.x > 0      ? MARK_SHADE
                                               : MARK_BODY);
            }
        }
    }
}

/// Where north is: it stands beside the page.
void _paintLegend(MapTexels& texels) {
    constexpr std::string_view ROWS[] = {
        "...##.....##..", "...###....##..", "...####...##..", "...##.##..##..", "...##..##.##..",
        "...##...####..", "...##....###..", "...##.....##..", "..............", "......oo......",
        ".....o##o.....", ".....o##o.....", "....o##++o....", "....o##++o....", "...o###+++o...",
        "...o###+++o...", "..o####++++o..", "..o####++++o..", ".o###oooo+++o.", ".o##o....o++o.",
        ".ooo......ooo.",
    };
    // Right after the eighth cursor, which ends at 64 + 8 * 16 = 192. Its 21 rows fit above the
    // page.
    constexpr s32 LEFT_U = 192;
    for (s32 y = 0; const std::string_view row : ROWS) {
        for (s32 x = 0; const char dot : row) {
            texels.setMark(LEFT_U + x++, y, _markColor(dot));
        }
        y++;
    }
}

// The first 256 colours are for the page's texels of 8 bits, with inks at 1 to 63. The other 256
// are 16 groups of 16 for the marks.
std::array<u16, 512> _palettes() {
    std::array<u16, 512> lines = {};
    for (s32 number = 1; number <= INKS; number++) {
        lines[static_cast<size_t>(number)] = _ink(number);
    }
    const auto set = [&lines](s32 palette, u16 body, u16 shade) {
        // Group 3, for instance, begins at 256 + 48 = 304. MARK_CLEAR is not set and stays 0.
        u16* const colors = &lines[static_cast<size_t>(256 + 16 * palette)];
        colors[MARK_RIM] = paletteColor(8, 16, 24);
        colors[MARK_BODY] = body;
        colors[MARK_SHADE] = shade;
    };
    set(0, paletteColor(255, 244, 150), paletteColor(240, 176, 60));
    for (const MarkArt& mark : _gMarks) {
        set(mark.palette, mark.body, mark.shade);
    }
    set(7, paletteColor(200, 214, 190), paletteColor(110, 140, 130));
    return lines;
}

/// Two pages have another picture while the story stands at one point. Ours look alike.
s32 _otherPictureOf(const MapPage& page) {
    constexpr s32 RESERVOIR = 6, ALTAR = 1;
    return page.stage == STAGE_SHELTER && page.number == RESERVOIR ? MENU_MAP_SHELTER_RESERVOIR_PICTURE_OFFSET
           : page.stage == STAGE_VERDANCE && page.number == ALTAR  ? MENU_MAP_VERDANCE_ALTAR_PICTURE_OFFSET
                                                                   : 0;
}

void _addMap(DiscBuilder& discs) {
    constexpr s32 GROUP = 30000, FILES_OF_STAGE = 100;
    const std::span<const MapPage> pages = mapPages();
    // One painter per page, made before the cores start, so each of them draws on a sheet of its
    // own.
    std::vector<PagePainter> painters(pages.size());
    onAllCores(pages.size(), [&](size_t i) {
        for (const MapRoom& room : mapRooms()) {
            if (room.stage == pages[i].stage && room.page == pages[i].number) {
                painters[i].paint(room);
            }
        }
    });
    // Files are added on one thread, in the order of the pages, once all rooms are painted.
    for (size_t i = 0; i != pages.size(); i++) {
        const MapPage& page = pages[i];
        PagePainter& painter = painters[i];
        // The title comes after the rooms and so lies over them.
        painter.write(FONT_ART_LARGE, page.title, 0, -97, LINE);
        MapTexels texels;
        painter.copyTo(texels);
        _paintPattern(texels);
        _paintMarks(texels);
        _paintCursors(texels);
        _paintLegend(texels);
        // Page 3 of stage 2 is file 30203. Page numbers have to stay below 100, or they run into
        // the next stage.
        const s32 file = GROUP + page.stage * FILES_OF_STAGE + page.number;
        // The set drops the second number where it equals the first, so such a page is not added
        // twice.
        for (const s32 number : std::set{file, file + _otherPictureOf(page)}) {
            discs.addChunk({.archive = 0, .file = number}, texels.chunk());
            discs.addChunk({.archive = 0, .file = number}, paletteChunk(0, 256, 256, 2, _palettes()));
        }
    }
}
const DiscContent _gMap(_addMap);

} // namespace
