/*
 * Draws the walls of a room from what its module tells and puts doors into them. Where places are
 * known, Floor gathers the areas that must stay walkable, cuts their bounding rectangle into
 * cells, takes away what lies behind doors and in empty corners, and traces the rest as a polygon.
 * Where none are, _hall makes up a shape from a seed. addOutline runs this first and places doors
 * afterwards, since a door is stored as a wall's number and a distance along it, which mean
 * nothing without the outline. A door whose `at` is 0 has no place yet.
 */
#include "discmake/content/rooms/kit/ground/room_outline.h"

#include "discmake/content/rooms/kit/ground/room_fences.h"

#include <algorithm>
#include <cmath>
#include <functional>

namespace {

constexpr float GRID = 300;        // corners lie on it, so that walls have few steps
constexpr float BEFORE_DOOR = 600; // from there to where she comes in
constexpr float DOOR_SPACE = 900;  // to each side of a door
constexpr float FIGURE_SPACE = 600, CLIMBER_SPACE = 200, GLOW_SPACE = 200;
constexpr float LEAST_SPACE = 1500; // before the first door
constexpr float HALL_SPACE = 2100;  // in the middle, when nobody knows where the doors are

// Bounds in the plan, with x growing to the east and z to the north.
struct Area {
    float west, east, south, north;

    // Strict on all sides: areas that share only an edge do not meet. So an area that begins right
    // at a door's wall does not count as behind that door, and a corner can be cut right up to a
    // kept area.
    bool meets(const Area& other) const {
        return west < other.east && other.west < east && south < other.north && other.south < north;
    }
    bool contains(PlanPoint at) const { return at.x > west && at.x < east && at.z > south && at.z < north; }
};

Area _around(PlanPoint at, float space) {
    return {at.x - space, at.x + space, at.z - space, at.z + space};
}

/// The quarter turn that comes closest.
PlanPoint _ahead(s32 yaw) {
    // A full turn is 4096. Adding 512 rounds to the nearest quarter and the mask wraps it: yaw
    // 1500 gives 2012 / 1024 = 1, east, and yaw 3800 gives 4, which becomes 0, north.
    constexpr PlanPoint WAYS[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};
    return WAYS[(yaw + 512) / 1024 & 3];
}

PlanPoint _placeOf(const DirectionWarpEntry& way) {
    return {static_cast<float>(way.player.x), static_cast<float>(way.player.z)};
}

/// The floor, cut along the edges of all that it has to hold.
class Floor {
public:
    // The order matters. All ways in come first, because keep() drops what lies behind a door
    // already known. The cut needs every kept area, and the corners go last, so that they are
    // tested against a floor from which the doors' backs are gone.
    explicit Floor(const RoomModule& module) {
        for (const DirectionWarpEntry& way : module.waysIn) {
            if (module.hasPlaces) {
                addWayIn(_placeOf(way), _ahead(way.player.yaw));
            }
        }
        for (const Point& figure : module.figures) {
            // Heights are negative upwards: a figure at y -800 counts as climbing and keeps only
            // 200 free round it.
            const bool isOnFloor = figure.y > -500;
            keep(_around({figure.x, figure.z}, isOnFloor ? FIGURE_SPACE : CLIMBER_SPACE));
        }
        for (const ModuleGlow& glow : module.glows) {
            keep(_around({glow.from.x, glow.from.z}, GLOW_SPACE));
            keep(_around({glow.to.x, glow.to.z}, GLOW_SPACE));
        }
        // A square 3000 wide that begins where she comes in: from (0, 0) looking north it covers x
        // -1500 to 1500 and z 0 to 3000. Only the first way in gets it.
        if (!mBehind.empty()) {
            const DirectionWarpEntry& way = module.waysIn.front();
            const PlanPoint at = _placeOf(way), ahead = _ahead(way.player.yaw);
            keep(_around({at.x + ahead.x * LEAST_SPACE, at.z + ahead.z * LEAST_SPACE}, LEAST_SPACE));
        } else {
            keep(_around(middle(), HALL_SPACE));
        }
        cut();
        // Doors are tried in the order of the ways in, each on the floor that the earlier ones
        // left. One that would cut the room apart is undone as a whole, so that a later door gives
        // way to an earlier one.
        for (const Area& area : mBehind) {
            const std::vector<bool> before = mFloor;
            fill(area, false);
            if (!hangsTogether()) {
                mFloor = before; // the door then stands farther back
            }
        }
        // What an earlier corner took away stays away, so each further corner must hang together
        // with it.
        for (const bool isEast : {false, true}) {
            for (const bool isNorth : {false, true}) {
                cutCorner(isEast, isNorth);
            }
        }
    }

    /// Goes round clockwise.
    std::vector<PlanPoint> outline() const {
        struct Edge {
            size_t column, row; // where it begins
            s32 way;            // north, east, south, west
        };
        constexpr s32 ALONG[4][2] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};
        // The floor lies to the right of each edge: of one that leads north, to the east.
        constexpr s32 RIGHT[4][2] = {{0, 0}, {0, -1}, {-1, -1}, {-1, 0}},
                      LEFT[4][2] = {{-1, 0}, {0, 0}, {0, -1}, {-1, -1}};
        // A border has floor on its right and none on its left. Cells beyond the cut count as no
        // floor, so the outermost lines can be borders too.
        const auto isEdge = [this, &RIGHT, &LEFT](const Edge& edge) {
            const auto cell = [&](const s32(&step)[2]) {
                return isFloor(static_cast<s32>(edge.column) + step[0], static_cast<s32>(edge.row) + step[1]);
            };
            return cell(RIGHT[edge.way]) && !cell(LEFT[edge.way]);
        };
        // Searches northwards column by column from the west for a border that leads north. It
        // ends only if some floor is left, which holds because each removal is undone unless
        // hangsTogether() still reaches every kept area.
        Edge first = {0, 0, 0};
        while (!isEdge(first)) {
            first.row++;
            if (first.row + 1 == mRows.size()) {
                first = {first.column + 1, 0, 0};
            }
        }
        std::vector<PlanPoint> corners;
        Edge edge = first;
        do {
            const s32 before = edge.way;
            edge.column = static_cast<size_t>(static_cast<s32>(edge.column) + ALONG[edge.way][0]);
            edge.row = static_cast<size_t>(static_cast<s32>(edge.row) + ALONG[edge.way][1]);
            // Right, straight on, left. With the right turn first, the trace stays with its own
            // cell where two cells touch only at a corner, instead of crossing over to the other.
            for (const s32 turn : {1, 0, 3}) {
                edge.way = (before + turn) & 3;
                if (isEdge(edge)) {
                    break;
                }
            }
            if (edge.way != before) {
                corners.push_back({mColumns[edge.column], mRows[edge.row]});
            }
        } while (edge.column != first.column || edge.row != first.row || edge.way != first.way);
        return corners;
    }

private:
    // Rounds outwards to GRID, so the area never shrinks: a figure at x 1000 asks for 400 to 1600
    // and keeps 300 to 1800. Whatever meets the space behind a door is dropped, as it would hold
    // floor there.
    void keep(const Area& area) {
        const bool isBehindDoor =
            std::ranges::any_of(mBehind, [&area](const Area& behind) { return behind.meets(area); });
        if (!isBehindDoor) {
            mKept.push_back({std::floor(area.west / GRID) * GRID, std::ceil(area.east / GRID) * GRID,
                             std::floor(area.south / GRID) * GRID, std::ceil(area.north / GRID) * GRID});
        }
    }

    // From (0, 0) looking north, the wall stands at z -600. Kept are x -900 to 900 and z -600 to
    // 900; behind the door lies the same width from z -30600 to -600.
    void addWayIn(PlanPoint at, PlanPoint ahead) {
        constexpr float FAR = 30000;
        const PlanPoint wall = {at.x - ahead.x * BEFORE_DOOR, at.z - ahead.z * BEFORE_DOOR};
        // Distances count from the wall in the direction she looks. As `ahead` is a quarter turn,
        // one of `wide` and `deep` is 0 and the other is the space beside the door.
        const auto strip = [&](float from, float to) {
            const float a = wall.x + ahead.x * from, b = wall.x + ahead.x * to;
            const float c = wall.z + ahead.z * from, d = wall.z + ahead.z * to;
            const float wide = std::abs(ahead.z) * DOOR_SPACE, deep = std::abs(ahead.x) * DOOR_SPACE;
            return Area{std::min(a, b) - wide, std::max(a, b) + wide, std::min(c, d) - deep,
                        std::max(c, d) + deep};
        };
        // Goes past keep(), so it is neither dropped for lying behind another door nor rounded.
        // Its edge puts a line of the cut exactly where the wall has to stand.
        mKept.push_back(strip(0, BEFORE_DOOR + DOOR_SPACE));
        mBehind.push_back(strip(-FAR, 0));
    }

    // Needs at least one kept area, or it divides by 0. It is asked only when no way in has a
    // place, and addOutline then builds a Floor only if there are figures or glows.
    PlanPoint middle() const {
        PlanPoint sum = {};
        for (const Area& area : mKept) {
            sum = {sum.x + (area.west + area.east) / 2, sum.z + (area.south + area.north) / 2};
        }
        const float count = static_cast<float>(mKept.size());
        return {sum.x / count, sum.z / count};
    }

    // The edges of the kept areas become the lines of an uneven grid, each line once. All cells
    // start as floor, so the room begins as the rectangle round everything kept.
    void cut() {
        for (const Area& area : mKept) {
            mColumns.insert(mColumns.end(), {area.west, area.east});
            mRows.insert(mRows.end(), {area.south, area.north});
        }
        for (std::vector<float>* const lines : {&mColumns, &mRows}) {
            std::ranges::sort(*lines);
            lines->erase(std::ranges::unique(*lines).begin(), lines->end());
        }
        mFloor.assign((mColumns.size() - 1) * (mRows.size() - 1), true);
    }

    // Cells are stored column by column: number = column * rows + row, as in fill(). Outside the
    // grid the answer is false, so callers may ask for neighbours at -1.
    bool isFloor(s32 column, s32 row) const {
        const s32 columns = static_cast<s32>(mColumns.size()) - 1, rows = static_cast<s32>(mRows.size()) - 1;
        return column >= 0 && row >= 0 && column < columns && row < rows &&
               mFloor[static_cast<size_t>(column * rows + row)];
    }

    void fill(const Area& area, bool isFloor) {
        for (size_t column = 0; column + 1 != mColumns.size(); column++) {
            for (size_t row = 0; row + 1 != mRows.size(); row++) {
                // A cell goes as a whole, by its middle. An area whose edge runs through a cell
                // takes it only if it covers that middle.
                if (area.contains(
                        {(mColumns[column] + mColumns[column + 1]) / 2, (mRows[row] + mRows[row + 1]) / 2})) {
                    mFloor[column * (mRows.size() - 1) + row] = isFloor;
                }
            }
        }
    }

    bool contains(PlanPoint at) const {
        const auto cellOf = [](const std::vector<float>& lines, float place) {
            // The last line at or before the place begins its cell. Before the first line this
            // gives -1, and on the last one the number of cells, both of which isFloor() refuses.
            return static_cast<s32>(std::ranges::upper_bound(lines, place) - lines.begin()) - 1;
        };
        return isFloor(cellOf(mColumns, at.x), cellOf(mRows, at.z));
    }

    /// Whether she comes from everywhere to everywhere, and not through cracks.
    bool hangsTogether() const {
        // Half the width that a passage needs: a place counts only if it and the corners of a
        // square of 1500 round it are floor.
        constexpr float WIDE = 750;
        const s32 columns = static_cast<s32>((mColumns.back() - mColumns[0]) / GRID);
        const s32 rows = static_cast<s32>((mRows.back() - mRows[0]) / GRID);
        const auto placeOf = [&](s32 number) {
            return PlanPoint{mColumns[0] + (static_cast<float>(number / rows) + 0.5f) * GRID,
                             mRows[0] + (static_cast<float>(number % rows) + 0.5f) * GRID};
        };
        std::vector<bool> isWide(static_cast<size_t>(columns * rows));
        s32 start = -1;
        for (s32 i = 0; i != columns * rows; i++) {
            const PlanPoint at = placeOf(i);
            isWide[static_cast<size_t>(i)] =
                contains({at.x - WIDE, at.z - WIDE}) && contains({at.x + WIDE, at.z - WIDE}) &&
                contains({at.x - WIDE, at.z + WIDE}) && contains({at.x + WIDE, at.z + WIDE}) && contains(at);
            start = start < 0 && isWide[static_cast<size_t>(i)] ? i : start;
        }
        // Fills from the first wide place to all that join it. Without any, `start` is -1, nothing
        // is reached, and the answer is no as soon as something is kept.
        std::vector<s32> waiting = {start};
        std::vector<PlanPoint> reached;
        while (!waiting.empty()) {
            const s32 at = waiting.back();
            waiting.pop_back();
            if (at < 0 || !isWide[static_cast<size_t>(at)]) {
                continue;
            }
            isWide[static_cast<size_t>(at)] = false;
            reached.push_back(placeOf(at));
            // Numbers run northwards within a column, so one column is `rows` apart. The checks at
            // both ends of a column keep the fill from jumping to the next one; -1 stands for no
            // neighbour.
            waiting.insert(waiting.end(),
                           {at >= rows ? at - rows : -1, at + rows < columns * rows ? at + rows : -1,
                            at % rows ? at - 1 : -1, at % rows + 1 != rows ? at + 1 : -1});
        }
        return std::ranges::all_of(mKept, [&reached](const Area& area) {
            // Wide places stay 750 away from walls, so an area at the edge is reached if one comes
            // that close to it.
            const Area near = {area.west - WIDE, area.east + WIDE, area.south - WIDE, area.north + WIDE};
            return std::ranges::any_of(reached, [&near](PlanPoint at) { return near.contains(at); });
        });
    }

    /// Takes away the largest part of a corner in which nothing is.
    void cutCorner(bool isEast, bool isNorth) {
        constexpr float LEAST = 1500;
        std::vector<Area> parts;
        const float x = isEast ? mColumns.back() : mColumns[0], z = isNorth ? mRows.back() : mRows[0];
        // Each crossing of two lines spans a rectangle with the corner. Those under 1500 on a side
        // would only make small steps in the walls.
        for (const float column : mColumns) {
            for (const float row : mRows) {
                const Area part = {std::min(x, column), std::max(x, column), std::min(z, row),
                                   std::max(z, row)};
                if (part.east - part.west >= LEAST && part.north - part.south >= LEAST &&
                    std::ranges::none_of(mKept, [&part](const Area& area) { return area.meets(part); })) {
                    parts.push_back(part);
                }
            }
        }
        std::ranges::sort(parts, std::ranges::greater(), [](const Area& part) {
            return (part.east - part.west) * (part.north - part.south);
        });
        const std::vector<bool> before = mFloor;
        // From the largest down, and the first that leaves the room whole ends the search. If none
        // does, the corner stays.
        for (const Area& part : parts) {
            fill(part, false);
            if (hangsTogether()) {
                return;
            }
            mFloor = before;
        }
    }

    std::vector<Area> mKept, mBehind; // where she has to come, and where the doors' walls stand
    std::vector<float> mColumns, mRows;
    std::vector<bool> mFloor; // between them
};

/// As large as its views and ways in are many, when the code tells no place at all.
std::vector<PlanPoint> _hall(const RoomModule& module, u32 seed) {
    // With 4 views, 3 ways in and seed 7 it is 4200 + 2400 + 900 + 600 = 8100 wide and 3600 + 800
    // + 300 = 4700 deep. As 7 % 3 is not 0, it gets a wing from x 4800 to 8100 that reaches north
    // to 7100.
    const float views = static_cast<float>(std::min<size_t>(module.cameras.size(), 8));
    const float doors = static_cast<float>(std::max<size_t>(module.waysIn.size(), 2) - 2);
    const float wide = 4200 + 600 * views + 900 * doors + static_cast<float>(seed % 5) * GRID;
    const float deep = 3600 + 200 * views + static_cast<float>(seed / 5 % 5) * GRID;
    if (seed % 3 == 0) {
        return {{0, 0}, {0, deep}, {wide, deep}, {wide, 0}};
    }
    const float east = std::round(wide * 0.6f / GRID) * GRID, north = deep + 2400;
    return {{0, 0}, {0, deep}, {east, deep}, {east, north}, {wide, north}, {wide, 0}};
}

/// The wall behind a place, and how far along it.
void _putBehind(const RoomPlan& room, PlanDoor& door, PlanPoint at, PlanPoint ahead) {
    float nearest = 1e9f;
    for (u32 number = 0; number != room.outline.size(); number++) {
        const PlanWall wall = planWall(room, number);
        const float into = (at.x - wall.from.x) * wall.inward.x + (at.z - wall.from.z) * wall.inward.z;
        const float along = (at.x - wall.from.x) * wall.along.x + (at.z - wall.from.z) * wall.along.z;
        // She comes in with her back to the door, so the wall has to face about the way she looks.
        // Among those the nearest one wins; if none fits, the door stays as it was.
        const bool isBehind = wall.inward.x * ahead.x + wall.inward.z * ahead.z > 0.7f;
        if (isBehind && into > 0 && into < nearest && along > 0 && along < wall.length) {
            nearest = into;
            door.wall = number;
            door.at = along;
        }
    }
}

/// As far from the other doors as there is room on the walls.
void _spread(const RoomPlan& room, PlanDoor& door) {
    constexpr float APART = 400;
    float farthest = 0;
    for (u32 number = 0; number != room.outline.size(); number++) {
        const PlanWall wall = planWall(room, number);
        // Keeps 900 from both ends of a wall, so one shorter than 1800 offers no place. If no wall
        // is long enough, `at` stays 0.
        for (float at = DOOR_SPACE; at <= wall.length - DOOR_SPACE; at += APART) {
            float nearest = wall.length; // the first one takes the longest wall
            for (const PlanDoor& other : room.doors) {
                const PlanPoint there = planWall(room, other.wall).at(other.at), here = wall.at(at);
                nearest = other.at > 0 ? std::min(nearest, std::hypot(there.x - here.x, there.z - here.z))
                                       : nearest;
            }
            if (nearest > farthest) {
                farthest = nearest;
                door.wall = number;
                door.at = at;
            }
        }
    }
}

/// Some ways in are scenes' own, and stand where a door is.
bool _hasDoorAt(const RoomPlan& room, const PlanDoor& door) {
    return std::ranges::any_of(room.doors, [&door](const PlanDoor& other) {
        // Comparing addresses limits this to doors earlier in the list, so `door` must be an
        // element of room.doors itself. Of two at one place the first stays a door.
        return &other < &door && other.wall == door.wall && std::abs(other.at - door.at) < DOOR_SPACE;
    });
}

} // namespace

void addOutline(RoomPlan& room, const RoomModule& module) {
    if (room.outline.empty()) {
        // Ways in count only with places. Without them they tell no more than how many doors there
        // are, which _hall uses.
        const bool isKnown =
            (module.hasPlaces && !module.waysIn.empty()) || !module.figures.empty() || !module.glows.empty();
        room.outline = isKnown ? Floor(module).outline() : _hall(module, planSeed(room));
    }
    if (room.doors.empty() && room.entries.empty()) {
        for (u8 entry = 1; entry <= module.waysIn.size(); entry++) {
            room.doors.push_back({.entry = entry});
        }
    }
    for (size_t number = 0; number != room.doors.size(); number++) {
        PlanDoor& door = room.doors[number];
        // Leaves alone doors that the plan has placed itself, and those whose entry, counted from
        // 1, names no way in.
        if (door.at > 0 || door.entry == 0 || door.entry > module.waysIn.size()) {
            continue;
        }
        const DirectionWarpEntry& way = module.waysIn[door.entry - 1u];
        if (module.hasPlaces) {
            _putBehind(room, door, _placeOf(way), _ahead(way.player.yaw));
            door.view = way.initialView;
            door.mapFlagId = way.mapFlagId;
        }
        // Reached at 0 when the module has no places, or when no wall was found behind the way in.
        if (door.at == 0) {
            _spread(room, door);
        } else if (_hasDoorAt(room, door)) {
            // The entry is read from `door` before the erase, which moves the later doors up.
            // Stepping `number` back makes the loop look at the one that moved into this slot.
            room.entries.push_back(
                {.number = door.entry, .at = _placeOf(way), .yaw = way.player.yaw, .view = way.initialView});
            room.doors.erase(room.doors.begin() + static_cast<std::ptrdiff_t>(number--));
        }
    }
}
