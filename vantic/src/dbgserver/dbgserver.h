// The debug server's two sides: endpoints, which answer on the server's thread, and the frame hook, which
// does their work between two frames of the game.
#pragma once

#include "http.h"

#include <functional>

namespace dbgserver {

/// Has the game's thread do the work and waits for it. False after a 503, when the game shows no frames.
[[nodiscard]] bool ExecOrTimeout(const Socket& client, const std::function<void()>& work);

/// How often the frame hook has run. Only work given to ExecOrTimeout() may ask.
u64 FrameCount();

using EndpointHandler = void (*)(const Request& request, const Socket& client);
struct Endpoint {
    EndpointHandler handler; // null: the method isn't allowed
    const char* description;
    const char* parameters; // null for none
};
struct Route {
    const char* path;
    Endpoint get;
    Endpoint post;
};
extern const std::span<const Route> g_routes;

// Scripted input, on the game's thread only.
constexpr u32 INPUT_PORTS = 2;

/// Holds the buttons for that many frames, after everything that was queued before. Gives the number of
/// queued steps, or 0 when the port, the frames or the queue's room don't allow it.
s32 QueueInput(s32 port, u16 buttons, s32 frames);
bool HasInput();
/// Set by tests that must always see the same moments: the game then stands still while no input is queued.
extern bool g_waits_for_input;
/// Drops what is queued and lets go of all buttons.
void ClearInput();
/// Plays one frame's input in place of what the controllers say.
void PlayInput();

} // namespace dbgserver
