// Rings of light that hurt at their end.
#pragma once

struct Task;

namespace actor_503500 {

void pinkFlashTask(Task*), yellowFlashTask(Task*), orangeFlashTask(Task*);

} // namespace actor_503500
