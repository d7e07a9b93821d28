// Brings the picture up, or says why there is none.
#include "port/start/startup.h"

#include "platform/backend.h"
#include "port/start/host.h"
#include "vantic/libgpu.h"

#include <SDL3/SDL.h>

namespace host {
namespace {

bool _tell(bool started) {
    if (!started) {
        cyHostReportError("Cannot start the video system: %s", SDL_GetError());
    }
    return started;
}

} // namespace

bool startVideo() {
    constexpr SDL_InitFlags SYSTEMS = SDL_INIT_VIDEO | SDL_INIT_GAMEPAD;
    return _tell(SDL_WasInit(SYSTEMS) == SYSTEMS || SDL_InitSubSystem(SYSTEMS));
}

bool startGraphics() {
    ResetGraph(0);
    return _tell(InitPlatform());
}

} // namespace host
