// The list of saved games.
#include "discmake/games/saved_games.h"

#include "rooms/proving_ground/proving_ground.h"

namespace {

/// By the cafeteria's door, with the rats to her left.
constexpr GameLocationKey HALLWAY = {
    .view = 2, .roomState = 1, .area = 7, .stage = 1, .warp = 2, .variant = 1};
/// By the forked road's door.
constexpr GameLocationKey OBSERVATORY = {
    .view = 2, .roomState = 1, .area = 10, .stage = 1, .warp = 2, .variant = 1};
constexpr GameLocationKey OBSERVATORY_WITH_BATS = {
    .view = 2, .roomState = 2, .area = 10, .stage = 1, .warp = 2, .variant = 3};
/// By the promenade's door.
constexpr GameLocationKey BRIDGE = {
    .view = 7, .roomState = 1, .area = 14, .stage = 1, .warp = 1, .variant = 1};
constexpr GameLocationKey RAISED_BRIDGE = {
    .view = 7, .roomState = 2, .area = 14, .stage = 1, .warp = 1, .variant = 1};
/// Where the telephone is.
constexpr GameLocationKey SQUARE = {
    .view = 3, .roomState = 1, .area = 1, .stage = 1, .warp = 3, .variant = 1};
/// Where the story begins.
constexpr GameLocationKey PLAZA = {.view = 1, .roomState = 1, .area = 5, .stage = 1, .warp = 1, .variant = 1};
/// In the lift, and where she goes from there.
constexpr GameLocationKey WEST_ELEVATOR_HALL = {
    .view = 3, .roomState = 1, .area = 17, .stage = 1, .warp = 1, .variant = 1};
constexpr GameLocationKey SQUARE_AT_FIRST = {
    .view = 9, .roomState = 1, .area = 1, .stage = 1, .warp = 7, .variant = 1};
constexpr GameLocationKey EAST_ELEVATOR_HALL = {
    .view = 4, .roomState = 1, .area = 2, .stage = 1, .warp = 1, .variant = 1};

/// By the lift.
constexpr GameLocationKey ELEVATOR_HALL = {
    .view = 8, .roomState = 1, .area = 9, .stage = 4, .warp = 3, .variant = 1};
/// By the door from the breeding room; the operating room is at the far end.
constexpr GameLocationKey NORTH_WALKWAY = {
    .view = 5, .roomState = 1, .area = 30, .stage = 4, .warp = 2, .variant = 1};
/// By the door from the lift.
constexpr GameLocationKey SOUTH_WALKWAY = {
    .view = 2, .roomState = 1, .area = 28, .stage = 4, .warp = 1, .variant = 1};
/// Where she only watches.
constexpr GameLocationKey POD_SERVICE_GANTRY = {
    .view = 1, .roomState = 1, .area = 23, .stage = 4, .warp = 1, .variant = 1};
/// By the door from the main corridor.
constexpr GameLocationKey BREEDING_ROOM = {
    .view = 2, .roomState = 1, .area = 32, .stage = 4, .warp = 1, .variant = 7};
/// By the door from the lift, before the first basins.
constexpr GameLocationKey MAIN_CORRIDOR = {
    .view = 2, .roomState = 1, .area = 33, .stage = 4, .warp = 1, .variant = 1};
/// Where the desert begins: a movie brings her.
constexpr GameLocationKey GAS_STATION = {
    .view = 2, .roomState = 1, .area = 1, .stage = 2, .warp = 1, .variant = 1};
/// Before the mirror of room 6.
constexpr GameLocationKey MOTEL_BY_DAY = {
    .view = 1, .roomState = 1, .area = 30, .stage = 2, .warp = 1, .variant = 1};
/// Beside its bed.
constexpr GameLocationKey MOTEL_BY_NIGHT = {
    .view = 3, .roomState = 1, .area = 30, .stage = 3, .warp = 2, .variant = 1};

/// Where the burner comes.
constexpr GameLocationKey MOTEL_BALCONY = {
    .view = 5, .roomState = 2, .area = 29, .stage = 3, .warp = 1, .variant = 2};

/// By the driveway's door.
constexpr GameLocationKey WATER_HOLE_BY_DAY = {
    .view = 8, .roomState = 1, .area = 32, .stage = 2, .warp = 1, .variant = 1};
constexpr GameLocationKey WATER_HOLE_BY_NIGHT = {
    .view = 8, .roomState = 1, .area = 32, .stage = 3, .warp = 1, .variant = 1};
/// Where they have come from the tank.
constexpr GameLocationKey WATER_HOLE_WITH_DARRO = {
    .view = 1, .roomState = 1, .area = 32, .stage = 3, .warp = 3, .variant = 10};

/// By the hallway's door.
constexpr GameLocationKey SECURITY_ROOM = {
    .view = 3, .roomState = 1, .area = 6, .stage = 1, .warp = 1, .variant = 1};
/// By the bridge's door.
constexpr GameLocationKey FIRE_ESCAPE = {
    .view = 6, .roomState = 1, .area = 15, .stage = 1, .warp = 1, .variant = 1};

/// At the top of the stairs.
constexpr GameLocationKey LANDING_PAD = {
    .view = 2, .roomState = 1, .area = 16, .stage = 1, .warp = 1, .variant = 1};

/// Beside the car.
constexpr GameLocationKey MINE_MESA = {
    .view = 2, .roomState = 1, .area = 1, .stage = 4, .warp = 1, .variant = 1};

/// By the way from the gorge.
constexpr GameLocationKey MINE_CAVERN = {
    .view = 2, .roomState = 1, .area = 2, .stage = 4, .warp = 1, .variant = 1};
/// By the door from the motel.
constexpr GameLocationKey WATER_TOWER = {
    .view = 4, .roomState = 1, .area = 20, .stage = 2, .warp = 1, .variant = 1};

/// By the patio's door.
constexpr GameLocationKey CAFETERIA = {
    .view = 2, .roomState = 4, .area = 4, .stage = 1, .warp = 1, .variant = 1};

/// As she first comes in, through the patio's door.
constexpr GameLocationKey CAFETERIA_AT_FIRST = {
    .view = 2, .roomState = 1, .area = 4, .stage = 1, .warp = 1, .variant = 1};
/// By the square's door.
constexpr GameLocationKey PATIO = {.view = 1, .roomState = 1, .area = 3, .stage = 1, .warp = 1, .variant = 1};
/// By the warehouse's door.
constexpr GameLocationKey DILAPIDATED_HOUSE = {
    .view = 2, .roomState = 1, .area = 9, .stage = 2, .warp = 1, .variant = 1};

/// By the cafeteria's.
constexpr GameLocationKey PATIO_LATER = {
    .view = 1, .roomState = 3, .area = 3, .stage = 1, .warp = 3, .variant = 2};

/// By the hallway's door.
constexpr GameLocationKey FOUNTAIN = {
    .view = 1, .roomState = 1, .area = 8, .stage = 1, .warp = 1, .variant = 1};
/// By the fountain's door.
constexpr GameLocationKey FORKED_ROAD = {
    .view = 1, .roomState = 1, .area = 9, .stage = 1, .warp = 1, .variant = 1};

/// By the observatory's stairs.
constexpr GameLocationKey PROMENADE = {
    .view = 2, .roomState = 1, .area = 11, .stage = 1, .warp = 1, .variant = 1};

/// Where Ostrane strikes, and where she is called afterwards.
constexpr GameLocationKey SANCTUARY = {
    .view = 2, .roomState = 1, .area = 12, .stage = 1, .warp = 3, .variant = 1};
constexpr GameLocationKey ROOF_GARDEN = {
    .view = 5, .roomState = 1, .area = 13, .stage = 1, .warp = 2, .variant = 1};

/// Where a new game goes on, and where the office's door leads.
constexpr GameLocationKey CAR_PARK = {
    .view = 6, .roomState = 1, .area = 19, .stage = 1, .warp = 1, .variant = 1};
constexpr GameLocationKey CAR_PARK_AFTER_TOWER = {
    .view = 5, .roomState = 3, .area = 19, .stage = 1, .warp = 3, .variant = 2};

/// By the car park's door, and where a new game begins.
constexpr GameLocationKey GALLERY = {
    .view = 3, .roomState = 1, .area = 20, .stage = 1, .warp = 1, .variant = 1};
constexpr GameLocationKey GALLERY_AT_FIRST = {
    .view = 1, .roomState = 1, .area = 20, .stage = 1, .warp = 7, .variant = 1};

/// With others than usual.
constexpr GameLocationKey _variant(GameLocationKey location, u8 variant) {
    location.variant = variant;
    return location;
}

/// Where a ride ends.
constexpr GameLocationKey _byWarp(GameLocationKey location, u8 warp, u8 view) {
    location.warp = warp;
    location.view = view;
    return location;
}

/// With creatures, and a stim against what they do to her.
SavedGame _fight(const std::string& card, const char* name, const GameLocationKey& location, ItemId weapon) {
    return {
        .card = card, .name = name, .location = location, .weapon = weapon, .items = {INVENTORY_ITEM_STIM}};
}

const std::string WEAPONS = "weapons", STORY = "story", SOLDIER = "soldier", CREATURES = "creatures",
                  VERMIN = "vermin", TOWER = "tower", ROADS = "roads", HEADQUARTERS = "headquarters",
                  DESERT = "desert";

// clang-format off
const SavedGame _gSavedGames[] = {
    {WEAPONS, "M93R", HALLWAY, INVENTORY_ITEM_M93R},
    {WEAPONS, "P08", HALLWAY, INVENTORY_ITEM_P08},
    {WEAPONS, "P08 with the snail drum", HALLWAY, INVENTORY_ITEM_P08_SNAIL_MAGAZINE},
    {WEAPONS, "M950", HALLWAY, INVENTORY_ITEM_M950},
    {WEAPONS, "P229", HALLWAY, INVENTORY_ITEM_P229},
    {WEAPONS, "Mongoose", HALLWAY, INVENTORY_ITEM_MONGOOSE},
    {WEAPONS, "grenade pistol", HALLWAY, INVENTORY_ITEM_GRENADE_PISTOL},
    {WEAPONS, "MM1", HALLWAY, INVENTORY_ITEM_MM1},
    {WEAPONS, "PA3", HALLWAY, INVENTORY_ITEM_PA3},
    {WEAPONS, "SP12", HALLWAY, INVENTORY_ITEM_SP12},
    {WEAPONS, "AS12", HALLWAY, INVENTORY_ITEM_AS12},
    {WEAPONS, "M249", HALLWAY, INVENTORY_ITEM_M249},
    {WEAPONS, "MP5A5", HALLWAY, INVENTORY_ITEM_MP5A5},
    {WEAPONS, "MP5A5 +1", HALLWAY, INVENTORY_ITEM_MP5A5_PLUS_1},
    {WEAPONS, "MP5A5 +2", HALLWAY, INVENTORY_ITEM_MP5A5_PLUS_2},
    {WEAPONS, "M4A1", HALLWAY, INVENTORY_ITEM_M4A1_RIFLE},
    {WEAPONS, "M4A1 +1", HALLWAY, INVENTORY_ITEM_M4A1_PLUS_1},
    {WEAPONS, "M4A1 +2", HALLWAY, INVENTORY_ITEM_M4A1_PLUS_2},
    {WEAPONS, "M4A1 with the hammer", HALLWAY, INVENTORY_ITEM_M4A1_HAMMER},
    {WEAPONS, "M4A1 with the bayonet", HALLWAY, INVENTORY_ITEM_M4A1_BAYONET},
    {WEAPONS, "M4A1 with the launcher", HALLWAY, INVENTORY_ITEM_M4A1_GRENADE},
    {WEAPONS, "M4A1 with the pyke", HALLWAY, INVENTORY_ITEM_M4A1_PYKE},
    {WEAPONS, "M4A1 with the javelin", HALLWAY, INVENTORY_ITEM_M4A1_JAVELIN},
    {WEAPONS, "tonfa baton", HALLWAY, INVENTORY_ITEM_TONFA_BATON},
    {WEAPONS, "gunblade", HALLWAY, INVENTORY_ITEM_GUNBLADE},
    {WEAPONS, "hypervelocity", HALLWAY, INVENTORY_ITEM_HYPERVELOCITY},
    {.card = SOLDIER, .name = "Darro with his P229", .location = HALLWAY, .flags = {76}, .companionVariant = 1},
    {.card = SOLDIER, .name = "Darro with his MM1", .location = HALLWAY, .flags = {76}, .companionVariant = 2},
    {.card = SOLDIER, .name = "Darro with his M950", .location = HALLWAY, .flags = {76}, .companionVariant = 3},
    {.card = SOLDIER, .name = "Darro with his M4A1", .location = HALLWAY, .flags = {76}, .companionVariant = 4},
    {.card = SOLDIER, .name = "Brask", .location = HALLWAY, .flags = {{75, 2}}},
    {.card = SOLDIER, .name = "Yrel", .location = HALLWAY, .flags = {77}},
    {.card = SOLDIER, .name = "Darro leaves her at the water hole", .location = WATER_HOLE_WITH_DARRO,
     .flags = {{76, 6}, 81, 115}},
    {.card = SOLDIER, .name = "he leaves her after the burner", .location = WATER_HOLE_WITH_DARRO,
     .flags = {{76, 6}, 81}},
    {.card = STORY, .name = "10,000 EXP, to be spent", .location = HALLWAY,
     .items = {INVENTORY_ITEM_TONFA_BATON, INVENTORY_ITEM_M4A1_RIFLE, INVENTORY_ITEM_RIFLE_CLIP_HOLDER,
               INVENTORY_ITEM_BELT_POUCH, INVENTORY_ITEM_STIM, INVENTORY_ITEM_PENICILLIN},
     .powers = 1, .exp = 10000, .bp = 10000},
    {.card = STORY, .name = "an odd stranger lies in the lounge", .location = _variant(HALLWAY, 2),
     .items = {INVENTORY_ITEM_SP12}},
    {.card = STORY, .name = "an odd stranger among rats", .location = _variant(HALLWAY, 4),
     .items = {INVENTORY_ITEM_SP12}},
    {.card = STORY, .name = "elevator hall", .location = ELEVATOR_HALL, .flags = {186}},
    {.card = STORY, .name = "north walkway", .location = NORTH_WALKWAY},
    {.card = STORY, .name = "north walkway, with the card", .location = NORTH_WALKWAY,
     .items = {INVENTORY_COLLECTION_ID_HASKELS_CARD}},
    {.card = STORY, .name = "south walkway", .location = SOUTH_WALKWAY},
    {.card = STORY, .name = "the chains over the pod", .location = POD_SERVICE_GANTRY},
    {.card = STORY, .name = "motel by day", .location = MOTEL_BY_DAY,
     .items = {INVENTORY_ITEM_M4A1_RIFLE, INVENTORY_ITEM_TONFA_BATON}, .flags = {108}},
    {.card = STORY, .name = "motel by night", .location = MOTEL_BY_NIGHT,
     .items = {INVENTORY_ITEM_M4A1_RIFLE, INVENTORY_ITEM_TONFA_BATON}, .flags = {108, 341}},
    {.card = STORY, .name = "the burner at the motel", .location = MOTEL_BALCONY, .weapon = INVENTORY_ITEM_M4A1_GRENADE,
     .items = {INVENTORY_ITEM_STIM, INVENTORY_ITEM_PENICILLIN}, .flags = {108, {112, 2}, 341}, .powers = 1},
    {.card = STORY, .name = "water hole by day", .location = WATER_HOLE_BY_DAY, .flags = {81}},
    {.card = STORY, .name = "water hole by night", .location = WATER_HOLE_BY_NIGHT, .flags = {81}},
    {.card = STORY, .name = "mine mesa", .location = MINE_MESA, .weapon = INVENTORY_ITEM_M4A1_RIFLE,
     .items = {INVENTORY_ITEM_STIM}, .flags = {{76, 4}}},
    {.card = STORY, .name = "a cleared game", .location = GALLERY_AT_FIRST, .exp = 70000, .bp = 5000, .isCleared = true},
    {.card = HEADQUARTERS, .name = "the gallery, where Tobrin telephones", .location = GALLERY, .flags = {289}},
    {.card = HEADQUARTERS, .name = "the gallery, with all courses", .location = GALLERY, .flags = {262, 289}},
    {.card = TOWER, .name = "the plaza before the tower", .location = PLAZA},
    {.card = TOWER, .name = "west elevator hall", .location = WEST_ELEVATOR_HALL},
    {.card = TOWER, .name = "the square, where a telephone rings", .location = SQUARE_AT_FIRST,
     .flags = {33, 122, 341}},
    {.card = TOWER, .name = "a soldier on the patio", .location = PATIO, .flags = {31, 33, 122, 341}},
    {.card = TOWER, .name = "east elevator hall", .location = EAST_ELEVATOR_HALL,
     .flags = {{8, 1}, 31, {33, 4}, 122, 341}},
    {.card = TOWER, .name = "the cafeteria", .location = CAFETERIA_AT_FIRST,
     .flags = {0, {8, 3}, 31, {33, 4}, 122, {341, 3}}},
    {.card = TOWER, .name = "the patio, where two leap down", .location = PATIO_LATER,
     .flags = {{0, 2}, {8, 3}, 14, 31, {33, 4}, 122, {341, 4}}},
    {.card = TOWER, .name = "a call from the square", .location = _variant(SQUARE, 2),
     .flags = {{0, 2}, {8, 3}, 14, 31, {33, 4}, 38, 122, {341, 4}}},
    {.card = TOWER, .name = "the security room, with the blue key", .location = SECURITY_ROOM,
     .items = {INVENTORY_COLLECTION_ID_BLUE_KEY},
     .flags = {{0, 3}, {8, 3}, {14, 4}, {19, 1}, 31, {33, 4}, 38, 122, {341, 4}}},
    {.card = TOWER, .name = "the security room, with the red key", .location = SECURITY_ROOM,
     .items = {INVENTORY_COLLECTION_ID_RED_KEY},
     .flags = {{0, 3}, {1, 5}, {2, 2}, {8, 3}, {9, 1}, {14, 4}, {19, 1}, 31, {33, 4}, 38, 122, {341, 4}}},
    {.card = TOWER, .name = "the fire escape", .location = FIRE_ESCAPE, .weapon = INVENTORY_ITEM_M4A1_RIFLE,
     .items = {INVENTORY_ITEM_STIM},
     .flags = {{0, 3}, {1, 5}, {2, 3}, {8, 3}, {9, 1}, {14, 4}, {19, 1}, 31, {33, 4}, 38, 122, {341, 5}}},
    {.card = TOWER, .name = "a ride up to the observatory", .location = _byWarp(OBSERVATORY, 4, 1),
     .flags = {{0, 5}, {1, 3}, {8, 3}, {9, 1}, 14, 31, {33, 4}, 122}},
    {.card = TOWER, .name = "a ride back to the observatory", .location = _byWarp(OBSERVATORY, 3, 5),
     .flags = {{0, 5}, {1, 5}, {8, 3}, {9, 1}, 14, 31, {33, 4}, 122}},
    {.card = TOWER, .name = "bats over the observatory", .location = OBSERVATORY_WITH_BATS, .items = {INVENTORY_ITEM_SP12},
     .flags = {{0, 5}, {1, 5}, {2, 2}, {8, 3}, {9, 3}, 14, 31, {33, 4}, 122}},
    {.card = TOWER, .name = "the bridge lies in the water", .location = BRIDGE, .items = {INVENTORY_ITEM_SP12},
     .flags = {{0, 5}, {1, 5}, {2, 2}, {8, 3}, {9, 3}, 14, 31, {33, 4}, 122}},
    {.card = TOWER, .name = "the last door", .location = RAISED_BRIDGE, .items = {INVENTORY_ITEM_SP12},
     .flags = {{0, 5}, {1, 5}, {2, 3}, {8, 3}, {9, 3}, 14, 31, {33, 4}, 122}},
    {.card = ROADS, .name = "the forked road, after the call", .location = FORKED_ROAD,
     .flags = {{0, 3}, {8, 3}, {14, 4}, 31, {33, 4}, 38, 122, {341, 4}}},
    {.card = ROADS, .name = "the fountain", .location = FOUNTAIN,
     .flags = {{0, 3}, {8, 3}, {14, 4}, 19, 31, {33, 4}, 38, 122, {341, 4}}},
    {.card = ROADS, .name = "the escalator to the observatory", .location = FORKED_ROAD,
     .flags = {{0, 3}, {1, 2}, {8, 3}, 9, {14, 4}, 19, 31, {33, 4}, 38, 122, {341, 4}}},
    {.card = ROADS, .name = "a mossback on the promenade", .location = PROMENADE,
     .weapon = INVENTORY_ITEM_M4A1_RIFLE, .items = {INVENTORY_ITEM_STIM},
     .flags = {{0, 3}, {1, 4}, {8, 3}, 9, {14, 4}, 19, 31, {33, 4}, 38, 122, {341, 4}}},
    {.card = ROADS, .name = "caterpillars leap into the forked road", .location = _variant(FORKED_ROAD, 8),
     .weapon = INVENTORY_ITEM_M4A1_RIFLE, .items = {INVENTORY_ITEM_STIM},
     .flags = {{0, 5}, {1, 5}, {2, 2}, {8, 3}, {9, 3}, {14, 4}, 19, 31, {33, 4}, 38, 122, {341, 4}}},
    {.card = ROADS, .name = "Ostrane in the sanctuary", .location = SANCTUARY,
     .flags = {{0, 3}, {1, 4}, {8, 3}, 9, {14, 4}, 19, 31, {33, 4}, 38, 122, {341, 4}}},
    {.card = ROADS, .name = "a call from the roof garden", .location = ROOF_GARDEN,
     .weapon = INVENTORY_ITEM_M4A1_RIFLE, .items = {INVENTORY_ITEM_STIM},
     .flags = {{0, 3}, {1, 5}, {2, 2}, 7, {8, 3}, 9, {14, 4}, 19, 31, {33, 4}, 37, 38, 122, {341, 5}}},
    {.card = ROADS, .name = "Ostrane on the landing pad", .location = LANDING_PAD,
     .weapon = INVENTORY_ITEM_M4A1_GRENADE, .items = {INVENTORY_ITEM_STIM, INVENTORY_ITEM_PENICILLIN},
     .flags = {{0, 3}, {1, 5}, {2, 3}, {6, 1}, 7, {8, 3}, {9, 3}, {14, 4}, 19, 31, {33, 4}, 37, 38, 122, {341, 6}},
     .powers = 1},
    {.card = ROADS, .name = "the car park, where prizes wait", .location = CAR_PARK,
     .flags = {{262, 1}, {289, 1}, {293, 2}, {295, 2}}, .bp = 5000},
    {.card = ROADS, .name = "the car park after the tower", .location = CAR_PARK_AFTER_TOWER,
     .flags = {{0, 3}, {1, 5}, {2, 3}, 122, {237, 1}, {262, 1}, {289, 1}, {293, 2}, {297, 2}, {341, 7}},
     .bp = 5000},
    {.card = DESERT, .name = "the gas station", .location = GAS_STATION,
     .flags = {{0, 5}, {1, 5}, {2, 3}, 122, {237, 1}, {262, 1}, {289, 1}, {341, 7}}},
    {.card = CREATURES, .name = "grinning strangers", .location = OBSERVATORY, .items = {INVENTORY_ITEM_SP12}},
    _fight(CREATURES, "a horned stranger in the observatory", _variant(OBSERVATORY, 10), INVENTORY_ITEM_M4A1_RIFLE),
    _fight(CREATURES, "pawn golems in the north walkway", _variant(NORTH_WALKWAY, 21), INVENTORY_ITEM_M4A1_RIFLE),
    _fight(CREATURES, "a rook golem in the south walkway", _variant(SOUTH_WALKWAY, 21), INVENTORY_ITEM_M4A1_RIFLE),
    _fight(CREATURES, "a rook golem in the cafeteria", _variant(CAFETERIA, 7), INVENTORY_ITEM_M4A1_RIFLE),
    _fight(CREATURES, "bone sucklers in the cafeteria", _variant(CAFETERIA, 5), INVENTORY_ITEM_M93R),
    _fight(CREATURES, "blood sucklers in the observatory", _variant(OBSERVATORY, 14), INVENTORY_ITEM_M93R),
    _fight(CREATURES, "mind sucklers at the forked road", _variant(FORKED_ROAD, 15), INVENTORY_ITEM_SP12),
    _fight(CREATURES, "a sucklerceph at the forked road", _variant(FORKED_ROAD, 21), INVENTORY_ITEM_M93R),
    _fight(CREATURES, "slouches in the north walkway", _variant(NORTH_WALKWAY, 3), INVENTORY_ITEM_M4A1_RIFLE),
    _fight(CREATURES, "mad chasers in the north walkway", _variant(NORTH_WALKWAY, 11), INVENTORY_ITEM_M4A1_RIFLE),
    _fight(CREATURES, "a golem knight in the breeding room", BREEDING_ROOM, INVENTORY_ITEM_M4A1_RIFLE),
    _fight(CREATURES, "a golem bishop in the breeding room", _variant(BREEDING_ROOM, 21), INVENTORY_ITEM_M4A1_RIFLE),
    _fight(CREATURES, "golems on the mesa", _variant(MINE_MESA, 7), INVENTORY_ITEM_M4A1_RIFLE),
    _fight(CREATURES, "the Ostrane golem in the dilapidated house", DILAPIDATED_HOUSE, INVENTORY_ITEM_M4A1_RIFLE),
    _fight(CREATURES, "water tower", WATER_TOWER, INVENTORY_ITEM_M4A1_RIFLE),
    _fight(CREATURES, "mine cavern", MINE_CAVERN, INVENTORY_ITEM_M4A1_RIFLE),
    _fight(VERMIN, "caterpillars at the forked road", _variant(FORKED_ROAD, 4), INVENTORY_ITEM_M93R),
    _fight(VERMIN, "maggots at the forked road", _variant(FORKED_ROAD, 13), INVENTORY_ITEM_M93R),
    _fight(VERMIN, "scorpions at the forked road", _variant(FORKED_ROAD, 12), INVENTORY_ITEM_M4A1_RIFLE),
    _fight(VERMIN, "bats at the forked road", _variant(FORKED_ROAD, 14), INVENTORY_ITEM_SP12),
    _fight(VERMIN, "black beetles at the forked road", _variant(FORKED_ROAD, 16), INVENTORY_ITEM_SP12),
    _fight(VERMIN, "scavengers on the mesa", _variant(MINE_MESA, 2), INVENTORY_ITEM_SP12),
    _fight(VERMIN, "mossbacks at the fountain", _variant(FOUNTAIN, 2), INVENTORY_ITEM_M4A1_RIFLE),
    _fight(VERMIN, "brute mossbacks in the south walkway", _variant(SOUTH_WALKWAY, 2), INVENTORY_ITEM_M4A1_RIFLE),
    _fight(VERMIN, "divers in the main corridor", MAIN_CORRIDOR, INVENTORY_ITEM_M4A1_RIFLE),
};
// clang-format on

/// Those above, and a fight with each creature of the proving ground.
std::vector<SavedGame> _makeList() {
    std::vector<SavedGame> all(std::begin(_gSavedGames), std::end(_gSavedGames));
    GameLocationKey ground = PROVING_GROUND;
    for (const ProvenCreature& creature : provenCreatures()) {
        all.push_back(
            {.card = "fights", .name = creature.name, .location = ground, .weapon = creature.weapon});
        ground.variant++;
    }
    return all;
}

} // namespace

std::span<const SavedGame> savedGames() {
    static const std::vector<SavedGame> all = _makeList();
    return all;
}
