// The power plants: halls full of pipes, in which a generator throbs like something alive. What keeps it so
// stands at the end of a cable that runs over the floor: a column of light in a steel frame.
#include "discmake/content/content.h"
#include "discmake/content/figures/materials.h"
#include "discmake/content/rooms/furniture.h"
#include "discmake/content/rooms/room_plan.h"
#include "discmake/content/rooms/yrel_machine.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/place_in.h"
#include "main/memory/places.h"

#include <cmath>
#include <numbers>

namespace {

constexpr Finish RUSTY_FLOOR = {.pattern = Pattern::GRATING,
                                .color = color(108, 96, 82),
                                .other = color(62, 54, 48),
                                .size = 800,
                                .gloss = 0.2f};
constexpr Finish RUSTY_WALLS = {.pattern = Pattern::TILES,
                                .color = color(116, 114, 102),
                                .other = color(92, 72, 56),
                                .size = 1180,
                                .gloss = 0.12f};
constexpr Finish BLUE_FLOOR = {.pattern = Pattern::TILES,
                               .color = color(92, 104, 116),
                               .other = color(56, 66, 78),
                               .size = 700,
                               .gloss = 0.3f};
constexpr Finish BLUE_WALLS = {.pattern = Pattern::TILES,
                               .color = color(100, 116, 130),
                               .other = color(60, 72, 88),
                               .size = 980,
                               .gloss = 0.2f};
constexpr Finish CEILING = {.color = color(56, 56, 58)};
constexpr Finish STEEL = {.color = color(142, 148, 152), .gloss = 0.3f};
constexpr Finish WARNING = {.color = color(196, 150, 44), .gloss = 0.15f};
constexpr Finish CABLE = {.color = color(34, 32, 36), .gloss = 0.3f};
constexpr Finish CORE = {.pattern = Pattern::GLOW, .color = color(196, 216, 255)};
constexpr Finish LAMP = {.pattern = Pattern::GLOW, .color = color(240, 232, 208)};
constexpr Finish CHARRED = {
    .pattern = Pattern::ROCK, .color = color(34, 28, 26), .other = color(74, 48, 34), .size = 260};

/// Where things stand is told from the hall's south-western corner.
struct Hall {
    area::Area area, toArea;
    const char* game;
    PlanPoint corner;
    float wide, deep, level;
    PlanPoint generator, support;
    Finish floor, walls;
    u32 light;
    u8 firstThing;

    PlanPoint at(float x, float z) const { return {corner.x + x, corner.z + z}; }
};
constexpr float HEIGHT = 4400;
constexpr u8 FROM_SOUTH = 6, FROM_NORTH = 7; // the second plant has the first of them alone
constexpr u32 WEST = 0, NORTH = 1, EAST = 2;

constexpr Hall FIRST = {.area = area::VerdancePowerPlant1,
                        .toArea = area::VerdanceShrine,
                        .game = "the first power plant",
                        .corner = {0, -12400},
                        .wide = 5400,
                        .deep = 9000,
                        .level = 0,
                        .generator = {3700, -8000},
                        .support = {1865, -4500},
                        .floor = RUSTY_FLOOR,
                        .walls = RUSTY_WALLS,
                        .light = color(255, 222, 176),
                        .firstThing = 50};
constexpr Hall SECOND = {.area = area::VerdancePowerPlant2,
                         .toArea = area::VerdanceSubstation,
                         .game = "the second power plant",
                         .corner = {5340, -12900},
                         .wide = 4900,
                         .deep = 5900,
                         .level = 5000,
                         .generator = {8440, -9200},
                         .support = {6140, -8500},
                         .floor = BLUE_FLOOR,
                         .walls = BLUE_WALLS,
                         .light = color(206, 226, 255),
                         .firstThing = 52};

// --- The life support. Before a broken one hangs what is left of its casing

void _addBroken(RoomPlan& room, PlanPoint support, u8 view, u8 batch) {
    constexpr float BEFORE = 300;
    const float z = support.z + (view == FROM_NORTH ? BEFORE : -BEFORE);
    room.props.push_back(block(support.x, z, 530, 40, 1250, CHARRED,
                               {.above = 480, .blocks = false, .coverIn = view, .batch = batch}));
}

void _addSupport(RoomPlan& room, const Hall& hall) {
    constexpr float SIZE = 620, FOOT = 500, TOP = 1720;
    const auto [x, z] = hall.support;
    room.props.push_back(block(x, z, SIZE, SIZE, FOOT, STEEL));
    room.props.push_back(block(x, z, SIZE, SIZE, 240, STEEL, {.above = TOP, .blocks = false}));
    room.props.push_back(pillar(x, z, 270, TOP - FOOT, CORE, {.above = FOOT, .blocks = false}));
    room.props.push_back(block(x, z, SIZE + 300, SIZE + 300, 12, WARNING, {.blocks = false}));
    room.lamps.push_back({.x = x,
                          .z = z,
                          .above = 1150,
                          .color = color(186, 208, 255),
                          .power = 0.8f,
                          .inner = 700,
                          .outer = 3400,
                          .radius = 0});
}

/// Straight over the floor, from the one to the other.
void _addCable(RoomPlan& room, const Hall& hall) {
    const float x = hall.support.x - hall.generator.x, z = hall.support.z - hall.generator.z;
    const s32 yaw = static_cast<s32>(std::atan2(x, z) * 2048 / std::numbers::pi_v<float>) & 4095;
    for (const float aside : {-70.0f, 70.0f}) {
        const float turn = yawRadians(yaw);
        room.props.push_back(block((hall.support.x + hall.generator.x) / 2 + aside * std::cos(turn),
                                   (hall.support.z + hall.generator.z) / 2 - aside * std::sin(turn), 90,
                                   std::hypot(x, z), 26, CABLE, {.yaw = yaw, .blocks = false}));
    }
}

// --- The hall

void _addLamps(RoomPlan& room, const Hall& hall) {
    constexpr float EACH = 3000, ASIDE = 420;
    for (float z = EACH / 2; z < hall.deep; z += EACH) {
        for (const float x : {ASIDE, hall.wide - ASIDE}) {
            const PlanPoint at = hall.at(x, z);
            room.props.push_back(globe(at.x, at.z, 120, LAMP, {.above = 4200, .blocks = false}));
        }
        const PlanPoint middle = hall.at(hall.wide / 2, z);
        room.lamps.push_back({.x = middle.x,
                              .z = middle.z,
                              .above = 3800,
                              .color = hall.light,
                              .power = 0.6f,
                              .inner = 2200,
                              .outer = 8000,
                              .radius = 0});
    }
}

/// Along both side walls, out of her reach.
void _addPipes(RoomPlan& room, const Hall& hall) {
    for (const float above : {2900.0f, 3350.0f}) {
        for (const float x : {110.0f, hall.wide - 110}) {
            const PlanPoint at = hall.at(x, hall.deep / 2);
            room.props.push_back(block(at.x, at.z, 200, hall.deep, 200, above < 3000 ? WARNING : STEEL,
                                       {.above = above, .blocks = false}));
        }
    }
}

void _addTexts(RoomPlan& room, const Hall& hall) {
    constexpr u8 TO_ROOM = 255, GENERATOR = 2, SUPPORT = 3;
    const auto add = [&room](u8 command, PlanPoint at, float width, float depth) {
        room.actions.push_back({.middle = at,
                                .width = width,
                                .depth = depth,
                                .control = DIRECTION_ACTION_CAPTION,
                                .parameter0 = command,
                                .parameter1 = TO_ROOM,
                                .facing = 0});
    };
    add(GENERATOR, {hall.generator.x, hall.generator.z - 2150}, 2200, 1100);
    add(SUPPORT, {hall.support.x, hall.support.z - 760}, 1000, 900);
    const auto says = [](std::string_view text) {
        return CaptionCommand{.texts = {{.text = text, .speaker = CAPTION_KESRA}}};
    };
    room.captions = {{},
                     {},
                     says("It throbs, and heals by itself. A cable\nleads away from it."),
                     says("This keeps it alive."),
                     {},
                     {},
                     says("It hums no more.")};
}

RoomPlan _plant(const Hall& hall) {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = hall.area};
    room.outline = {hall.at(0, 0), hall.at(0, hall.deep), hall.at(hall.wide, hall.deep),
                    hall.at(hall.wide, 0)};
    room.level = hall.level;
    room.height = HEIGHT;
    room.floor = hall.floor;
    room.walls = hall.walls;
    room.ceiling = CEILING;
    room.ambient = {0.1f, 0.1f, 0.1f};
    room.steps = STEPS_ON_METAL;
    _addSupport(room, hall);
    _addCable(room, hall);
    _addLamps(room, hall);
    _addPipes(room, hall);
    _addTexts(room, hall);
    addSupplies(room, {.number = hall.firstThing,
                       .medicine = INVENTORY_ITEM_RECOVERY_2,
                       .medicineAt = hall.at(480, 420),
                       .roundsAt = hall.at(hall.wide - 480, 420),
                       .medicineText = "Medicine, for whoever worked here."});
    room.doors = {{.wall = WEST,
                   .at = 1700,
                   .entry = 1,
                   .toArea = hall.toArea,
                   .toEntry = 2,
                   .view = FROM_SOUTH,
                   .leaf = STEEL,
                   .frame = WARNING}};
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_556_RIFLE_ROUND},
                     .isForHardGames = true}};
    return room;
}

/// From behind an end of the hall along all of it.
PlanView _along(const Hall& hall, u8 number, s32 zoom) {
    constexpr float BEHIND = 4100, EYE = 2100, LOOKS_AT = 1050, FAR = 6800;
    const bool isNorth = number == FROM_NORTH;
    const PlanPoint from = hall.at(hall.wide / 2, isNorth ? hall.deep + BEHIND : -BEHIND);
    return {.number = number,
            .from = {from.x, -EYE, from.z},
            .at = {from.x, -LOOKS_AT, from.z + (isNorth ? -FAR : FAR)},
            .zoom = zoom};
}

RoomPlan _firstPlant() {
    RoomPlan room = _plant(FIRST);
    room.views = {_along(FIRST, FROM_SOUTH, 300), _along(FIRST, FROM_NORTH, 300)};
    _addBroken(room, FIRST.support, FROM_SOUTH, 1);
    _addBroken(room, FIRST.support, FROM_NORTH, 1);
    const float beside = FIRST.generator.z;
    room.boundaries = {
        {.from = {0, beside}, .to = {FIRST.wide, beside}, .left = FROM_NORTH, .right = FROM_SOUTH}};
    putUp(room, Furniture::CONSOLE, {.wall = EAST, .at = 7600}, "All its needles swing together.");
    return room;
}
const RoomContent _gFirstPlant(_firstPlant);

RoomPlan _secondPlant() {
    RoomPlan room = _plant(SECOND);
    room.views = {_along(SECOND, FROM_SOUTH, 330)};
    _addBroken(room, SECOND.support, FROM_SOUTH, 2);
    return room;
}
const RoomContent _gSecondPlant(_secondPlant);

// --- What else they need

std::vector<SavedGame> _makeGames() {
    std::vector<SavedGame> games;
    for (const Hall& hall : {FIRST, SECOND}) {
        games.push_back({.card = "deep",
                         .name = hall.game,
                         .location = placeIn(STAGE_VERDANCE, hall.area, {.view = FROM_SOUTH}),
                         .weapon = INVENTORY_ITEM_M4A1_RIFLE,
                         .items = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_2}});
    }
    return games;
}
const SavedGameContent _gGames(_makeGames);

/// The life support is hit, and breaks; the generator is hit, and throbs; and the hum that ends with the
/// first.
SoundRows _sounds(float pitch) {
    using namespace sounds;
    return {{3, clang(620, 180)},
            {4, blast(0.7f) + later(120, zap(900, 120, 500))},
            {5, clang(3 * pitch, 260) + squelch(200, 160)},
            {8, thud(pitch, 320)},
            {9, hum(2 * pitch, 2)}};
}

const SoundBankContent _gFirstSounds([] {
    return roomSounds(STAGE_VERDANCE, area::VerdancePowerPlant1, _sounds(62));
});
const SoundBankContent _gSecondSounds([] {
    return roomSounds(STAGE_VERDANCE, area::VerdancePowerPlant2, _sounds(50));
});

/// The generators have all they need from the arrays, but the game wants their files.
const DiscContent _gFiles([](DiscBuilder& discs) {
    for (const s32 file : {105300, 105400}) {
        discs.addChunk({.archive = 0, .file = file}, {ChunkType::TEXT, {}});
    }
});

} // namespace
