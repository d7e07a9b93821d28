// Bank 2: captions, pad vibration and the devices of single rooms.
#include "main/tasks/task_banks.h"

// TaskRoutine is a function type, so these lines declare functions and create no variables. A name
// without a definition is noticed only by the linker, once a row below takes its address.
TaskRoutine capUpdatePlaybackTask, effectBurstModelPartTask, meridaneBridgeKeypadTask,
    meridaneFountainClimbTask, meridaneHelicopterLandingPadExitTask, meridaneSecurityRoomMonitorTask,
    meridaneSecurityRoomPowerSupplyTask, padScriptBinaryMotorHoldTask, padScriptTask,
    padScriptVariableMotorRampTask;

// gTaskDescBanks points at these rows from four places, 2, 11, 12 and 13, so a changed row changes
// under all four bank numbers. The burst piece is the one row with a model field to fill, and it
// passes null.
constinit TaskBank<DEVICE_TASK_COUNT> gTaskBank2Descs = taskBank<DEVICE_TASK_COUNT>({
    {DEVICE_TASK_CAPTION_PLAYBACK, taskRow(TASK_PRIORITY_PROP, capUpdatePlaybackTask)},
    {DEVICE_TASK_BRIDGE_KEYPAD, taskRow(TASK_PRIORITY_PROP, meridaneBridgeKeypadTask)},
    {DEVICE_TASK_SECURITY_MONITOR, taskRow(TASK_PRIORITY_PROP, meridaneSecurityRoomMonitorTask)},
    {DEVICE_TASK_POWER_SUPPLY, taskRow(TASK_PRIORITY_PROP, meridaneSecurityRoomPowerSupplyTask)},
    {DEVICE_TASK_VIBRATION_HOLD, taskRow(TASK_PRIORITY_PROP, padScriptBinaryMotorHoldTask)},
    {DEVICE_TASK_VIBRATION_RAMP, taskRow(TASK_PRIORITY_PROP, padScriptVariableMotorRampTask)},
    {DEVICE_TASK_VIBRATION_SCRIPT, taskRow(TASK_PRIORITY_PROP, padScriptTask)},
    {DEVICE_TASK_FOUNTAIN_CLIMB, taskRow(TASK_PRIORITY_PROP, meridaneFountainClimbTask)},
    {DEVICE_TASK_LANDING_PAD_EXIT, taskRow(TASK_PRIORITY_PROP, meridaneHelicopterLandingPadExitTask)},
    {TASK_BANK2_BURST_MODEL_PART_SLOT,
     taskRowWithModel(TASK_PRIORITY_EFFECT, effectBurstModelPartTask, nullptr)},
});
