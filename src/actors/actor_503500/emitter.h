// The parts without arms or chains: they flash, throw orbs, or only hang there.
#pragma once

struct Task;

namespace actor_503500 {

void pinkFlashEmitterTask(Task*), largeOrbEmitterTask(Task*), rearPartTask(Task*), chainBaseTask(Task*),
    smallOrbEmitterTask(Task*), yellowFlashEmitterTask(Task*);

} // namespace actor_503500
