// The souvenir shop, by day and by night: postcards from a town that nobody visits any more.
#include "discmake/content/rooms/kit/looks/shop_shelves.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

// Builds the plan of one shop for two stages. _room puts together what both share: outline,
// finishes, door, furniture, views, captions and one thing to find. _byDay and _byNight each start
// from a fresh plan of it and add their own window glow, ambient and lamps, the night a reward as
// well. Walls are named by their place in the outline, and caption numbers tie the texts to the
// spots from which they are read.
enum Caption : u8 { CAPTION_POSTCARDS = 1, CAPTION_GLOBES, CAPTION_PICTURES, CAPTION_CACTUS, CAPTIONS };
enum View : u8 { VIEW_DOOR = 2, VIEW_TILL };

// --- The place. Where the light falls through its windows is the game's.

constexpr float WEST = 0, EAST = 6400, SOUTH = -4030, NORTH = 0;
constexpr float DOOR_X = 1300;
// The numbers follow the outline in _room: side 0 runs from the first corner to the second. A
// place along a wall is measured from the corner where its side begins, so on the north wall it
// equals x, on the east wall it is -z, and on the south wall EAST - x.
enum Wall : u32 { WALL_WEST, WALL_NORTH, WALL_EAST, WALL_SOUTH };

// x is the middle of the window on the plan, counted from the west; _addWindows turns it into a
// place along the wall.
struct Window {
    float x, above, width, height;
};
constexpr Window WINDOWS[] = {{2000, 1000, 630, 960}, {4500, 545, 1510, 1540}};

constexpr Finish FLOOR = {.pattern = Pattern::PLANKS,
                          .color = color(126, 92, 62),
                          .other = color(78, 56, 38),
                          .size = 240,
                          .gloss = 0.1f};
constexpr Finish WALL = {
    .pattern = Pattern::PLANKS, .color = color(158, 126, 86), .other = color(116, 88, 58), .size = 260};
constexpr Finish CEILING = {
    .pattern = Pattern::PLANKS, .color = color(120, 92, 64), .other = color(70, 52, 38), .size = 400};
constexpr Finish WOOD = {.color = color(104, 66, 40), .gloss = 0.1f};
constexpr Finish WIRE = {.color = color(126, 126, 122), .gloss = 0.3f};
constexpr Finish RUG = {
    .pattern = Pattern::CARPET, .color = color(136, 54, 36), .other = color(206, 168, 104), .size = 700};
constexpr Finish CACTUS = {.color = color(70, 112, 62)};
constexpr Finish POT = {.color = color(164, 92, 56)};
constexpr Finish GLASS = {.color = color(150, 190, 200), .gloss = 0.6f};
constexpr Finish VIEW_OF_TOWN = {
    .pattern = Pattern::PAINTING, .color = color(176, 112, 66), .other = color(150, 196, 230), .size = 600};
constexpr Finish VIEW_AT_DUSK = {
    .pattern = Pattern::PAINTING, .color = color(110, 62, 50), .other = color(232, 150, 92), .size = 600};

constexpr u32 TOY_COLORS[] = {color(186, 66, 44), color(66, 132, 140), color(214, 172, 84),
                              color(96, 128, 70), color(204, 190, 160)};
constexpr ShopGoods TOYS = {230, 250, TOY_COLORS}, SHIRTS = {420, 170, TOY_COLORS, Pattern::PLANKS};

constexpr PlanPoint RACKS[] = {{3100, -1150}, {3650, -900}}, GLOBES = {5450, -1500}, PLANT = {420, -3650};

/// It turns, if one pushes it: cards on four sides.
void _putUpRack(RoomPlan& room, PlanPoint at, s32 yaw) {
    // The two crossed slabs take opposite pictures and each row swaps them, so neither the next
    // side nor the next row repeats a card.
    constexpr Finish CARDS[] = {VIEW_OF_TOWN, VIEW_AT_DUSK};
    room.props.push_back(pillar(at.x, at.z, 230, 60, WIRE));
    room.props.push_back(pillar(at.x, at.z, 24, 1650, WIRE));
    for (s32 row = 0; row != 5; row++) {
        // Rows stand at 330, 590, 850, 1110 and 1370, so the top cards end at 1570, below the
        // pole's 1650. Each tray starts 24 lower and is 18 thick, which leaves 6 between it and
        // its cards.
        const float above = 330 + 260 * static_cast<float>(row);
        addBox(room, at, 420, 420, above - 24, 18, WIRE, false, yaw);
        addBox(room, at, 360, 50, above, 200, CARDS[row % 2], false, yaw);
        addBox(room, at, 50, 360, above, 200, CARDS[(row + 1) % 2], false, yaw);
    }
}

void _furnish(RoomPlan& room) {
    putUpShelf(room, {{2300, NORTH - 380}, {4500, NORTH}, SHELF_SOUTH, 1900, 4, 0.75f}, TOYS, WOOD);
    putUpShelf(room, {{WEST, -3000}, {380, -1100}, SHELF_EAST, 1700, 5, 0.6f}, SHIRTS, WOOD);
    _putUpRack(room, RACKS[0], 200);
    _putUpRack(room, RACKS[1], 600);
    // The till, and snow over the desert
    addBox(room, GLOBES, 560, 1900, 0, 900, WOOD, true);
    // The top overhangs the counter by 40 on each side and ends at 960, the height from which the
    // till and the feet of the globes start.
    addBox(room, GLOBES, 640, 1980, 900, 60, {.color = color(150, 108, 66), .gloss = 0.2f});
    addBox(room, {GLOBES.x + 40, GLOBES.z - 600}, 360, 400, 960, 280,
           {.color = color(60, 58, 58), .gloss = 0.2f});
    for (const float z : {-80.0f, 140.0f, 360.0f, 580.0f, 780.0f}) {
        room.props.push_back(
            pillar(GLOBES.x - 140, GLOBES.z + z, 70, 60, WOOD, {.above = 960, .blocks = false}));
        room.props.push_back(
            globe(GLOBES.x - 140, GLOBES.z + z, 85, GLASS, {.above = 1080, .blocks = false}));
    }
    // A cactus of plaster, with a hat
    room.props.push_back(pillar(PLANT.x, PLANT.z, 250, 360, POT));
    // Each part starts where the one below ends: the pot reaches 360, the trunk 360 + 1300 = 1660,
    // the brim 1690. Whoever changes one height has to move what stands above it.
    room.props.push_back(pillar(PLANT.x, PLANT.z, 130, 1300, CACTUS, {.above = 360, .blocks = false}));
    // The arm starts 70 from the trunk's middle, inside its radius of 130, so no gap shows.
    addBox(room, {PLANT.x + 230, PLANT.z}, 320, 110, 900, 110, CACTUS);
    addBox(room, {PLANT.x + 340, PLANT.z}, 110, 110, 900, 460, CACTUS);
    room.props.push_back(pillar(PLANT.x, PLANT.z, 330, 30, POT, {.above = 1660, .blocks = false}));
    room.props.push_back(pillar(PLANT.x, PLANT.z, 170, 170, POT, {.above = 1690, .blocks = false}));
    addBox(room, {2200, -1900}, 2100, 1300, 0, 8, RUG);
    // Who has been here
    for (s32 picture = 0; picture != 6; picture++) {
        // Odd pictures hang lower, and numbers 0 and 3 show the dusk. Picture 3, for example,
        // hangs 700 + 1560 = 2260 south of the north corner, at 1350, with VIEW_AT_DUSK.
        room.panels.push_back({.wall = WALL_EAST,
                               .at = 700 + 520 * static_cast<float>(picture),
                               .above = picture % 2 ? 1350.0f : 1520.0f,
                               .width = 340,
                               .height = 420,
                               .finish = picture % 3 ? VIEW_OF_TOWN : VIEW_AT_DUSK,
                               .frame = 40,
                               .frameFinish = WOOD});
    }
    room.panels.push_back({.wall = WALL_NORTH,
                           .at = 5500,
                           .above = 1250,
                           .width = 1100,
                           .height = 760,
                           .finish = VIEW_AT_DUSK,
                           .frameFinish = WOOD});
}

void _addWindows(RoomPlan& room, const Finish& outside) {
    for (const Window& window : WINDOWS) {
        for (const float side : {-0.25f, 0.25f}) {
            // Each window becomes two panes around a bar. The one at 2000, 630 wide, gives panes
            // of 630 / 2 - 40 = 275 whose middles lie at 4400 + 157.5 and 4400 - 157.5 from the
            // eastern corner, with 40 left between them.
            room.panels.push_back({.wall = WALL_SOUTH,
                                   .at = EAST - window.x - side * window.width,
                                   .above = window.above,
                                   .width = window.width / 2 - 40,
                                   .height = window.height,
                                   .finish = outside,
                                   .frameFinish = WOOD});
        }
    }
}

void _addViews(RoomPlan& room) {
    room.views = {
        {.number = VIEW_DOOR, .from = {4385, -1300, -3446}, .at = {1655, -779, -2316}, .zoom = 230},
        {.number = VIEW_TILL, .from = {1071, -1963, -3720}, .at = {2849, -880, -2558}, .zoom = 191},
    };
    // Seen along the line from south to north, left is the west, where the door is.
    room.boundaries = {{.from = {2900, SOUTH}, .to = {2900, NORTH}, .left = VIEW_DOOR, .right = VIEW_TILL}};
}

void _addTexts(RoomPlan& room) {
    // The size is 5 because the numbers start at 1; caption 0 stays empty.
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_POSTCARDS, "\"Greetings from Saltreach.\" One is written\nalready, to nobody.");
    say(room, CAPTION_GLOBES, "A desert in a glass. It snows when I\nshake it.");
    say(room, CAPTION_PICTURES,
        "People who have stopped here. They all\nlook as if they were about to leave.");
    say(room, CAPTION_CACTUS, "Plaster. The hat is for sale.");
    addLook(room, {3380, -1000}, 1900, 1700, CAPTION_POSTCARDS);
    addLook(room, {GLOBES.x - 750, GLOBES.z + 350}, 900, 1300, CAPTION_GLOBES, 1024);
    // The spot lies south of the counter, whose body ends at z -2450, just where this one begins;
    // the pictures further north hang behind the counter.
    addLook(room, {EAST - 450, -3100}, 800, 1300, CAPTION_PICTURES, 1024);
    addLook(room, PLANT, 1500, 1500, CAPTION_CACTUS);
}

RoomPlan _room(u8 stage) {
    RoomPlan room = {.stage = stage, .area = area::SaltreachSouvenirShop};
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.floor = FLOOR;
    room.steps = STEPS_ON_BOARDS;
    room.walls = WALL;
    room.ceiling = CEILING;
    room.doors = {{.wall = WALL_NORTH,
                   .at = DOOR_X,
                   .entry = 1,
                   .toArea = area::SaltreachBackStreet,
                   .toEntry = 4,
                   .view = VIEW_DOOR,
                   .mapFlagId = GAME_FLAG_MAP_MARK_BACK_STREET_SOUVENIR_SHOP}};
    _furnish(room);
    _addViews(room);
    _addTexts(room);
    // Placed from the counter's middle, 400 west and 600 south, so it moves with the till, which
    // stands at the same z.
    addThings(room, {{.number = 14,
                      .kind = INVENTORY_ITEM_MP_BOOST_1,
                      .at = {GLOBES.x - 400, GLOBES.z - 600},
                      .text = "Behind the till somebody kept something\nstronger than snow globes.",
                      .reach = 520}});
    return room;
}

RoomPlan _byDay() {
    RoomPlan room = _room(STAGE_SALTREACH);
    _addWindows(room, {.pattern = Pattern::GLOW, .color = color(255, 240, 206)});
    room.ambient = {0.22f, 0.2f, 0.175f};
    constexpr u32 SUN = color(255, 230, 184);
    // The first two lamps share the x of the two windows, 2000 and 4500, and the third stands
    // before the door at 1300. Moving a window means moving its lamp here and in _byNight.
    addLight(room, {2000, -3300}, 1500, SUN, 0.8f, 700, 4200);
    addLight(room, {4500, -3200}, 1400, SUN, 1.3f, 1100, 5600);
    addLight(room, {1300, -900}, 2300, SUN, 0.75f, 1100, 4600);
    return room;
}
const RoomContent _gByDay(_byDay);

RoomPlan _byNight() {
    RoomPlan room = _room(STAGE_SALTREACH_NIGHT);
    _addWindows(room, {.pattern = Pattern::GLOW, .color = color(64, 82, 116)});
    room.ambient = {0.05f, 0.058f, 0.085f};
    constexpr u32 MOON = color(150, 180, 236);
    addLight(room, {2000, -3300}, 1500, MOON, 0.5f, 600, 3800);
    addLight(room, {4500, -3200}, 1400, MOON, 0.75f, 900, 5200);
    addLight(room, {1300, -900}, 2300, MOON, 0.3f, 900, 3800);
    room.rewards = {
        {.variant = 3, .items = {INVENTORY_ITEM_RECOVERY_1}, .forMedicineWheel = INVENTORY_ITEM_COLA}};
    return room;
}
const RoomContent _gByNight(_byNight);

} // namespace
