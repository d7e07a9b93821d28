// A ball of energy that flies over water, for whoever spits one.
#pragma once

#include "main/tasks/task_types.h"
#include "shared/moves/bodies.h"

enum DiverBurst : s32 { DIVER_BURST_LEAVES, DIVER_BURST_TRAIL, DIVER_BURST_HITS };
/// What is seen of it in a frame. `spray` is the size of its drops, and from bit 12 on how long each of their
/// pictures lasts.
void diverBurst(GfxCoord& at, s32 frame, DiverBurst kind, s32 spray = 0x1301);
/// One of six pictures that face the camera.
void diverDrawSpark(GfxCoord& at, s32 picture, s32 size);

struct DiverShotKind {
    BodySpec strike;
    s16 lifetime; // frames of flight
    /// What is seen of it, by the frames of its flight.
    void (*show)(GfxCoord& at, s16 frame, DiverBurst burst);
    bool (*isCalledOff)(); // null for never
};
/// A row of the task table that runs diverShotTask(). Velocities count for a frame.
void diverShotSpawn(TaskDesc* tasks, s32 row, const VECTOR3& from, const SVECTOR& velocity);
void diverShotTask(Task* shot, const DiverShotKind& kind);
