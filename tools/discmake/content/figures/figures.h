// Stand-ins for the game's models, clips and collision meshes: figures made of blocks, poses at rest, flat
// floors.
#pragma once

#include "gameplay/collision/collision_grid_types.h"
#include "main/models/tmd_types.h"
#include "vantic/types.h"

#include <vector>

/// The arrays behind one record, by CyModelArray, CyClipArray or CyCollisionArray, as the disc stores them.
using RecordArrays = std::vector<std::vector<u8>>;

/// One that isn't turned.
void addBone(std::vector<TmdBone>& skeleton, const SVECTOR& place, s32 parent);

/// From 17 parts on a human figure: pelvis, waist, torso, head, arms of four parts, legs of three. Below that
/// a body with its parts in a row. Part 0 has no block: it is the place that the others hang from.
RecordArrays blockFigure(u32 parts, u32 color);
/// Holds a block figure of as many parts at rest for 20 frames.
RecordArrays restClip(u32 tracks);
/// One floor at height 0 under all cells.
RecordArrays flatFloor(const WorldCollisionGrid& grid);
