// The chains: two large ones, each of which splits into two that lunge.
#pragma once

struct Task;

namespace actor_503500 {

void largeChainTask(Task*), lungingChainTask(Task*);

} // namespace actor_503500
