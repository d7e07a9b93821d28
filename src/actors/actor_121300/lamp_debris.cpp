// Pieces of the lamps: they fly apart, fall and turn, and end above the floor.
#include "actors/actor_121300/actor_121300.h"
#include "gameplay/light/lights.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "port/assets/asset_rows.h"
#include "shared/kit/creature.h"
#include "shared/scene/room_child.h"

#include <iterator>

using namespace actor_121300;

namespace {

// burstLamp deals these five shapes out in turn.
CY_MODEL_FLAT("actor_121300_model_07E84", _gActor121300Model07E84, 1);
CY_MODEL_FLAT("actor_121300_model_080F0", _gActor121300Model080F0, 1);
CY_MODEL_FLAT("actor_121300_model_0834C", _gActor121300Model0834C, 1);
CY_MODEL_FLAT("actor_121300_model_08580", _gActor121300Model08580, 1);
CY_MODEL_FLAT("actor_121300_model_08768", _gActor121300Model08768, 1);

// Indexed by the lamp number given to burstLamp. The first ten go round the ring, the last two
// hang inside it.
constexpr VECTOR3 _gLamps[LAMPS] = {
    {4950, -1750, 2570}, {5170, -1750, 2570}, {5340, -1750, 2700}, {5410, -1750, 2900},
    {5340, -1750, 3100}, {5170, -1750, 3230}, {4950, -1750, 3230}, {4770, -1750, 3100},
    {4690, -1750, 2900}, {4770, -1750, 2700}, {4900, -1750, 2900}, {5200, -1750, 2900},
};

/// From the lamp's middle, by piece: aside, and down.
constexpr s16 _gOffsets[][2] = {{0, 0},     {50, 50},    {-50, 50},   {50, -50},    {-50, -50},
                                {80, 80},   {-80, 80},   {80, -80},   {-80, -80},   {0, 0},
                                {120, 120}, {-120, 120}, {120, -120}, {-120, -120}, {0, 0}};

/// Pieces of an earlier number are gone.
s32 _gShow;
constexpr s32 USUAL_SPEED = 100;
// Shared by all pieces and read in each frame, so a change also acts on those already in the air.
s32 _gSpeed = USUAL_SPEED;

// The velocities and spin are kept at usual speed; _slowed scales them when they are used. In show
// a piece remembers the value of _gShow from its start.
struct PieceWork {
    ModelLight light;
    SVECTOR angles, spin, velocity;
    s16 delay;
    s32 show;
};

// Y grows downwards. A piece that starts at a lamp's middle, -1750, is removed once it has fallen
// 1251 units.
constexpr s32 LOWEST = -499;

/// To one side slowly, to the other faster.
s16 _aside() {
    // One random number gives both side and speed. With bit 3 clear the result is 0 to 7, with it
    // set -10 to -17: 5 gives 5, and 13 gives -15.
    const s32 random = randomNext();
    return static_cast<s16>(random & 8 ? -10 - (random & 7) : random & 7);
}

void _begin(Task* task) {
    // Without work the state stays 0, so the part of _pieceTask that needs the work isn't reached.
    PieceWork* const piece = enemyAllocWork<PieceWork>(nullptr, task);
    if (!piece) {
        return;
    }
    // The two spawn arguments are the lamp and the piece as burstLamp passes them, and serve as
    // indices without a check.
    const VECTOR3& lamp = _gLamps[task->spawnArg1.value];
    const s16(&offset)[2] = _gOffsets[task->spawnArg2.value];
    GfxCoord& root = rootOf(task);
    root.parent = &gGfxViewCoord;
    placeAt(root.coord, lamp.vx + offset[0], lamp.vy + offset[1], lamp.vz);
    piece->velocity.vx = _aside();
    // Each piece starts downwards at 3 to 6 units a frame, and waits up to 3 frames so that they
    // don't all leave at once.
    piece->velocity.vy = static_cast<s16>(3 + (randomNext() & 3));
    piece->velocity.vz = _aside();
    piece->spin.vx = static_cast<s16>(randomSwing(127));
    piece->spin.vy = static_cast<s16>(randomSwing(127));
    piece->spin.vz = static_cast<s16>(randomSwing(127));
    piece->delay = static_cast<s16>(randomNext() & 3);
    piece->show = _gShow;
    task->state = 1;
}

s32 _slowed(s32 step) {
    // Whole numbers, rounded towards zero. At 10 or 30 percent gravity becomes 3 * 30 / 100 = 0 at
    // most, so a slowed piece keeps its velocity and falls evenly. At 10 percent a drift of 7
    // becomes 0, and one of -17 becomes -1.
    return _gSpeed * step / USUAL_SPEED;
}

void _fly(PieceWork& piece, GfxCoord& root) {
    constexpr s32 GRAVITY = 3;
    piece.velocity.vy = static_cast<s16>(piece.velocity.vy + _slowed(GRAVITY));
    moveBy(root.coord, _slowed(piece.velocity.vx), _slowed(piece.velocity.vy), _slowed(piece.velocity.vz));
    piece.angles.vx = static_cast<s16>(piece.angles.vx + _slowed(piece.spin.vx));
    piece.angles.vy = static_cast<s16>(piece.angles.vy + _slowed(piece.spin.vy));
    piece.angles.vz = static_cast<s16>(piece.angles.vz + _slowed(piece.spin.vz));
    gfxRotMatrixYXZ(&root.coord, &piece.angles, 1);
    // The matrix was changed by hand, so the stamp is cleared to have it composed again.
    root.composeStamp = 0;
}

void _pieceTask(Task* task) {
    if (task->state == 0) {
        _begin(task);
        return;
    }
    PieceWork& piece = workOf<PieceWork>(task);
    GfxCoord& root = rootOf(task);
    // Checked before the delay, so that endDebris also removes pieces that are still waiting.
    if (piece.show != _gShow || root.coord.t[1] >= LOWEST) {
        taskKill(task);
        return;
    }
    if (piece.delay > 0) {
        piece.delay--;
        return;
    }
    // The buffer is fetched when the piece first flies, not when it is spawned, so waiting pieces
    // hold none. If there is none to be had, the piece is given up.
    if (!task->extra.tmd->buffer && !tmdAllocPrimitiveBuffer(task->extra.tmd)) {
        taskKill(task);
        return;
    }
    task->extra.tmd->flags = 0;
    _fly(piece, root);
    // Taken after the move, so the light fits the place where the piece is drawn.
    const VECTOR place = {root.coord.t[0], root.coord.t[1], root.coord.t[2], 0};
    worldCoordSetModelLighting(task->extra.tmd, &place, 0, 3);
}

constexpr TaskDesc _pieceRow(TmdSource* model) {
    TaskDesc row = taskRowWithModel(TASK_PRIORITY_PROP, _pieceTask, model);
    // Leaves the buffer to _pieceTask, which allocates it after the delay.
    row.header.fields.flags |= TASK_DESC_SKIP_AUTO_MODEL_BUFFER;
    return row;
}
TaskDesc _gPieces[] = {_pieceRow(&_gActor121300Model07E84), _pieceRow(&_gActor121300Model080F0),
                       _pieceRow(&_gActor121300Model0834C), _pieceRow(&_gActor121300Model08580),
                       _pieceRow(&_gActor121300Model08768)};

} // namespace

void actor_121300::burstLamp(s32 lamp) {
    // Fifteen pieces from five models: each model is used three times, and twelve lamps make 180
    // pieces.
    for (s32 piece = 0; piece != std::ssize(_gOffsets); piece++) {
        roomChildSpawn(_gPieces[piece % std::ssize(_gPieces)], lamp, piece);
    }
}

void actor_121300::setDebrisSpeed(s32 percent) {
    _gSpeed = percent;
}

void actor_121300::endDebris() {
    // Nothing is removed here. Pieces that carry the earlier number end themselves when their task
    // runs next.
    _gShow++;
    _gSpeed = USUAL_SPEED;
}
