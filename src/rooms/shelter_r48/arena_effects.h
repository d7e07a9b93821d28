// What Oskvar's attacks show in the boss chamber.
#pragma once

/// Before the first of them: chance decides how the bands of fire around his flashes flicker.
void shelterR48DrawRingPhases();
