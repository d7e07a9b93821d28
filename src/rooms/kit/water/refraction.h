// Water that bends what lies under it: rows of the picture just drawn are laid over it again, each from a
// little lower. They take the depth of the water there, so whoever stands before it stays whole.
//
//     constexpr Refraction _gPool = {.firstRow = 80, .planeY = 1810};
//
//     refractionDraw(_gPool, phase); // each frame
//
// Where the water has an outline, its parts tell it:
//
//     constexpr RefractionPart _gLagoon[] = {
//         {.firstRow = 76, .rowEnd = 112, .left = 82},
//         {.firstRow = 105, .rowEnd = 112, .right = 82, .gentleFrom = 104},
//         {.firstRow = 112}};
//
// A room with water in several views has a row for each, and one task shows them: `refractionRun()`.
//
// Its strips have memory of their own, for both kinds of water at once. At a higher resolution than the
// console's the rows stay as coarse as they were there, unless a background pack draws them.
#pragma once

#include "main/tasks/task_types.h"
#include "rooms/kit/constant_rows.h"
#include "rooms/kit/views.h"

/// Rows count from the top of the screen, columns from its middle.
struct RefractionPart {
    s16 firstRow, rowEnd = 240;
    s16 left = -160, right = 160;
    s16 gentleFrom = 0; // begins gently after this row; 0 goes with the rest of the water
};

struct Refraction {
    s16 firstRow, rowEnd = 240;
    s16 planeY;                           // the water's height in the room
    s16 strength = 4096;                  // at 4096 a row comes from up to 32 rows below
    s16 farther = 0;                      // entries of the ordering table behind the water's own
    ConstantRows<RefractionPart> parts{}; // without them it is as wide as the screen
};

/// `phase` grows by 32 a frame.
void refractionDraw(const Refraction& water, s16 phase);

/// Far water behind all figures, which calms down towards its last rows.
struct RefractionBand {
    s16 firstRow, rowEnd;
    s16 left = -160, right = 160;
};
/// Draws all bands of a view at once. `phase` grows by 1 a frame.
void refractionDrawBands(const ConstantRows<RefractionBand>& bands, s16 phase);

/// The water of some of a room's views.
struct RefractionView {
    ViewSet views;
    Refraction water;
    bool movesInScenes = false; // elsewhere it stands still while a scene holds the actors
};
/// A task's work in each frame. Its `killCountdown` is the water's phase, its `state` is 0 at first.
void refractionRun(Task* task, const ConstantRows<RefractionView>& rows);

struct RefractionBandView {
    ViewSet views;
    ConstantRows<RefractionBand> bands;
};
void refractionRunBands(Task* task, const ConstantRows<RefractionBandView>& rows);
