// Each test of a process finds the game as the process did, whatever the tests before it have played.
#pragma once

/// To be called once, after InitGoogleTest().
void giveEachTestAFreshGame();
