// A place of solids and lamps, and the pictures that cameras take of it. Light is computed once for a place
// on a surface, so that further pictures of the same scene cost little.
#pragma once

#include "discmake/content/pictures/solid.h"
#include "vantic/gte_types.h"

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
    Scene(Scene&& other) noexcept;
    ~Scene();

    /// 320 by 240 pixels of 15 bits. Several threads may take pictures at once.
    std::vector<u16> photograph(const SceneCamera& camera) const;
    /// What the middle of a pixel shows, in the room; for tests.
    Point placeAt(const SceneCamera& camera, s32 x, s32 y) const { return sightAt(camera, x, y).at; }
    SceneSight sightAt(const SceneCamera& camera, s32 x, s32 y) const;
    /// Equal for scenes that look the same.
    u64 fingerprint() const;
    /// Whether whoever is here sees what is there.
    bool isOpen(Point from, Point to) const;

private:
    class Tracer;
    /// Made when somebody looks: most scenes are only compared with those of the last build.
    const Tracer& tracer() const;

    std::vector<SceneSolid> mSolids;
    std::vector<SceneLamp> mLamps;
    Light mAmbient;
    Sky mSky;
    struct LazyTracer;
    std::unique_ptr<LazyTracer> mTracer;
};
