// What the surfaces of an area are like, by the class that each face of its mesh has.
#include "gameplay/collision/collision.h"

#include "main/tasks/session.h"
#include "port/assets/locations.h"

#include <bit>
#include <iterator>

// Indexed by surface class, and valid for the area in which it was last loaded.
s32 gWorldCollisionSurfacePushbackSuppression[8];

namespace {

constexpr s32 SURFACE_CLASSES = std::size(gWorldCollisionSurfacePushbackSuppression);
constexpr s32 KEY_SURFACE_MASK = 31;

} // namespace

// Stages and areas count from 1, the tables from 0. The stage is checked first because it indexes
// the area counts. Null stands for a place or class without a record.
const WorldCollisionSurfaceProperties* worldCollisionSurfaceProperties(s32 surfaceClass) {
    const GameLocationKey& location = gGameSession->location;
    if (location.stage < 1 || location.stage > LOCATION_STAGES || location.area < 1 ||
        location.area > cyLocationGameTables()->areaCounts[location.stage - 1] || surfaceClass < 0 ||
        surfaceClass >= SURFACE_CLASSES) {
        return nullptr;
    }
    WorldCollisionSurfaceProperties*** const areas =
        gWorldCollisionSurfacePropertiesTables[location.stage - 1];
    WorldCollisionSurfaceProperties** const classes = areas ? areas[location.area - 1] : nullptr;
    return classes ? classes[surfaceClass] : nullptr;
}

// Has to run again after a change of area. A class without a record gets 0.
void worldCollisionLoadSurfacePushbackFlags() {
    for (s32 i = 0; i < SURFACE_CLASSES; i++) {
        const WorldCollisionSurfaceProperties* const surface = worldCollisionSurfaceProperties(i);
        gWorldCollisionSurfacePushbackSuppression[i] = surface ? surface->suppressPushback : 0;
    }
}

// The low five bits can hold up to 31, but values from 8 on become class 0.
s32 worldCollisionSurfaceClassFromKey(s32 key) {
    const s32 surfaceClass = key & KEY_SURFACE_MASK;
    return surfaceClass < SURFACE_CLASSES ? surfaceClass : 0;
}

// The highest set bit among the low eight wins: 0x14 gives class 4. An empty mask also gives 0.
s32 worldCollisionSurfaceClassFromMask(const s32* mask) {
    const u32 classes = *mask & 0xFF;
    return classes ? std::bit_width(classes) - 1 : 0;
}
