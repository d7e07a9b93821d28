// The twelve Cindral powers and the three combat items that work like them, in numbers.
#pragma once

#include "vantic/types.h"

/// Element x 3 + ability for a power; the items follow.
enum AttachmentIndex : s8 {
    ATTACHMENT_INDEX_PYROKINESIS = 0,
    ATTACHMENT_INDEX_COMBUSTION = 1,
    ATTACHMENT_INDEX_INFERNO = 2,
    ATTACHMENT_INDEX_NECROSIS = 3,
    ATTACHMENT_INDEX_PLASMA = 4,
    ATTACHMENT_INDEX_APOBIOSIS = 5,
    ATTACHMENT_INDEX_METABOLISM = 6,
    ATTACHMENT_INDEX_HEALING = 7,
    ATTACHMENT_INDEX_LIFEDRAIN = 8,
    ATTACHMENT_INDEX_ANTIBODY = 9,
    ATTACHMENT_INDEX_ENERGYSHOT = 10,
    ATTACHMENT_INDEX_ENERGYBALL = 11,
    ATTACHMENT_INDEX_FLARE = 15,
    ATTACHMENT_INDEX_PEPPER_SPRAY = 16,
    ATTACHMENT_INDEX_COMBAT_LIGHT = 17,
};
constexpr s32 ATTACHMENT_POWERS = 12;
constexpr s32 ATTACHMENTS = 18;
constexpr s32 ATTACHMENT_LEVELS = 3;

union AttachmentLevelRow {
    u16 value[8];
    struct {
        u16 expCost; // experience that the level costs
        u16 mpBonus; // to her greatest energy
        u16 castCost;
        u16 atpLoss; // frames of charging
        u16 amount;  // damage, or the least that heals
        union {
            u16 hitReaction;
            u16 healMax;
        } outcome;
        u16 effectId;
        u16 hitCooldown;
    };
};
static_assert(sizeof(AttachmentLevelRow) == 16);

/// Row 3 x index + level, with levels from 1. Row 0 is nobody's.
using AttachmentLevelTable = AttachmentLevelRow[1 + ATTACHMENTS * ATTACHMENT_LEVELS];
extern const AttachmentLevelTable gAttachmentLevelTable;

enum AttachmentAreaShape : s16 {
    ATTACHMENT_AREA_SELF = 0,
    ATTACHMENT_AREA_PROJECTILE = 1,
    ATTACHMENT_AREA_ELLIPSOID = 2,
    ATTACHMENT_AREA_CYLINDER = 3,
    ATTACHMENT_AREA_ALL_TARGETS = 4,
};
/// Whom a power reaches. Lengths are in hundreds of the world's units.
struct AttachmentAreaParam {
    s16 shape;
    s16 radius, extent;
    s16 ahead; // 0: around her
};
/// Of a power that works on herself.
struct AttachmentComboParam {
    s16 shape;
    s16 radius, extent;
    u16 ticks; // how long it lasts
};
union AttachmentAreaRow {
    AttachmentAreaParam area;
    AttachmentComboParam combo;
};
static_assert(sizeof(AttachmentAreaRow) == 8);
extern const AttachmentAreaRow gAttachmentAreaTable[ATTACHMENTS][ATTACHMENT_LEVELS];

/// The levels that she has in the shooting gallery.
extern u8 gAttachmentTrainingLevels[ATTACHMENTS];
/// Her levels here and now, by index; 0 is not learned.
u8* attachmentGetLearnedLevels();
