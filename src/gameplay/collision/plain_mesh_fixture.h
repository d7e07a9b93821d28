// The mesh's rules written out plainly: every cell, every face and every corner goes through the camera for
// each question. Slow, and keeps nothing.
#pragma once

#include "gameplay/collision/collision.h"

void plainSphere(WorldCollisionBody* body);
void plainMotionSphere(WorldCollisionBody* body);
void plainFloor(WorldCollisionBody* body);
void plainCapsule(WorldCollisionBody* body);
s32 plainProbe(const SVECTOR* target, const SVECTOR* start, SVECTOR* hitPoint, SVECTOR* surfaceNormal);
