// TCP sockets between programs on this machine.
#pragma once

#include "vantic/types.h"

#include <chrono>
#include <span>
#include <string_view>

class Socket {
public:
    Socket() = default;
    Socket(Socket&& other) noexcept;
    Socket& operator=(Socket&& other) noexcept;
    ~Socket() { close(); }

    [[nodiscard]] bool create();
    /// Port 0 takes a free one.
    [[nodiscard]] bool bindLocal(s32 port);
    [[nodiscard]] bool listen();
    s32 port() const;
    /// Gives the next client's socket; a closed one when nobody came within the time-out.
    Socket accept() const;

    /// Sets the longest that accept() and send() wait for the other side.
    void setTimeout(s32 milliseconds);
    /// Gives 0 when nothing comes any more, or not in time.
    size_t receive(std::span<char> buffer, std::chrono::steady_clock::time_point deadline) const;
    [[nodiscard]] bool send(std::string_view data) const;
    /// Tells the other side that it has everything.
    void endSending() const;

    bool isOpen() const { return mHandle >= 0; }
    void close();

private:
    s32 mHandle = -1;
};
