// The septic tank's two scenes: divers pass below the heroine, and later they come up to her.
#pragma once

namespace septic_tank {

void playDiversPass();
void playDiversRise();

} // namespace septic_tank
