// The game's time stands still while the player reads a message or looks for a file.
#pragma once

#include "vantic/video.h"

namespace host {

class HostClockPause {
public:
    HostClockPause() { Vantic_PauseHostClock_SDL3(true); }
    ~HostClockPause() { Vantic_PauseHostClock_SDL3(false); }
    HostClockPause(const HostClockPause&) = delete;
    HostClockPause& operator=(const HostClockPause&) = delete;
};

} // namespace host
