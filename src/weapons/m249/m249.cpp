// The M249, a machine gun with a belt of rounds: the fastest of all, and the slowest to turn.
#include "gameplay/effects/effect_ids.h"
#include "port/assets/asset_rows.h"
#include "weapons/shared/firearm_families.h"

CY_MODEL("m249", gM249WeaponModel, 1);

namespace {

constexpr Firearm _gM249 = {
    .flash = EFFECT_RIFLE_MUZZLE_FLASH,
    .readyBlend = 8,
    .burstInterval = 1,
    .alternate = FIREARM_ALTERNATE_SECONDARY,
    .endsWithClip = true,
    .tracksTarget = true,
};

} // namespace

void m249AttackState(Task* task) {
    automaticAttack(task, _gM249);
}
