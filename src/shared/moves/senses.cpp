// Sight past what stands in the room, and reach.
#include "shared/moves/senses.h"

#include "gameplay/collision/collision.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "shared/kit/joints.h"
#include "shared/moves/steering.h"
#include "vantic/libgte.h"

#include <cstdlib>

namespace {

constexpr s32 EYE_HEIGHT = 1000;

/// As occluders are tested.
SVECTOR _inView(const VECTOR3& place) {
    const VECTOR point = {place.vx, place.vy, place.vz, 0};
    const MATRIX& view = gGfxViewCoord.workm;
    VECTOR seen;
    // ApplyMatrixLV() only turns the point, so the shift of the view is added afterwards.
    ApplyMatrixLV(&view, &point, &seen);
    return shortVector(seen.vx + view.t[0], seen.vy + view.t[1], seen.vz + view.t[2]);
}

VECTOR3 _eyeAbove(const VECTOR3& feet) {
    // Up is negative.
    return {feet.vx, feet.vy - EYE_HEIGHT, feet.vz};
}

} // namespace

bool isBlockedBetween(const VECTOR3& a, const VECTOR3& b) {
    const SVECTOR from = _inView(a), to = _inView(b);
    return worldCollisionSegmentOccluded(&from, &to) != 0;
}

bool isSightBlocked(const GfxCoord& root) {
    return isBlockedBetween(_eyeAbove(playerActorPlace()), _eyeAbove(placeOf(inRoom(root))));
}

bool isOutOfReach(const GfxCoord& root, s32 ahead, s32 reach) {
    const VECTOR3 heroine = playerActorPlace();
    const s32 turn = std::abs(turnTo(root, heroine));
    // Exactly a quarter turn passes for either side. For a point behind it, she must not be in
    // front.
    if (ahead >= 0 ? turn > QUARTER_TURN : turn < QUARTER_TURN) {
        return true;
    }
    const MATRIX place = inRoom(root);
    SVECTOR way; // its model may be scaled
    gfxReadMatrixZAxis(&place, &way);
    // Brings the axis to a length of 4096, which the shift by 12 takes out again. At half size it
    // would be 2048 long, and 400 ahead would become 200.
    VectorNormalSS(&way, &way);
    const VECTOR3 hand = {place.t[0] + (way.vx * ahead >> 12), place.t[1] + (way.vy * ahead >> 12),
                          place.t[2] + (way.vz * ahead >> 12)};
    // Height counts here, and a distance equal to the reach is already out.
    return distanceBetween(hand, heroine) >= reach;
}
