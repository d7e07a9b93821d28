// The light in the masked Yrel, who guards the machines of the sixth basement.
#pragma once

struct Task;

/// Draws a flickering light in her hips, and now and then a spark at any part of her body. Once a frame.
void yrelGlowDraw(const Task* yrel);
