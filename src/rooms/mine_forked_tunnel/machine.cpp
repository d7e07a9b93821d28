// The machine of the forked tunnel bars the way down. A switch tips its arm, and it rolls away to the lower
// level, where it stays.
#include "gameplay/areas/area_tables.h"
#include "gameplay/collision/collision.h"
#include "gameplay/collision/grid_patch.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/light/lights.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"
#include "port/assets/location_rows.h"
#include "rooms/mine_forked_tunnel/mine_forked_tunnel.h"
#include "shared/kit/creature.h"
#include "shared/kit/creature_messages.h"
#include "stages/shelter/shelter_rooms.h"

#include <iterator>

using namespace mine_forked_tunnel;

namespace {

// Two tasks work together here. The machine's task starts once the room has spawned it, and in
// turn spawns the arm and makes itself the arm's parent. Script commands reach it as messages:
// resetting and parking move it at once, whereas tipping and rolling only set a state, which the
// two tasks then work off a row of motion a frame. The flag of the used switch decides where
// machine and box stand when the room is entered again.
CY_MODEL_FLAT("mine_forked_tunnel_model_01B48", _gMachineModel, 1);
CY_MODEL_FLAT("mine_forked_tunnel_model_03340", _gArmModel, 1);

// --- Its way down, a row a frame

SVECTOR _gWayPlaces[240];
// Goes with _gWayPlaces index by index, so one frame number picks both the place and the turn.
SVECTOR _gWayTurns[240];
SVECTOR _gArmTurns[54];
CY_ARRAY("mine_forked_tunnel_motion_03C84", _gWayPlaces);
CY_ARRAY("mine_forked_tunnel_motion_03504", _gWayTurns);
CY_ARRAY("mine_forked_tunnel_motion_04404", _gArmTurns);
constexpr s32 WAY_FRAMES = 110; // the rest of the rows is never reached

// Turns count 4096 to the full circle, so 2047 is as good as half round.
constexpr ActorTransform _gParked = {{2253, 964, 1131, 0}, {0, 2047, 0, 0}};

// The frame isn't checked against the tables; callers pass 0 or a number below WAY_FRAMES.
void _placeOnWay(Task* machine, s32 frame) {
    const SVECTOR& at = _gWayPlaces[frame];
    actorMsgPlaceEulerZyx(machine, {{at.vx, at.vy, at.vz, 0}, _gWayTurns[frame]});
}

// --- Who walks into it

WorldCollisionGrid _gBox;
CY_COLLISION("mine_forked_tunnel_collision_0469C", _gBox);

/// Once it has gone its box hangs over the way.
void _placeBox() {
    constexpr s16 RAISED = -3000, SOUTH = -200;
    // The flag is set as soon as the switch scene starts, but the box moves only when this is
    // called. So it goes on barring the way until the scene parks the machine.
    const bool hasGone = gameFlagGetNibble(GAME_FLAG_MINE_FORKED_TUNNEL_SWITCH_USED);
    gridPatchApplyBox(_gBox, {0, hasGone ? RAISED : s16{0}, SOUTH, 0});
}

// --- Its arm. The task's killCountdown is the frame of its turn.

enum ArmState : s32 { ARM_BEGINS, ARM_RESTS, ARM_TIPS };

// The offset is relative to the machine, because _beginArm hangs the arm's root under the
// machine's.
void _placeArm(Task* arm, const SVECTOR& turn) {
    actorMsgPlaceEulerZyx(arm, {{180, -235, -780, 0}, turn});
}

// Reads arm->parent, so it has to run after _begin has reparented the arm.
void _beginArm(Task* arm) {
    constexpr s16 IN_FRONT = 255;
    const Task* const machine = arm->parent;
    TmdObject& model = *arm->extra.tmd;
    rootOf(arm).parent = &rootOf(machine);
    // Both matrices are borrowed, not copied: lighting the machine in _show lights the arm as
    // well. They lie in the machine's work memory.
    model.lightMtx = machine->extra.tmd->lightMtx;
    model.colorMtx = machine->extra.tmd->colorMtx;
    model.otOffset = IN_FRONT;
    model.flags = 0;
    _placeArm(arm, {});
    arm->state = ARM_RESTS;
}

void _armTask(Task* task) {
    if (gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_RUNNING) {
        return;
    }
    if (task->state == ARM_BEGINS) {
        _beginArm(task);
    } else if (task->state == ARM_TIPS && task->killCountdown < std::ssize(_gArmTurns)) {
        // The count goes up here, not down. After row 53 it is 54, the condition fails, and the
        // arm keeps its last pose.
        _placeArm(task, _gArmTurns[task->killCountdown++]);
    }
    rootOf(task).composeStamp = 0; // it goes along
}
TaskDesc _gArmTaskDesc = taskRowWithModel(TASK_PRIORITY_PROP, _armTask, &_gArmModel);

// --- What the scene tells it

struct Machine {
    ModelLight light;
    Task* arm; // null without memory for it
    s16 frame; // of its way
    // 0 means that nothing waits to be released.
    s16 releaseIn;
    bool rolls;
};

// An arm that hasn't begun is left alone. Changing its state would skip _beginArm, and it would
// have neither parent nor lights.
void _letArm(const Machine& machine, ArmState state) {
    if (machine.arm && machine.arm->state != ARM_BEGINS) {
        machine.arm->state = state;
    }
}

s32 _obey(Task* task, const ActorCommand& command) {
    Machine& machine = workOf<Machine>(task);
    switch (command.command) {
    case MACHINE_RESETS:
        machine.rolls = false;
        machine.frame = 0;
        _letArm(machine, ARM_RESTS);
        if (machine.arm) {
            // Tipping goes on from this count, so without the 0 a second tipping would not start
            // at the first row.
            machine.arm->killCountdown = 0;
        }
        _placeOnWay(task, 0);
        break;
    case MACHINE_TIPS_ARM:
        _letArm(machine, ARM_TIPS);
        break;
    case MACHINE_ROLLS:
        machine.rolls = true;
        break;
    case MACHINE_IS_PARKED:
        machine.rolls = false;
        // Cuts the way short wherever it has got to, so the scene and its skipped form end with
        // the machine in the same place.
        actorMsgPlaceEulerZyx(task, _gParked);
        _placeBox();
        break;
    }
    return 0;
}

// On release the model is hidden at once, but its primitive buffer is freed by _machineTask on the
// second running frame after: 2, 1, 0.
s32 _setDrawMode(Task* task, u32 mode) {
    constexpr s16 RELEASE_FRAMES = 2;
    if (mode == ACTOR_DRAW_RELEASE) {
        task->extra.tmd->flags |= TMD_HIDDEN;
        workOf<Machine>(task).releaseIn = RELEASE_FRAMES;
    }
    return !actorSetVisibility(task, mode);
}

constexpr auto _gMessages = messageTable({{ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<_setDrawMode>},
                                          {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>}});

// --- Its frame

void _begin(Task* task) {
    // Without memory the state stays 0, so the next frame tries again.
    Machine* const machine = enemyAllocWork<Machine>(enemyOf(task), task);
    if (!machine) {
        return;
    }
    TmdObject& model = *task->extra.tmd;
    model.lightMtx = &machine->light.directions;
    model.colorMtx = &machine->light.colors;
    model.flags = 0;
    if (gameFlagGetNibble(GAME_FLAG_MINE_FORKED_TUNNEL_SWITCH_USED)) {
        actorMsgPlaceEulerZyx(task, _gParked);
    } else {
        _placeOnWay(task, 0);
    }
    machine->arm = taskSpawnFromTable(&_gArmTaskDesc, 0, 0, 0);
    if (machine->arm) {
        taskReparent(task, machine->arm);
    }
    // Only set once the work memory exists, since both handlers read it without a check.
    task->msgTable = _gMessages;
    _placeBox();
    task->state = 1;
}

void _show(Task* task) {
    constexpr s32 SHADOW = 512;
    TmdObject& model = *task->extra.tmd;
    if (model.flags & TMD_HIDDEN) {
        return;
    }
    GfxCoord& root = rootOf(task);
    // Composed first, because the place below is read from the matrix this fills in.
    actorRenderComposeCoord(&root);
    const VECTOR3 place = placeOf(root.workm);
    // Projects a copy: the shadow needs the point on the ground, the lighting below the machine's
    // own place.
    if (VECTOR3 ground = place; worldCollisionProjectGroundPoint(&ground, &ground)) {
        effectDrawGroundShadow(&ground, SHADOW, gRoomEffectState->groundShadowShade);
    }
    const VECTOR lit = {place.vx, place.vy, place.vz, 0};
    worldCoordSetModelLighting(&model, &lit, 0, 3);
}

/// Nobody spawns it but the room, which has it among its things.
void _machineTask(Task* task) {
    if (gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_RUNNING) {
        return;
    }
    if (task->state == 0) {
        _begin(task);
        return;
    }
    Machine& machine = workOf<Machine>(task);
    // Rows 0 to 109 are played; at 110 the machine stays on the last of them.
    if (machine.rolls && machine.frame < WAY_FRAMES) {
        _placeOnWay(task, machine.frame++);
    }
    _show(task);
    if (machine.releaseIn > 0 && --machine.releaseIn == 0) {
        tmdFreePrimitiveBuffer(task->extra.tmd);
    }
}

constexpr u16 KIND_MACHINE = 525;
constexpr u8 PRIORITY_OF_THINGS = 0x62;

} // namespace

AreaObjectSpawn gMineForkedTunnelObjectSpawns[] = {
    {KIND_MACHINE, taskRowWithModel(PRIORITY_OF_THINGS, _machineTask, &_gMachineModel)},
    {.kind = AREA_OBJECT_END},
};
CY_LOCATION_TABLE(gMineForkedTunnelObjectSpawns);
