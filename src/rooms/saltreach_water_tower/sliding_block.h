// A block of concrete that shuts a way and slides out of it, in dust, as a mechanism bids it. The water tower
// has one, and so does the tank above it:
//
//     SlidingBlock _block;
//
//     void _blockTask(Task* task) {
//         slidingBlockRun(task, _block, viewSet(7)); // hidden in view 7
//     }
//
//     _block.slide(SLIDES_OUT); // and wait until it rests
#pragma once

#include "rooms/kit/views.h"

struct Task;

enum BlockSlide : s8 { SLIDES_BACK = -1, BLOCK_RESTS = 0, SLIDES_OUT = 1 };

struct SlidingBlock {
    BlockSlide way;
    s16 z; // how far it has come out
    s16 settles;
    u8 dust;

    /// It stands there at once.
    void place(bool isOut);
    void slide(BlockSlide where) {
        way = where;
        settles = 0;
    }
};

/// Runs a frame of its model's task. Nothing in the picture hides it where it can't be seen.
void slidingBlockRun(Task* task, SlidingBlock& block, ViewSet hiddenIn);
