/*
 * Appends the parts of a mine to a RoomPlan: timber frames, lanterns, rails, burrows and dark
 * exits, on top of rock and earth for the room itself. The functions keep nothing between calls
 * and share only the plan. The room's height must be set before a lantern is hung or a frame
 * without its own ceiling is put up, and its outline before leadOut asks for a wall. The props
 * made here have blocks off, so they can stand in a passage without barring it.
 */
#include "discmake/content/rooms/kit/looks/mine_timbers.h"

#include "discmake/content/rooms/kit/usual_rows.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr Finish GLASS = {.pattern = Pattern::GLOW, .color = color(255, 214, 150)};
constexpr Finish CABLE = {.color = color(32, 28, 26)};
constexpr PropStyle SEEN = {.blocks = false};

} // namespace

void mine::digTunnel(RoomPlan& room) {
    room.floor = EARTH;
    room.walls = room.ceiling = ROCK;
    room.ambient = {0.07f, 0.058f, 0.05f};
}

void mine::putUpTimber(RoomPlan& room, PlanPoint from, PlanPoint to, float ground, float ceiling) {
    constexpr float THICK = 210, SUNK = 70; // in the wall
    // Both ceiling and ground are heights in the room, not lengths. The two places must differ,
    // because the direction is divided by their distance.
    const float top = ceiling > 0 ? ceiling : room.height, length = std::hypot(to.x - from.x, to.z - from.z);
    const PlanPoint along = {(to.x - from.x) / length, (to.z - from.z) / length};
    for (const auto& [end, side] : {std::pair{from, 1.0f}, {to, -1.0f}}) {
        // Each post moves 35 towards the other one. Being 210 thick, it then has 70 behind its
        // place, in the wall, and 140 in front.
        room.props.push_back(block(end.x + along.x * side * (THICK / 2 - SUNK),
                                   end.z + along.z * side * (THICK / 2 - SUNK), THICK, THICK, top - ground,
                                   TIMBER, {.above = ground, .blocks = false}));
    }
    const bool isEastward = std::abs(along.x) > std::abs(along.z);
    // The beam lies along x or z without a yaw, so frames belong on one of these axes. It is 240
    // wide over posts of 210, which leaves 15 on either side, and its top is level with theirs.
    room.props.push_back(block((from.x + to.x) / 2, (from.z + to.z) / 2, isEastward ? length : THICK + 30,
                               isEastward ? THICK + 30 : length, THICK, TIMBER,
                               {.above = top - THICK, .blocks = false}));
}

void mine::hangLantern(RoomPlan& room, PlanPoint at, float above, float outer) {
    constexpr float HALF = 75, LID = 30;
    const auto add = [&](const PlanProp& prop) { room.props.push_back(prop); };
    // The middle of the glass is at `above`, and the iron keeps 75 away from it: at 1770 the lid
    // spans 1845 to 1875 and the plate below 1665 to 1695.
    add(globe(at.x, at.z, HALF * 0.7f, GLASS, {.above = above, .blocks = false}));
    add(block(at.x, at.z, 2 * HALF, 2 * HALF, LID, IRON, {.above = above + HALF, .blocks = false}));
    add(block(at.x, at.z, HALF, HALF, LID, IRON, {.above = above - HALF - LID, .blocks = false}));
    // The cable fills what is left up to the ceiling, and at least 1, so that a lantern right
    // under it still gets a block of positive height.
    add(block(at.x, at.z, 16, 16, std::max(room.height - above - HALF - LID, 1.0f), CABLE,
              {.above = above + HALF + LID, .blocks = false}));
    if (outer > 0) {
        // The light sits 45 under the lower plate, outside the lantern's own iron.
        addLight(room, at, above - 150, LAMPLIGHT, 1.0f, 700, outer);
    }
}

void mine::layRails(RoomPlan& room, PlanPoint from, PlanPoint to) {
    constexpr float GAUGE = 420, SLEEPERS = 620;
    const float length = std::hypot(to.x - from.x, to.z - from.z);
    const bool isEastward = std::abs(to.x - from.x) > std::abs(to.z - from.z);
    const auto add = [&](PlanPoint at, float along, float across, float above, float high,
                         const Finish& finish) {
        PropStyle style = SEEN;
        style.above = above;
        room.props.push_back(
            block(at.x, at.z, isEastward ? along : across, isEastward ? across : along, high, finish, style));
    };
    const PlanPoint middle = {(from.x + to.x) / 2, (from.z + to.z) / 2};
    for (const float side : {-GAUGE, GAUGE}) {
        // GAUGE is counted from the middle to each rail, so the rails are 840 apart. They span 14
        // to 40 in height and sink 2 into the sleepers, which end at 16.
        add({middle.x + (isEastward ? 0 : side), middle.z + (isEastward ? side : 0)}, length, 55, 14, 26,
            IRON);
    }
    // Starts half a step in: a track of 2000 has sleepers at 310, 930 and 1550.
    for (float way = SLEEPERS / 2; way < length; way += SLEEPERS) {
        const float share = way / length;
        add({from.x + (to.x - from.x) * share, from.z + (to.z - from.z) * share}, 190, 2.7f * GAUGE, 0, 16,
            TIMBER);
    }
}

void mine::digBurrow(RoomPlan& room, const Burrow& burrow, s32 yaw) {
    constexpr Finish SCRATCHED = {
        .pattern = Pattern::SAND, .color = color(70, 48, 32), .other = color(38, 27, 20), .size = 260};
    constexpr float SLICE = 40;
    // A full turn of yaw is 4096. At yaw 0, `aside` runs along x and `ahead` along z.
    const float sine = std::sin(yawRadians(yaw)), cosine = std::cos(yawRadians(yaw));
    const auto at = [&](float aside, float ahead) {
        return PlanPoint{burrow.at.x + cosine * aside + sine * ahead,
                         burrow.at.z - sine * aside + cosine * ahead};
    };
    // Earth, and the dark in it: slices, none of which ends right above another
    s32 slice = 0;
    for (float up = SLICE / 2; up < burrow.height; up += SLICE, slice++) {
        // `up` is the middle of a slice and stays inside the height, so `way` lies between -1 and
        // 1 and the root is real.
        const float way = 2 * up / burrow.height - 1, round = std::sqrt(1 - way * way);
        // The jag runs through -34, 0, 34, -17, 17 and starts again, so neighbours differ. Zero is
        // the least for the dark, as a narrow burrow would make it negative.
        const float jag = 34 * static_cast<float>(slice * 7 % 5 - 2) / 2,
                    dark = std::max(round * burrow.width * 0.8f - 60 + jag, 0.0f);
        const auto add = [&](float width, float aside, float deep, const Finish& finish) {
            const PlanPoint middle = at(aside, 0);
            room.props.push_back(
                block(middle.x, middle.z, width, deep, SLICE, finish,
                      {.above = burrow.above + up - SLICE / 2, .yaw = yaw, .blocks = false}));
        };
        // Shifting by half the jag holds one edge on the curve and moves the other by all of it;
        // the dark frays on the opposite side.
        add(round * burrow.width + jag, -jag / 2, 16, SCRATCHED);
        if (up > 2 * SLICE && up < burrow.height - 2 * SLICE && dark > 0) {
            // At 24 deep against 16, the dark stands 4 in front of the earth and isn't hidden by
            // it.
            add(dark, jag / 2, 24, HOLE);
        }
    }
    // Stones stick out of its rim.
    constexpr s32 STONES = 11;
    for (s32 stone = 0; stone != STONES; stone++) {
        const float angle =
            radians(360) * (static_cast<float>(stone) + 0.2f * static_cast<float>(stone % 3)) / STONES;
        const float size = 70 + 22 * static_cast<float>(stone * 7 % 5);
        const PlanPoint middle = at(std::sin(angle) * burrow.width / 2, 0);
        // Angle 0 is the top of the rim, and half the size is taken off to centre the stone on it.
        const float above = burrow.above + burrow.height / 2 * (1 + std::cos(angle)) - size / 2;
        // Each stone turns by -200 to 199 from the burrow's yaw; the mask brings a negative sum
        // back into 0 to 4095.
        room.props.push_back(
            block(middle.x, middle.z, size * 1.5f, 70 + size / 3, size, ROCK,
                  {.above = above, .yaw = (yaw + stone * 173 % 400 - 200) & 4095, .blocks = false}));
    }
    // What was scratched out lies below.
    for (const auto& [aside, radius] : {std::pair{-0.42f, 120.0f}, {-0.1f, 80.0f}, {0.36f, 140.0f}}) {
        // Counted from the floor and not from the burrow's lower end, so the heap stays down even
        // if the hole is high up.
        const float x = burrow.at.x + cosine * aside * burrow.width + sine * 40,
                    z = burrow.at.z - sine * aside * burrow.width + cosine * 40;
        room.props.push_back(globe(x, z, radius, ROCK, {.above = 10, .blocks = false}));
    }
}

void mine::leadOut(RoomPlan& room, PlanDoor door, const Finish& beyond) {
    constexpr float BEFORE_LEAF = 120;
    // The door is a copy, so the caller's own keeps its leaf and frame.
    door.leaf = HOLE;
    door.frame = TIMBER;
    const PlanWall wall = planWall(room, door.wall);
    const PlanPoint at = wall.at(door.at, BEFORE_LEAF / 2);
    // The box is 120 deep and its middle 60 from the wall, so one face lies on the wall. It has
    // the door's width and height, and shows `beyond` across the whole opening.
    room.props.push_back(block(at.x, at.z, door.width, BEFORE_LEAF, door.height, beyond,
                               {.yaw = wall.yaw(), .blocks = false}));
    room.doors.push_back(door);
}
