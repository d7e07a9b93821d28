// What flies apart where a ball of fire begins and ends. Each is one frame of an effect's task, which decides
// before whether it moves; it ends by itself.
#pragma once

struct Task;

/// A ring of flames that opens like a funnel.
void stepFlameCone(Task* effect);
/// A ring of flames that widens. The task's argument is its tilt.
void stepFlameRing(Task* effect);
