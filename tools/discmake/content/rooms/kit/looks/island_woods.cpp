/*
 * Plants the surroundings of open rooms while keeping the cameras' sights free. A Land adds the
 * views of its sights to the room; grow then scatters plants outside the outline, and putGate adds
 * a door with wings beside it. Both leave out what isInTheWay finds before a shown field.
 * softenEdges hides the straight border of the floor. grow and softenEdges draw their chances by
 * the same counter, mPlanted, so another order of calls gives other places. The outline has to be
 * complete before these are called.
 */
#include "discmake/content/rooms/kit/looks/island_woods.h"

#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/ground/room_fences.h"
#include "discmake/content/rooms/kit/looks/sunlight.h"

#include <algorithm>
#include <cmath>

namespace island_woods {

namespace {

/// Of the way from `from` to `to`, the place that is nearest.
float _shareAt(PlanPoint from, PlanPoint to, PlanPoint at) {
    // Projects `at` onto the line: from (0, 0) to (1000, 0), a thing at (250, 400) gives 0.25.
    // Places beyond an end are held at that end. The two ends must differ, since the squared
    // length divides.
    const float x = to.x - from.x, z = to.z - from.z;
    return std::clamp(((at.x - from.x) * x + (at.z - from.z) * z) / (x * x + z * z), 0.0f, 1.0f);
}

} // namespace

// A hash without any state: the same number gives the same share, whatever was asked before. The
// low 16 bits over 65535 make 0 to 1, both included; chanceOf(0) is 0.
float chanceOf(s32 number) {
    u32 hash = static_cast<u32>(number) * 0x9E3779B1u;
    hash = (hash ^ hash >> 15) * 0x2C1B3C6Du;
    return static_cast<float>((hash ^ hash >> 13) & 0xFFFF) / 65535;
}

Land::Land(RoomPlan& room, std::vector<Sight> sights) : mRoom(room), mSights(std::move(sights)) {
    for (const Sight& sight : mSights) {
        room.views.push_back(sight.view);
    }
}

bool Land::isInTheWay(PlanPoint at, float radius, float top, float crown) const {
    constexpr float STEP = 700, LOW = 120;
    for (const Sight& sight : mSights) {
        const PlanPoint eye = {sight.view.from.x, sight.view.from.z};
        // So close to the camera a crown counts as in the way, whatever the view shows.
        if (std::hypot(eye.x - at.x, eye.z - at.z) < crown + 300) {
            return true;
        }
        for (const auto& [west, east, south, north] : sight.shows) {
            // Tests points 700 apart; a narrower field is tested at both edges. A field needs some
            // width and depth, as these can set the step.
            for (float x = west; x <= east; x += std::min(STEP, east - west)) {
                for (float z = south; z <= north; z += std::min(STEP, north - south)) {
                    const float share = _shareAt(eye, {x, z}, at);
                    const float aside =
                        std::hypot(eye.x + (x - eye.x) * share - at.x, eye.z + (z - eye.z) * share - at.z);
                    // The line of sight falls evenly from the eye's height, -from.y, to the floor.
                    // From 2000 up it is at 1000 halfway, so a thing there is in the way if it is
                    // higher than 1120. A share of 1 means that it stands at the shown place or
                    // behind it.
                    if (share < 1 && aside < radius && top > -sight.view.from.y * (1 - share) + LOW) {
                        return true;
                    }
                }
            }
        }
    }
    return false;
}

void Land::grow(const Growth& growth) {
    constexpr float MARGIN = 260;
    for (u32 number = 0; number != mRoom.outline.size(); number++) {
        const PlanWall wall = planWall(mRoom, number);
        // Starts and ends beyond the wall by growth.to, so the outer corners get plants as well.
        for (float along = -growth.to; along < wall.length + growth.to; along += growth.apart) {
            // Counts on even if nothing is planted below, so a refused plant doesn't shift the
            // chances of those after it.
            const s32 seed = 3 * mPlanted++ + static_cast<s32>(growth.apart);
            const float behind = growth.from + (growth.to - growth.from) * chanceOf(seed);
            const PlanPoint at = wall.at(along + growth.apart * chanceOf(seed + 1), -behind);
            // Limited to growth.from, or plants close behind a straight wall would be refused for
            // touching the floor: with 400 and a radius of 500 it is 400, not 760.
            const float around = std::min(growth.from, growth.radius + MARGIN);
            // Where the outline bends back, a place outside one wall can still be inside the room,
            // so the middle and four points round it are tested.
            const bool isOnWay = std::ranges::any_of(
                std::initializer_list<PlanPoint>{
                    {0, 0}, {around, 0}, {-around, 0}, {0, around}, {0, -around}},
                [&](PlanPoint by) {
                    return isOnFloor(mRoom, {at.x + by.x, at.z + by.z});
                });
            if (!isOnWay && !isInTheWay(at, growth.radius, growth.top, growth.crown)) {
                growth.plant(mRoom, at, chanceOf(seed + 2));
            }
        }
    }
}

void Land::softenEdges(const Finish& finish) {
    constexpr float APART = 430, OUTSIDE = 400;
    for (u32 number = 0; number != mRoom.outline.size(); number++) {
        const PlanWall wall = planWall(mRoom, number);
        const auto isDry = [&](float along) { return planGround(mRoom, wall.at(along, 100)) == 0; };
        // It covers the ground outside, too: where a hand's breadth of that shows, it is black.
        const auto cover = [&](float from, float to) {
            const PlanPoint middle = wall.at((from + to) / 2, -OUTSIDE / 2);
            mRoom.props.push_back(block(middle.x, middle.z, to - from, OUTSIDE, 6, finish,
                                        {.yaw = wall.yaw(), .blocks = false}));
        };
        float from = 0;
        for (float along = 0; along < wall.length; along += APART) {
            const s32 seed = 5 * mPlanted++;
            const float place = along + APART * chanceOf(seed);
            if (!isDry(place - APART) || !isDry(place) || !isDry(place + APART)) { // nothing lies on water
                // Ends the dry strip before the water; the next one begins a step further. If it
                // is wet at 860, this covers 0 to 860 and `from` becomes 1290. If that is wet,
                // too, there is nothing to cover.
                if (from < along) {
                    cover(from, along);
                }
                from = along + APART;
                continue;
            }
            // Between 190 outside and 140 inside the wall, so the patches break up its straight
            // line.
            const PlanPoint at = wall.at(place, 330 * chanceOf(seed + 1) - 190);
            mRoom.props.push_back(
                pillar(at.x, at.z, 170 + 250 * chanceOf(seed + 2), 4.5f, finish, {.blocks = false}));
        }
        if (from < wall.length) {
            cover(from, wall.length);
        }
    }
}

// Works on its own copy of the door and sets width, finishes and sounds itself, whatever the
// caller gave for them.
void Land::putGate(PlanDoor door) {
    constexpr float WING = 1300, THICK = 260, HIGH = 1900, POST = 300;
    door.width = 1400;
    door.leaf = island_park::GATE;
    door.frame = island_park::MARBLE;
    door.departureSound = SOUND_METAL_DOOR_OPENS;
    door.arrivalSound = SOUND_METAL_DOOR_CLOSES;
    const PlanWall wall = planWall(mRoom, door.wall);
    for (const float side : {-1.0f, 1.0f}) {
        // The wing's middle is 700 + 120 + 650 = 1470 from the door's, so it spans 820 to 2120.
        // The post stands at its inner 300.
        const PlanPoint wing = wall.at(door.at + side * (door.width / 2 + 120 + WING / 2), -THICK / 2);
        const PlanPoint post = wall.at(door.at + side * (door.width / 2 + 120 + POST / 2), -THICK / 2);
        // Each side is judged alone, so a gate can have one wing or none; the door is added in any
        // case.
        if (!isInTheWay(wing, WING / 2, HIGH)) {
            mRoom.props.push_back(block(wing.x, wing.z, WING, THICK, HIGH, island_park::MASONRY,
                                        {.yaw = wall.yaw(), .blocks = false}));
            mRoom.props.push_back(block(wing.x, wing.z, WING + 60, THICK + 90, 90, island_park::MARBLE,
                                        {.above = HIGH, .yaw = wall.yaw(), .blocks = false}));
            mRoom.props.push_back(block(post.x, post.z, POST, THICK + 80, HIGH + 500, island_park::MARBLE,
                                        {.yaw = wall.yaw(), .blocks = false}));
        }
    }
    mRoom.doors.push_back(door);
}

void begin(RoomPlan& room, const std::string& tables) {
    room.isWild = true;
    room.height = 0;
    room.sky = SKY_OVER_PARK;
    room.floor = island_park::GRASS; // nothing comes by itself
    room.walls = room.ceiling = island_park::MASONRY;
    // The same direction as in island_park::begin; changing one alone would move the sun between
    // the rooms.
    addSunlight(room, tables, {-1900, -3200, -1500});
}

void plantGrass(RoomPlan& room, PlanPoint at, float height, const Finish& finish, s32 seed) {
    constexpr s32 BLADES = 7;
    for (s32 blade = 0; blade != BLADES; blade++) {
        // Tufts need different seeds, or their blades come out alike.
        const s32 number = seed * BLADES + blade;
        const float x = at.x + 460 * (chanceOf(number) - 0.5f),
                    z = at.z + 460 * (chanceOf(number + 7) - 0.5f);
        room.props.push_back(block(x, z, 45 + 50 * chanceOf(number + 3), 20,
                                   height * (0.6f + 0.6f * chanceOf(number + 5)), finish,
                                   {.yaw = static_cast<s32>(4096 * chanceOf(number + 9)), .blocks = false}));
    }
}

void plantHighTree(RoomPlan& room, PlanPoint at, float chance) {
    constexpr Finish TRUNK = {
        .pattern = Pattern::PLANKS, .color = color(112, 94, 70), .other = color(60, 50, 38), .size = 90};
    const s32 seed = static_cast<s32>(at.x * 3 + at.z);
    // The crown sits on the trunk's top and scales with `wide`, not with the height. A chance of
    // 0.5 gives a trunk of 4750.
    const float high = 4300 + 900 * chance, wide = 1000 + 350 * chanceOf(seed);
    room.props.push_back(pillar(at.x, at.z, 95 + 85 * chanceOf(seed + 1), high, TRUNK, {.blocks = false}));
    const auto addBall = [&](float x, float z, float up, float share) {
        room.props.push_back(globe(at.x + x * wide, at.z + z * wide, wide * share, island_park::HEDGE,
                                   {.above = high + up * wide, .blocks = false}));
    };
    addBall(0, 0, 0.3f, 1);
    addBall(0.8f, 0.3f, 0, 0.7f);
    addBall(-0.6f, -0.6f, 0.1f, 0.75f);
}

void plantBush(RoomPlan& room, PlanPoint at, float chance) {
    const float radius = 260 + 260 * chance;
    room.props.push_back(
        globe(at.x, at.z, radius, island_park::HEDGE, {.above = radius * 0.35f, .blocks = false}));
    room.props.push_back(globe(at.x + radius, at.z + 90, radius * 0.7f, island_park::HEDGE,
                               {.above = radius * 0.2f, .blocks = false}));
}

void addAmbientLight(RoomPlan& room, const std::string& table, s32 views, s16 red, s16 green, s16 blue) {
    // One entry more than there are views: the first holds their count, the others the colour. 3
    // views make 4 entries.
    std::vector<WorldCoordRoomAmbientEntry> ambient(static_cast<size_t>(views) + 1,
                                                    {.color = {red, green, blue, green}});
    ambient[0] = {.viewCount = static_cast<s16>(views)};
    room.tables[table] = bytesOf(ambient);
}

} // namespace island_woods
