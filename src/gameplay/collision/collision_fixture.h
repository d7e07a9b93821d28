// A made-up room for tests of collision: a mesh to build face by face, a camera, and bodies with contacts.
#pragma once

#include "gameplay/collision/collision.h"
#include "main/frame/frame_fixture.h"

#include <deque>
#include <vector>

/// Cells of 1000 units; its corner lies at (-2000, -1500).
class MadeMesh {
public:
    static constexpr s32 CELL = 1000, CELLS_X = 5, CELLS_Z = 4, BIAS_X = 2000, BIAS_Z = 1500;

    /// The parallelogram of `corner`, `corner` + a, `corner` + b; or the triangle of the three. It faces b x
    /// a.
    void add(SVECTOR corner, SVECTOR a, SVECTOR b, s16 surfaceClass, bool isTriangle = false);
    /// Lists each face in every cell that its box touches.
    WorldCollisionGrid* finish();

    WorldCollisionGrid grid = {};
    std::vector<SVECTOR> vertices = {{}}, normals;
    std::vector<WorldCollisionGridFace> faces;

private:
    std::vector<std::vector<s16>> mCells;
    std::vector<s16*> mTable;
};

/// A body with a frame and contacts of its own. Set `body.flags` to a kind before linking it.
struct MadeBody {
    static constexpr s32 CONTACTS = 6;

    MadeBody(s32 kind, VECTOR place, u16 radius, s32 key = 0);
    MadeBody(const MadeBody&) = delete;

    void moveTo(VECTOR place);
    s32 used() const;

    GfxCoord coord = {};
    WorldCollisionBody body = {};
    WorldCollisionCapsule capsule = {};
    WorldCollisionMotionContext motion = {};
    WorldCollisionContact contacts[CONTACTS];
};

class CollisionTest : public FrameTest {
protected:
    CollisionTest();
    ~CollisionTest() override;

    /// Turned by quarters about the three axes, then moved.
    void setView(SVECTOR angles, VECTOR place);
    void useMesh() { gWorldCollisionActiveGrid = mesh.finish(); }
    /// The surfaces of the area that is played.
    void useSurfaces();

    MadeMesh mesh;
    WorldCollisionSurfaceProperties surfaces[8] = {};

private:
    WorldCollisionSurfaceProperties* mClasses[8];
    WorldCollisionSurfaceProperties** mAreas[1] = {mClasses};
    WorldCollisionSurfaceProperties*** mGameAreas = gWorldCollisionSurfacePropertiesTables[0];
};
