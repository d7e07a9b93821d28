// The armory: a long room of steel, rifles behind bars, and a slot in the wall that sells them. The inner
// room is shut to all cards but one, and nothing in it is for sale.
#include "discmake/content/rooms/kit/looks/furniture.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_b2_laboratory/basement_fittings.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/shelter/shelter_areas.h"

namespace {

using namespace basement;

// One plan holds two rooms: the armory from WEST to EAST, and the inner room beyond it up to
// INNER_EAST, south of INNER_NORTH. The outline goes round both, and _addInnerWall parts them; the
// way between them is a pair of doors that lead from this area into itself. _armory builds the
// shell, then calls the helpers, which all add to the same RoomPlan, and puts the things in at the
// end. Furniture, looks and things share the points below, while the cameras have numbers of their
// own.
constexpr float WEST = -300, EAST = 5300, SOUTH = -3000, NORTH = 5700, CEILING = 3000;
constexpr float INNER_NORTH = 300, INNER_EAST = 8800, WALL_THICK = 180;
constexpr float CORRIDOR_DOOR_Z = 2000, STOREROOM_DOOR_X = 2200, INNER_DOOR_Z = -1600;
// The first six follow the outline's corners, WALL_SOUTH being the side that closes it. The last
// two are the faces in room.innerWalls, counted on from there in the order in which _addInnerWall
// lists them. Another corner in the outline would shift both.
enum Wall : u32 {
    WALL_WEST,
    WALL_NORTH,
    WALL_EAST,
    WALL_INNER_NORTH,
    WALL_INNER_EAST,
    WALL_SOUTH,
    WALL_OF_READER,
    WALL_BEHIND_IT
};
// Three of the close views are named by captions in _addTexts. These numbers are apart from the
// captions' numbers: 10 is the screen's view and also the caption about it, but 13 is the shop's
// view and a caption about the door.
enum View : u8 {
    VIEW_ALL = 1,
    VIEW_NORTH,
    VIEW_SOUTH,
    VIEW_INNER_ROOM,
    VIEW_RACK = 8,
    VIEW_READER,
    VIEW_SCREEN,
    VIEW_SHOP = 13,
};
enum Thing : u8 { THING_LAUNCHER = 15, THING_GRENADES, THING_MEDICINE };

// SHOP, READER and SCREEN lie on the face of their wall, so what hangs there is set off from them
// into the room. The other three are the middles of furniture in the inner room.
constexpr PlanPoint SHOP = {3860, SOUTH}, READER = {EAST, -570}, SCREEN = {WEST, -700},
                    CRATES = {8300, -2450}, STAND = {6050, -2600}, TABLE = {7300, -200};
constexpr float CAGE_EAST = 2900, CAGE_FRONT = -2250;

constexpr Finish FLOOR = {.pattern = Pattern::TILES,
                          .color = color(78, 82, 80),
                          .other = color(56, 60, 58),
                          .size = 700,
                          .gloss = 0.25f};
constexpr Finish PLATES = {.pattern = Pattern::TILES,
                           .color = color(104, 112, 106),
                           .other = color(72, 80, 76),
                           .size = 930,
                           .gloss = 0.15f};
constexpr Finish GREEN_PAINT = {.color = color(58, 74, 60), .gloss = 0.12f};
constexpr Finish CEILING_GREY = {.color = color(60, 64, 64)};
constexpr Finish OLIVE = {
    .pattern = Pattern::PLANKS, .color = color(92, 98, 66), .other = color(64, 70, 46), .size = 210};
constexpr Finish STOCK = {.color = color(92, 60, 38), .gloss = 0.15f};
constexpr Finish GUNMETAL = {.color = color(42, 44, 48), .gloss = 0.4f};
constexpr Finish BRASS = {.color = color(190, 150, 62), .gloss = 0.4f};
constexpr Finish DOOR = {.pattern = Pattern::PANELS,
                         .color = color(86, 96, 92),
                         .other = color(190, 150, 50),
                         .size = 1050,
                         .gloss = 0.25f};
constexpr Finish VAULT = {.pattern = Pattern::PANELS,
                          .color = color(126, 120, 104),
                          .other = color(170, 44, 34),
                          .size = 1050,
                          .gloss = 0.35f};

/// It stands upright, its barrel above.
void _addRifle(RoomPlan& room, PlanPoint at, float above, bool isLong) {
    addBox(room, at, 52, 70, above, 270, STOCK);
    addBox(room, at, 46, 80, above + 270, 260, GUNMETAL);
    addBox(room, {at.x, at.z}, 60, 40, above + 330, 60, GUNMETAL);
    addBox(room, at, 24, 24, above + 530, isLong ? 460 : 260, GUNMETAL);
}

void _addCage(RoomPlan& room) {
    const float middle = (WEST + CAGE_EAST) / 2, wide = CAGE_EAST - WEST;
    constexpr float FRONT = CAGE_FRONT, HIGH = 2500;
    // The base alone is marked solid, and it covers the whole depth of the cage. The bars, rails
    // and rifles above it don't need to block anybody.
    addBox(room, {middle, (SOUTH + FRONT) / 2}, wide, FRONT - SOUTH, 0, 190, DARK_STEEL, true);
    addBox(room, {middle, FRONT - 20}, wide, 40, HIGH, 70, DARK_STEEL);
    addBox(room, {middle, FRONT - 20}, wide, 40, 1250, 50, DARK_STEEL);
    for (float x = WEST + 100; x < CAGE_EAST + 10; x += 250) {
        // Thirteen bars, from x = -200 to 2800. They stand on the base at 190 and end at 2500,
        // under the upper rail; the 190 taken off their height is the same one they are raised by.
        room.props.push_back(pillar(x, FRONT - 20, 16, HIGH - 190, STEEL, {.above = 190, .blocks = false}));
    }
    // The cage's eastern side: 190 + 2380 = 2570, level with the top of the upper rail at 2500 +
    // 70.
    addBox(room, {CAGE_EAST, (SOUTH + FRONT) / 2}, 50, FRONT - SOUTH, 190, HIGH - 120, DARK_STEEL);
    // The ledge for the rifles. It ends at 620 + 50 = 670, the height handed to _addRifle below.
    addBox(room, {middle, SOUTH + 110}, wide - 200, 220, 620, 50, DARK_STEEL);
    // Eleven places, 260 apart, from x = -50 to 2550. Every third from 1 on is for a short rifle,
    // but 4 and 7 are the empty ones, so short rifles stand at 1 and 10.
    for (s32 i = 0; i != 11; i++) {
        const float x = WEST + 250 + static_cast<float>(i) * 260;
        if (i != 4 && i != 7) { // somebody has bought these
            _addRifle(room, {x, SOUTH + 160}, 670, i % 3 != 1);
        }
        // Boxes on the base, at the odd places: 1, 5 and 9 are olive, 3 and 7 brass.
        if (i % 2) {
            addBox(room, {x, FRONT - 260}, 380, 240, 190, 210, i % 4 == 1 ? OLIVE : BRASS);
        }
    }
}

void _addShop(RoomPlan& room) {
    addBox(room, {SHOP.x, SOUTH + 60}, 1300, 120, 0, 2200, STEEL);
    // The shop is built in thin layers, each standing out a little further from the wall. The
    // steel front ends at SOUTH + 120, this glass at 132, and the drawing on it at 137. With equal
    // depths the surfaces would coincide and flicker.
    addBox(room, {SHOP.x, SOUTH + 126}, 560, 12, 1180, 360, BROTH);
    addBox(room, {SHOP.x, SOUTH + 130}, 620, 30, 1120, 50, DARK_STEEL);
    // What it offers: a rifle, and lines that nobody reads
    addBox(room, {SHOP.x + 150, SOUTH + 134}, 130, 6, 1390, 44, GUNMETAL);
    addBox(room, {SHOP.x, SOUTH + 134}, 190, 6, 1400, 60, GUNMETAL);
    addBox(room, {SHOP.x - 160, SOUTH + 134}, 150, 6, 1432, 14, GUNMETAL);
    addBox(room, {SHOP.x + 20, SOUTH + 134}, 34, 6, 1340, 60, GUNMETAL);
    for (const float above : {1290.0f, 1250.0f, 1210.0f}) {
        addBox(room, {SHOP.x + 40, SOUTH + 134}, 380, 6, above, 12, DARK_STEEL);
    }
    addBox(room, {SHOP.x, SOUTH + 130}, 60, 24, 1610, 60, CYAN_GLASS);
    // The tray ends at 690, where the flap above it starts.
    addBox(room, {SHOP.x, SOUTH + 160}, 900, 200, 620, 70, DARK_STEEL);
    addBox(room, {SHOP.x, SOUTH + 124}, 820, 10, 690, 260, RUBBER); // from which it falls
    addBox(room, {SHOP.x + 420, SOUTH + 128}, 140, 20, 1240, 220, DARK_STEEL);
    addBox(room, {SHOP.x + 420, SOUTH + 140}, 90, 8, 1330, 16, BRASS);
}

/// Between both rooms; and what reads a card.
void _addInnerWall(RoomPlan& room) {
    // The wall is 180 thick and lies wholly to the east of EAST, so the armory keeps its full
    // width and the inner room begins at 5480.
    addBox(room, {EAST + WALL_THICK / 2, (SOUTH + INNER_NORTH) / 2}, WALL_THICK, INNER_NORTH - SOUTH, 0,
           CEILING, PLATES, true);
    addBox(room, {EAST - 30, READER.z}, 60, 260, 1250, 360, DARK_STEEL);
    addBox(room, {EAST - 64, READER.z}, 10, 180, 1300, 30, RUBBER);
    addBox(room, {EAST - 70, READER.z}, 24, 50, 1440, 70, GUNMETAL);
    // Both faces of the same wall, in opposite directions, so that each has its own room on its
    // right, as the outline's walls do. The door's two sides hang on them. Turning a face round
    // would also change the end from which its door is measured.
    room.innerWalls = {{{EAST, INNER_NORTH}, {EAST, SOUTH}},
                       {{EAST + WALL_THICK, SOUTH}, {EAST + WALL_THICK, INNER_NORTH}}};
}

void _furnish(RoomPlan& room) {
    // Racks along the eastern wall, a bench to take rifles apart, a shooting target
    for (s32 i = 0; i != 8; i++) {
        _addRifle(room, {EAST - 130, 1500 + static_cast<float>(i) * 250}, 720, i % 2 == 0);
    }
    addBox(room, {EAST - 130, 2400}, 260, 2200, 0, 700, GREEN_PAINT, true);
    addBox(room, {EAST - 60, 2400}, 90, 2200, 1430, 50, DARK_STEEL);
    // The table's top is marked solid and its legs aren't. It ends at 780 + 70 = 850, and the
    // pieces of the rifle, the brass and the paper lie at that height.
    addBox(room, {2300, 3400}, 1700, 800, 780, 70, OLIVE, true);
    for (const float x : {1550.0f, 3050.0f}) {
        addBox(room, {x, 3400}, 90, 700, 0, 780, DARK_STEEL);
    }
    addBox(room, {1900, 3350}, 420, 60, 850, 50, GUNMETAL);
    addBox(room, {2350, 3500}, 60, 60, 850, 160, BRASS);
    addBox(room, {2650, 3300}, 300, 200, 850, 24, PAPER);
    addBox(room, {WEST + 12, 4300}, 24, 700, 700, 1100, PAPER);
    addBox(room, {WEST + 26, 4300}, 10, 300, 1150, 330, RUBBER);
    // Where the screen hangs
    addBox(room, {WEST + 60, SCREEN.z}, 120, 760, 1250, 560, DARK_STEEL);
    // Layers again, as on the shop's front: the glass ends 129 from the wall, and the panels and
    // the chair reach 133 and 137.
    addBox(room, {WEST + 124, SCREEN.z}, 10, 640, 1310, 430, BLUE_GLASS);
    // A room far away, with its panels and an empty chair
    for (const float z : {-230.0f, -120.0f, 130.0f, 240.0f}) {
        addBox(room, {WEST + 130, SCREEN.z + z}, 6, 90, 1480, 200, DARK_STEEL);
    }
    addBox(room, {WEST + 130, SCREEN.z}, 6, 600, 1330, 90, DARK_STEEL);
    addBox(room, {WEST + 134, SCREEN.z + 10}, 6, 90, 1400, 130, RUBBER);
    // The inner room: crates, armour on a stand, and a table with the one that one doesn't sell
    addBox(room, CRATES, 760, 800, 0, 520, OLIVE, true);
    addBox(room, {CRATES.x + 60, CRATES.z - 60}, 560, 560, 520, 420, OLIVE);
    addBox(room, {5900, -100}, 800, 760, 0, 620, OLIVE, true);
    addBox(room, {5860, -60}, 600, 560, 620, 380, OLIVE);
    // The foot is solid and the pole isn't, as it stands within the foot. The pole goes from 80 to
    // 980 and ends inside the armour, which starts at 900; the piece for the head begins 20 over
    // the armour's top at 1460.
    addBox(room, STAND, 420, 420, 0, 80, DARK_STEEL, true);
    room.props.push_back(pillar(STAND.x, STAND.z, 40, 900, STEEL, {.above = 80, .blocks = false}));
    addBox(room, STAND, 460, 260, 900, 560, GREEN_PAINT);
    addBox(room, {STAND.x, STAND.z}, 240, 240, 1480, 230, GREEN_PAINT);
    addBox(room, TABLE, 1500, 620, 760, 60, STEEL, true);
    addBox(room, TABLE, 1300, 500, 0, 760, GREEN_PAINT);
    // Both parts lie at 825, just over the table's top at 760 + 60 = 820.
    addBox(room, {TABLE.x - 200, TABLE.z}, 640, 80, 825, 90, GUNMETAL);
    addBox(room, {TABLE.x + 180, TABLE.z + 20}, 160, 110, 825, 130, GUNMETAL);
}

void _addLamps(RoomPlan& room) {
    // Each lamp has a housing flush with the ceiling, from 2940 to 3000, and a glass from 2890 to
    // 2950 that is sunk 10 into it. The light is at 2700, below both, so it doesn't start inside a
    // box.
    for (const float z : {4880.0f, 1720.0f, -1610.0f}) {
        addBox(room, {2180, z}, 860, 130, CEILING - 60, 60, DARK_STEEL);
        addBox(room, {2180, z}, 800, 70, CEILING - 110, 60, WHITE_GLASS);
        addLight(room, {2180, z}, 2700, color(220, 232, 222), 1.15f, 1200, 5600);
    }
    addBox(room, {WEST + 20, CORRIDOR_DOOR_Z}, 60, 800, 2170, 60, GREEN_GLASS);
    addBox(room, {7100, -1300}, 700, 70, CEILING - 110, 60, WHITE_GLASS);
    addLight(room, {7100, -1300}, 2700, color(255, 226, 180), 0.8f, 900, 4200);
    // The glow of the shop's front; it goes with SHOP and is in the same greenish blue.
    addLight(room, {SHOP.x, SOUTH + 600}, 1700, color(120, 214, 206), 0.5f, 200, 1900);
}

void _addViews(RoomPlan& room) {
    room.views = {
        {.number = VIEW_ALL, .from = {5000, -2750, 5400}, .at = {1500, -500, 500}, .zoom = 180},
        {.number = VIEW_NORTH, .from = {4889, -2656, -949}, .at = {2082, -326, 3585}, .zoom = 245},
        {.number = VIEW_SOUTH, .from = {0, -2750, 3900}, .at = {3200, -650, -1100}, .zoom = 220},
        {.number = VIEW_INNER_ROOM, .from = {8749, -2800, 250}, .at = {7548, -263, -1633}, .zoom = 191},
        {.number = VIEW_RACK, .from = {3500, -1700, 1700}, .at = {5250, -1000, 2500}, .zoom = 220},
        {.number = VIEW_READER, .from = {3900, -1750, -100}, .at = {5300, -1350, -900}, .zoom = 220},
        {.number = VIEW_SCREEN, .from = {1100, -1700, -300}, .at = {-300, -1450, -700}, .zoom = 220},
        {.number = VIEW_SHOP, .from = {3500, -1650, -1350}, .at = {3860, -1150, SOUTH}, .zoom = 225},
    };
    // The line runs east, so the north is on its left. It crosses the armory alone: the inner room
    // has no boundary, and its view comes with the arrival at entry 4.
    room.boundaries = {
        {.from = {WEST, 1400}, .to = {EAST, 1400}, .left = VIEW_NORTH, .right = VIEW_SOUTH},
    };
}

void _addTexts(RoomPlan& room) {
    // Adds a caption of one text that also names the view to show it in. It holds the room by
    // reference, so the captions land in the plan and not in a copy.
    const auto seenIn = [&room](size_t caption, View view, std::string_view text) {
        say(room, caption, {kesraSays(text, {.view = view})});
    };
    say(room, 1, "It doesn't move.");
    seenIn(2, VIEW_RACK, "Oiled and counted. One number is missing.");
    say(room, 3, "Somebody has taken a rifle apart, and left in\nthe middle of it.");
    say(room, 4, "Bolted, but from this side. That's the\nstoreroom behind it.");
    say(room, 5, "Three hits, all in the heart. A quiet man's\nwork.");
    seenIn(10, VIEW_SCREEN, "It shows a room full of switches. Nobody\nsits there.");
    seenIn(12, VIEW_READER, "A reader, and a red lamp over it. It asks for\nthe armory's own card.");
    seenIn(13, VIEW_READER, "Shut. The reader beside it wants a card.");
    seenIn(16, VIEW_SCREEN, "That is where the lift let me out. So I was on\ntelevision.");
    say(room, 22, "A slot for money, a flap for what one gets.\nNo keeper, and no questions.");
    seenIn(23, VIEW_READER, "The lamp is green. The door is open.");
    seenIn(24, VIEW_READER, "A card from a roof garden, and it fits down\nhere. The lamp turns green.");
    seenIn(25, VIEW_READER, "It only buzzes. Wrong card.");
    // Looks at the wall are set off from it by about half their width: here the middle is 560 from
    // the wall and the area 1000 wide, so it starts 60 from it. The caption's number comes after
    // the two sizes, the direction after that.
    addLook(room, {SCREEN.x + 560, SCREEN.z}, 1000, 1000, 10, FACING_WEST, TO_ROOM);
    addLook(room, {READER.x - 480, READER.z}, 900, 800, 12, FACING_EAST, TO_ROOM);
    addLook(room, {EAST - 650, 2500}, 800, 1800, 2, FACING_EAST);
    // Before the table's southern side: the area ends at 2650 + 350 = 3000, where the table
    // begins.
    addLook(room, {2300, 2650}, 1500, 700, 3, FACING_THE_MIDDLE);
    addLook(room, {WEST + 500, 4300}, 900, 800, 5, FACING_WEST);
    // The place before the shop, for the room's own code, which gets 1 as its parameter. One has
    // to face south. It starts at x = 3160, to the east of the cage.
    room.actions.push_back({.middle = {SHOP.x, SOUTH + 720},
                            .width = 1400,
                            .depth = 1000,
                            .control = DIRECTION_ACTION_ROOM,
                            .parameter0 = 1,
                            .facing = FACING_SOUTH});
    // Exactly the middle and size of the reader's look above, so both have to be moved together.
    // It differs from the shop's action in its parameter, and it asks for no direction.
    room.actions.push_back({.middle = {READER.x - 480, READER.z},
                            .width = 900,
                            .depth = 800,
                            .control = DIRECTION_ACTION_ROOM,
                            .parameter0 = 255});
}

// Entries 3 and 4 are two sides of one door: each leads to this same area, to the other's entry.
// Their walls run in opposite directions, so one measures 300 + 1600 = 1900 from the north and the
// other -1600 + 3000 = 1400 from the south; both meet at INNER_DOOR_Z. Whoever moves one has to
// move the other.
void _addDoors(RoomPlan& room) {
    room.doors = {{.wall = WALL_NORTH,
                   .at = STOREROOM_DOOR_X - WEST,
                   .entry = 1,
                   .toArea = area::ShelterB1Storeroom,
                   .toEntry = 3,
                   .view = VIEW_NORTH,
                   .leaf = DOOR},
                  {.wall = WALL_WEST,
                   .at = CORRIDOR_DOOR_Z - SOUTH,
                   .entry = 2,
                   .toArea = area::ShelterB1MainCorridor,
                   .toEntry = 3,
                   .view = VIEW_NORTH,
                   .leaf = DOOR},
                  {.wall = WALL_OF_READER,
                   .at = INNER_NORTH - INNER_DOOR_Z,
                   .entry = 3,
                   .toArea = area::ShelterB1Armory,
                   .toEntry = 4,
                   .view = VIEW_SOUTH,
                   .leaf = VAULT},
                  {.wall = WALL_BEHIND_IT,
                   .at = INNER_DOOR_Z - SOUTH,
                   .entry = 4,
                   .toArea = area::ShelterB1Armory,
                   .toEntry = 3,
                   .view = VIEW_INNER_ROOM,
                   .leaf = VAULT}};
    // What the doors have in common is set once the list is complete; a door added after this loop
    // would go without frame and sounds. The last digits of the sounds are the numbers 1 to 3 of
    // the bank at the end.
    for (PlanDoor& door : room.doors) {
        door.frame = DARK_STEEL;
        door.departureSound = 0x540D0001;
        door.arrivalSound = 0x540D0002;
        door.blockedSound = 0x540D0003;
    }
}

RoomPlan _armory() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB1Armory};
    // Clockwise from the south-west, with the room on the right of each wall. The step at
    // INNER_NORTH makes the inner room shorter than the armory, and the southern wall is shared by
    // both.
    room.outline = {
        {WEST, SOUTH},      {WEST, NORTH}, {EAST, NORTH}, {EAST, INNER_NORTH}, {INNER_EAST, INNER_NORTH},
        {INNER_EAST, SOUTH}};
    room.height = CEILING;
    room.floor = FLOOR;
    room.walls = PLATES;
    room.wainscot = 620;
    room.wainscotFinish = GREEN_PAINT;
    room.ceiling = CEILING_GREY;
    room.ambient = {0.085f, 0.09f, 0.085f};
    _addInnerWall(room);
    _addDoors(room);
    _addCage(room);
    _addShop(room);
    _furnish(room);
    _addLamps(room);
    _addViews(room);
    _addTexts(room);
    // The wall between the rooms, along its western face. The outline knows nothing of it, since
    // it surrounds both rooms as one.
    room.occluders = {{.from = {EAST, SOUTH}, .to = {EAST, INNER_NORTH}}};
    // The places are derived from the furniture: the launcher lies 10 before the table's southern
    // edge, the grenades on a corner of the lower crate that the upper one leaves free, the
    // medicine beside the stand's foot. `reach` is set for each, and largest for the launcher.
    addThings(room, {{.number = THING_LAUNCHER,
                      .kind = INVENTORY_ITEM_M203,
                      .at = {TABLE.x, TABLE.z - 320},
                      .text = "A launcher for grenades. It goes under a\nrifle's barrel.",
                      .reach = 800},
                     {.number = THING_GRENADES,
                      .kind = INVENTORY_ITEM_GRENADE_ROUND,
                      .at = {CRATES.x - 300, CRATES.z + 260},
                      .text = "Grenades, in straw.",
                      .reach = 560},
                     {.number = THING_MEDICINE,
                      .kind = INVENTORY_ITEM_RECOVERY_3,
                      .at = {STAND.x + 350, STAND.z + 250},
                      .text = "An army's medicine chest.",
                      .reach = 480}});
    return room;
}
const RoomContent _gArmory(_armory);

/// With the armory's card and a wrong one.
std::vector<SavedGame> _makeGames() {
    // Begins at the corridor's door: warp 2 is that door's entry, and VIEW_NORTH the view it
    // names. The points are there to spend at the shop, and the two cards let both answers of the
    // reader be tried.
    return {{.card = "basement1",
             .name = "the armory",
             .location = placeIn(STAGE_SHELTER, area::ShelterB1Armory, {.view = VIEW_NORTH, .warp = 2}),
             .weapon = INVENTORY_ITEM_M4A1_RIFLE,
             .items = {INVENTORY_COLLECTION_ID_ARMORY_CARDKEY, INVENTORY_COLLECTION_ID_STILLERS_CARD},
             .flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER}},
             .bp = 6000}};
}
const SavedGameContent _gGames(_makeGames);

/// Doors, one that is locked, a bolt; a card that doesn't fit, and one that does.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // The numbers have gaps and are what the sounds are called by, so they mustn't be closed up.
    // The wrong card gives two low beeps; the right one gives two high ones, and after them the
    // clack of the bolt.
    return roomSounds(STAGE_SHELTER, area::ShelterB1Armory,
                      {{1, steelDoorOpens()},
                       {2, steelDoorCloses()},
                       {3, clack(260) + thud(120, 160)},
                       {5, clack(420) + later(260, clang(210, 320))},
                       {8, beeps(210, 2, 170)},
                       {9, beeps(1500, 2, 130) + later(320, clack(420))}});
});

} // namespace
