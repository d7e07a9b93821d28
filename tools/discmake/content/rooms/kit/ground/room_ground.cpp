/*
 * Works out ground heights from a plan's banks, and from these the flat pieces of floor and the
 * upright faces between heights. A bank with `thick` 0 replaces the floor where it lies, and one
 * with more is a storey; planGround resolves both for a place and a height limit, and the edges
 * and steps rest on its answer. floorPieces parts the outline into bulging pieces and then cuts
 * the pits out of them. groundEdges has SideEdges probe both sides of a bank's four borders and
 * gathers the walls and fences.
 */
#include "discmake/content/rooms/kit/ground/room_ground.h"

#include "discmake/content/rooms/kit/ground/room_fences.h"
#include "gameplay/collision/geometry.h"

#include <algorithm>
#include <cmath>
#include <iterator>

namespace {

constexpr float EDGE = 130; // as high as a stair

using Corners = std::vector<PlanPoint>;

/// Above 0 where the way turns right.
float _bend(PlanPoint a, PlanPoint b, PlanPoint c) {
    // The result is twice the triangle's area, so it also serves as a size: (0, 0), (0, 10), (10,
    // 10) give 100.
    return (b.z - a.z) * (c.x - b.x) - (b.x - a.x) * (c.z - b.z);
}

/// Cuts off one ear after the other until a quadrilateral that bulges everywhere, or a triangle, is left.
std::vector<Corners> _parted(Corners rest) {
    const auto corner = [&rest](size_t i) { return rest[i % rest.size()]; };
    const auto isEar = [&](size_t i) {
        const PlanPoint a = corner(i), b = corner(i + 1), c = corner(i + 2);
        // Only corners strictly inside stop an ear; its own three lie on its sides and give 0. The
        // outline must go round clockwise, or its bulging corners would count as hollow.
        return _bend(a, b, c) > 0 && std::ranges::none_of(rest, [&](PlanPoint p) {
                   return _bend(a, b, p) > 0 && _bend(b, c, p) > 0 && _bend(c, a, p) > 0;
               });
    };
    const auto bulges = [&] {
        for (size_t i = 0; i != 4; i++) {
            if (_bend(corner(i), corner(i + 1), corner(i + 2)) <= 0) {
                return false;
            }
        }
        return true;
    };
    std::vector<Corners> pieces;
    // A quadrilateral with a hollow corner, or with three corners in line, is parted once more.
    // Each pass takes one corner away, so the loop ends.
    while (rest.size() > 3 && !(rest.size() == 4 && bulges())) {
        size_t ear = 0;
        while (ear != rest.size() && !isEar(ear)) {
            ear++;
        }
        pieces.push_back({corner(ear), corner(ear + 1), corner(ear + 2)});
        // The ear's tip goes, and its two neighbours are joined by the cut. The tip may be corner
        // 0 again, hence the remainder.
        rest.erase(rest.begin() + static_cast<std::ptrdiff_t>((ear + 1) % rest.size()));
    }
    pieces.push_back(rest);
    return pieces;
}

/// What lies on the side where `distance` is above 0.
template <typename Distance> Corners _side(const Corners& piece, Distance distance) {
    Corners kept;
    for (size_t i = 0; i != piece.size(); i++) {
        const PlanPoint a = piece[i], b = piece[(i + 1) % piece.size()];
        const float from = distance(a), to = distance(b);
        if (from >= 0) {
            kept.push_back(a);
        }
        // A corner right on the line is kept above and makes no crossing, so it isn't added twice.
        // Distances of 3 and -1 give a share of 0.75; this needs a `distance` that grows evenly
        // along the edge.
        if ((from > 0 && to < 0) || (from < 0 && to > 0)) {
            const float share = from / (from - to);
            kept.push_back({a.x + (b.x - a.x) * share, a.z + (b.z - a.z) * share});
        }
    }
    return kept;
}

/// Adds it in parts of three or four corners.
void _addBulging(std::vector<Corners>& pieces, Corners rest) {
    // A fan around corner 0, which is right only for pieces that bulge. Six corners give 0, 1, 2,
    // 3 and then 0, 3, 4, 5; the two that are left end the loop.
    while (rest.size() >= 3) {
        const size_t count = std::min<size_t>(rest.size(), 4);
        const Corners part(rest.begin(), rest.begin() + static_cast<std::ptrdiff_t>(count));
        float size = _bend(part[0], part[1], part[2]);
        size += count == 4 ? _bend(part[0], part[2], part[3]) : 0;
        // Twice the area again. Cuts along a piece's border leave slivers without area, which
        // would become useless faces.
        if (size > 1) {
            pieces.push_back(part);
        }
        rest.erase(rest.begin() + 1, rest.begin() + static_cast<std::ptrdiff_t>(count) - 1);
    }
}

/// What rises more a unit is a wall to the game.
float _steepest() {
    constexpr float LEVEL = 4096, LEAST = -collision::FLOOR_NORMAL_Y;
    // The normal's level part divided by its upright part is the rise per unit: an upright share
    // of 0.8 leaves 0.6 level, and so a rise of 0.75.
    return std::sqrt(LEVEL * LEVEL - LEAST * LEAST) / LEAST;
}

// Borders belong to the bank, so a place on a shared border is on both. `from` must be the
// south-western corner.
bool _isOn(const PlanBank& bank, PlanPoint at) {
    return at.x >= bank.from.x && at.x <= bank.to.x && at.z >= bank.from.z && at.z <= bank.to.z;
}

/// All edges along one side of a bank.
class SideEdges {
public:
    /// `out` leads away from the bank.
    SideEdges(const RoomPlan& room, const PlanBank& bank, PlanPoint from, PlanPoint to, PlanPoint out)
        : mRoom(room), mBank(bank), mOut(out) {
        // The side is cut wherever some bank begins or ends, so that the probe in the middle of a
        // stretch speaks for all of it.
        std::vector<PlanPoint> cuts = {from, to};
        const bool isAlongX = from.z == to.z;
        for (const PlanBank& other : room.banks) {
            for (const PlanPoint corner : {other.from, other.to}) {
                cuts.push_back(isAlongX ? PlanPoint{corner.x, from.z} : PlanPoint{from.x, corner.z});
            }
        }
        const auto wayTo = [&](PlanPoint at) { return isAlongX ? at.x : at.z; };
        const auto [low, high] = std::minmax({wayTo(from), wayTo(to)});
        std::erase_if(cuts, [&](PlanPoint cut) { return wayTo(cut) < low || wayTo(cut) > high; });
        // In this order each stretch begins where the one before ended, which `add` needs to join
        // them. Equal cuts do no harm: a length of 0 gives no stretches.
        std::ranges::sort(cuts, {}, wayTo);
        for (size_t i = 1; i < cuts.size(); i++) {
            addBetween(cuts[i - 1], cuts[i]);
        }
    }

    std::vector<GroundEdge> edges;

private:
    static constexpr float BESIDE = 30;

    void addBetween(PlanPoint from, PlanPoint to) {
        constexpr float STRETCH = 300;
        const float length = std::hypot(to.x - from.x, to.z - from.z);
        // A length of 700 gives three stretches of about 233. Short ones let the heights of walls
        // and fences follow a slope in steps.
        const s32 count = static_cast<s32>(std::ceil(length / STRETCH));
        const auto at = [&](s32 number) {
            const float share = static_cast<float>(number) / static_cast<float>(count);
            return PlanPoint{from.x + (to.x - from.x) * share, from.z + (to.z - from.z) * share};
        };
        for (s32 number = 0; number < count; number++) {
            addStretch(at(number), at(number + 1));
        }
    }

    void addStretch(PlanPoint from, PlanPoint to) {
        const PlanPoint middle = {(from.x + to.x) / 2, (from.z + to.z) / 2};
        // Heights are taken a little off the border, since on it both banks would answer.
        const PlanPoint inside = {middle.x - mOut.x * BESIDE, middle.z - mOut.z * BESIDE};
        const PlanPoint outside = {middle.x + mOut.x * BESIDE, middle.z + mOut.z * BESIDE};
        const PlanPoint in = {-mOut.x, -mOut.z};
        // Nobody can stand or fall beyond the room's outline, and its own wall closes this side.
        if (!isOnFloor(mRoom, outside)) {
            return;
        }
        const auto addFences = [&](PlanPoint here, PlanPoint there, PlanPoint out) {
            for (const float height : groundLevels(mRoom, here)) {
                // The limit of one step above `height` leaves out storeys overhead. From a level
                // of 600 with 0 beside it a fence rises to 600 + FENCE_HEIGHT; a drop of 100 gets
                // none.
                if (height - planGround(mRoom, there, height + EDGE) > EDGE) {
                    add({from, to, out, height, height + FENCE_HEIGHT, true});
                }
            }
        };
        addFences(inside, outside, in);
        addFences(outside, inside, mOut);
        // A storey gets only the rim of its boards, from underside to top, as the space below
        // stays open.
        if (mBank.thick > 0) {
            const float height = bankHeight(mBank, inside);
            if (std::abs(height - planGround(mRoom, outside, height + EDGE)) > EDGE) {
                add({from, to, mOut, height - mBank.thick, height, false});
            }
            return;
        }
        // With this limit storeys don't count, so the wall joins the two grounds themselves.
        const float inner = planGround(mRoom, inside, -ANY_STOREY);
        const float outer = planGround(mRoom, outside, -ANY_STOREY);
        if (std::abs(inner - outer) > EDGE) {
            // The wall faces the lower side: with 0 inside and 600 outside it stands from 0 to 600
            // and looks inward.
            const PlanPoint below = inner < outer ? inside : outside,
                            above = inner < outer ? outside : inside;
            const float top = topBeside(above, from, to, std::min(inner, outer));
            add({from, to, inner < outer ? in : mOut, std::min(inner, outer), underBoards(below, top),
                 false});
        }
    }

    /// Beside a slope a wall ends at the stretch's lower end: whoever walks up there would touch it with her
    /// feet from behind, and be pushed into the pit.
    float topBeside(PlanPoint above, PlanPoint from, PlanPoint to, float low) const {
        // A little less than half, so that both probes stay within the stretch and don't ask the
        // bank that follows.
        constexpr float PIT = 500, NEARLY = 0.49f;
        const PlanPoint along = {(to.x - from.x) * NEARLY, (to.z - from.z) * NEARLY};
        const float lowest = std::min(planGround(mRoom, {above.x - along.x, above.z - along.z}, -ANY_STOREY),
                                      planGround(mRoom, {above.x + along.x, above.z + along.z}, -ANY_STOREY));
        return lowest - low > PIT ? lowest : planGround(mRoom, above, -ANY_STOREY);
    }

    /// Who steps from the ground onto a storey touches no wall below it.
    float underBoards(PlanPoint at, float height) const {
        for (const PlanBank& bank : mRoom.banks) {
            // Where boards 60 thick lie level with the wall's top at 600, the wall ends at 540.
            if (bank.thick > 0 && _isOn(bank, at) && std::abs(bankHeight(bank, at) - height) < EDGE) {
                return bankHeight(bank, at) - bank.thick;
            }
        }
        return height;
    }

    /// One that goes on at the same heights becomes longer.
    void add(const GroundEdge& edge) {
        // Heights must be equal exactly, so stretches along a slope stay apart while those along
        // level ground become one edge.
        const auto last = std::ranges::find_if(edges, [&edge](const GroundEdge& other) {
            return other.to == edge.from && other.out == edge.out && other.low == edge.low &&
                   other.high == edge.high && other.isFence == edge.isFence;
        });
        if (last == edges.end()) {
            edges.push_back(edge);
        } else {
            last->to = edge.to;
        }
    }

    const RoomPlan& mRoom;
    const PlanBank& mBank;
    const PlanPoint mOut;
};

} // namespace

// `west` is the height at the `from` end and `east` that at the other, also when the slope runs
// north. From 0 to 300 over a length of 1000, a place 250 along lies at 75. Places beyond the bank
// aren't clamped, so callers check _isOn first.
float bankHeight(const PlanBank& bank, PlanPoint at) {
    const float way = bank.isNorthward ? (at.z - bank.from.z) / (bank.to.z - bank.from.z)
                                       : (at.x - bank.from.x) / (bank.to.x - bank.from.x);
    return bank.west + (bank.east - bank.west) * way;
}

bool isWalkable(const PlanBank& bank) {
    const float length = bank.isNorthward ? bank.to.z - bank.from.z : bank.to.x - bank.from.x;
    return std::abs(bank.east - bank.west) < _steepest() * length;
}

// `below` limits storeys only: with the floor at 0 and a storey at 900, a limit of 130 gives 0 and
// one of 1000 gives 900. The ground itself is returned even when it lies above the limit.
float planGround(const RoomPlan& room, PlanPoint at, float below) {
    // Where two such banks overlap, the first in the plan wins.
    const auto ground = std::ranges::find_if(
        room.banks, [&](const PlanBank& bank) { return bank.thick == 0 && _isOn(bank, at); });
    float height = ground == room.banks.end() ? room.floorAt : bankHeight(*ground, at);
    for (const PlanBank& bank : room.banks) {
        if (bank.thick > 0 && _isOn(bank, at) && bankHeight(bank, at) <= below) {
            height = std::max(height, bankHeight(bank, at));
        }
    }
    return height;
}

std::vector<PlanBank> planPits(const RoomPlan& room) {
    std::vector<PlanBank> pits;
    std::ranges::copy_if(room.banks, std::back_inserter(pits), [&room](const PlanBank& bank) {
        // One low end is enough, so a slope that leads down from the floor is a pit too. Raised
        // ground isn't, and the floor goes on beneath it.
        return bank.thick == 0 && std::min(bank.west, bank.east) < room.floorAt;
    });
    return pits;
}

std::vector<PlanArea> withoutPits(const RoomPlan& room, const PlanArea& area) {
    std::vector<PlanArea> pieces = {area};
    for (const PlanBank& pit : planPits(room)) {
        std::vector<PlanArea> rest;
        for (const PlanArea& piece : pieces) {
            const float west = std::clamp(pit.from.x, piece.west, piece.east);
            const float east = std::clamp(pit.to.x, piece.west, piece.east);
            const float south = std::clamp(pit.from.z, piece.south, piece.north);
            const float north = std::clamp(pit.to.z, piece.south, piece.north);
            // West and east parts keep the full depth, and the strips south and north fill the
            // width between. Out of 0 to 1000 both ways, a pit at x 400 to 600 and z 300 to 500
            // leaves two parts 400 wide and strips 300 and 500 deep. A pit that misses the piece
            // is clamped to an empty one, and no area is lost.
            rest.insert(rest.end(), {{piece.west, west, piece.south, piece.north},
                                     {east, piece.east, piece.south, piece.north},
                                     {west, east, piece.south, south},
                                     {west, east, north, piece.north}});
        }
        std::erase_if(rest, [](const PlanArea& piece) {
            return piece.east - piece.west < 1 || piece.north - piece.south < 1;
        });
        pieces = std::move(rest);
    }
    return pieces;
}

std::vector<std::vector<PlanPoint>> floorPieces(const RoomPlan& room) {
    Corners outline = room.outline;
    const PlanWall first = planWall(room, 0);
    // Below 0 the room lies to the left of its first wall, so the outline goes round the other
    // way; _parted and _bend need it clockwise.
    if (first.along.z * first.inward.x - first.along.x * first.inward.z < 0) {
        std::ranges::reverse(outline);
    }
    std::vector<Corners> pieces = _parted(outline);
    for (const PlanBank& pit : planPits(room)) {
        std::vector<Corners> rest;
        for (const Corners& piece : pieces) {
            const auto [west, south] = pit.from;
            const auto [east, north] = pit.to;
            _addBulging(rest, _side(piece, [west](PlanPoint p) { return west - p.x; }));
            _addBulging(rest, _side(piece, [east](PlanPoint p) { return p.x - east; }));
            // The same four parts as in withoutPits, but cut from slanting pieces. Cutting a
            // bulging piece along a straight line leaves it bulging, as _addBulging requires.
            const Corners between = _side(_side(piece, [west](PlanPoint p) { return p.x - west; }),
                                          [east](PlanPoint p) { return east - p.x; });
            _addBulging(rest, _side(between, [south](PlanPoint p) { return south - p.z; }));
            _addBulging(rest, _side(between, [north](PlanPoint p) { return p.z - north; }));
        }
        pieces = std::move(rest);
    }
    return pieces;
}

std::vector<GroundEdge> groundEdges(const RoomPlan& room) {
    std::vector<GroundEdge> edges;
    for (const PlanBank& bank : room.banks) {
        const auto [west, south] = bank.from;
        const auto [east, north] = bank.to;
        // `from` and `to` run north or east on all four sides, so two banks that share a border
        // can yield equal edges, which are then found and dropped.
        const SideEdges sides[] = {{room, bank, bank.from, {west, north}, {-1, 0}},
                                   {room, bank, {west, north}, bank.to, {0, 1}},
                                   {room, bank, {east, south}, bank.to, {1, 0}},
                                   {room, bank, bank.from, {east, south}, {0, -1}}};
        for (const SideEdges& side : sides) {
            std::ranges::copy_if(side.edges, std::back_inserter(edges), [&edges](const GroundEdge& edge) {
                return !std::ranges::count(edges, edge); // two banks may meet there
            });
        }
    }
    return edges;
}

std::vector<float> groundLevels(const RoomPlan& room, PlanPoint at) {
    // The ground comes first and is there even without banks, so the list is never empty.
    std::vector<float> levels = {planGround(room, at, -ANY_STOREY)};
    for (const PlanBank& bank : room.banks) {
        if (bank.thick > 0 && _isOn(bank, at)) {
            levels.push_back(bankHeight(bank, at));
        }
    }
    return levels;
}

std::optional<GroundPlace> groundStep(const RoomPlan& room, const GroundPlace& from, PlanPoint to) {
    // Long steps may climb more: where the steepest slope rises 0.75 a unit, 200 units allow 150
    // instead of EDGE.
    const float most = std::max(EDGE, _steepest() * std::hypot(to.x - from.at.x, to.z - from.at.z));
    const float ground = planGround(room, to, from.ground + most);
    // Checked both ways, because planGround may return ground far below, or raised ground above
    // the limit.
    return std::abs(ground - from.ground) <= most ? std::optional(GroundPlace{to, ground}) : std::nullopt;
}
