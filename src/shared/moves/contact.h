// How a creature that fights at close quarters moves among walls and others: ahead along its own axis, out of
// walls on the level, and a little away from each body that it touches.
#pragma once

#include "shared/moves/bodies.h"

#include <span>

/// Moves it along the way it faces, also up or down; below 0 backwards. Does nothing while the game holds its
/// actors.
void stepForward(GfxCoord& root, s32 distance);

/// Moves it sideways out of walls; heights don't change. False when nothing pushed. `push` gets the whole
/// units of that.
bool pushOffWalls(GfxCoord& root, const WorldCollisionContact* contacts, s32 contactCount, SVECTOR* push);
template <s32 CONTACTS>
bool pushOffWalls(GfxCoord& root, const CreatureBody<CONTACTS>& body, SVECTOR* push = nullptr) {
    return pushOffWalls(root, body.contacts, CONTACTS, push);
}

/// In some rooms a creature keeps between two heights.
struct HeightRange {
    u8 stage, area;
    s16 top, bottom;
};
/// Moves it out of walls, by half of the body's radius across at most, and onto the floor: the root stands on
/// it, though its body reaches below. In the rooms of `heights` it sinks by a quarter of the radius each
/// time, as far as they let it. False when no wall pushed.
bool pushOffGrid(GfxCoord& root, const WorldCollisionBody& body, s32 contactCount,
                 std::span<const HeightRange> heights);
template <s32 CONTACTS>
bool pushOffGrid(GfxCoord& root, const CreatureBody<CONTACTS>& body, std::span<const HeightRange> heights) {
    return pushOffGrid(root, body.body, CONTACTS, heights);
}

enum TouchedPlayer : u8 { TOUCHED_NOBODY, TOUCHED_COMPANION, TOUCHED_HEROINE };

/// How far a creature yields to whom it touches: the way out, but no more than `most`, and one part of it in
/// a frame.
struct Yielding {
    s16 most, parts;
};
/// Moves it out of each player and creature that overlaps a joint. Tells which of the players was there.
TouchedPlayer yieldPartWay(GfxCoord& root, GfxCoord& middle, const WorldCollisionContact* contacts,
                           s32 contactCount, const Yielding& how);
template <s32 CONTACTS>
TouchedPlayer yieldPartWay(GfxCoord& root, GfxCoord& middle, const CreatureBody<CONTACTS>& body,
                           const Yielding& how) {
    return yieldPartWay(root, middle, body.contacts, CONTACTS, how);
}

/// Moves it ten units away from each player and creature that it touches; those on opposite sides don't
/// count. Tells which of the players was there.
TouchedPlayer stepAside(GfxCoord& root, const WorldCollisionContact* contacts, s32 contactCount);
template <s32 CONTACTS> TouchedPlayer stepAside(GfxCoord& root, const CreatureBody<CONTACTS>& body) {
    return stepAside(root, body.contacts, CONTACTS);
}

/// The first attack of hers among the contacts, or null.
const WorldCollisionContact* findAttack(const WorldCollisionContact* contacts, s32 contactCount);
template <s32 CONTACTS> const WorldCollisionContact* findAttack(const CreatureBody<CONTACTS>& body) {
    return findAttack(body.contacts, CONTACTS);
}

/// The first attack of hers on several bodies, in their order.
template <s32 CONTACTS, typename... More>
const WorldCollisionContact* findAttack(const CreatureBody<CONTACTS>& body, const More&... more) {
    const WorldCollisionContact* const attack = findAttack(body.contacts, CONTACTS);
    return attack ? attack : findAttack(more...);
}

/// The turn from where the creature faces to where the contact is.
s32 contactTurn(const GfxCoord& root, const WorldCollisionContact& contact);

/// Where a hit shows.
struct HitAnchor {
    SVECTOR at;
    u8 joint;
};
struct HitAnchors {
    HitAnchor front[4], left[2], right[2], rear[2];
};
/// Of those who stand upright: in the chest and at the shoulders.
constexpr HitAnchors HIT_ANCHORS_UPRIGHT = {
    .front = {{{60, -12, 30, 0}, 2}, {{-50, -130, 29, 0}, 2}, {{20, -70, 25, 0}, 2}, {{-30, -65, 25, 0}, 2}},
    .left = {{{-25, 0, 0, 0}, 2}, {{-14, 0, 0, 0}, 9}},
    .right = {{{25, 0, 0, 0}, 2}, {{14, 0, 0, 0}, 7}},
    .rear = {{{2, 10, -15, 0}, 2}, {{20, -20, -5, 0}, 2}},
};
/// Chooses a place by where the hit came from, as contactTurn() tells it. Takes one random number.
const HitAnchor& hitAnchorFor(const HitAnchors& anchors, s32 turn);
