// The septic tank: a long vault of brick, full of brown water, and one walk of steel from door to door. What
// swims there is seen from above.
#include "discmake/content/figures/kit/person.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_rewards.h"
#include "discmake/content/rooms/kit/usual_rows.h"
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

// Builds the septic tank as one room plan, together with a clip, saved games and sounds that
// belong to it. `_tank` sets the shell and then lets one step after another write into the same
// RoomPlan: first the pool and the walk as banks, then walls, pumps and ends as boxes and props,
// last the lights, views and texts. The steps share the constants for walk and water and the view
// numbers, so shapes, cameras and captions have to change together.
constexpr float SIDE = 3520, SOUTH = -13640, NORTH = 600, HEIGHT = 5000;
/// A little narrower than the walk is for the code, so that no wave lies over its edge.
constexpr float WALK_WEST = -880, WALK_EAST = 950, POOL_SOUTH = -13500, POOL_NORTH = 500, POOL_SIDE = 3500;
constexpr float WATER = -150, BOTTOM = -3600;
/// Whoever comes in stands at height 0, and would fall through a walk that isn't below that.
constexpr float WALK = -8;

// Doors, boundaries, captions, pumps and saved games name the cameras by these numbers. The first
// four follow each other along the walk from south to north; no boundary leads to VIEW_DIVERS,
// only captions switch to it.
enum View : u8 { VIEW_SOUTH = 2, VIEW_FIGHT, VIEW_MIDDLE, VIEW_NORTH, VIEW_DIVERS };

constexpr Finish BRICKS = {.pattern = Pattern::BRICKS,
                           .color = color(112, 102, 80),
                           .other = color(66, 64, 54),
                           .size = 520,
                           .gloss = 0.12f};
constexpr Finish SLIME = {.color = color(60, 70, 40), .gloss = 0.35f};
constexpr Finish VAULT = {
    .pattern = Pattern::BRICKS, .color = color(70, 66, 56), .other = color(44, 42, 38), .size = 520};
constexpr Finish GRATING = {.pattern = Pattern::GRATING,
                            .color = color(110, 108, 98),
                            .other = color(38, 40, 36),
                            .size = 360,
                            .gloss = 0.25f};
// The waves take green and blue away, more of it on one side of each: only where there is little of either do
// they meet without an edge.
constexpr Finish SEWAGE = {
    .pattern = Pattern::WATER, .color = color(16, 46, 50), .other = color(10, 34, 38), .gloss = 0.02f};
constexpr Finish RAIL = {.color = color(122, 62, 30), .gloss = 0.2f};
constexpr Finish RUST = {.color = color(124, 80, 50), .gloss = 0.15f};
constexpr Finish HOLE = {.color = color(14, 14, 12)};
constexpr Finish GATE = {.pattern = Pattern::PANELS,
                         .color = color(104, 92, 76),
                         .other = color(190, 150, 50),
                         .size = 1050,
                         .gloss = 0.2f};

/// One pool from wall to wall, so that divers pass below the walk.
void _addPool(RoomPlan& room) {
    // Places in `room.surfaces`, which `_tank` fills in the order silent, water, floor. A surface
    // put in between there shifts both numbers, and `floorSurface` too.
    constexpr s16 SURFACE_OF_WATER = 1, SURFACE_OF_WALK = 2;
    const PlanPoint middle = {0, (POOL_SOUTH + POOL_NORTH) / 2};
    // The pool is level at BOTTOM from edge to edge. The walk runs from -13630 to 590, past both
    // ends of the pool, and stops 10 short of either wall. Its thickness of 450 is far less than
    // the pool's depth, which leaves room beneath it.
    room.banks = {{{-POOL_SIDE, POOL_SOUTH}, {POOL_SIDE, POOL_NORTH}, BOTTOM, BOTTOM, HOLE, SURFACE_OF_WATER},
                  {.from = {WALK_WEST, SOUTH + 10},
                   .to = {WALK_EAST, NORTH - 10},
                   .west = WALK,
                   .east = WALK,
                   .finish = GRATING,
                   .surface = SURFACE_OF_WALK,
                   .thick = 450}};
    // One doesn't see far down.
    addBox(room, middle, 2 * POOL_SIDE, POOL_NORTH - POOL_SOUTH, WATER - 14, 8, SEWAGE);
    // Centred 40 outside the walk and 70 wide, a rail leaves a gap of 5: the western one covers x
    // -955 to -885, and the walk starts at -880.
    for (const float edge : {WALK_WEST - 40, WALK_EAST + 40}) {
        addBox(room, {edge, middle.z}, 70, POOL_NORTH - POOL_SOUTH, 0, 110, RAIL);
    }
}

/// Each hangs under the pipe along its wall.
void _addWall(RoomPlan& room, float side) {
    // `side` is -1 in the west and 1 in the east, and mirrors every x here. The tubes' height of
    // 3345 is 95 under the pipe's lower edge.
    const float x = side * 3238;
    addBox(room, {side * 3330, (SOUTH + NORTH) / 2}, 300, NORTH - SOUTH, 3440, 300, RUST);
    // The first entry is spelled out as a pair because it gives the list its type; bare braces
    // alone couldn't.
    for (const auto& [south, north] : {std::pair(-12977.0f, -12173.0f),
                                       {-11513.0f, -10709.0f},
                                       {-9590.0f, -8678.0f},
                                       {-7933.0f, -7018.0f},
                                       {-5910.0f, -5104.0f},
                                       {-4443.0f, -3639.0f},
                                       {-2527.0f, -1613.0f},
                                       {-868.0f, 42.0f}}) {
        addTube(room, {x, south}, {x, north}, 3345, WHITE_GLASS);
        // Ribs carry the vault, and between them water runs in.
        const float middle = (south + north) / 2;
        // 760 north of a tube's middle lies the gap before the next tube. The first middle is
        // -12575, so its rib covers -11965 to -11665, between the tube's end at -12173 and the
        // next start at -11513. The last rib ends at 497, before the wall at 600.
        addBox(room, {side * (SIDE - 90), middle + 760}, 180, 300, BOTTOM, HEIGHT - BOTTOM, VAULT);
        addBox(room, {side * (SIDE - 30), middle}, 60, 620, 900, 620, HOLE);
        // Rises 1050 from the water at -150 to 900, just where the inlet begins, so that the
        // streak joins the two.
        addBox(room, {side * (SIDE - 45), middle}, 90, 300, WATER, 1050, SLIME);
    }
}

void _addWalk(RoomPlan& room) {
    for (const float x : {-813.0f, 813.0f}) {
        for (const auto& [south, north] : {std::pair(-12796.0f, -12322.0f),
                                           {-10668.0f, -10202.0f},
                                           {-8572.0f, -8114.0f},
                                           {-6503.0f, -6051.0f},
                                           {-4335.0f, -3968.0f},
                                           {-2372.0f, -1929.0f}}) {
            addBox(room, {x, (south + north) / 2}, 50, north - south, 8, 50, WHITE_GLASS);
            addBox(room, {x, (south + north) / 2}, 110, north - south + 90, 0, 8, DARK_STEEL);
        }
    }
    // Pumps beside its northern end, each with a lamp
    for (const float x : {-1941.0f, 1962.0f}) {
        const float side = x < 0 ? -1.0f : 1.0f;
        // `coverIn` takes a single view, so the same housing goes in twice, once for each of the
        // two cameras that look north towards it.
        for (const View view : {VIEW_MIDDLE, VIEW_NORTH}) {
            const PropStyle style = {.above = BOTTOM, .blocks = false, .coverIn = view};
            room.props.push_back(block(x + side * 260, -183, 700, 760, 8 - BOTTOM, DARK_STEEL, style));
        }
        room.props.push_back(pillar(x + side * 320, -183, 250, 620, RUST, {.above = 8, .blocks = false}));
        // The cap starts where the cylinder ends, at 8 + 620 = 628; the two heights must change
        // together.
        room.props.push_back(
            pillar(x + side * 320, -183, 290, 70, DARK_STEEL, {.above = 628, .blocks = false}));
        addBox(room, {x, -183}, 50, 440, 8, 50, WHITE_GLASS);
    }
}

void _addEnds(RoomPlan& room) {
    // In the south: sluices in the wall, and three signals
    for (const auto& [west, east] : {std::pair(-2971.0f, -2223.0f), {2153.0f, 2891.0f}}) {
        const float x = (west + east) / 2;
        addTube(room, {west, SOUTH + 27}, {east, SOUTH + 27}, 2126, WHITE_GLASS);
        // The dark box reaches 40 into the room and the bars 75, so they stand out before it. Both
        // start at the waterline and end at 1850, below the tube at 2126.
        addBox(room, {x, SOUTH + 20}, 1500, 40, WATER, 2000, HOLE);
        for (const float bar : {-500.0f, -250.0f, 0.0f, 250.0f, 500.0f}) {
            addBox(room, {x + bar, SOUTH + 50}, 60, 50, WATER, 2000, RUST);
        }
    }
    // The casing reaches 130 up and down from `above`: 3027 to 3287 for the green signal. Its
    // front is 90 from the wall, and the globe is set at 96 so that the steel doesn't bury it.
    const auto addSignal = [&room](float x, float above, const Finish& glass) {
        room.props.push_back(
            block(x, SOUTH + 45, 260, 90, 260, DARK_STEEL, {.above = above - 130, .blocks = false}));
        room.props.push_back(globe(x, SOUTH + 96, 70, glass, {.above = above, .blocks = false}));
    };
    addSignal(29, 3157, GREEN_GLASS);
    addSignal(407, 4428, RED_GLASS);
    addSignal(-2557, 2725, RED_GLASS);
    // In the north the door lies back under a lintel.
    for (const auto& [west, east] : {std::pair(-2739.0f, -1999.0f), {1527.0f, 2265.0f}}) {
        addTube(room, {west, NORTH - 23}, {east, NORTH - 23}, 2387, WHITE_GLASS);
    }
    // The lintel fills z from -70 to the wall at 600. The red glass, 40 deep around -90, also ends
    // at -70 and so lies right on its front.
    addBox(room, {0, 265}, 1300, 670, 2280, 340, DARK_STEEL);
    addBox(room, {1, -90}, 738, 40, 2390, 60, RED_GLASS);
}

void _addLights(RoomPlan& room) {
    constexpr u32 YELLOW = color(236, 226, 170), GREEN = color(150, 226, 150), RED = color(255, 126, 96);
    for (const float z : {-11600.0f, -8200.0f, -4800.0f, -1500.0f}) {
        addLight(room, {0, z}, 3600, YELLOW, 0.85f, 1900, 6200);
    }
    // Shares its x of 29 with the green signal, as the red light below belongs to the glass on the
    // lintel. Nothing ties them together: move a lamp, and its light must be moved too.
    addLight(room, {29, SOUTH + 500}, 3000, GREEN, 0.7f, 700, 3800);
    addLight(room, {-2600, SOUTH + 500}, 2000, YELLOW, 0.6f, 700, 3400);
    addLight(room, {0, -400}, 2300, RED, 0.8f, 700, 3600);
    addLight(room, {1900, -400}, 700, YELLOW, 0.6f, 500, 2800);
}

/// All look to the north-east or the south-west, as water asks.
void _addViews(RoomPlan& room) {
    // Here the second coordinate grows downwards, unlike the heights elsewhere in the plan: -2900
    // is a camera 2900 up. East is +x and north +z. VIEW_FIGHT and VIEW_MIDDLE look in opposite
    // directions, each by 575 in x and 5470 in z.
    room.views = {
        {.number = VIEW_SOUTH, .from = {900, -2900, -7600}, .at = {274, -607, -12056}, .zoom = 290},
        {.number = VIEW_FIGHT, .from = {900, -3000, -3100}, .at = {325, -551, -8570}, .zoom = 300},
        {.number = VIEW_MIDDLE, .from = {-800, -3000, -9700}, .at = {-225, -551, -4230}, .zoom = 300},
        {.number = VIEW_NORTH, .from = {-800, -2900, -5400}, .at = {-174, -607, -944}, .zoom = 290},
        {.number = VIEW_DIVERS, .from = {-200, -1500, -4200}, .at = {-1100, -250, -8150}, .zoom = 210},
    };
    // Drawn from west to east, a line has north on its left. It sticks out 60 past the walk on
    // both sides, so that nobody on the walk gets round its end.
    const auto across = [](float z, u8 north, u8 south) {
        return PlanBoundary{
            .from = {WALK_WEST - 60, z}, .to = {WALK_EAST + 60, z}, .left = north, .right = south};
    };
    // The lines form a chain: VIEW_NORTH down to z -2200, VIEW_MIDDLE to -6400, VIEW_FIGHT to
    // -10800, then VIEW_SOUTH. Neighbouring lines must agree on the view between them.
    room.boundaries = {across(-2200, VIEW_NORTH, VIEW_MIDDLE), across(-6400, VIEW_MIDDLE, VIEW_FIGHT),
                       across(-10800, VIEW_FIGHT, VIEW_SOUTH)};
}

// --- What is said, and where

enum Caption : u8 { CAPTION_DIVERS_PASS = 1, CAPTION_DIVERS_RISE, CAPTION_TO_CORRIDOR, CAPTION_SLUICES };

void _addTexts(RoomPlan& room) {
    // A caption that goes to VIEW_DIVERS has to give back a view of the walk itself, since no
    // boundary leads out of it.
    say(room, CAPTION_DIVERS_PASS,
        {goesOn(40, VIEW_DIVERS), kesraSays("Something swims down there. I can only hear it."),
         kesraSays("And it knows that I am up here."), goesOn(4, VIEW_MIDDLE)});
    say(room, CAPTION_DIVERS_RISE,
        {kesraSays("They have turned round.", {.cue = 1, .view = VIEW_DIVERS}),
         {.text = "", .view = VIEW_DIVERS, .minFrames = 90},
         goesOn(4, VIEW_FIGHT)});
    say(room, CAPTION_TO_CORRIDOR, "Behind this door there's more water.");
    say(room, CAPTION_SLUICES, "Grids over the inflow. One has been bent apart,\nfrom outside.");
    addLook(room, {0, -12500}, 1800, 500, CAPTION_SLUICES, 2048);
    // Covers x -1000 to 1100, wider than the walk, so that she can't pass beside it. Its z, -6310
    // to -5850, is all north of the line at -6400 and so within VIEW_MIDDLE.
    room.actions.push_back({.middle = {50, -6080},
                            .width = 2100,
                            .depth = 460,
                            .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                            .parameter0 = 2});
}

// Banks, doors, views, boundaries and rewards are assigned as whole lists, which drops what they
// held. Whatever adds to one of them must come after that.
RoomPlan _tank() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB2SepticTank};
    room.outline = {{-SIDE, SOUTH}, {-SIDE, NORTH}, {SIDE, NORTH}, {SIDE, SOUTH}};
    room.height = HEIGHT;
    room.floor = GRATING;
    room.floorSurface = 2;
    room.walls = BRICKS;
    room.ceiling = VAULT;
    room.ambient = {0.06f, 0.06f, 0.05f};
    room.isClimbed = true; // watchers hang over its doors
    room.surfaces = {{.name = "SilentSurface"},
                     {.name = "WaterSurface", .letsProbesPass = true, .takesShots = false},
                     {.name = "FloorSurface"}};
    room.footsteps = {{"FootstepSounds", STEPS_ON_METAL}};
    _addPool(room);
    room.doors = {steelFramed(1, area::ShelterB2MainCorridor, 6, VIEW_SOUTH, GATE),
                  steelFramed(2, area::ShelterB2PodAccessTunnel, 1, VIEW_NORTH, GATE)};
    _addWall(room, -1);
    _addWall(room, 1);
    _addWalk(room);
    _addEnds(room);
    _addLights(room);
    _addViews(room);
    _addTexts(room);
    room.water = {.height = WATER, .light = 0.5f};
    room.rewards = {
        {.variant = 1,
         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_BUCKSHOT},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1,
         .isForHardGames = true},
        {.variant = 2,
         .items = {INVENTORY_ITEM_BUCKSHOT, INVENTORY_ITEM_COLA},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
        {.variant = 3, .items = {INVENTORY_ITEM_PENICILLIN}, .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
        richReward(21)};
    return room;
}
const RoomContent _gTank(_tank);

/// She leans forward and looks into the water.
const ClipContent _gLooksDown("shelter_b2_septic_tank_animation_05958", [] {
    constexpr PersonPose STANDS = {.right = {.out = 8, .bend = 18}, .left = {.out = 8, .bend = 18}};
    constexpr PersonPose LOOKS = {.hips = {0, 30, -40},
                                  .waist = {-12, 0, 0},
                                  .chest = {-10, 8, 0},
                                  .head = {-24, 12, 0},
                                  .right = {.forward = 34, .out = 12, .bend = 50},
                                  .left = {.forward = 26, .out = 16, .bend = 58}};
    // LOOKS stands there twice, so she bends down within 16 frames and then keeps still until 60.
    // No key brings her back up.
    return personClip({{0, STANDS}, {16, LOOKS}, {60, LOOKS}}, CLIP_HOLDS);
});

constexpr GameLocationKey _atPodsDoor(u8 variant) {
    // View and warp belong together: 2 is the entry of the door to the pods' tunnel, and
    // VIEW_NORTH the camera which that door names.
    return placeIn(STAGE_SHELTER, area::ShelterB2SepticTank,
                   {.view = VIEW_NORTH, .warp = 2, .variant = variant});
}
std::vector<SavedGame> _makeGames() {
    const SavedFlags flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER},
                              {GAME_FLAG_STORY_DIALOGUE_INDEX, 1},
                              GAME_FLAG_B2_POD_TUNNEL_TO_SEPTIC_SCENE};
    return {
        {.card = "basement",
         .name = "the septic tank",
         .location = _atPodsDoor(1),
         .weapon = INVENTORY_ITEM_M4A1_RIFLE,
         .items = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_STIM},
         .flags = flags},
        savedFight("vermin", "a pawn golem in the septic tank", _atPodsDoor(21), INVENTORY_ITEM_M4A1_RIFLE)};
}
const SavedGameContent _gGames(_makeGames);

/// Its doors; and a diver that comes up and threatens.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // 3 and 4 refer back to 1 and 2, so a new door sound needs changing only once.
    return roomSounds(STAGE_SHELTER, area::ShelterB2SepticTank,
                      {{1, steelDoorOpens()},
                       {2, steelDoorCloses()},
                       {3, like(1)},
                       {4, like(2)},
                       {5, splash(900) + later(300, splash(500))},
                       {6, scream(300, 520, 700)}});
});

} // namespace
