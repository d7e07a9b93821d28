/*
 * Finds the look of a room by searching its name for the words of a table, from the top down, and
 * returns the Look of the first row that fits. A Look gathers finishes, lamp colours, sky, things
 * to hang and things to stand about, and is built at compile time from the small tables and shared
 * finishes above it. Night and outdoor versions are changed copies of a day or indoor look, so an
 * edit to the source carries over to them. addFinishes and addLamps read the result to fill in
 * what a plan leaves open.
 */
#include "discmake/content/rooms/kit/looks/stage_looks.h"

#include "discmake/content/rooms/kit/looks/meridane_finishes.h"
#include "discmake/content/rooms/kit/room_module.h"

#include <algorithm>

namespace {

using enum Furniture;

constexpr Finish _plain(u32 color, float gloss = 0) {
    return {.color = color, .gloss = gloss};
}
// `color` and `other` are both u32, so swapping them compiles and gives the pattern its colours
// the wrong way round.
constexpr Finish _of(Pattern pattern, u32 color, u32 other, float size, float gloss = 0) {
    return {.pattern = pattern, .color = color, .other = other, .size = size, .gloss = gloss};
}

// --- Meridane: a tower for those who have money

constexpr Finish LANDSCAPE = _of(Pattern::PAINTING, color(40, 62, 44), color(150, 136, 120), 600);
// Hangs in the tower and in the offices, so a change shows in both.
constexpr Finish SEASCAPE = _of(Pattern::PAINTING, color(32, 52, 70), color(196, 148, 112), 600);

// Each row is finish, height above the floor, width and height, then, where given, frame and
// depth. _hangOnWalls starts at the wall's number and goes round: wall 0 with three places gets
// landscape, pilaster and pane, wall 1 pilaster, pane and seascape. The order here is therefore
// the order on the wall, and the two pilaster rows are what puts marble between the pictures. At
// 2700 high a pilaster needs a room of at least 2870, as 170 stay free for the cornice.
constexpr Hanging _gOnTowerWalls[] = {{LANDSCAPE, 1250, 1000, 800},
                                      {GREEN_MARBLE, 0, 300, 2700, 0, 110}, // a pilaster
                                      {NIGHT_PANE, 950, 900, 1500},
                                      {SEASCAPE, 1350, 760, 760},
                                      {GREEN_MARBLE, 0, 300, 2700, 0, 110}};
constexpr Furniture _gInTower[] = {PLANT, BENCH, CABINET, STATUE, SOFA};
// Shared with OFFICE, whose middle is furnished from this list too.
constexpr Furniture _gInTowerHalls[] = {PLANT, TABLE, STATUE};
constexpr FloorCover _gOnTowerFloors[] = {
    {_of(Pattern::CARPET, color(104, 34, 38), color(196, 160, 92), 900), 3400, 1700},
    {_of(Pattern::CARPET, color(36, 62, 58), color(196, 160, 92), 900), 2300, 2300}};
// The fields must stay in the order Look declares them, or the designated initialisers don't
// compile; those left out, such as the lamp colours here, keep Look's defaults. The wainscot
// reaches 900 and the lowest pane hangs at 950, so a much higher wainscot would run behind panes
// and pictures. Pilasters and wainscot both use GREEN_MARBLE and have to be changed together to
// match.
constexpr Look TOWER = {
    .floor = CHEQUERED,
    .walls = _of(Pattern::DAMASK, color(146, 128, 92), color(176, 156, 112), 520),
    .ceiling = CREAM,
    .furniture = {.body = WALNUT, .trim = BRASS},
    .hangings = _gOnTowerWalls,
    .wainscot = 900,
    .wainscotFinish = GREEN_MARBLE,
    .doorLeaf = WALNUT,
    .doorFrame = BRASS,
    .onFloor = _gOnTowerFloors,
    .atWalls = _gInTower,
    .inMiddle = _gInTowerHalls,
};

constexpr Furniture _gInOffices[] = {SHELF, CONSOLE, CABINET, LOCKERS, PLANT, TABLE};
constexpr Hanging _gOnOfficeWalls[] = {{NIGHT_PANE, 900, 1500, 1100, 50},
                                       {_plain(color(64, 70, 76), 0.2f), 0, 200, 2800, 0, 90},
                                       {SEASCAPE, 1300, 700, 560}};
constexpr FloorCover _gOnOfficeFloors[] = {{_plain(color(196, 194, 186)), 300, 210},
                                           {_plain(color(204, 200, 186)), 300, 210}};
// Lamps 1, 4, 7 and so on take the warm otherLight and those between them the cool light, since
// addLamps picks by i % 3 == 1.
constexpr Look OFFICE = {
    .floor = _of(Pattern::TILES, color(70, 74, 92), color(58, 62, 78), 600),
    .walls = _plain(color(154, 152, 144)),
    .ceiling = _of(Pattern::TILES, color(178, 178, 172), color(120, 120, 118), 700),
    .furniture = {.body = _plain(color(110, 104, 96), 0.1f),
                  .trim = _plain(color(60, 64, 70), 0.25f),
                  .cloth = _plain(color(52, 70, 104))},
    .hangings = _gOnOfficeWalls,
    .wainscot = 120,
    .wainscotFinish = _plain(color(64, 70, 76)),
    .doorLeaf = _of(Pattern::PANELS, color(88, 104, 116), color(180, 190, 196), 1050, 0.3f),
    .doorFrame = _plain(color(64, 70, 76), 0.25f),
    .light = color(232, 240, 255),
    .otherLight = color(255, 210, 150),
    .onFloor = _gOnOfficeFloors,
    .atWalls = _gInOffices,
    .inMiddle = _gInTowerHalls,
};

constexpr Furniture _gOutsideTower[] = {BENCH, HEDGE, PLANT, STATUE};
constexpr Furniture _gOnSquares[] = {BASIN, TREE, STATUE};
// Outdoors _hangOnWalls measures against 3600 whatever the room, so columns of 3500 fit with 100
// to spare; above 3600 they would be left out without a word.
constexpr Hanging _gOnTowerFronts[] = {{NIGHT_PANE, 500, 1100, 2100, 90},
                                       {WHITE_MARBLE, 0, 420, 3500, 0, 160}};
constexpr FloorCover _gOnSquareFloors[] = {
    {_of(Pattern::WATER, color(26, 32, 44), color(48, 56, 70), 600, 0.7f), 1500, 900},
    {WHITE_MARBLE, 2600, 2600}};
// isOutside is what makes addFinishes set the height to 0, use the sky and open walls; without it
// `.sky` isn't read there. The door leaf takes its second colour from BRASS, so it follows the
// frame.
constexpr Look TOWER_OUTSIDE = {
    .floor = _of(Pattern::TILES, color(112, 108, 104), color(60, 60, 64), 900, 0.22f),
    .walls = _of(Pattern::TILES, color(126, 118, 106), color(80, 76, 72), 1100),
    .ceiling = CREAM,
    .furniture = {.body = GREEN_MARBLE, .trim = WHITE_MARBLE},
    .hangings = _gOnTowerFronts,
    .wainscotFinish = WHITE_MARBLE,
    .doorLeaf = _of(Pattern::PANELS, color(70, 84, 80), BRASS.color, 525, 0.3f),
    .doorFrame = BRASS,
    .otherLight = color(150, 190, 255),
    .onFloor = _gOnSquareFloors,
    .atWalls = _gOutsideTower,
    .inMiddle = _gOnSquares,
    .isOutside = true,
    .sky = Sky::CITY,
};

// --- Saltreach: boards, plaster and what the sand has left of them

constexpr Finish OAK = _plain(color(92, 58, 34), 0.12f);
// On the walls of houses, shops and town alike, so a new colour repaints all three.
constexpr Finish GREEN_PAINT = _of(Pattern::PLANKS, color(74, 98, 92), color(40, 52, 50), 110);
constexpr Finish DESERT_PICTURE = _of(Pattern::PAINTING, color(150, 108, 66), color(168, 204, 236), 600);

constexpr Hanging _gOnHouseWalls[] = {
    {DESERT_PICTURE, 1250, 760, 620}, {GREEN_PAINT, 900, 1000, 1200}, {OAK, 0, 170, 2800, 0, 80}};
constexpr Furniture _gInHouses[] = {CABINET, SOFA, SHELF, TABLE, BED, PLANT};
constexpr Furniture _gInHouseHalls[] = {TABLE, PLANT};
constexpr FloorCover _gOnHouseFloors[] = {
    {_of(Pattern::CARPET, color(128, 64, 40), color(204, 172, 116), 900), 2600, 1700},
    {_of(Pattern::CARPET, color(64, 84, 84), color(188, 164, 120), 700), 1900, 1300}};
// The steps go with the floor: addFinishes sets both or neither, so a plan that tells its own
// floor keeps its own steps even in a house of boards.
constexpr Look HOUSE = {
    .floor = _of(Pattern::PLANKS, color(116, 84, 54), color(76, 54, 36), 300, 0.08f),
    .walls = _of(Pattern::DAMASK, color(156, 134, 98), color(130, 104, 74), 560),
    .ceiling = _plain(color(184, 172, 148)),
    .furniture = {.body = OAK, .trim = _plain(color(132, 96, 58), 0.1f), .cloth = _plain(color(118, 70, 44))},
    .hangings = _gOnHouseWalls,
    .wainscot = 520,
    .wainscotFinish = OAK,
    .doorLeaf = _of(Pattern::PANELS, color(110, 126, 112), color(66, 80, 70), 525),
    .doorFrame = OAK,
    .light = color(255, 214, 156),
    .otherLight = color(180, 220, 210),
    .onFloor = _gOnHouseFloors,
    .atWalls = _gInHouses,
    .inMiddle = _gInHouseHalls,
    .steps = STEPS_ON_BOARDS,
};

constexpr Furniture _gInShops[] = {SHELF, CRATES, COUNTER, BARRELS, MACHINE, CABINET};
constexpr Furniture _gInShopHalls[] = {CRATES, BARRELS, TABLE};
// A piece keeps 700 plus half its width from a door: the first row, 1300 wide, needs 1350, the
// post of 240 only 820. Near doors, posts therefore turn up where broad boards don't.
constexpr Hanging _gOnShopWalls[] = {
    {GREEN_PAINT, 1100, 1300, 900},
    {OAK, 0, 240, 2800, 0, 120},
    {_of(Pattern::PLANKS, color(150, 70, 48), color(196, 170, 120), 260), 1500, 900, 420}};
constexpr FloorCover _gOnShopFloors[] = {
    {_of(Pattern::CARPET, color(112, 98, 72), color(72, 58, 44), 500), 1500, 1000},
    {_of(Pattern::GRATING, color(70, 66, 62), color(26, 24, 24), 200), 900, 900}};
constexpr Look SHOP = {
    .floor = _of(Pattern::PLANKS, color(98, 78, 60), color(58, 46, 38), 420),
    .walls = _of(Pattern::BRICKS, color(142, 112, 88), color(108, 96, 84), 460),
    .ceiling = _of(Pattern::PLANKS, color(96, 76, 58), color(50, 40, 32), 500),
    .furniture = {.body = _of(Pattern::PLANKS, color(128, 96, 62), color(70, 50, 34), 200),
                  .trim = _plain(color(86, 78, 70), 0.15f),
                  .cloth = _plain(color(120, 52, 40))},
    .hangings = _gOnShopWalls,
    .wainscot = 200,
    .wainscotFinish = _plain(color(74, 62, 52)),
    .doorLeaf = _of(Pattern::PLANKS, color(120, 74, 52), color(62, 40, 30), 175),
    .doorFrame = _plain(color(74, 62, 52)),
    .light = color(255, 226, 176),
    .otherLight = color(196, 226, 255),
    .onFloor = _gOnShopFloors,
    .atWalls = _gInShops,
    .inMiddle = _gInShopHalls,
    .steps = STEPS_ON_BOARDS,
};

constexpr Furniture _gInTown[] = {BARRELS, CRATES, BENCH, ROCKS};
constexpr Furniture _gOnStreets[] = {CRATES, BARRELS, ROCKS};
// The last row reaches from 2300 to 2860 and would need a room of 3030 indoors; it fits because
// this look is an outdoor one, where the limit is 3600.
constexpr Hanging _gOnTownWalls[] = {
    {GREEN_PAINT, 900, 1100, 1300},
    {OAK, 0, 260, 3500, 0, 130},
    {_of(Pattern::PLANKS, color(160, 64, 44), color(214, 190, 140), 300), 2300, 1700, 560}};
constexpr FloorCover _gOnStreetFloors[] = {
    {_of(Pattern::PLANKS, color(130, 100, 68), color(80, 58, 40), 300), 2200, 900},
    {_of(Pattern::ROCK, color(140, 112, 80), color(100, 78, 54), 500), 800, 600}};
constexpr Furniture _gBeyondStreets[] = {ROCKS, BARRELS, CRATES};
constexpr Look TOWN = {
    .floor = _of(Pattern::SAND, color(170, 130, 86), color(132, 98, 62), 900),
    .walls = _of(Pattern::BRICKS, color(150, 110, 82), color(108, 94, 82), 420),
    .ceiling = CREAM,
    .furniture = {.body = _of(Pattern::PLANKS, color(120, 88, 58), color(66, 48, 34), 200),
                  .trim = _plain(color(92, 76, 62)),
                  .cloth = _plain(color(140, 62, 40))},
    .hangings = _gOnTownWalls,
    .wainscotFinish = OAK,
    .doorLeaf = _of(Pattern::PLANKS, color(86, 110, 112), color(48, 60, 60), 175),
    .doorFrame = OAK,
    .ambient = {0.42f, 0.41f, 0.4f},
    .onFloor = _gOnStreetFloors,
    .atWalls = _gInTown,
    .inMiddle = _gOnStreets,
    .beyond = _gBeyondStreets,
    .steps = STEPS_ON_SAND,
    .isOutside = true,
    .sky = Sky::DESERT_DAY,
};

// Takes the look by value, so the day look stays as it is and the copy keeps its floor, walls,
// hangings, furniture and isOutside. For TOWN and PARK the ambient light falls to a twelfth in its
// first part (0.42 to 0.035) but only to about a sixth in its third (0.4 to 0.07), so its balance
// shifts as it darkens. The sky counts only for looks that are outside already, since isOutside
// isn't set here.
constexpr Look _byNight(Look look, Sky sky = Sky::DESERT_NIGHT) {
    look.ambient = {0.035f, 0.042f, 0.07f};
    look.light = color(255, 206, 140);
    look.otherLight = color(140, 176, 232);
    look.sky = sky;
    return look;
}
constexpr Look TOWN_BY_NIGHT = _byNight(TOWN);

// --- The mine

constexpr Finish TIMBER = _of(Pattern::PLANKS, color(112, 84, 58), color(58, 42, 30), 240);
// Post, beam, post, taken in turn along the wall. Places are never closer than 2500, so beams of
// 2400 don't meet. The wall's number decides where the row begins: walls 0, 3, 6 and so on start
// with post, beam, post, the others somewhere within it. In a room 2700 high the top is 2530: the
// beam, ending at 2470, hangs, but the posts of 2800 are left out.
constexpr Hanging _gOnMineWalls[] = {
    {TIMBER, 0, 260, 2800, 0, 170}, {TIMBER, 2250, 2400, 220, 0, 190}, {TIMBER, 0, 260, 2800, 0, 170}};
constexpr Furniture _gInMines[] = {ROCKS, CRATES, BARRELS, ROCKS, PIPES};
constexpr Furniture _gInTunnels[] = {ROCKS, CRATES};
constexpr FloorCover _gOnMineFloors[] = {
    {TIMBER, 2400, 800}, {_of(Pattern::WATER, color(58, 50, 40), color(96, 82, 62), 600, 0.6f), 1500, 1000}};
constexpr Furniture _gBeyondMesas[] = {ROCKS};
// MESA, its outdoor copy, takes over `.beyond`, floor, doors and lamp colours from here.
constexpr Look MINE = {
    .floor = _of(Pattern::SAND, color(140, 106, 74), color(104, 78, 52), 900),
    .walls = _of(Pattern::ROCK, color(126, 92, 66), color(84, 58, 42), 900),
    .ceiling = _of(Pattern::ROCK, color(96, 72, 54), color(62, 46, 36), 900),
    .furniture = {.body = TIMBER,
                  .trim = _plain(color(96, 88, 80), 0.2f),
                  .cloth = _plain(color(150, 96, 40))},
    .hangings = _gOnMineWalls,
    .wainscotFinish = _plain(color(120, 88, 62)),
    .doorLeaf = _of(Pattern::PLANKS, color(124, 92, 62), color(64, 46, 32), 210),
    .doorFrame = TIMBER,
    .light = color(255, 206, 140),
    .otherLight = color(180, 214, 226),
    .onFloor = _gOnMineFloors,
    .atWalls = _gInMines,
    .inMiddle = _gInTunnels,
    .beyond = _gBeyondMesas,
    .steps = STEPS_ON_SAND,
};

// Turns an indoor look into an outdoor one. isOutside makes addFinishes take the height away and
// use the sky given here. Clearing the hangings ends _hangOnWalls before its first wall, so posts
// made for rooms don't stand in the open; only the copy's list is emptied, and the indoor look
// keeps its own. Wainscot, doors, lamp colours and steps stay those of the indoor look.
constexpr Look _under(Look look, Sky sky, Light ambient) {
    look.isOutside = true;
    look.sky = sky;
    look.ambient = ambient;
    look.hangings = {};
    return look;
}
constexpr Look MESA = _under(MINE, Sky::DESERT_DAY, {0.42f, 0.41f, 0.4f});

// --- The shelter: concrete and steel, laboratories, and what runs below them

constexpr Finish GREY = _plain(color(70, 74, 76));
constexpr Finish STEEL = _of(Pattern::PANELS, color(92, 100, 108), color(190, 150, 50), 1050, 0.25f);
constexpr Finish GRATING = _of(Pattern::GRATING, color(74, 78, 82), color(34, 36, 40), 200, 0.2f);
constexpr Finish WARNING = _of(Pattern::PLANKS, color(196, 156, 48), color(34, 34, 36), 120);

// The post of 2850 needs a room of at least 3020. The other three end at 2200, 1060 and 1800, so
// somewhat lower rooms keep them and lose just the post.
constexpr Hanging _gOnShelterWalls[] = {
    {GRATING, 1700, 900, 500},
    {GREY, 0, 260, 2850, 0, 140},
    {WARNING, 900, 1500, 160, 0, 30},
    {_of(Pattern::PANELS, color(112, 72, 54), color(60, 44, 38), 450), 700, 700, 1100, 40}};
constexpr Furniture _gInShelter[] = {LOCKERS, PIPES, CRATES, MACHINE, BARRELS, CONSOLE};
constexpr Furniture _gInShelterHalls[] = {CRATES, MACHINE, BARRELS};
constexpr FloorCover _gOnShelterFloors[] = {
    {GRATING, 2000, 800},
    {WARNING, 2600, 200},
    {_of(Pattern::WATER, color(30, 36, 38), color(52, 60, 62), 600, 0.7f), 1300, 900}};
constexpr Look SHELTER = {
    .floor = _of(Pattern::TILES, color(86, 92, 94), color(60, 64, 66), 800, 0.2f),
    .walls = _of(Pattern::TILES, color(112, 116, 112), color(84, 88, 86), 1250),
    .ceiling = GREY,
    .furniture = {.body = _of(Pattern::PANELS, color(92, 100, 96), color(60, 66, 64), 700, 0.15f),
                  .trim = _plain(color(66, 70, 74), 0.25f),
                  .cloth = _plain(color(170, 116, 40))},
    .hangings = _gOnShelterWalls,
    .wainscot = 260,
    .wainscotFinish = GREY,
    .doorLeaf = STEEL,
    .doorFrame = GREY,
    .light = color(226, 240, 232),
    .otherLight = color(255, 170, 96),
    .onFloor = _gOnShelterFloors,
    .atWalls = _gInShelter,
    .inMiddle = _gInShelterHalls,
    .steps = STEPS_ON_METAL,
};
constexpr Look SHELTER_OUTSIDE = _under(SHELTER, Sky::DESERT_DUSK, {0.11f, 0.08f, 0.08f});

constexpr Hanging _gOnLaboratoryWalls[] = {{_plain(color(60, 92, 98), 0.5f), 1000, 1400, 1000, 50},
                                           {_plain(color(146, 156, 156), 0.2f), 0, 220, 2850, 0, 90},
                                           {GRATING, 1900, 800, 400}};
constexpr Furniture _gInLaboratories[] = {CONSOLE, TANK, SHELF, MACHINE, TABLE, LOCKERS};
constexpr Furniture _gInLaboratoryHalls[] = {TANK, CONSOLE, TABLE};
constexpr FloorCover _gOnLaboratoryFloors[] = {{_plain(color(58, 96, 98), 0.3f), 2800, 240},
                                               {GRATING, 900, 900},
                                               {_plain(color(58, 96, 98), 0.3f), 2200, 240}};
// One blue-green, color(58, 96, 98), runs through wainscot, door frame, door panels and the strips
// on the floor; it is written out each time, so a new shade means changing them all.
constexpr Look LABORATORY = {
    .floor = _of(Pattern::TILES, color(132, 142, 140), color(92, 100, 100), 500, 0.32f),
    .walls = _of(Pattern::TILES, color(158, 170, 166), color(120, 132, 130), 420, 0.1f),
    .ceiling = _plain(color(128, 136, 134)),
    .furniture = {.body = _plain(color(150, 158, 158), 0.25f),
                  .trim = _plain(color(74, 86, 92), 0.3f),
                  .cloth = _plain(color(60, 120, 116))},
    .hangings = _gOnLaboratoryWalls,
    .wainscot = 150,
    .wainscotFinish = _plain(color(58, 96, 98)),
    .doorLeaf = _of(Pattern::PANELS, color(168, 178, 176), color(58, 96, 98), 525, 0.3f),
    .doorFrame = _plain(color(58, 96, 98), 0.2f),
    .light = color(214, 246, 246),
    .otherLight = color(150, 236, 170),
    .onFloor = _gOnLaboratoryFloors,
    .atWalls = _gInLaboratories,
    .inMiddle = _gInLaboratoryHalls,
};

constexpr Finish RUST = _plain(color(122, 74, 48), 0.1f);
constexpr Hanging _gOnSewerWalls[] = {
    {RUST, 0, 240, 2850, 0, 200}, {GRATING, 500, 1000, 900, 70}, {RUST, 1900, 2300, 150, 0, 170}};
constexpr Furniture _gInSewers[] = {PIPES, BARRELS, MACHINE, CRATES};
constexpr Furniture _gInSewerHalls[] = {BARRELS, PIPES};
constexpr FloorCover _gOnSewerFloors[] = {
    {_of(Pattern::WATER, color(34, 44, 30), color(70, 84, 52), 600, 0.7f), 2200, 1300}, {GRATING, 1300, 900}};
constexpr Look SEWER = {
    .floor = _of(Pattern::BRICKS, color(78, 82, 70), color(48, 54, 48), 640, 0.38f),
    .walls = _of(Pattern::BRICKS, color(96, 92, 76), color(58, 62, 54), 460, 0.12f),
    .ceiling = _of(Pattern::BRICKS, color(74, 72, 62), color(46, 48, 44), 460),
    .furniture = {.body = RUST, .trim = _plain(color(70, 66, 60), 0.25f), .cloth = _plain(color(90, 96, 60))},
    .hangings = _gOnSewerWalls,
    .wainscot = 340,
    .wainscotFinish = _plain(color(52, 64, 46), 0.3f),
    .doorLeaf = _of(Pattern::PANELS, color(104, 74, 56), color(60, 48, 42), 1050, 0.1f),
    .doorFrame = _plain(color(66, 60, 54)),
    .light = color(220, 226, 160),
    .otherLight = color(255, 150, 80),
    .onFloor = _gOnSewerFloors,
    .atWalls = _gInSewers,
    .inMiddle = _gInSewerHalls,
    .steps = STEPS_IN_WATER,
};

// --- Verdance: a park under the sky, and old stones in it

constexpr Finish MOSS = _of(Pattern::LEAVES, color(72, 100, 48), color(40, 60, 30), 500);
// Walls, pillars and furniture of the temple share it, so the pillars stand out by their depth of
// 200 alone.
constexpr Finish SANDSTONE = _of(Pattern::BRICKS, color(176, 150, 110), color(120, 100, 74), 900);

constexpr Hanging _gOnParkWalls[] = {{FOLIAGE, 0, 1700, 2000, 0, 160}, {WHITE_MARBLE, 0, 380, 3500, 0, 150}};
constexpr Furniture _gInParks[] = {HEDGE, BENCH, STATUE, ROCKS, PLANT};
constexpr Furniture _gOnLawns[] = {TREE, BASIN, STATUE, HEDGE};
constexpr FloorCover _gOnParkFloors[] = {
    {_of(Pattern::TILES, color(176, 162, 138), color(96, 104, 70), 520), 3000, 1100},
    {_of(Pattern::LEAVES, color(190, 92, 96), color(52, 80, 40), 240), 1500, 900}};
constexpr Furniture _gBeyondParks[] = {TREE, TREE, HEDGE};
constexpr Look PARK = {
    .floor = MOSS,
    .walls = WHITE_MARBLE,
    .ceiling = CREAM,
    .furniture = {.body = GREEN_MARBLE, .trim = WHITE_MARBLE, .cloth = _plain(color(60, 100, 84))},
    .hangings = _gOnParkWalls,
    .wainscotFinish = WHITE_MARBLE,
    .doorLeaf = _of(Pattern::PANELS, color(60, 96, 72), color(190, 168, 96), 525, 0.2f),
    .doorFrame = WHITE_MARBLE,
    .ambient = {0.42f, 0.41f, 0.4f},
    .onFloor = _gOnParkFloors,
    .atWalls = _gInParks,
    .inMiddle = _gOnLawns,
    .beyond = _gBeyondParks,
    .steps = STEPS_ON_SAND,
    .isOutside = true,
    .sky = Sky::DESERT_DAY,
};
// The one night look with another sky: the city instead of the desert.
constexpr Look ROOF_GARDEN = _byNight(PARK, Sky::CITY);

// Two rows alternate, pillar and cloth: even walls begin with the pillar, odd ones with the cloth.
// In rooms below 3020 the pillars drop out and every other place stays empty.
constexpr Hanging _gOnTempleWalls[] = {
    {SANDSTONE, 0, 460, 2850, 0, 200},
    {_of(Pattern::DAMASK, color(126, 100, 66), color(196, 168, 108), 420), 700, 1100, 1500, 70}};
constexpr Furniture _gInTemples[] = {STATUE, BENCH, ROCKS, PLANT};
constexpr Furniture _gInTempleHalls[] = {STATUE, BASIN};
constexpr FloorCover _gOnTempleFloors[] = {
    {_of(Pattern::CHEQUER, color(190, 160, 108), color(92, 70, 48), 400), 2400, 2400},
    {_of(Pattern::CARPET, color(110, 44, 36), color(204, 172, 98), 900), 3200, 1200}};
constexpr Look TEMPLE = {
    .floor = _of(Pattern::TILES, color(160, 138, 102), color(102, 86, 64), 1000, 0.15f),
    .walls = SANDSTONE,
    .ceiling = _plain(color(120, 102, 78)),
    .furniture = {.body = SANDSTONE, .trim = _plain(color(196, 164, 96), 0.3f)},
    .hangings = _gOnTempleWalls,
    .wainscot = 420,
    .wainscotFinish = _plain(color(120, 92, 60)),
    .doorLeaf = _of(Pattern::PANELS, color(132, 108, 74), color(206, 174, 98), 1050, 0.1f),
    .doorFrame = _plain(color(196, 164, 96), 0.3f),
    .light = color(255, 208, 140),
    .otherLight = color(120, 220, 206),
    .onFloor = _gOnTempleFloors,
    .atWalls = _gInTemples,
    .inMiddle = _gInTempleHalls,
};

constexpr Finish DEEP_SEA = _of(Pattern::WATER, color(14, 62, 82), color(40, 126, 138), 600, 0.3f);
// The pane is 2100 wide and keeps 1750 from a door. On a wall of 5000 with the door in the middle,
// the two places are 1250 away from it: there the pane is left out, while a post, needing 820,
// stays.
constexpr Hanging _gOnDivedWalls[] = {{DEEP_SEA, 500, 2100, 1900, 110},
                                      {_plain(color(116, 132, 136), 0.3f), 0, 240, 2850, 0, 150}};
constexpr Furniture _gInDived[] = {BENCH, PLANT, CONSOLE, PIPES};
constexpr Furniture _gInDivedHalls[] = {TANK, PLANT};
constexpr FloorCover _gOnDivedFloors[] = {
    {GRATING, 2400, 700}, {_of(Pattern::WATER, color(20, 44, 54), color(48, 90, 100), 600, 0.8f), 1500, 900}};
// An indoor look: without isOutside the room keeps its height, and the sea shows on the walls as
// panels of DEEP_SEA.
constexpr Look UNDER_WATER = {
    .floor = _of(Pattern::TILES, color(84, 104, 110), color(52, 70, 76), 700, 0.4f),
    .walls = _of(Pattern::TILES, color(122, 142, 146), color(72, 90, 96), 1300, 0.15f),
    .ceiling = _plain(color(84, 100, 106)),
    .furniture = {.body = _plain(color(126, 140, 142), 0.3f), .trim = _plain(color(60, 82, 90), 0.3f)},
    .hangings = _gOnDivedWalls,
    .wainscot = 180,
    .wainscotFinish = _plain(color(52, 74, 82), 0.2f),
    .doorLeaf = _of(Pattern::PANELS, color(106, 130, 136), color(214, 176, 90), 525, 0.35f),
    .doorFrame = _plain(color(60, 82, 90), 0.3f),
    .light = color(190, 232, 244),
    .otherLight = color(90, 190, 230),
    .onFloor = _gOnDivedFloors,
    .atWalls = _gInDived,
    .inMiddle = _gInDivedHalls,
};

/// The first row whose word the name has.
struct LookRow {
    // Found anywhere in the name, not only at its start: `shop` also fits a name such as
    // `workshop`.
    std::string_view word;
    const Look* look;
};
// The order decides, as lookOf stops at the first hit. Longer words have to stand before the
// shorter ones they contain: below `street`, `night_main_street` would never be reached and the
// street would lie in daylight. A room of Meridane never gets past the first group, so
// `meridane_kitchen` would be a TOWER, not a SHOP. `laboratory` comes before `shelter`, so
// `shelter_laboratory` becomes a LABORATORY. A new row goes above each row that would catch its
// rooms first.
constexpr LookRow _gRows[] = {
    {"meridane_square", &TOWER_OUTSIDE},
    {"meridane_plaza", &TOWER_OUTSIDE},
    {"meridane_bridge", &TOWER_OUTSIDE},
    {"meridane_forked_road", &TOWER_OUTSIDE},
    {"meridane_fire_escape", &TOWER_OUTSIDE},
    {"meridane_helicopter", &TOWER_OUTSIDE},
    {"meridane_roof_garden", &ROOF_GARDEN},
    {"meridane_security", &OFFICE},
    {"meridane_cafeteria", &OFFICE},
    {"meridane", &TOWER},

    {"night_gas_station", &TOWN_BY_NIGHT},
    {"night_main_street", &TOWN_BY_NIGHT},
    {"night_back_street", &TOWN_BY_NIGHT},
    {"night_driveway", &TOWN_BY_NIGHT},
    {"night_junk_yard", &TOWN_BY_NIGHT},
    {"night_parking", &TOWN_BY_NIGHT},
    {"night_breezeway", &TOWN_BY_NIGHT},
    {"night_water_tower", &TOWN_BY_NIGHT},
    {"night_motel_balcony", &TOWN_BY_NIGHT},
    {"saltreach_gas_station", &TOWN},
    {"street", &TOWN},
    {"driveway", &TOWN},
    {"junk_yard", &TOWN},
    {"saltreach_parking", &TOWN},
    {"breezeway", &TOWN},
    {"water_tower", &TOWN},
    {"motel_balcony", &TOWN},
    {"general_store", &SHOP},
    {"shop", &SHOP},
    {"warehouse", &SHOP},
    {"factory", &SHOP},
    {"garage", &SHOP},
    {"kitchen", &SHOP},
    {"saltreach_cellar", &SHOP},
    {"night_cellar", &SHOP},
    {"water_hole", &SEWER},
    {"water_tank", &SEWER},
    {"saltreach", &HOUSE},

    {"mine_mesa", &MESA},
    {"mine_gorge", &MESA},
    {"mine", &MINE},

    {"heliport", &SHELTER_OUTSIDE},
    {"1f_bulwark", &SHELTER_OUTSIDE},
    {"laboratory", &LABORATORY},
    {"operating", &LABORATORY},
    {"breeding", &LABORATORY},
    {"sterilization", &LABORATORY},
    {"freezer", &LABORATORY},
    {"shelter_b6", &LABORATORY},
    {"septic", &SEWER},
    {"shelter_b4", &SEWER},
    {"dumping", &SEWER},
    {"pod_bottom", &SEWER},
    {"shelter", &SHELTER},

    {"verdance_altar", &TEMPLE},
    {"verdance_shrine", &TEMPLE},
    {"verdance_pyramid", &TEMPLE},
    {"submarine", &UNDER_WATER},
    {"power_plant", &SHELTER},
    {"substation", &SHELTER},
    {"access_tunnel", &SHELTER},
    {"verdance_observatory", &LABORATORY},
    {"verdance", &PARK},
    {"", &SHELTER},
};

} // namespace

// The reference is to one of the constants above, so callers may keep it.
const Look& lookOf(const RoomPlan& room) {
    // A module named in the plan itself goes first; stage and area are looked up only where there
    // is none. If that finds nothing either, the name stays empty.
    const RoomModule* const module = room.module.empty() ? roomModule(room.stage, room.area) : nullptr;
    const std::string& name = module ? module->name : room.module;
    // The hit is dereferenced without a check against the end, so the table must hold a row for
    // whatever name comes.
    return *std::ranges::find_if(_gRows, [&name](const LookRow& row) {
                return name.find(row.word) != std::string::npos;
            })->look;
}
