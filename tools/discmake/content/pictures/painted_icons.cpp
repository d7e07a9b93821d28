/*
 * Draws the item icons into a texel page in five tones, and adds palettes that colour those tones.
 * The shapes hold no hue of their own: a picture's numbers double as brightness levels, from which
 * _shade derives the entries of a palette out of one base colour. One icon can so appear in
 * several colours without being drawn again.
 */
#include "discmake/content/pictures/painted_icons.h"

#include "discmake/content/content.h"
#include "discmake/content/pictures/icon_palettes.h"
#include "discmake/content/pictures/texel_page.h"

#include <algorithm>
#include <array>
#include <string_view>

namespace {

constexpr s32 SIZE = 14;
constexpr s32 ROW = 240;

/// Outline, shade, body and light.
constexpr std::string_view TONES = ".#-+o";
// Stands in the order of TONES: '.' is 0, '#' 1, '-' 6, '+' 10 and 'o' 15. Apart from 0 these are
// also brightness levels in fifteenths for _shade, so another number here makes a tone lighter or
// darker in all the palettes.
constexpr u8 TONE_COLORS[] = {0, 1, 6, 10, 15};

struct IconArt {
    s32 u;
    std::string_view rows[SIZE];
};
// Columns are multiples of 16 while a picture is 14 wide, which leaves two texels free between
// neighbours. With ROW at 240 the pictures end in row 253, within a page of 256.
constexpr IconArt _gIcons[] = {
    {240, // a weapon
     {"..............", ".##########...", "#oooooooooo##.", "#++++++++++++#", "#+-+-+-++++++#",
      "#-----------#.", ".####+++####..", "...#o++##-#...", "...#o+#.#-#...", "..#o++####....",
      "..#o+-#.......", ".#o+-#........", ".#++-#........", "..####........"}},
    {224, // what it loads
     {"..............", "..##...##.....", ".#o-#.#o-#..##", ".#o-#.#o-#.#o-", "#o+-##o+-##o+-",
      "#o+-##o+-##o+-", "#####.#####.##", "#o+-##o+-##o+-", "#o+-##o+-##o+-", "#o+-##o+-##o+-",
      "#o+-##o+-##o+-", "#o+-##o+-##o+-", "#o+-##o+-##o+-", "#####.#####.##"}},
    {208, // nobody knows
     {"....######....", "..##oooooo##..", ".#ooo####ooo#.", ".#oo#....#oo#.", ".####....#oo#.",
      "........#oo+#.", "......##oo+#..", ".....#oo+##...", ".....#oo#.....", ".....#oo#.....",
      "......##......", ".....#oo#.....", ".....#o+#.....", "......##......"}},
    {192, // armour
     {"..##......##..", ".#oo#....#o+#.", ".#oo+####oo+#.", ".#ooo++++oo+#.", "#oooo+#-+ooo+#",
      "#oo+++#-+++++#", ".##+++#-+++##.", "..#+++#-+++#..", "..#o++#-++-#..", "..#o++#-++-#..",
      "..#o++#-++-#..", "..#o++#-++-#..", "..#++-#---+#..", "...########..."}},
    {176, // a medicine
     {".....####.....", "....#oooo#....", "....#oo++#....", "....#oo++#....", ".####oo++####.",
      "#oooooo++++++#", "#oooo++++++++#", "#oo+++++++++-#", "#++++++++----#", ".####++++####.",
      "....#+++-#....", "....#++--#....", "....#+---#....", ".....####....."}},
    {144, // something else
     {"..............", "....######....", "..##oooooo##..", "##oooooooooo##", "#o##oooooo##-#",
      "#oo+######---#", "#oo+++##-----#", "#oo++##------#", "#oo+++##-----#", "#oo++##------#",
      "#oo+++##-----#", "##o++##----##.", "..##++##-##...", "....####......"}},
    {128, // a key
     {"..####........", ".#oooo#.......", "#oo##oo#......", "#o#..#o#......", "#o#..#+#......",
      "#oo##++#......", ".#ooo++#......", "..####o+#.....", "......#o+#....", ".......#o+#.##",
      "........#o+#o#", ".........#o++#", "........#o##+#", ".........#..##"}},
    {112, // an empty row
     {"..............", "..............", "..............", "..............", "..............",
      "..............", "....######....", "....#----#....", "....######....", "..............",
      "..............", "..............", "..............", ".............."}},
};

constexpr IconPalette _gPalettes[] = {
    {15503, 255, 216, 112}, // medicines and keys
    {15502, 200, 208, 216}, // nobody knows
    {15501, 240, 184, 88},  // 9 mm
    {15500, 240, 136, 96},  // .44
    {15499, 232, 80, 72},   // gauge 12
    {15498, 136, 208, 104}, // 5.56 mm
    {15497, 176, 176, 80},  // 40 mm
    {15488, 112, 168, 248}, // batteries and fuel
    {15491, 144, 200, 192}, // armour and all else
};

// Scales a base colour to `level` fifteenths and packs it with blue highest and red lowest. For
// 240, 136, 96 at level 10, the channels become 160, 90 and 64, then 20, 11 and 8 in five bits,
// which gives 8 << 10 | 11 << 5 | 20 = 8564. A level above 15 could spill from one channel into
// the next.
u16 _shade(const IconPalette& palette, s32 level) {
    const auto bits = [level](s32 full) { return full * level / 15 >> 3; };
    return static_cast<u16>(
        std::max(1, bits(palette.blue) << 10 | bits(palette.green) << 5 | bits(palette.red)));
}

} // namespace

void itemPaintIcons(TexelPage& page) {
    for (const IconArt& icon : _gIcons) {
        page.draw(icon.u, ROW, icon.rows, TONES, TONE_COLORS);
    }
}

void itemAddIconPalettes(DiscBuilder& discs) {
    addIconPalettes(discs, _gPalettes, _shade);
}
