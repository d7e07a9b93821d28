#include "discmake/content/rooms/kit/ground/barriers.h"

#include "discmake/content/tables/array_content.h"
#include "port/assets/asset_records.h"

#include <cstring>
#include <gtest/gtest.h>

namespace {

template <typename Element> std::vector<Element> _read(const RoomPlan& room, const std::string& key) {
    const std::vector<u8>& bytes = room.tables.at(key);
    std::vector<Element> elements(bytes.size() / sizeof(Element));
    std::memcpy(elements.data(), bytes.data(), bytes.size());
    return elements;
}

} // namespace

TEST(Barriers, StandFreeOnTheLeftAndHaveTheirPlaceInTheMesh) {
    RoomPlan room = {.stage = 1, .area = 1};
    addBarrier(room, "yard_collision_00000", {.line = {{0, 0}, {100, 0}, {100, 50}}, .height = 2000});
    addBarrier(room, {"normals", "corners", "faces"},
               {.line = {{0, 0}, {0, 100}}, .behind = {.normals = 2, .vertices = 6, .faces = 2}});

    const auto normals = _read<SVECTOR>(room, "yard_collision_00000_normals");
    ASSERT_EQ(normals.size(), 2u);
    EXPECT_EQ(normals[0].vz, -4096); // seen from the south, as it leads to the east
    EXPECT_EQ(normals[1].vx, 4096);
    const auto corners = _read<SVECTOR>(room, "yard_collision_00000_verts");
    EXPECT_EQ(corners.size(), 6u); // both walls share two
    EXPECT_EQ(corners[0].vy, -2000);
    // The second one's faces count as the mesh does, behind the first one.
    const auto faces = _read<WorldCollisionGridFace>(room, "faces");
    EXPECT_EQ(faces[0].normalIndex, 2);
    EXPECT_EQ(faces[0].vertexIndices[0], 6);
    EXPECT_EQ(room.patch.normals, 3);
    EXPECT_EQ(room.patch.vertices, 10);
    EXPECT_EQ(room.patch.faces, 3);
}

/// A module that sets a box into the mesh has nothing there until somebody's plan tells it.
TEST(Barriers, NoneIsMissingInRoomsThatAreBuilt) {
    for (const CyRecordBinding& record : cyRecordBindings()) {
        if (record.kind == CY_RECORD_COLLISION && record.key && !std::strstr(record.key, "test_")) {
            EXPECT_TRUE(contentFor(cyRecordArrayKey(record, CY_COLLISION_FACES))) << record.key;
        }
    }
}
