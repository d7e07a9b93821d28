// The training room: a long bare hall of steel. Two machines hum in its side walls, and a board of gauges
// hangs behind whoever is trained here.
#include "discmake/content/figures/materials.h"
#include "discmake/content/rooms/room_plan.h"
#include "discmake/content/rooms/room_things.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/place_in.h"
#include "main/memory/places.h"

namespace {

constexpr float WIDE = 5000, LONG = 10300, HEIGHT = 4600;
constexpr u32 WEST = 0, NORTH = 1, EAST = 2;

constexpr Finish FLOOR = {.pattern = Pattern::GRATING,
                          .color = color(96, 100, 104),
                          .other = color(58, 62, 68),
                          .size = 900,
                          .gloss = 0.22f};
constexpr Finish WALLS = {.pattern = Pattern::PANELS,
                          .color = color(104, 110, 112),
                          .other = color(64, 70, 76),
                          .size = 1280,
                          .gloss = 0.12f};
constexpr Finish PADDING = {
    .pattern = Pattern::PANELS, .color = color(122, 92, 58), .other = color(72, 52, 34), .size = 640};
constexpr Finish CEILING = {.color = color(58, 62, 66)};
constexpr Finish STEEL = {.color = color(138, 146, 148), .gloss = 0.3f};
constexpr Finish BOARD = {.color = color(44, 52, 54), .gloss = 0.2f};
constexpr Finish LAMP = {.pattern = Pattern::GLOW, .color = color(232, 236, 228)};
constexpr Finish TUBE = {.pattern = Pattern::GLOW, .color = color(244, 190, 120)};
constexpr Finish GREEN_LIGHT = {.pattern = Pattern::GLOW, .color = color(60, 190, 180)};
constexpr Finish RED_LIGHT = {.pattern = Pattern::GLOW, .color = color(220, 50, 36)};
constexpr Finish CORE = {.pattern = Pattern::GLOW, .color = color(250, 226, 96)};
constexpr Finish CHARRED = {
    .pattern = Pattern::ROCK, .color = color(34, 28, 26), .other = color(74, 48, 34), .size = 260};
constexpr Finish CASE = {.pattern = Pattern::PANELS,
                         .color = color(196, 200, 196),
                         .other = color(170, 46, 40),
                         .size = 380,
                         .gloss = 0.2f};

constexpr u8 FROM_SOUTH = 3, FROM_NORTH = 7;

// --- Machines: a bright column in a steel frame. Before a broken one hangs what is left of its casing

constexpr float MACHINES_Z = 4000;

void _addMachine(RoomPlan& room, float wallX, float inward, u8 inSouthView, u8 inNorthView) {
    constexpr float DEEP = 620, WIDTH = 760, FOOT = 420, TOP = 2300, BEFORE = 450;
    const float x = wallX + inward * DEEP / 2;
    room.props.push_back(block(x, MACHINES_Z, DEEP, WIDTH, FOOT, STEEL));
    room.props.push_back(block(x, MACHINES_Z, DEEP, WIDTH, 260, STEEL, {.above = TOP, .blocks = false}));
    room.props.push_back(
        pillar(wallX + inward * 330, MACHINES_Z, 190, TOP - FOOT, CORE, {.above = FOOT, .blocks = false}));
    const auto addBroken = [&](u8 view, u8 batch) {
        const float z = MACHINES_Z + (view == FROM_SOUTH ? -BEFORE : BEFORE);
        room.props.push_back(block(x, z, DEEP + 60, 90, TOP - FOOT + 60, CHARRED,
                                   {.above = FOOT - 30, .blocks = false, .coverIn = view, .batch = batch}));
    };
    addBroken(FROM_SOUTH, inSouthView);
    addBroken(FROM_NORTH, inNorthView);
}

// --- Lights

void _addLights(RoomPlan& room) {
    for (const float x : {350.0f, WIDE - 350}) {
        for (const float z : {750.0f, 2750.0f, 4250.0f, 6250.0f, 7750.0f, 9750.0f}) {
            room.props.push_back(globe(x, z, 120, LAMP, {.above = 4400, .blocks = false}));
        }
    }
    for (const float z : {900.0f, 3400.0f, 5900.0f, 8600.0f}) {
        room.lamps.push_back({.x = WIDE / 2,
                              .z = z,
                              .above = 3900,
                              .color = color(236, 232, 214),
                              .power = 0.62f,
                              .inner = 2200,
                              .outer = 8200,
                              .radius = 0});
    }
    for (const float x : {500.0f, WIDE - 500}) {
        room.lamps.push_back({.x = x,
                              .z = MACHINES_Z,
                              .above = 1200,
                              .color = color(250, 214, 110),
                              .power = 0.5f,
                              .inner = 500,
                              .outer = 3200,
                              .radius = 0});
    }
    const auto addTube = [&room](u32 wall, float at) {
        room.panels.push_back(
            {.wall = wall, .at = at, .above = 2210, .width = 560, .height = 80, .finish = TUBE});
    };
    addTube(WEST, 1500);
    addTube(EAST, LONG - 9500);
}

void _addBoard(RoomPlan& room) {
    room.panels.push_back({.wall = NORTH,
                           .at = 1160,
                           .above = 1000,
                           .width = 2200,
                           .height = 700,
                           .finish = BOARD,
                           .frame = 50,
                           .frameFinish = STEEL});
    constexpr struct {
        float x, above, size;
        bool isRed;
    } LIGHTS[] = {{260, 1440, 110, false}, {565, 1405, 150, false}, {910, 1470, 70, false},
                  {910, 1240, 70, false},  {1180, 1470, 70, false}, {1180, 1240, 70, false},
                  {1765, 1440, 110, true}, {2065, 1410, 150, false}};
    for (const auto& light : LIGHTS) {
        room.panels.push_back({.wall = NORTH,
                               .at = light.x,
                               .above = light.above - light.size / 2,
                               .width = light.size,
                               .height = light.size,
                               .finish = light.isRed ? RED_LIGHT : GREEN_LIGHT,
                               .frame = 0,
                               .depth = 80});
    }
}

// --- What she can do

void _addTexts(RoomPlan& room) {
    constexpr u8 TO_ROOM = 255, BOARD_COMMAND = 4, WEST_MACHINE = 5, EAST_MACHINE = 6;
    const auto add = [&room](u8 command, PlanPoint at, float width, float depth, s32 facing) {
        room.actions.push_back({.middle = at,
                                .width = width,
                                .depth = depth,
                                .control = DIRECTION_ACTION_CAPTION,
                                .parameter0 = command,
                                .parameter1 = TO_ROOM,
                                .facing = facing});
    };
    add(BOARD_COMMAND, {1160, 9750}, 2200, 900, 0);
    add(WEST_MACHINE, {700, MACHINES_Z}, 900, 1500, 3072);
    add(EAST_MACHINE, {WIDE - 700, MACHINES_Z}, 900, 1500, 1024);
    const auto says = [](std::string_view text) {
        return CaptionCommand{.texts = {{.text = text, .speaker = CAPTION_KESRA}}};
    };
    room.captions = {{},
                     {},
                     {},
                     {},
                     says("The needles jump each time she heals it."),
                     says("She heals it. This keeps her going."),
                     says("She heals it. This keeps her going."),
                     says("Nothing moves in there any more."),
                     says("This one is as dead as the other."),
                     {},
                     says("Gauges. All their needles rest at zero.")};
}

RoomPlan _trainingRoom() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::ShelterB6TrainingRoom};
    room.outline = {{0, 0}, {0, LONG}, {WIDE, LONG}, {WIDE, 0}};
    room.height = HEIGHT;
    room.floor = FLOOR;
    room.walls = WALLS;
    room.ceiling = CEILING;
    room.wainscot = 1000;
    room.wainscotFinish = PADDING;
    room.ambient = {0.1f, 0.1f, 0.11f};
    _addMachine(room, 0, 1, 2, 1);
    _addMachine(room, WIDE, -1, 1, 2);
    _addLights(room);
    _addBoard(room);
    _addTexts(room);

    // From behind either end: the hall is seen with all that is in it.
    constexpr float BEHIND = 3600, EYE = 2000, LOOKS_AT = 1050, FAR = 3200;
    constexpr s32 ZOOM = 335;
    room.views = {{.number = FROM_SOUTH,
                   .from = {WIDE / 2, -EYE, -BEHIND},
                   .at = {WIDE / 2, -LOOKS_AT, FAR},
                   .zoom = ZOOM},
                  {.number = FROM_NORTH,
                   .from = {WIDE / 2, -EYE, LONG + BEHIND + 1000},
                   .at = {WIDE / 2, -LOOKS_AT, LONG - FAR + 1000},
                   .zoom = ZOOM}};
    constexpr float BESIDE_STINGER = 7300;
    room.boundaries = {
        {.from = {0, BESIDE_STINGER}, .to = {WIDE, BESIDE_STINGER}, .left = FROM_NORTH, .right = FROM_SOUTH}};

    room.entries = {{.number = 1, .at = {1700, 1100}, .yaw = 0, .view = FROM_SOUTH}};
    constexpr PlanPoint MEDICINE = {480, 420}, ROUNDS = {WIDE - 480, 420};
    for (const PlanPoint& at : {MEDICINE, ROUNDS}) {
        room.props.push_back(block(at.x, at.z, 900, 760, 560, CASE));
    }
    addThings(room, {{.number = 60,
                      .kind = INVENTORY_ITEM_RECOVERY_3,
                      .at = MEDICINE,
                      .text = "Medicine. It must have been used a lot."},
                     {.number = 61,
                      .kind = INVENTORY_ITEM_556_RIFLE_ROUND,
                      .at = ROUNDS,
                      .text = "Rounds for a rifle."}});
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_556_RIFLE_ROUND},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_2,
                     .isForHardGames = true}};
    return room;
}
const RoomContent _gTrainingRoom(_trainingRoom);

std::vector<SavedGame> _makeGames() {
    return {{.card = "deep",
             .name = "the training room",
             .location = placeIn(STAGE_VERDANCE, area::ShelterB6TrainingRoom, {.view = FROM_SOUTH}),
             .weapon = INVENTORY_ITEM_M4A1_GRENADE,
             .items = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_3,
                       INVENTORY_ITEM_PENICILLIN}}};
}
const SavedGameContent _gGames(_makeGames);

/// Somebody is thrown and falls.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    return roomSounds(STAGE_VERDANCE, area::ShelterB6TrainingRoom, {{3, thud(90, 260)}});
});

} // namespace
