/*
 * Runs the hanging drum and the ladder for the day and the night room alike. In each frame after
 * the first, sway has _blow pass a random wind on from target to acceleration, to speed and to
 * yaw, and then turns the drum to that yaw. climb only starts one of two scripts, which differ in
 * place and view and move her while the screen is dark.
 */
#include "rooms/saltreach_water_tank/water_tank.h"

#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scripts/script_rows.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "rooms/kit/things/scenery.h"
#include "shared/kit/creature.h"
#include "vantic/os.h"

namespace {

/// In 256ths of the usual unit of angles. They outlive the room.
s32 _gYaw, _gYawSpeed, _gYawAcceleration, _gYawTargetAcceleration;

// --- The drum: now and then the wind changes.

void _blow() {
    constexpr s32 CHANGES = 328, GUSTS = 26215, STEP = 256; // chances out of 32768
    // The mask leaves multiples of 8, so 41 of 4096 values pass, about one frame in a hundred. One
    // change in five brings calm; otherwise the target is at most 5119.
    if ((Vantic_Rand() & 0x7FF8) < CHANGES) {
        const bool isCalm = (Vantic_Rand() & 0x7FFF) >= GUSTS;
        _gYawTargetAcceleration = isCalm ? 0 : ((Vantic_Rand() & 0x7FFF) * 20) >> 7;
    }
    s32& now = _gYawAcceleration;
    const s32 gap = _gYawTargetAcceleration - now;
    // A gap below 256 is stepped over, so the acceleration swings round such a target: for 1000 it
    // goes 768, 1024, 768.
    now += gap > 0 ? STEP : gap < 0 ? -STEP : 0;
    // Under a steady acceleration the speed settles near 19 times its value.
    _gYawSpeed = (now + _gYawSpeed) * 19 / 20;
    _gYaw += _gYawSpeed;
}

// --- The ladder

constexpr u8 VIEW_ROOF = 3, VIEW_DECK = 4;
constexpr ActorTransform _gOnRoof = {{-2300, -14400, 350, 0}, {0, 0, 0, 0}},
                         _gAtFoot = {{-2300, -12000, -800, 0}, {0, 2048, 0, 0}};
constexpr s32 SOUND_RUNG = 0x10000015, SOUND_NEXT_RUNG = 0x10000017;

// clang-format off
#define CLIMB(place, view)                                                                                   \
    scriptRun(playerActorSetScriptedControl, false), scriptFadeOut(8), scriptWait(8),                        \
    scriptSound(SOUND_RUNG), scriptWait(9), scriptSound(SOUND_NEXT_RUNG), scriptWait(9),                     \
    scriptSound(SOUND_RUNG), scriptAt(GAME_TASK_SLOT_PLAYER, &(place)), scriptView(view), scriptWait(6),     \
    scriptFadeBack(8), scriptLetGo(), scriptEnd()
// clang-format on
EvsCommand _gClimbsUpScript[] = {CLIMB(_gOnRoof, VIEW_ROOF)};
EvsCommand _gClimbsDownScript[] = {CLIMB(_gAtFoot, VIEW_DECK)};
#undef CLIMB

} // namespace

void water_tank::sway(Task* task) {
    constexpr RoomScenery DRUM = {.place = {3000, -13480, -1240, 0}, .hiddenIn = viewSet(7), .isLit = true};
    if (task->state != 0) {
        _blow();
    }
    sceneryRun(task, DRUM);
    gfxRotMatrixY(&rootOf(task).coord, _gYaw >> 8, 1);
}

void water_tank::climb(bool isUp) {
    evsStartScript(isUp ? _gClimbsUpScript : _gClimbsDownScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
}
