// The eyes of a figure, as scripts set them: ACTOR_MESSAGE_SET_TEXTURE_MODE opens or closes them, or lets
// them blink once.
//
//     FIGURE_EYES("characters/orsk/eyes", _gEyes, 24, 16, 0, 40); // how large, and where on his texture
//     constexpr FigureSpec _gOrsk = {.clips = _gClips, .eyes = &_gEyes};
#pragma once

#include "gameplay/heroine/player_actor_states.h"
#include "port/assets/asset_rows.h"
#include "shared/figures/figure.h"

struct FigureEyes {
    GpuImageUpload open[2], halfOpen[2], closed[2]; // a list of one picture each
    PlayerActorFacePart part;
};

enum FigureEyesMode : s32 { EYES_OPEN = 0, EYES_CLOSED = 1, EYES_OPEN_AGAIN = 2, EYES_BLINK = 3 };
/// Opens or shuts the eyes, or begins to blink. Other modes change nothing.
s32 figureSetEyes(Task* task, FigureEyes& eyes, FigureBlink& blink, s32 mode);
/// Goes on blinking, in each frame.
void figureBlink(Task* task, FigureEyes& eyes, FigureBlink& blink);

/// The disc's pictures have the key and "_open", "_half_open" or "_closed".
#define FIGURE_EYES(key, eyes, width, height, x, y)                                                          \
    u16 eyes##Open[(width) * (height)], eyes##HalfOpen[(width) * (height)],                                  \
        eyes##Closed[(width) * (height)];                                                                    \
    CY_ARRAY(key "_open", eyes##Open);                                                                       \
    CY_ARRAY(key "_half_open", eyes##HalfOpen);                                                              \
    CY_ARRAY(key "_closed", eyes##Closed);                                                                   \
    FigureEyes eyes = {.open = {{.pixels = eyes##Open}, {.operation = 255}},                                 \
                       .halfOpen = {{.pixels = eyes##HalfOpen}, {.operation = 255}},                         \
                       .closed = {{.pixels = eyes##Closed}, {.operation = 255}},                             \
                       .part = {.place = {x, y, width, height}, .frameTicks = 2}}
