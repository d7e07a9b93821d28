// The stinger's fireball: it leaves at the height of its head, and turns a little after the heroine.
#include "shared/missiles/fireball.h"

#include "actors/actor_00300/actor_00300.h"
#include "gameplay/combat/damage.h"
#include "gameplay/effects/effect.h"

namespace actor_00300 {

namespace {

FireballAttack _attack(const Task* stinger) {
    return {.onHer = damagePackEnemyAttackKey(enemyOf(stinger), workOf<Work>(stinger).fireballAttack)};
}

constexpr FireballKind _gFireball = {
    .attack = _attack,
    .leaves = {0, -1500, 800, 0},
    .speed = 400,
    .lifetime = 30,
    .turnRate = 12,
    .radius = 450,
    .probe = 420,
    .glow = 1536,
    .burst = &gRoomEffectOrangeBurstId,
};

} // namespace

void fireballTask(Task* task) {
    fireballStep(task, _gFireball);
}

} // namespace actor_00300
