// The square before the tower, high above the streets, with a telephone and what the guards have left.
#include "discmake/content/rooms/meridane_finishes.h"
#include "discmake/content/rooms/room_plan.h"
#include "discmake/content/rooms/room_things.h"
#include "gameplay/areas/area.h"
#include "gameplay/items/item_ids.h"

namespace {

constexpr u8 AREA_FOUNTAIN = 8;
constexpr u16 TELEPHONE = 0x801, ITEM_BOX = 0x701;
// Used both for the props and for the things in _square, so that what she sees and what she can
// use stay together when a point is moved.
constexpr PlanPoint BOOTH = {4450, 3600}, BOX = {420, 3300}, CRATE = {420, 1900}, LOCKER = {4600, 1500},
                    CASE = {2700, 420};

constexpr Finish FACADE = {
    .pattern = Pattern::TILES, .color = color(132, 124, 116), .other = color(62, 58, 56), .size = 900};
constexpr Finish COBBLES = {.pattern = Pattern::BRICKS,
                            .color = color(104, 98, 96),
                            .other = color(44, 42, 44),
                            .size = 420,
                            .gloss = 0.22f};
constexpr Finish RED_PAINT = {.color = color(138, 28, 26), .gloss = 0.15f};

/// Open towards the square, with a lamp below its roof.
void _addBooth(RoomPlan& room) {
    const auto add = [&room](const PlanProp& prop) { room.props.push_back(prop); };
    const auto [x, z] = BOOTH;
    // The whole booth blocks as one unseen body. The visible parts would leave the front open to
    // walk into, so none of them blocks.
    add(block(x, z, 900, 1100, 2300, RED_PAINT, {.isSeen = false}));
    add(block(x + 400, z, 100, 1100, 2300, RED_PAINT, {.blocks = false}));
    for (const float side : {-1.0f, 1.0f}) {
        // The side panels end at 800 and the strips above begin at 2040, which leaves a window of
        // 1240 between them.
        add(block(x, z + side * 510, 900, 70, 800, RED_PAINT, {.blocks = false}));
        // Posts for the two front corners, on the side of smaller x, where the booth is open. At
        // the other end the back wall closes it.
        add(block(x - 410, z + side * 510, 80, 80, 2300, RED_PAINT, {.blocks = false}));
        add(block(x, z + side * 510, 900, 70, 260, RED_PAINT, {.above = 2040, .blocks = false}));
    }
    add(block(x, z, 1000, 1200, 130, RED_PAINT, {.above = 2300, .blocks = false}));
    add(block(x - 430, z, 40, 800, 170, LAMPLIGHT, {.above = 2080, .blocks = false}));
    add(block(x + 300, z, 130, 420, 620, {.color = color(60, 62, 68), .gloss = 0.3f},
              {.above = 1050, .blocks = false}));
    // Lies before the body of the telephone, whose front is at x + 235, and reaches 5 into it, so
    // that no gap shows.
    add(block(x + 210, z - 130, 60, 90, 330, {.color = color(20, 20, 22), .gloss = 0.3f},
              {.above = 1250, .blocks = false}));
    // Thin, and flush with the telephone's front: from x + 215 to x + 235.
    add(block(x + 225, z + 70, 20, 160, 190, {.color = color(170, 170, 160)},
              {.above = 1330, .blocks = false}));
}

/// A strongbox, a crate of rounds, a locker and a case.
void _addContainers(RoomPlan& room) {
    constexpr Finish STEEL = {.color = color(84, 98, 112), .gloss = 0.35f};
    constexpr Finish OLIVE = {.color = color(74, 82, 48), .gloss = 0.1f};
    constexpr Finish YELLOW = {.color = color(190, 150, 40), .gloss = 0.2f};
    const auto add = [&room](PlanPoint at, float width, float depth, float height, Finish finish,
                             PropStyle style = {}) {
        room.props.push_back(block(at.x, at.z, width, depth, height, finish, style));
    };
    // For parts that stand on the floor like their container, which already blocks.
    const PropStyle detail = {.blocks = false};
    add(BOX, 520, 900, 480, STEEL);
    // The lid begins at the box's height of 480 and juts out by 20 all around.
    add(BOX, 560, 940, 90, STEEL, {.above = 480, .blocks = false});
    // Spans 380 to 530 and so bridges the joint between box and lid. It stands 10 out from the
    // lid's edge, on the side towards the square.
    add({BOX.x + 270, BOX.z}, 40, 160, 150, BRASS, {.above = 380, .blocks = false});
    add(CRATE, 500, 760, 400, OLIVE);
    // A band around the middle, 5 wider on each side and 10 higher than the crate. With equal
    // sizes the faces would coincide.
    add({CRATE.x, CRATE.z}, 510, 90, 410, YELLOW, detail);
    add(LOCKER, 460, 900, 1750, OLIVE);
    // The line between the doors, on the side facing west into the square. The front is 230 from
    // the middle and the line goes to 245, with the handle beside it farther out still.
    add({LOCKER.x - 235, LOCKER.z}, 20, 20, 1600, STEEL, {.above = 70, .blocks = false});
    add({LOCKER.x - 245, LOCKER.z + 90}, 40, 40, 180, BRASS, {.above = 850, .blocks = false});
    add(CASE, 900, 420, 300, {.color = color(30, 32, 36), .gloss = 0.3f});
    add({CASE.x, CASE.z + 215}, 240, 30, 60, STEEL, {.above = 170, .blocks = false});
}

/// The tower itself, with a window lit here and there.
void _addTower(RoomPlan& room) {
    constexpr Finish LIT = {.pattern = Pattern::GLOW, .color = color(126, 88, 44)};
    constexpr Finish DARK = {.color = color(26, 30, 42), .gloss = 0.4f};
    // Rises right behind the north wall: its front is at z = 5050, the room ends at 5000. It
    // reaches from x = -6000 to 5000, far past the square on the west.
    room.props.push_back(block(-500, 5200, 11000, 300, 9000, FACADE, {.blocks = false}));
    s32 number = 0;
    // Four rows, at 3100, 4600, 6100 and 7600, of eleven windows each.
    for (float above = 3100; above < 8000; above += 1500) {
        for (float x = -5400; x < 5000; x += 1000) {
            // Counts on across the rows, and every fifth window is lit. As a row has eleven, the
            // lit ones move one place to the left with each row up: the 5th and 10th, then the 4th
            // and 9th. Eight of 44 are lit in all, the same ones on every run.
            const Finish& pane = ++number * 7 % 5 == 0 ? LIT : DARK;
            // Stands 40 out from the facade and is sunk 20 into it.
            room.props.push_back(block(x, 5040, 460, 60, 900, pane, {.above = above, .blocks = false}));
        }
    }
}

RoomPlan _square() {
    RoomPlan room = {.stage = 1, .area = 1};
    // The origin is the south-west corner here, not the middle as in the road or the observatory.
    room.outline = {{0, 0}, {0, 5000}, {5000, 5000}, {5000, 0}};
    room.height = 0;
    room.floor = COBBLES;
    room.walls = FACADE;
    room.openWalls = {2};
    // The west and south walls. The only camera stands outside both, at x = -900 and z = -1300,
    // and would look at their backs.
    room.unseenWalls = {0, 3};
    room.wainscotFinish = WHITE_MARBLE;
    room.ambient = {0.06f, 0.075f, 0.14f};
    room.doors = {
        {.wall = 1, .at = 2100, .entry = 1, .toArea = AREA_FOUNTAIN, .toEntry = 2, .view = 1, .width = 1500}};
    room.lamps = {
        {.x = 900, .z = 4600, .above = 2500, .power = 1.8f, .inner = 700, .outer = 4600, .radius = 150},
        {.x = 3300, .z = 4600, .above = 2500, .power = 1.8f, .inner = 700, .outer = 4600, .radius = 150},
        {.x = 4700, .z = 700, .above = 2300, .power = 1.7f, .inner = 700, .outer = 4200, .radius = 150},
        {.x = BOOTH.x - 700,
         .z = BOOTH.z,
         .above = 2000,
         .power = 1.3f,
         .inner = 300,
         .outer = 2200,
         .radius = 0},
    };
    _addBooth(room);
    _addContainers(room);
    _addTower(room);
    for (const float x : {400.0f, 4600.0f}) {
        room.props.push_back(pillar(x, 4650, 260, 560, WHITE_MARBLE));
        room.props.push_back(globe(x, 4650, 380, FOLIAGE, {.above = 860}));
    }
    // One view covers the whole square, so there are no boundaries.
    room.views = {{.number = 1, .from = {-900, -2900, -1300}, .at = {2700, -900, 2900}, .zoom = 185}};
    room.surfaces = {{.name = "DefaultSurfaceProperties"}, {.name = "Class4SurfaceProperties"}};
    room.footsteps = {{"FootstepSounds", STEPS_ON_STONE}};
    room.captions = {{}};
    // The points are those of the props above. The numbers must differ from each other, but they
    // needn't be without gaps: 4 is left out.
    addThings(room, {{1, TELEPHONE, BOOTH, "A telephone. The line is open.", AREA_OBJECT_PRESENT, 1200},
                     {2, ITEM_BOX, BOX, "A strongbox. My key fits."},
                     {3, INVENTORY_ITEM_9MM_PB, CRATE, "Rounds, more than I can carry.", AREA_OBJECT_SUPPLY},
                     {5, INVENTORY_ITEM_M4A1_RIFLE, LOCKER, "A weapons locker. It isn't locked."},
                     {6, INVENTORY_ITEM_TACTICAL_ARMOR, CASE, "A guard's case. He won't need it."}});
    return room;
}
const RoomContent _gSquare(_square);

} // namespace
