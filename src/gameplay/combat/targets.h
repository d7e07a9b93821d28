// What the player can aim at: the room's targets, the lock on one of them, and the numbers over them.
#pragma once

#include "main/models/coord.h"

struct Task;

constexpr u8 WORLD_TARGET_NOT_LOCKABLE = 0x1;
constexpr u8 WORLD_TARGET_KEEP_SCANNED = 0x4;
constexpr u8 WORLD_TARGET_HIDE_HP = 0x8;

/// Lies in a creature's record, which enemyOfTargetNode() finds again.
struct WorldTargetNode {
    WorldTargetNode* next;
    union {
        u32 word;
        struct {
            u8 flags;
            u8 targeted; // somebody aims at it
            u8 onList;
            u8 reserved;
        } parts;
    } state;
};

void worldTargetLinkNode(WorldTargetNode* node);
void worldTargetUnlinkNode(WorldTargetNode* node);
void worldTargetSetPlayerLock(WorldTargetNode* node);
void worldTargetDisableNodeLockOn(WorldTargetNode* node);
/// Bit 0: the player aims at it; bit 1: the companion.
s32 worldTargetGetActorLockMask(const WorldTargetNode* node);
void worldTargetClearActorTargetMarks();
WorldTargetNode* worldTargetFindLockNode(Task* aimingTask);
/// Left and right on the pad pick the neighbour.
WorldTargetNode* worldTargetFindLockNodeFromPad(Task* aimingTask);
void worldTargetGetBodyPosition(const WorldTargetNode* node, VECTOR3* out);
void worldTargetUpdatePlayerRelativePositions();
/// A damage, or a healing below 0, as a number over the target.
void worldTargetAddReadoutAmount(WorldTargetNode* node, s32 amount, s32 unused);
void worldTargetDrawOverlay();
void worldTargetResetAreaTracking();

extern WorldTargetNode* gWorldTargetListHead;
extern WorldTargetNode* gWorldTargetCursorNode;
