// The tasks that bring a location to the screen. Others spawn them by their rows of the system's bank.
#pragma once

#include "main/tasks/task_types.h"

/// The first spawn argument of the session's reload.
enum GameFlowReloadArgument : s32 {
    GAME_FLOW_RELOAD_CAPTURE_FRAME = 0, // the last picture stays until the new one is there
    GAME_FLOW_RELOAD_LOAD_SCREEN = 1,
    GAME_FLOW_RELOAD_DISPLAY_MODE = 15, // the bits of the two above
    GAME_FLOW_RELOAD_SKIP_BATTLE_ESCAPE = 16,
};
/// Goes to the location of the save data.
void gameFlowReloadSessionTask(Task* task);

void loadingFinishSessionLoadTask(Task* task);

/// Ends movies and scenes; files that were asked for still arrive. True once the disc rests.
bool loadingPollDiscEnd();

/// The first spawn argument of the view's loader.
enum LoadingViewOwner : s32 {
    LOADING_VIEW_FOR_ROOM = 0, // the room goes on when the picture is there
    LOADING_VIEW_FOR_MODE = 2, // a mode keeps the screen, and waits for viewReady
};
void loadingLoadViewTask(Task* task);
void loadingRestoreViewGraphicsTask(Task* task);

/// Keeps the picture and the camera at the view that the save data ask for. In slot 1; its first spawn
/// argument is the view that was loaded last.
void viewTransitionGateTask(Task* task);
void viewRebuildPacketsTask(Task* task);
