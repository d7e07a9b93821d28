// The shrine: halls of old sandstone round a court, lit by bowls of fire. Its board stands in the south,
// between two statues of which one still hangs below the ceiling. In the north a slab shuts a recess.
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/view_changes.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/verdance/verdance_areas.h"

namespace {

// Describes an indoor area whose look changes with six room states: a slab is shut or open, a
// weight lies in the way or not, and a statue has fallen or not. _shrine sets up the outline and
// the doors and lets the helpers add light, furniture, cameras and texts. Props carry the states
// in which they exist, and the view maps swap cameras so that the picture agrees with them. The
// figures at the end are the moving doubles of the weight and the statue, so their sizes must
// follow _furnish.
constexpr float HEIGHT = 3400;
// The outline point at which the wall starts. Wall 8 runs from (12200, 2940) to (12200, 200), and
// wall 19 closes the ring back to the first point.
enum Wall : u32 { WALL_OF_PLANT = 8, WALL_OF_SAVANNA = 19 };
// These numbers are also positions in the rows of viewMaps, counted from 1, and 11 is used by
// board_pictures.cpp. The last three are the changed versions of VIEW_COURT, VIEW_BEFORE_BOARD and
// VIEW_RECESS.
enum View : u8 {
    VIEW_WING = 2,
    VIEW_CROSSING,
    VIEW_COURT,
    VIEW_RECESS,
    VIEW_NORTH_HALL,
    VIEW_CORNER,
    VIEW_ENTRANCE,
    VIEW_SOUTH_HALL,
    VIEW_BEFORE_BOARD,
    VIEW_BOARD,
    VIEW_STATUE = 13,
    VIEW_WEIGHT,
    VIEW_COURT_OPEN = 16,
    VIEW_BEFORE_BOARD_LATER,
    VIEW_RECESS_OPEN,
};
enum Caption : u8 {
    CAPTION_BOARD = 1,
    CAPTION_BESIDE_IT,
    CAPTION_FAR_DOOR,
    CAPTION_SHUT,
    CAPTION_STONE,
    CAPTION_STATUE,
    CAPTION_SLAB,
    CAPTION_MURAL,
    CAPTION_DEAD,
    CAPTION_STONE_LATER = 12,
    CAPTIONS
};
// The thing's number is used twice in _addTexts, for the thing itself and for the lines about the
// slab that depend on it.
constexpr u8 ACTION_BOARD = 1, THING_UNDER_SLAB = 7;
/// The slab is up; the weight lies in the way; the statue has come down.
constexpr PlanStates IS_OPEN = inStates(2, 5), IS_SHUT = inStates(1, 3, 4, 6), IS_RELEASED = inStates(3, 6),
                     HAS_FALLEN = inStates(4, 5, 6);

// STONE lies on the line of the north wall; what belongs to it is set off southward from there.
constexpr PlanPoint BOARD = {7030, -4900}, STATUE = {5350, -4550}, FALLEN = {8750, -4550},
                    WEIGHT = {7000, -1000}, STONE = {2700, 6360}, RECESS = {7050, 7150};

constexpr Finish FLOOR = {.pattern = Pattern::TILES,
                          .color = color(160, 138, 102),
                          .other = color(102, 86, 64),
                          .size = 1000,
                          .gloss = 0.12f};
constexpr Finish WALLS = {
    .pattern = Pattern::BRICKS, .color = color(176, 150, 110), .other = color(120, 100, 74), .size = 900};
constexpr Finish CEILING = {
    .pattern = Pattern::TILES, .color = color(124, 106, 80), .other = color(84, 70, 52), .size = 1300};
// Has the same colour as STONE_COLOR below, so the moving figures match what is painted into the
// room.
constexpr Finish CARVED = {.color = color(196, 164, 112)};
constexpr Finish DARK = {.color = color(66, 54, 42)};
constexpr Finish IVY = {
    .pattern = Pattern::LEAVES, .color = color(86, 118, 58), .other = color(40, 60, 30), .size = 300};
constexpr Finish BRONZE = {.color = color(120, 92, 50), .gloss = 0.3f};
constexpr Finish FIRE = {.pattern = Pattern::GLOW, .color = color(255, 206, 130)};
// A square is 230 wide, so the face of 920 in _furnish shows four by four, like the board itself.
constexpr Finish TILES = {
    .pattern = Pattern::CHEQUER, .color = color(206, 176, 122), .other = color(150, 122, 82), .size = 230};
constexpr Finish MURAL = {
    .pattern = Pattern::DAMASK, .color = color(126, 100, 66), .other = color(196, 168, 108), .size = 420};

// --- Fire in bowls, on the walls and before the board

void _lightBowls(RoomPlan& room) {
    constexpr PlanPoint ON_WALLS[] = {{3560, 6310},  {4990, 6280},  {3560, 3690}, {4920, 3690}, {5770, 2980},
                                      {5790, 1740},  {5780, 440},   {8320, 5070}, {8340, 3610}, {9060, 2750},
                                      {10430, 2880}, {11710, 2750}, {9060, 260},  {10410, 260}, {11710, 260}};
    constexpr PlanPoint ON_POSTS[] = {{6300, -4490}, {7760, -4490}};
    // The bowl's rim is 60 below the fire's centre and the fire's radius is 62, so the fire just
    // dips into it. The light sits 60 above the fire.
    const auto add = [&room](PlanPoint at, float above, float power, float outer) {
        room.props.push_back(pillar(at.x, at.z, 95, 60, BRONZE, {.above = above - 120, .blocks = false}));
        room.props.push_back(globe(at.x, at.z, 62, FIRE, {.above = above, .blocks = false}));
        addLight(room, at, above + 60, color(255, 208, 140), power, 500, outer);
    };
    for (const PlanPoint at : ON_WALLS) {
        add(at, 1200, 0.5f, 3400);
    }
    for (const PlanPoint at : ON_POSTS) {
        // The post ends at 1740 and its bowl starts at 1870 - 120 = 1750. Unlike the bowls, the
        // posts block the way.
        room.props.push_back(pillar(at.x, at.z, 70, 1740, CARVED));
        add(at, 1870, 0.6f, 3600);
    }
    // The entrance has none of its own.
    addLight(room, {775, 400}, 2400, color(206, 220, 255), 0.55f, 700, 4200);
    addLight(room, {7000, -2200}, 2700, color(255, 208, 140), 0.6f, 900, 4600);
    addLight(room, {775, 4600}, 2500, color(255, 208, 140), 0.4f, 700, 3600);
}

// --- What stands there

void _addStatue(RoomPlan& room, PlanPoint at, PlanStates states) {
    // States of 0 mean a statue that stands there in every state, and it blocks by itself. The
    // fallen one leaves that to the unseen block in _furnish. Foot 0 to 500, body to 1400, head
    // round 1530: _statue has the same measures.
    room.props.push_back(block(at.x, at.z, 760, 760, 500, CARVED, {.blocks = !states, .states = states}));
    room.props.push_back(
        pillar(at.x, at.z, 270, 900, CARVED, {.above = 500, .blocks = false, .states = states}));
    room.props.push_back(globe(at.x, at.z, 250, CARVED, {.above = 1530, .blocks = false, .states = states}));
}

void _furnish(RoomPlan& room) {
    // The board, on a stone as wide as the way to it
    addBox(room, BOARD, 1900, 420, 0, 2300, WALLS, true);
    // The stone's front is at z -4690. The dark plate lies against it, and the tiles stand 15 out
    // from the plate, so the layers never share a face. The margin is 105 all round.
    addBox(room, {BOARD.x, BOARD.z + 225}, 1130, 30, 830, 1130, DARK);
    addBox(room, {BOARD.x, BOARD.z + 245}, 920, 20, 935, 920, TILES);
    _addStatue(room, STATUE, 0);
    // The other one's place: a kerb all round it
    for (const float side : {-1.0f, 1.0f}) {
        // The kerb leaves 770 free inside, 5 more on each side than half the foot of 760 needs.
        addBox(room, {FALLEN.x + side * 440, FALLEN.z}, 110, 990, 0, 330, CARVED, true);
        addBox(room, {FALLEN.x, FALLEN.z + side * 440}, 990, 110, 0, 330, CARVED, true);
    }
    // Blocks in every state and is not drawn, so nobody can stand where the statue comes down,
    // before or after.
    room.props.push_back(block(FALLEN.x, FALLEN.z, 900, 900, 1500, {}, {.isSeen = false}));
    _addStatue(room, FALLEN, HAS_FALLEN);
    // What the beetles were kept in with lies in the way: the game draws it.
    room.props.push_back(
        block(WEIGHT.x, WEIGHT.z, 820, 820, 900, {}, {.isSeen = false, .states = IS_RELEASED}));
    // The slab before the recess; when it is up one sees its lower edge.
    room.props.push_back(block(RECESS.x, 6460, 1320, 200, 2700, CARVED, {.states = IS_SHUT}));
    // Shut, the slab blocks up to 2700. Open, just a strip from 2550 upward is left, which does
    // not block; IS_OPEN and IS_SHUT together cover states 1 to 6 without overlap.
    room.props.push_back(
        block(RECESS.x, 6460, 1320, 200, 700, CARVED, {.above = 2550, .blocks = false, .states = IS_OPEN}));
    // The step on which the thing from _addTexts lies; both use z 7450.
    addBox(room, {RECESS.x, 7450}, 900, 200, 0, 560, CARVED, true);
    addBox(room, {RECESS.x, 7545}, 1000, 30, 900, 900, MURAL);
    // A stone with signs, murals, pillars at the corners, ivy
    addBox(room, {STONE.x, STONE.z - 60}, 900, 120, 500, 1200, CARVED);
    addBox(room, {STONE.x, STONE.z - 125}, 700, 14, 640, 920, DARK);
    addBox(room, {12170, 1570}, 60, 60, 0, 1, DARK);
    addBox(room, {800, 6340}, 1100, 40, 800, 1500, MURAL);
    for (const PlanPoint at : {PlanPoint{8250, 3080}, {8250, 60}}) {
        room.props.push_back(pillar(at.x, at.z, 130, HEIGHT, CARVED, {.blocks = false}));
    }
    addBox(room, {20, 2300}, 40, 1500, 1500, 1900, IVY);
    addBox(room, {1535, 200}, 30, 900, 1800, 1600, IVY);
    addBox(room, {6000, 6345}, 700, 30, 1700, 1700, IVY);
    addBox(room, {12185, 2500}, 30, 700, 1300, 2100, IVY);
}

void _addViews(RoomPlan& room) {
    // Shared by a view and its later version, so that the picture changes when the state does but
    // the camera does not jump.
    constexpr Point COURT_FROM = {5980, -2500, 700}, COURT_AT = {7350, 150, 5270};
    constexpr Point RECESS_FROM = {6506, -2100, 4702}, RECESS_AT = {7863, 646, 8653};
    constexpr Point BOARD_FROM = {10061, -1900, -681}, BOARD_AT = {7115, -209, -4350};
    room.views = {
        {.number = VIEW_WING, .from = {6750, -1900, 1570}, .at = {11454, -205, 1570}, .zoom = 300},
        {.number = VIEW_CROSSING, .from = {11567, -1900, 2657}, .at = {7194, -92, 1042}, .zoom = 300},
        {.number = VIEW_COURT, .from = COURT_FROM, .at = COURT_AT, .zoom = 212},
        {.number = VIEW_RECESS, .from = RECESS_FROM, .at = RECESS_AT, .zoom = 235},
        {.number = VIEW_NORTH_HALL, .from = {573, -2100, 5932}, .at = {4721, 234, 4401}, .zoom = 235},
        {.number = VIEW_CORNER, .from = {4148, -2100, 4224}, .at = {-26, 329, 5519}, .zoom = 235},
        {.number = VIEW_ENTRANCE, .from = {1360, -1900, 5709}, .at = {237, -21, 1214}, .zoom = 297},
        {.number = VIEW_SOUTH_HALL, .from = {11979, -1900, -280}, .at = {7388, -532, -1713}, .zoom = 300},
        {.number = VIEW_BEFORE_BOARD, .from = BOARD_FROM, .at = BOARD_AT, .zoom = 291},
        {.number = VIEW_BOARD,
         .from = {7030, -1400, -3300},
         .at = {7030, -1400, -4700},
         .zoom = 230}, // painted
        {.number = VIEW_STATUE, .from = {5700, -1700, -2500}, .at = {8600, -1000, -4500}, .zoom = 230},
        {.number = VIEW_WEIGHT, .from = {6100, -1500, -4300}, .at = {7300, -1000, 0}, .zoom = 250},
        {.number = VIEW_COURT_OPEN, .from = COURT_FROM, .at = COURT_AT, .zoom = 212, .state = 2},
        {.number = VIEW_BEFORE_BOARD_LATER, .from = BOARD_FROM, .at = BOARD_AT, .zoom = 291, .state = 4},
        {.number = VIEW_RECESS_OPEN, .from = RECESS_FROM, .at = RECESS_AT, .zoom = 235, .state = 2},
    };
    // Short names, so that the exchanged places stand out in the rows below.
    constexpr u8 U = VIEW_COURT_OPEN, L = VIEW_BEFORE_BOARD_LATER, R = VIEW_RECESS_OPEN;
    // One row for each state from 1 to 6, and in a row the place gives the asked view, counted
    // from 1. In state 5, asking for 4 gives U, 5 gives R and 10 gives L. States 1 and 3 have
    // empty rows: the weight is not drawn by the room, so no picture changes for it. A new view
    // needs a place in every filled row.
    room.viewMaps = {{},
                     {1, 2, 3, U, R, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18},
                     {},
                     {1, 2, 3, 4, 5, 6, 7, 8, 9, L, 11, 12, 13, 14, 15, 16, 10, 18},
                     {1, 2, 3, U, R, 6, 7, 8, 9, L, 11, 12, 13, 14, 15, 16, 10, 18},
                     {1, 2, 3, 4, 5, 6, 7, 8, 9, L, 11, 12, 13, 14, 15, 16, 10, 18}};
    // At a line of z the first view belongs to the north side, at a line of x to the west side.
    // The ordinary numbers are enough here, since viewMaps exchanges them by state.
    changeViewAtZ(room, 3640, 0, 1550, VIEW_CORNER, VIEW_ENTRANCE);
    changeViewAtX(room, 2400, 3640, 6360, VIEW_CORNER, VIEW_NORTH_HALL);
    changeViewAtX(room, 5720, 3640, 6360, VIEW_NORTH_HALL, VIEW_COURT);
    changeViewAtZ(room, 6360, 6400, 7700, VIEW_RECESS, VIEW_COURT);
    changeViewAtZ(room, 2940, 5720, 8390, VIEW_COURT, VIEW_CROSSING);
    changeViewAtX(room, 9200, 200, 2940, VIEW_CROSSING, VIEW_WING);
    changeViewAtZ(room, 300, 5720, 8390, VIEW_CROSSING, VIEW_SOUTH_HALL);
    changeViewAtZ(room, -3000, 4850, 9250, VIEW_SOUTH_HALL, VIEW_BEFORE_BOARD);
}

// --- What is said

void _addTexts(RoomPlan& room) {
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_BOARD,
        "Fifteen tiles and a gap. Worn marks: 1 to 4\nonce stood in a line that rises to the right,\nand the "
        "last "
        "field was empty.");
    say(room, CAPTION_BESIDE_IT, "Sandstone. All the wear is on the tiles.");
    say(room, CAPTION_FAR_DOOR, "A bolt, behind the wall. That was the east\nwing.");
    say(room, CAPTION_SHUT,
        "No handle, no lock. Chains lead from it into\nthe wall, toward the hall in the south.");
    say(room, CAPTION_STONE,
        "\"1 climbs to 4, from the lowest field on the\nleft to the highest on the right. Leave the\nlast "
        "one to "
        "the dark.\"");
    say(room, CAPTION_STATUE, "Its twin hangs under the ceiling, on one\nchain.");
    // The first row has no key; the other two are tied to the thing on the step. The strokes add
    // up to 6, 2, 3 and 5, and CAPTION_DEAD tells the same counts, so the two texts must change
    // together.
    say(room, CAPTION_SLAB,
        {kesraSays(
             "Signs in the wall. One stroke, six times.\nTwo strokes, twice. Three, three times.\nFour, five "
             "times."),
         kesraSays("It still lies on the step.", {.key = 1, .actionId = THING_UNDER_SLAB}),
         kesraSays("Somebody has left an offering. Behind it\nthere are signs in the wall.",
                   {.key = 2, .actionId = THING_UNDER_SLAB})});
    say(room, CAPTION_MURAL, "People carry light up a hill. Something\nwaits at the top.");
    say(room, CAPTION_DEAD,
        "The tiles don't move any more. Below them,\nstrokes: one six times, two twice, three\nthree times, "
        "four "
        "five times.");
    say(room, CAPTION_STONE_LATER, "\"1 climbs to 4.\" It has let me through\nonce. That will do.");

    // Hands the board to the room's own code under ACTION_BOARD instead of showing a text. The
    // spot lies before the stone, whose front is at z -4690.
    room.actions.push_back({.middle = {BOARD.x, -4200},
                            .width = 1100,
                            .depth = 1000,
                            .control = DIRECTION_ACTION_ROOM,
                            .parameter0 = ACTION_BOARD,
                            .facing = 2048});
    // The stone and the slab go to the room because they have more than one text; the statue and
    // the mural show the one they name.
    addLook(room, {STONE.x, 5950}, 1100, 800, CAPTION_STONE, 0, TO_ROOM);
    addLook(room, {STATUE.x + 150, STATUE.z + 850}, 1100, 800, CAPTION_STATUE, 2048);
    addLook(room, {800, 5900}, 1100, 800, CAPTION_MURAL, 0);
    // Lies behind the slab, so it exists just in the states in which the slab is up.
    addLook(room, {RECESS.x, 6950}, 1000, 700, CAPTION_SLAB, 0, TO_ROOM).states = IS_OPEN;
    addThings(room,
              {{.number = THING_UNDER_SLAB, .kind = INVENTORY_ITEM_MP_BOOST_2, .at = {RECESS.x, 7450}}});
}

RoomPlan _shrine() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::VerdanceShrine};
    // The order of the points numbers the walls for the doors, so a point added before the
    // twentieth shifts WALL_OF_PLANT or WALL_OF_SAVANNA.
    room.outline = {{0, -600},     {0, 6360},     {6400, 6360},  {6400, 7560},  {7700, 7560},
                    {7700, 6360},  {8390, 6360},  {8390, 2940},  {12200, 2940}, {12200, 200},
                    {8390, 200},   {8390, -1900}, {9250, -1900}, {9250, -5150}, {4850, -5150},
                    {4850, -1900}, {5720, -1900}, {5720, 3640},  {1550, 3640},  {1550, -600}};
    room.height = HEIGHT;
    room.floorSurface = 2;
    room.floor = FLOOR;
    room.walls = WALLS;
    room.ceiling = CEILING;
    room.wainscot = 420;
    room.wainscotFinish = {.color = color(120, 92, 60)};
    room.ambient = {0.15f, 0.13f, 0.1f};
    // Both doors sit in the middle of their wall: 775 of 1550 and 1370 of 2740. Entry 1 leads to
    // entry 2 of the savanna, whose gate names entry 1 here; the pair has to stay matched.
    room.doors = {{.wall = WALL_OF_SAVANNA,
                   .at = 775,
                   .entry = 1,
                   .toArea = area::VerdanceSavannaZone,
                   .toEntry = 2,
                   .view = VIEW_ENTRANCE,
                   .departureSound = 0x55150002,
                   .arrivalSound = 0x55150003,
                   .leaf = BRONZE,
                   .frame = CARVED},
                  {.wall = WALL_OF_PLANT,
                   .at = 1370,
                   .entry = 2,
                   .toArea = area::VerdancePowerPlant1,
                   .toEntry = 1,
                   .view = VIEW_WING,
                   .mapFlagId = GAME_FLAG_MAP_MARK_SHRINE_POWER_PLANT_1,
                   .departureSound = 0x55150002,
                   .arrivalSound = 0x55150003,
                   .leaf = BRONZE,
                   .frame = CARVED}};
    _lightBowls(room);
    _furnish(room);
    _addViews(room);
    _addTexts(room);
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_556_RIFLE_ROUND},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
                    {.variant = 2, .items = {INVENTORY_ITEM_RECOVERY_2}},
                    {.variant = 3, .items = {INVENTORY_ITEM_BUCKSHOT}}};
    return room;
}
const RoomContent _gShrine(_shrine);

// --- What comes down from the ceiling

constexpr u32 STONE_COLOR = hide(196, 164, 112), STONE_DARK = hide(126, 100, 66);

// Its foot is at y 0 and up is negative. It stands 900 high and 800 wide, so the unseen block of
// 820 by 820 by 900 in _furnish encloses it.
Figure _weight() {
    return {{0,
             {},
             joined({box({0, -860, 0}, {300, 40, 300}, STONE_DARK),
                     box({0, -430, 0}, {400, 400, 400}, STONE_COLOR),
                     box({0, -20, 0}, {330, 20, 330}, STONE_DARK)})}};
}
// The box takes half sizes: 380, 250, 380 make the foot of 760 by 500 by 760 that _addStatue
// draws. If the two differ, the statue changes shape when the room's own picture takes over.
Figure _statue() {
    return {{0,
             {},
             joined({ball({0, -1530, 0}, {250, 250, 250}, STONE_COLOR, 10),
                     tube({{{0, -1400, 0}, 270, 270}, {{0, -500, 0}, 270, 270}}, STONE_COLOR, {.sides = 10}),
                     box({0, -250, 0}, {380, 250, 380}, STONE_COLOR)})}};
}
const FigureContent _gThings[] = {{"verdance_shrine_model_049E8", _weight},
                                  {"verdance_shrine_model_04C6C", _statue}};

std::vector<SavedGame> _makeGames() {
    return {savedIslandFight("woods", "the shrine",
                             placeIn(STAGE_VERDANCE, area::VerdanceShrine, {.view = VIEW_ENTRANCE}),
                             INVENTORY_ITEM_MP5A5, {GAME_FLAG_SAVANNA_TO_SHRINE_SCENE})};
}
const SavedGameContent _gGames(_makeGames);

/// Its doors; a tile slides; the mechanism; a far bolt; the weight, which sinks back, and the statue.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // The numbers have gaps and are what the sounds are called by, so they must not be closed up.
    // Sounds 9 and 11 begin with a silence, 340 and 260, before the blow lands.
    return roomSounds(STAGE_VERDANCE, area::VerdanceShrine,
                      {{2, growl(120, 520)},
                       {3, thud(70, 420)},
                       {6, growl(300, 150) + later(130, clack(420))},
                       {7, growl(80, 900) + later(850, thud(55, 320))},
                       {8, clang(150, 700) + later(420, growl(95, 900))},
                       {9, later(340, thud(38, 900) + clang(110, 500))},
                       {10, growl(70, 1300)},
                       {11, later(260, thud(34, 1100) + clang(90, 700))}});
});

} // namespace
