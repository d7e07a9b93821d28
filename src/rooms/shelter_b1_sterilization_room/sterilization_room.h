// The commands of the sterilization room's texts, and what its rules ask of its trap.
#pragma once

#include "gameplay/scripts/script_rows.h"

namespace sterilization_room {

/// The room answers them.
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

/// From when she has set it off until she drops out of it.
bool isTrapRunning();
/// Not before the story wants it, and once.
void springTrap();
/// The hatch: she is asked, and leaves by it.
void tryHatch();
void leaveByHatch();
/// To whom she talks while it sprays.
void callFromTrap();
/// Whenever the room starts: whatever the trap begins only once may begin again.
void readyTrap();

} // namespace sterilization_room
