// What the heroine's attacks do to the cafeteria's stranger. Nothing knocks it down.
#include "gameplay/combat/damage.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/frame/displaymode.h"
#include "shared/moves/contact.h"
#include "stages/meridane/actors/cafeteria_boss_stranger/boss.h"

#include <cstdlib>

namespace cafeteria_boss {

namespace {

// Of 4096 to a full turn: about 113 degrees away from its front.
constexpr s32 BEHIND = 1281;

void _flinch(Work& boss) {
    boss.clips.mix(CLIP_FLINCHES);
}

void _react(Enemy* enemy, Work& boss, const CreatureHit& hit) {
    switch (hit.reaction) {
    case DAMAGE_PLAYER_REACTION_STAGGER:
    case DAMAGE_PLAYER_REACTION_REPEL:
    case DAMAGE_PLAYER_REACTION_FLASH:
        break;
    case DAMAGE_PLAYER_REACTION_BUILDUP:
        startReaction(enemy, hit);
        boss.state = IS_STUNNED;
        break;
    case DAMAGE_PLAYER_REACTION_POISON:
        startReaction(enemy, hit);
        break;
    default:
        _flinch(boss);
    }
}

/// Scenes tell the rest. Its body stays where it falls.
void _die(const Task* task, Work& boss) {
    // From here on the body hangs on the chest joint without an offset, so it goes where the
    // scenes' clips take the chest.
    boss.body.body.coord = &partOf(task, CHEST);
    boss.body.body.pos = {};
    setBodyOn(boss.strike.body, false);
    // A shake cut off in an odd frame would leave the picture shifted.
    boss.floorShakes = 0;
    displaySetShakeY(0);
}

/// Replays depend on the order: the damage, the chance of more, where it shows, poison.
void _takeHit(Enemy* enemy, Task* task, Work& boss, const WorldCollisionContact& contact) {
    // This comes first, so that rage or a stun further down can still replace it.
    if (boss.isIn(PATROLS, IDLES, LURKS)) {
        boss.state = NOTICES;
    }
    CreatureHit hit = readHit(enemy, contact);
    rollCriticalHit(enemy, hit, &partOf(task, CHEST), {.factor = 5});
    const s32 turn = contactTurn(rootOf(task), contact);
    // Doubled before it is halved: in rage, 25 from behind stays 25, and from the front it becomes
    // 12.
    hit.damage *= std::abs(turn) >= BEHIND ? 2 : 1;
    hit.damage /= boss.isEnraged ? 2 : 1;
    applyHit(enemy, hit);
    const HitAnchor& anchor = hitAnchorFor(HIT_ANCHORS_UPRIGHT, turn);
    effectSpawnHit(damageGetPlayerAttackEffectId(hit.key), &partOf(task, anchor.joint), &anchor.at,
                   &boss.hitEffect);
    boss.clips.look = boss.clips.lookTarget = 0;
    // With hpMax at 350 this means 174 or less. A killing blow starts no rage, and isEnraged keeps
    // it from starting again.
    if (!boss.isEnraged && enemy->hp > 0 && enemy->hp < enemy->hpMax / 2) {
        boss.isEnraged = true;
        boss.state = RAGES;
    }
    if (enemy->hp > 0) {
        worldCoordPlaySound(&rootOf(task), SOUND_HURT);
    }
    boss.hitCooldown = static_cast<s16>(damageGetPlayerAttackHitCooldown(hit.key));
    _react(enemy, boss, hit);
}

} // namespace

void takeHits(Enemy* enemy, Task* task, Work& boss) {
    // Damage over time waits for this as well, since it is taken further down.
    if (boss.hitCooldown > 0) {
        boss.hitCooldown--;
        return;
    }
    if (enemy->hp <= 0 || gPlayerStatus.hp <= 0) {
        return;
    }
    // One blow a frame: the feet are asked when the body has met no attack.
    const WorldCollisionContact* const attack = findAttack(boss.body);
    if (attack) {
        _takeHit(enemy, task, boss, *attack);
    } else if (const WorldCollisionContact* const low = findAttack(boss.feet)) {
        _takeHit(enemy, task, boss, *low);
    }
    if (takeDamageOverTime(enemy)) {
        if (boss.state == IS_STUNNED) {
            // The state is the same, so without restart() the shiver would not begin again.
            boss.restart(IS_STUNNED);
        } else {
            _flinch(boss);
        }
    }
    // Reached in the frame that kills it; from the next one on, the test of hp above returns
    // first.
    if (enemy->hp <= 0) {
        _die(task, boss);
    }
}

} // namespace cafeteria_boss
