/*
 * Fills in what a room's plan leaves untold, from the look that lookOf picks: finishes, sky, wall
 * panels and doors first, then lamps. Both steps work on the same RoomPlan and keep what it
 * already tells. addFinishes has to run before addLamps, since an outdoor look sets the height to
 * 0 there and the lamps read that as having no ceiling. Lamps go to the glow points of the module
 * first, then to a grid over the floor, until the module's light table is full or no place is far
 * enough from the others.
 */
#include "discmake/content/rooms/kit/looks/room_looks.h"

#include "discmake/content/rooms/kit/ground/room_fences.h"
#include "discmake/content/rooms/kit/looks/meridane_finishes.h"
#include "discmake/content/rooms/kit/looks/stage_looks.h"

#include <algorithm>
#include <cmath>

namespace {

// Compares only pattern and colour: a plan that changes nothing but size or gloss counts as untold
// and is overwritten.
bool _isTold(const Finish& finish) {
    return finish.pattern != Finish().pattern || finish.color != Finish().color;
}

// --- Walls

/// Every other wall without a door shows what lies beyond, unless the plan tells which ones do.
void _openWalls(RoomPlan& room) {
    if (!room.openWalls.empty() || !room.unseenWalls.empty()) {
        return;
    }
    for (u32 wall = 0; wall != room.outline.size(); wall++) {
        const bool hasDoor =
            std::ranges::any_of(room.doors, [wall](const PlanDoor& door) { return door.wall == wall; });
        // The seed shifts which half is taken: with an even one, walls 1, 3 and 5 open, with an
        // odd one 0, 2 and 4.
        if (!hasDoor && (wall + planSeed(room)) % 2) {
            room.openWalls.push_back(wall);
        }
    }
}

/// In turn along each wall, where no door is.
void _hangOnWalls(RoomPlan& room, const Look& look) {
    constexpr float APART = 2500, FROM_DOOR = 700, CORNICE = 170, OUTDOOR_WALL = 3600;
    const float top = room.height > 0 ? room.height - CORNICE : OUTDOOR_WALL;
    for (u32 number = 0; number != room.outline.size() && !look.hangings.empty(); number++) {
        const float length = planWall(room, number).length;
        // Open walls get nothing. Unseen ones get nothing outdoors either, but indoors they are
        // hung like the rest.
        const bool isThere = !std::ranges::count(room.openWalls, number) &&
                             (room.height > 0 || !std::ranges::count(room.unseenWalls, number));
        // Whole stretches of 2500 only: a wall of 6000 has two places, at 1500 and 4500, and one
        // under 2500 has none.
        const size_t count = isThere ? static_cast<size_t>(length / APART) : 0;
        for (size_t i = 0; i != count; i++) {
            const Hanging& hanging = look.hangings[(number + i) % look.hangings.size()];
            const float at = length * (static_cast<float>(i) + 0.5f) / static_cast<float>(count);
            const float height = hanging.height > 0 ? hanging.height : top - hanging.above;
            const bool isAtDoor = std::ranges::any_of(room.doors, [&](const PlanDoor& door) {
                return door.wall == number && std::abs(door.at - at) < FROM_DOOR + hanging.width / 2;
            });
            // What is too high for the room is left out, not cut: in a room 3000 high the top is
            // 2830, so a piece of 2850 from the floor is missing.
            if (!isAtDoor && hanging.above + height <= top) {
                room.panels.push_back({.wall = number,
                                       .at = at,
                                       .above = hanging.above,
                                       .width = hanging.width,
                                       .height = height,
                                       .finish = hanging.finish,
                                       .frame = hanging.frame,
                                       .frameFinish = look.furniture.trim,
                                       .depth = hanging.depth});
            }
        }
    }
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
        // This is the loneliest place, so the rest are no farther off and the search can end.
        if (lonely(*next) < 1600) {
            return;
        }
        const bool isBeforeDoor =
            room.height == 0 && std::ranges::any_of(room.doors, [&](const PlanDoor& door) {
                const PlanPoint at = planWall(room, door.wall).at(door.at, 750);
                return std::hypot(at.x - next->x, at.z - next->z) < 1000; // its post would stand there
            });
        if (isBeforeDoor) {
            places.erase(next);
            continue;
        }
        // Heights run towards negative y, so y = -2300 hangs 2300 above the floor.
        room.lamps.push_back({.x = next->x, .z = next->z, .above = -next->y});
        places.erase(next);
    }
}

/// Where the code has places for fewer lights in one of its states, only the first ones shine there.
void _leaveOutSpare(RoomPlan& room, const RoomModule& module) {
    const size_t states = module.states.size();
    for (size_t state = 0; state != states; state++) {
        const WorldCoordRoomLights* const lights = module.lighting[state].lights;
        const size_t places = lights ? tableRows(lights->pointLights).size() : room.lamps.size();
        for (size_t i = places; i < room.lamps.size(); i++) {
            PlanStates& shines = room.lamps[i].states;
            // A mask of 0 stands for all states, so it is written out before a bit goes: with
            // three states, 7 less state 1 is 5. State 0 has a place for each lamp addLamps puts
            // up, so it never loses one.
            shines = static_cast<PlanStates>((shines ? shines : (1 << states) - 1) & ~(1 << state));
        }
    }
}

} // namespace

void addFinishes(RoomPlan& room) {
    const Look& look = lookOf(room);
    if (!_isTold(room.floor)) {
        room.floor = look.floor;
        room.steps = look.steps;
    }
    if (!_isTold(room.ceiling)) {
        room.ceiling = look.ceiling;
    }
    // Told walls end it here: height, sky, ambient light, panels and doors then stay the plan's
    // own, even for an outdoor look.
    if (_isTold(room.walls)) {
        return;
    }
    room.walls = look.walls;
    room.wainscot = look.wainscot;
    room.wainscotFinish = look.wainscotFinish;
    room.ambient = look.ambient;
    if (look.isOutside) {
        room.height = 0;
        room.sky = look.sky;
        _openWalls(room);
    }
    _hangOnWalls(room, look);
    for (PlanDoor& door : room.doors) {
        const PlanDoor usual = {.entry = 0};
        // A leaf in the default colour counts as untold, and its frame is replaced with it.
        if (door.leaf.color == usual.leaf.color) {
            door.leaf = look.doorLeaf;
            door.frame = look.doorFrame;
        }
    }
}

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
        if (middle.y < -LOW && (room.height == 0 || -middle.y < room.height)) {
            places.push_back(middle);
        }
        constexpr float THICK = 50;
        room.props.push_back(block(middle.x, middle.z, std::abs(from.x - to.x) + THICK,
                                   std::abs(from.z - to.z) + THICK, THICK, LAMPLIGHT,
                                   {.above = -middle.y - THICK / 2, .blocks = false}));
    }
    // The parameter takes the list over and leaves `places` empty, so the second round sees grid
    // points alone. Lamps hung here count towards its limit and keep its lamps at a distance.
    _spreadLamps(room, std::move(places), count);

    constexpr float STEP = 600;
    Point low = {1e9f, 0, 1e9f}, high = {-1e9f, 0, -1e9f};
    for (const PlanPoint corner : room.outline) {
        low = {std::min(low.x, corner.x), 0, std::min(low.z, corner.z)};
        high = {std::max(high.x, corner.x), 0, std::max(high.z, corner.z)};
    }
    for (float x = low.x + STEP; x < high.x; x += STEP) {
        for (float z = low.z + STEP; z < high.z; z += STEP) {
            // Floor 600 away on all four sides keeps the lamps off the walls.
            if (isOnFloor(room, {x - STEP, z}) && isOnFloor(room, {x + STEP, z}) &&
                isOnFloor(room, {x, z - STEP}) && isOnFloor(room, {x, z + STEP})) {
                places.push_back({x, -2300, z});
            }
        }
    }
    _spreadLamps(room, std::move(places), count);

    // The fewer they are, the farther each has to reach.
    const float area = (high.x - low.x) * (high.z - low.z);
    // The side of the square each lamp has to fill: ten lamps in 9600 by 6000 are 2400 apart, so
    // power is 1 and outer 5280. The 1 keeps a room without lamps from dividing by 0.
    const float apart = std::sqrt(area / static_cast<float>(std::max<size_t>(room.lamps.size(), 1)));
    const Look& look = lookOf(room);
    for (size_t i = 0; i != room.lamps.size(); i++) {
        constexpr size_t POSTS_MAX = 5;
        PlanLamp& lamp = room.lamps[i];
        // Outdoors, lamps from the sixth on get radius 0.
        lamp.radius = room.height > 0 || i < POSTS_MAX ? lamp.radius : 0;
        lamp.color = i % 3 == 1 ? look.otherLight : look.light;
        lamp.power = std::clamp(apart / 2400, 0.8f, 1.6f);
        lamp.inner = 700;
        lamp.outer = std::max(4800.0f, apart * 2.2f);
    }
    _leaveOutSpare(room, module);
}
