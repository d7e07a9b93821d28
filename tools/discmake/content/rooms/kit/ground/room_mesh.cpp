/*
 * Builds the faces that bodies collide with in a room, and the grid of cells that lists which
 * faces are near. MeshMaker first reserves the vertices, normals and faces that the patch counts,
 * then adds the moved faces, and after these the floor, outer walls, banks, edges, props and
 * fences. Every added face goes through `add`, which shares equal vertices and normals. The cells
 * come last, since they need the finished list of faces. Heights count upwards in the plan but y
 * points down in the mesh, so they are negated on the way.
 */
#include "discmake/content/rooms/kit/ground/room_mesh.h"

#include "discmake/content/rooms/kit/ground/room_fences.h"
#include "discmake/content/rooms/kit/ground/room_ground.h"
#include "discmake/content/tables/array_content.h"
#include "gameplay/collision/mesh.h"

#include <algorithm>
#include <cmath>
#include <span>
#include <stdexcept>

namespace {

// Stands in the fourth place of a face with three corners; addCell counts corners by it.
constexpr u16 NO_VERTEX = 0xFFFF;
constexpr float WALL_HEIGHT = 2600;
/// A body asks the cell in which its middle lies, so that cell lists what the largest body reaches.
constexpr float REACH = 800;
constexpr s32 CELLS_MAX = 16;

/// Behind the first `kept` ones.
template <typename Element> u16 _indexIn(std::vector<Element>& list, const Element& element, size_t kept) {
    const auto isSame = [&element](const Element& other) {
        return other.vx == element.vx && other.vy == element.vy && other.vz == element.vz;
    };
    const auto found = std::find_if(list.begin() + static_cast<std::ptrdiff_t>(kept), list.end(), isSame);
    // Taken before the push, which may move the list and make `found` invalid. For a new element
    // it is the place where the push puts it.
    const auto index = static_cast<u16>(found - list.begin());
    if (found == list.end()) {
        list.push_back(element);
    }
    return index;
}

// Good for one call of make, which moves the mesh out.
class MeshMaker {
public:
    explicit MeshMaker(const RoomPlan& room) : mRoom(room) {}

    RoomMesh make() {
        mMesh.normals.resize(mRoom.patch.normals);
        mMesh.vertices.resize(mRoom.patch.vertices);
        mMesh.faces.resize(mRoom.patch.faces); // those that lead from corner 0 to corner 0 are ignored
        for (const PlanFace& face : mRoom.movedFaces) {
            add(face.corners, face.out, face.surface);
        }
        // From here on no face may share a vertex with those before: when the code moves them, a
        // floor or wall that used the same one would be bent along.
        mKeptVertices = mMesh.vertices.size();
        mKeptFaces = mMesh.faces.size();
        addFloor();
        // Outer walls reach down to the deepest pit, or there would be a gap below the floor where
        // a pit touches the outline.
        float lowest = mRoom.floorAt;
        for (const PlanBank& pit : planPits(mRoom)) {
            lowest = std::min({lowest, pit.west, pit.east});
        }
        for (u32 number = 0; number != mRoom.outline.size(); number++) {
            const PlanWall wall = planWall(mRoom, number);
            addUpright(wall.from, wall.at(wall.length), wall.inward, lowest, topOf(wall), mRoom.wallSurface);
        }
        for (const PlanBank& bank : mRoom.banks) {
            addBank(bank);
        }
        for (const GroundEdge& edge : groundEdges(mRoom)) {
            addUpright(edge.from, edge.to, edge.out, edge.low, edge.high,
                       edge.isFence ? s16{0} : mRoom.wallSurface);
        }
        const std::vector<PlanProp> props = standingProps(mRoom);
        for (const PlanProp& prop : props) {
            addProp(prop);
        }
        for (const PlanFence& fence : roomFences(mRoom, props)) {
            // One unit to the side on which she stays, so that the fence starts from the ground
            // she walks on and not from that under the furniture.
            const float ground = planGround(mRoom, {fence.from.x + fence.out.x, fence.from.z + fence.out.z});
            addUpright(fence.from, fence.to, fence.out, ground, ground + FENCE_HEIGHT, 0);
        }
        makeCells();
        return std::move(mMesh);
    }

private:
    bool hasCeiling() const { return mRoom.isClimbed && mRoom.height > 0; }

    /// It also holds whoever walks or flies along it far above the room's floor.
    float topOf(const PlanWall& wall) const {
        constexpr float STEP = 100, BESIDE = 30;
        // With the floor at 0 and a storey at 1500 beside it, a wall rises to 4100. A ceiling only
        // sets the least height, which high ground can still exceed.
        float top = mRoom.floorAt + (hasCeiling() ? mRoom.height : WALL_HEIGHT);
        for (float at = BESIDE; at < wall.length; at += STEP) {
            top = std::max(top, std::ranges::max(groundLevels(mRoom, wall.at(at, BESIDE))) + WALL_HEIGHT);
        }
        return top;
    }

    /// Three corners, or four of which 0, 1, 3, 2 go round.
    void add(const std::vector<Point>& corners, Point normal, s16 surface) {
        WorldCollisionGridFace face = {
            .vertexIndices = {0, 0, 0, NO_VERTEX},
            .normalIndex = _indexIn(mMesh.normals, roomVector(normal * 4096), mRoom.patch.normals),
            .surfaceClass = surface};
        std::ranges::transform(corners, face.vertexIndices, [this](Point corner) {
            // Compared after rounding, so corners that fall on the same whole units become one
            // vertex and neighbouring faces meet without a gap.
            return _indexIn(mMesh.vertices, roomVector(corner), mKeptVertices);
        });
        mMesh.faces.push_back(face);
    }

    // `out` becomes the normal as it is and must have length 1. Both upper corners come before
    // both lower ones, which gives the order that `add` wants.
    void addUpright(PlanPoint a, PlanPoint b, PlanPoint out, float low, float high, s16 surface) {
        add({{a.x, -high, a.z}, {b.x, -high, b.z}, {a.x, -low, a.z}, {b.x, -low, b.z}}, {out.x, 0, out.z},
            surface);
    }

    /// Three corners, or four that go round.
    void addLevel(const std::vector<PlanPoint>& piece, float height, Point normal, s16 surface) {
        const auto at = [&](size_t i) { return Point{piece[i].x, -height, piece[i].z}; };
        // The last two change places, from going round to the order 0, 1, 3, 2.
        if (piece.size() == 4) {
            add({at(0), at(1), at(3), at(2)}, normal, surface);
        } else {
            add({at(0), at(1), at(2)}, normal, surface);
        }
    }

    void addFloor() {
        for (const std::vector<PlanPoint>& piece : floorPieces(mRoom)) {
            addLevel(piece, mRoom.floorAt, UP, mRoom.floorSurface);
            if (hasCeiling()) {
                addLevel(piece, mRoom.floorAt + mRoom.height, UP * -1, mRoom.wallSurface);
            }
        }
    }

    void addBank(const PlanBank& bank) {
        if (!isWalkable(bank)) {
            throw std::invalid_argument(mRoom.module + ": the slope from " + std::to_string(bank.west) +
                                        " to " + std::to_string(bank.east) + " is too steep to walk on");
        }
        // These are places, while bank.west and bank.east are heights.
        const auto [west, south] = bank.from;
        const auto [east, north] = bank.to;
        const auto at = [&bank](float x, float z) { return Point{x, -bankHeight(bank, {x, z}), z}; };
        const float rise = bank.west - bank.east;
        // At right angles to the slope and upwards: from 0 up to 300 over 1000 units eastward it
        // is {-300, -1000, 0} before `unit`, leaning towards the low end.
        const Point up = bank.isNorthward ? unit({0, south - north, rise}) : unit({rise, west - east, 0});
        add({at(west, south), at(west, north), at(east, south), at(east, north)}, up, bank.surface);
        // Whoever runs up a slope also touches its other side, which would push her through.
        if (bank.thick > 0 && bank.west == bank.east) {
            const Point down = {0, bank.thick, 0};
            add({at(west, south) + down, at(west, north) + down, at(east, south) + down,
                 at(east, north) + down},
                up * -1, bank.surface);
        }
    }

    void addProp(const PlanProp& prop) {
        const SceneSolid& solid = prop.solid;
        // The middle's y is negative above 0: a middle at -200 with a half height of 200 gives a
        // foot at 0 and a top at 400.
        const float foot = -solid.middle.y - solid.half.y, high = foot + 2 * solid.half.y;
        // Below, its fence stands for it.
        const float low = isFenced(mRoom, prop) ? std::max(foot, mRoom.floorAt + FENCE_HEIGHT) : foot;
        const float sine = std::sin(solid.yaw), cosine = std::cos(solid.yaw);
        // A round one has eight sides.
        std::vector<PlanPoint> corners = {{-solid.half.x, -solid.half.z},
                                          {-solid.half.x, solid.half.z},
                                          {solid.half.x, solid.half.z},
                                          {solid.half.x, -solid.half.z}};
        if (solid.form != SceneForm::BOX) {
            // This share makes all eight sides equally long: 100 wide gives a narrow of 41.42 and
            // sides of 82.84. Only half.x counts, so the form is as deep as it is wide.
            const float wide = solid.half.x, narrow = wide * 0.4142f;
            corners = {{-wide, -narrow}, {-wide, narrow}, {-narrow, wide}, {narrow, wide},
                       {wide, narrow},   {wide, -narrow}, {narrow, -wide}, {-narrow, -wide}};
        }
        for (PlanPoint& corner : corners) {
            // The turn keeps the corners clockwise, on which the outward normals below depend.
            corner = {solid.middle.x + corner.x * cosine + corner.z * sine,
                      solid.middle.z + corner.z * cosine - corner.x * sine};
        }
        // A fenced prop that ends below the top of its fence has no sides at all, just its top
        // face.
        for (size_t i = 0; i != corners.size() && low < high; i++) {
            const PlanPoint a = corners[i], b = corners[(i + 1) % corners.size()];
            const float length = std::hypot(b.x - a.x, b.z - a.z);
            // The way from a to b turned left, which leads outward: a side that runs north faces
            // west.
            addUpright(a, b, {(a.z - b.z) / length, (b.x - a.x) / length}, low, high, prop.surface);
        }
        const auto top = [&](size_t i) { return Point{corners[i].x, -high, corners[i].z}; };
        // Tops as high as the outer walls are out of reach, and their faces would only count
        // towards the limit.
        if (high >= mRoom.floorAt + WALL_HEIGHT) {
            return;
        }
        // A fan around corner 0: a box gives one face, and eight corners give three, from 0, 1, 2,
        // 3 to 0, 5, 6, 7.
        for (size_t i = 1; i + 2 < corners.size(); i += 2) {
            add({top(0), top(i), top(i + 2), top(i + 1)}, {0, -1, 0}, prop.surface);
        }
    }

    void makeCells() {
        // Checked before the numbers are narrowed to 16 bits in the grid and the cells.
        if (mMesh.faces.size() > collision::FACES_MAX) {
            throw std::length_error(mRoom.module + ": its floor and props have " +
                                    std::to_string(mMesh.faces.size()) + " faces, too many to walk on");
        }
        s32 west = 32767, east = -32768, south = west, north = east;
        // Kept and moved vertices are left out, so that the grid spans just what was built around
        // the room.
        for (const SVECTOR& vertex : std::span(mMesh.vertices).subspan(mKeptVertices)) {
            west = std::min<s32>(west, vertex.vx);
            east = std::max<s32>(east, vertex.vx);
            south = std::min<s32>(south, vertex.vz);
            north = std::max<s32>(north, vertex.vz);
        }
        s32 size = 500, columns, rows;
        do {
            size += 100;
            // One more than the quotient, so that a vertex on the far border still has a cell. A
            // room of 3000 by 2000 gives 6 * 4 cells at size 600, too many, and 5 * 3 at 700.
            columns = (east - west) / size + 1;
            rows = (north - south) / size + 1;
        } while (columns * rows > CELLS_MAX);
        // The biases bring the lowest corner to 0, so that dividing by the size gives the cell.
        mMesh.grid = {.xBias = -west,
                      .zBias = -south,
                      .cellCountX = static_cast<u16>(columns),
                      .cellCountZ = static_cast<u16>(rows),
                      .cellSize = static_cast<u16>(size),
                      .faceCount = static_cast<u16>(mMesh.faces.size())};
        // The table is filled column by column, with the rows of one column next to each other.
        for (s32 column = 0; column != columns; column++) {
            for (s32 row = 0; row != rows; row++) {
                addCell(static_cast<float>(west + column * size), static_cast<float>(south + row * size),
                        static_cast<float>(size));
            }
        }
    }

    void addCell(float west, float south, float size) {
        const size_t first = mMesh.cells.size();
        for (size_t number = 0; number != mMesh.faces.size(); number++) {
            const u16* const corners = mMesh.faces[number].vertexIndices;
            const s32 count = corners[3] == NO_VERTEX ? 3 : 4;
            // A face is left out only if all its corners lie beyond the same side. A large one
            // that spans the cell with its corners outside stays listed.
            const auto isBeyond = [&](auto test) {
                return std::all_of(corners, corners + count,
                                   [&](u16 corner) { return test(mMesh.vertices[corner]); });
            };
            const bool isKept = number < mKeptFaces; // it may come to lie anywhere
            if (isKept || (!isBeyond([&](const SVECTOR& v) { return v.vx < west - REACH; }) &&
                           !isBeyond([&](const SVECTOR& v) { return v.vx > west + size + REACH; }) &&
                           !isBeyond([&](const SVECTOR& v) { return v.vz < south - REACH; }) &&
                           !isBeyond([&](const SVECTOR& v) { return v.vz > south + size + REACH; }))) {
                mMesh.cells.push_back(static_cast<s16>(number));
            }
        }
        if (mMesh.cells.size() == first) {
            mMesh.table.push_back(GRID_EMPTY);
        } else {
            // -1 ends the cell's list, and the table holds where it starts in bytes: 50 entries in
            // is 100.
            mMesh.cells.push_back(-1);
            mMesh.table.push_back(static_cast<u32>(first * sizeof(s16)));
        }
    }

    static constexpr Point UP = {0, -1, 0};

    const RoomPlan& mRoom;
    RoomMesh mMesh;
    // Initialised from mRoom, which therefore has to be declared above it. The moved faces are
    // added while this first value holds.
    size_t mKeptVertices = mRoom.patch.vertices, mKeptFaces = 0; // which the code moves
};

} // namespace

SVECTOR roomVector(Point p) {
    // Rounds to the nearest whole unit, where a plain cast would pull everything towards 0. Values
    // must fit into 16 bits.
    const auto whole = [](float value) { return static_cast<s16>(std::lround(value)); };
    return {whole(p.x), whole(p.y), whole(p.z), 0};
}

RoomMesh roomMesh(const RoomPlan& room) {
    return MeshMaker(room).make();
}
