// The agency's shooting gallery: a hall, and a long range behind it. A new game begins here.
#include "discmake/content/rooms/brin_shooting_gallery/gallery_courses.h"
#include "discmake/content/rooms/brin_shooting_gallery/gallery_plan.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/ground/barriers.h"
#include "discmake/content/rooms/kit/ground/room_mesh.h"
#include "discmake/content/rooms/kit/looks/furniture.h"
#include "discmake/content/rooms/kit/looks/meridane_finishes.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "main/memory/objectives.h"
#include "main/models/angles.h"
#include "stages/meridane/actors/shooting_gallery_targets/shooting_gallery_targets.h"
#include "stages/meridane/meridane_areas.h"

namespace {

using namespace gallery_plan;

// The ceiling's height, used by addGround and by the wall piece over the counter, which is HEIGHT
// - 2300 = 2000 high and so ends at the ceiling. The tubes hang 250 below it at TUBES_ABOVE, so a
// lower ceiling means lower tubes as well.
constexpr float HEIGHT = 4300;

constexpr Finish CONCRETE = {.color = color(126, 128, 126)};
constexpr Finish SMOOTH_FLOOR = {.pattern = Pattern::TILES,
                                 .color = color(104, 108, 112),
                                 .other = color(70, 74, 78),
                                 .size = 1200,
                                 .gloss = 0.2f};
constexpr Finish PAINTED_STEEL = {.color = color(52, 70, 86), .gloss = 0.2f};
constexpr Finish SIGNAL_YELLOW = {.color = color(202, 164, 52)};
constexpr Finish RUBBER = {.color = color(44, 46, 50)};

// --- Its lamps: tubes under the ceiling, each from one point to the next, and discs at the range's end

struct Tube {
    // Row in the table of glow points: `from` goes into this row and `to` into the next, so the
    // numbers of two tubes must lie at least two apart.
    u8 point; // the first of two
    PlanPoint from, to;
};
constexpr float TUBES_ABOVE = 4050;
// _addLamps takes a tube's length as to.x - from.x and gives it a fixed depth, so a tube has to
// run along x, from west to east. The entries may stand in any order, since `point` picks the row
// and not the position in this list.
constexpr Tube _gTubes[] = {
    // The hall, as its eastern and its western view see it
    {0, {-12300, 800}, {-11000, 800}},
    {8, {-12300, 2400}, {-11000, 2400}},
    {10, {-12300, 4000}, {-11000, 4000}},
    {4, {-15200, 800}, {-13900, 800}},
    {6, {-15200, 2400}, {-13900, 2400}},
    {14, {-15200, 4000}, {-13900, 4000}},
    {16, {-13700, 1600}, {-12500, 1600}},
    {18, {-13700, 3200}, {-12500, 3200}},
    // Before the counter
    {24, {-8900, 3000}, {-7600, 3000}},
    // Over the range
    {20, {-2500, 1200}, {500, 1200}},
    {22, {-2500, 4800}, {500, 4800}},
    {26, {4000, 1200}, {7000, 1200}},
    {28, {4000, 4800}, {7000, 4800}},
};
struct Disc {
    u8 point;
    PlanPoint at;
};
// A disc takes one row, not two. 44 is the highest row in either list and sets the size of the
// table.
constexpr Disc _gDiscs[] = {{36, {13000, 800}}, {44, {13000, 5200}}};

void _addLamps(RoomPlan& room) {
    // One more than the highest row in use. Rows that no lamp names, such as 2 and 3, stay zero
    // but are written out too, so that the other rows keep their numbers.
    constexpr size_t POINTS = 45;
    std::vector<SVECTOR> points(POINTS);
    for (const Tube& tube : _gTubes) {
        // For the first tube, from x -12300 to -11000, the middle is -11650 and the block's length
        // 1300.
        const PlanPoint middle = {(tube.from.x + tube.to.x) / 2, (tube.from.z + tube.to.z) / 2};
        // Points have a y that is negative upwards, so the height is negated here, while props and
        // lights take it as a positive distance above the floor.
        points[tube.point] = roomVector({tube.from.x, -TUBES_ABOVE, tube.from.z});
        points[tube.point + 1u] = roomVector({tube.to.x, -TUBES_ABOVE, tube.to.z});
        // The block is 60 high and begins 30 below TUBES_ABOVE, which centres it on the line
        // between its two glow points.
        room.props.push_back(block(middle.x, middle.z, tube.to.x - tube.from.x, 90, 60, LAMPLIGHT,
                                   {.above = TUBES_ABOVE - 30, .blocks = false}));
        addLight(room, middle, TUBES_ABOVE - 400, color(236, 240, 248), 0.8f, 1500, 6500);
    }
    // What shines in from the hall
    addLight(room, {-8600, 1500}, 3600, color(236, 232, 220), 0.7f, 1800, 6000);
    for (const Disc& disc : _gDiscs) {
        points[disc.point] = roomVector({disc.at.x, -2600, disc.at.z});
        room.props.push_back(globe(disc.at.x, disc.at.z, 110, LAMPLIGHT, {.above = 2600, .blocks = false}));
    }
    room.tables["room/brin_shooting_gallery/_gBrinShootingGalleryLightGlowPoints"] = discRecords(points);
}

/// The other lights: only the boards are lit, from where she stands.
void _addRangeLights(RoomPlan& room) {
    // Two tables come out of this vector: the lights themselves, and a record that tells how many
    // there are. Taking the count from size() keeps the two in step when a position is added.
    std::vector<WorldCoordPointLight> lights;
    // The lights stand in a row along z 3000, the line on which the bullet stop and the distance
    // lines are centred as well.
    for (const PlanPoint at : {PlanPoint{-4600, 3000}, {-1500, 3000}, {3000, 3000}, {8000, 3000}}) {
        WorldCoordPointLight light = {.inner = 2500, .outer = 7500};
        // An identity matrix in fixed point, where ONE is 1.0: the light is moved but not turned.
        // Its y is -3000 because up is negative.
        light.head.transform.coord = {.m = {{ONE, 0, 0}, {0, ONE, 0}, {0, 0, ONE}},
                                      .t = {static_cast<s32>(at.x), -3000, static_cast<s32>(at.z)}};
        light.head.transform.param.light.attenuation = ONE;
        light.head.color = {3300, 3300, 3000, 0};
        lights.push_back(light);
    }
    const std::string lightsOf = "room/brin_shooting_gallery/gBrinShootingGalleryAlternate";
    room.tables[lightsOf + "PointLights"] = discRecords(lights);
    room.tables[lightsOf + "RoomLights"] =
        discRecords<WorldCoordRoomLights>({{.pointLightCount = static_cast<s32>(lights.size())}});
}

// --- Two barriers, which the code puts into the mesh

void _addBarriers(RoomPlan& room) {
    // The first barrier has three sides. It starts and ends at RANGE_WEST, so its open side faces
    // the counter, and its two long sides lie 150 inside the counter's ends.
    constexpr float EAST = -9050, SOUTHERN = COUNTER_SOUTH + 150, NORTHERN = COUNTER_NORTH - 150;
    addBarrier(
        room, "brin_shooting_gallery_collision_story_barrier",
        {.line = {{RANGE_WEST, SOUTHERN}, {EAST, SOUTHERN}, {EAST, NORTHERN}, {RANGE_WEST, NORTHERN}}});
    // Closes the gap in the first rail. The line reaches 60 past both ends of the gap and lies 60
    // from the rail's middle, within the rail's half thickness of 80, so its ends sit inside the
    // rail. The counts in `behind` fit the barrier added before: three segments make 3 normals and
    // 3 faces, four corners at two heights make 8 vertices. Another corner in that line changes
    // them.
    addBarrier(room, "brin_shooting_gallery_collision_training_barrier",
               {.line = {{FIRST_RAIL + 60, GAP_SOUTH - 60}, {FIRST_RAIL + 60, GAP_NORTH + 60}},
                .behind = {.normals = 3, .vertices = 8, .faces = 3}});
}

// --- What stands there

void _addRails(RoomPlan& room) {
    const auto add = [&room](const PlanProp& prop) { room.props.push_back(prop); };
    const float counter = (COUNTER_SOUTH + COUNTER_NORTH) / 2;
    // The counter ends at 1000 and the wall piece above it begins at 2300, which leaves an opening
    // 1300 high between hall and range.
    add(block((HALL_EAST + RANGE_WEST) / 2, counter, 420, COUNTER_NORTH - COUNTER_SOUTH, 1000, WALNUT));
    add(block((HALL_EAST + RANGE_WEST) / 2, counter, 300, COUNTER_NORTH - COUNTER_SOUTH, HEIGHT - 2300,
              CONCRETE, {.above = 2300, .blocks = false}));
    // The rails
    const auto rail = [&](float x, float south, float north, float height) {
        // The body is what stands in the way. The yellow cap overhangs it by 30 on both sides,
        // (220 - 160) / 2, and doesn't block.
        add(block(x, (south + north) / 2, 160, north - south, height, PAINTED_STEEL));
        add(block(x, (south + north) / 2, 220, north - south, 50, SIGNAL_YELLOW,
                  {.above = height, .blocks = false}));
    };
    // The first rail comes in two pieces that leave the gap from GAP_SOUTH to GAP_NORTH, where the
    // training barrier lies. The second rail is lower and has no gap.
    rail(FIRST_RAIL, SOUTH, GAP_SOUTH, 650);
    rail(FIRST_RAIL, GAP_NORTH, RANGE_NORTH, 650);
    rail(SECOND_RAIL, SOUTH, RANGE_NORTH, 420);
    // Chests between them, along the walls
    for (const float z : {SOUTH + 300, RANGE_NORTH - 300}) {
        // The middle is 300 from the wall and the depth 600, so each chest touches its wall. Its
        // width runs from one rail's middle to the other's, so its ends disappear inside the
        // rails.
        add(block((FIRST_RAIL + SECOND_RAIL) / 2, z, SECOND_RAIL - FIRST_RAIL, 600, 700, RUBBER));
    }
    // What stops the bullets, and lines that tell how far it is
    add(block(13300, 3000, 300, 7100, 3600, RUBBER));
    // The strips lie 3000 apart and run across the range, so they have to be kept from blocking,
    // or they would bar the way.
    for (const float x : {-1500.0f, 1500.0f, 4500.0f, 7500.0f, 10500.0f}) {
        add(block(x, 3000, 90, 7100, 6, SIGNAL_YELLOW, {.blocks = false}));
    }
}

void _furnish(RoomPlan& room) {
    // `wall` is a number from addGround's outline, and `at` is the distance along that wall from
    // the corner where it begins.
    putUp(room, Furniture::LOCKERS, {.wall = 1, .at = 1700}, "Mine is the one with the dent.");
    putUp(room, Furniture::BENCH, {.wall = 1, .at = 3250}); // no camera sees who stands there
    putUp(room, Furniture::SHELF, {.wall = 11, .at = 3300}, "Ear protection, in all sizes but mine.");
    putUp(room, Furniture::CRATES, {.wall = 7, .at = 23000});
    // The telephone at which Tobrin stands: its receiver is in his hand
    constexpr Finish PHONE_BOX = {.color = color(58, 62, 66), .gloss = 0.2f},
                     KEYS = {.color = color(190, 184, 166)};
    // The box is 140 deep with its middle 70 from the north wall, so its back touches the wall.
    // The keys have their middle at 150 and stick out 20 from the box's front.
    room.props.push_back(
        block(-11200, HALL_NORTH - 70, 420, 140, 620, PHONE_BOX, {.above = 780, .blocks = false}));
    room.props.push_back(
        block(-11280, HALL_NORTH - 150, 170, 20, 190, KEYS, {.above = 1010, .blocks = false}));
    // Two things to read
    const Finish paper = {
        .pattern = Pattern::PANELS, .color = color(214, 208, 186), .other = color(60, 56, 52), .size = 300};
    // Both panels have a partner in _addActions: this one the caption CAPTION_SCORES at HALL_EAST
    // - 1500, the next one CAPTION_POSTER at RANGE_EAST - 21400. Whoever moves a panel must move
    // its action, too.
    room.panels.push_back(
        {.wall = 11, .at = 1500, .above = 1250, .width = 900, .height = 1000, .finish = paper});
    room.panels.push_back(
        {.wall = 7, .at = 21400, .above = 1250, .width = 700, .height = 900, .finish = paper});
}

void _addViews(RoomPlan& room) {
    // Heights are negative upwards here. The boundaries below switch among four of these views;
    // VIEW_OPENING belongs to entry 7 in _gallery.
    room.views = {
        {.number = VIEW_OPENING, .from = {-9600, -3500, 6100}, .at = {-3500, -600, 1700}, .zoom = 200},
        {.number = VIEW_HALL_EAST, .from = {-15306, -2198, 3999}, .at = {-12815, -883, 2968}, .zoom = 200},
        {.number = VIEW_HALL_WEST, .from = {-10610, -1481, 3182}, .at = {-13539, -960, 2796}, .zoom = 180},
        {.number = VIEW_BOTH, .from = {-8900, -1700, 3300}, .at = {-8900, -1000, 1300}, .zoom = 200},
        {.number = VIEW_TOBRIN, .from = {-8300, -1650, 2400}, .at = {-9500, -1350, 1300}, .zoom = 300},
        {.number = VIEW_KESRA, .from = {-9400, -1700, 1750}, .at = {-8300, -1350, 1300}, .zoom = 230},
        {.number = VIEW_RETURN, .from = {-3087, -3651, 2248}, .at = {-5493, -1887, 2564}, .zoom = 230},
        {.number = VIEW_BOARD, .from = {2700, -1500, 3000}, .at = {6000, -600, 3000}, .zoom = 260},
        {.number = VIEW_PHONE, .from = {-12900, -1650, 3500}, .at = {-11250, -1200, 4750}, .zoom = 270},
        {.number = VIEW_HALL_BOTH, .from = {-12600, -1700, 400}, .at = {-12600, -1000, 2600}, .zoom = 220},
        {.number = VIEW_HALL_KESRA, .from = {-12000, -1650, 2200}, .at = {-13200, -1350, 2600}, .zoom = 250},
        {.number = VIEW_RANGE, .from = {-9750, -3300, 3000}, .at = {-1900, -400, 3000}, .zoom = 240},
    };
    constexpr float HALLS_MIDDLE = -13100, IN_RANGE = -5900;
    // The lines run from south to north, so left is the western side. A hall camera looks at its
    // half from the other one: west of x -13100, VIEW_HALL_WEST looks from x -10610 towards
    // -13539. The views of the doors in _gallery follow the same sides, as VIEW_RETURN does for
    // the door at RANGE_WEST, and have to change along with these lines.
    room.boundaries = {
        {.from = {HALLS_MIDDLE, SOUTH},
         .to = {HALLS_MIDDLE, HALL_NORTH},
         .left = VIEW_HALL_WEST,
         .right = VIEW_HALL_EAST},
        {.from = {IN_RANGE, SOUTH}, .to = {IN_RANGE, RANGE_NORTH}, .left = VIEW_RETURN, .right = VIEW_RANGE}};
}

// --- Who is here. The first place belongs to the boards: it only brings what they are made of.

void _addFigures(RoomPlan& room) {
    constexpr u8 BOARDS = 1, TOBRINS = 2;
    // The placements and the resources below name the same two ids, and both lists close with
    // AREA_ENTRY_END. A further figure goes before that row in both.
    room.tables["room/meridane_stage/gMeridaneStageBrinShootingGalleryPlacements"] =
        discRecords<AreaPlacement>({{.entryId = BOARDS, .variant = MOUNT_ORDER_NONE},
                                    {.entryId = TOBRINS,
                                     .x = static_cast<s16>(TOBRIN_AT.x),
                                     .z = static_cast<s16>(TOBRIN_AT.z),
                                     .yaw = FACING_EAST},
                                    {.entryId = AREA_ENTRY_END}});
    room.tables["room/brin_shooting_gallery/_gBrinShootingGalleryVariant1Resources"] =
        discRecords<AreaResource>({{.entryId = BOARDS}, {.entryId = TOBRINS}, {.entryId = AREA_ENTRY_END}});
}

void _addActions(RoomPlan& room) {
    // These numbers travel as parameter0 of the room's actions, so a new one in the middle would
    // renumber those behind it.
    enum Action : u8 { ACTION_COURSE_MENU = 1, ACTION_TALK, ACTION_TRAINING_POINT, ACTION_STORY };
    const float counter = (COUNTER_SOUTH + COUNTER_NORTH) / 2;
    // Each area is given by its middle and its full size. The first story strip covers x -13350 to
    // -12850 over the hall's whole depth, the second x -13100 to -10300 at z 2300 to 2700. They
    // overlap, so there is no way between them, and both send the same ACTION_STORY. The training
    // point ends 200 short of each rail's middle.
    room.actions = {
        {.middle = {-8900, counter},
         .width = 2000,
         .depth = 2800,
         .control = DIRECTION_ACTION_ROOM,
         .parameter0 = ACTION_COURSE_MENU},
        {.middle = {HALL_EAST - 550, counter},
         .width = 900,
         .depth = 1300,
         .control = DIRECTION_ACTION_ROOM,
         .parameter0 = ACTION_TALK,
         .facing = FACING_EAST},
        {.middle = {(FIRST_RAIL + SECOND_RAIL) / 2, (SOUTH + RANGE_NORTH) / 2},
         .width = SECOND_RAIL - FIRST_RAIL - 400,
         .depth = RANGE_NORTH - SOUTH,
         .control = DIRECTION_ACTION_ROOM,
         .parameter0 = ACTION_TRAINING_POINT},
        {.middle = {HALL_EAST - 1500, SOUTH + 600},
         .width = 1000,
         .depth = 1000,
         .control = DIRECTION_ACTION_CAPTION,
         .parameter0 = CAPTION_SCORES,
         .parameter1 = TO_ROOM,
         .facing = FACING_SOUTH},
        {.middle = {RANGE_EAST - 21400, SOUTH + 600},
         .width = 900,
         .depth = 1000,
         .control = DIRECTION_ACTION_CAPTION,
         .parameter0 = CAPTION_POSTER,
         .parameter1 = TO_ROOM,
         .facing = FACING_SOUTH},
        // From wall to wall, so that she can't pass by
        {.middle = {-13100, (SOUTH + HALL_NORTH) / 2},
         .width = 500,
         .depth = HALL_NORTH - SOUTH,
         .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
         .parameter0 = ACTION_STORY},
        // Nor get to the window before it
        {.middle = {-11700, 2500},
         .width = 2800,
         .depth = 400,
         .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
         .parameter0 = ACTION_STORY},
    };
}

// Builds one plan, which the helpers extend in turn. Props and panels are appended, but views,
// boundaries and actions are assigned as whole lists, so anything added to those must come after
// _addViews or _addActions, or it is lost.
RoomPlan _gallery() {
    RoomPlan room = {.stage = STAGE_MERIDANE, .area = area::BrinShootingGallery};
    addGround(room);
    room.spritesAt = {384, 256}; // between the clock's digits and the marks of shots
    room.spritesWidth = 192;
    // Entries 5 and 6 are the two ends of one passage within this area: the hall's door leads to 6
    // and the range's door back to 5. So `toEntry` of one has to equal `entry` of the other.
    room.doors = {
        {.wall = 0,
         .at = 2900,
         .entry = 1,
         .toArea = area::BrinParking,
         .toEntry = 1,
         .view = VIEW_HALL_WEST},
        {.wall = 2,
         .at = 1400,
         .entry = 5,
         .toArea = area::BrinShootingGallery,
         .toEntry = 6,
         .view = VIEW_HALL_EAST},
        {.wall = 4,
         .at = 1900,
         .entry = 6,
         .toArea = area::BrinShootingGallery,
         .toEntry = 5,
         .view = VIEW_RETURN},
    };
    // An entry without a door; its number must differ from the doors' 1, 5 and 6.
    room.entries = {{.number = 7, .at = SHE_ASKS_AT, .yaw = TO_TOBRIN, .view = VIEW_OPENING}};
    _addRangeLights(room);
    _addBarriers(room);
    addScenes(room); // first, since its captions have numbers
    _furnish(room);
    _addViews(room);
    _addFigures(room);
    _addActions(room);
    room.captionFiles[1] = galleryCourseCaptions();
    addGalleryWaves(room);
    room.hints = {{OBJECTIVE_BRIN_SHOOTING_GALLERY_START,
                   "Train with Tobrin at the counter, or leave\nby the door beside him."},
                  {OBJECTIVE_BRIN_SHOOTING_GALLERY_BRIEFED,
                   "See Pell behind the car park's shutter. Then\nTobrin drives you to the tower."}};
    return room;
}
const RoomContent _gGallery(_gallery);

} // namespace

// Gives the room its shell, its lamps and its fixed props, but no doors, people or actions;
// _gallery adds those afterwards.
void gallery_plan::addGround(RoomPlan& room) {
    // Corners and walls are counted together from 0, each wall running from its corner to the
    // next: wall 0 goes north along HALL_WEST, wall 7 goes west from RANGE_EAST. Walls 3 and 9 are
    // the sides of the opening in which the counter stands. Doors, furniture and panels use these
    // numbers, so a corner put in between shifts the walls behind it.
    room.outline = {{HALL_WEST, SOUTH},          {HALL_WEST, HALL_NORTH},     {HALL_EAST, HALL_NORTH},
                    {HALL_EAST, COUNTER_NORTH},  {RANGE_WEST, COUNTER_NORTH}, {RANGE_WEST, RANGE_NORTH},
                    {RANGE_EAST, RANGE_NORTH},   {RANGE_EAST, SOUTH},         {RANGE_WEST, SOUTH},
                    {RANGE_WEST, COUNTER_SOUTH}, {HALL_EAST, COUNTER_SOUTH},  {HALL_EAST, SOUTH}};
    room.height = HEIGHT;
    room.floor = SMOOTH_FLOOR;
    room.walls = CONCRETE;
    room.ceiling = {.color = color(88, 90, 92)};
    room.wainscot = 1100;
    room.wainscotFinish = PAINTED_STEEL;
    _addLamps(room);
    _addRails(room);
}
