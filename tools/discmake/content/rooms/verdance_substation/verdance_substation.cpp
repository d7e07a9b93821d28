// The substation: two long passages round a corner, green steel and black cables that all lead to the second
// power plant. Tubes of light run low along the outer walls.
#include "discmake/content/rooms/kit/looks/furniture.h"
#include "discmake/content/rooms/kit/looks/yrel_machine.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/verdance/verdance_areas.h"

namespace {

// An L in plan: the first passage runs east between INNER_SOUTH and NORTH, 3100 wide, the second
// south between INNER_EAST and EAST, 2590 wide. The inner corner is at 6500, -3000.
constexpr float EAST = 9090, NORTH = 100, INNER_EAST = 6500, INNER_SOUTH = -3000, SOUTH = -8800;
constexpr float HEIGHT = 2600;
// Each number is the index of the outline corner where the wall begins. Wall 4, the inner side of
// the second passage, has no name here, and so WALL_SOUTH, the inner side of the first, has to be
// given its 5.
enum Wall : u32 { WALL_OF_GARDEN, WALL_NORTH, WALL_EAST, WALL_OF_PLANT, WALL_SOUTH = 5 };
// In the order in which she passes them from the garden to the plant.
enum View : u8 { VIEW_DOOR = 2, VIEW_WEST, VIEW_MIDDLE, VIEW_CORNER, VIEW_BEND, VIEW_SOUTH, VIEW_PLANT };
enum Caption : u8 { CAPTION_CABLES = 1, CAPTION_SIGN, CAPTION_SILENT, CAPTION_THEY_HUM = 5 };

constexpr Finish FLOOR = {.pattern = Pattern::GRATING,
                          .color = color(92, 102, 96),
                          .other = color(48, 56, 54),
                          .size = 640,
                          .gloss = 0.25f};
constexpr Finish WALLS = {.pattern = Pattern::PANELS,
                          .color = color(112, 128, 116),
                          .other = color(70, 84, 78),
                          .size = 1000,
                          .gloss = 0.12f};
constexpr Finish SKIRTING = {.pattern = Pattern::PANELS,
                             .color = color(72, 84, 80),
                             .other = color(44, 52, 52),
                             .size = 1000,
                             .gloss = 0.15f};
constexpr Finish CEILING = {.color = color(52, 56, 56)};
constexpr Finish STEEL = {.color = color(140, 148, 148), .gloss = 0.3f};
constexpr Finish CABLE = {.color = color(30, 30, 34), .gloss = 0.3f};
constexpr Finish TUBE = {.pattern = Pattern::GLOW, .color = color(226, 236, 222)};
constexpr Finish WARNING = {.color = color(196, 150, 44), .gloss = 0.15f};

// Places the tubes and, apart from them, the lights: a glowing block is only a prop, so each row
// that is to brighten the room gets its addLight as well.
void _addTubes(RoomPlan& room) {
    constexpr float LOW = 205, THICK = 30, LONG = 360, LONG_ABOVE = 660;
    for (s32 i = 0; i != 4; i++) {
        // One distance serves both walls: 1500, 3500, 5500 and 7500 are taken as x along the north
        // wall and, negated, as z along the east wall. Both rows stand 25 off their wall.
        const float along = 1500 + 2000 * static_cast<float>(i);
        room.props.push_back(block(along, 75, LONG, THICK, THICK, TUBE, {.above = LOW, .blocks = false}));
        room.props.push_back(block(9065, -along, THICK, LONG, THICK, TUBE, {.above = LOW, .blocks = false}));
        const float z = -along - 5;
        room.props.push_back(block(8560, z, 60, LONG_ABOVE, 60, TUBE, {.above = 2060, .blocks = false}));
        // The rod from which the tube hangs. Its height is counted down from HEIGHT, so it meets
        // the ceiling at whatever height the room has.
        room.props.push_back(block(8560, z, 50, 50, HEIGHT - 2130, STEEL, {.above = 2130, .blocks = false}));
    }
    // Three are enough here: a fourth at 7500 would already lie past the inner corner, where the
    // first light of the other passage takes over.
    for (const float x : {1500.0f, 3500.0f, 5500.0f}) {
        room.props.push_back(block(x, -1500, 60, LONG_ABOVE, 60, TUBE, {.above = 2410, .blocks = false}));
        addLight(room, {x, -1500}, 2300, color(222, 240, 222), 0.5f, 1100, 4600);
    }
    // The same z as the tubes of the second passage to within 5, and somewhat nearer the middle
    // than they hang.
    for (const float z : {-1500.0f, -3500.0f, -5500.0f, -7500.0f}) {
        addLight(room, {8300, z}, 2000, color(222, 240, 222), 0.5f, 1100, 4600);
    }
}

/// From the machines along the inner walls to the plant.
void _addCables(RoomPlan& room) {
    // Each cable takes the same distance aside in both passages, so the three turn the corner side
    // by side and never cross.
    for (const float aside : {0.0f, 120.0f, 260.0f}) {
        const float z = INNER_SOUTH + 380 + aside, x = INNER_EAST + 380 + aside;
        // From the garden wall at x = 0 as far as the cable's own bend. For aside = 120 that is
        // 7000 long at z = -2500.
        room.props.push_back(block(x / 2, z, x, 70, 24, CABLE, {.blocks = false}));
        // From that bend down to the south wall: for the same cable 6300 long, from z = -2500 to
        // -8800. Both parts end in the point x, z, which is what closes the corner.
        room.props.push_back(block(x, (z + SOUTH) / 2, 70, z - SOUTH, 24, CABLE, {.blocks = false}));
    }
    // Two pipes under the ceiling along the whole north wall. The height decides the finish: the
    // lower is yellow, the upper steel.
    for (const float above : {2250.0f, 2420.0f}) {
        room.props.push_back(block(EAST / 2, NORTH - 160, EAST, 110, 110, above < 2400 ? WARNING : STEEL,
                                   {.above = above, .blocks = false}));
    }
}

void _addViews(RoomPlan& room) {
    room.views = {
        {.number = VIEW_DOOR, .from = {5600, -2150, -1600}, .at = {0, -600, -1350}, .zoom = 300},
        {.number = VIEW_WEST, .from = {-2600, -2000, -1700}, .at = {6000, -700, -1400}, .zoom = 340},
        {.number = VIEW_MIDDLE, .from = {10800, -2000, -1700}, .at = {3000, -700, -1400}, .zoom = 320},
        {.number = VIEW_CORNER, .from = {2600, -2100, -1300}, .at = {8300, -600, -1300}, .zoom = 270},
        {.number = VIEW_BEND, .from = {7300, -2100, -7600}, .at = {8000, -600, -1500}, .zoom = 290},
        {.number = VIEW_SOUTH, .from = {7700, -2100, -600}, .at = {7800, -700, -8000}, .zoom = 320},
        {.number = VIEW_PLANT, .from = {6800, -2100, -3300}, .at = {8200, -600, -8300}, .zoom = 300},
    };
    // Lines across the first passage, drawn from south to north: left is the west.
    const auto addNorthward = [&room](float x, View left, View right) {
        room.boundaries.push_back({.from = {x, INNER_SOUTH}, .to = {x, NORTH}, .left = left, .right = right});
    };
    // Lines across the second passage, drawn from west to east: left is now the north, the side
    // from which she comes.
    const auto addEastward = [&room](float z, View left, View right) {
        room.boundaries.push_back({.from = {INNER_EAST, z}, .to = {EAST, z}, .left = left, .right = right});
    };
    addNorthward(2300, VIEW_DOOR, VIEW_WEST);
    addNorthward(4500, VIEW_WEST, VIEW_MIDDLE);
    // The corner has a view of its own, bounded by this line and the next: the square from the
    // inner corner to the outer walls. Going to the plant she leaves it southward.
    addNorthward(INNER_EAST, VIEW_MIDDLE, VIEW_CORNER);
    addEastward(INNER_SOUTH, VIEW_CORNER, VIEW_BEND);
    addEastward(-5000, VIEW_BEND, VIEW_SOUTH);
    addEastward(-7000, VIEW_SOUTH, VIEW_PLANT);
}

void _addTexts(RoomPlan& room) {
    constexpr float MACHINE_X = 1500;
    say(room, CAPTION_CABLES, "Every cable leads the same way. I only have\nto follow them.");
    say(room, CAPTION_SIGN, "\"Power plant 2. Do not feed.\" Somebody\nthought that was funny.");
    say(room, CAPTION_SILENT, "Not a sound. Whatever it was fed by is dead.");
    say(room, CAPTION_THEY_HUM, "It hums so low that I feel it in my teeth.");
    // The wall begins at the inner corner and runs west, so 6500 - 1500 = 5000 along it puts the
    // machine at x = 1500, where the look below expects it.
    putUp(room, Furniture::MACHINE, {.wall = WALL_SOUTH, .at = INNER_EAST - MACHINE_X});
    addLook(room, {MACHINE_X, INNER_SOUTH + 1500}, 1400, 1000, CAPTION_SILENT, 2048, TO_ROOM);
    // Covers z from -2800 to -1800, and with it the three cables between -2620 and -2360.
    addLook(room, {5200, INNER_SOUTH + 700}, 1300, 1000, CAPTION_CABLES, 2048);
    addLook(room, {7100, SOUTH + 500}, 900, 900, CAPTION_SIGN, 2048);
}

RoomPlan _substation() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::VerdanceSubstation};
    // The order of these corners gives the walls their numbers, and the doors and the machine are
    // measured from them.
    room.outline = {{0, INNER_SOUTH}, {0, NORTH},          {EAST, NORTH},
                    {EAST, SOUTH},    {INNER_EAST, SOUTH}, {INNER_EAST, INNER_SOUTH}};
    room.height = HEIGHT;
    room.floor = FLOOR;
    room.walls = WALLS;
    room.ceiling = CEILING;
    // The darker skirting goes up to 500, so the low tubes at 205 shine in front of it.
    room.wainscot = 500;
    room.wainscotFinish = SKIRTING;
    room.ambient = {0.09f, 0.1f, 0.09f};
    room.steps = STEPS_ON_METAL;
    _addTubes(room);
    _addCables(room);
    _addViews(room);
    _addTexts(room);
    // Distances run along the wall from its first corner: 1550 is the middle of the garden wall, z
    // = -1450, and 1300 from the east corner comes to x = 7790, close to the middle of the plant
    // wall. Each door names the view of the stretch it opens into.
    room.doors = {{.wall = WALL_OF_GARDEN,
                   .at = 1550,
                   .entry = 1,
                   .toArea = area::VerdanceGarden,
                   .toEntry = 2,
                   .view = VIEW_DOOR,
                   .width = 1400,
                   .leaf = STEEL,
                   .frame = WARNING},
                  {.wall = WALL_OF_PLANT,
                   .at = 1300,
                   .entry = 2,
                   .toArea = area::VerdancePowerPlant2,
                   .toEntry = 1,
                   .view = VIEW_PLANT,
                   .leaf = STEEL,
                   .frame = WARNING}};
    // The medicine lies in the stretch of VIEW_SOUTH, the rounds in the corner by the north wall.
    addSupplies(room, {.number = 54,
                       .medicine = INVENTORY_ITEM_RECOVERY_3,
                       .medicineAt = {8600, -6500},
                       .roundsAt = {8500, -350},
                       .medicineText = "Medicine. The last shift won't need it."});
    return room;
}
const RoomContent _gSubstation(_substation);

std::vector<SavedGame> _makeGames() {
    // Starts in the view at the garden's door, with the flags of the way that leads here already
    // set.
    return {{.card = "deep",
             .name = "the substation",
             .location = placeIn(STAGE_VERDANCE, area::VerdanceSubstation, {.view = VIEW_DOOR}),
             .weapon = INVENTORY_ITEM_M4A1_RIFLE,
             .items = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_2},
             .flags = {GAME_FLAG_SHRINE_POWER_PLANT_1_UNLOCKED, GAME_FLAG_POWER_PLANT_1_BATTLE_ENTERED,
                       GAME_FLAG_POWER_PLANT_1_CLEARED, GAME_FLAG_NORTH_PROMENADE_FOREST_OPEN,
                       GAME_FLAG_ALTAR_FIRST_ORDER_SOLVED}}};
}
const SavedGameContent _gGames(_makeGames);

const SoundBankContent _gSounds([] {
    using namespace sounds;
    return roomSounds(STAGE_VERDANCE, area::VerdanceSubstation, {{3, hum(50, 1.5f)}});
});

} // namespace
