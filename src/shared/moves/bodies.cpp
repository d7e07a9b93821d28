// Links a creature's bodies, and moves it out of what they touch.
#include "shared/moves/bodies.h"

#include "gameplay/collision/geometry.h"
#include "gameplay/combat/damage.h"
#include "main/models/model_object.h"
#include "main/models/tmd.h"
#include "main/tasks/task_types.h"
#include "shared/moves/give_way.h"
#include "shared/moves/steering.h"

namespace {

// Holds the addresses of the heads, since the heads change as bodies come and go. unlinkBodiesIn()
// finds a body only if its list stands here.
WorldCollisionBody** const _gBodyLists[] = {
    &gWorldCollisionPlayerBodyListHead, &gWorldCollisionPlayerAttackListHead,
    &gWorldCollisionEnemyBodyListHead,  &gWorldCollisionEnemyAttackListHead,
    &gWorldCollisionPropListHead,       &gWorldCollisionBodyList6Head,
    &gWorldCollisionGridOnlyListHead,   &gWorldCollisionBlastListHead};

// Any frame but 0 is looked up in the model's coords without a check, so the task must have a
// model with that many.
GfxCoord* _frameOf(const Task* task, s32 frame) {
    return frame ? &task->extra.tmd->coords[frame] : modelObjectFrameOf(task);
}

/// How far the other one reaches beyond the middle.
s32 _overlap(const GfxCoord& middle, const WorldCollisionContact& contact) {
    const SVECTOR& point = contact.point;
    return contact.distance - distanceBetween(placeOf(middle.workm), {point.vx, point.vy, point.vz});
}

// Moves by the whole units of the push, height included, and leaves the contacts as they are for
// the callers to read.
GroundTouch _leaveGrid(GfxCoord& root, const WorldCollisionContact* contacts, s32 contactCount,
                       const VECTOR3& previousPosition) {
    WorldCollisionDelta push = {};
    const s32 result = worldCollisionResolvePushback(contacts, &push, contactCount, nullptr);
    if (result != WORLD_COLLISION_PUSHBACK_NO_GRID_HIT) {
        moveBy(root.coord, push.fixed.vx.parts.whole, push.fixed.vy.parts.whole, push.fixed.vz.parts.whole);
    }
    // Opposed pushes can't free it, so its place is worked out again from where it was before and
    // where the push has just put it. The move above must therefore come first.
    if (result == WORLD_COLLISION_PUSHBACK_OPPOSED) {
        placeAt(root.coord,
                creatureStayBetween(contacts, contactCount, previousPosition, placeOf(root.coord)));
    }
    root.composeStamp = 0;
    // Judged by the full value with its fraction: a push of less than one unit counts although it
    // may move nothing. A push straight up or down doesn't count.
    return {.isPushed = push.fixed.vx.value || push.fixed.vz.value,
            .isStuck = result == WORLD_COLLISION_PUSHBACK_OPPOSED};
}

} // namespace

// The body keeps pointers to the contacts and the frame, so both must last as long as it is
// linked. An attack takes precedence over the key and starts with row 0; setBlowOn() chooses
// another row later.
void creatureLinkBody(const Task* task, WorldCollisionBody& body, WorldCollisionContact* contacts,
                      s32 contactCount, const BodySpec& shape) {
    worldCollisionInitContacts(contacts, contactCount, 0);
    body.coord = _frameOf(task, shape.frame);
    body.context.contacts = contacts;
    body.pos = shape.pos;
    body.key = shape.attack ? damagePackAttackKey(shape.attack, 0) : shape.key;
    body.radius = shape.radius;
    body.flags = WORLD_COLLISION_BODY_SPHERE;
    worldCollisionLinkBody(shape.list, &body);
    // Added to the flags, not assigned, so that the sphere's flag and whatever linking has set
    // remain.
    body.flags |= shape.flags;
}

void creatureLinkCapsule(const Task* task, WorldCollisionBody& body, WorldCollisionCapsule& shape,
                         WorldCollisionContact* contacts, s32 contactCount, const CapsuleSpec& traits) {
    worldCollisionInitContacts(contacts, contactCount, 0);
    shape = {.ends = {traits.ends[0], traits.ends[1]},
             .end0Radius = traits.radii[0],
             .end1Radius = traits.radii[1],
             .contacts = contacts};
    body.coord = _frameOf(task, traits.frame);
    // A capsule's contacts hang on its shape, not on the context as a sphere's do. Functions that
    // read body.context.contacts, such as creatureKeepOffWalls(), therefore need a sphere.
    body.context.capsule = &shape;
    body.key = traits.key;
    body.flags = WORLD_COLLISION_BODY_CAPSULE;
    worldCollisionLinkBody(traits.list, &body);
    body.flags |= traits.flags;
}

// To be called before the memory is given back, or the lists would still lead into it. A body
// counts by its own address, from the first byte up to but not including the end.
void unlinkBodiesIn(const void* memory, size_t bytes) {
    const char* const begin = static_cast<const char*>(memory);
    for (WorldCollisionBody* const* const head : _gBodyLists) {
        for (WorldCollisionBody* body = *head; body;) {
            // Read before unlinking, which may change the body's links.
            WorldCollisionBody* const next = body->next;
            const char* const address = reinterpret_cast<const char*>(body);
            if (address >= begin && address < begin + bytes) {
                worldCollisionUnlinkBody(body);
            }
            body = next;
        }
    }
}

// The blow stays on until landsOnce() or setBodyOn() turns it off.
void setBlowOn(WorldCollisionBody& blow, const DamageAttack* attacks, s32 row) {
    blow.key = damagePackAttackKey(attacks, row);
    setBodyOn(blow, true);
}

GroundTouch creatureSettleOnGrid(GfxCoord& root, WorldCollisionContact* contacts, s32 contactCount,
                                 const VECTOR3& previousPosition) {
    GroundTouch touch = _leaveGrid(root, contacts, contactCount, previousPosition);
    for (const WorldCollisionContact* contact = contacts; contact < contacts + contactCount; contact++) {
        if (contact->parts.kind == WORLD_COLLISION_KIND_GRID) {
            // Upwards is negative, so whatever isn't floor counts as wall, ceilings too. One call
            // can report both.
            const bool isFloor = contact->response.direction.vy < collision::FLOOR_NORMAL_Y;
            (isFloor ? touch.floor : touch.wall) = true;
        }
    }
    // Cleared last, as the loop above still reads them. Whoever needs hits from these contacts
    // must read them before this call.
    worldCollisionClearContacts(contacts);
    return touch;
}

bool creatureKeepOffWalls(GfxCoord& root, const WorldCollisionBody& body, s32 contactCount,
                          const VECTOR3& previousPosition) {
    if (!(body.flags & WORLD_COLLISION_BODY_GRID_ENABLED)) {
        return false;
    }
    // _leaveGrid() also moves it up or down, so the height is kept here and put back afterwards.
    const s32 height = root.coord.t[1];
    const bool isStuck = _leaveGrid(root, body.context.contacts, contactCount, previousPosition).isStuck;
    root.coord.t[1] = height;
    return isStuck;
}

void creaturePushApart(GfxCoord& root, const GfxCoord& middle, const WorldCollisionContact* contacts,
                       s32 contactCount, bool givesWayToPlayers) {
    const WorldCollisionContact* deepest = nullptr;
    s32 deepestOverlap = 0;
    for (const WorldCollisionContact* contact = contacts; contact < contacts + contactCount; contact++) {
        const u16 kind = contact->parts.kind;
        const bool counts =
            kind == WORLD_COLLISION_KIND_ENEMY || (givesWayToPlayers && kind == WORLD_COLLISION_KIND_PLAYER);
        const s32 overlap = counts ? _overlap(middle, *contact) : 0;
        // Starting from 0 leaves out those that don't overlap, and of two equals the first stays.
        // With overlaps of 40 and 90 only the second pushes.
        if (overlap > deepestOverlap) {
            deepestOverlap = overlap;
            deepest = contact;
        }
    }
    if (deepest) {
        const VECTOR place = {middle.workm.t[0], middle.workm.t[1], middle.workm.t[2], 0};
        VECTOR push;
        // The push is measured from the middle but moves the root; its height is dropped.
        worldCollisionCalcContactWorldOffset(&place, deepest, &push);
        root.coord.t[0] += push.vx;
        root.coord.t[2] += push.vz;
        root.composeStamp = 0;
    }
}
