// The console's parts, and what its cameras see: a tunnel's door, a platform, watchers, nothing, and the sky
// that the island has.
#include "discmake/content/content.h"
#include "discmake/content/pictures/paletted_picture.h"
#include "discmake/content/pictures/panel_screen.h"
#include "discmake/content/pictures/texel_page.h"
#include "discmake/content/rooms/kit/views/painted_views.h"
#include "rooms/shelter_r47/terminals.h"
#include "stages/shelter/shelter_areas.h"

#include <cmath>

namespace {

using namespace panel_art;
using namespace terminal_room;

// Paints what the cameras show and the parts from which the console is put together, and stores
// them under the number of the view that needs them. Camera pictures are full colour and go out as
// painted views. The sky is wider than a screen, so it is computed point by point and added as two
// paletted pieces to its view's file. The parts hold tone numbers instead of colours, and a row of
// small palettes turns them into glass, steel or lit buttons. Six views get their own copy of
// parts and palettes.
constexpr s32 FOLDER = area::ShelterR47 * 100 + 1;

// --- What the cameras see

constexpr Rgb NIGHT = {6, 16, 18}, LINE = {70, 150, 136}, FAINT = {24, 58, 56}, WARM = {220, 160, 70};

/// Green as all old cameras, with the lines of its tube.
class CameraPicture : public Screen {
public:
    explicit CameraPicture(std::string_view name) {
        for (s32 y = -HEIGHT / 2; y != HEIGHT / 2; y++) {
            for (s32 x = -WIDTH / 2; x != WIDTH / 2; x++) {
                set(x, y, NIGHT.scaled((y & 1 ? 70 : 110) + 3 * grainAt(x, y)));
            }
        }
        write(-60, -100, FONT_ART_MEDIUM, name, LINE);
    }
    void box(s32 x, s32 y, s32 width, s32 height, const Rgb& color) {
        // The frame is two thick and lies inside the given size: a width of 100 from -50 puts the
        // right side at 48 and 49.
        for (s32 i = 0; i != 2; i++) {
            fill(x, y + i * (height - 2), width, 2, color);
            fill(x + i * (width - 2), y, 2, height, color);
        }
    }
    void line(s32 fromX, s32 fromY, s32 toX, s32 toY, const Rgb& color) {
        // One step for each pixel of the longer direction leaves no gaps. From (140, 66) to (52,
        // 30) that is 88 steps. The 1 keeps the division below possible when both ends are the
        // same point.
        const s32 steps = std::max({std::abs(toX - fromX), std::abs(toY - fromY), 1});
        for (s32 i = 0; i <= steps; i++) {
            fill(fromX + (toX - fromX) * i / steps, fromY + (toY - fromY) * i / steps, 2, 2, color);
        }
    }
};

/// A passage that leads away, with whatever is at its end.
void _drawTunnel(CameraPicture& picture) {
    for (const s32 side : {-1, 1}) {
        picture.line(side * 140, 66, side * 52, 30, LINE);
        picture.line(side * 140, -78, side * 52, -44, LINE);
    }
    for (s32 rib = 0; rib != 4; rib++) {
        // Each rib is 22 wider on both sides and 9 taller above and below. The first spans -60 to
        // 60 and -48 to 34, the last -126 to 126 and -75 to 61.
        const s32 half = 60 + 22 * rib;
        picture.box(-half, -48 - 9 * rib, 2 * half, 82 + 18 * rib, FAINT);
    }
}

std::vector<u16> _door() {
    CameraPicture picture("CAMERA 1  -  TRANSFER TUNNEL");
    _drawTunnel(picture);
    // Drawn after the tunnel, so that it covers the far end. The seam and the warm stripes must
    // follow, or this fill would hide them.
    picture.fill(-50, -42, 100, 70, FAINT);
    picture.box(-50, -42, 100, 70, LINE);
    picture.fill(-1, -42, 2, 70, NIGHT);
    for (s32 i = 0; i != 10; i++) {
        picture.fill(-50 + 10 * i, 20, 5, 8, WARM);
    }
    return std::move(picture).pixels();
}

std::vector<u16> _platform() {
    CameraPicture picture("CAMERA 3  -  TO VERDANCE");
    _drawTunnel(picture);
    picture.fill(-70, 34, 140, 10, LINE);
    // The car stands on the slab: its top at -8 and its height of 42 end at 34, where the slab
    // begins.
    picture.box(-64, -8, 128, 42, LINE);
    for (s32 i = 0; i != 5; i++) {
        picture.fill(-56 + 24 * i, 0, 16, 16, FAINT);
    }
    picture.line(-20, 44, -70, 66, LINE);
    picture.line(20, 44, 70, 66, LINE);
    return std::move(picture).pixels();
}

std::vector<u16> _nothing(bool isLit) {
    CameraPicture picture("CAMERA 2");
    for (s32 y = -80; y != 66; y++) {
        for (s32 x = -130; x != 110; x++) {
            const s32 grain = grainAt(x / 2, y);
            // A lower limit lets more specks through, so the lit picture is denser. Their
            // brightness grows with the grain: 12 gives 48 percent. Halving x makes most specks
            // two pixels wide.
            if (grain > (isLit ? 7 : 11)) {
                picture.set(x, y, LINE.scaled(4 * grain));
            }
        }
    }
    picture.fill(-46, -16, 92, 22, NIGHT);
    picture.write(-34, -9, FONT_ART_MEDIUM, "NO SIGNAL", WARM);
    return std::move(picture).pixels();
}

std::vector<u16> _watchers() {
    CameraPicture picture("CAMERA 5  -  WATCHERS");
    _drawTunnel(picture);
    // They hang along the ceiling, and look back.
    for (const s32 x : {-96, -34, 30, 88}) {
        picture.line(x, -70, x, -40, FAINT);
        for (s32 row = -11; row <= 11; row++) {
            // Half the width of a flattened ball, row by row. The middle row gives 11 * 1.5 =
            // 16.5, rounded to 17. The root stays real because row never passes 11, and the
            // outermost rows come out with no width.
            const s32 half = static_cast<s32>(std::lround(std::sqrt(121 - row * row) * 1.5));
            picture.fill(x - half, -28 + row, 2 * half, 1, LINE.scaled(60));
        }
        picture.fill(x - 5, -33, 10, 10, NIGHT);
        picture.fill(x - 2, -30, 4, 4, WARM);
    }
    return std::move(picture).pixels();
}

std::vector<u16> _behindSky() {
    // Just the name on an empty tube. The sky comes from _addSky, in the file of the same view.
    return std::move(CameraPicture("CAMERA 4")).pixels();
}

const PaintedView _gDoor(STAGE_SHELTER, area::ShelterR47, VIEW_FIRST_SWITCH, _door),
    _gPlatform(STAGE_SHELTER, area::ShelterR47, VIEW_PLATFORM_SWITCH, _platform),
    _gDead(STAGE_SHELTER, area::ShelterR47, VIEW_DEAD_CAMERA, [] { return _nothing(false); }),
    _gLit(STAGE_SHELTER, area::ShelterR47, VIEW_DEAD_CAMERA_LIT, [] { return _nothing(true); }),
    _gWatchers(STAGE_SHELTER, area::ShelterR47, VIEW_WATCHERS, _watchers),
    _gBehindSky(STAGE_SHELTER, area::ShelterR47, VIEW_SKY, _behindSky);

// --- The sky: noon on the left, night on the right, and the island below both

Rgb _between(const Rgb& from, const Rgb& to, s32 percent) {
    // Above 100 the mix runs on past the second colour. _skyAt needs that where the hills dip
    // below SHORE: row 175 asks for 104 percent, and the day's red becomes 84 + 110 = 194.
    const auto mix = [percent](s32 a, s32 b) { return a + (b - a) * percent / 100; };
    return {mix(from.red, to.red), mix(from.green, to.green), mix(from.blue, to.blue)};
}

Rgb _skyAt(s32 x, s32 y) {
    constexpr s32 ALL = 2 * WIDTH, SHORE = 168;
    // Full day up to column 180, full night from column 460, and 50 percent at column 320. The sun
    // at 110 and the moon at 520 stand outside the change.
    const s32 night = std::clamp((x - 180) * 100 / 280, 0, 100);
    const s32 hills = SHORE + static_cast<s32>(12 * std::sin(x * 0.021) + 8 * std::sin(x * 0.053 + 1));
    if (y > hills) {
        return _between({60, 104, 58}, {10, 22, 26}, night).scaled(84 + grainAt(x / 3, y / 2) * 2);
    }
    const s32 sunX = x - 110, sunY = y - 60, moonX = x - 520, moonY = y - 56;
    if (sunX * sunX + sunY * sunY < 26 * 26) {
        return {255, 244, 200};
    }
    if (moonX * moonX + moonY * moonY < 15 * 15) {
        return {214, 222, 228};
    }
    // Stars begin at column 351, where night first reaches 61. The second grain is taken a whole
    // sky further right, so it thins them out without repeating the first pattern.
    if (night > 60 && grainAt(x, y) == 15 && grainAt(x + ALL, y) > 11) {
        return {200, 208, 220};
    }
    // The panels of which it is built
    const bool isSeam = x % 80 == 0 || y % 60 == 0;
    const Rgb day = _between({84, 150, 214}, {190, 216, 226}, y * 100 / SHORE);
    const Rgb dark = _between({6, 10, 26}, {26, 34, 62}, y * 100 / SHORE);
    return _between(day, dark, night).scaled(isSeam ? 90 : 100);
}

void _addSky(DiscBuilder& discs) {
    constexpr DiscPlace FILE = {.archive = STAGE_SHELTER, .folder = FOLDER, .file = VIEW_SKY};
    constexpr s32 ROWS = 256; // of whole pages
    // The widths add up to the sky's 640 columns. Texels take a byte, two to a word of video
    // memory, so the pieces are 192 and 128 words wide. Each is reduced to few colours by itself
    // and therefore needs its own palette row.
    constexpr struct {
        s32 left, width;
        u16 vramX, vramY, paletteY;
    } PIECES[] = {{0, 384, 384, 256, 256}, {384, 256, 896, 0, 257}};
    for (const auto& piece : PIECES) {
        std::vector<u16> pixels;
        for (s32 i = 0; i != piece.width * ROWS; i++) {
            pixels.push_back(texelOf(_skyAt(piece.left + i % piece.width, i / piece.width)));
        }
        const PalettedPicture picture = inFewColors(pixels);
        discs.addChunk(FILE, imageChunk(piece.vramX, piece.vramY, static_cast<u16>(piece.width / 2), ROWS,
                                        picture.words));
        discs.addChunk(FILE, paletteChunk(0, piece.paletteY, PalettedPicture::COLORS, 1, picture.colors));
    }
}
const DiscContent _gSky(_addSky);

// --- The console's parts

enum Tone : u8 { CLEAR, GROUND, INK, LIT, SHADED, TONES };

void _plate(TexelPage& page, s32 u, s32 v, s32 width, s32 height) {
    // Each fill leaves one texel of the one before it: shade at the right and below, light at the
    // left and above.
    page.fill(u, v, width, height, SHADED);
    page.fill(u, v, width - 1, height - 1, LIT);
    page.fill(u + 1, v + 1, width - 2, height - 2, GROUND);
}
void _write(TexelPage& page, s32 u, s32 v, const FontArt& font, std::string_view text) {
    drawLetters(font, text, [&](s32 column, s32 row) { page.set(u + column, v + row, INK); });
}

TexelPage _parts() {
    constexpr std::string_view MESSAGES[] = {
        "LOCKED",   "OPEN",          "NO ANSWER",   "ON, NO ANSWER",  "POWER ON",
        "NO POWER", "SKY: BY NIGHT", "SKY: BY DAY", "WATCHERS WATCH", "WATCHERS ASLEEP"};
    TexelPage page;
    for (s32 row = 0; const std::string_view message : MESSAGES) {
        page.fill(0, 16 * row, 256, 16, GROUND);
        _write(page, 4, 16 * row + 4, FONT_ART_MEDIUM, message);
        row++;
    }
    // Ten messages of 16 rows end at 160, where the buttons start.
    for (s32 row = 0; row != 5; row++) {
        _plate(page, 24 * row, 160, 24, 24);
        // The closing zero is needed, because the text's length is found by searching for it.
        const char number[] = {static_cast<char>('1' + row), 0};
        _write(page, 24 * row + 9, 166, FONT_ART_LARGE, number);
    }
    _plate(page, 120, 160, 72, 24);
    _write(page, 130, 169, FONT_ART_SMALL, "MAIN CONTROL");
    _plate(page, 0, 184, 72, 16);
    _write(page, 19, 188, FONT_ART_MEDIUM, "SWITCH");
    page.fill(72, 184, 48, 16, GROUND);
    _plate(page, 120, 184, 40, 16);
    for (s32 i = 0; i != 3; i++) {
        page.fill(126 + 5 * i, 189, 2, 6, INK);
    }
    // The marker: a small lamp
    page.fill(165, 189, 6, 6, INK);
    page.fill(166, 188, 4, 8, INK);
    return page;
}

void _addParts(DiscBuilder& discs) {
    constexpr Rgb GLASS = {8, 30, 30}, GREEN = {110, 236, 170}, STEEL = {84, 94, 100}, AMBER = {240, 176, 70};
    constexpr struct {
        Rgb ground, ink;
    } PALETTES[] = {{GLASS, GREEN},
                    {STEEL, AMBER},
                    {STEEL, {224, 230, 226}},
                    {GLASS, GREEN},
                    {GLASS, {255, 214, 110}},
                    {STEEL, {30, 36, 40}},
                    {{40, 96, 78}, {206, 240, 220}},
                    {{130, 150, 150}, AMBER},
                    {{90, 210, 150}, {10, 40, 30}}};
    std::vector<u16> colors;
    for (const auto& [ground, ink] : PALETTES) {
        // Sixteen entries for each palette, though five are named, so palette n begins at colour
        // 16 * n. The rest are zero.
        const u16 palette[16] = {0, texelOf(ground), texelOf(ink), texelOf(ground.scaled(160)),
                                 texelOf(ground.scaled(50))};
        colors.insert(colors.end(), std::begin(palette), std::end(palette));
    }
    const TexelPage page = _parts();
    for (const s32 view : {VIEW_FIRST_SWITCH, VIEW_PLATFORM_SWITCH, VIEW_DEAD_CAMERA, VIEW_WATCHERS, VIEW_SKY,
                           VIEW_DEAD_CAMERA_LIT}) {
        const DiscPlace file = {.archive = STAGE_SHELTER, .folder = FOLDER, .file = view};
        discs.addChunk(file, page.chunk(832, 0));
        discs.addChunk(file, paletteChunk(0, 255, static_cast<u16>(colors.size()), 1, colors));
    }
}
const DiscContent _gParts(_addParts);

} // namespace
