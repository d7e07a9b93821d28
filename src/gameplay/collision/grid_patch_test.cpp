// Walls that stand in the code and turn with a thing, such as a lift's.
#include "gameplay/collision/grid_patch.h"

#include "gameplay/areas/room_fixture.h"
#include "gameplay/collision/collision.h"
#include "stages/meridane/meridane_rooms.h"

namespace {

// Only the vertices shift: the normal and the face still go to index 0, while the wall's three
// corners land in the mesh's vertices 1 to 3.
constexpr GridPatchPlace BEHIND_FIRST_CORNER = {.vertex = 1};

class TurningWalls : public RoomTest {
protected:
    // The room has to run before the active mesh is swapped, since patches go to whatever
    // gWorldCollisionActiveGrid names. The destructor puts the room's own mesh back before the
    // base class ends.
    TurningWalls() {
        leaveDrawingOut();
        startRoom();
        step(2);
        mBefore = gWorldCollisionActiveGrid;
        gWorldCollisionActiveGrid = &mesh;
    }
    ~TurningWalls() override { gWorldCollisionActiveGrid = mBefore; }

    WorldCollisionGrid& mesh = *gMeridaneFireEscapeCollisionRoomResources[0].grid; // as long as the disc says

private:
    WorldCollisionGrid* mBefore;
};

TEST_F(TurningWalls, StandWhereTheirThingStands) {
    SVECTOR normal[] = {{0, 0, 4096, 0}};
    SVECTOR corners[] = {{0, 0, 700, 0}, {0, -900, 700, 0}, {200, -900, 700, 0}};
    WorldCollisionGridFace face[] = {{{0, 1, 2, 0xFFFF}, 0, 3}};
    const WorldCollisionGrid wall = {.normals = normal, .vertices = corners, .faces = face, .faceCount = 1};
    // Turns (x, y, z) into (z, y, -x). The corner (200, -900, 700) becomes (700, -900, -200), and
    // with the move added (5700, -1470, -500), as expected below.
    constexpr MATRIX QUARTER_TURN = {.m = {{0, 0, 4096}, {0, 4096, 0}, {-4096, 0, 0}},
                                     .t = {5000, -570, -300}};
    mesh.vertices[0] = {101, 0, 0, 0};
    EXPECT_TRUE(gridPatchApplyBoxAround(wall, QUARTER_TURN, BEHIND_FIRST_CORNER));
    EXPECT_EQ(mesh.normals[0].vx, 4096);
    EXPECT_EQ(mesh.vertices[3].vx, 5700);
    EXPECT_EQ(mesh.vertices[3].vy, -1470);
    EXPECT_EQ(mesh.vertices[3].vz, -500);
    const WorldCollisionGridFace& moved = mesh.faces[0];
    EXPECT_EQ(moved.vertexIndices[0], 1);
    EXPECT_EQ(moved.vertexIndices[3], 0xFFFF);
    EXPECT_EQ(mesh.vertices[0].vx, 101) << "what lies before it stays";

    gridPatchEndBox(wall, BEHIND_FIRST_CORNER);
    EXPECT_EQ(mesh.vertices[3].vx, 0);
    // Vertex 0 lies outside the patch, so gridPatchEndBox() doesn't bring it back.
    mesh.vertices[0] = {};
}

} // namespace
