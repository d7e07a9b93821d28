// The arms. They strike, and can be torn off.
#pragma once

struct Task;

namespace actor_503500 {

void armTask(Task*);

} // namespace actor_503500
