// The second basement's main corridor. It is the one above, flooded: four deep basins with a walkway between
// them, a wall of pipes on both sides, and in the west two niches from which platforms leave.
#include "rooms/shelter_b2_main_corridor/main_corridor_b2.h"
#include "discmake/content/figures/kit/person_gestures.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_b1_main_corridor/main_corridor_plan.h"
#include "discmake/content/rooms/shelter_b2_laboratory/basement_fittings.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"

#include <utility>

namespace {

using namespace basement;
using namespace b2_main_corridor;

// In the plan x grows to the east and z to the north. SIDE and ENTRY are half widths about x = 0,
// so the hall spans -3600 to 3600 and the entry -750 to 750, while NICHE is the x of the niches'
// west wall.
constexpr float SIDE = 3600, ENTRY = 750, NICHE = -5950;
constexpr float ENTRY_SOUTH = -19080, SOUTH = -15560, NORTH = 200;
// Boxes count their height up from the floor at 0, so the water stands 150 below it. The points of
// the views run the other way: there a negative middle number lies above the floor.
constexpr float WATER = -150, BOTTOM = -3600;
/// Where one walks from side to side
constexpr float SOUTH_PASSAGE = -11100, SOUTH_PASSAGE_END = -8800, NORTH_PASSAGE = -3200;
// Inner edges of the basins, shared by the water, its rails and the boundaries of the views. The
// walkway between them is 1700 wide and lies 50 east of the hall's middle.
constexpr float WALK_WEST = -800, WALK_EAST = 900;
struct Niche {
    float south, north;
};
// Index 0 is the southern niche, with the platform to the tunnel; index 1 is the northern one, to
// the observatory. Furniture, views and actions pick them by index, so the order has to stay.
constexpr Niche NICHES[] = {{-10900, -9070}, {-2920, -1090}};

// The numbers go into views, boundaries, doors and saved games. A new view belongs at the end,
// since one put in the middle would renumber those after it.
enum View : u8 {
    VIEW_ENTRY = 2,
    VIEW_SOUTH,
    VIEW_TO_TUNNEL_PLATFORM,
    VIEW_LABORATORY_DOOR,
    VIEW_MIDDLE,
    VIEW_NORTH,
    VIEW_TO_OBSERVATORY_PLATFORM,
    VIEW_BREEDING_ROOM_DOOR,
    VIEW_TUNNEL_PLATFORM,
    VIEW_OBSERVATORY_PLATFORM,
};

constexpr Finish GRATING = {.pattern = Pattern::GRATING,
                            .color = color(86, 92, 94),
                            .other = color(36, 40, 42),
                            .size = 420,
                            .gloss = 0.2f};
constexpr Finish CONCRETE = {
    .pattern = Pattern::TILES, .color = color(104, 112, 108), .other = color(76, 84, 82), .size = 1250};
constexpr Finish SLIME = {
    .pattern = Pattern::TILES, .color = color(54, 76, 66), .other = color(30, 46, 42), .size = 1250};
constexpr Finish DEEP = {
    .pattern = Pattern::WATER, .color = color(24, 58, 62), .other = color(10, 30, 38), .gloss = 0.3f};
constexpr Finish GATE = {.pattern = Pattern::PANELS,
                         .color = color(92, 100, 108),
                         .other = color(190, 150, 50),
                         .size = 800,
                         .gloss = 0.25f};
// Without red: the water takes that away, also where it lies behind a rail.
constexpr Finish RAIL = {.color = color(52, 104, 112), .gloss = 0.2f};
constexpr Finish RUST = {.color = color(116, 78, 54), .gloss = 0.15f};
constexpr Finish PIPE = {.color = color(88, 104, 98), .gloss = 0.3f};
constexpr Finish DEAD_GLASS = {.color = color(34, 46, 42), .gloss = 0.4f};
constexpr Finish SUNK = {.color = color(50, 66, 62)};
constexpr Finish PLATES = {.pattern = Pattern::PANELS,
                           .color = color(112, 118, 120),
                           .other = color(60, 64, 68),
                           .size = 420,
                           .gloss = 0.3f};

// --- Water, and what lies in it

void _addBasin(RoomPlan& room, float west, float east, float south, float north) {
    // Place of WaterSurface in the list that _corridor puts in room.surfaces, counted from 0.
    // Reordering that list would give the basins another surface.
    constexpr s16 SURFACE_OF_WATER = 1;
    room.banks.push_back({{west, south}, {east, north}, BOTTOM, BOTTOM, DEEP, SURFACE_OF_WATER});
    // The edge itself keeps her away.
    const PlanPoint middle = {(west + east) / 2, (south + north) / 2};
    // Each rail is centred 40 outside the water and 70 wide, so it covers the floor from 5 to 75
    // beyond the edge.
    for (const float x : {west - 40, east + 40}) {
        addBox(room, {x, middle.z}, 70, north - south, 0, 110, RAIL);
    }
    for (const float z : {south - 40, north + 40}) {
        addBox(room, {middle.x, z}, east - west, 70, 0, 110, RAIL);
    }
    // Pipes cross it below the surface, and something has sunk.
    for (float z = south + 700; z < north; z += 1900) {
        // The first lies 700 from the south end, the next ones 1900 apart: two in the southern
        // basins, three in the longer northern ones. Their tops are at -730, well below the water
        // at -150.
        addBox(room, {middle.x, z}, east - west, 170, -900, 170, SUNK);
    }
    // It ends at -1080, deeper than the pipes, and lies between the first and the second of them,
    // from 950 to 2050 north of the basin's south end.
    addBox(room, {middle.x + 180, south + 1500}, 620, 1100, -1500, 420, SUNK);
    // A strip of glass along the west side. Its top at -560 is the highest thing sunk here and
    // still 410 under the water.
    addBox(room, {west + 30, middle.z}, 50, 900, -620, 60, CYAN_GLASS);
}

/// Between the basins and the walls nobody walks.
void _addPipes(RoomPlan& room, float side, float south, float north) {
    // Fills the strip behind the rail: from the wall at 3600 it reaches in to 2480, and the
    // basin's outer rail ends at 2475. A smaller value would open a gap between the two.
    constexpr float DEEP_ONE = 1120;
    const float middle = (south + north) / 2, length = north - south;
    // side is -1 or 1 and mirrors each x, so one set of numbers serves the west and the east wall.
    addBox(room, {side * (SIDE - DEEP_ONE / 2), middle}, DEEP_ONE, length, 0, 520, CONCRETE, true);
    addBox(room, {side * (SIDE - 760), middle}, 360, length, 640, 360, PIPE);
    addBox(room, {side * (SIDE - 380), middle}, 300, length, 900, 300, RUST);
    for (float z = south + 500; z < north; z += 1500) {
        // A collar around the thick pipe, 40 wider on each side: the pipe fills 640 to 1000, the
        // collar 600 to 1040.
        addBox(room, {side * (SIDE - 760), z}, 440, 110, 600, 440, DARK_STEEL);
        // The collars of the thin pipe are set 600 further north, so that the two rows do not
        // stand in line.
        addBox(room, {side * (SIDE - 380), z + 600}, 370, 90, 870, 370, DARK_STEEL);
        // A foot from the top of the concrete at 520 up to 660, which is 20 into the pipe, so no
        // gap shows under it.
        addBox(room, {side * (SIDE - 760), z + 250}, 80, 80, 520, 140, DARK_STEEL);
    }
}

// --- Platforms

void _addPlatform(RoomPlan& room, const Niche& niche, bool hasPower) {
    // West and east edge of the deck. It is centred at x = -5045, which _addPlaces nearly repeats
    // with -5040 for the action; move both together.
    constexpr float WEST = -5847, EAST = -4243;
    const float middle = (niche.south + niche.north) / 2, x = (WEST + EAST) / 2;
    addBox(room, {x, middle}, EAST - WEST - 90, niche.north - niche.south - 260, 0, 8, PLATES);
    addBox(room, {EAST + 30, middle}, 90, niche.north - niche.south - 200, 0, 10, RAIL);
    for (const float at : {WEST, EAST}) {
        addBox(room, {at, middle}, 60, 490, 12, 60, WHITE_GLASS);
    }
    // The north edge has its strip here, the west and east edges theirs above. The south has none,
    // since the desk stands there.
    addBox(room, {x, niche.north - 30}, 490, 60, 12, 60, WHITE_GLASS);
    // Where it leaves, and what calls it
    addBox(room, {NICHE + 40, middle}, 80, 1350, 0, 2050, GATE, true);
    const PlanPoint desk = {-4980, niche.south + 110};
    addBox(room, desk, 460, 200, 0, 960, DARK_STEEL, true);
    // hasPower changes nothing but the colour of this screen. It is settled when the plan is
    // built; no story flag is asked here.
    addBox(room, {desk.x, desk.z + 30}, 380, 150, 960, 50, hasPower ? GREEN_GLASS : DEAD_GLASS);
    // The lintel, with the tube on it
    addBox(room, {-SIDE + 160, middle}, 330, 1900, 2220, 260, DARK_STEEL);
}

// The pipes leave out the two passages from side to side, because the niches open there: the
// southern one, -10900 to -9070, lies in the gap from -11100 to -8800, the northern one beyond
// -3200. Pipes drawn through would close both.
void _furnish(RoomPlan& room) {
    for (const float side : {-1.0f, 1.0f}) {
        _addPipes(room, side, SOUTH, SOUTH_PASSAGE);
        _addPipes(room, side, SOUTH_PASSAGE_END, NORTH_PASSAGE);
    }
    _addPlatform(room, NICHES[0], true);
    _addPlatform(room, NICHES[1], false);
    // Lintels on the east wall, nearly opposite the middles of the niches at -9985 and -2005.
    for (const float z : {-10001.0f, -2000.0f}) {
        addBox(room, {SIDE - 160, z}, 330, 1700, 2220, 260, DARK_STEEL);
    }
    addBox(room, {0, 30}, 1000, 360, 2180, 260, DARK_STEEL);
}

void _addLights(RoomPlan& room) {
    constexpr u32 COLD = color(206, 226, 226), GREEN = color(130, 230, 170), RED = color(255, 120, 96);
    // The plan comes from a hall shared with another corridor. Clearing it first leaves just the
    // eight lights below, whatever that hall brings along.
    room.lamps.clear();
    addLight(room, {0, -17500}, 1900, COLD, 0.85f, 900, 4600);
    addLight(room, {0, -13300}, 4300, COLD, 0.9f, 2600, 7000);
    addLight(room, {0, -6200}, 4300, COLD, 0.9f, 2600, 7000);
    addLight(room, {2700, -10000}, 2100, GREEN, 0.8f, 900, 4600);
    addLight(room, {2700, -2000}, 2100, GREEN, 0.8f, 900, 4600);
    addLight(room, {-4500, -9980}, 2300, COLD, 0.85f, 900, 4200);
    addLight(room, {-4500, -2000}, 2300, COLD, 0.85f, 900, 4200);
    addLight(room, {0, -700}, 2300, RED, 0.75f, 900, 4200);
}

// --- Views. All look to the north-east or the south-west, as water asks.

void _addViews(RoomPlan& room) {
    room.views = {
        {.number = VIEW_ENTRY, .from = {450, -2700, -13300}, .at = {-50, -570, -17270}, .zoom = 250},
        {.number = VIEW_SOUTH, .from = {700, -3300, -8200}, .at = {-100, 116, -14000}, .zoom = 300},
        {.number = VIEW_TO_TUNNEL_PLATFORM,
         .from = {2600, -2900, -9450},
         .at = {-2042, -607, -10185},
         .zoom = 320},
        {.number = VIEW_LABORATORY_DOOR,
         .from = {-2900, -3300, -13200},
         .at = {930, -413, -9986},
         .zoom = 280},
        {.number = VIEW_MIDDLE, .from = {-750, -3400, -12400}, .at = {-123, -602, -6433}, .zoom = 310},
        {.number = VIEW_NORTH, .from = {-2300, -2900, -6600}, .at = {197, -451, -1700}, .zoom = 300},
        {.number = VIEW_TO_OBSERVATORY_PLATFORM,
         .from = {2600, -2900, -1420},
         .at = {-2097, -607, -2050},
         .zoom = 300},
        {.number = VIEW_BREEDING_ROOM_DOOR,
         .from = {-2000, -2900, -5900},
         .at = {1409, -352, -2243},
         .zoom = 280},
        {.number = VIEW_TUNNEL_PLATFORM,
         .from = {-1500, -2050, -9300},
         .at = {-4750, -565, -10050},
         .zoom = 240},
        {.number = VIEW_OBSERVATORY_PLATFORM,
         .from = {-1500, -2050, -1320},
         .at = {-4750, -565, -2070},
         .zoom = 240},
    };
    // The line runs from west to east, so its left is the north. It reaches 60 past both edges of
    // the walkway, over the water, and nobody can step around its end.
    const auto acrossWalk = [](float z, u8 north, u8 south) {
        return PlanBoundary{
            .from = {WALK_WEST - 60, z}, .to = {WALK_EAST + 60, z}, .left = north, .right = south};
    };
    // The line runs from south to north, so its left is the west.
    const auto alongWalk = [](float x, float south, float north, u8 west, u8 east) {
        return PlanBoundary{.from = {x, south}, .to = {x, north}, .left = west, .right = east};
    };
    // The lines form a chain: the view that one hands over must be the one the next expects. Going
    // west through the southern passage, she leaves VIEW_LABORATORY_DOOR at x = -800 for
    // VIEW_TO_TUNNEL_PLATFORM, and that at -3620, just inside the niche, for VIEW_TUNNEL_PLATFORM.
    room.boundaries = {
        acrossWalk(SOUTH + 20, VIEW_SOUTH, VIEW_ENTRY),
        acrossWalk(SOUTH_PASSAGE, VIEW_LABORATORY_DOOR, VIEW_SOUTH),
        acrossWalk(SOUTH_PASSAGE_END, VIEW_MIDDLE, VIEW_LABORATORY_DOOR),
        acrossWalk(NORTH_PASSAGE, VIEW_NORTH, VIEW_MIDDLE),
        alongWalk(WALK_WEST, SOUTH_PASSAGE, SOUTH_PASSAGE_END, VIEW_TO_TUNNEL_PLATFORM, VIEW_LABORATORY_DOOR),
        alongWalk(-SIDE - 20, NICHES[0].south, NICHES[0].north, VIEW_TUNNEL_PLATFORM,
                  VIEW_TO_TUNNEL_PLATFORM),
        alongWalk(WALK_WEST, NORTH_PASSAGE, NORTH, VIEW_TO_OBSERVATORY_PLATFORM, VIEW_NORTH),
        alongWalk(WALK_EAST + 60, NORTH_PASSAGE, NORTH, VIEW_NORTH, VIEW_BREEDING_ROOM_DOOR),
        alongWalk(-SIDE - 20, NICHES[1].south, NICHES[1].north, VIEW_OBSERVATORY_PLATFORM,
                  VIEW_TO_OBSERVATORY_PLATFORM),
    };
}

// --- What is said

void _addTexts(RoomPlan& room) {
    constexpr u8 CUE_POWER = 9;
    // Lines are broken by hand and stay under fifty characters. Whoever changes a text has to move
    // its breaks too.
    say(room, CAPTION_HALL_SHUT, "Rusted into its frame. From the other side it\nmight give way.");
    say(room, CAPTION_LABORATORY_SHUT, "\"Laboratory\". No handle, no reader. It opens\nfrom within.");
    // By what Darro has told her
    say(room, CAPTION_PLATFORM_DEAD,
        {kesraSays("A platform, and a rail that leads out. It has\nno power."),
         kesraSays("No power. The terminal room must have a\nswitch.", {.key = 1}),
         kesraSays("No power. The switch is in the terminal room.", {.key = 2})});
    // Set after say has filled the caption. The flag's value picks the line by its key: with 1 she
    // guesses at a switch in the terminal room, with 2 she knows of it.
    room.captions[CAPTION_PLATFORM_DEAD].head = {.kind = CAP_COMMAND_BY_FLAG,
                                                 .flagLow = GAME_FLAG_SHELTER_DARRO_PROGRESS};
    say(room, CAPTION_NOT_THIS_WAY,
        {{.text = "Not there, Kesra. The platform in the north.\nI won't last for detours.",
          .speaker = CAPTION_DARRO}});
    say(room, CAPTION_POWER,
        {kesraSays("Something starts to hum.", {.cue = CUE_POWER}),
         kesraSays("In the walls. All along the corridor.", {.cue = 1}),
         kesraSays("Power. So the platform runs."), goesOn(1)});
    // Each caption that offers a ride uses 11 for going and 12 for staying. Keep the pair alike in
    // all three.
    say(room, CAPTION_TO_OBSERVATORY,
        {kesraSays("\"Verdance\". It hums under my feet.\n[11:Ride out][12:Not yet]")});
    say(room, CAPTION_TO_TUNNEL,
        {kesraSays("\"Access tunnel\". It leads down.\n[11:Ride down][12:Not yet]")});
    say(room, CAPTION_TUNNEL_CLOSED, "The rail has come down behind it. This way is\ngone.");
    say(room, CAPTION_BREEDING_ROOM, "It is warm in there. I can feel it through the\nsteel.");
    say(room, CAPTION_SEPTIC_TANK, "That smell. So this is where the water comes\nfrom.");
    say(room, CAPTION_HALL, "The lift, and dry feet.");
    say(room, CAPTION_LABORATORY, "I know how it opens now.");
    say(room, CAPTION_TO_TUNNEL_ONCE,
        {kesraSays("The rail is cracked. It will carry me down once,\nand never back up here.\n"
                   "[11:Ride down][12:Not yet]")});
}

void _addPlaces(RoomPlan& room) {
    // Wherever she stands on it, and whether she looks at its desk or its gate
    const auto addPlatform = [&room](const Niche& niche, Platform platform) {
        // A square of 1500 in the middle of the niche. The niche and the platform's name are
        // passed separately, so they must be paired as in the views: 1 with the observatory, 0
        // with the tunnel.
        room.actions.push_back({.middle = {-5040, (niche.south + niche.north) / 2},
                                .width = 1500,
                                .depth = 1500,
                                .control = DIRECTION_ACTION_ROOM,
                                .parameter0 = ACTION_PLATFORM,
                                .parameter1 = platform});
    };
    addPlatform(NICHES[1], PLATFORM_TO_OBSERVATORY);
    addPlatform(NICHES[0], PLATFORM_TO_TUNNEL);
    // Works without a button, as she walks in. It covers z from -2966 to -1066, more than the
    // whole opening from -2920 to -1090, so she cannot reach the northern platform past it.
    room.actions.push_back({.middle = {-3200, -2016},
                            .width = 600,
                            .depth = 1900,
                            .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                            .parameter0 = ACTION_BEFORE_PLATFORM});
}

// Takes the plan of the shared hall and overwrites what differs here: outline, finishes, surfaces,
// doors, lamps and views are replaced, while basins and boxes are added. What is not set below
// stays as the hall has it.
RoomPlan _corridor() {
    RoomPlan room = main_corridor_plan::hall(STAGE_SHELTER, area::ShelterB2MainCorridor);
    // The corners run clockwise as seen with north on top, from the south-west of the entry up the
    // west side with both niches and back down the east.
    room.outline = {{-ENTRY, ENTRY_SOUTH},
                    {-ENTRY, SOUTH},
                    {-SIDE, SOUTH},
                    {-SIDE, NICHES[0].south},
                    {NICHE, NICHES[0].south},
                    {NICHE, NICHES[0].north},
                    {-SIDE, NICHES[0].north},
                    {-SIDE, NICHES[1].south},
                    {NICHE, NICHES[1].south},
                    {NICHE, NICHES[1].north},
                    {-SIDE, NICHES[1].north},
                    {-SIDE, NORTH},
                    {SIDE, NORTH},
                    {SIDE, SOUTH},
                    {ENTRY, SOUTH},
                    {ENTRY, ENTRY_SOUTH}};
    room.floor = GRATING;
    room.walls = CONCRETE;
    room.wainscot = 500;
    room.wainscotFinish = SLIME;
    room.surfaces = {{.name = "SilentSurface"},
                     {.name = "WaterSurface", .letsProbesPass = true, .takesShots = false},
                     {.name = "FloorSurface"}};
    room.footsteps = {{"FootstepSounds", STEPS_ON_METAL}};
    // Two stretches with a basin on either side of the walkway make the four. The southern one
    // starts at -15500 instead of SOUTH, which leaves 60 for the rail at its end.
    for (const auto& [south, north] :
         {std::pair(-15500.0f, SOUTH_PASSAGE), {SOUTH_PASSAGE_END, NORTH_PASSAGE}}) {
        _addBasin(room, -2400, WALK_WEST, south, north);
        _addBasin(room, WALK_EAST, 2400, south, north);
    }
    // The first number is the door's own; the saved game below starts with .warp = 6 and
    // VIEW_NORTH, the number and the view of the last one.
    room.doors = {
        steelFramed(1, area::ShelterB2ElevatorHall, 1, VIEW_ENTRY, GATE),
        steelFramed(3, area::ShelterB2Laboratory, 1, VIEW_LABORATORY_DOOR, GATE),
        steelFramed(5, area::ShelterB2BreedingRoom, 1, VIEW_BREEDING_ROOM_DOOR, GATE),
        steelFramed(6, area::ShelterB2SepticTank, 1, VIEW_NORTH, GATE),
    };
    _furnish(room);
    _addLights(room);
    _addViews(room);
    _addTexts(room);
    _addPlaces(room);
    room.water = {.height = WATER, .light = 0.8f};
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_BUCKSHOT, INVENTORY_ITEM_COLA},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
                    {.variant = 11,
                     .items = {INVENTORY_ITEM_RECOVERY_3},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_2,
                     .isForHardGames = true}};
    return room;
}
// It is handed the function, not a finished plan.
const RoomContent _gCorridor(_corridor);

/// She looks up to where the hum comes from.
const ClipContent _gLooksUp("shelter_b2_main_corridor_animation_05620", gestures::lookRound);

// The first game comes from the helper for fights, the second is spelled out: a flag with a value
// is written as a pair, one that is merely set stands alone.
std::vector<SavedGame> _makeGames() {
    return {savedFight("vermin", "divers in the main corridor",
                       placeIn(STAGE_SHELTER, area::ShelterB2MainCorridor, {.view = VIEW_ENTRY}),
                       INVENTORY_ITEM_M4A1_RIFLE),
            {.card = "basement",
             .name = "the main corridor: a platform with power",
             .location = placeIn(STAGE_SHELTER, area::ShelterB2MainCorridor,
                                 {.view = VIEW_NORTH, .warp = 6, .variant = 4}),
             .weapon = INVENTORY_ITEM_M4A1_RIFLE,
             .items = {INVENTORY_COLLECTION_ID_HASKELS_CARD, INVENTORY_ITEM_RECOVERY_3},
             .flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER},
                       GAME_FLAG_B2_CORRIDOR_OBSERVATORY_ACCESS,
                       GAME_FLAG_B2_CORRIDOR_ELEVATOR_HALL_UNLOCKED,
                       GAME_FLAG_B2_LABORATORY_DOOR_UNLOCKED,
                       GAME_FLAG_B2_CORRIDOR_TO_SEPTIC_SCENE}}};
}
const SavedGameContent _gGames(_makeGames);

/// Its doors, and one that is shut; power that comes on; a platform that stops.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // The numbers are how a sound is asked for, so gaps between them are fine. later puts a second
    // sound behind the start of the first, as the thud after the zap.
    return roomSounds(STAGE_SHELTER, area::ShelterB2MainCorridor,
                      {{1, steelDoorOpens()},
                       {2, steelDoorCloses()},
                       {9, zap(90, 240, 900) + later(700, thud(60, 500))},
                       {10, whoosh(420, 120, 900) + later(850, clang(170, 500))},
                       {11, clang(150, 300) + later(260, thud(80, 160))}});
});

} // namespace
