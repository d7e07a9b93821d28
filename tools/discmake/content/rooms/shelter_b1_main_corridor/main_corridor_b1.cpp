/*
 * Puts up the bare main corridor and tells where its gates are. hall() lays down the outline,
 * finishes and lights, then lets a short-lived Hall add ribs, lamps and tubes as boxes to the same
 * plan; the places of lamps and tubes come from the shared table main_corridor::POINTS. gate()
 * measures along the walls of that outline, so the outline, the numbers in Wall and the table in
 * gate() must change together. Views, texts and the targets of the doors are left to the caller.
 */
#include "discmake/content/rooms/shelter_b1_main_corridor/main_corridor_plan.h"

#include "discmake/content/rooms/kit/usual_rows.h"
#include "rooms/shelter_b1_main_corridor/corridor_lamps.h"

#include <algorithm>
#include <cstdlib>

using namespace main_corridor_plan;

namespace {

constexpr float SIDE = 3600, ENTRY = 750, SOUTH = -15500, ENTRY_SOUTH = -19500;
constexpr float HEIGHT = 5200, ENTRY_HEIGHT = 2500;
constexpr float SOUTH_GATES = -10000, NORTH_GATES = -2000;
enum Wall : u32 {
    WALL_OF_ENTRY,
    WALL_SOUTH_WEST,
    WALL_WEST,
    WALL_NORTH,
    WALL_EAST,
    WALL_SOUTH_EAST,
    WALL_OF_ENTRY_EAST,
    WALL_SOUTH,
};

constexpr Finish CONCRETE = {
    .pattern = Pattern::TILES, .color = color(118, 122, 118), .other = color(82, 86, 84), .size = 1250};
constexpr Finish FLOOR = {.pattern = Pattern::TILES,
                          .color = color(90, 96, 98),
                          .other = color(58, 62, 64),
                          .size = 900,
                          .gloss = 0.25f};
constexpr Finish STEEL = {.color = color(78, 84, 90), .gloss = 0.25f};
constexpr Finish CEILING = {.color = color(50, 54, 56)};
constexpr Finish GRATING = {.pattern = Pattern::GRATING,
                            .color = color(74, 78, 82),
                            .other = color(34, 36, 40),
                            .size = 200,
                            .gloss = 0.2f};
constexpr Finish WARNING = {
    .pattern = Pattern::PLANKS, .color = color(196, 156, 48), .other = color(34, 34, 36), .size = 160};
constexpr Finish LAMP = {.pattern = Pattern::GLOW, .color = color(255, 246, 222)};
constexpr Finish OUT = {.color = color(66, 68, 66)};
constexpr Finish GATE_LEAF = {.pattern = Pattern::PANELS,
                              .color = color(92, 100, 108),
                              .other = color(190, 150, 50),
                              .size = 800,
                              .gloss = 0.25f};

class Hall {
public:
    Hall(RoomPlan& room, u8 burning) : mRoom(room), mBurning(burning) {}

    // A room has a single height, so the low way in is made by a block that fills it from 2500 up
    // to 5200. The block is 20 wider on each side and sinks into the walls, which leaves no slit.
    void build() {
        // The way in is low.
        addBox(mRoom, {0, (SOUTH + ENTRY_SOUTH) / 2}, 2 * ENTRY + 40, SOUTH - ENTRY_SOUTH, ENTRY_HEIGHT,
               HEIGHT - ENTRY_HEIGHT, CONCRETE);
        addRibs();
        addLamps();
        addTubes();
        for (const float x : {-620.0f, 620.0f}) {
            addBox(mRoom, {x, SOUTH / 2}, 90, -SOUTH - 900, 0, 5, WARNING);
        }
        addBox(mRoom, {0, SOUTH / 2}, 1100, -SOUTH - 900, 0, 4, GRATING);
    }

private:
    void addRibs() {
        constexpr float STEP = 2000, DEEP = 260;
        // With the shift of a quarter STEP, the pillars stand at z -15000, -13000 and so on to
        // -1000. The gates at -10000 and -2000 are 1600 wide and fit in between: from -10800 to
        // -9200, with pillars ending at -10830 and -9170.
        for (float z = SOUTH + 1000; z < 0; z += STEP) {
            for (const float side : {-1.0f, 1.0f}) {
                const float x = side * (SIDE - DEEP / 2);
                if (z != SOUTH_GATES && z != NORTH_GATES) {
                    addBox(mRoom, {x, z - STEP / 4}, DEEP, 340, 0, HEIGHT, STEEL, true);
                }
            }
            addBox(mRoom, {0, z - STEP / 4}, 2 * SIDE, 260, HEIGHT - 240, 240, STEEL);
        }
        for (const float side : {-1.0f, 1.0f}) {
            addBox(mRoom, {side * (SIDE - 130), SOUTH / 2}, 220, -SOUTH, 2900, 220, STEEL);
            addBox(mRoom, {side * (SIDE - 110), SOUTH / 2}, 120, -SOUTH, 3250, 120, GRATING);
        }
    }

    void addLamps() {
        for (const main_corridor::LampRow row : {main_corridor::LAMPS_WEST, main_corridor::LAMPS_EAST}) {
            for (u8 i = 0; i != main_corridor::LAMPS_A_SIDE; i++) {
                // The table counts y downwards, hence the minus for the height. i starts at 0 in
                // each row, so one bit of mBurning serves a lamp on both sides.
                const SVECTOR& at = main_corridor::POINTS[row + i];
                const float x = at.vx, z = at.vz, above = static_cast<float>(-at.vy);
                addBox(mRoom, {x, z}, 420, 640, above + 50, 90, STEEL);
                addBox(mRoom, {x, z}, 300, 520, above, 50, mBurning >> i & 1 ? LAMP : OUT);
            }
        }
    }

    void addTubes() {
        constexpr float THICK = 70;
        // The points before LAMPS_WEST come in pairs, the two ends of a tube. Their number must
        // stay even, or the loop would step past its end.
        for (size_t i = 0; i != main_corridor::LAMPS_WEST; i += 2) {
            const SVECTOR &from = main_corridor::POINTS[i], &to = main_corridor::POINTS[i + 1];
            const float x = static_cast<float>(from.vx + to.vx) / 2,
                        z = static_cast<float>(from.vz + to.vz) / 2;
            const auto along = [](s16 a, s16 b) {
                // A tube runs along one axis, and its length across that is 0. The minimum of 70
                // gives it its thickness there.
                return std::max(70.0f, static_cast<float>(std::abs(a - b)));
            };
            const u32 shine = i < main_corridor::TUBE_WEST_SOUTH ? color(236, 240, 240)
                              : i == main_corridor::TUBE_NORTH   ? color(236, 70, 50)
                                                                 : color(90, 220, 110);
            addBox(mRoom, {x, z}, along(from.vx, to.vx), along(from.vz, to.vz),
                   static_cast<float>(-from.vy) - THICK / 2, THICK,
                   {.pattern = Pattern::GLOW, .color = shine});
        }
    }

    RoomPlan& mRoom;
    const u8 mBurning;
};

} // namespace

RoomPlan main_corridor_plan::hall(u8 stage, u8 area, u8 burning) {
    RoomPlan room = {.stage = stage, .area = area};
    room.outline = {{-ENTRY, ENTRY_SOUTH}, {-ENTRY, SOUTH}, {-SIDE, SOUTH},      {-SIDE, 0}, {SIDE, 0},
                    {SIDE, SOUTH},         {ENTRY, SOUTH},  {ENTRY, ENTRY_SOUTH}};
    room.height = HEIGHT;
    room.floor = FLOOR;
    room.walls = CONCRETE;
    room.ceiling = CEILING;
    room.ambient = {0.06f, 0.068f, 0.075f};
    // These shine whatever burning says: its bits change only the look of the lamp boxes. A caller
    // with dead lamps has to set the lights anew.
    for (const float z : {-7483.0f, -4483.0f, -1483.0f}) {
        for (const float x : {-1293.0f, 1293.0f}) {
            room.lamps.push_back(
                {.x = x, .z = z, .above = 4600, .power = 0.8f, .inner = 1800, .outer = 7800, .radius = 0});
        }
    }
    const u32 cold = color(206, 224, 236);
    addLight(room, {0, -17500}, 1900, cold, 0.8f, 900, 4600);
    addLight(room, {0, -12500}, 3800, cold, 0.45f, 1200, 6000);
    Hall(room, burning).build();
    return room;
}

PlanDoor main_corridor_plan::gate(Gate which) {
    struct Place {
        u32 wall;
        float at;
    };
    // Distances start where the outline enters the wall: in the south for the western one, in the
    // north for the eastern. So 5500 in the west and 10000 in the east both mean z -10000. The
    // order must be that of Gate.
    constexpr Place PLACES[] = {
        {WALL_SOUTH, ENTRY}, {WALL_WEST, SOUTH_GATES - SOUTH}, {WALL_WEST, NORTH_GATES - SOUTH},
        {WALL_NORTH, SIDE},  {WALL_EAST, -NORTH_GATES},        {WALL_EAST, -SOUTH_GATES}};
    const Place& place = PLACES[static_cast<size_t>(which)];
    // entry stays 0 for the caller to fill in. The southern gate is narrower because its wall is
    // only 1500 wide.
    return {.wall = place.wall,
            .at = place.at,
            .entry = 0,
            .width = which == Gate::SOUTH ? 1050.0f : 1600.0f,
            .height = 2150,
            .leaf = GATE_LEAF,
            .frame = STEEL};
}
