#include "gameplay/collision/grid_patch.h"

#include "gameplay/collision/collision.h"
#include "main/memory/mem.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "port/assets/assets.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <span>

namespace {

/// What a patch has overwritten, followed by its bytes.
struct Overwritten {
    Overwritten* older;
    void* place;
    u32 bytes;

    u8* data() { return reinterpret_cast<u8*>(this + 1); }
};

/// The last one comes back first, so that the disc's own values remain.
void _gridPatchRestore(Task* task) {
    auto* old = static_cast<Overwritten*>(task->spawnArg1.pointer);
    while (old) {
        std::memcpy(old->place, old->data(), old->bytes);
        Overwritten* const older = old->older;
        memFree(old);
        old = older;
    }
    task->spawnArg1 = nullptr;
}

/// Lives as long as its room, and only to put the mesh back. It is no child of the room's task: who is placed
/// there may patch the mesh before that one begins. spawnArg1: the last that was overwritten.
void _gridPatchTask(Task*) {}
TaskDesc _gGridPatchTaskDesc = taskRow(TASK_PRIORITY_WORLD, _gridPatchTask);

Task* _findKeeper() {
    Task* task = gTaskDefaultList.next;
    while (task && task->callback != _gridPatchTask) {
        task = task->node.next;
    }
    return task;
}

Task* _keeper() {
    if (Task* const keeper = _findKeeper()) {
        return keeper;
    }
    Task* const keeper = taskSpawnFromTableOnDefaultList(&_gGridPatchTaskDesc, 0, nullptr, nullptr);
    if (keeper) {
        keeper->release = _gridPatchRestore;
    }
    return keeper;
}

/// What is patched again was kept the first time.
bool _isKept(const Task* keeper, const void* place, u32 bytes) {
    const auto* old = static_cast<const Overwritten*>(keeper->spawnArg1.pointer);
    while (old && (old->place != place || old->bytes < bytes)) {
        old = old->older;
    }
    return old;
}

bool _keep(Task* keeper, void* place, u32 bytes) {
    if (!bytes || _isKept(keeper, place, bytes)) {
        return true;
    }
    auto* const old = static_cast<Overwritten*>(memMalloc(sizeof(Overwritten) + bytes, false));
    if (!old) {
        return false;
    }
    *old = {static_cast<Overwritten*>(keeper->spawnArg1.pointer), place, bytes};
    std::memcpy(old->data(), place, bytes);
    keeper->spawnArg1 = old;
    return true;
}

/// What was kept stays kept: the place may be patched again. The oldest values are the disc's own.
void _takeBack(const Task* keeper, void* place, u32 bytes) {
    u8* const first = static_cast<u8*>(place);
    for (auto* old = static_cast<Overwritten*>(keeper->spawnArg1.pointer); old; old = old->older) {
        u8* const from = std::max(first, static_cast<u8*>(old->place));
        u8* const end = std::min(first + bytes, static_cast<u8*>(old->place) + old->bytes);
        if (from < end) {
            std::memcpy(from, old->data() + (from - static_cast<u8*>(old->place)),
                        static_cast<size_t>(end - from));
        }
    }
}

/// How many elements the disc has for an array; 0 for one that it doesn't know.
template <typename Element> u32 _count(const Element* array) {
    return static_cast<u32>(cyAssetBindingBytes(array) / sizeof(Element));
}

/// A part of one of the mesh's arrays, and what comes there.
template <typename Element> struct Part {
    Element* array;
    u32 first, count;
    const Element* with;

    bool fits() const { return !count || first + count <= _count(array); }
    bool keep(Task* keeper) const { return _keep(keeper, array + first, count * sizeof(Element)); }
    void write() const { std::copy_n(with, count, array + first); }
    void takeBack(const Task* keeper) const { _takeBack(keeper, array + first, count * sizeof(Element)); }
};

/// The three parts of the mesh that a patch takes.
struct Parts {
    Part<SVECTOR> normals, vertices;
    Part<WorldCollisionGridFace> faces;
};
Parts _partsOf(const WorldCollisionGrid& mesh, const GridPatch& patch) {
    return {{mesh.normals, patch.firstNormal, patch.normalCount, patch.normals},
            {mesh.vertices, patch.firstVertex, patch.vertexCount, patch.vertices},
            {mesh.faces, patch.firstFace, patch.faceCount, patch.faces}};
}

constexpr u16 NO_VERTEX = 0xFFFF; // a triangle's fourth

/// The mesh's numbers in place of the patch's own.
void _raise(WorldCollisionGridFace& face, const GridPatch& patch) {
    for (u16& vertex : face.vertexIndices) {
        vertex = static_cast<u16>(vertex == NO_VERTEX ? vertex : vertex + patch.firstVertex);
    }
    face.normalIndex = static_cast<u16>(face.normalIndex + patch.firstNormal);
}

/// Where the patch says, not moved yet.
bool _write(const GridPatch& patch) {
    WorldCollisionGrid* const mesh = gWorldCollisionActiveGrid;
    if (!mesh) {
        return false;
    }
    const auto& [normals, vertices, faces] = _partsOf(*mesh, patch);
    if (!normals.fits() || !vertices.fits() || !faces.fits()) {
        if (_count(mesh->faces)) { // else there is no data
            std::fprintf(stderr, "[collision] the mesh is too short for a patch of %d faces from %d on\n",
                         patch.faceCount, patch.firstFace);
        }
        return false;
    }
    Task* const keeper = _keeper();
    if (!keeper || !normals.keep(keeper) || !vertices.keep(keeper) || !faces.keep(keeper)) {
        return false;
    }
    normals.write();
    vertices.write();
    faces.write();
    if (patch.countsFromItself) {
        for (u32 i = 0; i != patch.faceCount; i++) {
            _raise(mesh->faces[patch.firstFace + i], patch);
        }
    }
    worldCollisionCheckGrid(mesh); // the patch may be the disc's, too
    return true;
}

/// The disc tells how much a box of its own has of everything. One in the code has what its faces name.
struct BoxSize {
    u32 normals, vertices, faces;
};
BoxSize _sizeOf(const WorldCollisionGrid& box) {
    if (const u32 faces = _count(box.faces)) {
        return {_count(box.normals), _count(box.vertices), faces};
    }
    BoxSize size = {0, 0, box.faces ? box.faceCount : u32{0}};
    for (u32 i = 0; i != size.faces; i++) {
        const WorldCollisionGridFace& face = box.faces[i];
        size.normals = std::max<u32>(size.normals, face.normalIndex + 1u);
        for (const u16 vertex : face.vertexIndices) {
            size.vertices = vertex == NO_VERTEX ? size.vertices : std::max<u32>(size.vertices, vertex + 1u);
        }
    }
    return size;
}

GridPatch _patchOf(const WorldCollisionGrid& box, const GridPatchPlace& place) {
    const BoxSize size = _sizeOf(box);
    return {.normals = box.normals,
            .vertices = box.vertices,
            .faces = box.faces,
            .firstNormal = place.normal,
            .normalCount = static_cast<u8>(size.normals),
            .firstVertex = place.vertex,
            .vertexCount = static_cast<u8>(size.vertices),
            .firstFace = place.face,
            .faceCount = static_cast<u8>(size.faces),
            .countsFromItself = true};
}

void _move(SVECTOR& place, s32 x, s32 y, s32 z) {
    place.vx = static_cast<s16>(place.vx + x);
    place.vy = static_cast<s16>(place.vy + y);
    place.vz = static_cast<s16>(place.vz + z);
}

} // namespace

bool gridPatchApply(const GridPatch& patch, const SVECTOR& offset) {
    if (!_write(patch)) {
        return false;
    }
    for (SVECTOR& vertex :
         std::span(gWorldCollisionActiveGrid->vertices + patch.firstVertex, patch.vertexCount)) {
        _move(vertex, offset.vx, offset.vy, offset.vz);
    }
    return true;
}

bool gridPatchApplyAround(const GridPatch& patch, const MATRIX& place) {
    if (!_write(patch)) {
        return false;
    }
    const WorldCollisionGrid& mesh = *gWorldCollisionActiveGrid;
    for (SVECTOR& normal : std::span(mesh.normals + patch.firstNormal, patch.normalCount)) {
        ApplyMatrixSV(&place, &normal, &normal);
    }
    for (SVECTOR& vertex : std::span(mesh.vertices + patch.firstVertex, patch.vertexCount)) {
        ApplyMatrixSV(&place, &vertex, &vertex);
        _move(vertex, place.t[0], place.t[1], place.t[2]);
    }
    return true;
}

bool gridPatchApplyBox(const WorldCollisionGrid& box, const SVECTOR& offset, const GridPatchPlace& place) {
    const GridPatch patch = _patchOf(box, place);
    return patch.faceCount && gridPatchApply(patch, offset);
}

bool gridPatchApplyBoxAround(const WorldCollisionGrid& box, const MATRIX& place, const GridPatchPlace& from) {
    const GridPatch patch = _patchOf(box, from);
    return patch.faceCount && gridPatchApplyAround(patch, place);
}

void gridPatchEnd(const GridPatch& patch) {
    WorldCollisionGrid* const mesh = gWorldCollisionActiveGrid;
    const Task* const keeper = _findKeeper();
    if (!mesh || !keeper) {
        return;
    }
    const auto& [normals, vertices, faces] = _partsOf(*mesh, patch);
    normals.takeBack(keeper);
    vertices.takeBack(keeper);
    faces.takeBack(keeper);
    worldCollisionCheckGrid(mesh);
}

void gridPatchEndBox(const WorldCollisionGrid& box, const GridPatchPlace& place) {
    gridPatchEnd(_patchOf(box, place));
}
