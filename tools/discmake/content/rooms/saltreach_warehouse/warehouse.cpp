// The warehouse, by day and by night: light falls through holes in its roof, and a steel shutter hides the
// way to the house behind it. By day the machine that raises the shutter is stuck.
#include "discmake/content/figures/kit/person.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

// Indexes into room.captions. They start at 1, so slot 0 stays empty, and CAPTIONS comes last:
// after the names 1 to 6 it is 7, the size _addTexts gives the list. A new caption belongs before
// it.
enum Caption : u8 {
    CAPTION_MACHINE = 1,
    CAPTION_MACHINE_RUNS,
    CAPTION_SHUTTER,
    CAPTION_CRATES,
    CAPTION_REPAIR,
    CAPTION_TRUCK,
    CAPTIONS,
};
// The first three follow one another in the order of _gViews, because _addOpenViews finds a camera
// by subtraction: VIEW_SOUTH - VIEW_WEST is 3 - 2, entry 1. The open ones, 10 to 12, also stand as
// bare numbers in room.viewMaps.
enum View : u8 { VIEW_WEST = 2, VIEW_SOUTH, VIEW_MACHINE, VIEW_REPAIR = 6, VIEW_NUT };
/// The same pictures with the shutter open.
enum OpenView : u8 { VIEW_WEST_OPEN = 10, VIEW_SOUTH_OPEN, VIEW_MACHINE_OPEN };

constexpr PlanStates SHUT = inStates(1), OPEN = inStates(2);

// --- The place. Where the light falls and the dust blows is the game's.

constexpr float WEST = -1100, EAST = 5800, SOUTH = -4000, NORTH = 2000, HEIGHT = 2960;
// The doorway, the rails, the leaf and the chain all take SHUTTER_Z, so the way out and what hides
// it move together.
constexpr float SHUTTER_Z = -900, STREET_DOOR_Z = 750;
// The nut sits 20 outside the machine's body, whose west side is at 5450 - 300 = 5150. The wrench
// and the places where she looks or works are measured from NUT, but the cameras of VIEW_REPAIR
// and VIEW_NUT are typed by hand and don't follow it.
constexpr PlanPoint MACHINE = {5450, 500}, NUT = {5130, 500};
// The numbers follow the corners of room.outline: wall 0 runs from the first corner to the second,
// wall 3 from the last back to the first. If the outline starts at another corner, the doors and
// the window change walls.
enum Wall : u32 { WALL_WEST, WALL_NORTH, WALL_EAST, WALL_SOUTH };

struct Hole {
    PlanPoint at;
    float radius;
};
// These place the bright discs in the roof and nothing else. The lamps in _byDay and _byNight have
// coordinates of their own, so moving a hole leaves its light behind.
constexpr Hole HOLES[] = {
    {{1190, -1540}, 100}, {{2130, -3235}, 125}, {{4340, -2940}, 135}, {{3990, -1990}, 100}};

constexpr Finish FLOOR = {
    .pattern = Pattern::TILES, .color = color(128, 116, 98), .other = color(92, 82, 70), .size = 1700};
constexpr Finish IRON_SHEET = {
    .pattern = Pattern::PLANKS, .color = color(128, 108, 88), .other = color(92, 70, 54), .size = 150};
constexpr Finish BEAM = {.color = color(78, 56, 40)};
constexpr Finish CRATE = {
    .pattern = Pattern::PLANKS, .color = color(140, 106, 68), .other = color(80, 58, 38), .size = 170};
constexpr Finish CRATE_OLD = {
    .pattern = Pattern::PLANKS, .color = color(112, 96, 76), .other = color(62, 52, 42), .size = 150};
constexpr Finish SACK = {.color = color(158, 136, 98)};
constexpr Finish STEEL = {.pattern = Pattern::PLANKS,
                          .color = color(126, 128, 124),
                          .other = color(82, 84, 84),
                          .size = 110,
                          .gloss = 0.2f};
constexpr Finish GREEN_PAINT = {.color = color(64, 96, 78), .gloss = 0.15f};
constexpr Finish BARE_STEEL = {.color = color(150, 150, 146), .gloss = 0.4f};
constexpr Finish RUST = {.color = color(124, 68, 40), .gloss = 0.1f};
constexpr Finish RUBBER = {.color = color(34, 32, 32)};
// The two glowing lamps are for the day. DEAD_LAMP has no GLOW pattern, so by night the same globe
// looks switched off, as the caption there says.
constexpr Finish RED_LAMP = {.pattern = Pattern::GLOW, .color = color(236, 60, 40)};
constexpr Finish GREEN_LAMP = {.pattern = Pattern::GLOW, .color = color(96, 230, 120)};
constexpr Finish DEAD_LAMP = {.color = color(70, 60, 56), .gloss = 0.3f};

/// Rafters, and where the rain comes in.
void _addRoof(RoomPlan& room, const Finish& sky) {
    // A rafter spans the whole depth of the room, from 2770 up to 2950, which leaves 10 below the
    // ceiling. The posts below repeat this list of x values; change both or a rafter loses its
    // support.
    for (const float x : {-200.0f, 1600.0f, 3300.0f, 5000.0f}) {
        addBox(room, {x, (SOUTH + NORTH) / 2}, 130, NORTH - SOUTH, HEIGHT - 190, 180, BEAM);
    }
    // A post is 120 deep and its middle is 60 from the wall, so its back touches the wall.
    for (const float z : {SOUTH + 60, NORTH - 60}) {
        for (const float x : {-200.0f, 1600.0f, 3300.0f, 5000.0f}) {
            addBox(room, {x, z}, 150, 120, 0, HEIGHT, BEAM);
        }
    }
    // A hole is no opening but a flat disc, 12 high, whose top ends 2 below the ceiling. The
    // finish comes from the caller: warm by day, blue by night.
    for (const Hole& hole : HOLES) {
        room.props.push_back(
            pillar(hole.at.x, hole.at.z, hole.radius, 12, sky, {.above = HEIGHT - 14, .blocks = false}));
    }
}

/// Under three of the holes something lies that catches the light.
void _addGoods(RoomPlan& room) {
    addBox(room, {310, -180}, 640, 640, 0, 510, CRATE, true, 120);
    addBox(room, {1200, -1770}, 760, 620, 0, 400, CRATE_OLD, true);
    addBox(room, {3030, -510}, 800, 800, 0, 130, CRATE_OLD, true);
    // Offsets from the middle of the low crate above. The sacks start at 130 because that is the
    // crate's height.
    for (const auto& [x, z] : {std::pair{-190.0f, -180.0f}, {190.0f, -160.0f}, {0.0f, 200.0f}}) {
        addBox(room, {3030 + x, -510 + z}, 360, 300, 130, 160, SACK);
    }
    // Along the walls
    const struct {
        PlanPoint at;
        float size, height;
        s32 yaw;
    } stack[] = {{{-600, -3400}, 900, 820, 0},  {{350, -3500}, 760, 700, 90},  {{-640, -2450}, 760, 640, -60},
                 {{1300, 1560}, 820, 760, 0},   {{2150, 1610}, 700, 620, 110}, {{5300, -3450}, 820, 700, 40},
                 {{2800, -3600}, 700, 560, -80}};
    for (const auto& crate : stack) {
        addBox(room, crate.at, crate.size, crate.size, 0, crate.height, CRATE, true, crate.yaw);
    }
    // These two stand on the first and the fourth crate of the stack: 820 and 760 are the heights
    // of those. Nothing links the numbers, so a new height there must be copied here, or the upper
    // crate floats or sinks.
    addBox(room, {-560, -3380}, 640, 640, 820, 560, CRATE_OLD, false, 140);
    addBox(room, {1340, 1590}, 560, 560, 760, 480, CRATE, false, -120);
    for (const float x : {3300.0f, 3900.0f}) {
        room.props.push_back(pillar(x, 1660, 270, 800, x > 3500 ? RUST : GREEN_PAINT));
        room.props.push_back(pillar(x, 1660, 285, 40, BARE_STEEL, {.above = 380, .blocks = false}));
    }
    // A truck for sacks
    addBox(room, {-500, -1250}, 560, 900, 180, 50, RUST, true, 300);
    // The wheels reach up to 200 and the bed starts at 180, so they overlap by 20 and no gap
    // shows.
    for (const float z : {-1600.0f, -900.0f}) {
        addBox(room, {-500, z}, 620, 90, 0, 200, RUBBER, false, 300);
    }
}

/// Six sides, in slices: a block has only four.
void _addNut(RoomPlan& room) {
    // The nut has a flat top and bottom and its corners at the sides. SLOPE is the tangent of 30
    // degrees, which makes the sides equal: in the middle the nut is 2 * 240 * 0.577, about 277
    // wide, and at top and bottom half of that.
    constexpr s32 SLICES = 16;
    constexpr float HALF = 120, SLICE = 2 * HALF / SLICES, MIDDLE = 440, SLOPE = 0.577f;
    for (s32 slice = 0; slice != SLICES; slice++) {
        const float below = -HALF + SLICE * static_cast<float>(slice);
        // The distance from the slice's own middle to the nut's middle. Slice 0 gives |-120 + 7.5|
        // = 112.5 and a width of about 147; slices 7 and 8 give 7.5 and about 268.
        const float aside = std::abs(below + SLICE / 2);
        addBox(room, NUT, 70, 2 * (2 * HALF - aside) * SLOPE, MIDDLE + below, SLICE, BARE_STEEL);
    }
    room.props.push_back(globe(NUT.x - 15, NUT.z, 58, RUST, {.above = MIDDLE, .blocks = false}));
}

/// Only while she works: from the nut up into her hands.
void _addWrench(RoomPlan& room) {
    // Starting at -5, the first ten slices are the wide steel head, from below the nut's middle to
    // above it; the other 21 are the narrow red handle. A slice is 22 high but the step is 20, so
    // neighbours overlap and the slanted wrench has no gaps.
    constexpr s32 SLICES = 26;
    constexpr Finish RED_PAINT = {.color = color(156, 34, 28), .gloss = 0.3f};
    for (s32 slice = -5; slice != SLICES; slice++) {
        const float up = 20 * static_cast<float>(slice);
        // The handle leans by 0.526 for each unit of height. The wrists in _work differ by 80
        // aside and 152 up, which is the same slope: change the lean and her hands leave the
        // handle.
        room.props.push_back(block(NUT.x - 60, NUT.z - 0.526f * up, 44, slice < 5 ? 120 : 62, 22,
                                   slice < 5 ? BARE_STEEL : RED_PAINT,
                                   {.above = 440 + up, .blocks = false, .coverIn = VIEW_REPAIR, .batch = 1}));
    }
}

/// A motor, a drum with a wheel, and the nut that has come loose.
void _addMachine(RoomPlan& room) {
    _addWrench(room);
    addBox(room, MACHINE, 600, 1100, 0, 700, GREEN_PAINT, true);
    // Narrower than the body and set back to the east, this leaves a ledge in front, over which
    // the lamp sits. Its top, 700 + 420 = 1120, is where the two parts above it start.
    addBox(room, {MACHINE.x + 100, MACHINE.z}, 380, 900, 700, 420, GREEN_PAINT);
    room.props.push_back(
        pillar(MACHINE.x + 60, MACHINE.z - 260, 130, 260, BARE_STEEL, {.above = 1120, .blocks = false}));
    addBox(room, {MACHINE.x + 60, MACHINE.z + 250}, 240, 240, 1120, 200, RUST);
    // The wheel, and what holds it
    addBox(room, {NUT.x + 40, NUT.z}, 60, 560, 160, 560, RUST);
    addBox(room, {NUT.x + 40, NUT.z}, 64, 560, 160, 560, RUST, false, 0);
    _addNut(room);
    // A chain leads up, and over to the shutter.
    addBox(room, {EAST - 90, MACHINE.z - 300}, 50, 50, 1100, HEIGHT - 1500, BARE_STEEL);
    // Middle and length come from the same two ends, z 200 and z -900, so the chain still reaches
    // if the machine or the shutter moves.
    addBox(room, {EAST - 90, (MACHINE.z - 300 + SHUTTER_Z) / 2}, 50, MACHINE.z - 300 - SHUTTER_Z, 2600, 50,
           BARE_STEEL);
    // One lamp, added once for either state: the pictures with the shutter down show the first
    // finish, those with it up the second.
    const auto lamp = [&room](const Finish& finish, PlanStates states) {
        room.props.push_back(globe(MACHINE.x - 190, MACHINE.z + 380, 55, finish,
                                   {.above = 780, .blocks = false, .states = states}));
    };
    lamp(room.stage == STAGE_SALTREACH ? RED_LAMP : DEAD_LAMP, SHUT);
    lamp(GREEN_LAMP, OPEN);
}

/// Its rails, and as much of it as is down.
void _addShutter(RoomPlan& room, bool isEverShut) {
    constexpr float WIDTH = 1200, HIGH = 2250;
    for (const float side : {-WIDTH / 2 - 50, WIDTH / 2 + 50}) {
        addBox(room, {EAST - 90, SHUTTER_Z + side}, 130, 90, 0, HIGH + 150, RUST);
    }
    // The housing is 1390 wide, just enough to cover both rails, whose outer edges are 650 + 45 =
    // 695 from the middle. It stays in both states; only the leaf below it goes.
    addBox(room, {EAST - 150, SHUTTER_Z}, 260, WIDTH + 190, HIGH, 300, STEEL);
    // By night the leaf is left out altogether, so the way east is open and no second set of
    // pictures is needed.
    if (isEverShut) {
        addBox(room, {EAST - 120, SHUTTER_Z}, 40, WIDTH, 0, HIGH, STEEL, false, 0, SHUT);
        addBox(room, {EAST - 150, SHUTTER_Z}, 50, WIDTH, 0, 90, RUST, false, 0, SHUT);
    }
}

// --- Views

const PlanView _gViews[] = {
    {.number = VIEW_WEST, .from = {5100, -2400, -1050}, .at = {-1000, -600, -1000}, .zoom = 180},
    {.number = VIEW_SOUTH, .from = {2450, -2180, 1942}, .at = {3334, -71, -2143}, .zoom = 189},
    {.number = VIEW_MACHINE, .from = {141, -2492, -3949}, .at = {5478, 423, 1395}, .zoom = 212},
};

// This assigns the list and would drop whatever was in it, so it must run before _addOpenViews and
// _addRepair, which append.
void _addViews(RoomPlan& room) {
    room.views.assign(std::begin(_gViews), std::end(_gViews));
    // The three borders meet at (2100, -1700). West of that x she is in VIEW_WEST; to the east, z
    // decides: at (4500, -3000) it is VIEW_SOUTH, at (4500, 0) VIEW_MACHINE. Left and right are as
    // seen when going from `from` to `to`.
    constexpr float FRONT = 2100, MIDDLE = -1700;
    room.boundaries = {
        {.from = {FRONT, SOUTH}, .to = {FRONT, MIDDLE}, .left = VIEW_WEST, .right = VIEW_SOUTH},
        {.from = {FRONT, MIDDLE}, .to = {FRONT, NORTH}, .left = VIEW_WEST, .right = VIEW_MACHINE},
        {.from = {FRONT, MIDDLE}, .to = {EAST, MIDDLE}, .left = VIEW_MACHINE, .right = VIEW_SOUTH},
    };
}

/// The second state shows them once more.
void _addOpenViews(RoomPlan& room) {
    for (const auto& [shut, open] : {std::pair{VIEW_WEST, VIEW_WEST_OPEN},
                                     {VIEW_SOUTH, VIEW_SOUTH_OPEN},
                                     {VIEW_MACHINE, VIEW_MACHINE_OPEN}}) {
        // A copy of the shut camera, so both pictures match in everything but the state. Changing
        // _gViews changes both.
        PlanView view = _gViews[shut - VIEW_WEST];
        view.number = open;
        view.state = 2;
        room.views.push_back(view);
    }
    // The second state's map, counted from 1: views 2, 3 and 4 trade places with 10, 11 and 12,
    // and the others, such as VIEW_REPAIR, keep their numbers.
    room.viewMaps = {{}, {1, 10, 11, 12, 5, 6, 7, 8, 9, 2, 3, 4}};
}

// --- What is said

void _addTexts(RoomPlan& room) {
    // Later code writes captions by index, which doesn't grow the list. So this runs within _room,
    // before _addRepair or _byNight adds its own.
    room.captions.resize(CAPTIONS);
    room.captions[CAPTION_CRATES].texts = {
        kesraSays("\"Property of the town of Saltreach.\" The\ntown doesn't mind.")};
    room.captions[CAPTION_TRUCK].texts = {kesraSays("Two wheels, and one of them goes round.")};
    addLook(room, {310, -180}, 1700, 1700, CAPTION_CRATES);
    addLook(room, {-500, -1250}, 1600, 1900, CAPTION_TRUCK);
}

RoomPlan _room(u8 stage) {
    RoomPlan room = {.stage = stage, .area = area::SaltreachWarehouse};
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.height = HEIGHT;
    room.floor = FLOOR;
    room.walls = IRON_SHEET;
    room.ceiling = IRON_SHEET;
    // `at` is measured from the wall's first corner. The west wall starts in the south, so 750 +
    // 4000 = 4750; the east wall starts in the north, so 2000 + 900 = 2900. The second door names
    // no leaf, since the shutter stands before it.
    room.doors = {{.wall = WALL_WEST,
                   .at = STREET_DOOR_Z - SOUTH,
                   .entry = 1,
                   .toArea = area::SaltreachBackStreet,
                   .toEntry = 2,
                   .view = VIEW_WEST,
                   .mapFlagId = GAME_FLAG_MAP_MARK_BACK_STREET_WAREHOUSE,
                   .leaf = IRON_SHEET,
                   .frame = BEAM},
                  {.wall = WALL_EAST,
                   .at = NORTH - SHUTTER_Z,
                   .entry = 2,
                   .toArea = area::SaltreachDilapidatedHouse,
                   .toEntry = 1,
                   .view = VIEW_MACHINE}};
    _addGoods(room);
    _addMachine(room);
    _addViews(room);
    _addTexts(room);
    return room;
}

void _addWindow(RoomPlan& room, const Finish& outside) {
    constexpr float X = 4500, WIDTH = 1280, ABOVE = 660, HIGH = 1440;
    // The south wall runs from east to west, hence EAST - X, which is 1300. The bars below are
    // plain boxes placed in room coordinates and use X itself.
    room.panels.push_back({.wall = WALL_SOUTH,
                           .at = EAST - X,
                           .above = ABOVE,
                           .width = WIDTH,
                           .height = HIGH,
                           .finish = outside,
                           .frameFinish = BEAM});
    for (const float x : {-WIDTH / 6, WIDTH / 6}) {
        addBox(room, {X + x, SOUTH + 62}, 36, 30, ABOVE, HIGH, BEAM);
    }
    addBox(room, {X, SOUTH + 62}, WIDTH, 30, ABOVE + HIGH / 2, 36, BEAM);
}

/// Nut, shutter and what the wrench does.
void _addRepair(RoomPlan& room) {
    room.views.push_back(
        {.number = VIEW_REPAIR, .from = {4720, -1450, -1000}, .at = {4930, -880, 500}, .zoom = 225});
    room.views.push_back(
        {.number = VIEW_NUT, .from = {4350, -900, 250}, .at = {5150, -420, 520}, .zoom = 260});
    // The number of looks is kept in the flag and stops at 1. The first look plays the two texts
    // with key 0, and later ones the text with key 1.
    room.captions[CAPTION_MACHINE] = {
        .head = {.kind = CAP_COMMAND_COUNTED,
                 .flags = CAP_COMMAND_COUNTS_IN_FLAG,
                 .maximum = 1,
                 .flagLow = GAME_FLAG_WAREHOUSE_MACHINE_SEEN},
        .texts = {
            {.text = "It hums, and nothing turns.", .key = 0, .speaker = CAPTION_KESRA, .view = VIEW_NUT},
            {.text = "A nut as big as my fist. Dunmo has tools\nfor everything.",
             .key = 0,
             .speaker = CAPTION_KESRA,
             .view = VIEW_NUT},
            {.text = "That nut holds it. This is work for a big\nwrench.",
             .key = 1,
             .speaker = CAPTION_KESRA,
             .view = VIEW_NUT}}};
    room.captions[CAPTION_MACHINE_RUNS].texts = {kesraSays("It runs. I should put that on my card.")};
    room.captions[CAPTION_SHUTTER].texts = {
        kesraSays("A steel shutter. A chain leads from it to\nthe machine over there.")};
    // The cues rise from 0 to 6 through silences and speech alike. The line without one, "One more
    // turn.", falls between cues 1 and 2; keep the order when adding texts.
    room.captions[CAPTION_REPAIR].texts = {silence(0, 100),
                                           silence(1, 60, VIEW_REPAIR),
                                           kesraSays("One more turn."),
                                           silence(2, 45),
                                           silence(3, 80),
                                           silence(4, 60),
                                           kesraSays("And that is why one reads manuals.", {.cue = 5}),
                                           silence(6, 1)};
    const PlanPoint before = {NUT.x - 450, NUT.z};
    // The two looks cover the same ground, and their states keep them apart: before the repair she
    // studies the nut, afterwards she hears it run.
    addLook(room, before, 900, 1200, CAPTION_MACHINE, FACING_EAST).states = SHUT;
    // back() is the look added just above, so nothing may be added between the two lines.
    room.actions.back().parameter1 = CAP_EVENT_PAUSE_ACTORS | CAP_EVENT_HIDE_PLAYER;
    addLook(room, before, 900, 1200, CAPTION_MACHINE_RUNS, FACING_EAST).states = OPEN;
    // Where the wrench can be used. It reaches a little further than the look, and it ends with
    // the first state, so a running machine can't be repaired again.
    room.actions.push_back({.middle = before,
                            .width = 1100,
                            .depth = 1500,
                            .control = DIRECTION_ACTION_ROOM,
                            .parameter0 = KEY_ITEM_SPOT,
                            .parameter1 = KEY_ITEM_SPOT,
                            .states = SHUT});
}

// The day has two states, so it needs the leaf, the open views and the repair on top of what _room
// gives; the night has none of these three.
RoomPlan _byDay() {
    RoomPlan room = _room(STAGE_SALTREACH);
    constexpr Finish SKY = {.pattern = Pattern::GLOW, .color = color(255, 246, 222)};
    constexpr u32 SUN = color(255, 232, 190);
    _addRoof(room, SKY);
    _addWindow(room, SKY);
    _addShutter(room, true);
    _addOpenViews(room);
    _addRepair(room);
    addThings(room, {{.number = 15,
                      .kind = INVENTORY_ITEM_9MM_HYDRA,
                      .at = {1300, 1120},
                      .text = "Rounds, in a crate marked \"nails\".",
                      .reach = 520},
                     {.number = 16,
                      .kind = INVENTORY_ITEM_RECOVERY_2,
                      .at = {2800, -3150},
                      .text = "A first aid kit, out of a truck.",
                      .reach = 520}});
    room.ambient = {0.13f, 0.12f, 0.105f};
    // This lamp hangs before the window at x 4500. _byNight repeats the same five places with a
    // bluer tint and less power, so move a lamp in both.
    addLight(room, {4500, -3300}, 1500, SUN, 1.2f, 1100, 5600);
    addLight(room, {310, -300}, 1500, SUN, 0.7f, 500, 3600);
    addLight(room, {1300, -1800}, 1500, SUN, 0.5f, 500, 3000);
    addLight(room, {3200, -900}, 1600, SUN, 0.8f, 600, 4200);
    addLight(room, {5200, 300}, 2300, SUN, 0.45f, 700, 3600);
    return room;
}
const RoomContent _gByDay(_byDay);

RoomPlan _byNight() {
    RoomPlan room = _room(STAGE_SALTREACH_NIGHT);
    constexpr Finish SKY = {.pattern = Pattern::GLOW, .color = color(70, 90, 128)};
    constexpr u32 MOON = color(150, 180, 236);
    _addRoof(room, SKY);
    _addWindow(room, SKY);
    _addShutter(room, false);
    // Without _addRepair this caption has no counting head, and the same words come at every look.
    room.captions[CAPTION_MACHINE].texts = {kesraSays("Somebody has switched it off. It wasn't\nme.")};
    addLook(room, {NUT.x - 450, NUT.z}, 900, 1200, CAPTION_MACHINE, FACING_EAST);
    room.ambient = {0.045f, 0.052f, 0.08f};
    addLight(room, {4500, -3300}, 1500, MOON, 0.75f, 900, 5200);
    addLight(room, {310, -300}, 1500, MOON, 0.45f, 500, 3400);
    addLight(room, {1300, -1800}, 1500, MOON, 0.35f, 500, 3000);
    addLight(room, {3200, -900}, 1600, MOON, 0.5f, 600, 4000);
    addLight(room, {5200, 300}, 2300, MOON, 0.3f, 700, 3400);
    room.rewards = {{.variant = 3,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_BUCKSHOT},
                     .forMedicineWheel = INVENTORY_ITEM_COLA}};
    return room;
}
const RoomContent _gByNight(_byNight);

std::vector<SavedGame> _makeGames() {
    // She starts with the wrench, and with the machine marked as seen, so a look at it gives the
    // short text about the nut at once.
    return {{.card = "desert",
             .name = "the warehouse, with a wrench",
             .location = placeIn(STAGE_SALTREACH, area::SaltreachWarehouse, {.view = 2}),
             .items = {INVENTORY_ITEM_M4A1_RIFLE, INVENTORY_ITEM_RECOVERY_2,
                       INVENTORY_COLLECTION_ID_MONKEY_WRENCH},
             .flags = flagsAfter(flagsAfterTower(),
                                 {{GAME_FLAG_DRIVEWAY_PROGRESS, 2}, GAME_FLAG_WAREHOUSE_MACHINE_SEEN})}};
}
const SavedGameContent _gGames(_makeGames);

/// The wrench, the machine that starts and its hum.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    return roomSounds(
        STAGE_SALTREACH, area::SaltreachWarehouse,
        {{3, clang(900, 90) + later(160, clack(620)) + later(420, clang(820, 120))},
         {4, clack(300) + later(120, whoosh(70, 240, 1400)) + later(700, repeated(5, 170, clang(240, 120)))},
         {5, at(60, hum(92, 3))}});
});

// --- How she works: leaning at the nut, she pulls, and begins anew

RecordArrays _work() {
    constexpr PersonPose REACHES = {.hips = {0, 330, -60},
                                    .waist = {24, 0, 0},
                                    .chest = {12, -10, 0},
                                    .head = {-14, 4, 0},
                                    .right = {.out = 20, .reach = 1, .wrist = {205, -830, 300}},
                                    .left = {.out = 20, .reach = 1, .wrist = {125, -678, 300}}};
    // Only waist and chest change. The hips and both wrist targets stay as they were, so her hands
    // hold on to the wrench while her body swings back.
    PersonPose pulls = REACHES;
    pulls.waist = {14, 12, 0};
    pulls.chest = {6, 18, 0};
    // The pull is held from 16 to 24, and the last pose equals the first, so the loop closes
    // without a jump.
    return personClip({{0, REACHES}, {16, pulls}, {24, pulls}, {36, REACHES}}, CLIP_LOOPS);
}
const ClipContent _gClips[] = {{"_gSaltreachWarehousePlayerWorksClip", _work}};

} // namespace
