// The debug server's thread, which answers one client at a time, and its hook into the game's frames.
#include "vantic/debug_server.h"

#include "dbgserver.h"
#include "vantic/kernel.h"
#include "vantic/log.h"

#include <SDL3/SDL.h>
#include <algorithm>
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <utility>

namespace dbgserver {
namespace {

constexpr const char* LOG_SOURCE = "vantic\\src\\dbgserver\\dbgserver";

constexpr s32 ACCEPT_TIMEOUT_MS = 100; // a stop is noticed within that time
constexpr s32 SEND_TIMEOUT_MS = 1000;
// For all that a client sends, so that one that sends a byte now and then can't keep the others waiting.
constexpr std::chrono::milliseconds REQUEST_TIMEOUT(1000);
constexpr std::chrono::milliseconds REST_TIMEOUT(100);
constexpr std::chrono::milliseconds FRAME_TIMEOUT(500);
constexpr std::string_view HEAD_END = "\r\n\r\n";

Socket g_listen_sock;
SDL_Thread* g_thread;
std::atomic<bool> g_stop_requested;
VanticCallback g_prev_vsync_cb;
u64 g_total_frames;

/// Lives with the endpoint that waits for it.
struct DebugCommand {
    const std::function<void()>& run;
    bool isDone;
};
std::mutex g_queue_mutex; // for these and the command's end
std::condition_variable g_command_given;
std::condition_variable g_command_done;
DebugCommand* g_pending_cmd;

void _runCommand() {
    std::unique_lock lock(g_queue_mutex);
    DebugCommand* command = std::exchange(g_pending_cmd, nullptr);
    if (!command) {
        return;
    }
    lock.unlock();
    command->run();
    lock.lock();
    command->isDone = true;
    g_command_done.notify_one();
}

void _awaitCommand() {
    std::unique_lock lock(g_queue_mutex);
    g_command_given.wait_for(lock, FRAME_TIMEOUT, [] { return g_pending_cmd != nullptr; });
}

void DbgFrameHook() {
    g_total_frames++;
    PlayInput();
    _runCommand();
    while (g_waits_for_input && !HasInput() && !g_stop_requested) {
        _awaitCommand();
        _runCommand();
    }
    if (g_prev_vsync_cb) {
        g_prev_vsync_cb();
    }
}

/// Gives what arrived of the request's head, in the buffer.
std::string_view _receiveHead(const Socket& client, std::span<char> buffer) {
    const auto deadline = std::chrono::steady_clock::now() + REQUEST_TIMEOUT;
    std::string_view head;
    while (head.size() < buffer.size() && head.find(HEAD_END) == head.npos && !g_stop_requested) {
        const size_t length = client.receive(buffer.subspan(head.size()), deadline);
        if (length == 0) {
            break;
        }
        head = {buffer.data(), head.size() + length};
    }
    return head;
}

void _answer(const Request& request, const Socket& client) {
    // A page of any name that leads to this machine could read the answer.
    if (request.isForElsewhere) {
        return RespondError(client, 403, "host not allowed");
    }
    const auto route = std::ranges::find(g_routes, request.path, &Route::path);
    if (route == g_routes.end()) {
        return RespondError(client, 404, "unknown endpoint");
    }
    const Endpoint* endpoint = request.method == "GET"    ? &route->get
                               : request.method == "POST" ? &route->post
                                                          : nullptr;
    if (!endpoint || !endpoint->handler) {
        return RespondError(client, 405, "method not allowed");
    }
    // Any page in the player's browser can send a POST here; it couldn't read the answer to a GET.
    if (endpoint == &route->post && request.isFromElsewhere) {
        return RespondError(client, 403, "origin not allowed");
    }
    endpoint->handler(request, client);
}

void ServeConnection(const Socket& client) {
    static char req_buf[4096];
    const std::string_view head = _receiveHead(client, req_buf);
    if (head.empty()) {
        return;
    }
    if (head.size() == sizeof req_buf && head.find(HEAD_END) == head.npos) {
        RespondError(client, 413, "request too large");
    } else if (const std::optional<Request> request = ParseRequest(head)) {
        _answer(*request, client);
    } else {
        RespondError(client, 400, "malformed request line");
    }
    // Closing with unread data would take the answer away from the client.
    client.endSending();
    const auto deadline = std::chrono::steady_clock::now() + REST_TIMEOUT;
    while (!g_stop_requested && client.receive(req_buf, deadline) > 0) {
    }
}

int SDLCALL AcceptLoop(void*) {
    Vantic_OsThreadBegin();
    while (!g_stop_requested) {
        if (Socket client = g_listen_sock.accept(); client.isOpen()) {
            client.setTimeout(SEND_TIMEOUT_MS);
            ServeConnection(client);
        }
    }
    return 0;
}

/// False after an error in the log.
bool _listen(s32 port) {
    constexpr const char* START = "Vantic_DebugServer";
    if (!g_listen_sock.create()) {
        LOG_AS(START, VANTIC_ERROR, "failed to create socket");
    } else if (!g_listen_sock.bindLocal(port)) {
        LOG_AS(START, VANTIC_ERROR, "failed to bind debug server to port %d", port);
    } else if (!g_listen_sock.listen()) {
        LOG_AS(START, VANTIC_ERROR, "failed to listen on debug server socket");
    } else {
        g_listen_sock.setTimeout(ACCEPT_TIMEOUT_MS);
        return true;
    }
    return false;
}

} // namespace

bool ExecOrTimeout(const Socket& client, const std::function<void()>& work) {
    DebugCommand command = {work, false};
    const auto isDone = [&command] { return command.isDone; };
    std::unique_lock lock(g_queue_mutex);
    g_pending_cmd = &command;
    g_command_given.notify_one();
    if (!g_command_done.wait_for(lock, FRAME_TIMEOUT, isDone)) {
        if (g_pending_cmd) {
            g_pending_cmd = nullptr;
            lock.unlock();
            RespondError(client, 503, "VSync callback not being kicked");
            return false;
        }
        // The game is at it, so it also comes to the end of it.
        g_command_done.wait(lock, isDone);
    }
    return true;
}

u64 FrameCount() {
    return g_total_frames;
}

} // namespace dbgserver

using namespace dbgserver;

s32 Vantic_DebugServer(s32 port) {
    if (g_thread) {
        LOG(VANTIC_WARN, "debug server already running");
        return -1;
    }
    ClearInput();
    g_total_frames = 0;
    g_stop_requested = false;
    if (_listen(port)) {
        g_thread = SDL_CreateThread(AcceptLoop, "vantic-dbgserver", nullptr);
        if (!g_thread) {
            LOG(VANTIC_ERROR, "failed to create debug server thread");
        }
    }
    if (!g_thread) {
        g_listen_sock.close();
        return -1;
    }
    g_prev_vsync_cb = Vantic_SetVSyncCb(DbgFrameHook);
    const s32 boundPort = g_listen_sock.port();
    LOG(VANTIC_INFO, "debug server listening on 127.0.0.1:%d", boundPort);
    return boundPort;
}

void Vantic_DebugServerStop() {
    if (!g_thread) {
        return;
    }
    g_stop_requested = true;
    Vantic_SetVSyncCb(g_prev_vsync_cb);
    SDL_WaitThread(std::exchange(g_thread, nullptr), nullptr);
    g_listen_sock.close();
}
