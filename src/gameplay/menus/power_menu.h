// What the Cindral powers cost, and the texts and pictures that they have for each level.
#pragma once

#include "gameplay/combat/attachment_tables.h"
#include "gameplay/items/item_catalog.h"

/// The texts' number of one of the twelve powers. With a level of 0 it is not learned.
constexpr s32 attachmentAbilityId(s32 power, s32 level) {
    return ITEM_TEXT_PACKED_ID_FIRST + power / 3 * 16 + power % 3 * 4 + level;
}

/// Columns of gAttachmentLevelTable.
enum AttachmentLevelColumn : s32 {
    ATTACHMENT_COLUMN_EXP_COST = 0, // as this game charges it
    ATTACHMENT_COLUMN_MP_BONUS = 1,
    ATTACHMENT_COLUMN_CAST_COST = 2,
    ATTACHMENT_COLUMN_ATP_LOSS = 3,
};
/// She never forgets what she has learned. All energy comes back with it.
void attachmentLearn(s32 power, s32 level);
s32 attachmentGetPackedLevelValue(s32 abilityId, s32 column);
