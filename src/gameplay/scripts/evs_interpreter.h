// What the sources of the event scripts share.
#pragma once

#include "gameplay/scripts/script.h"

void evsInterpreterTask(Task* task);

namespace evs {

constexpr s32 CALL_DEPTH = 8;

/// What the interpreter task has in its `work`.
struct Interpreter {
    EvsCommand* command; // the next one
    s32 waitFrames;
    EvsCommand* returnStack[CALL_DEPTH];
    s32 returnDepth;
    Task* primaryEffectTask;
    Task* secondaryFadeTask;
};
static_assert(sizeof(Interpreter) == 104);

/// What follows a command.
enum Flow : u8 {
    FLOW_ON,     // the next one in this frame
    FLOW_PAUSE,  // the next one a frame later
    FLOW_AGAIN,  // the command once more, a frame later
    FLOW_JUMPED, // the one that was jumped to
    FLOW_END,
};

/// Gives the command with which a script begins. One whose data is missing ends at once.
EvsCommand* firstCommand(EvsCommand* script);
/// Anything but EVENT_SCRIPT_OPCODE_END; unknown ones do nothing.
Flow runCommand(Task* task, Interpreter& work, const EvsCommand& command);
/// Ends the blend with the last picture, if there is one.
void endFramebufferBlend();

/// What the running script has asked for, and may ask for only once.
struct Session {
    EvsCommand* skipTarget;
    u8 skipDelayUpdates;
    u8 skipKeepsSound;
    u8 savedView;
    s32 savedPlayerWeapon;
    u8 restoresPlayerEquipment, restoresCompanionEquipment;
    u8 areaMusicStarted, sceneMusicRequested;
    u8 sceneWasSelected;
};
extern Session gSession;

/// Forgets the task wherever a script knows it, as soon as it ends.
Task* watch(Task* task);

void fadeMusicVolume(u16 targetVolume, u16 durationFrames);
void fadeSoundAttenuation(s32 soundId, u16 targetAttenuation, u16 durationFrames);
/// The level from which the next fade begins.
void setSoundAttenuation(u16 attenuation);

} // namespace evs
