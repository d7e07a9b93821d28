// The security room's panels: the monitors with what their cameras see, the power supply with its lamps, and
// the two shutters that it opens.
#include "discmake/content/content.h"
#include "discmake/content/pictures/effect_art.h"
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/panel_screen.h"
#include "discmake/content/pictures/texel_page.h"
#include "discmake/content/rooms/kept_pictures.h"
#include "discmake/content/rooms/painted_views.h"
#include "discmake/content/rooms/security_room/security_room.h"
#include "discmake/content/tables/array_content.h"
#include "main/memory/places.h"

#include <array>
#include <cmath>
#include <string>

using namespace panel_art;

namespace {

constexpr Rgb STEEL = {66, 70, 74}, INK = {18, 20, 22}, PAPER = {196, 200, 190};

// --- The monitors. Places and sizes are those of the panel's code.

constexpr s32 LEFT = -102, TOP = -95, ACROSS = 211, DOWN = 156;
constexpr s32 BUTTON_WIDTH = 12, BUTTON_HEIGHT = 11;

Screen _monitor() {
    constexpr s32 CAMERAS[] = {-30, -7, 16, 39, 61, 82};
    constexpr s32 CAMERAS_Y = 81, LIGHT_X = -141, BRIGHTER_Y = -76, DARKER_Y = -58;
    Screen screen;
    screen.metal(-160, -120, WIDTH, HEIGHT, {48, 52, 56});
    screen.plate(LEFT - 14, TOP - 14, ACROSS + 28, DOWN + 28, STEEL);
    screen.hole(LEFT - 1, TOP - 1, ACROSS + 2, DOWN + 2, INK);
    const auto addButton = [&](s32 x, s32 y, std::string_view label) {
        screen.plate(x, y, BUTTON_WIDTH, BUTTON_HEIGHT, {118, 122, 118});
        screen.write(x + (BUTTON_WIDTH - widthOf(FONT_ART_SMALL, label)) / 2, y + 3, FONT_ART_SMALL, label,
                     INK);
    };
    screen.write(-98, CAMERAS_Y + 3, FONT_ART_SMALL, "CAMERA", PAPER);
    for (char number = '1'; const s32 x : CAMERAS) {
        addButton(x, CAMERAS_Y, {&number, 1});
        number++;
    }
    screen.write(LIGHT_X - 4, BRIGHTER_Y - 10, FONT_ART_SMALL, "LIGHT", PAPER);
    addButton(LIGHT_X, BRIGHTER_Y, "+");
    addButton(LIGHT_X, DARKER_Y, "-");
    return screen;
}

std::vector<u16> _deadScreen() {
    Screen screen = _monitor();
    for (s32 i = 0; i != ACROSS * DOWN; i++) {
        const s32 x = LEFT + i % ACROSS, y = TOP + i / ACROSS;
        const s32 noise = 10 + 3 * grainAt(x, y) * (grainAt(0, y / 3) > 9);
        screen.set(x, y, {noise, noise + 2, noise + 4});
    }
    return std::move(screen).pixels();
}

/// Without colours, and with the lines of a tube.
template <size_t CAMERA> std::vector<u16> _cameraScreen() {
    const SecurityCamera& seen = SECURITY_CAMERAS[CAMERA];
    const auto room = std::ranges::find_if(roomPlans(), [&](const RoomPlan& plan) {
        return plan.stage == STAGE_MERIDANE && plan.area == seen.area;
    });
    const ViewCamera camera = roomCamera(seen.view.zoom ? seen.view : room->views.front());
    const std::vector<u16> photograph =
        keptPhotograph("meridane_security_camera_" + std::to_string(CAMERA + 1), roomScene(*room),
                       {camera.transform, static_cast<s32>(camera.screenDistance)});
    Screen screen = _monitor();
    for (s32 i = 0; i != ACROSS * DOWN; i++) {
        const s32 x = LEFT + i % ACROSS, y = TOP + i / ACROSS;
        const u16 color = photograph[static_cast<size_t>((y + HEIGHT / 2) * WIDTH + x + WIDTH / 2)];
        const s32 level = (3 * (color & 31) + 5 * (color >> 5 & 31) + 2 * (color >> 10 & 31)) * 8 / 10;
        const s32 grey = level * (y & 1 ? 85 : 100) / 100;
        screen.set(x, y, {grey, grey, grey});
    }
    constexpr std::string_view NAMES[] = {"OBSERVATORY", "FORKED ROAD", "HALLWAY",
                                          "FOUNTAIN",    "PATIO",       "SQUARE"};
    screen.write(LEFT + 6, TOP + 6, FONT_ART_SMALL, NAMES[CAMERA], {208, 208, 208});
    return std::move(screen).pixels();
}

// --- The power supply

std::vector<u16> _locks() {
    constexpr s32 LOCKS[] = {-68, 54}, LOCK_Y = 20, LOCK_SIZE = 24;
    constexpr s32 LAMPS[][2] = {{-89, -14}, {-21, -13}, {29, -13}, {100, -15}};
    constexpr std::string_view NAMES[] = {"FORKED ROAD", "FOUNTAIN"};
    constexpr Rgb TAGS[] = {{40, 74, 150}, {150, 40, 34}};
    Screen screen;
    screen.metal(-160, -120, WIDTH, HEIGHT, {44, 46, 48});
    screen.plate(-132, -88, 264, 172, {92, 96, 90});
    screen.screws(-132, -88, 264, 172);
    screen.write(-widthOf(FONT_ART_MEDIUM, "SHUTTERS") / 2, -78, FONT_ART_MEDIUM, "SHUTTERS", INK);
    for (s32 lock = 0; lock != 2; lock++) {
        const s32 x = LOCKS[lock], middle = x + LOCK_SIZE / 2;
        screen.fill(x - 40, 54, 104, 12, TAGS[lock]);
        screen.write(middle - widthOf(FONT_ART_SMALL, NAMES[lock]) / 2, 58, FONT_ART_SMALL, NAMES[lock],
                     PAPER);
        for (s32 i = 0; i != LOCK_SIZE * LOCK_SIZE; i++) {
            const s32 right = i % LOCK_SIZE - LOCK_SIZE / 2, down = i / LOCK_SIZE - LOCK_SIZE / 2;
            const s32 from = right * right + down * down;
            if (from < 144) {
                const bool isSlot = std::abs(right) < 2 && std::abs(down) < 7;
                screen.set(middle + right, LOCK_Y + LOCK_SIZE / 2 + down,
                           isSlot ? INK : Rgb{176, 160, 104}.scaled(from > 100 ? 60 : 100 - 2 * down));
            }
        }
    }
    for (const auto& [x, y] : LAMPS) {
        for (s32 i = 0; i != 20 * 20; i++) {
            const s32 right = i % 20 - 10, down = i / 20 - 10, from = right * right + down * down;
            if (from < 81) {
                screen.set(x + right, y + down, Rgb{62, 62, 58}.scaled(from > 56 ? 50 : 110 - 4 * down));
            }
        }
    }
    return std::move(screen).pixels();
}

// --- The lamps' light: a page of 8 bits a texel, each with colours of its own

constexpr s32 LAMP_SIDE = 128, LAMP_LEVELS = 256;

void _addLamps(DiscBuilder& discs) {
    constexpr DiscPlace ROOM_FILE = {
        .archive = STAGE_MERIDANE, .folder = area::MeridaneSecurityRoom * 100 + 1, .file = 0};
    constexpr s32 PAGE_WORDS = 128, PAGE_ROWS = 256;
    std::vector<u16> page(PAGE_WORDS * PAGE_ROWS);
    for (s32 i = 0; i != 2 * PAGE_WORDS * PAGE_ROWS; i++) {
        const auto place = [](s32 texel) {
            constexpr float SMALLER = 1.7f;
            return SMALLER * ((static_cast<float>(texel % LAMP_SIDE) + 0.5f) * 2 / LAMP_SIDE - 1);
        };
        const s32 u = i % (2 * PAGE_WORDS), v = i / (2 * PAGE_WORDS);
        const float light = std::clamp(artGlow({place(u), place(v), 0, 0}), 0.0f, 1.0f);
        const s32 level = static_cast<s32>(light * (LAMP_LEVELS - 1));
        page[static_cast<size_t>(v * PAGE_WORDS + u / 2)] |= static_cast<u16>(level << u % 2 * 8);
    }
    discs.addChunk(ROOM_FILE, imageChunk(704, 0, PAGE_WORDS, PAGE_ROWS, page));

    // A leaf that falls in another view
    constexpr std::string_view LEAF[] = {"...ab...", "..abbc..", ".abbdbc.", "abbdbbbc",
                                         "abdbbbc.", ".bbbbc..", "..bcc...", ".d......"};
    constexpr u8 TONES[] = {0, 1, 2, 3, 4};
    TexelPage leaf;
    leaf.draw(0, 0, LEAF, ".abcd", TONES);
    discs.addChunk(ROOM_FILE, leaf.chunk(832, 0));
    constexpr u16 LEAF_COLORS = 0x4390;
    std::array<u16, 16> colors = {};
    constexpr Rgb LEAF_TONES[] = {{196, 150, 70}, {150, 96, 40}, {96, 58, 26}, {70, 44, 22}};
    for (size_t i = 0; i != std::size(LEAF_TONES); i++) {
        colors[i + 1] = texelOf(LEAF_TONES[i]);
    }
    discs.addChunk(ROOM_FILE, clutChunk(LEAF_COLORS, colors));
}
const DiscContent _gLamps(_addLamps);

/// What is left of red and green, of 8.
template <s32 RED, s32 GREEN> std::vector<u8> _lampColors() {
    constexpr s32 TRANSLUCENT = 0x8000;
    std::vector<u16> colors(LAMP_LEVELS);
    for (s32 level = 8; level != LAMP_LEVELS; level++) {
        const s32 light = level / 8;
        colors[static_cast<size_t>(level)] =
            static_cast<u16>(TRANSLUCENT | light / 6 << 10 | light * GREEN / 8 << 5 | light * RED / 8);
    }
    return bytesOf(colors);
}
const ArrayContent _gPalettes[] = {
    {"rooms/meridane/security_room/lamp_left_locked", _lampColors<8, 6>},
    {"rooms/meridane/security_room/lamp_left_released", _lampColors<1, 8>},
    {"rooms/meridane/security_room/lamp_right_locked", _lampColors<8, 6>},
    {"rooms/meridane/security_room/lamp_right_released", _lampColors<8, 1>},
};

// --- The shutters: steel slats that roll up, from 0 to 1. Behind the left one steps lead up, behind the
// right one a fountain plays.

void _drawBehind(Screen& screen, s32 x, s32 y, bool isFountain) {
    const s32 depth = y + 60; // from the gate's top
    if (isFountain) {
        const s32 aside = std::abs(x);
        const bool isJet = aside < 3 + depth / 14 && depth > 20 && grainAt(x, y / 3) > 5;
        const bool isRim = depth > 84 && depth < 96 && aside < 64;
        screen.set(x, y,
                   isJet   ? Rgb{150, 190, 196}
                   : isRim ? Rgb{186, 176, 156}
                           : Rgb{40, 54, 62}.scaled(60 + depth / 2));
    } else {
        const bool isRail = std::abs(x) > 66 - depth / 6 && std::abs(x) < 70 - depth / 6;
        const s32 step = (depth * depth / 90) % 9;
        screen.set(x, y,
                   isRail ? Rgb{30, 32, 34} : Rgb{196, 172, 124}.scaled(step == 0 ? 20 : 50 + 5 * step));
    }
}

Screen _gate(double open, bool isFountain) {
    constexpr s32 HALF_WIDTH = 80, GATE_TOP = -64, GATE_BOTTOM = 48, SLAT = 8;
    Screen screen;
    screen.metal(-160, -120, WIDTH, HEIGHT, {104, 98, 86});
    screen.fill(-160, 56, WIDTH, 64, {46, 44, 42});
    screen.plate(-HALF_WIDTH - 14, GATE_TOP - 16, 2 * HALF_WIDTH + 28, GATE_BOTTOM - GATE_TOP + 24,
                 {70, 74, 78});
    const s32 height = GATE_BOTTOM - GATE_TOP, edge = GATE_BOTTOM - static_cast<s32>(open * height);
    for (s32 y = GATE_TOP; y != GATE_BOTTOM; y++) {
        for (s32 x = -HALF_WIDTH; x != HALF_WIDTH; x++) {
            if (y >= edge) {
                _drawBehind(screen, x, y, isFountain);
            } else {
                const s32 slat = (y - edge + 10 * SLAT * SLAT) % SLAT;
                screen.set(x, y, Rgb{126, 130, 132}.scaled(slat == 0 ? 40 : 70 + 5 * slat));
            }
        }
    }
    return screen;
}
template <bool IS_FOUNTAIN> std::vector<u16> _shutGate() {
    return _gate(0, IS_FOUNTAIN).pixels();
}

constexpr s32 GATE_X = 80, GATE_Y = 56, GATE_WIDTH = 160, GATE_HEIGHT = 112; // in the picture
constexpr s32 LEFT_FRAMES = 45, RIGHT_FRAMES = 75;

/// It jerks, then runs, and stands open at the end.
template <bool IS_FOUNTAIN> std::vector<u16> _gateMovie(s32 frame) {
    constexpr double FRAMES = IS_FOUNTAIN ? RIGHT_FRAMES : LEFT_FRAMES;
    const double time = std::clamp(frame * 1.2 / FRAMES - 0.1, 0.0, 1.0);
    const std::vector<u16> picture = _gate(time * time * (3 - 2 * time), IS_FOUNTAIN).pixels();
    std::vector<u16> part(GATE_WIDTH * GATE_HEIGHT);
    for (s32 i = 0; i != GATE_WIDTH * GATE_HEIGHT; i++) {
        part[static_cast<size_t>(i)] =
            picture[static_cast<size_t>((GATE_Y + i / GATE_WIDTH) * WIDTH + GATE_X + i % GATE_WIDTH)];
    }
    return part;
}

constexpr u8 VIEW_LEFT_OPENS = 14, VIEW_RIGHT_OPENS = 16;
const RoomMovieContent
    _gLeftMovie({.archive = STAGE_MERIDANE,
                 .folder = area::MeridaneSecurityRoom * 100 + 1,
                 .view = VIEW_LEFT_OPENS,
                 .make =
                     [] {
                         return MovieSource{GATE_WIDTH, GATE_HEIGHT, LEFT_FRAMES, _gateMovie<false>, nullptr};
                     },
                 .x = GATE_X,
                 .y = GATE_Y}),
    _gRightMovie(
        {.archive = STAGE_MERIDANE,
         .folder = area::MeridaneSecurityRoom * 100 + 1,
         .view = VIEW_RIGHT_OPENS,
         .make =
             [] {
                 return MovieSource{GATE_WIDTH, GATE_HEIGHT, RIGHT_FRAMES, _gateMovie<true>, nullptr};
             },
         .isOfView = true,
         .x = GATE_X,
         .y = GATE_Y});

const PaintedView _gViews[] = {
    {STAGE_MERIDANE, area::MeridaneSecurityRoom, 5, _deadScreen},
    {STAGE_MERIDANE, area::MeridaneSecurityRoom, 6, _locks},
    {STAGE_MERIDANE, area::MeridaneSecurityRoom, 8, _cameraScreen<0>},
    {STAGE_MERIDANE, area::MeridaneSecurityRoom, 9, _cameraScreen<1>},
    {STAGE_MERIDANE, area::MeridaneSecurityRoom, 10, _cameraScreen<2>},
    {STAGE_MERIDANE, area::MeridaneSecurityRoom, 11, _cameraScreen<3>},
    {STAGE_MERIDANE, area::MeridaneSecurityRoom, 12, _cameraScreen<4>},
    {STAGE_MERIDANE, area::MeridaneSecurityRoom, 13, _cameraScreen<5>},
    {STAGE_MERIDANE, area::MeridaneSecurityRoom, VIEW_LEFT_OPENS, _shutGate<false>},
    {STAGE_MERIDANE, area::MeridaneSecurityRoom, VIEW_RIGHT_OPENS, _shutGate<true>}};

} // namespace
