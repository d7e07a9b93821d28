// A place of solids and lamps, and the pictures that cameras take of it. Light is computed once for a place
// on a surface, so that further pictures of the same scene cost little.
#pragma once

#include "discmake/content/pictures/solid.h"
#include "vantic/gte_types.h"

#include <atomic>
#include <memory>
#include <vector>

/// Reaches as far as the engine's point lights do: in full up to `inner`, not at all beyond `outer`.
struct SceneLamp {
    Point at;
    Light light;
    float inner, outer;
    float radius = 90; // of what shines: the larger, the softer the shadows
};

/// What the engine sees a room by (ViewCamera), which the picture has to match to the pixel.
struct SceneCamera {
    MATRIX transform;
    s32 screenDistance;
};

/// What a pixel shows.
struct SceneSight {
    Point at, normal;
    Pattern pattern;
};

class Scene {
public:
    Scene(std::vector<SceneSolid> solids, std::vector<SceneLamp> lamps, Light ambient, Sky sky = Sky::NONE);

    /// 320 by 240 pixels of 15 bits. Several threads may take pictures at once.
    std::vector<u16> photograph(const SceneCamera& camera) const;
    /// What the middle of a pixel shows, in the room; for tests.
    Point placeAt(const SceneCamera& camera, s32 x, s32 y) const { return sightAt(camera, x, y).at; }
    SceneSight sightAt(const SceneCamera& camera, s32 x, s32 y) const;
    /// The same for scenes that look the same.
    u64 fingerprint() const;
    /// Whether whoever is here sees what is there.
    bool isOpen(Point from, Point to) const { return !isShaded(from, to); }

private:
    struct Ray;
    struct Hit;
    /// Where a side's computed light lies.
    struct Side {
        float halfU, halfV;
        u32 columns, rows, first;
    };
    /// Between a solid's frame and the room.
    struct Yaw {
        float sine, cosine;

        Point out(Point p) const { return {p.x * cosine + p.z * sine, p.y, p.z * cosine - p.x * sine}; }
        Point back(Point p) const { return {p.x * cosine - p.z * sine, p.y, p.z * cosine + p.x * sine}; }
    };
    struct Node {
        Point low, high;
        u32 first, count; // solids, or with a count of 0 two nodes
        u32 axis;         // along which these two follow each other: x, y or z
    };

    static Ray rayThrough(const SceneCamera& camera, float x, float y);
    void build(u32 node, u32 first, u32 count);
    template <typename Visit> void visit(const Ray& ray, float farthest, Visit visit) const;
    bool trace(const Ray& ray, Hit& hit) const;
    bool isShaded(Point from, Point to) const;
    bool isInside(Point place) const;
    Light directLight(Point at, Point normal, bool withShadows) const;
    Light lightOfNode(u32 number, u32 side, float u, float v) const;
    Light lightAt(const Hit& hit) const;
    Light shade(const Ray& ray, const Hit& hit, float pixelPerUnit, s32 mirrors) const;

    std::vector<SceneSolid> mSolids;
    std::vector<Yaw> mTurns; // by solid
    std::vector<SceneLamp> mLamps;
    Light mAmbient;
    Sky mSky;
    std::vector<Node> mNodes;
    std::vector<Side> mSides; // six for each solid
    std::unique_ptr<std::atomic<u64>[]> mLight;
};
