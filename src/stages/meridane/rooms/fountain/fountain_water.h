// The fountain's water: a movie in the views that show it, heard from where it is seen.
#pragma once

struct Task;

namespace fountain {

/// In each frame of the room's effects.
void runWater(Task* effects);

} // namespace fountain
