// What the engine asks of a battle when a scene leads out of the room.
#pragma once

/// A victory that nobody has told yet is told on the way out, or its rewards would be lost.
void sceneQueueVictoryResult();
