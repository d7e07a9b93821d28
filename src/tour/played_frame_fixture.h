// Whoever watches a game that a test plays is told after each frame.
#pragma once

/// Null when nobody does.
inline void (*gAfterPlayedFrame)() = nullptr;
