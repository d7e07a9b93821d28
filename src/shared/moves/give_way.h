// Among others and walls at once: who touches a creature pushes it by degrees, but never into a wall.
#pragma once

#include "shared/moves/bodies.h"

/// Where it comes to between walls that face each other, also the two sides of a thin one: it doesn't get
/// nearer to either, but may go along them.
VECTOR3 creatureStayBetween(const WorldCollisionContact* walls, s32 wallCount, const VECTOR3& wasAt,
                            const VECTOR3& wouldBeAt);

struct Crowding {
    VECTOR3 wasAt;       // a frame ago
    bool ignoresPlayers; // they don't push it
};
/// Moves it for a frame, on the level. `touched` tells of others, `walls` of walls; both may be one body's.
/// Gives the step.
VECTOR3 creatureGiveWay(GfxCoord& root, const WorldCollisionContact* touched, s32 touchedCount,
                        const WorldCollisionContact* walls, s32 wallCount, const Crowding& how);
template <s32 TOUCHED, s32 WALLS>
VECTOR3 giveWay(GfxCoord& root, const CreatureBody<TOUCHED>& body, const CreatureBody<WALLS>& walls,
                const Crowding& how) {
    return creatureGiveWay(root, body.contacts, TOUCHED, walls.contacts, WALLS, how);
}
