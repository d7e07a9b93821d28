// One short blow that dies away.
#include "gameplay/scripts/pad_script.h"

PadScriptCmd gPadScriptTransitionCommands[] = {
    {.holdCommand = {PAD_SCRIPT_PLAY, 0}, .lerpCommand = {PAD_SCRIPT_PLAY, 1}},
    {.holdCommand = {PAD_SCRIPT_END, 0}, .lerpCommand = {PAD_SCRIPT_END, 0}},
};
// The on-off motor stops after 6 frames; the other sinks by 8 a frame, from 200 to 48 in its
// twentieth.
PadScriptVibrationSegment gPadScriptTransitionSegments[] = {
    {.durationFrames = 6},
    {.startIntensity = 200, .endIntensity = 40, .durationFrames = 20},
};
