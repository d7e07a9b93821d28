// The square before the tower, high above the streets, with a telephone.
#include "discmake/content/rooms/meridane_finishes.h"
#include "discmake/content/rooms/room_plan.h"
#include "discmake/content/rooms/room_records.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"

namespace {

constexpr u8 AREA_FOUNTAIN = 8;
constexpr u8 TELEPHONE_NUMBER = 1; // among the stage's things
constexpr u16 TELEPHONE = 0x801;
constexpr PlanPoint BOOTH = {4450, 3600};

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
    add(block(x, z, 900, 1100, 2300, RED_PAINT, {.isSeen = false}));
    add(block(x + 400, z, 100, 1100, 2300, RED_PAINT, {.blocks = false}));
    for (const float side : {-1.0f, 1.0f}) {
        add(block(x, z + side * 510, 900, 70, 800, RED_PAINT, {.blocks = false}));
        add(block(x - 410, z + side * 510, 80, 80, 2300, RED_PAINT, {.blocks = false}));
        add(block(x, z + side * 510, 900, 70, 260, RED_PAINT, {.above = 2040, .blocks = false}));
    }
    add(block(x, z, 1000, 1200, 130, RED_PAINT, {.above = 2300, .blocks = false}));
    add(block(x - 430, z, 40, 800, 170, LAMPLIGHT, {.above = 2080, .blocks = false}));
    add(block(x + 300, z, 130, 420, 620, {.color = color(60, 62, 68), .gloss = 0.3f},
              {.above = 1050, .blocks = false}));
    add(block(x + 210, z - 130, 60, 90, 330, {.color = color(20, 20, 22), .gloss = 0.3f},
              {.above = 1250, .blocks = false}));
    add(block(x + 225, z + 70, 20, 160, 190, {.color = color(170, 170, 160)},
              {.above = 1330, .blocks = false}));
}

/// The tower itself, with a window lit here and there.
void _addTower(RoomPlan& room) {
    constexpr Finish LIT = {.pattern = Pattern::GLOW, .color = color(126, 88, 44)};
    constexpr Finish DARK = {.color = color(26, 30, 42), .gloss = 0.4f};
    room.props.push_back(block(-500, 5200, 11000, 300, 9000, FACADE, {.blocks = false}));
    s32 number = 0;
    for (float above = 3100; above < 8000; above += 1500) {
        for (float x = -5400; x < 5000; x += 1000) {
            const Finish& pane = ++number * 7 % 5 == 0 ? LIT : DARK;
            room.props.push_back(block(x, 5040, 460, 60, 900, pane, {.above = above, .blocks = false}));
        }
    }
}

RoomPlan _square() {
    RoomPlan room = {.stage = 1, .area = 1, .module = "meridane_square", .collisionId = "07BDC"};
    room.outline = {{0, 0}, {0, 5000}, {5000, 5000}, {5000, 0}};
    room.height = 0;
    room.floor = COBBLES;
    room.walls = FACADE;
    room.openWalls = {2};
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
    _addTower(room);
    for (const float x : {400.0f, 4600.0f}) {
        room.props.push_back(pillar(x, 4650, 260, 560, WHITE_MARBLE));
        room.props.push_back(globe(x, 4650, 380, FOLIAGE, {.above = 860}));
    }
    room.views = {{.number = 1, .from = {-900, -2900, -1300}, .at = {2700, -900, 2900}, .zoom = 185}};
    room.actions = {{.middle = BOOTH,
                     .width = 2400,
                     .depth = 2400,
                     .control = DIRECTION_ACTION_CAPTION,
                     .parameter0 = 1,
                     .parameter1 = CAP_EVENT_ACTION_CAPTURE,
                     .facing = FACING_THE_MIDDLE}};
    room.surfaces = {{.name = "DefaultSurfaceProperties"}, {.name = "Class4SurfaceProperties"}};
    room.footsteps = {{"FootstepSounds", STEPS_ON_STONE}};
    room.captions = {{},
                     {.texts = {{.text = "A telephone. The line is open.", .actionId = TELEPHONE_NUMBER}}}};
    room.tables["room/meridane_stage/_gMeridaneStageSquareObjectPlaces"] =
        discRecords<AreaObjectPlace>({{.flagIndex = TELEPHONE_NUMBER,
                                       .kind = TELEPHONE,
                                       .state = AREA_OBJECT_PRESENT,
                                       .x = static_cast<s16>(BOOTH.x),
                                       .z = static_cast<s16>(BOOTH.z)}});
    return room;
}
const RoomContent _gSquare(_square);

} // namespace
