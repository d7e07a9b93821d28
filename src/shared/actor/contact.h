// How a creature that fights at close quarters moves among walls and others: ahead along its own axis, out of
// walls on the level, and a little away from each body that it touches.
#pragma once

#include "shared/actor/bodies.h"

/// Along the way it faces, also up or down; below 0 backwards. Nothing while the game holds its actors.
void stepForward(GfxCoord& root, s32 distance);

/// Sideways out of walls; heights don't change. False when nothing pushed. `push` gets the whole units of it.
bool pushOffWalls(GfxCoord& root, const WorldCollisionContact* contacts, s32 contactCount, SVECTOR* push);
template <s32 CONTACTS>
bool pushOffWalls(GfxCoord& root, const CreatureBody<CONTACTS>& body, SVECTOR* push = nullptr) {
    return pushOffWalls(root, body.contacts, CONTACTS, push);
}

enum TouchedPlayer : u8 { TOUCHED_NOBODY, TOUCHED_COMPANION, TOUCHED_HEROINE };
/// Ten units away from each player and creature that it touches; those on opposite sides don't count. Tells
/// which of the players was there.
TouchedPlayer stepAside(GfxCoord& root, const WorldCollisionContact* contacts, s32 contactCount);
template <s32 CONTACTS> TouchedPlayer stepAside(GfxCoord& root, const CreatureBody<CONTACTS>& body) {
    return stepAside(root, body.contacts, CONTACTS);
}

/// The first attack of hers among the contacts, or null.
const WorldCollisionContact* findAttack(const WorldCollisionContact* contacts, s32 contactCount);
template <s32 CONTACTS> const WorldCollisionContact* findAttack(const CreatureBody<CONTACTS>& body) {
    return findAttack(body.contacts, CONTACTS);
}

/// Where a hit shows.
struct HitAnchor {
    SVECTOR at;
    u8 joint;
};
struct HitAnchors {
    HitAnchor front[4], left[2], right[2], rear[2];
};
/// By where the hit came from, as a turn from where the creature faces. Draws once.
const HitAnchor& hitAnchorFor(const HitAnchors& anchors, s32 turn);
