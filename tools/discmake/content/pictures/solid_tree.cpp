/*
 * Finds the nearest solid that a ray meets, and tells whether anything stands between two places.
 * The constructor sorts the solids into a tree whose nodes hold four boxes each, tested together
 * in the lanes of a vector. After that a solid's number is its index in both mSolids and mTargets,
 * and the queries only read them. `visit` walks the tree for a single ray and hands solids to
 * trace, isInside and isShaded, whose answers shorten the walk; countOpen takes a whole beam from
 * one place through the boxes at once. Both ways end in distanceTo, which moves the ray into the
 * solid's frame.
 */
#include "discmake/content/pictures/solid_tree.h"

#include "discmake/content/pictures/avx2.h"
#include "discmake/content/pictures/lake.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <limits>
#include <tuple>
#include <utility>

namespace {

constexpr float FAR = SceneHit::NOTHING;
constexpr u32 FEW = 2; // solids that aren't parted further
// Room for the ranges that a walk puts aside: up to three for each level it descends, so 128 last
// for some 40 levels.
constexpr u32 WAITING = 128;

float _part(Point p, u32 axis) {
    return axis == 0 ? p.x : axis == 1 ? p.y : p.z;
}

// Also compares vectors lane by lane. Where either value is NaN the comparison is false and the
// first operand comes back, so swapping the operands can change a result.
template <typename Four> Four _lower(Four a, Four b) {
    return b < a ? b : a;
}
template <typename Four> Four _higher(Four a, Four b) {
    return a < b ? b : a;
}

template <typename Four> Point _point(Four lanes) {
    return {lanes[0], lanes[1], lanes[2]};
}

// Turns the outcome of a vector comparison, where a true lane has all bits set, into one bit per
// lane: lanes 0 and 2 true give 5.
template <typename FourFlags> u32 _bits(FourFlags flags) {
#ifdef __SSE__
    return static_cast<u32>(
        __builtin_ia32_movmskps(std::bit_cast<float __attribute__((vector_size(16)))>(flags)));
#else
    flags &= FourFlags{1, 2, 4, 8};
    return static_cast<u32>(flags[0] | flags[1] | flags[2] | flags[3]);
#endif
}

/// A node's parts in the order in which a ray meets them.
struct Sequence {
    // Entered at once, while the others go on a stack. As the last one pushed is popped first,
    // they are kept from far to near.
    u8 nearest = 0;
    u8 others[3] = {}; // the farthest first
    u32 count = 0;     // of the others
};

/// By the node's order and a bit for each part that is met. An order has a bit for the halves and one for the
/// parts of each, set where the later one comes first.
constexpr auto SEQUENCES = [] {
    std::array<std::array<Sequence, 16>, 8> all;
    for (u32 order = 0; order != all.size(); order++) {
        // Starts at 1 because `visit` looks nothing up when no part is met.
        for (u32 met = 1; met != 16; met++) {
            Sequence& sequence = all[order][met];
            // Counts the parts still to come. They are gone through from far to near, so the one
            // that brings this to 0 is the nearest. With order 0 and parts 0, 1 and 3 met,
            // `others` gets 3 and 1, and `nearest` 0.
            u32 left = static_cast<u32>(std::popcount(met));
            const u32 nearHalf = order & 1;
            for (const u32 half : {1 - nearHalf, nearHalf}) {
                const u32 near = order >> (1 + half) & 1;
                for (const u32 part : {half * 2 + 1 - near, half * 2 + near}) {
                    if (met >> part & 1) {
                        (--left ? sequence.others[sequence.count++] : sequence.nearest) =
                            static_cast<u8>(part);
                    }
                }
            }
        }
    }
    return all;
}();

} // namespace

inline SolidTree::Ray SolidTree::lanesOf(const SceneRay& ray) {
    // The fourth lane of `way` is 1 so that its inverse is finite and its sign bit clear: `visit`
    // takes the signs as an index into a node's eight orders.
    const Four from = {ray.from.x, ray.from.y, ray.from.z, 0}, way = {ray.way.x, ray.way.y, ray.way.z, 1};
    return {from, way, 1 / way};
}

// --- The boxes

SolidTree::SolidTree(std::vector<SceneSolid> solids) : mSolids(std::move(solids)) {
    mNodes.resize(1);
    // Has to come before the targets are made, as it reorders mSolids and targets are matched to
    // solids by index.
    build(0, {0, static_cast<u32>(mSolids.size())});
    for (const SceneSolid& solid : mSolids) {
        // No coordinate is below minus infinity, so a lane with this value rejects no ray in
        // distanceTo.
        constexpr float ANYWHERE = -std::numeric_limits<float>::infinity();
        const float leastY = solid.cutaway == SceneCutaway::FROM_ABOVE ? -solid.half.y : ANYWHERE;
        const float leastZ = solid.cutaway == SceneCutaway::FROM_BEHIND ? -solid.half.z : ANYWHERE;
        const float sine = std::sin(solid.yaw), cosine = std::cos(solid.yaw);
        // The fourth lanes are neutral: a half of FAR limits no ray, and a cosine of 1 with a sine
        // of 0 leaves the lane as it is when turned.
        mTargets.push_back(
            Target{.middle = {solid.middle.x, solid.middle.y, solid.middle.z, 0},
                   .half = {solid.half.x, solid.half.y, solid.half.z, FAR},
                   .cosines = {cosine, 1, cosine, 1},
                   .sines = {-sine, 0, sine, 0},
                   .least = {ANYWHERE, leastY, leastZ, ANYWHERE},
                   .isBox = solid.form == SceneForm::BOX,
                   .isTurned = solid.yaw != 0,
                   .shades = solid.finish.pattern != Pattern::GLOW && solid.finish.pattern != PATTERN_LAKE,
                   .node = 0,
                   .part = 0});
    }
    // Notes which node and part hold each solid, so that `stops` can climb from it to the root.
    // Ranges that lead to a node have a count of 0 and are passed over.
    for (u32 node = 0; node != mNodes.size(); node++) {
        for (u32 part = 0; part != 4; part++) {
            const Range& range = mNodes[node].parts[part];
            for (u32 i = range.first; i != range.first + range.count; i++) {
                mTargets[i].node = node;
                mTargets[i].part = part;
            }
        }
    }
}

/// Parts the solids where the two boxes around them get the smallest surfaces: few rays then meet both. Gives
/// the axis along which they then lie.
u32 SolidTree::halve(Range& range, Range& rest) {
    // `rest` stays empty then, and the axis has no meaning: with one half empty there is nothing
    // to put in order.
    if (range.count <= FEW) {
        return 0;
    }
    const auto begin = mSolids.begin() + range.first, end = begin + range.count;
    const auto sortAlong = [&](u32 axis) {
        std::sort(begin, end, [axis](const SceneSolid& a, const SceneSolid& b) {
            return _part(a.middle, axis) < _part(b.middle, axis);
        });
    };
    float best = FAR * FAR;
    u32 bestAxis = 0, bestCount = 0;
    std::vector<float> costs(range.count);
    for (const u32 axis : {0u, 1u, 2u}) {
        sortAlong(axis);
        Box left, right;
        // costs[i] is for the first i solids on the left. The loop below comes from the other end
        // and adds the right side, so each axis takes two passes. Each surface is weighted by its
        // number of solids: of 5 solids with i = 2, the left counts twice and the right three
        // times.
        for (u32 i = 1; i != range.count; i++) {
            left.add(boxAround(begin[i - 1]));
            costs[i] = left.surface() * static_cast<float>(i);
        }
        for (u32 i = range.count - 1; i != 0; i--) {
            right.add(boxAround(begin[i]));
            const float cost = costs[i] + right.surface() * static_cast<float>(range.count - i);
            if (cost < best) {
                best = cost;
                bestAxis = axis;
                bestCount = i;
            }
        }
    }
    // The solids still lie in the order of the last axis tried, and the two ranges are only right
    // in that of the best one.
    sortAlong(bestAxis);
    rest = {range.first + bestCount, range.count - bestCount};
    range.count = bestCount;
    return bestAxis;
}

void SolidTree::build(u32 node, Range range) {
    Range parts[4] = {range, {}, {}, {}};
    // The first cut leaves its halves in parts 0 and 2, and the next two cut these into 0 and 1,
    // and 2 and 3. SEQUENCES relies on this numbering.
    const u32 axis = halve(parts[0], parts[2]);
    const u32 axes[] = {halve(parts[0], parts[1]), halve(parts[2], parts[3])};
    // Works out the order for each combination of a ray's signs ahead of time. If the halves
    // follow each other along z and the parts of both along x, a ray that goes backwards only
    // along x gets 6: the first half first, but in each half the later part first.
    for (u32 backwards = 0; backwards != 8; backwards++) {
        mNodes[node].orders[backwards] = static_cast<u8>(
            (backwards >> axis & 1) | (backwards >> axes[0] & 1) << 1 | (backwards >> axes[1] & 1) << 2);
    }
    for (u32 number = 0; number != 4; number++) {
        Range& part = parts[number];
        Box around = {{FAR * FAR, FAR * FAR, FAR * FAR},
                      {FAR * FAR, FAR * FAR, FAR * FAR}}; // no ray meets it
        if (part.count != 0) {
            // Back to the inside-out box that `add` can grow; the faraway one would stretch from
            // there to the solids.
            around = {};
            for (u32 i = part.first; i != part.first + part.count; i++) {
                around.add(boxAround(mSolids[i]));
            }
        }
        for (const u32 along : {0u, 1u, 2u}) {
            mNodes[node].low[along][number] = _part(around.low, along);
            mNodes[node].high[along][number] = _part(around.high, along);
        }
        if (part.count > FEW) {
            // Nodes are addressed by index throughout, since adding one may move them all and
            // leave a reference dangling.
            const u32 next = static_cast<u32>(mNodes.size());
            mNodes.emplace_back();
            mNodes[next].parent = node;
            mNodes[next].parentPart = number;
            build(next, part);
            // With a count of 0, `first` is a node's number. An empty part looks like a way back
            // to the root, and its faraway box is what keeps walks from taking it.
            part = {next, 0};
        }
        mNodes[node].parts[number] = part;
    }
}

// Turns without moving, as a normal needs it. turnedBack doesn't move either, so isInside
// subtracts the middle first.
Point SolidTree::turnedOut(u32 solid, Point p) const {
    const float cosine = mTargets[solid].cosines[0], sine = mTargets[solid].sines[2];
    return {p.x * cosine + p.z * sine, p.y, p.z * cosine - p.x * sine};
}

Point SolidTree::turnedBack(u32 solid, Point p) const {
    const float cosine = mTargets[solid].cosines[0], sine = mTargets[solid].sines[2];
    return {p.x * cosine - p.z * sine, p.y, p.z * cosine + p.x * sine};
}

/// A bit for each of the node's boxes that a ray meets before `farthest`, and where it meets them.
inline u32 SolidTree::meet(const Node& node, const Ray& ray, float farthest, Four& enters) {
    const Four x0 = (node.low[0] - ray.from[0]) * ray.inverse[0],
               x1 = (node.high[0] - ray.from[0]) * ray.inverse[0];
    const Four y0 = (node.low[1] - ray.from[1]) * ray.inverse[1],
               y1 = (node.high[1] - ray.from[1]) * ray.inverse[1];
    const Four z0 = (node.low[2] - ray.from[2]) * ray.inverse[2],
               z1 = (node.high[2] - ray.from[2]) * ray.inverse[2];
    // A ray is in a box from the last of its three entries to the first of its three exits. The
    // entry is below 0 when the ray starts inside, so the test for what lies behind looks at the
    // exit.
    enters = _higher(_higher(_lower(x0, x1), _lower(y0, y1)), _lower(z0, z1));
    const Four leaves = _lower(_lower(_higher(x0, x1), _higher(y0, y1)), _higher(z0, z1));
    return _bits((enters <= leaves) & (leaves > 0) & (enters < farthest));
}

// --- One ray

/// `visit` takes a solid's number and gives the distance from which on nothing counts any more.
template <typename Visit> inline void SolidTree::visit(const Ray& ray, float farthest, Visit visit) const {
    // Filled as they go: clearing them would cost more than most rays.
    Range waiting[WAITING];
    float distances[WAITING];
    u32 count = 0;
    const u32 backwards = _bits(ray.way < 0);
    Range range = {0, 0};
    for (;;) {
        if (range.count == 0) {
            const Node& node = mNodes[range.first];
            Four enters;
            if (const u32 met = meet(node, ray, farthest, enters)) {
                // The nearest comes first, and often spares the others. Those are written in any case: that
                // costs less than a branch that nobody foresees.
                const Sequence& sequence = SEQUENCES[node.orders[backwards]][met];
                for (u32 i = 0; i != 3; i++) {
                    waiting[count + i] = node.parts[sequence.others[i]];
                    distances[count + i] = enters[sequence.others[i]];
                }
                // Only the parts that were met are kept; what was written beyond them is
                // overwritten by the next.
                count += sequence.count;
                range = node.parts[sequence.nearest];
                continue;
            }
        }
        // A node whose boxes are all missed arrives here with a count of 0, so the loop does
        // nothing and the next range is taken.
        for (u32 i = range.first; i != range.first + range.count; i++) {
            farthest = visit(i);
        }
        // `farthest` may have shrunk since a range was put aside, so its distance is checked
        // again. A visitor that gives -FAR thereby ends the walk.
        do {
            if (count == 0) {
                return;
            }
            count--;
        } while (distances[count] >= farthest);
        range = waiting[count];
    }
}

inline SolidTree::Ray SolidTree::inFrameOf(const Target& target, const Ray& ray) {
    const Four from = ray.from - target.middle;
    if (!target.isTurned) {
        return {from, ray.way, ray.inverse};
    }
    // Does the same as turnedBack: the shuffle swaps x and z, and the sines hold the signs.
    const auto turned = [&target](Four p) {
        return p * target.cosines + __builtin_shufflevector(p, p, 2, 1, 0, 3) * target.sines;
    };
    const Four way = turned(ray.way);
    return {turned(from), way, 1 / way};
}

/// Not above 0 for a miss.
inline float SolidTree::distanceTo(u32 number, const Ray& ray) const {
    const Target& target = mTargets[number];
    const auto [from, way, inverse] = inFrameOf(target, ray);
    const auto meetSolid = [&, &from = from, &way = way] {
        return solidMeet(mSolids[number], {from[0], from[1], from[2]}, {way[0], way[1], way[2]}).distance;
    };
    if (!target.isBox) {
        return meetSolid();
    }
    // The corner by which the ray leaves. The sign is taken from the inverse, which still tells -0
    // from 0.
    const Four out = inverse < 0 ? -target.half : target.half;
    const Four enters = (-out - from) * inverse, before = (from - out) * inverse; // where it leaves, below 0
    // As the exits are negated, a single maximum over all lanes finds both the last entry and the
    // first exit. Exits at 60, 70 and 65 are held as -60, -70 and -65; the highest is -60, so
    // `leave` is 60.
    const Four pairs = _higher(__builtin_shufflevector(enters, before, 0, 4, 1, 5),
                               __builtin_shufflevector(enters, before, 2, 6, 3, 7));
    const Four both = _higher(pairs, __builtin_shufflevector(pairs, pairs, 2, 3, 0, 1));
    const float enter = both[0], leave = -both[1];
    if (enter > leave || _bits(from < target.least) != 0) {
        return -1;
    }
    // A ray within a side's plane has no number for where it meets that.
    return std::isnan(enter + leave) ? meetSolid() : enter;
}

// `hit` has to come with a distance of FAR, since only nearer solids replace it and FAR is read as
// nothing found. A `guess` that is no solid's number means there is none.
WITH_AVX2 bool SolidTree::trace(const SceneRay& sceneRay, SceneHit& hit, u32 guess) const {
    const Ray ray = lanesOf(sceneRay);
    const auto findWithin = [&](float farthest) {
        visit(ray, farthest, [&](u32 number) {
            const float distance = distanceTo(number, ray);
            if (distance > 0 && distance < hit.distance) {
                hit.distance = distance;
                hit.solid = number;
            }
            return std::min(hit.distance, farthest);
        });
    };
    // What lies farther away than the guess is spared, with a little room for what is rounded.
    const float guessed = guess < mTargets.size() ? distanceTo(guess, ray) : 0;
    // A guess met at 500 limits the first search to about 501.05.
    findWithin(guessed > 0 ? guessed * 1.0001f + 1 : FAR);
    if (guessed > 0 && hit.distance > guessed) {
        findWithin(FAR); // it passes the guess's edge, outside of the boxes around that
    }
    if (hit.distance == FAR) {
        return false;
    }
    const SceneSolid& solid = mSolids[hit.solid];
    const Target& target = mTargets[hit.solid];
    const Ray own = inFrameOf(target, ray);
    const Four at = own.from + own.way * hit.distance;
    if (target.isBox) {
        // Repeats the expression of distanceTo, because the axis is found by comparing with the
        // distance for equality. The two have to stay alike.
        const Four out = own.inverse < 0 ? -target.half : target.half;
        const Four enters = (-out - own.from) * own.inverse;
        const u32 axis = enters[0] == hit.distance ? 0 : enters[1] == hit.distance ? 1 : 2;
        hit.side = axis * 2 + (own.way[axis] < 0);
    } else {
        hit.side = solidMeet(solid, _point(own.from), _point(own.way)).side;
    }
    std::tie(hit.u, hit.v) = sidePlace(solid, hit.side, _point(at));
    hit.normal = turnedOut(hit.solid, sideSpot(solid, hit.side, hit.u, hit.v).normal);
    return true;
}

bool SolidTree::isInside(Point place) const {
    // Has length 1 and no part that is 0, which keeps the inverses finite. The direction doesn't
    // matter otherwise: a box around the place is met whichever way the ray goes.
    constexpr Point ANYWHERE = {0.6f, 0.64f, 0.48f};
    constexpr float HERE = 1;
    bool isIn = false;
    visit(lanesOf({place, ANYWHERE}), HERE, [&](u32 number) {
        const SceneSolid& solid = mSolids[number];
        // A solid with a cutaway doesn't count as holding a place, so a camera may stand within
        // one.
        isIn |= solid.cutaway == SceneCutaway::NEVER &&
                solidHolds(solid, turnedBack(number, place - solid.middle));
        return isIn ? -FAR : HERE;
    });
    return isIn;
}

// --- Shadows

bool SolidTree::isShaded(Point from, Point to) const {
    // The places have to differ, as the way is divided by their distance to get the length of 1
    // that solidMeet needs for a ball.
    const float distance = length(to - from);
    return isShaded(lanesOf({from, (to - from) * (1 / distance)}), distance);
}

bool SolidTree::isShaded(const Ray& ray, float distance) const {
    bool isHit = false;
    visit(ray, distance, [&](u32 number) {
        const float there = mTargets[number].shades ? distanceTo(number, ray) : -1;
        // Both limits are strict: a solid met exactly at `to` casts no shadow there, nor does one
        // that `from` lies in.
        isHit |= there > 0 && there < distance;
        return isHit ? -FAR : distance;
    });
    return isHit;
}

/// Rays from one place that go on side by side.
struct SolidTree::Beam {
    std::array<Ray, BEAM> rays;
    std::array<float, BEAM> distances;
    u32 open = (1 << BEAM) - 1; // a bit for each that nothing stops yet
};

/// The same as when a ray goes through all boxes: one along an edge may miss the box and meet what it holds.
bool SolidTree::stops(u32 number, const Ray& ray, float distance) const {
    const float there = distanceTo(number, ray);
    if (there <= 0 || there >= distance) {
        return false;
    }
    u32 node = mTargets[number].node, part = mTargets[number].part;
    Four enters;
    // Climbs from the solid's own box to the root's, and gives up at the first that the ray
    // misses.
    while (meet(mNodes[node], ray, distance, enters) >> part & 1) {
        if (node == 0) {
            return true;
        }
        part = mNodes[node].parentPart;
        node = mNodes[node].parent;
    }
    return false;
}

void SolidTree::stop(Beam& beam, u32 number) const {
    if (!mTargets[number].shades) {
        return;
    }
    // Goes through the set bits of a copy, lowest first, so that clearing bits of `open` on the
    // way doesn't disturb the loop.
    for (u32 left = beam.open; left != 0; left &= left - 1) {
        const u32 i = static_cast<u32>(std::countr_zero(left));
        if (stops(number, beam.rays[i], beam.distances[i])) {
            beam.open &= ~(1u << i);
        }
    }
}

u32 SolidTree::countOpen(Point from, const std::array<Point, BEAM>& to, size_t lamp) const {
    const auto rayTo = [from](Point end) { return lanesOf({from, (end - from) * (1 / length(end - from))}); };
    Beam beam = {{rayTo(to[0]), rayTo(to[1]), rayTo(to[2]), rayTo(to[3]), rayTo(to[4]), rayTo(to[5])}, {}};
    float farthest = 0;
    // The lowest and highest inverse on each axis stand for the whole beam when boxes are tested.
    Four least = beam.rays[0].inverse, most = least;
    for (u32 i = 0; i != BEAM; i++) {
        beam.distances[i] = length(to[i] - from);
        farthest = std::max(farthest, beam.distances[i]);
        least = _lower(least, beam.rays[i].inverse);
        most = _higher(most, beam.rays[i].inverse);
    }
    // Neighbouring places mostly lie in the same thing's shadow.
    static thread_local std::array<u32, 32> lastStopping;
    // Lamps 3 and 35 share an entry, and so do all trees used on a thread; hence the check against
    // the number of solids. A poor entry costs only time, since `stop` tests it like any other
    // solid.
    u32& last = lastStopping[lamp % lastStopping.size()];
    if (last < mTargets.size()) {
        stop(beam, last);
    }
    // The bounds only work if all rays go the same way along each axis and none runs almost level
    // with its planes. Otherwise the rays still open are followed one by one.
    if (_bits(((least > 0) & (most < FAR)) | ((most < 0) & (least > -FAR))) != 0xF) {
        for (u32 i = 0; i != BEAM; i++) {
            const u32 bit = 1u << i;
            if ((beam.open & bit) && isShaded(beam.rays[i], beam.distances[i])) {
                beam.open &= ~bit;
            }
        }
        return static_cast<u32>(std::popcount(beam.open));
    }
    // Through the boxes that any of them may meet, all at once.
    const u32 forwards = _bits(least > 0);
    Range waiting[WAITING];
    waiting[0] = {0, 0};
    u32 count = 1;
    while (count && beam.open) {
        const Range range = waiting[--count];
        if (range.count != 0) {
            for (u32 i = range.first; i != range.first + range.count; i++) {
                const u32 before = beam.open;
                stop(beam, i);
                last = beam.open != before ? i : last;
            }
            continue;
        }
        const Node& node = mNodes[range.first];
        // Starts with the stretch from 0 to the longest ray, which the three axes then narrow.
        Four enters = {}, leaves = enters + farthest;
        for (const u32 axis : {0u, 1u, 2u}) {
            const bool isForwards = forwards >> axis & 1;
            const Four near = (isForwards ? node.low : node.high)[axis] - beam.rays[0].from[axis];
            const Four far = (isForwards ? node.high : node.low)[axis] - beam.rays[0].from[axis];
            // `near` is negative when the start is already past that side, so either product may
            // be the lower. With a `near` of 10, a `far` of 30 and inverses from 1 to 2, the box
            // is entered at 10 at the earliest and left at 60 at the latest. That may let in a box
            // that no ray meets, but `stops` tests each ray by itself.
            enters = _higher(enters, _lower(near * least[axis], near * most[axis]));
            leaves = _lower(leaves, _higher(far * least[axis], far * most[axis]));
        }
        const u32 met = _bits(enters <= leaves);
        for (u32 part = 0; part != 4; part++) {
            // Written in any case, but kept only if the part is met. The order is of no concern
            // here, as any solid in the way will do.
            waiting[count] = node.parts[part];
            count += met >> part & 1;
        }
    }
    return static_cast<u32>(std::popcount(beam.open));
}
