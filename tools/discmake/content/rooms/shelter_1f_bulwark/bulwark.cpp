// The bulwark: a hall as high as a house between two gates. Below the far one lies a strip of daylight.
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/scenery.h"
#include "discmake/content/rooms/first_floor.h"
#include "discmake/content/rooms/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "main/memory/places.h"
#include "main/memory/story_flags.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace {

using namespace first_floor;

constexpr float WEST = -4600, EAST = 4780, SOUTH = -2950, NORTH = 2950, HIGH = 7200;
enum Wall : u32 { WALL_WEST, WALL_NORTH, WALL_EAST };
enum View : u8 { VIEW_ALL = 1, VIEW_NEAR_GATE, VIEW_FAR_GATE };

void _furnish(RoomPlan& room) {
    addTracks(room, WEST + 300, EAST - 300, 0);
    // The day, below the far gate and through its seam
    addBox(room, {WEST, -1650}, {WEST + 45, 1650}, 0, 40, DAYLIGHT);
    addBox(room, {WEST + 50, -14}, {WEST + 62, 14}, 0, 3300, DAYLIGHT);
    addBox(room, {WEST + 45, -1500}, {WEST + 1150, 1500}, 0, 2,
           {.pattern = Pattern::GLOW, .color = color(126, 110, 82)});
    addLight(room, {WEST + 300, 0}, 300, color(255, 232, 190), 1.3f, 500, 3600);
    for (const float side : {-1.0f, 1.0f}) {
        const auto add = [&room, side](float west, float east, float from, float to, float above,
                                       float height, const Finish& finish,
                                       PropStyle style = {.blocks = false}) {
            addBox(room, {west, std::min(side * from, side * to)}, {east, std::max(side * from, side * to)},
                   above, height, finish, style);
        };
        add(WEST, WEST + 320, 1800, 2200, 0, HIGH, WARNING, SOLID);
        add(EAST - 320, EAST, 1800, 2200, 0, HIGH, WARNING, SOLID);
        // Buttresses, and a gallery along each wall that nobody watches from
        for (const float x : {-2400.0f, 0.0f, 2400.0f}) {
            add(x - 260, x + 260, 2500, 2950, 0, HIGH, CONCRETE, SOLID);
        }
        add(WEST, EAST, 2350, 2950, 3300, 160, STEEL);
        add(WEST, EAST, 2350, 2400, 4150, 60, STEEL);
        for (float x = WEST + 300; x < EAST; x += 800) {
            add(x - 20, x + 20, 2350, 2390, 3460, 700, STEEL);
        }
        // Rails that keep the lorries off the walls
        add(WEST + 200, EAST - 200, 1500, 1620, 0, 620, WARNING, SOLID);
        add(WEST + 200, EAST - 200, 1500, 1620, 620, 60, STEEL);
        // Sandbags, behind which somebody has waited for what would come in
        add(-1900, -1300, 1650, 2500, 0, 900, CANVAS, SOLID);
        add(-1850, -1350, 1650, 2500, 900, 210, CANVAS);
    }
    addBox(room, {WEST, 2560}, {WEST + 520, 2900}, 0, 1500, DARK_STEEL, SOLID);
    addBox(room, {WEST + 470, 2680}, {WEST + 540, 2760}, 1880, 120, RED_LAMP);
    addBox(room, {WEST, 2600}, {WEST + 470, 2860}, 1500, 620, DARK_STEEL);
    const auto lamp = [&room](float x, float z, float above, const Finish& finish, u32 tint, float power) {
        addBox(room, {x - 40, z - 200}, {x + 60, z + 200}, above - 110, 220, DARK_STEEL);
        addBox(room, {x - 55, z - 160}, {x - 40, z + 160}, above - 80, 160, finish);
        addLight(room, {x - 400, z * 0.8f}, above - 200, tint, power, 1500, 6800);
    };
    lamp(3560, 2770, 6380, AMBER_TUBE, AMBER, 0.8f);
    lamp(3560, -2810, 5130, AMBER_TUBE, AMBER, 0.8f);
    lamp(2910, 1890, 4050, WHITE_TUBE, COLD, 0.7f);
    lamp(2910, -1930, 4050, WHITE_TUBE, COLD, 0.7f);
    addLight(room, {WEST + 700, 2300}, 1950, RED, 0.7f, 300, 2400);
}

void _addTexts(RoomPlan& room) {
    enum Caption : u8 { FAR_GATE = 1, SANDBAGS, TRACKS, NEAR_GATE = 6 };
    room.captions.resize(7);
    room.captions[FAR_GATE] = {
        .head = {.kind = CAP_COMMAND_BY_FLAG,
                 .flagLow = GAME_FLAG_BULWARK_HELIPORT_UNBLOCKED & 255,
                 .flagHigh = GAME_FLAG_BULWARK_HELIPORT_UNBLOCKED >> 8},
        .texts = {kesraSays("Not yet. Somebody down there still needs me."),
                  kesraSays("Behind this one is daylight, and warm air.", {.key = 1})}};
    say(room, SANDBAGS, "Sandbags, and they face the way out. What they\nfeared was up there.");
    say(room, TRACKS, "Tracks of lorries. They drove in full, and out\nempty.");
    say(room, NEAR_GATE, "Back into the dark.");
    addLook(room, {-1600, 1150}, 1100, 620, SANDBAGS, 0);
    addLook(room, {-1600, -1150}, 1100, 620, SANDBAGS, 2048);
    addLook(room, {1400, 0}, 1500, 1500, TRACKS);
}

RoomPlan _room() {
    RoomPlan room = hallForCars(area::Shelter1fBulwark, {WEST, SOUTH}, {EAST, NORTH}, HIGH);
    room.ambient = {0.075f, 0.07f, 0.06f};
    const auto gate = [](Wall wall, u8 entry, u8 area, u8 toEntry, View view) {
        return PlanDoor{.wall = wall,
                        .at = NORTH,
                        .entry = entry,
                        .toArea = area,
                        .toEntry = toEntry,
                        .view = view,
                        .width = 3300,
                        .height = 3300,
                        .leaf = GATE,
                        .frame = DARK_STEEL};
    };
    room.doors = {gate(WALL_EAST, 1, area::Shelter1fVehicularAirlock, 3, VIEW_NEAR_GATE),
                  gate(WALL_WEST, 2, area::Shelter1fHeliport, 1, VIEW_FAR_GATE)};
    _furnish(room);
    _addTexts(room);
    room.views = {
        {.number = VIEW_ALL, .from = {3800, -4300, -700}, .at = {-3800, -1000, 300}, .zoom = 190},
        {.number = VIEW_NEAR_GATE, .from = {-900, -1400, -100}, .at = {4400, -1900, 50}, .zoom = 178},
        {.number = VIEW_FAR_GATE, .from = {3074, -1850, -900}, .at = {-3849, 17, 3131}, .zoom = 226},
    };
    room.boundaries = {
        {.from = {950, SOUTH}, .to = {950, NORTH}, .left = VIEW_FAR_GATE, .right = VIEW_NEAR_GATE}};
    return room;
}
const RoomContent _gRoom(_room);

// --- The film: the gate opens, the day blinds her, and three rifles point at her out of it.

constexpr s32 FRAMES = 7 * MOVIE_FRAMES_PER_SECOND;

float _eased(float time, float from, float to) {
    const float share = std::clamp((time - from) / (to - from), 0.0f, 1.0f);
    return share * share * (3 - 2 * share);
}

struct Place {
    float x, y;
};
/// From one place to the other, so thick.
struct Limb {
    Place from, to;
    float radius;
};
float _distance(const Limb& limb, Place at) {
    const Place along = {limb.to.x - limb.from.x, limb.to.y - limb.from.y},
                way = {at.x - limb.from.x, at.y - limb.from.y};
    const float length = along.x * along.x + along.y * along.y;
    const float share = length > 0 ? std::clamp((way.x * along.x + way.y * along.y) / length, 0.0f, 1.0f) : 0;
    return std::hypot(way.x - share * along.x, way.y - share * along.y) - limb.radius;
}

/// A soldier who takes aim at whoever looks; 1 is his height.
constexpr Limb _gSoldier[] = {
    {{-0.008f, 0.885f}, {0.008f, 0.885f}, 0.045f},
    {{-0.04f, 0.912f}, {0.04f, 0.912f}, 0.03f}, // head and helmet
    {{-0.012f, 0.93f}, {0.012f, 0.93f}, 0.045f},
    {{0, 0.8f}, {0, 0.86f}, 0.032f},
    {{-0.1f, 0.765f}, {0.1f, 0.765f}, 0.044f},
    {{0, 0.58f}, {0, 0.72f}, 0.09f},
    {{-0.13f, 0.76f}, {-0.22f, 0.69f}, 0.031f},
    {{-0.22f, 0.69f}, {-0.04f, 0.8f}, 0.024f}, // arms
    {{0.13f, 0.76f}, {0.17f, 0.65f}, 0.031f},
    {{0.17f, 0.65f}, {0.13f, 0.77f}, 0.024f},
    {{-0.08f, 0.83f}, {0.1f, 0.795f}, 0.02f},
    {{0.1f, 0.795f}, {0.3f, 0.755f}, 0.009f}, // the rifle
    {{0.03f, 0.8f}, {0.01f, 0.71f}, 0.014f},
    {{-0.04f, 0.5f}, {0.04f, 0.5f}, 0.068f},
    {{-0.055f, 0.48f}, {-0.095f, 0.26f}, 0.046f},
    {{-0.095f, 0.26f}, {-0.12f, 0.05f}, 0.033f}, // legs
    {{-0.12f, 0.025f}, {-0.16f, 0.02f}, 0.023f},
    {{0.055f, 0.48f}, {0.09f, 0.26f}, 0.046f},
    {{0.09f, 0.26f}, {0.13f, 0.05f}, 0.033f},
    {{0.13f, 0.025f}, {0.17f, 0.02f}, 0.023f},
};
struct Silhouette {
    float x, size, comes; // pixels from the middle, pixels, seconds
    float side;           // -1 for one who aims from the other shoulder
};
/// How much of the pixel he covers.
float _covers(const Silhouette& man, float x, float up) {
    constexpr float REACH = 0.33f, TOP = 1, FEET = -0.02f; // of his rifle, and with room around him
    const Place at = {man.side * (x - man.x) / man.size, up / man.size};
    if (std::abs(at.x) > REACH || at.y > TOP || at.y < FEET) {
        return 0;
    }
    float nearest = 1;
    for (const Limb& limb : _gSoldier) {
        nearest = std::min(nearest, _distance(limb, at));
    }
    return std::clamp(0.5f - nearest * man.size, 0.0f, 1.0f);
}

/// Hills along the horizon, so high.
float _hill(float x) {
    return 9 + 6 * std::sin(x * 0.021f + 1) + 3 * std::sin(x * 0.057f) + 1.5f * std::sin(x * 0.13f + 2);
}

std::vector<u16> _paint(s32 frame) {
    constexpr Silhouette MEN[] = {{-72, 128, 2.9f, 1}, {78, 136, 3.5f, -1}, {8, 104, 4.1f, 1}};
    constexpr float HORIZON = 82, SILL = 18; // from the lower edge
    const float time = static_cast<float>(frame) / MOVIE_FRAMES_PER_SECOND;
    const float open = 150 * _eased(time, 0.5f, 3.2f);
    const float glare = _eased(time, 0.8f, 2.0f) - 0.92f * _eased(time, 2.5f, 4.6f);
    const float fade = _eased(time, 0, 0.4f) * (1 - _eased(time, 6.2f, 6.9f));
    std::vector<u16> pixels(SCENERY_WIDTH * SCENERY_HEIGHT);
    for (s32 y = 0; y != SCENERY_HEIGHT; y++) {
        for (s32 column = 0; column != SCENERY_WIDTH; column++) {
            const float x = static_cast<float>(column - SCENERY_WIDTH / 2) + 0.5f;
            const float up = static_cast<float>(SCENERY_HEIGHT - 1 - y), across = std::abs(x);
            std::array<float, 3> rgb;
            if (across < open && up > SILL) {
                const float sky = std::clamp((up - HORIZON) / 160, 0.0f, 1.0f),
                            sand = (HORIZON - up) / HORIZON;
                rgb = up < HORIZON
                          ? std::array{0.8f - 0.16f * sand, 0.64f - 0.14f * sand, 0.43f - 0.12f * sand}
                      : up < HORIZON + _hill(x)
                          ? std::array{0.66f, 0.52f, 0.44f}
                          : std::array{0.88f - 0.42f * sky, 0.84f - 0.24f * sky, 0.76f + 0.04f * sky};
                for (float& level : rgb) {
                    level += 0.8f * glare;
                }
                for (const Silhouette& man : MEN) {
                    if (time < man.comes) {
                        continue;
                    }
                    const float there =
                        _eased(time, man.comes, man.comes + 0.7f) * _covers(man, x, up - SILL - 6);
                    rgb = {rgb[0] + (0.1f - rgb[0]) * there, rgb[1] + (0.085f - rgb[1]) * there,
                           rgb[2] + (0.08f - rgb[2]) * there};
                }
            } else if (up > SILL) {
                // The leaves, with the day along their edges
                const float edge = std::exp(-(across - open) / 16) * std::min(open / 8, 1.0f);
                const float plate = static_cast<s32>(across - open) % 37 == 0 || y % 46 == 0 ? 0.05f : 0.11f;
                rgb = {plate + 0.8f * edge, plate + 0.66f * edge, plate + 0.44f * edge};
            } else {
                const float lit = std::clamp((open + 2 * (SILL - up) - across) / 30, 0.0f, 1.0f);
                rgb = {0.08f + 0.62f * lit, 0.075f + 0.5f * lit, 0.07f + 0.35f * lit};
            }
            u32 pixel = 0;
            for (size_t channel = 0; channel != 3; channel++) {
                pixel |= static_cast<u32>(std::clamp(31 * fade * rgb[channel], 0.0f, 31.0f)) << 5 * channel;
            }
            pixels[static_cast<size_t>(y * SCENERY_WIDTH + column)] = static_cast<u16>(pixel);
        }
    }
    return pixels;
}

/// The gate groans, wind comes in, and three bolts are drawn.
double _listen(double seconds, bool isRight) {
    constexpr double TURN = 2 * std::numbers::pi;
    const double time = seconds + (isRight ? 0.003 : 0.0);
    const double moves = std::clamp(seconds - 0.4, 0.0, 0.4) * std::clamp(3.3 - seconds, 0.0, 0.4) * 6;
    double level = moves * 0.35 * std::sin(TURN * 47 * time + 3 * std::sin(TURN * 11 * time));
    level += 0.05 * std::min(seconds / 3, 1.0) *
             std::sin(TURN * 290 * time + 8 * std::sin(TURN * 71 * time) + 6 * std::sin(TURN * 23.3 * time));
    for (const double bolt : {3.4, 4.0, 4.6}) {
        for (const double click : {bolt, bolt + 0.13}) {
            if (seconds >= click) {
                level += 0.4 * std::exp(-(seconds - click) * 45) * std::sin(TURN * 1350 * (time - click));
            }
        }
    }
    return level * std::clamp(7 - seconds, 0.0, 1.0);
}
const RoomMovieContent
    _gMovie({STAGE_VERDANCE, area::Shelter1fBulwark * 100 + 1, 100, [] {
                 return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, FRAMES, _paint, _listen};
             }});

/// Before the far gate.
std::vector<SavedGame> _makeGames() {
    return {savedOnArrival("the bulwark",
                           placeIn(STAGE_VERDANCE, area::Shelter1fBulwark, {.view = VIEW_NEAR_GATE}),
                           INVENTORY_COLLECTION_ID_TEDDY_BEAR, {GAME_FLAG_SHELTER_1F_BULWARK_UNLOCKED})};
}
const SavedGameContent _gGames(_makeGames);

/// Both gates open, and fall shut.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    return roomSounds(STAGE_VERDANCE, area::Shelter1fBulwark,
                      {{1, clang(110, 700) + later(250, growl(52, 1300))},
                       {2, growl(52, 900) + later(850, thud(48, 600))},
                       {3, like(1, -2)},
                       {4, like(2, -2)}});
});

} // namespace
