// The scenes of scenes_fixture.h: a file for each part of the world has its rows, and these are the usual
// ways in which they begin.
#pragma once

#include "actors/scenes_fixture.h"
#include "gameplay/areas/room.h"
#include "gameplay/scripts/script.h"
#include "main/memory/place_in.h"
#include "main/tasks/messages.h"

std::vector<SceneRow> towerSceneRows();
std::vector<SceneRow> townSceneRows();
std::vector<SceneRow> shelterSceneRows();
std::vector<SceneRow> islandSceneRows();

template <EvsCommand* script, EvsCommand* skip> void sceneStart() {
    evsStartScriptWithSkip(script, EVENT_SCRIPT_HUD_HIDE_RESTORE, skip);
}

template <EvsCommand* script> void sceneStartAlone() {
    evsStartScript(script, EVENT_SCRIPT_HUD_HIDE_RESTORE);
}

/// She comes to a place where the room acts.
template <u8 ACTION> void sceneActInRoom() {
    const DirectionActionRequest request = {.actionId = ACTION};
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), DIRECTION_MESSAGE_ROOM_ACTION,
                        taskMessageWord(&request), 0);
}

/// She looks at something that the room answers.
template <s32 COMMAND> void sceneTellRoom() {
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_COMMAND, COMMAND, 0);
}
