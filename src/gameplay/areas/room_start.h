// The start of a room. What the engine itself calls is declared in room_hooks.h.
#pragma once

struct Task;

/// The room's state has changed while it is played: its walls, triggers and things are those of the new one.
void areaRefreshRoomState();
/// Tells the models of the heroine and her companion where their textures lie: beside those of the room's
/// creatures.
void heroineRelocateModelTextures(Task* task);
void companionRelocateModelTextures(Task* task);
