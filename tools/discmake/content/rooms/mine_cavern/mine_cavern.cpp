// The mine's cavern: two long galleries on either side of a low ridge, black but for six small lamps and the
// fuel that she sets on fire.
#include "rooms/mine_cavern/mine_cavern.h"
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"

#include <algorithm>
#include <cmath>
#include <tuple>

namespace {

using namespace mine_cavern;

// In plan coordinates x grows to the east and z to the north, with 0 at the west wall. Heights of
// props count upwards from the floor, but a Point's y grows downwards, so a camera at -2750 hangs
// 150 below the ceiling of 2900.
constexpr float WEST = 0, EAST = 18600, SOUTH = -500, NORTH = 9250;
constexpr float CLEFT_EAST = 2150, CLEFT_SOUTH = -1400; // beside the far door, with its cable
constexpr float RIDGE_WEST = 3000, RIDGE_EAST = 15600, RIDGE_SOUTH = 3900, RIDGE_NORTH = 4900;
constexpr float RIDGE_MIDDLE = (RIDGE_SOUTH + RIDGE_NORTH) / 2;
constexpr float RIDGE = 1100; // the cameras see over it what moves in the other gallery
constexpr float CEILING = 2900;
constexpr PlanPoint GORGE_DOOR = {EAST, 2500}, FAR_DOOR = {2840, SOUTH}, SWITCH = {620, 330},
                    FUSE = {6020, SOUTH};
// The numbers count the sides of room.outline from 0: side 2 runs down the east wall, side 3 back
// along the south wall. A corner added ahead of them would shift both.
enum Wall : u32 { WALL_EAST = 2, WALL_SOUTH = 3 };
// FIRST_VISIT and LATER share no state, so boundaries that belong to one are never mixed with
// those of the other. FAR_DOOR_USED is a part of LATER.
constexpr PlanStates FIRST_VISIT = inStates(1), LATER = inStates(2, 3), FAR_DOOR_USED = inStates(3);
constexpr s16 SURFACE_GROUND = 1;

constexpr Finish ROCK = {
    .pattern = Pattern::ROCK, .color = color(92, 84, 80), .other = color(50, 46, 46), .size = 1100};
constexpr Finish GROUND = {
    .pattern = Pattern::ROCK, .color = color(78, 68, 60), .other = color(44, 38, 34), .size = 700};
constexpr Finish STEEL = {.pattern = Pattern::PANELS,
                          .color = color(86, 98, 104),
                          .other = color(190, 150, 50),
                          .size = 1050,
                          .gloss = 0.25f};
constexpr Finish IRON = {.color = color(62, 60, 60), .gloss = 0.2f};
constexpr Finish RUST = {.color = color(112, 66, 42), .gloss = 0.1f};
constexpr Finish CABLE = {.color = color(30, 28, 28)};
constexpr Finish AMBER = {.pattern = Pattern::GLOW, .color = color(236, 166, 84)};
constexpr Finish GREEN = {.pattern = Pattern::GLOW, .color = color(90, 220, 120)};
constexpr Finish TIMBER = {
    .pattern = Pattern::PLANKS, .color = color(104, 78, 52), .other = color(58, 42, 28), .size = 240};

// --- Lamps hang where the game lets them glow. They show little more than themselves.

void _addLamps(RoomPlan& room) {
    constexpr u32 WARM = color(255, 196, 116);
    room.ambient = {0.045f, 0.046f, 0.052f};
    // The cable starts 60 over the globe's middle, within its radius of 80, and ends at the
    // ceiling: for above = 2060 it begins at 2120 and is 2900 - 2060 - 60 = 780 long.
    const auto hang = [&room](PlanPoint at, float above) {
        room.props.push_back(globe(at.x, at.z, 80, AMBER, {.above = above, .blocks = false}));
        room.props.push_back(
            pillar(at.x, at.z, 14, CEILING - above - 60, CABLE, {.above = above + 60, .blocks = false}));
    };
    // The light is placed apart from the globe that seems to give it, a little farther into the
    // gallery: at x = 14000 the lamp hangs at z = 290 and its light at 700. To move a lamp, change
    // both lines.
    const auto shine = [&room](PlanPoint at, float above, float power, float outer) {
        addLight(room, at, above, WARM, power, 500, outer);
    };
    hang({200, 5160}, 2060);
    shine({500, 5160}, 2000, 0.94f, 4600);
    hang({9000, 8710}, 2040);
    shine({9000, 8300}, 2000, 1.4f, 6200); // behind the beast as it rises
    hang({17760, 5000}, 2060);
    shine({17500, 4700}, 2000, 0.94f, 4800);
    hang({14000, 290}, 2060);
    shine({14000, 700}, 2000, 1, 5000);
    hang({4550, 280}, 2090);
    shine({3500, 700}, 2000, 1, 5000); // as far as the far door's lever
    hang({6910, 3700}, 2780);
    shine({7300, 3500}, 2600, 0.88f, 5000);
    // A miner's lamp on the ridge
    room.props.push_back(globe(6890, 4690, 70, AMBER, {.above = 1500, .blocks = false}));
    // The post stands on the ridge and ends at 1100 + 330 = 1430, just where the globe of radius
    // 70 at 1500 begins. It has to follow if the ridge or the lamp changes.
    room.props.push_back(pillar(6890, 4690, 24, 330, RUST, {.above = RIDGE, .blocks = false}));
    // No lamp hangs at these two spots. They lend the north gallery a little light between its
    // lamps.
    shine({5000, 6500}, 2300, 0.55f, 5000);
    shine({13300, 6700}, 2300, 0.38f, 4200);
}

// --- The far door's switch, its cable in the cleft, and the fuse. Drums are the game's own.

void _addWiring(RoomPlan& room) {
    const auto add = [&room](const PlanProp& prop) { room.props.push_back(prop); };
    // For what is only looked at: it starts at the given height and doesn't stand in her way.
    const auto seen = [](float above) { return PropStyle{.above = above, .blocks = false}; };
    // Nobody climbs into the cleft.
    add(block((WEST + CLEFT_EAST) / 2, (CLEFT_SOUTH + SOUTH) / 2, CLEFT_EAST - WEST, SOUTH - CLEFT_SOUTH,
              1500, ROCK, {.isSeen = false}));
    // Slice by slice, since nothing else leans
    constexpr Point CABLE_WAY[] = {
        {970, -CEILING, -950}, {970, -2060, -950}, {830, -1100, -1260}, {1080, -70, -710}, {1080, 0, -600}};
    // Five points make four stretches. Each has to lead downwards, to a larger y, because the
    // slices are counted along y and a level stretch would get none.
    for (size_t i = 0; i + 1 != std::size(CABLE_WAY); i++) {
        constexpr float SLICE = 40;
        const Point from = CABLE_WAY[i], way = CABLE_WAY[i + 1] - from;
        // A slice is placed by its middle. In the stretch from -2060 to -1100 the first of 24
        // slices lies at 20 / 960 of the way, at y = -2040, and fills the heights 2020 to 2060.
        // Slices aren't shortened, so a stretch of 1030 gets 26 of them and runs 10 past its end.
        for (float down = 0; down < way.y; down += SLICE) {
            const Point at = from + way * ((down + SLICE / 2) / way.y);
            // The style wants the height of the slice's lower end, so half a slice comes off its
            // middle. The very last slice starts at 10 - 20 = -10, under the floor.
            add(pillar(at.x, at.z, 22, SLICE, CABLE, seen(-at.y - SLICE / 2)));
        }
    }
    // A winch that moves the door, with a lever in its box
    add(block(SWITCH.x, SWITCH.z, 620, 760, 520, IRON));
    add(pillar(SWITCH.x, SWITCH.z - 150, 200, 300, RUST, seen(520)));
    // The same box is added once for each of views 22, 23 and 24, as a cover with that view's own
    // batch. View 24 is the copy of 23 for state 3 and needs a cover of its own. The first pair is
    // spelled out because the list takes its element type from it.
    for (const auto& [view, batch] : {std::pair{u8{22}, u8{5}}, {u8{23}, u8{3}}, {u8{24}, u8{4}}}) {
        const PropStyle lever = {.above = 520, .blocks = false, .coverIn = view, .batch = batch};
        add(block(SWITCH.x + 80, SWITCH.z + 190, 260, 260, 520, STEEL, lever));
    }
    // The box fills the heights 1240 to 1700, so the cables at 1560 run into it from both sides.
    add(block(FUSE.x, FUSE.z + 80, 360, 160, 460, STEEL, seen(1240)));
    // From the far door to the fuse: 3180 long, around x = 4430. The next piece goes on from the
    // fuse to the east wall, so both follow if FUSE moves.
    add(block((FUSE.x + FAR_DOOR.x) / 2, SOUTH + 25, FUSE.x - FAR_DOOR.x, 50, 60, CABLE, seen(1560)));
    add(block((FUSE.x + EAST) / 2, SOUTH + 25, EAST - FUSE.x, 50, 60, CABLE, seen(1560)));
    // Over the far door a lamp tells that it has been opened.
    add(globe(FAR_DOOR.x, SOUTH + 60, 60, GREEN, {.above = 2330, .blocks = false, .states = FAR_DOOR_USED}));
    // Timber that holds the rock. It lies in the walls: the beast runs along them.
    for (const float x : {7600.0f, 11400.0f, 16300.0f}) {
        // With a depth of 90 and its middle 45 from the wall, a post has its back flush with the
        // rock.
        add(block(x, SOUTH + 45, 260, 90, CEILING, TIMBER, seen(0)));
        add(block(x, NORTH - 45, 260, 90, CEILING, TIMBER, seen(0)));
    }
    for (const float z : {2700.0f, 7300.0f}) {
        add(block(WEST + 45, z, 90, 260, CEILING, TIMBER, seen(0)));
        // The eastern posts stand 1500 farther north, at 4200 and 8800. One at 2700 would be in
        // the gorge door, whose middle is at 2500.
        add(block(EAST - 45, z + 1500, 90, 260, CEILING, TIMBER, seen(0)));
    }
}

// --- Views

void _addViews(RoomPlan& room) {
    // Boundaries, doors, captions and covers refer to views by these numbers. The views for scenes
    // appear in no boundary, so walking about doesn't lead to them.
    room.views = {
        {.number = 2, .from = {18248, -1381, 7334}, .at = {16583, -1001, 2661}, .zoom = 304},
        {.number = 3, .from = {8115, -2750, -65}, .at = {14782, 109, 2166}, .zoom = 360},
        {.number = 4, .from = {1266, -1909, 1263}, .at = {9340, -100, 1826}, .zoom = 398},
        {.number = 5, .from = {520, -2655, 549}, .at = {2070, -685, 6003}, .zoom = 322},
        {.number = 6, .from = {13621, -2663, 8823}, .at = {6477, -380, 6210}, .zoom = 399},
        {.number = 7, .from = {18147, -2600, 5930}, .at = {11228, 140, 7279}, .zoom = 341},
        {.number = 8, .from = {9523, -2750, 8931}, .at = {15822, -444, 6700}, .zoom = 330},
        {.number = 22, .from = {10670, -2076, 4081}, .at = {4173, -823, 978}, .zoom = 325},
        {.number = 23, .from = {7397, -2355, 2871}, .at = {799, -1223, 1433}, .zoom = 280},
        // Scenes: she comes in, looks at a drum, and then sees it
        {.number = 9, .from = {10900, -1250, 2300}, .at = {14500, -900, 1550}, .zoom = 230},
        {.number = 11, .from = {11200, -1500, 2600}, .at = {13300, -900, 800}, .zoom = 230},
        {.number = 13, .from = {14300, -1900, 2600}, .at = {9600, -1150, 1600}, .zoom = 215},
        // It burns, and rises
        {.number = 14, .from = {4700, -1400, 5500}, .at = {7200, -600, 7200}, .zoom = 230},
        {.number = 15, .from = {8500, -1300, 8600}, .at = {6700, -900, 7150}, .zoom = 230},
        {.number = 16, .from = {3500, -1500, 6300}, .at = {6900, -950, 7150}, .zoom = 230},
        {.number = 17, .from = {2300, -1700, 8300}, .at = {6900, -700, 7000}, .zoom = 230},
        // It smoulders, and she breathes again
        {.number = 18, .from = {300, -1500, 6200}, .at = {1700, -500, 1800}, .zoom = 230},
        {.number = 19, .from = {2700, -1350, 2500}, .at = {1850, -900, 160}, .zoom = 230},
    };
    const auto again = [&room](u8 number, u8 as) {
        // This is a copy, so the original keeps its number and state. The number has to be one
        // from the list above, since the result of the search is used directly.
        PlanView view = *std::ranges::find(room.views, number, &PlanView::number);
        view.number = as;
        view.state = 3;
        room.views.push_back(view);
    };
    again(23, 24);
    again(5, 25);
    // Counted from 1, the entry at place n names the view that is shown for n. The second list
    // swaps 2 and 3; the third also swaps 5 with 25 and 23 with 24, the copies made for state 3. A
    // new view number needs its place in both.
    room.viewMaps = {
        {},
        {1, 3, 2, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 24, 25},
        {1, 3, 2, 4, 25, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 24, 23, 5}};
    // Later the third picture also shows what the second one did.
    const auto acrossSouth = [&room](float x, u8 west, u8 east, PlanStates states) {
        room.boundaries.push_back(
            {.from = {x, SOUTH}, .to = {x, RIDGE_SOUTH}, .left = west, .right = east, .states = states});
    };
    // These two lines are given no set of states, and so they aren't repeated for later visits.
    acrossSouth(3600, 23, 22, 0);
    acrossSouth(6400, 22, 4, 0);
    // On the first visit the gallery's east is split between views 3 and 2. Later the single line
    // at 12300 leaves all of it to view 2, for which the maps show picture 3.
    acrossSouth(12300, 4, 3, FIRST_VISIT);
    acrossSouth(15300, 3, 2, FIRST_VISIT);
    acrossSouth(12300, 4, 2, LATER);
    room.boundaries.push_back(
        {.from = {WEST, RIDGE_SOUTH}, .to = {RIDGE_WEST, RIDGE_SOUTH}, .left = 5, .right = 23});
    // The north gallery is cut from the ridge to the north wall. With the lines at both ends of
    // the ridge, the views of the first visit form a ring: 23, 22, 4, 3, 2, 8, 7, 6, 5 and 23
    // again.
    for (const auto& [x, west, east] :
         {std::tuple{RIDGE_WEST, u8{5}, u8{6}}, {9400.0f, u8{6}, u8{7}}, {13300.0f, u8{7}, u8{8}}}) {
        room.boundaries.push_back({.from = {x, RIDGE_NORTH}, .to = {x, NORTH}, .left = west, .right = east});
    }
    // This line runs eastwards, so its left side is the north, where view 8 holds. It lies level
    // with the middle of the ridge, at z = 4400.
    room.boundaries.push_back(
        {.from = {RIDGE_EAST, RIDGE_MIDDLE}, .to = {EAST, RIDGE_MIDDLE}, .left = 8, .right = 2});
}

// --- What is said

constexpr u8 COMMAND_SWITCH = 1, ACTION_AT_FUSE = 6;

// A caption can hold several texts, told apart by key. The switch's caption takes its key from the
// flag in its head: she finds a dead cable at first, is asked at stage 1, and finds it dead again
// at 2. The answer [11:Pull it] has the text with key 11; [12:Leave it] has none.
void _addTexts(RoomPlan& room) {
    // The list is sized first because the switch's caption is written straight to its index.
    room.captions.resize(CAPTIONS);
    // The cues count on from 1 to 10 through speech and silence alike, with the first argument of
    // silence as its number. The remark about fuel has no cue of its own, so a line put in between
    // would shift the numbers after it.
    say(room, CAPTION_INTRO,
        {kesraSays("Six lamps for a hole like this. And\nwhat is that smell?", {.cue = 1, .view = 9}),
         silence(2, 110, 9), silence(3, 120, 9), kesraSays("Something breathes.", {.cue = 4}), silence(5, 60),
         silence(6, 40), silence(7, 60, 13), silence(8, 60, 13),
         kesraSays("It has seen me.", {.cue = 9, .view = 13}),
         kesraSays("Fuel. A few rounds, and it goes up.\nBest with that thing beside it.", {.view = 11}),
         silence(10, 1, 11)});
    say(room, CAPTION_FIRST_DEFEAT,
        {kesraSays("That should have been enough."), silence(1, 10),
         kesraSays("It burns, and it gets up again. Fuel hurts\nit. And I run while it's above me.",
                   {.key = 1})});
    say(room, CAPTION_SECOND_DEFEAT, {kesraSays("There's a door where it slept."), silence(1, 10)});
    // By what the refuge's circuit gives
    room.captions[CAPTION_SWITCH] = {
        .head = {.kind = CAP_COMMAND_BY_FLAG, .flagLow = GAME_FLAG_MINE_POWER_PANEL_STAGE},
        .texts = {
            kesraSays("A lever, and a dead cable."),
            kesraSays("The door's lever. Its cable hums a\nlittle.\n[11:Pull it] [12:Leave it]", {.key = 1}),
            kesraSays("A bang, and sparks along the wall.", {.key = 11}),
            kesraSays("Dead. Two doors now, and each wants a\nplug in the refuge.", {.key = 2})}};
    say(room, CAPTION_FUSE, "That was the fuse. Back to the circuit.");
    say(room, CAPTION_FAR_DOOR_IN_FIGHT, "Shut. And it is right behind me.");
    say(room, CAPTION_SWITCH_IN_FIGHT, "Not with that thing about.");
    say(room, CAPTION_GORGE_IN_FIGHT, "It would be on me before the door is\nopen.");
    say(room, CAPTION_CLAWS, "Claw marks, as deep as my hand.");
    say(room, CAPTION_FAR_DOOR, "Shut. There's a switch beside it.");
    // All four drums say the same, but each has its own caption, so that one can burn (key 1)
    // while another is still full.
    for (const Caption drum : {CAPTION_DRUM_0, CAPTION_DRUM_1, CAPTION_DRUM_2, CAPTION_DRUM_3}) {
        say(room, drum,
            {kesraSays("Fuel, and it is full. Nothing to stand\nnext to."),
             kesraSays("It burns on. At least I see something.", {.key = 1})});
    }
    say(room, CAPTION_DOOR_IS_OPEN, "The way is open.");
    // Key 21 belongs to the answer [21:Pull the lever]. The refusal, 22, has no text and nothing
    // more is said.
    say(room, CAPTION_SWITCH_WITH_POWER,
        {kesraSays("Now the cable hums.\n[21:Pull the lever] [22:Not yet]"),
         kesraSays("The door moves.", {.key = 21})});
}

void _addPlaces(RoomPlan& room) {
    // Facings are parts of a full turn of 4096, with 0 to the north. The switch can be used from
    // its north side, facing south (2048), or from the east, facing west (3072), and both places
    // send the room the same command.
    addLook(room, {896, 1240}, 900, 900, COMMAND_SWITCH, 2048, TO_ROOM);
    addLook(room, {1360, 150}, 1000, 1300, COMMAND_SWITCH, 3072, TO_ROOM);
    // This place hands the room an action number and counts only outside battle. It reaches from x
    // = 5850 to 7150 along the south wall, with the fuse near its western end.
    room.actions.push_back({.middle = {6500, 450},
                            .width = 1300,
                            .depth = 1100,
                            .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_OUTSIDE_BATTLE,
                            .parameter0 = ACTION_AT_FUSE,
                            .facing = 2048});
    const struct {
        PlanPoint at;
        Caption caption;
    } drums[] = {{{4512, 224}, CAPTION_DRUM_0},
                 {{13638, 356}, CAPTION_DRUM_1},
                 {{4320, 8700}, CAPTION_DRUM_2},
                 {{13696, 8700}, CAPTION_DRUM_3}};
    // Each place is a square of 1900 around its drum. She may come from any side, as long as she
    // faces the middle.
    for (const auto& [at, caption] : drums) {
        addLook(room, at, 1900, 1900, caption, FACING_THE_MIDDLE, TO_ROOM);
    }
    // The marks are on both sides of the ridge. South of it, at z = 3500, she has to look north
    // (0), and at 5312 she has to look south (2048). The added place is returned by reference, so
    // the battle flag is set on the stored one.
    for (const PlanPoint at : {PlanPoint{8848, 5312}, {9200, 3500}, {4784, 5312}, {13056, 5312}}) {
        addLook(room, at, 1100, 900, CAPTION_CLAWS, at.z < RIDGE_SOUTH ? 0 : 2048).control |=
            DIRECTION_CONTROL_OUTSIDE_BATTLE;
    }
}

RoomPlan _cavern() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::MineCavern};
    // The corners go round from the south-west: west, north, east, south, and then into the cleft.
    // Wall numbers and the doors' distances both depend on this order.
    room.outline = {{WEST, CLEFT_SOUTH}, {WEST, NORTH},       {EAST, NORTH},
                    {EAST, SOUTH},       {CLEFT_EAST, SOUTH}, {CLEFT_EAST, CLEFT_SOUTH}};
    room.height = CEILING;
    room.floor = GROUND;
    room.floorSurface = SURFACE_GROUND;
    room.walls = room.ceiling = ROCK;
    // SURFACE_GROUND is the index of GroundSurface in this list, counted from 0, so the order
    // matters.
    room.surfaces = {
        {.name = "SolidSurface"}, {.name = "GroundSurface"}, {.name = "OpenSurface", .letsProbesPass = true}};
    room.footsteps = {{"FootstepSounds", {0x10000049, 0x1000004B, 0x10000049}}};
    // This assignment replaces the whole list of props, so it has to come before the helpers
    // below, which append to it.
    room.props = {block((RIDGE_WEST + RIDGE_EAST) / 2, RIDGE_MIDDLE, RIDGE_EAST - RIDGE_WEST,
                        RIDGE_NORTH - RIDGE_SOUTH, RIDGE, ROCK)};
    // The occluder is the ridge as a line along its middle, with the same height. Change it
    // together with the block above.
    room.occluders = {{{RIDGE_WEST, RIDGE_MIDDLE}, {RIDGE_EAST, RIDGE_MIDDLE}, RIDGE}};
    // A door's place is its distance from the corner where its wall's side begins. The east side
    // begins in the north, which gives 9250 - 2500 = 6750; the south side begins in the east,
    // which gives 18600 - 2840 = 15760. Each view is the one whose part of the floor holds the
    // door.
    room.doors = {{.wall = WALL_EAST,
                   .at = NORTH - GORGE_DOOR.z,
                   .entry = 1,
                   .toArea = area::MineGorge,
                   .toEntry = 3,
                   .view = 2,
                   .leaf = STEEL,
                   .frame = IRON},
                  {.wall = WALL_SOUTH,
                   .at = EAST - FAR_DOOR.x,
                   .entry = 2,
                   .toArea = area::MineSecretPassage,
                   .toEntry = 1,
                   .view = 23,
                   .leaf = STEEL,
                   .frame = IRON}};
    _addLamps(room);
    _addWiring(room);
    _addViews(room);
    _addTexts(room);
    _addPlaces(room);
    room.hints = {{OBJECTIVE_MINE_CAVERN_EVENT_OVER,
                   "Behind the cavern a door leads on. It needs\npower from the refuge."}};
    room.rewards = {{.variant = 2,
                     .items = {INVENTORY_ITEM_BUCKSHOT, INVENTORY_ITEM_COLA},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
                    {.variant = 4,
                     .items = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_2},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_2,
                     .isForHardGames = true}};
    return room;
}
const RoomContent _gCavern(_cavern);

// --- The drums

constexpr u32 RED = metal(150, 52, 38), BAND = metal(96, 34, 28), SOOT = metal(38, 34, 34),
              RAW = metal(84, 62, 50);
// The radius and the height of a full drum. Its origin is on the floor, so its top is at y =
// -1060.
constexpr float DRUM = 290, HIGH = 1060;

// The lid is a flat disc: two rings at one height, of radius 0 and 264. The two lower bands lie
// between rings close together, since 0.66 and 0.62 of 1060 give heights of about 700 and 657.
Figure _drum() {
    return {{0,
             {},
             joined({tube({{{0, -HIGH - 16, 0}, 0, 0}, {{0, -HIGH - 16, 0}, DRUM - 26, DRUM - 26}}, BAND,
                          {.sides = 14}),
                     tube({{{0, -HIGH, 0}, DRUM, DRUM, BAND},
                           {{0, -HIGH + 60, 0}, DRUM, DRUM, RED},
                           {{0, -HIGH * 0.66f, 0}, DRUM, DRUM, BAND},
                           {{0, -HIGH * 0.62f, 0}, DRUM, DRUM, RED},
                           {{0, -HIGH * 0.34f, 0}, DRUM, DRUM, BAND},
                           {{0, -HIGH * 0.30f, 0}, DRUM, DRUM, RED},
                           {{0, 0, 0}, DRUM, DRUM}},
                          RED, {.sides = 14})})}};
}
/// Its lower half, with a torn edge.
Figure _burstDrum() {
    Solid rags;
    // Seven rags stand round the rim, long and short in turn. As seven is odd, the last and the
    // first are both short neighbours.
    for (s32 rag = 0; rag != 7; rag++) {
        const float angle = radians(360) * static_cast<float>(rag) / 7, tall = rag % 2 ? 230.0f : 130.0f;
        const float x = DRUM * std::sin(angle), z = DRUM * std::cos(angle);
        // This is the direction along the rim, at right angles to the one outwards. For rag 0 the
        // middle is (0, 290), and its foot reaches from x = -120 to 120.
        const float aside = 120 * std::cos(angle), ahead = -120 * std::sin(angle);
        // The last two corners are the same point, which makes the sheet a triangle. Its tip leans
        // out to 1.45 times the radius, about 420.
        rags = joined(
            {rags, sheet({x - aside, -440, z - ahead}, {x + aside, -440, z + ahead},
                         {x * 1.45f, -440 - tall, z * 1.45f}, {x * 1.45f, -440 - tall, z * 1.45f}, RAW)});
    }
    // The shell has no caps, so one looks into it, down to a disc 70 below the rim. The rags start
    // 10 below the rim and leave no gap there.
    return {{0,
             {},
             joined({rags,
                     tube({{{0, -380, 0}, 0, 0}, {{0, -380, 0}, DRUM - 20, DRUM - 20}}, SOOT, {.sides = 14}),
                     tube({{{0, -450, 0}, DRUM + 20, DRUM + 20, SOOT},
                           {{0, -240, 0}, DRUM + 10, DRUM + 10, RAW},
                           {{0, 0, 0}, DRUM, DRUM}},
                          SOOT, {.sides = 14, .isCapped = false})})}};
}
const FigureContent _gDrums[] = {{"mine_cavern_model_10F60", _drum}, {"mine_cavern_model_11244", _burstDrum}};

std::vector<SavedGame> _makeGames() {
    SavedGame fight =
        savedFight("creatures", "mine cavern", placeIn(STAGE_SHELTER, area::MineCavern, {.view = 2}),
                   INVENTORY_ITEM_M4A1_RIFLE);
    // This replaces the items of the saved fight, so whatever is to be carried has to be named
    // here in full.
    fight.items = {INVENTORY_ITEM_STIM, INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_2,
                   INVENTORY_ITEM_RECOVERY_2};
    // Both fights are over, and her wiring gives power to one door.
    const SavedGame farDoor = {
        .card = "mine",
        .name = "the cavern's far door",
        .location = placeIn(STAGE_SHELTER, area::MineCavern, {.view = 2, .roomState = 2, .variant = 4}),
        .weapon = INVENTORY_ITEM_M4A1_RIFLE,
        .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_COLLECTION_ID_JUMPER_PLUG_KEY_12C},
        .flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER},
                  {GAME_FLAG_STORY_DIALOGUE_INDEX, 15},
                  GAME_FLAG_MINE_TUNNEL_EVENT_SEEN,
                  GAME_FLAG_MINE_GORGE_CUTSCENE_SEEN,
                  GAME_FLAG_MINE_GORGE_LOOKED_ACROSS,
                  GAME_FLAG_MINE_FORKED_TUNNEL_SWITCH_USED,
                  GAME_FLAG_MINE_GORGE_BOARD_LAID,
                  GAME_FLAG_MINE_GORGE_CAVERN_DOOR_POWERED,
                  {GAME_FLAG_MINE_POWER_PANEL_STAGE, 1},
                  GAME_FLAG_MINE_POWER_PANEL_SWITCHED_ON,
                  {GAME_FLAG_MINE_POWER_PANEL_SOCKET_1 + 1, 1},
                  GAME_FLAG_MINE_POWER_PANEL_PLUG_TAKEN,
                  {GAME_FLAG_MINE_SECRET_PASSAGE_STATE, 2},
                  GAME_FLAG_MINE_CAVERN_INTRO_SEEN,
                  {GAME_FLAG_MINE_CAVERN_TARGETS_DESTROYED, 15},
                  {GAME_FLAG_MINE_CAVERN_EVENT_PROGRESS, 2}}};
    // The second game starts in room state 2, where the later boundaries and view map hold. Its
    // panel stage of 1 makes the lever ask whether to pull it.
    return {fight, farDoor};
}
const SavedGameContent _gGames(_makeGames);

/// Its doors, and the far one when it is shut; the lever; fires that go on; a claw on rock, and a drum that
/// bursts.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // Entries made with like() follow the one they name: 3 and 4 repeat the first door's sounds,
    // and 15 to 17 are variants of the roar in 14. A change to 14 is heard in all four.
    return roomSounds(STAGE_SHELTER, area::MineCavern,
                      {{1, steelDoorOpens()},
                       {2, steelDoorCloses()},
                       {3, like(1)},
                       {4, like(2)},
                       {13, clack(300) + later(220, zap(900, 200, 500))},
                       {14, roar(300, 1.6f)},
                       {15, like(14, 1)},
                       {16, like(14, -1)},
                       {17, like(14, 2)},
                       {18, clack(260) + thud(90, 160)},
                       {19, slash() + later(60, thud(70, 300))},
                       {20, blast(1) + later(120, clang(140, 700))}});
});

} // namespace
