// What her attacks do to a chaser: it flinches, staggers, is knocked down, and lies there.
#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "main/memory/stages.h"
#include "main/tasks/session.h"
#include "shared/creatures/desert_chaser/desert_chaser.h"

#include <cstdlib>

namespace desert_chaser {

namespace {

// Of 4096 to a turn: 112.5 degrees to either side.
constexpr s32 AHEAD = 1280;
// Compared with recentDamage, which _flinch clears when no flinch is still running.
constexpr s32 KNOCK_DOWN_DAMAGE = 71; // within one flinch
constexpr s16 VULNERABLE_FRAMES = 10; // while it rises, and after it was knocked down
constexpr s32 OPEN_FACTOR = 2;

bool _isRisingEarly(const ChaserWork& chaser) {
    return chaser.state == CHASER_RISES && chaser.timer < VULNERABLE_FRAMES;
}

/// It notices where that came from.
void _wakeUp(ChaserWork& chaser) {
    // States not named here are left alone, so a hit doesn't start a pursuit afresh that is
    // already under way.
    switch (chaser.state) {
    case CHASER_PATROLS:
    case CHASER_WATCHES:
    case CHASER_ROAMS:
        chaser.become(CHASER_PURSUES);
        break;
    case CHASER_STEERS:
        chaser.become(CHASER_RESUMES);
        break;
    }
}

void _flinch(ChaserWork& chaser) {
    // A hit outside a flinch opens a new sum. The damage of this very hit is added later in
    // _takeHit, after the reaction, so it counts towards the new sum.
    if (!chaser.clips.isMixing) {
        chaser.recentDamage = 0;
    }
    if (chaser.isDown()) {
        // A lying chaser has its own state for being hit. The states excluded below play
        // whole-body clips of their own and get no flinch mixed in.
        chaser.restart(CHASER_IS_HIT_DOWN);
    } else if (chaser.state != CHASER_IS_KNOCKED_DOWN && chaser.state != CHASER_DIES &&
               chaser.state != CHASER_RESUMES && chaser.state != CHASER_RISES) {
        chaser.clips.mix(CHASER_FLINCH);
    }
}

// One that is already down, falling, steering or just getting up staggers; one that stands firmly
// is knocked down.
void _fell(ChaserWork& chaser) {
    const bool isUnsteady = chaser.isDown() || chaser.state == CHASER_IS_KNOCKED_DOWN ||
                            chaser.state == CHASER_STEERS || _isRisingEarly(chaser);
    chaser.become(isUnsteady ? CHASER_STAGGERS : CHASER_IS_KNOCKED_DOWN);
}

// Chooses the state a hit leads to, before any damage is taken off. _die or _survive may replace
// that state once the damage is known.
void _react(Enemy* enemy, ChaserWork& chaser, s32 key, s32 turn) {
    switch (damageGetPlayerAttackReaction(key)) {
    case DAMAGE_PLAYER_REACTION_NONE:
    case DAMAGE_PLAYER_REACTION_PIERCING:
    case DAMAGE_PLAYER_REACTION_EXPLOSION:
    case DAMAGE_PLAYER_REACTION_INCENDIARY:
        _wakeUp(chaser);
        _flinch(chaser);
        break;
    case DAMAGE_PLAYER_REACTION_STAGGER:
    case DAMAGE_PLAYER_REACTION_BURST:
        if (chaser.state != CHASER_IS_HIDDEN && chaser.state != CHASER_DIES) {
            _fell(chaser);
        }
        break;
    case DAMAGE_PLAYER_REACTION_BUILDUP:
        _fell(chaser);
        // When the fall's clip is over, chaserAfterFall looks for ENEMY_REACTION_BUILDUP and then
        // stuns the chaser instead of letting it rise.
        damageStartEnemyBuildup(enemy, key, 0);
        break;
    case DAMAGE_PLAYER_REACTION_POISON:
        // Poison alerts it but causes no flinch.
        _wakeUp(chaser);
        damageTryStartEnemyDamageOverTime(enemy, key, 0);
        break;
    case DAMAGE_PLAYER_REACTION_REPEL:
        // Works only from the front and outside these two stages. A turn of 1280 still fells it
        // like a flash does, 1281 does nothing.
        if (const u8 stage = gGameSession->location.stage;
            stage == STAGE_SALTREACH || stage == STAGE_VERDANCE || std::abs(turn) > AHEAD) {
            break;
        }
        [[fallthrough]];
    case DAMAGE_PLAYER_REACTION_FLASH:
        _fell(chaser);
        break;
    }
}

// The times at which a hit counts double: while it lies, late in a knock-down (timer 11 and later)
// and early in rising (timer below 10).
bool _isOpen(const ChaserWork& chaser) {
    const bool hasFallen = chaser.state == CHASER_IS_KNOCKED_DOWN && chaser.timer > VULNERABLE_FRAMES;
    return chaser.isDown() || hasFallen || _isRisingEarly(chaser);
}

// Sets no final state except for a burst. The stagger or knock-down plays to its end, and
// chaserAfterFall then finds hp at or below zero and goes on to CHASER_DIES.
void _die(Enemy* enemy, Task* task, ChaserWork& chaser, s32 reaction) {
    chaserTellAll(CHASER_COMMAND_ATTACK);
    chaser.owesReward = true;
    if (reaction == DAMAGE_PLAYER_REACTION_BURST) {
        chaser.become(CHASER_BURSTS);
        return;
    }
    enemySound(enemy, CHASER_SOUND_HEAVY_HIT, rootOf(task));
    if (chaser.isDown() || chaser.state == CHASER_STEERS) {
        chaser.restart(CHASER_STAGGERS);
    } else {
        chaser.become(CHASER_IS_KNOCKED_DOWN);
    }
}

// What damage over time does, apart from any attack. A standing chaser collapses when it is used
// up, a lying one has no fall left to play and dies at once.
void _suffer(Enemy* enemy, ChaserWork& chaser) {
    if (enemy->hp <= 0) {
        chaser.owesReward = true;
        chaser.become(chaser.isDown() ? CHASER_DIES : CHASER_COLLAPSES);
    } else if (chaser.state == CHASER_IS_STUNNED) {
        chaser.restart(CHASER_IS_STUNNED);
    } else if (chaser.isDown()) {
        chaser.become(CHASER_IS_HIT_DOWN);
    } else {
        if (chaser.state == CHASER_PURSUES) {
            chaser.become(CHASER_ROAMS);
        }
        chaser.clips.mix(CHASER_FLINCH);
    }
}

// --- What all builds share

/// Gives the flash that it shows.
HitFlash _multiply(const Enemy* enemy, const ChaserWork& chaser, CreatureHit& hit) {
    HitFlash flash =
        rollCriticalHit(enemy, hit, nullptr, {.flash = HIT_FLASH_NONE}) ? HIT_FLASH_CRITICAL : HIT_FLASH_NONE;
    // This is asked after the build's react, so it sees the state that the reaction left. The open
    // flash replaces a critical one, while a hit without damage keeps the flash it had.
    if (chaser.build->hits->isOpen(chaser)) {
        flash = hit.damage ? HIT_FLASH_OPEN : flash;
        hit.damage *= OPEN_FACTOR;
    }
    return flash;
}

// Damage adds up within one flinch: 40 and then 35 make 75, which reaches 71 and fells it. Had the
// flinch ended in between, the sum would have restarted and 35 alone would not.
void _survive(Enemy* enemy, Task* task, ChaserWork& chaser) {
    const bool isFelled =
        chaser.recentDamage >= KNOCK_DOWN_DAMAGE && !chaser.build->hits->keepsItsFeet(chaser);
    enemySound(enemy, isFelled ? CHASER_SOUND_HEAVY_HIT : CHASER_SOUND_LIGHT_HIT, rootOf(task));
    if (isFelled) {
        chaser.become(CHASER_IS_KNOCKED_DOWN);
    }
}

// Order matters here: the reaction comes first, because it may clear recentDamage, then the
// doubling for an open chaser, then life drain, then the build's factor, and at last the choice
// between dying and surviving.
void _takeHit(Enemy* enemy, Task* task, ChaserWork& chaser, const WorldCollisionContact& contact) {
    const ChaserHitRules& rules = *chaser.build->hits;
    chaser.hitCooldown = static_cast<s16>(damageGetPlayerAttackHitCooldown(contact.key));
    const s32 turn = contactTurn(rootOf(task), contact);
    rules.react(enemy, chaser, contact.key, turn);
    CreatureHit hit = readHit(enemy, contact);

    const HitAnchor& anchor = hitAnchorFor(HIT_ANCHORS_UPRIGHT, turn);
    GfxCoord& joint = partOf(task, anchor.joint);
    chaser.hitEffect = {.coord = &joint, .spawnArgLo = 0x100, .spawnArgHi = 2};
    effectSpawnHit(damageGetPlayerAttackEffectId(hit.key), &joint, &anchor.at, &chaser.hitEffect);
    chaser.clips.look = chaser.clips.lookTarget = 0;

    const HitFlash flash = _multiply(enemy, chaser, hit);
    // Life drain is reckoned before the build's factor, whereas hp and recentDamage use the damage
    // after it.
    damageAccumulateLifeDrainHp(enemy, hit.key, hit.damage, 0);
    hit.damage *= rules.factor;
    hurtEnemy(enemy, hit.damage);
    if (flash != HIT_FLASH_NONE) {
        effectSpawn(EFFECT_CRITICAL_HIT, &partOf(task, CHASER_CHEST), flash, nullptr);
    }
    chaser.recentDamage += hit.damage;
    if (enemy->hp <= 0) {
        rules.die(enemy, task, chaser, hit.reaction);
    } else {
        _survive(enemy, task, chaser);
    }
}

} // namespace

// The default rules; a build reaches its rules through build->hits. Members not named here keep
// the defaults of the struct.
const ChaserHitRules gChaserHitRules = {
    .react = _react, .isOpen = _isOpen, .keepsItsFeet = chaserIsOnTheGround, .die = _die, .suffer = _suffer};

// While the cooldown protects it, damage over time is skipped as well as attacks.
void chaserTakeHits(Enemy* enemy, Task* task, ChaserWork& chaser) {
    if (isProtected(chaser.hitCooldown)) {
        return;
    }
    if (chaser.state == CHASER_LEAPS_IN || enemy->hp <= 0) {
        return;
    }
    if (const WorldCollisionContact* const attack = findAttack(chaser.front, chaser.rear)) {
        _takeHit(enemy, task, chaser, *attack);
    }
    // Asked again because _takeHit may have killed it. Otherwise suffer could replace the death
    // that has just been chosen.
    if (enemy->hp > 0 && takeDamageOverTime(enemy)) {
        chaser.build->hits->suffer(enemy, chaser);
    }
}

} // namespace desert_chaser
