// The bridge: a long stone way over the lake, from the pavilion in the north to the garden in the south, with
// a landing stage in its middle. From its southern half one sees the substation's chimneys.
#include "discmake/content/rooms/kit/looks/island_park.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/verdance/verdance_areas.h"

namespace {

using namespace island_park;

// South is the smaller z and west the smaller x. The way is 2400 wide, and the landing stage juts
// out of its western edge by the same length.
constexpr float WEST = -3700, EAST = -1300, SOUTH = -11000, NORTH = 6300;
constexpr float STAGE_WEST = -6100, STAGE_SOUTH = -3400, STAGE_NORTH = -1600;
constexpr Field LAKE = {-13500, 14000, SOUTH, 12000};
// Walls count from 0 with the corners of the outline in _bridge: wall 5 runs along the north from
// west to east, and wall 7 closes the outline along the south, from east to west. A corner added
// or removed shifts these numbers.
enum Wall : u32 { WALL_OF_GARDEN = 7, WALL_OF_PAVILION = 5 };
enum View : u8 { VIEW_NORTH = 2, VIEW_MIDDLE, VIEW_STAGE, VIEW_SOUTH, VIEW_GATE };
enum Caption : u8 { CAPTION_CHIMNEYS = 1, CAPTION_BOAT, CAPTION_LAKE, CAPTIONS };

/// Lamps on the far side alone: nothing hides her.
void _addEdges(RoomPlan& room) {
    layKerbs(room);
    // The wide gap between 200 and -4600 leaves the western edge free where the landing stage
    // joins it, from -1600 to -3400.
    for (const float z : {5200.0f, 2600.0f, 200.0f, -4600.0f, -7000.0f, -9400.0f}) {
        putLamp(room, {WEST + 75, z});
    }
    // Arches, dark under the way
    for (float z = SOUTH + 1100; z < NORTH - 500; z += 2000) {
        put(room, {EAST - 100, EAST - 78, z - 650, z + 650}, WATER - 500, 760, {.color = color(40, 50, 48)});
    }
}

/// The garden's shore: its hedges, and behind them the substation with two chimneys and a red light.
void _addGarden(RoomPlan& room) {
    constexpr Finish WALLS = {
        .pattern = Pattern::PANELS, .color = color(134, 138, 128), .other = color(88, 96, 92), .size = 1500};
    // Both pieces stand on -3000, but the grass ends at height 0 and the masonry at -50, so the
    // shore's edge stays just under the level of the way. The masonry ends at SOUTH, where the
    // lake and the bridge begin.
    put(room, {-16000, 15000, SOUTH - 9000, SOUTH - 300}, -3000, 3000, GRASS);
    put(room, {-16000, 15000, SOUTH - 300, SOUTH}, -3000, 2950, MASONRY);
    // The two hedges stop 300 short of the bridge's edges on either side, which leaves an opening
    // 3000 wide around the gate.
    for (const Field& hedge : {Field{-14000, WEST - 300, SOUTH - 1300, SOUTH - 700},
                               Field{EAST + 300, 9000, SOUTH - 1300, SOUTH - 700}}) {
        put(room, hedge, 0, 480, HEDGE);
    }
    for (const PlanPoint at : {PlanPoint{-10800, -13400}, {-8700, -12900}, {5300, -13100}, {8900, -13600}}) {
        // Trees east of x 0 are green like the hedges; the two in the west blossom.
        plantTree(room, at, 3300, at.x > 0 ? HEDGE : BLOSSOM);
    }
    put(room, {2040, 8200, -20600, -14200}, 0, 2700, WALLS);
    // The farther chimney is the taller one. Each wears an iron band, 40 wider than the shaft all
    // round, which starts 240 below the top and ends 100 below it.
    for (const auto& [z, height] : {std::pair{-20900.0f, 1780.0f}, {-22600.0f, 2080.0f}}) {
        room.props.push_back(pillar(1000, z, 330, height, MASONRY, {.blocks = false}));
        room.props.push_back(pillar(1000, z, 370, 140, IRON, {.above = height - 240, .blocks = false}));
    }
    room.props.push_back(pillar(-6360, -18980, 60, 1330, IRON, {.blocks = false}));
}

void _addViews(RoomPlan& room) {
    // Each begins with the water where the game begins to bend it.
    room.views = {
        {.number = 1, .from = {900, -2300, 4600}, .at = {-2500, -700, 600}, .zoom = 220},
        {.number = VIEW_NORTH, .from = {5378, -2574, 5262}, .at = {-1841, 205, 3226}, .zoom = 320},
        {.number = VIEW_MIDDLE, .from = {7020, -1780, 1533}, .at = {72, 740, -1350}, .zoom = 330},
        {.number = VIEW_STAGE, .from = {-7508, -3975, 1326}, .at = {-7512, 2805, -2919}, .zoom = 194},
        {.number = VIEW_SOUTH, .from = {4012, -50, 914}, .at = {73, 937, -5978}, .zoom = 344},
        {.number = VIEW_GATE, .from = {2574, -50, -4660}, .at = {-1746, -46, -11393}, .zoom = 273},
    };
    // Left and right are as seen from the first point towards the second. Three lines across the
    // way hand over from north to middle, south and gate. The last one runs northwards, 750 out on
    // the landing stage, so its left is the stage's end, and the view changes only when she has
    // really left the way.
    room.boundaries = {
        {.from = {WEST, 1700}, .to = {EAST, 1700}, .left = VIEW_NORTH, .right = VIEW_MIDDLE},
        {.from = {WEST, -4700}, .to = {EAST, -4700}, .left = VIEW_MIDDLE, .right = VIEW_SOUTH},
        {.from = {WEST, -8000}, .to = {EAST, -8000}, .left = VIEW_SOUTH, .right = VIEW_GATE},
        {.from = {WEST - 750, STAGE_SOUTH},
         .to = {WEST - 750, STAGE_NORTH},
         .left = VIEW_STAGE,
         .right = VIEW_MIDDLE},
    };
}

RoomPlan _bridge() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::VerdanceBridge};
    // Corners 1 to 4 go round the landing stage; without them the outline would be a plain
    // rectangle and the stage out of reach.
    room.outline = {{WEST, SOUTH},
                    {WEST, STAGE_SOUTH},
                    {STAGE_WEST, STAGE_SOUTH},
                    {STAGE_WEST, STAGE_NORTH},
                    {WEST, STAGE_NORTH},
                    {WEST, NORTH},
                    {EAST, NORTH},
                    {EAST, SOUTH}};
    begin(room, "verdance_bridge", "VerdanceBridge");
    pourLake(room, LAKE, false);
    layDeck(room, {WEST, EAST, SOUTH, NORTH});
    layDeck(room, {STAGE_WEST, WEST, STAGE_SOUTH, STAGE_NORTH}, WOOD);
    _addGarden(room);
    sinkBoat(room, {900, -400}, 300);
    sinkRuin(room, {1400, 3300}, 3300);
    sinkBoat(room, {-8200, -900}, 800);
    growLilies(room, {-900, 900, -8800, -7300}, 16);
    growLilies(room, {-900, 300, 1400, 2600}, 10);
    // Both end walls are 2400 long, so 1200 sets each gate in the middle, and a width of 1500
    // leaves 450 of wall on either side.
    room.doors = {{.wall = WALL_OF_PAVILION,
                   .at = 1200,
                   .entry = 1,
                   .toArea = area::VerdancePavilion,
                   .toEntry = 2,
                   .view = VIEW_NORTH,
                   .width = 1500,
                   .leaf = GATE,
                   .frame = MARBLE},
                  {.wall = WALL_OF_GARDEN,
                   .at = 1200,
                   .entry = 2,
                   .toArea = area::VerdanceGarden,
                   .toEntry = 1,
                   .view = VIEW_GATE,
                   .width = 1500,
                   .leaf = GATE,
                   .frame = MARBLE}};
    _addEdges(room);
    _addViews(room);
    // Makes room for slot 0 as well, as the captions count from 1.
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_CHIMNEYS, "Smoke behind the garden. Something there\nstill runs.");
    say(room, CAPTION_BOAT, "A boat on the bottom. Nobody rows here\nany more.");
    say(room, CAPTION_LAKE, "So clear, and so still. I don't trust it.");
    // The last number is the direction she has to face, with 4096 to a full turn: 0 is north, 1024
    // east, 2048 south and 3072 west. So the chimneys are seen southwards, the boat eastwards and
    // the open lake westwards.
    addLook(room, {WEST + 500, -9300}, 900, 1500, CAPTION_CHIMNEYS, 2048);
    addLook(room, {EAST - 500, -400}, 900, 1600, CAPTION_BOAT, 1024);
    addLook(room, {WEST + 500, 3900}, 900, 1500, CAPTION_LAKE, 3072);
    // Two chests at the end of the landing stage
    constexpr PlanPoint MEDICINE = {STAGE_WEST + 380, -2000}, ROUNDS = {STAGE_WEST + 380, -2950};
    for (const PlanPoint at : {MEDICINE, ROUNDS}) {
        room.props.push_back(block(at.x, at.z, 460, 620, 420, WOOD));
        // An iron band, 20 higher than the chest and 20 wider on each side so that it shows. The
        // chest does the blocking.
        room.props.push_back(block(at.x, at.z, 500, 90, 440, IRON, {.blocks = false}));
    }
    addThings(room, {{.number = 20,
                      .kind = INVENTORY_ITEM_RECOVERY_3,
                      .at = MEDICINE,
                      .text = "Medicine. The fishermen's, I suppose."},
                     {.number = 21,
                      .kind = INVENTORY_ITEM_556_RIFLE_ROUND,
                      .at = ROUNDS,
                      .text = "Rounds for a rifle. They fished with that?"}});
    // What a fight leaves depends on its variant. The saved games below start variants 1 and 2.
    room.rewards = {
        {.variant = 1, .items = {INVENTORY_ITEM_RECOVERY_2}},
        {.variant = 2, .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_BUCKSHOT}},
        {.variant = 3, .items = {INVENTORY_ITEM_RECOVERY_3}, .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1}};
    return room;
}
const RoomContent _gBridge(_bridge);

std::vector<SavedGame> _makeGames() {
    // Warp and view go together as at the doors above: 1 is the pavilion's entry with the northern
    // view, 2 the garden's entry with the view of the gate.
    const auto make = [](const char* name, u8 variant, u8 view, u8 warp) {
        return savedIslandFight(
            "lake", name,
            placeIn(STAGE_VERDANCE, area::VerdanceBridge, {.view = view, .warp = warp, .variant = variant}),
            INVENTORY_ITEM_M4A1_RIFLE);
    };
    return {make("the bridge", 1, VIEW_NORTH, 1), make("the bridge: they come ashore", 2, VIEW_GATE, 2)};
}
const SavedGameContent _gGames(_makeGames);

/// Small waves under the arches, and birds over the lake.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // The loop is set on the finished mixture, so both splashes repeat together with the pause
    // between them. The birds below work the same way: four calls, the last at 2600, and then all
    // again.
    Sound waves = at(44, faster(0.8f, splash(720) + later(1200, splash(900))));
    waves.loops = true;
    Sound birds = at(38, whistle(2100, 2900, 110) + later(170, whistle(2600, 2200, 90)) +
                             later(1500, whistle(1500, 1800, 160)) + later(2600, whistle(2900, 2500, 80)));
    birds.loops = true;
    return roomSounds(STAGE_VERDANCE, area::VerdanceBridge, {{3, waves}, {4, birds}});
});

} // namespace
