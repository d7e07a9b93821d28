// What a cast costs, whether it is allowed, and what it does to the heroine herself.
#include "gameplay/combat/attachments.h"

#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/attachment_tables.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/hud/hud_draw.h"
#include "gameplay/light/lights.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "vantic/os.h"

#include <algorithm>

namespace {

constexpr s32 POWER_ATTACK_KEYS = 0x28000; // the row of gAttachmentLevelTable is added

// Levels count from 1 here, so index 0 at level 1 is row 1 of the table. gAttachmentAreaTable is
// indexed by level - 1 instead; don't mix the two.
const AttachmentLevelRow& _levelRow(s32 index) {
    return gAttachmentLevelTable[ATTACHMENT_LEVELS * index + attachmentEffectiveLevel(index)];
}

// --- What works on herself

/// A combo counts the casts that followed each other before the effect ran out: up to two.
u8 _renewCombo(u8 combo, s32 level) {
    // The low four bits hold the count, the high four the level. Casts at level 3 give 0x31, 0x32
    // and then 0x32 again; a cast at another level replaces the level and keeps the count.
    const s32 count = combo & 15;
    return static_cast<u8>(level << 4 | (count < 2 ? count + 1 : count));
}

void _cureHerself(s32 level) {
    AttachmentState& state = gAttachmentState;
    const u8 count = state.metabolismCombo & 15;
    state.metabolismTicks =
        static_cast<s16>(gAttachmentAreaTable[ATTACHMENT_INDEX_METABOLISM][level - 1].combo.ticks);
    // Other than in _renewCombo, a second cast doesn't raise the count: 0 and 1 both become 1, and
    // 2 or more is kept.
    state.metabolismCombo = static_cast<u8>(level << 4 | (count >= 2 ? count : 1));
    // The 1 takes the effects away, whatever the function's name suggests: afterwards no status
    // flag is left.
    playerStateSetStatusEffects(1, PLAYER_STATUS_ALL_EFFECTS);
}

/// In a battle it varies by chance.
void _healHerself(s32 level) {
    // The row is chosen by the level that the cast's identifier carries, not by her present one as
    // in _levelRow.
    const AttachmentLevelRow& row =
        gAttachmentLevelTable[ATTACHMENT_LEVELS * ATTACHMENT_INDEX_HEALING + level];
    const s32 least = row.amount, most = row.outcome.healMax;
    s32 healing = least;
    if (least < most && attachmentIsBattleActive()) {
        const s32 chance = Vantic_Rand() & 255;
        // The weights add up to 256, so the result runs from least to most. For 40 and 70, a
        // chance of 0 gives 10270 >> 8 = 40, 128 gives 55 and 255 gives 70.
        healing = std::max((most * (chance + 1) + least * (255 - chance)) >> 8, 1);
    }
    playerStateHeal(healing);
}

} // namespace

s32 attachmentEffectiveLevel(s32 index) {
    // Items leave before the lookup, so their index is never used on the learned levels. Berserk
    // doesn't better them.
    if (index >= ATTACHMENT_POWERS) {
        return 1;
    }
    const s32 learned = attachmentGetLearnedLevels()[index];
    // The condition adds 0 or 1. Learned 0 gives 1, or 2 when berserk; the highest level stays as
    // it is.
    return std::max(learned, 1) + (learned < ATTACHMENT_LEVELS && playerIsBerserk());
}

u16 attachmentGetActiveLevelValue(s32 column) {
    // Her level is asked for anew at each call, so the row changes if she goes berserk while the
    // cast runs.
    return _levelRow(gAttachmentState.activeIndex).value[column];
}

u16 attachmentIdOf(s32 index) {
    // Three abilities make an element. Index 4 at level 1 is 100 x 2 + 10 x 2 + 1 = 221.
    return static_cast<u16>(100 * (index / 3 + 1) + 10 * (index % 3 + 1) + attachmentEffectiveLevel(index));
}

s32 attachmentCastLevel() {
    return gAttachmentState.attachId % 10;
}

s32 attachmentAttackKey() {
    const s32 id = gAttachmentState.attachId;
    // Takes the identifier's digits apart again: 221 gives 0x28000 + 9 + 3 + 1 = 0x2800D. The
    // added part is 3 x index + level.
    return POWER_ATTACK_KEYS + 9 * (id / 100 - 1) + 3 * (id / 10 % 10 - 1) + id % 10;
}

bool attachmentIsBattleActive() {
    // While the end delay runs this stays true although the phase is no longer engaged, so a late
    // cast still works. sceneIsBattleActive looks at the phase alone.
    const auto& signals = gSceneCombatState.signals.parts;
    return (signals.battlePhase == SCENE_COMBAT_BATTLE_ENGAGED && gSceneCombatState.battleRefs) ||
           signals.endDelayFrames;
}

// Anything but 0 means refused. The order of the checks matters: items are refused outside a
// battle, but in one they pass before silence and energy are looked at.
s32 _attachmentIsCastBlocked(s32 index) {
    constexpr s32 ENERGY_BALLS_MAX = 3;
    const PlayerStatus& player = gPlayerStatus;
    const bool isCheating = gMcSaveData[0].state.cheatMode;
    const bool isUnhurt = player.hp == player.hpMax;
    const s32 cost = _levelRow(index).castCost;
    if (!attachmentIsBattleActive()) {
        // Healing alone is left here, if she has the energy and is wounded. The cheat and silence
        // are not considered.
        return index != ATTACHMENT_INDEX_HEALING || player.mp < cost || isUnhurt;
    }
    if (index >= ATTACHMENT_POWERS) {
        return 0;
    }
    // Berserk she skips the energy check, since the last line weighs the cost against her health.
    if (player.statusFlags & PLAYER_STATUS_SILENCE ||
        (!playerIsBerserk() && player.mp < cost && !isCheating)) {
        return 1;
    }
    if (index == ATTACHMENT_INDEX_HEALING) {
        return playerIsBerserk() || (isUnhurt && !isCheating);
    }
    // One missing ward is enough to allow the cast; it is refused when both are up.
    if ((index == ATTACHMENT_INDEX_METABOLISM && gAttachmentState.mindWard && gAttachmentState.bodyWard) ||
        (index == ATTACHMENT_INDEX_ENERGYBALL && gEnergyBallInFlightCount >= ENERGY_BALLS_MAX)) {
        return 1;
    }
    // Berserk, she has fire and wind only, and pays with her health.
    return playerIsBerserk() && (index >= ATTACHMENT_INDEX_METABOLISM || 2 * cost >= player.hp);
}

void attachmentQueueIndex(s32 index) {
    // While the interrupt flag is set the choice is dropped, not kept for later.
    if (!(gAttachmentState.flags & ATTACHMENT_FLAG_INTERRUPT)) {
        gAttachmentState.queuedIndex = static_cast<s8>(index);
    }
}

void attachmentEnqueueHealingSoundLoad() {
    if (!sceneIsBattleActive()) {
        sndLoadEnqueueCyFile(ATTACHMENT_LEVELS * ATTACHMENT_INDEX_HEALING +
                             attachmentEffectiveLevel(ATTACHMENT_INDEX_HEALING));
    }
}

s32 playerStateSpendMp(s32 amount) {
    const bool hasEnough = gPlayerStatus.mp >= amount;
    gPlayerStatus.mp = hasEnough ? static_cast<s16>(gPlayerStatus.mp - amount) : s16{0};
    return hasEnough;
}

void attachmentDispatchTargetArea(s32 mode, HudState* hud) {
    constexpr s32 UNIT = 100;
    constexpr s16 EVERYWHERE = 0x3FFF;
    const bool isRelease = mode == ATTACHMENT_TARGET_RELEASE;
    // A release follows the cast that runs, a preview the wheel's cursor. The matching index must
    // be set before the call.
    const s32 index = isRelease ? gAttachmentState.activeIndex : gAttachmentState.wheelIndex;
    const AttachmentAreaRow& row = gAttachmentAreaTable[index][attachmentEffectiveLevel(index) - 1];
    if (isRelease) {
        // A preview leaves alone what the last cast is still collecting.
        gSceneCombatState.cyTargetCount = 0;
        gSceneCombatState.lifeDrainHp = 0;
    } else {
        attachmentBeginPreview();
    }
    // Outside a battle the function ends here, before the radar is written, so `hud` keeps its
    // former icon and range.
    if (!attachmentIsBattleActive()) {
        if (index == ATTACHMENT_INDEX_HEALING) {
            attachmentApplySelfEffect(mode);
        }
        return;
    }

    const s32 radius = row.area.radius * UNIT, extent = row.area.extent * UNIT;
    // `ahead` is added to the icon, so the icon for shapes ahead of her has to follow
    // HUD_RADAR_RANGE_AROUND directly.
    s32 icon = HUD_RADAR_RANGE_AROUND + row.area.ahead, range = radius;
    switch (row.area.shape) {
    case ATTACHMENT_AREA_PROJECTILE:
        // Does nothing on a release, as the function returns unless it gets the preview mode.
        attachmentPreviewProjectile(mode, radius, extent);
        icon = HUD_RADAR_RANGE_PROJECTILE;
        range = extent;
        break;
    case ATTACHMENT_AREA_ELLIPSOID:
        attachmentTargetEllipsoid(mode, radius, extent, row.area.ahead);
        break;
    case ATTACHMENT_AREA_CYLINDER:
        attachmentTargetCylinder(mode, radius, extent, row.area.ahead);
        break;
    case ATTACHMENT_AREA_ALL_TARGETS:
        attachmentTargetAll(mode);
        icon = HUD_RADAR_RANGE_AROUND;
        range = EVERYWHERE;
        break;
    default:
        attachmentApplySelfEffect(mode);
        icon = HUD_RADAR_RANGE_NONE;
        break;
    }
    if (hud) {
        // Items get a range but no icon.
        hud->radarRangeIcon = static_cast<s8>(index < ATTACHMENT_POWERS ? icon : HUD_RADAR_RANGE_NONE);
        hud->radarRange = static_cast<s16>(range);
    }
}

void attachmentReleaseTargetEffects() {
    attachmentDispatchTargetArea(ATTACHMENT_TARGET_RELEASE, nullptr);
}

void attachmentApplySelfEffect(s32 release) {
    // A preview only asks for the light pulse and changes nothing about her.
    if (!release) {
        gAttachmentPlayerLightPulsePending = 1;
        return;
    }
    AttachmentState& state = gAttachmentState;
    const s32 level = attachmentCastLevel();
    const auto ticks = [level](s32 index) {
        return static_cast<s16>(gAttachmentAreaTable[index][level - 1].combo.ticks);
    };
    // Dropping the last digit leaves element and ability: 322 is case 32 at level 2.
    switch (state.attachId / 10) {
    case 31:
        _cureHerself(level);
        break;
    case 32:
        _healHerself(level);
        break;
    case 41:
        // The time is set afresh and not added to what was left; only the combo remembers earlier
        // casts.
        state.antibodyTicks = ticks(ATTACHMENT_INDEX_ANTIBODY);
        state.antibodyCombo = static_cast<s8>(_renewCombo(static_cast<u8>(state.antibodyCombo), level));
        break;
    case 42:
        state.energyShotTicks = ticks(ATTACHMENT_INDEX_ENERGYSHOT);
        state.energyShotCombo = static_cast<s8>(_renewCombo(static_cast<u8>(state.energyShotCombo), level));
        break;
    default:
        break;
    }
}
