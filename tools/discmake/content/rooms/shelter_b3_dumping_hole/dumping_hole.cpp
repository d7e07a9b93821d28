// The dumping hole: a hall as high as a church, full of what a whole shelter has thrown away. One shaft of
// light falls through the hatch. Far to the east a door stands in the light of two lamps.
#include "discmake/content/content.h"
#include "discmake/content/figures/kit/materials.h"
#include "discmake/content/pictures/effect_art.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/drift_pictures.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "gameplay/effects/effect_cells.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "shared/creatures/waves/encounter_spots.h"
#include "stages/shelter/shelter_areas.h"

#include <algorithm>
#include <cmath>

namespace {

// Lays out one large hall and hands it to the disc builder, together with its effect pictures and
// two saved games. _dumpingHole starts a RoomPlan, and helpers called one after another add props,
// lights, views, texts and places to that same plan. These constants tie the helpers together: a
// change here moves hills, wall things and boundaries alike. Props count height upward from the
// floor, while views and encounter spots count y downward, so a camera 2700 up has y -2700. Chance
// comes from Dice with a fixed seed, so what is scattered stays as it is.
constexpr float WEST = 0, EAST = 19300, NORTH = 450, SOUTH = -12450, HEIGHT = 11700;
// One walks between two hills of garbage.
constexpr float WAY_NORTH = -3500, WAY_SOUTH = -8500, MIDDLE = -5950;
// Walls count from 0 along room.outline: west, north, east, south. Reordering the outline's
// corners would put the door into another wall.
constexpr u32 WALL_EAST = 2;

constexpr Finish GROUND = {
    .pattern = Pattern::SAND, .color = color(88, 80, 66), .other = color(50, 46, 40), .size = 620};
constexpr Finish CONCRETE = {
    .pattern = Pattern::TILES, .color = color(112, 114, 110), .other = color(66, 68, 66), .size = 1900};
constexpr Finish DARK = {.color = color(26, 27, 28)};
constexpr Finish IRON = {.color = color(72, 70, 68), .gloss = 0.15f};
constexpr Finish RUST = {.color = color(118, 66, 40), .gloss = 0.08f};
constexpr Finish TIN = {.color = color(140, 140, 132), .gloss = 0.25f};
constexpr Finish BLACK = {.color = color(5, 5, 6)};
constexpr Finish LIGHT = {.pattern = Pattern::GLOW, .color = color(226, 236, 240)};
constexpr Finish EMBERS = {.pattern = Pattern::GLOW, .color = color(150, 84, 34)};
constexpr Finish GREEN = {.pattern = Pattern::GLOW, .color = color(90, 214, 140)};
constexpr Finish GATE = {.pattern = Pattern::PANELS,
                         .color = color(150, 138, 112),
                         .other = color(214, 150, 60),
                         .size = 1100,
                         .gloss = 0.2f};

// Wraps the number it gets, so callers may simply count on: shade 5 gives the same tint as 1. The
// second color is half of the first, {92, 82, 66} going with {46, 41, 33}.
constexpr Finish _heap(u32 shade) {
    constexpr u32 TINTS[][3] = {{92, 82, 66}, {76, 74, 66}, {104, 88, 64}, {66, 70, 66}};
    const auto& tint = TINTS[shade % 4];
    return {.pattern = Pattern::SAND,
            .color = color(tint[0], tint[1], tint[2]),
            .other = color(tint[0] / 2, tint[1] / 2, tint[2] / 2),
            .size = 380};
}

/// Always the same dice.
class Dice {
public:
    // The state steps on with u32 wrap-around, and its upper 24 bits become a fraction below 1.
    // Seed 20 first gives 1047194723, a fraction of 0.244, so between(0, 4096) would return about
    // 999. Each call moves the state, so a draw added or removed changes what is placed after it.
    float between(float low, float high) {
        mState = mState * 1664525 + 1013904223;
        return low + (high - low) * static_cast<float>(mState >> 8) / static_cast<float>(1 << 24);
    }
    // The 0.001 keeps the cast below count even where the float rounds up: of(4) draws at most
    // 3.999 and returns 0 to 3.
    u32 of(u32 count) { return static_cast<u32>(between(0, static_cast<float>(count) - 0.001f)); }

private:
    // Each new Dice starts here, so two of them give the same row of numbers. _addBrokenWall
    // relies on that.
    u32 mState = 20;
};

class Garbage {
public:
    // Keeps a reference and writes straight into the room's props, so the plan has to outlive it.
    explicit Garbage(RoomPlan& room) : mRoom(room) {}

    // Hills, mounds and litter share one mDice, so swapping these steps would scatter everything
    // anew.
    void build() {
        for (const float side : {1.0f, -1.0f}) {
            addHill(side);
        }
        // Nobody climbs them.
        keepOff((WEST + EAST) / 2, (NORTH + WAY_NORTH) / 2, EAST - WEST, NORTH - WAY_NORTH);
        // The north block spans z -3500 to 450 and this one -12450 to -8500, which leaves a way
        // 5000 wide. The heaps themselves are built with blocks off, so these two hold her off the
        // hills.
        keepOff((WEST + EAST) / 2, (SOUTH + WAY_SOUTH) / 2, EAST - WEST, WAY_SOUTH - SOUTH);
        for (s32 i = 0; i != 22; i++) {
            addMound(mDice.between(600, EAST - 600), mDice.between(WAY_SOUTH, WAY_NORTH));
        }
        // Middles stay 200 inside the way, but a piece up to 620 wide can still reach under a
        // hill.
        for (s32 i = 0; i != 70; i++) {
            addLitter(mDice.between(900, EAST - 900), mDice.between(WAY_SOUTH + 200, WAY_NORTH - 200));
        }
    }

private:
    // Takes middle and size, not corners, hence the halves and differences at the calls.
    void keepOff(float x, float z, float width, float depth) {
        mRoom.props.push_back(block(x, z, width, depth, 3000, DARK, {.isSeen = false}));
    }

    /// Steep to the wall, with things that stick out of it.
    void addHill(float side) {
        // side is multiplied into each distance from the edge, so the same numbers build both
        // hills. Either one is 3950 deep.
        const float edge = side > 0 ? WAY_NORTH : WAY_SOUTH, wall = side > 0 ? NORTH : SOUTH;
        constexpr float STEP = 1150;
        u32 number = 0;
        // 17 steps, from x 0 to 18400, with three globes and up to two things at each.
        for (float x = WEST; x <= EAST; x += STEP) {
            // into counts from the edge towards the wall, and sunk is the share of the radius by
            // which the middle lies under the floor. With radius 1000 and sunk 0.42 the top stands
            // at 580. number runs on through the whole hill, and three globes a step against four
            // tints keep neighbours in a row from matching.
            const auto heap = [&](float into, float radius, float sunk) {
                mRoom.props.push_back(globe(x + mDice.between(-260, 260), edge + side * into, radius,
                                            _heap(number++), {.above = -sunk * radius, .blocks = false}));
            };
            heap(mDice.between(900, 1100), mDice.between(900, 1150), 0.42f);
            heap(2100, mDice.between(1500, 1900), 0.3f);
            // The last row's middles lie 3650 in, 300 short of the wall, and it stands highest:
            // tops at 1805 to 2375, against 522 to 667 in the row at the edge.
            heap(std::abs(wall - edge) - 300, mDice.between(1900, 2500), 0.05f);
            addThing(x + 500, edge + side * mDice.between(300, 900), mDice.between(150, 520));
            addThing(x + 200, edge + side * mDice.between(1500, 2300), mDice.between(900, 1500));
        }
    }

    /// Half buried.
    void addThing(float x, float z, float above) {
        constexpr Finish LOOKS[] = {
            TIN, RUST, IRON, {.color = color(60, 92, 90)}, {.color = color(120, 96, 58)}};
        // The 5 is the length of LOOKS. A look added there is drawn only if this grows with it.
        const Finish& look = LOOKS[mDice.of(5)];
        const s32 yaw = static_cast<s32>(mDice.between(0, 4096));
        const u32 kind = mDice.of(4);
        // A spot just inside the north hill. Look, yaw and kind are drawn before the test, so a
        // thing that is left out has used up those draws as well. At (9700, -2900) the distance is
        // 894, so nothing is put there.
        constexpr PlanPoint SHE_FALLS = {10500, -3300};
        if (std::hypot(x - SHE_FALLS.x, z - SHE_FALLS.z) < 1100) {
            return; // she would lie in it
        }
        switch (kind) {
        case 0:
            // Yaw goes unused here, and the first size takes a draw that the other kinds don't
            // make.
            mRoom.props.push_back(
                pillar(x, z, mDice.between(190, 300), 700, look, {.above = above, .blocks = false}));
            break;
        case 1:
            mRoom.props.push_back(
                block(x, z, 1300, 70, 620, look, {.above = above, .yaw = yaw, .blocks = false}));
            break;
        case 2:
            mRoom.props.push_back(
                block(x, z, 620, 560, 640, look, {.above = above, .yaw = yaw, .blocks = false}));
            break;
        default:
            mRoom.props.push_back(
                block(x, z, 90, 90, 1500, look, {.above = above, .yaw = yaw, .blocks = false}));
        }
    }

    /// The ground isn't even, to the eye.
    void addMound(float x, float z) {
        // A huge globe, sunk until only 24 to 70 of it shows. With radius 2500 and 50 showing, the
        // dome is about 500 in radius at the floor. It doesn't block, so she walks on the level
        // floor beneath, and higher domes would swallow her feet.
        const float radius = mDice.between(1800, 3200);
        mRoom.props.push_back(globe(x, z, radius, _heap(mDice.of(4)),
                                    {.above = mDice.between(24, 70) - radius, .blocks = false}));
    }

    /// Where she walks: flat, and she steps over it.
    void addLitter(float x, float z) {
        // At most 40 high and without blocking, so a piece may lie anywhere on her way.
        const s32 yaw = static_cast<s32>(mDice.between(0, 4096));
        mRoom.props.push_back(block(x, z, mDice.between(200, 620), mDice.between(90, 300),
                                    mDice.between(12, 40), mDice.of(2) ? TIN : RUST,
                                    {.yaw = yaw, .blocks = false}));
    }

    RoomPlan& mRoom;
    Dice mDice;
};

// --- Its walls

PlanProp _onWall(float x, float z, s32 yaw, float width, float depth, float above, float height,
                 const Finish& finish) {
    // The given point is the middle, so half of the depth lies behind the wall: a lip 700 deep
    // juts out 350. Cameras from _along can stand beyond the east wall and look at these things
    // from behind, which is the case the cutaway names.
    PlanProp prop = block(x, z, width, depth, height, finish, {.above = above, .yaw = yaw, .blocks = false});
    prop.solid.cutaway = SceneCutaway::FROM_BEHIND;
    return prop;
}

/// Holes high up, with a glow behind them, out of which creatures leap.
void _addHoles(RoomPlan& room) {
    constexpr float WIDE = 1500, TALL = 1100, LIP = 200;
    // The holes follow the table of encounter spots, so moving a spot moves its hole too.
    for (const EncounterSpot& spot : gShelterB3DumpingHoleEncounterSpots) {
        // The table counts y downward, so it is negated into a height above the floor.
        const float x = static_cast<float>(spot.x), above = static_cast<float>(-spot.y);
        // Any yaw but 0 means the north wall, and 0 the south wall. A spot on the east or west
        // wall wouldn't fit this test.
        const float wall = spot.yaw ? NORTH : SOUTH;
        const auto put = [&](float aside, float width, float depth, float from, float height,
                             const Finish& finish) {
            room.props.push_back(_onWall(x + aside, wall, spot.yaw, width, depth, from, height, finish));
        };
        put(0, WIDE, 40, above, TALL, BLACK);
        // 60 deep against 40, so the embers stand 10 in front of the black instead of lying in the
        // same plane.
        put(0, WIDE * 0.7f, 60, above + 250, TALL * 0.4f, EMBERS);
        put(0, WIDE + 2 * LIP, 700, above - LIP, LIP, IRON);
        put(0, WIDE + 2 * LIP, 260, above + TALL, LIP, RUST);
        for (const float side : {-1.0f, 1.0f}) {
            // A post 200 wide with its middle at 850 covers 750 to 950: it starts where the
            // opening ends and is flush with the pieces above and below, which are 1900 wide.
            put(side * (WIDE + LIP) / 2, LIP, 260, above, TALL, RUST);
        }
    }
}

void _addLamps(RoomPlan& room) {
    constexpr u32 COLD = color(188, 208, 222), WARM = color(255, 190, 118), SKY = color(232, 238, 238);
    // Six lamps on each wall, x 1500 to 16500. The light itself stands 950 inside the hall, not in
    // the lamp.
    for (float x = 1500; x < EAST; x += 3000) {
        for (const float wall : {NORTH, SOUTH}) {
            room.props.push_back(_onWall(x, wall, wall > 0 ? 2048 : 0, 760, 420, 7650, 160, LIGHT));
            addLight(room, {x, wall > 0 ? -500.0f : -11500.0f}, 7600, COLD, 0.34f, 2600, 9800);
        }
    }
    // Through the hatch
    room.props.push_back(block(9600, -6000, 1500, 1500, 60, LIGHT, {.above = HEIGHT - 60, .blocks = false}));
    // This light, the one below and the bright block in the ceiling all repeat the point 9600,
    // -6000, so they have to move together. View 14 looks up at almost the same place.
    addLight(room, {9600, -6000}, 10400, SKY, 0.9f, 8000, 15500);
    addLight(room, {9600, -6000}, 4300, SKY, 1, 2600, 6400);
    for (const float x : {3400.0f, 14800.0f}) {
        addLight(room, {x, MIDDLE}, 5000, COLD, 0.85f, 3600, 9800);
    }
    addLight(room, {7300, -3900}, 2600, WARM, 0.5f, 1500, 5200);
    // At the way out
    for (const float z : {-4610.0f, -7300.0f}) {
        // 4096 is a full turn, so yaw 3072 lets the width run along z, as the east wall does. The
        // lamps stand 1340 and 1350 from MIDDLE, one at either side of the door.
        room.props.push_back(_onWall(EAST, z, 3072, 320, 420, 4950, 260, LIGHT));
        addLight(room, {EAST - 700, z}, 4500, WARM, 0.85f, 2600, 8200);
    }
    room.props.push_back(_onWall(EAST, -3620, 3072, 160, 300, 980, 160, GREEN));
    room.props.push_back(_onWall(EAST, -4580, 3072, 160, 300, 1950, 160, GREEN)); // its glow lies behind it
    addLight(room, {EAST - 800, MIDDLE}, 2300, WARM, 0.7f, 1500, 5200);
}

/// Rails and a gantry over the pit, beams from wall to wall.
void _addRoof(RoomPlan& room) {
    // The beams' undersides lie at 11000. The rails below reach from 10720 to 10980 and so pass
    // just under them.
    for (float x = 3000; x < EAST; x += 3000) {
        addBox(room, {x, MIDDLE}, 260, NORTH - SOUTH, HEIGHT - 700, 520, IRON);
    }
    for (const float z : {-3500.0f, -8500.0f}) {
        addBox(room, {EAST / 2, z}, EAST, 180, HEIGHT - 980, 260, RUST);
        for (const float x : {1500.0f, 4500.0f}) {
            addBox(room, {x, z}, 420, 420, 10300, 160, LIGHT);
        }
    }
    // The rods reach from 5200 up to 11000, the level of the beams' undersides. The crossbar's
    // top, at 5210, overlaps their lower ends by 10.
    for (const float x : {6200.0f, 12400.0f}) {
        addBox(room, {x, -4200}, 60, 60, 5200, HEIGHT - 5900, IRON);
        addBox(room, {x, -4200}, 420, 120, 5050, 160, RUST);
    }
}

/// Beside the door. Once the wall has given way there is a hole, and what fell out of it.
constexpr u8 RUBBLE = 1, HOLE = 2;
// Each listed view gets its own copy of the whole set, with coverIn naming the view and batch
// telling hole from rubble. A view that is to show the broken wall has to be in VIEWS_WITH_IT, or
// nothing is made for it. One set is 29 props for the hole and 22 for the rubble.
void _addBrokenWall(RoomPlan& room) {
    constexpr u8 VIEWS_WITH_IT[] = {13, 24, 29, 30};
    constexpr float HOLE_Z = MIDDLE;
    for (const u8 view : VIEWS_WITH_IT) {
        const auto put = [&](PlanProp prop, u8 batch) {
            prop.coverIn = view;
            prop.batch = batch;
            room.props.push_back(prop);
        };
        // Where the door was, and balls round it that stick out of the wall.
        constexpr float DOOR_WIDE = 1960, DOOR_HIGH = 2460, BEFORE_FRAME = 300;
        // The door is 1700 by 2300, so this covers it with 130 to spare at each side and 160
        // above. Half of the depth, 150, stands out of the wall.
        put(_onWall(EAST, HOLE_Z, 3072, DOOR_WIDE, BEFORE_FRAME, 0, DOOR_HIGH, BLACK), HOLE);
        const auto bulge = [&](float aside, float above, float radius, float depth, const Finish& finish) {
            // Finds the ball that cuts the wall in a circle of the given radius and stands out of
            // it by depth. For radius 960 and depth 240 the ball's radius is 2040, with its middle
            // 1800 behind the wall. depth must not be 0.
            const float ball = (radius * radius + depth * depth) / (2 * depth);
            put(globe(EAST - depth + ball, HOLE_Z + aside, ball, finish, {.above = above, .blocks = false}),
                HOLE);
        };
        // aside counts from HOLE_Z, above from the floor, and radius is measured on the wall.
        constexpr struct {
            float aside, above, radius;
        } BROKEN_OUT[] = {
            {0, 2250, 960}, {-880, 1500, 400}, {900, 1350, 400}, {-900, 500, 400}, {880, 480, 400}};
        for (const auto& [aside, above, radius] : BROKEN_OUT) {
            bulge(aside, above, radius, 240, BLACK);
        }
        // Broken stones hold its edge.
        Dice dice;
        // The dice are made anew for each view, which gives every copy the same stones. One Dice
        // outside the loop would make the wall change from view to view.
        constexpr s32 STONES = 23;
        for (s32 i = 0; i != STONES; i++) {
            // The half step keeps stones off the very ends of the arc: turn runs from about 4 to
            // 176 degrees, and the twelfth stone stands at 90.
            const float turn = radians(180) * (static_cast<float>(i) + 0.5f) / STONES;
            // Exponents below 1 swell the half circle into a fuller arch: at i = 5, 43 degrees, a
            // stone lands 1036 aside and 2290 up instead of 914 and 2082. pow gives NaN for a
            // negative base with a fractional exponent, so the cosine goes in without its sign and
            // copysign puts it back. The sine stays positive over this arc.
            const float wide = std::cos(turn), aside = std::copysign(std::pow(std::abs(wide), 0.6f), wide);
            const float size = dice.between(230, 470), above = 3050 * std::pow(std::sin(turn), 0.75f);
            // Half of the stone's height, 0.4 * size, is taken off so that its middle lies on the
            // arch. The lowest stones sit near 407 and lose at most 188, so the clamp would matter
            // only for a lower arch.
            put(block(EAST - 150, HOLE_Z + 1250 * aside, 420, size, 0.8f * size, CONCRETE,
                      {.above = std::max(above - 0.4f * size, 0.0f),
                       .yaw = static_cast<s32>(dice.between(-330, 330)),
                       .blocks = false}),
                HOLE);
        }
        for (s32 i = 0; i != 22; i++) {
            // Odd and even stones go to opposite sides, with their middles at least 780 from the
            // middle of the door, so a lane between them stays open to the eye.
            const float z = (i & 1 ? 1.0f : -1.0f) * dice.between(780, 2000), size = dice.between(160, 620);
            put(block(EAST - dice.between(300, 1500), HOLE_Z + z, size, size * 0.7f, size * 0.6f, CONCRETE,
                      {.yaw = static_cast<s32>(dice.between(0, 4096)), .blocks = false}),
                RUBBLE);
        }
    }
}

// --- Its views: she is seen from behind what she looks at. So far from the end of its stretch each camera
// stands that she fits into the picture from hill to hill.

struct Stretch {
    u8 view;
    // Both are x, and from is the smaller one whichever way the camera looks.
    float from, to; // of her way
    bool looksEast = false;
    // Counted upward from the floor; _along turns it into a negative y.
    float high = 2700;
};
// Views are known by number, not by their place in this table. The numbers have to agree with
// those in the boundaries and texts. Stretches may overlap.
constexpr Stretch _gStretches[] = {
    // The glutton in its pit
    {3, 7876, 13000},
    {2, 11976, 16480},
    {4, 16000, 19000},
    {5, 7876, 13376, false, 4300},
    {6, 12876, 19000, false, 4600},
    {33, 7876, 10577},
    {32, 10276, 19000, false, 3600},
    // It has come nearer
    {34, 10976, 16680},
    {11, 10976, 16480, false, 4300},
    {12, 14176, 19000, false, 4600},
    {9, 10976, 17580},
    {10, 16800, 19000},
    {7, 10676, 17280, false, 3000},
    {8, 16376, 19000, false, 3000},
    // And nearer
    {37, 13000, 18150},
    {25, 17376, 19000},
    {26, 13676, 19000, false, 3000},
    {27, 13676, 19000},
    {28, 13676, 19000, false, 4600},
    // Without it
    {36, 300, 4000},
    {35, 4000, 8000},
    {31, 8000, 12000},
    {24, 8000, 15200, true, 2400},
    {29, 12000, 15500, true},
};

/// Looks along the way, from so far behind it that she is in the picture at either hill.
PlanView _along(const Stretch& stretch) {
    // At the near end HALF_WAY to either side of the middle line fills HALF_SCREEN. SMALLEST is
    // her height on the screen at the far end, and it has to stay below about 113, or the divisor
    // of zoom reaches 0.
    constexpr float HALF_WAY = 2330, HALF_SCREEN = 160, SMALLEST = 52, SHE = 1650;
    // Her height at the far end: SHE * zoom / (length + HALF_WAY / HALF_SCREEN * zoom)
    const float length = stretch.to - stretch.from;
    // The formula above, solved for zoom. View 3 has a length of 5124, which gives 298, and she is
    // 52 high at its far end. Below a length of about 3949 the 230 wins, and she appears larger
    // than that.
    const float zoom = std::max(230.0f, SMALLEST * length / (SHE - SMALLEST * HALF_WAY / HALF_SCREEN));
    const float behind = HALF_WAY / HALF_SCREEN * zoom;
    // Backs away from the near end, through the wall if need be: view 4 ends at 19000, so its
    // camera stands near 22349, well past EAST.
    const float camera = stretch.looksEast ? stretch.from - behind : stretch.to + behind;
    const float far = stretch.looksEast ? stretch.to : stretch.from;
    return {.number = stretch.view,
            .from = {camera, -stretch.high, MIDDLE},
            .at = {far, -900, MIDDLE},
            .zoom = static_cast<s32>(zoom)};
}

// Views worked out from stretches and views set by hand share one numbering, 1 to 37, with each
// number used once.
void _addViews(RoomPlan& room) {
    for (const Stretch& stretch : _gStretches) {
        room.views.push_back(_along(stretch));
    }
    const auto add = [&room](u8 number, Point from, Point at, s32 zoom = 230) {
        room.views.push_back({.number = number, .from = from, .at = at, .zoom = zoom});
    };
    add(1, {19000, -6800, -1200}, {4000, -1200, -7000}, 190);
    add(13, {13600, -2500, -6700}, {EAST, -1500, MIDDLE}, 230);
    add(30, {13500, -4200, MIDDLE}, {17600, -200, MIDDLE}, 160); // over what the glutton leaves there
    add(14, {9800, -600, -6000}, {9600, -9000, -5900}, 180);     // up to the hatch
    add(15, {6300, -1700, -5600}, {10500, -1500, -3400}, 230);
    add(16, {8300, -1500, -5300}, {10500, -850, -3600}, 230);
    add(17, {14300, -2300, -5300}, {4600, -1700, -6050}, 250);
    add(18, {9400, -1500, -4700}, {4600, -900, -6000}, 230);
    add(19, {13600, -2000, -4300}, {7200, -1300, -6300}, 250);
    add(20, {7300, -1300, -5100}, {10600, -1050, -6000}, 230);
    add(21, {5700, -9500, -8200}, {4700, -10960, -5800}, 460);
    add(22, {16200, -1400, -5200}, {EAST, -1000, -3900}, 230);
    add(23, {13800, -1700, -5900}, {8600, -1700, -6050}, 230);

    // The line crosses the whole hall from south to north, with west on its left. Within one state
    // the east view of a line has to be the west view of the next, or the chain breaks: 36, 35,
    // 24, 30 in state 1.
    const auto change = [&room](float x, u8 west, u8 east, PlanStates states) {
        room.boundaries.push_back(
            {.from = {x, SOUTH}, .to = {x, NORTH}, .left = west, .right = east, .states = states});
    };
    // The 0 singles out no state. Both chains below go on from view 35, to which this line leads.
    change(4000, 36, 35, 0);
    change(8000, 35, 24, inStates(1));
    change(15200, 24, 30, inStates(1));
    // While it burns they come out of the west: where the battle begins, views look there.
    change(8000, 35, 31, inStates(2));
    // Views change inside their own stretches: 34 serves x 12000 to 14300 and was worked out for
    // 10976 to 16680.
    change(12000, 31, 34, inStates(2));
    change(14300, 34, 27, inStates(2));
    change(17600, 27, 30, inStates(2)); // the way out
}

// --- Texts, by the numbers that the code calls

enum Caption : u8 {
    // The values are places in room.captions, and the game's code calls them by number, so they
    // can't be renumbered here alone.
    CAPTION_ARRIVAL = 2,
    CAPTION_WRECKAGE = 3,
    CAPTION_COLLAPSE = 4,
    CAPTION_HATCH = 7,
    CAPTION_GLUTTON = 8,
    CAPTION_MINUTES = 16,
    CAPTION_SECONDS = 17,
    CAPTION_BROKEN_WALL = 18,
    CAPTION_WALL_IS_SHUT = 22,
    CAPTION_WALL = 23,
    CAPTION_BREATH = 24,
    // Counts on to 25 and has to stay the highest, since _addTexts sizes the captions by it.
    CAPTION_LEGS,
};

void _addTexts(RoomPlan& room) {
    // A silence is a step without words, given by its cue, its frames and its view. Cues run on
    // through spoken lines and silences alike, so a step put in between shifts the later ones.
    say(room, CAPTION_ARRIVAL,
        {kesraSays("Garbage. All of it soft, and all of it\nwet."),
         kesraSays("There's a light, over there. A door.", {.cue = 1, .view = 24}), silence(2, 20, 24)});
    say(room, CAPTION_WRECKAGE,
        // What breathes lies there before she has come out of the black.
        {silence(1, 6, 19), silence(2, 104, 19),
         kesraSays("Something breathes. Under all this.", {.cue = 3, .minFrames = 80}), silence(4, 130, 18),
         silence(5, 40, 19), silence(6, 60, 18), silence(7, 48, 23), silence(8, 4, 23), silence(9, 60, 23),
         silence(10, 60, 17), silence(11, 90, 17), silence(12, 70, 17), silence(13, 10, 17)});
    say(room, CAPTION_COLLAPSE,
        {silence(1, 90, 0), silence(2, 50, 21), silence(3, 95, 21), silence(4, 50, 17), silence(5, 60, 17),
         silence(6, 30, 13), silence(7, 20, 13), silence(8, 50, 13),
         kesraSays("The wall has given way.", {.view = 13}), silence(9, 10, 0), silence(10, 10, 0)});
    say(room, CAPTION_HATCH, "That's where I came from. No way back up.");
    say(room, CAPTION_GLUTTON, "It's dead. It has eaten a whole shelter's\nleftovers, and nearly me.");
    // The two countdowns below are filled by index, which doesn't lengthen the list, so it has to
    // be long enough first. Resizing keeps the texts set above.
    room.captions.resize(CAPTION_LEGS + 1);
    // The key repeats the minutes that are spoken; in the next list it repeats the seconds.
    room.captions[CAPTION_MINUTES].texts = {
        kesraSays("Five minutes.", {.key = 5}), kesraSays("Four minutes.", {.key = 4}),
        kesraSays("Three minutes.", {.key = 3}), kesraSays("Two minutes.", {.key = 2}),
        kesraSays("One minute.", {.key = 1})};
    room.captions[CAPTION_SECONDS].texts = {kesraSays("Thirty seconds.", {.key = 30}),
                                            kesraSays("5", {.key = 5}),
                                            kesraSays("4", {.key = 4}),
                                            kesraSays("3", {.key = 3}),
                                            kesraSays("2", {.key = 2}),
                                            kesraSays("1", {.key = 1}),
                                            kesraSays("0", {.key = 0})};
    say(room, CAPTION_BROKEN_WALL, "Behind it lies the fire. There's no other\nway.");
    say(room, CAPTION_WALL_IS_SHUT,
        "Jammed. It gives a little: something heavier\nthan I must fall against it.");
    say(room, CAPTION_WALL,
        "A crack from the floor to the lamp. One good\nblow, and all of this comes down.");
    say(room, CAPTION_BREATH, "It breathes in.\nRun!");
    say(room, CAPTION_LEGS, "It keeps its mouth shut now.\nIts legs!");
}

void _addPlaces(RoomPlan& room) {
    constexpr s32 NUMBER_OF_FALL = 8, NUMBER_OF_GLUTTON = 9;
    // The |= adds to the control that addLook has set; a plain assignment would lose it.
    addLook(room, {18500, -4400}, 1300, 900, CAPTION_BROKEN_WALL, FACING_EAST, TO_ROOM).control |=
        DIRECTION_CONTROL_OUTSIDE_BATTLE;
    // Number and states are set through the reference before the next addLook, since a list that
    // grows may move its entries.
    PlanAction& fall = addLook(room, {8608, -5888}, 1100, 1100, CAPTION_HATCH, FACING_ANYWHERE);
    fall.number = NUMBER_OF_FALL;
    fall.states = inStates(1);
    // The code puts it where the glutton lies.
    PlanAction& glutton = addLook(room, {600, -600}, 1600, 3600, CAPTION_GLUTTON, FACING_ANYWHERE);
    // Until it is moved the place lies around z -600, deep in the north hill behind the unseen
    // block, where she can't get.
    glutton.number = NUMBER_OF_GLUTTON;
    glutton.states = inStates(1);
    // A strip 700 long and as deep as the way is wide. It needs no button, so in state 2 walking
    // into it is enough.
    room.actions.push_back({.middle = {13600, MIDDLE},
                            .width = 700,
                            .depth = WAY_NORTH - WAY_SOUTH,
                            .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                            .parameter0 = 1,
                            .states = inStates(2)});
}

// Plain fields are set first, then the helpers append to the lists. Calling one of them twice
// would double its things.
RoomPlan _dumpingHole() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB3DumpingHole};
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.height = HEIGHT;
    room.floor = GROUND;
    room.walls = CONCRETE;
    room.ceiling = DARK;
    room.ambient = {0.12f, 0.125f, 0.13f};
    room.steps = STEPS_ON_SAND;
    room.patch = {.normals = 2, .vertices = 8, .faces = 2}; // what keeps her off the glutton
    room.surfaces = {{.name = "SilentSurface", .letsProbesPass = true, .takesShots = false},
                     {.name = "FloorSurface"}};
    // The place is counted along the east wall from its north corner, where the outline enters it:
    // NORTH - MIDDLE is 6400. View 30 is also the one in which both chains of boundaries end.
    room.doors = {{.wall = WALL_EAST,
                   .at = NORTH - MIDDLE,
                   .entry = 1,
                   .toArea = area::ShelterB3GarbageIncinerator,
                   .toEntry = 3,
                   .view = 30,
                   .width = 1700,
                   .height = 2300,
                   .leaf = GATE,
                   .frame = IRON,
                   .isShutInBattle = true}};
    Garbage(room).build();
    _addHoles(room);
    _addLamps(room);
    _addRoof(room);
    _addBrokenWall(room);
    _addViews(room);
    _addTexts(room);
    _addPlaces(room);
    // Between the two fights there is no telephone.
    addThings(room, {{.number = 46,
                      .kind = INVENTORY_ITEM_RECOVERY_3,
                      .at = {17300, -4000},
                      .text = "A first aid box, and somebody threw it away.\nIt's full."},
                     {.number = 47,
                      .kind = INVENTORY_ITEM_556_RIFLE_ROUND,
                      .at = {17300, -8000},
                      .text = "Rounds. What a place for them."}});
    room.hints = {{OBJECTIVE_B3_DUMPING_HOLE_REACHED,
                   "Something lives in the garbage. Only its weight\ncan break the wall at the lit door."}};
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_556_RIFLE_ROUND,
                               INVENTORY_ITEM_RINGERS_SOLUTION},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_2,
                     .isForHardGames = true},
                    {.variant = 2, .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_556_RIFLE_ROUND}}};
    return room;
}
// Gets the function itself, not a finished plan.
const RoomContent _gDumpingHole(_dumpingHole);

// --- Its pages of effects: slime, and the dust of garbage

void _paintRest(TexelPage& first, TexelPage& second) {
    // The strips fill their pages to the last row: 8 cells of 56 in rows of 4 take 112, and 12 of
    // 48 in rows of 5 take 144, together 256. The splashes start at 224 and are 32 high. A larger
    // cell or one more row would run over.
    paintCells(first, EffectStrip{704, 0, 0, 56, 56, 8, 4}, artSpray);
    paintCells(first, EffectStrip{704, 0, 112, 48, 48, 12, 5}, artSmoke); // clouds that don't glitter
    paintCells(second, EffectStrip{768, 0, 224, 32, 32, 8, 8}, artSplash);
}
void _addPages(DiscBuilder& discs) {
    constexpr DiscPlace FILE = {.archive = 4, .folder = 3901, .file = 0};
    constexpr u16 SLIME = 0x4393, DROPS = 0x43D3;
    // _paintRest goes along as a function and paints its cells beside the drift pictures. The two
    // palettes below join the same FILE; they get equal shades by separate calls, so a new tint
    // has to be given twice if they are to match.
    addDriftPictures(discs, FILE,
                     {.fresh = {6, 7, 3}, .old = {3, 4, 2}, .otherFresh = {3, 3, 2}, .otherOld = {2, 2, 1}},
                     _paintRest);
    discs.addChunk(FILE, clutChunk(SLIME, tintedShades({7, 7, 2})));
    discs.addChunk(FILE, clutChunk(DROPS, tintedShades({7, 7, 2})));
}
const DiscContent _gPages(_addPages);

std::vector<SavedGame> _makeGames() {
    const GameLocationKey hole =
        placeIn(STAGE_SHELTER, area::ShelterB3DumpingHole, {.view = 24, .warp = 3, .variant = 1});
    SavedGame arrival = savedFight("gluttons", "the dumping hole", hole, INVENTORY_ITEM_MM1);
    // A copy of the finished arrival, so that only the name and the flags differ. The added flag
    // marks the arrival scene as seen.
    SavedGame fight = arrival;
    fight.name = "the dumping hole's glutton";
    fight.flags = flagsAfter(fight.flags, {{GAME_FLAG_DUMPING_HOLE_ARRIVAL_SEEN}});
    return {arrival, fight};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
