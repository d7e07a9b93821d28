// The court of the great fountain, between the hallway, the patio and the forked road. Its rim can be
// climbed.
#include "discmake/content/content.h"
#include "discmake/content/pictures/effect_patch.h"
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/pictures/texel_page.h"
#include "discmake/content/rooms/fountain/fountain_plan.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/looks/meridane_finishes.h"
#include "discmake/content/rooms/kit/room_placements.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/room_film.h"
#include "gameplay/areas/room.h"
#include "gameplay/items/item_ids.h"
#include "main/models/angles.h"
#include "stages/meridane/meridane_areas.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

// RIM_X is the axis on which the basin, the bowls, the drops and two of the lamps are built.
// _gMeridaneFountainSprayOffset at the end of _fountain repeats it, and BOWL_Z too, as plain
// numbers, so whoever moves the fountain must change those as well.
constexpr float RIM_X = 2599, RIM_Z = -6100; // where the climb ends
constexpr float BOWL_Z = -7350;
constexpr s32 RIM_ACTION = 5;
// Also the position of the rim's text in room.captions, counted from 0, so the two change
// together.
constexpr u8 COMMAND_RIM = 4;
// The outline in _fountain repeats this number. Places along the eastern wall are counted from
// here southward.
constexpr float FIRST_Z = -600; // of the north wall

constexpr Finish SANDSTONE = {
    .pattern = Pattern::TILES, .color = color(168, 148, 116), .other = color(96, 82, 62), .size = 620};
constexpr Finish POOL = {
    .pattern = Pattern::WATER, .color = color(30, 78, 84), .other = color(16, 44, 56), .gloss = 0.85f};

// The basin reaches from z -5800 to the south, between the two garden beds. Its pieces overlap a
// little in height so that no gap shows: the stem ends at 800 but the lower bowl begins at 760,
// and its water begins at 862, under the bowl's edge at 870.
void _addBasin(RoomPlan& room) {
    const auto add = [&room](const PlanProp& prop) { room.props.push_back(prop); };
    add(block(RIM_X, RIM_Z, 3400, 600, 200, WHITE_MARBLE, {.surface = 5}));
    // The water lies 80 below the top of the rim and begins at z -6400, where the rim's block
    // ends. It does not block; the unseen block after it does that, and begins 50 farther back to
    // leave the whole rim free to stand on.
    add(block(RIM_X, -7250, 3400, 1700, 120, POOL, {.blocks = false}));
    // Nobody wades.
    add(block(RIM_X, -7350, 3400, 1800, 2600, POOL, {.isSeen = false}));
    for (const float side : {-1.0f, 1.0f}) {
        add(block(RIM_X + side * 1820, -7100, 240, 2600, 420, GREEN_MARBLE));
        add(pillar(RIM_X + side * 1820, -5950, 190, 760, WHITE_MARBLE));
        add(globe(RIM_X + side * 1820, -5950, 150, LAMPLIGHT, {.above = 900}));
    }
    // From here on nothing blocks, as the bowls stand wholly within the unseen block: the widest
    // has a radius of 820, which reaches from z -8170 to -6530, and the block goes from -8250 to
    // -6450.
    add(pillar(RIM_X, BOWL_Z, 190, 800, WHITE_MARBLE, {.blocks = false}));
    add(pillar(RIM_X, BOWL_Z, 820, 110, WHITE_MARBLE, {.above = 760, .blocks = false}));
    add(pillar(RIM_X, BOWL_Z, 740, 14, POOL, {.above = 862, .blocks = false}));
    add(pillar(RIM_X, BOWL_Z, 110, 620, WHITE_MARBLE, {.above = 870, .blocks = false}));
    add(pillar(RIM_X, BOWL_Z, 430, 90, WHITE_MARBLE, {.above = 1450, .blocks = false}));
    add(globe(RIM_X, BOWL_Z, 130, BRASS, {.above = 1640}));
}

// --- The water that falls from the bowls

constexpr Finish DROPS = {.color = color(214, 236, 240), .gloss = 0.6f};
// One step moves the water by a quarter of the distance between two drops, 60 of 240. After four
// steps the pattern is that of step 0, so the film can repeat without a jump.
constexpr s32 FILM_STEPS = 4; // then the drops are where others were

struct Bowl {
    float radius, above, below; // its edge, and where the water ends
    s32 threads;
};
// Both follow from _addBasin. The radii are 15 more than those of the bowls, 820 and 430, so the
// threads run just outside the edges. The lower water ends at 120, the surface of the basin, and
// the upper at 870, the top of the lower bowl.
constexpr Bowl _gBowls[] = {{835, 850, 120, 26}, {445, 1520, 870, 14}};

// Builds the falling water as upright pillars, in threads spread evenly round the edge of each
// bowl. The same step gives the same drops, which the room as first drawn and the film both rely
// on.
void _addDrops(RoomPlan& room, s32 step) {
    constexpr float APART = 240, LENGTH = 150;
    for (const Bowl& bowl : _gBowls) {
        for (s32 thread = 0; thread != bowl.threads; thread++) {
            const float angle = radians(360) * static_cast<float>(thread) / static_cast<float>(bowl.threads);
            // The 7 and the 10 have no common divisor, so ten neighbouring threads start at ten
            // different heights and the drops form no rings. Thread 1 in step 1 is ahead by 240 *
            // (0.7 + 0.25) = 228; in step 2 it is 288, which fmod brings back to 48: a new drop
            // has come in at the top.
            const float ahead =
                APART * (static_cast<float>(thread * 7 % 10) / 10 + static_cast<float>(step) / FILM_STEPS);
            // Here `fallen` is how far the top of a drop is below the start, so a drop stays until
            // its top reaches the water. In the lower bowl's thread with 228 there are drops at
            // 228, 468 and 708, as the way is 850 - 120 = 730 long.
            for (float fallen = std::fmod(ahead, APART); fallen < bowl.above - bowl.below; fallen += APART) {
                // A pillar is placed by its lower end, hence the LENGTH taken off; that end may
                // sink below the surface. The drops belong to the first state alone, because in
                // the second the fountain stands still.
                room.props.push_back(pillar(
                    RIM_X + bowl.radius * std::sin(angle), BOWL_Z + bowl.radius * std::cos(angle), 16, LENGTH,
                    DROPS, {.above = bowl.above - fallen - LENGTH, .blocks = false, .states = inStates(1)}));
            }
        }
    }
}

// Sets the water of an already furnished room to another step. It first takes out the drops that
// _fountain or an earlier picture put in, or they would pile up.
void _letFall(RoomPlan& room, s32 picture) {
    // Drops are known by their color alone. No other prop of this room may have exactly that
    // color, or it would vanish from the film.
    std::erase_if(room.props, [](const PlanProp& prop) { return prop.solid.finish.color == DROPS.color; });
    _addDrops(room, picture);
}

/// The part of the picture in which it falls. In two views it is a texture: there other things stand before
/// it.
struct WaterFilm {
    // The view as numbered in the first state; the second has other numbers and no falling water.
    u8 view;
    u16 x, y, width, height;
    bool isTexture = false;
};
// The position of a row is the NUMBER of the templates below, so a new row also needs its own
// entry in _gWater. The rectangles are cut from the full picture of the view and must hold all the
// moving water that is to be seen there.
constexpr WaterFilm _gFilms[] = {{3, 272, 128, 48, 112, true},
                                 {4, 128, 64, 96, 112},
                                 {5, 0, 162, 112, 80, true},
                                 {6, 48, 64, 112, 112},
                                 {7, 128, 80, 64, 64}};

// Gives one frame of a film: the whole view is taken from the RoomFilm, then the rectangle is cut
// out row by row. The result has width times height pixels.
template <size_t NUMBER> std::vector<u16> _paintWater(s32 frame) {
    constexpr const WaterFilm& PART = _gFilms[NUMBER];
    // Being static in a template, there is one film for each NUMBER, made at the first call and
    // kept for the later frames. The view in the name keeps the five apart.
    static const RoomFilm film("meridane_fountain_water_" + std::to_string(PART.view),
                               {1, 8, PART.view, FILM_STEPS}, _letFall);
    const std::vector<u16> picture = film.picture(frame);
    std::vector<u16> pixels;
    for (s32 row = 0; row != PART.height; row++) {
        // Pictures are stored row after row, so a row begins at its number times SCENERY_WIDTH. A
        // rectangle that reaches below the picture gets the last row again instead of reading past
        // the end; the one of view 5 goes farthest down, to 162 + 80 = 242.
        const s32 from = std::min(PART.y + row, SCENERY_HEIGHT - 1) * SCENERY_WIDTH + PART.x;
        pixels.insert(pixels.end(), picture.begin() + from, picture.begin() + from + PART.width);
    }
    return pixels;
}

// As the row is a template argument, each film has a painter function of its own that needs
// nothing but the frame. A film that is no texture goes to the place it was cut from; one that is
// a texture goes to 512, 256, which views 3 and 5 share.
template <size_t NUMBER> RoomMovieSource _waterMovie() {
    constexpr const WaterFilm& PART = _gFilms[NUMBER];
    return {.archive = 1,
            .folder = 801,
            .view = PART.view,
            .make =
                [] {
                    return MovieSource{PART.width, PART.height, 256, _paintWater<NUMBER>, nullptr};
                },
            .isOfView = true,
            .repeats = true,
            .x = PART.isTexture ? u16{512} : PART.x,
            .y = PART.isTexture ? u16{256} : PART.y};
}
const RoomMovieContent _gWater[] = {RoomMovieContent(_waterMovie<0>()), RoomMovieContent(_waterMovie<1>()),
                                    RoomMovieContent(_waterMovie<2>()), RoomMovieContent(_waterMovie<3>()),
                                    RoomMovieContent(_waterMovie<4>())};

// --- The court

/// Beyond the eastern wall lies a terrace. A shutter keeps it out until the security room raises it; then the
/// fountain has no power.
void _addTerrace(RoomPlan& room) {
    using namespace fountain_plan;
    constexpr Finish PARAPET = {.pattern = Pattern::GLOW, .color = color(22, 24, 30)};
    // The lambda raises this before each panel, so the four get the depths 44, 48, 52 and 56. With
    // equal depths, the panels of the second state would lie in one plane where they overlap; the
    // order of the calls therefore matters.
    float depth = 40;
    const auto add = [&](float above, float height, const Finish& finish, PlanStates states) {
        // `at` is the distance from the wall's northern end to the middle of the terrace.
        room.panels.push_back({.wall = TERRACE_WALL,
                               .at = FIRST_Z - TERRACE.z,
                               .above = above,
                               .width = TERRACE_WIDTH,
                               .height = height,
                               .finish = finish,
                               .frame = 110,
                               .frameFinish = SHUTTER_FRAME,
                               .depth = depth += 4,
                               .states = states});
    };
    add(0, TERRACE_HEIGHT, ROLLING_SHUTTER, inStates(1));
    add(0, TERRACE_HEIGHT, NIGHT_PANE, inStates(2));
    add(0, 620, PARAPET, inStates(2));
    // The raised shutter: its lowest 170 still hang at the top of the opening.
    add(TERRACE_HEIGHT - 170, 170, ROLLING_SHUTTER, inStates(2));
}

/// Banners along the north wall, each above a bench.
void _addBanners(RoomPlan& room) {
    constexpr Finish CLOTH = {
        .pattern = Pattern::CARPET, .color = color(104, 24, 30), .other = color(196, 160, 90), .size = 620};
    // Distances along the north wall from its western corner at x -1400. The gap between 400 and
    // 3700 leaves room for the door to the patio at 2000.
    for (const float at : {400.0f, 3700.0f, 5200.0f, 6700.0f}) {
        room.panels.push_back(
            {.wall = 1, .at = at, .above = 1500, .width = 760, .height = 2300, .finish = CLOTH, .frame = 0});
        room.panels.push_back(
            {.wall = 1, .at = at, .above = 3800, .width = 900, .height = 60, .finish = BRASS, .frame = 0});
        // The first banner, west of the door, gets no bench. The others have theirs at x 2300,
        // 3800 and 5300.
        if (at > 3000) {
            const float x = at - 1400;
            room.props.push_back(block(x, -840, 1150, 400, 90, WHITE_MARBLE, {.above = 360}));
            room.props.push_back(block(x, -800, 900, 260, 360, GREEN_MARBLE));
        }
    }
}

// The middles of the three benches in _addBanners. _fountain uses the same points for the things
// to be found, so moving one here moves the luggage together with what it holds.
constexpr PlanPoint RUCKSACK = {2300, -840}, TOOLBAG = {3800, -840}, COAT = {5300, -840};

// The top of a bench: its slab begins at 360 and is 90 thick.
constexpr float SEAT = 450;

/// On the benches lies what the guests have left.
void _addLuggage(RoomPlan& room) {
    constexpr Finish CANVAS = {.color = color(92, 84, 54)}, BLUE = {.color = color(38, 52, 96)},
                     WOOL = {.color = color(60, 44, 40)};
    addBox(room, RUCKSACK, 330, 230, SEAT, 400, CANVAS);
    // A pocket on the side toward the room. It begins 15 inside the sack and so leaves no gap.
    addBox(room, {RUCKSACK.x, RUCKSACK.z - 130}, 230, 60, SEAT + 40, 190, CANVAS);
    addBox(room, TOOLBAG, 480, 220, SEAT, 210, BLUE);
    addBox(room, TOOLBAG, 200, 40, SEAT + 210, 70, BLUE);
    addBox(room, COAT, 620, 340, SEAT, 70, WOOL);
    // The part of the coat that hangs over the front edge of the bench, which is at z -1040. It
    // reaches from 190 up to 520, level with the top of the part that lies on the seat.
    addBox(room, {COAT.x + 60, COAT.z - 200}, 380, 50, SEAT - 260, 330, WOOL);
}

/// Hangs beside the way to the basin, at the edge of what one sees from the north wall. It is too high to
/// hide anybody from the other two views.
void _addLantern(RoomPlan& room) {
    constexpr float X = 3700, Z = -2300;
    constexpr Finish SHADE = {.pattern = Pattern::PANELS,
                              .color = color(186, 150, 92),
                              .other = color(92, 58, 36),
                              .size = 170,
                              .gloss = 0.3f};
    // The rod ends at 2600 + 2100 = 4700, the height of the room, and must be changed with it. Its
    // lower end is 10 inside the shade.
    room.props.push_back(pillar(X, Z, 14, 2100, WHITE_MARBLE, {.above = 2600, .blocks = false}));
    room.props.push_back(block(X, Z, 250, 250, 250, SHADE, {.above = 2360, .blocks = false}));
    room.props.push_back(globe(X, Z, 112, LAMPLIGHT, {.above = 2190}));
}

/// Beds with trees on both sides of the basin, and half columns along the walls.
void _addGarden(RoomPlan& room) {
    // The beds fill the corners from the side walls to x 600 and from x 4600, as far north as the
    // basin does.
    for (const float x : {-400.0f, 5600.0f}) {
        room.props.push_back(block(x, -7100, 2000, 2600, 480, GREEN_MARBLE));
        room.props.push_back(block(x, -7100, 1800, 2400, 240, FOLIAGE, {.above = 470, .blocks = false}));
        for (const float z : {-6500.0f, -7700.0f}) {
            room.props.push_back(pillar(x, z, 80, 1600, DARK_WOOD, {.above = 480, .blocks = false}));
            room.props.push_back(globe(x, z, 560, FOLIAGE, {.above = 2400}));
            room.props.push_back(globe(x + 330, z + 200, 400, FOLIAGE, {.above = 2050}));
            room.props.push_back(globe(x - 300, z - 160, 420, FOLIAGE, {.above = 2850}));
        }
    }
    for (const float z : {-1500.0f, -3700.0f, -5600.0f}) {
        // The middles are 70 inside the room and the radius is 300, so a little more than half of
        // each column shows. The height is again that of the room.
        for (const float x : {-1330.0f, 6530.0f}) {
            room.props.push_back(pillar(x, z, 300, 4700, WHITE_MARBLE));
            room.props.push_back(block(x, z, 760, 760, 260, GREEN_MARBLE));
            room.props.push_back(block(x, z, 760, 760, 200, SANDSTONE, {.above = 4350, .blocks = false}));
        }
    }
}

/// Mossbacks between the doors; later they are others.
void _addCreatures(RoomPlan& room) {
    const std::vector<AreaPlacement> places = {{.x = 1300, .z = -2500, .yaw = 1100},
                                               {.x = 2700, .z = -4300, .yaw = 500}};
    placeInCity(room, "meridane_fountain", "Fountain", 2,
                {{{.fileNumber = 11, .fileGroupIndex = 2}, places}});
    // The reward names variant 2, the number given to the first placement; the later creatures
    // stand in the same places but get no reward here.
    room.rewards = {{.variant = 2,
                     .items = {INVENTORY_ITEM_9MM_PB, INVENTORY_ITEM_COLA},
                     .forMedicineWheel = INVENTORY_ITEM_RECOVERY_1}};
    placeInCity(room, "meridane_fountain", "Fountain", 7, {{{.fileNumber = 11}, places}});
}

/// Of the basin one sees more from the east, the middle and the west; the last four are for those who stop to
/// look.
void _addViews(RoomPlan& room) {
    // The numbers must run from 1 to 9 without a gap, in whatever order, as they are used below to
    // look up the later ones.
    room.views = {
        {.number = 1, .from = {1300, -3000, -6500}, .at = {4500, -700, -2400}, .zoom = 175},
        {.number = 3, .from = {-1023, -2714, -1478}, .at = {6357, -773, -4667}, .zoom = 205},
        {.number = 5, .from = {6001, -3347, -4898}, .at = {-1369, -632, -4998}, .zoom = 205},
        {.number = 7, .from = {2600, -3100, -900}, .at = {2600, -700, -6000}, .zoom = 165},
        {.number = 9, .from = {4600, -3200, -7000}, .at = {1100, -700, -2500}, .zoom = 190},
        {.number = 2, .from = {-700, -1900, -4900}, .at = {3300, -700, -6300}, .zoom = 180},
        {.number = 4, .from = {1300, -1900, -4300}, .at = {2700, -700, -7000}, .zoom = 170},
        {.number = 6, .from = {4700, -1700, -4900}, .at = {1900, -600, -6600}, .zoom = 170},
        {.number = 8, .from = {-900, -2300, -3900}, .at = {3900, -600, -6000}, .zoom = 190},
    };
    // Those of the second state
    constexpr u8 LATER[] = {10, 11, 12, 13, 14, 16, 17, 18, 19};
    // The position is the number in the first state less one: view 1 becomes 10, view 5 becomes 14
    // and view 6 becomes 16, as 15 is left out. The first map is empty because the first state
    // keeps its numbers.
    room.viewMaps = {{}, {std::begin(LATER), std::end(LATER)}};
    // Runs over a copy, since push_back may move the list that is being extended. Both states have
    // the same cameras and differ in number and state alone.
    for (const PlanView& view : std::vector(room.views)) {
        room.views.push_back(view);
        room.views.back().number = LATER[view.number - 1];
        room.views.back().state = 2;
    }
    // North of BAND the floor is split at RIGHT between views 9 and 1; south of it LEFT and RIGHT
    // part views 5, 7 and 3. Left and right are those of somebody walking from `from` to `to`:
    // going north along RIGHT, view 9 is to the west.
    constexpr float WEST = -1400, EAST = 6600, LEFT = 700, RIGHT = 3900, BAND = -3900;
    room.boundaries = {
        {.from = {RIGHT, BAND}, .to = {RIGHT, -600}, .left = 9, .right = 1},
        {.from = {WEST, BAND}, .to = {LEFT, BAND}, .left = 9, .right = 5},
        {.from = {LEFT, BAND}, .to = {RIGHT, BAND}, .left = 9, .right = 7},
        {.from = {RIGHT, BAND}, .to = {EAST, BAND}, .left = 1, .right = 3},
        {.from = {LEFT, -5900}, .to = {LEFT, BAND}, .left = 5, .right = 7},
        {.from = {RIGHT, -5900}, .to = {RIGHT, BAND}, .left = 7, .right = 3},
    };
}

// Puts the room together. The lists of panels, views and captions are assigned as a whole, which
// drops what was in them, so the helpers that append must come after.
RoomPlan _fountain() {
    RoomPlan room = {.stage = STAGE_MERIDANE, .area = area::MeridaneFountain};
    // The order of the corners gives the walls their numbers: 0 is west, 1 north, 2 east and 3
    // south. Places on a wall are counted from its first corner, so the door at 2000 on wall 2 is
    // at z -600 - 2000 = -2600.
    room.outline = {{-1400, -8400}, {-1400, -600}, {6600, -600}, {6600, -8400}};
    room.height = 4700;
    room.floor = {.pattern = Pattern::CHEQUER,
                  .color = color(176, 158, 128),
                  .other = color(116, 72, 54),
                  .size = 800,
                  .gloss = 0.3f};
    room.walls = SANDSTONE;
    room.ceiling = CREAM;
    room.wainscot = 900;
    room.wainscotFinish = GREEN_MARBLE;
    // The view of a door has to be the one whose part of the floor it opens on, by the boundaries
    // in _addViews. The door at 3750 on wall 0 is at z -4650, south of BAND and west of LEFT,
    // which is view 5.
    room.doors = {
        {.wall = 2,
         .at = 2000,
         .entry = 1,
         .toArea = area::MeridaneHallway,
         .toEntry = 1,
         .view = 1,
         .width = 1300},
        {.wall = 1,
         .at = 2000,
         .entry = 2,
         .toArea = area::MeridanePatio,
         .toEntry = 2,
         .view = 9,
         .width = 1300,
         .leaf = ROLLING_SHUTTER,
         .frame = SHUTTER_FRAME},
        {.wall = 0,
         .at = 3750,
         .entry = 3,
         .toArea = area::MeridaneForkedRoad,
         .toEntry = 1,
         .view = 5,
         .width = 1300,
         .leaf = ROLLING_SHUTTER,
         .frame = SHUTTER_FRAME},
    };
    room.panels = {
        {.wall = 3, .at = 4000, .above = 1900, .width = 2600, .height = 2200, .finish = NIGHT_PANE},
        {.wall = 3, .at = 1000, .above = 1900, .width = 1300, .height = 2200, .finish = NIGHT_PANE},
        {.wall = 3, .at = 7000, .above = 1900, .width = 1300, .height = 2200, .finish = NIGHT_PANE},
        {.wall = 0, .at = 5700, .above = 1200, .width = 1300, .height = 2600, .finish = NIGHT_PANE},
    };
    room.lamps = {
        {.x = 700, .z = -2600, .above = 3300, .power = 1.6f, .inner = 900, .outer = 5000, .radius = 200},
        {.x = 4500, .z = -2600, .above = 3300, .power = 1.6f, .inner = 900, .outer = 5000, .radius = 200},
        {.x = RIM_X, .z = -5600, .above = 3500, .power = 1.5f, .inner = 900, .outer = 4800, .radius = 200},
        {.x = RIM_X,
         .z = -8100,
         .above = 700,
         .color = color(120, 220, 230),
         .power = 1.1f,
         .inner = 300,
         .outer = 2600,
         .radius = 0},
    };
    _addBasin(room);
    _addGarden(room);
    _addTerrace(room);
    _addBanners(room);
    _addLuggage(room);
    _addLantern(room);
    _addCreatures(room);
    // Step 0, the first picture of the film, so still picture and film agree at the start.
    _addDrops(room, 0);
    _addViews(room);
    room.entries = {{.number = 5, .at = {850, -5200}, .yaw = 1024, .view = 7}};
    // The strip of floor before the basin, from z -4900 to the front of the rim at -5800.
    const PlanAction rim = {.middle = {RIM_X, -5350},
                            .width = 2600,
                            .depth = 900,
                            .control = DIRECTION_ACTION_CAPTION,
                            .parameter0 = COMMAND_RIM,
                            .parameter1 = TO_ROOM,
                            .facing = 2048,
                            .number = RIM_ACTION};
    // Positions in room.captions, like COMMAND_RIM.
    constexpr u8 COMMAND_SHUTTER = 3, CAPTION_OPEN = 6;
    addLook(room, {fountain_plan::TERRACE.x - 500, fountain_plan::TERRACE.z}, 1000, 1300, COMMAND_SHUTTER,
            FACING_EAST, TO_ROOM);
    room.actions.push_back(rim);
    room.surfaces = {{.name = "DefaultSurfaceProperties"},
                     {.name = "Class2SurfaceProperties", .letsProbesPass = true},
                     {.name = "Class4SurfaceProperties"},
                     {.name = "Class5SurfaceProperties"}};
    room.footsteps = {{"Class4FootstepSounds", STEPS_ON_STONE}, {"Class5FootstepSounds", STEPS_ON_STONE}};
    // The position of an entry is its number, so the empty ones must stay: without them, the texts
    // for the shutter and the rim would slip from 3 and 4.
    room.captions = {
        {},
        {.texts = {{.text = "Onto the patio. Something moves out\nthere, too.", .speaker = CAPTION_KESRA}}},
        {},
        {.texts = {{.text = "A terrace, by the sign. Something scratches at\nthe shutter.",
                    .speaker = CAPTION_KESRA}}},
        {.texts = {{.text = "The rim is low enough to climb.", .speaker = CAPTION_KESRA, .view = 7}}},
        {},
        {},
    };
    say(room, CAPTION_OPEN, "The shutter is up. Now it keeps nobody out.");
    addThings(room, {{7, INVENTORY_ITEM_FLARE, RUCKSACK, "A rucksack. Something rolls in it."},
                     {8, INVENTORY_ITEM_RIFLE_CLIP_HOLDER, TOOLBAG, "A guard's bag, with a part of a rifle."},
                     {9, INVENTORY_ITEM_SKULL_CRYSTAL, COAT, "A coat. There is something in its\npocket."}});

    // A copy, so that place, facing and number stay those of the action with the caption. Only the
    // control differs: this one calls back instead of showing a text.
    PlanAction climb = rim;
    climb.control = DIRECTION_ACTION_CALLBACK;
    const std::string tables = "room/meridane_fountain/";
    room.tables[tables + "_gMeridaneFountainClimbTrigger"] = discRecords(std::vector{roomTrigger(climb)});
    // Height counts downward, so -1900 is above the floor, over the brass globe on top of the
    // fountain.
    room.tables[tables + "_gMeridaneFountainSprayOffset"] = discRecords<SVECTOR>({{2599, -1900, -7350, 0}});
    return room;
}
const RoomContent _gFountain(_fountain);

// --- The spray over the bowls

constexpr s32 SPRAY_U = 80, SPRAY_SIDE = 40; // texels

/// Rises in the middle and falls to both sides; from 0 to 1.
float _spray(const ArtPoint& at) {
    // Here y grows downward and the middle of the cell is 0, 0.
    const float x = at.x, y = at.y;
    const float aside = std::abs(x);
    const float jet = std::exp(-160 * x * x) * (0.7f - 0.3f * y);
    // The water's way is y = 2.1 * aside² - 0.85: it starts at -0.85 in the middle and has come
    // down to -0.325 at 0.5 to either side.
    const float arc = y + 0.85f - 2.1f * aside * aside; // 0 on the way that the water takes
    const float fall = std::exp(-9 * arc * arc) * (1 - 0.75f * aside);
    const float mist = 0.3f * std::max(0.0f, 1 - std::hypot(x, y));
    // The last factor fades everything to 0 at a distance of 1 from the middle, so the square cell
    // shows no edges. The sum can exceed 1, hence the clamp: at the top of the jet it is 2.0 *
    // 0.62 = 1.25.
    return std::clamp((jet + fall + mist) * std::max(0.0f, 1 - std::pow(std::hypot(x, y), 6.0f)), 0.0f, 1.0f);
}

void _addSpray(DiscBuilder& discs) {
    constexpr DiscPlace FOUNTAIN_FILE = {.archive = 1, .folder = 801, .file = 0};
    // Its own cell alone: the lamps' flares lie beside it.
    EffectPatch cell(SPRAY_SIDE, SPRAY_SIDE);
    cell.paint(0, 0, SPRAY_SIDE, 0, _spray);
    // Entry 0 stays 0, which is not drawn at all, so the empty part of the cell leaves the picture
    // behind it untouched.
    std::array<u16, 16> colors = {};
    for (s32 level = 1; level != 16; level++) {
        // Five bits for each part, blue highest and red lowest. The brightest level, 15, gives
        // blue 30, green 26 and red 22, which still fit below 32; larger factors could spill into
        // the neighbouring part.
        colors[static_cast<size_t>(level)] =
            static_cast<u16>(TRANSLUCENT | level * 2 << 10 | level * 7 / 4 << 5 | level * 3 / 2);
    }
    // Four texels of a 16-color picture share one 16-bit word, so column 80 is 20 words to the
    // right of 704. SPRAY_U must stay a multiple of 4.
    discs.addChunk(FOUNTAIN_FILE, cell.chunk(704 + SPRAY_U / 4, 0));
    discs.addChunk(FOUNTAIN_FILE, paletteChunk(32, 270, 16, 1, colors));
}
const DiscContent _gSpray(_addSpray);

} // namespace
