// The debug server: the running game over HTTP, for programs on this machine only.
#pragma once

#include "vantic/types.h"

/// Gives the port that it listens on, or -1.
s32 Vantic_DebugServer(s32 port);
void Vantic_DebugServerStop();
