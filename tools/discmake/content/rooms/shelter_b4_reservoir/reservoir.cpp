// The reservoir: a basin of dark tiles under a vault, and a quay along it. While it is full one sees its
// steps lead down into clear water. Two views show where the water goes: a gate, and the sewer behind it.
#include "rooms/shelter_b4_reservoir/reservoir.h"
#include "discmake/content/content.h"
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/pictures/effect_art.h"
#include "discmake/content/pictures/texel_page.h"
#include "discmake/content/rooms/kit/ground/barriers.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/drift_pictures.h"
#include "discmake/content/rooms/shelter_b4_lower_sewer/sewer_fittings.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/water/water.h"
#include "rooms/shelter_b4_reservoir/bursts.h"
#include "stages/shelter/shelter_areas.h"

namespace {

using namespace sewer;
using namespace basement;
using namespace reservoir;

// x grows eastwards and z northwards. Heights of boxes, banks and lamps count upwards from the
// ledge at 0, so all that stands in the basin has negative ones, down to -LEDGE.
constexpr float WEST = -3000, EAST = 2940, SOUTH = -5900, NORTH = 5900, HEIGHT = 3000;
// The bay is a recess in the east wall, 2900 deep and 1800 wide. Outline, ground and basin walls
// all take it from these three values.
constexpr float BAY_EAST = 5840, BAY_SOUTH = -3900, BAY_NORTH = -2100;
// The quay ends at QUAY, and the steps fill the strip from there to INNER_EAST. With STEPS at 3570
// they run from 3300 down to -270, and the flat ground has to begin exactly there.
constexpr float QUAY = -980, INNER_EAST = 1040, STEPS_NORTH = 3300, STEPS_SOUTH = STEPS_NORTH - STEPS;
// The ground lies at -2000, so the drained basin still holds water 500 deep.
constexpr float DRAINED_WATER = -1500;
// Each value is the index of the outline point at which the wall begins: wall 0 runs from point 0
// to point 1. The bay's corners take up the numbers between, which is why the south wall is 7.
// Whoever adds or removes a corner in _reservoir must count these again.
enum Wall : u32 { WALL_WEST, WALL_NORTH, WALL_EAST, WALL_SOUTH = 7 };
constexpr float LOWER_SEWER_X = -2000, UPPER_SEWER_X = -1000, CONTROLS_Z = 4900;
constexpr u8 THING_ROUNDS = 36;
/// Those of the room are 1 and 2. Two pictures show what lies beyond its wall.
constexpr PlanStates GATE_IS_SHOWN = inStates(3), SEWER_IS_SHOWN = inStates(4),
                     BASIN_IS_SHOWN = inStates(1, 2, 3);

// Below the ledge all is dark: the full basin's water takes red away, and whatever is light there would be a
// glaring cyan.
constexpr Finish SUNKEN = {.pattern = Pattern::TILES,
                           .color = color(64, 66, 74),
                           .other = color(38, 42, 50),
                           .size = 620,
                           .gloss = 0.1f};
constexpr Finish SUNKEN_STEPS = {
    .pattern = Pattern::PLANKS, .color = color(72, 74, 78), .other = color(34, 38, 44), .size = 340};
// The darker twin of MARKS for the part under the ledge. Both have cells of 250, so that the scale
// goes on in the same measure.
constexpr Finish SUNKEN_MARKS = {
    .pattern = Pattern::CHEQUER, .color = color(140, 110, 104), .other = color(40, 26, 28), .size = 250};
constexpr Finish LAMP = {.color = color(30, 32, 34), .gloss = 0.4f};
constexpr Finish MARKS = {
    .pattern = Pattern::CHEQUER, .color = color(196, 196, 186), .other = color(40, 42, 42), .size = 250};

/// Reaches from the bottom up to the ledge.
void _addBelowLedge(RoomPlan& room, PlanPoint from, PlanPoint to, const Finish& finish = SUNKEN) {
    // Width and depth are differences, so from must be the south-western corner and to the
    // north-eastern one; swapped corners would give negative sizes.
    addBox(room, {(from.x + to.x) / 2, (from.z + to.z) / 2}, to.x - from.x, to.z - from.z, -LEDGE, LEDGE,
           finish);
    // This is the box just added, so nothing may be added to the props in between. The pictures of
    // gate and sewer, states 3 and 4, go without it, as they bring walls of their own.
    room.props.back().states = inStates(1, 2);
}

// Lines the basin's edge with thin slabs. Each one lies on the basin's side of its edge, so none
// reaches under the quay or out of the room. East of the basin there are two slabs with a gap from
// BAY_SOUTH to BAY_NORTH, where the bay opens. A changed edge in _addGround needs the same change
// here.
void _addWallsOfBasin(RoomPlan& room) {
    constexpr float THICK = 14;
    _addBelowLedge(room, {QUAY, SOUTH}, {QUAY + THICK, STEPS_NORTH});
    _addBelowLedge(room, {QUAY, SOUTH}, {EAST, SOUTH + THICK});
    _addBelowLedge(room, {QUAY, STEPS_NORTH - THICK}, {INNER_EAST, STEPS_NORTH});
    _addBelowLedge(room, {INNER_EAST, STEPS_NORTH}, {INNER_EAST + THICK, NORTH});
    _addBelowLedge(room, {INNER_EAST, NORTH - THICK}, {EAST, NORTH});
    _addBelowLedge(room, {EAST - THICK, SOUTH}, {EAST, BAY_SOUTH});
    _addBelowLedge(room, {EAST - THICK, BAY_NORTH}, {EAST, NORTH});
    _addBelowLedge(room, {EAST, BAY_SOUTH}, {BAY_EAST, BAY_SOUTH + THICK});
    _addBelowLedge(room, {EAST, BAY_NORTH - THICK}, {BAY_EAST, BAY_NORTH});
    _addBelowLedge(room, {BAY_EAST - THICK, BAY_SOUTH}, {BAY_EAST, BAY_NORTH});
}

void _addGround(RoomPlan& room) {
    // An index into room.surfaces, which _reservoir fills: 2 is the water there, and the 1 of the
    // steps below is the firm floor.
    constexpr s16 WET = 2;
    // A flat piece of ground: west and east have the same height, so nothing slopes.
    const auto dig = [&room](PlanPoint from, PlanPoint to) {
        room.banks.push_back({.from = from,
                              .to = to,
                              .west = -LEDGE,
                              .east = -LEDGE,
                              .finish = SUNKEN,
                              .surface = WET,
                              .states = BASIN_IS_SHOWN});
    };
    // This assignment replaces the whole list, so it has to come before the calls of dig, which
    // append to it. As the slope is northward, the two heights belong to its south and north ends:
    // -2000 where the flat ground begins, 0 where the ledge does.
    room.banks = {{.from = {QUAY, STEPS_SOUTH},
                   .to = {INNER_EAST, STEPS_NORTH},
                   .west = -LEDGE,
                   .east = 0,
                   .finish = SUNKEN_STEPS,
                   .surface = 1,
                   .isNorthward = true,
                   .states = BASIN_IS_SHOWN}};
    // The three pieces meet the steps and each other edge to edge without overlapping: south of
    // the steps, the whole length east of them, and the bay.
    dig({QUAY, SOUTH}, {INNER_EAST, STEPS_SOUTH});
    dig({INNER_EAST, SOUTH}, {EAST, NORTH});
    dig({EAST, BAY_SOUTH}, {BAY_EAST, BAY_NORTH});
    // Before the steps, on the quay's side
    addBarrier(room, "shelter_b4_reservoir_collision_steps_barrier",
               {.line = {{INNER_EAST, STEPS_NORTH + 60}, {QUAY, STEPS_NORTH + 60}},
                .height = 1700,
                .above = LEDGE - 100});
}

void _addLamps(RoomPlan& room) {
    constexpr u32 PALE = color(214, 230, 224);
    // The tube is what one sees, the light is what brightens the room. They are placed apart, so
    // that the light can stand away from the wall its tube hangs on.
    const auto hang = [&room](PlanPoint from, PlanPoint to, float above, PlanPoint light) {
        addTube(room, from, to, above, WHITE_GLASS);
        addLight(room, light, above, PALE, 1.05f, 2000, 6600);
    };
    // One tube at either end of the quay, 25 before the wall. The factor draws the light inwards:
    // 5875 becomes 5170, about 700 from the tube.
    for (const float wall : {NORTH - 25, SOUTH + 25}) {
        hang({-1580, wall}, {-420, wall}, 2460, {-1000, wall * 0.88f});
    }
    // Each tube is 1160 long. These places keep them off the east wall's pillars, the water marks
    // and the opening of the bay; the middle one, for instance, covers -575 to 585, between the
    // bay and the pillar at 2100.
    for (const float z : {-5020.0f, 5.0f, 4010.0f}) {
        hang({EAST - 30, z - 580}, {EAST - 30, z + 580}, 520, {EAST - 600, z});
    }
    hang({3920, -3000}, {5080, -3000}, 390, {4500, -3000});
    // These two have no tube. They only fill the long middle of the quay with light, between the
    // lamps at its ends.
    addLight(room, {-1800, -2300}, 2600, PALE, 0.7f, 1400, 6000);
    addLight(room, {-1800, 1800}, 2600, PALE, 0.7f, 1400, 6000);
    addLight(room, {-2300, CONTROLS_Z}, 1300, color(255, 190, 130), 0.6f, 400, 2400);
}

void _furnish(RoomPlan& room) {
    // Half the thickness of the clamps in addPipe, 220 / 2, so that they just touch the wall while
    // the thinner pipe keeps 25 away from it.
    constexpr float OFF = 110;
    addPipe(room, {WEST + OFF, SOUTH}, {WEST + OFF, 3800}, YELLOW);
    // Begins 800 east of the middle of the green door, so as not to run across it.
    addPipe(room, {UPPER_SEWER_X + 800, NORTH - OFF}, {EAST, NORTH - OFF}, GREEN);
    // Number 2 puts it at a height of 500, over the yellow one at 250. Both end at 3800, before
    // the desk, whose southern edge is at 4450.
    addPipe(room, {WEST + OFF, 0}, {WEST + OFF, 3800}, BLUE, 2);
    // Pillars on the quay's wall, each with a beam across the whole room. A beam fills the topmost
    // 260 under the vault, from 2740 to 3000.
    for (const float z : {-3700.0f, -500.0f, 2700.0f}) {
        addBox(room, {WEST + 45, z}, 90, 320, 0, HEIGHT, CONCRETE);
        addBox(room, {(WEST + EAST) / 2, z}, EAST - WEST, 320, HEIGHT - 260, 260, CONCRETE);
    }
    // On this side there is no ledge to stand on, so every pillar goes on down to the basin's
    // ground with a second box of the same outline. None of them stands in the opening of the bay.
    for (const float z : {-1200.0f, 2100.0f, 5200.0f}) {
        addBox(room, {EAST - 45, z}, 90, 320, 0, HEIGHT, CONCRETE);
        _addBelowLedge(room, {EAST - 90, z - 160}, {EAST, z + 160});
    }
    // How high it stands, on the wall across
    addBox(room, {EAST - 20, 2700}, 40, 260, 0, 250, MARKS);
    // Takes up the outline of the box above: 2700 with 130 to either side, and 40 off the wall.
    _addBelowLedge(room, {EAST - 40, 2570}, {EAST, 2830}, SUNKEN_MARKS);
    // The controls: a desk with a wheel, and its lamp on a post
    addBox(room, {-2760, CONTROLS_Z}, 420, 900, 0, 850, DARK_STEEL, true);
    // The parts are stacked by hand: the desk ends at 850, this plate at 890, and lamp and wheel
    // begin there. A new height for one moves all those above it.
    addBox(room, {-2700, CONTROLS_Z}, 320, 760, 850, 40, ENAMEL);
    addBox(room, {-2640, CONTROLS_Z}, 60, 60, 890, 50, LAMP);
    addBox(room, {-2700, CONTROLS_Z - 260}, 120, 120, 890, 130, painted(RED));
    addBox(room, {-2940, CONTROLS_Z}, 80, 700, 1150, 520, ENAMEL);
    // Lies on the face of the panel behind it, which ends at -2900, where this strip begins.
    addBox(room, {-2890, CONTROLS_Z + 150}, 20, 90, 1220, 380, painted(BLUE));
    // Where one waits for the tide to change
    addBox(room, {-2700, -1500}, 440, 900, 0, 420, RUST, true);
}

/// A wall with an opening, into which the code sets a gate that sinks.
void _addGate(RoomPlan& room) {
    constexpr float WALL = 1048, Z = -5000, SIDE = 1000, MIDDLE = -1000;
    // Shown in state 3 alone, and never in anybody's way, since this is only a picture.
    const auto add = [&room](float x, float z, float width, float depth, float above, float height,
                             const Finish& finish) {
        room.props.push_back(block(x, z, width, depth, height, finish,
                                   {.above = above, .blocks = false, .states = GATE_IS_SHOWN}));
    };
    add((WALL + EAST) / 2, (SOUTH + BAY_NORTH) / 2, EAST - WALL, BAY_NORTH - SOUTH, -LEDGE, LEDGE + HEIGHT,
        CONCRETE);
    // No hole is cut into the wall. A black plate, 8 thick, lies on its face from -1500 to -500
    // and passes for the opening.
    add(WALL - 4, Z, 8, SIDE, MIDDLE - SIDE / 2, SIDE, HOLE);
    // The posts are 140 wide and begin right at the opening's edges, 500 from its middle. They end
    // at a height of 300, where the lintel lies on them; its length, SIDE + 280, covers both.
    for (const float side : {-1.0f, 1.0f}) {
        add(WALL - 60, Z + side * (SIDE / 2 + 70), 120, 140, -LEDGE, LEDGE + 300, RUST);
    }
    add(WALL - 60, Z, 120, SIDE + 280, 300, 160, RUST);
    // The slime reaches from the ground to -1500, the opening's lower edge.
    add(WALL - 10, Z, 20, 500, -LEDGE, 500, SLIME);
}

/// The upper sewer's channel between two walls, and the mouth of a pipe.
void _addSewer(RoomPlan& room) {
    // The water takes blue away, and a little green.
    constexpr Finish COLD_BRICKS = {
        .pattern = Pattern::BRICKS, .color = color(62, 116, 138), .other = color(34, 70, 86), .size = 560};
    constexpr Finish COLD_GROUND = {
        .pattern = Pattern::TILES, .color = color(48, 108, 132), .other = color(28, 66, 84), .size = 1900};
    const auto add = [&room](PlanPoint from, PlanPoint to, float above, float height, const Finish& finish) {
        room.props.push_back(block((from.x + to.x) / 2, (from.z + to.z) / 2, to.x - from.x, to.z - from.z,
                                   height, finish,
                                   {.above = above, .blocks = false, .states = SEWER_IS_SHOWN}));
    };
    // The channel is not built itself: it is what the blocks below leave free. Between BAY_NORTH
    // and BEND it is 2428 wide, and it widens at either end.
    constexpr float CHANNEL_WEST = -1028, CHANNEL_EAST = 1400, BRANCH_EAST = 2288, BEND = 3100,
                    WIDE_EAST = 2400, ALL = LEDGE + HEIGHT;
    // The sewer's ground covers the room's whole length at the depth of the basin, but in state 4
    // only, when the banks of the basin are not shown.
    room.shafts = {{.from = {WEST, SOUTH},
                    .to = {EAST, NORTH},
                    .west = -LEDGE,
                    .east = -LEDGE,
                    .finish = COLD_GROUND,
                    .surface = 0,
                    .states = SEWER_IS_SHOWN}};
    add({WEST, SOUTH}, {CHANNEL_WEST, NORTH}, -LEDGE, ALL, COLD_BRICKS);
    add({CHANNEL_EAST, BAY_NORTH}, {EAST, BEND}, -LEDGE, ALL, COLD_BRICKS);
    add({WIDE_EAST, BEND}, {EAST, NORTH}, -LEDGE, ALL, COLD_BRICKS);
    add({BRANCH_EAST, SOUTH}, {EAST, BAY_NORTH}, -LEDGE, ALL, COLD_BRICKS);
    add({CHANNEL_WEST, SOUTH}, {BRANCH_EAST, SOUTH + 60}, -LEDGE, ALL, COLD_BRICKS);
    // What lies in the shadow beside it
    add({788, SOUTH}, {CHANNEL_EAST, BAY_NORTH}, -LEDGE, ALL, HOLE);
    // Water falls from its mouth.
    constexpr float MOUTH_Z = -5000, MOUTH = 1210;
    add({-420, SOUTH}, {420, MOUTH_Z - 60}, MOUTH, 700, RUST);
    // The dark inside of the pipe: a plate that comes 6 out of the pipe's end at -5060, or the
    // rust would hide it. It leaves a rim of 80 on all four sides.
    add({-340, MOUTH_Z - 62}, {340, MOUTH_Z - 54}, MOUTH + 80, 540, HOLE);
    // Entered directly, so that it can be given its state: it belongs to the sewer's picture and
    // must not light the reservoir.
    room.lamps.push_back({.x = 200,
                          .z = -2600,
                          .above = 2000,
                          .color = color(206, 224, 206),
                          .power = 1,
                          .inner = 1500,
                          .outer = 6500,
                          .radius = 0,
                          .states = SEWER_IS_SHOWN});
}

/// Where somebody wades they look to the north-east or the south-west, as water asks.
void _addViews(RoomPlan& room) {
    // Heights count downwards here, against those of the boxes: -2400 is a camera above the ledge,
    // and the 1050 at which the gate's view aims lies below it, near the opening's middle at
    // -1000. The state of the two pictures has to be the one their props are shown in; the other
    // views name none.
    room.views = {
        {.number = 2, .from = {-290, -2400, -4450}, .at = {3570, 800, -1450}, .zoom = 290},
        {.number = 4, .from = {-1280, -2850, -5690}, .at = {610, 1560, 820}, .zoom = 249},
        {.number = VIEW_OF_CONTROLS, .from = {-300, -2670, -4280}, .at = {-220, 560, 2830}, .zoom = 330},
        {.number = VIEW_AT_CONTROLS,
         .from = {-1500, -1500, 4450},
         .at = {-2760, -1000, CONTROLS_Z},
         .zoom = 260},
        {.number = 7, .from = {470, -2560, 4310}, .at = {230, 490, -4800}, .zoom = 330},
        // From the height of the full basin's surface, which is not seen from there
        {.number = VIEW_OF_GATE,
         .from = {-900, 0, -3700},
         .at = {1048, 1050, -5000},
         .zoom = 230,
         .state = 3},
        {.number = VIEW_OF_SEWER,
         .from = {1300, -700, 5500},
         .at = {-1060, 150, -5000},
         .zoom = 680,
         .state = 4},
    };
    constexpr float BAY = 3500;
    // Left and right are meant as seen on the way from one end to the other. Going east, left is
    // north: view 4 therefore rules between -2000 and 1100, view 7 south of it and the view of the
    // controls north of it. The third line goes north, so the inner bay on its right has view 2.
    room.boundaries = {
        {.from = {WEST, -2000}, .to = {EAST, -2000}, .left = 4, .right = 7},
        {.from = {WEST, 1100}, .to = {EAST, 1100}, .left = VIEW_OF_CONTROLS, .right = 4},
        {.from = {BAY, BAY_SOUTH}, .to = {BAY, BAY_NORTH}, .left = 7, .right = 2},
    };
}

// --- What is said

enum OwnCaption : u8 { CAPTION_BASIN = 1, CAPTION_CONTROLS_LATER = 4 + 1 };

void _addTexts(RoomPlan& room) {
    say(room, CAPTION_BASIN,
        {kesraSays("Clear water, as deep as a house. And something\ncircles in it."),
         kesraSays("It left a ring of slime, and whatever had lived\nbelow it.", {.key = 1})});
    // The flag chooses between the two texts, the one with key 1 being for the drained basin. So
    // one look serves both states.
    room.captions[CAPTION_BASIN].head = {.kind = CAP_COMMAND_BY_FLAG,
                                         .flagLow = GAME_FLAG_B4_RESERVOIR_EVENT_DONE};
    say(room, CAPTION_IS_EMPTY,
        "Without the water nobody gets up this shaft.\nBut the lower sewer leads there, too.");
    say(room, CAPTION_CONTROLS,
        {kesraSays("\"Outflow.\" The lamp is orange. Let the water\nout?\n[11:Yes]    [12:No]")});
    // How long the single steps of the scene last. As u8 none of them may exceed 255.
    constexpr u8 SINKS = 45, GUSHES = 36, RUNS_OUT = 170;
    // Begins at the controls and stays with the gate for six steps, two while it sinks and four
    // while the water gushes. Then come the basin, seen in view 4, and the sewer that receives the
    // water.
    say(room, CAPTION_WATER_GOES,
        {kesraSays("Something wakes, deep below.", {.cue = 2, .view = VIEW_AT_CONTROLS, .minFrames = 40}),
         goesOn(SINKS, VIEW_OF_GATE), goesOn(SINKS, VIEW_OF_GATE), goesOn(GUSHES, VIEW_OF_GATE),
         goesOn(GUSHES, VIEW_OF_GATE), goesOn(GUSHES, VIEW_OF_GATE), goesOn(GUSHES, VIEW_OF_GATE),
         goesOn(RUNS_OUT, 4), goesOn(RUNS_OUT, VIEW_OF_SEWER),
         kesraSays("The sewers have it now. I should have a look\nat the upper one."), goesOn(4)});
    say(room, CAPTION_CONTROLS_LATER, "The lamp is blue. There is nothing left to let\nout.");
    say(room, CAPTION_SWIM,
        {kesraSays("Behind this door the water stands up to the\nceiling.\n[10:Swim]    [12:Stay]")});
    // Two looks share one place and are told apart by state: 1 is the full basin, where she is
    // asked, and 2 the drained one, where she only remarks on the lamp. Without the states both
    // would answer at the desk.
    addLook(room, {-2150, CONTROLS_Z}, 900, 1100, CAPTION_CONTROLS, 3072, TO_ROOM).states = inStates(1);
    addLook(room, {-2150, CONTROLS_Z}, 900, 1100, CAPTION_CONTROLS_LATER, 3072).states = inStates(2);
    addLook(room, {-1300, -700}, 600, 2600, CAPTION_BASIN, 1024);
}

RoomPlan _reservoir() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB4Reservoir};
    // Goes round clockwise from the south-western corner. The values of Wall and the places of the
    // doors depend on this order and on this first point.
    room.outline = {{WEST, SOUTH},         {WEST, NORTH},         {EAST, NORTH},     {EAST, BAY_NORTH},
                    {BAY_EAST, BAY_NORTH}, {BAY_EAST, BAY_SOUTH}, {EAST, BAY_SOUTH}, {EAST, SOUTH}};
    room.level = LEDGE;
    room.height = HEIGHT;
    room.floor = CONCRETE;
    room.floorSurface = 1;
    room.walls = BRICKS;
    room.ceiling = VAULT;
    room.ambient = {0.12f, 0.135f, 0.135f};
    // The order counts, since surfaces are given by index: 0 for the sewer's ground, 1 for ledge
    // and steps, 2 for the ground under water.
    room.surfaces = {{.name = "SilentSurface"}, {.name = "FloorSurface"}, {.name = "WaterSurface"}};
    room.footsteps = {{"FootstepSounds", STEPS_ON_STONE}, {"WaterFootstepSounds", STEPS_IN_WATER}};
    _addGround(room);
    _addWallsOfBasin(room);
    // The second value is the distance from the point where the wall begins. The south wall begins
    // in the east, so its door is at 2940 + 2000 = 4940; the north wall begins in the west, and
    // there it is -1000 + 3000 = 2000. The views are those which the boundaries give to either
    // end.
    room.doors = {
        door(WALL_SOUTH, EAST - LOWER_SEWER_X, 1, area::ShelterB4LowerSewer, 2, 7, YELLOW),
        door(WALL_NORTH, UPPER_SEWER_X - WEST, 2, area::ShelterB4UpperSewer, 2, VIEW_OF_CONTROLS, GREEN)};
    for (PlanDoor& door : room.doors) {
        door.departureSound = 0x542D0003;
        door.arrivalSound = 0x542D0004;
    }
    // By index: 0 is the yellow door and 1 the green one, here and for the lights below.
    room.doors[1].mapFlagId = GAME_FLAG_MAP_MARK_RESERVOIR_1BE;
    room.doors[1].blockedSound = 0; // she is asked
    _addLamps(room);
    // lightDoor finds its place through the door's wall, so outline and doors must be complete by
    // now.
    lightDoor(room, room.doors[0], YELLOW_LIGHT);
    lightDoor(room, room.doors[1], GREEN_LIGHT);
    _furnish(room);
    _addGate(room);
    _addSewer(room);
    _addViews(room);
    _addTexts(room);
    // Lies where _furnish puts the rusty chest. That box blocks the way and is 900 long, so the
    // reach has to go well beyond its edge; whoever moves one must move the other.
    addThings(room, {{.number = THING_ROUNDS,
                      .kind = INVENTORY_ITEM_BUCKSHOT,
                      .at = {-2700, -1500},
                      .text = "A watchman's chest. Shells, and a fishing line.",
                      .reach = 900}});
    room.water = {.height = DRAINED_WATER, .light = 0.45f};
    room.rewards = {
        {.variant = 1,
         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_556_RIFLE_ROUND},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1,
         .isForHardGames = true},
        {.variant = 2, .items = {INVENTORY_ITEM_BUCKSHOT}, .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
        {.variant = 3, .items = {INVENTORY_ITEM_RECOVERY_2}, .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
        {.variant = 11, .items = {INVENTORY_ITEM_PENICILLIN}, .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1}};
    return room;
}
const RoomContent _gReservoir(_reservoir);

// --- The gate, from where the code has it

Figure _gate() {
    constexpr u32 PLATE = metal(124, 88, 60), BAND = metal(74, 66, 60);
    // With HALF to either side of its middle the plate measures 1040 and covers the opening of
    // 1000 in _addGate with 20 to spare all round.
    constexpr float WALL = 2000, HALF = 520;
    std::vector<Solid> parts = {box({WALL, 0, 0}, {26, HALF, HALF}, PLATE)};
    for (const float y : {-340.0f, 0.0f, 340.0f}) {
        parts.push_back(box({WALL - 34, y, 0}, {10, 45, HALF}, BAND));
    }
    // All solids are joined into one part, so plate and bands can only move together.
    return {{0, {}, joined(parts)}};
}
const FigureContent _gGate("shelter_b4_reservoir_model_07220", _gate);

/// Its bursts lie beside the ripple of the usual page, in the same rows.
void _addBursts(DiscBuilder& discs) {
    constexpr DiscPlace FILE = {.archive = 4, .folder = 4501, .file = 0};
    TexelPage page;
    // The chunk below takes whole rows of the page, and the ripple lies in them too. It has to be
    // painted again here, or the chunk would bring empty cells in its place.
    paintCells(page, WATER_RIPPLE_PICTURE.cells, artRipple);
    paintCells(page, BURST_CELLS, artSplash);
    discs.addChunk(FILE, page.rowsChunk(BURST_CELLS.page, BURST_CELLS.v, BURST_CELLS.height));
    discs.addChunk(FILE, clutChunk(BURST_PALETTE, tintedShades({5, 7, 8})));
}
const DiscContent _gBursts(_addBursts);

std::vector<SavedGame> _makeGames() {
    return {savedWithDarro("the reservoir", placeIn(STAGE_SHELTER, area::ShelterB4Reservoir, {.view = 7}))};
}
const SavedGameContent _gGames(_makeGames);

/// She swims; a pump wakes; doors; water bursts out, runs off, and rises elsewhere.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // Two roars of different pitch, the bursts at the gate and the steadier flow after them. They
    // are made beforehand because loops has to be set before they go into the list.
    Sound bursts = at(70, roar(240, 2)), runsOut = at(80, roar(130, 2));
    bursts.loops = runsOut.loops = true; // the scene stops them
    // The last entry is made from number 1, the splashes, so a change to those changes it as well.
    return roomSounds(STAGE_SHELTER, area::ShelterB4Reservoir,
                      {{1, splash(900) + later(500, splash(700))},
                       {2, growl(60, 1100) + clang(110, 500)},
                       {3, steelDoorOpens()},
                       {4, steelDoorCloses()},
                       {5, bursts},
                       {6, runsOut},
                       {7, like(1, -5)}});
});

} // namespace
