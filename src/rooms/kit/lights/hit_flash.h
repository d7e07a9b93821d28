// The pale light that bursts over whoever is struck in the sixth basement.
#pragma once

struct Task;

/// Runs the effect's task, once a frame. Only the newest one shows. A ring may run before it.
void hitFlashRun(Task* task, bool hasRing = false);
