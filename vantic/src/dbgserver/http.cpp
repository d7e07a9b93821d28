// Takes requests apart and puts answers together.
#include "http.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cstdarg>
#include <cstdio>
#include <iterator>

namespace dbgserver {
namespace {

// A method or path over its limit makes ParseRequest() refuse the request; a query over its limit
// is cut to its first 511 characters instead.
constexpr size_t METHOD_LENGTH_MAX = 7;
constexpr size_t PATH_LENGTH_MAX = 255;
constexpr size_t QUERY_LENGTH_MAX = 511;

constexpr std::string_view LOCAL_HOSTS[] = {"localhost", "127.0.0.1", "[::1]"};

/// Takes the text up to the separator off its front, with the separator.
std::string_view _takeUpTo(std::string_view& text, std::string_view separator) {
    // Without the separator, find() gives npos: the whole text becomes the front and nothing is
    // left, which is what ends the loops that call this until their text is empty. With "&",
    // "a=1&b=2" gives "a=1" and leaves "b=2".
    const size_t length = text.find(separator);
    const std::string_view front = text.substr(0, length);
    text.remove_prefix(length == text.npos ? text.size() : length + separator.size());
    return front;
}

// The lambdas take unsigned char because std::tolower() is undefined for negative values, which a
// plain char above 0x7F may have.
bool _equalsInAnyCase(std::string_view a, std::string_view b) {
    return std::ranges::equal(
        a, b, {}, [](unsigned char c) { return std::tolower(c); },
        [](unsigned char c) { return std::tolower(c); });
}

/// A host, perhaps with a port.
bool _isThisMachine(std::string_view host) {
    // The name must be followed by the end or a colon, so "localhost:8080" matches but
    // "localhost.example" does not. Comparing with whole entries, rather than cutting the host at
    // its first colon, keeps "[::1]" in one piece.
    return std::ranges::any_of(LOCAL_HOSTS, [host](std::string_view local) {
        return _equalsInAnyCase(host.substr(0, local.size()), local) &&
               (host.size() == local.size() || host[local.size()] == ':');
    });
}

/// Whether a header of that name says another machine than this; `scheme` is what stands before the host.
bool _namesAnotherMachine(std::string_view headers, std::string_view name, std::string_view scheme) {
    // The text handed in begins with the line end of the request line, so the first round sees an
    // empty line that matches no name. A header that occurs twice is checked both times, and one
    // that is absent leaves the answer at false.
    while (!headers.empty()) {
        std::string_view value = _takeUpTo(headers, "\r\n");
        if (_equalsInAnyCase(_takeUpTo(value, ":"), name)) {
            // A value of nothing but blanks gives npos here, and removing more than the size would
            // be undefined. On the next line npos + 1 wraps to 0, so an empty value stays empty
            // and counts as another machine.
            value.remove_prefix(std::min(value.find_first_not_of(" \t"), value.size()));
            value = value.substr(0, value.find_last_not_of(" \t") + 1);
            if (!scheme.empty()) {
                _takeUpTo(value, scheme);
            }
            if (!_isThisMachine(value)) {
                return true;
            }
        }
    }
    return false;
}

/// The byte of an escape such as %2C at the text's front.
std::optional<char> _escaped(std::string_view text) {
    u8 byte = 0;
    // Both digits must be consumed: "%2C" gives 0x2C, a comma, while "%2G" stops after one digit
    // and is no escape.
    if (text.size() < 3 || text[0] != '%' ||
        std::from_chars(text.data() + 1, text.data() + 3, byte, 16).ptr != text.data() + 3) {
        return std::nullopt;
    }
    return static_cast<char>(byte);
}

std::string _decode(std::string_view text) {
    std::string decoded;
    while (!text.empty()) {
        const std::optional<char> escaped = _escaped(text);
        // A malformed escape is kept as it stands: its '%' is copied and decoding goes on with the
        // next character. A literal plus sign has to arrive as %2B, as a bare one means a space.
        decoded += escaped ? *escaped : text[0] == '+' ? ' ' : text[0];
        text.remove_prefix(escaped ? 3 : 1);
    }
    return decoded;
}

bool _sendChunk(const Socket& client, std::string_view data) {
    char size[24];
    const s32 length = std::snprintf(size, sizeof size, "%zx\r\n", data.size());
    // A chunk of size zero would end the answer, so empty data sends nothing and still counts as
    // success. The size line is hexadecimal: 26 bytes are announced as "1a".
    return data.empty() ||
           (client.send({size, static_cast<size_t>(length)}) && client.send(data) && client.send("\r\n"));
}

} // namespace

std::optional<Request> ParseRequest(std::string_view head) {
    const size_t lineLength = head.find('\r');
    std::string_view line = head.substr(0, lineLength);
    // Two spaces are needed to part method, address and version; what the version says is not
    // looked at. A head without a carriage return is refused as well.
    if (lineLength == head.npos || std::ranges::count(line, ' ') < 2) {
        return std::nullopt;
    }
    const std::string_view method = _takeUpTo(line, " ");
    std::string_view query = _takeUpTo(line, " ");
    // This leaves in the query what follows the question mark: "/a?b=1&c=2" gives the path "/a"
    // and the query "b=1&c=2". Without a question mark the query ends up empty.
    const std::string_view path = _takeUpTo(query, "?");
    if (method.size() > METHOD_LENGTH_MAX || path.size() > PATH_LENGTH_MAX) {
        return std::nullopt;
    }
    return Request{std::string(method), std::string(path), std::string(query.substr(0, QUERY_LENGTH_MAX)),
                   _namesAnotherMachine(head.substr(lineLength), "origin", "://"),
                   _namesAnotherMachine(head.substr(lineLength), "host", "")};
}

std::optional<std::string> QueryGet(std::string_view query, std::string_view name) {
    while (!query.empty()) {
        std::string_view parameter = _takeUpTo(query, "&");
        // The equals sign must follow at once, or a search for "addr" would also find "address=1".
        // The first match wins. Splitting comes before decoding, so a %26 inside a value does not
        // end it.
        if (parameter.starts_with(name) && parameter.substr(name.size()).starts_with('=')) {
            return _decode(parameter.substr(name.size() + 1));
        }
    }
    return std::nullopt;
}

bool SendHead(const Socket& client, s32 status, const char* contentType) {
    char head[512];
    const s32 length = std::snprintf(head, sizeof head,
                                     "HTTP/1.1 %d %s\r\nContent-Type: %s\r\nTransfer-Encoding: chunked\r\n"
                                     "Connection: close\r\n\r\n",
                                     status, status == 200 ? "OK" : "Error", contentType);
    return client.send({head, static_cast<size_t>(length)});
}

bool SendChunkF(const Socket& client, const char* format, ...) {
    char text[1024];
    va_list arguments;
    va_start(arguments, format);
    const s32 length = std::vsnprintf(text, sizeof text, format, arguments);
    va_end(arguments);
    // vsnprintf() returns the length the full text would have had, which can exceed the buffer.
    // The limit is one less than its size because the last byte holds the terminator.
    return length >= 0 && _sendChunk(client, {text, std::min(static_cast<size_t>(length), sizeof text - 1)});
}

bool SendEnd(const Socket& client) {
    return client.send("0\r\n\r\n");
}

void RespondRaw(const Socket& client, const char* contentType, std::string_view data) {
    // Empty data still makes a complete answer: the head, no chunk, then the end. After a failed
    // send the rest is skipped.
    if (SendHead(client, 200, contentType) && _sendChunk(client, data)) {
        SendEnd(client);
    }
}

void RespondError(const Socket& client, s32 status, std::string_view message) {
    if (SendHead(client, status, JSON) &&
        _sendChunk(client, "{\"error\":\"" + std::string(message) + "\"}")) {
        SendEnd(client);
    }
}

} // namespace dbgserver
