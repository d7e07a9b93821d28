// The way out: every thread beside the game's ends before what it uses goes away.
#include "port/start/host.h"

#include "platform/backend.h"
#include "port/hd/download.h"
#include "vantic/audio.h"
#include "vantic/debug_server.h"
#include "vantic/kernel.h"

#include <cstdlib>

void cyHostShutdown(s32 exitCode) {
    Vantic_AudioDestroy();
    host::stopHdDownload();
    Vantic_DebugServerStop();
    Vantic_KernelStop();
    QuitPlatform();
    std::exit(exitCode);
}
