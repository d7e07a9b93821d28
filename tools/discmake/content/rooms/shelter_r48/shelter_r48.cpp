// The boss chamber: a well below the pods, with black water in its middle. A way leads round it, up and down
// over three galleries; the highest one lies in the east. His chains go up into the dark.
#include "discmake/content/content.h"
#include "discmake/content/pictures/effect_art.h"
#include "discmake/content/rooms/kit/ground/barriers.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/drift_pictures.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/content/sounds/tones.h"
#include "discmake/content/turn.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "gameplay/effects/effect_cells.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"

#include <algorithm>
#include <cmath>

namespace {

// Builds the boss chamber as a RoomPlan and adds what belongs to it: pages of effects, three scene
// sounds, a sound bank and a saved game to start from. _chamber sets the outline first, then
// passes the same plan through the helpers, which add ground, props, lights, cameras, captions and
// actions to it. They share the measures below, so moving a wall or the pool moves most of the
// room, but not the positions written as plain numbers. Heights in the plan grow upward, while the
// cameras' y grows downward: the lift's halves hang at 3360, and their camera aims at -3360.
constexpr float WEST = 900, EAST = 15100, SOUTH = -600, NORTH = 14600, HIGH = 15000;
// The water, and the way round it
constexpr float POOL_WEST = 3100, POOL_EAST = 12900, POOL_SOUTH = 1700, POOL_NORTH = 12300, WATER = -1000;
// The lower galleries rise one unit for every two: 2000 over a length of 4000.
constexpr float GALLERY = 2000, SLOPE = 2 * GALLERY;
// A rise of 3020 over 5290 is about 0.57 for each unit, against 0.5 on the lower galleries. To
// raise UPPER, lengthen UPPER_SLOPE with it, or she can't get up.
constexpr float UPPER = 3020, UPPER_SLOPE = 5290, MIDDLE_Z = 7000; // as steep as she can climb
// Halfway between the edges of the pool on both axes: (3100 + 12900) / 2 is 8000, and (1700 +
// 12300) / 2 is 7000.
constexpr PlanPoint MIDDLE = {8000, MIDDLE_Z};

// The reader, the rounds and the medicine have their middles on the level stretches, where the
// floor is exactly GALLERY high. The supplies keep 320 from the water, and half a case is 280, so
// 40 remain between case and edge.
constexpr PlanPoint READER = {8210, SOUTH}, DOOR = {WEST, 6900}, ROUNDS = {POOL_WEST - 320, 5950},
                    MEDICINE = {7350, POOL_SOUTH - 320}, MORE_MEDICINE = {8600, POOL_SOUTH - 320};

// The eight up to VIEW_NORTH_EAST take turns as she walks, by the boundaries in _addViews. Those
// from VIEW_HE_RISES on stand at no boundary, so walking never brings them up.
enum View : u8 {
    VIEW_WEST = 2, // the fight begins and ends here
    VIEW_SOUTH,
    VIEW_SOUTH_WEST,
    VIEW_NORTH,
    VIEW_NORTH_WEST,
    VIEW_SOUTH_EAST,
    VIEW_EAST,
    VIEW_NORTH_EAST,
    VIEW_HE_RISES,
    VIEW_SHE_SEES_HIM,
    VIEW_HE_FALLS,
    VIEW_HIS_CHEST,
    VIEW_SHE_WATCHES,
    VIEW_LIFT,
    VIEW_LIFT_MEETS,
    VIEW_TENTACLE,
    VIEW_READER,
};
// CAPTIONS comes last because it is the size of the table: with INTRO at 2 it is 8. A new caption
// goes above it, or _addTexts makes no room for it.
enum Caption : u8 {
    CAPTION_INTRO = 2,
    CAPTION_DEFEAT,
    CAPTION_STAFF_CARD,
    CAPTION_PHASE,
    CAPTION_READER_DARK,
    CAPTION_READER,
    CAPTIONS,
};

constexpr Finish CONCRETE = {
    .pattern = Pattern::TILES, .color = color(112, 112, 108), .other = color(62, 64, 62), .size = 1500};
constexpr Finish WALL = {
    .pattern = Pattern::PANELS, .color = color(92, 96, 96), .other = color(46, 50, 52), .size = 2200};
constexpr Finish STEPS = {.pattern = Pattern::GRATING,
                          .color = color(122, 112, 96),
                          .other = color(52, 46, 40),
                          .size = 260,
                          .gloss = 0.2f};
constexpr Finish BLACK_WATER = {.pattern = Pattern::WATER,
                                .color = color(16, 26, 30),
                                .other = color(34, 58, 60),
                                .size = 1500,
                                .gloss = 0.35f};
constexpr Finish IRON = {.color = color(70, 66, 62), .gloss = 0.25f};
constexpr Finish RUST = {.color = color(122, 70, 40), .gloss = 0.1f};
constexpr Finish STEEL = {.color = color(120, 126, 130), .gloss = 0.3f};
constexpr Finish HAZARD = {.color = color(190, 146, 40), .gloss = 0.15f};
constexpr Finish BOX = {.pattern = Pattern::PANELS,
                        .color = color(120, 126, 120),
                        .other = color(64, 70, 68),
                        .size = 420,
                        .gloss = 0.2f};
constexpr Finish RED_CASE = {.pattern = Pattern::PANELS,
                             .color = color(198, 196, 188),
                             .other = color(168, 40, 34),
                             .size = 380,
                             .gloss = 0.2f};
constexpr Finish DARK_GLASS = {.color = color(24, 28, 30), .gloss = 0.5f};
constexpr Finish AMBER = {.pattern = Pattern::GLOW, .color = color(255, 190, 110)};
constexpr Finish PALE = {.pattern = Pattern::GLOW, .color = color(180, 232, 240)};
constexpr Finish CARCASS = {.color = color(96, 74, 70), .gloss = 0.3f};
constexpr Finish BONE = {.color = color(190, 178, 156), .gloss = 0.15f};

// --- The ground

void _addBank(RoomPlan& room, PlanPoint from, PlanPoint to, float west, float east,
              bool isNorthward = false) {
    // Equal heights make a level bank of concrete, different ones a slope of grating. With
    // isNorthward the two heights belong to the southern and the northern end, in spite of their
    // names.
    const bool isLevel = west == east;
    room.banks.push_back({.from = from,
                          .to = to,
                          .west = west,
                          .east = east,
                          .finish = isLevel ? CONCRETE : STEPS,
                          .surface = room.floorSurface,
                          .isNorthward = isNorthward});
}

/// Up, level, and down again.
void _addGallery(RoomPlan& room, PlanPoint from, PlanPoint to, float high, float slope, bool isNorthward) {
    // Cuts straight across the gallery at a distance from its beginning, and gives both ends of
    // that cut. In the western gallery, at(4000) gives {900, 5700} and {3100, 5700}: the first
    // serves as the near corner of the next bank, the second as the far corner of the one before.
    const auto at = [&](float along) {
        return isNorthward ? std::pair{PlanPoint{from.x, from.z + along}, PlanPoint{to.x, from.z + along}}
                           : std::pair{PlanPoint{from.x + along, from.z}, PlanPoint{from.x + along, to.z}};
    };
    const float length = isNorthward ? to.z - from.z : to.x - from.x;
    // Three banks end to end. The western gallery is 10600 long: it climbs from 1700 to 5700,
    // stays level to 8300 and comes down to 12300. The length must be more than two slopes, or the
    // level bank would turn inside out.
    _addBank(room, from, at(slope).second, 0, high, isNorthward);
    _addBank(room, at(slope).first, at(length - slope).second, high, high);
    _addBank(room, at(length - slope).first, to, high, 0, isNorthward);
}

void _addGround(RoomPlan& room) {
    constexpr s16 SURFACE_OF_WATER = 3;
    room.banks.push_back(
        {{POOL_WEST, POOL_SOUTH}, {POOL_EAST, POOL_NORTH}, WATER, WATER, BLACK_WATER, SURFACE_OF_WATER});
    _addGallery(room, {WEST, POOL_SOUTH}, {POOL_WEST, POOL_NORTH}, GALLERY, SLOPE, true);
    _addGallery(room, {POOL_WEST, SOUTH}, {POOL_EAST, POOL_SOUTH}, GALLERY, SLOPE, false);
    // Leaves 260 of level floor on each side of the middle, 520 in all. The kerb there has the
    // same 260 in _addKerbs, so change both together.
    constexpr float HALF = UPPER_SLOPE + 260;
    _addGallery(room, {POOL_EAST, MIDDLE_Z - HALF}, {EAST, MIDDLE_Z + HALF}, UPPER, UPPER_SLOPE, true);
}

/// Nobody walks through him, whatever he does. The walls end under his belly: they stop shots, and what she
/// aims at lies above.
void _addTorso(RoomPlan& room) {
    constexpr float HALF = 1900, DEEP = 3000, BELLY = 1200; // below his hips
    // Five points make four sides, since the first one is repeated to close the square. It is 3800
    // wide and reaches from 3000 up to 1200 below his hips.
    addBarrier(room, "actor_503500_collision_3D21C",
               {.line = {{-HALF, HALF}, {-HALF, -HALF}, {HALF, -HALF}, {HALF, HALF}, {-HALF, HALF}},
                .height = DEEP - BELLY,
                .above = -DEEP});
}

// --- What is seen

/// Along the water's edge, low enough to see and shoot over.
void _addKerbs(RoomPlan& room) {
    constexpr float THICK = 160, KERB = 260;
    const auto add = [&](PlanPoint from, PlanPoint to, float above) {
        // A kerb along one axis has no extent on the other, so max gives it the thickness there:
        // the western one becomes 160 wide and 2600 deep. The first point must be the
        // south-western one, because a negative length would shrink to the thickness, too.
        room.props.push_back(block((from.x + to.x) / 2, (from.z + to.z) / 2, std::max(to.x - from.x, THICK),
                                   std::max(to.z - from.z, THICK), KERB, HAZARD,
                                   {.above = above, .blocks = false}));
    };
    // A block has one height along its whole length, so the kerbs on the galleries cover only the
    // level stretches and leave out the slopes. The northern way lies at 0 throughout and has its
    // kerb from end to end.
    add({POOL_WEST, POOL_SOUTH + SLOPE}, {POOL_WEST, POOL_NORTH - SLOPE}, GALLERY);
    add({POOL_WEST + SLOPE, POOL_SOUTH}, {POOL_EAST - SLOPE, POOL_SOUTH}, GALLERY);
    add({POOL_EAST, MIDDLE_Z - 260}, {POOL_EAST, MIDDLE_Z + 260}, UPPER);
    add({POOL_WEST, POOL_NORTH}, {POOL_EAST, POOL_NORTH}, 0);
}

/// Torn off far above him.
void _addChains(RoomPlan& room) {
    constexpr struct {
        float x, z, above;
    } CHAINS[] = {{4300, 10900, 7400},
                  {11500, 11000, 8300},
                  {10300, 3300, 7900},
                  {5200, 2900, 9100},
                  {7900, 11500, 8700}};
    for (const auto& [x, z, above] : CHAINS) {
        constexpr float LINK = 620;
        bool isAcross = false;
        // Each link begins 496 above the last one but is 620 long, so they overlap by 124 and show
        // no gaps. The first chain gets 16 links; the last begins at 14840 and ends above the
        // ceiling, so the chain seems to go on.
        for (float at = above; at < HIGH; at += LINK * 0.8f) {
            room.props.push_back(block(x, z, isAcross ? 90.0f : 330.0f, isAcross ? 330.0f : 90.0f, LINK, RUST,
                                       {.above = at, .yaw = 300, .blocks = false}));
            // Swaps width and depth for the next link, so that they hang crosswise as in a real
            // chain.
            isAcross = !isAcross;
        }
    }
}

/// Girders and pipes. Nobody sees them from behind.
void _addWalls(RoomPlan& room) {
    for (u32 wall = 0; wall != room.outline.size(); wall++) {
        const float length = planWall(room, wall).length;
        const auto add = [&](float at, float above, float wide, float high, const Finish& finish) {
            room.panels.push_back({.wall = wall,
                                   .at = at,
                                   .above = above,
                                   .width = wide,
                                   .height = high,
                                   .finish = finish,
                                   .frame = 0,
                                   .depth = 140});
        };
        // Two girders run along the whole wall. A panel is placed by its middle, hence half the
        // length.
        for (const float above : {5600.0f, 9000.0f}) {
            add(length / 2, above, length, 320, RUST);
        }
        // Uprights every 2700, none within 600 of the wall's end. A long side wall of 11400 gets
        // four, at 1400, 4100, 6800 and 9500; a cut corner, about 2687 long, gets just one.
        for (float at = 1400; at < length - 600; at += 2700) {
            add(at, 0, 240, HIGH, IRON);
        }
    }
}

/// They stand flat on the walls, so none hangs before a camera.
void _addLamps(RoomPlan& room) {
    constexpr u32 WARM = color(255, 190, 120), COLD = color(130, 196, 206);
    const auto add = [&room](u32 wall, float above, u32 tint, const Finish& glass, float power) {
        // Reads the outline, which therefore has to be set before the lamps are added. The glass
        // is 460 high and begins 230 below the given height, so its middle and the light are
        // equally high.
        const PlanWall line = planWall(room, wall);
        const float middle = line.length / 2;
        room.panels.push_back({.wall = wall,
                               .at = middle + 700,
                               .above = above - 230,
                               .width = 300,
                               .height = 460,
                               .finish = glass,
                               .frameFinish = IRON,
                               .depth = 190});
        const PlanPoint at = line.at(middle + 700, 700);
        addLight(room, at, above, tint, power, 2200, 8200);
    };
    // Walls are numbered in the order of the outline in _chamber: 0 is the west, 2 the north, 4
    // the east and 6 the south, and the odd ones are the cut corners. If the outline begins
    // elsewhere, these numbers and the door's wall have to follow.
    constexpr u32 SOUTH_WALL = 6, EAST_WALL = 4;
    for (u32 wall = 0; wall != room.outline.size(); wall++) {
        const bool isCorner = wall % 2 == 1;
        // The lamps follow the floor below them. In the east, where the gallery is 3020 high, they
        // hang at 5000; over the two lower galleries at 4300; elsewhere at 2900.
        const float above = wall == EAST_WALL ? 5000.0f : wall == 0 || wall == SOUTH_WALL ? 4300.0f : 2900.0f;
        add(wall, above, isCorner ? COLD : WARM, isCorner ? PALE : AMBER, isCorner ? 0.6f : 0.85f);
    }
    // Out of the water, and far above
    addLight(room, MIDDLE, 900, color(70, 150, 150), 0.6f, 3000, 9000);
    // These two belong to no wall. They reach the middle, which the lamps along the walls would
    // leave dark.
    addLight(room, MIDDLE, 7000, color(170, 176, 190), 0.65f, 5000, 14000);
}

void _addReader(RoomPlan& room) {
    // Half the depth is added to the wall's line, so each part has its back on the wall and only
    // the front differs. The glass stands out 20 further than the box and the slot 50, or the box
    // would hide them.
    const auto add = [&room](float wide, float deep, float above, float high, const Finish& finish) {
        room.props.push_back(block(READER.x, SOUTH + deep / 2, wide, deep, high, finish,
                                   {.above = GALLERY + above, .blocks = false}));
    };
    add(420, 150, 800, 520, BOX);
    add(270, 170, 1020, 180, DARK_GLASS);
    add(220, 200, 890, 32, IRON); // its slot
    add(90, 90, 0, 800, RUST);
}

/// On the water's side of the way, where one sees it from behind her.
void _addCase(RoomPlan& room, PlanPoint at, const Finish& finish) {
    room.props.push_back(block(at.x, at.z, 560, 560, 620, finish, {.above = GALLERY}));
}

/// What is left of him lies in the water, once he is gone: his ribs, and a chain that has come down. Each
/// view has its own.
void _addCarcass(RoomPlan& room) {
    constexpr struct {
        View view;
        u8 ribs, chain;
    } PICTURES[] = {{VIEW_WEST, 1, 3},       {VIEW_SOUTH, 1, 4},      {VIEW_SOUTH_WEST, 1, 4},
                    {VIEW_NORTH_WEST, 2, 3}, {VIEW_SOUTH_EAST, 1, 4}, {VIEW_EAST, 1, 5},
                    {VIEW_READER, 1, 5}};
    // Two props for each view listed, seen in that view alone. The batch numbers differ from view
    // to view: the ribs have 2 in the north-west and 1 elsewhere, the chain 3 to 5.
    for (const auto& [view, ribs, chain] : PICTURES) {
        room.props.push_back(globe(8400, 6300, 1500, CARCASS,
                                   {.above = WATER - 700, .blocks = false, .coverIn = view, .batch = ribs}));
        room.props.push_back(
            block(6500, 8300, 420, 3400, 260, BONE,
                  {.above = WATER, .yaw = 500, .blocks = false, .coverIn = view, .batch = chain}));
    }
}

/// Where the corners' cameras look past the walls.
void _addOutside(RoomPlan& room) {
    constexpr float DEEP = 7000, THICK = 400;
    const auto add = [&room](float west, float east, float south, float north) {
        // The top lies at -20, a little below the floor, so the slabs don't flicker through it
        // where they overlap.
        room.props.push_back(block((west + east) / 2, (south + north) / 2, east - west, north - south, THICK,
                                   WALL, {.above = -THICK - 20, .blocks = false}));
    };
    // The southern and northern slabs reach 1900 inward, as far as the corners are cut in
    // _chamber, and so fill the triangles outside. They end 400 short of the pool. The other two
    // close the gap between them and stay 60 outside the walls.
    add(WEST - DEEP, EAST + DEEP, SOUTH - DEEP, SOUTH + 1900);
    add(WEST - DEEP, EAST + DEEP, NORTH - 1900, NORTH + DEEP);
    add(WEST - DEEP, WEST - 60, SOUTH + 1900, NORTH - 1900);
    add(EAST + 60, EAST + DEEP, SOUTH + 1900, NORTH - 1900);
}

/// Once he is gone the code bends the water in a part of each picture. What else lies there keeps its shape.
/// A box is as far away as its middle: where she may walk it reaches deep down, or it would cover her feet.
void _keepStill(RoomPlan& room) {
    constexpr struct {
        View view;
        float west, east, south, north, low, high;
    } BOXES[] = {
        {VIEW_WEST, WEST, 1250, 4300, MIDDLE_Z, -8900, 2300},
        {VIEW_WEST, 1250, 1900, 4300, 5000, -8900, 2300},
        {VIEW_WEST, WEST, POOL_WEST, POOL_SOUTH, 4300, -8900, 2300},
        {VIEW_WEST, WEST, 1900, POOL_SOUTH, 4300, -5600, 2300},
        {VIEW_WEST, 1750, 3700, 650, POOL_SOUTH, -300, 300},
        {VIEW_SOUTH, 7900, 14100, POOL_NORTH - 20, NORTH + 50, -1000, 900},
        {VIEW_SOUTH, POOL_EAST - 20, 13000, 9400, POOL_NORTH, -1000, 1400},
        {VIEW_SOUTH_WEST, 4100, 6000, 450, POOL_SOUTH, -7400, 1800},
        {VIEW_NORTH_WEST, -1400, WEST - 10, 8000, 14000, -470, 60},
        {VIEW_NORTH_WEST, WEST, 2960, 11380, 12300, -2500, 800},
        {VIEW_NORTH_WEST, WEST, 2960, 12300, 13560, -5000, 300},
        {VIEW_NORTH_WEST, WEST - 10, 1100, 9400, 11380, -450, 800},
        {VIEW_SOUTH_EAST, POOL_EAST - 20, 13800, 3950, 5460, 1200, 2600},
        {VIEW_SOUTH_EAST, 3060, 8750, POOL_NORTH - 20, 13450, -1000, 300},
        {VIEW_EAST, POOL_EAST, 14550, 6350, 8950, -1700, 3400},
        {VIEW_EAST, 2700, 7700, POOL_NORTH - 20, NORTH + 50, -1000, 1700},
        {VIEW_EAST, 7700, 9300, POOL_NORTH - 20, NORTH + 50, -7700, 1700},
        {VIEW_EAST, 9300, 10800, POOL_NORTH - 20, NORTH + 50, -7700, 1700},
        {VIEW_EAST, 2960, POOL_WEST + 20, 5500, POOL_NORTH, -1000, 500},
        {VIEW_READER, 6700, 8450, SOUTH - 100, SOUTH + 220, 2300, 3400},
    };
    // Turns the bounds into a middle and sizes. The first box runs from -8900 to 2300: it is 11200
    // high, and its middle lies at -3300, far below the gallery she walks on. They are not drawn
    // and don't block, so the finish stays empty.
    for (const auto& [view, west, east, south, north, low, high] : BOXES) {
        room.props.push_back(block((west + east) / 2, (south + north) / 2, east - west, north - south,
                                   high - low, {},
                                   {.above = low, .blocks = false, .isSeen = false, .coverIn = view}));
    }
}

// --- Who is seen from where: from behind the outer walls, with the water beyond

void _addViews(RoomPlan& room) {
    // The eye's height above the floor, used with a minus because y grows downward here. The
    // eastern camera stands 900 higher, as its gallery is 1020 above the others.
    constexpr float EYE = 5600;
    const auto add = [&room](View number, Point from, Point at, s32 zoom) {
        room.views.push_back({.number = number, .from = from, .at = at, .zoom = zoom});
    };
    add(VIEW_WEST, {-3900, -EYE, 7000}, {6000, -2300, 7000}, 215);
    add(VIEW_SOUTH, {8000, -EYE, -5400}, {8000, -2300, 4600}, 215);
    add(VIEW_NORTH, {8000, -4200, 18400}, {8000, -760, 8400}, 215);
    add(VIEW_EAST, {19900, -EYE - 900, 7000}, {10000, -2900, 7000}, 215);
    // The four corner cameras mirror each other about the middle: the x of two opposite ones add
    // up to 16000 and the z to 14000, as -1900 and 17900 do. Move one, and the others need the
    // same change.
    add(VIEW_SOUTH_WEST, {-1900, -4600, -3300}, {5170, -1540, 3770}, 252);
    add(VIEW_NORTH_WEST, {-1900, -4600, 17300}, {5170, -1540, 10230}, 252);
    add(VIEW_SOUTH_EAST, {17900, -4600, -3300}, {10830, -1540, 3770}, 252);
    add(VIEW_NORTH_EAST, {17900, -4600, 17300}, {10830, -1540, 10230}, 252);
    // Of the scenes
    add(VIEW_HE_RISES, {-1500, -4300, 10300}, {5600, -2800, 6700}, 230);
    // From far away: a cloud right before the camera would fill the picture.
    add(VIEW_SHE_SEES_HIM, {14700, -4800, 4700}, {2500, -2900, 6880}, 1450);
    add(VIEW_HE_FALLS, {-700, -4700, 3600}, {6400, -2500, 6700}, 230);
    add(VIEW_HIS_CHEST, {12300, -4700, 2700}, {7500, -3300, 7300}, 250);
    add(VIEW_SHE_WATCHES, {3600, -1900, 3300}, {2000, -900, 1000}, 300);
    add(VIEW_LIFT, {1600, -6500, 1200}, {8000, -3300, 7000}, 230);
    add(VIEW_LIFT_MEETS, {3600, -8300, 4200}, {7960, -3360, 7040}, 230);
    add(VIEW_TENTACLE, {-900, -3600, 4300}, {3600, -2300, 7200}, 280);
    add(VIEW_READER, {9700, -4300, 2900}, {8150, -2900, SOUTH}, 260);

    constexpr float FIRST = 3500, LAST = 10500, EASTERN = 5500, WESTERN = 10500;
    // Eight lines cut the way round into eight stretches, one for each camera. Every line runs
    // from the wall to the water, so she can't get past it. Left and right are meant looking along
    // the line: the first one runs east at z 3500, so VIEW_WEST holds north of it and
    // VIEW_SOUTH_WEST south of it.
    room.boundaries = {
        {.from = {WEST, FIRST}, .to = {POOL_WEST, FIRST}, .left = VIEW_WEST, .right = VIEW_SOUTH_WEST},
        {.from = {WEST, LAST}, .to = {POOL_WEST, LAST}, .left = VIEW_NORTH_WEST, .right = VIEW_WEST},
        {.from = {EASTERN, SOUTH}, .to = {EASTERN, POOL_SOUTH}, .left = VIEW_SOUTH_WEST, .right = VIEW_SOUTH},
        {.from = {WESTERN, SOUTH}, .to = {WESTERN, POOL_SOUTH}, .left = VIEW_SOUTH, .right = VIEW_SOUTH_EAST},
        {.from = {EASTERN, POOL_NORTH}, .to = {EASTERN, NORTH}, .left = VIEW_NORTH_WEST, .right = VIEW_NORTH},
        {.from = {WESTERN, POOL_NORTH}, .to = {WESTERN, NORTH}, .left = VIEW_NORTH, .right = VIEW_NORTH_EAST},
        {.from = {POOL_EAST, FIRST}, .to = {EAST, FIRST}, .left = VIEW_EAST, .right = VIEW_SOUTH_EAST},
        {.from = {POOL_EAST, LAST}, .to = {EAST, LAST}, .left = VIEW_NORTH_EAST, .right = VIEW_EAST},
    };
}

// --- What is said. Each pause of a scene has a cue.

void _addTexts(RoomPlan& room) {
    // Makes room for all entries before say fills them by number.
    room.captions.resize(CAPTIONS);
    // The cues run from 1 to 6 in order, some on pauses and some on spoken lines. His own words
    // have neither cue nor speaker. A pause put in between needs a cue that keeps this order.
    say(room, CAPTION_INTRO,
        {silence(1, 70),
         kesraSays("No bottom. And the pods hang above it...", {.cue = 2, .minFrames = 80}),
         kesraSays("It breathes.", {.cue = 3, .view = VIEW_SHE_SEES_HIM, .minFrames = 50}),
         silence(4, 70),
         silence(5, 150, VIEW_HE_RISES),
         {.text = "You are small. They told me that you\nwere large.", .minFrames = 110},
         silence(6, 30)});
    say(room, CAPTION_DEFEAT,
        {silence(1, 60), silence(2, 80), kesraSays("The rest of him is still crawling.", {.minFrames = 110}),
         silence(3, 60), silence(4, 60, VIEW_TENTACLE), silence(5, 50), silence(6, 60)});
    say(room, CAPTION_STAFF_CARD,
        {silence(1, 30, VIEW_READER), silence(2, 40, VIEW_LIFT), silence(3, 60), silence(4, 180),
         silence(5, 170, VIEW_LIFT_MEETS), silence(6, 70)});
    say(room, CAPTION_PHASE,
        {kesraSays("The less is left of him, the slower he\nturns.",
                   {.cue = 1, .view = VIEW_HIS_CHEST, .minFrames = 140}),
         kesraSays("His chest opens! I mustn't stand in front\nof it.", {.view = VIEW_HIS_CHEST}),
         silence(2, 5)});
    say(room, CAPTION_READER_DARK, {kesraSays("A slot for a card. It is dark.", {.view = VIEW_READER})});
    say(room, CAPTION_READER,
        {kesraSays("It wants a staff card. First I should see\nto my wounds: there is no way back.",
                   {.view = VIEW_READER})});
}

void _addReaderPlaces(RoomPlan& room) {
    constexpr u8 ACTION_READER = 1;
    // A square of 1100 before the reader, at the gallery's height. It is copied into the plan
    // twice, and only the copies are changed afterwards.
    const PlanAction place = {.middle = {READER.x, SOUTH + 700},
                              .width = 1100,
                              .depth = 1100,
                              .control = DIRECTION_ACTION_ROOM,
                              .facing = 2048,
                              .above = GALLERY};
    room.actions.push_back(place);
    room.actions.back().parameter0 = ACTION_READER;
    room.actions.push_back(place);
    // The second action at the same place is for using a key item. It works whichever way she
    // faces, while the first one keeps the facing set above.
    room.actions.back().parameter0 = room.actions.back().parameter1 = KEY_ITEM_SPOT;
    room.actions.back().facing = FACING_ANYWHERE;
}

/// The rounds never end. The halves of the lift are things, too, but nobody takes them.
void _addSupplies(RoomPlan& room) {
    constexpr u8 SUPPLY = 3;
    constexpr u8 THING_ROUNDS = 40, THING_MEDICINE = 41, THING_MORE_MEDICINE = 8;
    // Remembers where the new actions begin, so that the loop below leaves the reader's alone.
    const size_t first = room.actions.size();
    addThings(room, {{.number = THING_ROUNDS,
                      .kind = INVENTORY_ITEM_556_RIFLE_ROUND,
                      .at = ROUNDS,
                      .text = "Rounds, more than I can carry.",
                      .state = SUPPLY,
                      .reach = 900,
                      .above = GALLERY},
                     {.number = THING_MEDICINE,
                      .kind = INVENTORY_ITEM_RECOVERY_3,
                      .at = MEDICINE,
                      .text = "Medicine.",
                      .reach = 900,
                      .above = GALLERY},
                     {.number = THING_MORE_MEDICINE,
                      .kind = INVENTORY_ITEM_RECOVERY_3,
                      .at = MORE_MEDICINE,
                      .text = "Medicine. They were ready for wounded.",
                      .reach = 900,
                      .above = GALLERY}});
    // Lifts the actions that addThings has appended to the gallery's height. This has to happen
    // before the halves of the lift are added, as they hang higher.
    for (size_t action = first; action != room.actions.size(); action++) {
        room.actions[action].above = GALLERY;
    }
    _addCase(room, ROUNDS, BOX);
    _addCase(room, MEDICINE, RED_CASE);
    _addCase(room, MORE_MEDICINE, RED_CASE);
    // The halves begin over opposite corners of the pool, on the diagonal through its middle: one
    // is 4650 away from it along both axes, the other 4570. VIEW_LIFT_MEETS looks at the point
    // between them.
    addThings(room, {{.number = 32, .kind = 0x20B, .at = {3350, 11650}, .above = 3360, .yaw = 3584},
                     {.number = 33, .kind = 0x20C, .at = {12570, 2430}, .above = 3360, .yaw = 1535}});
}

RoomPlan _chamber() {
    constexpr float CUT = 1900; // of its corners
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterR48};
    // Runs north along the west wall first and then on round the room, with each corner cut by
    // 1900. It must stand before the helpers, since _addWalls and _addLamps go through it wall by
    // wall.
    room.outline = {{WEST, SOUTH + CUT}, {WEST, NORTH - CUT}, {WEST + CUT, NORTH}, {EAST - CUT, NORTH},
                    {EAST, NORTH - CUT}, {EAST, SOUTH + CUT}, {EAST - CUT, SOUTH}, {WEST + CUT, SOUTH}};
    room.height = HIGH;
    room.floor = CONCRETE;
    room.walls = WALL;
    room.ceiling = {.color = color(6, 7, 8)};
    room.ambient = {0.05f, 0.06f, 0.065f};
    room.spritesAt = {640, 256}; // beside the pictures on his body
    room.spritesWidth = 128;
    _addTorso(room);
    _addGround(room);
    _addKerbs(room);
    _addChains(room);
    _addWalls(room);
    _addLamps(room);
    _addReader(room);
    _addCarcass(room);
    _addOutside(room);
    _keepStill(room);
    _addViews(room);
    _addTexts(room);
    _addReaderPlaces(room);
    // The position counts from the beginning of wall 0, which is its southern end: 6900 - 1300
    // gives 5600. Subtracting the same CUT keeps the door in place if the corners change.
    room.doors = {{.wall = 0,
                   .at = DOOR.z - (SOUTH + CUT),
                   .entry = 1,
                   .toArea = area::ShelterB2PodAccessTunnel,
                   .toEntry = 2,
                   .view = VIEW_WEST,
                   .leaf = STEEL,
                   .frame = HAZARD,
                   .isShutInBattle = true}};
    _addSupplies(room);
    return room;
}
const RoomContent _gChamber(_chamber);

// --- Its pages of effects: drops, clouds and sparks. His light is orange, his orbs are pale.

void _paintSpray(TexelPage& first, TexelPage& second) {
    // Eight cells of 56 in rows of four fill two rows, down to 112, where the steam begins. Its
    // twelve cells of 48 in rows of five take three rows and end at 256, so this page has no
    // height left.
    paintCells(first, {704, 0, 0, 56, 56, 8, 4}, artSpray);
    paintCells(first, {704, 0, 112, 48, 48, 12, 5}, artSmoke); // steam, where others have glints
    paintCells(second, {768, 0, 224, 32, 32, 8, 8}, artSplash);
}
void _addPages(DiscBuilder& discs) {
    constexpr DiscPlace FILE = {.archive = 4, .folder = 4801};
    constexpr u16 SPRAY = 0x4393, DROPS = 0x43D3;
    constexpr DriftTint GREENISH = {5, 8, 7};
    addDriftPictures(discs, FILE,
                     {.fresh = {6, 8, 7}, .old = {2, 4, 4}, .otherFresh = {8, 6, 4}, .otherOld = {4, 2, 2}},
                     _paintSpray);
    discs.addChunk(FILE, clutChunk(SPRAY, tintedShades(GREENISH)));
    discs.addChunk(FILE, clutChunk(DROPS, tintedShades(GREENISH)));
}
const DiscContent _gPages(_addPages);

// --- What is heard in his scenes

/// He breathes below, and comes up.
double _intro(double seconds, bool isRight) {
    // The right ear hears the noise and the tones 4 ms apart from the left, which makes them sound
    // wide. The loudness goes by the plain seconds, so each event still begins in both ears at
    // once.
    const double time = seconds + (isRight ? 0.004 : 0);
    // Squaring the sine keeps it from going negative and doubles its pace: one breath every 3.5
    // seconds, the first loudest at 1.75.
    const double breath = std::pow(std::sin(TURN * time / 7), 2);
    double level = 0.3 * breath * noiseAt(time, 70) + 0.12 * std::sin(TURN * 31 * time);
    for (const double wave : {9.0, 11.5, 12.2, 13.4}) {
        level += 0.4 * noiseAt(time, 150) * loudnessSince(seconds, wave, 0.6);
    }
    // The gliding tone counts its time from 15, where its loudness sets in, so the glide begins
    // together with the voice.
    return level + 0.5 * std::sin(glidingPhase(time - 15, 43, 38, 5)) * loudnessSince(seconds, 15, 1.4);
}
/// He sinks, and all that hangs comes down after him.
double _defeat(double seconds, bool isRight) {
    const double time = seconds + (isRight ? 0.004 : 0);
    double level = 0.45 * std::sin(glidingPhase(time, 52, 28, 4)) * loudnessSince(seconds, 0, 1.6);
    for (const double fall : {1.2, 2.1, 2.6, 4.0, 7.5, 9.8}) {
        // The later a piece falls, the higher the pitch given to its noise: 134 for the one at 1.2
        // seconds, 306 for the one at 9.8.
        level += 0.35 * noiseAt(time, 110 + 20 * fall) * loudnessSince(seconds, fall, 0.25);
    }
    return level;
}
/// Steel comes out of the wall, and meets.
double _lift(double seconds, bool isRight) {
    constexpr double MEETS = 13;
    const double time = seconds + (isRight ? 0.004 : 0);
    // The comparison counts as 1 or 0, so the grinding stops dead at 13 seconds, just when the
    // blow of the two halves sets in.
    const double grinding =
        (0.22 * noiseAt(time, 95) + 0.16 * std::sin(TURN * 47 * time)) * (seconds < MEETS);
    return grinding + 0.7 * noiseAt(time, 60) * loudnessSince(seconds, MEETS, 0.5);
}
const SceneSoundContent _gIntro({STAGE_SHELTER, area::ShelterR48, 6, 10, 22, _intro}),
    _gDefeat({STAGE_SHELTER, area::ShelterR48, 6, 11, 18, _defeat}),
    _gLift({STAGE_SHELTER, area::ShelterR48, 6, 80, 18, _lift});

/// She falls.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    return roomSounds(STAGE_SHELTER, area::ShelterR48, {{2, thud(80, 260) + later(90, clack(340))}});
});

// --- To begin with

std::vector<SavedGame> _makeGames() {
    // Starts right in the chamber, with the tunnel's door already unlocked. VIEW_WEST is the
    // camera of the stretch where that door lies, so the two must change together.
    return {{.card = "last",
             .name = "the boss chamber",
             .location = placeIn(STAGE_SHELTER, area::ShelterR48, {.view = VIEW_WEST}),
             .weapon = INVENTORY_ITEM_M249,
             .items = {INVENTORY_ITEM_M4A1_RIFLE, INVENTORY_ITEM_HYPERVELOCITY, INVENTORY_ITEM_RECOVERY_3,
                       INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_2,
                       INVENTORY_ITEM_STIM, INVENTORY_COLLECTION_ID_STILLERS_CARD},
             .flags = {GAME_FLAG_B2_POD_TUNNEL_R48_DOOR_UNLOCKED}}};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
