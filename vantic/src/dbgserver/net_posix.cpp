// Sockets as POSIX has them.
#include "net.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <sys/time.h>
#include <unistd.h>
#include <utility>

// The source is left with -1, so its destructor doesn't close the handle that moved here.
Socket::Socket(Socket&& other) noexcept : mHandle(std::exchange(other.mHandle, -1)) {}

Socket& Socket::operator=(Socket&& other) noexcept {
    // The swap hands this socket's former handle to the other object, which closes it when it is
    // destroyed.
    std::swap(mHandle, other.mHandle);
    return *this;
}

bool Socket::create() {
    // Calling this again on an open socket would otherwise leak the earlier handle.
    close();
    mHandle = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    return isOpen();
}

bool Socket::bindLocal(s32 port) {
    // Checked before the cast to 16 bits, where 65536 would turn into 0 and ask for any free port.
    if (port < 0 || port > 0xFFFF) {
        return false;
    }
    // A port is free again at once after the program that had it.
    const s32 on = 1;
    setsockopt(mHandle, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    sockaddr_in address = {};
    address.sin_family = AF_INET;
    // Bound to the loopback address, the port can't be reached from other machines.
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(static_cast<u16>(port));
    return bind(mHandle, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0;
}

bool Socket::listen() {
    return ::listen(mHandle, 1) == 0;
}

// After binding to port 0 this tells which port the system chose; -1 means that it could not be
// asked.
s32 Socket::port() const {
    sockaddr_in address = {};
    socklen_t length = sizeof address;
    return getsockname(mHandle, reinterpret_cast<sockaddr*>(&address), &length) == 0 ? ntohs(address.sin_port)
                                                                                     : -1;
}

Socket Socket::accept() const {
    Socket client;
    // A failure or time-out gives -1, which is just what a closed Socket holds. The close-on-exec
    // flag is not inherited from the listening socket, so it is asked for again.
    client.mHandle = accept4(mHandle, nullptr, nullptr, SOCK_CLOEXEC);
    return client;
}

void Socket::setTimeout(s32 milliseconds) {
    // For example, 1500 ms become 1 s and 500000 µs.
    const timeval time = {.tv_sec = milliseconds / 1000, .tv_usec = milliseconds % 1000 * 1000};
    setsockopt(mHandle, SOL_SOCKET, SO_RCVTIMEO, &time, sizeof time);
    setsockopt(mHandle, SOL_SOCKET, SO_SNDTIMEO, &time, sizeof time);
}

size_t Socket::receive(std::span<char> buffer, std::chrono::steady_clock::time_point deadline) const {
    using std::chrono::ceil, std::chrono::milliseconds;
    // Rounded up, so that 0.4 ms left still waits 1 ms instead of counting as expired. The
    // deadline is a point in time, so repeated calls share one limit.
    const auto left = ceil<milliseconds>(deadline - std::chrono::steady_clock::now());
    pollfd client = {.fd = mHandle, .events = POLLIN, .revents = 0};
    if (left.count() <= 0 || poll(&client, 1, static_cast<s32>(left.count())) <= 0) {
        return 0;
    }
    const ssize_t length = recv(mHandle, buffer.data(), buffer.size(), 0);
    return length > 0 ? static_cast<size_t>(length) : 0;
}

bool Socket::send(std::string_view data) const {
    // The system may take only part of the data, so the loop goes on with the rest. Empty data
    // succeeds without a call.
    while (!data.empty()) {
        // A client that left must not end the program with a signal.
        const ssize_t length = ::send(mHandle, data.data(), data.size(), MSG_NOSIGNAL);
        if (length <= 0) {
            return false;
        }
        data.remove_prefix(static_cast<size_t>(length));
    }
    return true;
}

void Socket::endSending() const {
    // Only the sending direction ends; receiving still works until close().
    shutdown(mHandle, SHUT_WR);
}

void Socket::close() {
    if (isOpen()) {
        ::close(std::exchange(mHandle, -1));
    }
}
