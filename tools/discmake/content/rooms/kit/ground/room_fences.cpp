/*
 * Works out where invisible fences have to stand round a room's props so that she neither gets
 * stuck nor slips into gaps too narrow for her. Props become boxes along the axes, which are drawn
 * out from walls and evened out among neighbours. Their edges cut the floor into cells, each
 * marked as free, fenced, raised or beyond the floor. Narrow free stretches are then fenced as
 * well, and the borders of the fenced cells are given back as fences. All this happens in Floor's
 * constructor, so that only reading the edges is left.
 */
#include "discmake/content/rooms/kit/ground/room_fences.h"

#include "discmake/content/rooms/kit/ground/room_ground.h"

#include <algorithm>
#include <cmath>
#include <iterator>

namespace {

constexpr float BODY = 300;  // how far walls keep her middle away
constexpr float STRIDE = 80; // the longest way of a frame
// 680: her body on both sides and one frame's way. Anything narrower is treated as no way through.
constexpr float PASSAGE = 2 * BODY + STRIDE;
constexpr float HEADROOM = 1650;

/// What stands out from a wall less than this lies behind her shoulder as she walks along.
constexpr float FLAT = 150;
/// What stands out farther has to reach the way that her middle takes, or it wouldn't stop her.
constexpr float DEEP = BODY + 40;

struct Footprint {
    float west, east, south, north;

    bool contains(float x, float z) const { return x > west && x < east && z > south && z < north; }
};

// The smallest box along the axes that holds the turned solid: one with halves of 100 by 100,
// turned by 45 degrees, gets about 141 each way. Other forms than boxes take half.x as their
// radius, whatever their yaw.
Footprint _boxAround(const SceneSolid& solid) {
    const float sine = std::abs(std::sin(solid.yaw)), cosine = std::abs(std::cos(solid.yaw));
    const bool isRound = solid.form != SceneForm::BOX;
    const float wide = isRound ? solid.half.x : solid.half.x * cosine + solid.half.z * sine;
    const float deep = isRound ? solid.half.x : solid.half.x * sine + solid.half.z * cosine;
    return {solid.middle.x - wide, solid.middle.x + wide, solid.middle.z - deep, solid.middle.z + deep};
}

/// What she can't pass, and the way to the side on which she is.
struct Barrier {
    PlanPoint from, to, in;
};

std::vector<Barrier> _walls(const RoomPlan& room) {
    std::vector<Barrier> walls;
    for (u32 number = 0; number != room.outline.size(); number++) {
        const PlanWall wall = planWall(room, number);
        walls.push_back({wall.from, wall.at(wall.length), wall.inward});
    }
    return walls;
}

/// Calls `visit` for each straight one that the box stands before, with the box's side that faces the room,
/// the barrier's place on the same axis, and the way into the room.
template <typename Visit>
void _forBarriersBehind(const std::vector<Barrier>& barriers, Footprint& box, Visit visit) {
    // A box counts as standing before a barrier when it reaches into a strip of PASSAGE on the
    // room's side. Slanted barriers are passed over, as a box has no side along them. `side` is
    // the box's own, so a visitor that changes it changes what the next barriers are compared
    // with.
    for (const auto& [from, end, in] : barriers) {
        const Footprint before = {std::min(from.x, end.x) - (in.x < 0 ? PASSAGE : 0),
                                  std::max(from.x, end.x) + (in.x > 0 ? PASSAGE : 0),
                                  std::min(from.z, end.z) - (in.z < 0 ? PASSAGE : 0),
                                  std::max(from.z, end.z) + (in.z > 0 ? PASSAGE : 0)};
        const bool isStraight = in.x == 0 || in.z == 0;
        if (isStraight && box.west < before.east && box.east > before.west && box.south < before.north &&
            box.north > before.south) {
            float& side = in.x > 0 ? box.east : in.x < 0 ? box.west : in.z > 0 ? box.north : box.south;
            visit(side, in.x != 0 ? from.x : from.z, in.x + in.z);
        }
    }
}

/// The floor, cut along all edges of what stands on it.
class Floor {
public:
    Floor(const RoomPlan& room, const std::vector<PlanProp>& props) {
        std::vector<Footprint> fenced, ground;
        std::vector<Barrier> barriers = _walls(room);
        for (const GroundEdge& edge : groundEdges(room)) {
            if (edge.isFence) {
                barriers.push_back({edge.from, edge.to, edge.out});
            }
        }
        for (const PlanProp& prop : props) {
            Footprint box = _boxAround(prop.solid);
            if (!isFenced(room, prop)) {
                ground.push_back(box);
                continue;
            }
            _forBarriersBehind(barriers, box, [](float& side, float wall, float in) {
                // Draws the box out to at least DEEP from the wall. With a wall at 1000, the room
                // towards smaller x and a side at 900, it stands out 100; that becomes 340 and the
                // side moves to 660.
                side = wall + std::max((side - wall) * in, DEEP) * in;
            });
            fenced.push_back(box);
        }
        // Repeated because one moved side can bring another within reach. It comes to an end, as
        // sides only move outwards and only to places where another box's side already is.
        while (alignSides(fenced)) {
        }
        for (const std::vector<Footprint>& boxes : {fenced, ground}) {
            for (const Footprint& box : boxes) {
                mColumns.insert(mColumns.end(), {box.west, box.east});
                mRows.insert(mRows.end(), {box.south, box.north});
            }
        }
        // Lines at BODY before and behind each corner give cells near the walls edges where her
        // middle would be stopped.
        for (const PlanPoint corner : room.outline) {
            mColumns.insert(mColumns.end(), {corner.x - BODY, corner.x, corner.x + BODY});
            mRows.insert(mRows.end(), {corner.z - BODY, corner.z, corner.z + BODY});
        }
        cut(mColumns);
        cut(mRows);
        // Needs the finished lines, as there is a cell between each two of them; closing gaps in
        // turn needs the marks. A closed gap can make another one narrow, hence the loop.
        mark(room, fenced, ground);
        while (closeGaps()) {
        }
    }

    std::vector<PlanFence> fences() {
        std::vector<PlanFence> all;
        // `out` is the way from the fenced cells to her, so each direction is asked for
        // separately: first lines along z, then lines along x.
        for (const float out : {-1.0f, 1.0f}) {
            forEdges(
                mColumns, mRows, out, [this](size_t column, size_t row) { return at(column, row); },
                [&](float x, float from, float to) {
                    all.push_back({{x, from}, {x, to}, {out, 0}});
                });
            forEdges(
                mRows, mColumns, out, [this](size_t row, size_t column) { return at(column, row); },
                [&](float z, float from, float to) {
                    all.push_back({{from, z}, {to, z}, {0, out}});
                });
        }
        return all;
    }

private:
    // RAISED is for props that isFenced turns down. They get no fence of their own, but a fence
    // may border on them.
    enum Cell : u8 { FREE, FENCED, RAISED, BEYOND };

    // Cells lie column after column, with one row fewer than there are row lines.
    Cell& at(size_t column, size_t row) { return mCells[column * (mRows.size() - 1) + row]; }

    void mark(const RoomPlan& room, const std::vector<Footprint>& fenced,
              const std::vector<Footprint>& ground) {
        const auto isIn = [](const std::vector<Footprint>& boxes, float x, float z) {
            return std::ranges::any_of(boxes, [=](const Footprint& box) { return box.contains(x, z); });
        };
        mCells.resize((mColumns.size() - 1) * (mRows.size() - 1));
        for (size_t column = 0; column + 1 != mColumns.size(); column++) {
            for (size_t row = 0; row + 1 != mRows.size(); row++) {
                // The middle decides for the whole cell. That holds for boxes, since the lines run
                // along all their sides; at slanted walls it is only near, which is why `cut`
                // makes cells small.
                const float x = (mColumns[column] + mColumns[column + 1]) / 2;
                const float z = (mRows[row] + mRows[row + 1]) / 2;
                at(column, row) = !isOnFloor(room, {x, z}) ? BEYOND
                                  : isIn(fenced, x, z)     ? FENCED
                                  : isIn(ground, x, z)     ? RAISED
                                                           : FREE;
            }
        }
    }

    /// Calls `add` for each stretch of a line that leads along what is fenced, when `out` is the way from it.
    template <typename CellAt, typename Add>
    static void forEdges(const std::vector<float>& lines, const std::vector<float>& across, float out,
                         CellAt cellAt, Add add) {
        // The first and last lines have cells on one side only, so they can't be borders.
        for (size_t line = 1; line + 1 != lines.size(); line++) {
            const size_t inner = out > 0 ? line - 1 : line, outer = out > 0 ? line : line - 1;
            const auto isEdge = [&](size_t i) {
                // No fence is made towards BEYOND, where she can't stand, nor between two fenced
                // cells.
                return cellAt(inner, i) == FENCED && (cellAt(outer, i) == FREE || cellAt(outer, i) == RAISED);
            };
            for (size_t from = 0; from + 1 < across.size(); from++) {
                size_t to = from;
                while (to + 1 < across.size() && isEdge(to)) {
                    to++;
                }
                if (to != from) {
                    add(lines[line], across[from], across[to]);
                }
                from = to;
            }
        }
    }

    /// A step between neighbours stops her as little as what is flat on a wall: the one behind comes forward.
    static bool alignSides(std::vector<Footprint>& boxes) {
        bool hasMoved = false;
        const auto align = [&hasMoved](float& side, float other, float out) {
            // How far the other box reaches out beyond this side. With sides at 500 and 700 and
            // `out` 1 it is 200, less than 340, so the side moves to 700. A step of DEEP or more
            // stays, since it does stop her.
            const float behind = (other - side) * out;
            if (behind > 0 && behind < DEEP) {
                side = other;
                hasMoved = true;
            }
        };
        for (Footprint& box : boxes) {
            for (const Footprint& other : boxes) {
                // Gaps between the two boxes along x and z; below 0 they overlap there. Sides are
                // evened out only where the boxes overlap on one axis and she couldn't pass
                // between them on the other. A box compared with itself changes nothing.
                const float aside = std::max(box.west - other.east, other.west - box.east);
                const float ahead = std::max(box.south - other.north, other.south - box.north);
                if (aside < 0 && ahead < PASSAGE) {
                    align(box.west, other.west, -1);
                    align(box.east, other.east, 1);
                }
                if (ahead < 0 && aside < PASSAGE) {
                    align(box.south, other.south, -1);
                    align(box.north, other.north, 1);
                }
            }
        }
        return hasMoved;
    }

    /// Slanted walls need more cells than the corners give.
    static void cut(std::vector<float>& lines) {
        constexpr float CELL = 250;
        std::ranges::sort(lines);
        const std::vector<float> corners = lines;
        for (size_t i = 1; i < corners.size(); i++) {
            const float length = corners[i] - corners[i - 1];
            // A stretch of 600 is cut into 3 pieces of 200. Equal lines have a length of 0 and get
            // no pieces, and the doubles are dropped at the end.
            const float pieces = std::ceil(length / CELL);
            for (float piece = 1; piece < pieces; piece++) {
                lines.push_back(corners[i - 1] + length * piece / pieces);
            }
        }
        std::ranges::sort(lines);
        lines.erase(std::ranges::unique(lines).begin(), lines.end());
    }

    /// Whether there were any. The room's own narrow places stay.
    bool closeGaps() {
        bool hasClosed = false;
        const auto close = [&](const std::vector<float>& lines, auto cell) {
            for (size_t from = 1; from + 1 < lines.size(); from++) {
                size_t to = from;
                while (to + 1 < lines.size() && cell(to) == FREE) {
                    to++;
                }
                // Fences a free stretch shorter than PASSAGE, such as one of 600, unless the floor
                // ends on both sides of it. Raised cells end a stretch just as fenced ones do.
                if (to != from && lines[to] - lines[from] < PASSAGE &&
                    (cell(from - 1) != BEYOND || cell(to) != BEYOND)) {
                    for (size_t i = from; i != to; i++) {
                        cell(i) = FENCED;
                    }
                    hasClosed = true;
                }
                from = to;
            }
        };
        for (size_t row = 0; row + 1 != mRows.size(); row++) {
            close(mColumns, [&](size_t column) -> Cell& { return at(column, row); });
        }
        for (size_t column = 0; column + 1 != mColumns.size(); column++) {
            close(mRows, [&](size_t row) -> Cell& { return at(column, row); });
        }
        return hasClosed;
    }

    std::vector<float> mColumns, mRows; // where they begin, and where the last one ends
    std::vector<Cell> mCells;
};

} // namespace

bool isOnFloor(const RoomPlan& room, PlanPoint at) {
    bool isInside = false;
    for (u32 number = 0; number != room.outline.size(); number++) {
        const PlanPoint a = room.outline[number], b = room.outline[(number + 1) % room.outline.size()];
        // Counts the walls crossed on the way to greater x; an odd number means inside. Comparing
        // with > on one end and not on the other counts a shared corner once, and leaves out walls
        // of constant z before the division could meet a zero.
        if ((a.z > at.z) != (b.z > at.z) && at.x < a.x + (b.x - a.x) * (at.z - a.z) / (b.z - a.z)) {
            isInside = !isInside;
        }
    }
    return isInside;
}

bool isFlatOnWall(const RoomPlan& room, const PlanProp& prop) {
    Footprint box = _boxAround(prop.solid);
    bool isFlat = false;
    // One wall is enough, and only the room's walls count here, not the fences of its ground. A
    // prop standing out 100 is flat, one standing out 150 is not.
    _forBarriersBehind(_walls(room), box,
                       [&isFlat](float side, float wall, float in) { isFlat |= (side - wall) * in < FLAT; });
    return isFlat;
}

bool isFenced(const RoomPlan& room, const PlanProp& prop) {
    // y grows downwards, so this is the height of the prop's underside. With the floor at 0,
    // something that hangs at 1650 or higher is not fenced, nor is any prop with a surface other
    // than 0.
    return prop.surface == 0 && -prop.solid.middle.y - prop.solid.half.y < room.floorAt + HEADROOM;
}

std::vector<PlanProp> standingProps(const RoomPlan& room) {
    constexpr float POST = 70, HIGH = 2600;
    std::vector<PlanProp> props;
    std::ranges::copy_if(room.props, std::back_inserter(props),
                         [&room](const PlanProp& prop) { return prop.blocks && !isFlatOnWall(room, prop); });
    for (const PlanLamp& lamp : room.lamps) {
        // Only such lamps get a post to walk round, and it is added without the test for being
        // flat on a wall.
        if (room.height == 0 && lamp.radius > 0) {
            props.push_back(pillar(lamp.x, lamp.z, POST, HIGH, {}, {.above = room.floorAt}));
        }
    }
    return props;
}

// Takes the props as they are given: whether they block or lie flat on a wall is not asked again
// here, so the caller has to sort those out first, as standingProps does.
std::vector<PlanFence> roomFences(const RoomPlan& room, const std::vector<PlanProp>& props) {
    return Floor(room, props).fences();
}
