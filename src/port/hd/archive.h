// A background pack: its manifest, the archive it comes in and the folder it is unpacked into.
#pragma once

#include "port/hd/json.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace host {

/// The digests of a pack's files by their names.
using HdFileMap = std::map<std::string, std::string, std::less<>>;

/// Whether a pack may hold a file of this name. Such a name never leads out of the pack's folder.
bool HdName(std::string_view name);
/// Adds a file; false when its name or digest is refused, or when it is listed with another digest.
[[nodiscard]] bool HdAllow(HdFileMap& files, const char* name, const char* digest);
/// The files that a manifest lists; nothing when it breaks a rule.
std::optional<HdFileMap> HdFiles(const cJSON* manifest);

// Both tell their progress to the running job, and fail when it is cancelled.

/// Checks an archive entry by entry, unpacks it into the folder and verifies that.
[[nodiscard]] bool HdUnpack(const std::string& archivePath, const std::string& folder,
                            const std::string& version);
/// Whether every file that the folder's manifest lists is there and has its digest.
[[nodiscard]] bool HdVerify(const std::string& folder);

} // namespace host
