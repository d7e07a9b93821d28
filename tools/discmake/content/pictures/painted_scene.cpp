/*
 * Renders a scene of solids and lamps by tracing rays, with soft shadows, one bounce of light,
 * reflections, water and haze. Scene holds the description and builds a Tracer when first asked
 * for a picture, a sight or an open line. The Tracer finds what each pixel shows, shades it, and
 * computes light on a grid over the solids' sides as places are needed, keeping it for later
 * pictures. That light is shared between threads through atomics, while the hits of the last
 * picture are kept per thread, so that sightAt needn't trace them anew.
 */
#include "discmake/content/pictures/painted_scene.h"

#include "discmake/content/pictures/far_ground.h"
#include "discmake/content/pictures/film.h"
#include "discmake/content/pictures/lake.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/pictures/solid_tree.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <bit>
#include <cmath>
#include <mutex>
#include <span>
#include <tuple>
#include <utility>

namespace {

// Units between places whose light is computed: closer on small things.
constexpr float TEXEL = 75, TEXEL_WIDE = 125, WIDE = 1200;

/// Three numbers of 20 bits; the lowest bit tells that they are there.
u64 _packed(Light light) {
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
            const float turn = static_cast<float>(i) * 2.3999632f;
            // Points spread evenly over a disc and raised onto the half sphere crowd towards z in
            // proportion to the cosine. A plain mean over the ways therefore weighs light by its
            // angle already, and callers must not multiply by the cosine again.
            const float wide = std::sqrt((static_cast<float>(i) + 0.5f) / GATHERED);
            made[i] = {wide * std::cos(turn), wide * std::sin(turn), std::sqrt(1 - wide * wide)};
        }
        return made;
    }();
    return ways;
}

// Places within a ball of radius 1, scaled by the lamp's radius: the share of them that a point
// can see makes the soft edge of a shadow.
constexpr Point LAMP_SPOTS[SolidTree::BEAM] = {{0.6f, 0.3f, -0.5f}, {-0.6f, -0.3f, -0.4f},
                                               {0.3f, -0.5f, 0.6f}, {-0.4f, 0.6f, 0.5f},
                                               {0.1f, 0.7f, -0.6f}, {-0.1f, -0.8f, 0.1f}};

/// As the engine lets light fall off.
float _reach(const SceneLamp& lamp, float squared) {
    const float full = lamp.inner * lamp.inner, end = lamp.outer * lamp.outer;
    if (squared >= end) {
        return 0;
    }
    const float share = std::clamp((end - squared) / (end - full), 0.0f, 1.0f);
    return share * share; // what the engine mixes is seen, and not light yet
}

// Below the surface of a lake
constexpr float UNDER_WATER = 20;
constexpr Light WATER_LETS_THROUGH = {0.72f, 0.93f, 0.88f};

/// Rays go on more steeply there.
Point _intoWater(Point way) {
    constexpr float DENSER = 1.33f;
    const float x = way.x / DENSER, z = way.z / DENSER;
    return {x, std::sqrt(1 - x * x - z * z), z};
}

// The transform's `t` is used as the negated place of the camera. Reading the matrix by columns
// applies its transpose, which turns a direction from the camera back into the scene; the matrix's
// scale falls away in unit().
SceneRay _rayThrough(const SceneCamera& camera, float x, float y) {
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

/// What the last picture that this thread took shows: whoever looks for covers asks for every pixel of it.
struct LastPicture {
    // Real tracers count from 1, so 0 matches none. A number, unlike an address, isn't used again
    // by a later tracer.
    u64 tracer = 0;
    SceneCamera camera = {};
    std::vector<SceneHit> hits = {};

    bool isOf(u64 number, const SceneCamera& other) const {
        return number == tracer && other.screenDistance == camera.screenDistance &&
               std::ranges::equal(other.transform.t, camera.transform.t) &&
               std::ranges::equal(std::span(&other.transform.m[0][0], 9),
                                  std::span(&camera.transform.m[0][0], 9));
    }
};
// One for each thread, so pictures can be taken in parallel without a lock.
thread_local LastPicture _gLastPicture;
std::atomic<u64> _gTracers = 0;

} // namespace

class Scene::Tracer {
public:
    explicit Tracer(const Scene& scene);

    std::vector<u16> photograph(const SceneCamera& camera) const;
    SceneSight sightAt(const SceneCamera& camera, s32 x, s32 y) const;
    const SolidTree& solids() const { return mTree; }

private:
    /// Where a side's computed light lies.
    struct Side {
        float halfU, halfV;
        u32 columns, rows, first;
        std::vector<u32> lamps; // that may reach it
    };
    std::vector<u32> lampsBefore(u32 solid, u32 side) const;
    const Side& sideOf(u32 solid, u32 side) const { return mSides[solid * SOLID_SIDES + side]; }
    Light directLight(const Side& side, Point at, Point normal, bool withShadows) const;
    Light lightOfNode(u32 number, u32 side, float u, float v) const;
    Light lightAt(const SceneHit& hit) const;
    Light lightOfPlain(const SceneHit& hit, Point at) const;
    Light throughHaze(Light seen, const SceneRay& ray, const SceneHit& hit) const;
    Light shade(const SceneRay& ray, const SceneHit& hit, float pixelPerUnit, s32 mirrors) const;

    const u64 mNumber = ++_gTracers;
    const SolidTree mTree;
    // Refers into mTree, which must therefore be declared, and so built, before it.
    const std::vector<SceneSolid>& mSolids = mTree.solids();
    const std::vector<SceneLamp> mLamps;
    const Light mAmbient;
    const Sky mSky;
    std::vector<Side> mSides; // six for each solid
    // One word for each grid place: 0 until it is computed, then packed light or a mark for a
    // hidden place. Const methods can fill it, since the pointer's constness doesn't reach what it
    // points to.
    std::unique_ptr<std::atomic<u64>[]> mLight;
};

// Lies on the heap behind a pointer because a once_flag can't be moved, while a Scene can.
struct Scene::LazyTracer {
    std::once_flag isMade;
    std::unique_ptr<const Tracer> tracer;
};

Scene::Tracer::Tracer(const Scene& scene)
    : mTree(scene.mSolids), mLamps(scene.mLamps), mAmbient(scene.mAmbient), mSky(scene.mSky) {
    u32 places = 0;
    for (u32 number = 0; number != mSolids.size(); number++) {
        const SceneSolid& solid = mSolids[number];
        for (u32 side = 0; side != SOLID_SIDES; side++) {
            const SideExtent extent = sideExtent(solid, side);
            // The plain gets a huge spacing, and so few places, since its light comes from
            // lightOfPlain and not from the grid. Other sides use the wide spacing when even their
            // shorter extent is above 1200.
            const float texel = solid.finish.pattern == PATTERN_PLAIN             ? 2 * FAR_GROUND
                                : std::min(extent.halfU, extent.halfV) > WIDE / 2 ? TEXEL_WIDE
                                                                                  : TEXEL;
            // One more place than there are gaps: a half width of 300 at spacing 75 gives 600 / 75
            // + 1 = 9. A side with any extent has at least 2, on which lightAt relies when it
            // takes two neighbours.
            const u32 columns = static_cast<u32>(std::ceil(2 * extent.halfU / texel)) + 1;
            const u32 rows = static_cast<u32>(std::ceil(2 * extent.halfV / texel)) + 1;
            // Sides are added solid by solid, which is the order that sideOf computes, and
            // `places` is where this side's part of mLight begins.
            mSides.push_back({extent.halfU, extent.halfV, columns, rows, places, lampsBefore(number, side)});
            places += columns * rows;
        }
    }
    mLight = std::make_unique<std::atomic<u64>[]>(places);
}

// --- Light

std::vector<u32> Scene::Tracer::lampsBefore(u32 solid, u32 side) const {
    constexpr float ROUNDED = 10;
    const Box box = boxAround(mSolids[solid]);
    const SideSpot spot = sideSpot(mSolids[solid], side, 0, 0);
    const Point middle = mSolids[solid].middle + mTree.turnedOut(solid, spot.at);
    const Point normal = mTree.turnedOut(solid, spot.normal);
    std::vector<u32> lamps;
    for (u32 number = 0; number != mLamps.size(); number++) {
        const SceneLamp& lamp = mLamps[number];
        const Point nearest = {std::clamp(lamp.at.x, box.low.x, box.high.x),
                               std::clamp(lamp.at.y, box.low.y, box.high.y),
                               std::clamp(lamp.at.z, box.low.z, box.high.z)};
        const bool isBehind =
            mSolids[solid].form == SceneForm::BOX && dot(lamp.at - middle, normal) < -ROUNDED;
        if (!isBehind && length(lamp.at - nearest) < lamp.outer + ROUNDED) {
            lamps.push_back(number);
        }
    }
    return lamps;
}

Light Scene::Tracer::directLight(const Side& side, Point at, Point normal, bool withShadows) const {
    Light sum = {};
    for (const u32 number : side.lamps) {
        const SceneLamp& lamp = mLamps[number];
        const Point offset = lamp.at - at;
        const float reach = _reach(lamp, dot(offset, offset));
        if (reach <= 0) {
            continue;
        }
        const float facing = dot(unit(offset), normal);
        if (facing <= 0) {
            continue;
        }
        // Shadows cost the most, so they are tested after reach and angle have ruled out what they
        // can. With 3 of 6 spots in view a lamp counts half.
        float seen = 1;
        if (withShadows) {
            std::array<Point, SolidTree::BEAM> spots;
            std::ranges::transform(LAMP_SPOTS, spots.begin(),
                                   [&lamp](Point spot) { return lamp.at + spot * lamp.radius; });
            seen = static_cast<float>(mTree.countOpen(at, spots, number)) / SolidTree::BEAM;
        }
        sum = sum + lamp.light * (reach * facing * seen);
    }
    return sum;
}

/// Below 0 for a place that lies within another solid.
Light Scene::Tracer::lightOfNode(u32 number, u32 side, float u, float v) const {
    const SceneSolid& solid = mSolids[number];
    const SideSpot spot = sideSpot(solid, side, u, v);
    const Point normal = mTree.turnedOut(number, spot.normal);
    // Lifted 3 units off the surface, so that rays from here don't hit the side on which it lies.
    const Point at = solid.middle + mTree.turnedOut(number, spot.at) + normal * 3;
    if (mTree.isInside(at)) {
        return {-1, -1, -1};
    }
    // Crossing the normal with the y axis gives almost nothing when the two are nearly parallel,
    // so floors and ceilings use the x axis instead.
    const Point side1 = unit(std::abs(normal.y) > 0.9f ? cross(normal, {1, 0, 0}) : cross(normal, {0, 1, 0}));
    const Point side2 = cross(normal, side1);
    Light gathered = {};
    for (const Point& way : _gatherWays()) {
        const SceneRay ray = {at, side1 * way.x + side2 * way.y + normal * way.z};
        SceneHit hit;
        if (!mTree.trace(ray, hit)) {
            gathered = gathered + mAmbient;
            continue;
        }
        const Finish& finish = mSolids[hit.solid].finish;
        if (finishShines(finish)) {
            // Lamps are counted already.
            gathered = gathered + (finish.pattern == Pattern::CITY ? Light{0.10f, 0.12f, 0.22f} : Light{});
            continue;
        }
        // Light thrown back is computed directly and not read from the grid of the other side. A
        // place's value so depends on no other place, and comes out the same whichever thread or
        // picture asks first.
        const Point there = ray.from + ray.way * hit.distance;
        const Light thrown =
            lightOf(finish.color) *
            (directLight(sideOf(hit.solid, hit.side), there, hit.normal, false) * 0.7f + mAmbient);
        // What lies close keeps the rest of the light away.
        gathered = gathered + thrown + mAmbient * (0.55f * std::min(hit.distance / 1400, 1.0f));
    }
    return directLight(sideOf(number, side), at, normal, true) + gathered * (1.0f / GATHERED);
}

// Blends the four grid places around the hit and computes those that are still missing. Two
// threads may compute the same place at once; both get the same value, so relaxed order and a
// double store do no harm.
Light Scene::Tracer::lightAt(const SceneHit& hit) const {
    const Side& side = sideOf(hit.solid, hit.side);
    const float column = (hit.u / side.halfU + 1) / 2 * static_cast<float>(side.columns - 1);
    const float row = (hit.v / side.halfV + 1) / 2 * static_cast<float>(side.rows - 1);
    // Held to the last place but one, so that the neighbour at left + 1 exists even for a hit on
    // the very edge.
    const u32 left = std::min(static_cast<u32>(std::max(column, 0.0f)), side.columns - 2);
    const u32 top = std::min(static_cast<u32>(std::max(row, 0.0f)), side.rows - 2);
    const float right = column - static_cast<float>(left), down = row - static_cast<float>(top);

    // Packed light is always odd, so an even number can't be mistaken for it.
    constexpr u64 HIDDEN = 2; // not 1, which a dark place has
    Light sum = {};
    float weight = 0;
    for (u32 corner = 0; corner != 4; corner++) {
        const u32 x = left + (corner & 1), y = top + corner / 2;
        std::atomic<u64>& kept = mLight[side.first + y * side.columns + x];
        u64 word = kept.load(std::memory_order_relaxed);
        if (word == 0) {
            // A little within the edges, where other solids begin.
            const auto place = [](u32 at, u32 count, float half) {
                const float share = static_cast<float>(at) / static_cast<float>(count - 1) * 2 - 1;
                // Edge places move in by 6 units, or by a fifth on sides with a half below 30: 300
                // becomes 294 and 20 becomes 16. The blend still treats them as lying on the edge.
                return share * std::max(half - 6, half * 0.8f);
            };
            const Light light = lightOfNode(hit.solid, hit.side, place(x, side.columns, side.halfU),
                                            place(y, side.rows, side.halfV));
            // The sign has to be tested before packing, which would clamp -1 to black.
            word = light.x < 0 ? HIDDEN : _packed(light);
            kept.store(word, std::memory_order_relaxed);
        }
        if (word != HIDDEN) {
            // Hidden places are left out and the others share their weight. The small addition
            // lets neighbours still count when a hit falls exactly on a hidden place and their own
            // share would be 0.
            const float share = (corner & 1 ? right : 1 - right) * (corner / 2 ? down : 1 - down) + 1e-4f;
            sum = sum + _unpacked(word) * share;
            weight += share;
        }
    }
    return weight > 0 ? sum * (1 / weight) : Light{};
}

/// What shines on a room shines on all the land around.
Light Scene::Tracer::lightOfPlain(const SceneHit& hit, Point at) const {
    // Beyond this distance the land takes the light of the nearest place within it, so lamps don't
    // fade towards the horizon.
    constexpr float AROUND = 40000; // no room is larger
    const Point near = {std::clamp(at.x, -AROUND, AROUND), at.y, std::clamp(at.z, -AROUND, AROUND)};
    return directLight(sideOf(hit.solid, hit.side), near, hit.normal, false) + mAmbient;
}

/// Over the desert it hides what is far.
Light Scene::Tracer::throughHaze(Light seen, const SceneRay& ray, const SceneHit& hit) const {
    constexpr float NEAR = 25000, CLEAR = 200000; // a third is left after so long a way
    const bool isThere = mSky == Sky::DESERT_DAY || mSky == Sky::DESERT_DUSK || mSky == Sky::DESERT_NIGHT;
    // The share is exp(0) = 1 at NEAR, so the haze sets in without a visible line; at 225000 units
    // it is exp(-1), about 0.37.
    return isThere && hit.distance > NEAR
               ? between(hazeLight(mSky, ray.way), seen, std::exp((NEAR - hit.distance) / CLEAR))
               : seen;
}

// --- Pictures

Light Scene::Tracer::shade(const SceneRay& ray, const SceneHit& hit, float pixelPerUnit, s32 mirrors) const {
    if (hit.distance == SceneHit::NOTHING) {
        return skyLight(mSky, ray.way);
    }
    const Finish& finish = mSolids[hit.solid].finish;
    const Side& side = sideOf(hit.solid, hit.side);
    // Kept above 0 because it is divided by when the pixel's size is computed; a surface seen
    // edge-on would make that infinite.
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
    // What shines has its own light, so it takes neither lamps, haze nor reflections.
    if (finishShines(finish)) {
        return color;
    }
    const bool isPlain = finish.pattern == PATTERN_PLAIN;
    Light seen = throughHaze(color * (isPlain ? lightOfPlain(hit, point.at) : lightAt(hit)), ray, hit);
    if (finish.pattern == PATTERN_LAKE) {
        // Starts below the surface so as not to hit the lake again. The bed is shaded with 0
        // mirrors, and it fades with the way through water: where that equals `finish.size`, about
        // 0.37 of it is left.
        const SceneRay below = {point.at + _intoWater(ray.way) * UNDER_WATER, _intoWater(ray.way)};
        if (SceneHit bed; mTree.trace(below, bed)) {
            const float clear = std::exp(-bed.distance / finish.size);
            seen = between(seen, shade(below, bed, pixelPerUnit, 0) * WATER_LETS_THROUGH, clear);
        }
    }
    if (finish.gloss <= 0 || mirrors == 0) {
        return seen;
    }
    // Replaced after the colour is found and used for the direction of the reflection alone; the
    // start of the ray still moves along the true normal, which surely leads out of the solid.
    point.normal = finishNormal(finish, point);
    const SceneRay away = {point.at + hit.normal * 3,
                           unit(ray.way - point.normal * (2 * dot(ray.way, point.normal)))};
    const float grazing = 1 - facing;
    // Except for mirrors, reflection grows as the view gets flatter: 0.12 of the gloss when
    // looking straight on, about 0.95 at the lowest `facing`.
    const float share =
        finish.gloss * (finish.pattern == Pattern::MIRROR ? 1 : 0.12f + 0.88f * grazing * grazing * grazing);
    SceneHit mirrored;
    // The result can be ignored: on a miss the distance stays NOTHING, and shade then gives the
    // sky.
    mTree.trace(away, mirrored);
    return between(seen, shade(away, mirrored, pixelPerUnit * 3, mirrors - 1), share);
}

// Works in two passes: the first finds what lies at the middle of each pixel, the second shades
// it. The second compares neighbours on all sides, so the first must be complete.
std::vector<u16> Scene::Tracer::photograph(const SceneCamera& camera) const {
    const float pixelPerUnit = 1.0f / static_cast<float>(camera.screenDistance);
    const auto rayAt = [&camera](s32 x, s32 y, float right, float down) {
        return _rayThrough(camera, static_cast<float>(x - SCENERY_WIDTH / 2) + right,
                           static_cast<float>(y - SCENERY_HEIGHT / 2) + down);
    };
    std::vector<SceneHit> hits(SCENERY_WIDTH * SCENERY_HEIGHT);
    const auto hitAt = [&hits](s32 x, s32 y) -> SceneHit& {
        // Clamping makes a pixel at the border its own neighbour, so the picture's rim doesn't
        // count as an edge.
        return hits[static_cast<size_t>(std::clamp(y, 0, SCENERY_HEIGHT - 1) * SCENERY_WIDTH +
                                        std::clamp(x, 0, SCENERY_WIDTH - 1))];
    };
    for (s32 y = 0; y != SCENERY_HEIGHT; y++) {
        for (s32 x = 0; x != SCENERY_WIDTH; x++) {
            mTree.trace(rayAt(x, y, 0.5f, 0.5f), hitAt(x, y), hitAt(x - 1, y).solid);
        }
    }

    const auto isFine = [this](const SceneHit& hit) {
        // Sky is treated like a city, whose fine detail needs four looks even away from edges.
        const Pattern pattern =
            hit.distance == SceneHit::NOTHING ? Pattern::CITY : mSolids[hit.solid].finish.pattern;
        return pattern == Pattern::CITY || pattern == Pattern::MIRROR;
    };
    std::vector<Light> image;
    image.reserve(hits.size());
    for (s32 y = 0; y != SCENERY_HEIGHT; y++) {
        for (s32 x = 0; x != SCENERY_WIDTH; x++) {
            const SceneHit& hit = hitAt(x, y);
            const auto isOther = [&hit](const SceneHit& beside) {
                return beside.solid != hit.solid || beside.side != hit.side;
            };
            // Only where something ends, more than one look is needed.
            const bool isEdge = isOther(hitAt(x - 1, y)) || isOther(hitAt(x + 1, y)) ||
                                isOther(hitAt(x, y - 1)) || isOther(hitAt(x, y + 1));
            if (!isEdge && !isFine(hit)) {
                image.push_back(shade(rayAt(x, y, 0.5f, 0.5f), hit, pixelPerUnit, 1));
                continue;
            }
            // The four spots share no row and no column, so edges that are nearly level or upright
            // still get steps in between.
            constexpr float SPOTS[4][2] = {
                {0.375f, 0.125f}, {0.875f, 0.375f}, {0.125f, 0.625f}, {0.625f, 0.875f}};
            Light sum = {};
            for (const auto& [right, down] : SPOTS) {
                const SceneRay ray = rayAt(x, y, right, down);
                SceneHit there;
                mTree.trace(ray, there, hit.solid);
                // Each look is capped at 2 before the mean. A lamp of 20 on one spot and a wall of
                // 0.2 on three would give 5.15, far too bright for a pixel that is mostly wall;
                // capped, it is 0.65.
                const Light seen = shade(ray, there, pixelPerUnit, 1);
                // A lamp's edge would stay jagged otherwise.
                sum = sum + Light{std::min(seen.x, 2.0f), std::min(seen.y, 2.0f), std::min(seen.z, 2.0f)};
            }
            image.push_back(sum * 0.25f);
        }
    }
    // Moved away last, since hitAt refers to `hits` until the image is done.
    _gLastPicture = {mNumber, camera, std::move(hits)};
    return developPicture(std::move(image));
}

SceneSight Scene::Tracer::sightAt(const SceneCamera& camera, s32 x, s32 y) const {
    // The half pixel must match that of photograph, or a kept hit would be combined with another
    // ray. A pixel number beyond the picture isn't looked up but traced.
    const SceneRay ray = _rayThrough(camera, static_cast<float>(x - SCENERY_WIDTH / 2) + 0.5f,
                                     static_cast<float>(y - SCENERY_HEIGHT / 2) + 0.5f);
    SceneHit hit;
    const size_t pixel = static_cast<size_t>(y * SCENERY_WIDTH + x);
    if (_gLastPicture.isOf(mNumber, camera) && pixel < _gLastPicture.hits.size()) {
        hit = _gLastPicture.hits[pixel];
    } else {
        mTree.trace(ray, hit);
    }
    const bool isSolid = hit.distance != SceneHit::NOTHING;
    return {ray.from + ray.way * hit.distance, hit.normal,
            isSolid ? mSolids[hit.solid].finish.pattern : Pattern::PLAIN};
}

// --- The scene

Scene::Scene(std::vector<SceneSolid> solids, std::vector<SceneLamp> lamps, Light ambient, Sky sky)
    : mSolids(std::move(solids)), mLamps(std::move(lamps)), mAmbient(ambient), mSky(sky),
      mTracer(std::make_unique<LazyTracer>()) {}
// Defined here, where LazyTracer is a complete type, as the unique_ptr needs it for deletion. A
// scene that was moved from has no tracer and must not be asked for anything that needs one.
Scene::Scene(Scene&& other) noexcept = default;
Scene::~Scene() = default;

const Scene::Tracer& Scene::tracer() const {
    // Threads that come at the same time wait until one has built it. The tracer is made from the
    // scene as it is at that moment, so later changes to solids or lamps wouldn't reach it.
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
    return !tracer().solids().isShaded(from, to);
}

// The 64-bit FNV-1a hash over all that describes the scene, with solids and lamps in their order.
// A new field that changes the picture must be added here too, or two different scenes would get
// the same number.
u64 Scene::fingerprint() const {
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
