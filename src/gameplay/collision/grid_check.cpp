// Makes sure that a room's mesh leads nowhere outside its arrays, which come from the disc.
#include "gameplay/collision/mesh.h"

#include "port/assets/assets.h"

#include <algorithm>
#include <cstdio>
#include <limits>

namespace {

using collision::FACES_MAX;

constexpr u16 NO_VERTEX = 0xFFFF;
constexpr s16 SURFACE_CLASSES = 8;

/// How many elements the disc's array holds. What a module carries itself has no known size.
template <typename Element> u32 _count(const Element* array) {
    const u64 bytes = cyAssetBindingBytes(array);
    return bytes ? static_cast<u32>(bytes / sizeof(Element)) : std::numeric_limits<u32>::max();
}

bool _isSound(const WorldCollisionGridFace& face, u32 vertices, u32 normals) {
    const u16* const corners = face.vertexIndices;
    return face.normalIndex < normals &&
           std::all_of(corners, corners + 3, [vertices](u16 corner) { return corner < vertices; }) &&
           (corners[3] == NO_VERTEX || corners[3] < vertices);
}

/// Keeps the faces that there are, in their order. False when the list has no end before `end`.
bool _checkCell(s16* ids, s16* end, u32 faces) {
    s16* const last = std::find_if(ids, end, [](s16 id) { return id < 0; });
    if (last == end) {
        return false;
    }
    *std::remove_if(ids, last, [faces](s16 id) { return static_cast<u32>(id) >= faces; }) = -1;
    return true;
}

} // namespace

void worldCollisionCheckGrid(WorldCollisionGrid* grid) {
    const u32 faces = std::min({u32{grid->faceCount}, _count(grid->faces), u32{FACES_MAX}});
    const u32 vertices = _count(grid->vertices), normals = _count(grid->normals);
    u32 dropped = grid->faceCount - faces;
    grid->faceCount = static_cast<u16>(faces);
    for (WorldCollisionGridFace* face = grid->faces; face != grid->faces + faces; face++) {
        if (!_isSound(*face, vertices, normals)) {
            *face = {};
            dropped++;
        }
        if (face->surfaceClass < 0 || face->surfaceClass >= SURFACE_CLASSES) {
            face->surfaceClass = 0;
        }
    }

    const u32 cells = u32{grid->cellCountX} * grid->cellCountZ;
    if (cells > _count(grid->cellFaceIds)) {
        grid->cellCountX = static_cast<u16>(_count(grid->cellFaceIds) / grid->cellCountZ);
    }
    auto* const lists = static_cast<s16*>(cyAssetGridCells(grid->cellFaceIds));
    s16* const end = lists ? lists + _count(lists) : nullptr;
    for (s32 i = 0; lists && i < grid->cellCountX * grid->cellCountZ; i++) {
        s16*& ids = grid->cellFaceIds[i];
        if (ids && (ids < lists || ids >= end || !_checkCell(ids, end, faces))) {
            ids = nullptr;
            dropped++;
        }
    }
    if (dropped) {
        std::fprintf(stderr, "[collision] %u faces or cells of the room's mesh are damaged\n", dropped);
    }
}
