#pragma once

/// Registers the game's values that a crash report shows.
void cyWatchGame();
