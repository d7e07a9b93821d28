// Bank 1: what every area runs (scene manager, lights, pickups) and the fades of the screen.
#include "main/tasks/task_banks.h"

TaskRoutine displayBlendPreviousFrameTask, enemyTeardownDelayTask, fadeDisplayTransitionTask, fadePulseTask,
    fadeScreenTask, itemPickupActionPromptTask, itemPickupTask, planarReflectionDispatchPlayerTask,
    sceneManagerTask, worldCoordPlayerLightingTask, worldCoordUpdateRoomLightsTask;

// constinit has the rows filled at compile time, so they are ready before any start-up code can
// spawn from them. They are not const, because gTaskDescBanks hands them out as plain TaskDesc
// pointers. The room's lights share TASK_PRIORITY_WORLD with the collision task of bank 4, and the
// player's lights share TASK_PRIORITY_CREATURE with the scene manager; a change to either priority
// moves a task against its neighbours there.
constinit TaskBank<OBJECT_TASK_COUNT> gTaskBank1Descs = taskBank<OBJECT_TASK_COUNT>({
    {OBJECT_TASK_ENEMY_TEARDOWN, taskRow(TASK_PRIORITY_PROP, enemyTeardownDelayTask)},
    {OBJECT_TASK_FADE_PULSE, taskRow(TASK_PRIORITY_PROP, fadePulseTask)},
    {OBJECT_TASK_ROOM_LIGHTS, taskRow(TASK_PRIORITY_WORLD, worldCoordUpdateRoomLightsTask)},
    {OBJECT_TASK_PLAYER_LIGHTS, taskRow(TASK_PRIORITY_CREATURE, worldCoordPlayerLightingTask)},
    {OBJECT_TASK_SCENE_MANAGER, taskRow(TASK_PRIORITY_CREATURE, sceneManagerTask)},
    {OBJECT_TASK_PLAYER_REFLECTION, taskRow(TASK_PRIORITY_EFFECT, planarReflectionDispatchPlayerTask)},
    {OBJECT_TASK_ITEM_PICKUP, taskRow(TASK_PRIORITY_PROP, itemPickupTask)},
    {OBJECT_TASK_DISPLAY_TRANSITION, taskRow(TASK_PRIORITY_PROP, fadeDisplayTransitionTask)},
    {OBJECT_TASK_PICKUP_PROMPT, taskRow(TASK_PRIORITY_PROP, itemPickupActionPromptTask)},
    {OBJECT_TASK_BLEND_PREVIOUS_FRAME, taskRow(TASK_PRIORITY_PROP, displayBlendPreviousFrameTask)},
    {OBJECT_TASK_SCREEN_FADE, taskRow(TASK_PRIORITY_PROP, fadeScreenTask)},
});
