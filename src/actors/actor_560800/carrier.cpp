// What comes down from above: it takes four chains, and in the end Ostrane.
#include "actors/actor_560800/actor_560800.h"
#include "gameplay/light/lights.h"
#include "main/models/gfx.h"
#include "main/tasks/task_children.h"
#include "shared/scene/scene_task.h"
#include "vantic/libgte.h"

using namespace actor_560800;

s32 actor_560800::gChainSway = 1;
s32 gActor560800ChainGlowTick = 1;

namespace {

constexpr s32 PARTS = 2;
CY_MODEL_FLAT("actor_560800_model_41AC4", _gActor560800Model41AC4, PARTS);

// Heights are negative above, since Y grows downwards: adding to the height lowers the carrier.
constexpr ActorTransform _gOverYrel = {{8340, -2200, 4000, 0}, {}},
                         _gOverOstrane = {{6950, -2200, 3650, 0}, {}},
                         _gHighOverOstrane = {{6950, -2500, 3500, 0}, {}};

// How wide it is
constexpr s16 USUAL = ONE, WIDEST = ONE * 3 / 2, NARROWEST = ONE / 2;

// The steps of CARRIER_TAKES_OSTRANE, gone through in this order.
enum CarryStep : u8 { CARRY_COMES, CARRY_OPENS, CARRY_CLOSES, CARRY_RISES };

struct CarrierWork {
    ModelLight light;
    s16 width, speed;
    u8 does; // a CarrierCommand
    CarryStep carryStep;
};

// Width goes into X and Z alike, while the height stays as it is. The rotation is written first
// because ScaleMatrix multiplies what is already in the matrix, and the scales would pile up from
// frame to frame.
void _setWidth(const Task* task, CarrierWork& carrier, s32 width) {
    carrier.width = static_cast<s16>(width);
    MATRIX& body = partOf(task, 1).coord;
    const VECTOR scale = {width, USUAL, width, 0};
    gfxRotMatrixY(&body, 0, 1);
    ScaleMatrix(&body, &scale);
}
/// Until it is just wider than it can be.
void _widen(const Task* task, CarrierWork& carrier) {
    constexpr s32 STEP = 50;
    // The width is tested before the step: from 4096 it takes 41 calls and ends at 6146, just past
    // the 6144 of WIDEST.
    if (carrier.width <= WIDEST) {
        _setWidth(task, carrier, carrier.width + STEP);
    }
}
// Stops just below the limit in the same way. _takeOstrane relies on that, as it waits for a width
// under USUAL.
void _narrow(const Task* task, CarrierWork& carrier, s32 step, s32 until = NARROWEST) {
    if (carrier.width >= until) {
        _setWidth(task, carrier, carrier.width - step);
    }
}

void _takeOstrane(const Task* task, CarrierWork& carrier, s32& height) {
    constexpr s32 FAST = 100, SLOW = 20, NEAR = -3000, THERE = -1200, CLOSING = 200;
    switch (carrier.carryStep) {
    case CARRY_COMES:
        // The height is tested before it moves. From its place at -2500 this step lasts one frame,
        // and the next one goes from -2400 down to -1100.
        carrier.carryStep = height >= NEAR ? CARRY_OPENS : CARRY_COMES;
        height += FAST;
        break;
    case CARRY_OPENS:
        _widen(task, carrier);
        carrier.carryStep = height >= THERE ? CARRY_CLOSES : CARRY_OPENS;
        height += FAST;
        break;
    case CARRY_CLOSES:
        // Sees the width of the frame before, so the rise begins one frame after the carrier has
        // closed.
        if (carrier.width < USUAL) {
            carrier.carryStep = CARRY_RISES;
        }
        _narrow(task, carrier, CLOSING, USUAL);
        break;
    case CARRY_RISES:
        height -= SLOW;
        if (const Task* const ostrane = castMember(OSTRANE)) {
            // The same amount as the carrier, so that the two keep their distance. His stamp has
            // to be cleared for the new position to be composed.
            rootOf(ostrane).coord.t[1] -= SLOW;
            rootOf(ostrane).composeStamp = 0;
        }
        break;
    }
}

void _move(const Task* task, CarrierWork& carrier) {
    constexpr s32 COMES = 5, SINKS = 1, CLOSES = 10, CLOSES_FAST = 50;
    s32& height = rootOf(task).coord.t[1];
    switch (carrier.does) {
    case CARRIER_COMES:
    case CARRIER_COMES_AGAIN:
        height += COMES;
        _widen(task, carrier);
        break;
    case CARRIER_SINKS:
        height += SINKS;
        _narrow(task, carrier, CLOSES);
        break;
    case CARRIER_RISES:
        // It gets faster by one each frame: ten frames from a standstill make 1 + 2 + ... + 10 =
        // 55.
        carrier.speed++;
        height -= carrier.speed;
        _narrow(task, carrier, CLOSES_FAST);
        break;
    case CARRIER_TAKES_OSTRANE:
        _takeOstrane(task, carrier, height);
        break;
    default:
        // Reached by CARRIER_HIDES and by whatever has no case above. carrierObey shows the model
        // again when it next sends the carrier down.
        task->extra.tmd->flags |= TMD_HIDDEN;
    }
}

void _carrierTask(Task* task) {
    if (task->state == 0) {
        // Without memory the state stays 0, and the next frame tries again.
        if (CarrierWork* const carrier = enemyAllocWork<CarrierWork>(nullptr, task)) {
            rootOf(task).parent = &gGfxViewCoord;
            carrier->width = USUAL;
            task->state = 1;
            gChainSway = gActor560800ChainGlowTick = 1;
        }
        return;
    }
    GfxCoord& root = rootOf(task);
    _move(task, workOf<CarrierWork>(task));
    root.composeStamp = 0;
    lightModelAt(task->extra.tmd, root);
    // Both counters run on while the carrier is hidden, so the chains keep moving without it. The
    // sway goes 1, 3, 5.
    gChainSway += 2;
    gActor560800ChainGlowTick++;
}
TaskDesc _gCarrier = taskRowWithModel(TASK_PRIORITY_PROP, _carrierTask, &_gActor560800Model41AC4);

Task* _carrier() {
    Task* const carrier = taskChild(sceneConductor(), _carrierTask);
    // Until its first run has given it work there is nothing to command, so it counts as missing
    // and carrierObey does nothing.
    return carrier && carrier->work ? carrier : nullptr;
}

} // namespace

void actor_560800::carrierBegin(Task* scene) {
    if (Task* const carrier = taskSpawnFromTable(&_gCarrier, 0, 0, 0)) {
        // _carrier looks for it among the children of the scene, so it couldn't be found without
        // this.
        taskReparent(scene, carrier);
    }
}

GfxCoord* actor_560800::carrierRoot() {
    const Task* const carrier = _carrier();
    return carrier ? &rootOf(carrier) : nullptr;
}

void actor_560800::carrierObey(s32 command) {
    Task* const task = _carrier();
    if (!task) {
        return;
    }
    CarrierWork& carrier = workOf<CarrierWork>(task);
    carrier.does = static_cast<u8>(command);
    carrier.carryStep = CARRY_COMES;
    // Sinking and rising have no place of their own: they go on from wherever the carrier is.
    const ActorTransform* const from = command == CARRIER_COMES           ? &_gOverYrel
                                       : command == CARRIER_COMES_AGAIN   ? &_gOverOstrane
                                       : command == CARRIER_TAKES_OSTRANE ? &_gHighOverOstrane
                                                                          : nullptr;
    if (from) {
        actorMsgSetDrawMode(task, ACTOR_DRAW_SHOW);
        actorMsgPlaceYawPitchRoll(task, *from);
    }
    if (command == CARRIER_COMES || command == CARRIER_COMES_AGAIN) {
        // Its matrix follows with the next _widen. CARRIER_TAKES_OSTRANE keeps the width that the
        // carrier last had.
        carrier.width = USUAL;
    }
}
