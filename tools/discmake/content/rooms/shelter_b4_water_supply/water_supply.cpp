// The water supply: steps lead down to a hall under water, and from its bend a low channel goes south to a
// valve. In the east more steps lead up to a gallery that somebody has bricked up.
#include "rooms/shelter_b4_water_supply/water_supply.h"

#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_b4_lower_sewer/sewer_fittings.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"

#include <span>

namespace {

using namespace sewer;
using namespace basement;
using namespace water_supply;

// Heights here count from the hall's floor, not from a ledge. WATER_Y has y growing downwards, so
// it is negated, and the floor's own height is taken off.
constexpr float FLOOR = 2080, WATER = -WATER_Y - FLOOR, HEIGHT = 4700;
constexpr float WEST = -700, EAST = 16200, NORTH = -100, SOUTH = -1900;
// The channel, and how high it is
constexpr float CHANNEL_WEST = 9100, CHANNEL_EAST = 10900, CHANNEL_SOUTH = -13900, CHANNEL_HEIGHT = 2800;
// Steps end at the landings, and go on under the water.
constexpr float WEST_LANDING = 1580, WEST_SHORE = 4400, WEST_FOOT = WEST_LANDING + STEPS;
// The eastern flight climbs 1500 between 11794 and 14472. The shore, 750 along, is where an even
// slope has risen about 420; to keep the slope, it must move whenever the water's height does.
constexpr float EAST_FOOT = 11794, EAST_SHORE = 12544, EAST_LANDING = 14472;
constexpr float EAST_LEDGE = 1500; // how high that one is
// Sluice, lamp, action and entry 3 are all placed by this.
constexpr float VALVE_Z = -12060;
// The first three sides of room.outline, in its order. The channel's walls come after them and
// need no names here.
enum Wall : u32 { WALL_WEST, WALL_NORTH, WALL_EAST };
constexpr u8 THING_MEDICINE = 54, THING_ROUNDS = 58;

constexpr Finish WET_FLOOR = {.pattern = Pattern::TILES,
                              .color = color(74, 112, 110),
                              .other = color(42, 72, 74),
                              .size = 900,
                              .gloss = 0.25f};

void _addGround(RoomPlan& room) {
    // Positions in room.surfaces: 1 is FloorSurface, 2 is WaterSurface.
    constexpr s16 DRY = 1, WET = 2;
    // Lays a strip across the whole hall between two x. Equal heights make it a concrete landing,
    // different ones a flight of steps; the comparison is exact because callers pass the same
    // constant twice.
    const auto add = [&room](float from, float to, float west, float east, s16 surface) {
        room.banks.push_back({.from = {from, SOUTH},
                              .to = {to, NORTH},
                              .west = west,
                              .east = east,
                              .finish = west == east ? CONCRETE : STEPS_OF_STONE,
                              .surface = surface});
    };
    // The strips join end to end, and each flight is split at its shore, so that the surface
    // changes where the water begins. Between WEST_FOOT and EAST_FOOT nothing is laid: there the
    // floor is at 0 and room.floorSurface holds.
    add(WEST, WEST_LANDING, LEDGE, LEDGE, DRY);
    add(WEST_LANDING, WEST_SHORE, LEDGE, WATER, DRY);
    add(WEST_SHORE, WEST_FOOT, WATER, 0, WET);
    add(EAST_FOOT, EAST_SHORE, 0, WATER, WET);
    add(EAST_SHORE, EAST_LANDING, WATER, EAST_LEDGE, DRY);
    add(EAST_LANDING, EAST, EAST_LEDGE, EAST_LEDGE, DRY);
}

void _addLamps(RoomPlan& room) {
    constexpr u32 PALE = color(206, 232, 228);
    // The light has a place of its own, out in the room, while the tube stays close to the wall;
    // only the height is derived, 150 below the tube.
    const auto hang = [&room](PlanPoint from, PlanPoint to, float above, PlanPoint light) {
        addTube(room, from, to, above, WHITE_GLASS);
        addLight(room, light, above - 150, PALE, 1.1f, 1700, 5600);
    };
    hang({9500, NORTH - 30}, {10480, NORTH - 30}, 1715, {9990, -600});
    // Twice as high as the others, as the floor under it is the landing and not the hall.
    hang({1000, NORTH - 30}, {1990, NORTH - 30}, 3710, {1500, -600});
    hang({CHANNEL_EAST - 30, -4550}, {CHANNEL_EAST - 30, -3560}, 1710, {10400, -4050});
    hang({CHANNEL_EAST - 30, -12550}, {CHANNEL_EAST - 30, -11570}, 1710, {10300, VALVE_Z});
    hang({CHANNEL_WEST + 30, -7950}, {CHANNEL_WEST + 30, -6970}, 1710, {9600, -7460});
    hang({5500, SOUTH + 30}, {6520, SOUTH + 30}, 1710, {6010, -1400});
    // One follows the steps.
    constexpr s32 PIECES = 7;
    // A slanting tube made of level boxes. Each is 120 wide and placed by its middle, so seven
    // cover 13180 to 14020 without a gap. They rise by about 84 from one to the next, less than
    // their height of 90, so neighbours still overlap.
    for (s32 piece = 0; piece != PIECES; piece++) {
        const float part = (static_cast<float>(piece) + 0.5f) / PIECES;
        addBox(room, {13180 + 840 * part, SOUTH + 30}, 840 / PIECES, 56, 2415 + 590 * part, 90, WHITE_GLASS);
    }
    // One light for all seven pieces, under their middle.
    addLight(room, {13600, -1400}, 2650, PALE, 1.1f, 1700, 5600);
    // What comes down through the vault
    addLight(room, {7600, -1000}, 3500, color(120, 190, 200), 0.8f, 1800, 6400);
    addLight(room, {15300, -1000}, 3400, color(150, 190, 190), 0.7f, 1200, 4400);
    addLight(room, {10000, -9800}, 2300, color(120, 190, 200), 0.7f, 1200, 5000);
    addLight(room, {9700, -13300}, 1900, PALE, 0.8f, 900, 3600);
    // It tints the landing in front of the only door, which is green too.
    addLight(room, {200, -1000}, 3900, GREEN_LIGHT, 0.7f, 900, 3600);
}

/// Pumps on the northern wall, with pipes into the vault. Nothing stands in the water: it would be drawn over
/// their feet.
void _addPumps(RoomPlan& room) {
    // FOOT is the height at which the pumps begin, well off the floor, which is what keeps them
    // out of the water.
    constexpr float DEEP = 130, FOOT = 640;
    constexpr struct {
        float x;
        u32 tint;
    } PUMPS[] = {{5900, GREEN}, {7300, BLUE}};
    // The lambda captures x, a structured binding, which needs C++20.
    for (const auto& [x, tint] : PUMPS) {
        const auto add = [&](float aside, float width, float depth, float above, float height,
                             const Finish& finish) {
            // Half the depth is taken off the wall's line, so every part touches the wall and a
            // deeper one simply stands out further: the body 100, its bands 130, the gauge 134.
            addBox(room, {x + aside, NORTH - depth / 2}, width, depth, above, height, finish);
        };
        add(0, 900, DEEP - 30, FOOT, 900, painted(tint));
        add(0, 980, DEEP, FOOT + 120, 70, DARK_STEEL);
        add(0, 980, DEEP, FOOT + 710, 70, DARK_STEEL);
        // It starts on the body's top at 1540 and takes what is left up to the vault, 3160, so it
        // follows a change of HEIGHT.
        add(-230, 170, DEEP - 30, FOOT + 900, HEIGHT - FOOT - 900, RUST);
        // This one stops at 2740, exactly where the flange on the next line begins.
        add(230, 170, DEEP - 30, FOOT + 900, 1200, RUST);
        add(230, 300, DEEP, FOOT + 2100, 120, DARK_STEEL);
        add(120, 200, DEEP + 4, FOOT + 380, 200, ENAMEL); // its gauge
    }
}

void _furnish(RoomPlan& room) {
    // A vault lies low over the channel; beams cross the hall.
    addBox(room, {(CHANNEL_WEST + CHANNEL_EAST) / 2, (CHANNEL_SOUTH + SOUTH) / 2},
           CHANNEL_EAST - CHANNEL_WEST, SOUTH - CHANNEL_SOUTH, CHANNEL_HEIGHT, HEIGHT - CHANNEL_HEIGHT,
           BRICKS);
    // Each beam spans the hall from wall to wall and takes the uppermost 220 below the vault.
    for (const float x : {4300.0f, 8000.0f, 12600.0f}) {
        addBox(room, {x, (NORTH + SOUTH) / 2}, 320, NORTH - SOUTH, HEIGHT - 220, 220, CONCRETE);
    }
    _addPumps(room);
    // A main along the whole channel with clamps round it. `wall` is the pipe's middle, so callers
    // stay 70, half its width, off the real wall.
    const auto addMain = [&room](float wall, float above, u32 tint) {
        addBox(room, {wall, (CHANNEL_SOUTH + SOUTH) / 2}, 140, SOUTH - CHANNEL_SOUTH, above, 140,
               painted(tint));
        // Clamps sit at -13200, -11300 and so on to -3700, six in all; the next would be at -1800,
        // already in the hall. They are 20 larger than the pipe on every side and end at 2790,
        // just under the vault at 2800.
        for (float z = CHANNEL_SOUTH + 700; z < SOUTH; z += 1900) {
            addBox(room, {wall, z}, 180, 120, above - 20, 180, DARK_STEEL);
        }
    };
    addMain(CHANNEL_EAST - 70, 2630, BLUE);
    addMain(CHANNEL_WEST + 70, 2630, YELLOW);
    // What is seen of the ground outside, by cameras behind a wall
    constexpr float OUTSIDE = 4500;
    addBox(room, {CHANNEL_WEST - OUTSIDE / 2, (CHANNEL_SOUTH + SOUTH) / 2}, OUTSIDE, SOUTH - CHANNEL_SOUTH, 0,
           8, HOLE);
    // It joins the strip above at CHANNEL_SOUTH and carries on 1400 further south, from 4600 to
    // 13600.
    addBox(room, {CHANNEL_WEST, CHANNEL_SOUTH - 700}, 2 * OUTSIDE, 1400, 0, 8, HOLE);

    // The valve: a sluice with a wheel over it
    const auto addToSluice = [&room](float out, float width, float above, float height,
                                     const Finish& finish) {
        // `out` is how far a part reaches from the eastern wall. The five values differ, so no two
        // front faces lie in one plane and flicker.
        addBox(room, {CHANNEL_EAST - out / 2, VALVE_Z}, out, width, above, height, finish);
    };
    addToSluice(60, 1300, WATER + 60, 1000, DARK_STEEL);
    addToSluice(80, 1060, WATER + 60, 880, RUST);
    addToSluice(110, 90, 1200, 400, STEEL);
    // The wheel is two crossed bars round a height of 1400, from 1360 to 1440 and from 1170 to
    // 1630.
    addToSluice(120, 460, 1360, 80, painted(RED));
    addToSluice(124, 80, 1170, 460, painted(RED));

    // The gallery in the east, bricked up; those who did it have left a chest.
    addBox(room, {EAST - 20, -1000}, 40, 1300, EAST_LEDGE, 2150, CONCRETE);
    // The bricks stand 12 in front of the concrete and are smaller, which leaves a border of 125
    // at the sides and 150 above.
    addBox(
        room, {EAST - 26, -1000}, 52, 1050, EAST_LEDGE, 2000,
        {.pattern = Pattern::BRICKS, .color = color(150, 92, 70), .other = color(90, 84, 76), .size = 300});
    // addBox() counts from the hall's floor, so what stands in the gallery starts at EAST_LEDGE.
    // Both chests share their places with the things in _waterSupply().
    addBox(room, {15850, -420}, 520, 460, EAST_LEDGE, 420, painted(GREEN), true);
    addBox(room, {15850, -1560}, 520, 460, EAST_LEDGE, 420, RUST, true);
}

/// All look to the north-east or the south-west, as water asks. Some stand behind walls.
void _addViews(RoomPlan& room) {
    room.views = {
        {.number = 7, .from = {5600, -4100, -250}, .at = {500, -2300, -1000}, .zoom = 240},
        {.number = 6, .from = {9010, -2420, -310}, .at = {3090, -1180, -1030}, .zoom = 240},
        {.number = 5, .from = {12400, -2450, -350}, .at = {7200, -100, -1100}, .zoom = 250},
        {.number = 4, .from = {6700, -2400, -350}, .at = {10100, -900, -1500}, .zoom = 235},
        {.number = 3, .from = {9300, -2300, -1800}, .at = {14000, -1300, -1000}, .zoom = 240},
        {.number = 2, .from = {10900, -3000, -1800}, .at = {15500, -1900, -950}, .zoom = 250},
        {.number = 8, .from = {9350, -2450, -7000}, .at = {10150, -300, -3400}, .zoom = 250},
        {.number = 9, .from = {10250, -2450, -700}, .at = {9950, -300, -4700}, .zoom = 250},
        {.number = 10, .from = {10500, -2450, -5200}, .at = {10000, -300, -9200}, .zoom = 250},
        {.number = 11, .from = {9250, -2550, -9300}, .at = {10250, -420, -13000}, .zoom = 237},
    };
    // The line runs north, so west is on its left. Exchanging its ends would exchange the views.
    const auto acrossHall = [&room](float x, u8 west, u8 east) {
        room.boundaries.push_back({.from = {x, SOUTH}, .to = {x, NORTH}, .left = west, .right = east});
    };
    // This one runs east, so north is on its left.
    const auto acrossChannel = [&room](float z, u8 north, u8 south) {
        room.boundaries.push_back(
            {.from = {CHANNEL_WEST, z}, .to = {CHANNEL_EAST, z}, .left = north, .right = south});
    };
    // From west to east the hall shows 7, 6, 5, 4, 3, 2. The channel branches off view 4, which
    // reaches 500 into it, and goes on with 8, 9, 10, 11. Neighbouring lines have to agree on the
    // view between them.
    acrossHall(1700, 7, 6);
    acrossHall(5600, 6, 5);
    acrossHall(9000, 5, 4);
    acrossHall(12300, 4, 3);
    acrossHall(14000, 3, 2);
    acrossChannel(-2400, 4, 8);
    acrossChannel(-4000, 8, 9);
    acrossChannel(-8500, 9, 10);
    acrossChannel(-11300, 10, 11);
}

// --- What is said

enum OwnCaption : u8 { CAPTION_GALLERY = 2, CAPTION_PUMPS = 5 };

void _addTexts(RoomPlan& room) {
    say(room, CAPTION_VALVE_IS_STUCK,
        {kesraSays("\"To Saltreach.\" The valve won't move."),
         kesraSays("The outflow is still shut. Its wheel must be in\nthe upper sewer.")});
    say(room, CAPTION_GALLERY, "Bricked up, from this side. Whoever did it was\nin a hurry.");
    say(room, CAPTION_VALVE_TURNS,
        {kesraSays("\"To Saltreach.\" Now it turns.", {.cue = CUE_VALVE_TURNS, .minFrames = 40}),
         kesraSays("A pipe, as wide as I am. It ends in the town's\nwater hole.")});
    say(room, CAPTION_TO_UPPER_SEWER,
        {kesraSays("Behind this door one has to dive, up to the\nsewer.\n[10:Swim]    [12:Stay]")});
    say(room, CAPTION_PUMPS, "Two pumps for a whole town. One still hums.");
    // The valve is no look with a fixed caption: the action hands ACTION_USE and VALVE to the
    // room, and there are two captions for it, stuck or turning. Its area ends 100 short of the
    // wall, and entry 3 lies within it.
    room.actions.push_back({.middle = {10300, VALVE_Z},
                            .width = 1000,
                            .depth = 1200,
                            .control = DIRECTION_ACTION_ROOM,
                            .parameter0 = ACTION_USE,
                            .parameter1 = VALVE,
                            .facing = 1024});
    // The look has to be raised to the gallery's floor, since it would otherwise lie at the height
    // of the hall's.
    addLook(room, {15650, -1000}, 800, 500, CAPTION_GALLERY, 1024).above = EAST_LEDGE;
    // Wide enough for both pumps: 5500 to 7700, with the pumps at 5900 and 7300. Facing 0 is
    // north, towards their wall.
    addLook(room, {6600, -600}, 2200, 700, CAPTION_PUMPS, 0);
}

RoomPlan _waterSupply() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB4WaterSupply};
    // Hall and channel are one outline. It starts at the south-western corner, so the western wall
    // comes first, and the channel hangs on as a notch in the southern side.
    room.outline = {{WEST, SOUTH},
                    {WEST, NORTH},
                    {EAST, NORTH},
                    {EAST, SOUTH},
                    {CHANNEL_EAST, SOUTH},
                    {CHANNEL_EAST, CHANNEL_SOUTH},
                    {CHANNEL_WEST, CHANNEL_SOUTH},
                    {CHANNEL_WEST, SOUTH}};
    room.level = FLOOR;
    room.height = HEIGHT;
    room.floor = WET_FLOOR;
    // What no bank covers, the deep part of the hall and the channel, sounds and counts as
    // WaterSurface.
    room.floorSurface = 2;
    room.walls = BRICKS;
    room.ceiling = VAULT;
    room.ambient = {0.11f, 0.135f, 0.135f};
    room.surfaces = {{.name = "SilentSurface"}, {.name = "FloorSurface"}, {.name = "WaterSurface"}};
    room.footsteps = {{"FootstepSounds", STEPS_ON_STONE}, {"WaterFootstepSounds", STEPS_IN_WATER}};
    _addGround(room);
    // Halfway along a wall of 1800, which is z -1000. Entry 3 over there is the upper sewer's door
    // for this room; the two have to name each other.
    room.doors = {door(WALL_WEST, (NORTH - SOUTH) / 2, 1, area::ShelterB4UpperSewer, 3, 7, GREEN)};
    room.doors[0].departureSound = 0x542E0001;
    room.doors[0].arrivalSound = 0x542E0002;
    room.doors[0].blockedSound = 0;                                              // she is asked
    // Entries without a door, numbered on from the door's 1. Yaw 3072 looks west, away from the
    // wall behind her, and each view is the one the boundaries give for that place.
    room.entries = {{.number = 2, .at = {15200, -1000}, .yaw = 3072, .view = 2}, // out of the gallery, once
                    {.number = 3, .at = {10250, VALVE_Z}, .yaw = 3072, .view = 11}};
    // Both sides of the channel, up to the hall's height. Like the upper sewer's, they run against
    // the outline's order.
    room.occluders = {{.from = {CHANNEL_WEST, SOUTH}, .to = {CHANNEL_WEST, CHANNEL_SOUTH}, .height = HEIGHT},
                      {.from = {CHANNEL_EAST, CHANNEL_SOUTH}, .to = {CHANNEL_EAST, SOUTH}, .height = HEIGHT}};
    _addLamps(room);
    _furnish(room);
    _addViews(room);
    _addTexts(room);
    addThings(room, {{.number = THING_MEDICINE,
                      .kind = INVENTORY_ITEM_RECOVERY_3,
                      .at = {15850, -420},
                      .text = "The masons' chest. Bandages, and something\nagainst the damp.",
                      .reach = 850},
                     {.number = THING_ROUNDS,
                      .kind = INVENTORY_ITEM_556_RIFLE_ROUND,
                      .at = {15850, -1560},
                      .text = "Rounds, wrapped in oilcloth. They weren't\nalone up here.",
                      .reach = 850}});
    // The two chests' actions are the last in the list because addThings() has just appended them.
    // Keep this directly behind that call, and change the 2 with the number of things, or other
    // actions are lifted into the gallery.
    for (PlanAction& chest : std::span(room.actions).last(2)) {
        chest.above = EAST_LEDGE;
    }
    // The same constant splits the steps in _addGround(), so surface and shore agree.
    room.water = {.height = WATER, .light = 0.85f};
    room.rewards = {
        {.variant = 1,
         .items = {INVENTORY_ITEM_RECOVERY_2},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1,
         .isForHardGames = true},
        {.variant = 2, .items = {INVENTORY_ITEM_BUCKSHOT}, .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1}};
    return room;
}
const RoomContent _gWaterSupply(_waterSupply);

std::vector<SavedGame> _makeGames() {
    // It begins at the western landing, with view 7 as at the door.
    return {savedWithDarro("the water supply",
                           placeIn(STAGE_SHELTER, area::ShelterB4WaterSupply, {.view = 7}),
                           {GAME_FLAG_B4_RESERVOIR_EVENT_DONE, GAME_FLAG_INCINERATOR_CONTROL_ROOM_STATE,
                            GAME_FLAG_WATER_HOLE_SHELTER_ROUTE_OPEN})};
}
const SavedGameContent _gGames(_makeGames);

/// Its door; down the pipe; she swims; the valve turns, and water runs off.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // The valve's sound has three stages: a growl, a clang 400 after it starts, and a splash at
    // 700.
    return roomSounds(STAGE_SHELTER, area::ShelterB4WaterSupply,
                      {{1, steelDoorOpens()},
                       {2, steelDoorCloses()},
                       {3, clang(180, 600) + later(300, whoosh(300, 900, 700))},
                       {5, splash(900) + later(500, splash(700))},
                       {6, growl(180, 500) + later(400, clang(120, 700)) + later(700, splash(900))}});
});

} // namespace
