/*
 * Builds a square room with a floor and four walls and puts its collision grid in place of a
 * stage's room for as long as the fixture lives. In it, measure() spawns a creature, moves her
 * from place to place whenever the watch says that a try is over, and starts the room again some
 * time after the creature has died. In each frame she is healed first, then the game runs a step,
 * then the watch looks. The verdict comes after the last frame.
 */
#include "actors/range_room_fixture.h"

#include "gameplay/scenes/scene.h"
#include "main/models/model_object.h"
#include "main/pads/pad.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "shared/kit/joints.h"
#include "shared/moves/steering.h"

#include <algorithm>

namespace {

// The room reaches from -5500 to 6500 on both axes; with EDGE taken off, she may stand between
// -4600 and 5600.
constexpr s16 WEST = -5500, SOUTH = -5500, WIDE = 12000, WALL = 3500, EDGE = 900;
// With BIAS added, the room's edges lie at 4500 and 16500, both within the one cell of 20000.
constexpr s32 CELL = 20000, BIAS = 10000; // all in one

constexpr bool _isInside(s32 x, s32 z) {
    return x > WEST + EDGE && x < WEST + WIDE - EDGE && z > SOUTH + EDGE && z < SOUTH + WIDE - EDGE;
}

} // namespace

RangeRoom::RangeRoom() : mRoom(gWorldCollisionStageResources[ROOM_STAGE - 1]->areaRooms[ROOM_FIRST - 1]) {
    constexpr SVECTOR EAST = {WIDE, 0, 0, 0}, NORTH = {0, 0, WIDE, 0}, DOWN = {0, WALL, 0, 0};
    // The order of the two edges differs between opposite walls, so that their cross product
    // points out of the room for all five faces. Swapping a pair would turn that face round.
    mMesh.add({WEST, 0, SOUTH, 0}, NORTH, EAST, 1);
    mMesh.add({WEST, -WALL, SOUTH, 0}, NORTH, DOWN, 2);
    mMesh.add({WEST + WIDE, -WALL, SOUTH, 0}, DOWN, NORTH, 2);
    mMesh.add({WEST, -WALL, SOUTH, 0}, DOWN, EAST, 2);
    mMesh.add({WEST, -WALL, SOUTH + WIDE, 0}, EAST, DOWN, 2);
    WorldCollisionGrid& grid = *mMesh.finish();
    s16 face = 0;
    // Numbers the faces from 0 and fills the rest of the list with -1.
    std::ranges::generate(mFaces,
                          [&] { return face < static_cast<s16>(mMesh.faces.size()) ? face++ : s16{-1}; });
    grid.cellFaceIds = mCells;
    grid.xBias = grid.zBias = BIAS;
    grid.cellCountX = grid.cellCountZ = 1;
    grid.cellSize = CELL;
    // Kept before it is overwritten, as the stage's table outlives this fixture; the destructor
    // puts it back.
    mBefore = *mRoom;
    *mRoom = {.grid = &grid};
}

RangeRoom::~RangeRoom() {
    *mRoom = mBefore;
}

/// From a little to the side in turn, wherever there is room.
void RangeRoom::putHer(const RangeRow& row, size_t turn) {
    constexpr s32 SIDES[] = {0, 400, -400, 800, -800};
    const MATRIX& root = modelObjectFrameOf(creature())->coord;
    const size_t distances = row.distances.size();
    // The side changes once all distances have had their turn: with seven of them, turns 0 to 6
    // are straight ahead, 7 to 13 at 400, and 35 begins again.
    const s32 side = row.looksAhead ? 0 : SIDES[turn / distances % std::size(SIDES)];
    // If the place lies outside, it is tried an eighth of a turn further, up to a full round. If
    // none fits, she stays where she is.
    for (s32 yaw = headingOf(root) + side, tries = 0; tries != 8; tries++, yaw += FULL_TURN / 8) {
        const VECTOR3 there = alongYaw(placeOf(root), yaw, row.distances[turn % distances]);
        if (_isInside(there.vx, there.vz)) {
            placePlayer(there.vx, there.vz, yaw + FULL_TURN / 2);
            return;
        }
    }
}

void RangeRoom::measure(const RangeRow& row) {
    constexpr s32 DIES = 150;
    static constexpr TaskDesc NOISE = taskRow(TASK_PRIORITY_PLAYER, [](Task*) { sceneLatchActionSignal(1); });
    placeCreature(row.task, row.place);
    RangeWatch watch(row.grabs, row.aimFrames);
    size_t turn = 0;
    // Makes frame 0 equal to alive + DIES, so the first pass starts the room like any later one.
    // After a death the watch looks on for 150 frames, and what the creature left behind still
    // counts.
    s32 begun = 0, alive = -DIES;
    for (s32 frame = 0; frame != row.frames; frame++) {
        if (frame == alive + DIES) {
            startRoom(); // it has gone with its own blow
            TaskDesc noise = NOISE;
            taskSpawnFromTable(&noise, 0, 0, nullptr);
            RangeWatch::heal();
            step(2);
            // Leaves measure() at once, without a verdict.
            ASSERT_TRUE(creature());
            sceneEngageBattle();
            begun = frame;
        }
        if (enemy() && enemy()->hp > 0) {
            alive = frame;
            if (frame == begun || watch.isOver()) {
                putHer(row, turn++);
                watch.sheWasMoved();
            }
            if (row.tell) {
                row.tell(creature());
            }
        }
        RangeWatch::heal();
        // Presses cross in odd frames and lets go in even ones while she is in scripted mode, as a
        // button held down would be one single press.
        gGameSession->padHeld = actor().mode == GAME_ACTOR_MODE_SCRIPTED && frame & 1 ? PAD_CROSS : 0;
        step();
        watch.look(creature());
    }
    watch.judge(row.name, row.excuses);
}
