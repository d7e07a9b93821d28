/*
 * Builds a small collision world in memory, so that tests can run the collision code without a
 * stage's data. Faces are added to a mesh first, then finish() sorts them into cells and returns a
 * grid that points into the mesh's own vectors. Bodies hang from the view's frame and carry their
 * own contacts. The fixture resets the view and the collision lists before and after each test,
 * and puts back the surface table that useSurfaces() replaces.
 */
#include "gameplay/collision/collision_fixture.h"

#include "gameplay/collision/geometry.h"
#include "main/frame/display.h"
#include "main/models/gfx.h"

#include <algorithm>

using namespace collision;

namespace {

SVECTOR _sum(SVECTOR a, SVECTOR b) {
    return narrow(wide(a) + wide(b));
}

} // namespace

// Four vertices are stored even for a triangle; its fourth index is 0xFFFF instead. As the
// vertices begin with a blank one, the first face gets the indices 1 to 4 and normal 0, the second
// 5 to 8 and normal 1.
void MadeMesh::add(SVECTOR corner, SVECTOR a, SVECTOR b, s16 surfaceClass, bool isTriangle) {
    const auto first = static_cast<u16>(vertices.size());
    vertices.insert(vertices.end(), {corner, _sum(corner, a), _sum(corner, b), _sum(_sum(corner, a), b)});
    faces.push_back({{first, static_cast<u16>(first + 1), static_cast<u16>(first + 2),
                      static_cast<u16>(isTriangle ? 0xFFFF : first + 3)},
                     static_cast<u16>(normals.size()),
                     surfaceClass});
    s16 normal[3];
    // With a = (1000, 0, 0) and b = (0, 0, 1000) the product points to +y, which is down; swap a
    // and b for a floor.
    unitVector(s32{b.vy} * a.vz - s32{b.vz} * a.vy, s32{b.vz} * a.vx - s32{b.vx} * a.vz,
               s32{b.vx} * a.vy - s32{b.vy} * a.vx, normal);
    normals.push_back({normal[0], normal[1], normal[2], 0});
}

WorldCollisionGrid* MadeMesh::finish() {
    mCells.clear();
    for (s32 x = 0; x < CELLS_X; x++) {
        for (s32 z = 0; z < CELLS_Z; z++) {
            std::vector<s16>& ids = mCells.emplace_back();
            for (size_t i = 0; i < faces.size(); i++) {
                const u16* const corners = faces[i].vertexIndices;
                // Both bounds are inclusive, so a face on the border of two cells is in both
                // lists. For x = 2 the cell reaches from 0 to 1000. A triangle repeats its first
                // corner, as its spare vertex would widen the box.
                const auto touches = [&](s16 SVECTOR::*axis, s32 low) {
                    const auto [min, max] = std::minmax(
                        {vertices[corners[0]].*axis, vertices[corners[1]].*axis, vertices[corners[2]].*axis,
                         vertices[corners[3] == 0xFFFF ? corners[0] : corners[3]].*axis});
                    return max >= low && min <= low + CELL;
                };
                if (touches(&SVECTOR::vx, x * CELL - BIAS_X) && touches(&SVECTOR::vz, z * CELL - BIAS_Z)) {
                    ids.push_back(static_cast<s16>(i));
                }
            }
            ids.push_back(-1);
        }
    }
    // Pointers are taken only when the lists are complete, since push_back can move a list's
    // elements. Cell (x, z) is entry x * 4 + z, and a list with nothing but its end mark becomes
    // null.
    mTable.clear();
    for (std::vector<s16>& ids : mCells) {
        mTable.push_back(ids.size() > 1 ? ids.data() : nullptr);
    }
    // A later add() can move the vectors, so finish() must run again before the grid is used.
    grid = {.viewCoord = &gGfxViewCoord,
            .normals = normals.data(),
            .vertices = vertices.data(),
            .faces = faces.data(),
            .cellFaceIds = mTable.data(),
            .xBias = BIAS_X,
            .zBias = BIAS_Z,
            .cellCountX = CELLS_X,
            .cellCountZ = CELLS_Z,
            .cellSize = CELL,
            .faceCount = static_cast<u16>(faces.size())};
    return &grid;
}

MadeBody::MadeBody(s32 kind, VECTOR place, u16 radius, s32 key) {
    coord = {.coord = IDENTITY, .parent = &gGfxViewCoord};
    body.coord = &coord;
    body.flags = static_cast<u16>(kind);
    body.radius = radius;
    body.key = key;
    // Capsule and motion share one array, so a test reads `contacts` whatever the kind.
    capsule.contacts = contacts;
    motion.contacts = contacts;
    if (kind == WORLD_COLLISION_BODY_CAPSULE) {
        body.context.capsule = &capsule;
    } else if (kind == WORLD_COLLISION_BODY_MOTION_SPHERE) {
        body.context.motion = &motion;
    } else {
        body.context.contacts = contacts;
    }
    worldCollisionInitContacts(contacts, CONTACTS, 0);
    moveTo(place);
}

void MadeBody::moveTo(VECTOR place) {
    placeAt(coord.coord, place);
    coord.composeStamp = 0;
    actorRenderComposeCoord(&coord);
}

s32 MadeBody::used() const {
    return static_cast<s32>(std::ranges::count_if(
        contacts, [](const auto& contact) { return contact.flags & WORLD_COLLISION_CONTACT_USED; }));
}

CollisionTest::CollisionTest() {
    gfxResetView();
    actorRenderComposeCoord(&gGfxViewCoord);
    worldCollisionResetListsAndGrid();
    std::ranges::fill(gWorldCollisionSurfacePushbackSuppression, 0);
}

CollisionTest::~CollisionTest() {
    // The replaced table lies in this object and must not outlive it. The old pointer was saved at
    // construction, so this also holds for tests that never called useSurfaces().
    gWorldCollisionSurfacePropertiesTables[0] = mGameAreas;
    worldCollisionResetListsAndGrid();
    gfxResetView();
}

void CollisionTest::setView(SVECTOR angles, VECTOR place) {
    gfxRotMatrixXYZ(&gGfxViewRotCoord.coord, &angles, 1);
    placeAt(gGfxViewCoord.coord, place);
    gGfxViewOffsetCoord.composeStamp = gGfxViewRotCoord.composeStamp = gGfxViewCoord.composeStamp = 0;
    gActorRenderCoordPassCounter++;
    actorRenderComposeCoord(&gGfxViewCoord);
}

void CollisionTest::useSurfaces() {
    for (s32 i = 0; i < 8; i++) {
        mClasses[i] = &surfaces[i];
    }
    gWorldCollisionSurfacePropertiesTables[0] = mAreas;
    // Stage 1 and area 1 lead to row 0 of the replaced table and to mAreas[0].
    gGameSession->location.stage = gGameSession->location.area = 1;
    worldCollisionLoadSurfacePushbackFlags();
}
