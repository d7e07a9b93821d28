// The Cindral powers and the combat items that work like them: what a cast costs, whether it is allowed, and
// whom it reaches.
#pragma once

#include "vantic/types.h"

struct HudState;

/// Columns of gAttachmentLevelTable that a cast reads.
constexpr s32 ATTACHMENT_COLUMN_CAST_COST = 2;
constexpr s32 ATTACHMENT_COLUMN_CHARGE_FRAMES = 3;

// --- Levels

/// The level at which she casts a power: berserk, she is a level better. Items and what she hasn't learned
/// count as 1.
s32 attachmentEffectiveLevel(s32 index);
/// A column of gAttachmentLevelTable for the cast that runs.
u16 attachmentGetActiveLevelValue(s32 column);
/// The power at that level: 100 x element + 10 x ability + level, all from 1.
u16 attachmentIdOf(s32 index);

// --- Of the cast that runs, by its identifier: for the powers' tasks
/// Its level, from 1.
s32 attachmentCastLevel();
/// The key that its bodies and contacts carry.
s32 attachmentAttackKey();

// --- Casting

/// True in a battle, and in the moments after it.
bool attachmentIsBattleActive();
s32 _attachmentIsCastBlocked(s32 index);
/// Casts an item that was chosen in the menu, once the menu has closed.
void attachmentQueueIndex(s32 index);
/// Healing also works outside battles, where nothing else loads its sounds.
void attachmentEnqueueHealingSoundLoad();
/// Takes energy from her. 1 when she had as much; else she has nothing left.
s32 playerStateSpendMp(s32 amount);

// --- Whom it reaches

enum AttachmentTargetMode : s32 {
    ATTACHMENT_TARGET_PREVIEW = 0, // marks them, for the power under the wheel's cursor
    ATTACHMENT_TARGET_RELEASE = 1, // hits them
};
/// `hud` may be null; else its radar shows the range.
void attachmentDispatchTargetArea(s32 mode, HudState* hud);
void attachmentReleaseTargetEffects();
void attachmentApplySelfEffect(s32 release);

// The shapes. `ahead` puts the heroine on the edge instead of in the middle.
void attachmentTargetEllipsoid(s32 release, s32 radius, s32 extent, s32 ahead);
void attachmentTargetCylinder(s32 release, s32 radius, s32 extent, s32 ahead);
void attachmentTargetAll(s32 release);
void attachmentPreviewProjectile(s32 release, s32 radius, s32 extent);
// A preview marks creatures in place of the lock. Once nothing is chosen any more, the locked ones are marked
// again.
void attachmentBeginPreview();
void attachmentEndPreview();
