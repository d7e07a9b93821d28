// The M950, a pistol with a drum of rounds that it fires as long as a button is held.
#include "gameplay/effects/effect_ids.h"
#include "port/assets/asset_rows.h"
#include "weapons/shared/firearm_families.h"

CY_MODEL("m950", gM950WeaponModel, 1);

namespace {

constexpr Firearm _gM950 = {
    .flash = EFFECT_HANDGUN_MUZZLE_FLASH,
    .readyBlend = 5,
    .cancelTicks = 9,
    .burstInterval = 3,
    .alternate = FIREARM_ALTERNATE_ALWAYS,
    .tracksTarget = true,
};

} // namespace

void m950AttackState(Task* task) {
    automaticAttack(task, _gM950);
}
