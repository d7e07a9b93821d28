/*
 * Checks the grid's collision queries in two ways. On random meshes each fast query runs beside a
 * plain counterpart on an equal body, and both must leave the same contacts. Other tests place a
 * few faces by hand and check limits, keys and distances worked out beforehand. They fill the
 * fixture's mesh and call useMesh before they query. The last test instead breaks a loaded grid
 * and expects the check to cut it back.
 */
#include "gameplay/collision/collision_fixture.h"
#include "gameplay/collision/geometry.h"
#include "gameplay/collision/plain_mesh_fixture.h"
#include "port/assets/asset_rows.h"
#include "port/assets/assets.h"

#include <algorithm>
#include <cstring>
#include <random>
#include <utility>

namespace {

using collision::wide;

WorldCollisionGrid _gDamagedGrid = {.cellCountX = 2, .cellCountZ = 1, .cellSize = 1000, .faceCount = 4};
CY_COLLISION("collision_grid_test_collision_00000", _gDamagedGrid);

class CollisionGrid : public CollisionTest {
protected:
    s32 random(s32 low, s32 high) { return std::uniform_int_distribution(low, high)(mRandom); }
    SVECTOR randomVector(s32 size) {
        const s32 x = random(-size, size), y = random(-size, size), z = random(-size, size);
        return shortVector(x, y, z);
    }
    VECTOR randomPlace() { return {random(-2200, 3200), random(-600, 600), random(-1700, 2700), 0}; }

    void buildAtRandom() {
        mesh = {};
        for (s32 i = 0; i < 14; i++) {
            const VECTOR corner = randomPlace();
            const SVECTOR a = randomVector(1500), b = randomVector(1500);
            const auto surfaceClass = static_cast<s16>(random(0, 7));
            const s32 form = random(0, 2); // floors and walls as in rooms, else whatever comes
            if (form == 0) {
                // Level, since neither side has a height. With a and b within 1500, the first side
                // spans 250 to 1750 in x and the second -1750 to -250 in z, so neither can shrink
                // to nothing.
                mesh.add(collision::narrow(corner), {static_cast<s16>(1000 + a.vx / 2), 0, a.vz, 0},
                         {b.vx, 0, static_cast<s16>(-1000 + b.vz / 2), 0}, surfaceClass, i % 3 == 0);
            } else {
                // Form 1 gets an upright second side 400 to 1400 units long, from -900 + b.vy / 3,
                // and so makes a wall; form 2 takes both sides as drawn.
                mesh.add(collision::narrow(corner), a,
                         form == 1 ? SVECTOR{0, static_cast<s16>(-900 + b.vy / 3), 0, 0} : b, surfaceClass,
                         i % 3 == 0);
            }
        }
        useMesh();
    }

    std::mt19937 mRandom{7};
};

/// Quarter turns lose nothing to rounding: both ways must agree to the unit.
TEST_F(CollisionGrid, FindsWhatThePlainRulesFind) {
    s32 spheres = 0, movers = 0, floors = 0, capsules = 0, probes = 0;
    for (s32 round = 0; round < 60; round++) {
        buildAtRandom();
        const auto quarter = [this] { return static_cast<s16>(random(0, 3) * 1024); };
        setView({quarter(), quarter(), quarter(), 0}, randomPlace());

        for (s32 i = 0; i < 60; i++) {
            const VECTOR place = randomPlace();
            const SVECTOR motion = i % 7 ? collision::unit(wide(randomVector(100))) : SVECTOR{};
            const SVECTOR ends[2] = {randomVector(1500), randomVector(1500)};
            // Runs the fast and the plain query on two bodies alike in kind, place, radius, motion
            // and capsule ends. Whole arrays are compared, so the order of the contacts and the
            // unused slots must agree as well.
            const auto check = [&](s32 kind, auto fast, auto plain) {
                MadeBody one(kind, place, static_cast<u16>(150 + 8 * i)), other(kind, place, one.body.radius);
                for (MadeBody* made : {&one, &other}) {
                    made->motion.motionDirection = motion;
                    std::ranges::copy(ends, made->capsule.ends);
                }
                fast(&one.body);
                plain(&other.body);
                EXPECT_EQ(memcmp(one.contacts, other.contacts, sizeof(one.contacts)), 0)
                    << "kind " << kind << ", round " << round << ", body " << i;
                return one.used();
            };
            spheres += check(WORLD_COLLISION_BODY_SPHERE, worldCollisionCollideSphereGrid, plainSphere);
            movers += check(WORLD_COLLISION_BODY_MOTION_SPHERE, worldCollisionCollideMotionSphereGrid,
                            plainMotionSphere);
            floors +=
                check(WORLD_COLLISION_BODY_MOTION_SPHERE, worldCollisionQueryMotionSphereFloor, plainFloor);
            capsules += check(WORLD_COLLISION_BODY_CAPSULE, worldCollisionCollideCapsuleGrid, plainCapsule);
            capsules += check(WORLD_COLLISION_BODY_CAPSULE | WORLD_COLLISION_BODY_CLIP_TO_GRID_CONTACT,
                              worldCollisionCollideCapsuleGrid, plainCapsule);

            const SVECTOR start = randomVector(3000), target = randomVector(3000);
            SVECTOR hit[2] = {}, normal[2] = {};
            const s32 result = worldCollisionProbeGridSegment(&target, &start, &hit[0], &normal[0]);
            EXPECT_EQ(result, plainProbe(&target, &start, &hit[1], &normal[1]));
            EXPECT_EQ(memcmp(&hit[0], &hit[1], sizeof(hit[0])) |
                          memcmp(&normal[0], &normal[1], sizeof(normal[0])),
                      0);
            probes += result;

            // Rooms move their walls while they are played.
            const auto corner = mesh.faces[static_cast<size_t>(random(0, 13))].vertexIndices[0];
            // The four vertices from the face's first on shift together by 40 units, and useMesh
            // is not called again: the next body's queries meet the changed mesh.
            for (s32 k = 0; k < 4; k++) {
                mesh.vertices[static_cast<size_t>(corner + k)].vx += 40;
            }
            mesh.normals[static_cast<size_t>(random(0, 13))].vx += 9;
        }
    }
    // Guards against a run that agrees only because nothing was touched: each kind needs more than
    // 200 contacts or hits.
    EXPECT_GT(std::min({spheres, movers, floors, capsules, probes}), 200);
}

/// A wall of 1000 by 1000 units in the plane x = 0 that faces east, wound either way round.
TEST_F(CollisionGrid, ToleratesALittleBeyondAnEdge) {
    for (const bool isTurned : {false, true}) {
        mesh = {};
        mesh.add({0, -500, 0, 0}, {0, 0, 1000, 0}, {0, 1000, 0, 0}, 3);
        if (isTurned) {
            std::swap(mesh.faces[0].vertexIndices[1], mesh.faces[0].vertexIndices[2]);
        }
        mesh.normals[0] = {4096, 0, 0, 0};
        useMesh();
        // The wall spans y -500 to 500 and z 0 to 1000. A centre 8 units past an edge still
        // touches, at z 1008 or -8, while 12 past does not, at z 1012 or y -512. At x 210 the wall
        // is out of reach of the radius of 200.
        constexpr struct {
            VECTOR place;
            s32 contacts;
        } ROWS[] = {{{90, 0, 500}, 1},    {{90, 0, 1008}, 1}, {{90, 0, 1012}, 0}, {{90, 0, -8}, 1},
                    {{90, -512, 500}, 0}, {{90, 0, 9000}, 0}, {{210, 0, 500}, 0}};
        for (const auto& row : ROWS) {
            MadeBody body(WORLD_COLLISION_BODY_SPHERE, row.place, 200);
            worldCollisionCollideBodyListGrid(&body.body);
            EXPECT_EQ(body.used(), 0); // not enabled
            body.body.flags |= WORLD_COLLISION_BODY_GRID_ENABLED;
            worldCollisionCollideBodyListGrid(&body.body);
            EXPECT_EQ(body.used(), row.contacts) << row.place.vx << " " << row.place.vz;
            if (row.contacts) {
                // The key's low digit is the surface class 3 given to mesh.add, and the distance
                // is the depth 200 - 90 = 110.
                EXPECT_EQ(body.contacts[0].key, 0x100003);
                EXPECT_EQ(body.contacts[0].distance, 110);
            }
        }
    }
}

/// Whatever the camera, she stands on the upper of two floors, and the wall beside her pushes equally.
TEST_F(CollisionGrid, ACameraChangesNothing) {
    mesh.add({-1500, 0, -1000, 0}, {3000, 0, 0, 0}, {0, 0, 3000, 0}, 1);
    // At y -70 this is the upper floor, as heights grow downward. From y -200 with radius 300 it
    // gives 300 - 130 = 170, the lower one only 300 - 200 = 100; the wall at x 1200 gives 300 -
    // 150 = 150.
    mesh.add({-1500, -70, -1000, 0}, {3000, 0, 0, 0}, {0, 0, 3000, 0}, 2);
    mesh.add({1200, -900, -1000, 0}, {0, 0, 3000, 0}, {0, 1800, 0, 0}, 4);
    for (SVECTOR& normal : mesh.normals) {
        normal.vy = static_cast<s16>(-std::abs(normal.vy));
    }
    mesh.normals[2] = {-4096, 0, 0, 0};
    useMesh();
    for (s32 i = 0; i < 40; i++) {
        setView(randomVector(2048), {random(-9000, 9000), random(-3000, 3000), random(-9000, 9000), 0});
        MadeBody body(WORLD_COLLISION_BODY_MOTION_SPHERE, {1050, -200, 700}, 300);
        body.body.flags |= WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_FLOOR_QUERY;
        worldCollisionCollideBodyListGrid(&body.body);
        ASSERT_EQ(body.used(), 2) << i;
        EXPECT_EQ(body.contacts[0].key, WORLD_COLLISION_CONTACT_FLOOR | 2);
        EXPECT_NEAR(body.contacts[0].distance, 170, 4);
        EXPECT_EQ(body.contacts[1].key, WORLD_COLLISION_CONTACT_FACE | 4);
        EXPECT_NEAR(body.contacts[1].distance, 150, 4);
    }
}

TEST_F(CollisionGrid, SteepnessAndMotionDecideWhatAWallIs) {
    mesh.add({0, 0, -500, 0}, {0, 0, 2000, 0}, {0, 2000, 0, 0}, 1);
    useMesh();
    // The corners stay in the plane x = 0; only the stored normal changes. A y of -3547 lies
    // beyond FLOOR_NORMAL_Y and makes a floor, -3546 is still a wall. A body that moves away along
    // the normal keeps the contact up to 640 of 4096, about 0.16, and loses it at 641.
    constexpr struct {
        SVECTOR normal, motion;
        s32 contacts;
    } ROWS[] = {
        {{2048, -3547, 0}, {}, 0},       {{2048, -3546, 0}, {}, 1},      {{4096, 0, 0}, {-4096, 0, 0}, 1},
        {{4096, 0, 0}, {4096, 0, 0}, 0}, {{4096, 0, 0}, {640, 0, 0}, 1}, {{4096, 0, 0}, {641, 0, 0}, 0},
    };
    for (const auto& row : ROWS) {
        mesh.normals[0] = row.normal;
        MadeBody body(WORLD_COLLISION_BODY_MOTION_SPHERE, {40, 0, 500}, 200);
        body.motion.motionDirection = row.motion;
        worldCollisionCollideMotionSphereGrid(&body.body);
        EXPECT_EQ(body.used(), row.contacts) << &row - ROWS;
    }
}

TEST_F(CollisionGrid, ProbesPassWhereTheSurfaceLetsThem) {
    for (const s16 x : {0, 500}) {
        // Class 5 stands at x 0 and class 2 behind it at 500, both across the segment from x -700
        // to 900, so the probe must report the nearer one first.
        mesh.add({x, -1000, -500, 0}, {0, 0, 2000, 0}, {0, 2000, 0, 0}, static_cast<s16>(x ? 2 : 5));
        mesh.normals.back() = {-4096, 0, 0, 0};
    }
    useMesh();
    useSurfaces();
    const SVECTOR start = {-700, 0, 300, 0}, target = {900, 0, 300, 0};
    SVECTOR hit, normal;
    ASSERT_EQ(worldCollisionProbeGridSegment(&target, &start, &hit, &normal), 1);
    EXPECT_EQ(hit.vx, 0);
    EXPECT_EQ(normal.vx, -4096);
    // Once class 5 lets probes through, the same segment must go on to the wall at 500. The normal
    // may be null here.
    surfaces[5].probePassThrough = 1;
    ASSERT_EQ(worldCollisionProbeGridSegment(&target, &start, &hit, nullptr), 1);
    EXPECT_EQ(hit.vx, 500);
    surfaces[2].probePassThrough = 1;
    EXPECT_EQ(worldCollisionProbeGridSegment(&target, &start, &hit, nullptr), 0);
    gWorldCollisionActiveGrid = nullptr;
    EXPECT_EQ(worldCollisionProbeGridSegment(&target, &start, &hit, nullptr), 0);
}

TEST_F(CollisionGrid, TheGroundLiesStraightBelow) {
    mesh.add({-1500, 100, -1000, 0}, {3000, 0, 0, 0}, {0, 0, 3000, 0}, 1);
    mesh.normals[0] = {0, -4096, 0, 0};
    useMesh();
    GfxCoord ground = {};
    for (const s32 height : {-900, 100}) { // the second lies on it
        setView({200, 900, 0, 0}, {300, 1000, 5000, 0});
        MadeBody thing(WORLD_COLLISION_BODY_SPHERE, {700, height, 400}, 0);
        ASSERT_EQ(worldCollisionProjectGroundCoord(&thing.coord, &ground), 1);
        EXPECT_NEAR(ground.coord.t[0], 700, 4);
        EXPECT_NEAR(ground.coord.t[1], 100, 4);
        EXPECT_NEAR(ground.coord.t[2], 400, 4);
        EXPECT_EQ(ground.parent, &gGfxViewCoord);
        const s32* const place = thing.coord.workm.t;
        const VECTOR3 source = {place[0], place[1], place[2]};
        VECTOR3 hit;
        const s32 below = worldCollisionProjectGroundPoint(&source, &hit);
        // Above the floor the result is the drop in the view's y; on the floor that would be 0,
        // and 1 is expected instead.
        EXPECT_EQ(below, height == 100 ? 1 : hit.vy - source.vy);
        EXPECT_NEAR(hit.vx, ground.workm.t[0], 3);
    }
    // The floor ends at x 1500, so nothing lies below x 1900.
    MadeBody beside(WORLD_COLLISION_BODY_SPHERE, {1900, 0, 400}, 0);
    EXPECT_EQ(worldCollisionProjectGroundCoord(&beside.coord, &ground), 0);
}

/// Its arrays hold 4 normals, 16 vertices, 4 faces, 1 cell entry and a table of 2 cells.
TEST_F(CollisionGrid, ADamagedMeshIsCutToItsArrays) {
    // The load must come first: the initializer above leaves faces and cellFaceIds null, and both
    // are written through below.
    ASSERT_GE(cyAssetsLoad(nullptr), 0);
    WorldCollisionGrid& grid = _gDamagedGrid;
    // Face 0 breaks only the class limit of 7 and gets class 0; its 0xFFFF marks a triangle and is
    // valid. Face 1 names vertex 16 of 16 and face 2 normal 4 of 4, each one past the end, so both
    // must become ignored faces. Face 3 ends on vertex 15, the last, and stays.
    const WorldCollisionGridFace faces[4] = {
        {{1, 2, 3, 0xFFFF}, 3, 9}, {{1, 2, 16, 3}, 0, 1}, {{1, 2, 3, 4}, 4, 1}, {{12, 13, 14, 15}, 0, 7}};
    std::ranges::copy(faces, grid.faces);
    // This list has no -1 to end it, so its cell must become null.
    s16 endless = 3;
    grid.cellFaceIds[0] = &endless;
    grid.faceCount = 300;
    grid.cellCountX = 7;
    testing::internal::CaptureStderr();
    worldCollisionCheckGrid(&grid);
    EXPECT_NE(testing::internal::GetCapturedStderr(), "");
    EXPECT_EQ(grid.faceCount, 4);
    EXPECT_EQ(grid.cellCountX, 2);
    EXPECT_EQ(grid.cellFaceIds[0], nullptr);
    EXPECT_EQ(grid.faces[0].vertexIndices[2], 3);
    EXPECT_EQ(grid.faces[0].surfaceClass, 0);
    EXPECT_EQ(grid.faces[1].vertexIndices[1], 0);
    EXPECT_EQ(grid.faces[2].vertexIndices[1], 0);
    EXPECT_EQ(grid.faces[3].vertexIndices[3], 15);
}

} // namespace
