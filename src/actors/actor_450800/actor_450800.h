// The nursery: Darro, two golems, and their scenes.
#pragma once

enum NurseryActor : int { DARRO = 0, GOLEM_1 = 1, GOLEM_2 = 2, DARRO_AT_WINDOW = 3 }; // their placements

/// The pane that his first shot strikes.
void nurseryBreakWindow(bool isBroken);

/// What Darro does with his pistol on command.
enum DarroGunCommand : unsigned short { GUN_FIRES = 0, GUN_IS_DRAWN = 1, GUN_IS_HIDDEN = 2 };
