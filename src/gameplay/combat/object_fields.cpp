// What lasts after a hit on a creature: a stagger, a stun that builds up, and damage over time.
#include "gameplay/combat/object_fields.h"

#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/damage.h"
#include "gameplay/scenes/enemy.h"
#include "main/memory/random.h"

#include <algorithm>

namespace {

constexpr u8 DAMAGE_OVER_TIME_RUNS = 0x4;
// A delay is this plus a random 0 to 15, so 83 to 98 frames lie between two pulses.
constexpr u8 PULSE_FRAMES = 83; // and up to 15 more
constexpr u8 BUILDUP_STEP_FRAMES = 31;
/// A power whose stun is no stronger than a weapon's.
constexpr s32 DAMAGE_BUILDUP_UNGRADED_ROW_MASK = 0x3F, DAMAGE_BUILDUP_UNGRADED_ROW = 49;

// By grade: a weapon, then the levels of a power.
constexpr u16 gDamageEnemyPoisonPulseDamagePercent[4] = {16, 4, 6, 8}; // of all its hit points
// Percent of param->damageOverTimeTicks. With 10 ticks a weapon's damage ends at 12 pulses, that
// of a power at 8.
constexpr u16 gDamageEnemyPoisonPulseLimitPercent[4] = {120, 80, 80, 80};
constexpr u16 gDamageEnemyBuildupStepLimitPercent[4] = {200, 100, 120, 150};

// The last decimal digit of attachId is the level, and it indexes the four-entry tables above, so
// it has to stay within 0 to 3. An attack without the attachment bit gets the weapon's entry 0.
u8 _gradeOf(s32 attackKey) {
    return attackKey & static_cast<s32>(DAMAGE_PLAYER_ATTACK_ATTACHMENT)
               ? static_cast<u8>(gAttachmentState.attachId % 10)
               : u8{0};
}

u8 _drawPulseDelay() {
    return static_cast<u8>((randomNext() & 15) + PULSE_FRAMES);
}

} // namespace

void damageTryStartEnemyDamageOverTime(Enemy* enemy, s32 attackKey, s32) {
    // A chance of 25 becomes 1024, so draws of 0 to 1023 out of 4096 start it. At 100 it starts on
    // every draw, at 0 on none.
    if ((randomNext() & 4095) >= enemy->param->damageOverTimeChance * 4096 / 100) {
        return;
    }
    enemy->damageOverTimePulse = 0;
    enemy->reactionFlags |= DAMAGE_OVER_TIME_RUNS;
    enemy->damageOverTimeDelay = _drawPulseDelay();
    enemy->damageOverTimeGrade = _gradeOf(attackKey);
}

s32 damageTickEnemyDamageOverTime(Enemy* enemy) {
    if (--enemy->damageOverTimeDelay) {
        return 0;
    }
    enemy->damageOverTimePulse++;
    enemy->damageOverTimeDelay = _drawPulseDelay();
    // With 200 hit points a pulse of grade 0 takes 32 and one of grade 1 takes 8. The minimum of 1
    // matters to weak creatures: 20 * 4 / 100 would round down to 0.
    return std::max(
        enemy->param->hpMax * gDamageEnemyPoisonPulseDamagePercent[enemy->damageOverTimeGrade] / 100, 1);
}

s32 damageIsEnemyDamageOverTimeExpired(const Enemy* enemy) {
    if (!(enemy->reactionFlags & DAMAGE_OVER_TIME_RUNS)) {
        return 1;
    }
    const s32 ticks = enemy->param->damageOverTimeTicks;
    // Zero ticks means no limit: such damage does not expire by its pulses.
    return ticks && enemy->damageOverTimePulse >=
                        ticks * gDamageEnemyPoisonPulseLimitPercent[enemy->damageOverTimeGrade] / 100;
}

void damageStartEnemyStagger(Enemy* enemy) {
    enemy->reactionFlags |= ENEMY_REACTION_STAGGERED;
}

void damageStartEnemyBuildup(Enemy* enemy, s32 attackKey, s32) {
    enemy->buildupStep = enemy->buildupTimer = 0;
    enemy->reactionFlags |= ENEMY_REACTION_BUILDUP;
    const bool isUngraded = (attackKey & DAMAGE_BUILDUP_UNGRADED_ROW_MASK) == DAMAGE_BUILDUP_UNGRADED_ROW;
    enemy->buildupGrade = isUngraded ? u8{0} : _gradeOf(attackKey);
}

// The timer counts up through the steps, then down through a random hold. With 2 buildupSteps and
// grade 0 the limit is 4, reached after 4 * 31 = 124 frames.
s32 damageTickEnemyBuildup(Enemy* enemy) {
    const s32 limit =
        enemy->param->buildupSteps * gDamageEnemyBuildupStepLimitPercent[enemy->buildupGrade] / 100;
    // Without this exit the limit would be 0 and the countdown would begin from a timer that was
    // never drawn.
    if (!enemy->param->buildupSteps) {
        return 0;
    }
    if (enemy->buildupStep >= limit) {
        return --enemy->buildupTimer == 0; // a drawn 0 holds for 256 frames
    }
    if (++enemy->buildupTimer == BUILDUP_STEP_FRAMES) {
        enemy->buildupStep++;
        // The last step reuses the timer for the hold, which the branch above counts down from the
        // next frame on.
        enemy->buildupTimer = enemy->buildupStep < limit ? u8{0} : static_cast<u8>(randomNext() & 63);
    }
    return 0;
}
