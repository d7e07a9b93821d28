// The view that the room is to show. Who writes it changes the picture; the session's own location tells
// which one is there until then.
#pragma once

#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"

inline u8& wantedView() {
    return gMcSaveData[0].state.location.view;
}

/// Its picture isn't there yet.
inline bool viewIsChanging() {
    const Task* const view = gameGetTaskSlot(GAME_TASK_SLOT_VIEW_GATE);
    return view && view->spawnArg1.value != wantedView();
}
