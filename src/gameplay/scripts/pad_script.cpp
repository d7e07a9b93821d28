// Makes the controller shake: scripts with a lane for each of its two motors, and the tasks that drive them.
#include "gameplay/scripts/pad_script.h"

#include "gameplay/areas/disc_list.h"
#include "gameplay/combat/combat.h"
#include "main/memory/mem.h"
#include "main/pads/pad.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"

#include <algorithm>

namespace {

// The values are passed on as the motor's number in a vibration request.
enum Motor : s32 { MOTOR_BINARY = 0, MOTOR_VARIABLE = 1 };

// A zeroed lane stands at command 0 with the opcode END, which is why _startLanes() must run
// before _tickLanes(). A loopCount of 0 means that no loop is under way.
struct Lane {
    PadScriptLane command; // the one in force
    u8 step;               // the next one
    u8 waitFrames;
    u8 segment;
    u8 loopCount;
};

// Only the pointers are kept, so the commands and segments must outlive the task.
struct PadScriptWork {
    const PadScriptCmd* commands;
    const PadScriptVibrationSegment* segments;
    s16 sourceDepth;
    Lane hold, lerp;
};
static_assert(sizeof(PadScriptWork) == 32);

struct RampWork {
    s32 intensityStep;
    s32 intensity; // 256 to the unit
    s16 framesRemaining;
};
static_assert(sizeof(RampWork) == 12);

/// A lane that jumps in a circle without a wait goes on in the next frame.
constexpr s32 STEPS_PER_FRAME = 256;

// They stay set until padScriptClearHalt(), so a task spawned in between ends the first time it
// runs unpaused.
u8 _gHoldHalted, _gScriptHalted, _gRampHalted;

/// The scene stands still, and with it the shaking.
bool _isPaused() {
    return gSceneCombatState.actorControl && !(gGameSession->padScriptFlags & PAD_SCRIPT_WHILE_PAUSED);
}

PadScriptWork& _workOf(const Task* task) {
    return *static_cast<PadScriptWork*>(task->work);
}

template <typename Work> Task* _spawnWithWork(DeviceTaskRow row, const Work& content) {
    // Memory comes first, so that a failure leaves no task behind without the work it reads. If
    // the spawn fails, the block is given back.
    Work* const work = static_cast<Work*>(memCalloc(sizeof(Work), false));
    if (!work) {
        return nullptr;
    }
    Task* const task = taskSpawn(TASK_BANK_DEVICE, row, 0, 0);
    if (!task) {
        memFree(work);
        return nullptr;
    }
    *work = content;
    task->work = work;
    return task;
}

void _spawnRamp(s32 frames, s32 start, s32 end) {
    // Without frames there is nothing to play, and the division below would be by zero.
    if (frames) {
        // Fractions survive in the lower 8 bits: from 200 to 40 in 20 frames the step is -160 *
        // 256 / 20 = -2048, or 8 units down a frame.
        _spawnWithWork<RampWork>(DEVICE_TASK_VIBRATION_RAMP, {.intensityStep = (end - start) * 256 / frames,
                                                              .intensity = start * 256,
                                                              .framesRemaining = static_cast<s16>(frames)});
    }
}

// --- Lanes

using LaneOf = PadScriptLane PadScriptCmd::*;

/// One that isn't there lasts no time.
PadScriptVibrationSegment _segmentOf(const PadScriptWork& work, u8 number) {
    const PadScriptVibrationSegment* const segment = discElement(work.segments, number);
    return segment ? *segment : PadScriptVibrationSegment{};
}

/// Takes the lane's next command. True when it plays a segment.
bool _stepLane(const PadScriptWork& work, Lane& lane, LaneOf member) {
    const auto read = [&] {
        const PadScriptCmd* const command = discElement(work.commands, lane.step);
        return lane.command = command ? command->*member : PadScriptLane{PAD_SCRIPT_END};
    };
    // Jumps take no frame of their own. One is followed only while loopCount isn't 0; otherwise
    // the lane goes on with the row behind it. When the limit is hit, the command in force is
    // still a JUMP, so the lane is due again in the next frame.
    for (s32 i = 0; read().opcode == PAD_SCRIPT_JUMP; i++) {
        if (i == STEPS_PER_FRAME) {
            return false;
        }
        lane.step = lane.loopCount ? lane.command.operand : static_cast<u8>(lane.step + 1);
    }
    const u8 operand = lane.command.operand;
    switch (lane.command.opcode) {
    case PAD_SCRIPT_LOOP:
        // The first arrival sets the count and later ones lower it. With LOOP 2 and a jump back to
        // a PLAY, the count goes 2, 1, 0, so the segment plays three times.
        lane.loopCount = lane.loopCount ? static_cast<u8>(lane.loopCount - 1) : operand;
        break;
    case PAD_SCRIPT_WAIT:
        lane.waitFrames = operand;
        break;
    case PAD_SCRIPT_PLAY:
        lane.segment = operand;
        lane.waitFrames = _segmentOf(work, operand).durationFrames;
        break;
    // END stays in lane.command, where _isDue() and _tickLanes() look for it.
    default:
        return false;
    }
    lane.step++;
    return lane.command.opcode == PAD_SCRIPT_PLAY;
}

void _stepHold(PadScriptWork& work) {
    if (!_stepLane(work, work.hold, &PadScriptCmd::holdCommand)) {
        return;
    }
    if (const s32 frames = _segmentOf(work, work.hold.segment).durationFrames) {
        taskSpawn(TASK_BANK_DEVICE, DEVICE_TASK_VIBRATION_HOLD, frames, 0);
    }
}

void _stepLerp(PadScriptWork& work) {
    if (_stepLane(work, work.lerp, &PadScriptCmd::lerpCommand)) {
        const PadScriptVibrationSegment segment = _segmentOf(work, work.lerp.segment);
        // Depths below 16 change nothing, and the lower bound of 1 prevents a division by zero. At
        // 16 the levels are halved: 200 to 40 becomes 100 to 20.
        const s32 weakening = std::max(1, work.sourceDepth / 8);
        _spawnRamp(segment.durationFrames, segment.startIntensity / weakening,
                   segment.endIntensity / weakening);
    }
}

bool _isWait(const Lane& lane) {
    return lane.command.opcode == PAD_SCRIPT_PLAY || lane.command.opcode == PAD_SCRIPT_WAIT;
}

/// A wait of 0 lasts 256 frames.
bool _isDue(Lane& lane) {
    // This counts down, so it may be asked only once a frame for each lane. A wait of 1 is over in
    // the next frame; LOOP and JUMP don't wait at all.
    return lane.command.opcode != PAD_SCRIPT_END && (!_isWait(lane) || --lane.waitFrames == 0);
}

// --- The script's task

void _startLanes(Task* task) {
    PadScriptWork& work = _workOf(task);
    _stepHold(work);
    _stepLerp(work);
    task->state++;
}

void _tickLanes(Task* task) {
    PadScriptWork& work = _workOf(task);
    if (_isDue(work.hold)) {
        _stepHold(work);
    }
    if (_isDue(work.lerp)) {
        _stepLerp(work);
    }
    // A lane that has ended waits for the other. The task is killed in the frame after.
    if (work.hold.command.opcode == PAD_SCRIPT_END && work.lerp.command.opcode == PAD_SCRIPT_END) {
        task->state++;
    }
}

constexpr TaskFunc _gStates[] = {_startLanes, _tickLanes, taskKill};
// Has to remain the index of taskKill in _gStates.
constexpr s32 STATE_END = 2;

/// A motor's task: one request a frame, and the session's flag while it lasts.
void _driveMotor(Task* task, Motor motor, u8 flag, bool runs, s32 intensity) {
    if (runs) {
        // The request is renewed in each frame that runs, so the motor falls silent soon after its
        // task stops posting.
        padPostVibrationRequest(0, motor, intensity, 1);
        gGameSession->padScriptFlags |= flag;
    } else {
        gGameSession->padScriptFlags &= static_cast<u8>(~flag);
        taskKill(task);
    }
}

} // namespace

void padScriptTask(Task* task) {
    if (_isPaused()) {
        return;
    }
    // Tested after the pause, so a halted script that is paused is only killed once it may run
    // again.
    if (_gScriptHalted) {
        task->state = STATE_END;
    }
    _gStates[task->state](task);
}

void padScriptBinaryMotorHoldTask(Task* task) {
    if (_isPaused()) {
        return;
    }
    // The spawn argument itself serves as the counter: 6 gives six requests, and the seventh run
    // clears the flag and ends the task.
    s32& framesLeft = task->spawnArg1.value;
    const bool runs = framesLeft > 0 && !(_gHoldHalted & 1);
    framesLeft -= runs;
    _driveMotor(task, MOTOR_BINARY, PAD_SCRIPT_HOLDS, runs, 1);
}

void padScriptVariableMotorRampTask(Task* task) {
    if (_isPaused()) {
        return;
    }
    RampWork& ramp = *static_cast<RampWork*>(task->work);
    // Read before the step is added, so the first frame has the start level and the end level is
    // never quite reached: 200 to 40 in 4 frames gives 200, 160, 120, 80.
    const s32 intensity = ramp.intensity >> 8 & 0xFF;
    const bool runs = ramp.framesRemaining > 0 && !(_gRampHalted & 1);
    if (runs) {
        ramp.framesRemaining--;
        ramp.intensity += ramp.intensityStep;
    }
    _driveMotor(task, MOTOR_VARIABLE, PAD_SCRIPT_RAMPS, runs, intensity);
}

Task* padScriptSpawnDepthScaled(const PadScriptCmd* commands, const PadScriptVibrationSegment* segments,
                                s32 sourceDepth) {
    if (!commands) {
        return nullptr;
    }
    return _spawnWithWork<PadScriptWork>(
        DEVICE_TASK_VIBRATION_SCRIPT,
        {.commands = commands, .segments = segments, .sourceDepth = static_cast<s16>(sourceDepth)});
}

Task* padScriptSpawn(const PadScriptCmd* commands, const PadScriptVibrationSegment* segments) {
    return padScriptSpawnDepthScaled(commands, segments, 0);
}

void padScriptSpawnVariableMotorRamp(s32 durationFrames, s32 startIntensity, s32 endIntensity) {
    // Levels are cut to a byte, so 300 would become 44.
    _spawnRamp(durationFrames, startIntensity & 0xFF, endIntensity & 0xFF);
}

void padScriptHalt() {
    // The tasks notice this only when they next run. If the halt is cleared before that, they go
    // on; the requests already posted are dropped at once.
    _gHoldHalted = _gScriptHalted = _gRampHalted = 1;
    gGameSession->padScriptFlags = 0;
    padClearVibrationRequests(0);
}

void padScriptClearHalt() {
    _gHoldHalted = _gScriptHalted = _gRampHalted = 0;
}
