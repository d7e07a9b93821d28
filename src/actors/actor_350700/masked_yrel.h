// Yrel with a mask: she backs off until she is told to go ahead. Two modules have her, each with a body and
// clips of its own:
//
//     constexpr FigureSpec _gYrel = maskedYrel(_gClips); // standing, walking, backwards, turning
#pragma once

#include "shared/figures/figure.h"

constexpr s32 MASKED_YREL_PARTS = 19;

inline constexpr auto gMaskedYrelMessages =
    messageTable({{ACTOR_COMMAND_MESSAGE_APPLY, onMessage<figureChoosePace>}}, FIGURE_ANSWERS);

constexpr FigureSpec maskedYrel(std::span<AnimationSet* const> clips) {
    return {
        .clips = clips,
        .messages = gMaskedYrelMessages,
        .paces = {{.speed = -FIGURE_STEP * 64 / 5, .clip = 3}, {.speed = 32 * FIGURE_STEP, .clip = 2}},
        .turn = {.rate = 96, .clip = 1, .blendFrames = 4},
        .shadowSize = 512,
        .keepsClip = true,
        .isLitAlways = true,
    };
}
