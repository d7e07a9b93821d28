// What a creature touches with: its bodies with the contacts that they receive, and how it gives way.
#pragma once

#include "gameplay/collision/collision.h"
#include "gameplay/combat/combat.h"

#include <cstddef>

/// Lies in a creature's work.
template <s32 CONTACTS> struct CreatureBody {
    WorldCollisionBody body;
    WorldCollisionContact contacts[CONTACTS];
};
template <s32 CONTACTS> struct CreatureCapsule : CreatureBody<CONTACTS> { WorldCollisionCapsule shape; };

/// A sphere on one of the model's frames. What has no model has frame 0 alone.
struct BodySpec {
    WorldCollisionListId list;
    s32 frame;
    SVECTOR pos; // in that frame
    u16 radius;
    s32 key;                    // what others read when they touch it
    const DamageAttack* attack; // or the blow that it deals
    u16 flags;                  // WorldCollisionBodyFlags
};
struct CapsuleSpec {
    WorldCollisionListId list;
    s32 frame;
    SVECTOR ends[2];
    s16 radii[2];
    s32 key;
    u16 flags;
};

void creatureLinkBody(const Task* task, WorldCollisionBody& body, WorldCollisionContact* contacts,
                      s32 contactCount, const BodySpec& shape);
template <s32 CONTACTS> void linkBody(const Task* task, CreatureBody<CONTACTS>& body, const BodySpec& shape) {
    creatureLinkBody(task, body.body, body.contacts, CONTACTS, shape);
}
void creatureLinkCapsule(const Task* task, WorldCollisionBody& body, WorldCollisionCapsule& shape,
                         WorldCollisionContact* contacts, s32 contactCount, const CapsuleSpec& traits);
template <s32 CONTACTS>
void linkCapsule(const Task* task, CreatureCapsule<CONTACTS>& capsule, const CapsuleSpec& traits) {
    creatureLinkCapsule(task, capsule.body, capsule.shape, capsule.contacts, CONTACTS, traits);
}
/// Unlinks all bodies that lie in a piece of memory, however they were linked.
void unlinkBodiesIn(const void* memory, size_t bytes);

/// Whether it meets other bodies. A strike or a sensor is on only when it may find somebody.
inline void setBodyOn(WorldCollisionBody& body, bool isOn) {
    body.flags = static_cast<u16>(isOn ? body.flags | WORLD_COLLISION_BODY_PAIR_ENABLED
                                       : body.flags & ~WORLD_COLLISION_BODY_PAIR_ENABLED);
}
/// Whether it meets walls and floor.
inline void setGridOn(WorldCollisionBody& body, bool isOn) {
    constexpr u32 GRID = WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_FLOOR_QUERY;
    body.flags = static_cast<u16>(isOn ? body.flags | GRID : body.flags & ~GRID);
}
template <s32 CONTACTS> bool touchesAnything(const CreatureBody<CONTACTS>& body) {
    return worldCollisionFindContactIndex(body.contacts, 0) != 0;
}

/// Lets a blow strike with a row of the creature's attacks.
void setBlowOn(WorldCollisionBody& blow, const DamageAttack* attacks, s32 row);
/// Lets a blow land once: true when it has, and it is off then.
template <s32 CONTACTS> bool landsOnce(CreatureBody<CONTACTS>& blow) {
    if (!touchesAnything(blow)) {
        return false;
    }
    setBodyOn(blow.body, false);
    worldCollisionClearContacts(blow.contacts);
    return true;
}

struct GroundTouch {
    bool floor, wall;
    bool isPushed; // sideways
    bool isStuck;  // between walls that face each other
};
/// Moves a creature out of walls and floor, in whole units. Between walls that face each other it gets no
/// nearer to either. Tells what it touched.
GroundTouch creatureSettleOnGrid(GfxCoord& root, WorldCollisionContact* contacts, s32 contactCount,
                                 const VECTOR3& previousPosition);
template <s32 CONTACTS>
GroundTouch settleOnGrid(GfxCoord& root, CreatureBody<CONTACTS>& grid, const VECTOR3& previousPosition) {
    return creatureSettleOnGrid(root, grid.contacts, CONTACTS, previousPosition);
}

/// As settleOnGrid(), for another of its bodies and on the level alone. The contacts stay: hits are read from
/// them. Does nothing while the body's grid is off. Tells whether the creature is stuck.
bool creatureKeepOffWalls(GfxCoord& root, const WorldCollisionBody& body, s32 contactCount,
                          const VECTOR3& previousPosition);
template <s32 CONTACTS>
bool keepOffWalls(GfxCoord& root, const CreatureBody<CONTACTS>& body, const VECTOR3& previousPosition) {
    return creatureKeepOffWalls(root, body.body, CONTACTS, previousPosition);
}

/// Moves a creature sideways out of the player or creature that overlaps `middle` deepest; the others don't
/// count.
void creaturePushApart(GfxCoord& root, const GfxCoord& middle, const WorldCollisionContact* contacts,
                       s32 contactCount, bool givesWayToPlayers);
template <s32 CONTACTS> void pushApart(GfxCoord& root, const CreatureBody<CONTACTS>& body) {
    creaturePushApart(root, root, body.contacts, CONTACTS, true);
}
/// As pushApart(), for a creature that players can't push.
template <s32 CONTACTS>
void pushOffCreatures(GfxCoord& root, const GfxCoord& middle, const CreatureBody<CONTACTS>& body) {
    creaturePushApart(root, middle, body.contacts, CONTACTS, false);
}
