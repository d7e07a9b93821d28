// The mount: rises from the floor or out of the ceiling, waits until its board stands, carries it about, and
// sinks when the board has gone.
#include "main/models/angles.h"
#include "main/models/model_textures.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/kit/attach.h"
#include "shared/kit/creature_states.h"
#include "stages/meridane/actors/shooting_gallery_targets/boards.h"
#include "vantic/libgte.h"

#include <cstdlib>

#define GALLERY_MODEL(name) CY_MODEL("shooting_gallery_targets", name, 1)
GALLERY_MODEL(gBrinShootingGalleryMountModel);
GALLERY_MODEL(gBrinShootingGalleryCreatureTarget1Model);
GALLERY_MODEL(gBrinShootingGalleryCreatureTarget2Model);
GALLERY_MODEL(gBrinShootingGalleryCreatureTarget3Model);
GALLERY_MODEL(gBrinShootingGalleryCreatureTarget4Model);
GALLERY_MODEL(gBrinShootingGalleryCreatureTarget5Model);
GALLERY_MODEL(gBrinShootingGalleryCreatureTarget6Model);
GALLERY_MODEL(gBrinShootingGalleryCreatureTarget7Model);
GALLERY_MODEL(gBrinShootingGalleryCreatureTarget8Model);
GALLERY_MODEL(gBrinShootingGalleryCreatureTarget9Model);
GALLERY_MODEL(gBrinShootingGalleryCreatureTarget10Model);
GALLERY_MODEL(gBrinShootingGalleryBullseye1Model);
GALLERY_MODEL(gBrinShootingGalleryBullseye2Model);
GALLERY_MODEL(gBrinShootingGalleryBullseye3Model);
GALLERY_MODEL(gBrinShootingGalleryDemonstrationTargetModel);
GALLERY_MODEL(gBrinShootingGalleryHalfTarget1Model);
GALLERY_MODEL(gBrinShootingGalleryHalfTarget2Model);
GALLERY_MODEL(gBrinShootingGalleryHalfTarget3Model);
GALLERY_MODEL(gBrinShootingGalleryHalfTarget4Model);
#undef GALLERY_MODEL

namespace shooting_gallery_targets {

namespace {

// Measured along the ground; a mount at exactly this distance still does not come.
constexpr s32 NEAREST_TO_HER = 1024;
// Angles have 4096 to the full turn: -1024 is a quarter, and steps of 32 take 128 frames to go
// round.
constexpr s16 FACES_HER = -1024, TURN_STEP = 32;
constexpr s16 DIP = 16; // it settles with one
// From 0 to 100 in 13 frames: 12 of them reach 96, and the next is cut from 104 to 100.
constexpr s16 GROWTH_PERCENT = 8, FULL_PERCENT = 100;
constexpr s16 FRAMES_A_SECOND = 30;

/// Where the board's hinge is, and how the disc's file holds its pictures.
constexpr SVECTOR HINGE = {0, -384, 0, 0};
// Kinds 0 to 9 are the painted ones, which are attached without textures of their own.
constexpr s32 PALETTE_ROWS = 2, PAINTED_KINDS = 10;

s16 _restingHeight(const Mount& mount) {
    return mount.order.behaviour == MOUNT_HANGING ? HANGING_MOUNT_Y : s16{0};
}

// --- Its steps

void _rise(Mount& mount, MATRIX& place) {
    // Only the percentage changes here; _turn makes a height of it later in the same frame. The y
    // the mount was spawned with stays until it is fully grown, and the resting height replaces it
    // from then on.
    mount.heightPercent += GROWTH_PERCENT;
    if (mount.heightPercent >= FULL_PERCENT) {
        mount.heightPercent = FULL_PERCENT;
        place.t[1] = _restingHeight(mount) - DIP;
        mount.timer = 1;
        mount.step = MOUNT_SETTLES;
    }
}

void _settle(Mount& mount, MATRIX& place) {
    constexpr s16 FRAMES = 3;
    // y grows downwards, so the mount jumps up by 16. After the jump that ends _rise, timer 1, 2
    // and 3 give 0, 16 and 0 above rest: FRAMES has to be odd for it to end at rest.
    place.t[1] = _restingHeight(mount) - (mount.timer & 1 ? 0 : DIP);
    if (mount.timer++ == FRAMES) {
        mount.step = MOUNT_WAITS;
    }
}

/// True in the frame in which it comes there.
bool _approach(s32& at, s32 to, s32 speed) {
    // From 2000 to 1500 at 40 a frame, 12 calls lead to 1520 and the 13th covers the last 20 and
    // returns true. A call that finds it there already returns false, and a speed of 0 moves
    // nothing.
    const s32 way = to - at;
    if (std::abs(way) > speed) {
        at += way > 0 ? speed : -speed;
        return false;
    }
    at = to;
    return way != 0;
}

/// A board that is to leave goes with it as far as the next corner.
void _travel(Mount& mount, MATRIX& place) {
    const Waypoint& point = gMountPaths[mount.order.path].points[mount.waypoint];
    // Legs run along one axis, so this is 0 or 1. Keep paths that way: arriving on one axis is
    // enough to move on to the next point, and arriving on both in one frame would count as two.
    const s32 corners =
        _approach(place.t[0], point.x, point.speed) + _approach(place.t[2], point.z, point.speed);
    const bool isThere = place.t[0] == point.x && place.t[2] == point.z;
    // The end of the path is tested first, so the waypoint never moves past the entry with speed
    // 0. A board shot down between corners leaves the mount travelling until it arrives at one.
    if (point.speed == 0 || (corners && mount.board >= BOARD_LEAVES)) {
        mount.step = MOUNT_LEAVES;
    } else {
        // Whoever stood there before moves on, too.
        mount.waypoint += static_cast<s16>(corners ? corners : isThere);
    }
}

// The board rises by itself meanwhile; the mount only watches the state in its own work. One that
// has been shot down already counts as having stood.
void _wait(Mount& mount, MATRIX& place) {
    if (mount.board < BOARD_STANDS) {
        return;
    }
    if (gMountPaths[mount.order.path].points[0].speed) {
        mount.step = MOUNT_TRAVELS;
        // The first stretch is covered in this same frame, not in the next.
        _travel(mount, place);
    } else {
        mount.step = MOUNT_HOLDS;
        // 2 seconds become 60 frames. With 0 the timer stays 0, which _hold takes as no limit.
        mount.timer = static_cast<s16>(mount.order.holdSeconds * FRAMES_A_SECOND);
    }
}

/// The task ends when it has sunk.
void _leave(Mount& mount, MATRIX&) {
    // Until then the mount stands still at its height. From 100 it takes 13 frames to reach -4,
    // and _update ends the task when it finds a height below 0.
    if (mount.board == BOARD_IS_GONE) {
        mount.heightPercent -= GROWTH_PERCENT;
    }
}

void _hold(Mount& mount, MATRIX& place) {
    // A timer of 0 is never counted down. While there is time left, or no limit, a board that is
    // gone lets the mount sink from here, without a change of step.
    if (mount.timer > 0 && --mount.timer == 0) {
        mount.step = MOUNT_LEAVES;
    } else {
        _leave(mount, place);
    }
}

// Indexed by MountStep, so the order has to be that of the enum.
constexpr void (*_gSteps[])(Mount&, MATRIX&) = {_rise, _settle, _wait, _travel, _hold, _leave};

// --- The states of its task

void _turn(const Mount& mount, GfxCoord& root) {
    // The half turn about z puts a hanging mount upside down, and its board with it.
    const SVECTOR angles = {0, mount.yaw, mount.order.behaviour == MOUNT_HANGING ? s16{HALF_TURN} : s16{0},
                            0};
    RotMatrixYXZ(&angles, &root.coord);
    s16& height = root.coord.m[1][1];
    // The matrix is built anew each time, so the scale does not add up. With no pitch, this entry
    // alone holds the vertical, 4096 or -4096. Dividing first makes it 40 a percent: 1920 at 48
    // percent, 4000 at 100.
    height = static_cast<s16>(height / FULL_PERCENT * mount.heightPercent);
    root.composeStamp = 0;
}

void _bringBoard(Enemy* enemy, const MountOrder& order) {
    const bool isPainted = order.kind < PAINTED_KINDS;
    // Row 0 is the mount itself, so kind 3 is row 4. If no board comes, the mount has no child and
    // ends in its first running frame.
    Enemy* const board = attachEnemy(
        enemy, gShootingGalleryTargetsTaskDescriptors,
        {.row = static_cast<u8>(1 + order.kind), .joint = 0, .depth = 0, .hasOwnTextures = !isPainted});
    if (board) {
        GfxCoord& root = rootOf(board->task);
        placeAt(root.coord, HINGE);
        board->workType = ENEMY_WORK_PLACED;
    }
}

void _spawn(Enemy* enemy, Task* task) {
    const u32 word = task->spawnArg1.unsignedValue;
    const MountOrder order = MountOrder::of(word);
    GfxCoord& root = rootOf(task);
    const bool isInHerWay = !order.comesAnywhere && groundDistanceToHer(root) <= NEAREST_TO_HER;
    // The empty order is looked for in the raw word, since unpacking keeps only four bits of the
    // kind and would turn 255 into 15. The path is checked here because the later steps use it as
    // an index unchecked.
    if (isInHerWay || (word & MOUNT_ORDER_NONE) == MOUNT_ORDER_NONE || order.path >= MOUNT_PATHS) {
        enemyDestroy(enemy, task);
        return;
    }
    Mount* const mount = enemyAllocWork<Mount>(enemy, task);
    if (!mount) {
        return;
    }
    // Step, board state and height are not set for an ordinary mount: it relies on its work
    // starting as zeros, which means MOUNT_RISES, BOARD_RISES and 0 percent.
    mount->order = order;
    mount->yaw = FACES_HER;
    if (order.behaviour == MOUNT_FIXED) {
        // It skips rising, settling and holding: it stands at full height on the floor and sinks
        // once its board is gone.
        mount->step = MOUNT_LEAVES;
        mount->heightPercent = FULL_PERCENT;
        root.coord.t[1] = 0;
    }
    root.parent = &gGfxViewCoord;
    enemy->field_4 = &root.coord;
    enemy->param = &BOARD_PARAMS;
    _turn(*mount, root);
    _bringBoard(enemy, order);
    task->state = 1;
}

void _update(Enemy* enemy, Task* task) {
    Mount& mount = workOf<Mount>(task);
    const CreatureGate gate = modelGate(task);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    if (gate == CREATURE_RUNS) {
        // The sinking is seen only while the board's task still exists, even though its state says
        // that it is gone.
        if (!task->firstChild || mount.heightPercent < 0) { // without a board there is nothing to wait for
            enemyDestroy(enemy, task);
            return;
        }
        GfxCoord& root = rootOf(task);
        _gSteps[mount.step](mount, root.coord);
        // Read after the step has run, so the turning begins in the very frame in which the mount
        // sets off or starts to hold.
        const bool isUnderWay = mount.step == MOUNT_TRAVELS || mount.step == MOUNT_HOLDS;
        mount.yaw += mount.order.turns && isUnderWay ? TURN_STEP : s16{0};
        _turn(mount, root);
    }
    relight(enemy, task);
}

constexpr EnemyTaskFunc _gStates[] = {_spawn, _update};

// The boards share one task function and differ here only in their model.
constexpr TaskDesc _boardRow(TmdSource* model) {
    return taskRowWithModel(TASK_PRIORITY_CREATURE, boardTask, model);
}

} // namespace

} // namespace shooting_gallery_targets

using namespace shooting_gallery_targets;

// The order is fixed by the kinds: painted boards from row 1, bullseyes from 11, and the one for
// show at 14, which is kind 13. The header declares 19 rows, so a new one needs the count changed
// there too.
TaskDesc gShootingGalleryTargetsTaskDescriptors[] = {
    creatureRow<_gStates>(&gBrinShootingGalleryMountModel),
    _boardRow(&gBrinShootingGalleryCreatureTarget1Model),
    _boardRow(&gBrinShootingGalleryCreatureTarget2Model),
    _boardRow(&gBrinShootingGalleryCreatureTarget3Model),
    _boardRow(&gBrinShootingGalleryCreatureTarget4Model),
    _boardRow(&gBrinShootingGalleryCreatureTarget5Model),
    _boardRow(&gBrinShootingGalleryCreatureTarget6Model),
    _boardRow(&gBrinShootingGalleryCreatureTarget7Model),
    _boardRow(&gBrinShootingGalleryCreatureTarget8Model),
    _boardRow(&gBrinShootingGalleryCreatureTarget9Model),
    _boardRow(&gBrinShootingGalleryCreatureTarget10Model),
    _boardRow(&gBrinShootingGalleryBullseye1Model),
    _boardRow(&gBrinShootingGalleryBullseye2Model),
    _boardRow(&gBrinShootingGalleryBullseye3Model),
    _boardRow(&gBrinShootingGalleryDemonstrationTargetModel),
    _boardRow(&gBrinShootingGalleryHalfTarget1Model),
    _boardRow(&gBrinShootingGalleryHalfTarget2Model),
    _boardRow(&gBrinShootingGalleryHalfTarget3Model),
    _boardRow(&gBrinShootingGalleryHalfTarget4Model),
};

Task* shootingGalleryTargetsRaise(u32 order, const VECTOR3& place) {
    Enemy* const mount =
        enemySpawnFromTable(gShootingGalleryTargetsTaskDescriptors, 0, static_cast<s32>(order), nullptr);
    if (!mount) {
        return nullptr;
    }
    // This and the place have to be set before the task first runs: _spawn measures the distance
    // to her from the root's position.
    mount->workType = ENEMY_WORK_PLACED;
    MATRIX& root = rootOf(mount->task).coord;
    placeAt(root, place);
    tmdSetTextureOffsets(mount->task->extra.tmd, 0, PALETTE_ROWS);
    return mount->task;
}
