// How a creature turns and walks, and where the heroine is. Angles have 4096 to the turn.
#pragma once

#include "main/models/angles.h"
#include "main/models/coord.h"

#include <cstdlib>

inline VECTOR3 placeOf(const MATRIX& matrix) {
    return {matrix.t[0], matrix.t[1], matrix.t[2]};
}
/// Turns a frame upright, to face a yaw.
void faceYaw(GfxCoord& frame, s32 yaw);

/// Where the heroine stands, or her companion for a key of his: bit 7 of each key of theirs tells them apart.
/// The heroine answers for a companion who has gone.
VECTOR3 playerActorPlace(s32 key = 0);

/// The heroine's root, and her other parts behind it. Null without her.
GfxCoord* heroineFrame();

/// A frame as it stands in the room, whatever it hangs from.
MATRIX inRoom(const GfxCoord& frame);

s32 distanceBetween(const VECTOR3& a, const VECTOR3& b);
/// Their distance on the level.
s32 groundDistanceBetween(const VECTOR3& a, const VECTOR3& b);
s32 distanceTo(const GfxCoord& root, const VECTOR3& place);
/// How far away it is on the level.
s32 groundDistanceTo(const GfxCoord& root, const VECTOR3& place);
s32 groundDistanceToHer(const GfxCoord& root);
/// Whether she is nearer than that, on the level.
bool isSheWithin(const GfxCoord& root, s32 distance);
s16 yawTo(const GfxCoord& root, const VECTOR3& place);
/// The turn from one yaw to another, the short way: -2048 to 2048.
s32 yawDifference(s32 from, s32 to);

/// The yaw after one step of `rate` towards another, the short way.
s32 turnedYaw(s32 from, s32 to, s32 rate);
/// The point that lies so far away along a yaw, on the level; below 0 the other way.
VECTOR3 alongYaw(const VECTOR3& from, s32 yaw, s32 distance);
/// Moves a root so far along a yaw, on the level; below 0 the other way.
void stepAlong(GfxCoord& root, s32 yaw, s32 distance);
/// A random amount from -`most` to `most`, which must be 2^n - 1. Takes one random number.
s32 randomSwing(s32 most);
/// A random amount from 0 to `most`, which must be 2^n - 1. Takes one random number.
s16 randomUpTo(s32 most);

/// How a creature walks: its modes choose speed and way, walk() carries them out. Lies in its work.
struct CreatureGait {
    s16 speed, turnRate; // a frame
    s16 yaw, targetYaw;
    VECTOR3 previousPosition; // for settleOnGrid(): fill it when the creature is spawned

    /// Goes on from where a creature was placed, and the way it was turned there.
    void begin(const MATRIX& root);
    void stand() { speed = turnRate = 0; }
    void turnBy(s32 turn) { targetYaw = static_cast<s16>((yaw + turn) & YAW_MASK); }
    /// How far it still has to turn, to either side.
    s32 turnLeft() const { return std::abs(yawDifference(yaw, targetYaw)); }
};
/// Turns the root and takes a step. That ends up to `fall` units below the floor, and the next frame's floor
/// pushes it back.
void walk(GfxCoord& root, CreatureGait& gait, s32 fall = 128);

/// Turns the root by `rate` the short way, until it faces `targetYaw`; a rate of 0 changes nothing.
void turnToward(GfxCoord& root, s16& yaw, s32 targetYaw, s32 rate);
/// Moves the root `speed` units ahead, and down: the floor pushes it back with the next frame. Remembers
/// where it was.
void stepGround(GfxCoord& root, s32 speed, VECTOR3& previousPosition, s32 fall = 128);
/// Moves the root away from a place, on the level.
void slideAwayFrom(GfxCoord& root, const VECTOR3& place, s32 distance);
