// What Darro's weapons fire: the grenades of his MM1, and the flames of his pyke.
#include "gameplay/effects/effect_ids.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"
#include "weapons/shared/flamethrower.h"
#include "weapons/shared/launcher_grenade.h"

CY_MODEL("darro_800102", gDarroMm1GrenadeShell, 1);

namespace {

constexpr Flamethrower _gPyke = {
    .flame = EFFECT_ACTOR_800100_PYKE_FLAME,
    .key = 0x21C9E,
    .light = 3,
    .holder = GAME_TASK_SLOT_COMPANION,
};

} // namespace

void darro800102GrenadeShellTask(Task* task) {
    flyGrenade(task);
}

void actor800100PykeEmitterTask(Task* task) {
    burnNozzle(task, _gPyke);
}

void actor800100PykeFlameTask(Task* task) {
    burnFlameBall(task, _gPyke);
}
