// Pictures take long, so they are kept from one build to the next.
#pragma once

#include "vantic/types.h"

#include <functional>
#include <string>
#include <vector>

using PictureBytes = std::vector<std::vector<u8>>;

/// Taken anew when `key` is another one than last time. It tells all that they come from, but for the code
/// that paints and encodes.
PictureBytes keptPictures(const std::string& name, const std::string& key,
                          const std::function<PictureBytes()>& take);
