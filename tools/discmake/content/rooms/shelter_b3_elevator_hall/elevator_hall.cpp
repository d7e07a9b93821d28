// The lift's lowest hall: bare concrete and the hum of one lift that still has light in it. Stairs lead down
// to the sewers, a barred door into the incinerator's control room.
#include "discmake/content/rooms/kit/looks/shelter_lift.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_b2_laboratory/basement_fittings.h"
#include "discmake/content/rooms/shelter_b4_lower_sewer/sewer_fittings.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"

#include <utility>

namespace {

using namespace basement;

// Builds the plan of one room, a saved game that begins in it and its sound bank, each handed over
// through a constant at namespace scope. `_hall` sets outline, finishes, doors and entries, then
// passes the same plan by reference to `_addLamps`, `_furnish`, `_addViews` and `_addTexts`, and
// closes with the way down the stairs and the rewards. These coordinates are shared by those
// functions: what is placed relative to a wall moves with it, while lamps and cameras given as
// bare numbers stay. x grows to the east, z to the north; a camera's y is negative above the
// floor.
constexpr float WEST = -7050, INNER_WEST = -3750, INNER_EAST = 3500, EAST = 9200;
constexpr float SOUTH = -2700, CORRIDOR_NORTH = -500, HALL_NORTH = 2250, NORTH = 3800, HEIGHT = 3300;
// Each value is the index of a wall in `room.outline`: wall n runs from point n to the next one.
// WALL_LIFT, 2, thus runs from {INNER_WEST, HALL_NORTH} to {INNER_WEST, CORRIDOR_NORTH}. A point
// inserted into the outline shifts the walls after it, and this list must follow.
enum Wall : u32 {
    WALL_WEST,
    WALL_HALL_NORTH,
    WALL_LIFT,
    WALL_CORRIDOR,
    WALL_INNER_EAST,
    WALL_NORTH,
    WALL_EAST
};
// Indices into `room.surfaces`, where 0 is the silent one: concrete is 1 and metal 2. Both lists
// have to keep the same order.
enum Surface : s16 { SURFACE_CONCRETE = 1, SURFACE_METAL };
constexpr float CONTROL_ROOM_X = -6047, LIFT_Z = 920;
// Opposite corners of the sloping floor. It falls by STAIRS_DEPTH over 9200 - 7400 = 1800, so one
// unit down for every two to the east.
constexpr PlanPoint STAIRS_FROM = {7400, -1000}, STAIRS_TO = {EAST, 400};
constexpr float STAIRS_DEPTH = 900;

constexpr Finish FLOOR = {.pattern = Pattern::TILES,
                          .color = color(96, 98, 96),
                          .other = color(58, 60, 60),
                          .size = 1300,
                          .gloss = 0.25f};
constexpr Finish WALLS = {
    .pattern = Pattern::TILES, .color = color(116, 114, 106), .other = color(80, 78, 74), .size = 1500};
constexpr Finish CEILING = {.color = color(60, 60, 58)};
constexpr Finish YELLOW_PAINT = {.color = color(132, 104, 42), .gloss = 0.12f};
constexpr Finish GRATING = {.pattern = Pattern::GRATING,
                            .color = color(84, 86, 86),
                            .other = color(32, 34, 36),
                            .size = 420,
                            .gloss = 0.2f};
constexpr Finish LIFT_DOOR = {.pattern = Pattern::PANELS,
                              .color = color(146, 148, 148),
                              .other = color(98, 102, 106),
                              .size = 700,
                              .gloss = 0.4f};
constexpr Finish CAR_LIGHT = {.pattern = Pattern::GLOW, .color = color(255, 226, 170)};
constexpr Finish CRATE = {
    .pattern = Pattern::PLANKS, .color = color(96, 90, 70), .other = color(60, 56, 44), .size = 210};

void _addLamps(RoomPlan& room) {
    constexpr float CEILING_STRIP = 3058;
    // The ceiling's tubes share one height, 242 below the ceiling itself.
    const auto along = [&](PlanPoint from, PlanPoint to) {
        addTube(room, from, to, CEILING_STRIP, WHITE_GLASS, TubeOn::CEILING);
    };
    for (const float x : {-5771.0f, -5653.0f}) {
        along({x, -1003}, {x, 151});
    }
    for (const float z : {-1644.0f, -1525.0f}) {
        along({-3341, z}, {-2185, z});
        along({-357, z}, {798, z});
        along({2609, z}, {3763, z});
    }
    // These pairs hang on the north wall instead, the upper tube 134 and the lower 58 in front of
    // it.
    for (const float x : {3863.0f, 7230.0f}) {
        addTube(room, {x, NORTH - 134}, {x + 1160, NORTH - 134}, 2122, WHITE_GLASS);
        addTube(room, {x, NORTH - 58}, {x + 1160, NORTH - 58}, 2032, WHITE_GLASS);
    }
    constexpr u32 PALE = color(222, 226, 214);
    // One light stands for a whole group of tubes. The one at x = -1400 serves two groups of the
    // corridor, whose middles are at about -2763 and 220.
    addLight(room, {-5700, -400}, 2700, PALE, 1.1f, 1900, 5600);
    addLight(room, {-1400, -1580}, 2700, PALE, 1.1f, 1900, 5600);
    addLight(room, {3000, -1580}, 2700, PALE, 1.1f, 1900, 5800);
    addLight(room, {6300, 2600}, 2200, PALE, 1.1f, 1900, 6400);
    // The warm light out of the lift's car: weaker, at 1400 above the floor and 500 in front of
    // the door, so that it tints just the floor nearby.
    addLight(room, {INNER_WEST - 500, LIFT_Z}, 1400, color(255, 220, 160), 0.9f, 400, 3000);
}

void _furnish(RoomPlan& room) {
    // Light falls through the gap of the lift's leaves, and through two panes.
    addBox(room, {INNER_WEST - 62, LIFT_Z}, 124, 60, 60, 1980, CAR_LIGHT);
    // One pane for each half of the door. The door is 1400 wide around LIFT_Z, so z runs from 220
    // to 1620, and the panes are centred at 550 and 1290.
    for (const float side : {-370.0f, 370.0f}) {
        addBox(room, {INNER_WEST - 62, LIFT_Z + side}, 124, 260, 1200, 420, CAR_LIGHT);
    }
    // The plate of the call button, beside the door: its middle is at z = -80, 300 south of the
    // door's edge at 220.
    addBox(room, {INNER_WEST - 25, LIFT_Z - 1000}, 50, 180, 1050, 320, DARK_STEEL);
    // Sits on the plate's face: the plate is 50 thick, and this glass reaches from 50 to 62 in
    // front of the wall. At less it would sink into the plate.
    addBox(room, {INNER_WEST - 56, LIFT_Z - 1000}, 12, 60, 1180, 60, RED_GLASS);
    // The bar of the control room's door, the plan, ducts, and what was never taken down
    addBox(room, {CONTROL_ROOM_X, HALL_NORTH - 90}, 1500, 60, 1000, 130, sewer::painted(sewer::RED));
    // The sheet hangs on the corridor's north wall at x = -300; `_addTexts` puts the spot for
    // reading it before the same x, so both must move together.
    addBox(room, {-300, CORRIDOR_NORTH - 15}, 900, 30, 1050, 640, PAPER);
    addBox(room, {(WEST + EAST) / 2, SOUTH + 180}, EAST - WEST, 360, 2820, 260, STEEL);
    sewer::addPipe(room, {WEST, SOUTH + 110}, {EAST, SOUTH + 110}, sewer::YELLOW);
    addBox(room, {4200, 3250}, 900, 800, 0, 700, CRATE, true);
    // Stands on the crate before it, whose height is 700, and lies within that crate's edges.
    addBox(room, {4300, 3300}, 600, 560, 700, 480, CRATE);
    addBox(room, {5250, 3400}, 620, 560, 0, 520, CRATE, true);
    // Where the stairs go on
    room.panels.push_back({.wall = WALL_EAST,
                           .at = NORTH + 300,
                           .above = -STAIRS_DEPTH,
                           .width = 1100,
                           .height = 2100,
                           .finish = sewer::HOLE,
                           .frame = 90,
                           .frameFinish = DARK_STEEL});
}

constexpr u8 VIEW_FROM_LIFT = 7; // back to whoever stands before it

void _addViews(RoomPlan& room) {
    // Assigns the whole list, as the next statement does for the boundaries: anything pushed to
    // either before this call would be lost. Camera 2 stands at x = -9990, behind the west wall,
    // to get the hall into one picture.
    room.views = {
        {.number = 2, .from = {-9990, -1850, -330}, .at = {-5060, -400, 980}, .zoom = 281},
        {.number = 3, .from = {1310, -2690, -2370}, .at = {-3760, -120, -2380}, .zoom = 330},
        {.number = 4, .from = {6870, -2700, -240}, .at = {120, 1060, -3930}, .zoom = 330},
        {.number = 5, .from = {6150, -2570, 3620}, .at = {6140, 610, -1120}, .zoom = 246},
        {.number = 6, .from = {3210, -2700, -2700}, .at = {6460, 630, 1490}, .zoom = 248},
        {.number = VIEW_FROM_LIFT, .from = {-3950, -1700, 2080}, .at = {-4750, -1050, 850}, .zoom = 200},
    };
    // Left and right are as seen when going from `from` to `to`. On the first line one goes east,
    // so view 2 is to the north and 3 to the south. View 7 is on no boundary: walking doesn't lead
    // to it, a caption calls it.
    room.boundaries = {
        {.from = {WEST, -700}, .to = {INNER_WEST, -700}, .left = 2, .right = 3},
        {.from = {-2000, SOUTH}, .to = {-2000, CORRIDOR_NORTH}, .left = 3, .right = 4},
        {.from = {INNER_EAST, SOUTH}, .to = {INNER_EAST, CORRIDOR_NORTH}, .left = 4, .right = 5},
        {.from = {INNER_EAST, CORRIDOR_NORTH}, .to = {EAST, CORRIDOR_NORTH}, .left = 6, .right = 5},
    };
}

// --- What is said

enum Caption : u8 {
    CAPTION_DOOR_OPENS = 1,
    CAPTION_SWITCHED_ON,
    CAPTION_FIRST_RIDE,
    CAPTION_FLOORS,
    CAPTION_PLAN
};

void _addTexts(RoomPlan& room) {
    say(room, CAPTION_DOOR_OPENS, "The bar has a spring. From this side it gives\nway.");
    say(room, CAPTION_SWITCHED_ON, "The main switch. Somewhere above a motor starts\nto hum.");
    // The numbers in the question's brackets are the keys of its answers. Yes gives 21 and so
    // leads to the line with that key, which also changes the view; 12 has no line, so a refusal
    // ends without a reply.
    say(room, CAPTION_FIRST_RIDE,
        {{.text = "Have you seen the reservoir? I won't come\nback here.", .speaker = CAPTION_DARRO},
         kesraSays("Do we take the lift?\n[21:Yes]    [12:Not yet]"),
         {.text = "Here it comes.", .key = 21, .speaker = CAPTION_KESRA, .cue = 1, .view = VIEW_FROM_LIFT}});
    say(room, CAPTION_FLOORS, liftFloors(1));
    say(room, CAPTION_PLAN,
        "A plan of the water: in from the river, out to\na town. \"Saltreach\", it says.");
    addLook(room, {-300, -1000}, 1100, 800, CAPTION_PLAN, 0);
}

// The outline goes clockwise from the south-west corner, and a door's `at` is measured along its
// wall in that direction. The lift's is HALL_NORTH - LIFT_Z = 1330, since its wall starts at the
// north end.
RoomPlan _hall() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB3ElevatorHall};
    room.outline = {{WEST, SOUTH},
                    {WEST, HALL_NORTH},
                    {INNER_WEST, HALL_NORTH},
                    {INNER_WEST, CORRIDOR_NORTH},
                    {INNER_EAST, CORRIDOR_NORTH},
                    {INNER_EAST, NORTH},
                    {EAST, NORTH},
                    {EAST, SOUTH}};
    room.height = HEIGHT;
    room.floor = FLOOR;
    room.floorSurface = SURFACE_CONCRETE;
    room.walls = WALLS;
    room.wainscot = 420;
    room.wainscotFinish = YELLOW_PAINT;
    room.ceiling = CEILING;
    room.ambient = {0.12f, 0.12f, 0.115f};
    room.surfaces = {{.name = "SilentSurface"}, {.name = "FloorSurface"}, {.name = "MetalSurface"}};
    room.footsteps = {{"FootstepSounds", STEPS_ON_STONE}, {"MetalFootstepSounds", STEPS_ON_METAL}};
    // Height 0 at the west end, -900 at the east end, with metal underfoot, so steps on the
    // grating sound unlike those on the concrete.
    room.banks = {{STAIRS_FROM, STAIRS_TO, 0, -STAIRS_DEPTH, GRATING, SURFACE_METAL}};
    room.doors = {sewer::door(WALL_HALL_NORTH, CONTROL_ROOM_X - WEST, 1,
                              area::ShelterB3IncineratorControlRoom, 3, 2, sewer::RED),
                  {.wall = WALL_LIFT,
                   .at = HALL_NORTH - LIFT_Z,
                   .entry = 3,
                   .toArea = area::ShelterB2Elevator,
                   .toEntry = 1,
                   .view = 2,
                   .width = 1400,
                   .leaf = LIFT_DOOR,
                   .frame = DARK_STEEL}};
    // Where one arrives from the stairs. x = 6749 is on the level floor, before the slope at 7400
    // and well clear of the way out, which starts at 8000 and needs no button. It lies north of
    // the boundary at -500, hence view 6.
    room.entries = {{.number = 2, .at = {6749, -300}, .yaw = 3072, .view = 6}};
    // Spans the corridor's north wall, behind which lies the solid block between the lift's hall
    // and the stairs.
    room.occluders = {
        {.from = {INNER_WEST, CORRIDOR_NORTH}, .to = {INNER_EAST, CORRIDOR_NORTH}, .height = HEIGHT}};
    _addLamps(room);
    _furnish(room);
    _addViews(room);
    _addTexts(room);
    // Down the stairs one is in the sewer.
    room.actions.push_back({.middle = {8600, -300},
                            .width = 1200,
                            .depth = STAIRS_TO.z - STAIRS_FROM.z,
                            .control = DIRECTION_ACTION_WARP | DIRECTION_CONTROL_WITHOUT_BUTTON,
                            .parameter0 = area::ShelterB4LowerSewer,
                            .parameter1 = 2 << 4 | 3,
                            .above = -STAIRS_DEPTH / 2});
    // Chosen by the room's variant. Variants without a row here, such as the saved game's 5, get
    // none of these.
    room.rewards = {
        {.variant = 1,
         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_556_RIFLE_ROUND},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1,
         .isForHardGames = true},
        {.variant = 2, .items = {INVENTORY_ITEM_RECOVERY_2}, .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
        {.variant = 11, .items = {INVENTORY_ITEM_PENICILLIN}, .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1}};
    return room;
}
const RoomContent _gHall(_hall);

/// Out of the sewer, with Darro.
std::vector<SavedGame> _makeGames() {
    // View 6 and warp 2 repeat what the entry by the stairs says; if that entry gets another
    // number or view, change them here too.
    return {
        sewer::savedWithDarro("the lift's lowest hall", placeIn(STAGE_SHELTER, area::ShelterB3ElevatorHall,
                                                                {.view = 6, .warp = 2, .variant = 5}))};
}
const SavedGameContent _gGames(_makeGames);

/// The lift goes, and its doors; those of the control room, whose bar gives way.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // Sound 4 is taken from 2, so a change to 2 is heard in both. In 5 the growl sets in after the
    // clang, as the bar gives way.
    return roomSounds(STAGE_SHELTER, area::ShelterB3ElevatorHall,
                      {{1, liftGoes()},
                       {2, steelDoorCloses()},
                       {3, steelDoorOpens()},
                       {4, like(2)},
                       {5, clang(140, 700) + later(300, growl(80, 700))}});
});

} // namespace
