// Requests to the pack server.
#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace host {

/// Takes the next piece of a body; false ends the request.
using HdWrite = std::function<bool(std::string_view bytes)>;

/// Gets one document; false unless all of it came. A cancelled job ends its request at once.
[[nodiscard]] bool HdRequest(const std::string& url, const std::string& jobId, const HdWrite& write);

} // namespace host
