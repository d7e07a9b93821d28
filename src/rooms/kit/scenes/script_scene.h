// What rooms do in their scenes: rows for their scripts, and a few routines that the scripts call.
#pragma once

#include "gameplay/scripts/script_rows.h"
#include "main/disc/cdqueue.h"

/// A scene whose voices and cues the disc streams: choose it, load its sound, play, finish. A script to which
/// Start skips cancels it instead.
constexpr EvsCommand sceneSelect(const EvsSceneKey* key) {
    return {EVENT_SCRIPT_OPCODE_SELECT_SCENE, key};
}
constexpr EvsCommand sceneLoadSound() {
    return {EVENT_SCRIPT_OPCODE_START_SCENE_AUDIO};
}
constexpr EvsCommand scenePlay() {
    return {EVENT_SCRIPT_OPCODE_PLAY_SCENE_AUDIO};
}
constexpr EvsCommand sceneFinish() {
    return {EVENT_SCRIPT_OPCODE_FINISH_SCENE_STREAM};
}
constexpr EvsCommand sceneCancel() {
    return {EVENT_SCRIPT_OPCODE_CALLBACK, cdCmdCancelScene};
}

/// One command for all who are placed in the room.
constexpr EvsCommand sceneTellActors(const ActorCommand* command) {
    return scriptTell(GAME_TASK_SLOT_SCENE, SCENE_MESSAGE_BROADCAST_TO_ACTORS, scriptRecord(command),
                      ACTOR_COMMAND_MESSAGE_APPLY);
}

/// What stands in front of the figures in a view, by the number of its picture from 1. The disc's table keeps
/// it until it is set anew. Nothing in a room without such a sprite.
void sceneHideSprite(s32 view, s32 batch, bool isHidden);

/// She stands with her weapon in her hand, until GAME_ACTOR_MESSAGE_END_SCRIPTED. For scenes without a
/// script; playerActorSetScriptedControl(0) does it with the usual 8 frames.
void scenePlayerStands(s32 blendFrames);
