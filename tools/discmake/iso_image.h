// A disc image: raw sectors in a BIN file, with an ISO 9660 root directory and a CUE sheet beside it.
#pragma once

#include "discmake/sector_run.h"
#include "vantic/types.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

struct IsoFile {
    std::shared_ptr<const SectorRun> sectors; ///< hundreds of megabytes may be on both discs
    u32 bytes = 0;
};

struct IsoImage {
    std::string volume;
    std::map<std::string, IsoFile> files;      ///< names without their version
    std::vector<std::vector<s16>> audioTracks; ///< left and right samples in turn
};

/// Whether the engine's directory walk can read such a name; another one would end the walk.
[[nodiscard]] bool isoNameFits(const std::string& name);

/// Writes `path`.bin and `path`.cue.
[[nodiscard]] bool isoWrite(const std::string& path, const IsoImage& image, std::string& error);
