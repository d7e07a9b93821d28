/*
 * Turns a barrier's line into upright collision faces, one for each stretch between two points,
 * and stores their normals, corners and faces as tables of the room. The room's patch grows along
 * with them, so that the mesh keeps enough places free. A whole box counts its corners from 0;
 * single arrays are shifted to where they will lie in the mesh.
 */
#include "discmake/content/rooms/kit/ground/barriers.h"

#include "discmake/content/rooms/kit/ground/room_mesh.h"
#include "discmake/content/tables/array_content.h"

#include <algorithm>

namespace {

struct Faces {
    std::vector<SVECTOR> normals, corners;
    std::vector<WorldCollisionGridFace> faces;

    u16 corner(PlanPoint at, float above) {
        const SVECTOR place = roomVector({at.x, -above, at.z});
        const auto isThere = [&place](const SVECTOR& other) {
            return other.vx == place.vx && other.vy == place.vy && other.vz == place.vz;
        };
        const auto found = std::ranges::find_if(corners, isThere);
        // Taken before push_back, which may move the corners; for a new corner it is already the
        // index that it will get.
        const auto number = found - corners.begin();
        if (found == corners.end()) {
            corners.push_back(place);
        }
        return static_cast<u16>(number);
    }
};

Faces _facesOf(const PlanBarrier& barrier) {
    constexpr float ONE = 4096;
    Faces made;
    const float top = barrier.above + barrier.height;
    for (size_t i = 1; i < barrier.line.size(); i++) {
        const PlanPoint from = barrier.line[i - 1], to = barrier.line[i];
        made.faces.push_back(
            {.vertexIndices = {made.corner(from, top), made.corner(to, top), made.corner(from, barrier.above),
                               made.corner(to, barrier.above)},
             .normalIndex = static_cast<u16>(made.normals.size()),
             .surfaceClass = barrier.surface});
        // Points to the right of the way, at a length of 4096: from (0, 0) to (100, 0) it is -4096
        // along z.
        made.normals.push_back(roomVector(unit({to.z - from.z, 0, from.x - to.x}) * ONE));
    }
    return made;
}

void _keepPlace(PlanPatch& patch, const PlanPatch& behind, const Faces& made) {
    const auto raise = [](u8& count, u8 before, size_t own) {
        // The greatest need counts, not the sum, because barriers may take the same place at
        // different times. Two normals before and one of its own make 3. The counts are bytes, so
        // they must stay below 256.
        count = std::max(count, static_cast<u8>(before + own));
    };
    raise(patch.normals, behind.normals, made.normals.size());
    raise(patch.vertices, behind.vertices, made.corners.size());
    raise(patch.faces, behind.faces, made.faces.size());
}

void _add(RoomPlan& room, const BarrierArrays& keys, const PlanBarrier& barrier, const Faces& made) {
    _keepPlace(room.patch, barrier.behind, made);
    room.tables[keys.normals] = bytesOf(made.normals);
    room.tables[keys.corners] = bytesOf(made.corners);
    room.tables[keys.faces] = bytesOf(made.faces);
}

} // namespace

void addBarrier(RoomPlan& room, const std::string& key, const PlanBarrier& barrier) {
    _add(room, {key + "_normals", key + "_verts", key + "_faces"}, barrier, _facesOf(barrier));
}

void addBarrier(RoomPlan& room, const BarrierArrays& keys, const PlanBarrier& barrier) {
    Faces made = _facesOf(barrier);
    // With 6 vertices before it, the barrier's corner 0 becomes 6, as the mesh counts.
    for (WorldCollisionGridFace& face : made.faces) {
        for (u16& corner : face.vertexIndices) {
            corner = static_cast<u16>(corner + barrier.behind.vertices);
        }
        face.normalIndex = static_cast<u16>(face.normalIndex + barrier.behind.normals);
    }
    _add(room, keys, barrier, made);
}
