// What a body touched, and the way out of it.
#include "gameplay/collision/collision.h"

#include "gameplay/collision/geometry.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scenes/enemy.h"

#include <cmath>
#include <cstring>
#include <iterator>

namespace {

constexpr s32 GRID_KEYS = 0xFFFF;        // from WORLD_COLLISION_CONTACT_FACE on
constexpr s32 GRID_CONTACT_TYPE = 0xF00; // of a key
// Half of 4096 squared, negated, for the product of two components on one axis. Normals of 4096
// and -4096 in x give -16777216 and count as opposed; 2896 and -2896 give -8386816 and just do
// not.
constexpr s32 OPPOSED_NORMALS = -0x800000;
constexpr s32 DELTA_PER_UNIT_NORMAL = 16; // from 4.12 to 16.16

bool _isGridContact(const WorldCollisionContact& contact) {
    return contact.flags & WORLD_COLLISION_CONTACT_USED && contact.key >= WORLD_COLLISION_CONTACT_FACE &&
           contact.key <= WORLD_COLLISION_CONTACT_FACE + GRID_KEYS;
}

/// Sums a list's contacts with the room's mesh; the sums are in 4.12.
struct GridPush {
    s32 result = WORLD_COLLISION_PUSHBACK_NO_GRID_HIT;
    s32 surfaceMask = 0;
    VECTOR wall = {};
    s32 wallCount = 0;
    // These point into the caller's contacts, which must stay in place while the sums are made.
    const SVECTOR* walls[32];

    /// Whether the contact pushes.
    bool add(const WorldCollisionContact& contact) {
        if (!_isGridContact(contact)) {
            return false;
        }
        // Noted before the suppression is looked up, so a surface that does not push still shows
        // in the mask: key 0x100003 sets bit 3.
        surfaceMask |= 1 << (contact.key & 31);
        // Leaves an OPPOSED result from an earlier wall standing.
        if (result == WORLD_COLLISION_PUSHBACK_NO_GRID_HIT) {
            result = WORLD_COLLISION_PUSHBACK_GRID_HIT;
        }
        return !gWorldCollisionSurfacePushbackSuppression[contact.key & 7];
    }

    void addWall(const WorldCollisionContact& contact) {
        const SVECTOR& normal = contact.response.direction;
        wall.vx += normal.vx * contact.distance;
        wall.vy += normal.vy * contact.distance;
        wall.vz += normal.vz * contact.distance;
        for (s32 i = 0; i < wallCount; i++) {
            if (walls[i]->vx * normal.vx < OPPOSED_NORMALS || walls[i]->vz * normal.vz < OPPOSED_NORMALS) {
                result = WORLD_COLLISION_PUSHBACK_OPPOSED;
            }
        }
        // From the 33rd wall on, a wall still pushes and is compared with the first 32, but is no
        // longer kept for later ones.
        if (wallCount < static_cast<s32>(std::size(walls))) {
            walls[wallCount++] = &normal;
        }
    }

    s32 finish(const VECTOR& push, WorldCollisionDelta* out, s32* surfaceMaskOut) const {
        // 110 units along a full normal are 450560 in 4.12 and 7208960 here, which is 110 * 65536.
        // With no pushing contact a zero vector is written.
        out->vector = {push.vx * DELTA_PER_UNIT_NORMAL, push.vy * DELTA_PER_UNIT_NORMAL,
                       push.vz * DELTA_PER_UNIT_NORMAL, 0};
        if (surfaceMaskOut) {
            *surfaceMaskOut = surfaceMask;
        }
        return result;
    }
};

} // namespace

void worldCollisionInitContacts(WorldCollisionContact* contacts, s32 count, s32) {
    if (count > 0) {
        memset(contacts, 0, static_cast<size_t>(count) * sizeof(*contacts));
        // Several functions below get no count and walk until this flag, so a list without it
        // would be read past its end.
        contacts[count - 1].flags = WORLD_COLLISION_CONTACT_LAST;
    }
}

void worldCollisionClearContacts(WorldCollisionContact* contacts) {
    for (WorldCollisionContact* contact = contacts;; contact++) {
        // Kept before the contact is wiped, since the flag marks the end of the array and not a
        // part of the contact.
        const u16 last = contact->flags & WORLD_COLLISION_CONTACT_LAST;
        if (contact->flags & WORLD_COLLISION_CONTACT_USED) {
            *contact = {};
            contact->flags = last;
        }
        if (last) {
            return;
        }
    }
}

// With key 0 the answer is just 1 if a contact is used. Otherwise it is the index plus one of the
// last match, so matches in slots 0 and 2 give 3, and 0 means none.
s32 worldCollisionFindContactIndex(const WorldCollisionContact* contacts, s32 searchKey) {
    s32 found = 0;
    for (s32 i = 0;; i++) {
        if (contacts[i].flags & WORLD_COLLISION_CONTACT_USED) {
            if (searchKey == 0) {
                return 1;
            }
            found = contacts[i].key == searchKey ? i + 1 : found;
        }
        if (contacts[i].flags & WORLD_COLLISION_CONTACT_LAST) {
            return found;
        }
    }
}

s32 worldCollisionCountContactsByKind(const WorldCollisionContact* contacts, s32 contactKind) {
    s32 count = 0;
    for (const WorldCollisionContact* contact = contacts;; contact++) {
        // The low 16 bits are dropped, so key 0x100003 counts for kind 0x100000; a kind with one
        // of those bits set matches nothing.
        count += contact->flags & WORLD_COLLISION_CONTACT_USED && (contact->key & ~0xFFFF) == contactKind;
        if (contact->flags & WORLD_COLLISION_CONTACT_LAST) {
            return count;
        }
    }
}

WorldCollisionContact* attachmentAddTargetContact(Enemy* enemy, s32 attackKey) {
    WorldCollisionContact* contact = enemy->recs;
    if (!contact) {
        return nullptr;
    }
    // Stops at the last slot even if it is used, so a full list loses its last contact to the new
    // one.
    while (contact->flags & WORLD_COLLISION_CONTACT_USED &&
           !(contact->flags & WORLD_COLLISION_CONTACT_LAST)) {
        contact++;
    }
    const u16 last = contact->flags & WORLD_COLLISION_CONTACT_LAST;
    *contact = {};
    contact->flags = last | WORLD_COLLISION_CONTACT_USED;
    contact->key = attackKey;
    gSceneCombatState.cyTargetCount++;
    return contact;
}

void worldCollisionGetBodyComposedPosition(const WorldCollisionBody* body, VECTOR* out) {
    *out = collision::toView(body->coord->workm, collision::wide(body->pos));
}

void worldCollisionCalcContactWorldOffset(const VECTOR* position, const WorldCollisionContact* contact,
                                          VECTOR* offset) {
    const double x = position->vx - contact->point.vx;
    const double y = position->vy - contact->point.vy;
    const double z = position->vz - contact->point.vz;
    const double length = std::sqrt(x * x + y * y + z * z);
    // Stretches the line from the contact point to the position up to the contact's distance: a
    // length of 50 with distance 200 gives 3, so 150 units are added. Longer lines give no push,
    // nor does a length of 0, which has no direction.
    const double factor = length > 0 && length < contact->distance ? contact->distance / length - 1 : 0;
    const auto part = [factor](double v) { return static_cast<s32>(std::lround(v * factor)); };
    const VECTOR push = {part(x), part(y), part(z), 0};
    *offset = collision::turnToFrame(gGfxViewCoord.workm, push);
}

s32 worldCollisionResolvePushback(const WorldCollisionContact* contacts, WorldCollisionDelta* out,
                                  s32 contactCount, s32* surfaceMaskOut) {
    GridPush grid;
    s32 floor = 0, floorCount = 0;
    for (s32 i = 0; i < contactCount; i++) {
        const WorldCollisionContact& contact = contacts[i];
        if (!grid.add(contact)) {
            continue;
        }
        if (contact.response.direction.vy < collision::FLOOR_NORMAL_Y) {
            floor += contact.response.direction.vy * contact.distance;
            floorCount++;
        } else {
            grid.addWall(contact);
        }
    }
    VECTOR push = grid.wall;
    // Floors are averaged and walls summed: two level floors of 100 and 50 units lift by 75, not
    // 150.
    push.vy += floorCount ? floor / floorCount : 0;
    return grid.finish(push, out, surfaceMaskOut);
}

s32 worldCollisionResolveResponsePushback(const WorldCollisionContact* contacts, WorldCollisionDelta* out,
                                          s32 contactCount, s32* surfaceMaskOut) {
    GridPush grid;
    s32 floor = 0;
    const WorldCollisionContact* edge = nullptr;
    for (s32 i = 0; i < contactCount; i++) {
        const WorldCollisionContact& contact = contacts[i];
        if (!grid.add(contact)) {
            continue;
        }
        switch (WORLD_COLLISION_CONTACT_FACE | (contact.key & GRID_CONTACT_TYPE)) {
        case WORLD_COLLISION_CONTACT_FACE:
            grid.addWall(contact);
            break;
        case WORLD_COLLISION_CONTACT_FLOOR:
            // Straight up by the whole distance whatever the slope, and a later floor replaces an
            // earlier one.
            floor = -contact.distance * ONE;
            break;
        case WORLD_COLLISION_CONTACT_EDGE:
            if (contact.response.direction.vy == 0 && (!edge || contact.distance < edge->distance)) {
                edge = &contact;
            }
            break;
        }
    }
    VECTOR push = grid.wall;
    // An edge counts only where no wall pushed, and then just the level one with the shortest
    // distance.
    if (grid.wallCount == 0 && edge) {
        push = {edge->response.direction.vx * edge->distance, 0, edge->response.direction.vz * edge->distance,
                0};
    }
    push.vy += floor;
    return grid.finish(push, out, surfaceMaskOut);
}
