// The vehicular airlock: two gates for trucks, of which only one may stand open. Golems keep the other one
// shut.
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/rooms/kit/looks/first_floor.h"
#include "discmake/content/rooms/kit/room_rewards.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/verdance/verdance_areas.h"

namespace {

using namespace first_floor;

// Coordinates for the whole hall: x grows to the east, z to the north, and heights count up from
// the floor at 0. _room makes a hall with these corners, sets its doors, then lets _furnish and
// _addTexts fill the same RoomPlan before it adds the views and the things. The walls' edges are
// used throughout, but the views and many boxes have fixed numbers, so whoever moves a wall has to
// go through both.
constexpr float WEST = -10600, EAST = -500, SOUTH = -2250, NORTH = 2250, HIGH = 3900;
constexpr float AIRLOCK_DOOR_X = -5000, GUARD_DOOR_X = -8900;
// The order goes round the hall from the south-western corner: each wall starts where the one
// before it ends. The doors in _room measure their distance along the wall in that direction.
enum Wall : u32 { WALL_WEST, WALL_NORTH, WALL_EAST, WALL_SOUTH };
enum View : u8 { VIEW_ALL = 1, VIEW_EAST, VIEW_GATE };
enum Thing : u8 { THING_BEAR = 3, THING_ROUNDS = 6 };
// Anchors for furniture, looks and things together, so a changed point moves the whole group. The
// gap in the row of pillars is the exception: it is tied to x = -7750 and doesn't follow CRATES.
constexpr PlanPoint BEAR = {-1250, 0}, CRATES = {-8000, 1500};

void _furnish(RoomPlan& room) {
    addTracks(room, WEST + 500, EAST - 500, 0);
    // Daylight falls in under the gate, from far ahead.
    addBox(room, {WEST, -1500}, {WEST + 40, 1500}, 0, 26, DAYLIGHT);
    addLight(room, {WEST + 250, 0}, 120, color(255, 232, 190), 0.9f, 200, 1700);
    // The gate in the doors' list is 3200 wide, from -1600 to 1600. These posts begin at 1850 -
    // 140 = 1710 on each side and so leave it free.
    for (const float z : {-1850.0f, 1850.0f}) {
        addBox(room, {WEST, z - 140}, {WEST + 180, z + 140}, 0, 3300, WARNING, SOLID);
    }
    for (const float z : {-900.0f, 100.0f, 900.0f}) {
        addBox(room, {WEST, z - 90}, {WEST + 150, z + 90}, 3440, 190, DARK_STEEL);
    }
    // The other gate, towards the garage
    addBox(room, {EAST - 60, -1700}, {EAST, 1700}, 0, 3000, GATE);
    for (const float z : {-1800.0f, 1800.0f}) {
        addBox(room, {EAST - 160, z - 110}, {EAST, z + 110}, 0, 3100, WARNING);
    }
    for (const float x : {-7750.0f, -4200.0f, -1500.0f}) {
        for (const auto& [from, to] : {std::pair{SOUTH, SOUTH + 200}, {NORTH - 200, NORTH}}) {
            // A positive `from` means the northern wall. The crates cover x from -8650 to -7350
            // there, and a pillar at -7750 would stand in them. The comparison is exact because x
            // comes from the same literal; change both together.
            if (from > 0 && x == -7750) {
                continue; // there the crates stand
            }
            addBox(room, {x - 140, from}, {x + 140, to}, 0, HIGH, CONCRETE, SOLID);
        }
    }
    // Nozzles over the road, which wash whatever drives in
    for (const float x : {-6900.0f, -3600.0f}) {
        addBox(room, {x - 60, SOUTH}, {x + 60, NORTH}, 3300, 120, STEEL);
        // Six nozzles, from -1500 to 1500. Each reaches from 3140 to 3140 + 160 = 3300, the
        // underside of its pipe. They don't block, since they hang far over the road.
        for (float z = -1500; z <= 1500; z += 600) {
            room.props.push_back(pillar(x, z, 45, 160, ORANGE_PAINT, {.above = 3140, .blocks = false}));
        }
    }
    // A pump for the nozzles, and its tank
    addBox(room, {-6900, SOUTH}, {-5900, SOUTH + 780}, 0, 1250, ORANGE_PAINT, SOLID);
    addBox(room, {-5800, SOUTH}, {-5250, SOUTH + 700}, 0, 900, STEEL, SOLID);
    // A pallet: whoever fights at the door in the north is seen over it. And a cabinet, far from there.
    addBox(room, {-6650, NORTH - 760}, {-5850, NORTH}, 0, 160, CRATE, SOLID);
    addBox(room, {-3300, NORTH - 760}, {-2500, NORTH}, 0, 1500, STEEL, SOLID);
    // The golems' crates
    addBox(room, {CRATES.x - 650, CRATES.z - 150}, {CRATES.x + 650, NORTH}, 0, 760, CRATE, SOLID);
    // The second layer starts at 760, the height of the crates below. The box of 560 and the low
    // one next to it keep 50 apart: one ends at x = -7850, the other starts at -7800.
    addBox(room, {CRATES.x - 560, CRATES.z + 50}, {CRATES.x + 150, NORTH}, 760, 560, CRATE);
    addBox(room, {CRATES.x + 200, CRATES.z - 60}, {CRATES.x + 600, CRATES.z + 260}, 760, 150, OLIVE);
    // A pillow of rags, where somebody small has slept
    addBox(room, {BEAR.x - 420, BEAR.z - 330}, {BEAR.x + 380, BEAR.z + 330}, 0, 36, OLIVE);
    // It lies on the rags, 36 high, and is 50 thick. Its top at 86 is the height at which _room
    // puts the bear, so these numbers change together.
    addBox(room, {BEAR.x - 60, BEAR.z - 260}, {BEAR.x + 330, BEAR.z + 280}, 36, 50, CANVAS);
    for (const float z : {1790.0f, -1790.0f}) {
        for (const float x : {-10100.0f, -6600.0f, -3100.0f}) {
            addTube(room, x, x + 1200, z, 3060);
        }
    }
    // One light for each pair of tubes, at their middle: the first pair runs from -10100 to -8900,
    // which gives -9500. If the tubes move, these have to follow by hand.
    for (const float x : {-9500.0f, -6000.0f, -2500.0f}) {
        addLight(room, {x, 0}, 3000, AMBER, 1.0f, 1300, 6000);
    }
    addTube(room, -9400, -8600, SOUTH + 50, 1960 + 250, WHITE_TUBE);
    addLight(room, {GUARD_DOOR_X, SOUTH + 400}, 2100, COLD, 0.6f, 300, 2200);
    addBox(room, {AIRLOCK_DOOR_X - 130, NORTH - 60}, {AIRLOCK_DOOR_X + 130, NORTH}, 2230, 90, RED_LAMP);
}

void _addTexts(RoomPlan& room) {
    enum Caption : u8 { ASLEEP = 1, GATE_SHUT, CRATES_FULL, GATE_OPENS, CRATES_EMPTY, TO_AIRLOCK };
    // Six captions, numbered from 1, so slot 0 stays empty and seven are needed. Two of them are
    // written by index below, which needs their slots to exist beforehand.
    room.captions.resize(7);
    // The texts with a key speak of a bear that is there, the last one of the empty bed. The
    // action to take it hangs on the second text and names the same thing as firstObject; both
    // must agree with the number given to addThings.
    room.captions[ASLEEP] = {
        .head = {.kind = CAP_COMMAND_BY_OBJECTS, .firstObject = THING_BEAR, .objectCount = 1},
        .texts = {kesraSays("Between all this steel: a bear. Somebody has\ncarried it around for years.",
                            {.key = 1}),
                  kesraSays("And on it, hairs of a dog.", {.key = 1, .actionId = THING_BEAR}),
                  kesraSays("A bed of rags. Nobody sleeps here any more.")}};
    say(room, GATE_SHUT, "It doesn't move. \"Controlled from the\nguardroom\", and an arrow to the south.");
    room.captions[CRATES_FULL] = {
        .head = {.kind = CAP_COMMAND_BY_OBJECTS, .firstObject = THING_ROUNDS, .objectCount = 1},
        .texts = {kesraSays("Crates for golems: plates, grease, and\nrounds.",
                            {.key = 1, .actionId = THING_ROUNDS}),
                  kesraSays("Plates and grease. I took the rest.")}};
    say(room, GATE_OPENS, "Its lights pulse. This time it opens.");
    say(room, CRATES_EMPTY, "Empty. The soldiers have carried off even\nthe grease.");
    say(room, TO_AIRLOCK, "Two doors, one after the other. Nothing gets\nin by accident.");
    addLook(room, BEAR, 1500, 1500, ASLEEP);
    // Three looks surround the crates, one for each open side, and each faces them: 1024 is a
    // quarter turn, to the east, 0 is north and 3072 west. The areas end where the crates begin:
    // this one has its middle at x = -9000 and is 700 wide, so it reaches -8650, the crates'
    // western edge.
    addLook(room, {CRATES.x - 1000, 1750}, 700, 1000, CRATES_FULL, 1024, TO_ROOM);
    addLook(room, {CRATES.x, 1000}, 1400, 700, CRATES_FULL, 0, TO_ROOM);
    addLook(room, {CRATES.x + 1000, 1750}, 700, 1000, CRATES_FULL, 3072, TO_ROOM);
}

RoomPlan _room() {
    RoomPlan room = hallForCars(area::Shelter1fVehicularAirlock, {WEST, SOUTH}, {EAST, NORTH}, HIGH);
    // `at` is the distance from the wall's start. The northern wall starts in the west: -5000 +
    // 10600 = 5600. The southern one starts in the east: -500 + 8900 = 8400. The western one
    // starts in the south, so -SOUTH puts the gate at z = 0. Each door's view is the one for its
    // side of the boundary below.
    room.doors = {{.wall = WALL_NORTH,
                   .at = AIRLOCK_DOOR_X - WEST,
                   .entry = 1,
                   .toArea = area::Shelter1fAirlock,
                   .toEntry = 2,
                   .view = VIEW_EAST,
                   .leaf = GATE,
                   .frame = WARNING},
                  {.wall = WALL_SOUTH,
                   .at = EAST - GUARD_DOOR_X,
                   .entry = 2,
                   .toArea = area::Shelter1fGuardroom,
                   .toEntry = 1,
                   .view = VIEW_GATE,
                   .leaf = STEEL,
                   .frame = DARK_STEEL},
                  {.wall = WALL_WEST,
                   .at = -SOUTH,
                   .entry = 3,
                   .toArea = area::Shelter1fBulwark,
                   .toEntry = 1,
                   .view = VIEW_GATE,
                   .width = 3200,
                   .height = 3200,
                   .leaf = GATE,
                   .frame = DARK_STEEL}};
    _furnish(room);
    _addTexts(room);
    room.views = {
        {.number = VIEW_ALL, .from = {-1000, -2950, -1300}, .at = {-7000, -300, 300}, .zoom = 200},
        {.number = VIEW_EAST, .from = {-8434, -2110, 165}, .at = {-2109, -720, 117}, .zoom = 245},
        {.number = VIEW_GATE, .from = {-3796, -1850, -41}, .at = {-9632, -892, 18}, .zoom = 245},
    };
    // The line runs north, so its left is the west. Each camera stands in the other half and looks
    // across: VIEW_GATE, from x = -3796, shows the western part, and VIEW_EAST, from -8434, the
    // eastern one.
    room.boundaries = {{.from = {-5900, SOUTH}, .to = {-5900, NORTH}, .left = VIEW_GATE, .right = VIEW_EAST}};
    room.tables = {};
    addThings(room, {{.number = THING_BEAR,
                      .kind = INVENTORY_COLLECTION_ID_TEDDY_BEAR,
                      .at = {BEAR.x + 130, BEAR.z},
                      .above = 86,
                      .yaw = 3300},
                     {.number = THING_ROUNDS, .kind = INVENTORY_ITEM_556_RIFLE_ROUND, .at = CRATES}});
    room.rewards = {richReward(1)};
    return room;
}
const RoomContent _gRoom(_room);

// --- The bear: sits, as it was left

Figure _bear() {
    constexpr u32 FUR = hide(150, 104, 62), PAW = hide(196, 156, 112), EYE = color(20, 18, 16),
                  RIBBON = color(170, 44, 44);
    // In a figure y grows downwards, so heights are negative. The body's middle is at -95 with a
    // radius of 95: it rests on 0, the point that is set on the pillow.
    Solid bear = joined({ball({0, -95, 0}, {78, 95, 70}, FUR), ball({0, -88, 26}, {52, 66, 54}, PAW),
                         ball({0, -228, 8}, {66, 60, 62}, FUR), ball({0, -212, 58}, {30, 24, 26}, PAW),
                         box({0, -170, 10}, {62, 12, 54}, RIBBON)});
    // Ear, eye, arm, leg and foot are made once for each side by mirroring x. Each turn joins the
    // bear so far to the new parts, so leaving `bear` out of the list would lose everything made
    // before.
    for (const float side : {-1.0f, 1.0f}) {
        bear = joined(
            {ball({52 * side, side < 0 ? -270.0f : -286.0f, 0}, {26, 28, 14}, FUR, 6), // one ear is loose
             ball({24 * side, -240, 62}, {7, 8, 6}, EYE, 5),
             limb({64 * side, -150, 10}, {104 * side, -70, 46}, 30, 26, FUR, 6),
             limb({46 * side, -34, 20}, {72 * side, -34, 140}, 36, 32, FUR, 6),
             ball({72 * side, -36, 150}, {32, 34, 16}, PAW, 6), bear});
    }
    return {{0, {}, bear}};
}
const FigureContent _gBear("shelter_1f_vehicular_airlock_model_03A58", _bear);

std::vector<SavedGame> _makeGames() {
    // The fight starts in the view for the hall's eastern half, which is also the one for the
    // airlock's door.
    return {savedFight("surface", "golems at the gate",
                       placeIn(STAGE_VERDANCE, area::Shelter1fVehicularAirlock, {.view = VIEW_EAST}),
                       INVENTORY_ITEM_M4A1_RIFLE)};
}
const SavedGameContent _gGames(_makeGames);

/// The small doors, and the gate.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    return roomSounds(STAGE_VERDANCE, area::Shelter1fVehicularAirlock,
                      {{1, whoosh(900, 300, 500) + later(250, steelDoorOpens())},
                       {2, steelDoorCloses()},
                       {3, clang(110, 700) + later(250, growl(52, 1300))},
                       {4, growl(52, 900) + later(850, thud(48, 600))}});
});

} // namespace
