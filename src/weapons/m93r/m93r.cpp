// The M93R, a pistol that Kesra carries from the start.
#include "gameplay/effects/effect_ids.h"
#include "weapons/shared/firearm_families.h"

namespace {

constexpr Firearm _gM93r = {
    .flash = EFFECT_HANDGUN_MUZZLE_FLASH,
    .readyBlend = 6,
    .cancelTicks = 10,
    .cooldown = 10,
    .burstInterval = 1,
    .alternate = FIREARM_ALTERNATE_PRIMARY,
    .isReadyAfterClip = true,
};

} // namespace

void m93rAttackState(Task* task) {
    burstAttack(task, _gM93r);
}
