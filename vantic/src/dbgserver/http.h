// HTTP/1.1 as the debug server speaks it: one request a connection, its parameters in the address.
#pragma once

#include "net.h"

#include <optional>
#include <string>

namespace dbgserver {

constexpr const char* JSON = "application/json";

struct Request {
    std::string method;
    std::string path;
    std::string query;
    bool isFromElsewhere; // sent by a web page that isn't of this machine
    bool isForElsewhere;  // its Host isn't this machine
};
/// Nothing when the request line is malformed.
std::optional<Request> ParseRequest(std::string_view head);
/// The decoded value of a parameter; nothing when the query has none of that name.
std::optional<std::string> QueryGet(std::string_view query, std::string_view name);

// An answer is sent as its head, any number of chunks, and its end. False once the client is gone.
bool SendHead(const Socket& client, s32 status, const char* contentType);
/// Sends at most 1023 characters.
[[gnu::format(printf, 2, 3)]] bool SendChunkF(const Socket& client, const char* format, ...);
bool SendEnd(const Socket& client);

/// Sends a whole answer of one chunk.
void RespondRaw(const Socket& client, const char* contentType, std::string_view data);
void RespondError(const Socket& client, s32 status, std::string_view message);

} // namespace dbgserver
