// A pack's list of its files with their sums: "Verify installed files" compares them.
#pragma once

#include <string>

/// Lists what the folder holds as packs are released.
[[nodiscard]] bool packWriteManifest(const std::string& folder);
