/*
 * Turns a room's props into straight fences along x and z that keep her from walking through them.
 * Floor puts an upright box around each prop, pulls the boxes' sides into line, cuts the floor
 * into cells along their edges, marks the cells, fills gaps too narrow for her, and reads the
 * fences off the borders between fenced and open cells. The order matters: sides must be at rest
 * before the cells are cut, and gaps closed before fences() looks. isOnFloor needs no grid, and
 * the placing of lamps uses it too.
 */
#include "discmake/content/rooms/room_fences.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float BODY = 300;  // how far walls keep her middle away
constexpr float STRIDE = 80; // the longest way of a frame
// 2 * 300 + 80 = 680. Her middle stays 300 from either side, so a gap has to be wider by a frame's
// way to let her through.
constexpr float PASSAGE = 2 * BODY + STRIDE;
constexpr float HEADROOM = 1650;

/// What stands out from a wall less than this lies behind her shoulder as she walks along.
constexpr float FLAT = 150;
/// What stands out farther has to reach the way that her middle takes, or it wouldn't stop her.
constexpr float DEEP = BODY + 40;

struct Box {
    float west, east, south, north;

    // Edges don't count as inside. The constructor asks only for the middles of cells, which lie
    // between the edges and never on them.
    bool contains(float x, float z) const { return x > west && x < east && z > south && z < north; }
};

// The smallest box along the axes that holds the turned solid. With halves of 400 and 100 and a
// quarter turn, wide is 100 and deep 400. Other forms take half.x as their radius both ways, so
// turning changes nothing.
Box _boxAround(const SceneSolid& solid) {
    const float sine = std::abs(std::sin(solid.yaw)), cosine = std::abs(std::cos(solid.yaw));
    const bool isRound = solid.form != SceneForm::BOX;
    const float wide = isRound ? solid.half.x : solid.half.x * cosine + solid.half.z * sine;
    const float deep = isRound ? solid.half.x : solid.half.x * sine + solid.half.z * cosine;
    return {solid.middle.x - wide, solid.middle.x + wide, solid.middle.z - deep, solid.middle.z + deep};
}

/// The floor, cut along all edges of what stands on it.
class Floor {
public:
    Floor(const RoomPlan& room, const std::vector<PlanProp>& props) : mRoom(room) {
        std::vector<Box> fenced, ground;
        for (const PlanProp& prop : props) {
            Box box = _boxAround(prop.solid);
            if (!isFenced(prop)) {
                ground.push_back(box);
            } else if (standsOut(box)) {
                fenced.push_back(box);
            }
        }
        // Until no side moves, since a side that came forward can pull the next box along. It
        // ends, as sides only move outward and only to where another box's side already is.
        while (alignSides(fenced)) {
        }
        for (const std::vector<Box>& boxes : {fenced, ground}) {
            for (const Box& box : boxes) {
                mColumns.insert(mColumns.end(), {box.west, box.east});
                mRows.insert(mRows.end(), {box.south, box.north});
            }
        }
        // The lines a BODY beyond the outermost corners make the first and last column and row lie
        // outside the room, so they are BEYOND. closeGaps counts on that rim when it looks at the
        // cells on either side of a gap.
        for (const PlanPoint corner : room.outline) {
            mColumns.insert(mColumns.end(), {corner.x - BODY, corner.x, corner.x + BODY});
            mRows.insert(mRows.end(), {corner.z - BODY, corner.z, corner.z + BODY});
        }
        cut(mColumns);
        cut(mRows);
        mCells.resize((mColumns.size() - 1) * (mRows.size() - 1));
        const auto isIn = [](const std::vector<Box>& boxes, float x, float z) {
            return std::ranges::any_of(boxes, [=](const Box& box) { return box.contains(x, z); });
        };
        for (size_t column = 0; column + 1 != mColumns.size(); column++) {
            for (size_t row = 0; row + 1 != mRows.size(); row++) {
                const float x = (mColumns[column] + mColumns[column + 1]) / 2;
                const float z = (mRows[row] + mRows[row + 1]) / 2;
                // The order decides: a box that reaches through a wall fences nothing outside, and
                // where a fenced prop and one that isn't overlap, the fenced one wins.
                at(column, row) = !isOnFloor(room, {x, z}) ? BEYOND
                                  : isIn(fenced, x, z)     ? FENCED
                                  : isIn(ground, x, z)     ? RAISED
                                                           : FREE;
            }
        }
        // A closed gap may narrow another one across it, so this repeats until a pass finds
        // nothing. Each pass only turns FREE cells into FENCED ones, so it comes to an end.
        while (closeGaps()) {
        }
    }

    std::vector<PlanFence> fences() {
        std::vector<PlanFence> all;
        const auto add = [&all](float line, float from, float to, float out, bool isColumn) {
            all.push_back(isColumn ? PlanFence{{line, from}, {line, to}, {out, 0}}
                                   : PlanFence{{from, line}, {to, line}, {0, out}});
        };
        for (const bool isColumn : {true, false}) {
            const std::vector<float>& lines = isColumn ? mColumns : mRows;
            const std::vector<float>& along = isColumn ? mRows : mColumns;
            // The outermost lines are left out, as they have cells on one side only.
            for (size_t line = 1; line + 1 != lines.size(); line++) {
                for (const float out : {-1.0f, 1.0f}) {
                    const auto needsFence = [&](size_t i) {
                        const Cell before = isColumn ? at(line - 1, i) : at(i, line - 1);
                        const Cell after = isColumn ? at(line, i) : at(i, line);
                        const Cell inner = out > 0 ? before : after, outer = out > 0 ? after : before;
                        return inner == FENCED && (outer == FREE || outer == RAISED);
                    };
                    // Neighbouring cells become one fence: if cells 2 to 4 need it, i stops at 5
                    // and the fence runs from along[2] to along[5]. The cell at which i stops is
                    // known to need none, so the loop may step over it.
                    for (size_t i = 0; i + 1 < along.size(); i++) {
                        const size_t first = i;
                        while (i + 1 < along.size() && needsFence(i)) {
                            i++;
                        }
                        if (i != first) {
                            add(lines[line], along[first], along[i], out, isColumn);
                        }
                    }
                }
            }
        }
        return all;
    }

private:
    enum Cell : u8 { FREE, FENCED, RAISED, BEYOND };

    Cell& at(size_t column, size_t row) { return mCells[column * (mRows.size() - 1) + row]; }

    /// False for what is so flat that it is in nobody's way.
    bool standsOut(Box& box) const {
        for (u32 number = 0; number != mRoom.outline.size(); number++) {
            const PlanWall wall = planWall(mRoom, number);
            const PlanPoint end = wall.at(wall.length);
            const Box before = {std::min(wall.from.x, end.x) - (wall.inward.x < 0 ? PASSAGE : 0),
                                std::max(wall.from.x, end.x) + (wall.inward.x > 0 ? PASSAGE : 0),
                                std::min(wall.from.z, end.z) - (wall.inward.z < 0 ? PASSAGE : 0),
                                std::max(wall.from.z, end.z) + (wall.inward.z > 0 ? PASSAGE : 0)};
            const bool isStraight = wall.inward.x == 0 || wall.inward.z == 0;
            if (!isStraight || box.west >= before.east || box.east <= before.west ||
                box.south >= before.north || box.north <= before.south) {
                continue;
            }
            float& side = wall.inward.x > 0   ? box.east
                          : wall.inward.x < 0 ? box.west
                          : wall.inward.z > 0 ? box.north
                                              : box.south;
            const float foot = wall.inward.x != 0 ? wall.from.x : wall.from.z;
            // One of the two is 0 on a straight wall, so the sum is the other one and gives the
            // direction into the room.
            const float sign = wall.inward.x + wall.inward.z;
            const float depth = (side - foot) * sign;
            if (depth < FLAT) {
                return false;
            }
            side = foot + std::max(depth, DEEP) * sign;
        }
        return true;
    }

    /// A step between neighbours stops her as little as what is flat on a wall: the one behind comes forward.
    static bool alignSides(std::vector<Box>& boxes) {
        bool hasMoved = false;
        const auto align = [&hasMoved](float& side, float other, float out) {
            const float behind = (other - side) * out;
            if (behind > 0 && behind < DEEP) {
                side = other;
                hasMoved = true;
            }
        };
        for (Box& box : boxes) {
            for (const Box& other : boxes) {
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

    const RoomPlan& mRoom;
    std::vector<float> mColumns, mRows; // where they begin, and where the last one ends
    std::vector<Cell> mCells;
};

} // namespace

// Counts the outline's edges that lie towards greater x; an odd number means inside. In a square
// from 0 to 1000, the point (500, 500) has one such edge and (1200, 500) none. The first test also
// keeps edges with a.z == b.z out of the division. Of the square's border, the lower x and z sides
// count as inside, the upper ones don't.
bool isOnFloor(const RoomPlan& room, PlanPoint at) {
    bool isInside = false;
    for (u32 number = 0; number != room.outline.size(); number++) {
        const PlanPoint a = room.outline[number], b = room.outline[(number + 1) % room.outline.size()];
        if ((a.z > at.z) != (b.z > at.z) && at.x < a.x + (b.x - a.x) * (at.z - a.z) / (b.z - a.z)) {
            isInside = !isInside;
        }
    }
    return isInside;
}

// Height is negative y, so this compares the prop's lower edge with HEADROOM. With its middle at
// -2000 and a half height of 100 it hangs 1900 up, and she passes below.
bool isFenced(const PlanProp& prop) {
    return prop.surface == 0 && -prop.solid.middle.y - prop.solid.half.y < HEADROOM;
}

std::vector<PlanFence> roomFences(const RoomPlan& room, const std::vector<PlanProp>& props) {
    return Floor(room, props).fences();
}
