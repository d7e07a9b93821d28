// Sparks and clouds that drift through a room, and what all effects that drift begin with.
#pragma once

#include "main/models/coord.h"
#include "main/tasks/task_types.h"

// An effect's argument: bits 0-11 the size, from bit 12 on the frames for each picture, 16-23 the speed,
// 24-27 a DriftWay. A speed or a pace of 0 is the usual one.
enum DriftWay : u32 {
    DRIFT_STAYS = 0,
    DRIFT_UP_AND_ASIDE = 1,
    DRIFT_ANY_WAY = 2,
    DRIFT_UPRIGHT = 3, // like a jet
    DRIFT_FROM_REST = 4,
    DRIFT_AS_SPAWNED = 5, // from its parent's origin
    DRIFT_LEVEL = 6,
    DRIFT_SINKS = 7, // from rest, faster and faster; an aimed one leaves ahead
};

/// `paceBits`: how many bits of the argument tell the pace. An effect that has been given a speed of its own
/// keeps it.
void driftBegin(const Task* task, u32 paceBits, bool isAimed = false);

/// Of any length, to any side. Takes three random numbers.
SVECTOR driftAnyWay();

/// Pictures from the room's pages of effects: clouds in three palettes, or with bit 31 sparks in two. Bits
/// 28-30 choose the palette.
void spriteDriftRun(Task* task);
/// As spriteDriftRun(), for what a creature spits: with DRIFT_SINKS it leaves along the z axis of its
/// parent's frame.
void spriteDriftRunAimed(Task* task);

/// Draws one of its twelve clouds, in the palette of most or in the dark one, for what flies by itself.
void driftDrawCloud(const GfxCoord* frame, s32 picture, s32 size, bool isDark);
