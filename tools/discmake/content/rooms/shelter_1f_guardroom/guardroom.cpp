// The guardroom: one desk, one screen that fills a wall, and what guards leave behind.
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/rooms/kit/looks/first_floor.h"
#include "discmake/content/rooms/kit/looks/furniture.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/verdance/verdance_areas.h"

#include <algorithm>
#include <cmath>

namespace {

using namespace first_floor;

constexpr float WEST = -10400, EAST = -7600, SOUTH = -6600, NORTH = -2800, HIGH = 3200, DOOR_X = -9000;
enum Wall : u32 { WALL_WEST, WALL_NORTH, WALL_EAST, WALL_SOUTH };
enum View : u8 { VIEW_ALL = 1, VIEW_DOOR, VIEW_CONSOLE };
enum Thing : u8 { THING_MEDICINE = 11, THING_ROUNDS };
constexpr u8 BATCH_UNLOCKED = 1;

// --- The screen, seen straight on: one of its pixels in the picture is so long on the wall.

constexpr Point EYE = {-9000, -1300, -2700};
// The picture's middle is 160 across and 120 down. SCREEN_X + SCREEN_WIDTH / 2 is 160, which is
// where EYE.x falls, so the film covers the screen built on the wall. Changing the width means
// changing SCREEN_X too.
constexpr s32 ZOOM = 200, SCREEN_WIDTH = 112, SCREEN_HEIGHT = 80, SCREEN_X = 104, SCREEN_Y = 32;
// The wall is 3840 from the eye, so one pixel is 3840 / 200 = 19.2 long there.
constexpr float SCREEN_Z = SOUTH + 60, PIXEL = (EYE.z - SCREEN_Z) / ZOOM;
// The eye is 1300 above the floor and the screen's lower edge is 120 - 32 - 80 = 8 pixels higher,
// so it comes to 1453.6. The screen is 1536 tall, which keeps its top at 2989.6, under the
// ceiling.
constexpr float SCREEN_LOW = -EYE.y + (120 - SCREEN_Y - SCREEN_HEIGHT) * PIXEL,
                SCREEN_TALL = SCREEN_HEIGHT * PIXEL, SCREEN_HALF = SCREEN_WIDTH / 2 * PIXEL;

constexpr Finish GLASS = {.pattern = Pattern::GLOW, .color = color(20, 34, 34)};
constexpr Finish SEEN_ROAD = {.pattern = Pattern::GLOW, .color = color(44, 66, 62)};
constexpr Finish SEEN_GATE = {.pattern = Pattern::GLOW, .color = color(88, 120, 112)};
constexpr Finish SEEN_DAY = {.pattern = Pattern::GLOW, .color = color(206, 240, 214)};
constexpr Finish ORANGE_LIGHT = {.pattern = Pattern::GLOW, .color = color(240, 140, 50)};
constexpr Finish BLUE_LIGHT = {.pattern = Pattern::GLOW, .color = color(90, 190, 240)};

/// `x` and `y` are pixels from the screen's middle and its lower edge.
void _addToScreen(RoomPlan& room, float x, float y, float width, float height, float depth,
                  const Finish& finish, PropStyle style = {.blocks = false}) {
    // Each box starts 10 behind the screen's plane, and depth says how far it comes forward. Where
    // boxes overlap, the deeper one covers the other, so depth decides the layering and not the
    // order of the calls.
    addBox(room, {EYE.x + x * PIXEL, SCREEN_Z - 10}, {EYE.x + (x + width) * PIXEL, SCREEN_Z + depth},
           SCREEN_LOW + y * PIXEL, height * PIXEL, finish, style);
}

void _addScreen(RoomPlan& room) {
    addBox(room, {EYE.x - SCREEN_HALF - 90, SOUTH}, {EYE.x + SCREEN_HALF + 90, SCREEN_Z - 12},
           SCREEN_LOW - 80, SCREEN_TALL + 160, DARK_STEEL);
    // The gate as it was, its lamp orange
    _addToScreen(room, -56, 0, 112, 80, 0, GLASS);
    // The numbers from here on are also those of _paintGate: road below 16, gate from 14 to 62 and
    // 34 to either side, lamp from 66 to 71. Change them in both places, or the picture jumps when
    // the film starts or ends.
    _addToScreen(room, -56, 0, 112, 16, 2, SEEN_ROAD);
    _addToScreen(room, -34, 14, 33, 48, 4, SEEN_GATE);
    _addToScreen(room, 1, 14, 33, 48, 4, SEEN_GATE);
    _addToScreen(room, -4, 66, 8, 5, 4, ORANGE_LIGHT);
    // And as it is from then on
    const PropStyle open = {.blocks = false, .coverIn = VIEW_CONSOLE, .batch = BATCH_UNLOCKED};
    _addToScreen(room, -56, 0, 112, 80, 12, GLASS, open);
    _addToScreen(room, -56, 0, 112, 16, 14, SEEN_ROAD, open);
    _addToScreen(room, -34, 14, 68, 48, 14, SEEN_DAY, open);
    _addToScreen(room, -46, 14, 14, 48, 16, SEEN_GATE, open);
    _addToScreen(room, 32, 14, 14, 48, 16, SEEN_GATE, open);
    _addToScreen(room, -4, 66, 8, 5, 16, BLUE_LIGHT, open);
}

// --- The film on it: the leaves jerk, then slide apart, and the day comes in.

constexpr s32 FRAMES = 50;

std::vector<u16> _paintGate(s32 frame) {
    // Stays 0 through frame 8 and reaches 1 at frame 42, so the film holds still at both ends. The
    // next line softens start and stop: frame 25 gives 0.5 and stays 0.5.
    const float time = std::clamp((static_cast<float>(frame) - 8) / (FRAMES - 16), 0.0f, 1.0f);
    const float open = time * time * (3 - 2 * time);
    std::vector<u16> pixels(SCREEN_WIDTH * SCREEN_HEIGHT);
    for (s32 y = 0; y != SCREEN_HEIGHT; y++) {
        for (s32 x = 0; x != SCREEN_WIDTH; x++) {
            const float across = std::abs(static_cast<float>(x - SCREEN_WIDTH / 2) + 0.5f);
            // Counts rows from the lower edge, as _addToScreen does.
            const s32 up = SCREEN_HEIGHT - 1 - y;
            float level = 0.1f;
            // The gate is asked for first, so in rows 14 and 15 it covers the road, just as the
            // deeper boxes do on the wall.
            if (up >= 14 && up < 62 && across < 34) {
                // In frames 4 to 7 the leaves stand one pixel apart, then close again at frame 8
                // before the slide begins. That is the jerk.
                const float gap = 32 * open + (frame >= 4 && frame < 8 ? 1.0f : 0.0f);
                // Counted from the leaf's edge, so the seams slide along with it.
                const bool isSeam = static_cast<s32>(across - gap) % 8 == 0;
                level = across < gap ? 0.9f - 0.004f * static_cast<float>(up) : isSeam ? 0.24f : 0.42f;
            } else if (up < 16) {
                // The daylight on the road grows with the gap and widens towards the viewer, from
                // 22 pixels to either side in row 15 to 55 in row 0.
                level = 0.2f +
                        0.55f * open * std::max(0.0f, 1 - across / (20 + 2.2f * static_cast<float>(16 - up)));
            } else if (up >= 66 && up < 71 && across < 4) {
                // The lamp changes every 4 frames: dim in 0 to 3, bright in 4 to 7, and so on.
                level = frame / 4 % 2 ? 0.9f : 0.3f;
            }
            level *= y % 2 ? 0.86f : 1.0f; // its lines
            const auto channel = [level](float share) {
                return static_cast<u32>(std::min(31 * level * share, 31.0f));
            };
            pixels[static_cast<size_t>(y * SCREEN_WIDTH + x)] =
                static_cast<u16>(channel(0.82f) | channel(1.0f) << 5 | channel(0.9f) << 10);
        }
    }
    return pixels;
}
// The film belongs to VIEW_CONSOLE, the view whose eye and zoom the sizes above were worked out
// from. It has no sound of its own.
const RoomMovieContent
    _gFilm({.archive = STAGE_VERDANCE,
            .folder = area::Shelter1fGuardroom * 100 + 1,
            .view = VIEW_CONSOLE,
            .make =
                [] {
                    return MovieSource{SCREEN_WIDTH, SCREEN_HEIGHT, FRAMES, _paintGate, nullptr};
                },
            .x = SCREEN_X,
            .y = SCREEN_Y});

// --- The room

void _furnish(RoomPlan& room) {
    _addScreen(room);
    // The console below it
    addBox(room, {-9950, SOUTH}, {-8050, SOUTH + 620}, 0, 780, GATE, SOLID);
    addBox(room, {-9900, SOUTH + 80}, {-8100, SOUTH + 600}, 780, 50, DARK_STEEL);
    for (const float x : {-9600.0f, -9300.0f, -8700.0f, -8400.0f}) {
        // The two lamps left of the middle are orange and the two right of it amber. They sit on
        // the console's top at 780 + 50 = 830.
        addBox(room, {x - 70, SOUTH + 330}, {x + 70, SOUTH + 450}, 830, 26,
               x < -9000 ? ORANGE_LIGHT : AMBER_TUBE);
    }
    addBox(room, {-9070, SOUTH + 340}, {-8930, SOUTH + 480}, 830, 60, RED_LAMP);
    // A coffee machine, a coat on its hook, a chair that fell over
    addBox(room, {EAST - 420, -5050}, {EAST, -4500}, 0, 900, DARK_STEEL, SOLID);
    addBox(room, {EAST - 330, -4960}, {EAST - 60, -4660}, 900, 420, ORANGE_PAINT);
    addBox(room, {-10150, NORTH - 110}, {-9800, NORTH}, 700, 950, OLIVE);
    addBox(room, {-9900, -4650}, {-9500, -4250}, 0, 90, RUBBER);
    addBox(room, {-9860, -4340}, {-9540, -4250}, 0, 430, RUBBER);
    addTube(room, -9600, -8400, -4300, 2700, WHITE_TUBE);
    addLight(room, {-9000, -4300}, 2500, COLD, 0.85f, 700, 3800);
    // The screen's own shine, in its greenish tint, placed just in front of the console so that
    // its top and the floor catch it.
    addLight(room, {-9000, SOUTH + 700}, 1700, color(170, 230, 214), 0.6f, 400, 2600);
}

void _addTexts(RoomPlan& room) {
    enum Caption : u8 { MACHINE = 1, CONSOLE, UNLOCKED, COAT };
    // CONSOLE is written by index below, so the slots must be there first; five reach up to COAT =
    // 4.
    room.captions.resize(5);
    say(room, MACHINE, "Coffee. It has boiled down to tar.");
    room.captions[CONSOLE] = {
        .head = {.kind = CAP_COMMAND_COUNTED, .maximum = 1},
        .texts = {kesraSays("The gate of the bulwark. Behind it is the way\nout of here."),
                  {.text = "BULWARK: LOCKED\nOpen it?\n[11:Yes]    [12:No]"},
                  {.text = "BULWARK: LOCKED\nOpen it?\n[11:Yes]    [12:No]", .key = 1}}};
    // Cue 3 is the console's beeps from _gSounds at the end.
    say(room, UNLOCKED, {kesraSays("It stands open. And behind it I see light.", {.cue = 3})});
    say(room, COAT, "A guard's coat. Its owner left without it, so\nit was warm where he went. Or urgent.");
    addLook(room, {EAST - 750, -4780}, 700, 800, MACHINE, 1024);
    // The spot is 760 deep around its middle, so it begins at SOUTH + 620, exactly where the
    // console's front is.
    addLook(room, {-9000, SOUTH + 1000}, 1500, 760, CONSOLE, 2048, TO_ROOM);
    addLook(room, {-9950, NORTH - 450}, 700, 700, COAT, 0);
}

RoomPlan _room() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::Shelter1fGuardroom};
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.height = HIGH;
    room.floor = {.pattern = Pattern::CHEQUER,
                  .color = color(116, 118, 110),
                  .other = color(88, 92, 88),
                  .size = 420,
                  .gloss = 0.2f};
    room.floorSurface = 1;
    room.walls = {.color = color(126, 130, 120)};
    room.wainscot = 900;
    room.wainscotFinish = {.color = color(84, 100, 92), .gloss = 0.1f};
    room.ceiling = CEILING;
    room.ambient = {0.08f, 0.09f, 0.088f};
    // Measured from the wall's western end: -9000 + 10400 = 1400, the middle of a wall 2800 long.
    room.doors = {{.wall = WALL_NORTH,
                   .at = DOOR_X - WEST,
                   .entry = 1,
                   .toArea = area::Shelter1fVehicularAirlock,
                   .toEntry = 2,
                   .view = VIEW_DOOR,
                   .leaf = STEEL,
                   .frame = DARK_STEEL}};
    _furnish(room);
    _addTexts(room);
    // Two eyes stand outside the room: VIEW_DOOR beyond the west wall and VIEW_CONSOLE 100 behind
    // the north one. The latter looks level and straight at the wall, with the same x and y at
    // both ends. Any tilt would skew the screen, and the film would no longer fit on it.
    room.views = {
        {.number = VIEW_ALL, .from = {-7900, -2500, -3000}, .at = {-9300, -700, -5600}, .zoom = 190},
        {.number = VIEW_DOOR, .from = {-12050, -2500, -3800}, .at = {-9000, -700, -3700}, .zoom = 215},
        {.number = VIEW_CONSOLE, .from = EYE, .at = {EYE.x, EYE.y, SOUTH}, .zoom = ZOOM},
    };
    // The line runs east, so the door's half is on its left and the console's on its right.
    room.boundaries = {
        {.from = {WEST, -4600}, .to = {EAST, -4600}, .left = VIEW_DOOR, .right = VIEW_CONSOLE}};
    // Each thing shares its z with the middle of the cupboard or rack added below, and lies a
    // little in front of it. Move them together.
    addThings(room, {{.number = THING_MEDICINE,
                      .kind = INVENTORY_ITEM_RECOVERY_3,
                      .at = {WEST + 350, -5200},
                      .text = "A box with a red cross, and it is full.",
                      .reach = 560},
                     {.number = THING_ROUNDS,
                      .kind = INVENTORY_ITEM_556_RIFLE_ROUND,
                      .at = {EAST - 350, -3500},
                      .text = "A rack for rifles. Only their rounds are left.",
                      .reach = 560}});
    addBox(room, {WEST, -5420}, {WEST + 160, -4980}, 900, 420, WHITE_PAINT);
    // The two bars of the cross share one middle, 1110 up at z = -5200, which is also the middle
    // of the cupboard.
    addBox(room, {WEST + 160, -5240}, {WEST + 166, -5160}, 980, 260, RED_LAMP);
    addBox(room, {WEST + 160, -5330}, {WEST + 166, -5070}, 1070, 80, RED_LAMP);
    addBox(room, {EAST - 160, -3900}, {EAST, -3100}, 600, 1100, DARK_STEEL);
    addBox(room, {EAST - 220, -3700}, {EAST - 160, -3400}, 640, 160, OLIVE);
    return room;
}
const RoomContent _gRoom(_room);

std::vector<SavedGame> _makeGames() {
    return {savedOnArrival("the guardroom",
                           placeIn(STAGE_VERDANCE, area::Shelter1fGuardroom, {.view = VIEW_DOOR}),
                           INVENTORY_COLLECTION_ID_TEDDY_BEAR)};
}
const SavedGameContent _gGames(_makeGames);

/// Its door, and the console.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    return roomSounds(STAGE_VERDANCE, area::Shelter1fGuardroom,
                      {{1, steelDoorOpens()}, {2, steelDoorCloses()}, {3, beeps(1200, 2, 140)}});
});

} // namespace
