// Spawning, ending and running tasks.
#pragma once

#include "main/tasks/task_types.h"

constexpr s32 TASK_DESCRIPTOR_BANK_COUNT = 15;

/// Row `selector` of a bank, or the descriptor itself for a negative bank. The task goes on the active list.
Task* taskSpawn(s32 bank, TaskSpawnArg selector, TaskSpawnArg spawnArg1, TaskSpawnArg spawnArg2);
Task* taskSpawnFromTable(TaskDesc* table, s32 index, TaskSpawnArg spawnArg1, TaskSpawnArg spawnArg2);
Task* _taskSpawnFromDesc(TaskDesc* desc, TaskSpawnArg spawnArg1, TaskSpawnArg spawnArg2, TaskNode* listHead);
Task* taskSpawnOnDefaultList(s32 bank, TaskSpawnArg selector, TaskSpawnArg spawnArg1, TaskSpawnArg spawnArg2);
Task* taskSpawnFromTableOnDefaultList(TaskDesc* table, s32 index, TaskSpawnArg spawnArg1,
                                      TaskSpawnArg spawnArg2);
TaskDesc* taskGetDesc(u32 bank, u32 index);
TaskDesc* taskGetDescAt(TaskDesc* table, u32 index);

void taskKill(Task* task);
void taskCallExit(Task* task);
void taskCallChildExits(Task* parentTask);
void taskCountdownCallback(Task* task);
/// Stops the task and its children; the owner sees the result with taskPollKill().
void taskRequestKill(Task* task, s32 result);
bool taskPollKill(Task* task, s32* resultOut);

/// A weak reference: the parent's end does not end the task, but clears its `parent`.
void taskSetParentReference(Task* task, Task* parent);
void taskDetachFromParent(Task* task);
void taskReparent(Task* newParent, Task* task);

/// Who stands in which of the session's sixteen slots.
enum GameTaskSlot : s32 {
    GAME_TASK_SLOT_VIEW_GATE = 1,
    GAME_TASK_SLOT_PLAYER = 3,
    GAME_TASK_SLOT_SCENE = 4,
    GAME_TASK_SLOT_ROOM_EFFECT = 5,
    GAME_TASK_SLOT_CAP_CONTROL = 6,
    GAME_TASK_SLOT_ROOM = 7,
    GAME_TASK_SLOT_COMPANION = 10,
};
void gameSetTaskSlot(Task* task, s32 slot);
Task* gameGetTaskSlot(s32 slot);
void gameClearTaskSlots();

/// For a new list head. taskResetList() is for one in use: it abandons the tasks, whose release functions
/// run.
void taskInitList(TaskNode* listHead);
void taskResetList(TaskNode* listHead);
/// Empties the lists of the game and of the display, which the game has back then.
void taskResetDefaultList();
TaskNode* taskGetActiveList();
void taskSetActiveList(TaskNode* listHead);
void taskExecDefaultList(TaskNode* unused);
void taskExecList(TaskNode* listHead);
void taskExecListForPriority(TaskNode* listHead, s32 priority);
void taskCallExitForPriority(TaskNode* listHead, s32 priority);
void taskDebugLaunchCallback(Task* task);
void taskNoopCallback(Task* task);

extern TaskNode gTaskDefaultList;
/// Runs instead of the default list while a mode owns the screen.
extern TaskNode gDisplayTaskList;
extern TaskDesc* gTaskDescBanks[TASK_DESCRIPTOR_BANK_COUNT];
/// The callback started last; crash reports name it.
extern TaskFunc gHostCurrentTaskCallback;
/// While set, models are spawned without their primitive buffers.
extern bool gTaskDeferModelBufferAllocation;
