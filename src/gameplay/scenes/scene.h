// The room's actors: all of them are children of the scene manager.
#pragma once

#include "gameplay/scenes/enemy.h"

struct ActorCommand;

void sceneManagerTask(Task* sceneTask);
/// By the placement's number; null when it isn't there.
Task* sceneFindPlacedActor(s32 placementIndex);
void sceneSetPlacedActorDrawMode(s32 placeIndex, s32 drawMode);
/// To all who are placed in the room.
void sceneCommandActors(const ActorCommand& command);
Enemy* sceneFindEnemyByPlaceKey(u16 placeKey);
void sceneFreeActorPrimitiveBuffers();
/// Ends those that no placement spawned and whose tasks have this priority: the room's things, say.
void sceneExitOthersOfPriority(u8 priority);
