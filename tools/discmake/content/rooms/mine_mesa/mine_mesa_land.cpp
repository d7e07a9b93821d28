/*
 * Builds the mesa out of simple shapes: ground, a drop in the south, a cliff, boulders, a portal,
 * ruins, floodlights and a car. addMesaLand sets the room's own values and outline, then hands the
 * plan to a LandMaker, whose steps append blocks, pillars and globes to it. The steps share one
 * row of chance numbers with a fixed start, so a draw added in one of them moves what the later
 * ones make. x grows to the east and z to the north; a Point's y is negative upward, while a
 * prop's `above` is positive.
 */
#include "discmake/content/rooms/mine_mesa/mine_mesa_land.h"

#include <cmath>

namespace {

using namespace mine_mesa_land;

constexpr Finish SAND = {
    .pattern = Pattern::SAND, .color = color(206, 158, 108), .other = color(136, 98, 72)};
constexpr Finish ROCK = {
    .pattern = Pattern::ROCK, .color = color(196, 124, 82), .other = color(104, 58, 42), .size = 900};
constexpr Finish ADOBE = {
    .pattern = Pattern::BRICKS, .color = color(178, 134, 98), .other = color(134, 100, 76), .size = 420};
constexpr Finish TIMBER = {
    .pattern = Pattern::PLANKS, .color = color(104, 76, 52), .other = color(50, 36, 26), .size = 210};
constexpr Finish MAST = {.color = color(96, 98, 100), .gloss = 0.2f};
constexpr Finish FLOODLIGHT = {.pattern = Pattern::GLOW, .color = color(255, 240, 206)};

constexpr float THICK = 300, MAST_RADIUS = 45;
constexpr PropStyle SEEN = {.blocks = false};

/// From 0 to 1, another one each time.
class Chance {
public:
    // The state is meant to wrap around at 32 bits. The upper half is handed out, since the low
    // bits of such a generator repeat after a short while. From 7 the state becomes 1025555898,
    // its upper half is 15648, and the result about 0.239.
    float next() {
        mState = mState * 1664525 + 1013904223;
        return static_cast<float>(mState >> 16 & 0xFFFF) / 65535;
    }
    float next(float from, float to) { return from + (to - from) * next(); }

private:
    // Fixed, so that each new LandMaker begins with the same numbers.
    u32 mState = 7;
};

class LandMaker {
public:
    explicit LandMaker(RoomPlan& room) : mRoom(room) {}

    // The order decides which chance numbers a step gets. addGround, addRuins and addCar draw
    // none, so they can be moved without changing the rest.
    void make() {
        addGround();
        addDrop();
        addCliff();
        addBoulders();
        addPortal();
        addRuins();
        addFloodlights();
        addCar();
        addRocksBeforeDrop();
    }

private:
    void add(const PlanProp& prop) { mRoom.props.push_back(prop); }

    /// Its top lies `under` the floor.
    void addSlab(float west, float east, float south, float north, float under) {
        // `above` is the height of a block's underside, so the thickness is taken off as well:
        // with `under` = 3 the slab goes from -303 to -3.
        add(block((west + east) / 2, (south + north) / 2, east - west, north - south, THICK, SAND,
                  {.above = -THICK - under, .blocks = false}));
    }

    // The slabs overlap, and their tops lie 0, 1, 3 and 4 under the floor; the strips of addDrop
    // take 2. Overlapping tops at the same height would flicker.
    void addGround() {
        addSlab(-900, 12700, 700, 8900, 0);
        addSlab(-900, 5380, -1000, 701, 1);
        // What nobody walks on
        addSlab(-14000, 20000, 610, 14000, 3);
        addSlab(-14000, 4300, -9000, 611, 4);
    }

    /// The ground ends in the south, along the walls that the room's code sets there.
    void addDrop() {
        // Runs from the south to the east with the ground on its left. Turned round, `in` would
        // point out over the drop, and the strips would lie on the wrong side.
        constexpr PlanPoint EDGE[] = {{4700, -9000}, {5300, -5600}, {4800, -3100}, {5440, -830}, {6620, 340},
                                      {8680, 460},   {10040, -230}, {15000, 610},  {20000, 640}};
        for (size_t i = 0; i + 1 != std::size(EDGE); i++) {
            const PlanPoint a = EDGE[i], b = EDGE[i + 1];
            const float length = std::hypot(b.x - a.x, b.z - a.z), wide = 1000;
            // The stretch's direction, turned a quarter to the left and brought to length 1. From
            // {5440, -830} to {6620, 340} the length is about 1662 and `in` about {-0.70, 0.71},
            // north-west.
            const PlanPoint in = {-(b.z - a.z) / length, (b.x - a.x) / length};
            const PlanPoint middle = {(a.x + b.x) / 2 + in.x * wide / 2, (a.z + b.z) / 2 + in.z * wide / 2};
            // A full turn is 4096, counted from north toward east. The same stretch gives -509,
            // and the mask makes the equal turn 3587 of it.
            const s32 yaw = static_cast<s32>(std::atan2(in.x, in.z) * 4096 / 6.2831853f) & 4095;
            add(block(middle.x, middle.z, length, wide, THICK, SAND,
                      {.above = -THICK - 2, .yaw = yaw, .blocks = false}));
            // The face of the drop. It stands 60 farther out than the strip and ends at -80, so it
            // makes a lower step and its top doesn't meet the ground's.
            add(block(middle.x - in.x * 60, middle.z - in.z * 60, length, wide, 6000, ROCK,
                      {.above = -6080, .yaw = yaw, .blocks = false}));
            for (float at = 250; at < length - 100; at += mChance.next(300, 800)) {
                const float share = at / length, out = mChance.next(0, 90);
                addBoulder(a.x + (b.x - a.x) * share - in.x * out, a.z + (b.z - a.z) * share - in.z * out,
                           mChance.next(80, 190));
            }
        }
    }

    /// Stands around its foot in a rough row, the higher the farther away.
    void addCliff() {
        for (const s32 row : {0, 1, 2}) {
            const float back = static_cast<float>(row);
            // There is no step here: x moves on at the end by the width drawn, which is at least
            // 1300, so the loop ends.
            for (float x = -7000 - back * 900; x < 13200 - back * 1500;) {
                const float wide = mChance.next(1300, 2600), deep = mChance.next(1500, 2300);
                const float high = mChance.next(1700, 2900) + back * 1500;
                // A quarter wider than its share of the row, so that neighbours overlap even when
                // turned by up to 170, about 15 degrees. Each row begins 1500 behind the one
                // before.
                add(block(x + wide / 2, NORTH + 350 + deep / 2 + back * 1500 + mChance.next(0, 260),
                          wide * 1.25f, deep, high, ROCK,
                          {.above = -50,
                           .yaw = static_cast<s32>(mChance.next(-170, 170)) & 4095,
                           .blocks = false}));
                if (row == 0) {
                    addLedges(x, wide, high);
                }
                x += wide;
            }
        }
    }

    /// What has broken out of the cliff and stands before it.
    void addLedges(float x, float wide, float high) {
        // Makes three to six ledges, each 0.4 to 0.7 as high as the last. With the smallest factor
        // the shares are 0.75, 0.3 and 0.12; the next would be too low.
        for (float share = 0.75f; share > 0.1f; share *= mChance.next(0.4f, 0.7f)) {
            add(block(
                x + mChance.next(0.1f, 0.9f) * wide, NORTH + 420, wide * mChance.next(0.25f, 0.6f),
                mChance.next(350, 700), high * share, ROCK,
                {.above = -50, .yaw = static_cast<s32>(mChance.next(-260, 260)) & 4095, .blocks = false}));
        }
    }

    /// Two blocks across each other, and a stone that has come off.
    void addBoulder(float x, float z, float size) {
        const float high = size * mChance.next(0.6f, 1.3f);
        for (const float share : {1.0f, 0.7f}) {
            // The foot goes 50 into the ground so that no gap shows under it. The height gets the
            // same 50, which leaves the top at `high * share`.
            add(block(x + mChance.next(-0.3f, 0.3f) * size, z + mChance.next(-0.3f, 0.3f) * size,
                      size * mChance.next(1.2f, 2.0f), size * mChance.next(0.8f, 1.5f), high * share + 50,
                      ROCK, {.above = -50, .yaw = static_cast<s32>(mChance.next(0, 4095)), .blocks = false}));
        }
        const float stone = size * mChance.next(0.15f, 0.4f);
        // A globe is placed by its middle, so a tenth of its radius above the floor leaves it
        // almost half sunk in.
        add(globe(x + mChance.next(-1.3f, 1.3f) * size, z + mChance.next(-1.2f, 1.2f) * size, stone, ROCK,
                  {.above = stone * 0.1f}));
    }

    /// Low enough to be leapt over, and to be seen over.
    void addBoulders() {
        for (float z = 900; z < NORTH; z += mChance.next(450, 900)) {
            addBoulder(EAST + mChance.next(350, 1100), z, mChance.next(250, 600));
        }
        for (float x = -300; x < 5400; x += mChance.next(400, 850)) {
            addBoulder(x, -900 - x * 0.05f - mChance.next(150, 700), mChance.next(180, 380));
        }
        for (float z = SOUTH; z < NORTH; z += mChance.next(450, 800)) {
            // Keeps z from 1962 to 5162 free of boulder middles, for the portal and its hill.
            if (std::abs(z - DOOR_Z) > 1600) {
                addBoulder(WEST - mChance.next(450, 1000), z, mChance.next(260, 620));
            }
        }
        for (s32 i = 0; i != 26; i++) { // out on the plain
            addBoulder(mChance.next(13800, 19500), mChance.next(1500, 13000), mChance.next(150, 1000));
        }
    }

    /// A frame of timber and stones, and a hill behind it. In views 4 and 6 its lamp is where the flare of
    /// a floodlight behind the hill is drawn.
    void addPortal() {
        constexpr float HALF = 760, HIGH = 2380;
        const float x = WEST - 210;
        add(block(x, DOOR_Z, 360, 2 * HALF, HIGH, ADOBE, SEEN));
        // Lies on the posts, whose tops are at HIGH too, and reaches 15 past them at both ends.
        add(block(x + 60, DOOR_Z, 560, 2 * HALF + 60, 140, TIMBER, {.above = HIGH, .blocks = false}));
        for (const float side : {-1.0f, 1.0f}) {
            add(block(WEST + 50, DOOR_Z + side * (HALF - 50), 150, 130, HIGH, TIMBER, SEEN));
            // Seven stones a side: the height falls from 1900 to 312 at the seventh, and the
            // eighth would be under 250.
            for (float at = HALF + 200, high = 1900; high > 250;
                 at += mChance.next(250, 450), high *= 0.74f) {
                add(block(x - mChance.next(250, 600), DOOR_Z + side * at, mChance.next(800, 1300),
                          mChance.next(500, 900), high + 50, ROCK,
                          {.above = -50,
                           .yaw = static_cast<s32>(mChance.next(-300, 300)) & 4095,
                           .blocks = false}));
            }
        }
        add(globe(WEST + 110, DOOR_Z + 135, 60, FLOODLIGHT, {.above = 2290}));
        addHillOverPortal();
    }

    /// The shaft goes into it. It hides floodlights whose flares are drawn all the same: in views 5, 9 and 11
    /// lamps of its own hang there.
    void addHillOverPortal() {
        constexpr struct {
            float x, z, width, depth, height;
            s32 yaw;
        } ROCKS[] = {
            {-1500, 3560, 1500, 1900, 3300, 90},  {-1900, 3720, 1500, 1300, 3950, 4000},
            {-1350, 2950, 1250, 1200, 3000, 190}, {-1000, 2620, 900, 740, 2520, 4040},
            {-1300, 4200, 1200, 1000, 2900, 250}, {-1000, 4440, 900, 740, 2560, 70},
            {-1950, 2500, 1500, 900, 2250, 4010}, {-1900, 4800, 1500, 700, 1750, 120},
        };
        // The table's height is the top above the floor; the added 50 is sunk in. A yaw such as
        // 4000 is a slight turn the other way, -96.
        for (const auto& [x, z, width, depth, height, yaw] : ROCKS) {
            add(block(x, z, width, depth, height + 50, ROCK, {.above = -50, .yaw = yaw, .blocks = false}));
        }
        for (const Point lamp :
             {Point{-480, -2113, 4387}, {-480, -2047, 2723}, {-330, -2560, 3117}, {-700, -2240, 2200}}) {
            add(globe(lamp.x, lamp.z, 55, FLOODLIGHT, {.above = -lamp.y}));
        }
    }

    void addRuins() {
        const auto wall = [this](float x, float z, float width, float depth, float height) {
            add(block(x, z, width, depth, height, ADOBE, SEEN));
        };
        wall(-2300, 6500, 2600, 260, 1500);
        wall(-3500, 5700, 260, 1700, 1900);
        wall(-1100, 6100, 260, 700, 800);
        wall(-5600, 4300, 2200, 260, 1300);
        wall(-6600, 4900, 260, 1400, 1700);
        wall(-3300, 1900, 260, 1500, 1200);
        wall(-4200, 1200, 1800, 260, 1700);
    }

    // The mast ends 60 below the lamp's middle, inside the globe of radius 95, so the two join
    // without a gap. For y = -1710 the mast is 1650 high and the globe sits at 1710.
    void addFloodlight(Point at, bool blocks) {
        const float high = -at.y;
        add(pillar(at.x, at.z, MAST_RADIUS, high - 60, MAST, {.blocks = blocks}));
        add(globe(at.x, at.z, 95, FLOODLIGHT, {.above = high}));
    }

    void addFloodlights() {
        addFloodlight(LAMP_EAST, true);
        addFloodlight(LAMP_NORTH, true);
        addFloodlight(LAMP_WEST, true);
        addFloodlight(LAMP_SOUTH, true);
        addFloodlight(LAMP_CORNER, true);
        for (const Point at :
             {Point{14970, -3350, 2270}, {-2210, -1890, 5620}, {-6860, -1920, 5390}, {-4060, -1920, 2820}}) {
            addFloodlight(at, false);
        }
        // The farthest one has a rock for itself.
        addFloodlight({29150, -3310, 15490}, false);
        for (const float share : {1.0f, 0.8f, 0.55f}) {
            // The smaller the block, the higher it stands: the tops are at -700, -520 and -295,
            // which makes steps.
            add(block(29300 + mChance.next(-600, 600), 15600, 4200 * share, 3000 * share, 5000, ROCK,
                      {.above = -4800 - 900 * share,
                       .yaw = static_cast<s32>(mChance.next(0, 4095)),
                       .blocks = false}));
        }

        // The sun, low over the drop; then what the floodlights add near by
        mRoom.lamps = {{.x = -2400,
                        .z = -18560,
                        .above = 9500,
                        .color = color(255, 160, 104),
                        .power = 0.95f,
                        .inner = 44000,
                        .outer = 46000,
                        .radius = 0}};
        // Appended after the sun, because the assignment above replaces the whole list. The light
        // is 150 over the lamp's middle and so outside its globe, whose radius is 95.
        for (const Point at : {LAMP_EAST, LAMP_NORTH, LAMP_WEST, LAMP_SOUTH, LAMP_CORNER}) {
            mRoom.lamps.push_back({.x = at.x,
                                   .z = at.z,
                                   .above = -at.y + 150,
                                   .color = color(255, 236, 200),
                                   .power = 0.7f,
                                   .inner = 700,
                                   .outer = 3600,
                                   .radius = 0});
        }
    }

    /// It came from the east; its headlights shine on the mine.
    void addCar() {
        constexpr float MIDDLE = 4025, NOSE = 4000, TAIL = 8750, HALF = 840;
        constexpr Finish PAINT = {.color = color(92, 104, 84), .gloss = 0.25f};
        constexpr Finish DARK = {.color = color(26, 27, 29), .gloss = 0.1f};
        constexpr Finish GLASS = {.color = color(30, 36, 42), .gloss = 0.6f};
        // `from` and `to` run along x, from nose to tail; `low` and `high` are heights over the
        // floor. These pieces don't block: the unseen box at the end does it for them.
        const auto part = [this](float from, float to, float half, float low, float high, Finish finish) {
            add(block((from + to) / 2, MIDDLE, to - from, 2 * half, high - low, finish,
                      {.above = low, .blocks = false}));
        };
        part(NOSE + 40, TAIL, HALF, 330, 1000, PAINT);
        part(NOSE + 20, NOSE + 60, HALF - 250, 480, 900, DARK); // grille
        // One block right through the body. It is narrower than the body, so it shows just where
        // it sticks out, 80 in front and 60 behind.
        part(NOSE - 40, TAIL + 60, HALF - 40, 340, 450, DARK);  // bumpers
        part(5560, TAIL - 40, HALF - 70, 1000, 1640, GLASS);
        part(5500, TAIL - 20, HALF - 50, 1640, 1760, PAINT);
        for (const float x : {5600.0f, 6650.0f, 7700.0f, TAIL - 90}) {
            part(x, x + 90, HALF - 55, 1000, 1640, PAINT);
        }
        part(5700, TAIL - 300, HALF - 200, 1760, 1830, DARK); // the roof rack
        for (const float side : {-1.0f, 1.0f}) {
            for (const float x : {4950.0f, 7750.0f}) {
                // The middle is 15 lower than the radius, so the wheel sinks in a little and
                // doesn't stand on a point.
                add(globe(x, MIDDLE + side * (HALF - 190), 400, DARK, {.above = 385}));
            }
            add(globe(NOSE + 20, MIDDLE + side * 755, 105, FLOODLIGHT, {.above = 650}));
            add(block(TAIL, MIDDLE + side * 700, 30, 130, 150,
                      {.pattern = Pattern::GLOW, .color = color(190, 40, 26)},
                      {.above = 760, .blocks = false}));
        }
        constexpr float HIGH = 1840;
        // What she runs into. It reaches 50 past NOSE and TAIL and is 10 higher than the roof
        // rack.
        add(block((NOSE + TAIL) / 2, MIDDLE, TAIL - NOSE + 100, 2 * HALF, HIGH, PAINT, {.isSeen = false}));
    }

    /// Beside the car, where her fight begins: whoever is thrown that way is stopped by them, and doesn't go
    /// over the edge. To the game that begins at z = 1460, so they have to reach as far.
    void addRocksBeforeDrop() {
        constexpr float FROM = 5450, TO = 10800, MIDDLE = 1200, SOUTH_SIDE = 910, NORTH_SIDE = 1470;
        // For the eye: the blocks of addBoulder don't stop anybody, and chance may leave gaps
        // between them. The unseen bars do the stopping.
        for (float x = FROM + 150; x < TO; x += mChance.next(260, 460)) {
            addBoulder(x, MIDDLE + mChance.next(-110, 60), mChance.next(130, 240));
        }
        const auto bar = [this](float west, float east,
                                float south) { // so high that nobody is thrown over it
            add(block((west + east) / 2, (south + NORTH_SIDE) / 2, east - west, NORTH_SIDE - south, 2600,
                      ROCK, {.surface = SURFACE_NOTHING, .isSeen = false}));
        };
        bar(FROM, TO, SOUTH_SIDE);
        // They reach as far as the floodlight: she would be caught in a gap between.
        for (const PlanPoint at : {PlanPoint{5190, 620}, {5150, 860}, {5250, 1150}}) {
            addBoulder(at.x, at.z, 190);
        }
        // Meets the first bar at FROM and takes in the floodlight: it begins at x = 5000 and z =
        // 490, each 5 outside the mast.
        bar(LAMP_SOUTH.x - 50, FROM, LAMP_SOUTH.z - 50);
    }

    RoomPlan& mRoom;
    Chance mChance;
};

} // namespace

// Props are appended to what the plan has, but lamps, outline and surfaces are replaced. A new
// LandMaker starts from the same seed, so each call makes the same land.
void addMesaLand(RoomPlan& room) {
    room.height = 0;
    room.sky = Sky::DESERT_DUSK;
    room.isWild = true;
    room.ambient = {0.16f, 0.145f, 0.2f};
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, 0},   {10020, -400},
                    {8650, 290},   {6690, 180},   {5500, -1000}, {2700, -600}};
    room.floorSurface = SURFACE_GROUND;
    room.wallSurface = SURFACE_NOTHING;
    room.patch = {.normals = 7, .vertices = 28, .faces = 7};
    // The order must fit SurfaceClass, which counts from 1: the second entry is SURFACE_GROUND =
    // 2, and the fourth SURFACE_NOTHING = 4.
    room.surfaces = {{.name = "SolidSurface"},
                     {.name = "GroundSurface"},
                     {.name = "EdgeSurface", .letsProbesPass = true, .takesShots = false},
                     {.name = "OpenSurface", .letsProbesPass = true, .takesShots = false}};
    room.footsteps = {{"FootstepSounds", STEPS_ON_SAND}};
    LandMaker(room).make();
}
