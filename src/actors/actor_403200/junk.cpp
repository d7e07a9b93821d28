// Nine pieces of junk that lie about in the dumping hole. When the glutton breathes in, they tumble towards
// its mouth; afterwards there are others.
#include "actors/actor_403200/hole_glutton.h"

#include "gameplay/light/lights.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "port/assets/asset_rows.h"
#include "shared/creatures/glutton/glutton_missiles.h"
#include "shared/kit/joints.h"

using namespace glutton;

namespace {

// One model for each row of the table below; the row's number is all that a piece needs to find
// its place and delay.
CY_MODEL_FLAT("actor_403200_model_1C474", _gActor403200Model1C474, 1);
CY_MODEL_FLAT("glutton_prop", _gActor403200GluttonProp, 1);
CY_MODEL_FLAT("actor_403200_model_1CDA4", _gActor403200Model1CDA4, 1);
CY_MODEL_FLAT("actor_403200_model_1CFA0", _gActor403200Model1CFA0, 1);
CY_MODEL_FLAT("actor_403200_model_1D26C", _gActor403200Model1D26C, 1);
CY_MODEL_FLAT("actor_403200_model_1D3E8", _gActor403200Model1D3E8, 1);
CY_MODEL_FLAT("actor_403200_model_1D524", _gActor403200Model1D524, 1);
CY_MODEL_FLAT("actor_403200_model_1D524_1D630", _gActor403200Model1D5241D630, 1);
CY_MODEL_FLAT("actor_403200_model_1D754", _gActor403200Model1D754, 1);

struct Junk {
    TmdSource* model;
    s16 delay; // frames until the breath moves it
    s16 x, z;
};
// The delays spread the start, so that the pieces don't all leave the ground in the same frame:
// some go after 20 frames of breath, others after 40 or 80.
constexpr Junk _gActor403200GluttonSpinnerSpawnRecipes[] = {
    {&_gActor403200Model1C474, 20, 12000, -1500},  {&_gActor403200GluttonProp, 40, 13000, -1600},
    {&_gActor403200Model1CDA4, 80, 16000, -1300},  {&_gActor403200Model1CFA0, 80, 12000, -10500},
    {&_gActor403200Model1D26C, 40, 13000, -10600}, {&_gActor403200Model1D3E8, 20, 16000, -10300},
    {&_gActor403200Model1D524, 20, 14000, -10500}, {&_gActor403200Model1D5241D630, 40, 15000, -600},
    {&_gActor403200Model1D754, 80, 18000, -10300},
};

enum JunkState : s32 { JUNK_APPEARS, JUNK_LIES, JUNK_FLIES };
struct Piece {
    ModelLight light;
    s16 delay, frame, speed;
};

void _turn(GfxCoord& root, s32 yaw, s32 roll, s32 pitch) {
    gfxRotMatrixY(&root.coord, yaw, 0);
    gfxRotMatrixZ(&root.coord, roll, 0);
    gfxRotMatrixX(&root.coord, pitch, 0);
}

void _appear(Enemy* enemy, Task* task) {
    // The mask lacks the bits 256 and 512, so an angle is from 0 to 255 or from 1024 to 1279, with
    // 4096 to a full turn.
    constexpr s32 TURNS = 0x4FF;
    Piece* const piece = enemyAllocWork<Piece>(enemy, task);
    if (!piece) {
        return;
    }
    const Junk& junk = _gActor403200GluttonSpinnerSpawnRecipes[task->spawnArg1.value];
    GfxCoord& root = rootOf(task);
    root.parent = &gGfxViewCoord;
    placeAt(root.coord, junk.x, 0, junk.z);
    const s32 yaw = randomNext() & TURNS, roll = randomNext() & TURNS, pitch = randomNext() & TURNS;
    _turn(root, yaw, roll, pitch);
    piece->delay = junk.delay;
    task->state = JUNK_LIES;
}

/// False once it is in the mouth.
bool _fly(GfxCoord& root, Piece& piece, const VECTOR3& mouth) {
    // While it waits, it rocks: a delay of 20 gives 0, then 19 gives -60, 18 gives 0 and 17 gives
    // 64.
    constexpr s16 WOBBLE[] = {0, 64, 0, -60};
    if (piece.delay > 0) {
        gfxRotMatrixY(&root.coord, WOBBLE[piece.delay-- & 3], 0);
        return true;
    }
    const s32 distance = distanceTo(root, mouth);
    // From rest, the first seven frames add nothing, frames 8 to 15 add 1 each and 16 to 23 add 2
    // each, so the speed is 8 after frame 15 and 24 after frame 23.
    piece.speed = static_cast<s16>(piece.speed + ++piece.frame / 8);
    // Less than one step is left over the ground, so it would overshoot. Height doesn't count
    // here.
    if (groundDistanceTo(root, mouth) < piece.speed) {
        return false;
    }
    // Each axis covers the same share of its way, so the whole step is about as long as the speed:
    // at speed 24 and distance 4000, an x that is 3000 off moves by 18.
    root.coord.t[0] += (mouth.vx - root.coord.t[0]) * piece.speed / distance;
    root.coord.t[1] += (mouth.vy - root.coord.t[1]) * piece.speed / distance;
    root.coord.t[2] += (mouth.vz - root.coord.t[2]) * piece.speed / distance;
    _turn(root, piece.speed / 2, piece.speed * 2, piece.frame);
    return true;
}

void _junkTask(Task* task) {
    Enemy* const enemy = enemyOf(task);
    const Work& thrower = throwerOf(task);
    const bool isDrawn = thrower.state == BREATHES;
    // When the breath ends, a piece in JUNK_FLIES goes even if it is still counting its delay. One
    // that lies stays until the next breath.
    if (thrower.isOver || (task->state == JUNK_FLIES && !isDrawn)) {
        enemyDestroy(enemy, task);
        return;
    }
    if (task->state == JUNK_APPEARS) {
        _appear(enemy, task);
        return;
    }
    if (modelGate(task) != CREATURE_RUNS) {
        return;
    }
    GfxCoord& root = rootOf(task);
    if (task->state == JUNK_LIES) {
        task->state = isDrawn ? JUNK_FLIES : JUNK_LIES;
    } else if (!_fly(root, workOf<Piece>(task), thrower.drawsTo)) {
        // The task is given up here, so nothing below may touch its root or model any more.
        enemyDestroy(enemy, task);
        return;
    }
    root.composeStamp = 0;
    const VECTOR place = {root.coord.t[0], root.coord.t[1], root.coord.t[2], 0};
    worldCoordSetModelLighting(task->extra.tmd, &place, 0, 3);
}

} // namespace

void actor_403200::layOutJunk(Enemy* enemy) {
    // The number passed on is the row from which _appear reads, so it must match the model chosen
    // here. At the first spawn that fails the rest are left out.
    for (s32 i = 0; i != std::ssize(_gActor403200GluttonSpinnerSpawnRecipes); i++) {
        TaskDesc row = taskRowWithModel(TASK_PRIORITY_CREATURE, _junkTask,
                                        _gActor403200GluttonSpinnerSpawnRecipes[i].model);
        if (!enemySpawnFromTable(&row, 0, i, enemy)) {
            return;
        }
    }
}
