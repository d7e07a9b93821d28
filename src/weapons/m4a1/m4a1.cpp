// The M4A1, a rifle: bursts, or single rounds. Its improved kinds fire like it; those with an add-on have
// attacks of their own.
#include "gameplay/effects/effect_ids.h"
#include "port/assets/asset_rows.h"
#include "weapons/shared/firearm_families.h"

CY_MODEL("m4a1", gM4a1WeaponModel, 1);
CY_MODEL("m4a1_p1", gM4a1P1WeaponModel, 1);
CY_MODEL("m4a1_p2", gM4a1P2WeaponModel, 1);

namespace {

constexpr Firearm _gM4a1 = {
    .flash = EFFECT_RIFLE_MUZZLE_FLASH,
    .readyBlend = 6,
    .cancelTicks = 9,
    .cooldown = 12,
    .burstInterval = 3,
    .alternate = FIREARM_ALTERNATE_PRIMARY,
};

} // namespace

void m4a1AttackState(Task* task) {
    burstAttack(task, _gM4a1);
}
