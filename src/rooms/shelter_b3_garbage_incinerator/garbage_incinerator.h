// What the incinerator's files share: its lift, its two switches, its fire.
#pragma once

#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "main/tasks/session.h"

struct Task;

namespace garbage_incinerator {

constexpr u8 VARIANT_WAVES = 2, VARIANT_GLUTTON_ALONE = 10;

/// gGameSession->incineratorDescentPhase. The lamps at the pit tell it, too.
enum LiftPhase : u8 { LIFT_WAITS, LIFT_RISES, LIFT_IS_UP, LIFT_IS_SUNK };
/// gGameSession->incineratorExitPhase
enum ExitPhase : u8 { EXIT_IS_OPEN, EXIT_SHUTS, EXIT_IS_SHUT };

/// The pictures come twice: by how far the lift is, and again while it burns. In the last state the pit is
/// shut.
constexpr u8 STATES_WITHOUT_FIRE = 3, STATE_PIT_IS_SHUT = 7;
inline bool burns() {
    return gGameSession->location.roomState > STATES_WITHOUT_FIRE;
}
constexpr u8 stateOf(s32 liftPhase, bool isBurning) {
    const s32 shown = liftPhase > LIFT_IS_UP ? s32{LIFT_IS_UP} : liftPhase;
    return static_cast<u8>(1 + shown + (isBurning ? STATES_WITHOUT_FIRE : 0));
}
/// Also for her way back from the dumping hole.
void setState(u8 state);

enum Sound : s32 {
    SOUND_LIFT_RISES = 0x54280003,
    SOUND_LIFT_STOPS,
    SOUND_ALARM,
    SOUND_WAY_OUT,
    SOUND_CATCHES_FIRE = 0x54280008,
    SOUND_SWITCH = 0x5428000D,
    SOUND_LIFT_SINKS,
    SOUND_LIFT_JOLTS,
    SOUND_DOORS_WAKE,
};
enum Caption : u8 {
    CAPTION_FAR_DOOR = 3,
    CAPTION_LIFT_COMES = 5,
    CAPTION_LEAVE = 18,
    CAPTION_LIFT_IS_UP = 22,
};

/// True while a menu, a scene or the wheel of powers has everybody.
inline bool isHeld() {
    return gGameSession->sceneUpdatesPaused || gAttachmentState.menuOpen ||
           gAttachmentState.mode == ATTACHMENT_MODE_WHEEL_OPEN || gSceneCombatState.actorControl;
}

// --- lift.cpp

void bringLift();
/// She pulls the switch north of the pit.
void callLift();
/// It goes down with the glutton on it.
void sinkLift();
/// When she leaves: a lift that rises is up when she comes back.
void settleLift();

// --- switches.cpp

void countSwitchFrames();
/// She pulls the one south of the pit: its doors close over what the lift has taken down.
void useExitSwitch();
/// A row of the room's placements: the doors open, and the glutton pushes through.
void entranceTask(Task* task);

// --- fire.cpp

void startFire(bool isHeard);

} // namespace garbage_incinerator
