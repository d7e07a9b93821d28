/*
 * Puts the town, as it is seen from the tank's deck, into a room plan as simple blocks and pillars
 * 12000 below. addTown makes a TownMaker for one call, and its make lays the ground and the roads
 * and then sets the buildings on them, appending to the room's props. Heights are given from the
 * town's ground and turned into heights from the deck on the way into the plan. The tower is the
 * exception: it is built in its own coordinates by the function that its own room uses, and sunk
 * afterwards. Nothing here blocks anybody, as the town is there to be looked at.
 */
#include "discmake/content/rooms/saltreach_water_tank/water_tank_scenery.h"

#include "discmake/content/pictures/far_ground.h"
#include "discmake/content/rooms/saltreach_water_tower/tower_court.h"

namespace {

constexpr Finish DESERT = {
    .pattern = Pattern::SAND, .color = color(176, 134, 88), .other = color(140, 102, 64), .size = 2600};
constexpr Finish ROAD = {.color = color(122, 108, 92)};
constexpr Finish ADOBE = {.color = color(196, 164, 122)};
constexpr Finish PINK = {.color = color(186, 128, 104)};
constexpr Finish BOARDS = {
    .pattern = Pattern::PLANKS, .color = color(132, 104, 74), .other = color(84, 62, 42), .size = 700};
constexpr Finish RED_ROOF = {
    .pattern = Pattern::TILES, .color = color(156, 74, 48), .other = color(110, 48, 32), .size = 700};
constexpr Finish TIN_ROOF = {
    .pattern = Pattern::PLANKS, .color = color(134, 130, 122), .other = color(96, 90, 82), .size = 900};
constexpr Finish OLD_ROOF = {
    .pattern = Pattern::PLANKS, .color = color(92, 70, 52), .other = color(40, 32, 26), .size = 800};
constexpr Finish BRICK = {
    .pattern = Pattern::BRICKS, .color = color(140, 82, 62), .other = color(98, 72, 58), .size = 900};
constexpr Finish WATER = {
    .pattern = Pattern::WATER, .color = color(40, 92, 96), .other = color(120, 170, 170), .size = 900};
constexpr Finish SILVER = {.color = color(196, 200, 204), .gloss = 0.3f};
constexpr Finish GLASS = {.color = color(44, 58, 66), .gloss = 0.5f};

class TownMaker {
public:
    explicit TownMaker(RoomPlan& room) : mRoom(room) {}

    void make() {
        constexpr float AROUND = 80000;
        // The desert's colours without its grain, for the ground far out.
        constexpr Finish PLAIN = {.pattern = PATTERN_PLAIN, .color = DESERT.color, .other = DESERT.other};
        add(0, 0, AROUND, AROUND, -300, 300, DESERT);
        // Its top is at -10 and the nearer desert's at 0, so the two do not share a plane where
        // they overlap.
        add(0, 0, 2 * FAR_GROUND, 2 * FAR_GROUND, -310, 300, PLAIN);
        // The main street, the driveway that leaves it, and the road to the gas station
        add(-13500, 2000, 3000, 50000, 0, 12, ROAD);
        // The three roads end at 12, 14 and 16 above the ground. Where they cross, one lies
        // clearly over the other instead of in the same plane.
        add(3000, -13500, 36000, 2600, 0, 14, ROAD);
        add(-30000, 19500, 60000, 3000, 0, 16, ROAD);
        addTower();
        // Motel, saloon and kitchen stand round the tower, the factory behind it.
        house({1500, 10500}, 15000, 4200, 5200, PINK, RED_ROOF);
        house({-6800, 8600}, 3600, 8000, 5200, PINK, RED_ROOF);
        house({-9300, -1200}, 5200, 6600, 4200, BOARDS, OLD_ROOF);
        house({-7300, 3300}, 2800, 2400, 3000, BOARDS, TIN_ROOF);
        addFactory();
        house({13500, -9300}, 5600, 5000, 3400, ADOBE, TIN_ROOF); // the garage
        addJunkYard();
        addGasStation();
        // Along the main street
        house({-19000, 9500}, 6000, 6500, 3800, ADOBE, TIN_ROOF);
        house({-18800, 1200}, 5400, 5600, 4400, BRICK, TIN_ROOF);
        house({-18500, -6400}, 5200, 5200, 3400, BOARDS, OLD_ROOF);
        house({-19500, -14500}, 7200, 6000, 5000, BRICK, TIN_ROOF);
        house({-28500, -5000}, 6000, 5200, 3600, BOARDS, OLD_ROOF);
        house({-27500, 4500}, 5000, 5000, 3200, ADOBE, RED_ROOF);
        house({-9000, -19500}, 6000, 5200, 3300, ADOBE, RED_ROOF);
        house({1500, -20500}, 5000, 5600, 3500, ADOBE, OLD_ROOF);
        // The water hole, where the driveway ends
        mRoom.props.push_back(pillar(27000, -15500, 3600, 10, WATER, onGround(14)));
        // A rim round the water: 800 wider, and with its top at 13 just under the water's lower
        // side at 14.
        mRoom.props.push_back(pillar(27000, -15500, 4400, 9, ROAD, onGround(4)));
    }

private:
    // Heights in the plan count from the deck, so the town's ground is at -12000.
    static PropStyle onGround(float above) { return {.above = above - TOWN_BELOW, .blocks = false}; }

    void add(float x, float z, float width, float depth, float above, float height, const Finish& finish) {
        mRoom.props.push_back(block(x, z, width, depth, height, finish, onGround(above)));
    }

    /// A roof that stands out, a box on it, and dark windows.
    void house(PlanPoint at, float width, float depth, float height, const Finish& walls,
               const Finish& roof) {
        constexpr float EAVES = 250, RISE = 420;
        add(at.x, at.z, width, depth, 0, height, walls);
        // EAVES is for both sides together: the roof stands out by 125 on each.
        add(at.x, at.z, width + EAVES, depth + EAVES, height, RISE, roof);
        add(at.x, at.z, width * 0.62f, depth * 0.62f, height + RISE, RISE, roof);
        // Starts at the walls' top and rises 1500. The two roof boxes take 840 of that, so 660
        // stay in sight.
        add(at.x + width * 0.22f, at.z - depth * 0.2f, 700, 700, height, 1500, walls);
        // One slab through the whole house makes the windows of two opposite sides, as it is 40
        // wider and looks out by 20 on each. The next line does the same for the other two.
        add(at.x, at.z, width + 40, depth * 0.5f, height * 0.45f, 900, GLASS);
        add(at.x, at.z, width * 0.5f, depth + 40, height * 0.45f, 900, GLASS);
    }

    // Builds the tower in an empty plan first, so that just its own props are moved. It keeps its
    // x and z, since the deck lies straight above it.
    void addTower() {
        RoomPlan below = {};
        putUpTower(below);
        for (PlanProp& prop : below.props) {
            prop.blocks = false;
            // y grows downwards, so adding sinks the prop.
            prop.solid.middle.y += TOWN_BELOW;
            mRoom.props.push_back(prop);
        }
        // The outer walls of the court. They are 300 thick round these lines, so their inner faces
        // are at 5500, -6000 and 5000, where the outline of the tower's own room runs.
        constexpr float HALF = 5650, SOUTH = -6150, NORTH = 5150, THICK = 300, HIGH = 3600;
        constexpr float MIDDLE = (SOUTH + NORTH) / 2, LONG = NORTH - SOUTH;
        add(0, MIDDLE, 2 * HALF, LONG, 20, 6, ROAD);
        add(-HALF, MIDDLE, THICK, LONG, 0, HIGH, BRICK);
        add(HALF, MIDDLE, THICK, LONG, 0, HIGH, BRICK);
        add(0, SOUTH, 2 * HALF, THICK, 0, HIGH, BRICK);
        add(0, NORTH, 2 * HALF, THICK, 0, HIGH, BRICK);
    }

    void addFactory() {
        constexpr float X = 13500, Z = 2500;
        add(7700, 3200, 4000, 1600, 0, 2800, TIN_ROOF); // the breezeway
        add(X, Z, 9000, 12500, 0, 5000, BRICK);
        // Five ridges across the roof, from z -2300 to 7300, each with a strip of glass that
        // stands out of its south side.
        for (float z = Z - 4800; z < Z + 6000; z += 2400) {
            add(X, z, 8800, 1100, 5000, 900, TIN_ROOF);
            add(X, z - 560, 8600, 60, 5050, 700, GLASS);
        }
        for (const float z : {-2000.0f, 600.0f}) {
            mRoom.props.push_back(pillar(X + 5600, Z + z, 620, 9500, BRICK, onGround(0)));
        }
    }

    /// Heaps, and the coach between them
    void addJunkYard() {
        constexpr Finish HEAPS[] = {{.color = color(134, 84, 58)},
                                    {.color = color(84, 96, 100)},
                                    {.color = color(150, 124, 70)},
                                    {.color = color(102, 62, 48)}};
        constexpr PlanPoint MIDDLE = {22000, -6500};
        for (s32 i = 0; i != 26; i++) {
            // Scatters by multiplying and taking the remainder, so the heaps lie the same in every
            // picture.
            const auto part = [i](s32 factor, s32 limit) { return static_cast<float>(i * factor % limit); };
            const float x = MIDDLE.x - 4200 + part(3571, 8600), z = MIDDLE.z - 3600 + part(2909, 7300);
            // Leaves room for the coach, so fewer than 26 heaps are made. The one for i = 1 falls
            // on x 21371 and z -7191, inside the free field, and is left out.
            if (x < MIDDLE.x - 2200 || x > MIDDLE.x + 2200 || z < MIDDLE.z - 1500 || z > MIDDLE.z + 1200) {
                mRoom.props.push_back(block(x, z, 900 + part(431, 900), 800 + part(617, 1000),
                                            700 + part(773, 2100), HEAPS[i % 4],
                                            {.above = -TOWN_BELOW, .yaw = i * 331, .blocks = false}));
            }
        }
        add(MIDDLE.x, MIDDLE.z, 3400, 1300, 300, 1500, SILVER);
    }

    void addGasStation() {
        house({-21500, 25500}, 7000, 4500, 3400, ADOBE, TIN_ROOF);
        add(-13500, 25000, 5500, 3600, 3300, 350, RED_ROOF);
        // The posts stand at x -15400 and -11600, on either side of the main street, which runs
        // from -15000 to -12000 under this roof.
        for (const float x : {-1900.0f, 1900.0f}) {
            add(-13500 + x, 25000, 300, 300, 0, 3300, SILVER);
        }
    }

    // Borrowed from the caller, so the maker must not outlive the room.
    RoomPlan& mRoom;
};

} // namespace

void addTown(RoomPlan& room) {
    TownMaker(room).make();
}
