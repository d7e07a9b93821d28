// The power plants: halls full of pipes, in which a generator throbs like something alive. What keeps it so
// stands at the end of a cable that runs over the floor: a column of light in a steel frame. In the first one
// lamps in the floor lead there from the door; the second one lies behind a passage with a transformer.
#include "discmake/content/figures/kit/materials.h"
#include "discmake/content/rooms/kit/looks/furniture.h"
#include "discmake/content/rooms/kit/looks/yrel_machine.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/view_changes.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "rooms/verdance_power_plants/plant_lamps.h"
#include "stages/verdance/verdance_areas.h"

#include <cmath>
#include <numbers>

namespace {

constexpr Finish RUSTY_FLOOR = {.pattern = Pattern::GRATING,
                                .color = color(108, 96, 82),
                                .other = color(62, 54, 48),
                                .size = 800,
                                .gloss = 0.2f};
constexpr Finish RUSTY_WALLS = {.pattern = Pattern::TILES,
                                .color = color(116, 114, 102),
                                .other = color(92, 72, 56),
                                .size = 1180,
                                .gloss = 0.12f};
constexpr Finish BLUE_FLOOR = {.pattern = Pattern::TILES,
                               .color = color(92, 104, 116),
                               .other = color(56, 66, 78),
                               .size = 700,
                               .gloss = 0.3f};
/// It doesn't mirror what stands behind it.
constexpr Finish BLUE_MAT = {
    .pattern = Pattern::TILES, .color = color(91, 104, 117), .other = color(59, 70, 81), .size = 700};
constexpr Finish BLUE_WALLS = {.pattern = Pattern::TILES,
                               .color = color(100, 116, 130),
                               .other = color(60, 72, 88),
                               .size = 980,
                               .gloss = 0.2f};
constexpr Finish CEILING = {.color = color(56, 56, 58)};
constexpr Finish STEEL = {.color = color(142, 148, 152), .gloss = 0.3f};
constexpr Finish WARNING = {.color = color(196, 150, 44), .gloss = 0.15f};
constexpr Finish CABLE = {.color = color(34, 32, 36), .gloss = 0.3f};
constexpr Finish CORE = {.pattern = Pattern::GLOW, .color = color(196, 216, 255)};
constexpr Finish LAMP = {.pattern = Pattern::GLOW, .color = color(240, 232, 208)};
constexpr Finish CHARRED = {
    .pattern = Pattern::ROCK, .color = color(34, 28, 26), .other = color(74, 48, 34), .size = 260};

constexpr Finish WALKWAY = {.pattern = Pattern::TILES,
                            .color = color(128, 120, 106),
                            .other = color(76, 68, 58),
                            .size = 750,
                            .gloss = 0.25f};
constexpr Finish COIL = {.pattern = Pattern::GRATING,
                         .color = color(46, 58, 74),
                         .other = color(96, 116, 140),
                         .size = 170,
                         .gloss = 0.3f};
constexpr Finish SPARK = {.pattern = Pattern::GLOW, .color = color(120, 170, 255)};

// Lamps and pipes are hung by plain numbers below this: the pipes at 2900 and 3350, the second
// plant's lamps at 4200. A lower ceiling would cut them off.
constexpr float HEIGHT = 4400;
constexpr u8 VIEW_OF_SUPPORT = 6, VIEW_OF_SUPPORT_FROM_NORTH = 7; // the second plant has the first alone
// Both plants count their captions by this one list, though neither fills all of it: the dials and
// the plan belong to the first, the transformer to the second. What they have in common is said in
// _plant.
enum Caption : u8 {
    CAPTION_SCENE_BEGINS = 1,
    CAPTION_GENERATOR,
    CAPTION_SUPPORT,
    CAPTION_SCENE_ENDS,
    CAPTION_NO_GENERATOR,
    CAPTION_BROKEN_SUPPORT,
    CAPTION_SUPPORT_OF_NOTHING,
    CAPTION_TRANSFORMER,
    CAPTION_DIALS,
    CAPTION_PLAN_LATER,
    CAPTION_DIALS_LATER,
    CAPTION_PLAN,
};

// --- The life support. Before a broken one hangs what is left of its casing

struct Machines {
    // Places on the floor. The cable, the support, its broken casing and the fields for looking
    // are all measured from these two, so a machine that is moved takes them along.
    PlanPoint generator, support;
};

void _addBroken(RoomPlan& room, PlanPoint support, bool fromNorth, u8 view, u8 batch) {
    constexpr float BEFORE = 300;
    // The casing hangs on the side from which the view looks. For the first plant's support at z =
    // -4500 that is -4800 seen from the south and -4200 seen from the north.
    const float z = support.z + (fromNorth ? BEFORE : -BEFORE);
    // From 480 to 1730 it spans the open part between foot and cap, which lies between 500 and
    // 1720, and overlaps both a little. Its outer face is 320 from the middle, 10 before that of
    // the foot.
    room.props.push_back(block(support.x, z, 530, 40, 1250, CHARRED,
                               {.above = 480, .blocks = false, .coverIn = view, .batch = batch}));
}

void _addSupport(RoomPlan& room, PlanPoint at) {
    // From the floor up: the foot to 500, the core to 1720, the cap to 1960. The core's height is
    // taken from the other two, so it fills the gap if they change.
    constexpr float SIZE = 620, FOOT = 500, TOP = 1720;
    const auto [x, z] = at;
    // The foot is what she runs into. The parts above it stand within its outline or out of reach,
    // and the plate on the floor must let her step on it.
    room.props.push_back(block(x, z, SIZE, SIZE, FOOT, STEEL));
    room.props.push_back(block(x, z, SIZE, SIZE, 240, STEEL, {.above = TOP, .blocks = false}));
    room.props.push_back(pillar(x, z, 270, TOP - FOOT, CORE, {.above = FOOT, .blocks = false}));
    room.props.push_back(block(x, z, SIZE + 300, SIZE + 300, 12, WARNING, {.blocks = false}));
    // The light hangs at 1150, near the middle of the core at 1110, so that it seems to come from
    // there.
    addLight(room, at, 1150, color(186, 208, 255), 0.8f, 700, 3400);
}

/// Straight over the floor, from the one to the other.
void _addCable(RoomPlan& room, const Machines& machines) {
    const auto& [generator, support] = machines;
    // The way from generator to support. In the first plant it is -1835 in x and 3500 in z, about
    // 3952 long.
    const float x = support.x - generator.x, z = support.z - generator.z;
    // With x before z the angle counts from north, as a yaw does, and a full turn is 4096. For the
    // first plant it comes to -314, which the mask turns into 3782; without the mask a negative
    // yaw would go into the plan.
    const s32 yaw = static_cast<s32>(std::atan2(x, z) * 2048 / std::numbers::pi_v<float>) & 4095;
    for (const float aside : {-70.0f, 70.0f}) {
        // The angle is taken back from the rounded yaw, so the shift to the side fits the turn
        // that the block really gets.
        const float turn = yawRadians(yaw);
        // Cosine and minus sine point at right angles to the cable. The two strands lie 140 apart
        // and are 90 wide, which leaves 50 between them. Each is as long as the distance from
        // middle to middle, so its end at the support disappears under the foot.
        room.props.push_back(block((support.x + generator.x) / 2 + aside * std::cos(turn),
                                   (support.z + generator.z) / 2 - aside * std::sin(turn), 90,
                                   std::hypot(x, z), 26, CABLE, {.yaw = yaw, .blocks = false}));
    }
}

// --- What both have

/// Along a wall, out of her reach.
void _addPipes(RoomPlan& room, PlanPoint from, PlanPoint to) {
    for (const float above : {2900.0f, 3350.0f}) {
        // The wall must run along x or z, as the box isn't turned. Along it one of the two
        // differences is 0, and the 200 gives the pipe its thickness there: from {110, -12000} to
        // {110, -3000} it is 200 by 9000. A slanting way would become one broad slab.
        room.props.push_back(block((from.x + to.x) / 2, (from.z + to.z) / 2,
                                   std::max(200.0f, std::abs(to.x - from.x)),
                                   std::max(200.0f, std::abs(to.z - from.z)), 200,
                                   above < 3000 ? WARNING : STEEL, {.above = above, .blocks = false}));
    }
}

// What differs, such as floor, walls, views and doors, is left to the caller. Machines and their
// captions are done here, so both plants explain them in the same words.
RoomPlan _plant(area::Area area, const Machines& machines, std::vector<PlanPoint> outline) {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area};
    room.outline = std::move(outline);
    room.height = HEIGHT;
    room.ceiling = CEILING;
    room.ambient = {0.1f, 0.1f, 0.1f};
    room.steps = STEPS_ON_METAL;
    _addSupport(room, machines.support);
    _addCable(room, machines);
    say(room, CAPTION_GENERATOR, "It throbs, and heals by itself. A cable\nleads away from it.");
    say(room, CAPTION_SUPPORT, "The cable ends here. As long as this runs,\nthe other thing heals.");
    say(room, CAPTION_NO_GENERATOR, "Slag, and a smell of burnt hair.");
    say(room, CAPTION_BROKEN_SUPPORT, "It hums no more.");
    say(room, CAPTION_SUPPORT_OF_NOTHING, "There is nothing left to keep alive.");
    // The callers have to append their own rewards. Assigning the list anew would drop these two.
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_556_RIFLE_ROUND},
                     .isForHardGames = true},
                    {.variant = 11, .items = {INVENTORY_ITEM_RECOVERY_3}}};
    return room;
}

// Each plant has this one door, so its entry is 1 in both; on the other side it leads to entry 2.
PlanDoor _door(u32 wall, float at, u8 toArea, u8 view) {
    return {.wall = wall,
            .at = at,
            .entry = 1,
            .toArea = toArea,
            .toEntry = 2,
            .view = view,
            .leaf = STEEL,
            .frame = WARNING};
}

// --- The first one

constexpr float HALL_EAST = 5400, ARM_WEST = 6500, EAST = 8000;
// The floor is a U. The hall lies in the west, the arm with the door in the east, and the corridor
// between SOUTH and MOUTH joins them over the whole width. Between x = 5400 and 6500 there is no
// floor north of MOUTH.
constexpr float SOUTH = -12000, MOUTH = -10000, ARM_NORTH = -8300, NORTH = -3000;
// Counted from 0 along the outline: wall 2 is the hall's east side and runs southward from its
// north corner, wall 5 is the short north end of the arm.
enum Wall1 : u32 { WALL_EAST = 2, WALL_OF_SHRINE = 5 };
// Numbers 6 and 7 are left free here for the two views of the support, which have constants of
// their own.
enum View1 : u8 { VIEW_DOOR = 2, VIEW_CORNER, VIEW_WAY, VIEW_BEND, VIEW_SCENE = 8 };
constexpr Machines FIRST = {.generator = {3700, -8000}, .support = {1865, -4500}};

/// A way of lighter plates between the lamps.
void _addWalkway(RoomPlan& room) {
    constexpr float THICK = 6;
    const auto lay = [&room](float west, float east, float south, float north) {
        room.props.push_back(block((west + east) / 2, (south + north) / 2, east - west, north - south, THICK,
                                   WALKWAY, {.blocks = false}));
    };
    // The three pieces meet at z = -10500 and don't overlap. If they did, two surfaces would lie
    // at the same height of 6.
    lay(0, 1500, -10500, NORTH);
    lay(0, EAST, SOUTH, -10500);
    lay(ARM_WEST, EAST, -10500, ARM_NORTH);
    // The lamps come from the game's own list, so the painted ones stand where the game has them.
    // This counts on the lamps in the floor being first in it.
    for (u8 lamp = 0; const SVECTOR& at : power_plant_1::LAMPS) {
        if (lamp++ < power_plant_1::FLOOR_LAMPS) {
            // At 14 the disc stands 8 above the walkway's plates; lower than 6 it would be hidden
            // in them.
            room.props.push_back(pillar(at.vx, at.vz, 62, 14, LAMP, {.blocks = false}));
        } else {
            // The game's y grows downward, so a lamp above the floor has a negative one, and the
            // sign must be turned for the plan.
            room.props.push_back(
                globe(at.vx, at.vz, 120, LAMP, {.above = -static_cast<float>(at.vy), .blocks = false}));
        }
    }
    for (const PlanPoint at :
         {PlanPoint{750, -5245}, {5000, -5240}, {3000, -7500}, {750, -9740}, {5000, -9740}, {7250, -9740}}) {
        // The light that falls on the room is set apart from the lamps: six wide ones at 3900,
        // below the ceiling, spread over hall, corridor and arm.
        addLight(room, at, 3900, color(255, 222, 176), 0.55f, 2000, 7000);
    }
}

void _addFirstViews(RoomPlan& room) {
    // Where the views change: BESIDE divides the hall, the other two the corridor. CORNER_WEST
    // lies 200 inside the hall's east wall, so that wall alone doesn't mark the change.
    constexpr float BESIDE = -8000, CORNER_WEST = 5200, BEND_EAST = 1700;
    room.views = {
        // So near that the hall's corner hides the life support, which would go on shining here.
        {.number = VIEW_DOOR, .from = {7700, -2300, -12650}, .at = {7080, -700, -9000}, .zoom = 250},
        {.number = VIEW_CORNER, .from = {2900, -2600, -13900}, .at = {7100, -600, -9900}, .zoom = 280},
        {.number = VIEW_WAY, .from = {8000, -2500, -12700}, .at = {1700, -600, -9000}, .zoom = 300},
        {.number = VIEW_BEND, .from = {400, -2600, -5600}, .at = {1300, -500, -11500}, .zoom = 260},
        {.number = VIEW_OF_SUPPORT, .from = {2700, -2100, -16100}, .at = {2700, -1050, -9300}, .zoom = 300},
        {.number = VIEW_OF_SUPPORT_FROM_NORTH,
         .from = {2700, -2100, 1100},
         .at = {2700, -1050, -5700},
         .zoom = 300},
        // The generator and whoever has shot it down, without the life support, which stands or is broken.
        {.number = VIEW_SCENE, .from = {700, -1000, -10700}, .at = {3900, -1400, -9530}, .zoom = 228},
    };
    // A line across the corridor, read from south to north: its left side is the west, its right
    // side the east.
    const auto addNorthward = [&room](float x, View1 left, View1 right) {
        changeViewAtX(room, x, SOUTH, MOUTH, left, right);
    };
    addNorthward(BEND_EAST, VIEW_BEND, VIEW_WAY);
    addNorthward(CORNER_WEST, VIEW_WAY, VIEW_CORNER);
    // Three views share the corridor, so the line at the hall's mouth is cut at the same x as they
    // are. Whoever comes back out of the hall at x = 1000 gets VIEW_BEND, at 3000 VIEW_WAY, at
    // 5300 VIEW_CORNER. If BEND_EAST or CORNER_WEST moves, both kinds of line move together.
    changeViewAtZ(room, MOUTH, 0, BEND_EAST, VIEW_OF_SUPPORT, VIEW_BEND);
    changeViewAtZ(room, MOUTH, BEND_EAST, CORNER_WEST, VIEW_OF_SUPPORT, VIEW_WAY);
    changeViewAtZ(room, MOUTH, CORNER_WEST, HALL_EAST, VIEW_OF_SUPPORT, VIEW_CORNER);
    changeViewAtZ(room, MOUTH, ARM_WEST, EAST, VIEW_DOOR, VIEW_CORNER);
    // North of here the camera stands in the north and looks back, so the support is seen from
    // either side. That is why this plant needs its broken casing twice.
    changeViewAtZ(room, BESIDE, 0, HALL_EAST, VIEW_OF_SUPPORT_FROM_NORTH, VIEW_OF_SUPPORT);
}

RoomPlan _firstPlant() {
    RoomPlan room = _plant(area::VerdancePowerPlant1, FIRST,
                           {{0, SOUTH},
                            {0, NORTH},
                            {HALL_EAST, NORTH},
                            {HALL_EAST, MOUTH},
                            {ARM_WEST, MOUTH},
                            {ARM_WEST, ARM_NORTH},
                            {EAST, ARM_NORTH},
                            {EAST, SOUTH}});
    room.floor = RUSTY_FLOOR;
    room.walls = RUSTY_WALLS;
    _addWalkway(room);
    _addPipes(room, {110, SOUTH}, {110, NORTH});
    // This row begins at MOUTH because the hall's east wall does; farther south it would hang
    // across the corridor.
    _addPipes(room, {HALL_EAST - 110, MOUTH}, {HALL_EAST - 110, NORTH});
    _addFirstViews(room);
    // One casing for each side, both in the same batch. Each covers in its own view.
    _addBroken(room, FIRST.support, false, VIEW_OF_SUPPORT, 1);
    _addBroken(room, FIRST.support, true, VIEW_OF_SUPPORT_FROM_NORTH, 1);
    room.doors = {_door(WALL_OF_SHRINE, 750, area::VerdanceShrine, VIEW_DOOR)};

    addLook(room, {FIRST.generator.x, FIRST.generator.z - 2150}, 2200, 1100, CAPTION_GENERATOR, 0, TO_ROOM);
    // The field is 900 deep round z = -5260 and so ends at -4810, which is the front of the foot.
    addLook(room, {FIRST.support.x, FIRST.support.z - 760}, 1000, 900, CAPTION_SUPPORT, 0, TO_ROOM);
    constexpr float DIALS_Z = -4300, PLAN_Z = -5900;
    // The wall runs southward from NORTH, so the distance along it is NORTH - DIALS_Z = -3000 +
    // 4300 = 1300. The field for looking uses the same z and stays in front of the console.
    putUp(room, Furniture::CONSOLE, {.wall = WALL_EAST, .at = NORTH - DIALS_Z});
    addLook(room, {HALL_EAST - 1150, DIALS_Z}, 1000, 1300, CAPTION_DIALS, 1024, TO_ROOM);
    putUp(room, Furniture::CABINET, {.wall = WALL_EAST, .at = NORTH - PLAN_Z});
    addLook(room, {HALL_EAST - 1000, PLAN_Z}, 900, 1000, CAPTION_PLAN, 1024, TO_ROOM);
    say(room, CAPTION_SCENE_BEGINS, {kesraSays("That is the generator? It breathes..."), goesOn()});
    say(room, CAPTION_SCENE_ENDS,
        {kesraSays("It drank all the power. Now it is silent, and\nsomewhere outside a gate opens."),
         goesOn()});
    say(room, CAPTION_DIALS,
        "A dial for each plant. Where something drinks\nthe power, the needle beats like a pulse.");
    say(room, CAPTION_DIALS_LATER, "Both needles stand still. Nobody drinks the\npower any more.");
    say(room, CAPTION_PLAN,
        "A plan of the cables. One more plant, behind\nthe lake: past the garden and a substation.");
    say(room, CAPTION_PLAN_LATER, "Both plants feed it again: the last lift, far\nbelow the observatory.");
    addSupplies(room, {.number = 50,
                       .medicine = INVENTORY_ITEM_RECOVERY_2,
                       .medicineAt = {4700, -3450},
                       .roundsAt = {480, -3800},
                       .medicineText = "Medicine, for whoever worked here."});
    room.rewards.push_back({.variant = 2, .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_BUCKSHOT}});
    return room;
}
const RoomContent _gFirstPlant(_firstPlant);

// --- The second one: a passage, and the hall to the south of its end

namespace second {

// These names hide those of the first plant, which is why the namespace is needed. The passage
// runs from x = 0 to 9900, the hall hangs south from its eastern end, and the niche with the
// transformer lies between the door and the hall.
constexpr float EAST = 9900, HALL_WEST = 5340, SOUTH = -10800, PASSAGE_SOUTH = -3000, NORTH = -800;
constexpr float NICHE_WEST = 3000, NICHE_EAST = 5000, NICHE_SOUTH = -5400;
constexpr u32 WALL_OF_SUBSTATION = 0;
// VIEW_DOOR is 2 here as in the first plant, which the saved games rely on. The scene has another
// number than there.
enum View : u8 { VIEW_DOOR = 2, VIEW_PASSAGE, VIEW_HALL, VIEW_SCENE, VIEW_NICHE = 8 };
constexpr Machines MACHINES = {.generator = {8440, -9200}, .support = {6140, -8500}};

/// Its coils glow where they have burnt through.
void _addTransformer(RoomPlan& room) {
    constexpr float X = 4000, Z = -5000;
    room.props.push_back(block(X, Z, 1300, 700, 260, STEEL));
    // A coil ends at 260 + 1300 = 1560, and its spark, with a radius of 90 at 1640, dips 10 into
    // it.
    for (const float x : {X - 400, X, X + 400}) {
        room.props.push_back(pillar(x, Z, 170, 1300, COIL, {.above = 260, .blocks = false}));
        room.props.push_back(globe(x, Z, 90, SPARK, {.above = 1640, .blocks = false}));
    }
    // The light hangs before the coils, 250 from the front of the foot at -4650, so that it falls
    // on the side that is seen.
    addLight(room, {X, -4400}, 2000, color(120, 160, 255), 0.7f, 900, 4200);
    say(room, CAPTION_TRANSFORMER, "Burnt through, and still under power. Better\nnot touch it.");
    addLook(room, {X, Z + 850}, 1300, 900, CAPTION_TRANSFORMER, 2048);
}

void _addViews(RoomPlan& room) {
    constexpr float HALL_NORTH = -4500;
    // Door and passage are seen along the same line, z = -1900, the middle of the passage, but
    // from opposite ends. Cameras may stand outside the walls, as the one at x = -3200 does.
    room.views = {
        {.number = VIEW_DOOR, .from = {-3200, -2100, -1900}, .at = {4000, -700, -1900}, .zoom = 320},
        {.number = VIEW_PASSAGE, .from = {8900, -2100, -1900}, .at = {2000, -700, -1900}, .zoom = 320},
        {.number = VIEW_HALL, .from = {13600, -2600, -2600}, .at = {6000, -500, -2600}, .zoom = 310},
        {.number = VIEW_SCENE, .from = {5500, -1000, -6700}, .at = {8600, -1400, -7800}, .zoom = 232},
        {.number = VIEW_OF_SUPPORT, .from = {7620, -2400, 600}, .at = {7620, -900, -7000}, .zoom = 330},
        {.number = VIEW_NICHE, .from = {4000, -2300, 900}, .at = {4000, -600, -4600}, .zoom = 320},
    };
    // Left and right count in the direction from the first point to the second: going north, left
    // is the west; going east, left is the north. The first two lines share the niche's corner, so
    // there is no gap to slip through.
    room.boundaries = {
        {.from = {NICHE_WEST, PASSAGE_SOUTH},
         .to = {NICHE_WEST, NORTH},
         .left = VIEW_DOOR,
         .right = VIEW_PASSAGE},
        {.from = {NICHE_WEST, PASSAGE_SOUTH},
         .to = {NICHE_EAST, PASSAGE_SOUTH},
         .left = VIEW_PASSAGE,
         .right = VIEW_NICHE},
        {.from = {HALL_WEST, PASSAGE_SOUTH},
         .to = {HALL_WEST, NORTH},
         .left = VIEW_PASSAGE,
         .right = VIEW_HALL},
        {.from = {HALL_WEST, HALL_NORTH},
         .to = {EAST, HALL_NORTH},
         .left = VIEW_HALL,
         .right = VIEW_OF_SUPPORT},
    };
}

RoomPlan plant() {
    RoomPlan room = _plant(area::VerdancePowerPlant2, MACHINES,
                           {{0, PASSAGE_SOUTH},
                            {0, NORTH},
                            {EAST, NORTH},
                            {EAST, SOUTH},
                            {HALL_WEST, SOUTH},
                            {HALL_WEST, PASSAGE_SOUTH},
                            {NICHE_EAST, PASSAGE_SOUTH},
                            {NICHE_EAST, NICHE_SOUTH},
                            {NICHE_WEST, NICHE_SOUTH},
                            {NICHE_WEST, PASSAGE_SOUTH}});
    room.level = 5000;
    room.floor = BLUE_FLOOR;
    room.walls = BLUE_WALLS;
    _addTransformer(room);
    // Before the life support, whose light the floor would keep when it is broken
    room.props.push_back(block(MACHINES.support.x + 440, MACHINES.support.z + 2700, 1100, 2700, 8, BLUE_MAT,
                               {.blocks = false}));
    // A globe at 4200 is seen below the ceiling, and its light begins 400 lower, beneath the globe
    // itself.
    for (const PlanPoint at :
         {PlanPoint{1500, -1900}, {4200, -1900}, {7600, -2300}, {7600, -5600}, {8400, -8000}}) {
        room.props.push_back(globe(at.x, at.z, 120, LAMP, {.above = 4200, .blocks = false}));
        addLight(room, at, 3800, color(206, 226, 255), 0.6f, 2000, 7400);
    }
    // Pipes are 200 thick, so a middle 110 from the wall leaves 10 between them. The third row
    // ends at PASSAGE_SOUTH, where the hall's west wall does, and keeps the way in open.
    _addPipes(room, {0, NORTH - 110}, {EAST, NORTH - 110});
    _addPipes(room, {EAST - 110, SOUTH}, {EAST - 110, NORTH});
    _addPipes(room, {HALL_WEST + 110, SOUTH}, {HALL_WEST + 110, PASSAGE_SOUTH});
    _addViews(room);
    // A single casing is enough here, since the one view of the support looks from the north.
    _addBroken(room, MACHINES.support, true, VIEW_OF_SUPPORT, 2);
    room.doors = {_door(WALL_OF_SUBSTATION, 1100, area::VerdanceSubstation, VIEW_DOOR)};
    // She comes from the north in this hall, so both machines are looked at southward and their
    // fields lie on the north side, the reverse of the first plant.
    addLook(room, {MACHINES.generator.x, MACHINES.generator.z + 2150}, 2200, 1100, CAPTION_GENERATOR, 2048,
            TO_ROOM);
    addLook(room, {MACHINES.support.x, MACHINES.support.z + 760}, 1000, 900, CAPTION_SUPPORT, 2048, TO_ROOM);
    say(room, CAPTION_SCENE_ENDS,
        {kesraSays("That was the second one. The last lift has\npower: down, and to the other platform."),
         goesOn()});
    addSupplies(room, {.number = 52,
                       .medicine = INVENTORY_ITEM_RECOVERY_2,
                       .medicineAt = {9350, -1250},
                       .roundsAt = {9350, -3900},
                       .medicineText = "Medicine, for whoever worked here."});
    room.rewards.push_back({.variant = 17, .items = {INVENTORY_ITEM_RECOVERY_3}});
    room.hints = {{OBJECTIVE_POWER_PLANT_2_CLEARED,
                   "The last lift has power. Go down from the\nobservatory, then take the other platform."}};
    return room;
}

} // namespace second
const RoomContent _gSecondPlant(second::plant);

// --- What else they need

std::vector<SavedGame> _makeGames() {
    const auto make = [](const char* name, area::Area area, SavedFlags flags) {
        return SavedGame{.card = "deep",
                         .name = name,
                         .location = placeIn(STAGE_VERDANCE, area, {.view = 2}),
                         .weapon = INVENTORY_ITEM_M4A1_RIFLE,
                         .items = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_2},
                         .flags = std::move(flags)};
    };
    // The second game repeats the first one's flag and adds four, among them that the first plant
    // is cleared.
    return {
        make("the first power plant", area::VerdancePowerPlant1, {GAME_FLAG_SHRINE_POWER_PLANT_1_UNLOCKED}),
        make("the second power plant", area::VerdancePowerPlant2,
             {GAME_FLAG_SHRINE_POWER_PLANT_1_UNLOCKED, GAME_FLAG_POWER_PLANT_1_BATTLE_ENTERED,
              GAME_FLAG_POWER_PLANT_1_CLEARED, GAME_FLAG_NORTH_PROMENADE_FOREST_OPEN,
              GAME_FLAG_ALTAR_FIRST_ORDER_SOLVED})};
}
const SavedGameContent _gGames(_makeGames);

/// The life support is hit, and breaks; the generator is hit, and throbs; and the hum that ends with the
/// first.
SoundRows _sounds(float pitch) {
    using namespace sounds;
    // The two sounds of the support are the same in both plants. Those of the generator follow the
    // pitch: 62 gives a clang at 186, a thud at 62 and a hum at 124, while 50 gives 150, 50 and
    // 100.
    return {{3, clang(620, 180)},
            {4, blast(0.7f) + later(120, zap(900, 120, 500))},
            {5, clang(3 * pitch, 260) + squelch(200, 160)},
            {8, thud(pitch, 320)},
            {9, hum(2 * pitch, 2)}};
}

/// In its pipes the other plant is heard.
const SoundBankContent _gFirstSounds([] {
    SoundRows rows = _sounds(62);
    // 50 is the very pitch with which the second plant's sounds are made, so this row echoes that
    // generator. The second plant has no such row.
    rows.push_back({10, sounds::at(44, sounds::hum(50, 1.5f))});
    return roomSounds(STAGE_VERDANCE, area::VerdancePowerPlant1, rows);
});
const SoundBankContent _gSecondSounds([] {
    return roomSounds(STAGE_VERDANCE, area::VerdancePowerPlant2, _sounds(50));
});

} // namespace
