// What is painted for the bridge: its keypad, the digits that its code lays over it, and the movie in which
// the deck rises.
#include "discmake/content/content.h"
#include "discmake/content/pictures/effect_patch.h"
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/pictures/panel_screen.h"
#include "discmake/content/pictures/river_lights.h"
#include "discmake/content/rooms/bridge/bridge_plan.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/views/painted_views.h"
#include "discmake/content/rooms/kit/views/room_film.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/turn.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <string>

using namespace bridge_plan;
using namespace panel_art;

namespace {

// --- The keypad

constexpr s32 DISPLAY_X = 22, DISPLAY_Y = -82, DIGIT_WIDTH = 16, DIGIT_HEIGHT = 24, DIGIT_STEP = 19;

// Coordinates count from the middle of the screen. The display is painted as an empty hole,
// because its digits are sprites laid over it: the hole is 60 wide from x 19, the three digits
// reach from 22 to 76, which leaves 3 on either side.
std::vector<u16> _paintKeypad() {
    constexpr Rgb STEEL = {92, 94, 92}, BRASS = {150, 118, 62}, GLASS = {14, 8, 6}, INK = {24, 24, 26};
    constexpr std::string_view KEYS = "123456789";
    Screen screen;
    screen.metal(-WIDTH / 2, -HEIGHT / 2, WIDTH, HEIGHT, {60, 56, 52});
    screen.plate(-120, -104, 236, 176, STEEL);
    screen.screws(-120, -104, 236, 176);
    screen.plate(-108, -84, 104, 132, BRASS);
    screen.write(-96, -70, FONT_ART_MEDIUM, "BRIDGE", INK);
    screen.write(-96, -48, FONT_ART_SMALL, "STAND CLEAR", INK);
    screen.write(-96, -36, FONT_ART_SMALL, "OF THE DECK", INK);
    screen.hole(DISPLAY_X - 3, DISPLAY_Y - 3, 3 * DIGIT_STEP + 3, DIGIT_HEIGHT + 6, GLASS);
    const auto key = [&](s32 x, s32 y, s32 width, std::string_view label) {
        screen.plate(x + 1, y + 1, width - 2, 19, {132, 134, 128});
        screen.write(x + (width - widthOf(FONT_ART_MEDIUM, label)) / 2, y + 6, FONT_ART_MEDIUM, label, INK);
    };
    // Three keys a row, 21 apart and 20 wide. Key 5 has the index 4, so column 1 and row 1, at x
    // 41 and y -20.
    for (size_t i = 0; i != KEYS.size(); i++) {
        const s32 number = static_cast<s32>(i);
        key(20 + 21 * (number % 3), -41 + 21 * (number / 3), 20, KEYS.substr(i, 1));
    }
    key(20, 23, 20, "0");
    key(42, 23, 40, "CLEAR");
    return std::move(screen).pixels();
}
const PaintedView _gKeypad(1, 14, KEYPAD, _paintKeypad);

// --- Its display: seven strokes a digit, on the room's page of effects beside the water's rings

constexpr s32 PAGE_X = 704, DIGITS_U = 64, DIGITS_V = 56, ERROR_V = 84, LAMP_U = DIGITS_U + 48;
// The palette's place in video memory, packed as y * 64 + x / 16. It must match the paletteChunk
// in _addPictures: 270 * 64 + 80 / 16 = 17285, which is 0x4385.
constexpr u16 PALETTE = 0x4385;

/// From the top on clockwise, then the one in the middle; a bit each.
constexpr u8 STROKES[] = {0x3F, 0x06, 0x5B, 0x4F, 0x66, 0x6D, 0x7D, 0x07, 0x7F, 0x6F};
// The same bits as for the digits: 0x79 has all strokes but the two on the right, 0x50 the lower
// left and the middle one, a small r.
constexpr u8 LETTER_E = 0x79, LETTER_R = 0x50;

// PLACES has to keep the order of the bits. The strokes stay within 15 by 23 texels, so neighbors
// in cells of 16 by 24 don't touch.
void _paintStrokes(EffectPatch& patch, s32 left, u8 strokes) {
    constexpr struct {
        s32 x, y, width, height;
    } PLACES[] = {{4, 1, 8, 3},  {12, 3, 3, 9}, {12, 13, 3, 9}, {4, 20, 8, 3},
                  {1, 13, 3, 9}, {1, 3, 3, 9},  {4, 10, 8, 3}};
    for (size_t stroke = 0; stroke != std::size(PLACES); stroke++) {
        const auto& [x, y, width, height] = PLACES[stroke];
        // The bit is part of the loop's condition, so a stroke that is off paints nothing.
        // Otherwise i counts the stroke's texels row by row.
        for (s32 i = 0; strokes >> stroke & 1 && i != width * height; i++) {
            patch.set(left + x + i % width, y + i / width, 1);
        }
    }
}

void _addPictures(DiscBuilder& discs) {
    constexpr DiscPlace FILE = {.archive = 1, .folder = 1401, .file = 0};
    addRiverLights(discs, FILE);
    EffectPatch digits(10 * DIGIT_WIDTH, DIGIT_HEIGHT), signs(64, DIGIT_HEIGHT);
    for (s32 digit = 0; digit != 10; digit++) {
        _paintStrokes(digits, digit * DIGIT_WIDTH, STROKES[digit]);
    }
    // The word takes three cells, 48 texels, and the lamp follows in the fourth, where LAMP_U
    // looks for it.
    _paintStrokes(signs, 0, LETTER_E);
    _paintStrokes(signs, DIGIT_WIDTH, LETTER_R);
    _paintStrokes(signs, 2 * DIGIT_WIDTH, LETTER_R);
    for (s32 i = 0; i != 256; i++) {
        const s32 x = i % 16 - 8, y = i / 16 - 8;
        // A disc around the middle of a 16 by 16 cell; it takes color 2, green, while all strokes
        // take color 1, red.
        if (x * x + y * y < 49) {
            signs.set(48 + i % 16, i / 16, 2);
        }
    }
    // A word of video memory holds four texels of 4 bits, so u 64 is 16 words into the page: 704 +
    // 16 = 720.
    constexpr u16 X = PAGE_X + DIGITS_U / 4;
    discs.addChunk(FILE, digits.chunk(X, DIGITS_V));
    discs.addChunk(FILE, signs.chunk(X, ERROR_V));
    constexpr u16 RED = 31 | 9 << 5 | 4 << 10, GREEN = 10 | 30 << 5 | 12 << 10;
    const std::array<u16, 16> colors = {0, RED, GREEN};
    discs.addChunk(FILE, paletteChunk(80, 270, 16, 1, colors));
}
const DiscContent _gPictures(_addPictures);

} // namespace

// The batch number says what a sprite shows: 1 + 10 * place + digit for the digits, 34 for the
// error, 35 for the lamp. A 7 in the middle place is batch 18, at x 41. Batches 0 and 31 to 33
// stay empty, and all that are filled start hidden.
void bridge_plan::addKeypadSprites(RoomPlan& room) {
    constexpr u16 DEPTH = 200;
    std::vector<SpriteSource> sources;
    std::vector<SpriteBatch> batches(36);
    const auto add = [&](size_t batch, s32 x, s32 y, s32 width, s32 u, s32 v) {
        // The sprite's index is the size of the list before it is added, so this line must come
        // before the push_back.
        batches[batch] = {.firstSprite = static_cast<u16>(sources.size()), .spriteCount = 1, .hidden = 1};
        sources.push_back({.tpage = PAGE_X / 64,
                           .clut = PALETTE,
                           .w = static_cast<s16>(width),
                           .h = static_cast<s16>(width == 16 && v == ERROR_V ? 16 : DIGIT_HEIGHT),
                           .x0 = static_cast<s16>(x),
                           .y0 = static_cast<s16>(y),
                           .depth = DEPTH,
                           .u0 = static_cast<u8>(u),
                           .v0 = static_cast<u8>(v),
                           .r0 = 128,
                           .g0 = 128,
                           .b0 = 128,
                           .codeFlags = 1});
    };
    for (s32 place = 0; place != 3; place++) { // the last digit comes first
        for (s32 digit = 0; digit != 10; digit++) {
            add(static_cast<size_t>(1 + 10 * place + digit), DISPLAY_X + DIGIT_STEP * (2 - place), DISPLAY_Y,
                DIGIT_WIDTH, DIGITS_U + DIGIT_WIDTH * digit, DIGITS_V);
        }
    }
    add(34, DISPLAY_X + 3, DISPLAY_Y, 48, DIGITS_U, ERROR_V);
    add(35, DISPLAY_X + 66, DISPLAY_Y + 4, 16, LAMP_U, ERROR_V);
    batches.push_back({.firstSprite = 0xFFFF}); // the end
    room.tables["room/meridane_bridge/_gMeridaneBridgeKeypadSpriteSources"] = discRecords(sources);
    room.tables["room/meridane_bridge/_gMeridaneBridgeKeypadSpriteBatches"] = discRecords(batches);
}

// --- The movie

namespace {

constexpr s32 PICTURES = 70, FRAMES = 100, STARTS_AT = 8;

/// How much of its way the deck has made: slowly at first and at the end.
float _riseAt(s32 frame) {
    // Runs from 0 at frame 8 to 1 at frame 69, the last picture, and is held at both ends, so
    // frames before and after are allowed.
    const float time =
        std::clamp(static_cast<float>(frame - STARTS_AT) / (PICTURES - STARTS_AT - 1), 0.0f, 1.0f);
    return time * time * (3 - 2 * time);
}

void _raise(RoomPlan& room, s32 picture) {
    constexpr float SUNK = 30;
    std::erase_if(room.props,
                  [](const PlanProp& prop) { return prop.solid.finish.pattern == Pattern::GRATING; });
    // The whole deck is lowered by what is left of its way, but no edge goes under 30, the height
    // of the sunk deck's prop. At the start an edge of height DECK would come to 0 and is held at
    // 30; at the end nothing is taken off.
    const float below = (1 - _riseAt(picture)) * DECK;
    for (PlanBank part : deck()) {
        part.west = room.floorAt + std::max(part.west - below, SUNK);
        part.east = room.floorAt + std::max(part.east - below, SUNK);
        room.banks.push_back(part);
    }
}

std::vector<u16> _paintRising(s32 frame) {
    // The film is made once, at the first frame asked for. The frames after 69 show picture 69
    // again, while the sound runs on.
    static const RoomFilm film("meridane_bridge_rises", {1, 14, RISING, PICTURES}, _raise);
    return film.picture(std::min(frame, PICTURES - 1));
}

/// Motors under the river; the water runs off the deck, and it locks into its place.
double _listen(double seconds, bool isRight) {
    constexpr double FRAME = 1.0 / MOVIE_FRAMES_PER_SECOND;
    constexpr double BEGINS = STARTS_AT * FRAME, LOCKS = (PICTURES - 1) * FRAME, BREAKS_SURFACE = 1.6;
    // The right ear hears the waves 5 milliseconds shifted, which gives the sound width. The
    // swells below go by the unshifted seconds, so both sides start and stop together.
    const double time = seconds + (isRight ? 0.005 : 0.0);
    // The motors take half a second to reach full strength and fade in the last fifth of a second
    // before the deck locks.
    const double runs = std::clamp(std::min((seconds - BEGINS) * 2, (LOCKS - seconds) * 5), 0.0, 1.0);
    const double motors = std::sin(TURN * 46 * time + 2 * std::sin(TURN * 2.3 * time)) +
                          0.5 * std::sin(TURN * 139 * time + std::sin(TURN * 9 * time));
    const double water =
        std::clamp(seconds - BREAKS_SURFACE, 0.0, 1.0) * loudnessSince(seconds, 0, 2.6) * noiseAt(time, 900);
    const double blow = loudnessSince(seconds, LOCKS, 0.14);
    return runs * (0.2 * motors + 0.12 * noiseAt(time, 90)) + 0.55 * water +
           blow * (0.4 * std::sin(TURN * 61 * time) + 0.3 * std::sin(TURN * 213 * time));
}
// The game's code starts it; as one of the view's own it would play twice.
const RoomMovieContent
    _gRising({.archive = 1, .folder = 1401, .view = RISING, .make = [] {
                  return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, FRAMES, _paintRising, _listen};
              }});

} // namespace

void bridge_plan::addSwimmersHeights(RoomPlan& room) {
    constexpr float CODE_TAKES = 200; // that it swims above the path
    std::vector<SVECTOR> path(190);
    // The path has 190 entries though the movie has 100 frames; as _riseAt is held at 1, the rest
    // keep the final height. Using the same curve as the film keeps the swimmers in step with the
    // deck. Before it rises, the height is held at GROUND + 60, so vy is 140 - GROUND.
    for (s32 frame = 0; frame != 190; frame++) {
        const float height = GROUND + std::max(_riseAt(frame) * DECK, 60.0f);
        path[static_cast<size_t>(frame)].vy = static_cast<s16>(CODE_TAKES - height);
    }
    room.tables["rooms/meridane/bridge/keypad_movie_enemy_heights"] = discRecords(path);
}
