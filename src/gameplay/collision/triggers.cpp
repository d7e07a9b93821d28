// What the player sets off by standing there or by crossing it, and what blocks a line of sight.
#include "gameplay/collision/collision.h"

#include "gameplay/collision/geometry.h"
#include "gameplay/collision/mesh.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/views/wanted_view.h"
#include "main/models/gfx.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "vantic/libgte.h"

// Raised by `worldCollisionReadActionHit`. While it is set, the collision pass clears old action
// hits before it scans for new ones.
s32 gWorldCollisionActionHitClearingEnabled;

namespace {

using namespace collision;

/// Flags of a trigger: what else than touching it takes.
constexpr u8 TRIGGER_KIND_MASK = 7;
constexpr u8 TRIGGER_KIND_FACING_NORMAL = 2; // to face against its own direction
constexpr u8 TRIGGER_KIND_FACING_PLACE = 4;  // to look at it

// Compared with the dot product of two vectors of length 4096, so it stands for about -0.75. It is
// negative because she faces a thing when her forward direction runs against the one compared.
constexpr s64 FACING = -0xBFFFFF;        // less than about 41 degrees off
constexpr s64 CLOSE_SQUARED = 500 * 500; // from here on no facing is asked for

// A trigger without a frame of its own stands in the room, and the view's matrix takes the room
// into the view.
const MATRIX& _frame(const WorldCollisionTrigger& trigger) {
    return (trigger.coord ? trigger.coord : &gGfxViewCoord)->workm;
}

// The vertices are stored as offsets from the origin. Triggers and occluders share this layout,
// hence the template.
template <typename Record> Polygon _quad(const Record& record) {
    VECTOR corners[4];
    for (s32 i = 0; i < 4; i++) {
        corners[i] = wide(record.origin) + wide(record.vertices[i]);
    }
    return makePolygon(corners, 4, record.normal);
}

/// Where the body is in the trigger's frame, once it is near enough to touch.
struct Approach {
    VECTOR place;
    s64 squared;
    bool isNear;
};

// The body's place comes composed into the view, so it must go back to the trigger's frame before
// it can be compared with the origin. Squares in 64 bits spare the root and do not overflow;
// exactly at reach still counts as near.
Approach _approach(const WorldCollisionBody& body, const WorldCollisionTrigger& trigger) {
    VECTOR inView;
    worldCollisionGetBodyComposedPosition(&body, &inView);
    const VECTOR place = toFrame(_frame(trigger), inView);
    const s64 squared = squaredLength(place - wide(trigger.origin));
    const s64 reach = s64{body.radius} + trigger.radius;
    return {place, squared, squared <= reach * reach};
}

/// Just behind the quadrilateral, and within it.
bool _touches(const WorldCollisionBody& body, const WorldCollisionTrigger& trigger, const VECTOR& place) {
    const Polygon quad = _quad(trigger);
    const s32 height = quad.plane.distance(place);
    // For a body of radius 300 the height must lie from -300 to -1, so -200 touches while 0 and
    // -400 do not.
    return height >= -body.radius && height < 0 && quad.contains(place, 0);
}

// The third column of a rotation is where it takes the local z axis.
SVECTOR _forward(const MATRIX& m) {
    return {m.m[0][2], m.m[1][2], m.m[2][2], 0};
}

bool _looksAt(const WorldCollisionBody& body, const WorldCollisionTrigger& trigger, const VECTOR& place) {
    // Runs from the trigger to the body and loses its height below, so the difference in height
    // does not weaken the test.
    const VECTOR from = place - wide(trigger.origin);
    const VECTOR forward = turnToFrame(_frame(trigger), wide(_forward(body.coord->workm)));
    return dot(unit({from.vx, 0, from.vz, 0}), forward) < FACING;
}

// Offers every pair of a matching body and an enabled trigger to `test`. What the test returns is
// dropped; its outcome stays in the trigger's `hit`.
template <typename Test>
void _scan(WorldCollisionBody* bodies, s32 mask, s32 match, WorldCollisionTrigger* triggers, Test test) {
    for (WorldCollisionBody* body = bodies; body; body = body->next) {
        if ((body->flags & mask) != match) {
            continue;
        }
        for (WorldCollisionTrigger* trigger = triggers; trigger; trigger = trigger->next) {
            if (trigger->flags & WORLD_COLLISION_TRIGGER_ENABLED) {
                test(body, trigger);
            }
        }
    }
}

} // namespace

void worldCollisionScanActionTriggers(WorldCollisionBody* list, s32 flagsMask, u16 flagsMatch) {
    _scan(list, flagsMask, flagsMatch, gWorldCollisionActionTriggerListHead,
          worldCollisionTestActionTriggerSphere);
}

void worldCollisionScanViewBoundaries(WorldCollisionBody* list, s32 flagsMask, s32 flagsMatch) {
    // Without a player there is no previous position to tell the direction of crossing.
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (!player || !player->work) {
        return;
    }
    const VECTOR3& previous = gameActorOf(player)->previousPosition;
    const VECTOR root = {previous.vx, previous.vy, previous.vz, 0};
    _scan(list, flagsMask, flagsMatch, gWorldCollisionViewBoundaryListHead,
          [&root](WorldCollisionBody* body, WorldCollisionTrigger* trigger) {
              worldCollisionTestViewBoundarySphere(body, trigger, &root);
          });
}

s32 worldCollisionTestActionTriggerSphere(WorldCollisionBody* body, WorldCollisionTrigger* trigger) {
    const Approach approach = _approach(*body, *trigger);
    if (!approach.isNear) {
        return 0;
    }
    const u8 kind = trigger->flags & TRIGGER_KIND_MASK;
    // This close neither facing nor the quadrilateral matters: 200 above and 400 beside the origin
    // gives 200000, below 250000.
    if (kind == TRIGGER_KIND_FACING_PLACE && approach.squared < CLOSE_SQUARED) {
        trigger->hit = 1;
        return 1;
    }
    // For the normal kind the body's own matrix `coord->coord` is used, not the one composed into
    // the view, so the camera has no part in that comparison.
    if ((kind == TRIGGER_KIND_FACING_PLACE && !_looksAt(*body, *trigger, approach.place)) ||
        (kind == TRIGGER_KIND_FACING_NORMAL &&
         dot(trigger->facingNormal, _forward(body->coord->coord)) >= FACING) ||
        !_touches(*body, *trigger, approach.place)) {
        return 0;
    }
    trigger->hit = 1;
    return 1;
}

// Crossing counts only against the boundary's normal, and standing still gives no hit. The hit
// stays until `worldCollisionConsumeViewBoundaryHits` takes it.
s32 worldCollisionTestViewBoundarySphere(WorldCollisionBody* body, WorldCollisionTrigger* trigger,
                                         const VECTOR* previousRootPosition) {
    const s32* const root = body->coord->coord.t;
    const SVECTOR movement = unit(VECTOR{root[0], root[1], root[2], 0} - *previousRootPosition);
    if (dot(movement, trigger->normal) >= 0) {
        return 0;
    }
    const Approach approach = _approach(*body, *trigger);
    if (!approach.isNear || !_touches(*body, *trigger, approach.place)) {
        return 0;
    }
    trigger->hit = 1;
    return 1;
}

void worldCollisionClearActionHits() {
    for (WorldCollisionTrigger* trigger = gWorldCollisionActionTriggerListHead; trigger;
         trigger = trigger->next) {
        trigger->hit = 0;
    }
}

// Reports the first hit in list order. The outputs are untouched when there is none, and `hit`
// itself stays set until the next pass clears it.
s32 worldCollisionReadActionHit(s16* controlOut, u8* parameter0Out, u8* parameter1Out) {
    for (const WorldCollisionTrigger* trigger = gWorldCollisionActionTriggerListHead; trigger;
         trigger = trigger->next) {
        if (trigger->hit) {
            *controlOut = static_cast<s16>(trigger->control);
            *parameter0Out = trigger->parameter0;
            *parameter1Out = trigger->parameter1;
            // From now on a hit means that she stands there in this frame.
            gWorldCollisionActionHitClearingEnabled = 1;
            return 1;
        }
    }
    return 0;
}

void worldCollisionConsumeViewBoundaryHits() {
    for (WorldCollisionTrigger* trigger = gWorldCollisionViewBoundaryListHead; trigger;
         trigger = trigger->next) {
        if (!trigger->hit) {
            continue;
        }
        // Cleared before the view is compared, so a boundary of another view cannot take effect
        // later.
        trigger->hit = 0;
        // If several boundaries of the current view were hit, the last in the list decides.
        if (gGameSession->location.view == trigger->parameter0) {
            wantedView() = trigger->parameter1;
        }
    }
}

// Carries the wanted view along for a move that may jump over boundaries without touching them. It
// checks the whole way, raised 300 units above the feet, instead of one place.
void worldCollisionFollowAcrossViews(const VECTOR3& from, const VECTOR3& to) {
    constexpr s32 MIDDLE = 300, MOST = 4; // above her feet; boundaries on one way
    if (gGameSession->suppressViewTriggers || (from.vx == to.vx && from.vz == to.vz)) {
        return;
    }
    const Segment way =
        makeSegment({to.vx, to.vy - MIDDLE, to.vz, 0}, {from.vx, from.vy - MIDDLE, from.vz, 0});
    // A reference, so each boundary crossed changes the wanted view at once, and the next round
    // looks for boundaries that lead out of the new view.
    u8& view = wantedView();
    // The limit ends the search when two boundaries lead back to each other.
    for (s32 crossed = 0; crossed != MOST; crossed++) {
        const WorldCollisionTrigger* trigger = gWorldCollisionViewBoundaryListHead;
        VECTOR place;
        while (trigger && !(trigger->flags & WORLD_COLLISION_TRIGGER_ENABLED && trigger->parameter0 == view &&
                            crosses(_quad(*trigger), way, 0, &place))) {
            trigger = trigger->next;
        }
        if (!trigger) {
            return;
        }
        view = trigger->parameter1;
    }
}

// Takes both ends in view coordinates. The direction is worked out once here and shared by all
// occluders.
s32 worldCollisionSegmentOccluded(const SVECTOR* start, const SVECTOR* end) {
    const VECTOR direction = wide(unit(wide(*end) - wide(*start)));
    for (const WorldCollisionOccluder* occluder = gWorldCollisionOccluderListHead; occluder;
         occluder = occluder->next) {
        if (occluder->flags & WORLD_COLLISION_TRIGGER_ENABLED &&
            worldCollisionTestOccluderSegment(occluder, start, end, &direction)) {
            return 1;
        }
    }
    return 0;
}

s32 worldCollisionTestOccluderSegment(const WorldCollisionOccluder* occluder, const SVECTOR* start,
                                      const SVECTOR* end, const VECTOR* direction) {
    const MATRIX& frame = gGfxViewCoord.workm;
    const SVECTOR heading = narrow(turnToFrame(frame, *direction));
    const s64 slope = dot(occluder->normal, heading);
    // Sight is blocked only when it runs along the occluder's normal. The limit also leaves out
    // lines almost parallel to it and keeps the divisor below above 0.
    if (slope < ONE) {
        return 0;
    }
    const VECTOR from = toFrame(frame, wide(*start)), to = toFrame(frame, wide(*end));
    const Polygon quad = _quad(*occluder);
    // Negative when the plane lies ahead: from z -800 straight toward a wall at z 500 it is -1300,
    // and subtracting that along the heading moves forward to 500.
    const s64 t = (dot(quad.plane.normal, from) - quad.plane.offset) * ONE / slope;
    if (t == 0) {
        return 0;
    }
    const VECTOR crossing = from - along(heading, t);
    const VECTOR a = crossing - from, b = crossing - to;
    // Below 0 when the two ends lie on opposite sides of the crossing. If the line stops at z 400
    // before a wall at 500, the z parts are 1300 and 100, the product is positive and nothing is
    // blocked.
    const s64 between = s64{a.vx} * b.vx + s64{a.vy} * b.vy + s64{a.vz} * b.vz;
    return between < 0 && quad.contains(crossing, 0);
}

void gfxBuildDirectionRotation(const VECTOR* direction, MATRIX* out, s32 roll) {
    const SVECTOR ahead = unit(*direction);
    const s32 yaw = ratan2(ahead.vx, ahead.vz);
    // The horizontal length, found by projecting onto the yaw instead of taking a root.
    const s32 level = (ahead.vx * rsin(yaw) + ahead.vz * rcos(yaw)) >> 12;
    const s32 pitch = ratan2(ahead.vy, level);
    gfxRotMatrixY(out, yaw, 1);
    gfxRotMatrixX(out, -pitch, 0);
    // Roll comes last and turns about the aimed axis, so the third column still is the direction.
    gfxRotMatrixZ(out, roll, 0);
}
