/*
 * Traces rays through solids and lamps to photograph a scene, and tells what a pixel shows or
 * whether two places see each other. The first such question builds the Tracer, which copies the
 * scene and sorts its solids into a tree of boxes that the searches walk through visit(). A
 * photograph first finds what lies behind the pixels, then shade() mixes finish, light, water and
 * mirrored rays. Light is computed where it is first needed and kept in atomics, so that later
 * pictures and other threads can use it.
 */
#include "discmake/content/pictures/scene.h"

#include "discmake/content/pictures/film.h"
#include "discmake/content/pictures/lake.h"
#include "discmake/content/pictures/scenery.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <bit>
#include <cmath>
#include <mutex>
#include <tuple>
#include <utility>

namespace {

// Units between places whose light is computed: closer on small things.
constexpr float TEXEL = 75, TEXEL_WIDE = 125, WIDE = 1200;
// Stands for no hit and is compared exactly. Its square, 1e18, still fits a float and serves as a
// larger bound.
constexpr float FAR = 1e9f;

/// Three numbers of 20 bits; the lowest bit tells that they are there.
u64 _packed(Light light) {
    // The cap gives 31 * 32768 = 1015808, just below the 1048576 that 20 bits can tell apart; a
    // higher one would spill into the next number.
    const auto bits = [](float level) { return static_cast<u64>(std::clamp(level, 0.0f, 31.0f) * 32768); };
    return bits(light.x) << 1 | bits(light.y) << 22 | bits(light.z) << 43 | 1;
}
Light _unpacked(u64 word) {
    const auto level = [word](u32 shift) { return static_cast<float>(word >> shift & 0xFFFFF) / 32768; };
    return {level(1), level(22), level(43)};
}

/// Spread evenly over the half sphere above z, more of them where light counts more.
constexpr u32 GATHERED = 28;
const std::array<Point, GATHERED>& _gatherWays() {
    static const std::array<Point, GATHERED> ways = [] {
        std::array<Point, GATHERED> made;
        for (u32 i = 0; i != GATHERED; i++) {
            // The golden angle keeps neighbours apart, and the root spreads the ways evenly over
            // the disc below the half sphere. Lifted onto it, they crowd around z: the first has a
            // z of 0.99, the last 0.13. This already weighs them by their angle, so lightOfNode()
            // can take a plain mean.
            const float turn = static_cast<float>(i) * 2.3999632f;
            const float wide = std::sqrt((static_cast<float>(i) + 0.5f) / GATHERED);
            made[i] = {wide * std::cos(turn), wide * std::sin(turn), std::sqrt(1 - wide * wide)};
        }
        return made;
    }();
    return ways;
}

// In shares of a lamp's radius, within its ball. Shadow rays go to these six, so a partly hidden
// lamp fades in sixths.
constexpr Point LAMP_SPOTS[] = {{0.6f, 0.3f, -0.5f}, {-0.6f, -0.3f, -0.4f}, {0.3f, -0.5f, 0.6f},
                                {-0.4f, 0.6f, 0.5f}, {0.1f, 0.7f, -0.6f},   {-0.1f, -0.8f, 0.1f}};

/// As the engine lets light fall off.
float _reach(const SceneLamp& lamp, float squared) {
    // Squared distances spare a root. With inner 100 and outer 300, a place 200 away has a share
    // of 50000 / 80000 = 0.625 and gets 0.39. Outer has to be larger than inner.
    const float full = lamp.inner * lamp.inner, end = lamp.outer * lamp.outer;
    const float share = std::clamp((end - squared) / (end - full), 0.0f, 1.0f);
    return share * share; // what the engine mixes is seen, and not light yet
}

// The way needs length 1 for distances along it to be units of the room. The inverse is set when
// the ray is made and turns the divisions of the box test into products, so way mustn't change
// afterwards.
struct Ray {
    Point from, way;
    Point inverse = {1 / way.x, 1 / way.y, 1 / way.z};
};

struct Hit {
    float distance = FAR;
    u32 solid = 0, side = 0;
    float u = 0, v = 0;
    Point normal = {}; // in the solid's frame until the nearest one is found
};

float _part(Point p, u32 axis) {
    return axis == 0 ? p.x : axis == 1 ? p.y : p.z;
}

// Below the surface of a lake
constexpr float UNDER_WATER = 20;
constexpr Light WATER_LETS_THROUGH = {0.72f, 0.93f, 0.88f};

/// Rays go on more steeply there.
Point _intoWater(Point way) {
    constexpr float DENSER = 1.33f;
    // Snell's law for a level surface: the parts along it shrink by 1.33, and y makes up the
    // length. (0.8, 0.6, 0) becomes about (0.6, 0.8, 0). The y that comes out is above 0 whatever
    // sign it had.
    const float x = way.x / DENSER, z = way.z / DENSER;
    return {x, std::sqrt(1 - x * x - z * z), z};
}

/// The same number of four boxes.
using Four = float __attribute__((vector_size(16)));

Four _lower(Four a, Four b) {
    return b < a ? b : a;
}
Four _higher(Four a, Four b) {
    return a < b ? b : a;
}

Ray _rayThrough(const SceneCamera& camera, float x, float y) {
    // The transform's t is read as minus the camera's place, and the rows of m as its axes.
    // Summing over the rows turns a way from the camera's frame into the room; the scale of m
    // drops out in unit().
    const MATRIX& view = camera.transform;
    const Point from = {static_cast<float>(-view.t[0]), static_cast<float>(-view.t[1]),
                        static_cast<float>(-view.t[2])};
    const float ahead = static_cast<float>(camera.screenDistance);
    const auto along = [&](s32 axis) {
        return static_cast<float>(view.m[0][axis]) * x + static_cast<float>(view.m[1][axis]) * y +
               static_cast<float>(view.m[2][axis]) * ahead;
    };
    return {from, unit({along(0), along(1), along(2)})};
}

} // namespace

// Once built, it changes nothing of its own but mLight, so its const methods can run in several
// threads. A solid's number is its place in mSolids after sorting; mTurns and mSides follow the
// same order.
class Scene::Tracer {
public:
    explicit Tracer(const Scene& scene);

    std::vector<u16> photograph(const SceneCamera& camera) const;
    SceneSight sightAt(const SceneCamera& camera, s32 x, s32 y) const;
    bool isShaded(Point from, Point to) const;

private:
    /// Where a side's computed light lies.
    struct Side {
        float halfU, halfV;
        u32 columns, rows, first;
    };
    /// Between a solid's frame and the room.
    struct Yaw {
        float sine, cosine;

        // The two undo each other: with a yaw of 90 degrees, out() takes (1, 0, 0) to (0, 0, -1)
        // and back() returns it.
        Point out(Point p) const { return {p.x * cosine + p.z * sine, p.y, p.z * cosine - p.x * sine}; }
        Point back(Point p) const { return {p.x * cosine - p.z * sine, p.y, p.z * cosine + p.x * sine}; }
    };
    struct Range {
        u32 first, count; // solids, or with a count of 0 another node
    };
    /// Two halves of two parts each; x, y and z are numbers 0 to 2.
    struct Node {
        Four low[3], high[3];
        Range parts[4];
        u32 axis, axes[2]; // along which the halves follow each other, and the parts of each half
    };

    u32 halve(Range& range, Range& rest);
    void build(u32 node, Range range);
    template <typename Visit> void visit(const Ray& ray, float farthest, Visit visit) const;
    bool trace(const Ray& ray, Hit& hit) const;
    bool isInside(Point place) const;
    Light directLight(Point at, Point normal, bool withShadows) const;
    Light lightOfNode(u32 number, u32 side, float u, float v) const;
    Light lightAt(const Hit& hit) const;
    Light shade(const Ray& ray, const Hit& hit, float pixelPerUnit, s32 mirrors) const;

    std::vector<SceneSolid> mSolids;
    std::vector<Yaw> mTurns; // by solid
    const std::vector<SceneLamp> mLamps;
    const Light mAmbient;
    const Sky mSky;
    std::vector<Node> mNodes;
    std::vector<Side> mSides; // six for each solid
    // 0 where nothing is computed yet, as make_unique leaves it, 2 for a place hidden in a solid,
    // otherwise packed light.
    std::unique_ptr<std::atomic<u64>[]> mLight;
};

// A once_flag can't be moved. Behind a pointer it lets the scene move, and a finished tracer goes
// along.
struct Scene::LazyTracer {
    std::once_flag isMade;
    std::unique_ptr<const Tracer> tracer;
};

// --- Finding what a ray meets

Scene::Tracer::Tracer(const Scene& scene)
    : mSolids(scene.mSolids), mLamps(scene.mLamps), mAmbient(scene.mAmbient), mSky(scene.mSky) {
    // Node 0 is the root, where visit() starts. Since build() sorts mSolids, it has to run before
    // turns and sides are listed by number.
    mNodes.resize(1);
    build(0, {0, static_cast<u32>(mSolids.size())});
    u32 places = 0;
    for (const SceneSolid& solid : mSolids) {
        mTurns.push_back({std::sin(solid.yaw), std::cos(solid.yaw)});
        for (u32 side = 0; side != SOLID_SIDES; side++) {
            const SideExtent extent = sideExtent(solid, side);
            // The shorter extent decides. A side of 2000 by 600 takes the closer spacing and gets
            // 28 columns and 9 rows, 252 places.
            const float texel = std::min(extent.halfU, extent.halfV) > WIDE / 2 ? TEXEL_WIDE : TEXEL;
            const u32 columns = static_cast<u32>(std::ceil(2 * extent.halfU / texel)) + 1;
            const u32 rows = static_cast<u32>(std::ceil(2 * extent.halfV / texel)) + 1;
            mSides.push_back({extent.halfU, extent.halfV, columns, rows, places});
            places += columns * rows;
        }
    }
    mLight = std::make_unique<std::atomic<u64>[]>(places);
}

constexpr u32 FEW = 2; // solids that aren't parted further

/// Parts the solids where the two boxes around them get the smallest surfaces: few rays then meet both. Gives
/// the axis along which they then lie.
u32 Scene::Tracer::halve(Range& range, Range& rest) {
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
    // A cut before solid i costs the surface around the first i times i, plus the same for the
    // others. The pass upwards notes the left sums and the pass downwards adds the right ones, so
    // a box grows by one solid a step instead of being measured anew.
    for (const u32 axis : {0u, 1u, 2u}) {
        sortAlong(axis);
        Box left, right;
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
    // The solids still lie along z, the last axis tried. Equal middles may now fall in another
    // order than when the cost was taken; the tree stays right, as build() measures the boxes
    // again.
    sortAlong(bestAxis);
    rest = {range.first + bestCount, range.count - bestCount};
    range.count = bestCount;
    return bestAxis;
}

void Scene::Tracer::build(u32 node, Range range) {
    Range parts[4] = {range, {}, {}, {}};
    const u32 axis = halve(parts[0], parts[2]);
    const u32 axes[] = {halve(parts[0], parts[1]), halve(parts[2], parts[3])};
    mNodes[node].axis = axis;
    std::ranges::copy(axes, mNodes[node].axes);
    for (u32 number = 0; number != 4; number++) {
        Range& part = parts[number];
        // An empty part has a count of 0, just as a reference to a node has. visit() must not
        // enter it: {0, 0} would lead back to the root.
        Box around = {{FAR * FAR, FAR * FAR, FAR * FAR},
                      {FAR * FAR, FAR * FAR, FAR * FAR}}; // no ray meets it
        if (part.count != 0) {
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
            const u32 next = static_cast<u32>(mNodes.size());
            // This may move the nodes in memory, so they are reached by number and no reference to
            // one is held across it.
            mNodes.emplace_back();
            build(next, part);
            part = {next, 0};
        }
        mNodes[node].parts[number] = part;
    }
}

/// `visit` takes a solid's number and gives the distance from which on nothing counts any more.
template <typename Visit> void Scene::Tracer::visit(const Ray& ray, float farthest, Visit visit) const {
    // Filled as they go: clearing them would cost more than most rays.
    Range waiting[128];
    // How far along the ray the waiting ranges begin. A node takes one place off and puts at most
    // four back, so 128 last for 42 levels of nodes.
    float distances[std::size(waiting)];
    waiting[0] = {0, 0};
    distances[0] = 0;
    const auto isBackwards = [&ray](u32 axis) { return u32{_part(ray.way, axis) < 0}; };
    u32 count = 1;
    while (count) {
        const Range range = waiting[--count];
        if (distances[count] >= farthest) {
            continue;
        }
        for (u32 i = range.first; i != range.first + range.count; i++) {
            farthest = visit(i);
        }
        if (range.count != 0) {
            continue;
        }
        const Node& node = mNodes[range.first];
        // Where the ray crosses the two planes of a box along x, in either order, for four boxes
        // at once. The ray is within a box from its last entry to its first exit: entries at 2, 5
        // and 3 and exits at 9, 7 and 8 give 5 to 7.
        const Four x0 = (node.low[0] - ray.from.x) * ray.inverse.x,
                   x1 = (node.high[0] - ray.from.x) * ray.inverse.x;
        const Four y0 = (node.low[1] - ray.from.y) * ray.inverse.y,
                   y1 = (node.high[1] - ray.from.y) * ray.inverse.y;
        const Four z0 = (node.low[2] - ray.from.z) * ray.inverse.z,
                   z1 = (node.high[2] - ray.from.z) * ray.inverse.z;
        const Four enters = _higher(_higher(_lower(x0, x1), _lower(y0, y1)), _lower(z0, z1));
        const Four leaves = _lower(_lower(_higher(x0, x1), _higher(y0, y1)), _higher(z0, z1));
        // An entry below 0 is fine, since the ray then starts inside; an exit at or below 0 means
        // that the box lies behind.
        const auto isMet = (enters <= leaves) & (leaves > 0) & (enters < farthest);
        // The nearest comes first, and often spares the others.
        const u32 nearHalf = isBackwards(node.axis);
        // What is put down last is taken up first, so the farther half goes before the nearer one,
        // and likewise the parts in it. With coordinates that rise along the ray, the order is 3,
        // 2, 1, 0.
        for (const u32 half : {1 - nearHalf, nearHalf}) {
            const u32 near = isBackwards(node.axes[half]);
            for (const u32 part : {half * 2 + 1 - near, half * 2 + near}) {
                if (isMet[part]) {
                    distances[count] = enters[part];
                    waiting[count++] = node.parts[part];
                }
            }
        }
    }
}

bool Scene::Tracer::trace(const Ray& ray, Hit& hit) const {
    Point from = {}, way = {}; // of the nearest
    // The hit has to come in fresh, at FAR. Solids are met in their own frames, since moving and
    // turning change no distance; the nearest distance goes back to visit(), which then skips what
    // begins beyond it.
    visit(ray, FAR, [&](u32 number) {
        const SceneSolid& solid = mSolids[number];
        const Point start = mTurns[number].back(ray.from - solid.middle);
        const Point heading = mTurns[number].back(ray.way);
        const SolidMeeting meeting = solidMeet(solid, start, heading);
        if (meeting.distance > 0 && meeting.distance < hit.distance) {
            hit.distance = meeting.distance;
            hit.solid = number;
            hit.side = meeting.side;
            from = start;
            way = heading;
        }
        return hit.distance;
    });
    if (hit.distance == FAR) {
        return false;
    }
    const SceneSolid& solid = mSolids[hit.solid];
    std::tie(hit.u, hit.v) = sidePlace(solid, hit.side, from + way * hit.distance);
    hit.normal = mTurns[hit.solid].out(sideSpot(solid, hit.side, hit.u, hit.v).normal);
    return true;
}

bool Scene::Tracer::isShaded(Point from, Point to) const {
    // The two places have to differ, or there is no way between them.
    const float distance = length(to - from);
    const Ray ray = {from, (to - from) * (1 / distance)};
    bool isHit = false;
    visit(ray, distance, [&](u32 number) {
        const SceneSolid& solid = mSolids[number];
        // Glowing solids and lakes throw no shadow, so a lamp can sit inside a solid that glows.
        if (solid.finish.pattern != Pattern::GLOW && solid.finish.pattern != PATTERN_LAKE) {
            const Yaw& turn = mTurns[number];
            const SolidMeeting meeting =
                solidMeet(solid, turn.back(ray.from - solid.middle), turn.back(ray.way));
            isHit |= meeting.distance > 0 && meeting.distance < distance;
        }
        // One hit is enough: with a limit of -FAR, visit() drops whatever still waits.
        return isHit ? -FAR : distance;
    });
    return isHit;
}

/// Walls don't count: a camera behind one sees what lies within it.
bool Scene::Tracer::isInside(Point place) const {
    constexpr Point ANYWHERE = {0.6f, 0.64f, 0.48f};
    constexpr float HERE = 1;
    bool isIn = false;
    // The ray only serves to walk the tree, and solidHolds() decides. A box around the place is
    // entered at or before 0 and left after it, so a length of 1 finds it. The way has no part
    // that is 0, which keeps the inverses finite.
    visit({place, ANYWHERE}, HERE, [&](u32 number) {
        const SceneSolid& solid = mSolids[number];
        isIn |= solid.cutaway == SceneCutaway::NEVER &&
                solidHolds(solid, mTurns[number].back(place - solid.middle));
        return isIn ? -FAR : HERE;
    });
    return isIn;
}

// --- Light

Light Scene::Tracer::directLight(Point at, Point normal, bool withShadows) const {
    Light sum = {};
    for (const SceneLamp& lamp : mLamps) {
        const Point offset = lamp.at - at;
        // The cheap tests come first: a lamp out of reach or behind the surface then costs none of
        // the six shadow rays.
        const float reach = _reach(lamp, dot(offset, offset));
        if (reach <= 0) {
            continue;
        }
        const float facing = dot(unit(offset), normal);
        if (facing <= 0) {
            continue;
        }
        float seen = 1;
        if (withShadows) {
            s32 spots = 0;
            for (const Point& spot : LAMP_SPOTS) {
                spots += !isShaded(at, lamp.at + spot * lamp.radius);
            }
            seen = static_cast<float>(spots) / std::size(LAMP_SPOTS);
        }
        sum = sum + lamp.light * (reach * facing * seen);
    }
    return sum;
}

/// Below 0 for a place that lies within another solid.
Light Scene::Tracer::lightOfNode(u32 number, u32 side, float u, float v) const {
    const SceneSolid& solid = mSolids[number];
    const SideSpot spot = sideSpot(solid, side, u, v);
    const Point normal = mTurns[number].out(spot.normal);
    // Lifted 3 units off the surface, so that rays from here don't meet the side they start on.
    const Point at = solid.middle + mTurns[number].out(spot.at) + normal * 3;
    if (isInside(at)) {
        return {-1, -1, -1};
    }
    // The cross product with y would vanish for a normal along y, so x takes its place there.
    const Point side1 = unit(std::abs(normal.y) > 0.9f ? cross(normal, {1, 0, 0}) : cross(normal, {0, 1, 0}));
    const Point side2 = cross(normal, side1);
    Light gathered = {};
    for (const Point& way : _gatherWays()) {
        const Ray ray = {at, side1 * way.x + side2 * way.y + normal * way.z};
        Hit hit;
        if (!trace(ray, hit)) {
            gathered = gathered + mAmbient;
            continue;
        }
        const Finish& finish = mSolids[hit.solid].finish;
        if (finishShines(finish)) {
            // Lamps are counted already.
            gathered = gathered + (finish.pattern == Pattern::CITY ? Light{0.10f, 0.12f, 0.22f} : Light{});
            continue;
        }
        const Point there = ray.from + ray.way * hit.distance;
        // One bounce, tinted by the color of what was hit and lit without shadow rays to save
        // time. The ambient share added below grows with the distance: 0.275 at 700 units, 0.55
        // from 1400 on.
        const Light thrown =
            lightOf(finish.color) * (directLight(there, hit.normal, false) * 0.7f + mAmbient);
        // What lies close keeps the rest of the light away.
        gathered = gathered + thrown + mAmbient * (0.55f * std::min(hit.distance / 1400, 1.0f));
    }
    return directLight(at, normal, true) + gathered * (1.0f / GATHERED);
}

Light Scene::Tracer::lightAt(const Hit& hit) const {
    const Side& side = mSides[hit.solid * SOLID_SIDES + hit.side];
    // From -halfU to halfU becomes 0 to columns - 1. The left corner is held to columns - 2, so
    // that it has a neighbour on the right even at the very edge; rows work the same way.
    const float column = (hit.u / side.halfU + 1) / 2 * static_cast<float>(side.columns - 1);
    const float row = (hit.v / side.halfV + 1) / 2 * static_cast<float>(side.rows - 1);
    const u32 left = std::min(static_cast<u32>(std::max(column, 0.0f)), side.columns - 2);
    const u32 top = std::min(static_cast<u32>(std::max(row, 0.0f)), side.rows - 2);
    const float right = column - static_cast<float>(left), down = row - static_cast<float>(top);

    constexpr u64 HIDDEN = 2; // not 1, which a dark place has
    Light sum = {};
    float weight = 0;
    for (u32 corner = 0; corner != 4; corner++) {
        const u32 x = left + (corner & 1), y = top + corner / 2;
        std::atomic<u64>& kept = mLight[side.first + y * side.columns + x];
        // Two threads may compute the same place, but both store the same word and no other data
        // hangs on it, so relaxed access without a lock will do.
        u64 word = kept.load(std::memory_order_relaxed);
        if (word == 0) {
            // A little within the edges, where other solids begin.
            const auto place = [](u32 at, u32 count, float half) {
                const float share = static_cast<float>(at) / static_cast<float>(count - 1) * 2 - 1;
                // A half extent of 100 goes up to 94. One of 10 goes up to 8, since taking 6 off
                // would draw the places too close together.
                return share * std::max(half - 6, half * 0.8f);
            };
            const Light light = lightOfNode(hit.solid, hit.side, place(x, side.columns, side.halfU),
                                            place(y, side.rows, side.halfV));
            word = light.x < 0 ? HIDDEN : _packed(light);
            kept.store(word, std::memory_order_relaxed);
        }
        if (word != HIDDEN) {
            // Hidden corners are left out and the others scaled up, so a solid standing on a side
            // leaves no dark rim. The small addition keeps the weight above 0 where the sole
            // visible corner has a share of 0.
            const float share = (corner & 1 ? right : 1 - right) * (corner / 2 ? down : 1 - down) + 1e-4f;
            sum = sum + _unpacked(word) * share;
            weight += share;
        }
    }
    return weight > 0 ? sum * (1 / weight) : Light{};
}

// --- Pictures

Light Scene::Tracer::shade(const Ray& ray, const Hit& hit, float pixelPerUnit, s32 mirrors) const {
    if (hit.distance == FAR) {
        return skyLight(mSky, ray.way);
    }
    const Finish& finish = mSolids[hit.solid].finish;
    const Side& side = mSides[hit.solid * SOLID_SIDES + hit.side];
    // The floor limits how far a pixel stretches on a surface seen edge on, to about 7 times. Seen
    // straight on, with a screen distance of 320, it covers 10 units at a distance of 3200.
    const float facing = std::max(-dot(ray.way, hit.normal), 0.02f);
    SurfacePoint point = {.u = hit.u,
                          .v = hit.v,
                          .halfU = side.halfU,
                          .halfV = side.halfV,
                          .pixel = hit.distance * pixelPerUnit / std::sqrt(facing),
                          .at = ray.from + ray.way * hit.distance,
                          .way = ray.way,
                          .normal = hit.normal};
    const Light color = finishColor(finish, point);
    if (finishShines(finish)) {
        return color;
    }
    Light seen = color * lightAt(hit);
    if (finish.pattern == PATTERN_LAKE) {
        const Ray below = {point.at + _intoWater(ray.way) * UNDER_WATER, _intoWater(ray.way)};
        if (Hit bed; trace(below, bed)) {
            // The bed fades with the way through the water: 0.37 of it is left at a distance of
            // finish.size. It is shaded with 0 mirrors, so it reflects nothing itself.
            const float clear = std::exp(-bed.distance / finish.size);
            seen = between(seen, shade(below, bed, pixelPerUnit, 0) * WATER_LETS_THROUGH, clear);
        }
    }
    if (finish.gloss <= 0 || mirrors == 0) {
        return seen;
    }
    // The finish's own normal bends the mirrored ray, while its start is lifted along the solid's.
    point.normal = finishNormal(finish, point);
    const Ray away = {point.at + hit.normal * 3,
                      unit(ray.way - point.normal * (2 * dot(ray.way, point.normal)))};
    // Other finishes than MIRROR reflect more at a slant: 0.12 of the gloss straight on, 0.23 at a
    // facing of 0.5, nearly the whole edge on.
    const float grazing = 1 - facing;
    const float share =
        finish.gloss * (finish.pattern == Pattern::MIRROR ? 1 : 0.12f + 0.88f * grazing * grazing * grazing);
    Hit mirrored;
    // A miss leaves the distance at FAR, which shade() answers with the sky. Passing on one mirror
    // less ends the recursion.
    trace(away, mirrored);
    return between(seen, shade(away, mirrored, pixelPerUnit * 3, mirrors - 1), share);
}

std::vector<u16> Scene::Tracer::photograph(const SceneCamera& camera) const {
    const float pixelPerUnit = 1.0f / static_cast<float>(camera.screenDistance);
    const auto rayAt = [&camera](s32 x, s32 y, float right, float down) {
        return _rayThrough(camera, static_cast<float>(x - SCENERY_WIDTH / 2) + right,
                           static_cast<float>(y - SCENERY_HEIGHT / 2) + down);
    };
    // The first pass looks through the middle of the pixels, so that the second can compare
    // neighbours. At the border the clamp gives the pixel itself, which makes no edge.
    std::vector<Hit> hits(SCENERY_WIDTH * SCENERY_HEIGHT);
    const auto hitAt = [&hits](s32 x, s32 y) -> Hit& {
        return hits[static_cast<size_t>(std::clamp(y, 0, SCENERY_HEIGHT - 1) * SCENERY_WIDTH +
                                        std::clamp(x, 0, SCENERY_WIDTH - 1))];
    };
    for (s32 y = 0; y != SCENERY_HEIGHT; y++) {
        for (s32 x = 0; x != SCENERY_WIDTH; x++) {
            trace(rayAt(x, y, 0.5f, 0.5f), hitAt(x, y));
        }
    }

    const auto isFine = [this](const Hit& hit) {
        const Pattern pattern = hit.distance == FAR ? Pattern::CITY : mSolids[hit.solid].finish.pattern;
        return pattern == Pattern::CITY || pattern == Pattern::MIRROR;
    };
    std::vector<Light> image;
    image.reserve(hits.size());
    for (s32 y = 0; y != SCENERY_HEIGHT; y++) {
        for (s32 x = 0; x != SCENERY_WIDTH; x++) {
            const Hit& hit = hitAt(x, y);
            const auto isOther = [&hit](const Hit& beside) {
                return beside.solid != hit.solid || beside.side != hit.side;
            };
            // Only where something ends, more than one look is needed.
            const bool isEdge = isOther(hitAt(x - 1, y)) || isOther(hitAt(x + 1, y)) ||
                                isOther(hitAt(x, y - 1)) || isOther(hitAt(x, y + 1));
            if (!isEdge && !isFine(hit)) {
                image.push_back(shade(rayAt(x, y, 0.5f, 0.5f), hit, pixelPerUnit, 1));
                continue;
            }
            // The four spots lie in four different columns and rows, so nearly upright or level
            // edges get four steps instead of the two of a plain grid.
            constexpr float SPOTS[4][2] = {
                {0.375f, 0.125f}, {0.875f, 0.375f}, {0.125f, 0.625f}, {0.625f, 0.875f}};
            Light sum = {};
            for (const auto& [right, down] : SPOTS) {
                const Ray ray = rayAt(x, y, right, down);
                Hit there;
                trace(ray, there);
                const Light seen = shade(ray, there, pixelPerUnit, 1);
                // A lamp's edge would stay jagged otherwise.
                sum = sum + Light{std::min(seen.x, 2.0f), std::min(seen.y, 2.0f), std::min(seen.z, 2.0f)};
            }
            image.push_back(sum * 0.25f);
        }
    }
    return developPicture(std::move(image));
}

SceneSight Scene::Tracer::sightAt(const SceneCamera& camera, s32 x, s32 y) const {
    // Through the middle of the pixel, like the first pass of photograph(). A miss gives a place
    // FAR along the ray, a normal of 0 and the plain pattern.
    const Ray ray = _rayThrough(camera, static_cast<float>(x - SCENERY_WIDTH / 2) + 0.5f,
                                static_cast<float>(y - SCENERY_HEIGHT / 2) + 0.5f);
    Hit hit;
    const bool isSolid = trace(ray, hit);
    return {ray.from + ray.way * hit.distance, hit.normal,
            isSolid ? mSolids[hit.solid].finish.pattern : Pattern::PLAIN};
}

// --- The scene

Scene::Scene(std::vector<SceneSolid> solids, std::vector<SceneLamp> lamps, Light ambient, Sky sky)
    : mSolids(std::move(solids)), mLamps(std::move(lamps)), mAmbient(ambient), mSky(sky),
      mTracer(std::make_unique<LazyTracer>()) {}
Scene::Scene(Scene&& other) noexcept = default;
Scene::~Scene() = default;

const Scene::Tracer& Scene::tracer() const {
    // Threads that arrive together wait while one of them builds. The tracer works on copies, so a
    // later change to the scene's solids or lamps wouldn't reach it.
    std::call_once(mTracer->isMade, [this] { mTracer->tracer = std::make_unique<Tracer>(*this); });
    return *mTracer->tracer;
}

std::vector<u16> Scene::photograph(const SceneCamera& camera) const {
    return tracer().photograph(camera);
}

SceneSight Scene::sightAt(const SceneCamera& camera, s32 x, s32 y) const {
    return tracer().sightAt(camera, x, y);
}

bool Scene::isOpen(Point from, Point to) const {
    return !tracer().isShaded(from, to);
}

u64 Scene::fingerprint() const {
    // FNV-1a over the bytes of the values, in the order listed. A new field that changes the
    // picture has to be added below, or scenes that differ in it alone get the same number.
    u64 hash = 0xCBF29CE484222325;
    const auto add = [&hash](const auto&... values) {
        const auto addOne = [&hash](const auto& value) { // without gaps between its bytes
            for (const u8 byte : std::bit_cast<std::array<u8, sizeof value>>(value)) {
                hash = (hash ^ byte) * 0x100000001B3;
            }
        };
        (addOne(values), ...);
    };
    for (const SceneSolid& solid : mSolids) {
        const Finish& finish = solid.finish;
        add(solid.form, solid.middle, solid.half, solid.yaw, solid.cutaway);
        add(finish.pattern, finish.color, finish.other, finish.size, finish.gloss);
    }
    for (const SceneLamp& lamp : mLamps) {
        add(lamp.at, lamp.light, lamp.inner, lamp.outer, lamp.radius);
    }
    add(mAmbient, mSky);
    return hash;
}
