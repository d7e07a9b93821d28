// Which background pack is installed: the state file in the pack folder.
#pragma once

#include "port/hd/job.h"

namespace host {

/// Makes this the installed pack; on failure the old one stays.
[[nodiscard]] bool HdSavePointer(const HdPack& pack);

} // namespace host
