// What takes long to make is kept from one build to the next.
#pragma once

#include "vantic/types.h"

#include <functional>
#include <string>
#include <vector>

using KeptParts = std::vector<std::vector<u8>>;

/// Made anew for a `key` that the last few builds didn't have. It tells all that the parts come from, with
/// the code that makes them: picture_code.h and its neighbours have a hash of it.
KeptParts kept(const std::string& name, const std::string& key, const std::function<KeptParts()>& make);
/// Where they lie.
std::string keptFolder(const std::string& name);
