// The sleeping quarters: bunks on both sides, a wall of photographs, and cards on the table as they were
// dealt. A radio has been left on, and under it lies a note of whoever was on duty in the car park.
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/figures/kit/materials.h"
#include "discmake/content/rooms/kit/looks/furniture.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_b1_underground_parking/parking.h"
#include "discmake/content/rooms/shelter_b2_laboratory/basement_fittings.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/shelter/shelter_areas.h"

#include <cmath>

namespace {

using namespace basement;

// Plan coordinates: x grows to the east and z to the north. The room is an L, a hall between
// HALL_SOUTH and NORTH with a leg running down to SOUTH between WEST and LEG_EAST. Heights in the
// plan count up from the floor, but the cameras in _addViews use a y that falls as it rises, so a
// camera at -2650 hangs 250 under the ceiling.
constexpr float WEST = 900, EAST = 12500, SOUTH = -3000, HALL_SOUTH = 1000, NORTH = 5200, LEG_EAST = 3500,
                CEILING = 2900;
// The corridor door lies in the south wall and so is placed by x; the walkway door lies in the
// east wall and is placed by z.
constexpr float CORRIDOR_DOOR_X = 2200, WALKWAY_DOOR_Z = 4100;
// The order must follow the corners of room.outline in _quarters: wall n runs from corner n to the
// next one, and WALL_SOUTH closes the ring. A corner added there shifts every wall after it.
enum Wall : u32 { WALL_WEST, WALL_NORTH, WALL_EAST, WALL_HALL_SOUTH, WALL_LEG_EAST, WALL_SOUTH };
// The boundaries choose among the corridor door, leg, table, bunks and walkway door views as
// somebody walks. The photographs, radio, note and washstands views are asked for by captions
// instead.
enum View : u8 {
    VIEW_ALL = 1,
    VIEW_CORRIDOR_DOOR,
    VIEW_LEG,
    VIEW_TABLE,
    VIEW_BUNKS,
    VIEW_PHOTOGRAPHS,
    VIEW_WALKWAY_DOOR,
    VIEW_RADIO,
    VIEW_NOTE,
    VIEW_WASHSTANDS,
};
// Counts on from 18, so a name put in the middle renumbers the things after it.
enum Thing : u8 { THING_MAGAZINE = 18, THING_MEDICINE, THING_ROUNDS };

// Middles on the floor plan. The furniture and the look areas follow them, but the cameras in
// _addViews have their own numbers and must be moved by hand.
constexpr PlanPoint TABLE = {2000, 3300}, NIGHT_TABLE = {6020, 1230};

constexpr Finish LINOLEUM = {.pattern = Pattern::CHEQUER,
                             .color = color(98, 104, 92),
                             .other = color(74, 80, 74),
                             .size = 620,
                             .gloss = 0.3f};
constexpr Finish PLASTER = {
    .pattern = Pattern::TILES, .color = color(150, 144, 122), .other = color(128, 122, 104), .size = 1450};
constexpr Finish DADO = {.color = color(72, 92, 86), .gloss = 0.15f};
constexpr Finish CEILING_GREY = {.color = color(104, 104, 96)};
constexpr Finish WOOD = {.color = color(118, 82, 50), .gloss = 0.15f};
constexpr Finish MATTRESS = {.color = color(190, 182, 158)};
constexpr Finish BLANKETS[] = {
    {.color = color(112, 60, 44)}, {.color = color(64, 80, 96)}, {.color = color(92, 96, 58)}};
constexpr Finish MIRROR = {.pattern = Pattern::MIRROR, .color = color(58, 62, 66), .gloss = 0.7f};
constexpr Finish PHOTOGRAPHS[] = {
    {.pattern = Pattern::PAINTING, .color = color(120, 96, 66), .other = color(180, 190, 196)},
    {.pattern = Pattern::PAINTING, .color = color(66, 86, 60), .other = color(206, 196, 160)},
    {.pattern = Pattern::PAINTING, .color = color(100, 70, 62), .other = color(150, 176, 206)}};
constexpr Finish RED_CARD = {.color = color(186, 40, 34)};
constexpr Finish LEAF = {.pattern = Pattern::PANELS,
                         .color = color(96, 108, 104),
                         .other = color(66, 76, 74),
                         .size = 1050,
                         .gloss = 0.2f};

/// Two beds, one above the other, along the wall.
void _addBunk(RoomPlan& room, float x, bool isNorth, s32 number) {
    constexpr float LONG = 2000, WIDE = 850;
    // The long side touches the wall: a north bunk has its middle at 5200 - 425 = 4775, a south
    // one at 1000 + 425 = 1425.
    const float z = isNorth ? NORTH - WIDE / 2 : HALL_SOUTH + WIDE / 2;
    addBox(room, {x, z}, LONG, WIDE, 260, 60, STEEL, true);
    // The posts are 60 thick and set in by 40, so they end 10 inside the frame on each side.
    for (const float aside : {-LONG / 2 + 40, LONG / 2 - 40}) {
        for (const float deep : {-WIDE / 2 + 40, WIDE / 2 - 40}) {
            addBox(room, {x + aside, z + deep}, 60, 60, 0, 1750, STEEL);
        }
    }
    for (s32 bed = 0; bed != 2; bed++) {
        // Each mattress rests on its steel frame: the lower frame ends at 260 + 60 = 320, the
        // upper one at 1200 + 50 = 1250.
        const float above = bed ? 1250.0f : 320.0f;
        // Neighbouring numbers give different blankets, so the two beds of a bunk never match:
        // bunk 2 takes blankets 2 and 0. The number must not be negative, because the cast would
        // turn it into a huge index.
        const Finish& blanket = BLANKETS[static_cast<size_t>(number + bed) % 3];
        addBox(room, {x, z}, LONG - 100, WIDE - 80, above, 110, MATTRESS);
        // Sunk 80 into the mattress and 20 wider than it, so the blanket shows on top and hangs
        // over both sides. Odd numbers shift it to the east and lay the pillow at the west end;
        // even numbers do the reverse.
        addBox(room, {x + (number % 2 ? 260.0f : -260.0f), z}, 1200, WIDE - 60, above + 30, 100, blanket);
        addBox(room, {x + (number % 2 ? -760.0f : 760.0f), z}, 300, 520, above + 110, 80, ENAMEL);
    }
    addBox(room, {x, z}, LONG - 60, WIDE - 40, 1200, 50, STEEL);
}

void _addTable(RoomPlan& room) {
    // The top spans 740 to 800, so whatever lies on the table starts at 800. The column below it
    // turns blocking off.
    room.props.push_back(pillar(TABLE.x, TABLE.z, 440, 60, WOOD, {.above = 740}));
    room.props.push_back(pillar(TABLE.x, TABLE.z, 90, 740, DARK_STEEL, {.blocks = false}));
    for (s32 seat = 0; seat != 4; seat++) {
        // A quarter turn is 1024, so the seats stand on the diagonals. Seat 0 is at 45 degrees,
        // which puts its chair near {2438, 3738}.
        const float turn = yawRadians(512 + 1024 * seat), sine = std::sin(turn), cosine = std::cos(turn);
        const PlanPoint chair = {TABLE.x + 620 * sine, TABLE.z + 620 * cosine};
        if (seat != 2) {
            room.props.push_back(pillar(chair.x, chair.z, 165, 460, DADO));
        } else { // pushed over
            // Seat 2 looks south-west, where both its sine and cosine are negative, so taking 120
            // off x and z pushes the chair further from the table. For another seat the signs
            // would have to change.
            addBox(room, {chair.x - 120, chair.z - 120}, 430, 380, 0, 330, DADO, true);
        }
        // Each hand lies where it was put down.
        for (s32 card = 0; card != 4; card++) {
            // Gives -70, -24, 22 and 68, a row nearly centred on the seat. The step of 46 is less
            // than a card's width of 60, so the cards overlap.
            const float aside = static_cast<float>(card) * 46 - 70;
            // (sine, cosine) points from the table to the seat and (cosine, -sine) runs across it,
            // so a hand lies 290 out and spreads sideways before its player. Seat 0 has its first
            // and last cards red, seat 1 only its third.
            addBox(room, {TABLE.x + 290 * sine + aside * cosine, TABLE.z + 290 * cosine - aside * sine}, 60,
                   84, 800, 3, (card + seat) % 3 ? PAPER : RED_CARD);
        }
    }
    addBox(room, TABLE, 120, 160, 800, 40, PAPER);
    room.props.push_back(
        pillar(TABLE.x + 170, TABLE.z - 120, 40, 90, ENAMEL, {.above = 800, .blocks = false}));
}

void _addPhotographs(RoomPlan& room) {
    constexpr struct {
        float x, above, width, height;
    } FRAMES[] = {{4150, 1500, 360, 280}, {4600, 1280, 300, 400}, {4620, 1760, 260, 220},
                  {5000, 1440, 420, 320}, {5420, 1700, 260, 260}, {5450, 1260, 320, 300},
                  {5830, 1480, 280, 380}};
    // The seven frames take the three pictures in turn, so the last one starts the round again
    // with the first. Together they cover x from 3970 to 5970, between the two upright lamps that
    // _addLamps puts at 3900 and 6100.
    for (size_t i = 0; const auto& frame : FRAMES) {
        room.panels.push_back({.wall = WALL_NORTH,
                               .at = frame.x - WEST,
                               .above = frame.above,
                               .width = frame.width,
                               .height = frame.height,
                               .finish = PHOTOGRAPHS[i++ % 3],
                               .frame = 24,
                               .depth = 20});
    }
    // A low cupboard under the photographs. Its top at 640 carries the papers and the cup, and
    // also the magazine that _quarters lays at a height of 650.
    addBox(room, {5000, NORTH - 190}, 1700, 380, 0, 640, WOOD, true);
    addBox(room, {4600, NORTH - 190}, 220, 160, 640, 190, PAPER);
    room.props.push_back(pillar(5250, NORTH - 200, 70, 190, ENAMEL, {.above = 640, .blocks = false}));
}

void _addWashstands(RoomPlan& room) {
    // _addLamps repeats these two positions for the lamps at the mirrors; change both together.
    for (const float x : {8600.0f, 9300.0f}) {
        addBox(room, {x, HALL_SOUTH + 150}, 480, 300, 720, 150, ENAMEL, true);
        addBox(room, {x, HALL_SOUTH + 60}, 90, 90, 0, 720, STEEL);
        // The basin ends at 720 + 150 = 870. Starting at 872 keeps this plate clear of the basin's
        // top face.
        addBox(room, {x, HALL_SOUTH + 150}, 360, 190, 872, 3, STEEL);
        addBox(room, {x, HALL_SOUTH + 60}, 30, 110, 930, 110, STEEL);
        // WALL_HALL_SOUTH runs from east to west, so its distances count from the EAST corner: the
        // stand at 8600 has its mirror at 3900.
        room.panels.push_back({.wall = WALL_HALL_SOUTH,
                               .at = EAST - x,
                               .above = 1250,
                               .width = 440,
                               .height = 620,
                               .finish = MIRROR,
                               .frame = 20,
                               .depth = 20});
    }
}

void _addRadio(RoomPlan& room) {
    // Fills the gap between two south bunks: the one at 4750 ends at x 5750, this table covers
    // 5760 to 6280, and the next bunk starts at 6300.
    addBox(room, NIGHT_TABLE, 520, 440, 0, 620, WOOD, true);
    addBox(room, {NIGHT_TABLE.x - 60, NIGHT_TABLE.z - 60}, 300, 160, 620, 220, RUBBER);
    // The radio's front is at z 1250, and this strip, 8 deep around 1254, begins exactly there. A
    // smaller offset would sink it into the case.
    addBox(room, {NIGHT_TABLE.x - 100, NIGHT_TABLE.z + 24}, 140, 8, 660, 140, STEEL);
    addBox(room, {NIGHT_TABLE.x + 50, NIGHT_TABLE.z + 26}, 24, 8, 770, 24, RED_GLASS);
    // The note starts 2 above the table top at 620, so the two faces don't share a plane.
    addBox(room, {NIGHT_TABLE.x + 170, NIGHT_TABLE.z + 90}, 130, 170, 622, 3, PAPER);
}

void _addLamps(RoomPlan& room) {
    // Hangs one long lamp: glass from 2520 to 2580, a housing on it to 2630, and two rods up to
    // the ceiling. The light itself is a separate call, placed at 2350, clear below the glass.
    const auto hang = [&room](float x, float z, float width, float depth) {
        addBox(room, {x, z}, width, depth, 2520, 60, WHITE_GLASS);
        addBox(room, {x, z}, width + 40, depth + 40, 2580, 50, DARK_STEEL);
        for (const float end : {-0.4f, 0.4f}) {
            // The rods stand at 0.4 of the longer side from the middle, so a lamp 1000 deep has
            // them 400 to either side along z. With equal sides neither test holds and both rods
            // would fall on the same spot.
            addBox(room, {x + end * (width > depth ? width : 0), z + end * (depth > width ? depth : 0)}, 20,
                   20, 2630, CEILING - 2630, DARK_STEEL);
        }
        addLight(room, {x, z}, 2350, color(255, 236, 200), 0.8f, 1000, 4700);
    };
    hang(4400, 3800, 60, 1000);
    hang(6400, 3800, 60, 1000);
    hang(8400, 3800, 60, 1000);
    hang(2200, -900, 1000, 60);
    hang(2200, 2300, 1000, 60);
    // These two lights have no hanging lamp. One is in the east part of the hall, the other in
    // front of the washstands.
    addLight(room, {11000, 3500}, 2350, color(255, 226, 180), 0.7f, 900, 4200);
    addLight(room, {9000, 1700}, 2000, color(220, 232, 236), 0.5f, 400, 2400);
    addBox(room, {NIGHT_TABLE.x, HALL_SOUTH + 40}, 600, 50, 2320, 60, WHITE_GLASS);
    // This lamp and the next stand 600 to either side of the walkway door's middle at 4100. They
    // don't use WALKWAY_DOOR_Z, so they won't move with the door.
    addBox(room, {EAST - 40, 4700}, 60, 400, 2320, 60, WHITE_GLASS);
    addBox(room, {EAST - 40, 3500}, 60, 400, 2320, 60, WHITE_GLASS);
    addBox(room, {CORRIDOR_DOOR_X, SOUTH + 40}, 800, 60, 2270, 60, GREEN_GLASS);
    for (const float x : {3900.0f, 6100.0f}) {
        addBox(room, {x, NORTH - 40}, 60, 60, 1500, 600, WHITE_GLASS);
    }
    for (const float x : {8600.0f, 9300.0f}) {
        // One lamp below and one above each mirror, which reaches from 1250 to 1870: the lower
        // lamp ends at 1230 and the upper begins at 1900.
        for (const float above : {1180.0f, 1900.0f}) {
            addBox(room, {x, HALL_SOUTH + 40}, 400, 50, above, 50, WHITE_GLASS);
        }
    }
}

void _addViews(RoomPlan& room) {
    room.views = {
        {.number = VIEW_ALL, .from = {3300, -2650, 1400}, .at = {9000, -500, 3600}, .zoom = 190},
        {.number = VIEW_CORRIDOR_DOOR, .from = {3100, -2650, 2100}, .at = {2000, -600, -2100}, .zoom = 230},
        {.number = VIEW_LEG, .from = {2900, -2650, 5000}, .at = {2000, -600, -100}, .zoom = 230},
        {.number = VIEW_TABLE, .from = {8405, -2623, 2502}, .at = {2611, -416, 3373}, .zoom = 233},
        {.number = VIEW_BUNKS, .from = {3900, -2650, 2500}, .at = {8600, -600, 3100}, .zoom = 230},
        {.number = VIEW_PHOTOGRAPHS, .from = {5000, -1700, 3300}, .at = {5000, -1450, NORTH}, .zoom = 230},
        {.number = VIEW_WALKWAY_DOOR, .from = {7400, -2650, 2500}, .at = {11700, -600, 3200}, .zoom = 230},
        {.number = VIEW_RADIO, .from = {6340, -1700, 3000}, .at = {6020, -900, HALL_SOUTH}, .zoom = 230},
        {.number = VIEW_NOTE, .from = {6140, -1500, 1900}, .at = {6090, -640, 1250}, .zoom = 230},
        {.number = VIEW_WASHSTANDS,
         .from = {8950, -1700, 2900},
         .at = {8950, -1300, HALL_SOUTH},
         .zoom = 230},
    };
    // The first two are z values that cut across the leg; the last two are x values that cut
    // across the hall.
    constexpr float DOOR_PART = -900, LEG_PART = 1900, TABLE_PART = 6300, BUNKS_PART = 9700;
    // Left and right are seen while going from .from to .to: eastwards, left is the north side;
    // northwards, left is the west side. Swapping the ends without swapping the views would show
    // the wrong part.
    room.boundaries = {
        {.from = {WEST, DOOR_PART},
         .to = {LEG_EAST, DOOR_PART},
         .left = VIEW_LEG,
         .right = VIEW_CORRIDOR_DOOR},
        {.from = {WEST, LEG_PART}, .to = {LEG_EAST, LEG_PART}, .left = VIEW_TABLE, .right = VIEW_LEG},
        {.from = {LEG_EAST, HALL_SOUTH}, .to = {LEG_EAST, LEG_PART}, .left = VIEW_LEG, .right = VIEW_TABLE},
        {.from = {TABLE_PART, HALL_SOUTH},
         .to = {TABLE_PART, NORTH},
         .left = VIEW_TABLE,
         .right = VIEW_BUNKS},
        {.from = {BUNKS_PART, HALL_SOUTH},
         .to = {BUNKS_PART, NORTH},
         .left = VIEW_BUNKS,
         .right = VIEW_WALKWAY_DOOR},
    };
}

void _addTexts(RoomPlan& room) {
    // These are the numbers by which the looks find their captions. The gaps are deliberate
    // values, so don't close them up.
    enum Caption : u8 {
        CARDS = 3,
        BUNK = 5,
        PHOTOGRAPHS_SEEN,
        WASHSTANDS,
        NOTE,
        WAY_BLOCKED = 14,
        CARDS_AGAIN,
        BLANKET
    };
    // CARDS is 3, so four entries are needed before the assignment below may write to it.
    room.captions.resize(CARDS + 1);
    // The count is kept in a game flag whose number is split into two bytes: a flag 0x123 would
    // give 0x23 as flagLow and 1 as flagHigh.
    room.captions[CARDS] = {
        .head = {.kind = CAP_COMMAND_COUNTED,
                 .flags = CAP_COMMAND_COUNTS_IN_FLAG,
                 .maximum = 1,
                 .flagLow = GAME_FLAG_SLEEPING_QUARTERS_TEXT_3_SEEN & 0xFF,
                 .flagHigh = GAME_FLAG_SLEEPING_QUARTERS_TEXT_3_SEEN >> 8},
        .texts = {kesraSays("Four hands of cards. The man over there had\na straight flush."),
                  kesraSays("He got up in the middle of it. They all did.")}};
    say(room, CARDS_AGAIN, "Still his turn.");
    say(room, BUNK, "The beds are made. An army to the end.");
    say(room, PHOTOGRAPHS_SEEN,
        {kesraSays("Wives, dogs, a lake. None of them was taken\ndown here.", {.view = VIEW_PHOTOGRAPHS})});
    say(room, WASHSTANDS,
        {kesraSays("Twenty toothbrushes. They meant to come\nback tonight.", {.view = VIEW_WASHSTANDS})});
    say(room, WAY_BLOCKED, "Blocked from the other side. The pods are\nleft.");
    say(room, BLANKET, "Something has slept here that doesn't fit into\na bed.");
    // The note goes into a list of its own, which ends up in captionFiles and not in
    // room.captions. It has nine entries so that index 8 exists.
    std::vector<CaptionCommand> note(NOTE + 1);
    // The count is kept in the car park's pattern flag, not in one of this room's. Only flagLow is
    // given, so the flag's number must fit in one byte. The radio line and the note share the
    // default key, while key 1 holds the note alone.
    note[NOTE] = {
        .head = {.kind = CAP_COMMAND_COUNTED,
                 .flags = CAP_COMMAND_COUNTS_IN_FLAG,
                 .maximum = 1,
                 .flagLow = GAME_FLAG_UNDERGROUND_PARKING_PATTERN_KNOWN},
        .texts = {kesraSays("A radio that plays to nobody. And under it a\nnote of the car park's guard.",
                            {.view = VIEW_RADIO}),
                  kesraSays(parking_plan::NOTE, {.view = VIEW_NOTE}),
                  kesraSays(parking_plan::NOTE, {.key = 1, .view = VIEW_NOTE})}};
    room.captionFiles = {{.captions = std::move(note), .lettersAt = {704, 0}}};
    // Each area lies on the floor where one can stand, not on the furniture. The radio's, for
    // example, begins at z 1500, just in front of the night table's edge at 1450.
    addLook(room, TABLE, 2200, 2200, CARDS, FACING_THE_MIDDLE, TO_ROOM);
    addLook(room, {NIGHT_TABLE.x, NIGHT_TABLE.z + 720}, 1000, 900, NOTE, FACING_SOUTH, TO_ROOM);
    addLook(room, {4450, NORTH - 800}, 900, 900, PHOTOGRAPHS_SEEN, FACING_NORTH);
    addLook(room, {8950, HALL_SOUTH + 700}, 1300, 700, WASHSTANDS, FACING_SOUTH);
    addLook(room, {7300, NORTH - 1200}, 1600, 650, BUNK, FACING_NORTH);
    addLook(room, {11000, HALL_SOUTH + 1200}, 1600, 650, BLANKET, FACING_SOUTH);
}

RoomPlan _quarters() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB1SleepingQuarters};
    // Goes round from the south-west corner, north first. The Wall numbers and all distances along
    // walls depend on this order and on where it starts.
    room.outline = {{WEST, SOUTH},      {WEST, NORTH},          {EAST, NORTH},
                    {EAST, HALL_SOUTH}, {LEG_EAST, HALL_SOUTH}, {LEG_EAST, SOUTH}};
    room.height = CEILING;
    room.floor = LINOLEUM;
    room.walls = PLASTER;
    room.wainscot = 950;
    room.wainscotFinish = DADO;
    room.ceiling = CEILING_GREY;
    room.ambient = {0.06f, 0.056f, 0.05f};
    // Each .at counts from the corner where its wall starts: the east wall from NORTH, giving
    // 1100, and the south wall from LEG_EAST, giving 1300. An .entry numbers the door in this
    // room, a .toEntry the one in the room beyond.
    room.doors = {{.wall = WALL_EAST,
                   .at = NORTH - WALKWAY_DOOR_Z,
                   .entry = 1,
                   .toArea = area::ShelterB1NorthMaintenanceWalkway,
                   .toEntry = 2,
                   .view = VIEW_WALKWAY_DOOR,
                   .leaf = LEAF,
                   .frame = DARK_STEEL},
                  {.wall = WALL_SOUTH,
                   .at = LEG_EAST - CORRIDOR_DOOR_X,
                   .entry = 2,
                   .toArea = area::ShelterB1MainCorridor,
                   .toEntry = 5,
                   .view = VIEW_CORRIDOR_DOOR,
                   .leaf = LEAF,
                   .frame = DARK_STEEL}};
    // The numbers run on from the south row, 0 to 2, to the north row, 3 and 4. They decide the
    // blankets and which end the pillows are at.
    for (s32 number = 0; const float x : {4750.0f, 7300.0f, 11100.0f}) {
        _addBunk(room, x, false, number++);
    }
    for (s32 number = 3; const float x : {7300.0f, 9450.0f}) {
        _addBunk(room, x, true, number++);
    }
    _addTable(room);
    _addPhotographs(room);
    _addWashstands(room);
    _addRadio(room);
    _addLamps(room);
    _addViews(room);
    _addTexts(room);
    putUp(room, Furniture::LOCKERS, PlaceAtWall{WALL_WEST, 1500},
          "Boots, a comb, a letter that begins with\n\"soon\".");
    putUp(room, Furniture::LOCKERS, PlaceAtWall{WALL_LEG_EAST, 2900});
    // The two walls that meet at the inner corner of the L, the ones that stand between the leg
    // and the hall.
    room.occluders = {{.from = {LEG_EAST, SOUTH}, .to = {LEG_EAST, HALL_SOUTH}},
                      {.from = {LEG_EAST, HALL_SOUTH}, .to = {EAST, HALL_SOUTH}}};
    // Places follow the furniture: the medicine lies 80 in front of a washstand, and the rounds
    // are beside the north bunk at 9450, near its pillow end.
    addThings(room, {{.number = THING_MAGAZINE,
                      .kind = INVENTORY_COLLECTION_ID_LUMORA_MAGAZINE,
                      .at = {5600, NORTH - 300},
                      .text = "\"Lumora\", the magazine about the stars. The\ncrossword is half done.",
                      .reach = 800,
                      .above = 650,
                      .yaw = 300},
                     {.number = THING_MEDICINE,
                      .kind = INVENTORY_ITEM_RECOVERY_2,
                      .at = {9300, HALL_SOUTH + 380},
                      .text = "Medicine, beside a toothbrush.",
                      .reach = 420},
                     {.number = THING_ROUNDS,
                      .kind = INVENTORY_ITEM_556_RIFLE_ROUND,
                      .at = {10100, NORTH - 1000},
                      .text = "Rounds, under a pillow.",
                      .reach = 460}});
    const auto reward = [](u8 variant, std::vector<ItemId> items, ItemId forWheel, bool isForHardGames) {
        return PlanReward{variant, std::move(items), forWheel, isForHardGames};
    };
    // One reward for each listed variant of the room; the last argument marks those for hard
    // games. Variants 1 and 2 are also the ones that _makeGames starts.
    room.rewards = {
        reward(1, {INVENTORY_ITEM_PENICILLIN}, INVENTORY_ITEM_COLA, false),
        reward(2, {INVENTORY_ITEM_PENICILLIN, INVENTORY_ITEM_BUCKSHOT}, INVENTORY_ITEM_COLA, true),
        reward(3, {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_556_RIFLE_ROUND}, INVENTORY_ITEM_MP_BOOST_1,
               true),
        reward(11, {INVENTORY_ITEM_RECOVERY_2}, INVENTORY_ITEM_MP_BOOST_1, false),
        reward(21, {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RINGERS_SOLUTION}, INVENTORY_ITEM_MP_BOOST_2,
               true)};
    return room;
}
// Takes the function itself, not a finished plan. _quarters needs nothing from outside to build
// the room.
const RoomContent _gQuarters(_quarters);

/// The magazine: thin, with a sky on it.
const FigureContent _gMagazine("shelter_b1_sleeping_quarters_model", [] {
    // Up is negative y here, so the cover at -16 lies over the pages at -8, and the star at -20
    // over the cover. The cover is slightly larger than the pages and hides their edges from
    // above.
    const u32 COVER = cloth(70, 52, 120), STAR = cloth(226, 200, 90), PAGES = cloth(206, 200, 170);
    return Figure{{0,
                   {},
                   joined({box({0, -8, 0}, {100, 6, 140}, PAGES), box({0, -16, 0}, {102, 3, 142}, COVER),
                           box({10, -20, -30}, {34, 1, 34}, STAR)})}};
});

std::vector<SavedGame> _makeGames() {
    const auto with = [](u8 variant) {
        // The view and the warp belong together: entry 2 is the corridor door, and the player has
        // to start in that door's view.
        return placeIn(STAGE_SHELTER, area::ShelterB1SleepingQuarters,
                       {.view = VIEW_CORRIDOR_DOOR, .warp = 2, .variant = variant});
    };
    constexpr ItemId RIFLE = INVENTORY_ITEM_M4A1_RIFLE;
    // Both games use the same card. The first is written out with its own item and story chapter
    // and starts variant 1; the second leaves the rest to savedFight and starts variant 2.
    return {{.card = "basement1",
             .name = "the sleeping quarters",
             .location = with(1),
             .weapon = RIFLE,
             .items = {INVENTORY_ITEM_RECOVERY_2},
             .flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER}}},
            savedFight("basement1", "strangers in the sleeping quarters", with(2), RIFLE)};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
