// Pictures take long, so they are kept from one build to the next.
#pragma once

#include "discmake/content/pictures/scene.h"

#include <functional>
#include <string>
#include <vector>

using PictureBytes = std::vector<std::vector<u8>>;

/// Taken anew for a `key` that the last few builds didn't have. It tells all that they come from, but for the
/// code that paints and encodes.
PictureBytes keptPictures(const std::string& name, const std::string& key,
                          const std::function<PictureBytes()>& take);
/// One of them, as 15-bit pixels again.
std::vector<u16> keptPixels(const PictureBytes& pictures, s32 number);
/// A single photograph, as pixels. Each has a name of its own.
std::vector<u16> keptPhotograph(const std::string& name, const Scene& scene, const SceneCamera& camera);
