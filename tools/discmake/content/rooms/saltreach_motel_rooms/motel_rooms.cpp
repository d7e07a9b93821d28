// The guest rooms 1 to 5 of the motel, by day and by night. Their guests have left in haste, and each has
// left something.
#include "discmake/content/rooms/kit/looks/furniture.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/saltreach_motel_rooms/motel_look.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

using namespace motel;

// The numbers after IN_ROOM_5 count on from it, 56 to 58, so a new name put between them would
// shift those behind it. A room uses the same number by day and by night.
enum Thing : u8 { IN_ROOM_1 = 45, IN_ROOM_5 = 55, IN_ROOM_2, IN_ROOM_3, IN_ROOM_4 };

/// A bathroom lies north of the first three, behind a wall with a doorway. It shares one side with the room.
struct Plot {
    // `north` is where the bedroom ends and the wall to the bathroom begins; that wall takes up
    // the first 160 of the way to `bathNorth`.
    float west, east, north, doorWest, doorEast, bathWest, bathEast, bathNorth;
};
constexpr float THICK = 160; // of walls within a room
// Walls are numbered by the outline's edges, beginning with the west one and going round by north
// and east. These three keep their numbers whichever side the bathroom is on; the ones between do
// not, hence bathNorthWall().
enum Wall : u32 { WALL_WEST, WALL_EAST = 4, WALL_SOUTH };
constexpr u32 bathNorthWall(const Plot& at) {
    return at.bathWest == at.west ? 1 : 3;
}
// `from` has to be the south-west corner and `to` the north-east one, since the sizes are their
// plain differences.
void _addInnerWall(RoomPlan& room, PlanPoint from, PlanPoint to) {
    const auto add = [&](float above, float height, float thicker, const Finish& finish) {
        room.props.push_back(block((from.x + to.x) / 2, (from.z + to.z) / 2, to.x - from.x + thicker,
                                   to.z - from.z + thicker, height, finish,
                                   {.above = above, .blocks = thicker == 0}));
    };
    add(0, room.height, 0, room.walls);
    // The wainscot is the same block grown by 30, so it stands out 15 on each side and is not
    // hidden within the wall. Just the bare wall blocks the way.
    add(0, room.wainscot, 30, room.wainscotFinish);
}
// Bedroom and bathroom share one outline of six corners, with the notch on the side where there is
// no bathroom. Both branches start in the south-west corner and go the same way round, which the
// wall numbers and the distances along walls depend on.
void _build(RoomPlan& room, const Plot& at) {
    if (at.bathWest == at.west) {
        room.outline = {{at.west, 0},
                        {at.west, at.bathNorth},
                        {at.bathEast, at.bathNorth},
                        {at.bathEast, at.north},
                        {at.east, at.north},
                        {at.east, 0}};
    } else {
        room.outline = {{at.west, 0},
                        {at.west, at.north},
                        {at.bathWest, at.north},
                        {at.bathWest, at.bathNorth},
                        {at.east, at.bathNorth},
                        {at.east, 0}};
    }
    // Two pieces leave the doorway open between them. In room 1 they cover x from 700 to 1300 and
    // from 2400 to 3500, so the gap is 1100 wide.
    _addInnerWall(room, {at.bathWest, at.north}, {at.doorWest, at.north + THICK});
    _addInnerWall(room, {at.doorEast, at.north}, {at.bathEast, at.north + THICK});
}
// The boundary runs eastwards along the middle of the wall's thickness, so its left side is north,
// the bathroom, and its right side the bedroom.
PlanBoundary _bathDoor(const Plot& at, u8 within, u8 outside) {
    const float z = at.north + THICK / 2;
    return {.from = {at.doorWest, z}, .to = {at.doorEast, z}, .left = within, .right = outside};
}
/// The door to the street or the balcony.
void _addDoor(RoomPlan& room, u32 wall, float at, u8 toArea, u8 toEntry, u8 view) {
    // This replaces the whole list, so a room has one door. `at` counts from the wall's first
    // corner in the outline's order: on a south wall that is the east end. `view` has to be the
    // one whose part of the floor holds the door.
    room.doors = {{.wall = wall, .at = at, .entry = 1, .toArea = toArea, .toEntry = toEntry, .view = view}};
}

constexpr float BED_WIDTH = 1090, BED_LENGTH = 1980, STAND = 480;
/// Two beds with their heads to a wall, and a stand for the lamp between them. `yaw` leads into the room.
void _addBeds(RoomPlan& room, PlanPoint stand, s32 yaw, bool isDouble = true) {
    // Heads to the south wall put the beds side by side along x; otherwise they lie side by side
    // along z. `into` is added in both cases, so this serves beds that face north or east.
    const bool alongX = yaw == FACING_NORTH;
    room.props.push_back(block(stand.x, stand.z, STAND, STAND, 700, OAK));
    // The beds' middles are 845 to either side of the stand, which leaves 60 between its edge and
    // theirs. They lie 690 further into the room, so their heads reach 60 further back than the
    // stand does.
    const float aside = (STAND + BED_WIDTH) / 2 + 60, into = BED_LENGTH / 2 - STAND / 2 - 60;
    for (const float side : {aside, -aside}) {
        // A single bed takes the positive side: in room 1 its middle is at x = 1920 + 845 = 2765.
        if (side > 0 || isDouble) {
            putUp(room, Furniture::BED,
                  {{stand.x + (alongX ? side : into), stand.z + (alongX ? into : side)}, yaw});
        }
    }
}
/// Where a thing lies that she can take.
void _addThing(RoomPlan& room, Thing number, u16 item, PlanPoint at, const char* text) {
    addThings(room, {{.number = number, .kind = item, .at = at, .text = text, .reach = 680}});
}

// --- Room 1: a breakfast for one

constexpr Plot ROOM_1 = {-1700, 3500, 4400, 1300, 2400, 700, 3500, 6420};
constexpr PlanPoint BREAKFAST = {-1180, 3250};
constexpr u8 ACTION_BREAKFAST = 1, CAPTION_AMBUSH = 5;
// The boundaries lead to the first four of these. The last three are reached through the captions
// of the scene at the table.
enum View1 : u8 { EAST_PART = 2, SOUTH_WEST, AT_BREAKFAST = 5, IN_BATH, KESRA, FIRST_SIGHT, SECOND_SIGHT };

void _layBreakfast(RoomPlan& room) {
    constexpr float TOP = 770;
    constexpr Finish YOLK = {.color = color(224, 164, 44)},
                     COFFEE = {.color = color(48, 30, 20), .gloss = 0.3f};
    // Places are counted from the middle of the table, so the whole meal moves along with
    // BREAKFAST. None of it blocks the way.
    const auto add = [&room](float x, float z, float radius, float above, float height,
                             const Finish& finish) {
        room.props.push_back(pillar(BREAKFAST.x + x, BREAKFAST.z + z, radius, height, finish,
                                    {.above = above, .blocks = false}));
    };
    putUp(room, Furniture::TABLE, {BREAKFAST, FACING_EAST});
    add(170, 60, 150, TOP, 16, CHINA);
    // The yolks start at the plate's top, 16 above the table, and stay within its radius of 150.
    add(140, 30, 46, TOP + 16, 14, YOLK);
    add(210, 95, 46, TOP + 16, 14, YOLK);
    add(130, 330, 48, TOP, 100, CHINA);
    // The coffee lies on top of the cup and is 8 narrower all round, so a china rim shows.
    add(130, 330, 40, TOP + 100, 4, COFFEE);
    // The chair has fallen over.
    room.props.push_back(block(250, 4050, 480, 420, 70, OAK, {.above = 60, .yaw = 300}));
    // The chair's back has the same yaw as its seat, so that the two read as one piece.
    room.props.push_back(block(520, 4130, 60, 420, 520, OAK, {.yaw = 300, .blocks = false}));
}

// What day and night share. The callers add the looks, the cola and the rewards, which differ
// between them.
RoomPlan _room1(u8 stage) {
    RoomPlan room = motel::room(stage, area::SaltreachMotelRoom1, color(158, 130, 92));
    _build(room, ROOM_1);
    _addDoor(room, WALL_WEST, 1000, area::SaltreachMainStreet, 4, SOUTH_WEST);
    _addBeds(room, {1920, 380}, FACING_NORTH, false);
    _layBreakfast(room);
    // The east wall is counted from its north end, so this puts the cabinet at z = 2800.
    putUp(room, Furniture::CABINET, {.wall = WALL_EAST, .at = ROOM_1.bathNorth - 2800});
    constexpr Lamp LAMPS[] = {{{1920, -970, 470}, LampOn::TABLE}, {{2030, -2070, 6320}, LampOn::WALL}};
    putUpLamps(room, LAMPS);
    putUpWindow(room, WALL_WEST, 3250);
    // Counted from the east end, 4300 comes to x = 3500 - 4300 = -800.
    putUpWindow(room, WALL_SOUTH, 4300);
    // The tiles begin behind the inner wall, at z = 4560. The basin is 1330 along a wall that
    // starts at x = 700, so it stands at x = 2030, right under the wall lamp.
    furnishBathroom(room, {ROOM_1.bathWest,
                           ROOM_1.bathEast,
                           ROOM_1.north + THICK,
                           ROOM_1.bathNorth,
                           bathNorthWall(ROOM_1),
                           1330,
                           {3080, 5500}});
    // These two cut the breakfast corner out of the bedroom: x below 100 and z from 2300 up to the
    // north wall. The boundaries meet in this point, so that no gap is left between the views.
    constexpr float CORNER_EAST = 100, CORNER_SOUTH = 2300;
    room.views = {
        {.number = EAST_PART, .from = {-1550, -2600, 4250}, .at = {2400, -600, 1300}, .zoom = 185},
        {.number = SOUTH_WEST, .from = {3300, -2550, 4200}, .at = {-700, -600, 900}, .zoom = 200},
        {.number = AT_BREAKFAST, .from = {1500, -2550, 500}, .at = {-900, -600, 3500}, .zoom = 215},
        {.number = IN_BATH, .from = {2250, -2750, 5000}, .at = {1575, -950, 5260}, .zoom = 160},
        {.number = KESRA, .from = {900, -1450, 2500}, .at = {-700, -900, 3300}, .zoom = 230},
        {.number = FIRST_SIGHT, .from = {1050, -420, 4150}, .at = {850, -330, 1400}, .zoom = 215},
        {.number = SECOND_SIGHT, .from = {2500, -1000, 3500}, .at = {800, -300, 2200}, .zoom = 225},
    };
    // Seen from `from` towards `to`, `left` is the view on the left hand. The first runs north
    // along x = 100, so the breakfast corner is to its left, in the west.
    room.boundaries = {
        {.from = {CORNER_EAST, CORNER_SOUTH},
         .to = {CORNER_EAST, ROOM_1.north},
         .left = AT_BREAKFAST,
         .right = EAST_PART},
        {.from = {ROOM_1.west, CORNER_SOUTH},
         .to = {CORNER_EAST, CORNER_SOUTH},
         .left = AT_BREAKFAST,
         .right = SOUTH_WEST},
        {.from = {CORNER_EAST, 0}, .to = {CORNER_EAST, CORNER_SOUTH}, .left = SOUTH_WEST, .right = EAST_PART},
        _bathDoor(ROOM_1, IN_BATH, EAST_PART),
    };
    return room;
}

/// Who comes near hears it.
RoomPlan _room1ByDay() {
    RoomPlan room = _room1(STAGE_SALTREACH);
    // From the door and from the bed
    for (const auto& [middle, width, depth] :
         {std::tuple{PlanPoint{-800, 2300}, 1800.0f, 640.0f}, {{150, 3350}, 500.0f, 2100.0f}}) {
        // Each strip lies across one open side of the breakfast corner. The first covers z from
        // 1980 to 2620 over the corner's full width, the second x from -100 to 400 over its full
        // depth, so she cannot reach the table without crossing one. Both name the same action.
        room.actions.push_back({.middle = middle,
                                .width = width,
                                .depth = depth,
                                .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                                .parameter0 = ACTION_BREAKFAST});
    }
    // Makes room up to number 5 and leaves 1 to 4 blank. The look added further down therefore
    // gets number 6, whereas by night it gets 1.
    room.captions.resize(CAPTION_AMBUSH + 1);
    // The cues count up without a gap. The last line goes back to AT_BREAKFAST, so the scene does
    // not end on one of the views that no boundary leads to.
    room.captions[CAPTION_AMBUSH].texts = {
        kesraSays("Eggs and coffee, still warm.", {.cue = 1, .view = KESRA}),
        kesraSays("Who snores at this hour?", {.cue = 2}),
        silence(3, 45, AT_BREAKFAST),
        silence(4, 35, AT_BREAKFAST),
        silence(5, 90, FIRST_SIGHT),
        silence(6, 60, SECOND_SIGHT),
        kesraSays("That is no guest.", {.cue = 7, .view = KESRA}),
        silence(8, 1, AT_BREAKFAST),
    };
    look(room, {-480, 2860}, 220, "Eggs, toast and coffee, laid for one.\nNobody has touched it.", 3072);
    _addThing(room, IN_ROOM_1, INVENTORY_ITEM_COLA, {BREAKFAST.x + 100, BREAKFAST.z + 450},
              "A cola, unopened.");
    // Variant 3 is also the one that the saved game at the end starts in.
    room.rewards = {{.variant = 3,
                     .items = {INVENTORY_ITEM_RECOVERY_1, INVENTORY_ITEM_BUCKSHOT},
                     .forMedicineWheel = INVENTORY_ITEM_COLA}};
    return room;
}
const RoomContent _gRoom1ByDay(_room1ByDay);

RoomPlan _room1ByNight() {
    RoomPlan room = _room1(STAGE_SALTREACH_NIGHT);
    // The same spot as by day, with other words.
    look(room, {-480, 2860}, 220, "The coffee has gone cold. Nobody came\nback for it.", 3072);
    _addThing(room, IN_ROOM_1, INVENTORY_ITEM_COLA, {BREAKFAST.x + 100, BREAKFAST.z + 450},
              "A cola, unopened.");
    room.rewards = {{.variant = 2, .items = {INVENTORY_ITEM_9MM_HYDRA}}};
    return room;
}
const RoomContent _gRoom1ByNight(_room1ByNight);

// --- Room 2: two who travelled together

constexpr Plot ROOM_2 = {-1200, 3380, 3600, 2100, 3000, 1400, 3380, 5400};

// Day and night differ in the stage alone, which motel::room() and the lamps and windows turn into
// light and colour.
RoomPlan _room2(u8 stage) {
    constexpr u8 EAST = 2, WEST = 3, BATH = 5;
    RoomPlan room = motel::room(stage, area::SaltreachMotelRoom2, color(132, 140, 112));
    _build(room, ROOM_2);
    _addDoor(room, WALL_WEST, 2650, area::SaltreachMainStreet, 5, WEST);
    // The two beds have their middles at x = 2505 and x = 815, and reach from z = 80 to z = 2060.
    _addBeds(room, {1660, 380}, FACING_NORTH);
    constexpr Lamp LAMPS[] = {{{1660, -970, 470}, LampOn::TABLE},
                              {{2480, -2160, 2030}, LampOn::CEILING},
                              {{3270, -1840, 4060}, LampOn::WALL}};
    putUpLamps(room, LAMPS);
    putUpWindow(room, WALL_WEST, 1100);
    // With the bathroom in the east, wall 1 is the bedroom's own north wall; in a room like the
    // third it would be the bathroom's.
    putUp(room, Furniture::CABINET, {.wall = 1, .at = 900});
    furnishBathroom(room, {ROOM_2.bathWest, ROOM_2.bathEast, ROOM_2.north + THICK, ROOM_2.bathNorth,
                           bathNorthWall(ROOM_2), 900});
    room.views = {
        {.number = EAST, .from = {1972, -2484, 60}, .at = {1981, -269, 4502}, .zoom = 187},
        {.number = WEST, .from = {2677, -2660, 160}, .at = {428, -418, 1895}, .zoom = 220},
        {.number = BATH, .from = {1440, -2100, 5250}, .at = {3300, -200, 3900}, .zoom = 165},
    };
    room.boundaries = {{.from = {1700, 0}, .to = {1700, ROOM_2.north}, .left = WEST, .right = EAST},
                       _bathDoor(ROOM_2, BATH, EAST)};
    constexpr Finish LEATHER = {.color = color(124, 76, 48), .gloss = 0.2f};
    // Both suitcases lie on the eastern bed, hence the height of 450. If the stand is moved, they
    // have to be moved too.
    room.props.push_back(
        block(2480, 1150, 620, 420, 220, LEATHER, {.above = 450, .yaw = 120, .blocks = false}));
    room.props.push_back(
        block(2560, 1560, 480, 320, 180, LEATHER, {.above = 450, .yaw = 4000, .blocks = false}));
    // Her spot begins about where the bed ends, and she faces south, back towards the suitcases.
    look(room, {2520, 2450}, 420, "Two suitcases, packed. They never got to\nthe car.", FACING_SOUTH);
    _addThing(room, IN_ROOM_2, INVENTORY_ITEM_9MM_PB, {760, 2150},
              "Rounds in a shoe box. Somebody was afraid.");
    // The shoe box, around the spot where the rounds lie.
    room.props.push_back(block(760, 2100, 420, 240, 160, {.color = color(150, 92, 58)}));
    return room;
}
const RoomContent _gRoom2ByDay([] { return _room2(STAGE_SALTREACH); });
const RoomContent _gRoom2ByNight([] { return _room2(STAGE_SALTREACH_NIGHT); });

// --- Room 3: a salesman's

constexpr Plot ROOM_3 = {0, 4700, 5000, 2300, 3200, 0, 3300, 6810};

RoomPlan _room3(u8 stage) {
    constexpr u8 EAST = 3, WEST = 4, BATH = 8;
    RoomPlan room = motel::room(stage, area::SaltreachMotelRoom3, color(150, 112, 96));
    _build(room, ROOM_3);
    // Counted from the east end, the door is at x = 4700 - 1300 = 3400, on the eastern side of the
    // boundary at 2250, and so it opens with the view EAST.
    _addDoor(room, WALL_SOUTH, 1300, area::SaltreachMainStreet, 6, EAST);
    _addBeds(room, {380, 3200}, FACING_EAST);
    // Comes to z = 5000 - 2300 = 2700, level with the look at the samples below.
    putUp(room, Furniture::SHELF, {.wall = WALL_EAST, .at = 2300});
    constexpr Lamp LAMPS[] = {{{510, -990, 3200}, LampOn::TABLE},
                              {{2520, -2240, 2480}, LampOn::CEILING},
                              {{1810, -1920, 6700}, LampOn::WALL}};
    putUpLamps(room, LAMPS);
    putUpWindow(room, WALL_WEST, 900);
    // The bathroom shares the west side here, so its north wall is number 1 and starts at x = 0:
    // the basin is at x = 1810, as is the lamp.
    furnishBathroom(room, {ROOM_3.bathWest,
                           ROOM_3.bathEast,
                           ROOM_3.north + THICK,
                           ROOM_3.bathNorth,
                           bathNorthWall(ROOM_3),
                           1810,
                           {420, 5950}});
    room.views = {
        {.number = EAST, .from = {90, -2730, 1973}, .at = {3513, -850, 2337}, .zoom = 160},
        {.number = WEST, .from = {4801, -2738, 1741}, .at = {2058, -596, 1844}, .zoom = 225},
        {.number = BATH, .from = {3150, -2700, 6650}, .at = {1300, 100, 5100}, .zoom = 160},
    };
    room.boundaries = {{.from = {2250, 0}, .to = {2250, ROOM_3.north}, .left = WEST, .right = EAST},
                       _bathDoor(ROOM_3, BATH, EAST)};
    look(room, {3950, 2700}, 620, "Samples of water filters, all sealed. He\nhad come to the right town.",
         FACING_EAST);
    _addThing(room, IN_ROOM_3, INVENTORY_ITEM_MP_BOOST_2, {2900, 4550}, "He has left his medicine.");
    room.props.push_back(block(3500, 4750, 700, 380, 620, OAK));
    return room;
}
const RoomContent _gRoom3ByDay([] { return _room3(STAGE_SALTREACH); });
const RoomContent _gRoom3ByNight([] { return _room3(STAGE_SALTREACH_NIGHT); });

// --- Room 4: the largest one, with a room behind

RoomPlan _room4(u8 stage) {
    constexpr u8 NORTH_WEST = 2, SOUTH = 3, BEHIND_SOUTH = 4, BEHIND_NORTH = 5, NORTH_EAST = 7;
    constexpr float EAST = 4700, NORTH = 4800, BEHIND = EAST + THICK, BEHIND_EAST = 6950, BEHIND_TOP = 3000;
    constexpr float DOOR_LOW = 1400, DOOR_HIGH = 2400;
    // The second room lies to the east and not to the north, so Plot does not fit and the outline
    // is written out. These are the numbers of its edges, the west wall being 0.
    enum : u32 { NORTH_WALL = 1, BEHIND_EAST_WALL = 4, SOUTH_WALL };
    RoomPlan room = motel::room(stage, area::SaltreachMotelRoom4, color(118, 126, 138));
    room.outline = {{0, 0},          {0, NORTH}, {EAST, NORTH}, {EAST, BEHIND_TOP}, {BEHIND_EAST, BEHIND_TOP},
                    {BEHIND_EAST, 0}};
    // This inner wall runs along z. Its two pieces leave a doorway from 1400 to 2400.
    _addInnerWall(room, {EAST, 0}, {BEHIND, DOOR_LOW});
    _addInnerWall(room, {EAST, DOOR_HIGH}, {BEHIND, BEHIND_TOP});
    // Turns an x of 3300 into a distance from the east end, where the south wall starts. That wall
    // passes under both rooms.
    _addDoor(room, SOUTH_WALL, BEHIND_EAST - 3300, area::SaltreachMainStreet, 7, SOUTH);
    _addBeds(room, {330, 3200}, FACING_EAST);
    putUp(room, Furniture::SOFA, {.wall = NORTH_WALL, .at = 3500});
    constexpr Lamp LAMPS[] = {{{420, -990, 3200}, LampOn::TABLE},
                              {{2480, -2240, 2400}, LampOn::CEILING},
                              {{5200, -1920, 2890}, LampOn::WALL},
                              {{6550, -1020, 410}, LampOn::TABLE}};
    putUpLamps(room, LAMPS);
    // Stands under the last lamp, whose foot ends at 1020 - 230 = 790, just above this top of 750.
    room.props.push_back(block(6550, 340, 700, 560, 750, OAK));
    putUpWindow(room, 0, 900);
    putUpWindow(room, BEHIND_EAST_WALL, 1500);
    room.views = {
        {.number = NORTH_WEST, .from = {4500, -2550, 300}, .at = {900, -600, 3600}, .zoom = 205},
        {.number = SOUTH, .from = {2035, -2693, 4867}, .at = {2380, -296, 1811}, .zoom = 185},
        {.number = BEHIND_SOUTH, .from = {6780, -1900, 2850}, .at = {5100, -700, 600}, .zoom = 180},
        {.number = BEHIND_NORTH, .from = {6700, -2550, 120}, .at = {5500, -400, 2800}, .zoom = 170},
        {.number = NORTH_EAST, .from = {300, -2550, 300}, .at = {3700, -600, 3800}, .zoom = 215},
    };
    // The front room is split three ways around (2500, 2500). The doorway's boundary lies in the
    // middle of the wall, and whoever comes through it is north of DOOR_LOW, hence BEHIND_NORTH
    // first.
    room.boundaries = {
        {.from = {0, 2500}, .to = {2500, 2500}, .left = NORTH_WEST, .right = SOUTH},
        {.from = {2500, 2500}, .to = {EAST, 2500}, .left = NORTH_EAST, .right = SOUTH},
        {.from = {2500, 2500}, .to = {2500, NORTH}, .left = NORTH_WEST, .right = NORTH_EAST},
        {.from = {EAST + 80, DOOR_LOW}, .to = {EAST + 80, DOOR_HIGH}, .left = SOUTH, .right = BEHIND_NORTH},
        {.from = {BEHIND, DOOR_LOW},
         .to = {BEHIND_EAST, DOOR_LOW},
         .left = BEHIND_NORTH,
         .right = BEHIND_SOUTH},
    };
    look(room, {3500, 3850}, 620, "A doll on the sofa. Its dress has been\nmended, more than once.",
         FACING_NORTH);
    _addThing(room, IN_ROOM_4, INVENTORY_ITEM_PROTEIN_CAPSULE, {6350, 750},
              "Somebody kept fit, of all things.");
    return room;
}
const RoomContent _gRoom4ByDay([] { return _room4(STAGE_SALTREACH); });
// By night the room is the same but for a reward, which is added to the finished plan.
const RoomContent _gRoom4ByNight([] {
    RoomPlan room = _room4(STAGE_SALTREACH_NIGHT);
    room.rewards = {{.variant = 2, .items = {INVENTORY_ITEM_BUCKSHOT}}};
    return room;
});

// --- Room 5: above, beside the loft. Whoever goes up there finds medicine.

RoomPlan _room5(u8 stage) {
    constexpr u8 SOUTH_EAST = 2, WEST = 3, NORTH_EAST = 4;
    constexpr float EAST = 4900, NORTH = 4600, ALCOVE_WEST = 2900, ALCOVE_NORTH = 6200;
    // The alcove takes the place of a bathroom in the outline, without an inner wall, so it is
    // open to the room.
    enum : u32 { NORTH_WALL = 1, EAST_WALL = 4, SOUTH_WALL };
    RoomPlan room = motel::room(stage, area::SaltreachMotelRoom5, color(160, 146, 104));
    room.outline = {
        {0, 0},   {0, NORTH}, {ALCOVE_WEST, NORTH}, {ALCOVE_WEST, ALCOVE_NORTH}, {EAST, ALCOVE_NORTH},
        {EAST, 0}};
    _addDoor(room, SOUTH_WALL, 1300, area::SaltreachMotelBalcony, 2, SOUTH_EAST);
    _addBeds(room, {330, 1590}, FACING_EAST);
    putUp(room, Furniture::CABINET, {.wall = NORTH_WALL, .at = 1300});
    constexpr Lamp LAMPS[] = {{{400, -970, 1590}, LampOn::TABLE},
                              {{3360, -2340, 2250}, LampOn::CEILING},
                              {{4550, -1140, 5590}, LampOn::TABLE}};
    putUpLamps(room, LAMPS);
    // Carries the alcove's lamp, whose foot ends at 910, a little above this top of 870. The
    // medicine lies just west of it.
    room.props.push_back(block(4600, 5600, 560, 900, 870, OAK));
    putUpWindow(room, 0, 3800, 1000);
    // The east wall starts at the alcove's north end, so this is z = 6200 - 3900 = 2300.
    putUpWindow(room, EAST_WALL, 3900);
    room.views = {
        {.number = SOUTH_EAST, .from = {600, -2550, 4300}, .at = {3700, -600, 1300}, .zoom = 195},
        {.number = WEST, .from = {2900, -2550, 300}, .at = {700, -600, 2900}, .zoom = 195},
        {.number = NORTH_EAST, .from = {4297, -2000, 609}, .at = {1900, -100, 5500}, .zoom = 188},
    };
    // The west side is one view along its whole length, but its boundary comes in two pieces,
    // since its neighbour in the east changes at z = 3300.
    room.boundaries = {
        {.from = {2250, 0}, .to = {2250, 3300}, .left = WEST, .right = SOUTH_EAST},
        {.from = {2250, 3300}, .to = {2250, NORTH}, .left = WEST, .right = NORTH_EAST},
        {.from = {2250, 3300}, .to = {EAST, 3300}, .left = NORTH_EAST, .right = SOUTH_EAST},
    };
    look(room, {1300, 3900}, 560, "A map of the stars, and a chair at the\nwindow. He only came to look up.",
         FACING_NORTH);
    _addThing(room, IN_ROOM_5, INVENTORY_ITEM_RECOVERY_3, {4250, 5600},
              "Medicine. It is quiet next door. Too quiet.");
    return room;
}
const RoomContent _gRoom5ByDay([] { return _room5(STAGE_SALTREACH); });
const RoomContent _gRoom5ByNight([] { return _room5(STAGE_SALTREACH_NIGHT); });

// A game that starts in room 1 by day with the door's view, outside the breakfast corner, so the
// scene can be tried by walking up to the table.
std::vector<SavedGame> _makeGames() {
    SavedGame ambush =
        savedFight("desert", "a breakfast in motel room 1",
                   placeIn(STAGE_SALTREACH, area::SaltreachMotelRoom1, {.view = SOUTH_WEST, .variant = 3}),
                   INVENTORY_ITEM_M4A1_RIFLE);
    ambush.flags = flagsAfterTower();
    return {ambush};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
