// The stranger's own shape is kept here while it has the woman's.
#include "rooms/saltreach_toilet/morph.h"

namespace {

// Deltas cover 325 vertices, far fewer than the 1605 normals.
constexpr s32 DELTAS = 325, NORMALS = 1605;
SVECTOR _gVertexDeltas[DELTAS], _gTargetNormals[NORMALS];
CY_ARRAY("saltreach_toilet_morph_053C0", _gVertexDeltas);
CY_ARRAY("saltreach_toilet_morph_05DE8", _gTargetNormals);

// Both are sized by the larger count, so 1605 vertices can be saved.
SVECTOR _gSavedVertices[NORMALS], _gSavedNormals[NORMALS];

} // namespace

// The two counts aren't given here; they come with the room's record, and must stay within 1605
// saved vertices and 325 deltas.
ModelMorph gSaltreachToiletLesserStrangerMorph = {.vertexDeltas = _gVertexDeltas,
                                                  .targetNormals = _gTargetNormals,
                                                  .savedVertices = _gSavedVertices,
                                                  .savedNormals = _gSavedNormals};
ROOM_TABLE("saltreach_toilet", gSaltreachToiletLesserStrangerMorph);
