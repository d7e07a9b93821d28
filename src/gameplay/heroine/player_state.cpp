// The heroine's hit points, energy and ailments.
#include "gameplay/heroine/player_state.h"

#include "gameplay/combat/attachment_state.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/player_hits.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/heroine/player_target.h"
#include "gameplay/items/equipment.h"
#include "main/frame/displaymode.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"

#include <algorithm>

namespace {

// Takes damage off the heroine's hit points and runs her ailments from start to end. An ailment is
// a bit in gPlayerStatus.statusFlags and a counter in her GameActor; _gAilments ties the bit to
// the reaction that brings it and the equipment that wards it off. Reactions and status masks both
// lead to _startAilment, which sets the bit and 600 ticks, and the tick method counts them down
// and clears the bit. Poison hurts through the same method as a blow, so equipment and events
// count there too.
constexpr s16 PLAYER_STATE_STATUS_DURATION_TICKS = 600;

/// She survives a deadly blow once, unless she is almost dead already.
constexpr s32 IMPACT_HP_MIN = 5;
constexpr s32 IMPACT_FLASH = 5;

// Frames from one point that the poison takes to the next.
constexpr u8 POISON_TICKS_STANDING = 120, POISON_TICKS_WALKING = 60, POISON_TICKS_RUNNING = 20;

// Bit 0x08 is none of the ailments in player_status.h, so this tints her without standing for one.
constexpr s32 TINT_WITHOUT_STATUS = 8;

struct Ailment {
    u8 status;
    u8 reaction; // what brings it
    EquipmentEffect resistance;
};
/// In the order in which they are started and counted.
constexpr Ailment _gAilments[] = {
    {PLAYER_STATUS_DARKNESS, GAME_ACTOR_REACTION_DARKNESS, EQUIPMENT_EFFECT_RESIST_DARKNESS},
    {PLAYER_STATUS_PARALYSIS, GAME_ACTOR_REACTION_PARALYSIS, EQUIPMENT_EFFECT_RESIST_PARALYSIS},
    {PLAYER_STATUS_POISON, GAME_ACTOR_REACTION_POISON, EQUIPMENT_EFFECT_RESIST_POISON},
    {PLAYER_STATUS_SILENCE, GAME_ACTOR_REACTION_SILENCE, EQUIPMENT_EFFECT_RESIST_SILENCE},
    {PLAYER_STATE_TIMED_EFFECT_20, GAME_ACTOR_REACTION_STATUS20, EQUIPMENT_EFFECT_RESIST_TIMED_STATUS_20},
    {PLAYER_STATUS_CONFUSION, GAME_ACTOR_REACTION_CONFUSION, EQUIPMENT_EFFECT_RESIST_CONFUSION},
    {PLAYER_STATUS_BERSERKER, GAME_ACTOR_REACTION_BERSERKER, EQUIPMENT_EFFECT_RESIST_BERSERKER},
};

// Gives a reference, so callers set and count the field itself. Berserker is the default: an
// ailment added to the table without a case here would run on berserker's counter.
s16& _ticksOf(GameActor& actor, u8 status) {
    switch (status) {
    case PLAYER_STATUS_DARKNESS:
        return actor.effectTimer.darknessTicks;
    case PLAYER_STATUS_PARALYSIS:
        return actor.paralysisTicks;
    case PLAYER_STATUS_POISON:
        return actor.poisonTicks;
    case PLAYER_STATUS_SILENCE:
        return actor.silenceTicks;
    case PLAYER_STATE_TIMED_EFFECT_20:
        return actor.status20Ticks;
    case PLAYER_STATUS_CONFUSION:
        return actor.confusionTicks;
    default:
        return actor.berserkerTicks;
    }
}

// An ailment that strikes again starts over at the full 600 ticks; the times don't add up.
void _startAilment(GameActor& actor, Task* task, const Ailment& ailment) {
    gPlayerStatus.statusFlags |= ailment.status;
    _ticksOf(actor, ailment.status) = PLAYER_STATE_STATUS_DURATION_TICKS;
    switch (ailment.status) {
    case PLAYER_STATUS_DARKNESS:
        roomEffectStartDarknessDim();
        // In the dark she takes no new lock from the pad, but one she already has must be taken
        // off here.
        playerActorClearLockTarget(task);
        break;
    case PLAYER_STATUS_PARALYSIS:
        actor.paralysisProgress = 0;
        playerActorClearPendingHit(task);
        break;
    case PLAYER_STATUS_POISON:
        // From 0 the next poison tick counts to -1, so the first point is lost at once and not
        // after a whole interval.
        actor.poisonDamageTicks = 0;
        break;
    case PLAYER_STATUS_CONFUSION:
        actor.confusionDirectionTicks = playerActorDrawConfusionTicks();
        actor.confusionDirections = 0;
        break;
    }
    roomEffectStartStatusTint(ailment.status);
    if (ailment.status == PLAYER_STATUS_BERSERKER) {
        roomEffectStartBerserkerGlow();
    }
}

void _tickPoison(GameActor& actor) {
    // The counter is read as signed so that a step below 0 counts as run out; intervals must stay
    // at 128 or below for that. The next interval follows from how she moves when the point is
    // taken, so breaking into a run doesn't shorten the one under way.
    if (static_cast<s8>(--actor.poisonDamageTicks) > 0) {
        return;
    }
    playerStateApplyHpDamage(1);
    actor.poisonDamageTicks = actor.movementMode == GAME_ACTOR_MOVEMENT_STOPPED ? POISON_TICKS_STANDING
                              : actor.movementMode == GAME_ACTOR_MOVEMENT_RUN   ? POISON_TICKS_RUNNING
                                                                                : POISON_TICKS_WALKING;
}

/// She doesn't calm down while she casts a power.
bool _isHeld(u8 status) {
    return status == PLAYER_STATUS_BERSERKER && (gAttachmentState.mode == ATTACHMENT_MODE_ARMED ||
                                                 gAttachmentState.mode == ATTACHMENT_MODE_CHARGING);
}

} // namespace

// Holy water comes first, and the MP are drawn from what is left: 50 points become 50 - 12 = 38
// and give 7 MP. A single point, as from poison, stays 1 and gives none.
s32 playerStateApplyHpDamage(s16 damagePoints) {
    PlayerStatus& status = gPlayerStatus;
    s32 damage = damagePoints;
    if (equipmentHasEffect(EQUIPMENT_EFFECT_HOLY_WATER)) {
        damage -= damage >> 2;
    }
    if (equipmentHasEffect(EQUIPMENT_EFFECT_MP_GENERATION)) {
        status.mp = static_cast<s16>(std::min<s32>(status.mpMax, status.mp + damage / 5));
    }
    // Works once: she is left with 1 point, and below 5 the next deadly blow isn't held off until
    // she has been healed.
    if (status.hp >= IMPACT_HP_MIN && damage >= status.hp &&
        equipmentHasEffect(EQUIPMENT_EFFECT_RESIST_IMPACT)) {
        status.hp = 1;
        if (const Task* const heroine = gPlayerActorTasks[0]) {
            effectSpawn(EFFECT_CRITICAL_HIT, &heroine->extra.tmd->coords[1], IMPACT_FLASH, nullptr);
        }
        return 0;
    }
    status.hp = static_cast<s16>(status.hp - damage);
    if (status.hp > 0) {
        return 0;
    }
    if (gGameSession->eventState) {
        status.hp = 1; // in an event nobody dies
        return 0;
    }
    displayAcquireMenuHold();
    return 1;
}

void playerStateApplyReactionEffect(Task* task, s32 reaction) {
    const u8 kind = static_cast<u8>(reaction);
    if (kind == GAME_ACTOR_REACTION_TINT) {
        roomEffectStartStatusTint(TINT_WITHOUT_STATUS);
        return;
    }
    for (const Ailment& ailment : _gAilments) {
        if (ailment.reaction == kind && !equipmentHasEffect(ailment.resistance)) {
            _startAilment(*gameActorOf(task), task, ailment);
        }
    }
}

void playerStateSetStatusEffects(s32 clearEffects, s32 statusMask) {
    // Ending needs no heroine task and leaves the counters as they are. A cleared bit stops the
    // counting, and a new start sets the counter again.
    if (clearEffects) {
        gPlayerStatus.statusFlags &= static_cast<u8>(~statusMask);
        return;
    }
    Task* const heroine = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    for (const Ailment& ailment : _gAilments) {
        if (heroine && statusMask & ailment.status) {
            playerStateApplyReactionEffect(heroine, ailment.reaction);
        }
    }
}

void playerStateTickStatusEffects(Task* task) {
    GameActor& actor = *gameActorOf(task);
    // Works on a copy that is written back at the end, so a change made to statusFlags during the
    // loop is lost.
    u8 flags = gPlayerStatus.statusFlags;
    for (const auto& [status, reaction, resistance] : _gAilments) {
        if (!(flags & status) || _isHeld(status)) {
            continue;
        }
        if (status == PLAYER_STATUS_POISON) {
            _tickPoison(actor);
        }
        // A bit that is set while its counter is 0 ends on this tick.
        if (--_ticksOf(actor, status) <= 0) {
            flags &= static_cast<u8>(~status);
        }
    }
    gPlayerStatus.statusFlags = flags;
}

void playerStateHeal(s32 hitPoints) {
    if (gPlayerStatus.hp > 0) {
        gPlayerStatus.hp = static_cast<s16>(std::min<s32>(gPlayerStatus.hp + hitPoints, gPlayerStatus.hpMax));
    }
}

void playerStateRestoreFullHpMp() {
    // Unlike playerStateHeal, this also lifts her from 0.
    gPlayerStatus.hp = gPlayerStatus.hpMax;
    gPlayerStatus.mp = gPlayerStatus.mpMax;
}

void companionRestoreFullHp() {
    gMcSaveData[0].state.companionHp = gMcSaveData[0].state.companionHpMax;
}
