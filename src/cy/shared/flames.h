// What flies apart where a ball of fire begins and ends. Each is one frame of an effect's task, which decides
// before whether it moves; it ends by itself.
#pragma once

struct Task;

/// Opens like a funnel.
void stepFlameCone(Task* effect);
/// Widens. The task's argument is its tilt.
void stepFlameRing(Task* effect);
