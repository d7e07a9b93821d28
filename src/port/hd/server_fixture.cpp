/*
 * Answers HTTP requests on a loopback port out of a map of documents, one client at a time, on a
 * thread of its own. The socket already listens when that thread starts, so a client may connect
 * as soon as the constructor returns. Each connection carries one request, which is recorded whole
 * before its path is looked up, and closing the connection marks the end of a body. The map and
 * the record are shared with the test's thread without a lock.
 */
#include "port/hd/server_fixture.h"

#include <arpa/inet.h>
#include <chrono>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {

bool _send(s32 client, std::string_view bytes) {
    // Without MSG_NOSIGNAL, a client that hangs up early would end the test program with SIGPIPE;
    // so it only gives false.
    return send(client, bytes.data(), bytes.size(), MSG_NOSIGNAL) == static_cast<ssize_t>(bytes.size());
}

} // namespace

PackServer::PackServer() : mSocket(socket(AF_INET, SOCK_STREAM, 0)) {
    // Port 0 lets the system pick a free one, which getsockname() then writes into `address`.
    sockaddr_in address{
        .sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof address;
    sockaddr* any = reinterpret_cast<sockaddr*>(&address);
    if (bind(mSocket, any, size) != 0 || listen(mSocket, 8) != 0 || getsockname(mSocket, any, &size) != 0) {
        ADD_FAILURE() << "no port for the pack server";
    }
    mPort = ntohs(address.sin_port);
    mThread = std::thread([this] { _serve(); });
}

PackServer::~PackServer() {
    shutdown(mSocket, SHUT_RDWR); // wakes accept()
    // The thread must be gone before close(), or accept() could be left with a number that the
    // system has given out again.
    mThread.join();
    close(mSocket);
}

void PackServer::_serve() {
    for (s32 client; (client = accept(mSocket, nullptr, nullptr)) >= 0; close(client)) {
        _answer(client);
    }
}

void PackServer::_answer(s32 client) {
    std::string request;
    char buffer[4096];
    // A request may arrive in several pieces; the blank line ends its headers.
    while (request.find("\r\n\r\n") == request.npos) {
        const ssize_t count = recv(client, buffer, sizeof buffer, 0);
        if (count <= 0) {
            return;
        }
        request.append(buffer, static_cast<size_t>(count));
    }
    requests.push_back(request);

    // In "GET /a HTTP/1.1" the path begins at 4 and ends before the next space, which gives "/a".
    const size_t path = request.find(' ') + 1;
    const auto document = documents.find(request.substr(path, request.find(' ', path) - path));
    if (document == documents.end()) {
        _send(client, "HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\nConnection: close\r\n\r\n");
        return;
    }
    const std::string body = document->second;
    // Of 5 bytes, 2 go at once and the other 3 follow 10 ms apart, until a send fails.
    const size_t atOnce = document->first == slowPath ? body.size() / 2 : body.size();
    bool sent = _send(client, "HTTP/1.1 200 OK\r\nConnection: close\r\n\r\n") &&
                _send(client, std::string_view(body).substr(0, atOnce));
    for (size_t at = atOnce; sent && at < body.size(); at++) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        sent = _send(client, {&body[at], 1});
    }
}
