// CUE sheets: which files and tracks make up a disc image.
#pragma once

#include "vantic/os.h"
#include "vantic/types.h"

#include <string>
#include <vector>

struct CueTrack {
    s32 number;       ///< 1 to 99
    s32 fileIndex;    ///< into CueSheet::files
    s32 index1Sector; ///< INDEX 01 inside that file; 0 when the sheet gives none
    bool audio;
};

/// A line that could not be used, as the log should tell it.
struct CueRemark {
    VanticLogLevel level;
    std::string text;
};

/// Files and tracks stand in the sheet's order.
struct CueSheet {
    std::vector<std::string> files; ///< whole paths, under which those that exist can be opened
    std::vector<CueTrack> tracks;   ///< may be empty
    std::vector<CueRemark> remarks;
};

/// Reads the sheet at `path`. When true, `sheet` names at least one file, which may still be missing. Else
/// `error` says in a whole sentence that the sheet can't be opened, has no usable FILE line or names a pipe,
/// a folder or the like.
[[nodiscard]] bool cueSheetRead(const std::string& path, CueSheet& sheet, std::string& error);
