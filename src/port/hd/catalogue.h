// What the pack server offers.
#pragma once

#include "vantic/types.h"

#include <optional>
#include <string>

namespace host {

struct HdCatalogue {
    std::string version;
    std::string digest;
    std::string url;
    u64 size; // the archive's, in bytes
};

/// The pack server's base address, which is empty in a build without one; nothing when CY2_HD_SERVER names
/// anything but a port of this machine.
std::optional<std::string> hdServer();
/// Fills the catalogue from the server's answer. Null, or why the pack can't be installed.
const char* hdReadCatalogue(const std::string& answer, const std::string& server, HdCatalogue& catalogue);

} // namespace host
