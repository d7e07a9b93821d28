// The laboratory: a terminal with a chair before it, a console that hums, glass tanks as tall as a man, and a
// door to where it is cold.
#include "discmake/content/rooms/shelter_b2_laboratory/laboratory.h"

#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/telephone_calls.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_b2_laboratory/basement_fittings.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/shelter/shelter_areas.h"

namespace {

using namespace basement;
using namespace laboratory;

// The western hall with its bay, the eastern one, and the cold room's door
constexpr float WEST = -350, HALL_EAST = 4300, PUMPS = 8250, EAST = 11330, COLD_EAST = 12900;
// The terminal's part ends at TERMINAL_NORTH, and from there the hall goes on north. At BAY_SOUTH
// the outline steps back: the bay beyond it is just as wide as the western hall.
constexpr float SOUTH = -4300, TERMINAL_NORTH = -250, BAY_SOUTH = 3340, NORTH = 5690;
constexpr float COLD_SOUTH = -2700, COLD_NORTH = -1200;
constexpr float HEIGHT = 3400;

// Shared by the furniture, the things to be found and the telephone, so that these stay together.
// The places where she can act are written out in _addPlaces and have to be moved by hand.
constexpr PlanPoint TERMINAL = {3270, -1010}, CHAIR = {3270, -1700}, CONSOLE = {3181, -3640},
                    BOX = {900, 5080};

// A name without a number follows the one before it: the keypad's places are 7 to 10, the tanks
// 11, the pumps 15. Putting a name in between moves those behind it up to the next one with a
// number of its own.
enum Caption : u8 {
    CAPTION_CORRIDOR_DOOR = 1,
    CAPTION_SHUT = 5,
    CAPTION_RESULTS_SEEN,
    // The keypad's places
    CAPTION_FRAME,
    CAPTION_STATUS_LINE,
    CAPTION_CODE_LINE,
    CAPTION_KEYBOARD,

    CAPTION_TANKS,
    CAPTION_COLD_DOOR,
    CAPTION_SIGNALS,
    CAPTION_FILES,
    CAPTION_PUMPS,
    CAPTION_CABINETS = 18,
    CAPTION_BOARD = 20,
    CAPTION_LAST_TANK,
    // Where the texts of the things begin. Three of them carry a text, which takes 27 to 29, right
    // up to CAPTION_FIRST_LOOK; a fourth needs that one moved.
    CAPTIONS_OF_THINGS = 27,
    CAPTION_FIRST_LOOK = 30,
    CAPTION_GOES_ON = 35,
    CAPTION_GOES_ON_WITH_TOBRIN,
};

constexpr Finish SCREEN = {.pattern = Pattern::GLOW, .color = color(40, 118, 82)};
constexpr Finish FROST = {.color = color(182, 206, 214), .gloss = 0.3f};
constexpr Finish GLASS = {.color = color(74, 112, 112), .gloss = 0.5f};
constexpr Finish FILES = {
    .pattern = Pattern::PLANKS, .color = color(178, 162, 128), .other = color(96, 60, 46), .size = 90};

// --- What stands there

void _addTerminal(RoomPlan& room) {
    // The top goes from 640 to 690, hence the 640 of the legs and the 690 at which monitor,
    // keyboard and papers stand.
    addBox(room, TERMINAL, 1500, 480, 640, 50, ENAMEL, true);
    for (const float x : {-690.0f, 690.0f}) {
        addBox(room, {TERMINAL.x + x, TERMINAL.z}, 60, 440, 0, 640, DARK_STEEL);
    }
    const PlanPoint monitor = {3286, -930};
    addBox(room, monitor, 680, 290, 690, 470, RUBBER);
    // The case ends at z -1075 toward the chair, and the screen, from -1083 to -1073, stands out
    // of it by 8, so that it isn't swallowed by the case.
    addBox(room, {monitor.x, monitor.z - 148}, 560, 10, 760, 320, SCREEN);
    addTube(room, {3100, -966}, {3472, -966}, 1180, BLUE_GLASS);
    addBox(room, {TERMINAL.x, TERMINAL.z - 160}, 520, 130, 690, 28, RUBBER);
    addBox(room, {TERMINAL.x - 560, TERMINAL.z}, 210, 290, 690, 60, PAPER);
    addBox(room, CHAIR, 440, 420, 320, 60, RUBBER, true);
    addBox(room, {CHAIR.x, CHAIR.z - 210}, 420, 50, 420, 460, RUBBER);
    // props.back() is the chair's back, which the line above has just added. Nothing may be put in
    // between, or another prop becomes the cover.
    room.props.back().coverIn = VIEW_TERMINAL;
    // What her feet are behind
    room.props.push_back(block(3410, -1090, 760, 320, 100, {},
                               {.above = 630, .blocks = false, .isSeen = false, .coverIn = VIEW_KEYBOARD}));
    // The chair's foot: a post up to the seat at 320, and a cross of two bars whose top, at 70,
    // takes in the post's end at 60.
    addBox(room, CHAIR, 70, 70, 60, 260, STEEL);
    addBox(room, CHAIR, 420, 60, 30, 40, STEEL);
    addBox(room, CHAIR, 60, 420, 30, 40, STEEL);
}

// Built from the floor up: the base to 820, on it the cabinet at the back to 1440, and in front a
// desk 36 thick, on which the receiver lies at 856. Its screens look north, into the room.
void _addConsole(RoomPlan& room) {
    addBox(room, CONSOLE, 1900, 560, 0, 820, DARK_STEEL, true);
    addBox(room, {CONSOLE.x, CONSOLE.z - 120}, 1900, 320, 820, 620, STEEL);
    addBox(room, {CONSOLE.x, CONSOLE.z + 130}, 1800, 240, 820, 36, ENAMEL);
    addBox(room, {CONSOLE.x, CONSOLE.z + 170}, 460, 240, 850, 400, RUBBER);
    addBox(room, {CONSOLE.x, CONSOLE.z + 296}, 360, 12, 1100, 120, CYAN_GLASS);
    for (s32 i = 0; i != 9; i++) {
        const float x = CONSOLE.x - 800 + 200.0f * static_cast<float>(i);
        // Nine places 200 apart, from -800 to 800 around the middle. The fifth would be hidden
        // behind the big screen, which is 460 wide, so it is left out. Of the rest, 0, 3 and 6 are
        // blue.
        if (i != 4) {
            addBox(room, {x, CONSOLE.z + 46}, 90, 12, 1060, 90, i % 3 ? SCREEN : BLUE_GLASS);
        }
    }
    // The receiver
    addBox(room, {CONSOLE.x + 620, CONSOLE.z + 150}, 90, 190, 856, 70, RUBBER);
}

/// Three along the eastern wall, each below its signal. Whoever was in the last one isn't.
void _addTanks(RoomPlan& room) {
    // The same middles as those of the signals on the eastern wall in _addCeiling: from -362 to -1
    // there, -180 here. If a tank moves, its signal has to move along.
    for (const float z : {-180.0f, 1236.0f, 2665.0f}) {
        const PlanPoint at = {EAST - 480, z};
        room.props.push_back(pillar(at.x, at.z, 460, 330, STEEL, {}));
        // Just the third, at 2665, lies beyond 2000. It gets plain glass in place of the broth
        // that glows.
        const bool isEmpty = z > 2000;
        // Foot, glass and lid join at 330 and 2230, and the pipe goes on from 2530 to the ceiling.
        // Glass and lid don't block, for the foot, the widest part along with the lid, already
        // stands in the way.
        room.props.push_back(
            pillar(at.x, at.z, 390, 1900, isEmpty ? GLASS : BROTH, {.above = 330, .blocks = false}));
        room.props.push_back(pillar(at.x, at.z, 460, 300, STEEL, {.above = 2230, .blocks = false}));
        addBox(room, {at.x + 200, at.z}, 160, 160, 2530, HEIGHT - 2530, DARK_STEEL);
    }
}

// The row fills the eastern hall from TERMINAL_NORTH to BAY_SOUTH, 3590 long, and so parts it in
// two. One gets to the tanks by the south, past its end at -250.
void _addPumps(RoomPlan& room) {
    const float middle = (TERMINAL_NORTH + BAY_SOUTH) / 2, length = BAY_SOUTH - TERMINAL_NORTH;
    addBox(room, {PUMPS, middle}, 560, length, 0, 520, DARK_STEEL, true);
    addBox(room, {PUMPS, middle}, 620, length, 520, 40, STEEL);
    // Five pumps, 700 apart, from z 110 to 2910, which leaves 360 free at the southern end and 430
    // at the northern one.
    for (s32 i = 0; i != 5; i++) {
        const float z = TERMINAL_NORTH + 360 + 700.0f * static_cast<float>(i);
        room.props.push_back(pillar(PUMPS, z, 170, 130, ENAMEL, {.above = 560, .blocks = false}));
        // The small lamps are on the western side, toward the door in the north: blue at 0, 2 and
        // 4, green at 1 and 3.
        addBox(room, {PUMPS - 290, z}, 16, 90, 320, 90, i % 2 ? GREEN_GLASS : BLUE_GLASS);
    }
}

// The door stands at the end of a niche 1500 wide and is 1180 wide itself, set on the niche's
// middle, -1950. It is a prop and not one of room.doors, so it leads nowhere; _addPlaces gives it
// a text.
void _addColdRoom(RoomPlan& room) {
    const float middle = (COLD_SOUTH + COLD_NORTH) / 2;
    addBox(room, {COLD_EAST - 40, middle}, 80, 1180, 0, 2300, FROST, true);
    addBox(room, {COLD_EAST - 90, middle + 380}, 60, 60, 800, 520, STEEL);
    addBox(room, {COLD_EAST - 84, middle}, 12, 520, 1700, 190, BLUE_GLASS);
    addTube(room, {COLD_EAST - 14, -1615}, {COLD_EAST - 14, -2278}, 2946, WHITE_GLASS);
}

void _addBay(RoomPlan& room) {
    addTube(room, {182, NORTH - 21}, {823, NORTH - 21}, 1966, WHITE_GLASS);
    addTube(room, {3202, NORTH - 21}, {3843, NORTH - 21}, 1966, WHITE_GLASS);
    addBox(room, BOX, 640, 440, 0, 230, STEEL, true);
    // Hides the box that was just added, and it has to follow it directly. The prop stays in the
    // plan for its place alone, at the same BOX where _addTexts puts the thing to open.
    room.props.back().isSeen = false; // a model
    // Files by year
    const PlanPoint shelf = {2450, NORTH - 200};
    addBox(room, shelf, 1900, 400, 0, 60, DARK_STEEL, true);
    // One row of files is 390 high, and its upper board lies from 440 to 500 above the row's foot.
    // That is the step to the next row: 60, 560, 1060. The last board ends at 1560, as do the
    // uprights.
    for (const float above : {60.0f, 560.0f, 1060.0f}) {
        addBox(room, shelf, 1840, 330, above, 390, FILES);
        addBox(room, shelf, 1900, 400, above + 440, 60, DARK_STEEL);
    }
    for (const float x : {-940.0f, 940.0f}) {
        addBox(room, {shelf.x + x, shelf.z}, 40, 400, 60, 1500, DARK_STEEL);
    }
    // Coats
    addBox(room, {HALL_EAST - 40, 4500}, 80, 1300, 1500, 60, STEEL);
    // The coats end at 1490, just below the rail at 1500.
    for (const float z : {4080.0f, 4420.0f, 4840.0f}) {
        addBox(room, {HALL_EAST - 100, z}, 130, 280, 560, 930, {.color = color(206, 212, 204)});
    }
}

void _addWestWall(RoomPlan& room) {
    addTube(room, {WEST + 11, 2398}, {WEST + 11, 1547}, 2195, GREEN_GLASS);
    // Three signals, each with a cabinet under its middle: about -1272, -599 and 82. Only the last
    // is blue, and the places in _addPlaces count on that: the text about the blue lamp is read at
    // z 80, the one about the teeth before the other two.
    constexpr struct {
        float from, to;
        bool isBlue;
    } SIGNALS[] = {{-1452, -1091, false}, {-780, -418, false}, {-97, 262, true}};
    for (const auto& [from, to, isBlue] : SIGNALS) {
        addBox(room, {WEST + 35, (from + to) / 2}, 70, 480, 2330, 150, DARK_STEEL);
        addTube(room, {WEST + 72, from}, {WEST + 72, to}, 2407, isBlue ? BLUE_GLASS : WHITE_GLASS);
        addBox(room, {WEST + 200, (from + to) / 2}, 400, 620, 0, 1900, ENAMEL, true);
        addBox(room, {WEST + 404, (from + to) / 2}, 12, 460, 900, 800, GLASS);
    }
    // A table with slides
    const PlanPoint table = {WEST + 330, -3100};
    // The table's eastern edge is at x 310. What is found among the slides lies at x 700, so its
    // reach of 420 gets just as far as the edge.
    addBox(room, table, 660, 1500, 760, 60, ENAMEL, true);
    addBox(room, {table.x, table.z}, 560, 1300, 0, 760, STEEL);
    addBox(room, {table.x, table.z + 200}, 160, 160, 820, 60, RUBBER);
    addBox(room, {table.x - 30, table.z + 200}, 70, 70, 880, 260, STEEL);
    addBox(room, {table.x, table.z - 330}, 300, 420, 820, 20, WHITE_GLASS);
}

void _addCeiling(RoomPlan& room) {
    // Two tubes side by side, 142 apart, with z as the northern one. Since they hang from the
    // ceiling, each gets two rods: 537 long from the tubes at 2807, and 194 from those at 3150.
    const auto pair = [&room](float west, float east, float z, float above) {
        for (const float at : {z, z - 142}) {
            addTube(room, {west, at}, {east, at}, above, WHITE_GLASS, TubeOn::CEILING);
        }
    };
    pair(1642, 2462, 4491, 2807);
    pair(1709, 2529, 1442, 2807);
    pair(1709, 2529, -1369, 2807);
    pair(8935, 9762, 1448, 3150);
    pair(8902, 9721, -1343, 3150);
    addTube(room, {6018, BAY_SOUTH - 12}, {6806, BAY_SOUTH - 12}, 2160, GREEN_GLASS);
    // From and to are ends along z; the three lie over the tanks' middles. The third, over the
    // empty tank, is blue like the first.
    constexpr struct {
        float from, to;
        bool isBlue;
    } SIGNALS[] = {{-362, -1, true}, {1054, 1418, false}, {2483, 2846, true}};
    for (const auto& [from, to, isBlue] : SIGNALS) {
        addTube(room, {EAST - 18, from}, {EAST - 18, to}, 3085, isBlue ? BLUE_GLASS : WHITE_GLASS);
    }
}

// The tubes only glow, so the light is set here on its own. The first five belong to the pairs in
// _addCeiling: they hang about 150 below them and halfway between the two tubes, as 4420 lies
// between 4491 and 4349.
void _addLights(RoomPlan& room) {
    constexpr u32 COLD = color(206, 232, 232), CYAN = color(70, 220, 226), GREEN = color(110, 220, 130);
    for (const PlanPoint at : {PlanPoint{2050, 4420}, {2100, 1370}, {2100, -1440}}) {
        addLight(room, at, 2650, COLD, 0.8f, 1000, 4800);
    }
    for (const PlanPoint at : {PlanPoint{9340, 1377}, {9300, -1413}}) {
        addLight(room, at, 3000, COLD, 0.75f, 1000, 5000);
    }
    // From here on there is no pair of tubes above. This one keeps the stretch between the halls
    // from going dark; the others colour a single spot, such as the northern door in green or the
    // console in cyan, and have shorter ranges.
    addLight(room, {6300, -2000}, 2900, COLD, 0.5f, 900, 4800);
    addLight(room, {6400, 2900}, 2050, GREEN, 0.6f, 500, 3000);
    addLight(room, {12200, -1950}, 2700, color(150, 196, 240), 0.8f, 600, 2800);
    addLight(room, {3181, -2950}, 1250, CYAN, 0.7f, 400, 2300);
    addLight(room, {10200, 2600}, 1300, color(90, 220, 130), 0.5f, 500, 2600);
}

// Thirteen views, seven of which stand on a boundary and change as she walks. The other six are
// brought up by something else, as VIEW_KEYBOARD and VIEW_CONSOLE_BEYOND are by captions and
// VIEW_CONSOLE is by the telephone.
void _addViews(RoomPlan& room) {
    room.views = {
        {.number = VIEW_ALL, .from = {7700, -3100, -4000}, .at = {3000, -600, 800}, .zoom = 190},
        {.number = VIEW_CORRIDOR_DOOR, .from = {8000, -2700, 900}, .at = {2300, -700, 1400}, .zoom = 260},
        {.number = VIEW_BAY, .from = {2000, -2800, -1300}, .at = {2000, -900, 4500}, .zoom = 240},
        {.number = VIEW_NORTH_DOOR, .from = {700, -2600, 1100}, .at = {6500, -900, 1750}, .zoom = 250},
        {.number = VIEW_FROM_FAR, .from = {7200, -2900, -4000}, .at = {2300, -700, -700}, .zoom = 220},
        {.number = VIEW_PUMPS, .from = {2700, -3000, 900}, .at = {6000, -600, -2200}, .zoom = 235},
        {.number = VIEW_COLD_ROOM, .from = {4800, -2700, -2300}, .at = {10300, -800, -2200}, .zoom = 255},
        {.number = VIEW_TANKS, .from = {8500, -3000, -2600}, .at = {10200, -700, 1900}, .zoom = 220},
        {.number = VIEW_KEYBOARD, .from = {1350, -2350, -3350}, .at = {3150, -750, -1250}, .zoom = 270},
        {.number = VIEW_TERMINAL, .from = {2000, -1900, -3200}, .at = {3550, -850, -700}, .zoom = 230},
        {.number = VIEW_CONSOLE_BEYOND, .from = {5600, -2300, -700}, .at = {2200, -800, -3300}, .zoom = 210},
        {.number = VIEW_CONSOLE, .from = {2500, -1750, -2150}, .at = {3200, -1000, -3500}, .zoom = 220},
        {.number = VIEW_MIDDLE, .from = {7700, -3000, -2400}, .at = {1900, -700, -2200}, .zoom = 250},
    };
    // Left and right are as seen from .from toward .to, so a line that goes east has the north on
    // its left. Four of them meet at HALL_EAST and TERMINAL_NORTH and part the room into corridor
    // door, northern door, middle and pumps. No line leads from VIEW_NORTH_DOOR to VIEW_TANKS,
    // since the row of pumps stands between them.
    room.boundaries = {
        {.from = {WEST, 3300}, .to = {HALL_EAST, 3300}, .left = VIEW_BAY, .right = VIEW_CORRIDOR_DOOR},
        {.from = {WEST, TERMINAL_NORTH},
         .to = {HALL_EAST, TERMINAL_NORTH},
         .left = VIEW_CORRIDOR_DOOR,
         .right = VIEW_MIDDLE},
        {.from = {HALL_EAST, TERMINAL_NORTH},
         .to = {HALL_EAST, BAY_SOUTH},
         .left = VIEW_CORRIDOR_DOOR,
         .right = VIEW_NORTH_DOOR},
        {.from = {HALL_EAST, SOUTH},
         .to = {HALL_EAST, TERMINAL_NORTH},
         .left = VIEW_MIDDLE,
         .right = VIEW_PUMPS},
        {.from = {HALL_EAST, TERMINAL_NORTH},
         .to = {PUMPS, TERMINAL_NORTH},
         .left = VIEW_NORTH_DOOR,
         .right = VIEW_PUMPS},
        {.from = {PUMPS, SOUTH}, .to = {PUMPS, TERMINAL_NORTH}, .left = VIEW_PUMPS, .right = VIEW_COLD_ROOM},
        {.from = {PUMPS, TERMINAL_NORTH},
         .to = {EAST, TERMINAL_NORTH},
         .left = VIEW_TANKS,
         .right = VIEW_COLD_ROOM},
    };
}

// --- What is said, and where

void _addTexts(RoomPlan& room) {
    say(room, CAPTION_CORRIDOR_DOOR, "The main corridor. It smells of water.");
    // Said with the console in view, though she may stand elsewhere: it shows what she has to go
    // to.
    say(room, CAPTION_SHUT, {kesraSays("Shut. And the console hums.", {.view = VIEW_CONSOLE_BEYOND})});
    say(room, CAPTION_RESULTS_SEEN, "I have read enough.");
    say(room, CAPTION_FRAME, "Worn by somebody's fingers. More than five, I\nguess.");
    say(room, CAPTION_STATUS_LINE, "It wants a code. Whoever operates next door\nmust know it.");
    say(room, CAPTION_CODE_LINE, "Stars, so that nobody reads along.");
    say(room, CAPTION_KEYBOARD, "A keyboard, and the old dog still runs.");
    say(room, CAPTION_TANKS,
        "Glass, taller than a man. Something has pressed\nits hands against it. From within.");
    say(room, CAPTION_COLD_DOOR, "It's cold. \"Fourteen beds\", says the plate,\nand it's frozen shut.");
    say(room, CAPTION_SIGNALS, "\"Blue: grown up.\" One lamp is blue.");
    say(room, CAPTION_FILES, "Files by year. The first one is older than the\nshelter.");
    say(room, CAPTION_PUMPS, "Pumps. In, and out, and in. As if the room\nbreathed.");
    say(room, CAPTION_CABINETS, "Teeth, in rows, by size.");
    say(room, CAPTION_BOARD, "The pumps' gauges. One stands at zero, and\nsomebody has crossed it out.");
    say(room, CAPTION_LAST_TANK, "Empty, and the floor before it is wet.");
    // Fills the list up to 27 entries, so that the texts of the things come after it, from number
    // 27 on. It has to stay before addThings, and the texts with higher numbers have to come after
    // that.
    room.captions.resize(CAPTIONS_OF_THINGS);
    // The box is turned by 2048, half of the circle's 4096. The rounds lie 500 west of the rail
    // with the coats, where she can stand.
    addThings(
        room,
        {{.number = THING_BOX, .kind = 0x706, .at = BOX, .text = "A strongbox. My key fits.", .yaw = 2048},
         {.number = THING_MEDICINE,
          .kind = INVENTORY_ITEM_RECOVERY_3,
          .at = {700, -3100},
          .text = "Among the slides: something that heals.",
          .reach = 420},
         {.number = THING_ROUNDS,
          .kind = INVENTORY_ITEM_556_RIFLE_ROUND,
          .at = {3700, 4500},
          .text = "Rounds, in a doctor's coat.",
          .reach = 420}});
    say(room, CAPTION_FIRST_LOOK,
        {kesraSays("A terminal. It is on, and wants a code.", {.view = VIEW_KEYBOARD}),
         kesraSays("Ten signs. Somebody will have written them\ndown.")});
    say(room, CAPTION_GOES_ON, "The terminal room. Up with the pod, and the\nnext door.");
    say(room, CAPTION_GOES_ON_WITH_TOBRIN,
        "The terminal room. Up with the pod, and the\nnext door. I wonder who sits there.");
    // It has no text of its own, which is why it can be added after the others without moving a
    // caption. Its number goes on to the telephone calls below.
    addThings(room, {{.number = THING_TELEPHONE, .kind = 0x80B, .at = CONSOLE}});
    // Besides the room's own captions there are three further sets: those of the terminal, the
    // telephone's, and the scenes'. The telephone's are made here, for they need this room's view
    // and thing.
    room.captionFiles = {
        terminalTexts(),
        {.captions =
             telephoneCalls(CallsOf::SHELTER, {.view = VIEW_CONSOLE, .saves = 8, .thing = THING_TELEPHONE})},
        sceneTexts()};
}

void _addPlaces(RoomPlan& room) {
    constexpr u8 ACTION_TERMINAL = 1, COMMAND_CONSOLE = 4;
    // With TO_ROOM the 4 is a command for the room's code and not the number of a caption, as it
    // is in the looks below.
    addLook(room, {3489, -3300}, 1470, 1470, COMMAND_CONSOLE, FACING_SOUTH, TO_ROOM);
    const auto addTerminal = [&room](PlanPoint at, float width, float depth, s32 facing) {
        room.actions.push_back({.middle = at,
                                .width = width,
                                .depth = depth,
                                .control = DIRECTION_ACTION_ROOM,
                                .parameter0 = ACTION_TERMINAL,
                                .facing = facing});
    };
    // The terminal can be used from two places with the same action. This one lies round the
    // table, from z -1366 to -266, and wants her to face its middle, from whichever side she
    // comes.
    addTerminal({3296, -816}, 2126, 1100, FACING_THE_MIDDLE);
    // The second is around the chair, to the south of the first. The middle plays no part here:
    // she has to look north, to the screen.
    addTerminal({3248, -1952}, 1019, 1019, FACING_NORTH);
    // From z -700 to 1900, which takes in the two full tanks. The empty one has its own place
    // after it, from 2150 to 3150, so that the two texts never compete.
    addLook(room, {10200, 600}, 1000, 2600, CAPTION_TANKS, FACING_EAST);
    addLook(room, {10200, 2650}, 1000, 1000, CAPTION_LAST_TANK, FACING_EAST);
    addLook(room, {12400, -1950}, 700, 1000, CAPTION_COLD_DOOR, FACING_EAST);
    addLook(room, {400, 80}, 600, 500, CAPTION_SIGNALS, FACING_WEST);
    addLook(room, {400, -950}, 600, 1100, CAPTION_CABINETS, FACING_WEST);
    addLook(room, {2450, 4950}, 1800, 700, CAPTION_FILES, FACING_NORTH);
    // The same row of pumps, read from both sides: here from the west facing east, and in the next
    // line from the east facing west, where the gauges are.
    addLook(room, {7600, 1500}, 800, 1800, CAPTION_PUMPS, FACING_EAST);
    addLook(room, {8800, 1500}, 800, 1800, CAPTION_BOARD, FACING_WEST);
}

// Puts the room together. The outline and height come first, because tubes on rods measure
// themselves against room.height. The places may come before the texts, as they hold nothing but
// numbers.
RoomPlan _laboratory() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB2Laboratory};
    // Ten corners: the bay sets the northern step at HALL_EAST, and four corners in the east cut
    // the niche of the cold room's door out of the wall.
    room.outline = {{WEST, SOUTH},      {WEST, NORTH},      {HALL_EAST, NORTH},      {HALL_EAST, BAY_SOUTH},
                    {EAST, BAY_SOUTH},  {EAST, COLD_NORTH}, {COLD_EAST, COLD_NORTH}, {COLD_EAST, COLD_SOUTH},
                    {EAST, COLD_SOUTH}, {EAST, SOUTH}};
    room.height = HEIGHT;
    room.ambient = {0.06f, 0.065f, 0.07f};
    // Neither door names a wall or a distance along it, unlike those of a room that is planned
    // from scratch: here the room's code already has the places of its entries.
    room.doors = {
        {.entry = 1, .toArea = area::ShelterB2MainCorridor, .toEntry = 3, .view = VIEW_CORRIDOR_DOOR},
        {.entry = 2, .toArea = area::ShelterB2OperatingRoom, .toEntry = 3, .view = VIEW_NORTH_DOOR}};
    room.spritesAt = {320, 256}; // the terminal's pictures lie behind them
    room.spritesWidth = 64;
    _addTerminal(room);
    _addConsole(room);
    _addTanks(room);
    _addPumps(room);
    _addColdRoom(room);
    _addBay(room);
    _addWestWall(room);
    _addCeiling(room);
    _addLights(room);
    _addViews(room);
    _addPlaces(room);
    _addTexts(room);
    // One hint for each objective: the first for the time when the doors are shut, the other two
    // for the way on, with Tobrin or with Darro.
    room.hints = {
        {OBJECTIVE_B2_LABORATORY_QUESTIONS_ANSWERED,
         "The laboratory has shut its doors. Whatever\nhums there may open them."},
        {OBJECTIVE_B2_LABORATORY_DONE_WITH_TOBRIN, "The terminal room is open. It is upstairs, by\nthe pod."},
        {OBJECTIVE_B2_LABORATORY_DONE_WITH_DARRO,
         "The terminal room is open. Take the pod up;\nit's the next door."}};
    return room;
}
const RoomContent _gLaboratory(_laboratory);

/// With the code in her head, and with the results before her.
std::vector<SavedGame> _makeGames() {
    // What has happened before she comes in from the operating room. Both games start from it.
    const SavedFlags before = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER},
                               {GAME_FLAG_STORY_DIALOGUE_INDEX, 1},
                               GAME_FLAG_OPERATING_ROOM_NORTH_DOOR_UNLOCKED,
                               GAME_FLAG_B2_OPERATING_TO_LAB_SCENE};
    // Both games stand at warp 2, the operating room's door, with the view that this door has in
    // the plan. They differ in name and flags alone.
    const auto saved = [](const char* name, SavedFlags flags) {
        return SavedGame{.card = "basement",
                         .name = name,
                         .location = placeIn(STAGE_SHELTER, area::ShelterB2Laboratory,
                                             {.view = VIEW_NORTH_DOOR, .warp = 2}),
                         .weapon = INVENTORY_ITEM_M4A1_RIFLE,
                         .items = {INVENTORY_COLLECTION_ID_HASKELS_CARD,
                                   INVENTORY_COLLECTION_ID_STILLERS_CARD, INVENTORY_ITEM_RECOVERY_3},
                         .flags = std::move(flags)};
    };
    // The second game has the flags of the first and two more on top, so a change to `before`
    // reaches both.
    return {saved("the laboratory", before),
            saved("the laboratory: the code is known",
                  flagsAfter(before, {GAME_FLAG_LABORATORY_CONSOLE_FIRST_USE,
                                      GAME_FLAG_SHELTER_B2_LABORATORY_PROGRESS}))};
}
const SavedGameContent _gGames(_makeGames);

/// The doors; the console: its receiver, a ring, somebody answers, she hangs up. The screen answers five
/// times and shows the results, and something hums. The keypad; a lock; the box; one more ring.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // Many are made from others in the list: 10, 11 and 15 from 9, and 13, 17 and 18 from 12, with
    // a second number that shifts them. Whoever changes 9 or 12 changes those as well. 23 is the
    // ring of 6 once more, unshifted, under a number of its own.
    return roomSounds(STAGE_SHELTER, area::ShelterB2Laboratory,
                      {{1, whoosh(500, 1300, 420) + later(380, thud(120, 120))},
                       {2, like(1, -3)},
                       {3, steelDoorOpens()},
                       {4, steelDoorCloses()},
                       {5, click(1300)},
                       {6, at(80, repeated(14, 55, clang(1750, 70)))},
                       {7, click(1300) + later(120, clack(700))},
                       {8, clack(650)},
                       {9, repeated(6, 70, click(2100))},
                       {10, like(9, 1)},
                       {11, like(9, -1)},
                       {12, beeps(1320, 3, 90)},
                       {13, like(12, -4)},
                       {14, at(100, hum(74, 3))},
                       {15, like(9, 4)},
                       {16, clack(900)},
                       {17, like(12, 2)},
                       {18, like(12, -12)},
                       {19, click(1700)},
                       {20, clack(420)},
                       {21, clang(520, 200)},
                       {22, thud(150, 160)},
                       {23, like(6)}});
});

} // namespace
