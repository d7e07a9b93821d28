// The foot of the water tower, by day and by night: a way round a walled court, and in that one a shaft that
// leads up to the tank. Only a gap in the east joins them, and by day a block shuts it.
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/figures/kit/shapes.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/ground/barriers.h"
#include "discmake/content/rooms/kit/ground/room_mesh.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/saltreach_water_tower/tower_court.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <tuple>

namespace {

// The numbers of the plan: x grows to the east, z to the north, and y downwards, so that heights
// are negative wherever y is written out.
constexpr float WEST = -5500, EAST = 5500, SOUTH = -6000, NORTH = 5000;
constexpr float INNER_WEST = -3150, INNER_EAST = 3350, INNER_SOUTH = -3150, INNER_NORTH = 3150;
constexpr float THICK = 150, WALL = 3200; // of the walls between them
constexpr float GAP = 900;                // to either side of the middle
constexpr float SHAFT_EAST = -1200, SHAFT_SOUTH = 1400;
// The block stops 10 short of the wall's inner face at 3200, so it slides along the wall without
// sharing its plane. BLOCK_WAY is twice GAP: shut, the block reaches from z -900 to 900, and open
// from 900 to 2700, which leaves the whole gap free.
constexpr float BLOCK_WEST = 2850, BLOCK_EAST = INNER_EAST - THICK - 10, BLOCK_WAY = 1800;
constexpr float BLOCK_ORIGIN = 3100; // of its model, in the game
constexpr s32 PIECES = 6;            // of the block: each has a depth of its own
// On the outer side of the west wall, so from here to the gap in the east one has to go round the
// court.
constexpr PlanPoint MECHANISM = {INNER_WEST, 2000};
constexpr float LAMP_ABOVE = 1480, LAMP_SIZE = 66; // of the mechanism
constexpr PlanPoint LAMP_AT = {MECHANISM.x - 140, MECHANISM.z - 130};

enum Action : u8 { ACTION_FIRST_STEP = 1, ACTION_GOAL };
// The numbers leave holes, and CAPTIONS, one past the last, is the size that holds them. A new
// caption with a higher number has to stand before it.
enum Caption : u8 {
    CAPTION_ENTRANCE = 1,
    CAPTION_CAP,
    CAPTION_BLOCK,
    CAPTION_TOWER,
    CAPTION_KITCHEN_LOCKED = 6,
    CAPTION_MECHANISM,
    CAPTION_KITCHEN_OPENS = 10,
    CAPTION_NOT_YET = 40,
    CAPTIONS,
};
constexpr u8 VIEW_GAP = 14, VIEW_MECHANISM = 19, VIEW_TOWER = 20, BATCH_LAMP = 1;

constexpr Finish CONCRETE = {
    .pattern = Pattern::PANELS, .color = color(150, 140, 124), .other = color(96, 88, 78), .size = 1300};
constexpr Finish STAINED = {
    .pattern = Pattern::TILES, .color = color(136, 124, 106), .other = color(94, 84, 72), .size = 1600};
constexpr Finish RUST = {.color = color(116, 66, 40), .gloss = 0.1f};
constexpr Finish STEEL = {.color = color(104, 100, 94), .gloss = 0.25f};
constexpr Finish TANK = {
    .pattern = Pattern::PANELS, .color = color(156, 120, 92), .other = color(96, 66, 48), .size = 1500};
constexpr Finish BOX = {.pattern = Pattern::PANELS,
                        .color = color(176, 140, 52),
                        .other = color(60, 54, 44),
                        .size = 420,
                        .gloss = 0.2f};
constexpr Finish DARK_GLASS = {.color = color(34, 46, 40), .gloss = 0.5f};
constexpr Finish GREEN_LAMP = {.pattern = Pattern::GLOW, .color = color(96, 226, 120)},
                 LAMPS_MIDDLE = {.pattern = Pattern::GLOW, .color = color(222, 255, 226)},
                 LIT_BOX = {.pattern = Pattern::GLOW, .color = color(142, 124, 44)},
                 LIT_MORE = {.pattern = Pattern::GLOW, .color = color(140, 140, 54)},
                 LIT_MOST = {.pattern = Pattern::GLOW, .color = color(138, 164, 70)};
constexpr Finish CRATE = {
    .pattern = Pattern::PLANKS, .color = color(128, 98, 64), .other = color(74, 56, 38), .size = 200};

// --- The tower: its legs, the pipe in the middle, the walls and the shaft

constexpr PlanPoint CRATE_AT = {2300, -2700}, PIPE = {1000, 0};
constexpr PlanPoint BOX_BY_DOOR = {-4400, SOUTH + 260};

} // namespace

// Adds props and nothing else, counted from the court's own ground. The tank's town uses it as
// well and moves every prop down, so whatever is added here is also seen from the deck.
void putUpTower(RoomPlan& room) {
    const auto add = [&room](float west, float east, float south, float north, float height,
                             const Finish& finish) {
        room.props.push_back(
            block((west + east) / 2, (south + north) / 2, east - west, north - south, height, finish));
    };
    add(INNER_WEST, INNER_WEST + THICK, INNER_SOUTH, INNER_NORTH, WALL, STAINED);
    add(INNER_WEST, INNER_EAST, INNER_SOUTH, INNER_SOUTH + THICK, WALL, STAINED);
    add(INNER_WEST, INNER_EAST, INNER_NORTH - THICK, INNER_NORTH, WALL, STAINED);
    add(INNER_EAST - THICK, INNER_EAST, INNER_SOUTH, -GAP, WALL, STAINED);
    add(INNER_EAST - THICK, INNER_EAST, GAP, INNER_NORTH, WALL, STAINED);
    // As high as the walls round it, and set against their inner faces in the north-west corner.
    add(INNER_WEST + THICK, SHAFT_EAST, SHAFT_SOUTH, INNER_NORTH - THICK, WALL, CONCRETE);
    // Four legs carry the tank, and a pipe comes down from it.
    constexpr float LEG = 170, HIGH = 9000;
    for (const PlanPoint at : {PlanPoint{-2800, -2800}, {3000, -2800}, {3000, 2800}}) {
        room.props.push_back(pillar(at.x, at.z, LEG, HIGH, STEEL));
    }
    // The fourth leg would stand inside the shaft. It starts on the shaft's roof at 3200 instead
    // and is shorter by as much, so it ends at 9000 like the other three.
    room.props.push_back(pillar(-2800, 2800, LEG, HIGH - WALL, STEEL, {.above = WALL, .blocks = false}));
    room.props.push_back(pillar(PIPE.x, PIPE.z, 480, HIGH, RUST));
    room.props.push_back(pillar(PIPE.x, PIPE.z, 620, 260, CONCRETE));
    // The tank starts at 8200 and the legs and the pipe end at 9000, so they reach 800 into it and
    // no gap shows from below.
    room.props.push_back(pillar(100, 0, 3900, 3000, TANK, {.above = 8200, .blocks = false}));
    // Medicine, where the last fight is
    room.props.push_back(block(CRATE_AT.x, CRATE_AT.z, 700, 420, 480, CRATE));
    // Lies on the crate, whose height is 480.
    room.props.push_back(
        block(CRATE_AT.x + 60, CRATE_AT.z, 260, 200, 130, RUST, {.above = 480, .blocks = false}));
    // What fells them, before the first fight
    room.props.push_back(block(BOX_BY_DOOR.x, BOX_BY_DOOR.z, 460, 340, 330, BOX));
    // The mechanism: a box on the wall, a lever, and a lamp
    const auto onWall = [&](float z, float deep, float wide, float above, float high, const Finish& finish) {
        // The back is on the wall's outer face and the thing stands out to the west by its depth.
        // The lever, 240 deep, therefore shows before the box, which is 130.
        room.props.push_back(
            block(INNER_WEST - deep / 2, z, deep, wide, high, finish, {.above = above, .blocks = false}));
    };
    onWall(MECHANISM.z, 130, 620, 800, 900, BOX);
    onWall(MECHANISM.z + 120, 240, 60, 1020, 340, RUST);
    // The lamp's middle is 10 before the box's front, so about half of the globe is sunk into the
    // box.
    room.props.push_back(
        globe(LAMP_AT.x, LAMP_AT.z, LAMP_SIZE, DARK_GLASS, {.above = LAMP_ABOVE, .blocks = false}));
    onWall(MECHANISM.z, 60, 90, 0, 800, RUST);
}

namespace {

// --- Views. Each part of the way round is seen from the next one. The game counts on 3, 5, 7 and 8, where
// the chasers' and her ways lead, on 9 and 18 within, and on 14 and 19.

struct Numbers {
    // The same places have other view numbers by day and by night. Cameras and lines are written
    // once, against these names, and each plan passes its own set.
    u8 southWest, southEast, eastSouth, eastNorth, northEast, northWest, westNorth, westSouth;
    u8 courtEast, courtWest, courtNorth; // the pipe hides from each what another one sees
};
// Filled in by position, in the order of the fields. Two numbers swapped here would still compile
// and show the wrong side: westSouth, for one, is 5 by day and 3 by night.
constexpr Numbers BY_DAY = {4, 3, 6, 8, 2, 1, 7, 5, 9, 18, 10},
                  BY_NIGHT = {4, 2, 10, 7, 1, 5, 6, 3, 9, 11, 8};

void _addViews(RoomPlan& room, const Numbers& n) {
    const auto add = [&room](u8 number, PlanPoint from, PlanPoint at, s32 zoom) {
        room.views.push_back(
            {.number = number, .from = {from.x, -2950, from.z}, .at = {at.x, -300, at.z}, .zoom = zoom});
    };
    // Each camera stands in one half of a side and looks into the other: this one is at x 1900 and
    // shows the west.
    add(n.southWest, {1900, -4100}, {-3300, -4700}, 225);
    add(n.southEast, {-1900, -4100}, {3300, -4700}, 225);
    add(n.eastSouth, {4100, 1500}, {4600, -3700}, 225);
    add(n.eastNorth, {4100, -2500}, {4600, 2700}, 225);
    add(n.northEast, {-1900, 3800}, {3300, 4200}, 225);
    add(n.northWest, {1900, 3800}, {-3300, 4200}, 225);
    add(n.westNorth, {-4000, -1900}, {-4500, 3100}, 225);
    add(n.westSouth, {-4000, 1900}, {-4500, -3400}, 235);
    room.views.push_back(
        {.number = n.courtEast, .from = {-434, -1900, -2950}, .at = {1878, -14, -793}, .zoom = 180});
    room.views.push_back(
        {.number = n.courtWest, .from = {1950, -1700, -2230}, .at = {-590, -330, -1305}, .zoom = 190});
    room.views.push_back(
        {.number = n.courtNorth, .from = {3150, -1900, 380}, .at = {766, -119, 2381}, .zoom = 186});
    // The view along the east side changes at z -500, which is within the gap. That is why the
    // gap's line is cut there into two, with the same view inside and different ones outside.
    constexpr float MIDDLE_OF_SOUTH = 0, MIDDLE_OF_EAST = -500;
    // Left and right are as seen when going from .from to .to, so turning a line round swaps its
    // views. The last three begin at the pipe's rim: (1350, 330) is 350 and 330 from its middle,
    // which makes 481, and its radius is 480. Nobody can slip past between line and pipe without a
    // change of view.
    room.boundaries = {
        {.from = {MIDDLE_OF_SOUTH, SOUTH},
         .to = {MIDDLE_OF_SOUTH, INNER_SOUTH},
         .left = n.southWest,
         .right = n.southEast},
        {.from = {EAST, SOUTH}, .to = {INNER_EAST, INNER_SOUTH}, .left = n.southEast, .right = n.eastSouth},
        {.from = {INNER_EAST, MIDDLE_OF_EAST},
         .to = {EAST, MIDDLE_OF_EAST},
         .left = n.eastNorth,
         .right = n.eastSouth},
        {.from = {INNER_EAST, -GAP},
         .to = {INNER_EAST, MIDDLE_OF_EAST},
         .left = n.courtEast,
         .right = n.eastSouth},
        {.from = {INNER_EAST, MIDDLE_OF_EAST},
         .to = {INNER_EAST, GAP},
         .left = n.courtEast,
         .right = n.eastNorth},
        {.from = {INNER_EAST, INNER_NORTH}, .to = {EAST, NORTH}, .left = n.northEast, .right = n.eastNorth},
        {.from = {0, INNER_NORTH}, .to = {0, NORTH}, .left = n.northWest, .right = n.northEast},
        {.from = {WEST, NORTH}, .to = {INNER_WEST, INNER_NORTH}, .left = n.northWest, .right = n.westNorth},
        {.from = {WEST, 0}, .to = {INNER_WEST, 0}, .left = n.westNorth, .right = n.westSouth},
        {.from = {WEST, SOUTH}, .to = {INNER_WEST, INNER_SOUTH}, .left = n.westSouth, .right = n.southWest},
        {.from = {PIPE.x, -480}, .to = {300, INNER_SOUTH}, .left = n.courtEast, .right = n.courtWest},
        {.from = {1350, 330}, .to = {INNER_EAST, 1550}, .left = n.courtNorth, .right = n.courtEast},
        {.from = {650, 330}, .to = {SHAFT_EAST, SHAFT_SOUTH}, .left = n.courtWest, .right = n.courtNorth},
    };
}

// --- What is said

void _addTexts(RoomPlan& room) {
    // Makes room for every number first, as the lines below reach captions by index. The numbers
    // without a name stay empty.
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_TOWER,
        {kesraSays("A water tower, in a town without water.\nSomebody keeps it in repair.")});
    say(room, CAPTION_KITCHEN_LOCKED, {kesraSays("Whoever worked up there had a key.")});
    say(room, CAPTION_KITCHEN_OPENS, {kesraSays("The saloon's key. It turns.")});
    say(room, CAPTION_NOT_YET, {kesraSays("Not before I know that nobody follows me\nup there.")});
    // By where the block is
    const CapCommandHead byBlock = {.kind = CAP_COMMAND_BY_FLAG,
                                    .flagLow = GAME_FLAG_WATER_TOWER_MECHANISM_STATE};
    // The flag's value picks the text by its key. 0 and 1 share one text, 2 is the block while it
    // is open for a time, and 3 the block that stays out.
    room.captions[CAPTION_BLOCK].head = byBlock;
    for (const u8 state : {u8{0}, u8{1}}) {
        room.captions[CAPTION_BLOCK].texts.push_back(
            kesraSays("Solid concrete, and no handle on this\nside. The tank must have a switch, too.",
                      {.key = state}));
    }
    room.captions[CAPTION_BLOCK].texts.push_back(kesraSays("Open. Not for long.", {.key = 2}));
    room.captions[CAPTION_BLOCK].texts.push_back(
        kesraSays("The block stays out now. I can come and\ngo as I like.", {.key = 3}));
    room.captions[CAPTION_MECHANISM] = {
        .head = {.kind = CAP_COMMAND_BY_FLAG, .flagLow = GAME_FLAG_WATER_TOWER_MECHANISM_STATE}};
    // As with the block, 0 and 1 read alike, so both keys need an entry of their own.
    for (const u8 state : {u8{0}, u8{1}}) {
        room.captions[CAPTION_MECHANISM].texts.push_back(
            {.text =
                 "The block in the east slides out, and comes\nback by itself.\n[10:Run for it] [9:Not yet]",
             .key = state,
             .speaker = CAPTION_KESRA});
    }
    room.captions[CAPTION_MECHANISM].texts.push_back(
        {.text = "It is running. So should I.", .key = 2, .speaker = CAPTION_KESRA});
    room.captions[CAPTION_MECHANISM].texts.push_back(
        {.text = "It is stuck. The block stays out.", .key = 3, .speaker = CAPTION_KESRA});
}

// The place lies before the mechanism, from x -4200 to -3200, and 1024 faces her east towards the
// wall. The caller gives the number: 9 by day, where the room's code has to find it, and -1 by
// night.
void _addMechanism(RoomPlan& room, s32 number) {
    PlanAction& place =
        addLook(room, {MECHANISM.x - 550, MECHANISM.z}, 1000, 1200, CAPTION_MECHANISM, 1024, TO_ROOM);
    // Added to what addLook has set, which must stay.
    place.control |= DIRECTION_CONTROL_OUTSIDE_BATTLE;
    place.number = number;
}

// What day and night have in common. It makes the room anew, so the callers add their own things
// to its result.
RoomPlan _room(u8 stage, const Numbers& numbers) {
    RoomPlan room = {.stage = stage, .area = area::SaltreachWaterTower};
    // The order of the corners numbers the walls: 0 west, 1 north, 2 east, 3 south. Doors count
    // .at from a wall's first corner, so EAST + 2620 on wall 3 is x -2620.
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    // The front of the shaft, which follows the outline as wall 4 and holds the third door.
    room.innerWalls = {{{INNER_WEST + THICK, SHAFT_SOUTH}, {SHAFT_EAST, SHAFT_SOUTH}}};
    // The lamp over the first door is the game's.
    room.doors = {{.wall = 3, .at = EAST + 2620, .entry = 1, .view = numbers.southWest},
                  {.wall = 1, .at = 2500, .entry = 2, .view = numbers.northWest},
                  {.wall = 4, .at = 1250, .entry = 3, .view = numbers.courtWest},
                  {.wall = 0, .at = 9000, .entry = 4, .view = numbers.westNorth}};
    putUpTower(room);
    _addViews(room, numbers);
    _addTexts(room);
    return room;
}

// The same two things with the same numbers by day and by night. The medicine lies at z -2450, 40
// before the north side of its crate, where it can be reached.
void _addSupplies(RoomPlan& room) {
    addThings(room, {{.number = 52,
                      .kind = INVENTORY_ITEM_9MM_HYDRA,
                      .at = BOX_BY_DOOR,
                      .text = "Hollow rounds, more than I can carry.\nSomebody was in a hurry.",
                      .state = AREA_OBJECT_SUPPLY,
                      .reach = 650},
                     {.number = 53,
                      .kind = INVENTORY_ITEM_RECOVERY_2,
                      .at = {CRATE_AT.x, CRATE_AT.z + 250},
                      .text = "Medicine.",
                      .reach = 500}});
}

// --- By day: what moves, and the walls that move with it

const std::string TABLES = "room/saltreach_water_tower/_gSaltreachWaterTowerCollision0";

/// From either side. The faces count corners as the mesh does, which begins with these.
void _addBlock(RoomPlan& room) {
    // In the normals 4096 stands for one. TOP is negative because y grows downwards.
    constexpr s16 ONE = 4096, TOP = static_cast<s16>(-WALL);
    constexpr s16 FACES[] = {static_cast<s16>(BLOCK_EAST), static_cast<s16>(BLOCK_WEST)};
    // Eight corners, four for the east face and then four for the west one, each with the upper
    // two first. The order has to agree with the normals and the faces below, which refer to the
    // corners by index.
    const auto cornersAt = [&](float moved) {
        std::vector<SVECTOR> corners;
        for (const s16 x : FACES) {
            // Turns the west face's direction round, so that it looks the other way: with moved 0
            // the east face runs from -900 to 900, and the west one from 900 to -900.
            const float side = x == FACES[0] ? GAP : -GAP;
            const s16 from = static_cast<s16>(moved - side), to = static_cast<s16>(moved + side);
            corners.insert(corners.end(),
                           {{x, TOP, from, 0}, {x, TOP, to, 0}, {x, 0, from, 0}, {x, 0, to, 0}});
        }
        return bytesOf(corners);
    };
    room.tables[TABLES + "45F8"] = bytesOf(std::vector<SVECTOR>{{ONE, 0, 0, 0}, {-ONE, 0, 0, 0}});
    // The corners with the gap shut, and in the next table with the block out of the way. Both
    // have the same order, so one list of faces serves for either.
    room.tables[TABLES + "4648"] = cornersAt(0);
    room.tables[TABLES + "4608"] = cornersAt(BLOCK_WAY);
    // Corners 0 to 3 go with the normal to the east, 4 to 7 with the one to the west.
    room.tables[TABLES + "4688"] =
        bytesOf(std::vector<WorldCollisionGridFace>{{.vertexIndices = {0, 1, 2, 3}, .normalIndex = 0},
                                                    {.vertexIndices = {4, 5, 6, 7}, .normalIndex = 1}});
    room.patch = {.normals = 4, .vertices = 16, .faces = 4};
}
/// Round the cap, where it lies.
void _addCap(RoomPlan& room) {
    // Both ends lie on the west wall's inner face at x -3000, so line and wall together close a
    // triangle round the cap.
    addBarrier(room, {TABLES + "4550", TABLES + "45A0", TABLES + "45E0"},
               {.line = {{-3000, -650}, {-1830, 0}, {-3000, 650}}, .height = 1200, .behind = {2, 8, 2}});
}

} // namespace

// Moving camera and target down by the same amount gives the same picture of the town's tower from
// the tank as of the real one from its court.
PlanView viewOfCourtsBlock(u8 number, float below) {
    return {
        .number = number, .from = {5300, below - 2500, 350}, .at = {3000, below - 1150, 150}, .zoom = 165};
}

// Stands where the wall north of the gap is, from z 900 to 2760, and so beyond the open block's
// end at 2700. It is two slabs, from 30 to 2620 and from there to 3220. They are neither seen nor
// in anybody's way and serve just to cover.
void coverCourtsBlock(RoomPlan& room, u8 view, float below) {
    constexpr float END = GAP + BLOCK_WAY + 60, HIGH = WALL + 20, TOP = 600, ABOVE_ROAD = 30;
    // The slabs reach 200 further east than the wall, which brings their middles 100 nearer to the
    // camera.
    constexpr float WEST_SIDE = INNER_EAST - THICK, NEARER = 200;
    for (const auto& [above, height] : {std::pair{ABOVE_ROAD, HIGH - TOP - ABOVE_ROAD}, {HIGH - TOP, TOP}}) {
        room.props.push_back(
            block(WEST_SIDE + (THICK + NEARER) / 2, (GAP + END) / 2, THICK + NEARER, END - GAP, height,
                  STAINED, {.above = above - below, .blocks = false, .isSeen = false, .coverIn = view}));
    }
}

namespace {

/// The block and the cap are taller than she is: what stands before them covers more than it does by itself.
void _coverThings(RoomPlan& room) {
    // Works on a copy of the prop, so whatever it is given neither blocks nor shows, and just
    // covers in its view.
    const auto cover = [&room](PlanProp prop) {
        prop.blocks = prop.isSeen = false;
        room.props.push_back(prop);
    };
    coverCourtsBlock(room, VIEW_GAP);
    // The pipe stands in the middle of the court, so each of the three views there needs a cover
    // of its own. As high as the walls is enough for this.
    for (const u8 view : {BY_DAY.courtEast, BY_DAY.courtWest, BY_DAY.courtNorth}) {
        cover(pillar(PIPE.x, PIPE.z, 480, WALL, RUST, {.coverIn = view}));
    }
}

// The model's first axis runs along the gap, and its third one is the room's x less BLOCK_ORIGIN:
// the block's middle at 3020 becomes -80. The height is negative, as y grows downwards.
Figure _block() {
    constexpr u32 GREY = metal(132, 126, 114), EDGE = metal(170, 130, 48);
    constexpr float HALF = (BLOCK_EAST - BLOCK_WEST) / 2,
                    ASIDE = (BLOCK_EAST + BLOCK_WEST) / 2 - BLOCK_ORIGIN, HIGH = WALL - 160, TOP = 280;
    Solid block;
    for (s32 piece = 0; piece != PIECES; piece++) {
        // Six pieces of 300, with their middles at -750, -450 and so on up to 750, fill the gap
        // from -900 to 900.
        const float half = GAP / PIECES, at = (2 * static_cast<float>(piece) + 1) * half - GAP;
        // A coloured band on top, from 2760 to 3040, that stands out by 6, and the grey body below
        // it.
        const Solid whole =
            joined({box({at, -HIGH + TOP / 2, ASIDE}, {half, TOP / 2, HALF + 6}, EDGE),
                    box({at, (TOP - HIGH) / 2, ASIDE}, {half, (HIGH - TOP) / 2, HALF}, GREY)});
        // Drops the faces where two pieces meet: they look along the first axis and do not lie at
        // either end of the block. The two ends, at 900 and -900, stay.
        std::ranges::copy_if(whole, std::back_inserter(block), [](const Face& face) {
            const bool isBetweenPieces =
                std::abs(face.normals[0].x) > 0.9f && std::abs(face.at[0].x) < GAP - 1;
            return !isBetweenPieces;
        });
    }
    return {{0, {}, block}};
}
// Rings from the knob at the top down to the rim, with y growing downwards. The first and the last
// have radius 0, which closes the shape above and below.
Figure _cap() {
    constexpr u32 TIN = metal(126, 96, 72), RIM = metal(92, 66, 48);
    return {{0,
             {},
             joined({tube({{{0, -330, 0}, 0, 0},
                           {{0, -330, 0}, 90, 90},
                           {{0, -200, 0}, 120, 120},
                           {{0, -190, 0}, 330, 330},
                           {{0, 60, 0}, 600, 600}},
                          TIN, {.sides = 14}),
                     tube({{{0, 60, 0}, 620, 620}, {{0, 180, 0}, 620, 620}, {{0, 180, 0}, 0, 0}}, RIM,
                          {.sides = 14})})}};
}
// Tower and tank each have a model of the block under a name of their own, and both get the same
// figure.
const FigureContent _gThings[] = {{"_gSaltreachWaterTowerSaltreachWaterTankModel020D4", _block},
                                  {"_gSaltreachWaterTankModel020D4", _block},
                                  {"_gSaltreachWaterTowerModel03D14", _cap}};

/// What it lights on the box, row by row a disc; the lamp, and its bright middle
void _lightLamp(RoomPlan& room) {
    // Each part carries the same batch and covers in the mechanism's view, so the light belongs
    // together as one thing, apart from the dark lamp in the scenery.
    const PropStyle lit = {.blocks = false, .coverIn = VIEW_MECHANISM, .batch = BATCH_LAMP};
    // Smaller discs are brighter and stand out further. The box is 130 deep and they are 131, 132
    // and 133, so each lies just before the one under it.
    for (const auto& [radius, deep, finish] :
         {std::tuple{118.0f, 131.0f, LIT_BOX}, {98.0f, 132.0f, LIT_MORE}, {84.0f, 133.0f, LIT_MOST}}) {
        constexpr float ROW = 12;
        // The width of a row is the circle's chord at its middle. For radius 118 the rows go from
        // -112 to 116; up stays below the radius, so the root is never taken of a negative number.
        for (float up = -radius + ROW / 2; up < radius; up += ROW) {
            PropStyle row = lit;
            // The row's lower edge, as up is its middle.
            row.above = LAMP_ABOVE + up - ROW / 2;
            room.props.push_back(block(MECHANISM.x - deep / 2, LAMP_AT.z, deep,
                                       2 * std::sqrt(radius * radius - up * up), ROW, finish, row));
        }
    }
    const auto shine = [&](float x, float radius, const Finish& finish) {
        PropStyle ball = lit;
        ball.above = LAMP_ABOVE;
        room.props.push_back(globe(x, LAMP_AT.z, radius, finish, ball));
    };
    // Wider by 4 than the dark globe, so it encloses that one. The bright middle reaches 78 to the
    // west and so comes out of these 70.
    shine(LAMP_AT.x, LAMP_SIZE + 4, GREEN_LAMP);
    shine(LAMP_AT.x - 38, 40, LAMPS_MIDDLE);
}

// Starts from the common room and appends what is there just by day: the sliding block, the cap
// with its barrier, the covers, the lit lamp, and the strips that start something when she steps
// on them.
RoomPlan _byDay() {
    RoomPlan room = _room(STAGE_SALTREACH, BY_DAY);
    _addBlock(room);
    _addCap(room);
    _coverThings(room);
    // The sun, as the walls let it in
    for (const PlanPoint at : {PlanPoint{-4300, -4400}, {4400, -4400}, {4400, 4000}, {-4300, 4000}, {0, 0}}) {
        addLight(room, at, 4300, color(255, 236, 200), 0.85f, 2600, 8200);
    }
    room.views.push_back(viewOfCourtsBlock(VIEW_GAP));
    room.views.push_back({.number = VIEW_MECHANISM,
                          .from = {MECHANISM.x - 1500, -1650, MECHANISM.z - 700},
                          .at = {MECHANISM.x, -1230, MECHANISM.z},
                          .zoom = 240});
    room.views.push_back(
        {.number = VIEW_TOWER, .from = {-4700, -900, -4200}, .at = {-1200, -5200, -600}, .zoom = 170});
    _lightLamp(room);
    // The room's code switches three of these places on and off by their numbers.
    const auto strip = [&room](PlanPoint middle, float width, float depth, Action action, s32 number) {
        // Works without a button, so it is enough to walk over it.
        room.actions.push_back({.middle = middle,
                                .width = width,
                                .depth = depth,
                                .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                                .parameter0 = action,
                                .number = number});
    };
    // No place is felt while the view changes: she runs a thousand before this one is.
    constexpr float GOAL_ENDS = BLOCK_WEST - 1350;
    // From x 1500 to the east wall's outer face at 3350, and as wide as the gap, so that nobody
    // gets through the gap beside it.
    strip({(GOAL_ENDS + INNER_EAST) / 2, 0}, INNER_EAST - GOAL_ENDS, 2 * GAP, ACTION_GOAL, 6);
    _addMechanism(room, 9);
    // Before the first door, which is at the same x of -2620.
    strip({-2620, -4500}, 1700, 600, ACTION_FIRST_STEP, 20);
    // Also for who keeps to the wall
    constexpr float SOUTHERN = (SOUTH + INNER_SOUTH) / 2;
    // These two reach from the outer wall to the inner one and join the strip before the door
    // without a slit, at x -3470 and -1770. Whichever way she leaves the door, she crosses one of
    // the three.
    strip({-3700, SOUTHERN}, 460, INNER_SOUTH - SOUTH, ACTION_FIRST_STEP, 12);
    strip({-1540, SOUTHERN}, 460, INNER_SOUTH - SOUTH, ACTION_FIRST_STEP, 13);
    // The number is set on the action that addLook returns.
    addLook(room, {2500, 0}, 600, 1500, CAPTION_BLOCK, 1024).number = 10;
    addLook(room, {400, INNER_SOUTH - 450}, 1200, 800, CAPTION_TOWER, 0).number = 11;
    room.captions[CAPTION_ENTRANCE].texts = {kesraSays("Something scrapes behind the corner.", {.view = 4}),
                                             silence(1, 70, 5), silence(2, 50, 5), silence(3, 1)};
    // The picture changes with the words: from the court up to the tower, back, over to where the
    // cap lands, and back again. The texts have to stay in this order.
    room.captions[CAPTION_CAP].texts = {
        kesraSays("Quiet at last.", {.view = 9}),
        silence(1, 45, VIEW_TOWER), // until the cap hangs under the tank
        kesraSays("What was that?", {.view = 9}),
        silence(2, 60, BY_DAY.courtWest), // it lands there
        kesraSays("The tower's cap. I had better not stand\nbelow the rest of it.", {.view = 9}),
        silence(3, 1)};
    _addSupplies(room);
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_9MM_HYDRA},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_2,
                     .isForHardGames = true}};
    return room;
}
const RoomContent _gByDay(_byDay);

// --- By night. Block and cap lie where the day has left them.

RoomPlan _byNight() {
    // The same court with the night's view numbers. What moves by day is plain scenery here, so no
    // collision tables are needed.
    RoomPlan room = _room(STAGE_SALTREACH_NIGHT, BY_NIGHT);
    // From the corner beside the block, where a drum keeps her from walking under it
    room.props.push_back(pillar(2540, 2680, 300, 850, RUST));
    *std::ranges::find(room.views, BY_NIGHT.courtNorth, &PlanView::number) = {
        .number = BY_NIGHT.courtNorth, .from = {2600, -1750, 3110}, .at = {-1700, 1200, -1700}, .zoom = 172};
    // The block in its open place, from z 900 to 2700. As it stands still, it goes right up to the
    // wall, without the 10 of air that it has by day.
    room.props.push_back(block((BLOCK_WEST + INNER_EAST - THICK) / 2, BLOCK_WAY,
                               INNER_EAST - THICK - BLOCK_WEST, 2 * GAP, WALL, CONCRETE));
    room.props.push_back(pillar(-2480, 0, 600, 200, RUST, {.blocks = false}));
    room.props.push_back(pillar(-2480, 0, 330, 200, RUST, {.above = 200, .blocks = false}));
    // The cap is drawn by the two pillars, which block nothing. This unseen box does it for them
    // and reaches from the wall at x -3000 to -1980, narrower than the cap so that she can come
    // close to it.
    room.props.push_back(block(-2490, 0, 1020, 660, 500, RUST, {.isSeen = false})); // so much keeps her off
    _addMechanism(room, -1);
    constexpr u32 MOON = color(150, 178, 232), LAMP = color(255, 206, 140);
    // Where the game lets them flare, each on an arm from the wall behind it
    const struct {
        // The lantern, and the point on the wall straight behind it. The two must agree in x or in
        // z, or the arm below turns into a broad plate.
        PlanPoint at, wall;
    } lanterns[] = {{{-5020, -3120}, {WEST, -3120}},
                    {{-3190, 4630}, {-3190, NORTH}},
                    {{4170, -3710}, {EAST, -3710}},
                    {{4290, 1810}, {EAST, 1810}}};
    for (const auto& [at, wall] : lanterns) {
        addLight(room, at, 3050, LAMP, 0.95f, 900, 5600);
        room.props.push_back(globe(at.x, at.z, 90, {.pattern = Pattern::GLOW, .color = LAMP},
                                   {.above = 3050, .blocks = false}));
        // One of the two distances is 0, so the 40 makes the arm's thickness there and lengthens
        // it in the other direction. At 3140 it lies on top of the globe, whose middle is at 3050
        // and whose radius is 90.
        room.props.push_back(block((at.x + wall.x) / 2, (at.z + wall.z) / 2, std::abs(at.x - wall.x) + 40,
                                   std::abs(at.z - wall.z) + 40, 40, STEEL,
                                   {.above = 3140, .blocks = false}));
    }
    room.props.push_back(block(-2620, SOUTH + 35, 460, 60, 60,
                               {.pattern = Pattern::GLOW, .color = color(220, 226, 230)},
                               {.above = 2130, .blocks = false}));
    // Hangs 400 before the wall, at the x of the first door, to go with the bright bar above it.
    addLight(room, {-2620, SOUTH + 400}, 2100, color(220, 226, 230), 0.6f, 900, 3200);
    addLight(room, {-300, -1300}, 5200, MOON, 0.5f, 900, 9000);
    addLight(room, {1800, 1900}, 5200, MOON, 0.4f, 900, 8000);
    _addSupplies(room);
    // Belongs to variant 2, the one with which the saved game by night starts.
    room.rewards = {{.variant = 2,
                     .items = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_BUCKSHOT},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_2,
                     .isForHardGames = true}};
    return room;
}
const RoomContent _gByNight(_byNight);

// One game for each time of day. Both start in the south-west view, where the first door is, taken
// from the set of numbers that fits the stage.
std::vector<SavedGame> _makeGames() {
    SavedGame run =
        savedFight("desert", "the water tower: a run",
                   placeIn(STAGE_SALTREACH, area::SaltreachWaterTower, {.view = BY_DAY.southWest}),
                   INVENTORY_ITEM_M4A1_RIFLE);
    return {run, savedFight("stalkers", "the water tower by night",
                            placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachWaterTower,
                                    {.view = BY_NIGHT.southWest, .variant = 2}),
                            INVENTORY_ITEM_SP12)};
}
const SavedGameContent _gGames(_makeGames);

/// The kitchen's door; the block grinds out, and back; its motor; the cap breaks loose, and lands.
SoundRows _makeSounds() {
    using namespace sounds;
    // Each row is a sound's number and how it is made; + lays sounds over one another, and later
    // holds one back until the first is under way.
    return {{3, growl(190, 420) + later(250, clack(380))},
            {6, clang(150, 400) + later(300, growl(70, 1000))},
            {7, growl(80, 900) + later(950, thud(46, 600))},
            {8, clack(700)},
            {9, clack(420) + later(160, clang(200, 300))},
            {11, whoosh(900, 200, 800)},
            {12, growl(58, 1300)},
            {13, thud(70, 300)},
            {14, click(900) + later(180, clack(520))},
            {16, thud(40, 900) + later(40, clang(130, 700))}};
}
const SoundBankContent _gSoundsByDay([] {
    return roomSounds(STAGE_SALTREACH, area::SaltreachWaterTower, _makeSounds());
});
// The same rows as by day, so that a number means the same sound in both stages.
const SoundBankContent _gSoundsByNight([] {
    return roomSounds(STAGE_SALTREACH_NIGHT, area::SaltreachWaterTower, _makeSounds());
});

/// Claws on concrete, until they stop.
double _listen(double seconds, bool isRight) {
    // The right ear's noise runs slightly ahead, while loudness goes by the unshifted seconds:
    // both ears hear a scratch at the same moment, but not quite the same noise.
    const double time = seconds + (isRight ? 0.002 : 0.0);
    double level = 0;
    for (const double scratch : {0.2, 0.7, 1.1, 1.8, 2.2, 2.9}) {
        // Each scratch is a bright noise that dies away fast and a quieter, deeper one that lasts
        // longer. After the one at 2.9 no other follows, and it grows still.
        level += 0.3 * noiseAt(time, 2600) * loudnessSince(seconds, scratch, 0.07) +
                 0.15 * noiseAt(time, 480) * loudnessSince(seconds, scratch, 0.12);
    }
    return level;
}
const SceneSoundContent _gScene({STAGE_SALTREACH, area::SaltreachWaterTower, 2, 16, 4, _listen});

} // namespace
