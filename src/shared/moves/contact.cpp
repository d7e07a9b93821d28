// Moves a creature out of walls and away from whom it touches.
#include "shared/moves/contact.h"

#include "gameplay/collision/geometry.h"
#include "main/memory/random.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "shared/kit/joints.h"
#include "shared/moves/steering.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdlib>

namespace {

// A bit in the key of a player's body that tells the companion from the heroine.
constexpr s32 COMPANION_KEY = 0x80;
constexpr s32 ASIDE = 10;
// Room for the directions in stepAside(); bodies beyond the eighth neither push nor are reported.
constexpr s32 BODIES_MAX = 8;
// Of 4096: the upright axis leans ahead or back by about 30 degrees.
constexpr s32 STEEP = 2072; // from there on the way it faces is read from another axis

bool _isHeld() {
    return gMcSaveData[0].state.actorsFrozen == 1;
}

/// Pushes are taken in whole units, and one more for any fraction.
template <typename Axis> s32 _fractionUnit(const Axis& axis) {
    // Rounds away from zero so that it doesn't stay in the wall by a fraction: 2.25 becomes 3,
    // while 2 stays 2. The sign comes from the whole value, as the fraction alone doesn't tell it.
    return axis.parts.fraction == 0 ? 0 : axis.value > 0 ? 1 : -1;
}

/// On the level.
VECTOR _shortened(const VECTOR& way, s32 most) {
    // With at most 250, {300, 400} has length 500 and becomes {150, 200}. The limit must be above
    // 0, or a way of length 0 would be divided by its own length.
    const s32 length = SquareRoot0(way.vx * way.vx + way.vz * way.vz);
    return length < most ? VECTOR{way.vx, 0, way.vz, 0}
                         : VECTOR{way.vx * most / length, 0, way.vz * most / length, 0};
}

bool _touchesFloor(const WorldCollisionContact* contacts, s32 contactCount) {
    return std::any_of(contacts, contacts + contactCount, [](const WorldCollisionContact& contact) {
        return contact.parts.kind == WORLD_COLLISION_KIND_GRID &&
               contact.response.direction.vy < collision::FLOOR_NORMAL_Y;
    });
}

// The results rank: callers keep the greatest, so the heroine is reported when both players are
// touched.
TouchedPlayer _touchedPlayer(const WorldCollisionContact& contact) {
    return contact.parts.kind != WORLD_COLLISION_KIND_PLAYER ? TOUCHED_NOBODY
           : contact.key & COMPANION_KEY                     ? TOUCHED_COMPANION
                                                             : TOUCHED_HEROINE;
}

// Reads directions from a composed matrix, on the level or, for a creature that leans steeply, in
// the plane of x and height. Both readings change planes together, because stepAside() subtracts
// one from the other. It refers to the matrix and must not outlive it.
struct Facing {
    const MATRIX& frame;
    bool isSteep;

    explicit Facing(const MATRIX& composed) : frame(composed) {
        SVECTOR up;
        gfxReadMatrixYAxis(&composed, &up);
        // Brought to length 4096, so that the scale of the model doesn't decide what is steep.
        VectorNormalSS(&up, &up);
        isSteep = std::abs(up.vz) >= STEEP;
    }
    s32 yaw() const {
        return isSteep ? -ratan2(-frame.m[0][2], frame.m[1][2]) : ratan2(-frame.m[2][0], frame.m[2][2]);
    }
    s32 yawTo(const SVECTOR& point) const {
        return ratan2(point.vx - frame.t[0], isSteep ? point.vy - frame.t[1] : point.vz - frame.t[2]);
    }
};

} // namespace

void stepForward(GfxCoord& root, s32 distance) {
    if (_isHeld()) {
        return;
    }
    SVECTOR ahead;
    gfxReadMatrixZAxis(&root.coord, &ahead);
    // Without this a model drawn at double size would go twice as far.
    VectorNormalSS(&ahead, &ahead);
    moveBy(root.coord, ahead.vx * distance >> 12, ahead.vy * distance >> 12, ahead.vz * distance >> 12);
    root.composeStamp = 0;
}

// Works also while the actors are held, unlike the other moves here. The height in `push` is only
// reported, not applied; a push that is purely vertical fills it and still returns false.
bool pushOffWalls(GfxCoord& root, const WorldCollisionContact* contacts, s32 contactCount, SVECTOR* push) {
    WorldCollisionDelta out = {};
    if (push) {
        *push = {};
    }
    if (!worldCollisionResolvePushback(contacts, &out, contactCount, nullptr)) {
        return false;
    }
    const s16 x = static_cast<s16>(out.fixed.vx.parts.whole + _fractionUnit(out.fixed.vx));
    const s16 z = static_cast<s16>(out.fixed.vz.parts.whole + _fractionUnit(out.fixed.vz));
    root.coord.t[0] += x;
    root.coord.t[2] += z;
    root.composeStamp = 0;
    if (push) {
        *push = {x, out.fixed.vy.parts.whole, z, 0};
    }
    return out.fixed.vx.value || out.fixed.vz.value;
}

bool pushOffGrid(GfxCoord& root, const WorldCollisionBody& body, s32 contactCount,
                 std::span<const HeightRange> heights) {
    if (_isHeld()) {
        return false;
    }
    const GameLocationKey& here = gGameSession->location;
    const HeightRange* range = nullptr;
    for (const HeightRange& row : heights) {
        // When several rows name the room, the last one counts.
        range = row.stage == here.stage && row.area == here.area ? &row : range;
    }
    const s32 radius = body.radius;
    const WorldCollisionContact* const contacts = body.context.contacts;
    WorldCollisionDelta out = {};
    s32& height = root.coord.t[1];
    if (worldCollisionResolvePushback(contacts, &out, contactCount, nullptr)) {
        const s32 up = out.fixed.vy.parts.whole;
        // How far the body's centre lies from the root, with the root's vertical scale; negative
        // is above it.
        const s32 middle = body.pos.vy * root.coord.m[1][1] >> 12;
        // The push rests the sphere on the floor, which leaves the root above it by as much as the
        // sphere reaches below the root. With radius 384 and centre -256 that is 128, so a push of
        // -128 leaves the root where it was.
        const s32 below = _touchesFloor(contacts, contactCount) ? radius + middle : 0;
        height += range ? std::clamp(up, -radius, radius) : up + below;
        const VECTOR across =
            _shortened({out.fixed.vx.parts.whole, 0, out.fixed.vz.parts.whole, 0}, radius / 2);
        root.coord.t[0] += across.vx + _fractionUnit(out.fixed.vx);
        root.coord.t[2] += across.vz + _fractionUnit(out.fixed.vz);
    }
    // Runs without any contact too. The sinking is added after the limits, so the result may lie a
    // quarter of the radius below `bottom`.
    if (range) {
        height = std::clamp<s32>(height, range->top, range->bottom) + radius / 4;
    }
    root.composeStamp = 0;
    return out.fixed.vx.value || out.fixed.vz.value;
}

TouchedPlayer yieldPartWay(GfxCoord& root, GfxCoord& middle, const WorldCollisionContact* contacts,
                           s32 contactCount, const Yielding& how) {
    if (gGameSession->viewReady == 1 || _isHeld()) {
        return TOUCHED_NOBODY;
    }
    TouchedPlayer touched = TOUCHED_NOBODY;
    // The joint may have moved since it was last composed, and the offsets below are measured from
    // its place in the room.
    middle.composeStamp = 0;
    actorRenderComposeCoord(&middle);
    const VECTOR place = {middle.workm.t[0], middle.workm.t[1], middle.workm.t[2], 0};
    // An empty key ends the contacts, so they must be filled from the front.
    for (s32 i = 0; i < contactCount && contacts[i].key; i++) {
        const u16 kind = contacts[i].parts.kind;
        if (kind == WORLD_COLLISION_KIND_PLAYER || kind == WORLD_COLLISION_KIND_ENEMY) {
            VECTOR away;
            worldCollisionCalcContactWorldOffset(&place, &contacts[i], &away);
            // Limited first, divided after: an offset of 100 with most 40 and parts 4 moves it by
            // 10. The division drops fractions, so a short offset may move nothing, and parts must
            // not be 0. Several bodies add up.
            away = _shortened(away, how.most);
            root.coord.t[0] += away.vx / how.parts;
            root.coord.t[2] += away.vz / how.parts;
            root.composeStamp = 0;
            touched = std::max(touched, _touchedPlayer(contacts[i]));
        }
    }
    return touched;
}

TouchedPlayer stepAside(GfxCoord& root, const WorldCollisionContact* contacts, s32 contactCount) {
    if (gGameSession->viewReady == 1 || _isHeld()) {
        return TOUCHED_NOBODY;
    }
    TouchedPlayer touched = TOUCHED_NOBODY;
    const Facing facing(root.workm);
    s32 yaws[BODIES_MAX], count = 0;
    for (s32 i = 0; i < contactCount && contacts[i].key && count < BODIES_MAX; i++) {
        const u16 kind = contacts[i].parts.kind;
        if (kind != WORLD_COLLISION_KIND_PLAYER && kind != WORLD_COLLISION_KIND_ENEMY) {
            continue;
        }
        touched = std::max(touched, _touchedPlayer(contacts[i]));
        yaws[count++] = facing.yawTo(contacts[i].point);
    }
    // The directions were measured in the room, but the root moves in its parent's frame; this
    // turn leads from one to the other.
    const s32 turn = ratan2(-root.coord.m[2][0], root.coord.m[2][2]) - facing.yaw();
    for (s32 i = 0; i < count; i++) {
        bool isOpposed = false;
        for (s32 j = 0; j < count; j++) {
            // Any other body more than a quarter turn away cancels this one. With directions 0,
            // 600 and 1500 the first and last cancel each other, and only the middle one pushes.
            isOpposed |= std::abs(yawDifference(yaws[i], yaws[j])) > QUARTER_TURN;
        }
        if (!isOpposed) {
            root.coord.t[0] += rsin(yaws[i] + turn) * -ASIDE >> 12;
            root.coord.t[2] += rcos(yaws[i] + turn) * -ASIDE >> 12;
            root.composeStamp = 0;
        }
    }
    return touched;
}

const WorldCollisionContact* findAttack(const WorldCollisionContact* contacts, s32 contactCount) {
    for (s32 i = 0; i < contactCount && contacts[i].key; i++) {
        if (contacts[i].parts.kind == WORLD_COLLISION_KIND_PLAYER_ATTACK) {
            return &contacts[i];
        }
    }
    return nullptr;
}

// Reads the composed matrix, which must be up to date. Above 0 is what hitAnchorFor() takes as the
// right side.
s32 contactTurn(const GfxCoord& root, const WorldCollisionContact& contact) {
    const MATRIX& place = root.workm;
    const s32 yaw = ratan2(contact.point.vx - place.t[0], contact.point.vz - place.t[2]);
    return yawDifference(headingOf(place), yaw);
}

const HitAnchor& hitAnchorFor(const HitAnchors& anchors, s32 turn) {
    // Drawn before any choice, so that each call takes exactly one number whichever side was hit.
    const s32 random = randomNext();
    if (std::abs(turn) < 512) {
        return anchors.front[random & 3];
    }
    // A full turn is 4096, so each side spans a quarter: 511 is still front, 512 and 1536 are
    // right, 1537 is rear.
    if (std::abs(turn) <= 1536) {
        return (turn > 0 ? anchors.right : anchors.left)[random & 1];
    }
    return anchors.rear[random & 2 ? 0 : 1];
}
