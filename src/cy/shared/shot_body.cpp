/*
 * Gives a projectile's task one block with two collision spheres and the contact they share.
 * makeShotBody() has to succeed first, since the other functions use `work` unchecked. Its release
 * function ties the bodies to the task, so whoever ends the shot needn't unlink them.
 */
#include "cy/shared/shot_body.h"

#include "gameplay/effects/effect.h"
#include "main/memory/mem.h"

namespace {

// The lists point into the ShotBody, so both bodies leave them before the effect is released.
void _releaseShot(Task* task) {
    ShotBody* const shot = shotBodyOf(task);
    worldCollisionUnlinkBody(&shot->damage);
    worldCollisionUnlinkBody(&shot->wall);
    effectRelease(task);
}

void _link(Task* task, WorldCollisionBody& body, s32 list, s32 radius, s32 key, u16 flags) {
    body.coord = effectCoordOf(task);
    body.context.contacts = &shotBodyOf(task)->contact;
    body.key = key;
    body.radius = static_cast<u16>(radius);
    body.flags = WORLD_COLLISION_BODY_SPHERE;
    worldCollisionLinkBody(list, &body);
    // Added after linking, not assigned: the mark that a body is linked lives in the same field,
    // and flyShot() reads it.
    body.flags |= flags;
}

} // namespace

ShotBody* makeShotBody(Task* task) {
    auto* const shot = static_cast<ShotBody*>(memCalloc(sizeof(ShotBody), false));
    if (shot) {
        worldCollisionInitContacts(&shot->contact, 1, 0);
        task->work = shot;
        task->release = _releaseShot;
    }
    return shot;
}

void armShot(Task* task, s32 radius, s32 key) {
    _link(task, shotBodyOf(task)->damage, WORLD_COLLISION_LIST_PLAYER_ATTACKS, radius, key,
          WORLD_COLLISION_BODY_PAIR_ENABLED);
}

void watchWalls(Task* task, s32 radius) {
    _link(task, shotBodyOf(task)->wall, WORLD_COLLISION_LIST_GRID_ONLY, radius, 0,
          WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_CLIP_TO_GRID_CONTACT);
}

u16 takeShotContact(Task* task) {
    WorldCollisionContact& contact = shotBodyOf(task)->contact;
    // The kind is read before the contact is cleared, and counts only while the contact is marked
    // as used.
    const u16 kind = contact.flags & WORLD_COLLISION_CONTACT_USED ? contact.parts.kind : u16{0};
    worldCollisionClearContacts(&contact);
    return kind;
}
