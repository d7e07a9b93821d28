/*
 * Throws the drops where a diver breaks the surface, and tells whether a floor lies between a deep
 * one and the camera. The drops need gRoomEffectWaterSprayId and are left out while it is zero.
 * The floor test needs the view matrix of the frame, and sends a segment from the diver towards
 * the eye through the collision grid.
 */
#include "actors/actor_00400/diver_water.h"

#include "gameplay/collision/collision.h"
#include "gameplay/effects/effect.h"
#include "rooms/kit/water/water.h"
#include "vantic/libgte.h"

void diverSplash(GfxCoord& root, s32 drops, s32 height) {
    constexpr s32 SPRAY = waterSpray(0x148, 2, 32, WATER_LAUNCH_SPRAY);
    for (s32 i = 0; i < drops && gRoomEffectWaterSprayId; i++) {
        // With 16 drops the angles are 256 apart. Sine and cosine reach 4096, so the ring has a
        // radius of 512.
        const s32 angle = 4096 / drops * i;
        const SVECTOR at = shortVector(rsin(angle) / 8, height, rcos(angle) / 8);
        effectSpawn(gRoomEffectWaterSprayId, &root, SPRAY, &at);
    }
}

namespace {

/// Where the camera is, in the room.
VECTOR3 _eye() {
    const MATRIX& view = gGfxViewCoord.workm;
    const VECTOR back = {-view.t[0], -view.t[1], -view.t[2], 0};
    VECTOR eye;
    ApplyTransposeMatrixLV(&view, &back, &eye);
    return {eye.vx, eye.vy, eye.vz};
}

} // namespace

bool diverIsUnderFloor(const VECTOR3& place, s32 waterY) {
    constexpr s32 ABOVE_FLOORS = 400, SUBMERGED = 200;
    const VECTOR3 eye = _eye();
    const s32 above = waterY - ABOVE_FLOORS;
    if (place.vy < waterY + SUBMERGED || eye.vy >= above) {
        return false;
    }
    const auto onTheWay = [&](s32 from, s32 to) {
        // Finds where the line to the eye passes the height `above`. With the diver at 600,
        // `above` at -400 and the eye at -1400 that is 1000 / 2000, halfway. The tests before it
        // keep the divisor over 600, and s64 holds the product.
        return static_cast<s16>(from + s64{to - from} * (place.vy - above) / (place.vy - eye.vy));
    };
    const SVECTOR start = {onTheWay(place.vx, eye.vx), static_cast<s16>(above), onTheWay(place.vz, eye.vz),
                           0};
    const SVECTOR end = shortVector(place.vx, place.vy, place.vz);
    SVECTOR met, normal;
    return worldCollisionProbeGridSegment(&end, &start, &met, &normal) != 0;
}
