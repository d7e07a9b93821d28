// What Oskvar's attacks show in the boss chamber.
#pragma once

/// Before the first of them: the bands of fire around his flashes flicker by chance.
void shelterR48DrawRingPhases();
