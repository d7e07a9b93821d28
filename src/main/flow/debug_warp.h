#pragma once

/// Goes where cyDebugWarp() was last told to, if it was, once the disc rests. Only the frame loop can: no
/// task may be running.
void debugWarpCarryOut();
