// One long room with three windows and a roof full of holes, and behind a wall with a gap in it another one,
// from which the ways of the town lead in.
#include "discmake/content/rooms/saltreach_dilapidated_house/dilapidated_house_plan.h"

#include "discmake/content/rooms/kit/usual_rows.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"

#include <cmath>

namespace {

using namespace house_plan;

constexpr Finish BOARDS = {
    .pattern = Pattern::PLANKS, .color = color(108, 88, 66), .other = color(62, 48, 36), .size = 420};
constexpr Finish PLASTER = {
    .pattern = Pattern::PANELS, .color = color(138, 124, 98), .other = color(96, 82, 64), .size = 1500};
constexpr Finish BEAM = {.color = color(74, 56, 40)};
constexpr Finish RUBBLE = {
    .pattern = Pattern::BRICKS, .color = color(118, 92, 72), .other = color(84, 64, 50)};
constexpr Finish CRATE = {
    .pattern = Pattern::PLANKS, .color = color(128, 98, 64), .other = color(74, 56, 38), .size = 180};

// The point is the middle of the block. Without a style it stands on the floor and is in the way;
// what hangs overhead or is just for the eye passes blocks = false.
void _add(RoomPlan& room, PlanPoint at, float width, float depth, float height, const Finish& finish,
          PropStyle style = {}) {
    room.props.push_back(block(at.x, at.z, width, depth, height, finish, style));
}

struct Hole {
    PlanPoint at;
    float radius;
};
constexpr Hole HOLES[] = {{{-5400, 700}, 240}, {{-2900, 420}, 330}, {{-2350, 820}, 190},
                          {{-700, 760}, 260},  {{950, -350}, 210},  {{-1300, -2300}, 170}};

// Gets the sky's finish and uses its second colour. The holes are not cut out: they are thin
// glowing discs from 2888 to 2898, just under the ceiling at 2900, so that the planks don't cover
// them.
void _addRoof(RoomPlan& room, const Finish& weather) {
    const Finish sky = {.pattern = Pattern::GLOW, .color = weather.other};
    for (const float x : {-5200.0f, -2800.0f, -1300.0f, 300.0f}) {
        _add(room, {x, (SOUTH + NORTH) / 2}, 130, NORTH - SOUTH, 170, BEAM,
             {.above = HEIGHT - 175, .blocks = false});
    }
    for (const Hole& hole : HOLES) {
        room.props.push_back(
            pillar(hole.at.x, hole.at.z, hole.radius, 10, sky, {.above = HEIGHT - 12, .blocks = false}));
    }
}

/// Where the plaster has come off, and sand that the wind brings.
void _addDecay(RoomPlan& room) {
    constexpr Finish BRICKS = {
        .pattern = Pattern::BRICKS, .color = color(146, 98, 72), .other = color(92, 66, 52), .size = 220};
    constexpr Finish DRIFT = {
        .pattern = Pattern::SAND, .color = color(176, 140, 94), .other = color(150, 116, 76)};
    // Places are measured along a wall from its first corner in room.outline. Wall 3 begins at
    // EAST, so 3100 means x = -1400, and that patch reaches from -1850 to -950, between two
    // windows. Patches moved along this wall have to keep clear of the windows.
    const struct {
        u32 wall;
        float at, above, width, height;
    } patches[] = {{0, 1500, 300, 900, 760}, {1, 2700, 1300, 1100, 900}, {1, 5300, 120, 1300, 700},
                   {1, 5800, 700, 700, 500}, {2, 3300, 900, 900, 1200},  {2, 3650, 300, 500, 700},
                   {3, 3100, 200, 900, 520}, {3, 5500, 1500, 620, 800},  {3, 5650, 900, 420, 700}};
    for (const auto& patch : patches) {
        room.panels.push_back({.wall = patch.wall,
                               .at = patch.at,
                               .above = patch.above,
                               .width = patch.width,
                               .height = patch.height,
                               .finish = BRICKS,
                               .frame = 0,
                               .depth = 6});
    }
    // The same x as the windows in room(). The drifts are 22 and 14 high and don't block, so she
    // can walk across them.
    for (const float x : {-5000.0f, -2500.0f, 0.0f}) {
        room.props.push_back(pillar(x, SOUTH + 60, 640, 22, DRIFT, {.blocks = false}));
        room.props.push_back(pillar(x + 260, SOUTH + 330, 420, 14, DRIFT, {.blocks = false}));
    }
}

/// Along the walls: a golem has to get round.
void _addLitter(RoomPlan& room) {
    _add(room, {-1700, 1450}, 1100, 300, 380, RUBBLE);
    _add(room, {-2500, 1500}, 500, 260, 620, RUBBLE, {.yaw = 200});
    _add(room, {-1500, 1380}, 420, 260, 560, RUBBLE, {.yaw = -140});
    _add(room, {-3550, 1420}, 700, 420, 300, RUBBLE, {.yaw = 60});
    _add(room, {-4450, 1450}, 620, 420, 470, CRATE);
    _add(room, {-5900, -2700}, 520, 460, 420, CRATE, {.yaw = 110});
    // Floorboards that somebody has stacked
    for (s32 i = 0; i != 4; i++) {
        // The boards are 60 thick and lie 65 apart in height, so their faces never coincide. The
        // lowest one blocks for the whole stack.
        const float higher = static_cast<float>(i);
        _add(room, {1450, -1900 + 30 * higher}, 300, 1500, 60, BOARDS,
             {.above = 65 * higher, .yaw = i % 2 ? 12 : -10, .blocks = i == 0});
    }
}

} // namespace

// Builds the chair around one point. The parts one sees don't block; a single unseen block of the
// seat's size, added last, does it for them, so that there is one plain shape to walk round.
void house_plan::addChair(RoomPlan& room, PlanPoint at, s32 yaw) {
    constexpr Finish WOOD = {.color = color(126, 84, 52), .gloss = 0.1f};
    constexpr float SEAT = 470, HALF = 210;
    const float sine = std::sin(yawRadians(yaw)), cosine = std::cos(yawRadians(yaw));
    // Turns an offset from the chair's middle. After a quarter turn (sine 1, cosine 0) the back,
    // at z = 185, comes to x = 185. This moves the middles of the parts but doesn't turn them, so
    // they are given the yaw as well.
    const auto place = [&](float x, float z) {
        return PlanPoint{at.x + x * cosine + z * sine, at.z - x * sine + z * cosine};
    };
    _add(room, at, 2 * HALF, 2 * HALF, 45, WOOD, {.above = SEAT, .yaw = yaw, .blocks = false});
    for (const float x : {-HALF + 25, HALF - 25}) {
        _add(room, place(x, -HALF + 25), 45, 45, SEAT, WOOD, {.yaw = yaw, .blocks = false});
        // The back legs go on past the seat as posts. The highest slat, 960 + 60, ends level with
        // them at 1020.
        _add(room, place(x, HALF - 25), 45, 45, 1020, WOOD, {.yaw = yaw, .blocks = false});
    }
    for (const float above : {640.0f, 820.0f, 960.0f}) {
        _add(room, place(0, HALF - 25), 2 * HALF - 60, 25, 60, WOOD,
             {.above = above, .yaw = yaw, .blocks = false});
    }
    // She goes round it.
    _add(room, at, 2 * HALF, 2 * HALF, SEAT, WOOD, {.yaw = yaw, .isSeen = false});
}

CaptionText house_plan::kesra(std::string_view text, u8 frames, u8 view) {
    // Frames of 0 mean a line outside a scene, without a cue. The u8{0} keeps the choice a u8;
    // with a plain 0 it would become an int.
    return kesraSays(text, {.cue = frames ? CUE : u8{0}, .view = view, .minFrames = frames});
}

RoomPlan house_plan::room(u8 stage, const Weather& weather) {
    RoomPlan room = {.stage = stage, .area = area::SaltreachDilapidatedHouse};
    // The order of the corners numbers the walls: 0 is west, 1 north, 2 east and 3 south. Doors,
    // windows and patches rely on it, as does the night's red roof.
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.height = HEIGHT;
    room.floor = BOARDS;
    room.steps = STEPS_ON_BOARDS;
    room.walls = PLASTER;
    room.ceiling = {
        .pattern = Pattern::PLANKS, .color = color(86, 70, 54), .other = color(48, 38, 30), .size = 300};
    room.ambient = weather.ambient;
    // Wall 0 runs northwards, so 3500 is z = 470; wall 2 runs southwards, so 1500 is z = 200.
    room.doors = {{.wall = 0,
                   .at = 3500,
                   .entry = 1,
                   .toArea = area::SaltreachWarehouse,
                   .toEntry = 2,
                   .view = VIEW_WEST},
                  {.wall = 2,
                   .at = 1500,
                   .entry = 3,
                   .toArea = area::SaltreachBackStreet,
                   .toEntry = 3,
                   .view = VIEW_EAST,
                   .mapFlagId = GAME_FLAG_MAP_MARK_BACK_STREET_HOUSE}};
    // Their light falls on the floor of the long room.
    for (const float x : {-5000.0f, -2500.0f, 0.0f}) {
        // Wall 3 is measured from EAST, hence EAST - x: the window at x = -5000 is at 6700. The
        // sky's finish on these panels is also what the night's movie looks for.
        room.panels.push_back(
            {.wall = 3, .at = EAST - x, .above = 1030, .width = 1000, .height = 1220, .finish = weather.sky});
        addLight(room, {x - 300, SOUTH + 1700}, 1300, weather.light, weather.power, 1200, 5600);
    }
    // Reaches from GAP_NORTH to NORTH, 3150 long around z = 125. The occluder below follows the
    // same line and has to move with it.
    _add(room, {WALL, (GAP_NORTH + NORTH) / 2}, 180, NORTH - GAP_NORTH, HEIGHT, PLASTER);
    _addRoof(room, weather.sky);
    _addLitter(room);
    _addDecay(room);
    room.occluders = {{.from = {WALL, GAP_NORTH}, .to = {WALL, NORTH}}};
    room.views = {
        {.number = VIEW_WEST, .from = {-4080, -1650, -3540}, .at = {-5143, -288, -973}, .zoom = 212},
        {.number = VIEW_MIDDLE, .from = {1400, -2500, 1400}, .at = {-2300, -500, -1200}, .zoom = 185},
        {.number = VIEW_EAST, .from = {-2900, -2600, 1300}, .at = {900, -500, -1100}, .zoom = 190},
    };
    // The first line spans just the gap, since the wall shuts off the rest.
    room.boundaries = {
        {.from = {WALL, SOUTH}, .to = {WALL, GAP_NORTH}, .left = VIEW_WEST, .right = VIEW_MIDDLE},
        {.from = {EAST_ROOM, SOUTH}, .to = {EAST_ROOM, NORTH}, .left = VIEW_MIDDLE, .right = VIEW_EAST},
    };
    return room;
}
