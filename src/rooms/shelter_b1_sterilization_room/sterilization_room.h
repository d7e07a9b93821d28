// The commands of the sterilization room's texts, and what its rules ask of its trap.
#pragma once

#include "gameplay/scripts/script_rows.h"

namespace sterilization_room {

/// Those that the room answers by itself.
enum Command : u8 {
    COMMAND_SCREEN = 4,
    COMMAND_CABLES = 12,
    COMMAND_OTHER_CABLES,
    COMMAND_INTERCOM,
    COMMAND_TELEPHONE = 17,
    COMMAND_NOTICE = 19,
    COMMAND_SOLDIER = 21,
};

/// The room's second file, with all that is said beside its own texts.
constexpr s32 OTHER_TEXTS = scriptFileAndLetters(1, 704, 256);

/// True from when she sets it off until she drops out of it.
bool isTrapRunning();
/// Sets it off, once, and not before the story wants it.
void springTrap();
/// Asks her whether she leaves by the hatch, and lets her drop.
void tryHatch();
void leaveByHatch();
/// She talks to somebody through the intercom while it sprays.
void callFromTrap();
/// When the room starts: whatever the trap begins only once may begin again.
void readyTrap();

} // namespace sterilization_room
