// The upper sewer: a channel that bends round a ledge. Two of its doors lie behind water, and in its eastern
// wall a hatch leads to a pipe that nobody has opened for years.
#include "rooms/shelter_b4_upper_sewer/upper_sewer.h"
#include "discmake/content/rooms/kit/ground/barriers.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_b4_lower_sewer/sewer_fittings.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"

namespace {

using namespace sewer;
using namespace basement;
using namespace upper_sewer;

// Its western arm, and the southern one
constexpr float WEST = -11900, ARM_SOUTH = 5000, NORTH = 10200, EAST = 3950, ARM_WEST = -900, SOUTH = -5900;
// Heights in this room count from the ledge, which is 0: the water stands 400 below it and the
// channel's bottom lies at -LEDGE.
constexpr float HEIGHT = 3600, WATER = -400;
// The values are positions in room.outline: wall 0 runs from its first point to its second, and
// the last wall closes the ring. door() takes these numbers, so a point put into the outline
// shifts the names behind it.
enum Wall : u32 { WALL_WEST, WALL_NORTH, WALL_EAST, WALL_SOUTH, WALL_OF_SOUTHERN_ARM, WALL_OF_WESTERN_ARM };
/// Steps down to its western end; halfway they get as wide as the channel.
constexpr float STEPS_WEST = -10300, STEPS_WIDEN = -8000, STEPS_EAST = STEPS_WEST + STEPS;
// The upper half of the steps is 1800 wide, from 5600 to 7400. From STEPS_WIDEN on they fill the
// channel's 2900, from ARM_SOUTH to LEDGE_NORTH, and north of that 2300 of ledge remain to walk
// on.
constexpr float STEPS_SOUTH = 5600, STEPS_NORTH = 7400, LEDGE_NORTH = 7900;
// Middles of the hatch and of the doors along their walls. Doors, pipes, lights and the hatch's
// look are placed from them, so these move together; the signal tubes have numbers of their own.
constexpr float HATCH_Z = -500, RESERVOIR_Z = 1000, SUPPLY_Z = 9400, LOWER_SEWER_Z = 9000;
constexpr u8 THING_MEDICINE = 35;

void _addGround(RoomPlan& room) {
    constexpr s16 GROUND = 4;
    // The height where the steps widen, found by running the slope of the whole flight, LEDGE over
    // STEPS, for the first 2300. Both banks meet at this value, so there is no sill between them.
    constexpr float HALFWAY = -LEDGE * (STEPS_WIDEN - STEPS_WEST) / STEPS;
    // A flat piece of the channel's bottom: its western and eastern heights are the same.
    const auto dig = [&room](PlanPoint from, PlanPoint to) {
        room.banks.push_back({from, to, -LEDGE, -LEDGE, SLUDGE, GROUND});
    };
    // This assignment replaces the whole list, so it has to come before the first dig(), which
    // appends.
    room.banks = {
        {{STEPS_WEST, STEPS_SOUTH}, {STEPS_WIDEN, STEPS_NORTH}, 0, HALFWAY, STEPS_OF_STONE, GROUND},
        {{STEPS_WIDEN, ARM_SOUTH}, {STEPS_EAST, LEDGE_NORTH}, HALFWAY, -LEDGE, STEPS_OF_STONE, GROUND},
    };
    // The four pieces follow the channel round its bend and share edges without overlapping: east
    // to -900, on to 1900 at the corner, south between -900 and 900, then out to the eastern wall
    // as a basin. What they leave out stays at the ledge's height.
    dig({STEPS_EAST, ARM_SOUTH}, {ARM_WEST, LEDGE_NORTH});
    dig({ARM_WEST, 3100}, {1900, LEDGE_NORTH});
    dig({ARM_WEST, SOUTH}, {900, 3100});
    dig({900, SOUTH}, {EAST, -2100});
    // The line lies 60 west of the first step and spans the narrow flight from edge to edge. If
    // the steps move, it follows, being built from the same constants.
    addBarrier(room, "shelter_b4_upper_sewer_collision_steps_barrier",
               {.line = {{STEPS_WEST - 60, STEPS_NORTH}, {STEPS_WEST - 60, STEPS_SOUTH}},
                .height = 1700,
                .above = LEDGE - 100});
}

void _addLamps(RoomPlan& room) {
    constexpr u32 PALE = color(206, 224, 206);
    // Hangs a tube and puts its light at the middle, 350 lower. The tube round x -7000 runs from
    // -7580 to -6420 at 3500, so its light sits at -7000 and 3150.
    const auto hang = [&room](PlanPoint from, PlanPoint to, float above, u32 tint, const Finish& glass) {
        addTube(room, from, to, above, glass, TubeOn::CEILING);
        addLight(room, {(from.x + to.x) / 2, (from.z + to.z) / 2}, above - 350, tint, 1.15f, 2000, 6600);
    };
    // The second one under the ceiling is broken, and so is one over the channel.
    for (const float x : {-7000.0f, 1000.0f}) {
        hang({x - 580, 9840}, {x + 580, 9840}, 3500, PALE, WHITE_GLASS);
    }
    // It keeps the row's spacing of 4000, between -7000 and 1000. Enamel takes the place of
    // glowing glass, and addTube() alone brings no light with it.
    addTube(room, {-3580, 9840}, {-2420, 9840}, 3500, ENAMEL, TubeOn::CEILING);
    for (const float z : {6500.0f, 2500.0f, -1500.0f}) {
        hang({3600, z - 580}, {3600, z + 580}, 3500, PALE, WHITE_GLASS);
    }
    hang({910, SOUTH + 35}, {2080, SOUTH + 35}, 1480, PALE, WHITE_GLASS);
    hang({-600, -80}, {-600, 1080}, 1480, PALE, WHITE_GLASS);
    addTube(room, {-3580, 5400}, {-2420, 5400}, 1480, ENAMEL, TubeOn::CEILING);
    hang({-7580, 5400}, {-6420, 5400}, 1480, PALE, WHITE_GLASS);
    // Signals: over the western end, by a door, over the hatch
    constexpr Finish GREENISH = {.pattern = Pattern::GLOW, .color = color(150, 210, 150)};
    constexpr Finish BLUISH = {.pattern = Pattern::GLOW, .color = color(90, 140, 220)};
    // Signals don't use hang(): their lights are weaker, tinted, and stand some 450 to 650 out
    // from the wall instead of right under the tube.
    addTube(room, {-9280, ARM_SOUTH + 60}, {-8730, ARM_SOUTH + 60}, 2410, GREENISH);
    addLight(room, {-9000, 5500}, 2200, color(150, 220, 150), 0.5f, 700, 3400);
    addTube(room, {EAST - 20, 7790}, {EAST - 20, 8490}, 500, GREENISH);
    addLight(room, {3500, 8140}, 700, color(150, 220, 150), 0.5f, 600, 2600);
    addTube(room, {EAST, -790}, {EAST, -210}, 1700, BLUISH);
    addLight(room, {3300, HATCH_Z}, 1500, color(90, 140, 240), 0.8f, 600, 2900);
    addLight(room, {-10900, 7500}, 2900, PALE, 0.9f, 1600, 5200);
    addLight(room, {-4000, 7500}, 2700, PALE, 0.8f, 1600, 6000);
    // This reads room.doors by position, so the doors have to be in the room before the lamps. The
    // tints repeat the doors' own colours: yellow for the lower sewer, blue for the reservoir,
    // green for the water supply.
    lightDoor(room, room.doors[0], YELLOW_LIGHT);
    lightDoor(room, room.doors[1], BLUE_LIGHT);
    lightDoor(room, room.doors[2], GREEN_LIGHT);
}

/// Behind its lid it is black.
void _addHatch(RoomPlan& room) {
    constexpr float SIDE = 1150, ABOVE = 260;
    // The frame is 130 larger than the opening on each side: 1410 against 1150, starting at 130
    // instead of 260.
    addBox(room, {EAST - 30, HATCH_Z}, 60, SIDE + 260, ABOVE - 130, SIDE + 260, DARK_STEEL);
    // The black plate reaches from 58 to 70 off the wall and the frame ends at 60, so the plate
    // shows 10 in front of it and is sunk 2 into it.
    addBox(room, {EAST - 64, HATCH_Z}, 12, SIDE, ABOVE, SIDE, HOLE);
    // coverIn takes one view, so the lid's three pieces are added again for each view in
    // LID_VIEWS. They share the batch LID, and they don't block, since the wall behind them does.
    for (const View view : LID_VIEWS) {
        const auto add = [&](float out, float width, float above, float height, const Finish& finish) {
            room.props.push_back(block(EAST - out, HATCH_Z, 50, width, height, finish,
                                       {.above = above, .blocks = false, .coverIn = view, .batch = LID}));
        };
        add(100, SIDE, ABOVE, SIDE, STEEL);
        // Two bars make the wheel, both centred on the lid's middle at 835: this one from 790 to
        // 880, the upright one from 525 to 1145. They stand 50 further out than the lid, which is
        // one piece's thickness.
        add(150, 620, ABOVE + SIDE / 2 - 45, 90, painted(RED)); // its wheel
        add(150, 90, ABOVE + SIDE / 2 - 310, 620, painted(RED));
    }
}

void _furnish(RoomPlan& room) {
    // OFF keeps the middle of a pipe 20 clear of the buttresses, which reach 90 into the room.
    constexpr float OFF = 110, BESIDE_DOOR = 800;
    addPipe(room, {WEST, NORTH - OFF}, {EAST, NORTH - OFF}, YELLOW);
    addPipe(room, {-7000, NORTH - OFF}, {EAST, NORTH - OFF}, GREEN, 2);
    // It runs from 1800 to 8600, ending 800 short of the middle of either eastern door.
    addPipe(room, {EAST - OFF, RESERVOIR_Z + BESIDE_DOOR}, {EAST - OFF, SUPPLY_Z - BESIDE_DOOR}, BLUE);
    // Buttresses, and what runs in
    for (const float x : {-9200.0f, -5000.0f, -800.0f}) {
        addBox(room, {x, NORTH - 45}, 320, 90, 0, HEIGHT, CONCRETE);
    }
    // These places leave the doors at 1000 and 9400 free, and the hatch's frame too, which ends at
    // -1205 while the nearest buttress begins at -1590.
    for (const float z : {7200.0f, 4400.0f, -1750.0f}) {
        addBox(room, {EAST - 45, z}, 90, 320, 0, HEIGHT, CONCRETE);
    }
    // Each inlet is a black mouth from -1250 to -350, so that its upper edge shows 50 above the
    // water. The slime is 20 deeper than the mouth and therefore lies in front of it.
    for (const float x : {-5600.0f, -1900.0f}) {
        addBox(room, {x, ARM_SOUTH + 20}, 900, 40, -1250, 900, HOLE);
        addBox(room, {x, ARM_SOUTH + 30}, 380, 60, -LEDGE, 800, SLIME);
    }
    // The same inlets in a wall that runs along z, so width and depth change places.
    for (const float z : {-3600.0f, 2000.0f}) {
        addBox(room, {ARM_WEST + 20, z}, 40, 900, -1250, 900, HOLE);
        addBox(room, {ARM_WEST + 30, z}, 60, 380, -LEDGE, 800, SLIME);
    }
    // The medicine in _sewer() is placed at these same coordinates; move both or neither.
    addBox(room, {-11500, 5700}, 560, 620, 0, 420, RUST, true);
}

/// All look to the north-east or the south-west, as water asks.
void _addViews(RoomPlan& room) {
    // Here y grows downwards, so a camera above the origin has a negative one, unlike the heights
    // elsewhere in the plan. VIEW_OF_HATCH stands in no boundary: walking about doesn't bring it
    // up.
    room.views = {
        {.number = VIEW_BASIN, .from = {-890, -2240, -3290}, .at = {4040, 1650, -3230}, .zoom = 197},
        {.number = 4, .from = {-20, -1890, 710}, .at = {-110, 880, -2860}, .zoom = 299},
        {.number = VIEW_PAST_HATCH, .from = {1060, -1750, 5780}, .at = {1590, 780, -1030}, .zoom = 237},
        {.number = VIEW_OF_LEDGE, .from = {1490, -2970, 9510}, .at = {1320, 910, 2340}, .zoom = 330},
        {.number = 10, .from = {-7340, -2490, 7700}, .at = {1780, 1560, 7780}, .zoom = 329},
        {.number = 11, .from = {-3540, -3410, 7860}, .at = {-8980, 150, 7790}, .zoom = 305},
        {.number = 5, .from = {-11560, -1890, 5930}, .at = {-4530, 950, 8340}, .zoom = 329},
        {.number = VIEW_OF_HATCH, .from = {1500, -1250, -900}, .at = {EAST, -850, HATCH_Z}, .zoom = 250},
    };
    // Left and right are meant as one walks from .from to .to. The first line goes north at x
    // -7300, so view 11 lies west of it and view 5 east. Turning a line round swaps its views.
    room.boundaries = {
        {.from = {-7300, ARM_SOUTH}, .to = {-7300, NORTH}, .left = 11, .right = 5},
        {.from = {-2600, ARM_SOUTH}, .to = {-2600, NORTH}, .left = 5, .right = 10},
        {.from = {ARM_WEST, ARM_SOUTH}, .to = {EAST, ARM_SOUTH}, .left = 10, .right = VIEW_OF_LEDGE},
        {.from = {ARM_WEST, 1400}, .to = {EAST, 1400}, .left = VIEW_OF_LEDGE, .right = VIEW_PAST_HATCH},
        {.from = {ARM_WEST, -1900}, .to = {900, -1900}, .left = VIEW_PAST_HATCH, .right = 4},
        {.from = {900, -1900}, .to = {EAST, -1900}, .left = VIEW_PAST_HATCH, .right = VIEW_BASIN},
        {.from = {900, SOUTH}, .to = {900, -1900}, .left = 4, .right = VIEW_BASIN},
    };
}

// --- What is said

enum OwnCaption : u8 { CAPTION_BASIN = 3 };

void _addTexts(RoomPlan& room) {
    say(room, CAPTION_HATCH,
        {kesraSays("\"Outflow. Saltreach.\" It has a wheel.\n[11:Open it]    [12:Leave it]")});
    say(room, CAPTION_OPENS,
        {kesraSays("It hasn't turned for years."),
         kesraSays("There it goes. The way to Saltreach is free.", {.cue = CUE_LID_FALLS, .minFrames = 40}),
         kesraSays("A valve in the water supply does the rest."), goesOn(4)});
    say(room, CAPTION_BASIN,
        {kesraSays("Down there it smells of something that eats."),
         kesraSays("The reservoir's water. It stands, and waits for\nsomebody to let it go on.",
                   {.key = 1})});
    // It changes a caption that say() has just filled, so it stays behind that call. With this
    // head the reservoir's flag decides between the line without a key and the one with key 1.
    room.captions[CAPTION_BASIN].head = {.kind = CAP_COMMAND_BY_FLAG,
                                         .flagLow = GAME_FLAG_B4_RESERVOIR_EVENT_DONE};
    say(room, CAPTION_IS_OPEN, "It is open. Now the valve in the water supply.");
    say(room, CAPTION_TO_RESERVOIR,
        {kesraSays("The passage to the reservoir lies under water.\n[10:Swim]    [12:Stay]")});
    say(room, CAPTION_TO_WATER_SUPPLY,
        {kesraSays("To the water supply one has to dive.\n[10:Swim]    [12:Stay]")});
    // The number before TO_ROOM is the way she has to face, with 4096 to a full turn: 0 is north,
    // 1024 east, 2048 south. The hatch is in the eastern wall, the basin lies to the south.
    addLook(room, {3300, HATCH_Z}, 1100, 1300, CAPTION_HATCH, 1024, TO_ROOM);
    addLook(room, {2600, -1700}, 2200, 600, CAPTION_BASIN, 2048);
}

// Builds the plan from the outline inwards. The doors come before the lamps, which light them; the
// other helpers write to lists of their own or append.
RoomPlan _sewer() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB4UpperSewer};
    room.outline = {{WEST, ARM_SOUTH}, {WEST, NORTH},     {EAST, NORTH},
                    {EAST, SOUTH},     {ARM_WEST, SOUTH}, {ARM_WEST, ARM_SOUTH}};
    room.level = LEDGE;
    room.height = HEIGHT;
    room.floor = CONCRETE;
    room.walls = BRICKS;
    room.ceiling = VAULT;
    room.ambient = {0.11f, 0.125f, 0.105f};
    room.surfaces = {{.name = "SilentSurface"}, {.name = "FloorSurface"}};
    room.footsteps = {{"FootstepSounds", STEPS_ON_STONE}};
    _addGround(room);
    // The distances run along the wall from its first corner, so the eastern ones count down from
    // NORTH: 9200 and 800. The view given last has to be the one the boundaries show at that spot.
    // Door 3 leads to entry 1 of the water supply, whose door leads back to 3.
    room.doors = {door(WALL_WEST, LOWER_SEWER_Z - ARM_SOUTH, 1, area::ShelterB4LowerSewer, 4, 11, YELLOW),
                  door(WALL_EAST, NORTH - RESERVOIR_Z, 2, area::ShelterB4Reservoir, 2, VIEW_PAST_HATCH, BLUE),
                  door(WALL_EAST, NORTH - SUPPLY_Z, 3, area::ShelterB4WaterSupply, 1, 10, GREEN)};
    // One pair of sounds serves the three doors. The ids end in 1 and 2, as do the door sounds in
    // _gSounds.
    for (PlanDoor& door : room.doors) {
        door.departureSound = 0x542C0001;
        door.arrivalSound = 0x542C0002;
    }
    // Positions, not entry numbers: 1 is the reservoir's door and 2 the water supply's, the two
    // whose captions offer a swim.
    room.doors[1].mapFlagId = GAME_FLAG_MAP_MARK_RESERVOIR_1BE;
    room.doors[1].blockedSound = room.doors[2].blockedSound = 0; // she is asked
    // The corner between the arms, as high as the room. It runs from north to south, against the
    // outline's order for the same wall.
    room.occluders = {{.from = {ARM_WEST, ARM_SOUTH}, .to = {ARM_WEST, SOUTH}, .height = HEIGHT}};
    _addLamps(room);
    _addHatch(room);
    _furnish(room);
    _addViews(room);
    _addTexts(room);
    addThings(room, {{.number = THING_MEDICINE,
                      .kind = INVENTORY_ITEM_RECOVERY_3,
                      .at = {-11500, 5700},
                      .text = "First aid for sewer men. Most of it is\nstill in its paper.",
                      .reach = 900}});
    room.water = {.height = WATER, .light = 0.85f};
    room.rewards = {
        {.variant = 1,
         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_BUCKSHOT},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1,
         .isForHardGames = true},
        {.variant = 2,
         .items = {INVENTORY_ITEM_556_RIFLE_ROUND},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
        {.variant = 3, .items = {INVENTORY_ITEM_RECOVERY_2}, .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
        {.variant = 4, .items = {INVENTORY_ITEM_PENICILLIN}, .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
        {.variant = 11, .items = {INVENTORY_ITEM_PENICILLIN}, .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1}};
    return room;
}
// It is handed the function, not a finished room.
const RoomContent _gSewer(_sewer);

std::vector<SavedGame> _makeGames() {
    // She starts at the western end, where view 11 belongs. Variant 2 picks the rewards with rifle
    // rounds, and with the reservoir's flag set the basin's caption can be tried as well.
    return {savedWithDarro("the upper sewer",
                           placeIn(STAGE_SHELTER, area::ShelterB4UpperSewer, {.view = 11, .variant = 2}),
                           {GAME_FLAG_B4_RESERVOIR_EVENT_DONE, GAME_FLAG_INCINERATOR_CONTROL_ROOM_STATE})};
}
const SavedGameContent _gGames(_makeGames);

/// Its doors; she swims; the lid falls, and far away water answers.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // later() sets a sound behind the start of the one it is added to, so the second splash comes
    // 500 after the first.
    return roomSounds(STAGE_SHELTER, area::ShelterB4UpperSewer,
                      {{1, steelDoorOpens()},
                       {2, steelDoorCloses()},
                       {3, splash(900) + later(500, splash(700))},
                       {4, growl(180, 500) + later(500, clang(120, 900))},
                       {5, whoosh(120, 260, 1500)}});
});

} // namespace
