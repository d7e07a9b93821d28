/*
 * Fills in what a room's plan leaves open: surfaces, sky and wall hangings, then lamps, then
 * furniture. The room's module name picks a row of LOOKS, and the row's Look supplies the
 * finishes. addFinishes has to run before addLamps, because it sets the height to 0 for places
 * outside, and lamps are placed by that height. What looks random comes from planSeed, so the same
 * seed gives the same room again.
 */
#include "discmake/content/rooms/room_looks.h"

#include "discmake/content/rooms/meridane_finishes.h"
#include "discmake/content/rooms/room_fences.h"

#include <algorithm>
#include <cmath>
#include <random>

namespace {

// --- By name

constexpr Finish CONCRETE = {
    .pattern = Pattern::TILES, .color = color(112, 116, 112), .other = color(84, 88, 86), .size = 1250};
constexpr Finish SHELTER_FLOOR = {.pattern = Pattern::TILES,
                                  .color = color(86, 92, 94),
                                  .other = color(60, 64, 66),
                                  .size = 800,
                                  .gloss = 0.18f};
constexpr Finish STEEL = {.pattern = Pattern::PANELS,
                          .color = color(92, 100, 108),
                          .other = color(190, 150, 50),
                          .size = 1050,
                          .gloss = 0.25f};
constexpr Finish GREY = {.color = color(70, 74, 76)};
constexpr Finish ROCK = {
    .pattern = Pattern::ROCK, .color = color(126, 92, 66), .other = color(84, 58, 42), .size = 900};
constexpr Finish SAND = {
    .pattern = Pattern::SAND, .color = color(170, 130, 86), .other = color(132, 98, 62), .size = 900};
constexpr Finish BOARDS = {
    .pattern = Pattern::PLANKS, .color = color(116, 84, 54), .other = color(76, 54, 36), .size = 300};
constexpr Finish WALLPAPER = {
    .pattern = Pattern::DAMASK, .color = color(156, 134, 98), .other = color(130, 104, 74), .size = 560};
constexpr Finish BRICK = {
    .pattern = Pattern::BRICKS, .color = color(138, 96, 72), .other = color(96, 84, 74), .size = 420};
constexpr Finish MOSS = {
    .pattern = Pattern::LEAVES, .color = color(72, 100, 48), .other = color(30, 44, 22), .size = 500};
constexpr Finish GRATING = {.pattern = Pattern::GRATING,
                            .color = color(74, 78, 82),
                            .other = color(34, 36, 40),
                            .size = 200,
                            .gloss = 0.2f};
constexpr Finish SHUTTERS = {
    .pattern = Pattern::PLANKS, .color = color(74, 98, 92), .other = color(40, 52, 50), .size = 110};
constexpr Finish OAK = {.color = color(92, 58, 34), .gloss = 0.12f};

/// What hangs on long walls.
struct Hanging {
    Finish finish = {};
    float above = 0, width = 0, height = 0; // a width of 0 for nothing
};

// The finishes for one kind of room. addFinishes takes floor, ceiling and walls from it
// separately, so a plan may tell some of them and leave the others to the look.
struct Look {
    Finish floor, walls, ceiling, furniture;
    Hanging hanging = {};
    float wainscot = 0;
    Finish wainscotFinish = {};
    WorldCollisionFootstepSounds steps;
};
constexpr Look TOWER = {.floor = CHEQUERED,
                        .walls = {.pattern = Pattern::DAMASK,
                                  .color = color(146, 128, 92),
                                  .other = color(176, 156, 112),
                                  .size = 520},
                        .ceiling = CREAM,
                        .furniture = WALNUT,
                        .hanging = {.finish = {.pattern = Pattern::PAINTING,
                                               .color = color(40, 62, 44),
                                               .other = color(150, 136, 120)},
                                    .above = 1250,
                                    .width = 1000,
                                    .height = 800},
                        .wainscot = 900,
                        .wainscotFinish = GREEN_MARBLE,
                        .steps = STEPS_ON_STONE};
constexpr Look BASEMENT = {.floor = SHELTER_FLOOR,
                           .walls = CONCRETE,
                           .ceiling = GREY,
                           .furniture = STEEL,
                           .hanging = {.finish = GRATING, .above = 1700, .width = 900, .height = 500},
                           .wainscot = 260,
                           .wainscotFinish = GREY,
                           .steps = STEPS_ON_METAL};
// Without a hanging the width stays 0, and _hangOnWalls leaves the rock bare.
constexpr Look MINE = {
    .floor = SAND, .walls = ROCK, .ceiling = ROCK, .furniture = OAK, .steps = STEPS_ON_SAND};
constexpr Look HOUSE = {.floor = BOARDS,
                        .walls = WALLPAPER,
                        .ceiling = CREAM,
                        .furniture = OAK,
                        .hanging = {.finish = {.pattern = Pattern::PAINTING,
                                               .color = color(150, 108, 66),
                                               .other = color(168, 204, 236)},
                                    .above = 900,
                                    .width = 1100,
                                    .height = 1200},
                        .wainscot = 520,
                        .wainscotFinish = OAK,
                        .steps = STEPS_ON_STONE};
constexpr Look TOWN = {.floor = SAND,
                       .walls = BRICK,
                       .ceiling = CREAM,
                       .furniture = OAK,
                       .hanging = {.finish = SHUTTERS, .above = 900, .width = 1100, .height = 1300},
                       .wainscotFinish = OAK,
                       .steps = STEPS_ON_SAND};
constexpr Look PARK = {.floor = MOSS,
                       .walls = WHITE_MARBLE,
                       .ceiling = CREAM,
                       .furniture = GREEN_MARBLE,
                       .hanging = {.finish = FOLIAGE, .above = 200, .width = 1500, .height = 2200},
                       .wainscotFinish = WHITE_MARBLE,
                       .steps = STEPS_ON_SAND};

/// The first row whose word the name has.
struct LookRow {
    std::string_view word;
    const Look* look;
    bool isOutside;
    Sky sky = Sky::DESERT_DAY;
};
// Longer words must stand before the shorter ones they contain: "night_main_street" before
// "street", "mine_mesa" before "mine". Otherwise the night street would get the sky of the day,
// and the mesa would be indoors.
constexpr LookRow LOOKS[] = {
    {"meridane_square", &TOWER, true, Sky::CITY},
    {"meridane_plaza", &TOWER, true, Sky::CITY},
    {"meridane_bridge", &TOWER, true, Sky::CITY},
    {"meridane_garden", &PARK, true, Sky::CITY},
    {"meridane_landing", &TOWER, true, Sky::CITY},
    {"meridane", &TOWER, false},
    {"night_gas_station", &TOWN, true, Sky::DESERT_NIGHT},
    {"night_main_street", &TOWN, true, Sky::DESERT_NIGHT},
    {"night_back_street", &TOWN, true, Sky::DESERT_NIGHT},
    {"night_driveway", &TOWN, true, Sky::DESERT_NIGHT},
    {"night_junk_yard", &TOWN, true, Sky::DESERT_NIGHT},
    {"night_parking", &TOWN, true, Sky::DESERT_NIGHT},
    {"night_water_tower", &TOWN, true, Sky::DESERT_NIGHT},
    {"gas_station", &TOWN, true},
    {"street", &TOWN, true},
    {"driveway", &TOWN, true},
    {"junk_yard", &TOWN, true},
    {"car_park", &TOWN, true},
    {"water_tower", &TOWN, true},
    {"saltreach", &HOUSE, false},
    {"mine_mesa", &MINE, true},
    {"mine_gorge", &MINE, true},
    {"mine", &MINE, false},
    {"heliport", &BASEMENT, true, Sky::DESERT_DUSK},
    {"shelter", &BASEMENT, false},
    {"verdance", &PARK, true, Sky::DESERT_DAY},
    {"", &BASEMENT, false},
};

// The word may stand anywhere in the name. The result is used without a check, so some row has to
// fit every room.
const LookRow& _lookOf(const RoomPlan& room) {
    return *std::ranges::find_if(
        LOOKS, [&room](const LookRow& row) { return room.module.find(row.word) != std::string::npos; });
}

// Only pattern and colour count. A plan that sets just the size or the gloss still gets the whole
// finish replaced.
bool _isTold(const Finish& finish) {
    return finish.pattern != Finish().pattern || finish.color != Finish().color;
}

// --- Lamps

float _distance(const PlanLamp& lamp, PlanPoint at) {
    return std::hypot(lamp.x - at.x, lamp.z - at.z);
}

/// One after the other where the others are farthest away.
void _spreadLamps(RoomPlan& room, std::vector<Point> places, size_t count) {
    while (!places.empty() && room.lamps.size() < count) {
        const auto lonely = [&room](Point at) {
            float nearest = 1e9f;
            for (const PlanLamp& lamp : room.lamps) {
                nearest = std::min(nearest, _distance(lamp, {at.x, at.z}));
            }
            return nearest;
        };
        const auto next = std::ranges::max_element(places, {}, lonely);
        // This was the loneliest place, so all the others are at least as close to a lamp and the
        // search can end.
        if (lonely(*next) < 1600) {
            return;
        }
        // Outside, where the height is 0, lamps have posts. A place less than 1000 from the point
        // 750 in front of a door is dropped, and the next best one gets its turn.
        const bool isBeforeDoor =
            room.height == 0 && std::ranges::any_of(room.doors, [&](const PlanDoor& door) {
                const PlanPoint at = planWall(room, door.wall).at(door.at, 750);
                return std::hypot(at.x - next->x, at.z - next->z) < 1000; // its post would stand there
            });
        if (isBeforeDoor) {
            places.erase(next);
            continue;
        }
        room.lamps.push_back({.x = next->x, .z = next->z, .above = -next->y});
        places.erase(next);
    }
}

// --- Furniture

/// Whether the box lies between the camera and her.
bool _hides(const SceneSolid& solid, Point from, Point to) {
    const float distance = length(to - from);
    const SolidMeeting meeting = solidMeet(solid, from - solid.middle, (to - from) * (1 / distance));
    return meeting.distance > 0 && meeting.distance < distance;
}

/// Every other wall without a door shows what lies beyond.
void _openWalls(RoomPlan& room) {
    for (u32 wall = 0; wall != room.outline.size(); wall++) {
        const bool hasDoor =
            std::ranges::any_of(room.doors, [wall](const PlanDoor& door) { return door.wall == wall; });
        // The seed decides which half: an even one opens walls 1, 3 and 5, an odd one walls 0, 2
        // and 4, except those with doors.
        if (!hasDoor && (wall + planSeed(room)) % 2) {
            room.openWalls.push_back(wall);
        }
    }
}

/// Where nothing else is, one after the other.
void _hangOnWalls(RoomPlan& room, const Hanging& hanging) {
    constexpr float APART = 2700, FROM_DOOR = 1500;
    for (u32 number = 0; number != room.outline.size() && hanging.width > 0; number++) {
        const float length = planWall(room, number).length;
        const float count = std::floor(length / APART);
        for (float i = 0; i != count && !std::ranges::count(room.openWalls, number); i++) {
            const float at = length * (i + 0.5f) / count;
            const bool isAtDoor = std::ranges::any_of(room.doors, [&](const PlanDoor& door) {
                return door.wall == number && std::abs(door.at - at) < FROM_DOOR;
            });
            if (!isAtDoor) {
                room.panels.push_back({.wall = number,
                                       .at = at,
                                       .above = hanging.above,
                                       .width = hanging.width,
                                       .height = hanging.height,
                                       .finish = hanging.finish,
                                       .frameFinish = _lookOf(room).look->furniture});
            }
        }
    }
}

} // namespace

void addFinishes(RoomPlan& room) {
    const LookRow& row = _lookOf(room);
    const Look& look = *row.look;
    if (!_isTold(room.floor)) {
        room.floor = look.floor;
        room.steps = look.steps;
    }
    if (!_isTold(room.ceiling)) {
        room.ceiling = look.ceiling;
    }
    // A plan with its own walls gets nothing from here on: no wainscot, sky, open walls, hangings
    // or door finishes.
    if (_isTold(room.walls)) {
        return;
    }
    room.walls = look.walls;
    room.wainscot = look.wainscot;
    room.wainscotFinish = look.wainscotFinish;
    // Height 0 stands for a place without a ceiling, whatever height the plan gave. The walls have
    // to be opened before _hangOnWalls runs, since it skips open ones.
    if (row.isOutside) {
        room.height = 0;
        room.sky = row.sky;
        room.ambient = row.sky == Sky::DESERT_DAY ? Light{0.42f, 0.41f, 0.4f} : room.ambient;
        _openWalls(room);
    }
    _hangOnWalls(room, look.hanging);
    // Compares which look it is, not what is in it, so it holds for every row that points to
    // BASEMENT, the heliport included.
    if (row.look == &BASEMENT) {
        for (PlanDoor& door : room.doors) {
            door.leaf = STEEL;
            door.frame = GREY;
        }
    }
}

// Leaves rooms alone that have lamps in their plan or no lights in their module. Lamps go first
// where the module has glows, then to a grid over the floor, until there are as many as the point
// lights of its first lighting.
void addLamps(RoomPlan& room, const RoomModule& module) {
    if (!room.lamps.empty() || !module.lighting || !module.lighting[0].lights) {
        return;
    }
    constexpr float LOW = 1700; // below it shines, but lights no room
    const size_t count = tableRows(module.lighting[0].lights->pointLights).size();
    std::vector<Point> places;
    for (const auto& [from, to] : module.glows) {
        const Point middle = between(from, to, 0.5f);
        if (!isOnFloor(room, {middle.x, middle.z})) {
            continue;
        }
        // Up is negative y. A glow at -2000 gets a lamp if the room is 2400 high, but not if it is
        // 1900 high. Either way it gets its shining block below.
        if (middle.y < -LOW && (room.height == 0 || -middle.y < room.height)) {
            places.push_back(middle);
        }
        constexpr float THICK = 50;
        room.props.push_back(block(middle.x, middle.z, std::abs(from.x - to.x) + THICK,
                                   std::abs(from.z - to.z) + THICK, THICK, LAMPLIGHT,
                                   {.above = -middle.y - THICK / 2, .blocks = false}));
    }
    // Moving hands the whole list over and leaves places empty, so the grid below starts afresh
    // and glows that were passed over aren't tried again.
    _spreadLamps(room, std::move(places), count);

    constexpr float STEP = 600;
    Point low = {1e9f, 0, 1e9f}, high = {-1e9f, 0, -1e9f};
    for (const PlanPoint corner : room.outline) {
        low = {std::min(low.x, corner.x), 0, std::min(low.z, corner.z)};
        high = {std::max(high.x, corner.x), 0, std::max(high.z, corner.z)};
    }
    for (float x = low.x + STEP; x < high.x; x += STEP) {
        for (float z = low.z + STEP; z < high.z; z += STEP) {
            // Keeps lamps a STEP away from the walls. In a square room from 0 to 3000, x runs
            // through 600, 1200, 1800 and 2400, but 2400 falls out because 3000 no longer counts
            // as floor.
            if (isOnFloor(room, {x - STEP, z}) && isOnFloor(room, {x + STEP, z}) &&
                isOnFloor(room, {x, z - STEP}) && isOnFloor(room, {x, z + STEP})) {
                places.push_back({x, -2300, z});
            }
        }
    }
    _spreadLamps(room, std::move(places), count);

    // The fewer they are, the farther each has to reach.
    const float area = (high.x - low.x) * (high.z - low.z);
    // The side of the square that each lamp has to light, measured on the rectangle around the
    // room. Four lamps in 6000 by 6000 are 3000 apart, which gives a power of 1.25 and an outer
    // reach of 6600. The 1 avoids dividing by zero when no lamp found a place.
    const float apart = std::sqrt(area / static_cast<float>(std::max<size_t>(room.lamps.size(), 1)));
    for (PlanLamp& lamp : room.lamps) {
        lamp.power = std::clamp(apart / 2400, 0.8f, 1.6f);
        lamp.inner = 700;
        lamp.outer = std::max(4800.0f, apart * 2.2f);
    }
}

// Tries one piece for each long wall, with its back to it, and drops it if it stands too close to
// a door, a figure or a camera, or hides her from any view.
void addFurniture(RoomPlan& room, const RoomModule& module) {
    constexpr float DEEP = 560, DOOR_SPACE = 1500, FIGURE_SPACE = 900, LENS_SPACE = 1100;
    std::mt19937 random(planSeed(room));
    // Takes the generator's numbers directly, because the standard library's distributions may
    // give other results elsewhere. The results go from 0 to count - 1.
    const auto pick = [&random](u32 count) { return static_cast<float>(random() % count); };
    const Finish& finish = _lookOf(room).look->furniture;
    for (u32 number = 0; number != room.outline.size(); number++) {
        const PlanWall wall = planWall(room, number);
        // Also keeps the count for along above zero, as 1800 is taken off the length there.
        if (wall.length < 3000) {
            continue;
        }
        // Widths go from 700 to 1500 and heights from 500 to 1550. On a wall of 4000, along lies
        // between 900 and 3099, so even the widest piece, with 750 to each side, ends before the
        // corners. All picks come before the tests, so a dropped piece doesn't change the numbers
        // for the walls after it.
        const float width = 700 + 100 * pick(9), height = 500 + 150 * pick(8);
        const float along = 900 + pick(static_cast<u32>(wall.length) - 1800);
        const PlanPoint at = wall.at(along, DEEP / 2);
        const bool isAcross = wall.inward.x != 0;
        const PlanProp prop =
            block(at.x, at.z, isAcross ? DEEP : width, isAcross ? width : DEEP, height, finish);
        const auto isNear = [&](PlanPoint other, float space) {
            // Measured from the piece's middle, hence half its width on top: a piece 1000 wide has
            // to be 2000 away from a door.
            return std::hypot(other.x - at.x, other.z - at.z) < space + width / 2;
        };
        bool isInTheWay = std::ranges::any_of(room.doors, [&](const PlanDoor& door) {
            return isNear(planWall(room, door.wall).at(door.at), DOOR_SPACE);
        });
        isInTheWay |= std::ranges::any_of(module.figures, [&](Point figure) {
            return isNear({figure.x, figure.z}, FIGURE_SPACE);
        });
        for (const PlanView& view : room.views) {
            isInTheWay |= isNear({view.from.x, view.from.z}, LENS_SPACE);
            // Tries places along the wall, every 400 and at three distances from it, at a height
            // of 300. Each view has to see them all, even if it looks at another part of the room.
            for (float way = 0; way < wall.length; way += 400) {
                for (const float into : {300.0f, 700.0f, 1100.0f}) {
                    const PlanPoint place = wall.at(way, into);
                    // Places in or right beside the piece may be hidden. For a width of 900 these
                    // are the ones less than 750 along the wall from its middle, at 300 and 700
                    // from the wall; those at 1100 always have to be seen.
                    const bool isBeside = std::abs(way - along) < width / 2 + 300 && into < DEEP + 300;
                    isInTheWay |= !isBeside && _hides(prop.solid, view.from, {place.x, -300, place.z});
                }
            }
        }
        if (!isInTheWay) {
            room.props.push_back(prop);
        }
    }
}
