// The woman in the toilet at Saltreach, and the stranger into whom she grows.
#pragma once

#include "vantic/gte_types.h"

struct Task;

/// Turns a model's shape into another one. The room has it, with the memory for what the model is like by
/// itself.
struct ModelMorph {
    const SVECTOR* vertexDeltas;  // from the model's vertices to the other's
    const SVECTOR* targetNormals; // of the other's shape; null: they stay
    SVECTOR *savedVertices, *savedNormals;
    s16 savedVertexCount, normalCount;
    s16 firstVertex, deltaCount;
};
extern ModelMorph gSaltreachToiletLesserStrangerMorph;

namespace actor_323300 {

/// The stranger's row in the module's table.
constexpr s32 ROW_STRANGER = 1;
void strangerTask(Task* task);

} // namespace actor_323300
