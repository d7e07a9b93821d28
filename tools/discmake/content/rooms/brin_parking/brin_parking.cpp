// The agency's car park: Tobrin's van, a telephone, and behind a shutter Pell's shop.
#include "discmake/content/rooms/brin_parking/brin_parking_plan.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/ground/barriers.h"
#include "discmake/content/rooms/kit/ground/room_mesh.h"
#include "discmake/content/rooms/kit/looks/furniture.h"
#include "discmake/content/rooms/kit/looks/meridane_finishes.h"
#include "discmake/content/rooms/kit/looks/street_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/objectives.h"
#include "main/models/angles.h"
#include "stages/meridane/meridane_areas.h"

namespace {

using namespace car_park_plan;

// Also the height of the wall between the halves, so that wall closes up to the ceiling. The tubes
// over the cars sit 110 below it.
constexpr float HEIGHT = 3300;
// The two shop views carry this state. `_addWays` in the scenes passes the same 2 when she goes
// through the shutter, so the numbers have to stay alike.
constexpr u8 SECOND_HALF = 2; // a room state
// Which lamps burn: states 1 and 3 light the half with the cars, 2 and 4 light Pell's shop.
constexpr PlanStates IN_FIRST = inStates(1, 3), IN_SECOND = inStates(2, 4);

constexpr Finish CONCRETE = {.color = color(118, 120, 118)};
constexpr Finish GROUND = {.pattern = Pattern::TILES,
                           .color = color(96, 98, 100),
                           .other = color(78, 80, 82),
                           .size = 2400,
                           .gloss = 0.12f};
constexpr Finish GREEN_PAINT = {.color = color(58, 84, 74), .gloss = 0.1f};
constexpr Finish LINE_PAINT = {.color = color(196, 190, 168)};
constexpr Finish RUBBER = {.color = color(26, 26, 28)};
constexpr Finish GLASS = {.color = color(22, 30, 38), .gloss = 0.5f};
// This only makes the block look lit. The light that falls on the room comes from the lamps that
// `_addLamps` pushes beside it.
constexpr Finish TUBE_LIGHT = {.pattern = Pattern::GLOW, .color = color(226, 236, 240)};

// --- Its lamps, where the room's code has their light

struct Tube {
    // The ends of the tube. `from` must not be greater than `to` in x or z, since `_addLamps`
    // takes their difference as the block's size.
    PlanPoint from, to;
    // The height of the tube's middle, not of its underside.
    float above;
    PlanStates states;
};
// x of the three rows over the cars, then the two heights. The shop's tubes hang 500 lower than
// the others.
constexpr float ROW_EAST = 3870, ROW_MIDDLE = -2000, ROW_WEST = -5870, UNDER_CEILING = 3190, IN_SHOP = 2690;
// Two tubes in the shop, three rows of three over the cars, and two that lie across in the west. A
// tube runs along x or along z; a slanting one would become a wide plate, because the block is
// built from both differences.
constexpr Tube _gTubes[] = {
    {{10230, -4750}, {11430, -4750}, IN_SHOP, IN_SECOND},
    {{6860, -4750}, {8070, -4750}, IN_SHOP, IN_SECOND},
    {{ROW_EAST, -4840}, {ROW_EAST, -3690}, UNDER_CEILING, IN_FIRST},
    {{ROW_EAST, -1600}, {ROW_EAST, -450}, UNDER_CEILING, IN_FIRST},
    {{ROW_EAST, 1020}, {ROW_EAST, 2180}, UNDER_CEILING, IN_FIRST},
    {{ROW_MIDDLE, -4840}, {ROW_MIDDLE, -3690}, UNDER_CEILING, IN_FIRST},
    {{ROW_MIDDLE, -1600}, {ROW_MIDDLE, -450}, UNDER_CEILING, IN_FIRST},
    {{ROW_MIDDLE, 1020}, {ROW_MIDDLE, 2180}, UNDER_CEILING, IN_FIRST},
    {{ROW_WEST, -4840}, {ROW_WEST, -3690}, UNDER_CEILING, IN_FIRST},
    {{ROW_WEST, -1600}, {ROW_WEST, -450}, UNDER_CEILING, IN_FIRST},
    {{ROW_WEST, 1020}, {ROW_WEST, 2180}, UNDER_CEILING, IN_FIRST},
    {{-8940, -2000}, {-7780, -2000}, UNDER_CEILING, IN_FIRST},
    {{-8940, -5000}, {-7780, -5000}, UNDER_CEILING, IN_FIRST},
};

void _addLamps(RoomPlan& room) {
    for (const Tube& tube : _gTubes) {
        constexpr float THICK = 80;
        // For the first tube this gives x 10830 and z -4750. Its block is 1200 + 80 = 1280 long
        // and 80 deep: adding THICK gives the side without length its thickness.
        const PlanPoint middle = {(tube.from.x + tube.to.x) / 2, (tube.from.z + tube.to.z) / 2};
        // `.above` is a block's underside, so half the thickness comes off: a tube at 3190 fills
        // 3150 to 3230. It has no states and hangs there in both halves.
        room.props.push_back(block(middle.x, middle.z, tube.to.x - tube.from.x + THICK,
                                   tube.to.z - tube.from.z + THICK, THICK, TUBE_LIGHT,
                                   {.above = tube.above - THICK / 2, .blocks = false}));
        // The light itself starts 300 below the tube, at 2890 over the cars and 2390 in the shop.
        // Unlike the block it carries the tube's states, so only the half she is in is lit.
        room.lamps.push_back({.x = middle.x,
                              .z = middle.z,
                              .above = tube.above - 300,
                              .color = color(228, 236, 232),
                              .power = tube.states == IN_SECOND ? 1.0f : 1.15f,
                              .inner = 1300,
                              .outer = 5600,
                              .radius = 0,
                              .states = tube.states});
    }
}

// --- What stands there

/// With its back to the west, and open: the code hangs a tailgate there for a while.
void _addVan(RoomPlan& room) {
    // The van lies along x with its back at VAN_BACK and its nose at FRONT. HOLD_ENDS is where the
    // hold meets the cabin.
    constexpr float FRONT = 5000, WIDE = 1700, HOLD_ENDS = 3300, FLOOR = 330, THICK = 60;
    // ROOF is the roof's underside, 1790. SIDE, 820, is how far the middle of a side wall lies
    // from VAN_Z, so that its outer face comes to 850, half of WIDE.
    constexpr float ROOF = VAN_TOP - THICK, SIDE = (WIDE - THICK) / 2;
    constexpr Finish PAINT = {.color = color(128, 134, 126), .gloss = 0.3f};
    constexpr Finish INSIDE = {.pattern = Pattern::PANELS,
                               .color = color(206, 208, 196),
                               .other = color(120, 124, 118),
                               .size = 420};
    // Takes a part by its two ends along the van instead of its middle. `aside` shifts it across,
    // from VAN_Z. The parts made here do not block; the unseen body below is there for that.
    const auto add = [&](float from, float to, float width, float above, float height, Finish finish,
                         float aside = 0) {
        room.props.push_back(block((from + to) / 2, VAN_Z + aside, to - from, width, height, finish,
                                   {.above = above, .blocks = false}));
    };
    // One plain body stands in for the many visible parts when she walks against the van: x 1260
    // to 5000, z 550 to 2250. The fence in `_addBarrier` ends inside it, so moving the van means
    // checking both.
    room.props.push_back(block((VAN_BACK + THICK + FRONT) / 2, VAN_Z, FRONT - VAN_BACK - THICK, WIDE, 980,
                               PAINT, {.above = FLOOR, .isSeen = false}));
    // The hold
    add(VAN_BACK + THICK, HOLD_ENDS, WIDE, FLOOR, THICK, RUBBER);
    // Fills 1790 to 1850 and so ends level with the side walls, which reach VAN_TOP.
    add(VAN_BACK + THICK, HOLD_ENDS, WIDE, ROOF, THICK, PAINT);
    // A wall and its lining for each side; the sign of `aside` chooses which.
    for (const float aside : {-SIDE, SIDE}) {
        add(VAN_BACK + THICK, HOLD_ENDS, THICK, FLOOR, VAN_TOP - FLOOR, PAINT, aside);
        // The lining is 20 thick and its middle lies at 820 * 0.95 = 779, so it ends at 789, just
        // inside the wall's inner face at 790. Were the two level, the surfaces would fall
        // together. It stands on the floor, at 390, and is 1400 high, up to the roof.
        add(VAN_BACK + 2 * THICK, HOLD_ENDS, 20, FLOOR + THICK, ROOF - FLOOR - THICK, INSIDE, aside * 0.95f);
    }
    // Closes the hold towards the cabin. Less two walls the width is 1580, which just fits between
    // them.
    add(HOLD_ENDS - 20, HOLD_ENDS, WIDE - 2 * THICK, FLOOR + THICK, ROOF - FLOOR - THICK, INSIDE);
    // What he keeps there
    add(1900, 2700, 420, FLOOR + THICK, 380, {.color = color(150, 164, 112)}, SIDE - 260);
    // Stands on the box before it, hence the 380 added to its height: change one and the other has
    // to follow.
    add(2000, 2500, 360, FLOOR + THICK + 380, 260, {.color = color(206, 168, 106)}, SIDE - 260);
    // With the sign turned round this one goes to the opposite wall, so a strip down the middle of
    // the hold stays free.
    add(2300, 3200, 380, FLOOR + THICK, 300, {.color = color(128, 138, 150), .gloss = 0.2f}, 260 - SIDE);
    // Its cabin
    add(HOLD_ENDS, FRONT - 900, WIDE, FLOOR, VAN_TOP - FLOOR, PAINT);
    // The bonnet: 900 long and only 650 high, which brings its top to 980, below the windows at
    // 1250.
    add(FRONT - 900, FRONT, WIDE, FLOOR, 650, PAINT);
    // A single block makes the windscreen and the side windows. It runs right through the cabin
    // and looks out of it by 6 on each side and by 20 in front.
    add(HOLD_ENDS + 100, FRONT - 880, WIDE + 12, 1250, 420, GLASS);
    // Wheels, 660 long and centred on each axle. Their outer faces lie at 840, 10 inside the van's
    // sides, and their tops reach 30 into the floor, so no gap shows.
    for (const float x : {2000.0f, 4200.0f}) {
        for (const float aside : {80 - SIDE, SIDE - 80}) {
            add(x - 330, x + 330, 200, 0, 360, RUBBER, aside);
        }
    }
}

// Pushes the things that stand in both halves. What is lifted off the ground or lies flat on it is
// told not to block, so that she does not run against it.
void _furnish(RoomPlan& room) {
    const auto add = [&room](const PlanProp& prop) { room.props.push_back(prop); };
    // Between the halves: a wall with a shutter on each side
    add(block((SHUTTER_WEST + SHUTTER_EAST) / 2, (SOUTH + SHOP_NORTH) / 2, SHUTTER_EAST - SHUTTER_WEST,
              SHOP_NORTH - SOUTH, HEIGHT, CONCRETE));
    // One shutter for each face of the wall. At 20 from the face and 40 thick, they touch it
    // without sinking in. They are mere looks: the wall behind is whole, and she gets past it by
    // the two actions in `_addActions`.
    for (const float x : {SHUTTER_WEST - 20, SHUTTER_EAST + 20}) {
        add(block(x, BEFORE_SHUTTER.z, 40, 1500, 2300, ROLLING_SHUTTER, {.blocks = false}));
        // The box over the shutter, 100 wider at either end and standing out 40 further.
        add(block(x, BEFORE_SHUTTER.z, 120, 1700, 160, GREEN_PAINT, {.above = 2300, .blocks = false}));
    }
    _addVan(room);
    // The cars stand about midway between the painted lines below: z -4500 lies between -5480 and
    // -3480, and -2450 between -3480 and -1430.
    putUpCar(room, {.at = {-7450, -4500}, .yaw = 1024, .paint = color(122, 40, 36)});
    putUpCar(room, {.at = {-7450, -2450}, .yaw = 1024, .paint = color(50, 66, 96)});
    // What shuts Tobrin's place to the north
    add(block(500, (2250 + NORTH) / 2, 1400, NORTH - 2250, 700, {.color = color(110, 92, 62)}));
    // Lies on the box before it, whose top is at 700, and need not block since that one does.
    add(block(300, 2500, 700, 400, 480, {.color = color(88, 96, 84)}, {.above = 700, .blocks = false}));
    // Lines between the cars
    for (const float z : {-5480.0f, -3480.0f, -1430.0f}) {
        // Paint is a block 4 high. It must not block, or she could not cross it.
        add(block(-7300, z, 4000, 90, 4, LINE_PAINT, {.blocks = false}));
    }
    for (const float x : {600.0f, 2800.0f}) {
        add(block(x, -1900, 90, 3000, 4, LINE_PAINT, {.blocks = false}));
    }
    // The light on the telephone: the code lets it glow
    add(globe(TELEPHONE.x, TELEPHONE.z, 40, {.pattern = Pattern::GLOW, .color = color(80, 170, 170)},
              {.above = 1345, .blocks = false}));
    // Pell's counter, and what she sells
    add(block(10700, PELL_AT.z + 200, 420, SHOP_NORTH - SOUTH, 950, DARK_WOOD, {.coverIn = VIEW_SHOP}));
    // The counter's top, 40 wider on both sides than the wood beneath. The counter runs from wall
    // to wall and so keeps her away from Pell and the shelf.
    add(block(10700, PELL_AT.z + 200, 500, SHOP_NORTH - SOUTH, 50, BRASS, {.above = 950, .blocks = false}));
    add(block(11850, PELL_AT.z, 240, 1900, 2100, WALNUT));
    // Three rows of goods, standing out 110 from the shelf's front at 11730. The prizes of
    // `_addThings` are placed at the same x.
    for (const float above : {700.0f, 1200.0f, 1650.0f}) {
        add(block(11700, PELL_AT.z, 160, 1700, 220, {.color = color(86, 90, 78)},
                  {.above = above, .blocks = false}));
    }
}

// Sets the views and the lines between them. It assigns both lists, so anything put into them
// earlier would be lost. Heights are negative upwards here: -1750 is 1750 above the ground. Views
// that no boundary names are chosen by the scripts and the telephone's calls.
void _addViews(RoomPlan& room) {
    room.views = {
        {.number = VIEW_TAILGATE, .from = {-2900, -1750, -900}, .at = {700, -950, 1200}, .zoom = 250},
        {.number = VIEW_SHOP_DOOR,
         .from = {11600, -2500, -3700},
         .at = {7600, -900, -4600},
         .zoom = 230, // who stands among the cars is outside
         .state = SECOND_HALF},
        {.number = VIEW_SHOP,
         .from = {8000, -2600, -3650},
         .at = {11100, -900, -4650},
         .zoom = 210, // so high that one sees Pell above the head of whoever speaks to her
         .state = SECOND_HALF},
        {.number = VIEW_EAST, .from = {-5783, -2357, -4288}, .at = {-3147, -1430, -3196}, .zoom = 230},
        {.number = VIEW_SHUTTER, .from = {-1900, -2300, -2300}, .at = {3600, -1000, -2300}, .zoom = 210},
        {.number = VIEW_WEST, .from = {2998, -1742, -4329}, .at = {269, -1221, -3199}, .zoom = 230},
        {.number = VIEW_TELEPHONE, .from = {-1500, -2400, -700}, .at = {-7400, -800, 800}, .zoom = 215},
        {.number = VIEW_BOTH, .from = {-500, -1650, -1600}, .at = {-250, -1000, 1400}, .zoom = 280},
        {.number = VIEW_CALL, .from = {-6300, -1600, 1500}, .at = {-7400, -1150, 773}, .zoom = 260},
        {.number = VIEW_KESRA, .from = {-60, -1550, 1000}, .at = {-900, -1350, 1400}, .zoom = 240},
        {.number = VIEW_TOBRIN, .from = {-750, -1600, 2000}, .at = {450, -1400, 1400}, .zoom = 300},
    };
    // Where the view changes. A place where she is set down must lie on the side of the view given
    // with it: BEHIND_SHUTTER, at x 7400, is west of 9400 and so belongs to VIEW_SHOP_DOOR.
    constexpr float MIDDLE = -1400, SHUTTERS_WEST = 2200, TELEPHONES_EAST = -5200, TELEPHONES_SOUTH = -900,
                    SHOPS_MIDDLE = 9400;
    // Left and right are meant for someone who goes from `from` to `to`. Northwards the left is
    // the west; on the line that runs east, below the telephone, the left is the north. Swapping
    // the ends swaps the views.
    room.boundaries = {
        {.from = {MIDDLE, SOUTH}, .to = {MIDDLE, NORTH}, .left = VIEW_WEST, .right = VIEW_EAST},
        {.from = {SHUTTERS_WEST, SOUTH},
         .to = {SHUTTERS_WEST, NORTH},
         .left = VIEW_EAST,
         .right = VIEW_SHUTTER},
        {.from = {TELEPHONES_EAST, TELEPHONES_SOUTH},
         .to = {TELEPHONES_EAST, NORTH},
         .left = VIEW_TELEPHONE,
         .right = VIEW_WEST},
        {.from = {WEST, TELEPHONES_SOUTH},
         .to = {TELEPHONES_EAST, TELEPHONES_SOUTH},
         .left = VIEW_TELEPHONE,
         .right = VIEW_WEST},
        {.from = {SHOPS_MIDDLE, SOUTH},
         .to = {SHOPS_MIDDLE, SHOP_NORTH},
         .left = VIEW_SHOP_DOOR,
         .right = VIEW_SHOP},
    };
}

// --- Who and what is here

void _addFigures(RoomPlan& room) {
    // Ids that tie a placement to its resources. The scripts count placements from 0 instead,
    // Tobrin as 0 and Pell as 1, so the order of the rows below matters too.
    constexpr u8 TOBRINS = 1, PELLS = 2;
    room.tables["room/meridane_stage/gMeridaneStageBrinParkingPlacements"] =
        discRecords<AreaPlacement>({{.entryId = TOBRINS,
                                     .x = static_cast<s16>(TOBRIN_AT.x),
                                     .z = static_cast<s16>(TOBRIN_AT.z),
                                     .yaw = FACING_WEST},
                                    {.entryId = PELLS,
                                     .x = static_cast<s16>(PELL_AT.x),
                                     .z = static_cast<s16>(PELL_AT.z),
                                     .yaw = FACING_WEST},
                                    {.entryId = AREA_ENTRY_END}});
    // Needs a row for both ids above, and like the placements it is closed by AREA_ENTRY_END.
    room.tables["room/brin_parking/_gBrinParkingActorResources"] =
        discRecords<AreaResource>({{.entryId = TOBRINS}, {.entryId = PELLS}, {.entryId = AREA_ENTRY_END}});
}

/// The telephone, and the prizes on Pell's shelf: nobody takes those but from her.
void _addThings(RoomPlan& room) {
    // The prizes' flags follow the telephone's, which is 31.
    constexpr u16 KIND_TELEPHONE = 0x803, FIRST_PRIZE = 32;
    // In the order in which `_prizeCaptions` describes them, by keys 0 to 4. Change both together.
    constexpr u16 PRIZES[] = {INVENTORY_ITEM_9MM_HYDRA, INVENTORY_ITEM_RINGERS_SOLUTION,
                              INVENTORY_ITEM_HUNTER_GOGGLES, INVENTORY_ITEM_LIPSTICK,
                              INVENTORY_ITEM_SHOULDER_HOLSTER};
    std::vector<AreaObjectPlace> places = {{.flagIndex = THING_TELEPHONE,
                                            .kind = KIND_TELEPHONE,
                                            .state = AREA_OBJECT_PRESENT,
                                            .x = static_cast<s16>(TELEPHONE.x),
                                            .z = static_cast<s16>(TELEPHONE.z)}};
    for (const u16 prize : PRIZES) {
        // The telephone is already in the list, hence the - 1: the first prize finds a size of 1
        // and gets flag 32, the last gets 36. They lie behind the counter, out of her reach.
        places.push_back({.flagIndex = static_cast<u16>(FIRST_PRIZE + places.size() - 1),
                          .kind = prize,
                          .state = AREA_OBJECT_PRESENT,
                          .x = 11700,
                          .z = static_cast<s16>(PELL_AT.z)});
    }
    room.tables["room/meridane_stage/_gMeridaneStageBrinParkingObjectPlaces"] = discRecords(places);
}

/// Around Tobrin, from the north to the corner and to the van; the code sinks it by 2000.
void _addBarrier(RoomPlan& room) {
    // The ends are set so that no gap is left: the north one lies 50 inside the box that shuts the
    // place there, the east one inside the van's unseen body.
    constexpr float FENCE_WEST = -150, FENCE_SOUTH = 620, FENCE_NORTH = 2300;
    addBarrier(room, "brin_parking_collision_126F8",
               {.line = {{FENCE_WEST, FENCE_NORTH}, {FENCE_WEST, FENCE_SOUTH}, {VAN_BACK + 100, FENCE_SOUTH}},
                .height = 1300});
}

void _addActions(RoomPlan& room) {
    enum Action : u8 { ACTION_TO_SHOP = 1, ACTION_TO_CARS };
    enum Command : u8 { COMMAND_TELEPHONE = 8, COMMAND_TOBRIN = 15, COMMAND_PELL = 18 };
    // Covers the whole depth before a shutter. Its facing is towards the wall, while the scripts
    // set her down looking away from it.
    const auto act = [&room](PlanPoint at, Action action, s32 facing) {
        room.actions.push_back({.middle = at,
                                .width = 1300,
                                .depth = SHOP_NORTH - SOUTH,
                                .control = DIRECTION_ACTION_ROOM,
                                .parameter0 = action,
                                .facing = facing});
    };
    // `reach` is measured from the middle to each side, hence doubled for the width and the depth.
    const auto use = [&room](PlanPoint at, float reach, Command command, s32 facing) {
        addLook(room, at, 2 * reach, 2 * reach, command, facing, TO_ROOM);
    };
    // 650 is half of the action's width, so it ends exactly at the wall: x 4100 to 5400 here, and
    // 6300 to 7600 on the other side.
    act({SHUTTER_WEST - 650, BEFORE_SHUTTER.z}, ACTION_TO_SHOP, FACING_EAST);
    act({SHUTTER_EAST + 650, BEHIND_SHUTTER.z}, ACTION_TO_CARS, FACING_WEST);
    constexpr float BOX_FRONT = 290; // from the middle of its post
    // TELEPHONE is the front of the box, but the telephone is put up by its post, which stands 290
    // further west.
    putUpTelephone(
        room, {.at = {TELEPHONE.x - BOX_FRONT, TELEPHONE.z}, .yaw = FACING_EAST, .on = TelephoneOn::POST},
        COMMAND_TELEPHONE);
    // Takes the action that `putUpTelephone` has just added as the last one. The reference holds
    // only until the list grows, so the size is set before anything else is added.
    PlanAction& call = room.actions.back();
    call.width = call.depth = 2200; // also from where she comes back to after a call
    // Whoever is near speaks to them, whichever way she looks.
    use(TOBRIN_AT, 1500, COMMAND_TOBRIN, FACING_ANYWHERE);
    // From x 9650 on, which leaves 840 before the counter from where she can speak across it.
    use(PELL_AT, 1700, COMMAND_PELL, FACING_ANYWHERE);
}

// Builds the whole plan. The outline is an L: the car park reaches north to 2700, the shop only to
// -3500.
RoomPlan _carPark() {
    RoomPlan room = {.stage = STAGE_MERIDANE, .area = area::BrinParking};
    room.outline = {{WEST, SOUTH},      {WEST, NORTH}, {SHUTTER_WEST, NORTH}, {SHUTTER_WEST, SHOP_NORTH},
                    {EAST, SHOP_NORTH}, {EAST, SOUTH}};
    room.height = HEIGHT;
    room.floor = GROUND;
    room.walls = CONCRETE;
    room.ceiling = {.color = color(84, 86, 86)};
    room.wainscot = 1000;
    room.wainscotFinish = GREEN_PAINT;
    room.spritesAt = {448, 256}; // the first file's letters lie at the usual place
    // Walls count from 0 by the outline's corners, so wall 1 is the northern one, from WEST to
    // SHUTTER_WEST. `at` is measured along it: -3600 - WEST = 5800.
    room.doors = {{.wall = 1,
                   .at = -3600 - WEST,
                   .entry = 1,
                   .toArea = area::BrinShootingGallery,
                   .toEntry = 1,
                   .view = VIEW_WEST,
                   .width = 1300}};
    // Entry 1 is the door's, so these begin at 2. Each names the view that the boundaries give for
    // its place.
    room.entries = {
        {.number = 2, .at = {TELEPHONE.x + 1000, TELEPHONE.z}, .yaw = FACING_WEST, .view = VIEW_TELEPHONE},
        {.number = 3, .at = AT_PASSENGERS_DOOR, .yaw = FACING_NORTH, .view = VIEW_EAST},
        {.number = 4, .at = BEHIND_SHUTTER, .yaw = FACING_EAST, .view = VIEW_SHOP_DOOR},
    };
    _addLamps(room);
    _furnish(room);
    _addViews(room);
    _addFigures(room);
    _addThings(room);
    _addBarrier(room);
    _addActions(room);
    addScenes(room);
    room.hints = {{OBJECTIVE_BRIN_PARKING_BRIEFED,
                   "The desert is far from any shop. Take what\nyou need, then talk to Tobrin."}};
    return room;
}
// Gets the function itself, not a finished plan.
const RoomContent _gCarPark(_carPark);

} // namespace
