// The island: what is left of it is a quay in the lagoon. At its end a round hatch leads down to the
// submarine gallery.
#include "discmake/content/rooms/kit/looks/island_park.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/verdance/verdance_areas.h"

namespace {

using namespace island_park;

// Builds a quay of three decks in a lagoon, with a hatch tower at its north end, and adds a saved
// game and the sounds. _island sets the outline, pours the water, lets _addQuay place what stands
// in it, then adds doors, kerbs, views and texts to the same RoomPlan. LANDING, NECK and HEAD
// share their west edge and meet end to end; decks, outline and view changes are all taken from
// them.
constexpr float WEST = 1500, SOUTH = -2600, NORTH = 8600;
constexpr Field LANDING = {WEST, 4300, SOUTH, 900}, NECK = {WEST, 3270, 900, 4870},
                HEAD = {WEST, 4090, 4870, NORTH};
constexpr Field LAGOON = {-13500, 16500, -11500, 19000};

enum Wall : u32 { WALL_OF_HATCH = 1, WALL_OF_GATE = 7 };
enum View : u8 { VIEW_LANDING = 2, VIEW_QUAY, VIEW_HEAD };
enum Caption : u8 { CAPTION_GO_DOWN = 1, CAPTION_TREE, CAPTION_RUIN, CAPTIONS };
constexpr u8 CUE_HATCH = 3;

constexpr Finish STEEL = {.pattern = Pattern::PANELS,
                          .color = color(126, 142, 142),
                          .other = color(84, 100, 104),
                          .size = 700,
                          .gloss = 0.25f};
constexpr Finish PORTHOLE = {.pattern = Pattern::GLOW, .color = color(150, 220, 230)};

/// Half of it stands in the water; a lift hangs in it.
void _addTower(RoomPlan& room) {
    // In line with the hatch: its wall starts at x 1500, and .at = 1295 gives 2795. The tower's
    // front is at z 8630, 30 behind the end of the quay.
    constexpr PlanPoint AT = {2795, NORTH + 1150};
    constexpr float RADIUS = 1120, HIGH = 2600;
    room.props.push_back(pillar(AT.x, AT.z, RADIUS, HIGH - BED, STEEL, {.above = BED, .blocks = false}));
    room.props.push_back(pillar(AT.x, AT.z, RADIUS + 90, 160, IRON, {.above = HIGH - 100, .blocks = false}));
    room.props.push_back(globe(AT.x, AT.z, RADIUS - 40, COPPER, {.above = HIGH, .blocks = false}));
    // These points are about 1142 from the tower's middle, 22 outside its radius, so nearly half
    // of each globe sticks out as a window.
    for (const float x : {-740.0f, 740.0f}) {
        room.props.push_back(globe(AT.x + x, AT.z - 870, 170, PORTHOLE, {.above = 1500, .blocks = false}));
    }
    // The field reaches past the iron ring on all sides, x 1375 to 4215 against 1585 to 4005. A
    // wider tower needs a wider field.
    keepStill(room, VIEW_HEAD, {AT.x - RADIUS - 300, AT.x + RADIUS + 300, NORTH - 120, AT.z + RADIUS + 200},
              BED, 8000);
}

void _addQuay(RoomPlan& room) {
    layDeck(room, LANDING);
    layDeck(room, NECK);
    layDeck(room, HEAD);
    _addTower(room);
    // An old tree on the landing, in a ring of stone
    constexpr PlanPoint TREE = {3500, -900};
    // The ring takes x 2940 to 4060 of the landing, so the way past the tree is on its west side.
    room.props.push_back(pillar(TREE.x, TREE.z, 560, 330, MARBLE));
    plantTree(room, TREE, 3600, BLOSSOM, 200);
    for (const PlanPoint at : {PlanPoint{NECK.east - 90, 1500}, {HEAD.east - 90, 7900}}) {
        putLamp(room, at);
    }
    sinkRuin(room, {-900, 3400}, 1000);
    sinkRuin(room, {5600, 7000}, 3500);
    sinkBoat(room, {-500, -1500}, 3900);
    growLilies(room, {300, 1350, 1000, 2400}, 12);
    growLilies(room, {200, 1300, 5000, 7000}, 14);
    growLilies(room, {4300, 5300, 6800, 8600}, 14);
}

void _addViews(RoomPlan& room) {
    // Each begins with the water where the game begins to bend it.
    room.views = {
        {.number = VIEW_LANDING, .from = {-3854, -3101, 162}, .at = {2806, 867, -1805}, .zoom = 302},
        {.number = VIEW_QUAY, .from = {-6626, -1671, 5515}, .at = {70, 958, 2016}, .zoom = 336},
        {.number = VIEW_HEAD, .from = {2753, -2951, 3097}, .at = {2753, 2312, 9120}, .zoom = 227},
    };
    room.boundaries = {
        {.from = {WEST, NECK.south}, .to = {NECK.east, NECK.south}, .left = VIEW_QUAY, .right = VIEW_LANDING},
        {.from = {WEST, NECK.north}, .to = {NECK.east, NECK.north}, .left = VIEW_HEAD, .right = VIEW_QUAY},
    };
}

RoomPlan _island() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::VerdanceIsland};
    // Eight corners, clockwise from the southwest. Wall 7 closes the round from the last corner
    // back to the first, so it runs west from x 4300, and the gate's .at = 2000 puts it at x 2300.
    room.outline = {
        {WEST, SOUTH},           {WEST, NORTH},           {HEAD.east, NORTH},         {HEAD.east, HEAD.south},
        {NECK.east, HEAD.south}, {NECK.east, NECK.south}, {LANDING.east, NECK.south}, {LANDING.east, SOUTH}};
    begin(room, "verdance_island", "VerdanceIsland");
    pourLake(room, LAGOON);
    _addQuay(room);
    room.doors = {{.wall = WALL_OF_GATE,
                   .at = 2000,
                   .entry = 1,
                   .toArea = area::VerdancePavilion,
                   .toEntry = 3,
                   .view = VIEW_LANDING,
                   .width = 1400,
                   .leaf = GATE,
                   .frame = MARBLE},
                  {.wall = WALL_OF_HATCH,
                   .at = 1295,
                   .entry = 2,
                   .toArea = area::VerdanceSubmarineGallery,
                   .toEntry = 1,
                   .view = VIEW_HEAD,
                   .blockedSound = 0,
                   .leaf = STEEL,
                   .frame = IRON}};
    // Gets nothing but the room, so the outline and doors have to be in it by now.
    layKerbs(room);
    _addViews(room);
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_GO_DOWN,
        {kesraSays("A lift, down to the bottom of the lagoon.\n[10:Go down]\n[0:Stay up here]",
                   {.cue = CUE_HATCH})});
    say(room, CAPTION_TREE, "It has grown through the stone.");
    say(room, CAPTION_RUIN, "Steps under water. Here was more land\nonce.");
    // She stands south of the ring, whose edge is at z -1460, and faces north. The next look faces
    // west, 3072, toward the ruin sunk at the same z of 3400.
    addLook(room, {3500, -1800}, 1200, 600, CAPTION_TREE, 0);
    addLook(room, {WEST + 450, 3400}, 700, 1400, CAPTION_RUIN, 3072);
    room.rewards = {
        {.variant = 1, .items = {INVENTORY_ITEM_RECOVERY_3}, .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
        {.variant = 2, .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_BUCKSHOT}}};
    return room;
}
const RoomContent _gIsland(_island);

std::vector<SavedGame> _makeGames() {
    // Variant 2 is the same one that the second set of rewards above belongs to.
    return {savedIslandFight(
        "deep", "the island",
        placeIn(STAGE_VERDANCE, area::VerdanceIsland, {.view = VIEW_LANDING, .variant = 2}),
        INVENTORY_ITEM_M4A1_RIFLE, {GAME_FLAG_ALTAR_FIRST_ORDER_SOLVED, GAME_FLAG_ALTAR_SWITCH_ON})};
}
const SavedGameContent _gGames(_makeGames);

/// The hatch opens, and shuts again; waves, and a bell far off.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // The second splash starts 1300 after the first, inside the part that is slowed, so the pause
    // stretches with it.
    Sound waves = at(48, faster(0.8f, splash(720) + later(1300, splash(900))));
    waves.loops = true;
    Sound bell = at(44, chime(520, 1400) + later(1900, at(36, chime(520, 1200))));
    bell.loops = true;
    return roomSounds(STAGE_VERDANCE, area::VerdanceIsland,
                      {{3, steelDoorOpens()}, {4, steelDoorCloses()}, {5, waves}, {6, bell}});
});

} // namespace
