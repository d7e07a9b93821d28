// Scripts that make the controller shake.
#pragma once

#include "vantic/types.h"

struct Task;

enum PadScriptOpcode : u8 {
    PAD_SCRIPT_END = 0,
    PAD_SCRIPT_PLAY = 1, // a segment
    PAD_SCRIPT_WAIT = 2, // frames
    PAD_SCRIPT_LOOP = 3, // times
    PAD_SCRIPT_JUMP = 4, // to a command
};

struct PadScriptLane {
    u8 opcode;
    u8 operand;
};

struct PadScriptCmd {
    PadScriptLane holdCommand; // the motor that is on or off
    PadScriptLane lerpCommand; // the one with levels
};
static_assert(sizeof(PadScriptCmd) == 4);

struct PadScriptVibrationSegment {
    u8 startIntensity, endIntensity;
    u8 durationFrames;
    u8 reserved;
};
static_assert(sizeof(PadScriptVibrationSegment) == 4);

/// gGameSession->padScriptFlags
constexpr u8 PAD_SCRIPT_HOLDS = 0x01;
constexpr u8 PAD_SCRIPT_RAMPS = 0x02;
constexpr u8 PAD_SCRIPT_WHILE_PAUSED = 0x80;

/// Makes the controller shake. Null without commands.
Task* padScriptSpawn(const PadScriptCmd* commands, const PadScriptVibrationSegment* segments);
/// As padScriptSpawn(), but weaker the farther off its source is.
Task* padScriptSpawnDepthScaled(const PadScriptCmd* commands, const PadScriptVibrationSegment* segments,
                                s32 sourceDepth);
void padScriptSpawnVariableMotorRamp(s32 durationFrames, s32 startIntensity, s32 endIntensity);
void padScriptHalt();
void padScriptClearHalt();

/// What is felt when the picture stops: a battle begins, a stage ends.
extern PadScriptCmd gPadScriptTransitionCommands[];
extern PadScriptVibrationSegment gPadScriptTransitionSegments[];
