// Models made in a test.
#pragma once

#include "main/models/tmd_packets.h"
#include "main/models/tmd_types.h"

#include <vector>

/// Arrays in memory that a TmdSource points to, as the disc would have them.
struct MadeModel {
    std::vector<TmdBone> skeleton;
    std::vector<u32> partVertexCounts;
    std::vector<SVECTOR> verts, normals;
    std::vector<u32> stream;

    TmdSource source = {};

    void add(u32 kind, const std::vector<std::vector<u32>>& elements);
    void endGroup() { stream.push_back(TMD_STREAM_GROUP_END); }
    /// Ends the stream and makes `source` anew, with the buffer sizes of the disc.
    TmdSource* finish();
};

/// From the arrays that the disc maker writes.
MadeModel madeModel(const std::vector<std::vector<u8>>& arrays);
/// The block figure of the discs that we make.
MadeModel madeFigure(u32 parts, u32 color);
