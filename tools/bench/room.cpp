// How long a frame of a full room takes without drawing: Kesra and twenty rats that go for her, on a mesh of
// a hundred faces.
#include "actors/beasts.h"
#include "bench/stopwatch.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/collision/collision_fixture.h"
#include "main/models/model_object.h"

#include <algorithm>
#include <cstdio>
#include <vector>

namespace {

constexpr s32 RATS = 20, FRAMES = 3000, FACES = 100;

/// The test room's size: floor tiles, the walls, and low steps until there are enough faces.
void _buildMesh(MadeMesh& mesh) {
    // A face is a corner and two edges from it. Heights above the floor are negative, so walls
    // start at -HEIGHT and DOWN leads back to 0.
    constexpr s16 TILE = 460, TILE_DEPTH = 360, HEIGHT = 1500, STEP = 60;
    constexpr SVECTOR EAST = {TILE, 0, 0, 0}, NORTH = {0, 0, TILE_DEPTH, 0}, DOWN = {0, HEIGHT, 0, 0};
    for (s16 x = ROOM_WEST; x < ROOM_EAST; x += TILE) {
        for (s16 z = ROOM_SOUTH; z < ROOM_NORTH; z += 2 * TILE_DEPTH) {
            mesh.add({x, 0, z, 0}, {0, 0, 2 * TILE_DEPTH, 0}, EAST, 1);
        }
        // Opposite walls take their two edges in swapped order, which turns the face round: both
        // then look into the room. A new wall has to keep to this order.
        mesh.add({x, -HEIGHT, ROOM_SOUTH, 0}, DOWN, EAST, 2);
        mesh.add({x, -HEIGHT, ROOM_NORTH, 0}, EAST, DOWN, 2);
    }
    for (s16 z = ROOM_SOUTH; z < ROOM_NORTH; z += TILE_DEPTH) {
        mesh.add({ROOM_WEST, -HEIGHT, z, 0}, NORTH, DOWN, 2);
        mesh.add({ROOM_EAST, -HEIGHT, z, 0}, DOWN, NORTH, 2);
    }
    // The number of steps follows from the faces already there, so a change to the tiles still
    // ends at FACES. The remainders wrap the places round: i = 6 gives 4200 % 4000, 200 from the
    // west wall.
    for (s32 i = 0; mesh.faces.size() < FACES; i++) {
        mesh.add({static_cast<s16>(ROOM_WEST + i * 700 % 4000), -STEP,
                  static_cast<s16>(ROOM_SOUTH + i * 500 % 3000), 0},
                 {0, 0, 300, 0}, {400, 0, 0, 0}, 1);
    }
}

class FullRoom : public RoomTest {
public:
    void TestBody() override {
        for (s32 i = 0; i < ROOM_CREATURES; i++) {
            placeCreature(&gActor300700RatTaskDesc, _place(i));
        }
        leaveDrawingOut();
        startRoom();
        // The room gets its own creatures before it starts; the rest can join only afterwards, as
        // they copy the place of a rat that already lives.
        for (s32 i = ROOM_CREATURES; i < RATS; i++) {
            _spawnOneMore(i);
        }
        MadeMesh mesh;
        _buildMesh(mesh);
        gWorldCollisionActiveGrid = mesh.finish();
        placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z);
        // Thirty steps pass unmeasured, so that the start of the battle doesn't weigh on the
        // times.
        step(30);

        std::vector<double> frames(FRAMES);
        for (double& taken : frames) {
            // Refilled before each step and outside the clock, so that the rats' bites don't add
            // up over the frames and end the battle early.
            gPlayerStatus.hp = gPlayerStatus.hpMax; // she endures
            const double start = processorMilliseconds();
            step();
            taken = processorMilliseconds() - start;
        }
        // Once sorted, an index is a rank: frames[1500] is the middle one, and frames[2970] has 29
        // of the 3000 behind it.
        std::ranges::sort(frames);
        double sum = 0;
        for (const double taken : frames) {
            sum += taken;
        }
        std::printf("%d rats in battle, %zu faces: %.3f ms of processor time a frame, half of them below "
                    "%.3f, one in a hundred above %.3f\n",
                    gSceneCombatState.battleRefs, mesh.faces.size(), sum / FRAMES, frames[FRAMES / 2],
                    frames[FRAMES * 99 / 100]);
    }

private:
    // Five rats to a row: i = 7 is column 2 of row 1, at 2200 from the west and 1300 from the
    // south wall.
    static AreaPlacement _place(s32 i) {
        return {.x = static_cast<s16>(ROOM_WEST + 500 + i % 5 * 850),
                .z = static_cast<s16>(ROOM_SOUTH + 500 + i / 5 * 800),
                .yaw = static_cast<s16>(i * 300),
                .rowIndex = 7};
    }

    /// A room places no more than sixteen; creatures bring the others.
    static void _spawnOneMore(s32 i) {
        Enemy* const rat = enemySpawnFromTable(&gActor300700RatTaskDesc, 0, 0, nullptr);
        rat->place = enemy(0)->place;
        const AreaPlacement place = _place(i);
        GfxCoord& root = *modelObjectFrameOf(rat->task);
        root.coord.t[0] = place.x;
        root.coord.t[2] = place.z;
        // The position was written straight into the matrix, so the stamp is cleared to have it
        // composed again.
        root.composeStamp = 0;
    }
};

} // namespace

int main() {
    FullRoom().TestBody();
    return 0;
}
