// The frame's collision: the player moves, everybody meets the room's mesh, then each other.
#include "gameplay/collision/collision.h"

#include "gameplay/collision/geometry.h"
#include "gameplay/heroine/game_actor.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"

#include <cmath>
#include <cstring>

namespace {

using namespace collision;

// What one side of a pair is to receive, gathered before it is known whether the receiver has room
// for it.
struct WorldCollisionPairContact {
    SVECTOR point;
    decltype(WorldCollisionContact::response) response;
    s16 distance;
};

struct WorldCollisionPairRule {
    u16 handlerIndex;
    u16 swapBodies;
};

// Bodies of other kinds hold no contacts. Null lets the recorder and `_find` pass over them.
WorldCollisionContact* _contactsOf(const WorldCollisionBody& body) {
    switch (body.flags & WORLD_COLLISION_BODY_KIND_MASK) {
    case WORLD_COLLISION_BODY_SPHERE:
        return body.context.contacts;
    case WORLD_COLLISION_BODY_CAPSULE:
        return body.context.capsule->contacts;
    case WORLD_COLLISION_BODY_MOTION_SPHERE:
        return body.context.motion->contacts;
    default:
        return nullptr;
    }
}

// An entry is tested before its last flag is looked at, so the final one counts too. Null contacts
// give null.
template <typename Test> WorldCollisionContact* _find(WorldCollisionContact* contacts, Test test) {
    for (WorldCollisionContact* contact = contacts; contact; contact++) {
        if (test(*contact)) {
            return contact;
        }
        if (contact->flags & WORLD_COLLISION_CONTACT_LAST) {
            break;
        }
    }
    return nullptr;
}

/// What a single contact left on the body that it names goes with it. False when that body has none.
bool _dropReciprocal(const WorldCollisionBody& receiver, const WorldCollisionContact& contact) {
    // Only a capsule's contact with another body has something to take back. The kind is checked
    // before `response.body` is used, because for the mesh the same storage holds a direction.
    const bool namesBody =
        (receiver.flags & WORLD_COLLISION_BODY_KIND_MASK) == WORLD_COLLISION_BODY_CAPSULE &&
        contact.flags & WORLD_COLLISION_CONTACT_USED && contact.parts.kind != WORLD_COLLISION_KIND_GRID &&
        contact.response.body;
    if (!namesBody) {
        return true;
    }
    WorldCollisionContact* const left =
        _find(_contactsOf(*contact.response.body),
              [&receiver](const WorldCollisionContact& other) { return other.key == receiver.key; });
    if (!left) {
        return false;
    }
    // The last flag belongs to the place in the array and not to the contact. If it went, a walk
    // would run on past the end.
    const u16 last = left->flags & WORLD_COLLISION_CONTACT_LAST;
    *left = {};
    left->flags = last;
    return true;
}

// Writes what `receiver` learns of `contacted`. A body with key 0 is not recorded, and neither is
// a contact for which no entry is free.
void _worldCollisionRecordPairContact(const WorldCollisionBody& receiver, const WorldCollisionBody& contacted,
                                      const WorldCollisionPairContact& pair) {
    WorldCollisionContact* contact = _contactsOf(receiver);
    if (contacted.key == 0 || !contact) {
        return;
    }
    // A single contact is overwritten in its first entry, so its trace on the other body has to go
    // first. If that trace cannot be found, the old contact stays and the new one is dropped.
    if (!(receiver.flags & WORLD_COLLISION_BODY_SINGLE_CONTACT)) {
        contact = _find(contact, [](const WorldCollisionContact& other) {
            return !(other.flags & WORLD_COLLISION_CONTACT_USED);
        });
        if (!contact) {
            return;
        }
    } else if (!_dropReciprocal(receiver, *contact)) {
        return;
    }
    // The OR keeps the last flag, and the receiver's own contact flags are copied along.
    contact->flags |= WORLD_COLLISION_CONTACT_USED | (receiver.flags & WORLD_COLLISION_BODY_CONTACT_FLAGS);
    contact->distance = pair.distance;
    contact->key = contacted.key;
    contact->point = pair.point;
    contact->response = pair.response;
}

s32 worldCollisionPairNop(const WorldCollisionBody&, const WorldCollisionBody&) {
    return 0;
}

s32 _worldCollisionCollideSpherePair(const WorldCollisionBody& first, const WorldCollisionBody& second) {
    VECTOR p1, p2;
    worldCollisionGetBodyComposedPosition(&first, &p1);
    worldCollisionGetBodyComposedPosition(&second, &p2);
    const s32 reach = first.radius + second.radius;
    const VECTOR apart = p1 - p2;
    // Differences in x or z that do not fit 16 bits are refused: 40000 would come back as -25536.
    if (apart.vx != static_cast<s16>(apart.vx) || apart.vz != static_cast<s16>(apart.vz) ||
        squaredLength(apart) >= s64{reach} * reach) {
        return 0;
    }
    // The distance handed on is the sum of the radii, not the overlap: 300 and 200 give 500
    // however deep the spheres are in each other. Each side gets the other's centre as the point.
    const s16 distance = static_cast<s16>(reach);
    _worldCollisionRecordPairContact(first, second, {narrow(p2), {.whole = 0}, distance});
    _worldCollisionRecordPairContact(second, first, {narrow(p1), {.whole = 0}, distance});
    return 1;
}

s32 _worldCollisionCollideSphereCapsulePair(const WorldCollisionBody& sphere,
                                            const WorldCollisionBody& body) {
    const WorldCollisionCapsule& capsule = *body.context.capsule;
    VECTOR centre, end0, end1;
    SVECTOR axis;
    worldCollisionGetBodyComposedPosition(&sphere, &centre);
    worldCollisionPlaceCapsuleSegment(&body, &end0, &end1, &axis, 0);

    // The sphere counts from its radius before end 1 to its radius beyond end 0.
    const VECTOR margin = along(axis, sphere.radius);
    // Counted from the sphere's radius before end 1: with radius 50 and a centre 100 past end 1 it
    // is 150. Below 1 the sphere has not reached that end yet.
    const s64 t = dot(axis, centre + margin - end1) >> 12;
    if (dot(axis, centre - end0 - margin) > 0 || t < 1) {
        return 0;
    }
    const bool isCone = capsule.end0Radius != capsule.end1Radius;
    VECTOR nearest = end1 + along(axis, t);
    s64 radius = capsule.end1Radius;
    if (isCone) {
        // The cone keeps its shape when a contact has shortened it.
        const VECTOR fullEnd0 = toView(body.coord->workm, wide(body.pos) + wide(capsule.ends[0]));
        // A length of 0 would break the division below, so then the radius of end 1 is kept.
        const s64 length = std::llround(std::sqrt(static_cast<double>(squaredLength(fullEnd0 - end1))));
        // The radius grows evenly along the axis: from 100 at end 1 to 200 at end 0 over a length
        // of 1000, `t` 500 gives 150.
        radius += length ? (capsule.end0Radius - capsule.end1Radius) * t / length : 0;
    } else {
        // Takes the shift by the sphere's radius out again, so that the point is level with the
        // sphere's centre.
        nearest = nearest - margin;
    }
    const s64 reach = radius + sphere.radius;
    if (squaredLength(nearest - centre) >= reach * reach) {
        return 0;
    }
    WorldCollisionPairContact pair = {narrow(isCone ? centre : nearest), {.whole = 0}, 0};
    if (body.flags & WORLD_COLLISION_BODY_SINGLE_CONTACT) {
        // Names the sphere, so that a later contact of this capsule can find and clear what is
        // recorded on the sphere below. `_dropReciprocal` reads it.
        pair.response.body = const_cast<WorldCollisionBody*>(&sphere);
    }
    // The capsule goes first, since a single contact takes back what an earlier one left on the sphere.
    _worldCollisionRecordPairContact(body, sphere, pair);
    _worldCollisionRecordPairContact(sphere, body, {narrow(end1), {.direction = axis}, 0});
    return 1;
}

using PairHandler = s32 (*)(const WorldCollisionBody&, const WorldCollisionBody&);
// The rules refer to these by index, so their order matters. An entry that does nothing stands for
// a pairing that is not tested.
constexpr PairHandler gWorldCollisionPairHandlers[] = {
    worldCollisionPairNop, _worldCollisionCollideSpherePair,
    worldCollisionPairNop, _worldCollisionCollideSphereCapsulePair,
    worldCollisionPairNop,
};

/// By the kinds of the first and the second body.
constexpr WorldCollisionPairRule gWorldCollisionPairRules[4][4] = {
    {{1, 0}, {2, 0}, {3, 0}, {1, 0}},
    {{2, 1}, {0, 0}, {4, 1}, {2, 1}},
    {{3, 1}, {4, 0}, {0, 0}, {3, 1}},
    {{1, 0}, {2, 0}, {3, 0}, {1, 0}},
};

void _collidePair(const WorldCollisionBody& first, const WorldCollisionBody& second) {
    const u32 kind1 = first.flags & WORLD_COLLISION_BODY_KIND_MASK;
    const u32 kind2 = second.flags & WORLD_COLLISION_BODY_KIND_MASK;
    // Kinds count from 1. The subtraction is unsigned, so kind 0 wraps to a huge number and one
    // comparison refuses both 0 and anything above 4.
    if (kind1 - 1 >= 4 || kind2 - 1 >= 4) {
        return;
    }
    const WorldCollisionPairRule rule = gWorldCollisionPairRules[kind1 - 1][kind2 - 1];
    const PairHandler handler = gWorldCollisionPairHandlers[rule.handlerIndex];
    // A handler expects its bodies in a fixed order, the sphere before the capsule, so the rule
    // swaps them when they arrive the other way round.
    rule.swapBodies ? handler(second, first) : handler(first, second);
}

void _collideWithList(const WorldCollisionBody& body, const WorldCollisionBody* others) {
    if (!(body.flags & WORLD_COLLISION_BODY_PAIR_ENABLED)) {
        return;
    }
    for (; others; others = others->next) {
        if (others->flags & WORLD_COLLISION_BODY_PAIR_ENABLED) {
            _collidePair(body, *others);
        }
    }
}

// Starts each body at its successor, so no body meets itself and no pair is met twice: a, b, c
// gives ab, ac and bc.
void _collideWithin(const WorldCollisionBody* list) {
    for (; list; list = list->next) {
        _collideWithList(*list, list->next);
    }
}

// Holds the addresses of the heads, not their values, so a list that has been relinked since is
// still found.
WorldCollisionBody* const* const _gMeshLists[] = {
    &gWorldCollisionPlayerBodyListHead, &gWorldCollisionPlayerAttackListHead,
    &gWorldCollisionEnemyBodyListHead,  &gWorldCollisionEnemyAttackListHead,
    &gWorldCollisionPropListHead,       &gWorldCollisionGridOnlyListHead,
    &gWorldCollisionBlastListHead,
};

/// The camera of the last pass.
MATRIX _gView;

/// After a change of camera, what nobody has composed since still has its place before the old one.
void _composeForNewView() {
    actorRenderComposeCoord(&gGfxViewCoord);
    // While the camera stays put, the composed places still fit and nothing needs to be done.
    if (memcmp(&_gView, &gGfxViewCoord.workm, sizeof(_gView)) == 0) {
        return;
    }
    _gView = gGfxViewCoord.workm;
    const auto composeList = [](const WorldCollisionBody* body) {
        constexpr u32 STAMP_MASK = 0x7FFFFFFF;
        for (; body; body = body->next) {
            // The top bit is left out on both sides, so that only the count is compared.
            const u32 stamp = body->coord->composeStamp & STAMP_MASK;
            // The cut itself has asked for most frames anew by a 0. Those without a parent are their owners'.
            if (stamp ? stamp < (gGfxViewCoord.composeStamp & STAMP_MASK) : body->coord->parent != nullptr) {
                actorRenderComposeCoord(body->coord);
            }
        }
    };
    for (WorldCollisionBody* const* const head : _gMeshLists) {
        composeList(*head);
    }
    // This list does not meet the mesh, but the player's attacks are tested against it later in
    // the pass, so it needs places in the new view as well.
    composeList(gWorldCollisionBodyList6Head);
}

} // namespace

void worldCollisionCollideBodyListGrid(WorldCollisionBody* list) {
    // Without an active grid there is no mesh to meet, and the bodies keep their contacts as they
    // are.
    if (!gWorldCollisionActiveGrid) {
        return;
    }
    for (WorldCollisionBody* body = list; body; body = body->next) {
        if (!(body->flags & WORLD_COLLISION_BODY_GRID_ENABLED)) {
            continue;
        }
        switch (body->flags & WORLD_COLLISION_BODY_KIND_MASK) {
        case WORLD_COLLISION_BODY_SPHERE:
            worldCollisionCollideSphereGrid(body);
            break;
        case WORLD_COLLISION_BODY_CAPSULE:
            worldCollisionCollideCapsuleGrid(body);
            break;
        case WORLD_COLLISION_BODY_MOTION_SPHERE:
            // The floor is an extra question for motion spheres that ask for it, put before the
            // walls are tested.
            if (body->flags & WORLD_COLLISION_BODY_FLOOR_QUERY) {
                worldCollisionQueryMotionSphereFloor(body);
            }
            worldCollisionCollideMotionSphereGrid(body);
            break;
        }
    }
}

// Tests every body of one list against every body of the other. The lists have to be different
// ones, since a list against itself would meet each pair twice; `_collideWithin` is for that.
void worldCollisionCollideBodyLists(WorldCollisionBody* first, WorldCollisionBody* second) {
    for (; first; first = first->next) {
        _collideWithList(*first, second);
    }
}

void worldCollisionUpdateTask(Task*) {
    // With no player in the slot the whole pass is left out, for enemies and props too.
    if (!gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        return;
    }
    playerActorUpdateMove();
    // Comes after the move and before the first test, since the tests compare places in the view
    // and all of them must belong to the same camera.
    _composeForNewView();

    for (WorldCollisionBody* const* const head : _gMeshLists) {
        worldCollisionCollideBodyListGrid(*head);
    }

    WorldCollisionBody* const players = gWorldCollisionPlayerBodyListHead;
    WorldCollisionBody* const playerAttacks = gWorldCollisionPlayerAttackListHead;
    WorldCollisionBody* const enemies = gWorldCollisionEnemyBodyListHead;
    WorldCollisionBody* const enemyAttacks = gWorldCollisionEnemyAttackListHead;
    WorldCollisionBody* const props = gWorldCollisionPropListHead;
    WorldCollisionBody* const blasts = gWorldCollisionBlastListHead;
    // Only the pairings named here are tested. Enemy attacks, for instance, meet players and props
    // but not enemies, and only players and enemies are also tested among themselves.
    worldCollisionCollideBodyLists(players, enemies);
    worldCollisionCollideBodyLists(players, enemyAttacks);
    worldCollisionCollideBodyLists(players, props);
    worldCollisionCollideBodyLists(players, blasts);
    _collideWithin(players);
    worldCollisionCollideBodyLists(playerAttacks, enemies);
    worldCollisionCollideBodyLists(playerAttacks, props);
    worldCollisionCollideBodyLists(playerAttacks, gWorldCollisionBodyList6Head);
    worldCollisionCollideBodyLists(enemies, props);
    worldCollisionCollideBodyLists(enemies, blasts);
    _collideWithin(enemies);
    worldCollisionCollideBodyLists(enemyAttacks, props);
    worldCollisionCollideBodyLists(props, blasts);

    // Has to come before the scan, or it would wipe out the hits of this very frame.
    if (gWorldCollisionActionHitClearingEnabled) {
        worldCollisionClearActionHits();
    }
    constexpr u16 TOUCHES_ACTIONS = WORLD_COLLISION_BODY_PAIR_ENABLED | WORLD_COLLISION_BODY_TOUCHES_ACTIONS;
    constexpr u16 CROSSES_VIEWS = WORLD_COLLISION_BODY_PAIR_ENABLED | WORLD_COLLISION_BODY_CROSSES_VIEWS;
    // The kind is part of the mask, so only motion spheres pass that carry both flags; a player's
    // other bodies set nothing off.
    worldCollisionScanActionTriggers(players, TOUCHES_ACTIONS | WORLD_COLLISION_BODY_KIND_MASK,
                                     TOUCHES_ACTIONS | WORLD_COLLISION_BODY_MOTION_SPHERE);
    // While suppressed no new boundary hits arise. Hits from earlier passes are not removed here.
    if (!gGameSession->suppressViewTriggers) {
        worldCollisionScanViewBoundaries(players, CROSSES_VIEWS | WORLD_COLLISION_BODY_KIND_MASK,
                                         CROSSES_VIEWS | WORLD_COLLISION_BODY_MOTION_SPHERE);
    }
}
