// The lists of what can collide in a room. Bodies, triggers and occluders lie in their owners' records; a
// link appends one at the end, since pairs are tested in the order of their lists.
#include "gameplay/collision/collision.h"

#include <iterator>

WorldCollisionBody* gWorldCollisionPlayerBodyListHead;
WorldCollisionBody* gWorldCollisionPlayerAttackListHead;
WorldCollisionBody* gWorldCollisionEnemyBodyListHead;
WorldCollisionBody* gWorldCollisionEnemyAttackListHead;
WorldCollisionBody* gWorldCollisionPropListHead;
WorldCollisionBody* gWorldCollisionBodyList6Head;
WorldCollisionBody* gWorldCollisionGridOnlyListHead;
WorldCollisionBody* gWorldCollisionBlastListHead;
WorldCollisionTrigger* gWorldCollisionActionTriggerListHead;
WorldCollisionTrigger* gWorldCollisionViewBoundaryListHead;
WorldCollisionOccluder* gWorldCollisionOccluderListHead;

namespace {

// Other files can reach this list only by its index, through the table below.
WorldCollisionBody* _gWorldCollisionBodyList5Head;

/// By WorldCollisionListId.
WorldCollisionBody** const _gWorldCollisionBodyListHeads[] = {
    &gWorldCollisionPlayerBodyListHead, &gWorldCollisionPlayerAttackListHead,
    &gWorldCollisionEnemyBodyListHead,  &gWorldCollisionEnemyAttackListHead,
    &gWorldCollisionPropListHead,       &_gWorldCollisionBodyList5Head,
    &gWorldCollisionBodyList6Head,      &gWorldCollisionGridOnlyListHead,
    &gWorldCollisionBlastListHead,
};
// The link functions use the index unchecked, so each list id needs its entry here.
static_assert(std::size(_gWorldCollisionBodyListHeads) == WORLD_COLLISION_LIST_COUNT);

/// By WorldCollisionTriggerListId.
WorldCollisionTrigger** const _gWorldCollisionTriggerListHeads[] = {&gWorldCollisionActionTriggerListHead,
                                                                    &gWorldCollisionViewBoundaryListHead};

constexpr u16 LAST_BODY_KIND = WORLD_COLLISION_BODY_MOTION_SPHERE;

/// `link` is the member that points back at whatever points at the record.
template <typename Record> void _append(Record** head, Record* record, Record** Record::*link) {
    // Ends at the last record's `next`, or at the list's head when it is empty, so one store
    // serves both cases.
    while (*head) {
        head = &(*head)->next;
    }
    *head = record;
    record->next = nullptr;
    // The address of a pointer, not of a record: _remove() can then take the record out without
    // knowing its list.
    record->*link = head;
}

// In A, B, C, removing B writes C into A's `next` and lets C point back at that. The record must
// be in a list, as its back link is followed unchecked.
template <typename Record> void _remove(Record* record, Record** Record::*link) {
    *(record->*link) = record->next;
    if (record->next) {
        record->next->*link = record->*link;
    }
    record->next = nullptr;
    record->*link = nullptr;
}

// Serves triggers and occluders, which share their flags. Appending a linked record again would
// null its `next` and cut off all that follow it, hence the test.
template <typename Record> void _link(Record** head, Record* record) {
    if (!(record->flags & WORLD_COLLISION_TRIGGER_LINKED)) {
        _append(head, record, &Record::prevLink);
        record->flags |= WORLD_COLLISION_TRIGGER_LINKED;
    }
}

// Takes the first record until none is left, so nothing depends on a `next` that _remove() has
// nulled.
template <typename Record> void _clearList(Record** head) {
    while (Record* const record = *head) {
        _remove(record, &Record::prevLink);
        record->flags &= WORLD_COLLISION_TRIGGER_KEPT;
    }
}

/// A capsule with a single contact names whom it touched; null is anybody.
void _forget(WorldCollisionBody& capsule, const WorldCollisionBody* contacted) {
    // The kind is tested first, because `context` holds something else for other bodies:
    // worldCollisionBindEnemySphere() puts the contacts there directly.
    if ((capsule.flags & WORLD_COLLISION_BODY_KIND_MASK) != WORLD_COLLISION_BODY_CAPSULE ||
        !capsule.context.capsule || !capsule.context.capsule->contacts) {
        return;
    }
    WorldCollisionContact& contact = *capsule.context.capsule->contacts;
    // A contact with the mesh names no body, so it stays.
    if (contact.flags & WORLD_COLLISION_CONTACT_USED && contact.parts.kind != WORLD_COLLISION_KIND_GRID &&
        (!contacted || contact.response.body == contacted)) {
        contact.response.whole = 0;
    }
}

} // namespace

// Only the heads are nulled. The records aren't visited and keep their flags and links, so a body
// that still has its linked flag is passed over by worldCollisionLinkBody().
void worldCollisionResetListsAndGrid() {
    for (WorldCollisionBody** const head : _gWorldCollisionBodyListHeads) {
        *head = nullptr;
    }
    for (WorldCollisionTrigger** const head : _gWorldCollisionTriggerListHeads) {
        *head = nullptr;
    }
    gWorldCollisionOccluderListHead = nullptr;
    gWorldCollisionActiveGrid = nullptr;
    gWorldCollisionActionHitClearingEnabled = 0;
}

// Does nothing for a body that is linked already or has a kind above LAST_BODY_KIND. The caller
// isn't told.
void worldCollisionLinkBody(s32 listIndex, WorldCollisionBody* body) {
    if (body->flags & WORLD_COLLISION_BODY_LINKED ||
        (body->flags & WORLD_COLLISION_BODY_KIND_MASK) > LAST_BODY_KIND) {
        return;
    }
    _append(_gWorldCollisionBodyListHeads[listIndex], body, &WorldCollisionBody::prev);
    body->flags |= WORLD_COLLISION_BODY_LINKED;
}

void worldCollisionUnlinkBody(WorldCollisionBody* body) {
    if (!(body->flags & WORLD_COLLISION_BODY_LINKED)) {
        return;
    }
    _remove(body, &WorldCollisionBody::prev);
    // Its owner may free it now, and whom it touched may be gone before it is linked again.
    _forget(*body, nullptr);
    // Any list may hold a capsule that touched this body, so all are searched, not just its own.
    for (WorldCollisionBody* const* const head : _gWorldCollisionBodyListHeads) {
        for (WorldCollisionBody* other = *head; other; other = other->next) {
            _forget(*other, body);
        }
    }
    // Only the kind remains. Whoever links the body again must also set
    // WORLD_COLLISION_BODY_PAIR_ENABLED again.
    body->flags &= WORLD_COLLISION_BODY_KIND_MASK;
}

// Overwrites the whole record, links included, so the body must not be in a list yet. `bodyId` has
// to fit the key's lower 16 bits, below the kind, and `radius` is cut to 16 bits.
void worldCollisionBindEnemySphere(GfxCoord* coord, WorldCollisionBody* body, WorldCollisionContact* contacts,
                                   s32 contactCount, s32 bodyId, s32 radius) {
    *body = {.coord = coord,
             .context = {.contacts = contacts},
             .key = WORLD_COLLISION_KIND_ENEMY << 16 | bodyId,
             .radius = static_cast<u16>(radius),
             .flags = WORLD_COLLISION_BODY_SPHERE};
    worldCollisionInitContacts(contacts, contactCount, 0);
    // Needs the flags set above: the kind and the linked flag decide whether the body is taken.
    worldCollisionLinkBody(WORLD_COLLISION_LIST_ENEMY_BODIES, body);
    body->flags |= WORLD_COLLISION_BODY_PAIR_ENABLED;
}

void worldCollisionLinkTrigger(s32 listIndex, WorldCollisionTrigger* trigger) {
    _link(_gWorldCollisionTriggerListHeads[listIndex], trigger);
}

// The index isn't needed, as the back link leads to the right list.
void worldCollisionUnlinkTrigger(s32, WorldCollisionTrigger* trigger) {
    if (trigger->flags & WORLD_COLLISION_TRIGGER_LINKED) {
        _remove(trigger, &WorldCollisionTrigger::prevLink);
        trigger->flags &= WORLD_COLLISION_TRIGGER_KEPT;
    }
}

void worldCollisionClearTriggerList(s32 listIndex) {
    _clearList(_gWorldCollisionTriggerListHeads[listIndex]);
}

// There is a single list of occluders, so the index is ignored.
void worldCollisionLinkOccluder(s32, WorldCollisionOccluder* occluder) {
    _link(&gWorldCollisionOccluderListHead, occluder);
}

void worldCollisionClearOccluderList() {
    _clearList(&gWorldCollisionOccluderListHead);
}

void worldCollisionLinkRoomTrigger(s32 listIndex, WorldCollisionTrigger* trigger) {
    // A linked flag left over from before worldCollisionResetListsAndGrid() would keep the trigger
    // out. With it dropped, nothing notices a trigger that is still in a list, so it must be in
    // none.
    trigger->flags &= WORLD_COLLISION_TRIGGER_KEPT;
    trigger->hit = 0;
    trigger->coord = &gGfxViewCoord;
    worldCollisionLinkTrigger(listIndex, trigger);
    // Set after linking, as the first line has dropped all but the kept flags.
    trigger->flags |= WORLD_COLLISION_TRIGGER_ENABLED;
}

// As worldCollisionLinkRoomTrigger(), with the same condition: the occluder must not be in the
// list now.
void worldCollisionLinkRoomOccluder(WorldCollisionOccluder* occluder) {
    occluder->flags &= WORLD_COLLISION_TRIGGER_KEPT;
    worldCollisionLinkOccluder(0, occluder);
    occluder->flags |= WORLD_COLLISION_TRIGGER_ENABLED;
}
