// Brings the picture up, or says why there is none.
#include "port/start/startup.h"

#include "platform/backend.h"
#include "port/start/host.h"
#include "vantic/libgpu.h"

#include <SDL3/SDL.h>
#include <string>

namespace host {
namespace {

// Hands the result on, so that a caller can report and return it in one line. The reason is copied
// at once because a later SDL call can replace the text.
bool _tell(bool started) {
    if (!started) {
        const std::string reason = SDL_GetError();
        const bool hasNoDriver = reason.find("No supported SDL_GPU backend") != reason.npos;
        cyHostReportError("Cannot start the video system: %s%s", reason.c_str(),
                          hasNoDriver ? " A Vulkan driver is missing. On Debian it is in the package "
                                        "mesa-vulkan-drivers."
                                      : "");
    }
    return started;
}

} // namespace

bool startVideo() {
    constexpr SDL_InitFlags SYSTEMS = SDL_INIT_VIDEO | SDL_INIT_GAMEPAD;
    // SDL_WasInit gives back those of the asked systems that are up. If only video is, the masks
    // differ and both are asked for.
    return _tell(SDL_WasInit(SYSTEMS) == SYSTEMS || SDL_InitSubSystem(SYSTEMS));
}

bool startGraphics() {
    ResetGraph(0);
    return _tell(InitPlatform());
}

} // namespace host
