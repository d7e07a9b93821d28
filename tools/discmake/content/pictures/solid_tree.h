// The solids of a scene in boxes within boxes, so that a ray asks few of them.
#pragma once

#include "discmake/content/pictures/solid.h"

#include <array>
#include <vector>

struct SceneRay {
    Point from, way;
};

struct SceneHit {
    static constexpr float NOTHING = 1e9f;

    float distance = NOTHING;
    u32 solid = 0, side = 0;
    float u = 0, v = 0;
    Point normal = {};
};

class SolidTree {
public:
    static constexpr u32 BEAM = 6;

    explicit SolidTree(std::vector<SceneSolid> solids);

    /// The solids by the numbers that hits give them.
    const std::vector<SceneSolid>& solids() const { return mSolids; }
    /// Turns a direction from a solid's frame to the room's.
    Point turnedOut(u32 solid, Point p) const;

    /// Finds the nearest solid, or none; sooner for a good guess, which may be any number.
    bool trace(const SceneRay& ray, SceneHit& hit, u32 guess = ~0u) const;
    bool isShaded(Point from, Point to) const;
    /// How many of some neighbouring places aren't shaded. `lamp` is the same for the same places.
    u32 countOpen(Point from, const std::array<Point, BEAM>& to, size_t lamp) const;
    /// Walls don't count: a camera behind one sees what lies within it.
    bool isInside(Point place) const;

private:
    /// One number for each of four boxes, or x, y, z and one that changes nothing.
    using Four = float __attribute__((vector_size(16)));
    using FourFlags = s32 __attribute__((vector_size(16)));

    struct Ray {
        Four from, way, inverse;
    };
    /// What rays ask of a solid.
    struct Target {
        Four middle, half;
        Four cosines, sines; // turn what comes from the room
        Four least;          // whoever is beyond doesn't see it
        bool isBox, isTurned, shades;
        u32 node, part; // its smallest box
    };
    struct Range {
        u32 first, count; // solids, or with a count of 0 another node
    };
    /// Two halves of two parts each; x, y and z are numbers 0 to 2.
    struct Node {
        Four low[3], high[3];
        Range parts[4];
        std::array<u8, 8> orders; // in which rays meet the parts, by whether they go back along x, y and z
        u32 parent, parentPart;   // the first one is its own
    };
    struct Beam;

    static Ray lanesOf(const SceneRay& ray);
    u32 halve(Range& range, Range& rest);
    void build(u32 node, Range range);
    static u32 meet(const Node& node, const Ray& ray, float farthest, Four& enters);
    template <typename Visit> void visit(const Ray& ray, float farthest, Visit visit) const;
    Point turnedBack(u32 solid, Point p) const;
    static Ray inFrameOf(const Target& target, const Ray& ray);
    float distanceTo(u32 number, const Ray& ray) const;
    bool isShaded(const Ray& ray, float distance) const;
    bool stops(u32 number, const Ray& ray, float distance) const;
    void stop(Beam& beam, u32 number) const;

    std::vector<SceneSolid> mSolids;
    std::vector<Target> mTargets; // by solid
    std::vector<Node> mNodes;
};
