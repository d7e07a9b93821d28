// The woodland path: it winds from the forest to the pyramid under trees through which the light comes green,
// and fords a brook.
#include "discmake/content/rooms/kit/looks/island_woods.h"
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

using namespace island_woods;
using island_park::put;

// The path as a chain of fields, each given as west, east, south, north. Neighbors share an edge,
// such as x = -2300 for START and BEND. The outline, the changes of view and the pictures are all
// taken from them, so a field that is moved takes its neighbor's edge with it or leaves a gap.
constexpr Field START = {-5800, -2300, 5200, 9700}, BEND = {-2300, 2200, 4300, 7000},
                CORNER = {2200, 6200, 5200, 7800}, TO_BROOK = {3400, 6200, 2800, 5200},
                NORTH_BANK = {3400, 6200, 1000, 2800}, SOUTH_BANK = {3400, 6200, -2300, 1000},
                TURN = {3400, 6200, -6200, -2300}, BACK = {-1400, 3400, -5400, -2300},
                END_NORTH = {-6000, -1400, -5400, -3400}, END = {-6000, -2600, -8000, -5400};
// Indices of the outline's corners, counted from 0: edge 11 is the north edge of START, edge 21
// the south edge of END. A corner put in before them shifts both.
enum Wall : u32 { WALL_OF_FOREST = 11, WALL_OF_PYRAMID = 21 };
// In the order of the walk from the forest to the pyramid.
enum View : u8 {
    VIEW_START = 2,
    VIEW_BEND,
    VIEW_CORNER,
    VIEW_TO_BROOK,
    VIEW_NORTH_BANK,
    VIEW_SOUTH_BANK,
    VIEW_TURN,
    VIEW_BACK,
    VIEW_END,
};
// The floor has the first unless a bank says otherwise. Their order is that of room.footsteps in
// _path.
constexpr s16 SURFACE_GROUND = 2, SURFACE_BROOK = 3;

// The brook. Where its water ends the banks are just as high.
constexpr float BED = -340, WATER = -140, BED_SOUTH = 170, BED_NORTH = 1830, BANK = 800;

constexpr Finish FLOOR = {
    .pattern = Pattern::LEAVES, .color = color(84, 104, 52), .other = color(42, 56, 28), .size = 480};
constexpr Finish EARTH = {.pattern = Pattern::SAND, .color = color(122, 110, 76), .other = color(82, 76, 50)};
constexpr Finish PEBBLES = {
    .pattern = Pattern::ROCK, .color = color(132, 130, 108), .other = color(84, 88, 70), .size = 240};
constexpr Finish BROOK = {.pattern = Pattern::WATER,
                          .color = color(34, 66, 48),
                          .other = color(84, 126, 96),
                          .size = 700,
                          .gloss = 0.4f};

// Land calls this for each place it finds, and a place may be refused. Trees keep 300 more from
// the banks than bushes do: none stands between z = -930 and 2930, while bushes stay out of -630
// to 2630.
void _plantTree(RoomPlan& room, PlanPoint at, float chance) {
    if (at.z < BED_SOUTH - BANK - 300 || at.z > BED_NORTH + BANK + 300) { // but not in the brook
        plantHighTree(room, at, chance);
    }
}
void _plantBush(RoomPlan& room, PlanPoint at, float chance) {
    if (at.z < BED_SOUTH - BANK || at.z > BED_NORTH + BANK) {
        plantBush(room, at, chance);
    }
}

/// Its banks go down in steps, as the ones on which she walks.
void _digBrook(RoomPlan& room) {
    // The brook runs far beyond the path to both sides. Every block of ground starts at -DEEP, so
    // its height is DEEP plus the height its top should have; the bed, for one, is 560 high and
    // ends at -340.
    constexpr float WEST = -26000, EAST = 26000, FAR = 26000, DEEP = 900;
    constexpr s32 STEPS = 5;
    put(room, {WEST, EAST, BED_NORTH + BANK, FAR}, -DEEP, DEEP, FLOOR);
    put(room, {WEST, EAST, -FAR, BED_SOUTH - BANK}, -DEEP, DEEP, FLOOR);
    put(room, {WEST, EAST, BED_SOUTH, BED_NORTH}, -DEEP, DEEP + BED, PEBBLES);
    for (s32 step = 0; step != STEPS; step++) {
        // Each step is 160 wide, counted from the edge of the bed outward.
        const float from = BANK * static_cast<float>(step) / STEPS, to = from + BANK / STEPS;
        // The half puts each step at the height the slope has in its middle: -306 for the first,
        // -34 for the last. She walks on the smooth slope, so her feet are never more than 34 off
        // the step that is seen.
        const float high = BED - BED * (static_cast<float>(step) + 0.5f) / STEPS;
        put(room, {WEST, EAST, BED_NORTH + from, BED_NORTH + to}, -DEEP, DEEP + high, PEBBLES);
        put(room, {WEST, EAST, BED_SOUTH - to, BED_SOUTH - from}, -DEEP, DEEP + high, PEBBLES);
    }
    // One sheet from bank to bank, with its top at -140. The outer steps rise through it: the
    // third lies at -170 and is under water, the fourth at -102 hides it, so the shore is seen 480
    // from the bed's edge.
    put(room, {WEST, EAST, BED_SOUTH - BANK, BED_NORTH + BANK}, WATER - 6, 6, BROOK);
    // The slope she walks on, just as wide as the path. With isNorthward the two heights are read
    // along z, so west takes the height at the south end and east the one at the north end.
    const auto addBank = [&room](float south, float north, float atSouth, float atNorth) {
        room.banks.push_back({.from = {NORTH_BANK.west, south},
                              .to = {NORTH_BANK.east, north},
                              .west = atSouth,
                              .east = atNorth,
                              .finish = PEBBLES,
                              .surface = SURFACE_BROOK,
                              .isNorthward = true});
    };
    // Down from 0 to the bed, level across it, and up again. Each part starts at the height where
    // the last one ended; a difference would be a ledge in the middle of the ford.
    addBank(BED_SOUTH - BANK, BED_SOUTH, 0, BED);
    addBank(BED_SOUTH, BED_NORTH, BED, BED);
    addBank(BED_NORTH, BED_NORTH + BANK, BED, 0);
    // Stones in it, beside the ford
    for (s32 i = 0; i != 16; i++) {
        // Odd stones lie east of the path and even ones west, at least 700 from its edge, so the
        // ford itself stays free.
        const float x = i % 2 ? NORTH_BANK.east + 700 + 3000 * chanceOf(5 * i)
                              : NORTH_BANK.west - 700 - 3000 * chanceOf(5 * i);
        room.props.push_back(globe(x, BED_SOUTH + 1600 * chanceOf(5 * i + 1), 200 + 220 * chanceOf(5 * i + 2),
                                   island_park::ROCK, {.above = WATER, .blocks = false}));
    }
}

// Lines where the picture changes, one across each joint of the path. Each covers just the opening
// that the two fields share: between START and BEND that is z from 5200, where START begins, to
// 7000, where BEND ends.
void _changeViews(RoomPlan& room) {
    // From the corner to the turn the path runs straight south at one width, so all four lines
    // there differ only in z and in the views.
    const auto onWayToBrook = [&room](float z, View north, View south) {
        changeViewAtZ(room, z, TO_BROOK.west, TO_BROOK.east, north, south);
    };
    // Who is pushed round the corner there leaps by her whole width: from the corner on she would miss it.
    constexpr float FROM_CORNER = 100;
    changeViewAtX(room, BEND.west - FROM_CORNER, START.south, BEND.north, VIEW_START, VIEW_BEND);
    changeViewAtX(room, BEND.east, CORNER.south, BEND.north, VIEW_BEND, VIEW_CORNER);
    onWayToBrook(CORNER.south, VIEW_CORNER, VIEW_TO_BROOK);
    onWayToBrook(TO_BROOK.south, VIEW_TO_BROOK, VIEW_NORTH_BANK);
    onWayToBrook(NORTH_BANK.south, VIEW_NORTH_BANK, VIEW_SOUTH_BANK);
    onWayToBrook(SOUTH_BANK.south, VIEW_SOUTH_BANK, VIEW_TURN);
    // From here on the walk goes west, so the view she is coming from stands last, on the east
    // side.
    changeViewAtX(room, BACK.east, BACK.south, BACK.north, VIEW_BACK, VIEW_TURN);
    changeViewAtX(room, BACK.west, END_NORTH.south, END_NORTH.north, VIEW_END, VIEW_BACK);
}

// Strips that set off an event when she steps in, with no button pressed. Each is as wide as the
// path where it lies, so none can be passed by: the first spans -5800 to -2300, all of START. They
// are numbered in the order of the walk from the forest.
void _addAmbushes(RoomPlan& room) {
    const auto add = [&room](u8 number, PlanPoint middle, float width, float depth) {
        room.actions.push_back({.middle = middle,
                                .width = width,
                                .depth = depth,
                                .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                                .parameter0 = number});
    };
    // Thin along the way she walks. Where the path runs east or west this is the width of the
    // strip, elsewhere its depth.
    constexpr float THIN = 400;
    add(1, {-4050, 7700}, 3500, THIN);
    add(2, {-600, 5650}, THIN, 2700);
    add(3, {4800, 4200}, 2800, THIN);
    add(4, {4800, -3200}, 2800, THIN);
    add(5, {1200, -3850}, THIN, 3100);
    add(6, {-4300, -5900}, 3400, THIN);
}

RoomPlan _path() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::VerdanceWoodlandPath};
    // Begins at the south-west corner of END and goes round with the path to its right. The gates
    // are placed by the index of these corners.
    room.outline = {{END.west, END.south},       {END.west, END_NORTH.north}, {BACK.west, END_NORTH.north},
                    {BACK.west, BACK.north},     {BACK.east, BACK.north},     {TO_BROOK.west, CORNER.south},
                    {CORNER.west, CORNER.south}, {BEND.east, BEND.south},     {BEND.west, BEND.south},
                    {START.east, START.south},   {START.west, START.south},   {START.west, START.north},
                    {START.east, START.north},   {BEND.west, BEND.north},     {BEND.east, BEND.north},
                    {CORNER.west, CORNER.north}, {CORNER.east, CORNER.north}, {TURN.east, TURN.south},
                    {TURN.west, TURN.south},     {BACK.east, BACK.south},     {END.east, END.north},
                    {END.east, END.south}};
    begin(room, "room/verdance_woodland_path/_gVerdanceWoodlandPath");
    room.ambient = {0.25f, 0.36f, 0.22f};
    addAmbientLight(room, "room/verdance_woodland_path/_gVerdanceWoodlandPathAmbientTable", 10, 960, 1130,
                    900);
    // What holds wherever no bank lies; _digBrook gives its banks the brook's surface, so her
    // steps sound of water on the slopes as well.
    room.floorSurface = SURFACE_GROUND;
    room.footsteps = {{"GroundFootstepSounds", STEPS_ON_SAND}, {"BrookFootstepSounds", STEPS_IN_WATER}};
    _digBrook(room);
    // A thin layer of earth on the path. The two fields at the ford are cut at z = 2630 and -630,
    // where the banks begin: earth at height 0 would otherwise roof over the brook.
    for (const Field& part :
         {START, BEND, CORNER, Field{TO_BROOK.west, TO_BROOK.east, BED_NORTH + BANK, TO_BROOK.north},
          Field{TURN.west, TURN.east, TURN.south, BED_SOUTH - BANK}, BACK, END_NORTH, END}) {
        put(room, part, 0, 3, EARTH);
    }
    // The brook begins in these pictures where the game begins to bend it.
    Land land(
        room,
        {{{.number = VIEW_START, .from = {-5398, -2000, 2234}, .at = {-3786, -401, 6689}, .zoom = 320},
          {START}},
         {{.number = VIEW_BEND, .from = {-1525, -2000, 11156}, .at = {-235, -735, 6494}, .zoom = 316},
          {BEND}},
         {{.number = VIEW_CORNER, .from = {5470, -2000, 1524}, .at = {4148, -580, 6132}, .zoom = 318},
          {CORNER}},
         {{.number = VIEW_TO_BROOK, .from = {5732, -2000, 7527}, .at = {4350, -40, 3140}, .zoom = 309},
          {TO_BROOK}},
         {{.number = VIEW_NORTH_BANK, .from = {4800, -1800, -2755}, .at = {4800, -938, 2170}, .zoom = 230},
          {NORTH_BANK}},
         {{.number = VIEW_SOUTH_BANK, .from = {4800, -1800, 4755}, .at = {4800, -917, -166}, .zoom = 230},
          {SOUTH_BANK}},
         {{.number = VIEW_TURN, .from = {6065, -2000, 97}, .at = {4456, -156, -4264}, .zoom = 317}, {TURN}},
         {{.number = VIEW_BACK, .from = {-4216, -2000, -2302}, .at = {165, -310, -4019}, .zoom = 320},
          {BACK}},
         {{.number = VIEW_END, .from = {983, -2000, -2622}, .at = {-3043, -295, -5047}, .zoom = 320},
          {END_NORTH, END}}});
    _changeViews(room);
    // Both stand on edges of the outline: the west side of the way to the brook, and the east side
    // of START above the opening to BEND.
    room.occluders = {{.from = {TO_BROOK.west, BACK.north}, .to = {TO_BROOK.west, BEND.south}},
                      {.from = {START.east, BEND.north}, .to = {START.east, START.north}}};
    // Half of the edge's 3500, counted from its west end: the gate stands in the middle of START.
    land.putGate({.wall = WALL_OF_FOREST,
                  .at = 1750,
                  .entry = 1,
                  .toArea = area::VerdanceForestZone,
                  .toEntry = 2,
                  .view = VIEW_START});
    // This edge runs from east to west and is 3400 long, so 1700 is its middle again, at x =
    // -4300.
    land.putGate({.wall = WALL_OF_PYRAMID,
                  .at = 1700,
                  .entry = 2,
                  .toArea = area::VerdancePyramid,
                  .toEntry = 1,
                  .view = VIEW_END});
    // Land proposes the places and _plantTree has the last word, which is how the brook stays open
    // though this call knows nothing of it. The bushes below work the same way but end at 1500,
    // half as far out as the trees.
    land.grow(
        {.apart = 620, .from = 420, .to = 3000, .radius = 230, .top = 6000, .crown = 0, .plant = _plantTree});
    land.grow({.apart = 800, .from = 420, .to = 1500, .radius = 560, .top = 700, .plant = _plantBush});
    land.softenEdges(FLOOR);
    // Each lies 450 from both sides of an outer corner: of CORNER in the north-east, of END_NORTH
    // in the north-west. The crates and the things share these points, so a thing can't drift away
    // from its crate.
    constexpr PlanPoint MEDICINE = {5750, 7350}, ROUNDS = {-5550, -3850};
    for (const PlanPoint at : {MEDICINE, ROUNDS}) {
        room.props.push_back(block(at.x, at.z, 640, 460, 420, island_park::WOOD));
        // The iron band stands out 20 before, behind and above the wood, or it would flicker in
        // the same plane. The crate blocks already, so the band needn't.
        room.props.push_back(block(at.x, at.z, 90, 500, 440, island_park::IRON, {.blocks = false}));
    }
    _addAmbushes(room);
    // This replaces the whole list by a single empty caption, so it has to come before whatever
    // adds texts. Number 0 is left unused, as in rooms that number their captions from 1.
    room.captions = {{}};
    addThings(room, {{.number = 32,
                      .kind = INVENTORY_ITEM_RECOVERY_3,
                      .at = MEDICINE,
                      .text = "Medicine, packed for a longer walk."},
                     {.number = 33,
                      .kind = INVENTORY_ITEM_556_RIFLE_ROUND,
                      .at = ROUNDS,
                      .text = "Rounds. Whoever hid them hasn't come back."}});
    // The reward goes by the room's variant, and the second and third give more than the first.
    room.rewards = {
        {.variant = 1, .items = {INVENTORY_ITEM_RECOVERY_2}},
        {.variant = 2, .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_BUCKSHOT}},
        {.variant = 3, .items = {INVENTORY_ITEM_RECOVERY_3}, .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1}};
    return room;
}
const RoomContent _gPath(_path);

std::vector<SavedGame> _makeGames() {
    // Starts in the first view, by the forest's gate, with the scene that leads from the forest to
    // here already marked as seen.
    return {savedIslandFight("woods", "the woodland path",
                             placeIn(STAGE_VERDANCE, area::VerdanceWoodlandPath, {.view = VIEW_START}),
                             INVENTORY_ITEM_MP5A5,
                             {GAME_FLAG_FOREST_AMBUSH_SEEN, GAME_FLAG_FOREST_TO_WOODLAND_SCENE})};
}
const SavedGameContent _gGames(_makeGames);

/// A stranger in the brook: it falls, and its steps; it rustles through the bushes.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    return roomSounds(STAGE_VERDANCE, area::VerdanceWoodlandPath,
                      {{5, splash(700) + thud(60, 240)},
                       {6, splash(220)},
                       {7, at(84, splash(260))},
                       {8, whoosh(2600, 1100, 380)}});
});

} // namespace
